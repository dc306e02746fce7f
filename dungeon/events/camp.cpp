// The camp on the first cell of each floor: one thing can be made ready for the rest of the run, or supplies packed.
// What is on offer stays until something is chosen, also on later floors.
#include "dungeon/events/find.h"
#include "dungeon/party.h"
#include "platform/cue.h"
#include "store/account.h"
#include "store/bands.h"
#include "store/cost.h"
#include "store/roster.h"
#include "store/trial.h"

namespace {

using namespace dungeon;
using namespace find;

SavedInt offered() { return SavedInt("DiLao_YingDi"); }  // 1 while an offer waits
SavedInt choice(int slot) { return SavedInt("DiLao_YingDiXuanXiang_", slot); }
constexpr int choices = 4;  // the last one is always the supplies

// What the choices are called in the save.
constexpr int pack = 4, learn = 5, kinds = 8;

// A boon of the party that rises by a level with each choice. The first levels are free.
struct Boon {
  std::string_view level;
  int freeLevels, price, lessPrice;  // price * level - lessPrice
  int supplies;                      // more of them for each step
  float rest;                        // how far the party recovers
  std::string_view caption, paidCaption, gained, used, failed;
};
constexpr std::string_view cannotMake = "材料不足,制作失败..", cannotRaise = "材料不足,升级失败..";
constexpr Boon boonsByKind[kinds] = {
    {boons::damage, 10, 5000, 47000, 1, 0.35f, "力量药剂:全队增加5%伤害 Lv", "制作力量药剂:全队增加5%伤害 Lv",
     "全队获得增益:技能伤害增加5%,但是<color=red>补给额外消耗增加1</color>\r\n全队恢复35%状态",
     "使用了力量药剂..\r\n <color=red>当前额外补给消耗为:", cannotMake},
    {boons::health, 10, 5000, 47000, 1, 0.35f, "生命药剂:全队增加10%最大生命 Lv", "制作生命药剂:全队增加10%最大生命 Lv",
     "全队获得增益:最大生命增加10%,但是<color=red>补给额外消耗增加1</color>\r\n全队恢复35%状态",
     "使用了生命药剂..\r\n <color=red>当前额外补给消耗为:", cannotMake},
    {boons::luck, 5, 5000, 22000, 1, 0.35f, "幸运药剂:全队增加2%的暴击率 Lv", "制作幸运药剂:全队增加2%的暴击率 Lv",
     "全队获得增益:暴击率增加2%,但是<color=red>补给额外消耗增加1</color>\r\n全队恢复35%状态",
     "使用了幸运药剂..\r\n <color=red>当前额外补给消耗为:", cannotMake},
    {boons::purse, 10, 8000, 35000, 1, 0.2f, "小金库:增加10%的冒险币获取 Lv", "小金库:增加10%的冒险币获取 Lv",
     "战斗中冒险币获得量增加10%,但是<color=red>补给额外消耗增加1</color>\r\n全队恢复20%状态",
     "升级了小金库..\r\n <color=red>当前额外补给消耗为:", cannotRaise},
    {},
    {},
    {boons::mana, 5, 5000, 22000, 0, 0.35f, "魔法药剂:全队增加20点法力最大值 Lv", "魔法药剂:全队增加20点法力最大值 Lv",
     "全队获得增益:最大法力值增加20点\r\n全队恢复35 % 状态",
     "使用了魔法药水..\r\n <color=red>当前额外补给消耗为:", cannotMake},
    {boons::toughness, 5, 5000, 22000, 1, 0.35f, "强身药剂:全队增加5%减伤 Lv", "制作强身药剂药剂:全队增加5%减伤 Lv",
     "全队获得增益:减伤增加5%,但是<color=red>补给额外消耗增加1</color>\r\n全队恢复35 % 状态",
     "使用了强身药剂..\r\n <color=red>当前额外补给消耗为:", cannotMake}};

int priceOf(const Boon& boon) {
  const SavedInt level(boon.level);
  return level <= boon.freeLevels ? 0 : saturatingAdd(-boon.lessPrice, int64_t{level} * boon.price);
}

// Experience is worth more, up to a level; from then on the heroes can rise further.
bool learnsMore() { return SavedInt(boons::learning) <= 5; }

// --- Supplies -----------------------------------------------------------------------------------------------------

struct Potions {
  int upTo;  // floor
  std::string_view health, mana;
  int count;
  std::string_view healthText, manaText;
};
constexpr Potions potions[] = {{5, "TiLiYaoJi", "JingShenYaoJi", 3, ",小瓶红药水*", ",小瓶蓝药水*"},
                               {10, "DaPingTiLiYaoJi", "DaPingJingShenYaoJi", 2, ",大瓶红药水*", ",大瓶蓝药水*"},
                               {0, "TeXaioTiLiYaoJi", "TeXiaoJingShenYaoJi", 2, ",特效生命药剂*", ",特效精神药剂*"}};

struct Supplies {
  int rations, potions, tools, keys;
};
Supplies readySupplies() {
  const int more = account::talentLevel("GongJuZhunBei") / 2;
  return {more + 5, more + bandOf(potions, floor()).count, more + 2, more + 1};
}

// Returns what is to be said about things that found no room.
std::string packSupplies() {
  const Potions& kind = bandOf(potions, floor());
  const Supplies ready = readySupplies();
  const bool small = &kind == potions;
  std::string told;
  for (const auto& [item, count] : {std::pair{small ? kind.health : kind.mana, ready.potions},
                                    {small ? kind.mana : kind.health, ready.potions},
                                    {"WaJueGongJu", ready.tools},
                                    {"BaoXiangYaoShi", ready.keys},
                                    {"GanLiang", ready.rations}})
    told += keep(item, count);
  return told;
}

bool suppliesFit() {
  const Trial trial;
  return packSupplies().empty();
}

// --- The choices --------------------------------------------------------------------------------------------------

std::string costOfSteps(std::string_view before) { return std::string(before) + number(extraSupplies()) + "</color> "; }

void done(float rest) {
  usedUp();
  cue("levelup");
  heal(rest);
}

void take(EventDialog& on, const Boon& boon) {
  if (!Cost().add(money::dungeonCoins, priceOf(boon)).pay()) {
    cue("refuse");
    return on.tell("", std::string(boon.failed));  // and nobody rests: the camp is still there
  }
  SavedInt(boon.level) += 1;
  extraSupplies() += boon.supplies;
  on.tell(std::string(boon.gained), costOfSteps(boon.used));
  done(boon.rest);
}

void takeLearning(EventDialog& on) {
  if (learnsMore()) {
    on.tell("队伍战斗经验获取量增加15%...\r\n全队恢复35 % 状态",
            costOfSteps("升级了经验总结..\r\n <color=red>当前额外补给消耗为:"));
    SavedInt(boons::learning) += 1;
  } else {
    roster::levelCap() += 3;
    on.tell("队伍等级上限增加了3级,当前队伍的等级上限为Lv" + number(roster::levelCap()) + "\r\n全队恢复35 % 状态",
            costOfSteps("升级了能力突破..\r\n <color=red>当前额外补给消耗为:"));
  }
  done(0.35f);
}

void takeSupplies(EventDialog& on) {
  const Potions& kind = bandOf(potions, floor());
  const Supplies ready = readySupplies();
  const std::string each = number(ready.potions);
  std::string story = "经过一段时间准备,你获得了干粮*" + number(ready.rations) + std::string(kind.healthText) + each +
                      std::string(kind.manaText) + each + "，挖掘工具*" + number(ready.tools) + "，宝箱钥匙*" +
                      number(ready.keys) + "\r\n全队恢复10 % 状态";
  const std::string left = packSupplies();
  if (extraSupplies() > 0) {
    extraSupplies() -= 1;
    story += costOfSteps("并获得效果<color=green>补给消耗减少1</color>\r\n <color=red>当前额外补给消耗为:");
  }
  on.tell(story + left, costOfSteps("你选择物资筹备..\r\n <color=red>当前额外补给消耗为:"));
  done(0.1f);
}

void choose(EventDialog& on, int kind) {
  offered() = 0;
  if (kind == pack) return takeSupplies(on);
  if (kind == learn) return takeLearning(on);
  take(on, boonsByKind[kind]);
}

// --- What is on offer ---------------------------------------------------------------------------------------------

std::string captionOf(int kind) {
  if (kind == pack) return "物资筹备:获得干粮和药水以及一些工具";
  if (kind == learn)
    return learnsMore()
               ? "经验总结:战斗经验获取量增加15% Lv" + number(SavedInt(boons::learning)) + "(升级到Lv6后可提升等级上限)"
               : "能力突破:队伍角色等级上限增加3 Lv" + number(roster::levelCap());
  if (kind < 0 || kind >= kinds) return "--";
  const Boon& boon = boonsByKind[kind];
  const std::string level = number(SavedInt(boon.level));
  const int price = priceOf(boon);
  return price == 0 ? std::string(boon.caption) + level
                    : std::string(boon.paidCaption) + level + "(需要" + toPay(price, money::dungeonCoins) + "冒险币)";
}

// What else it brings, and what it costs.
std::string noteOf(int kind) {
  const auto rests = [](float part) { return "恢复全队" + number(whole(part * 100)) + "%"; };
  if (kind == learn) return rests(0.35f) + (learnsMore() ? "" : "  等级上限+3");
  if (kind == pack) {
    const Supplies ready = readySupplies();
    const std::string each = number(ready.potions);
    return "干粮" + number(ready.rations) + " 红药水" + each + " 蓝药水" + each + " 挖掘工具" + number(ready.tools) +
           " 宝箱钥匙" + number(ready.keys) + "  " + rests(0.1f) +
           (extraSupplies() > 0 ? "  <color=green>每步少耗1补给</color>" : "") +
           (suppliesFit() ? "" : "  <color=red>行囊装不下</color>");
  }
  const Boon& boon = boonsByKind[kind];
  return rests(boon.rest) + (boon.supplies > 0 ? "  <color=red>每步多耗1补给</color>" : "") +
         (priceOf(boon) > 0 ? "  " + ownedCoins() : "");
}

void draw() {
  std::vector<int> left = {0, 1, 2, 3, learn, 6, 7};
  for (int slot = 0; slot < choices - 1; ++slot) choice(slot) = rng().take(left);
  choice(choices - 1) = pack;
  offered() = 1;
}

const Find camp("DiLaoGuDingShiJian_6", "营地", "dungeon camp", [](EventDialog& on) {
  on.tell("这里是你的营地,可以选择一项你所需要的准备项目...",
          costOfSteps("要什么?\r\n <color=red>当前额外补给消耗为:"));
  if (offered() == 0) draw();
  for (int slot = 0; slot < choices; ++slot) {
    const int kind = slot < choices - 1 ? int{choice(slot)} : pack;
    const bool known = kind >= 0 && kind < kinds;
    on.option(captionOf(kind), known ? [&on, kind] { choose(on, kind); } : EventDialog::Act(),
              known ? noteOf(kind) : "");
  }
  on.leave();
  on.atEnd([] { cue("steps"); });
});

}  // namespace
