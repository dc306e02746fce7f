#include "store/run.h"

namespace run {

std::vector<int> events() {
  constexpr std::string_view family = "ShiJian_";  // which also has members with names
  std::vector<int> numbers;
  store().each([&](const std::string& key, const Store::Value&) {
    if (!key.starts_with(family)) return;
    if (const auto number = numberIn<int>(std::string_view(key).substr(family.size()))) numbers.push_back(*number);
  });
  return numbers;
}

}  // namespace run
