#include "dungeon/members/party_screen.h"

#include <algorithm>

#include "combat/attributes/calculator.h"
#include "dungeon/party.h"
#include "hub/tell_once.h"
#include "inventory/looks.h"
#include "inventory/quality.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "platform/scene/layout.h"
#include "store/cells.h"
#include "store/dungeon.h"
#include "store/record.h"

using Hero = dungeon::Member;

namespace {

Picture find(const std::string& folder, const std::string& name) {
  return Game::current().pictures.find(folder + name, folder + "Null");
}

Picture gearPicture(const std::string& tag) { return thingPicture(tag.empty() ? "" : GearRecord(tag).name()); }

// "411/411". What he had beyond it in gear that he has taken off comes back when he wears it again.
std::string outOf(int now, int most) { return std::to_string(std::min(now, most)) + "/" + std::to_string(most); }

}  // namespace

// --- A member in the list -----------------------------------------------------------------------------------------

void DiLaoJueSeXuanZe::ShuaXinXianShi() {
  const Hero member{JueSeHaoMa};
  NameTag = member.tag();
  const Record record(NameTag);
  TouXiang->picture = find("TouXiang/", JueSeHaoMa == 0 ? "玩家" : record.text("NAME"));
  who->set(record.text("NAME"));
  const std::string& second = record.text("WeaponType", 1);
  FuWuQiTuPian->picture = find("DiLaoQiTaImage/", second);
  FuWuQiTuPian->object().show(!second.empty());
  HPMPShuaXin();
}

void DiLaoJueSeXuanZe::HPMPShuaXin() {
  const Hero member{JueSeHaoMa};
  const dungeon::Strength most = dungeon::strengthOf(JueSeHaoMa);
  const std::pair<int, int> both[] = {{member.health(), most.health}, {member.mana(), most.mana}};
  for (size_t k = 0; const auto& [now, all] : both) {
    ShengMingFaLiSlider[k]->value = ratio(now, all);
    points[k++]->set(outOf(now, all));
  }
  const bool hurt = ratio(both[0].first, both[0].second) < 0.34f;
  points[Points::health]->color = Game::current().theme.color(hurt ? "bad" : "text");
  DengJi->set("LV:" + std::to_string(member.level()));
  state->set(member.state() == fates::fit ? "" : member.state().get());
  WuQiTuPian->picture = find("DiLaoQiTaImage/", GearRecord(member.gear("JueSeWuQi").tag()).type());
  for (size_t k = 0; k < worn.size(); ++k) worn[k]->picture = gearPicture(member.gear(gearParts[k + 1]).tag());
}

void DiLaoJueSeXuanZe::XuanZeJueSe() {
  cue("select");
  diLaoJueSeXinXiZhuangBeiJie->choose(*this);
}

// --- The party ----------------------------------------------------------------------------------------------------

void DiLaoJueSeXinXiZhuangBeiJieMian::ShuaXinXianShi() {
  tellOnce(SavedInt("JueSeXinXiDiLaoTiShi"), TiShiJieMian);
  std::vector<int> here;
  for (int place = 0; place < dungeon::partyPlaces; ++place)
    if (Hero{place}.here()) here.push_back(place);
  RenShu = static_cast<int>(here.size());
  rebuild(jsl, JueSeLanMuTi, JueSeLanFuWuTi, RenShu, Cells{1, {35, -35}, {0, -80}}, [&](DiLaoJueSeXuanZe& button, int k) {
    button.JueSeHaoMa = here[static_cast<size_t>(k)];
    button.diLaoJueSeXinXiZhuangBeiJie = *this;
    button.ShuaXinXianShi();
  });
  alone->show(RenShu == 1);
  JueSeXuanZeXianShi(0);
  if (!jsl.empty()) XuanZeJieKuang->place = jsl.front()->object().place;
  CangKuShuaXin();
}

void DiLaoJueSeXinXiZhuangBeiJieMian::choose(const DiLaoJueSeXuanZe& button) {
  XuanZeJieKuang->place = button.object().place;
  JueSeXuanZeXianShi(button.JueSeHaoMa);
  markCells();
}

