#include "campaign/members/fitting.h"

#include <algorithm>

#include "campaign/members/gear.h"
#include "campaign/members/preview.h"
#include "store/trial.h"
#include "store/warehouse.h"

std::optional<Fitting> fitting(const Piece& piece, int place) {
  const roster::Member member(place);
  const GearRecord record(piece.tag);
  if (!member.here() || record.grown()) return std::nullopt;
  JueSeShuXingGuanLi numbers;
  numbers.HuoQuZuiDaZhaungTai(place);
  if (!gear::suits(record, member, numbers)) return std::nullopt;
  std::vector<Fitting> ways;  // who wields two weapons can take it into either hand
  for (const bool second : {false, true}) {
    if (second && !(numbers.JS_ShuangWuQi && record.kind() == "武器")) continue;
    bool worn = false;
    auto changes = whatIf(place, [&] {
      warehouseCell(0).write(piece);
      worn = gear::putOn(member, 0, second) == gear::Answer::done;
    });
    if (worn) ways.emplace_back(place, member.tag(), member.level(), std::move(changes)).second = second;
  }
  if (ways.empty()) return std::nullopt;
  return best(std::move(ways)).front();
}

std::vector<Fitting> fittings(const Piece& piece) {
  std::vector<Fitting> all;
  for (const roster::Member member : roster::members())
    if (std::optional<Fitting> one = fitting(piece, member.place())) all.push_back(std::move(*one));
  return best(std::move(all));
}

bool useful(const Piece& piece) {
  for (const roster::Member member : roster::members())
    if (const std::optional<Fitting> one = fitting(piece, member.place()); one && one->gain > 0) return true;
  return false;
}

bool armourWaits(int place) {
  for (int cell = 0; cell < warehouse::allCells; ++cell) {
    const Piece piece = warehouseCell(cell).read();
    if (GearRecord(piece.tag).kind() == "护甲" && fitting(piece, place)) return true;
  }
  return false;
}

std::string whyNobody(const Piece& piece) {
  const GearRecord record(piece.tag);
  const int level = record.integer("LV");
  const Trial trial;
  for (const roster::Member member : roster::members()) member.level() = std::max<int>(member.level(), level);
  return fittings(piece).empty() ? "军中没有人能用" + record.type() + "。"
                                 : "能用" + record.type() + "的都不到" + std::to_string(level) + "级。";
}
