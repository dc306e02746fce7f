// What falls with a unit: its gear, money and materials, heirlooms, and the marks of special kills.
#include <algorithm>
#include <vector>

#include "combat/verbs.h"
#include "store/catalogue.h"
#include "store/daily.h"
#include "store/dungeon.h"
#include "store/record.h"
#include "store/run.h"
#include "store/saved.h"
#include "store/warehouse.h"

using namespace verbs;

namespace {

int between(int least, int most) { return rng().between(least, most); }

// Where loot lands, seen from the unit that dropped it.
Vec2 besideIt() { return {static_cast<float>(rng().below(-100, 100)), static_cast<float>(rng().below(-100, 100))}; }
Vec2 scattered(float reach = 2) { return {100 * rng().between(-reach, reach), 100 * rng().between(-reach, reach)}; }
Vec2 close() { return {100.0f * static_cast<float>(between(-1, 0)), 100.0f * static_cast<float>(between(-1, 0))}; }

void drop(const VariableController& from, std::string_view tag, int count, Vec2 aside, int stars = 0) {
  if (count < 1) return;  // weak enemies have none to give
  battlefield().dropLoot(tag, stars, count, from.side(), from.place() + aside);
}
void dropCoins(const VariableController& from, std::string_view tag, int count, Vec2 aside) {
  drop(from, tag, count, aside);
  clink();
}

// A range to draw from; `perFloor` is drawn apart and counts once for each floor of the dungeon.
struct Range {
  int least, most;
  int draw() const { return between(least, most); }
};
struct Purse {
  Range gold, perFloor;
  Range crystals, charms;  // how many ShenYuanShuiJing and QiLing a find is worth
};
constexpr Purse bossPurse[] = {
    {{500, 1499}, {10, 49}, {1, 4}, {10, 19}},    {{700, 1999}, {15, 69}, {2, 6}, {15, 24}},
    {{900, 2499}, {20, 89}, {2, 8}, {20, 29}},    {{1100, 2999}, {25, 109}, {2, 10}, {25, 34}},
    {{1300, 3499}, {30, 129}, {2, 12}, {30, 39}}, {{100, 100}, {0, 0}, {1, 1}, {1, 1}}};
constexpr Purse soldierPurse[] = {{{50, 199}, {5, 19}, {1, 1}, {1, 4}},   {{100, 299}, {7, 24}, {1, 1}, {1, 5}},
                                  {{150, 399}, {9, 29}, {1, 2}, {1, 6}},  {{200, 499}, {11, 34}, {1, 3}, {1, 6}},
                                  {{250, 599}, {13, 39}, {1, 4}, {1, 7}}, {{100, 100}, {0, 0}, {1, 1}, {1, 1}}};
constexpr Purse chestPurse[] = {{{100, 999}, {20, 49}, {1, 1}, {2, 4}},    {{200, 1299}, {30, 69}, {1, 2}, {3, 6}},
                                {{300, 1499}, {40, 89}, {1, 3}, {4, 8}},   {{400, 1699}, {50, 109}, {1, 4}, {5, 10}},
                                {{500, 1899}, {60, 129}, {1, 5}, {6, 12}}, {{100, 100}, {0, 0}, {1, 1}, {1, 1}}};

std::string drawThing(const VariableController& from) {
  return kind::dungeon() ? GuDingShuJuHuoQu::SuiJiDiaoLuo_DiLao(dungeon::floor())
                         : GuDingShuJuHuoQu::SuiJiDiaoLuo_QiTa(from.LV);
}

enum class Find { crystals, charms, pearl, thing };

// How one kind of unit rolls for its loot.
struct Rolls {
  int chance, count, showerFrom;
  std::vector<Find> finds = {};  // each as likely as the next
  int crystals = 0, charms = 0;  // how many of them a find is worth
  int gold = 0;

