#include "campaign/map/battle_request.h"

#include "campaign/run/node.h"
#include "campaign/run/run.h"
#include "platform/random.h"
#include "roster/roster.h"
#include "store/formulas.h"
#include "store/record.h"

namespace battleRequest {
namespace {

using run::Node;

void leaders(const Node& force) {
  SavedText("E_ZhuJiang") = force.commander();
  SavedText("E_ShiLi") = force.power();
  SavedInt("E_ZhuJiangLv") = force.level();
}

void officers(const Node& force) {
  for (int k = 1; k <= 4; ++k) SavedText("E_FuJiang", k) = force.officer(k);
}

void soldiers(const Node& force) {
  SavedInt("E_ShiBingShuLiang") = force.soldiers();
  SavedText("E_ShiBingLeiXing") = force.troops();
}

// An army on the march carries what its size needs.
void means(int level, int men) {
  SavedInt("E_JunZi") = (level * 50 + 150) * men + 500;
  SavedInt("E_JunLiang") = YuZhiShuju::DiJunJunLiang(level, men);
}

void place(int node, int music) {
  SavedInt("CurrentNode") = node;
  SavedInt("BatterTag") = 1;
  SavedInt("ZhanDou_BGM") = music;
  SavedText("DiTuTag") = Node(node).terrain();
}

void attack(const Node& target) {
  SavedInt("E_JunZi") = target.funds();
  SavedInt("E_JunLiang") = target.grain();
  if (run::battleKind() != "单挑") {  // a duel has named its opponent already
    // An event sends an army of its own; otherwise it is who holds the place.
    const Node force = run::battleKind() == "事件战斗_玩家进攻" ? run::enemyArmy() : target;
    leaders(force);
    soldiers(force);
    SavedInt("E_ShiBingLv") = force.level();
    officers(force);
  }
  place(target.number(), target.music());
}

void defend() {
  const Node army = run::enemyArmy();
  leaders(army);
  soldiers(army);
  officers(army);
  means(army.level(), army.soldiers());
  place(run::armyTarget(), 1);
}

void arena(const Node& here) {
  if (here.ours()) means(roster::Member(roster::formation(0)).level(), 0);
  else means(here.level(), here.soldiers());
  const int level = SavedInt("DouJiChang_Lv");
  SavedText("E_ZhuJiang") = SavedText("DouJiChang_ZhuJiang");
  SavedText("E_ShiLi") = "斗技场";
  SavedInt("E_ZhuJiangLv") = level;
  if (run::chapter() <= 1) SavedText("E_ShiBingLeiXing") = "斗技场";
  SavedInt("E_ShiBingShuLiang") = level <= 9 ? 0 : level <= 24 ? rng().between(3, 5) : rng().between(5, 9);
  officers(run::enemyArmy());
  place(here.number(), here.music());
  ItemRecord("DouJiChangTiaoZhanQuan").owned() -= 1;
}

}  // namespace

bool write(int selectedNode) {
  const std::string kind = run::battleKind();
  const bool defence = kind == run::underAttack || kind == "事件战斗_玩家防御";
  const bool attacks = kind == run::ordinaryDay || kind == "事件战斗_玩家进攻" || kind == "单挑" || kind == "地牢战斗";
  if (!defence && !attacks && kind != "斗技场") return false;
  for (int position = 0; position < roster::formationPlaces; ++position) roster::formationState(position) = "正常";
  if (defence) defend();
  else if (attacks) attack(Node(selectedNode));
  else arena(Node(selectedNode));
  SavedText("ZhanDouJinCheng") = "开始";
  return true;
}

}  // namespace battleRequest
