// Battles in a dungeon: who fights there, what becomes of the party, and the way out.
#include <gtest/gtest.h>

#include <set>

#include "battle/field_camera.h"
#include "battle/party.h"
#include "battle/rescue.h"
#include "battle/settlement.h"
#include "battle/shown_battlefield.h"
#include "battle/zhang_1.h"
#include "combat/unit/set_state.h"
#include "combat/verbs.h"
#include "data/pool.h"
#include "store/battle.h"
#include "store/cost.h"
#include "store/warehouse.h"
#include "tests/dungeon_request.h"
#include "tests/player.h"
#include "tests/seeds.h"
#include "tests/tactician.h"

namespace {

const TagPool heroes("GuDingShuJuHuoQu_SuoYouYingXiongTag");

// In the fight, and the player may act.
void begin(Player& player, const DungeonRequest& request, std::string_view carried = {}) {
  request.fight();
  if (!carried.empty()) bag::add(carried, 1);
  ASSERT_TRUE(player.waitForScene("scene2"));
  player.wait(1);
  player.pressText("开始战斗");
  ASSERT_TRUE(BattlePlayer(1).wait());
}

Ref<VariableController> unitAt(int place) { return findOne<MainManagerController>()->PGeneral[size_t(place)]; }

void fell(VariableController& unit) { verbs::hurt(unit, PlayerHealth::rout); }
void fellFoes() {
  for (const Ref<VariableController>& foe : unitsOf("Enemy")) fell(*foe);
}

// The others have fallen, and he stands beside the first hero.
VariableController& lastFoe() {
  const Units foes = unitsOf("Enemy");
  VariableController& last = *foes.front();
  for (const Ref<VariableController>& foe : foes)
    if (foe.get() != &last) fell(*foe);
  clearGround();
  last.object().setWorldPlace(unitAt(0)->place() + Vec2{100, 0});
  return last;
}

// How many of a thing lie in the bag.
int inBag(std::string_view tag) {
  int count = 0;
  for (int cell = 0; cell < bag::capacity(); ++cell)
    if (dungeon::bagTag(cell) == tag) count += dungeon::bagCount(cell);
  return count;
}

void fillBag() {
  while (bag::add(Piece("LiangChanPeiJian", 100))) {
  }
}

}  // namespace

TEST(DungeonFight, WhoeverLivesThereCanFight) {
  Player player;
  begin(player, {});
  std::vector<std::string> tags = heroes.all();
  tags.insert(tags.end(), {"BaoGe", "XiXueGuiPuCong", "XiXueGuiNanJue", "JuBianFu", "HongBianFu"});
  for (const std::string_view floor : table("dungeon_floors").tags()) {
    const Record who(floor, records("dungeon_floors"));
    for (const char* list : {"foes", "boss"})
      for (int k = 0; !who.text(list, k).empty(); ++k)
        if (who.text(list, k) != "hero") tags.push_back(who.text(list, k));
  }
  for (const std::string& tag : tags) {
    const Ref<VariableController> unit = findOne<Zhang_1>()->CreatRoles({.tag = tag, .level = 4});
    ASSERT_TRUE(unit) << tag;
    EXPECT_GT(unit->health().CurrentHp, 0) << tag;
    EXPECT_FALSE(unit->NameShow.empty()) << tag;
    destroy(unit->object());
    player.game.frame();
  }
}

TEST(DungeonFight, WhoeverTalksTheLastFoeOverHasWon) {
  Player player;
  begin(player, {});
  const Ref<MoveController> move = findOne<MoveController>();
  VariableController &talker = *unitAt(0), &last = lastFoe();
  last.health().CurrentHp = 1;
  for (int tries = 0; tries < 30 && !last.players(); ++tries) {
    EXPECT_TRUE(move->ZhanDouJinXing);
    talker.IsFire = true;
    move->tap(talker.object());
    move->QuanXiang();
    tapCells("AttackGeZi", last.place());
    player.wait(2);
  }
  player.wait(1);
  EXPECT_TRUE(last.players() && player.sees("战斗胜利"));
}

