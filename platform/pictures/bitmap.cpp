#include "platform/pictures/bitmap.h"

#include <algorithm>
#include <charconv>
#include <cctype>
#include <cmath>
#include <stdexcept>
#include <string>

#include "platform/content.h"

Affine Affine::operator*(const Affine& inner) const {
  const Vec2 zero = (*this)(inner.origin);
  const Vec2 x = (*this)(inner.origin + Vec2{inner.xx, inner.xy}) - zero;
  const Vec2 y = (*this)(inner.origin + Vec2{inner.yx, inner.yy}) - zero;
  return {x.x, x.y, y.x, y.y, zero};
}

float Affine::scale() const { return std::sqrt(std::abs(xx * yy - xy * yx)); }

Affine Affine::turn(float degrees) {
  const float angle = degrees * 3.14159265f / 180.0f;
  return {std::cos(angle), std::sin(angle), -std::sin(angle), std::cos(angle), {}};
}

// --- Outlines ---

namespace {

// Reads the numbers and letters of path data.
class PathReader {
 public:
  explicit PathReader(std::string_view data) : data_(data) {}

  bool done() {
    while (place_ < data_.size() && (std::isspace(static_cast<unsigned char>(data_[place_])) || data_[place_] == ','))
      ++place_;
    return place_ >= data_.size();
  }
  bool letterNext() { return !done() && std::isalpha(static_cast<unsigned char>(data_[place_])); }
  char letter() { return data_[place_++]; }
  float number() {
    if (done()) throw std::invalid_argument("a number is missing at the end of the path");
    const char* begin = data_.data() + place_;
    if (*begin == '+') ++begin;
    float value = 0;
    const auto [end, error] = std::from_chars(begin, data_.data() + data_.size(), value);
    if (error != std::errc() || !(std::abs(value) <= largestNumber)) {
      throw std::invalid_argument("a number is missing before \"" + std::string(data_.substr(place_, 12)) + "\"");
    }
    place_ = static_cast<size_t>(end - data_.data());
    return value;
  }

 private:
  std::string_view data_;
  size_t place_ = 0;
};

}  // namespace

Outline Outline::parse(std::string_view data) {
  Outline result;
  PathReader in(data);
  Vec2 pen, start, handle;
  char command = 0, before = 0;
  while (!in.done()) {
    if (in.letterNext()) {
      command = in.letter();
    } else if (command == 0 || command == 'Z' || command == 'z') {
      throw std::invalid_argument("a path has to begin with M");
    }
    const bool relative = command >= 'a';
    const char kind = static_cast<char>(std::toupper(static_cast<unsigned char>(command)));
    if (kind != 'M' && result.parts_.empty()) throw std::invalid_argument("a path has to begin with M");
    const auto point = [&] {
      const float x = in.number(), y = in.number();
      return relative ? pen + Vec2{x, y} : Vec2{x, y};
    };
    switch (kind) {
      case 'M':
        pen = start = point();
        result.moveTo(pen);
        command = relative ? 'l' : 'L';
        break;
      case 'L': result.lineTo(pen = point()); break;
      case 'H': pen.x = in.number() + (relative ? pen.x : 0); result.lineTo(pen); break;
      case 'V': pen.y = in.number() + (relative ? pen.y : 0); result.lineTo(pen); break;
      case 'C': {
        const Vec2 a = point();
        handle = point();
        const Vec2 end = point();
        result.curveTo(a, handle, end);
        pen = end;
        break;
      }
      case 'S': {
        const Vec2 a = before == 'C' || before == 'S' ? pen * 2 - handle : pen;
        handle = point();
        const Vec2 end = point();
        result.curveTo(a, handle, end);
        pen = end;
        break;
      }
      case 'Q':
      case 'T': {
        if (kind == 'Q') handle = point();
        else handle = before == 'Q' || before == 'T' ? pen * 2 - handle : pen;
        const Vec2 end = point();
        result.curveTo(pen + (handle - pen) * (2.0f / 3), end + (handle - end) * (2.0f / 3), end);
        pen = end;
        break;
      }
      case 'R': {
        std::vector<Vec2> points;
        while (!in.done() && !in.letterNext()) {
          points.push_back(point());
          if (relative) pen = points.back();
        }
        if (points.empty()) throw std::invalid_argument("R needs points");
        result.through(points);
        pen = points.back();
        break;
      }
      case 'Z':
        result.close();
        pen = start;
        break;
      default: throw std::invalid_argument(std::string("unknown path letter ") + command);
    }
    before = kind;
  }
  return result;
}

