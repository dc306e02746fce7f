// What a player presses when a battle is over.
#pragma once

#include "tests/player.h"

// Counts what it brought, saves whom he can, and goes home.
inline void leaveBattle(Player& player) {
  constexpr const char* count = "Settlement.HuoQuZhanChangDiaoLuoSuoYouDaoJu";
  for (int i = 0; i < 600 && !player.canPress(count); ++i) player.wait(0.1f);
  player.press(count);
  player.wait(1);
  for (int wounded = 0; wounded < 12 && player.canPress("JieSuanLan.JiuZhu"); ++wounded) {
    player.press("JieSuanLan.JiuZhu");
    for (const char* cure : {"Rescue.QueRenJiuZhi(0)", "Rescue.FuHuoAnNiu", "Rescue.QueRenJiuZhi(1)", "Rescue.FuHuoAnNiu",
                             "hide rescue"})
      if (player.canPress(cure)) player.press(cure);
  }
  player.press("MainManagerController.GuanQiaJieSuanButton");
  player.wait(0.2f);
  constexpr const char* really = "MainManagerController.QueRenTuiChuZhanDou";
  if (player.canPress(really)) player.press(really);
}
