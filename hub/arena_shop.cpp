#include "hub/arena_shop.h"

#include <algorithm>
#include <cstdint>

#include "hub/arena_stock.h"
#include "hub/price.h"
#include "hub/scene_b.h"
#include "inventory/looks.h"
#include "platform/cue.h"
#include "platform/scene/markup.h"
#include "store/account.h"
#include "store/arena.h"
#include "store/cells.h"
#include "store/record.h"
#include "store/warehouse.h"

namespace arenaShop {

int mostTrophies() { return account::level() * 5000 + 50000; }

void holdTrophies() {
  if (trophies() > mostTrophies()) trophies() = mostTrophies();
}

std::string standing() {
  return "斗技场挑战券剩余:" + std::to_string(ItemRecord("DouJiChangTiaoZhanQuan").owned()) + "张\r\n已挑战波次数:" +
         std::to_string(arena::waves()) + "次\r\n竞技场奖杯数:" + std::to_string(trophies()) + "个";
}

}  // namespace arenaShop

// --- One place of the shelf ---------------------------------------------------------------------------------------

void JingJiChangShangPin::ShuaXinXianShi() {
  const bool heirloom = WuPinLeiXing == "装备";
  const std::string name = heirloom ? GearRecord(ShangPinTag).name() : ItemRecord(ShangPinTag).name();
  TuPian->picture = thingPicture(name);
  XinXi[Line::name]->set(name);
  showPrice(*XinXi[Line::price], JiaGe, arenaShop::trophies().key());
  XinXi[Line::stock]->set(heirloom ? "1" : std::to_string(ShuLiang));
  const bool owned = heirloom && heirlooms::owned(ShangPinTag);
  if (ShuLiang < 1 && (owned || !heirloom)) XinXi[Line::price]->set("<color=red>无存货</color>");
  else if (owned) XinXi[Line::price]->set("<color=red>已获取</color>");
}

void JingJiChangShangPin::XuanZe() {
  if (WuPinLeiXing == "装备" && heirlooms::owned(ShangPinTag))
    return XinXi[Line::price]->set("<color=red>已获取</color>");
  jingJiChangShangDian->XuanZe(ShangPinBianHao, ShangPinTag, JiaGe, WuPinLeiXing);
}

// --- The shop -----------------------------------------------------------------------------------------------------

void JingJiChangShangDian::ShuaXinHuoQuXinDeZhaungBeiDuiHuan() { arenaShop::restock(); }

void JingJiChangShangDian::ShengChengShangPin() {
  if (arena::shopFilled() == 0) {
    arena::shopFilled() = 1;
    arenaShop::restock();
  }
  const int goods = arenaShop::goodsCount(), all = goods + arenaShop::heirloomCount();
  rebuild(jnlist, YuZHiTi, FuWuTi, all, Cells{6, {30, -23}, {68, -80}}, [&](JingJiChangShangPin& entry, int place) {
    const SavedInt stock = arenaShop::stock(place);
    if (stock < 0) stock = 0;
    entry.ShangPinBianHao = place;
    entry.jingJiChangShangDian = *this;
    entry.ShangPinTag = arenaShop::offer(place);
    entry.WuPinLeiXing = arenaShop::isHeirloom(entry.ShangPinTag) ? "装备" : "物资";
    entry.JiaGe = arenaShop::priceOf(place);
    entry.ShuLiang = stock;
    entry.ShuaXinXianShi();
  });
}

void JingJiChangShangDian::ShuaXinXianShi() {
  ShengChengShangPin();
  CurrentXuanZeText->set("欢迎光临竞技场商店,在这里可以使用你获得的奖牌兑换想要的奖品!");
  XuanXiangButton->hide();
  showTrophies();
}

void JingJiChangShangDian::showTrophies() {
  arenaShop::holdTrophies();
  maxJiangPai = arenaShop::mostTrophies();
  ShengYuJiangPai[Trophies::owned]->set(std::to_string(arenaShop::trophies()));
  ShengYuJiangPai[Trophies::most]->set(std::to_string(maxJiangPai));
}

