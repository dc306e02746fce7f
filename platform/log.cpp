#include "platform/log.h"

#include <cstdio>
#include <utility>

namespace diary {
namespace {
std::function<void(const std::string&)> listener;
}

void note(const std::string& text) { std::fprintf(stderr, "%s\n", text.c_str()); }

void error(const std::string& text) {
  if (listener) {
    listener(text);
  } else {
    std::fprintf(stderr, "error: %s\n", text.c_str());
  }
}

std::function<void(const std::string&)> onError(std::function<void(const std::string&)> taker) {
  return std::exchange(listener, std::move(taker));
}

}  // namespace diary
