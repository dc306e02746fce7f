// The bar that describes a unit, the label over it, and the orders that it can be given.
#include <algorithm>

#include "battle/looks.h"
#include "battle/move_controller.h"
#include "battle/party.h"
#include "battle/status_icon.h"
#include "combat/unit/statuses.h"
#include "inventory/quality.h"
#include "platform/game.h"
#include "store/battle_kind.h"

namespace {

std::string of(int part, int all) { return std::to_string(part) + "/" + std::to_string(all); }
float share(int part, int all) { return ratio(static_cast<float>(part), static_cast<float>(all)); }

// The icons of a weapon's type: on the bar, its family on the bar, and on the orders.
struct WeaponIcon {
  std::string_view type;
  size_t bar, family, orders;
};
constexpr WeaponIcon weaponIcons[] = {{"剑", 0, 8, 0},    {"刀", 1, 8, 1}, {"枪", 2, 8, 2},   {"斧", 3, 8, 3},
                                      {"弓", 4, 8, 4},    {"杖", 5, 7, 5}, {"兵书", 6, 7, 6}, {"重盾", 9, 8, 8},
                                      {"火器", 10, 8, 9}, {"", 7, 8, 7}};
const WeaponIcon& iconOf(std::string_view type) {
  const auto found = std::ranges::find(weaponIcons, type, &WeaponIcon::type);
  return found == std::end(weaponIcons) ? weaponIcons[std::size(weaponIcons) - 1] : *found;
}

}  // namespace

void MoveController::InformationShowUpdate(const Ref<Object>& CurrentShow) {
  if (!CurrentShow) return looks::hide(ShowImage);
  const Ref<VariableController> found = CurrentShow->get<VariableController>();
  if (!found) return;
  if (!(described_ == found)) {
    described_ = found;
    closePassive();
  }
  VariableController& unit = *found;
  const PlayerHealth& body = unit.health();
  unit.CS = std::max(unit.CS, 0);
  looks::show(ShowImage);
  const auto slot = [this](size_t k, const std::string& text) { _property[k]->text = text; };
  const auto number = [&slot](size_t k, int value) { slot(k, std::to_string(value)); };
  _name->text = unit.NameShow;
  number(0, unit.ATK);
  number(1, unit.INT);
  number(2, unit.DEF);
  number(3, unit.MAC);
  slot(4, std::to_string(unit.CS) + "%");
  number(5, unit.Locomoyivity);
  StateUpdateShow(unit, unit._state);
  slot(7, of(unit.EXP, unit.NEXTEXP));
  hpmpFloat = {static_cast<float>(body.CurrentHp), static_cast<float>(body.CurrentMp)};
  slot(8, of(body.CurrentHp, body.MaxHp));
  slot(9, of(body.CurrentMp, body.MaxMp));
  XiaFangHPMPSlider[0]->value = share(body.CurrentHp, body.MaxHp);
  XiaFangHPMPSlider[1]->value = share(body.CurrentMp, body.MaxMp);
  XiaFangHPMPSlider[2]->value = share(unit.EXP, unit.NEXTEXP);
  looks::show(ShouShangDongHua, share(body.CurrentHp, body.MaxHp) <= 0.2f);
  looks::show(HuDunShow, body.HuDun >= 1);
  number(13, std::max(body.HuDun, 0));
  slot(10, unit.Pro);
  const bool tires = store().getInt("TiLiXianZhi") == 1 && !kind::dungeon();
  looks::show(TiLiXianShi, tires);
  if (tires) slot(14, unit.players() ? std::to_string(store().getInt(Key("JueSeTiLi_", unit.RoalTags))) : "??");
  const int kind = Record(unit.NameTag).integer("IFYX");
  looks::show(JueSeBiaoZhi[0], kind == 0 && !unit.ShiFouWeiBaoXiang && !unit.ShiFouWeiZhaoHuanDanWei);
  looks::show(JueSeBiaoZhi[1], kind == 1);
  looks::show(JueSeBiaoZhi[2], kind != 0 && kind != 1);
  slot(18, "(" + std::to_string(unit.YiDongJuLi) + "格)");
  const std::string* passives[] = {&unit.BeiDongSkill_0_Text, &unit.BeiDongSkill_1_Text, &unit.BeiDongSkill_2_Text,
                                   &unit.BeiDongSkill_3_Text, &unit.BeiDongSkill_4_Text, &unit.BeiDongSkill_5_Text};
  for (size_t k = 0; k < 6; ++k) {
    BeiDongJieShaoText[k]->text = unit.BeiDongSkill_Tag[k] != 0 ? *passives[k] : "--";
    if (Object* button = BeiDongJieShaoText[k]->object().parent(); button && button->get<Button>())
      button->show(unit.BeiDongSkill_Tag[k] != 0);
  }
  number(12, unit.LV);
  GenJuZhuangBeiXiYouDuXianShiYanSe(unit.Weapontag, *_property[15], unit.WeaponQiangHua, whole(unit.WeaponJingLian));
  GenJuZhuangBeiXiYouDuXianShiYanSe(unit.Bodytag, *_property[16], unit.BodyQiangHua, whole(unit.BodyJingLian));
  GenJuZhuangBeiXiYouDuXianShiYanSe(unit.Accessoriestag, *_property[17], unit.AccessoriesQiangHua,
                                    whole(unit.AccessoriesJingLian));
  for (const Ref<Object>& icon : WuQiTuBiao) looks::hide(icon);
  const WeaponIcon& icon = iconOf(GearRecord(unit.Weapontag).type());
  looks::show(WuQiTuBiao[icon.bar]);
  looks::show(WuQiTuBiao[icon.family]);
  XiaFangTouXiang->picture = looks::portrait(unit.NameTag);
}

