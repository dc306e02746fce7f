// What a stronghold of a campaign offers: heroes, soldiers, and grain.
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "campaign/map/map_screen.h"
#include "campaign/run/development.h"
#include "campaign/run/node_controller.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "campaign/run/training.h"
#include "campaign/shops/hiring_screen.h"
#include "campaign/shops/provisions.h"
#include "hub/scene_b.h"
#include "store/legion.h"
#include "store/run.h"
#include "tests/campaign.h"

TEST(Recruits, AreDrawnFromWhoIsKnown) {
  Game game;
  beginNewGame();
  beginRun();
  EXPECT_EQ(hiring::soldiers().size(), 12u);
  recruitmentOffice.level() = 3;
  EXPECT_EQ(hiring::soldiers().size(), 27u);
  SavedInt("TongGuanChengJiu_13") = 2;
  ItemRecord("HuoPaoBingBao").owned() = 1;
  EXPECT_EQ(hiring::soldiers().size(), 27u + 15 + 1);
  EXPECT_EQ(hiring::soldiers().back(), "PaoBing");
  recruitmentOffice.level() = 5;
  EXPECT_EQ(hiring::soldiers().size(), 43u + 18 + 1);
  EXPECT_EQ(hiring::soldiers().back(), "LiuDanPaoBing");

  for (int day = 0; day < 20; ++day) {
    tavern.redraw();
    std::set<std::string> heroes;
    for (int line = 0; line < roster::tavernOffers; ++line) heroes.insert(tavern.unit(line));
    EXPECT_EQ(heroes.size(), 10u);
    EXPECT_FALSE(heroes.contains("ZhaoFei")) << "he is with us already";
  }

  // Whoever wants none but those of his account can hire them all.
  roster::onlyRecruited() = 1;
  for (int day = 0; day < 20; ++day) {
    tavern.redraw();
    for (int line = 0; line < tavern.lines(); ++line) {
      roster::setHired(tavern.unit(line).get(), roster::hiredByPlayer);
      tavern.unit(line) = "";
    }
  }
  for (const std::string& hero : GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQu())
    EXPECT_TRUE(roster::recruited(hero) != 1 || roster::hired(hero) == roster::hiredByPlayer) << hero;
}

TEST(Recruits, BringTheGearThatWasPaidFor) {
  Stronghold player;
  player.press("hiring/JiuGuanZhaoMu.JinRuJiuGuan(1)");
  player.press("JiuGuanZhaoMu.ZhaoMuJueSeJieMian_ShiBing");
  EXPECT_EQ(findAll<ZhaoMuLan>().size(), 5u);
  player.press("ZhaoMuLan.XuanZhong");
  const JiuGuanZhaoMu& office = *findOne<JiuGuanZhaoMu>();
  const int line = office.CurrentTag, funds = run::funds();
  const std::string unit = recruitmentOffice.unit(line), weapon = recruitmentOffice.gear(0, line);
  const auto quality = recruitmentOffice.quality(line);
  const int fee = office.YongJin;
  const std::string health = office.hired[0]->text, strength = office.hired[2]->text;
  player.press("JiuGuanZhaoMu.GouMaiZhuangBei");
  EXPECT_EQ(office.YongJin, fee - 285);
  EXPECT_NE(office.hired[2]->text, strength) << "he would come with bare hands";
  player.press("JiuGuanZhaoMu.GouMaiZhuangBei");
  EXPECT_EQ(office.YongJin, fee);
  rng().reseed(77);  // whatever happens before he is hired
  player.press("JiuGuanZhaoMu.QueRenZhaoMu");
  EXPECT_TRUE(player.sees("雇佣成功!"));
  EXPECT_FALSE(player.canPress("JiuGuanZhaoMu.QueRenZhaoMu")) << "nobody is hired twice";
  EXPECT_EQ(run::funds(), funds - fee);
  legion::level() = 30;
  EXPECT_EQ(hiring::feeWithoutGear(5934), 593) << "nobody comes for nothing";
  const roster::Member hired(roster::findPlace() - 1);
  EXPECT_EQ(hired.tag(), unit);
  EXPECT_EQ(hired.quality("HP"), quality[0]);
  EXPECT_EQ(hired.gear("JueSeWuQi").tag(), weapon);
  JueSeShuXingGuanLi numbers;
  numbers.HuoQuZuiDaZhaungTai(hired.place());
  EXPECT_EQ(health, std::to_string(numbers.JS_MHP)) << "as the player was told";
  EXPECT_EQ(strength, std::to_string(numbers.JS_ATK));
  EXPECT_GE(hired.gear("JueSeWuQi").read().refine, 80);
  EXPECT_TRUE(recruitmentOffice.unit(line).empty());
}

