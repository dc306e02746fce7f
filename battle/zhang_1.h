// Brings everybody onto the field who is not of the player's party: the enemy's commander, deputies and soldiers,
// chests, wild animals, and the towers, machines and houses of a fortified place. The battle's request says who comes.
#pragma once

#include <string>
#include <vector>

#include "combat/unit/variable_controller.h"
#include "data/pool.h"
#include "platform/component.h"

class MainManagerController;
class MoveController;

class Zhang_1 : public Component {
 public:
  // What a unit is on the field.
  enum class Side { enemy, player, neutral, chest };
  struct Order {
    std::string tag;
    int place = 1;  // a position tag
    int level = 1;
    bool hero = false, boss = false, machine = false;
    int waits = 0;  // rounds that it watches before it acts
    Side side = Side::enemy;
  };

  void ChuangJianDiRen();
  Ref<VariableController> CreatRoles(const Order& order);

  // The cell that a position tag stands for; see places.cpp.
  Vec2 Point(int PointsTag);
  static Vec2 ZhanYi_WeiZhiHuoQu(int PointsTag, Vec2 base, bool JinGong);
  Vec2 DiLao_WanJiaJinGong(int PointsTag);
  Vec2 ZhanYi_JunYingLiangCangWeiZhiHuoQu();
  void takeCell(Vec2 cell);

  void ChuangJianZhuJiang();
  void ChuangJianFuJiang();
  void ChuangJianShiBing();
  void ChuangJianBaoXiang();
  void ChuangJianJianTa();
  void ChuangJianTouShiChe();
  void ChuangJianZhongLiDanWei();
  void ChuangJianBingYing();
  void ChuangJianChengMen();
  void ChuangJianLiangCang();
  void ChuangJianJunQiBing();
  void ChuangJianDiLaoShiBing();
  void ChuangJianDiLaoBoss();
  void ChuangJianTeDingDiRen();
  static int eventLevel();  // of those whom an event of a dungeon names

  // What the two leaders say to each other before their first fight here.
  void JuQingBoFAng();

  void HuoQuYuanJunShu();  // how many come later, and how many at a time
  void YuanJun();          // one wave of them

  std::vector<Vec2> KongGeZiKu;  // the free cells
  std::string ZhuJiang, BossTag;
  int ZhuJiangLv = 0, ShiBingShuLiang = 0, CurrentShengYuShiBing = 0;
  int YuanJunShuLiang = 0, MeiBoYuanJunShuLiang = 0;
  int GuangWangHuiHe = 3;
  std::vector<Vec2> jlwz;  // the places of houses that are still free
  bool jlwzcsh = false;
  Ref<MainManagerController> _mainManagerController;

  // Soldiers by their word in the request, for a commander of this level.
  static const TagPool& soldiers(std::string_view kind, int level);

 private:
  // Towers and gates may stand on a wall; nobody else stands in what bars the way.
  Vec2 freeNear(Vec2 cell, bool onWalls) const;
  bool luckyForHouse() const;
  Side owner() const;
  std::string lastDungeonUnit_;
};

// The link between the rounds and the force of the current stage.
class MaoXianMoShiController : public Component {
 public:
  void YuanJunCreat();
  // The player's units go on to a further stage: a fresh force, and round 1 again.
  void NextGuanQia();

  Ref<Object> GuanQias, CurrentGuanQias;
  Ref<MainManagerController> managerController;
  std::vector<Vec2> PlayerPoint;  // where the player's units begin there
};
