// What the save keeps of a dungeon run. There is one at a time; it ends when `open` is no longer 1, and all the rest
// stays until the next one begins.
#pragma once

#include <algorithm>
#include <array>
#include <string_view>

#include "store/fate.h"
#include "store/piece.h"
#include "store/record.h"
#include "store/saved.h"

namespace dungeon {

// --- The run ------------------------------------------------------------------------------------------------------

// The way in opens during the first campaign: from 1 on.
inline SavedInt unlocked() { return SavedInt("DiLaoMoShiJieSuo"); }
inline SavedInt open() { return SavedInt("DiLao_CunDang0"); }

// What kind of run it is. Any other word counts as the first.
namespace modes {
inline constexpr std::string_view random = "随机地牢", boss = "Boss地牢", endless = "无限地牢";
}
inline SavedText mode() { return SavedText("DiLaoMoShi"); }

inline constexpr std::array<std::string_view, 5> difficulties = {"简单", "普通", "困难", "勇士", "王者"};
inline SavedText difficulty() { return SavedText("DiLaoNanDu"); }
// Its place in the list; one past the last for a word that is none of them.
inline size_t difficultyRank() {
  return static_cast<size_t>(std::ranges::find(difficulties, difficulty().get()) - difficulties.begin());
}

inline SavedInt floor() { return SavedInt("DiLao_CengShu"); }
inline SavedInt lastFloor() { return SavedInt("DiLao_TongGuanCengShu"); }
inline SavedInt kills() { return SavedInt("DiLao_JiSha"); }
inline SavedInt coins() { return SavedInt("DiLao_HuoBi"); }
// Supplies may fall below 0: then the next move ends the run.
inline SavedInt supplies() { return SavedInt("DiLao_BuJi"); }
inline SavedInt suppliesCap() { return SavedInt("DiLao_ZuiDaBuJi"); }
inline SavedInt extraSupplies() { return SavedInt("DiLao_EWaiBuJiXiaoHao"); }  // for each move

// What the camps have given the party, in levels.
namespace boons {
inline constexpr std::string_view damage = "DiLao_ZengShang", health = "DiLao_ShengMing", luck = "DiLao_BaoJi",
                                  purse = "DiLao_XiaoJinKu", learning = "DiLao_JingYanHuoQu", mana = "DiLao_FaLi",
                                  toughness = "DiLao_JianShang";
inline constexpr std::array all = {damage, health, mana, luck, purse, learning, toughness};
}  // namespace boons
// What each floor gives its enemies, in levels too.
namespace enemyBoons {
inline constexpr std::string_view health = "DiLao_EenmyHp", damage = "DiLao_EenmyZengShang",
                                  toughness = "DiLao_EenmyJianShang", mana = "DiLao_EenmyMp";
inline constexpr std::array all = {health, damage, toughness, mana};
}  // namespace enemyBoons

// --- The floor: 4 rows of 8 cells, counted from the upper left ----------------------------------------------------

inline constexpr int columns = 8, cellCount = 32;
inline constexpr int nowhere = 99;  // a neighbour beyond the edge

namespace types {
inline constexpr std::string_view blank = "空白节点", camp = "出发点", fight = "战斗", boss = "boss战斗",
                                  itemShop = "道具店", gearShop = "装备店", recovery = "恢复点", wayDown = "下一层",
                                  chest = "宝箱", event = "随机事件", hero = "英雄加入", altar = "圣物祭坛",
                                  challenge = "挑战", bossHero = "Boss战英雄加入", bossAltar = "Boss战圣物祭坛",
                                  vampires = "吸血鬼营地", portal = "传送点", digSite = "挖掘点", rubble = "障碍点",
                                  rock = "坚固障碍点";
}
inline constexpr std::string_view visited = "已探索", unvisited = "未探索", revealed = "已探明", hidden = "未探明";

struct Cell {
  int number;

