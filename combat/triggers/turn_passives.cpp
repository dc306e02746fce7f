// Passives at the start of their holder's turn.
#include "combat/triggers/rules.h"

using namespace verbs;
using namespace rules;

namespace {

template <int id>
void badge(Unit& unit) {  // shows that an aura is there; what it does was done at the start of the battle
  unit._state[id] = 99;
}

// Leaders draw strength from company.
void lead(Unit& unit, float part) {
  int company = 0;
  for (const Ref<VariableController>& other : findAll<VariableController>())
    company += other->side() == "Enemy" && distance(other->place(), unit.place()) <= 300;
  if (company > 1) heal(unit, partOf(unit.health().MaxHp, part));
}

// Once in a battle: the flag says that it was.
bool once(Unit& unit, int flag) { return !std::exchange(unit.LinShiFuJiaZhuangTai[flag], true); }

void manaShield(Unit& unit) {
  const int cost = rng().between(10, 29), points = unit.LV * 10 + 50;
  PlayerHealth& body = unit.health();
  if (cost >= body.CurrentMp || body.HuDun >= points) return;
  body.HuDun = points;
  word(unit, 54);
  mana(unit, -cost);
  status(unit, 22, 0);
}

// A shield of mana, made once and mended for less.
void magicShield(Unit& unit) {
  PlayerHealth& body = unit.health();
  const int points = saturatingAdd(unit.LV * 30 + 300, unit.INT);
  if (!std::exchange(unit._MoFaHuDun, true)) {
    mana(unit, -partOf(body.MaxMp, 0.15f));
    shield(unit, points);
  } else {
    if (body.CurrentMp < 30 || body.HuDun >= points) return;
    shield(unit, points - body.HuDun);
    mana(unit, -50);
  }
  word(unit, 249);
}

void company(Unit& unit) {  // 依赖: beside the protagonist both find their strength
  for (const Ref<VariableController>& other : friends(unit)) {
    if (!other || other->NameTag != "ZhuJue" || distance(other->place(), unit.place()) > grid::cell) continue;
    mana(unit, partOf(unit.health().MaxMp, 0.15f));
    mana(*other, partOf(other->health().MaxMp, 0.15f));
    heal(unit, partOf(unit.health().MaxHp, 0.15f));
    heal(*other, partOf(other->health().MaxHp, 0.15f));
    return;
  }
}

void shareAmmunition(Unit& unit) {
  PlayerHealth& body = unit.health();
  regain(unit, 0, partOf(body.MaxMp, 0.1f));
  if (number(body.CurrentMp) >= number(body.MaxMp) * 0.6f) {
    near(friends(unit), unit.place(), grid::cell, [&](Unit& other) {
      if (&other == &unit || GearRecord(other.Weapontag).type() != "火器") return;
      const int share = partOf(body.CurrentMp, 0.05f);
      mana(other, share);
      mana(unit, -share);
    });
  }
  word(unit, 60);
}

void supplyDepot(Unit& unit) {
  PlayerHealth& body = unit.health();
  giveBack(unit, partOf(body.MaxHp, 0.1f));
  body.CurrentMp = saturatingAdd(body.CurrentMp, 20);
  if (body.CurrentMp >= 40) {
    each(friendsNow(unit), [&unit](Unit& other) {
      if (&other == &unit) return;
      heal(other, unit.LV * 5 + 50);
      mana(other, 20);
    });
    body.CurrentMp -= 40;
    word(unit, 230);
  }
  body.StateUpdate();
}

void barracks(Unit& unit) {
  constexpr std::pair<int, int> lessons[] = {{10, 328}, {18, 329}, {25, 330}};
  for (int k = 0; k < 3 && unit.side() == "Enemy" && unit.LV >= lessons[k].first; ++k) {
    unit.SkillTag[2 + k] = lessons[k].second;
    unit.SkillConsum[2 + k] = 1;
  }
  giveBack(unit, partOf(unit.health().MaxHp, 0.1f));
  unit.health().StateUpdate();
}

void assassinate(Unit& unit) {
  if (!evenRound() || unit.health().CurrentMp <= 40) return;
  Unit* target = any(foes(unit));
  if (!target) return;
  const bool well = roll() <= 40;
  hurt(*target, whole((double(unit.ATK) - target->DEF) * (well ? 2 : 1)));
  word(*target, 121);
  unit.health().CurrentMp -= 40;
  unit.health().MPConsumShow();
}

void enforceLaw(Unit& unit) {
  const int times = unit.INT > 999 ? 4 : unit.INT > 649 ? 3 : unit.INT >= 350 ? 2 : 1;
  for (int n = 0; n < times; ++n) {
    if (roll() >= 50) {
      if (const Unit* foe = any(foesNow(unit))) strike(unit, 251, foe->place(), unit.INT);
    } else if (Unit* other = any(friendsNow(unit))) {
      heal(*other, unit.INT);
      word(*other, 99);
    }
  }
}

void markPrey(Unit& unit) {
  Units prey;
  near(foes(unit), unit.place(), 500, [&prey](Unit& foe) { prey.emplace_back(foe); });
  for (int n = std::min(unit.LV / 6, 4); n >= 0 && !prey.empty(); --n) {
    const int chosen = rng().below(0, static_cast<int>(prey.size()));
    status(*prey[chosen], 50, 2);
    prey.erase(prey.begin() + chosen);
  }
}

void shareFate(Unit& unit) {  // 同甘共苦: guests from another world, and one fate for all friends
  if (const Units& foesNowHere = battlefield().RoleEnemy; !foesNowHere.empty() && foesNowHere.front()) {
    Vec2 place = foesNowHere.front()->place();
    for (int n = 0; n < 10; ++n) {
      spawnStrike(296, {.at = place, .side = unit.players() ? 2 : 1, .caster = &unit});
      place += Vec2{grid::cell * number(rng().below(-1, 1)), grid::cell * number(rng().below(-1, 1))};
    }
  }
  each(friendsNow(unit), [](Unit& other) {
    heal(other, partOf(other.health().MaxHp, 0.2f));
    mana(other, other.health().MaxMp);
    other.LinShiFuJiaZhuangTai[28] = true;
  });
}

const TriggerRows<Occasion::turnStart, Kind::passive, Holder::target> rows({
    {16, [](Unit& u) { lead(u, 0.1f); }},
    {31, badge<10>},
    {32, [](Unit& u) { regain(u, whole(number(u.ZhiLi) / 100 * number(u.LV * 10 + 100))); }},
    {33, company},
    {36, badge<13>},
    {37,
     [](Unit& u) {  // 狂热: the worse it looks, the harder it strikes
       u.bonuses.takeBack(u, {Giver::passive, 37});
       const float lost = 1 - ratio(number(u.health().CurrentHp), number(u.health().MaxHp));
       u.KuangReShuZhi = whole(lost * number(u.ATK) * 0.5f);
       u.bonuses.give(u, {Giver::passive, 37}, {.ATK = u.KuangReShuZhi});
       heal(u, partOf(missingHealth(u), 0.2f));
     }},
    {38,
     [](Unit& u) {
       each(friends(u), [](Unit& other) { heal(other, partOf(missingHealth(other), 0.15f)); });
       word(u, 93);
       badge<18>(u);
     }},
    {39,
     [](Unit& u) {
       each(friends(u), [](Unit& other) { mana(other, 8); });
       word(u, 92);
       badge<18>(u);
     }},
    {40, badge<18>},
    {41, badge<18>},
    {42,
     [](Unit& u) {
       const int health = u.health().CurrentHp;
       each(friends(u), [health](Unit& other) {
         if (other.health().HuDun >= partOf(health, 0.12f)) return;
         shield(other, partOf(health, 0.05f));
         word(other, 49);
       });
       badge<18>(u);
     }},
    {43, badge<18>},
    {44, badge<18>},
    {45, badge<18>},
    {46, badge<18>},
    {47, manaShield},
    {49,
     [](Unit& u) {
       changeDamage(u, 0.05f);
       word(u, 19);
     }},
    {50,
     [](Unit& u) {
       const int limit = partOf(u.MAC, 3);
       shieldUpTo(u, partOf(u.MAC, 1.5f), limit);
       regain(u, std::min(u.health().HuDun, limit));
     }},
    {54, [](Unit& u) { regain(u, u.LV * 10 + 50, (u.LV + u.ZhiLi) / 10); }},
    {56, [](Unit& u) { regain(u, whole(number(u.LV * 30 + 100) * number(u.WuLi) / 255)); }},
    {63,
     [](Unit& u) {
       if (!once(u, 12)) return;
       shield(u, partOf(u.health().MaxHp, 0.2f));
       word(u, 54);
     }},
    {72,
     [](Unit& u) {
       const int missing = missingHealth(u);
       regain(u, partOf(missing, 0.1f));
       shieldUpTo(u, partOf(missing, 0.5f), number(u.health().MaxHp) * 0.3f);
     }},
    {74,
     [](Unit& u) {
       near(friends(u), u.place(), 200, [&u](Unit& other) {
         const float limit = number(other.health().MaxHp) * 0.12f, now = number(other.health().HuDun);
         const int points = number(u.INT) * 0.5f + now < limit ? partOf(u.INT, 0.5f) : whole(limit - now);
         if (points <= 0) return;
         shield(other, points);
         word(other, 49);
       });
     }},
    {83,
     [](Unit& u) {
       if (!u.has(8)) setStatus(u, 8, 1);
     }},
    {93,
     [](Unit& u) {
       if (const int missing = missingHealth(u); missing > 0) regain(u, u.LV * 10 + partOf(missing, 0.05f));
     }},
    {96, shareAmmunition},
    {99,
     [](Unit& u) {
       each(friendsNow(u), [&u](Unit& other) { heal(other, partOf(u.INT, 0.3f)); });
       word(u, 66);
     }},
    {103,
     [](Unit& u) {  // 剑豪.血: pays for strength with blood
       hurt(u, partOf(u.health().CurrentHp, 0.1f));
       if (u.ShangHaiZengJiaLV_JianHaoXue < 0.5f) {
         u.ShangHaiZengJiaLV_JianHaoXue += 0.05f;
         changeDamage(u, 0.05f);
         word(u, 19);
       }
       u._state[16] = 2;
       status(u, 16, 2);
     }},
    {104,
     [](Unit& u) {
       each(foes(u), [](Unit& foe) {
         if (!foe.has(3)) return;
         status(foe, 40, 1);
         status(foe, 29, 1);
       });
     }},
    {112, [](Unit& u) { heal(*weakest(withFriends(u, 1e9f)), u.health().MaxMp); }},
    {118,
     [](Unit& u) {
       Unit& other = *weakest(withFriends(u, 300));
       heal(other, u.INT);
       word(other, 90);
     }},
    {123,
     [](Unit& u) {
       each(foes(u), [&u](Unit& foe) {
         if (distance(foe.place(), u.place()) < 200) strike(u, 29, foe.place(), u.INT);
       });
     }},
    {124,
     [](Unit& u) {
       if (evenRound()) regain(u, whole(number(u.health().MaxHp) * 0.1f + number(u.LV * 10)));
     }},
    {127, [](Unit& u) { lead(u, 0.2f); }},
    {137,
     [](Unit& u) {
       changeDamage(u, 0.015f);
       word(u, 72);
       if (round() % 5 == 0) each(foes(u), [&u](Unit& foe) { strike(u, 29, foe.place(), partOf(u.INT, 0.8f)); });
     }},
    {143,
     [](Unit& u) {
       each(foes(u), [&u](Unit& foe) {
         if (distance(foe.place(), u.place()) >= 300) return;
         u._JingQiXiShouLiang = partOf(foe.health().MaxHp, 0.15f);
         hurt(foe, u._JingQiXiShouLiang);
         regain(u, u._JingQiXiShouLiang);
         word(foe, 108);
       });
     }},
    {145,
     [](Unit& u) {
       cleanse(u, 5);
       regain(u, partOf(u.health().MaxHp, 0.1f));
       word(u, 98);
     }},
    {153,
     [](Unit& u) {
       near(friends(u), u.place(), grid::cell, [&u](Unit& other) {
         if (u.has(27)) return;
         setStatus(u, 27, 1);
         word(other, 72);
       });
     }},
    {159, assassinate},
    {166,
     [](Unit& u) {
       Unit& other = *least(withFriends(u, 500), [](const Unit& unit) { return unit.health().CurrentMp; });
       cleanse(u, 2);
       cleanse(other, 2);
       regain(u, 0, partOf(u.ZhiLi, 0.1f));
       word(u, 124);
       mana(other, partOf(u.ZhiLi, 0.3f));
     }},
    {169,
     [](Unit& u) {
       const int points = partOf(u.DEF, 0.5f);
       shieldUpTo(u, points, u.DEF - points + 1);
     }},
    {171, enforceLaw},
    {176,
     [](Unit& u) {
       summon(u, 247);
       if (!evenRound()) return;
       for (const Ref<VariableController>& unit : findAll<VariableController>())
         if (unit->ProTag == "WangLing" && unit->ShangHaiZengJiaLv < 1.5f) changeDamage(*unit, 0.1f);
     }},
    {180,
     [](Unit& u) {
       if (missingHealth(u) > 0) summon(u, 274);
     }},
    {181,
     [](Unit& u) {
       if (u.ChuShi_Locomoyivity > 9 || round() % 3 != 0) return;
       u.Locomoyivity = ++u.ChuShi_Locomoyivity;
       word(u, 112);
     }},
    {186,
     [](Unit& u) {
       each(foes(u), [&u](Unit& foe) {
         if (distance(foe.place(), u.place()) >= 300) return;
         status(foe, 19, 2);
         word(foe, 29);
       });
     }},
    {187,
     [](Unit& u) {
       cleanse(u, 10);
       const int growth = partOf(u.health().MaxHp, 0.05f);
       growHealth(u, growth);
       regain(u, growth);
     }},
    {195,
     [](Unit& u) {
       near(foes(u), u.place(), grid::cell, [&u](Unit& foe) {
         word(foe, 51);
         status(foe, 1, 2);
         hurt(foe, partOf(u.INT, 0.25f));
       });
     }},
    {196,
     [](Unit& u) {
       near(foes(u), u.place(), grid::cell, [&u](Unit& foe) {
         word(foe, 67);
         status(foe, 2, 2);
         hurt(foe, partOf(u.INT, 0.25f));
       });
     }},
    {200,
     [](Unit& u) {
       if (number(u.health().MaxHp) * 0.5f >= number(u.health().CurrentHp)) summon(u, 247);
     }},
    {201,
     [](Unit& u) {
       const SavedInt funds("ZhanYi_JunZi");
       const int cost = u.LV * 50 + 300;
       if (!evenRound() || funds < cost) return;
       funds -= cost;
       summon(u, 290);
     }},
    {205,
     [](Unit& u) {
       near(friends(u), u.place(), 200, [&u](Unit& other) {
         if (evenRound()) {
           mana(other, partOf(other.health().MaxMp, 0.2f));
         } else {
           heal(other, partOf(other.health().MaxHp, 0.2f));
         }
         word(u, 137);
       });
     }},
    {208, [](Unit& u) { u.XingDongCiShu = 0; }},
    {219,
     [](Unit& u) {
       if (!once(u, 17)) return;
       u.MpHuiFuLiang += 15;
       shield(u, u.health().MaxHp);
       word(u, 54);
     }},
    {220, barracks},
    {222,
     [](Unit& u) {
       if (std::exchange(u.LianHuanTieSuoChuFa, true)) return;
       u.ATK = saturatingAdd(u.ATK, partOf(u.ATK, 0.1f));
       u.ShuaXinJiNengShangHai();
     }},
    {227,
     [](Unit& u) {
       if (!once(u, 20)) return;
       shield(u, partOf(u.DEF, 2));
       status(u, 46, 10);
     }},
    {231,
     [](Unit& u) { near(friendsNow(u), u.place(), 300, [&u](Unit& other) { heal(other, partOf(u.INT, 0.8f)); }); }},
    {238, supplyDepot},
    {241,
     [](Unit& u) {
       if (u.MoRenShuZhi != 0) return;
       u.MoRenShuZhi = partOf(u.ATK, 0.25f);
       u.INT = saturatingAdd(u.INT, u.MoRenShuZhi);
     }},
    {242,
     [](Unit& u) {
       if (!evenRound()) return;
       u.Locomoyivity += 2;
       setStatus(u, 43, 2);
     }},
    {249, markPrey},
    {267, magicShield},
    {273, shareFate},
    {281, [](Unit& u) { near(friends(u), u.place(), 500, [](Unit& other) { status(other, 27, 1); }); }},
});

}  // namespace
