// The bag, and one thing in detail: what it is, what it would do for the chosen member, and what can be done with it.
#include <algorithm>

#include "dungeon/fitting.h"
#include "dungeon/members/bag.h"
#include "dungeon/members/party_screen.h"
#include "hub/page_tab.h"
#include "hub/price.h"
#include "inventory/looks.h"
#include "inventory/quality.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "platform/scene/layout.h"
#include "store/cells.h"
#include "store/trial.h"
#include "store/warehouse.h"

using dungeon::bagCount, dungeon::bagTag, dungeon::isGear;
using Hero = dungeon::Member;

namespace {

std::string difference(float a, float b) {
  return a == b  ? ""
         : a > b ? "<color=red>↑" + shortest(a - b) + "</color>"
                 : "<color=green>↓" + shortest(b - a) + "</color>";
}

// Those that are shown share the row.
void packButtons(const Ref<Object>& any) {
  Object& row = *any->parent();
  arrange(row, 4, {60, 8});
  layOut(*row.parent());
}

constexpr std::array conditions = {"等级", "经验", "生命", "法力", "补给"};
std::array<int, conditions.size()> conditionOf(const Hero& member) {
  return {member.level(), member.experience(), member.health(), member.mana(), dungeon::supplies()};
}

std::vector<Change> effectOf(int cell, const Hero& member) {
  const auto before = conditionOf(member);
  const Trial trial;
  dungeon::use(cell, member.place);
  const auto after = conditionOf(member);
  std::vector<Change> changes;
  for (size_t k = 0; k < conditions.size(); ++k) {
    const bool begunAnew = k == 1 && before[0] != after[0];  // experience, with a new level
    if (before[k] != after[k] && !begunAnew) changes.push_back({conditions[k], before[k], after[k]});
  }
  return changes;
}

}  // namespace

// --- A cell -------------------------------------------------------------------------------------------------------

void DiLaiCangKuGeZi::ShuaXinXianShi(int GeZiTag, DiLaoJueSeXinXiZhuangBeiJieMian& zhuangBeiJieMian) {
  _GeZiTag = GeZiTag;
  diLaoJueSeXinXiZhuangBeiJieMian = zhuangBeiJieMian;
  const Piece piece = bagCell(GeZiTag).read();
  const bool gear = isGear(piece.tag);
  const GearRecord record(piece.tag);
  DaoJuTuPian->picture = thingPicture(gear ? record.name() : ItemRecord(piece.tag).name());
  ShuLiangText->set(gear ? "" : std::to_string(piece.tag == "MaoXianBi" ? dungeon::coins() : bagCount(GeZiTag)));
  ZhuangBeiXiYouDuImage->object().show(gear);
  ZhuangBeiXiYouDuImage->tint = worthOf(record.quality(), static_cast<float>(piece.refine)).color;
}

void DiLaiCangKuGeZi::XuanZe() {
  cue("select");
  diLaoJueSeXinXiZhuangBeiJieMian->XuanZeWuPinXianShi_CangKu(_GeZiTag);
}

// --- The bag ------------------------------------------------------------------------------------------------------

const JueSeShuXingGuanLi& DiLaoJueSeXinXiZhuangBeiJieMian::numbers() const { return *sibling<JueSeShuXingGuanLi>(); }

void DiLaoJueSeXinXiZhuangBeiJieMian::CangKuShuaXin() {
  MaxRongLiang = bag::capacity();
  std::vector<int> full;
  for (int cell = 0; cell < MaxRongLiang; ++cell) {
    if (bagTag(cell).empty()) continue;
    const bool used = !isGear(bagTag(cell)) && ItemRecord(bagTag(cell).get()).kind() != "货币" && bagCount(cell) < 1;
    used ? bagCell(cell).clear() : full.push_back(cell);
  }
  const int count = static_cast<int>(full.size());
  rebuild(jnlist, CangKuYuZhiTi, FuWuTi, count, Cells{5, {0, 0}, {90, -90}},
          [&](DiLaiCangKuGeZi& cell, int k) { cell.ShuaXinXianShi(full[static_cast<size_t>(k)], *this); });
  CangKuFuZhong->set(count < MaxRongLiang ? std::to_string(count) + "/" + std::to_string(MaxRongLiang)
                                          : "<color=red>超重</color>");
  CangKuFuZhongSlider->value = ratio(count, MaxRongLiang);
  const int coins = [] {
    const Trial trial;
    return dungeon::sellOrdinary();
  }();
  sellAll->label->set("卖掉罕见及以下" + (coins > 0 ? " <color=yellow>+" + std::to_string(coins) + "</color>" : std::string()));
  sellAll->interactable = coins > 0;
  markCells();
}

