#include "hub/home/character.h"

#include <algorithm>

#include "combat/attributes/calculator.h"
#include "hub/home/warehouse.h"
#include "hub/price.h"
#include "hub/scene_b.h"
#include "inventory/learning.h"
#include "inventory/use.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "platform/scene/layout.h"
#include "store/account.h"
#include "store/catalogue.h"
#include "store/cells.h"
#include "store/cost.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/warehouse.h"

namespace {

constexpr std::string_view player = "PLAYEY";

Picture faceOf(std::string_view who) {
  return Game::current().pictures.find("TouXiang/" + (who == player ? "玩家" : Record(who).text("NAME")), "TouXiang/Null");
}

Picture figureOf(std::string_view who) {
  const Record record(who);
  Pictures& pictures = Game::current().pictures;
  if (who == player) return pictures.find("QuanShenTu/玩家 " + Record("PLAYEY_DaTa").text("WeaponType"));
  if (record.integer("DaTu") != 1) return faceOf(who);
  return pictures.find("QuanShenTu/" + record.text("NAME"), "TouXiang/Null");
}

}  // namespace

void WanJiaShuXingJieMian::DaKai() {
  JiNengTiShiKuang->hide();
  ShuaXinXianShi(std::string(player));
}

// Whatever changes the character, here or in the warehouse, is seen at once.
void WanJiaShuXingJieMian::onSaveChange() {
  if (object().active() && !NameTag.empty()) ShuaXinXianShi(std::string(NameTag));
}

void WanJiaShuXingJieMian::ShuaXinXianShi(const std::string& _NameTag) {
  NameTag = _NameTag;
  wanJiaCangKu->CurrentNameTag = NameTag;
  ChongShengButton->show(NameTag == player);
  TouXiang->picture = figureOf(NameTag);
  MaxSp = consumables::mostSkillPoints();
  const SavedInt points(money::skillPoints);
  if (points > MaxSp) points = MaxSp;

  const Record record(NameTag + "_DaTa");
  JiBenXinXi[About::name]->set(record.text("NAME"));
  JiBenXinXi[About::level]->set(std::to_string(account::level()));
  JiBenXinXi[About::profession]->set(ProfessionRecord(record.text("PRO")).name());
  JiBenXinXi[About::points]->set(std::to_string(points) + "/" + std::to_string(MaxSp));
  JiBenXinXi[About::weapon]->set(record.text("WeaponType"));
  for (size_t k = 0; const growth::Attribute& of : growth::attributes) {
    const int value = growth::value(NameTag, of);
    JiBenXinXi[About::values + k]->set(std::to_string(value));
    ZuiDaShuXingZhiText[k]->set(std::to_string(growth::most(NameTag, of)));
    ShuXingSlider[k]->value = static_cast<float>(value) / static_cast<float>(of.scale);
    showPrice(prices[k], of, 1);
    showPrice(pricesOf10[k], of, 10);
    ++k;
  }

  for (size_t k = 0; k < ZhuDongJiNengText.size(); ++k) {
    const int place = static_cast<int>(k), level = books::level(NameTag, books::active, place);
    const int skill = books::known(NameTag, books::active, place);
    ZhuDongJiNengText[k]->set(skill == 0 ? "-" : SkillRecord(skill).name());
    for (size_t star = 0; star < 5; ++star)
      ZhuDongXingJi[k * 5 + star]->show(skill != 0 && level <= books::highestLevel && static_cast<int>(star) < level);
    closeGaps(*ZhuDongXingJi[k * 5]->parent());
  }
  JueSeShuXingGuanLi numbers;
  numbers.JS_NameTag = record.tag();  // some passives need a weapon or a piece of armour
  numbers.Weapontag = record.text("WEAPON");
  numbers.Bodytag = record.text("BODY");
  numbers.Accessoriestag = record.text("ACCESSORIES");
  for (size_t k = 0; k < BeiDongJiNengText.size(); ++k) {
    const int passive = books::known(NameTag, books::passive, static_cast<int>(k));
    BeiDongJiNengText[k]->set(passive == 0 ? "-" : numbers.passiveShown(passive));
  }
}

// Golden when it can be bought now.
void WanJiaShuXingJieMian::showPrice(const Ref<Text>& text, const growth::Attribute& of, int points) {
  const growth::Answer answer = growth::obstacle(NameTag, of, points);
  text->set(answer == growth::Answer::highest ? "上限" : std::to_string(growth::price(NameTag, of, points)));
  text->color = Game::current().theme.color(answer == growth::Answer::done       ? "gold"
                                            : answer == growth::Answer::noPoints ? "bad"
                                                                                 : "text-soft");
}

void WanJiaShuXingJieMian::explain(const char* kind, std::string_view about, const std::string& more) {
  JiNengTiShiKuang->show(JiNengTag != 0);
  JiNengTiShiText[Tip::kind]->set(kind);
  JiNengTiShiText[Tip::about]->set(std::string(about));
  JiNengTiShiText[Tip::more]->set(more);
}

void WanJiaShuXingJieMian::ZhuDongJieShao(int tag) {
  JiNengTag = books::known(NameTag, books::active, tag);
  explain("主动技能", SkillRecord(JiNengTag).description(),
          "<color=green>强化效果:技能基础(伤害/回复)效果额外增加" +
              std::to_string(books::level(NameTag, books::active, tag) * 5) + "%</color>");
}

void WanJiaShuXingJieMian::BeiDongJieShao(int tag) {
  JiNengTag = books::known(NameTag, books::passive, tag);
  explain("被动技能", passiveText(JiNengTag), "");
}

