#include "battle/move_controller.h"
#include "platform/game.h"

void MoveController::playClip(int element, float volume) {
  if (element >= 0 && size_t(element) < otherClip.size()) Game::current().sounds.playOnce(otherClip[size_t(element)], volume);
}

void MoveController::JinBiDiaoLuoSE() { cue(Game::current().looks.below(0, 100) < 51 ? "battle/coins2" : "battle/coins"); }
