#include "battle/battle_music.h"

#include "platform/game.h"
#include "store/battle.h"

const std::vector<Clip>& BatterSound::songs() const {
  switch (battle::music()) {
    case 1:
      return JingYingSounds;
    case 2:
      return BossSounds;
    case 3:
      return DouJiChangSounds;
    default:
      return YiBanSounds;
  }
}

void BatterSound::onStart() { BenCiBGMTag = Game::current().looks.below(0, static_cast<int>(songs().size())); }

void BatterSound::play(Clip clip, bool loop) {
  if (!audios) return;
  audios->clip = clip;
  audios->loop = loop;
  audios->play();
}

void BatterSound::BoFangWoFangBGM() {
  if (size_t(BenCiBGMTag) < songs().size()) play(songs()[size_t(BenCiBGMTag)], true);
}

void BatterSound::BoFangDiFangBGM() {
  if (!DiFangSounds.empty()) play(DiFangSounds.front(), true);
}

void BatterSound::WinSound(bool iswin) {
  play(Game::current().looks.pick(iswin ? _WinSound : _LoseSound), false);
}

COMPONENT(BatterSound, BossSounds, DiFangSounds, DouJiChangSounds, JingYingSounds, YiBanSounds, _LoseSound, _WinSound,
          audios)
