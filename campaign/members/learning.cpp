#include "campaign/members/learning.h"

#include <algorithm>
#include <set>

#include "combat/attributes/calculator.h"
#include "data/tables.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "platform/scene/markup.h"
#include "roster/portraits.h"
#include "store/cells.h"
#include "store/class_tree.h"
#include "store/trial.h"

namespace {

// In the units of the page.
constexpr Cells spots{static_cast<int>(lessons::levels.size()), {-376, 234}, {188, -168}};
constexpr Vec2 spotSize{168, 150};

int columnOf(const lessons::Lesson& lesson) {
  return static_cast<int>(std::ranges::find(lessons::levels, lesson.level) - lessons::levels.begin());
}

std::string nameOf(int skill) { return SkillRecord(skill).name(); }

Picture pictureOf(int skill) { return Game::current().pictures.find("JiNengImage/" + nameOf(skill), "JiNengImage/Null"); }

// What a skill is in this hero's hands.
struct Use {
  int power, blows, reach, mana, wait;
};

Use useOf(const roster::Member& member, int skill) {
  JueSeShuXingGuanLi of;
  of.HuoQuZuiDaZhaungTai(member.place());
  const auto held = std::ranges::find(of.JS_JiNengDaiHao, skill);
  const bool hidden = held == of.JS_JiNengDaiHao.end();  // he has no room for it
  const auto slot = hidden ? size_t{roster::skillSlots} : static_cast<size_t>(held - of.JS_JiNengDaiHao.begin());
  if (hidden) of.JiNengCunRu(skill, roster::skillSlots);
  const Record object(skill, skillObjects());
  const bool fan = object.integer("motion") == 1;  // one shot for each of several targets
  return {of.JS_JiNengWeiLi[slot], (fan ? 1 : 1 + object.integer("copies")) * std::max(1, object.integer("repeats")),
          of.JS_JiNengGongJiFanWei[slot], of.JS_JiNengHaoLan[slot], SkillRecord(skill).integer("CD")};
}

std::set<int> skillsOf(const roster::Member& member) {
  JueSeShuXingGuanLi of;
  of.HuoQuZuiDaZhaungTai(member.place());
  return {of.JS_JiNengDaiHao.begin(), of.JS_JiNengDaiHao.begin() + roster::skillSlots};
}

// What he would lose by learning a skill: its weaker form, or what a friend taught him if that finds no room any more.
int lostFor(const roster::Member& member, int skill) {
  const std::set<int> before = skillsOf(member);
  const Trial trial;
  lessons::put(member, skill);
  const std::set<int> after = skillsOf(member);
  const auto lost = std::ranges::find_if(before, [&after](int each) { return each != 0 && !after.contains(each); });
  return lost == before.end() ? 0 : *lost;
}

// Where he gets the skill that he lacks for a lesson: some come with a class that he can still take up.
std::string whoBrings(const roster::Member& member, const lessons::Lesson& lesson) {
  const int skill = lesson.after;
  const bool needless = lessons::knows(member, lesson.skill) || lessons::outgrown(member, lesson.skill);
  if (skill == 0 || needless || lessons::knows(member, skill)) return "";
  for (const classes::Path& path : classes::paths) {
    auto step = std::ranges::find(path.steps, member.profession().get());
    while (step != path.steps.end() && ++step != path.steps.end())
      for (int k = 0; ProfessionRecord(*step).skill(k) != 0; ++k)
        if (ProfessionRecord(*step).skill(k) == skill)
          return "\n转职" + ProfessionRecord(*step).name() + "，就会" + nameOf(skill) + "。";
  }
  return "";
}

}  // namespace

// --- One skill of the page ----------------------------------------------------------------------------------------

