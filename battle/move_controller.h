// The player's hand in a battle: what he points at, the unit he has chosen, where it may go, what it does. It also
// keeps the panels that describe units, both sides' supplies, and decides when the battle is over.
//
// The scene "scene2" has one. How it works stands by topic in the folder of its name.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "combat/unit/set_state.h"
#include "combat/unit/variable_controller.h"
#include "platform/animation.h"
#include "platform/controls.h"
#include "platform/cue.h"
#include "platform/sounds.h"
#include "store/battle.h"

class DaoJuLan;
class EnemyAI;
class JieSuanLan;
class MainManagerController;
class SkillMnager;
class Supplies;
class ZhuangTaiTuBiao;

class MoveController : public Component {
 public:
  void onFrame() override;

  // --- Pointer and keys: input.cpp, selection.cpp ---
  void QuXiaoXuanZhong();  // nothing is chosen any more
  void ColliderIsFalse(const std::string& Tag) { setColliders(Tag, false); }
  void ColliderIsTrue(const std::string& Tag) { setColliders(Tag, true); }
  void KaiQiCollider() { setAllColliders(true); }
  void GuanBiCollider() { setAllColliders(false); }
  void HuiFuKongZhi();
  void HuiFuKongZhi_1();
  void GuanBiKongZhi();
  void _GuanBiKongZhi() { isKongZhi = JueSeKongZhi = false; }
  void RestKongZhi();
  void Idel();
  void Await();
  void CurrentRoleOrderDialogShow() { JinengShow(); }
  void RoleCombatDialogbox_Open(const std::string& name, const std::string& dialogText, Vec2 point);
  void RoleCombatDialogbox_Exit();
  // What a tap on something of the field does.
  void tap(Object& hit);
  // Chooses a unit as a tap on it does; `byClick` also offers loot and talks.
  void choosePlayerUnit(VariableController& unit, bool byClick);

  // --- Moving: moving.cpp ---
  void YiDongFanWei(bool XianShiLeiXing, VariableController& unit);
  void DianJiYiDongGeZi(Vec2 tile);
  void move();
  void WeiYi(VariableController& WeiYiJueSe, Vec2 MuBiaoWeiZhi);
  void CancelButtonImage();
  void CancelButtonClear();
  void DestroyFrame();
  void SkillDestory();
  void QingChuCanYing();

  // --- Skills and targets: targeting.cpp, attacking.cpp, persuading.cpp ---
  void FireRange(int _AttackPattern);
  void CureatFireRangeGeZi(const std::string& _JiNengOrDaoJu);
  void ScopeRangeGeZiDestory();
  void AttackStar();
  void JiNengLieBiao(const std::string& LieBiaoTag);
  void JiNengLieBiao_GuanBi();
  void KuaiSuFanHuiJiNengXuanZeJieMian();
  void JinengExit();
  void SkillsIntroduceInterface_Exit();
  std::string SkillsType(int skillsTag) const;
  void QuanXiang();
  void QueRenQuanXiang(VariableController& MuBiao);
  void ZhiXingShiYongDaoJu(PlayerHealth& mubiao, const Ref<Object>& mubiaoPoint);

  // --- Sounds, for scene files: sounds.cpp; code calls cue("click") ---
  void DianJiSE() { cue("click"); }                // a click
  void KaiZhanSE() { cue("battle/phase"); }        // a phase begins
  void ShengJiSE() { cue("levelup"); }             // a new level
  void TuiChuSE() { cue("close"); }                // a step back
  void TuiChuZhanDouSE() { cue("battle/leave"); }  // leaving the field
  void JinBiDiaoLuoSE();               // coins fall
  void JinBiShiQuSE() { cue("battle/funds"); }     // funds are picked up
  void DaoJuShiQuSE() { cue("battle/pickup"); }    // a thing is picked up
  void ChengMenKaiQiSE() { cue("battle/gate"); }
  void ShuiZhongYiDongSE() { cue("battle/row"); }
  void LuoShuiSE() { cue("battle/splash"); }
  void DianJiSEA() { cue("battle/aim"); }
  void ZhiLiaoFuHuoSE() { cue("battle/treat"); }
  void DmageSound(int size) { playClip(size, 0.7f); }
  // An element of otherClip, as units know them.
  void playClip(int element, float volume = 1);

