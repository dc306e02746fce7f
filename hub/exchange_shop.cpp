#include "hub/exchange_shop.h"

#include "hub/price.h"
#include "hub/remark.h"
#include "hub/scene_b.h"
#include "inventory/looks.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "platform/scene/markup.h"
#include "store/cells.h"
#include "store/record.h"

namespace {

// How prices are told on each page.
struct Words {
  const char *unit, *buying, *buyingColor, *sellingColor, *dealColor;
  const char* price;  // a colour of the theme
};
constexpr Words words[] = {{"金币", "买:", "yellow", "yellow", "yellow", "gold"},
                           {"点券", "买入:", "purple", "purple", "purple", "quality-4"},
                           {"冒险勋章", "买入:", "yellow", "purple", "yellow", "quality-5"}};

using exchange::tradeOf, exchange::onlyBuying, exchange::onlySelling;

Picture pictureOf(std::string_view tag) { return thingPicture(ItemRecord(tag).name()); }

}  // namespace

// --- One item -----------------------------------------------------------------------------------------------------

void ShangChengShangPin::GengXinXianShi(int ShangDianTag) {
  const exchange::Page& page = exchange::pages.at(static_cast<size_t>(ShangDianTag));
  ShangPinTuPian->picture = pictureOf(ShangPinTag);
  name->set(ItemRecord(ShangPinTag).name());
  DangQianJiaGe = exchange::price(page, ShangPinTag);
  JiaGe->color = Game::current().theme.color(words[ShangDianTag].price);
  const int left = exchange::stock(page, ShangPinTag);
  const bool bought = tradeOf(ShangPinTag) == onlySelling;
  JiaGe->set(std::to_string(bought ? exchange::sellingPrice(page, DangQianJiaGe) : DangQianJiaGe));
  ShuLiang->set(bought ? "<color=green>可出售</color>" : left < 1 ? "<color=red>无货</color>" : "剩余:" + std::to_string(left));
}

void ShangChengShangPin::XuanZe() { shangChengController->XuanZeShangPin(ShangPinTag); }

// --- The shop -----------------------------------------------------------------------------------------------------

std::vector<Ref<ShangChengShangPin>>& ShangChengController::entries(int page) {
  return page == 0   ? ShangChengShangPin_JinBiShangDian
         : page == 1 ? ShangChengShangPin_DianQuanShangDian
                     : ShangChengShangPin_MaoXianXunZhangShangDian;
}

const exchange::Page& ShangChengController::page() const { return exchange::pages.at(static_cast<size_t>(DangQianXuanZeDeShangDian)); }

int ShangChengController::price() const {
  return DangQianXuanZeDeShangDian == 0 ? JinBiJiaGe : DangQianXuanZeDeShangDian == 1 ? DianQuanJiaGe : MaoXianXunZhangJiaGe;
}

void ShangChengController::DaKaiShangCheng() {
  fillPages();
  showQuota();
  JinBiShangDian();
  XuanXiangBuFenImage->show();
  ChengJiaoBuFenImage->hide();
  sceneB->BoFangBeiJingYinYue("交易所");
}

void ShangChengController::fillPages() {
  for (int number = 0; number < 3; ++number) {
    const std::vector<std::string> goods = exchange::goods(exchange::pages[static_cast<size_t>(number)]);
    rebuild(entries(number), original, ShangDianYeMian[static_cast<size_t>(number)], static_cast<int>(goods.size()),
            Cells{6, {-195, 92}, {78, -92}}, [&](ShangChengShangPin& entry, int k) {
              entry.ShangPinTag = goods[static_cast<size_t>(k)];
              entry.shangChengController = *this;
            });
  }
}

void ShangChengController::showPage(int number) {
  for (size_t each = 0; each < tabs.size(); ++each) {
    const bool chosen = each == static_cast<size_t>(number);
    ShangDianYeMian[each]->show(chosen);
    tabs[each]->look = chosen ? "tab-on" : "tab";
  }
  for (const Ref<ShangChengShangPin>& entry : entries(number)) entry->GengXinXianShi(number);
  DangQianXuanZeDeShangDian = number;
  ShangDianYeMian[Page::chosen]->hide();
}

