#include <gtest/gtest.h>

#include "platform/game.h"
#include "platform/pictures/looks.h"

TEST(RecordPictures, ShowWhatTheTablesName) {
  Game game;
  const auto shape = [&](const char* path) {
    const Picture picture = game.pictures.find(path);
    return picture ? picture.source()->emblem.shape : "none";
  };
  // Class and weapon come before the name, so that a picture shows them even for a name without a look of its own.
  EXPECT_EQ(shape("TouXiang/琳"), "弓 GongJianShou 琳");
  EXPECT_EQ(shape("touxiang/琳"), "弓 GongJianShou 琳");
  EXPECT_NE(shape("TouXiang/小明"), "none") << "a player's own hero";
  EXPECT_NE(shape("ZhuangBei/EQUIP/Null"), "none");
  EXPECT_EQ(shape("TouXiang/"), "none") << "an empty slot";
  EXPECT_EQ(shape("WuQi/没有的武器"), "none");
  EXPECT_EQ(shape("SuoYouJueSePiFu/没有的皮肤"), "none");
  store().setString("PLAYEY_NAME", "小红");
  EXPECT_EQ(shape("TouXiang/小红"), "玩家") << "looks the same under any name";
}

TEST(RecordPictures, BanditsOfOneNameHoldTheirOwnWeapons) {
  Game game;
  const auto look = [&](const char* tag) {
    return Looks::people().find("person " + game.pictures.find("ZhanChang/" + std::string(tag)).source()->emblem.shape, 0);
  };
  EXPECT_EQ(look("TuFei_Fu").at("held"), "axe");
  EXPECT_EQ(look("TuFei_Qiang").at("held"), "spear");
  EXPECT_EQ(look("ShanZei_QiBing").at("mount"), "horse");
  EXPECT_FALSE(look("ShanZei_Qiang").contains("mount"));
  EXPECT_EQ(look("DaBai").at("beast"), "dog") << "two tables tell of it";
}
