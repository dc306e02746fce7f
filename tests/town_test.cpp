// The town as a player finds it.
#include <gtest/gtest.h>

#include <algorithm>

#include "hub/arena_shop.h"
#include "hub/curtain.h"
#include "hub/exchange_shop.h"
#include "hub/quest_board.h"
#include "hub/quests.h"
#include "hub/renewals.h"
#include "hub/scene_b.h"
#include "platform/object.h"
#include "programs/quick_run.h"
#include "startup/new_game.h"
#include "store/cost.h"
#include "store/settings.h"
#include "store/stamp.h"
#include "tests/player.h"
#include "tests/seeds.h"

namespace {

constexpr Moment noon{2024, 5, 1, 12, 0, 0};  // when a Player begins

// A town that was seen before, so that no page lies over it.
struct Town : Player {
  Town() {
    beginNewGame();
    seeTown();
  }
  Ref<sceneB> enter() {
    open("senceB");
    return findOne<sceneB>();
  }
  void setClock(double minutes) {
    game.calendar.set(Moment::fromSeconds(noon.seconds() + std::llround(minutes * 60)));
  }
};

// Writes down what is heard.
struct Ear : Speaker {
  explicit Ear(std::vector<std::string>& list) : heard(list) {}
  int play(Clip clip, float, bool) override {
    heard.push_back(clip.source()->path);
    return 1;
  }
  std::vector<std::string>& heard;
};

}  // namespace

TEST(Town, IsReachedFromTheFirstLaunchAndFromEveryLaterOne) {
  Player player;
  const auto start = [&player] {
    player.open("Consent");
    if (player.canPress("YongHuYinSi.TongYi")) player.press("YongHuYinSi.TongYi");
    ASSERT_TRUE(player.waitForScene("Sence0"));
    player.wait(0.3f);
  };
  start();
  player.press("sence0.NewGameA");
  player.press("sence0.NewGameB");
  SavedInt("XinYouXiBeiJingJieShao") = 1;  // first_visit_test.cpp hears the story
  ASSERT_TRUE(player.waitForScene("senceB"));
  player.press("hide newcomer");
  player.press("hide message");
  EXPECT_EQ(player.text("gold"), "13000");
  const std::string goods = SavedText("SetTime_ShangChengGengXin");

  start();
  player.press("sence0.StartGame");
  ASSERT_TRUE(player.waitForScene("senceB"));
  EXPECT_EQ(SavedText("SetTime_ShangChengGengXin"), goods) << "the first stock is still there";
  player.press("show settings");
  player.press("sceneB.ExitMainIntFace");
  EXPECT_TRUE(player.waitForScene("Sence0"));
}

// Houses stand before one another.
TEST(Town, SignsAnswerAllOverTheirWords) {
  Town town;
  town.enter();
  for (const Ref<Button>& sign : findAll<Button>()) {
    if (sign->label->text.empty() || !sign->object().active()) continue;
    for (const float part : {-0.4f, 0.4f}) {
      const Vec2 place = sign->object().toWorld({part * sign->object().size.x, 0});
      EXPECT_TRUE(town.game.pointer.at(town.game.view().toScreen(place)) == sign->object()) << sign->label->text;
    }
  }
}

TEST(Town, WelcomesANewcomerOnce) {
  Town town;
  SavedInt("XinShouJiaoCheng") = 0;
  town.enter();
  EXPECT_TRUE(town.sees("欢迎来到你的城"));
  EXPECT_EQ(SavedText("DiLaoNanDu"), "简单");
  for (const char* stamp : {"YouXiShiChang", "ShangChengGengXin", "MeiRiRenWuGengXin", "JingJiChangGengXin",
                            "HouQinDui", "QianDaoGengXin", "JiLuShiJian"}) {
    EXPECT_FALSE(Stamp(stamp).empty()) << stamp;
  }
  town.enter();  // the game was closed over it
  const int gold = SavedInt(money::gold);
  town.pressText("收下见面礼");
  EXPECT_EQ(SavedInt(money::gold), gold + 10000);
  EXPECT_FALSE(town.sees("欢迎来到你的城"));
  town.enter();
  EXPECT_FALSE(town.sees("欢迎来到你的城"));
}

TEST(Town, ShowsWhoThePlayerIs) {
  Town town;
  SavedInt{money::gold} = 1500000000;
  SavedInt("PLAYEY_CurrentExp") = 602;
  town.enter();
  EXPECT_EQ(town.text("gold"), "999999999");
  EXPECT_EQ(SavedInt(money::gold), 999999999);
  EXPECT_EQ(town.text("player-level"), "Lv3");
  town.press("show account");
  EXPECT_EQ(town.text("account-experience"), "0 / 306");
  EXPECT_EQ(town.text("account-defeats"), "0人");
  town.pressText("成就");
  town.press("hide achievements");
  town.press("hide account");
  EXPECT_FALSE(town.sees("击败敌人"));
}