TEST(DungeonFight, WhoeverWinsTheLastFoeOverByMoneyOrByHisArmourHasWon) {
  for (const bool bribes : {true, false}) {
    Player player;
    begin(player, {});
    const Ref<MoveController> move = findOne<MoveController>();
    VariableController &hero = *unitAt(0), &last = lastFoe();
    if (bribes) {
      last._ZhuangTaiDiKang = 0;
      hero.SkillTag[1] = 238;
      hero.ShuaXinJiNengShangHai();
      move->tap(hero.object());
      move->FireRange(1);
      strikeAt(last.place());
    } else {
      hero.ZhuangBeiTeXing.assign(15, 263);
      last.health().Damage(9999, shown::physical, false, hero.object());
    }
    player.wait(3);
    EXPECT_TRUE(last.players() && player.sees("战斗胜利")) << bribes;
  }
}

TEST(DungeonFight, ABossIsEnoughAndThePlayerKnows) {
  for (const bool guarded : {true, false}) {
    Player player;
    DungeonRequest{.boss = guarded}.fight();
    ASSERT_TRUE(player.waitForScene("scene2"));
    player.wait(1);
    EXPECT_EQ(player.sees("击败敌人首领"), guarded);
    if (!guarded) continue;
    player.pressText("开始战斗");
    ASSERT_TRUE(BattlePlayer(1).wait());
    for (const Ref<Object>& foe : findTagged("Enemy"))
      if (PlayerHealth& body = foe->get<VariableController>()->health(); body._ifBoss)
        body.Damage(999999, shown::physical, false, unitAt(0)->object());
    player.wait(3);
    EXPECT_TRUE(player.sees("战斗胜利"));
  }
}

TEST(DungeonFight, AFriendWhoWasTurnedIsNoFoeToBeat) {
  Player player;
  begin(player, {.companions = {"ZhaoYun"}});
  VariableController &turned = *unitAt(1), &last = lastFoe();
  turned.StateStartNow(Status::controlled, 5, 1000);
  EXPECT_FALSE(turned.players());
  last.health().Damage(9999, shown::physical, false, unitAt(0)->object());
  player.wait(3);
  EXPECT_TRUE(turned.players() && player.sees("战斗胜利"));
}

TEST(DungeonFight, WhoeverCameOverFallsAsTheSoldierHeWas) {
  Player player;
  begin(player, {.companions = {"ZhaoYun"}});
  VariableController& convert = *unitsOf("Enemy").front();
  convert.changeSide();
  for (VariableController* unit : {unitAt(1).get(), &convert}) fell(*unit);
  EXPECT_EQ(battlefield().Sodierdead_WanJian, 1);
  EXPECT_EQ(battlefield().Herodead_WanJian, 1) << "one of the party";
}

TEST(DungeonFight, EachLevelOfTheTalentCanBringAChest) {
  Player player;
  begin(player, {});
  const std::set<int> expected[] = {{0}, {0, 1}, {0, 1, 2}, {1, 2, 3}};
  for (int level = 0; level < 4; ++level) {
    SavedInt("BaoXiangFaXian_Lv") = level;
    std::set<int> found;
    for (int field = 0; field < 40; ++field) {
      battle::fought(battle::dungeonCell()) = 0;
      findOne<Zhang_1>()->ChuangJianBaoXiang();
      int chests = 0;
      for (const Ref<VariableController>& unit : findAll<VariableController>()) {
        if (!unit->ShiFouWeiBaoXiang) continue;
        ++chests;
        destroy(unit->object());
      }
      player.game.frame();
      found.insert(chests);
    }
    EXPECT_EQ(found, expected[level]) << level;
  }
}

TEST(DungeonFight, TheFloorSaysHowManyComeAndHowStrong) {
  const struct {
    const char* difficulty;
    int floor, least, most;
  } cases[] = {{"简单", 1, 2, 2}, {"普通", 1, 3, 3},   {"王者", 1, 5, 6},
               {"勇士", 4, 5, 7}, {"王者", 10, 8, 10}, {"王者", 35, 8, 11}};
  for (const auto& example : cases) {
    SCOPED_TRACE(example.difficulty + std::to_string(example.floor));
    Player player;
    begin(player, {.floor = example.floor, .difficulty = example.difficulty, .level = 30});
    const std::vector<Ref<Object>> foes = findTagged("Enemy");
    EXPECT_GE(static_cast<int>(foes.size()), example.least);
    EXPECT_LE(static_cast<int>(foes.size()), example.most);
    for (const Ref<Object>& foe : foes) EXPECT_EQ((foe->get<VariableController>()->LV + 1) / 2, example.floor);
  }
}

