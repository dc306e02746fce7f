// Frames, delayed calls, moves, and the jump over frames in which nothing happens.
#include <gtest/gtest.h>

#include <limits>
#include <random>

#include "platform/animation.h"
#include "platform/contacts.h"
#include "tests/stage.h"

using Lines = std::vector<std::string>;

TEST(Time, SecondsAreWholeFrames) {
  const float none = std::numeric_limits<float>::quiet_NaN(), endless = std::numeric_limits<float>::infinity();
  const std::pair<float, Tick> cases[] = {{0, 1},   {-3, 1},   {none, 1},  {0.01f, 1}, {0.1f, 6},
                                          {0.3f, 18}, {0.5f, 30}, {1.2f, 72}, {10, 600},  {endless, 1'000'000'000'000'000}};
  for (const auto& [seconds, frames] : cases) EXPECT_EQ(framesIn(seconds), frames) << seconds;
  Stage stage;
  Probe& probe = stage.probe("p");
  probe.after(0.1f, "ping");
  stage.wait(5.0f / 60);
  EXPECT_EQ(told(), (Lines{"p is made", "p starts"}));
  stage.game.frame();
  EXPECT_EQ(told(), (Lines{"p pings"}));
}

TEST(Time, EqualTimesRunInTheOrderInWhichTheyWereAskedFor) {
  Stage stage;
  Probe& a = stage.probe("a");
  Probe& b = stage.probe("b");
  stage.game.frame();
  told();
  a.after(0.2f, "count", 10);
  b.after(0.1f, "ping");
  a.after(0.1f, "count", 1);
  a.after(0.1f, "count", 1);  // a second call of one name
  b.after(0.1f, [&] { story.push_back("a function"); });
  a.after(0.1f, "hear", std::string("words"));
  b.after(0.15f, "hear", std::string("never"));
  b.after(0.15f, "ping");
  b.cancel("hear");
  Probe& c = stage.probe("c");
  a.after(0.3f, [&] { destroyComponent(Ref(c)); });
  c.after(0.3f, "ping");  // too late
  c.quiet = true;
  told();
  stage.wait(0.3f);
  EXPECT_EQ(told(), (Lines{"b pings", "a counts 1", "a counts 2", "a function", "a hears words", "b pings", "a counts 12"}));
}

TEST(Time, NoTimeAtAllMeansTheNextFrame) {
  Stage stage;
  Probe& probe = stage.probe("p");
  probe.quiet = true;
  stage.game.frame();
  told();
  probe.act = [](Probe& self, const std::string& what) {
    if (what == "pings") self.after(0, "ping");
  };
  probe.after(0, "ping");
  EXPECT_EQ(told(), Lines{});
  for (int frame = 0; frame < 3; ++frame) {
    stage.game.frame();
    EXPECT_EQ(told(), (Lines{"p pings"}));
  }
}

TEST(Time, MovesEndExactlyOnTheirTarget) {
  Stage stage;
  Probe& listener = stage.probe("listener");
  Object& unit = stage.probe("unit", {0.1f, 0}).object();
  stage.game.frame();
  told();
  const Vec2 target{333.3f, -77.7f};
  unit.moveIn(0.5f, target, &listener, "count", 1);
  stage.wait(0.25f);
  EXPECT_NEAR(unit.place.x, 166.7f, 0.1f);
  stage.wait(0.25f);
  EXPECT_EQ(unit.place, target);
  EXPECT_FALSE(unit.moving());
  unit.moveAt(100, target, &listener, "count", 1);  // no way to go
  stage.game.frame();
  EXPECT_EQ(told(), (Lines{"listener counts 1", "listener counts 2"}));

  unit.place = {0, 0};
  unit.moveAt(100, {30, 40}, &listener, "hear", std::string("never"));
  stage.wait(0.1f);
  unit.moveAt(100, {30, 40}, &listener, "count", 1);  // replaces it
  unit.hide();                                        // and goes on
  stage.wait(23.0f / 60);
  EXPECT_EQ(told(), Lines{});
  stage.game.frame();
  EXPECT_EQ(told(), (Lines{"listener counts 3"}));

  unit.moveIn(0.1f, {0, 0}, &listener, "count", 1);
  destroyComponent(Ref(listener));
  stage.wait(0.1f);
  EXPECT_EQ(unit.place, (Vec2{0, 0}));
  EXPECT_EQ(told(), Lines{});
}

TEST(Time, AMoveKeepsItsWayUnderAnotherParent) {
  Stage stage;
  Object& boat = stage.probe("boat", {50, 0}).object();
  Object& man = stage.probe("man").object();
  man.moveIn(0.2f, {100, 0});
  stage.wait(0.1f);
  man.setParent(boat);
  EXPECT_EQ(man.worldPlace(), (Vec2{50, 0}));
  stage.wait(0.05f);
  EXPECT_EQ(man.worldPlace(), (Vec2{75, 0}));
  stage.wait(0.05f);
  EXPECT_EQ(man.worldPlace(), (Vec2{100, 0}));
}

namespace {

std::shared_ptr<const AnimationSet> blows() {
  AnimationSet set{"blows", {}};
  set.clips.push_back({"rest", "state", 0, 2.7f, true, "", {{0.31f, "ping", {}}}, {}});
  set.clips.push_back({"blow", "state", 1, 0.8f, false, "rest", {{0, "count", 1}, {0.433f, "count", 1}}, {}});
  return std::make_shared<AnimationSet>(std::move(set));
}

// Units with clips walk into one another, wait, hide and strike, all by chance; returns what happened when.
Lines lifeOfACrowd(unsigned seed, bool jumping, int& frames) {
  Stage stage;
  const auto clips = blows();
  std::mt19937 chance(seed);
  const auto below = [&chance](unsigned end) { return static_cast<float>(chance() % end); };
  Lines diary;
  const auto act = [&](Probe& self, const std::string& what) {
    if (what == "frame") return;
    diary.push_back(std::to_string(stage.game.now()) + " " + self.object().name() + " " + what);
    if (what == "pings" && below(10) != 0) return;
    const Ref<Animator> animator = self.object().get<Animator>();
    switch (static_cast<int>(below(8))) {
      case 0: self.object().moveAt(below(500) + 100, {below(300), below(40)}, &self, "ping"); break;
      case 1: self.after(below(100) / 20, "count", 1); break;
      case 2: animator->set("state", 1 - animator->integer("state")); break;
      case 3: animator->speed = below(4) / 2 + 0.2f; break;
      case 4: self.object().show(below(3) != 0); break;
      case 5: self.object().get<BoxCollider>()->enabled = below(4) != 0; break;
      case 6: if (findAll<Probe>().size() < 5) createAt(self.object(), {below(300), 0})->moveIn(1, {0, 0}); break;
      case 7: if (self.number > 6) destroy(self.object(), 0.5f); break;
    }
  };
  for (int i = 0; i < 3; ++i) {
    Probe& probe = stage.probe("u" + std::to_string(i), {static_cast<float>(i) * 70, 0});
    probe.act = act;
    probe.object().add<BoxCollider>().size = {30, 30};
    probe.object().add<Animator>().setClips(clips);
    probe.after(static_cast<float>(i) / 3, "count", 1);
  }
  for (frames = 0; stage.game.now() < 3000; ++frames) jumping ? stage.game.jump() : static_cast<void>(stage.game.frame());
  std::erase_if(diary, [](const std::string& line) { return std::stoi(line) > 2900; });
  return diary;
}

}  // namespace

// A press, a start, a contact, a frame, a delayed call, a move and a clip, all in one frame, which is the scene's last.
TEST(Time, AFrameHasItsOrder) {
  Stage stage(R"-(<panel><Probe/><button press="Probe.hear(a press)"/></panel>)-");
  Probe& probe = stage.probe("p");
  probe.quiet = true;
  probe.object().add<BoxCollider>().size = {10, 10};
  probe.object().add<Animator>().setClips(blows());
  stage.game.input.movePointer({640, 360});
  stage.game.input.button(0, true);
  stage.game.frame();
  told();

  probe.act = [](Probe&, const std::string& what) {
    if (what != "frame") return;
    story.push_back("its frame");
    Game::current().scenes.load("Consent");
  };
  probe.object().get<Animator>()->set("state", 1);
  probe.object().moveIn(0, {0, 0}, &probe, "hear", std::string("a move"));
  probe.after(0, "hear", std::string("a delayed call"));
  createObject("wall").add<BoxCollider>().size = {10, 10};
  stage.probe("new", {99, 99});
  stage.game.input.button(0, false);
  told();
  stage.game.frame();
  EXPECT_EQ(told(), (Lines{"panel hears a press", "new starts", "p touches wall", "its frame", "p hears a delayed call",
                           "p hears a move", "p counts 1"}));
  EXPECT_FALSE(findOne<Probe>());
}

TEST(Time, AJumpLeavesOutOnlyFramesInWhichNothingHappens) {
  int jumps = 0, frames = 0;
  for (const unsigned seed : {1, 2, 3, 4, 631, 934, 2094, 2185, 2303}) {
    const Lines slow = lifeOfACrowd(seed, false, frames);
    EXPECT_GT(slow.size(), 10u);
    EXPECT_EQ(lifeOfACrowd(seed, true, jumps), slow) << "seed " << seed;
    EXPECT_LT(jumps, frames / 2);
  }
}

TEST(Time, AJumpPassesOverNothingThatWasDoneBetweenTwoFrames) {
  Stage stage(R"(<panel><Probe quiet="yes"/><button press="Probe.ping"/></panel>)");
  Probe& shot = stage.probe("shot", {-9, 0});
  for (Object* object : {&shot.object(), &stage.probe("wall").object()}) object->add<BoxCollider>().size = {1, 1};
  Probe& screen = stage.probe("screen");
  screen.object().hide();
  stage.wait(0.1f);
  findOne<Probe>()->after(100, "hear");  // never comes
  told();
  screen.object().show();
  stage.game.jump();
  EXPECT_EQ(told(), (Lines{"screen starts"}));
  stage.game.input.movePointer({640, 360});
  for (const bool down : {true, false}) {
    stage.game.input.button(0, down);
    stage.game.jump();
  }
  EXPECT_EQ(told(), (Lines{"panel pings"}));
  stage.wait(0.1f);
  shot.object().moveIn(1, {9, 0});
  for (int jumps = 0; jumps < 40; ++jumps) stage.game.jump();
  EXPECT_EQ(told(), (Lines{"shot touches wall", "wall touches shot"}));
  EXPECT_LT(stage.game.seconds(), 5);
}

TEST(Time, AJumpPassesOverMereLooks) {
  Stage stage(R"(<panel><camera name="camera" at="0 0"/><bar/></panel>)");
  Probe& probe = stage.probe("p");
  stage.wait(0.1f);
  told();
  probe.object().moveIn(10, {500, 0}, &probe, "ping");
  probe.after(4, "ping");
  const Tick begin = stage.game.now();
  int jumps = 0;
  for (; story.size() < 2; ++jumps) stage.game.jump();
  EXPECT_EQ(stage.game.now() - begin, 600u);
  EXPECT_LT(jumps, 10);
}
