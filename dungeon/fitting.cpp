#include "dungeon/fitting.h"

#include "combat/attributes/calculator.h"
#include "dungeon/members/bag.h"
#include "store/formulas.h"

std::array<int, 8> dungeon::numbersOf(const Piece& piece, int level) {
  const auto [ATK, INT, DEF, MAC, CS, HP, MP, MOVE] = YuZhiShuju::ZhuangBeiShuZhiZhuanHuan(
      piece.tag, starsOf(piece.tag, level), static_cast<float>(piece.refine));
  return {HP, MP, ATK, INT, DEF, MAC, CS, MOVE};
}

std::optional<Fitting> dungeon::fitting(const Piece& piece, int place) {
  const Member member{place};
  const GearRecord record(piece.tag);
  const auto measure = [place](JueSeShuXingGuanLi& of) { of.DiLao_HuoQuZuiDaZhaungTai(place); };
  JueSeShuXingGuanLi numbers;
  measure(numbers);
  const Fit fit = fits(record, numbers);
  if (!member.here() || !fit.usual) return std::nullopt;
  const auto wornAs = [&](std::string_view part) {
    return Fitting(place, member.tag(), member.level(), whatIf(measure, [&] { member.gear(part).write(piece); }));
  };
  std::vector<Fitting> ways = {wornAs(partFor(record))};
  if (fit.second) ways.emplace_back(wornAs(gearParts[1])).second = true;
  return best(std::move(ways)).front();
}

std::vector<Fitting> dungeon::fittings(const Piece& piece) {
  std::vector<Fitting> all;
  for (int place = 0; place < partyPlaces; ++place)
    if (std::optional<Fitting> one = fitting(piece, place)) all.push_back(std::move(*one));
  return best(std::move(all));
}

bool dungeon::useful(const Piece& piece) {
  const std::vector<Fitting> all = fittings(piece);
  return !all.empty() && all.front().gain > 0;
}
