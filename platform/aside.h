// A world beside the running one, to see in it what would happen. While an Aside exists, all that is found, made, moved
// and called later is in there, and goes with it: time and looks are then as before. A Trial (store/trial.h) does the
// same for the save and for chance.
//   Aside aside(findTagged("Enemy"), {&typeOf<Animator>()});
//   aside.frame();  // for aside.copies
#pragma once

#include <vector>

#include "platform/clockwork.h"
#include "platform/contacts.h"
#include "platform/random.h"
#include "platform/world.h"

class Aside {
 public:
  // Copies these objects, at their places: each with such components, and with nothing under it. What they refer to
  // among themselves are the copies; anything else reads as none.
  Aside(const std::vector<Ref<Object>>& originals, const std::vector<const ComponentType*>& parts);
  ~Aside();
  Aside(const Aside&) = delete;

  std::vector<Ref<Object>> copies;  // in the order of their originals

  void frame();

 private:
  void exchange();  // with what the game has

  World world_;
  Schedule schedule_;
  Tweens tweens_;
  Contacts contacts_;
  Tick now_, awakeUntil_;
  Random looks_;
};
