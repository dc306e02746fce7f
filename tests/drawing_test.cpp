// What is drawn, in which order, and in which part of the screen.
#include <gtest/gtest.h>

#include "tests/stage.h"

using Lines = std::vector<std::string>;

namespace {

// Writes down the texts that are drawn, each with the part of the screen that it may cover.
class Sketch : public Canvas {
 public:
  Lines lines;
  int frames = 0;
  Vec2 filled;  // the middle of the last box

  Vec2 size() const override { return {1280, 720}; }
  void clear(Color) override { lines.clear(), frames = 0; }
  void clip(const Spot* box) override { clip_ = box ? *box : Spot{{640, 360}, {1280, 720}}; }
  void fill(const Spot& spot, Color) override { filled = spot.middle; }
  void picture(Picture, const Spot&, Color) override {}
  void frame(const FrameLook&, const Spot&, Color, float) override { ++frames; }
  void text(std::string_view markup, const TextLook&, const Spot& spot, float) override {
    const Vec2 corner = clip_.middle - clip_.size / 2;
    const auto whole = [](float value) { return std::to_string(std::lround(value)); };
    std::string line(markup);
    if (clip_.size != size()) line += " in " + whole(corner.x) + "," + whole(corner.y) + " " + whole(clip_.size.x) + "x" + whole(clip_.size.y);
    if (markup == "here") line += " at " + whole(spot.middle.x) + "," + whole(spot.middle.y);
    lines.push_back(line);
  }
  Vec2 measure(std::string_view markup, const TextLook&, float width) override {
    return {width, static_cast<float>(markup.size())};
  }

 private:
  Spot clip_;
};

Lines drawn(Stage& stage) {
  Sketch sketch;
  stage.game.frame(&sketch);
  return sketch.lines;
}

}  // namespace

TEST(Drawing, GoesFromTheFieldToTheTopmostPanel) {
  Stage stage({{"ground", R"(<field><text order="2000" size="1">unit</text><text size="1">ground</text></field>)"},
               {"hud", R"(<panel><text order="3">clock</text><text>news</text></panel>)"},
               {"notice", R"(<panel order="1"><text>notice</text></panel>)"},
               {"menu", R"(<panel><object order="-1"><text>menu</text><text order="2">sign</text></object><text>title</text></panel>)"}});
  EXPECT_EQ(drawn(stage), (Lines{"ground", "unit", "news", "clock", "menu", "title", "sign", "notice"}));
  findObject("hud")->opacity = 0;
  findObject("menu")->hide();
  EXPECT_EQ(drawn(stage), (Lines{"ground", "unit", "notice"}));
}

TEST(Drawing, AScrollViewCutsOffWhatDoesNotFit) {
  Stage stage(R"(<panel units="720">
    <text>before</text>
    <scroll name="outer" size="400 400"><column>
      <text size="* 100">a</text>
      <scroll name="inner" size="200 500"><text size="* 900">b</text></scroll>
      <text size="* 100">far below</text>
    </column></scroll>
    <text>after</text>
  </panel>)");
  EXPECT_EQ(drawn(stage), (Lines{"before", "a in 440,160 400x400", "b in 540,260 200x300", "far below in 440,160 400x400", "after"}));
}

TEST(Drawing, ANumberStandsBelowItsLabel) {
  Stage stage(R"(<panel>
    <text label="small">军资:120</text><text label="small">点券5</text>
    <text label="small"><![CDATA[<color=red>损失军粮:</color> 7]]></text>
    <text label="small">2回合</text><text label="small">升级!</text><text>金币:3</text>
  </panel>)");
  EXPECT_EQ(drawn(stage), (Lines{"军资:", "120", "点券", "5", "<color=red>损失军粮:</color> ", "7", "2回合", "升级!", "金币:3"}));
}

TEST(Drawing, NobodyScrollsBelowTheLastLine) {
  Stage stage(R"(<panel units="720">
    <scroll name="story" size="400 100"><text name="lines" align="left top" size="* 900"/></scroll>
  </panel>)");
  ScrollView& view = *findObject("story")->get<ScrollView>();
  const auto longestWay = [&](size_t height) {
    findObject("lines")->get<Text>()->text = std::string(height, 'x');
    drawn(stage);
    view.toTop();
    const float top = view.object().origin.y;
    view.scroll(9999);
    return view.object().origin.y - top;
  };
  EXPECT_EQ(longestWay(0), 0);
  EXPECT_EQ(longestWay(90), 0);
  EXPECT_EQ(longestWay(250), 150);
}

TEST(Drawing, ASceneThatJustBeganIsDrawnFromItsFirstFrameOn) {
  Stage stage("<panel><text>old</text></panel>");
  stage.game.scenes.load("Consent");
  Sketch sketch;
  EXPECT_FALSE(stage.game.frame(&sketch));
  EXPECT_TRUE(stage.game.frame(&sketch));
}

TEST(Drawing, AMarkGoesWithThePageOfWhatWasChosen) {
  Stage stage(R"(<panel>
    <object name="letter"><text name="words">about it</text></object>
    <object size="90 90"><PageTab page="words" look="mark"/></object>
  </panel>)");
  Sketch sketch;
  const auto marks = [&] { return stage.game.frame(&sketch), sketch.frames; };
  EXPECT_EQ(marks(), 1);
  findObject("letter")->hide();
  EXPECT_EQ(marks(), 0);
}

TEST(Drawing, RainFallsNoFasterWhileAPhasePassesQuickly) {
  std::vector<float> places;
  for (const int speed : {1, 4}) {
    Stage stage(R"(<panel><RainLook drops="1"/></panel>)");
    for (int frames = 10 * speed; frames > 0; --frames) {
      stage.game.quicken(speed);
      stage.game.frame();
    }
    Sketch sketch;
    stage.game.frame(&sketch);
    places.push_back(sketch.filled.y);
  }
  EXPECT_NEAR(places[0], places[1], 30) << "two frames of 720 pixels a second";
}
