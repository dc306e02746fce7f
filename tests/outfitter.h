// Sees to what each member wears and knows: gear from the account, the shop and the warehouse, stars, lessons, classes.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "campaign/members/class_change.h"
#include "campaign/members/equipment.h"
#include "campaign/members/fitting.h"
#include "campaign/members/learning.h"
#include "campaign/members/roster_screen.h"
#include "campaign/members/smith.h"
#include "campaign/shops/equipment_shop.h"
#include "campaign/shops/heirloom_screen.h"
#include "campaign/shops/shelf.h"
#include "campaign/shops/stocks.h"
#include "roster/classes.h"
#include "store/catalogue.h"
#include "store/run.h"
#include "store/warehouse.h"
#include "tests/lineup.h"
#include "tests/needs.h"
#include "tests/player.h"

class Outfitter {
 public:
  explicit Outfitter(Player& player) : player_(player) {}

  // Whatever the account has gathered, as far as this run may take it along: the best first.
  void takeHeirlooms() {
    const auto waits = [](const std::string& tag) {
      return heirlooms::owned(tag) == 1 && heirlooms::inRun(tag) == "未使用" &&
             heirlooms::taken(GearRecord(tag).quality()) < heirlooms::allowance();
    };
    if (std::ranges::none_of(GuDingShuJuHuoQu::ZhuangBeiTags, waits)) return;
    player_.press("heirlooms/ChuanChengJieMian.ShuaXinXianShi");
    if (player_.canPress("hide heirloom-tip")) player_.press("hide heirloom-tip");
    const ChuanChengJieMian& vault = *findOne<ChuanChengJieMian>();
    while (formation::roomForLoot() && !testing::Test::HasFailure()) {
      Ref<ChuanChengZhuangBeiButton> best;
      int most = 0;
      for (const Ref<ChuanChengZhuangBeiButton>& each : vault.jnlist) {
        if (!waits(each->ZhuangBeiTag)) continue;
        const std::vector<Fitting> whom = fittings(Piece(each->ZhuangBeiTag, 100));
        if (whom.empty() || whom.front().gain <= most) continue;
        most = whom.front().gain;
        best = each;
      }
      if (!best) break;
      const std::string tag = best->ZhuangBeiTag;
      best->XuanZeZhuangBei();
      player_.press("ChuanChengJieMian.QueRenShiYongGaiZhaungBei");
      player_.press("hide heirloom-answer");
      if (waits(tag)) break;
      newGear_ = true;
    }
    player_.press("hide heirlooms");
  }

  // One piece for each whom it makes clearly better.
  void buyGear() {
    if (run::funds() < 3000 || needs::saves()) return;
    player_.press("show equipment_shop");
    if (player_.canPress("hide equipment-shop-tip")) player_.press("hide equipment-shop-tip");
    std::vector<int> dressed;
    for (const ZhuangBeiDian& shop = *findOne<ZhuangBeiDian>();;) {
      Ref<WuPinLan> best;
      float most = run::funds() > 60000 ? 0.3f : run::funds() > 12000 ? 3 : 8;  // for 1000 funds
      int whom = -1;
      for (const Ref<WuPinLan>& offer : shop.jnlist) {
        if (equipmentStock::soldOut(offer->WuPinLanTag) != 0 || offer->DanJia > run::funds() - 2000) continue;
        for (const Fitting& fitting : fittings(shopLine(offer->WuPinLanTag).read())) {
          const float worth = 1000.0f * static_cast<float>(fitting.gain) / static_cast<float>(offer->DanJia);
          if (worth <= most || std::ranges::find(dressed, fitting.place) != dressed.end()) continue;
          most = worth;
          best = offer;
          whom = fitting.place;
        }
      }
      if (!best && run::funds() > 40000 && equipmentStock::points() > 0) {
        player_.press("ZhuangBeiDian.ShuaChuShangPin");
        continue;
      }
      if (!best) break;
      best->XuanZhong();
      player_.press("ZhuangBeiDian.GouMai");
      dressed.push_back(whom);
    }
    player_.press("hide equipment_shop");
    newGear_ |= !dressed.empty();
  }

