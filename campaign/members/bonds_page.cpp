#include "campaign/members/bonds_page.h"

#include <algorithm>

#include "combat/attributes/modifiers.h"
#include "platform/numbers.h"
#include "platform/scene/layout.h"
#include "platform/scene/markup.h"
#include "roster/portraits.h"
#include "store/cells.h"
#include "store/roster.h"

using modifiers::Bond;

namespace {

std::string gainOf(const Bond& bond) {
  std::string text;
  const auto add = [&text](const std::string& gain) { text += (text.empty() ? "" : "，") + gain; };
  if (bond.damage > 0) add("伤害+" + std::to_string(percentOf(bond.damage)) + "%");
  if (bond.physicalGuard > 0) add("受到的物理伤害-" + std::to_string(percentOf(bond.physicalGuard)) + "%");
  if (bond.skill != 0) add("学会" + SkillRecord(bond.skill).name());
  if (bond.passive != 0) add("学会" + std::string(passiveName(bond.passive)));
  return text;
}

std::string aboutOf(const Bond& bond) {
  if (bond.skill != 0) return SkillRecord(bond.skill).description();
  return std::string(passiveText(bond.passive));
}

// Those who are still needed are in the army, or have to join it first.
std::string stateOf(const Bond& bond) {
  if (bond.holds) return colored("green", "已生效");
  const bool allHere = std::ranges::all_of(bond.partners, [](const std::vector<std::string>& group) {
    return std::ranges::any_of(group, [](const std::string& unit) { return roster::placeOf(unit) >= 0; });
  });
  return allHere ? "一起上阵就生效" : "还不在军中";
}

}  // namespace

void BondsPage::show(const std::string& hero) {
  const std::vector<Bond> bonds = modifiers::bondsOf(hero);
  headline->set(Record(hero).text("NAME") + "的羁绊");
  none->object().show(bonds.empty());
  rebuild(lines, line, list, static_cast<int>(bonds.size()), Cells{1, {0, 0}, {0, -152}}, [&](BondLine& shown, int k) {
    const Bond& bond = bonds[static_cast<size_t>(k)];
    std::string names;
    size_t face = 0;
    for (const std::vector<std::string>& group : bond.partners)
      for (const std::string& unit : group) {
        names += (names.empty() ? "" : &unit == &group.front() ? "、" : "或") + Record(unit).text("NAME");
        if (face < shown.faces.size()) shown.faces[face++]->picture = portraitOf(unit);
      }
    shown.faces[1]->object().layout->anchored = face < 2;  // takes no room in the row
    layOut(shown.object());
    shown.partners->set(names);
    shown.gain->set(gainOf(bond));
    shown.about->set(aboutOf(bond));
    shown.state->set(stateOf(bond));
  });
}

COMPONENT(BondLine, faces, partners, gain, about, state)
COMPONENT(BondsPage, line, list, headline, none)
