// The members of a campaign run: gear, warehouse, skills, dismissal.
#include <gtest/gtest.h>

#include "campaign/map/formation.h"
#include "campaign/members/character_panel.h"
#include "campaign/members/equipment.h"
#include "campaign/members/gear.h"
#include "campaign/members/outcome.h"
#include "campaign/members/roster_screen.h"
#include "inventory/quality.h"
#include "store/catalogue.h"
#include "store/warehouse.h"
#include "tests/campaign.h"

namespace {

Piece pieceOf(std::string_view kind, std::string_view type, int level = 1) {
  for (const std::string_view file : {"basic_weapons", "armour", "accessories"})
    for (const std::string_view tag : table(file).tags())
      if (const GearRecord record(tag); record.kind() == kind && record.type() == type && !record.precious() &&
                                        record.integer("LV") <= level && record.integer("BuShouXianZhi") == 0)
        return Piece(tag, 100);
  ADD_FAILURE() << "no " << type;
  return {};
}

struct Members : Campaigner {
  Members() { SavedInt("JueSeXinXiTiShi") = 1; }
  void openGear() {
    open("senceB");
    press("show campaign_menu");
    press("roster/JueSeZhuangBei.Show");
    press("JueSeZhuangBei.OpenZhaungBei");
  }
  void select(int cell) {
    for (const Ref<WareHouseGridScript>& shown : findOne<EquipScript>()->jnlist)
      if (shown->GridTag == cell) return shown->DianJi();
    ADD_FAILURE() << "cell " << cell << " is not shown";
  }
};

}  // namespace

TEST(Gear, IsSoldForWhatItIsWorth) {
  Game game;
  beginNewGame();
  store().setInt("X_GOLD", 2000);
  Piece piece("X", 120, 5);
  EXPECT_EQ(gear::priceOf(piece), 1440);
  store().setInt("X_GOLD", 35);
  piece = Piece("X", 85);
  EXPECT_EQ(gear::priceOf(piece), 2);

  const struct {
    const char* quality;
    float refine;
    const char* word;
  } cases[] = {{"稀有", 70, "垃圾"}, {"稀有", 71, "普通"},  {"", 100, "精良"},     {"", 101, "高级"},
               {"", 135, "稀有"},    {"", 136, "罕见"}, {"史诗", 60, "史诗"}, {"神器", 150, "神器"}};
  for (const auto& [quality, refine, word] : cases) EXPECT_EQ(worthOf(quality, refine).word, word);
}

TEST(Gear, ChangesHandsWithAllThatBelongsToIt) {
  Members player;
  const roster::Member hero(0);
  Piece sword = pieceOf("武器", "剑");
  sword.traits = {3, 0, 0, 0};
  sword.growth[growthIndex("ATK")] = 12;
  warehouseCell(3).write(sword);
  warehouseCell(5).write(pieceOf("武器", "弓"));
  Piece old = hero.gear("JueSeWuQi").read();
  old.traits = {};  // they are luck
  hero.gear("JueSeWuQi").write(old);
  player.openGear();
  EXPECT_TRUE(player.sees("2/48"));
  EXPECT_TRUE(player.sees("▲"));

  player.select(5);
  EXPECT_FALSE(player.canPress("EquipScript.ZhuangBeiDaoJueSe(0)")) << "a swordsman has no use for a bow";
  EXPECT_TRUE(player.sees("用不了弓")) << "and reads why";
  player.press("EquipScript.closeDetails");
  player.select(3);
  const auto attack = [] {
    JueSeShuXingGuanLi numbers;
    numbers.HuoQuZuiDaZhaungTai(0);
    return numbers.JS_ATK;
  };
  const int before = attack();
  const std::string foretold = player.text("wearer-then");
  player.press("EquipScript.ZhuangBeiDaoJueSe(0)");
  EXPECT_NE(foretold.find("物攻+" + std::to_string(attack() - before)), std::string::npos) << foretold;
  EXPECT_EQ(hero.gear("JueSeWuQi").read(), sword);
  EXPECT_EQ(warehouseCell(3).read(), old);
  EXPECT_FALSE(player.sees("▲")) << "he wears the best";

  player.press("EquipScript.XuanZhongYiZhuangBeiEquipShow(JueSeWuQi)");
  EXPECT_FALSE(player.sees("卸下后"));
  player.press("EquipScript.XieXiaZhuangBei");
  EXPECT_TRUE(hero.gear("JueSeWuQi").empty());
  EXPECT_EQ(warehouseCell(0).read(), sword);

  hero.level() = 1;
  store().setInt(sword.tag + "_LV", 20);
  player.select(0);
  player.press("EquipScript.ZhuangBeiDaoJueSe(0)");
  EXPECT_TRUE(player.sees("该角色等级不足!"));
  EXPECT_EQ(warehouseCell(0).read(), sword);

  swapPieces(warehouseCell(5), hero.gear("JueSeWuQi"));
  player.press("EquipScript.XuanZhongYiZhuangBeiEquipShow(JueSeWuQi)");
  EXPECT_TRUE(player.sees("卸下后就无法装备了")) << "some come with what they can't put on";
}

