// What a player sees, hears and touches in a battle.
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <map>
#include <set>
#include <tuple>

#include "battle/field_camera.h"
#include "battle/floating_text.h"
#include "battle/item_bar.h"
#include "battle/looks.h"
#include "battle/orders.h"
#include "battle/prospects.h"
#include "battle/skill_list.h"
#include "battle/status_icon.h"
#include "battle/unit_bar.h"
#include "battle/unit_details.h"
#include "battle/weather.h"
#include "campaign/setup/protagonist.h"
#include "combat/dry_run.h"
#include "combat/field/lasting.h"
#include "combat/spawn_unit.h"
#include "platform/drawing.h"
#include "store/account.h"
#include "store/record.h"
#include "store/run.h"
#include "tests/battle_player.h"
#include "tests/battle_request.h"
#include "tests/player.h"

namespace {

class BattlePanels : public testing::Test {
 protected:
  BattlePanels() {
    BattleRequest().write();
    battle::fought(7) = 1;  // nobody has anything to say
    player.open("scene2");
    move = findOne<MoveController>();
    bar = findOne<UnitBar>();
    hand.begin();
    hero = findOne<MainManagerController>()->PGeneral[1];
  }
  static bool covered(const char* panel, Vec2 place) {
    const Ref<Object> box = findObject(panel);
    const Vec2 from = box->toLocal(place);
    return box->active() && std::abs(from.x) < box->size.x / 2 && std::abs(from.y) < box->size.y / 2;
  }

  void press(InputKey key) {
    player.game.input.key(key, true);
    player.game.frame();
    player.game.input.key(key, false);
  }
  static VariableController& commander() {
    const Units foes = unitsOf("Enemy");
    return **std::ranges::find_if(foes, [](const auto& foe) { return foe->health()._ifBoss; });
  }
  void loseAndStay() {
    battlefield()._PlayerbossCunHuo = false;
    move->IsWin();
    player.wait(2.5f);
    player.pressText("留在战场");
  }

  Player player;
  BattlePlayer hand{1};
  Ref<MoveController> move;
  Ref<UnitBar> bar;
  Ref<VariableController> hero;
};

}  // namespace

TEST_F(BattlePanels, FollowTheUnitWhateverHappensToIt) {
  move->tap(hero->object());
  const PlayerHealth& body = hero->health();
  hero->health().Damage(body.MaxHp / 4, false, false, shown::extra);  // by nobody's hand: the ground burns
  hero->YiDongJuLi = 2;
  player.game.frame();
  EXPECT_EQ(player.text("info-health"), std::to_string(body.CurrentHp) + "/" + std::to_string(body.MaxHp));
  EXPECT_EQ(player.text("info-way"), "(2格)");
}

TEST_F(BattlePanels, TheBarExplainsWhomItShows) {
  VariableController& foe = spawnFoe({600, 700});
  foe.BeiDongSkill_Tag[0] = 66;
  move->tap(hero->object());
  const std::string own = hero->NameShow;
  bar->InformationShowUpdate(foe.object());  // as when something hits it
  player.press("UnitBar.BeiDongButton(0)");
  EXPECT_EQ(player.text("passive-text"), passiveText(66));
  player.press("UnitDetails.ParticularInterFaceShow");
  EXPECT_TRUE(player.sees(foe.NameShow + " LV:5"));
  player.press("UnitDetails.XuanZeJiNengJieShao(0)");
  EXPECT_TRUE(player.sees("技能威力:"));
  player.press("hide hint");
  player.press("UnitDetails.ParticularInterFaceShow_Exit");
  EXPECT_EQ(player.text("info-name"), own);
  EXPECT_TRUE(move->isKongZhi());
  player.press("MainManagerContrller/MoveController.FireRange(0)");  // the orders are still for the chosen one
  EXPECT_FALSE(findTagged("AttackGeZi").empty());
}

TEST_F(BattlePanels, MenAndGirlsHaveTheirOwnVoices) {
  const std::map<std::string, std::string> voices = {
      {"HeiYiJianKe", "man"}, {"ZhaoYu", "man"}, {"SuXiaoWan", "woman"}, {"XiaNa", "woman"}, {"LiYue", "woman"}};
  for (const auto& [tag, voice] : voices) {
    const VariableController& unit = spawnUnit({.tag = tag, .place = {600, 700}, .level = 5});
    EXPECT_EQ(unit.RoleSound.front().source()->path, "unit/" + voice + "/ready") << unit.NameShow;
  }
}

TEST_F(BattlePanels, StepsAreHeardAsLongAsSomebodyWalks) {
  const Ref<SoundSource> steps = findOne<MainManagerController>()->audio;
  move->tap(hero->object());
  move->DianJiYiDongGeZi(findTagged("MoveGeZi").front()->worldPlace());
  EXPECT_TRUE(steps->playing());
  EXPECT_EQ(steps->clip, hero->RoleMoveSound);
  while (hero->object().moving()) player.game.frame();
  EXPECT_FALSE(steps->playing());
}

TEST_F(BattlePanels, AnAttackIsFollowedByTheNextChoice) {
  VariableController& foe = spawnFoe(hero->place() + Vec2{100, 0});
  hero->SkillTag[0] = 34;  // has landed after half a second
  move->tap(hero->object());
  hero->SkillConsum[0] = hero->health().CurrentMp + 1;
  move->FireRange(0);
  EXPECT_TRUE(move->isKongZhi()) << "a refusal takes no time";
  hero->SkillConsum[0] = 0;
  move->FireRange(0);
  for (const char* tag : {"AttackGeZi", "ScopeRangeGeZi"}) {
    player.game.frame();
    EXPECT_FALSE(move->orders->HuiHeAnNiu->shown());
    tapCells(tag, foe.place());
  }
  const Tick struck = player.game.now();
  hand.wait();
  EXPECT_EQ(player.game.now() - struck, framesIn(1)) << "the player sees the blow, and waits no longer";
  player.game.frame();
  EXPECT_TRUE(move->orders->HuiHeAnNiu->shown());
  ASSERT_TRUE(hero->canWalk());
  player.wait(1);
  player.click(player.game.view().toScreen(hero->place()));
  EXPECT_FALSE(findTagged("MoveGeZi").empty()) << "who may still go is chosen by the first tap";
}

TEST_F(BattlePanels, AFoeInReachIsStruckByTouchingHimTwice) {
  VariableController& foe = spawnFoe(hero->place() + Vec2{100, 0});
  hero->_FeiXing = true;  // he can go where a foe stands, too
  move->tap(hero->object());
  player.wait(1);  // the view comes to rest
  const View view = player.game.view();  // he stands low on the screen
  FieldCamera::pan(*move->CameraPoint, {0, foe.place().y + view.screenSize.y / view.scale * 0.34f - view.middle.y});
  player.wait(1);
  const Vec2 there = player.game.view().toScreen(foe.place());
  EXPECT_NEAR(there.y, player.game.screen.y * 0.84f, 5);
  foe.health().HuDun = 7;
  player.click(there);
  EXPECT_TRUE(player.sees("再点一次出手"));
  EXPECT_TRUE(player.sees("，护盾7，" + prospects::outlook(*hero, 0, foe.place(), &foe).text));
  EXPECT_TRUE(hero->IsFire);
  player.click(there);
  EXPECT_FALSE(hero->IsFire);
  hand.wait();
  EXPECT_EQ(player.game.view().toScreen(foe.place()), there) << "the ground stays where the finger is";
}

TEST_F(BattlePanels, ATowerIsStruckByTouchingItsRoof) {
  VariableController& tower = spawnFoe(hero->place() + Vec2{100, 0}, "JianTa");
  const auto strikes = [&](bool byButton) {
    hand.leave();
    hero->IsFire = hero->IsMove = true;
    hero->SkillCD[0] = 0;
    move->tap(hero->object());
    player.wait(1);  // the view comes to rest
    if (byButton) move->FireRange(0);
    const Vec2 roof = player.game.view().toScreen(tower.place() + Vec2{0, 75});
    player.click(roof);
    EXPECT_TRUE(player.sees(prospects::outlook(*hero, 0, tower.place(), &tower).text)) << byButton;
    player.click(roof);
    EXPECT_FALSE(hero->IsFire) << byButton;
  };
  strikes(true);
  strikes(false);
  spawnFoe(tower.place() + Vec2{0, 100}).hide();  // and nobody notices
  strikes(true);
  strikes(false);
}

