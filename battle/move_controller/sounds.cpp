#include "battle/move_controller.h"
#include "platform/game.h"
#include "store/settings.h"

void MoveController::cue(int element, float volume) {
  if (settings::effectsOff() != 0 || !audio || element < 0 || size_t(element) >= otherClip.size()) return;
  audio->playOnce(otherClip[size_t(element)], volume);
}

void MoveController::JinBiDiaoLuoSE() { cue(Game::current().looks.below(0, 100) < 51 ? 24 : 17); }
