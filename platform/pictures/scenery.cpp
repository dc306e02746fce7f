#include "platform/pictures/scenery.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <stdexcept>

#include "platform/content.h"
#include "platform/pictures/painter.h"
#include "platform/pictures/words.h"
#include "platform/random.h"

namespace {

struct Scene {
  std::vector<std::string> names;
  std::vector<std::pair<int, std::string>> steps;  // line in the file, text
};

const std::vector<Scene>& scenes() {
  static const auto all = [] {
    std::vector<Scene> result;
    std::ifstream file(contentFile("assets/painter/scenes.txt"));
    std::string line;
    for (int number = 1; std::getline(file, line); ++number) {
      if (line.empty() || line[0] == '#') continue;
      Words words(line);
      if (words.take("scene")) {
        result.emplace_back();
        while (!words.done()) result.back().names.emplace_back(words.next());
      } else if (!result.empty()) {
        result.back().steps.emplace_back(number, line);
      }
    }
    if (result.empty()) throw std::runtime_error("assets/painter/scenes.txt has no scene");
    return result;
  }();
  return all;
}

const Scene& sceneOf(std::string asked) {
  std::ranges::replace(asked, ' ', '-');
  const Scene* best = &scenes().front();
  size_t length = 0;
  for (const Scene& scene : scenes()) {
    for (const std::string& name : scene.names) {
      if (name.size() > length && asked.find(name) != std::string::npos) best = &scene, length = name.size();
    }
  }
  return *best;
}

// Draws one scene: all lengths of the file are hundredths of the picture's height, all places along it of its width.
class Landscape {
 public:
  Landscape(Easel& easel, uint64_t seed)
      : easel_(easel), picture_(easel.picture), random_(seed), w_(static_cast<float>(picture_.width())),
        h_(static_cast<float>(picture_.height())), unit_(h_ / 100) {}

  void step(Words& in) {
    const std::string_view command = in.next();
    if (command == "sky") sky(in);
    else if (command == "sun" || command == "moon") disc(in, command == "moon");
    else if (command == "clouds") clouds(in);
    else if (command == "ridge") ridge(in);
    else if (command == "put") {
      const std::string shape(in.next());
      const float x = in.number(), y = in.number(), size = in.amount();
      put(shape, {x / 100 * w_, y * unit_}, size, in.done() ? std::nullopt : std::optional(in.color()));
    } else if (command == "row") {
      row(in);
    } else if (command == "light") {
      const Vec2 at{in.number() / 100 * w_, in.number() * unit_};
      const float radius = in.number() * unit_;
      light(at, radius, in.color(), 0.55f);
    } else if (command == "rift") {
      rift(in);
    } else if (command == "arches") {
      arches(in.color());
    } else if (command == "cave") {
      cave(in);
    } else if (command == "person") {
      person(in);
    } else if (command == "grove") {
      grove(in);
    } else if (command == "land") {
      land(in);
    } else if (command == "river") {
      river(in);
    } else {
      throw std::invalid_argument("unknown word \"" + std::string(command) + "\"");
    }
    if (!in.done()) throw std::invalid_argument("too much: \"" + std::string(in.rest()) + "\"");
  }

 private:
  float lot(float from, float to) { return random_.between(from, to); }
  Mask box(float y0, float y1) const {
    Mask mask{0, static_cast<int>(y0), picture_.width(), static_cast<int>(std::min(y1, h_)) - static_cast<int>(y0), {}};
    mask.cover.assign(static_cast<size_t>(mask.width * std::max(mask.height, 0)), 255);
    return mask;
  }

  void sky(Words& in) {
    const Color top = in.color(), bottom = in.color();
    const int bands = 9;  // sheets of paper, one a little lighter than the other
    for (int i = 0; i < bands; ++i) {
      const float from = static_cast<float>(i) / bands * 0.72f * h_;
      Color color = mix(top, bottom, static_cast<float>(i) / (bands - 1));
      if (i == 0) {
        picture_.draw(box(0, h_), color);
        continue;
      }
      Outline sheet;  // no deeper than the next one begins
      const float to = i == bands - 1 ? h_ : from + 0.12f * h_;
      sheet.moveTo({0, to}).lineTo({0, from});
      const float phase = lot(0, 6), swing = unit_ * lot(0.8f, 2.2f);
      std::vector<Vec2> edge;
      for (int k = 1; k <= 12; ++k) {
        const float x = static_cast<float>(k) / 12;
        edge.push_back({x * w_, from + std::sin(x * 7 + phase) * swing});
      }
      sheet.through(edge).lineTo({w_, to}).close();
      picture_.draw(picture_.filled(sheet), color);
    }
  }

