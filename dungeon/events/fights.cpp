// Fights that are offered, and what they are fought for: the event manager pays it once they are won.
#include "dungeon/battles.h"
#include "dungeon/events/find.h"
#include "platform/log.h"

namespace {

using namespace dungeon;
using namespace find;

// The place is gone once the fight is accepted, also when the party walks away after all. Whoever closes the game in
// between finds it again.
void accept(EventDialog& on, const std::string& story, std::string_view prize, std::vector<std::string> (*foes)()) {
  on.tell(story, "准备战斗!");
  usedUp();
  followUp() = prize;
  on.fight([foes, prize] { fight(foes(), prize); });
  on.leave("放弃");
  on.atEnd([] { followUp() = ""; });
}

std::vector<std::string> shuffled(std::vector<std::string> foes) {
  std::vector<std::string> order;
  while (!foes.empty()) order.push_back(rng().take(foes));
  return order;
}

const Find vampires("DiLaoGuDingShiJian_11", "吸血鬼营地", "vampire camp", [](EventDialog& on) {
  on.tell(
      "这里看似是吸血鬼的聚集地,击杀吸血鬼可获得额外冒险勋章奖励以及提升等级上限,要进攻吗?",
      "怎么做?");
  on.option(
      "进攻吸血鬼营地",
      [&on] {
        accept(on, "众吸血鬼:!!???", followUps::vampires, [] {
          return shuffled({"XiXueGuiPuCong", "XiXueGuiPuCong", "XiXueGuiNanJue", "JuBianFu", "HongBianFu"});
        });
      },
      foes(5));
  on.option("撤退", [&on] { on.XiaoHui(); });
});

const Find challenge("DiLaoGuDingShiJian_8", "虚空挑战", "void challenge", [](EventDialog& on) {
  const auto take = [&on] {
    accept(on, "很好,准备接受挑战吧!", followUps::challenge, [] { return drawHeroes(5); });
  };
  on.tell("神秘声音:“欢迎来到虚空挑战,这里有一队满编的冒险队,如果你挑战成功,将获得稀有奖品,要试一下吗?”", "怎么做?");
  on.option(
      "开始挑战",
      [take] {
        diary::note("虚空挑战:" + Cell{partyCell()}.type().get());
        take();
        diary::note("虚空挑战:" + Cell{partyCell()}.type().get());
      },
      foes(5));
  on.option("挑战开始", take, foes(5));
  on.option("离开", [&on] { on.tell("...", "你离开了"); });
});

}  // namespace
