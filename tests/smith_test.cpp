// The smith of a stronghold: stars, refinement, traits.
#include <gtest/gtest.h>

#include <set>

#include "campaign/members/character_panel.h"
#include "campaign/members/equipment.h"
#include "campaign/members/smith.h"
#include "tests/campaign.h"

namespace {

const std::string sword = "LiangChanPeiJian", epic = "QifuXiangLian";

void learn(int technique, bool learnt = true) { SavedInt(technique, "_BuDuiXunLian") = learnt; }
SavedInt coke() { return ItemRecord("QiangHuaJiaoTan").owned(); }
SavedInt crystals() { return ItemRecord("JingLianShuiJing").owned(); }

struct Smithy : Player {
  Smithy() {
    beginNewGame();
    beginRichRun();
    SavedInt("JueSeXinXiTiShi") = 1;
    enter();
  }
  void enter() {
    open("senceB");
    press("show campaign_menu");
    press("roster/JueSeZhuangBei.Show");
    press("JueSeZhuangBei.OpenZhaungBei");
  }
  Place worn = heroGear("JueSeWuQi", 0);
  void wear(const Piece& piece) {
    worn.write(piece);
    press("EquipScript.XuanZhongYiZhuangBeiEquipShow(JueSeWuQi)");
  }
};

}  // namespace

TEST(Smith, AsksMoreForBetterPieces) {
  Game game;
  beginNewGame();
  const struct {
    std::string tag;
    int refine, stars, technique, funds, coke;
  } stars[] = {{sword, 95, 0, 0, 900, 0},   {sword, 95, 4, 0, 2100, 4}, {sword, 70, 1, 0, 600, 1},
               {sword, 136, 0, 0, 1500, 0}, {sword, 130, 0, 15, 844, 0}, {sword, 90, 0, 15, 454, 0},
               {sword, 95, 0, 14, 675, 0},  {epic, 60, 0, 0, 2000, 1},   {epic, 60, 3, 17, 1980, 4}};
  for (const auto& [tag, refine, count, technique, funds, coke] : stars) {
    for (int k = 14; k <= 17; ++k) learn(k, k == technique);
    const smith::Fee fee = smith::feeForStar(Piece(tag, refine, count));
    EXPECT_EQ(fee.funds, funds) << tag << refine << " " << count;
    EXPECT_EQ(fee.material, coke) << tag << refine << " " << count;
  }
  learn(14);
  EXPECT_EQ(smith::feeForRefining(Piece(sword, 95)).funds, 2250) << "the highest technique counts";
  constexpr int crystalsFor[][2] = {{85, 0}, {90, 0}, {91, 1}, {109, 1}, {120, 3}, {149, 5}};
  for (const auto& [refine, count] : crystalsFor) EXPECT_EQ(smith::feeForRefining(Piece(sword, refine)).material, count);

  constexpr int traits[][3] = {{90, 0, 0}, {91, 1, 300}, {120, 2, 400}, {135, 3, 500}, {136, 4, 600}};
  for (const auto& [refine, open, fee] : traits) {
    EXPECT_EQ(smith::openTraits(Piece(sword, refine)), open);
    EXPECT_EQ(smith::feeForTrait(Piece(sword, refine)), fee);
  }
  EXPECT_EQ(smith::openTraits(Piece(epic, 60)), 4);
  EXPECT_EQ(smith::feeForTrait(Piece(epic, 60)), 1000);
  EXPECT_EQ(smith::traitsFor(Piece(sword)).size(), 25u);
  EXPECT_EQ(smith::traitsFor(Piece("LiangChanPiJia")).size(), 26u);
  EXPECT_EQ(smith::traitsFor(Piece("LiLiangZhiJie")).size(), 37u);
}

