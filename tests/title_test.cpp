// The road from the first launch into a game, and what else the title has to offer.
#include <gtest/gtest.h>

#include "platform/controls.h"
#include "startup/login.h"
#include "store/record.h"
#include "store/warehouse.h"
#include "tests/patience.h"
#include "tests/player.h"
#include "tests/web_server.h"

namespace {

// The game is started: past the first scene, to the title with its menu.
void start(Player& player) {
  player.open("Consent");
  if (player.canPress("YongHuYinSi.TongYi")) player.press("YongHuYinSi.TongYi");
  ASSERT_TRUE(player.waitForScene("Sence0"));
  player.wait(0.3f);
}

void expectHub(Player& player) { EXPECT_TRUE(player.waitForScene("senceB")); }

void beginNewGame(Player& player) {
  player.press("sence0.NewGameA");
  player.press("sence0.NewGameB");
  expectHub(player);
}

}  // namespace

TEST(Title, LeadsANewPlayerIntoTheGameAndBackIntoIt) {
  Player player;
  start(player);
  EXPECT_FALSE(player.canPress("sence0.StartGame"));
  player.press("sence0.NewGameA");
  player.press("sence0.ExitNewGameB");
  // Left here, the next start is as the first one.
  start(player);
  EXPECT_FALSE(player.canPress("sence0.StartGame"));

  beginNewGame(player);
  EXPECT_EQ(warehouse::capacity(), 48);
  EXPECT_EQ(player.text("window-state"), "全屏") << "a new game throws nobody out of it";
  start(player);
  EXPECT_EQ(player.text("window-state"), "窗口") << "as a new game has it from the next start on";
  EXPECT_FALSE(player.canPress("sence0.NewGameB"));
  EXPECT_EQ(Record("PLAYEY").text("NAME"), "vu");
  player.press("sence0.StartGame");
  expectHub(player);
}

TEST(Title, KeepsEverySetting) {
  Player player;
  start(player);
  player.press("show settings");
  const auto states = [&player] {
    return player.text("music-state") + player.text("effects-state") + player.text("layout-state") +
           player.text("window-state");
  };
  EXPECT_EQ(states(), "开开手机全屏");
  EXPECT_TRUE(player.game.display.fullScreen);
  store().setString("ChuangKouHua", "窗口化");  // as a new game has it, though it still fills the screen
  for (const char* setting : {"BeiJingYinYueButton", "YinXiaoButton", "FenBianLvButton", "ChuangKouHuaButton"})
    player.press(std::string("sence0.") + setting);
  EXPECT_EQ(states(), "闭闭电脑窗口");
  start(player);
  EXPECT_EQ(states(), "闭闭电脑窗口");
  EXPECT_FALSE(player.game.display.fullScreen);
  EXPECT_FLOAT_EQ(player.game.camera()->size, 5.3f);

  // The hub's largest layout counts as the phone's here.
  store().setString("FenBianLv", "2560*1600");
  start(player);
  EXPECT_EQ(states(), "闭闭手机窗口");
  player.press("show settings");
  player.press("sence0.FenBianLvButton");
  EXPECT_EQ(store().getString("FenBianLv"), "1920*1080");
}

TEST(Title, KeepsWhatANewcomerSetBeforeHisGame) {
  Player player;
  start(player);
  player.press("sence0.BuZaiXianShiCunDangTiShi");
  player.press("show settings");
  player.press("sence0.BeiJingYinYueButton");
  player.press("sence0.YinXiaoButton");
  player.press("hide settings");
  beginNewGame(player);
  start(player);
  EXPECT_EQ(player.text("music-state") + player.text("effects-state"), "闭闭");
  EXPECT_FALSE(player.sees("自动保存"));
}

TEST(Title, ClearsTheSaveOnlyWhenAskedTwice) {
  Player player;
  start(player);
  beginNewGame(player);
  start(player);
  player.press("sence0.NewGameA");
  player.press("sence0.ExitClareGameB");
  EXPECT_TRUE(player.canPress("sence0.StartGame"));
  player.press("sence0.NewGameA");
  player.press("sence0.ClareGameB");
  EXPECT_EQ(store().size(), 0u);
  EXPECT_FALSE(player.canPress("sence0.StartGame"));
  EXPECT_EQ(player.text("window-state"), "窗口") << "only the next start asks the save";
  beginNewGame(player);
  EXPECT_EQ(Record("ZhaoYun").text("NAME"), "赵云");
}

