#include "battle/floating_text.h"

#include <algorithm>
#include <cmath>

#include "battle/looks.h"
#include "combat/unit/player_health.h"
#include "data/tables.h"
#include "platform/game.h"
#include "platform/numbers.h"
#include "store/record.h"

namespace {

constexpr Color white{255, 255, 255, 255}, red{255, 0, 0, 255}, green{0, 255, 0, 255}, grey{128, 128, 128, 255};

Color colorOf(int kind) {
  switch (kind) {
    case 1:
      return red;
    case 2:
      return green;
    case 3:
      return {90, 130, 255, 255};  // plain blue is hardly seen on the ground
    case 5:
      return grey;
    case 6:
      return {0, 255, 255, 255};
    case 7:
      return looks::yellow;
    default:
      return white;
  }
}

}  // namespace

void DamageShow::sound(int clip) const {
  if (size_t(clip) >= _SoundClip.size()) return;
  if (const Ref<SoundSource> source = sibling<SoundSource>()) source->playOnce(_SoundClip[size_t(clip)]);
}

// Several of one unit stand above one another and rise together.
void DamageShow::begin() {
  end_ = Game::current().seconds() + freeTime;
  from_ = object().place;
  int others = 0;
  for (const Ref<DamageShow>& other : findAll<DamageShow>()) {
    if (other.get() == this || other->end_ <= end_ - 0.5f || distance(other->from_, from_) >= 60) continue;
    ++others;
    YouPianYi = other->YouPianYi;
    ShangPianYi = other->ShangPianYi;
  }
  object().place.y += 46 * static_cast<float>(std::min(others, 4));
}

void DamageShow::Show(int count, int color, bool cs, bool hpAndmp) {
  value = std::to_string(count);
  iSColor = color;
  CriticalStrike = cs;
  Offset = hpAndmp ? -17 : 17;
  YouPianYi = ShangPianYi = 50;
  begin();
}

void DamageShow::Show(int count, int color) {
  value = std::to_string(count);
  iSColor = color;
  CriticalStrike = true;
  YouPianYi = 50;
  ShangPianYi = color == 2 ? 90 : 50;
  begin();
}

void DamageShow::WenZiXianShi(const std::string& text, int LeiXingTag) {
  value = text;
  iSColor = 4;
  ShangPianYi = 50;
  if (LeiXingTag == 1) sound(5);
  if (LeiXingTag == 0) sound(11);
  begin();
}

void DamageShow::TeShuShow(int TeShuTag) {
  const Record row(TeShuTag, records("battle_words"));
  value = row.text("word");
  iSColor = row.integer("color");
  ShangPianYi = 50;
  if (row.has("sound")) sound(row.integer("sound"));
  ChuShiPianYi_y = static_cast<float>(Game::current().looks.between(-30, 29));
  begin();
}

void DamageShow::onFrame() {
  Game& game = Game::current();
  if (game.seconds() >= end_) return destroy(object());
  object().place += Vec2{YouPianYi, ShangPianYi} * frameSeconds;
  // Sizes are those of a screen that is 900 pixels high.
  const float pixel = pageHeight(game.screen) / 900;
  const Vec2 at = game.view().toScreen(object().worldPlace());
  // A large one is no wider than its unit's cell: neighbours often recover at once.
  const float fits = 130 / static_cast<float>(std::max<size_t>(1, value.size()));
  const float letters = CriticalStrike ? std::min(50.0f, fits) : 25;
  const Vec2 size{std::max(contentWidth, letters * static_cast<float>(value.size()) / 2), contentHeigh};
  const Vec2 corner = at + Vec2{static_cast<float>(Offset) - size.x / 2, -ChuShiPianYi_y / 2 - 60} * pixel;
  const float left = end_ - game.seconds();
  game.overlay.label(value, corner, size * pixel, colorOf(iSColor).faded(std::min(1.0f, left * 3)), letters * pixel);
}

// --- Numbers that fly off -----------------------------------------------------------------------------------------

void DamgeShowA::ShowAction(Vec2 Point, int count, int color, bool cs) {
  Random& chance = Game::current().looks;
  // Several at once begin above one another, and what was learned below the words.
  lift_ = color == shown::experience ? 0 : 40;
  for (const Ref<DamgeShowA>& other : findAll<DamgeShowA>())
    if (lift_ > 0 && other.get() != this && other->startTime > Game::current().seconds() - 0.4f &&
        distance(other->sunrise, Point) < 60)
      lift_ = std::max(lift_, other->lift_ + 34);
  const auto draw = [&chance](int a, int b) { return static_cast<float>(chance.between(a, b)); };
  sunrise = Point;
  sunset = sunrise + Vec2{chance.below(0, 10) < 6 ? -100.0f : 100.0f, draw(-20, 19)};
  startTime = Game::current().seconds();
  value->size = cs ? 45 : 30;
  looks::show(IFBaoJiBeiJing, cs);

  struct Kind {
    Color color;
    float size;  // 0: by whether it is critical
    bool scattered = true;
    const char* before = "";
  };
  static const Kind kinds[] = {{red, 40},
                               {grey, 35},
                               {white, 35},
                               {green, 0, false, "Hp+"},
                               {{0, 255, 255, 255}, 25, false, "Exp+"},
                               {looks::yellow, 40, false, "金+"},
                               {{90, 130, 255, 255}, 0, false, "+"},
                               {Color::hsv(0.78f, 1, 1), 35},
                               {Color::hsv(0.108f, 1, 1), 35},
                               {white, 35},
                               {Color::hsv(0.164f, 0.71f, 1), 30}};
  if (color >= 0 && size_t(color) < std::size(kinds)) {
    const Kind& kind = kinds[color];
    value->color = kind.color;
    value->text = kind.before + std::to_string(count);
    if (kind.size > 0) value->size = kind.size;
    if (color == 4) sunset.x = sunrise.x;
    if (color == 5) sunset.x = sunrise.x + 50;
    if (kind.scattered) sunset = {sunrise.x + draw(-120, 119), sunset.y + (color == 9 ? draw(0, 19) : draw(-30, -11))};
  }
  onFrame();
}

// Between opposite ends there is no arc: those numbers rise straight.
void DamgeShowA::onFrame() {
  const float passed = Game::current().seconds() - startTime;
  if (passed >= 1.2f) return destroy(object());
  const float part = std::min(ratio(passed, journeyTime), 1.0f);
  const Vec2 centre = (sunrise + sunset) / 2 - Vec2{0, 1};
  const Vec2 a = sunrise - centre, b = sunset - centre;
  const float cosine = ratio(a.x * b.x + a.y * b.y, a.length() * b.length());
  Vec2 place = sunrise + (sunset - sunrise) * part;
  if (cosine > -0.9999f && cosine < 0.9999f && sunset.x != sunrise.x) {
    const float angle = std::acos(cosine);
    place =
        centre + a * (std::sin((1 - part) * angle) / std::sin(angle)) + b * (std::sin(part * angle) / std::sin(angle));
  }
  object().setWorldPlace(place + Vec2{0, lift_});
  object().opacity = std::min(1.0f, (1.2f - passed) * 4);
}

COMPONENT(DamageShow, _SoundClip, freeTime)
COMPONENT(DamgeShowA, IFBaoJiBeiJing, journeyTime, value)