TEST(Town, KeepsItsSettings) {
  Town town;
  auto controller = town.enter();
  EXPECT_TRUE(controller->BGMAudioSource->playing());
  town.press("show settings");
  const std::string window = town.text("window-state");
  town.press("sceneB.turnMusic");
  EXPECT_FALSE(controller->BGMAudioSource->playing());
  town.press("sceneB.EffectSoundButton");
  town.press("sceneB.ChuangKouHuaButton");
  for (const auto& [layout, name, size] :
       {std::tuple("手机", "手机", 5.075f), std::tuple("2560*1600", "PC2", 6.5f), std::tuple("1920*1080", "PC1", 6.0f),
        std::tuple("手机", "手机", 5.075f)}) {
    town.press(std::string("sceneB.FenBianLvXuanZeButton(") + layout + ")");
    EXPECT_EQ(town.text("layout-state"), name);
    EXPECT_EQ(controller->camera->size, size);
  }
  const auto check = [&] {
    EXPECT_EQ(town.text("music-state"), "关");
    EXPECT_EQ(town.text("effects-state"), "关");
    EXPECT_NE(town.text("window-state"), window);
    EXPECT_EQ(town.text("layout-state"), "手机");
  };
  check();
  town.enter();
  check();
  town.press("show settings");
  town.press("sceneB.EffectSoundButton");
  EXPECT_EQ(town.text("effects-state"), "开");
  EXPECT_EQ(settings::effectsOff(), 0);
}

TEST(Town, LeadsToTheChapters) {
  Town town;
  SavedInt("TongGuanChengJiu_0") = 2;
  town.enter();
  town.press("sceneB.BatterInterface_Open");
  town.wait(0.5f);
  EXPECT_TRUE(town.canPress("sceneB.FuBenXuanZeButton(1)"));
  EXPECT_FALSE(town.canPress("sceneB.FuBenXuanZeButton(2)"));
  EXPECT_FALSE(town.canPress("sceneB.FuBenXuanZeButton(4)"));
  town.press("sceneB.FuBenXuanZeButton(0)");
  EXPECT_EQ(town.text("story-title"), "第一章 王子复仇记");
  EXPECT_TRUE(town.sees("新任皇帝羽田.真纪下令讨伐")) << "a line goes on where no sentence ended";
  EXPECT_TRUE(town.sees("野心......\n　　于542年"));
  town.press("hide chapter_story");
  town.press("sceneB.FuBenXuanZeButton(1)");
  EXPECT_TRUE(town.sees("第二章 真纪的野望"));
  EXPECT_TRUE(town.sees("提示:以100难度以上通关可解锁第三篇章"));
  town.press("show difficulties");
  town.press("sceneB.NanDuXuanZe(2)");
  EXPECT_TRUE(town.sees("请选择模式!(当前选择了第2章的困难难度)"));
  town.press("hide difficulties");
  town.press("hide chapter_story");
  town.press("sceneB.BatterInterface_Exit");
  town.wait(0.5f);
  EXPECT_FALSE(town.sees("选择篇章"));
}

TEST(Town, IsHeardUnlessThePlayerWantsSilence) {
  std::vector<std::string> heard;
  Town town;
  town.game.sounds.setSpeaker(std::make_unique<Ear>(heard));
  auto controller = town.enter();
  EXPECT_EQ(heard.back(), "music/town");
  heard.clear();
  town.press("sceneB.BatterInterface_Open");
  EXPECT_EQ(heard, (std::vector<std::string>{"cue/click", "cue/open"}));
  controller->BoFangBeiJingYinYue("交易所");
  EXPECT_EQ(heard.back(), "music/exchange");

  settings::effectsOff() = settings::musicOff() = 1;
  town.wait(0.5f);
  heard.clear();
  town.press("sceneB.BatterInterface_Exit");
  controller->GouMaiSound();
  controller->BoFangBeiJingYinYue("酒馆界面");
  EXPECT_TRUE(heard.empty());
}

// In the town, on the map and in the dungeon.
TEST(Town, ClicksOnceAtAPress) {
  playSeeds(6, [](uint64_t seed) {
    std::vector<std::string> heard;
    Town town;
    town.game.random.reseed(seed);
    if (seed % 3 == 1) beginRichRun();
    if (seed % 3 == 2) beginDungeon();
    town.enter();
    town.game.sounds.setSpeaker(std::make_unique<Ear>(heard));
    Random chance(seed);
    for (int press = 0; press < 100 && town.game.scenes.isLoaded("senceB"); ++press) {
      heard.clear();
      const std::string does = town.pressAnything(chance);
      EXPECT_LE(std::ranges::count(heard, "cue/click"), 1) << does;
      settings::effectsOff() = 0;
    }
  });
}

TEST(Town, TurnsTheMusicOfTheScreenThatIsOpen) {
  Town town;
  auto controller = town.enter();
  const Ref<SoundSource> here = controller->BGMAudioSource, campaign = controller->_SuiJiFuBen->get<SoundSource>();
  controller->showCampaign();
  here->stop();
  campaign->clip = town.game.sounds.find("music/campaign1");
  campaign->play();
  controller->turnMusic();
  EXPECT_FALSE(campaign->playing());
  controller->turnMusic();
  EXPECT_TRUE(campaign->playing());
  EXPECT_FALSE(here->playing());
}

