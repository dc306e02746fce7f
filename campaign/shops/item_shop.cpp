#include "campaign/shops/item_shop.h"

#include <algorithm>

#include "campaign/run/sui_ji_fu_ben.h"
#include "campaign/shops/shelf.h"
#include "campaign/shops/stocks.h"
#include "hub/tell_once.h"
#include "platform/cue.h"
#include "store/account.h"
#include "store/cells.h"
#include "store/record.h"

namespace {

// An item with what it restores, and the question whether it shall change hands.
std::string describe(const ItemRecord& item, int health, int mana, const std::string& priceLabel, int price,
                     const std::string& question) {
  const auto number = [&item](const char* field) { return std::to_string(item.integer(field)); };
  std::string text = item.name() + " 类型:" + item.kind();
  if (item.kind() == "材料") {
    text += "\r\n" + item.description();
  } else {
    text += "\r\n生命恢复:" + std::to_string(health) + "+" + number("DURGBFBHP") + "%最大生命,法力恢复:" +
            std::to_string(mana) + "+" + number("DURGBFBMP") + "%最大法力\r\n特殊效果:" + item.description() +
            "\r\t体力恢复:" + number("DURGTiLi");
  }
  return text + "\r\n" + priceLabel + std::to_string(price) + " 已拥有:" + std::to_string(item.owned()) + "\r\n" +
         question + item.name() + "?";
}

}  // namespace

void DaoJuDian::JinRuShuaXinXianShi() {
  chooseNothing("欢迎光临!有什么需要帮助的吗?");
  cue("open");
  JunZiUpdateShow();
  tellOnce(SavedInt("DaoJuDianTiShi"), TiShiJieMian);
}

void DaoJuDian::choose(int line, const std::string& item) {
  CurrentWuPinLanTag = line;
  CurrentWuPinTag = item;
  for (const Ref<WuPinLan>& each : jnlist) each->mark(each->WuPinLanTag == line);
  for (const Ref<WuPinLan>& each : _ChuHouJieMianLans)
    each->mark(line < 0 && !item.empty() && each->ChuShouJieMianTag == item);
}

void DaoJuDian::chooseNothing(const std::string& keeperSays) {
  choose(-1, "");
  WuPinJieShaoText->set(keeperSays);
  QueRenGouMaiAnNiu->hide();
  QueRenChuShouAnNiu->hide();
}

void DaoJuDian::FanHuiButton() { chooseNothing("嗯嗯..."); }

void DaoJuDian::JunZiUpdateShow() {
  showLeft(*ShuaXinDian, itemStock::points(), itemStock::mostPoints());
  suiJiFuBen->JunZiBuDuiText();
}

void DaoJuDian::ShuaChuShangPin() {
  if (!itemStock::redrawForPoint()) {
    cue("refuse");
    return chooseNothing("刷新失败!\r\n今天不能再刷新了，明天有新货。");
  }
  XianShiShangPin();
  JunZiUpdateShow();
  chooseNothing("刷新成功!");
  cue("open");
}

// --- Buying -------------------------------------------------------------------------------------------------------

void DaoJuDian::XuanZeGouMai() {
  XianShiShangPin();
  chooseNothing("需要买点什么呢?");
  cue("open");
  JunZiUpdateShow();
}

void DaoJuDian::XianShiShangPin() {
  rebuild(jnlist, DaoJuLanMuBan, FuWuTi, itemStock::shown(), Cells{9, {-241, 99.4f}, {60, -70}},
          [this](WuPinLan& line, int number) {
            line.WuPinLanTag = number;
            line.daoJuDian = *this;
            line.UpDateShow("道具");
          });
}

void DaoJuDian::XuanZhongWuPinLan(int tag) {
  if (itemStock::soldOut(tag) != 0) return chooseNothing("该商品已售空!");
  choose(tag, itemStock::item(tag));
  const ItemRecord item(CurrentWuPinTag);
  JiaGe = itemStock::priceOf(CurrentWuPinTag);
  // A talent makes potions stronger.
  const float strength = item.kind() == "消耗品" ? account::talent("YaoShuiYouHua") + 1 : 1;
  HpHuiFuLiang = partOf(item.integer("DURGHP"), strength);
  MpHuiFuLiang = partOf(item.integer("DURGMP"), strength);
  WuPinJieShaoText->set(describe(item, HpHuiFuLiang, MpHuiFuLiang, "价格:", JiaGe, "是否确认购买"));
  price->set(JiaGe);
  QueRenGouMaiAnNiu->show();
}

void DaoJuDian::GouMai() {
  const Purchase purchase = itemStock::buy(CurrentWuPinLanTag);
  if (purchase != Purchase::done) {
    cue("refuse");
    return WuPinJieShaoText->set(purchase == Purchase::noFunds ? "军资不足!" : "该商品已售空!");
  }
  chooseNothing("恭喜获得:" + ItemRecord(CurrentWuPinTag).name() + "\r\n谢谢,还需要点什么吗?");
  cue("buy");
  JunZiUpdateShow();
  XianShiShangPin();
}

// --- Selling ------------------------------------------------------------------------------------------------------

void DaoJuDian::XianShiChuShouDaoJu() {
  const size_t count = std::min(_ChuHouJieMianLans.size(), itemStock::takenBack.size());
  for (size_t k = 0; k < count; ++k) _ChuHouJieMianLans[k]->ChuShouJieMianTag = itemStock::takenBack[k];
  showForSale();
  chooseNothing("想出售些什么东西给我呢?");
  cue("open");
  JunZiUpdateShow();
}

void DaoJuDian::showForSale() {
  for (const Ref<WuPinLan>& each : _ChuHouJieMianLans) each->ChuShou_UpDateShow("道具");
}

void DaoJuDian::XuanZhongChuShou(int tag) {
  const std::string chosen = _ChuHouJieMianLans.at(static_cast<size_t>(tag))->ChuShouJieMianTag;
  const ItemRecord item(chosen);
  if (item.owned() < 1) return chooseNothing("该物品已无存货,无法出售!");
  choose(-1, chosen);
  WuPinJieShaoText->set(describe(item, item.integer("DURGHP"), item.integer("DURGMP"), "出售价格:",
                                 itemStock::paidFor(chosen), "是否确认出售该物品"));
  worth->set(std::to_string(itemStock::paidFor(chosen)));
  QueRenChuShouAnNiu->show();
}

void DaoJuDian::QueRenChuShou() {
  if (!itemStock::sell(CurrentWuPinTag)) {
    cue("refuse");
    return chooseNothing("该物品已无存货,无法出售!");
  }
  cue("buy");
  JunZiUpdateShow();
  showForSale();
  const int left = ItemRecord(CurrentWuPinTag).owned();
  const std::string taken = "好的,这东西我收了!获取军资" + std::to_string(itemStock::paidFor(CurrentWuPinTag));
  if (left < 1) return chooseNothing(taken + "\r\n背包已无库存,无法再出售了!");
  WuPinJieShaoText->set(taken + "\r\n当前剩余:" + std::to_string(left) + "个.要继续出售吗？");
}

COMPONENT(DaoJuDian, DaoJuLanMuBan, FuWuTi, _ChuHouJieMianLans, WuPinJieShaoText, ShuaXinDian,
          price, worth, QueRenGouMaiAnNiu, QueRenChuShouAnNiu, TiShiJieMian, suiJiFuBen, JinRuShuaXinXianShi,
          ShuaChuShangPin, XuanZeGouMai, GouMai, XianShiChuShouDaoJu, XuanZhongChuShou, QueRenChuShou, FanHuiButton)