  void light(Vec2 at, float radius, Color color, float strength) {
    const Mask mask = picture_.filled(Outline::ellipse(at, {radius, radius}));
    picture_.draw(mask, Ink::radial(at, color.faded(strength), radius, color.faded(0)));
  }

  void disc(Words& in, bool night) {
    const Vec2 at{in.number() / 100 * w_, in.number() * unit_};
    const float radius = in.number() * unit_;
    const Color color = in.color();
    if (night) {
      for (int i = 0; i < 60; ++i) {
        const Vec2 star{lot(0, w_), lot(0, h_ * 0.5f)};
        const float size = unit_ * lot(0.12f, 0.36f);
        picture_.draw(picture_.filled(Outline::ellipse(star, {size, size})), color.faded(0.7f));
      }
    } else {
      Outline rays;
      for (int i = 0; i < 14; ++i) {
        const float angle = static_cast<float>(i) * 360 / 14;
        rays.moveTo(at)
            .lineTo(at + turned({w_ * 1.2f, 0}, angle))
            .lineTo(at + turned({w_ * 1.2f, 0}, angle + 11))
            .close();
      }
      picture_.draw(picture_.filled(rays), color.faded(0.09f));
    }
    light(at, radius * 4, color, 0.5f);
    easel_.paper(picture_.filled(Outline::ellipse(at, {radius, radius})), color, unit_ * 0.4f);
  }

  // Flat clouds with round upper edges.
  void clouds(Words& in) {
    const float y = in.number();
    const Color color = in.color();
    const int count = static_cast<int>(in.amount());
    for (int i = 0; i < count; ++i) {
      const float x = (static_cast<float>(i) + lot(0.1f, 0.9f)) / static_cast<float>(count) * w_;
      const float size = unit_ * lot(7, 14), base = (y + lot(-10, 8)) * unit_;
      Outline cloud = Outline::box({x - size * 1.7f, base - size * 0.16f}, {size * 3.4f, size * 0.32f}, size * 0.16f);
      for (const auto& [dx, r] : {std::pair(-0.8f, 0.36f), std::pair(0.0f, 0.55f), std::pair(0.75f, 0.4f)}) {
        cloud.add(Outline::ellipse({x + dx * size, base - r * size * 0.5f}, {r * size * 1.2f, r * size}));
      }
      Mask mask = picture_.filled(cloud);
      for (int row = static_cast<int>(base + size * 0.16f) - mask.y; row < mask.height; ++row) {
        if (row >= 0) std::fill_n(mask.cover.begin() + row * mask.width, mask.width, uint8_t{0});
      }
      easel_.paper(mask, color.faded(0.9f), unit_ * 0.4f);
    }
  }

  void layer(const Outline& outline, Color color, std::optional<Color> haze, float top) {
    const Mask mask = picture_.filled(outline);
    // A hard little shadow on the sheet behind; only the crest's shows.
    Mask shadow = mask;
    shadow.y -= std::max(1, static_cast<int>(unit_ * 0.5f));
    shadow.height = std::min(shadow.height, static_cast<int>(26 * unit_));
    picture_.draw(shadow, Color{30, 18, 34, 40});
    picture_.draw(mask, Ink::linear({0, top}, lit(color, 0.25f), {0, std::min(h_, top + 26 * unit_)},
                                    haze.value_or(lit(color, -0.8f))));
  }

