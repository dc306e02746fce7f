#include "campaign/members/roster_screen.h"

#include "campaign/map/formation_screen.h"
#include "campaign/map/map_screen.h"
#include "campaign/members/character_panel.h"
#include "inventory/looks.h"
#include "inventory/quality.h"
#include "platform/animation.h"
#include "platform/game.h"
#include "platform/scene/layout.h"
#include "roster/lessons.h"
#include "roster/portraits.h"
#include "store/cells.h"
#include "store/roster.h"
#include "store/run.h"

using Hero = roster::Member;

void RosterChoice::choose() { screen->choose(*sibling<HeroButton>()); }

void JueSeZhuangBei::onStart() {
  CurrentJueSeHaoMa = 0;
  CurrentRole = roster::protagonist;
  RoleButton();
}

void JueSeZhuangBei::Show() {
  object().show();
  object().get<Animator>()->set("RoleInformation", 1);
  listMembers();
  ZhaungBeiGengHuanButton->hide();  // until somebody is chosen
}

void JueSeZhuangBei::onSaveChange() {
  if (!object().shown()) return;
  listMembers();
  RoleButton();
}

// Whoever has left, the protagonist is shown in his stead.
void JueSeZhuangBei::checkChoice() {
  if (const Hero chosen(CurrentJueSeHaoMa); chosen.here() && chosen.tag() == CurrentRole) return;
  CurrentJueSeHaoMa = 0;
  CurrentRole = roster::protagonist;
}

void JueSeZhuangBei::listMembers() {
  checkChoice();
  const std::vector<Hero> all = roster::members();
  const int count = static_cast<int>(all.size());
  rebuild(js, MuTi, FuWuTi, count, Cells{4, {30, -70}, {65, -80}}, [&](HeroButton& button, int k) {
    const Hero& member = all[static_cast<size_t>(k)];
    button.introduce(member.place());
    RosterChoice& choice = *button.sibling<RosterChoice>();
    choice.screen = *this;
    choice.canLearn->show(lessons::inReach(member) > 0);
    const std::string& profession = ProfessionRecord(member.profession()).name();
    choice.profession->set(profession.empty() ? member.record().text("NAME") : profession);
    choice.rests->show(member.action() == roster::acted);
    if (button.JueSeHaoMa == CurrentJueSeHaoMa) XuanZhongKuang->place = button.object().place;
  });
  CurrentJueSeShuText->set("当前拥有的角色数:" + std::to_string(count) + "/" + std::to_string(roster::places));
}

void JueSeZhuangBei::choose(const HeroButton& button) {
  CurrentRole = button.NameTag;
  CurrentJueSeHaoMa = button.JueSeHaoMa;
  XuanZhongKuang->place = button.object().place;
  RoleButton();
}

// --- The chosen member --------------------------------------------------------------------------------------------

void JueSeZhuangBei::RoleButton() {
  ZhaungBeiGengHuanButton->show();
  if (PiFuJieMian) PiFuJieMian->hide();
  JueSeShuXingGuanLi& numbers = *sibling<JueSeShuXingGuanLi>();
  numbers.HuoQuZuiDaZhaungTai(CurrentJueSeHaoMa);
  TouXiang->picture = portraitOf(CurrentRole);
  NameText->set(numbers.JS_Name);
  LvText->set(std::to_string(numbers.JS_LV));
  JueSeHaoMaText->set("编号:" + std::to_string(CurrentJueSeHaoMa));
  ZhiYeText->set(numbers.trade());

  const auto line = [this](size_t k, const std::string& text) { ShuXingText[k]->set(text); };
  line(Told::health, std::to_string(numbers.JS_MHP));
  for (size_t k = Told::attributes; const int value : {numbers.JS_ATK, numbers.JS_INT, numbers.JS_DEF, numbers.JS_MAC})
    line(k++, std::to_string(value));
  const auto wears = [&](size_t part, const std::string& tag, float refine, int stars, const auto& marks) {
    GenJuZhuangBeiXiYouDuXianShiYanSe(tag, whole(refine), *ShuXingText[Told::gear + part]);
    GenJuZhuangBeiQiangHuaXianShiXingXing(marks, tag.empty() ? 0 : stars);
    gear[part]->object().show(!tag.empty());
    gear[part]->picture = thingPicture(ShuXingText[Told::gear + part]->text);
  };
  wears(0, numbers.Weapontag, numbers.WeaponJingLian, numbers.WeaponQiangHua, WuQiXingXing);
  wears(1, numbers.Bodytag, numbers.BodyJingLian, numbers.BodyQiangHua, HuJiaXingXing);
  wears(2, numbers.Accessoriestag, numbers.AccessoriesJingLian, numbers.AccessoriesQiangHua, ShiPinXingXing);
  for (size_t k = 0; k < 2; ++k) line(Told::skills + k, numbers.JS_JiNengName[k]);
  for (size_t k = 0; k < 3; ++k) line(Told::passives + k, numbers.JS_BeiDongCiTiaos[k]);
  line(Told::experience, std::to_string(numbers.JS_Exp) + "/" + std::to_string(numbers.NextExp));
  line(Told::mana, std::to_string(numbers.JS_MMP));
  line(Told::stamina, std::to_string(numbers.JS_TiLi));
  const auto part = [](int value, float most) { return static_cast<float>(value) / most; };
  const float bars[] = {part(numbers.ShengMing, 255), part(numbers.JS_MMP, 350), part(numbers.WuLi, 100),
                        part(numbers.ZhiLi, 100),     part(numbers.WuFang, 100), part(numbers.MoFang, 100)};
  for (size_t k = 0; k < ShuXingSlider.size(); ++k) ShuXingSlider[k]->value = bars[k];

  showWeapon(WuQiTuBiao, GearRecord(numbers.Weapontag).type());
  if (WuQiTuBiao[7]) closeGaps(*WuQiTuBiao[7]->parent());  // either or both, side by side
}

