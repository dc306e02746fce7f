// The rules of a battle, one at a time, in the real scene.
#include <gtest/gtest.h>

#include <functional>

#include "battle/dialogue.h"
#include "battle/enemy_ai.h"
#include "battle/field_camera.h"
#include "battle/grid_builder.h"
#include "battle/item_bar.h"
#include "battle/loot.h"
#include "battle/prospects.h"
#include "battle/reach.h"
#include "battle/rescue.h"
#include "battle/settlement.h"
#include "battle/shown_battlefield.h"
#include "battle/supplies.h"
#include "battle/swipe.h"
#include "battle/unit_details.h"
#include "battle/weather.h"
#include "battle/zhang_1.h"
#include "combat/field/lasting.h"
#include "combat/grid.h"
#include "combat/skill/spawn.h"
#include "combat/spawn_unit.h"
#include "combat/verbs.h"
#include "data/tables.h"
#include "store/battle_kind.h"
#include "store/catalogue.h"
#include "store/node.h"
#include "store/run.h"
#include "store/warehouse.h"
#include "tests/battle_player.h"
#include "tests/battle_request.h"
#include "tests/player.h"

namespace {

// A battle in its first phase.
class BattleRules : public testing::Test {
 protected:
  void begin(BattleRequest request = {}, const std::function<void()>& rules = {}) {
    request.write();
    if (rules) rules();
    player.open("scene2");
    move = findOne<MoveController>();
    manager = findOne<MainManagerController>();
    hand.begin();
  }
  VariableController& hero(int position) const { return *manager->PGeneral[size_t(position)]; }
  void strike(VariableController& unit, const VariableController& target) const {
    move->tap(unit.object());
    move->FireRange(0);
    strikeAt(target.place());
  }
  static int saved(std::string_view key) { return store().getInt(key); }

  Player player;
  BattlePlayer hand{1};
  Ref<MoveController> move;
  Ref<MainManagerController> manager;
};

}  // namespace

TEST_F(BattleRules, TheFormationStandsBeforeTheLeader) {
  begin();
  EXPECT_EQ(hero(0).place(), (Vec2{100, 700}));
  EXPECT_EQ(hero(1).place(), (Vec2{200, 700}));
  EXPECT_EQ(hero(5).place(), (Vec2{200, 500}));
  EXPECT_FALSE(hero(0).Roal->mirrored);
  const Ref<Object> enemy = findTagged("Enemy").front();
  EXPECT_EQ(enemy->worldPlace(), (Vec2{1800, 700}));
  EXPECT_TRUE(enemy->get<VariableController>()->Roal->mirrored);
}

TEST_F(BattleRules, AnAttackedPlayerStandsOnTheRightAndMovesSecond) {
  begin({.kind = kinds::defence});
  EXPECT_EQ(battlefield().BoutNumber, 2);
  EXPECT_TRUE(hero(0).place().x > 1000);
  player.wait(0.5f);
  EXPECT_TRUE(player.sees("回合2 我方回合"));
}

TEST_F(BattleRules, WhoeverIsAttackedMayLookAroundMeanwhile) {
  BattleRequest{.kind = kinds::defence}.write();
  player.open("scene2");
  findOne<MainManagerController>()->StartZhanDou();
  while (battlefield().DangQianXingDongFang) player.game.frame();
  const float before = findOne<MoveController>()->CameraPoint->worldPlace().y;
  player.game.input.key(InputKey::w, true);
  player.wait(0.1f);
  EXPECT_GT(findOne<MoveController>()->CameraPoint->worldPlace().y, before + 50);
}

TEST_F(BattleRules, AsManyAsWereChosenFightInTheArena) {
  for (const int chosen : {0, 1, 3}) {
    begin({.kind = kinds::arena}, [chosen] {
      SavedInt("JingJiChangZhanDouRenShu") = chosen;
      for (int k = 1; k <= 4; ++k) battle::officer(k) = "ZhanShi";  // from another battle
    });
    EXPECT_EQ(std::ranges::count_if(findTagged("Enemy"), [](const Ref<Object>& each) { return each->get<VariableController>()->IfHero; }),
              std::max(1, chosen));
  }
}

TEST_F(BattleRules, EveryFreeCellOfAMapIsInThePoolOnce) {
  const std::pair<const char*, size_t> maps[] = {
      {"城", 250}, {"吸血鬼城", 250}, {"军营", 252}, {"地牢", 132}, {"?", 255}};
  begin();
  Zhang_1& force = *findOne<Zhang_1>();
  for (const auto& [land, count] : maps) {
    findOne<DiTuChaungJian>()->DiTuDuQu(land);
    EXPECT_EQ(force.KongGeZiKu.size(), count) << land;
    const auto before = [](Vec2 a, Vec2 b) { return a.y != b.y ? a.y < b.y : a.x < b.x; };
    EXPECT_TRUE(std::ranges::is_sorted(force.KongGeZiKu, before)) << land;
  }
}

TEST_F(BattleRules, AMoveCanBeTakenBackUntilSomethingElseIsDone) {
  begin({}, [] { store().setInt("TiLiXianZhi", 1); });
  VariableController& unit = hero(1);
  const Vec2 start = unit.place();
  // His own banner does nothing to him.
  lasting::lay(battlefield().jiNengGuanLi.tile("征服者旗帜"), start + Vec2{100, 0}, unit.object(), 10, 100);
  const auto go = [&] {
    move->tap(unit.object());
    move->DianJiYiDongGeZi(start + Vec2{100, 0});
    move->DianJiYiDongGeZi(start + Vec2{200, 0});  // it is on its way already
    hand.wait();
  };
  go();
  EXPECT_EQ(unit.place(), (start + Vec2{100, 0}));
  EXPECT_FALSE(unit.IsMove);
  EXPECT_EQ(roster::Member(1).stamina(), 99);
  move->QuXiaoXuanZhong();
  player.pressText("撤回移动");
  EXPECT_TRUE(move->CurrentPlayer == Ref<Object>(unit.object())) << "to be sent elsewhere";
  EXPECT_EQ(unit.place(), start);
  EXPECT_TRUE(unit.IsMove);
  EXPECT_EQ(roster::Member(1).stamina(), 100);
  go();
  move->tap(hero(2).object());
  move->CancelButtonImage();
  EXPECT_EQ(unit.place(), (start + Vec2{100, 0}));

  unit.object().setWorldPlace(start);
  unit.IsMove = true;
  roster::Member(1).stamina() = 0;
  const int fit = unit.health().CurrentHp;
  go();
  const int health = unit.health().CurrentHp;
  EXPECT_LT(health, fit) << "who is exhausted pays with his health";
  move->CancelButtonImage();
  EXPECT_EQ(unit.place(), start);
  go();
  EXPECT_EQ(unit.health().CurrentHp, health) << "he has paid for a step, and not taken it";
}

TEST_F(BattleRules, AnAttackTakesThreeTapsAndOneAction) {
  begin({}, [] { store().setInt("TiLiXianZhi", 1); });
  VariableController& unit = hero(1);
  unit.BeiDongSkill_Tag = {};  // some let him strike again
  VariableController& target = spawnFoe(unit.place() + Vec2{100, 0});
  const int health = target.health().CurrentHp;
  strike(unit, target);
  hand.wait();
  EXPECT_LT(target.health().CurrentHp, health);
  EXPECT_FALSE(unit.IsFire);
  EXPECT_EQ(roster::Member(1).stamina(), 99);
  move->tap(unit.object());
  move->FireRange(0);
  EXPECT_TRUE(findTagged("AttackGeZi").empty());
}

// The clips of an earlier attack and of its answer end while the next one has already begun.
TEST_F(BattleRules, NobodyIsTooQuickForHisOwnBlows) {
  begin();
  for (const int position : {1, 2, 3}) {
    VariableController& unit = hero(position);
    strike(unit, spawnFoe(unit.place() + Vec2{100, 0}));
    move->Idel();
    ASSERT_FALSE(unit.ShangHaiFanWeiRongQi.empty());
    hand.wait();
    EXPECT_TRUE(unit.ShangHaiFanWeiRongQi.empty()) << "taps count again before the blow of " << position;
    player.wait(0.4f);
  }
}

