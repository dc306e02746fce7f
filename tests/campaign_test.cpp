// The campaign as a player goes through it, from the town to the map and on from day to day.
#include <gtest/gtest.h>

#include <algorithm>

#include "battle/zhang_1.h"
#include "campaign/chapters/attacks.h"
#include "campaign/chapters/chapter.h"
#include "campaign/events/fights.h"
#include "campaign/map/formation_screen.h"
#include "campaign/map/map_screen.h"
#include "campaign/run/node_controller.h"
#include "campaign/run/settlement.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "hub/event.h"
#include "hub/scene_b.h"
#include "platform/controls.h"
#include "roster/portraits.h"
#include "store/cost.h"
#include "store/trial.h"
#include "store/warehouse.h"
#include "tests/battle_player.h"
#include "tests/campaign.h"
#include "tests/stage.h"

namespace {

constexpr const char* attackHere = "sceneB.DiJunJinGongImage_YingJi(准备进攻)";
constexpr const char* meetThem = "sceneB.DiJunJinGongImage_YingJi(正在进攻)";

// A town that was seen before.
struct Campaign : Player {
  Campaign() {
    beginNewGame();
    seeTown();
    SavedInt("ZhanDouZhunBeiTiShi") = 1;  // the formation was explained
  }
  using Player::open;
  void open() { Player::open("senceB"); }
  void toBattle() {
    press("ChuangGuanController.QueRenButton");
    wait(1.4f);
  }
  // A run that has just begun; the game opens on its map.
  void begin(int chapter = 0) {
    beginRun(chapter);
    account::screen() = account::screens::campaign;
  }
  void resume(int chapter = 0) {
    begin(chapter);
    open();
  }
  void choose(int node) { ASSERT_TRUE(pressOnMap(node)); }
  bool pressOnMap(int node) {
    for (const Ref<NodeController>& place : findAll<NodeController>()) {
      if (place->NodeTag != node || !place->object().active()) continue;
      game.scenes.fitPanels();
      waitFor(*place->object().children().front());
      click(game.view().toScreen(place->object().worldPlace()));
      return sees(run::Node(node).name().get()) && findObject("place-panel")->shown();
    }
    return false;
  }
  // The formation, before an attack on this place.
  void lineUp(int node) {
    choose(node);
    press(attackHere);
    wait(0.4f);
  }
  void fightAtOnce(bool won) {
    toBattle();
    fight(won);
    open();
  }
};

}  // namespace

TEST(CampaignRoad, LeadsFromTheTownToTheFirstVictory) {
  Campaign player;
  player.open();
  player.press("sceneB.BatterInterface_Open");
  player.wait(0.5f);
  EXPECT_FALSE(player.canPress("sceneB.FuBenXuanZeButton(1)")) << "chapter 1 was not won yet";
  player.press("sceneB.FuBenXuanZeButton(0)");
  player.press("sceneB.askForCampaign");

  EXPECT_EQ(player.text("difficulty-percent"), "210%");
  EXPECT_EQ(player.text("reward-factor"), "2.1倍");
  player.press("XuanXiangSheZhi.SheDingWanCheng");
  player.press("ZhuJueSheDing.DangQianXuanZeDeZhiYe(ZhanShi)");
  player.slide("attribute-slider-0", 100);
  player.press("hide who");
  player.press("ZhuJueSheDing.spendPoints");
  player.pressText("技.燕返");
  EXPECT_NE(player.text("chosen-skill"), "未选择");
  EXPECT_TRUE(player.sees("要拿刀才能用，战士用不了。"));
  findOne<ZhuJueSheDing>()->DangQianXuanZeDeZhiYe("LangKe");
  EXPECT_FALSE(player.sees("用不了"));
  for (const int known : {5, 7}) {  // his plain attack, and what his class adds
    findOne<ZhuJueSheDing>()->DangQianXuanZeJiNeng(known);
    EXPECT_TRUE(player.sees("浪人本来就会" + SkillRecord(known).name()));
    player.pressText("技.燕返");
    EXPECT_FALSE(player.sees("本来就会"));
  }
  player.pressText("恢复术");
  for (const char* profession : {"ShuShi", "LangKe"}) {  // one who knows it already, and one who does not
    findOne<ZhuJueSheDing>()->DangQianXuanZeDeZhiYe(profession);
    EXPECT_TRUE(player.sees("主角就不再反击")) << profession;
  }
  findOne<ZhuJueSheDing>()->DangQianXuanZeBeiDongJiNeng(77);
  player.pressText("技.燕返");
  EXPECT_TRUE(player.sees("浪人本来就会洞察")) << "whatever was looked at last";
  findOne<ZhuJueSheDing>()->DangQianXuanZeDeZhiYe("QingQiBing");
  protagonist::make({.profession = "QingQiBing"});
  EXPECT_EQ(findObject("prince")->get<Image>()->picture, fullFigureOf(roster::protagonist)) << "he has a look of his own";
  findOne<ZhuJueSheDing>()->DangQianXuanZeDeZhiYe("ZhanShi");
  const std::string shown = findObject("prince")->get<Image>()->picture.path();
  player.press("ZhuJueSheDing.ZuiZhongQueRen");
  EXPECT_EQ(SavedText("ZhuJue_PRO"), "ZhanShi");
  EXPECT_GE(SavedInt("ZhuJue_ATK"), 95);
  EXPECT_EQ(SavedInt("ZhuJue_MHP"), 175) << "the points that were left";
  player.open();  // the game may be closed here: the book is used up, and the run waits
  player.press("CompanionCard.choose");
  EXPECT_TRUE(player.sees("占统帅点"));
  EXPECT_FALSE(roster::Member(1).here()) << "he was only looked at";
  player.press("YingXiongXuanZe.QueRenButton");
  EXPECT_TRUE(roster::Member(1).here());
  player.pressText("启程");

  EXPECT_EQ(run::active(), 0);
  while (player.canPress("DuiHuaKongZhi.JiXu")) player.press("DuiHuaKongZhi.JiXu");
  player.press("DuiHuaKongZhi.JieShu");
  EXPECT_EQ(run::active(), 1);
  EXPECT_EQ(fullFigureOf(roster::protagonist).path(), shown);
  EXPECT_TRUE(player.sees("新的战役开始了!\n目标:占领敌方首都!"));
  player.press("hide run-begins");
  player.press("hide campaign-tip");
  SavedInt("ZhanLueDiTuTiShi") = 0;
  player.open();  // the game may be closed before anybody has explained the map
  player.press("hide campaign-tip");
  EXPECT_EQ(player.text("funds"), "15000");

  player.choose(1);
  EXPECT_TRUE(player.sees("士兵:??"));
  EXPECT_FALSE(player.canPress(attackHere));
  player.press("hide place-panel");
  player.choose(100);
  EXPECT_TRUE(player.sees("民兵队长 Lv:2"));
  player.press(attackHere);
  player.wait(0.4f);
  player.press("ArmyScript.XiaZhenButton");
  EXPECT_TRUE(player.sees("请任命一位主将,否则无法出战!")) << "whoever else stands there, and costs points";
  EXPECT_FALSE(player.canPress("ChuangGuanController.QueRenButton"));
  player.press("ArmyScript.RenMingButton(9)");
  EXPECT_TRUE(player.sees("该位置只能上阵宠物!"));
  player.press("ArmyScript.RenMingButton(10)");
  EXPECT_TRUE(player.sees("还未解锁军师位置"));
  const auto formation = findOne<ArmyScript>();
  formation->RoleButton();  // nobody leads
  player.press("ArmyScript.RenMingButton(0)");
  const std::string health = player.text("number-0");
  formation->RoleButton();
  EXPECT_EQ(player.text("number-0"), health) << "a leader strengthens everybody at once";
  player.toBattle();
  EXPECT_EQ(SavedText("E_ZhuJiang"), "MinBingDuiZhang");
  EXPECT_EQ(SavedText("ZhanDouJinCheng"), "开始");
  fight(true);
  player.open();
  EXPECT_TRUE(run::Node(100).ours());
  EXPECT_TRUE(player.sees("今天都出过战了"));
  player.choose(4);
  EXPECT_FALSE(player.canPress(attackHere)) << "the forest lies before it";
  run::Node(2).power() = run::ourPower();
  player.open();
  player.choose(4);
  EXPECT_TRUE(player.canPress(attackHere)) << "the front has moved";
}