void DiLaoJueSeXinXiZhuangBeiJieMian::JueSeXuanZeXianShi(int JueSeHaoMa) {
  closeDetails();
  QueRenLiDuiJieMian->hide();
  const Hero member{JueSeHaoMa};
  const bool here = member.here();
  if (here) DangQianXuanZeJueSeHaoMa = JueSeHaoMa;
  JueSeShuXingGuanLi& of = *sibling<JueSeShuXingGuanLi>();
  of.DiLao_HuoQuZuiDaZhaungTai(JueSeHaoMa);
  const Record record(member.tag().get());

  const auto number = [](int value) { return std::to_string(value); };
  const std::string texts[] = {outOf(member.health(), of.JS_MHP),
                               outOf(member.mana(), of.JS_MMP),
                               number(of.JS_ATK),
                               number(of.JS_INT),
                               number(of.JS_DEF),
                               number(of.JS_MAC),
                               number(of.luck()) + "%",
                               number(of.steps()) + "格",
                               number(of.JS_Exp) + "/" + number(of.NextExp),
                               record.text("NAME") + " Lv" + number(of.JS_LV)};
  for (size_t k = 0; k < std::size(texts); ++k) JiChuShuXingText[k]->set(here ? texts[k] : "-");
  JiChuShuXingText[Numbers::partySize]->set(RenShu >= dungeon::partyPlaces ? "队伍已满!"
                                                                           : "队伍:" + number(RenShu) + "/5");
  JiChuShuXingText[Numbers::kills]->set(number(of.JS_ShaDiShu));
  const float bars[] = {ratio(record.integer("MHP"), 383), ratio(of.JS_MMP, 1000),
                        ratio(record.integer("ATK"), 150), ratio(record.integer("INT"), 150),
                        ratio(record.integer("DEF"), 150), ratio(record.integer("MAC"), 150),
                        ratio(of.luck(), 100),              ratio(of.steps(), 10),
                        ratio(of.JS_Exp, of.NextExp),      ratio(of.JS_ShaDiShu, 255)};
  for (size_t k = 0; k < std::size(bars); ++k) JiChuShuXingSlider[k]->value = here ? bars[k] : 0;

  for (size_t k = 0; k < JiNengText.size(); ++k) {
    const std::string& name = k < 12 ? of.JS_JiNengName[k] : of.JS_BeiDongCiTiaos[k - 12];
    JiNengText[k]->set(here && !name.empty() ? name : "--");
  }
  showSkills();

  for (size_t part = 0; part < gearParts.size(); ++part) {
    const Piece piece = here ? member.gear(gearParts[part]).read() : Piece();
    ZhuangBeiTuPianXianShi(static_cast<int>(part), piece.tag, piece.refine);
  }
  JueSeZhuangBeiLeiXingText[Usable::weapon]->set("武器类型:" + record.text("WeaponType"));
  JueSeZhuangBeiLeiXingText[Usable::armour]->set("护甲类型:" + record.text("BodyType"));
  for (const Ref<DiLaoJueSeXuanZe>& button : jsl)
    if (button->JueSeHaoMa == JueSeHaoMa) button->HPMPShuaXin();
}

void DiLaoJueSeXinXiZhuangBeiJieMian::ZhuangBeiTuPianXianShi(int tag, const std::string& ZhuangBeiTag, int JingLian) {
  const auto part = static_cast<size_t>(tag);
  ZhuangBeiTuPian.at(part)->picture = gearPicture(ZhuangBeiTag);
  ZhuangBeiXiYouDuImage.at(part)->tint = worthOf(GearRecord(ZhuangBeiTag).quality(), static_cast<float>(JingLian)).color;
}

void DiLaoJueSeXinXiZhuangBeiJieMian::HuiFuZhuangTai(int JueSeHaoMa) { dungeon::restore(JueSeHaoMa); }

// --- What a member can do, and who he is --------------------------------------------------------------------------

// Empty places take no room.
void DiLaoJueSeXinXiZhuangBeiJieMian::showSkills() {
  JiNengJieShaoJieMian->hide();
  for (const Ref<Text>& name : JiNengText)
    if (Object* button = name->object().parent()) button->show(name->text != "--");
  for (const Ref<Object>& grid : skillGrids)
    if (grid) arrange(*grid, 3, {46, 6});
  if (skillGrids[0]) layOut(*skillGrids[0]->parent());
}

void DiLaoJueSeXinXiZhuangBeiJieMian::JiNengJieShao(int tag) {
  NameTag = Hero{DangQianXuanZeJueSeHaoMa}.tag();
  const bool skill = tag < 12;
  const int known = skill ? Record(NameTag).integer("SKILL", tag)
                          : numbers().JS_BeiDongTag.at(static_cast<size_t>(tag - 12));
  JiNengJieShaoJieMian->show(known != 0);
  if (known == 0) return;
  JiNengJieShaoText->set(skill ? SkillRecord(known).description() +
                                     "\r\n<color=green>强化效果:技能基础(伤害/回复)效果额外增加" +
                                     std::to_string(5 * SavedInt(NameTag, "_SKILL_", tag, "_Lv")) + "%</color>"
                               : std::string(passiveText(known)));
}