void JiNengButton::GengXin(int DangQiangJueSeHaoMa) {
  const roster::Member member(DangQiangJueSeHaoMa);
  const bool known = lessons::knows(member, lesson.skill), grown = member.level() >= lesson.level;
  JiNengText[Line::name]->set(nameOf(lesson.skill));
  JiNengText[Line::state]->set(known    ? "已掌握"
                               : !grown ? colored("red", "Lv:" + std::to_string(lesson.level))
                                        : colored("green", "可习得"));

  const bool outgrown = !known && lessons::outgrown(member, lesson.skill);
  const bool prepared = lesson.after == 0 || lessons::knows(member, lesson.after);
  const bool called = lesson.profession.empty() || member.profession() == lesson.profession;
  std::string lacking;
  if (outgrown) lacking = "已有更强的";
  else if (!known && !called) lacking = "限" + ProfessionRecord(lesson.profession).name();
  else if (!known && !prepared) lacking = "需" + nameOf(lesson.after);
  else if (!known && !lessons::hasRoom(member, lesson.skill)) lacking = "技能已满";
  needs->set(lacking);
  JiNengText[Line::state]->object().show(lacking.empty());

  const std::string sum = std::to_string(lesson.funds) + (lesson.books > 0 ? " 书" + std::to_string(lesson.books) : "");
  price->set(known || outgrown ? "" : lesson.cost().canPay() ? sum : colored("red", sum));
  const bool near = known || (grown && lacking.empty());
  picture->picture = pictureOf(lesson.skill);
  picture->tint = near ? Color() : Color().faded(0.45f);
  sibling<Button>()->look = known ? "tab-on" : near ? "button" : "tab";
  open = prepared || known || outgrown;
}

void JiNengButton::XuanZe() { jiNengXueXi->XuanZeJiNeng(*this); }

void JiNengButton::onDraw(Canvas& canvas, const Spot& spot, float opacity) {
  if (steps == 0) return;
  const float unit = spot.size.x / object().size.x;
  const float length = static_cast<float>(steps) * spots.step.x - spotSize.x;
  const Spot line{spot.middle - Vec2{(spotSize.x + length) / 2 * unit, 0}, Vec2{length, 5} * unit};
  canvas.fill(line, Game::current().theme.color(open ? "gold" : "gold-dark").faded(opacity));
}

// --- The page -----------------------------------------------------------------------------------------------------

void JiNengXueXi::say(const std::string& hint) {
  TiShiWenZiXinXi->set(hint);
  if (!anim) return;
  anim->set("state", false);  // so that it pops up again
  anim->set("state", true);
}

void JiNengXueXi::GengXinXianShi(int JueSeHaoMa) {
  const roster::Member member(JueSeHaoMa);
  DangQiangJueSeHaoMa = JueSeHaoMa;
  WenZiXinXi[Told::pupil]->set(member.record().text("NAME") + " Lv:" + std::to_string(member.level()));
  WenZiXinXi[Told::books]->set("技能书剩余:" + std::to_string(ItemRecord("JiNengShu").owned()));
  JueSeTouXiang->picture = portraitOf(member.tag());

  DangQianXuanZeZhiYeTag = lessons::pageFor(member.record());
  const auto page = lessons::onPage(DangQianXuanZeZhiYeTag);
  rebuild(jiNengButton, entry, GeLeiXingJiNengKuang, static_cast<int>(page.size()), spots,
          [&](JiNengButton& button, int k) {
            const lessons::Lesson& lesson = page[static_cast<size_t>(k)];
            const int column = columnOf(lesson);
            const auto before = std::ranges::find(page, lesson.after, &lessons::Lesson::skill);
            button.lesson = lesson;
            button.steps = before == page.end() ? 0 : column - columnOf(*before);
            button.object().place = spots.place(lesson.row * spots.columns + column);
            button.jiNengXueXi = *this;
            button.GengXin(JueSeHaoMa);
          });
}

void JiNengXueXi::ChuShiHuaJieMian() {
  GeLeiXingJiNengKuang->hide();
  for (const Ref<Object>& part : JiNengJieShaoKuang) part->hide();
  chosen->hide();
  say("需要学习些新的技能吗?");
}

void JiNengXueXi::XuanZeZhiYeJiNeng() {
  const bool any = DangQianXuanZeZhiYeTag != lessons::noPage;
  GeLeiXingJiNengKuang->show(any);
  howToLearn->show(any);
  noLessons->show(!any);
  if (!any) say("该角色无法学习技能");
}

