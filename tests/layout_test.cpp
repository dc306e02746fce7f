// Where the boxes of a panel stand, on all shapes of screens.
#include <gtest/gtest.h>

#include <algorithm>

#include "hub/page_tab.h"
#include "platform/scene/layout.h"
#include "platform/scene/scenes.h"
#include "tests/stage.h"

namespace {

// The box's edges in the panel's units, from the screen's upper left corner: left, top, width, height.
std::string boxOf(std::string_view name) {
  const Game& game = Game::current();
  const Object& object = *findObject(name);
  const float unit = 1080 / pageHeight(game.screen);
  const Vec2 middle = game.view().toScreen(object.worldPlace()) * unit;
  const auto whole = [](float value) { return std::to_string(std::lround(value)) + " "; };
  return whole(middle.x - object.size.x / 2) + whole(middle.y - object.size.y / 2) + whole(object.size.x) + whole(object.size.y);
}

int orderOf(const Object& object) {
  return object.component(typeOf<Panel>()) ? 0 : object.order + orderOf(*object.parent());
}

// The highest order of what stands on it, but for questions, which have a veil of their own.
int highestBelowQuestions(const Object& object) {
  int highest = orderOf(object);
  for (const auto& child : object.children()) {
    const bool question = std::ranges::any_of(child->children(), [](const auto& each) {
      const Ref<Frame> frame = each->template get<Frame>();
      return frame && frame->look == "veil";
    });
    if (!question) highest = std::max(highest, highestBelowQuestions(*child));
  }
  return highest;
}

}  // namespace

TEST(Layout, HoldsOnEveryShapeOfScreen) {
  Stage stage(R"(<panel>
    <row name="top" size="* 100" anchor="top" padding="20 10" gap="10">
      <object name="a" size="200 *"/><object name="b"/><object name="c" size="25% 40"/>
      <object name="badge" size="30" anchor="top right" at="5 5"/>
    </row>
    <column name="menu" size="300 50%" anchor="left" at="40 0" pack="end" gap="20">
      <object name="d" size="* 50"/><object name="e" size="100 50"/>
    </column>
    <grid name="bag" size="400 400" anchor="bottom right" at="10 10" columns="3" gap="20">
      <object size="* 100"/><object size="* 100"/><object name="f" size="* 100"/><object name="g" size="60 80"/>
    </grid>
    <row size="1000 100" pack="spread"><object size="100"/><object name="h" size="100"/><object name="i" size="100"/></row>
    <object name="moved" size="100" anchor="right"/>
    <object name="dialog" size="600 400" at="0 50"/>
  </panel>)");
  const auto check = [&stage](Vec2 screen, float width) {
    stage.game.screen = screen;
    stage.game.frame();
    const float inner = width - 60, c = 0.25f * (width - 40);
    const auto at = [](std::initializer_list<float> values) {
      std::string text;
      for (const float value : values) text += std::to_string(std::lround(value)) + " ";
      return text;
    };
    EXPECT_EQ(boxOf("top"), at({0, 0, width, 100}));
    EXPECT_EQ(boxOf("a"), at({20, 10, 200, 80}));
    EXPECT_EQ(boxOf("b"), at({230, 10, inner - 200 - c, 80}));
    EXPECT_EQ(boxOf("c"), at({width - 20 - c, 30, c, 40}));
    EXPECT_EQ(boxOf("badge"), at({width - 55, 15, 30, 30}));
    EXPECT_EQ(boxOf("d"), at({40, 690, 300, 50}));
    EXPECT_EQ(boxOf("e"), at({140, 760, 100, 50}));
    EXPECT_EQ(boxOf("f"), at({width - 130, 670, 120, 100}));
    EXPECT_EQ(boxOf("g"), at({width - 380, 790, 60, 80}));
    EXPECT_EQ(boxOf("h"), at({width / 2 - 50, 490, 100, 100}));
    EXPECT_EQ(boxOf("i"), at({width / 2 + 400, 490, 100, 100}));
    EXPECT_EQ(boxOf("dialog"), at({width / 2 - 300, 290, 600, 400}));
  };
  check({1280, 720}, 1920);
  check({1600, 720}, 2400);
  // Moved by code: it stays there, also when the window gets another shape while the panel is open.
  findObject("moved")->place = {-100, 100};
  check({2400, 1080}, 2400);
  check({1920, 1080}, 1920);
  EXPECT_EQ(boxOf("moved"), "810 390 100 100 ");
  // A narrower screen is as wide as 16:9, and higher.
  stage.game.screen = {1024, 768};
  stage.game.frame();
  EXPECT_EQ(boxOf("top"), "0 0 1920 100 ");
  EXPECT_EQ(boxOf("g"), "1540 1150 60 80 ");
  EXPECT_EQ(boxOf("dialog"), "660 470 600 400 ");
}

// Code says how many stand in a row, and the layout how wide they are.
TEST(Layout, WhatIsArrangedFillsEveryShapeOfScreen) {
  Stage stage(R"(<panel><column padding="10 0"><object name="choices">
    <object name="a"/><object name="hidden" shown="no"/><object name="b" size="5"/><object name="c"/>
  </object><object name="below"/></column></panel>)");
  arrange(*findObject("choices"), 2, {80, 20});
  layOut(*findObject("choices")->parent());
  for (const int width : {1920, 2400, 1920}) {
    stage.game.screen = {static_cast<float>(width), 1080};
    stage.game.frame();
    const std::string half = std::to_string((width - 40) / 2);
    EXPECT_EQ(boxOf("a"), "10 0 " + half + " 80 ");
    EXPECT_EQ(boxOf("b"), std::to_string(width / 2 + 10) + " 0 " + half + " 80 ");
    EXPECT_EQ(boxOf("c"), "10 100 " + half + " 80 ");
    EXPECT_EQ(boxOf("below"), "10 180 " + std::to_string(width - 20) + " 900 ");
  }
}

