#include "platform/log.h"

#include <cstdio>
#include <mutex>
#include <utility>

namespace diary {
namespace {
std::function<void(const std::string&)> listener;
std::recursive_mutex mutex;  // pictures are painted on several threads
}  // namespace

void note(const std::string& text) { std::fprintf(stderr, "%s\n", text.c_str()); }

void error(const std::string& text) {
  const std::scoped_lock lock(mutex);
  if (listener) {
    listener(text);
  } else {
    std::fprintf(stderr, "error: %s\n", text.c_str());
  }
}

std::function<void(const std::string&)> onError(std::function<void(const std::string&)> taker) {
  const std::scoped_lock lock(mutex);
  return std::exchange(listener, std::move(taker));
}

}  // namespace diary
