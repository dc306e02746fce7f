#include "platform/object.h"

#include <algorithm>
#include <cmath>

#include "platform/game.h"
#include "platform/guard.h"
#include "platform/numbers.h"
#include "platform/scene/layout.h"

Object::Object(std::string name) : name_(std::move(name)) {}
Object::~Object() = default;

void Object::setTag(std::string_view tag) {
  if (tag == tag_) return;
  if (inScene_ && !destroyed_) {
    World& world = Game::current().world;
    world.remove(world.tags_, tag_, *this);
    world.add(world.tags_, tag, *this);
  }
  tag_ = tag;
}

void Object::setName(std::string_view name) {
  if (inScene_ && !destroyed_) {
    World& world = Game::current().world;
    world.remove(world.names_, name_, *this);
    world.add(world.names_, name, *this);
  }
  name_ = name;
}

void Object::show(bool on) {
  if (shown_ == on) return;
  shown_ = on;
  refreshActive();
}

void Object::refreshActive() {
  const bool active = inScene_ && !destroyed_ && shown_ && (!parent_ || parent_->active_);
  if (active == active_) return;
  active_ = active;
  const Tick now = Game::current().now();
  if (!active) activeUntil_ = now;
  if (active && activeUntil_ != now) activeSince_ = now;  // not if it was only away while a page was filled anew
  if (active) Game::current().world.startsDue_ = true;
  for (const auto& child : children_) child->refreshActive();
}

// --- Places -------------------------------------------------------------------------------------------------------

Vec2 Object::toWorld(Vec2 local) const {
  for (const Object* at = this; at; at = at->parent_) {
    local = turned(local * at->scale, at->turn) + at->place;
    if (at->parent_) local += at->parent_->origin;
  }
  return local;
}

Vec2 Object::toLocal(Vec2 world) const {
  const Vec2 flat = turned(placeFor(world) - place, -turn);
  return {ratio(flat.x, scale.x), ratio(flat.y, scale.y)};
}

Vec2 Object::worldScale() const {
  Vec2 all = scale;
  for (const Object* above = parent_; above; above = above->parent_) all = all * above->scale;
  return all;
}

float Object::worldTurn() const {
  float sum = turn;
  for (const Object* above = parent_; above; above = above->parent_)
    sum = above->turn + (above->scale.x * above->scale.y < 0 ? -sum : sum);  // as in a mirror
  return sum;
}

void Object::moveIn(float seconds, Vec2 world, const Component* on, std::string_view then, Argument argument) {
  Game& game = Game::current();
  game.tweens.add(*this, placeFor(world), game.now(), framesIn(seconds),
                  {.on = on, .operation = std::string(then), .argument = std::move(argument)});
  game.stayAwake();  // it may touch something on its way
}

void Object::moveAt(float speed, Vec2 world, const Component* on, std::string_view then, Argument argument) {
  moveIn(ratio(distance(worldPlace(), world), speed), world, on, then, std::move(argument));
}

bool Object::moving() const { return Game::current().tweens.moving(*this); }
void Object::stopMoving() { Game::current().tweens.stop(*this); }

// --- Family -------------------------------------------------------------------------------------------------------

Object& Object::addChild(std::unique_ptr<Object> child) {
  child->parent_ = this;
  children_.push_back(std::move(child));
  return *children_.back();
}

void Object::setParent(Object& parent, bool keepWorldPlace) {
  if (destroyed_) return;  // it goes from where it stands
  if (!parent_) throw std::logic_error("a template has no place in the world: make a copy with create()");
  for (const Object* above = &parent; above; above = above->parent_) {
    if (above == this) throw std::logic_error("an object cannot stand under itself");
  }
  const Vec2 world = worldPlace();
  Game::current().tweens.changeParent(*this, parent);
  auto& siblings = parent_->children_;
  const auto self = std::ranges::find(siblings, this, &std::unique_ptr<Object>::get);
  std::unique_ptr<Object> owned = std::move(*self);
  siblings.erase(self);
  parent.addChild(std::move(owned));
  if (keepWorldPlace) setWorldPlace(world);
  refreshActive();
}

void Object::keep() { setParent(Game::current().world.root()); }

Ref<Object> Object::child(std::string_view name) const {
  for (const auto& child : children_) {
    if (child->name_ == name && !child->destroyed_) return *child;
  }
  for (const auto& child : children_) {
    if (const auto found = child->child(name)) return found;
  }
  return {};
}