TEST(Town, OffersToGoOnOnlyWhereARunIs) {
  Town town;
  auto controller = town.enter();
  SavedInt("NewZhanDou") = 1;
  SavedText("JueSe_0") = "ZhuJue";
  SavedInt("YouXiZhangJie") = 2;
  const auto offered = [&](int chapter) {
    controller->FuBenXuanZeButton(chapter);
    controller->XinYouXiButton();
    return controller->JiXuMaoXianButton[0]->shown();
  };
  EXPECT_TRUE(offered(2));
  EXPECT_FALSE(offered(3));
  SavedInt("DiLao_CunDang0") = 1;
  EXPECT_FALSE(offered(2));
  controller->QueRenKaiShiXinYouXi();
  EXPECT_EQ(SavedText("JueSe_0"), "");
}

TEST(Town, TellsWhenSomethingIsRenewed) {
  Town town;
  auto controller = town.enter();
  const ShangChengController& shop = *controller->ShangCheng;
  const RenWuContrroller& quests = *controller->renWuContrroller;

  town.setClock(179.95);
  controller->GengXinShiJian();
  EXPECT_EQ(shop.GengXinShiJian->text, "每3小时自动更新货架,剩余时间:0.1分钟");
  EXPECT_EQ(quests.XiaFangTiShi->text, "180.1分钟后可获取新的任务");
  EXPECT_FALSE(quests.ShouDongGengXinAnNiu->shown());
  town.setClock(361);
  exchange::sellingLeft() = 7;
  town.wait(11);  // the clock ticks by itself
  EXPECT_EQ(shop.ShengYuJiaoYiLiang->text, "剩余可出售交易量:200/200");
  EXPECT_EQ(shop.GengXinShiJian->text, "每3小时自动更新货架,剩余时间:180.0分钟");
  EXPECT_EQ(quests.XiaFangTiShi->text, "可手动更新任务!");
  EXPECT_TRUE(quests.ShouDongGengXinAnNiu->shown());
  town.setClock(1400000);
  controller->GengXinShiJian();
  EXPECT_EQ(controller->jingJiChangShangDian->ShengYuShuaXinShiJian->text, "剩余:0分钟刷新商店");
}

TEST(Town, DoubtsAClockThatWasSetBack) {
  Town town;
  auto controller = town.enter();
  const std::string goods = SavedText("SetTime_ShangChengGengXin");
  town.setClock(-4);
  controller->GengXinShiJian();
  EXPECT_FALSE(town.sees("设备的时间"));
  town.setClock(-6);
  controller->GengXinShiJian();
  EXPECT_TRUE(town.sees("设备的时间"));
  EXPECT_EQ(SavedText("SetTime_ShangChengGengXin"), goods);
  town.press("hide message");
  town.wait(30);
  EXPECT_FALSE(town.sees("设备的时间")) << "once is enough";
}

TEST(Town, CurtainFallsAndRises) {
  Town town;
  auto controller = town.enter();
  const auto curtain = controller->changJingGuoDuDongHua;
  controller->GuanBiDongHu();
  town.wait(0.3f);
  EXPECT_TRUE(curtain->object().shown());
  EXPECT_FALSE(curtain->_GuanBiWanCheng);
  town.wait(0.7f);
  EXPECT_TRUE(curtain->_GuanBiWanCheng);
  EXPECT_FALSE(curtain->object().shown());
  settings::effectsOff() = 1;
  controller->DaKaiDongHu();
  EXPECT_FALSE(curtain->object().shown());
  settings::effectsOff() = 0;
  controller->DaKaiDongHu();
  town.wait(1);
  EXPECT_TRUE(curtain->_DaKaiWanCheng);
}

TEST(Town, OpensDungeonAndHouseWhenTheRiftIsCalm) {
  Town town;
  auto controller = town.enter();
  EXPECT_FALSE(controller->DiLaoButton->interactable);
  EXPECT_EQ(controller->DiLaoButtonText->text, "第一章异界裂缝解锁");
  EXPECT_TRUE(controller->WanJiaXiaoJiaButton[1]->interactable);
  EXPECT_FALSE(controller->WanJiaXiaoJiaButton[2]->interactable);
  controller->ZhuJieMianShiJianDiaoYong();
  EXPECT_FALSE(town.sees("铁匠铺和工坊开张了"));
  SavedInt("DiLaoMoShiJieSuo") = 1;
  controller->ZhuJieMianShiJianDiaoYong();
  EXPECT_EQ(controller->DiLaoButtonText->text, "地牢模式");
  EXPECT_TRUE(town.sees("铁匠铺和工坊开张了"));
  town.press("hide house-tour");
  controller = town.enter();
  EXPECT_FALSE(town.sees("铁匠铺和工坊开张了"));
  EXPECT_EQ(controller->WanJiaXiaoJiaButtonText->text, "玩家住所");
}

TEST(Town, OpensTheDungeonWhenARunThatUnlockedItIsLeft) {
  Town town;
  auto controller = town.enter();
  controller->showCampaign();
  SavedInt("DiLaoMoShiJieSuo") = 1;
  controller->leaveCampaign();
  EXPECT_TRUE(controller->DiLaoButton->interactable);
}
