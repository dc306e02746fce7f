// The music of a battle: one song for all of the player's phases, one for the enemy's, and a jingle at the end. Each
// side's song goes on where its last phase ended.
#pragma once

#include <vector>

#include "platform/sound/sounds.h"

class BatterSound : public Component {
 public:
  void onStart() override;
  void BoFangWoFangBGM();
  void BoFangDiFangBGM();
  void WinSound(bool iswin);

  std::vector<Clip> YiBanSounds, JingYingSounds, BossSounds, DouJiChangSounds, DiFangSounds, _WinSound, _LoseSound;
  Ref<SoundSource> audios;
  int BenCiBGMTag = 0;

 private:
  const std::vector<Clip>& songs() const;
  void play(Clip clip, bool loop);
};
