#include "platform/sdl/canvas.h"

#include <SDL.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "platform/scene/theme.h"
#include "platform/sdl/fonts.h"
#include "platform/sdl/paragraph.h"
#include "platform/utf8.h"
#include "tests/errors.h"

namespace {

constexpr Color black{0, 0, 0, 255}, red{255, 0, 0, 255}, blue{0, 0, 255, 255};

// Other tests may run beside this one, and in the same folder.
std::filesystem::path ownFile(const std::string& name) {
  return testing::TempDir() + std::to_string(getpid()) + "-" + name;
}

// The lines that a text makes when every letter is as wide as the next.
std::string lines(std::string_view text, float width) {
  std::string result;
  for (const auto& line : layOut(readMarkup(text, {}), width, [](char32_t) { return 1.0f; }).lines) {
    for (const PlacedLetter& letter : line.letters) result += utf8(letter.character);
    result += '|';
  }
  result.pop_back();
  return result;
}

// The box of everything that is not black: its left, top, right and lower edge.
struct Extent {
  int left = 9999, top = 9999, right = -1, bottom = -1;
  bool none() const { return right < 0; }
};
Extent extentOf(const Bitmap& picture) {
  Extent extent;
  for (int y = 0; y < picture.height(); ++y) {
    for (int x = 0; x < picture.width(); ++x) {
      if (picture.at(x, y) == black) continue;
      extent = {std::min(extent.left, x), std::min(extent.top, y), std::max(extent.right, x + 1), std::max(extent.bottom, y + 1)};
    }
  }
  return extent;
}

// The most by which any colour of a pixel differs.
int difference(const Bitmap& one, const Bitmap& other) {
  int most = 0;
  for (size_t i = 0; i < one.pixels().size(); ++i) {
    const Color a = one.pixels()[i], b = other.pixels()[i];
    most = std::max({most, std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)});
  }
  return most;
}

struct CanvasTest : testing::Test {
  SdlCanvas canvas{400, 200};
  TextLook look;

  CanvasTest() { canvas.clear(black); }
  Extent inkOf(std::string_view text, const Spot& spot) {
    canvas.clear(black);
    canvas.text(text, look, spot, 1);
    return extentOf(canvas.read());
  }
};

}  // namespace

TEST(Paragraph, BreaksLinesWhereReadersExpectIt) {
  const struct {
    std::string_view text;
    float width;
    std::string_view lines;
  } cases[] = {
      {"天下大势分久必合", 0, "天下大势分久必合"},
      {"天下大势分久必合", 3, "天下大|势分久|必合"},
      {"天下大。势", 3, "天下|大。势"},       // no line begins with a closing sign
      {"天下大!？势", 3, "天下|大!？|势"},
      {"天下「大势」", 3, "天下|「大|势」"},  // or ends with an opening one
      {"two more words", 9, "two more |words"},
      {"他不在的时候谁也别动。", 9, "他不在的时候谁|也别动。"},  // and the last one is not lonely
      {"神兵可以精炼，从小金库带上。", 10, "神兵可以精炼，|从小金库带上。"},  // a clause stays whole where there is room
      {"话说天下大势，分久必合，合久必分，周末七国分争，并入于秦。", 10,  // but many lines are filled
       "话说天下大势，分久必|合，合久必分，周末七|国分争，并入于秦。"},
      {"圣灵药*7 洗炼石*7 重生石*7 黑晶石*7 红晶石*7 绿晶石*7 炼金石*7 魔法石*7", 13,  // nor are the things of a list torn
       "圣灵药*7 洗炼石*7 |重生石*7 黑晶石*7 |红晶石*7 绿晶石*7 |炼金石*7 魔法石*7"},
      {"two", 2, "tw|o"},
      {"获得200军资", 4, "获得|200|军资"},    // a number stays whole
      {"天<color=red>下大</color>势", 2, "天下|大势"},
      {"天下\n\n大", 3, "天下||大"},
      {"", 3, ""},
  };
  for (const auto& [text, width, expected] : cases) EXPECT_EQ(lines(text, width), expected) << text;
}

