#include "campaign/members/character_panel.h"

#include <algorithm>

#include "campaign/members/bonds_page.h"
#include "campaign/members/class_change.h"
#include "campaign/members/equipment.h"
#include "campaign/members/learning.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "roster/affinity.h"
#include "roster/classes.h"
#include "roster/portraits.h"
#include "store/roster.h"
#include "store/run.h"
#include "store/warehouse.h"

using Hero = roster::Member;

void RoleInformation::PropertyUpdate(int JueSeHaoMa) {
  CurrentNameTag = Hero(JueSeHaoMa).tag();
  CurrentJueSeHaoMa = JueSeHaoMa;
  PropertyUpdate_1();
  TouXiangShow(CurrentNameTag);
  JiNengXinXiTiShiKuang->hide();
  sibling<EquipScript>()->Show(JueSeHaoMa);
  if (ZhuanZhiJieMian) {
    ZhuanZhiJieMian->CurrentRoleTag = JueSeHaoMa;
    ZhuanZhiJieMian->ShuaXinXianShi();
  }
}

void RoleInformation::PropertyUpdate_1() {
  const Hero member(CurrentJueSeHaoMa);
  const Record record = member.record();
  jueSeShuXingGuanLi = sibling<JueSeShuXingGuanLi>();
  JueSeShuXingGuanLi& numbers = *jueSeShuXingGuanLi;
  numbers.HuoQuZuiDaZhaungTai(CurrentJueSeHaoMa);

  const int kind = record.integer("IFYX");
  const ProfessionRecord profession(member.profession().get());
  const auto uses = [](const std::string& type) { return " (" + type + ")"; };
  const auto line = [this](size_t k, const std::string& text) { InformationText[k]->set(text); };
  const auto number = [&line](size_t k, const char* label, int value) { line(k, label + std::to_string(value)); };
  line(0, "姓名:" + numbers.JS_Name);
  number(1, "生命:", numbers.JS_MHP);
  number(2, "法力:", numbers.JS_MMP);
  const std::string& weapon = kind == 1 ? profession.weaponType() : record.text("WeaponType");
  const std::string& armour = kind == 1 ? profession.armourType() : record.text("BodyType");
  line(3, "物攻:" + std::to_string(numbers.JS_ATK) + uses(weapon));
  number(4, "魔攻:", numbers.JS_INT);
  line(5, "物防:" + std::to_string(numbers.JS_DEF) + uses(armour));
  number(6, "魔防:", numbers.JS_MAC);
  number(7, "暴击:", numbers.luck());
  number(8, "移动:", numbers.steps());
  line(9, "EXP:" + std::to_string(numbers.JS_Exp) + "/" + std::to_string(numbers.NextExp));
  number(10, "", numbers.JS_TiLi);
  number(11, "", CurrentJueSeHaoMa);
  number(13, "", numbers.JS_LV);
  line(14, "职业:" + numbers.trade());
  number(15, "", numbers.JS_ShaDiShu);
  TiLiXianShi->show(run::rule(run::rules::stamina) == 1);
  ExpSlider->value = ratio(numbers.JS_Exp, numbers.NextExp);
  for (size_t k = 0; k < JueSeBiaoZhi.size(); ++k)
    JueSeBiaoZhi[k]->show(k == (kind == 0 ? 0u : kind == 1 ? 1u : 2u));
  JiNengXueXiButton->interactable = ZhuanZhiButton->interactable = kind == 1;
  DuiHuaButton->interactable = kind == 1 && affinity::possible(record.tag());
  noAffinity->show(!DuiHuaButton->interactable);
  DuiHuaButton->label->set(affinity::canTalk(record.tag()) ? "好感 <color=yellow>♥</color>" : "好感");
  const auto count = [](const Ref<Button>& button, const char* what, int inReach) {
    button->label->set(what + (inReach > 0 ? " <color=yellow>" + std::to_string(inReach) + "</color>" : std::string()));
  };
  count(JiNengXueXiButton, "学习", lessons::inReach(member));
  count(ZhuanZhiButton, "转职", classes::inReach(member));

  const auto fill = [](Text& place, const std::string& skill) {
    place.set(skill);
    if (const Ref<Button> card = place.object().parent()->get<Button>()) card->look = skill.empty() ? "slot" : "card";
  };
  for (size_t k = 0; k < BeiDongTextXianShi.size(); ++k) fill(*BeiDongTextXianShi[k], numbers.JS_BeiDongCiTiaos[k]);
  BeiDongTextXianShi.back()->object().parent()->show(!BeiDongTextXianShi.back()->text.empty());
  for (size_t k = 0; k < ZhuDongTextXianShi.size(); ++k)
    fill(*ZhuDongTextXianShi[k], numbers.JS_JiNengDaiHao[k] != 0 ? numbers.JS_JiNengName[k] : "");
}

