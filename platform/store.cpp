#include "platform/store.h"

#include <bit>
#include <cstdio>
#include <utility>

#include "platform/numbers.h"

namespace {

// Fractions are compared by their bits: "not a number" equals itself, and -0 is not 0.
bool same(float a, float b) { return std::bit_cast<uint32_t>(a) == std::bit_cast<uint32_t>(b); }
bool same(int32_t a, int32_t b) { return a == b; }
bool same(std::string_view a, std::string_view b) { return a == b; }

}  // namespace

template <class T>
const T* Store::find(std::string_view key) const {
  const auto found = values_.find(key);
  return found == values_.end() ? nullptr : std::get_if<T>(&found->second.value);
}

int Store::getInt(std::string_view key, int missing) const {
  const auto found = values_.find(key);
  if (found == values_.end()) return missing;
  const int32_t* value = std::get_if<int32_t>(&found->second.value);
  return value ? *value : 0;
}

float Store::getFloat(std::string_view key) const {
  const float* value = find<float>(key);
  return value ? *value : 0.0f;
}

const std::string& Store::getString(std::string_view key) const {
  static const std::string nothing;
  const std::string* value = find<std::string>(key);
  return value ? *value : nothing;
}

std::string Store::getString(std::string_view key, std::string_view missing) const {
  return has(key) ? getString(key) : std::string(missing);
}

template <class T, class Given>
void Store::set(std::string_view key, const Given& value) {
  if (before_) note(key);
  auto found = values_.find(key);
  if (found == values_.end()) {
    found = values_.emplace(std::string(key), Entry{T(value)}).first;
  } else if (T* old = std::get_if<T>(&found->second.value)) {
    if (same(*old, value)) return;
    *old = value;
  } else {
    found->second.value = T(value);
  }
  ++version_;
  if (found->second.change == 0) {
    changed_.push_back(&*found);
    found->second.change = changed_.size();
  }
}

std::string Store::asText(std::string_view key) const {
  const auto found = values_.find(key);
  if (found == values_.end()) return "0";
  if (const auto* number = std::get_if<int32_t>(&found->second.value)) return std::to_string(*number);
  if (const auto* text = std::get_if<std::string>(&found->second.value)) return *text;
  char fraction[32];
  std::snprintf(fraction, sizeof fraction, "%g", static_cast<double>(std::get<float>(found->second.value)));
  return fraction;
}

void Store::setInt(std::string_view key, int value) { set<int32_t>(key, value); }
void Store::setFloat(std::string_view key, float value) { set<float>(key, value); }
void Store::setString(std::string_view key, std::string_view value) { set<std::string>(key, value); }

int Store::addInt(std::string_view key, int amount) {
  const int sum = saturatingAdd(getInt(key), amount);
  setInt(key, sum);
  return sum;
}

bool Store::has(std::string_view key) const { return values_.find(key) != values_.end(); }

void Store::remove(std::string_view key) {
  if (before_) note(key);
  const auto found = values_.find(key);
  if (found == values_.end()) return;
  if (const size_t change = found->second.change) {
    changed_.back()->second.change = change;
    changed_[change - 1] = changed_.back();
    changed_.pop_back();
  }
  ++version_;
  removed_.insert(found->first);
  values_.erase(found);
}

void Store::clear() {
  ++version_;
  values_.clear();
  changed_.clear();
  removed_.clear();
  cleared_ = true;
}

void Store::note(std::string_view key) {
  const auto found = values_.find(key);
  before_->try_emplace(std::string(key), found == values_.end() ? std::nullopt : std::optional(found->second.value));
}

void Store::undo() {
  const auto before = std::exchange(before_, std::nullopt);
  if (!before) return;
  for (const auto& [key, value] : *before) {
    if (!value) remove(key);
    else if (const auto* number = std::get_if<int32_t>(&*value)) setInt(key, *number);
    else if (const auto* text = std::get_if<std::string>(&*value)) setString(key, *text);
    else setFloat(key, std::get<float>(*value));
  }
}

void Store::each(const std::function<void(const std::string&, const Value&)>& visit) const {
  for (const auto& [key, entry] : values_) visit(key, entry.value);
}
