// How a unit takes a hit: shield, health, what both sides' traits and passives make of it, experience, and the fall.
#include <algorithm>
#include <utility>

#include "combat/skill/effects/effects.h"
#include "combat/triggers/triggers.h"
#include "combat/unit/set_state.h"
#include "data/tables.h"
#include "store/dungeon.h"
#include "store/legion.h"
#include "store/record.h"
#include "store/run.h"

using namespace verbs;

void PlayerHealth::raiseMaxHp(int amount) {
  MaxHp = std::max(saturatingAdd(MaxHp, amount), 1);
  CurrentHp = std::min(CurrentHp, MaxHp);
  unit().MHP = std::max(saturatingAdd(unit().MHP, amount), 1);
}

void PlayerHealth::raiseMaxMp(int amount) {
  MaxMp = std::max(saturatingAdd(MaxMp, amount), 0);
  CurrentMp = std::min(CurrentMp, MaxMp);
  unit().MMP = std::max(saturatingAdd(unit().MMP, amount), 0);
}

// Some things last longer than the battle: fire, exhaustion, a blast in the air, a beast that answers the last blow. A
// summon whose time is over has no health left, and goes all the same.
bool PlayerHealth::spared() const { return battlefield().peace && unit().players() && CurrentHp > 0; }

// Returns what reached the health: nothing when the shield held. A shield that is smaller than the hit is of no use.
int PlayerHealth::takeIn(int damage, int kind, bool critical) {
  const bool held = HuDun >= damage;
  if (held) {
    HuDun -= damage;
  } else {
    HuDun = 0;
    CurrentHp = saturatingAdd(CurrentHp, -int64_t{damage});
  }
  DangQianShangHai = damage;
  int& sum = unit().DangQianHuiHeSuoShouShangHai;
  sum = saturatingAdd(sum, damage);
  if (!held && run::holds(run::rules::wounds)) raiseMaxHp(-partOf(damage, rng().between(0.06f, 0.3f)));
  if (damage != rout) battlefield().showNumber(unit(), damage, held ? shown::plain : kind, critical);
  DamageAnmation();
  return held ? 0 : damage;
}

void PlayerHealth::Damage(int damage, bool isBaoJi, bool, int color) {
  IsBaoJi = isBaoJi;
  if (damage < 1 || spared()) return;
  const int wound = takeIn(damage, color, isBaoJi);
  if (unit().players()) {
    unit().countDeed(0, 0, DangQianShangHai);
    battlefield().unitHurt(unit(), DangQianShangHai, nullptr);
  }
  afterHit(wound, nullptr);
  if (CurrentHp <= 0 && !struck_) return fall(nullptr);
  battlefield().JunLiGengXin(-wound, this);
}

void PlayerHealth::Damage(int damage, int _Color, bool isBaoJi, Ref<Object> AttackPlayer) {
  IsBaoJi = isBaoJi;
  if (!AttackPlayer || spared()) return;
  VariableController& attacker = *AttackPlayer->get<VariableController>();
  // On thorns it is nobody: he has no say against himself, and learns nothing.
  VariableController* const striker = &attacker == &unit() ? nullptr : &attacker;
  AttackvariableController = striker;
  const int skill = std::exchange(ShouDaoZhuDongGongJiJiNengTag, 0);  // a blast that follows has none
  if (striker) capsize();
  if (damage < 1) return;
  const int wound = takeIn(damage, _Color, isBaoJi);
  battlefield().JunLiGengXin(-wound, this);
  attacker.countDeed(wound, 0, 0);
  if (attacker.side() == "Enemy" && !attacker.ShiFouWeiZhongLiDanWei) unit().countDeed(0, 0, DangQianShangHai);
  if (unit().players()) battlefield().unitHurt(unit(), DangQianShangHai, &attacker);
  if (striker) ZhuDongGongJiJiNengPanDing(*striker, skill);
  afterHit(wound, striker);
  if (CurrentHp <= 0) return fall(&attacker);

  unit().setState(SetState::DAMAGE);
  if (isBaoJi) BaoJiDamageAnmation();
  battlefield().playVoice(DamageSound);
  if (striker) hitExperience(*striker, wound);
  battlefield().unitChanged(unit());
  battlefield().unitLabel(unit(), true);
}

// One hit in eleven overturns a boat, also one without damage. What is left of it does not sink again.
void PlayerHealth::capsize() {
  VariableController& own = unit();
  if (!own.ZaiJu || own.wrecked || roll() <= 90) return;
  own.wrecked = true;
  destroy(own.ZaiJu);
  own.ZaiJu = createAt(battlefield().ZaiJu[1], own.place(), own.object());
  own.ZaiJu->show(own.seen());
  gain(own, {.move = 1 - own.ChuShi_Locomoyivity});
  changeDamage(own, -0.5f);
  changeGuard(own, -0.5f);
  battlefield().playSound(22, 1);
  word(own, Word::inWater);
}

namespace {

// What a hit brings about. Further damage to the same unit belongs to whoever struck it: his hit decides on the fall.
struct NestedHit {
  NestedHit(bool& struck, bool bySomebody) : struck_(struck), before_(struck) {
    struck |= bySomebody;
    ++battlefield().hitsNow;
  }
  ~NestedHit() {
    struck_ = before_;
    if (--battlefield().hitsNow == 0) battlefield().cursed.clear();
  }

