#include "inventory/forge.h"

#include "platform/random.h"

namespace forge {

Answer enhance(const Place& place, const Cost& cost) {
  Piece piece = place.read();
  if (piece.tag.empty()) return Answer::nothing;
  if (piece.enhance >= mostStars) return Answer::finished;
  if (!cost.pay()) return Answer::tooPoor;
  ++piece.enhance;
  place.write(piece);
  return Answer::done;
}

Answer refine(const Place& place, const Cost& cost, int least, int most) {
  Piece piece = place.read();
  if (piece.tag.empty()) return Answer::nothing;
  if (piece.refine >= fullyRefined) return Answer::finished;
  if (!cost.pay()) return Answer::tooPoor;
  piece.refine += rng().between(least, most);
  place.write(piece);
  return Answer::done;
}

void offerTrait(const Place& place, int slot, int trait) {
  Piece piece = place.read();
  piece.reforged = slot + 1;
  piece.newTrait = trait;
  place.write(piece);
}

void answerTrait(const Place& place, bool taken) {
  Piece piece = place.read();
  if (piece.reforged == 0) return;
  if (taken) piece.traits.at(static_cast<size_t>(piece.reforged - 1)) = piece.newTrait;
  piece.reforged = piece.newTrait = 0;
  place.write(piece);
}

}  // namespace forge
