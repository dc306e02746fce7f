// Texts with colour markup: "<color=red>...</color>", nested, with both orders of line ends.
// Markup that is broken or unknown is shown as it stands.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/geometry.h"

struct MarkupRun {
  std::string text;  // without line ends
  Color color;

  friend bool operator==(const MarkupRun&, const MarkupRun&) = default;
};
using MarkupLine = std::vector<MarkupRun>;

std::vector<MarkupLine> readMarkup(std::string_view text, Color color);
std::string colored(std::string_view color, std::string_view text);
// The bare text.
std::string withoutMarkup(std::string_view text);