// An answer begins after a pause, and an archer's with a sound.
TEST_F(BattleRules, NobodySetsOutBeforeAnAnswerHasLanded) {
  begin();
  clearGround();
  VariableController& unit = hero(1);
  VariableController& archer = spawnFoe(unit.place() + Vec2{300, 0}, "JunShi_Gong");
  const int health = unit.health().CurrentHp;
  const auto landed = [&] { return unit.health().CurrentHp < health; };
  archer.StrikeBack(unit.object());
  hand.wait();
  ASSERT_TRUE(landed()) << "control returns first";

  player.wait(3);
  unit.health().CurrentHp = health;
  archer.StrikeBack(unit.object());
  while (findTagged("Skill").empty()) player.game.frame();
  EnemyAI& enemy = *findOne<EnemyAI>();
  VariableController& other = spawnFoe(unit.place() + Vec2{600, 0});
  enemy.CurrentRole = other.object();
  enemy.Locomotivity = 3;
  other.IsMove = true;
  enemy.YiDongFanWei();
  EXPECT_TRUE(enemy.MoveGeZi.empty()) << "somebody may be pushed onto the cell that it would choose now";
  player.wait(1);
  EXPECT_TRUE(landed()) << "the next foe sweeps it away";
}

// A shell strikes at once, and bursts a moment later.
TEST_F(BattleRules, NobodyIsTooQuickForTheShellsThatBeginARound) {
  begin();
  VariableController& gunner = spawnFoe({1500, 1300});
  VariableController &unit = hero(1), &neighbour = hero(2);
  ASSERT_EQ(distance(unit.place(), neighbour.place()), 100);
  findOne<EnemyAI>()->AIZhiXingKaiGuan = false;  // nobody else harms them
  manager->isBoutOver();
  spawnStrike(237, {.at = unit.place(), .by = &gunner, .caster = &gunner});  // marks the cell
  player.wait(1);
  const int health = neighbour.health().CurrentHp;
  manager->BoutOver();
  hand.wait();
  player.wait(0.1f);
  move->tap(unit.object());
  player.wait(1);
  EXPECT_LT(neighbour.health().CurrentHp, health);
}

TEST_F(BattleRules, SkillsReachInThreeShapes) {
  begin();
  const Vec2 middle{900, 700};
  EXPECT_EQ(shapeCells(0, 4, 2, middle).size(), 28u);
  EXPECT_EQ(shapeCells(0, 1, 0, middle).size(), 4u);
  EXPECT_EQ(shapeCells(1, 3, 0, middle).size(), 13u);
  EXPECT_EQ(shapeCells(1, 3, 0, {0, 700}).size(), 10u);
  EXPECT_EQ(shapeCells(2, 2, 9, middle).size(), 13u);
}

TEST_F(BattleRules, FoesBarTheWayAndFriendsDoNot) {
  begin();
  const Vec2 start{900, 700};
  const std::vector<Vec2> walls = {{1000, 700}, {800, 700}, {900, 600}};
  EXPECT_EQ(reachable(start, 1, {}).size(), 5u);
  const std::vector<Vec2> cells = reachable(start, 3, walls);
  EXPECT_EQ(std::ranges::find(cells, walls[0]), cells.end());
  EXPECT_EQ(cells.front(), start);

  VariableController& unit = hero(1);
  clearGround();
  for (const Vec2 side : {Vec2{100, 0}, {-100, 0}, {0, 100}, {0, -100}})
    createAt(*std::make_unique<Object>("wall"), unit.place() + side)->setTag("SceneObject");
  EXPECT_EQ(standable(unit, 3).size(), 1u);
  unit._FeiXing = true;
  EXPECT_GT(standable(unit, 3).size(), 1u) << "whoever flies passes over them";
}

TEST_F(BattleRules, WhoeverRunsIntoAHiddenFoeEndsInNoWall) {
  begin({}, [] { run::trained(run::trainings::catapult) = 1; });
  clearGround();
  for (const int position : {1, 11}) {  // a hero, and a catapult
    VariableController& scout = hero(position);
    const Vec2 ambush = scout.place() + Vec2{200, 0}, wall = ambush + Vec2{0, 100};
    createAt(*std::make_unique<Object>("wall"), wall)->setTag("SceneObject");
    spawnFoe(ambush).hide();
    move->tap(scout.object());
    move->DianJiYiDongGeZi(ambush);
    hand.wait();
    EXPECT_EQ(scout.place(), (ambush - Vec2{0, 100})) << scout.NameShow;
  }
}

TEST_F(BattleRules, WhoeverFliesIntoACrowdEndsBesideIt) {
  begin();
  VariableController& scout = hero(1);
  scout._FeiXing = true;
  const Vec2 middle = scout.place() + Vec2{300, 0};
  clearGround();
  for (const Vec2 way : grid::around) spawnFoe(middle + way);
  move->tap(scout.object());
  move->DianJiYiDongGeZi(middle);
  hand.wait();
  EXPECT_EQ(distance(scout.place(), middle), 200);
}

TEST_F(BattleRules, AnArmyWithoutFoodStarves) {
  struct Case {
    int left, phases;
    float wound;  // a part of the greatest health
  };
  begin();
  int appetite = 0;
  for (const Ref<Object>& unit : findTagged("Player")) appetite += unit->get<PlayerHealth>()->CurrentHp;
  for (const Case& of : {Case{1, 0, 0}, Case{0, 0, 0.2f}, Case{0, 8, 0.2f}}) {
    PlayerHealth& body = hero(4).health();
    for (const Ref<Object>& unit : findTagged("Player"))
      unit->get<PlayerHealth>()->CurrentHp = unit->get<PlayerHealth>()->MaxHp;
    body.HuDun = 0;
    battlefield().WanJiaJunLiang = appetite + of.left;
    move->supplies->WanJiaDuanLiangHuiHe = of.phases;
    move->supplies->JunLiangUpdate();
    EXPECT_EQ(battlefield().WanJiaJunLiang, of.left);
    EXPECT_EQ(body.MaxHp - body.CurrentHp, whole(static_cast<double>(body.MaxHp) * of.wound));
  }
}

TEST_F(BattleRules, TheStrengthOfAnArmyCountsWhatComesBackEachRound) {
  begin();
  PlayerHealth& body = spawnFoe(hero(1).place() + Vec2{300, 0}).health();
  body.CurrentHp = 1;
  battlefield().JunLiGengXin(0, nullptr);
  const int before = battlefield().EnemyJunLi;
  body.MeiHuiHeZhuangTaiHuiFu(50, 0, 0);
  EXPECT_EQ(battlefield().EnemyJunLi, before + 50);
  body.unit().StateStartNow(Status::controlled, 3, 1000);
  EXPECT_EQ(battlefield().EnemyJunLi, before - 1) << "he fights for the player now";
  const int ours = battlefield().PlayerJunLi;
  body.CurrentHp += 20;  // whatever rule gives it
  player.wait(0.1f);
  EXPECT_EQ(player.text("our-strength"), std::to_string(ours + 20));
}

