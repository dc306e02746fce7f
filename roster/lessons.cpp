#include "roster/lessons.h"

#include <algorithm>

#include "data/tables.h"
#include "platform/scene/markup.h"
#include "store/bands.h"

namespace lessons {
namespace {

std::string green(const std::string& text) { return colored("green", text); }

int weakerForm(int skill) { return SkillRecord(skill).integer("TiHuan"); }

int positionOf(const roster::Member& member, int skill) {
  return firstSlot(roster::skillSlots, [&](int k) { return member.skill(k) == skill; });
}

// Where a new skill goes: to its weaker form, or to the first free position; -1: there is none.
int positionFor(const roster::Member& member, int skill) {
  const int weaker = weakerForm(skill);
  if (const int position = weaker != 0 ? positionOf(member, weaker) : -1; position >= 0) return position;
  return positionOf(member, 0);
}

// A known skill that has grown out of this one, in one step or in several; 0: none.
int strongerForm(const roster::Member& member, int skill) {
  for (int k = 0; k < roster::skillSlots; ++k)
    for (int form = weakerForm(member.skill(k)); form != 0; form = weakerForm(form))
      if (form == skill) return member.skill(k);
  return 0;
}

}  // namespace

int pageFor(const Record& unit) {
  static constexpr std::array<std::string_view, pages> weapons = {"剑", "枪", "", "斧", "弓", "刀", "杖", "火器"};
  static constexpr std::array<std::string_view, 5> onFoot = {"ZhanShi", "QiangShuShi", "WeiShi", "QiangSheng", "WuWeiZhe"};
  const std::string& weapon = unit.text("WeaponType");
  if (weapon == "枪") return std::ranges::find(onFoot, unit.text("PRO")) != onFoot.end() ? 1 : 2;
  const auto page = std::ranges::find(weapons, weapon);
  return weapon.empty() || page == weapons.end() ? noPage : static_cast<int>(page - weapons.begin());
}

std::vector<Lesson> onPage(int page) {
  const Store& lessons = records("lessons");
  std::vector<Lesson> all;
  for (const std::string_view tag : table("lessons").tags()) {
    const Record row(tag, lessons);
    if (row.integer("page") != page) continue;
    all.push_back({row.integer("skill"), row.integer("level"), row.integer("funds"), row.integer("books"),
                   row.integer("after"), row.text("class"), row.integer("row")});
  }
  return all;
}

bool knows(const roster::Member& member, int skill) { return positionOf(member, skill) >= 0; }

bool hasRoom(const roster::Member& member, int skill) { return positionFor(member, skill) >= 0; }

bool outgrown(const roster::Member& member, int skill) { return strongerForm(member, skill) != 0; }

std::string objection(const roster::Member& member, const Lesson& lesson) {
  const std::string name = green(SkillRecord(lesson.skill).name());
  if (knows(member, lesson.skill)) return "我已经掌握了" + name + "这个技能了.";
  if (const int better = strongerForm(member, lesson.skill); better != 0)
    return "我的" + green(SkillRecord(better).name()) + "比" + name + "更强.";
  if (!hasRoom(member, lesson.skill)) return "我会的技能已经太多，记不下新的了。";
  if (!lesson.cost().canPay()) return "军资或技能书数量不足,无法学习这个技能.";
  if (member.level() < lesson.level) return "我的等级还不足以学习这个技能.";
  if (lesson.after != 0 && !knows(member, lesson.after))
    return "需要掌握前置技能" + green(SkillRecord(lesson.after).name()) + "才能学习.";
  if (!lesson.profession.empty() && member.profession() != lesson.profession)
    return "这个技能需要" + green(ProfessionRecord(lesson.profession).name()) + "职业才能学习.";
  return "";
}

int inReach(const roster::Member& member) {
  if (!member.here() || !isHero(member.record())) return 0;
  const auto all = onPage(pageFor(member.record()));
  return static_cast<int>(
      std::ranges::count_if(all, [&](const Lesson& lesson) { return objection(member, lesson).empty(); }));
}

bool anyInReach() {
  return std::ranges::any_of(roster::members(), [](const roster::Member& member) { return inReach(member) > 0; });
}

void put(const roster::Member& member, int skill) {
  if (hasRoom(member, skill)) member.skill(positionFor(member, skill)) = skill;
}

Outcome learn(const roster::Member& member, const Lesson& lesson) {
  if (std::string why = objection(member, lesson); !why.empty()) return {false, std::move(why)};
  lesson.cost().pay();
  const SavedInt position = member.skill(positionFor(member, lesson.skill));
  const int old = position;
  position = lesson.skill;
  std::string says = "已掌握了" + green(SkillRecord(lesson.skill).name()) + "技能";
  if (old != 0) says += ",并替换了技能" + green(SkillRecord(old).name());
  return {true, std::move(says)};
}

void give(const roster::Member& member, int skill) {
  if (!settled(member, skill)) put(member, skill);
}

bool settled(const roster::Member& member, int skill) {
  return knows(member, skill) ||
         firstSlot(roster::skillSlots, [&](int k) { return weakerForm(member.skill(k)) == skill; }) >= 0;
}

}  // namespace lessons
