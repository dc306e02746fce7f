// Boxes that begin to touch.
#include <gtest/gtest.h>

#include "platform/contacts.h"
#include "tests/stage.h"

using Lines = std::vector<std::string>;

namespace {

Probe& box(Stage& stage, const std::string& name, Vec2 place, float size = 10) {
  Probe& probe = stage.probe(name, place);
  probe.quiet = true;
  probe.object().add<BoxCollider>().size = {size, size};
  return probe;
}

}  // namespace

TEST(Contacts, AreToldOncePerEntering) {
  Stage stage;
  Probe& shot = box(stage, "shot", {0, 0});
  Probe& wall = box(stage, "wall", {100, 0});
  told();
  shot.object().moveIn(1, {200, 0});
  stage.wait(1);
  EXPECT_EQ(told(), (Lines{"shot touches wall", "wall touches shot"}));
  shot.object().moveIn(0.5f, {100, 0});
  stage.wait(1);
  EXPECT_EQ(told().size(), 2u);
  // Switched off and on, hidden and shown, and made where it stands.
  const Ref<BoxCollider> collider = wall.object().get<BoxCollider>();
  for (int step = 0; step < 6; ++step) {
    if (step == 0) collider->enabled = false;
    if (step == 1) collider->enabled = true;
    if (step == 2) shot.object().hide();
    if (step == 3) shot.object().show();
    if (step == 4) collider->enabled = false;
    if (step == 5) create(shot.object(), stage.game.scenes.field(), shot.object().place);
    stage.game.frame();
    const Lines entered{"shot touches wall", "wall touches shot"}, twins{"shot touches shot", "shot touches shot"};
    std::erase(story, "shot is made");
    EXPECT_EQ(told(), step == 5 ? twins : step % 2 ? entered : Lines{}) << step;
  }
}

// The shot breaks on the first of them, and still both were hit.
TEST(Contacts, OfOneFrameAreAllDeliveredInTheOrderOfCreation) {
  Stage stage;
  for (const char* name : {"a", "b", "c", "d"}) box(stage, name, {0, 0}, 1).object().hide();
  Probe& shot = box(stage, "shot", {0, 0});
  stage.game.frame();
  told();
  shot.act = [](Probe& self, const std::string& what) {
    if (!what.starts_with("touches")) return;
    destroy(self.object());
    if (const Ref<Object> c = findObject("c")) destroyComponent(c->get<BoxCollider>());  // gets none
  };
  findObject("d")->place = {5, 0};
  for (const char* name : {"d", "c", "b", "a"}) findObject(name)->show();
  stage.game.frame();
  std::erase_if(story, [](const std::string& line) { return line.find("shot") == std::string::npos; });
  EXPECT_EQ(told(), (Lines{"a touches shot", "shot touches a", "b touches shot", "shot touches b", "d touches shot",
                           "shot touches d"}));
}

TEST(Contacts, OfSeveralThatMovedComeInTheOrderOfCreationToo) {
  Stage stage;
  for (const char* name : {"a", "b", "c", "d"}) box(stage, name, {*name % 2 ? 0.0f : 50.0f * static_cast<float>(*name - 'a'), 0});
  stage.game.frame();
  for (const char* name : {"d", "b"}) findObject(name)->place = {1, 1};
  told();
  stage.game.frame();
  EXPECT_EQ(told(), (Lines{"a touches b", "b touches a", "a touches d", "d touches a", "b touches c", "c touches b",
                           "b touches d", "d touches b", "c touches d", "d touches c"}));
}

TEST(Contacts, BoxesTouchWhereTheyOverlap) {
  const struct { Vec2 place; float turn, scale; bool touches; } cases[] = {
      {{9, 9}, 0, 1, true},   {{10, 0}, 0, 1, false}, {{0, -10}, 0, 1, false}, {{14, 0}, 0, 2, true},
      {{12, 0}, 45, 1, true}, {{12, 12}, 0, 1, false}, {{8.4f, 8.4f}, 45, 1, true}, {{8.7f, 8.7f}, 45, 1, false}};
  for (const auto& [place, turn, scale, touches] : cases) {
    Stage stage;
    box(stage, "a", {0, 0});
    Object& other = box(stage, "b", place).object();
    other.turn = turn;
    other.scale = {scale, scale};
    told();
    stage.game.frame();
    EXPECT_EQ(!told().empty(), touches) << place.x << " " << place.y << " turned by " << turn;
  }
}