TEST(CampaignRoad, WhoRestsHasHisPositionBack) {
  Campaign player;
  player.resume();
  roster::Member(0).action() = roster::acted;
  player.lineUp(100);
  EXPECT_EQ(roster::formation(0), roster::nobody);
  EXPECT_EQ(roster::formation(1), 1);
  player.press("ArmyScript.Exit");
  EXPECT_EQ(roster::formation(0), 0);
  player.wait(1);

  roster::Member(0).level() = 20;
  for (int cell = 0; cell < warehouse::allCells; ++cell) warehouseCell(cell).write(Piece("LiangChanPeiJian", 100));
  player.lineUp(100);
  EXPECT_EQ(player.text("number-11"), "20") << "he has learned in the meantime";
  EXPECT_TRUE(player.sees("背包空间少于2格,无法出战!"));
  player.press("HeroButton.tap");  // only his companion can be chosen
  EXPECT_EQ(roster::formation(1), 1) << "a look at him moves nobody";
  player.press("ArmyScript.XiaZhenButton");
  player.press("HeroButton.tap");
  EXPECT_EQ(roster::formation(0), 1) << "the first free position";
  player.press("ArmyScript.Exit");
  EXPECT_EQ(roster::formation(0), 1);
}

TEST(CampaignRoad, WarnsALeaderWhoWouldGoAlone) {
  Campaign player;
  player.resume();
  roster::formation(1) = roster::nobody;  // as after the arena
  player.lineUp(100);
  EXPECT_TRUE(player.sees("孤身，还能带1人"));
}

// Between the drums and the battle nothing can change, and nothing begins twice.
TEST(CampaignRoad, CanBeTurnedBackUntilTheBattleBegins) {
  Campaign player;
  player.resume();
  player.lineUp(100);
  const std::string before = battle::progress();
  player.press("ChuangGuanController.QueRenButton");
  EXPECT_FALSE(player.canPress("ChuangGuanController.QueRenButton"));
  EXPECT_FALSE(player.canPress("ArmyScript.RenMingButton(3)"));
  player.wait(1);
  player.press("ArmyScript.Exit");
  EXPECT_FALSE(player.canPress("ChuangGuanController.QueRenButton")) << "the page fades away";
  player.wait(3);
  EXPECT_EQ(battle::progress(), before);
  EXPECT_TRUE(player.canPress("SuiJiFuBen.XiaHuiHe"));
  player.lineUp(100);
  player.press("ChuangGuanController.QueRenButton");
  while (!player.game.scenes.busy()) player.game.frame();
  EXPECT_FALSE(player.canPress("ArmyScript.Exit")) << "too late";
  EXPECT_TRUE(player.waitForScene("scene2"));
}

// It stands above its place's button, often over that of a neighbour.
TEST(CampaignRoad, ACrownBelongsToItsPlace) {
  for (int chapter = 0; chapter < 5; ++chapter) {
    Campaign player;
    player.resume(chapter);
    if (chapter == 4) {  // whoever leads the East has to take all other capitals
      player.pressText("东军");
      player.press("EventDialog.XiaoHui");
    }
    int crowns = 0;
    for (const Ref<NodeController>& place : findAll<NodeController>()) {
      if (!place->object().active() || !place->goal->shown()) continue;
      ++crowns;
      for (const Vec2 point : {Vec2{-25, 12}, {25, 12}, {0, -12}}) {
        const Vec2 at = player.game.view().toScreen(place->goal->toWorld(point));
        EXPECT_EQ(player.game.pointer.at(at), Ref<Object>(*place->goal->parent())) << chapter << ": " << place->NodeTag;
      }
    }
    EXPECT_GT(crowns, 0) << chapter;
  }
}

