// From a chosen skill to the objects that carry it: area, cost, sound, the figure's clip, and the hit.
#include <algorithm>
#include <utility>

#include "combat/grid.h"
#include "combat/skill/spawn.h"
#include "combat/unit/set_state.h"
#include "combat/verbs.h"
#include "platform/sound/sounds.h"
#include "store/record.h"

using namespace verbs;

namespace {

const std::string& typeOf(int skill) { return SkillRecord(skill).text("SKILLTYPE"); }

}  // namespace

std::vector<Vec2> VariableController::area(int slot, Vec2 centre) const {
  if (ScopeRange[slot] >= 1) return grid::diamond(centre, ScopeRange[slot]);
  const int shape = SkillRecord(SkillTag[slot]).integer("SCOPERANGE_Show");
  if (shape < 1) return {centre};
  return shape <= 3 ? grid::disc(centre, shape) : std::vector<Vec2>();
}

void VariableController::CreatShangHaiFanWei(int _CurrenSkill) {
  CurrenSkill = _CurrenSkill;
  CurrentHarm = Scope[CurrenSkill];
  CurrentAddHarm = AddScope[CurrenSkill];
  DestroyFrame();
  _CurrrentDianJi = EnemyGameObject->worldPlace();
  ShangHaiFanWeiRongQi = area(CurrenSkill, _CurrrentDianJi);
  placeMarkers(battlefield().ScopeRangeGeZi, ShangHaiFanWeiRongQi);
}

void VariableController::placeMarkers(const Ref<Object>& marker, const std::vector<Vec2>& cells) {
  if (!marker) return;
  for (const Vec2 cell : cells) floor1.push_back(createAt(marker, cell));
}

void VariableController::DestroyFrame() {
  for (const Ref<Object>& marker : floor1) destroy(marker);
  floor1.clear();
}

void VariableController::UseMagic(const std::string& Tag) {
  PlayerHealth& body = health();
  const auto pay = [this](int& points) { points = std::max(0, points - SkillConsum[CurrenSkill]); };
  if (Tag == "技能") pay(body.CurrentMp);
  if (Tag == "战术") pay(body.CurrentZhanShuDian);
}

void VariableController::GongJiQianSound(int _SkillTag) {
  struct Prelude {
    std::string_view type;
    int clip;
  };
  static constexpr Prelude preludes[] = {{"弓", 1}, {"火器", 8}, {"魔法", 16}};
  const auto prelude = std::ranges::find(preludes, typeOf(SkillTag[_SkillTag]), &Prelude::type);
  // Nobody waits for a sound that is not heard.
  if (SavedInt(Sounds::effectsSwitch) != 0 || prelude == std::end(preludes)) return ZhiXingGongJiDongHua();
  PlayerSound(prelude->clip);
  after(0.3f, "ZhiXingGongJiDongHua");
}

void VariableController::ZhiXingGongJiDongHua() {
  AttackAnimation(0);
  if (typeOf(SkillTag[CurrenSkill]) == "火器") after(0.5f, "GongJiHouSound");
}

void VariableController::GongJiHouSound() {
  if (typeOf(SkillTag[CurrenSkill]) == "火器") PlayerSound(23);
}

void VariableController::AttackAnimation(int AttackTag) {
  if (!ShiFouWeiFanJi) battlefield().returnControl();  // an answer holds nobody up
  if (fallen()) return;  // before it could strike
  setState(SetState::IDLE);
  showWhole();
  if (ShiFouWeiFanJi) ShiYeBaoLu = true;  // his answer out of the dark shows where he stands
  if (ShiFouYinShen) {
    ShiFouYinShen = false;
    word(*this, Word::revealed);
  }
  if (AttackTag == 0) setState(SetState::ATTACK);
  if (AttackTag == 1) setState(SetState::FASHU);
  // A figure strikes when its clip gets there; a unit without one, after the same time.
  if (AttackTag == 0 && !(Anim && Anim->clips())) after(0.3f, "AttackEnemy");
}

void VariableController::AttackEnemy() {
  if (fallen()) return;
  AttackSounds();
  AttackEnemyManger();
}

void VariableController::AttackSounds() { battlefield().playVoice(AttackRoleSound); }
void VariableController::PlayerSound(int size) { battlefield().playSound(size, 1.5f); }

void VariableController::AttackEnemyManger() {
  LianJiCiShu = 0;
  LinShiFuJiaZhuangTai[Flag::danced] = false;
  const std::vector<Vec2> cells = std::exchange(ShangHaiFanWeiRongQi, {});
  if (ShiFouWeiFanJi && EnemyGameObject) {
    CurrenSkill = 0;
    CurrentHarm = whole(Scope[0] * 0.9);
    CurrentAddHarm = whole(AddScope[0] * 0.9);
    if (!cells.empty()) UseMagic("技能");  // each blow of a flurry called for this answer, which is given once
  }
  AttackCell part{.cells = cells.size()};
  for (const Vec2 cell : cells) {
    spawnAttack(*this, cell, part);
    part.first = false;
  }
  DestroyFrame();
}

void VariableController::charge(float speed, Vec2 target, Vec2 end) {
  chargeTarget = target;
  chargeEnd = end;
  if (YiDongHuiChen) YiDongHuiChen->show();
  object().moveAt(speed, target, this, "endCharge");
}

void VariableController::endCharge() {
  object().setWorldPlace(chargeEnd);
  if (YiDongHuiChen) YiDongHuiChen->hide();
  grid::put(*this, chargeTarget);
}

Ref<Object> VariableController::HuoQuJiNeng(int JNTag) const { return battlefield().jiNengGuanLi.HuoQu(JNTag); }
Ref<Object> VariableController::HuoQuChiXuWuTi(int Tag) const { return battlefield().jiNengGuanLi.lasting(Tag); }

void VariableController::countDeed(int dealt, int healed, int taken) const {
  if (players() && !ShiFouWeiZhongLiDanWei) battlefield().UpdateRoleDamageShow(WeiZhi, dealt, healed, taken);
}
