// A key of the save put together from pieces, without touching the heap: Key("JueSe_HP_", n).
#pragma once

#include <charconv>
#include <concepts>
#include <string>
#include <string_view>

class Key {
 public:
  template <class... Pieces>
  explicit Key(const Pieces&... pieces) {
    (add(pieces), ...);
  }
  Key(const Key&) = delete;
  Key& operator=(const Key&) = delete;

  operator std::string_view() const { return view(); }
  std::string_view view() const { return long_.empty() ? std::string_view(short_, size_) : std::string_view(long_); }

 private:
  void add(std::string_view piece) {
    if (long_.empty() && size_ + piece.size() <= sizeof short_) {
      size_ += piece.copy(short_ + size_, piece.size());
      return;
    }
    if (long_.empty()) long_.assign(short_, size_);
    long_.append(piece);
  }
  void add(std::integral auto number) {
    char digits[24];
    const auto end = std::to_chars(digits, digits + sizeof digits, number);
    add(std::string_view(digits, static_cast<size_t>(end.ptr - digits)));
  }

  size_t size_ = 0;
  char short_[88];
  std::string long_;
};
