#include "battle/unit_details.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "battle/looks.h"
#include "battle/move_controller.h"
#include "battle/unit_bar.h"
#include "inventory/looks.h"
#include "inventory/quality.h"
#include "platform/numbers.h"
#include "platform/scene/markup.h"
#include "roster/portraits.h"
#include "store/battle_kind.h"
#include "store/formulas.h"
#include "store/record.h"

namespace {

std::string of(int part, int all) { return std::to_string(part) + "/" + std::to_string(all); }
// Cut, not rounded. Rates are sums of ten-thousandths, of which a float may be a little short: 1.05 - 1 is 5%.
std::string percent(float part) { return std::to_string(whole(std::round(part * 10000) / 100)) + "%"; }

// The lines of the text area; the attribute tab leaves some out.
std::string attributes(const VariableController& u, bool all) {
  const PlayerHealth& body = u.health();
  const float critical = std::min(u._BaoJiShangHaiJiaCheng, 1.0f) + 1.5f;  // more than that does not count
  struct Line {
    const char* label;
    std::string value;
    bool always = true;
  };
  const Line lines[] = {{"最大生命:", std::to_string(body.MaxHp)},
                        {"最大法力:", std::to_string(body.MaxMp)},
                        {"物理攻击:", std::to_string(u.ATK)},
                        {"魔法攻击:", std::to_string(u.INT)},
                        {"物理防御:", std::to_string(u.DEF)},
                        {"法术防御:", std::to_string(u.MAC)},
                        {"暴击率:", std::to_string(u.CS) + "%"},
                        {"暴击伤害:", percent(critical)},
                        {"移动力:", std::to_string(u.ChuShi_Locomoyivity)},
                        {"技能伤害加成:", percent(u.ShangHaiZengJiaLv - 1)},
                        {"物伤减免率:", percent(u.WuShangJianMianLv)},
                        {"魔伤减免率:", percent(u.FaShangJianMianLv)},
                        {"吸血率:", percent(u._XiXueLv)},
                        {"视野:", std::to_string(u.ShiYe), false},
                        {"基础生命恢复:", std::to_string(u.HpHuiFuLiang)},
                        {"基础法力恢复:", std::to_string(u.MpHuiFuLiang)},
                        {"额外反击距离:", std::to_string(u._FanJiJuLiZengJia) + "格", false},
                        {"反伤免疫率:", percent(u._FanShangMianYi), false},
                        {"异常抵抗率:", std::to_string(u._ZhuangTaiDiKang / 10) + "%", false},
                        {"击杀回血(基础):", std::to_string(u._JiShaHuiXue), false},
                        {"击杀回蓝(基础):", std::to_string(u._JiShaHuiLan), false}};
  std::string text;
  for (const Line& line : lines) {
    if (!all && !line.always) continue;
    const std::string told = line.label + line.value;
    const bool nothing = line.value == "0" || line.value == "0%" || line.value == "0格";
    text += (text.empty() ? "" : "\r\n") + (nothing ? colored("grey", told) : told);
  }
  return text;
}

// A number with as many decimals as it needs.
std::string decimal(float value) {
  char digits[32];
  return {digits, std::to_chars(digits, digits + sizeof digits, value).ptr};
}

// The hint box stands over the field, or in the free corner of the detail panel.
constexpr Vec2 overField{0, 120}, inDetails{518, -238};

}  // namespace

void UnitDetails::ParticularInterFaceShow() {
  MoveController& move = *moveController;
  unit_ = move.bar->described();
  if (!unit_) return;
  cue("click");
  move.Idel();
  looks::hide(move.bar->ShowImage);
  WareHouse_Open();
  UpdateRoleParticular();
  looks::hide(EquipInformationImage);
  looks::hide(TiShiKuang);
  if (TiShiKuang) TiShiKuang->place = inDetails;
  looks::show(detailPanel);
}

void UnitDetails::ParticularInterFaceShow_Exit() {
  MoveController& move = *moveController;
  looks::hide(detailPanel);
  looks::hide(TiShiKuang);
  if (TiShiKuang) TiShiKuang->place = overField;
  cue("close");
  // Whoever was looked at, the orders are for the chosen one.
  if (move.CurrentPlayer) {
    move.bar->InformationShowUpdate(move.CurrentPlayer);
  } else if (unit_) {
    move.bar->InformationShowUpdate(unit_->object());
  }
}

