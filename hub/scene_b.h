// The hub town. One object of the scene "senceB" carries this controller, and other screens of that scene call it for
// its sounds and its music:
//
//   _sceneB = findOne<sceneB>();   // or filled by the scene file: <MyShop _sceneB="town"/>
//   _sceneB->BoFangBeiJingYinYue("交易所");
#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/calendar.h"
#include "platform/camera.h"
#include "platform/controls.h"
#include "platform/cue.h"
#include "platform/sound/sounds.h"

class Animator;
class ChangJingGuoDuDongHua;
class HouQinDui_ZhuJieMian;
class JingJiChangShangDian;
class MaoXianDui_ZhuJian;
class QianDaoJieMian;
class RenWuContrroller;
class ShangChengController;
class YuJiaZaiController;

class sceneB : public Component {
 public:
  // --- Sounds, for scene files, whether or not one plays them today; code calls cue("buy") ---
  void DaKaiDiTuSound() { cue("open"); }             // a panel or an event opens
  void DaTieSound() { cue("forge"); }                // hammer on iron: enhancing, forging, crafting
  void DianJiSound() { cue("click"); }               // a click
  void GouMaiSound() { cue("buy"); }                 // something is paid for
  void JiaoBuShengSound() { cue("steps"); }          // footsteps in the dungeon
  void TuiChuSound() { cue("refuse"); }              // a refusal, a step back
  void HuanDanSound() { cue("withdraw"); }           // a hero leaves the formation
  void ChiDongXiSound() { cue("eat"); }              // eating
  void ZhanDouJieDianSound() { cue("danger"); }      // a fight in the dungeon
  void HuoRanShaoSound() { cue("campfire"); }        // a camp fire
  void ShiJianSound() { cue("event"); }              // an event in the dungeon
  void HuoDeJinBiSound() { cue("money"); }           // money or a reward
  void XiuLiSound() { cue("workshop"); }             // the smithy and the workshop open
  void ShengJiSound() { cue("levelup"); }            // an upgrade, a new level
  void DianJiSoundA() { cue("select"); }             // a hero or an item is chosen
  void ShangZhenSound() { cue("appoint"); }          // a hero joins the formation
  void CangKuSound() { cue("warehouse"); }           // the warehouse
  void WaJueSound() { cue("dig"); }                  // digging
  void ShangDianMenLingSound() { cue("shopbell"); }  // the door bell of a shop that is visited for the first time
  void HuanZhuangSound() { cue("equip"); }           // a piece of gear is put on
  void XieXiaZhuangBeiSound() { cue("unequip"); }    // ... or taken off
  void ChiGanLiangSound() { cue("rations"); }        // rations
  void HuiFuSound() { cue("recover"); }              // recovery
  void ShengLiSound() { cue("victory"); }            // a dungeon run is won
  void ShiBaiSound() { cue("defeat"); }              // ... or lost
  void DaGuSound() { cue("drum"); }                  // the adventure team sets out
  void FanShuSound() { cue("page"); }                // a page is turned
  void JinRuZhanDou() { cue("charge"); }             // into battle
  void DaGuSound1() { cue("wardrum"); }              // a battle on the map is accepted

  // --- Music: by the name of a screen ("交易所"; others have the town's own), or any clip ---
  void BoFangBeiJingYinYue(const std::string& Tag);
  void BoFangBeiJingYinYue(Clip sounds);

  // --- Money and level of the account. What is shown of them follows the save, so nobody has to call these ---
  void GoldTextShow();     // holds the money within what can be shown
  void WanJiaXinXiShow();  // also fills the bar of experience
  void WanJiaXinXiJieMianShow();
  void ExpJieSuan(int LV);  // turns experience into levels

  // --- The town's clock: shops, quests, sign-in and teams. It ticks every 10 seconds, and at once when it is called ---
  void GengXinShiJian();
  void GetWebTime();

  // --- The way to a run: campaign/town_gate.cpp ---
  void BatterInterface_Open();
  void BatterInterface_Exit();
  void FuBenXuanZeButton(int ZhangJieTag);
  void NanDuXuanZe(int ndtag);
  void XinYouXiButton();
  void continueCampaign();
  void QueRenKaiShiXinYouXi();
  void askForCampaign();  // warns of a run that would be lost
  void beginCampaign();   // on to the rules of a new one
  void showCampaign();
  // Opens the formation for this kind of battle: "事件战斗_玩家防御", "单挑" ...
  void DiJunJinGongImage_YingJi(const std::string& ZhanDouLeiXing);
  void leaveCampaign();  // back to the town; the run waits
  // --- The arena of a run: campaign/arena_gate.cpp ---
  void DouJiChangImage();
  void XuanZeZhanDou_DouJiChang();               // the rules
  void XuanZeTiaoZhanMoShi_DouJiChang(int tag);  // so many opponents
  void DouJiChangImage_QueRenZhanDou();
  // --- Enemies that attack during a run ---
  void DiJunJinGongImage();  // who is coming
  void meetTheOnlyOne();     // nobody has to choose among one
  void XuanZeYingZhanDiRen(int tag);  // the report about one of them
  void DiJunJinGongImage_FangQi();  // the place is given up
  // What the town shows when it is entered next: one of account::screens.
  void BaoCunJieMian(const std::string& tag);

  // --- First visit, and the houses ---
  void ChuangJianJueSeShiJian();     // asks who the player's own character is
  void ZhuJieMianShiJianDiaoYong();  // opens the dungeon and the player's house, once they are unlocked
  void ZanWeiKaiFangButton();        // the answer of what is still closed

