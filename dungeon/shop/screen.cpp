#include "dungeon/shop/screen.h"

#include "dungeon/fitting.h"
#include "inventory/looks.h"
#include "inventory/quality.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "store/cells.h"
#include "store/record.h"
#include "store/trial.h"

namespace {

Color themeColor(std::string_view name) { return Game::current().theme.color(name); }

struct Look {
  std::string name;
  Color color;
};
Look lookOf(const dungeon::Offer& offer) {
  const std::string tag = offer.tag();
  if (offer.shop == dungeon::shops::items) return {ItemRecord(tag).name(), themeColor("text")};
  const int grade = dungeonShopLine(offer.line).read().grade;
  return {GearRecord(tag).name(), legible(worthOf(grade).color, themeColor("text"))};
}

}  // namespace

// --- The shelves --------------------------------------------------------------------------------------------------

void DiLaoShangDian_ShangPin::ShuaXinXianShi() {
  const Look look = lookOf(offer());
  const int left = offer().left();
  TuPian->picture = thingPicture(look.name);
  XinXi[Line::kind]->set(Record(offer().tag()).text("KIND"));
  XinXi[Line::name]->set(look.name);
  XinXi[Line::name]->color = look.color;
  XinXi[Line::left]->set(std::to_string(left));
  XinXi[Line::price]->set(std::to_string(dungeon::priceOf(offer())));
  XinXi[Line::price]->color = themeColor(offer().discount() > 0 ? "good" : "gold");
  object().opacity = left > 0 ? 1 : 0.4f;
  useful->show(TouTag == dungeon::shops::gear && dungeon::useful(dungeonShopLine(ShangPinTag).read()));
}

void DiLaoShangDian_ShangPin::XuanZeShangDian() { diLaoShangDian->ShangPinXuanZe(ShangPinTag); }

void DiLaoShangDian::ShengChengShangPin(const std::string& shangdianTag) {
  const bool gear = shangdianTag == dungeon::types::gearShop;
  TouTag = gear ? dungeon::shops::gear : dungeon::shops::items;
  LaoBanTouX[Keeper::ofItems]->show(!gear);
  LaoBanTouX[Keeper::ofGear]->show(gear);
  shopName->set(shangdianTag);
  int count = 0;
  while (count < dungeon::shopLines && !dungeon::Offer{TouTag, count}.tag().empty()) ++count;
  rebuild(splist, line, FuWuTi, count, Cells{1, {-123, 100}, {0, -30}},
          [this](DiLaoShangDian_ShangPin& each, int number) {
            each.ShangPinTag = number;
            each.TouTag = TouTag;
            each.diLaoShangDian = *this;
            each.ShuaXinXianShi();
          });
  shelves->toTop();
  choose(-1);
  chosen->hide();
  ZhuangBeiBuChongXinXiJieMian->hide();
  QueRenGouMaiButton->hide();
  ShangPinXinXiText[Told::answer]->set("欢迎光临,需要点什么吗?");
}

// --- One thing ----------------------------------------------------------------------------------------------------

void DiLaoShangDian::choose(int number) {
  DangQianXuanZeTag = number;
  for (const auto& each : splist) each->sibling<Button>()->look = each->ShangPinTag == number ? "tab-on" : "slot";
}

void DiLaoShangDian::ShangPinXuanZe(int tag) {
  choose(tag);
  const Look look = lookOf(offer());
  ShangPinXinXiText[Told::name]->set(look.name);
  ShangPinXinXiText[Told::name]->color = look.color;
  picture->picture = thingPicture(look.name);
  const bool gear = TouTag == dungeon::shops::gear;
  chosen->show();
  DaoJuYongYo->show(!gear);
  ZhuangBeiBuChongXinXiJieMian->show(gear);
  gear ? tellGear() : tellItem();
  ask();
  QueRenGouMaiButton->show();
  ShangPinXinXiText[Told::answer]->set("要买这个嘛?");
}

void DiLaoShangDian::ask() {
  price->set(dungeon::priceOf(offer()));
  const Trial trial;
  shine(*price->sibling<Button>(), dungeon::buy(offer()) == Purchase::done);
}

void DiLaoShangDian::tellItem() {
  const std::string tag = offer().tag();
  ShangPinXinXiText[Told::about]->set(ItemRecord(tag).description());
  DaoJuYongYoText->set(std::to_string(dungeon::owned(tag)));
}

void DiLaoShangDian::tellGear() {
  static constexpr std::array labels = {"生命:", "法力:", "物攻:", "魔攻:", "物防:", "魔防:", "暴击:", "移动:"};
  const Piece piece = dungeonShopLine(DangQianXuanZeTag).read();
  const GearRecord record(piece.tag);
  const Worth& worth = worthOf(piece.grade);
  auto& text = ZhuangBeiBuChongXinXiText;
  ShangPinXinXiText[Told::about]->set("适用于可以使用<color=green>" + record.type() + "</color>类装备的单位!");
  text[More::type]->set("类型:" + record.type());
  text[More::grade]->set(std::string(worth.word));
  text[More::grade]->color = legible(worth.color, themeColor("text"));
  const auto numbers = dungeon::numbersOf(piece, dungeon::Member{0}.level());  // as the player would wear it
  for (size_t k = 0; k < labels.size(); ++k) {
    text[More::numbers + k]->set(labels[k] + std::to_string(numbers[k]));
    text[More::numbers + k]->color = themeColor(numbers[k] == 0 ? "text-off" : "text");
  }
  std::string told;
  if (const int own = record.integer("SKILL"); own != 0) told = std::string(traitText(own)) + "\r\n";
  for (const int trait : piece.traits)
    if (trait > 0) told += std::string(traitText(trait)) + "\r\n";
  text[More::effects]->set(told + "\r\n\n<color=grey>" + record.text("JiYu") + "</color>");
  effects->toTop();
  wearers->show(dungeon::fittings(piece), "队伍里没有人能用它。");
}

void DiLaoShangDian::answer(const std::string& text, std::string_view sound) {
  ShangPinXinXiText[Told::answer]->set(text);
  cue(sound);
}

void DiLaoShangDian::QueRenGouMai() {
  switch (dungeon::buy(offer())) {
    case Purchase::soldOut:
      return answer("抱歉,这个已经卖完了.", "refuse");
    case Purchase::noFunds:
      return answer("冒险币不足...要不要再看看别的？", "refuse");
    case Purchase::noRoom:
      return answer("仓库已经满了,请清理后再来选购吧.", "refuse");
    case Purchase::done:
      break;
  }
  splist[static_cast<size_t>(DangQianXuanZeTag)]->ShuaXinXianShi();
  if (TouTag == dungeon::shops::items) tellItem();
  ask();
  answer("好的,还需要其他的吗?", "buy");
}

COMPONENT(DiLaoShangDian_ShangPin, TuPian, XinXi, useful, XuanZeShangDian)
COMPONENT(DiLaoShangDian, LaoBanTouX, line, FuWuTi, shelves, shopName, ShangPinXinXiText, chosen, picture,
          ZhuangBeiBuChongXinXiJieMian, ZhuangBeiBuChongXinXiText, effects, wearers, DaoJuYongYo, DaoJuYongYoText,
          price, QueRenGouMaiButton, ShengChengShangPin, QueRenGouMai)