TEST(Bitmap, ResizesWithoutTheColoursOfClearPixels) {
  Bitmap picture(6, 2, {0, 255, 0, 0});
  for (int y = 0; y < 2; ++y) {
    for (int x = 0; x < 3; ++x) picture.row(y)[x] = red;
  }
  const Bitmap smaller = picture.resized(4, 1);  // one and a half columns in one
  EXPECT_EQ(smaller.pixels(), (std::vector<Color>{red, red, {0, 0, 0, 0}, {0, 0, 0, 0}}));
  EXPECT_EQ(picture.resized(1, 1).at(0, 0), (Color{255, 0, 0, 128}));
  const Bitmap larger = picture.resized(12, 4);
  EXPECT_EQ(larger.at(0, 0), red);
  EXPECT_EQ(larger.at(5, 3), (Color{255, 0, 0, 191}));
  EXPECT_EQ(larger.at(11, 0).a, 0);
}

TEST_F(CanvasTest, TextStandsWhereItsLookSays) {
  const Spot spot{{200, 100}, {300, 120}};
  look.size = 24;
  const Extent middle = inkOf("国家", spot);
  EXPECT_NEAR(middle.left + middle.right, 400, 3);
  EXPECT_NEAR(middle.top + middle.bottom, 200, 3);
  look.across = look.down = Align::start;
  const Extent start = inkOf("国家", spot);
  EXPECT_NEAR(start.left, 50, 4);
  EXPECT_NEAR(start.top, 40, 4);
  look.across = look.down = Align::end;
  const Extent end = inkOf("国家", spot);
  EXPECT_NEAR(end.right, 350, 4);
  EXPECT_NEAR(end.bottom, 160, 4);
}

TEST_F(CanvasTest, TextShrinksBeforeItIsCutAndNeverLeavesItsSpot) {
  look.size = 40;
  look.outline = {0, 0, 90, 255};
  for (const std::string_view text : {"天下大势分久必合合久必分", "天下大势,分久必合,合久必分。天下大势,分久必合,合久必分。天下大势,分久必合,合久必分。"}) {
    for (const bool wrap : {true, false}) {
      look.wrap = wrap;
      const Extent extent = inkOf(text, {{200, 100}, {200, 80}});
      EXPECT_GE(extent.left, 97);
      EXPECT_LE(extent.right, 303);
      EXPECT_GE(extent.top, 57);
      EXPECT_LE(extent.bottom, 143);
    }
  }
  // A spot of the measured size holds the text as it is.
  look.wrap = true;
  const Vec2 size = canvas.measure("天下大势 and more", look, 170);
  const Extent unbound = inkOf("天下大势 and more", {{200, 100}, {170, 0}});
  const Extent bound = inkOf("天下大势 and more", {{200, 100}, {170, size.y}});
  EXPECT_EQ(unbound.right - unbound.left, bound.right - bound.left);
  EXPECT_EQ(unbound.bottom - unbound.top, bound.bottom - bound.top);
}

TEST_F(CanvasTest, EveryCharacterIsFoundInSomeFont) {
  for (const std::string_view sign : {"国", "A", "⭐", "⚔", "÷", "の", "䶮"}) {  // the last one is a box
    EXPECT_FALSE(inkOf(sign, {{200, 100}, {100, 100}}).none()) << sign;
  }
  EXPECT_TRUE(inkOf("\t \u200b\ufe0f", {{200, 100}, {100, 100}}).none());
  const TextLook look;  // this mark chooses the form of the letter before it
  EXPECT_EQ(canvas.measure("辻\U000e0100", look, 1e6f).x, canvas.measure("辻", look, 1e6f).x);
  inkOf("broken \xff\xe5\x9b bytes", {{200, 100}, {100, 100}});
}