// What the map tells of a garrison is what stands on the field, with those who come later.
TEST(CampaignRoad, MeetsTheGarrisonThatTheMapHasTold) {
  for (int chapter = 0; chapter < 5; ++chapter) {
    Campaign player;
    beginRun(chapter);
    player.open("scene2");
    const auto force = findOne<Zhang_1>();
    for (const int level : {0, 15, 25}) {
      for (const chapters::Spot& spot : chapters::country(chapter)) {
        const run::Node place(spot.node);
        if (place.ours() || place.arena()) continue;
        if (level > 0) place.level() = level;
        if (level > 15) place.soldiers() = 24;
        kind::word() = kinds::attack;
        ASSERT_TRUE(battle::ask(spot.node));
        force->ChuangJianDiRen();
        const auto isMan = [](const Ref<Object>& unit) {
          const Ref<VariableController> body = unit->get<VariableController>();
          return !body->ShiFouWeiQiXie && !body->ShiFouWeiZhongLiDanWei;
        };
        const int men = force->YuanJunShuLiang + static_cast<int>(std::ranges::count_if(findTagged("Enemy"), isMan));
        const run::Node::Men told = place.men();
        EXPECT_TRUE(men == told.atLeast || (told.maybeMore && men > told.atLeast && men <= told.atLeast + 2))
            << chapter + 1 << ", " << place.name().get() << " Lv" << place.level() << ": " << men << ", not "
            << told.atLeast;
      }
    }
  }
}

// Whatever else the player sees to may change the place, or which one is chosen.
TEST(CampaignRoad, LeavesNoPanelOfAPlaceOpenBehindAnotherPage) {
  for (const char* other : {"show campaign_menu", "SuiJiFuBen.DianJiShiJianChuFa", "SuiJiFuBen.XiaHuiHe"}) {
    Campaign player;
    player.begin();
    run::Node(90).power() = run::ourPower();  // where an event waits
    player.open();
    player.choose(100);
    player.press(other);
    EXPECT_FALSE(findObject("place-panel")->shown()) << other;
  }
}

TEST(CampaignRoad, LeadsThroughARealBattleAndBack) {
  Campaign player;
  player.resume();
  for (const int place : {0, 1}) roster::Member(place).level() = 20;  // who wins without luck
  player.lineUp(100);
  player.press("ChuangGuanController.QueRenButton");
  ASSERT_TRUE(player.waitForScene("scene2"));
  player.wait(1);
  player.press("hide lesson");
  player.press("MainManagerController.StartZhanDou");
  BattlePlayer hand(1);
  ASSERT_TRUE(hand.play());
  player.wait(3);
  player.press("Settlement.HuoQuZhanChangDiaoLuoSuoYouDaoJu");
  player.press("MainManagerController.GuanQiaJieSuanButton");
  ASSERT_TRUE(player.waitForScene("senceB"));
  player.wait(1);
  EXPECT_TRUE(run::Node(100).ours());
  EXPECT_GT(run::soldiersKilled(), 0);
  EXPECT_TRUE(player.canPress("SuiJiFuBen.XiaHuiHe"));
}

TEST(CampaignRoad, GoesFromDayToDayAndMeetsTheEnemy) {
  Campaign player;
  player.resume();
  attacks::countdown() = 1;
  const int funds = run::funds();
  player.press("SuiJiFuBen.XiaHuiHe");
  EXPECT_EQ(run::funds(), funds + 1000);
  EXPECT_TRUE(player.sees("各据点军资收入:1000"));
  EXPECT_TRUE(player.sees("叛军今天进攻王城"));
  EXPECT_EQ(kind::word(), kinds::attack) << "he comes when the report is closed";
  player.press("SuiJiFuBen.JiXuMaoXian");
  player.wait(0.5f);
  EXPECT_EQ(kind::word(), kinds::defence);
  attacks::countdown() = 2;
  player.wait(0.1f);
  EXPECT_TRUE(player.sees("敌人将在2天后发起进攻!（下一批）")) << "others are here already";
  player.press("SuiJiFuBen.XiaHuiHe");
  EXPECT_TRUE(player.sees("请先处理敌军的进攻部队！"));
  player.press("hide campaign-message");
  player.wait(1);
  EXPECT_TRUE(player.sees("报!!敌人进攻部队对我军的王城发起了攻击"));
  player.pressText("看看地图");

  player.pressOnMap(2);
  EXPECT_TRUE(player.sees("敌人正在对我军发起进攻,请您首先迎战敌军!"));
  player.press("hide campaign-message");
  player.press("sceneB.DiJunJinGongImage");
  EXPECT_TRUE(player.sees("报!!敌人进攻部队对我军的王城发起了攻击")) << "nobody else comes";
  player.press(meetThem);
  player.wait(0.4f);
  player.fightAtOnce(true);
  EXPECT_EQ(kind::word(), kinds::attack);
  EXPECT_FALSE(player.canPress("sceneB.DiJunJinGongImage"));
  EXPECT_EQ(player.text("countdown"), "敌人将在2天后发起进攻!");
  player.press("SuiJiFuBen.XiaHuiHe");
  EXPECT_FALSE(player.sees("今天进攻"));
  player.press("SuiJiFuBen.JiXuMaoXian");
  EXPECT_EQ(run::day(), 3);
}

TEST(CampaignRoad, SaysThatAllHaveFoughtUntilTheyCanAgain) {
  Campaign player;
  player.resume();
  tireArmy();
  attacks::countdown() = 1;
  player.open();
  EXPECT_TRUE(findObject("all-acted")->shown());
  GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi("JunShi_Jian", 1);
  player.wait(0.1f);
  EXPECT_FALSE(findObject("all-acted")->shown()) << "somebody new can fight";
  roster::freeSlot(roster::placeOf("JunShi_Jian"));
  player.wait(0.1f);
  EXPECT_TRUE(findObject("all-acted")->shown());
  player.press("SuiJiFuBen.XiaHuiHe");
  player.press("SuiJiFuBen.JiXuMaoXian");
  EXPECT_EQ(kind::word(), kinds::defence);
  EXPECT_FALSE(findObject("all-acted")->shown());
}