void JueSeZhuangBei::GenJuZhuangBeiXiYouDuXianShiYanSe(std::string_view ZhuangBeiTag, int JingLian, Text& WenZi) {
  const GearRecord gear(ZhuangBeiTag);
  WenZi.set(ZhuangBeiTag.empty() ? "" : gear.name());
  WenZi.color = legible(worthOf(gear.quality(), static_cast<float>(JingLian)).color, Game::current().theme.color("text"));
}

void JueSeZhuangBei::GenJuZhuangBeiQiangHuaXianShiXingXing(const std::array<Ref<Object>, 5>& Xings, int QiangHuDengJui) {
  for (int k = 0; const Ref<Object>& star : Xings) star->show(k++ < QiangHuDengJui);
}

// --- Skins --------------------------------------------------------------------------------------------------------

void JueSeZhuangBei::DaKaiPiFuXuanZeJieMian() {
  const Record record(CurrentRole);
  const ProfessionRecord profession(Hero(CurrentJueSeHaoMa).profession().get());
  const auto picture = [](const std::string& name) {
    return Game::current().pictures.find("SuoYouJueSePiFu/" + name, "QuanShenTu/" + name);
  };
  PiFuTuPian[0]->picture = picture(record.text("NAME"));
  size_t worn = 0;  // also where the save names a look that there isn't
  for (size_t k = 1; k < PiFuButton.size(); ++k) {
    const int skin = static_cast<int>(k);
    const std::string& name = record.text("PiFu", skin);
    PiFuButton[k]->show(!name.empty());
    if (name.empty()) continue;
    if (skin == roster::skin(CurrentRole)) worn = k;
    PiFuButtonText[k]->set(name);
    PiFuTuPian[k]->picture = picture(name);
    PiFuButton[k]->get<Button>()->interactable = roster::skinUnlocked(CurrentRole, skin) == 1 &&
                                                 record.text("PiFuWuQi", skin) == profession.weaponType() &&
                                                 (!profession.mounted() || record.integer("PiFuZuoQi", skin) == 1);
  }
  for (const Ref<Text>& mark : DangQianXuanZePiFuText) mark->set("");
  DangQianXuanZePiFuText[worn]->set("当前选择");
}

void JueSeZhuangBei::XuanZePiFuZhuangBei(int Tag) {
  roster::skin(CurrentRole) = Tag;
  RoleButton();
}

// --- Onward -------------------------------------------------------------------------------------------------------

void JueSeZhuangBei::OpenZhaungBei() {
  checkChoice();
  ZhuangBeiJieMian->show();
  ZhuangBeiJieMian->get<RoleInformation>()->PropertyUpdate(CurrentJueSeHaoMa);
  Animator& animator = *ZhuangBeiJieMian->get<Animator>();
  animator.set("RoleInformation", 0);  // its own button only hides it
  animator.set("RoleInformation", 1);
}

void JueSeZhuangBei::OpenZhaungBei_KuaiSu() {
  OpenZhaungBei();
  chuangGuanController->CurrentNodeTag = run::capital();
}

void JueSeZhuangBei::JueSeLiDuiShow() {
  JueSeShuXingGuanLi& numbers = *sibling<JueSeShuXingGuanLi>();
  numbers.HuoQuZuiDaZhaungTai(CurrentJueSeHaoMa);
  JueSeLiDuiText->set("编号:" + std::to_string(CurrentJueSeHaoMa) + "\r\n姓名:" + numbers.JS_Name + " 等级:" +
                      std::to_string(numbers.JS_LV) + "\r\n职业:" + numbers.trade() +
                      (CurrentJueSeHaoMa != 0 ? "\r\n确定要该角色离队吗?(角色离队后将清空该角色身上的装备)\r\n--确认了请在协议书下方摁上您的手印--" : "\r\n你确定要让自己离队吗?\r\n--确认了请在协议书下方摁上您的手印--"));
}

void JueSeZhuangBei::JueSeLiDuiButton() {
  if (CurrentJueSeHaoMa == 0) return;
  if (isHero(Record(CurrentRole))) roster::setHired(CurrentRole, roster::unhired);
  roster::freeSlot(CurrentJueSeHaoMa);
}

void JueSeZhuangBei::Exit() { object().get<Animator>()->set("RoleInformation", 2); }

COMPONENT(RosterChoice, canLearn, rests, profession, choose)
COMPONENT(JueSeZhuangBei, XuanZhongKuang, TouXiang, NameText, LvText, JueSeHaoMaText, ZhiYeText, CurrentJueSeShuText,
          ShuXingText, WuQiXingXing, HuJiaXingXing, ShiPinXingXing, ShuXingSlider, WuQiTuBiao, gear, MuTi, FuWuTi,
          ZhuangBeiJieMian, ZhaungBeiGengHuanButton, JueSeLiDuiText, PiFuJieMian, PiFuButton, PiFuTuPian,
          PiFuButtonText, DangQianXuanZePiFuText, chuangGuanController, Show, DaKaiPiFuXuanZeJieMian,
          XuanZePiFuZhuangBei, OpenZhaungBei, OpenZhaungBei_KuaiSu, RoleButton, JueSeLiDuiShow, JueSeLiDuiButton, Exit)
