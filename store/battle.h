// A battle is asked for with a value, and it ends with one. What lies between them is the scene "scene2", which uses
// nothing of the campaign's map or the dungeon's floors but what the save keeps of them: whoever wants a battle says in
// his own folder how he asks for it and what its end means.
//
//   battle::Request duel(const int place) { ... }
//   void decided(battle::End& end) { end.JunLiangJiaoHuo = 0; }
//   const battle::Kind duels({kinds::duel}, {.ask = duel, .decided = decided});
#pragma once

#include <array>
#include <initializer_list>
#include <optional>
#include <string>
#include <vector>

#include "store/battle_kind.h"

namespace battle {

// --- What is asked for, as the battle reads it --------------------------------------------------------------------

inline SavedText commander() { return SavedText("E_ZhuJiang"); }
inline SavedText officer(int k) { return SavedText("E_FuJiang", k); }  // 1 to 4; empty: none
inline SavedText power() { return SavedText("E_ShiLi"); }
inline SavedInt level() { return SavedInt("E_ZhuJiangLv"); }
inline SavedInt soldiers() { return SavedInt("E_ShiBingShuLiang"); }
inline SavedText troops() { return SavedText("E_ShiBingLeiXing"); }  // the list from which they are drawn
inline SavedInt funds() { return SavedInt("E_JunZi"); }
inline SavedInt grain() { return SavedInt("E_JunLiang"); }

inline SavedInt place() { return SavedInt("CurrentNode"); }  // of the campaign's map; 0 where there is none
// 1 after the first battle at a node, or in a cell of a dungeon: it gives its chests once.
inline SavedInt fought(int place) { return SavedInt("YiZhanDouJieDian_", place); }
SavedText placeName();
inline SavedText land() { return SavedText("DiTuTag"); }
inline bool atSea() { return land() == "浅海" || land() == "深海"; }
// Whether towers stand on such land. They fight for whoever is attacked.
bool towers(std::string_view land);
// How likely a place has its first and its second standard bearer, in percent, and as likely a catapult each.
std::array<int, 2> standardBearers(std::string_view land, std::string_view commander, int level);
inline constexpr int soldiersAtOnce = 19;  // the others are reinforcements, if the run's rules allow them any
bool reinforcements();
inline SavedInt music() { return SavedInt("ZhanDou_BGM"); }
// In a dungeon: 1 for whoever lives on the floor, anything else for the named foes of an event.
inline SavedInt wanted() { return SavedInt("BatterTag"); }
inline SavedText namedFoe(int k) { return SavedText("TeDingDiRen_", k); }  // 0 to 4
inline SavedInt dungeonCell() { return SavedInt("DiLao_ZhanDouJieDian"); }
inline SavedInt duellist() { return SavedInt("DanTiaoDuiXiang"); }  // a place of the roster
inline SavedText duelAgainst() { return SavedText("DanTiaoLeiXing"); }
inline constexpr std::string_view anybody = "随机敌人", theCommander = "固定敌人";

// How many of each side still stand.
inline SavedInt oursLeft() { return SavedInt("P_JISHU"); }
inline SavedInt enemiesLeft() { return SavedInt("E_JISHU"); }

inline SavedText progress() { return SavedText("ZhanDouJinCheng"); }
inline constexpr std::string_view begun = "开始", failed = "失败", over = "结束";
inline SavedText result() { return SavedText("ZhanDouJieGuo"); }
inline constexpr std::string_view won = "战斗胜利", lost = "战斗失败";

// A battle that is decided goes on until the player leaves it: what it brought is paid and shown, and the fallen can be
// saved. If the game ends before that, the town sends him back to it at the next start.
enum Stage { left, decided, paid };
inline SavedInt stage() { return SavedInt("ZhanHouJinCheng"); }

// --- How it is asked for ------------------------------------------------------------------------------------------

// Who leads the enemy, and whom.
struct Force {
  std::string commander, power;
  int level = 0, soldiers = 0;
  std::array<std::string, 4> officers = {};
  std::optional<std::string> troops = {};
  std::optional<int> soldiersLevel = {};
};

// An optional value that is left out stays as it was.
struct Request {
  std::string_view kind = {};  // empty: the one that the player has chosen
  std::optional<Force> enemy = {};
  std::optional<int> funds = {}, grain = {};
  std::optional<int> place = {};
  std::string land = {};
  int music = 0;
  std::optional<int> duellist = {};
  std::optional<std::string> duelAgainst = {};
  std::optional<int> dungeonCell = {};
  std::optional<std::vector<std::string>> namedFoes = {};  // up to five; without them, whoever lives there
  // The positions of the formation that are fit again.
  int firstFit = 0, lastFit = 10;

  void write() const;
};

// --- How it ends --------------------------------------------------------------------------------------------------

struct End {
  bool IfWin = false;
  int Sodierdead = 0, Herodead = 0;       // enemies who fell: soldiers, heroes
  int DiRenJunZi = 0, DiRenJunLiang = 0;  // what they have left: war funds, provisions
  int WanJiaJunLiang = 0;                 // the player's provisions

  // What the player gets, or after a defeat loses; the settlement shows and books it.
  int eWaiJunZiJiangLi = 0, JunLiangJiaoHuo = 0;           // war funds, provisions
  std::array<int, 2> JinBiDianQuanDiaoLuo = {};            // gold and coupons
  int douJiChangTianZhanQuan = 0, douJiChangJiangPai = 0;  // tickets and trophies of the arena
  std::string HuoDeWuPinZongHe = {};                       // things
};

// --- Who wants battles --------------------------------------------------------------------------------------------

struct Rules {
  Request (*ask)(int place) = nullptr;  // when the formation stands; the place is the one chosen on the map
  void (*decided)(End&) = nullptr;      // at once when it is decided
  void (*settled)(End&) = nullptr;      // when the player counts what it brought
};

// One kind of battle and its rules. Made once, in the file of whoever wants it.
class Kind {
 public:
  Kind(std::initializer_list<std::string_view> words, Rules rules);
};

// Asks for the battle of the kind that is chosen; false when nobody asks for it this way.
bool ask(int place);
// The battle is decided: writes the result, and does what it means.
void decide(End& end);
void settle(End& end);

}  // namespace battle