TEST(DungeonFight, NoRuleOfTheLastCampaignHoldsThere) {
  const auto healthAfter = [](int rules, int strength) {
    Player player;
    DungeonRequest{.floor = 4, .level = 10, .companions = {"ZhaoYun"}, .foes = {"ShanZei_Fu", "ShanZei_Qiang"}}.fight();
    for (const std::string_view rule : table("run_rules").tags()) run::rule(rule) = rules;
    run::enemyStrength() = strength;
    EXPECT_TRUE(player.waitForScene("scene2"));
    player.wait(1);
    player.pressText("开始战斗");
    BattlePlayer hand(1);
    std::vector<int> health;
    for (int round = 0; round < 3 && hand.wait() && !hand.over(); ++round) {
      hand.playRound();
      for (const char* side : {"Player", "Enemy"})
        for (const Ref<VariableController>& unit : unitsOf(side))
          health.insert(health.end(), {unit->health().CurrentHp, unit->health().MaxHp});
    }
    return health;
  };
  const std::vector<int> plain = healthAfter(0, 0);
  EXPECT_FALSE(plain.empty());
  EXPECT_EQ(healthAfter(1, 475), plain);
}

// The first is fit, the second barely stands, the third does not.
TEST(DungeonFight, ThePartyEntersAsItIs) {
  Player player;
  const DungeonRequest request{.floor = 2, .level = 6, .companions = {"ZhaoYun", "ShenXinYue"}};
  request.fight();
  dungeon::Member{0}.health() = 999999;
  dungeon::Member{1}.health() = 1;
  dungeon::Member{2}.health() = 0;
  ASSERT_TRUE(player.waitForScene("scene2"));
  findOne<MainManagerController>()->StartZhanDou();
  player.game.frame();
  EXPECT_EQ(unitAt(0)->LV, 6);
  EXPECT_EQ(unitAt(0)->health().CurrentHp, unitAt(0)->health().MaxHp);
  EXPECT_EQ(unitAt(1)->LV, 4);
  EXPECT_EQ(unitAt(1)->health().CurrentHp, 1);
  EXPECT_EQ(findTagged("Player").size(), 2u);
}

TEST(DungeonFight, WhatIsUsedComesOutOfTheBag) {
  Player player;
  begin(player, {}, "DaPingJingYanYaoShui");
  dungeon::supplies() = 50;
  account::talentLevel("JingYanYaoShuiShengJi") = 20;
  VariableController& own = *unitAt(0);
  own.health().CurrentHp = 10;
  const auto use = [&](std::string_view tag) {
    findOne<MoveController>()->tap(own.object());
    player.press("item-bar/DaoJuLan.DaKai");
    player.pressText(ItemRecord(tag).name());
    player.pressText("使用");
    strikeAt(own.place());
    player.wait(1);
    own.IsFire = true;
  };
  use("TiLiYaoJi");
  EXPECT_EQ(own.health().CurrentHp, 310);
  EXPECT_EQ(inBag("TiLiYaoJi"), 2);
  use("GanLiang");
  EXPECT_EQ(dungeon::supplies(), 65);
  EXPECT_EQ(inBag("GanLiang"), 4);
  use("DaPingJingYanYaoShui");
  EXPECT_EQ(own.EXP, 2 * 35) << "as much as between the fights";

  // The last one leaves room for something else; what is found later can be used all the same.
  fillBag();
  dungeon::bagCount(0) = 1;
  use("TiLiYaoJi");
  EXPECT_EQ(bag::freeCell(), 0);
  EXPECT_TRUE(bag::add("KuangShi", 7));
  dungeon::bagTag(5) = "";
  bag::add("TiLiYaoJi", 2);
  use("TiLiYaoJi");
  EXPECT_EQ(inBag("TiLiYaoJi"), 1);
  EXPECT_EQ(inBag("KuangShi"), 7);
}

