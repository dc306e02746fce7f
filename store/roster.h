// The members of a campaign run: 24 numbered places, the protagonist always in place 0.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "store/fate.h"
#include "store/piece.h"
#include "store/record.h"

namespace roster {

inline constexpr int places = 24;
// The number of a free place, and of an empty position in the formation.
inline constexpr int nobody = 999;
inline constexpr std::string_view protagonist = "ZhuJue";
inline constexpr int skillSlots = 12;
inline constexpr int passiveSlots = 5;
inline constexpr int formationPlaces = 11;
// How high a member of a campaign or of a dungeon's party can rise.
inline SavedInt levelCap() { return SavedInt("JueSeDengJiShangXian"); }

// What somebody has done today.
inline constexpr std::string_view rested = "未行动", acted = "已行动";

// The attributes that a recruit can be better or worse in than its record.
inline constexpr std::array<std::string_view, 5> qualityCodes = {"HP", "ATK", "INT", "DEF", "MAC"};

// One member, by its place. What a free place still holds means nothing.
class Member {
 public:
  explicit Member(int place) : place_(place) {}
  int place() const { return place_; }
  bool here() const { return number() != nobody; }

  SavedInt number() const { return SavedInt("JueSeHaoMa_", place_); }  // the place itself, or nobody
  SavedText tag() const { return SavedText("JueSe_", place_); }
  Record record() const { return Record(tag().get()); }
  SavedInt level() const { return SavedInt("JueSeDengJi_", place_); }
  SavedInt experience() const { return SavedInt("JueSeExp_", place_); }
  SavedText profession() const { return SavedText("JueSeZhiYe_", place_); }
  SavedInt stamina() const { return SavedInt("JueSeTiLi_", place_); }        // at most 100
  SavedText action() const { return SavedText("JueSe_XingDong_", place_); }  // rested or acted
  SavedInt kills() const { return SavedInt("JueSe_JiSha_", place_); }
  SavedInt bestCount() const { return SavedInt("JueSe_MVP_", place_); }  // how often it was a battle's best
  SavedInt skill(int k) const { return SavedInt("JueSeJiNeng", k, "_", place_); }
  SavedInt passive(int k) const { return SavedInt("JueSeBeiDong", k, "_", place_); }
  SavedFloat quality(std::string_view code) const { return SavedFloat("JueSe_PinZhi_", code, "_", place_); }
  // What he has gained in battles, himself or with a piece that he wears.
  SavedInt growth(std::string_view code) const { return SavedInt("JueSe_", code, "_", place_); }
  SavedInt growth(std::string_view part, std::string_view code) const { return SavedInt(part, "_", place_, "_", code); }
  // The piece in one of its slots; part is one of gearParts.
  Place gear(std::string_view part) const { return heroGear(part, place_); }

 private:
  int place_;
};

// The place in the roster of who stands in the formation; position 0 is the leader.
inline SavedInt formation(int position) { return SavedInt(position, "Hero_JueSeHaoMa"); }
// How whoever stands there came out of the battle: one of the fates.
inline SavedText formationState(int position) { return SavedText(position, "Hero_ZhuangTai"); }

// What a hero is to the run. Only heroes have these, not soldiers and animals.
inline constexpr std::string_view unhired = "未雇佣", hiredByPlayer = "玩家雇佣", hiredByEnemy = "敌人雇佣";
inline std::string hired(std::string_view hero) { return store().getString(Key(hero, "_GuYongZhaungTai"), unhired); }
inline void setHired(std::string_view hero, std::string_view state) {
  store().setString(Key(hero, "_GuYongZhaungTai"), state);
}
inline constexpr std::string_view alive = "正常", dead = "死亡";
inline SavedText life(std::string_view hero) { return SavedText(hero, "_ZhuangTai"); }
inline SavedInt recruited(std::string_view hero) { return SavedInt(hero, "_ZhaoMu"); }   // 1: for the account
inline constexpr int killed = 2, spared = 3;  // ... or what a story has made of a hero
inline SavedInt skin(std::string_view hero) { return SavedInt(hero, "_DangQianPiFu"); }  // 0: its own look
inline SavedInt skinUnlocked(std::string_view hero, int skin) { return SavedInt(hero, "_PiFuJieSuo_", skin); }

// 1: the tavern offers nobody whom the account has yet to recruit.
inline SavedInt onlyRecruited() { return SavedInt("ShuaXinWeiZhaoMu"); }
// The hero offered in the tavern at this position.
inline constexpr int tavernOffers = 10;
inline SavedText tavernOffer(int position) { return SavedText("JiuGuan_", position); }

// Whoever joins a run, with the gear that comes along.
struct Recruit {
  std::string tag;
  int level = 1;
  std::array<float, 5> quality = {1, 1, 1, 1, 1};  // in the order of qualityCodes
  std::array<Piece, 3> gear;                       // in the order of gearParts; traits and growth are drawn afresh
};

// Whether there is a campaign run to go on with.
bool onCampaign();
// Everybody who is in the run now, by their places.
std::vector<Member> members();
// Those who stand in the formation, by their positions.
std::vector<Member> inFormation();
// Where this unit is among the members; -1 when it is not.
int placeOf(std::string_view unit);
// Whether this is a hero whom the run has already: there is only one of each.
bool hasHero(std::string_view unit);
// The lowest free place; -1 when the roster is full.
int findPlace();
// Writes every key of the place: who it is, skills merged with its profession's, gear, and everything else as for a new
// member. A hero counts as hired by the player from then on; the protagonist is nobody's hireling.
void join(int place, const Recruit& recruit);
// Frees a place, in the formation too.
void freeSlot(int place);
// Who died: gone until the next run, or with 死亡模式 off, one whom the tavern may offer again.
void bury(int place);

}  // namespace roster
