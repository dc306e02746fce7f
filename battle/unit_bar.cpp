#include "battle/unit_bar.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "battle/looks.h"
#include "battle/move_controller.h"
#include "battle/party.h"
#include "battle/status_icon.h"
#include "combat/grid.h"
#include "combat/unit/statuses.h"
#include "inventory/looks.h"
#include "inventory/quality.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "platform/scene/layout.h"
#include "roster/portraits.h"
#include "store/battle_kind.h"
#include "store/run.h"

namespace {

std::string of(int part, int all) { return std::to_string(part) + "/" + std::to_string(all); }

// A unit's label lies over other cells: above or below it, or beside it, where nobody stands.
std::optional<Vec2> freeLabelPlace(const VariableController& unit, bool beside) {
  constexpr std::array ways = {Vec2{0, 108}, Vec2{0, -108}, Vec2{150, 0}, Vec2{-150, 0}};
  for (size_t k = 0; k < (beside ? 4 : 2); ++k) {
    const Vec2 place = unit.place() + ways[k];
    const auto hidden = [place](const Ref<VariableController>& other) {
      const Vec2 from = other->place() - place;  // the label is two cells wide
      return !other->fallen() && std::abs(from.x) < 1.3f * grid::cell && std::abs(from.y) < grid::cell / 2;
    };
    if (std::ranges::none_of(findAll<VariableController>(), hidden)) return place;
  }
  return std::nullopt;
}

}  // namespace

// Not all that hurts or helps a unit tells of it: burning ground, poison, the end of a status.
void UnitBar::onFrame() {
  if (!described_ || !ShowImage || !ShowImage->shown() || described_->fallen() || !described_->seen()) return;
  if (changing(*described_) != told_) InformationShowUpdate(described_->object());
}

std::vector<int> UnitBar::changing(const VariableController& unit) {
  const PlayerHealth& body = unit.health();
  std::vector<int> numbers = {body.CurrentHp, body.MaxHp, body.CurrentMp, body.MaxMp, body.HuDun};
  numbers.insert(numbers.end(), {unit.ATK, unit.INT, unit.DEF, unit.MAC, unit.CS, unit.LV, unit.EXP});
  numbers.insert(numbers.end(), {unit.Locomoyivity, unit.YiDongJuLi, unit.LianJiCiShu});
  numbers.insert(numbers.end(), unit._state.begin(), unit._state.end());
  return numbers;
}

void UnitBar::InformationShowUpdate(const Ref<Object>& CurrentShow) {
  const bool goesOn = moveController->ZhanDouJinXing || moveController->playersPhase();  // blows still land afterwards
  if (!CurrentShow || !goesOn) return looks::hide(ShowImage);
  const Ref<VariableController> found = CurrentShow->get<VariableController>();
  if (!found) return;
  if (!(described_ == found)) {
    described_ = found;
    closePassive();
  }
  VariableController& unit = *found;
  const PlayerHealth& body = unit.health();
  unit.CS = std::max(unit.CS, 0);
  told_ = changing(unit);
  looks::show(ShowImage);
  const auto slot = [this](size_t k, const std::string& text) { _property[k]->text = text; };
  const auto number = [&slot](size_t k, int value) { slot(k, std::to_string(value)); };
  _name->text = unit.NameShow;
  number(About::attack, unit.ATK);
  number(About::magic, unit.INT);
  number(About::defence, unit.DEF);
  number(About::warding, unit.MAC);
  slot(About::critical, std::to_string(unit.CS) + "%");
  number(About::moves, unit.Locomoyivity);
  StateUpdateShow(unit);
  slot(About::experience, of(unit.EXP, unit.NEXTEXP));
  slot(About::health, of(body.CurrentHp, body.MaxHp));
  slot(About::mana, of(body.CurrentMp, body.MaxMp));
  XiaFangHPMPSlider[Part::health]->value = ratio(body.CurrentHp, body.MaxHp);
  XiaFangHPMPSlider[Part::mana]->value = ratio(body.CurrentMp, body.MaxMp);
  XiaFangHPMPSlider[Part::experience]->value = ratio(unit.EXP, unit.NEXTEXP);
  looks::show(ShouShangDongHua, ratio(body.CurrentHp, body.MaxHp) <= 0.2f);
  looks::show(HuDunShow, body.HuDun >= 1);
  number(About::shield, std::max(body.HuDun, 0));
  slot(About::profession, looks::trade(unit));
  const bool tires = run::holds(run::rules::stamina);
  looks::show(TiLiXianShi, tires);
  if (tires) showStamina(unit);
  const int kind = Record(unit.NameTag).integer("IFYX");
  looks::show(JueSeBiaoZhi[0], kind == 0 && !unit.ShiFouWeiBaoXiang && !unit.ShiFouWeiZhaoHuanDanWei);
  looks::show(JueSeBiaoZhi[1], kind == 1);
  looks::show(JueSeBiaoZhi[2], kind != 0 && kind != 1);
  slot(About::way, "(" + std::to_string(unit.YiDongJuLi) + "格)");
  const std::string* passives[] = {&unit.BeiDongSkill_0_Text, &unit.BeiDongSkill_1_Text, &unit.BeiDongSkill_2_Text,
                                   &unit.BeiDongSkill_3_Text, &unit.BeiDongSkill_4_Text, &unit.BeiDongSkill_5_Text};
  for (size_t k = 0; k < 6; ++k) {
    BeiDongJieShaoText[k]->text = unit.BeiDongSkill_Tag[k] != 0 ? *passives[k] : "--";
    if (Object* button = BeiDongJieShaoText[k]->object().parent(); button && button->get<Button>())
      button->show(unit.BeiDongSkill_Tag[k] != 0);
  }
  number(About::level, unit.LV);
  for (size_t part = 0; part < 3; ++part) {
    const VariableController::Worn piece = unit.worn(part);
    GenJuZhuangBeiXiYouDuXianShiYanSe(piece.tag, *_property[About::gear + part], piece.stars, whole(piece.refine));
  }
  showWeapon(WuQiTuBiao, GearRecord(unit.Weapontag).type());
  XiaFangTouXiang->picture = portraitOf(unit.NameTag);
  if (looks::hides(*ShowImage, unit.place())) giveWay({unit.place()});
}