TEST(Gear, IsForetoldInTheHandThatItSuits) {
  Members player;
  const roster::Member hero(0);
  hero.passive(2) = 102;  // he wields two weapons
  Piece best = pieceOf("武器", "剑");
  warehouseCell(0).write(best);
  best.enhance = 5;
  hero.gear("JueSeWuQi").write(best);
  hero.gear("JueSeHuJia").clear();
  player.openGear();
  EXPECT_TRUE(player.sees("▲"));
  player.select(0);
  EXPECT_TRUE(player.text("wearer-then").starts_with("拿在副手：物攻+")) << player.text("wearer-then");
  player.press("EquipScript.ZhuangBeiDaoJueSe(1)");
  EXPECT_EQ(hero.gear("JueSeWuQi").read(), best);
}

TEST(Gear, PromisesNoMoreLuckThanCountsInBattle) {
  Members player;
  const roster::Member hero(0);
  hero.level() = 30;
  hero.growth("CS") = 90;
  hero.gear("JueSeShiPin").clear();
  warehouseCell(0).write(Piece("ZhuFuXiangLian", 100));  // it lends luck
  player.openGear();
  EXPECT_TRUE(player.sees("暴击:80"));
  player.select(0);
  EXPECT_FALSE(player.text("wearer-then").empty());
  EXPECT_EQ(player.text("wearer-then").find("暴击"), std::string::npos) << player.text("wearer-then");

  const Outcome before(0);  // and a talk no more than gear
  hero.growth("CS") = 95;
  EXPECT_TRUE(Outcome(0).since(before).empty());
}

TEST(Gear, FillsTheWarehouseUntilItIsSold) {
  Members player;
  for (int cell = 0; cell < warehouse::allCells; ++cell) warehouseCell(cell).write(pieceOf("护甲", "皮甲"));
  warehouseCell(7).write(Piece(GuDingShuJuHuoQu::SuiJiShiShiZhuangBeiHuoQu(), 100));
  player.openGear();
  EXPECT_TRUE(player.sees("仓库已满"));
  player.press("EquipScript.XuanZhongYiZhuangBeiEquipShow(JueSeWuQi)");
  player.press("EquipScript.XieXiaZhuangBei");
  EXPECT_FALSE(roster::Member(0).gear("JueSeWuQi").empty()) << "there is no room for it";
  EXPECT_TRUE(player.sees("仓库满了"));

  const int funds = run::funds();
  player.press("show sell-all");
  EXPECT_TRUE(player.sees("罕见及以下")) << "a well refined piece is called so, and goes as well";
  player.press("EquipScript.YiJianChuShou");
  EXPECT_TRUE(player.sees("1/48"));
  EXPECT_GT(run::funds(), funds);
  EXPECT_EQ(player.text("funds"), std::to_string(run::funds()));
  player.select(7);
  player.press("EquipScript.ChuShou(0)");
  EXPECT_FALSE(warehouseCell(7).empty()) << "asked first";
  player.pressText("留着");
  EXPECT_TRUE(player.canPress("hide warehouse")) << "no piece is open any more";
  player.select(7);
  player.press("RoleInformation.XiaYiWei");
  EXPECT_TRUE(player.canPress("hide warehouse")) << "the next member comes without a piece on show";
  player.select(7);
  player.press("EquipScript.ChuShou(0)");
  player.press("EquipScript.ChuShou(1)");
  EXPECT_TRUE(warehouseCell(7).empty());
  EXPECT_TRUE(formation::roomForLoot());
}

