#include "campaign/shops/stocks.h"

#include "campaign/run/run.h"
#include "platform/random.h"
#include "store/bands.h"
#include "store/catalogue.h"
#include "store/legion.h"
#include "store/record.h"

namespace {

const TagPool gear1{"WuPins1_10"}, gear2{"WuPins10_20"}, gear3{"WuPins20_30"}, gear4{"WuPins30_35"};
const TagPool goods{"WuPins"};

const TagPool& gearFor(int legionLevel) {
  return legionLevel < 10 ? gear1 : legionLevel < 20 ? gear2 : legionLevel < 31 ? gear3 : gear4;
}

}  // namespace

equipmentStock::Craft equipmentStock::craft() {
  for (int training = 17, step = 4; training >= 14; --training, --step)
    if (run::trained(training)) return {110 + 10 * step, 1 + step};
  return {110, 1};
}

int equipmentStock::traitsFor(int refinement) {
  struct Step {
    int upTo, traits;
  };
  static constexpr Step steps[] = {{90, 0}, {100, 1}, {120, 2}, {135, 3}, {0, 4}};
  return bandOf(steps, refinement).traits;
}

void equipmentStock::redraw() {
  const Craft best = craft();
  const TagPool& common = gearFor(legion::level());
  bool epic = false;  // one at most
  for (int line = 0; line < lines; ++line) {
    const bool ordinary = rng().below(0, 100) < 90 || epic;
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

void itemStock::redraw() {
  for (int line = 0; line < lines; ++line) {
    item(line) = rng().pick(goods);
    soldOut(line) = 0;
  }
}
