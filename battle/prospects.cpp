#include "battle/prospects.h"

#include <algorithm>
#include <cmath>

#include "combat/skill/skill_animation.h"
#include "combat/star_soul.h"
#include "combat/verbs.h"
#include "platform/contacts.h"
#include "store/record.h"

namespace {

// Where a line enters a box, as a part of its length; 2 when it misses.
float entry(Vec2 from, Vec2 to, Vec2 middle, Vec2 half) {
  float enters = 0, leaves = 1;
  const auto cut = [&](float at, float way, float low, float high) {
    if (way == 0) {
      if (at < low || at > high) enters = 2;
      return;
    }
    const float a = (low - at) / way, b = (high - at) / way;
    enters = std::max(enters, std::min(a, b));
    leaves = std::min(leaves, std::max(a, b));
  };
  cut(from.x, to.x - from.x, middle.x - half.x, middle.x + half.x);
  cut(from.y, to.y - from.y, middle.y - half.y, middle.y + half.y);
  return enters <= leaves && enters <= 1 ? enters : 2;
}

float healthLeft(const VariableController& unit) {
  return ratio(static_cast<float>(unit.health().CurrentHp), static_cast<float>(unit.health().MaxHp));
}

}  // namespace

Ref<VariableController> prospects::inTheWay(const VariableController& unit, size_t slot, Vec2 cell) {
  const Ref<Object> from = battlefield().jiNengGuanLi.HuoQu(unit.SkillTag[slot]);
  const Ref<SkillAnimation> shot = from ? from->get<SkillAnimation>() : nullptr;
  const bool straight = shot && (shot->ISAttackWay <= 2 || shot->ISAttackWay == 7);
  if (!straight || shot->CT || shot->IFRestore) return {};
  Ref<VariableController> first;
  float nearest = 2;
  for (const char* tag : {"Enemy", "SceneObject"}) {
    for (const Ref<Object>& object : findTagged(tag)) {
      const Ref<VariableController> other = object->get<VariableController>();
      const Ref<BoxCollider> box = object->get<BoxCollider>();
      if (!other || !box || other->fallen() || distance(other->place(), cell) < 50 || other->ShiFouYinShen) continue;
      const Vec2 reach = box->box().half + Vec2{shot->width, shot->width} / 2;
      const float at = entry(unit.place(), cell, box->box().middle, reach);
      if (at >= nearest) continue;
      nearest = at;
      first = other;
    }
  }
  return first;
}

int prospects::harm(const VariableController& unit, size_t slot, const VariableController& foe) {
  const int skill = unit.SkillTag[slot];
  const Ref<Object> from = battlefield().jiNengGuanLi.HuoQu(skill);
  const Ref<SkillAnimation> shot = from ? from->get<SkillAnimation>() : nullptr;
  if (!shot || shot->IFRestore || shot->ScopeKind > 2) return 0;
  const float defences[] = {(static_cast<float>(foe.DEF) - shot->PJ) * (1 - shot->PJL / 100), static_cast<float>(foe.MAC), 0};
  const float guards[] = {foe.WuShangJianMianLv, foe.FaShangJianMianLv, 0};
  const auto kind = static_cast<size_t>(shot->ScopeKind);
  const float base = std::max(static_cast<float>(unit.Scope[slot]) - defences[kind], static_cast<float>(unit.LV));
  return whole(base * SkillAnimation::weatherPart(SkillRecord(skill).text("DAMAGEATTRIBUTES")) * (1 - guards[kind]));
}

std::string prospects::outlook(const VariableController& unit, size_t slot, const VariableController& foe) {
  const int hit = harm(unit, slot, foe);
  if (hit <= 0) return {};
  if (!starSoul::guards(foe)) return "每击约" + std::to_string(hit);
  const int left = starSoul::left(foe, hit);
  return left > 0 ? "每击最多" + std::to_string(left) : "<color=red>会被星魂抵消</color>";
}

bool prospects::listens(const VariableController& foe) {
  return foe.side() == "Enemy" && healthLeft(foe) <= 0.2f && !foe.health()._ifBoss && !foe.ShiFouWeiQiXie &&
         !foe.ShiFouWeiZhaoHuanDanWei;
}

int prospects::persuasion(const VariableController& foe) {
  return static_cast<int>(std::floor((1 - healthLeft(foe)) * 50 + 10)) + 1;
}

std::vector<Ref<VariableController>> prospects::listeners(const VariableController& unit) {
  std::vector<Ref<VariableController>> found;
  for (const Ref<Object>& object : findTagged("Enemy")) {
    const Ref<VariableController> foe = object->get<VariableController>();
    if (foe && distance(foe->place(), unit.place()) <= 250 && listens(*foe)) found.push_back(foe);
  }
  return found;
}