// With a full bag: gold goes to the account, unless the party had to run.
TEST(DungeonFight, WhatTheSettlementListsIsThePlayers) {
  for (const bool won : {true, false}) {
    SCOPED_TRACE(won);
    Player player;
    begin(player, {});
    fillBag();
    const int gold = SavedInt(money::gold), coupons = SavedInt(money::coupons), potions = inBag("TiLiYaoJi");
    for (const auto& [tag, count] : {std::pair{"JinBi", 50}, {"DianQuan", 4}, {"TiLiYaoJi", 2}, {"MoJianTiErFeng", 1}})
      findOne<MainManagerController>()->CreatWuPin(tag, 0, count, "Enemy", {500, 500});
    battlefield()._bossCunHuo = !won;
    rng() = Random::steady();  // the fallen may leave potions, too
    won ? findOne<MoveController>()->IsWin() : findOne<MoveController>()->TuiChuZhanDou();
    player.wait(3);
    player.pressText("清点战果");
    const std::string& finds = findOne<Settlement>()->JieSuan[Settlement::Sum::finds]->text;
    EXPECT_NE(finds.find("小瓶红药水*2"), finds.npos);
    EXPECT_EQ(inBag("TiLiYaoJi"), potions + 2);
    EXPECT_TRUE(heirlooms::owned("MoJianTiErFeng"));
    EXPECT_TRUE(player.sees("魔剑.提尔锋(仓库已满,已入小金库)"));
    EXPECT_EQ(finds.find("金币*50") != finds.npos, won);
    EXPECT_EQ(player.sees("损失金币"), !won);
    EXPECT_GE(SavedInt(money::gold), gold + (won ? 50 : 0));
    EXPECT_GE(SavedInt(money::coupons), coupons + (won ? 4 : 0));
  }
}

TEST(DungeonFight, ARetreatSaysWhatItCosts) {
  Player player;
  begin(player, {.companions = {"ZhaoYun"}});
  dungeon::supplies() = 12;
  const int health = unitAt(1)->health().CurrentHp;
  player.press("show options");
  player.pressText("撤退");
  EXPECT_TRUE(player.sees("当前补给12"));
  EXPECT_TRUE(player.sees("冒险就结束"));  // there may be too little left for a further step
  EXPECT_EQ(dungeon::supplies(), 12);
  player.pressText("撤退");
  EXPECT_GE(dungeon::supplies(), 12 - 20);
  EXPECT_LE(dungeon::supplies(), 12 - 5);
  EXPECT_EQ(battle::result(), battle::lost);
  player.pressText("清点战果");
  player.pressText("离开战场");
  ASSERT_TRUE(player.waitForScene("senceB"));
  EXPECT_GE(dungeon::Member{1}.health(), health * 85 / 100);
  EXPECT_LE(dungeon::Member{1}.health(), health * 99 / 100);
}

TEST(DungeonFight, WhoeverIsLeftUnderASpellKeepsWhatHeHasLearned) {
  Player player;
  begin(player, {.companions = {"ZhaoYun"}});
  VariableController& turned = *unitAt(1);
  const int level = turned.LV;
  turned.EXP = turned.NEXTEXP;
  turned.StateStartNow(Status::controlled, 5, 1000);
  findOne<MoveController>()->TuiChuZhanDou();
  player.wait(1);
  player.pressText("清点战果");
  EXPECT_TRUE(player.sees("升级!"));
  player.pressText("离开战场");
  ASSERT_TRUE(player.waitForScene("senceB"));
  EXPECT_EQ(dungeon::Member{1}.level(), level + 1);
}

TEST(DungeonFight, NoFoeStrikesWhoeverHasRetreated) {
  const auto walks = [](const Ref<VariableController>& unit) {
    return unit->side() == "Enemy" && unit->Anim && unit->Anim->integer("state") == SetState::RUN;
  };
  int retreats = 0;
  for (int battle = 0; battle < 8; ++battle) {
    Player player;
    begin(player, {.floor = 3, .level = 6, .companions = {"ZhaoYun"}});
    BattlePlayer hand(1);
    for (int round = battle % 4; round >= 0 && !hand.over(); --round) {
      findOne<MainManagerController>()->isBoutOver();
      if (round > 0) hand.wait();
    }
    for (int frames = 0; frames < 600 && std::ranges::none_of(findAll<VariableController>(), walks); ++frames)
      player.game.frame();
    if (hand.over() || hand.mayAct()) continue;
    const auto health = [] { return unitAt(0)->health().CurrentHp + unitAt(1)->health().CurrentHp; };
    const int before = health();
    hand.move().TuiChuZhanDou();
    player.wait(5);
    EXPECT_EQ(health(), before) << battle;
    ++retreats;
  }
  EXPECT_GT(retreats, 3);
}