void MoveController::GenJuZhuangBeiXiYouDuXianShiYanSe(const std::string& ZhuangBeiTag, Text& WenZi, int QiangHua,
                                                       int JingLian) {
  WenZi.text.clear();
  if (ZhuangBeiTag.empty()) return;
  const GearRecord gear(ZhuangBeiTag);
  WenZi.color = looks::onWood(worthOf(gear.quality(), static_cast<float>(JingLian)).color);
  WenZi.text = gear.name() + (kind::dungeon() ? "" : " +" + std::to_string(QiangHua));
}

void MoveController::StateUpdateShow(const VariableController& variable,
                                     const std::array<int, VariableController::statuses>& _state) {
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
    icon.moveController = *this;
    return icon;
  };
  for (size_t status = 0; status < _state.size(); ++status) {
    const std::string_view name = statusTable[status].name;
    if (_state[status] < 1 || name.empty()) continue;
    add(std::string(name), _state[status]).ZhuangTaiTag = static_cast<int>(status);
  }
  if (variable.LianJiCiShu >= 2) add("连击", variable.LianJiCiShu);
}

void MoveController::RoleImageShowUpdate(const Ref<Object>& CurrentShow, bool Show) {
  if (!RoleImage || !CurrentShow) return;
  const Ref<VariableController> unit = CurrentShow->get<VariableController>();
  if (!unit) return;
  PlayerHealth& body = unit->health();
  body.CurrentHp = std::min(body.CurrentHp, body.MaxHp);
  body.CurrentMp = std::min(body.CurrentMp, body.MaxMp);
  RoleImage->setWorldPlace(unit->place());
  RoleImage->show(Show);
  _RoleImageName->color = unit->players() ? Color{0, 255, 0, 255} : Color{255, 0, 0, 255};
  _RoleImageName->text = unit->NameShow;
  _RoleImageLv->text = std::to_string(unit->LV);
  _RoleImageHp->text = of(body.CurrentHp, body.MaxHp);
  _RoleImageMp->text = of(body.CurrentMp, body.MaxMp);
}

