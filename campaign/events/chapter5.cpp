// Chapter 5: a war with four sides.
#include "campaign/events/bandits.h"
#include "campaign/events/story.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "combat/star_soul.h"
#include "platform/object.h"
#include "store/node.h"
#include "store/roster.h"
#include "store/run.h"

using namespace story;

namespace {

// Whom the player leads, whom he has to beat and whose places he has to keep: a node, and who holds it.
struct Side {
  std::string_view caption, power;
  struct Goal {
    int node = -99;
    std::string_view power = {};
  };
  std::array<Goal, run::goals> enemies;
  std::array<Goal, run::guardedPlaces> guarded;
  std::string_view goal, counsel = {};
};

constexpr std::array<Side, 4> sides = {{
    {"赵军", "赵军", {{{1, "东军"}, {}, {}}}, {{{0, "赵军"}, {2, "奥军"}}}, "战役目标:占领千条城,保护奥国不被消灭"},
    {"奥军", "奥军", {{{1, "东军"}, {3, "教皇军"}, {}}}, {{{2, "奥军"}, {0, "赵军"}}}, "战役目标:占领千条城,收复洛什城,赵军不被消灭",
     "教皇军丢了洛什城还会来打：先占完他们的据点，再去千条城！"},
    {"教皇军(奥)", "教皇军", {{{2, "奥军"}, {}, {}}}, {{{3, "教皇军"}, {}}}, "战役目标:占领米德加尔特",
     "米德加尔特一天比一天难打：雇满人，头十天就拿下！"},
    {"东军", "东军", {{{0, "赵军"}, {2, "奥军"}, {3, "教皇军"}}}, {{{1, "东军"}, {}}}, "战役目标:消灭所有敌对势力主城"},
}};

void take(const Side& side) {
  run::ourPower() = side.power;
  for (int k = 0; const Side::Goal& enemy : side.enemies) {
    run::goal(k) = enemy.node;
    run::goalPower(k++) = enemy.power;
  }
  for (int k = 0; const Side::Goal& held : side.guarded) {
    run::guarded(k) = held.node;
    run::guardedPower(k++) = held.power;
  }
}

// What decides the war. Some capitals only fall to hunger, and not by all rules: these can't be changed any more by
// now, but the side can.
std::string outlook(const Side& side) {
  const auto line = [](const std::string& text) { return "\n<color=red>" + text + "</color>"; };
  std::string all = side.counsel.empty() ? "" : line(std::string(side.counsel));
  for (const Side::Goal& enemy : side.enemies) {
    const run::Node capital(enemy.node);
    const Record marshal(capital.commander().get());
    if (!starSoul::protects(marshal)) continue;
    if (!starSoul::starves(marshal))
      return line("“受伤”没改“挑战”，" + capital.name().get() + "几乎打不下来。现在还能换一方。");
    all += line(capital.name().get() + "要先饿再炸：备足90回合的军粮、40颗炸弹，手搓的不算！");
  }
  return all;
}

const Story choice("ShiJian5_0", [](EventDialog& on) {
  on.title("四面旗");
  on.picture("realms");
  on.tell("奥国的地图上，只剩下米德加尔特城还没有涂黑。\n南边的教皇军收了东国的金子，关上了城门。东国的大营，就扎在千条城。\n这一次，你可以选择站在谁的旗下。",
          "请选择本次战役的路线:");
  // The last choice counts.
  for (const Side& side : sides) {
    on.option(std::string(side.caption), [&on, &side] {
      take(side);
      on.tell("选择完成,准备开始战役!\n你站在" + std::string(side.power) + "的旗下。" + outlook(side), std::string(side.goal));
      on.stay();
      on.leave("开始战役");
      on.owed();  // a side is also pressed to read its goal: whoever closes the game then is asked again
      on.atEnd([&on] {
        Event::unanswered() = "";
        stage(on) = 1;
        findOne<SuiJiFuBen>()->JiXuMaoXian();
      });
    });
  }
  // Nothing offers this raid yet; it can be called.
  on.fight([&on] { march(on, kinds::eventDefence, bandits({{3, 4}, {8, 9}, {13, 14}, {15, 19}})); }, "");
});

const Story theEnd("ShiJian5_End", [](EventDialog& on) {
  const std::string& power = run::ourPower();
  const auto met = [](std::string_view hero) {
    return roster::recruited(hero) == 1 && roster::life(hero) != roster::dead;
  };
  const std::string_view what = power == "东军"     ? "最后一面旗降下来了。东皇帝的使者念了很长的诏书，没有一个人听见自己的名字。"
                                : power == "教皇军" ? "米德加尔特的钟响了一夜。教皇坐进了国王的椅子，椅子太大，他的脚碰不到地。"
                                : power == "奥军"   ? "千条城破了。奥国的国王走回自己的宫殿，发现花园里的树还活着。"
                                                    : "千条城破了。奥国的孩子跑出来，把你的马认成了自己家的。";
  on.title("天下");
  on.picture("realms");
  on.tell(tale(what, {{met("YuTianXueNai"), "羽田雪乃在东国的海边种下了一棵树，没有刻名字。"},
                      {met("ZhaoYu"), "赵宇学会了骑那匹摔过你三次的马。"},
                      {met("QingChi"), "青螭带着一袋种子，回了塔尼亚。"},
                      {met("LanYuFeng"), "蓝宇峰走的那天没有告别，桌上的十万金币一枚也没有动。"}}),
          "怎么做?");
  victory(on);
});

}  // namespace
