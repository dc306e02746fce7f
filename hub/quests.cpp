#include "hub/quests.h"

#include <algorithm>
#include <array>
#include <utility>
#include <vector>

#include "data/pool.h"
#include "data/tables.h"
#include "hub/achievements.h"
#include "platform/random.h"
#include "store/account.h"
#include "store/cost.h"
#include "store/record.h"

namespace {

const TagPool bounties{"MeiRiRenWu_XuanShang"};

using Tags = std::vector<std::string_view>;
const Tags materials = {"KuangShi", "WuQiZhuZaoTiaoJi", "HuJiaZhuZaoTiaoJi", "ShiPinZhuZaoTiaoJi"};
const Tags crystals = {"HeiJingShi", "HongJingShi", "LvJingShi"};

// A balance or an item, or any one of several items. More of it with the account's level.
struct Prize {
  Prize(std::string_view tag, const char* label, int least = 0, int most = 0, int perLevel = 0)
      : tags{tag}, label(label), least(least), most(most), perLevel(perLevel) {}
  Prize(const Tags& tags, int least, int most, const char* unit) : tags(tags), least(least), most(most), unit(unit) {}

  Tags tags;
  const char* label = nullptr;  // in the report, where it is not the item's own name; "" is left out of it
  int least, most, perLevel = 0;
  const char* unit = "";
};

struct Quest {
  const char* title;
  std::string_view counter;
  int target;
  float experience;
  std::string about;  // {} is the bounty
  std::vector<Prize> prizes;
};

constexpr int bountyHunt = 1;
const std::array<Quest, quests::number> all = {{
    {"清理", daily::enemies, 100, 0.007f,
     "任务内容:任意模式累计击败100名敌人!\r\n任务奖励1:金币\r\n任务奖励2:点券\r\n任务奖励3:经验",
     {{money::gold, "金币*", 3000, 3000, 100}, {money::coupons, "点券*", 100}}},
    {"惩戒", daily::bounty, 1, 0.007f,
     "任务内容:击败{},要求80难度以上\r\n任务奖励1:材料\r\n任务奖励2:圣灵药\r\n任务奖励3:经验",
     {{materials, 1, 29, "个"}, {"ShengLingYao", "圣灵药*", 2}}},
    {"寻宝", daily::chests, 12, 0.007f,
     "任务内容:累计开启12个宝箱.\r\n任务奖励1:金币\r\n任务奖励2:经验\r\n战场上的宝箱才算。",
     {{money::gold, "金币*", 3000, 3000, 200}}},
    {"Shoping!!!", daily::trades, 10, 0.007f,
     "任务内容:在交易所进行最少10次交易!(包括购入和出售)\r\n任务奖励1:点券\r\n任务奖励2:经验",
     {{money::coupons, "点券*", 500}}},
    {"冒险队任务", daily::adventures, 1, 0.007f,
     "任务内容:领取一次冒险队战利品!\r\n任务奖励1:技能点\r\n任务奖励2:经验",
     {{money::skillPoints, "技能点*"}}},
    {"后勤队任务", daily::deliveries, 1, 0.007f,
     "任务内容:领取一次后勤队的物资!\r\n任务奖励1:器灵\r\n任务奖励2:经验",
     {{"QiLing", "器灵*", 50, 99}}},
    {"通关任务", daily::victories, 1, 0.01f,
     "任务内容:任意模式通关一次!\r\n任务奖励1:金币\r\n任务奖励2:点券\r\n任务奖励3:经验",
     {{money::gold, "金币*", 3000, 3000, 100}, {money::coupons, "点券*", 400}}},
    {"今日任务完成", daily::quests, 7, 0.02f,
     "任务内容:完成最少7个任务!\r\n任务奖励1:英雄徽章*1\r\n任务奖励2:龙珠*(7-13)\r\n任务奖励3:经验*??",
     {{money::gold, "", 3000, 3000, 100}, {"YingXiongHuiZhang", "英雄徽章*", 1}, {"LongZhu", "龙珠*", 7, 13}}},
    {"开始制作", daily::crafts, 10, 0.002f,
     "任务内容:在秘密基地制作界面制作10次道具\r\n任务奖励1:随机晶石\r\n任务奖励2:经验",
     {{crystals, 1, 9, ""}}},
    {"装备精炼", daily::refinements, 3, 0.002f,
     "任务内容:在玩家仓库精炼3次装备\r\n任务奖励1:器灵\r\n任务奖励2:经验",
     {{"QiLing", "器灵*", 50, 99}}},
    {"装备洗炼", daily::reforgings, 5, 0.002f,
     "任务内容:在玩家仓库洗炼5次装备\r\n任务奖励1:洗炼石\r\n任务奖励2:经验\r\n换上新词条才算。",
     {{"XiLianShi", "洗炼石*", 3, 4}}},
    {"角色学习", daily::lessons, 3, 0.002f,
     "任务内容:为任意角色加属性点3次\r\n任务奖励1:封印技能书\r\n任务奖励2:经验",
     {{"FengYingJiNengShu", "封印技能书*", 1, 4}}},
}};

int experienceOf(const Quest& quest) {
  const auto level = static_cast<float>(account::level());
  return whole((level * level * level + 5 * level) * quest.experience) + 50;
}

// The least and the most that it can be.
std::pair<int, int> range(const Prize& prize) {
  const int level = account::level();
  if (prize.tags.front() == money::skillPoints) return {(level * 5 + 100) / 2, (level * 5 + 100) * 3 / 2};
  return {prize.least + level * prize.perLevel, std::max(prize.least, prize.most) + level * prize.perLevel};
}

// Adds it to what the player has, and to the report.
void give(const Prize& prize, std::string& report) {
  const std::string_view tag = prize.tags.size() == 1 ? prize.tags.front() : rng().pick(prize.tags);
  const auto [least, most] = range(prize);
  const int amount = tag == money::skillPoints
                         ? partOf(account::level() * 5 + 100, rng().between(0.5f, 1.5f))
                         : rng().between(least, most);
  const bool balance = money::name(tag) != tag;
  (balance ? SavedInt(tag) : ItemRecord(tag).owned()) += amount;
  if (prize.label && !*prize.label) return;
  report += "\r\n" + (prize.label ? prize.label : ItemRecord(tag).name() + "*") + std::to_string(amount) + prize.unit;
}

}  // namespace

