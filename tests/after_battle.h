// What a player presses when a battle is over, also when the game ended before he had left it.
#pragma once

#include "store/battle.h"
#include "tests/player.h"

// Counts what it brought, saves whom he can, and goes home.
inline void leaveBattle(Player& player) {
  constexpr const char *count = "Settlement.HuoQuZhanChangDiaoLuoSuoYouDaoJu",
                       *leave = "MainManagerController.GuanQiaJieSuanButton";
  for (int i = 0; i < 600 && !player.canPress(count) && !player.canPress(leave); ++i) player.wait(0.1f);
  if (!player.canPress(leave)) player.press(count);
  player.wait(1);
  for (int wounded = 0; wounded < 12 && player.canPress("JieSuanLan.JiuZhu"); ++wounded) {
    player.press("JieSuanLan.JiuZhu");
    for (const char* cure : {"Rescue.QueRenJiuZhi(0)", "Rescue.FuHuoAnNiu", "Rescue.QueRenJiuZhi(1)", "Rescue.FuHuoAnNiu",
                             "hide rescue"})
      if (player.canPress(cure)) player.press(cure);
  }
  player.press(leave);
  player.wait(0.2f);
  constexpr const char* really = "MainManagerController.QueRenTuiChuZhanDou";
  if (player.canPress(really)) player.press(really);
}

// The game ends during a battle, and begins again: on the map, or where the battle was decided already.
inline void endAndBeginAgain(Player& player) {
  player.open("senceB");
  if (battle::stage() == battle::left) return;
  player.waitForScene("scene2");
  leaveBattle(player);
  player.waitForScene("senceB");
}