// An enemy who found nobody to meet waits for another look at the map: nothing may wait for him before.
TEST(CampaignRoad, WaitsForNoEnemyWhoCannotBeMet) {
  Campaign player;
  player.resume();
  tireArmy();
  attacks::state(0) = attacks::marching;
  attacks::countdown() = 2;
  player.open();
  EXPECT_EQ(player.text("countdown"), "敌人将在1天后发起进攻!");
  GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi("JunShi_Jian", 1);
  player.lineUp(2);
  player.press("ArmyScript.Exit");
  player.wait(0.5f);
  player.press("SuiJiFuBen.XiaHuiHe");
  EXPECT_EQ(run::day(), 2);
  player.press("SuiJiFuBen.JiXuMaoXian");
  player.wait(1.6f);
  player.pressText("看看地图");

  roster::freeSlot(roster::placeOf("JunShi_Jian"));
  tireArmy();
  player.press("SuiJiFuBen.XiaHuiHe");
  EXPECT_EQ(run::day(), 3);
}

// An event may give away what an enemy attacks: then he goes on to what borders his land now, or to nowhere.
TEST(CampaignRoad, MeetsNobodyBeforeATownThatWasGivenAway) {
  for (const bool another : {false, true}) {
    SCOPED_TRACE(another);
    Campaign player;
    player.begin();
    for (const chapters::Spot& spot : chapters::country(0))
      if (spot.node != 0) run::Node(spot.node).power() = "中立";
    run::Node(7).power() = run::ourPower();
    run::Node(8).power() = attacks::power(0).get();
    if (another) run::Node(90).power() = run::ourPower();
    run::event(0) = 1;
    attacks::countdown() = 0;
    player.open();
    player.wait(1.6f);
    ASSERT_TRUE(player.sees("谷城发起了攻击"));
    player.pressText("看看地图");
    SavedInt("ZhuJue_INT") = 60;
    player.press("SuiJiFuBen.DianJiShiJianChuFa");
    player.pressText("答应");
    player.pressText("掩护撤退");
    player.press("EventDialog.XiaoHui");
    EXPECT_FALSE(run::Node(7).ours());
    EXPECT_EQ(kind::word(), another ? kinds::defence : kinds::attack);
    EXPECT_EQ(player.canPress("sceneB.DiJunJinGongImage"), another);
    EXPECT_EQ(attacks::target(0), another ? 90 : 0);
    player.press("SuiJiFuBen.XiaHuiHe");
    EXPECT_EQ(run::day(), another ? 1 : 2);
  }
}

// Who gets a way to us in the middle of a day sets out with the next one.
TEST(CampaignRoad, MeetsWhoeverDeclaredWarOnTheNextDay) {
  Campaign player;
  player.resume(3);
  run::Node(13).power() = run::ourPower();
  for (const int event : {0, 3, 4}) run::event(event) = 99;
  run::day() = 10;
  attacks::countdown() = 3;
  attacks::state(1) = attacks::marching;
  player.open();
  player.press("SuiJiFuBen.DianJiShiJianChuFa");
  player.press("EventDialog.XuanXiang1");
  player.press("EventDialog.XiaoHui");
  EXPECT_EQ(kind::word(), kinds::attack);
  player.press("SuiJiFuBen.XiaHuiHe");
  player.press("SuiJiFuBen.JiXuMaoXian");
  EXPECT_EQ(run::day(), 11);
  EXPECT_EQ(kind::word(), kinds::defence);
}

// ... but whoever marches already strikes as soon as a place is taken that he borders.
TEST(CampaignRoad, WarnsOfWhoeverWaitsBehindAPlace) {
  {
    Campaign player;
    player.resume(2);
    player.choose(34);
    EXPECT_TRUE(player.sees("拿下就有天忌来抢！")) << "he has other ways, but these can be closed first";
    player.choose(5);
    EXPECT_FALSE(player.sees("拿下就有")) << "one of them";
    run::Node(34).power() = run::ourPower();
    run::Node(4).power() = "中立";
    run::Node(6).power() = "天忌";
    player.open();
    player.choose(4);
    EXPECT_FALSE(player.sees("拿下就有")) << "he comes already, whoever else waits behind it";
    attacks::power(0) = run::ourPower();
    EXPECT_FALSE(attacks::threat(0)) << "nobody strikes at himself, also not in a damaged save";
  }
  Campaign player;
  player.begin(3);
  run::Node(10).power() = run::ourPower();
  attacks::countdown() = 3;
  player.open();
  player.choose(11);
  EXPECT_FALSE(player.sees("拿下就有"));
  player.choose(23);
  EXPECT_TRUE(player.sees("拿下就有东军来抢！")) << "nobody marches yet, but he soon will";
  run::rule(run::rules::wounds) = run::rule(run::rules::enemyLevels) = 1;
  player.choose(11);
  EXPECT_TRUE(player.sees("只打去敌军主城必经的")) << "it leads to nobody, and each battle arms the last capital";
  player.choose(9);
  EXPECT_FALSE(player.sees("只打去敌军主城必经的")) << "the bandits live behind it";
  player.choose(27);
  EXPECT_TRUE(player.sees("：敌人会更强，别打")) << "an idle place lies before the mine";
  player.choose(23);
  EXPECT_TRUE(player.sees("拿下就有东军来抢：先备足炸弹和90回合的军粮！")) << "the peace is his to end";
  {
    const Trial war;
    run::Node(23).power() = run::ourPower();
    player.choose(15);
    EXPECT_TRUE(player.sees("只打去敌军主城必经的")) << "his idle places arm his capital as much as anybody's";
  }
  attacks::state(0) = attacks::marching;
  player.lineUp(23);
  GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi("JunShi_Jian", 1);
  player.fightAtOnce(true);
  EXPECT_EQ(kind::word(), kinds::defence);
}

