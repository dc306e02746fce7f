#include "campaign/battles/army.h"

#include <algorithm>

#include "platform/random.h"
#include "store/account.h"
#include "store/formulas.h"
#include "store/record.h"
#include "store/run.h"

namespace army {

battle::Force forceOf(const run::Node& node) {
  battle::Force force{.commander = node.commander(),
                      .power = node.power(),
                      .level = node.level(),
                      .soldiers = node.soldiers(),
                      .troops = node.troops()};
  for (int k = 1; k <= 4; ++k) force.officers[static_cast<size_t>(k - 1)] = node.officer(k);
  return force;
}

void supply(battle::Request& request, int level, int soldiers) {
  request.funds = fundsOf(level, soldiers);
  request.grain = YuZhiShuju::DiJunJunLiang(level, soldiers);
}

battle::Request strike(const run::Node& place, const run::Node& force) {
  battle::Request request{.enemy = forceOf(force),
                          .funds = place.funds(),
                          .grain = place.grain(),
                          .place = place.number(),
                          .land = place.terrain(),
                          .music = place.music()};
  request.enemy->soldiersLevel = force.level();
  return request;
}

battle::Request meet(int) {
  const run::Node attacker = run::enemyArmy();
  const run::Node place(run::armyTarget());
  battle::Request request{.enemy = forceOf(attacker), .place = place.number(), .land = place.terrain(), .music = 1};
  supply(request, attacker.level(), attacker.soldiers());
  return request;
}

void plunder(battle::End& end, float grainShare) {
  if (!end.IfWin) {
    end.JunLiangJiaoHuo = partOf(end.WanJiaJunLiang, rng().between(0.3f, 0.5f));
    return;
  }
  run::soldiersKilled() += end.Sodierdead;
  run::commandersKilled() += end.Herodead;
  const float more = 1 + account::talent("SouGua");
  end.JunLiangJiaoHuo = whole(static_cast<float>(end.DiRenJunLiang) * grainShare * more);
  end.eWaiJunZiJiangLi = saturatingAdd(end.eWaiJunZiJiangLi, whole(static_cast<float>(end.DiRenJunZi) * 0.5f * more));
}

void findTicket(battle::End& end) {
  end.douJiChangTianZhanQuan = rng().below(0, 100) >= 81 ? 1 : 0;
  ItemRecord("DouJiChangTiaoZhanQuan").owned() += end.douJiChangTianZhanQuan;
}

void leaveGarrison(const run::Node& node, const battle::End& end) {
  node.funds() = end.DiRenJunZi;
  node.grain() = saturatingAdd(end.DiRenJunLiang, end.JunLiangJiaoHuo);
  node.soldiers() = std::max(0, node.soldiers() - end.Sodierdead);
}

}  // namespace army
