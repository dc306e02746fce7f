#include "dungeon/members/bag.h"

#include <algorithm>
#include <array>

#include "dungeon/party.h"
#include "store/account.h"
#include "store/roster.h"
#include "store/warehouse.h"

namespace dungeon {
namespace {

bool among(const auto& words, std::string_view word) { return std::ranges::find(words, word) != std::end(words); }

// --- What a thing from the bag does. Each of these uses one of the stack when it does anything. ---

void learn(const ItemRecord& item, int place, Use& done) {
  const int experience = item.integer("DURGEXP");
  if (experience <= 0) return;
  const Member member{place};
  if (member.level() >= roster::levelCap()) {
    done.told = "等级已达上限!";
    return;
  }
  JueSeShuXingGuanLi numbers;
  numbers.DiLao_HuoQuZuiDaZhaungTai(place);
  done.spent += 1;
  done.sound = "eat";
  member.level() += item.integer("DURGLV");
  member.experience() += partOf(experience, account::talent("JingYanYaoShuiShengJi") + 1);
  if (member.experience() < numbers.NextExp) return;
  member.level() += 1;
  member.experience() -= numbers.NextExp;
  done.sound = "levelup";
}

void drink(const ItemRecord& item, int place, Use& done) {
  if (item.integer("DURGHP") <= 0 && item.integer("DURGMP") <= 0) return;
  const Member member{place};
  const Strength most = strengthOf(place);
  if (member.health() >= most.health && member.mana() >= most.mana) return;
  // So many points, and a part of what he can have.
  const auto given = [&item](const char* points, const char* percent, int limit) {
    return saturatingAdd(item.integer(points), partOf(limit, static_cast<float>(item.integer(percent)) / 100));
  };
  member.health() = raised(member.health(), given("DURGHP", "DURGBFBHP", most.health), most.health);
  member.mana() = raised(member.mana(), given("DURGMP", "DURGBFBMP", most.mana), most.mana);
  done.spent += 1;
  done.sound = "eat";
}

void stockUp(const ItemRecord& item, Use& done) {
  const int gain = item.integer("BuJi");
  if (gain <= 0) return;
  const int all = saturatingAdd(supplies(), gain), most = suppliesCap();
  if (supplies() >= most || all > most) done.told = "补给已满!";
  if (supplies() >= most) return;
  supplies() = std::min(all, most);
  done.spent += 1;
  done.sound = "rations";
}

}  // namespace

bool isGear(std::string_view tag) {
  constexpr std::array<std::string_view, 4> stacks = {"消耗品", "材料", "货币", "投掷"};
  return !tag.empty() && !among(stacks, ItemRecord(tag).kind());
}

std::string_view partFor(const GearRecord& piece) {
  return gearParts[piece.kind() == "武器" ? 0 : piece.kind() == "护甲" ? 1 : 2];
}

Fit fits(const GearRecord& piece, const JueSeShuXingGuanLi& numbers) {
  const Record who(numbers.JS_NameTag);
  const std::string& type = piece.type();
  const std::string& weapon = who.text("WeaponType");
  if (piece.kind() == "武器") {
    const bool his = type == weapon || type == who.text("WeaponType", 1);
    return {his || numbers.JS_QuanWuQiLeiXing || piece.integer("BuShouXianZhi") == 1, his && numbers.JS_ShuangWuQi};
  }
  if (piece.kind() == "护甲") {
    constexpr std::array<std::string_view, 6> armour = {"重甲", "轻甲", "皮甲", "布甲", "身体", "毛皮"};
    return {among(armour, type) || piece.integer("BuShouXianZhi") == 1, false};
  }
  constexpr std::array<std::string_view, 4> noHandFree = {"弓", "火器", "重盾", "身体"};
  return {type != "单手盾" || (numbers.JS_ChiDun && !among(noHandFree, weapon)), false};
}

void putOn(int place, std::string_view part, int cell) { swapPieces(bagCell(cell), Member{place}.gear(part)); }

bool takeOff(int place, std::string_view part) {
  const int cell = bag::freeCell();
  if (cell < 0) return false;
  movePiece(Member{place}.gear(part), bagCell(cell));
  return true;
}

Use use(int cell, int place) {
  Use done;
  if (bagCount(cell) < 1) return done;
  const ItemRecord item(bagTag(cell).get());
  learn(item, place, done);
  drink(item, place, done);
  stockUp(item, done);
  bag::take(cell, done.spent);
  return done;
}

int priceOf(std::string_view tag) {
  const ItemRecord item(tag);
  if (item.kind() == "材料") return 1;
  if (item.kind() == "货币") return 0;
  return partOf(item.integer("GOLD"), isGear(tag) ? 0.1f : 0.3f);
}

bool canSell(std::string_view tag) { return !tag.empty() && ItemRecord(tag).kind() != "货币"; }

bool sell(int cell) {
  const std::string tag = bagTag(cell);
  if (!canSell(tag) || (!isGear(tag) && bagCount(cell) < 1)) return false;
  coins() += priceOf(tag);
  isGear(tag) ? bagCell(cell).clear() : bag::take(cell, 1);
  return true;
}

int sellOrdinary() {
  const int before = coins();
  for (int cell = 0; cell < bag::capacity(); ++cell)
    if (const std::string tag = bagTag(cell); isGear(tag) && !GearRecord(tag).precious()) sell(cell);
  return coins() - before;
}

}  // namespace dungeon