TEST_F(BattlePanels, ADragonIsMeantWhereverItIsSeen) {
  VariableController& dragon = spawnFoe(hero->place() + Vec2{100, 0}, "KunTuKuTaJuLong");
  dragon.Roal->mirrored = true;  // looks away
  const Vec2 start = hero->place(), beside = dragon.place() + Vec2{100, 100}, head = dragon.place() + Vec2{72, 112};
  const auto aims = [&](Vec2 place, bool byButton) {
    hand.leave();
    hero->object().setWorldPlace(start);
    hero->IsFire = hero->IsMove = true;
    hero->Locomoyivity = 8;
    hero->SkillCD[0] = 0;
    move->tap(hero->object());
    player.wait(1);  // the view comes to rest
    if (byButton) move->FireRange(0);
    player.click(player.game.view().toScreen(place));
    return std::ranges::any_of(findTagged("ScopeRangeGeZi"),
                               [&](const auto& cell) { return cell->worldPlace() == dragon.place(); });
  };
  for (const bool byButton : {true, false}) {
    EXPECT_TRUE(aims(head, byButton));
    player.click(player.game.view().toScreen(head));
    EXPECT_FALSE(hero->IsFire);
  }
  EXPECT_FALSE(aims(beside, false));
  player.wait(2);
  EXPECT_EQ(hero->place(), beside) << "there the ground is seen";
  dragon.changeSide();
  hero->SkillTag[0] = 38;  // a cure
  EXPECT_TRUE(aims(head, true));
}

TEST_F(BattlePanels, NoBlowIsLostOnTheHeadOfADragonOutOfReach) {
  hero->object().setWorldPlace({1000, 900});
  VariableController& dragon = spawnFoe({1000, 700}, "KunTuKuTaJuLong");
  hero->AttackRange[0] = 1;
  hero->IsFire = true;
  hero->SkillCD[0] = 0;
  move->tap(hero->object());
  player.wait(1);  // the view comes to rest
  move->FireRange(0);
  const Vec2 neck = player.game.view().toScreen(dragon.place() + Vec2{0, 95});
  player.click(neck);
  player.click(neck);
  EXPECT_TRUE(hero->IsFire);
}

TEST_F(BattlePanels, AChestInReachIsOpenedTheSameWay) {
  const VariableController& chest = spawnUnit({.tag = "ZhanShi", .place = hero->place() + Vec2{100, 0}, .chest = true});
  move->tap(hero->object());
  player.wait(1);  // the view comes to rest
  const Vec2 there = player.game.view().toScreen(chest.place());
  player.click(there);
  EXPECT_TRUE(hero->IsFire);
  player.click(there);
  EXPECT_FALSE(hero->IsFire);
}

TEST_F(BattlePanels, ABlowTakesAboutWhatWasForetold) {
  VariableController& foe = spawnFoe(hero->place() + Vec2{100, 0});
  for (VariableController* unit : {&*hero, &foe}) {
    unit->BeiDongSkill_Tag.fill(0);
    unit->WeaponTeXing.fill(0);
    unit->BodyTeXing.fill(0);
    unit->AccessoriesTeXing.fill(0);
    unit->_state.fill(0);
  }
  hero->CS = -1000;
  foe.FanJiNengLi = false;
  const int expected = DryRun().blow(*hero, 0, foe), before = foe.health().CurrentHp;
  move->tap(hero->object());
  move->FireRange(0);
  strikeAt(foe.place());
  hand.wait();
  EXPECT_NEAR(before - foe.health().CurrentHp, expected, expected * 0.06 + 1);
}

TEST_F(BattlePanels, EveryRedCellConfirmsTheSameBlow) {
  const VariableController& foe = spawnFoe(hero->place() + Vec2{100, 0});
  const int before = foe.health().CurrentHp;
  hero->SkillTag[0] = 119;  // strikes the cell that it is aimed at, and from there the cells around
  hero->AttackRange[0] = 1;
  hero->ScopeRange[0] = 2;  // also behind him
  hero->ShuaXinJiNengShangHai();
  move->tap(hero->object());
  move->FireRange(0);
  tapCells("AttackGeZi", foe.place());
  const std::vector<Ref<Object>> area = findTagged("ScopeRangeGeZi");
  const Ref<Object> behind = *std::ranges::min_element(area, {}, [](const auto& cell) { return cell->worldPlace().x; });
  ASSERT_LT(behind->worldPlace().x, hero->place().x);
  move->tap(*behind);
  hand.wait();
  EXPECT_LT(foe.health().CurrentHp, before);
  EXPECT_FALSE(hero->Roal->mirrored) << "he looks at whom he strikes";
}

TEST_F(BattlePanels, ABlowIsForetoldWholeWhereTheFoeComesBackToLifeOrOver) {
  VariableController& foe = spawnFoe(hero->place() + Vec2{100, 0});
  foe.health().CurrentHp = 30;
  const int deadly = DryRun().blow(*hero, 0, foe);
  EXPECT_GT(deadly, 30);
  foe.StateStartNow(Status::returning, 10, 1000);
  EXPECT_EQ(DryRun().blow(*hero, 0, foe), deadly);
  VariableController& barracks = spawnFoe(hero->place() - Vec2{100, 0}, "BingYing");
  barracks.health().CurrentHp = 30;
  EXPECT_GT(DryRun().blow(*hero, 0, barracks), 30);
}

TEST_F(BattlePanels, ArmourThatSwallowsBlowsIsForetold) {
  VariableController& foe = spawnFoe(hero->place() + Vec2{100, 0}, "ShiChuanHongYe");
  foe.DEF = 0;
  foe.WuShangJianMianLv = 0;
  hero->Scope[0] = 100;
  EXPECT_EQ(prospects::outlook(*hero, 0, foe.place(), &foe).text, "");
  hero->Scope[0] = 5000;
  EXPECT_EQ(prospects::outlook(*hero, 0, foe.place(), &foe).text, "伤害约120");
}

TEST_F(BattlePanels, ABlowThatStrikesNobodyIsForetold) {
  spawnFoe(hero->place() + Vec2{100, 0});
  constexpr int sword = 1, thrust = 14, bursting = 285;
  for (const auto& [skill, cell, strikes] : {std::tuple{sword, Vec2{200, 0}, false},
                                             {thrust, {200, 0}, true},
                                             {thrust, {0, 200}, false},
                                             {bursting, {0, 100}, true}}) {
    hero->SkillTag[0] = skill;
    EXPECT_EQ(prospects::outlook(*hero, 0, hero->place() + cell, nullptr).text, strikes ? "" : "那里看不到敌人") << skill;
  }
}

TEST_F(BattlePanels, WhatIsForetoldGivesNobodyAway) {
  const VariableController& foe = spawnFoe(hero->place() + Vec2{200, 0});
  hero->SkillTag[0] = 9;  // an arrow
  const std::string told = prospects::outlook(*hero, 0, foe.place(), &foe).text;
  EXPECT_NE(told, "");
  spawnFoe(hero->place() + Vec2{100, 0}).hide();
  EXPECT_EQ(prospects::outlook(*hero, 0, foe.place(), &foe).text, told);
}

TEST_F(BattlePanels, AHealThatReachesNoFriendIsForetold) {
  VariableController& foe = spawnFoe(hero->place() + Vec2{100, 0});
  const std::string vain = "那里没有我军，出手也白费";
  for (const auto& [skill, reaches] : {std::pair{38, false}, {37, true}}) {  // 37 covers the cells around, too
    hero->SkillTag[1] = skill;
    hero->ScopeRange[1] = SkillRecord(skill).integer("SCOPERANGE");
    EXPECT_EQ(prospects::outlook(*hero, 1, foe.place(), &foe).text, reaches ? "" : vain);
    EXPECT_EQ(prospects::outlook(*hero, 1, hero->place(), nullptr).text, "");
  }
}

