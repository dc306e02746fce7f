// The data files: how they are read, and whether what they say fits together.
#include "data/tables.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <functional>
#include <map>
#include <set>
#include <sstream>

#include "data/pool.h"
#include "data/rows.h"
#include "platform/content.h"
#include "platform/game.h"
#include "store/catalogue.h"
#include "store/record.h"
#include "tests/own_content.h"

namespace {

// What a text throws when it is read as a table; "" when it is sound.
std::string faultOf(const std::string& text) {
  try {
    const Table table("sample", text);
    return "";
  } catch (const DataError& fault) {
    return fault.what();
  }
}

std::map<std::string, Store::Value> contents(const Store& store) {
  std::map<std::string, Store::Value> all;
  store.each([&all](const std::string& key, const Store::Value& value) { all[key] = value; });
  return all;
}

std::string whereIs(std::string_view file, const Table::Entry& entry) {
  return "data/" + std::string(file) + ".tsv, row " + std::to_string(entry.row) + ", " + std::string(entry.column);
}

// A copy of the game's data that a test may change.
class OwnData {
 public:
  OwnData() { std::filesystem::copy(data_, content_.folder / "data"); }
  void add(const std::string& name, const std::string& text) { content_.write("data/" + name + ".tsv", text); }
  void change(const std::string& name, const std::string& from, const std::string& to) {
    std::string text = readDataFile(name);
    const size_t at = text.find(from);
    ASSERT_NE(at, std::string::npos) << from;
    text.replace(at, from.size(), to);
    add(name, text);
  }

 private:
  const std::filesystem::path data_ = contentFile("data");  // before the game reads the copy
  const OwnContent content_;
};

}  // namespace

TEST(Table, WritesWhatItsPatternsSay) {
  const Table table("sample",
                    "# A comment,\r\n"
                    "# and another.\n"
                    "@tag\tName_{}:s\t{}_SKILL_*:i\tJiNeng*_{}:i\t{}_SCOPE:f\t{}_Tags*:s\t{}_Type:s\n"
                    "Yun\t赵云\\r\\n\\t\\\\\t3,-,-5\t\t1\ta,b\t!\n"
                    "106\t\"\"\t0\t7\t0.05\t\t\"\"");
  Store store;
  store.setInt("Yun_SKILL_1", 99);
  store.setString("Yun_Type", "old");
  table.write(store);
  const std::map<std::string, Store::Value> expected = {
      {"Name_Yun", "赵云\r\n\t\\"}, {"Yun_SKILL_0", 3}, {"Yun_SKILL_1", 99},  {"Yun_SKILL_2", -5},
      {"Yun_SCOPE", 1.0f},          {"Yun_Tags0", "a"}, {"Yun_Tags1", "b"},   {"Name_106", ""},
      {"106_SKILL_0", 0},           {"JiNeng0_106", 7}, {"106_SCOPE", 0.05f}, {"106_Type", ""},
  };
  EXPECT_EQ(contents(store), expected);
}

TEST(Table, NamesThePlaceOfEveryFault) {
  const std::string header = "# sample\n@tag\t{}_ATK:i\t{}_ZengFu:f\t{}_SKILL_*:i\t{}_NAME:s\n";
  const struct {
    std::string text, fault;
  } cases[] = {
      {header + "A\t1\t0.5\t1,2\tx\n", ""},
      {"", "row 0: the header is missing"},
      {"tag\t{}_ATK:i\n", "row 1, column 1 (tag): the header must begin with @tag"},
      {"@tag\t{}_ATK\n", "row 1, column 2 ({}_ATK): the header must end with :i, :f or :s"},
      {"@tag\tATK:i\n", "row 1, column 2 (ATK:i): the header has no {} for the tag"},
      {header + "A\t1.5\t\t\t\n", "row 3, column 2 ({}_ATK:i): '1.5' is not a whole number"},
      {header + "A\t3000000000\t\t\t\n", "row 3, column 2 ({}_ATK:i): '3000000000' is not a whole number"},
      {header + "A\t\tnan\t\t\n", "row 3, column 3 ({}_ZengFu:f): 'nan' is not a number"},
      {header + "A\t\t\t1,,2\t\n", "row 3, column 4 ({}_SKILL_*:i): the list has an empty place"},
      {header + "A\t\t\t\ta\\x\n", "row 3, column 5 ({}_NAME:s): a \\ must be followed by r, n, t or \\"},
      {header + "A\t\t\t\t\xd5\xd4\n", "row 3, column 5 ({}_NAME:s): the text is not UTF-8"},
      {header + "A\t\t\t\t\xed\xa0\x80\n", "row 3, column 5 ({}_NAME:s): the text is not UTF-8"},
      {header + "A\t1\t\t\n", "row 3: the row has 4 cells, the header 5"},
      {header + "A\t\t\t\t\nA\t\t\t\t\n", "row 4, column 1 (@tag): 'A' has a row already"},
      {header + "\t1\t\t\t\n", "row 3, column 1 (@tag): '' is no tag"},
  };
  for (const auto& [text, fault] : cases)
    EXPECT_EQ(faultOf(text), fault.empty() ? "" : "data/sample.tsv, " + fault) << text;
}