void UnitBar::showStamina(const VariableController& unit) {
  const bool known = unit.players() && unit.RoalTags != VariableController::nobody;
  _property[About::stamina]->text = known ? std::to_string(roster::Member(unit.RoalTags).stamina()) : "??";
}

void UnitBar::GenJuZhuangBeiXiYouDuXianShiYanSe(const std::string& ZhuangBeiTag, Text& WenZi, int QiangHua,
                                                int JingLian) {
  WenZi.text.clear();
  if (ZhuangBeiTag.empty()) return;
  const GearRecord gear(ZhuangBeiTag);
  WenZi.color = looks::onWood(worthOf(gear.quality(), static_cast<float>(JingLian)).color);
  WenZi.text = gear.name() + (kind::dungeon() ? "" : " +" + std::to_string(QiangHua));
}

void UnitBar::StateUpdateShow(const VariableController& unit) {
  for (const Ref<ZhuangTaiTuBiao>& icon : jnlist)
    if (icon) destroy(icon->object());
  jnlist.clear();
  if (!_ZhuangTaiTuBiao || !FuWuTi) return;
  const auto add = [this](const std::string& name, int layers) -> ZhuangTaiTuBiao& {
    const Vec2 place{40 * static_cast<float>(jnlist.size()), 0};
    jnlist.push_back(create(_ZhuangTaiTuBiao->object(), FuWuTi, place)->get<ZhuangTaiTuBiao>());
    ZhuangTaiTuBiao& icon = *jnlist.back();
    icon.ZhuangTaiName->text = name;
    icon.ZhuangTaiCengShu->text = std::to_string(layers);
    icon.TuPianJiaZai(name);
    icon.moveController = moveController;
    return icon;
  };
  for (size_t status = 0; status < unit._state.size(); ++status) {
    const std::string_view name = statusTable[status].name;
    if (unit._state[status] < 1 || name.empty()) continue;
    ZhuangTaiTuBiao& icon = add(std::string(name), unit._state[status]);
    icon.ZhuangTaiTag = static_cast<int>(status);
    icon.endsFirst = statusTable[status].harmful && unit.layersNextTurn(icon.ZhuangTaiTag) == 0;
  }
  if (unit.LianJiCiShu >= 2) add("连击", unit.LianJiCiShu);
}

Ref<ZhuangTaiTuBiao> UnitBar::statusNamedAt(Vec2 point) const {
  for (const Ref<ZhuangTaiTuBiao>& icon : jnlist) {
    const Object& words = icon->ZhuangTaiName->object();
    const Vec2 at = words.toLocal(point) + words.size / 2;  // from the lower left corner, where they begin
    const float height = words.size.y / (looks::widthOf(icon->ZhuangTaiName->text) > 2 ? 1 : 2);
    if (words.active() && at.x > 0 && at.x < words.size.x && at.y > 0 && at.y < height) return icon;
  }
  return {};
}

