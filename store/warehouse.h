// What the player owns beside heroes: item stacks, skill books, the cells of a run, and the account's own gear.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "store/piece.h"
#include "store/saved.h"

// The cells of a campaign's warehouse. A new game and a new save start with all of them.
namespace warehouse {
inline constexpr int allCells = 48;
inline SavedInt capacity() { return SavedInt("ZhanYiCangKuMaxRongLiang"); }
inline int freeCell() { return firstFree(warehouseCell, capacity()); }
// Puts a piece into the lowest free cell; false when there is none.
bool add(const Piece& piece);
}  // namespace warehouse

// The cells of a dungeon run's bag. An account talent makes it larger.
namespace bag {
int capacity();
inline int freeCell() { return firstFree(bagCell, capacity()); }
bool add(const Piece& piece);
// So many of a thing, onto its like or into the first free cell; false when there is no room.
bool add(std::string_view tag, int count);
// Takes so many off a stack. With the last one its cell is free.
void take(int cell, int count);
}  // namespace bag

// The skill books of an account: 500 slots, each a stack of one skill. Active skills and passives count their
// numbers apart.
namespace books {
inline constexpr std::string_view active = "主动", passive = "被动";
inline constexpr int slots = 500;
inline SavedInt skill(int slot) { return SavedInt("JiNengCangKu_", slot); }  // 0 = free
inline SavedText kind(int slot) { return SavedText("JiNengCangKuLeiXing_", slot); }
inline SavedInt count(int slot) { return SavedInt("JiNengCangKu_", slot, "_DURGQUANTITY"); }
// Adds one book; false when no slot holds its like and none is free.
bool add(int id, std::string_view bookKind);
// How often the protagonist of a campaign may still choose this skill or passive.
inline SavedInt ofCampaigns(int id, bool activeSkill) { return SavedInt(activeSkill ? "ZhuDong_" : "BeiDong_", id); }
}  // namespace books

// The list of consumables that were deposited and are not used up.
namespace consumables {
inline constexpr int slots = 100;
inline SavedText listed(int slot) { return SavedText("DaoJuCangKu_", slot); }
// Lists a tag in the lowest free slot, once. The town's exchange looks at the first ones only.
void list(std::string_view tag, int among = slots);
// Uses up so many of an item. The last one takes it off the list.
void spend(std::string_view tag, int number = 1);
}  // namespace consumables

// The heirlooms and artifacts of an account, one copy per tag. What the copy is like stands in accountCopy(tag).
namespace heirlooms {
// Whether the account has it. The save says so twice, as a number and as a word, and only this knows both:
//   if (!heirlooms::owned(tag)) heirlooms::owned(tag) = true;
class Owned {
 public:
  explicit Owned(std::string_view tag) : number_(tag, "_HuoQu"), word_(tag, "_ChaungChengHuoQu") {}
  operator bool() const { return number_ == 1 || word_ == "已获取"; }
  const Owned& operator=(bool owned) const {
    number_ = owned;
    word_ = owned ? "已获取" : "未获取";
    return *this;
  }

 private:
  SavedInt number_;
  SavedText word_;
};
inline Owned owned(std::string_view tag) { return Owned(tag); }
// Whether the current run has it already.
inline constexpr std::string_view used = "已使用", unused = "未使用";
inline SavedText inRun(std::string_view tag) { return SavedText(tag, "_ChaungChengShiYong"); }
// The effect that a piece with changing effects has in this run; 0 = not drawn yet.
inline SavedInt runEffect(std::string_view tag) { return SavedInt(tag, "_XiaoGuoChongZhi"); }
// How many enemies have dropped in this run.
inline SavedInt dropped() { return SavedInt("ChuanChengShenQiHuoQu"); }
// All that an account can own: the catalogue, and one that only a story gives, once it has.
std::vector<std::string> all();
// Gives each of them without a refinement its first one, from 85 to 99.
void rollFirstRefinements();
}  // namespace heirlooms
