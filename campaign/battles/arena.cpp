// The arena: the leader alone, against the opponent of the day and his friends, wave after wave.
#include "campaign/battles/army.h"
#include "platform/random.h"
#include "store/arena.h"
#include "store/node.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/run.h"
#include "store/warehouse.h"

namespace {

battle::Request ask(int place) {
  const run::Node here(place);
  battle::Request request{.enemy = army::forceOf(run::enemyArmy()),
                          .place = place,
                          .land = here.terrain(),
                          .music = here.music()};
  if (here.ours()) army::supply(request, roster::Member(roster::formation(0)).level(), 0);
  else army::supply(request, here.level(), here.soldiers());
  battle::Force& enemy = *request.enemy;
  enemy.commander = SavedText("DouJiChang_ZhuJiang");
  enemy.power = "斗技场";
  enemy.level = arena::level();
  enemy.troops = run::chapter() <= 1 ? std::optional<std::string>("斗技场") : std::nullopt;
  enemy.soldiers = enemy.level <= 9 ? 0 : enemy.level <= 24 ? rng().between(3, 5) : rng().between(5, 9);
  return request;
}

void decided(battle::End& end) {
  ItemRecord("DouJiChangTiaoZhanQuan").owned() -= 1;  // a fight that was broken off costs nothing
  army::plunder(end);
  end.JunLiangJiaoHuo = 0;
  if (!end.IfWin) return;
  arena::waves() += 1;
  constexpr const char* staff = "CaiJueZhiZhang";  // for whoever holds out long enough
  if (arena::waves() < 15 || run::difficulty() < 200 || heirlooms::owned(staff)) return;
  end.HuoDeWuPinZongHe += "\r\n<color=red>裁决之杖</color> ";
  heirlooms::owned(staff) = true;
  heirlooms::inRun(staff) = heirlooms::unused;
}

// Trophies: the more and the stronger the opponents, and the later the wave.
void settled(battle::End& end) {
  if (!end.IfWin) return;
  const float strength = static_cast<float>(run::enemyStrength() + 500) / 500;
  const int base = whole(
      strength * static_cast<float>(end.Sodierdead * (arena::waves() + 1) + end.Herodead * (5 * arena::waves() + 10)));
  const int foes = arena::foes();
  constexpr float byFoes[] = {1, 1, 1.2f, 1.5f, 1.7f, 2};
  const float trophies = static_cast<float>(foes > 1 && foes < 6 ? partOf(base, byFoes[foes]) : base);
  end.douJiChangJiangPai = whole(rng().between(0.8f * trophies, 1.2f * trophies));
  arena::trophies() += end.douJiChangJiangPai;
}

const battle::Kind fights({kinds::arena}, {.ask = ask, .decided = decided, .settled = settled});

}  // namespace