// 0 strike, 1 skills, 2 tactics, 4 things, 5 wait; 6 to 9 lie over what cannot be used any more.
void MoveController::JinengShow() {
  if (!CurrentRole) return looks::hide(JiNengDialog);
  looks::show(JiNengDialog);
  cue("click", 0.5f);
  const VariableController& unit = *CurrentRole->get<VariableController>();
  const auto usable = [this](size_t child, bool on) {
    if (const Ref<Button> button = JiNengDialogChild[child] ? JiNengDialogChild[child]->get<Button>() : nullptr)
      button->interactable = on;
  };
  const bool own = unit.players() && unit.health().CurrentHp > 0;
  const bool strategist = unit.WeiZhi == party::strategist;
  for (const size_t child : {3, 6, 7, 8, 9}) looks::hide(JiNengDialogChild[child]);
  for (const size_t child : {0, 1, 2, 4, 5}) looks::show(JiNengDialogChild[child], own);
  if (own) {
    looks::show(JiNengDialogChild[1], !strategist);
    looks::show(JiNengDialogChild[2], strategist);
    usable(0, unit.IsFire && unit.SkillTag[0] != 0);
    for (const size_t child : {1, 2, 4}) usable(child, unit.IsFire);
    for (const size_t child : {6, 7, 8, 9}) looks::show(JiNengDialogChild[child], !unit.IsFire);
    for (const size_t child : {10, 11, 12, 13}) {
      if (const Ref<Text> label = JiNengDialogChild[child] ? JiNengDialogChild[child]->get<Text>() : nullptr)
        label->color = unit.IsFire ? Color{255, 255, 255, 255} : Color{128, 128, 128, 255};
    }
  }
  for (const Ref<Object>& icon : JiNengWuQiTuBiao) looks::hide(icon);
  looks::show(JiNengWuQiTuBiao[iconOf(GearRecord(unit.Weapontag).type()).orders], own);
}

void MoveController::closePassive() {
  DangQianXuanZeDeBeiDong = 99;
  looks::hide(BeiDongJieShaoKuang);
}

void MoveController::BeiDongButton(int tag) {
  if (tag == DangQianXuanZeDeBeiDong) return closePassive();
  if (tag < 0 || tag > 5) return;
  DangQianXuanZeDeBeiDong = tag;
  const int passive = described_ ? described_->BeiDongSkill_Tag[size_t(tag)] : 0;
  BeiDongJieShaoText[6]->text = passive != 0 ? std::string(passiveText(passive)) : "?";
  looks::show(BeiDongJieShaoKuang, passive != 0);
  constexpr float places[] = {-163, -60, 14, 104, 191};
  if (BeiDongJieShaoKuang && tag < 5) BeiDongJieShaoKuang->place.x = places[tag];
}

void MoveController::SkillsIntroduceInterface_Open() {
  if (!CurrentRole) return;
  const VariableController& unit = *CurrentRole->get<VariableController>();
  const size_t slot = size_t(AttackPattern);
  const SkillRecord skill(unit.SkillTag[slot]);
  const int wait = skill.integer("CD");
  const auto line = [this](size_t k, const std::string& text) { _skillsIntroduceText[k]->text = text; };
  line(0, unit.SkillName[slot] + "(" + SkillsType(unit.SkillTag[slot]) + ")");
  line(1,
       "每次攻击造成<color=red>" + std::to_string(unit.Scope[slot]) + "</color>点伤害\r\n简介:" + skill.description());
  line(2, "魔法消耗:" + std::to_string(unit.SkillConsum[slot]));
  line(3, "CD:" + of(wait - unit.SkillCD[slot], wait));
  line(4, skill.text("SKILLTYPE"));
  line(5, skill.text("DAMAGEATTRIBUTES"));
  if (store().getInt("TianQiKaiGuan") == 0) {
    struct Change {
      std::string_view element, weather, text;
    };
    static constexpr Change changes[] = {
        {"火", "晴天", "(<color=green>伤害+30%↑</color>)"}, {"火", "小雨", "(<color=red>伤害-30%↓</color>)"},
        {"火", "大雨", "(<color=red>伤害-70%↓</color>)"},   {"冰", "晴天", "(<color=red>伤害-70%↓</color>)"},
        {"冰", "小雨", "(<color=green>伤害+10%↑</color>)"}, {"冰", "大雨", "(<color=green>伤害+30%↑</color>)"},
        {"雷", "小雨", "(<color=green>伤害+10%↑</color>)"}, {"雷", "大雨", "(<color=green>伤害+30%↑</color>)"},
        {"风", "小雨", "(<color=green>伤害+10%↑</color>)"}, {"风", "大雨", "(<color=green>伤害+20%↑</color>)"}};
    const std::string& weather = store().getString("TianQi");
    for (const Change& change : changes)
      if (change.element == skill.text("DAMAGEATTRIBUTES") && change.weather == weather)
        _skillsIntroduceText[5]->text += change.text;
  }
  looks::show(_skillsIntroduceInterface);
}
