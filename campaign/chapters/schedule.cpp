#include "campaign/chapters/schedule.h"

#include <algorithm>

#include "campaign/chapters/attacks.h"
#include "campaign/chapters/chapter.h"
#include "campaign/events/chapter4.h"
#include "campaign/events/fights.h"
#include "campaign/events/story.h"
#include "platform/random.h"
#include "store/dungeon.h"
#include "store/node.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/run.h"

namespace schedule {
namespace {

void keepOf(const SavedInt& store, float part) { store = partOf(store, part); }

// A node that the player has taken opens the event of this number, once.
template <int node, int event>
bool taken() {
  return run::Node(node).ours() && run::event(event) == 0;
}
// The battle that this event has begun is over. That is told before anything else happens.
template <int event>
bool fought() {
  return fights::over(event);
}
// A place that the map has hidden is found.
template <int mark>
void found(ZhanYiJieDianGuanLi& chapter) {
  chapter.reveal(mark);
}

// --- Chapter 1 ----------------------------------------------------------------------------------------------------

void afterTheFalseSurrender(ZhanYiJieDianGuanLi& chapter) {
  if (fights::won(3)) {
    chapter.tell("一场血战之后，杨维的伏兵被击溃了，\r\n谷城仍在我们手里。");
  } else {
    chapter.tell("杨维夺回了谷城。\r\n撤退途中军资全部丢失，军粮也所剩无几。");
    run::funds() = 0;
    keepOf(run::grain(), rng().between(0.1f, 0.2f));
    story::valleyTownFalls();
  }
  run::event(3) = 1;
}

void afterTheBeast(ZhanYiJieDianGuanLi& chapter) {
  if (fights::won(5)) {
    chapter.tell("成功击败豹哥的部队,我军继续前进!");
  } else {
    chapter.tell("你被豹哥的部队击败了,我军损失了30%的物资");
    keepOf(run::funds(), 0.7f);
    keepOf(run::grain(), 0.7f);
  }
  run::event(5) = 1;
}

// Whoever believed the envoy finds him in the town when he comes back.
bool yangWeiCalls() { return run::Node(7).ours() && (run::event(3) == 0 || run::event(3) == 2); }

// The event may have been put off to a later day.
bool coalFound() {
  const int stage = run::event(8);
  return run::Node(98).ours() && (stage == 0 || (stage > 1 && stage <= run::day()));
}

// Behind the rift waits whoever has not joined the player yet.
bool somebodyBehindTheRift() {
  if (!run::Node(102).ours()) return false;
  if (dungeon::unlocked() == 0) return true;
  if (run::event(10) != 0) return false;
  return (run::difficulty() >= 500 && story::stranger("HeiYiJianKe")) ||
         (run::difficulty() >= 800 && story::stranger("ShanYueDZ"));
}

constexpr Step chapter1[] = {
    {fought<3>, afterTheFalseSurrender},
    {fought<5>, afterTheBeast},
    {taken<90, 0>, 0, "ShiJian1_0"},
    {taken<16, 1>, 1, "ShiJian1_1"},
    {taken<94, 2>, 2, "ShiJian1_2"},
    {yangWeiCalls, 3, "ShiJian1_3"},
    {taken<96, 4>, 5, "ShiJian1_4"},
    {taken<93, 5>, 6, "ShiJian1_5"},
    {taken<3, 6>, 8, "ShiJian1_6"},
    {taken<10, 7>, 9, "ShiJian1_7"},
    {coalFound, 10, "ShiJian1_8"},
    {taken<100, 9>, 11, "ShiJian1_9"},
    {somebodyBehindTheRift, 12, "ShiJian1_10"},
    {[] { return run::Node(1).ours(); }, theEnd, "ShiJian1_11"},
};

// --- Chapter 2 ----------------------------------------------------------------------------------------------------

// Whoever hid in the cave has left before the player came, and beasts have moved in.
void caveEmpties(ZhanYiJieDianGuanLi& chapter) {
  story::rewrite(26, {.power = "中立", .commander = "LangWang", .officers = {{"HeiLang", "HeiLang", "MaFeng", "DuXie"}},
                      .level = 12, .soldiers = 10, .troops = "动物"});
  chapter.tell("神秘势力从废弃山洞撤出后迅速扩散....");
  run::event(6) = 1;
}

constexpr Step chapter2[] = {
    {fought<1>, [](ZhanYiJieDianGuanLi&) { run::event(1) = 1; }},
    {[] { return run::event(0) == 0; }, 0, "ShiJian2_0"},
    {[] { return taken<16, 1>() && !story::inArmy("YanShiSi"); }, 1, "ShiJian2_1"},
    {[] { return taken<6, 2>() && story::stranger("YuTianXueNai"); }, 2, "ShiJian2_2"},
    {taken<103, 3>, 3, "ShiJian2_3"},
    {[] { return taken<16, 4>() && story::stranger("OuYangQiLin"); }, 4, "ShiJian2_4"},
    {taken<26, 6>, 6, "ShiJian2_6"},
    {taken<8, 6>, caveEmpties},
    {[] { return run::Node(1).ours(); }, theEnd, "ShiJian2_5"},
};

// --- Chapter 3 ----------------------------------------------------------------------------------------------------

bool envoyRefused() { return run::event(0) == 2; }

// What the East hides there is found once its capital has fallen.
void campFound(ZhanYiJieDianGuanLi& chapter) {
  if (run::event(8) == 0) {
    chapter.tell("我军发现了东国的炮兵营地!");
    run::event(8) = 1;
  }
  chapter.reveal(1);
}

constexpr Step chapter3[] = {
    {[] { return run::event(0) == 0; }, 0, "ShiJian3_0"},
    {envoyRefused, found<0>},
    {[] { return taken<34, 1>() && !story::inArmy("QingChi"); }, 1, "ShiJian3_1"},
    {taken<17, 2>, 2, "ShiJian3_2"},
    {taken<1, 3>, 3, "ShiJian3_3"},
    {taken<2, 4>, 4, "ShiJian3_4"},
    {[] { return taken<7, 5>() && story::stranger("OuYangQiLin"); }, 5, "ShiJian3_5"},
    {[] { return run::Node(1).ours() && run::Node(2).ours(); }, theEnd, "ShiJian3_6"},
    {[] { return run::Node(2).ours() && run::event(3) == 0; }, campFound},
    {[] { return taken<35, 9>() && ItemRecord("HuoPaoBingBao").owned() == 0; }, 6, "ShiJian3_7"},
};

// --- Chapter 4 ----------------------------------------------------------------------------------------------------

bool heldBy(int node, std::string_view power) { return run::Node(node).power() == power; }
bool quietDay() { return run::eventToday() == 0; }
// First from this day on, then from the day that the event has set.
bool again(int event, int firstDay) { return run::day() >= std::max<int>(firstDay, run::event(event)); }
// ... or on that day only: whoever finds nobody then stays away.
bool onTheDay(int event, int firstDay) {
  return run::event(event) == 0 ? run::day() >= firstDay : run::event(event) == run::day();
}
bool never() { return false; }

void afterTheBandits(ZhanYiJieDianGuanLi& chapter) {
  const bool won = fights::won(0);
  if (run::enemyArmy().power() == "鬼侍部队")  // the raid at night, which may come on any day
    chapter.tell(won ? "你在与鬼侍的战斗中获胜了!" : "你在与鬼侍的战斗中失败了,损失一定的资源!");
  else
    chapter.tell(won ? "你在与山贼的战斗中获胜了,山贼2回合内不会再来骚扰你了!" : "你在与山贼的战斗中失败了,损失一定的资源!山贼们心满意足的走了,2回合内应该不会再来找你麻烦了!");
  if (!won) {
    keepOf(run::funds(), rng().between(0.7f, 0.9f));
    keepOf(run::grain(), rng().between(0.7f, 0.9f));
  }
  run::event(0) = run::day() + 2;
}

void afterTheAssassins(ZhanYiJieDianGuanLi& chapter) {
  const std::string name = SavedText("ShiJian4_4_AnShaMuBiao_Name");
  chapter.tell(name + (fights::won(4) ? "击退了刺客!他们应该在短时间内不会再来了" : "在与刺客的战斗中失败了!"));
  run::event(4) = run::day() + rng().between(2, 4);
}

void afterThePort(ZhanYiJieDianGuanLi& chapter) {
  const bool won = fights::won(7);
  chapter.tell(won ? "在与港口守军战斗中胜利了!\r\n<color=red>塔莉丝好对你产生敌意!</color>" : "在与港口守军战斗中失败了!\r\n<color=red>塔莉丝好对你产生敌意!无法与港口继续交易了!</color>");
  SavedInt("TaLiSi_ShiJian") = 1;
  run::event(7) = won ? run::day() + 1 : story::portClosed;
}

void princeTakesOver(ZhanYiJieDianGuanLi& chapter) {
  chapter.tell("在与赵宇军的战斗中失败了,部分据点被赵宇军占领!");
  attacks::capital(1) = 2;
  attacks::power(1) = "赵宇军";
  story::usurperMovesIn();
  run::event(1) = 3;
  story::showMap();
}

bool informerHeard() { return run::event(5) == 2; }

// Whoever left it open, and met the elder, has to fight for it once more.
bool riftStirs() {
  const int elder = run::event(12);
  return run::event(9) == story::Rift::open && (elder == story::Elder::killed || elder == story::Elder::freed);
}

void riftReturns(ZhanYiJieDianGuanLi& chapter) {
  const bool elder = run::event(12) == story::Elder::killed;
  chapter.tell(elder ? "异界裂缝似乎出现了新的怪物!诺比斯似乎也出现在此处!" : "异界裂缝似乎出现了新的怪物!");
  run::event(12) = story::Elder::back;
  run::event(9) = story::Rift::swarming;
  story::rewrite(30, {.name = "异界裂缝", .power = "未知", .commander = elder ? "NuoBiSi" : "MaoMoNvLingZhu",
                      .officers = {{"MaoMoNv", "MaoMoNv", "MaoMoNv", "MaoMoNv"}}, .level = 35, .soldiers = 20, .troops = "亡灵"});
  run::eventToday() = 1;
  story::showMap();
}

bool swarmBeaten() {
  return taken<30, 13>() && run::event(9) == story::Rift::swarming && run::event(12) == story::Elder::back;
}

// The days change every garrison, but not those that a story brings.
void guardsStay(ZhanYiJieDianGuanLi&) {
  if (heldBy(29, "雇佣兵船队")) story::rewrite(29, story::portGuard);
  if (heldBy(32, "起义军")) story::rewrite(32, story::mineGuard);
}

void mineInReach(ZhanYiJieDianGuanLi& chapter) {
  const int state = run::event(14);
  if ((state >= story::Mine::destroyed && state <= story::Mine::helped) || !story::inArmy("BuChenQiYin")) chapter.reveal(1);
}

void afterTheMine(ZhanYiJieDianGuanLi& chapter) {
  const bool won = fights::won(14);
  chapter.tell(won ? "在与赤山矿场的守卫军战斗中胜利了,获得了强化焦炭*30,精炼水晶*20\r\n<color=red>赤山矿场已被摧毁</color>" : "在与赤山矿场的守卫军战斗中失败了,当地流民好感度-><color=red>敌对</color>");
  run::event(14) = won ? story::Mine::destroyed : story::Mine::hostile;
  if (!won) return;
  ItemRecord("QiangHuaJiaoTan").owned() += 30;
  ItemRecord("JingLianShuiJing").owned() += 20;
  story::rewrite(32, {.name = "赤山矿场", .power = "中立", .commander = "BuChenQiYin_WuShiPiFu",
                      .officers = {{"WuShi_ZhongQi", "WuShi_ZhongQi", "", ""}}, .level = 13, .soldiers = 20, .troops = "1章军队低级",
                      .terrain = "军营", .trade = 50, .tradeLimit = 90, .farming = 0, .farmingLimit = 0});
  story::showMap();
}

constexpr Step chapter4[] = {
    {[] { return true; }, guardsStay},
    {fought<0>, afterTheBandits},
    {fought<4>, afterTheAssassins},
    {fought<7>, afterThePort},
    {fought<14>, afterTheMine},
    {[] { return fought<1>() && !fights::won(1); }, princeTakesOver},
    {[] { return heldBy(12, "山贼") && quietDay() && again(0, 0); }, 0, "ShiJian4_0"},
    {[] { return run::event(1) == 0 && run::day() >= 10; }, 1, "ShiJian4_1"},
    {[] { return taken<12, 2>() && !story::inArmy("LiWenJun"); }, 2, "ShiJian4_2"},
    {[] { return heldBy(8, "海贼") && quietDay() && onTheDay(3, 3); }, 3, "ShiJian4_3"},
    {[] { return heldBy(31, "东军") && quietDay() && again(4, 5); }, 4, "ShiJian4_4"},
    {taken<28, 5>, 5, "ShiJian4_5"},
    {informerHeard, found<0>},
    {taken<1, 6>, 6, "ShiJian4_6"},
    {fought<1>, 8, "ShiJian4_8"},
    {[] { return taken<2, 8>() && attacks::power(1) == "赵宇军"; }, 9, "ShiJian4_8"},
    {taken<30, 9>, 10, "ShiJian4_9"},
    {riftStirs, riftReturns},
    {taken<8, 10>, 11, "ShiJian4_10"},
    {taken<6, 11>, 12, "ShiJian4_11"},
    {taken<23, 12>, 13, "ShiJian4_12"},
    {swarmBeaten, 14, "ShiJian4_13"},
    {[] { return run::Node(14).ours(); }, mineInReach},
    {[] { return run::Node(1).ours(); }, theEnd, "ShiJian4_15"},
    // These two open at their places on the map.
    {never, 7, "ShiJian4_7"},
    {never, 15, "ShiJian4_14"},
};

// --- Chapter 5 ----------------------------------------------------------------------------------------------------

// All that the chosen side has to take.
bool goalsReached() {
  for (int k = 0; k < run::goals; ++k)
    if (const int node = run::goal(k); node >= 0 && !run::Node(node).ours()) return false;
  return true;
}

constexpr Step chapter5[] = {
    {[] { return run::event(0) == 0; }, 0, "ShiJian5_0"},
    {fought<0>, afterTheBandits},
    {goalsReached, theEnd, "ShiJian5_End"},
};

}  // namespace

std::span<const Step> stepsOf(int chapter) {
  constexpr std::span<const Step> chapters[] = {chapter1, chapter2, chapter3, chapter4, chapter5};
  return chapter >= 0 && chapter < 5 ? chapters[chapter] : std::span<const Step>();
}

std::span<const std::string_view> randomEvents(int chapter) {
  // The merchant also walks through the dungeons, so his script stands there.
  static constexpr std::string_view events[] = {"SuiJiShiJian0", "SuiJiShiJian1", "SuiJiShiJian2", "SuiJiShiJian3",
                                                "SuiJiShiJian4", "TongYongSuiJiShiJian_0", "SuiJiShiJian5"};
  // Only the last chapters know how the raid ends.
  return std::span(events).first(chapter >= 3 ? 7 : 6);
}

bool assassinsCome() {
  if (!again(4, 5)) return false;
  if (run::event(4) == 0 || quietDay()) return true;
  run::event(4) = run::day() + 1;
  return false;
}

}  // namespace schedule
