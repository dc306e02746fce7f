// References to objects and components that may be gone. A reference to something destroyed reads as none,
// so it can be kept in fields and tested; using one that is none ends the running callback.
#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

class Reference;

// What can be referred to: objects and components. Each has a numbered slot; the slot's generation rises when it goes.
class Referable {
 public:
  Referable();
  // In a clone that is being made, the copy takes the slot that was kept for it.
  Referable(const Referable& original);
  Referable& operator=(const Referable&) { return *this; }
  virtual ~Referable();

 private:
  friend class Reference;
  friend class Cloning;
  struct Slot {
    Referable* target = nullptr;
    uint32_t generation = 0;
  };
  static uint32_t takeSlot();
  static void freeSlot(uint32_t slot);
  static constinit Slot none_;
  static constinit Slot* slots_;  // slot 0 is "none"

  uint32_t slot_;
  uint32_t copy_ = 0;  // while a clone is made: the slot of what stands for this one in it
};

struct MissingReference : std::runtime_error {
  explicit MissingReference(std::string_view type);
};

// Makes the copies of a whole tree refer to one another: while one exists, a copied reference to an original points at
// what stands for it in the clone, wherever a component keeps it.
class Cloning {
 public:
  Cloning() { ++running_; }
  // With `cut`, a reference to whatever has no copy reads as none in the clone.
  explicit Cloning(bool cut) : Cloning() { cut_ = cut; }
  ~Cloning();
  Cloning(const Cloning&) = delete;
  Cloning& operator=(const Cloning&) = delete;

  // Keeps a slot for the copy of this one.
  void prepare(const Referable& original);

 private:
  friend class Reference;
  static constinit int running_;
  static constinit bool cut_;
  std::vector<Referable*> originals_;
};

// The part of Ref<T> that does not know T.
class Reference {
 public:
  Reference() = default;
  explicit Reference(const Referable* target) {
    if (target) point(target->slot_);
  }
  Reference(const Reference& other) { *this = other; }
  Reference& operator=(const Reference& other) {
    slot_ = other.slot_;
    generation_ = other.generation_;
    if (Cloning::running_ > 0) [[unlikely]] follow();
    return *this;
  }

  Referable* target() const {
    const Referable::Slot& slot = Referable::slots_[slot_];
    return slot.generation == generation_ ? slot.target : nullptr;
  }
  explicit operator bool() const { return target() != nullptr; }
  friend bool operator==(const Reference& a, const Reference& b) { return a.target() == b.target(); }
  friend bool operator==(const Reference& a, const Referable& b) { return a.target() == &b; }

 protected:
  // Not inline, since each -> would be compiled with it.
  [[noreturn]] static void missing(std::string_view type);

 private:
  void follow();  // to what stands for the target in the clone that is being made
  void point(uint32_t slot) {
    slot_ = slot;
    generation_ = Referable::slots_[slot].generation;
  }
  uint32_t slot_ = 0, generation_ = 0;
};

// The name of a type as it stands in the source, without its namespace; also for types that are only declared.
template <class T>
consteval std::string_view nameOf() {
  std::string_view text = __PRETTY_FUNCTION__;
  text.remove_prefix(text.find("T = ") + 4);
  text = text.substr(0, text.find_first_of(";]"));
  return text.substr(text.rfind(':') + 1);
}

template <class T>
class Ref : public Reference {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(const T* target) : Reference(target) {}
  Ref(const T& target) : Reference(&target) {}

  T* get() const { return static_cast<T*>(target()); }
  T& operator*() const { return *checked(); }
  T* operator->() const { return checked(); }

 private:
  T* checked() const {
    if (T* found = get()) return found;
    missing(nameOf<T>());
  }
};