void ShangChengController::GengXinShangPin() {
  exchange::restock();
  showQuota();
}

void ShangChengController::showQuota() {
  ShengYuJiaoYiLiang->set("剩余可出售交易量:" + std::to_string(exchange::sellingLeft()) + "/" + std::to_string(exchange::sellingLimit()));
}

void ShangChengController::showOwned() {
  const ItemRecord item(_ShangPinTag);
  ShangPinMingChengs[Told::about]->set("已拥有:" + std::to_string(item.owned()) + "\r\n" + item.description());
  const exchange::Trade trade = tradeOf(_ShangPinTag);
  const bool buys = trade != onlySelling && exchange::stock(page(), _ShangPinTag) > 0 &&
                    SavedInt(page().currency) >= exchange::price(page(), _ShangPinTag);
  const bool sells = trade != onlyBuying && item.owned() > 0 && exchange::mostToSell() > 0;
  shine(*buyButton, buys);
  shine(*sellButton, sells && !buys);
}

void ShangChengController::XuanZeShangPin(const std::string& ShangPinTag) {
  _ShangPinTag = ShangPinTag;
  const ItemRecord item(ShangPinTag);
  ShangPinTuPians->picture = pictureOf(ShangPinTag);
  ShangPinMingChengs[Told::name]->set(item.name());
  ShangPinMingChengs[Told::name]->color = legible(itemColor(item.text("PinZhi")), Game::current().theme.color("text"));
  showOwned();
  if (SavedFloat factor = exchange::priceFactor(ShangPinTag); factor == 0) factor = 1;
  JinBiJiaGe = exchange::price(exchange::pages[0], ShangPinTag);
  DianQuanJiaGe = exchange::price(exchange::pages[1], ShangPinTag);
  MaoXianXunZhangJiaGe = exchange::price(exchange::pages[2], ShangPinTag);

  const Words& say = words[DangQianXuanZeDeShangDian];
  const std::string selling = colored(say.sellingColor, std::to_string(exchange::sellingPrice(page(), price()))) + " " + say.unit;
  const std::string buying = say.buying + colored(say.buyingColor, std::to_string(price())) + " " + say.unit;
  const exchange::Trade trade = tradeOf(ShangPinTag);
  ShangPinMingChengs[Told::answer]->set(trade == onlySelling  ? "收购价格:" + selling
                                        : trade == onlyBuying ? buying
                                                              : buying + "卖:" + selling);
  ShangDianYeMian[Page::chosen]->show();
  XuanXiangBuFenImage->show();
  ChengJiaoBuFenImage->hide();
}

void ShangChengController::refuse(const char* answer) {
  ShangPinMingChengs[Told::answer]->set(colored("red", answer));
  cue("refuse");
}

void ShangChengController::XuanZeJiaoYi(const std::string& FangShi) {
  const Words& say = words[DangQianXuanZeDeShangDian];
  const exchange::Trade trade = tradeOf(_ShangPinTag);
  const bool buying = FangShi == "购买";
  if (buying ? trade == onlySelling : trade == onlyBuying) {
    ShangPinMingChengs[Told::about]->set(buying ? "抱歉,该商品不可购买!" : "抱歉,该商品不可出售!");
    XuanXiangBuFenImage->show();
    ChengJiaoBuFenImage->hide();
    return refuse("交易失败!");
  }
  const int most = buying ? exchange::stock(page(), _ShangPinTag) : ItemRecord(_ShangPinTag).owned();
  if (most < 1) return refuse(buying ? "已售完!" : "你已经没有该物品库存了!");
  showOwned();  // what was refused before is not asked for now
  DangQianJiaoYiFangShi = FangShi;
  const int each = buying ? price() : exchange::sellingPrice(page(), price());
  offer(buying ? "请滑动选择需要购入的数量..." : "请滑动选择需要出售的数量...", most,
        (buying ? "买:" : "卖:") + colored(say.dealColor, std::to_string(each)) + " " + say.unit + "/个");
}

