#include "campaign/members/equipment.h"

#include <algorithm>

#include "campaign/members/character_panel.h"
#include "campaign/members/fitting.h"
#include "campaign/members/gear.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "hub/tell_once.h"
#include "inventory/looks.h"
#include "inventory/quality.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "platform/scene/layout.h"
#include "store/cells.h"
#include "store/formulas.h"
#include "store/trial.h"
#include "store/warehouse.h"

namespace {

Picture pictureOf(const std::string& tag) { return thingPicture(GearRecord(tag).name()); }

void light(const EquipScript::Stars& stars, int lit) {
  for (int k = 0; const Ref<Object>& star : stars) star->show(k++ < lit);
  closeGaps(*stars[0]->parent());
}

// While it says nothing, the traits above it have its room.
void tell(Text& line, const std::string& text) {
  line.set(text);
  line.object().show(!text.empty());
  closeGaps(*line.object().parent());
}

bool starInReach(const Place& place) {
  const Trial trial;
  return smith::addStar(place) == forge::Answer::done;
}

}  // namespace

void WareHouseGridScript::DianJi() {
  equipScript->CurrentWareHouseGridTag = GridTag;
  equipScript->XuanZhongEquipShow();
}

// --- A member and the warehouse -----------------------------------------------------------------------------------

void EquipScript::Show(int number) {
  tellOnce(SavedInt("JueSeXinXiTiShi"), TiShiJieMian);
  if (number != JueSeHaoMa) closeSmith();
  JueSeHaoMa = number;
  for (size_t part = 0; part < gearParts.size(); ++part) {
    const Place worn = heroGear(gearParts[part], number);
    const Piece piece = worn.empty() ? Piece() : worn.read();
    const int place = static_cast<int>(part);
    ZhuangBeiLanTuPianShow(place, piece.tag, piece.enhance, piece.refine, place);
    starMarks[part]->show(starInReach(worn));
  }
  WareHouse_Open();
}

void EquipScript::ZhuangBeiLanTuPianShow(int ZhuangBeiLeiXing, const std::string& ZhuangBeiTag, int ZhuangBeiDengJi,
                                         int JingLian, int WeiZhi) {
  const auto part = static_cast<size_t>(ZhuangBeiLeiXing);
  ZhuangBeiImage.at(part)->picture = pictureOf(ZhuangBeiTag);
  light(starsOf(part), ZhuangBeiDengJi);
  ZhuangBeiXiYouDuImage.at(static_cast<size_t>(WeiZhi))->tint =
      worthOf(GearRecord(ZhuangBeiTag).quality(), static_cast<float>(JingLian)).color;
}

void EquipScript::WareHouse_Open() {
  WareHouseInterface->show();
  WareHouseExitButton->interactable = true;
  ZhuangBeiXinXiJieMian->hide();
  YiJianChuShouQueRenKuang->hide();
  std::vector<int> full;
  const int capacity = warehouse::capacity();
  for (int cell = 0; cell < capacity; ++cell)
    if (!warehouseCell(cell).empty()) full.push_back(cell);
  const int count = static_cast<int>(full.size());
  const roster::Member member(JueSeHaoMa);
  const Color grey{128, 128, 128, 255};
  rebuild(jnlist, MuTi, FuWuTi, count, Cells{6, {-215, 170}, {85, -85}}, [&](WareHouseGridScript& shown, int k) {
    const Piece piece = warehouseCell(full[static_cast<size_t>(k)]).read();
    const GearRecord record(piece.tag);
    shown.GridTag = full[static_cast<size_t>(k)];
    shown.equipScript = *this;
    std::string mark;
    if (!record.grown()) {
      if (!gear::suits(record, member, *roleInformation->jueSeShuXingGuanLi)) mark = "无法装备";
      if (record.integer("LV") > member.level()) mark += "/\r\n等级不足";
    }
    shown.ZhuangBeiXinXiText->set(mark);
    const std::optional<Fitting> worn = mark.empty() ? fitting(piece, JueSeHaoMa) : std::nullopt;
    shown.helps->set(worn && worn->gain > 0 ? "▲" : "");
    shown.Inmage->picture = pictureOf(piece.tag);
    shown.Inmage->tint = mark.empty() ? Color() : grey;
    // Below the picture, each line of the mark takes a quarter of its room.
    const auto lines = static_cast<float>(mark.empty() ? 0 : 1 + std::ranges::count(mark, '\n'));
    Object& picture = shown.Inmage->object();
    picture.scale = Vec2{1, 1} * (1 - lines / 4);
    picture.place.y += picture.size.y * lines / 8;
    shown.object().get<Button>()->look = mark.empty() ? "card" : "slot";  // his own come first to the eye
    light(shown.XingJi, piece.enhance);
    shown.ZhuangBeiXiYouDuImage->tint = worthOf(record.quality(), static_cast<float>(piece.refine)).color;
  });
  emptyWarehouse->show(count == 0);
  CangKuRongLiangSlider->value = capacity > 0 ? static_cast<float>(count) / static_cast<float>(capacity) : 1;
  CangKuRongLiangText->set(count < capacity ? std::to_string(count) + "/" + std::to_string(capacity)
                                            : "<color=red>仓库已满</color>");
}

