// What the battle brought: paid when the player first looks at it, and shown until he leaves.
#pragma once

#include <array>
#include <optional>

#include "battle/aftermath.h"
#include "platform/controls.h"

class Finds;
class MoveController;

class Settlement : public Component {
 public:
  void onSaveChange() override;
  void onFrame() override { onSaveChange(); }  // not all that happens on the field is written
  void begin() { undecided_.emplace(store()); }  // until it is decided, nothing of the battle is saved
  void decide(bool won, const std::string& why);  // writes the result, and what follows from it
  void HuoQuZhanChangDiaoLuoSuoYouDaoJu();  // shows the settlement; the first time, it pays
  void goOn();                              // the game ended before the player had left
  void pay();                               // once, and shows it
  void JunTuanJingYanPanDing();             // the legion learns
  void PingJiaJiSuan();                     // the grade

  Aftermath brought;

  Ref<Text> outcome;          // in the panel that opens when the battle is over
  Ref<Object> GameOverImage;  // the settlement
  std::array<Ref<Text>, 2> reason;  // why it was lost, in either
  struct Sum { enum { heroes, soldiers, rounds, result, gains, finds = 10, ownHeroes, ownSoldiers }; };
  std::array<Ref<Text>, 13> JieSuan;
  Ref<Object> facts, gains;  // hold most of them
  std::array<Ref<Image>, 6> signs;  // of the gains
  Ref<Finds> finds;
  Ref<Object> MuTi, FuWuTi;  // what a hero's row is made from, and where it stands
  std::array<Ref<Text>, 2> ZongShangHaiText_JieSuan;
  Ref<Text> PingJiaText;
  Ref<MoveController> moveController;

 private:
  void lookAtField();
  void teach();
  void payDungeon();
  void payCampaign();
  void GengXinZongJieXianShi();
  void UpdateRoleDamageShow_JieSuan();
  void showGains();
  void listFinds();

  float PingJiaTag = 0;  // what the grade is worth
  // A battle that is broken off never began: nobody has fallen in it, and nothing was used up.
  std::optional<Store::Draft> undecided_;
};
