// Effects that reach the two sides themselves: foes won over, provisions, strikes on the field.
#include "combat/skill/effects/effects.h"
#include "combat/skill/spawn.h"

using namespace verbs;
using namespace effects;

namespace {

// Leaders, summons and engines cannot be won over, nor who sees through it.
bool refuses(Cast& on, bool wise = false) {
  const PlayerHealth& body = on.target.health();
  if (!wise && !body._ifBoss && !body._ifPalyerBoss && !on.target.ShiFouWeiZhaoHuanDanWei && !on.target.ShiFouWeiQiXie)
    return false;
  cooldown(on) = 1;
  word(on.target, Word::immune);
  return true;
}

void winOver(Cast& on, int layers, Word::Id notice) {
  status(on.target, Status::charmed, -10);  // it would hold him back
  status(on.target, Status::controlled, layers);
  on.target.ShiFouWeiZhaoHuanDanWei = true;
  on.target.ShengYuCunHuoShiJian = 99;
  word(on.target, notice);
  battlefield().checkVictory();  // he may have been the last foe
}

void strikeField(Cast& on) {
  spawnStrike(battlefield().jiNengGuanLi.lasting(Laid::strike),
              {.at = on.target.place(), .power = on.caster.ATK, .kind = DamageKind::physical, .by = &on.caster});
}

// The grain of both sides: the caster's, then the other's.
std::pair<int&, int&> grain(const Cast& on) {
  const bool players = on.shot.P == 1;
  return {battlefield().grain(players), battlefield().grain(!players)};
}

const Effects sideRows({
    {"反间计",
     [](Cast& on) {
       if (refuses(on, on.target.INT > on.caster.INT + 15)) return;
       winOver(on, rng().between(2, 3), Word::discordSown);  // the first ends before its next turn
       cooldown(on) = 10;
     }},
    {"贿赂",
     [](Cast& on) {
       if (!refuses(on)) winOver(on, 5, Word::wonOver);
     }},
    {"心灵操控",
     [](Cast& on) {
       if (refuses(on)) return;
       winOver(on, 5, Word::mindControlled);
       on.target.ZhaoHuanDanWeiZhaoHuanZhe = on.caster;
       on.target.LinShiFuJiaZhuangTai[Flag::mindControlled] = true;
     }},
    {"补给",
     [](Cast& on) {
       int& own = grain(on).first;
       own = std::max(0, own - on.shot.Scope);
     }},
    {"劫粮",
     [](Cast& on) {
       if (on.target.ProTag != "LiangCang") return;
       if (roll() <= 20) return word(on.target, Word::failed);
       auto [own, other] = grain(on);
       const int taken = std::min((on.target.LV * 500 + 5000) * on.caster.ZhiLi / 100, std::max(other, 0));
       other -= taken;
       own = saturatingAdd(own, taken);
       word(on.target, Word::grainStolen);
     }},
    {"暴食",
     [](Cast& on) {
       const int eaten = on.target.LV * 50 + 500;
       int& provisions = grain(on).first;
       if (eaten >= provisions) return;
       status(on.target, Status::gorging, 10);
       provisions -= eaten;
     }},
    {"无双冲杀",
     [](Cast& on) {
       if (on.caster.YiDongJuLi > 4) strikeField(on);
     }},
    {"斧震山河", strikeField},
});

}  // namespace