// --- A piece in detail --------------------------------------------------------------------------------------------

Place EquipScript::chosen() const {
  return isWorn() ? heroGear(ZhuangBeiBuWei, JueSeHaoMa) : warehouseCell(CurrentWareHouseGridTag);
}

void EquipScript::describe(const Piece& piece) {
  const GearRecord record(piece.tag);
  const float refine = static_cast<float>(piece.refine);
  ShuZhi_CangKu = YuZhiShuju::ZhuangBeiShuZhiZhuanHuan(piece.tag, piece.enhance, refine);
  ZhuangBeiXinXiJieMian->show();
  detailsPicture->picture = pictureOf(piece.tag);
  light(ZhuangBeiXingJi, piece.enhance);
  const auto line = [this](size_t k, const std::string& text) { ZhuangBeiXinXiText[k]->set(text); };
  const Worth worth = worthOf(record.quality(), refine);
  ZhuangBeiXinXiText[Told::name]->color = ZhuangBeiXinXiText[Told::refined]->color =
      legible(worth.color, Game::current().theme.color("text"));
  line(Told::name, record.name() + (isWorn() ? "(已装备)" : ""));
  line(Told::kind, record.kind() + "(" + record.type() + ")");
  line(Told::grade, std::string(worth.word));
  // Health and mana first; the conversion has them after the other five.
  static constexpr std::array<const char*, 8> labels = {"生命:", "法力:", "物攻:", "魔攻:", "物防:", "魔防:", "暴击:", "移动:"};
  static constexpr std::array<size_t, 8> order = {5, 6, 0, 1, 2, 3, 4, 7};
  for (size_t k = 0; k < labels.size(); ++k)
    line(Told::numbers + k, labels[k] + std::to_string(ShuZhi_CangKu[order[k]]));
  line(Told::price, "售出价格:" + std::to_string(gear::priceOf(piece)));
  line(Told::answer, "<color=green>(可以强化!)</color> ");
  line(Told::level, (isWorn() ? "装备等级:" : "等级:") + std::to_string(record.integer("LV")));
  line(Told::refined, "精炼:" + std::to_string(piece.refine) + "%");
  std::string traits;
  if (const int own = record.integer("SKILL"); own != 0)
    traits = "<color=red>" + std::string(traitText(own)) + "</color>\r\n";
  for (size_t k = 0; k < piece.traits.size(); ++k)
    traits += (k == 0 ? "" : "\r\n") + std::string(traitText(piece.traits[k]));
  line(Told::traits, traits + "\r\n\n<color=grey>" + record.text("JiYu") + "</color>");
  if (TeXingScrollRect) TeXingScrollRect->toTop();
  for (const Ref<Text>& change : ZhaungBeiShuXingBianHua) change->set("");
  tell(*wearerThen, "");
  WareHouseExitButton->interactable = false;
  closeSmith();
}

