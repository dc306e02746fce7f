// One value of the save under its key. It reads like a number or a text, and an assignment counts at once:
//   SavedInt funds("ZhanYi_JunZi");  if (funds >= 2000) funds -= 2000;
// Under a named key write SavedInt{money::gold} = 5: round brackets make a declaration, which only GCC forgives.
// Families of keys are functions that return one: member.level() += 3.
#pragma once

#include <string>
#include <string_view>

#include "platform/key.h"
#include "platform/numbers.h"
#include "platform/store.h"

class SavedInt {
 public:
  template <class... Pieces>
  explicit SavedInt(const Pieces&... key) : key_(key...) {}
  SavedInt(const SavedInt&) = delete;

  operator int() const { return store().getInt(key_); }
  const SavedInt& operator=(int value) const { return store().setInt(key_, value), *this; }
  const SavedInt& operator=(const SavedInt& other) const { return *this = static_cast<int>(other); }
  // Sums stop at the ends of the range.
  const SavedInt& operator+=(int amount) const { return store().addInt(key_, amount), *this; }
  const SavedInt& operator-=(int amount) const {
    return store().setInt(key_, saturatingAdd(*this, -int64_t{amount})), *this;
  }
  std::string_view key() const { return key_; }

 private:
  Key key_;
};

class SavedFloat {
 public:
  template <class... Pieces>
  explicit SavedFloat(const Pieces&... key) : key_(key...) {}
  SavedFloat(const SavedFloat&) = delete;

  operator float() const { return store().getFloat(key_); }
  const SavedFloat& operator=(float value) const { return store().setFloat(key_, value), *this; }
  const SavedFloat& operator=(const SavedFloat& other) const { return *this = static_cast<float>(other); }

 private:
  Key key_;
};

class SavedText {
 public:
  template <class... Pieces>
  explicit SavedText(const Pieces&... key) : key_(key...) {}
  SavedText(const SavedText&) = delete;

  const std::string& get() const { return store().getString(key_); }
  operator const std::string&() const { return get(); }
  operator std::string_view() const { return get(); }
  bool empty() const { return get().empty(); }
  const SavedText& operator=(std::string_view value) const { return store().setString(key_, value), *this; }
  const SavedText& operator=(const SavedText& other) const { return *this = std::string_view(other); }
  friend bool operator==(const SavedText& text, std::string_view other) { return text.get() == other; }
  std::string_view key() const { return key_; }

 private:
  Key key_;
};
