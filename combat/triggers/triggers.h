// What passives and equipment traits do in battle: one table of functions, found by the moment and their number.
//
// A row file lists them by kind and by whose they are; nothing else has to be told:
//   const TriggerRows<Occasion::hit, Kind::passive, Holder::attacker> rows({
//       {52, "业炎",
//        [](CombatEvent& on) {
//          if (on.target->has(Status::burning)) on.shot->ShangHaiZengJiaLv += 0.05f;
//        }},
//   });
// The number finds the row; the name, that of data/passives.tsv or traits.tsv, tells its reader what it is.
// A row may take less than the event: only the holder, [](VariableController& unit) { heal(unit, 50); }, or the holder
// and the other unit; then nothing happens when there is none. Or a lambda may take anything that is made of the event,
// as the rows for hits do (hit.h).
#pragma once

#include <initializer_list>
#include <string_view>
#include <type_traits>
#include <vector>

class SkillAnimation;
class VariableController;

enum class Occasion {
  hit,        // a skill touched a unit; its damage is not worked out yet
  wounded,    // a unit took a hit, and it is not decided yet whether it falls
  fall,       // a unit falls
  turnStart,  // a unit's turn begins; then each of its statuses loses a layer
  turnEnd,    // its side's phase ends
  placed,     // units changed places: for every unit on the field
  arrived,    // the same, for the one that moved
  setOut,     // a unit begins to move
  anyFall,    // some unit fell: for those that react to everything
  linedUp,    // the player's units have taken the field: for each of them ...
  faced,      // ... and once more when the enemy's stand against them
  phase,      // its side's phase has begun
  skillUsed,  // the player let it use a skill, which has to wait now
  summoned,   // a unit was called; the attacker is who called it
  healed,     // a unit gets health back; the attacker is who heals it with a skill, if anybody does
  count
};
enum class Kind { passive, trait };
// Whose passive or trait it is. At the moments that have only one unit, that is the target.
enum class Holder { attacker, target };

// What happened, and to whom.
struct CombatEvent {
  VariableController* attacker;      // who struck; none when nobody did
  VariableController* target;        // who was struck, or whose turn it is
  SkillAnimation* shot = nullptr;    // on a hit
  int damage = 0;                    // after a hit: what reached the unit's health; or what it gets back
  int slot = 0;                      // the place of the passive or trait among the holder's
  bool critical = false;             // on a hit
  float defence = 0, warding = 0;    // on a hit: those of the target
  std::string_view fallenSide = {};  // at any fall
};

class Triggers {
 public:
  struct Row {
    template <class Act>
    Row(int number, std::string_view tableName, Act act) : id(number), name(tableName) {
      if constexpr (std::is_convertible_v<Act, void (*)(CombatEvent&)>) {
        onEvent = act;
      } else if constexpr (std::is_convertible_v<Act, void (*)(VariableController&)>) {
        onHolder = act;
      } else if constexpr (std::is_convertible_v<Act, void (*)(VariableController&, VariableController&)>) {
        onBoth = act;
      } else {
        onEvent = [](CombatEvent& event) { Act{}(event); };
      }
    }
    int id;
    std::string_view name;
    void (*onEvent)(CombatEvent&) = nullptr;
    void (*onHolder)(VariableController&) = nullptr;
    void (*onBoth)(VariableController&, VariableController&) = nullptr;
  };
  static void add(Occasion occasion, Kind kind, Holder holder, std::initializer_list<Row> rows);
  static std::vector<Row> all(Kind kind);

  // Does nothing for numbers that have no row, negative ones too.
  static void run(Occasion occasion, Kind kind, Holder holder, int id, CombatEvent& event);
  // Every passive of a unit by slot, then its first 15 traits, as long as it stands.
  static void runAll(Occasion occasion, VariableController& unit, CombatEvent event);
};

template <Occasion occasion, Kind kind, Holder holder>
struct TriggerRows {
  TriggerRows(std::initializer_list<Triggers::Row> rows) { Triggers::add(occasion, kind, holder, rows); }
};
