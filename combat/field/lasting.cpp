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

bool sea() {
  const std::string& map = battle::land().get();
  return map == "浅海" || map == "深海";
}
// Rain puts out fire and washes gas away.
bool washedAway() {
  const std::string& weather = run::weather().get();
  return sea() || weather == run::skies::rain || (weather == run::skies::drizzle && roll() > 50);
}

void stop(VariableController& unit, Word::Id notice) {
  unit.IsMove = false;
  word(unit, notice);
}

}  // namespace

bool ChiXuHit::on(const VariableController& unit) const { return unit.place() == object().worldPlace(); }

void ChiXuHit::BoFangSound() {
  if (const Ref<SoundSource> source = sibling<SoundSource>()) source->playOnce(audioclip);
}

void ChiXuHit::ShengChengShiChuFa(VariableController& ShiFangZhe) {
  _ShiFangZhe = ShiFangZhe.object();
  if (LeiXing == "捕兽夹") {
    moveAgain(ShiFangZhe, 3);
    actOn(ShiFangZhe);
    for (const Ref<VariableController>& unit : findAll<VariableController>())
      if (unit->side() == "Enemy" && on(*unit)) destroy(object());
  } else if (LeiXing == "火焰" || LeiXing == "毒气") {
    if (washedAway()) destroy(object());
  } else if (LeiXing == "炮击" || LeiXing == "雷电箭雨") {
    actOn(ShiFangZhe);
  }
  // It takes the place of an older one of its kind.
  for (const Ref<ChiXuHit>& other : findAll<ChiXuHit>()) {
    if (other.get() == this || other->LeiXing != LeiXing || other->object().worldPlace() != object().worldPlace())
      continue;
    destroy(other->object());
    break;
  }
}

void ChiXuHit::strike(int skill, int power, int kind, int side) {
  const Ref<VariableController> caster = _ShiFangZhe ? _ShiFangZhe->get<VariableController>() : nullptr;
  VariableController* by = side == 0 ? caster.get() : nullptr;
  spawnStrike(skill, {.at = object().worldPlace(), .power = power, .kind = kind, .side = side, .by = by, .caster = by});
  LifeTiem = 0;
}

// A banner heals those around it; when the foes are many, it lends them courage and cover instead.
void ChiXuHit::rally() {
  const bool players = ZhenYing == "Player";
  const bool pressed = battlefield().healths(!players).size() > 5;
  near(battlefield().healths(players), object().worldPlace(), 3 * grid::cell, [pressed](VariableController& unit) {
    if (!pressed) return heal(unit, unit.LV * 10 + 25);
    for (const Status::Id gift : {Status::inspired, Status::immune})
      if (!unit.has(gift)) setStatus(unit, gift, 1);
  });
}

void ChiXuHit::tick() {
  each(findAll<VariableController>(), [this](VariableController& unit) {
    if (!on(unit)) return;
    if (unit.side() == "SceneObject") {
      hurt(unit, 10);
    } else if (CurrentScope > 10) {
      hurt(unit, CurrentScope);
    }
    if (LeiXing == "藤曼") stop(unit, Word::entangled);
    if (LeiXing == "水草") {
      unit.Locomoyivity = 1;
      word(unit, Word::entangled);
    }
  });
  if (LeiXing == "征服者旗帜") rally();
  if (LifeTiem <= 1) {
    const Ref<VariableController> caster = _ShiFangZhe ? _ShiFangZhe->get<VariableController>() : nullptr;
    const int power = caster ? partOf(caster->ATK, 1.5f) : 0;
    if (LeiXing == "雷霆惩戒") {
      struct Wrath {
        float least, most;
        int perFloor, base;
      };
      constexpr Wrath usual{0.8f, 1.2f, 50, 100};
      const Wrath wrath = dungeon::byDifficulty<Wrath>(
          {usual, usual, usual, {0.8f, 1.2f, 70, 100}, {0.9f, 1.3f, 100, 120}, usual});
      const int depth = (dungeon::floor() - 1) * wrath.perFloor;
      strike(201,
             whole(rng().between(wrath.least, wrath.most) * static_cast<float>(depth) + static_cast<float>(wrath.base)),
             1, 2);
    } else if (caster) {
      if (LeiXing == "炮击" || LeiXing == "轰炸") strike(325, power, 0, 0);
      if (LeiXing == "溅射轰炸") strike(326, power, 0, 0);
      if (LeiXing == "雷电箭雨") strike(346, power, 1, 0);
    }
  }
  if (--LifeTiem < 1) destroy(object());
}

void ChiXuHit::entered(VariableController& unit) {
  if (unit.fallen() || !on(unit)) return;
  static constexpr std::string_view harmless[] = {"炮击", "溅射轰炸", "雷电箭雨", "雷霆惩戒"};
  if (std::ranges::find(harmless, LeiXing) != std::end(harmless)) return;
  if (LeiXing == "草丛" && !unit.JieShuYiDong) return;
  battlefield().forgetUndo();
  if (LeiXing == "毒气") status(unit, Status::poisoned, 2);
  if (LeiXing == "火焰") status(unit, Status::burning, 2);
  if (LeiXing == "藤曼") stop(unit, Word::entangled);
  if (LeiXing == "水草") return stop(unit, Word::entangled);
  if (LeiXing == "草丛") {
    stop(unit, Word::hidden);
    return unit.hide();
  }
  if (LeiXing == "捕兽夹") {
    setStatus(unit, Status::rooted, 4);
    unit.IsFire = false;
    word(unit, Word::rooted);
    audioclip = Game::current().sounds.find("tile/trap_shut");
    BoFangSound();
    destroy(object(), 0.2f);
  }
  hurt(unit, CurrentScope);
}

namespace lasting {

ChiXuHit& lay(const Ref<Object>& from, Vec2 place, const Ref<Object>& by, int phases, int damage) {
  ChiXuHit& tile = *createAt(from, grid::snap(place))->get<ChiXuHit>();
  if (by) tile.ZhenYing = by->tag();
  tile.object().order = layers::standing(tile.object().place);
  // Many that are laid at once sound like one.
  const Tick now = Game::current().now();
  if (std::exchange(from->get<ChiXuHit>()->heard, now) != now) tile.BoFangSound();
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