Outline& Outline::moveTo(Vec2 p) {
  parts_.push_back({{p}, false});
  return *this;
}

Outline& Outline::lineTo(Vec2 p) {
  const Vec2 from = parts_.back().points.back();
  return curveTo(from, p, p);
}

Outline& Outline::curveTo(Vec2 c1, Vec2 c2, Vec2 p) {
  if (parts_.back().closed) {
    const Vec2 again = parts_.back().points.front();
    moveTo(again);
  }
  auto& points = parts_.back().points;
  points.insert(points.end(), {c1, c2, p});
  return *this;
}

Outline& Outline::through(const std::vector<Vec2>& points) {
  // A curve that ends where the whole part began goes on smoothly there.
  std::vector<Vec2> all{parts_.back().points.back()};
  all.insert(all.end(), points.begin(), points.end());
  const size_t last = all.size() - 1;
  const bool ring = parts_.back().points.size() == 1 && last > 2 && distance(all[0], all[last]) < 1e-3f;
  for (size_t i = 0; i < last; ++i) {
    const Vec2 before = i > 0 ? all[i - 1] : ring ? all[last - 1] : all[0];
    const Vec2 after = i + 2 <= last ? all[i + 2] : ring ? all[1] : all[last];
    const Vec2 a = all[i], b = all[i + 1];
    // Handles no longer than the piece needs, so that uneven points make no loops.
    const float piece = distance(a, b);
    const auto pull = [piece](Vec2 from, Vec2 to, float other) {
      const float whole = piece + other;
      return whole > 0 ? (to - from) * (piece / whole / 3) : Vec2{};
    };
    curveTo(a + pull(before, b, distance(before, a)), b - pull(a, after, distance(b, after)), b);
  }
  return *this;
}

Outline& Outline::close() {
  parts_.back().closed = true;
  return *this;
}

Outline Outline::box(Vec2 corner, Vec2 size, float radius) {
  const float r = std::min({radius, size.x / 2, size.y / 2}), k = r * 0.45f;
  const float x0 = corner.x, y0 = corner.y, x1 = x0 + size.x, y1 = y0 + size.y;
  Outline result;
  result.moveTo({x0 + r, y0}).lineTo({x1 - r, y0}).curveTo({x1 - k, y0}, {x1, y0 + k}, {x1, y0 + r});
  result.lineTo({x1, y1 - r}).curveTo({x1, y1 - k}, {x1 - k, y1}, {x1 - r, y1});
  result.lineTo({x0 + r, y1}).curveTo({x0 + k, y1}, {x0, y1 - k}, {x0, y1 - r});
  result.lineTo({x0, y0 + r}).curveTo({x0, y0 + k}, {x0 + k, y0}, {x0 + r, y0});
  return result.close();
}

Outline Outline::ellipse(Vec2 m, Vec2 r) {
  const float kx = r.x * 0.5523f, ky = r.y * 0.5523f;
  Outline result;
  result.moveTo({m.x, m.y - r.y}).curveTo({m.x + kx, m.y - r.y}, {m.x + r.x, m.y - ky}, {m.x + r.x, m.y});
  result.curveTo({m.x + r.x, m.y + ky}, {m.x + kx, m.y + r.y}, {m.x, m.y + r.y});
  result.curveTo({m.x - kx, m.y + r.y}, {m.x - r.x, m.y + ky}, {m.x - r.x, m.y});
  result.curveTo({m.x - r.x, m.y - ky}, {m.x - kx, m.y - r.y}, {m.x, m.y - r.y});
  return result.close();
}

void Outline::add(const Outline& other, const Affine& place) {
  const bool mirrored = place.xx * place.yy - place.xy * place.yx < 0;
  for (Part part : other.parts_) {
    for (Vec2& p : part.points) p = place(p);
    // A mirrored part keeps running the same way round, so that it adds to its neighbours instead of cutting them.
    if (mirrored) std::reverse(part.points.begin(), part.points.end());
    parts_.push_back(std::move(part));
  }
}

