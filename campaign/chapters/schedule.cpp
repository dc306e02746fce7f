#include "campaign/chapters/schedule.h"

#include "campaign/chapters/chapter.h"
#include "campaign/events/story.h"
#include "campaign/run/node.h"
#include "campaign/run/run.h"
#include "platform/random.h"
#include "roster/roster.h"
#include "store/battle.h"

namespace schedule {
namespace {

constexpr int fighting = 999;  // the event has begun a battle

bool won() { return battle::result() == "战斗胜利"; }
void keepOf(const SavedInt& store, float part) { store = whole(part * static_cast<float>(store)); }

// A node that the player has taken opens the event of this number, once.
template <int node, int event>
bool taken() {
  return run::Node(node).ours() && run::event(event) == 0;
}
template <int event>
bool fought() {
  return run::event(event) == fighting;
}

// --- Chapter 1 ----------------------------------------------------------------------------------------------------

void afterTheFalseSurrender(ZhanYiJieDianGuanLi& chapter) {
  if (won()) {
    chapter.tell("一场血战之后，杨维的伏兵被击溃了，\r\n谷城仍在我们手里。");
  } else {
    chapter.tell("杨维夺回了谷城。\r\n撤退途中军资全部丢失，军粮也所剩无几。");
    run::funds() = 0;
    keepOf(run::grain(), rng().between(0.1f, 0.2f));
  }
  run::event(3) = 1;
}

void afterTheBeast(ZhanYiJieDianGuanLi& chapter) {
  if (won()) {
    chapter.tell("成功击败豹哥的部队,我军继续前进!");
  } else {
    chapter.tell("你被豹哥的部队击败了,我军损失了30%的物资");
    keepOf(run::funds(), 0.7f);
    keepOf(run::grain(), 0.7f);
  }
  run::event(5) = 1;
}

// The event may have been put off to a later day.
bool coalFound() {
  const int stage = run::event(8);
  return run::Node(98).ours() && (stage == 0 || (stage > 1 && stage <= run::day()));
}

// Behind the rift waits whoever has not joined the player yet.
bool somebodyBehindTheRift() {
  if (!run::Node(102).ours()) return false;
  if (SavedInt("DiLaoMoShiJieSuo") == 0) return true;
  if (run::event(10) != 0) return false;
  return (run::difficulty() >= 500 && roster::recruited("HeiYiJianKe") == 0) ||
         (run::difficulty() >= 800 && roster::recruited("ShanYueDZ") == 0);
}

constexpr Step chapter1[] = {
    {taken<90, 0>, 0, "ShiJian1_0"},
    {taken<16, 1>, 1, "ShiJian1_1"},
    {taken<94, 2>, 2, "ShiJian1_2"},
    {taken<7, 3>, 3, "ShiJian1_3"},
    {fought<3>, -1, "", afterTheFalseSurrender},
    {taken<96, 4>, 5, "ShiJian1_4"},
    {taken<93, 5>, 6, "ShiJian1_5"},
    {fought<5>, -1, "", afterTheBeast},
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
    {[] { return run::event(0) == 0; }, 0, "ShiJian2_0"},
    {taken<16, 1>, 1, "ShiJian2_1"},
    {[] { return taken<6, 2>() && roster::recruited("YuTianXueNai") == 0; }, 2, "ShiJian2_2"},
    {taken<103, 3>, 3, "ShiJian2_3"},
    {[] { return taken<16, 4>() && roster::recruited("OuYangQiLin") == 0; }, 4, "ShiJian2_4"},
    {[] { return taken<26, 6>() && !run::Node(8).ours(); }, 6, "ShiJian2_6"},
    {taken<8, 6>, -1, "", caveEmpties},
    {[] { return run::Node(1).ours(); }, theEnd, "ShiJian2_5"},
};

}  // namespace

std::span<const Step> stepsOf(int chapter) {
  if (chapter == 0) return chapter1;
  if (chapter == 1) return chapter2;
  return {};
}

std::span<const std::string_view> randomEvents(int chapter) {
  static constexpr std::string_view events[] = {"SuiJiShiJian0", "SuiJiShiJian1", "SuiJiShiJian2",
                                                "SuiJiShiJian3", "SuiJiShiJian4", "SuiJiShiJian5"};
  // Only the last chapters know how the raid ends.
  return std::span(events).first(chapter >= 3 ? 6 : 5);
}

}  // namespace schedule
