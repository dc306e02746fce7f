// Plays the enemy's phase: every unit that the enemy controls, one after the other. A unit chooses a skill, a target
// and a cell, goes there, and strikes; each step calls the next one after a while, so that moves and clips have time to
// play.
//
// turns.cpp picks the unit, steps.cpp is what it does, and targets.h says whom it goes for and why.
#pragma once

#include <string>
#include <vector>

#include "combat/unit/variable_controller.h"
#include "platform/sound/sounds.h"

class MainManagerController;
class MoveController;

class EnemyAI : public Component {
 public:
  void onStart() override;

  // The phase.
  void ActionController();
  void Execute();
  void Execute_1();
  void HuiHeJieShu();
  void HuoQuDangQianKeXingDongDanWei();
  // One unit's turn, in this order.
  void GongJiFangShi();              // which skill
  void YiDongFanWei();               // where it can go
  void RecentlyDistanceCotroller();  // whom it goes for
  void RecentlyGeZiCotroller();      // where it goes
  void ShiYongDaoJu(PlayerHealth& roleHealth);
  void Moving();
  void moveE();
  void RangeE();                  // it has arrived: what is in reach
  void RecentlyEnemyControlle();  // whom it hits
  void JiNengZhiXing();

  // How many times as fast as its time the window shows the phase. At double speed, what the enemy does among himself
  // passes quickly, but what befalls the player's units is seen, and no phase lasts 15 s. At usual speed only what can't
  // be seen passes quickly.
  int pace() const;
  void watch(const VariableController& unit, float seconds);
  void lookAway() { watched_ = false; }

  // The way to a cell, step by step over those that the unit can reach. Units go straight and do not need it.
  void Navigations(Vec2 ZhongDianPoint);

  bool AIZhiXingKaiGuan = false;  // off once the battle is decided
  Units Roles;                    // those that it plays in this phase
  int ActionNumber = 0;
  Ref<Object> CurrentRole, CurrentEnemy;
  Vec2 CurrenGeZi;  // where the unit goes
  int Locomotivity = 3, AttackPattern = 1, CurrentAttackRange = 1, StrikingDistance = 0;
  std::string CurrentSkillType;
  bool XURUO = false;  // the unit is weak, and would rather help itself
  std::vector<int> skills;
  std::vector<Vec2> MoveGeZi, AttackGeZi;  // the cells that it can reach, and those that its skill reaches
  std::vector<Vec2> Pos;                   // the steps of the last way

 private:
  VariableController* unit() const;
  bool goesOn() const;
  void next(float seconds) { after(seconds, "Execute"); }
  void show(VariableController& unit) const;
  int haste() const;
  bool actsUnseen() const;
  void follow(const VariableController& unit) const;
  const Object* goal() const;          // whom or what it goes for, as long as that is there
  VariableController* victim() const;  // ... if he is the player's
  void chooseSide(VariableController& unit) const;
  void useBasicAttack(VariableController& unit);
  std::string typeOf(const VariableController& unit) const;
  Vec2 farthest(Vec2 from) const;
  Vec2 standOff(VariableController& unit, Vec2 target) const;
  Vec2 wayRound(const VariableController& unit, Vec2 target, Vec2 nearest) const;
  bool inReach(Vec2 from, Vec2 target) const;
  void layAttack(const VariableController& unit);
  void aimAtFreeCell();
  void giveUp();
  MainManagerController& manager() const;
  MoveController& move() const;

  Ref<Object> mark_;      // the cell on which a summon appears
  bool watched_ = false;  // something befalls a unit of the player
  int blows_ = 0;         // that were aimed at them in this phase
  double began_ = 0;      // this phase, in the player's seconds
};
