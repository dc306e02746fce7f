#include "prototypes/strategic_map.h"

#include <algorithm>

#include "platform/game.h"
#include "store/record.h"
#include "store/road.h"

void NodeProperty::ClickNode() { sceneMainManagerContorller->CurrentNodeButton(object()); }

void NodeRoads::onDraw(Canvas& canvas, const Spot& spot, float opacity) {
  const float unit = spot.size.y / object().size.y;
  const Color color = Game::current().theme.color("road-ours");
  const auto pixels = [&](const Object& place) {
    const Vec2 from = object().toLocal(place.worldPlace());
    return spot.middle + Vec2{from.x, -from.y} * unit;
  };
  for (const Ref<NodeProperty>& node : findAll<NodeProperty>()) {
    for (const Ref<Object>& other : node->AccessibleNode) {
      if (node->order() > other->get<NodeProperty>()->order()) continue;  // each road once
      drawRoad(canvas, pixels(node->object()), pixels(*other), 15, unit, color, opacity);
    }
  }
}

void SceneMainManagerContorller::onStart() {
  _strategicInterface->show();
  _battleInterface->hide();
}

void SceneMainManagerContorller::say(const std::string& message) {
  informationPromptText->text = message;
  informationPromptBox->show();
}

void SceneMainManagerContorller::readyToMove(bool ready) {
  _ifGetReadyMove = ready;
  if (moveHint) moveHint->show(ready);
}

void SceneMainManagerContorller::CurrentNodeButton(const Object& place) {
  const Ref<NodeProperty> node = place.get<NodeProperty>();
  const Vec2 at = place.worldPlace();
  checkCircle->show();
  checkCircle->setWorldPlace(at);
  _currentFacilitiesName[0]->text = place.name();

  if (!_ifGetReadyMove) {
    _currentNodeProperty = node;
    _currentArmyProperty = node->NodeGarrison ? node->NodeGarrison->get<ArmyProperty>() : nullptr;
    if (_currentArmyProperty) _currentArmyProperty->MaxState();
    barracks->interactable = _currentArmyProperty && _currentArmyProperty->players();
    _actionBox->show();
    _actionBox->setWorldPlace(at + Vec2{200, 0});
    _actionBox_ALayer->show();
    return;
  }
  const auto& near = _currentNodeProperty->AccessibleNode;
  if (std::ranges::find(near, Ref(place)) == near.end()) {
    readyToMove(false);
  } else if (!node->NodeGarrison) {
    _currentArmyProperty->object().moveIn(0.3f, at);
    node->NodeGarrison = std::exchange(_currentNodeProperty->NodeGarrison, nullptr);
    CancelMove();
  } else if (node->NodeGarrison->tag() == "Enemy") {
    _enemyArmyProperty = node->NodeGarrison->get<ArmyProperty>();
    readyToMove(false);
    BattleInterface();
  }
}

// --- What a troop can do on its place -----------------------------------------------------------------------------

namespace {
const std::string nobodysPrompt = "这里根本就没人，你想什么呢！";
const std::string enemysPrompt = "这是敌军，不听你的。";
}  // namespace

void SceneMainManagerContorller::TroopsButton() {
  if (!_currentArmyProperty) {
    const char* lines[] = {"无驻军", "", "", "", "补给(0G)", "训练(0G)"};
    for (size_t i = 0; i < _troopInformation.size(); ++i) _troopInformation[i]->text = lines[i];
    return;
  }
  const ArmyProperty& army = *_currentArmyProperty;
  _troopInformation[0]->text = Record(army.RoleNameTags[0]).text("NAME") + " Lv" + std::to_string(army.RoleLvs[0]);
  _troopInformation[1]->text = "战斗力:" + shortest(army.HpState());
  _troopInformation[2]->text = "部队数:" + std::to_string(army._peoples);
  _troopInformation[3]->text = "资金:" + std::to_string(army._funds);
  _troopInformation[4]->text = "补给(" + std::to_string(2 * army._peoples) + "G)";
  _troopInformation[5]->text = "训练(" + std::to_string(5 * army._peoples) + "G)";
}

