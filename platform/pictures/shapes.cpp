#include "platform/pictures/shapes.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <stdexcept>
#include <utility>

#include "platform/content.h"
#include "platform/numbers.h"
#include "platform/pictures/words.h"

namespace {

Outline readOutline(Words& in) {
  Outline outline;
  while (!in.done()) {
    if (in.take("circle")) {
      const float x = in.number(), y = in.number(), r = in.number();
      outline.add(Outline::ellipse({x, y}, {r, r}));
    } else if (in.take("ellipse")) {
      const float x = in.number(), y = in.number(), rx = in.number(), ry = in.number();
      outline.add(Outline::ellipse({x, y}, {rx, ry}));
    } else if (in.take("box")) {
      const float x = in.number(), y = in.number(), w = in.number(), h = in.number();
      const bool rounded = !in.done() && std::string_view("0123456789.").find(in.peek()[0]) != std::string_view::npos;
      outline.add(Outline::box({x, y}, {w, h}, rounded ? in.number() : 0));
    } else {
      outline.add(Outline::parse(in.rest()));
    }
  }
  if (outline.empty()) throw std::invalid_argument("a path is missing");
  return outline;
}

ShapeStep readStep(std::string_view command, Words& in) {
  using Kind = ShapeStep::Kind;
  ShapeStep step;
  if (command == "use") {
    step.kind = Kind::use;
    step.shape = in.next();
    Vec2 at{50, 50};
    float size = 1, tall = 1, turn = 0;
    bool mirror = false;
    while (!in.done()) {
      if (in.take("at")) at.x = in.number(), at.y = in.number();
      else if (in.take("size")) size = in.amount();
      else if (in.take("tall")) tall = in.amount();
      else if (in.take("turn")) turn = in.number();
      else if (in.take("mirror")) mirror = true;
      else throw std::invalid_argument("\"use\" knows no \"" + std::string(in.next()) + "\"");
    }
    // Around the used shape's grip, which the painter moves to the origin.
    step.place = Affine::move(at) * Affine::turn(turn) * Affine::size(mirror ? -size : size, size * tall);
    return step;
  }
  static constexpr std::pair<std::string_view, Kind> kinds[] = {
      {"paper", Kind::paper}, {"on", Kind::on}, {"line", Kind::line}, {"cut", Kind::cut},
      {"free", Kind::free},   {"soft", Kind::soft}};
  const auto kind = std::find_if(std::begin(kinds), std::end(kinds), [&](const auto& k) { return k.first == command; });
  if (kind == std::end(kinds)) throw std::invalid_argument("unknown word \"" + std::string(command) + "\"");
  step.kind = kind->second;
  const bool both = in.take("both");
  step.tone = ShapeTone::parse(in.next());
  if (step.kind != Kind::paper && step.kind != Kind::on) step.width = in.number();
  step.outline = readOutline(in);
  if (both) {
    const Outline half = step.outline;
    step.outline.add(half, Affine::move({100, 0}) * Affine::size(-1, 1));
  }
  return step;
}

}  // namespace

ShapeTone ShapeTone::parse(std::string_view text) {
  ShapeTone tone;
  if (const size_t slash = text.find('/'); slash != text.npos) {
    const auto percent = numberIn<int>(text.substr(slash + 1));
    if (!percent) throw std::invalid_argument("after / stands a percentage");
    tone.opacity = static_cast<float>(*percent) / 100;
    text = text.substr(0, slash);
  }
  while (!text.empty() && (text.back() == '+' || text.back() == '-')) {
    tone.steps += text.back() == '+' ? 1 : -1;
    text.remove_suffix(1);
  }
  if (text.empty()) throw std::invalid_argument("a colour is missing");
  if (text[0] == '#' && !(tone.fixed = Color::parse(text)))
    throw std::invalid_argument("no colour: " + std::string(text));
  tone.name = text;
  return tone;
}

const Shapes& Shapes::all() {
  static const Shapes shapes = [] {
    namespace fs = std::filesystem;
    Shapes result;
    std::vector<fs::path> files;
    for (const auto& entry : fs::directory_iterator(contentFile("assets/painter/shapes"))) {
      if (entry.path().extension() == ".txt") files.push_back(entry.path());
    }
    std::sort(files.begin(), files.end());
    for (const fs::path& path : files) {
      std::ifstream file(path, std::ios::binary);
      result.read(std::string(std::istreambuf_iterator<char>(file), {}), path.filename().string());
    }
    result.check();
    return result;
  }();
  return shapes;
}

void Shapes::read(std::string_view text, const std::string& file) {
  Shape* shape = nullptr;
  for (int line = 1; !text.empty(); ++line) {
    const size_t end = std::min(text.find('\n'), text.size());
    Words in(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
    const std::string_view command = in.next();
    if (command.empty() || command[0] == '#') continue;
    try {
      if (command == "shape") {
        const auto [place, isNew] = shapes_.emplace(in.next(), Shape());
        if (!isNew) throw std::invalid_argument("there is another shape " + place->first);
        shape = &place->second;
        shape->place = file + ", line " + std::to_string(line);
      } else if (!shape) {
        throw std::invalid_argument("the file has to begin with \"shape\" and a name");
      } else if (command == "grip") {
        shape->grip.x = in.number(), shape->grip.y = in.number();
        if (!in.done()) shape->gripSize = in.amount();
        if (!in.done()) shape->gripTurn = in.number();
      } else if (command == "view") {
        shape->view.x = in.number(), shape->view.y = in.number(), shape->viewSize = in.amount();
      } else {
        shape->steps.push_back(readStep(command, in));
      }
      if (!in.done()) throw std::invalid_argument("too much: \"" + std::string(in.rest()) + "\"");
    } catch (const std::invalid_argument& wrong) {
      throw std::runtime_error(file + ", line " + std::to_string(line) + ": " + wrong.what());
    }
  }
}

const Shape* Shapes::find(std::string_view name) const {
  const auto found = shapes_.find(name);
  return found == shapes_.end() ? nullptr : &found->second;
}

const Shape* Shapes::closest(std::string_view name) const {
  const Shape* shape = find(name);
  return shape ? shape : find(name.substr(0, name.rfind('.') + 1));
}

void Shapes::check() const {
  for (const auto& [name, shape] : shapes_) {
    size_t steps = 0;
    follow(shape, 0, steps);
  }
}

void Shapes::follow(const Shape& shape, int depth, size_t& steps) const {
  steps += shape.steps.size();
  if (depth > 8 || steps > 10'000) {
    throw std::runtime_error(shape.place + ": this shape uses itself, or too many others");
  }
  for (const ShapeStep& step : shape.steps) {
    if (step.kind != ShapeStep::Kind::use) continue;
    if (const size_t open = step.shape.find('{'); open != step.shape.npos) {  // any that a look could name
      const std::string begin = step.shape.substr(0, open);
      for (auto at = shapes_.lower_bound(begin); at != shapes_.end() && at->first.starts_with(begin); ++at)
        follow(at->second, depth + 1, steps);
    } else if (const Shape* used = closest(step.shape)) {
      follow(*used, depth + 1, steps);
    }
  }
}

std::vector<std::string> Shapes::named(std::string_view begin) const {
  std::vector<std::string> names;
  for (auto at = shapes_.lower_bound(begin); at != shapes_.end() && at->first.starts_with(begin); ++at)
    names.push_back(at->first);
  return names;
}
