// The damage of a hit. Everything that belongs to one hit is worked out again for each, since the triggers of a hit can
// bring further hits before it ends.
#include <algorithm>

#include "combat/skill/skill_animation.h"
#include "combat/triggers/triggers.h"
#include "combat/verbs.h"
#include "store/record.h"
#include "store/run.h"

using namespace verbs;

namespace {

// Who guards or shelters a unit. If he fell, or one of them was turned, nobody does any more.
Ref<VariableController> keeper(const VariableController& unit, Ref<Object>& who) {
  const Ref<VariableController> found = who ? who->get<VariableController>() : nullptr;
  if (found && found->side() == unit.side()) return found;
  who = {};
  return {};
}

}  // namespace

void SkillAnimation::ShangHaiJiSuan(bool critical, float Def, float Mac, VariableController& MuBiao) {
  CurrentScope = AdditionalMagicScope = AdditionalPhysicalScope = AdditionalRealScope = 0;
  _DEF = Def;
  _MAC = Mac;
  ShangHaiZengJiaLv = 0;
  ShanBi = WuShiDunPai = false;
  VariableController& attacker = caster();
  VariableController& target = guardOr(MuBiao);
  charmed = target._state[Status::charmed];
  const float points = PJ, rate = PJL;  // what the triggers add to them is for this hit
  triggers(attacker, target);
  if (intercepted) return;
  // What the skill itself adds comes on top of what the triggers left.
  AdditionalMagicScope = saturatingAdd(AdditionalMagicScope, castMagicScope);

  if (attacker.has(Status::bloodthirsty)) {
    critical = CS + 200 >= static_cast<float>(rng().below(1, 1001));
    _absorption = "吸血";
    _absorptionProbability += 0.2f;
  }
  critical = applyRules(attacker, target, critical);
  baseDamage(attacker, target, critical);
  PJ = points;
  PJL = rate;
  const float base = static_cast<float>(std::max(CurrentScope, attacker.LV));
  CurrentScope = whole(rng().between(0.95f * base, 1.05f * base));
  const int form = SkillRecord(JueSeJiNeng).integer("ATFORM");
  XianShiTag = form == 1 ? shown::physical : form == 2 ? shown::magic : form == 3 ? shown::shared : shown::plain;

  if (!ShanBi) shelter(target);
  const bool held = target.hasAny({Status::stunned, Status::frozen, Status::rooted, Status::afraid, Status::charmed});
  if (held) ShanBi = false;
  if (!isDodged()) {
    weather();
    deal(attacker, target, critical);
    for (VariableController* unit : {&target, &attacker})
      if (unit->ShiFouWeiQiXie) unit->Locomoyivity = 0;
  }
  // The sight of a foe that is nearly down spurs on; only what is drawn from the hit grows.
  if (static_cast<float>(target.health().MaxHp) * 0.2f > static_cast<float>(target.health().CurrentHp))
    CurrentScope = partOf(CurrentScope, 1.2f);
}

// The guard who steps in the way of a physical hit, or the target itself.
VariableController& SkillAnimation::guardOr(VariableController& target) {
  const Ref<VariableController> guard =
      ScopeKind == DamageKind::physical ? keeper(target, target.CurrentHuWei) : nullptr;
  if (!guard || guard->HuWeiCiShu <= 0) return target;
  const Vec2 place = target.place(), left = guard->place();
  target.object().setWorldPlace(left);
  guard->object().setWorldPlace(place);
  // What flies or charges on does not meet him again there, unless he has left its way for that.
  const bool onItsWay = distance(place, left) + distance(left, Point) < distance(place, Point) + 10;
  if ((fliesStraight() || ISAttackWay == Motion::charge) && !onItsWay)
    MingZhongDiRen.push_back(guard->object().get<BoxCollider>());
  FanJi = FanJi_Skill = false;
  word(*guard, Word::guarded);
  --guard->HuWeiCiShu;
  guard->HuWei();
  return *guard;
}

// Whoever shelters the target bears a part of the blow.
void SkillAnimation::shelter(VariableController& target) {
  if (!target.has(Status::sheltered)) return;
  const Ref<VariableController> friendly = keeper(target, target.CurrentZhiYuan);
  if (!friendly) return;
  hurt(target, partOf(CurrentScope, 0.65f), shown::shared);
  hurt(*friendly, partOf(CurrentScope, 0.35f), shown::shared);
  mana(*friendly, -20);
  Scope = CurrentScope = 0;
}

void SkillAnimation::triggers(VariableController& attacker, VariableController& target) {
  for (int k = 5; k >= 0; --k) {
    JiNengChuFa(attacker.BeiDongSkill_Tag[k], 0, BaoJi, _DEF, _MAC);
    JiNengChuFa(target.BeiDongSkill_Tag[k], 1, BaoJi, _DEF, _MAC);
    if (k == 5) continue;
    for (size_t part = 0; part < 3; ++part) CiTiaoChuFa(attacker.worn(part).traits[k], 0, BaoJi, _DEF, _MAC);
    for (size_t part = 0; part < 3; ++part) CiTiaoChuFa(target.worn(part).traits[k], 1, BaoJi, _DEF, _MAC);
  }
}

// Also when a guard was hit instead, the rules look at the unit that the object touched.
static void trigger(SkillAnimation& shot, Kind kind, int id, int side, bool critical, float defence, float warding) {
  if (id <= 0) return;
  CombatEvent event{.attacker = &shot.caster(),
                    .target = shot.MuBiaoCollider->object().get<VariableController>().get(),
                    .shot = &shot,
                    .critical = critical,
                    .defence = defence,
                    .warding = warding};
  Triggers::run(Occasion::hit, kind, side == 0 ? Holder::attacker : Holder::target, id, event);
}