  void takeFrom(const Purse& purse) {
    gold = purse.gold.draw();
    gold += purse.perFloor.draw() * dungeon::floor();
    crystals = purse.crystals.draw();
    charms = purse.charms.draw();
  }
};

void rollLoot(const VariableController& from, Rolls rolls) {
  for (int n = 0; n < rolls.count; ++n) {
    if (rolls.chance < 100 && roll() > rolls.chance) continue;
    if (roll() <= 50) {
      switch (rng().pick(rolls.finds)) {
        case Find::crystals: drop(from, "ShenYuanShuiJing", rolls.crystals, scattered()); break;
        case Find::charms: drop(from, "QiLing", rolls.charms, scattered()); break;
        case Find::pearl: drop(from, "LongZhu", 1, scattered()); break;
        case Find::thing: {
          const std::string tag = drawThing(from);
          const int count = between(1, 2);
          drop(from, tag, count, besideIt());
        }
      }
    } else if (roll() > 90) {
      rolls.gold = rolls.gold <= 99 ? 2 : rolls.gold / 100;
      dropCoins(from, "DianQuan", rolls.gold, scattered());
    } else {
      const float gold = static_cast<float>(rolls.gold);
      rolls.gold = whole(rng().between(0.8f * gold, 1.2f * gold));
      if (rolls.gold < 1) rolls.gold = 100;
      dropCoins(from, "JinBi", rolls.gold, scattered());
      if (roll() < rolls.showerFrom) continue;
      for (int coin = 0; coin < 2 * rolls.count; ++coin) dropCoins(from, "JinBi", rolls.gold, scattered());
    }
  }
}

// Adventure coins, more of them with the camp's treasury.
int withTreasury(int coins) {
  return coins + whole(static_cast<float>(int{SavedInt(dungeon::boons::purse)}) * 0.1f * static_cast<float>(coins));
}

}  // namespace

// How much likelier all of it is: some carry more than others, and some find more on whom they slay.
float PlayerHealth::luck() const { return 1 + unit()._DiaoBaoLv + (slayer_ ? slayer_->earner()._DiaoBaoLv : 0); }

void PlayerHealth::PuTongZhuangBeiDiaoLuo(const std::string&, const std::string&, const std::string&, bool Boss) {
  if (ShiFouYiZhenWang) return;
  const VariableController& own = unit();
  const float luck = this->luck();
  const bool dungeon = kind::dungeon();
  if (!dungeon) {
    ChuanChengZhuangBeiDiaoLv = run::enemyStrength() / 20;
  } else if (dungeon::difficultyRank() < 5) {
    ChuanChengZhuangBeiDiaoLv = partOf(5 * (dungeon::difficultyRank() + 1), luck);
  }
  ZhuangBeiDiaoLv = whole(luck * (Boss ? 80.0f : 10.0f));
  if (roll() >= ZhuangBeiDiaoLv) return;
  const VariableController::Worn piece = own.worn(size_t(between(0, 2)));
  if (piece.tag.empty()) return drop(own, drawThing(own), 1, besideIt());
  if (GearRecord(piece.tag).quality() == "传承" && roll() >= ChuanChengZhuangBeiDiaoLv) return;
  drop(own, piece.tag, 1, close(), piece.stars);
}

void PlayerHealth::DaoJuDiaoLuo(const std::string& LeiXing) {
  if (ShiFouYiZhenWang) return;
  using enum Find;
  const VariableController& own = unit();
  const float luck = this->luck();
  const bool dungeon = kind::dungeon();
  const int strength = run::enemyStrength(), ages = own.LV / 30;
  if (LeiXing == "矿石") {
    DiaoLv = 100;
    const bool charm = between(0, 2) == 1;
    dropCoins(own, charm ? "QiLing" : "KuangShi", between(5, 29), scattered());
  } else if (LeiXing == "宝箱") {
    DiaoLv = 100;
    Rolls rolls{.chance = 100, .count = between(1, 2), .showerFrom = 90};
    if (dungeon) {
      rolls.takeFrom(chestPurse[dungeon::difficultyRank()]);
      rolls.finds = {crystals, charms, pearl, thing, thing};
    } else {
      rolls.finds = {charms, pearl, thing, thing, thing};
      rolls.gold = between(3 * strength + 400, 3 * strength + 499) * ages;
      rolls.charms = between(1, std::max(1, strength / 100 - 1));
    }
    rollLoot(own, rolls);
    daily::count(daily::chests);
  } else if (LeiXing == "boss") {
    DiaoLv = whole(luck * 40);
    Rolls rolls{.chance = DiaoLv, .count = between(3, 4), .showerFrom = 96};
    if (dungeon) {
      const int coins = own.LV >= 31 ? between(3500, 3999) : between(80 * own.LV + 1000, 80 * own.LV + 1499);
      drop(own, "MaoXianBi", withTreasury(coins), scattered(1));
      rolls.takeFrom(bossPurse[dungeon::difficultyRank()]);
      rolls.finds = {crystals, charms, pearl, thing};
    } else {
      rolls.finds = {charms, pearl};
      dropCoins(own, "JunZi", between(20 * own.LV + 300, 50 * own.LV + 499), scattered());
      const float share = static_cast<float>(strength);
      rolls.gold = whole(rng().between(3 * share, 5 * share) * static_cast<float>(ages)) + 500;
      rolls.charms = between(strength / 50, strength / 30 - 1);
    }
    if (knows(own, 127)) {  // 终极Boss
      rolls.count *= 2;
      rolls.gold *= 3;
    }
    rollLoot(own, rolls);
  } else if (LeiXing == "小兵") {
    DiaoLv = whole(luck * 10);
    Rolls rolls{.chance = DiaoLv, .count = between(0, 1), .showerFrom = 98};
    if (dungeon) {
      constexpr float shares[] = {1, 0.5f, 0.34f, 0.29f, 0.25f, 1};
      const int coins = withTreasury(between(2 * own.LV + 50, 5 * own.LV + 169));
      drop(own, "MaoXianBi", partOf(coins, shares[dungeon::difficultyRank()]), close());
      rolls.takeFrom(soldierPurse[dungeon::difficultyRank()]);
      rolls.finds = {crystals, charms, thing};
    } else {
      rolls.finds = {charms, thing};
      const float share = static_cast<float>(strength);
      rolls.gold = whole(rng().between(share, 1.5f * share) * static_cast<float>(ages)) + 100;
      rolls.charms = between(strength / 100, strength / 50 - 1);
    }
    rollLoot(own, rolls);
  }
}