bool SceneMainManagerContorller::canPay(int cost) {
  if (!_currentArmyProperty) {
    say(nobodysPrompt);
  } else if (!_currentArmyProperty->players()) {
    say(enemysPrompt);
  } else if (_currentArmyProperty->_funds < cost) {
    say("你的钱不够！");
  } else {
    return true;
  }
  return false;
}

void SceneMainManagerContorller::SupplyButton() {
  if (!_currentNodeProperty) return;
  if (!_currentNodeProperty->_supply) return say("该位置不可补给");
  const int cost = _currentArmyProperty ? 2 * _currentArmyProperty->_peoples : 0;
  if (!canPay(cost)) return;
  ArmyProperty& army = *_currentArmyProperty;
  for (size_t i = 0; i < army.slots; ++i) {
    if (!army.RoleNameTags[i].empty())
      army.RoleHp[i] = std::min(army.RoleMaxHp[i], army.RoleHp[i] + whole(army.RoleMaxHp[i] * 0.2));
  }
  army._funds -= cost;
  say("你的部队恢复了20%的战斗力！但是你失去了" + std::to_string(cost) + "个金币");
}

void SceneMainManagerContorller::TrainingButton() {
  if (!_currentNodeProperty) return;
  if (!_currentNodeProperty->_training) return say("这个地方不能训练部队！");
  const int cost = _currentArmyProperty ? 5 * _currentArmyProperty->_peoples : 0;
  if (!canPay(cost)) return;
  ArmyProperty& army = *_currentArmyProperty;
  for (size_t i = 0; i < army.slots; ++i) {
    if (army.RoleNameTags[i].empty()) continue;
    army.RoleExps[i] += 20;
    army.LvIncrease(static_cast<int>(i));
  }
  army._funds -= cost;
  say("你的部队获得了20的经验值！但是你失去了" + std::to_string(cost) + "个金币");
}

void SceneMainManagerContorller::TroopDetailsButton() {
  for (size_t i = 0; i < ArmyProperty::slots; ++i) {
    const bool empty = !_currentArmyProperty || _currentArmyProperty->RoleNameTags[i].empty();
    troopDetailsName[i]->text = "空位置";
    troopDetailsHp[i]->text = troopDetailsExp[i]->text = "";
    if (empty) continue;
    const ArmyProperty& army = *_currentArmyProperty;
    const std::string level = std::to_string(army.RoleLvs[i]);
    troopDetailsName[i]->text = Record(army.RoleNameTags[i]).text("NAME") + "Lv:" + level;
    troopDetailsHp[i]->text = std::to_string(army.RoleHp[i]) + "/" + std::to_string(army.RoleMaxHp[i]) + "\r\n0/100";
    troopDetailsExp[i]->text = std::to_string(army.RoleExps[i]) + "/" + std::to_string(army.RoleLvs[i] * 20);
  }
}

void SceneMainManagerContorller::MoveButton() {
  if (!_currentArmyProperty) return say(nobodysPrompt);
  if (!_currentArmyProperty->players()) return say(enemysPrompt);
  readyToMove(true);
}

void SceneMainManagerContorller::CancelMove() {
  _currentNodeProperty = nullptr;
  _currentArmyProperty = _enemyArmyProperty = nullptr;
  readyToMove(false);
}

COMPONENT(NodeProperty, NodeGarrison, _recruitLv, _supply, _training, AccessibleNode, sceneMainManagerContorller,
          ClickNode)
COMPONENT(NodeRoads)
COMPONENT(SceneMainManagerContorller, _actionBox, _actionBox_ALayer, _troopInformation, _currentFacilitiesName,
          informationPromptBox, informationPromptText, troopDetailsName, troopDetailsHp, troopDetailsExp, checkCircle,
          moveHint, barracks, allRoles, _battleInterface, _strategicInterface, _playerGenerationLocation,
          _enemyGenerationLocation, TroopsButton, SupplyButton, TrainingButton, TroopDetailsButton, MoveButton,
          CancelMove)
