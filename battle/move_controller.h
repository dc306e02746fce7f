// The player's hand in a battle: from a tap to a chosen unit, to its move, its target and its blow. It also notices
// when the battle is over.
//
// The scene "scene2" has one, and how it works stands by topic in the folder of its name. Each panel has a class of its
// own; the hand knows them, and whoever looks for one finds it here.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "combat/unit/set_state.h"
#include "combat/unit/variable_controller.h"
#include "platform/controls.h"
#include "platform/cue.h"
#include "platform/sound/sounds.h"

class DaoJuLan;
class MainManagerController;
class Orders;
class Rescue;
class Settlement;
class SkillMnager;
class Supplies;
class UnitBar;
class UnitDetails;

class MoveController : public Component {
 public:
  void onFrame() override;
  // How many times as fast as its time the window shows the battle just now.
  int speed() const;

  // --- Pointer and keys: input.cpp ---
  // What a tap on something of the field does.
  void tap(Object& hit);
  // Chooses a unit as a tap on it does; `byClick` also offers loot and talks.
  void choosePlayerUnit(VariableController& unit, bool byClick);
  void QuXiaoXuanZhong();  // nothing is chosen any more
  void goBack();           // ... but the player's unit that was chosen before somebody else
  void Await();            // the chosen unit rests
  void Idel();
  void ColliderIsTrue(const std::string& Tag);  // these can be touched again
  void KaiQiCollider();                         // ... and everybody
  void GuanBiKongZhi();  // the chosen unit's cells give way to a list
  void RestKongZhi();    // nobody is told anything any more
  // What is open to the player: the map, and the units on it. Nobody opens or closes them: both follow from how things
  // stand.
  bool isKongZhi() const;
  bool JueSeKongZhi() const;
  bool openToPlayer() const { return isKongZhi() && JueSeKongZhi(); }
  // Somebody has struck: however soon that has landed, the map opens after a second.
  void HuiFuKongZhi();
  void HuiFuKongZhi_1();
  bool playersPhase() const;  // or his walk over the field after the battle
  // Whoever sets out sweeps away what is in the air. So this is true until it has landed, but not for ever.
  bool waitsForBlows() const;
  // Whom a tap at this point means, if the chosen unit can reach him; or none.
  Ref<VariableController> foeInReach(Vec2 point) const;

  // --- Where the chosen unit can go, the way there, and back: moving.cpp ---
  void YiDongFanWei(bool XianShiLeiXing, VariableController& unit);
  void DianJiYiDongGeZi(Vec2 tile);
  void move();
  void CancelButtonImage();  // takes the last move back
  void CancelButtonClear();  // ... it cannot be taken back any more
  void DestroyFrame();
  void SkillDestory();

  // --- From a skill to its target to the blow: targeting.cpp ---
  void JiNengLieBiao(const std::string& LieBiaoTag);
  void JiNengLieBiao_GuanBi();
  void FireRange(int _AttackPattern);
  // Lets the player choose a target, for "技能", "道具" or "劝降".
  void CureatFireRangeGeZi(const std::string& _JiNengOrDaoJu, int StrikingDistance);
  void KuaiSuFanHuiJiNengXuanZeJieMian();
  void backToOrders();  // from a list, with nothing chosen there
  void QuanXiang();  // talks a beaten enemy into coming over

  // --- The end, and the retreat: victory.cpp ---
  void IsWin();
  void ZhanDouJieShuChuXian();
  void _KaiQiKongZhi();  // the player walks on over the field
  void XuanZeCheTuiJieMianShow();
  void TuiChuZhanDou();

  // For scene files; code calls cue("click").
  void DianJiSE() { cue("click"); }
  void TuiChuSE() { cue("close"); }

  MainManagerController& manager() const;

  bool ZhanDouJinXing = true, IfWin = false;
  Ref<Object> CurrentPlayer;  // the unit that takes orders
  Ref<VariableController> chosen() const { return CurrentPlayer ? CurrentPlayer->get<VariableController>() : nullptr; }
  Ref<Object> CurrentRole;    // the unit that was touched last

  // What the player sees and presses.
  Ref<UnitBar> bar;
  Ref<Orders> orders;
  Ref<UnitDetails> details;
  Ref<SkillMnager> skillMnager;
  Ref<DaoJuLan> daoJuLan;
  Ref<Supplies> supplies;
  Ref<Settlement> settlement;
  Ref<Rescue> rescue;

  // The field.
  Ref<Object> CameraPoint;
  // What cells are marked with: where the chosen unit can go, how far a foe goes, or strikes, what a skill reaches, and
  // what it would reach but for something in its way.
  Ref<Object> GeZi, foesStep, Enemy_GeZi, AttackFrame, barred;
  Ref<Object> chance;                         // ... and the sign on whoever may come over
  Ref<Object> XuanZhongKuang;
  std::vector<Clip> otherClip;  // the sounds that units know by their number
  // Panels and controls.
  Ref<Object> HuiHeQueRenKuang, GameOver, backToResult, MinCamera;
  Ref<Text> CheTuiJieMianText, FpsText;
  Ref<Button> CheTuiButton;

 private:
  // Pointer and keys.
  void click();
  bool aimAtFoe(Vec2 point);
  Ref<Object> aimedCell(const Ref<Object>& seen, const Ref<Object>& behind) const;
  bool reaches(const VariableController& who, Vec2 cell) const;
  int blowFor(const VariableController& target) const;
  void commandKeys();
  void touch(Object& object);
  void choose(VariableController& unit);
  void setColliders(bool on);
  void setColliders(const std::string& tag, bool on);
  void showFrameAt(Vec2 place);
  void offerNearby(const Ref<Object>& unit);
  void makeRoom(const VariableController& unit);
  void drag();
  void ConTrolCamera();
  bool walks() const;          // the chosen unit is on its way
  bool JiNengShiFang() const;  // a target is being chosen
  // Moves.
  void finishMove(VariableController& unit);
  void letGoOfFallen();  // on his way
  void lay(const Ref<Object>& tile, Vec2 place);
  void spendStamina(VariableController& unit);
  // Targets.
  void uncover(const std::string& side, const std::function<bool(Vec2)>& counts);
  void chooseTarget(Object& tile);
  void confirmAttack(Object& tile);
  void AttackStar();
  void ScopeRangeGeZiDestory();
  void QueRenQuanXiang(VariableController& talker, VariableController& MuBiao);
  // The end.
  void decide(bool won);

  bool pressed_ = false, dragged_ = false;  // a press on the field: a tap, or a drag
  Vec2 pressedAt_, dragPoint_;
  bool struck_ = false;   // less than a second ago
  Tick landed_ = 0;       // the last frame in which nothing was in the air
  bool walksOn_ = false;  // over the field, after the battle

  Ref<Object> own_;      // the player's unit that was chosen last
  double chosenAt_ = 0;  // when somebody was, in seconds of the game

  std::vector<Ref<Object>> floor1;        // the cells that are shown
  Vec2 CurrentLocation, LinShiZhongDian;  // from where, and where to
  Ref<Object> CurrentCancelPlayer;        // the unit whose move can be taken back
  bool YiDongKeFouFanHui = false;
  bool tired_ = false;  // that move took stamina, or health where none was left

  std::string JiNengOrDaoJu;  // what a target is chosen for
  int AttackPattern = 1;      // the skill

  bool retreats_ = false;
};