void PlayerHealth::TeShuJiSha() {
  if (ShiFouYiZhenWang) return;
  const std::string& tag = unit().NameTag;
  const bool hard = run::difficulty() >= 200;
  if (hard && tag == "KunTuKuTaJuLong") {
    const SavedInt kills("TeShuChengJiu_KunTuKuTaJuLongJiSha");
    if (kills <= 2) {
      kills += 1;
    } else if (const std::string_view bow = "LongSheGong"; !heirlooms::owned(bow)) {
      heirlooms::owned(bow) = true;
      heirlooms::inRun(bow) = heirlooms::unused;
    }
  }
  const auto reward = [&](std::string_view victim, std::string_view counter, int limit, std::string_view weapon) {
    if (!hard || tag != victim) return;
    const SavedInt kills(counter);
    if (kills <= limit) {
      kills += 1;
    } else {
      heirlooms::owned(weapon) = true;
      kills = 0;
    }
  };
  reward("JunShi_HuoQiang", "TeShuChengJiu_JunShi_HuoQiangJiSha", 20, "HuoShen");
  reward("GaoJiFaShi", "TeShuChengJiu_GaoJiFaShiJiSha", 30, "BingShuangZhiZhang");
  daily::count(daily::enemies);
  if (tag == daily::target().get()) SavedInt{daily::bounty} = 1;
}

void PlayerHealth::ChuanChengDiaoLuo(const std::string& Tag) {
  if (ShiFouYiZhenWang) return;
  const VariableController& own = unit();
  const float luck = this->luck();
  const bool boss = Tag == "Boss", known = boss || Tag == "NoBoss";
  const bool generous = Record(own.NameTag).integer("DiaoLuo") == 1;
  const int fate = rng().below(0, 10000);
  if (kind::dungeon()) {
    static constexpr int rates[3][6] = {
        {2000, 4000, 6000, 8000, 10000, 2000}, {200, 500, 800, 1000, 1200, 200}, {5, 10, 20, 30, 40, 5}};
    const int rate = known ? rates[boss ? (generous ? 0 : 1) : 2][dungeon::difficultyRank()] : 1000;
    if (static_cast<float>(rate) * luck > static_cast<float>(fate)) {
      drop(own, GuDingShuJuHuoQu::SuoYouChuanChengZhuangBeiHuoQu(), 1, besideIt());
    } else if (boss) {
      const int charms = between(1, 4);
      drop(own, "QiLing", charms, besideIt());
    }
    return;
  }
  // Where no enemy picks up loot, there is half as much of it.
  const bool scarce = run::rule(run::rules::looters) != 0;
  const float level = static_cast<float>(own.LV), strength = static_cast<float>(int{run::enemyStrength()});
  int rate = 1000;
  if (boss) {
    rate = whole((generous ? (scarce ? 0.333f : 0.666f) : (scarce ? 0.025f : 0.05f)) * level * strength);
    if (knows(own, 127)) rate *= 10;
  } else if (known) {
    rate = whole(level * (scarce ? 0.004f : 0.008f) * strength);
  }
  const SavedInt found = heirlooms::dropped();
  if (!(luck * static_cast<float>(rate) > static_cast<float>(fate)) || found > 2) return;
  found += 1;
  const std::string tag = GuDingShuJuHuoQu::SuoYouChuanChengZhuangBeiHuoQu();
  if (heirlooms::owned(tag)) {
    const int charms = between(50, 99);
    drop(own, "QiLing", charms, besideIt());
  } else {
    drop(own, tag, 1, besideIt());
  }
}
