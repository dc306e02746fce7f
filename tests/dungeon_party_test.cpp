// The party of a dungeon run and its bag: who wears what, what is used up, what is sold, who leaves.
#include <gtest/gtest.h>

#include <map>

#include "combat/attributes/calculator.h"
#include "dungeon/members/bag.h"
#include "dungeon/members/party_screen.h"
#include "dungeon/party.h"
#include "programs/quick_run.h"
#include "startup/new_game.h"
#include "store/battle_kind.h"
#include "store/warehouse.h"
#include "tests/player.h"
#include "tests/seeds.h"

namespace {

constexpr int own = 0, lancer = 1, ranger = 2;  // the party of beginDungeon

struct DungeonParty : Player {
  DungeonParty() {
    beginNewGame();
    beginDungeon();
    SavedInt("JueSeXinXiDiLaoTiShi") = 1;
    for (int cell = 0; cell < dungeon::allBagCells; ++cell) bagCell(cell).clear();
  }
  void carry(int cell, std::string_view item, int count) {
    dungeon::bagTag(cell) = item;
    dungeon::bagCount(cell) = count;
  }
  void look() {
    open("senceB");
    pressText("队伍与行囊");
  }
  DiLaoJueSeXinXiZhuangBeiJieMian& screen() { return *findOne<DiLaoJueSeXinXiZhuangBeiJieMian>(); }
  void pick(int cell) {
    for (const Ref<DiLaiCangKuGeZi>& shown : screen().jnlist)
      if (shown->_GeZiTag == cell) return shown->XuanZe();
    ADD_FAILURE() << "cell " << cell << " is not shown";
  }
  void choose(int place) {
    for (const Ref<DiLaoJueSeXuanZe>& shown : screen().jsl)
      if (shown->JueSeHaoMa == place) return shown->XuanZeJueSe();
    ADD_FAILURE() << "nobody is shown for place " << place;
  }
  bool offers(std::string_view operation) {
    return canPress("DiLaoJueSeXinXiZhuangBeiJieMian." + std::string(operation));
  }
};

Piece special(std::string_view tag, int refine = 120) {
  Piece piece(tag, refine);
  piece.traits = {3, 0, 7, 0};
  piece.growth[growthIndex("HP")] = 40;
  piece.growth[growthIndex("JNZS")] = 2;
  piece.grade = 3;
  return piece;
}

// All gear in the bag and on the members, by its refinement.
std::map<int, Piece> allGear() {
  std::map<int, Piece> all;
  const auto add = [&all](const Place& place) {
    const Piece piece = place.read();
    EXPECT_TRUE(piece.tag.empty() || all.emplace(piece.refine, piece).second) << "doubled";
  };
  for (int cell = 0; cell < dungeon::allBagCells; ++cell) add(bagCell(cell));
  for (int place = 0; place < dungeon::partyPlaces; ++place)
    for (const std::string_view part : gearParts)
      if (dungeon::Member{place}.here()) add(dungeon::Member{place}.gear(part));
  return all;
}

}  // namespace

TEST(DungeonParty, SwapsWholePiecesAndTakesThemOff) {
  DungeonParty player;
  const dungeon::Member member{own};
  const Piece mine = special("LiangChanPeiJian"), found = special("LongJian");
  member.gear("JueSeWuQi").write(mine);
  bagCell(2).write(found);
  player.carry(0, "GanLiang", 1);
  player.look();

  player.pick(2);
  player.pressText("装备");
  EXPECT_EQ(member.gear("JueSeWuQi").read(), found);
  EXPECT_EQ(bagCell(2).read(), mine);

  player.press("DiLaoJueSeXinXiZhuangBeiJieMian.XuanZeWuPinXianShi_JueSe(JueSeWuQi)");
  player.pressText("卸下");
  EXPECT_EQ(member.gear("JueSeWuQi").read(), Piece());
  EXPECT_EQ(bagCell(1).read(), found) << "the lowest free cell";

  for (int cell = 0; cell < bag::capacity(); ++cell)
    if (dungeon::bagTag(cell).empty()) player.carry(cell, "KuangShi", 1);
  const std::string armour = member.gear("JueSeHuJia").tag();
  player.press("DiLaoJueSeXinXiZhuangBeiJieMian.XuanZeWuPinXianShi_JueSe(JueSeHuJia)");
  player.pressText("卸下");
  EXPECT_EQ(member.gear("JueSeHuJia").tag(), armour);
  EXPECT_TRUE(player.sees("行囊满了"));
  player.pressText("知道了");

  const int health = member.health();
  bagCell(0).clear();
  player.pressText("卸下");
  const std::string most = std::to_string(dungeon::strengthOf(own).health);
  EXPECT_EQ(player.text("of-member-0"), most + "/" + most) << "without it he can't have as much";
  EXPECT_EQ(member.health(), health) << "and loses nothing by trying";
}

