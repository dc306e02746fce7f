#include "roster/classes.h"

#include <algorithm>

#include "roster/lessons.h"
#include "store/formulas.h"

namespace classes {
namespace {

constexpr int searchedCells = 24;  // of the warehouse, for armour that is taken off

// Which step of its line a class is: 0 to 2, or -1 outside the tree.
int stepOf(std::string_view profession) {
  for (const Path& path : paths)
    for (size_t step = 0; step < path.steps.size(); ++step)
      if (path.steps[step] == profession) return static_cast<int>(step);
  return -1;
}

bool follows(std::string_view from, std::string_view to) {
  return std::ranges::any_of(paths, [&](const Path& path) {
    return (path.steps[0] == from && path.steps[1] == to) || (path.steps[1] == from && path.steps[2] == to);
  });
}

// The hero's own passives, and those of the class in the places between.
void renewPassives(const roster::Member& member, std::string_view profession) {
  const Record record = member.record();
  std::array<int, roster::passiveSlots> own{};
  for (int k = 0; int& passive : own) passive = record.integer("BeiDong", k++);
  const auto all = YuZhiShuju::HuoQuZhiYeBeiDongJiNeng(profession, own);
  for (int k = 0; const int passive : all) member.passive(k++) = passive;
}

}  // namespace

int lineOf(std::string_view profession) {
  for (const Path& path : paths)
    if (std::ranges::find(path.steps, profession) != path.steps.end()) return path.line;
  return -1;
}

Verdict judge(std::string_view from, int level, std::string_view to) {
  const int step = stepOf(from);
  if (step < 0 || step > 1) return {0, "该角色无法转职!"};
  const int stage = step + 1;
  if (const int needed = stages[static_cast<size_t>(stage)].level; level < needed)
    return {0, "角色等级没到" + std::to_string(needed) + "级" + (from == "ZhongZhuangFangHuZhe" ? "" : "!")};
  if (!follows(from, to)) return {0, "角色不能转到此职业。沿着线，一级一级地转。"};
  return {stage, "角色可转职"};
}

int inReach(const roster::Member& member) {
  if (!isHero(member.record())) return 0;
  int count = 0;
  for (const Path& path : paths)
    for (const size_t step : {1, 2})
      if (const int stage = judge(member.profession(), member.level(), path.steps[step]).stage; stage != 0)
        count += ItemRecord(stages[static_cast<size_t>(stage)].proof).owned() > 0;
  return count;
}

bool allows(std::string_view armourType, const GearRecord& armour, const JueSeShuXingGuanLi& numbers) {
  return armour.type() == armourType || numbers.JS_QuanHuJiaLeiXing || armour.integer("BuShouXianZhi") == 1;
}

void take(const roster::Member& member, std::string_view profession) {
  const ProfessionRecord record(profession);
  member.profession() = profession;
  for (int k = 0; k <= 8 && record.skill(k) != 0; ++k) lessons::give(member, record.skill(k));
  renewPassives(member, profession);
  const Place armour = member.gear("JueSeHuJia");
  const GearRecord worn(armour.tag());
  if (worn.kind() != "武器") {
    if (worn.type() == record.armourType()) return;
  } else {
    JueSeShuXingGuanLi numbers;
    numbers.HuoQuZuiDaZhaungTai(member.place());
    if (numbers.JS_ShuangWuQi) return;
  }
  if (const int cell = firstFree(warehouseCell, searchedCells); cell >= 0) movePiece(armour, warehouseCell(cell));
}

Outcome change(const roster::Member& member, std::string_view profession) {
  const int stage = isHero(member.record()) ? judge(member.profession(), member.level(), profession).stage : 0;
  if (stage == 0) return {false, "请正确选择!"};
  if (!Cost().item(stages[static_cast<size_t>(stage)].proof, 1).pay())
    return {false, "转职所需材料不足!\r\n 转职材料可在商店刷出来或者在斗技场获取!"};
  take(member, profession);
  return {true,
          member.record().text("NAME") + " 已转职为<color=green>" + ProfessionRecord(profession).name() + "</color>"};
}

}  // namespace classes
