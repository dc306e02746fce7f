// How the object of a skill waits, splits into copies, turns to its target and moves.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "combat/field/sights.h"
#include "combat/grid.h"
#include "combat/skill/effects/effects.h"
#include "platform/clockwork.h"
#include "platform/game.h"

using namespace verbs;

namespace {

float sway() {
  constexpr int most = SkillAnimation::stray;
  return static_cast<float>(rng().below(-most, most));
}

}  // namespace

void SkillAnimation::onStart() {
  if (ISAttackWay == Motion::volley || ISAttackWay == Motion::stays) DestoryTime(DestoryTimes);
  if (ChiXuNumber != 0) after(JianGeTime, "DuoCiShangHaiChuFa");
}

void SkillAnimation::BulletAction() { YanChiShangHaiChuFa(Noumenon ? CurrentWaitTime : ISCWait); }
void SkillAnimation::YanChiShangHaiChuFa(float time) { after(time, "move"); }

void SkillAnimation::startTouching() {
  const Ref<BoxCollider> box = sibling<BoxCollider>();
  if (!box) return;
  box->size = {width, width};
  box->enabled = width > 0;
  // What appears or lands on a cell strikes who is there, not who is pushed there by the same attack.
  if (ISAttackWay == Motion::stays || ISAttackWay == Motion::arc) after(frameSeconds, [box] { box->enabled = false; });
}

SkillAnimation& SkillAnimation::copy(Vec2 at, float wait) {
  SkillAnimation& other = *createAt(object(), at)->get<SkillAnimation>();
  other.Noumenon = false;
  other.struck.reset();  // a copy never leads
  other.ISC = 0;
  other.ISCWait = wait;
  return other;
}

void SkillAnimation::makeCopies() {
  const Vec2 from = object().worldPlace();
  const Vec2 way = Point - from;
  const bool level = way.y == 0 || std::abs(way.x) > std::abs(way.y);  // across the field rather than along it
  // A neighbour of the target, beside the line of fire.
  const auto beside = [&](float step, float swayed) {
    return Point + (level ? Vec2{0, step + swayed} : Vec2{step, swayed});
  };
  const auto launch = [this](SkillAnimation& shot, Vec2 target) {
    shot.Point = target;
    shot.MuTi = object();
    shot.BulletAction();
  };
  const Vec2 muzzle = FirePoint ? FirePoint->worldPlace() : from;
  const float gap = ISCWait;
  for (int i = 0; i < ISC; ++i) {
    const float turnOf = static_cast<float>(i);
    if (ISAttackWay == Motion::stays) {
      copy(Point, gap * (turnOf + 1)).BulletAction();
    } else if (!ifRotate) {
      continue;
    } else if (ISAttackWay == Motion::waves) {
      if (i > 0) launch(copy(muzzle, gap * turnOf), Point);
      if (LianXuSheJiZiDan >= 1) launch(copy(muzzle, gap * turnOf), beside(100, sway()));
      if (LianXuSheJiZiDan >= 2) {
        const float aside = sway();
        launch(copy(muzzle, gap * turnOf), beside(-100, level ? aside : -aside));
      }
    } else if (ISAttackWay == Motion::volley) {
      launch(copy(muzzle, gap * (turnOf + 1)), Point);
    } else if (ISAttackWay == Motion::fan) {
      launch(copy(muzzle, gap), i % 2 == 1 ? beside(-100, 0) : beside(100, sway()));
    }
  }
}

void SkillAnimation::face() {
  if (MuTi) {
    object().turn = MuTi->turn;
    object().mirrored = MuTi->mirrored;
    return;
  }
  const bool stays = ISAttackWay == Motion::stays;
  const Vec2 from = object().worldPlace();
  const Vec2 to = stays && AttackPlayer ? AttackPlayer->worldPlace() : Point;
  if (ifRotate && std::abs(from.y - to.y) >= 100) object().turn = (from.y > to.y) == stays ? 270 : 90;
  if (from.x > to.x) {
    object().mirrored = stays;
    IsRight = false;
  } else if (ifRotate) {
    object().mirrored = !stays;
    IsRight = true;
  }
}

// Each shot and each blow is heard when it is seen.
void SkillAnimation::showFlight(Vec2 end) {
  battlefield().playVoice({YinXiaoObject});
  if (!flight) return;
  flying_ = create(flight, object());
  sights::point(flying_, end - object().worldPlace());
}

