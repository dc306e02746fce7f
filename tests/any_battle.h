// Battles by chance, for tests that play many of them.
#pragma once

#include <array>

#include "data/pool.h"
#include "tests/battle_request.h"

// Any heroes and soldiers of the tables against any others, anywhere.
inline BattleRequest anyBattle(Random& chance) {
  const auto some = [&](const TagPool& pool, int least, int most) {
    std::vector<std::string> picked;
    for (int n = chance.between(least, most); n > 0; --n) picked.push_back(chance.pick(pool.all()));
    return picked;
  };
  const TagPool enemies("GuDingShuJuHuoQu_SuoYouDiRenTag"), heroes("GuDingShuJuHuoQu_SuoYouYingXiongTag");
  constexpr std::array fights = {kinds::attack,       kinds::defence, kinds::eventAttack,
                                 kinds::eventDefence, kinds::duel,    kinds::arena};
  const std::vector<std::string> lands = {"城",   "关隘", "军营",      "山地",      "森林",   "樱花之地", "吸血鬼城",
                                          "浅海", "深海", "野战_荒地", "野战_草地", "瞭望塔", "碉堡",     "农场"};
  const std::vector<std::string> soldiers = {
      "1章势力单位", "2章势力单位", "3章势力单位", "4章势力单位", "5章势力单位", "动物",     "农场动物",
      "山贼",        "海贼",        "人类盗贼",    "血族",        "亡灵",        "花之剑姬", "?"};
  BattleRequest request;
  request.kind = chance.pick(fights);
  request.land = chance.pick(lands);
  request.army = some(heroes, 1, 5);
  for (std::string& soldier : some(enemies, 0, 6)) request.army.push_back(soldier);
  request.level = chance.between(1, 30);
  request.commander = chance.pick(enemies.all());
  request.deputies = some(enemies, 0, 4);
  request.soldiers = chance.pick(soldiers);
  request.soldierCount = chance.between(0, 30);
  request.enemyLevel = chance.between(1, 30);
  request.food = chance.between(0, 400000);
  return request;
}

inline void writeRules(Random& chance) {
  for (const char* rule :
       {"DiJunRenYuanJun", "DiRenShiQu", "QiXieQiYong", "TiLiXianZhi", "SiWangMoShi", "TianQiKaiGuan", "YiDongSuDu",
        "KuaiSuJieShuHuiHe", "23_BuDuiXunLian", "38_BuDuiXunLian", "46_BuDuiXunLian"})
    store().setInt(rule, chance.between(0, 1));
  store().setInt("DiRenQiangDu", chance.between(0, 500));
  store().setInt("ZhengTiNanDu", chance.between(100, 300));
  store().setInt("JingJiChangZhanDouRenShu", chance.between(1, 5));
  store().setInt("DanTiaoDuiXiang", 0);
  store().setString("ZhanYiBaiTianOrHeiYe", chance.between(0, 1) == 0 ? "太阳" : "月亮");
}