TEST(DungeonFight, WhoeverFellIsTreatedForCoinsOrLeaves) {
  Player player;
  begin(player, {.level = 30, .companions = {"ZhaoYun", "ShenXinYue"}});
  dungeon::coins() = 1200;
  for (const int place : {1, 2}) fell(*unitAt(place));
  fellFoes();
  player.wait(3);
  player.pressText("清点战果");
  player.pressText("救治");  // the lowest row is found first
  const int coins = dungeon::coins();
  player.press("Rescue.QueRenJiuZhi(0)");
  EXPECT_EQ(dungeon::coins(), coins - 500);
  player.press("hide rescue");
  dungeon::Member{2}.state() = fates::fallen;  // for whom it takes a potion
  ItemRecord("ShengLingYao").owned() = 1;
  findOne<Rescue>()->JiuZhiXinXiJieMian(2, {});
  for (const char* answer : {"Rescue.FuHuoAnNiu", "Rescue.QueRenJiuZhi(1)"}) player.press(answer);
  EXPECT_TRUE(player.sees("复活成功!"));
  EXPECT_FALSE(player.sees("剩余复活次数")) << "nobody counts them here";
  player.press("hide rescue");
  player.pressText("离开战场");
  EXPECT_TRUE(player.sees("倒下的同伴"));
  player.press("MainManagerController.QueRenTuiChuZhanDou");
  ASSERT_TRUE(player.waitForScene("senceB"));
  EXPECT_FALSE(dungeon::Member{1}.here());
  EXPECT_TRUE(dungeon::Member{2}.here());
  EXPECT_EQ(dungeon::Member{2}.health(), 1);
}

// Without the player's own character the run is over: what he needs is not spent on others.
TEST(DungeonFight, ThePlayerIsTreatedFirst) {
  Player player;
  begin(player, {.level = 6, .companions = {"ZhaoYun"}});
  fellFoes();
  player.wait(3);
  player.pressText("清点战果");
  for (const int place : {0, 1}) dungeon::Member{place}.state() = fates::wounded;
  const auto treat = [&player](int place) {
    findOne<Rescue>()->JiuZhiXinXiJieMian(place, {});
    player.press("Rescue.QueRenJiuZhi(0)");
    player.press("hide rescue");
    return dungeon::Member{place}.state() != fates::wounded;
  };
  dungeon::coins() = 1000;
  EXPECT_FALSE(treat(1));
  EXPECT_TRUE(treat(0));
  dungeon::coins() = 1000;
  EXPECT_TRUE(treat(1));
}

TEST(DungeonFight, ThirtyRoundsAreAllItGets) {
  Player player;
  begin(player, {.level = 30, .companions = {"ZhaoYun"}});
  BattlePlayer hand(1);
  battlefield().BoutNumber = 30;
  for (int phase = 0; phase < 2; ++phase) {
    EXPECT_FALSE(hand.over());
    for (const Ref<VariableController>& unit : findAll<VariableController>())
      unit->health().CurrentHp = unit->health().MaxHp = 1000000;
    findOne<MainManagerController>()->isBoutOver();
    ASSERT_TRUE(hand.wait());
  }
  player.wait(3);
  EXPECT_TRUE(player.sees("30回合到了，敌人还站着"));
}

TEST(DungeonFight, ARoundBeginsWithTheLivingInSight) {
  Player player;
  begin(player, {.companions = {"ZhaoYun"}});
  VariableController &fallen = *unitAt(0), &stands = *unitAt(1);
  stands.health().MaxHp = stands.health().CurrentHp = 1000000;
  fallen.object().setWorldPlace({900, 1100});
  stands.object().setWorldPlace({900, 200});
  for (const Ref<Object>& foe : findTagged("Enemy")) foe->setWorldPlace({900, 300});
  fell(fallen);
  findOne<MainManagerController>()->isBoutOver();
  ASSERT_TRUE(BattlePlayer(1).wait());
  player.wait(1.5f);
  const float y = player.game.view().toScreen(stands.place() - Vec2{0, 50}).y;
  EXPECT_LE(y, player.game.screen.y);
}

TEST(DungeonFight, NobodyEndsTheRunUnasked) {
  Player player;
  begin(player, {.level = 30, .companions = {"ZhaoYun"}});
  unitAt(0)->BeiDongSkill_Tag.fill(0);  // nothing saves him
  fell(*unitAt(0));
  fellFoes();
  player.wait(3);
  player.pressText("清点战果");
  ASSERT_LT(dungeon::coins(), 30 * 100 + 300);
  player.pressText("离开战场");
  EXPECT_TRUE(player.sees("这次冒险就算失败"));
  player.pressText("留下");
  EXPECT_EQ(battle::stage(), battle::paid);
}

