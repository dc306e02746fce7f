// Components give an object its behaviour. A component is plain members and one list of those that scenes, buttons,
// delayed calls, tweens, animations and tests may use by name:
//
//   class Door : public Component {
//    public:
//     Ref<Text> label;
//     void open();
//   };
//   COMPONENT(Door, label, open)   // in the source file
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <variant>
#include <vector>

#include "platform/geometry.h"
#include "platform/numbers.h"
#include "platform/ref.h"

class Canvas;
class Clip;
class Component;
class Object;
class Picture;
struct Call;
struct Spot;

// What a call hands over: nothing, a whole number, a number or a text.
using Argument = std::variant<std::monostate, int, float, std::string>;

enum class Takes { nothing, wholeNumber, number, text };

// Gives the words of a scene file their meaning. Each function throws a std::runtime_error that says what is wrong.
class Linker {
 public:
  virtual ~Linker() = default;
  virtual Reference object(const std::string& name) = 0;
  virtual Reference component(const std::string& name, std::string_view type) = 0;
  virtual Color color(const std::string& word) = 0;
};

using MakeStandIn = std::function<Reference(std::string_view type)>;

struct Member {
  std::string_view name;
  // A value or a list of values that a scene can set.
  void (*read)(Component&, std::span<const std::string> words, Linker&) = nullptr;
  bool list = false;
  bool reference = false;
  // The controls that no scene filled get a stand-in each: `make` is asked with the control's type.
  void (*standIns)(Component&, const MakeStandIn& make) = nullptr;
  // An operation that can be called by name.
  void (*call)(Component&, const Argument&) = nullptr;
  Takes takes = Takes::nothing;
};

struct ComponentType {
  std::string_view name;
  size_t index = 0;
  std::vector<Member> members;  // sorted by name
  std::unique_ptr<Component> (*make)() = nullptr;
  std::unique_ptr<Component> (*copy)(const Component&) = nullptr;
  bool starts = false, frames = false, saves = false, contacts = false, draws = false;  // which callbacks it has

  const Member* member(std::string_view member) const;
  static const ComponentType* find(std::string_view name);
  static const std::vector<const ComponentType*>& all();
};

class Component : public Referable {
 public:
  ~Component() override = default;

  // Runs when the object is created, before `create` returns (or when the component is added to an object of a scene);
  // in a scene, before any start callback.
  virtual void onCreate() {}
  // Runs once, before the first frame in which the object is active.
  virtual void onStart() {}
  // Runs in each frame in which the object is active.
  virtual void onFrame() {}
  // Runs before the picture of each frame in which anything of the save changed, also while the object is hidden.
  virtual void onSaveChange() {}
  // This object's box began to touch another's.
  virtual void onContact(Object& other);
  virtual void onDraw(Canvas& canvas, const Spot& spot, float opacity);

  Object& object() const { return *object_; }
  const ComponentType& type() const { return *type_; }
  // Rises with each component that enters a scene.
  uint64_t order() const { return sequence_; }
  // Taken off its object (not: gone with it).
  bool removed() const { return removed_; }
  // Another component of the same object.
  template <class T>
  Ref<T> sibling() const;

  bool enabled = true;

  // Delayed calls: of an operation by name, or of a function. 0 seconds means the next frame. They go with the object.
  void after(float seconds, std::string_view operation, Argument argument = {});
  void after(float seconds, std::function<void()> function);
  // The same for what the player has set out for: a battle, the next cell. Until then the screen takes no presses, so
  // that nothing changes meanwhile and nothing begins twice; but the button that leads back does, and calls it off.
  void setOut(float seconds, std::string_view operation, Ref<Object> wayBack = {});
  void cancel(std::string_view operation);
  bool awaits() const;  // something of its own is still to be called

  // Calls an operation by name. An unknown name and an error inside are logged; the game goes on.
  void call(std::string_view operation, const Argument& argument = {});

 protected:
  Component() = default;
  Component(const Component& other) : Referable(other), enabled(other.enabled), type_(other.type_) {}
  Component& operator=(const Component&) = delete;

 private:
  friend class Object;
  friend class World;
  void callLater(float seconds, Call call);

  Object* object_ = nullptr;
  const ComponentType* type_ = nullptr;
  uint64_t sequence_ = 0;
  bool started_ = false;
  bool removed_ = false;
};

// --- How COMPONENT reads its list ---------------------------------------------------------------------------------

