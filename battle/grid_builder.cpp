#include "battle/grid_builder.h"

#include <algorithm>
#include <limits>
#include <map>

#include "battle/main_manager_controller.h"
#include "battle/zhang_1.h"
#include "combat/field/lasting.h"
#include "combat/field/layers.h"
#include "combat/unit/variable_controller.h"
#include "data/rows.h"
#include "platform/game.h"
#include "store/battle.h"
#include "store/dungeon.h"
#include "store/record.h"

namespace {

// The signs of data/battle_maps.tsv as codes.
constexpr int playerStart = 101, enemyStart = 102;
int codeOf(char sign) {
  switch (sign) {
    case '.':
      return 0;
    case 'o':
      return 1;
    case 'W':
      return 9;
    case 'X':
      return 10;
    case 'P':
      return playerStart;
    case 'Q':
      return enemyStart;
    default:
      return sign - '0';
  }
}

// All maps by name, from the lower edge to the upper one.
const std::map<std::string, std::vector<int>, std::less<>>& maps() {
  static const auto all = [] {
    std::map<std::string, std::vector<int>, std::less<>> read;
    const std::string text = readDataFile("battle_maps");
    Rows rows("battle_maps", text);
    while (rows.next()) {
      std::vector<int>& map = read[std::string(rows.cells()[0])];
      std::ranges::transform(rows.cells()[1], std::back_inserter(map), codeOf);
    }
    return read;
  }();
  return all;
}

struct Land {
  std::string_view word;
  int ground;  // one code everywhere; of a city, that before the wall, and the next one behind it
  std::string_view map;
  std::vector<std::string> DiTuChaungJian::*decorations;
  std::string_view as;  // the word that the builder works with
};
constexpr Land lands[] = {{"城", 2, "city", &DiTuChaungJian::city, "城"},
                          {"吸血鬼城", 6, "city", &DiTuChaungJian::city, "城"},
                          {"关隘", 2, "pass", &DiTuChaungJian::wasteland, "关隘"},
                          {"军营", 1, "camp", &DiTuChaungJian::wasteland, "军营"},
                          {"山地", 1, "mountain", &DiTuChaungJian::mountains, "山地"},
                          {"森林", 0, "forest", &DiTuChaungJian::forest, "森林"},
                          {"野战_草地", 0, "grassland", &DiTuChaungJian::grassland, "野战_草地"},
                          {"樱花之地", 5, "grassland", &DiTuChaungJian::cherryTrees, "樱花之地"},
                          {"野战_荒地", 1, "wasteland", &DiTuChaungJian::wasteland, "野战_荒地"},
                          {"浅海", 13, "sea", &DiTuChaungJian::shallowSea, "浅海"},
                          {"深海", 14, "sea", &DiTuChaungJian::deepSea, "深海"},
                          {"地牢", 4, "dungeon", &DiTuChaungJian::dungeonHalls, "地牢"},
                          {"", 1, "field", &DiTuChaungJian::wasteland, "野战_荒地"}};

// The floors of a dungeon look different from the 4th, 7th and 10th on.
int dungeonBand() {
  const int floor = dungeon::floor();
  return floor <= 3 ? 0 : floor <= 6 ? 1 : floor <= 9 ? 2 : 3;
}

// A farm is like any open ground, but tilled, and tidy.
bool onFarm() { return battle::land() == "农场"; }

}  // namespace

void DiTuChaungJian::DiTuDuQu(const std::string& DiTuTag) {
  DiTuYangBen(DiTuTag);
  ChuangJianDitu();
}

