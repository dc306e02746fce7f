// What everybody did: damage, wounds and healing, the best hero, and the grade of the battle.
#include <algorithm>

#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "battle/party.h"
#include "battle/settlement_row.h"
#include "battle/shown_battlefield.h"

void MainManagerController::RoleDamageShowGetRoleName() {
  const bool dungeon = kind::dungeon();
  float shown = 0;
  for (int row = 0; row < 12; ++row) {
    const std::string tag = row < party::count() ? party::tag(row) : std::string();
    _RoleNameTextShows[size_t(row)]->text = !tag.empty()            ? Record(tag).text("NAME")
                                            : !dungeon && row == 11 ? "器械"
                                                                    : std::string();
    const Ref<Object> first = findObject("deeds-0"), line = findObject("deeds-" + std::to_string(row));
    if (!line) continue;
    line->show(!_RoleNameTextShows[size_t(row)]->text.empty());
    if (line->shown()) line->place = first->place - Vec2{0, line->size.y * shown++};
  }
  for (int row = 0; row < 14; ++row)
    _RoledamageTextShows[size_t(row)]->text = !dungeon || row < party::dungeonPositions ? "0" : "";
}

void MainManagerController::UpdateRoleDamageShow(int position) {
  if (position >= 0 && position < 12)
    _RoledamageTextShows[size_t(position)]->text = std::to_string(field->deeds[size_t(position)].dealt);
  _RoledamageTextShows[12]->text = std::to_string(field->allDeeds.dealt);
  _RoledamageTextShows[13]->text = std::to_string(field->allDeeds.taken);
}

void MainManagerController::UpdateRoleDamageShow_JieSuan() {
  const auto takesPart = [](const Ref<VariableController>& unit) {
    return unit && !unit->object().destroyed() && !unit->ShiFouWeiQiXie && !unit->ShiFouWeiJianZhu;
  };
  const auto sum = [this](int position) -> int64_t {
    if (position < 0 || position >= 12) return 0;
    const Battlefield::Deeds& deeds = field->deeds[size_t(position)];
    return int64_t{deeds.dealt} + deeds.taken + deeds.healed;
  };
  int best = 0;
  for (const Ref<VariableController>& unit : field->RolePlayer_YiShangChang)
    if (takesPart(unit) && unit->players() && sum(unit->WeiZhi) > sum(best)) best = unit->WeiZhi;
  PingJiaJiSuan();
  int row = 0;
  for (const Ref<VariableController>& unit : field->RolePlayer_YiShangChang) {
    if (!takesPart(unit) || !MuTi || !FuWuTi) continue;
    const Vec2 place{120, -60 - 100 * static_cast<float>(row++)};
    create(MuTi, FuWuTi, place)->get<JieSuanLan>()->GengXinShow(unit->WeiZhi, *this, best, PingJiaTag, *unit);
  }
  ZongShangHaiText_JieSuan[0]->text = "总伤害:" + std::to_string(field->allDeeds.dealt);
  ZongShangHaiText_JieSuan[1]->text = "总抗伤:" + std::to_string(field->allDeeds.taken);
}

void MainManagerController::PingJiaJiSuan() {
  struct Grade {
    std::string_view label;
    float factor;
    int rounds;  // at most
  };
  static constexpr Grade grades[] = {{"评价:SSS", 1.5f, 12}, {"评价:SS", 1.3f, 16}, {"评价:S", 1.1f, 21},
                                     {"评价:A", 0.9f, 25},   {"评价:B", 0.7f, 29},  {"评价:C", 0.5f, 0}};
  constexpr size_t worst = std::size(grades) - 1;
  size_t grade = worst;
  if (moveController->IfWin) {
    // The fallen set the best grade that is left.
    const int heroes = field->Herodead_WanJian, soldiers = field->Sodierdead_WanJian;
    const size_t byHeroes = heroes <= 1 ? 0 : heroes == 2 ? 2 : heroes == 3 ? 4 : worst;
    const size_t bySoldiers = soldiers <= 1 ? 0 : soldiers <= 5 ? size_t(soldiers) - 1 : worst;
    grade = std::max(byHeroes, bySoldiers);
    while (grade < worst && field->BoutNumber > grades[grade].rounds) ++grade;
  }
  PingJiaText->text = grades[grade].label;
  PingJiaTag = grades[grade].factor;
}
