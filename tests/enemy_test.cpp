// Whom the enemy's units go for, and the wild animals that play with them.
#include <gtest/gtest.h>

#include "battle/enemy_ai/targets.h"
#include "combat/unit/set_state.h"
#include "store/record.h"
#include "tests/battle_player.h"
#include "tests/battle_request.h"
#include "tests/combat_field.h"
#include "tests/player.h"

using namespace targets;

namespace {

class EnemyTargets : public testing::Test {
 protected:
  // Its slot 1 holds some skill of this kind, with this reach.
  static void teach(VariableController& unit, std::string_view kind, int range) {
    unit.AttackRange[1] = range;
    for (int& skill = unit.SkillTag[1] = 1; SkillRecord(skill).text("Type") != kind; ++skill) ASSERT_LT(skill, 1000);
  }
  static void wound(VariableController& unit, int left) { unit.health().CurrentHp = left; }

  Arena arena;
  VariableController& who = arena.unit("Enemy", {500, 500});
  VariableController& near = arena.unit("Player", {700, 500});
  VariableController& far = arena.unit("Player", {900, 500});
  VariableController& friendly = arena.unit("Enemy", {500, 400});
  const std::vector<Vec2> everywhere = {who.place(), near.place(), far.place(), friendly.place()};
};

void expect(const Choice& choice, Why why, const VariableController* unit) {
  EXPECT_EQ(choice.why, why);
  EXPECT_EQ(choice.unit, unit);
}

}  // namespace

TEST_F(EnemyTargets, AnAttackerGoesForTheNearestThatItSees) {
  expect(toApproach(who, 0), Why::nearest, &near);
  near.ShiFouYinShen = true;
  expect(toApproach(who, 0), Why::nearest, &far);
  far.ShiFouYinShen = true;
  EXPECT_EQ(toApproach(who, 0).why, Why::unseen);
  who.health()._ifBoss = true;
  expect(toApproach(who, 0), Why::nearest, &near);
}

TEST_F(EnemyTargets, TheTauntedMustStrikeWhoTauntsThem) {
  wound(near, 10);
  teach(who, "召唤", 2);
  const auto summons = [this] { return std::ranges::count(ready(who), 1) == 1; };
  who._state[Status::taunted] = 1;
  who.CurrentChaoFeng = far.object();
  expect(toApproach(who, 0), Why::nearest, &far);
  expect(toHit(who, 0, everywhere), Why::worstWounded, &far);
  expect(toHit(who, 0, {near.place()}), Why::nobody, nullptr);
  EXPECT_FALSE(summons());
  far.ShiFouYinShen = true;
  expect(toApproach(who, 0), Why::nearest, &near);
  far.ShiFouYinShen = false;
  verbs::hurt(far, 5000);
  expect(toHit(who, 0, everywhere), Why::worstWounded, &near);
  EXPECT_TRUE(summons());
}

TEST_F(EnemyTargets, AnAttackerHitsTheWorstWoundedInReach) {
  wound(near, 400);
  wound(far, 100);
  expect(toHit(who, 0, everywhere), Why::worstWounded, &far);
  expect(toHit(who, 0, {near.place()}), Why::worstWounded, &near);
  near.ShiFouYinShen = true;
  expect(toHit(who, 0, {near.place()}), Why::nobody, nullptr);
}

TEST_F(EnemyTargets, AHealerGoesWhereItIsNeeded) {
  teach(who, "恢复", 2);
  expect(toApproach(who, 1), Why::keepsAway, &near);
  expect(toHit(who, 1, everywhere), Why::healthy, nullptr);
  wound(who, 400);
  wound(friendly, 100);
  wound(near, 10);
  expect(toApproach(who, 1), Why::worstWounded, &friendly);
  expect(toHit(who, 1, everywhere), Why::worstWounded, &friendly);
  expect(toHit(who, 1, {}), Why::itself, &who);
  teach(who, "恢复", 0);
  expect(toApproach(who, 1), Why::itself, &who);
  expect(toHit(who, 1, everywhere), Why::itself, &who);
}

TEST_F(EnemyTargets, ASummonerStaysWithItself) {
  teach(who, "召唤", 2);
  expect(toApproach(who, 1), Why::itself, &who);
}

