// The events of the campaigns: each answer can be taken, and does what its caption says.
#include <gtest/gtest.h>

#include "campaign/chapters/chapter.h"
#include "campaign/chapters/schedule.h"
#include "campaign/map/map_screen.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "hub/event.h"
#include "store/cost.h"
#include "store/piece.h"
#include "store/record.h"
#include "tests/campaign.h"

namespace {

struct Stories : testing::Test {
  Stories() {
    beginNewGame();
    beginRichRun();
    player.open("senceB");
    SavedInt("TiLiXianZhi") = 0;
  }
  // Opens an event anew and takes these answers one after the other.
  void take(std::string_view event, std::initializer_list<int> answers) {
    if (const auto open = findOne<EventDialog>()) destroy(open->object());
    Event::open(event);
    for (const int answer : answers) dialog().call("XuanXiang" + std::to_string(answer));
  }
  static EventDialog& dialog() { return *findOne<EventDialog>(); }
  static std::vector<int> answers() {
    std::vector<int> list;
    for (size_t k = 0; k < dialog().XuanXaingJieShaoText.size(); ++k)
      if (dialog().XuanXaingJieShaoText[k]->object().active()) list.push_back(static_cast<int>(k) + 1);
    return list;
  }
  static bool offered(const Ref<Button>& button) { return button->object().active(); }

  Player player;
};

}  // namespace

// By every way of answering, with several fates.
TEST_F(Stories, LeadToAnEnd) {
  std::vector<std::string> events;
  for (int k = 0; k <= 10; ++k) events.push_back("ShiJian1_" + std::to_string(k));
  for (int k = 0; k <= 6; ++k) events.push_back("ShiJian2_" + std::to_string(k));
  for (int k = 0; k <= 7; ++k) events.push_back("ShiJian3_" + std::to_string(k));
  for (int k = 0; k <= 15; ++k) events.push_back("ShiJian4_" + std::to_string(k));
  events.emplace_back("ShiJian5_0");
  events.emplace_back("ShiJian5_End");
  for (const std::string_view event : schedule::randomEvents(4)) events.emplace_back(event);
  for (const std::string& event : events) {
    for (uint64_t fate = 0; fate < 72; ++fate) {
      // A young run or a late one, poor or rich, with few heroes or with many; what earlier ones did is remembered.
      const uint64_t lot = fate / 6;
      for (int k = 0; k < 16; ++k) run::event(k) = 0;
      for (int place = 6; lot % 6 != 5 && place < roster::places; ++place) roster::freeSlot(place);
      run::difficulty() = std::array{150, 300, 1000}[lot % 3];
      run::funds() = SavedInt(money::gold) = lot % 4 < 2 ? 100 : 5000000;
      SavedInt("DiLaoMoShiJieSuo") = lot % 4 == 0 ? 0 : 1;
      roster::recruited("HeiYiJianKe") = lot % 4 == 1 ? 0 : 1;
      roster::recruited("ShanYueDZ") = 0;
      rng().reseed(fate + 1);
      Event::open(event);
      ASSERT_TRUE(findOne<EventDialog>()) << event;
      std::string way = event;
      for (int steps = 0; !answers().empty() && steps < 12; ++steps) {
        const std::vector<int> open = answers();
        const int answer = open[(fate + static_cast<uint64_t>(steps)) % open.size()];
        way += " " + std::to_string(answer);
        EXPECT_FALSE(dialog().XuanXaingJieShaoText[static_cast<size_t>(answer - 1)]->text.empty()) << way;
        dialog().call("XuanXiang" + std::to_string(answer));
      }
      EXPECT_TRUE(offered(dialog().TuiChuButton) || offered(dialog().ZhanDouButton)) << way;
      EXPECT_FALSE(dialog().ShiJianJieShaoText->text.empty()) << way;
      destroy(dialog().object());
    }
  }
}

TEST_F(Stories, DoWhatTheySay) {
  const int funds = run::funds(), day = run::day();
  take("ShiJian1_2", {2});
  EXPECT_FLOAT_EQ(SavedFloat("ShiJian_NengLi_ZengShang_Player"), 0.05f);
  EXPECT_EQ(run::event(2), 1);
  take("ShiJian1_8", {2});
  EXPECT_EQ(run::funds(), funds + 10000);
  take("ShiJian1_8", {3});
  EXPECT_EQ(run::event(8), day + 3) << "it comes back";
  run::funds() = 9999;
  take("ShiJian1_9", {1});
  EXPECT_TRUE(player.sees("军资不足,无法投资这个项目."));
  EXPECT_EQ(run::funds(), 9999);

  SavedInt("ZhuJue_INT") = 89;
  take("ShiJian1_3", {1, 1});
  EXPECT_TRUE(offered(dialog().ZhanDouButton));
  dialog().XuanXiang2();  // back
  EXPECT_EQ(run::event(3), 0);
  take("ShiJian1_3", {1, 1});
  dialog().ZhanDou();
  EXPECT_EQ(run::event(3), 999);
  EXPECT_EQ(run::battleKind(), kinds::eventDefence);
  EXPECT_EQ(run::enemyArmy().commander(), "YangWei");
  SavedInt("ZhuJue_INT") = 90;
  take("ShiJian1_3", {1});
  EXPECT_EQ(run::funds(), 59999);

  SavedInt("DiLaoMoShiJieSuo") = 0;
  take("ShiJian1_10", {2});
  EXPECT_EQ(SavedInt("DiLaoMoShiJieSuo"), 1);
}