TEST(Layout, APanelFillsTheScreenWhateverTheCameraSees) {
  Stage stage({{"ground", R"(<field><object name="flag" at="500 100" size="20"/></field>)"},
               {"hud", R"(<panel units="800"><camera name="camera" sees="300" at="40 0"/>
                  <object name="box" size="80" anchor="top left" at="button 0"/><Probe object1="camera"/></panel>)"}});
  for (const float sees : {300.0f, 5.0f}) {
    const Ref<Object> camera = findOne<Probe>()->object1;
    stage.wait(0.1f);
    EXPECT_EQ(camera->worldPlace(), (sees == 5 ? Vec2{163, 45} : Vec2{40, 0}));
    camera->get<Camera>()->size = sees;
    camera->place += {123, 45};
    stage.game.frame();
    const Vec2 corner = stage.game.view().toScreen(findObject("box")->toWorld({-40, 40}));
    // A theme length means the same size on every panel: 88 of 1080.
    EXPECT_NEAR(corner.x, 88 * 720.0f / 1080, 0.1f);
    EXPECT_NEAR(corner.y, 0, 0.1f);
  }
  EXPECT_EQ(findObject("flag")->worldPlace(), (Vec2{500, 100}));
}

TEST(Layout, AScrollViewIsAsLongAsWhatStandsInIt) {
  Stage stage(R"(<panel><scroll name="list" size="600 300">
    <column name="all" gap="10" padding="0 5">
      <row name="line"><text/><button name="button"/></row>
      <object name="box" size="* 400"/>
      <grid columns="2" gap="10"><object size="* 100"/><object size="* 50"/><object size="* 70"/></grid>
    </column>
  </scroll></panel>)");
  stage.game.frame();
  const float button = 88, all = 10 + button + 10 + 400 + 10 + 100 + 10 + 70;
  EXPECT_EQ(findObject("all")->size, (Vec2{600, all}));
  EXPECT_EQ(boxOf("all"), "660 390 600 " + std::to_string(std::lround(all)) + " ");
  EXPECT_EQ(findObject("line")->size.y, button);
  findObject("list")->get<ScrollView>()->setPosition(0);
  EXPECT_EQ(boxOf("all"), "660 " + std::to_string(std::lround(690 - all)) + " 600 " + std::to_string(std::lround(all)) + " ");
}

// Rows that code makes keep their place and take their width from the list.
TEST(Layout, CopiesStandWhereCodePutsThem) {
  Stage stage(R"(<panel>
    <templates><row name="row" size="* 60" anchor="top"><object name="left"/><object name="right" size="100 *"/></row></templates>
    <frame name="list" size="50% 300" anchor="right"/><Probe object1="row"/>
  </panel>)");
  create(findOne<Probe>()->object1, findObject("list"), {0, -30});
  for (const float width : {1920.0f, 2400.0f}) {
    stage.game.screen = {width, 1080};
    stage.game.frame();
    const Ref<Object> row = findObject("row");
    EXPECT_EQ(row->place, (Vec2{0, -30}));
    EXPECT_EQ(row->size, (Vec2{width / 2, 60}));
    EXPECT_EQ(row->child("left")->size, (Vec2{width / 2 - 100, 60}));
    EXPECT_EQ(row->child("right")->place.x, width / 4 - 50);
  }
}

// A finger covers 44 pixels of a small screen.
TEST(Layout, EveryButtonOfTheTownFitsAFinger) {
  for (const std::string page :
       {"town", "home", "character", "recruiting", "home_warehouse", "home_smith", "workshop", "talents", "exchange",
        "arena_shop", "quests", "codex", "calendar", "achievements", "adventure_team", "logistics_team", "account", "settings"}) {
    Errors aside;  // what needs the other panels may fail here
    Player player;
    player.game.screen = {1280, 720};
    player.open("senceB/" + page);
    for (const Ref<Button>& button : findAll<Button>()) {
      if (button->actions.empty()) continue;
      const Object& box = button->object();
      const Vec2 pixels = box.size * box.worldScale() * player.game.view().scale;
      EXPECT_GE(std::min(pixels.x, pixels.y), 43.9f) << page << ": " << button->actions.list.front().source;
    }
  }
}

TEST(Layout, NothingOfAPageOfTheTownLiesOverItsQuestions) {
  Player player("senceB");
  for (const Ref<Frame>& veil : findAll<Frame>()) {
    const Object* question = veil->object().parent();
    if (veil->look != "veil" || question->component(typeOf<Panel>())) continue;
    const Object* panel = question;
    while (!panel->component(typeOf<Panel>())) panel = panel->parent();
    EXPECT_GE(orderOf(*question), highestBelowQuestions(*panel)) << panel->name() << ": " << question->name();
  }
}

TEST(Layout, WhatIsChosenIsMarkedAboveItsList) {
  Player player("senceB");
  for (const Ref<PageTab>& mark : findAll<PageTab>()) {
    if (mark->look != "mark" || mark->object().order > 0) continue;
    // Code fills objects without a size.
    EXPECT_FALSE(mark->object().parent()->size == Vec2()) << mark->object().name() << " lies under the entries";
  }
}
