#include "campaign/shops/equipment_shop.h"

#include "campaign/members/fitting.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "campaign/shops/shelf.h"
#include "campaign/shops/stocks.h"
#include "hub/tell_once.h"
#include "inventory/quality.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "store/cells.h"
#include "store/formulas.h"
#include "store/record.h"
#include "store/warehouse.h"

namespace {

std::string describe(const Piece& piece) {
  const GearRecord record(piece.tag);
  const float refine = static_cast<float>(piece.refine);
  const auto numbers = YuZhiShuju::ZhuangBeiShuZhiZhuanHuan(piece.tag, piece.enhance, refine);
  const auto number = [&numbers](size_t k) { return std::to_string(numbers[k]); };
  std::string text = "类型:" + record.type() + "\r\n" + std::string(worthOf(record.quality(), refine).word) + ":" +
                     std::to_string(piece.refine) + "%\r\n装备等级:" + std::to_string(record.integer("LV")) +
                     "\r\n物攻:" + number(0) + "  魔攻:" + number(1) + "\r\n暴击:" + number(4) + "  物防:" + number(2) +
                     "\r\n魔防:" + number(3) + "  生命:" + number(5) + "\r\n法力:" + number(6) + "  移动:" + number(7) +
                     "\r\n特性:\r\n<color=green>" + std::string(traitText(record.integer("SKILL"))) + "</color>\r\n";
  for (size_t k = 0; k < piece.traits.size(); ++k)
    text += (k == 0 ? "" : "\r\n") + std::string(traitText(piece.traits[k]));
  return text + "\r\n价格:<color=yellow>" + std::to_string(equipmentStock::priceOf(piece)) +
         "</color>\r\n\n<color=grey>" + record.text("JiYu") + "</color>";
}

}  // namespace

void ZhuangBeiDian::JinRuShuaXinXianShi() {
  chooseNothing("请选择商品", "要不要买两件趁手得装备!");
  JunZiUpdateShow();
  tellOnce(SavedInt("ZhuangBeiDianTiShi"), TiShiJieMian);
}

void ZhuangBeiDian::XuanZeGouMaiXuanXiang() {
  LaoBanDuiHuaText->set("好嘞,这是本店最新到的好装备,您慢慢瞧,绝对童叟无欺!");
  XianShiShangPin();
}

void ZhuangBeiDian::XianShiShangPin() {
  rebuild(jnlist, DaoJuLanMuBan, FuWuTi, equipmentStock::shown(), Cells{5, {-241, 99.4f}, {75, -70}},
          [this](WuPinLan& line, int number) {
            line.WuPinLanTag = number;
            line.zhuangBeiDian = *this;
            line.UpDateShow("装备");
          });
}

void ZhuangBeiDian::JunZiUpdateShow() {
  showLeft(*ShuaXinDian, equipmentStock::points(), equipmentStock::mostPoints());
  suiJiFuBen->JunZiBuDuiText();
}

void ZhuangBeiDian::choose(int line) {
  CurrentWuPinLanTag = line;
  for (const Ref<WuPinLan>& each : jnlist) each->mark(each->WuPinLanTag == line);
}

void ZhuangBeiDian::chooseNothing(const std::string& title, const std::string& keeperSays) {
  choose(-1);
  CurrentWuPinTag.clear();
  WuPinJieShaoText[Told::title]->set(title);
  WuPinJieShaoText[Told::title]->color = Game::current().theme.color("text");
  WuPinJieShaoText[Told::about]->set("--");
  LaoBanDuiHuaText->set(keeperSays);
  details->hide();
  QueRenGouMaiAnNiu->hide();
}

void ZhuangBeiDian::ShuaChuShangPin() {
  if (!equipmentStock::redrawForPoint()) {
    cue("refuse");
    return chooseNothing("--", "刷新失败!\r\n今天不能再刷新了，明天有新货。");
  }
  XianShiShangPin();
  JunZiUpdateShow();
  chooseNothing("--", "刷新成功!");
  cue("forge");
}

// --- One piece ----------------------------------------------------------------------------------------------------

void ZhuangBeiDian::XuanZhongWuPinLan(const WuPinLan& wuPinLan) {
  const int line = wuPinLan.WuPinLanTag;
  if (equipmentStock::soldOut(line) != 0) {
    cue("refuse");
    return chooseNothing("--", "该商品已售空!");
  }
  const Piece piece = shopLine(line).read();
  const GearRecord record(piece.tag);
  choose(line);
  CurrentWuPinTag = piece.tag;
  CurrentJiaGe = equipmentStock::priceOf(piece);
  const Color color = worthOf(record.quality(), static_cast<float>(piece.refine)).color;
  WuPinJieShaoText[Told::title]->color = legible(color, Game::current().theme.color("text"));
  WuPinJieShaoText[Told::title]->set(record.name() + " <color=white>+" + std::to_string(piece.enhance) + "</color>");
  WuPinJieShaoText[Told::about]->set(describe(piece));
  if (detailsScroll) detailsScroll->toTop();
  picture->picture = wuPinLan.sprite->picture;
  price->set(CurrentJiaGe, warehouse::freeCell() >= 0);
  LaoBanDuiHuaText->set("是否确认购买" + record.name() + " ? ");
  details->show();
  const std::vector<Fitting> whom = fittings(piece);
  wearers->show(whom, whom.empty() ? whyNobody(piece) : "");
  QueRenGouMaiAnNiu->show();
}

void ZhuangBeiDian::refuse(const std::string& keeperSays) {
  cue("refuse");
  LaoBanDuiHuaText->set(keeperSays);
}

void ZhuangBeiDian::GouMai() {
  switch (equipmentStock::buy(CurrentWuPinLanTag)) {
    case Purchase::soldOut:
      return refuse("该商品已售空!");
    case Purchase::noFunds:
      return refuse("军资不足!");
    case Purchase::noRoom:
      return refuse("仓库已满,请清理仓库后再购买!");
    case Purchase::done:
      break;
  }
  chooseNothing("请选择商品", "恭喜获得:" + GearRecord(CurrentWuPinTag).name());
  cue("buy");
  JunZiUpdateShow();
  XianShiShangPin();
}

COMPONENT(ZhuangBeiDian, DaoJuLanMuBan, FuWuTi, WuPinJieShaoText, LaoBanDuiHuaText, ShuaXinDian, price,
          QueRenGouMaiAnNiu, TiShiJieMian, details, picture, detailsScroll, wearers, suiJiFuBen, JinRuShuaXinXianShi,
          XuanZeGouMaiXuanXiang, ShuaChuShangPin, GouMai)
