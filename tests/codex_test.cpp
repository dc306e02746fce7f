#include <gtest/gtest.h>

#include "hub/codex.h"
#include "inventory/looks.h"
#include "store/catalogue.h"
#include "store/player_name.h"
#include "tests/seen_town.h"

namespace {

// With the codex open at its heroes.
struct Codex : SeenTown {
  Codex() {
    pressText("图鉴馆");
    book = findOne<WanJiaTuJian>();
  }
  Ref<WanJiaTuJian> book;
  WanJiaTuJianLan& entry(std::string_view tag) {
    for (const auto& each : book->jnlist)
      if (each->TuJianTag == tag) return *each;
    throw std::runtime_error("no entry " + std::string(tag));
  }
};

}  // namespace

TEST(Codex, ShowsWhatTheAccountHasMet) {
  Codex player;
  EXPECT_EQ(player.entry("ZhaoYun").TuJianName->text, "??");
  player.entry("ZhaoYun").XuanZeDangQian();
  EXPECT_FALSE(player.book->YingXiongJieShaoJieMian->active());
  EXPECT_EQ(player.entry("PLAYEY").TuJianImage->picture.path(), "TouXiang/" + playerPicture().get());

  SavedInt("ZhaoYun_ZhaoMu") = 1;
  SavedInt("ZhaoYun_DaTa_ATK") = 123;
  player.press("WanJiaTuJian.YingXiongShuaXin");
  player.entry("ZhaoYun").XuanZeDangQian();
  EXPECT_TRUE(player.sees("武力:123"));

  const std::string enemy = GuDingShuJuHuoQu::SuoYouDiRenTagHuoQu()[0];
  SavedInt(enemy, "_JieSuoXianShi") = 1;
  player.press("WanJiaTuJian.DiRenShuaXin");
  EXPECT_FALSE(player.sees("武力:123"));
  player.press("WanJiaTuJian.turn(1)");
  EXPECT_EQ(player.text("unit-0"), Record(enemy).text("NAME"));

  const std::string staff = "SiShenZhiZhang";  // won in a story
  for (const std::string& gear : {GuDingShuJuHuoQu::ZhuangBeiTags[9], staff}) {
    SavedInt(gear, "_HuoQu") = 1;
    player.press("WanJiaTuJian.ZhuangBeiShuaXin");
    player.entry(gear).XuanZeDangQian();
    EXPECT_EQ(player.text("heirloom-0"), GearRecord(gear).name());
    EXPECT_EQ(player.text("heirloom-4"), std::to_string(GearRecord(gear).integer("ATK")));
  }
}

TEST(Codex, FindsAndTurnsPages) {
  Codex player;
  player.press("WanJiaTuJian.BeiDongShuaXin");
  player.type("codex-search", std::string(passiveName(273)));
  EXPECT_EQ(player.text("skill-0"), passiveName(273));
  EXPECT_EQ(passiveText(273), player.text("skill-0") + ":" + player.text("skill-1"));
  player.press("WanJiaTuJian.CiTiaoShuaXin");
  EXPECT_TRUE(player.sees("书里还没有这一页"));

  findObject("codex-search")->get<InputField>()->setText("");
  player.press("WanJiaTuJian.BeiDongShuaXin");
  player.press("WanJiaTuJian.turn(-1)");
  EXPECT_EQ(player.text("skill-0"), passiveName(GuDingShuJuHuoQu::SuoYouBeiDongTagHuoQu()));
  player.press("WanJiaTuJian.turn(1)");
  EXPECT_EQ(player.text("skill-0"), passiveName(1));
}

TEST(Codex, ChangesNothing) {
  Codex player;
  for (const std::string& hero : GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQuA()) SavedInt(hero, "_ZhaoMu") = 1;
  SavedInt("ZhaoYun_DaTa_BeiDong_0") = 273;  // as a rule it lifts the level cap of the run
  const uint64_t before = store().version();
  for (const auto show : {&WanJiaTuJian::YingXiongShuaXin, &WanJiaTuJian::DiRenShuaXin, &WanJiaTuJian::ZhuangBeiShuaXin,
                          &WanJiaTuJian::ZhuDongShuaXin, &WanJiaTuJian::BeiDongShuaXin, &WanJiaTuJian::CiTiaoShuaXin}) {
    ((*player.book).*show)();
    for (const auto& entry : player.book->jnlist) entry->XuanZeDangQian();
  }
  EXPECT_EQ(store().version(), before);
}

TEST(Codex, BreaksLongNamesWhereAWordEnds) {
  const struct {
    const char *name, *card;
  } cases[] = {{"永恒的冰心重甲", "永恒的冰心重甲"},
               {"m90榴弹发射器", "m90榴弹发射器"},
               {"生命力潜能解放石", "生命力潜能解放石"},
               {"曙光.布尔鲁之轻甲", "曙光.\n布尔鲁之轻甲"},
               {"吸血鬼女王之法杖", "吸血鬼女王之\n法杖"},
               {"MZ_300速射激光枪", "MZ_300\n速射激光枪"}};
  for (const auto& each : cases) EXPECT_EQ(onCard(each.name), each.card);
}
