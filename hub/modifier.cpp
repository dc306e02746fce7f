#include "hub/modifier.h"

#include "hub/renewals.h"
#include "hub/scene_b.h"
#include "store/catalogue.h"
#include "store/cost.h"
#include "store/roster.h"
#include "store/run.h"
#include "store/saved.h"

namespace {

struct Count {
  int row;
  std::string_view label, key;
  int step;
};
constexpr Count counts[] = {
    {0, "当前金币:", money::gold, 100000},
    {1, "当前点券:", money::coupons, 10000},
    {2, "当前冒险勋章:", money::medals, 1000},
    {3, "当前器灵:", "QiLing_DURGQUANTITY", 100},
    {4, "当前矿石:", "KuangShi_DURGQUANTITY", 100},
    {5, "当前武器铸造调剂:", "WuQiZhuZaoTiaoJi_DURGQUANTITY", 100},
    {6, "当前护甲铸造调剂:", "HuJiaZhuZaoTiaoJi_DURGQUANTITY", 100},
    {7, "当前饰品铸造调剂:", "ShiPinZhuZaoTiaoJi_DURGQUANTITY", 100},
    {8, "当前技能点:", money::skillPoints, 1000},
    {11, "当前英雄徽章:", "YingXiongHuiZhang_DURGQUANTITY", 10},
    {13, "当前军资:", money::warFunds, 10000},
    {14, "当前冒险币:", money::dungeonCoins, 10000},
    {15, "当前补给:", "DiLao_BuJi", 100},
    {17, "当前镐子:", "WaJueGongJu_DURGQUANTITY", 5},
    {18, "当前竞技场挑战券:", "DouJiChangTiaoZhanQuan_DURGQUANTITY", 5},
    {20, "当前战役技能书:", "ZhanYiTianFuShu_DURGQUANTITY", 5},
};

// Rows that do something else.
enum Row { exchange = 9, arena = 10, heroes = 12, actions = 16, stones = 19 };

std::string limitLine() { return "当前行动限制:" + run::restAfterBattle().get(); }
std::string line(const Count& count) { return std::string(count.label) + std::to_string(SavedInt(count.key)); }

}  // namespace

void XiuGaiQi::JinRuXianShi() {
  for (const Count& count : counts) WenZi[static_cast<size_t>(count.row)]->set(line(count));
  for (const Row row : {exchange, arena, stones}) WenZi[row]->set("已就绪");
  WenZi[heroes]->set("解锁所有英雄获取");
  WenZi[actions]->set(limitLine());
}

void XiuGaiQi::ZengJia(int tag) {
  for (const Count& count : counts) {
    if (count.row != tag) continue;
    SavedInt(count.key) += count.step;
    return WenZi[static_cast<size_t>(tag)]->set(line(count));
  }
  const auto renew = [this](const Renewal& goods) {
    goods.renew(Stamp(goods.stamp));
    _sceneB->GengXinShiJian();
  };
  switch (tag) {
    case exchange:
      renew(renewals::exchangeGoods);
      return WenZi[exchange]->set("交易所已刷新!");
    case arena:
      renew(renewals::arenaGoods);
      return WenZi[arena]->set("竞技场商店已刷新!");
    case heroes:
      for (const std::string& hero : GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQu()) roster::recruited(hero) = 1;
      return WenZi[heroes]->set("解锁成功!");
    case actions:
      run::restAfterBattle() = run::restAfterBattle() == run::restOn ? run::restOff : run::restOn;
      return WenZi[actions]->set(limitLine());
    case stones:
      for (const char* stone : {"ShengMingQianNengJieFangShi", "WuFangQianNengJieFangShi", "MoFangQianNengJieFangShi",
                                "WuLiQianNengJieFangShi", "ZhiLiQianNengJieFangShi"})
        GuDingShuJuHuoQu::CLCR(stone, 5);
      return WenZi[stones]->set("增加成功!");
    default:
      return;
  }
}

COMPONENT(XiuGaiQi, WenZi, _sceneB, JinRuXianShi, ZengJia)
