// A member of the party, beside the floor: who is hurt can be seen at any moment.
#pragma once

#include "platform/controls.h"

class FloorMember : public Component {
 public:
  void onStart() override { onSaveChange(); }
  void onSaveChange() override;

  int place = 0;
  Ref<Image> face;
  Ref<Text> who;
  Ref<Bar> health, mana;
};