void DiLaoJueSeXinXiZhuangBeiJieMian::JueSeJieShaoJieMian() {
  NameTag = Hero{DangQianXuanZeJueSeHaoMa}.tag();
  const Record record(NameTag);
  const auto base = [&record](const char* field) { return static_cast<float>(record.integer(field)); };
  const auto green = [](const std::string& text) { return "(<color=green>" + text + "</color>)"; };
  const auto line = [&](const char* label, const char* field, float most) {
    return label + std::to_string(record.integer(field)) + green(rounded(base(field) / 100 * most, 1));
  };
  const std::string& story = record.text("JueSeJieShao");
  const float health = base("MHP") / 255 * 0.5f + base("DEF") / 100 * 0.25f + base("MAC") / 100 * 0.25f;
  const std::string lines[] = {"角色背景:" + (story.empty() ? std::string("待定") : story),
                               "HP:" + std::to_string(record.integer("MHP")) + green(std::to_string(whole(health * 50))),
                               "MP:" + std::to_string(whole(base("ATK") * 1.275f + base("INT") * 1.275f)),
                               line("武力:", "ATK", 10),
                               line("智力:", "INT", 10),
                               line("物防:", "DEF", 5),
                               line("魔防:", "MAC", 5),
                               "暴击:" + std::to_string(record.integer("CS")),
                               "移动:" + std::to_string(record.integer("MOVE"))};
  for (size_t k = 0; k < JueSeJieShaoJieMianText.size(); ++k) JueSeJieShaoJieMianText[k]->set(lines[k]);
}

// --- Leaving ------------------------------------------------------------------------------------------------------

void DiLaoJueSeXinXiZhuangBeiJieMian::LiDuiButton() {
  const Record record(Hero{DangQianXuanZeJueSeHaoMa}.tag().get());
  QueRenLiDuiJieMianTaext->set("确认要" + record.text("NAME") + "离队吗?");
}

void DiLaoJueSeXinXiZhuangBeiJieMian::QueRenLiDui() {
  const std::string name = Record(Hero{DangQianXuanZeJueSeHaoMa}.tag().get()).text("NAME");
  if (!dungeon::dismiss(DangQianXuanZeJueSeHaoMa)) return tell("你要放弃了吗!");
  tell(name + "已离开队伍!");
  ShuaXinXianShi();
}

void DiLaoJueSeXinXiZhuangBeiJieMian::tell(const std::string& text) {
  TiShiKuangText->set(text);
  if (TiShiKuang) TiShiKuang->show();
}

COMPONENT(DiLaoJueSeXuanZe, JueSeHaoMa, TouXiang, WuQiTuPian, FuWuQiTuPian, worn, ShengMingFaLiSlider, points, who,
          DengJi, state, XuanZeJueSe)
COMPONENT(DiLaoJueSeXinXiZhuangBeiJieMian, JueSeLanMuTi, JueSeLanFuWuTi, XuanZeJieKuang, alone, JiChuShuXingText,
          JiChuShuXingSlider, JiNengText, skillGrids, ZhuangBeiTuPian, ZhuangBeiXiYouDuImage, JueSeZhuangBeiLeiXingText,
          JueSeZhuangBeiGeZi, JiNengJieShaoJieMian, QueRenLiDuiJieMian, TiShiKuang, TiShiJieMian, JiNengJieShaoText,
          QueRenLiDuiJieMianTaext, TiShiKuangText, JueSeJieShaoJieMianText, CangKuYuZhiTi, FuWuTi,
          XuanZeJieKuang_CangKu, XuanZeJieKuang_JuwSeZhuangBei, CangKuFuZhong, CangKuFuZhongSlider, sellAll,
          WuPinXianShiJieMian, WuPinXianShiJieMianText_ZhuangBei, ZhuangBeiJieMianAnNiu, traits, misfit, sellTreasure,
          WuPinXianShiJieMianText_DaoJu, DaoJuJieMianAnNiu, thingPicture, thingFor, thingDoes, ShuaXinXianShi,
          JueSeXuanZeXianShi, JiNengJieShao, JueSeJieShaoJieMian, HuiFuZhuangTai, LiDuiButton, QueRenLiDui,
          CangKuShuaXin, XuanZeWuPinXianShi_CangKu, XuanZeWuPinXianShi_JueSe, closeDetails, ZhuangBeiDaoJueSe,
          ZhuangBeiXieXia, DaoJuShiYong, DaoJuChuShou, askToSell,
          ZhuangBeiChuShou, YiJianChuShou)