namespace {

// A battle in which nobody falls by accident.
struct Phases : testing::Test {
  void begin(const BattleRequest& request) {
    request.write();
    player.open("scene2");
    manager = findOne<MainManagerController>();
    manager->StartZhanDou();
    ASSERT_TRUE(hand.wait());
    for (const Ref<PlayerHealth>& body : findAll<PlayerHealth>()) body->MaxHp = body->CurrentHp = 1000000;
  }
  void charm(VariableController& unit) {
    unit._ZhuangTaiDiKang = 0;
    verbs::status(unit, Status::charmed, 3);
    unit.IsFire = unit.IsMove = true;
    manager->isBoutOver();
    ASSERT_TRUE(hand.wait());
  }
  static bool goesOn() { return findOne<MoveController>()->ZhanDouJinXing; }

  Player player;
  BattlePlayer hand{1};
  Ref<MainManagerController> manager;
};
using Charmed = Phases;
using Taunted = Phases;

struct Approach : Phases {
  // A hero on an empty field.
  VariableController& alone() {
    begin({.army = {"ZhaoYun"}, .food = 100000000});
    VariableController& hero = *manager->PGeneral[0];
    for (const Ref<VariableController>& unit : findAll<VariableController>())
      if (unit.get() != &hero) destroy(unit->object());
    clearGround();
    hero.object().setWorldPlace({500, 700});
    return hero;
  }
};

}  // namespace

TEST_F(Taunted, GoPastOthers) {
  begin({.army = {"ZhaoYun", "LiYue"}});
  VariableController &near = *manager->PGeneral[0], &far = *manager->PGeneral[1];
  const auto leads = [](const Ref<VariableController>& unit) { return !unit->players() && unit->health()._ifBoss; };
  const Units all = findAll<VariableController>();
  VariableController& who = **std::ranges::find_if(all, leads);
  for (const Ref<VariableController>& unit : all)
    if (unit.get() != &near && unit.get() != &far && unit.get() != &who) destroy(unit->object());
  who.object().setWorldPlace({1000, 800});
  near.object().setWorldPlace({1100, 800});
  far.object().setWorldPlace({1000, 1100});
  who._state = {};
  who._state[Status::taunted] = 3;
  who.CurrentChaoFeng = far.object();
  who.health().CurrentHp = 1;  // he would rather drink
  manager->isBoutOver();
  ASSERT_TRUE(hand.wait());
  EXPECT_EQ(who.EnemyGameObject, far.object());
}

// The wall bends toward them, so that whoever only goes straight on ends in its arms.
TEST_F(Approach, LeadsRoundAWall) {
  VariableController& hero = alone();
  for (float y = 400; y <= 1000; y += 100)
    for (float x = 700; x <= (y == 400 || y == 1000 ? 900 : 700); x += 100)
      spawnUnit({.tag = "JuShi", .side = "SceneObject", .place = {x, y}});
  Units soldiers;
  for (const float y : {600.0f, 700.0f, 800.0f}) {
    soldiers.push_back(spawnUnit({.tag = "JunShi_Jian", .side = "Enemy", .place = {1200, y}, .level = 10}));
    soldiers.back()->health().MaxHp = soldiers.back()->health().CurrentHp = 10000;
  }
  for (int round = 0; round < 6; ++round) {
    manager->isBoutOver();
    ASSERT_TRUE(hand.wait());
    EXPECT_TRUE(round > 0 || soldiers[1]->place() == (Vec2{900, 700})) << "there they are nearer on foot, too";
  }
  for (const Ref<VariableController>& soldier : soldiers) EXPECT_EQ(soldier->EnemyGameObject, hero.object());
}

// A spear reaches no further than two cells, a rider only charges straight on, and a high shot comes down five cells off.
TEST_F(Approach, EndsWhereTheSkillReaches) {
  VariableController& hero = alone();
  hero.health().MaxHp = hero.health().CurrentHp = 1000000;
  for (const auto& [skill, range, place] :
       {std::tuple{15, 2, Vec2{800, 700}}, {62, 5, Vec2{800, 1100}}, {166, 5, Vec2{800, 1100}}}) {
    VariableController& foe = spawnUnit({.tag = "JunShi_Qiang", .side = "Enemy", .place = place, .level = 10});
    foe.health().MaxHp = foe.health().CurrentHp = 1000000;
    foe.SkillTag = {skill};
    foe.AttackRange = {range};
    foe.ChuShi_Locomoyivity = 7;
    manager->isBoutOver();
    ASSERT_TRUE(hand.wait());
    EXPECT_EQ(foe.EnemyGameObject, hero.object()) << skill;
    destroy(foe.object());
  }
}

