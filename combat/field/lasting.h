// What lies on a cell for some phases: fire, gas, vines, traps, grass, a banner, or a mark that calls a strike.
#pragma once

#include <string>

#include "platform/component.h"
#include "platform/object.h"
#include "platform/sound/sounds.h"

class VariableController;

class ChiXuHit : public Component {
 public:
  // It has just been laid by a unit.
  void ShengChengShiChuFa(VariableController& ShiFangZhe);
  // A phase begins.
  void tick();
  // A unit was moved; it acts if that brought the unit onto its cell.
  void entered(VariableController& unit);
  void BoFangSound();
  bool on(const VariableController& unit) const;
  bool washable() const;  // water ends it

  std::string LeiXing;      // its kind
  int LifeTiem = 0;         // phases left
  int CurrentScope = 0;     // damage
  Ref<Object> _ShiFangZhe;  // who laid it
  std::string ZhenYing;     // whose side that is
  Clip audioclip;
};

namespace lasting {

// With which one of a kind is laid; grass and weeds grow silently.
std::string_view soundOf(std::string_view kind);
// Lays a tile effect onto the cell at a place.
ChiXuHit& lay(const Ref<Object>& from, Vec2 place, const Ref<Object>& by, int phases, int damage);
// All of them act, at the beginning of a phase.
void tick();
// A unit came to another cell: it leaves its cover, and what lies there acts on it.
void entered(VariableController& unit);

}  // namespace lasting
