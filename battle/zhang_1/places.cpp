// The cells that position tags stand for.
#include <algorithm>

#include "battle/main_manager_controller.h"
#include "battle/reach.h"
#include "battle/zhang_1.h"
#include "combat/grid.h"
#include "platform/cue.h"
#include "platform/random.h"
#include "store/battle_kind.h"

namespace {

struct Offset {
  int tag;
  float forward, up;  // cells from the enemy's base
};
constexpr Offset offsets[] = {{1, 0, 0},    {2, 1, 0},   {3, 1, 1},    {4, 1, -1},   {5, 1, 2},
                              {6, 1, -2},   {7, 2, 0},   {8, 2, 1},    {9, 2, -1},   {10, 2, 2},
                              {11, 2, -2},  {12, 0, 6},  {13, -1, 6},  {14, -1, 5},  {15, -2, 6},
                              {16, -2, 5},  {17, 0, -6}, {18, -1, -6}, {19, -1, -5}, {20, -2, -6},
                              {21, -2, -5}, {22, 0, 1},  {23, 0, -1},  {24, 0, 2},   {25, 0, -2}};

struct Fixed {
  int tag;
  Vec2 cell;
};
constexpr Fixed fixed[] = {{85, {1100, 900}},  {86, {1100, 500}},   {87, {1500, 1100}}, {88, {1500, 300}},
                           {89, {1200, 700}},  {90, {1100, 700}},   {91, {1300, 1100}}, {92, {1300, 300}},
                           {93, {1200, 700}},  {94, {1300, 400}},   {95, {1300, 1100}}, {100, {0, 700}},
                           {101, {1900, 700}}, {102, {1500, 1300}}, {103, {1500, 100}}, {104, {1300, 700}}};
// On the enemy's edge of the field.
constexpr Fixed edge[] = {{96, {0, 600}}, {97, {0, 800}}, {107, {0, 500}}, {108, {0, 900}}};
// The corners of reinforcements: five cells each.
constexpr Fixed corners[] = {{31, {1800, 1400}}, {32, {1700, 1400}}, {33, {1600, 1400}}, {34, {1700, 1300}},
                             {35, {1600, 1300}}, {41, {1800, 0}},    {42, {1700, 0}},    {43, {1600, 0}},
                             {44, {1700, 100}},  {45, {1600, 100}},  {51, {100, 1400}},  {52, {200, 1400}},
                             {53, {300, 1400}},  {54, {200, 1300}},  {55, {300, 1300}},  {61, {100, 0}},
                             {62, {200, 0}},     {63, {300, 0}},     {64, {200, 100}},   {65, {300, 100}}};

template <class List>
const Fixed* find(const List& list, int tag) {
  const auto found = std::ranges::find(list, tag, &Fixed::tag);
  return found == std::end(list) ? nullptr : &*found;
}

}  // namespace

void Zhang_1::takeCell(Vec2 cell) { std::erase(KongGeZiKu, cell); }

Vec2 Zhang_1::Point(int PointsTag) {
  if (kind::dungeon()) return DiLao_WanJiaJinGong(PointsTag);
  // Duels and the arena are fought like attacks; whatever is no battle counts as a defence.
  const bool comes = !kind::attack() && !kind::duel() && !kind::arena();
  const Vec2 base{comes ? 100.0f : 1800.0f, 700};
  if (const Fixed* found = find(fixed, PointsTag)) {
    takeCell(found->cell);
    return found->cell;
  }
  if (const Fixed* found = find(edge, PointsTag)) {
    const Vec2 cell{comes ? 0.0f : 1900.0f, found->cell.y};
    takeCell(cell);
    return cell;
  }
  if (PointsTag == 98 || PointsTag == 99 || PointsTag == 105 || PointsTag == 106)
    return ZhanYi_JunYingLiangCangWeiZhiHuoQu();
  if (PointsTag >= 81 && PointsTag <= 84) {
    const float column = static_cast<float>(rng().between(4, 15));
    return {column * 100, static_cast<float>(rng().between(0, 13)) * 100};
  }
  return ZhanYi_WeiZhiHuoQu(PointsTag, base, comes);
}

Vec2 Zhang_1::ZhanYi_WeiZhiHuoQu(int PointsTag, Vec2 base, bool JinGong) {
  if (const Fixed* corner = find(corners, PointsTag)) return corner->cell;
  const auto found = std::ranges::find(offsets, PointsTag, &Offset::tag);
  if (found == std::end(offsets)) return base;
  return base + Vec2{JinGong ? found->forward : -found->forward, found->up} * 100;
}

Vec2 Zhang_1::ZhanYi_JunYingLiangCangWeiZhiHuoQu() {
  if (!jlwzcsh) {
    jlwzcsh = true;
    jlwz = {{1800, 100}, {1800, 1300}, {800, 200}, {800, 1200}};
  }
  const Vec2 cell = rng().take(jlwz);
  takeCell(cell);
  cue("battle/funds");
  return cell;
}

Vec2 Zhang_1::DiLao_WanJiaJinGong(int PointsTag) {
  constexpr Vec2 opposite[] = {{1400, 900}, {1400, 200}, {200, 200}, {200, 900}};
  const int corner = _mainManagerController->WanJiaChuShiWeiZhiTag;
  const Vec2 cell = PointsTag == 1 && corner >= 0 && corner < 4 ? opposite[corner] : rng().pick(KongGeZiKu);
  takeCell(cell);
  return cell;
}

// The cell itself, or the first free one around it, in the order in which moves try them; else the nearest free one.
Vec2 Zhang_1::freeNear(Vec2 cell, bool onWalls) const {
  const Vec2 high{static_cast<float>(_mainManagerController->DiTuKuan) * 100,
                  static_cast<float>(_mainManagerController->DiTuChang) * 100};
  std::vector<Vec2> taken;
  for (const Ref<VariableController>& unit : findAll<VariableController>())
    if (!unit->fallen()) taken.push_back(unit->place());
  if (!onWalls) addPlaces(taken, "SceneObject");
  const auto good = [&](Vec2 place) {
    return place.x >= 0 && place.y >= 0 && place.x < high.x && place.y < high.y &&
           std::ranges::find(taken, place) == taken.end();
  };
  for (const Vec2 way : grid::around)
    if (good(cell + way)) return cell + way;
  Vec2 nearest = cell;
  float least = 1e9f;
  for (const Vec2 place : KongGeZiKu) {
    const float way = distance(place, cell);
    if (way >= least || !good(place)) continue;
    nearest = place;
    least = way;
  }
  return nearest;
}