TEST(CampaignRoad, AsksForBombsUntilTheyAreThere) {
  Campaign player;
  player.begin(1);
  run::Node(4).power() = run::ourPower();
  run::rule(run::rules::enemyLevels) = 1;
  player.open();
  ItemRecord("ShouCuoZhaDan").owned() = 30;
  player.choose(5);
  EXPECT_TRUE(player.sees("拿下就有东军来抢：先攒30颗炸弹，手搓的不算！"));
  ItemRecord("HongTianLei").owned() = ItemRecord("LiangChanZhaDan").owned() = 15;
  player.choose(5);
  EXPECT_TRUE(player.sees("。拿下就有东军来抢！"));
}

TEST(CampaignRoad, HearsOfOneAttackAfterTheOther) {
  Campaign player;
  player.resume(2);
  run::event(0) = 1;
  for (const int border : {15, 24}) run::Node(border).power() = run::ourPower();
  attacks::countdown() = 0;
  player.open();
  player.wait(1.6f);
  player.press("sceneB.DiJunJinGongImage_FangQi");
  player.wait(1.6f);
  EXPECT_FALSE(findObject("attack")->shown()) << "what was given up is still being told";
  player.press("hide message");
  player.wait(0.2f);
  EXPECT_TRUE(findObject("attack")->shown());
}

// Whoever has met the other one with his best men would have only the rest for it.
TEST(CampaignRoad, HearsFirstOfTheAttackOnTheCapital) {
  Campaign player;
  player.begin(2);
  run::event(0) = 1;
  run::Node(24).power() = run::ourPower();
  run::Node(6).power() = "中立";
  attacks::countdown() = 0;
  player.open();
  player.wait(1.6f);
  EXPECT_EQ(attacks::target(0), 24);
  EXPECT_TRUE(player.sees("临湖城发起了攻击"));
}

TEST(CampaignRoad, HearsOfTheNewHousesInTheTown) {
  Campaign player;
  dungeon::unlocked() = 1;
  player.resume();
  player.open();  // after the next battle
  player.press("show campaign_menu");
  player.pressText("回城休整");
  EXPECT_TRUE(player.sees("铁匠铺和工坊开张了"));
}

TEST(CampaignRoad, HearsWhatCameOfAnEventBeforeTheNextAttack) {
  Campaign player;
  player.resume();
  run::Node(93).power() = run::ourPower();
  attacks::countdown() = 0;
  fights::begin(5);
  fight(false);
  roster::Member(1).action() = roster::rested;
  player.open();
  player.wait(1.6f);
  EXPECT_TRUE(player.sees("你被豹哥的部队击败了,我军损失了30%的物资"));
  player.press("hide campaign-message");
  player.wait(0.2f);
  EXPECT_TRUE(findObject("attack")->shown());
}

// Each attacker has his own army, however often the player looks; heroes whom it hired and who never fought are free again.
TEST(CampaignRoad, MeetsTheArmiesThatWereReported) {
  Campaign player;
  std::vector<std::string> last;
  for (int campaign = 0; campaign < 2; ++campaign) {
    player.begin(2);
    run::day() = 30;
    run::event(0) = 1;
    run::enemyStrength() = 0;
    rng() = Random::steady(campaign == 0 ? 0.2 : 0.4);  // heroes lead them, and others in the second war
    for (const chapters::Spot& spot : chapters::country(2))
      if (spot.node == attacks::capital(0) || spot.node == attacks::capital(1))
        run::Node(spot.roads.front()).power() = run::ourPower();
    attacks::countdown() = 0;
    const auto reports = [] {
      std::vector<std::string> told;
      for (const int enemy : {0, 1, 0, 1}) {
        findOne<sceneB>()->XuanZeYingZhanDiRen(enemy);
        const run::Node army = run::enemyArmy();
        std::string& text = told.emplace_back(army.power().get() + std::to_string(army.soldiers()) + army.commander().get());
        for (int k = 1; k <= 4; ++k) text += " " + army.officer(k).get();
        EXPECT_EQ(run::armyTarget(), attacks::target(enemy));
      }
      return told;
    };
    const auto hired = [] {
      return std::ranges::count(GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQu(), roster::hiredByEnemy, roster::hired);
    };
    player.open();
    player.press("sceneB.DiJunJinGongImage");
    EXPECT_TRUE(player.canPress("sceneB.XuanZeYingZhanDiRen(0)") && player.canPress("sceneB.XuanZeYingZhanDiRen(1)"));
    const std::vector<std::string> told = reports();
    EXPECT_TRUE(told[0] == told[2] && told[1] == told[3] && told[0] != told[1]);
    EXPECT_NE(told, last) << "another war, another army";
    const auto heroes = hired();
    EXPECT_GT(heroes, 0);
    for (int start = 0; start < 5; ++start) {
      run::enemyArmy().commander() = "BaoGe";  // whom an event has sent
      player.open();
      EXPECT_EQ(reports(), told);
      EXPECT_EQ(hired(), heroes);
    }
    for (const chapters::Spot& spot : chapters::country(2)) {
      const run::Node place(spot.node);
      if (place.ours()) continue;
      place.power() = "中立";
      place.commander() = "";  // some are led by a hero whom the enemy may have hired as well
      for (int k = 1; k <= 4; ++k) place.officer(k) = "";
    }
    player.open();
    EXPECT_EQ(hired(), 0) << "nobody is left to attack";
    last = told;
  }
}