std::vector<Outline::Line> Outline::flattened(const Affine& place) const {
  std::vector<Line> lines;
  for (const Part& part : parts_) {
    Line line{{place(part.points[0])}, part.closed};
    for (size_t i = 1; i + 2 < part.points.size(); i += 3) {
      const Vec2 p = line.points.back(), a = place(part.points[i]), b = place(part.points[i + 1]),
                 q = place(part.points[i + 2]);
      // Enough pieces to stay within a tenth of a pixel.
      const float bend = std::max((p - a * 2 + b).length(), (a - b * 2 + q).length());
      const int pieces = part.points[i] == part.points[i - 1] && part.points[i + 1] == part.points[i + 2]
                             ? 1
                             : std::clamp(static_cast<int>(std::sqrt(bend * 7.5f)) + 1, 1, 64);
      for (int k = 1; k < pieces; ++k) {
        const float t = static_cast<float>(k) / static_cast<float>(pieces), u = 1 - t;
        line.points.push_back(p * (u * u * u) + a * (3 * u * u * t) + b * (3 * u * t * t) + q * (t * t * t));
      }
      line.points.push_back(q);
    }
    lines.push_back(std::move(line));
  }
  return lines;
}

// --- Masks ---

void Mask::clip(const Mask& other) {
  for (int py = 0; py < height; ++py) {
    for (int px = 0; px < width; ++px) {
      uint8_t& c = cover[static_cast<size_t>(py * width + px)];
      if (c) c = static_cast<uint8_t>(c * other.at(px + x, py + y) / 255);
    }
  }
}

Mask Mask::blurred(float radius) const {
  const int r = std::max(1, static_cast<int>(radius / 2 + 0.5f));
  if (empty() || radius < 0.5f) return *this;
  const int margin = 2 * r;
  Mask out{x - margin, y - margin, width + 2 * margin, height + 2 * margin, {}};
  const size_t w = static_cast<size_t>(out.width), h = static_cast<size_t>(out.height);
  std::vector<uint8_t> a(w * h), b(w * h);
  for (int py = 0; py < height; ++py) {
    std::copy_n(cover.begin() + py * width, width, a.begin() + (py + margin) * out.width + margin);
  }
  const int size = 2 * r + 1, scale = 65536 / size;
  for (int pass = 0; pass < 2; ++pass) {
    for (int py = 0; py < out.height; ++py) {  // along the rows
      const uint8_t* in = a.data() + py * out.width;
      uint8_t* to = b.data() + py * out.width;
      int sum = 0;
      for (int i = 0; i < r && i < out.width; ++i) sum += in[i];
      for (int i = 0; i < out.width; ++i) {
        if (i + r < out.width) sum += in[i + r];
        to[i] = static_cast<uint8_t>(sum * scale >> 16);
        if (i - r >= 0) sum -= in[i - r];
      }
    }
    std::vector<int> sums(w);
    for (int i = 0; i < r && i < out.height; ++i) {  // down the columns, a row at a time
      for (size_t px = 0; px < w; ++px) sums[px] += b[static_cast<size_t>(i) * w + px];
    }
    for (int i = 0; i < out.height; ++i) {
      if (i + r < out.height) {
        const uint8_t* in = b.data() + (i + r) * out.width;
        for (size_t px = 0; px < w; ++px) sums[px] += in[px];
      }
      uint8_t* to = a.data() + i * out.width;
      for (size_t px = 0; px < w; ++px) to[px] = static_cast<uint8_t>(sums[px] * scale >> 16);
      if (i - r >= 0) {
        const uint8_t* in = b.data() + (i - r) * out.width;
        for (size_t px = 0; px < w; ++px) sums[px] -= in[px];
      }
    }
  }
  out.cover = std::move(a);
  return out;
}

