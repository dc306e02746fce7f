#include "dungeon/events/altar.h"

#include <algorithm>
#include <utility>

#include "dungeon/events/find.h"
#include "dungeon/fitting.h"
#include "hub/price.h"
#include "hub/remark.h"
#include "inventory/looks.h"
#include "inventory/quality.h"
#include "platform/cue.h"
#include "store/bands.h"
#include "store/cells.h"
#include "store/dungeon.h"
#include "store/luck.h"
#include "store/record.h"
#include "store/warehouse.h"

namespace dungeon {

std::vector<std::string> drawRelics() {
  std::vector<std::string> relics = heirlooms::all();
  const int all = static_cast<int>(relics.size());
  const OwnLuck luck(luckHere());
  for (std::string& relic : relics) std::swap(relic, relics[static_cast<size_t>(rng().below(0, all))]);
  const std::pair<int, int> amounts[] = {{all, all}, {all, all}, {20, 29}, {15, 24}, {10, 19}, {all, all}};
  const auto [fewest, most] = amounts[difficultyRank()];
  const auto taken = [](const std::string& tag) { return heirlooms::inRun(tag) != heirlooms::unused; };
  std::erase_if(relics, [](const std::string& tag) { return !heirlooms::owned(tag); });
  if (relicsLeft() == 0) std::erase_if(relics, taken);
  relics.resize(std::min(relics.size(), static_cast<size_t>(rng().between(fewest, most))));
  std::erase_if(relics, taken);  // here, before the game was closed: nothing takes their places
  return relics;
}

bool takeRelic(std::string_view tag) {
  Piece piece = accountCopy(tag).read();
  piece.grade = gradeCode(GearRecord(tag).quality());
  if (!bag::add(piece)) return false;
  heirlooms::inRun(tag) = heirlooms::used;
  return true;
}

}  // namespace dungeon

namespace {

int roomInBag() {
  int free = 0;
  for (int cell = 0; cell < bag::capacity(); ++cell) free += bagCell(cell).empty();
  return free;
}

// In the dungeon of bosses. Until they are here, nobody sees what would suit them.
bool companionsWait() {
  return firstSlot(dungeon::cellCount, [](int cell) {
           return dungeon::Cell{cell}.type() == dungeon::types::bossHero;
         }) >= 0;
}

// A line for everybody who could wear it.
std::string whomItSuits(const Piece& piece) {
  std::string lines;
  for (const Fitting& each : dungeon::fittings(piece))
    lines += Record(each.who).text("NAME") + "用得上" +
             (each.gain > 0   ? " <color=green>▲</color>\n"
              : each.gain < 0 ? " <color=red>▼</color>\n"
                              : "\n");
  return lines.empty() ? "队伍里没有人能用它。" : lines;
}

}  // namespace

// --- One piece ----------------------------------------------------------------------------------------------------

void DiLaoGuDingShiJian5_ZhuangBei::ShuaXin() {
  const GearRecord record(ZhuangBeiTag);
  const bool taken = heirlooms::inRun(ZhuangBeiTag) == heirlooms::used;
  TuPian->picture = thingPicture(record.name());
  XiYouDuTuPian->tint = worthOf(record.quality() == "神器" ? "神器" : "传承", 0).color;
  MingZi->set(taken ? "<color=green>已选择</color>" : onCard(record.name()));
  if (taken) XuanZeAnNiu->interactable = false;
}

void DiLaoGuDingShiJian5_ZhuangBei::XuanZe() {
  const Ref<Object>& mark = diLaoGuDingShiJian_5->xuanZhongKuang;
  mark->setWorldPlace(object().worldPlace());
  mark->show();
  diLaoGuDingShiJian_5->XuanZeZhuangBei(ZhuangBeiTag);
}

// --- The altar ----------------------------------------------------------------------------------------------------

void DiLaoGuDingShiJian_5::KaiShi() {
  object().show();
  cue("open");
  XuanZeJieShaoText->set("请选择");
  for (const Ref<Text>& text : ZhuangBeiJieShaoText) text->set("");
  ZhuangBeiJieShaoText[Relic::name]->set("-未选择-");
  portrait->object().hide();
  ownTraits->set("");
  suits->set("");
  QueRenAnNiu->interactable = false;
  YiXuanZe = 0;
  const std::vector<std::string> relics = dungeon::drawRelics();
  if (!relics.empty() && dungeon::relicsLeft() == 0 && companionsWait())
    ZhuangBeiJieShaoText[Relic::effect]->set("先去英雄神像请伙伴，再来挑。");
  const Cells places{5, {-95, 64}, {45, -50}};
  rebuild(zblist, original, FuWuTi, static_cast<int>(relics.size()), places,
          [&](DiLaoGuDingShiJian5_ZhuangBei& cell, int k) {
            cell.ZhuangBeiTag = relics[static_cast<size_t>(k)];
            cell.diLaoGuDingShiJian_5 = *this;
            cell.useful->show(dungeon::useful(accountCopy(cell.ZhuangBeiTag).read()));
          });
  nothingYet->show(relics.empty());
  ShuaXinXianShi();
  for (size_t k = 0; k < XuanXiangAnNiu.size(); ++k) XuanXiangAnNiu[k]->show(k != Way::leave);
  makeRoom->hide();
  xuanZhongKuang->hide();
}