void EquipScript::XuanZhongEquipShow() {
  _CangKuOrJueSe = "仓库";
  const Piece piece = chosen().read();
  if (piece.tag.empty()) return closeDetails();
  describe(piece);
  const GearRecord record(piece.tag);
  const roster::Member member(JueSeHaoMa);
  const JueSeShuXingGuanLi& numbers = *roleInformation->jueSeShuXingGuanLi;
  showOnly(ZhaungBeiCaoZuoAnNiu, {Do::sell, Do::enhance, Do::reforge});
  if (record.grown()) return;
  const bool weapon = record.kind() == "武器", suits = gear::suits(record, member, numbers);
  ZhaungBeiCaoZuoAnNiu[Do::putOn]->show(suits);
  ZhaungBeiCaoZuoAnNiu[Do::putOnSecond]->show(suits && weapon && numbers.JS_ShuangWuQi);
  const size_t part = weapon ? 0 : record.kind() == "护甲" ? 1 : 2;
  const Piece worn = member.gear(gearParts[part]).read();
  ZhuangBeiShuXingDuiBi(piece.tag, piece.enhance, static_cast<float>(piece.refine), worn.tag, worn.enhance,
                        static_cast<float>(worn.tag.empty() ? 0 : worn.refine));
  // The mark "无法装备/等级不足" sounds as if he only had to rise.
  if (!suits)
    return tell(*wearerThen, "<color=red>" + member.record().text("NAME") + "用不了" + record.type() + "。</color>");
  const std::optional<Fitting> fits = fitting(piece, JueSeHaoMa);
  if (!fits) return;
  std::string then;  // with the traits of both pieces, which that comparison leaves out; up to three in a line
  size_t told = 0;
  for (const Change& change : fits->changes) {
    const int more = change.after - change.before;
    if (more == 0) continue;
    then += ++told == 1 ? (fits->second ? "拿在副手：" : "装备后：") : told % 3 == 0 ? "\n" : "，";
    then += change.label + (more > 0 ? "+" : "") + std::to_string(more);
  }
  tell(*wearerThen, then);
}

void EquipScript::XuanZhongYiZhuangBeiEquipShow(const std::string& _ZhuangBeiBuWei) {
  _CangKuOrJueSe = "角色";
  ZhuangBeiBuWei = _ZhuangBeiBuWei;
  const Piece piece = chosen().read();
  WareHouseInterface->show(!piece.tag.empty());
  if (piece.tag.empty()) return closeDetails();
  describe(piece);
  showOnly(ZhaungBeiCaoZuoAnNiu, {Do::takeOff, Do::enhanceWorn, Do::reforgeWorn});
  const GearRecord record(piece.tag);
  const roster::Member member(JueSeHaoMa);
  if (record.grown()) return ZhaungBeiCaoZuoAnNiu[Do::takeOff]->hide();
  // Some come in gear that they could not put on themselves.
  const int level = record.integer("LV");
  if (!gear::suits(record, member, *roleInformation->jueSeShuXingGuanLi)) {
    tell(*wearerThen, "<color=red>卸下后就无法装备了。</color>");
  } else if (level > member.level()) {
    tell(*wearerThen, "<color=red>卸下后，到" + std::to_string(level) + "级才能再装备。</color>");
  }
}

void EquipScript::closeDetails() {
  closeSmith();
  ZhuangBeiXinXiJieMian->hide();
  WareHouseExitButton->interactable = true;
}

void EquipScript::ZhuangBeiShuXingDuiBi(const std::string& ZhuangBeiA, int, float JingLianA, const std::string& ZhuangBeiB,
                                        int QiangHuaB, float JingLianB) {
  const auto worn = YuZhiShuju::ZhuangBeiShuZhiZhuanHuan(ZhuangBeiB, QiangHuaB, JingLianB);
  const auto compare = [this](size_t label, int a, int b) {
    ZhaungBeiShuXingBianHua[label]->set(a == b  ? ""
                                        : a > b ? "<color=red>↑" + std::to_string(a - b) + "</color>"
                                                : "<color=green>↓" + std::to_string(b - a) + "</color>");
  };
  compare(0, GearRecord(ZhuangBeiA).integer("LV"), GearRecord(ZhuangBeiB).integer("LV"));
  compare(1, whole(JingLianA), whole(JingLianB));
  for (size_t label = 2; const size_t k : {5, 6, 0, 1, 2, 3}) compare(label++, ShuZhi_CangKu[k], worn[k]);
}

// --- What is done with it -----------------------------------------------------------------------------------------

void EquipScript::changed() {
  roleInformation->PropertyUpdate_1();
  Show(JueSeHaoMa);
}