void RoleInformation::TouXiangShow(const std::string& RoleTag) {
  TouXiang->picture = Record(RoleTag).integer("DaTu") == 1 ? fullFigureOf(RoleTag) : portraitOf(RoleTag);
}

void RoleInformation::step(int way) {
  int place = CurrentJueSeHaoMa;
  do {
    place = (place + way + roster::places) % roster::places;
  } while (!Hero(place).here() && place != 0);  // the protagonist is always there
  PropertyUpdate(place);
}

// --- Skills -------------------------------------------------------------------------------------------------------

void RoleInformation::explain(const std::array<std::string, 6>& lines) {
  for (size_t k = 0; k < lines.size(); ++k) JiNengXinXiText[k]->set(lines[k]);
  skillPicture->picture = Game::current().pictures.find("JiNengImage/" + lines[0], "JiNengImage/Null");
  JiNengXinXiTiShiKuang->show();
}

void RoleInformation::ZhuDongXianShi(int zdTag) {
  const auto slot = static_cast<size_t>(zdTag);
  if (ZhuDongTextXianShi.at(slot)->text.empty()) return explain({"--", "--", "未选择有效技能", "--", "--", "--"});
  const JueSeShuXingGuanLi& numbers = *jueSeShuXingGuanLi;
  const SkillRecord skill(numbers.JS_JiNengDaiHao[slot]);
  explain({numbers.JS_JiNengName[slot], "<color=red>主动</color>", skill.description(),
           std::to_string(numbers.JS_JiNengHaoLan[slot]), std::to_string(skill.integer("CD")),
           std::to_string(numbers.JS_JiNengWeiLi[slot])});
}

void RoleInformation::BeiDongXianShi(int bdTag) {
  const auto slot = static_cast<size_t>(bdTag);
  if (BeiDongTextXianShi.at(slot)->text.empty()) return explain({"--", "--", "未选择有效技能", "--", "--", "--"});
  const int passive = jueSeShuXingGuanLi->JS_BeiDongTag[slot];
  explain({std::string(passiveName(passive)), "<color=green>被动</color>", std::string(passiveText(passive)), "无", "无", "无"});
}

void RoleInformation::DaKaiJiNengXueXiJieMian() { jiNengXueXi->GengXinXianShi(CurrentJueSeHaoMa); }

// --- Pages --------------------------------------------------------------------------------------------------------

