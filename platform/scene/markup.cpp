#include "platform/scene/markup.h"

#include <optional>

namespace {

constexpr std::string_view opening = "<color=", closing = "</color>";

// A piece of markup that has its counterpart.
struct Mark {
  size_t begin, end;
  std::optional<Color> color;  // none: the newest colour ends here
};

std::vector<Mark> readMarks(std::string_view text) {
  std::vector<Mark> found;
  std::vector<size_t> open;
  std::vector<bool> paired;
  for (size_t at = text.find('<'); at != std::string_view::npos; at = text.find('<', at + 1)) {
    const std::string_view rest = text.substr(at);
    if (rest.starts_with(closing)) {
      if (open.empty()) continue;
      paired[open.back()] = true;
      open.pop_back();
      found.push_back({at, at + closing.size(), std::nullopt});
      paired.push_back(true);
    } else if (rest.starts_with(opening)) {
      const size_t end = rest.find('>');
      if (end == std::string_view::npos) break;
      const auto color = Color::parse(rest.substr(opening.size(), end - opening.size()));
      if (!color) continue;
      open.push_back(found.size());
      found.push_back({at, at + end + 1, color});
      paired.push_back(false);
    }
  }
  std::vector<Mark> marks;
  for (size_t i = 0; i < found.size(); ++i) {
    if (paired[i]) marks.push_back(found[i]);
  }
  return marks;
}

void addText(std::vector<MarkupLine>& lines, std::string_view text, Color color) {
  while (true) {
    const size_t end = text.find_first_of("\r\n");
    const std::string_view piece = text.substr(0, end);
    MarkupLine& line = lines.back();
    if (!piece.empty()) {
      if (!line.empty() && line.back().color == color) {
        line.back().text += piece;
      } else {
        line.push_back({std::string(piece), color});
      }
    }
    if (end == std::string_view::npos) return;
    lines.emplace_back();
    const bool two = end + 1 < text.size() && (text[end + 1] == '\r' || text[end + 1] == '\n') &&
                     text[end + 1] != text[end];
    text.remove_prefix(end + (two ? 2 : 1));
  }
}

}  // namespace

std::vector<MarkupLine> readMarkup(std::string_view text, Color color) {
  std::vector<MarkupLine> lines(1);
  std::vector<Color> colors{color};
  size_t at = 0;
  for (const Mark& mark : readMarks(text)) {
    addText(lines, text.substr(at, mark.begin - at), colors.back());
    at = mark.end;
    if (mark.color) {
      colors.push_back(*mark.color * Color{255, 255, 255, color.a});
    } else {
      colors.pop_back();
    }
  }
  addText(lines, text.substr(at), colors.back());
  return lines;
}

std::string withoutMarkup(std::string_view text) {
  std::string result;
  for (const MarkupLine& line : readMarkup(text, {})) {
    for (const MarkupRun& run : line) result += run.text;
    result += '\n';
  }
  result.pop_back();
  return result;
}

std::string colored(std::string_view color, std::string_view text) {
  std::string marked("<color=");
  return marked.append(color).append(">").append(text).append("</color>");
}
