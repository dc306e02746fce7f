#include "combat/field/lasting.h"

#include <algorithm>
#include <utility>

#include "combat/field/layers.h"
#include "combat/grid.h"
#include "combat/skill/spawn.h"
#include "combat/verbs.h"
#include "platform/game.h"
#include "store/battle.h"
#include "store/dungeon.h"
#include "store/run.h"

using namespace verbs;

namespace {

// Rain puts out fire and washes gas away.
bool washedAway() {
  const std::string& weather = run::weather().get();
  return battle::atSea() || weather == run::skies::rain || (weather == run::skies::drizzle && roll() > 50);
}

// What is special about each kind. Any other one is silent, and merely wounds whoever comes there.
struct Rules {
  using Act = void (*)(ChiXuHit& tile, VariableController& unit);
  std::string_view sound = {};
  bool washable = false;  // water ends it
  bool wounds = true;
  Act laid = nullptr;    // for whoever lays it
  Act enters = nullptr;  // to whoever comes there
  Act stands = nullptr;  // to whoever is there when a phase begins
  void (*phase)(ChiXuHit& tile) = nullptr;
  int strike = 0;  // a mark: the skill that ends it, as hard as whoever laid it can
  int kind = DamageKind::physical;
};

void goOn(ChiXuHit&, VariableController& by) { actOn(by); }
void setTrap(ChiXuHit& trap, VariableController& by) {
  moveAgain(by, 3);
  actOn(by);
  for (const Ref<VariableController>& unit : findAll<VariableController>())
    if (unit->side() == "Enemy" && trap.on(*unit)) destroy(trap.object());
}

void burn(ChiXuHit&, VariableController& unit) { status(unit, Status::burning, 2); }
void poison(ChiXuHit&, VariableController& unit) { status(unit, Status::poisoned, 2); }
void entangle(ChiXuHit&, VariableController& unit) {
  unit.IsMove = false;
  word(unit, Word::entangled);
}
void slow(ChiXuHit&, VariableController& unit) {
  unit.Locomoyivity = 1;
  word(unit, Word::entangled);
}
void hide(ChiXuHit&, VariableController& unit) {
  unit.IsMove = false;
  word(unit, Word::hidden);
  unit.hide();
}
void shut(ChiXuHit& trap, VariableController& unit) {
  setStatus(unit, Status::rooted, 4);
  unit.IsFire = false;
  word(unit, Word::rooted);
  trap.audioclip = Game::current().sounds.find("tile/trap_shut");
  trap.BoFangSound();
  destroy(trap.object(), 0.2f);
}

// A banner heals those around it; when the foes are many, it lends them courage and cover instead.
void rally(ChiXuHit& banner) {
  const bool players = banner.ZhenYing == "Player";
  const bool pressed = battlefield().healths(!players).size() > 5;
  const Vec2 place = banner.object().worldPlace();
  near(battlefield().healths(players), place, 3 * grid::cell, [pressed](VariableController& unit) {
    if (!pressed) return heal(unit, unit.LV * 10 + 25);
    for (const Status::Id gift : {Status::inspired, Status::immune})
      if (!unit.has(gift)) setStatus(unit, gift, 1);
  });
}

void judge(ChiXuHit& mark) {
  if (mark.LifeTiem > 1) return;
  struct Wrath {
    float least, most;
    int perFloor, base;
  };
  static constexpr Wrath usual{0.8f, 1.2f, 50, 100};
  static constexpr Wrath wraths[] = {usual, usual, usual, {0.8f, 1.2f, 70, 100}, {0.9f, 1.3f, 100, 120}, usual};
  const Wrath& wrath = wraths[dungeon::difficultyRank()];
  const float depth = static_cast<float>((dungeon::floor() - 1) * wrath.perFloor);
  const int power = whole(rng().between(wrath.least, wrath.most) * depth + static_cast<float>(wrath.base));
  spawnStrike(201, {.at = mark.object().worldPlace(), .power = power, .kind = DamageKind::magic, .side = 2});
}

constexpr std::string_view target = "tile/target";
constexpr std::pair<std::string_view, Rules> kinds[] = {
    {"火焰", {.sound = "tile/fire", .washable = true, .enters = burn}},
    {"毒气", {.sound = "tile/gas", .washable = true, .enters = poison}},
    {"藤曼", {.sound = "tile/vines", .enters = entangle, .stands = entangle}},
    {"水草", {.wounds = false, .enters = entangle, .stands = slow}},
    {"草丛", {.wounds = false, .enters = hide}},
    {"捕兽夹", {.sound = "tile/trap", .laid = setTrap, .enters = shut}},
    {"征服者旗帜", {.sound = "tile/banner", .phase = rally}},
    {"炮击", {.sound = target, .wounds = false, .laid = goOn, .strike = 325}},
    {"轰炸", {.sound = target, .strike = 325}},
    {"溅射轰炸", {.sound = target, .wounds = false, .strike = 326}},
    {"雷电箭雨", {.sound = target, .wounds = false, .laid = goOn, .strike = 346, .kind = DamageKind::magic}},
    {"雷霆惩戒", {.sound = target, .wounds = false, .phase = judge}},
};
const Rules& rulesOf(std::string_view kind) {
  static constexpr Rules plain;
  const auto* const found = std::ranges::find(kinds, kind, [](const auto& row) { return row.first; });
  return found == std::end(kinds) ? plain : found->second;
}

// What it takes from a unit. The banner that helps a side hurts none of it.
int harm(const ChiXuHit& tile, const VariableController& unit) {
  return tile.LeiXing == "征服者旗帜" && unit.side() == tile.ZhenYing ? 0 : tile.CurrentScope;
}

}  // namespace