// For the chosen member: what would do him good now has a mark, and what he can't wear is grey.
void DiLaoJueSeXinXiZhuangBeiJieMian::markCells() {
  for (const Ref<DiLaiCangKuGeZi>& cell : jnlist) {
    const GearRecord piece(bagTag(cell->_GeZiTag).get());
    const bool useless = isGear(piece.tag()) && !dungeon::fits(piece, numbers()).usual;
    cell->DaoJuTuPian->tint = useless ? Color{110, 110, 110, 255} : Color();
    cell->helps->show(helps(cell->_GeZiTag));
  }
}

bool DiLaoJueSeXinXiZhuangBeiJieMian::helps(int cell) const {
  const Hero member{DangQianXuanZeJueSeHaoMa};
  const Piece piece = bagCell(cell).read();
  if (!isGear(piece.tag)) {
    const ItemRecord item(piece.tag);
    const bool forBattles = !item.text("ZhuangTai").empty();  // the little that it heals is not what it is for
    return item.kind() == "消耗品" && !forBattles && !effectOf(cell, member).empty();
  }
  const std::optional<Fitting> worn = dungeon::fitting(piece, member.place);
  return worn && worn->gain > 0;
}

// --- A thing in detail --------------------------------------------------------------------------------------------

void DiLaoJueSeXinXiZhuangBeiJieMian::closeDetails() {
  for (const Ref<Object>& panel : WuPinXianShiJieMian) panel->hide();
  XuanZeJieKuang_CangKu->hide();
  XuanZeJieKuang_JuwSeZhuangBei->hide();
}

void DiLaoJueSeXinXiZhuangBeiJieMian::XuanZeWuPinXianShi_CangKu(int GeZiTag) {
  closeDetails();
  _DangQianGeZiTag = GeZiTag;
  _WuPinTag = bagTag(GeZiTag);
  if (_WuPinTag.empty()) return cue("refuse");
  DangQianWuPinJiaZhi = dungeon::priceOf(_WuPinTag);
  for (const Ref<DiLaiCangKuGeZi>& cell : jnlist)
    if (cell->_GeZiTag == GeZiTag) XuanZeJieKuang_CangKu->place = cell->object().place;
  XuanZeJieKuang_CangKu->show();
  if (!isGear(_WuPinTag)) return describeItem();

  const Hero member{DangQianXuanZeJueSeHaoMa};
  const Piece piece = bagCell(GeZiTag).read();
  const GearRecord record(piece.tag);
  ZhuangBeiWeiZhi = dungeon::partFor(record);
  const Piece worn = member.gear(ZhuangBeiWeiZhi).read();
  describe(piece, dungeon::numbersOf(piece, member.level()));
  WuPinXianShiJieMianText_ZhuangBei[Told::kind]->set(record.kind());
  WuPinXianShiJieMianText_ZhuangBei[Told::detail]->set(record.type());
  ZhuangBeiShuXingDuiBi(piece.tag, static_cast<float>(piece.refine), worn.tag,
                        static_cast<float>(worn.tag.empty() ? 0 : worn.refine), member.level(), member.level());
  const dungeon::Fit fit = dungeon::fits(record, numbers());
  if (!fit.usual) misfit->set(Record(member.tag().get()).text("NAME") + "用不了" + record.type() + "。");
  offer({fit.usual, fit.second, false, true, true});
  // For whoever wields two weapons, the hand that it suits shines: in the other, it may make him weaker.
  const std::optional<Fitting> suits = dungeon::fitting(piece, member.place);
  for (const bool second : {false, true})
    shine(*ZhuangBeiJieMianAnNiu[second]->get<Button>(), suits && suits->second == second);
}