void JingJiChangShangDian::XuanZe(int BianHao, const std::string& tag, int jiage, const std::string& WuPinLeiXing) {
  _ShangPinBianHao = BianHao;
  CurrentTag = tag;
  CurrentJiaGe = jiage;
  _WuPinLeiXing = WuPinLeiXing;
  about->set(heirloom() ? aboutHeirloom(tag) : ItemRecord(tag).description());
  const int payable = jiage > 0 ? arenaShop::trophies() / jiage : 0, stock = arenaShop::stock(BianHao);
  const int most = std::min(payable, heirloom() ? 1 : stock);
  DuiHuanShuLiangSlider->setRange(0, static_cast<float>(most));
  DuiHuanShuLiangSlider->setValue(0);
  SliderUpDate();
  XuanXiangButton->show();
  QueRenKuang->show();
}

void JingJiChangShangDian::SliderUpDate() {
  DangQianHuanShuLiang = whole(DuiHuanShuLiangSlider->value());
  shine(*confirm, DangQianHuanShuLiang > 0);
  ask();
}

void JingJiChangShangDian::ask() {
  const std::string price = "确定用" + std::to_string(int64_t{DangQianHuanShuLiang} * CurrentJiaGe);
  if (heirloom())
    return CurrentXuanZeText->set(price + "个奖牌来兑换<color=red>" + GearRecord(CurrentTag).name() +
                                  "</color>吗？\r\n下次战役才能带上它。");
  const ItemRecord item(CurrentTag);
  CurrentXuanZeText->set(price + "个奖牌来兑换" + std::to_string(DangQianHuanShuLiang) + "个<color=green>" + item.name() +
                         "</color>吗？\r\n当前已拥有:" + std::to_string(item.owned()));
}

void JingJiChangShangDian::QueRenDuiHuan() {
  const int number = DangQianHuanShuLiang;
  const auto refuse = [this](const char* reason) {
    cue("refuse");
    CurrentXuanZeText->set(colored("red", reason));
  };
  if (number < 1)  // the slider stands still when the trophies don't reach
    return refuse(arenaShop::trophies() < CurrentJiaGe ? "兑换数量最少≥1个!\r\n奖牌还不够换一个。" : "兑换数量最少≥1个!");
  if (!arenaShop::buy(_ShangPinBianHao, CurrentTag, number, CurrentJiaGe)) {
    refuse("奖牌数量不足以兑换!");
  } else {
    const ItemRecord item(CurrentTag);
    CurrentXuanZeText->set(heirloom() ? "成功兑换了:<color=red>" + GearRecord(CurrentTag).name() + "</color>"
                                      : "成功兑换了" + std::to_string(number) + "个" + item.name() + "\r\n当前已拥有:" +
                                            std::to_string(item.owned()));
    showTrophies();
    _sceneB->DouJiChangDuiHuaKuangText[sceneB::Arena::standing]->set(arenaShop::standing());
    cue("buy");
  }
  DangQianHuanShuLiang = 0;
  XuanXiangButton->hide();
  jnlist.at(static_cast<size_t>(_ShangPinBianHao))->ShuLiang = arenaShop::stock(_ShangPinBianHao);
  for (const Ref<JingJiChangShangPin>& entry : jnlist) entry->ShuaXinXianShi();  // an heirloom may lie there twice
}

COMPONENT(JingJiChangShangPin, TuPian, XinXi, XuanZe)
COMPONENT(JingJiChangShangDian, YuZHiTi, FuWuTi, ShengYuJiangPai, ShengYuShuaXinShiJian, CurrentXuanZeText, about,
          XuanXiangButton, QueRenKuang, DuiHuanShuLiangSlider, confirm, _sceneB, ShuaXinXianShi,
          ShuaXinHuoQuXinDeZhaungBeiDuiHuan, ShengChengShangPin, SliderUpDate, QueRenDuiHuan)
