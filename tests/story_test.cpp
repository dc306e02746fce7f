// The events of the campaigns: each answer can be taken, and does what its caption says.
#include <gtest/gtest.h>

#include <algorithm>

#include "campaign/chapters/chapter.h"
#include "campaign/chapters/schedule.h"
#include "campaign/map/formation_screen.h"
#include "campaign/map/map_screen.h"
#include "campaign/map/powers.h"
#include "campaign/run/node_controller.h"
#include "campaign/run/run.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "campaign/shops/heirloom_screen.h"
#include "combat/verbs.h"
#include "hub/event.h"
#include "hub/scene_b.h"
#include "platform/sdl/canvas.h"
#include "store/cost.h"
#include "store/piece.h"
#include "store/record.h"
#include "store/warehouse.h"
#include "tests/after_battle.h"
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
  void take(std::string_view event, const std::vector<int>& answers) {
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
  // Whether all of the story can be read, in smaller letters if need be.
  static bool fits() {
    static SdlCanvas canvas(16, 16);
    const Text& story = *dialog().ShiJianJieShaoText;
    const Vec2 box = story.object().size;
    return canvas.measure(story.text, story.look(0.6f), box.x).y <= box.y;
  }
  static bool says(std::initializer_list<std::string_view> words) {
    const std::string said = dialog().ShiJianJieShaoText->text + dialog().XuanZeJieShaoText->text;
    return std::ranges::any_of(words, [&](std::string_view word) { return said.find(word) != std::string::npos; });
  }

  // What a text names of a stock: "200000军粮" and "军粮*20万" are as many.
  static std::vector<int> amounts(std::string_view text, std::string_view stock) {
    constexpr std::string_view digits = "0123456789";
    std::vector<int> named;
    const auto add = [&](std::string_view number) {
      const size_t end = std::min(number.find_first_not_of(digits), number.size());
      if (end == 0) return;
      const std::string_view unit = number.substr(end);
      named.push_back(std::stoi(std::string(number.substr(0, end))) *
                      (unit.starts_with("万") ? 10000 : unit.starts_with("千") ? 1000 : 1));
    };
    for (size_t at = text.find(stock); at != text.npos; at = text.find(stock, at + 1)) {
      const std::string_view after = text.substr(at + stock.size());
      add(after.substr(after.starts_with("*") ? 1 : 0));
      const size_t before = text.substr(0, at).find_last_not_of(digits);
      add(text.substr(before + 1, at - before - 1));
    }
    return named;
  }

  // For what could have been known before.
  static bool refuses() {
    return says({"队伍已满", "队伍已经满了", "人数已满", "英雄位置", "已丢弃", "仓库已满", "等难度到了", "难度到5", "难度以上或许", "招募过", "不足",
                 "不够", "没有这么多", "没有足够", "没有能够满足"});
  }

  static std::vector<std::string> allEvents() {
    std::vector<std::string> events;
    for (int chapter = 0; chapter < 5; ++chapter)
      for (const schedule::Step& step : schedule::stepsOf(chapter))
        if (!step.event.empty() && std::ranges::count(events, step.event) == 0) events.emplace_back(step.event);
    for (const std::string_view event : schedule::randomEvents(4)) events.emplace_back(event);
    return events;
  }
  // The first six, and soldiers.
  static void musterArmy(int members) {
    for (int place = 6; place < roster::places; ++place) roster::freeSlot(place);
    while (count() < members) GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi("JunShi_Jian", 5);
  }
  static int held() {
    int ours = 0;
    for (int node = 0; node < 99; ++node) ours += run::Node(node).ours();
    return ours;
  }
  static int count() { return static_cast<int>(roster::members().size()); }

  Player player;
};

}  // namespace