void DiTuChaungJian::DiTuYangBen(const std::string& DiTuTag) {
  auto land = std::ranges::find(lands, DiTuTag, &Land::word);
  if (land == std::end(lands)) land = std::prev(std::end(lands));
  const bool dungeon = land->as == "地牢";
  DangQiangDiTuTag = land->as;
  pool_ = &(this->*land->decorations);
  MapShangCeng = maps().at(std::string(land->map));
  ChangKuan = dungeon ? std::array{14, 18} : std::array{15, 20};
  const int columns = ChangKuan[1], rows = dungeon ? 12 : 15;
  MapJiBenCeng.assign(size_t(rows * columns), land->ground);
  if (land->ground == 2 || land->ground == 6) {
    for (int row = 0; row < rows; ++row) {
      const bool gap = row == 1 || (row >= 6 && row <= 8) || row == 13;
      for (int column = gap ? 13 : 14; column < columns; ++column) ++MapJiBenCeng[size_t(row * columns + column)];
    }
  }
  MainManagerController& manager = *mainManagerController;
  manager.DiTuChang = ChangKuan[0];
  manager.DiTuKuan = ChangKuan[1];
  if (dungeon) {
    constexpr Vec2 corners[] = {{200, 200}, {200, 900}, {1400, 900}, {1400, 200}, {900, 600}};
    manager.WanJiaChuShiWeiZhiTag = rng().below(0, 5);
    manager.WanJiaChuShiWeiZhi = corners[manager.WanJiaChuShiWeiZhiTag];
  }
}

void DiTuChaungJian::ChuangJianDitu() {
  const auto walk = [this](const std::vector<int>& layer, auto make) {
    const size_t columns = size_t(ChangKuan[1]);
    for (size_t k = 0; k < layer.size(); ++k)
      (this->*make)(layer[k], 100 * static_cast<float>(k % columns), 100 * static_cast<float>(k / columns));
  };
  walk(MapJiBenCeng, &DiTuChaungJian::DiCengGeZiChuangJian);
  zhang_1->KongGeZiKu.clear();
  walk(MapShangCeng, &DiTuChaungJian::ShangCengGeZiChuangJian);
}

void DiTuChaungJian::DiCengGeZiChuangJian(int GeZiTag, float x, float y) {
  size_t element = size_t(GeZiTag);
  if (GeZiTag == 4 && DangQiangDiTuTag == "地牢")
    element = std::array{size_t{4}, size_t{10}, size_t{11}, size_t{12}}[size_t(dungeonBand())];
  if (!groundTile || element >= DiCengGeZiZhongLei.size()) return;
  Object& tile = *createAt(groundTile, {x, y}, DiCengGameObeject);
  const std::string& look = DiCengGeZiZhongLei[element];
  tile.get<Image>()->picture =
      Game::current().pictures.find("paint:tile/" + (look == "earth" && onFarm() ? "farm" : look));
  // Every second one is mirrored, so that they do not look stamped.
  tile.mirrored = static_cast<int>(x + y) / 100 % 2 == 1;
}

void DiTuChaungJian::ShangCengGeZiChuangJian(int GeZiTag, float x, float y) {
  const Vec2 place{x, y};
  MainManagerController& manager = *mainManagerController;
  if (GeZiTag == 0) return zhang_1->KongGeZiKu.push_back(place);
  if (GeZiTag == playerStart || GeZiTag == enemyStart) {
    // Who is attacked stands on the right.
    const bool players = (GeZiTag == playerStart) != kind::defence();
    (players ? manager.WanJiaChuShiWeiZhi : manager.DiRenChuShiWeiZhi) = place;
    const Ref<Object>& marker = ChuShengDi[GeZiTag == playerStart ? 0 : 1];
    if (marker) createAt(marker, place, ShangCengGameObeject);
    return;
  }
  std::string what;
  if (GeZiTag == 1) {
    what = rng().pick(*pool_);
    if (what == "bones~" && onFarm()) what = "flowers~";
  } else {
    size_t element = size_t(GeZiTag - 2);
    if (GeZiTag >= 9 && DangQiangDiTuTag == "地牢" && dungeonBand() > 0)
      element = size_t(8 + 2 * dungeonBand() + GeZiTag - 9);
    if (element < ShangCengGeZiZhongLei.size()) what = ShangCengGeZiZhongLei[element];
  }
  if (what.empty()) return;
  if (what.starts_with("tile:")) {
    lasting::lay(battlefield().jiNengGuanLi.tile(what.substr(5)), place, {}, std::numeric_limits<int>::max(), 0);
    return;
  }
  if (const Ref<Object> thing = Record(what).has("MHP") ? battlefield().unitTemplate(what) : Ref<Object>()) {
    SheZhiGeZiShuXing(createAt(thing, place, ShangCengGameObeject));
    return;
  }
  // Walls and rocks bar the way for good; flowers and bones do not.
  const bool bars = !what.ends_with("~");
  if (!bars) what.pop_back();
  Object& thing = *createAt(scenery, place, ShangCengGameObeject);
  thing.get<Image>()->picture = Game::current().pictures.find("paint:figure/" + what);
  thing.order = layers::standing(place);
  if (bars) thing.setTag("SceneObject");
}

