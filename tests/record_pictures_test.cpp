#include <gtest/gtest.h>

#include <map>
#include <string>

#include "data/tables.h"
#include "platform/game.h"
#include "platform/pictures/looks.h"
#include "platform/pictures/painter.h"
#include "roster/portraits.h"
#include "startup/new_game.h"
#include "store/saved.h"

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
}

TEST(RecordPictures, ThePlayerIsNotTakenForTheHeroWhoseNameHeBears) {
  Game game;
  beginNewGame();
  for (const char* own : {"PLAYEY", "PLAYEY_DaTa"}) {
    SavedText(own, "_NAME") = "赵云";
    EXPECT_EQ(portraitOf(own).path(), "TouXiang/玩家") << own;
    EXPECT_EQ(fullFigureOf(own).path(), "QuanShenTu/玩家") << own;
  }
  EXPECT_EQ(portraitOf("ZhaoYun").path(), "TouXiang/赵云");
}

TEST(RecordPictures, BanditsOfOneNameHoldTheirOwnWeapons) {
  Game game;
  const auto look = [&](const char* tag) {
    const Picture picture = game.pictures.find("ZhanChang/" + std::string(tag));
    return Looks::people().find("person " + picture.source()->emblem.shape, 0);
  };
  EXPECT_EQ(look("TuFei_Fu").at("held"), "axe");
  EXPECT_EQ(look("TuFei_Qiang").at("held"), "spear");
  EXPECT_EQ(look("ShanZei_QiBing").at("mount"), "horse");
  EXPECT_FALSE(look("ShanZei_Qiang").contains("mount"));
  EXPECT_EQ(look("DaBai").at("beast"), "dog") << "two tables tell of it";
}

// Whoever has another name is somebody else, also at a glance.
TEST(RecordPictures, NobodyIsTakenForAnother) {
  Game game;
  std::map<std::string, Bitmap> seen;
  const auto apart = [](const Bitmap& a, const Bitmap& b) {
    int sum = 0;
    for (size_t k = 0; k < a.pixels().size(); ++k) {
      const Color &one = a.pixels()[k], &other = b.pixels()[k];
      for (const auto tone : {&Color::r, &Color::g, &Color::b}) {
        const int way = ((one.*tone - 100) * one.a - (other.*tone - 100) * other.a) / 255;  // on grey ground
        sum += way * way;
      }
    }
    return sum / static_cast<int>(3 * a.pixels().size());
  };
  for (const std::string folder : {"TouXiang/", "ZhanChang/"}) {
    seen.clear();
    for (const char* units : {"heroes", "beasts", "monsters", "buildings", "objects", "chapter1_units",
                              "chapter2_units", "chapter3_units", "chapter4_units", "chapter5_units"}) {
      for (const Table::Entry& entry : table(units).entries()) {
        if (entry.column != "{}_NAME:s" || !entry.value) continue;
        const std::string& name = std::get<std::string>(*entry.value);
        if (name.empty() || seen.contains(name)) continue;
        Bitmap picture = paint(game.pictures.find(folder + name).source()->emblem, 24, 24);
        for (const auto& [other, its] : seen) EXPECT_GT(apart(picture, its), 50) << folder << name << ", " << other;
        seen.emplace(name, std::move(picture));
      }
    }
  }
}
