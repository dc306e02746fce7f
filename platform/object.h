// Objects: the things a scene is made of. An object has a name, a tag, a place, a box and components.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/clockwork.h"
#include "platform/component.h"
#include "platform/geometry.h"
#include "platform/ref.h"

struct LayoutRule;

// How a clip of an animation shifts an object's look; no rule reads it.
struct Pose {
  Vec2 shift;
  Vec2 scale{1, 1};
  float turn = 0;
  float opacity = 1;
};

class Object : public Referable {
 public:
  explicit Object(std::string name);
  ~Object() override;

  const std::string& name() const { return name_; }
  const std::string& tag() const { return tag_; }
  void setTag(std::string_view tag);
  void setName(std::string_view name);
  int layer = 0;

  // Middle of the box, measured from the parent's middle in the parent's units; y runs up.
  Vec2 place;
  Vec2 scale{1, 1};
  float turn = 0;         // degrees against the clock
  bool mirrored = false;  // looks the other way
  Vec2 size;
  int order = 0;  // higher is drawn above, within the panel; adds to the parent's
  float opacity = 1;
  Pose pose;
  Vec2 origin;  // from where its children's places are measured: not the middle in a scroll view

  bool shown() const { return shown_; }
  void show(bool on = true);
  void hide() { show(false); }
  // Part of a scene, and shown with all its parents.
  bool active() const { return active_; }
  Tick activeSince() const { return activeSince_; }
  bool destroyed() const { return destroyed_; }

  Object* parent() const { return parent_; }
  const std::vector<std::unique_ptr<Object>>& children() const { return children_; }
  // Moves the object under another one; its place in the world stays, or its local place does.
  void setParent(Object& parent, bool keepWorldPlace = true);

  Vec2 worldPlace() const { return toWorld({0, 0}); }
  void setWorldPlace(Vec2 world) { place = placeFor(world); }
  // The local place at which it would stand there in the world.
  Vec2 placeFor(Vec2 world) const { return parent_ ? parent_->toLocal(world) - parent_->origin : world; }
  Vec2 toWorld(Vec2 local) const;
  Vec2 toLocal(Vec2 world) const;
  Vec2 worldScale() const;
  float worldTurn() const;

  // A component of this object, or none.
  template <class T>
  Ref<T> get() const {
    return Ref<T>(static_cast<T*>(component(typeOf<T>())));
  }
  template <class T>
  T& add() {
    return static_cast<T&>(add(typeOf<T>()));
  }
  Component* component(const ComponentType& type) const;
  Component& add(const ComponentType& type);
  const std::vector<std::unique_ptr<Component>>& components() const { return components_; }
  // A child, or a child's child, by name; or none.
  Ref<Object> child(std::string_view name) const;

  // Straight to a place in the world, in a time or at a speed (units a second). At the end the object stands exactly
  // there, and `then` (an operation of `on`) is called, also when there was no way to go. A new move replaces the old.
  void moveIn(float seconds, Vec2 world, const Component* on = nullptr, std::string_view then = {},
              Argument argument = {});
  void moveAt(float speed, Vec2 world, const Component* on = nullptr, std::string_view then = {},
              Argument argument = {});
  bool moving() const;
  void stopMoving();

  // Kept when the scene changes.
  void keep();

  // For the scene loader and `create`.
  Object& addChild(std::unique_ptr<Object> child);
  std::unique_ptr<Object> clone() const;
  // With only these components, and nothing under it, in a Cloning of the caller's.
  std::unique_ptr<Object> cloneAlone(const std::vector<const ComponentType*>& parts) const {
    return std::unique_ptr<Object>(new Object(*this, parts));
  }
  std::unique_ptr<LayoutRule> layout;

 private:
  friend class World;
  using Parts = std::vector<const ComponentType*>;
  Object(const Object& original);  // with all that stands under it
  Object(const Object& original, const Parts& parts);
  void refreshActive();

  std::string name_, tag_;
  Object* parent_ = nullptr;
  std::vector<std::unique_ptr<Object>> children_;
  std::vector<std::unique_ptr<Component>> components_;
  uint64_t sequence_ = 0;
  bool shown_ = true, active_ = false, inScene_ = false, destroyed_ = false;
  Tick activeSince_ = 0, activeUntil_ = ~Tick{0};
};

template <class T>
Ref<T> Component::sibling() const {
  return object().get<T>();
}

// A new object with nothing in it, under a parent or in the scene's field: give it components with `add`.
Object& createObject(std::string name, Ref<Object> parent = {});
// Clones a template or a live object, with all its current values, and shows it: under a parent at a local place ...
Ref<Object> create(Ref<Object> original, Ref<Object> parent, Vec2 place = {});
// ... or at a place in the world, then under a parent if one is given.
Ref<Object> createAt(Ref<Object> original, Vec2 world, Ref<Object> parent = {});

// Takes the object out of every search at once; it can be read until the frame ends. Nothing happens to none.
void destroy(Ref<Object> object);
void destroy(Ref<Object> object, float afterSeconds);
// Takes one component off its object.
void destroyComponent(Reference component);

// Searches. By tag: only objects that are shown with all their parents, in order of creation.
std::vector<Ref<Object>> findTagged(std::string_view tag);
Ref<Object> findOneTagged(std::string_view tag);
// By name or type: hidden ones too.
Ref<Object> findObject(std::string_view name);
const std::vector<Component*>& findComponents(const ComponentType& type);
Reference findComponent(const ComponentType& type);

template <class T>
std::vector<Ref<T>> findAll() {
  const std::vector<Component*>& found = findComponents(typeOf<T>());
  std::vector<Ref<T>> result(found.size());
  for (size_t k = 0; k < found.size(); ++k) static_cast<Reference&>(result[k]) = Reference(found[k]);
  return result;
}
template <class T>
Ref<T> findOne() {
  Ref<T> result;
  static_cast<Reference&>(result) = findComponent(typeOf<T>());
  return result;
}
