// What the rules for hits work with.
#pragma once

#include "combat/skill/skill_animation.h"
#include "combat/triggers/rules.h"

namespace rules {

// A shot has touched a unit: a strikes d. Its damage is worked out after all rules had their say.
struct Hit {
  Hit(CombatEvent& on)
      : a(*on.attacker),
        d(*on.target),
        shot(*on.shot),
        rate(on.shot->ShangHaiZengJiaLv),
        kind(on.shot->ScopeKind),
        event(on) {}

  Unit &a, &d;
  SkillAnimation& shot;
  float& rate;  // what the hit gains or loses, in parts of 1
  int& kind;    // of its damage
  CombatEvent& event;

  // Damage that comes along with the hit's own.
  void addPhysical(int damage) const { add(shot.AdditionalPhysicalScope, damage); }
  void addMagic(int damage) const { add(shot.AdditionalMagicScope, damage); }
  void addTrue(int damage) const { add(shot.AdditionalRealScope, damage); }
  // Damage at once. Copies of a shot share it ...
  void extra(double damage) const { extra(d, whole(damage)); }
  void extra(Unit& unit, int damage) const { shot.FuJiaShangHai(unit, damage, "需要平衡"); }
  // ... unless each deals it whole.
  void blow(double damage) const { shot.FuJiaShangHai(d, whole(damage)); }
  void backAt(double damage) const { shot.FuJiaShangHai(a, whole(damage)); }
  // What is thrown back at the attacker; some are proof against it.
  void reflect(float damage) const { backAt(damage * (1 - a._FanShangMianYi)); }

  void dodge(Word::Id notice = Word::dodged) const {
    shot.ShanBi = true;
    verbs::word(d, notice);
  }
  void letCounter(bool may) const { shot.FanJi = shot.FanJi_Skill = may; }
  void push(int cells = 1) const;

  bool physical() const { return kind == DamageKind::physical; }
  bool magic() const { return kind == DamageKind::magic; }
  // What counts once for an attack: the hits of its leading object, their first round, their very first.
  bool leads() const { return shot.leads(); }
  bool first() const { return shot.leads() && shot.GJNumber <= 0; }
  bool veryFirst() const { return shot.leads() && shot.MingZhongShuLiang <= 1; }
  // It strikes from where its turn began.
  bool unmoved() const { return a.IsMove || a.LinShiFuJiaZhuangTai[Flag::inPlace]; }
  // The attack itself takes its move.
  void stay() const {
    a.IsMove = false;
    a.LinShiFuJiaZhuangTai[Flag::inPlace] = true;
  }
  const std::string& skillType() const { return SkillRecord(shot.JueSeJiNeng).text("SKILLTYPE"); }
  bool shoots() const { return skillType() == "弓" || skillType() == "火器"; }
  int range() const { return SkillRecord(shot.JueSeJiNeng).integer("ATTACKRANGE"); }
  bool flies() const { return range() > 1 && shot.ISAttackWay <= Motion::volley; }
  const std::string& weaponType() const { return GearRecord(a.Weapontag).type(); }
  float way() const { return distance(a.place(), d.place()); }
  int& cooldown() const { return a.SkillCD[a.CurrenSkill]; }

 private:
  static void add(int& sum, int damage) { sum = saturatingAdd(sum, damage); }
};

inline float attack(const Unit& unit) { return number(unit.ATK); }
inline float mind(const Unit& unit) { return number(unit.INT); }
inline float fullHealth(const Unit& unit) { return number(unit.health().MaxHp); }
inline float health(const Unit& unit) { return number(unit.health().CurrentHp); }
inline float healthPart(const Unit& unit) { return ratio(health(unit), fullHealth(unit)); }
inline bool unhurt(const Unit& unit) { return unit.health().CurrentHp == unit.health().MaxHp; }

// One of the four cells beside a unit.
void stagger(Unit& unit);
// Damage that came along is turned into health: physical in odd rounds, magic in even ones.
void feedOn(const Hit& on);

}  // namespace rules
