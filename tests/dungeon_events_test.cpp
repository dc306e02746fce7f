// What waits in fixed places of a dungeon, each met as a player meets it: by the button of the party's cell.
#include <gtest/gtest.h>

#include <set>

#include "dungeon/battles.h"
#include "dungeon/events/altar.h"
#include "dungeon/events/manager.h"
#include "dungeon/party.h"
#include "hub/event.h"
#include "platform/random.h"
#include "programs/quick_run.h"
#include "startup/new_game.h"
#include "store/battle.h"
#include "store/catalogue.h"
#include "store/cost.h"
#include "store/roster.h"
#include "store/warehouse.h"
#include "tests/player.h"

namespace {

using namespace dungeon;

struct DungeonEvents : testing::Test {
  DungeonEvents() {
    beginNewGame();
    beginDungeon(3);
    player.open("senceB");
    player.wait(1);
  }
  Cell here() const { return {partyCell()}; }
  // The party stands on such a cell, and looks closer.
  void meet(std::string_view type, std::string_view opening) {
    if (const auto open = findOne<EventDialog>()) open->XiaoHui();
    here().type() = type;
    player.wait(0.1f);
    player.press("DiLaoShiJianGuanLi." + std::string(opening));
  }
  static void fillBag() {
    for (int cell = 0; cell < bag::capacity(); ++cell)
      if (bagTag(cell).empty()) bagCell(cell).write(Piece("GangJian"));
  }
  static int pieces() {
    int count = 0;
    for (int cell = 0; cell < allBagCells; ++cell) count += !GearRecord(bagTag(cell).get()).name().empty();
    return count;
  }

  Player player;
};

SavedInt keys() { return ItemRecord("BaoXiangYaoShi").owned(); }
SavedInt tools() { return ItemRecord("WaJueGongJu").owned(); }
void nothing() {}

}  // namespace

// Who answers what, what he is told, and what is left of the place.
TEST_F(DungeonEvents, DoWhatTheySay) {
  struct Case {
    std::string_view type, opening;
    std::function<void()> before;
    std::string_view answer, told, left;
    std::function<bool()> outcome;
  };
  const std::string_view chest = types::chest, hero = types::hero, camp = types::camp, blank = types::blank;
  const Case cases[] = {
      {chest, "BaoXiangJieDian", [] { keys() = 0; }, "用钥匙打开", "你突然发现自己没有钥匙了", chest,
       [] { return pieces() == 0; }},
      {chest, "BaoXiangJieDian", [] { keys() = 2; }, "用钥匙打开", "恭喜你获得了 ", blank,
       [] { return keys() == 1 && pieces() == 1; }},
      {chest, "BaoXiangJieDian", nothing, "无视", "你无视了这个宝箱", chest, [] { return keys() == 1; }},
      {hero, "XuanZeYingXiongJiaRu_Qian", [] { coins() = 964; }, "选择英雄加入(965冒险币)", "你的冒险币不足", hero,
       [] { return coins() == 964; }},
      {hero, "XuanZeYingXiongJiaRu_Qian",
       [] {
         for (const std::string& each : GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQu())
           roster::recruited(each) = each == "LiYue" ? 0 : roster::killed;
       },
       "随机英雄加入(免费)", "你获得了一名新队员!", blank,
       [] {
         return partySize() == 4 && dungeon::Member{3}.tag() == "LiYue_DaTa" && dungeon::Member{3}.level() == 6 &&
                dungeon::Member{3}.health() == strengthOf(3).health;
       }},
      {types::recovery, "HuiFuJieDian", [] { coins() = 549; }, "套餐2:消耗550冒险币恢复全队60%状态",
       "你没有这么多冒险币", types::recovery, [] { return coins() == 549; }},
      {types::recovery, "HuiFuJieDian", [] { dungeon::Member{0}.health() = 1, supplies() = 10; },
       "套餐1:恢复全队30%状态", "这个补给节点失效了", blank,
       [] { return dungeon::Member{0}.health() > 1 && supplies() > 10; }},
      {types::recovery, "HuiFuJieDian", [] { supplies() = suppliesCap() - 5; }, "套餐1:恢复全队30%状态",
       "获得了此处的5点补给", blank, [] { return supplies() == suppliesCap(); }},
      {types::vampires, "XiXueGuiYingDiJieDian", nothing, "进攻吸血鬼营地", "准备战斗!", blank,
       [] { return followUp() == followUps::vampires; }},
      {types::challenge, "TiaoZhanJieDian", nothing, "离开", "你离开了", types::challenge, [] { return true; }},
      {camp, "YingDiJieDian",
       [] {
         SavedInt("GongJuZhunBei_Lv") = 5;
         extraSupplies() = 1;
         tools() = keys() = 0;
       },
       "物资筹备:获得干粮和药水以及一些工具", "干粮*7,小瓶红药水*5,小瓶蓝药水*5，挖掘工具*4，宝箱钥匙*3", blank,
       [] { return tools() == 4 && keys() == 3 && extraSupplies() == 0 && bagCount(2) == 5 + 7; }},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.answer);
    each.before();
    meet(each.type, each.opening);
    player.pressText(each.answer);
    EXPECT_TRUE(player.sees(each.told));
    EXPECT_EQ(here().type(), each.left);
    EXPECT_TRUE(each.outcome());
  }
}

