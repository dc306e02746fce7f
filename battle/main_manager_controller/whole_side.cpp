// Passives and traits that help a whole side, and what strikes the field at the start of a phase.
#include <algorithm>
#include <array>

#include "battle/main_manager_controller.h"
#include "battle/shown_battlefield.h"
#include "combat/skill/spawn.h"
#include "combat/verbs.h"
#include "store/dungeon.h"
#include "store/record.h"

using namespace verbs;

namespace {

// One passive: what it does to each unit of its side, or to its holder. The number of allies counts for some.
struct WholeSide {
  int id;
  enum Whom { allies, holder } whom;
  void (*act)(VariableController& unit, const VariableController& holder, int allies);
};

// All that is given here lasts for the battle, also when a unit is built anew at its next level.
void addSpeed(VariableController& unit, int cells) {
  unit.QTBDMOVE += cells;
  unit.ChuShi_Locomoyivity += cells;
}
void lend(VariableController& unit, int passive, const Bonus& bonus) {
  unit.bonuses.giveMore(unit, {Giver::passive, passive}, bonus);
}
bool oneOf(const VariableController& unit, std::initializer_list<std::string_view> weapons) {
  return std::ranges::find(weapons, unit.WuQiLeiXing) != weapons.end();
}

using V = VariableController;
constexpr WholeSide passiveRules[] = {
    {22, WholeSide::allies, [](V& u, const V&, int) { lend(u, 22, {.drops = 0.5f}); }},
    {36, WholeSide::allies, [](V& u, const V&, int) { lend(u, 36, {.damage = 0.08f}); }},
    {40, WholeSide::allies, [](V& u, const V&, int) { lend(u, 40, {.damage = 0.05f}); }},
    {41, WholeSide::allies,
     [](V& u, const V&, int) {
       const int more = partOf(u.health().MaxMp - u.QTBDMP, 0.2f);  // of its own, without what others lend
       u.QTBDMP += more;
       u.health().raiseMaxMp(more);
     }},
    {43, WholeSide::allies, [](V& u, const V&, int) { addSpeed(u, 1); }},
    {44, WholeSide::allies,
     [](V& u, const V&, int) {
       u.QTBDCS += 5;
       u.CS += u.QTBDCS;
     }},
    {83, WholeSide::holder,
     [](V& u, const V&, int) {
       status(u, Status::inspired, 10);
       status(u, Status::recovering, 10);
     }},
    {105, WholeSide::allies,
     [](V& u, const V&, int allies) {
       const float guard = 0.01f * static_cast<float>(allies);
       lend(u, 105, {.physicalGuard = guard, .magicGuard = guard});
     }},
    {106, WholeSide::allies,
     [](V& u, const V&, int allies) {
       PlayerHealth& body = u.health();
       const int more = (u.LV * 10 + 30) * allies;
       u.QTBDHP = saturatingAdd(u.QTBDHP, more);
       body.CurrentHp = body.MaxHp = saturatingAdd(body.MaxHp, more);
     }},
    {212, WholeSide::allies,
     [](V& u, const V& holder, int) { lend(u, 212, {.ATK = holder.LV + 10, .INT = holder.LV + 10}); }},
    {218, WholeSide::allies, [](V& u, const V&, int) { lend(u, 218, {.critical = 0.15f}); }},
    {225, WholeSide::allies, [](V& u, const V&, int) { lend(u, 225, {.resistance = 350}); }},
    {236, WholeSide::allies,
     [](V& u, const V&, int) {
       if (oneOf(u, {"剑", "枪", "斧", "刀"})) lend(u, 236, {.damage = 0.1f});
     }},
    {237, WholeSide::allies,
     [](V& u, const V&, int) {
       if (oneOf(u, {"弓", "火器", "杖", "火炮"})) lend(u, 237, {.damage = 0.1f});
     }},
    {253, WholeSide::holder, [](V& u, const V&, int) { u.health().HuDun = partOf(u.health().MaxHp, 0.3f); }},
    {273, WholeSide::allies, [](V& u, const V&, int) { addSpeed(u, 3); }},
};

void useTrait(V& holder, int trait, const Units& allies) {
  const auto lendAll = [&](const Bonus& bonus) {
    each(allies, [&](V& unit) { unit.bonuses.giveMore(unit, {Giver::trait, trait}, bonus); });
  };
  if (trait == 192) {
    lendAll({.damage = 0.08f});
  } else if (trait == 85) {
    lendAll({.magicGuard = 0.1f});
    addSpeed(holder, 1);
    holder.Locomoyivity = holder.ChuShi_Locomoyivity;
  } else if (trait == 80) {
    const auto strengthen = [&holder](V& unit, float part) {
      unit.QTBDATK = saturatingAdd(unit.QTBDATK, partOf(holder.ATK, part));
      unit.ATK = saturatingAdd(unit.ATK, unit.QTBDATK);
      unit.ShuaXinJiNengShangHai();
    };
    each(allies, [&](V& unit) { strengthen(unit, 0.05f); });
    strengthen(holder, 0.1f);
  }
}

void weaken(V& foe, const V& holder) {
  for (const int passive : holder.BeiDongSkill_Tag) {
    if (passive == 45) lend(foe, passive, {.damage = -0.05f});
    if (passive == 46) {
      foe.QTBDDEF = -partOf(foe.DEF, 0.08f);
      foe.QTBDMAC = -partOf(foe.MAC, 0.08f);
      foe.DEF += foe.QTBDDEF;
      foe.MAC += foe.QTBDMAC;
    }
  }
  for (const int trait : holder.ZhuangBeiTeXing)
    if (trait == 192) foe.bonuses.giveMore(foe, {Giver::trait, trait}, {.damage = -0.08f});
}

}  // namespace

