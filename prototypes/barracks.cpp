#include "prototypes/barracks.h"

#include <algorithm>

#include "platform/object.h"
#include "prototypes/strategic_map.h"
#include "store/record.h"

void ArmsInformation::onStart() { barracksController = findOne<BarracksController>(); }

void ArmsInformation::ClickRole() { barracksController->CurrentSoldierButton(_roleTag, _commission); }

void BarracksController::onStart() { sceneMainManagerContorller = findOne<SceneMainManagerContorller>(); }

void BarracksController::say(const std::string& message) {
  informationPromptText->text = message;
  informationPromptBox->show();
}

void BarracksController::showArmy() {
  _armyInformation[0]->text = "军资:" + std::to_string(_currentArmyFunds);
  _armyInformation[1]->text = "人数:" + std::to_string(_currentArmyProperty->_peoples) + "/9";
}

void BarracksController::CurrentArmyProperty() {
  _currentArmyProperty = sceneMainManagerContorller->_currentArmyProperty;
  _currentArmyFunds = _currentArmyProperty->_funds;
  _recruitLv = sceneMainManagerContorller->_currentNodeProperty->_recruitLv;
  RecruitRole(_recruitLv);
  // What was chosen elsewhere is perhaps not to be had here.
  _currentRoleTag.clear();
  for (const Ref<Text>& line : _roleInformation) line->text = "";
  showArmy();
}

void BarracksController::RecruitRole(int recruitLv) {
  for (size_t i = 0; i < _recruitTroops.size(); ++i) _recruitTroops[i]->show(static_cast<int>(i) < recruitLv);
}

void BarracksController::CurrentSoldierButton(const std::string& roleTag, int commission) {
  _currentRoleTag = roleTag;
  _currentRoleCommission = commission;
  const Record unit(roleTag);
  _roleInformation[0]->text = unit.text("NAME");
  constexpr std::pair<const char*, const char*> numbers[] = {
      {"Hp:", "MHP"},    {"力量:", "POW"}, {"精神:", "SPI"}, {"物防:", "PDEF"},
      {"魔防:", "MDEF"}, {"暴击:", "CRI"}, {"速度:", "SPE"}};
  for (size_t i = 0; i < std::size(numbers); ++i)
    _roleInformation[i + 1]->text = numbers[i].first + std::to_string(unit.integer(numbers[i].second));
  _roleInformation[8]->text = "佣金:" + std::to_string(commission) + "/名";
}

void BarracksController::RecruitButton() {
  ArmyProperty& army = *_currentArmyProperty;
  if (army._peoples >= 9) return say("部队人数已满！");
  if (_currentRoleTag.empty()) return say("先挑一个人。");
  if (_currentArmyFunds < _currentRoleCommission) return say("你的钱不够！");
  const auto free = std::ranges::find(army.RoleNameTags, "");
  if (free == army.RoleNameTags.end()) return;
  const auto slot = static_cast<size_t>(free - army.RoleNameTags.begin());
  const Record unit(_currentRoleTag);
  army.RoleNameTags[slot] = _currentRoleTag;
  army.RoleExps[slot] = 0;
  army.RoleHp[slot] = unit.integer("MHP");
  army.RoleLvs[slot] = 1;
  say("你花费了" + std::to_string(_currentRoleCommission) + "金币招募了一名" + unit.text("NAME") + "！");
  ++army._peoples;
  army._funds -= _currentRoleCommission;
  _currentArmyFunds -= _currentRoleCommission;
  showArmy();
}

void BarracksController::TroopFormation() {
  _currentArmyProperty = sceneMainManagerContorller->_currentArmyProperty;
  _locationExchange = false;
  const ArmyProperty& army = *_currentArmyProperty;
  for (size_t i = 0; i < army.slots; ++i) {
    const std::string& unit = army.RoleNameTags[i];
    _roleName[i]->text = unit.empty() ? "空" : Record(unit).text("NAME") + "\r\nLv:" + std::to_string(army.RoleLvs[i]);
  }
}

void BarracksController::SelectedLocation(int tag) {
  if (!_locationExchange) {
    _currentSelectedLocation = tag;
    _compositionOptions->show();
    return;
  }
  ArmyProperty& army = *_currentArmyProperty;
  const auto from = static_cast<size_t>(_currentSelectedLocation), to = static_cast<size_t>(tag);
  std::swap(army.RoleNameTags[from], army.RoleNameTags[to]);
  std::swap(army.RoleLvs[from], army.RoleLvs[to]);
  std::swap(army.RoleExps[from], army.RoleExps[to]);
  std::swap(army.RoleHp[from], army.RoleHp[to]);
  TroopFormation();
}

void BarracksController::Exchange() { _locationExchange = true; }

COMPONENT(ArmsInformation, _roleTag, _commission, ClickRole)
COMPONENT(BarracksController, _roleInformation, informationPromptBox, informationPromptText, _armyInformation,
          _compositionOptions, _roleName, _recruitTroops, CurrentArmyProperty, RecruitButton, TroopFormation,
          SelectedLocation, Exchange)
