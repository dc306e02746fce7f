// The state of a battle that all its units share, and the notices by which the battle scene learns what to show.
//
// Units, skills and effects find it through battlefield(). The battle scene makes one of its own kind, which overrides
// the notices it wants; a test makes a plain one and lets units fight on it:
//   Battlefield field;
//   VariableController& archer = spawnUnit({.tag = "GongJianShou", .side = "Enemy", .place = {300, 200}});
#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "combat/attributes/calculator.h"
#include "combat/skill/skill_templates.h"
#include "platform/object.h"
#include "platform/sound/sounds.h"
#include "store/battle_kind.h"
#include "store/piece.h"

class PlayerHealth;
class VariableController;

// Units by reference: one that is gone reads as none.
using Units = std::vector<Ref<VariableController>>;

// Those that a side has now: "Player" or "Enemy".
Units unitsOf(std::string_view side);

// What they share.
struct BattleState {
  // The units of both sides. The first two change when a phase does, so they keep units that fell since; the other two
  // at every recount. Rules name one or the other.
  Units RolePlayer, RoleEnemy;
  Units playerHealths, enemyHealths;
  Units RolePlayer_YiShangChang;  // those of the player that took the field at the start

  int BoutNumber = 1;
  bool DangQianXingDongFang = true;  // the player's phase
  int mapW = 20, mapH = 16;          // in cells of 100 units; the middle of the first one is the origin

  int WanJiaJunZi = 0, DiRenJunZi = 0;        // war funds: the player's, the enemy's
  int WanJiaJunLiang = 0, DiRenJunLiang = 0;  // provisions
  int PlayerJunLi = 0, EnemyJunLi = 0;        // the health of each side
  int JunTuanExp = 0;
  std::string ShiQuWuPinText;  // the report of what was lost

  int Sodierdead = 0, Herodead = 0;                   // fallen enemies: others, heroes
  int Sodierdead_WanJian = 0, Herodead_WanJian = 0;   // fallen units of the player: others, heroes
  bool _bossCunHuo = true, _PlayerbossCunHuo = true;  // the commander of the enemy and the player's leader live
  bool peace = false;  // won, or its end is shown: nothing hurts the player's units any more

  // Hits that others caused run inside them. Who has spread its cursed blood since the first of them.
  int hitsNow = 0;
  std::vector<const VariableController*> cursed;

  // Damage dealt, damage taken and healing given, by place in the formation and in all.
  struct Deeds {
    int dealt = 0, taken = 0, healed = 0;
  };
  std::array<Deeds, 12> deeds;
  Deeds allDeeds;
};

class Battlefield : public BattleState {
 public:
  Battlefield();
  virtual ~Battlefield();
  Battlefield(const Battlefield&) = delete;
  Battlefield& operator=(const Battlefield&) = delete;

  JueSeShuXingGuanLi calculator;
  JiNengGuanLi jiNengGuanLi;
  std::array<Ref<Object>, 2> ZaiJu;  // a boat, and a wrecked one
  Ref<Object> ScopeRangeGeZi;        // the marker of an area

  const Units& roles(bool players) const { return players ? RolePlayer : RoleEnemy; }
  const Units& healths(bool players) const { return players ? playerHealths : enemyHealths; }
  int& grain(bool players) { return players ? WanJiaJunLiang : DiRenJunLiang; }

  // Whether anybody carries on the fight of a side, "Player" or "Enemy", also without one of its units. Animals that
  // are there by chance don't, nor does what was built.
  bool defended(std::string_view side, const VariableController* without = nullptr) const;

  // Fills RolePlayer and RoleEnemy anew.
  void refreshRoles();
  // A unit of a side gained or lost so much health. Without a unit, or once a side has none left, it counts all anew.
  void JunLiGengXin(int shuju, const PlayerHealth* Role);
  // Sums up the health of both sides. The top bar does so in each frame: a rule that changes it need not tell.
  void weigh();
  void UpdateRoleDamageShow(int RoleTags, int RolaHurt, int RolaZhiLiao, int RoleDamage);
  // The player's war funds pay, as far as they reach. The report of the battle tells what for, if that has a name.
  void spend(int amount, std::string_view what = {});

  // --- Notices. A plain battlefield does nothing. ---

  // It has come onto the field.
  virtual void unitPlaced(VariableController&) {}
  // Its numbers, statuses or bars changed.
  virtual void unitChanged(VariableController&) {}
  virtual void unitLabel(VariableController&, bool /*shown*/) {}
  // Over a unit: a word of the battle's table; a hit or experience; health (2) or mana (3) that it got back.
  virtual void showWord(VariableController&, int /*word*/) {}
  virtual void showNumber(VariableController&, int /*number*/, int /*kind*/, bool /*critical*/) {}
  virtual void showRestored(VariableController&, int /*number*/, int /*kind*/) {}
  // A clip of the battle's table.
  virtual void playSound(int /*clip*/, float /*volume*/) {}
  // One of a unit's own clips.
  virtual void playVoice(const std::vector<Clip>&) {}
  virtual void levelUp(VariableController&) {}
  // Loot on the ground, from the side or kind of object that dropped it.
  virtual void dropLoot(std::string_view /*tag*/, int /*enhance*/, int /*count*/, std::string_view /*from*/, Vec2) {}
  // What a fallen member of the roster wore.
  virtual void dropWorn(const Piece& piece, Vec2 place) { dropLoot(piece.tag, piece.enhance, 1, "Player", place); }
  virtual void deedsChanged(int /*place*/) {}
  // A unit of the player took damage, and a unit fell: by somebody's hand, or nobody's.
  virtual void unitHurt(VariableController&, int /*damage*/, VariableController* /*by*/) {}
  virtual void unitFalls(VariableController&, VariableController* /*by*/) {}
  // After a fall: is the battle over?
  virtual void checkVictory() {}
  // A move cannot be taken back any more; what was selected is no longer; the player may act again in a second.
  virtual void forgetUndo() {}
  virtual void clearSelection() {}
  virtual void returnControl() {}
  virtual void alarm() {}

  // What a unit of this record is made from, or none.
  Ref<Object> unitTemplate(std::string_view tag);

 protected:
  // A plain battlefield makes a bare one, whatever it is called.
  virtual std::unique_ptr<Object> makeUnit(std::string_view tag);

 private:
  std::map<std::string, std::unique_ptr<Object>> units_;
};

// The battle that runs.
Battlefield& battlefield();
