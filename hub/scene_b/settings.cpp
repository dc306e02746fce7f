// Music and settings; the curtain, and the ways out of the town.
#include "hub/curtain.h"
#include "hub/scene_b.h"
#include "hub/talent_hall.h"
#include "store/account.h"
#include "store/scene_change.h"
#include "store/settings.h"

namespace {

size_t musicOf(std::string_view screen) {
  static constexpr std::pair<std::string_view, size_t> screens[] = {
      {"角色选择界面", 1}, {"地牢副本选择界面", 2}, {"道具店", 3},       {"装备店", 4}, {"粮店", 5},
      {"据点开发界面", 6}, {"主角设定界面", 7},     {"酒馆界面", 7}, {"交易所", 8}};
  for (const auto& [name, element] : screens)
    if (name == screen) return element;
  return 0;
}

}  // namespace

// --- Music --------------------------------------------------------------------------------------------------------

void sceneB::BoFangBeiJingYinYue(const std::string& Tag) { playMusic(BGMSounds.at(musicOf(Tag)), 0.5f); }
void sceneB::BoFangBeiJingYinYue(Clip sounds) { playMusic(sounds, 0.8f); }

// What is heard already goes on.
void sceneB::playMusic(Clip music, float volume) {
  if (settings::musicOff() != 0) return BGMAudioSource->stop();
  if (BGMAudioSource->clip != music || !BGMAudioSource->playing()) {
    BGMAudioSource->clip = music;
    BGMAudioSource->play();
  }
  BGMAudioSource->setVolume(volume);
}

void sceneB::playTownMusic() {
  BGMAudioSource->clip = BGMSounds.at(0);
  BGMAudioSource->play();
}

// --- Settings -----------------------------------------------------------------------------------------------------

void sceneB::turnMusic() {
  if (_SuiJiFuBen && _SuiJiFuBen->active()) return BGMSoundButton_ZhanYiJieMian();
  BGMSoundButton_ZhuJieMian();
}

void sceneB::BGMSoundButton_ZhuJieMian() {
  if (!settings::turn(settings::musicOff())) BoFangBeiJingYinYue("主界面");  // the old clip may be of a dungeon
}

void sceneB::BGMSoundButton_ZhanYiJieMian() {
  if (!settings::turn(settings::musicOff())) _SuiJiFuBen->get<SoundSource>()->play();
}

void sceneB::EffectSoundButton() { settings::turn(settings::effectsOff()); }

void sceneB::fitCamera() {
  const std::string& layout = settings::layout();
  camera->size = layout == settings::phone ? 5.075f : layout == settings::largestScreen ? 6.5f : 6.0f;
}

void sceneB::FenBianLvXuanZeButton(const std::string& tag) {
  const bool known = tag == settings::phone || tag == settings::largestScreen;
  settings::layout() = known ? tag : settings::largeScreen;
  fitCamera();
}

void sceneB::ChuangKouHuaButton() { settings::turnWindow(); }

// --- Curtain, and other scenes ------------------------------------------------------------------------------------

void sceneB::GuanBiDongHu() { changJingGuoDuDongHua->GaunBi(); }

// Without sounds there is no ceremony either.
void sceneB::DaKaiDongHu() {
  if (settings::effectsOff() == 0) changJingGuoDuDongHua->DaKai();
}

void sceneB::InnateSkillInterface_Open() { InnateSkillInterface->get<InnateSkillScript>()->UpdatData(); }
void sceneB::ExitMainIntFace() { yuJiaZaiController->ZhuanChangKaiShiB("Sence0"); }
void sceneB::BaoCunJieMian(const std::string& tag) { account::screen() = tag; }
