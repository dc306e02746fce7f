// Everything that the current game's save holds, to be put back later or into another game.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "store/saved.h"

class SaveCopy {
 public:
  explicit SaveCopy(const Store& from = store()) {
    from.each([this](const std::string& key, const Store::Value& value) { values_.emplace_back(key, value); });
  }
  void restore(Store& save = store()) const {
    save.clear();
    for (const auto& [key, value] : values_) save.put(key, value);
  }

 private:
  std::vector<std::pair<std::string, Store::Value>> values_;
};
