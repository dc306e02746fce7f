#include "battle/enemy_ai/targets.h"

#include <algorithm>
#include <span>
#include <string>

#include "platform/random.h"
#include "store/record.h"

namespace targets {
namespace {

// The least by a measure; the first among equals.
template <class Measure>
VariableController* least(const Units& units, Measure measure) {
  const auto found = std::ranges::min_element(units, {}, measure);
  return found == units.end() ? nullptr : found->get();
}

Units wounded(Units units) {
  std::erase_if(units, [](const auto& unit) { return unit->health().CurrentHp >= unit->health().MaxHp; });
  return units;
}

// For whoever uses it, or his friends.
bool helps(int skill) {
  const std::string& type = SkillRecord(skill).text("Type");
  return type == "恢复" || type == "召唤" || type == "辅助";
}

VariableController* worst(const Units& units) {
  return least(units, [](const auto& unit) { return ratio(unit->health().CurrentHp, unit->health().MaxHp); });
}

// Who asks, with which skill, and what he can find out.
struct Question {
  VariableController& who;
  int slot;
  std::vector<Vec2> cells = {};  // that the skill reaches

  const std::string& type() const { return SkillRecord(who.SkillTag[size_t(slot)]).text("Type"); }
  int range() const { return who.AttackRange[size_t(slot)]; }
  bool heals() const { return type() == "恢复"; }
  bool healsItself() const { return heals() && range() == 0; }
  bool summons() const { return type() == "召唤"; }
  bool helps() const { return targets::helps(who.SkillTag[size_t(slot)]); }

  Units friends() const { return unitsOf(who.side()); }
  Units foes() const {
    if (VariableController* only = taunter(who)) return {*only};
    return unitsOf(who.players() ? "Enemy" : "Player");
  }
  // Of those whom the skill is meant for.
  Units reached() const {
    Units units = helps() ? friends() : foes();
    std::erase_if(units, [&](const auto& unit) { return std::ranges::find(cells, unit->place()) == cells.end(); });
    return units;
  }
  // The commander sees everybody.
  Units seen(Units units) const {
    if (!who.health()._ifBoss) std::erase_if(units, [](const auto& unit) { return unit->ShiFouYinShen; });
    return units;
  }
  VariableController* nearest(const Units& units) const {
    return least(units, [&](const auto& unit) { return distance(unit->place(), who.place()); });
  }
};

// The first rule that names somebody decides.
struct Rule {
  Why why;
  VariableController* (*find)(const Question& ask);
};

constexpr Rule approach[] = {
    {Why::itself, [](const Question& ask) { return ask.summons() || ask.healsItself() ? &ask.who : nullptr; }},
    {Why::worstWounded, [](const Question& ask) { return ask.heals() ? worst(wounded(ask.friends())) : nullptr; }},
    {Why::keepsAway, [](const Question& ask) { return ask.heals() ? ask.nearest(ask.foes()) : nullptr; }},
    {Why::nearest, [](const Question& ask) { return ask.nearest(ask.seen(ask.foes())); }},
    {Why::unseen, [](const Question& ask) { return rng().pick(ask.foes()).get(); }},
};

constexpr Rule hit[] = {
    {Why::itself, [](const Question& ask) { return ask.range() == 0 ? &ask.who : nullptr; }},
    {Why::worstWounded, [](const Question& ask) { return worst(ask.seen(ask.reached())); }},
    {Why::itself, [](const Question& ask) { return ask.helps() ? &ask.who : nullptr; }},
};

Choice first(std::span<const Rule> rules, const Question& ask) {
  for (const Rule& rule : rules)
    if (VariableController* unit = rule.find(ask)) return {rule.why, unit};
  return {};
}

}  // namespace

VariableController* taunter(const VariableController& who) {
  if (!who.has(Status::taunted) || !who.CurrentChaoFeng) return nullptr;
  const Ref<VariableController> unit = who.CurrentChaoFeng->get<VariableController>();
  const bool there = unit && !unit->fallen() && unit->players() != who.players();
  return there && (who.health()._ifBoss || !unit->ShiFouYinShen) ? unit.get() : nullptr;
}

std::vector<int> ready(const VariableController& who) {
  constexpr int load = 170;  // 装弹
  const PlayerHealth& body = who.health();
  const bool mustStrike = taunter(who) != nullptr;
  std::vector<int> slots;
  for (int slot = 0; slot < who.bondSlot; ++slot) {
    const size_t k = size_t(slot);
    const int skill = who.SkillTag[k];
    if (skill == 0 || who.SkillConsum[k] > body.CurrentMp || who.SkillCD[k] != 0) continue;
    if (mustStrike && helps(skill)) continue;
    // With a full magazine, a wounded tower would do nothing else any more.
    if (skill == load && body.CurrentMp >= body.MaxMp) continue;
    slots.push_back(slot);
  }
  return slots;
}

Choice toApproach(VariableController& who, int slot) { return first(approach, {who, slot}); }

Choice toHit(VariableController& who, int slot, const std::vector<Vec2>& cells) {
  const Question ask{who, slot, cells};
  const Choice choice = first(hit, ask);
  if (!ask.heals()) return choice;
  const PlayerHealth& body = choice.unit->health();
  return body.CurrentHp >= body.MaxHp && body.CurrentMp >= body.MaxMp ? Choice{Why::healthy, nullptr} : choice;
}

}  // namespace targets
