#include "platform/world.h"

#include <algorithm>
#include <utility>

#include "platform/guard.h"

World::World() : root_(std::make_unique<Object>("")) {
  root_->inScene_ = root_->active_ = true;
}
World::~World() = default;

// --- Coming and going ---------------------------------------------------------------------------------------------

void World::add(Index& index, std::string_view key, Object& object) {
  if (key.empty()) return;
  auto found = index.find(key);
  if (found == index.end()) found = index.emplace(std::string(key), std::vector<Object*>()).first;
  std::vector<Object*>& list = found->second;
  list.insert(std::ranges::upper_bound(list, object.sequence_, {}, &Object::sequence_), &object);
}

void World::remove(Index& index, std::string_view key, Object& object) {
  const auto found = index.find(key);
  if (found == index.end()) return;
  found->second.erase(std::ranges::lower_bound(found->second, object.sequence_, {}, &Object::sequence_));
}

void World::enter(Object& tree) {
  ++objects_;
  tree.sequence_ = ++sequence_;
  tree.inScene_ = true;
  add(tags_, tree.tag_, tree);
  add(names_, tree.name_, tree);
  for (const auto& component : tree.components_) enter(*component);
  for (const auto& child : tree.children_) enter(*child);
  tree.refreshActive();
}

void World::enter(Component& component) {
  const ComponentType& type = component.type();
  component.sequence_ = ++sequence_;
  if (types_.size() <= type.index) types_.resize(ComponentType::all().size());
  types_[type.index].push_back(&component);
  if (type.frames) frames_.push_back(&component);
  if (type.starts || type.frames) {
    unstarted_.push_back(component);
    startsDue_ = true;
  }
}

void World::create(Object& tree) {
  std::vector<Ref<Component>> components;
  const auto collect = [&components](const Object& object, const auto& self) -> void {
    for (const auto& component : object.components_) components.push_back(*component);
    for (const auto& child : object.children_) self(*child, self);
  };
  collect(tree, collect);
  for (const Ref<Component>& component : components) {
    if (component->removed() || component->object().destroyed()) continue;
    guarded(component->type().name, "onCreate", [&] { component->onCreate(); });
  }
}

void World::forget(Component& component) {
  auto& list = types_[component.type().index];
  list.erase(std::ranges::lower_bound(list, component.sequence_, {}, &Component::order));
  if (component.type().frames) std::ranges::replace(frames_, &component, nullptr);
}

void World::leave(Object& tree) {
  if (tree.destroyed_ || !tree.parent_) return;  // neither the root nor a template can go
  takeOut(tree);
  tree.refreshActive();
  gone_.push_back(tree);
}

void World::takeOut(Object& tree) {
  if (!std::exchange(tree.destroyed_, true) && tree.inScene_) {
    --objects_;
    remove(tags_, tree.tag_, tree);
    remove(names_, tree.name_, tree);
    for (const auto& component : tree.components_) forget(*component);
  }
  for (const auto& child : tree.children_) takeOut(*child);
}

void World::leave(Component& component) {
  if (component.removed_) return;
  component.removed_ = true;
  forget(component);
  auto& siblings = component.object().components_;
  const auto self = std::ranges::find(siblings, &component, &std::unique_ptr<Component>::get);
  goneComponents_.push_back(std::move(*self));
  siblings.erase(self);
}

void World::deleteGone() {
  for (const Ref<Object>& reference : std::exchange(gone_, {})) {
    Object* object = reference.get();
    if (!object) continue;  // gone with another one
    takeOut(*object);       // and what was put under it since
    std::erase_if(object->parent_->children_, [](const auto& child) { return child->destroyed_; });
  }
  goneComponents_.clear();
}

// --- Callbacks ----------------------------------------------------------------------------------------------------

void World::runStarts() {
  if (!startsDue_ && !switchedOff_) return;
  startsDue_ = switchedOff_ = false;
  const std::vector<Ref<Component>> due = std::exchange(unstarted_, {});
  unstarted_.reserve(due.size());  // most are hidden, and wait on
  for (const Ref<Component>& reference : due) {
    Component* component = reference.get();
    if (!component || component->removed_) continue;
    if (!component->object().active() || !component->enabled) {
      switchedOff_ = switchedOff_ || !component->enabled;
      unstarted_.push_back(reference);
      continue;
    }
    component->started_ = true;
    guarded(component->type().name, "onStart", [component] { component->onStart(); });
  }
}

void World::runFrames() {
  const size_t count = frames_.size();
  for (size_t i = 0; i < count; ++i) {
    Component* component = frames_[i];
    if (!component || !component->started_ || !component->enabled || !component->object().active()) continue;
    guarded(component->type().name, "onFrame", [component] { component->onFrame(); });
  }
  std::erase(frames_, nullptr);
}

void World::runSaveChanges() {
  for (const ComponentType* type : ComponentType::all()) {
    if (!type->saves) continue;
    const std::vector<Component*>& list = ofType(*type);
    for (const Ref<Component>& component : std::vector<Ref<Component>>(list.begin(), list.end())) {
      if (component && !component->removed_ && !component->object().destroyed())
        guarded(type->name, "onSaveChange", [&] { component->onSaveChange(); });
    }
  }
}

// --- Searches -----------------------------------------------------------------------------------------------------

std::vector<Ref<Object>> World::tagged(std::string_view tag) const {
  std::vector<Ref<Object>> result;
  if (const auto found = tags_.find(tag); found != tags_.end()) {
    result.reserve(found->second.size());
    for (const Object* object : found->second) {
      if (object->active()) result.emplace_back(object);
    }
  }
  return result;
}

Ref<Object> World::firstTagged(std::string_view tag) const {
  if (const auto found = tags_.find(tag); found != tags_.end()) {
    for (const Object* object : found->second) {
      if (object->active()) return object;
    }
  }
  return {};
}

Ref<Object> World::named(std::string_view name) const {
  const auto found = names_.find(name);
  return found == names_.end() || found->second.empty() ? Ref<Object>() : Ref<Object>(found->second.front());
}

const std::vector<Component*>& World::ofType(const ComponentType& type) const {
  if (types_.size() <= type.index) types_.resize(ComponentType::all().size());
  return types_[type.index];
}
