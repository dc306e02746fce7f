// What the player is told before a blow, and what then happens.
#include <gtest/gtest.h>

#include <sstream>

#include "battle/orders.h"
#include "battle/prospects.h"
#include "battle/shown_battlefield.h"
#include "combat/skill/skill_animation.h"
#include "tests/any_battle.h"
#include "tests/battle_player.h"
#include "tests/combat_field.h"
#include "tests/player.h"
#include "tests/seeds.h"

namespace {

constexpr int untouched = -1;  // by any skill since

bool touched(const VariableController& unit) { return unit.health().ShouDaoZhuDongGongJiJiNengTag != untouched; }

// Whole battles, and how often it came as foretold.
struct Count {
  int all = 0, wrong = 0;
  void add(bool right) { ++all, wrong += !right; }
};

// Looks on at a battle.
class Witness : public ShownBattlefield {
 public:
  Witness(MainManagerController& manager, BattlePlayer& hand, Count& blows)
      : ShownBattlefield(manager), hand_(hand), blows_(blows) {
    ScopeRangeGeZi = manager.field->ScopeRangeGeZi;
    ZaiJu = manager.field->ZaiJu;
    hand.told = [this](VariableController&, Vec2 cell) { listen(cell); };
    hand.landed = [this] { compare(); };
  }

  void showNumber(VariableController& unit, int number, int kind, bool critical) override {
    if (&unit == foe_.get() && kind != shown::experience) damage_ += number, critical_ |= critical;
    ShownBattlefield::showNumber(unit, number, kind, critical);
  }
  void showRestored(VariableController& unit, int number, int kind) override {
    if (&unit == foe_.get() && kind != shown::mana) healed_ += number;
    ShownBattlefield::showRestored(unit, number, kind);
  }
  void ask() {
    const Ref<Object> unit = findOneTagged("Player"), foe = findOneTagged("Enemy");
    if (!unit || !foe) return;
    const std::string before = all();
    const Ref<VariableController> target = foe->get<VariableController>();
    const VariableController* seen = target->seen() ? target.get() : nullptr;
    prospects::outlook(*unit->get<VariableController>(), 0, foe->worldPlace(), seen);
    ASSERT_EQ(all(), before) << "whoever asks changes nothing";
  }

 private:
  static std::string all() {
    std::ostringstream out;
    for (const Ref<VariableController>& unit : findAll<VariableController>()) {
      const PlayerHealth& body = unit->health();
      out << unit->NameTag << unit->side() << unit->place().x << ' ' << unit->place().y << ' ' << body.CurrentHp << ' '
          << body.MaxHp << ' ' << body.HuDun << ' ' << unit->Locomoyivity << unit->IsMove << unit->IsFire;
      for (const int layers : unit->_state) out << layers;
    }
    const Game& game = Game::current();
    out << game.now() << ' ' << game.world.objects() << ' ' << store().size() << ' '
        << Random(rng()).between(0, 1 << 30);
    return out.str();
  }
  void listen(Vec2 cell) {
    foe_ = {};
    for (const Ref<Object>& object : findTagged("Enemy"))
      if (object->worldPlace() == cell) foe_ = object->get<VariableController>();
    told_ = hand_.move().orders->strikeHint->text;
    damage_ = healed_ = 0;
    critical_ = false;
    before_ = foe_ ? foe_->health().CurrentHp + foe_->health().HuDun : 0;
  }
  void compare() {
    if (!foe_ || critical_) return;
    const PlayerHealth& body = foe_->health();
    const int taken = foe_->fallen() || foe_->players() ? damage_ : before_ - body.CurrentHp - body.HuDun + healed_;
    foe_ = {};
    int least = 0, most = 0;
    const size_t number = told_.find("伤害");
    if (number == std::string::npos && taken == 0) return;
    if (number == std::string::npos) return blows_.add(false);
    if (std::sscanf(told_.c_str() + number, "伤害约%d", &most) == 1) least = most;
    std::sscanf(told_.c_str() + number, "伤害%d到%d", &least, &most);
    const bool mayFail = told_.find("可能") != std::string::npos;
    blows_.add(taken == 0 ? mayFail : taken >= least * 9 / 10 - 1 && taken <= most * 11 / 10 + 1);
  }