TEST_F(BattlePanels, AFurtherTurnForWhoeverHasHisOwnIsForetold) {
  VariableController& tired = *findOne<MainManagerController>()->PGeneral[2];
  constexpr size_t tactic = 22;
  hero->SkillTag[tactic] = 230;
  for (const bool ready : {true, false}) {
    tired.IsFire = ready;
    EXPECT_EQ(prospects::outlook(*hero, tactic, tired.place(), nullptr).blocked, ready);
  }
}

TEST_F(BattlePanels, AnEmptyListOfSkillsSaysSo) {
  move->tap(hero->object());
  for (const bool knows : {true, false}) {
    if (!knows) std::fill(hero->SkillTag.begin() + 1, hero->SkillTag.end(), 0);
    move->JiNengLieBiao("技能列表");
    EXPECT_EQ(player.sees("用“攻击”出手"), !knows);
  }
}

TEST_F(BattlePanels, ASkillTellsTheKindOfItsPower) {
  for (const auto& [skill, power] : {std::pair{1, "每次攻击造成"}, {38, "每次治疗恢复"}, {190, "每次治疗恢复"},
                                     {116, ""}, {225, ""}, {231, ""}}) {
    hero->SkillTag[1] = skill;
    hero->ShuaXinJiNengShangHai();
    move->tap(hero->object());
    move->FireRange(1);
    const std::string& told = player.text("skill-text");
    EXPECT_TRUE(told.starts_with(std::string(power).empty() ? "简介:" : power)) << told;
    move->QuXiaoXuanZhong();
  }
}

// The next press shall not miss because the ground has moved: the panels give way.
TEST_F(BattlePanels, NoPanelHidesWhoeverIsChosen) {
  FieldCamera::pan(*move->CameraPoint, {0, 280});
  player.wait(0.1f);
  const Vec2 view = player.game.view().middle;
  for (const Vec2 at : {Vec2{200, 600}, Vec2{1500, 500}}) {
    hero->object().setWorldPlace(at);
    move->tap(hero->object());
    player.wait(1);
    EXPECT_EQ(player.game.view().middle, view);
    for (const char* panel : {"information", "orders"}) EXPECT_FALSE(covered(panel, at)) << panel;
    move->FireRange(0);
    for (const Ref<Object>& cell : findTagged("AttackGeZi"))
      EXPECT_FALSE(covered("skill-note", cell->worldPlace())) << "a summon stands where nobody is";
    move->QuXiaoXuanZhong();
    move->tap(hero->object());
    player.wait(1);
    VariableController& foe = spawnFoe(at + Vec2{100, 0});
    move->FireRange(0);
    player.wait(1);
    EXPECT_EQ(player.game.view().middle, view);
    EXPECT_FALSE(covered("skill-note", foe.place()));
    bar->InformationShowUpdate(foe.object());  // he was struck
    EXPECT_FALSE(covered("information", foe.place()));
    move->QuXiaoXuanZhong();
    destroy(foe.object());
  }
}

TEST_F(BattlePanels, AFoeIsSeenBeforeATower) {
  FieldCamera::pan(*move->CameraPoint, {0, 280});
  player.wait(0.1f);
  const Vec2 middle = player.game.view().middle;
  for (const Ref<VariableController>& unit : findAll<VariableController>()) unit->object().setWorldPlace(middle);
  battlefield().mapW = 19;  // no wider than the screen
  const Vec2 corner{1800, findObject("round-buttons")->worldPlace().y};
  const VariableController& foe = spawnFoe(corner);
  VariableController& tower = spawnFoe(middle);
  tower.ShiFouWeiJianZhu = true;
  while (!covered("top-bar", tower.place() + Vec2{0, 65})) tower.object().setWorldPlace(tower.place() + Vec2{0, 5});
  findOne<FieldCamera>()->survey(middle);
  player.wait(1.5f);
  EXPECT_FALSE(covered("round-buttons", foe.place()));
}

TEST_F(BattlePanels, OnlyAFoeInReachMovesTheBar) {
  move->tap(hero->object());
  const Ref<Object> box = findObject("information");
  const Vec2 usual = box->worldPlace();
  hero->object().setWorldPlace(usual + Vec2{0, 300});
  spawnFoe(usual);
  for (const bool walks : {true, false}) {
    hero->IsMove = walks;
    move->QuXiaoXuanZhong();
    move->tap(hero->object());
    EXPECT_EQ(box->worldPlace().y > usual.y, walks);
  }
}

TEST_F(BattlePanels, NoOfferHidesAFoeInReach) {
  const auto find = [this] {
    findOne<MainManagerController>()->CreatWuPin("KuangShi", 0, 4, "Enemy", hero->place());
    move->tap(hero->object());
    EXPECT_TRUE(findObject("pick-up")->active());
  };
  find();
  const Vec2 usual = findObject("pick-up")->worldPlace();
  move->QuXiaoXuanZhong();
  hero->object().setWorldPlace(usual - Vec2{100, 0});
  spawnFoe(usual);
  find();
  EXPECT_FALSE(covered("pick-up", usual));
}

// What lies beside a unit is offered with its orders, and not under a panel that takes their place.
TEST_F(BattlePanels, NoPanelLiesOverWhatCanBePickedUp) {
  findOne<MainManagerController>()->CreatWuPin("KuangShi", 0, 4, "Enemy", hero->place());
  move->tap(hero->object());
  const Ref<Object> offer = findObject("pick-up");
  for (const char* order : {"order-strike", "order-skills", "order-items"}) {
    EXPECT_TRUE(offer->active()) << "before " << order;
    player.pressObject(order);
    EXPECT_FALSE(offer->active()) << order;
    player.pressText("返回");
  }
  EXPECT_TRUE(offer->active());
}

// Whoever can be pressed stays where he is, whatever the press is for.
TEST_F(BattlePanels, NoAimMovesTheGroundUnderIt) {
  clearGround();
  hero->object().setWorldPlace({600, 300});
  VariableController& foe = spawnFoe({700, 300});
  foe.health().CurrentHp = hero->health().CurrentHp = 1;
  const auto aimWith = [this](const char* item) {
    ItemRecord(item).owned() = 5;
    move->daoJuLan->CurrentPlayer = hero->object();
    move->daoJuLan->ConfirmationBox_Open(item, 0);
    move->daoJuLan->ShiYongFanWei();
  };
  const std::pair<const char*, std::function<void()>> aims[] = {{"talk", [this] { move->QuanXiang(); }},
                                                                {"potion", [&] { aimWith("TiLiYaoJi"); }},
                                                                {"bomb", [&] { aimWith("HongTianLei"); }},
                                                                {"strike", [this] { move->FireRange(0); }}};
  const View view = player.game.view();
  const auto aimAt = [&](float hidden, const std::function<void()>& aim) {  // so much of both cells is below the screen
    move->QuXiaoXuanZhong();
    move->CameraPoint->stopMoving();
    move->CameraPoint->setWorldPlace({900, 250 + hidden + view.half().y});
    player.wait(0.1f);
    const Vec2 before = player.game.view().middle;
    move->tap(hero->object());
    aim();
    player.wait(1);
    EXPECT_FALSE(findTagged("AttackGeZi").empty());
    return before - player.game.view().middle;
  };
  for (const auto& [name, aim] : aims) {
    EXPECT_NEAR(aimAt(80, aim).y, 90, 11) << name;
    EXPECT_EQ(aimAt(-5, aim), Vec2{}) << name;
  }
  const Vec2 before = player.game.view().middle;
  strikeAt(foe.place());
  EXPECT_FALSE(hero->IsFire);
  hand.wait();
  EXPECT_EQ(player.game.view().middle, before);
}

TEST_F(BattlePanels, TheWayBackFromAFoeIsInSight) {
  move->tap(hero->object());
  move->tap(*findTagged("Enemy").front());
  player.pressText("返回");
  EXPECT_TRUE(move->CurrentPlayer == Ref<Object>(hero->object()));
}