TEST(DungeonParty, LosesNothingWithTheTalentForALargerBag) {
  DungeonParty player;
  SavedInt("DiLaoCangKu_Lv") = 10;
  ASSERT_EQ(bag::capacity(), 50);
  player.carry(45, "KuangShi", 1);
  SavedInt("DiLaoCangKu_Lv") = 0;  // unlearned in the town
  player.look();
  player.pick(45);
  player.pressText("卖掉一个");
  EXPECT_EQ(bag::capacity(), 30);
}

TEST(DungeonParty, OffersGearToThoseWhoCanWearIt) {
  Game game;
  beginNewGame();
  beginDungeon();
  JueSeShuXingGuanLi numbers;
  numbers.JS_NameTag = "Somebody";
  const auto set = [](const char* key, const char* value) { store().setString(key, value); };
  const struct {
    const char *uses, *second, *kind, *type;
    bool anyWeapon, twoWeapons, shields, usual, asSecond;
  } cases[] = {
      {"剑", "", "武器", "剑", false, false, true, true, false},
      {"剑", "刀", "武器", "刀", false, true, true, true, true},
      {"剑", "", "武器", "弓", false, true, true, false, false},
      {"剑", "", "武器", "弓", true, true, true, true, false},
      {"弓", "", "护甲", "重甲", false, false, true, true, false},
      {"弓", "", "护甲", "龙鳞", false, false, true, false, false},
      {"剑", "", "饰品", "单手盾", false, false, true, true, false},
      {"剑", "", "饰品", "单手盾", false, false, false, false, false},
      {"弓", "", "饰品", "单手盾", false, false, true, false, false},
      {"弓", "", "饰品", "戒指", false, false, false, true, false},
  };
  for (const auto& example : cases) {
    SCOPED_TRACE(std::string(example.uses) + " " + example.type);
    set("Somebody_WeaponType", example.uses);
    set("Somebody_WeaponType_1", example.second);
    set("Thing_KIND", example.kind);
    set("Thing_TYPE", example.type);
    numbers.JS_QuanWuQiLeiXing = example.anyWeapon;
    numbers.JS_ShuangWuQi = example.twoWeapons;
    numbers.JS_ChiDun = example.shields;
    const dungeon::Fit fit = dungeon::fits(GearRecord("Thing"), numbers);
    EXPECT_EQ(fit.usual, example.usual);
    EXPECT_EQ(fit.second, example.asSecond);
  }
  set("Thing_KIND", "武器");
  set("Thing_TYPE", "弓");
  numbers.JS_QuanWuQiLeiXing = false;
  store().setInt("Thing_BuShouXianZhi", 1);
  EXPECT_TRUE(dungeon::fits(GearRecord("Thing"), numbers).usual);
}

