#include "tests/player.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>

#include "platform/drawing.h"
#include "platform/pictures/painter.h"

namespace {

// Whether nothing can be seen through a picture at this part of its box, from its upper left corner.
bool opaque(const Image& image, Vec2 part) {
  const PictureSource& picture = *image.picture.source();
  if (const std::optional<Color> plain = picture.plain()) return plain->a == 255;
  constexpr int side = 32;
  static std::map<std::string, Bitmap> painted;
  const auto [found, isNew] = painted.try_emplace(picture.path);
  if (isNew) found->second = paint(picture.emblem, side, side);
  const auto pixel = [](float at) { return std::clamp(static_cast<int>(at * side), 0, side - 1); };
  return found->second.at(pixel(part.x), pixel(part.y)).a == 255;
}

// The picture under which a control disappears wholly; "" when a part of it can be seen. This asks the pictures
// themselves, so that it notices when the pointer believes too little or too much.
std::string hiddenBy(const Game& game, const Object& control) {
  std::vector<Drawn> list;
  listDrawn(game.world.root(), list);
  const auto own = std::ranges::find(list, &control, [](const Drawn& drawn) { return drawn.object; });
  std::string cover;
  for (const Vec2 corner : {Vec2{0, 0}, {-1, -1}, {-1, 1}, {1, -1}, {1, 1}}) {
    const Vec2 place = own->middle + turned(corner * own->object->size * own->scale * 0.4f, own->turn);
    const auto hides = [&](const Drawn& drawn) {
      const Ref<Image> image = drawn.object->get<Image>();
      if (!image || !image->enabled || !image->picture || drawn.opacity < 0.9f || !covers(list, drawn, place))
        return false;
      for (const Object* on = drawn.object; on; on = on->parent())
        if (on == &control) return false;  // a part of it
      const Vec2 local = turned(place - drawn.middle, -drawn.turn);
      const Vec2 size = drawn.object->size * drawn.scale;
      return opaque(*image, {local.x / size.x + 0.5f, 0.5f - local.y / size.y});
    };
    const auto above = std::find_if(own + 1, list.end(), hides);
    if (above == list.end()) return {};
    cover = above->object->get<Image>()->picture.path();
  }
  return cover;
}

// Nothing in the way is a success; anything else fails the test.
bool went(const std::string& trouble, std::string_view what) {
  if (!trouble.empty()) ADD_FAILURE() << "\"" << what << "\": " << trouble;
  return trouble.empty();
}

}  // namespace

Player::Player(std::string_view scene, const std::filesystem::path& save) : game(save) {
  game.calendar.set(Moment{2024, 5, 1, 12, 0, 0});  // no test runs into the next day
  if (!scene.empty()) open(scene);
}

void Player::doubleTap(Vec2 screen) {
  game.input.movePointer(screen);
  for (const bool down : {true, false, true, false}) {
    game.input.button(0, down);
    wait(0.05f);
  }
}

void Player::open(std::string_view scene) {
  if (scene.find('/') != std::string_view::npos) {
    game.scenes.loadPanel(scene);
  } else {
    game.scenes.load(scene);
    game.frame();
  }
  game.frame();
}

bool Player::waitForScene(std::string_view scene) {
  for (int frames = 0; frames < 1800 && !game.scenes.isLoaded(scene); ++frames) game.frame();
  game.frame();
  return game.scenes.isLoaded(scene);
}

bool Player::press(std::string_view binding) { return pressSeen(hand_.boundTo(binding), binding); }
bool Player::pressText(std::string_view text) { return pressSeen(hand_.labelled(text), text); }
bool Player::pressObject(std::string_view name) { return pressSeen(findObject(name), name); }

void Player::waitFor(const Ref<Object>& control) {
  const auto covered = [&] {
    return control && !(game.pointer.at(game.view().toScreen(control->worldPlace())) == control);
  };
  for (int frames = 0; frames < 60 && covered(); ++frames) game.frame();
}

bool Player::pressSeen(const Ref<Object>& object, std::string_view what) {
  if (object && object->active()) {
    hand_.reveal(*object);
    waitFor(object);
    if (object) expectSeen(*object);
  }
  return went(hand_.press(object), what);
}

void Player::expectSeen(const Object& control) const {
  const std::string cover = hiddenBy(game, control);
  EXPECT_EQ(cover, "") << "\"" << control.name() << "\" can be pressed and not seen";
}
bool Player::canPress(std::string_view binding) const { return static_cast<bool>(hand_.boundTo(binding)); }

std::string Player::pressAnything(Random& chance) {
  game.scenes.fitPanels();
  for (const float x : {0.05f, 0.2f, 0.35f, 0.5f, 0.65f, 0.8f, 0.95f})
    for (const float y : {0.1f, 0.3f, 0.5f, 0.7f, 0.9f})
      if (const Ref<Object> hit = game.pointer.at(Vec2{x, y} * game.screen); hit && hit->get<Button>())
        expectSeen(*hit);
  const auto middle = [this](const Ref<Button>& button) { return game.view().toScreen(button->object().worldPlace()); };
  // By what they do: one of fifty places on a map is as likely as the only way out.
  const auto pressable = [&] {
    std::map<std::string, std::vector<Ref<Button>>> buttons;
    for (const Ref<Button>& button : findAll<Button>()) {
      if (!button->object().active() || !button->interactable || button->actions.empty()) continue;
      if (game.pointer.at(middle(button)) == Ref<Object>(button->object()))
        buttons[button->actions.list.front().source].push_back(button);
    }
    return buttons;
  };
  auto buttons = pressable();
  if (buttons.empty()) {
    wait(2);  // until the curtain has risen
    buttons = pressable();
  }
  if (buttons.empty()) return {};
  const auto& [does, alike] = *std::next(buttons.begin(), chance.below(0, static_cast<int>(buttons.size())));
  const Ref<Button> button = chance.pick(alike);
  expectSeen(button->object());
  click(middle(button));
  return does;
}

void Player::type(std::string_view field, std::string_view text) {
  if (!pressObject(field)) return;
  game.input.type(text);
  game.frame();
}

void Player::slide(std::string_view slider, float value) { went(hand_.slide(findObject(slider), value), slider); }

bool Player::sees(std::string_view text) const {
  const std::vector<std::string> shown = texts();
  return std::any_of(shown.begin(), shown.end(), [text](const auto& line) { return line.find(text) != std::string::npos; });
}

std::string Player::text(std::string_view object) const {
  const Ref<Object> found = findObject(object);
  return found ? Hand::textOn(*found) : std::string();
}
