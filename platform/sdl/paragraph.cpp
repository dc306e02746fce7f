#include "platform/sdl/paragraph.h"

#include <algorithm>

#include "platform/utf8.h"

namespace {

bool anyOf(std::u32string_view signs, char32_t c) { return signs.find(c) != std::u32string_view::npos; }
bool opens(char32_t c) { return anyOf(U"（「『【《〈〔［｛“‘([{<+", c); }
bool closes(char32_t c) { return anyOf(U"，。、！？；：）」』】》〉〕］｝”’…—·～％,.!?;:)]}>%", c); }
// Chinese and other signs that stand for themselves, not for a part of a word.
bool isWide(char32_t c) { return c >= 0x2e80 || (c >= 0x2190 && c < 0x2c00); }

bool mayBreakBetween(char32_t before, char32_t after) {
  if (after == ' ' || closes(after) || opens(before)) return false;
  return before == ' ' || isWide(before) || isWide(after);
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

std::vector<Paragraph::Line> breakLines(const MarkupLine& given, float width, const Advance& advance) {
  std::vector<Paragraph::Line> result;
  std::vector<PlacedLetter> letters;
  size_t breakAt = 0;  // where the next line may begin; 0: nowhere yet
  float pen = 0;
  const auto finish = [&](size_t count) {
    std::vector<PlacedLetter> rest(letters.begin() + static_cast<std::ptrdiff_t>(count), letters.end());
    letters.resize(count);
    const float lineWidth = widthOf(letters, advance);
    result.push_back({std::move(letters), lineWidth});
    const float start = rest.empty() ? pen : rest.front().x;
    for (PlacedLetter& letter : rest) letter.x -= start;
    pen -= start;
    letters = std::move(rest);
    breakAt = 0;
  };
  for (const MarkupRun& run : given) {
    for (std::string_view left = run.text; !left.empty();) {
      const char32_t c = takeCharacter(left);
      if (!letters.empty() && mayBreakBetween(letters.back().character, c)) breakAt = letters.size();
      const float step = advance(c);
      while (width > 0 && c != ' ' && !letters.empty() && pen + step > width) {
        // A word longer than a line breaks anywhere, but for a closing sign.
        const bool together = closes(c) && letters.size() > 1;
        finish(breakAt > 0 ? breakAt : letters.size() - (together ? 1 : 0));
      }
      letters.push_back({c, run.color, pen});
      pen += step;
    }
  }
  finish(letters.size());
  return result;
}

// The same, but the last line is no single word that looks forgotten: others give it company, if that takes no more lines.
std::vector<Paragraph::Line> breakWell(const MarkupLine& given, float width, const Advance& advance) {
  constexpr float lonely = 2.6f, company = 4;
  std::vector<Paragraph::Line> lines = breakLines(given, width, advance);
  if (lines.size() < 2 || lines.back().width >= lonely) return lines;
  for (float narrower = width - 1; narrower > company && lines.back().width < company; --narrower) {
    std::vector<Paragraph::Line> others = breakLines(given, narrower, advance);
    if (others.size() > lines.size()) break;
    lines = std::move(others);
  }
  return lines;
}

}  // namespace

Paragraph layOut(const std::vector<MarkupLine>& text, float width, const Advance& advance) {
  Paragraph result;
  for (const MarkupLine& given : text)
    for (Paragraph::Line& line : breakWell(given, width, advance)) result.lines.push_back(std::move(line));
  return result;
}
