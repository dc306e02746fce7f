// Equipment traits at the start of their holder's turn.
#include "combat/triggers/rules.h"

using namespace verbs;
using namespace rules;

namespace {

Units opponents(const Unit& unit) { return unitsOf(unit.players() ? "Enemy" : "Player"); }

void scorch(Unit& unit) {
  near(foes(unit), unit.place(), grid::cell, [&unit](Unit& foe) {
    word(foe, Word::burning);
    status(foe, Status::burning, 2);
    hurt(foe, whole(number(unit.LV * foe._state[Status::burning]) * 1.57f + 30));
  });
}

// The last of its side fights like a king.
void lastKing(Unit& unit) {
  unit.bonuses.takeBack(unit, {Giver::trait, 248});
  unit._LongZhiYiWang = unitsOf(unit.side()).size() <= 1;
  if (!unit._LongZhiYiWang) return;
  unit.bonuses.give(unit, {Giver::trait, 248}, {.damage = 0.2f, .physicalGuard = 0.1f, .magicGuard = 0.1f});
  word(unit, Word::dragonKing);
}

// Stronger for everybody on the field.
void disciples(Unit& unit, float each) {
  const size_t all = unitsOf("Player").size() + unitsOf("Enemy").size();
  unit.SanQianMenTuShangHai = static_cast<float>(all) * each;
  unit.bonuses.give(unit, {Giver::trait, 255}, {.damage = unit.SanQianMenTuShangHai});
  word(unit, Word::disciples);
}

void thunderForAll(Unit& unit, int steps) {
  for (int n = 0; n < steps; ++n) {
    changeDamage(unit, 0.05f);
    word(unit, Word::damageUp);
  }
  each(foes(unit), [&unit](Unit& foe) {
    unit.IfGainExp = true;
    strike(unit, 29, foe.place(), evenRound() ? unit.INT : unit.ATK,
           evenRound() ? DamageKind::magic : DamageKind::physical);
  });
}

void seekBlood(Unit& unit) {  // 剑气纵横: each blade finds its own victim
  const Units& list = foesNow(unit);
  if (Unit* foe = weakest(list)) hurt(*foe, partOf(unit.health().MaxHp, 0.09f));
  if (Unit* foe = least(list, [](const Unit& one) { return one.DEF; })) hurt(*foe, partOf(unit.ATK, 1.5f));
  if (Unit* foe = least(list, [](const Unit& one) { return one.MAC; })) hurt(*foe, partOf(unit.INT, 1.5f));
  word(unit, Word::flyingBlades);
}

void throughTheVoid(Unit& unit) {
  const Units list = opponents(unit);
  const auto way = [&unit](const Unit& foe) { return distance(foe.place(), unit.place()); };
  if (const Unit* foe = least(list, way); foe && way(*foe) < 500) grid::put(unit, foe->place());
  PlayerHealth& body = unit.health();
  if (const int points = partOf(body.MaxHp, 0.15f); points > body.HuDun) shield(unit, points - body.HuDun);
  word(unit, Word::voidStep);
}

void artOfWar(Unit& unit) {
  PlayerHealth& body = unit.health();
  const int health = partOf(body.MaxHp, 0.2f), points = partOf(body.MaxMp, 0.2f);
  if (const int over = health - missingHealth(unit); over > 0) shield(unit, over);
  heal(unit, health);
  const bool full = points > body.MaxMp - body.CurrentMp;
  mana(unit, points);
  each(friends(unit), [&](Unit& other) {
    constexpr Giver leader{Giver::trait, 283};
    if (distance(other.place(), unit.place()) >= 500) return other.bonuses.takeBack(other, leader);
    if (full) heal(other, 300);
    cleanse(other, 99);
    shield(other, other.LV * 50);
    if (!other.bonuses.has(leader)) other.bonuses.give(other, leader, {.physicalGuard = 0.1f, .magicGuard = 0.1f});
  });
  summon(unit, 314);
  word(unit, Word::artOfWar);
}

void starlight(Unit& unit) {
  each(friends(unit), [](Unit& other) {
    cleanse(other, 10);
    heal(other, partOf(other.health().MaxHp, 0.5f));
    mana(other, partOf(other.health().MaxMp, 0.5f));
    shield(other, partOf(other.health().MaxHp, 0.5f));
  });
  if (!std::exchange(unit.xingguangchufa, true)) {
    const auto shine = [](float amount) {
      return [amount](Unit& other) {
        changeGuard(other, amount);
        changeDamage(other, amount);
      };
    };
    each(friends(unit), shine(0.2f));
    each(foes(unit), shine(-0.2f));
  }
  word(unit, Word::starlight);
}

const TriggerRows<Occasion::turnStart, Kind::trait, Holder::target> rows({
    {49, "荣光之誓",
     [](Unit& u) {
       const int missing = partOf(u.health().MaxHp, 0.2f) - u.health().HuDun;
       if (missing > 0) {
         shield(u, missing);
         word(u, Word::oathOfGlory);
       } else {
         regain(u, u.LV * 8 + 50);
       }
     }},
    {58, "血驭",
     [](Unit& u) {
       if (round() >= 2 && missingHealth(u) > 0) regain(u, u.LV * 10 + partOf(missingHealth(u), 0.1f));
     }},
    {74, "炎甲", scorch},
    {91, "魔法注入",
     [](Unit& u) {
       int& points = u.health().CurrentMp;
       points = std::max(0, points - partOf(points, 0.1f));
       word(u, Word::magicInfused);
     }},
    {114, "永夜守护", [](Unit& u) { regain(u, partOf(missingHealth(u), 0.2f)); }},
    {125, "木行",
     [](Unit& u) {
       if (roll() <= 84) return;
       cleanse(u, 5);
       word(u, Word::ailmentsGone);
     }},
    {127, "火行",
     [](Unit& u) {
       if (roll() < 85 || u.ShangHaiZengJiaLv >= 1) return;
       changeDamage(u, 0.1f);
       word(u, Word::damageUp);
     }},
    {163, "回天",
     [](Unit& u) {
       if (!u.has(Status::stunned)) return;
       setStatus(u, Status::stunned, 0);
       word(u, Word::purified);
     }},
    {164, "心灵侵袭",
     [](Unit& u) {
       each(foes(u), [&u](Unit& foe) {
         if (distance(foe.place(), u.place()) >= 300) return;
         hurt(foe, partOf(u.INT, 0.5f));
         word(foe, Word::mindRaid);
       });
     }},
    {175, "聚气",
     [](Unit& u) {
       cleanse(u, 1);
       regain(u, 0, partOf(u.ZhiLi, 0.1f));
       word(u, Word::ailmentsGone);
     }},
    {183, "秽土转生",
     [](Unit& u) {
       if (!evenRound() || u.health().CurrentMp < 70) return;
       u.health().CurrentMp -= 70;
       summon(u, 247);
     }},
    {185, "魔法吸收", [](Unit& u) { regain(u, whole(number(u.MAC) * 0.5f + number(u.LV * 10))); }},
    {186, "魔法之盾",
     [](Unit& u) {
       if (evenRound() && u.health().HuDun < partOf(u.health().MaxHp, 0.3f)) shield(u, u.MAC);
     }},
    {189, "诅咒之盾",
     [](Unit& u) {
       near(foesNow(u), u.place(), 200, [&u](Unit& foe) {
         if (roll() <= 69) return;
         status(foe, Status::cursed, 1);
         shieldUpTo(u, partOf(u.health().MaxHp, 0.15f), partOf(u.health().MaxHp, 0.5f));
       });
     }},
    {190, "审判",
     [](Unit& u) {
       const Units list = opponents(u);
       const Unit* foe = weakest(list);
       if (!foe || u.health().CurrentMp <= 49 || !evenRound()) return;
       u.health().CurrentMp -= 50;
       strike(u, 29, foe->place(), partOf(u.INT, 1.2f));
     }},
    {193, "混沌气息",
     [](Unit& u) {
       int struck = 0;
       near(foesNow(u), u.place(), 300, [&](Unit& foe) {
         hurt(foe, partOf(u.INT - foe.MAC, 0.35f));
         ++struck;
       });
       if (struck >= 2) u._state[Status::immune] = 2;
       word(u, Word::chaosBreath);
     }},
    {197, "聚合",
     [](Unit& u) {
       if (u.health().HuDun > 0) regain(u, partOf(u.DangQianHuiHeSuoShouShangHai, 0.2f));
     }},
    {202, "恒庆",
     [](Unit& u) {
       if (!evenRound()) return;
       near(friends(u), u.place(), 200, [&u](Unit& other) {
         const bool low = number(other.health().CurrentMp) <= number(other.health().MaxMp) * 0.5f;
         mana(other, partOf(u.ZhiLi, low ? 0.2f : 0.1f));
       });
     }},
    {203, "灼烧之盾",
     [](Unit& u) {
       word(u, Word::burning);
       status(u, Status::burning, 2);
       shield(u, u._state[Status::burning] * (u.LV * 2 + 10));
     }},
    {241, "(定制)真神之力", [](Unit& u) { thunderForAll(u, 1); }},
    {242, "(定制)噬魂", [](Unit& u) { thunderForAll(u, 2); }},
    {248, "龙之意·王", lastKing},
    {255, "(定制)三千门徒",
     [](Unit& u) {
       disciples(u, 0.1f);
       cleanse(u, 10);
       shield(u, partOf(u.health().MaxHp, 0.5f));
     }},
    {269, "(定制)月光之力.守",
     [](Unit& u) {
       if (u.Accessoriestag != "YueGuangJieDZ") return;
       cleanse(u, 2);
       word(u, Word::purified);
     }},
    {275, "(定制)龙影", [](Unit& u) { cleanse(u, 10); }},
    {277, "三千门徒", [](Unit& u) { disciples(u, 0.03f); }},
    {278, "(定制)龙牙",
     [](Unit& u) {
       each(opponents(u), [](Unit& foe) { foe._ShiFouKeShiQuDaoJu = false; });
       word(u, Word::dragonFang);
     }},
    {283, "(定制)形兵要略", artOfWar},
    {284, "(定制)剑气纵横", seekBlood},
    {287, "激能",
     [](Unit& u) {
       growHealth(u, partOf(u.health().MaxHp, 0.08f));
       heal(u, partOf(u.health().MaxHp, 0.08f));
     }},
    {292, "逆转时光",
     [](Unit& u) {
       regain(u, std::max(partOf(u.DangQianHuiHeSuoShouShangHai, 0.5f), partOf(u.health().MaxHp, 0.2f)));
       word(u, Word::timeReversed);
     }},
    {293, "虚空瞬移", throughTheVoid},
    {296, "浴血", [](Unit& u) { regain(u, partOf(missingHealth(u), 0.2f)); }},
    {306, "(定制)弑魂-武",
     [](Unit& u) {
       if (u.Accessoriestag == "ShiHunJieDZ" && u.wields("ShiHunDaoDZ"))
         regain(u, partOf(u.health().MaxHp, 0.2f), partOf(u.health().MaxMp, 0.2f));
     }},
    {309, "(定制)巴巴掌",
     [](Unit& u) {
       cleanse(u, 10);
       word(u, Word::purified);
     }},
    {310, "(定制)恩赐",
     [](Unit& u) {
       if (!evenRound()) return;
       Unit* other = any(friends(u));
       if (!other) return;
       static const std::vector<Status::Id> gifts = {Status::empowered, Status::covered, Status::unstoppable,
                                                     Status::evasive};
       status(*other, rng().pick(gifts), 2);
       word(*other, Word::blessing);
     }},
    {312, "(定制)赶时间",
     [](Unit& u) {
       const int damage = whole(1.5f * number(u.ATK) + 1.5f * number(u.INT));
       each(foes(u), [&](Unit& foe) { foe.health().Damage(damage, shown::extra, false, u.object()); });
       word(u, Word::inAHurry);
     }},
    {313, "(定制)星光", starlight},
    {315, "荣耀", [](Unit& u) { cleanse(u, 1); }},
    {317, "(定制)次元传送", [](Unit& u) { summon(u, 296); }},
    {318, "(定制)神秘力量",
     [](Unit& u) {
       cleanse(u, 5);
       heal(u, partOf(u.health().MaxHp, 0.3f));
       mana(u, partOf(u.health().MaxMp, 0.3f));
     }},
    {319, "(定制)神秘力量",
     [](Unit& u) {
       const int points = partOf(u.health().MaxHp, 0.3f);
       if (points > u.health().HuDun) shield(u, points);
     }},
    {324, "连环屁",
     [](Unit& u) {  // whoever leads steps out of sight
       status(u, Status::sealed, -10);
       const Units& first = battlefield().RolePlayer_YiShangChang;
       if (first.size() >= 2 && first.front()) first.front()->object().hide();
     }},
    {326, "格罗列改装甲", [](Unit& u) { status(u, Status::covered, 2); }},
});

}  // namespace