void MainManagerController::QuanJuBeiDong() {
  field->refreshRoles();
  field->RolePlayer_YiShangChang = field->RolePlayer;
  const Units& allies = field->RolePlayer;
  each(allies, [&](VariableController& holder) {
    for (const int passive : holder.BeiDongSkill_Tag) {
      const auto rule = std::ranges::find(passiveRules, passive, &WholeSide::id);
      if (rule == std::end(passiveRules)) continue;
      const auto act = [&](VariableController& unit) { rule->act(unit, holder, static_cast<int>(allies.size())); };
      rule->whom == WholeSide::holder ? act(holder) : each(allies, act);
    }
    const size_t traits = std::min<size_t>(holder.ZhuangBeiTeXing.size(), 15);
    for (size_t k = 0; k < traits; ++k) useTrait(holder, holder.ZhuangBeiTeXing[k], allies);
  });
}

void MainManagerController::weakenFoes() {
  field->refreshRoles();
  each(field->RolePlayer, [this](const V& holder) { each(field->RoleEnemy, [&](V& foe) { weaken(foe, holder); }); });
}

void MainManagerController::HuiHeKaiShiBeiDongShengXiao(const std::string& side) {
  const bool players = side == "Player";
  field->refreshRoles();
  const Units foes = field->roles(!players);
  each(field->roles(players), [&](VariableController& unit) {
    for (const int passive : unit.BeiDongSkill_Tag) {
      const bool every = passive == 154 || passive == 164;
      if (!every && !(passive == 90 && field->BoutNumber % 2 == 0)) continue;
      if (foes.empty()) continue;
      const Ref<VariableController> foe = rng().pick(foes);
      if (!foe) continue;
      SkillAnimation& shot = spawnStrike(every ? 237 : 201, {.at = foe->place(),
                                                             .power = every ? 0 : partOf(unit.INT, 1.3f),
                                                             .side = players ? 1 : 2,
                                                             .caster = &unit,
                                                             .plain = false});
      shot.FirePoint = unit.object();
    }
  });
}

void MainManagerController::HuiHeKaiShiPanDuanZhanChangTeXing(const std::string& side) {
  static constexpr std::array strikes = {10, 4, 6, 8, 12, 10};
  for (int k = 0; k < strikes[dungeon::difficultyRank()]; ++k) {
    const float x = 100.0f * static_cast<float>(rng().between(1, 16));
    const Vec2 place{x, 100.0f * static_cast<float>(rng().between(2, 14))};
    LeiTingChengJie(side, place);
  }
  _BoBao("别停在雷电标记上!", "yellow", 1);
}

// Marks the cell. Lightning strikes it when the player's next phase is over, so his units can still leave.
void MainManagerController::LeiTingChengJie(const std::string& side, Vec2 place) {
  spawnStrike(331, {.at = place, .kind = 1, .side = side == "Player" ? 1 : 2}).FirePoint = object();
}
