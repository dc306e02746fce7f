// The names by which scenes, buttons and delayed calls know the town's controller.
#include "hub/scene_b.h"

namespace {

std::vector<Member> townMembers() {
  std::vector<Member> list = {MEMBERS_EACH(
      sceneB,
      camera, ExpSlider, WanJiaXiaoJiaButton, WanJiaXiaoJiaButtonText, DiLaoButton, DiLaoButtonText,
      AnZhuoBanGuangGaoBuFen, XiuGaiQi, XinXiTiShiKuang, XinXiTiShi, WanJiaXinXiJieMianTouXiang, accountExperience,
      TimeShow, ShiChangXiaoRenAnim, ShiChangXiaoRenTaiCi, XinShouJiaoCheng, JueSeChaungJianShiJian,
      XinYouXiBeiJingJieShaoShiJian, BatterIntrfacce, GuanQianButton, chapterLocks, ZhangJieBeiJingJieShaoJieMian,
      ZhangJieBeiJingJieShaoJieMianText, chapterTitle, chapterScene, JiXuMaoXianButton, beginRun,
      NanDuXuanZeIntrfacceText, difficulties, SuiJiFuBenInterFace, _SuiJiFuBen, ArmyShow, beginHere, newRunWarning,
      opening, CurrentXuanZeZhangJieTag, ZhanYiDiRenJinGongJieMian, DiJunJinGongDuiHuaKuangText, atStake, giveUp,
      YingJiDiJunButton, YingJiDiJunText, DangQianFangQiJieDian, ZhanDouJieDian, DiLaoJieMian, InnateSkillInterface,
      DouJiChangDuiHuaKuang, DouJiChangDuiHuaKuangText, arenaModes, ShangCheng, renWuContrroller, jingJiChangShangDian,
      maoXianDui_ZhuJian, houQinDui_ZhuJieMian, qianDaoJieMian, changJingGuoDuDongHua, yuJiaZaiController, BGMSounds,
      BGMAudioSource, Iskongzhi, DaKaiDiTuSound, DaTieSound, DianJiSound, GouMaiSound, JiaoBuShengSound, TuiChuSound,
      HuanDanSound, ChiDongXiSound, ZhanDouJieDianSound, HuoRanShaoSound, ShiJianSound, HuoDeJinBiSound, XiuLiSound,
      ShengJiSound, DianJiSoundA, ShangZhenSound, CangKuSound, WaJueSound, ShangDianMenLingSound, HuanZhuangSound,
      XieXiaZhuangBeiSound, ChiGanLiangSound, HuiFuSound, ShengLiSound, ShiBaiSound, DaGuSound, FanShuSound,
      JinRuZhanDou, DaGuSound1, GoldTextShow, WanJiaXinXiShow, WanJiaXinXiJieMianShow, ExpJieSuan, GengXinShiJian,
      GetWebTime, BatterInterface_Open, BatterInterface_Exit, FuBenXuanZeButton, NanDuXuanZe, XinYouXiButton,
      continueCampaign, QueRenKaiShiXinYouXi, ZanWeiKaiFangButton, DiJunJinGongImage_YingJi, askForCampaign,
      beginCampaign, showCampaign, leaveCampaign, DiJunJinGongImage, meetTheOnlyOne, XuanZeYingZhanDiRen,
      DiJunJinGongImage_FangQi, BaoCunJieMian, ChuangJianJueSeShiJian, ZhuJieMianShiJianDiaoYong,
      BGMSoundButton_ZhuJieMian, BGMSoundButton_ZhanYiJieMian, EffectSoundButton, turnMusic, FenBianLvXuanZeButton,
      ChuangKouHuaButton, GuanBiDongHu, DaKaiDongHu, InnateSkillInterface_Open, ExitMainIntFace, DouJiChangImage,
      XuanZeZhanDou_DouJiChang, XuanZeTiaoZhanMoShi_DouJiChang, DouJiChangImage_QueRenZhanDou)};
  // Scenes choose music by name; the clips are for code.
  constexpr void (sceneB::*byName)(const std::string&) = &sceneB::BoFangBeiJingYinYue;
  list.push_back(members::describe<sceneB, byName>("BoFangBeiJingYinYue"));
  return list;
}

const ComponentType& known = members::enlist<sceneB>("sceneB", townMembers());

}  // namespace