TEST(Roster, ShowsAndDismissesMembers) {
  Members player;
  GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi("JunShi_Gong", 1);
  roster::formation(4) = 2;
  for (int k = 0; k < roster::passiveSlots; ++k) roster::Member(0).passive(k) = k + 1;
  SavedInt("GuiWuZhe_HaoGan") = 4;
  player.openGear();
  EXPECT_TRUE(player.sees("暗杀")) << "he knows five passives, and a friend gives him one more";
  const RoleInformation& panel = *findOne<RoleInformation>();
  player.press("RoleInformation.ShangYiWei");
  EXPECT_EQ(panel.CurrentJueSeHaoMa, 2);
  player.press("RoleInformation.XiaYiWei");
  EXPECT_EQ(panel.CurrentJueSeHaoMa, 0);
  player.press("hide warehouse");
  player.press("RoleInformation.ZhuDongXianShi(0)");
  EXPECT_TRUE(player.sees("主动"));
  player.press("RoleInformation.ZhuDongXianShi(11)");
  EXPECT_TRUE(player.sees("未选择有效技能"));

  roster::Member(0).stamina() = 90;
  ItemRecord("HuoLiYaoShui").owned() = 1;
  player.press("RoleInformation.DaKaiTiLiHuiFuJieMian");
  player.press("RoleInformation.ShiYongTiLiHuiFuDaoJuButton(0)");
  EXPECT_EQ(roster::Member(0).stamina(), 100);
  player.press("RoleInformation.ShiYongTiLiHuiFuDaoJuButton(0)");
  EXPECT_TRUE(player.sees("活力药水数量不足!"));
  player.press("hide his-stamina-page");
  player.press("hide member_panel");
  EXPECT_EQ(player.text("of-stamina"), "100") << "what changed on the panel shows on the roster";

  player.press("JueSeZhuangBei.JueSeLiDuiShow");
  player.press("JueSeZhuangBei.JueSeLiDuiButton");
  EXPECT_TRUE(roster::Member(0).here()) << "the protagonist stays";
  player.press("RosterChoice.choose");  // the last one
  player.press("JueSeZhuangBei.JueSeLiDuiShow");
  player.press("JueSeZhuangBei.JueSeLiDuiButton");
  EXPECT_FALSE(roster::Member(2).here());
  EXPECT_EQ(roster::formation(4), roster::nobody);
  player.press("RosterChoice.choose");
  EXPECT_EQ(player.text("of-number"), "编号:1");
  roster::freeSlot(1);  // as a friend's deal does
  GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi("JunShi_Gong", 1);
  player.wait(0.1f);
  EXPECT_EQ(player.text("of-number"), "编号:0") << "whoever takes his place is somebody else";
  player.press("JueSeZhuangBei.Exit");
  player.wait(0.2f);
  EXPECT_TRUE(player.canPress("SuiJiFuBen.XiaHuiHe"));
}

TEST(Roster, SaysWhatEverybodyIs) {
  Members player;
  GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi("TuFeiLangQiBing_Qiang", 1);  // his class has no name
  player.open("senceB");
  player.press("show campaign_menu");
  player.press("roster/JueSeZhuangBei.Show");
  for (const Ref<RosterChoice>& member : findAll<RosterChoice>())
    EXPECT_EQ(member->profession->text.empty(), !member->screen) << "only the template is empty";
}

TEST(Roster, KnowsALookThatTheSaveMadeUp) {
  Members player;
  for (const int look : {0, 5, 99, -1}) {
    player.open("senceB");
    player.press("show campaign_menu");
    player.press("roster/JueSeZhuangBei.Show");
    const std::string& hero = findOne<JueSeZhuangBei>()->CurrentRole;
    roster::skin(hero) = look;
    player.pressText("外观");
    EXPECT_EQ(player.text("skin-now-0"), "当前选择") << look;
  }
}

TEST(Bonds, TellWhoHasToComeAlong) {
  Members player;
  player.openGear();
  player.press("hide warehouse");
  const auto look = [&player] {
    player.press("RoleInformation.JueSeJiBanJieMian");
    player.wait(0.1f);
  };
  look();
  EXPECT_TRUE(player.sees("燕十四、苏梦璃"));
  EXPECT_TRUE(player.sees("还不在军中"));
  EXPECT_FALSE(player.sees("一起上阵就生效"));
  player.press("hide his-bonds");
  GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi("ShiZhi", 1);
  look();
  EXPECT_TRUE(player.sees("一起上阵就生效"));
  EXPECT_FALSE(player.sees("已生效"));
  player.press("hide his-bonds");
  roster::formation(5) = roster::placeOf("ShiZhi");
  look();
  EXPECT_TRUE(player.sees("已生效"));
}
