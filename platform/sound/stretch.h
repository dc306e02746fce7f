// Memory for long sounds. The system hands it out empty, bit by bit as it is written to, so the first notes of a song
// do not have to wait for all of it; and it gets it back as a whole.
#pragma once

#include <sys/mman.h>

#include <cstddef>
#include <new>
#include <utility>

template <class Value>
class Stretch {
 public:
  Stretch() = default;
  explicit Stretch(size_t size) : size_(size) {
    if (size == 0) return;
    void* memory = mmap(nullptr, size * sizeof(Value), PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED) throw std::bad_alloc();
    data_ = static_cast<Value*>(memory);
  }
  ~Stretch() {
    if (data_) munmap(data_, size_ * sizeof(Value));
  }
  Stretch(Stretch&& other) noexcept { *this = std::move(other); }
  Stretch& operator=(Stretch&& other) noexcept {
    std::swap(data_, other.data_);
    std::swap(size_, other.size_);
    return *this;
  }

  size_t size() const { return size_; }
  Value& operator[](size_t place) { return data_[place]; }
  const Value& operator[](size_t place) const { return data_[place]; }

 private:
  Value* data_ = nullptr;
  size_t size_ = 0;
};