TEST(Recruits, AreLuckierOnSomeDays) {
  Game game;
  beginNewGame();
  beginRun();
  std::set<int> refined;
  for (int day = 0; day < 20; ++day) {
    tavern.redraw();
    tavern.unit(0) = "ZhaoYun";
    tavern.gear(0, 0) = "LiangChanChangQiang";
    tavern.gear(1, 0) = tavern.gear(2, 0) = "";
    EXPECT_EQ(hiring::hire(tavern, 0, 0, true), hiring::Answer::hired);
    const int place = roster::placeOf("ZhaoYun");
    refined.insert(roster::Member(place).gear("JueSeWuQi").read().refine);
    roster::freeSlot(place);
  }
  EXPECT_GT(refined.size(), 5u) << "the same hero with the same spear";
}

TEST(Recruits, CostWhatTheyAsk) {
  Stronghold player;
  player.press("hiring/JiuGuanZhaoMu.JinRuJiuGuan(0)");
  player.press("JiuGuanZhaoMu.ZhaoMuJueSeJieMian");
  player.press("ZhaoMuLan.XuanZhong");
  EXPECT_TRUE(player.sees("统帅点不够")) << "a beginner leads two heroes";
  const Ref<JiuGuanZhaoMu> keeper = findOne<JiuGuanZhaoMu>();
  SavedInt(keeper->nametag, "_TSD") = 0;
  keeper->XuanZe(keeper->CurrentTag);
  EXPECT_FALSE(player.sees("统帅点不够"));
  run::funds() = 10;
  player.press("JiuGuanZhaoMu.QueRenZhaoMu");
  EXPECT_TRUE(player.sees("钱不够!"));
  EXPECT_EQ(run::funds(), 10);
  for (int place = 0; place < roster::places; ++place) roster::Member(place).number() = place;
  player.press("JiuGuanZhaoMu.QueRenZhaoMu");
  EXPECT_TRUE(player.sees("已经没有空闲位置了，清理后再雇佣吧!"));

  player.press("hide this-recruit");
  player.press("JiuGuanZhaoMu.TuiChuZhaoMuJieMian");
  const std::string first = tavern.unit(0);
  player.press("JiuGuanZhaoMu.JiuGuanShuaXin(0)");
  EXPECT_NE(tavern.unit(0), first);
  const std::string second = tavern.unit(0);
  player.press("JiuGuanZhaoMu.JiuGuanShuaXin(0)");
  EXPECT_TRUE(player.sees("刷新失败,刷新点不足!"));
  EXPECT_EQ(tavern.unit(0), second);
  player.press("hide hiring");
  EXPECT_TRUE(player.canPress("hiring/JiuGuanZhaoMu.JinRuJiuGuan(1)")) << "back in the stronghold";
}