// By every way of answering, with several fates. No press takes more than there is, gives anybody twice, or says what
// isn't true.
TEST_F(Stories, LeadToAnEnd) {
  for (const std::string& event : allEvents()) {
    for (uint64_t fate = 0; fate < 72; ++fate) {
      // A young run or a late one, poor or rich, with few heroes or with a full roster; what earlier ones did is
      // remembered.
      const uint64_t lot = fate / 6;
      for (int k = 0; k < 16; ++k) run::event(k) = 0;
      musterArmy(lot % 6 == 5 ? roster::places : 6);
      run::ourPower() = "赵军";
      for (int node = 0; node < 104; ++node)
        if (node != 99) run::Node(node).power() = "赵军";
      run::Node(1).power() = run::Node(26).power() = lot % 2 == 0 ? "赵军" : "叛军";  // some events ask for these
      run::difficulty() = std::array{150, 300, 1000}[lot % 3];
      run::funds() = run::grain() = SavedInt(money::gold) = std::array{0, 100, 5000000, 5000000}[lot % 4];
      SavedInt("DiLaoMoShiJieSuo") = lot % 4 == 0 ? 0 : 1;
      roster::recruited("HeiYiJianKe") = lot % 4 == 1 ? 0 : 1;
      for (const char* hero : {"ShanYueDZ", "YuTianXueNai", "OuYangQiLin"}) roster::recruited(hero) = 0;
      rng().reseed(fate + 1);
      Event::open(event);
      ASSERT_TRUE(findOne<EventDialog>()) << event;
      std::string way = event;
      for (int steps = 0; !answers().empty() && steps < 12; ++steps) {
        EXPECT_TRUE(fits()) << way << ": " << dialog().ShiJianJieShaoText->text;
        const std::vector<int> open = answers();
        const int answer = open[(fate + static_cast<uint64_t>(steps)) % open.size()];
        const int members = count(), places = held(), rank = legion::level();
        const std::string fallen = run::obituary();
        const int funds = run::funds(), grain = run::grain(), gold = SavedInt(money::gold);
        way += " " + std::to_string(answer);
        const auto place = static_cast<size_t>(answer - 1);
        const std::string offer = dialog().XuanXaingJieShaoText[place]->text, note = dialog().notes[place]->text;
        EXPECT_FALSE(offer.empty()) << way;
        dialog().call("XuanXiang" + std::to_string(answer));
        EXPECT_TRUE((offer + note).find("color=red") != std::string::npos || !refuses())
            << way << ": " << offer << "\nwas refused, and nobody had said so: " << dialog().ShiJianJieShaoText->text;
        // What it says of funds, grain or gold is what has changed; whoever joins has taken what he asked for. The poor give
        // what they have.
        const std::string told =
            dialog().ShiJianJieShaoText->text + dialog().XuanZeJieShaoText->text + (count() > members ? offer : "");
        for (const auto& [stock, change] : {std::pair{"军资", run::funds() - funds},
                                            {"军粮", run::grain() - grain},
                                            {"金币", SavedInt(money::gold) - gold}}) {
          const std::vector<int> named = amounts(told, stock);
          EXPECT_TRUE(funds < 1000 || named.empty() || std::ranges::count(named, std::abs(change)) > 0)
              << way << ": " << change << stock << "\n" << told;
        }
        for (const int left : {int{run::funds()}, int{run::grain()}, int{SavedInt(money::gold)}})
          EXPECT_GE(left, 0) << way;
        EXPECT_GE(legion::level(), rank) << way;
        EXPECT_EQ(run::obituary() != fallen, says({"不幸阵亡了"})) << way;
        EXPECT_TRUE(count() > members || !says({"加入我军", "加入队伍", "加入了", "已加入", "加入!</color>"})) << way;
        EXPECT_TRUE(event == "ShiJian5_0" || says({"据点被", "据点已被", "谷城丢了", "东国的一部分"}) == (held() < places)) << way;
        EXPECT_TRUE(count() == members + 2 || !says({"侍女*2"})) << way;
        EXPECT_TRUE(roster::findPlace() < 0 || !says({"队伍已满", "队伍已经满了", "人数已满", "没有英雄位置"})) << way;
      }
      EXPECT_TRUE(offered(dialog().TuiChuButton) || offered(dialog().ZhanDouButton)) << way;
      EXPECT_FALSE(dialog().ShiJianJieShaoText->text.empty()) << way;
      // Whoever has answered to the end is not asked again, unless a fight decides or somebody waits for room.
      const bool open = offered(dialog().ZhanDouButton) || says({"我会在这里等你"});
      for (int chapter = 0; chapter < 5 && event != "ShiJian5_0" && !open; ++chapter)
        for (const schedule::Step& step : schedule::stepsOf(chapter))
          EXPECT_FALSE(step.event == event && !step.act && step.tag != schedule::theEnd && step.due(step.number)) << way;
      destroy(dialog().object());
    }
  }
}

