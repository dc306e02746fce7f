#include "battle/weather.h"

#include <algorithm>
#include <cmath>

#include "battle/looks.h"
#include "combat/field/lasting.h"
#include "combat/verbs.h"
#include "platform/canvas.h"
#include "platform/game.h"
#include "store/run.h"
#include "store/saved.h"

void TianQiKongZhi::TianQiBianHua() {
  const bool day = run::daylight() == run::sun;
  looks::show(BaiTianOrHeiYe[0], day);
  looks::show(BaiTianOrHeiYe[1], !day);
  for (const Ref<Object>& sky : TianQiYuZhiTi) looks::hide(sky);
  for (const Ref<Object>& dark : gloom) looks::hide(dark);
  const SavedText weather = run::weather();
  const auto washAway = [] {
    for (const Ref<ChiXuHit>& tile : findAll<ChiXuHit>())
      if (tile->washable()) destroy(tile->object());
  };
  if (weather == run::skies::clouds) {
    looks::show(TianQiYuZhiTi[2]);
  } else if (weather == run::skies::drizzle) {
    looks::show(TianQiYuZhiTi[0]);
    looks::show(gloom[0]);
    if (verbs::roll() >= 51) washAway();
  } else if (weather == run::skies::rain) {
    looks::show(TianQiYuZhiTi[1]);
    looks::show(gloom[1]);
    washAway();
  } else {
    weather = run::skies::clear;
    for (const Ref<ChiXuHit>& tile : findAll<ChiXuHit>()) {
      if (tile->LeiXing == "火焰") tile->CurrentScope = saturatingAdd(tile->CurrentScope, tile->CurrentScope);
      if (tile->LeiXing == "冰墙" && verbs::roll() >= 71) destroy(tile->object());
    }
  }
  hear();
}

void TianQiKongZhi::hear() {
  if (!audio) return;
  audio->stop();
  const SavedText weather = run::weather();
  const size_t clip = weather == run::skies::drizzle ? 0 : weather == run::skies::rain ? 1 : TianQiYinXiao.size();
  if (clip >= TianQiYinXiao.size()) return;
  audio->clip = TianQiYinXiao[clip];
  audio->loop = true;
  audio->volume = clip == 0 ? 0.25f : 0.35f;
  audio->play();
}

// All drops fall while something happens, and for three seconds more. Then each stays where it is until it is its turn
// to go on: one sees that it rains for as long as the player thinks, and next to nothing has to be drawn for it.
Tick RainLook::lastMove(int drop) const {
  constexpr Tick step = 2, pause = 15;
  const Game& game = Game::current();
  const Tick now = game.now(), calm = (game.awakeUntil() + 180) / step * step;
  if (now <= calm) return now / step * step;
  const Tick groups = static_cast<Tick>(drops) / 3 + 1, round = groups * pause;
  const Tick since = (now + round - static_cast<Tick>(drop) % groups * pause) % round;
  return now - std::min(since, now - calm);
}

void RainLook::onDraw(Canvas& canvas, const Spot& spot, float opacity) {
  const Vec2 corner = spot.middle - spot.size / 2;
  const float length = spot.size.y / 22;
  // It falls in the player's time, also while a phase passes quickly.
  const double skipped = Game::current().seconds() - Game::current().playerSeconds();
  for (int k = 0; k < drops; ++k) {
    // Each drop falls at its own speed along its own line.
    const float seed = static_cast<float>(k) * 0.618034f;
    const float speed = 1.1f + 0.7f * (seed * 7 - std::floor(seed * 7));
    const double fall = (static_cast<double>(lastMove(k)) / 60 - skipped) * speed + seed * static_cast<float>(k);
    const float y = static_cast<float>(fall - std::floor(fall)), x = seed - std::floor(seed) - y * 0.06f;
    const Spot drop{corner + Vec2{x * 1.08f, y} * spot.size, {std::max(1.0f, length / 26), length}, 3.5f};
    canvas.fill(drop, Color{190, 212, 232, 120}.faded(opacity));
  }
}

COMPONENT(RainLook, drops)
COMPONENT(TianQiKongZhi, BaiTianOrHeiYe, TianQiYinXiao, TianQiYuZhiTi, audio, gloom)
