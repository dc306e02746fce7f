// For tests of the engine: small scenes from texts, and a component that writes down what happens to it.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/controls.h"
#include "tests/errors.h"
#include "tests/player.h"

// What happened, in order: "hero starts", "shot touches wall". Each Stage begins a new list.
inline std::vector<std::string> story;

// Takes the story so far.
inline std::vector<std::string> told() { return std::exchange(story, {}); }

// Tells what happens to it, and does what a test puts into `act` in every callback.
class Probe : public Component {
 public:
  Ref<Object> object1, object2;
  Ref<Probe> probe;
  std::vector<Ref<Object>> objects;
  Ref<Text> text;
  Ref<Bar> bar;
  int number = 0;
  std::string word;
  bool quiet = false;  // tells only of contacts and calls
  std::function<void(Probe& self, const std::string& callback)> act;

  void onCreate() override { happens("is made"); }
  void onStart() override { happens("starts"); }
  void onFrame() override {
    if (act) act(*this, "frame");
  }
  void onContact(Object& other) override { happens("touches " + other.name(), true); }

  void hear(const std::string& what) { happens("hears " + what, true); }
  void count(int amount) {
    number += amount;
    happens("counts " + std::to_string(number), true);
  }
  void ping() { happens("pings", true); }
  void fail() { object1->hide(); }  // nothing is there

 private:
  void happens(const std::string& what, bool always = false) {
    if (always || !quiet) story.push_back(object().name() + " " + what);
    if (act) act(*this, what);
  }
};

// A game with an empty scene, or with one of panels that are given as texts.
class Stage : public Player {
 public:
  Stage() : Stage("<panel/>") {}
  explicit Stage(const std::string& panel) : Stage({{"panel", panel}}) {}
  explicit Stage(const std::vector<std::pair<std::string, std::string>>& panels) {
    story.clear();
    game.scenes.loadTexts(panels);
  }
  // An object with a probe, in the scene's field.
  Probe& probe(const std::string& name, Vec2 place = {}, Ref<Object> parent = {}) {
    Object& object = createObject(name, parent);
    object.place = place;
    return object.add<Probe>();
  }
};