// Neither weather nor hour has a sign there that the view would have to keep clear of.
TEST(DungeonFight, NobodyStandsBehindTheMenuWhereTheViewCanMove) {
  Player player;
  begin(player, {});
  for (const Ref<VariableController>& unit : findAll<VariableController>())
    if (unit->side() != "SceneObject") unit->object().setWorldPlace({1000, 200});
  const Object& hero = unitAt(0)->object();
  unitAt(0)->object().setWorldPlace({1500, 1000});
  findOne<FieldCamera>()->survey(hero.worldPlace());
  player.wait(1.5f);
  const Ref<Object> menu = findObject("pace");
  EXPECT_LT(menu->toLocal(hero.worldPlace()).x, menu->size.x / -2);
}

TEST(DungeonFight, LightningStrikesWhereItWasAnnounced) {
  Player player;
  begin(player, {.floor = 5, .difficulty = "王者", .level = 30, .companions = {"ZhaoYun", "ShenXinYue"}});
  for (const Ref<Object>& foe : findTagged("Enemy")) foe->get<VariableController>()->_state[Status::stunned] = 99;
  findOne<MainManagerController>()->isBoutOver();
  ASSERT_TRUE(BattlePlayer(1).wait());
  std::vector<Vec2> marks;
  for (const Ref<ChiXuHit>& tile : findAll<ChiXuHit>())
    if (tile->LeiXing == "雷霆惩戒") marks.push_back(tile->object().worldPlace());
  ASSERT_FALSE(marks.empty());
  const auto free = [&] {
    Vec2 place{100, 200};
    while (std::ranges::find(marks, place) != marks.end()) place.x += 100;
    return place;
  };
  unitAt(1)->object().setWorldPlace(marks.front());
  unitAt(2)->object().setWorldPlace(free());
  const int struck = unitAt(1)->health().CurrentHp, spared = unitAt(2)->health().CurrentHp;
  findOne<MainManagerController>()->isBoutOver();
  player.wait(0.2f);
  EXPECT_LT(unitAt(1)->health().CurrentHp, struck - 300);
  EXPECT_GT(unitAt(2)->health().CurrentHp, spared - 100) << "a foe's gifts may hurt him, but not as much";
}

// Parties of all sizes, on all floors, against anybody; then home, and the run goes on.
TEST(DungeonFight, EveryFightEndsAndItsBooksBalance) {
  playSeeds(40, [](uint64_t seed) {
    Random chance(seed);
    Player player;
    player.game.random.reseed(seed);
    DungeonRequest request{.floor = chance.between(1, chance.between(0, 3) == 0 ? 35 : 10),
                           .difficulty = std::string(chance.pick(dungeon::difficulties)),
                           .level = chance.between(1, 30),
                           .boss = chance.between(0, 2) == 0};
    for (int size = chance.between(0, 4); size > 0; --size) request.companions.push_back(chance.pick(heroes.all()));
    if (chance.between(0, 3) == 0) request.foes = dungeon::drawHeroes(chance.between(1, 5));
    request.fight();
    ASSERT_TRUE(player.waitForScene("scene2"));
    const int coins = dungeon::coins(), carried = inBag("MaoXianBi");
    findOne<MainManagerController>()->StartZhanDou();
    EXPECT_FALSE(findTagged("Enemy").empty());
    Tactician hand(seed);
    ASSERT_TRUE(hand.play()) << "round " << battlefield().BoutNumber;
    const bool won = hand.move().IfWin;
    const int defeated = battlefield().Sodierdead + battlefield().Herodead;
    Settlement& settlement = *findOne<Settlement>();
    settlement.HuoQuZhanChangDiaoLuoSuoYouDaoJu();
    settlement.HuoQuZhanChangDiaoLuoSuoYouDaoJu();
    EXPECT_EQ(dungeon::kills(), defeated);
    EXPECT_EQ(dungeon::coins() - coins, settlement.brought.eWaiJunZiJiangLi);
    EXPECT_EQ(inBag("MaoXianBi") - carried, settlement.brought.eWaiJunZiJiangLi);
    findOne<MainManagerController>()->QueRenTuiChuZhanDou();
    EXPECT_EQ(battle::result(), won ? battle::won : battle::lost);
    for (int place = 0; place < dungeon::partyPlaces; ++place) EXPECT_GE(dungeon::Member{place}.health(), 1) << place;
    ASSERT_TRUE(player.waitForScene("senceB"));
    player.wait(1);
    EXPECT_EQ(battle::result(), "战斗结束");  // the run has gone on
  });
}
