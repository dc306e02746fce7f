// For errors that a test expects: any other one that the game logs fails it.
#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "platform/log.h"

// Takes them as long as it exists.
class Errors {
 public:
  Errors() : before_(diary::onError([this](const std::string& text) { list.push_back(text); })) {}
  ~Errors() { diary::onError(std::move(before_)); }
  std::vector<std::string> list;

 private:
  std::function<void(const std::string&)> before_;
};
