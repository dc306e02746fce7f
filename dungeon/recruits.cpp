#include "dungeon/recruits.h"

#include <algorithm>

#include "combat/attributes/calculator.h"
#include "dungeon/party.h"
#include "inventory/looks.h"
#include "platform/cue.h"
#include "platform/random.h"
#include "roster/portraits.h"
#include "roster/recruits.h"
#include "store/catalogue.h"
#include "store/cells.h"
#include "store/luck.h"
#include "store/roster.h"

namespace {

using dungeon::inParty;

bool killed(std::string_view hero) { return roster::recruited(hero) == roster::killed; }
bool canJoin(std::string_view hero) { return roster::recruited(hero) != 0 && !killed(hero) && !inParty(hero); }

// Nobody comes twice.
std::vector<std::string> drawHeroes() {
  constexpr std::array<size_t, 6> offers = {35, 25, 20, 15, 10, 10};  // by difficulty
  const OwnLuck luck(dungeon::luckHere());
  std::vector<std::string> all = GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQu(), drawn;
  while (drawn.size() < offers[dungeon::difficultyRank()]) drawn.push_back(rng().take(all));
  return drawn;
}

std::string skillText(const SkillRecord& skill) {
  return "<color=yellow>" + skill.name() + "</color>\r\n" + skill.description();
}

}  // namespace

// --- One of them --------------------------------------------------------------------------------------------------

void DiLaoJueSeJiaRuJieMian_JueSeAnNiu::ShuaXinXianShi(bool picksLeft) {
  const Record record(NameTag);
  JueSeTouXiang->picture = portraitOf(NameTag);
  JueSeXinXi[Line::name]->set(record.text("NAME"));
  JueSeXinXi[Line::profession]->set(ProfessionRecord(record.text("PRO")).name());
  JueSeXinXi[Line::abilities]->set(inParty(NameTag)  ? "已在队伍里"
                                   : killed(NameTag) ? "不肯来"
                                                     : SkillRecord(record.integer("SKILL", 0)).name() + "、" +
                                                           std::string(passiveName(record.integer("BeiDong", 0))));
  XuanZeButton->interactable = picksLeft && canJoin(NameTag);
  const bool locked = roster::recruited(NameTag) == 0;
  JieSuoBianZhi->show(locked);
  JueSeXinXi[Line::abilities]->object().show(!locked);
  if (!locked) return;
  const Recruitment asks(NameTag);
  if (!asks.item.empty()) asked->picture = thingPicture(ItemRecord(asks.item).name());
  const int number = std::max(asks.gold, asks.items);
  asked->object().show(number > 0);
  price->set(number > 0 ? std::to_string(number) : "仅限战役");
}

void DiLaoJueSeJiaRuJieMian_JueSeAnNiu::XuanZeJueSe() { diLaoJueSeJiaRuJieMian->JueSeXuanZeXianShi(NameTag); }

// --- All of them --------------------------------------------------------------------------------------------------

void DiLaoJueSeJiaRuJieMian::KaiShi() {
  YiXuanZe = 0;
  call();
}

void DiLaoJueSeJiaRuJieMian::goOn() {
  if (KeJiaRuShu > 0) call();
}

void DiLaoJueSeJiaRuJieMian::leave() {
  KeJiaRuShu = 0;
  object().hide();
}

void DiLaoJueSeJiaRuJieMian::call() {
  object().show();
  const std::vector<std::string> heroes = drawHeroes();
  rebuild(js, offer, FuWuTi, static_cast<int>(heroes.size()), Cells{3, {70, -35}, {140, -50}},
          [&](DiLaoJueSeJiaRuJieMian_JueSeAnNiu& each, int k) {
            each.NameTag = heroes[static_cast<size_t>(k)];
            each.diLaoJueSeJiaRuJieMian = *this;
          });
  offers->toTop();
  ShuaXinXianShi();
  if (anybody()) return tell("未知声音:“请选择你心仪的英雄加入你的队伍吧!”");
  dungeon::coins() += paid;
  tell("这次来的人，没有一个能跟你走。" + (paid > 0 ? std::to_string(paid) + "冒险币退给你了。" : std::string()));
}

