#include "campaign/chapters/schedule.h"

#include <algorithm>

#include "campaign/chapters/attacks.h"
#include "campaign/chapters/chapter.h"
#include "campaign/events/chapter4.h"
#include "campaign/events/fights.h"
#include "campaign/events/stages.h"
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

bool notYet(int event) {
  const int stage = run::event(event);
  return stage == 0 || (stage < 0 && roster::findPlace() >= 0) || (stage == story::waiting && goalReached());
}
template <int node>
bool held(int) {
  return run::Node(node).ours();
}
// A node that the player has taken opens the event, once.
template <int node>
bool taken(int event) {
  return held<node>(event) && notYet(event);
}
// A place that the map has hidden is found.
template <int mark>
void found(ZhanYiJieDianGuanLi& chapter, int) {
  chapter.reveal(mark);
}

// --- Chapter 1 ----------------------------------------------------------------------------------------------------

void afterTheFalseSurrender(ZhanYiJieDianGuanLi& chapter, int event) {
  if (fights::won(event)) {
    chapter.tell("一场血战之后，杨维的伏兵被击溃了，\r\n谷城仍在我们手里。");
  } else {
    chapter.tell("杨维夺回了谷城。\r\n撤退途中军资全部丢失，军粮也所剩无几。");
    run::funds() = 0;
    keepOf(run::grain(), rng().between(0.1f, 0.2f));
    story::valleyTownFalls();
  }
  run::event(event) = 1;
}

void afterTheBeast(ZhanYiJieDianGuanLi& chapter, int event) {
  if (fights::won(event)) {
    chapter.tell("成功击败豹哥的部队,我军继续前进!");
  } else {
    chapter.tell("你被豹哥的部队击败了,我军损失了30%的物资");
    keepOf(run::funds(), 0.7f);
    keepOf(run::grain(), 0.7f);
  }
  run::event(event) = 1;
}

// Whoever believed the envoy finds him in the town when he comes back.
bool yangWeiCalls(int event) {
  return run::Node(7).ours() && (notYet(event) || run::event(event) == story::YangWei::inTown);
}

// The event may have been put off to a later day.
bool coalFound(int event) {
  const int stage = run::event(event);
  return run::Node(98).ours() && (stage == 0 || (stage > 1 && stage <= run::day()));
}

// Behind the rift waits whoever has not joined the player yet.
bool somebodyBehindTheRift(int event) {
  if (!run::Node(102).ours()) return false;
  if (dungeon::unlocked() == 0) return true;
  if (!notYet(event)) return false;
  return (run::difficulty() >= 500 && story::stranger("HeiYiJianKe")) ||
         (run::difficulty() >= 800 && story::stranger("ShanYueDZ"));
}

constexpr Step chapter1[] = {
    {fights::over, "ShiJian1_3", afterTheFalseSurrender},
    {fights::over, "ShiJian1_5", afterTheBeast},
    {taken<90>, "ShiJian1_0"},
    {taken<16>, "ShiJian1_1"},
    {taken<94>, "ShiJian1_2"},
    {yangWeiCalls, "ShiJian1_3"},
    {taken<96>, "ShiJian1_4", 5},
    {taken<93>, "ShiJian1_5", 6},
    {taken<3>, "ShiJian1_6", 8},
    {taken<10>, "ShiJian1_7", 9},
    {coalFound, "ShiJian1_8", 10},
    {taken<100>, "ShiJian1_9", 11},
    {somebodyBehindTheRift, "ShiJian1_10", 12},
    {held<1>, "ShiJian1_11", theEnd},
};

// --- Chapter 2 ----------------------------------------------------------------------------------------------------

// Whoever hid in the cave has left before the player came, and beasts have moved in.
void caveEmpties(ZhanYiJieDianGuanLi& chapter, int event) {
  story::rewrite(26, {.power = "中立", .commander = "LangWang", .officers = {{"HeiLang", "HeiLang", "MaFeng", "DuXie"}},
                      .level = 12, .soldiers = 10, .troops = "动物"});
  chapter.tell("神秘势力从废弃山洞撤出后迅速扩散....");
  run::event(event) = 1;
  story::showMap();
}

constexpr Step chapter2[] = {
    {fights::over, "ShiJian2_1", [](ZhanYiJieDianGuanLi&, int event) { run::event(event) = 1; }},
    {notYet, "ShiJian2_0"},
    {[](int event) { return taken<16>(event) && !story::inArmy("YanShiSi"); }, "ShiJian2_1"},
    {[](int event) { return taken<6>(event) && story::stranger("YuTianXueNai"); }, "ShiJian2_2"},
    {taken<103>, "ShiJian2_3"},
    {[](int event) { return taken<16>(event) && story::stranger("OuYangQiLin"); }, "ShiJian2_4"},
    {taken<26>, "ShiJian2_6"},
    {[](int event) { return taken<8>(event) && !held<26>(event); }, "ShiJian2_6", caveEmpties},
    {held<1>, "ShiJian2_5", theEnd},
};