// --- Components ---------------------------------------------------------------------------------------------------

Component* Object::component(const ComponentType& type) const {
  for (const auto& component : components_) {
    if (component->type_ == &type) return component.get();
  }
  return nullptr;
}

Component& Object::add(const ComponentType& type) {
  components_.push_back(type.make());
  Component& component = *components_.back();
  component.object_ = this;
  component.type_ = &type;
  if (inScene_ && !destroyed_) {
    Game::current().world.enter(component);
    guarded(type.name, "onCreate", [&component] { component.onCreate(); });
  }
  return component;
}

// --- Cloning ------------------------------------------------------------------------------------------------------

Object::Object(const Object& original, const Parts& parts)
    : Referable(original),
      layer(original.layer),
      place(original.place),
      scale(original.scale),
      turn(original.turn),
      mirrored(original.mirrored),
      size(original.size),
      order(original.order),
      opacity(original.opacity),
      pose(original.pose),
      origin(original.origin),
      layout(original.layout ? std::make_unique<LayoutRule>(*original.layout) : nullptr),
      name_(original.name_),
      tag_(original.tag_),
      shown_(original.shown_) {
  for (const ComponentType* part : parts) {
    const Component* component = original.component(*part);
    if (!component) continue;
    components_.push_back(part->copy(*component));
    components_.back()->object_ = this;
  }
}

Object::Object(const Object& original) : Object(original, Parts()) {
  for (const auto& component : original.components_) {
    components_.push_back(component->type_->copy(*component));
    components_.back()->object_ = this;
  }
  for (const auto& child : original.children_) {
    if (!child->destroyed_) addChild(std::unique_ptr<Object>(new Object(*child)));
  }
}

std::unique_ptr<Object> Object::clone() const {
  Cloning cloning;
  const auto prepare = [&cloning](const Object& object, const auto& self) -> void {
    cloning.prepare(object);
    for (const auto& component : object.components_) cloning.prepare(*component);
    for (const auto& child : object.children_) {
      if (!child->destroyed_) self(*child, self);
    }
  };
  prepare(*this, prepare);
  return std::unique_ptr<Object>(new Object(*this));
}

namespace {
Ref<Object> enterCopy(std::unique_ptr<Object> copy, Object& parent, Vec2 place, bool inWorld) {
  World& world = Game::current().world;
  Object& object = parent.addChild(std::move(copy));
  if (inWorld) {
    object.setWorldPlace(place);
  } else {
    object.place = place;
  }
  object.show();
  if (object.layout) {
    object.layout->placedByCode = true;
    layOut(parent, object);
  }
  world.enter(object);
  Game::current().stayAwake();
  const Ref<Object> created = object;  // its own callbacks may destroy it
  world.create(object);
  return created;
}
}  // namespace

Object& createObject(std::string name, Ref<Object> parent) {
  Game& game = Game::current();
  Object& object = (parent ? *parent : game.scenes.field()).addChild(std::make_unique<Object>(std::move(name)));
  game.world.enter(object);
  return object;
}

Ref<Object> create(Ref<Object> original, Ref<Object> parent, Vec2 place) {
  return enterCopy(original->clone(), *parent, place, false);
}

Ref<Object> createAt(Ref<Object> original, Vec2 world, Ref<Object> parent) {
  return enterCopy(original->clone(), parent ? *parent : Game::current().scenes.field(), world, true);
}

void destroy(Ref<Object> object) {
  if (object) Game::current().world.leave(*object);
}

void destroy(Ref<Object> object, float afterSeconds) {
  if (!object) return;
  Game& game = Game::current();
  game.schedule.add(game.now() + framesIn(afterSeconds), {.destroys = object});
}

void destroyComponent(Reference component) {
  if (component) Game::current().world.leave(static_cast<Component&>(*component.target()));
}

std::vector<Ref<Object>> findTagged(std::string_view tag) { return Game::current().world.tagged(tag); }
Ref<Object> findOneTagged(std::string_view tag) { return Game::current().world.firstTagged(tag); }
Ref<Object> findObject(std::string_view name) { return Game::current().world.named(name); }

const std::vector<Component*>& findComponents(const ComponentType& type) { return Game::current().world.ofType(type); }

Reference findComponent(const ComponentType& type) {
  const auto& all = Game::current().world.ofType(type);
  return all.empty() ? Reference() : Reference(all.front());
}