TEST(Tables, ADamagedFileStopsTheStart) {
  OwnData data;
  data.change("trainings", "\t2000\n", "\t2o00\n");
  try {
    loadTables();
    FAIL() << "the damage went unnoticed";
  } catch (const DataError& fault) {
    EXPECT_STREQ(fault.what(),
                 "data/trainings.tsv, row 3, column 4 ({}_BuDuiXunLianXiaoHAo:i): '2o00' is not a whole number");
  }
}

TEST(Tables, NoFileIsLeftForLater) {
  OwnData data;
  data.add("brand_new", "@tag\t{}_ATK:i\nYun\tx\n");
  EXPECT_THROW(loadTables(), DataError);
}

// A download or an unpacking that broke off leaves a file that may still read well.
TEST(Tables, AFileThatLostItsEndStopsTheStart) {
  OwnData data;
  expectWholeContent();
  data.change("recipes", "\nWuShenJie", "\n# a remark of one's own\nWuShenJie");
  expectWholeContent();
  const std::string text = readDataFile("recipes");
  data.add("recipes", text.substr(0, text.find("\nWuShenJie") + 1));
  EXPECT_THROW(expectWholeContent(), std::runtime_error);
}

TEST(Tables, ADesignersChangeShowsAtTheNextStart) {
  Game game;
  writeTable("trainings");
  EXPECT_EQ(Record(0).integer("BuDuiXunLianXiaoHAo"), 2000);
  OwnData data;
  data.change("trainings", "\t2000\n", "\t1999\n");
  writeTable("trainings");
  EXPECT_EQ(Record(0).integer("BuDuiXunLianXiaoHAo"), 1999);
}