Mask Mask::fitted(Vec2 corner, Vec2 size) const {
  Mask out{static_cast<int>(std::floor(corner.x)), static_cast<int>(std::floor(corner.y)), 0, 0, {}};
  if (empty() || size.x < 1 || size.y < 1) return out;
  out.width = static_cast<int>(std::ceil(corner.x + size.x)) - out.x;
  out.height = static_cast<int>(std::ceil(corner.y + size.y)) - out.y;
  out.cover.resize(static_cast<size_t>(out.width * out.height));
  const float sx = static_cast<float>(width) / size.x, sy = static_cast<float>(height) / size.y;
  // Shrinking averages over the pixels that fall together.
  const int nx = std::max(1, static_cast<int>(std::ceil(sx))), ny = std::max(1, static_cast<int>(std::ceil(sy)));
  const auto soft = [&](float fx, float fy) {
    const float bx = std::floor(fx - 0.5f), by = std::floor(fy - 0.5f), tx = fx - 0.5f - bx, ty = fy - 0.5f - by;
    const int ix = static_cast<int>(bx) + x, iy = static_cast<int>(by) + y;
    return (at(ix, iy) * (1 - tx) + at(ix + 1, iy) * tx) * (1 - ty) +
           (at(ix, iy + 1) * (1 - tx) + at(ix + 1, iy + 1) * tx) * ty;
  };
  for (int py = 0; py < out.height; ++py) {
    for (int px = 0; px < out.width; ++px) {
      float sum = 0;
      for (int j = 0; j < ny; ++j) {
        for (int i = 0; i < nx; ++i) {
          const float fx =
              static_cast<float>(out.x + px) + (static_cast<float>(i) + 0.5f) / static_cast<float>(nx) - corner.x;
          const float fy =
              static_cast<float>(out.y + py) + (static_cast<float>(j) + 0.5f) / static_cast<float>(ny) - corner.y;
          sum += soft(fx * sx, fy * sy);
        }
      }
      out.cover[static_cast<size_t>(py * out.width + px)] =
          static_cast<uint8_t>(sum / static_cast<float>(nx * ny) + 0.5f);
    }
  }
  return out;
}

Mask Mask::trimmed() const {
  int x0 = width, y0 = height, x1 = 0, y1 = 0;
  for (int py = 0; py < height; ++py) {
    for (int px = 0; px < width; ++px) {
      if (!cover[static_cast<size_t>(py * width + px)]) continue;
      x0 = std::min(x0, px), x1 = std::max(x1, px + 1), y0 = std::min(y0, py), y1 = std::max(y1, py + 1);
    }
  }
  if (x1 <= x0) return {};
  Mask out{x + x0, y + y0, x1 - x0, y1 - y0, {}};
  for (int py = y0; py < y1; ++py) {
    out.cover.insert(out.cover.end(), cover.begin() + py * width + x0, cover.begin() + py * width + x1);
  }
  return out;
}

// --- Inks ---

Ink Ink::linear(Vec2 start, Color from, Vec2 end, Color to) {
  Ink ink(from);
  ink.to = to, ink.start = start, ink.end = end, ink.shaded = true;
  return ink;
}

Ink Ink::radial(Vec2 middle, Color from, float radius, Color to) {
  Ink ink(from);
  ink.to = to, ink.start = middle, ink.radius = std::max(radius, 0.01f), ink.shaded = true;
  return ink;
}

Color Ink::at(float x, float y) const {
  if (!shaded) return from;
  const Vec2 d = Vec2{x, y} - start, way = end - start;
  const float t =
      radius > 0 ? d.length() / radius : (d.x * way.x + d.y * way.y) / std::max(way.x * way.x + way.y * way.y, 1e-6f);
  return mix(from, to, std::clamp(t, 0.0f, 1.0f));
}

// --- Bitmaps ---

Bitmap::Bitmap(int width, int height, Color color)
    : width_(std::max(width, 0)), height_(std::max(height, 0)),
      pixels_(static_cast<size_t>(width_) * static_cast<size_t>(height_), color) {}

