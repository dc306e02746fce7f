// Whatever the player is given, and the heroes that join a campaign.
#include <gtest/gtest.h>

#include <set>

#include "data/tables.h"
#include "platform/game.h"
#include "store/catalogue.h"
#include "store/formulas.h"
#include "store/reward.h"
#include "store/roster.h"
#include "store/warehouse.h"

using Grants = GuDingShuJuHuoQu;

namespace {

// A game with all tables and an empty roster, as a campaign begins.
class Granting : public testing::Test {
 protected:
  Granting() {
    for (const std::string_view name : tableNames) writeTable(name);
    warehouse::capacity() = warehouse::allCells;
    for (int place = 0; place < roster::places; ++place) roster::freeSlot(place);
  }
  Game game_;
};

}  // namespace

TEST_F(Granting, ItemsAddUpAndConsumablesAreListedOnce) {
  Grants::CLCR("KuangShi", 5);
  EXPECT_EQ(ItemRecord("KuangShi").owned(), 5);
  EXPECT_EQ(consumables::listed(0), "");
  Grants::CLCR("TiLiYaoJi", 2);
  Grants::CLCR("GanLiang", 0);
  Grants::CLCR("TiLiYaoJi", 3);
  Grants::CLCR("TiLiYaoJi", -1);
  EXPECT_EQ(ItemRecord("TiLiYaoJi").owned(), 4);
  EXPECT_EQ(consumables::listed(0), "TiLiYaoJi");
  EXPECT_EQ(consumables::listed(1), "GanLiang");
  EXPECT_EQ(consumables::listed(2), "");
  consumables::spend("TiLiYaoJi", 3);
  EXPECT_EQ(consumables::listed(0), "TiLiYaoJi");
  consumables::spend("TiLiYaoJi");
  Grants::CLCR("FeiBiao", 1);
  Grants::CLCR("JingShenYaoJi", 1);
  EXPECT_EQ(consumables::listed(0), "JingShenYaoJi");
  for (int slot = 0; slot < consumables::slots; ++slot) consumables::listed(slot) = "other";
  Grants::CLCR("TiLiYaoJi", 1);
  EXPECT_EQ(ItemRecord("TiLiYaoJi").owned(), 1);
}

TEST_F(Granting, SkillBooksStackBySkillAndKind) {
  books::count(0) = 3;  // left over from a stack that is gone
  EXPECT_TRUE(Grants::JNCR(12, "主动"));
  EXPECT_TRUE(Grants::JNCR(12, "被动"));
  EXPECT_TRUE(Grants::JNCR(12, "主动"));
  EXPECT_EQ(books::count(0), 2);
  EXPECT_EQ(books::count(1), 1);
  EXPECT_EQ(books::kind(1), "被动");
  for (int slot = 0; slot < books::slots; ++slot) books::skill(slot) = 99;
  EXPECT_FALSE(Grants::JNCR(13, "主动"));
}

TEST_F(Granting, GearFillsTheLowestFreeCell) {
  for (int cell = 0; cell < 48; ++cell) warehouseCell(cell).write(Piece("YinJian"));
  EXPECT_FALSE(Grants::ZBCR("JuQueJian"));
  EXPECT_TRUE(warehouseCell(48).empty());
  Piece sold("YinJian");
  sold.growth.fill(7);
  warehouseCell(3).write(sold);
  SavedText("Grid_3") = "";
  EXPECT_TRUE(Grants::ZBCR("JuQueJian", 5));
  const Piece piece = warehouseCell(3).read();
  EXPECT_EQ(piece.tag, "JuQueJian");
  EXPECT_EQ(piece.enhance, 0);
  EXPECT_TRUE(piece.refine >= 80 && piece.refine <= 129) << piece.refine;
  for (const int trait : piece.traits) EXPECT_TRUE(trait >= 1 && trait <= 329) << trait;
  EXPECT_EQ(piece.growth, (std::array<int, 19>{}));
}

TEST_F(Granting, InADungeonBattleGearGoesIntoTheBag) {
  SavedText("ZhanYi_DiJunJinGong") = "地牢战斗";
  EXPECT_EQ(bag::capacity(), 30);
  SavedFloat("DiLaoCangKu_ZengFu") = 1.5f;
  SavedInt("DiLaoCangKu_Lv") = 3;
  EXPECT_EQ(bag::capacity(), 34);
  const struct {
    const char* tag;
    int grade;
  } cases[] = {{"JuQueJian", 5}, {"YiTianJian", 0}, {"YinJian", 0}};
  for (int cell = 0; const auto& [tag, grade] : cases) {
    EXPECT_TRUE(Grants::ZBCR(tag));
    const std::string quality = GearRecord(tag).quality();
    EXPECT_EQ(bagCell(cell).read().grade, quality == "传承" ? 6 : quality == "神器" ? 7 : grade) << tag;
    EXPECT_EQ(bagCell(cell++).tag(), tag);
  }
  EXPECT_TRUE(warehouseCell(0).empty());
  for (int cell = 0; cell < 34; ++cell) bagCell(cell).write(Piece("YinJian"));
  EXPECT_FALSE(Grants::ZBCR("JuQueJian"));
}