// Every tag and number that one table names stands in another, but for the few that are meant to name nothing.
TEST(Tables, NothingIsNamedThatDoesNotExist) {
  Game game;
  for (const std::string_view name : tableNames) writeTable(name);
  const auto exists = [](const std::string& prefix, const std::string& suffix) {
    return [=](const std::string& named) { return store().has(prefix + named + suffix); };
  };
  const auto skill = exists("Skill_", "");
  const auto passive = exists("", "_BeiDongJieShao");
  const auto trait = exists("", "_CiTiaoJieShao");
  const auto gear = exists("Equip_", "");
  const auto item = exists("", "_DaoJuNAME");
  const auto unit = exists("", "_NAME");
  const auto profession = exists("Name_ZhiYe_", "");

  using Exists = std::function<bool(const std::string&)>;
  const std::map<std::string_view, Exists> columns = {
      {"{}_SKILL_*:i", skill},    {"JiNeng*_{}:i", skill}, {"{}_TiHuan:i", skill},   {"{}_BeiDong_*:i", passive},
      {"BeiDong*_{}:i", passive}, {"{}_SKILL:i", trait},   {"{}_WEAPON:s", gear},    {"{}_BODY:s", gear},
      {"{}_ACCESSORIES:s", gear}, {"{}_CaiLiao*:s", item}, {"{}_PRO:s", profession}, {"{}_summons_*:s", unit},
      {"{}_gear_*:s", gear},
  };
  // Professions without a record, and a monster whose hide is no piece of equipment.
  const std::set<std::string> nameNothing = {"ShiTou",           "DiaoLou", "ShiXueMoFu",  "TuFeiLangQiBing",
                                             "ZhongZhuangFaShi", "NvCiKe",  "QiangPaoShi", "ShiRenHuanTi_HuJia"};
  std::set<std::string_view> checked;
  std::vector<std::string_view> names(tableNames.begin(), tableNames.end());
  names.insert(names.end(), {"skill_objects", "gear_boxes"});
  for (const std::string_view name : names) {
    for (const Table::Entry& entry : table(name).entries()) {
      const auto column = columns.find(entry.column);
      if (column == columns.end()) continue;
      checked.insert(entry.column);
      const auto* number = std::get_if<int32_t>(&*entry.value);
      const std::string named = number ? std::to_string(*number) : std::get<std::string>(*entry.value);
      if (named == "0" || named.empty() || nameNothing.contains(named)) continue;
      EXPECT_TRUE(column->second(named)) << whereIs(name, entry) << ": " << named << " does not exist";
    }
  }
  for (const std::string_view tag : table("recipes").tags()) EXPECT_TRUE(gear(std::string(tag))) << "recipe of " << tag;
  for (const std::string_view tag : table("skills").tags())
    EXPECT_EQ(Record(tag, skillObjects()).text("name"), SkillRecord(tag).name()) << "skill_objects, " << tag;
  for (const std::string_view tag : table("battle_talks").tags()) {
    const std::string who(tag.substr(0, tag.find_last_not_of("_0123456789") + 1));  // TAG, or TAG_CHAPTER_PLACE
    EXPECT_TRUE(who == "ZhuJue" || unit(who)) << tag << " speaks in battle_talks";
  }
  for (const char* name : {"passives", "traits"})
    for (const Table::Entry& entry : table(name).entries())
      EXPECT_NE(std::get<std::string>(*entry.value).find(':'), std::string::npos)
          << whereIs(name, entry) << " has no name";
  EXPECT_EQ(checked.size(), columns.size()) << "a column changed its name";

  const auto check = [](std::string_view name, const auto& pool, const Exists& known) {
    for (const auto& entry : pool) {
      std::ostringstream named;
      named << entry;
      EXPECT_TRUE(named.str() == "0" || known(named.str())) << "data/pools.tsv, " << name << ": " << named.str();
    }
  };
  using Lists = GuDingShuJuHuoQu;
  for (const NumberPool* pool : {&Lists::GuDingShuJuHuoQu_KeHuoDeCiTiaoKu, &Lists::GuDingShuJuHuoQu_PuTongCiTiao,
                                 &Lists::GuDingShuJuHuoQu_GaoJiCiTiao, &Lists::GuDingShuJuHuoQu_XiYouCiTiao})
    check("traits", *pool, trait);
  for (const NumberPool* pool :
       {&Lists::GuDingShuJuHuoQu_KeHuoDeZhuDongJiNengKu, &Lists::GuDingShuJuHuoQu_XiaoGuaiKeHuoDeZhuDongJiNengKu})
    check("skills", *pool, skill);
  for (const NumberPool* pool :
       {&Lists::GuDingShuJuHuoQu_KeHuoDeBeiDongJiNengKu, &Lists::GuDingShuJuHuoQu_KeShiYongBeiDongJiNengKu,
        &Lists::GuDingShuJuHuoQu_XiaoGuaiKeHuoDeBeiDongJiNengKu})
    check("passives", *pool, passive);
  for (const TagPool* pool : {&Lists::ZhuangBeiTags, &Lists::ZhuangBeiTags_ChuanCheng,
                              &Lists::ZhuangBeiTags_SuoYouChuanCheng, &Lists::ZhuangBeiTags_ShiShi})
    check("equipment", *pool, gear);
  for (const TagPool* pool :
       {&Lists::WuPinTags_DiLao_0, &Lists::WuPinTags_DiLao_1, &Lists::WuPinTags_DiLao_2, &Lists::WuPinTags_QiTa_0,
        &Lists::WuPinTags_QiTa_1, &Lists::WuPinTags_QiTa_2, &Lists::WuPinTags_QiTa_A, &Lists::WuPinTags_QiTa_B,
        &Lists::WuPinTags_QiTa_C, &Lists::GuDingShuJuHuoQu_SuoYouSuCai, &Lists::GuDingShuJuHuoQu_PuTongSuCai,
        &Lists::GuDingShuJuHuoQu_XiYouSuCai, &Lists::GuDingShuJuHuoQu_ZhenGuiSuCai,
        &Lists::GuDingShuJuHuoQu_SuoYouCaiLiao, &Lists::GuDingShuJuHuoQu_SuoYouXioHaoPin})
    check("items", *pool, item);
  for (const TagPool* pool : {&Lists::GuDingShuJuHuoQu_SuoYouYingXiongTag, &Lists::GuDingShuJuHuoQu_SuoYouDiRenTag})
    check("units", *pool, unit);

  // The other lists, too, hold gear, items or units.
  const std::string lists = readDataFile("pools");
  for (Rows rows("pools", lists); rows.next();)
    for (std::string_view entries = rows.cells()[1]; !entries.empty();) {
      const std::string entry(cutOff(entries, ',')), named = entry.substr(0, entry.find('*'));
      const bool number = named.find_first_not_of("0123456789-") == named.npos;
      EXPECT_TRUE(number || named == "PLAYEY" || gear(named) || item(named) || unit(named))
          << "data/pools.tsv, " << rows.cells()[0] << ": " << named;
    }
}

