#include "platform/scene/markup.h"

#include <gtest/gtest.h>

namespace {

constexpr Color base{1, 2, 3, 255}, red{255, 0, 0, 255}, green{0, 128, 0, 255};

// Runs as "[colour:text]", lines parted by "|".
std::string shown(std::string_view text) {
  std::string result;
  for (const MarkupLine& line : readMarkup(text, base)) {
    for (const MarkupRun& run : line) {
      result += run.color == base ? "[" : run.color == red ? "[red:" : run.color == green ? "[green:" : "[?:";
      result += run.text + "]";
    }
    result += "|";
  }
  result.pop_back();
  return result;
}

}  // namespace

TEST(Markup, ReadsColoursAndLineEnds) {
  const struct {
    std::string_view text, runs;
  } cases[] = {
      {"", ""},
      {"plain", "[plain]"},
      {"a<color=red>b</color>c", "[a][red:b][c]"},
      {"<color=red>a<color=green>b</color>c</color>", "[red:a][green:b][red:c]"},
      {"<color=#ff0000>a</color><color=red>b</color>", "[red:ab]"},
      {"<color=red>a\r\nb</color>\n\rc", "[red:a]|[red:b]|[c]"},
      {"a\n\nb\r\n", "[a]||[b]|"},
      {"a\r\n\r\nb", "[a]||[b]"},
      // Broken markup stands as it is, and the rest is still read.
      {"<color=red>a</coor>", "[<color=red>a</coor>]"},
      {"<color=grren>a</color>", "[<color=grren>a</color>]"},
      {"</color>a<color=red>b</color>", "[</color>a][red:b]"},
      {"<color=red>a<color=red>b</color>", "[<color=red>a][red:b]"},
      {"1 < 2 <color=red", "[1 < 2 <color=red]"},
  };
  for (const auto& [text, runs] : cases) EXPECT_EQ(shown(text), runs) << text;
}

TEST(Markup, ColoursKeepTheTextsOwnTransparency) {
  EXPECT_EQ(readMarkup("<color=red>a</color>", {255, 255, 255, 100})[0][0].color, (Color{255, 0, 0, 100}));
}

// What can't be pressed is neither light nor dark.
TEST(Markup, LeavesTheTextsOwnColour) {
  const Color off{132, 118, 95, 255};
  EXPECT_EQ(legible(off, off), off);
}

TEST(Markup, GivesTheBareText) { EXPECT_EQ(withoutMarkup("<color=red>获得</color>\r\n12<b>"), "获得\n12<b>"); }
