// The fixed lists and the draws from them, the equipment picker, and the shared formulas of heroes and classes.
#include "store/catalogue.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

#include "platform/game.h"
#include "store/formulas.h"
#include "store/gear_picker.h"
#include "store/roster.h"

namespace {

constexpr int draws = 20000;

// How often each result comes, in percent.
template <class Draw>
std::map<std::string, double> percents(Draw draw) {
  std::map<std::string, double> shares;
  for (int k = 0; k < draws; ++k) shares[draw()] += 100.0 / draws;
  return shares;
}

// Exactly these results, each about so often.
void expectShares(const std::map<std::string, double>& seen, const std::map<std::string, double>& expected,
                  const std::string& what) {
  for (const auto& [result, share] : seen) EXPECT_TRUE(expected.contains(result)) << what << " gave " << result;
  for (const auto& [result, share] : expected) {
    const auto found = seen.find(result);
    EXPECT_NEAR(found == seen.end() ? 0 : found->second, share, 1.7) << what << ": " << result;
  }
}

}  // namespace

TEST(Catalogue, HoldsItsListsWhole) {
  using Lists = GuDingShuJuHuoQu;
  const auto distinct = [](const auto& pool) { return std::set(pool.begin(), pool.end()).size(); };
  const struct {
    const NumberPool& pool;
    size_t size, distinct;
  } numbers[] = {
      {Lists::GuDingShuJuHuoQu_KeHuoDeCiTiaoKu, 91, 91},
      {Lists::GuDingShuJuHuoQu_PuTongCiTiao, 122, 61},
      {Lists::GuDingShuJuHuoQu_GaoJiCiTiao, 81, 79},
      {Lists::GuDingShuJuHuoQu_XiYouCiTiao, 42, 40},
      {Lists::GuDingShuJuHuoQu_KeHuoDeZhuDongJiNengKu, 232, 232},
      {Lists::GuDingShuJuHuoQu_XiaoGuaiKeHuoDeZhuDongJiNengKu, 19, 19},
      {Lists::GuDingShuJuHuoQu_KeHuoDeBeiDongJiNengKu, 139, 139},
      {Lists::GuDingShuJuHuoQu_KeShiYongBeiDongJiNengKu, 141, 141},
      {Lists::GuDingShuJuHuoQu_XiaoGuaiKeHuoDeBeiDongJiNengKu, 31, 30},
  };
  for (const auto& [pool, size, different] : numbers) {
    EXPECT_EQ(pool.size(), size);
    EXPECT_EQ(distinct(pool), different) << size;
  }
  const struct {
    const TagPool& pool;
    size_t size, distinct;
  } tags[] = {
      {Lists::ZhuangBeiTags, 224, 224},
      {Lists::ZhuangBeiTags_ChuanCheng, 72, 72},
      {Lists::ZhuangBeiTags_SuoYouChuanCheng, 90, 89},
      {Lists::ZhuangBeiTags_ShiShi, 22, 22},
      {Lists::WuPinTags_DiLao_0, 21, 11},
      {Lists::WuPinTags_DiLao_1, 22, 12},
      {Lists::WuPinTags_DiLao_2, 22, 12},
      {Lists::WuPinTags_QiTa_0, 20, 10},
      {Lists::WuPinTags_QiTa_1, 25, 14},
      {Lists::WuPinTags_QiTa_2, 25, 16},
      {Lists::WuPinTags_QiTa_A, 14, 8},
      {Lists::WuPinTags_QiTa_B, 19, 12},
      {Lists::WuPinTags_QiTa_C, 19, 14},
      {Lists::GuDingShuJuHuoQu_SuoYouYingXiongTag, 74, 74},
      {Lists::GuDingShuJuHuoQuA_SuoYouYingXiongTag, 76, 76},
      {Lists::GuDingShuJuHuoQu_SuoYouDiRenTag, 136, 136},
      {Lists::GuDingShuJuHuoQu_SuoYouSuCai, 31, 31},
      {Lists::GuDingShuJuHuoQu_PuTongSuCai, 6, 6},
      {Lists::GuDingShuJuHuoQu_XiYouSuCai, 10, 10},
      {Lists::GuDingShuJuHuoQu_ZhenGuiSuCai, 10, 10},
      {Lists::GuDingShuJuHuoQu_SuoYouCaiLiao, 25, 25},
      {Lists::GuDingShuJuHuoQu_SuoYouXioHaoPin, 18, 18},
  };
  for (const auto& [pool, size, different] : tags) {
    EXPECT_EQ(pool.size(), size) << pool[0];
    EXPECT_EQ(distinct(pool), different) << pool[0];
  }
}

