#include "battle/floating_text.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "battle/looks.h"
#include "battle/unit_bar.h"
#include "combat/unit/player_health.h"
#include "data/tables.h"
#include "platform/game.h"
#include "platform/numbers.h"
#include "store/record.h"

namespace {

using looks::green, looks::red, looks::white;
constexpr Color grey{190, 190, 190, 255}, blue{136, 184, 255, 255}, cyan{120, 240, 255, 255};

Color colorOf(int kind) {
  constexpr Color colors[] = {white, red, green, blue, white, grey, cyan, looks::yellow};
  return kind >= 0 && size_t(kind) < std::size(colors) ? colors[kind] : white;
}

// A number is no wider than its unit's cell: neighbours are often hit at once.
float fitting(const std::string& number, float letters) { return std::min(letters, 102 / looks::widthOf(number)); }

}  // namespace

// --- Room for all of them -----------------------------------------------------------------------------------------

void TextPlace::take(const std::string& text, float letters, float seconds, bool blow, Flight flight) {
  text_ = text;
  unit_ = object().worldPlace();
  const auto saysSo = [this](const Ref<TextPlace>& other) {
    return other.get() != this && !other->stands_ && other->text_ == text_ && other->unit_ == unit_;
  };
  if (!blow && std::ranges::any_of(findAll<TextPlace>(), saysSo)) return destroy(object());  // once is enough
  constexpr float within = 50, near = 200;
  const auto beside = [this](const Component* component) {
    const auto& unit = static_cast<const VariableController&>(*component);
    const float way = distance(unit.place(), unit_);
    return !unit.fallen() && way > within && way < near;
  };
  const World& world = Game::current().world;
  if (std::ranges::none_of(world.ofType(typeOf<VariableController>()), beside)) flight_ = std::move(flight);
  size_ = Vec2{looks::widthOf(text), 0.92f} * letters;
  left_ = seconds;
  blow_ = blow;
  last_ = Game::current().playerSeconds();
  object().opacity = 0;
  seek();
}

bool TextPlace::meets(const TextPlace& other, float low) const {
  const Vec2 here = unit_ + flown_, there = other.unit_ + other.flown_;
  const float aside = std::abs(here.x - there.x), below = here.y + low, under = there.y + other.low_;
  return &other != this && other.stands_ && aside < (size_.x + other.size_.x) * 0.48f &&
         below < under + other.size_.y && under < below + size_.y;
}

// What has been read gives way to what is new, and all else to what a blow took.
void TextPlace::seek() {
  constexpr float chest = 2, head = 50, highest = 90, step = 8, read = 0.6f, fades = 0.15f;
  const std::vector<Ref<TextPlace>> texts = findAll<TextPlace>();
  const Object& label = *findOne<UnitBar>()->RoleImage;  // tells who is struck
  for (low_ = blow_ ? chest : head; low_ < highest && !stands_; low_ += stands_ ? 0 : step) {
    const Vec2 way = label.worldPlace() - unit_ - Vec2{0, low_ + size_.y / 2};
    if (!blow_ && label.shown() && std::abs(way.x) < size_.x / 2 + 95 && std::abs(way.y) < size_.y / 2 + 25) continue;
    stands_ = std::ranges::none_of(texts, [&](const Ref<TextPlace>& other) {
      return meets(*other, low_) && other->shown_ < read && (other->blow_ || !blow_);
    });
  }
  if (!stands_) return;
  for (const Ref<TextPlace>& other : texts) {
    if (!meets(*other, low_)) continue;
    if (other->shown_ >= read) {
      other->left_ = std::min(other->left_, fades);
    } else {
      other->stands_ = false;  // looks for another place
    }
  }
}

void TextPlace::onFrame() {
  const Game& game = Game::current();
  const float passed = static_cast<float>(game.playerSeconds() - std::exchange(last_, game.playerSeconds()));
  object().opacity = 0;
  if (!stands_) {
    constexpr float patience = 4;  // seconds: by then it is no news
    waited_ += passed;
    if (waited_ > patience && !blow_) return destroy(object());
    if (game.now() % 6 == 0) seek();
    if (!stands_) return;
  }
  shown_ += passed;
  left_ -= passed;
  if (left_ <= 0) return destroy(object());
  if (flight_) {
    const Vec2 before = flown_;
    flown_ += flight_(shown_) - flight_(shown_ - passed);
    const auto inTheWay = [this](const Ref<TextPlace>& other) { return meets(*other, low_); };
    if (std::ranges::any_of(findAll<TextPlace>(), inTheWay)) flown_ = before;
  }
  constexpr float comes = 0.15f, goes = 0.25f;
  const float away = std::max(0.0f, 1 - shown_ / comes);
  object().setWorldPlace(unit_ + flown_ + Vec2{0, low_ + size_.y / 2 - 16 * away * away});
  object().opacity = std::min(1.0f, left_ / goes);
}