void DiLaoJueSeXinXiZhuangBeiJieMian::XuanZeWuPinXianShi_JueSe(const std::string& BuWeiTag) {
  closeDetails();
  const Hero member{DangQianXuanZeJueSeHaoMa};
  const Piece piece = member.gear(BuWeiTag).read();
  ZhuangBeiWeiZhi = BuWeiTag;
  _WuPinTag = piece.tag;
  const auto part = static_cast<size_t>(std::ranges::find(gearParts, BuWeiTag) - gearParts.begin());
  XuanZeJieKuang_JuwSeZhuangBei->get<PageTab>()->putOn(*JueSeZhuangBeiGeZi.at(part));
  XuanZeJieKuang_JuwSeZhuangBei->show();
  if (piece.tag.empty()) return cue("refuse");
  cue("select");
  DangQianWuPinJiaZhi = dungeon::priceOf(piece.tag);
  const GearRecord record(piece.tag);
  describe(piece, dungeon::numbersOf(piece, member.level()));
  WuPinXianShiJieMianText_ZhuangBei[Told::kind]->set(record.type());
  WuPinXianShiJieMianText_ZhuangBei[Told::detail]->set("等级:" + std::to_string(record.integer("LV")));
  std::string& told = WuPinXianShiJieMianText_ZhuangBei[Told::traits]->text;
  told += (told.empty() ? "<color=grey>" : "\r\n\n<color=grey>") + record.text("JiYu") + "</color>";
  offer({false, false, true, false, true});
}

void DiLaoJueSeXinXiZhuangBeiJieMian::describe(const Piece& piece, const std::array<int, 8>& values) {
  auto& texts = WuPinXianShiJieMianText_ZhuangBei;
  const GearRecord record(piece.tag);
  const Worth worth = worthOf(record.quality(), static_cast<float>(piece.refine));
  texts[Told::name]->set(record.name());
  texts[Told::grade]->set(std::string(worth.word));
  texts[Told::name]->color = texts[Told::grade]->color = legible(worth.color, Game::current().theme.color("text"));
  texts[Told::refined]->set(std::to_string(piece.refine) + "%");
  static constexpr std::array labels = {"生命 ", "法力 ", "物攻 ", "魔攻 ", "物防 ", "魔防 ", "暴击 ", "移动 "};
  texts[Told::refinedChange]->set("");
  for (size_t k = 0; k < labels.size(); ++k) {
    texts[Told::numbers + 2 * k]->set(labels[k] + std::to_string(values[k]) + (k == 6 ? "%" : k == 7 ? "格" : ""));
    texts[Told::changes + 2 * k]->set("");
  }
  std::string told;
  if (const int own = record.integer("SKILL"); own != 0) told = "<color=red>" + std::string(traitText(own)) + "</color>";
  for (const int trait : piece.traits)
    if (const std::string_view text = traitText(trait); !text.empty()) told += (told.empty() ? "" : "\n") + std::string(text);
  texts[Told::traits]->set(told);
  if (traits) traits->toTop();
  texts[Told::price]->set(std::to_string(DangQianWuPinJiaZhi));
  misfit->set("");
  texts[Told::note]->set(record.precious() ? "提示:该装备属性值已跟随当前角色等级变化" : "");
  WuPinXianShiJieMian[Page::gear]->show();
}

void DiLaoJueSeXinXiZhuangBeiJieMian::offer(std::array<bool, 5> buttons) {
  for (size_t k = 0; k < buttons.size(); ++k) ZhuangBeiJieMianAnNiu[k]->show(buttons[k]);
  packButtons(ZhuangBeiJieMianAnNiu.front());
}

void DiLaoJueSeXinXiZhuangBeiJieMian::ZhuangBeiShuXingDuiBi(const std::string& ZhuangBeiA, float JingLianA,
                                                            const std::string& ZhuangBeiB, float JingLianB, int CSSLVA,
                                                            int CSSLVB) {
  auto& texts = WuPinXianShiJieMianText_ZhuangBei;
  texts[Told::refinedChange]->set(difference(JingLianA, JingLianB));
  const auto a = dungeon::numbersOf(Piece(ZhuangBeiA, whole(JingLianA)), CSSLVA);
  const auto b = dungeon::numbersOf(Piece(ZhuangBeiB, whole(JingLianB)), CSSLVB);
  for (size_t k = 0; k < a.size(); ++k)
    texts[Told::changes + 2 * k]->set(difference(static_cast<float>(a[k]), static_cast<float>(b[k])));
}

