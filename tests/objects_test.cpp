// Objects and components: coming, being found, going, and what may happen in their callbacks.
#include <gtest/gtest.h>

#include <memory>
#include <random>

#include "platform/contacts.h"
#include "platform/sound/sounds.h"
#include "tests/stage.h"

using Lines = std::vector<std::string>;

namespace {

Lines names(const std::vector<Ref<Object>>& objects) {
  Lines names;
  for (const Ref<Object>& object : objects) names.push_back(object->name());
  return names;
}

}  // namespace

TEST(Objects, ASceneMakesAllBeforeAnyStarts) {
  Stage stage({{"first", R"(<panel><object name="a"><Probe/></object><object name="b" shown="no"><Probe/></object></panel>)"},
               {"second", R"(<panel shown="no"><object name="c"><Probe/></object></panel>)"}});
  EXPECT_EQ(told(), (Lines{"a is made", "b is made", "c is made"}));
  stage.game.frame();
  EXPECT_EQ(told(), (Lines{"a starts"}));
  findObject("c")->show();  // its panel is still closed
  stage.game.frame();
  EXPECT_EQ(told(), Lines{});
  findObject("b")->show();
  findObject("second")->show();
  stage.game.frame();
  findObject("b")->hide();
  findObject("b")->show();
  stage.game.frame();
  EXPECT_EQ(told(), (Lines{"b starts", "c starts"}));
}

TEST(Objects, ATemplateIsNoPartOfTheScene) {
  Stage stage(R"(<panel>
    <object name="target"/>
    <templates>
      <object name="soldier" tag="Enemy" size="100" shown="no">
        <Probe object1="soldier.arm" object2="target" number="7"/>
        <object name="soldier.arm"/>
        <button press="Probe.ping"/><BoxCollider size="50 50"/>
      </object>
    </templates>
    <Probe object1="soldier"/>
  </panel>)");
  stage.game.frame();
  EXPECT_EQ(told(), (Lines{"panel is made", "panel starts"}));
  EXPECT_EQ(findAll<Probe>().size(), 1u);
  EXPECT_TRUE(findTagged("Enemy").empty());
  EXPECT_FALSE(findObject("soldier"));
  EXPECT_FALSE(stage.canPress("Probe.ping"));
  const Ref<Object> soldier = findObject("panel")->get<Probe>()->object1;
  EXPECT_EQ(soldier->size, (Vec2{100, 100}));

  const Ref<Object> made = create(soldier, findObject("panel"), {10, 20});
  EXPECT_EQ(told(), (Lines{"soldier is made"}));  // before `create` returns
  EXPECT_EQ(made->place, (Vec2{10, 20}));
  const Ref<Probe> probe = made->get<Probe>();
  EXPECT_EQ(probe->number, 7);
  EXPECT_EQ(probe->object1, made->child("soldier.arm"));
  EXPECT_EQ(probe->object2, findObject("target"));
  stage.press("Probe.ping");
  EXPECT_EQ(told(), (Lines{"soldier starts", "soldier pings"}));
  EXPECT_EQ(names(findTagged("Enemy")), (Lines{"soldier"}));
  destroy(soldier);  // does nothing: it is not there
  stage.game.frame();
  EXPECT_TRUE(create(soldier, findObject("panel")));
}

