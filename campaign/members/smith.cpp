#include "campaign/members/smith.h"

#include <algorithm>

#include "store/bands.h"
#include "store/record.h"
#include "store/run.h"

namespace smith {
namespace {

// What he asks for the first star, for each star on it already, and for a trait; and how many traits can be reforged.
struct Prices {
  int upTo;  // percent of refinement
  int star, eachStar, trait, openTraits;
};
constexpr Prices ordinary[] = {
    {70, 500, 100, 0, 0},     {90, 700, 200, 0, 0},     {100, 900, 300, 300, 1},
    {120, 1100, 400, 400, 2}, {135, 1300, 500, 500, 3}, {0, 1500, 600, 600, 4},
};
constexpr Prices precious = {0, 2000, 800, 1000, 4};

bool isPrecious(const Piece& piece) { return GearRecord(piece.tag).precious(); }
const Prices& pricesOf(const Piece& piece) { return isPrecious(piece) ? precious : bandOf(ordinary, piece.refine); }
int reduced(int price) { return partOf(price, priceFactor()); }

const NumberPool weapons{"XiLian_WuQi"}, armour{"XiLian_HuJia"}, books{"XiLian_FaQi"}, wraps{"XiLian_PeiShi"},
    others{"XiLian_QiTa"};

}  // namespace

float priceFactor() {
  constexpr float factors[] = {1, 0.75f, 0.65f, 0.55f, 0.45f};
  return factors[run::stepsLearned(run::trainings::forging)];
}

Fee feeForStar(const Piece& piece) {
  const Prices& prices = pricesOf(piece);
  return {reduced(prices.star + piece.enhance * prices.eachStar), piece.enhance + (isPrecious(piece) ? 1 : 0)};
}

int techniqueFor(const Piece& piece) {
  const int technique = run::trainings::forging + piece.enhance - 1;
  const bool needed = isPrecious(piece) && piece.enhance >= 1 && piece.enhance < forge::mostStars;
  return needed && !run::trained(technique) ? technique : 0;
}

forge::Answer addStar(const Place& place) {
  const Piece piece = place.read();
  if (techniqueFor(piece) != 0) return forge::Answer::unskilled;
  const Fee fee = feeForStar(piece);
  return forge::enhance(place, Cost().add(money::warFunds, fee.funds).item("QiangHuaJiaoTan", fee.material));
}

Fee feeForRefining(const Piece& piece) { return {reduced(5000), std::max(0, (piece.refine - 100) / 10 + 1)}; }

forge::Answer refine(const Place& place) {
  const Fee fee = feeForRefining(place.read());
  const Cost cost = Cost().add(money::warFunds, fee.funds).item("JingLianShuiJing", fee.material);
  return forge::refine(place, cost, leastRefined, mostRefined);
}

int openTraits(const Piece& piece) { return pricesOf(piece).openTraits; }
int feeForTrait(const Piece& piece, Choice choice) { return pricesOf(piece).trait * (choice == Choice::own ? 12 : 1); }

forge::Answer payForTrait(const Place& place, int slot, Choice choice) {
  const Piece piece = place.read();
  const Cost cost = Cost().add(money::warFunds, feeForTrait(piece, choice));
  if (!cost.canPay()) return forge::Answer::tooPoor;
  if (slot < 0 || slot >= openTraits(piece)) return forge::Answer::nothing;
  cost.pay();
  return forge::Answer::done;
}

const NumberPool& traitsFor(const Piece& piece) {
  const std::string& type = GearRecord(piece.tag).type();
  const auto isOne = [&type](std::initializer_list<const char*> of) { return std::ranges::find(of, type) != of.end(); };
  if (isOne({"剑", "枪", "斧", "刀", "弓", "火器", "杖"})) return weapons;
  if (isOne({"重甲", "轻甲", "皮甲", "布甲", "重盾", "单手盾"})) return armour;
  if (isOne({"书", "魔法石"})) return books;
  if (isOne({"项链", "披风", "鞋"})) return wraps;
  return others;
}

}  // namespace smith