void EquipScript::ZhuangBeiDaoJueSe(int tag) {
  cue("equip");
  const auto refuse = [this](const char* reason) {
    cue("refuse");
    ZhuangBeiXinXiText[Told::answer]->set(reason);
  };
  WareHouseExitButton->interactable = true;
  switch (gear::putOn(roster::Member(JueSeHaoMa), CurrentWareHouseGridTag, tag == 1)) {
    case gear::Answer::tooYoung:
      return refuse("<color=red>该角色等级不足!</color> ");
    case gear::Answer::noArmour:
      return refuse("<color=red>该角色无法装备护甲!</color> ");
    case gear::Answer::noShield:
      return refuse("<color=red>该角色不能装备盾(或者已经有重盾作为武器了)!</color> ");
    case gear::Answer::nothing:
      return;
    case gear::Answer::done:
      return changed();
  }
}

void EquipScript::XieXiaZhuangBei() {
  if (!gear::takeOff(roster::Member(JueSeHaoMa), ZhuangBeiBuWei)) {
    cue("refuse");
    return ZhuangBeiXinXiText[Told::answer]->set("<color=red>仓库满了！先卖掉一些装备。</color>");
  }
  cue("unequip");
  changed();
}

void EquipScript::ChuShou(int tag) {
  closeDetails();
  const GearRecord piece(warehouseCell(CurrentWareHouseGridTag).tag());
  if (tag == 0 && piece.precious()) return QueRenChuShouKuang->show();
  gear::sell(CurrentWareHouseGridTag);
  cue("buy");
  campaign->JunZiBuDuiText();
  changed();
}

void EquipScript::YiJianChuShou() {
  gear::sellOrdinary();
  cue("buy");
  campaign->JunZiBuDuiText();
  changed();
}

// --- The smith ----------------------------------------------------------------------------------------------------

void EquipScript::showOnAnvil(const Piece& piece) {
  for (const Ref<Image>& picture : anvilPictures) picture->picture = pictureOf(piece.tag);
  for (const Ref<Text>& name : anvilNames) name->set(GearRecord(piece.tag).name());
}

void EquipScript::closeSmith() {
  QiangHuaJieMian->hide();
  XiLianJieMian->hide();
}

void EquipScript::leaveSmith() {
  isWorn() ? XuanZhongYiZhuangBeiEquipShow(ZhuangBeiBuWei) : XuanZhongEquipShow();
}

COMPONENT(WareHouseGridScript, Inmage, ZhuangBeiXiYouDuImage, ZhuangBeiXinXiText, helps, XingJi, DianJi)
COMPONENT(EquipScript, ZhuangBeiImage, ZhuangBeiXiYouDuImage, WeaponXingJi, BodyXingJi, AccessoriesXingJi,
          ZhuangBeiXingJi, WareHouseInterface, FuWuTi, WareHouseExitButton, CangKuRongLiangSlider, CangKuRongLiangText,
          MuTi, ZhuangBeiXinXiJieMian, detailsPicture, ZhuangBeiXinXiText, ZhaungBeiShuXingBianHua, wearerThen,
          TeXingScrollRect, ZhaungBeiCaoZuoAnNiu, QueRenChuShouKuang, YiJianChuShouQueRenKuang, TiShiJieMian,
          roleInformation, campaign, Show, WareHouse_Open, XuanZhongYiZhuangBeiEquipShow, closeDetails,
          ZhuangBeiDaoJueSe, XieXiaZhuangBei, ChuShou, YiJianChuShou, emptyWarehouse, starMarks, QiangHuaJieMian,
          CaoZuoXuanZeJieMian, QueRenCaoZuoJieMin, QueRenCoZuoButonText, upgradeNow, QiangHuaJieMianText, upgradeFees,
          gainTitle, gain, XiLianJieMian, XiLianJieMian_GaoJi, XiLianJieMianText, XiLianJieMianText_GaoJi,
          XiLianQianTeXingText, XiLianHouTeXingText, GeJiXiLianHuaFei, ownChoiceFees, outcomes, anvilPictures,
          anvilNames, traitGains, leaveReforging, traitGainBox, chooseTrait, TeXingAnNiu, closedTraits,
          TeXingJieMianAnNiu, ZhaungBeiQiangHua, XuanZeQiangHua, XuanZeJingLian, QiangHuaJieMianQueRenCaoZuo,
          QuXiaoQiangHua, JinRuXiLianJieMian, XuanZeTeXingButton, JingLianAnNiu, JinRuGaoJiXiLianJieMian,
          JingLianAnNiu_GaoJi, JingLianQuXiaoAnNiu_GaoJi, leaveOwnChoice, QueRenXiLian_GaoJi, QueRenGengHuanTeXingAnNiu,
          QuXiaoXiLianAnNiu, leaveSmith)