  SavedText type() const { return SavedText("DiLaoJieDian_LeiXing_", number); }
  SavedText visit() const { return SavedText("DiLaoJieDian_TanSuo_", number); }       // visited or unvisited
  SavedText knowledge() const { return SavedText("DiLaoJieDian_TanMing_", number); }  // revealed or hidden
  SavedText boss() const { return SavedText("DiLaoJieDian_Boss_", number); }          // the unit that guards it, or ""
  SavedInt level() const { return SavedInt("DiLaoDiRenDengJi_", number); }            // of its enemies
  // Up, down, left, right.
  SavedInt neighbour(int direction) const { return SavedInt("DiLaoJieDian_DaoDa", direction, "_", number); }
};
// A place that gives several things is used up by the first one. Until the player has done there, the save keeps how
// many pieces of an altar are left, and how many heroes a statue has called.
inline SavedInt relicsLeft() { return SavedInt("DiLao_JiTanShengYu"); }
inline SavedInt heroesCalled() { return SavedInt("DiLao_ShenXiangKeXuan"); }
// Where the party stands.
inline SavedInt partyCell() { return SavedInt("DiLaoJieDian_WanJiaWeiZhiTag"); }
// Draws what a statue or an altar shows there: the same to whoever looks twice, or closes the game.
inline SavedInt floorLuck() { return SavedInt("DiLao_JiHui"); }
inline uint64_t luckHere() { return static_cast<uint64_t>(floorLuck() + partyCell()); }
// Who lives on this floor, 0 to 4.
inline SavedText inhabitant(int k) { return SavedText("DiLaoSuiJiDiRen_", k); }

// --- The party ----------------------------------------------------------------------------------------------------

inline constexpr int partyPlaces = 5;
inline constexpr std::string_view ownCharacter = "PLAYEY_DaTa";  // always in place 0
// Whether a record is that of somebody as a member of a party, such as "ZhaoYun_DaTa".
inline bool isMember(std::string_view record) { return record.ends_with("_DaTa"); }

struct Member {
  int place;

  SavedText tag() const { return SavedText("DiLao_JueSeHaoMa_", place); }  // his record: "ZhaoYun_DaTa"; "": nobody
  bool here() const { return !tag().empty(); }
  SavedInt level() const { return SavedInt("DiLao_JueSeDengJi_", place); }
  SavedInt experience() const { return SavedInt("DiLao_JueSeJingYan_", place); }
  SavedInt health() const { return SavedInt("DiLao_JueSeDangQianHp_", place); }
  SavedInt mana() const { return SavedInt("DiLao_JueSeDangQianMp_", place); }
  SavedText state() const { return SavedText("DiLao_JueSeZhuangTai", place); }  // one of the fates
  SavedInt kills() const { return SavedInt("DiLao_JueSeJiSha_", place); }
  SavedInt criticalKills() const { return SavedInt("DiLao_JueSeBJSD_", place); }
  Place gear(std::string_view part) const { return memberGear(part, place); }  // one of gearParts
};

inline int partySize() {
  int size = 0;
  for (int place = 0; place < partyPlaces; ++place) size += Member{place}.here();
  return size;
}

// No piece keeps stars here. Precious ones have them by the level of whoever wears them.
inline int starsOf(std::string_view gear, int level) { return GearRecord(gear).precious() ? std::min(level, 6) : 0; }

// --- The bag: gear lies in bagCell(cell), everything else in stacks -----------------------------------------------

inline constexpr int allBagCells = 80;  // bag::capacity() of them can be used
inline SavedText bagTag(int cell) { return SavedText("DiLao_Grid_", cell); }
inline SavedInt bagCount(int cell) { return SavedInt("DiLao_GridShuLiang_", cell); }

// --- The two shops of a floor -------------------------------------------------------------------------------------

inline constexpr int shopLines = 20;
namespace shops {
inline constexpr std::string_view items = "DiLao_DaoJuShangDian", gear = "DiLao_ZhuangBeiShangDian";
}
// One line on offer; the shop is one of the two. What a piece of gear is like stands in dungeonShopLine(line).
struct Offer {
  std::string_view shop;
  int line;

  SavedText tag() const { return SavedText(shop, "_NameTag_", line); }
  SavedInt left() const { return SavedInt(shop, "_ShuLiang_", line); }
  SavedFloat discount() const { return SavedFloat(shop, "_DaZhe_", line); }  // a part of the price
};

}  // namespace dungeon
