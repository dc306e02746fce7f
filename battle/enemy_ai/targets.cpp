// Whom a unit goes for, and whom it hits once it stands.
#include <algorithm>

#include "battle/enemy_ai.h"
#include "combat/unit/set_state.h"
#include "combat/verbs.h"
#include "store/record.h"

namespace {

float healthPart(const VariableController& unit) {
  return ratio(static_cast<float>(unit.health().CurrentHp), static_cast<float>(unit.health().MaxHp));
}

std::vector<VariableController*> side(std::string_view tag) {
  std::vector<VariableController*> units;
  for (const Ref<Object>& object : findTagged(tag))
    if (const Ref<VariableController> unit = object->get<VariableController>()) units.push_back(unit.get());
  return units;
}

// The least by a measure; the first among equals.
template <class Measure>
VariableController* least(const std::vector<VariableController*>& units, Measure measure) {
  const auto found = std::ranges::min_element(units, {}, measure);
  return found == units.end() ? nullptr : *found;
}

const char* opposite(const VariableController& unit) { return unit.players() ? "Enemy" : "Player"; }

}  // namespace

std::string EnemyAI::typeOf(const VariableController& who) const {
  return SkillRecord(who.SkillTag[size_t(AttackPattern)]).text("Type");
}

void EnemyAI::RecentlyDistanceCotroller() {
  VariableController* who = unit();
  if (!who) return next(0.01f);
  const std::string type = typeOf(*who);
  const auto away = [who](const VariableController* other) { return distance(other->place(), who->place()); };
  VariableController* target = nullptr;
  if (type == "恢复" && CurrentAttackRange > 0) {
    std::vector<VariableController*> wounded = side(who->side());
    std::erase_if(wounded,
                  [](const auto* friendly) { return friendly->health().CurrentHp >= friendly->health().MaxHp; });
    target = least(wounded, [](const auto* friendly) { return healthPart(*friendly); });
    if (!target) {
      target = least(side(opposite(*who)), away);
      who->IsFire = false;  // it only keeps its distance
    }
  } else if (type == "恢复" || type == "召唤") {
    target = who;
  } else {
    const std::vector<VariableController*> foes = side(opposite(*who));
    std::vector<VariableController*> seen = foes;
    if (!who->health()._ifBoss) std::erase_if(seen, [](const auto* foe) { return foe->ShiFouYinShen; });
    target = seen.empty() ? rng().pick(foes) : least(seen, away);
  }
  CurrentEnemy = target ? Ref<Object>(target->object()) : Ref<Object>();
  after(0.01f, "RecentlyGeZiCotroller");
}

void EnemyAI::RecentlyEnemyControlle() {
  if (!alive()) {
    CurrentEnemy = {};
    return next(0.01f);
  }
  VariableController& who = *unit();
  who.setState(SetState::IDLE);
  CurrentSkillType = typeOf(who);
  const bool helps = CurrentSkillType == "辅助" || CurrentSkillType == "恢复" || CurrentSkillType == "召唤";
  std::vector<VariableController*> reached = side(helps ? who.side() : std::string(opposite(who)));
  std::erase_if(reached, [&](const auto* other) {
    return std::ranges::find(AttackGeZi, other->place()) == AttackGeZi.end() ||
           (other->ShiFouYinShen && !who.health()._ifBoss);
  });
  VariableController* target = least(reached, [](const auto* other) { return healthPart(*other); });
  if (StrikingDistance == 0 || (!target && helps)) target = &who;
  if (!target) {
    CurrentEnemy = {};
    return next(0.01f);
  }
  const PlayerHealth& body = target->health();
  if (CurrentSkillType == "恢复" && body.CurrentHp >= body.MaxHp && body.CurrentMp >= body.MaxMp) {
    giveUp();
    return next(0.01f);
  }
  CurrentEnemy = target->object();
  if (CurrentSkillType == "召唤") {
    const auto stands = [](Vec2 cell) {
      for (const char* tag : {"Enemy", "Player"})
        for (const Ref<Object>& object : findTagged(tag))
          if (object->worldPlace() == cell) return true;
      return false;
    };
    const auto free = std::ranges::find_if_not(AttackGeZi, stands);
    if (free != AttackGeZi.end()) {
      if (!mark_) mark_ = create(*std::make_unique<Object>("summons"), object());
      mark_->setWorldPlace(*free);
      CurrentEnemy = mark_;
    }
  }
  after(0.01f, "JiNengZhiXing");
}

// It does nothing more in this phase.
void EnemyAI::giveUp() {
  CurrentEnemy = {};
  MoveGeZi.clear();
  AttackGeZi.clear();
  if (VariableController* who = unit()) who->IsMove = who->IsFire = false;
}
