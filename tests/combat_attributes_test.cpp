// The attribute calculator on the real tables.
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>

#include "combat/attributes/calculator.h"
#include "combat/attributes/modifiers.h"
#include "data/tables.h"
#include "platform/game.h"
#include "store/record.h"
#include "store/roster.h"

namespace {

class Attributes : public testing::Test {
 protected:
  Attributes() {
    for (const std::string_view table : tableNames) writeTable(table);
    store().setInt("0Hero_JueSeHaoMa", 999);
    store().setInt("JueSeDengJi_3", 10);
    store().setString("JueSe_3", "ShenXinYue");
  }
  Game game;
  JueSeShuXingGuanLi who;
};

TEST_F(Attributes, ARosterHeroAddsUpAllSources) {
  const Record record("ShenXinYue");
  store().setString("JueSeWuQi_3", "LiangChanPeiJian");
  store().setInt("JueSeWuQiJingLian_3", 100);
  store().setInt("JueSe_ATK_3", 7);
  who.HuoQuZuiDaZhaungTai(3);
  const int sword = GearRecord("LiangChanPeiJian").integer("ATK");
  EXPECT_GT(sword, 0);
  // A level is worth a tenth of the strength; a profession without a row of its own gives 10.
  EXPECT_EQ(who.JS_ATK,
            whole(static_cast<float>(record.integer("ATK")) / 100 * 100 + static_cast<float>(10 + 7 + sword)));
  EXPECT_EQ(who.NextExp, 150);
  EXPECT_EQ(store().getFloat("JueSe_PinZhi_MAC_3"), 1.0f) << "missing qualities are mended";
  EXPECT_EQ(who.JS_JiNengWeiLi[0], 0) << "a roster hero has only the skills that it has learned";
}

TEST_F(Attributes, PassivesMoveUpAndSpeakForThemselves) {
  for (const auto& [slot, passive] : {std::pair{1, 5}, {3, 9}})
    store().setInt(Key("JueSeBeiDong", slot, "_3"), passive);
  store().setInt("JueSeJiNeng12_3", 1);
  who.HuoQuZuiDaZhaungTai(3);
  EXPECT_EQ(who.JS_BeiDongTag, (std::array{5, 9, 0, 0, 0, 0}));
  EXPECT_EQ(who.JS_BeiDong0, "大盾");
  EXPECT_EQ(who.JS_BeiDong1, "<color=red>剑术精通</color>") << "no sword";
  EXPECT_EQ(who.JS_JiNengDaiHao[12], 0) << "only a bond gives this one";
}

TEST_F(Attributes, ALeaderScalesEveryHeroButNotInDungeons) {
  who.HuoQuZuiDaZhaungTai(3);
  const int alone = who.JS_MHP;
  store().setString("JueSe_0", "Leader");
  store().setInt("Leader_MHP", 510);
  store().setInt("0Hero_JueSeHaoMa", 0);
  who.HuoQuZuiDaZhaungTai(3);
  EXPECT_EQ(who.JS_MHP, whole((1020.0f / 2550 + 1) * static_cast<float>(alone)));
  store().setString("ZhanYi_DiJunJinGong", "地牢战斗");
  who.HuoQuZuiDaZhaungTai(3);
  EXPECT_EQ(who.JS_MHP, alone);
}

TEST_F(Attributes, AffinityGivesSkillsAndPassives) {
  store().setInt("ShenXinYue_HaoGan", 6);
  who.HuoQuZuiDaZhaungTai(3);
  EXPECT_EQ(who.part(Source::BD, Attribute::ATK), 150);
  EXPECT_EQ(who.JS_JiNengDaiHao[0], 182);
  EXPECT_EQ(who.JS_JiNengDaiHao[1], 43);
  EXPECT_EQ(who.JS_BeiDongTag[0], 29);
  EXPECT_EQ(who.JS_BeiDongTag[1], 24);
  EXPECT_GT(who.JS_JiNengWeiLi[1], 0) << "what is given is computed like what is learned";
}

// One trait on a fresh calculator of this level.
TEST_F(Attributes, TraitsChangeWhatTheyShould) {
  struct Case {
    int trait;
    std::function<void(JueSeShuXingGuanLi&)> before;
    std::function<float(const JueSeShuXingGuanLi&)> value;
    float expected;
  };
  const auto part = [](Source source, Attribute attribute) {
    return [=](const JueSeShuXingGuanLi& w) { return static_cast<float>(w.part(source, attribute)); };
  };
  const auto damage = [](const JueSeShuXingGuanLi& w) { return w.TFShangHaiZengJiaLv; };
  const auto resistance = [](const JueSeShuXingGuanLi& w) { return static_cast<float>(w.JS_YiChangZhuangTaiDiKang); };
  const auto nothing = [](JueSeShuXingGuanLi&) {};
  const auto soulSet = [](JueSeShuXingGuanLi& w) {
    w.Bodytag = "ShiHunYiDZ";
    w.Accessoriestag = "ShiHunJieDZ";
  };
  const auto guard = [](const JueSeShuXingGuanLi& w) { return w.TFWuShangJianMianLv; };
  const auto hands = [](const char* right, const char* left) {
    return [=](JueSeShuXingGuanLi& w) {
      w.Weapontag = right;
      w.Bodytag = left;
    };
  };
  const Case cases[] = {
      {6, nothing, part(Source::ZBTX, Attribute::INT), 7},
      {3, nothing, part(Source::ZBTX, Attribute::ATK), 8},
      {230, nothing, part(Source::ZBTX, Attribute::HP), -110},
      {158, [](auto& w) { w.ZhuangBeiTeXing(63); }, resistance, 50},
      {63, [](auto& w) { w.ZhuangBeiTeXing(158); }, resistance, 550},
      {149, [](auto& w) { w.part(Source::Equip, Attribute::CS) = 90; }, damage, 1.8f},
      {149, [](auto& w) { w.part(Source::BD, Attribute::CS) = 30; }, damage, 1.3f},
      {243, [](auto& w) { w.Weapontag = "ShuMuDun"; }, [](auto& w) { return w.TFFaShangJianMianLv; }, 0.15f},
      {290, [](auto&) { store().setInt("DuShenYinZhangDZ_XiaoGuoChongZhi", 4); }, damage, 0.5f},
      {301, [](auto&) { store().setInt("JueSe_BJSD_0", 100); }, [](auto& w) { return w.BaoJiShangHaiJiaCheng; }, 2},
      // What belongs together is stronger together.
      {171, [](auto& w) { w.Accessoriestag = "JiuWei"; }, [](auto& w) { return w.JS_HpHuiFu; }, 110},
      {174, [](auto& w) { w.Accessoriestag = "WuShenJie"; }, part(Source::ZBTX, Attribute::CS), 10},
      {174, [](auto& w) { w.Accessoriestag = "JiuWei"; }, part(Source::ZBTX, Attribute::CS), 0},
      {270, [](auto& w) { w.Bodytag = "YueGuangKaiDZ"; }, [](auto& w) { return w.JS_MpHuiFu; }, 10},
      {163, hands("", "TianHongJian"), [](auto& w) { return w.JS_MpHuiFu; }, 20},
      {244, hands("YiLiFuRenDZ", "YiDeFuRenDZ"), guard, 0.5f},
      {260, hands("YiDeFuRen", "YiLiFuRen"), guard, 0.1f},
      {260, hands("YiLiFuRen", "YiDeFuRen"), guard, 0.1f},
      {260, hands("YiLiFuRen", "YiLiFuRen"), guard, 0},
      {306, soulSet, [](auto& w) { return w.JS_XiXueLv; }, 0.2f},
      {306, soulSet, part(Source::ZBTX, Attribute::MOVE), 1},
      {0, nothing, damage, 1},
      {-7, nothing, damage, 1},
      {329, nothing, damage, 1},
  };
  for (const Case& one : cases) {
    JueSeShuXingGuanLi fresh;
    fresh.JS_LV = 10;
    one.before(fresh);
    EXPECT_EQ(fresh.ZhuangBeiTeXing(one.trait), one.trait);
    EXPECT_FLOAT_EQ(one.value(fresh), one.expected) << "trait " << one.trait;
  }
  who.JS_JiNengDaiHao[2] = 9;
  who.ZhuangBeiTeXing(69);
  EXPECT_EQ(who.JS_JiChuGongJiJuLiZengJia[2], 2);
  EXPECT_EQ(who.JS_JiChuGongJiJuLiZengJia[3], 0);
}

TEST_F(Attributes, EachMasteryHasItsWeapon) {
  const std::pair<int, const char*> masteries[] = {{9, "LiangChanPeiJian"},  {10, "LiangChanZhanFu"},
                                                   {11, "LiangChanChangQiang"}, {12, "LiangChanGongJian"},
                                                   {14, "LiangChanPeiDao"},  {20, "LiangChanHuoQiang"}};
  for (const auto& [passive, weapon] : masteries) {
    JueSeShuXingGuanLi fresh;
    fresh.Weapontag = weapon;
    fresh.BeiDongJiNeng(passive, true);
    EXPECT_FLOAT_EQ(fresh.TFShangHaiZengJiaLv, 1.15f) << passiveText(passive);
  }
}

TEST_F(Attributes, PassivesScaleEnemiesWithTheRun) {
  who.JS_LV = 10;
  who.ShengMing = 200;
  store().setString("ZhanYi_DiJunJinGong", "地牢战斗");
  store().setString("DiLaoNanDu", "王者");
  who.BeiDongJiNeng(15, false);
  EXPECT_EQ(who.part(Source::BD, Attribute::HP), 1125);
  EXPECT_EQ(who.part(Source::BD, Attribute::MP), 200);
  JueSeShuXingGuanLi hero;
  EXPECT_EQ(hero.BeiDongJiNeng(16, true), "BOSS");
  EXPECT_TRUE(hero.JS_Boss);
  EXPECT_EQ(hero.JS_MpHuiFu, 20);
  EXPECT_EQ(hero.part(Source::BD, Attribute::HP), 0);
  for (const int none : {0, 9999, -1}) EXPECT_EQ(hero.BeiDongJiNeng(none, true), "");
}

TEST_F(Attributes, PassivesGiveSkillsAndPassives) {
  who.JS_LV = 22;
  who.BeiDongJiNeng(147, false);
  EXPECT_EQ(who.JS_BeiDongTag[1], 149);
  EXPECT_EQ(who.JS_JiNengDaiHao[0], 13);
  EXPECT_EQ(who.passiveShown(147), "精锐箭塔");
  who.JS_BeiDongTag = {275, 1, 2, 0, 0, 0};
  who.BeiDongJiNeng(275, true);
  EXPECT_EQ(who.JS_BeiDongTag[3], 276);
  store().setInt("JueSeJiNeng2_0", 5);
  who.JS_JiNengDaiHao = {1, 1};
  who.BeiDongJiNeng(118, true);
  EXPECT_EQ(who.JS_JiNengDaiHao[3], 241) << "slot 2 holds a learned skill in the save";
  EXPECT_EQ(who.passiveShown(273), "同甘共苦");
  EXPECT_FALSE(store().has("JueSeDengJiShangXian")) << "a name writes nothing";
  who.BeiDongJiNeng(273, false);
  EXPECT_EQ(store().getInt("JueSeDengJiShangXian"), 999);
}

TEST_F(Attributes, ShorterSkillsKeepACell) {
  store().setInt("JueSeBeiDong0_3", 100);  // a step less for all
  for (const auto& [skill, reach] : {std::pair{177, 3}, {166, 5}, {354, 1}, {6, 0}}) {
    store().setInt("JueSeJiNeng0_3", skill);
    who.HuoQuZuiDaZhaungTai(3);
    EXPECT_EQ(who.JS_JiNengGongJiFanWei[0], reach) << SkillRecord(skill).name();
  }
}

TEST_F(Attributes, TheFoxsPrideNeedsHerWholeFamily) {
  const auto expectGain = [](int intellect, int mind, float damage) {
    JueSeShuXingGuanLi fox;
    fox.ZhiLi = intellect;
    EXPECT_EQ(fox.BeiDongJiNeng(279, true), "狐族天骄");
    EXPECT_EQ(fox.part(Source::BD, Attribute::INT), mind);
    EXPECT_FLOAT_EQ(fox.TFShangHaiZengJiaLv, 1 + damage);
  };
  int place = 0;
  for (const char* hero : {"ZhuJue", "ShiZhi", "DaBai"}) {
    expectGain(80, 0, 0);
    store().setInt(Key(place, "Hero_JueSeHaoMa"), 10 + place);
    store().setString(Key("JueSe_", 10 + place), hero);
    ++place;
  }
  expectGain(80, 240, 0.4f);
  expectGain(150, 300, 0.5f);
  store().setString("ZhanYi_DiJunJinGong", "地牢战斗");
  expectGain(80, 0, 0);
  place = 0;
  for (const char* copy : {"PLAYEY_DaTa", "ShiZhi_DaTa", "JiuGe_DaTa"})
    store().setString(Key("DiLao_JueSeHaoMa_", place++), copy);
  expectGain(80, 240, 0.4f);
}

TEST_F(Attributes, TacticsDependOnIntellect) {
  const auto computed = [this](int intellect) {
    store().setInt("ShenXinYue_INT", intellect);
    who.HuoQuZuiDaZhaungTai(3);
  };
  computed(100);
  for (int slot = 13; slot < 26; ++slot) EXPECT_EQ(who.JS_JiNengDaiHao[slot], 208 + slot);
  EXPECT_EQ(who.JS_JiNengShangHaiFanWei[13], 2);
  EXPECT_EQ(who.JS_ZhanShuDianHuiFu, 10);
  const int reach = who.JS_JiNengGongJiFanWei[13], cost = who.JS_JiNengHaoLan[14];
  computed(70);
  int stored = 0;
  for (int slot = 13; slot < 26; ++slot) stored += who.JS_JiNengDaiHao[slot] != 0;
  EXPECT_EQ(stored, 3);
  EXPECT_EQ(who.JS_JiNengGongJiFanWei[13], reach - 6);
  EXPECT_EQ(who.JS_JiNengHaoLan[14], whole(static_cast<float>(cost) * 1.3f));
}

TEST_F(Attributes, EnemiesVaryWithinTheirRange) {
  store().setInt("MinBingDuiZhang_MHP", 95);
  store().setString("ZhanYi_DiJunJinGong", "正在进攻");
  for (int n = 0; n < 200; ++n) {
    who.HuoQuZuiDaZhaungTai("MinBingDuiZhang", 5, "", 1, "", 1, "", 1, false, false);
    EXPECT_GE(who.ShengMing, 86);
    EXPECT_LE(who.ShengMing, 103);
    EXPECT_GE(who.TFShangHaiZengJiaLv, 0.8f);
    EXPECT_LE(who.JS_CS, 100);
    EXPECT_NE(who.Weapontag, "");
  }
  who.HuoQuZuiDaZhaungTai("DaBai", 5, "", 1, "", 1, "", 1, true, false);
  EXPECT_EQ(who.Accessoriestag, "") << "animals wear none";
  EXPECT_TRUE(who.JS_Boss);
  EXPECT_EQ(who.JS_BeiDongTag[1] == 16 || who.JS_BeiDongTag[0] == 16, true);
}

TEST_F(Attributes, PreciousGearStaysWithItsOwner) {
  store().setString("MinBingDuiZhang_WEAPON", "YouMingJian");
  store().setString("ZhanYi_DiJunJinGong", "斗技场");
  who.HuoQuZuiDaZhaungTai("MinBingDuiZhang", 5, "", 1, "", 1, "", 1, true, false);
  EXPECT_EQ(who.Weapontag, "YouMingJian");
  EXPECT_TRUE(who.JS_Boss);
  EXPECT_EQ(std::ranges::count(who.JS_BeiDongTag, 16), 0) << "an arena has no commanders";

  store().setString("DiLao_JueSeHaoMa_1", "Copy_DaTa");
  store().setInt("DiLao_JueSeDengJi_1", 9);
  store().setString("DiLao_JueSeWuQi_1", "YouMingJian");
  store().setString("DiLao_JueSeHuJia_1", "LiangChanQingJia");
  who.DiLao_HuoQuZuiDaZhaungTai(1);
  EXPECT_EQ(who.WeaponQiangHua, 6);
  EXPECT_EQ(who.BodyQiangHua, 0);
  const float guard = who.TFFaShangJianMianLv;
  store().setInt("DiLao_JianShang", 2);
  who.DiLao_HuoQuZuiDaZhaungTai(1);
  EXPECT_FLOAT_EQ(who.TFFaShangJianMianLv, guard + 0.1f) << "what the camp has taught";
}

TEST_F(Attributes, DungeonMembersKeepTheirOwnSkills) {
  store().setString("ZhanYi_DiJunJinGong", "地牢战斗");
  store().setString("DiLao_JueSeHaoMa_1", "Copy_DaTa");
  store().setInt("DiLao_JueSeDengJi_1", 9);
  store().setInt("Copy_DaTa_ATK", 100);
  store().setInt("Copy_DaTa_SKILL_2", 1);
  store().setInt("Copy_DaTa_BeiDong_0", 156);
  who.DiLao_HuoQuZuiDaZhaungTai(1);
  const int power = who.JS_JiNengWeiLi[2];
  store().setInt("Copy_DaTa_SKILL_2_Lv", 3);
  who.DiLao_HuoQuZuiDaZhaungTai(1);
  EXPECT_GT(power, 0);
  EXPECT_EQ(who.JS_JiNengWeiLi[2], power + whole(power * 3 * 0.05));
  store().setInt("DiLao_JueSeDengJi_1", 15);
  who.DiLao_HuoQuZuiDaZhaungTai(1);
  EXPECT_EQ(who.JS_JiNengDaiHao[0], 0) << "what a passive gives into an empty place is lost";
}

TEST_F(Attributes, RecruitsAskTheirFee) {
  const auto fee = [this](int hero, int willing, int price, int level) {
    store().setInt("R_IFYX", hero);
    store().setInt("R_ZhaoMu", willing);
    store().setInt("R_YONGJIN", price);
    who.HuoQuZuiDaZhaungTai("R", level, 1, 1, 1, 1, 1);
    return who.JS_YongJin;
  };
  EXPECT_EQ(fee(1, 1, 1000, 10), 7063);
  EXPECT_EQ(fee(1, 0, 1000, 10), 9761);
  EXPECT_EQ(fee(0, 0, 100, 5), 878);
  who.HuoQuZuiDaZhaungTai("JunShi_Gong", 1, 1, 1, 1, 1, 1);
  EXPECT_EQ(who.JS_BeiDong0, "铁矢") << "not in red: he has his bow";
  who.HuoQuZuiDaZhaungTai("HeiYiJianKe", 10, 1, 1, 1, 1, 1);
  EXPECT_EQ(who.JS_JiNengName[2], SkillRecord(311).name()) << "by one of his passives";
  roster::Member(0).skill(3) = 1;
  who.HuoQuZuiDaZhaungTai("AiLiSi", 15, 1, 1, 1, 1, 1);
  EXPECT_EQ(who.JS_JiNengName[3], SkillRecord(204).name()) << "whatever the protagonist knows";
}

TEST_F(Attributes, GrowthInThousandthsCountsInWholeThousands) {
  for (const auto& [growth, added] : {std::pair{999, 0.0f}, {1500, 1.0f}}) {
    store().setInt("JueSe_WLMS_3", growth);
    store().setInt("JueSe_FJJL_3", 25);
    who.HuoQuZuiDaZhaungTai(3);
    EXPECT_FLOAT_EQ(who.TFWuShangJianMianLv, added);
    EXPECT_EQ(who.JS_FanJiJuLiZengJia, 20);
  }
}

}  // namespace