// What gets lost shows here: a row as a gap in the numbers, or as a name that other tables still use (above); a cell as
// one that every record of its kind needs, since the game would read nothing or 0.
TEST(Tables, AreComplete) {
  Game game;
  for (const std::string_view name : tableNames) writeTable(name);
  for (auto [name, number] : {std::pair("skills", 1), {"passives", 1}, {"traits", 1}, {"trainings", 0}}) {
    for (const std::string_view tag : table(name).tags()) EXPECT_EQ(tag, std::to_string(number++)) << name;
  }
  const std::vector<std::string> ofUnits = {"{}_NAME", "{}_PRO", "{}_MHP", "{}_ATK", "{}_INT", "{}_DEF", "{}_MAC", "{}_CS",
                                            "{}_MOVE", "{}_WEAPON", "{}_BODY", "{}_ACCESSORIES", "{}_YONGJIN"};
  const std::vector<std::string> ofGear = {"Equip_{}", "{}_KIND", "{}_TYPE", "{}_QUALITY", "{}_ATK", "{}_INT", "{}_CS",
                                           "{}_DEF", "{}_MAC", "{}_HP", "{}_MP", "{}_MOVE", "{}_GOLD"};
  const std::vector<std::string> ofItems = {"{}_DaoJuNAME", "{}_KIND", "{}_GOLD", "{}_DURGSTATE"};
  const std::map<std::string_view, std::vector<std::string>> needed = {
      {"heroes", ofUnits},         {"beasts", ofUnits},         {"monsters", ofUnits},       {"buildings", ofUnits},
      {"objects", ofUnits},        {"chapter1_units", ofUnits}, {"chapter2_units", ofUnits}, {"chapter3_units", ofUnits},
      {"chapter4_units", ofUnits}, {"chapter5_units", ofUnits}, {"special_weapons", ofGear}, {"basic_weapons", ofGear},
      {"armour", ofGear},          {"accessories", ofGear},     {"materials", ofItems},      {"consumables", ofItems},
      {"skills", {"Skill_{}", "{}_ATTACKRANGE", "{}_SCOPERANGE", "{}_CONSUM", "{}_SCOPE", "{}_CD", "{}_SCOPERANGEINTRODUCE"}},
      {"passives", {"{}_BeiDongJieShao"}},
      {"traits", {"{}_CiTiaoJieShao"}},
      {"trainings", {"{}_BuDuiXunLianName", "{}_BuDuiXunLianJieShao", "{}_BuDuiXunLianXiaoHAo"}},
      {"talents", {"{}_Name", "{}_LeiXing", "{}_ZengFu", "{}_XiaoHaoZengFu", "{}_DengJiYaoQiu", "{}_MaxLv", "{}_JieShao"}},
      {"professions", {"Name_ZhiYe_{}", "JieShao_ZhiYe_{}"}},
      {"recipes", {"{}_CaiLiao0", "{}_CaiLiaoShuLiang0", "{}_JinBi", "{}_DianQuan"}}};
  for (const auto& [name, keys] : needed) {
    for (const std::string_view tag : table(name).tags()) {
      for (std::string key : keys) {
        key.replace(key.find("{}"), 2, tag);
        EXPECT_TRUE(store().has(key)) << "data/" << name << ".tsv has no " << key;
      }
    }
  }
}
