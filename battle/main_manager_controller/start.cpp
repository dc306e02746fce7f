// From the opening of the scene to the first phase.
#include "battle/battle_music.h"
#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "battle/settlement.h"
#include "battle/shown_battlefield.h"
#include "battle/start_panel.h"
#include "battle/supplies.h"
#include "battle/weather.h"
#include "battle/zhang_1.h"
#include "platform/camera.h"
#include "platform/game.h"
#include "store/account.h"
#include "store/battle.h"
#include "store/run.h"
#include "store/settings.h"

void MainManagerController::onCreate() {
  field = std::make_shared<ShownBattlefield>(*this);
  field->ScopeRangeGeZi = Game::current().scenes.findTemplate("area-tile");
  if (ZaiJu.size() > 1) field->ZaiJu = {ZaiJu[0], ZaiJu[1]};
  Game::current().display.frameRate = 60;
  const SavedInt lesson("ZhanDouJiaoCheng");
  if (lesson == 0) {
    looks::show(ZhanDouJiaoChengJieMian);
    lesson = 1;
  }
}

void MainManagerController::onStart() {
  looks::show(FanHuiImage, store().getInt("FanHui") != 0);
  const std::string& hour = run::daylight().get();
  if (kind::dungeon()) {
    for (const size_t element : {6, 7, 10})
      if (element < FenBianLvZuJianXianShi.size()) looks::hide(FenBianLvZuJianXianShi[element]);
    ShiJianTuPian->object().hide();
  } else {
    if (FenBianLvZuJianXianShi.size() > 10 && run::rule(run::rules::weather) == 1)
      looks::hide(FenBianLvZuJianXianShi[10]);
    ShiJianTuPian->picture = Game::current().pictures.find("ShiJian/" + (hour.empty() ? "Null" : hour), "ShiJian/Null");
  }
  BoutNumberText->text = std::to_string(field->BoutNumber);
  if (battle::stage() == battle::left) {
    startPanel->StartZhanDouJieMian();
  } else {
    startPanel->skip();
    moveController->settlement->goOn();
  }
  if (kind::defence()) moveController->CheTuiButton->object().hide();

  const std::string& layout = settings::layout();
  const float sees = layout == settings::phone ? 450 : layout == settings::largestScreen ? 575 : 535;
  if (const Ref<Camera> camera = findOne<Camera>()) camera->size = sees;
  looks::hide(QueRenJieShuJieMianl);
}

void MainManagerController::StartZhanDou() {
  if (begun_) return;  // the panel is on its way out
  begun_ = true;
  moveController->settlement->begin();
  isGQ();
  zhang_1->ChuangJianDiRen();
  weakenFoes();
  field->WanJiaJunZi = run::funds();
  field->WanJiaJunLiang = run::grain();
  field->DiRenJunZi = battle::funds();
  field->DiRenJunLiang = battle::grain();
  field->JunLiGengXin(0, nullptr);
  if (kind::any()) after(1.5f, "ZhanQianDuiHua_1");
  after(0.45f, [this] { lookAtFirstUnit(); });  // the bars have come, and the start panel is on its way out

  const std::string& layout = settings::layout();
  const std::string screen = layout == settings::phone ? "YiDong" : layout == settings::largestScreen ? "PC1" : "PC";
  startPanel->close(screen);
  for (const Ref<Animator>& bar : {ShangFangJieMian, XiaFangJieMian})
    if (bar) bar->set("chuxian-" + screen, true);
  TianQiGengHuan();
}

void MainManagerController::TianQiGengHuan() {
  const SavedText weather = run::weather();
  if (kind::dungeon()) {
    weather = run::skies::clouds;
    run::rule(run::rules::weather) = 1;
    return;
  }
  if (tianQiKongZhi) tianQiKongZhi->TianQiBianHua();
  TianQiImage->picture = Game::current().pictures.find("TianQi/" + weather.get(), "TianQi/Null");
  TianQiText->text = weather;
}

void MainManagerController::ZhanQianDuiHua_1() {
  DuiHuaKuangYinCang();
  showPlace();
  if (const Ref<Object> names = Game::current().scenes.findTemplate("unit-names")) destroy(createAt(names, {}), 1);
  after(0.1f, "ZhanQianDuiHua_2");
}

void MainManagerController::ZhanQianDuiHua_3() {
  const bool drawn = battle::power() == "斗技场" && !kind::dungeon() && !kind::defence();
  const bool enemyFirst = kind::defence() || (drawn && rng().below(0, 100) <= 50);
  after(0.5f, enemyFirst ? "ZhengShiKaiShi_1" : "ZhengShiKaiShi");
}

void MainManagerController::ZhengShiKaiShi() {
  if (!moveController->ZhanDouJinXing) return;  // he has retreated at once
  phases = 1;
  BoutNumberText->text = std::to_string(field->BoutNumber);
  if (!kind::dungeon()) moveController->supplies->JunLiangUpdate();
  if (!moveController->ZhanDouJinXing) return;  // hunger decided it
  _BoBao("回合" + std::to_string(field->BoutNumber) + " 我方回合", "green", 0);
  cue("battle/phase");
  state = GameState::BluePlayer;
  Traverse();
  state = GameState::RedPlayer;
  _BoBao("战斗开始!", "yellow", 1);
  if (const Ref<BatterSound> music = _Camare->get<BatterSound>()) music->BoFangWoFangBGM();
  openPlayersPhase();
  DuiHuaKuangYinCang();
  TuJianJieSuo();
}

void MainManagerController::ZhengShiKaiShi_1() {
  if (!moveController->ZhanDouJinXing) return;
  BoutOver();
  if (!moveController->ZhanDouJinXing) return;
  _BoBao("战斗开始!", "yellow", 1);
  DuiHuaKuangYinCang();
  TuJianJieSuo();
}

void MainManagerController::TuJianJieSuo() {
  for (const Ref<VariableController>& unit : findAll<VariableController>())
    account::met(unit->NameTag) = 1;
}
