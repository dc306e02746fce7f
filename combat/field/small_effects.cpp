#include "combat/field/small_effects.h"

#include <cmath>
#include <numbers>

#include "combat/field/layers.h"
#include "combat/field/sights.h"
#include "combat/verbs.h"
#include "platform/clockwork.h"
#include "platform/controls.h"
#include "platform/game.h"

namespace {

// The unit that an object is, if it fights on a side.
Ref<VariableController> fighter(const Object& object) {
  return object.tag() == "Enemy" || object.tag() == "Player" ? object.get<VariableController>() : nullptr;
}

}  // namespace

void BaoZhaHit::explode(const Ref<Object>& from, Vec2 place, int damage, const Ref<Object>& by) {
  BaoZhaHit& blast = *createAt(from, place)->get<BaoZhaHit>();
  blast.CurrentScope = damage;
  blast.ShiFaZhe = by;
  battlefield().playVoice({blast.sound});
}

void BaoZhaHit::onStart() {
  sights::show(sight, object().worldPlace());
  destroy(object(), DelateTime);
}

void BaoZhaHit::onContact(Object& other) {
  const Ref<VariableController> unit = fighter(other);
  if (!unit || CurrentScope == 0) return;
  if (ShiFaZhe) {
    unit->health().Damage(CurrentScope, shown::extra, false, ShiFaZhe);
  } else {
    verbs::hurt(*unit, CurrentScope);
  }
}

void QiTaHit::onStart() { destroy(object(), 0.5f); }

void QiTaHit::onContact(Object& other) {
  if (const Ref<VariableController> unit = fighter(other); unit && rng().between(0, 100) < TeShuZhuangTaiChuFaJiLv)
    unit->StateStartNow(TeShuZhuangTai, TeShuZhuangTaiChiXu, verbs::certain);
}

void HitEffectController::onStart() { destroy(object(), Timer); }

// It looks like its owner, but pale.
void CanYingContrrlor::onStart() {
  const Ref<VariableController> unit = BenTi ? BenTi->get<VariableController>() : nullptr;
  const Ref<Image> seen = unit && unit->Roal ? unit->Roal->get<Image>() : nullptr;
  if (!seen) return;
  object().order = layers::unit(object().worldPlace());
  Object& figure = createObject("figure", object());
  figure.place = unit->Roal->place;
  figure.size = unit->Roal->size;
  figure.mirrored = unit->Roal->mirrored;
  Image& image = figure.add<Image>();
  image.picture = seen->picture;
  image.tint = {150, 190, 255, 255};
  figure.add<Animator>().setClips(Game::current().animations.find("haunt"));
}

std::vector<Ref<Object>> CanYingContrrlor::of(const Object& owner) {
  std::vector<Ref<Object>> images;
  for (const Ref<CanYingContrrlor>& image : findAll<CanYingContrrlor>())
    if (image && image->BenTi.get() == &owner) images.emplace_back(image->object());
  return images;
}

void ChengMenKongZhi::ChengMenQingChu() {
  for (size_t wing = 0; wing < 2 && wing < ZuJian.size(); ++wing) destroy(ZuJian[wing]);
}

void JianShiBullet::onFrame() {
  if (!enemyRoal) return;
  const Vec2 way = enemyRoal->worldPlace() - object().worldPlace();
  object().turn = std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
  object().setWorldPlace(object().worldPlace() + turned({800 * frameSeconds, 0}, object().turn));
}

COMPONENT(BaoZhaHit, DelateTime)
COMPONENT(QiTaHit, TeShuZhuangTai, TeShuZhuangTaiChiXu, TeShuZhuangTaiChuFaJiLv)
COMPONENT(HitEffectController, Timer)
COMPONENT(TeXiaoLife, lifeTime)
COMPONENT(CanYingContrrlor)
COMPONENT(ChengMenKongZhi, ZuJian, ChengMenQingChu)
COMPONENT(JianShiBullet, enemyRoal)