// What was done to somebody counts in later runs.
TEST_F(Stories, RememberPeople) {
  const SavedInt general("ShiJian_OuYangQiLin");
  take("ShiJian2_4", {3});
  EXPECT_EQ(SavedInt("QiLinZhiRen_HuoQu"), 0);
  take("ShiJian2_4", {3});
  EXPECT_EQ(SavedInt("QiLinZhiRen_HuoQu"), 1) << "a friend gives his blade";
  take("ShiJian2_4", {1});
  take("ShiJian2_4", {2});
  EXPECT_EQ(general, 1) << "he does not serve a cruel lord";

  run::difficulty() = 500;
  run::event(0) = 1;  // his envoy was heard
  SavedInt("ZhanYi_MuBiao1") = 2;
  run::Node(2).power() = run::ourPower();
  SavedInt(money::gold) = 100000;
  const SavedInt leader = roster::recruited("LanYuFeng");
  for (const auto& [answer, bond] : {std::pair(2, 2), {1, 2}, {3, 0}, {1, 1}}) {
    take("ShiJian3_3", {answer});
    EXPECT_EQ(leader, bond);
  }
  EXPECT_EQ(SavedInt(money::gold), 0);

  run::event(1) = 2;  // the player gave in to his brother at first
  take("ShiJian4_8", {1});
  EXPECT_EQ(roster::recruited("ZhaoYu"), 1);
  run::grain() = 200000;
  take("ShiJian4_14", {2});
  EXPECT_EQ(run::event(14), 12);
  EXPECT_EQ(run::grain(), 0);
}

TEST_F(Stories, DuelAtOnce) {
  take("SuiJiShiJian3", {1});
  EXPECT_TRUE(kind::duel());
  EXPECT_EQ(battle::duellist(), 0);
  EXPECT_EQ(battle::duelAgainst(), "随机敌人");
  EXPECT_EQ(roster::formation(1), roster::nobody);
  EXPECT_TRUE(player.waitForScene("scene2"));
}

// Whoever looks at his formation and turns back is not caught in the event.
TEST_F(Stories, LetTheArmyWithdraw) {
  take("ShiJian4_0", {2});
  player.press("EventDialog.ZhanDou");
  player.wait(1);
  for (const char* way : {"hide formation-tip", "ArmyScript.Exit"}) player.press(way);
  player.wait(1);
  player.pressText("撤退");
  EXPECT_FALSE(findOne<EventDialog>());
}

TEST_F(Stories, GiveOnlyGearThatExists) {
  for (int cell = 0; cell < 25; ++cell) warehouseCell(cell).clear();
  roster::Member(0).level() = 1;
  for (int k = 0; k < 100; ++k) take("SuiJiShiJian0", {3});
  for (int cell = 0; cell < 25; ++cell) EXPECT_FALSE(GearRecord(warehouseCell(cell).tag()).name().empty()) << cell;
}

// The port is open to whoever stands before it.
TEST_F(Stories, OpenAtTheirPlaces) {
  ZhanYiJieDianGuanLi3 chapter;
  const auto map = findOne<ChuangGuanController>();
  map->CurrentNodeTag = 28;
  chapter.ChuFaShiJian();
  EXPECT_FALSE(findOne<EventDialog>());
  map->CurrentNodeTag = 29;
  chapter.ChuFaShiJian();
  EXPECT_EQ(dialog().name(), "ShiJian4_7");
}

TEST_F(Stories, WaitWhileNobodyCanFight) {
  for (int place = 0; place < roster::places; ++place) roster::Member(place).action() = "已行动";
  run::Node(93).power() = run::ourPower();
  const auto campaign = findOne<SuiJiFuBen>();
  campaign->MeiHuiHeShiJianDiaoYong();
  ASSERT_EQ(campaign->ShiJianTag, 6);
  take("ShiJian1_5", {1});
  player.pressText("明天再说");
  const int day = run::day();
  player.press("SuiJiFuBen.XiaHuiHe");
  EXPECT_EQ(run::day(), day + 1);
  player.press("SuiJiFuBen.JiXuMaoXian");
  EXPECT_EQ(campaign->ShiJianTag, 6) << "it comes back";
}

// Who takes the enemy's capital while somebody still waits for an answer hears him first, and then the end.
TEST_F(Stories, LeadOnToTheEndOfTheWar) {
  run::Node(93).power() = run::Node(1).power() = run::ourPower();
  const auto campaign = findOne<SuiJiFuBen>();
  campaign->MeiHuiHeShiJianDiaoYong();
  player.press("SuiJiFuBen.DianJiShiJianChuFa");
  EXPECT_EQ(dialog().name(), "ShiJian1_5");
  player.press("EventDialog.XuanXiang2");
  campaign->MeiHuiHeShiJianDiaoYong();  // some events are over while they are still shown
  player.press("EventDialog.XiaoHui");
  player.wait(0.1f);
  ASSERT_TRUE(findOne<EventDialog>());
  EXPECT_EQ(dialog().name(), "ShiJian1_11");
}
