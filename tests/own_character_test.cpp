// What the answers of the questionnaire make of the player's own character.
#include <gtest/gtest.h>

#include <algorithm>

#include "campaign/setup/own_character.h"
#include "platform/game.h"
#include "store/record.h"

namespace {

int his(const char* field) { return Record("PLAYEY_DaTa").integer(field); }

}  // namespace

TEST(OwnCharacter, GrowsWithinTheBoundsOfEachAnswer) {
  Game game;
  const struct {
    int question, choice;
    const char* attribute;
    int least, most;
  } cases[] = {
      {2, 1, "MHP", 10, 10}, {2, 3, "ATK", 11, 14}, {2, 3, "INT", -6, -4},  {3, 1, "ATK", 0, 0},
      {4, 2, "ATK", -6, -4}, {5, 4, "MHP", 5, 14},  {5, 4, "MAC", 0, 2},    {6, 2, "MHP", 145, 154},
      {6, 4, "DEF", 50, 54}, {1, 2, "MHP", 0, 0},   {2, 5, "MHP", 0, 0},  // no such answer
  };
  for (const auto& example : cases) {
    int least = 1000, most = -1000;
    for (int i = 0; i < 300; ++i) {
      ownCharacter::begin();
      ownCharacter::answer(example.question, example.choice);
      least = std::min(least, his(example.attribute) - 1);
      most = std::max(most, his(example.attribute) - 1);
    }
    EXPECT_EQ(least, example.least) << example.question << "_" << example.choice << " " << example.attribute;
    EXPECT_EQ(most, example.most) << example.question << "_" << example.choice << " " << example.attribute;
  }
}

TEST(OwnCharacter, LearnsWhatHisWeaponAndHisSupportGive) {
  Game game;
  const struct {
    int weapon, support;
    const char *word, *gear;
    int skills[4], passives[2], look;
  } cases[] = {
      {1, 1, "剑", "LiangChanPeiJian", {1, 2, 295, 0}, {31, 75}, 0},
      {1, 4, "剑", "LiangChanPeiJian", {1, 2, 0, 0}, {31, 205}, 0},
      {6, 2, "弓", "LiangChanGongJian", {9, 166, 294, 0}, {31, 247}, 3},
      {7, 3, "火器", "LiangChanHuoQiang", {23, 356, 296, 0}, {31, 251}, 4},
  };
  const Record he("PLAYEY_DaTa");
  for (const auto& example : cases) {
    ownCharacter::begin();
    ownCharacter::answer(1, example.weapon);
    ownCharacter::answer(7, example.support);
    EXPECT_EQ(he.text("WeaponType"), example.word);
    EXPECT_EQ(he.text("WEAPON"), example.gear);
    EXPECT_EQ(he.text("ACCESSORIES"), "LiLiangZhiJie");
    EXPECT_EQ(he.integer("DangQianPiFu"), example.look);
    for (int k = 0; k < 4; ++k) EXPECT_EQ(he.integer("SKILL", k), example.skills[k]) << example.word << k;
    for (int k = 0; k < 2; ++k) EXPECT_EQ(he.integer("BeiDong", k), example.passives[k]) << example.word << k;
  }
  // With all four places taken there is nothing to learn.
  SavedInt("PLAYEY_DaTa_SKILL_3") = 8;
  ownCharacter::answer(7, 1);
  EXPECT_EQ(he.integer("SKILL", 2), 296);
  EXPECT_EQ(he.integer("SKILL", 3), 8);
  EXPECT_EQ(he.integer("SKILL", 4), 0);
}

TEST(OwnCharacter, IsFinishedWithLimitsToGrowTo) {
  Game game;
  ownCharacter::begin();
  SavedInt("PLAYEY_DaTa_ATK") = 63;
  playerName() = "小明";
  ownCharacter::finish();
  EXPECT_EQ(Record("PLAYEY_DaTa").text("NAME"), "小明");
  EXPECT_EQ(his("ATK_SX"), 75);
  EXPECT_EQ(SavedInt("PLAYEY_ATK"), 63);
}

TEST(OwnCharacter, BeginsAnewWithoutATraceOfTheOldOne) {
  Game game;
  ownCharacter::begin();
  playerName() = "小明";
  SavedInt("PLAYEY_DaTa_SKILL_7") = 40;
  SavedInt("PLAYEY_DaTa_SKILL_1_Lv") = 3;
  SavedInt("PLAYEY_DaTa_JD_ATK") = 12;
  ownCharacter::answer(1, 5);
  ownCharacter::answer(6, 1);
  ownCharacter::begin();
  EXPECT_EQ(playerName(), "vu");
  EXPECT_EQ(his("ATK"), 1);
  EXPECT_EQ(his("SKILL_0"), 1);
  EXPECT_EQ(his("SKILL_7"), 0);
  EXPECT_EQ(his("SKILL_1_Lv"), 0) << "the next skill has earned no stars";
  EXPECT_EQ(his("JD_ATK"), 0);
  EXPECT_EQ(Record("PLAYEY_DaTa").text("WeaponType"), "剑");
}