// Whoever closes the game where he has to answer is asked again, and nothing happens twice.
TEST_F(Stories, GoOnWhereTheGameWasClosed) {
  for (const std::string& event : allEvents()) {
    if (event.ends_with("_End") || event == "ShiJian1_11") continue;
    for (size_t first = 0; first < 7; ++first) {  // closed at once, or after one of the answers
      beginRichRun();
      run::funds() = run::grain() = 5000000;
      rng().reseed(first + 1);
      take(event, {});
      if (first > answers().size()) break;
      if (first > 0) dialog().call("XuanXiang" + std::to_string(answers()[first - 1]));
      const std::string way = event + " " + std::to_string(first);
      // Whoever has won the lottery only says goodbye.
      const bool duels = event == "SuiJiShiJian3" && first == 1;  // asked again until it is fought
      const bool sides = event == "ShiJian5_0";  // asked again until the campaign begins
      const bool asks = duels || sides || (!offered(dialog().TuiChuButton) && !says({"抽取到了最终大奖"}));
      EXPECT_EQ(Event::unanswered() == event, asks) << way;
      if (!asks || first == 0) continue;
      const int funds = run::funds(), grain = run::grain(), members = count();
      player.open("senceB");
      ASSERT_TRUE(findOne<EventDialog>()) << way;
      EXPECT_EQ(dialog().name(), event);
      EXPECT_EQ(run::funds(), funds) << way;
      EXPECT_EQ(run::grain(), grain) << way;
      EXPECT_EQ(count(), members) << way;
    }
  }
}

// An event's battle is fought where the event plays. Without an end it comes again; with one, the player hears of it
// first, whatever else waits for him.
TEST_F(Stories, WaitForTheirBattles) {
  struct Case {
    int chapter;
    const char* event;
    std::vector<int> answers;
    int place, number, lost;  // where it is fought, the event's number, and what a defeat makes of it
    std::string won, defeat;
  };
  const Case cases[] = {
      {0, "ShiJian1_3", {1, 1}, 7, 3, 1, "仍在我们手里", "杨维夺回了谷城"},
      {0, "ShiJian1_5", {1}, 93, 5, 1, "成功击败豹哥的部队", "你被豹哥的部队击败了"},
      {3, "ShiJian4_0", {2}, 0, 0, 12, "你在与山贼的战斗中获胜了", "你在与山贼的战斗中失败了"},
      {3, "ShiJian4_1", {1}, 26, 1, 3, "重要事件", "部分据点被赵宇军占领"},
      {3, "ShiJian4_7", {5}, 29, 7, 888, "在与港口守军战斗中胜利了", "在与港口守军战斗中失败了"},
      {3, "ShiJian4_14", {1}, 32, 14, 11, "在与赤山矿场的守卫军战斗中胜利了", "在与赤山矿场的守卫军战斗中失败了"},
      {3, "SuiJiShiJian5", {1}, 0, 0, 12, "你在与鬼侍的战斗中获胜了", "你在与鬼侍的战斗中失败了"},
  };
  for (const Case& one : cases) {
    for (const bool won : {true, false}) {
      SCOPED_TRACE(std::string(one.event) + (won ? " won" : " lost"));
      beginRichRun(one.chapter);
      run::day() = 10;
      run::armyTarget() = 5;  // somebody else's, where an enemy struck last
      if (one.place != 29 && one.place != 32) run::Node(one.place).power() = run::ourPower();
      for (const bool interrupted : {true, false}) {
        player.open("senceB");
        EXPECT_NE(run::event(one.number), 999);
        EXPECT_FALSE(player.sees(one.defeat));
        SavedInt("ZhuJue_INT") = 60;
        run::event(one.number) = 0;
        take(one.event, one.answers);
        if (offered(dialog().ZhanDouButton)) dialog().ZhanDou();
        ASSERT_TRUE(battle::ask(findOne<ChuangGuanController>()->CurrentNodeTag));
        EXPECT_EQ(battle::place(), one.place);
        if (const run::Node place(one.place); !place.ours()) {  // whom the map has announced
          EXPECT_EQ(battle::commander(), place.commander().get());
          EXPECT_EQ(battle::level(), place.level());
          EXPECT_EQ(battle::soldiers(), place.soldiers());
          for (int k = 1; k <= 4; ++k) EXPECT_EQ(battle::officer(k), place.officer(k).get());
        }
        if (!interrupted) fight(won);
      }
      run::Node(one.chapter == 0 ? 90 : 28).power() = run::ourPower();  // where the next event waits
      player.open("senceB");
      EXPECT_TRUE(player.sees(won ? one.won : one.defeat));
      if (won) continue;
      EXPECT_EQ(run::event(one.number), one.lost);
      EXPECT_FALSE(run::Node(7).ours()) << "the town has fallen";
    }
  }

  // The prince's end is a story of its own, and another battle may come before it.
  beginRichRun(3);
  run::Node(26).power() = run::ourPower();
  player.open("senceB");
  take("ShiJian4_1", {1});
  battle::ask(0);
  fight(true);
  player.open("senceB");
  battle::ask(0);
  fight(false);
  player.open("senceB");
  SavedInt("ShiJianChuFa") = 1;
  findOne<SuiJiFuBen>()->MeiHuiHeShiJianDiaoYong();
  EXPECT_EQ(findOne<SuiJiFuBen>()->ShiJianTag, 8);
}