TEST_F(BattleRules, ABeatenFoeCanBeTalkedIntoComingOver) {
  begin();
  VariableController& talker = hero(1);
  VariableController& weak = spawnFoe(talker.place() + Vec2{100, 0});
  move->tap(talker.object());
  EXPECT_FALSE(player.canPress("MoveController.QuanXiang")) << "whoever is well does not listen";
  weak.health().CurrentHp = 1;
  weak.StateStartNow(Status::charmed, 3, 1000);
  weak.LinShiFuJiaZhuangTai[Flag::charmedAway] = true;
  weak._state[Status::watching] = 99;
  move->tap(talker.object());
  player.press("MainManagerContrller/MoveController.JiNengLieBiao(技能列表)");
  EXPECT_FALSE(player.canPress("MoveController.QuanXiang")) << "it would do nothing";
  player.press("MainManagerContrller/MoveController.JiNengLieBiao_GuanBi");
  EXPECT_TRUE(player.canPress("MoveController.QuanXiang"));
  player.click(player.game.view().toScreen(weak.place()));
  EXPECT_FALSE(findTagged("ScopeRangeGeZi").empty()) << "a tap aims at him";
  player.press("MoveController.QuanXiang");
  EXPECT_TRUE(findTagged("ScopeRangeGeZi").empty()) << "who is to be talked to is not struck";
  EXPECT_TRUE(player.sees("60%"));
  for (const float away : {500.0f, 300.0f}) {  // nothing, and a cell where nobody stands
    if (findTagged("AttackGeZi").empty()) {
      move->tap(talker.object());
      player.press("MoveController.QuanXiang");
    }
    player.click(player.game.view().toScreen(talker.place() + Vec2{away, 0}));
    EXPECT_TRUE(talker.IsFire && findTagged("AttackGeZi").empty()) << "a tap elsewhere takes it back";
  }
  const auto persuade = [&](VariableController& whom, const char* leaves) {
    for (int tries = 0; tries < 30 && !whom.players(); ++tries) {
      talker.IsFire = true;
      move->tap(talker.object());
      player.press("MoveController.QuanXiang");
      tapCells("AttackGeZi", whom.place());
      EXPECT_FALSE(talker.IsFire) << "it costs an action, whatever comes of it";
      EXPECT_EQ(player.sees(whom.NameShow + leaves), whom.players());
      hand.wait();
    }
    EXPECT_TRUE(whom.players());
  };
  VariableController& twin = spawnFoe(talker.place() + Vec2{200, 0}, "ZhaoSiYa");  // the army has her already
  twin.health().CurrentHp = 1;
  persuade(twin, "只帮这一仗！");
  for (int place = 6; place < roster::places; ++place) roster::Member(place).number() = place;
  persuade(weak, "来了，军中没有空位！");
  EXPECT_EQ(weak.IFF, 1);
  EXPECT_TRUE(weak.IsMove && !weak.IsFire && !weak.has(Status::watching)) << "he walks along from now on";
  EXPECT_FALSE(weak.has(Status::charmed) || weak.LinShiFuJiaZhuangTai[Flag::charmedAway]) << "it would turn him back";
}

TEST_F(BattleRules, ThingsHelpFriendsAndHurtFoes) {
  begin({}, [] {
    for (const char* thing : {"DaPingTiLiYaoJi", "HuoLiYaoShui", "JingHuaZhiShui", "XingFenJi", "DaPingJingYanYaoShui",
                              "FeiBiao", "HongTianLei"})
      ItemRecord(thing).owned() = 1;
  });
  VariableController &user = hero(1), &friendly = hero(2), &target = spawnFoe(user.place() + Vec2{100, 0});
  const auto tapWith = [&](const char* thing, const VariableController& on) {
    user.IsFire = true;
    move->tap(user.object());
    move->daoJuLan->DaKai();
    move->daoJuLan->ConfirmationBox_Open(thing, 0);
    move->daoJuLan->ShiYongFanWei();
    player.click(player.game.view().toScreen(on.place()));
  };
  const auto use = [&](const char* thing, const VariableController& on) {
    tapWith(thing, on);
    hand.wait();
    move->tap(on.object());  // as soon as the player may
    player.wait(1);
    EXPECT_EQ(ItemRecord(thing).owned(), 0) << thing;
  };
  target.health().CurrentHp = 1;
  const std::pair<const char*, const VariableController*> inVain[] = {
      {"DaPingTiLiYaoJi", &target},
      {"DaPingTiLiYaoJi", &friendly},
      {"JingHuaZhiShui", &user},
      {"DaPingJingYanYaoShui", &friendly},  // he has the highest level
      {"XingFenJi", &friendly}};
  friendly.LV = roster::levelCap() + 1;
  for (const auto& [thing, on] : inVain) {
    tapWith(thing, *on);
    player.wait(1);
    EXPECT_TRUE(user.IsFire && ItemRecord(thing).owned() == 1) << thing << " for " << on->NameShow;
  }
  target.health().CurrentHp = target.health().MaxHp;
  verbs::status(friendly, Status::controlled, 2);
  EXPECT_FALSE(friendly.players());
  use("JingHuaZhiShui", friendly);
  EXPECT_TRUE(friendly.players()) << "a cure brings back whom the enemy controls";
  ItemRecord("JingHuaZhiShui").owned() = 1;
  friendly.health().CurrentHp = 1;
  verbs::status(friendly, Status::charmed, 2);
  friendly.changeSide();  // as in the enemy's phase
  friendly.LinShiFuJiaZhuangTai[Flag::charmedAway] = true;
  for (const char* thing : {"DaPingTiLiYaoJi", "JingHuaZhiShui"}) use(thing, friendly);
  EXPECT_GT(friendly.health().CurrentHp, 100);
  EXPECT_FALSE(friendly.has(Status::charmed)) << "he would strike his friends once more";
  friendly.changeSide();
  EXPECT_FALSE(user.IsFire);
  const int health = friendly.health().MaxHp;
  const SavedInt stamina = roster::Member(friendly.RoalTags).stamina();
  stamina = 0;
  friendly.TiLiKouChu(1);
  const int tired = friendly.health().CurrentHp;
  use("HuoLiYaoShui", friendly);
  EXPECT_EQ(stamina, 10);
  EXPECT_GT(friendly.health().CurrentHp, tired);
  EXPECT_FALSE(friendly.has(Status::exhausted)) << "he would go on losing strength";
  friendly.IsFire = friendly.IsMove = false;
  use("XingFenJi", friendly);
  EXPECT_TRUE(friendly.IsFire && friendly.IsMove);
  EXPECT_EQ(friendly.health().MaxHp, health - whole(static_cast<float>(health) * 0.08f));
  for (const char* thing : {"FeiBiao", "HongTianLei"}) {
    const int before = target.health().CurrentHp;
    use(thing, target);
    EXPECT_LT(target.health().CurrentHp, before) << thing;
  }
}

// The second tap falls on the field: the page with the button is gone.
TEST_F(BattleRules, WhoTapsUseTwiceUsesNothingBelowTheButton) {
  begin({}, [] {
    for (const char* thing : {"FeiBiao", "DaPingTiLiYaoJi"}) ItemRecord(thing).owned() = 1;
  });
  VariableController& user = hero(1);
  user.health().CurrentHp = 1;
  for (const auto& [thing, warning] :
       {std::pair{"FeiBiao", "那里看不到敌人"}, {"DaPingTiLiYaoJi", "那里没有人，再点一次就自己用"}}) {
    user.IsFire = true;
    move->tap(user.object());
    move->daoJuLan->DaKai();
    move->daoJuLan->ConfirmationBox_Open(thing, 0);
    player.wait(0.5f);
    const Vec2 button = player.game.view().toScreen(Hand(player.game).boundTo("DaoJuLan.ShiYongFanWei")->worldPlace());
    const Vec2 below = player.game.view().toWorld(button) / grid::cell;
    user.object().setWorldPlace(Vec2{std::round(below.x) + 1, std::round(below.y)} * grid::cell);
    player.doubleTap(button);
    EXPECT_FALSE(findTagged("AttackGeZi").empty()) << "he still has to aim";
    for (const bool told : {false, true}) {  // that nobody can be seen there
      EXPECT_TRUE(user.IsFire);
      EXPECT_EQ(player.sees(warning), told);
      player.click(button);
      player.wait(0.1f);
    }
    EXPECT_FALSE(user.IsFire);
    hand.wait();
  }
}

// Passive 90 calls lightning down on a foe, in every other round.
TEST_F(BattleRules, SomeStrikeWhenTheirPhaseBegins) {
  begin();
  hero(1).BeiDongSkill_Tag[0] = 90;
  battlefield().BoutNumber = 3;
  manager->HuiHeKaiShiBeiDongShengXiao("Player");
  EXPECT_TRUE(findTagged("Skill").empty());
  battlefield().BoutNumber = 4;
  manager->HuiHeKaiShiBeiDongShengXiao("Player");
  ASSERT_EQ(findTagged("Skill").size(), 1u);
  EXPECT_EQ(findTagged("Skill").front()->get<SkillAnimation>()->Scope, whole(static_cast<float>(hero(1).INT) * 1.3f));
}

TEST_F(BattleRules, TheWeatherMeetsWhatBurnsAlready) {
  begin();
  const auto left = [this](const char* weather) {
    for (const Ref<ChiXuHit>& tile : findAll<ChiXuHit>()) destroy(tile->object());
    player.wait(0.1f);
    store().setString("TianQi", weather);
    ChiXuHit& fire = lasting::lay(battlefield().jiNengGuanLi.tile("火焰"), {900, 700}, {}, 9, 40);
    manager->tianQiKongZhi->TianQiBianHua();
    return fire.object().destroyed() ? 0 : fire.CurrentScope;
  };
  EXPECT_EQ(left("大雨"), 0);
  EXPECT_EQ(left("阴天"), 40);
  EXPECT_EQ(left("雪"), 80) << "a sky that nobody knows is clear, and fire likes that";
  EXPECT_EQ(store().getString("TianQi"), "晴天");
}

