// The manager of a battle: it sets the field up and lets the two sides take their turns. The scene "scene2" has one, on
// the same object as MoveController (the player's hand) and EnemyAI.
//
// What units need to know of the battle (the round, whose turn it is, both forces) stands in Battlefield, which this
// class opens. How it works stands by topic in the folder of its name.
#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "battle/aftermath.h"
#include "combat/battlefield.h"
#include "platform/animation.h"
#include "platform/controls.h"
#include "platform/sound/sounds.h"

class Deeds;
class DiTuChaungJian;
class EnemyAI;
class MaoXianMoShiController;
class MoveController;
class ShownBattlefield;
class TianQiKongZhi;
class ZhanDouKaiShiJieMian;
class Zhang_1;

// Whose phase it is. The other two are never set.
enum class GameState { RedPlayer, RedEnd, BluePlayer, BlueEnd };

class MainManagerController : public Component {
 public:
  void onCreate() override;
  void onStart() override;

  // --- The start: start.cpp, deployment.cpp ---
  void StartZhanDou();
  void ZhanQianDuiHua_1();
  void ZhanQianDuiHua_2() { after(0.1f, "ZhanQianDuiHua_3"); }
  void ZhanQianDuiHua_3();
  void ZhengShiKaiShi();    // the player moves first ...
  void ZhengShiKaiShi_1();  // ... or the enemy

  // --- Rounds: rounds.cpp ---
  void BoutOver();
  void isBoutOver();
  void JieShuHuiHeButton();
  void Traverse();
  void XiaGeJueSe();
  void PlayerSolider();
  void PlayerSolider_Button();
  void PlayerSelfMotion_Button();

  // --- Effects on a whole side: whole_side.cpp ---
  void QuanJuBeiDong();
  void weakenFoes();  // once the enemy, who comes last, has taken the field
  void HuiHeKaiShiBeiDongShengXiao(const std::string& side);

  // --- Loot: loot.cpp ---
  void CreatWuPin(const std::string& WuPinTag, int QiangHua, int ShuLiang, const std::string& ChuChu, Vec2 point,
                  const Piece& worn = {});
  bool ZhanChangHuoDeWuPinUpdata(const Ref<Object>& Role);
  void QueRenShiQu();
  void ZhanChangHuoDeWuPinUpdata_DiRen(const Ref<Object>& Role);
  std::vector<Aftermath::Find> ZhanChangSuoYouHuoDeWuPinUpdata() const;  // all that nobody has taken

  // --- Options, and the way out: options.cpp, leaving.cpp ---
  void Sound_Button();
  void EffectSound_Button();
  void YiDongFangShiXiuGai();
  void YiDongSuDuXiuGai();
  void XianShiPuGongFanWei();
  void KuaiSuJieShuHuiHeButton();
  void ChuangKouHuaButton();
  void FanHui();  // shows the help, or hides it
  void closeHelp();
  void GuanQiaJieSuanButton();
  void QueRenTuiChuZhanDou();
  void FanHuiButton();
  void JieMianTiaoZhuan();

  // --- What is said: talk.cpp ---
  // A banner: 0 the round, 1 how the battle goes, 2 anything else; in "green", "red", "yellow" or white.
  void _BoBao(const std::string& text, const std::string& color, int bbTag);
  void JiZhongGuanWangDeDiRen();  // the enemy was roused
  void cheer();
  void DuiHuaKuangYinCang();
  // A unit near the player's that could be talked into coming over?
  bool HuoDeQuanXiang(const Ref<Object>& Role);
  // The banner of the player's power, or of the enemy's.
  Picture banner(bool players) const;
  // One of some clips, if sounds are on.
  void RoleDedSound(const std::vector<Clip>& clips);
  // The steps of whoever is on his way; none when he has arrived. Only one walks at a time.
  void hearWay(Clip steps);

  GameState state = GameState::RedPlayer;
  int phases = 0;  // that have begun
  Ref<MoveController> moveController;
  Ref<EnemyAI> enemyAI;
  Ref<Zhang_1> zhang_1;
  Ref<DiTuChaungJian> diTu;
  Ref<MaoXianMoShiController> GuanQiaObject;
  Ref<::TianQiKongZhi> tianQiKongZhi;

  // The field.
  std::array<Ref<VariableController>, 13> PGeneral;  // the player's units by position; 11 and 12 are his machines
  Vec2 WanJiaChuShiWeiZhi, DiRenChuShiWeiZhi;        // where the two sides begin
  int WanJiaChuShiWeiZhiTag = 0;                     // in a dungeon: a corner, or 4 for the middle
  Ref<Object> EnemyChuShiWeiZhi;
  int DiTuChang = 0, DiTuKuan = 0;  // rows and columns
  std::vector<Ref<Object>> ZaiJu;   // boats
  Ref<Object> lootTemplate;
  Ref<Object> YuanJunGeZi;  // marks the corner from which the enemy's reinforcements come

  // What is there from the start.
  Ref<ZhanDouKaiShiJieMian> startPanel;
  Ref<Deeds> deeds;
  Ref<Animator> ShangFangJieMian, XiaFangJieMian;
  Ref<Object> ZhanDouJiaoChengJieMian;
  std::vector<Ref<Object>> FenBianLvZuJianXianShi;
  std::vector<Picture> QiZhiXianShi;  // the banners of four powers, and of all others

  // The top bar.
  Ref<Text> BoutNumberText, TianQiText;
  Ref<Image> ShiJianTuPian, TianQiImage;

  // Banners, bubble, confirmations.
  std::array<Ref<Object>, 3> BoBao;
  Ref<Object> DuiHuaKunag;
  Ref<Text> DuiHuaWenZi;
  Ref<Object> QueRenJieShuJieMianl, QueRenJieShuZhanDouKuang;
  Ref<Text> stillToAct;     // in the question whether the round is over
  Ref<Text> lostByLeaving;  // in the question whether to leave those who have fallen

  // Options.
  Ref<Object> FanHuiImage;
  Ref<Text> YiDongFangShiText;  // no scene has it: units move the same way in both modes

  Ref<Object> _Camare;  // with the music
  Ref<SoundSource> audio;
  Ref<Object> DengJiTiShengAnim;  // over a unit that gained a level
  std::shared_ptr<ShownBattlefield> field;

 private:
  void isGQ();
  // A unit of the player comes onto the field.
  struct Post {
    std::string tag;  // its record
    Vec2 place;
    int level = 1, roster = 0, position = 0;
    bool machine = false, strategist = false;
  };
  Ref<VariableController> CreatRole(const Post& post);
  void showPlace();  // where the battle is, while the field comes into view
  void TuJianJieSuo();
  void TianQiGengHuan();
  void PlayerSolider_1();
  void HuiHeKaiShiPanDuanZhanChangTeXing(const std::string& side);
  void LeiTingChengJie(const std::string& side, Vec2 place);
  void openPlayersPhase();
  void reinforce();
  void lookAtFirstUnit();
  void leave(float delay);

  Ref<VariableController> DangQian;  // the unit that was shown last
  Ref<Object> Currentrole;           // who may pick things up
  std::vector<Ref<Object>> ZuLanWu;

  // Reinforcements of the enemy: since how many rounds they are due, whether their corner is marked, and its mark.
  float YuanJunChuXianHuiHe = 0;
  bool YuanJunZhunBeiChuXian = false;
  Ref<Object> ChuanJianDeYuanJunGeZi;

  bool begun_ = false;
};
