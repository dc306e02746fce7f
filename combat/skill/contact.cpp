// What the object of a skill does to whatever it touches.
#include <algorithm>
#include <utility>

#include "combat/skill/skill_animation.h"
#include "combat/verbs.h"
#include "platform/game.h"
#include "store/record.h"

using namespace verbs;

void SkillAnimation::onContact(Object& other) {
  const Ref<BoxCollider> box = other.get<BoxCollider>();
  if (std::ranges::find(MingZhongDiRen, box) != MingZhongDiRen.end()) return;  // it pushed him along
  if (!ShouCiMingZhong) MingZhongDiRen.push_back(box);
  meet(other);
}

void SkillAnimation::meet(Object& other) {
  if (other.tag() == "Skill" || other.destroyed() || intercepted) return;
  const Ref<VariableController> unit = other.get<VariableController>();
  if (!unit) return;
  MuBiaoCollider = other.get<BoxCollider>();
  const int luck = rng().below(1, 1001);
  ShanBi = BiZhong = false;
  BaoJi = CS * 10 >= static_cast<float>(luck);

  if (side().empty()) return;
  const Vec2 place = unit->place();
  if (IFRestore) {
    if (other.tag() != side()) return;
    if (ScopeKind != DamageKind::scratch) unit->health().DamageA(Scope, false, IsRight, true, AttackPlayer);
    if (!CT) DelateObject(place);
    FuDaiZhuangTai(*unit, _state, _stateNumber, _stateProbability);
    XiShou();
  } else if (other.tag() == (P == 1 ? "Enemy" : "Player")) {
    meetFoe(*unit);
  } else if (other.tag() == "SceneObject") {
    const std::string& type = SkillRecord(JueSeJiNeng).text("SKILLTYPE");
    const bool heavy = type == "投石器" || type == "火炮", blade = type == "剑" || type == "枪" || type == "斧";
    const int damage = heavy ? rng().below(15, 30) : blade ? rng().below(5, 15) : rng().below(1, 10);
    wound(*unit, damage, shown::plain, false);
    if (!CT) DelateObject(place);
  }
}

void SkillAnimation::meetFoe(VariableController& unit) {
  if (!ZhanChangSkill && !hasCaster()) return;  // nobody is left whose strength it could have
  const Vec2 place = unit.place();
  if (const Ref<Object> spark = Game::current().looks.pick(HitEffect)) createAt(spark, place);
  ++MingZhongShuLiang;
  if (struck && !std::exchange(*struck, true)) struckFirst = true;
  if (ZhanChangSkill) {
    ShangHaiJiSuan(static_cast<float>(unit.DEF), static_cast<float>(unit.MAC), unit);
  } else {
    ShangHaiJiSuan(BaoJi, static_cast<float>(unit.DEF), static_cast<float>(unit.MAC), unit);
    if (intercepted) return;
    if (!CT) {
      DelateObject(place);
    } else if (CTSJ) {
      Scope = whole(Scope * 0.8);
    }
    if (!isDodged()) FuDaiZhuangTai(unit, _state, _stateNumber, _stateProbability);
    XiShou();
    caster().YiDongJuLi = 0;
  }
  for (const Touch& touch : touches)
    if (!unit.fallen() && rng().between(0, 100) < touch.chance) status(unit, touch.status, touch.layers);
  if (!FanJi_Skill || !FanJi || answers > 1 || unit.health().CurrentHp < 1) return;
  unit.ShiFouWeiFanJi = true;
  unit.answers = answers + 1;
  unit.EnemyGameObject = AttackPlayer;
  unit.StrikeBack(AttackPlayer);
}