void UnitDetails::UpdateRoleParticular() {
  const VariableController& unit = *unit_;
  const PlayerHealth& body = unit.health();
  const float full = kind::dungeon() ? 150 : 100;
  const int most = kind::dungeon() ? 383 : 255;
  const auto slot = [this](size_t k, const std::string& text) { Property[k]->text = text; };
  const auto bar = [this](size_t k, float part, float all) { PropertySlider[k]->value = ratio(part, all); };
  TouXiangImage->picture = portraitOf(unit.NameTag);
  slot(About::name, unit.NameShow + " LV:" + std::to_string(unit.LV));
  const int base[] = {unit.WuLi, unit.ZhiLi, unit.WuFang, unit.MoFang, unit.BaoJi};
  for (size_t k = 0; k < 5; ++k) {
    slot(About::values + k, std::to_string(base[k]) + (k == 4 ? "%" : ""));
    bar(k, static_cast<float>(base[k]), k == 4 ? 100 : full);
  }
  slot(About::moves, std::to_string(unit.Locomoyivity));
  slot(About::health, "HP:" + of(body.CurrentHp, body.MaxHp));
  slot(About::mana, "MP:" + of(body.CurrentMp, body.MaxMp));
  slot(About::profession, "JOB:" + looks::trade(unit) + " " + GearRecord(unit.Weapontag).type());
  slot(About::vitality, unit.ShengMing > most ? "???" : std::to_string(unit.ShengMing));
  tell(Tab::attributes, attributes(unit, true));
  bar(5, static_cast<float>(body.CurrentHp), static_cast<float>(body.MaxHp));
  bar(6, static_cast<float>(body.CurrentMp), static_cast<float>(body.MaxMp));
  bar(7, static_cast<float>(unit.ShengMing), static_cast<float>(most));
  bar(8, static_cast<float>(unit.Locomoyivity), 10);
  // An empty place steps back.
  const auto skill = [this](size_t k, bool here, const std::string& name) {
    _RoleImageSkill[k]->text = here ? name : "--";
    _RoleImageSkill[k]->object().parent()->opacity = here ? 1 : 0.4f;
  };
  for (size_t k = 0; k < 12; ++k) skill(k, unit.SkillTag[k] != 0, SkillRecord(unit.SkillTag[k]).name());
  const std::string* passives[] = {&unit.BeiDongSkill_0_Text, &unit.BeiDongSkill_1_Text, &unit.BeiDongSkill_2_Text,
                                   &unit.BeiDongSkill_3_Text, &unit.BeiDongSkill_4_Text, &unit.BeiDongSkill_5_Text};
  for (size_t k = 0; k < 6; ++k) skill(12 + k, unit.BeiDongSkill_Tag[k] != 0, *passives[k]);
  const bool enemy = unit.side() == "Enemy";
  looks::show(DiRenShengYuDaoJuXianShi, enemy);
  looks::show(DiRenJiBaiShuLiangXianShi, !enemy);
  slot(About::count,
       enemy ? "恢复道具:<color=green>" + std::to_string(unit.enemy_HuiFuDaoJu) + "</color>个"
             : "击败:<color=red>" + std::to_string(unit._ShaDiShuBenJu + unit._ShaDiShuLeiJi) + "</color>个");
}

void UnitDetails::WareHouse_Open() {
  for (size_t part = 0; part < 3; ++part) {
    const VariableController::Worn piece = unit_->worn(part);
    const GearRecord gear(piece.tag);
    EquipRarity[part]->object().show(!gear.name().empty());
    EquipmentPicture[part]->picture = thingPicture(gear.name());
    EquipRarity[part]->tint = looks::onWood(worthOf(gear.quality(), static_cast<float>(whole(piece.refine))).color);
  }
}

