// Heirlooms and artifacts of the account that a run takes along.
#include <gtest/gtest.h>

#include <set>

#include "campaign/map/map_screen.h"
#include "campaign/shops/heirloom_screen.h"
#include "data/tables.h"
#include "dungeon/members/bag.h"
#include "hub/arena_shop.h"
#include "hub/arena_stock.h"
#include "inventory/home_works.h"
#include "store/battle_kind.h"
#include "store/catalogue.h"
#include "store/warehouse.h"
#include "tests/campaign.h"

namespace {

const std::string heirloom = "HuXiaoJian", artifact = "YiTianJian";

struct Vault : Player {
  Vault() {
    beginNewGame();
    for (const std::string& tag : {heirloom, artifact}) heirlooms::owned(tag) = 1;
    kept.traits = {3, 0, 0, 9};
    accountCopy(heirloom).write(kept);
    seeTown();
    beginRun();
    SavedText("DangQianJieMian") = "战役";
  }
  Piece kept{heirloom, 120};
};

}  // namespace

TEST(Heirlooms, JoinARunOnce) {
  Vault player;
  roster::Member(0).level() = 2;
  EXPECT_EQ(heirlooms::allowance(), 1);
  forge::offerTrait(accountCopy(heirloom), 1, 101);
  EXPECT_EQ(heirlooms::claim(heirloom), heirlooms::Answer::done);
  EXPECT_EQ(warehouseCell(0).read(), player.kept) << "a trait that waits at home stays there";
  EXPECT_EQ(heirlooms::claim(heirloom), heirlooms::Answer::nothing) << "it is in the run already";
  EXPECT_EQ(heirlooms::taken("传承"), 1);

  heirlooms::inRun(heirloom) = "未使用";
  EXPECT_EQ(heirlooms::claim(heirloom), heirlooms::Answer::usedUp);
  roster::Member(0).level() = 3;
  EXPECT_EQ(heirlooms::claim(heirloom), heirlooms::Answer::done);

  for (int cell = 0; cell < warehouse::allCells; ++cell) warehouseCell(cell).write(Piece("LiangChanPeiJian", 90));
  EXPECT_EQ(heirlooms::claim(artifact), heirlooms::Answer::noRoom);
  EXPECT_EQ(heirlooms::taken("神器"), 0);
  const Place last = warehouseCell(warehouse::allCells - 1);
  last.clear();
  SavedInt("ChuanChengOrShenQiXianZhi") = 1;
  roster::Member(0).level() = 1;
  heirlooms::taken("神器") = 7;
  EXPECT_EQ(heirlooms::claim(artifact), heirlooms::Answer::done) << "no limit";
  EXPECT_EQ(last.tag(), artifact);
  EXPECT_EQ(heirlooms::claim("QifuXiangLian"), heirlooms::Answer::nothing);
}

TEST(Heirlooms, NoArmourIsMadeForNobody) {
  Game game;
  beginNewGame();
  std::set<std::string> worn;
  for (const std::string_view tag : table("professions").tags()) worn.insert(ProfessionRecord(tag).armourType());
  for (const std::string_view tag : table("beasts").tags()) worn.insert(Record(tag).text("BodyType"));
  for (const std::string& tag : GuDingShuJuHuoQu::ZhuangBeiTags) {
    const GearRecord piece(tag);
    if (piece.kind() != "护甲") continue;
    EXPECT_TRUE(worn.contains(piece.type()) || piece.integer("BuShouXianZhi") == 1) << tag;
    EXPECT_TRUE(dungeon::fits(piece, JueSeShuXingGuanLi()).usual) << tag;
  }
}

TEST(Heirlooms, AreTakenFromTheVault) {
  Vault player;
  roster::Member(0).level() = 1;
  player.open("senceB");
  findOne<ChuangGuanController>()->JinRuJuDian();
  player.press("heirlooms/ChuanChengJieMian.ShuaXinXianShi");
  player.press("hide heirloom-tip");
  EXPECT_EQ(findAll<ChuanChengZhuangBeiButton>().size(), 2u);
  EXPECT_TRUE(player.sees("传承 1/1"));
  EXPECT_TRUE(player.sees("原件留在这里"));
  player.press("ChuanChengZhuangBeiButton.XuanZeZhuangBei");
  const std::string chosen = findOne<ChuanChengJieMian>()->CurrentZhuangBeiTag;
  player.press("ChuanChengJieMian.QueRenShiYongGaiZhaungBei");
  EXPECT_TRUE(player.sees("恭喜获得了:"));
  EXPECT_TRUE(player.sees("0/1"));
  EXPECT_EQ(warehouseCell(0).tag(), chosen);
  player.press("hide heirloom-answer");
  EXPECT_TRUE(player.sees("已经带上了")) << "its page stays, and gives nothing more";
  EXPECT_FALSE(player.canPress("ChuanChengJieMian.QueRenShiYongGaiZhaungBei"));
  heirlooms::inRun(chosen) = "未使用";
  findOne<ChuanChengJieMian>()->ShiYongButton(chosen);
  EXPECT_EQ(findOne<ChuanChengJieMian>()->KeShiYongButton->look, "button") << "red is only what works";
  player.press("ChuanChengJieMian.QueRenShiYongGaiZhaungBei");
  EXPECT_TRUE(player.sees("装备使用已达上限(提升主角等级可以增加使用件数,每升3级增加一件)"));
  run::rule(run::rules::looters) = 0;  // the enemy takes what lies on the field
  player.wait(0.1f);
  EXPECT_FALSE(player.sees("原件留在这里"));
}

// Each way to lose or gain one counts for everybody who asks.
TEST(Heirlooms, AreOwnedOrNot) {
  Vault player;
  player.open("senceB");
  const auto forSale = [&player] {
    const Ref<JingJiChangShangDian> shop = findOne<JingJiChangShangDian>();
    SavedInt("JingJiChangShangDianGengXin") = 1;
    arenaShop::goodsCount() = 0;
    arenaShop::heirloomCount() = 1;
    arenaShop::heirloom(0) = artifact;
    arenaShop::heirloomFactor(0) = 1;
    arenaShop::stock(0) = 1;
    arenaShop::trophies() = 50000;
    shop->object().show();
    shop->ShuaXinXianShi();
    shop->jnlist[0]->XuanZe();
    return player.canPress("JingJiChangShangDian.QueRenDuiHuan");
  };
  EXPECT_FALSE(forSale());
  heirlooms::owned(artifact) = false;  // an enemy has taken it
  EXPECT_TRUE(forSale());
  SavedInt{money::gold} = 20000;
  for (const home::Material& material : home::materialsFor(artifact)) ItemRecord(material.item).owned() = material.amount;
  EXPECT_EQ(home::forgePiece(artifact), forge::Answer::done);
  EXPECT_FALSE(forSale());
}

TEST(Heirlooms, WonInTheArenaCanBeTakenAtOnce) {
  Vault player;
  SavedInt("ZhengTiNanDu") = 200;
  kind::word() = kinds::arena;
  arena::waves() = 14;
  fight(true);
  player.open("senceB");
  findOne<ChuangGuanController>()->JinRuJuDian();
  player.press("heirlooms/ChuanChengJieMian.ShuaXinXianShi");
  player.press("hide heirloom-tip");
  EXPECT_TRUE(player.sees("裁决之杖"));
}