TEST(DungeonParty, GivesAPotionToWhoeverIsHurt) {
  DungeonParty player;
  player.carry(4, "TiLiYaoJi", 2);
  player.carry(5, "XingFenJi", 1);  // heals a single point; it is for battles
  const dungeon::Member hurt{lancer};
  const int most = dungeon::strengthOf(lancer).health;
  hurt.health() = 100;
  player.look();

  player.pick(4);
  EXPECT_TRUE(player.sees("现在用不上"));
  player.pressText("使用");
  EXPECT_EQ(dungeon::bagCount(4), 2) << "nobody drinks it when he is well";

  player.choose(lancer);
  EXPECT_FALSE(player.offers("DaoJuShiYong")) << "the next member comes without a thing on show";
  EXPECT_TRUE(player.screen().jnlist[0]->helps->shown());
  EXPECT_FALSE(player.screen().jnlist[1]->helps->shown());
  player.pick(4);
  EXPECT_TRUE(player.sees("→ 400"));
  player.pressText("使用");
  EXPECT_EQ(hurt.health(), 400);
  EXPECT_TRUE(player.sees("400/" + std::to_string(most)));

  hurt.health() = most;
  hurt.mana() = 0;  // either is reason enough
  player.pressText("使用");
  EXPECT_EQ(hurt.health(), most);
  EXPECT_EQ(hurt.mana(), 20);
  EXPECT_TRUE(dungeon::bagTag(4).empty());
  EXPECT_FALSE(player.offers("DaoJuShiYong"));
}

// 300 points and a quarter of what he can have, as the bottle says.
TEST(DungeonParty, APotionGivesWhatItSaysAndTakesNothing) {
  DungeonParty player;
  player.carry(0, "HuiFuYaoShui", 2);
  const dungeon::Member member{lancer};
  const dungeon::Strength most = dungeon::strengthOf(lancer);
  member.health() = member.mana() = 1;
  dungeon::use(0, lancer);
  EXPECT_EQ(member.health(), std::min(most.health, 301 + most.health / 4));
  EXPECT_EQ(member.mana(), std::min(most.mana, 51 + most.mana / 4));

  member.health() = most.health + 100;  // he has taken something off
  member.mana() = 1;
  dungeon::use(0, lancer);
  dungeon::heal(1);
  EXPECT_EQ(member.health(), most.health + 100);
  EXPECT_EQ(member.mana(), most.mana);
}

TEST(DungeonParty, LearnsFromPotionsUpToTheCap) {
  DungeonParty player;
  player.carry(0, "DaPingJingYanYaoShui", 3);
  SavedInt("JingYanYaoShuiShengJi_Lv") = 0;
  const dungeon::Member member{own};
  member.level() = 4;
  member.experience() = 250;  // 120 make a level
  player.look();
  player.pick(0);
  player.pressText("使用");
  EXPECT_EQ(member.level(), 5) << "one level at a time";
  EXPECT_EQ(member.experience(), 250 + 35 - 120);

  SavedInt("JingYanYaoShuiShengJi_Lv") = 2;
  SavedFloat("JingYanYaoShuiShengJi_ZengFu") = 0.5f;
  member.experience() = 0;
  player.pressText("使用");
  EXPECT_EQ(member.experience(), 70);

  member.level() = roster::levelCap();
  player.pressText("使用");
  EXPECT_TRUE(player.sees("等级已达上限!"));
  EXPECT_EQ(dungeon::bagCount(0), 1);
}

TEST(DungeonParty, EatsRations) {
  DungeonParty player;
  player.carry(0, "GanLiang", 3);
  const int most = 155;  // of three on the first floor
  dungeon::supplies() = most - 25;
  player.look();
  player.pick(0);
  player.pressText("使用");
  EXPECT_EQ(dungeon::supplies(), most - 10);
  EXPECT_FALSE(player.sees("补给已满!"));
  player.pressText("使用");
  EXPECT_EQ(dungeon::supplies(), most);
  EXPECT_TRUE(player.sees("补给已满!"));
  player.pressText("知道了");
  player.pressText("使用");
  EXPECT_EQ(dungeon::bagCount(0), 1) << "none is wasted";
}