void UnitBar::RoleImageShowUpdate(const Ref<Object>& CurrentShow, bool Show) {
  if (!RoleImage || !CurrentShow) return;
  const Ref<VariableController> unit = CurrentShow->get<VariableController>();
  if (!unit) return;
  PlayerHealth& body = unit->health();
  body.CurrentHp = std::min(body.CurrentHp, body.MaxHp);
  body.CurrentMp = std::min(body.CurrentMp, body.MaxMp);
  // Of the chosen one the bar tells the same: its label hides no cell beside it.
  const std::optional<Vec2> place = freeLabelPlace(*unit, !(moveController->CurrentRole == CurrentShow));
  if (place) {  // at the screen's edge it is moved in, whole
    const View view = Game::current().view();
    const float most = view.half().x - 100;
    RoleImage->setWorldPlace({std::clamp(place->x, view.middle.x - most, view.middle.x + most), place->y});
  }
  if (Show && place) looks::showFor(RoleImage, 0);
  else RoleImage->hide();
  _RoleImageName->color = unit->players() ? looks::green : looks::red;
  _RoleImageName->text = unit->NameShow;
  _RoleImageLv->text = std::to_string(unit->LV);
  _RoleImageHp->text = of(body.CurrentHp, body.MaxHp);
  _RoleImageMp->text = of(body.CurrentMp, body.MaxMp);
}

void UnitBar::closePassive() {
  DangQianXuanZeDeBeiDong = 99;
  looks::hide(BeiDongJieShaoKuang);
}

void UnitBar::BeiDongButton(int tag) {
  cue("click");
  if (tag == DangQianXuanZeDeBeiDong) return closePassive();
  if (tag < 0 || tag > 5) return;
  DangQianXuanZeDeBeiDong = tag;
  const int passive = described_ ? described_->BeiDongSkill_Tag[size_t(tag)] : 0;
  BeiDongJieShaoText[Passive::told]->text = passive != 0 ? std::string(passiveText(passive)) : "?";
  looks::show(BeiDongJieShaoKuang, passive != 0);
  constexpr float places[] = {-163, -60, 14, 104, 191};
  if (tag == 5) return;
  BeiDongJieShaoKuang->layout->at.x = places[tag];
  layOut(*ShowImage, *BeiDongJieShaoKuang);
}

bool UnitBar::giveWay(const std::vector<Vec2>& places) {
  // Its statuses stand up to 130 above it, and take the press that is meant for the cell behind them.
  std::vector<Vec2> hidden = places;
  for (const Vec2 place : places)
    if (!jnlist.empty() && place.x < jnlist.back()->object().worldPlace().x + 50)
      hidden.push_back(place - Vec2{0, 130});
  const bool up = looks::giveWay(*ShowImage, hidden, {{-1, -1}, {24, 20}}, {{-1, 1}, {24, 104}});
  // Statuses and passives stand on the side of the field, with the statuses' names above them.
  FuWuTi->layout->at.y = up ? -142 : -96;
  BeiDongJieShaoKuang->layout->at.y = up ? -288 : -264;
  for (const Ref<Object>& part : {FuWuTi, passives, BeiDongJieShaoKuang}) {
    part->layout->anchor.y = up ? -1 : 1;
    layOut(*ShowImage, *part);
  }
  // Statuses and passives over the label could not be read, nor could it; the bar tells the same.
  const auto meetsLabel = [this](const Object& part) {
    return part.shown() && looks::hides(part, RoleImage->worldPlace());
  };
  if (RoleImage && (std::ranges::any_of(jnlist, [&](const auto& icon) { return meetsLabel(icon->object()); }) ||
                    std::ranges::any_of(passives->children(), [&](const auto& button) { return meetsLabel(*button); })))
    RoleImage->hide();
  return up;
}

void UnitBar::hide() {
  looks::hide(ShowImage);
  looks::hide(RoleImage);
  closePassive();
  giveWay({});
}

COMPONENT(UnitBar, BeiDongButton, BeiDongJieShaoKuang, BeiDongJieShaoText, FuWuTi, HuDunShow, JueSeBiaoZhi, RoleImage,
          ShouShangDongHua, ShowImage, TiLiXianShi, WuQiTuBiao, XiaFangHPMPSlider, XiaFangTouXiang, _RoleImageHp,
          _RoleImageLv, _RoleImageMp, _RoleImageName, _ZhuangTaiTuBiao, _name, _property, moveController, passives)