// --- Words, and what was restored ---------------------------------------------------------------------------------

void DamageShow::sound(int clip) const {
  if (size_t(clip) >= _SoundClip.size()) return;
  if (const Ref<SoundSource> source = sibling<SoundSource>()) source->playOnce(_SoundClip[size_t(clip)]);
}

void DamageShow::begin() {
  const Vec2 speed{YouPianYi, ShangPianYi};
  object().add<TextPlace>().take(value, letters(), freeTime, false, [speed](float seconds) { return speed * seconds; });
}

// Many eyes can't tell the colours of a gain from those of a blow.
void DamageShow::Show(int count, int color, bool cs, bool) {
  value = (count > 0 ? "+" : "") + std::to_string(count);
  iSColor = color;
  CriticalStrike = cs;
  YouPianYi = 50;
  begin();
}

void DamageShow::Show(int count, int color) {
  if (color == shown::plain) ShangPianYi = 90;
  Show(count, color, true, false);
}

void DamageShow::WenZiXianShi(const std::string& text, int LeiXingTag) {
  value = text;
  iSColor = 4;
  if (LeiXingTag == 1) sound(5);
  if (LeiXingTag == 0) sound(11);
  begin();
}

void DamageShow::TeShuShow(int TeShuTag) {
  const Record row(TeShuTag, records("battle_words"));
  value = row.text("word");
  iSColor = row.integer("color");
  if (row.has("sound")) sound(row.integer("sound"));
  begin();
}

void DamageShow::onFrame() {
  const Ref<TextPlace> place = sibling<TextPlace>();
  if (!place || place->waits()) return;
  Game& game = Game::current();
  const View view = game.view();
  const Vec2 size = Vec2{300, 60} * view.scale;
  game.overlay.label(value, view.toScreen(object().worldPlace()) - size / 2, size,
                     colorOf(iSColor).faded(object().opacity), letters() * view.scale);
}

// --- The numbers of hits, and experience --------------------------------------------------------------------------

// How far along the arc from `a` to `b`, around a little below their middle. Straight up or down there is none.
static Vec2 alongArc(Vec2 a, Vec2 b, float part) {
  if (a.x == b.x) return (b - a) * part;
  const Vec2 centre = (a + b) / 2 - Vec2{0, 1}, from = a - centre, to = b - centre;
  constexpr float circle = 2 * std::numbers::pi_v<float>;
  const float begin = std::atan2(from.y, from.x);
  const float angle = begin + part * std::remainder(std::atan2(to.y, to.x) - begin, circle);
  return Vec2{std::cos(angle), std::sin(angle)} * std::lerp(from.length(), to.length(), part) - from;
}

void DamgeShowA::ShowAction(Vec2 Point, int count, int color, bool cs) {
  struct Kind {
    Color color;
    float letters;  // of a critical hit they are larger
    bool blow = true;
    const char* before = "";
  };
  static const Kind kinds[] = {{red, 50},
                               {grey, 46},
                               {white, 46},
                               {green, 34, false, "Hp+"},
                               {cyan, 25, false, "Exp+"},
                               {looks::yellow, 40, false, "金+"},
                               {blue, 34, false, "+"},
                               {Color::hsv(0.78f, 0.4f, 1), 46},
                               {Color::hsv(0.108f, 0.8f, 1), 46},
                               {white, 46},
                               {Color::hsv(0.164f, 0.71f, 1), 40}};
  const Kind& kind = kinds[color >= 0 && size_t(color) < std::size(kinds) ? color : shown::plain];
  value->text = kind.before + std::to_string(count);
  value->color = kind.color;
  value->size = fitting(value->text, cs ? kind.letters * 1.2f : kind.letters);
  looks::show(IFBaoJiBeiJing, cs);
  Random& chance = Game::current().looks;
  const auto draw = [&chance](int a, int b) { return static_cast<float>(chance.between(a, b)); };
  sunrise = Point;
  sunset = sunrise + Vec2{chance.below(0, 10) < 6 ? -100.0f : 100.0f, draw(-20, 19)};
  if (color == shown::experience) sunset.x = sunrise.x;
  if (color == 5) sunset.x = sunrise.x + 50;  // gold
  if (kind.blow) sunset.x = sunrise.x + draw(-120, 119);
  if (kind.blow) sunset.y += color == shown::physical ? draw(0, 19) : draw(-30, -11);
  object().setWorldPlace(Point);
  object().add<TextPlace>().take(value->text, value->size, 1.2f, kind.blow,
                                 [from = sunrise, to = sunset, whole = journeyTime](float seconds) {
                                   return alongArc(from, to, std::clamp(ratio(seconds, whole), 0.0f, 1.0f));
                                 });
}

COMPONENT(TextPlace)
COMPONENT(DamageShow, _SoundClip, freeTime)
COMPONENT(DamgeShowA, IFBaoJiBeiJing, journeyTime, value)