TEST_F(Granting, AnAccountOwnsOneCopyOfAnHeirloom) {
  Grants::CCCR("JuQueJian");
  EXPECT_EQ(heirlooms::owned("JuQueJian"), 0);
  Grants::CCCR("HuXiaoJian");
  EXPECT_EQ(heirlooms::owned("HuXiaoJian"), 1);
  const Piece copy = accountCopy("HuXiaoJian").read();
  EXPECT_TRUE(copy.refine >= 100 && copy.refine <= 119) << copy.refine;
  Grants::CCCR("HuXiaoJian");
  EXPECT_EQ(accountCopy("HuXiaoJian").read(), copy);
  EXPECT_EQ(ItemRecord("QiLing").owned(), 1000);
}

TEST_F(Granting, RewardsTellWhatWasGranted) {
  warehouse::capacity() = 1;
  const auto granted = grant({{Reward::Money, money::gold, 20000},
                              {Reward::Item, "LongZhu", 7, 13},
                              {Reward::Gear, "YinJian", 2},
                              {Reward::Heirloom, "HuXiaoJian"},
                              {Reward::PassiveBook, "9"}});
  ASSERT_EQ(granted.size(), 5u);
  EXPECT_EQ(granted[0].name, "金币");
  EXPECT_EQ(SavedInt(money::gold), 20000);
  EXPECT_EQ(granted[1].name, "龙珠");
  EXPECT_TRUE(granted[1].amount >= 7 && granted[1].amount <= 13);
  EXPECT_EQ(ItemRecord("LongZhu").owned(), granted[1].amount);
  EXPECT_FALSE(granted[2].kept);
  EXPECT_EQ(heirlooms::owned("HuXiaoJian"), 1);
  EXPECT_EQ(granted[4].name, "剑术精通");
  EXPECT_EQ(books::kind(0), "被动");
}

TEST_F(Granting, AUnitJoinsTheLowestFreePlace) {
  SavedInt("JunTuanDengJi") = 31;
  for (int place = 0; place < roster::places; ++place) roster::Member(place).number() = place;
  EXPECT_FALSE(Grants::JuSeJiaRu_ZhanYi("ZhaoYun", 12));
  roster::freeSlot(5);
  roster::Member(5).skill(11) = 99;
  EXPECT_TRUE(Grants::JuSeJiaRu_ZhanYi("ZhaoYun", 12));

  const roster::Member member(5);
  const Record hero("ZhaoYun");
  EXPECT_EQ(member.number(), 5);
  EXPECT_EQ(member.tag(), "ZhaoYun");
  EXPECT_EQ(member.level(), 12);
  EXPECT_EQ(member.profession(), hero.text("PRO"));
  EXPECT_EQ(member.quality("MAC"), 1.0f);
  EXPECT_EQ(member.stamina(), 100);
  EXPECT_EQ(member.action(), "未行动");
  EXPECT_EQ(roster::hired("ZhaoYun"), "玩家雇佣");
  EXPECT_EQ(member.skill(0), hero.integer("SKILL", 0));
  std::multiset<int> skills;
  for (int k = 0; k < roster::skillSlots; ++k) skills.insert(member.skill(k));
  EXPECT_EQ(skills.count(99), 0u);
  EXPECT_GE(skills.count(ProfessionRecord(hero.text("PRO")).skill(0)), 1u);
  for (const std::string_view part : gearParts) {
    const Piece piece = member.gear(part).read();
    EXPECT_TRUE(piece.refine >= 90 && piece.refine <= 100) << piece.refine;
    EXPECT_TRUE(piece.traits[0] >= 1 && piece.traits[0] <= 21) << piece.traits[0];
    EXPECT_TRUE(piece.traits[1] >= -10 && piece.traits[1] <= 21) << piece.traits[1];
    EXPECT_EQ(piece.traits[2] + piece.traits[3] + piece.enhance, 0);
  }
}

