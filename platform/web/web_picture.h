// A picture from the web, fetched and decoded while the game goes on. Only http and https, PNG and JPEG; what is too
// large or takes too long fails.
#pragma once

#include <future>
#include <memory>
#include <string>

#include "platform/pictures/bitmap.h"

class WebRequest;

class WebPicture {
 public:
  explicit WebPicture(const std::string& address);
  ~WebPicture();  // gives up, without waiting for anything
  WebPicture(const WebPicture&) = delete;
  WebPicture& operator=(const WebPicture&) = delete;

  enum class State { coming, here, failed };
  // To be called again and again while it is coming; never waits.
  State advance();
  Bitmap picture;

 private:
  std::unique_ptr<WebRequest> request_;
  std::future<Bitmap> decoding_;
  State state_ = State::coming;
};