TEST(Catalogue, DrawsByItsRules) {
  Game game;
  using Lists = GuDingShuJuHuoQu;
  // Trait 16 stands 3 times of 122 in the common pool and once of 81 in the advanced one; trait 95 once in all three.
  const auto traits = percents([] { return std::to_string(Lists::SuiJiCiTiaoTagHuoQu()); });
  EXPECT_NEAR(traits.at("16"), 50.0 * 3 / 122 + 37.5 / 81, 0.4);
  EXPECT_NEAR(traits.at("95"), 50.0 / 122 + 37.5 / 81 + 12.5 / 42, 0.4);
  EXPECT_NEAR(traits.at("82"), 12.5 / 42, 0.2);

  const auto precious = percents([] { return Lists::XiYouSuCaiTagHuoQu()[0]; });
  expectShares(precious, {{"ShengLingYao", 91}, {"ZhiLiQianNengJieFangShi", 9}}, "materials");

  // A tag that only one of the lists holds tells which one was drawn from.
  const auto floor = [](int level) { return percents([level] { return Lists::SuiJiDiaoLuo_DiLao(level); }); };
  EXPECT_NEAR(floor(2)["KuangShi"], 100.0 / 21, 0.7);
  EXPECT_FALSE(floor(-1).contains("ZhanYiTianFuShu"));
  EXPECT_TRUE(floor(3).contains("ZhanYiTianFuShu"));
  EXPECT_TRUE(floor(100).contains("ZhanYiTianFuShu"));
  const auto level = [](int at) { return percents([at] { return Lists::SuiJiDiaoLuo_QiTa(at); }).size(); };
  EXPECT_EQ(level(9), 10u);
  EXPECT_EQ(level(10), 14u);
  EXPECT_EQ(level(19), 14u);
  EXPECT_EQ(level(20), 16u);
  SavedInt("TiLiXianZhi") = 1;
  EXPECT_EQ(level(9), 8u);
  EXPECT_EQ(level(19), 12u);
  EXPECT_EQ(level(20), 14u);

  const auto passives = percents([] { return std::to_string(Lists::HuoDeSuiJiBeiDongJiNeng_XiaoGuai({})); });
  EXPECT_NEAR(passives.at("82"), 200.0 / 31, 0.8);
  EXPECT_FALSE(percents([] {
                 return std::to_string(Lists::HuoDeSuiJiBeiDongJiNeng_XiaoGuai({82, 0}));
               }).contains("82"));
}

TEST(Catalogue, AnHeirloomThatIsOwnedIsNotOffered) {
  Game game;
  const auto& tags = GuDingShuJuHuoQu::ZhuangBeiTags_ChuanCheng;
  for (size_t k = 1; k < tags.size(); ++k) SavedText(tags[k], "_ChaungChengHuoQu") = "已获取";
  EXPECT_EQ(GuDingShuJuHuoQu::ChuanChengZhuangBeiHuoQu_WeiYongYou(), tags[0]);
  EXPECT_EQ(SavedInt(tags[1], "_HuoQu"), 1);
  SavedInt(tags[0], "_HuoQu") = 1;
  EXPECT_EQ(GuDingShuJuHuoQu::ChuanChengZhuangBeiHuoQu_WeiYongYou(), "");
}

TEST(Catalogue, ListsHeroesByWhatWasRecruited) {
  Game game;
  for (const int state : {0, 2, 1}) {
    SavedInt("ShanYueDZ_ZhaoMu") = state;
    const auto heroes = GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQu();
    EXPECT_EQ(heroes.size(), state == 1 ? 75u : 74u);
    EXPECT_EQ(heroes.back(), state == 1 ? "ShanYueDZ" : "LuJunYi");
  }
  const auto all = GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQuA();
  EXPECT_EQ(all.front(), "PLAYEY");
  EXPECT_EQ(all[74], "ShanYueDZ");
}