TEST_F(BattleRules, RainIsHeardAsLongAsSoundsAreOn) {
  begin({}, [] { store().setString("TianQi", "大雨"); });
  const Ref<SoundSource> sky = findObject("sky")->get<SoundSource>();
  EXPECT_TRUE(sky->playing());
  manager->EffectSound_Button();
  EXPECT_FALSE(sky->playing());
  manager->EffectSound_Button();
  EXPECT_TRUE(sky->playing());
}

TEST_F(BattleRules, ReinforcementsAreAnnouncedAndCome) {
  begin({.soldierCount = 25, .enemyLevel = 12}, [] { store().setInt("DiJunRenYuanJun", 1); });
  Zhang_1& force = *findOne<Zhang_1>();
  EXPECT_EQ(force.YuanJunShuLiang, 6);
  for (const Ref<PlayerHealth>& body : findAll<PlayerHealth>()) body->MaxHp = body->CurrentHp = 10000000;
  battlefield().WanJiaJunLiang = battlefield().DiRenJunLiang = 2000000000;
  for (const char* news : {"还有4回合", "还有3回合", "还有2回合", "还有1回合", "将于下回合", "已经到达"}) {
    manager->isBoutOver();
    ASSERT_TRUE(hand.wait());
    player.wait(0.5f);
    EXPECT_TRUE(player.sees(news)) << news;
  }
  EXPECT_EQ(force.YuanJunShuLiang, 3);
  for (const Ref<VariableController>& unit : unitsOf("Enemy")) EXPECT_TRUE(unit->ShiYeBaoLu) << "it is day";
}

TEST_F(BattleRules, GoOnAfterTheLastRoundThatIsCounted) {
  begin();
  for (const Ref<PlayerHealth>& body : findAll<PlayerHealth>()) body->MaxHp = body->CurrentHp = 10000000;
  battlefield().WanJiaJunLiang = battlefield().DiRenJunLiang = 2000000000;
  battlefield().BoutNumber = 31;
  manager->isBoutOver();
  EXPECT_EQ(manager->BoutNumberText->text, "30") << "in the enemy's phase, too";
  ASSERT_TRUE(hand.wait());
  EXPECT_EQ(manager->BoutNumberText->text, "30");
  EXPECT_FALSE(hand.over());
}

TEST_F(BattleRules, AnotherFormOfTheSlainCanBeStruckAtOnce) {
  begin();
  VariableController& vampire = spawnFoe(hero(1).place() + Vec2{100, 0}, "XiXueGuiPuCong");
  hero(2).object().setWorldPlace(vampire.place() + Vec2{100, 0});
  hero(2).hide();
  vampire.health().Damage(PlayerHealth::rout, shown::plain, false, hero(1).object());
  move->tap(hero(1).object());
  EXPECT_TRUE(move->foeInReach(vampire.place()));
  EXPECT_TRUE(hero(2).ShiFouYinShen) << "it is not its turn to look for him";
}

TEST_F(BattleRules, BattlesAreGraded) {
  struct Case {
    bool won;
    int heroes, soldiers, round;
    const char* grade;
  };
  begin();
  for (const Case& of :
       {Case{true, 0, 0, 12, "评价:SSS"}, Case{true, 0, 0, 13, "评价:SS"}, Case{true, 0, 0, 30, "评价:C"},
        Case{true, 2, 0, 5, "评价:S"}, Case{true, 4, 0, 5, "评价:C"}, Case{true, 0, 5, 5, "评价:B"},
        Case{true, 3, 4, 5, "评价:B"}, Case{false, 0, 0, 5, "评价:C"}}) {
    Aftermath& brought = move->settlement->brought;
    brought.IfWin = of.won;
    brought.Herodead_WanJian = of.heroes;
    brought.Sodierdead_WanJian = of.soldiers;
    brought.BoutNumber = of.round;
    move->settlement->PingJiaJiSuan();
    EXPECT_EQ(move->settlement->PingJiaText->text, of.grade);
  }
}

TEST_F(BattleRules, AVictoryChangesTheMapAndIsPaidOnce) {
  begin({}, [] {
    store().setInt("SouGua_Lv", 10);
    store().setInt("E_JunLiang", 100000);
    store().setInt("JunTuanDengJi", 10);
    run::Node(7).coupons() = 12;
  });
  battlefield().DiRenJunLiang = 1000;
  battlefield()._bossCunHuo = false;
  rng() = Random::steady();  // the fallen may leave coupons, too
  move->IsWin();
  EXPECT_EQ(store().getString("7_Node_ShiLi"), "赵军");
  EXPECT_EQ(store().getString("ZhanDouJieGuo"), "战斗胜利");
  EXPECT_EQ(move->settlement->brought.JunLiangJiaoHuo, 220);
  const int food = battlefield().WanJiaJunLiang, funds = saved("ZhanYi_JunZi");
  move->supplies->JunZiZengJia(700);  // found on the field
  player.wait(2.5f);
  player.pressText("清点战果");
  EXPECT_EQ(saved("ZhanYi_JunLiang"), food + 220);
  EXPECT_GE(saved("ZhanYi_JunZi"), funds + 700);
  EXPECT_TRUE(player.sees("军资:" + std::to_string(saved("ZhanYi_JunZi") - funds)));
  EXPECT_TRUE(player.sees("点券12"));
  EXPECT_EQ(run::couponsFound(), 12);
  const int experience = saved("JunTuanExp"), defeated = saved("PLAYEY_SDS");
  EXPECT_GT(defeated, 0);
  move->settlement->HuoQuZhanChangDiaoLuoSuoYouDaoJu();
  EXPECT_EQ(saved("JunTuanExp"), experience);
  EXPECT_EQ(saved("PLAYEY_SDS"), defeated);
}

TEST_F(BattleRules, TheSettlementShowsWhatWasFoundAndLeavesOutWhatIsNothing) {
  begin({.kind = kinds::arena});
  battlefield()._PlayerbossCunHuo = false;
  move->settlement->brought.HuoDeZhuangBeiText = "铁剑 <color=red>龙剑</color> (仓库已满,已丢弃) ";
  move->IsWin();
  player.wait(2.5f);
  player.pressText("清点战果");
  const std::vector<std::string> seen = player.texts();
  for (const char* thing : {"铁剑", "龙剑(仓库已满,已丢弃)", "失败"}) EXPECT_EQ(std::ranges::count(seen, thing), 1) << thing;
  for (const char* nothing : {"损失军粮:无", "奖牌:0", "治疗:0", "击败将领"})
    EXPECT_EQ(std::ranges::count(seen, nothing), 0) << nothing;
  const Ref<Image> sword = findObject("finds")->children().at(2)->child("find-picture")->get<Image>();
  EXPECT_TRUE(sword->picture.source()->emblem.shape.ends_with("龙剑"));
}

TEST_F(BattleRules, ThePrizeOfTheArenaHasALineOfItsOwn) {
  begin({.kind = kinds::arena}, [] {
    store().setInt("DouJiChang_BoCi", 14);
    store().setInt("ZhengTiNanDu", 200);
  });
  battlefield().dropLoot("QiLing", 0, 1, "Enemy", hero(0).place());
  battlefield()._bossCunHuo = false;
  move->IsWin();
  player.wait(2.5f);
  player.pressText("清点战果");
  EXPECT_EQ(std::ranges::count(player.texts(), "裁决之杖"), 1);
}

TEST_F(BattleRules, NobodyFallsByTheVictoryOfHisFriends) {
  begin();
  VariableController& convert = spawnFoe({800, 700});
  convert._QuanXiang = true;  // came over, and was turned back for a time
  hero(1).StateStartNow(Status::controlled, 3, 1000);
  hero(2).StateStartNow(Status::charmed, 3, 1000);
  hero(2).changeSide();  // as in the enemy's phase
  hero(2).health().CurrentHp = 1;
  EXPECT_FALSE(prospects::listens(hero(2))) << "he is the player's already";
  spawnFoe(hero(2).place() + Vec2{100, 0}, "ZiBaoHaiZei_Dao");  // goes off as it falls
  battlefield()._bossCunHuo = false;
  move->IsWin();
  player.wait(1);
  EXPECT_TRUE(convert.players());
  for (const int position : {1, 2}) {
    EXPECT_TRUE(hero(position).players()) << position;
    EXPECT_EQ(roster::formationState(position).get(), "正常") << position;
  }
}

