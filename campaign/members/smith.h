// The smith of a run's stronghold: stars, refinement and traits for war funds. He works on the place where a piece lies.
#pragma once

#include "data/pool.h"
#include "inventory/forge.h"

namespace smith {

// What he asks for stars and refinement, as a part of the usual price: each technique of forging that is learnt lowers it.
float priceFactor();

struct Fee {
  int funds;
  int material;  // coke for a star, crystals for a refinement
};

Fee feeForStar(const Piece& piece);
// The technique (a number of data/trainings.tsv) without which he cannot give this piece its next star; 0 for none.
int techniqueFor(const Piece& piece);
forge::Answer addStar(const Place& place);

Fee feeForRefining(const Piece& piece);
forge::Answer refine(const Place& place);

// The better a piece, the more of its four traits can be reforged: the first ones, from slot 0 on.
int openTraits(const Piece& piece);
int feeForTrait(const Piece& piece);
inline constexpr int ownChoice = 12;  // so many times the fee buys a trait that the player names
// What can come of it: 0 is no trait at all.
const NumberPool& traitsFor(const Piece& piece);

}  // namespace smith
