#include "store/run.h"

#include <charconv>

namespace run {

std::vector<int> events() {
  constexpr std::string_view family = "ShiJian_";  // which also has members with names
  std::vector<int> numbers;
  store().each([&](const std::string& key, const Store::Value&) {
    if (!key.starts_with(family)) return;
    int number = 0;
    const char* const end = key.data() + key.size();
    const auto [rest, fault] = std::from_chars(key.data() + family.size(), end, number);
    if (fault == std::errc() && rest == end) numbers.push_back(number);
  });
  return numbers;
}

}  // namespace run