  void ridge(Words& in) {
    const std::string form(in.next());
    const float y = in.number() * unit_, height = in.amount() * unit_;
    const Color color = in.color();
    const std::optional<Color> haze = in.done() ? std::nullopt : std::optional(in.color());
    Outline outline;
    outline.moveTo({-2, h_ + 2});
    if (form == "hills" || form == "dunes" || form == "waves") {
      std::vector<Vec2> crest;
      const float a = lot(0, 6), b = lot(0, 6);
      const int pieces = 40;
      for (int i = 0; i <= pieces; ++i) {
        const float x = static_cast<float>(i) / pieces * 1.04f - 0.02f, wide = w_ / h_;
        float lift = std::sin(x * wide * 2.1f + a) * 0.6f + std::sin(x * wide * 4.7f + b) * 0.4f;
        if (form == "dunes")
          lift = 1 - 2 * std::abs(std::fmod(x * wide * 0.8f + a, 1.0f) * (1.2f + 0.4f * std::sin(b)) - 0.6f);
        if (form == "waves") lift = std::pow(std::abs(std::sin(x * wide * 9 + a)), 0.7f) * 2 - 1;
        crest.push_back({x * w_, y - lift * height / 2});
      }
      outline.lineTo({-2, crest[0].y}).through(crest);
      outline.lineTo({w_ + 2, h_ + 2}).close();
      layer(outline, color, haze, y - height / 2);
    } else if (form == "peaks") {
      peaks(y, height, color, haze);
    } else {
      float x = -lot(0, height);
      Outline windows;
      while (x < w_) {
        x = form == "pines"    ? pine(outline, x, y, height)
            : form == "trees" || form == "sakura" ? crown(outline, x, y, height)
            : form == "roofs"  ? house(outline, windows, x, y, height)
            : form == "wall"   ? tower(outline, windows, x, y, height)
            : form == "crowd"  ? head(outline, x, y, height)
            : form == "rocks"  ? rock(outline, x, y, height)
                               : throw std::invalid_argument("no such ridge: " + form);
      }
      outline.lineTo({w_ + height * 3, y}).lineTo({w_ + height * 3, h_ + 2}).close();
      layer(outline, color, haze, y - height);
      if (!windows.empty()) picture_.draw(picture_.filled(windows), Color{250, 212, 130, 210});
    }
  }

  // Mountains with a light side and a dark one.
  void peaks(float y, float height, Color color, std::optional<Color> haze) {
    layer(Outline::box({-2, y}, {w_ + 4, h_ + 2 - y}), color, haze, y - height);  // some stand apart
    const int count = std::max(3, static_cast<int>(w_ / height / 1.3f));
    std::vector<int> order;
    for (int i = 0; i <= count; ++i) order.push_back(i);
    std::stable_sort(order.begin(), order.end(), [](int a, int b) { return a % 2 > b % 2; });
    for (const int i : order) {
      const float x = (static_cast<float>(i) + lot(-0.25f, 0.25f)) / static_cast<float>(count) * w_;
      const float tall = height * (i % 2 ? lot(0.75f, 1.0f) : lot(0.45f, 0.75f)), wide = tall * lot(1.1f, 1.5f);
      const Vec2 top{x, y - tall};
      Outline all, shade;
      all.moveTo({x - wide, y})
          .lineTo({x - wide * 0.45f, y - tall * 0.5f})
          .lineTo({x - wide * 0.32f, y - tall * 0.56f})
          .lineTo(top);
      all.lineTo({x + wide * 0.3f, y - tall * 0.6f})
          .lineTo({x + wide * 0.5f, y - tall * 0.52f})
          .lineTo({x + wide, y})
          .lineTo({x + wide, h_})
          .lineTo({x - wide, h_})
          .close();
      shade.moveTo(top)
          .lineTo({x + wide * 0.3f, y - tall * 0.6f})
          .lineTo({x + wide * 0.5f, y - tall * 0.52f})
          .lineTo({x + wide, y});
      shade.lineTo({x + wide * 0.2f, y})
          .lineTo({x + wide * 0.28f, y - tall * 0.3f})
          .lineTo({x + wide * 0.06f, y - tall * 0.42f})
          .lineTo({x + wide * 0.12f, y - tall * 0.66f})
          .close();
      layer(all, color, haze, y - height);
      Mask dark = picture_.filled(shade);
      picture_.draw(dark, Ink::linear({0, top.y}, lit(color, -0.9f), {0, y}, (haze ? *haze : color).faded(0.4f)));
    }
  }

  float pine(Outline& o, float x, float y, float size) {
    const float tall = size * lot(0.6f, 1.0f), wide = tall * 0.24f, middle = x + wide;
    o.lineTo({x, y});
    for (const float part : {0.25f, 0.55f}) {
      o.lineTo({middle - wide * (1 - part), y - tall * part}).lineTo({middle - wide * (0.75f - part), y - tall * part});
    }
    o.lineTo({middle, y - tall});
    for (const float part : {0.55f, 0.25f}) {
      o.lineTo({middle + wide * (0.75f - part), y - tall * part}).lineTo({middle + wide * (1 - part), y - tall * part});
    }
    return x + wide * 2 * lot(0.75f, 1.1f);
  }