// Neither in another form nor by what else brings it back to life.
TEST_F(BattleRules, NoEnemyStandsOnAfterAVictory) {
  begin();
  spawnFoe({800, 700}, "XiXueGuiPuCong");
  spawnFoe({900, 700}, "HongBianFu");
  VariableController& commander = *findTagged("Enemy").front()->get<VariableController>();
  ASSERT_TRUE(commander.health()._ifBoss);
  commander.BeiDongSkill_Tag[0] = 175;
  commander.health().Damage(PlayerHealth::rout, shown::plain, false, hero(0).object());
  EXPECT_FALSE(move->ZhanDouJinXing);
  EXPECT_FALSE(battlefield().defended("Enemy"));
}

TEST_F(BattleRules, ARetreatSaysWhatItCosts) {
  begin({.kind = kinds::defence});
  move->XuanZeCheTuiJieMianShow();
  const std::string& question = move->CheTuiJieMianText->text;
  EXPECT_NE(question.find("军粮" + std::to_string(battlefield().WanJiaJunLiang)), question.npos) << question;
  EXPECT_NE(question.find("据点"), question.npos) << "the place is lost as well";
  move->tap(hero(1).object());
  move->DianJiYiDongGeZi(hero(1).place() + Vec2{100, 0});
  player.wait(1);
  EXPECT_TRUE(player.sees("撤回移动"));
  move->TuiChuZhanDou();
  EXPECT_TRUE(player.sees("你下令撤退了"));
  EXPECT_FALSE(player.sees("撤回移动")) << "the fight is over";
  EXPECT_FALSE(player.canPress("MainManagerContrller/MoveController.FireRange(0)"));
}

// Fast as a phase may be, whoever is struck is seen, and told of.
TEST_F(BattleRules, WhoStruckWhomIsTold) {
  begin({.soldierCount = 30}, [] { store().setInt("YiDongSuDu", 1); });
  VariableController& foe = spawnFoe({1500, 0}, "JuShi");
  const auto strike = [&](int position, int damage) {
    hero(position).health().Damage(damage, shown::physical, false, foe.object());
  };
  manager->isBoutOver();
  EXPECT_GT(move->speed(), 2);
  strike(2, 50);
  EXPECT_EQ(move->speed(), 2);
  strike(1, 99999);
  const std::string fall = "被敌军" + foe.NameShow + "击倒";
  EXPECT_TRUE(player.sees("我军" + hero(1).NameShow + fall));
  hero(3).health().Damage(99999, shown::extra, false, hero(3).object());
  EXPECT_TRUE(player.sees("我军" + hero(3).NameShow + "倒于反伤")) << "his own blow came back";
  strike(0, 99999);
  player.wait(2.5f);
  EXPECT_TRUE(player.sees("主将" + hero(0).NameShow + fall));
  player.pressText("清点战果");
  EXPECT_TRUE(player.sees("主将" + hero(0).NameShow + fall));
  EXPECT_EQ(player.text("sum-2"), "2回合");
  EXPECT_EQ(player.text("deed-from-2"), foe.NameShow + " 50");
  EXPECT_NE(player.text("deed-from-1").find(fall), std::string::npos);
}

// Everybody else is far above, and the view with them.
TEST_F(BattleRules, WhoeverIsStruckIsInSight) {
  for (const int speed : {1, 2}) {
    begin({}, [speed] { store().setInt("YiDongSuDu", speed - 1); });
    clearGround();
    for (const char* side : {"Player", "Enemy"}) {
      for (const Ref<VariableController>& unit : unitsOf(side)) {
        unit->object().setWorldPlace({unit->place().x, 1300});
        unit->_state[Status::stunned] = 9;
      }
    }
    VariableController& struck = hero(1);
    struck.object().setWorldPlace({900, 100});
    spawnFoe({900, 500});
    const int health = struck.health().CurrentHp;
    manager->isBoutOver();
    while (struck.health().CurrentHp == health && !battlefield().DangQianXingDongFang) player.game.frame();
    ASSERT_LT(struck.health().CurrentHp, health);
    player.wait(0.2f);
    const View view = player.game.view();
    EXPECT_LT(view.toScreen(struck.place()).y, view.screenSize.y * 0.8f) << speed << ": below it lies the bar";
  }
}

TEST_F(BattleRules, OnlyWhoCanActIsMissedAtTheEndOfARound) {
  begin();
  manager->JieShuHuiHeButton();
  const std::string asked = manager->stillToAct->text;
  spawnUnit({.tag = "ChengMen", .side = "Player", .place = {0, 0}, .machine = true}).IsFire = true;
  manager->JieShuHuiHeButton();
  EXPECT_EQ(manager->stillToAct->text, asked) << "a gate only stands there";
}

TEST_F(BattleRules, TheLegionRisesToTheThirtyFifthLevel) {
  begin({}, [] { store().setInt("E_ZhuJiangLv", 34); });
  store().setInt("JunTuanDengJi", 34);
  store().setInt("JunTuanExp", 250);
  move->settlement->brought.JunTuanExp = 100;
  move->settlement->JunTuanJingYanPanDing();
  EXPECT_EQ(saved("JunTuanDengJi"), 35);
  EXPECT_EQ(saved("JunTuanExp"), 50);
  move->settlement->brought.JunTuanExp = 400;
  move->settlement->JunTuanJingYanPanDing();
  EXPECT_EQ(saved("JunTuanDengJi"), 35);
}

TEST_F(BattleRules, TheWoundedAreTreatedAndTheDeadNeedAPotion) {
  begin();
  battlefield()._PlayerbossCunHuo = false;
  roster::formationState(1) = "重伤";
  roster::formationState(2) = "阵亡";
  store().setInt("ShengLingYao_DURGQUANTITY", 1);
  // Their weapons fell with them, and yet one of them is well.
  for (const int position : {2, 3}) roster::Member(roster::formation(position)).gear(gearParts[0]).clear();
  hero(3).health().CurrentHp = 0;
  run::goal(0) = run::goal(1) = run::goal(2) = 1;
  run::Node(1).power() = "叛军";
  move->IsWin();
  player.wait(2.5f);
  player.pressText("清点战果");
  EXPECT_TRUE(player.sees("缺装备"));
  store().setInt("ZhanYi_JunZi", 6999);
  const int price = 12 * 500 + 1000;
  player.pressText("复活");  // in the dead one's row
  EXPECT_TRUE(player.sees("圣灵药"));
  EXPECT_FALSE(player.sees("战役就要结束"));
  run::Node(1).power() = run::ourPower();  // the last capital
  player.pressText("复活");
  EXPECT_TRUE(player.sees("战役就要结束"));
  player.pressText("使用圣灵药");
  EXPECT_TRUE(player.sees("没有武器"));
  EXPECT_EQ(roster::formationState(2).get(), "正常");
  EXPECT_EQ(saved("ShengLingYao_DURGQUANTITY"), 0);
  EXPECT_EQ(saved("ShengYuFuHuoCiShu"), 2);
  player.press("hide rescue");
  player.pressText("缺钱");
  player.press("Rescue.QueRenJiuZhi(0)");
  EXPECT_TRUE(player.sees("军资不够!"));
  player.press("hide rescue");
  store().setInt("ZhanYi_JunZi", price + 5);
  player.press("JieSuanLan.JiuZhu");
  const auto treat = [&] { move->rescue->QueRenJiuZhi(0); };
  treat();
  treat();
  EXPECT_EQ(saved("ZhanYi_JunZi"), 5);
  EXPECT_EQ(roster::formationState(1).get(), "正常");
}