TEST_F(BattlePanels, APressMeansWhatLiesUnderTheFinger) {
  VariableController& foe = spawnFoe(hero->place() + Vec2{100, 0});
  VariableController& other = *findOne<MainManagerController>()->PGeneral[2];
  other.object().setWorldPlace(foe.place() + Vec2{0, 100});
  const auto screen = [this](Vec2 place) { return player.game.view().toScreen(place); };
  const auto tap = [this](Vec2 at) {
    Input& input = player.game.input;
    input.movePointer(at);
    input.button(0, true);
    for (int k = 0; k < 6; ++k) player.game.frame();
    input.button(0, false);
    player.game.frame();
  };
  // The view is on its way.
  move->CameraPoint->moveIn(1, {1200, 300});
  player.wait(0.2f);
  tap(screen(hero->place() - Vec2{30, 30}));
  ASSERT_TRUE(move->CurrentPlayer == Ref<Object>(hero->object()));
  tap(screen(hero->place()));  // with a double click
  EXPECT_TRUE(move->CurrentPlayer == Ref<Object>(hero->object()));
  // A friend stands before a foe's head.
  tap(screen(other.place() - Vec2{0, 40}));
  EXPECT_TRUE(move->CurrentPlayer == Ref<Object>(other.object()));
  // A button comes up over the ground.
  store().setInt("KuaiSuJieShuHuiHe", 1);
  move->orders->giveWay({findObject("回合按钮")->worldPlace()}, true);
  for (const Ref<Object>& cell : findTagged("MoveGeZi")) destroy(cell);
  tap(screen(findObject("回合按钮")->worldPlace()));
  EXPECT_FALSE(move->CurrentPlayer);
  EXPECT_TRUE(battlefield().DangQianXingDongFang) << "the round goes on";
}

TEST_F(BattlePanels, WhoLooksIntoAPanelGoesOnWhereHeWas) {
  move->tap(hero->object());
  const size_t cells = findTagged("MoveGeZi").size();
  constexpr std::pair<const char*, const char*> panels[] = {
      {"UnitDetails.ParticularInterFaceShow", "UnitDetails.ParticularInterFaceShow_Exit"},
      {"item-bar/DaoJuLan.DaKai", "item-bar/DaoJuLan.exit"},
      {"MainManagerContrller/MoveController.JiNengLieBiao(技能列表)",
       "MainManagerContrller/MoveController.JiNengLieBiao_GuanBi"}};
  for (const auto& [open, close] : panels) {
    player.press(open);
    player.press(close);
    EXPECT_EQ(findTagged("MoveGeZi").size(), cells) << open;
    EXPECT_TRUE(move->CurrentPlayer == Ref<Object>(hero->object())) << open;
  }
}

TEST(BattleItems, AllThatCanBeOwnedIsSeenAtOnce) {
  for (const size_t kinds : {8u, 16u}) {
    Player player;
    BattleRequest().write();
    for (size_t k = 0; k < kinds; ++k) ItemRecord(DaoJuLan::DaoJuKu[k]).owned() = 1;
    player.open("scene2");
    BattlePlayer(1).begin();
    findOne<MoveController>()->tap(findOne<MainManagerController>()->PGeneral[1]->object());
    player.pressObject("order-items");
    EXPECT_FALSE(findOne<DaoJuLan>()->DaoJuLanScrollRect->scroll(1)) << "nothing is left to scroll to";
    const std::string& last = ItemRecord(DaoJuLan::DaoJuKu[kinds - 1]).name();
    player.pressText(last);
    EXPECT_TRUE(player.sees("确认使用" + last));
  }
}

TEST_F(BattlePanels, AllTacticsAreSeenAtOnce) {
  for (size_t k = 0; k < 13; ++k) hero->SkillTag[13 + k] = 221 + static_cast<int>(k);
  hero->SkillName[25] = SkillRecord(233).name();
  hero->SkillConsum[25] = 0;
  hero->WeiZhi = 10;
  move->tap(hero->object());
  player.pressObject("order-tactics");
  EXPECT_FALSE(move->skillMnager->JiNengLieBiaoScrollRect->scroll(1)) << "nothing is left to scroll to";
  player.pressText(SkillRecord(233).name());
  EXPECT_FALSE(findTagged("AttackGeZi").empty());
}

TEST_F(BattlePanels, NoKeyDoesMoreThanAPressCould) {
  store().setInt("KuaiSuJieShuHuiHe", 1);
  hero->SkillTag[0] = 0;
  move->tap(hero->object());
  press(InputKey::q);
  EXPECT_TRUE(move->orders->JiNengDialog->shown()) << "a gate cannot strike";
  player.press("show options");
  press(InputKey::space);
  EXPECT_TRUE(move->playersPhase()) << "the end of the round lies behind a page";
  player.press("hide options");
  press(InputKey::space);
  EXPECT_FALSE(move->playersPhase());
}

// On a slow machine a key is let go before the next frame.
TEST_F(BattlePanels, AShortTapOnAKeyCounts) {
  move->tap(hero->object());
  for (const bool down : {true, false}) player.game.input.key(InputKey::e, down);
  player.game.frame();
  EXPECT_TRUE(move->skillMnager->object().shown());
}

TEST_F(BattlePanels, TheNextOneIsEachInTurn) {
  std::set<Object*> shown;
  const auto count = unitsOf("Player").size();
  for (size_t presses = 0; presses < count; ++presses) {
    move->tap(*findObject("下一个"));
    shown.insert(move->CurrentPlayer.get());
  }
  EXPECT_EQ(shown.size(), count);
}

TEST_F(BattlePanels, EachMessageHasItsTime) {
  for (const char* text : {"打不到那里", "只能选橙色的格子"}) {
    findOne<MainManagerController>()->_BoBao(text, "white", 2);
    player.wait(1);
    EXPECT_TRUE(player.sees(text));
  }
  hero->SkillCD[0] = 2;
  move->tap(hero->object());
  move->FireRange(0);
  player.wait(1);
  move->details->XuanZeZhuangTaiJieShao("每回合失去一成生命");
  player.wait(1.5f);
  EXPECT_TRUE(player.sees("每回合失去一成生命")) << "the refusal before it takes it away";
  store().setInt("YiDongSuDu", 1);
  findOne<MainManagerController>()->isBoutOver();
  findOne<MainManagerController>()->_BoBao("物品被夺走了!", "red", 2);
  player.game.pass(1.7f);
  EXPECT_GT(player.game.speed(), 1);
  EXPECT_TRUE(player.sees("物品被夺走了!")) << "he has seen it for less than a second";
}

TEST_F(BattlePanels, AQuickTapOnWaitingEndsNoRound) {
  move->tap(hero->object());
  player.wait(0.2f);
  Input& input = player.game.input;
  input.movePointer(player.game.view().toScreen(findObject("order-wait")->worldPlace()));
  for (const bool down : {true, false}) input.button(0, down);  // within one frame
  player.game.frame();
  EXPECT_FALSE(hero->IsFire);
  EXPECT_FALSE(findObject("end-round-question")->active()) << "its button has come up under the finger";
}

TEST_F(BattlePanels, NobodyEndsARoundBeforeHeSeesItsButton) {
  store().setInt("KuaiSuJieShuHuiHe", 1);
  findOne<MainManagerController>()->isBoutOver();
  const Ref<Object> ends = findObject("回合按钮");
  for (const bool shown : {false, true})
    for (int frames = 0; frames < 3600 && ends->active() != shown; ++frames) player.game.frame();
  const Vec2 button = player.game.view().toScreen(ends->worldPlace());
  player.doubleTap(button);
  EXPECT_TRUE(hand.mayAct()) << "he meant what was there before";
  player.wait(0.5f);
  player.click(button);
  EXPECT_FALSE(hand.mayAct());
}

TEST_F(BattlePanels, AShotTellsWhatStopsIt) {
  const Vec2 target = hero->place() + Vec2{300, 0};
  const auto stops = [&](int skill) {
    hero->SkillTag[0] = skill;
    return prospects::inTheWay(*hero, 0, target);
  };
  constexpr int arrow = 9, arc = 166;
  spawnFoe(target);
  EXPECT_FALSE(stops(arrow).unit);
  const VariableController& rock =
      spawnUnit({.tag = "JuShi", .side = "SceneObject", .place = hero->place() + Vec2{200, 0}});
  EXPECT_FALSE(stops(arc).unit);
  EXPECT_EQ(stops(arrow).unit.get(), &rock);
  // The first tap warns, and a second one strikes all the same.
  hero->AttackRange[0] = 4;
  move->tap(hero->object());
  move->FireRange(0);
  for (const char* tag : {"AttackGeZi", "ScopeRangeGeZi"}) {
    EXPECT_TRUE(hero->IsFire);
    EXPECT_EQ(player.sees("打不到那里"), tag == std::string("ScopeRangeGeZi"));
    tapCells(tag, target);
  }
  EXPECT_FALSE(hero->IsFire);
}

