// What the party of a run wears and carries, and what is done with it. Gear moves between the bag and the members; all
// else lies in the bag in stacks.
#pragma once

#include <string>
#include <string_view>

#include "combat/attributes/calculator.h"
#include "store/dungeon.h"
#include "store/record.h"

namespace dungeon {

bool isGear(std::string_view tag);
// Where a piece is worn: one of gearParts.
std::string_view partFor(const GearRecord& piece);

// How a member can wear a piece: in its place, or as a second weapon in the place of his armour.
struct Fit {
  bool usual = false, second = false;
};
// `numbers` describes the member.
Fit fits(const GearRecord& piece, const JueSeShuXingGuanLi& numbers);

// Puts on what lies in a cell; what was worn there lies in the cell then.
void putOn(int place, std::string_view part, int cell);
// False when the bag has no room.
bool takeOff(int place, std::string_view part);

struct Use {
  int spent = 0;                    // of the stack
  std::string_view sound = "refuse";
  std::string told;                 // "": nothing needs to be said
};
// Gives a member one of what lies in a cell.
Use use(int cell, int place);

// Run coins, for a piece or for one of a stack.
int priceOf(std::string_view tag);
// Nobody buys coins.
bool canSell(std::string_view tag);
// Sells the piece, or one of the stack; false when there is nothing to sell.
bool sell(int cell);
// All gear but epic pieces, heirlooms and artifacts. Returns the coins.
int sellOrdinary();

}  // namespace dungeon
