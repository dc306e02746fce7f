// Tints and sparks of a unit that is hit, and its look as it falls. Whatever its template lacks is left out.
#include "combat/unit/set_state.h"
#include "combat/verbs.h"
#include "platform/game.h"

namespace {

constexpr Color white{255, 255, 255, 255}, cyan{0, 255, 255, 255}, red{255, 0, 0, 255}, black{0, 0, 0, 255};

void spark(const PlayerHealth& body) {
  const Ref<Object> from = Game::current().looks.pick(body.DamageSpecial);
  if (from && body.unit().seen()) createAt(from, body.unit().place());
}

}  // namespace

void PlayerHealth::TeShuShow(int TeShuTag) { battlefield().showWord(unit(), TeShuTag); }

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
  spark(*this);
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
  const bool slowly = _ifBoss || _ifPalyerBoss;
  after(slowly ? 1.5f : 0.3f, [] { battlefield().playSound(4, 0.7f); });  // he lies
  field.playVoice(own.RoleDeadeSound);
  spark(*this);
  if (const Ref<Object> blood = Game::current().looks.pick(ZhenWangXuePo)) blood->show();
  field.unitChanged(own);
  field.unitLabel(own, false);
  field.clearSelection();
  own.DestroyFrame();
  for (const Ref<Object>& part : {own.YiDongHuiChen, own.ZaiJu, XueTiaoLanTiao})
    if (part) part->hide();
  if (own.Anim && slowly) own.Anim->speed = 0.2f;
  own.setState(SetState::DEAD);
  tint(white);
  if (own.Roal) own.Roal->order = 2;
  after(1, "JueSeZhenWangDongHua");
}

COMPONENT(PlayerHealth, DamageSound, DamageSpecial, DeadAnmation, JueSeZhenWangDongHua, XueTiaoLanTiao, ZhenWangXuePo)