TEST(GearPicker, PicksByTypeAndLevel) {
  Game game;
  using Picker = ZhuangBeiGuanLi;
  const struct {
    std::string (*pick)(std::string_view, int);
    const char* type;
    int level;
    std::map<std::string, double> expected;
  } cases[] = {
      {Picker::HuoQuWuQi, "剑", -5, {{"LiangChanPeiJian", 100}}},
      {Picker::HuoQuWuQi, "剑", 9, {{"LiangChanPeiJian", 100}}},
      {Picker::HuoQuWuQi, "剑", 10, {{"LiangChanPeiJian", 61}, {"GangJian", 39}}},
      {Picker::HuoQuWuQi, "剑", 19, {{"LiangChanPeiJian", 61}, {"GangJian", 39}}},
      {Picker::HuoQuWuQi, "剑", 20, {{"GangJian", 61}, {"YinJian", 39}}},
      {Picker::HuoQuWuQi, "剑", 30, {{"GangJian", 61}, {"YinJian", 39}}},
      {Picker::HuoQuWuQi, "剑", 31, {{"YinJian", 61}, {"LongJian", 39}}},
      {Picker::HuoQuWuQi, "杖", 31, {{"DaJiSiFaZhang", 61}, {"ShenShengQuanZhang", 39}}},
      {Picker::HuoQuWuQi, "军旗", 40, {{"JunQi", 100}}},
      {Picker::HuoQuWuQi, "火枪", 1, {{"", 100}}},
      {Picker::HuoQuHuJia, "重甲", 20, {{"LiangChanZhongJia", 51}, {"SuoZiJia", 49}}},
      {Picker::HuoQuHuJia, "重甲", 21, {{"SuoZiJia", 51}, {"YuLinJia", 49}}},
      {Picker::HuoQuHuJia, "重甲", 31, {{"YuLinJia", 100}}},
      {Picker::HuoQuHuJia, "石墙", 1, {{"", 100}}},
      {Picker::HuoQuHuJia, "刀", 9, {{"LiangChanPeiDao", 100}}},  // a second weapon
      {Picker::HuoQuWuQi_DiLao, "斧", 7, {{"YinFu", 51}, {"KaiShanDaFu", 49}}},
      {Picker::HuoQuWuQi_DiLao, "火器", 7, {{"KaiSeLinSuiFaQiangGai", 51}, {"39DaGai", 49}}},
      {Picker::HuoQuWuQi_DiLao, "火器", 8, {{"KaiSeLinSuiFaQiangGai", 100}}},
      {Picker::HuoQuWuQi_DiLao, "爪", 3, {{"LiZhua", 51}, {"Zhua", 49}}},
      {Picker::HuoQuWuQi_DiLao, "爪", 0, {{"Zhua", 100}}},
      {Picker::HuoQuWuQi_DiLao, "军旗", 3, {{"", 100}}},
      {Picker::HuoQuHuJia_DiLao, "石墙", 1, {{"ShiQiang", 100}}},
      {Picker::HuoQuHuJia_DiLao, "布甲", 8, {{"ChiLongFaPao", 51}, {"JingShenFaPao", 49}}},
      {Picker::HuoQuShiPin_DiLao, "书", 3, {{"MoLiZhiShu", 100}}},
      {Picker::HuoQuShiPin_DiLao, "鞋", 3, {{"DiKangZhiXue", 100}}},
      {Picker::HuoQuShiPin_DiLao, "披风", 2, {{"QiShiPiFeng", 51}, {"LiangChanPiFeng", 49}}},
      {Picker::HuoQuShiPin_DiLao, "魔法石", 2, {{"LiangChanMoFaShi", 100}}},
      {Picker::HuoQuShiPin_DiLao, "魔法石", 6, {{"ShengMingZhiShi", 51}, {"MoLiYuanShi", 49}}},
      {Picker::HuoQuShiPin_DiLao, "特殊", 6, {{"", 100}}},
  };
  for (const auto& [pick, type, level, expected] : cases)
    expectShares(percents([&, pick = pick, type = type, level = level] { return pick(type, level); }), expected,
                 std::string(type) + " at " + std::to_string(level));
}