void UnitDetails::CurrentEquipment(const std::string& EquipmentType) {
  cue("click");
  constexpr std::string_view types[] = {"Weapontag", "Bodytag", "Accessoriestag"};
  const auto part = std::ranges::find(types, EquipmentType);
  if (!unit_ || part == std::end(types)) return;
  const auto& [tag, stars, refine, traits] = unit_->worn(size_t(part - types));
  if (tag.empty()) return looks::hide(EquipInformationImage);
  looks::show(EquipInformationImage);
  looks::hide(TiShiKuang);  // an explanation would lie over it

  const GearRecord gear(tag);
  const bool dungeon = kind::dungeon();
  const Worth worth = worthOf(gear.quality(), refine);
  const std::string refined = "<color=white>" + decimal(refine) + "%</color>";
  const auto line = [this](size_t k, const std::string& text) { EquipmentIntroductionText[k]->text = text; };
  EquipmentIntroductionText[Gear::name]->color = EquipmentIntroductionText[Gear::grade]->color =
      looks::onWood(worth.color);
  line(Gear::name, gear.name() + (dungeon ? "" : " +" + std::to_string(stars)));
  line(Gear::kind, gear.kind() + "<" + gear.type() + ">");
  line(Gear::grade, std::string(worth.word) + (dungeon ? "<" + refined + ">" : "-" + refined));
  const auto [attack, magic, defence, warding, critical, health, mana, moves] =
      YuZhiShuju::ZhuangBeiShuZhiZhuanHuan(tag, stars, refine);
  const std::pair<const char*, int> numbers[] = {{"HP:", health},     {"MP:", mana},      {"物攻:", attack},
                                                 {"魔攻:", magic},    {"物防:", defence}, {"魔防:", warding},
                                                 {"暴击:", critical}, {"移动增加:", moves}};
  for (size_t k = 0; k < std::size(numbers); ++k)
    line(Gear::numbers + k, numbers[k].first + std::to_string(numbers[k].second));
  const float gold = static_cast<float>(gear.integer("GOLD"));
  line(Gear::price,
       "价格:" + std::to_string(dungeon ? whole(gold * 0.3f)
                                        : whole(refine * (gold * 0.45f + static_cast<float>(stars) * 500) / 100)));
  std::string text;
  if (const int own = gear.integer("SKILL"); own != 0)
    text = "<color=red>" + std::string(traitText(own)) + "</color>\r\n";
  for (size_t k = 0; k < 4; ++k) text += (k == 0 ? "" : "\r\n") + std::string(traitText(traits[k]));
  line(Gear::effects, text + "\r\n\n<color=grey>" + gear.text("JiYu") + "</color>");
}

void UnitDetails::XuanZeJiNengJieShao(int tag) {
  cue("battle/aim");
  if (!unit_ || tag < 0 || tag > 17) return;
  const VariableController& unit = *unit_;
  const size_t slot = size_t(tag);
  if (tag >= 12) {
    const int passive = unit.BeiDongSkill_Tag[slot - 12];
    if (passive == 0) return looks::hide(TiShiKuang);
    return XuanZeZhuangTaiJieShao(std::string(passiveText(passive)));
  }
  if (unit.SkillTag[slot] == 0) return looks::hide(TiShiKuang);
  const SkillRecord skill(unit.SkillTag[slot]);
  XuanZeZhuangTaiJieShao(
      skill.name() + "\r\n技能威力:" + std::to_string(unit.Scope[slot]) + " CD:" + std::to_string(unit.SkillCD[slot]) +
      "\r\n攻击范围:" + std::to_string(unit.AttackRange[slot]) + " 伤害范围:" + std::to_string(unit.ScopeRange[slot]) +
      "\r\n法力消耗:" + std::to_string(unit.SkillConsum[slot]) + "\r\n" + skill.description());
}

void UnitDetails::XuanZeZhuangTaiJieShao(const std::string& JieShao) {
  TiShiKuangText->text = JieShao;
  looks::showFor(TiShiKuang, 0);
}

void UnitDetails::tell(size_t tab, const std::string& text) {
  Property[About::text]->text = text;
  for (size_t k = 0; k < tabs.size(); ++k) tabs[k]->look = k == tab ? "tab-on" : "tab";
}

void UnitDetails::XuanZeShuXingJieShao() {
  if (unit_) tell(Tab::attributes, attributes(*unit_, false));
}

void UnitDetails::XuanZeJueSeJieShao() {
  if (unit_) tell(Tab::person, "姓名:" + unit_->NameShow + "\r\n" + Record(unit_->NameTag).text("JueSeJieShao"));
}

void UnitDetails::XuanZeZhiYeJieShao() {
  if (!unit_) return;
  const ProfessionRecord profession(unit_->ProTag);
  tell(Tab::profession, "职业:" + profession.name() + "\r\n" + profession.description());
}

COMPONENT(UnitDetails, CurrentEquipment, DiRenJiBaiShuLiangXianShi, DiRenShengYuDaoJuXianShi, EquipInformationImage,
          EquipRarity, EquipmentIntroductionText, EquipmentPicture, ParticularInterFaceShow,
          ParticularInterFaceShow_Exit, Property, PropertySlider, TiShiKuang, TiShiKuangText, TouXiangImage,
          XuanZeJiNengJieShao, XuanZeJueSeJieShao, XuanZeShuXingJieShao, XuanZeZhiYeJieShao, _RoleImageSkill,
          detailPanel, moveController, tabs)
