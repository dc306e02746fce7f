// References to objects and components that may be gone. A reference to something destroyed reads as none,
// so it can be kept in fields and tested; using one that is none ends the running callback.
#pragma once

#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

// What can be referred to: objects and components.
class Referable {
 public:
  Referable();
  Referable(const Referable&) : Referable() {}
  Referable& operator=(const Referable&) { return *this; }
  virtual ~Referable();

 private:
  friend class Reference;
  friend class Cloning;
  uint32_t slot_;
  Referable* copy_ = nullptr;  // while a clone is made: what stands for this one in the clone
};

struct MissingReference : std::runtime_error {
  explicit MissingReference(const std::string& type) : std::runtime_error("a reference to " + type + " is none") {}
};

// The part of Ref<T> that does not know T.
class Reference {
 public:
  Reference() = default;
  explicit Reference(const Referable* target);
  Reference(const Reference& other);
  Reference& operator=(const Reference& other) = default;

  Referable* target() const;
  explicit operator bool() const { return target() != nullptr; }
  friend bool operator==(const Reference& a, const Reference& b) { return a.target() == b.target(); }

 private:
  friend class Cloning;
  uint32_t slot_ = 0, generation_ = 0;
};

// The name of a type as it stands in the source, also for types that are only declared.
template <class T>
constexpr std::string_view nameOf() {
  std::string_view text = __PRETTY_FUNCTION__;
  text.remove_prefix(text.find("T = ") + 4);
  return text.substr(0, text.find_first_of(";]"));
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
    throw MissingReference(std::string(nameOf<T>()));
  }
};

// While one exists, every reference that is copied is noted; finish() lets those that point at an original
// point at its copy. So a clone's inner references are right wherever a component keeps them.
class Cloning {
 public:
  Cloning();
  ~Cloning();
  Cloning(const Cloning&) = delete;
  Cloning& operator=(const Cloning&) = delete;

  void pair(Referable& original, Referable& copy);
  void finish();

 private:
  friend class Reference;
  struct Notes;
  Notes* notes_;
  Cloning* outer_;
};