TEST(Title, SellsAnotherName) {
  Player player;
  start(player);
  beginNewGame(player);
  start(player);
  player.press("show rename");
  EXPECT_FALSE(player.canPress("sence0.QueRenButton"));
  store().setInt("PLAYEY_MONEYA", 100);

  const auto field = findObject("new-name")->get<InputField>();
  const struct {
    const char *name, *answer, *kept;
    int coupons;
  } cases[] = {
      {"六个字的名字", "名字太长！", "vu", 100},
      {"𠮷𠮷𠮷", "名字太长！", "vu", 100},  // letters that count twice
      {"", "名字最少要一个字!", "vu", 100},
      {" 　 ", "名字最少要一个字!", "vu", 100},
      {" 五个 字名　", "花费100点券,成功改名为五个 字名", "五个 字名", 0},
      {"风铃", "点券不够！", "五个 字名", 0},
  };
  for (const auto& example : cases) {
    field->setText(example.name);
    player.press("sence0.QueRenButton");
    EXPECT_EQ(player.text("rename-result"), example.answer);
    EXPECT_EQ(store().getString("PLAYEY_NAME"), example.kept);
    EXPECT_EQ(store().getInt("PLAYEY_MONEYA"), example.coupons);
  }
  player.pressText("山雀");
  EXPECT_FALSE(player.sees("点券不够！")) << "nobody has asked for this name yet";
  EXPECT_EQ(store().getString("PLAYEY_DaTa_NAME"), "五个 字名") << "in the dungeons he is somebody else";
}

TEST(Title, SpeaksOfSavesUntilThePlayerHasHadEnough) {
  Player player;
  start(player);
  EXPECT_TRUE(player.sees("自动保存"));
  player.press("hide save-reminder");
  EXPECT_FALSE(player.sees("自动保存"));
  start(player);
  player.press("sence0.BuZaiXianShiCunDangTiShi");
  start(player);
  EXPECT_FALSE(player.sees("自动保存"));
}

TEST(Title, TellsWhatWasMendedInTheSave) {
  Player player;
  store().setInt("PLAYEY_LV", 170);
  start(player);
  EXPECT_TRUE(player.sees("100级生效"));
  player.press("hide save-notice");
  EXPECT_FALSE(player.sees("100级生效"));
  start(player);
  EXPECT_FALSE(player.sees("100级生效"));
}

TEST(Consent, StandsAloneWhereAnotherSceneBegins) {
  Player player("Privacy");
  EXPECT_TRUE(player.sees("《隐私政策》"));
  player.press("PrivacyActivity.OnAgreeClick");
  player.wait(1.9f);
  EXPECT_FALSE(player.game.scenes.isLoaded("Sence0"));
  EXPECT_TRUE(player.waitForScene("Sence0"));
  player.open("Privacy");
  EXPECT_TRUE(player.waitForScene("Sence0"));
}

TEST(Consent, RefusedEndsTheGame) {
  Player player("Consent");
  player.press("YongHuYinSi.BuTongYi");
  EXPECT_TRUE(player.game.display.quit);
  EXPECT_EQ(store().getInt("YinSiQueRen"), 0);
}

// --- Accounts -----------------------------------------------------------------------------------------------------

TEST(Accounts, LetGuestsInWithoutAnyService) {
  struct NoService : AccountService {
    void logOut(Component&, std::function<void()>) override { ADD_FAILURE() << "a guest has no account"; }
  };
  Player player;
  player.game.services.account = std::make_unique<NoService>();
  start(player);
  player.press("show account");
  player.press("DengLu.YouKeDengLu");
  EXPECT_TRUE(player.sees("您已游客登录!"));
  player.press("hide account-notice");
  EXPECT_TRUE(player.sees("游客" + deviceNumber()));
  EXPECT_EQ(store().getString("DengLuFangShi"), "游客");
  player.press("DengLu.KaiShiFangChenMiYanZheng");
  player.wait(0.1f);
  EXPECT_TRUE(player.sees("实名认证成功!"));
  player.press("hide account-notice");
  player.press("DengLu.TuiChuDengLu");
  EXPECT_TRUE(player.sees("账号已退出"));
  player.press("hide account-notice");
  EXPECT_TRUE(player.canPress("DengLu.YouKeDengLu"));
  EXPECT_EQ(store().getString("DengLuFangShi"), "");
}

