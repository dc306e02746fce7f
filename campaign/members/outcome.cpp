#include "campaign/members/outcome.h"

#include "combat/attributes/calculator.h"
#include "platform/scene/markup.h"
#include "roster/affinity.h"
#include "store/cost.h"
#include "store/roster.h"
#include "store/run.h"
#include "store/warehouse.h"

namespace {

std::string told(const std::string& text, bool good) { return colored(good ? "green" : "red", text); }

int armyDamage() { return SavedInt("ShiJian_NengLi4") == 1 ? 5 : 0; }

// "军资-10000", "伤害+5%"
std::string change(std::string_view label, int amount) {
  const bool percent = label.ends_with('%');
  if (percent) label.remove_suffix(1);
  return std::string(label) + told((amount > 0 ? "+" : "") + std::to_string(amount) + (percent ? "%" : ""), amount > 0);
}

}  // namespace

Outcome::Outcome(int place) {
  const roster::Member hero(place);
  closeness_ = affinity::of(hero.tag());

  const affinity::Help daily = affinity::dailyHelp();
  Numbers stores{"", true, {{"军资", SavedInt(money::warFunds)}, {"剩余复活次数", run::revivalsLeft()}}};
  for (const char* item : {"TiLiYaoJi", "DaPingHuoLiYaoShui", "JiNengShu", "YingXiongZhiZheng", "JingLianShuiJing"})
    stores.list.emplace_back(ItemRecord(item).name(), ItemRecord(item).owned());
  numbers_.push_back(std::move(stores));
  numbers_.push_back({"", false,
                      {{"每日军资", daily.funds},
                       {"每日焦炭", daily.coke},
                       {"每日军粮", daily.grain},
                       {"全军伤害%", armyDamage()}}});
  describe("你", 0);
  describe(hero.record().text("NAME"), place);

  Names gear{"得到", "交出", {}}, company{"加入：", "离队：", {}};
  for (int cell = 0; cell < warehouse::capacity(); ++cell)
    if (!warehouseCell(cell).empty()) ++gear.count[GearRecord(warehouseCell(cell).tag()).name()];
  for (const roster::Member member : roster::members()) ++company.count[member.record().text("NAME")];
  names_.push_back(std::move(gear));
  names_.push_back(std::move(company));
}

void Outcome::describe(const std::string& name, int place) {
  JueSeShuXingGuanLi of;
  of.HuoQuZuiDaZhaungTai(place);
  numbers_.push_back({name, false,
                      {{"等级", of.JS_LV},
                       {"生命", of.JS_MHP},
                       {"法力", of.JS_MMP},
                       {"物攻", of.JS_ATK},
                       {"魔攻", of.JS_INT},
                       {"物防", of.JS_DEF},
                       {"魔防", of.JS_MAC},
                       {"暴击", of.luck()},
                       {"移动", of.steps()},
                       {"伤害%", percentOf(of.TFShangHaiZengJiaLv) - armyDamage()},
                       {"暴击伤害%", percentOf(of.BaoJiShangHaiJiaCheng)}}});
  Names skills{name + "学会", name + "忘了", {}};
  for (size_t k = 0; k < JueSeShuXingGuanLi::tacticSlot; ++k)
    if (of.JS_JiNengDaiHao[k] != 0) ++skills.count[of.JS_JiNengName[k]];
  for (const int passive : of.JS_BeiDongTag)
    if (passive != 0) ++skills.count[std::string(passiveName(passive))];
  names_.push_back(std::move(skills));
}

std::vector<std::string> Outcome::since(const Outcome& before, bool given) const {
  std::vector<std::string> lines;
  if (closeness_ != before.closeness_)
    lines.push_back("好感 " + told(std::to_string(before.closeness_) + " → " + std::to_string(closeness_),
                                      closeness_ > before.closeness_));
  for (size_t k = 0; k < names_.size(); ++k) {
    auto more = names_[k].count;
    for (const auto& [name, count] : before.names_[k].count) more[name] -= count;
    for (const auto& [name, count] : more) {
      if (count > 0) lines.push_back(told(names_[k].come + name, true));
      if (count < 0 && given) lines.push_back(told(names_[k].go + name, false));
    }
  }
  for (size_t k = 0; k < numbers_.size(); ++k) {
    if (numbers_[k].stores && !given) continue;
    std::string line;
    for (size_t n = 0; n < numbers_[k].list.size(); ++n) {
      const auto& [label, value] = numbers_[k].list[n];
      const int more = value - before.numbers_[k].list[n].second;
      if (more != 0) line += (line.empty() ? "" : "  ") + change(label, more);
      if (more != 0 && label == "等级") break;  // the rest grows with it
    }
    if (!line.empty()) lines.push_back((numbers_[k].of.empty() ? "" : numbers_[k].of + "：") + line);
  }
  return lines;
}
