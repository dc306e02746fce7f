// The bubble that shouts over the field, and the voices of units.
#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "platform/game.h"
#include "store/settings.h"

void MainManagerController::JiZhongGuanWangDeDiRen() {
  if (!DuiHuaKunag) return;
  DuiHuaWenZi->text = "敌袭!全军出击!!!";
  DuiHuaKunag->setWorldPlace((EnemyChuShiWeiZhi ? EnemyChuShiWeiZhi->worldPlace() : DiRenChuShiWeiZhi) + Vec2{0, 90});
  DuiHuaKunag->show();
  after(1.5f, "DuiHuaKuangYinCang");
}

void MainManagerController::DuiHuaKuangYinCang() { looks::hide(DuiHuaKunag); }

void MainManagerController::RoleDedSound(const std::vector<Clip>& clips) {
  if (settings::effectsOff() == 0 && audio && !clips.empty()) audio->playOnce(Game::current().looks.pick(clips));
}

COMPONENT(MainManagerController, BoBao, CheTuiButton, ChuangKouHuaButton, ChuangKouHuaButtonText, DengJiTiShengAnim,
          DuiHuaKuangYinCang, DuiHuaKunag, DuiHuaWenZi, EffectSoundShowText, EffectSound_Button, EnemyChuShiWeiZhi,
          FanHui, FanHuiButton, FanHuiImage, FenBianLvText, FenBianLvZuJianXianShi, FuWuTi, GuanQiaJieSuanButton,
          GuanQiaObject, JieMianTiaoZhuan, JieShuHuiHeButton, KuaiSuJieShuAnNiuText, KuaiSuJieShuHuiHeButton, MuTi,
          PingJiaText, PlayerSelfMotionText, PlayerSelfMotion_Button, PlayerSolider, PlayerSoliderText,
          PlayerSolider_Button, PuGongFanWeiText, QiZhiXianShi, QueRenJieShuJieMianl, QueRenJieShuZhanDouKuang,
          QueRenShiQu, QueRenTuiChuZhanDou, ShangFangJieMian, ShiJianTuPian, SoundShowText, Sound_Button, StartZhanDou,
          TianQiImage, TianQiText, XiaFangJieMian, XiaGeJueSe, XianShiPuGongFanWei, YiDongFangShiText,
          YiDongFangShiXiuGai, YiDongSuDuText, YiDongSuDuXiuGai, YuanJunGeZi, ZaiJu, ZhangChangDiXingXianShi,
          ZhanDouJiaoChengJieMian, ZhanDouKaiShiJieMian, ZhanDouKaiShiJieMianBeiJing, ZhanDouKaiShiText,
          ZhanDouKaiShiZhuJiangTouXiang, ZhanDouShaungFangQiZhi, ZhanQianDuiHua_1, ZhanQianDuiHua_2, ZhanQianDuiHua_3,
          ZhengShiKaiShi, ZhengShiKaiShi_1, ZongShangHaiText_JieSuan, BoutNumberText, _Camare, _FanHuiButton,
          _RoleNameTextShows, _RoledamageTextShows, audio, diTu, enemyAI, isBoutOver, lootTemplate, moveController,
          panelPicture, tianQiKongZhi, zhang_1)