  // --- Panels: information.cpp, details.cpp, gear_card.cpp ---
  void InformationShowUpdate(const Ref<Object>& CurrentShow);
  void RoleImageShowUpdate(const Ref<Object>& CurrentShow, bool Show);
  void JinengShow();
  void SkillsIntroduceInterface_Open();
  void BeiDongButton(int tag);
  void StateUpdateShow(const VariableController& variable, const std::array<int, VariableController::statuses>& _state);
  void GenJuZhuangBeiXiYouDuXianShiYanSe(const std::string& ZhuangBeiTag, Text& WenZi, int QiangHua, int JingLian);
  void ParticularInterFaceShow();
  void ParticularInterFaceShow_Exit();
  void UpdateRoleParticular(const VariableController& variableController);
  void WareHouse_Open(const VariableController& variableController);
  void CurrentEquipment(const std::string& EquipmentType);
  void XuanZeJiNengJieShao(int tag);
  void XuanZeShuXingJieShao();
  void XuanZeJueSeJieShao();
  void XuanZeZhiYeJieShao();
  void XuanZeZhuangTaiJieShao(const std::string& JieShao);

  // --- The end: victory.cpp, settlement.cpp, rescue.cpp, saving.cpp ---
  void IsWin();
  void DeleteEnemy();
  void ResetKongZhi();
  void ZhanDouJieShuChuXian();
  void _KaiQiKongZhi();
  void JunTuanJingYanPanDing();
  void HuoQuZhanChangDiaoLuoSuoYouDaoJu();
  void GengXinZongJieXianShi();
  void JieSuanJieMianShow();
  void JiuZhiXinXiJieMian(int i, const Ref<JieSuanLan>& _jieSuanLan);
  void FuHuoAnNiu();
  void QueRenJiuZhi(int JiuZhiLeiBie);
  void XuanZeCheTuiJieMianShow();
  void TuiChuZhanDou();
  void ZhungTaiCunChu();

  MainManagerController& manager() const;

  // What is open to the player: the map, and the units on it.
  bool isKongZhi = false, JueSeKongZhi = true;
  bool JiNengShiFang = false;  // a skill waits for its target
  bool AttacksState = false;
  bool YiDong = false, YiDongKeFouFanHui = false;
  Ref<Object> CurrentPlayer;        // the unit that takes orders
  Ref<Object> CurrentRole;          // the unit that the panels show
  Ref<Object> CurrentCancelPlayer;  // the unit whose move can be taken back
  int Locomotivity = 3, AttackPattern = 1, StrikingDistance = 0;
  std::string JiNengOrDaoJu;  // what a target is chosen for: "技能", "道具" or "劝降"
  Ref<Animator> Anim;
  float ApointX = 0, ApointY = 0, BpointX = 0, BpointY = 0;

  // Moves and targets.
  Ref<Object> GeZi, Enemy_GeZi, AttackFrame;  // what tiles are made from
  std::vector<Ref<Object>> floor1;
  int XianShiFanWei = 0;
  Vec2 CurrentLocation, LinShiZhongDian, DangQianJueSeWeiZhi;
  float YiDongSuDu = 1000, speed = 20, Angle = 0;
  int JiNengFanWeiXianShiXingShi = 0;
  std::string DangQianJiNengLieBiaoTag;
  Ref<Object> QuanXiangZhe;

  // The outcome.
  bool ZhanDouJinXing = true, IfWin = false;
  int eWaiJunZiJiangLi = 0, eWaiDianQuanJiangLi = 0, JunLiangJiaoHuo = 0, douJiChangTianZhanQuan = 0,
      douJiChangJiangPai = 0;
  std::array<int, 2> JinBiDianQuanDiaoLuo{};  // gold and coupons picked up
  std::string HuoDeWuPinZongHe, HuoDeZhuangBeiText;
  Ref<Text> outcome;
  Ref<JieSuanLan> jieSuanLan;
  int JiuZhi_WeiZhi = 0, JiuZhi_JiaGe = 0;
  bool GuHuoButtonAnXia = false;