  BattlePlayer& hand_;
  Count& blows_;
  Ref<VariableController> foe_;
  std::string told_;
  int damage_ = 0, healed_ = 0, before_ = 0;
  bool critical_ = false;
};

}  // namespace

TEST(Foretold, WhatBlowsTake) {
  Count blows;
  playSeeds(24, [&](uint64_t seed) {
    Random chance(seed);
    Player player;
    anyBattle(chance).write();
    writeRules(chance);
    player.game.random.reseed(seed);
    player.open("scene2");
    BattlePlayer hand(seed);
    MainManagerController& manager = *findOne<MainManagerController>();
    const auto witness = std::make_shared<Witness>(manager, hand, blows);
    manager.field = witness;
    manager.StartZhanDou();
    while (hand.wait() && !hand.over()) {
      hand.playUnits();
      if (!hand.wait() || hand.over()) break;
      witness->ask();
      manager.isBoutOver();
    }
  });
  EXPECT_LE(blows.wrong, blows.all / 20 + 10) << "of " << blows.all << "; usually three in a hundred, and luck has a share";
  RecordProperty("blows", std::to_string(blows.wrong) + " of " + std::to_string(blows.all));
}

// By chance, an archer, a foe and something else.
TEST(Foretold, WhatStandsInAShotsWay) {
  Arena arena;
  Count warnings, silence;
  for (int shots = 0; shots < 1000; ++shots) {
    const auto anywhere = [](int most) {
      return Vec2{float(rng().between(-most, most)), float(rng().between(0, most))} * 100;
    };
    VariableController& archer = arena.unit("Player", {900, 700});
    VariableController& foe = arena.unit("Enemy", archer.place() + Vec2{0, 200} + anywhere(2));
    VariableController& other = arena.unit("Enemy", archer.place() + Vec2{100, 0} + anywhere(2));
    if (other.place() != archer.place() && other.place() != foe.place()) {
      for (VariableController* unit : {&foe, &other}) unit->health().ShouDaoZhuDongGongJiJiNengTag = untouched;
      archer.SkillTag[0] = rng().pick(std::vector{9, 13, 23, 26});
      const prospects::Obstacle obstacle = prospects::inTheWay(archer, 0, foe.place());
      archer.EnemyGameObject = foe.object();
      archer.CreatShangHaiFanWei(0);
      archer.GongJiQianSound(0);
      arena.game.pass(1.5f);
      const bool stopped = !touched(foe) && touched(other);
      if (obstacle.certain) warnings.add(stopped);
      if (!obstacle.unit) silence.add(!stopped);
    }
    for (VariableController* unit : {&archer, &foe, &other}) destroy(unit->object());
    arena.game.frame();
  }
  EXPECT_EQ(warnings.wrong, 0) << "of " << warnings.all;
  EXPECT_LE(silence.wrong, silence.all / 100);
}

TEST(Foretold, NothingOfSkillsThatStrikeNobody) {
  Arena arena;
  VariableController& unit = arena.unit("Player", {500, 500});
  const VariableController& foe = arena.unit("Enemy", {600, 500});
  const auto told = [&](int skill) {
    unit.SkillTag[0] = skill;
    unit.ShuaXinJiNengShangHai();
    return prospects::outlook(unit, 0, foe.place(), &foe).text;
  };
  constexpr int sword = 1, machine = 239, leap = 182;
  EXPECT_NE(told(sword), "");
  EXPECT_EQ(told(machine), "");
  EXPECT_EQ(told(leap), "");
}
