// Passives at the start of their holder's turn.
#include "combat/triggers/rules.h"

using namespace verbs;
using namespace rules;

namespace {

template <Status::Id id>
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
  word(unit, Word::shieldUp);
  mana(unit, -cost);
  status(unit, Status::shielded, 0);
}

// A shield of mana, made once and mended.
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
  word(unit, Word::magicShield);
}

void company(Unit& unit) {  // 依赖: beside the protagonist both find their strength
  for (const Ref<VariableController>& other : friends(unit)) {
    if (!other || other->fallen() || !protagonist(*other)) continue;
    if (distance(other->place(), unit.place()) > grid::cell) continue;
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
  if (body.CurrentMp >= body.MaxMp * 0.6) {
    near(friends(unit), unit.place(), grid::cell, [&](Unit& other) {
      if (&other == &unit || GearRecord(other.Weapontag).type() != "火器") return;
      const int share = partOf(body.CurrentMp, 0.05f);
      mana(other, share);
      mana(unit, -share);
    });
  }
  word(unit, Word::ammunition);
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
    word(unit, Word::provisions);
  }
}

void barracks(Unit& unit) {
  constexpr std::pair<int, int> lessons[] = {{10, 328}, {18, 329}, {25, 330}};
  for (int k = 0; k < 3 && unit.side() == "Enemy" && unit.LV >= lessons[k].first; ++k) {
    unit.SkillTag[2 + k] = lessons[k].second;
    unit.SkillConsum[2 + k] = 1;
  }
  giveBack(unit, partOf(unit.health().MaxHp, 0.1f));
}

void assassinate(Unit& unit) {
  if (!evenRound() || unit.health().CurrentMp <= 40) return;
  Unit* target = any(foes(unit));
  if (!target) return;
  const bool well = roll() <= 40;
  hurt(*target, whole((double(unit.ATK) - target->DEF) * (well ? 2 : 1)));
  word(*target, Word::murdered);
  unit.health().CurrentMp -= 40;
}

void enforceLaw(Unit& unit) {
  const int times = unit.INT > 999 ? 4 : unit.INT > 649 ? 3 : unit.INT >= 350 ? 2 : 1;
  for (int n = 0; n < times; ++n) {
    if (roll() >= 50) {
      if (const Unit* foe = any(foesNow(unit))) strike(unit, 251, foe->place(), unit.INT);
    } else if (Unit* other = any(friendsNow(unit))) {
      heal(*other, unit.INT);
      word(*other, Word::recovered);
    }
  }
}

void markPrey(Unit& unit) {
  Units prey;
  near(foes(unit), unit.place(), 500, [&prey](Unit& foe) { prey.emplace_back(foe); });
  for (int n = std::min(unit.LV / 6, 4); n >= 0 && !prey.empty(); --n) status(*rng().take(prey), Status::marked, 2);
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
    other.LinShiFuJiaZhuangTai[Flag::fateShared] = true;
  });
}

