#include "campaign/setup/opening.h"

#include "platform/cue.h"
#include "platform/game.h"
#include "platform/object.h"
#include "platform/scene/live_text.h"
#include "roster/portraits.h"
#include "store/account.h"
#include "store/cost.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/run.h"

void DuiHuaKongZhi::DuiHuaKaiShi() {
  DangQianWeiZhi = 0;
  DuiHuaKuang->show();
  JiXuAnNiu->show();
  JieShuAnNiu->hide();
  JiXu();
}

void DuiHuaKongZhi::JiXu() {
  const auto line = static_cast<size_t>(DangQianWeiZhi);
  if (line >= DuiHuaNeiRong.size()) {
    JiXuAnNiu->hide();
    JieShuAnNiu->show();
    return;
  }
  const std::string& speaker = MingZi.at(line);
  TouXiangDuQu(speaker);
  MingZiXianShi->set(speaker);
  WenZi->set(filledIn(DuiHuaNeiRong[line]));
  ++DangQianWeiZhi;
}

void DuiHuaKongZhi::JieShu() { DuiHuaKuang->hide(); }

void DuiHuaKongZhi::TouXiangDuQu(const std::string& Name) {
  const bool own = Name == Record(roster::protagonist).text("NAME");  // whom the player has just made
  TouXiang->picture = own ? portraitOf(roster::protagonist)
                          : Game::current().pictures.find("TouXiang/" + Name, "TouXiang/Null");
}

void XinYouXiLiuCheng::DuiHuaKuangShow() {
  object().show();
  const int number = run::chapter();
  const size_t chosen = number >= 1 && number <= 3 ? static_cast<size_t>(number) : 0;
  for (size_t k = 0; k < XinYouXiDuiHua.size(); ++k) {
    if (XinYouXiDuiHua[k]) XinYouXiDuiHua[k]->show(k == chosen);
    if (XinYouXiDuiHuBeiJing.at(k)) XinYouXiDuiHuBeiJing[k]->show(k == chosen);
  }
  XinYouXiDuiHua.at(chosen)->get<DuiHuaKongZhi>()->DuiHuaKaiShi();
}

void XinYouXiLiuCheng::YouXiZhengShiKaiShi() { run::opened() = 1; }

void XinShouJiaoCheng::XinShouWanJiaFuLi() {
  account::welcomed() = 1;
  SavedInt(money::gold) += 10000;
  SavedInt(money::coupons) += 1000;
  cue("money");
  TiShiWenZi->set("恭喜获得新手福利:10000金币,1000点券");
  TiShiJieMian->show();
}

COMPONENT(DuiHuaKongZhi, DuiHuaKuang, TouXiang, MingZiXianShi, WenZi, MingZi, DuiHuaNeiRong, JiXuAnNiu, JieShuAnNiu,
          DuiHuaKaiShi, JiXu, JieShu, TouXiangDuQu)
COMPONENT(XinYouXiLiuCheng, XinYouXiDuiHua, XinYouXiDuiHuBeiJing, DuiHuaKuangShow, YouXiZhengShiKaiShi)
COMPONENT(XinShouJiaoCheng, TiShiJieMian, TiShiWenZi, XinShouWanJiaFuLi)