TEST(DungeonParty, SellsWhatItNames) {
  DungeonParty player;
  dungeon::coins() = 0;
  player.carry(0, "TiLiYaoJi", 2);     // 220: 66 each
  player.carry(1, "KuangShi", 5);      // materials: 1
  player.carry(2, "MaoXianBi", 0);     // the coins themselves
  player.carry(3, "ShouCuoZhaDan", 4);
  bagCell(4).write(Piece("LiangChanPeiJian", 100));
  bagCell(5).write(Piece("QifuXiangLian", 100));  // epic
  const int sword = dungeon::priceOf("LiangChanPeiJian");
  EXPECT_EQ(sword, whole(static_cast<float>(GearRecord("LiangChanPeiJian").integer("GOLD")) * 0.1f));
  player.look();

  player.pick(0);
  player.pressText("卖掉一个");
  player.pressText("卖掉一个");
  EXPECT_EQ(dungeon::coins(), 132);
  EXPECT_TRUE(dungeon::bagTag(0).empty());
  player.pick(1);
  player.pressText("卖掉一个");
  EXPECT_EQ(dungeon::coins(), 133);
  player.pick(2);
  EXPECT_FALSE(player.offers("DaoJuChuShou"));

  EXPECT_TRUE(player.sees("+" + std::to_string(sword)));
  player.press("DiLaoJueSeXinXiZhuangBeiJieMian.YiJianChuShou");
  EXPECT_EQ(dungeon::coins(), 133 + sword);
  EXPECT_TRUE(dungeon::bagTag(4).empty());
  EXPECT_EQ(dungeon::bagCount(3), 4) << "bombs are no gear";
  EXPECT_EQ(dungeon::bagTag(5), "QifuXiangLian");

  player.pick(5);
  player.press("DiLaoJueSeXinXiZhuangBeiJieMian.askToSell");
  EXPECT_EQ(dungeon::bagTag(5), "QifuXiangLian") << "asked first";
  player.press("DiLaoJueSeXinXiZhuangBeiJieMian.ZhuangBeiChuShou");
  EXPECT_TRUE(dungeon::bagTag(5).empty());
}

// Precious pieces are as strong as their wearer makes them, in the bag as on him.
TEST(DungeonParty, ShowsWhatAPieceIsLike) {
  DungeonParty player;
  for (const auto& [key, value] : {std::pair{"Ring_ATK", 100}, {"Ring_MOVE", 2}, {"Plain_ATK", 100}, {"Plain_MOVE", 2}})
    store().setInt(key, value);
  for (const char* ring : {"Ring", "Plain"}) store().setString(Key(ring, "_KIND"), "饰品");
  store().setString("Ring_QUALITY", "神器");
  const dungeon::Member member{own};
  member.level() = 3;
  member.gear("JueSeShiPin").write(Piece("Plain", 50));
  bagCell(0).write(Piece("Ring", 100));
  bagCell(1).write(Piece("Plain", 136));
  player.look();
  player.pick(0);
  EXPECT_EQ(player.text("gear-11"), "物攻 175");
  EXPECT_EQ(player.text("gear-12"), "↑125");
  player.pick(1);
  EXPECT_EQ(player.text("gear-2"), "罕见");
  EXPECT_EQ(player.text("gear-6"), "↑86");
  player.pick(0);
  player.pressText("装备");
  player.press("DiLaoJueSeXinXiZhuangBeiJieMian.XuanZeWuPinXianShi_JueSe(JueSeShiPin)");
  EXPECT_EQ(player.text("gear-11"), "物攻 175");
  player.pick(0);
  EXPECT_EQ(player.text("gear-12"), "↓125");
}

TEST(DungeonParty, MarksWhatWouldMakeHimStronger) {
  DungeonParty player;
  for (const char* ring : {"Ring", "Plain"}) {
    store().setInt(Key(ring, "_ATK"), 100);
    store().setString(Key(ring, "_KIND"), "饰品");
  }
  store().setString("Ring_QUALITY", "神器");
  const dungeon::Member member{own};
  member.level() = 6;
  member.gear("JueSeShiPin").write(Piece("Plain", 150));
  bagCell(0).write(Piece("Ring", 100));  // 250 when he wears it
  bagCell(1).write(Piece("Plain", 149));
  SavedInt(dungeon::ownCharacter, "_BeiDong_", 2) = 102;  // he wields two weapons
  member.gear("JueSeWuQi").write(Piece("LongJian", 149));
  member.gear("JueSeHuJia").clear();
  bagCell(2).write(Piece("LongJian", 100));
  player.look();
  EXPECT_TRUE(player.screen().jnlist[0]->helps->shown());
  EXPECT_FALSE(player.screen().jnlist[1]->helps->shown());
  EXPECT_TRUE(player.screen().jnlist[2]->helps->shown());
  player.pick(2);
  EXPECT_EQ(findObject("gear-second")->get<Button>()->look, "main");
  EXPECT_EQ(findObject("gear-wear")->get<Button>()->look, "button") << "there, it would make him weaker";
}