TEST(Smith, IsPaidForWorkOnly) {
  Game game;
  beginNewGame();
  beginRun();
  run::funds() = 100000;
  coke() = crystals() = 50;
  const Place cell = warehouseCell(4), worn = heroGear("JueSeShiPin", 0);
  EXPECT_EQ(smith::addStar(cell), forge::Answer::nothing);
  cell.write(Piece(sword, 95));
  for (int star = 0; star < 5; ++star) EXPECT_EQ(smith::addStar(cell), forge::Answer::done);
  EXPECT_EQ(run::funds(), 100000 - 900 - 1200 - 1500 - 1800 - 2100);
  EXPECT_EQ(coke(), 50 - 1 - 2 - 3 - 4);
  EXPECT_EQ(smith::addStar(cell), forge::Answer::finished);

  worn.write(Piece(epic, 149));
  EXPECT_EQ(smith::addStar(worn), forge::Answer::done);
  EXPECT_EQ(smith::addStar(worn), forge::Answer::unskilled);
  learn(14);
  EXPECT_EQ(smith::addStar(worn), forge::Answer::done);
  EXPECT_EQ(smith::refine(worn), forge::Answer::done);
  const int refined = worn.read().refine;
  EXPECT_TRUE(refined >= 150 && refined <= 159) << refined;
  EXPECT_EQ(smith::refine(worn), forge::Answer::finished);

  const int funds = run::funds();
  EXPECT_EQ(smith::payForTrait(cell, 1, smith::Choice::own), forge::Answer::nothing) << "closed at 95 %";
  crystals() = 0;
  EXPECT_EQ(smith::refine(cell), forge::Answer::tooPoor);
  EXPECT_EQ(run::funds(), funds);
  EXPECT_EQ(cell.read(), Piece(sword, 95, 5));

  // The town's smith works on the account's own copy, for his own price.
  accountCopy(epic).write(Piece(epic, 100));
  SavedInt{money::gold} = 100000;
  EXPECT_EQ(forge::refine(accountCopy(epic), Cost().add(money::gold, 100000), 2, 7), forge::Answer::done);
  EXPECT_GE(accountCopy(epic).read().refine, 102);
  EXPECT_EQ(SavedInt(money::gold), 0);
}

TEST(Smith, ShowsWhatAStarBrings) {
  Smithy player;
  player.wear(Piece(sword, 95, 3));
  coke() = 2;
  player.press("EquipScript.ZhaungBeiQiangHua(角色)");
  EXPECT_TRUE(player.sees("1800军资以及3个强化焦炭"));
  EXPECT_EQ(findOne<EquipScript>()->upgradeFees[0]->text, "1800军资以及<color=red>3</color>个强化焦炭");
  player.press("EquipScript.XuanZeQiangHua");
  EXPECT_EQ(player.text("piece-now"), "铁剑-3星");
  EXPECT_EQ(player.text("piece-then"), "铁剑-4星");
  const std::string promised = player.text("gain-after");
  coke() = 3;
  player.press("EquipScript.QiangHuaJieMianQueRenCaoZuo");
  EXPECT_TRUE(player.sees("强化成功! 是否花费2100军资以及4个强化焦炭继续强化该装备吗?"));
  EXPECT_EQ(player.text("QiangHua_JiaoTanText"), "0");
  const std::string attack = std::to_string(findOne<RoleInformation>()->jueSeShuXingGuanLi->JS_ATK);
  EXPECT_NE(promised.find(attack), std::string::npos) << "he is as strong as was promised: " << promised;
  player.press("EquipScript.QiangHuaJieMianQueRenCaoZuo");
  EXPECT_TRUE(player.sees("强化失败,材料或者军资不足!"));
  coke() = 9;
  player.press("EquipScript.QiangHuaJieMianQueRenCaoZuo");
  EXPECT_TRUE(player.sees("强化成功! 装备已强化至最高等级!"));
  EXPECT_TRUE(player.sees("MAX"));
  player.press("EquipScript.QuXiaoQiangHua");
  player.press("EquipScript.XuanZeJingLian");
  EXPECT_EQ(player.text("piece-then-numbers"), player.text("piece-now-numbers"));
  player.press("EquipScript.QiangHuaJieMianQueRenCaoZuo");
  EXPECT_GT(player.worn.read().refine, 95);
  player.press("EquipScript.QuXiaoQiangHua");
  player.press("EquipScript.leaveSmith");
  EXPECT_TRUE(player.canPress("EquipScript.XieXiaZhuangBei")) << "back at the piece";

  player.worn.write(Piece(epic, 100, 1));
  player.press("EquipScript.ZhaungBeiQiangHua(角色)");
  player.press("EquipScript.XuanZeQiangHua");
  player.press("EquipScript.QiangHuaJieMianQueRenCaoZuo");
  EXPECT_TRUE(player.sees("需要达到打造技术I才能强化!"));
}

TEST(Smith, WorksOnOnlyForAPriceThatWasRead) {
  Smithy player;
  player.wear(Piece(sword, 95, 0));
  coke() = 20;
  player.press("EquipScript.ZhaungBeiQiangHua(角色)");
  player.press("EquipScript.XuanZeQiangHua");
  player.press("EquipScript.QiangHuaJieMianQueRenCaoZuo");
  player.wait(1);
  player.doubleTap(player.game.view().toScreen(findObject("upgrade-now")->worldPlace()));
  EXPECT_EQ(player.worn.read().enhance, 2) << "the third star costs more than the second";
}