// Adds up, for each pixel, how much of it lies to the right of the outline's edges; a running sum along each row then
// tells how far the pixel is inside. Exact for straight edges, and as fast as the outline is short.
Mask Bitmap::rasterized(const std::vector<Outline::Line>& lines) const {
  float left = 1e9f, top = 1e9f, right = -1e9f, bottom = -1e9f;
  for (const auto& line : lines) {
    for (const Vec2 p : line.points) {
      left = std::min(left, p.x), right = std::max(right, p.x), top = std::min(top, p.y),
      bottom = std::max(bottom, p.y);
    }
  }
  Mask mask;
  if (!(right > left) || !(bottom > top)) return mask;
  const auto within = [](float value, int end) {
    return static_cast<int>(std::clamp(value, 0.0f, static_cast<float>(end)));
  };
  mask.x = within(std::floor(left), width_), mask.y = within(std::floor(top), height_);
  mask.width = within(std::ceil(right), width_) - mask.x, mask.height = within(std::ceil(bottom), height_) - mask.y;
  if (mask.empty()) return {};
  const int stride = mask.width + 2;
  std::vector<float> sums(static_cast<size_t>(stride) * static_cast<size_t>(mask.height));
  std::vector<int> ends(static_cast<size_t>(mask.height));  // where each row's last edge is: from there on it is even
  const float x0 = static_cast<float>(mask.x), y0 = static_cast<float>(mask.y);
  const float w = static_cast<float>(mask.width), h = static_cast<float>(mask.height);

  const auto edge = [&](Vec2 a, Vec2 b) {
    a = a - Vec2{x0, y0}, b = b - Vec2{x0, y0};
    if (a.y == b.y) return;
    const float direction = a.y < b.y ? 1.0f : -1.0f;
    if (a.y > b.y) std::swap(a, b);
    if (b.y <= 0 || a.y >= h) return;
    const float slope = (b.x - a.x) / (b.y - a.y);
    float x = a.x;
    if (a.y < 0) x -= a.y * slope;
    const int first = std::max(0, static_cast<int>(a.y)),
              last = std::min(mask.height, static_cast<int>(std::ceil(b.y)));
    for (int row = first; row < last; ++row) {
      float* line = sums.data() + static_cast<size_t>(row) * static_cast<size_t>(stride);
      const float dy = std::min(static_cast<float>(row + 1), b.y) - std::max(static_cast<float>(row), a.y);
      const float next = x + slope * dy, d = dy * direction;
      const float l = std::clamp(std::min(x, next), 0.0f, w), r = std::clamp(std::max(x, next), 0.0f, w);
      x = next;
      const int li = static_cast<int>(l), ri = static_cast<int>(std::ceil(r));
      int& end = ends[static_cast<size_t>(row)];
      end = std::max(end, std::max(ri, li + 1) + 1);
      if (ri <= li + 1) {
        const float middle = (l + r) / 2 - static_cast<float>(li);
        line[li] += d * (1 - middle);
        line[li + 1] += d * middle;
      } else {
        const float s = 1 / (r - l), begin = l - static_cast<float>(li), a0 = s * (1 - begin) * (1 - begin) / 2;
        const float finish = r - static_cast<float>(ri) + 1, am = s * finish * finish / 2;
        line[li] += d * a0;
        if (ri == li + 2) {
          line[li + 1] += d * (1 - a0 - am);
        } else {
          const float a1 = s * (1.5f - begin);
          line[li + 1] += d * (a1 - a0);
          for (int i = li + 2; i < ri - 1; ++i) line[i] += d * s;
          const float a2 = a1 + static_cast<float>(ri - li - 3) * s;
          line[ri - 1] += d * (1 - a2 - am);
        }
        line[ri] += d * am;
      }
    }
  };
  for (const auto& line : lines) {
    for (size_t i = 1; i < line.points.size(); ++i) edge(line.points[i - 1], line.points[i]);
    if (line.points.size() > 1) edge(line.points.back(), line.points.front());
  }
  mask.cover.resize(static_cast<size_t>(mask.width) * static_cast<size_t>(mask.height));
  uint8_t* out = mask.cover.data();
  for (int row = 0; row < mask.height; ++row) {
    const float* line = sums.data() + static_cast<size_t>(row) * static_cast<size_t>(stride);
    const int end = std::min(ends[static_cast<size_t>(row)], mask.width);
    float sum = 0;
    uint8_t cover = 0;
    for (int i = 0; i < end; ++i) {
      sum += line[i];
      *out++ = cover = static_cast<uint8_t>(std::min(std::abs(sum), 1.0f) * 255 + 0.5f);
    }
    out = std::fill_n(out, mask.width - end, cover);
  }
  return mask;
}

Mask Bitmap::filled(const Outline& outline, const Affine& place) const { return rasterized(outline.flattened(place)); }