const char* quests::title(int quest) { return all.at(static_cast<size_t>(quest)).title; }

std::string quests::about(int quest) {
  std::string text = all.at(static_cast<size_t>(quest)).about;
  if (quest == bountyHunt) text.replace(text.find("{}"), 2, Record(bounty()).text("NAME"));
  return text;
}

int quests::progress(int quest) { return SavedInt(all.at(static_cast<size_t>(quest)).counter); }
int quests::target(int quest) { return all.at(static_cast<size_t>(quest)).target; }

std::vector<quests::Reward> quests::rewards(int number) {
  const Quest& quest = all.at(static_cast<size_t>(number));
  std::vector<Reward> rewards;
  for (const Prize& prize : quest.prizes) {
    if (prize.label && !*prize.label) continue;
    const std::string_view tag = prize.tags.front(), balance = money::name(tag);
    const auto [least, most] = range(prize);
    rewards.push_back({prize.tags.size() > 1 ? "问号"
                       : balance == tag      ? ItemRecord(tag).name()
                                             : std::string(balance),
                       std::to_string(least) + (most > least ? "-" + std::to_string(most) : "")});
  }
  rewards.push_back({"经验", number == allDone ? "??" : std::to_string(experienceOf(quest))});
  return rewards;
}

std::string quests::claim(int number) {
  if (!waits(number)) return "";
  const Quest& quest = all[static_cast<size_t>(number)];
  std::string report = "任务完成,获得奖励如下;";
  for (const Prize& prize : quest.prizes) give(prize, report);
  const int experience = experienceOf(quest);
  account::gain(experience);
  claimed(number) = 1;
  if (number == allDone) renewable() = 1;
  else daily::count(daily::quests);
  return report + (number == 0 ? "\r\n经验值*" : "\r\n经验*") + std::to_string(experience);
}

void quests::beginDay() {
  for (int quest = 0; quest < number; ++quest) claimed(quest) = 0;
  for (const Quest& quest : all) SavedInt(quest.counter) = 0;
  std::vector<std::string> atLarge = bounties;
  // Nobody meets the generals of the East before the second chapter is open.
  if (achievements::clear(achievements::firstClear[0]) == achievements::open)
    std::erase_if(atLarge, [&east = table("chapter2_units").tags()](const std::string& unit) {
      return std::ranges::find(east, unit) != east.end();
    });
  bounty() = rng().pick(atLarge);
}
