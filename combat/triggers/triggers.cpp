#include "combat/triggers/triggers.h"

#include <array>
#include <stdexcept>
#include <string>
#include <vector>

#include "combat/unit/variable_controller.h"

namespace {

std::vector<Triggers::Row>& table(Occasion occasion, Kind kind, Holder holder) {
  static std::array<std::vector<Triggers::Row>, size_t(Occasion::count) * 4> tables;
  return tables[size_t(occasion) * 4 + size_t(kind) * 2 + size_t(holder)];
}

}  // namespace

void Triggers::add(Occasion occasion, Kind kind, Holder holder, std::initializer_list<Row> rows) {
  static const Row none(0, {}, static_cast<void (*)(CombatEvent&)>(nullptr));
  std::vector<Row>& acts = table(occasion, kind, holder);
  for (const Row& row : rows) {
    if (acts.size() <= size_t(row.id)) acts.resize(size_t(row.id) + 1, none);
    if (acts[row.id].id != 0) throw std::logic_error("two triggers for " + std::to_string(row.id) + " at one moment");
    acts[row.id] = row;
  }
}

std::vector<Triggers::Row> Triggers::all(Kind kind) {
  std::vector<Row> found;
  for (int occasion = 0; occasion < int(Occasion::count); ++occasion)
    for (const Holder holder : {Holder::attacker, Holder::target})
      for (const Row& row : table(Occasion(occasion), kind, holder))
        if (row.id != 0) found.push_back(row);
  return found;
}

void Triggers::run(Occasion occasion, Kind kind, Holder holder, int id, CombatEvent& event) {
  if (id <= 0) return;
  const std::vector<Row>& acts = table(occasion, kind, holder);
  if (size_t(id) >= acts.size()) return;
  const Triggers::Row& act = acts[id];
  VariableController* own = holder == Holder::attacker ? event.attacker : event.target;
  VariableController* other = holder == Holder::attacker ? event.target : event.attacker;
  if (act.onEvent) act.onEvent(event);
  if (act.onHolder) act.onHolder(*own);
  if (act.onBoth && other) act.onBoth(*own, *other);
}

void Triggers::runAll(Occasion occasion, VariableController& unit, CombatEvent event) {
  event.target = &unit;
  for (event.slot = 0; event.slot < 6 && !unit.fallen(); ++event.slot)
    run(occasion, Kind::passive, Holder::target, unit.BeiDongSkill_Tag[event.slot], event);
  for (event.slot = 0; event.slot < VariableController::traitPlaces && !unit.fallen(); ++event.slot)
    run(occasion, Kind::trait, Holder::target, unit.trait(event.slot), event);
}
