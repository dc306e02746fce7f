// One piece of gear with everything that belongs to this copy of it, and the places where the save keeps one.
//
// Equip, unequip, loot, shops, events and forging are all moves between places:
//   const int cell = firstFree(warehouseCell, capacity);
//   if (cell >= 0) movePiece(heroGear("JueSeWuQi", hero), warehouseCell(cell));
#pragma once

#include <array>
#include <string>
#include <string_view>

// The attributes that can grow on a piece or a hero, in the order in which lists of them stand.
inline constexpr std::array<std::string_view, 19> growthCodes = {"ATK",  "INT",  "DEF",  "MAC",  "CS",   "HP",   "MP",
                                                                 "CSS",  "XX",   "HPH",  "MPH",  "JSHP", "JSMP", "FJJL",
                                                                 "FSMS", "WLMS", "MFMS", "BJSD", "JNZS"};

constexpr size_t growthIndex(std::string_view code) {
  size_t index = 0;
  while (growthCodes[index] != code) ++index;
  return index;
}

// The three gear slots of a hero, as the save names them: weapon, armour (or a second weapon), accessory.
inline constexpr std::array<std::string_view, 3> gearParts = {"JueSeWuQi", "JueSeHuJia", "JueSeShiPin"};
// The fields of his record that say what he brings along for them.
inline constexpr std::array<std::string_view, 3> gearFields = {"WEAPON", "BODY", "ACCESSORIES"};

struct Piece {
  Piece() = default;
  explicit Piece(std::string_view gear, int refinement = 0, int stars = 0)
      : tag(gear), refine(refinement), enhance(stars) {}

  std::string tag;               // "" = no piece
  int refine = 0;                // percent of the record's numbers
  int enhance = 0;               // stars, 0 to 5
  std::array<int, 4> traits{};   // trait numbers; 0 and below = none
  int reforged = 0;              // a new trait waits for the player's answer: in place of which one, from 1 on; 0 = none
  int newTrait = 0;
  std::array<int, 19> growth{};  // in the order of growthCodes
  int grade = 0;                 // only places of a dungeon keep it

  bool operator==(const Piece&) const = default;
};

// The number of a quality, as the places of a dungeon keep it.
constexpr int gradeCode(std::string_view quality) {
  return quality == "史诗" ? 5 : quality == "传承" ? 6 : quality == "神器" ? 7 : 0;
}

// Where a piece can lie. A place is just a name for its keys: make one whenever it is needed.
class Place {
 public:
  std::string tag() const;
  bool empty() const { return tag().empty(); }
  // What a kind of place does not keep reads as 0 and is not written.
  Piece read() const;
  void write(const Piece& piece) const;
  void clear() const { write({}); }

  // The keys of one kind of place, as patterns: # is its number, @ its part or owner, * a trait or a growth code.
  struct Keys;
  Place(const Keys& keys, std::string_view part, int number) : keys_(&keys), part_(part), number_(number) {}

 private:
  template <class AnyPiece, class Visit>
  void eachNumber(AnyPiece& piece, Visit visit) const;

  const Keys* keys_;
  std::string part_;
  int number_;
};

Place warehouseCell(int cell);                        // the warehouse of a campaign
Place heroGear(std::string_view part, int hero);      // a roster hero's slot; part is one of gearParts
Place bagCell(int cell);                              // the bag of a dungeon run
Place memberGear(std::string_view part, int member);  // a dungeon member's slot
Place shopLine(int line);                             // the equipment shop of a campaign
Place dungeonShopLine(int line);                      // the equipment shop of a dungeon
Place accountCopy(std::string_view tag);              // the account's own copy: its refinement and traits
Place pieceAt(std::string_view key);                  // under a name of its own

// Takes the piece from one place to another, which loses what it held.
void movePiece(const Place& from, const Place& to);
// Both sides are read before either is written.
void swapPieces(const Place& a, const Place& b);
// The lowest of the first `count` places of a kind that holds no piece; -1 when all are taken.
int firstFree(Place (*place)(int), int count);
