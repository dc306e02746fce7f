#include "startup/consent.h"

#include "platform/game.h"
#include "store/scene_change.h"

void YongHuYinSi::onStart() {
  audio->playOnce(audioClips[2]);
  const bool agreed = store().getInt("YinSiQueRen") != 0;
  panel->show(!agreed);
  if (agreed) goTo("Sence0");
}

void YongHuYinSi::TongYi() {
  audio->playOnce(audioClips[0]);
  store().setInt("YinSiQueRen", 1);
  goTo("Sence0");
}

void YongHuYinSi::BuTongYi() {
  audio->playOnce(audioClips[1]);
  Game::current().display.quit = true;
}

COMPONENT(YongHuYinSi, panel, audio, audioClips, TongYi, BuTongYi)