void WanJiaShuXingJieMian::JiaDian(int Tag) { ask(Tag, 1); }
void WanJiaShuXingJieMian::JiaDian_10(int Tag) { ask(Tag, 10); }

void WanJiaShuXingJieMian::ask(int attribute, int points) {
  wanted_ = &growth::attributes.at(static_cast<size_t>(attribute));
  JiaDianFangShi = points == 1 ? 0 : 1;
  const bool steps = wanted_->code == "MOVE", ten = points == 10 && !steps;
  const int most = JueSeShuXingGuanLi::mostSteps;
  const bool vain = steps && growth::steps(NameTag) == most;
  QueRenJiaDianText->set("确认花费" + std::to_string(growth::price(NameTag, *wanted_, points)) + "技能点提升" +
                         (ten ? "10" : "") + wanted_->name + "属性吗?\r\n战役里不算。" +
                         (vain ? "地牢里已经能走" + std::to_string(most) + "格，再多也不算。" : ""));
  shine(*buyNow, !vain && growth::obstacle(NameTag, *wanted_, points) == growth::Answer::done);
  QueRenJiaDianJieMian->show();
}

void WanJiaShuXingJieMian::QueRenJiaDian() {
  if (!wanted_) return;
  const growth::Answer answer = growth::buy(NameTag, *wanted_, JiaDianFangShi == 0 ? 1 : 10);
  cue(answer == growth::Answer::done ? "levelup" : "refuse");
  if (answer == growth::Answer::done) return QueRenJiaDianJieMian->hide();
  QueRenJiaDianText->set(answer == growth::Answer::highest ? "超过上限值无法继续加点!"
                                                           : "剩余技能点不足以升级!\r\n地牢里能赚，技能书也能换。");
}

void WanJiaShuXingJieMian::askForRebirth() {
  QueRenChongShengText->set(
      "你可以消耗一张<color=red>重生石</color>.来重新赋予自己一个全新的角色,但已消耗的技能点无法返回,还请注意,真的确认重生吗?"
      "\r\n书里学会的技能、潜能石提高的上限，也都从头来过。");
  QueRenChongShengJieMian->show();
}

void WanJiaShuXingJieMian::QueRenChongSheng() {
  if (!growth::rebirth()) {
    cue("refuse");
    return QueRenChongShengText->set("你现在没有重生石!");
  }
  for (const Ref<Object>& page : {QueRenChongShengJieMian, hall}) page->hide();
  object().hide();
  _sceneB->ChuangJianJueSeShiJian();
}

void WanJiaShuXingJieMian::TiShi_JiChuShuXing() {
  TiShiJieMian->show();
  TiShiText->set(
      "生命:影响基础生命和生命成长(大)\r\n武力:影响物理攻击成长(大),对基础魔法值(中)\r\n"
      "智力:影响魔法攻击成长(大),对基础魔法值(中)\r\n物防:影响物理防御成长(大)\r\n"
      "魔防:影响魔法防御成长(大)\r\n暴击:影响基础暴击值\r\n移动:影响基础移动力");
}

void WanJiaShuXing_JueSeButton::ShuaXin() {
  NameText->set(SavedText(NameTag, "_NAME").get());
  TouXiang->picture = faceOf(NameTag);
}

void WanJiaShuXing_JueSeButton::XuanZeDangQian() { wanJiaShuXing_JueSeLan->XuanZeJueSe(NameTag); }

void WanJiaShuXing_JueSeLan::ShuaXinXianShi() {
  std::vector<std::string> JueSeKu = GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQuA();
  std::erase_if(JueSeKu, [](const std::string& who) { return roster::recruited(who) != 1; });
  rebuild(jslist, JueSeButton, FuWuTi, static_cast<int>(JueSeKu.size()), Cells{5, {40, -40}, {70, -80}},
          [&](WanJiaShuXing_JueSeButton& button, int k) {
            button.NameTag = JueSeKu[static_cast<size_t>(k)];
            button.wanJiaShuXing_JueSeLan = *this;
            button.ShuaXin();
          });
}

void WanJiaShuXing_JueSeLan::XuanZeJueSe(const std::string& nameTag) {
  wanJiaShuXingJieMian->JiNengTiShiKuang->hide();
  wanJiaShuXingJieMian->ShuaXinXianShi(nameTag);
  JueSeXuanZeJieMian->hide();
}

COMPONENT(WanJiaShuXingJieMian, JiBenXinXi, ZuiDaShuXingZhiText, ShuXingSlider, prices, pricesOf10, ZhuDongJiNengText,
          ZhuDongXingJi, BeiDongJiNengText, JiNengTiShiKuang, JiNengTiShiText, QueRenJiaDianJieMian,
          QueRenChongShengJieMian, TiShiJieMian, QueRenJiaDianText, QueRenChongShengText, TiShiText, buyNow,
          TouXiang, ChongShengButton, hall, wanJiaCangKu, _sceneB, DaKai, ShuaXinXianShi, ZhuDongJieShao,
          BeiDongJieShao, JiaDian, JiaDian_10, QueRenJiaDian, askForRebirth, QueRenChongSheng, TiShi_JiChuShuXing)
COMPONENT(WanJiaShuXing_JueSeButton, NameText, TouXiang, XuanZeDangQian)
COMPONENT(WanJiaShuXing_JueSeLan, JueSeButton, FuWuTi, JueSeXuanZeJieMian, wanJiaShuXingJieMian, ShuaXinXianShi)
