// What players see of skills: a look without a picture, or one that never ends, would show only in a rare fight.
#include <gtest/gtest.h>

#include "combat/field/sights.h"
#include "combat/field/small_effects.h"
#include "data/tables.h"
#include "platform/controls.h"
#include "platform/game.h"
#include "platform/pictures/looks.h"
#include "platform/pictures/shapes.h"
#include "store/record.h"

TEST(SkillLooks, EverySkillIsSeen) {
  Game game;
  for (const std::string_view tag : table("skill_objects").tags()) {
    const Record row(tag, skillObjects());
    const std::string &look = row.text("look"), &tile = row.text("tile"), &tileLook = row.text("tile_look");
    const int motion = row.integer("motion");
    EXPECT_TRUE(sights::find(look, motion == 4 || motion == 6 ? "strikes" : "flies")) << tag << " " << look;
    EXPECT_TRUE(tile.empty() || sights::find(tileLook.empty() ? tile : tileLook, "lies")) << tag << " " << tile;
    EXPECT_TRUE(Looks::effects().has(look)) << look;
  }
}

TEST(SkillLooks, ArePaintedAndEndByThemselves) {
  Game game;
  int pictures = 0;
  const auto walk = [&](const Object& object, const auto& self) -> void {
    if (const Ref<Image> image = object.get<Image>()) {
      const std::string& words = image->picture.source()->emblem.shape;
      const Look look = Looks::effects().find(words, 0);
      const std::string shape = "effect." + (look.contains("effect") ? look.at("effect") : words);
      EXPECT_TRUE(Shapes::all().find(shape)) << shape;
      ++pictures;
    }
    if (object.name() == "strikes") {
      const Ref<TeXiaoLife> life = object.get<TeXiaoLife>();
      EXPECT_TRUE(life && life->lifeTime < 1) << object.parent()->name();
    }
    if (object.name() == "hits") {
      EXPECT_TRUE(object.get<HitEffectController>()) << object.parent()->name();
    }
    for (const auto& child : object.children()) self(*child, self);
  };
  walk(*game.scenes.findTemplate("skill-looks"), walk);
  EXPECT_GT(pictures, 38);
}

TEST(SkillLooks, StandUprightWhereverTheBlowGoes) {
  Game game;
  const auto seen = [](std::string_view look, Vec2 way) -> Object& {
    sights::show(sights::find(look, "strikes"), {}, way);
    return *Game::current().world.root().children().back();
  };
  for (const Vec2 way : {Vec2{-100, 0}, Vec2{0, 100}, Vec2{0, -100}, Vec2{-100, 100}})
    EXPECT_EQ(seen("fire", way).turn, 0);
  EXPECT_LT(seen("water", {-100, 0}).scale.x, 0) << "the wave runs on to the left";
  EXPECT_EQ(seen("blade", {0, 100}).turn, 90);
  const Object& blade = seen("blade", {-100, 0});
  EXPECT_EQ(blade.turn, 0);
  EXPECT_LT(blade.scale.x, 0);
}