  bool newGear() const { return newGear_; }  // that nobody wears yet

  // Better gear for everybody; the rest is sold. Lessons and better classes too.
  void outfit() {
    newGear_ = false;
    player_.press("show campaign_menu");
    player_.press("roster/JueSeZhuangBei.Show");
    player_.press("JueSeZhuangBei.OpenZhaungBei");
    if (player_.canPress("hide gear-tip")) player_.press("hide gear-tip");
    const Ref<EquipScript> screen = findOne<EquipScript>();
    do {
      for (size_t k = 0; k < screen->jnlist.size(); ++k) {
        const Ref<WareHouseGridScript> cell = screen->jnlist[k];
        if (!cell->ZhuangBeiXinXiText->text.empty() || !better(cell->GridTag, screen->JueSeHaoMa)) continue;
        cell->DianJi();
        player_.press("EquipScript.ZhuangBeiDaoJueSe(0)");
      }
      const std::vector<int> army = lineup(true);
      if (std::ranges::find(army, screen->JueSeHaoMa + 0) != army.end())
        for (const char* part : {"JueSeWuQi", "JueSeHuJia"}) addStars(part);
      train(screen->JueSeHaoMa);
      player_.press("RoleInformation.XiaYiWei");
    } while (screen->JueSeHaoMa != 0 && !testing::Test::HasFailure());
    player_.press("show sell-all");
    player_.press("EquipScript.YiJianChuShou");
    player_.press("hide member_panel");
    player_.press("JueSeZhuangBei.Exit");
    player_.wait(0.2f);
  }

 private:
  // Whether nobody has more use for it.
  static bool better(int cell, int place) {
    const std::vector<Fitting> whom = fittings(warehouseCell(cell).read());
    return !whom.empty() && whom.front().place == place && whom.front().gain > 0;
  }

  // Stars for what the shown member wears, once nothing else would help more.
  void addStars(const std::string& part) {
    const Place worn = roster::Member(findOne<EquipScript>()->JueSeHaoMa).gear(part);
    const auto worthwhile = [&worn] {
      const Piece piece = worn.read();
      const smith::Fee fee = smith::feeForStar(piece);
      return !piece.tag.empty() && piece.enhance < forge::mostStars && smith::techniqueFor(piece) == 0 &&
             run::funds() >= 15000 + fee.funds && ItemRecord("QiangHuaJiaoTan").owned() >= fee.material;
    };
    if (!worthwhile()) return;
    player_.press("EquipScript.XuanZhongYiZhuangBeiEquipShow(" + part + ")");
    player_.press("EquipScript.ZhaungBeiQiangHua(角色)");
    player_.press("EquipScript.XuanZeQiangHua");
    while (worthwhile() && !testing::Test::HasFailure()) player_.press("EquipScript.QiangHuaJieMianQueRenCaoZuo");
    player_.press("EquipScript.QuXiaoQiangHua");
    player_.press("EquipScript.leaveSmith");
  }

  // A lesson, and a better class, for the member whose page is open.
  void train(int place) {
    const roster::Member hero(place);
    if (run::funds() > 5000 && lessons::inReach(hero) > 0) {
      player_.press("RoleInformation.DaKaiJiNengXueXiJieMian");
      const auto skills = findOne<JiNengXueXi>()->jiNengButton;
      const auto skill = std::ranges::find_if(
          skills, [&](const auto& each) { return lessons::objection(hero, each->lesson).empty(); });
      (*skill)->XuanZe();
      player_.press("JiNengXueXi.QueRenXueXi");
      player_.press("hide learning");
    }
    if (classes::inReach(hero) == 0) return;
    player_.press("show class_change");
    for (const Ref<ZhuanZhiJieMianZhiYe>& each : findOne<ZhuanZhiJieMian>()->ZhiYeLeiButtons) {
      each->XuanZe();
      if (!player_.canPress("ZhuanZhiJieMian.QueRenZhuanZhi")) continue;
      player_.press("ZhuanZhiJieMian.QueRenZhuanZhi");
      player_.press("hide class-news");
      break;
    }
    player_.press("hide class_change");
  }

  Player& player_;
  bool newGear_ = false;
};