  // --- Settings ---
  void turnMusic();  // of the town or of the campaign, whichever is open
  void BGMSoundButton_ZhuJieMian();
  void BGMSoundButton_ZhanYiJieMian();
  void EffectSoundButton();
  void FenBianLvXuanZeButton(const std::string& tag);
  void ChuangKouHuaButton();

  // --- Curtain, and other scenes ---
  void GuanBiDongHu();
  void DaKaiDongHu();
  void InnateSkillInterface_Open();
  void ExitMainIntFace();

  void onStart() override;
  void onFrame() override;
  void onSaveChange() override { WanJiaXinXiShow(); }

  // The main page.
  Ref<Camera> camera;
  Ref<Slider> ExpSlider;
  std::array<Ref<Button>, 4> WanJiaXiaoJiaButton;  // the player's house
  Ref<Text> WanJiaXiaoJiaButtonText;
  Ref<Button> DiLaoButton;
  Ref<Text> DiLaoButtonText;
  std::vector<Ref<Object>> AnZhuoBanGuangGaoBuFen;  // buttons that are there from the start
  Ref<Object> XiuGaiQi;
  Ref<Object> XinXiTiShiKuang;  // messages
  Ref<Text> XinXiTiShi;
  Ref<Image> WanJiaXinXiJieMianTouXiang;  // the account page
  Ref<Text> accountExperience;
  // The figure that tells how long the player has been here. Its first line is never said: it stands for the time.
  Ref<Text> TimeShow;
  Ref<Animator> ShiChangXiaoRenAnim;
  std::vector<std::string> ShiChangXiaoRenTaiCi;
  double timeSpan = 0;  // the minutes that the clock compared last

  // First visit: pages that are shown once; a template and the place where it is made.
  struct Newcomer { enum { welcome, tour }; };
  std::array<Ref<Object>, 2> XinShouJiaoCheng;
  std::array<Ref<Object>, 2> JueSeChaungJianShiJian;
  std::array<Ref<Object>, 2> XinYouXiBeiJingJieShaoShiJian;

  // Campaign: chapters, their introduction, difficulties, and the screens of a run.
  Ref<Object> BatterIntrfacce;
  std::array<Ref<Object>, 5> GuanQianButton;
  std::array<Ref<Object>, 5> chapterLocks;  // lie over those that are still closed
  Ref<Object> ZhangJieBeiJingJieShaoJieMian;
  struct Chapter { enum { story, hint }; };
  std::array<Ref<Text>, 2> ZhangJieBeiJingJieShaoJieMianText;
  Ref<Text> chapterTitle;
  Ref<Image> chapterScene;  // as on its card
  std::array<Ref<Object>, 2> JiXuMaoXianButton;
  Ref<Object> beginRun;
  Ref<Text> NanDuXuanZeIntrfacceText;
  std::array<Ref<Button>, 6> difficulties;
  struct Campaign { enum { map, run, rules, protagonist }; };
  std::array<Ref<Object>, 4> SuiJiFuBenInterFace;
  Ref<Object> _SuiJiFuBen;
  Ref<Object> ArmyShow;
  Ref<Object> beginHere;  // on the first chapter, until it is won
  Ref<Object> newRunWarning;
  Ref<Object> opening;  // the dialogue with which a run begins
  int CurrentXuanZeZhangJieTag = 0;
  // Enemy attacks during a campaign.
  Ref<Object> ZhanYiDiRenJinGongJieMian;
  Ref<Text> DiJunJinGongDuiHuaKuangText, atStake;
  std::array<Ref<Object>, 2> giveUp;  // the place, or with it the whole run
  std::array<Ref<Button>, 2> YingJiDiJunButton;
  std::array<Ref<Text>, 2> YingJiDiJunText;
  int DangQianFangQiJieDian = 0, ZhanDouJieDian = 0;

  // The other screens.
  std::array<Ref<Object>, 3> DiLaoJieMian;
  Ref<Object> InnateSkillInterface;
  Ref<Object> DouJiChangDuiHuaKuang;
  struct Arena { enum { says, standing }; };
  std::array<Ref<Text>, 2> DouJiChangDuiHuaKuangText;
  std::array<Ref<Button>, 5> arenaModes;  // against one, two ... opponents
  Ref<ShangChengController> ShangCheng;
  Ref<RenWuContrroller> renWuContrroller;
  Ref<JingJiChangShangDian> jingJiChangShangDian;
  Ref<MaoXianDui_ZhuJian> maoXianDui_ZhuJian;
  Ref<HouQinDui_ZhuJieMian> houQinDui_ZhuJieMian;
  Ref<QianDaoJieMian> qianDaoJieMian;
  Ref<::ChangJingGuoDuDongHua> changJingGuoDuDongHua;
  Ref<YuJiaZaiController> yuJiaZaiController;

  std::vector<Clip> BGMSounds;
  Ref<SoundSource> BGMAudioSource;
  bool Iskongzhi = true;  // presses are heard

 private:
  void openFormation(const char* use, const std::string& battle);  // "军团战斗" or "斗技场", and for which kind of battle
  void fitCamera();
  // What was going on when the player left. Those that answer say whether there was anything.
  void resume();
  bool resumeCampaign();
  bool resumeDungeon();
  void resumeQuestions();  // about the player's own character
  void playMusic(Clip music, float volume);
  void playTownMusic();
  void openDungeonAndHouse(const char* houseCaption);
  void checkClock();
  void moveMascot();

  bool clockDoubted_ = false;  // the player knows that the clock was set back
};