// 山月 is another one beside her family. The floor's pages say so, whatever fight was the last.
TEST(DungeonParty, IsAsStrongOnTheFloorAsInTheFight) {
  DungeonParty player;
  for (const int place : {lancer, ranger}) dungeon::dismiss(place);
  for (const char* hero : {"ShanYueDZ", "ShiZhi", "JiuGe"}) dungeon::join(hero, 26);
  const auto mind = [](std::string_view lastBattle) {
    kind::word() = lastBattle;
    JueSeShuXingGuanLi fox;
    fox.DiLao_HuoQuZuiDaZhaungTai(lancer);
    return fox.JS_INT;
  };
  const int fights = mind(kinds::dungeon);
  EXPECT_EQ(mind(kinds::none), fights);
  for (int k = 0; k < roster::passiveSlots; ++k) roster::Member(lancer).passive(k) = 20 + k;  // of the last campaign
  EXPECT_EQ(mind(kinds::dungeon), fights);
  dungeon::dismiss(3);
  EXPECT_LT(mind(kinds::none), fights);
}

TEST(DungeonParty, LetsAnybodyGoButTheLeader) {
  DungeonParty player;
  player.look();
  EXPECT_EQ(player.text("party-size"), "队伍:3/5");
  player.press("DiLaoJueSeXinXiZhuangBeiJieMian.LiDuiButton");
  player.press("DiLaoJueSeXinXiZhuangBeiJieMian.QueRenLiDui");
  EXPECT_TRUE(player.sees("你要放弃了吗!"));
  player.pressText("知道了");
  EXPECT_EQ(dungeon::partySize(), 3);

  player.choose(lancer);
  player.press("DiLaoJueSeXinXiZhuangBeiJieMian.LiDuiButton");
  EXPECT_TRUE(player.sees("确认要赵云离队吗?"));
  player.press("DiLaoJueSeXinXiZhuangBeiJieMian.QueRenLiDui");
  EXPECT_TRUE(player.sees("赵云已离开队伍!"));
  player.pressText("知道了");
  EXPECT_EQ(player.text("party-size"), "队伍:2/5");
  EXPECT_EQ(player.screen().DangQianXuanZeJueSeHaoMa, own);
  player.choose(ranger);  // the numbers have a gap now
  EXPECT_TRUE(player.text("of-member-9").starts_with("夏箐"));
}

// Whatever is pressed on this page, gear only goes when it is sold, or with whoever wears it.
TEST(DungeonParty, KeepsItsGear) {
  playSeeds(4, [](uint64_t seed) {
    Random chance(seed);
    DungeonParty player;
    int refine = 100;
    for (int place = 0; place < 3; ++place)
      for (const std::string_view part : gearParts) {
        const Place worn = dungeon::Member{place}.gear(part);
        worn.write(special(worn.tag(), ++refine));
      }
    for (int cell = 0; const char* gear : {"LongJian", "HuChe", "YuLinJia", "QifuXiangLian", "QiShiDun", "YinQiang"})
      bagCell(cell++).write(special(gear, ++refine));
    player.look();
    for (int press = 0; press < 150; ++press) {
      const std::map<int, Piece> before = allGear();
      const int coins = dungeon::coins(), members = dungeon::partySize();
      const std::string pressed = player.pressAnything(chance);
      if (pressed == "hide dungeon_party") player.pressText("队伍与行囊");
      const std::map<int, Piece> after = allGear();
      int sold = 0;
      for (const auto& [number, piece] : before) {
        const auto still = after.find(number);
        if (still == after.end()) sold += dungeon::priceOf(piece.tag);
        EXPECT_TRUE(still == after.end() || still->second == piece) << pressed;
      }
      EXPECT_LE(after.size(), before.size()) << pressed;
      EXPECT_TRUE(dungeon::coins() == coins + sold || dungeon::partySize() < members) << pressed;
      if (testing::Test::HasFailure()) return;
    }
  });
}
