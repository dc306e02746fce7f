// Bars, tints and words over a unit. Whatever its template lacks is left out.
#include <algorithm>

#include "combat/unit/set_state.h"
#include "combat/verbs.h"
#include "platform/game.h"

namespace {

constexpr Color white{255, 255, 255, 255}, cyan{0, 255, 255, 255}, red{255, 0, 0, 255}, black{0, 0, 0, 255};

void fill(const Ref<Bar>& bar, int part, int all) {
  if (bar) bar->value = ratio(static_cast<float>(part), static_cast<float>(all));
}
void hide(const Ref<Object>& object) {
  if (object) object->hide();
}
// One of a list of objects, drawn for its looks only.
Ref<Object> any(const std::vector<Ref<Object>>& objects) { return Game::current().looks.pick(objects); }

}  // namespace

void PlayerHealth::TeShuShow(int TeShuTag) { battlefield().showWord(unit(), TeShuTag); }

void PlayerHealth::StateUpdate() {
  const bool players = object().tag() == "Player";
  if (PlayerHpSlider) PlayerHpSlider->object().show(players);
  if (EnemyHpSlider) EnemyHpSlider->object().show(!players);
  HpSlider = players ? PlayerHpSlider : EnemyHpSlider;
  showHealth();
  MPConsumShow();
}

void PlayerHealth::showHealth() { fill(HpSlider, CurrentHp, MaxHp); }

void PlayerHealth::MPConsumShow() {
  fill(MpSlider, CurrentMp, MaxMp);
  fill(ZSDSlider, CurrentZhanShuDian, unit().ZhiLi);
}

void PlayerHealth::showShield() {
  unit().showMarker(Status::shielded, HuDun > 0);
  if (!HuDunHpSlider) return;
  HuDunHpSlider->object().show(HuDun > 0);
  fill(HuDunHpSlider, HuDun, MaxHp);
}

void PlayerHealth::tint(Color color) {
  if (!unit().Roal) return;
  if (const Ref<Image> figure = unit().Roal->get<Image>()) figure->tint = color;
}

void PlayerHealth::DamageAnmation() {
  tint(cyan);
  after(0.3f, [this] { tint(white); });
}

void PlayerHealth::BaoJiDamageAnmation() {
  tint(red);
  after(0.3f, [this] { tint(white); });
  if (const Ref<Object> spark = any(DamageSpecial)) createAt(spark, unit().place());
}

void PlayerHealth::DeadAnmation() {
  for (int blink = 0; blink < 4; ++blink) {
    const float start = 0.4f * static_cast<float>(blink);
    after(start, [this] { tint(black); });
    after(start + 0.2f, [this] { tint(white); });
  }
  destroy(object(), 1.6f);
}

void PlayerHealth::JueSeZhenWangDongHua() { unit().setState(SetState::DEAD); }

void PlayerHealth::lookFallen() {
  VariableController& own = unit();
  Battlefield& field = battlefield();
  field.playSound(4, 0.7f);
  field.playVoice(DeadSound);
  field.playSound(1, 0.7f);
  field.playVoice(own.RoleDeadeSound);
  if (const Ref<Object> spark = any(DamageSpecial)) createAt(spark, own.place());
  if (const Ref<Object> blood = any(ZhenWangXuePo)) blood->show();
  field.unitChanged(own);
  field.unitLabel(own, false);
  field.clearSelection();
  own.DestroyFrame();
  for (const Ref<Object>& part :
       {own.YiDongHuiChen, own.MaGameObject, own.ZaiJu, own._TeShuZhuangTaiXianShi_0, XueTiaoLanTiao})
    hide(part);
  for (const Ref<Object>& part : ZhenWangQingChu) hide(part);
  if (own.DunTuBiao) own.DunTuBiao->object().hide();
  if (own.Anim && (_ifBoss || _ifPalyerBoss)) own.Anim->speed = 0.2f;
  own.setState(SetState::DEAD);
  tint(white);
  if (own.Roal) own.Roal->order = 2;
  after(1, "JueSeZhenWangDongHua");
}

COMPONENT(PlayerHealth, DamageSound, DamageSpecial, DeadAnmation, DeadSound, EnemyHpSlider, HuDunHpSlider,
          JueSeZhenWangDongHua, MpSlider, PlayerHpSlider, TouDingBiaoZhi, XueTiaoLanTiao, ZSDSlider, ZhenWangQingChu,
          ZhenWangXuePo)
