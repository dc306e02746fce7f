#include "battle/swipe.h"

#include <cmath>
#include <numbers>

#include "platform/game.h"

Ref<Object> FllowTarget::target;

void FllowTarget::onFrame() {
  const std::vector<Touch>& touches = Game::current().input.touches();
  if (!touches.empty()) {
    const Touch& finger = touches.front();
    const Vec2 way = finger.moved;  // screen places run down
    const float aside = std::abs(way.x), along = std::abs(way.y);
    if (finger.phase == TouchPhase::moved && way.x * way.x + way.y * way.y > minDis) {
      if (aside > along) moveDir = way.x > 0 ? TouchMoveDir::right : TouchMoveDir::left;
      if (along > aside) moveDir = way.y < 0 ? TouchMoveDir::up : TouchMoveDir::down;
    }
    if (finger.phase == TouchPhase::ended) moveDir = TouchMoveDir::idle;
  }
  if (moveDir == TouchMoveDir::idle || !target || target->destroyed()) return;
  constexpr float step = 0.2f;
  const float angle = object().worldTurn() * std::numbers::pi_v<float> / 180;
  const Vec2 right{std::cos(angle), std::sin(angle)}, up{-right.y, right.x};
  const Vec2 direction = moveDir == TouchMoveDir::right  ? right
                         : moveDir == TouchMoveDir::left ? right * -1
                         : moveDir == TouchMoveDir::up   ? up
                                                         : up * -1;
  target->setWorldPlace(target->worldPlace() + direction * step);
}

COMPONENT(FllowTarget, minDis)
