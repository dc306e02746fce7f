#include "platform/store.h"

#include <gtest/gtest.h>

#include <climits>
#include <filesystem>
#include <fstream>
#include <regex>
#include <string>

#include "platform/content.h"
#include "platform/game.h"
#include "platform/key.h"
#include "store/trial.h"

TEST(Store, ReadsMissingValuesAndKeepsWhatWasWritten) {
  Store store;
  EXPECT_EQ(store.getInt("a"), 0);
  EXPECT_EQ(store.getFloat("a"), 0.0f);
  EXPECT_EQ(store.getString("a"), "");
  EXPECT_EQ(store.getInt("level", 1), 1);
  EXPECT_EQ(store.getString("hired", "未雇佣"), "未雇佣");

  store.setString("hired", "");
  store.setInt("level", 0);
  EXPECT_EQ(store.getString("hired", "未雇佣"), "");
  EXPECT_EQ(store.getInt("level", 1), 0);

  store.setFloat("level", 2.5f);  // another kind takes the key over
  EXPECT_EQ(store.getInt("level"), 0);
  EXPECT_EQ(store.getFloat("level"), 2.5f);

  store.remove("level");
  EXPECT_FALSE(store.has("level"));
  store.clear();
  EXPECT_EQ(store.size(), 0u);
}

TEST(Store, SumsStopAtTheEndsOfTheRange) {
  Store store;
  store.setInt("money", INT_MAX - 5);
  EXPECT_EQ(store.addInt("money", 10), INT_MAX);
  EXPECT_EQ(store.addInt("debt", INT_MIN), INT_MIN);
  EXPECT_EQ(store.addInt("debt", -1), INT_MIN);
}

TEST(Trial, TakesBackWhatWasTriedOut) {
  Game game;
  store().setInt("funds", 5);
  store().setString("name", "before");
  const uint64_t seed = 4;
  rng().reseed(seed);
  {
    const Trial trial;
    store().addInt("funds", rng().between(1, 9));
    store().setInt("name", 3);
    store().remove("name");
    {
      const Trial within;
      store().setInt("funds", 70);
      store().setInt("later", 8);
    }
    EXPECT_LE(store().getInt("funds"), 5 + 9);
    EXPECT_FALSE(store().has("later"));
    store().setFloat("new", 0.5f);
  }
  EXPECT_EQ(store().getInt("funds"), 5);
  EXPECT_EQ(store().getString("name"), "before");
  EXPECT_FALSE(store().has("new"));
  const int drawn = rng().between(1, 1000000);
  rng().reseed(seed);
  EXPECT_EQ(rng().between(1, 1000000), drawn);
}

TEST(Key, JoinsPiecesAsTheyAre) {
  EXPECT_EQ(Key("JueSe_", 0).view(), "JueSe_0");
  EXPECT_EQ(Key("JiuGuanShiBing_", "_GuYongZhaungTai").view(), "JiuGuanShiBing__GuYongZhaungTai");
  EXPECT_EQ(Key(-12, "_TeXing", 3).view(), "-12_TeXing3");
  const std::string tail(200, 'x');
  EXPECT_EQ(Key("a", tail, 7).view(), "a" + tail + "7");
}

TEST(SavedValues, AreAssignedInWordsThatEveryCompilerTakes) {
  namespace fs = std::filesystem;
  const std::regex declaration(R"((^|[;{)]) *Saved(Int|Float|Text)\((\w+::)+\w+\) =[^=].*)");
  for (const char* folder : {"battle", "campaign", "combat", "dungeon", "hub", "inventory", "programs", "roster",
                             "startup", "store", "tests"}) {
    for (const auto& entry : fs::recursive_directory_iterator(contentFile(folder))) {
      std::ifstream source(entry.path());
      for (std::string line; std::getline(source, line);) {
        const bool wrong = line.find("Saved") != line.npos && std::regex_search(line, declaration);
        EXPECT_FALSE(wrong) << entry.path() << ": write SavedInt{...} = in\n" << line;
      }
    }
  }
}