void DiLaoGuDingShiJian_5::goOn() {
  if (dungeon::relicsLeft() == 0) return;
  KeXuanZe = dungeon::relicsLeft();
  KaiShi();
  stayOpen();
}

// Whoever went away now would not find it again: the rest is taken, or declined. Meanwhile the bag can be sorted.
void DiLaoGuDingShiJian_5::stayOpen() {
  XuanXiangAnNiu[Way::later]->hide();
  nothingYet->hide();
  makeRoom->show();
}

void DiLaoGuDingShiJian_5::ShuaXinXianShi() {
  for (const auto& cell : zblist) cell->ShuaXin();
  ShiJianJieShaoText->set(
      "神秘声音:这里是圣物祭坛,你可以选择获得拥有过的神器或传承!(还可选择" + std::to_string(KeXuanZe - YiXuanZe) +
      "件)\r\n(<color=green>提示:此处的装备均为已获得解锁的传承或者神器装备,若选择“不需要”此祭坛将会消失</color>");
  onSaveChange();
}

void DiLaoGuDingShiJian_5::onSaveChange() {
  if (!object().active()) return;
  room->set("行囊空位 " + std::to_string(roomInBag()));
  shine(*QueRenAnNiu, roomInBag() > 0);
}

void DiLaoGuDingShiJian_5::XuanZeZhuangBei(const std::string& ZhuangBeitag) {
  DangQianXuanZetag = ZhuangBeitag;
  const GearRecord record(ZhuangBeitag);
  const Piece copy = accountCopy(ZhuangBeitag).read();
  const auto numbers = dungeon::numbersOf(copy, dungeon::Member{0}.level());  // as the player would wear it
  const auto number = [&numbers](size_t k) { return std::to_string(numbers[k]); };
  portrait->object().show();
  portrait->picture = thingPicture(record.name());
  ZhuangBeiJieShaoText[Relic::name]->set(record.name() + " <" + record.type() + "> " + std::to_string(copy.refine) +
                                         "%");
  ZhuangBeiJieShaoText[Relic::numbers]->set("生命:" + number(0) + " 法力:" + number(1) + "\r\n物攻:" + number(2) +
                                            " 魔攻:" + number(3) + "\r\n物防:" + number(4) + " 魔防:" + number(5) +
                                            "\r\n暴击:" + number(6) + " 移动:" + number(7));
  ZhuangBeiJieShaoText[Relic::effect]->set("<color=blue>" + std::string(traitText(record.integer("SKILL"))) +
                                           "</color>\r\n\n<color=grey>" + record.text("JiYu") + "</color>");
  std::string traits;
  for (const int trait : copy.traits)
    if (trait > 0) traits += (traits.empty() ? "" : "\n") + std::string(traitText(trait));
  ownTraits->set(traits);
  suits->set(whomItSuits(copy));
  XuanZeJieShaoText->set("要选" + record.name() + "吗？");
  QueRenAnNiu->interactable = true;
  cue("select");
}

void DiLaoGuDingShiJian_5::XuanXiang1() {
  if (!QueRenAnNiu->interactable) return;
  if (!dungeon::takeRelic(DangQianXuanZetag)) {
    cue("refuse");
    return remark(*XuanZeJieShaoText, "行囊满了，先腾出一格。", [] { return roomInBag() < 1; });
  }
  cue("levelup");
  XuanZeJieShaoText->set("装备已放入你的背包.");
  YiXuanZe += 1;
  QueRenAnNiu->interactable = false;
  find::usedUp();
  stayOpen();
  dungeon::relicsLeft() = KeXuanZe - YiXuanZe;
  if (YiXuanZe >= KeXuanZe) end();
  ShuaXinXianShi();
}

void DiLaoGuDingShiJian_5::XuanXiang2() {
  cue("refuse");
  find::usedUp();
  end();
  ShiJianJieShaoText->set("祭坛消失了...");
  XuanZeJieShaoText->set("离开..");
}

void DiLaoGuDingShiJian_5::end() {
  dungeon::relicsLeft() = 0;
  nothingYet->hide();
  QueRenAnNiu->interactable = false;
  for (const auto& cell : zblist) cell->XuanZeAnNiu->interactable = false;
  for (size_t k = 0; k < XuanXiangAnNiu.size(); ++k) XuanXiangAnNiu[k]->show(k == Way::leave);
}

void DiLaoGuDingShiJian_5::XiaoHui() { object().hide(); }

COMPONENT(DiLaoGuDingShiJian5_ZhuangBei, TuPian, MingZi, XiYouDuTuPian, XuanZeAnNiu, useful, ShuaXin, XuanZe)
COMPONENT(DiLaoGuDingShiJian_5, KeXuanZe, ShiJianJieShaoText, XuanZeJieShaoText, ZhuangBeiJieShaoText, portrait,
          ownTraits, suits, room, XuanXiangAnNiu, makeRoom, QueRenAnNiu, original, FuWuTi, xuanZhongKuang, nothingYet,
          KaiShi, ShuaXinXianShi, XuanZeZhuangBei, XuanXiang1, XuanXiang2, XiaoHui)
