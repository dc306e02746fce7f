// Random fights: all kinds of units with all skills, statuses, passives and traits, over and over. Whatever happens,
// nothing may be left behind that does not belong there, and the same seed must give the same fight.
#include <gtest/gtest.h>

#include <cmath>

#include "combat/skill/skill_animation.h"
#include "store/record.h"
#include "tests/combat_field.h"
#include "tests/seeds.h"

using namespace verbs;

namespace {

class Fight {
 public:
  explicit Fight(uint64_t seed) : chance_(seed) {
    arena_.game.random.reseed(seed);
    for (const std::string_view table : {"heroes", "beasts", "monsters", "chapter1_units", "chapter4_units"}) {
      const auto& tags = ::table(table).tags();
      tags_.insert(tags_.end(), tags.begin(), tags.end());
    }
    for (int n = 0; n < 16; ++n) {
      const std::string_view tag = tags_[chance_.below(0, static_cast<int>(tags_.size()))];
      const bool player = n % 2 == 0;
      const Vec2 place{100.0f * static_cast<float>(3 + n % 4), 100.0f * static_cast<float>(3 + n / 4)};
      const bool own = player && n < 8;
      if (own) {
        store().setString(Key("JueSe_", n), tag);
        store().setInt(Key("JueSeDengJi_", n), 10);
        store().setInt(Key(n, "Hero_JueSeHaoMa"), n);
      }
      spawnUnit({.tag = tag,
                 .side = player ? "Player" : "Enemy",
                 .place = place,
                 .level = chance_.between(1, 30),
                 .hero = n % 3 == 0,
                 .commander = n < 2,
                 .roster = own ? n : VariableController::nobody,
                 .formation = own ? n : VariableController::nobody});
    }
    arena_.field.WanJiaJunLiang = 100000;
    turns::change(false);
  }

  // One unit does something; returns a number that sums up how everybody is.
  uint64_t step() {
    Units units = findAll<VariableController>();
    VariableController& unit = *chance_.pick(units);
    giveGifts(unit);
    if (chance_.below(0, 8) == 0) {
      turns::clearBodies();
      turns::change(arena_.field.DangQianXingDongFang = !arena_.field.DangQianXingDongFang);
      ++arena_.field.BoutNumber;
    } else if (chance_.below(0, 4) == 0) {
      unit.StateStartNow(chance_.below(0, Status::count), chance_.between(-10, 10), certain);
    } else if (chance_.below(0, 6) == 0) {
      unit.EXP += 5000;
      unit.ExpUp();
    } else if (!unit.fallen()) {
      const int slot = chance_.below(0, 12);
      unit.SkillTag[slot] = chance_.between(1, lastOf("skills"));
      unit.ScopeRange[slot] = SkillRecord(unit.SkillTag[slot]).integer("SCOPERANGE");
      unit.ShuaXinJiNengShangHai();
      unit.EnemyGameObject = chance_.pick(units)->object();
      unit.IfGainExp = true;
      unit.ShiFouWeiFanJi = false;
      unit.CreatShangHaiFanWei(slot);
      unit.UseMagic("技能");
      unit.GongJiQianSound(slot);
    }
    arena_.game.pass(chance_.below(0, 3) == 0 ? 0.2f : 1.0f);
    return check();
  }

 private:
  // A passive and a trait that it did not have.
  void giveGifts(VariableController& unit) {
    unit.BeiDongSkill_Tag[chance_.below(0, 6)] = chance_.between(1, lastOf("passives"));
    const int trait = chance_.between(1, lastOf("traits")), k = chance_.below(0, 5);
    unit.ZhuangBeiTeXing[chance_.below(0, 15)] = trait;
    chance_.pick(std::vector{&unit.WeaponTeXing, &unit.BodyTeXing, &unit.AccessoriesTeXing})->at(k) = trait;
  }

  uint64_t check() {
    uint64_t digest = 0;
    for (const Ref<VariableController>& each : findAll<VariableController>()) {
      const VariableController& unit = *each;
      const PlayerHealth& body = unit.health();
      EXPECT_GE(body.MaxHp, 1);
      EXPECT_GE(body.MaxMp, 0);
      EXPECT_LE(body.CurrentHp, body.MaxHp);
      EXPECT_TRUE(body.CurrentHp > 0 || unit.fallen());
      EXPECT_GE(body.HuDun, 0);
      EXPECT_TRUE(std::isfinite(unit.ShangHaiZengJiaLv) && std::isfinite(unit.WuShangJianMianLv));
      EXPECT_EQ(body.ShiFouYiZhenWang, unit.fallen());
      for (int status = 0; status < Status::count; ++status) EXPECT_GE(unit._state[status], 0) << status;
      for (const uint64_t part : {uint64_t(body.CurrentHp), uint64_t(unit.ATK), uint64_t(unit.EXP),
                                  uint64_t(unit.place().x), uint64_t(unit._state[Status::bleeding])})
        digest = digest * 1000003 + part;
    }
    return digest;
  }

  Arena arena_;
  Random chance_;  // what happens; the fight itself draws from the game's own
  std::vector<std::string_view> tags_;
};

TEST(Fights, RunCleanWhateverHappens) {
  playSeeds(80, [](uint64_t seed) {
    Fight fight(seed);
    for (int n = 0; n < 60; ++n) fight.step();
  });
}

TEST(Fights, ASeedGivesTheSameFight) {
  std::vector<uint64_t> runs[2];
  for (auto& run : runs) {
    Fight fight(7);
    for (int n = 0; n < 40; ++n) run.push_back(fight.step());
  }
  EXPECT_EQ(runs[0], runs[1]);
  EXPECT_NE(runs[0].front(), runs[0].back());
}

}  // namespace
