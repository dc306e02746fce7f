#include "campaign/shops/shelf.h"

#include "campaign/members/fitting.h"
#include "campaign/shops/equipment_shop.h"
#include "campaign/shops/item_shop.h"
#include "campaign/shops/stocks.h"
#include "hub/price.h"
#include "inventory/looks.h"
#include "inventory/quality.h"
#include "platform/game.h"
#include "store/record.h"
#include "store/run.h"

namespace {

constexpr const char* soldOutName = "已售空";

}  // namespace

void WuPinLan::show(const std::string& name, Color color, int price) {
  NameText->set(onCard(name));
  NameText->color = legible(color, Game::current().theme.color("text"));
  showPrice(*JiaGeText, price);
  object().opacity = run::funds() < price ? outOfReach : 1;
  sprite->picture = thingPicture(name);
  if (quality) quality->tint = color;
}

void WuPinLan::UpDateShow(const std::string& LeiXing) {
  const bool item = LeiXing == "道具";
  WuPinLanLeiXing = item ? "DaoJuWuPinLanGouMai_" : "WuPinLanGouMai_";
  QiangHuaText->set("");
  helps->set("");
  if (SavedInt(WuPinLanLeiXing, WuPinLanTag) != 0) {
    show(soldOutName, Game::current().theme.color("text-off"), 0);
    return JiaGeText->set("-");
  }
  if (item) {
    WuPinTag = itemStock::item(WuPinLanTag);
    return show(ItemRecord(WuPinTag).name(), Game::current().theme.color("text"), itemStock::priceOf(WuPinTag));
  }
  const Piece piece = shopLine(WuPinLanTag).read();
  const GearRecord record(piece.tag);
  WuPinTag = piece.tag;
  Qianghua = piece.enhance;
  JingLian = piece.refine;
  DanJia = equipmentStock::priceOf(piece);
  show(record.name(), worthOf(record.quality(), static_cast<float>(JingLian)).color, DanJia);
  QiangHuaText->set("+" + std::to_string(Qianghua));
  // One card a frame: a large army takes its time to try on.
  after(static_cast<float>(WuPinLanTag) * frameSeconds, [this, piece] { helps->set(useful(piece) ? "▲" : ""); });
}

void WuPinLan::ChuShou_UpDateShow(const std::string& LeiXing) {
  WuPinLanLeiXing = LeiXing == "道具" ? "DaoJuWuPinLanGouMai_" : "WuPinLanGouMai_";
  WuPinTag = ChuShouJieMianTag;
  const ItemRecord item(WuPinTag);
  const int owned = item.owned();
  NameText->set(onCard(item.name()));
  JiaGeText->set(std::to_string(owned));
  sprite->picture = thingPicture(owned > 0 ? item.name() : soldOutName);
}

void WuPinLan::XuanZhong() {
  if (WuPinLanLeiXing == "DaoJuWuPinLanGouMai_") {
    daoJuDian->XuanZhongWuPinLan(WuPinLanTag);
  } else {
    zhuangBeiDian->XuanZhongWuPinLan(*this);
  }
}

void WuPinLan::mark(bool chosen) { sibling<Button>()->look = chosen ? "tab-on" : "slot"; }

COMPONENT(WuPinLan, NameText, JiaGeText, QiangHuaText, helps, sprite, quality, XuanZhong)