  float crown(Outline& o, float x, float y, float size) {
    const float r = size * lot(0.3f, 0.5f), lift = size * lot(0.2f, 0.6f);
    o.lineTo({x, y - lift})
        .curveTo({x - r * 0.3f, y - lift - r * 1.5f}, {x + r * 2.3f, y - lift - r * 1.5f}, {x + r * 2, y - lift});
    return x + r * lot(1.5f, 2.0f);
  }

  float house(Outline& o, Outline& windows, float x, float y, float size) {
    const float wide = size * lot(0.7f, 1.2f), wall = size * lot(0.35f, 0.6f), roof = size * lot(0.35f, 0.5f),
                eaves = size * 0.09f;
    o.lineTo({x, y}).lineTo({x, y - wall}).lineTo({x - eaves, y - wall});
    const float middle = x + wide / 2;
    if (random_.below(0, 3) == 0) {
      const float chimney = x + wide * 0.26f;
      o.lineTo({chimney, y - wall - roof * 0.6f})
          .lineTo({chimney, y - wall - roof * 1.25f})
          .lineTo({chimney + eaves, y - wall - roof * 1.25f});
      o.lineTo({chimney + eaves, y - wall - roof * 0.8f});
    }
    o.lineTo({middle, y - wall - roof})
        .lineTo({x + wide + eaves, y - wall})
        .lineTo({x + wide, y - wall})
        .lineTo({x + wide, y});
    for (int i = 0; i < 2; ++i) {
      if (random_.below(0, 3) == 0) continue;
      windows.add(Outline::box({x + wide * (0.24f + 0.34f * static_cast<float>(i)), y - wall * 0.72f},
                               {wide * 0.15f, wall * 0.34f}));
    }
    return x + wide * lot(0.9f, 1.05f);
  }

  float tower(Outline& o, Outline& windows, float x, float y, float size) {
    const float tooth = size * 0.12f;
    const auto battlements = [&](float from, float to, float top) {
      for (float at = from; at < to - tooth * 0.5f; at += tooth * 2) {
        o.lineTo({at, top - tooth})
            .lineTo({at + tooth, top - tooth})
            .lineTo({at + tooth, top})
            .lineTo({std::min(at + tooth * 2, to), top});
      }
    };
    const float wide = size * lot(0.45f, 0.6f), tall = size * lot(0.8f, 1.0f), wall = size * 0.5f;
    o.lineTo({x, y - tall});
    battlements(x, x + wide, y - tall);
    o.lineTo({x + wide, y - tall}).lineTo({x + wide, y - wall});
    windows.add(Outline::box({x + wide * 0.4f, y - tall * 0.8f}, {wide * 0.18f, size * 0.12f}, size * 0.03f));
    const float next = x + wide + size * lot(1.2f, 2.2f);
    battlements(x + wide, next, y - wall);
    return next;
  }

  float head(Outline& o, float x, float y, float size) {
    const float r = size * 0.16f, top = y - size * lot(0.1f, 0.6f);
    o.lineTo({x, top + r * 2}).curveTo({x - r * 0.2f, top - r}, {x + r * 2.2f, top - r}, {x + r * 2, top + r * 2});
    return x + r * 2.4f;
  }

  float rock(Outline& o, float x, float y, float size) {
    const float wide = size * lot(0.6f, 1.6f), tall = size * lot(0.3f, 1.0f);
    o.lineTo({x, y - tall * 0.2f})
        .lineTo({x + wide * 0.2f, y - tall * 0.8f})
        .lineTo({x + wide * lot(0.35f, 0.5f), y - tall});
    o.lineTo({x + wide * 0.75f, y - tall * lot(0.6f, 0.9f)}).lineTo({x + wide, y - tall * 0.2f});
    return x + wide * lot(1.0f, 1.4f);
  }

  // The same shape all over an oval, those in front drawn last.
  void grove(Words& in) {
    const std::string shape(in.next());
    const float x = in.number(), y = in.number(), wide = in.number(), tall = in.number(), size = in.amount();
    const int count = static_cast<int>(in.amount());
    std::vector<Vec2> feet;
    for (int i = 0; i < count; ++i) {
      const float far = std::sqrt(lot(0, 1));
      feet.push_back(Vec2{x, y} + turned({far, 0}, lot(0, 360)) * Vec2{wide, tall});
    }
    std::ranges::sort(feet, {}, &Vec2::y);
    for (const Vec2 at : feet) put(shape, {at.x / 100 * w_, at.y * unit_}, size * lot(0.8f, 1.15f), std::nullopt);
  }

