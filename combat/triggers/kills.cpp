// What a unit gains from another one's fall by its hand.
#include "combat/triggers/rules.h"
#include "store/dungeon.h"
#include "store/roster.h"

using namespace verbs;
using namespace rules;

namespace {

void growAll(Unit& unit, std::string_view part, int amount) {
  grow(unit, part, amount, {"HP", "ATK", "INT", "DEF", "MAC"});
}

// A fifth of its own health and mana comes back.
void refresh(Unit& unit) {
  heal(unit, partOf(unit.health().MaxHp, 0.2f));
  mana(unit, partOf(unit.health().MaxMp, 0.2f));
}
void stronger(Unit& unit) { word(unit, Word::attributesUp); }
// While effects may still let it act, it moves again, and acts again if it has acted. Says whether they may.
bool goOn(Unit& unit) {
  if (unit.XingDongCiShu < 1) return false;
  actAgain(unit);
  unit.IsMove = true;
  return true;
}
void chase(Unit& unit) {  // the same, but without a word for the move alone
  if (unit.XingDongCiShu < 1) return;
  unit.IsMove = true;
  actOn(unit);
}
void freshTurn(Unit& unit) {  // the same, with its usual way
  if (unit.XingDongCiShu < 1) return;
  actAgain(unit);
  moveAgain(unit, unit.ChuShi_Locomoyivity);
  word(unit, Word::actsAgain);
}

// Part of what the fallen unit was, for good.
void inherit(Unit& own, std::string_view part, std::string_view code, int value, float share, int more = 0) {
  grow(own, part, code, partOf(value, share) + more);
}

bool blade(const Unit& unit) {
  constexpr std::string_view blades[] = {"剑", "枪", "斧", "刀", "杖", "爪"};
  return std::ranges::find(blades, GearRecord(unit.Weapontag).type()) != std::end(blades);
}

void provisions(int grain, int funds = 0) {
  Battlefield& field = battlefield();
  field.WanJiaJunLiang = saturatingAdd(field.WanJiaJunLiang, grain);
  field.WanJiaJunZi = saturatingAdd(field.WanJiaJunZi, funds);
}

void teachAll(const Unit& unit, int least, int most, Word::Id notice) {
  each(friendsNow(unit), [&](Unit& other) {
    other.EXP = saturatingAdd(other.EXP, rng().between(least, most));
    other.ExpUp();
    if (notice != Word::none) word(other, notice);
  });
}

void devour(Unit& own) {  // 噬魂: what it won on this field so far comes on top once more
  gain(own, {.ShengMing = 10, .WuLi = 10, .ZhiLi = 10, .WuFang = 10, .MoFang = 10});
  own._state[Status::unstoppable] += 2;
  PlayerHealth& health = own.health();
  std::array<int, 6>& won = own.ZhanChangShuXing;
  const std::array<int, 6> now = {health.MaxHp, health.MaxMp, own.ATK, own.INT, own.DEF, own.MAC};
  for (size_t k = 0; k < now.size(); ++k) won[k] = saturatingAdd(won[k], partOf(now[k], 0.1f));
  own.ATK = saturatingAdd(own.ATK, won[2]);
  own.INT = saturatingAdd(own.INT, won[3]);
  own.DEF = saturatingAdd(own.DEF, won[4]);
  own.MAC = saturatingAdd(own.MAC, won[5]);
  health.raiseMaxHp(won[0]);
  health.raiseMaxMp(won[1]);
  own.ShuaXinJiNengShangHai();
  status(own, Status::unstoppable, 0);
  stronger(own);
}

void terrify(Unit& own, Unit& fallen) {  // 杀怖
  near(friendsNow(fallen), fallen.place(), 300, [](Unit& witness) {
    if (rng().below(0, 101) < 51) return;
    status(witness, Status::afraid, 2);
    word(witness, Word::afraid);
  });
  if (roster::Member(own.RoalTags).growth("HP") <= 999) {
    grow(own, "", "HP", 10);
    stronger(own);
  }
  heal(own, own.LV * 20 + 200);
}

void despair(Unit& own) {  // 绝望意念
  each(foesNow(own), [](Unit& foe) {
    changeDamage(foe, -0.1f);
    hurt(foe, partOf(foe.health().MaxHp, 0.3f));
  });
  word(own, Word::despair);
}

void raiseDead(Unit&, Unit& fallen) {  // 死灵召唤: what was an enemy comes back on the other side
  if (roll() < 41) return;
  spawnStrike(247, {.at = fallen.place() - Vec2{0, grid::cell}, .side = fallen.players() ? 2 : 1, .caster = &fallen});
}

void shareVictory(Unit& own, Unit& fallen) {  // 能攻善守
  freshTurn(own);
  near(friendsNow(own), fallen.place(), 1000, [](Unit& other) {
    cleanse(other, 10);
    word(other, Word::purified);
    grow(other, accessory, "HP", 20);
    grow(other, accessory, 2, {"ATK", "INT", "DEF", "MAC"});
    stronger(other);
  });
}

// 受命于天: critical kills are counted, too; the count brings further gifts.
void mandate(Unit& own, Unit& fallen) {
  if (!fallen.health().IsBaoJi) return;
  grow(own, accessory, "HP", 150);
  grow(own, accessory, 5, {"ATK", "INT"});
  grow(own, accessory, "MP", 100);
  grow(own, accessory, 2, {"DEF", "MAC"});
  const int place = own.RoalTags;
  (kind::dungeon() ? dungeon::Member{place}.criticalKills() : roster::Member(place).growth("BJSD")) += 1;
  stronger(own);
}

void soulArmour(Unit& own, Unit& fallen) {  // 弑魂-甲
  inherit(own, armour, "HP", fallen.health().MaxHp, 0.2f, 5);
  inherit(own, armour, "ATK", fallen.ATK, 0.2f, 5);
  inherit(own, armour, "INT", fallen.INT, 0.2f, 5);
  inherit(own, armour, "DEF", fallen.DEF, 0.2f, 5);
  inherit(own, armour, "MAC", fallen.MAC, 0.2f, 5);
  stronger(own);
  ready(own);
}

void soulRing(Unit& own, Unit& fallen) {  // 弑魂-辅
  inherit(own, accessory, "ATK", fallen.ATK, 0.2f, 5);
  inherit(own, accessory, "INT", fallen.INT, 0.2f, 5);
  refresh(own);
  stronger(own);
  ready(own);
  hurrySkills(own, 0);
  if (own.Weapontag == "ShiHunDaoDZ" && own.Bodytag == "ShiHunYiDZ") {
    growAll(own, accessory, 10);
    stronger(own);
    moveAgain(own, own.ChuShi_Locomoyivity + 2);
  }
  word(own, Word::soulDevoured);
}

void soulBlade(Unit& own, Unit& fallen) {  // 弑魂-武
  ready(own);
  provisions(fallen.LV * 10000);
  hurrySkills(own, 0);
  if (own.Accessoriestag != "ShiHunJieDZ" || own.Bodytag != "ShiHunYiDZ") return;
  growAll(own, weapon, 10);
  stronger(own);
  hurrySkills(own, 0);
  hurrySkills(own, 0);
}

void chaos(Unit& own, Unit& fallen) {  // 混沌之力
  ready(own);
  grow(own, armour, "ATK", partOf(own.ATK, 0.2f));
  grow(own, armour, "INT", partOf(own.INT, 0.1f));
  refresh(own);
  growAll(own, armour, 10);
  hurrySkills(own, 0);
  provisions(fallen.LV * 5000, fallen.LV * 5000);
}

const TriggerRows<Occasion::fall, Kind::passive, Holder::attacker> passives({
    {59, "杀怖", terrify},
    {67, "吞噬",
     [](Unit& own) {
       heal(own, partOf(own.health().MaxHp, 0.3f));
       word(own, Word::devoured);
     }},
    {100, "瞬闪",
     [](Unit& own) {
       status(own, Status::blinking, 2);
       word(own, Word::blinks);
     }},
    {102, "双流溪刃",
     [](Unit& own) {
       if (!blade(own)) return;
       hurrySkills(own, 1);
       word(own, Word::skillsSooner);
     }},
    {120, "走火入魔",
     [](Unit& own) {
       actAgain(own);
       moveAgain(own, 2);
     }},
    {207, "因材施教", [](Unit& own) { teachAll(own, 10, 10, Word::lesson); }},
    {213, "绝望意念", despair},
    {223, "双刀流",
     [](Unit& own) {
       if (blade(own) && actOn(own)) moveAgain(own, 2);
     }},
    {270, "枪魂",
     [](Unit& own) {
       changeStrength(own, own.LV + 1, 0);
       word(own, Word::up);
     }},
    {273, "同甘共苦", [](Unit& own) { teachAll(own, 18, 25, Word::none); }},
});

const TriggerRows<Occasion::fall, Kind::trait, Holder::attacker> traits({
    {113, "寒光", [](Unit& own) { mana(own, 60); }},
    {166, "封印",
     [](Unit& own) {
       heal(own, partOf(own.health().MaxHp, 0.5f));
       growHealth(own, partOf(own.health().MaxHp, 0.1f));
       stronger(own);
     }},
    {242, "(定制)噬魂", devour},
    {244, "⭐毁人不倦⭐",
     [](Unit& own) {
       grow(own, accessory, "ATK", partOf(own.ATK, 0.1f));
       grow(own, accessory, "INT", partOf(own.INT, 0.1f));
       refresh(own);
       hurrySkills(own, 1);
       if (actAgain(own)) ready(own);
       word(own, Word::tirelessRuin);
     }},
    {245, "⭐动之以情⭐",
     [](Unit& own) {
       grow(own, weapon, "ATK", 1);
       word(own, Word::movedHearts);
     }},
    {246, "⭐削之以理⭐",
     [](Unit& own) {
       grow(own, weapon, "ATK", 1);
       word(own, Word::soundReason);
     }},
    {247, "镇龙之力",
     [](Unit& own, Unit& fallen) {
       status(fallen, Status::afraid, 2, 80);
       if (growUpTo(0, own, weapon, "JNZS", 20)) word(own, Word::dragonTamer);
     }},
    {249, "龙之意·极",
     [](Unit& own) {
       int& turns = own.SkillCD[own.CurrenSkill];
       if (turns >= 2) --turns;
       if (roll() >= 66 && actOn(own)) own.IsMove = true;
     }},
    {256, "(定制)魂归克哈", [](Unit& own) { heal(own, partOf(own.health().MaxHp, 0.5f)); }},
    {260, "毁人不倦",
     [](Unit& own) {
       growUpTo(499, own, accessory, "HP", 10);
       growUpTo(49, own, accessory, "MP", 1);
       word(own, Word::tirelessRuin);
     }},
    {265, "(定制)神剑",
     [](Unit& own) {
       if (!own.wields("MoYeDZ")) return;
       grow(own, weapon, "HP", 20);
       grow(own, weapon, "ATK", 1);
       stronger(own);
     }},
    {266, "(定制)魔剑",
     [](Unit& own, Unit& fallen) {
       heal(own, partOf(fallen.health().DangQianShangHai, 0.4f));
       chase(own);
     }},
    {267, "(定制)乱舞",
     [](Unit& own) {
       chase(own);
       hurrySkills(own, 1);
       word(own, Word::wildDance);
     }},
    {271, "(定制)无限成长", stronger},
    {272, "(定制)风兴",
     [](Unit& own) {
       growUpTo(999, own, accessory, "HP", 10);
       grow(own, accessory, "MP", 1);
       stronger(own);
     }},
    {273, "(定制)守御",
     [](Unit& own) {
       growUpTo(249, own, accessory, "WLMS", 25);
       growUpTo(249, own, accessory, "MFMS", 25);
       stronger(own);
     }},
    {276, "(定制)梵心",
     [](Unit& own) {
       grow(own, accessory, "HP", partOf(own.ATK, 0.1f));
       grow(own, accessory, "MP", partOf(own.INT, 0.1f));
       refresh(own);
       hurrySkills(own, 0);
       word(own, Word::pureHeart);
     }},
    {280, "(定制)功能",
     [](Unit& own) {
       grow(own, accessory, "HP", 50);
       refresh(own);
       stronger(own);
     }},
    {282, "(定制)收割",
     [](Unit& own) {
       if (goOn(own)) word(own, Word::actsAgain);
       for (int slot = 0; slot < own.bondSlot; ++slot) own.JINengCDBianHua(slot, 99);
     }},
    {285, "死灵召唤", raiseDead},
    {288, "(定制)越战越勇",
     [](Unit& own, Unit& fallen) {
       inherit(own, armour, "HP", fallen.health().MaxHp, 0.1f);
       inherit(own, armour, "ATK", fallen.ATK, 0.1f);
       inherit(own, armour, "INT", fallen.INT, 0.1f);
       inherit(own, armour, "MP", fallen.health().MaxMp, 0.1f);
       inherit(own, armour, "DEF", fallen.DEF, 0.1f);
       inherit(own, armour, "MAC", fallen.MAC, 0.1f);
       stronger(own);
     }},
    {289, "(定制)持梵心",
     [](Unit& own) {
       if (growUpTo(99, own, weapon, "ATK", 2)) stronger(own);
       freshTurn(own);
     }},
    {301, "(定制)受命于天", mandate},
    {302, "(定制)能攻善守", shareVictory},
    {304, "(定制)弑魂-甲", soulArmour},
    {305, "(定制)弑魂-辅", soulRing},
    {306, "(定制)弑魂-武", soulBlade},
    {307, "(定制)混沌之力", chaos},
    {308, "(定制)尚方",
     [](Unit& own) {
       growAll(own, weapon, 5);
       stronger(own);
       hurrySkills(own, 0);
       ready(own);
     }},
    {312, "(定制)赶时间",
     [](Unit& own) {
       grow(own, accessory, 20, {"ATK", "INT"});
       stronger(own);
     }},
});

}  // namespace
