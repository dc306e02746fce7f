// Heroes who fell can be treated or brought back, one at a time, until the battle is left.
#pragma once

#include <array>
#include <string_view>

#include "platform/controls.h"

class JieSuanLan;

// What can still be done for whoever stands at a position: his row, the dialog and the way out go by it. It reads the
// save alone, so it holds when the settlement is opened again.
struct Remedy {
  explicit Remedy(int position);

  bool wounded = false, dead = false;  // he needs a treatment, or a potion
  int price = 0;                       // of the treatment
  std::string_view refusal;            // why he can't have it; "" when he can

  bool works() const { return (wounded || dead) && refusal.empty(); }
};

class Rescue : public Component {
 public:
  void JiuZhiXinXiJieMian(int i, const Ref<JieSuanLan>& _jieSuanLan);  // about the hero of this row
  void FuHuoAnNiu();                    // opens or closes the panel that says what a revival costs
  void QueRenJiuZhi(int JiuZhiLeiBie);  // 0 treats, 1 revives with a potion, 2 with a revival of the run

  Ref<Object> JiuZhiJieMian, ZhiLiaoButton, FuHuoButton, FuHuoJieMian;
  Ref<Object> buttons;  // in whose place that panel opens
  std::array<Ref<Button>, 3> cures;  // shine only when they would help
  Ref<Image> face;                   // whose
  Ref<Text> JiuZhiXinXi;
  struct Left { enum { potions, revivals }; };
  std::array<Ref<Text>, 2> DaoJuXinXi;

 private:
  void openPanel(bool open);
  void countDownRevivals();

  Ref<JieSuanLan> jieSuanLan;
  int JiuZhi_WeiZhi = 0, JiuZhi_JiaGe = 0;  // the hero's position, and the price
  bool GuHuoButtonAnXia = false;
};