  // The scene.
  Ref<Object> CameraPoint;
  Ref<Object> MinCamera;  // the small map
  std::vector<Clip> otherClip;
  Ref<Object> XuanZhongKuang, HuiHeAnNiu, CancelButton, ShiQuWuPinButton, QuanXiangButton, HuiHeQueRenKuang;
  Ref<Object> ShowImage, RoleImage, JiNengDialog, JiNengLieBiaoShow, _skillsIntroduceInterface, BeiDongJieShaoKuang;
  Ref<Object> _RoleCombatDialogbox, DaoJuLanJieMian, GameOver, strikeAgain, GameOverImage, TiShiKuang, detailPanel;
  std::array<Ref<Text>, 2> _RoleCombatDialogboxText;
  Ref<ScrollView> JiNengLieBiaoScrollRect, DaoJuLanScrollRect;
  Ref<Text> TiShiKuangText, FpsText;
  Ref<Button> CheTuiButton;
  Ref<SkillMnager> skillMnager;
  Ref<DaoJuLan> daoJuLan;
  Ref<Supplies> supplies;

  // The information bar, the label over a unit, the orders.
  Ref<Image> XiaFangTouXiang;
  Ref<Text> _name, _RoleImageName, _RoleImageLv, _RoleImageHp, _RoleImageMp;
  std::array<Ref<Text>, 19> _property;
  std::array<Ref<Bar>, 3> XiaFangHPMPSlider;
  std::array<float, 2> hpmpFloat{};
  Ref<Object> ShouShangDongHua, HuDunShow, TiLiXianShi;
  std::array<Ref<Object>, 3> JueSeBiaoZhi;
  std::array<Ref<Object>, 11> WuQiTuBiao;
  std::array<Ref<Text>, 7> BeiDongJieShaoText;
  int DangQianXuanZeDeBeiDong = 99;
  std::array<Ref<Object>, 14> JiNengDialogChild;
  std::array<Ref<Object>, 10> JiNengWuQiTuBiao;
  std::array<Ref<Text>, 6> _skillsIntroduceText;
  Ref<ZhuangTaiTuBiao> _ZhuangTaiTuBiao;
  Ref<Object> FuWuTi;
  std::vector<Ref<ZhuangTaiTuBiao>> jnlist;

  // The detail panel and the card of a piece of gear.
  Ref<Image> TouXiangImage;
  std::array<Ref<Text>, 13> Property;
  std::array<Ref<Bar>, 9> PropertySlider;
  std::array<Ref<Text>, 18> _RoleImageSkill;
  Ref<Object> DiRenShengYuDaoJuXianShi, DiRenJiBaiShuLiangXianShi, EquipInformationImage;
  int JiNengTag = 0;
  std::array<Ref<Image>, 3> EquipmentPicture, EquipRarity;
  std::array<Ref<Text>, 13> EquipmentIntroductionText;
  std::string Equiptag;

  // Settlement, rescue and retreat.
  std::array<Ref<Text>, 13> JieSuan;
  Ref<Object> JiuZhiJieMian, ZhiLiaoButton, FuHuoButton, FuHuoJieMian;
  Ref<Text> JiuZhiXinXi, CheTuiJieMianText;
  std::array<Ref<Text>, 2> DaoJuXinXi;

 private:
  friend class MoveGeZi;
  // Pointer and keys.
  void click();
  void choose(Object& object, bool reach);
  void leaveUnit(const Object& next);
  void chooseTarget(Object& tile);
  void backToOrders();
  void confirmAttack(Object& tile);
  void drag();
  void ConTrolCamera();
  bool playersPhase() const;
  void commandKeys();
  void placeCamera(Vec2 view);
  void setColliders(const std::string& tag, bool on);
  void setAllColliders(bool on);
  void showFrameAt(Vec2 place);
  void offerNearby(const Ref<Object>& unit);
  void showRoundButton(bool on);
  // Moves.
  void finishMove(VariableController& unit);
  void giveBackAfterFall();
  void lay(const Ref<Object>& tile, Vec2 place);
  void spendStamina(VariableController& unit);
  static void turnTo(VariableController& unit, float x);
  // Panels.
  void closePassive();
  // The end.
  void decide(bool won);
  bool nobodyLeft() const;
  // What the battle has brought so far, for whoever asked for it, and back again.
  battle::End outcomeSoFar() const;
  void keep(const battle::End& end);
  void payDungeon(const std::string& gold, const std::string& coupons);
  void listFinds();
  void countDownRevivals();

  bool pressed_ = false, dragged_ = false;  // a press on the field that may become a tap
  Vec2 pressedAt_;
  Ref<VariableController> described_;  // whom the information bar shows
  int tookStamina_ = 1;   // what the last move cost
  int waited_ = 0;        // for skills that are still on their way
  bool settled_ = false;  // the battle's rewards are paid
  bool deciding_ = false;
};