TEST(Provisions, ChangeHandsAtThePriceOfTheDay) {
  Stronghold player;
  player.press("provisions/JunLiangDian.JinRuJunLiangDian");
  grainPrice::buying() = 150;
  grainPrice::selling() = 80;
  player.press("hide provisions");
  player.press("provisions/JunLiangDian.JinRuJunLiangDian");
  const int funds = run::funds(), grain = run::grain();
  player.press("JunLiangDian.QueRenGouMaiJunLiang");
  EXPECT_TRUE(player.sees("未选择的需要交易的数目"));
  player.slide("funds-to-spend", 1000);
  EXPECT_TRUE(player.sees("要花费1000军资用来购买6666军粮吗?"));
  player.press("JunLiangDian.QueRenGouMaiJunLiang");
  EXPECT_EQ(run::funds(), funds - 1000);
  EXPECT_EQ(run::grain(), grain + 6666);
  player.pressText("我要卖粮");
  player.slide("grain-to-sell", 100000);
  player.press("JunLiangDian.QueRenMaiChuJunLiang");
  EXPECT_EQ(run::funds(), funds - 1000 + 8000);

  // A slider can't stand at every number of nine digits.
  run::grain() = 987654321;
  player.pressText("我要卖粮");
  const auto slider = findObject("grain-to-sell")->get<Slider>();
  slider->setValue(slider->highest);
  player.press("JunLiangDian.QueRenMaiChuJunLiang");
  EXPECT_EQ(run::grain(), 0);

  for (int day = 0; day < 500; ++day) {
    if (day % 2 == 0) grainPrice::buying() = 0;
    SavedText("LiangDianShuaXin") = "未刷新";
    grainPrice::renew();
    const int part = grainPrice::buying() - grainPrice::selling();
    EXPECT_TRUE(part >= (day % 2 == 0 ? 70 : 51) && part <= 89) << part;
  }
}

TEST(Stronghold, HasHousesWithSongsOfTheirOwn) {
  Stronghold player;
  const Ref<sceneB> town = findOne<sceneB>();
  const Ref<SoundSource> map = findOne<SuiJiFuBen>()->sibling<SoundSource>();
  const auto heard = [&] {
    player.wait(0.1f);
    EXPECT_NE(map->playing(), town->BGMAudioSource->playing()) << "never two at once";
    return (map->playing() ? map : town->BGMAudioSource)->clip.source()->path;
  };
  const std::string field = heard();
  const std::pair<const char*, const char*> houses[] = {{"armoury", "equipment_shop"}, {"item_shop", "item_shop"},
                                                        {"granary", "provisions"},     {"works", "development"},
                                                        {"tavern", "hiring"}};
  for (const auto& [song, house] : houses) {
    findObject(house)->show();
    EXPECT_EQ(heard(), std::string("music/") + song);
    findObject(house)->hide();
    EXPECT_EQ(heard(), field);
  }
}

// The arrow on the map leads a player to what he can do there now, and never to what he cannot pay.
TEST(Stronghold, ShowsOnTheMapThatSomethingWaits) {
  Stronghold player;
  const auto arrows = [&player] {
    player.wait(0.1f);
    std::vector<int> nodes;
    for (const Ref<NodeController>& place : findAll<NodeController>())
      if (place->object().active() && place->news->shown()) nodes.push_back(place->NodeTag);
    return nodes;
  };
  EXPECT_EQ(arrows(), std::vector<int>{run::capital()});
  legion::level() = 5;  // the army could train, where there is a drill ground
  for (const int place : {2, 6}) run::Node(place).power() = run::ourPower();
  EXPECT_EQ(run::Node(2).terrain(), "森林");
  EXPECT_EQ(arrows(), std::vector<int>({run::capital(), 6}));
  run::funds() = 0;
  EXPECT_EQ(arrows(), std::vector<int>{});
}

