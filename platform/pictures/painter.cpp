#include "platform/pictures/painter.h"

#include <algorithm>

#include "platform/pictures/easel.h"
#include "platform/pictures/scenery.h"

namespace {

constexpr Color edge{30, 18, 24, 255};

Vec2 sizeOf(const Easel& easel) {
  return {static_cast<float>(easel.picture.width()), static_cast<float>(easel.picture.height())};
}

// Puts 50 50 of the shapes' box into the picture's middle; the box fills the shorter side.
Affine middle(const Easel& easel, float zoom = 1) {
  const Vec2 size = sizeOf(easel);
  const float unit = std::min(size.x, size.y) / 100 * zoom;
  return Affine::move(size / 2) * Affine::size(unit, unit);
}

float unitOf(const Easel& easel) { return middle(easel).scale(); }

std::string_view part(const Easel& easel, std::string_view name) {
  const auto found = easel.look.find(name);
  return found == easel.look.end() ? std::string_view() : found->second;
}

// What the look says, or the emblem's own word: "sword" is a shape already.
std::string named(const Easel& easel, std::string_view name, const Emblem& emblem) {
  const std::string_view found = part(easel, name);
  return found.empty() ? emblem.shape : std::string(found);
}

void setColors(Easel& easel, const Emblem& emblem) {
  easel.colors = {{"main", emblem.main},
                  {"accent", emblem.accent},
                  {"ink", {44, 30, 38, 255}},
                  {"white", {250, 243, 228, 255}},
                  {"skin", {240, 200, 164, 255}},
                  {"hair", {70, 46, 40, 255}},
                  {"eye", {58, 36, 40, 255}},
                  {"fur", {138, 98, 66, 255}},
                  {"mane", {58, 40, 38, 255}},
                  {"metal", {168, 176, 186, 255}},
                  {"wood", {134, 88, 54, 255}},
                  {"leather", {138, 92, 60, 255}},
                  {"bone", {232, 220, 190, 255}},
                  {"straw", {214, 178, 104, 255}},
                  {"leaf", {104, 138, 72, 255}},
                  {"note", {110, 168, 190, 255}},
                  {"red", {184, 64, 44, 255}}};
  for (const auto& [name, value] : easel.look) {
    if (!name.starts_with("color.")) continue;
    const std::string tone = name.substr(6);
    // Who asks for a picture in colours of his own gets them.
    if (tone == "main" && emblem.main != Emblem{}.main) continue;
    if (tone == "accent" && emblem.accent != Emblem{}.accent) continue;
    if (const auto color = Color::parse(value)) easel.colors[tone] = *color;
  }
}

// A character in a box around a point of the picture.
void write(Easel& easel, const GlyphSource& glyphs, std::string_view sign, Vec2 at, float size, Color color) {
  if (!glyphs || sign.empty() || size < 6) return;
  const Mask glyph = glyphs(sign, static_cast<int>(size * 1.2f)).trimmed();
  if (glyph.empty()) return;
  const Vec2 extent{static_cast<float>(glyph.width), static_cast<float>(glyph.height)};
  const Vec2 box = extent * (size / std::max(extent.x, extent.y));
  easel.picture.draw(glyph.fitted(at - box / 2, box), color);
}

void drawPerson(Easel& easel, const std::string& composition, const Affine& place, bool portrait) {
  const auto beast = part(easel, "beast");
  if (beast.empty()) return easel.draw(composition, place);
  std::string name = "beast." + std::string(beast);
  if (!Shapes::all().find(name)) name = "object." + std::string(beast);
  const Shape* shape = Shapes::all().find(name);
  if (shape && portrait) {
    const float zoom = 100 / shape->viewSize;
    return easel.draw(name, place * Affine::size(zoom, zoom) * Affine::move(Vec2{50, 50} - shape->view));
  }
  // An object may be a wall, which has to meet its neighbours.
  easel.draw(name, name.starts_with("beast.") ? place * easel.within(name) : place);
}

void setPerson(Easel& easel, const Emblem& emblem) {
  easel.look = Looks::people().find("person " + emblem.shape, emblem.variant);
  setColors(easel, emblem);
}

// Rays behind a head, as on an old print.
void drawRays(Bitmap& picture, Color color) {
  const float w = static_cast<float>(picture.width()), h = static_cast<float>(picture.height()), far = w + h;
  const Mask all{0, 0, picture.width(), picture.height(), std::vector<uint8_t>(picture.pixels().size(), 255)};
  picture.draw(all, Ink::radial({w * 0.42f, h * 0.36f}, lit(color, 0.9f), std::max(w, h) * 0.75f, lit(color, -2.2f)));
  Outline rays;
  const Vec2 from{w * 0.5f, h * 0.46f};
  for (int i = 0; i < 12; ++i) {
    const float angle = static_cast<float>(i) * 30 + 8;
    rays.moveTo(from).lineTo(from + turned({far, 0}, angle)).lineTo(from + turned({far, 0}, angle + 13)).close();
  }
  picture.draw(picture.filled(rays), lit(color, 1.3f).faded(0.3f));
}

bool portrait(Easel& easel, const Emblem& emblem, const GlyphSource& glyphs) {
  setPerson(easel, emblem);
  const float unit = unitOf(easel);
  const bool beast = !part(easel, "beast").empty();
  const float closeUp = beast ? 1 : 1.18f;
  drawPerson(easel, "portrait", middle(easel, closeUp) * Affine::move(beast ? Vec2() : Vec2{-1, 3.5f}), true);
  easel.outline(std::max(1.0f, unit), edge);
  // The ground is the clothes' colour, but quieter, so that both stand apart.
  const auto own = easel.colors.find("ground");
  Bitmap ground(easel.picture.width(), easel.picture.height());
  drawRays(ground,
           own != easel.colors.end() ? own->second : lit(mix(easel.colors["main"], {96, 84, 92, 255}, 0.4f), -0.3f));
  easel.onto(ground, Vec2{1.5f, 2} * unit, unit * 5);
  addGrain(ground, unit < 1 ? 8 : 13);
  easel.picture = std::move(ground);
  // The name's first character as a red seal in the corner.
  if (glyphs && !emblem.sign.empty() && unit >= 0.9f) {
    const Vec2 size = sizeOf(easel), seal = Vec2{1, 1} * (unit * 20), at{unit * 5, size.y - seal.y - unit * 5};
    easel.paper(easel.picture.filled(Outline::box(at, seal, unit * 3)), easel.colors["red"], unit * 0.6f);
    write(easel, glyphs, emblem.sign, at + seal / 2, seal.x * 0.74f, easel.colors["white"]);
  }
  return true;
}

bool figure(Easel& easel, const Emblem& emblem, const GlyphSource&) {
  setPerson(easel, emblem);
  drawPerson(easel, part(easel, "mount").empty() ? "figure" : "figure.rider", middle(easel), false);
  easel.outline(std::max(1.0f, unitOf(easel)), edge);
  // A shadow on the ground, under everything.
  Bitmap ground(easel.picture.width(), easel.picture.height());
  ground.draw(ground.filled(Outline::ellipse({50, 95}, {27, 4.5f}), middle(easel) * Affine::move({-50, -50})),
              Color{20, 12, 20, 90});
  ground.draw(easel.picture, 0, 0);
  easel.picture = std::move(ground);
  return true;
}

bool full(Easel& easel, const Emblem& emblem, const GlyphSource&) {
  setPerson(easel, emblem);
  // A tall picture is filled by the figure, which needs two thirds of its height as width.
  const Vec2 size = sizeOf(easel);
  const float zoom = std::min(size.y, size.x * 1.4f) / std::min(size.x, size.y);
  drawPerson(easel, "full", middle(easel, zoom), false);
  easel.outline(std::max(1.0f, unitOf(easel) * 0.8f), edge);
  return true;
}

bool item(Easel& easel, const Emblem& emblem, const GlyphSource&) {
  easel.look = Looks::things().find(emblem.shape, emblem.variant);
  setColors(easel, emblem);
  const std::string thing = named(easel, "thing", emblem);
  const Vec2 size = sizeOf(easel);
  const float room = std::min(size.x, size.y) * 0.9f;
  bool known = false;
  for (const char* family : {"item.", "held.", "sign."}) known = known || easel.fit(family + thing, room);
  if (known) easel.outline(std::max(1.0f, unitOf(easel) * 1.4f), edge);
  return known;
}

bool sign(Easel& easel, const Emblem& emblem, const GlyphSource&) {
  easel.look = Looks::signs().find(emblem.shape, emblem.variant);
  setColors(easel, emblem);
  const std::string name = "sign." + named(easel, "sign", emblem);
  if (!Shapes::all().find(name)) return false;
  const bool round = emblem.kind == "status";
  const Outline ground = round ? Outline::ellipse({50, 50}, {47, 47}) : Outline::box({3, 3}, {94, 94}, 16);
  easel.paper(easel.picture.filled(ground, middle(easel) * Affine::move({-50, -50})), easel.colors["main"],
              unitOf(easel));
  easel.fit(name, std::min(sizeOf(easel).x, sizeOf(easel).y) * (round ? 0.62f : 0.68f));
  easel.outline(std::max(1.0f, unitOf(easel) * 1.4f), edge);
  return true;
}

bool scene(Easel& easel, const Emblem& emblem, const GlyphSource&) {
  setColors(easel, {"scene", "", {176, 74, 52, 255}, {224, 176, 96, 255}, "", 0});  // roofs and flags
  drawScene(easel, emblem.shape);
  return true;
}

bool tile(Easel& easel, const Emblem& emblem, const GlyphSource&) {
  setColors(easel, emblem);
  easel.shading = 0;  // neighbours have to fit together
  const Vec2 size = sizeOf(easel) / 100;
  const Vec2 flip{emblem.variant & 1 ? -size.x : size.x, emblem.variant & 2 ? -size.y : size.y};
  const std::string name = emblem.kind + "." + emblem.shape;
  easel.draw(Shapes::all().find(name) ? name : emblem.kind + ".",
             Affine::move(sizeOf(easel) / 2) * Affine::size(flip.x, flip.y));
  return true;
}

// One cell of a dungeon's floor: a slab, and what stands on it in its own light.
bool cell(Easel& easel, const Emblem& emblem, const GlyphSource&) {
  easel.look = Looks::cells().find("stone " + emblem.shape, emblem.variant);
  setColors(easel, emblem);
  Easel ground(easel.picture.width(), easel.picture.height());
  ground.colors = easel.colors;
  ground.draw("ground." + std::string(part(easel, "ground")), middle(easel));
  const float unit = unitOf(easel);
  if (const std::string_view thing = part(easel, "thing"); !thing.empty()) {
    easel.draw("cell." + std::string(thing), middle(easel, 0.88f));
    easel.outline(std::max(1.0f, unit * 1.6f), edge);
    easel.glow(unit * 7, easel.colors["light"].faded(0.8f));
    ground.picture.draw(easel.picture, 0, 0);
  }
  easel.picture = std::move(ground.picture);
  return true;
}

// What flies, flashes and burns on a battle field. It fills its box, so that a scene can stretch it. A dark edge of its
// own colour and a shine around it let it stand out on any ground.
bool effect(Easel& easel, const Emblem& emblem, const GlyphSource&) {
  easel.look = Looks::effects().find(emblem.shape, emblem.variant);
  setColors(easel, emblem);
  easel.shadows = false;
  const Vec2 size = sizeOf(easel) * 0.0088f;  // with room for the shine
  const std::string name = "effect." + named(easel, "effect", emblem);
  easel.draw(Shapes::all().find(name) ? name : "effect.",
             Affine::move(sizeOf(easel) / 2) * Affine::size(size.x, size.y));
  const float unit = unitOf(easel);
  const Color main = easel.colors["main"];
  if (part(easel, "edge") != "none") easel.outline(std::max(1.0f, unit * 1.3f), lit(main, -2.4f).faded(0.85f));
  if (part(easel, "shine") != "none") easel.glow(unit * 9, lit(main, 0.4f).faded(0.75f));
  return true;
}

// The colours of a power, hanging from a pole or pressed into wax, with a sign or a character.
bool banner(Easel& easel, const Emblem& emblem, const GlyphSource& glyphs) {
  easel.look = Looks::signs().find(emblem.shape, emblem.variant);
  setColors(easel, emblem);
  easel.draw(emblem.kind, middle(easel));
  const std::string name = "sign." + named(easel, "sign", emblem);
  if (!easel.fit(name, unitOf(easel) * 40)) {
    const Vec2 at = middle(easel)({0, emblem.kind == "banner" ? -8.0f : 0});
    write(easel, glyphs, emblem.sign, at, unitOf(easel) * 44, easel.colors["white"]);
  }
  easel.outline(std::max(1.0f, unitOf(easel) * 1.2f), edge);
  return true;
}

// What nobody has drawn yet still has a face: its sign on a shield.
void shield(Easel& easel, const Emblem& emblem, const GlyphSource& glyphs) {
  easel.look.clear();
  setColors(easel, emblem);
  const Affine place = middle(easel) * Affine::move({-50, -50});
  const auto ground = [&](float inset) {
    return easel.picture.filled(Outline::parse("M12 8 Q50 17 88 8 Q92 66 50 96 Q8 66 12 8 Z"),
                                place * Affine::move({50, 50}) * Affine::size(inset, inset) * Affine::move({-50, -50}));
  };
  easel.paper(ground(1), emblem.accent, unitOf(easel));
  easel.paper(ground(0.86f), emblem.main, unitOf(easel));
  write(easel, glyphs, emblem.sign, place({50, 48}), 46 * unitOf(easel), easel.colors["white"]);
  easel.outline(std::max(1.0f, unitOf(easel) * 1.2f), edge);
}

}  // namespace

void loadPainter() {
  for (const auto& read : {Looks::people, Looks::things, Looks::signs, Looks::effects, Looks::cells}) read();
  Shapes::all();
}

Bitmap paint(const Emblem& emblem, int width, int height, const GlyphSource& glyphs) {
  using Kind = bool (*)(Easel&, const Emblem&, const GlyphSource&);
  static constexpr std::pair<std::string_view, Kind> kinds[] = {
      {"portrait", portrait}, {"figure", figure}, {"full", full}, {"item", item},     {"skill", sign},
      {"status", sign},       {"scene", scene},   {"tile", tile}, {"mark", tile}, {"banner", banner}, {"seal", banner},
      {"effect", effect},     {"cell", cell}};
  Easel easel(width, height);
  if (width <= 0 || height <= 0) return std::move(easel.picture);
  const auto kind =
      std::find_if(std::begin(kinds), std::end(kinds), [&](const auto& k) { return k.first == emblem.kind; });
  if (kind == std::end(kinds) || !kind->second(easel, emblem, glyphs)) shield(easel, emblem, glyphs);
  return std::move(easel.picture);
}
