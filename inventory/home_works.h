// What is made in the player's house, for the account: its gear is refined and reforged, and gold and materials become
// new pieces and items. Each rule tests its cost itself and takes nothing when it refuses.
#pragma once

#include <array>
#include <string>
#include <string_view>

#include "inventory/forge.h"

namespace home {

// --- The account's copy of a piece (store/piece.h: accountCopy) ---

inline constexpr int leastRefined = 2, mostRefined = 7;  // percent in one go

struct RefiningFee {
  std::string_view ore, agent;  // items; each kind of gear has its own casting agent
  int ores, agents, gold;
};
RefiningFee feeForRefining(const Piece& copy);
forge::Answer refine(std::string_view gear);

inline constexpr int traitGold = 20000, traitStones = 1;
// Pays for a new trait in this slot, which waits for the player's answer; false when gold or stones are lacking.
bool reforge(std::string_view gear, int slot);
// It counts once he takes it.
void takeTrait(std::string_view gear);

// --- New pieces: data/recipes.tsv ---

struct Material {
  std::string item;
  int amount;
};
std::array<Material, 3> materialsFor(std::string_view gear);
Cost priceOf(std::string_view gear);
// Each piece once; `finished` when the account has it.
forge::Answer forgePiece(std::string_view gear);

// --- Items ---

struct Recipe {
  std::string item;
  std::array<Material, 3> materials;  // without a tag: none
  std::string currency;               // "JinBi" or "DianQuan"; nothing can be made for anything else
  int price = 0;
};
// The balance behind a currency's tag; "" when it is none.
std::string_view balanceOf(std::string_view currency);
// Whether so many can be made now.
bool canMake(const Recipe& recipe, int quantity);
bool make(const Recipe& recipe, int quantity);

}  // namespace home
