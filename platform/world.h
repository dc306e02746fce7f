// All objects of the running scenes, with the lists in which they are found, and the order of their callbacks.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "platform/object.h"

class World {
 public:
  World();
  World(World&&) = default;
  World& operator=(World&&) = default;
  ~World();

  // The object under which everything stands that a scene shows.
  Object& root() const { return *root_; }
  // Makes a tree part of the world. Its callbacks do not run yet.
  void enter(Object& tree);
  // Runs the creation callbacks of a tree that has entered.
  void create(Object& tree);
  // Takes a tree out of every search; it is deleted at the end of the frame.
  void leave(Object& tree);
  void leave(Component& component);

  void runStarts();
  // Something was shown or made whose start callback may be due.
  bool startsDue() const { return startsDue_; }
  void runFrames();
  void runSaveChanges();
  void deleteGone();

  std::vector<Ref<Object>> tagged(std::string_view tag) const;
  Ref<Object> firstTagged(std::string_view tag) const;
  Ref<Object> named(std::string_view name) const;
  const std::vector<Component*>& ofType(const ComponentType& type) const;
  size_t objects() const { return objects_; }

 private:
  friend class Object;
  struct Hash {
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
  };
  using Index = std::unordered_map<std::string, std::vector<Object*>, Hash, std::equal_to<>>;
  static void add(Index& index, std::string_view key, Object& object);
  static void remove(Index& index, std::string_view key, Object& object);
  void enter(Component& component);
  void forget(Component& component);
  void takeOut(Object& tree);

  std::unique_ptr<Object> root_;
  uint64_t sequence_ = 0;
  size_t objects_ = 0;
  Index tags_, names_;
  mutable std::vector<std::vector<Component*>> types_;
  std::vector<Component*> frames_;  // those with a per-frame callback; a gap where one left
  std::vector<Ref<Component>> unstarted_;
  bool startsDue_ = false;
  bool switchedOff_ = false;  // one of them is not enabled; nothing tells when it will be
  std::vector<Ref<Object>> gone_;
  std::vector<std::unique_ptr<Component>> goneComponents_;
};