const TriggerRows<Occasion::turnStart, Kind::passive, Holder::target> rows({
    {16, "Boss", [](Unit& u) { lead(u, 0.1f); }},
    {31, "主角光环", badge<Status::heroic>},
    {32, "医术精通", [](Unit& u) { regain(u, whole(number(u.ZhiLi) / 100 * number(u.LV * 10 + 100))); }},
    {33, "依赖", company},
    {36, "天香", badge<Status::enchanting>},
    {37, "狂热",
     [](Unit& u) {  // the worse it looks, the harder it strikes
       u.bonuses.takeBack(u, {Giver::passive, 37});
       const float lost = 1 - ratio(u.health().CurrentHp, u.health().MaxHp);
       u.KuangReShuZhi = whole(lost * number(u.ATK) * 0.5f);
       u.bonuses.give(u, {Giver::passive, 37}, {.ATK = u.KuangReShuZhi});
       heal(u, partOf(missingHealth(u), 0.2f));
     }},
    {38, "恢复光环",
     [](Unit& u) {
       each(friends(u), [](Unit& other) { heal(other, partOf(missingHealth(other), 0.15f)); });
       word(u, Word::healingAura);
       badge<Status::leading>(u);
     }},
    {39, "回蓝光环",
     [](Unit& u) {
       each(friends(u), [](Unit& other) { mana(other, 8); });
       word(u, Word::manaAura);
       badge<Status::leading>(u);
     }},
    {40, "进攻光环", badge<Status::leading>},
    {41, "魔法光环", badge<Status::leading>},
    {42, "防御光环",
     [](Unit& u) {
       const int health = u.health().CurrentHp;
       each(friends(u), [health](Unit& other) {
         if (other.health().HuDun >= partOf(health, 0.12f)) return;
         shield(other, partOf(health, 0.05f));
         word(other, Word::wardingCircle);
       });
       badge<Status::leading>(u);
     }},
    {43, "风灵光环", badge<Status::leading>},
    {44, "暴击光环", badge<Status::leading>},
    {45, "震慑光环", badge<Status::leading>},
    {46, "威慑光环", badge<Status::leading>},
    {47, "法力护盾", manaShield},
    {49, "猛士",
     [](Unit& u) {
       changeDamage(u, 0.05f);
       word(u, Word::attackUp);
     }},
    {50, "神圣护盾",
     [](Unit& u) {
       const int limit = partOf(u.MAC, 3);
       shieldUpTo(u, partOf(u.MAC, 1.5f), limit);
       regain(u, std::min(u.health().HuDun, limit));
     }},
    {54, "天才", [](Unit& u) { regain(u, u.LV * 10 + 50, (u.LV + u.ZhiLi) / 10); }},
    {56, "御血", [](Unit& u) { regain(u, whole(number(u.LV * 30 + 100) * number(u.WuLi) / 255)); }},
    {63, "无畏",
     [](Unit& u) {
       if (!once(u, Flag::bloodShield)) return;
       shield(u, partOf(u.health().MaxHp, 0.2f));
       word(u, Word::shieldUp);
     }},
    {72, "武魂",
     [](Unit& u) {
       const int missing = missingHealth(u);
       regain(u, partOf(missing, 0.1f));
       shieldUpTo(u, partOf(missing, 0.5f), number(u.health().MaxHp) * 0.3f);
     }},
    {74, "庇佑法阵",
     [](Unit& u) {
       near(friends(u), u.place(), 200, [&u](Unit& other) {
         const float limit = number(other.health().MaxHp) * 0.12f, now = number(other.health().HuDun);
         const int points = number(u.INT) * 0.5f + now < limit ? partOf(u.INT, 0.5f) : whole(limit - now);
         if (points <= 0) return;
         shield(other, points);
         word(other, Word::wardingCircle);
       });
     }},
    {83, "善战",
     [](Unit& u) {
       if (u._state[Status::focused] < 2) setStatus(u, Status::focused, 2);
     }},
    {93, "整备",
     [](Unit& u) {
       if (const int missing = missingHealth(u); missing > 0) regain(u, u.LV * 10 + partOf(missing, 0.05f));
     }},
    {96, "弹药分配", shareAmmunition},
    {99, "鼓舞之音",
     [](Unit& u) {
       each(friendsNow(u), [&u](Unit& other) { heal(other, partOf(u.INT, 0.3f)); });
       word(u, Word::heartening);
     }},
    {103, "剑豪.血",
     [](Unit& u) {  // pays for strength with blood
       hurt(u, partOf(u.health().CurrentHp, 0.1f));
       if (u.ShangHaiZengJiaLV_JianHaoXue < 0.5f) {
         u.ShangHaiZengJiaLV_JianHaoXue += 0.05f;
         changeDamage(u, 0.05f);
         word(u, Word::attackUp);
       }
       u._state[Status::blocking] = 2;
       status(u, Status::blocking, 2);
     }},
    {104, "万蛊之源",
     [](Unit& u) {
       each(foes(u), [](Unit& foe) {
         if (!foe.has(Status::poisoned)) return;
         status(foe, Status::vulnerable, 1);
         status(foe, Status::slowed, 1);
       });
     }},
    {112, "天忌.术", [](Unit& u) { heal(*weakest(withFriends(u, 1e9f)), u.health().MaxMp); }},
    {118, "礼物",
     [](Unit& u) {
       Unit& other = *weakest(withFriends(u, 300));
       heal(other, u.INT);
       word(other, Word::gift);
     }},
    {123, "雷霆",
     [](Unit& u) {
       each(foes(u), [&u](Unit& foe) {
         if (distance(foe.place(), u.place()) < 200) strike(u, 29, foe.place(), u.INT);
       });
     }},
    {124, "生息",
     [](Unit& u) {
       if (evenRound()) regain(u, whole(number(u.health().MaxHp) * 0.1f + number(u.LV * 10)));
     }},
    {127, "终极Boss", [](Unit& u) { lead(u, 0.2f); }},
    {137, "真神之龙",
     [](Unit& u) {
       changeDamage(u, 0.015f);
       word(u, Word::damageUp);
       if (round() % 5 == 0) each(foes(u), [&u](Unit& foe) { strike(u, 29, foe.place(), partOf(u.INT, 0.8f)); });
     }},
    {143, "精气吸取",
     [](Unit& u) {
       each(foes(u), [&u](Unit& foe) {
         if (distance(foe.place(), u.place()) >= 300) return;
         u._JingQiXiShouLiang = partOf(foe.health().MaxHp, 0.15f);
         hurt(foe, u._JingQiXiShouLiang);
         regain(u, u._JingQiXiShouLiang);
         word(foe, Word::essenceDrained);
       });
     }},
    {145, "蛤蟆功",
     [](Unit& u) {
       cleanse(u, 5);
       regain(u, partOf(u.health().MaxHp, 0.1f));
       word(u, Word::ailmentsGone);
     }},
    {153, "萌化",
     [](Unit& u) {
       near(friends(u), u.place(), grid::cell, [&u](Unit& other) {
         if (u._state[Status::inspired] >= 2) return;
         setStatus(u, Status::inspired, 2);
         word(other, Word::damageUp);
       });
     }},
    {159, "暗杀", assassinate},
    {166, "凝合术",
     [](Unit& u) {
       Unit& other = *least(withFriends(u, 500), [](const Unit& unit) { return unit.health().CurrentMp; });
       cleanse(u, 2);
       cleanse(other, 2);
       regain(u, 0, partOf(u.ZhiLi, 0.1f));
       word(u, Word::concentration);
       mana(other, partOf(u.ZhiLi, 0.3f));
     }},
    {169, "电磁屏障",
     [](Unit& u) {
       const int points = partOf(u.DEF, 0.5f);
       shieldUpTo(u, points, u.DEF - points + 1);
     }},
    {171, "律法先锋", enforceLaw},
    {176, "亡者誓约",
     [](Unit& u) {
       summon(u, 247);
       if (!evenRound()) return;
       each(findAll<Unit>(), [](Unit& unit) {
         if (unit.ProTag == "WangLing" && unit.ShangHaiZengJiaLv < 1.5f) changeDamage(unit, 0.1f);
       });
     }},
    {180, "蜘蛛召唤",
     [](Unit& u) {
       if (missingHealth(u) > 0) summon(u, 274);
     }},
    {181, "蛛网感知",
     [](Unit& u) {
       if (u.ChuShi_Locomoyivity > 9 || round() % 3 != 0) return;
       gain(u, {.move = 1});
       u.Locomoyivity = u.ChuShi_Locomoyivity;
       word(u, Word::moveUp);
     }},
    {186, "恐惧凝视",
     [](Unit& u) {
       each(foes(u), [&u](Unit& foe) {
         if (distance(foe.place(), u.place()) >= 300) return;
         status(foe, Status::afraid, 2);
         word(foe, Word::afraid);
       });
     }},
    {187, "完美生命体",
     [](Unit& u) {
       cleanse(u, 10);
       const int growth = partOf(u.health().MaxHp, 0.05f);
       growHealth(u, growth);
       regain(u, growth);
     }},
    {195, "寒冰",
     [](Unit& u) {
       near(foes(u), u.place(), grid::cell, [&u](Unit& foe) {
         word(foe, Word::frozen);
         status(foe, Status::frozen, 2);
         hurt(foe, partOf(u.INT, 0.25f));
       });
     }},
    {196, "灼烧",
     [](Unit& u) {
       near(foes(u), u.place(), grid::cell, [&u](Unit& foe) {
         word(foe, Word::burning);
         status(foe, Status::burning, 2);
         hurt(foe, partOf(u.INT, 0.25f));
       });
     }},
    {200, "堕落怨念",
     [](Unit& u) {
       if (number(u.health().MaxHp) * 0.5f >= number(u.health().CurrentHp)) summon(u, 247);
     }},
    {201, "败家子",
     [](Unit& u) {
       const int cost = u.LV * 50 + 300;
       Battlefield& field = battlefield();
       if (!evenRound() || (u.players() ? field.WanJiaJunZi : field.DiRenJunZi) < cost) return;
       if (u.players()) field.spend(cost, "败家子召唤士兵,花费");
       else field.DiRenJunZi -= cost;
       summon(u, 290);
     }},
    {205, "振奋",
     [](Unit& u) {
       near(friends(u), u.place(), 200, [&u](Unit& other) {
         if (evenRound()) {
           mana(other, partOf(other.health().MaxMp, 0.2f));
         } else {
           heal(other, partOf(other.health().MaxHp, 0.2f));
         }
         word(u, Word::invigorated);
       });
     }},
    {208, "点到即止", [](Unit& u) { u.XingDongCiShu = 0; }},
    {219, "沉水润心",
     [](Unit& u) {
       if (!once(u, Flag::lifeShield)) return;
       gain(u, {.manaEachTurn = 15});
       shield(u, u.health().MaxHp);
       word(u, Word::shieldUp);
     }},
    {220, "兵营据点", barracks},
    {222, "连环铁索",
     [](Unit& u) {
       if (std::exchange(u.LianHuanTieSuoChuFa, true)) return;
       changeStrength(u, partOf(u.ATK, 0.1f), 0);
     }},
    {227, "武装射手",
     [](Unit& u) {
       if (!once(u, Flag::ironShield)) return;
       shield(u, partOf(u.DEF, 2));
       status(u, Status::loaded, 10);
     }},
    {231, "圣疗",
     [](Unit& u) { near(friendsNow(u), u.place(), 300, [&u](Unit& other) { heal(other, partOf(u.INT, 0.8f)); }); }},
    {238, "粮仓据点", supplyDepot},
    {241, "魔刃",
     [](Unit& u) {
       if (u.MoRenShuZhi != 0) return;
       u.MoRenShuZhi = partOf(u.ATK, 0.25f);
       gain(u, {.INT = u.MoRenShuZhi});
     }},
    {242, "疾风步",
     [](Unit& u) {
       if (!evenRound()) return;
       u.Locomoyivity += 2;
       setStatus(u, Status::evasive, 2);
     }},
    {249, "鹰眼标记", markPrey},
    {267, "魔法护盾", magicShield},
    {273, "同甘共苦", shareFate},
    {281, "鼓舞光环",
     [](Unit& u) { near(friends(u), u.place(), 500, inspire); }},
});

}  // namespace
