// The barracks of a place: new members for the troop that stands there, and their order.
#pragma once

#include "platform/controls.h"
#include "prototypes/army.h"

class BarracksController;
class SceneMainManagerContorller;

// An offer of the barracks.
class ArmsInformation : public Component {
 public:
  std::string _roleTag;  // the unit
  int _commission = 0;   // its price
  Ref<BarracksController> barracksController;

  void onStart() override;
  void ClickRole();
};

class BarracksController : public Component {
 public:
  Ref<SceneMainManagerContorller> sceneMainManagerContorller;
  Ref<ArmyProperty> _currentArmyProperty;
  std::array<Ref<Text>, 9> _roleInformation;
  Ref<Object> informationPromptBox;
  Ref<Text> informationPromptText;
  int _currentArmyFunds = 0;
  std::string _currentRoleTag;  // the offer that was chosen last
  int _currentRoleCommission = 0;
  std::array<Ref<Text>, 2> _armyInformation;
  Ref<Object> _compositionOptions;
  std::array<Ref<Text>, ArmyProperty::slots> _roleName;
  int _currentSelectedLocation = 0;
  bool _locationExchange = false;  // the next slot that is pressed changes places with the selected one
  int _recruitLv = 0;
  std::array<Ref<Object>, 5> _recruitTroops;

  void onStart() override;
  void CurrentArmyProperty();
  void RecruitRole(int recruitLv);
  void CurrentSoldierButton(const std::string& roleTag, int commission);
  void RecruitButton();
  void TroopFormation();
  void SelectedLocation(int tag);
  void Exchange();

 private:
  void say(const std::string& message);
  void showArmy();
};
