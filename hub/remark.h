// A word that only holds for now, in the place of another text. When its cause is gone, what stood there is back:
//   remark(*prompt, "行囊满了，先腾出一格。", [] { return roomInBag() < 1; });
#pragma once

#include <functional>
#include <string>

class Text;

void remark(const Text& place, const std::string& words, std::function<bool()> cause);
