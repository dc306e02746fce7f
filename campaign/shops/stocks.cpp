#include "campaign/shops/stocks.h"

#include "platform/numbers.h"
#include "platform/random.h"
#include "store/bands.h"
#include "store/catalogue.h"
#include "store/cost.h"
#include "store/legion.h"
#include "store/record.h"
#include "store/run.h"
#include "store/warehouse.h"

namespace {

const TagPool gear1{"WuPins1_10"}, gear2{"WuPins10_20"}, gear3{"WuPins20_30"}, gear4{"WuPins30_35"};
const TagPool goods{"WuPins"};

const TagPool& gearFor(int legionLevel) {
  return legionLevel < 10 ? gear1 : legionLevel < 20 ? gear2 : legionLevel < 31 ? gear3 : gear4;
}

// What an ordinary piece is worth by how well it is made.
struct Make {
  int upTo;  // refinement, in percent
  int traits, base, perLevel;
};
constexpr Make makes[] = {{70, 0, 1000, 200},  {90, 0, 1200, 200},  {100, 1, 1300, 200},
                          {120, 2, 1800, 300}, {135, 3, 2200, 400}, {0, 4, 2500, 500}};

// Another stock for one of the points of the day.
bool spend(const SavedInt& points, void (*redraw)()) {
  if (points < 1) return false;
  redraw();
  points -= 1;
  return true;
}

}  // namespace

equipmentStock::Craft equipmentStock::craft() {
  const int steps = run::stepsLearned(run::trainings::forging);
  return {110 + 10 * steps, 1 + steps};
}

int equipmentStock::traitsFor(int refinement) { return bandOf(makes, refinement).traits; }

int equipmentStock::priceOf(const Piece& piece) {
  const GearRecord record(piece.tag);
  const Make& make = bandOf(makes, piece.refine);
  const double made = record.precious() ? 25000 + 5000.0 * piece.enhance
                                        : make.base + 1000.0 * piece.enhance + 1.0 * make.perLevel * record.integer("LV");
  return saturatingAdd(whole(made * piece.refine / 100), record.integer("GOLD"));
}

void equipmentStock::redraw() {
  const Craft best = craft();
  const TagPool& common = gearFor(legion::level());
  bool epic = false;  // one at most
  for (int line = 0; line < lines; ++line) {
    const bool ordinary = chance(90) || epic;
    epic = epic || !ordinary;
    Piece piece(ordinary ? rng().pick(common) : GuDingShuJuHuoQu::SuiJiShiShiZhuangBeiHuoQu());
    piece.enhance = rng().below(0, best.stars);
    piece.refine = rng().below(90, best.refinement);
    const int traits = GearRecord(piece.tag).precious() ? 4 : traitsFor(piece.refine);
    for (int k = 0; k < traits; ++k) piece.traits[static_cast<size_t>(k)] = GuDingShuJuHuoQu::SuiJiCiTiaoTagHuoQu();
    shopLine(line).write(piece);
    soldOut(line) = 0;
  }
}

bool equipmentStock::redrawForPoint() { return spend(points(), redraw); }

Purchase equipmentStock::buy(int line) {
  if (line < 0 || line >= shown() || shopLine(line).empty() || soldOut(line) != 0) return Purchase::soldOut;
  const Piece piece = shopLine(line).read();
  const Cost price = Cost().add(money::warFunds, priceOf(piece));
  if (!price.canPay()) return Purchase::noFunds;
  if (!warehouse::add(piece)) return Purchase::noRoom;
  price.pay();
  soldOut(line) = 1;
  return Purchase::done;
}

int itemStock::priceOf(std::string_view item) { return ItemRecord(item).integer("GOLD"); }
int itemStock::paidFor(std::string_view item) { return priceOf(item) / 2; }

void itemStock::redraw() {
  for (int line = 0; line < lines; ++line) {
    item(line) = rng().pick(goods);
    soldOut(line) = 0;
  }
}

bool itemStock::redrawForPoint() { return spend(points(), redraw); }

Purchase itemStock::buy(int line) {
  if (line < 0 || line >= shown() || item(line).empty() || soldOut(line) != 0) return Purchase::soldOut;
  if (!Cost().add(money::warFunds, priceOf(item(line))).pay()) return Purchase::noFunds;
  ItemRecord(item(line).get()).owned() += 1;
  soldOut(line) = 1;
  return Purchase::done;
}

bool itemStock::sell(std::string_view item) {
  if (std::ranges::find(takenBack, item) == takenBack.end() || !Cost().item(item, 1).pay()) return false;
  run::funds() += paidFor(item);
  return true;
}
