#include "platform/store.h"

#include <algorithm>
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
  return found == values_.end() ? nullptr : std::get_if<T>(&found->second);
}

int Store::getInt(std::string_view key, int missing) const {
  const auto found = values_.find(key);
  if (found == values_.end()) return missing;
  const int32_t* value = std::get_if<int32_t>(&found->second);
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
  const auto found = values_.find(key);
  const T* old = found == values_.end() ? nullptr : std::get_if<T>(&found->second);
  if (old && same(*old, value)) return;
  note(key, found);
  if (found == values_.end()) {
    values_.emplace(std::string(key), T(value));
  } else {
    found->second = T(value);
  }
}

std::string Store::asText(std::string_view key) const {
  const auto found = values_.find(key);
  if (found == values_.end()) return "0";
  if (const auto* number = std::get_if<int32_t>(&found->second)) return std::to_string(*number);
  if (const auto* text = std::get_if<std::string>(&found->second)) return *text;
  char fraction[32];
  std::snprintf(fraction, sizeof fraction, "%g", static_cast<double>(std::get<float>(found->second)));
  return fraction;
}

void Store::setInt(std::string_view key, int value) { set<int32_t>(key, value); }
void Store::setFloat(std::string_view key, float value) { set<float>(key, value); }
void Store::setString(std::string_view key, std::string_view value) { set<std::string>(key, value); }

void Store::put(std::string_view key, const Value& value) {
  std::visit([&]<class T>(const T& given) { set<T>(key, given); }, value);
}

int Store::addInt(std::string_view key, int amount) {
  const int sum = saturatingAdd(getInt(key), amount);
  setInt(key, sum);
  return sum;
}

bool Store::has(std::string_view key) const { return values_.find(key) != values_.end(); }

void Store::remove(std::string_view key) {
  const auto found = values_.find(key);
  if (found == values_.end()) return;
  note(key, found);
  values_.erase(found);
}

void Store::clear() {
  ++version_;
  values_.clear();
  changed_.clear();
  if (held_) held_->clear();
  cleared_ = true;
}

// This key is about to change.
void Store::note(std::string_view key, Map::const_iterator found) {
  ++version_;
  const auto keep = [&](Memory& memory) {
    if (!memory.contains(key)) memory.emplace(key, found == values_.end() ? std::nullopt : std::optional(found->second));
  };
  std::ranges::for_each(before_, keep);
  if (held_) keep(*held_);
  if (saved_ && !held_ && !changed_.contains(key)) changed_.emplace(key);
}

void Store::hold() {
  if (drafts_++ == 0) held_.emplace();
}

void Store::release() {
  if (--drafts_ > 0) return;
  for (const auto& [key, value] : *held_) changed_.insert(key);
  held_.reset();
}

void Store::settle(std::string_view key) {
  if (!held_) return;
  const auto found = held_->find(key);
  if (found == held_->end()) return;
  changed_.insert(found->first);
  held_->erase(found);
}

const Store::Value* Store::settled(const std::string& key) const {
  if (held_)
    if (const auto old = held_->find(key); old != held_->end()) return old->second ? &*old->second : nullptr;
  const auto found = values_.find(key);
  return found == values_.end() ? nullptr : &found->second;
}

void Store::undo() {
  if (before_.empty()) return;
  const Memory before = std::move(before_.back());
  before_.pop_back();
  for (const auto& [key, value] : before) value ? put(key, *value) : remove(key);
}

void Store::each(const std::function<void(const std::string&, const Value&)>& visit) const {
  for (const auto& [key, value] : values_) visit(key, value);
}