TEST_F(BattleRules, TheWayOutAsksForTheWoundedAndWithAPotionForTheDead) {
  struct Case {
    const char* state;
    int funds, potions, revivals;
    const char* mark;  // in his row
    bool asked;
    const char* home = "赵军";  // who holds the capital now
  };
  static constexpr Case cases[] = {{"重伤", 7000, 0, 0, "救治", true},
                                   {"重伤", 6999, 1, 1, "缺钱", true},
                                   {"阵亡", 0, 1, 1, "复活", true},
                                   {"阵亡", 9000, 1, 0, "没救了", true},
                                   {"阵亡", 9000, 0, 1, "没救了", false},
                                   {"阵亡", 9000, 1, 1, "没救了", true, "叛军"}};
  begin();
  run::guardedPower(0) = "赵军";
  run::guarded(1) = -99;
  battlefield()._PlayerbossCunHuo = false;
  move->IsWin();
  player.wait(2.5f);
  player.pressText("清点战果");
  int position = -1;
  for (const Case& now : cases) {
    run::Node(run::capital()).power() = now.home;
    roster::formationState(++position) = now.state;
    const bool dead = now.state == fates::fallen;  // what he wore lies on the field
    for (const std::string_view part : gearParts)
      if (dead) roster::Member(roster::formation(position)).gear(part).clear();
    store().setInt("ZhanYi_JunZi", now.funds);
    store().setInt("ShengLingYao_DURGQUANTITY", now.potions);
    store().setInt("ShengYuFuHuoCiShu", now.revivals);
    battle::stage() = battle::paid;
    player.open("senceB");  // the game was closed meanwhile
    ASSERT_TRUE(player.waitForScene("scene2"));
    player.wait(1);
    player.pressText(now.mark);
    player.press("hide rescue");
    player.press("MainManagerController.GuanQiaJieSuanButton");
    EXPECT_EQ(player.sees("还有倒下的同伴"), now.asked) << now.mark;
    EXPECT_EQ(player.sees("装备也带不回来"), now.asked && !dead) << now.mark;
    roster::formationState(position) = "正常";
  }
}

TEST_F(BattleRules, WhoeverIsNotSavedIsLost) {
  begin();
  battlefield()._PlayerbossCunHuo = false;
  move->IsWin();
  roster::formationState(3) = "重伤";
  const std::string lost = roster::Member(3).tag();
  roster::setHired(lost, "玩家雇佣");
  roster::Member(3).stamina() = 50;
  roster::Member(4).stamina() = 50;
  manager->QueRenTuiChuZhanDou();
  manager->FanHuiButton();
  EXPECT_FALSE(roster::Member(3).here());
  EXPECT_EQ(roster::formation(3), roster::nobody);
  EXPECT_EQ(roster::hired(lost), "未雇佣") << "the tavern may offer him again";
  EXPECT_NE(roster::life(lost), "死亡");
  EXPECT_EQ(roster::Member(4).stamina(), 52);
  EXPECT_EQ(saved("ZhanYiZhenWangShuLiang"), 1);
  EXPECT_NE(store().getString("ZhanYiZhenWangDuiYou").find("北岭"), std::string::npos);
}

TEST_F(BattleRules, LootIsTakenFromOneAndAHalfCells) {
  begin();
  for (const Ref<Object>& strewn : findTagged("Equip")) destroy(strewn);
  VariableController& unit = hero(1);
  manager->CreatWuPin("KuangShi", 0, 4, "Enemy", unit.place() + Vec2{0, 150});
  EXPECT_TRUE(manager->ZhanChangHuoDeWuPinUpdata(unit.object()));
  const Ref<Object> thing = findTagged("Equip").front();
  thing->setWorldPlace(unit.place() + Vec2{0, 151});
  EXPECT_FALSE(manager->ZhanChangHuoDeWuPinUpdata(unit.object()));
  thing->setWorldPlace(unit.place());
  manager->ZhanChangHuoDeWuPinUpdata(unit.object());
  const int before = saved("KuangShi_DURGQUANTITY");
  manager->QueRenShiQu();
  manager->QueRenShiQu();
  EXPECT_TRUE(manager->ZhanChangSuoYouHuoDeWuPinUpdata().empty());
  EXPECT_EQ(saved("KuangShi_DURGQUANTITY"), before + 4);
  EXPECT_FALSE(unit.IsMove);
}

TEST_F(BattleRules, WhatAFallenHeroWoreIsWonBackAsItWas) {
  Piece weapon("GangJian", 128, 4);
  weapon.traits = {31, 50, 0, 0};
  weapon.growth[growthIndex("ATK")] = 7;
  for (const bool byHand : {true, false}) {
    begin({}, [&] {
      heroGear(gearParts[0], 1).write(weapon);
      store().setInt("ZhenWangLv", 0);
    });
    for (int cell = 0; cell < warehouse::allCells - 3; ++cell) warehouseCell(cell).write(Piece("LiangChanPeiJian"));
    for (int k = 0; k < 3; ++k) manager->CreatWuPin("LiangChanPeiJian", 3, 1, "Enemy", hero(1).place());
    const auto named = [](const char* text) {
      return std::ranges::any_of(findAll<ZhanChanghuoDeWuPin>(),
                                 [text](const auto& thing) { return thing->WuPinNameText->text == text; });
    };
    EXPECT_TRUE(named("铁剑0星")) << "as it will lie in the warehouse";
    hero(1).health().Damage(99999, shown::physical, false, spawnFoe({900, 700}).object());
    EXPECT_EQ(roster::formationState(1).get(), "阵亡");
    EXPECT_TRUE(named("钢剑4星"));
    EXPECT_EQ(heroGear(gearParts[0], 1).read(), Piece());
    if (byHand) {
      hero(2).object().setWorldPlace(hero(1).place());
      manager->ZhanChangHuoDeWuPinUpdata(hero(2).object());
      manager->QueRenShiQu();
    } else {
      battlefield()._bossCunHuo = false;
      move->IsWin();
      player.open("scene2");  // the game was closed, and pays by the save alone
    }
    EXPECT_EQ(warehouseCell(warehouse::allCells - 3).read(), weapon)
        << "it finds room before what the enemy has left" << (byHand ? ", also in a friend's hand" : "");
  }
}

TEST_F(BattleRules, AnHeirloomIsKeptOnceAndLostToThieves) {
  begin({}, [] { store().setInt("ZhengTiNanDu", 200); });
  const std::string tag = GuDingShuJuHuoQu::ZhuangBeiTags_ChuanCheng[0];
  const auto drop = [&](const char* from, VariableController& whom) {
    whom._ShiFouKeShiQuDaoJu = true;
    manager->CreatWuPin(tag, 0, 1, from, whom.place());
    findTagged("Equip").back()->get<ZhanChanghuoDeWuPin>()->GetWuPin(whom.object());
  };
  store().setInt(tag + "_HuoQu", 0);
  drop("Enemy", hero(1));
  EXPECT_EQ(saved(tag + "_HuoQu"), 1);
  const int shards = saved("QiLing_DURGQUANTITY");
  drop("Enemy", hero(1));
  EXPECT_GE(saved("QiLing_DURGQUANTITY"), shards + 100);
  store().setInt("ZhengTiNanDu", 100);
  drop("Player", hero(1));
  EXPECT_TRUE(move->settlement->brought.HuoDeZhuangBeiText.ends_with("(已夺回)</color> ")) << "his own, in any war";
  hero(1).changeSide();
  drop("Player", hero(1));
  EXPECT_EQ(saved(tag + "_HuoQu"), 1) << "he comes back, and brings it";
  drop("Player", spawnFoe({900, 700}));
  EXPECT_EQ(saved(tag + "_HuoQu"), 0);
  EXPECT_NE(Record("DiRenShiQu", records("run_rules")).text("hint", 0).find("不会回来"), std::string::npos)
      << "whoever lets them loot is told";
}

TEST_F(BattleRules, TheWeakUseWhatTheyCarry) {
  begin();
  VariableController& unit = spawnFoe({900, 700}, "JunShi_Jian");
  unit.LV = 15;
  PlayerHealth& body = unit.health();
  body.CurrentHp = body.MaxHp / 5;
  const int before = body.CurrentHp;
  findOne<EnemyAI>()->ShiYongDaoJu(body);
  const int potion = ItemRecord("DaPingTiLiYaoJi").integer("DURGHP");
  EXPECT_EQ(body.CurrentHp, std::min(body.MaxHp, before + potion));
}

