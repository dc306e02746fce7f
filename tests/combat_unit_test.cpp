// Statuses, hits, heals, falls and growth of single units on a plain battlefield.
#include <gtest/gtest.h>

#include "combat/grid.h"
#include "store/battle_kind.h"
#include "store/dungeon.h"
#include "store/piece.h"
#include "store/record.h"
#include "store/run.h"
#include "store/saved.h"
#include "tests/combat_field.h"

using namespace verbs;

namespace {

class Duel : public testing::Test {
 protected:
  Arena arena;
  TestField& field = arena.field;
  VariableController& hero = arena.unit("Player", {0, 0});
  VariableController& foe = arena.unit("Enemy", {100, 0});
};
using Statuses = Duel;
using Health = Duel;
using Falls = Duel;
using Growth = Duel;

TEST_F(Statuses, HoldLayersAndEndEachOther) {
  status(foe, Status::stunned, 5);
  EXPECT_EQ(foe._state[Status::stunned], 2);
  EXPECT_FALSE(foe.IsFire || foe.IsMove || foe.FanJiNengLi);
  status(foe, Status::burning, 3);
  status(foe, Status::frozen, 1);
  EXPECT_EQ(foe._state[Status::burning], 0) << "ice puts out fire";
  status(foe, Status::burning, 1);
  EXPECT_EQ(foe._state[Status::frozen], 0);
  status(foe, Status::poisoned, -4);
  EXPECT_EQ(foe._state[Status::poisoned], 0);
  const int steps = foe.Locomoyivity;
  status(foe, Status::slowed, 1);
  EXPECT_EQ(foe.Locomoyivity, steps - 1);
  for (const bool strikesBack : {false, true}) {
    foe.StateStart();
    EXPECT_EQ(foe.FanJiNengLi, strikesBack);
  }
}

TEST_F(Statuses, ResistanceLowersEveryChance) {
  EXPECT_GE(spawnUnit({.tag = "YangWei", .side = "Enemy", .level = 5})._ZhuangTaiDiKang, 350) << "by a passive";
  foe._ZhuangTaiDiKang = 250;
  int held = 0;
  for (int n = 0; n < 4000; ++n) {
    foe._state[Status::poisoned] = 0;
    status(foe, Status::poisoned, 1, 100);
    held += foe._state[Status::poisoned];
  }
  EXPECT_NEAR(held, 3000, 100);
}

TEST_F(Statuses, WoundAtTheStartOfATurn) {
  const auto loss = [this] {
    const int before = foe.health().CurrentHp;
    foe.StateStart();
    return before - foe.health().CurrentHp;
  };
  foe._state[Status::poisoned] = 4;
  EXPECT_EQ(loss(), 45);
  foe._state = {};
  foe._state[Status::bleeding] = 4;
  EXPECT_EQ(loss(), 45);
  foe._state = {};
  foe._state[Status::poisoned] = foe._state[Status::bleeding] = 4;
  EXPECT_EQ(loss(), 45 + 70) << "bleeding is worse for the poisoned";
}

TEST_F(Statuses, BossesShakeThemOff) {
  foe.health()._ifBoss = true;
  foe._state[Status::poisoned] = 6;
  foe._state[Status::immune] = 6;
  foe.StateStart();
  EXPECT_EQ(foe._state[Status::poisoned], 2);
  EXPECT_EQ(foe._state[Status::immune], 5);
  foe.StateStart();
  EXPECT_EQ(foe._state[Status::poisoned], 0);
}

TEST_F(Statuses, ArmourBreaksAndMends) {
  foe.DEF = 200;
  status(foe, Status::armourBroken, 3);
  EXPECT_EQ(foe.DEF, 140);
  status(foe, Status::armourBroken, 1);
  EXPECT_EQ(foe.DEF, 120);
  status(foe, Status::armourBroken, -9);
  EXPECT_EQ(foe.DEF, 200);
}

TEST_F(Statuses, ACureHoldsNobody) {
  hero.ZhuangBeiTeXing[3] = 315;  // 荣耀: a layer less each turn
  const auto begin = [this](Status::Id ailment, int layers) {
    hero._state = {};
    status(hero, ailment, layers);
    turns::change(false);
  };
  for (const Status::Id ailment :
       {Status::stunned, Status::frozen, Status::rooted, Status::afraid, Status::asleep, Status::petrified}) {
    begin(ailment, 2);
    EXPECT_TRUE(hero.IsMove && hero.IsFire) << statusTable[ailment].name;
  }
  begin(Status::afraid, 3);
  EXPECT_TRUE(hero.IsMove) << "as without a cure";
}

TEST_F(Statuses, ControlTurnsAUnitOnceAndBack) {
  for (VariableController* unit : {&foe, &hero}) status(*unit, Status::controlled, 5);
  EXPECT_TRUE(foe.players() && !hero.players());
  for (VariableController* unit : {&foe, &hero}) cleanse(*unit, 2);
  EXPECT_TRUE(foe.players() && !hero.players()) << "a partial cleanse leaves them turned";
  for (VariableController* unit : {&foe, &hero}) cleanse(*unit, 9);
  EXPECT_TRUE(foe.players() && hero.players()) << "it frees only the player's own";
  status(foe, Status::controlled, -9);
  EXPECT_EQ(foe.side(), "Enemy");
  EXPECT_EQ(foe.IFF, 2);
}

TEST_F(Statuses, AWildAnimalObeysWhoeverControlsIt) {
  foe.ShiFouWeiZhongLiDanWei = true;
  status(foe, Status::controlled, 5);
  turns::change(true);
  turns::change(false);
  EXPECT_TRUE(foe.players() && foe.IsFire);
  status(foe, Status::controlled, -9);
  EXPECT_TRUE(!foe.players() && foe.ShiFouWeiZhongLiDanWei);
}

TEST_F(Statuses, EveryBonusIsTakenBack) {
  const float damage = hero.ShangHaiZengJiaLv, guard = hero.WuShangJianMianLv;
  const int luck = hero.CS;
  status(hero, Status::focused, 1);
  EXPECT_EQ(hero.CS, luck + 20);
  status(hero, Status::focused, -9);
  for (const Status::Id bonus : {Status::raging, Status::focused, Status::inspired, Status::weakened}) {
    for (int n = 0; n < 3; ++n) status(hero, bonus, 2);
    status(hero, bonus, -9);
    EXPECT_FLOAT_EQ(hero.ShangHaiZengJiaLv, damage) << bonus;
    EXPECT_FLOAT_EQ(hero.WuShangJianMianLv, guard) << bonus;
    EXPECT_EQ(hero.CS, luck) << bonus;
  }
}

TEST_F(Statuses, NothingMovesABuilding) {
  for (const std::string_view tag : table("buildings").tags()) {
    SCOPED_TRACE(tag);
    const bool wheels = Record(tag).integer("MOVE") > 0;
    VariableController& unit = arena.unit("Player", {500, 500}, tag);
    EXPECT_EQ(unit.canWalk(), wheels);
    gain(unit, {.move = 2});
    for (int id = 0; id < Status::count; ++id) {
      unit._state = {};
      status(unit, Status::Id(id), 1);
      EXPECT_TRUE(wheels || unit.Locomoyivity == 0) << "status " << id;
    }
    unit._state = {};
    ready(unit);
    EXPECT_EQ(unit.canWalk(), wheels);
    unit.EXP = unit.NEXTEXP;
    unit.ExpUp();
    turns::change(false);
    EXPECT_EQ(unit.canWalk(), wheels);
    grid::put(unit, {700, 500});
    EXPECT_EQ(unit.place(), (Vec2{500, 500}));
    destroy(unit.object());
  }
}

// A level-up builds the unit anew: what it had for a while comes back, and can still be taken back.
TEST_F(Statuses, BonusesOutliveALevelUp) {
  VariableController& one = spawnUnit({.tag = "ZhanShi", .side = "Player", .place = {0, 300}, .level = 5});
  one._ZhuangTaiDiKang = 0;
  status(one, Status::raging, 5);
  status(one, Status::armourBroken, 3);
  one.enemyAttributeRest(6);
  const float raging = one.ShangHaiZengJiaLv;
  const int broken = one.DEF;
  one._ZhuangTaiDiKang = 0;
  status(one, Status::raging, -9);
  status(one, Status::armourBroken, -9);
  EXPECT_NEAR(one.ShangHaiZengJiaLv, raging - 0.2f, 0.001f);
  EXPECT_GT(one.DEF, broken);
  const int whole51 = one.DEF;
  EXPECT_EQ(broken, whole51 - whole(0.3f * static_cast<float>(whole51)));
}

TEST_F(Statuses, TheCommanderOfAHordeDischarges) {
  status(hero, Status::gathering, 9);
  EXPECT_EQ(foe.health().CurrentHp, 1000);
  for (int n = 1; n < 3; ++n) {
    status(hero, Status::gathering, 1);
    EXPECT_EQ(foe.health().CurrentHp, 1000 - 300 * n);
  }
}

TEST_F(Health, WhoeverPaysWithItKeepsHisBoat) {
  hero.ZaiJu = field.ZaiJu[1] = createObject("boat");
  rng() = Random::steady(0.95);
  for (VariableController* by : {&hero, &foe}) {
    hero.health().Damage(10, shown::extra, false, by->object());
    EXPECT_EQ(hero.wrecked, by == &foe);
  }
}

TEST_F(Health, ShieldsHoldOrBreak) {
  hero.health().HuDun = 30;
  hurt(hero, 30);
  EXPECT_EQ(hero.health().HuDun, 0);
  EXPECT_EQ(hero.health().CurrentHp, 1000);
  hero.health().HuDun = 29;
  hurt(hero, 30);
  EXPECT_EQ(hero.health().HuDun, 0);
  EXPECT_EQ(hero.health().CurrentHp, 970);
  hurt(hero, 0);
  hurt(hero, -5);
  EXPECT_EQ(hero.health().CurrentHp, 970);
}

TEST_F(Health, HealsPassThroughTheirModifiers) {
  PlayerHealth& body = hero.health();
  const auto healed = [&](auto give) {
    body.CurrentHp = 100;
    give();
    return body.CurrentHp - 100;
  };
  const auto direct = [&] { heal(hero, 30); };
  const auto byMedic = [&] { body.DamageA(30, false, true, false, foe.object()); };
  EXPECT_EQ(healed(direct), 30);
  hero._state[Status::cursed] = 1;
  EXPECT_EQ(healed(direct), 15);
  hero.ZhuangBeiTeXing[3] = 196;
  foe.BeiDongSkill_Tag[2] = 32;
  EXPECT_EQ(healed(byMedic), 11);
  hero.BeiDongSkill_Tag[0] = 147;
  EXPECT_EQ(healed(direct), 0) << "buildings are not healed";
  body.CurrentMp = 25;
  mana(hero, -40);
  EXPECT_EQ(body.CurrentMp, 0);
}

TEST_F(Health, HitsTeachOncePerAttack) {
  store().setString("JueSe_1", "ShenXinYue");
  hero.IfGainExp = hero.ShiFouWeiFanJi = true;
  hero.NEXTEXP = 9999;
  const int before = hero.EXP;
  foe.health().Damage(10, shown::plain, false, hero.object());
  const int learnt = hero.EXP - before;
  EXPECT_TRUE(learnt == 2 || learnt == 3) << learnt;
  foe.health().Damage(10, shown::plain, false, hero.object());
  EXPECT_EQ(hero.EXP - before, learnt);
}

TEST_F(Health, AFewPercentMoreExperienceAddUp) {
  arena.game.random = Random::steady();
  foe.health().MaxHp = foe.health().CurrentHp = 100000;
  hero.NEXTEXP = 100000;
  const auto learnt = [&](float more) {
    hero.EXP = 0;
    hero.ExpHuoQu = more;
    for (int blow = 0; blow < 100; ++blow) {
      hero.IfGainExp = true;
      foe.health().Damage(10, shown::plain, false, hero.object());
    }
    return hero.EXP;
  };
  const int plain = learnt(0);
  EXPECT_NEAR(learnt(0.05f), plain * 1.05, 1);
  EXPECT_NEAR(learnt(0.1f), plain * 1.1, 1);
  kind::word() = kinds::dungeon;
  SavedInt{dungeon::boons::learning} = 1;  // what its camps have taught
  EXPECT_NEAR(learnt(0), plain * 1.15, 1);
}

TEST_F(Falls, AnEnemyLeavesItsMarks) {
  store().setInt("E_JISHU", 5);
  hurt(foe, 5000);
  EXPECT_TRUE(foe.fallen());
  EXPECT_EQ(foe.health().CurrentHp, 0);
  EXPECT_EQ(store().getInt("E_JISHU"), 4);
  EXPECT_EQ(store().getInt("JiShaShu_ZhanShi"), 1);
  EXPECT_EQ(field.Sodierdead, 1);
  hurt(foe, 50);
  heal(foe, 500);
  EXPECT_EQ(store().getInt("JiShaShu_ZhanShi"), 1) << "nobody dies twice";
  EXPECT_TRUE(foe.fallen());
}

// 寻宝 and 招财进宝 stand with whoever strikes, not with whom he strikes. Poison finds nothing.
TEST_F(Falls, WhoeverFindsMoreFindsItOnThoseHeSlays) {
  hero._DiaoBaoLv = 0.5f;
  VariableController& poisoned = arena.unit("Enemy", {200, 0});
  poisoned.health().Damage(10, shown::plain, false, hero.object());
  hurt(poisoned, 5000);
  foe.health().Damage(5000, shown::plain, false, hero.object());
  EXPECT_EQ(poisoned.health().ZhuangBeiDiaoLv, 10);
  EXPECT_EQ(foe.health().ZhuangBeiDiaoLv, 15);
  EXPECT_EQ(foe.health().DiaoLv, 15);
  VariableController &wolf = arena.unit("Player", {300, 0}), &bitten = arena.unit("Enemy", {400, 0});
  wolf.ShiFouWeiZhaoHuanDanWei = true;
  wolf.ZhaoHuanDanWeiZhaoHuanZhe = hero;
  bitten.health().Damage(5000, shown::plain, false, wolf.object());
  EXPECT_EQ(bitten.health().ZhuangBeiDiaoLv, 15) << "his summons find as much";
}

TEST_F(Falls, BouldersAreFullOfOre) {
  for (int n = 0; n < 40; ++n) hurt(spawnUnit({.tag = n % 2 == 0 ? "JuShi" : "ShiTou", .side = "SceneObject"}), 5000);
  EXPECT_NEAR(static_cast<double>(field.loot.size()), 20, 12);
  field.loot.clear();
  for (int n = 0; n < 40; ++n) hurt(spawnUnit({.tag = "MuTong", .side = "SceneObject"}), 5000);
  EXPECT_TRUE(field.loot.empty());
}

TEST_F(Falls, ChestsAndEnemiesLeaveFinds) {
  for (const char* kind : {"宝箱", "boss", "小兵"}) {
    field.loot.clear();
    for (int n = 0; n < 400; ++n) foe.health().DaoJuDiaoLuo(kind);
    EXPECT_TRUE(std::ranges::any_of(field.loot, [](const auto& find) { return find.tag != "JunZi"; })) << kind;
  }
}

TEST_F(Falls, AHerosFateIsDrawn) {
  store().setInt("ZhenWangLv", 20);
  store().setInt("13_BuDuiXunLian", 1);
  int dead = 0;
  for (int n = 0; n < 300; ++n) {
    VariableController& one = arena.unit("Player", {300, 300});
    one.RoalTags = 7;
    store().setInt("2Hero_JueSeHaoMa", 7);
    const bool beast = n % 2 == 0;  // its body is its own
    one.Weapontag = beast ? "ShenTi_WuQi" : "LiangChanPeiJian";
    for (size_t part = 0; part < 3; ++part) heroGear(gearParts[part], 7).write(Piece(one.worn(part).tag));
    field.loot.clear();
    hurt(one, 5000);
    const bool gone = store().getString("2Hero_ZhuangTai") == "阵亡";
    dead += gone;
    EXPECT_EQ(store().getString("JueSeWuQi_7").empty(), gone && !beast);
    EXPECT_EQ(field.loot.size(), !gone ? 0u : beast ? 2u : 3u);
    destroy(one.object());
    arena.game.frame();
  }
  EXPECT_NEAR(dead, 147, 30) << "49 of 100";
}

// Else its gear would lie on the field and be worn at the same time.
TEST_F(Falls, ATurnedHeroFallsAsOneOfItsOwn) {
  hero.IfPlayerHero = true;
  hero.RoalTags = 3;
  store().setInt("0Hero_JueSeHaoMa", 3);
  store().setInt("P_JISHU", 4);
  status(hero, Status::controlled, 5);
  hero.ShiFouWeiZhaoHuanDanWei = true;
  ASSERT_EQ(hero.side(), "Enemy");
  hurt(hero, 5000);
  EXPECT_EQ(store().getString("0Hero_ZhuangTai"), "阵亡");
  EXPECT_EQ(store().getInt("P_JISHU"), 3);
  EXPECT_EQ(field.Herodead + field.Sodierdead, 0);
}

TEST_F(Falls, TheFallenDoNotStrikeBack) {
  foe.SkillTag[0] = 1;
  foe.AttackRange[0] = 1;
  foe.ScopeRange[0] = foe.SkillConsum[0] = 0;
  foe.ShuaXinJiNengShangHai();
  foe.EnemyGameObject = hero.object();
  foe.ShiFouWeiFanJi = true;
  foe.StrikeBack(hero.object());
  arena.game.pass(0.2f);
  hurt(foe, 5000);
  arena.game.pass(2);
  EXPECT_EQ(hero.health().CurrentHp, 1000);
}

TEST_F(Falls, AFriendsFallIsNoDeed) {
  rng() = Random::steady(0.9);
  VariableController &friendly = arena.unit("Player", {0, 100}), &witness = arena.unit("Player", {0, 200});
  hero.BeiDongSkill_Tag[0] = 59;  // frightens the friends of whom he slays
  friendly.health().Damage(1000, shown::extra, false, hero.object());  // as a blast does
  ASSERT_TRUE(friendly.fallen());
  EXPECT_FALSE(witness.has(Status::afraid));
  foe.health().Damage(1000, shown::extra, false, hero.object());
  EXPECT_GT(hero.health().MaxHp, 1000) << "he grows by a foe";

  hurt(hero, 5000);  // while his arrow is still to burst
  VariableController& neighbour = arena.unit("Player", {0, 300});
  neighbour.health().Damage(1000, shown::extra, false, hero.object());
  ASSERT_TRUE(neighbour.fallen());
  EXPECT_FALSE(witness.has(Status::afraid));
}

TEST_F(Falls, TheFallenFindNobody) {
  hero.ShiFouYinShen = true;
  foe.health().CurrentHp = 1;
  foe._state[Status::poisoned] = 3;
  turns::change(true);
  ASSERT_TRUE(foe.fallen());
  EXPECT_TRUE(hero.ShiFouYinShen);
}

TEST_F(Falls, LuckAndRepairsCostFunds) {
  field.WanJiaJunZi = 10000;
  hero.BeiDongSkill_Tag[4] = 31;
  hero.RoalTags = 3;
  store().setInt("0Hero_JueSeHaoMa", 3);
  hurt(hero, 5000);
  EXPECT_EQ(store().getString("0Hero_ZhuangTai"), "正常");
  EXPECT_EQ(field.WanJiaJunZi, 7000);
  VariableController& catapult = arena.unit("Player", {300, 300}, "TouShiChe");
  catapult.ShiFouWeiQiXie = true;
  hurt(catapult, 5000);
  EXPECT_EQ(field.ShiQuWuPinText, "投石器损坏,维修费用6500军资 ");
  EXPECT_EQ(field.WanJiaJunZi, 500);
}

TEST_F(Growth, LevelsStopAtTheCap) {
  store().setString("JueSe_4", "ShenXinYue");
  store().setInt("JueSeDengJi_4", 30);
  VariableController& one = spawnUnit({.tag = "ShenXinYue", .side = "Player", .level = 30, .roster = 4});
  one.EXP = 100000;
  one.ExpUp();
  EXPECT_EQ(one.LV, 31);
  one.ExpUp();
  EXPECT_EQ(one.LV, 31);
  one.ExpDate();
  EXPECT_EQ(store().getInt("JueSeDengJi_4"), 31);
}

// A level-up builds the hero anew, at the level that the save knows: only what it won in this battle could make a
// difference.
TEST_F(Growth, ALevelTakesNothingAway) {
  store().setString("JueSe_4", "ShenXinYue");
  store().setInt("JueSeDengJi_4", 5);
  VariableController& one = spawnUnit({.tag = "ShenXinYue", .side = "Player", .level = 5, .roster = 4});
  const auto strength = [&one] {
    const PlayerHealth& body = one.health();
    return std::vector<double>{double(one.ATK),          double(one.INT),
                               double(one.DEF),          double(body.MaxHp),
                               double(body.MaxMp),       double(one.MpHuiFuLiang),
                               double(one._JiShaHuiXue), one.ShangHaiZengJiaLv,
                               one.WuShangJianMianLv,    double(one.ChuShi_Locomoyivity)};
  };
  const std::vector<double> before = strength();
  one.BeiDongSkill_Tag = {49, 187, 219, 222, 241, 181};
  one.ZhuangBeiTeXing.assign(15, 0);
  one.ZhuangBeiTeXing[0] = 264;
  one.ZhuangBeiTeXing[1] = 313;
  field.BoutNumber = 3;
  one.StateUpdate();
  for (int fallen = 0; fallen < 4; ++fallen) one.QuanJuXiaoGuo("Player", "阵亡", 0);
  const std::vector<double> won = strength();
  for (size_t k = 0; k < won.size(); ++k) EXPECT_TRUE(k == 2 || k == 4 || won[k] > before[k]) << k;
  one.EXP = 1000;
  one.ExpUp();
  ASSERT_EQ(one.LV, 6);
  const std::vector<double> after = strength();
  for (size_t k = 0; k < won.size(); ++k) EXPECT_NEAR(after[k], won[k], 0.001) << k;
  EXPECT_EQ(one.health().CurrentHp, one.health().MaxHp);
}

TEST_F(Growth, StaysInTheSave) {
  hero.RoalTags = 5;
  const float before = hero._FanShangMianYi;
  grow(hero, "", "FSMS", 50);
  EXPECT_EQ(store().getInt("JueSe_FSMS_5"), 50);
  EXPECT_FLOAT_EQ(hero._FanShangMianYi, before + 0.05f);
  grow(hero, "JueSeWuQi", "HP", 20);
  EXPECT_EQ(store().getInt("JueSeWuQi_5_HP"), 20);
  EXPECT_EQ(hero.health().MaxHp, 1020);
  EXPECT_EQ(hero.health().CurrentHp, 1000);
  grow(hero, "", "BJSD", 5);
  EXPECT_FALSE(store().has("JueSe_BJSD_5"));
}

TEST_F(Growth, IsFeltInTheNextBattle) {
  store().setString("JueSe_4", "ShenXinYue");
  store().setString("DiLao_JueSeHaoMa_4", "ShenXinYue_DaTa");
  const auto guard = [] {
    return spawnUnit({.tag = "ShenXinYue", .side = "Player", .roster = 4}).WuShangJianMianLv;
  };
  for (const std::string_view battle : {kinds::attack, kinds::dungeon}) {
    kind::word() = battle;
    store().setInt("JueSeShiPin_4_WLMS", 0);
    const float before = guard();
    store().setInt("JueSeShiPin_4_WLMS", 25);  // 守御 after one kill
    EXPECT_FLOAT_EQ(guard(), before + 0.025f) << battle;
  }
}

// A level of a skill, bought in a dungeon, and what a passive adds to a kind of skills.
TEST_F(Growth, StrengthensSingleSkills) {
  store().setString("JueSe_4", "ShenXinYue");
  store().setInt("JueSeJiNeng0_4", 1);
  for (const char* level : {"JueSeDengJi_4", "DiLao_JueSeDengJi_4"}) store().setInt(level, 30);
  const auto power = [] { return spawnUnit({.tag = "ShenXinYue", .side = "Player", .roster = 4}).Scope[0]; };
  const int before = power();
  store().setInt("JueSeBeiDong0_4", 239);
  EXPECT_NEAR(power(), before * 1.15, 1);

  kind::word() = kinds::dungeon;
  store().setString("DiLao_JueSeHaoMa_4", "ShenXinYue");
  const int plain = power();
  store().setInt("ShenXinYue_SKILL_0_Lv", 5);
  VariableController& one = spawnUnit({.tag = "ShenXinYue", .side = "Player", .roster = 4});
  EXPECT_NEAR(one.Scope[0], plain * 1.25, 2);
  changeDamage(one, 0.1f);
  changeDamage(one, -0.1f);
  EXPECT_NEAR(one.Scope[0], plain * 1.25, 2);
}

TEST_F(Growth, TiredHeroesLoseStrength) {
  hero.RoalTags = VariableController::nobody;  // he has just come over
  hero.TiLiKouChu(1);
  EXPECT_FALSE(hero.has(Status::exhausted));
  hero.RoalTags = 5;
  store().setInt("JueSeTiLi_5", 1);
  hero.TiLiKouChu(1);
  EXPECT_EQ(store().getInt("JueSeTiLi_5"), 0);
  EXPECT_EQ(hero.health().CurrentHp, 1000);
  hero.TiLiKouChu(1);
  EXPECT_EQ(hero._state[Status::exhausted], 99);
  EXPECT_EQ(hero.health().CurrentHp, 800);
  EXPECT_EQ(hero.health().CurrentMp, 800);
}

TEST_F(Growth, UnitsAreBuiltWithinTheirLimits) {
  for (int n = 0; n < 50; ++n) {
    VariableController& one = spawnUnit({.tag = "ZhanShi", .side = "Enemy", .level = 1 + n, .hero = true});
    EXPECT_GE(one.WeaponQiangHua, 3);
    EXPECT_LE(one.CS, 80);
    EXPECT_LE(one.ShangHaiZengJiaLv, 2.5f);
    EXPECT_LE(one.WuShangJianMianLv, 0.7f);
    EXPECT_LE(one.Locomoyivity, 10);
    EXPECT_GE(one.health().MaxHp, 1);
    EXPECT_EQ(one.ZhuangBeiTeXing.size(), 15u);
  }
}

TEST_F(Growth, WhatAStoryGivesHelpsOneSide) {
  for (const std::string_view side : {"Player", "Enemy"}) {
    run::moreHealth(side) = 100000;
    const VariableController& one = spawnUnit({.tag = "ZhanShi", .side = "Enemy", .level = 5});
    EXPECT_EQ(one.health().MaxHp > 50000, side == "Enemy");
    run::moreHealth(side) = 0;
  }
}

}  // namespace