void RoleInformation::JueSeJieShaoJieMian() {
  const Record record(CurrentNameTag);
  const JueSeShuXingGuanLi& numbers = *jueSeShuXingGuanLi;
  const auto part = [](int value, float most) { return static_cast<float>(value) / most; };
  const float health = part(numbers.ShengMing, 255), strength = part(numbers.WuLi, 100), mind = part(numbers.ZhiLi, 100),
              tough = part(numbers.WuFang, 100), warding = part(numbers.MoFang, 100);
  const auto green = [](const std::string& text) { return "(<color=green>" + text + "</color>)"; };
  const auto grows = [&green](float amount) { return green(rounded(amount, 1)); };
  const std::string& story = record.text("JueSeJieShao");
  const std::string lines[] = {
      "角色背景:" + (story.empty() ? std::string("待定") : story),
      "HP:" + std::to_string(numbers.ShengMing) +
          green(std::to_string(whole((strength * 0.1f + (health * 0.55f + tough * 0.25f + warding * 0.1f)) * 35))),
      "MP:" + std::to_string(whole(static_cast<float>(numbers.WuLi) * 1.275f + static_cast<float>(numbers.ZhiLi) * 1.275f)),
      "武力:" + std::to_string(numbers.WuLi) + grows(strength * 10),
      "智力:" + std::to_string(numbers.ZhiLi) + grows(mind * 10),
      "物防:" + std::to_string(numbers.WuFang) + grows(tough * 3),
      "魔防:" + std::to_string(numbers.MoFang) + grows(warding * 3),
      "暴击:" + std::to_string(record.integer("CS")),
      "移动:" + std::to_string(record.integer("MOVE"))};
  for (size_t k = 0; k < JueSeJieShaoJieMianText.size(); ++k) JueSeJieShaoJieMianText[k]->set(lines[k]);
}

void RoleInformation::JueSeJiBanJieMian() { bonds->show(CurrentNameTag); }

namespace {

struct Potion {
  const char* tag;
  int amount;
  const char* none;
};
constexpr Potion potions[] = {{"HuoLiYaoShui", 15, "活力药水数量不足!"}, {"DaPingHuoLiYaoShui", 45, "大瓶活力药水数量不足!"}};

}  // namespace

void RoleInformation::DaKaiTiLiHuiFuJieMian() {
  TiLiHuiFuJieMian->show();
  cue("open");
  for (size_t k = 0; k < std::size(potions); ++k)
    TiLiYaoShuiShengYuText[k]->set(std::to_string(ItemRecord(potions[k].tag).owned()));
  TiLiHuiFuTiShiText->set(Hero(CurrentJueSeHaoMa).stamina() > 70 ? "当前角色体力充沛" : "当前角色稍显疲惫,可使用适当活力药水恢复!");
}

void RoleInformation::ShiYongTiLiHuiFuDaoJuButton(int tag) {
  if (tag != 0 && tag != 1) return;
  const Potion& potion = potions[tag];
  const SavedInt stamina = Hero(CurrentJueSeHaoMa).stamina();
  if (ItemRecord(potion.tag).owned() < 1) return TiLiHuiFuTiShiText->set(potion.none);
  if (stamina > 99) return TiLiHuiFuTiShiText->set("当前角色体力充沛,无需恢复");
  stamina = std::min(100, stamina + potion.amount);
  consumables::spend(potion.tag);
  TiLiHuiFuTiShiText->set("当前角色体力已恢复至" + std::to_string(stamina));
  TiLiYaoShuiShengYuText[static_cast<size_t>(tag)]->set(std::to_string(ItemRecord(potion.tag).owned()));
  InformationText[About::stamina]->set(std::to_string(stamina));
}

COMPONENT(RoleInformation, jueSeShuXingGuanLi, InformationText, ExpSlider, TouXiang, JueSeBiaoZhi, BeiDongTextXianShi,
          ZhuDongTextXianShi, JiNengXinXiTiShiKuang, skillPicture, JiNengXinXiText, JueSeJieShaoJieMianText, bonds,
          TiLiXianShi, JiNengXueXiButton, DuiHuaButton, noAffinity, ZhuanZhiButton, jiNengXueXi, ZhuanZhiJieMian,
          TiLiHuiFuJieMian, TiLiYaoShuiShengYuText, TiLiHuiFuTiShiText, DuiHuaAnNiu, HaoGanDuJieMianText, friendPicture,
          friendName, friendHearts, friendNeeds, PropertyUpdate, PropertyUpdate_1, ShangYiWei, XiaYiWei, ZhuDongXianShi,
          BeiDongXianShi, DaKaiJiNengXueXiJieMian, JueSeJieShaoJieMian, JueSeJiBanJieMian, DaKaiTiLiHuiFuJieMian,
          ShiYongTiLiHuiFuDaoJuButton, DaKaiHaoGanDuJieMian, PanDuanZhengQue)