  std::vector<Vec2> course(Words& in) {
    std::vector<Vec2> points;
    while (!in.done()) {
      const float x = in.number();
      points.push_back({x / 100 * w_, in.number() * unit_});
    }
    if (points.size() < 3) throw std::invalid_argument("three points are needed at least");
    return points;
  }

  // A country on a map: one sheet of paper with a wavy edge, laid on what is below.
  void land(Words& in) {
    const Color color = in.color();
    std::vector<Vec2> shore = course(in);
    // The curve ends where it begins, so that it closes without a corner.
    const size_t count = shore.size();
    std::vector<Vec2> around;
    for (size_t i = 0; i < count; ++i) {
      const Vec2 from = shore[i], to = shore[(i + 1) % count], along = to - from;
      around.push_back(from);
      if (along.length() < 12 * unit_) continue;
      const Vec2 across{-along.y, along.x};
      around.push_back(from + along * lot(0.42f, 0.58f) + across * lot(-0.07f, 0.07f));
    }
    Outline outline;
    outline.moveTo((around.back() + around.front()) / 2);
    around.push_back((around.back() + around.front()) / 2);
    outline.through(around).close();
    easel_.paper(picture_.filled(outline), color, unit_ * 0.5f);
  }

  void river(Words& in) {
    const Color color = in.color();
    const float wide = in.number() * unit_;
    std::vector<Vec2> points = course(in);
    Outline line;
    line.moveTo(points.front());
    points.erase(points.begin());
    line.through(points);
    picture_.draw(picture_.stroked(line, wide * 1.35f), lit(color, -1.2f));
    picture_.draw(picture_.stroked(line, wide), color);
  }

  void put(std::string_view shape, Vec2 feet, float size, std::optional<Color> cut) {
    const float scale = size * unit_ / 97;
    if (!cut) {
      easel_.draw(shape, Affine::move(feet) * Affine::size(scale, scale) * Affine::move({0, -47}));
      return;
    }
    // Only the outline: the shape is drawn aside, and what it covers is cut from one sheet.
    const int side = static_cast<int>(size * unit_ * 1.6f);
    Easel aside(side, side);
    aside.flat = true;
    aside.colors = easel_.colors;
    aside.draw(shape, Affine::move({static_cast<float>(side) / 2, static_cast<float>(side) * 0.94f}) *
                          Affine::size(scale, scale) * Affine::move({0, -47}));
    Mask mask = aside.covered();
    mask.x = static_cast<int>(feet.x - static_cast<float>(side) / 2),
    mask.y = static_cast<int>(feet.y - static_cast<float>(side) * 0.94f);
    picture_.draw(mask, *cut);
  }

  void row(Words& in) {
    const std::string shape(in.next());
    const float x1 = in.number(), x2 = in.number(), y = in.number(), size = in.amount();
    const int count = static_cast<int>(in.amount());
    const std::optional<Color> color = in.done() ? std::nullopt : std::optional(in.color());
    for (int i = 0; i < count; ++i) {
      const float x = x1 + (x2 - x1) * (static_cast<float>(i) + lot(0.2f, 0.8f)) / static_cast<float>(count);
      put(shape, {x / 100 * w_, (y + lot(-1.5f, 1.5f)) * unit_}, size * lot(0.8f, 1.1f), color);
    }
  }

  void rift(Words& in) {
    const Vec2 at{in.number() / 100 * w_, in.number() * unit_};
    const float tall = in.number() * unit_;
    const Color color = in.color();
    light(at, tall * 0.8f, color, 0.5f);
    for (const auto& [wide, opacity] : {std::pair(2.6f, 0.25f), std::pair(1.6f, 0.5f), std::pair(0.8f, 1.0f)}) {
      Random edge(7);
      Outline tear;
      tear.moveTo({at.x + tall * 0.1f, at.y - tall / 2});
      std::vector<Vec2> back;
      for (int i = 1; i < 9; ++i) {
        const float t = static_cast<float>(i) / 9, y = at.y - tall / 2 + t * tall;
        const float x = at.x + edge.between(-0.07f, 0.07f) * tall + (0.5f - t) * tall * 0.2f;
        const float half = std::sin(t * 3.14159f) * tall * 0.035f * wide * edge.between(0.7f, 1.3f);
        tear.lineTo({x + half, y});
        back.push_back({x - half, y + tall * 0.02f});
      }
      tear.lineTo({at.x - tall * 0.1f, at.y + tall / 2});
      for (size_t i = back.size(); i-- > 0;) tear.lineTo(back[i]);
      picture_.draw(picture_.filled(tear.close()), color.faded(opacity));
    }
  }

