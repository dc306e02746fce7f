// The smith of a run's stronghold: stars, refinement and traits for war funds. He works on the place where a piece lies.
#pragma once

#include "data/pool.h"
#include "inventory/forge.h"

namespace smith {

// What he asks for stars and refinement, as a part of the usual price: each technique of forging that is learnt lowers
// it.
float priceFactor();

struct Fee {
  int funds;
  int material;  // coke for a star, crystals for a refinement
};

Fee feeForStar(const Piece& piece);
// The technique (a number of data/trainings.tsv) without which he cannot give this piece its next star; 0 for none.
int techniqueFor(const Piece& piece);
forge::Answer addStar(const Place& place);

inline constexpr int leastRefined = 1, mostRefined = 10;  // percent in one go
Fee feeForRefining(const Piece& piece);
forge::Answer refine(const Place& place);

// The better a piece, the more of its four traits can be reforged: the first ones, from slot 0 on.
int openTraits(const Piece& piece);
// Who decides what comes of it: chance, or for much more the player himself.
enum class Choice { chance, own };
int feeForTrait(const Piece& piece, Choice choice = Choice::chance);
// Takes the fee, when this slot of the piece is open. The player may still keep the old trait.
forge::Answer payForTrait(const Place& place, int slot, Choice choice);
// What chance can bring; 0 is no trait at all.
const NumberPool& traitsFor(const Piece& piece);

}  // namespace smith