TEST(Stronghold, LeadsToWorksThatCanBePaid) {
  Stronghold player;
  const run::Node city(0), farm(100), arena(101);
  for (const run::Node& place : {farm, arena}) place.power() = run::ourPower().get();
  training::pointsUsed() = legion::level();
  // The door in the stronghold, the farm on the map.
  const auto arrows = [&player] {
    player.wait(0.1f);
    std::string shown = findOne<ChuangGuanController>()->developmentWaits->shown() ? "door" : "";
    for (const Ref<NodeController>& place : findAll<NodeController>())
      if (place->object().active() && place->news->shown() && place->NodeTag > 0) shown += " " + std::to_string(place->NodeTag);
    return shown;
  };
  run::funds() = 299;
  farm.farming() = farm.farmingLimit();
  farm.trade() = farm.tradeLimit();
  EXPECT_EQ(arrows(), "");
  run::funds() = 600;
  EXPECT_EQ(arrows(), "door") << "the arena has no steward";
  farm.farming() = 25;
  EXPECT_EQ(arrows(), "door 100");
  SavedInt("JuDianKaiFaTiShi") = 1;
  player.pressText("开发");
  for (const char* work : {"JuDianKaiFa.ShangYeKaiFa", "JuDianKaiFa.NongYeKaiFa"}) {
    player.press(work);
    player.press("JuDianKaiFa.QueRenKaiFa");
  }
  player.pressText("离开");
  EXPECT_EQ(arrows(), "") << "all is spent";
  run::funds() = 100000;
  EXPECT_EQ(arrows(), "") << "both heroes have done their work";
  SavedInt("KaiFaXianZhi") = 0;
  player.press("JuDianKaiFa.GengXinXianShi");
  player.pressText("离开");
  EXPECT_EQ(arrows(), "door 100");

  city.trade() = city.tradeLimit();
  city.farming() = city.farmingLimit();
  development::militarySkill() = development::highestSkill;
  EXPECT_EQ(arrows(), " 100");
}

TEST(Stronghold, MarksADoorOnlyAsLongAsSomethingWaitsBehindIt) {
  Stronghold player;
  run::funds() = 100000;
  player.wait(0.1f);
  const Object& mark = *findOne<ChuangGuanController>()->recruitsWait;
  EXPECT_TRUE(mark.shown());
  player.press("hiring/JiuGuanZhaoMu.JinRuJiuGuan(1)");
  while (GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi("JunShi_Jian", 1)) {}
  player.press("hide hiring");
  EXPECT_FALSE(mark.shown()) << "he has hired enough";
}

TEST(Stronghold, LightsOnlyWhatCanBeHad) {
  Stronghold player;
  player.press("hiring/JiuGuanZhaoMu.JinRuJiuGuan(1)");
  player.press("JiuGuanZhaoMu.ZhaoMuJueSeJieMian_ShiBing");
  player.press("ZhaoMuLan.XuanZhong");
  const JiuGuanZhaoMu& office = *findOne<JiuGuanZhaoMu>();
  EXPECT_EQ(player.text("hire-price"), std::to_string(office.YongJin));
  EXPECT_EQ(office.price->object().get<Button>()->look, "main");
  run::funds() = office.YongJin - 1;
  player.press("hide this-recruit");
  player.press("JiuGuanZhaoMu.TuiChuZhaoMuJieMian");
  player.press("JiuGuanZhaoMu.ZhaoMuJueSeJieMian_ShiBing");
  const auto clear = [](const Ref<ZhaoMuLan>& card) { return card->object().opacity == 1; };
  EXPECT_TRUE(std::ranges::any_of(office.jnlist, clear)) << "he would come without his gear";
  run::funds() = 0;
  player.press("JiuGuanZhaoMu.TuiChuZhaoMuJieMian");
  player.press("JiuGuanZhaoMu.ZhaoMuJueSeJieMian_ShiBing");
  EXPECT_TRUE(std::ranges::none_of(office.jnlist, clear));
  run::funds() = office.YongJin - 1;
  player.press("ZhaoMuLan.XuanZhong");
  EXPECT_EQ(office.price->object().get<Button>()->look, "button");
  run::funds() = office.YongJin;
  while (GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi("JunShi_Jian", 1)) {}
  player.press("hide this-recruit");
  player.press("ZhaoMuLan.XuanZhong");
  EXPECT_EQ(office.price->object().get<Button>()->look, "button") << "nobody else has room";
}
