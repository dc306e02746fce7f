#include "campaign/setup/companion.h"

#include "campaign/map/formation.h"
#include "combat/attributes/calculator.h"
#include "platform/object.h"
#include "platform/random.h"
#include "roster/portraits.h"
#include "roster/recruits.h"
#include "store/cells.h"
#include "store/roster.h"
#include "store/trial.h"

namespace {

void join(int place, std::string_view unit, bool luckyGear) {
  const Record record(unit);
  roster::Recruit recruit;
  recruit.tag = unit;
  for (size_t part = 0; part < recruit.gear.size(); ++part)
    recruit.gear[part] = Piece(record.text(gearFields[part]), 95);
  if (luckyGear) {
    for (Piece& piece : recruit.gear) piece.enhance = rng().between(0, 1);
    for (Piece& piece : recruit.gear) piece.refine = rng().between(95, 109);
  }
  roster::join(place, recruit);
}

}  // namespace

bool companion::willing(std::string_view hero) {
  return roster::recruited(hero) == 1 || SavedInt(hero, "_ZhaoMuTiYan") == 1;
}

void companion::setOut(std::string_view hero) {
  join(0, roster::protagonist, true);
  roster::formation(formation::leader) = 0;
  join(1, hero, false);
  roster::formation(formation::isPet(hero) ? formation::pet : 1) = 1;
  roster::setHired(hero, roster::hiredByPlayer);
}

namespace {

// His numbers as he would set out, and what he can do.
std::string strengths(std::string_view hero) {
  const Trial trial;
  companion::setOut(hero);
  JueSeShuXingGuanLi has;
  has.HuoQuZuiDaZhaungTai(1);
  std::string text = "生命 " + std::to_string(has.JS_MHP) + "　物攻 " + std::to_string(has.JS_ATK) + "　魔攻 " +
                     std::to_string(has.JS_INT) + "　物防 " + std::to_string(has.JS_DEF) + "　魔防 " +
                     std::to_string(has.JS_MAC) + "　移动 " + std::to_string(has.JS_MOVE) + "\n";
  text += "占统帅点 " + std::to_string(formation::pointsUsed()) + "/" + std::to_string(formation::pointsOf(0)) + "　技能";
  const roster::Member member(1);
  for (int slot = 0; slot < roster::skillSlots; ++slot)
    if (member.skill(slot) != 0) text += " " + SkillRecord(member.skill(slot)).name();
  return text;
}

}  // namespace

void CompanionCard::choose() { page->XuanZe(number); }

void YingXiongXuanZe::ShuaXinXianShi() {
  rebuild(cards, card, cardRows, static_cast<int>(firstCompanions.size()), Cells{10, {-306, 118}, {68, -112}},
          [this](CompanionCard& shown, int k) {
            const std::string& hero = firstCompanions[static_cast<size_t>(k)];
            const bool free = companion::willing(hero);
            shown.number = k;
            shown.page = *this;
            shown.JueSeName->set(Record(hero).text("NAME"));
            shown.JueSeTouXiang->picture = portraitOf(hero);
            shown.JueSeXinXi->set(free ? "" : "未招募");
            shown.profession->set(free ? ProfessionRecord(Record(hero).text("PRO")).name() : "");
            shown.object().get<Button>()->interactable = free;
            shown.object().opacity = free ? 1.0f : 0.5f;
          });
}

void YingXiongXuanZe::XuanZe(int Tag) {
  CurrentNameTag = firstCompanions[static_cast<size_t>(Tag)];
  const Record hero(CurrentNameTag);
  XinXiText->set("确认选择" + hero.text("NAME") + "(" + ProfessionRecord(hero.text("PRO")).name() + ")开始冒险吗?");
  portrait->picture = portraitOf(CurrentNameTag);
  story->set(hero.text("JueSeJieShao"));
  numbers->set(strengths(CurrentNameTag));
  XinXiTiShiKuang->show();
}

void YingXiongXuanZe::QueRenButton() {
  companion::setOut(CurrentNameTag);
  ZuiZhongXinXiText->set(Record(CurrentNameTag).text("NAME") + "已加入你的队伍,现在开始你的冒险吧!");
}

COMPONENT(CompanionCard, JueSeTouXiang, JueSeName, JueSeXinXi, profession, choose)
COMPONENT(YingXiongXuanZe, card, cardRows, CurrentNameTag, XinXiTiShiKuang, XinXiText, story, numbers, portrait,
          ZuiZhongXinXiText, ShuaXinXianShi, XuanZe, QueRenButton)
