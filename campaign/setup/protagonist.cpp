#include "campaign/setup/protagonist.h"

#include <algorithm>

#include "data/tables.h"
#include "hub/scene_b.h"
#include "platform/game.h"
#include "platform/object.h"
#include "platform/scene/markup.h"
#include "store/account.h"
#include "store/catalogue.h"
#include "store/cells.h"
#include "store/record.h"
#include "store/warehouse.h"

namespace protagonist {
namespace {

constexpr std::array<std::string_view, 5> attributeCodes = {"ATK", "INT", "DEF", "MAC", "MHP"};
// Under which name the last choice of each is kept.
constexpr std::array<std::string_view, 5> attributeNames = {"WuLi", "ZhiLi", "WuFang", "MoFang", "ShengMing"};

int given(float attribute) { return whole(attribute - usual); }

// What belongs to a class: its look, and the card that unlocks it.
struct Locked {
  std::string_view profession;
  int skin;
  std::string_view card;
};
constexpr Locked locked[] = {{"QingQiBing", 2, "ZhuJueQiBingJieSuo"},
                             {"GongJianShou", 3, "ZhuJueGongJianShouJieSuo"},
                             {"HuoQiangShou", 4, "ZhuJueHuoQiangShouJieSuo"}};

// 0: he looks as his class does.
int skinOf(std::string_view profession) {
  const auto look = std::ranges::find(locked, profession, &Locked::profession);
  return look == std::end(locked) ? 0 : look->skin;
}

void writeText(std::string_view field, std::string_view value) { SavedText("ZhuJue_", field) = value; }
void writeNumber(std::string_view field, int value) { SavedInt("ZhuJue_", field) = value; }

}  // namespace

int points() { return account::talentLevel("ChuShiShuXingDian") + 50; }

int pointsLeft(const Choice& choice) {
  int left = points();
  for (const float attribute : choice.attributes) left -= given(attribute);
  return left;
}

bool allowed(const Choice& choice) {
  return pointsLeft(choice) >= 0 &&
         std::ranges::all_of(choice.attributes, [](float attribute) { return given(attribute) >= least - usual; });
}

bool unlocked(std::string_view profession) {
  for (const Locked& each : locked) {
    if (each.profession != profession) continue;
    const SavedInt open("ZhuJue_PiFuJieSuo_", each.skin);
    if (ItemRecord(each.card).owned() > 0) open = 1;
    return open == 1;
  }
  return true;
}

void make(const Choice& choice) {
  writeTable("protagonist");
  writeText("PRO", choice.profession);
  for (size_t k = 0; k < attributeCodes.size(); ++k)
    writeNumber(attributeCodes[k], whole(choice.attributes[k] * (attributeCodes[k] == "MHP" ? 2.5f : 1.0f)));
  writeNumber("SKILL_1", choice.skill);
  writeNumber("BeiDong_1", choice.passive);
  writeNumber("DangQianPiFu", skinOf(choice.profession));

  // Gear and the plain attack go with what his class fights with and wears.
  const ProfessionRecord profession(choice.profession);
  if (const Record arms(profession.weaponType(), records("first_gear")); arms.has("WEAPON")) {
    writeText("WeaponType", profession.weaponType());
    writeText("WEAPON", arms.text("WEAPON"));
    writeText("ACCESSORIES", arms.text("ACCESSORIES"));
    writeNumber("SKILL_0", arms.integer("SKILL_0"));
  }
  if (const Record clothes(profession.armourType(), records("first_gear")); clothes.has("BODY")) {
    writeText("BodyType", profession.armourType());
    writeText("BODY", clothes.text("BODY"));
  }

  if (choice.skill != 0) books::ofCampaigns(choice.skill, true) -= 1;
  if (choice.passive != 0) books::ofCampaigns(choice.passive, false) -= 1;
  for (size_t k = 0; k < attributeNames.size(); ++k)
    SavedInt("ShangCiSheDing_", attributeNames[k]) = given(choice.attributes[k]);
  SavedText("ShangCiSheDing_ZhiYe") = choice.profession;
  SavedInt("ShangCiSheDin") = 1;
}

}  // namespace protagonist

// --- The list of skills -------------------------------------------------------------------------------------------

void JiNengXuanZe_Button::ShuaXinXianShi() {
  const bool active = LeiXing == "主动";
  if (!active && LeiXing != "被动") return;
  JiNengText->set(active ? SkillRecord(JiNengTag).name() : std::string(passiveName(JiNengTag)));
  const int left = books::ofCampaigns(JiNengTag, active);
  object().get<Button>()->interactable = left >= 1;
  ShengYuCiShu->set(left >= 1 ? std::to_string(left) : "<color=red>0</color>");
}

void JiNengXuanZe_Button::XuanZe() {
  if (LeiXing == "主动") zhuJueSheDing->DangQianXuanZeJiNeng(JiNengTag);
  if (LeiXing == "被动") zhuJueSheDing->DangQianXuanZeBeiDongJiNeng(JiNengTag);
}