TEST_F(BattlePanels, ADoubleTapGivesNoBlowInVain) {
  const auto screen = [this](Vec2 place) { return player.game.view().toScreen(place); };
  const Vec2 target = hero->place() + Vec2{300, 0};
  hero->AttackRange[0] = 4;
  spawnFoe(target);
  const Ref<Object> rock =
      spawnUnit({.tag = "JuShi", .side = "SceneObject", .place = hero->place() + Vec2{200, 0}}).object();
  constexpr int arrow = 9, cure = 184;
  for (const auto& [skill, behindRock, warning] :
       {std::tuple{arrow, true, "打不到那里"}, {cure, false, "出手也白费"}, {arrow, false, ""}}) {
    hero->SkillTag[0] = skill;
    if (!behindRock && rock) destroy(rock);
    player.wait(0.1f);
    player.click(screen(hero->place()));
    player.wait(0.5f);
    player.doubleTap(screen(target));
    EXPECT_EQ(hero->IsFire, *warning != 0) << warning;
    EXPECT_TRUE(player.sees(warning)) << warning;
    if (hero->IsFire) move->QuXiaoXuanZhong();
  }
}

// A cell is as wide as a fingertip: he meant the foe beside it. A charge goes to free cells, but not to his own.
TEST_F(BattlePanels, ADoubleTapBesideAFoeStrikesNobody) {
  const Vec2 beside = hero->place() + Vec2{300, 0};
  spawnFoe(beside + Vec2{0, 100});
  hero->AttackRange[0] = 4;
  constexpr int arrow = 9, charge = 62;
  for (const auto& [skill, cell, goes] :
       {std::tuple{arrow, beside, false}, {charge, hero->place(), false}, {charge, beside, true}}) {
    hero->SkillTag[0] = skill;
    move->tap(hero->object());
    move->FireRange(0);
    player.wait(0.5f);
    player.doubleTap(player.game.view().toScreen(cell));
    EXPECT_EQ(hero->IsFire, !goes);
  }
  spawnFoe(hero->place() + Vec2{100, 0});
  for (const int area : {0, 1}) {  // only with a wider one he reaches whoever is beside him
    hero->ScopeRange[0] = area;
    EXPECT_EQ(prospects::outlook(*hero, 0, hero->place(), nullptr).blocked, area == 0);
  }
}

TEST_F(BattlePanels, ATapOnAnotherFoeAimsTheSameSkillAtHim) {
  constexpr int cost = 25, slashes = 2, summon = 86, trap = 299;
  const Vec2 first = hero->place() + Vec2{200, 0}, second = first + Vec2{100, 0}, beside = first + Vec2{0, 100};
  for (const Vec2 place : {first, second}) {
    VariableController& foe = spawnFoe(place);
    foe.health().CurrentHp = foe.health().MaxHp = 10000;  // he bears it all
  }
  hero->BeiDongSkill_Tag.fill(0);  // none lets him act again
  hero->ScopeRange[1] = 0;
  hero->SkillConsum[1] = cost;
  hero->AttackRange[0] = hero->AttackRange[1] = 3;
  move->tap(hero->object());
  // Also when the first tap has missed by a cell. Neither a summon nor a trap is meant for him.
  for (const auto& [skill, aim, paid] :
       {std::tuple{slashes, first, cost}, {slashes, beside, cost}, {summon, beside, 0}, {trap, beside, 0}}) {
    hero->SkillTag[1] = skill;
    hero->SkillCD.fill(0);
    hero->IsFire = true;
    const int mana = hero->health().CurrentMp;
    move->FireRange(1);
    for (const Vec2 place : {aim, second, second}) {
      EXPECT_TRUE(hero->IsFire);
      player.wait(0.5f);
      player.click(player.game.view().toScreen(place));
    }
    EXPECT_FALSE(hero->IsFire);
    EXPECT_EQ(hero->health().CurrentMp, mana - paid);
    hand.wait();
  }
}

TEST_F(BattlePanels, ATapOnAFoeTellsWhoLacksTheMana) {
  constexpr int summon = 86;
  const Vec2 foe = hero->place() + Vec2{100, 0}, free = hero->place() + Vec2{0, 100};
  spawnFoe(foe);
  hero->SkillConsum[0] = hero->health().CurrentMp + 1;
  hero->SkillTag[1] = summon;
  hero->AttackRange[1] = 1;
  move->tap(hero->object());
  move->FireRange(1);
  for (const Vec2 place : {free, foe}) {
    player.wait(0.5f);
    player.click(player.game.view().toScreen(place));
  }
  EXPECT_TRUE(player.sees("法力不足"));
  EXPECT_TRUE(findTagged("ScopeRangeGeZi").empty()) << "a tap there would summon at the price of the plain blow";
}

TEST_F(BattlePanels, AFoesMarksCanShowHowFarHeStrikes) {
  VariableController& foe = spawnFoe(hero->place() + Vec2{300, 0}, "JunShi_Gong");
  foe._state[Status::inspired] = 2;  // lends him a step when his phase begins
  VariableController& lurker = spawnFoe(foe.place() + Vec2{100, 0});
  lurker.hide();
  move->tap(hero->object());
  std::set<std::string> looks{findTagged("MoveGeZi").front()->name()};
  for (const bool strikes : {false, true}) {
    store().setInt("XianShiPuGongFanWei", strikes);
    move->tap(foe.object());
    const std::vector<Ref<Object>> marks = findTagged("MoveGeZi");
    EXPECT_TRUE(looks.insert(marks.front()->name()).second) << "not like other marks";
    float farthest = 0;
    for (const Ref<Object>& mark : marks) {
      const Vec2 way = mark->worldPlace() - foe.place();
      farthest = std::max(farthest, std::abs(way.x) + std::abs(way.y));
    }
    EXPECT_EQ(farthest, 100 * (foe.Locomoyivity + 1 + (strikes ? foe.AttackRange[0] : 0)));
    const auto covers = [&](Vec2 place) { return std::ranges::count(marks, place, &Object::worldPlace) > 0; };
    EXPECT_EQ(covers(hero->place()), strikes) << "who stops his steps can be struck";
    EXPECT_TRUE(covers(lurker.place())) << "no gap gives him away";
  }
}

TEST_F(BattlePanels, WhoeverIsChosenStaysInSight) {
  for (const float below : {400.0f, 600.0f})
    spawnFoe(hero->place() - Vec2{0, below});
  hero->AttackRange[0] = 9;
  move->tap(hero->object());
  const float before = player.game.view().middle.y;
  move->FireRange(0);
  player.wait(1);
  EXPECT_LT(player.game.view().middle.y, before) << "it goes down to the foes";
  const Vec2 head = player.game.view().toScreen(hero->place() + Vec2{0, 75});
  EXPECT_GT(head.y, player.game.screen.y * 0.085f) << "below the upper bar";
}

TEST_F(BattlePanels, WhoeverWouldListenBearsHisChance) {
  std::vector<std::string> chances;
  for (const float away : {100.0f, 300.0f}) {
    VariableController& foe = spawnFoe(hero->place() + Vec2{away, 0});
    foe.health().CurrentHp = foe.health().MaxHp / static_cast<int>(away / 10);
    chances.push_back(std::to_string(prospects::persuasion(foe)) + "%");
  }
  move->tap(hero->object());
  move->QuanXiang();
  for (const std::string& chance : chances) EXPECT_TRUE(player.sees(chance)) << chance;
  move->QuXiaoXuanZhong();
  EXPECT_FALSE(player.sees(chances.front()));
}

