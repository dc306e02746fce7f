// What players press, drag and type.
#include <gtest/gtest.h>

#include <limits>

#include "platform/contacts.h"
#include "tests/stage.h"

using Lines = std::vector<std::string>;

namespace {

std::string nameAt(Stage& stage, Vec2 screen) {
  const Ref<Object> hit = stage.game.pointer.at(screen);
  return hit ? hit->name() : "nothing";
}

}  // namespace

TEST(Controls, AButtonRunsAnOrderedList) {
  Stage stage(R"(<panel>
    <object name="hall" shown="no"><Probe word="hall"/></object>
    <object name="menu" size="400">
      <Probe/>
      <button name="first" press="Probe.count(2); hall/Probe.hear(the words); show hall; hide menu; Probe.ping"/>
    </object>
  </panel>)");
  stage.game.frame();
  told();
  stage.press("Probe.hear");  // bound to a component that is hidden
  EXPECT_EQ(told(), (Lines{"menu counts 2", "hall hears the words", "menu pings", "hall starts"}));
  EXPECT_FALSE(findObject("menu")->shown());
  EXPECT_TRUE(findObject("hall")->active());
  EXPECT_FALSE(stage.canPress("Probe.count"));
}

TEST(Controls, ShownAndPressableAreTwoThings) {
  Stage stage(R"(<panel><Probe/><button name="button" press="Probe.ping" text="Go"/></panel>)");
  stage.game.frame();
  told();
  const Ref<Button> button = findObject("button")->get<Button>();
  button->interactable = false;
  EXPECT_FALSE(stage.canPress("Probe.ping"));
  EXPECT_TRUE(stage.sees("Go"));
  stage.click({640, 360});
  EXPECT_EQ(told(), Lines{});
  button->interactable = true;
  // Let go elsewhere: that was no press.
  stage.drag({640, 360}, {640, 700});
  EXPECT_EQ(told(), Lines{});
  // Down and up within one frame, twice.
  for (const bool down : {true, false}) stage.game.input.button(0, down);
  stage.game.frame();
  for (const bool down : {true, false}) stage.game.input.button(0, down);
  stage.game.frame();
  EXPECT_EQ(told(), Lines{});  // the pointer rests where the drag ended
  stage.game.input.movePointer({640, 360});
  for (const bool down : {true, false}) stage.game.input.button(0, down);
  stage.game.frame();
  EXPECT_EQ(told(), (Lines{"panel pings"}));
  // Hidden while it is held.
  stage.game.input.button(0, true);
  stage.game.frame();
  findObject("button")->hide();
  stage.game.frame();
  findObject("button")->show();
  stage.game.input.button(0, false);
  stage.game.frame();
  EXPECT_EQ(told(), Lines{});
}

TEST(Controls, ASecondTapMeansWhatWasSeen) {
  Stage stage(R"-(<panel><Probe/><button name="same" press="Probe.ping" text="draw 100"/>
                  <button name="other" press="Probe.count(2)" size="400 200" text="leave" shown="no"/></panel>)-");
  stage.game.frame();
  told();
  const auto tap = [&stage](float later) {
    stage.wait(later);
    for (const bool down : {true, false}) stage.game.input.button(0, down);
    stage.game.frame();
    return told().size();
  };
  stage.game.input.movePointer({640, 360});
  EXPECT_EQ(tap(0), 1u);
  EXPECT_EQ(tap(0.1f), 1u);  // the same once more
  findObject("same")->get<Button>()->label->set("draw 200");
  EXPECT_EQ(tap(0.1f), 0u);
  EXPECT_EQ(tap(0.3f), 1u);  // he has read it
  const Ref<Probe> probe = findOne<Probe>();
  probe->act = [](Probe&, const std::string& callback) {
    if (callback == "pings") Game::current().pointer.warn();
  };
  EXPECT_EQ(tap(0.3f), 1u);
  for (int taps = 0; taps < 3; ++taps) EXPECT_EQ(tap(0.2f), 0u) << "whoever taps on has read no warning";
  probe->act = {};
  EXPECT_EQ(tap(0.3f), 1u);
  findObject("same")->hide();
  findObject("other")->show();
  stage.game.input.movePointer({690, 360});  // no finger comes down on the same spot again
  EXPECT_EQ(tap(0.1f), 0u);
  EXPECT_EQ(tap(0.2f), 0u) << "a third tap has seen no more than the second";
  stage.game.input.movePointer({540, 360});
  EXPECT_EQ(tap(0.2f), 1u) << "another finger means what it hits";
  findObject("other")->hide();
  stage.wait(0.2f);
  findObject("other")->show();
  EXPECT_EQ(tap(0.1f), 1u) << "he knows its place by heart";
  stage.click({640, 360});  // a program knows what it does
  EXPECT_EQ(told().size(), 1u);
}