Mask Bitmap::stroked(const Outline& outline, float lineWidth, const Affine& place, bool tapered) const {
  const float half = std::max(lineWidth * place.scale(), 0.6f) / 2;
  std::vector<Outline::Line> shapes;
  for (auto& [given, closed] : outline.flattened(place)) {
    std::vector<Vec2> points;
    for (const Vec2 p : given) {
      if (points.empty() || distance(points.back(), p) > 1e-3f) points.push_back(p);
    }
    if (closed && points.size() > 2 && distance(points.back(), points.front()) < 1e-3f) points.pop_back();
    if (tapered && points.size() > 1) {  // a straight line has to swell too
      std::vector<Vec2> finer{points[0]};
      for (size_t i = 1; i < points.size(); ++i) {
        const int pieces = std::clamp(static_cast<int>(16 / points.size()), 1, 8);
        for (int k = 1; k <= pieces; ++k) {
          finer.push_back(points[i - 1] +
                          (points[i] - points[i - 1]) * (static_cast<float>(k) / static_cast<float>(pieces)));
        }
      }
      points = std::move(finer);
    }
    const size_t count = points.size();
    if (count < 2) {
      if (count == 1) shapes.push_back(Outline::ellipse(points[0], {half, half}).flattened({})[0]);
      continue;
    }
    std::vector<float> at(count);
    for (size_t i = 1; i < count; ++i) at[i] = at[i - 1] + distance(points[i - 1], points[i]);
    const auto thick = [&](size_t i) {
      return tapered ? half * std::sqrt(std::max(0.0f, std::sin(3.14159265f * at[i] / at.back()))) : half;
    };
    // One side forwards, then the other side backwards; corners get a round outside.
    const bool ring = closed && count > 2;
    std::vector<Vec2> side;
    const auto walk = [&](size_t i, bool back) {
      const size_t n = count;
      const size_t from = back ? (i + 1) % n : (i + n - 1) % n, to = back ? (i + n - 1) % n : (i + 1) % n;
      const bool open = !ring && (i == 0 || i == n - 1);
      const float r = thick(i);
      const auto normal = [](Vec2 a, Vec2 b) {
        const Vec2 d = (b - a) / std::max(distance(a, b), 1e-6f);
        return Vec2{d.y, -d.x};
      };
      const bool isFirst = open && (back ? i == n - 1 : i == 0), isLast = open && !isFirst;
      const Vec2 n0 = isFirst ? normal(points[i], points[to]) : normal(points[from], points[i]);
      const Vec2 n1 = isLast ? n0 * -1 : normal(points[i], points[to]);
      const float turn = n0.x * n1.y - n0.y * n1.x, along = n0.x * n1.x + n0.y * n1.y;
      if (!isLast && along > 0.8f) {
        const Vec2 middle = (n0 + n1) / (1 + along);
        side.push_back(points[i] + middle * r);
      } else if (!isLast && turn < 0) {  // the inner side of a corner
        side.insert(side.end(), {points[i] + n0 * r, points[i], points[i] + n1 * r});
      } else {
        const float angle = isLast ? 3.14159265f : std::atan2(turn, along);
        const int steps = std::max(2, static_cast<int>(angle * std::sqrt(r) * 1.6f));
        for (int k = 0; k <= steps; ++k) {
          const float a = angle * static_cast<float>(k) / static_cast<float>(steps), c = std::cos(a), s = std::sin(a);
          side.push_back(points[i] + Vec2{n0.x * c - n0.y * s, n0.x * s + n0.y * c} * r);
        }
      }
    };
    for (size_t i = 0; i < count; ++i) walk(i, false);
    if (ring) {
      shapes.push_back({side, true});
      side.clear();
    }
    for (size_t i = count; i-- > 0;) walk(i, true);
    shapes.push_back({side, true});
  }
  return rasterized(shapes);
}