TEST_F(DungeonEvents, TakeNothingWhenTheBagIsFull) {
  fillBag();
  keys() = 1;
  const int before = pieces();
  meet(types::chest, "BaoXiangJieDian");
  for (const char* way : {"用力砸开(60%几率损坏)", "用钥匙打开"}) {
    player.pressText(way);
    EXPECT_TRUE(player.sees("行囊满了"));
  }
  EXPECT_EQ(keys(), 1);
  EXPECT_EQ(here().type(), types::chest);
  EXPECT_EQ(pieces(), before);

  bagTag(0) = "";
  player.pressText("用钥匙打开");
  EXPECT_EQ(pieces(), before + 1);
  EXPECT_EQ(keys(), 0);

  meet(types::camp, "YingDiJieDian");
  EXPECT_TRUE(player.sees("行囊装不下"));
  EXPECT_EQ(keys(), 0) << "only tried out";
}

TEST_F(DungeonEvents, SmashedChestsBreakMoreOftenThanNot) {
  int opened = 0;
  for (int chests = 0; chests < 40; ++chests) {
    const int before = pieces();
    meet(types::chest, "BaoXiangJieDian");
    player.pressText("用力砸开(60%几率损坏)");
    EXPECT_EQ(here().type(), types::blank);
    EXPECT_EQ(player.sees("成功的砸开了宝箱"), pieces() > before);
    opened += pieces() > before;
    for (int cell = 4; cell < bag::capacity(); ++cell) bagCell(cell).clear();
  }
  EXPECT_GT(opened, 6);
  EXPECT_LT(opened, 26);
}

// A camp offers the same until something is chosen; later levels cost coins, and whoever lacks them gets another offer.
TEST_F(DungeonEvents, CampsKeepTheirOffer) {
  const auto offer = [] {
    std::array<int, 3> kinds;
    for (int slot = 0; slot < 3; ++slot) kinds[static_cast<size_t>(slot)] = SavedInt("DiLao_YingDiXuanXiang_", slot);
    return kinds;
  };
  meet(types::camp, "YingDiJieDian");
  const auto drawn = offer();
  player.press("EventDialog.XiaoHui");
  meet(types::camp, "YingDiJieDian");
  EXPECT_EQ(offer(), drawn);

  player.press("EventDialog.XiaoHui");
  SavedInt("DiLao_YingDiXuanXiang_0") = 0;
  SavedInt{boons::damage} = 11;
  const std::string potion = "制作力量药剂:全队增加5%伤害 Lv11(需要8000冒险币)";
  coins() = 7999;
  dungeon::Member{0}.health() = 1;
  meet(types::camp, "YingDiJieDian");
  player.pressText(potion);
  EXPECT_TRUE(player.sees("材料不足,制作失败.."));
  EXPECT_EQ(dungeon::Member{0}.health(), 1) << "or a poor party could rest for ever";
  EXPECT_EQ(coins(), 7999);
  EXPECT_EQ(here().type(), types::camp);

  player.press("EventDialog.XiaoHui");
  SavedInt("DiLao_YingDi") = 1;
  SavedInt("DiLao_YingDiXuanXiang_0") = 0;
  coins() = 8000;
  meet(types::camp, "YingDiJieDian");
  player.pressText(potion);
  EXPECT_EQ(coins(), 0);
  EXPECT_EQ(SavedInt(boons::damage), 12);
  EXPECT_EQ(extraSupplies(), 1);
  EXPECT_TRUE(player.sees("当前额外补给消耗为:1"));
  EXPECT_EQ(here().type(), types::blank);
}