// On every cell of the field that it touches.
void SkillAnimation::showBlow() {
  battlefield().playVoice({YinXiaoObject});
  const bool aimed = ifRotate && AttackPlayer;
  const int around = static_cast<int>(width / (2 * grid::cell));
  for (int column = -around; column <= around; ++column) {
    for (int row = -around; row <= around; ++row) {
      const Vec2 place =
          object().worldPlace() + Vec2{static_cast<float>(column), static_cast<float>(row)} * grid::cell;
      if (grid::ground().has(place)) sights::show(blow, place, aimed ? place - AttackPlayer->worldPlace() : Vec2());
    }
  }
}

void SkillAnimation::move() {
  const bool movesCaster = ISAttackWay == Motion::charge || ISAttackWay == Motion::blink;
  if (movesCaster && !hasCaster()) return destroy(object());
  if (ISC > 0) makeCopies();
  face();
  if (ISAttackWay != Motion::arc) startTouching();
  switch (ISAttackWay) {
    case Motion::straight:
    case Motion::fan:
    case Motion::volley:
    case Motion::waves: {
      const bool strays = distance(object().worldPlace(), Point) >= sure;
      const Vec2 end = strays ? Point + Vec2{sway(), sway()} : Point;
      showFlight(end);
      object().moveAt(Speed, end, this, "ISDestination");
      break;
    }
    case Motion::arc:
      sunrise = object().worldPlace() + Vec2{30, 30};
      sunset = Point;
      startTime = Game::current().seconds();
      UpdateisFire = true;
      after(journeyTime, "land");
      showFlight(Point);
      break;
    case Motion::stays: showBlow(); break;
    case Motion::charge:
      if (const auto act = Effects::find(_state).starts) act(*this, caster());
      showFlight(Point);
      ChongFengLei();
      break;
    case Motion::blink:
      showBlow();
      if (const auto act = Effects::find(_state).starts) act(*this, caster());
      DestoryTime(DestoryTimes);
      break;
    default: break;
  }
}

// It rises over its straight way, the less the steeper that is: no shot up or down the field swerves aside or lingers.
void SkillAnimation::onFrame() {
  if (!UpdateisFire) return;
  const auto passed = static_cast<float>(Game::current().seconds() - startTime);
  const float part = std::clamp(ratio(passed, journeyTime), 0.0f, 1.0f);
  const Vec2 way = sunset - sunrise, before = object().worldPlace();
  const float height = std::max(grid::cell, std::abs(way.x)) / 2 * std::sin(part * std::numbers::pi_v<float>);
  object().setWorldPlace(sunrise + way * part + Vec2{0, height});
  sights::point(flying_, object().worldPlace() - before);
}

// What flies in an arc touches only where it comes down, and is gone soon after.
void SkillAnimation::land() {
  UpdateisFire = false;
  object().setWorldPlace(sunset);
  startTouching();
  destroy(object(), DestoryTimes);
}

// The caster runs along with its weapon. Where it ends is the caster's own affair, since the object may be gone by
// then.
void SkillAnimation::ChongFengLei() {
  const Vec2 from = object().worldPlace();
  GongJiJueSeWeiZhi = ChongFengWeiZhiBianHua ? grid::besides(Point, from) : Point;
  object().moveAt(Speed, Point, this, "ISDestination");
  caster().charge(Speed, Point, GongJiJueSeWeiZhi);
}

void SkillAnimation::WeiYi(Ref<Object> WeiYiJueSe, Vec2 MuBiaoWeiZhi) {
  if (const Ref<VariableController> unit = WeiYiJueSe->get<VariableController>()) grid::put(*unit, MuBiaoWeiZhi);
}

void SkillAnimation::ISDestination() {
  if (flying_) flying_->hide();
  DestoryTime(DestoryTimes);
}

void SkillAnimation::DestoryTime(float time) {
  after(time, [this] { DelateObject(object().worldPlace()); });
}

void SkillAnimation::DuoCiShangHaiChuFa() {
  ShouCiMingZhong = true;
  if (GJNumber >= ChiXuNumber - 1) return;
  ++GJNumber;
  if (ISAttackWay == Motion::stays) showBlow();
  for (const Ref<BoxCollider>& touched : std::vector(MingZhongDiRen))
    if (touched && !touched->removed()) meet(touched->object());
  after(JianGeTime, "DuoCiShangHaiChuFa");
}

void SkillAnimation::DuoCiChuFaKaiQi() {
  ++GJNumber;
  startTouching();
}

COMPONENT(SkillAnimation, DuoCiChuFaKaiQi, DuoCiShangHaiChuFa, ISDestination, land, move)