// --- The page -----------------------------------------------------------------------------------------------------

namespace {

constexpr const char* warning = "注意:剩余属性点不能为负数,并且单项数值不得低于40";
constexpr const char* none = "未选择";

// Whether a class gives one of its skills, or of its passives, to everybody who has it.
bool gives(const ProfessionRecord& profession, int (ProfessionRecord::*kind)(int) const, int wanted) {
  for (int k = 0; const int given = (profession.*kind)(k); ++k)
    if (given == wanted) return true;
  return false;
}

// Which of the chosen books would be wasted on this class, or cost him his counterattacks.
std::string wasted(const protagonist::Choice& choice) {
  const ProfessionRecord profession(choice.profession);
  const std::string& weapon = profession.weaponType();
  std::string told;
  const auto tell = [&told](const std::string& why) { told += "\r\n<color=red>" + why + "</color>"; };
  if (choice.skill != 0) {
    const SkillRecord skill(choice.skill);
    if (choice.skill == Record(weapon, records("first_gear")).integer("SKILL_0") ||
        gives(profession, &ProfessionRecord::skill, choice.skill))
      tell(profession.name() + "本来就会" + skill.name() + "。");
    else if (!skill.suits(weapon))
      tell(skill.name() + "要拿" + skill.text("SKILLTYPE") + "才能用，" + profession.name() + "用不了。");
    if (skill.text("Type") == "恢复") tell("带上" + skill.name() + "，主角就不再反击。");
  }
  if (gives(profession, &ProfessionRecord::passive, choice.passive))
    tell(profession.name() + "本来就会" + std::string(passiveName(choice.passive)) + "。");
  return told;
}

}  // namespace

void ZhuJueSheDing::KaiShiSheDing() {
  choice_ = {};
  for (const Ref<Slider>& slider : ShuXingSlider) slider->setValue(protagonist::usual);
  DangQianXuanZeDeZhiYe(choice_.profession);
  static constexpr const char* names[] = {"轻骑兵", "弓箭手", "火枪手"};
  bool allOpen = true;
  for (size_t k = 0; k < ZhiYeButton.size(); ++k) {
    const bool open = protagonist::unlocked(protagonist::locked[k].profession);
    allOpen = allOpen && open;
    ZhiYeButton[k]->interactable = open;
    ZhiYeButtonJieSuoXianShi[k]->set(colored(open ? "white" : "red", names[k]));
  }
  howToUnlock->show(!allOpen);
  ShuXingDianPanDuan();
  ShengYuShuXingDianText[Points::warning]->set(warning);
  showChosenSkills();
  XuanZeJiNengJieShao->set("点一个技能，看看它能做什么。");
  ShengChengJiNeng("主动");
  sceneB->BoFangBeiJingYinYue("角色选择界面");
}

void ZhuJueSheDing::DangQianXuanZeDeZhiYe(const std::string& ZhiYeTag) {
  choice_.profession = ZhiYeTag;
  const ProfessionRecord profession(ZhiYeTag);
  DangQianXuanZeDeZhiYeText[Profession::name]->set(profession.name());
  DangQianXuanZeDeZhiYeText[Profession::about]->set(profession.description());
  for (const Ref<Button>& button : classes) button->look = button->object().name() == ZhiYeTag ? "tab-on" : "button";
  const int skin = protagonist::skinOf(ZhiYeTag);
  const std::string worn = Record("ZhuJue", records("protagonist")).text("PiFu", skin);
  figure->picture = Game::current().pictures.find(skin == 0 ? "paint:full/vu+" + ZhiYeTag : "QuanShenTu/" + worn);
  if (choice_.passive != 0) DangQianXuanZeBeiDongJiNeng(choice_.passive);  // the text says whether it suits him
  if (choice_.skill != 0) DangQianXuanZeJiNeng(choice_.skill);
}

void ZhuJueSheDing::ShuXingDianPanDuan() {
  static constexpr const char* names[] = {"武力:", "智力:", "物防:", "魔防:", "生命:"};
  for (size_t k = 0; k < ShuXingSlider.size(); ++k) {
    const float value = ShuXingSlider[k]->value();
    choice_.attributes[k] = value;
    ShuXingText[k]->set(names[k] + std::to_string(whole(k == 4 ? value * 2.5f : value)));
  }
  ShengYuShuXingDianText[Points::left]->set("剩余点数:" + std::to_string(protagonist::pointsLeft(choice_)));
  const bool allowed = protagonist::allowed(choice_);
  ShuXingQueRenButton->show(allowed);
  ShengYuShuXingDianText[Points::warning]->set(allowed ? "" : warning);
}

void ZhuJueSheDing::ShouDongZengJia(int tag) {
  const auto slider = static_cast<size_t>(tag);
  if (slider >= ShuXingSlider.size()) return;
  ShuXingSlider[slider]->setValue(ShuXingSlider[slider]->value() + 1);
  ShuXingDianPanDuan();
}