// Loading is the first that it has for itself, and its magazine is full.
TEST_F(Approach, AWoundedTowerRepairsItself) {
  alone();
  VariableController& gate = spawnUnit({.tag = "ChengMen", .side = "Enemy", .place = {1500, 800}, .level = 10});
  gate.health().CurrentHp = 1;
  VariableController& tower = spawnUnit({.tag = "JianTa", .side = "Enemy", .place = {1500, 700}, .level = 10});
  PlayerHealth& body = tower.health();
  body.CurrentHp = body.MaxHp / 10;
  const int before = body.CurrentHp;
  manager->isBoutOver();
  ASSERT_TRUE(hand.wait());
  EXPECT_GT(body.CurrentHp, before);
  EXPECT_EQ(gate.Anim->integer("state"), SetState::IDLE) << "a gate doesn't run";
}

TEST_F(Charmed, TheLastFighterStays) {
  begin({.kind = kinds::duel, .land = "森林", .deputies = {}, .soldierCount = 0});
  VariableController& hero = *manager->PGeneral[0];
  const auto wild = [](const Ref<VariableController>& unit) { return unit->ShiFouWeiZhongLiDanWei; };
  ASSERT_TRUE(std::ranges::any_of(findAll<VariableController>(), wild)) << "they only seem to be his friends";
  for (int round = 0; round < 3; ++round) {
    charm(hero);
    EXPECT_TRUE(hero.players() && goesOn());
  }
}

TEST_F(Charmed, WhoeverComesBackIsNotLost) {
  begin({.army = {"ZhaoYun", "LiYue"}});
  VariableController& leader = *manager->PGeneral[0];
  charm(leader);
  ASSERT_FALSE(leader.players());
  verbs::hurt(*manager->PGeneral[1], PlayerHealth::rout);
  EXPECT_TRUE(goesOn()) << "the leader lives";
  for (int round = 0; round < 4 && !leader.players(); ++round) {
    manager->isBoutOver();
    ASSERT_TRUE(hand.wait());
  }
  EXPECT_TRUE(leader.players() && goesOn());
}

// Charmed, he fights against his own men, and they strike him down.
TEST_F(Charmed, TheEnemysCommanderStillLosesTheBattle) {
  begin({.soldierCount = 6});
  const auto leads = [](const Ref<VariableController>& unit) { return unit->health()._ifBoss; };
  const Units foes = unitsOf("Enemy");
  VariableController& commander = **std::ranges::find_if(foes, leads);
  commander.health().MaxHp = commander.health().CurrentHp = 1;  // no potion helps him
  commander._state = {};
  commander.BeiDongSkill_Tag = {};  // nor does he ward off a blow
  commander.ZhuangBeiTeXing.assign(15, 0);
  charm(commander);
  EXPECT_TRUE(commander.fallen() && !goesOn() && findOne<MoveController>()->IfWin);
  EXPECT_EQ(battlefield().Sodierdead_WanJian + battlefield().Herodead_WanJian, 0);
}

TEST(WildAnimals, FightInEveryRoundAndCountForNobody) {
  Player player;
  BattleRequest{.deputies = {}, .soldierCount = 0}.write();
  player.open("scene2");
  BattlePlayer hand(1);
  ASSERT_TRUE(hand.begin());
  const std::string ours = "6", foes = player.text("their-count");
  VariableController& animal = spawnUnit({.tag = "Lang", .place = {1000, 1300}, .level = 30, .neutral = true});
  const int strength = battlefield().PlayerJunLi;
  for (int round = 1; round < 3; ++round) {
    const Vec2 before = animal.place();
    findOne<MainManagerController>()->isBoutOver();
    EXPECT_TRUE(animal.IsMove && animal.IsFire && animal.players()) << "both sides can fight it";
    battlefield().JunLiGengXin(0, nullptr);
    EXPECT_EQ(battlefield().PlayerJunLi, strength);
    EXPECT_EQ(player.text("our-count"), ours);
    ASSERT_TRUE(hand.wait());
    EXPECT_TRUE(round > 1 || animal.place() != before) << "nobody was near";
    EXPECT_EQ(animal.side(), "Enemy");
    EXPECT_EQ(player.text("their-count"), foes);
  }
}