TEST(Accounts, KnowWhoIsLoggedIn) {
  Player player;
  start(player);
  player.press("show account");
  player.press("DengLu.ChuShiHua");
  player.wait(0.1f);
  EXPECT_EQ(player.text("nickname"), "本机玩家");
  player.press("hide account-notice");
  start(player);
  player.press("show account");
  player.press("DengLu.ChuShiHua");
  player.wait(0.1f);
  EXPECT_EQ(player.text("nickname"), "本机玩家");
  player.press("hide account-notice");
  player.press("DengLu.TuiChuDengLu");
  player.wait(0.1f);
  player.press("hide account-notice");
  EXPECT_TRUE(player.canPress("DengLu.ChuShiHua"));
}

TEST(Accounts, ShowThePlayersPicture) {
  struct Known : AccountService {
    explicit Known(std::string face) : avatar(std::move(face)) {}
    void currentUser(Component& asker, Answer answer) override {
      asker.after(0, [this, answer] { answer(AccountUser{"7", "小明", avatar}); });
    }
    std::string avatar;
  };
  const WebServer server("HTTP/1.0 200 OK\r\n\r\n" + png(30, 30));
  Player player;
  player.game.services.account = std::make_unique<Known>(server.address());
  start(player);
  player.press("show account");
  player.press("DengLu.ChuShiHua");
  const auto face = findObject("avatar")->get<Image>();
  EXPECT_TRUE(comes([&] {
    player.game.frame();
    return static_cast<bool>(face->picture);
  }));
  EXPECT_EQ(player.text("nickname"), "小明");
}

TEST(Accounts, LiveWithRefusals) {
  struct Refusing : AccountService {
    void logIn(Component& asker, Answer answer) override {
      asker.after(0.5f, [answer] { answer(std::nullopt); });
    }
  };
  struct Doubting : PlayTimeService {
    void startUp(const std::string& user, bool) override {
      if (++asked < 3) return findOne<FangChenMi>()->after(0, [this] { result(notVerified); });
      EXPECT_EQ(user, deviceNumber());
      findOne<FangChenMi>()->after(0, [this] { result(mayPlay); });
    }
    void initialise(const Settings&, Component&, std::function<void(int)> answer,
                    std::function<void(const std::string&)>) override {
      result = std::move(answer);
    }
    void enterGame() override { entered = true; }
    std::function<void(int)> result;
    int asked = 0;
    bool entered = false;
  };
  Player player;
  player.game.services.account = std::make_unique<Refusing>();
  auto doubting = std::make_unique<Doubting>();
  const Doubting& service = *doubting;
  player.game.services.playTime = std::move(doubting);
  start(player);
  player.press("show account");
  player.press("DengLu.ChuShiHua");
  player.wait(1);
  EXPECT_TRUE(player.sees("账号登录失败!"));
  player.press("hide account-notice");
  player.press("DengLu.YouKeDengLu");
  player.press("hide account-notice");
  player.press("DengLu.KaiShiFangChenMiYanZheng");
  player.wait(0.1f);
  EXPECT_EQ(service.asked, 3);
  EXPECT_TRUE(service.entered);
}

TEST(Accounts, RefuseAnOlderVersionOfTheGame) {
  const struct {
    const char *newest, *running;
    bool accepted;
  } cases[] = {
      {"0.0.0", "1.2.3", true},  {"1.2.9", "1.3.0", true},  {"1.3.0", "1.2.9", false}, {"2.0.0", "10.0.0", true},
      {"2.1.5", "2.1.4", false}, {"2.1.5", "2.x.5", false}, {"2.1.5", "2.1.5", true},
  };
  for (const auto& example : cases) {
    Player player;
    const std::string newest = example.newest;
    for (const int part : {1, 2, 3}) SavedInt("BanBenHao_", part) = newest[static_cast<size_t>(part - 1) * 2] - '0';
    player.game.services.version = example.running;
    start(player);
    EXPECT_EQ(player.sees("低于原版本" + newest), !example.accepted) << newest << " " << example.running;
    if (!example.accepted) player.press("hide account-notice");
    player.press("show account");
    EXPECT_EQ(player.canPress("DengLu.YouKeDengLu"), example.accepted);
    EXPECT_EQ(SavedInt("BanBenHao_1"), example.accepted ? std::atoi(example.running) : newest[0] - '0');
  }
}
