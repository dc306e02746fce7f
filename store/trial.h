// Tries an operation out, to tell the player what it would do before he pays: all that is written while a Trial exists is
// taken back when it goes, chance included.
//   const Trial trial;
//   gear::enhance(piece);
//   show(worth(piece));
#pragma once

#include "platform/random.h"
#include "platform/store.h"

class Trial {
 public:
  Trial() { store().remember(); }
  ~Trial() {
    store().undo();
    rng() = chance_;
  }
  Trial(const Trial&) = delete;

 private:
  const Random chance_ = rng();
};