namespace members {

float number(std::string_view word);
bool yes(std::string_view word);

void readWord(int& value, const std::string& word, Linker&);
void readWord(float& value, const std::string& word, Linker&);
void readWord(bool& value, const std::string& word, Linker&);
void readWord(std::string& value, const std::string& word, Linker&);
void readWord(Vec2& value, const std::string& word, Linker&);
void readWord(Color& value, const std::string& word, Linker&);
void readWord(Picture& value, const std::string& word, Linker&);
void readWord(Clip& value, const std::string& word, Linker&);
void readWord(Ref<Object>& value, const std::string& word, Linker& linker);
template <class T>
void readWord(Ref<T>& value, const std::string& word, Linker& linker) {
  static_cast<Reference&>(value) = linker.component(word, nameOf<T>());
}
template <class T>
  requires std::is_enum_v<T>
void readWord(T& value, const std::string& word, Linker& linker) {
  int number = 0;
  readWord(number, word, linker);
  value = static_cast<T>(number);
}
[[noreturn]] void tooMany(size_t given, size_t room);

template <class T>
struct Shape {
  using Item = T;
  static constexpr bool list = false;
};
template <class T>
struct Shape<std::vector<T>> {
  using Item = T;
  static constexpr bool list = true;
};
template <class T, size_t n>
struct Shape<std::array<T, n>> {
  using Item = T;
  static constexpr bool list = true;
};
template <class T>
struct RefTarget {
  static constexpr bool reference = false;
  static constexpr std::string_view name = "";
};
template <class T>
struct RefTarget<Ref<T>> {
  static constexpr bool reference = true;
  static constexpr std::string_view name = nameOf<T>();
};
// These are written to without a test, so a scene that leaves them out gets a silent stand-in.
constexpr bool standsIn(std::string_view type) {
  return type == "Text" || type == "Image" || type == "Button" || type == "Slider" || type == "Bar";
}

// This and standInFor are compiled once for each type, not for each member of it.
template <class T>
[[gnu::noinline]] void readField(T& field, std::span<const std::string> words, Linker& linker) {
  if constexpr (!Shape<T>::list) {
    readWord(field, words.empty() ? std::string() : words.front(), linker);
  } else {
    if constexpr (requires { field.resize(size_t()); }) {
      field.resize(words.size());
    } else if (words.size() > field.size()) {
      tooMany(words.size(), field.size());
    }
    for (size_t i = 0; i < words.size(); ++i) {
      if (words[i] == "-") continue;  // a place left as it is
      if constexpr (std::is_same_v<T, std::vector<bool>>) {
        bool value = false;
        readWord(value, words[i], linker);
        field[i] = value;
      } else {
        readWord(field[i], words[i], linker);
      }
    }
  }
}

template <class T>
[[gnu::noinline]] void standInFor(T& field, const MakeStandIn& make) {
  if constexpr (Shape<T>::list) {
    for (auto& item : field) standInFor(item, make);
  } else if (!field) {
    static_cast<Reference&>(field) = make(RefTarget<T>::name);
  }
}

// What an operation takes, from its type.
template <class T>
struct Operation;
template <class R, class C, class... A>
struct Operation<R (C::*)(A...)> {
  static constexpr size_t count = sizeof...(A);
  using Given = std::remove_cvref_t<std::tuple_element_t<0, std::tuple<A..., void*>>>;
};
template <class R, class C, class... A>
struct Operation<R (C::*)(A...) const> : Operation<R (C::*)(A...)> {};

// What a call hands over, as the operation takes it; nothing is 0 or "".
int wholeOf(const Argument& argument);
float numberOf(const Argument& argument);
std::string textOf(const Argument& argument);

template <class C, auto operation>
void invoke(C& component, const Argument& argument) {
  using Type = Operation<decltype(operation)>;
  using Given = typename Type::Given;
  static_assert(Type::count <= 1, "an operation takes at most one argument");
  if constexpr (Type::count == 0) {
    (component.*operation)();
  } else if constexpr (std::is_same_v<Given, std::string>) {
    (component.*operation)(textOf(argument));
  } else if constexpr (std::is_same_v<Given, int>) {
    (component.*operation)(wholeOf(argument));
  } else if constexpr (std::is_same_v<Given, bool>) {
    (component.*operation)(numberOf(argument) != 0);
  } else {
    static_assert(std::is_same_v<Given, float>, "an operation takes an int, a float, a bool or a text");
    (component.*operation)(numberOf(argument));
  }
}
template <class Type>
constexpr Takes takes() {
  if (Type::count == 0) return Takes::nothing;
  if (std::is_same_v<typename Type::Given, std::string>) return Takes::text;
  return std::is_floating_point_v<typename Type::Given> ? Takes::number : Takes::wholeNumber;
}

template <class C, auto pointer>
Member describe(std::string_view name) {
  Member member;
  member.name = name;
  if constexpr (std::is_member_function_pointer_v<decltype(pointer)>) {
    member.call = [](Component& component, const Argument& argument) {
      invoke<C, pointer>(static_cast<C&>(component), argument);
    };
    member.takes = takes<Operation<decltype(pointer)>>();
  } else {
    using Field = std::remove_cvref_t<decltype(std::declval<C&>().*pointer)>;
    using Target = RefTarget<typename Shape<Field>::Item>;
    member.list = Shape<Field>::list;
    member.reference = Target::reference;
    member.read = [](Component& component, std::span<const std::string> words, Linker& linker) {
      readField(static_cast<C&>(component).*pointer, words, linker);
    };
    if constexpr (standsIn(Target::name)) {
      member.standIns = [](Component& component, const MakeStandIn& make) {
        standInFor(static_cast<C&>(component).*pointer, make);
      };
    }
  }
  return member;
}

const ComponentType& enlist(ComponentType type);

template <class C>
const ComponentType& enlist(std::string_view name, std::vector<Member> list) {
  ComponentType type;
  type.name = name;
  type.members = std::move(list);
  type.make = []() -> std::unique_ptr<Component> { return std::make_unique<C>(); };
  type.copy = [](const Component& original) -> std::unique_ptr<Component> {
    return std::make_unique<C>(static_cast<const C&>(original));
  };
  type.starts = !std::is_same_v<decltype(&C::onStart), void (Component::*)()>;
  type.frames = !std::is_same_v<decltype(&C::onFrame), void (Component::*)()>;
  type.saves = !std::is_same_v<decltype(&C::onSaveChange), void (Component::*)()>;
  type.contacts = !std::is_same_v<decltype(&C::onContact), void (Component::*)(Object&)>;
  type.draws = !std::is_same_v<decltype(&C::onDraw), void (Component::*)(Canvas&, const Spot&, float)>;
  return enlist(std::move(type));
}

}  // namespace members