void DiLaoJueSeXinXiZhuangBeiJieMian::describeItem() {
  const ItemRecord item(_WuPinTag);
  const std::string& kind = item.kind();
  const bool consumable = kind == "消耗品", sells = dungeon::canSell(_WuPinTag);
  thingPicture->picture = ::thingPicture(item.name());
  const std::string texts[] = {item.name(), kind, item.description(),
                               sells ? std::to_string(DangQianWuPinJiaZhi) : "--"};
  for (size_t k = 0; k < std::size(texts); ++k) WuPinXianShiJieMianText_DaoJu[k]->set(texts[k]);
  DaoJuJieMianAnNiu[ThingButton::use]->show(consumable);
  DaoJuJieMianAnNiu[ThingButton::sell]->show(sells);
  packButtons(DaoJuJieMianAnNiu.front());
  const Hero member{DangQianXuanZeJueSeHaoMa};
  const std::vector<Change> effect = consumable ? effectOf(_DangQianGeZiTag, member) : std::vector<Change>();
  const std::string name = Record(member.tag().get()).text("NAME");
  const std::string who = item.integer("BuJi") > 0 ? "大家一起吃：" : "给" + name + "用：";
  thingFor->set(!consumable ? "" : effect.empty() ? name + "现在用不上。" : who);
  thingDoes->set(effect);
  DaoJuJieMianAnNiu[ThingButton::use]->get<Button>()->look = effect.empty() ? "button" : "main";
  WuPinXianShiJieMian[Page::thing]->show();
}

// --- What is done with it -----------------------------------------------------------------------------------------

void DiLaoJueSeXinXiZhuangBeiJieMian::ZhuangBeiDaoJueSe(int LeiXing) {
  if (LeiXing == 1) ZhuangBeiWeiZhi = "JueSeHuJia";
  dungeon::putOn(DangQianXuanZeJueSeHaoMa, ZhuangBeiWeiZhi, _DangQianGeZiTag);
  cue("equip");
  JueSeXuanZeXianShi(DangQianXuanZeJueSeHaoMa);
  CangKuShuaXin();
}

void DiLaoJueSeXinXiZhuangBeiJieMian::ZhuangBeiXieXia() {
  if (!dungeon::takeOff(DangQianXuanZeJueSeHaoMa, ZhuangBeiWeiZhi)) {
    cue("refuse");
    return tell("行囊满了，先腾出一格。");
  }
  cue("unequip");
  JueSeXuanZeXianShi(DangQianXuanZeJueSeHaoMa);
  CangKuShuaXin();
}

void DiLaoJueSeXinXiZhuangBeiJieMian::DaoJuShiYong() {
  const dungeon::Use done = dungeon::use(_DangQianGeZiTag, DangQianXuanZeJueSeHaoMa);
  cue(done.sound);
  if (!done.told.empty()) tell(done.told);
  if (done.spent == 0) return;
  JueSeXuanZeXianShi(DangQianXuanZeJueSeHaoMa);
  CangKuShuaXin();
  if (!bagTag(_DangQianGeZiTag).empty()) XuanZeWuPinXianShi_CangKu(_DangQianGeZiTag);
}

void DiLaoJueSeXinXiZhuangBeiJieMian::DaoJuChuShou() {
  if (!dungeon::sell(_DangQianGeZiTag)) return cue("refuse");
  cue("buy");
  CangKuShuaXin();
  bagTag(_DangQianGeZiTag).empty() ? closeDetails() : XuanZeWuPinXianShi_CangKu(_DangQianGeZiTag);
}

void DiLaoJueSeXinXiZhuangBeiJieMian::askToSell() {
  GearRecord(_WuPinTag).precious() ? sellTreasure->show() : ZhuangBeiChuShou();
}

void DiLaoJueSeXinXiZhuangBeiJieMian::ZhuangBeiChuShou() {
  dungeon::sell(_DangQianGeZiTag);
  cue("money");
  closeDetails();
  CangKuShuaXin();
}

void DiLaoJueSeXinXiZhuangBeiJieMian::YiJianChuShou() {
  dungeon::sellOrdinary();
  cue("money");
  closeDetails();
  CangKuShuaXin();
}

COMPONENT(DiLaiCangKuGeZi, DaoJuTuPian, ShuLiangText, ZhuangBeiXiYouDuImage, helps, XuanZe)