 private:
  bool& struck_;
  const bool before_;
};

}  // namespace

// All traits and passives of both sides, in turn; some of them can still save the unit.
void PlayerHealth::afterHit(int damage, VariableController* attacker) {
  const NestedHit nested(struck_, attacker != nullptr);
  VariableController& own = unit();
  for (int place = 0; place < VariableController::traitPlaces; ++place) {
    if (attacker) ZhenWangQianZhuangTaiChuFa(attacker->trait(place), 1, 0, damage, place);
    ZhenWangQianZhuangTaiChuFa(own.trait(place), 1, 1, damage, place);
  }
  for (int slot = 5; slot >= 0; --slot) {
    if (attacker) ZhenWangQianZhuangTaiChuFa(attacker->BeiDongSkill_Tag[slot], 0, 0, damage, slot);
    ZhenWangQianZhuangTaiChuFa(own.BeiDongSkill_Tag[slot], 0, 1, damage, slot);
  }
  QuanJuXiaoGuoChuFa("被攻击");
}

void PlayerHealth::ZhuDongGongJiJiNengPanDing(VariableController& AttackPlayer, int ZhuDongJiNengTag) {
  if (ShiFouYiZhenWang) return;
  if (const auto act = Effects::find(Record(ZhuDongJiNengTag, skillObjects()).text("effect")).wounds)
    act(AttackPlayer, *this);
}

void PlayerHealth::ZhenWangQianZhuangTaiChuFa(int JiNengTag, int BeiDongOrCiTiao, int JinGongOrBeiGongJi,
                                              int CurrentDamge, int JiNengWeiZhi) {
  if (ShiFouYiZhenWang) return;
  VariableController& own = unit();
  VariableController* const attacker = AttackvariableController.get();
  CombatEvent event{.attacker = attacker, .target = &own, .damage = CurrentDamge, .slot = JiNengWeiZhi};
  const bool ownTrigger = JinGongOrBeiGongJi == 1;
  Triggers::run(Occasion::wounded, BeiDongOrCiTiao == 1 ? Kind::trait : Kind::passive,
                ownTrigger ? Holder::target : Holder::attacker, JiNengTag, event);
  if (ownTrigger && own.has(Status::returning) && CurrentHp <= 0) {  // brought back to life
    CurrentHp = 0;
    heal(own, partOf(MaxHp, 0.3f));
    CurrentMp = 0;
    mana(own, partOf(MaxMp, 0.3f));
    status(own, Status::returning, -10);
    word(own, Word::revived);
  }
  // The badly wounded may take fright.
  if (CurrentHp >= 1 && CurrentHp <= partOf(MaxHp, 0.2f) && roll() >= 51 && !own.has(Status::afraid))
    setStatus(own, Status::afraid, 2);
}

// --- Experience ---------------------------------------------------------------------------------------------------

namespace {

// A part of a blow's few points is mostly less than one, so what is left over counts at the next.
int more(VariableController& who, int experience, float part) {
  who.spareExperience += static_cast<float>(experience) * part;
  const int points = whole(who.spareExperience);
  who.spareExperience -= static_cast<float>(points);
  return points;
}

// What a run adds: a camp's upgrades in a dungeon, else the legion helps those who are behind it.
int withBonus(int experience, VariableController& who) {
  if (kind::dungeon())
    return experience + more(who, experience, static_cast<float>(int{SavedInt(dungeon::boons::learning)}) * 0.15f);
  return who.LV < legion::level() ? experience + rng().between(2, 7) : experience;
}

void learn(VariableController& who, int experience, float bonus) {
  who.EXP = saturatingAdd(who.EXP, int64_t{experience} + more(who, experience, bonus));
  battlefield().showNumber(who, experience, shown::experience, false);
  who.ExpUp();
}

}  // namespace

void PlayerHealth::hitExperience(VariableController& attacker, int damage) {
  if (!attacker.IfGainExp) return;
  VariableController& who = attacker.earner();
  const int ahead = who.LV - unit().LV;
  const bool heavy = static_cast<float>(damage) > static_cast<float>(MaxHp) * 0.2f;
  int experience = ahead >= 3 ? (heavy ? 3 : 2) : 0;
  if (ahead <= -3) experience = heavy ? rng().between(13, 17) : rng().between(8, 12);
  if (ahead > -3 && ahead < 3) experience = heavy ? rng().between(8, 11) : rng().between(4, 7);
  experience = withBonus(experience, who);
  if (attacker.ShiFouWeiFanJi) experience = partOf(experience, 0.5f);
  attacker.IfGainExp = false;
  learn(who, experience, attacker.ExpHuoQu);
}

void PlayerHealth::killExperience(VariableController& attacker) {
  VariableController& who = attacker.earner();
  const int ahead = who.LV - unit().LV;
  int experience = ahead >= 3 ? 3 : ahead <= -3 ? rng().between(18, 25) : rng().between(13, 18);
  if (_ifBoss) experience *= 2;
  learn(who, withBonus(experience, who), who.ExpHuoQu);
  if (!kind::dungeon()) battlefield().JunTuanExp += rng().between(5, 9);
}