TEST_F(Stories, AskAgainForADuelThatWasCutShort) {
  beginRichRun(1);
  for (const bool fought : {false, true}) {
    player.open("senceB");
    take("ShiJian2_1", {3});
    ASSERT_TRUE(player.waitForScene("scene2"));
    if (fought) fight(false);
    player.open("senceB");
    EXPECT_EQ(run::event(1), fought);

    take("SuiJiShiJian3", {1});
    ASSERT_TRUE(player.waitForScene("scene2"));
    if (fought) fight(false);
    player.open("senceB");
    EXPECT_EQ(Event::unanswered(), fought ? "" : "SuiJiShiJian3");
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
  run::Node(100).farming() = 5;  // the enemy has been there
  take("ShiJian1_9", {2});
  EXPECT_EQ(run::Node(100).farming(), 0);

  SavedInt("ZhuJue_INT") = 89;
  take("ShiJian1_3", {1});
  player.open("senceB");
  EXPECT_TRUE(player.sees("半夜")) << "the ambush comes, whenever the game was closed";
  dialog().XuanXiang1();
  EXPECT_TRUE(offered(dialog().ZhanDouButton));
  dialog().XuanXiang2();  // back
  EXPECT_EQ(run::event(3), 0);
  take("ShiJian1_3", {1, 1});
  EXPECT_TRUE(says({"军资全丢"}));
  dialog().ZhanDou();
  EXPECT_EQ(run::event(3), 999);
  EXPECT_EQ(kind::word(), kinds::eventDefence);
  EXPECT_EQ(run::enemyArmy().commander(), "YangWei");
  SavedInt("ZhuJue_INT") = 90;
  take("ShiJian1_3", {1});
  EXPECT_EQ(run::funds(), 59999);

  SavedInt("DiLaoMoShiJieSuo") = 0;
  take("ShiJian1_10", {2});
  EXPECT_EQ(SavedInt("DiLaoMoShiJieSuo"), 1);

  legion::level() = 1;
  take("ShiJian2_0", {3});
  player.wait(0.1f);
  EXPECT_EQ(player.text("legion"), "3") << "so does the map";
  for (const char* event : {"ShiJian2_0", "ShiJian3_0"}) {
    take(event, {3});
    EXPECT_FALSE(says({"等级提升到"})) << event << ": whoever judges late has risen already";
  }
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
  take("ShiJian2_4", {});
  EXPECT_TRUE(player.sees("第三章再赢他一回"));
  take("ShiJian3_5", {1});
  EXPECT_EQ(roster::recruited("OuYangQiLin"), 1) << "and so he comes";

  run::difficulty() = 500;
  run::event(0) = 1;  // his envoy was heard
  run::goal(1) = 2;
  run::Node(2).power() = run::ourPower();
  SavedInt{money::gold} = 100000;
  const SavedInt leader = roster::recruited("LanYuFeng");
  for (const auto& [answer, bond] : {std::pair(2, 2), {1, 2}, {3, 0}, {1, 1}}) {
    take("ShiJian3_3", {answer});
    EXPECT_EQ(leader, bond);
  }
  EXPECT_EQ(SavedInt(money::gold), 0);

  for (const bool beaten : {false, true}) {
    run::Node(run::goal(0)).power() = beaten ? run::ourPower().get() : "天忌";
    take("ShiJian3_4", {});
    EXPECT_EQ(player.sees("谷城外会多出重兵"), !beaten) << "the prisoners join whoever is not beaten yet";
  }
  for (const bool follows : {false, true}) {
    run::rule(run::rules::enemyLevels) = follows;
    take("ShiJian4_0", {});
    EXPECT_EQ(player.sees("东军越强"), follows) << "where garrisons follow the legion, each fight arms them";
  }

  run::event(1) = 2;  // the player gave in to his brother at first
  take("ShiJian4_8", {1});
  EXPECT_EQ(roster::recruited("ZhaoYu"), 1);
  run::grain() = 200000;
  take("ShiJian4_14", {2});
  EXPECT_EQ(run::event(14), 12);
  EXPECT_EQ(run::grain(), 0);
}

// To meet a condition takes another war: whoever has met the one that he was told of is not told of the next only then.
TEST_F(Stories, NameAllConditionsAtOnce) {
  for (const char* event : {"ShiJian3_1", "ShiJian3_3", "ShiJian4_2"})
    for (const int bond : {0, 1, 2}) {
      for (const char* hero : {"QingChi", "LanYuFeng", "LiWenJun"}) roster::recruited(hero) = bond;
      std::string told;
      for (const int difficulty : {100, 500}) {
        run::difficulty() = difficulty;
        take(event, {});
        const std::string now = dialog().notes[0]->text;
        if (difficulty == 100) told = now;
        EXPECT_TRUE(now.empty() || told.ends_with(now.substr(now.find('>') + 1))) << event << told << now;
      }
    }
}

// Whom the account has recruited for good it keeps, whatever the player does to him in a campaign.
TEST_F(Stories, TakeNobodyFromTheAccount) {
  struct Prisoner {
    const char *hero, *event;
    int execution;
  };
  for (const auto& [hero, event, execution] :
       {Prisoner{"QingChi", "ShiJian3_1", 3}, {"LanYuFeng", "ShiJian3_3", 2}, {"LiWenJun", "ShiJian4_2", 2}}) {
    roster::recruited(hero) = 1;
    take(event, {execution});
    EXPECT_EQ(roster::recruited(hero), 1) << hero;
  }
}

// The places of chapter 4 that are visited again know what has happened there.
TEST_F(Stories, StayAsTheyWereLeft) {
  run::event(14) = 10;
  take("ShiJian4_14", {});
  EXPECT_TRUE(player.sees("赤山矿场已被摧毁!"));
  player.pressText("离开");
  EXPECT_EQ(run::event(14), 10) << "nobody lives there again";
  run::event(14) = 0;
  take("ShiJian4_14", {});
  EXPECT_TRUE(player.sees("走了就没有下一次"));

  run::event(7) = 0;
  run::funds() = 500000;
  for (int visit = 0; visit < 2; ++visit) {
    take("ShiJian4_7", {2});
    EXPECT_TRUE(run::Node(29).ours());
    EXPECT_EQ(run::funds(), 300000) << "the rent is paid once";
    run::event(7) = 0;  // another day
  }

  SavedInt("TaLiSi_ShiJian") = 1;  // she was raided
  for (const bool hired : {false, true}) {
    roster::recruited("TaLiSi") = hired;
    take("ShiJian4_7", {});
    EXPECT_EQ(player.sees("获取会长的青睐"), !hired) << "it brings nothing but her";
  }
}

TEST_F(Stories, DuelAtOnce) {
  take("SuiJiShiJian3", {1});
  EXPECT_TRUE(kind::duel());
  EXPECT_EQ(battle::duellist(), 0);
  EXPECT_EQ(battle::duelAgainst(), "随机敌人");
  EXPECT_EQ(roster::formation(1), roster::nobody);
  EXPECT_TRUE(player.waitForScene("scene2"));
  player.wait(0.5f);
  EXPECT_FALSE(player.sees("战场地形:城池")) << "it is fought on open ground";
}

// Whoever looks at his formation and turns back is not caught in the event.
TEST_F(Stories, LetTheArmyWithdraw) {
  take("ShiJian4_0", {2});
  player.press("EventDialog.ZhanDou");
  player.wait(1);
  for (const char* way : {"hide formation-tip", "ArmyScript.Exit"}) player.press(way);
  player.wait(1);
  player.pressText("认输");
  EXPECT_FALSE(findOne<EventDialog>());

  run::Node(26).power() = run::ourPower();
  take("ShiJian4_1", {1});
  player.wait(1);
  player.press("ArmyScript.Exit");
  player.wait(1);
  EXPECT_TRUE(player.canPress("EventDialog.ZhanDou")) << "he can still fight";

  // Where he may as well go back nothing has happened.
  const int funds = run::funds();
  for (const auto& [way, told] : {std::pair("返回", "欢迎光临!"), {"离开", ""}}) {
    take("ShiJian4_7", {5});
    player.press("EventDialog.ZhanDou");
    player.wait(1);
    player.press("ArmyScript.Exit");
    player.wait(1);
    player.pressText(way);
    EXPECT_EQ(run::event(7), 0) << way;
    EXPECT_EQ(run::funds(), funds) << way;
    EXPECT_TRUE(player.sees(told)) << way;
  }

  take("ShiJian1_5", {1});
  EXPECT_FALSE(player.canPress("EventDialog.XiaoHui")) << "whoever takes up that fight can't put it off";
  for (int cell = 0; cell < 48; ++cell) warehouseCell(cell).write(Piece("LiangChanPeiJian", 100));
  player.press("EventDialog.ZhanDou");
  player.wait(1);
  player.press("ArmyScript.Exit");
  player.wait(1);
  player.pressText("稍后再来");
  EXPECT_EQ(run::event(5), 0) << "unless he may not set out, since there is no room for loot";
  EXPECT_EQ(run::funds(), funds);
}

// Whom the assassins want, he stands alone, also when he is tired; his fall is his own, and costs nobody else the day.
TEST_F(Stories, ADuelIsBetweenTwo) {
  SavedInt("ZhenWangLv") = 15;
  for (int position = 0; position < 3; ++position) roster::formation(position) = position;
  for (int cell = 0; cell < 50; ++cell) SavedText("Grid_", cell) = "GangJian";
  const auto standing = [] {
    std::vector<int> places;
    for (const roster::Member member : roster::inFormation()) places.push_back(member.place());
    return places;
  };
  const std::vector<int> before = standing();
  take("ShiJian4_4", {});
  EXPECT_TRUE(player.sees("注意该事件阵亡率固定为85%"));
  const int target = SavedInt("ShiJian4_4_AnShaMuBiao");
  roster::Member(target).action() = roster::acted;
  player.press("EventDialog.XuanXiang1");
  const auto line = [this] {
    player.press("EventDialog.ZhanDou");
    player.wait(1);
    if (player.canPress("hide formation-tip")) player.press("hide formation-tip");
  };
  line();
  EXPECT_EQ(standing(), std::vector{target});
  for (int taps = 0; taps < 2; ++taps) findAll<HeroButton>().front()->tap();  // somebody else's
  EXPECT_EQ(standing(), std::vector{target}) << "nobody takes his place";
  player.press("ArmyScript.Exit");
  player.wait(1);
  EXPECT_EQ(standing(), before);
  EXPECT_TRUE(player.canPress("EventDialog.XuanXiang1")) << "he can still run";
  EXPECT_FALSE(player.canPress("EventDialog.XiaoHui")) << "and nothing else";
  line();
  player.press("ChuangGuanController.QueRenButton");
  ASSERT_TRUE(player.waitForScene("scene2"));
  EXPECT_EQ(battle::land(), "野战_荒地");
  EXPECT_EQ(battle::commander(), "GuiYing");
  player.wait(1);
  player.press("hide lesson");
  player.press("MainManagerController.StartZhanDou");
  const std::vector<Ref<Object>> ours = findTagged("Player");
  ASSERT_EQ(ours.size(), 1u);
  EXPECT_EQ(ours[0]->get<VariableController>()->RoalTags, target);

  SavedInt("ZhenWangLv") = 0;
  player.wait(3);
  verbs::hurt(*ours[0]->get<VariableController>(), PlayerHealth::rout);
  leaveBattle(player);
  ASSERT_TRUE(player.waitForScene("senceB"));
  EXPECT_FALSE(roster::Member(target).here());
  for (const roster::Member member : roster::members()) EXPECT_EQ(member.action(), roster::rested) << member.place();
}

TEST_F(Stories, GiveOnlyGearThatExists) {
  for (int cell = 0; cell < 25; ++cell) warehouseCell(cell).clear();
  roster::Member(0).level() = 1;
  for (int k = 0; k < 100; ++k) take("SuiJiShiJian0", {3});
  for (int cell = 0; cell < 25; ++cell) EXPECT_FALSE(GearRecord(warehouseCell(cell).tag()).name().empty()) << cell;
}

TEST_F(Stories, FindTheLastFreeCellForGear) {
  for (int cell = 0; cell < warehouse::allCells; ++cell) warehouseCell(cell).write(Piece("LiangChanPeiJian", 100));
  const Place last = warehouseCell(warehouse::allCells - 1);
  for (const auto& [event, answer] : {std::pair{"ShiJian2_0", 1}, {"SuiJiShiJian0", 3}}) {
    last.clear();
    for (int tries = 0; tries < 40 && last.empty(); ++tries) take(event, {answer});
    EXPECT_FALSE(last.empty()) << event;
    EXPECT_FALSE(refuses()) << event;
  }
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

TEST_F(Stories, ComeAlthoughSomePlaceIsVisited) {
  beginRichRun(3);
  player.open("senceB");
  EXPECT_TRUE(player.sees("重要事件待处理!")) << "the bandits";
  EXPECT_EQ(findObject("event-reminder")->get<Button>()->look, "main") << "the next day waits for them";
  const auto& places = findOne<SuiJiFuBen>()->chapter().nodeControllers;
  (*std::ranges::find(places, 29, [](const auto& place) { return place->NodeTag; }))->XuanZeNode();
  findOne<ChuangGuanController>()->ChuFaJuDianShiJian();
  EXPECT_EQ(dialog().name(), "ShiJian4_7");
  player.pressText("离开");
  EXPECT_TRUE(player.sees("重要事件待处理!"));
}

// The rent buys a trade that has yet to grow.
TEST_F(Stories, LetTheTenantDevelopThePort) {
  beginRichRun(3);
  run::Node(29).power() = run::ourPower();
  player.open("senceB");
  const auto& places = findOne<SuiJiFuBen>()->chapter().nodeControllers;
  (*std::ranges::find(places, 29, [](const auto& place) { return place->NodeTag; }))->XuanZeNode();
  EXPECT_TRUE(player.canPress("ChuangGuanController.ChuFaJuDianShiJian"));
  player.press("ChuangGuanController.JinRuJuDian");
  EXPECT_TRUE(player.canPress("show development"));
}

// Nobody is met twice in a run, and what an account has once it doesn't find again.
TEST_F(Stories, GiveEverybodyAndEverythingOnce) {
  beginRichRun(2);
  player.open("senceB");
  run::event(0) = 1;
  run::Node(34).power() = run::ourPower();
  const auto campaign = findOne<SuiJiFuBen>();
  const auto comes = [&] { return campaign->MeiHuiHeShiJianDiaoYong(), campaign->ShiJianTag == 1; };
  EXPECT_TRUE(comes());
  roster::tavernOffer(3) = "QingChi";
  GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi("QingChi", 5);
  EXPECT_FALSE(comes());
  EXPECT_TRUE(roster::tavernOffer(3).empty());
  EXPECT_FALSE(GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi("QingChi", 5));

  take("ShiJian3_1", {3});
  EXPECT_TRUE(player.sees("青龙剑"));
  heirlooms::inRun("QingLongShenJian") = "已使用";  // he has claimed it
  take("ShiJian3_1", {3});
  EXPECT_FALSE(player.sees("青龙剑"));
  EXPECT_EQ(heirlooms::inRun("QingLongShenJian"), "已使用");

  run::event(2) = 2;
  take("ShiJian2_5", {});
  EXPECT_FALSE(player.sees("雪乃的弓")) << "she has fallen";
}

// An heirloom that is won can be claimed, in this run and in the next.
TEST_F(Stories, FillTheVault) {
  SavedInt("ShiChuanHongYe_ShiJian") = 1;  // he was spared once
  run::difficulty() = 499;
  take("ShiJian4_6", {});
  EXPECT_FALSE(player.sees("获得装备")) << "it is not to be had";
  for (const auto& [event, won] : {std::pair("ShiJian4_6", "SanRiYue"), {"ShiJian4_13", "SiShenZhiZhang"}}) {
    run::difficulty() = 500;
    take(event, {1});
    for (const char* when : {"now", "later"}) {
      const auto vault = findOne<ChuanChengJieMian>();
      vault->ShuaXinXianShi();
      EXPECT_EQ(std::ranges::count(vault->jnlist, won, [](const auto& each) { return each->ZhuangBeiTag; }), 1) << when;
      EXPECT_EQ(heirlooms::claim(won), heirlooms::Answer::done);
      EXPECT_GE(accountCopy(won).read().refine, 85) << won;
      run::begin();
    }
    for (const int difficulty : {100, 500}) {
      run::difficulty() = difficulty;
      take(event, {1});
      EXPECT_FALSE(player.sees("难度500以上")) << "there is nothing more to be had";
    }
  }
}

TEST_F(Stories, WaitForWhoeverMakesRoom) {
  beginRichRun(2);
  run::event(0) = 1;
  run::Node(34).power() = run::ourPower();
  musterArmy(roster::places);
  run::difficulty() = 200;
  player.open("senceB");
  player.press("SuiJiFuBen.DianJiShiJianChuFa");
  EXPECT_FALSE(player.canPress("EventDialog.XiaoHui")) << "room would not help";
  run::difficulty() = 300;
  player.open("senceB");
  player.pressText("稍后再来");
  player.press("SuiJiFuBen.DianJiShiJianChuFa");
  player.press("EventDialog.XuanXiang1");
  EXPECT_TRUE(player.sees("我会在这里等你")) << "and so she does";
  player.press("EventDialog.XiaoHui");
  player.press("SuiJiFuBen.XiaHuiHe");
  EXPECT_EQ(run::day(), 2) << "the war goes on meanwhile";
  player.open("senceB");
  EXPECT_FALSE(player.sees("重要事件待处理"));
  roster::freeSlot(8);
  player.open("senceB");
  musterArmy(roster::places);  // somebody else is hired before she is asked
  player.press("SuiJiFuBen.DianJiShiJianChuFa");
  player.press("EventDialog.XuanXiang1");
  EXPECT_TRUE(player.sees("我会在这里等你"));
  player.press("EventDialog.XiaoHui");
  for (const int event : {3, 4, 8}) run::event(event) = 1;
  for (const int goal : {1, 2}) run::Node(goal).power() = run::ourPower();
  run::event(1) = 0;  // the war is won before she was asked, and would end without her
  player.open("senceB");
  for (const bool again : {false, true}) {
    player.press("SuiJiFuBen.DianJiShiJianChuFa");
    player.press("EventDialog.XuanXiang1");
    EXPECT_EQ(player.sees("我会在这里等你"), !again) << "the war ends";
    player.press("EventDialog.XiaoHui");
    EXPECT_EQ(player.sees("狼烟散了"), again) << "but nobody holds it up";
  }
  roster::freeSlot(8);
  player.open("senceB");
  player.press("SuiJiFuBen.DianJiShiJianChuFa");
  EXPECT_FALSE(player.sees("队伍已满"));
  EXPECT_FALSE(player.canPress("EventDialog.XiaoHui"));
  player.press("EventDialog.XuanXiang1");
  EXPECT_TRUE(player.sees("青螭已加入队伍"));
}

TEST_F(Stories, LeaveTheGunnersCampToWhoeverCannotPayThem) {
  SavedInt{money::gold} = 2999999;
  take("ShiJian3_7", {3});
  EXPECT_TRUE(offered(dialog().TuiChuButton)) << "he may go and get the money";
  dialog().XuanXiang2();
  EXPECT_EQ(SavedInt(money::gold), 3099999);
}

// Bandits and assassins whose day has passed unheard come later; pirates don't.
TEST_F(Stories, ComeAgainAfterTheirDay) {
  beginRichRun(3);
  player.open("senceB");
  const auto campaign = findOne<SuiJiFuBen>();
  run::day() = 9;
  for (const auto& [number, comes] : {std::pair(0, true), {3, false}, {4, true}}) {
    for (const int each : {0, 3, 4}) run::event(each) = 50;
    run::event(number) = 8;
    campaign->MeiHuiHeShiJianDiaoYong();
    EXPECT_EQ(campaign->ShiJianTag == number, comes) << number;
    if (!comes) continue;
    campaign->DianJiShiJianChuFa();
    EXPECT_TRUE(findOne<EventDialog>());
    destroy(dialog().object());
    SavedInt("ShiJianChuFa") = 0;
  }
}

// Some things happen without a paper. None takes a place that the player holds, but for the rift that opens again.
TEST_F(Stories, HappenOnTheMapToo) {
  struct Case {
    int chapter;
    std::vector<int> held, waiting;  // the player's places, and the events that have not been yet
    std::string_view told;
    int place;
    std::string_view power;
  };
  const Case cases[] = {
      {1, {8}, {6}, "神秘势力从废弃山洞撤出后迅速扩散", 26, "中立"},
      {1, {8, 26}, {6}, "重要事件待处理", 26, "赵军"},
      {2, {2}, {3, 8}, "我军发现了东国的炮兵营地", 2, "赵军"},
      {3, {30}, {}, "诺比斯似乎也出现在此处", 30, "未知"},
  };
  for (const Case& one : cases) {
    SCOPED_TRACE(one.told);
    beginRichRun(one.chapter);
    for (int k = 0; k < 16; ++k) run::event(k) = one.chapter == 3 && k < 5 ? 50 : 1;
    if (one.chapter == 3) run::event(9) = 2;
    for (const int event : one.waiting) run::event(event) = 0;
    for (const int node : one.held) run::Node(node).power() = run::ourPower();
    player.open("senceB");
    EXPECT_TRUE(player.sees(one.told));
    EXPECT_EQ(run::Node(one.place).power(), one.power);
    const std::string flag = powers::flagOf(std::string(one.power)).path();
    EXPECT_TRUE(std::ranges::any_of(findAll<NodeController>(), [&](const Ref<NodeController>& node) {
      return node->NodeTag == one.place && node->ShiLiTuBiao->picture.path() == flag;
    }));
  }
}

TEST_F(Stories, FindHiddenPlacesAnewInEachRun) {
  beginRichRun(2);
  run::event(0) = 2;
  player.open("senceB");
  const auto campaign = findOne<SuiJiFuBen>();
  const Ref<Object> peak = campaign->chapter().ShiJianJuDianXianShi.at(0);
  EXPECT_TRUE(peak->shown());
  campaign->NewMaoXian_0();
  EXPECT_FALSE(peak->shown());
}

// What the map has announced is there until the day is over, also after battles and new starts.
TEST_F(Stories, WaitForTheRestOfTheDay) {
  const auto announced = [&] {
    player.open("senceB");
    return player.sees("普通事件待处理!");
  };
  while (!announced()) {}
  for (int looks = 0; looks < 10; ++looks) ASSERT_TRUE(announced());
  player.press("SuiJiFuBen.DianJiShiJianChuFa");
  destroy(dialog().object());
  for (int looks = 0; looks < 10; ++looks) ASSERT_FALSE(announced()) << "one a day";
}

TEST_F(Stories, WaitWhileNobodyCanFight) {
  tireArmy();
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
  player.press("EventDialog.XiaoHui");
  EXPECT_EQ(run::event(11), 1);
}
