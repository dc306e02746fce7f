// What happens when the town is entered, and at the first visits.
#include "hub/renewals.h"
#include "hub/scene_b.h"
#include "platform/game.h"
#include "store/account.h"
#include "store/battle.h"
#include "store/dungeon.h"
#include "store/scene_change.h"
#include "store/stamp.h"

namespace {

SavedInt housePageSeen() { return SavedInt("JiaoCheng_WanJiaZhuSuoJieShao"); }
bool dungeonUnlocked() { return dungeon::unlocked() >= 1; }

// A copy of the first one, where the second one stands.
void createAt(const std::array<Ref<Object>, 2>& templateAndPlace) {
  if (templateAndPlace[0]) create(templateAndPlace[0], templateAndPlace[1]);
}

}  // namespace

void sceneB::onStart() {
  if (battle::stage() != battle::left) return Game::current().scenes.load("scene2");  // he has not left it yet
  for (const Ref<Object>& button : AnZhuoBanGuangGaoBuFen) {
    button->show();
    button->get<Button>()->interactable = true;
  }
  yuJiaZaiController->KaiQiYuJiaZai();
  BGMAudioSource = sibling<SoundSource>();
  GetWebTime();
  // The welcome comes back until its gift is taken.
  if (account::welcomed() == 0 && XinShouJiaoCheng[Newcomer::welcome]) XinShouJiaoCheng[Newcomer::welcome]->show();
  BGMAudioSource->play();
  resume();
  fitCamera();
  if (dungeonUnlocked()) {
    openDungeonAndHouse("玩家住所");
  } else {
    DiLaoButton->interactable = false;
    DiLaoButtonText->set("第一章异界裂缝解锁");
    for (size_t i = 0; i < WanJiaXiaoJiaButton.size(); ++i) WanJiaXiaoJiaButton[i]->interactable = i == 1;
    WanJiaXiaoJiaButtonText->set("第一章异界裂缝解锁");
  }
  if (const SavedText difficulty = dungeon::difficulty(); difficulty.empty()) difficulty = dungeon::difficulties[0];
  renewals::begin();
  GengXinShiJian();
  ExpJieSuan(account::level());
  WanJiaXinXiShow();
  if (XiuGaiQi) XiuGaiQi->show();
}

void sceneB::GetWebTime() { Stamp("JiLuShiJian").set(); }

// What was left goes on where the player left it; otherwise the town plays its music.
void sceneB::resume() {
  if (account::storyTold() == 0) return createAt(XinYouXiBeiJingJieShaoShiJian);
  if (!resumeCampaign() && !resumeDungeon()) playTownMusic();
  resumeQuestions();
}

void sceneB::openDungeonAndHouse(const char* houseCaption) {
  DiLaoButton->interactable = true;
  DiLaoButtonText->set("地牢模式");
  for (const Ref<Button>& button : WanJiaXiaoJiaButton) button->interactable = true;
  WanJiaXiaoJiaButtonText->set(houseCaption);
  const bool away = _SuiJiFuBen && _SuiJiFuBen->active();  // it would lie below the map, until the next battle
  if (away || housePageSeen() != 0) return;
  cue("open");
  if (XinShouJiaoCheng[Newcomer::tour]) XinShouJiaoCheng[Newcomer::tour]->show();
  housePageSeen() = 1;
}

void sceneB::ZhuJieMianShiJianDiaoYong() {
  if (dungeonUnlocked()) openDungeonAndHouse("玩家住所\r\n养成/制作");
}

void sceneB::ZanWeiKaiFangButton() {
  XinXiTiShi->set("暂未开放");
  cue("refuse");
}

void sceneB::ChuangJianJueSeShiJian() { createAt(JueSeChaungJianShiJian); }

// Every button answers with a click: whatever has the tag, and all controls without a tag of their own.
void sceneB::onFrame() {
  const Game& game = Game::current();
  if (!Iskongzhi || !game.input.pressed()) return;
  const Ref<Object> hit = game.pointer.touched();
  if (!hit || game.pointer.stray()) return;
  const auto button = hit->get<Button>();
  if (hit->tag() == "Button" || (hit->tag().empty() && button && button->interactable)) cue("click", 0.7f);
}
