// A word that only holds for now, in the place of another text. When its cause is gone, what stood there is back:
//   remark(*prompt, "行囊满了，先腾出一格。", [] { return roomInBag() < 1; });
#pragma once

#include <functional>
#include <string>

#include "platform/controls.h"

void remark(const Text& place, const std::string& words, std::function<bool()> cause);

// Stands beside a text that has had one.
class Remark : public Component {
 public:
  void put(const std::string& words, std::function<bool()> cause);
  void onFrame() override;

 private:
  bool stands() const;

  std::string words_, before_;
  Color color_;  // of what stood there before
  std::function<bool()> cause_;
};
