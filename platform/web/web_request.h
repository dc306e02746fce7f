// A page from the web, fetched while the game goes on. Only http and https; what is too large or takes too long fails.
#pragma once

#include <memory>
#include <optional>
#include <string>

class WebRequest {
 public:
  explicit WebRequest(const std::string& address);
  ~WebRequest();  // gives up, without waiting for anything
  WebRequest(const WebRequest&) = delete;
  WebRequest& operator=(const WebRequest&) = delete;

  // Whether it arrived; nothing while it is on its way. To be called again and again until then; never waits.
  std::optional<bool> advance();
  std::string body;
  // A header of the answer; "" when it has none of this name, in large or small letters.
  std::string header(const std::string& name) const;

 private:
  struct Transfer;
  std::unique_ptr<Transfer> transfer_;
};
