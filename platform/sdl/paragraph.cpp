#include "platform/sdl/paragraph.h"

#include <algorithm>
#include <compare>
#include <optional>
#include <span>

#include "platform/utf8.h"

namespace {

bool anyOf(std::u32string_view signs, char32_t c) { return signs.find(c) != std::u32string_view::npos; }
bool opens(char32_t c) { return anyOf(U"（「『【《〈〔［｛“‘([{<+", c); }
bool closes(char32_t c) { return anyOf(U"，。、！？；：）」』】》〉〕］｝”’…—·～％,.!?;:)]}>%", c); }
// Chinese and other signs that stand for themselves, not for a part of a word.
bool isWide(char32_t c) { return c >= 0x2e80 || (c >= 0x2190 && c < 0x2c00); }

bool mayBreakBetween(char32_t before, char32_t after) {
  if (closes(after) || opens(before)) return false;
  return before == ' ' || isWide(before) || isWide(after) || (after == '(' && anyOf(U",!?;", before));
}

float widthOf(const std::vector<PlacedLetter>& letters, const Advance& advance) {
  const auto last = std::find_if(letters.rbegin(), letters.rend(), [](const auto& l) { return l.character != ' '; });
  return last == letters.rend() ? 0 : last->x + advance(last->character);
}

}  // namespace

float Paragraph::width() const {
  float widest = 0;
  for (const Line& line : lines) widest = std::max(widest, line.width);
  return widest;
}

void Paragraph::cut(float width, float height, float ellipsis) {
  const auto end = [&](Line& line) {
    auto& letters = line.letters;
    const Color color = letters.empty() ? Color{} : letters.back().color;
    while (!letters.empty() && line.width + ellipsis > width) {
      line.width = letters.back().x;
      letters.pop_back();
    }
    letters.push_back({U'…', color, line.width});
    line.width += ellipsis;
  };
  bool less = false;
  while (lines.size() > 1 && this->height() > height) {
    lines.pop_back();
    less = true;
  }
  for (Line& line : lines) {
    if (line.width > width || (less && &line == &lines.back())) end(line);
  }
}

namespace {

// What a way to break a text costs: above all words that are torn, then lines, then looks.
struct Cost {
  int torn = 0, lines = 0;
  float looks = 0;
  auto operator<=>(const Cost&) const = default;
};

// A line looks best that ends with a clause, and worst that ends within one.
float looksOfBreak(char32_t before, char32_t after) {
  if (anyOf(U"，。！？；,!?;", before)) return 0;
  return anyOf(U"、 ", before) || anyOf(U"（(", after) ? 0.25f : 0.5f;
}

// Where the lines of a text end: for each place where one may, the best way to get there is found.
std::vector<size_t> lineEnds(const std::vector<PlacedLetter>& letters, float width, const Advance& advance) {
  const float all = widthOf(letters, advance);
  if (width <= 0 || all <= width) return {letters.size()};
  struct Way {
    Cost cost;
    size_t begin;  // of its last line
  };
  const float lonely = std::min(4.0f, width * 2 / 3);  // a last line shorter than this looks forgotten
  std::vector<std::optional<Way>> ways(letters.size() + 1);
  ways[0] = Way{};
  float right = 0;  // of the last letter that is no space
  for (size_t end = 1; end <= letters.size(); ++end) {
    const bool last = end == letters.size();
    const char32_t before = letters[end - 1].character, after = last ? 0 : letters[end].character;
    if (before != ' ') right = letters[end - 1].x + advance(before);
    if (after == ' ') continue;
    const bool torn = !last && !mayBreakBetween(before, after);
    const float looks = last ? 0 : looksOfBreak(before, after);
    for (size_t begin = end; begin-- > 0;) {
      const float taken = right - letters[begin].x;
      if (ways[end] && taken > width) break;
      if (!ways[begin]) continue;
      // Where there are many lines, they are filled: else a story looks like a poem.
      const float room = 1 - taken / width;
      const float lost = last ? std::max(0.0f, 1 - taken / lonely) : room * room * all / width;
      const Cost& so = ways[begin]->cost;
      const Cost cost{so.torn + torn, so.lines + 1, so.looks + looks + lost};
      if (!ways[end] || cost < ways[end]->cost) ways[end] = Way{cost, begin};
    }
  }
  std::vector<size_t> ends;
  for (size_t end = letters.size(); end > 0; end = ways[end]->begin) ends.push_back(end);
  std::ranges::reverse(ends);
  return ends;
}

}  // namespace

Paragraph layOut(const std::vector<MarkupLine>& text, float width, const Advance& advance) {
  Paragraph result;
  for (const MarkupLine& given : text) {
    std::vector<PlacedLetter> letters;
    float pen = 0;
    for (const MarkupRun& run : given) {
      for (std::string_view left = run.text; !left.empty();) {
        const char32_t c = takeCharacter(left);
        letters.push_back({c, run.color, pen});
        pen += advance(c);
      }
    }
    size_t begin = 0;
    for (const size_t end : lineEnds(letters, width, advance)) {
      const auto part = std::span(letters).subspan(begin, end - begin);
      Paragraph::Line& line = result.lines.emplace_back();
      line.letters.assign(part.begin(), part.end());
      for (PlacedLetter& letter : line.letters) letter.x -= part.front().x;
      line.width = widthOf(line.letters, advance);
      begin = end;
    }
  }
  return result;
}