TEST(Smith, ReforgesOneTraitAtATime) {
  Smithy player;
  Piece piece(sword, 105);
  piece.traits = {3, 0, 7, 0};
  player.wear(piece);
  player.press("EquipScript.JinRuXiLianJieMian(角色)");
  EXPECT_FALSE(player.canPress("member_panel/EquipScript.XuanZeTeXingButton(2)")) << "closed at 105 %";
  player.press("member_panel/EquipScript.XuanZeTeXingButton(0)");
  const int funds = run::funds();
  player.press("EquipScript.JingLianAnNiu");
  EXPECT_EQ(run::funds(), funds - 400);
  EXPECT_FALSE(player.canPress("EquipScript.leaveSmith")) << "nobody forgets what he has paid for";
  player.press("member_panel/EquipScript.XuanZeTeXingButton(1)");
  player.pressText("留着原来的");
  EXPECT_EQ(player.worn.read(), piece);
  EXPECT_TRUE(player.sees("点一个特性，再选怎么洗炼。"));

  std::set<int> drawn;
  for (int k = 0; k < 30; ++k) {
    player.press("member_panel/EquipScript.XuanZeTeXingButton(0)");
    player.press("EquipScript.JingLianAnNiu");
    player.press("EquipScript.QueRenGengHuanTeXingAnNiu");
    drawn.insert(player.worn.read().traits[0]);
  }
  EXPECT_GT(drawn.size(), 8u);
  EXPECT_EQ(player.worn.read().traits[2], 7);

  player.press("member_panel/EquipScript.XuanZeTeXingButton(1)");
  player.press("EquipScript.JinRuGaoJiXiLianJieMian");
  EXPECT_FALSE(player.canPress("EquipScript.QueRenXiLian_GaoJi")) << "no trait is chosen";
  player.press("member_panel/EquipScript.JingLianAnNiu_GaoJi(101)");
  run::funds() = 4799;
  player.press("EquipScript.QueRenXiLian_GaoJi");
  EXPECT_TRUE(player.sees("军资不足已用于此次洗炼!"));
  run::funds() = 4800;
  player.press("member_panel/EquipScript.XuanZeTeXingButton(1)");
  player.press("EquipScript.JinRuGaoJiXiLianJieMian");
  player.press("member_panel/EquipScript.JingLianAnNiu_GaoJi(101)");
  player.press("EquipScript.QueRenXiLian_GaoJi");
  player.press("EquipScript.QueRenGengHuanTeXingAnNiu");
  EXPECT_EQ(player.worn.read().traits[1], 101);
  EXPECT_EQ(run::funds(), 0);

  // It costs nothing to ask for what is there already.
  run::funds() = 9000;
  player.press("member_panel/EquipScript.XuanZeTeXingButton(1)");
  player.press("EquipScript.JinRuGaoJiXiLianJieMian");
  player.press("member_panel/EquipScript.JingLianAnNiu_GaoJi(101)");
  EXPECT_FALSE(player.canPress("EquipScript.QueRenXiLian_GaoJi"));
}

TEST(Smith, WaitsForTheAnswerWhereTheGameWasClosed) {
  Smithy player;
  Piece piece(sword, 150);
  piece.traits = {3, 0, 7, 0};
  player.wear(piece);
  const auto comeBack = [&player] {
    player.enter();
    player.press("EquipScript.XuanZhongYiZhuangBeiEquipShow(JueSeWuQi)");
    player.press("EquipScript.JinRuXiLianJieMian(角色)");
  };
  for (const bool taken : {false, true}) {
    player.press("EquipScript.JinRuXiLianJieMian(角色)");
    player.press("member_panel/EquipScript.XuanZeTeXingButton(2)");
    player.press("EquipScript.JinRuGaoJiXiLianJieMian");
    player.press("member_panel/EquipScript.JingLianAnNiu_GaoJi(101)");
    player.press("EquipScript.QueRenXiLian_GaoJi");
    const int funds = run::funds();
    comeBack();
    EXPECT_EQ(player.text("trait-then-2"), traitText(101));
    EXPECT_FALSE(player.canPress("EquipScript.leaveSmith"));
    player.pressText(taken ? "换成新的" : "留着原来的");
    EXPECT_EQ(player.worn.read().traits[2], taken ? 101 : 7);
    comeBack();
    EXPECT_TRUE(player.sees("点一个特性，再选怎么洗炼。")) << "he has answered";
    EXPECT_EQ(run::funds(), funds);
    player.press("EquipScript.leaveSmith");
  }
}

TEST(Smith, OffersEachTraitUnderItsName) {
  Smithy player;
  size_t offers = 0;
  for (const Ref<Button>& button : findAll<Button>())
    for (const Action& action : button->actions.list)
      if (action.operation == "JingLianAnNiu_GaoJi") {
        EXPECT_EQ(button->label->text, traitName(std::get<int>(action.argument)));
        ++offers;
      }
  EXPECT_EQ(offers, 20u);
}