TEST_F(DungeonEvents, LeadIntoFights) {
  const auto foes = [] {
    std::multiset<std::string> names;
    for (int k = 0; k < 5; ++k) names.insert(SavedText("TeDingDiRen_", k));
    return names;
  };
  here().type() = types::challenge;
  for (const bool decided : {false, true}) {
    meet(here().type().get(), "TiaoZhanJieDian");
    player.pressText("挑战开始");
    player.pressText("迎战");
    EXPECT_EQ(followUp(), followUps::challenge);
    const auto heroes = foes();
    EXPECT_EQ(std::set(heroes.begin(), heroes.end()).size(), 5u);
    EXPECT_FALSE(heroes.contains("ZhaoYun") || heroes.contains("XiaQingQing") || heroes.contains(""));
    EXPECT_TRUE(player.waitForScene("scene2"));
    if (decided) battle::result() = battle::lost;
    player.open("senceB");
    player.wait(1);
    EXPECT_EQ(player.sees("虚空挑战失败!"), decided) << "who closes the game in between can try again";
  }
  player.press("hide dungeon-message");
  for (const bool givesUp : {false, true}) {
    meet(types::vampires, "XiXueGuiYingDiJieDian");
    player.pressText("进攻吸血鬼营地");
    if (givesUp) player.pressText("放弃");
    player.open("senceB");
    player.wait(1);
    EXPECT_EQ(here().type(), givesUp ? types::blank : types::vampires) << "nothing was decided yet";
  }
  meet(types::vampires, "XiXueGuiYingDiJieDian");
  player.pressText("进攻吸血鬼营地");
  player.pressText("迎战");
  EXPECT_EQ(followUp(), followUps::vampires);
  EXPECT_EQ(foes(), (std::multiset<std::string>{"XiXueGuiPuCong", "XiXueGuiPuCong", "XiXueGuiNanJue", "JuBianFu",
                                                "HongBianFu"}));
  EXPECT_TRUE(player.waitForScene("scene2"));
  const int cap = roster::levelCap(), points = SavedInt(money::skillPoints);
  battle::result() = battle::won;
  player.open("senceB");
  player.wait(1);
  EXPECT_TRUE(player.sees("成功摧毁吸血鬼营地!"));
  EXPECT_EQ(roster::levelCap(), cap + 2);
  EXPECT_GE(SavedInt(money::skillPoints), points + 50);
  const auto prizes = {"QiLing", "XiLianShi", "FengYingJiNengShu", "ShengLingYao"};
  for (const char* prize : prizes) ItemRecord(prize).owned() = 0;
  for (int victory = 0; victory < 50; ++victory) findOne<DiLaoShiJianGuanLi>()->XuKongTiaoZhanJieGuo("成功");
  for (const char* prize : prizes) EXPECT_GT(ItemRecord(prize).owned(), 0) << prize;
}