// What the map tells of each place is what they bring together, and the report leaves nothing out.
TEST(CampaignRoad, KeepsItsWordAboutTheDaysIncome) {
  Campaign player;
  player.resume();
  attacks::countdown() = 4;
  constexpr std::array held = {0, 5, 7, 100};
  for (const int node : held) run::Node(node).power() = run::ourPower();
  run::Node(7).terrain() = "军营";  // its drill ground takes nothing away
  for (const int training : {26, 27, 30, 33}) SavedInt(training, "_BuDuiXunLian") = 1;
  SavedInt("ShiJian_NengLi7") = 1;
  SavedInt("ShiJian_JiaoTanZengJia") = 2;
  int funds = 0, grain = 0;
  const auto after = [](const std::string& text, std::string_view word) {
    return std::stoi(text.substr(text.find(word) + word.size()));
  };
  for (const int node : held) {
    ASSERT_TRUE(player.pressOnMap(node));
    const std::string& told = findOne<ChuangGuanController>()->worth->text;
    funds += after(told, "军资");
    grain += after(told, "军粮");
  }
  const int fundsBefore = run::funds(), grainBefore = run::grain();
  const SavedInt coke("QiangHuaJiaoTan_DURGQUANTITY");
  const int cokeBefore = coke;
  player.press("SuiJiFuBen.XiaHuiHe");
  EXPECT_NEAR(run::funds() - fundsBefore, funds, 2 * held.size()) << "parts of a coin are lost";
  EXPECT_NEAR(run::grain() - grainBefore, grain, 3 * held.size());
  EXPECT_EQ(coke - cokeBefore, 2);
  EXPECT_TRUE(player.sees("强化焦炭产出:2"));
}

TEST(CampaignRoad, EndsWhenTheCapitalIsGivenUp) {
  Campaign player;
  run::soldiersKilled() = 10;
  player.resume();
  run::goldFound() = 8315;
  attacks::countdown() = 0;
  findOne<SuiJiFuBen>()->JiXuMaoXian();
  player.wait(1.6f);
  EXPECT_FALSE(player.sees("据点归敌人")) << "the run is at stake";
  player.pressText("认输");
  player.pressText("真的认输");
  EXPECT_FALSE(player.sees("我军放弃迎击")) << "one paper says it";
  EXPECT_TRUE(player.sees("由于主城被敌军占领,你失败了!"));
  EXPECT_TRUE(player.sees("击败*10"));
  EXPECT_TRUE(player.sees("战场上的金币")) << "the battles had told of them";
  player.press("SuiJiFuBen.leave");
  EXPECT_TRUE(player.canPress("show settings"));
  player.open();
  EXPECT_FALSE(player.canPress("SuiJiFuBen.XiaHuiHe")) << "nothing is left to go on with";
}

TEST(CampaignRoad, EndsWhenItsDaysAreOver) {
  Campaign player;
  player.resume();
  run::day() = run::dayLimit();
  player.press("SuiJiFuBen.XiaHuiHe");
  player.press("SuiJiFuBen.JiXuMaoXian");
  EXPECT_TRUE(player.sees("超过了规定回合数"));
  EXPECT_EQ(run::active(), 0);
}

TEST(CampaignRoad, EndsWithOneRewardWhenTheEnemysCapitalFalls) {
  Campaign player;
  player.resume();
  run::Node(1).power() = run::ourPower();
  run::commandersKilled() = 5;
  attacks::countdown() = 0;
  const auto campaign = findOne<SuiJiFuBen>();
  campaign->JiXuMaoXian();
  campaign->MeiHuiHeShiJianDiaoYong();
  player.wait(2);
  EXPECT_FALSE(player.sees("报!!敌人进攻部队")) << "the war is over";
  EXPECT_TRUE(player.sees("临湖城之夜"));
  player.pressText("战役结束");
  EXPECT_EQ(SavedInt("PLAYEY_TongGuan"), 1);
  EXPECT_TRUE(player.sees("恭喜获得通关奖励 冒险宝箱*"));
  player.press("hide campaign-message");
  EXPECT_TRUE(player.sees("这是您的第1次通关成功!"));
  campaign->MeiHuiHeShiJianDiaoYong();
  EXPECT_FALSE(player.sees("临湖城之夜"));
  player.press("SuiJiFuBen.leave");
  player.press("sceneB.BatterInterface_Open");
  player.wait(0.5f);
  EXPECT_TRUE(player.canPress("sceneB.FuBenXuanZeButton(1)"));
}

TEST(CampaignRoad, EndsWithOnePaperAfterTheFightOfAnEvent) {
  Campaign player;
  player.resume();
  run::difficulty() = 80;  // brings no chests, of which another paper would tell
  run::Node(1).power() = run::Node(93).power() = run::ourPower();
  fights::begin(5);
  fight(true);
  player.open();
  player.pressText("战役结束");
  EXPECT_TRUE(player.sees("这是您的第1次通关成功!"));
  EXPECT_FALSE(player.sees("成功击败豹哥的部队,我军继续前进!"));
}

// The capital falls on the last day, and nobody is left to lead: the prisoner may still be judged tomorrow.
TEST(CampaignRoad, IsWonInTimeAlthoughQuestionsWait) {
  Campaign player;
  player.resume(3);
  run::Node(1).power() = run::ourPower();
  run::day() = run::dayLimit();
  tireArmy();
  player.open();
  player.press("SuiJiFuBen.XiaHuiHe");
  player.press("SuiJiFuBen.JiXuMaoXian");
  EXPECT_FALSE(player.sees("超过了规定回合数"));
  EXPECT_TRUE(player.sees("重要事件待处理!"));
  tireArmy();
  player.press("SuiJiFuBen.XiaHuiHe");
  player.press("SuiJiFuBen.JiXuMaoXian");
  EXPECT_TRUE(player.sees("安隐城的早晨")) << "nobody plays on for ever by not answering";
  run::Node(1).power() = "东军";  // unless it is lost again
  player.open();
  EXPECT_TRUE(player.sees("超过了规定回合数"));
}

TEST(CampaignRoad, ShowsAFurtherChapterOnItsOwnMap) {
  Campaign player;
  player.resume(0);
  SuiJiFuBen& run = *findOne<SuiJiFuBen>();
  run.zhanYiJieDianGuanLis.push_back(run.zhanYiJieDianGuanLis[2]);
  run::chapter() = 5;
  EXPECT_EQ(&run.chapter().object(), run.zhanYiJieDianGuanLis[5].get());
}