void ShangChengController::offer(const char* prompt, int most, const std::string& price) {
  DanJiaText->set(price);
  JiaoYiShuLiangSlider->setRange(0, static_cast<float>(most));
  JiaoYiShuLiangSlider->setValue(0);
  TiaoZhengJiaoYiShuLiang();
  ShangPinMingChengs[Told::answer]->set(prompt);
  XuanXiangBuFenImage->hide();
  ChengJiaoBuFenImage->show();
}

void ShangChengController::TiaoZhengJiaoYiShuLiang() {
  const bool buying = DangQianJiaoYiFangShi == "购买";
  JiaoYiShuLiang = whole(JiaoYiShuLiangSlider->value());
  ChengJiaoAnNiuText->set(JiaoYiShuLiang < 1 ? "退出" : "成交");
  DangQianJiaGe = buying ? whole(static_cast<double>(price()) * JiaoYiShuLiang) : exchange::sellingPrice(page(), price(), JiaoYiShuLiang);
  ShangPinMingChengs[Told::answer]->set((buying ? "购入" : "出售") + std::to_string(JiaoYiShuLiang) + "个,总价" +
                                        std::to_string(DangQianJiaGe) + words[DangQianXuanZeDeShangDian].unit);
  shine(*dealButton, JiaoYiShuLiang > 0 && (!buying || SavedInt(page().currency) >= DangQianJiaGe));
}

void ShangChengController::QueRenJiaoYi() {
  if (DangQianJiaoYiFangShi == "购买") QueRenGouMai();
  else if (DangQianJiaoYiFangShi == "出售") QueRenChuShou();
  XuanXiangBuFenImage->show();
  ChengJiaoBuFenImage->hide();
  JiaoYiShuLiang = 0;
}

void ShangChengController::QueRenGouMai() { finish(exchange::buy(page(), _ShangPinTag, JiaoYiShuLiang, price())); }
void ShangChengController::QueRenChuShou() { finish(exchange::sell(page(), _ShangPinTag, JiaoYiShuLiang, price())); }

void ShangChengController::finish(exchange::Answer answer) {
  using exchange::Answer;
  switch (answer) {
    case Answer::nothing: return refuse("取消交易!");
    case Answer::noMoney:
      return refuse(DangQianXuanZeDeShangDian == 0 ? "金币不足!" : DangQianXuanZeDeShangDian == 1 ? "点券不足!" : "冒险勋章不足!");
    case Answer::soldOut: return refuse("已售完!");
    case Answer::full: return refuse("你已经放不下更多了!");
    case Answer::noneOwned: return refuse("你已经没有该物品库存了!");
    case Answer::tooMany:
      remark(*ShangPinMingChengs[Told::about], "当前你的出售交易数量已达到上限!请等待商城更新后再进行出售操作",
             [tried = JiaoYiShuLiang] { return tried > exchange::mostToSell(); });
      return refuse("交易失败!");
    case Answer::done: break;
  }
  showQuota();
  ShangPinMingChengs[Told::answer]->set("交易成功!");
  showOwned();
  for (const Ref<ShangChengShangPin>& entry : entries(DangQianXuanZeDeShangDian)) entry->GengXinXianShi(DangQianXuanZeDeShangDian);
  cue("buy");
}

void ShangChengController::ExitButton() { QueRenKuangInterface->hide(); }

COMPONENT(ShangChengShangPin, name, ShangPinTag, ShangPinTuPian, JiaGe, ShuLiang, XuanZe)
COMPONENT(ShangChengController, tabs, buyButton, sellButton, dealButton, ShangDianYeMian, ShangPinTuPians,
          ShangPinMingChengs, QueRenKuangInterface, XuanXiangBuFenImage, ChengJiaoBuFenImage, JiaoYiShuLiangSlider,
          DanJiaText, ChengJiaoAnNiuText, sceneB, GengXinShiJian, ShengYuJiaoYiLiang, original, DaKaiShangCheng,
          JinBiShangDian, DianQuanShangDian, MaoXianXunZhangShangDian, GengXinShangPin, XuanZeShangPin, XuanZeJiaoYi,
          TiaoZhengJiaoYiShuLiang, QueRenJiaoYi, QueRenGouMai, QueRenChuShou, ExitButton)
