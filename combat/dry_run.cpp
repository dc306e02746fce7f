#include "combat/dry_run.h"

#include <algorithm>

#include "combat/skill/skill_animation.h"
#include "platform/numbers.h"
#include "platform/sound/sounds.h"

namespace {

// All units that the player sees, and what only stands in their way: nothing that he is told gives anybody away.
std::vector<Ref<Object>> everything() {
  std::vector<Ref<Object>> objects;
  for (const Ref<VariableController>& unit : findAll<VariableController>())
    if (unit->seen()) objects.emplace_back(unit->object());
  for (const Ref<Object>& thing : findTagged("SceneObject"))
    if (!thing->get<VariableController>()) objects.push_back(thing);
  return objects;
}

int healthOf(const VariableController& unit) { return saturatingAdd(unit.health().CurrentHp, unit.health().HuDun); }

}  // namespace

DryRun::Stage::Stage(const BattleState& now) {
  static_cast<BattleState&>(*this) = now;
  refreshRoles();
  JunLiGengXin(0, nullptr);
}

void DryRun::Stage::showNumber(VariableController& unit, int number, int kind, bool) {
  const bool counts = watched ? &unit == watched : !unit.servesPlayer();
  if (counts && kind != shown::experience) damage = saturatingAdd(damage, number);
}
void DryRun::Stage::showRestored(VariableController& unit, int number, int kind) {
  if (&unit == watched && kind != shown::mana) healed = saturatingAdd(healed, number);
}

DryRun::DryRun(double luck)
    : real_(battlefield()),
      originals_(everything()),
      aside_(originals_, {&typeOf<VariableController>(), &typeOf<PlayerHealth>(), &typeOf<BoxCollider>()}),
      field_(real_) {
  rng() = Random::steady(luck);
  store().setInt(Sounds::effectsSwitch, 1);  // nobody hears it
  for (Ref<VariableController>& unit : field_.RolePlayer_YiShangChang)
    if (unit) unit = unit->object().destroyed() || !unit->seen() ? nullptr : &copyOf(*unit);
}

VariableController& DryRun::copyOf(const VariableController& unit) const {
  const auto found = std::ranges::find(originals_, &unit.object(), &Ref<Object>::get);
  return *aside_.copies.at(static_cast<size_t>(found - originals_.begin()))->get<VariableController>();
}

void DryRun::strike(VariableController& who, size_t slot, const Object& target) {
  for (const Ref<VariableController>& each : findAll<VariableController>()) {
    each->FanJiNengLi = each->IfGainExp = false;
    if (const Ref<BoxCollider> box = each->sibling<BoxCollider>()) box->enabled = true;  // off while somebody aims
  }

  who.EnemyGameObject = target;
  who.IsFire = who.ShiFouWeiFanJi = who.ShiFouYinShen = false;
  who.CreatShangHaiFanWei(static_cast<int>(slot));
  who.AttackEnemyManger();
  for (const Ref<SkillAnimation>& shot : findAll<SkillAnimation>())
    if (shot->CS < 100) shot->CS = -1000;
  constexpr int longest = 300;  // frames
  for (int frame = 0; frame < longest && !findTagged("Skill").empty(); ++frame) aside_.frame();
}

bool DryRun::strikes(const VariableController& unit, size_t slot, Vec2 cell) {
  Object& target = createObject("cell");
  target.setWorldPlace(cell);
  strike(copyOf(unit), slot, target);
  return field_.damage > 0;
}

int DryRun::blow(const VariableController& unit, size_t slot, const VariableController& foe) {
  const Ref<VariableController> target = copyOf(foe);
  const int before = healthOf(*target);
  field_.watched = target.get();
  strike(copyOf(unit), slot, target->object());

  const bool revived = target && foe.has(Status::returning) && !target->has(Status::returning);
  // Whoever changes hands instead of falling stands there with new health.
  const bool won = target && target->players() != foe.players() && !target->LinShiFuJiaZhuangTai[Flag::sideChanged];
  if (!target || target->fallen() || revived || won) return std::max(field_.damage, before);
  return std::max(0, before - healthOf(*target) + field_.healed);
}