// A shot copies itself with all that it has gathered.
TEST(Objects, ACloneOfALiveObjectRefersToItsOwnParts) {
  Stage stage;
  Probe& shot = stage.probe("shot", {5, 5});
  Probe& tail = stage.probe("tail", {1, 1}, shot.object());
  Probe& target = stage.probe("target");
  shot.number = 3;
  shot.object1 = tail.object();
  shot.probe = shot;
  shot.objects = {shot.object(), target.object(), tail.object()};
  Ref<Object> held = tail.object();  // also where no list names it
  shot.act = [held](Probe&, const std::string& what) { story.push_back(what + " with " + held->parent()->name()); };
  shot.object().opacity = 0.5f;
  shot.object().hide();
  stage.game.frame();
  told();

  const Ref<Object> copy = createAt(shot.object(), {100, 0});
  EXPECT_TRUE(copy->active());
  EXPECT_EQ(copy->worldPlace(), (Vec2{100, 0}));
  EXPECT_EQ(copy->opacity, 0.5f);
  const Ref<Probe> probe = copy->get<Probe>();
  const Ref<Object> copiedTail = copy->child("tail");
  EXPECT_EQ(probe->number, 3);
  EXPECT_NE(copiedTail, tail.object());
  EXPECT_EQ(probe->object1, copiedTail);
  EXPECT_EQ(probe->probe, probe);
  EXPECT_EQ(probe->objects, (std::vector<Ref<Object>>{copy, target.object(), copiedTail}));
  EXPECT_EQ(shot.object1, tail.object());
  destroy(shot.object());
  stage.game.frame();
  told();
  probe->ping();
  EXPECT_EQ(told(), (Lines{"shot pings", "pings with shot"}));
}

TEST(Objects, ComponentsOfHiddenAndNewObjectsCanBeCalled) {
  Stage stage;
  Probe& screen = stage.probe("screen");
  screen.object().hide();
  screen.call("count", 2);
  screen.call("count", 2.9f);
  screen.call("hear", std::string("you"));
  screen.after(0.1f, "ping");
  const Ref<Object> made = create(screen.object(), stage.game.scenes.field());
  made->get<Probe>()->call("count", 1);  // not started yet
  stage.wait(0.1f);
  EXPECT_EQ(told(), (Lines{"screen is made", "screen counts 2", "screen counts 4", "screen hears you", "screen is made",
                           "screen counts 5", "screen starts", "screen pings"}));
}

TEST(Objects, RestWhileTheyAreHidden) {
  Stage stage;
  Probe& probe = stage.probe("p");
  int frames = 0;
  probe.act = [&frames](Probe&, const std::string& what) { frames += what == "frame"; };
  for (const bool shown : {true, false, false, true}) {
    probe.object().show(shown);
    stage.game.frame();
  }
  EXPECT_EQ(frames, 2);
}

TEST(Objects, ADestroyedOneIsNotFoundButCanBeReadUntilTheFrameEnds) {
  Stage stage;
  Probe& wall = stage.probe("wall", {3, 4});
  wall.object().setTag("Cell");
  Probe& brick = stage.probe("brick", {1, 0}, wall.object());
  brick.object().setTag("Cell");
  stage.game.frame();
  wall.after(0, "ping");
  brick.after(0.05f, "ping");
  wall.object().moveIn(0.05f, {9, 9}, &brick, "ping");
  destroy(stage.probe("late").object(), 0.05f);
  told();

  const Ref<Probe> held = brick;
  destroy(wall.object());
  EXPECT_TRUE(findTagged("Cell").empty());
  EXPECT_FALSE(findObject("brick"));
  EXPECT_EQ(findAll<Probe>().size(), 1u);
  // Cells are cleared and laid anew in one frame.
  stage.probe("new").object().setTag("Cell");
  EXPECT_EQ(names(findTagged("Cell")), (Lines{"new"}));
  ASSERT_TRUE(held);
  EXPECT_EQ(held->object().worldPlace(), (Vec2{4, 4}));
  held->ping();
  stage.game.frame();
  EXPECT_FALSE(held);
  EXPECT_THROW(held->ping(), MissingReference);
  EXPECT_TRUE(findObject("late"));
  stage.wait(0.1f);
  EXPECT_FALSE(findObject("late"));
  EXPECT_EQ(told(), (Lines{"new is made", "brick pings", "late starts", "new starts"}));
}

