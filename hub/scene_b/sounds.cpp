// Sounds, music and settings; the curtain, and the ways out of the town.
#include "hub/curtain.h"
#include "hub/scene_b.h"
#include "platform/contacts.h"
#include "platform/game.h"
#include "store/scene_change.h"
#include "store/settings.h"

namespace {

void setColliders(std::string_view tag, bool on) {
  for (const Ref<Object>& object : findTagged(tag))
    if (const auto box = object->get<BoxCollider>()) box->enabled = on;
}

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

void sceneB::BoFangBeiJingYinYue(const std::string& Tag) {
  if (settings::musicOff() != 0) return BGMAudioSource->stop();
  const Clip music = BGMSounds.at(musicOf(Tag));
  if (BGMAudioSource->clip != music || !BGMAudioSource->playing()) {
    BGMAudioSource->clip = music;
    BGMAudioSource->play();
  }
  BGMAudioSource->setVolume(0.5f);
}

void sceneB::BoFangBeiJingYinYue(Clip sounds) {
  if (settings::musicOff() != 0) return BGMAudioSource->stop();
  BGMAudioSource->clip = sounds;
  BGMAudioSource->play();
  BGMAudioSource->setVolume(0.8f);
}

void sceneB::playTownMusic() {
  if (settings::musicOff() != 0) return BGMAudioSource->stop();
  BGMAudioSource->clip = BGMSounds.at(0);
  BGMAudioSource->play();
}

// --- Settings -----------------------------------------------------------------------------------------------------

void sceneB::showSoundSettings() {
  const bool music = settings::musicOff() == 0, effects = settings::effectsOff() == 0;
  if (music) {
    BGMAudioSource->play();
  } else {
    BGMAudioSource->stop();
  }
  SoundsButtonText[0]->set(music ? "开" : "关");
  SoundsButtonText[1]->set(music ? "背景音乐已打开" : "背景音乐已关闭");
  SoundsButtonText[2]->set(effects ? "开" : "关");
  SoundsButtonText[3]->set(effects ? "音效已打开" : "音效已关闭");
}

void sceneB::BGMSoundButton_ZhuJieMian() {
  const bool music = !settings::turn(settings::musicOff());
  if (music) {
    BGMAudioSource->play();
  } else {
    BGMAudioSource->stop();
  }
  SoundsButtonText[0]->set(music ? "开" : "关");
}

void sceneB::BGMSoundButton_ZhanYiJieMian() {
  const bool music = !settings::turn(settings::musicOff());
  SoundsButtonText[1]->set(music ? "背景音乐已打开" : "背景音乐已关闭");
  const auto source = _SuiJiFuBen->get<SoundSource>();
  if (music) {
    source->play();
  } else {
    source->stop();
  }
}

void sceneB::EffectSoundButton() {
  const bool effects = !settings::turn(settings::effectsOff());
  SoundsButtonText[2]->set(effects ? "开" : "关");
  SoundsButtonText[3]->set(effects ? "音效已打开" : "音效已关闭");
}

void sceneB::showLayout() {
  const SavedText layout = settings::layout();
  const bool phone = layout == settings::phone, largest = layout == settings::largestScreen;
  camera->size = phone ? 5.075f : largest ? 6.5f : 6.0f;
  FenBianLvJieMian_Text->set(phone ? "手机" : largest ? "PC2" : "PC1");
  ChuangKouHuaJieMian_Text->set(settings::windowed() ? "窗口" : "全屏");
}

void sceneB::FenBianLvXuanZeButton(const std::string& tag) {
  const bool known = tag == settings::phone || tag == settings::largestScreen;
  settings::layout() = known ? tag : settings::largeScreen;
  showLayout();
}

void sceneB::ChuangKouHuaButton() {
  settings::turnWindow();
  showLayout();
}

// --- Curtain, colliders, other scenes -----------------------------------------------------------------------------

void sceneB::GuanBiDongHu() { changJingGuoDuDongHua->GaunBi(); }

void sceneB::DaKaiDongHu() {
  if (settings::effectsOff() == 0) changJingGuoDuDongHua->DaKai();
}

void sceneB::RoalCollderOpen() { setColliders("SenceBPlayer", true); }
void sceneB::RoalCollderClose() { setColliders("SenceBPlayer", false); }
void sceneB::EnemyRoalCollderOpen() { setColliders("SenceBEnemy", true); }
void sceneB::EnemyRoalCollderClose() { setColliders("SenceBEnemy", false); }
void sceneB::JZCollderOpen() { setColliders("GeZiA", true); }
void sceneB::JZCollderClose() { setColliders("GeZiA", false); }

void sceneB::InnateSkillInterface_Open() { callOn(InnateSkillInterface, "InnateSkillScript", "UpdatData"); }
void sceneB::ExitMainIntFace() { yuJiaZaiController->ZhuanChangKaiShiB("Sence0"); }
void sceneB::BaoCunJieMian(const std::string& tag) { SavedText("DangQianJieMian") = tag; }
void sceneB::XieZaiChangJing() { Game::current().scenes.unload("LoadingSence"); }
