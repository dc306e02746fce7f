// Builds the ground of a battle: tiles, walls, what can be broken, and the places where both sides begin. The maps
// stand in data/battle_maps.tsv, what their signs mean in scenes/scene2/ground.xml.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/controls.h"

class MainManagerController;
class Zhang_1;

class DiTuChaungJian : public Component {
 public:
  void DiTuDuQu(const std::string& DiTuTag);
  void DiTuYangBen(const std::string& DiTuTag);  // chooses the map
  void ChuangJianDitu();                         // makes it
  void DiCengGeZiChuangJian(int GeZiTag, float x, float y);
  void ShangCengGeZiChuangJian(int GeZiTag, float x, float y);
  void SheZhiGeZiShuXing(const Ref<Object>& _Role);

  Ref<MainManagerController> mainManagerController;
  Ref<Zhang_1> zhang_1;
  std::string DangQiangDiTuTag;
  // Emblems of the ground and of what stands on it, by code. A word that names a record becomes something to break.
  std::vector<std::string> DiCengGeZiZhongLei, ShangCengGeZiZhongLei;
  // What stands about: records of things that can be broken, or looks of the painter. Those that end with ~ bar no way;
  // tile:草丛 is a lasting effect of that kind.
  std::vector<std::string> grassland, wasteland, city, forest, mountains, dungeonHalls, cherryTrees, shallowSea,
      deepSea;
  Ref<Object> DiCengGameObeject, ShangCengGameObeject;
  std::array<Ref<Object>, 2> ChuShengDi;  // the markers of both beginnings
  std::vector<int> MapJiBenCeng, MapShangCeng;
  std::array<int, 2> ChangKuan{};  // rows and columns

  Ref<Object> groundTile, scenery;  // templates with a picture each
 private:
  const std::vector<std::string>* pool_ = nullptr;
};

// The country around the field: it goes on as it is at the edge, in the shade. A dungeon ends at its walls.
class BeyondField : public Component {
 public:
  Ref<Object> tiles;  // the ground of the field, row by row
  void onDraw(Canvas& canvas, const Spot& spot, float opacity) override;
};

// The banner over the place where a side begins.
class DiTuChuShiQiZhiXianShi : public Component {
 public:
  void onStart() override;
  std::string PlayerOrEnemy;
  Ref<Image> anim;
  Ref<MainManagerController> mainManagerController;
};