// --- Chapter 3 ----------------------------------------------------------------------------------------------------

bool envoyRefused(int event) { return run::event(event) == story::Envoy::refused; }

// What the East hides there is found once its capital has fallen, and stays found when that is lost again.
bool campInReach(int) { return taken<2>(3) || run::event(8) != 0; }

void campFound(ZhanYiJieDianGuanLi& chapter, int) {
  if (const SavedInt told = run::event(8); told == 0) {
    chapter.tell("我军发现了东国的炮兵营地!");
    told = 1;
  }
  chapter.reveal(1);
}

constexpr Step chapter3[] = {
    {notYet, "ShiJian3_0"},
    {envoyRefused, "ShiJian3_0", found<0>},
    {[](int event) { return taken<34>(event) && !story::inArmy("QingChi"); }, "ShiJian3_1"},
    {taken<17>, "ShiJian3_2"},
    {taken<1>, "ShiJian3_3"},
    {taken<2>, "ShiJian3_4"},
    {[](int event) { return taken<7>(event) && story::stranger("OuYangQiLin"); }, "ShiJian3_5"},
    {[](int event) { return held<1>(event) && held<2>(event); }, "ShiJian3_6", theEnd},
    {campInReach, "", campFound},
    {[](int) { return taken<35>(story::cannonCamp) && ItemRecord("HuoPaoBingBao").owned() == 0; }, "ShiJian3_7", 6},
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
bool never(int) { return false; }

void afterTheBandits(ZhanYiJieDianGuanLi& chapter, int event) {
  const bool won = fights::won(event);
  if (run::enemyArmy().power() == "鬼侍部队")  // the raid at night, which may come on any day
    chapter.tell(won ? "你在与鬼侍的战斗中获胜了!" : "你在与鬼侍的战斗中失败了,损失一定的资源!");
  else
    chapter.tell(won ? "你在与山贼的战斗中获胜了,山贼2回合内不会再来骚扰你了!" : "你在与山贼的战斗中失败了,损失一定的资源!山贼们心满意足的走了,2回合内应该不会再来找你麻烦了!");
  if (!won) {
    keepOf(run::funds(), rng().between(0.7f, 0.9f));
    keepOf(run::grain(), rng().between(0.7f, 0.9f));
  }
  run::event(event) = run::day() + 2;
}

void afterTheAssassins(ZhanYiJieDianGuanLi& chapter, int event) {
  const std::string name = SavedText("ShiJian4_4_AnShaMuBiao_Name");
  chapter.tell(name + (fights::won(event) ? "击退了刺客!他们应该在短时间内不会再来了" : "在与刺客的战斗中失败了!"));
  run::event(event) = run::day() + rng().between(2, 4);
}

void afterThePort(ZhanYiJieDianGuanLi& chapter, int event) {
  const bool won = fights::won(event);
  chapter.tell(won ? "在与港口守军战斗中胜利了!\r\n<color=red>塔莉丝好对你产生敌意!</color>" : "在与港口守军战斗中失败了!\r\n<color=red>塔莉丝好对你产生敌意!无法与港口继续交易了!</color>");
  SavedInt("TaLiSi_ShiJian") = 1;
  run::event(event) = won ? run::day() + 1 : story::portClosed;
}

void princeTakesOver(ZhanYiJieDianGuanLi& chapter, int event) {
  chapter.tell("在与赵宇军的战斗中失败了,部分据点被赵宇军占领!");
  run::event(event) = story::Usurper::fought;
  story::usurperMovesIn();
}

// A lost battle is settled further up.
bool princeBeaten(int) { return fights::over(1); }

bool informerHeard(int event) { return run::event(event) == story::Informer::heard; }

// Whoever left it open, and met the elder, has to fight for it once more.
bool riftStirs(int event) {
  const int elder = run::event(12);
  return run::event(event) == story::Rift::open && (elder == story::Elder::killed || elder == story::Elder::freed);
}

void riftReturns(ZhanYiJieDianGuanLi& chapter, int event) {
  const bool elder = run::event(12) == story::Elder::killed;
  chapter.tell(elder ? "异界裂缝似乎出现了新的怪物!诺比斯似乎也出现在此处!" : "异界裂缝似乎出现了新的怪物!");
  run::event(12) = story::Elder::back;
  run::event(event) = story::Rift::swarming;
  story::rewrite(30, {.name = "异界裂缝", .power = "未知", .commander = elder ? "NuoBiSi" : "MaoMoNvLingZhu",
                      .officers = {{"MaoMoNv", "MaoMoNv", "MaoMoNv", "MaoMoNv"}}, .level = 35, .soldiers = 20, .troops = "亡灵"});
  run::eventToday() = 1;
  story::showMap();
}

bool swarmBeaten(int event) {
  return taken<30>(event) && run::event(9) == story::Rift::swarming && run::event(12) == story::Elder::back;
}

// The days change every garrison, but not those that a story brings.
void guardsStay(ZhanYiJieDianGuanLi&, int) {
  if (heldBy(29, "雇佣兵船队")) story::rewrite(29, story::portGuard);
  if (heldBy(32, "起义军")) story::rewrite(32, story::mineGuard);
}

void mineInReach(ZhanYiJieDianGuanLi& chapter, int event) {
  const int state = run::event(event);
  if ((state >= story::Mine::destroyed && state <= story::Mine::helped) || !story::inArmy("BuChenQiYin")) chapter.reveal(1);
}

void afterTheMine(ZhanYiJieDianGuanLi& chapter, int event) {
  const bool won = fights::won(event);
  chapter.tell(won ? "在与赤山矿场的守卫军战斗中胜利了,获得了强化焦炭*30,精炼水晶*20\r\n<color=red>赤山矿场已被摧毁</color>" : "在与赤山矿场的守卫军战斗中失败了,当地流民好感度-><color=red>敌对</color>");
  run::event(event) = won ? story::Mine::destroyed : story::Mine::hostile;
  if (!won) return;
  ItemRecord("QiangHuaJiaoTan").owned() += 30;
  ItemRecord("JingLianShuiJing").owned() += 20;
  story::rewrite(32, {.name = "赤山矿场", .power = "中立", .commander = "BuChenQiYin_WuShiPiFu",
                      .officers = {{"WuShi_ZhongQi", "WuShi_ZhongQi", "", ""}}, .level = 13, .soldiers = 20, .troops = "1章军队低级",
                      .terrain = "军营", .trade = 50, .tradeLimit = 90, .farming = 0, .farmingLimit = 0});
  story::showMap();
}

constexpr Step chapter4[] = {
    {[](int) { return true; }, "", guardsStay},
    {fights::over, "ShiJian4_0", afterTheBandits},
    {fights::over, "ShiJian4_4", afterTheAssassins},
    {fights::over, "ShiJian4_7", afterThePort},
    {fights::over, "ShiJian4_14", afterTheMine},
    {[](int event) { return fights::over(event) && !fights::won(event); }, "ShiJian4_1", princeTakesOver},
    {[](int event) { return heldBy(12, "山贼") && quietDay() && again(event, 0); }, "ShiJian4_0"},
    {[](int event) { return notYet(event) && run::day() >= 10; }, "ShiJian4_1"},
    {[](int event) { return taken<12>(event) && !story::inArmy("LiWenJun"); }, "ShiJian4_2"},
    {[](int event) { return heldBy(8, "海贼") && quietDay() && onTheDay(event, 3); }, "ShiJian4_3"},
    {[](int event) { return heldBy(31, "东军") && quietDay() && again(event, 5); }, "ShiJian4_4"},
    {taken<28>, "ShiJian4_5"},
    {informerHeard, "ShiJian4_5", found<0>},
    {taken<1>, "ShiJian4_6"},
    {princeBeaten, "ShiJian4_8"},
    {[](int event) { return taken<2>(event) && attacks::power(1) == "赵宇军"; }, "ShiJian4_8", 9},
    {taken<30>, "ShiJian4_9", 10},
    {riftStirs, "ShiJian4_9", riftReturns},
    {taken<8>, "ShiJian4_10", 11},
    {taken<6>, "ShiJian4_11", 12},
    {taken<23>, "ShiJian4_12", 13},
    {swarmBeaten, "ShiJian4_13", 14},
    {held<14>, "ShiJian4_14", mineInReach},
    {held<1>, "ShiJian4_15", theEnd},
    // These two open at their places on the map.
    {never, "ShiJian4_7"},
    {never, "ShiJian4_14", 15},
};

// --- Chapter 5 ----------------------------------------------------------------------------------------------------

// All that the chosen side has to take.
bool goalsReached(int) { return run::goalsTaken(); }

constexpr Step chapter5[] = {
    {notYet, "ShiJian5_0", theSide},
    {fights::over, "ShiJian5_0", afterTheBandits},
    {goalsReached, "ShiJian5_End", theEnd},
};

}  // namespace

// Otherwise an offer would open another event.
static constexpr bool tagsDiffer(std::span<const Step> steps) {
  return std::ranges::all_of(steps, [steps](const Step& step) {
    return step.tag < 0 || std::ranges::count(steps, step.tag, &Step::tag) == 1;
  });
}

std::span<const Step> stepsOf(int chapter) {
  constexpr std::span<const Step> chapters[] = {chapter1, chapter2, chapter3, chapter4, chapter5};
  static_assert(std::ranges::all_of(chapters, tagsDiffer), "give the new event a tag that is free in its chapter");
  return chapter >= 0 && chapter < 5 ? chapters[chapter] : std::span<const Step>();
}

bool goalReached() {
  return std::ranges::any_of(stepsOf(run::chapter()),
                             [](const Step& step) { return step.tag == theEnd && step.due(step.number); });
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
