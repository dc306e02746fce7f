#include "platform/painter.h"

#include <algorithm>

#include "platform/painter/easel.h"
#include "platform/painter/scenery.h"

namespace {

constexpr Color ink{30, 18, 24, 255};

void addColors(Easel& easel, const Emblem& emblem) {
  easel.colors = {{"main", emblem.main},
                  {"accent", emblem.accent},
                  {"ink", {44, 30, 38, 255}},
                  {"white", {250, 243, 228, 255}},
                  {"skin", {240, 200, 164, 255}},
                  {"hair", {70, 46, 40, 255}},
                  {"eye", {58, 36, 40, 255}},
                  {"fur", emblem.main},
                  {"mane", {58, 40, 38, 255}},
                  {"metal", {168, 176, 186, 255}},
                  {"wood", {134, 88, 54, 255}},
                  {"leather", {138, 92, 60, 255}},
                  {"bone", {232, 220, 190, 255}},
                  {"straw", {214, 178, 104, 255}},
                  {"leaf", {104, 138, 72, 255}},
                  {"note", {110, 168, 190, 255}},
                  {"red", {184, 64, 44, 255}}};
  for (const auto& [part, value] : easel.look) {
    if (!part.starts_with("color.")) continue;
    if (const auto color = Color::parse(value)) easel.colors[part.substr(6)] = *color;
  }
}

std::string_view part(const Look& look, std::string_view name) {
  const auto found = look.find(name);
  return found == look.end() ? std::string_view() : found->second;
}

// A ground in the colour of the portrait, with rays as on an old print.
void portraitGround(Bitmap& picture, Color main) {
  const float w = static_cast<float>(picture.width()), h = static_cast<float>(picture.height());
  const Mask all{0, 0, picture.width(), picture.height(), std::vector<uint8_t>(picture.pixels().size(), 255)};
  picture.draw(all, Ink::radial({w * 0.42f, h * 0.36f}, lit(main, 1.2f), std::max(w, h) * 0.75f, lit(main, -2.2f)));
  Outline rays;
  const Vec2 middle{w * 0.5f, h * 0.46f};
  for (int i = 0; i < 12; ++i) {
    const float a = static_cast<float>(i) * 30 + 8, far = (w + h) * 0.8f;
    rays.moveTo(middle).lineTo(middle + turned({far, 0}, a)).lineTo(middle + turned({far, 0}, a + 13)).close();
  }
  picture.draw(picture.filled(rays), lit(main, 1.5f).faded(0.28f));
}

}  // namespace

Bitmap paint(const Emblem& emblem, int width, int height, const GlyphSource& glyphs) {
  Bitmap picture(width, height);
  const float w = static_cast<float>(width), h = static_cast<float>(height), size = std::min(w, h) / 100;
  const Affine place = Affine::move({w / 2, h / 2}) * Affine::size(size, size);
  const bool figure = emblem.kind == "figure";
  if (emblem.kind == "portrait" || figure) {
    Easel easel(width, height);
    easel.look = Looks::all().find("person " + emblem.shape, emblem.variant);
    addColors(easel, emblem);
    if (const auto beast = part(easel.look, "beast"); !beast.empty()) {
      if (const Shape* shape = Shapes::all().find("beast." + std::string(beast))) {
        const float zoom = figure ? 1 : 100 / shape->viewSize;
        const Vec2 view = figure ? Vec2{50, 50} : shape->view;
        easel.draw(*shape, place * Affine::size(zoom, zoom) * Affine::move(Vec2{50, 50} - view));
      }
    } else if (!figure) {
      easel.draw("portrait", place);
    } else {
      easel.draw(part(easel.look, "mount").empty() ? "figure" : "figure.rider", place);
    }
    easel.outline(std::max(1.0f, size * 1.0f), ink);
    if (figure) return easel.picture;
    portraitGround(picture, emblem.main);
    easel.onto(picture, {size * 1.5f, size * 2}, size * 5);
    addGrain(picture, 14);
    return picture;
  }
  if (emblem.kind == "item" || emblem.kind == "skill" || emblem.kind == "status") {
    Easel easel(width, height);
    addColors(easel, emblem);
    const bool item = emblem.kind == "item";
    if (!item) {
      const Outline disc = emblem.kind == "status" ? Outline::ellipse({50, 50}, {47, 47}) : Outline::box({3, 3}, {94, 94}, 16);
      const Affine at = place * Affine::move({-50, -50});
      easel.paper(picture.filled(disc, at), emblem.main);
      easel.draw("sign." + emblem.shape, place * Affine::size(0.72f, 0.72f));
    } else {
      easel.draw("item." + emblem.shape, place * Affine::size(0.9f, 0.9f));
    }
    easel.outline(std::max(1.0f, size * 1.4f), ink);
    return easel.picture;
  }
  if (emblem.kind == "scene") {
    Easel easel(width, height);
    addColors(easel, emblem);
    if (drawScene(easel, emblem.shape)) return easel.picture;
  }
  const Outline shield = Outline::parse("M12 12 Q50 20 88 12 Q92 66 50 94 Q8 66 12 12 Z");
  const Affine box = Affine::move({w / 2 - 50 * size, h / 2 - 50 * size}) * Affine::size(size, size);
  picture.draw(picture.filled(shield, box), Ink::linear({0, 0}, lit(emblem.main, 1), {0, h}, lit(emblem.main, -1)));
  picture.draw(picture.stroked(shield, 5, box), emblem.accent);
  if (glyphs && !emblem.sign.empty()) {
    const Mask glyph = glyphs(emblem.sign, static_cast<int>(48 * size)).trimmed();
    const Vec2 glyphSize{static_cast<float>(glyph.width), static_cast<float>(glyph.height)};
    picture.draw(glyph.fitted(Vec2{w, h * 0.96f} / 2 - glyphSize / 2, glyphSize), emblem.accent);
  }
  return picture;
}
