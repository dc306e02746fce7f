// What a start of the title and a new game write into the save.
#include <gtest/gtest.h>

#include <map>

#include "data/tables.h"
#include "platform/game.h"
#include "platform/object.h"
#include "startup/data_components.h"
#include "startup/new_game.h"
#include "startup/save_fixes.h"
#include "startup/table_order.h"
#include "store/catalogue.h"
#include "store/record.h"
#include "store/warehouse.h"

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
  SavedInt("YiTianJian_HuoQu") = 1;
  SavedText("BaWangQiang_ChaungChengHuoQu") = "已获取";
  SavedText("AoSiShenFu_ChaungChengHuoQu") = "未获取";
  writeGear();
  EXPECT_EQ(SavedText("YiTianJian_ChaungChengHuoQu"), "已获取");
  EXPECT_EQ(SavedInt("BaWangQiang_HuoQu"), 1);
  EXPECT_EQ(SavedInt("AoSiShenFu_HuoQu"), 0);
  EXPECT_EQ(SavedText("AoSiShenFu_ChaungChengHuoQu"), "未获取");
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

TEST(NewGame, FillsAnEmptiedSave) {
  Game game;
  SavedInt("DiLao_HuoBi") = 7;
  beginNewGame();
  EXPECT_EQ(SavedInt("DiLao_HuoBi"), 0);
  EXPECT_EQ(SavedInt("CleanUpDate"), 1);
  EXPECT_EQ(SavedText("PLAYEY_NAME"), "vu");
  EXPECT_EQ(SavedInt("PLAYEY_MONEY"), 3000);
  EXPECT_EQ(SavedInt("PLAYEY_MONEYA"), 1000);
  EXPECT_EQ(ItemRecord("ZhanYiTianFuShu").owned(), 55);
  EXPECT_EQ(ItemRecord("FengYingJiNengShu").owned(), 50);
  EXPECT_EQ(ItemRecord("YingXiongZhiZheng").owned(), 1);
  EXPECT_EQ(ItemRecord("YingXiongZhiZheng").name(), "英雄之证");
  int skills = 0, passives = 0;
  for (int id = 1; id < 400; ++id) {
    skills += SavedInt("ZhuDong_", id);
    passives += SavedInt("BeiDong_", id);
  }
  EXPECT_EQ(skills, 22);
  EXPECT_EQ(passives, 13);
  EXPECT_EQ(warehouse::capacity(), 48);
}

TEST(NewGame, LosesNothingAtTheNextStarts) {
  Game game;
  beginNewGame();
  GuDingShuJuHuoQu::CCCR("TianHongJian");  // one of those that were once recalled
  EXPECT_EQ(fixSave(), "");
  writeUnitsAndGear();
  writeTables();
  EXPECT_EQ(heirlooms::owned("TianHongJian"), 1);
  EXPECT_EQ(ItemRecord("NuanXinMangHe").owned(), 5);
  const auto first = contents();
  EXPECT_EQ(fixSave(), "");
  writeUnitsAndGear();
  writeTables();
  EXPECT_EQ(contents(), first);
}

TEST(SaveFixes, SettleWhatTheOldHellGave) {
  Game game;
  SavedInt("Zhang2_DiYu") = 3;
  SavedInt("PLAYEY_LV") = 40;
  SavedInt("PLAYEY_MONEY") = 2000000000;
  SavedInt("JianShu") = 30;
  SavedInt("ZhaoYun_ZhaoMu") = 1;
  const std::string notice = fixSave();
  EXPECT_NE(notice.find("结算后为:4000000\r\n"), std::string::npos) << notice;
  EXPECT_NE(notice.find("结算后为:40000\r\n"), std::string::npos) << notice;
  EXPECT_EQ(SavedInt("PLAYEY_MONEY"), 4000000);
  EXPECT_EQ(SavedInt("PLAYEY_MONEYA"), 40000);
  EXPECT_EQ(SavedInt("Zhang2_ZhongJiDiYu"), 3);
  EXPECT_FALSE(store().has("Zhang1_ZhongJiDiYu"));
  EXPECT_EQ(SavedInt("JianShu"), 0);
  EXPECT_EQ(SavedInt("ZhaoYun_ZhaoMu"), 0);
  EXPECT_EQ(SavedInt("ShiZhi_ZhaoMu"), 1);
  SavedInt("PLAYEY_MONEY") = 5;
  EXPECT_EQ(fixSave(), "");
  EXPECT_EQ(SavedInt("PLAYEY_MONEY"), 5);
}

TEST(SaveFixes, HoldLevelsAndRaiseOldHealthCaps) {
  Game game;
  SavedInt("PLAYEY_LV") = 100;
  SavedInt("HuoQi") = 101;
  SavedInt("ZhaoYun_MHP") = 800;
  SavedInt("ShiZhi_MHP") = 1000;
  SavedInt("ShiZhi_DaTa_MHP_SX") = 1000;
  EXPECT_EQ(fixSave(), "");
  EXPECT_EQ(SavedInt("HuoQi"), 100);
  EXPECT_EQ(SavedInt("ZhaoYun_DaTa_MHP_SX"), 2040);
  EXPECT_EQ(SavedInt("ShiZhi_DaTa_MHP_SX"), 1000);
  SavedInt("PLAYEY_LV") = 2000000000;
  EXPECT_NE(fixSave().find("100级"), std::string::npos);
  EXPECT_EQ(SavedInt("PLAYEY_LV"), 100);
}