TEST_F(CanvasTest, FillsOnAGridTouchAndClipsHold) {
  for (int i = 0; i < 8; ++i) canvas.fill({{20.3f + 30.4f * static_cast<float>(i), 100}, {30.4f, 20}}, {255, 255, 255, 128});
  const Bitmap row = canvas.read();
  for (int x = 6; x < 247; ++x) ASSERT_EQ(row.at(x, 100), row.at(6, 100)) << x;

  canvas.clear(black);
  const Spot box{{100, 100}, {50, 50}};
  canvas.clip(&box);
  canvas.fill({{200, 100}, {400, 200}}, red);
  canvas.clip(nullptr);
  const Extent extent = extentOf(canvas.read());
  EXPECT_EQ(extent.left, 75);
  EXPECT_EQ(extent.right, 125);
}

TEST_F(CanvasTest, PicturesComeFromFilesAndKeepTheirLooks) {
  const auto file = ownFile("canvas_test.png");
  {
    SdlCanvas drawing(40, 40);
    drawing.clear(red);
    drawing.fill({{10, 20}, {20, 40}}, blue);
    drawing.savePng(file);
  }
  PictureSource source;
  source.file = file;
  const Spot spot{{200, 100}, {80, 80}};
  const auto shown = [&](const Spot& where, Color tint) {
    canvas.clear(black);
    canvas.picture(Picture(&source), where, tint);
    const Bitmap all = canvas.read();
    canvas.finish();
    return std::pair(all.at(170, 100), all.at(230, 100));
  };
  EXPECT_EQ(shown(spot, {}), std::pair(blue, red));
  EXPECT_EQ(shown({spot.middle, spot.size, 0, true}, {}), std::pair(red, blue));
  EXPECT_EQ(shown({spot.middle, spot.size, 180}, {}), std::pair(red, blue));
  // The first time the tint is laid on while drawing, later a tinted copy is kept.
  for (int i = 0; i < 3; ++i) {
    const Color dark = shown(spot, {100, 100, 100, 255}).second;
    EXPECT_NEAR(dark.r, 100, 1);
    EXPECT_EQ(dark.b, 0);
  }
  // A size that lasts gets a copy of its own.
  EXPECT_EQ(shown({{200, 100}, {100, 100}}, {}), std::pair(blue, red));
  const size_t before = canvas.kept();
  EXPECT_EQ(shown({{200, 100}, {100, 100}}, {}), std::pair(blue, red));
  EXPECT_EQ(canvas.kept(), before + 100 * 100 * 4);

  std::ofstream(file) << "no picture";
  Errors errors;
  canvas.forget();
  shown(spot, {});
  ASSERT_FALSE(errors.list.empty());
  EXPECT_NE(errors.list.back().find("canvas_test.png"), std::string::npos);
  std::filesystem::remove(file);
}

TEST_F(CanvasTest, WhatHidesEverythingLooksTheSameAsWhenItIsBlended) {
  FrameLook frame{{200, 40, 40, 255}, {90, 20, 20, 255}, {255, 220, 0, 255}, 3, 12, {0, 0, 60, 200}, 10, {255, 255, 255, 90}};
  const Spot spot{{200, 100}, {380, 120}};
  const auto drawn = [&](const Spot& where, Color tint = {}) {
    canvas.clear({40, 90, 40, 255});
    canvas.frame(frame, where, tint, 1);
    return canvas.read();
  };
  // A mirrored frame is drawn in another way; this one is its own mirror image.
  const Bitmap parts = drawn(spot), whole = drawn({spot.middle, spot.size, 0, true});
  EXPECT_LE(difference(parts, whole), 3);
  // It is copied; what lets a trace of the ground through is blended, and so are round corners.
  constexpr Color trace{255, 255, 255, 254};
  EXPECT_LE(difference(parts, drawn(spot, trace)), 3);
  frame.radius = frame.shadowSize = 0;
  EXPECT_LE(difference(drawn(spot), drawn(spot, trace)), 3);
}