TEST(CampaignRoad, CrownsNobodyWhoIsNotNeededForVictory) {
  Campaign player;
  player.resume(3);
  Event::open("ShiJian4_1");
  player.wait(0.4f);
  player.press("EventDialog.XuanXiang1");
  EXPECT_EQ(attacks::capital(1), 2) << "the usurper is at war";
  EXPECT_TRUE(run::isGoal(1));
  EXPECT_FALSE(run::isGoal(2));
}

TEST(CampaignRoad, WhoeverSurrendersHasNotWonAsWell) {
  Campaign player;
  player.resume(2);
  for (const int event : {0, 3, 4}) run::event(event) = 1;
  for (const int goal : {1, 2}) run::Node(goal).power() = run::ourPower();
  Event::open("ShiJian3_2");
  player.wait(0.4f);
  EXPECT_TRUE(player.sees("这场战役就输了"));
  player.press("EventDialog.XuanXiang3");
  player.press("EventDialog.XiaoHui");
  player.wait(0.4f);
  EXPECT_TRUE(player.sees("你失败了"));
  EXPECT_FALSE(findOne<EventDialog>()) << "the war's happy end";
}

TEST(CampaignRoad, KeepsTheCannonsWithinReachUntilTheWarIsOver) {
  Campaign player;
  player.begin(2);
  for (const int event : {0, 4}) run::event(event) = 1;
  for (const int goal : {1, 2}) run::Node(goal).power() = run::ourPower();
  player.open();
  player.press("hide campaign-message");
  EXPECT_TRUE(player.pressOnMap(35)) << "who was found stays on the map, though somebody else has a question";
  run::event(3) = 1;
  run::Node(2).power() = "东军";
  player.open();
  EXPECT_TRUE(player.pressOnMap(35)) << "nor does he leave when the city is lost again";
  for (const int place : {2, 35}) run::Node(place).power() = run::ourPower();
  player.open();
  player.press("SuiJiFuBen.DianJiShiJianChuFa");
  EXPECT_TRUE(player.sees("摧毁营地(获得物资)"));
}

// Takes what each chapter, and in the last one each power, has to take; and hears out whoever wants to be heard before.
TEST(CampaignRoad, EndsInEveryChapterWithItsOwnEnding) {
  struct Way {
    int chapter;
    const char* side;
    std::vector<int> goals;
    const char* ending;
  };
  const Way ways[] = {{1, "", {1}, "东皇帝的背影"},           {2, "", {1, 2}, "狼烟散了"},
                      {3, "", {1}, "安隐城的早晨"},           {4, "赵军", {1}, "孩子跑出来"},
                      {4, "奥军", {1, 3}, "花园里的树"},      {4, "教皇军(奥)", {2}, "椅子太大"},
                      {4, "东军", {0, 2, 3}, "最后一面旗"}};
  for (const Way& way : ways) {
    SCOPED_TRACE("chapter " + std::to_string(way.chapter + 1) + " " + way.side);
    Campaign player;
    player.resume(way.chapter);
    EXPECT_EQ(player.sees("四面旗"), way.chapter == 4) << "before he builds or takes what would stay with others";
    if (*way.side) {
      player.pressText(way.side);
      EXPECT_EQ(player.sees("几乎打不下来"), way.goals != std::vector{2}) << "by these rules no marshal starves";
      run::rule(run::rules::wounds) = 1;
      player.pressText(way.side);
      EXPECT_EQ(player.sees("要先饿再炸"), way.goals != std::vector{2});
      EXPECT_FALSE(player.sees("几乎打不下来"));
    }
    const auto hearStory = [&] {
      for (int steps = 0; steps < 60 && !player.sees(way.ending); ++steps) {
        if (player.canPress("hide campaign-message")) player.press("hide campaign-message");
        else if (*way.side && player.canPress("EventDialog.XuanXiang1") && !player.sees("选择完成")) player.pressText(way.side);
        else if (player.canPress("EventDialog.XiaoHui")) player.press("EventDialog.XiaoHui");
        else if (player.canPress("EventDialog.XuanXiang1")) player.press("EventDialog.XuanXiang1");
        else if (player.sees("重要事件待处理!")) player.press("SuiJiFuBen.DianJiShiJianChuFa");
        else return;
      }
    };
    hearStory();
    for (const int goal : way.goals) EXPECT_TRUE(run::isGoal(goal)) << "no crown on " << goal;
    if (run::guarded(1) != -99) {
      player.choose(run::guarded(1));
      EXPECT_TRUE(player.sees("友军的主城")) << "also from far away";
      const auto friends = findOne<ChuangGuanController>()->XuanZeTuBiao->parent()->get<NodeController>();
      run::Node(friends->QianZhiNodeTag.front()).power() = run::ourPower();
      friends->ShiLiTuBiaoUpDate();
      EXPECT_FALSE(friends->swords->object().shown()) << "taking it loses the war";
    }
    for (const int goal : way.goals) {
      for (const chapters::Spot& spot : chapters::country(way.chapter))
        if (spot.node == goal) run::Node(spot.roads.front()).power() = run::ourPower();
      for (const roster::Member member : roster::members()) member.action() = roster::rested;
      attacks::countdown() = 0;
      attacks::tick();
      attacks::Generals generals;
      attacks::compose(way.chapter, 0, generals);
      EXPECT_EQ(run::enemyArmy().power(), attacks::power(0));
      if (goal == attacks::capital(0)) {
        EXPECT_EQ(attacks::coming(0).has_value(), goal != 0) << "its owner strikes back, but nobody comes from place 0";
      }
      attacks::state(0) = attacks::state(1) = attacks::quiet;
      player.open();
      hearStory();
      player.lineUp(goal);
      player.fightAtOnce(true);
      EXPECT_TRUE(run::Node(goal).ours());
      hearStory();
    }
    EXPECT_TRUE(player.sees(way.ending));
    if (player.canPress("EventDialog.XuanXiang1")) player.press("EventDialog.XuanXiang1");
    player.press("EventDialog.XiaoHui");
    EXPECT_EQ(SavedInt("PLAYEY_TongGuan"), 1);
    EXPECT_EQ(run::active(), 0);
    if (testing::Test::HasFailure()) return;
  }
}

