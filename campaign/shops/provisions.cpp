#include "campaign/shops/provisions.h"

#include <algorithm>

#include "campaign/run/sui_ji_fu_ben.h"
#include "hub/price.h"
#include "platform/cue.h"
#include "platform/random.h"
#include "store/run.h"

namespace {

SavedText drawn() { return SavedText("LiangDianShuaXin"); }

// The merchant's part lies between these two.
void draw(int least, int most) {
  const int price = rng().between(100, 199);
  grainPrice::buying() = price;
  grainPrice::selling() = price - rng().between(least, most);
  drawn() = run::drawn;
}

}  // namespace

void grainPrice::renew() {
  if (buying() == 0 || selling() == 0) {
    draw(70, rng().between(80, 89));
  } else if (drawn() == run::undrawn) {
    const int part = rng().between(50, 89);
    part < 80 ? draw(part + 1, 80) : draw(80, part);
  }
}

void JunLiangDian::JinRuJunLiangDian() {
  grainPrice::renew();
  GouMaiJiaGe = grainPrice::buying();
  MaiChuJiaGe = grainPrice::selling();
  GengXinXianShi();
  XuanZeText->set("欢迎光临!今天要买多少军粮呢?");
  GongGaoText->set("购买价格:1000军粮=" + std::to_string(GouMaiJiaGe) + "军资\r\n卖出价格:1000军粮=" +
                   std::to_string(MaiChuJiaGe) + "军资");
  cue("open");
}

void JunLiangDian::MaiRuMaiChuButton() {
  GengXinXianShi();
  XuanZeText->set("请滑动滑条调整需要的交易数量!");
}

void JunLiangDian::GengXinXianShi() {
  const auto reset = [](Slider& slider, int most) {
    slider.setRange(0, static_cast<float>(std::max(0, most)));
    slider.setValue(0);
  };
  reset(*MaiRuSlider, run::funds());
  reset(*MaiChuSlider, run::grain());
  JunLiangBianHua = JunZiBianHua = 0;
  showChange(0, 0);
}

void JunLiangDian::showChange(int funds, int grain) {
  change->set({{"军资", run::funds(), saturatingAdd(run::funds(), funds)},
               {"军粮", run::grain(), saturatingAdd(run::grain(), grain)}});
  for (const Ref<Button>& deal : deals) shine(*deal, funds != 0);
}

void JunLiangDian::MaiRuSliderUpDate() {
  const float funds = MaiRuSlider->value();
  JunZiBianHua = std::min<int>(whole(funds), run::funds());  // a slider rounds what has more than seven digits
  JunLiangBianHua = whole(funds / static_cast<float>(grainPrice::buying()) * 1000);
  XuanZeText->set("要花费" + std::to_string(JunZiBianHua) + "军资用来购买" + std::to_string(JunLiangBianHua) + "军粮吗?");
  showChange(-JunZiBianHua, JunLiangBianHua);
}

void JunLiangDian::MaiChuSliderUpDate() {
  const float grain = MaiChuSlider->value();
  JunLiangBianHua = std::min<int>(whole(grain), run::grain());
  JunZiBianHua = whole(grain / 1000 * static_cast<float>(grainPrice::selling()));
  XuanZeText->set("要卖掉" + std::to_string(JunLiangBianHua) + "军粮获取" + std::to_string(JunZiBianHua) + "军资吗?");
  showChange(JunZiBianHua, -JunLiangBianHua);
}

void JunLiangDian::trade(int funds, int grain) {
  const bool buys = funds < 0;
  if ((buys ? -funds : -grain) <= 0 || run::funds() < -funds || run::grain() < -grain) {
    cue("refuse");
    return XuanZeText->set("未选择的需要交易的数目,请滑动滑条调整需要的交易数量!");
  }
  run::funds() += funds;
  run::grain() += grain;
  GengXinXianShi();
  XuanZeText->set("交易成功!,还有其他的需要吗？");
  suiJiFuBen->JunZiBuDuiText();
  cue("buy");
}

void JunLiangDian::QueRenGouMaiJunLiang() { trade(-JunZiBianHua, JunLiangBianHua); }
void JunLiangDian::QueRenMaiChuJunLiang() { trade(JunZiBianHua, -JunLiangBianHua); }

COMPONENT(JunLiangDian, GongGaoText, XuanZeText, MaiRuSlider, MaiChuSlider, deals, change, suiJiFuBen,
          JinRuJunLiangDian, MaiRuMaiChuButton, MaiRuSliderUpDate, MaiChuSliderUpDate, QueRenGouMaiJunLiang,
          QueRenMaiChuJunLiang)