TEST(Objects, WhatComesUnderADestroyedOneGoesWithIt) {
  Stage stage;
  Probe& gone = stage.probe("gone");
  Probe& moved = stage.probe("moved");
  Probe& saved = stage.probe("saved", {}, gone.object());
  destroy(gone.object());
  moved.object().setParent(gone.object());
  saved.object().setParent(stage.probe("other").object());  // too late
  const Ref<Object> made = create(stage.probe("model").object(), gone.object());
  stage.game.frame();
  EXPECT_FALSE(made);
  EXPECT_EQ(findAll<Probe>().size(), 2u);
  EXPECT_FALSE(findObject("moved"));
  EXPECT_TRUE(findObject("other")->children().empty());
}

TEST(Objects, SearchesByTagSeeOnlyWhatIsShownInOrderOfCreation) {
  Stage stage;
  Object& shape = stage.probe("shape").object();
  for (const char* name : {"a", "b", "c", "d"}) stage.probe(name).object().setTag("Cell");
  stage.probe("in shape", {}, shape).object().setTag("Cell");
  const auto cells = [] { return names(findTagged("Cell")); };
  EXPECT_EQ(cells(), (Lines{"a", "b", "c", "d", "in shape"}));
  shape.hide();
  findObject("b")->hide();
  EXPECT_EQ(cells(), (Lines{"a", "c", "d"}));
  EXPECT_TRUE(findObject("in shape"));
  EXPECT_EQ(findAll<Probe>().size(), 6u);
  // Another tag and back, another parent: the order stays.
  findObject("a")->setTag("cell");
  EXPECT_EQ(findOneTagged("Cell")->name(), "c");
  findObject("a")->setTag("Cell");
  findObject("c")->setParent(*findObject("d"));
  findObject("b")->show();
  EXPECT_EQ(cells(), (Lines{"a", "b", "c", "d"}));
  EXPECT_EQ(findOne<Probe>()->object().name(), "shape");
}

TEST(Objects, KeepTheirPlaceInTheWorldUnderAnotherParent) {
  Stage stage;
  Object& boat = stage.probe("boat", {100, 0}).object();
  boat.turn = 90;
  boat.scale = {2, 2};
  Object& man = stage.probe("man", {100, 40}).object();
  man.setParent(boat);
  EXPECT_EQ(man.place, (Vec2{20, 0}));
  EXPECT_EQ(man.worldPlace(), (Vec2{100, 40}));
  boat.place = {0, 0};
  EXPECT_EQ(man.worldPlace(), (Vec2{0, 40}));
  man.setParent(stage.game.scenes.field(), false);
  EXPECT_EQ(man.worldPlace(), (Vec2{20, 0}));
  EXPECT_THROW(boat.setParent(boat), std::logic_error);
}

TEST(Objects, AnErrorEndsOnlyItsCallback) {
  Errors errors;
  Stage stage(R"(<panel><object name="bad"><Probe/><button press="Probe.fail; Probe.ping"/></object></panel>)");
  Probe& bad = *findOne<Probe>();
  const auto fail = [](Probe& self, const std::string&) { self.object1->hide(); };
  told();
  bad.act = fail;
  stage.game.frame();  // start and frame
  bad.act = {};
  stage.press("Probe.fail");
  bad.after(0, "fail");
  bad.after(0, [&bad, fail] { fail(bad, ""); });
  bad.after(0, "ping");
  bad.after(0, "nothing");
  bad.object().moveIn(0, {}, &bad, "fail");
  stage.game.frame();
  EXPECT_EQ(told(), (Lines{"bad starts", "bad pings", "bad pings"}));
  const std::string none = ": a reference to Object is none";
  EXPECT_EQ(errors.list, (Lines{"Probe.onStart" + none, "Probe.onFrame" + none, "Probe.fail" + none,
                                "Probe has no operation \"nothing\"", "Probe.fail" + none,
                                "Probe.delayed function" + none, "Probe.fail" + none}));
}

TEST(Objects, ThatAreKeptOutliveTheirScene) {
  Stage stage(R"(<panel><object name="data"><Probe object1="panel"/></object></panel>)");
  const Ref<Object> data = findObject("data"), panel = findObject("panel");
  data->keep();
  stage.game.scenes.load("Consent");
  data->get<Probe>()->after(0.1f, "ping");
  EXPECT_TRUE(panel);  // the caller's code goes on in its scene
  stage.game.frame();
  EXPECT_FALSE(panel);
  EXPECT_TRUE(stage.game.scenes.isLoaded("consent"));
  stage.wait(0.2f);
  EXPECT_EQ(told().back(), "data pings");
  EXPECT_EQ(findObject("data"), data);
}

