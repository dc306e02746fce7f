// What lies about on a floor: chests, the statues of heroes, places to dig at.
#include "dungeon/events/find.h"
#include "dungeon/party.h"
#include "dungeon/recruits.h"
#include "platform/cue.h"
#include "platform/object.h"
#include "store/bands.h"
#include "store/catalogue.h"
#include "store/cost.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/warehouse.h"

namespace {

using namespace dungeon;
using namespace find;

// --- A locked chest -----------------------------------------------------------------------------------------------

struct Contents {
  int upTo;  // floor
  TagPool gear;
};
const Contents contents[] = {
    {2, TagPool("DiLao_ZhuangBei_1")}, {6, TagPool("DiLao_ZhuangBei_2")}, {0, TagPool("DiLao_ZhuangBei_3")}};

// One in five is epic.
std::string drawGear() {
  if (!chance(80)) return GuDingShuJuHuoQu::SuiJiShiShiZhuangBeiHuoQu();
  return rng().pick(bandOf(contents, floor()).gear);
}

// Force spares the key. It breaks most chests, and what comes out has fewer traits.
void smash(EventDialog& on) {
  if (bag::freeCell() < 0) return refuseFullBag(on);
  usedUp();
  if (!chance(40)) return on.tell("结果一不小心连同宝物也一起砸坏了...", "你使用手中的武器用力的砸向了宝箱...");
  Piece piece(drawGear());
  piece.refine = rng().between(90, 99);
  for (size_t k = 0; const int least : {-1, -2, -5, -8}) piece.traits[k++] = rng().between(least, 21);
  bag::add(piece);
  cue("warehouse");
  on.tell("成功的砸开了宝箱,获得了 " + GearRecord(piece.tag).name(), "你使用手中的武器用力的砸向了宝箱...");
}

constexpr std::string_view key = "BaoXiangYaoShi";

void unlock(EventDialog& on) {
  if (ItemRecord(key).owned() < 1) {
    on.tell("... ", "你突然发现自己没有钥匙了,只好暂时放弃了");
    return on.stay();
  }
  if (bag::freeCell() < 0) return refuseFullBag(on);
  Cost().item(key, 1).pay();
  usedUp();
  Piece piece(drawGear());
  piece.refine = rng().between(90, 149);
  piece.grade = 4;
  for (int& trait : piece.traits) trait = rng().between(0, 21);
  bag::add(piece);
  cue("warehouse");
  on.tell("恭喜你获得了 " + GearRecord(piece.tag).name(), "你用钥匙打开了宝箱...");
}

const Find chest("DiLaoGuDingShiJian_3", "宝箱", "locked chest", [](EventDialog& on) {
  on.tell("你发现了一个上锁的宝箱!(20%概率出现史诗装备)", "怎么做?");
  on.option("用力砸开(60%几率损坏)", [&on] { smash(on); });
  on.option(
      "用钥匙打开", [&on] { unlock(on); }, owned(key));
  on.option("无视", [&on] { on.tell("...", "你无视了这个宝箱,继续前进."); });
});

// --- A hero's statue ----------------------------------------------------------------------------------------------

void refuseFullParty(EventDialog& on) {
  on.tell("未知声音:“队伍已满,无法加入新队员!”", "怎么做?");
  on.stay();
}

// The player chooses among those who answer. The statue is used up, whether he takes one or not; but when none of them
// can join, it gives the coins back.
void summon(EventDialog& on, int price, int heroes) {
  if (freePlace() < 0) return refuseFullParty(on);
  if (!Cost().add(money::dungeonCoins, price).pay()) {
    on.tell("未知声音:“你的冒险币不足,暂时无法选择”", "...");
    return on.stay();
  }
  usedUp();
  on.XiaoHui();
  const auto answering = findOne<DiLaoJueSeJiaRuJieMian>();
  if (!answering) return;
  answering->object().show();
  answering->KeJiaRuShu = heroes;
  answering->paid = price;
  answering->KaiShi();
}

// Strangers come, too; but nobody whom the player has killed.
void welcomeAnybody(EventDialog& on) {
  std::vector<std::string> heroes = GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQu();
  std::erase_if(heroes, [](const std::string& hero) { return roster::recruited(hero) == roster::killed; });
  const std::string hero = rng().pick(heroes);
  if (!join(hero, 2 * floor())) return refuseFullParty(on);
  usedUp();
  cue("appoint");
  on.tell("未知声音:“<color=green>" + Record(hero + "_DaTa").text("NAME") + "</color>已加入队伍!”",
          "你获得了一名新队员!");
}

constexpr std::string_view whoAnswers = "招募过的英雄才肯来";

void passBy(EventDialog& on) { on.tell("未知声音:“再会，勇敢的冒险家!”", "你决定先不选择"); }

const Find statue("DiLaoGuDingShiJian_4", "英雄神像", "hero statue", [](EventDialog& on) {
  const std::string offer =
      "英雄神像:“你可以选择花费一定的冒险币选择一位英雄加入你的队伍,或者不花费冒险币随机一名英雄加入”";
  const int price = byFloor(255, 200);
  const std::string cost = toPay(price, money::dungeonCoins) + "冒险币";
  if (freePlace() < 0) {
    on.tell(offer + "\r\n<color=red>你的队伍已满,请队伍进行整理后再来!</color>", "怎么做?");
    // Whoever makes room sends somebody away for good, and has to know for what.
    constexpr const char* full = "<color=red>队伍已满</color>";
    on.option(full, nullptr, "选英雄要" + cost + "，" + std::string(whoAnswers));
    on.option(full, nullptr, "随机英雄免费");
  } else {
    on.tell(offer, "怎么做?");
    on.option(
        "选择英雄加入(" + cost + ")", [&on, price] { summon(on, price, 1); },
        ownedCoins() + "，" + std::string(whoAnswers));
    on.option("随机英雄加入(免费)", [&on] { welcomeAnybody(on); });
  }
  on.option("暂不选择", [&on] { passBy(on); });
});

// In the dungeon of bosses a whole party answers, and asks for nothing.
const Find bossStatue("DiLaoGuDingShiJian_9", "英雄神像", "hero statue", [](EventDialog& on) {
  on.tell("英雄神像:“请选择你想要队友加入!”", "怎么做?");
  on.option(
      "选择英雄", [&on] { summon(on, 0, 4); }, freePlace() < 0 ? "<color=red>队伍已满</color>" : std::string(whoAnswers));
  on.option("暂不选择", [&on] { passBy(on); });
});

// --- A place to dig at --------------------------------------------------------------------------------------------

struct Buried {
  std::string_view type, story;
};
constexpr std::array<Buried, 6> buried = {{{types::chest, "经过不懈努力,你发现了一个宝箱..."},
                                           {types::recovery, "经过不懈努力,你发现这里有一个恢复点,太好了..."},
                                           {types::wayDown, "经过不懈努力,你发现这里竟然有通往下一层的通道..."},
                                           {types::event, "你发现这里似乎有些事情需要你去解决..."},
                                           {types::hero, "你发现这里竟然有一个可以邀请入队的神秘英雄..."},
                                           {types::altar, "你发现这里竟然有一个隐藏的圣物祭坛..."}}};

void investigate(EventDialog& on);

void offerToDig(EventDialog& on) {
  const bool site = Cell{partyCell()}.type() == types::digSite;
  on.option(
      "开始调查", [&on] { investigate(on); }, owned("WaJueGongJu") + (site ? "" : "，这里不是挖掘点，什么都挖不到"));
  on.option("离开", [&on] { on.XiaoHui(); });
}

// Only a site holds anything, and only once.
void investigate(EventDialog& on) {
  if (!Cost().item("WaJueGongJu", 1).pay()) {
    on.tell("...", "挖掘工具不足..\r\n道具店和营地里有。");
    return on.stay();
  }
  cue("dig");
  const bool site = Cell{partyCell()}.type() == types::digSite;
  const size_t found = site ? static_cast<size_t>(rng().below(0, 8)) : buried.size();
  if (found < buried.size() && (buried[found].type != types::wayDown || floor() < lastFloor())) {
    turnsInto(buried[found].type);
    return on.tell(std::string(buried[found].story), "你开始调查附近的位置..");
  }
  if (site) usedUp();
  on.tell("什么都没发现...", "你开始调查附近的位置..");
  offerToDig(on);
}

const Find digging("DiLaoGuDingShiJian_7", "调查", "dig site", [](EventDialog& on) {
  on.tell("这是一个" + Cell{partyCell()}.type().get() + "...", "是否消耗一个挖掘工具,调查当前位置?");
  offerToDig(on);
});

}  // namespace
