// What each of the player's units has done so far, in the battle's menu, and what it suffered from whom. Who falls is
// also told on the field, until the player has read it.
#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "platform/controls.h"

class VariableController;

class Deeds : public Component {
 public:
  void onStart() override;
  void UpdateRoleDamageShow(int position);

  // By somebody's hand, or nobody's.
  void hurt(const VariableController& unit, int damage, const VariableController* by);
  void fell(const VariableController& unit, const VariableController* by);
  void forgetFallen();  // those of the last phase
  void hideFallen();
  void keepFallen();  // for as long as it takes to read them
  // How the player's leader fell, or else the last one who did; "" when nobody has.
  const std::string& lastFall() const { return leaderFell_.empty() ? lastFell_ : leaderFell_; }

  std::array<Ref<Text>, 12> _RoleNameTextShows;
  std::array<Ref<Text>, 14> _RoledamageTextShows;  // the last two: of all together, dealt and taken
  std::array<Ref<Text>, 12> sufferedTexts;
  Ref<Text> fallen;
  std::string nobodysHand;  // what hurts just now without anybody's hand, if it has a name

 private:
  std::string causeOf(const VariableController& unit, const VariableController* by) const;
  void tell(size_t position);

  std::array<std::map<std::string, int>, 12> suffered_;  // by position: from whom, and how much
  std::array<std::string, 12> fellTo_;
  std::vector<std::string> fallen_;  // in this phase
  std::string leaderFell_, lastFell_;
};