  void arches(Color color) {
    const float wide = 46 * unit_, gap = 44 * unit_;  // one gap for all three walls, so that their arches line up
    for (int depth = 0; depth < 3; ++depth) {
      const float t = static_cast<float>(depth) / 3, arch = wide * (0.55f + 0.3f * t), top = (26 - 12 * t) * unit_,
                  floor = (74 + 10 * t) * unit_;
      Outline wall = Outline::box({-2, -2}, {w_ + 4, h_ + 4});
      const int count = static_cast<int>(w_ / gap) | 1;
      for (int i = -count / 2 - 1; i <= count / 2 + 1; ++i) {
        const float x = w_ / 2 + static_cast<float>(i) * gap, half = arch / 2;
        // The other way round than the wall, so that it is a hole.
        Outline hole;
        hole.moveTo({x - half, floor}).lineTo({x + half, floor}).lineTo({x + half, top + half * 1.1f});
        hole.curveTo({x + half, top + half * 0.4f}, {x + half * 0.4f, top}, {x, top - half * 0.2f});
        hole.curveTo({x - half * 0.4f, top}, {x - half, top + half * 0.4f}, {x - half, top + half * 1.1f}).close();
        wall.add(hole);
      }
      layer(wall, lit(color, 0.4f - 0.9f * t), std::nullopt, 0);
    }
  }

  // A wall of rock with a ragged hole; stone hangs from its upper edge.
  void cave(Words& in) {
    const Vec2 middle{in.number() / 100 * w_, in.number() * unit_};
    const Vec2 half{in.amount() / 200 * w_, in.amount() / 2 * unit_};
    const Color color = in.color();
    const float rough = std::min(unit_, half.y / 30);
    Outline wall = Outline::box({-2, -2}, {w_ + 4, h_ + 4});
    Outline hole;
    const auto square = [](float part) { return std::copysign(std::pow(std::abs(part), 0.6f), part); };
    Vec2 last = middle * -9;  // far from any corner
    bool hangs = false;
    for (float angle = 0; angle > -357; angle -= 1) {  // the other way round than the wall
      const Vec2 way = turned({1, 0}, angle);
      const Vec2 at = middle + half * Vec2{square(way.x), square(way.y)};
      if (distance(at, last) < 6 * unit_) continue;
      last = at;
      hangs = way.y < -0.3f && !hangs;
      const Vec2 corner = at + Vec2{lot(-2, 2), lot(-2, 2) + (hangs ? lot(2, 10) : 0)} * rough;
      if (hole.empty()) hole.moveTo(corner);
      else hole.lineTo(corner);
    }
    wall.add(hole.close());
    const Mask mask = picture_.filled(wall);
    Mask shadow = mask.blurred(4 * unit_);
    shadow.y += static_cast<int>(unit_);
    picture_.draw(shadow, Color{14, 8, 18, 130});
    picture_.draw(mask, Ink::linear({0, 0}, lit(color, 0.2f), {0, h_}, lit(color, -0.5f)));
    picture_.draw(picture_.stroked(hole, 0.25f * unit_), lit(color, 1).faded(0.5f));
  }

  // Somebody from people.txt, feet at X Y.
  void person(Words& in) {
    const std::string words(in.next());
    const Vec2 feet{in.number() / 100 * w_, in.number() * unit_};
    const int side = static_cast<int>(in.amount() * unit_);
    const Bitmap figure = paint(emblemOf("figure", {words}), side, side);
    const float size = static_cast<float>(side);
    picture_.draw(figure, static_cast<int>(feet.x - size / 2), static_cast<int>(feet.y - size * 0.95f));
  }

  Easel& easel_;
  Bitmap& picture_;
  Random random_;
  float w_, h_, unit_;
};

}  // namespace

void drawScene(Easel& easel, std::string_view name) {
  const Scene& scene = sceneOf(std::string(name));
  uint64_t seed = 5;
  for (const char c : scene.names[0]) seed = seed * 31 + static_cast<uint8_t>(c);
  Landscape landscape(easel, seed);
  for (const auto& [line, text] : scene.steps) {
    try {
      Words words(text);
      landscape.step(words);
    } catch (const std::invalid_argument& wrong) {
      throw std::runtime_error("scenes.txt, line " + std::to_string(line) + ": " + wrong.what());
    }
  }
  addGrain(easel.picture, 8);
}