// The type of a component class; found once, then kept.
template <class T>
const ComponentType& typeOf() {
  static const ComponentType* type = ComponentType::find(nameOf<T>());
  if (!type) throw std::logic_error(std::string(nameOf<T>()) + " has no COMPONENT line");
  return *type;
}

// Describes each member of a list, up to some 1,300: four at a time, and each expansion of the macros goes on with the rest.
#define MEMBERS_EACH(Type, ...) __VA_OPT__(MEMBERS_EXPAND(MEMBERS_NEXT(Type, __VA_ARGS__)))
#define MEMBERS_ONE(Type, member) members::describe<Type, &Type::member>(#member),
#define MEMBERS_NEXT(Type, member, ...) MEMBERS_ONE(Type, member) __VA_OPT__(MEMBERS_NEXT2(Type, __VA_ARGS__))
#define MEMBERS_NEXT2(Type, member, ...) MEMBERS_ONE(Type, member) __VA_OPT__(MEMBERS_NEXT3(Type, __VA_ARGS__))
#define MEMBERS_NEXT3(Type, member, ...) MEMBERS_ONE(Type, member) __VA_OPT__(MEMBERS_NEXT4(Type, __VA_ARGS__))
#define MEMBERS_NEXT4(Type, member, ...) \
  MEMBERS_ONE(Type, member) __VA_OPT__(MEMBERS_AGAIN MEMBERS_PARENTHESES(Type, __VA_ARGS__))
#define MEMBERS_AGAIN() MEMBERS_NEXT
#define MEMBERS_PARENTHESES ()
#define MEMBERS_EXPAND(...) MEMBERS_EXPAND4(MEMBERS_EXPAND4(MEMBERS_EXPAND4(MEMBERS_EXPAND4(__VA_ARGS__))))
#define MEMBERS_EXPAND4(...) MEMBERS_EXPAND3(MEMBERS_EXPAND3(MEMBERS_EXPAND3(MEMBERS_EXPAND3(__VA_ARGS__))))
#define MEMBERS_EXPAND3(...) MEMBERS_EXPAND2(MEMBERS_EXPAND2(MEMBERS_EXPAND2(MEMBERS_EXPAND2(__VA_ARGS__))))
#define MEMBERS_EXPAND2(...) MEMBERS_EXPAND1(MEMBERS_EXPAND1(MEMBERS_EXPAND1(MEMBERS_EXPAND1(__VA_ARGS__))))
#define MEMBERS_EXPAND1(...) __VA_ARGS__

#define COMPONENT(Type, ...)                                          \
  [[maybe_unused]] static const ComponentType& Type##ComponentType = \
      members::enlist<Type>(#Type, {MEMBERS_EACH(Type, __VA_ARGS__)});