TEST_F(BattleRules, AWayLeadsAroundWhatStandsThere) {
  begin();
  EnemyAI& enemy = *findOne<EnemyAI>();
  enemy.CurrentRole = spawnFoe({900, 700}).object();
  enemy.Locomotivity = 4;
  enemy.MoveGeZi = {{900, 700}, {900, 800}, {800, 800}, {700, 800}, {700, 700}};
  enemy.Navigations({700, 700});
  EXPECT_EQ(enemy.Pos, (std::vector<Vec2>{{900, 800}, {800, 800}, {700, 800}, {700, 700}}));
}

TEST_F(BattleRules, NightHidesWholeUnits) {
  begin({.land = "浅海"}, [] { store().setString("ZhanYiBaiTianOrHeiYe", "月亮"); });
  for (const Ref<Object>& foe : findTagged("Enemy")) {
    EXPECT_FALSE(foe->get<VariableController>()->Roal->shown());
    EXPECT_FALSE(foe->child("signs")->shown()) << "its bars and statuses would give it away";
    const Ref<Object>& boat = foe->get<VariableController>()->ZaiJu;
    EXPECT_FALSE(boat && boat->shown()) << "so would its boat";
  }
  for (const bool wild : {true, false}) {
    VariableController& unit = *unitsOf("Enemy").back();
    unit.ShiFouWeiZhongLiDanWei = wild;
    unit.changeSide();
    EXPECT_NE(unit.Roal->shown(), wild) << "the player sees whoever fights for him";
  }
}

TEST_F(BattleRules, NothingTellsWhoWalksInTheDark) {
  begin({.soldierCount = 14}, [] { store().setString("ZhanYiBaiTianOrHeiYe", "月亮"); });
  player.wait(2);
  const Object& view = findOne<FieldCamera>()->object();
  const Vec2 before = view.worldPlace();
  manager->isBoutOver();
  while (!battlefield().DangQianXingDongFang) {
    player.game.frame();
    ASSERT_TRUE(battlefield().DangQianXingDongFang || view.worldPlace() == before) << "there is nobody to be seen";
    for (const Ref<VariableController>& foe : unitsOf("Enemy"))
      ASSERT_FALSE(!foe->seen() && foe->YiDongHuiChen->shown()) << foe->NameShow << " stirs up dust";
  }
}

TEST_F(BattleRules, AimingIntoTheDarkTellsNothing) {
  begin({}, [] { store().setString("ZhanYiBaiTianOrHeiYe", "月亮"); });
  VariableController &archer = hero(2), &hidden = *unitsOf("Enemy")[1];
  hidden.health().CurrentHp = 1;
  archer.object().setWorldPlace({500, 500});
  hidden.object().setWorldPlace({700, 500});
  clearGround();
  ASSERT_FALSE(hidden.seen());
  move->tap(archer.object());
  EXPECT_FALSE(findObject("persuade")->shown());
  move->FireRange(0);
  const std::vector<Ref<Object>> cells = findTagged("AttackGeZi");
  EXPECT_TRUE(std::ranges::none_of(cells, [](const auto& cell) { return cell->name() == "barred-tile"; }));
  tapCells("AttackGeZi", hidden.place());
  EXPECT_FALSE(findObject("unit-label")->shown());
  EXPECT_EQ(player.text("strike-hint"), "那里看不到敌人\n再点一次出手");
}

TEST_F(BattleRules, WhoeverAnswersOutOfTheDarkCanBeTouched) {
  begin({}, [] { store().setString("ZhanYiBaiTianOrHeiYe", "月亮"); });
  VariableController &archer = hero(2), &hidden = *unitsOf("Enemy")[1];
  archer.health().MaxHp = archer.health().CurrentHp = hidden.health().MaxHp = hidden.health().CurrentHp = 10000;
  archer.AttackRange[0] = hidden.AttackRange[0] = 6;
  archer.object().setWorldPlace({500, 500});
  hidden.object().setWorldPlace({1000, 500});
  clearGround();
  strike(archer, hidden);
  hand.wait();
  EXPECT_TRUE(hidden.seen());
  move->tap(hidden.object());
  EXPECT_EQ(move->CurrentPlayer, hidden.object());
}

TEST_F(BattleRules, TheLeadersTalkBeforeTheirFirstFight) {
  begin();
  const Ref<Object> map = findObject("小地图Camera"), left = findObject("talk-left"), right = findObject("talk-right");
  const auto next = [] { findOne<DuiHuaKuangController>()->Show(); };
  EXPECT_TRUE(left->active() && !right->shown() && !map->shown());
  next();
  EXPECT_TRUE(right->active() && !left->shown());
  EXPECT_EQ(findObject("talk-right-name")->get<Text>()->text, "李峰");
  for (int k = 0; k < 3; ++k) next();  // until there is nothing more to say
  EXPECT_TRUE(!left->shown() && !right->shown() && map->shown());

  player.open("scene2");  // the next attempt
  findOne<MainManagerController>()->StartZhanDou();
  player.wait(1);
  EXPECT_FALSE(findObject("talk-left")->shown());
}

TEST_F(BattleRules, ACommanderSaysSomethingElseInAPlaceOfHisOwn) {
  const auto answer = [this](int place) {
    begin({}, [place] {
      store().setInt("YouXiZhangJie", 3);
      store().setString("E_ZhuJiang", "SiMaYun");
      battle::place() = place;
    });
    findOne<DuiHuaKuangController>()->Show();
    return findObject("talk-right-line")->get<Text>()->text;
  };
  const std::string atSea = answer(7);
  EXPECT_FALSE(atSea.empty());
  EXPECT_NE(atSea, answer(8));
}

TEST_F(BattleRules, WhatHelpsAWholeSideOutlastsANewLevel) {
  begin();
  for (const Ref<VariableController>& unit : manager->PGeneral)
    if (unit) unit->BeiDongSkill_Tag.fill(0);
  hero(0).BeiDongSkill_Tag = {36, 41, 43, 44, 106, 0};
  hero(2).BeiDongSkill_Tag = {44, 36, 41, 0, 0, 0};
  VariableController& unit = hero(1);
  const int attack = unit.ATK;
  for (VariableController* bearer : {&unit, &hero(2)}) {
    bearer->ZhuangBeiTeXing.assign(15, 0);
    bearer->ZhuangBeiTeXing[0] = 80;  // 胜利之枪
    bearer->ATK = 1000;
  }
  const int luck = unit.CS, moves = unit.ChuShi_Locomoyivity;
  const int health = unit.health().MaxHp, mana = unit.health().MaxMp;
  const float damage = unit.ShangHaiZengJiaLv;
  manager->QuanJuBeiDong();
  EXPECT_EQ(unit.ATK, 1000 + 50 + 155 + 207);  // each time with what it was lent before
  EXPECT_EQ(unit.CS, luck + 15);
  EXPECT_EQ(unit.health().MaxMp, mana + 2 * partOf(mana, 0.2f));
  const auto helped = [&] {
    EXPECT_EQ(unit.ChuShi_Locomoyivity, moves + 1);
    EXPECT_NEAR(unit.ShangHaiZengJiaLv, damage + 0.16f, 0.001f);
    EXPECT_GE(unit.health().MaxHp, health + 6 * (12 * 10 + 30));
    EXPECT_GE(unit.health().MaxMp, mana + 2 * partOf(mana, 0.2f));
  };
  helped();
  unit.EXP = unit.NEXTEXP;
  unit.ExpUp();
  EXPECT_EQ(unit.LV, 13);
  EXPECT_EQ(unit.ATK, attack + 50 + 155 + 207);
  helped();
}

TEST_F(BattleRules, WholeSidesAreHelpedByPassivesAndTraits) {
  using V = VariableController;
  struct Case {
    int passive, trait;
    float (*of)(const V& ally);
    float more;
  };
  static constexpr auto damage = [](const V& u) { return u.ShangHaiZengJiaLv; };
  static constexpr auto guard = [](const V& u) { return u.FaShangJianMianLv; };
  static constexpr auto speed = [](const V& u) { return static_cast<float>(u.ChuShi_Locomoyivity); };
  const Case cases[] = {{22, 0, [](const V& u) { return u._DiaoBaoLv; }, 0.5f},
                        {40, 0, damage, 0.05f},
                        {105, 0, guard, 0.06f},
                        {212, 0, [](const V& u) { return static_cast<float>(u.ATK); }, 22},
                        {218, 0, [](const V& u) { return u._BaoJiShangHaiJiaCheng; }, 0.15f},
                        {225, 0, [](const V& u) { return static_cast<float>(u._ZhuangTaiDiKang); }, 350},
                        {273, 0, speed, 3},
                        {0, 192, damage, 0.08f},
                        {0, 85, guard, 0.1f}};
  begin();
  V &holder = hero(0), &ally = hero(1);
  for (int position = 0; position < 6; ++position) {
    hero(position).BeiDongSkill_Tag.fill(0);
    hero(position).ZhuangBeiTeXing.assign(15, 0);
  }
  for (const Case& one : cases) {
    holder.BeiDongSkill_Tag[0] = one.passive;
    holder.ZhuangBeiTeXing[0] = one.trait;
    const float before = one.of(ally);
    manager->QuanJuBeiDong();
    EXPECT_NEAR(one.of(ally), before + one.more, 0.001f) << one.passive << " " << one.trait;
  }
}