namespace {
struct CountingSpeaker : Speaker {
  static inline int playing_ = 0;
  int play(Clip, float, bool) override { return ++playing_; }
  void stop(int) override { --playing_; }
};
}  // namespace

TEST(Objects, FallSilentWithTheirOwnGame) {
  Stage outer;
  {
    Stage inner(R"(<panel><sound clip="cue/ready" plays="yes"/></panel>)");
    inner.game.sounds.setSpeaker(std::make_unique<CountingSpeaker>());
    inner.game.frame();
    EXPECT_EQ(CountingSpeaker::playing_, 1);
  }
  EXPECT_EQ(CountingSpeaker::playing_, 0);
  EXPECT_EQ(&Game::current(), &outer.game);
}

// Whatever a callback does to the objects around it, the game goes on.
TEST(Objects, AnythingMayHappenInAnyCallback) {
  for (unsigned seed = 1; seed <= 6; ++seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    Errors errors;  // references that are none
    Stage stage;
    std::mt19937 chance(seed);
    const auto below = [&chance](size_t end) { return end == 0 ? 0 : chance() % end; };
    const auto any = [&below]() -> Ref<Object> {
      const auto all = findAll<Probe>();
      return all.empty() ? Ref<Object>() : Ref<Object>(all[below(all.size())]->object());
    };
    int depth = 0;
    std::function<void(Probe&, const std::string&)> act = [&](Probe& self, const std::string& callback) {
      if (depth > 3 || below(callback == "frame" ? 4 : 2) != 0) return;
      const std::shared_ptr<void> deeper(&++depth, [&depth](void*) { --depth; });
      const Ref<Object> other = any();
      const size_t many = findAll<Probe>().size();
      switch (below(15)) {
        case 0: destroy(self.object()); break;
        case 1: destroy(other); break;
        case 2: case 3: if (many < 60) create(other, below(2) ? any() : Ref<Object>(stage.game.scenes.field()), {5, 5}); break;
        case 4: if (many < 60) createAt(self.object(), {static_cast<float>(below(50)), 0}); break;
        case 5: self.object().setParent(*other); break;  // an error when it is under itself
        case 6: other->show(!other->shown()); break;
        case 7: other->setTag(below(2) ? "a" : "b"); break;
        case 8: self.after(static_cast<float>(below(4)) / 60, "ping"); break;
        case 9: other->moveIn(static_cast<float>(below(4)) / 60, {1, 1}, &self, "ping"); break;
        case 10: other->get<Slider>()->setValue(static_cast<float>(below(5)) / 4); break;
        case 11: destroyComponent(other->get<Probe>()); break;
        case 12: destroyComponent(other->get<BoxCollider>()); break;
        case 13: other->add<BoxCollider>().size = {10, 10}; break;
        case 14: if (below(100) == 0) stage.game.scenes.load("Consent"); break;
      }
    };
    for (int frame = 0; frame < 120; ++frame) {
      for (size_t i = findAll<Probe>().size(); i < 20; ++i) {
        Probe& probe = stage.probe("p", {static_cast<float>(i) * 8, 0});
        probe.object().add<BoxCollider>().size = {10, 10};
        probe.object().add<Slider>().actions.list = {{Action::Kind::call, {}, probe, "ping", {}, {}}};
        probe.act = act;
      }
      frame % 3 ? static_cast<void>(stage.game.frame()) : stage.game.jump();
    }
    EXPECT_LT(stage.game.world.objects(), 500u);
    size_t shown = 0;
    for (const Ref<Object>& object : findTagged("a")) shown += object->active() && object->tag() == "a";
    EXPECT_EQ(shown, findTagged("a").size());
  }
}