TEST_F(BattlePanels, DoubleSpeedShortensWhatIsOnlyWatched) {
  findOne<MainManagerController>()->YiDongSuDuXiuGai();
  player.wait(1);
  EXPECT_EQ(player.game.speed(), 1);
  findOne<MainManagerController>()->isBoutOver();
  player.wait(0.1f);
  EXPECT_EQ(player.game.speed(), 2);
  for (size_t k = findTagged("Enemy").size(); k < 25; ++k)
    spawnUnit({.tag = "ZhanShi", .place = Vec2{float(10 + k % 5), float(k / 5)} * 100, .level = 1});
  battlefield().JunLiGengXin(0, nullptr);  // as after reinforcements
  player.wait(0.1f);
  EXPECT_EQ(player.game.speed(), 4);
}

TEST_F(BattlePanels, NobodyWaitsForWhatHeCannotSee) {
  for (const std::string_view hour : {run::sun, run::moon}) {
    run::daylight() = hour;
    for (const Ref<VariableController>& foe : unitsOf("Enemy")) foe->ShiYeBaoLu = false;
    findOne<MainManagerController>()->isBoutOver();
    int fastest = 0;
    while (!hand.mayAct() && !hand.over()) {
      player.game.frame();
      fastest = std::max(fastest, player.game.speed());
    }
    EXPECT_EQ(fastest, hour == run::sun ? 1 : 4);
  }
}

TEST_F(BattlePanels, NoPhaseOfTheEnemyLastsLong) {
  findOne<MainManagerController>()->YiDongSuDuXiuGai();
  const Vec2 camp = hero->place() + Vec2{300, 0};
  for (int k = 0; k < 60; ++k)
    spawnUnit({.tag = "JunShi_Gong", .place = camp + Vec2{float(k % 6), float(k / 6 - 5)} * 100, .level = 1});
  for (const Ref<VariableController>& unit : findAll<VariableController>())
    if (unit->players()) unit->health().MaxHp = unit->health().CurrentHp = 1000000;
  battlefield().JunLiGengXin(0, nullptr);
  hand.pace = {};
  findOne<MainManagerController>()->isBoutOver();
  ASSERT_TRUE(hand.wait());
  EXPECT_GT(hand.pace.longestPhase, 10);
  EXPECT_LT(hand.pace.longestPhase, 15);
}

TEST_F(BattlePanels, StatusesStandInARow) {
  hero->_state.fill(0);
  hero->_state[Status::poisoned] = 2;
  hero->_state[Status::shielded] = hero->_state[Status::unstoppable] = 1;
  hero->_state[Status::rooted] = -1;
  hero->LianJiCiShu = 2;
  for (int twice = 0; twice < 2; ++twice) bar->InformationShowUpdate(hero->object());
  ASSERT_EQ(bar->jnlist.size(), 3u);
  const std::pair<const char*, const char*> shown[] = {{"中毒", "2"}, {"霸体", "1"}, {"连击", "2"}};
  for (size_t k = 0; k < 3; ++k) {
    EXPECT_EQ(bar->jnlist[k]->ZhuangTaiName->text, shown[k].first);
    EXPECT_EQ(bar->jnlist[k]->ZhuangTaiCengShu->text, shown[k].second);
    EXPECT_EQ(bar->jnlist[k]->object().place.x, 40 * static_cast<float>(k));
  }
  bar->jnlist[2]->XuanZeZhuangTai();
  EXPECT_TRUE(player.sees("上次攻击命中的次数"));
  hero->LianJiCiShu = 0;
  bar->InformationShowUpdate(hero->object());
  player.press("ZhuangTaiTuBiao.XuanZeZhuangTai");
  EXPECT_TRUE(player.sees("免疫所有控制"));
}

TEST_F(BattlePanels, ACommandersStatusSaysThatItWontHoldHim) {
  for (VariableController* foe : {&spawnFoe(hero->place() + Vec2{200, 0}), &commander()}) {
    foe->_state.fill(0);
    foe->_state[Status::afraid] = 2;
    bar->InformationShowUpdate(foe->object());
    bar->jnlist.front()->XuanZeZhuangTai();
    const bool acts = player.sees("下次行动前就会解除。");
    foe->IsFire = true;
    foe->StateStart();
    EXPECT_EQ(foe->IsFire, acts);
    EXPECT_EQ(acts, foe->health()._ifBoss);
  }
}

TEST_F(BattlePanels, APressOnTheNameOfAStatusExplainsIt) {
  const Vec2 behind{0, 500};
  const auto pressName = [&](float line) {
    move->tap(hero->object());
    player.wait(1);
    const Vec2 words = bar->jnlist.back()->ZhuangTaiName->object().toWorld({0, line});
    ASSERT_LT(distance(words, behind), 50);
    player.click(player.game.view().toScreen(words));
    player.wait(1);
  };
  hero->_state[Status::heroic] = 2;
  for (const float line : {-9.0f, 9.0f}) {
    pressName(line);
    EXPECT_TRUE(player.sees(std::string(statusText(Status::heroic))));
    EXPECT_TRUE(hero->IsMove) << "he doesn't walk to the cell behind it";
    player.press("hide hint");
  }
  Object& other = findOne<MainManagerController>()->PGeneral[2]->object();
  other.setWorldPlace(behind);
  pressName(0);
  EXPECT_EQ(move->CurrentPlayer, Ref<Object>(other)) << "whoever stands there is meant";
}

TEST_F(BattlePanels, WhoeverIsDoneIsDarker) {
  const Image& figure = *hero->Roal->get<Image>();
  const Color before = figure.tint;
  hero->IsMove = false;
  player.wait(1.1f);
  EXPECT_EQ(figure.tint, before) << "he may still strike";
  move->tap(hero->object());
  move->Await();
  player.wait(1.1f);
  EXPECT_LT(figure.tint.r, before.r);
  hero->health().DamageAnmation();
  player.wait(0.5f);
  EXPECT_LT(figure.tint.r, before.r) << "also after a hit";
  VariableController& foe = spawnFoe(hero->place() + Vec2{100, 0});
  hero->health().Damage(1, shown::plain, false, foe.object());
  player.wait(1.5f);
  EXPECT_LT(figure.tint.r, before.r) << "he has shaken off a foe's blow";
  hero->IsFire = true;
  player.wait(0.1f);
  EXPECT_EQ(figure.tint, before);
}

TEST_F(BattlePanels, NoStatusLiesOnALabel) {
  hero->_state[Status::poisoned] = 2;
  for (const Vec2 way : {Vec2{0, 0}, Vec2{0, 100}}) {
    const View view = player.game.view();
    const Vec2 corner = view.toWorld({0, view.screenSize.y});
    VariableController& unit = way == Vec2{} ? *hero : spawnUnit({.tag = "ZhanShi", .place = hero->place() + way});
    unit.object().setWorldPlace(corner + Vec2{120, 370} + way);  // beside the statuses
  }
  move->tap(hero->object());
  const Ref<Object> label = bar->RoleImage;
  for (const auto& icon : bar->jnlist)
    EXPECT_FALSE(label->shown() && distance(icon->object().worldPlace(), label->worldPlace()) < 100);
}

TEST_F(BattlePanels, NoStatusLiesOnTheRowBelowWhoeverIsChosen) {
  hero->_state[Status::poisoned] = 2;
  move->tap(hero->object());
  const Vec2 usual = bar->jnlist.front()->object().worldPlace();
  move->QuXiaoXuanZhong();
  hero->object().setWorldPlace(usual + Vec2{0, 100});
  move->tap(hero->object());
  for (const auto& icon : bar->jnlist) EXPECT_GT(distance(icon->object().worldPlace(), usual), 100);
}