void ZhuJueSheDing::ShiYongShangCiSheDingZhi() {
  if (SavedInt("ShangCiSheDin") == 0) return ShengYuShuXingDianText[Points::warning]->set("未查找到数据!");
  choice_.skill = choice_.passive = 0;
  showChosenSkills();
  DangQianXuanZeDeZhiYe(SavedText("ShangCiSheDing_ZhiYe"));
  for (size_t k = 0; k < ShuXingSlider.size(); ++k)
    ShuXingSlider[k]->setValue(static_cast<float>(protagonist::usual + SavedInt("ShangCiSheDing_", protagonist::attributeNames[k])));
  ShuXingDianPanDuan();
  ShengYuShuXingDianText[Points::warning]->set(warning);
}

void ZhuJueSheDing::ShengChengJiNeng(const std::string& JiNengLeiXing) {
  const bool active = JiNengLeiXing == "主动";
  for (size_t k = 0; k < tabs.size(); ++k) tabs[k]->look = (k == 0) == active ? "tab-on" : "tab";
  const std::vector<int>& skills = active ? GuDingShuJuHuoQu::GuDingShuJuHuoQu_KeHuoDeZhuDongJiNengKu.all()
                                          : GuDingShuJuHuoQu::GuDingShuJuHuoQu_KeShiYongBeiDongJiNengKu.all();
  rebuild(jnlist, JiNengButton, FuWuTi, static_cast<int>(skills.size()), Cells{4, {45, -12}, {85, -30}},
          [&](JiNengXuanZe_Button& button, int k) {
            button.JiNengTag = skills[static_cast<size_t>(k)];
            button.LeiXing = JiNengLeiXing;
            button.zhuJueSheDing = *this;
            button.ShuaXinXianShi();
          });
  showChosenSkills();
}

void ZhuJueSheDing::showChosenSkills() {
  DangQianXuanZeDeZhuDongJiNeng->set(choice_.skill == 0 ? none : SkillRecord(choice_.skill).name());
  DangQianXuanZeDeBeiDongJiNeng->set(choice_.passive == 0 ? none : std::string(passiveName(choice_.passive)));
  for (const Ref<JiNengXuanZe_Button>& each : jnlist) {
    const bool chosen = each->JiNengTag == (each->LeiXing == "主动" ? choice_.skill : choice_.passive);
    each->object().get<Button>()->look = chosen ? "tab-on" : "tab";
  }
}

void ZhuJueSheDing::DangQianXuanZeJiNeng(int JiNengTag) {
  choice_.skill = JiNengTag;
  XuanZeJiNengJieShao->set(SkillRecord(JiNengTag).description() + wasted(choice_));
  showChosenSkills();
}

void ZhuJueSheDing::DangQianXuanZeBeiDongJiNeng(int JiNengTag) {
  choice_.passive = JiNengTag;
  XuanZeJiNengJieShao->set(std::string(passiveText(JiNengTag)) + wasted(choice_));
  showChosenSkills();
}

void ZhuJueSheDing::ZuiZhongQueRen() {
  if (protagonist::allowed(choice_)) protagonist::make(choice_);
}

void ZhuJueSheDing::askForPoints() {
  const int left = protagonist::pointsLeft(choice_);
  pointsQuestion->show(left > 0);
  pointsForgotten->set("还有" + std::to_string(left) + "点没有分配");
}

void ZhuJueSheDing::spendPoints() {
  for (const size_t k : {4, 2, 3, 0, 1}) {
    ShuXingSlider[k]->setValue(ShuXingSlider[k]->value() + static_cast<float>(protagonist::pointsLeft(choice_)));
    ShuXingDianPanDuan();
  }
}

COMPONENT(JiNengXuanZe_Button, JiNengText, ShengYuCiShu, zhuJueSheDing, ShuaXinXianShi, XuanZe)
COMPONENT(ZhuJueSheDing, ShuXingSlider, ShuXingText, ShengYuShuXingDianText, ShuXingQueRenButton, ZhiYeButton,
          ZhiYeButtonJieSuoXianShi, howToUnlock, classes, DangQianXuanZeDeZhiYeText, figure, JiNengButton, FuWuTi, tabs,
          DangQianXuanZeDeZhuDongJiNeng, DangQianXuanZeDeBeiDongJiNeng, XuanZeJiNengJieShao, sceneB, KaiShiSheDing,
          ChongZhiButton, DangQianXuanZeDeZhiYe, WuLiJiaJian, ZhiLiJiaJian, WuFangJiaJian, MoFangJiaJian,
          ShengMingJiaJian, ShouDongZengJia, ShuXingDianPanDuan, ShiYongShangCiSheDingZhi, ShengChengJiNeng,
          DangQianXuanZeJiNeng, DangQianXuanZeBeiDongJiNeng, ZuiZhongQueRen, pointsQuestion, pointsForgotten,
          askForPoints, spendPoints)
