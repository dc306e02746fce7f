#include <gtest/gtest.h>

#include "platform/controls.h"
#include "store/scene_change.h"
#include "tests/player.h"

TEST(SceneChange, LeadsFromTheFirstSceneThroughTheLoadingSceneToTheTitle) {
  Player player("Consent");
  EXPECT_TRUE(player.sees("隐私说明"));
  player.press("YongHuYinSi.TongYi");
  EXPECT_EQ(player.game.store.getInt("YinSiQueRen"), 1);
  ASSERT_TRUE(player.waitForScene("LoadingSence"));
  ASSERT_TRUE(player.waitForScene("sence0"));
  EXPECT_FALSE(player.game.scenes.isLoaded("LoadingSence"));
}

TEST(SceneChange, TheBarTakesOneStepAFrame) {
  Player player;
  Globe::LoadName = "Sence0";
  player.open("LoadingSence");
  const uint64_t begun = player.game.now();
  EXPECT_EQ(player.text("percent"), "1%");
  player.game.frame();
  EXPECT_EQ(player.text("percent"), "2%");
  ASSERT_TRUE(player.waitForScene("Sence0"));
  EXPECT_GE(player.game.now() - begun, 99u);
}