void JiNengXueXi::XuanZeJiNeng(const JiNengButton& button) {
  lesson_ = button.lesson;
  chosen->place = button.object().place;
  chosen->show();
  const SkillRecord skill(lesson_.skill);
  const std::string& kind = skill.text("Type");
  const int form = skill.integer("ATFORM");
  picture->picture = pictureOf(lesson_.skill);
  WenZiXinXi[Told::effect]->set(colored("green", skill.name()) + ":" + skill.description());
  if (form == 2) WenZiXinXi[Told::form]->color = Color::hsv(0.84f, 1, 1);
  WenZiXinXi[Told::form]->set(form == 3 ? colored("white", "真实") : form == 2 ? "法术" : colored("red", "物理"));
  if (kind == "召唤") WenZiXinXi[Told::kind]->color = Color::hsv(0.52f, 1, 1);
  WenZiXinXi[Told::kind]->set(kind == "恢复"   ? colored("green", "恢复")
                              : kind == "召唤" ? "召唤"
                                               : colored("red", "输出"));
  WenZiXinXi[Told::level]->set("LV:" + std::to_string(lesson_.level));
  WenZiXinXi[Told::price]->set(colored("yellow", std::to_string(lesson_.funds)) + "军资和" +
                               colored("green", "技能书") + "*" + std::to_string(lesson_.books));
  compare();
  JiNengJieShaoKuang[Part::details]->show();

  const roster::Member member(DangQiangJueSeHaoMa);
  const std::string why = lessons::objection(member, lesson_);
  say(why.empty() ? "需要学习" + colored("green", skill.name()) + "这个技能吗?" : why + whoBrings(member, lesson_));
  for (const size_t answer : {Part::learn, Part::leave}) JiNengJieShaoKuang[answer]->show(why.empty());
}

// The skill as this hero would use it, beside the one that it takes the place of.
void JiNengXueXi::compare() {
  const roster::Member member(DangQiangJueSeHaoMa);
  const bool known = lessons::knows(member, lesson_.skill);
  const bool needless = known || lessons::outgrown(member, lesson_.skill);
  const int old = needless ? 0 : lostFor(member, lesson_.skill);
  const bool added = !needless && old == 0 && lessons::hasRoom(member, lesson_.skill);
  givesWay->set(old != 0 ? "替换 " + nameOf(old) : added ? "新的技能，不替换别的" : "");
  const Use before = old != 0 ? useOf(member, old) : Use{};
  const Trial trial;
  if (!known) lessons::put(member, lesson_.skill);
  const Use after = useOf(member, lesson_.skill);
  const Use& from = old != 0 ? before : after;
  numbers->set({{"威力", from.power, after.power},
                {"连击", from.blows, after.blows},
                {"射程", from.reach, after.reach},
                {"法力", from.mana, after.mana, true},
                {"冷却", from.wait, after.wait, true}});
  if (old == 0) numbers->after->set("");  // there is nothing to compare with
}

void JiNengXueXi::QueRenXueXi() {
  const lessons::Outcome outcome = lessons::learn(roster::Member(DangQiangJueSeHaoMa), lesson_);
  cue(outcome.learned ? "levelup" : "refuse");
  say(outcome.says);
  for (const size_t answer : {Part::learn, Part::leave}) JiNengJieShaoKuang[answer]->hide();
  if (!outcome.learned) return;
  GengXinXianShi(DangQiangJueSeHaoMa);
}

void JiNengXueXi::QuXiaoXueXi() {
  say("已取消选择");
  for (const Ref<Object>& part : JiNengJieShaoKuang) part->hide();
  chosen->hide();
}

COMPONENT(JiNengButton, JiNengText, needs, price, picture, XuanZe)
COMPONENT(JiNengXueXi, WenZiXinXi, JueSeTouXiang, picture, entry, chosen, GeLeiXingJiNengKuang, noLessons, howToLearn,
          JiNengJieShaoKuang, givesWay, numbers, anim, TiShiWenZiXinXi, ChuShiHuaJieMian, XuanZeZhiYeJiNeng,
          QueRenXueXi, QuXiaoXueXi)
