#include "campaign/shops/heirloom_screen.h"

#include "hub/price.h"
#include "hub/tell_once.h"
#include "inventory/looks.h"
#include "inventory/quality.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "store/cells.h"
#include "store/formulas.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/run.h"
#include "store/trial.h"
#include "store/warehouse.h"

namespace heirlooms {
namespace {

constexpr int levelsForOneMore = 3;

bool claimable(std::string_view tag) {
  return owned(tag) && !(inRun(tag) == used);
}

}  // namespace

SavedInt taken(std::string_view quality) {
  return SavedInt(quality == "传承" ? "ChuanChengLingQuShu" : "ShenQiLingQuShu");
}
int allowance() { return roster::Member(0).level() / levelsForOneMore + 1; }

Answer claim(std::string_view tag) {
  const GearRecord record(tag);
  if (!claimable(tag) || !record.unique()) return Answer::nothing;
  const SavedInt count = taken(record.quality());
  if (run::rule(run::rules::heirlooms) == 0 && count >= allowance()) return Answer::usedUp;
  const int cell = warehouse::freeCell();
  if (cell < 0) return Answer::noRoom;
  Piece piece = accountCopy(tag).read();
  piece.reforged = piece.newTrait = 0;  // that is asked at home
  warehouseCell(cell).write(piece);
  inRun(tag) = used;
  count += 1;
  return Answer::done;
}

}  // namespace heirlooms

namespace {

Color colorOf(const GearRecord& record) {
  return legible(worthOf(record.quality(), 0).color, Game::current().theme.color("text"));
}

}  // namespace

void ChuanChengZhuangBeiButton::ShuaXinXianShi() {
  const GearRecord record(ZhuangBeiTag);
  ZhuangBeiXinXi->set(onCard(record.name()));
  if (record.unique()) ZhuangBeiXiYouDuImage->tint = worthOf(record.quality(), 0).color;
  ZhuangBeiImage->picture = thingPicture(record.name());
}

void ChuanChengZhuangBeiButton::XuanZeZhuangBei() { chuanChengJieMian->ShiYongButton(ZhuangBeiTag); }

void ChuanChengJieMian::ShuaXinXianShi() {
  tellOnce(SavedInt("XiaoJinKuTiShi"), TiShiJieMian);
  std::vector<std::string> offered;
  for (const std::string& tag : heirlooms::all())
    if (heirlooms::owned(tag) && heirlooms::inRun(tag) == heirlooms::unused) offered.push_back(tag);
  const Cells places{8, {30, -30}, {68, -68}};
  rebuild(jnlist, MuTi, FuWuTi, static_cast<int>(offered.size()), places, [&](ChuanChengZhuangBeiButton& cell, int k) {
    cell.ZhuangBeiTag = offered[static_cast<size_t>(k)];
    cell.chuanChengJieMian = *this;
    cell.ShuaXinXianShi();
  });
  nothingYet->show(offered.empty());
  TiShiKuang->hide();
  const bool limited = run::rule(run::rules::heirlooms) == 0;
  unlimited->show(!limited);
  const int most = heirlooms::allowance();
  for (size_t k = 0; const char* quality : {"传承", "神器"}) {
    const Ref<Text>& left = ShiYongShuLiang[k++];
    left->object().show(limited);
    left->set(std::string(quality) + " <color=green>" + std::to_string(most - heirlooms::taken(quality)) + "</color>/" +
              std::to_string(most));
  }
}

void ChuanChengJieMian::ShiYongButton(const std::string& ZhuangBeiTag) {
  CurrentZhuangBeiTag = ZhuangBeiTag;
  const GearRecord record(ZhuangBeiTag);
  const int refine = accountCopy(ZhuangBeiTag).read().refine;
  QueRenShiYongJieMian->show();
  const auto line = [this](size_t k, const std::string& text) { QueRenShiYongJieMianText[k]->set(text); };
  line(Told::name, record.name());
  QueRenShiYongJieMianText[Told::name]->color = colorOf(record);
  line(Told::type, record.type());
  const auto numbers = YuZhiShuju::ZhuangBeiShuZhiZhuanHuan(ZhuangBeiTag, 0, static_cast<float>(refine));
  for (size_t k = Told::numbers; const size_t number : {5, 6, 0, 1, 2, 3, 4, 7})
    line(k++, std::to_string(numbers[number]));
  line(Told::traits, std::string(traitText(record.integer("SKILL"))));
  line(Told::refined, std::to_string(refine) + "%");
  neededLevel->set("等级 " + std::to_string(record.integer("LV")));
  const bool claimable = heirlooms::claimable(ZhuangBeiTag);
  KeShiYongButton->interactable = claimable;
  KeShiYongButton->label->set(claimable ? "带上它" : "已经带上了");
  const Trial trial;
  shine(*KeShiYongButton, heirlooms::claim(ZhuangBeiTag) == heirlooms::Answer::done);
}

void ChuanChengJieMian::QueRenShiYongGaiZhaungBei() {
  const GearRecord record(CurrentZhuangBeiTag);
  switch (heirlooms::claim(CurrentZhuangBeiTag)) {
    case heirlooms::Answer::nothing:
      return;
    case heirlooms::Answer::usedUp:
      TiShiKuang->show();
      return TiShiXinXi->set(record.quality() + "装备使用已达上限(提升主角等级可以增加使用件数,每升3级增加一件)");
    case heirlooms::Answer::noRoom:
      TishiKuang->show();
      TishiKuangText->set("背包已满!请先清理背包再领取");
      return cue("refuse");
    case heirlooms::Answer::done:
      TishiKuang->show();
      TishiKuangText->set("恭喜获得了:<color=red>" + record.name() + "</color>,装备已放入背包");
      mark->hide();  // another piece lies there now
      ShuaXinXianShi();
      ShiYongButton(CurrentZhuangBeiTag);
      cue("levelup");
  }
}

COMPONENT(ChuanChengZhuangBeiButton, ZhuangBeiImage, ZhuangBeiXinXi, ZhuangBeiXiYouDuImage, XuanZeZhuangBei)
COMPONENT(ChuanChengJieMian, MuTi, FuWuTi, ShiYongShuLiang, unlimited, nothingYet, TiShiKuang, TishiKuang, TiShiXinXi,
          TishiKuangText, QueRenShiYongJieMian, QueRenShiYongJieMianText, neededLevel, KeShiYongButton, TiShiJieMian,
          mark, ShuaXinXianShi, QueRenShiYongGaiZhaungBei)