TEST_F(Granting, ANewMemberKeepsOnlyPreciousGear) {
  SavedInt("JunTuanDengJi") = 31;
  const auto join = [](const char* weapon, const char* armour) {
    SavedText("ZhaoYun_WEAPON") = weapon;
    SavedText("ZhaoYun_BODY") = armour;
    roster::freeSlot(0);
    EXPECT_TRUE(Grants::JuSeJiaRu_ZhanYi("ZhaoYun", 1));
  };
  join("JuQueJian", "LiangChanZhongJia");
  EXPECT_EQ(heroGear("JueSeWuQi", 0).tag(), "JuQueJian");
  EXPECT_EQ(heroGear("JueSeHuJia", 0).tag(), "YuLinJia");
  join("LiangChanPeiJian", "LongPi");
  const std::string weapon = heroGear("JueSeWuQi", 0).tag();
  EXPECT_TRUE(weapon == "YinQiang" || weapon == "LiuHeQiang") << weapon << ": his own kind, and not that of his record";
  EXPECT_EQ(heroGear("JueSeHuJia", 0).tag(), "LongPi");
}

TEST_F(Granting, TheResetOfADungeonLeavesTheCampaignsValues) {
  const roster::Member member(2);
  const auto fill = [&member] {
    member.stamina() = 40;
    member.action() = "已行动";
    member.kills() = 9;
    member.growth("HP") = 50;
    Piece worn("YinJian", 90, 2);
    worn.growth.fill(3);
    member.gear("JueSeShiPin").write(worn);
  };
  fill();
  YuZhiShuju::JuNeiFuJiaShuXingChuShiHua(2, "?");
  EXPECT_EQ(member.growth("HP"), 50);
  YuZhiShuju::JuNeiFuJiaShuXingChuShiHua(2, "地牢");
  EXPECT_EQ(member.growth("HP"), 0);
  EXPECT_EQ(member.stamina(), 40);
  EXPECT_EQ(member.action(), "已行动");
  EXPECT_EQ(member.kills(), 9);
  const Piece worn = member.gear("JueSeShiPin").read();
  EXPECT_EQ(worn.tag, "YinJian");
  EXPECT_EQ(worn.enhance, 2);
  EXPECT_EQ(worn.growth[growthIndex("ATK")], 0);
  EXPECT_EQ(worn.growth[growthIndex("BJSD")], 3);
  YuZhiShuju::JuNeiFuJiaShuXingChuShiHua(2, "战役");
  EXPECT_EQ(member.stamina(), 100);
  EXPECT_EQ(member.kills(), 0);
}

TEST_F(Granting, WhoLeavesTheRosterLeavesTheFormation) {
  for (int position = 0; position < roster::formationPlaces; ++position) roster::formation(position) = position;
  roster::formationState(4) = "重伤";
  roster::Member(4).number() = 4;
  roster::freeSlot(4);
  EXPECT_EQ(roster::formation(4), roster::nobody);
  EXPECT_EQ(roster::formationState(4), "正常");
  EXPECT_EQ(roster::formation(5), 5);
  EXPECT_FALSE(roster::Member(4).here());
}

TEST_F(Granting, OnlyHeroesOfTheNamedSideDieForGood) {
  roster::setHired("ZhaoYun", "敌人雇佣");
  YuZhiShuju::YingXiongZhuangTaiGaiBian_ZhanYi("ZhaoYun", true);
  EXPECT_EQ(roster::life("ZhaoYun"), "");
  YuZhiShuju::YingXiongZhuangTaiGaiBian_ZhanYi("ZhaoYun", false);
  EXPECT_EQ(roster::life("ZhaoYun"), "死亡");
  EXPECT_EQ(roster::hired("ZhaoYun"), "未雇佣");
  roster::setHired("TuFei_Jian", "玩家雇佣");
  YuZhiShuju::YingXiongZhuangTaiGaiBian_ZhanYi("TuFei_Jian", true);
  EXPECT_EQ(roster::life("TuFei_Jian"), "");
}

TEST_F(Granting, ARandomHeroIsAliveFreeAndNotOnOffer) {
  const auto heroes = Grants::SuoYouYingXiongTagHuoQu();
  for (const std::string& hero : heroes) roster::setHired(hero, "玩家雇佣");
  EXPECT_EQ(YuZhiShuju::HuoQuSuiJiYingXiong(), "");
  for (const char* hero : {"ZhaoYun", "LiYue", "GuiWuZhe", "SuoFeiYa", "QingChi"}) roster::setHired(hero, "未雇佣");
  roster::tavernOffer(9) = "LiYue";
  roster::life("GuiWuZhe") = "死亡";
  SavedInt("ShuaXinWeiZhaoMu") = 1;
  roster::recruited("ZhaoYun") = 0;
  roster::recruited("SuoFeiYa") = 1;
  roster::recruited("QingChi") = roster::killed;
  EXPECT_EQ(YuZhiShuju::HuoQuSuiJiYingXiong(), "SuoFeiYa");
  SavedInt("ShuaXinWeiZhaoMu") = 0;
  std::set<std::string> seen;
  for (int k = 0; k < 50; ++k) seen.insert(YuZhiShuju::HuoQuSuiJiYingXiong());
  EXPECT_EQ(seen, (std::set<std::string>{"ZhaoYun", "SuoFeiYa"}));
}
