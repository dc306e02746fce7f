// What the members of a run wear: put on, taken off, sold. Everything else lies in the warehouse.
#pragma once

#include <string_view>

#include "combat/attributes/calculator.h"
#include "store/roster.h"

namespace gear {

// Whether the member can wear such a piece, whatever its level. `numbers` describes the member.
bool suits(const GearRecord& piece, const roster::Member& who, const JueSeShuXingGuanLi& numbers);

enum class Answer { done, tooYoung, noArmour, noShield, nothing };
// Puts on what lies in a cell of the warehouse; what was worn there lies in the cell then.
Answer putOn(const roster::Member& who, int cell, bool asSecondWeapon);
// False when the warehouse has no room.
bool takeOff(const roster::Member& who, std::string_view part);

int priceOf(const Piece& piece);
void sell(int cell);
// All but epic pieces, heirlooms and artifacts.
void sellOrdinary();

}  // namespace gear