TEST_F(BattlePanels, NobodyIsHiddenByWhatStandsAround) {
  store().setString("ZhanYiBaiTianOrHeiYe", "月亮");
  findOne<TianQiKongZhi>()->TianQiBianHua();
  const auto stand = [](std::string_view tag, Vec2 place) -> VariableController& {
    return spawnUnit({.tag = tag, .place = place, .level = 5});
  };
  VariableController &tower = stand("JianTa", {600, 300}), &behind = stand("ZhanShi", {600, 400});
  VariableController &dead = stand("ZhanShi", {800, 700}), &above = stand("ZhanShi", {800, 800});
  VariableController& upon = stand("ZhanShi", {800, 700});
  dead.health().Damage(1000000, shown::physical, false, hero->object());
  player.wait(0.1f);

  std::vector<Drawn> list;
  listDrawn(player.game.world.root(), list);
  const auto place = [&list](const Ref<Object>& object) {
    return std::ranges::find(list, object.get(), &Drawn::object) - list.begin();
  };
  EXPECT_LT(place(tower.Roal), place(behind.Roal));
  for (const VariableController* living : {&above, &upon}) EXPECT_LT(place(dead.Roal), place(living->Roal));
  EXPECT_LT(place(above.Roal), place(upon.Roal)) << "whoever is nearer";
  const auto night = place(findObject("night"));
  ASSERT_LT(night, std::ssize(list));
  for (const VariableController* unit : {&tower, &behind, &above, &upon, &*hero}) {
    EXPECT_LT(place(unit->Roal), night);
    EXPECT_GT(place(unit->health().XueTiaoLanTiao), night) << unit->NameTag;
  }
  EXPECT_EQ(player.game.pointer.at(player.game.view().toScreen(upon.place())), Ref<Object>(upon.object()));
}

// Nothing that happens to a foe in the dark tells where he is, until somebody finds him.
TEST_F(BattlePanels, UnseenFoesGiveNothingAway) {
  run::daylight() = run::moon;
  VariableController& foe = spawnUnit({.tag = "ZhanShi", .place = {1800, 1400}, .level = 5});
  foe.SouSuo();
  ASSERT_FALSE(foe.Roal->shown());
  const auto texts = [&foe] {
    return std::ranges::count_if(findAll<TextPlace>(), [&](const Ref<TextPlace>& text) {
      return distance(text->object().worldPlace(), foe.place()) < 200;
    });
  };
  bar->hide();
  const auto suffer = [&foe] {
    foe.health().TeShuShow(Word::damageUp);
    foe.health().Damage(10, shown::physical, false, foe.object());
  };
  suffer();
  EXPECT_EQ(texts(), 0);
  EXPECT_FALSE(bar->ShowImage->shown() || bar->RoleImage->shown());
  hero->object().setWorldPlace(foe.place() - Vec2{100, 0});
  battlefield().refreshRoles();
  hero->SouSuo();
  EXPECT_EQ(texts(), 1) << "he is found";
  suffer();
  EXPECT_GT(texts(), 1);
  EXPECT_TRUE(bar->ShowImage->shown() && bar->RoleImage->shown());
}

TEST_F(BattlePanels, GearAndRatesReadAsTheyCount) {
  hero->_XiXueLv = 0.29f;
  hero->ShangHaiZengJiaLv = 1.05f;
  hero->WuShangJianMianLv = 0.1296f;
  hero->_BaoJiShangHaiJiaCheng = 2;
  hero->ShengMing = 256;
  hero->WeaponJingLian = 70.5f;
  hero->WeaponQiangHua = 3;
  bar->InformationShowUpdate(hero->object());
  player.press("UnitDetails.ParticularInterFaceShow");
  EXPECT_TRUE(player.sees("吸血率:29%"));
  EXPECT_TRUE(player.sees("技能伤害加成:5%"));
  EXPECT_TRUE(player.sees("物伤减免率:12%"));
  EXPECT_TRUE(player.sees("暴击伤害:250%")) << "the most that a blow gets";
  const auto marked = [](const char* tab) { return findObject(tab)->get<Button>()->look == "tab-on"; };
  EXPECT_TRUE(marked("detail-attributes"));
  player.pressText("职业");
  EXPECT_TRUE(marked("detail-profession"));
  EXPECT_FALSE(marked("detail-attributes"));
  EXPECT_EQ(player.text("detail-vigour"), "???");
  player.press("UnitDetails.XuanZeJiNengJieShao(0)");
  player.press("UnitDetails.CurrentEquipment(Weapontag)");
  EXPECT_FALSE(findObject("hint")->active()) << "it would hide what the piece can do";
  EXPECT_TRUE(player.sees("普通-70.5%"));
  EXPECT_TRUE(player.text("gear-name").ends_with(" +3"));
  const int attack = GearRecord(hero->Weapontag).integer("ATK");
  EXPECT_EQ(player.text("gear-atk"), "物攻:" + std::to_string(whole(attack * 1.15 * 0.705))) << "what it adds to hers";
}

TEST_F(BattlePanels, TheEndOfAFightLiesBelowAnOpenMenu) {
  player.press("show options");
  battlefield()._PlayerbossCunHuo = false;
  move->IsWin();
  hero->health().Damage(1, shown::plain, false, findTagged("Enemy").front());  // it was on its way
  player.wait(2.5f);
  const std::vector<std::string> texts = player.texts();
  EXPECT_LT(std::ranges::find(texts, "战斗失败"), std::ranges::find(texts, "设置")) << "the open menu lies above it";
  player.press("hide options");
  EXPECT_TRUE(player.sees("战斗失败"));
  EXPECT_FALSE(bar->ShowImage->shown());
}

TEST_F(BattlePanels, AFieldCanBeWalkedAfterTheFightAndLeft) {
  loseAndStay();
  EXPECT_TRUE(hero->IsMove && !hero->IsFire);
  press(InputKey::space);
  EXPECT_FALSE(player.sees("结束本回合？")) << "there are no more rounds";
  player.press("show options");
  player.press("hide options");
  move->tap(hero->object());
  player.press("UnitDetails.ParticularInterFaceShow");
  player.press("UnitDetails.ParticularInterFaceShow_Exit");
  EXPECT_TRUE(move->isKongZhi());
  VariableController& other = *findOne<MainManagerController>()->PGeneral[2];
  player.click(player.game.view().toScreen(other.place()));
  EXPECT_TRUE(move->CurrentPlayer == Ref<Object>(other.object()));
  EXPECT_FALSE(player.sees("战斗失败")) << "it would lie over the field";
  move->DianJiYiDongGeZi(findTagged("MoveGeZi").front()->worldPlace());
  player.wait(2);
  bar->BeiDongButton(1);
  player.pressText("留在战场");  // not hidden by the explanation
  EXPECT_TRUE(move->CurrentPlayer == Ref<Object>(other.object())) << "he may have come for something";
  move->QuXiaoXuanZhong();
  EXPECT_EQ(std::ranges::count(player.texts(), "清点战果"), 1);
  player.pressText("清点战果");
  EXPECT_TRUE(player.sees("离开战场"));
}

// Neither fire nor exhaustion takes the last of his health.
TEST_F(BattlePanels, NobodyFallsOnAWalkAfterTheFight) {
  loseAndStay();
  lasting::lay(battlefield().jiNengGuanLi.tile("火焰"), hero->place(), {}, 9, 99);
  run::rule(run::rules::stamina) = 1;
  roster::Member(hero->RoalTags).stamina() = 0;
  hero->health().CurrentHp = 1;
  move->tap(hero->object());
  move->DianJiYiDongGeZi(findTagged("MoveGeZi").front()->worldPlace());
  player.wait(2);
  EXPECT_FALSE(hero->fallen());
}

// A beast that the last blow meets, too, still answers it.
TEST_F(BattlePanels, WhoHasWonIsHurtNoMore) {
  VariableController& boss = commander();
  boss.object().setWorldPlace(hero->place() + Vec2{100, 0});
  boss.health().CurrentHp = boss.health().HuDun = 1;
  spawnUnit({.tag = "Lang", .place = hero->place() + Vec2{100, 100}, .level = 20, .neutral = true}).AttackRange[0] = 3;
  hero->ScopeRange[0] = 1;
  hero->health().CurrentHp = 1;
  move->tap(hero->object());
  move->FireRange(0);
  tapCells("AttackGeZi", boss.place());
  move->tap(*findTagged("ScopeRangeGeZi").front());
  player.wait(2);
  EXPECT_TRUE(move->IfWin);
  EXPECT_FALSE(hero->fallen());
}

