// Clips, and what they call on their way.
#include <gtest/gtest.h>

#include "platform/animation.h"
#include "tests/stage.h"

using Lines = std::vector<std::string>;

namespace {

// A figure that strikes, as scenes/animations.xml would describe it.
std::shared_ptr<const AnimationSet> figure() {
  AnimationSet set{"figure", {}};
  set.clips.push_back({"idle", "state", 0, 1, true, "", {}, {}});
  set.clips.push_back({"attack", "state", 1, 0.6f, false, "rest", {{0.25f, "count", 1}}, {}});
  set.clips.push_back({"rest", "", {}, 0.2f, false, "", {{0.1f, "hear", std::string("rest")}}, {}});
  set.clips.push_back({"cheer", "glad", 1.0f, 0.3f, true, "", {{0.2f, "ping", {}}},
                       {{ClipTrack::Of::y, 0, 10, 0, 0.1f}, {ClipTrack::Of::opacity, 1, 0.5f, 0, 0.3f}}});
  set.clips.push_back({"leave", "", {}, 0.1f, false, "", {{0.1f, "hide", {}}}, {}});
  return std::make_shared<AnimationSet>(std::move(set));
}

class Animation : public testing::Test {
 protected:
  Animation() {
    probe.quiet = true;
    Object& body = createObject("body", probe.object());  // the operations stand on the object above
    animator = body.add<Animator>();
    animator->setClips(figure());
    stage.game.frame();
    told();
  }
  Stage stage;
  Probe& probe = stage.probe("unit");
  Ref<Animator> animator;
};

}  // namespace

TEST_F(Animation, AHitLandsWhenItsClipReachesTheEvent) {
  animator->set("state", 1);
  probe.object().hide();  // on hidden figures too
  stage.wait(15.0f / 60);
  EXPECT_EQ(told(), Lines{});
  EXPECT_EQ(animator->playing(), "attack");
  stage.game.frame();
  EXPECT_EQ(told(), (Lines{"unit counts 1"}));
  animator->set("state", 1);  // nothing new
  stage.wait(0.45f);
  EXPECT_EQ(told(), (Lines{"unit hears rest"}));
  EXPECT_EQ(animator->playing(), "rest");
  // Away and back within a frame: once more, and once only.
  animator->set("state", 0);
  animator->set("state", 1);
  animator->speed = 0.5f;
  stage.wait(0.5f);
  EXPECT_EQ(told(), Lines{});
  stage.wait(0.1f);
  EXPECT_EQ(told(), (Lines{"unit counts 2"}));
}

TEST_F(Animation, AValueOfAnotherKindDoesNothing) {
  animator->set("state", 1);
  stage.game.frame();
  animator->set("state", false);
  animator->set("glad", 1);
  animator->set("unknown", 4);
  stage.game.frame();
  EXPECT_EQ(animator->playing(), "attack");
  EXPECT_EQ(animator->integer("state"), 1);
  animator->set("state", 0);
  stage.game.frame();
  EXPECT_EQ(animator->playing(), "idle");
  animator->set("glad", true);
  stage.wait(0.75f);
  EXPECT_EQ(told(), (Lines{"unit pings", "unit pings"}));
  EXPECT_EQ(animator->object().pose.shift.y, 10);
  EXPECT_EQ(animator->object().place.y, 0);  // looks are not places
  animator->set("glad", false);
  stage.game.frame();
  EXPECT_EQ(animator->playing(), "idle");
  EXPECT_EQ(animator->object().pose.opacity, 1);
}

TEST_F(Animation, APropertyGoesThereAndBack) {
  AnimationSet hop{"hop", {{"hop", "", {}, 0.2f, false, "", {}, {}}}};
  hop.clips[0].tracks = {{ClipTrack::Of::y, 0, 10, 0, 0.1f}, {ClipTrack::Of::y, 10, 0, 0.1f, 0.2f}};
  animator->setClips(std::make_shared<AnimationSet>(std::move(hop)));
  for (const float height : {0.0f, 10.0f, 0.0f}) {
    stage.game.frame();
    EXPECT_EQ(animator->object().pose.shift.y, height);
    stage.wait(5.0f / 60);
  }
}

TEST_F(Animation, WhoeverLooksToTheLeftStrikesToTheLeft) {
  AnimationSet set{"lunge", {{"lunge", "", {}, 0.1f, false, "", {}, {}}}};
  set.clips[0].tracks = {{ClipTrack::Of::x, 0, 30, 0, 0.1f}, {ClipTrack::Of::turn, 0, -12, 0, 0.1f}};
  Object& body = animator->object();
  body.mirrored = true;
  animator->setClips(std::make_shared<AnimationSet>(std::move(set)));
  stage.wait(0.2f);
  EXPECT_EQ(body.pose.shift.x, -30);
  EXPECT_EQ(body.pose.turn, 12);
}

TEST_F(Animation, AnEventMayChangeTheClips) {
  probe.act = [&](Probe&, const std::string& what) {
    if (what == "counts 1") animator->setClips(figure());
    if (what == "pings") animator->play("leave");
  };
  animator->set("state", 1);
  stage.wait(1);
  EXPECT_EQ(animator->playing(), "idle");
  animator->play("cheer");
  stage.wait(0.5f);
  EXPECT_EQ(told(), (Lines{"unit counts 1", "unit pings"}));
  EXPECT_FALSE(animator->object().shown());
  Errors errors;
  destroyComponent(Ref(probe));
  animator->play("attack");
  stage.wait(0.3f);
  EXPECT_EQ(errors.list.size(), 1u);
}
