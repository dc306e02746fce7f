// The bubble that shouts over the field, and the voices of units.
#include "battle/banner.h"
#include "battle/floating_text.h"
#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "combat/unit/player_health.h"
#include "combat/unit/variable_controller.h"
#include "platform/game.h"
#include "store/battle.h"

namespace {

constexpr Vec2 overHead{0, 90};

}  // namespace

void MainManagerController::JiZhongGuanWangDeDiRen() {
  if (!DuiHuaKunag) return;
  DuiHuaWenZi->text = "敌袭!全军出击!!!";
  DuiHuaKunag->setWorldPlace((EnemyChuShiWeiZhi ? EnemyChuShiWeiZhi->worldPlace() : DiRenChuShiWeiZhi) + overHead);
  DuiHuaKunag->show();
  after(1.5f, "DuiHuaKuangYinCang");
}

void MainManagerController::cheer() {
  DuiHuaWenZi->text = "上吧!";
  const Ref<VariableController>& leader = PGeneral[0];
  if (DuiHuaKunag && leader && leader->NameTag == "ZhuJue") DuiHuaKunag->setWorldPlace(leader->place() + overHead);
}

void MainManagerController::DuiHuaKuangYinCang() { looks::hide(DuiHuaKunag); }

void MainManagerController::showPlace() {
  const Ref<sceneBoutShowA> strip = findOne<sceneBoutShowA>();
  const std::string& place = battle::placeName().get();
  if (!strip || !kind::campaign() || place.empty()) return;
  strip->BoutText->text = place;
  strip->object().show();
}

void MainManagerController::HpSlideShows() {
  for (const Ref<Object>& object : findTagged("Player"))
    if (const Ref<PlayerHealth> body = object->get<PlayerHealth>()) body->StateUpdate();
}

void MainManagerController::ValueShows(Vec2 point, int count, int color, bool critical, bool hpAndmp) {
  if (const Ref<Object> text = Game::current().scenes.findTemplate("word"))
    createAt(text, point)->get<DamageShow>()->Show(count, color, critical, hpAndmp);
}

void MainManagerController::RoleDedSound(const std::vector<Clip>& clips) {
  if (audio && !clips.empty()) audio->playOnce(Game::current().looks.pick(clips));
}

COMPONENT(MainManagerController, BoBao, CheTuiButton, ChuangKouHuaButton, DengJiTiShengAnim, DuiHuaKuangYinCang,
          DuiHuaKunag, DuiHuaWenZi, EffectSound_Button, EnemyChuShiWeiZhi, FanHui, FanHuiButton, FanHuiImage,
          FenBianLvZuJianXianShi, FuWuTi, GuanQiaJieSuanButton, HpSlideShows, GuanQiaObject, JieMianTiaoZhuan,
          JieShuHuiHeButton, KuaiSuJieShuHuiHeButton, MuTi, PingJiaText, PlayerDataUpdate, PlayerSelfMotion_Button,
          PlayerSolider, PlayerSolider_Button, QiZhiXianShi, stillToAct, QueRenJieShuJieMianl, QueRenJieShuZhanDouKuang,
          QueRenShiQu, QueRenTuiChuZhanDou, ShangFangJieMian, ShiJianTuPian, Sound_Button, StartZhanDou, TianQiImage,
          TianQiText, XiaFangJieMian, XiaGeJueSe, XianShiPuGongFanWei, YiDongFangShiXiuGai, YiDongSuDuXiuGai,
          YuanJunGeZi, ZaiJu, ZhangChangDiXingXianShi, ZhanDouJiaoChengJieMian, ZhanDouKaiShiJieMian,
          ZhanDouKaiShiJieMianBeiJing, ZhanDouKaiShiText, ZhanDouKaiShiZhuJiangTouXiang, ZhanDouShaungFangQiZhi,
          ZhanQianDuiHua_1, ZhanQianDuiHua_2, ZhanQianDuiHua_3, ZhengShiKaiShi, ZhengShiKaiShi_1,
          ZongShangHaiText_JieSuan, BoutNumberText, _Camare, _RoleNameTextShows, _RoledamageTextShows,
          audio, diTu, enemyAI, isBoutOver, lootTemplate, moveController, panelPicture, tianQiKongZhi, zhang_1)