void SkillAnimation::JiNengChuFa(int JiNengTag, int JinGongOrBeiGongJi, bool critical, float Def, float Mac) {
  trigger(*this, Kind::passive, JiNengTag, JinGongOrBeiGongJi, critical, Def, Mac);
}
void SkillAnimation::CiTiaoChuFa(int JiNengTag, int JinGongOrBeiGongJi, bool critical, float Def, float Mac) {
  trigger(*this, Kind::trait, JiNengTag, JinGongOrBeiGongJi, critical, Def, Mac);
}

void SkillAnimation::baseDamage(VariableController& attacker, VariableController& target, bool critical) {
  float factor = 1;
  if (critical) {
    attacker._BaoJiShangHaiJiaCheng = std::min(attacker._BaoJiShangHaiJiaCheng, 1.0f);
    factor = 1.5f + attacker._BaoJiShangHaiJiaCheng;
  }
  const float power = static_cast<float>(Scope);
  if (ScopeKind == DamageKind::physical) CurrentScope = whole(factor * (power - (_DEF - PJ) * (1 - PJL / 100)));
  if (ScopeKind == DamageKind::magic) CurrentScope = whole(factor * (power - _MAC));
  if (ScopeKind == DamageKind::real) CurrentScope = whole(factor * power);
  const auto extra = [factor](int& part, float defence, float guard) {
    if (defence < static_cast<float>(part)) part = whole(factor * static_cast<float>(part) * (1 - guard));
  };
  extra(AdditionalMagicScope, _MAC, target.FaShangJianMianLv);
  extra(AdditionalPhysicalScope, _DEF, target.WuShangJianMianLv);
  AdditionalRealScope = partOf(AdditionalRealScope, factor);
}

float SkillAnimation::weatherPart(std::string_view element) {
  if (run::rule(run::rules::weather) != 0) return 1;
  struct Row {
    std::string_view element;
    float sun, drizzle, rain;
  };
  static constexpr Row rows[] = {
      {"火", 1.3f, 0.7f, 0.5f}, {"冰", 0.3f, 1.1f, 1.3f}, {"雷", 0.3f, 1.1f, 1.3f}, {"风", 1, 1.1f, 1.2f}};
  const auto row = std::ranges::find(rows, element, &Row::element);
  if (row == std::end(rows)) return 1;
  const std::string& today = run::weather().get();
  if (today == run::skies::clear) return row->sun;
  return today == run::skies::drizzle ? row->drizzle : today == run::skies::rain ? row->rain : 1;
}

void SkillAnimation::weather() {
  const std::string& element = SkillRecord(JueSeJiNeng).text("DAMAGEATTRIBUTES");
  const float part = weatherPart(element);
  if (element == "雷" && part < 1) {  // what the sun takes is rounded down, not what it leaves
    CurrentScope -= partOf(CurrentScope, 0.7f);
  } else if (part != 1) {
    CurrentScope = partOf(CurrentScope, part);
  }
}

void SkillAnimation::deal(VariableController& attacker, VariableController& target, bool critical) {
  ShangHaiZengJiaLv = std::clamp(ShangHaiZengJiaLv, -0.8f, 1.0f);
  CurrentScope = std::max(0, partOf(CurrentScope, 1 + ShangHaiZengJiaLv));
  const auto hit = [&](int damage, int kind) { wound(target, damage, kind, critical); };
  if (CurrentScope < 1) {
    hit(1, XianShiTag);
  } else {
    if (ScopeKind == DamageKind::physical) CurrentScope = partOf(CurrentScope, 1 - target.WuShangJianMianLv);
    if (ScopeKind == DamageKind::magic) CurrentScope = partOf(CurrentScope, 1 - target.FaShangJianMianLv);
    hit(CurrentScope, XianShiTag);
    ++attacker.LianJiCiShu;
  }
  // Each is a hit of its own, and may change what the next one meets.
  const int extraMagic = AdditionalMagicScope, extraPhysical = AdditionalPhysicalScope, extraTrue = AdditionalRealScope;
  if (extraMagic >= 1) hit(partOf(extraMagic, 1 - target.FaShangJianMianLv), shown::extra);
  if (extraPhysical >= 1) hit(partOf(extraPhysical, 1 - target.WuShangJianMianLv), shown::extra);
  if (extraTrue >= 1) hit(extraTrue, shown::extra);
}

void SkillAnimation::wound(VariableController& unit, int damage, int kind, bool critical) {
  // Whoever has come over by an earlier part of the blow is spared by the rest. It may still cost its caster health.
  if (!IFRestore && unit.side() == side() && AttackPlayer != unit.object()) return;
  unit.health().ShouDaoZhuDongGongJiJiNengTag = JueSeJiNeng;
  unit.health().Damage(damage, kind, critical, AttackPlayer);
}

void SkillAnimation::ShangHaiJiSuan(float Def, float Mac, VariableController& MuBiao) {
  const float power = static_cast<float>(Scope);
  if (ScopeKind == DamageKind::physical) CurrentScope = whole(pastArmour(MuBiao, PJ - Def + power));
  if (ScopeKind == DamageKind::magic) CurrentScope = whole(pastWard(MuBiao, power - Mac));
  if (ScopeKind == DamageKind::real) CurrentScope = Scope;
  FuJiaShangHai(MuBiao, CurrentScope);
}

void SkillAnimation::FuJiaShangHai(VariableController& MuBiao, int Damage, std::string_view LeiXing) {
  if (Damage == 0 || isDodged()) return;
  if (LeiXing == "需要平衡" && ISC > 0) Damage /= ISC;
  if (hasCaster()) {
    wound(MuBiao, Damage, shown::extra, false);
  } else {
    hurt(MuBiao, Damage);
  }
}
