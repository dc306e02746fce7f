#include "combat/triggers/triggers.h"

#include <array>
#include <stdexcept>
#include <string>
#include <vector>

#include "combat/unit/variable_controller.h"

namespace {

constexpr size_t moments = 9;

std::vector<Triggers::Act>& table(Moment moment, Kind kind, Holder holder) {
  static std::array<std::vector<Triggers::Act>, moments * 4> tables;
  return tables[size_t(moment) * 4 + size_t(kind) * 2 + size_t(holder)];
}

}  // namespace

Triggers::Triggers(Moment moment, Kind kind, Holder holder, std::initializer_list<std::pair<int, Act>> rows) {
  std::vector<Act>& acts = table(moment, kind, holder);
  for (const auto& [id, act] : rows) {
    if (acts.size() <= size_t(id)) acts.resize(size_t(id) + 1);
    if (acts[id]) throw std::logic_error("two triggers for " + std::to_string(id) + " at one moment");
    acts[id] = act;
  }
}

void Triggers::run(Moment moment, Kind kind, Holder holder, int id, Event& event) {
  if (id <= 0) return;
  const std::vector<Act>& acts = table(moment, kind, holder);
  if (size_t(id) < acts.size() && acts[id]) acts[id](event);
}

void Triggers::runAll(Moment moment, VariableController& unit, Event event) {
  event.target = &unit;
  for (event.slot = 0; event.slot < 6; ++event.slot)
    run(moment, Kind::passive, Holder::target, unit.BeiDongSkill_Tag[event.slot], event);
  for (event.slot = 0; event.slot < 15 && size_t(event.slot) < unit.ZhuangBeiTeXing.size(); ++event.slot)
    run(moment, Kind::trait, Holder::target, unit.ZhuangBeiTeXing[event.slot], event);
}