// Whoever closes the game at a question is asked again; but what the gate asked is no matter of a later run.
TEST_F(DungeonEvents, GoOnWhereTheGameWasClosed) {
  const auto closeAndLook = [this] {
    player.open("senceB");
    player.wait(1);
    return findOne<EventDialog>() ? findOne<EventDialog>()->name() : "";
  };
  const auto question = [] {
    const EventDialog& on = *findOne<EventDialog>();
    std::string all = on.ShiJianJieShaoText->text + on.XuanZeJieShaoText->text;
    for (const Ref<Text>& answer : on.XuanXaingJieShaoText) all += answer->text;
    return all;
  };
  for (const char* event : {"DiLaoSuiJiShiJian_0", "DiLaoSuiJiShiJian_1", "DiLaoSuiJiShiJian_3", "DiLaoSuiJiShiJian_4",
                            "DiLaoGuDingShiJian_1", "DiLaoGuDingShiJian_4", "TongYongSuiJiShiJian_0"}) {
    Event::open(event);
    const std::string asked = question();
    ASSERT_EQ(closeAndLook(), event);
    EXPECT_EQ(question(), asked) << "nobody gets a better offer";
    findOne<EventDialog>()->XiaoHui();
    EXPECT_EQ(closeAndLook(), "");
  }

  // What he has paid for goes on.
  const SavedInt gold(money::gold);
  gold = 100000;
  rng() = Random(2);  // so that the first lot wins nothing
  Event::open("TongYongSuiJiShiJian_0");
  const auto draw = [this, &gold] {
    const int before = gold;
    player.press("EventDialog.XuanXiang1");
    return before - gold;
  };
  const int price = draw();
  ASSERT_EQ(closeAndLook(), "TongYongSuiJiShiJian_0");
  EXPECT_EQ(draw(), 2 * price);
  findOne<EventDialog>()->XiaoHui();
  Event::open("DiLaoSuiJiShiJian_3");
  EXPECT_EQ(draw(), 1000);
  player.wait(10);
  ASSERT_EQ(closeAndLook(), "DiLaoSuiJiShiJian_3");
  EXPECT_EQ(draw(), 0);
  EXPECT_TRUE(player.sees("剩余33秒"));
  const std::string known = question();
  SavedInt("DiLao_DaTi_DaDui") = 1;
  ASSERT_EQ(closeAndLook(), "DiLaoSuiJiShiJian_3");
  EXPECT_EQ(draw(), 0);
  EXPECT_NE(question(), known);
  findOne<EventDialog>()->XiaoHui();

  // A fight that was cut short is no answer.
  constexpr const char* rivals = "DiLaoSuiJiShiJian_4";
  Event::open(rivals);
  for (const bool fought : {false, true}) {
    player.press("EventDialog.XuanXiang1");
    player.press("EventDialog.ZhanDou");
    player.waitForScene("scene2");
    if (fought) battle::result() = battle::lost;
    EXPECT_EQ(closeAndLook(), fought ? "" : rivals);
  }

  // Nobody escapes the toll man by closing the game.
  constexpr const char* tollMan = "DiLaoSuiJiShiJian_1";
  Event::open(tollMan);
  player.press("EventDialog.XuanXiang2");
  EXPECT_EQ(closeAndLook(), tollMan);
  for (const bool fought : {false, true}) {
    player.press("EventDialog.XuanXiang2");
    player.pressText("战斗");
    player.waitForScene("scene2");
    if (fought) battle::result() = battle::lost;
    EXPECT_EQ(closeAndLook(), fought ? "" : tollMan);
  }

  open() = 0;
  Event::open("DiLaoGuDingShiJian_10");
  EXPECT_EQ(Event::unanswered(), "") << "whatever goes on next time";
}

// What lies under a site is found once. Digging on costs tools for nothing.
TEST_F(DungeonEvents, DiggingFindsSomethingOnce) {
  std::set<std::string> found;
  for (int sites = 0; sites < 80; ++sites) {
    tools() = 2;
    meet(types::digSite, "WaJueDangQianWeiZhi");
    EXPECT_TRUE(player.sees("这是一个挖掘点..."));
    player.pressText("开始调查");
    EXPECT_EQ(tools(), 1);
    found.insert(here().type());
  }
  EXPECT_EQ(found, (std::set<std::string>{"空白节点", "宝箱", "恢复点", "下一层", "随机事件", "英雄加入", "圣物祭坛"}));

  meet(types::blank, "WaJueDangQianWeiZhi");
  for (const char* told : {"什么都没发现...", "挖掘工具不足.."}) {
    player.pressText("开始调查");
    EXPECT_TRUE(player.sees(told));
    EXPECT_EQ(tools(), 0);
  }
}