bool DiLaoJueSeJiaRuJieMian::anybody() const {
  return std::ranges::any_of(js, [](const auto& each) { return each->XuanZeButton->interactable; });
}

// Who has paid chooses before he leaves, if he can.
void DiLaoJueSeJiaRuJieMian::ShuaXinXianShi() {
  const int left = KeJiaRuShu - YiXuanZe;
  const bool room = dungeon::freePlace() >= 0;
  for (const auto& each : js) each->ShuaXinXianShi(left > 0 && room);
  RenShuXiaaanShiText->set(left < 1 ? "选择完毕!" : room ? "还可选择" + std::to_string(left) + "人" : "队伍已满!");
  TuiChuAnNiu->show(!anybody() || YiXuanZe > 0);
  if (!anybody()) KeJiaRuShu = 0;
}

int DiLaoJueSeJiaRuJieMian::joinsAt() const { return KeJiaRuShu > 1 ? 30 : 2 * dungeon::floor(); }

void DiLaoJueSeJiaRuJieMian::tell(const std::string& text) {
  mark("");
  JueSeXinXiJieMin[Page::hero]->hide();
  JueSeXinXiJieMinText[About::told]->set(text);
  JueSeXinXiJieMin[Page::told]->show();
}

void DiLaoJueSeJiaRuJieMian::mark(const std::string& hero) {
  chosen = hero;
  for (const auto& each : js) each->XuanZeButton->look = each->NameTag == hero ? "tab-on" : "card";
}

void DiLaoJueSeJiaRuJieMian::JueSeXuanZeXianShi(const std::string& nametag) {
  mark(nametag);
  const Record record(nametag + "_DaTa");
  JueSeShuXingGuanLi of;  // no record holds the mana
  of.HuoQuZuiDaZhaungTai(record.tag(), 1, 1, 1, 1, 1, 1);
  const std::array<std::pair<const char*, int>, 8> numbers = {{{"体力", record.integer("MHP")},
                                                               {"法力", of.JS_MMP},
                                                               {"武力", record.integer("ATK")},
                                                               {"智力", record.integer("INT")},
                                                               {"物防", record.integer("DEF")},
                                                               {"魔防", record.integer("MAC")},
                                                               {"暴击", record.integer("CS")},
                                                               {"移动", record.integer("MOVE")}}};
  auto& text = JueSeXinXiJieMinText;
  figure->picture = fullFigureOf(nametag);
  text[About::name]->set(record.text("NAME"));
  text[About::profession]->set(ProfessionRecord(record.text("PRO")).name());
  level->set("Lv" + std::to_string(joinsAt()));
  for (size_t k = 0; k < numbers.size(); ++k)
    text[About::numbers + k]->set(numbers[k].first + std::to_string(numbers[k].second));
  text[About::skill]->set(skillText(SkillRecord(record.integer("SKILL", 0))));
  text[About::passive]->set(std::string(passiveText(record.integer("BeiDong", 0))));
  JueSeXinXiJieMin[Page::hero]->show();
  JueSeXinXiJieMin[Page::told]->hide();
}

void DiLaoJueSeJiaRuJieMian::JueSeJiaRu() {
  if (!dungeon::join(chosen, joinsAt())) {
    cue("refuse");
    return tell("队伍已满,无法加入新队员!");
  }
  YiXuanZe += 1;
  cue("levelup");
  tell("<color=green>" + Record(chosen + "_DaTa").text("NAME") + "</color>已加入队伍!");
  ShuaXinXianShi();
}

COMPONENT(DiLaoJueSeJiaRuJieMian_JueSeAnNiu, JueSeTouXiang, JueSeXinXi, XuanZeButton, JieSuoBianZhi, asked, price,
          XuanZeJueSe)
COMPONENT(DiLaoJueSeJiaRuJieMian, offer, FuWuTi, offers, JueSeXinXiJieMin, JueSeXinXiJieMinText, figure, level,
          RenShuXiaaanShiText, TuiChuAnNiu, KaiShi, leave, JueSeJiaRu)
