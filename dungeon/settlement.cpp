#include "dungeon/settlement.h"

#include "hub/achievements.h"
#include "platform/random.h"
#include "platform/scene/markup.h"
#include "store/account.h"
#include "store/battle_kind.h"
#include "store/catalogue.h"
#include "store/cost.h"
#include "store/daily.h"
#include "store/dungeon.h"
#include "store/record.h"
#include "store/run.h"
#include "store/warehouse.h"

namespace dungeon {
namespace {

struct Spoils {
  int medals = 0, skillPoints = 0, experience = 0;
  int gold = 0, coupons = 0;
  std::string loot = {};
};

struct Rating {
  int score;
  float share;
  std::string_view shown;
};
constexpr Rating ratings[] = {{9500, 0.5f, "<color=red>SSS</color>"},
                              {1700, 0.3f, "<color=yellow>SS</color>"},
                              {0, -0.2f, "<color=white>C</color>"}};
constexpr std::string_view failed = "<color=gray>D</color>";

const Rating& rate() {
  const int score = 10000 - 30 * run::timesBeaten() - 300 * run::heroesLost();
  const Rating* rating = ratings;
  while (rating->score > 0 && score < rating->score) ++rating;
  return *rating;
}

// What a cleared dungeon brings, by difficulty. Boxes of relics: by the floor, at least `leastBoxes`.
struct Prizes {
  float share;
  std::string_view floorNote, medalNote;
  int chests, soulStones, leastBoxes, floorsForBox;
  int achievement;
};
constexpr Prizes prizesOf[] = {{0.5f, "层(简单难度)", "通关加成*1", 1, 0, 0, 0, 39},
                               {1.0f, "层(普通难度)", "通关加成*2", 2, 0, 0, 10, 40},
                               {1.5f, "层(困难难度)", "通关加成*3", 3, 1, 1, 9, 41},
                               {2.0f, "层(勇士难度)", "(通关加成*4)", 4, 2, 2, 8, 42},
                               {2.5f, "层(王者难度)", "(通关加成*6)", 5, 3, 3, 7, 43}};

// --- What is carried out ------------------------------------------------------------------------------------------

// Heirlooms and artifacts stay with the account. A second one of a kind that was not taken along is melted down.
void keepHeirloom(const std::string& tag, std::string& loot) {
  const GearRecord gear(tag);
  if (!gear.unique()) return;
  const std::string name = colored(gear.quality() == "传承" ? "red" : "purple", gear.name()) + "*1";
  if (!heirlooms::owned(tag)) {
    heirlooms::owned(tag) = true;
    accountCopy(tag).write(Piece(tag, rng().between(85, 99)));
    loot += name + " ";
  } else if (heirlooms::inRun(tag) != heirlooms::used) {
    const int spirit = rng().between(100, 299);
    ItemRecord("QiLing").owned() += spirit;
    loot += name + "(已转换为" + std::to_string(spirit) + "器灵) ";
  }
}

void carryOut(int cell, Spoils& spoils) {
  const std::string tag = bagTag(cell);
  const ItemRecord item(tag);
  if (tag.empty() || item.integer("JuNeiDaoJu") == 1) return;  // some things exist only down there
  const int count = bagCount(cell);
  const std::string& kind = item.kind();
  const std::string stack = item.name() + "*" + std::to_string(count);
  if (kind == "消耗品" || kind == "材料" || kind == "工具") {
    GuDingShuJuHuoQu::CLCR(tag, count);
    spoils.loot += stack + " ";
  } else if (tag == "MaoXianBi" || tag == "JinBi") {
    spoils.gold = saturatingAdd(spoils.gold, count);
    spoils.loot += stack + (tag == "JinBi" ? " " : "(已1:1转换为金币) ");
  } else if (tag == "DianQuan") {
    spoils.coupons = saturatingAdd(spoils.coupons, count);
    spoils.loot += stack + " ";
  } else if (kind != "货币") {
    keepHeirloom(tag, spoils.loot);
  }
}

void carryOut(Spoils& spoils) {
  for (int cell = 0; cell < bag::capacity(); ++cell) carryOut(cell, spoils);
  for (int place = 0; place < partyPlaces; ++place)
    for (const std::string_view gear : gearParts)
      if (const std::string tag = Member{place}.gear(gear).tag(); Member{place}.here() && !tag.empty())
        keepHeirloom(tag, spoils.loot);
}

std::string givePrizes(const Prizes& prizes) {
  std::string said = "恭喜获得通关奖励";
  if (prizes.soulStones > 0) said += "<color=red>异界魂石</color>*" + std::to_string(prizes.soulStones) + ",";
  said += "冒险宝箱*" + std::to_string(prizes.chests);
  ItemRecord("MaoXianBaoXiang").owned() += prizes.chests;
  ItemRecord("YiJieHunShi").owned() += prizes.soulStones;
  if (prizes.floorsForBox > 0 && floor() >= 10) {
    const int boxes = rng().below(prizes.leastBoxes, floor() / prizes.floorsForBox);
    ItemRecord("ShengWuZhiXia").owned() += boxes;
    if (boxes > 0) said += ",<color=red>圣物之匣</color>*" + std::to_string(boxes);
  }
  const SavedInt achieved = achievements::clear(prizes.achievement);
  if (achieved == achievements::open) achieved = achievements::reached;
  return said;
}

}  // namespace

Settlement settle(Ending how) {
  Settlement settlement;
  auto& lines = settlement.lines;
  const int beaten = kills(), depth = floor();
  const bool cleared = how == Ending::cleared;
  Spoils spoils{.medals = saturatingAdd(0, int64_t{beaten} * 8),
                .skillPoints = saturatingAdd(0, int64_t{beaten} * 6),
                .experience = saturatingAdd(0, int64_t{beaten} * 10)};
  const size_t rank = difficultyRank();
  const Prizes* prizes = cleared && rank < difficulties.size() ? &prizesOf[rank] : nullptr;
  std::string_view rating = failed;

  if (cleared) {
    lines[0] = "阶段地牢冒险结束,本次结算获得全额通关奖励!!";
    SavedInt{daily::victories} = 1;
    const Rating& rated = rate();
    rating = rated.shown;
    const float share = rated.share + (prizes ? prizes->share : 0);
    spoils.medals = partOf(saturatingAdd(spoils.medals, depth * 200), share);
    spoils.skillPoints = partOf(spoils.skillPoints, share);
    spoils.experience = partOf(spoils.experience, share);
  } else if (how == Ending::starved) {
    lines[0] = "由于补给耗尽,中途退出,获得部分通关奖励!";
  } else {
    lines[0] = how == Ending::givenUp ? "中途退出,获得部分通关奖励!"
                                      : "你受到了重伤无法继续战斗了,仓皇撤退之时丢失了部分战利品!";
    for (int* amount : {&spoils.medals, &spoils.skillPoints, &spoils.experience}) *amount = partOf(*amount, 0.7f);
  }
  carryOut(spoils);

  if (!cleared || prizes) {
    lines[1] = "达到层数:" + std::to_string(depth) + std::string(prizes ? prizes->floorNote : "层(失败)");
    lines[2] = "击杀数:" + std::to_string(beaten);
    lines[3] = "冒险勋章:" + std::to_string(spoils.medals) + std::string(prizes ? prizes->medalNote : "");
    lines[4] = "金币:" + std::to_string(spoils.gold);
    lines[5] = "点券:" + std::to_string(spoils.coupons);
    lines[6] = "技能点:" + std::to_string(spoils.skillPoints);
    lines[7] = "经验值:" + std::to_string(spoils.experience);
  }
  lines[8] = spoils.loot.empty() ? "空空如也" : (cleared ? "\r\n" : "") + spoils.loot;
  lines[9] = "评价:" + std::string(rating);
  if (prizes) settlement.prizes = givePrizes(*prizes);

  open() = 0;
  kills() = 0;
  if (kind::dungeon()) kind::word() = kinds::none;  // what is given from now on goes to the account
  SavedInt(money::medals) += spoils.medals;
  SavedInt(money::gold) += spoils.gold;
  SavedInt(money::coupons) += spoils.coupons;
  SavedInt(money::skillPoints) += spoils.skillPoints;
  account::gain(spoils.experience);
  return settlement;
}

}  // namespace dungeon
