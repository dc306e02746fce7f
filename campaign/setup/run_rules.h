// The rules of a new run: fourteen switches and five sliders, and how hard they make it. The switches stand in
// data/run_rules.tsv.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/controls.h"

class ZhuJueSheDing;

namespace runRules {

// The sliders as they stand on the page.
struct Sliders {
  float days = 60;         // until the run is lost
  float deathRate = 0;     // percent taken off the chance to die
  float revivals = 5;
  float resources = 0.5f;  // 0 to 1: up to 200 percent to begin with
  float enemy = 0.2f;      // 0 to 1: up to 500 percent strength
};

// In percent, by the switches as they are saved.
int difficulty(const Sliders& sliders);
// Why these rules cannot be played; empty when they can.
std::string objection(const Sliders& sliders);
// What would make them playable; the same when the objection says so itself.
std::string remedy(Sliders sliders);
// How the page calls this difficulty.
const std::string& gradeOf(int difficulty);

}  // namespace runRules

class XuanXiangSheZhi : public Component {
 public:
  void ChuShiHua();  // everything as it is usually played

  // The switches, in the order of their table.
  void KaiFaCiShuXianZhi() { turn(0); }
  void TiLiXianZhi() { turn(1); }
  void ChuanChengHeShenQiXianZhi() { turn(2); }
  void BossZengQiang() { turn(3); }
  void ZengJiaZiYuanHuoQu() { turn(4); }
  void DiRenYuanJun() { turn(5); }
  void DiRenShiQu() { turn(6); }
  void SiWangMoShi() { turn(7); }
  void JinGongPinLv() { turn(8); }
  void TianQiKaiGuan() { turn(9); }
  void QiXieQiYong() { turn(10); }
  void DiRenDengJiMoShi() { turn(11); }
  void FaLiXingShi() { turn(12); }
  void ShouShangXingShi() { turn(13); }

  // The sliders, when they move; and their small steps, 0 to 4.
  void TianShuXianZhi() { moved(0); }
  void ZhenWangLv() { moved(1); }
  void FuHuoCiShu() { moved(2); }
  void ChuShiZiYuan() { moved(3); }
  void DiRenQiangDu() { moved(4); }
  void ShouDongZengJia(int tag);

  void GengXinShow();
  void ShangCiSheDing();  // as they were last time
  void SheDingWanCheng();
  void QuXiaoSheDingButton();

  std::array<Ref<Text>, 14> captions;
  std::array<Ref<Button>, 14> switches;
  std::array<Ref<Slider>, 5> sliders;
  std::array<Ref<Text>, 5> values;
  Ref<Text> ZhengTiNanDuText, ZhengTiNanDuDengJiText, JiangLiXiShuText, TiShiText;
  Ref<Text> prizes;  // of a victory by these rules
  Ref<Object> QueRenButton;
  Ref<Text> objection;  // stands in its place when these rules cannot be played
  Ref<Text> chapterAdvice;
  Ref<Object> NextImage;  // the protagonist's page

  int ZhengTiNanDu = 0;
  float JiangLiXiShu = 0;

 private:
  void turn(size_t rule);
  void moved(size_t slider);
  void showSwitch(size_t rule);
  runRules::Sliders read() const;
};
