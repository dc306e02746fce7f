#include "platform/component.h"
#include "platform/object.h"
#include "store/dungeon.h"

// Lies over a room of the house that opens with the dungeon, as long as it is closed.
class HomeLock : public Component {
 public:
  void onSaveChange() override { object().show(dungeon::unlocked() == 0); }
};

COMPONENT(HomeLock)