void Bitmap::draw(const Mask& mask, const Ink& ink, bool onlyOn) {
  const int x0 = std::max(mask.x, 0), x1 = std::min(mask.x + mask.width, width_);
  const int y0 = std::max(mask.y, 0), y1 = std::min(mask.y + mask.height, height_);
  const bool even = !ink.shaded || (ink.radius == 0 && ink.start.x == ink.end.x);  // each row in one colour
  for (int y = y0; y < y1; ++y) {
    Color* to = row(y);
    const uint8_t* cover = mask.cover.data() + (y - mask.y) * mask.width - mask.x;
    Color color = ink.at(ink.start.x, static_cast<float>(y) + 0.5f);
    for (int x = x0; x < x1; ++x) {
      if (!cover[x]) continue;
      if (even && !onlyOn && color.a == 255 && cover[x] == 255) {
        to[x] = color;
        continue;
      }
      if (!even) color = ink.at(static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f);
      if (onlyOn) tint(to[x], color, color.a * cover[x] / 255);
      else blend(to[x], color, cover[x]);
    }
  }
}

void Bitmap::draw(const Bitmap& picture, int x, int y) {
  for (int py = std::max(0, -y); py < picture.height_ && py + y < height_; ++py) {
    const Color* from = picture.row(py);
    Color* to = row(py + y);
    for (int px = std::max(0, -x); px < picture.width_ && px + x < width_; ++px) blend(to[px + x], from[px], 255);
  }
}

namespace {

// Which pixels of a row make one of the resized row, and how much of each.
struct Tap {
  int first;
  std::vector<float> parts;
};

// Shrinking averages over everything that falls together, growing shades from pixel to pixel.
std::vector<Tap> taps(int from, int to) {
  const float step = static_cast<float>(from) / static_cast<float>(to);
  std::vector<Tap> result;
  for (int i = 0; i < to; ++i) {
    const float start = static_cast<float>(i) * step, end = start + step;
    if (step <= 1) {
      const float middle = std::clamp((start + end) / 2 - 0.5f, 0.0f, static_cast<float>(from - 1));
      const int first = std::min(static_cast<int>(middle), std::max(from - 2, 0));
      const float second = middle - static_cast<float>(first);
      result.push_back({first, from > 1 ? std::vector<float>{1 - second, second} : std::vector<float>{1}});
      continue;
    }
    Tap tap{static_cast<int>(start), {}};
    for (int pixel = tap.first; pixel < from && static_cast<float>(pixel) < end; ++pixel) {
      const float covered = std::min(end, static_cast<float>(pixel + 1)) - std::max(start, static_cast<float>(pixel));
      tap.parts.push_back(covered / step);
    }
    result.push_back(std::move(tap));
  }
  return result;
}

}  // namespace

Bitmap Bitmap::resized(int width, int height) const {
  if (width == width_ && height == height_) return *this;
  Bitmap out(width, height);
  if (pixels_.empty() || out.pixels_.empty()) return out;
  // Colours count by their opacity, so that what is hidden in clear pixels never shows at an edge.
  struct Sum {
    float r = 0, g = 0, b = 0, a = 0;
  };
  const std::vector<Tap> across = taps(width_, width), down = taps(height_, height);
  std::vector<Sum> narrow(static_cast<size_t>(width) * static_cast<size_t>(height_));
  for (int y = 0; y < height_; ++y) {
    Sum* to = narrow.data() + static_cast<size_t>(y) * static_cast<size_t>(width);
    for (const Tap& tap : across) {
      const Color* from = row(y) + tap.first;
      for (const float part : tap.parts) {
        const Color c = *from++;
        const float a = static_cast<float>(c.a) * part;
        to->r += static_cast<float>(c.r) * a, to->g += static_cast<float>(c.g) * a, to->b += static_cast<float>(c.b) * a;
        to->a += a;
      }
      ++to;
    }
  }
  const auto channel = [](float value) { return static_cast<uint8_t>(std::min(value + 0.5f, 255.0f)); };
  for (int y = 0; y < height; ++y) {
    const Tap& tap = down[static_cast<size_t>(y)];
    for (int x = 0; x < width; ++x) {
      Sum sum;
      const Sum* from = narrow.data() + static_cast<size_t>(tap.first) * static_cast<size_t>(width) + x;
      for (const float part : tap.parts) {
        sum.r += from->r * part, sum.g += from->g * part, sum.b += from->b * part, sum.a += from->a * part;
        from += width;
      }
      if (sum.a > 0) out.row(y)[x] = {channel(sum.r / sum.a), channel(sum.g / sum.a), channel(sum.b / sum.a), channel(sum.a)};
    }
  }
  return out;
}