TEST_F(BattlePanels, WhatLiesThereCanBePickedUpAfterAVictory) {
  commander().health().Damage(PlayerHealth::rout, shown::physical, false, hero->object());
  findOne<MainManagerController>()->CreatWuPin("LongZhu", 0, 1, "Enemy", hero->place());
  player.wait(3);
  player.pressText("留在战场");
  move->tap(hero->object());
  player.wait(0.2f);
  player.pressText("拾取");  // not hidden by the last words
  EXPECT_TRUE(bar->ShowImage->shown());
  player.pressText("清点战果");
  EXPECT_FALSE(bar->ShowImage->shown());
}

TEST_F(BattlePanels, NobodyFallsWhoseFateIsTold) {
  move->TuiChuZhanDou();
  player.pressText("清点战果");
  hero->health().Damage(PlayerHealth::rout, shown::plain, false, findTagged("Enemy").front());  // it was on its way
  EXPECT_FALSE(hero->fallen());

  VariableController& summon = spawnUnit({.tag = "ZhanShi", .side = "Player", .place = {900, 700}});
  summon.ShiFouWeiZhaoHuanDanWei = true;
  summon.StateUpdate();
  EXPECT_TRUE(summon.fallen()) << "its time is over";
}

// Neighbours are struck and healed at once. At double speed, what the player only watches passes twice as fast.
TEST_F(BattlePanels, EverythingThatIsToldCanBeRead) {
  VariableController* units[] = {&*hero, &spawnUnit({.tag = "ZhanShi", .place = hero->place() + Vec2{100, 0}}),
                                 &spawnUnit({.tag = "ZhanShi", .place = hero->place() + Vec2{100, 100}})};
  for (const int speed : {1, 2}) {
    store().setInt("YiDongSuDu", speed - 1);
    move->skillMnager->object().show();  // the field is only watched
    player.wait(6);
    for (VariableController* unit : units) {
      for (const int word : {83, 99, 72}) battlefield().showWord(*unit, word);
      battlefield().showRestored(*unit, 40, 2);
      for (const int damage : {91, 1234}) battlefield().showNumber(*unit, damage, shown::physical, false);
    }
    struct Told {
      Vec2 place, size;
    };
    std::map<const Object*, float> seen;  // for how many seconds of the player's
    for (int frame = 0; frame < 60 * 6 * speed; ++frame) {
      player.game.frame();
      std::vector<Told> texts;
      const auto add = [&](const Object& object, const std::string& text, float letters) {
        float& seconds = seen[&object];
        if (object.opacity < 0.7f) return;
        seconds += 1.0f / static_cast<float>(60 * speed);
        texts.push_back({object.worldPlace(), Vec2{looks::widthOf(text), 0.8f} * letters});
      };
      for (const auto& text : findAll<DamageShow>()) add(text->object(), text->value, text->letters());
      for (const auto& text : findAll<DamgeShowA>()) add(text->object(), text->value->text, text->value->size);
      if (frame == 30 * speed) {
        const auto shown = [](const auto& number) { return number->object().opacity == 1; };
        EXPECT_EQ(std::ranges::count_if(findAll<DamgeShowA>(), shown), 6) << "damage comes first";
      }
      if (frame % 60 != 30) continue;  // not while one follows another
      for (size_t k = 0; k < texts.size(); ++k)
        for (size_t other = 0; other < k; ++other) {
          const Vec2 way = texts[k].place - texts[other].place, both = (texts[k].size + texts[other].size) / 2;
          EXPECT_FALSE(std::abs(way.x) < both.x * 0.9f && std::abs(way.y) < both.y * 0.9f) << frame;
        }
    }
    EXPECT_EQ(seen.size(), 18u);
    for (const auto& [text, seconds] : seen) EXPECT_GT(seconds, 0.5f) << text;
    EXPECT_TRUE(findAll<DamageShow>().empty());
  }
}

// On a large screen and on a phone, whoever is attacked.
TEST(BattleStart, BothArmiesAreSeenWhole) {
  for (const char* layout : {"1920*1080", "手机"}) {
    for (const std::string_view kind : {kinds::attack, kinds::defence}) {
      Player player;
      if (layout == std::string("手机")) player.game.screen = {2340, 1080};
      BattleRequest{.kind = kind, .land = "农场"}.write();
      SavedText("FenBianLv") = layout;
      battle::fought(7) = 1;
      player.open("scene2");
      findOne<MainManagerController>()->StartZhanDou();
      player.wait(1.6f);
      for (const Ref<VariableController>& unit : findAll<VariableController>()) {
        if (unit->side() == "SceneObject" || unit->ShiFouWeiJianZhu) continue;
        for (const Vec2 corner : {Vec2{-35, -35}, Vec2{35, 35}}) {
          const Vec2 at = player.game.view().toScreen(unit->place() + corner);
          const Ref<Object> under = player.game.pointer.at(at);
          EXPECT_TRUE(under && under->get<VariableController>())
              << layout << ", " << kind << ": " << unit->NameShow << " at " << at.x << ", " << at.y;
        }
      }
    }
  }
}

TEST(BattleStart, ARetreatInTheOpeningIsTheEnd) {
  for (const std::string_view kind : {kinds::attack, kinds::defence}) {  // in the arena, too, either side may begin
    Player player;
    BattleRequest{.kind = kind}.write();
    player.open("scene2");
    findOne<MainManagerController>()->StartZhanDou();
    player.wait(1);
    const int grain = battlefield().WanJiaJunLiang;
    findOne<MoveController>()->TuiChuZhanDou();
    player.pressText("留在战场");
    player.wait(3);
    EXPECT_FALSE(player.sees("战斗失败")) << kind << ": it was read already";
    EXPECT_EQ(battlefield().WanJiaJunLiang, grain);
  }
}

TEST(BattleStart, TellsWhatDecidesTheFight) {
  Player player;
  const auto advice = [&player](const BattleRequest& battle, std::string_view hour = run::sun) {
    battle.write();
    run::daylight() = hour;
    run::rule(run::rules::wounds) = 1;
    battle::fought(7) = 1;
    player.open("scene2");
    return player.text("start-advice");
  };
  EXPECT_NE(advice({.land = "城"}).find("再去碰他们"), std::string::npos);
  EXPECT_NE(advice({.land = "城", .commander = "ShiChuanHongYe"}).find("饿软了"), std::string::npos);
  EXPECT_NE(advice({.kind = kinds::defence}).find("自己走过来"), std::string::npos);
  // Nobody wears him down, wherever he fights.
  EXPECT_NE(advice({.land = "城", .commander = "DongJiangJun_Dao"}).find("护盾"), std::string::npos);
  EXPECT_EQ(advice({.kind = kinds::duel, .commander = "DongJiangJun_Dao"}), "");  // there is no army to strike together
  EXPECT_EQ(advice({.kind = kinds::duel}, run::moon), "夜里，走近才看见敌人，那一步撤不回。") << "the field looks empty";
  account::victories() = 1;
  player.open("scene2");
  EXPECT_EQ(player.text("start-advice"), "") << "he has seen many nights";
}

TEST(BattleStart, ThePrinceWearsWhatThePlayerBought) {
  Player player;
  BattleRequest().write();
  protagonist::make({.profession = "QingQiBing"});
  roster::join(0, {.tag = "ZhuJue", .level = 12, .gear = {}});
  player.open("scene2");
  const auto look = [](const char* where) {
    std::set<std::string> faces;
    for (const Ref<Image>& image : findAll<Image>())
      if (image->object().shown()) faces.insert(image->picture.path());
    EXPECT_TRUE(faces.contains("TouXiang/帝国皇子.骑") && !faces.contains("TouXiang/玩家")) << where;
  };
  player.wait(1);
  look("start");
  player.pressText("开始战斗");
  player.wait(3);
  look("talk");
  const Ref<MoveController> move = findOne<MoveController>();
  move->tap(findOne<MainManagerController>()->PGeneral[0]->object());
  look("bar");
  player.press("UnitDetails.ParticularInterFaceShow");
  look("details");
  player.press("UnitDetails.ParticularInterFaceShow_Exit");
  battlefield()._PlayerbossCunHuo = false;
  move->IsWin();
  player.wait(2.5f);
  player.pressText("清点战果");
  look("settlement");
}
