// What each of the player's units has done so far, in the battle's menu.
#pragma once

#include <array>

#include "platform/controls.h"

class Deeds : public Component {
 public:
  void onStart() override;
  void UpdateRoleDamageShow(int position);

  std::array<Ref<Text>, 12> _RoleNameTextShows;
  std::array<Ref<Text>, 14> _RoledamageTextShows;  // the last two: of all together, dealt and taken
};