bool ChiXuHit::on(const VariableController& unit) const { return unit.place() == object().worldPlace(); }
bool ChiXuHit::washable() const { return rulesOf(LeiXing).washable; }

void ChiXuHit::BoFangSound() {
  if (const Ref<SoundSource> source = sibling<SoundSource>()) source->playOnce(audioclip);
}

void ChiXuHit::ShengChengShiChuFa(VariableController& ShiFangZhe) {
  _ShiFangZhe = ShiFangZhe.object();
  if (const Rules::Act laid = rulesOf(LeiXing).laid) laid(*this, ShiFangZhe);
  if (washable() && washedAway()) destroy(object());
  // It takes the place of an older one of its kind.
  for (const Ref<ChiXuHit>& other : findAll<ChiXuHit>()) {
    if (other.get() == this || other->LeiXing != LeiXing || other->object().worldPlace() != object().worldPlace())
      continue;
    destroy(other->object());
    break;
  }
}

void ChiXuHit::tick() {
  const Rules& rules = rulesOf(LeiXing);
  each(findAll<VariableController>(), [&](VariableController& unit) {
    if (!on(unit)) return;
    if (unit.side() == "SceneObject") {
      hurt(unit, 10);
    } else if (const int damage = harm(*this, unit); damage > 10) {
      hurt(unit, damage);
    }
    if (rules.stands) rules.stands(*this, unit);
  });
  if (rules.phase) rules.phase(*this);
  const Ref<VariableController> by = _ShiFangZhe ? _ShiFangZhe->get<VariableController>() : nullptr;
  if (rules.strike != 0 && by && !by->fallen() && LifeTiem <= 1)
    spawnStrike(rules.strike, {.at = object().worldPlace(),
                               .power = partOf(by->ATK, 1.5f),
                               .kind = rules.kind,
                               .by = by.get(),
                               .caster = by.get()});
  if (--LifeTiem < 1) destroy(object());
}

void ChiXuHit::entered(VariableController& unit) {
  const Rules& rules = rulesOf(LeiXing);
  if (unit.fallen() || !on(unit) || !(rules.enters || (rules.wounds && harm(*this, unit) > 0))) return;
  if (LeiXing == "草丛" && !unit.JieShuYiDong) return;
  battlefield().forgetUndo();
  if (rules.enters) rules.enters(*this, unit);
  if (rules.wounds) hurt(unit, harm(*this, unit));
}

namespace lasting {

std::string_view soundOf(std::string_view kind) { return rulesOf(kind).sound; }

ChiXuHit& lay(const Ref<Object>& from, Vec2 place, const Ref<Object>& by, int phases, int damage) {
  ChiXuHit& tile = *createAt(from, grid::snap(place))->get<ChiXuHit>();
  if (by) tile.ZhenYing = by->tag();
  tile.object().order = layers::standing(tile.object().place);
  tile.BoFangSound();
  tile.LifeTiem = phases;
  tile.CurrentScope = damage;
  if (const Ref<VariableController> unit = by ? by->get<VariableController>() : nullptr) tile.ShengChengShiChuFa(*unit);
  return tile;
}

void tick() {
  for (const Ref<ChiXuHit>& tile : findAll<ChiXuHit>())
    if (tile && !tile->object().destroyed()) tile->tick();
}

void entered(VariableController& unit) {
  unit.ShiFouZaiCaoCong = false;
  if (std::exchange(unit.ShiFouYinShen, false)) unit.showSeen();
  for (const Ref<ChiXuHit>& tile : findAll<ChiXuHit>())
    if (tile && !tile->object().destroyed()) tile->entered(unit);
}

}  // namespace lasting

COMPONENT(ChiXuHit, LeiXing, LifeTiem, CurrentScope, audioclip)
