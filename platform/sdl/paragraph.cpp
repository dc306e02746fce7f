#include "platform/sdl/paragraph.h"

#include <algorithm>
#include <limits>

#include "platform/utf8.h"

namespace {

bool anyOf(std::u32string_view signs, char32_t c) { return signs.find(c) != std::u32string_view::npos; }
bool opens(char32_t c) { return anyOf(U"（「『【《〈〔［｛“‘([{<+", c); }
bool closes(char32_t c) { return anyOf(U"，。、！？；：）」』】》〉〕］｝”’…—·～％,.!?;:)]}>%", c); }
// Chinese and other signs that stand for themselves, not for a part of a word.
bool isWide(char32_t c) { return c >= 0x2e80 || (c >= 0x2190 && c < 0x2c00); }

bool mayBreakBetween(char32_t before, char32_t after) {
  if (after == ' ' || closes(after) || opens(before)) return false;
  return before == ' ' || isWide(before) || isWide(after) || (after == '(' && anyOf(U",!?;", before));
}

// What a line costs that ends here: nothing after a clause, most where a word may be torn.
float costOfBreak(char32_t before, char32_t after) {
  if (anyOf(U"，。！？；,!?;", before)) return 0;
  if (anyOf(U"（(", after)) return 0.1f;
  return anyOf(U"、 ", before) ? 0.25f : 0.5f;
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

// As full as they can be.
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

// What is lost where a line takes so much of the width: room, or the last line, when it looks forgotten.
float costOfLine(float taken, float width, bool last) {
  if (!last) return (1 - taken / width) * (1 - taken / width);
  if (width <= 4) return 0;
  return taken < 2.6f ? 1 : taken < 4 ? 0.25f : taken < width / 3 ? 0.03f : 0;
}

// Where so many lines of a text end at the least cost; nowhere when it does not fit into them.
std::vector<size_t> bestEnds(const std::vector<PlacedLetter>& letters, size_t lines, float width, const Advance& advance) {
  struct Way {
    float cost = std::numeric_limits<float>::infinity();
    size_t begin = 0;  // of its last line
  };
  const size_t all = letters.size();
  std::vector<std::vector<Way>> ways(lines + 1, std::vector<Way>(all + 1));  // by how many lines and letters they take
  ways[0][0].cost = 0;
  float right = 0;  // of the last letter that is no space
  for (size_t end = 1; end <= all; ++end) {
    const char32_t before = letters[end - 1].character, after = end < all ? letters[end].character : 0;
    if (before != ' ') right = letters[end - 1].x + advance(before);
    if (after != 0 && !mayBreakBetween(before, after)) continue;
    for (size_t begin = end; begin-- > 0 && right - letters[begin].x <= width;) {
      const float taken = right - letters[begin].x;
      if (after != 0 && taken <= width / 3) continue;
      const float cost = costOfLine(taken, width, after == 0) + (after == 0 ? 0 : costOfBreak(before, after));
      for (size_t line = 1; line <= lines; ++line)
        if (const float sum = ways[line - 1][begin].cost + cost; sum < ways[line][end].cost) ways[line][end] = {sum, begin};
    }
  }
  std::vector<size_t> ends;
  if (ways[lines][all].begin == 0) return ends;
  for (size_t line = lines, end = all; line > 0; end = ways[line--][end].begin) ends.insert(ends.begin(), end);
  return ends;
}

// In as few lines as can be, but those end where a clause does, or between two things of a list, rather than in a word.
std::vector<Paragraph::Line> breakWell(const MarkupLine& given, float width, const Advance& advance) {
  std::vector<Paragraph::Line> lines = breakLines(given, width, advance);
  if (lines.size() < 2) return lines;
  const std::vector<PlacedLetter> whole = breakLines(given, 0, advance).front().letters;
  size_t line = 0, begin = 0;
  for (const size_t end : bestEnds(whole, lines.size(), width, advance)) {
    std::vector<PlacedLetter>& letters = lines[line].letters;
    letters.assign(whole.begin() + static_cast<std::ptrdiff_t>(begin), whole.begin() + static_cast<std::ptrdiff_t>(end));
    for (PlacedLetter& letter : letters) letter.x -= whole[begin].x;
    lines[line++].width = widthOf(letters, advance);
    begin = end;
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