TEST(GearPicker, TheAccessoryFollowsTheWeapon) {
  Game game;
  const auto pick = [](const char* accessory, const char* weapon, int level) {
    return percents([=] { return ZhuangBeiGuanLi::HuoQuShiPin(accessory, weapon, level); });
  };
  expectShares(pick("项链", "剑", 5),
               {{"LiangChanMoFaDun", 25 * 0.51},
                {"LiangChanFangBaoDun", 25 * 0.49},
                {"MoLiZhiShu", 12.5},
                {"XingYunXiangLian", 12.5},
                {"LiLiangZhiJie", 12.5},
                {"ShenSuZhiXue", 12.5},
                {"ShengMingZhiShi", 12.5 * 0.51},
                {"LiangChanMoFaShi", 12.5 * 0.49},
                {"QiShiPiFeng", 12.5 * 0.51},
                {"LiangChanPiFeng", 12.5 * 0.49}},
               "sword");
  const auto archer = pick("项链", "弓", 15);
  EXPECT_FALSE(archer.contains("QiShiDun"));
  EXPECT_NEAR(archer.at("DiKangZhiXue"), 25, 1.7);
  expectShares(pick("戒指", "火炮", 5), {{"", 100}}, "cannon");
  expectShares(pick("单手盾", "火炮", 15), {{"QiShiDun", 100}}, "shield");
  expectShares(pick("", "爪", 15), {{"ShengMingZhiShi", 51}, {"JingLianMoFaShi", 49}}, "claw");
}

TEST(Formulas, EnemyProvisions) {
  Game game;
  const struct {
    int difficulty, level, soldiers, provisions;
  } cases[] = {{0, 1, 20, 290000},   {100, 1, 20, 290000}, {101, 1, 20, 490000}, {1000, 2, 0, 489999},
               {1001, 1, 1, 533500}, {1000, 1, 0, 420000}, {2500, 0, 0, 400000}};
  for (const auto& [difficulty, level, soldiers, provisions] : cases) {
    SavedInt("ZhengTiNanDu") = difficulty;
    EXPECT_EQ(YuZhiShuju::DiJunJunLiang(level, soldiers), provisions) << difficulty;
  }
}

TEST(Formulas, ClassesByLevel) {
  Game game;
  const auto pick = [](const char* base, int level) {
    return percents([=] { return YuZhiShuju::HuoQuSuiJiZhuanZhi(base, level); });
  };
  expectShares(pick("ShuShi", 10), {{"ShuShi", 100}}, "level 10");
  expectShares(pick("ShuShi", 11), {{"MoFaShi", 33.3}, {"ShengZhiZhe", 33.3}, {"ZhaoHuanShi", 33.3}}, "level 11");
  expectShares(pick("LangKe", 21), {{"WuShi", 50.5}, {"RenZhe", 49.5}}, "level 21");
  expectShares(pick("QingQiBing", 22), {{"HuBaoQi", 50}, {"ShengQiShi", 50}}, "level 22");
  expectShares(pick("WuShi", 30), {{"WuShi", 100}}, "another class");
}

TEST(Formulas, AProfessionFillsEmptySkillPlaces) {
  Game game;
  for (int k = 0; const int skill : {7, 352, 111}) SavedInt("JiNeng", k++, "_JianXia") = skill;
  for (int k = 0; const int passive : {7, 8}) SavedInt("BeiDong", k++, "_JianXia") = passive;
  const auto skills = [](std::array<int, 12> own) { return YuZhiShuju::HuoQuZhiYeZhuDongJiNeng("JianXia", own); };
  EXPECT_EQ(skills({7}), (std::array<int, 12>{7, 0, 352, 111}));
  EXPECT_EQ(skills({0, 5, 0, 6}), (std::array<int, 12>{7, 5, 352, 6, 111}));
  EXPECT_EQ(YuZhiShuju::HuoQuZhiYeBeiDongJiNeng("JianXia", {1, 2, 3, 4}), (std::array<int, 5>{1, 2, 3, 4, 7}));
  EXPECT_EQ(YuZhiShuju::HuoQuZhiYeBeiDongJiNeng("ShiTou", {0, 2}), (std::array<int, 5>{0, 2}));
}