namespace {
// Lets the window show everything twice as fast.
struct Haste : Component {
  void onFrame() override { Game::current().quicken(2); }
};
COMPONENT(Haste)
}  // namespace

// What is read on the page counts too, wherever it stands there; numbers are only watched.
TEST(Controls, ADoubleTapSkipsNoPage) {
  Stage stage(R"-(<panel><Probe/><text name="line" at="0 200">Once upon a time</text><text name="amount" at="0 -200">1</text>
                  <button name="go-on" press="Probe.count(1)" text="go on"/></panel>)-");
  const Ref<Probe> probe = findOne<Probe>();
  // Taps of 0.05 s each, so many, one every `seconds`.
  const auto tapped = [&](int taps, float seconds) {
    stage.wait(1);
    stage.game.input.movePointer({640, 360});
    const int before = probe->number;
    for (int tap = 0; tap < taps; ++tap) {
      stage.game.input.button(0, true);
      stage.wait(0.05f);
      stage.game.input.button(0, false);
      stage.wait(seconds - 0.05f);
    }
    return probe->number - before;
  };
  const auto shows = [&](const char* object, char letter) {
    probe->act = [object, letter](Probe& self, const std::string&) {
      findObject(object)->get<Text>()->text = std::string(static_cast<size_t>(self.number), letter);
    };
  };
  shows("line", 'z');
  EXPECT_EQ(tapped(2, 0.15f), 1);
  EXPECT_EQ(tapped(2, 0.25f), 1);
  EXPECT_EQ(tapped(6, 0.3f), 6) << "who reads fast";
  EXPECT_EQ(tapped(15, 0.2f), 4) << "who doesn't want to read gets ahead, too";
  Object& haste = createObject("haste");
  haste.add<Haste>();
  EXPECT_EQ(tapped(2, 0.4f), 1) << "0.2 s for the player";
  EXPECT_EQ(tapped(6, 0.6f), 6) << "0.3 s";
  destroy(haste);
  findObject("go-on")->get<Button>()->twice = true;
  EXPECT_EQ(tapped(2, 0.15f), 2) << "the second tap means what the first one chose";
  findObject("go-on")->get<Button>()->twice = false;
  shows("amount", '1');
  EXPECT_EQ(tapped(6, 0.12f), 6);
}

TEST(Controls, WhoHasSetOutCanOnlyTurnBack) {
  Stage stage(R"-(<panel><Probe/><row size="600 80"><button name="back" press="Probe.count(1)" text="back"/>
                  <button name="on" press="Probe.count(10)" text="on"/></row></panel>)-");
  stage.game.frame();
  told();
  const Ref<Probe> probe = findOne<Probe>();
  const Object& on = *findObject("on");
  probe->setOut(0.5f, "ping", findObject("back"));
  EXPECT_FALSE(stage.canPress("Probe.count(10)"));
  stage.click({800, 360});
  EXPECT_EQ(told(), Lines{});
  stage.press("Probe.count(1)");
  stage.wait(1);
  EXPECT_EQ(told(), Lines{"panel counts 1"}) << "and no ping";
  stage.press("Probe.count(10)");
  probe->setOut(0.1f, "ping");
  EXPECT_FALSE(stage.canPress("Probe.count(1)"));
  EXPECT_FALSE(stage.game.pointer.holds(on)) << "that is not where it led";
  stage.wait(0.2f);
  probe->act = [](Probe& self, const std::string& what) {
    if (what.starts_with("counts")) self.setOut(0.1f, "ping");
  };
  stage.press("Probe.count(10)");
  EXPECT_TRUE(stage.game.pointer.holds(on)) << "it stays down, or nothing would seem to happen";
  stage.wait(0.2f);
  EXPECT_FALSE(stage.game.pointer.holds(on));
  EXPECT_EQ(told(), (Lines{"panel counts 11", "panel pings", "panel counts 21", "panel pings"}));
  EXPECT_TRUE(stage.canPress("Probe.count(1)"));
  stage.game.scenes.load("senceB");
  EXPECT_FALSE(stage.canPress("Probe.count(1)")) << "the scene is gone already";
}