TEST_F(BattleRules, WhatWeakensTheEnemyReachesAllOfHim) {
  begin({}, [] {
    const roster::Member member(1);
    member.passive(0) = 45;
    member.passive(1) = 46;
    member.gear(gearParts[0]).write(Piece("WanOuNvWangZhiFaZhang", 100));  // with trait 192
  });
  ASSERT_FALSE(battlefield().RoleEnemy.empty());
  for (const Ref<VariableController>& foe : battlefield().RoleEnemy) {
    EXPECT_TRUE(foe->bonuses.has({Giver::passive, 45}) && foe->bonuses.has({Giver::trait, 192})) << foe->NameTag;
    EXPECT_EQ(foe->QTBDDEF, -partOf(foe->DEF - foe->QTBDDEF, 0.08f)) << foe->NameTag;
  }
}

// The two challenges of the rules page: little mana at first and more of it each turn, and wounds that do not heal.
TEST_F(BattleRules, ChallengesHoldInBattle) {
  begin({}, [] { run::rule(run::rules::mana) = run::rule(run::rules::wounds) = 1; });
  VariableController& unit = hero(1);
  PlayerHealth& body = unit.health();
  const int start = unit.ZhiLi / 4, eachTurn = unit.MpHuiFuLiang, health = body.MaxHp;
  EXPECT_GE(eachTurn, start);
  EXPECT_EQ(body.CurrentMp, start + eachTurn);
  unit.EXP = unit.NEXTEXP;
  unit.ExpUp();
  EXPECT_EQ(body.CurrentMp, start + eachTurn) << "a new level brings none";
  EXPECT_EQ(unit.MpHuiFuLiang, eachTurn);
  body.Damage(100, false, true, 0);
  EXPECT_LE(body.MaxHp, health - 6);
  EXPECT_GE(body.MaxHp, health - 30);
}

// Each takes points and war funds, no mana, and then has to wait.
TEST_F(BattleRules, TacticsHaveTheirOwnPrice) {
  begin({.army = {"ZhaoYun", "ShenXinYue", "ZhaoSiYa", "XiaQingQing", "HanQinHu", "LiYue", "XuYun", "LiuYan", "ZhaoFei",
                  "DaBai", "ZhouZiYu"},
         .funds = 1500});
  VariableController& wise = hero(10);
  const int mana = wise.health().CurrentMp = 10, points = wise.health().CurrentZhanShuDian;
  const auto look = [&] {
    move->tap(wise.object());
    player.pressObject("order-tactics");
  };
  look();
  player.pressText("骂阵");
  EXPECT_EQ(player.text("skill-cost"), "战术点消耗:" + std::to_string(wise.SkillConsum[15]));
  for (const char* tag : {"AttackGeZi", "ScopeRangeGeZi"}) move->tap(*findTagged(tag).front());
  hand.wait();
  EXPECT_EQ(battlefield().WanJiaJunZi, 500);
  EXPECT_EQ(wise.health().CurrentZhanShuDian, points - wise.SkillConsum[15]);
  EXPECT_EQ(wise.health().CurrentMp, mana);
  wise.IsFire = true;
  look();
  EXPECT_TRUE(player.sees("CD:3") && player.sees("军资不足"));
}

TEST_F(BattleRules, ADragThatBeginsOnACellOnlyMovesTheView) {
  begin();
  VariableController& unit = hero(1);
  move->tap(unit.object());
  const Ref<Object> cell = findTagged("MoveGeZi").back();
  const auto onScreen = [&] { return player.game.view().toScreen(cell->worldPlace()); };
  const Vec2 before = onScreen();
  player.drag(before, before + Vec2{-100, 0});
  EXPECT_LT(onScreen().x, before.x);
  EXPECT_TRUE(unit.IsMove);
  const Vec2 friendly = player.game.view().toScreen(hero(2).place());
  Input& input = player.game.input;
  input.movePointer(friendly + Vec2{0, 150});
  input.button(0, true);
  input.movePointer(friendly);  // all of it within one frame of a slow machine
  input.button(0, false);
  player.wait(0.1f);
  EXPECT_TRUE(move->CurrentPlayer == Ref<Object>(unit.object())) << "who lies where the finger left is not meant";
  player.click(onScreen());
  EXPECT_FALSE(unit.IsMove);
}

TEST_F(BattleRules, NoPanelGivesOrTakesControlAtTheWrongTime) {
  BattleRequest().write();
  player.open("scene2");
  move = findOne<MoveController>();
  manager = findOne<MainManagerController>();
  manager->StartZhanDou();
  for (int presses = 0; presses < 2; ++presses) manager->PlayerSolider_Button();
  EXPECT_FALSE(move->isKongZhi()) << "the first phase has not begun";
  hand.wait();
  battlefield()._bossCunHuo = false;
  move->IsWin();
  player.wait(2.5f);
  player.pressText("留在战场");
  move->tap(hero(1).object());
  move->details->ParticularInterFaceShow();
  move->details->ParticularInterFaceShow_Exit();
  for (int presses = 0; presses < 2; ++presses) manager->PlayerSolider_Button();
  EXPECT_TRUE(move->isKongZhi()) << "nobody could leave any more";
  EXPECT_FALSE(hero(1).IsFire) << "the fight is over";
}

TEST_F(BattleRules, ACommanderFallsWithAWordAndLeavesAMark) {
  begin();
  PlayerHealth& commander = *findTagged("Enemy").front()->get<PlayerHealth>();
  const auto marked = [&] {
    return std::ranges::any_of(commander.ZhenWangXuePo, [](const Ref<Object>& mark) { return mark->shown(); });
  };
  EXPECT_FALSE(marked());
  commander.Damage(1000000, shown::physical, false, hero(0).object());
  player.wait(0.1f);
  EXPECT_TRUE(marked());
  EXPECT_EQ(findObject("talk-left-name")->get<Text>()->text, "李峰");
}

TEST_F(BattleRules, AFurtherStageBeginsWithRoundOne) {
  begin();
  hand.playRound();
  hand.wait();
  findOne<MaoXianMoShiController>()->NextGuanQia();
  EXPECT_EQ(battlefield().BoutNumber, 1);
  EXPECT_EQ(hero(0).place(), (Vec2{200, 700}));
  EXPECT_TRUE(hero(0).IsMove && hero(0).IsFire);
  hand.playRound();
  hand.wait();
  EXPECT_EQ(battlefield().BoutNumber, 2);
}

TEST_F(BattleRules, ASwipePansUntilTheFingerLifts) {
  begin();
  Object& panned = createObject("panned");
  createObject("finger").add<FllowTarget>();
  Input& input = Game::current().input;
  const auto touch = [&](TouchPhase phase, Vec2 place) {
    input.touch(1, phase, place);
    Game::current().frame();
  };
  touch(TouchPhase::began, {500, 500});
  touch(TouchPhase::moved, {530, 510});
  EXPECT_EQ(panned.place, Vec2());  // nothing is panned yet
  FllowTarget::target = panned;
  player.wait(0.5f);
  EXPECT_NEAR(panned.place.x, 6, 0.01f);
  touch(TouchPhase::moved, {510, 490});  // as far aside as up
  EXPECT_GT(panned.place.x, 6);
  touch(TouchPhase::moved, {510, 400});
  EXPECT_GT(panned.place.y, 0);
  const Vec2 there = panned.place;
  touch(TouchPhase::ended, {510, 400});
  player.wait(0.5f);
  EXPECT_EQ(panned.place, there);
}