// No machine of ours has a card: SDL's own way of drawing in memory stands in for it.
TEST(Canvas, LooksTheSameWithAGraphicsCard) {
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
  SDL_Window* window = SDL_CreateWindow("", 0, 0, 400, 200, 0);
  SDL_Renderer* card = SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE | SDL_RENDERER_TARGETTEXTURE);
  ASSERT_NE(card, nullptr);
  PictureSource sword;
  sword.emblem.kind = "item";
  sword.emblem.shape = "sword";
  const FrameLook frame{{200, 40, 40, 255}, {90, 20, 20, 255}, {255, 220, 0, 255}, 3, 12, {0, 0, 60, 200}, 10};
  const auto drawn = [&](SdlCanvas& canvas) {
    canvas.patience = std::chrono::hours(1);
    for (int time = 0; time < 3; ++time) {  // the last one draws only what moved
      canvas.clear({40, 90, 40, 255});
      canvas.frame(frame, {{200, 100}, {380, 120}}, {}, 1);
      canvas.frame(frame, {{100, 100}, {90, 90}}, {255, 255, 255, 120}, 1);
      canvas.picture(Picture(&sword), {{200, 100}, {80, 80}, 0, true}, {200, 100, 255, 255});
      canvas.picture(Picture(&sword), {{300, 100}, {80, 80}, 180}, {});
      canvas.fill({{50.0f + 10 * static_cast<float>(time), 170}, {60, 20}, 90}, {0, 0, 255, 100});
      canvas.text("天下大势", {}, {{300, 40}, {200, 40}}, 0.5f);
      canvas.finish();
    }
    return canvas.read();
  };
  SdlCanvas memory(400, 200);
  const Bitmap expected = drawn(memory);
  {
    SdlCanvas canvas(*window, card);
    EXPECT_LE(difference(drawn(canvas), expected), 6);
  }
  SDL_DestroyRenderer(card);
  SDL_DestroyWindow(window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

TEST_F(CanvasTest, PaintsOverSeveralPicturesWhenAskedNotToHoldUpTheGame) {
  // Whoever reads this file waits until somebody opens it to write. As it stays empty, the emblem is shown.
  const auto file = ownFile("canvas_test_slow.png");
  std::filesystem::remove(file);
  ASSERT_EQ(mkfifo(file.c_str(), 0600), 0);
  PictureSource source;
  source.file = file;
  source.emblem.kind = "mark";
  source.emblem.shape = "flat";
  canvas.patience = {};
  Errors aside;  // that it is no picture
  const auto seen = [&] {
    canvas.clear(black);
    canvas.picture(Picture(&source), {{200, 100}, {50, 50}}, {});
    const bool drawn = !extentOf(canvas.read()).none();
    canvas.finish();
    return drawn;
  };
  EXPECT_FALSE(seen());
  std::ofstream{file};
  canvas.patience = std::chrono::minutes(1);
  EXPECT_TRUE(seen());
  std::filesystem::remove(file);
}

TEST_F(CanvasTest, KeepsNoMoreThanItsLimit) {
  canvas.limit = 100000;
  look.size = 30;
  for (int i = 0; i < 200; ++i) {
    canvas.text("天下大势" + std::to_string(i), look, {{200, 100}, {300, 50}}, 1);
    canvas.finish();
    ASSERT_LE(canvas.kept(), canvas.limit);
  }
  EXPECT_GT(canvas.kept(), 0u);
  for (int i = 0; i < 700; ++i) canvas.finish();
  EXPECT_EQ(canvas.kept(), 0u);
}

TEST(Fonts, AreFoundWhereverADistributionKeepsThem) {
  namespace fs = std::filesystem;
  const fs::path folder = ownFile("fonts_test"), system = "/usr/share/fonts/truetype";
  fs::remove_all(folder);
  fs::create_directories(folder / "gdouros-symbola");
  EXPECT_THROW(Fonts{folder}, std::runtime_error);
  fs::create_symlink(system / "ancient-scripts/Symbola_hint.ttf", folder / "gdouros-symbola/Symbola.ttf");
  EXPECT_THROW(Fonts{folder}, std::runtime_error) << "it has no Chinese letters";
  fs::create_directories(folder / "wenquanyi/wqy-zenhei");
  fs::create_symlink(system / "wqy/wqy-microhei.ttc", folder / "wenquanyi/wqy-zenhei/wqy-zenhei.ttc");
  Fonts fonts(folder);
  EXPECT_GT(fonts.advance(U'战'), 0.5f);
  EXPECT_GT(fonts.advance(U'♖'), 0.0f);
  fs::remove_all(folder);
}
