// What a start of the title and a new game write into the save.
#include <gtest/gtest.h>

#include <map>

#include "data/tables.h"
#include "inventory/warehouse.h"
#include "platform/game.h"
#include "platform/object.h"
#include "startup/data_components.h"
#include "startup/table_order.h"
#include "store/catalogue.h"
#include "store/record.h"

namespace {

std::map<std::string, Store::Value> contents() {
  std::map<std::string, Store::Value> all;
  store().each([&all](const std::string& key, const Store::Value& value) { all[key] = value; });
  return all;
}

}  // namespace

TEST(TableOrder, TwoStartsGiveTheSameSave) {
  Game game;
  writeUnitsAndGear();
  writeTables();
  const auto first = contents();
  EXPECT_GT(first.size(), 21000u);
  writeUnitsAndGear();
  writeTables();
  EXPECT_EQ(contents(), first);
}

TEST(TableOrder, NoTableWritesAKeyOfAnother) {
  std::map<std::string_view, std::string_view> owner;
  for (const std::string_view name : tableNames)
    for (const Table::Entry& entry : table(name).entries())
      EXPECT_TRUE(owner.emplace(entry.key, name).second)
          << entry.key << " is in " << name << " and " << owner[entry.key];
}

TEST(TableOrder, FirstRefinementsAreRolledOnceForEveryUniquePiece) {
  Game game;
  SavedInt("YiTianJian_JingLian") = 120;
  writeGear();
  int refined = 0;
  store().each([&refined](const std::string& key, const Store::Value&) { refined += key.ends_with("_JingLian"); });
  EXPECT_EQ(refined, 224);
  for (const std::string& tag : GuDingShuJuHuoQu::ZhuangBeiTags) {
    const int refine = accountCopy(tag).read().refine;
    EXPECT_TRUE(tag == "YiTianJian" ? refine == 120 : refine >= 85 && refine <= 99) << tag << " " << refine;
  }
}

TEST(TableOrder, OwnedPiecesCarryBothMarks) {
  Game game;
  heirlooms::owned("YiTianJian") = 1;
  heirlooms::mark("BaWangQiang") = "已获取";
  heirlooms::mark("AoSiShenFu") = "未获取";
  writeGear();
  EXPECT_EQ(heirlooms::mark("YiTianJian"), "已获取");
  EXPECT_EQ(heirlooms::owned("BaWangQiang"), 1);
  EXPECT_EQ(heirlooms::owned("AoSiShenFu"), 0);
  EXPECT_EQ(heirlooms::mark("AoSiShenFu"), "未获取");
}

TEST(TableOrder, ANewGameIsCompleteFromTheStart) {
  Game game;
  writeNewGameTables();
  EXPECT_EQ(warehouse::capacity(), 48);
  EXPECT_TRUE(GuDingShuJuHuoQu::ZBCR("JuQueJian"));
  // Heroes have the skills of their profession, in the tables' record and in the account's copy.
  const ProfessionRecord profession(Record("ZhaoYun").text("PRO"));
  for (const char* tag : {"ZhaoYun", "ZhaoYun_DaTa"}) {
    const Record hero(tag);
    bool found = false;
    for (int k = 0; k < 12; ++k) found = found || hero.integer("SKILL", k) == profession.skill(0);
    EXPECT_TRUE(found) << tag;
  }
  const auto first = contents();
  writeUnitsAndGear();
  writeTables();
  EXPECT_EQ(contents(), first);
}

TEST(TableOrder, TheAccountsCopyOfAHeroKeepsItsGrowth) {
  Game game;
  writeNewGameTables();
  const Record copy("ZhaoYun_DaTa");
  EXPECT_EQ(copy.integer("ATK"), Record("ZhaoYun").integer("ATK"));
  EXPECT_EQ(copy.integer("ATK_SX"), Record("ZhaoYun").integer("ATK"));
  SavedInt("ZhaoYun_DaTa_ATK") = 99;
  SavedInt("ZhaoYun_ATK") = 1;
  writeTables();
  EXPECT_EQ(copy.integer("ATK"), 99);
  EXPECT_NE(Record("ZhaoYun").integer("ATK"), 1);
}

TEST(TableOrder, TheTitlesDataObjectWritesUnitsAndGear) {
  Game game;
  auto made = std::make_unique<Object>("data");
  made->add<ROLEDATA_1>();
  made->add<ROLEDATA_5>();
  made->add<ZhaungBeiShuJu>();
  Object& object = game.world.root().addChild(std::move(made));
  game.world.enter(object);
  game.world.create(object);
  EXPECT_EQ(Record("TuFei_Jian").text("NAME"), "土匪");
  EXPECT_TRUE(store().has(Key(table("chapter5_units").tags()[0], "_NAME")));
  EXPECT_FALSE(store().has("Equip_YinJian"));
  game.frame();
  EXPECT_TRUE(store().has("Equip_YinJian"));
  EXPECT_GE(accountCopy("YiTianJian").read().refine, 85);
}