// Something that stands in the way until it is broken.
void DiTuChaungJian::SheZhiGeZiShuXing(const Ref<Object>& _Role) {
  VariableController& thing = *_Role->get<VariableController>();
  PlayerHealth& body = thing.health();
  const Record record(thing.NameTag);
  _Role->setTag("SceneObject");
  thing.IfHero = thing.IfPlayerHero = body._ifBoss = body._ifPalyerBoss = false;
  thing.RoalTags = 1;
  thing.enemyAttributeRest(1);
  thing.NameShow = record.text("NAME");
  thing.ProTag = record.text("PRO");
  body.MaxHp = body.CurrentHp = record.integer("MHP");
  body.MaxMp = body.CurrentMp = 0;
  thing.ATK = thing.INT = thing.DEF = thing.MAC = thing.CS = 0;
  thing.ChuShi_Locomoyivity = thing.Locomoyivity = 0;
}

void BeyondField::onDraw(Canvas& canvas, const Spot&, float opacity) {
  const auto& ground = tiles->children();
  constexpr int columns = 20;
  const int rows = static_cast<int>(ground.size()) / columns;
  if (rows == 0 || kind::dungeon()) return;
  const View view = Game::current().view();
  const Vec2 half = view.half();
  const auto cell = [](float at) { return static_cast<int>(std::lround(at / 100)); };
  for (int row = cell(view.middle.y - half.y); row <= cell(view.middle.y + half.y); ++row) {
    for (int column = cell(view.middle.x - half.x); column <= cell(view.middle.x + half.x); ++column) {
      const int edgeRow = std::clamp(row, 0, rows - 1), edgeColumn = std::clamp(column, 0, columns - 1);
      if (edgeRow == row && edgeColumn == column) continue;
      const Ref<Image> tile = ground[size_t(edgeRow * columns + edgeColumn)]->get<Image>();
      const Vec2 place = Vec2{static_cast<float>(column), static_cast<float>(row)} * 100;
      canvas.picture(tile->picture, {view.toScreen(place), Vec2{101, 101} * view.scale},
                     Color{96, 98, 108, 255}.faded(opacity));
    }
  }
}

void DiTuChuShiQiZhiXianShi::onStart() {
  anim->picture = mainManagerController->banner((PlayerOrEnemy == "Player") != kind::defence());
}

COMPONENT(DiTuChaungJian, ChuShengDi, DiCengGameObeject, DiCengGeZiZhongLei, ShangCengGameObeject,
          ShangCengGeZiZhongLei, cherryTrees, city, deepSea, dungeonHalls, forest, grassland, groundTile,
          mainManagerController, mountains, scenery, shallowSea, wasteland, zhang_1)
COMPONENT(BeyondField, tiles)
COMPONENT(DiTuChuShiQiZhiXianShi, PlayerOrEnemy, anim, mainManagerController)