// The game may be closed at any moment.
TEST(CampaignRoad, GoesOnFromWhereverItWasLeft) {
  Campaign player;
  player.resume();
  player.choose(100);
  player.press(attackHere);
  player.open();  // in the formation
  EXPECT_TRUE(player.canPress("SuiJiFuBen.XiaHuiHe"));
  player.lineUp(100);
  player.toBattle();
  player.open();  // on the way into battle
  player.press("SuiJiFuBen.XiaHuiHe");
  player.open();  // before the new day has begun
  EXPECT_EQ(run::day(), 2);
  EXPECT_TRUE(player.canPress("SuiJiFuBen.XiaHuiHe"));

  Event::unanswered() = "DiLaoGuDingShiJian_10";  // at a dungeon's gate, as older games have it
  player.open();
  EXPECT_FALSE(player.sees("地牢入口"));

  run::opened() = 0;  // in the opening dialogue
  player.open();
  while (player.canPress("DuiHuaKongZhi.JiXu")) player.press("DuiHuaKongZhi.JiXu");
  player.press("DuiHuaKongZhi.JieShu");
  player.press("hide run-begins");
  player.press("SuiJiFuBen.XiaHuiHe");
  EXPECT_EQ(run::day(), 3);

  roster::freeSlot(0);  // he fell in the last battle
  player.open();
  EXPECT_TRUE(player.sees("你在战场上倒下了"));
  player.press("hide message");
  player.open();
  EXPECT_FALSE(player.sees("你在战场上倒下了"));
  EXPECT_TRUE(player.canPress("show settings"));
}

TEST(CampaignRoad, WarnsBeforeARunIsLost) {
  Campaign player;
  player.resume();
  player.choose(1);
  player.press("show campaign_menu");
  player.press("SuiJiFuBen.leave");
  EXPECT_FALSE(findObject("place-panel")->shown()) << "it belongs to the map";
  player.press("sceneB.BatterInterface_Open");
  player.wait(0.5f);
  player.press("sceneB.FuBenXuanZeButton(0)");
  EXPECT_TRUE(player.canPress("sceneB.continueCampaign"));
  player.press("sceneB.askForCampaign");
  EXPECT_EQ(SavedText("JueSe_0"), "ZhuJue");
  EXPECT_TRUE(player.sees("战场上的金币")) << "the battles had told of them";
  player.pressText("再想想");
  player.press("sceneB.continueCampaign");
  EXPECT_TRUE(findObject("fall")->shown()) << "the curtain rises";
  EXPECT_TRUE(player.canPress("SuiJiFuBen.XiaHuiHe"));

  // Once it was given up, it is over, also when the new one is not begun.
  player.press("show campaign_menu");
  player.press("SuiJiFuBen.leave");
  player.press("sceneB.BatterInterface_Open");
  player.wait(0.5f);
  player.press("sceneB.FuBenXuanZeButton(0)");
  player.press("sceneB.askForCampaign");
  player.press("sceneB.beginCampaign");
  player.press("XuanXiangSheZhi.QuXiaoSheDingButton");
  EXPECT_FALSE(player.canPress("sceneB.continueCampaign"));
  EXPECT_TRUE(player.canPress("sceneB.askForCampaign"));
}

TEST(CampaignSetup, WhatTheSlidersShowIsWhatCounts) {
  Campaign player;
  player.open();
  findOne<sceneB>()->beginCampaign();
  findObject("slider-4")->get<Slider>()->setValue(0.1996f);  // where a drag ends: 99.8 percent
  EXPECT_EQ(player.text("amount-4"), "100%");
  player.press("XuanXiangSheZhi.SheDingWanCheng");
  EXPECT_EQ(run::enemyStrength(), 100);
}

TEST(CampaignSetup, PageRemembersTheRulesOfLastTime) {
  Campaign player;
  player.open();
  const auto town = findOne<sceneB>();
  town->beginCampaign();
  player.press("XuanXiangSheZhi.ShangCiSheDing");
  EXPECT_TRUE(player.sees("未查询到上次设置的数据记录"));
  player.press("XuanXiangSheZhi.FaLiXingShi");
  EXPECT_TRUE(player.sees("(当前为挑战形式)"));
  EXPECT_EQ(player.text("difficulty-percent"), "310%");
  EXPECT_FALSE(player.canPress("XuanXiangSheZhi.SheDingWanCheng"));
  EXPECT_TRUE(player.sees("300<整体强度<400时敌人强度最少需要达到150%"));
  EXPECT_EQ(player.text("rules-prizes"), "赢了有宝箱1~6\n难度到500%，还有勋章");
  player.press("XuanXiangSheZhi.BossZengQiang");
  player.press("XuanXiangSheZhi.DiRenYuanJun");
  for (int step = 0; step < 50; ++step) player.press("XuanXiangSheZhi.ShouDongZengJia(4)");
  player.press("XuanXiangSheZhi.ShouDongZengJia(0)");
  EXPECT_EQ(player.text("amount-0"), "61天");
  const std::string difficulty = player.text("difficulty-percent");
  player.press("XuanXiangSheZhi.SheDingWanCheng");
  EXPECT_EQ(SavedInt("DiRenQiangDu"), 150);
  EXPECT_EQ(run::difficulty(), std::stoi(difficulty));

  town->beginCampaign();
  EXPECT_EQ(player.text("difficulty-percent"), "210%");
  findOne<ZhuJueSheDing>()->object().hide();
  for (const std::string easier : {"KaiFaCiShuXianZhi", "ChuanChengHeShenQiXianZhi", "BossZengQiang", "DiRenYuanJun"})
    player.press("XuanXiangSheZhi." + easier);
  EXPECT_EQ(player.text("difficulty-percent"), "-200%");
  EXPECT_EQ(player.text("rules-prizes"), "难度到100%，才有宝箱，\n才能解锁下一章！");
  player.press("XuanXiangSheZhi.ShangCiSheDing");
  EXPECT_EQ(player.text("difficulty-percent"), difficulty);
  EXPECT_EQ(player.text("amount-0"), "61天");
}