TEST_F(DungeonEvents, AltarsGiveEachPieceOnce) {
  Cell{(partyCell() + 1) % cellCount}.type() = types::bossHero;
  meet(types::bossAltar, "ShengWuJiTanJieDian_BossZhan");
  EXPECT_FALSE(player.sees("先去英雄神像请伙伴")) << "there is nothing to choose from";
  player.pressText("先不选");

  const std::vector<std::string> all = GuDingShuJuHuoQu::ZhuangBeiTags;
  for (size_t k = 0; k < 3; ++k) GuDingShuJuHuoQu::CCCR(all[k]);
  fillBag();
  SavedInt("3_HP_ZengZhang") = 70;  // of something that lay there before
  meet(types::altar, "ShengWuJiTanJieDian");
  player.press("DiLaoGuDingShiJian5_ZhuangBei.XuanZe");
  player.pressText("好的");
  EXPECT_TRUE(player.sees("行囊满了"));
  EXPECT_EQ(drawRelics().size(), 3u) << "nothing is lost";
  EXPECT_EQ(here().type(), types::altar);

  bagTag(3) = "";
  player.wait(0.1f);
  EXPECT_FALSE(player.sees("行囊满了"));
  player.pressText("好的");
  const Piece taken = bagCell(3).read();
  EXPECT_EQ(taken.refine, accountCopy(taken.tag).read().refine);
  EXPECT_EQ(taken.growth, Piece().growth);
  EXPECT_EQ(here().type(), types::blank);
  player.pressText("离开");

  bagTag(0) = "";
  meet(types::bossAltar, "ShengWuJiTanJieDian_BossZhan");
  EXPECT_TRUE(player.sees("(还可选择15件)"));
  EXPECT_TRUE(player.sees("先去英雄神像请伙伴"));
  player.press("DiLaoGuDingShiJian5_ZhuangBei.XuanZe");
  player.pressText("好的");
  player.open("senceB");
  EXPECT_TRUE(player.sees("(还可选择14件)")) << "also when the game was closed";
  EXPECT_NE(bagTag(0), taken.tag);
  EXPECT_EQ(drawRelics().size(), 1u);
  EXPECT_FALSE(player.canPress("DiLaoGuDingShiJian_5.XiaoHui")) << "it could not be found again";
  EXPECT_FALSE(player.sees("先去英雄神像请伙伴"));
  SavedInt("JueSeXinXiDiLaoTiShi") = 1;
  player.pressText("整理行囊");
  bagTag(1) = "";
  player.pressText("回到地牢");
  EXPECT_TRUE(player.sees("行囊空位 1"));
  player.pressText("不需要");
  EXPECT_TRUE(player.sees("祭坛消失了..."));

  for (const std::string& tag : all) heirlooms::owned(tag) = 1;
  EXPECT_EQ(drawRelics().size(), all.size() - 2);
  player.pressText("离开");
  meet(types::altar, "ShengWuJiTanJieDian");
  EXPECT_TRUE(player.sees("2024\n端午套装.布甲")) << "on one line it would be cut off";
  difficulty() = "王者";
  const size_t offered = drawRelics().size();
  EXPECT_TRUE(offered >= 10 && offered <= 19) << offered;
  EXPECT_EQ(drawRelics(), drawRelics()) << "nobody gets a better offer";
  for (const std::string& tag : all) heirlooms::inRun(tag) = heirlooms::unused;
  std::vector<std::string> rest = drawRelics();
  heirlooms::inRun(rest.front()) = heirlooms::used;
  rest.erase(rest.begin());
  relicsLeft() = 14;
  EXPECT_EQ(drawRelics(), rest) << "also when the game was closed between two pieces";
}