TEST(Controls, APressHasOneHit) {
  Stage stage({{"ground", R"(<field>
                  <object name="unit" tag="Enemy" order="5"><BoxCollider size="4 4"/></object>
                  <object name="cell" tag="MoveGeZi"><BoxCollider size="10 10"/></object>
                  <camera/></field>)"},
               {"hud", R"(<panel><text name="news" size="300 100" at="0 200">You are here</text>
                  <image size="300 100" at="0 200" picture="paint:scene/town"/>
                  <frame name="box" size="200 200" anchor="left"/>
                  <button name="card" size="200 80" anchor="top"><frame size="60 60"/></button>
                  <button name="end" size="150 80" anchor="bottom right" interactable="no"/></panel>)"}});
  stage.game.frame();
  EXPECT_EQ(nameAt(stage, {640, 360}), "unit");  // the field's topmost
  EXPECT_EQ(stage.game.pointer.at({640, 360})->tag(), "Enemy");
  EXPECT_EQ(nameAt(stage, {640, 210}), "cell");  // through texts and pictures
  EXPECT_EQ(nameAt(stage, {50, 360}), "box");
  EXPECT_EQ(nameAt(stage, {640, 40}), "card");  // its frame is a part of it
  EXPECT_EQ(nameAt(stage, {1270, 710}), "end");
  EXPECT_EQ(nameAt(stage, {1270, 10}), "nothing");
  findObject("unit")->get<BoxCollider>()->enabled = false;
  EXPECT_EQ(nameAt(stage, {640, 360}), "cell");
  findObject("cell")->hide();
  EXPECT_EQ(nameAt(stage, {640, 360}), "nothing");
}

TEST(Controls, WhatHidesTheScreenTakesItsPresses) {
  Stage stage({{"ground", R"(<field><object name="unit"><BoxCollider size="10 10"/></object>
                  <frame name="sign" size="10 10" order="9"/><camera/></field>)"},
               {"page", R"(<panel><button name="below"/></panel>)"},
               {"map", R"(<panel><image name="land" picture="paint:scene/town"/><button name="place" anchor="top"/></panel>)"},
               {"curtain", R"(<panel><image name="curtain" picture="paint:mark/flat #802010" size="104% 106%"/></panel>)"}});
  stage.game.frame();
  const Ref<Object> land = findObject("land"), curtain = findObject("curtain");
  EXPECT_EQ(nameAt(stage, {640, 360}), "curtain");
  curtain->opacity = 0.4f;  // the night, or fog
  EXPECT_EQ(nameAt(stage, {640, 360}), "land");
  EXPECT_EQ(nameAt(stage, {640, 20}), "place");
  land->hide();
  EXPECT_EQ(nameAt(stage, {640, 360}), "below");
  findObject("below")->hide();
  EXPECT_EQ(nameAt(stage, {640, 360}), "unit") << "a sign over the field stands in nobody's way";
}

TEST(Controls, APressBeginsAndEndsOnTheSameControl) {
  Stage stage(R"-(<panel><Probe/><button name="left" size="200 80" at="-300 0" press="Probe.count(1)"/>
                  <button name="right" size="200 80" at="300 0" press="Probe.count(2)"/></panel>)-");
  stage.game.frame();
  told();
  constexpr Vec2 left{440, 360}, right{840, 360};
  Input& input = stage.game.input;
  const auto button = [&input](Vec2 place, bool down) {
    input.movePointer(place);
    input.button(0, down);
  };
  const auto happened = [&stage] {
    for (int frames = 0; frames < 5; ++frames) stage.game.frame();
    return told();
  };
  // All within one frame of a slow machine.
  button(left, true);
  button(right, false);
  EXPECT_EQ(happened(), Lines{});
  for (const Vec2 place : {left, right}) {
    stage.game.pointer.trustNext();
    button(place, true);
    button(place, false);
    stage.game.frame();
  }
  EXPECT_EQ(happened(), (Lines{"panel counts 1", "panel counts 3"}));
  // The window lost the focus, or a notice came: what was held means nothing.
  button(left, true);
  stage.game.frame();
  input.letGo();
  stage.game.frame();
  button(left, false);
  EXPECT_EQ(happened(), Lines{});
}

TEST(Controls, ASliderTellsOfRealChangesOnly) {
  Stage stage(R"(<panel><Probe/><slider name="slider" size="700 60" range="1 10" whole="yes" change="Probe.count"/></panel>)");
  stage.game.frame();
  told();
  const Ref<Slider> slider = findObject("slider")->get<Slider>();
  const Ref<Probe> probe = findOne<Probe>();
  const float none = std::numeric_limits<float>::quiet_NaN();
  const struct { float set, value; bool tells; } cases[] = {
      {5, 5, true}, {5, 5, false}, {5.4f, 5, false}, {99, 10, true}, {-4, 1, true}, {none, 1, false}};
  for (const auto& [set, value, tells] : cases) {
    probe->number = 0;
    slider->setValue(set);
    EXPECT_EQ(slider->value(), value) << set;
    EXPECT_EQ(told(), tells ? Lines{"panel counts " + std::to_string(static_cast<int>(value))} : Lines{}) << set;
  }
  // A falling maximum takes the value along, up to an empty range.
  slider->setValue(8);
  told();
  for (const auto& [highest, value] : {std::pair<float, float>{9, 8}, {2.6f, 2}, {-3, 1}, {none, 1}}) {
    slider->setRange(1, highest);
    EXPECT_EQ(slider->value(), value) << highest;
  }
  EXPECT_EQ(told().size(), 2u);
  // The handler may set the slider itself.
  slider->setRange(1, 10);
  probe->act = [slider](Probe&, const std::string& what) {
    if (what.starts_with("counts") && slider->value() > 4) slider->setValue(slider->value() - 1);
  };
  slider->setValue(7);
  EXPECT_EQ(slider->value(), 4);
  EXPECT_EQ(told().size(), 4u);
  probe->act = {};
  stage.slide("slider", 9);
  EXPECT_EQ(slider->value(), 9);
  slider->interactable = false;
  stage.click({640, 360});
  EXPECT_EQ(slider->value(), 9);
}

TEST(Controls, AnInputFieldTakesWhatIsTyped) {
  Stage stage(R"-(<panel><Probe/>
    <column size="600 *"><input name="name" limit="4" change="Probe.hear" done="Probe.hear(done)"/><button press="Probe.ping"/></column>
  </panel>)-");
  stage.game.frame();
  told();
  Input& input = stage.game.input;
  const Ref<InputField> field = findObject("name")->get<InputField>();
  const auto key = [&](InputKey pressed) {
    input.key(pressed, true);
    input.key(pressed, false);
    stage.game.frame();
  };
  input.type("nobody listens");
  stage.game.frame();
  stage.type("name", "\u202e关\u200b羽\x7f\n");  // only what is seen counts
  EXPECT_TRUE(stage.game.display.typing);
  key(InputKey::left);
  input.type("云xyz");  // two letters have room
  stage.game.frame();
  EXPECT_EQ(field->text, "关云x羽");
  key(InputKey::backspace);
  key(InputKey::home);
  key(InputKey::del);
  key(InputKey::backspace);
  EXPECT_EQ(told(), (Lines{"panel hears 关羽", "panel hears 关云x羽", "panel hears 关云羽", "panel hears 云羽"}));
  // A handler may put something else there, and so may code.
  findOne<Probe>()->act = [field](Probe&, const std::string& what) {
    if (what == "hears !云羽") field->setText("赵云和张飞");
  };
  input.type("!");
  stage.game.frame();
  EXPECT_EQ(field->text, "赵云和张");
  findOne<Probe>()->act = {};
  field->text = "飞";
  input.type("a");
  stage.game.frame();
  EXPECT_EQ(field->text, "飞a");
  told();
  input.compose("云");
  stage.press("Probe.ping");  // ends the typing, also in the middle of a word
  EXPECT_EQ(told(), (Lines{"panel hears 飞a云", "panel hears done", "panel pings"}));
  EXPECT_EQ(input.composition(), "") << "the keys are the game's again";
  EXPECT_FALSE(stage.game.display.typing);
  // So do a key, and a screen that closes.
  for (const bool byKey : {true, false}) {
    stage.pressObject("name");
    byKey ? key(InputKey::enter) : findObject("panel")->hide();
    stage.game.frame();
    EXPECT_EQ(told(), (Lines{"panel hears done"}));
  }
}

TEST(Controls, AScrollViewShowsAPartOfALongList) {
  Stage stage(R"(<panel>
    <templates><button name="row" size="400 100" press="Probe.ping"><Probe/></button></templates>
    <scroll name="list" size="400 500"/>
    <Probe object1="list" object2="row"/>
  </panel>)");
  const Ref<Object> list = findObject("list"), row = findObject("panel")->get<Probe>()->object2;
  std::vector<Ref<Object>> rows;
  for (int i = 0; i < 20; ++i) {
    rows.push_back(create(row, list, {0, -50 - 100.0f * static_cast<float>(i)}));
    rows.back()->get<Button>()->label->text = std::to_string(i);
  }
  stage.game.frame();
  const Ref<ScrollView> view = list->get<ScrollView>();
  const auto rowAt = [&](float y) {  // in units from the list's upper edge
    const Ref<Object> hit = stage.game.pointer.at(stage.game.view().toScreen(list->toWorld({0, 250 - y})));
    const auto found = std::ranges::find(rows, hit);
    return found == rows.end() ? -1 : static_cast<int>(found - rows.begin());
  };
  EXPECT_EQ(view->position(), 1);
  EXPECT_EQ(rowAt(50), 0);
  EXPECT_EQ(rowAt(450), 4);
  EXPECT_EQ(rowAt(550), -1);  // it is there, but not in sight
  view->setPosition(0);
  EXPECT_EQ(rowAt(450), 19);
  view->toTop();
  told();
  // Dragged: the rows follow the finger, and nothing is pressed.
  stage.drag({640, 460}, {640, 260});  // 300 units upward
  EXPECT_EQ(rowAt(50), 3);
  EXPECT_EQ(told(), Lines{});
  stage.drag({640, 360}, {642, 358});  // a trembling finger presses
  EXPECT_EQ(told(), (Lines{"row pings"}));
  stage.game.input.turnWheel(-1);
  stage.game.frame();
  EXPECT_EQ(rowAt(50), 4);
  told();
  EXPECT_TRUE(stage.pressText("18"));  // the test's player scrolls to what he presses
  EXPECT_EQ(told(), (Lines{"row pings"}));
  // The list becomes short while its end is shown.
  view->setPosition(0);
  for (size_t i = 3; i < rows.size(); ++i) destroy(rows[i]);
  stage.game.frame();
  EXPECT_EQ(rowAt(50), 0);
  EXPECT_EQ(view->position(), 1);
  stage.drag({640, 210}, {640, 240});
  EXPECT_EQ(told(), (Lines{"row pings"})) << "a finger that slides where nothing scrolls";
}

TEST(Controls, AThrownListRunsOnUntilItIsStopped) {
  Stage stage(R"(<panel>
    <column><button name="other" size="* 100" press="Probe.ping"/>
      <scroll name="list"><object size="400 9000" anchor="top"><button size="* *" press="Probe.ping"/></object></scroll></column>
    <Probe/>
  </panel>)");
  stage.game.frame();
  Input& input = stage.game.input;
  const Ref<ScrollView> view = findObject("list")->get<ScrollView>();
  const auto tap = [&](Vec2 place) {
    input.movePointer(place);
    input.button(0, true);
    stage.game.frame();
    input.button(0, false);
    stage.game.frame();
    return told();
  };
  // A quick finger, upward; true when the list runs on after it.
  const auto thrown = [&] {
    view->toTop();
    stage.drag({640, 600}, {640, 300}, 0.1f);
    const float left = view->position();
    stage.game.frame();
    return view->position() < left;
  };
  const auto rests = [&] {
    const float before = view->position();
    stage.game.frame();
    return view->position() == before;
  };
  told();
  ASSERT_TRUE(thrown());
  const float left = view->position();
  EXPECT_EQ(tap({640, 400}), Lines{}) << "the row that came along was not meant";
  EXPECT_GT(view->position(), left - 0.05f);
  EXPECT_TRUE(rests());
  EXPECT_EQ(tap({640, 400}), Lines{"panel pings"});

  const std::pair<const char*, std::function<void()>> ends[] = {
      {"time", [&] { stage.wait(2); }},
      {"another button", [&] { EXPECT_EQ(tap({640, 20}), Lines{"panel pings"}); }},
      {"the wheel", [&] { input.turnWheel(1); stage.game.frame(); }},
      {"new contents", [&] { view->toTop(); }},
      {"its end", [&] { view->setPosition(0.001f); stage.game.frame(); }},
      {"closed", [&] {
         findObject("list")->hide();
         stage.game.frame();
         findObject("list")->show();
         stage.wait(0.2f);
         EXPECT_EQ(view->position(), 1);
       }},
  };
  for (const auto& [what, end] : ends) {
    ASSERT_TRUE(thrown()) << what;
    end();
    EXPECT_TRUE(rests()) << what;
    stage.wait(0.3f);
    EXPECT_EQ(tap({640, 400}), Lines{"panel pings"}) << what;
  }
  // Who lets it lie before he lets go has put it where he wants it.
  view->toTop();
  input.movePointer({640, 600});
  input.button(0, true);
  stage.game.frame();
  input.movePointer({640, 300});
  stage.wait(0.3f);
  input.button(0, false);
  stage.game.frame();
  EXPECT_TRUE(rests());
}

TEST(Controls, AScrollViewCanGoSideways) {
  Stage stage(R"(<panel>
    <templates><button name="card" size="100 200" press="Probe.ping"><Probe/></button></templates>
    <scroll name="list" size="500 300" sideways="yes"/>
    <Probe object1="list" object2="card"/>
  </panel>)");
  const Ref<Object> list = findObject("list"), card = findObject("panel")->get<Probe>()->object2;
  std::vector<Ref<Object>> cards;
  for (int i = 0; i < 10; ++i) cards.push_back(create(card, list, {50 + 100.0f * static_cast<float>(i), 0}));
  stage.game.frame();
  const auto first = [&] {
    return std::ranges::find(cards, stage.game.pointer.at(stage.game.view().toScreen(list->toWorld({-200, 0})))) -
           cards.begin();
  };
  EXPECT_EQ(first(), 0);
  told();
  stage.drag({640, 360}, {440, 360});  // 300 units to the left
  EXPECT_EQ(first(), 3);
  EXPECT_EQ(told(), Lines{});
  list->get<ScrollView>()->setPosition(0);
  EXPECT_EQ(first(), 5);

  for (int i = 1; i < 10; ++i) destroy(cards[static_cast<size_t>(i)]);
  stage.game.frame();
  EXPECT_EQ(cards[0]->worldPlace(), list->worldPlace()) << "what fits stands in the middle";
}

TEST(Controls, FingersAreHeldApart) {
  Stage stage;
  Input& input = stage.game.input;
  input.touch(7, TouchPhase::began, {10, 10});
  input.touch(7, TouchPhase::moved, {14, 10});
  input.touch(9, TouchPhase::began, {100, 10});
  ASSERT_EQ(input.touches().size(), 2u);
  EXPECT_EQ(input.touches()[0].phase, TouchPhase::began);
  EXPECT_EQ(input.touches()[0].moved, (Vec2{4, 0}));
  stage.game.frame();
  EXPECT_EQ(input.touches()[0].phase, TouchPhase::still);
  input.touch(9, TouchPhase::moved, {90, 10});
  input.touch(7, TouchPhase::ended, {14, 10});
  EXPECT_EQ(input.touches()[1].moved, (Vec2{-10, 0}));
  stage.game.frame();
  ASSERT_EQ(input.touches().size(), 1u);
  EXPECT_EQ(input.touches()[0].finger, 9);
}
