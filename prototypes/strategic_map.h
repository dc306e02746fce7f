// A map of places on which troops stand. A troop that moves onto an enemy's place begins a battle (queue_battle.h).
#pragma once

#include "platform/controls.h"
#include "prototypes/army.h"

class SceneMainManagerContorller;

// A place of the map.
class NodeProperty : public Component {
 public:
  Ref<Object> NodeGarrison;  // the troop that stands here
  int _recruitLv = 0;        // how many of the five offers the barracks have here
  bool _supply = false, _training = false;
  std::vector<Ref<Object>> AccessibleNode;  // one move away
  Ref<SceneMainManagerContorller> sceneMainManagerContorller;

  void ClickNode();
};

// The roads between all places.
class NodeRoads : public Component {
 public:
  void onDraw(Canvas& canvas, const Spot& spot, float opacity) override;
};

class SceneMainManagerContorller : public Component {
 public:
  Ref<Object> _actionBox, _actionBox_ALayer;
  std::array<Ref<Text>, 6> _troopInformation;
  std::array<Ref<Text>, 1> _currentFacilitiesName;
  Ref<Object> informationPromptBox;
  Ref<Text> informationPromptText;
  std::array<Ref<Text>, ArmyProperty::slots> troopDetailsName, troopDetailsHp, troopDetailsExp;
  Ref<Object> checkCircle;
  Ref<Object> moveHint;    // shown while the next click on a place is the target of a move
  Ref<Button> barracks;    // the way there, for own troops only
  Ref<NodeProperty> _currentNodeProperty;
  Ref<ArmyProperty> _currentArmyProperty, _enemyArmyProperty;
  bool _ifGetReadyMove = false;

  // For the battle: a template for each kind of role, the two screens, and where the first role of each side stands.
  std::vector<Ref<Object>> allRoles;
  Ref<Object> _battleInterface, _strategicInterface;
  Ref<Object> _playerGenerationLocation, _enemyGenerationLocation;

  void onStart() override;
  void CurrentNodeButton(const Object& place);
  void TroopsButton();
  void SupplyButton();
  void TrainingButton();
  void TroopDetailsButton();
  void MoveButton();
  void CancelMove();

  void BattleInterface();
  void RoleAttributeAssignment(Object& role, const std::string& roleTag, int lv, int exp, int hp);
  // An enemy's role: always in full health.
  void E_RoleAttributeAssignment(Object& role, const std::string& roleTag, int lv, int exp);
  using Roles = std::vector<Ref<Object>>;
  void VictoryInBattle(const Roles& roles);
  void FailureInBattle(const Roles& roles);
  void DrawInBattle(const Roles& roles);
  // The roles that are left become the troop.
  void EndOfBattleRoleData(const Roles& roles, ArmyProperty& armyProperty);
  void ClearRole(const Roles& roles);

 private:
  void say(const std::string& message);
  bool canPay(int cost);
  void readyToMove(bool ready);
  void deploy(const ArmyProperty& army, const Ref<Object>& first, float back);
  void leaveBattle(const Roles& roles, const std::string& outcome);
};
