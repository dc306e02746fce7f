#include <gtest/gtest.h>

#include <algorithm>

#include "combat/attributes/calculator.h"
#include "hub/talent_hall.h"
#include "hub/talents.h"
#include "store/account.h"
#include "store/roster.h"
#include "tests/combat_field.h"
#include "tests/seen_town.h"

namespace {

struct Hall : SeenTown {
  Hall() {
    pressText("天赋殿");
    press("hide talent-tip");
  }
  void choose(const std::string& tag) { pressObject(tag + "-choice"); }
};

}  // namespace

TEST(Talents, RiseAsFarAsMoneyAndTheAccountAllow) {
  Hall hall;
  for (const Ref<Text>& talent : findOne<InnateSkillScript>()->InnateButtons) EXPECT_FALSE(talent->text.starts_with('\r'));
  SavedInt{money::gold} = 3000;
  hall.choose("JianJi");
  hall.press("InnateSkillScript.Innate_Up");
  EXPECT_EQ(SavedInt(money::gold), 0);
  EXPECT_EQ(hall.text("JianJi-talent"), "剑术\nLV:1/100");
  EXPECT_TRUE(hall.sees("3700"));
  EXPECT_FALSE(hall.canPress("InnateSkillScript.Innate_Up")) << "the account is at level 1";

  account::level() = 50;
  hall.choose("JianJi");
  hall.press("InnateSkillScript.Innate_Up_10");
  EXPECT_TRUE(hall.sees("金币不足"));
  SavedInt{money::gold} = 3700 + 4400 + 5100 + 100;
  hall.choose("JianJi");
  EXPECT_TRUE(hall.sees("升3级 共13200"));
  hall.press("InnateSkillScript.Innate_Up_10");
  EXPECT_EQ(SavedInt("JianJi_Lv"), 4);
  EXPECT_EQ(SavedInt(money::gold), 100);

  account::level() = 10;
  SavedInt{money::coupons} = 1000000;
  hall.choose("BaoJi");
  EXPECT_TRUE(hall.sees("当前最高可升级到:2\n"));
  EXPECT_TRUE(hall.sees("0点 → 0点")) << "the first level alone is not felt";
  hall.press("InnateSkillScript.Innate_Up_10");
  EXPECT_EQ(SavedInt("BaoJi_Lv"), 2) << "two levels for ten of the account";
  account::level() = 100;
  SavedInt("BaoJi_Lv") = 20;
  hall.choose("BaoJi");
  EXPECT_FALSE(hall.canPress("InnateSkillScript.Innate_Up"));
  EXPECT_EQ(Talent("BaoJi").rise(10), Talent::Answer::highest);
}

TEST(Talents, DoWhatTheySay) {
  Game game;
  beginNewGame();
  beginRun();
  const roster::Member hero(0);
  hero.level() = 30;
  roster::formation(0) = roster::nobody;  // a leader makes everybody stronger
  const auto measure = [&] {
    JueSeShuXingGuanLi numbers;
    numbers.HuoQuZuiDaZhaungTai(0);
    return numbers;
  };
  // Each level adds so much to the damage dealt, to what guards against it, and to the health.
  const struct {
    const char *talent, *part, *piece;
    float damage = 0.002f, guard = 0;
    int health = 0;
  } cases[] = {{"JianJi", "JueSeWuQi", "LiangChanPeiJian"},
               {"QiangJi", "JueSeWuQi", "LiangChanChangQiang"},
               {"DaoJi", "JueSeWuQi", "LiangChanPeiDao"},
               {"FuJi", "JueSeWuQi", "LiangChanZhanFu"},
               {"GongJi", "JueSeWuQi", "LiangChanGongJian"},
               {"MoFa", "JueSeWuQi", "LiangChanFaZhang"},
               {"HuoQi", "JueSeWuQi", "LiangChanHuoQiang"},
               {"ZhongDun", "JueSeWuQi", "ZhanDouZhongDun"},
               {"ZhongJia", "JueSeHuJia", "LiangChanZhongJia", -0.001f, 0.0025f},
               {"QingJia", "JueSeHuJia", "LiangChanQingJia", 0, 0.0015f},
               {"PiJia", "JueSeHuJia", "LiangChanPiJia", 0.0005f, 0.0008f},
               {"BuJia", "JueSeHuJia", "LiangChanFaPao", 0.001f, 0.0003f},
               {"ShengMing", "JueSeWuQi", "LiangChanPeiJian", 0, 0, 25}};
  for (const auto& each : cases) {
    hero.gear(each.part).write(Piece(each.piece, 100));
    const SavedInt level(each.talent, "_Lv");
    const JueSeShuXingGuanLi before = measure();
    level = 10;
    const JueSeShuXingGuanLi after = measure();
    level = 0;
    EXPECT_NEAR(after.TFShangHaiZengJiaLv - before.TFShangHaiZengJiaLv, each.damage * 10, 1e-4)
        << each.talent;
    EXPECT_NEAR(after.TFWuShangJianMianLv - before.TFWuShangJianMianLv, each.guard * 10, 1e-4)
        << each.talent;
    EXPECT_EQ(after.JS_MHP - before.JS_MHP, each.health * 10) << each.talent;
    const float share = std::max(each.damage, each.guard);
    EXPECT_EQ(Talent(each.talent).felt(10), each.health > 0 ? "50点" : shortest(share * 1000) + "%");
  }
  SavedInt("ZhongJia_Lv") = 20;
  EXPECT_NE(Talent("ZhongJia").details().find("每级增加:2.5点\r\n当前属性:50点\r\n"), std::string::npos);
  EXPECT_EQ(Talent("SouGua").effect(10), "0.1点");
}

TEST(Talents, MakeThePlayersCatapultsStronger) {
  Arena arena;
  const auto damage = [](std::string_view side, int talent) {
    SavedInt("TouShiCheQiangHua_Lv") = talent;
    rng().reseed(4);
    return spawnUnit({.tag = "TouShiChe", .side = side, .level = 12, .machine = true}).ShangHaiZengJiaLv;
  };
  EXPECT_NEAR(damage("Player", 100) - damage("Player", 0), 0.2f, 1e-4);
  EXPECT_EQ(damage("Enemy", 100), damage("Enemy", 0));
}

TEST(Talents, GiveBackMostOfWhatTheyCost) {
  Hall hall;
  SavedInt("JianJi_Lv") = 2;
  SavedInt{money::gold} = 0;
  SavedInt{money::coupons} = 999;
  hall.choose("JianJi");
  const auto reset = [&] {
    hall.press("InnateSkillScript.ResetButton_Qian");
    hall.press("InnateSkillScript.ResetButton");
  };
  reset();
  EXPECT_EQ(SavedInt(money::gold), 5360);
  EXPECT_EQ(SavedInt(money::coupons), 499);
  EXPECT_EQ(SavedInt("JianJi_Lv"), 0);
  EXPECT_FALSE(hall.canPress("InnateSkillScript.ResetButton_Qian")) << "nobody pays for nothing";
  hall.press("InnateSkillScript.Innate_Up");
  reset();
  EXPECT_TRUE(hall.sees("重置失败,点券不足500"));
  EXPECT_EQ(SavedInt("JianJi_Lv"), 1);
}
