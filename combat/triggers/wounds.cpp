// What passives and traits do once a hit has reached the unit, and before it is decided whether it falls: whoever gives
// it health then saves its life.
#include "combat/star_soul.h"
#include "combat/triggers/rules.h"
#include "store/run.h"

using namespace verbs;
using namespace rules;

namespace {

// From the brink of death to a part of its health.
void revive(Unit& unit, float part, Word::Id notice) {
  unit.health().CurrentHp = 0;
  heal(unit, partOf(unit.health().MaxHp, part));
  word(unit, notice);
}
bool dying(const Unit& unit) { return unit.health().CurrentHp <= 0; }
// This passive works once in a battle.
void spend(const CombatEvent& on) {
  int& passive = on.target->BeiDongSkill_Tag[on.slot];
  on.target->spentPassives.push_back(passive);
  passive = 0;
}

// No hit takes more than a part of the health.
void blunt(const CombatEvent& on, float part, Word::Id notice) {
  const float most = number(on.target->health().MaxHp) * part;
  if (number(on.damage) < most) return;
  giveBack(*on.target, whole(number(on.damage) - most));
  if (notice != Word::none) word(*on.target, notice);
}

// Whoever would have fallen fights on for its conqueror, whose blasts bring down no friend.
void convert(CombatEvent& on) {
  Unit &own = *on.attacker, &fallen = *on.target;
  PlayerHealth& body = fallen.health();
  if (!dying(fallen) || body._ifBoss || fallen.side() == "SceneObject") return;
  if (fallen.players() == own.servesPlayer()) return giveBack(fallen, on.damage);
  gain(fallen, {.MaxHp = partOf(body.MaxHp, 0.1f) - body.MaxHp});
  body.CurrentHp = body.MaxHp;
  fallen.ShiFouWeiZhaoHuanDanWei = true;
  fallen.ShengYuCunHuoShiJian = 5;
  comeAlong(fallen);
  fallen.object().setTag(own.servesPlayer() ? "Player" : "Enemy");
  fallen.IsFire = fallen.IsMove = false;
  word(fallen, Word::converted);
  body.PuTongZhuangBeiDiaoLuo(fallen.Weapontag, fallen.Bodytag, fallen.Accessoriestag, false);
  body.DaoJuDiaoLuo("小兵");
  body.QuanJuXiaoGuoChuFa("阵亡");
  battlefield().JunLiGengXin(0, nullptr);
  battlefield().checkVictory();  // he may have been the last foe
}

// A building changes hands instead of falling. The blast of the blow that took it doesn't give it back.
void capture(CombatEvent& on) {
  Unit& unit = *on.target;
  if (!dying(unit)) return;
  unit.health().CurrentHp = std::max(1, partOf(unit.health().MaxHp, 0.1f));
  if (on.attacker && on.attacker->servesPlayer() == unit.players()) return;
  unit.IsFire = false;
  unit.changeSide();
  word(unit, Word::captured);
}

// 诅咒之血: hurts all around the unit that was hit, except its owner. They may hold it, too; each lets it loose only
// once for one and the same blow.
void curse(const CombatEvent& on, Unit& owner) {
  std::vector<const Unit*>& cursed = battlefield().cursed;
  if (std::ranges::find(cursed, &owner) != cursed.end()) return;
  cursed.push_back(&owner);
  const int damage = whole(number(on.attacker->ATK) * 0.6f + number(on.attacker->INT) * 0.4f);
  for (const bool players : {true, false}) {
    near(battlefield().healths(players), on.target->place(), 200, [&](Unit& unit) {
      if (&unit != &owner) hurt(unit, damage);
    });
  }
}

void charm(Unit& unit) {  // 四叶草
  Unit* last = nullptr;
  near(foesNow(unit), unit.place(), 300, [&last](Unit& foe) { last = &foe; });
  if (!last) return;
  if (roll() < unit.ZhiLi - last->ZhiLi + 50) {
    status(*last, Status::charmed, 3);
  } else {
    word(*last, Word::resisted);
  }
}

void vanish(Unit& own, Unit& foe) {  // 幽灵猎人
  if (distance(own.place(), foe.place()) < 300) return;
  word(own, Word::hidden);
  own.hide();
}

void scatter(Unit& own, Unit& foe) {  // 散人之心
  moveAgain(own, 3);
  if (foe.health().IsBaoJi) actAgain(own);
  if (dying(foe)) hurrySkills(own, 1);
}

void spoils(Unit&, Unit& foe) {  // 连环屁
  if (!run::holds(run::rules::stamina)) return;
  Battlefield& field = battlefield();
  field.WanJiaJunLiang = saturatingAdd(field.WanJiaJunLiang, 10000);
  field.WanJiaJunZi = saturatingAdd(field.WanJiaJunZi, 5000);
  roster::Member(foe.RoalTags).stamina() += 1;
}

const TriggerRows<Occasion::wounded, Kind::passive, Holder::attacker> attackersPassives({
    {25, "迅捷突击",
     [](Unit& own, Unit& foe) {
       if (dying(foe) && roll() >= 51) actOn(own);
     }},
    {27, "影袭",
     [](Unit& own, Unit& foe) {
       if (dying(foe)) {
         actOn(own, Word::shadowRaid);
       } else {
         moveOn(own, 4, Word::shadowRaid);
       }
     }},
    {221, "幽灵猎人", vanish},
    {226, "樱之剑意",
     [](Unit& own) {
       // An answer to a blow would pay for a turn that comes anyway.
       if (own._state[Status::blossoming] < 5 || own.ShiFouWeiFanJi || !actOn(own)) return;
       moveAgain(own, 2);
       status(own, Status::blossoming, -2);
     }},
    {245, "反击风暴",
     [](Unit& own) {
       const float most = number(own.health().MaxHp) * 0.2f;
       if (!own.ShiFouWeiFanJi || most <= number(own.health().HuDun)) return;
       shield(own, partOf(own.health().MaxHp, 0.1f));
       word(own, Word::shieldUp);
     }},
});

const TriggerRows<Occasion::wounded, Kind::passive, Holder::target> passives({
    {69, "奋战",
     [](CombatEvent& on) {
       if (!dying(*on.target)) return;
       revive(*on.target, 0.4f, Word::fightsOn);
       spend(on);
       status(*on.target, Status::raging, 5);
     }},
    {139, "不死之身",
     [](CombatEvent& on) {
       if (!dying(*on.target)) return;
       spend(on);
       on.target->health().CurrentHp = 1;
       heal(*on.target, partOf(on.target->health().MaxHp, 0.1f));
       status(*on.target, Status::undying, 2);
       word(*on.target, Word::undying);
     }},
    {158, "四叶草", charm},
    {212, "威严", [](Unit& u) { u._state[Status::charmed] = u._state[Status::afraid] = 0; }},
    {217, "风精灵庇佑",
     [](CombatEvent& on) {
       PlayerHealth& body = on.target->health();
       if (!dying(*on.target)) return;
       revive(*on.target, 0.2f, Word::windBlessing);
       body.CurrentMp = 0;
       mana(*on.target, partOf(body.MaxMp, 0.2f));
       spend(on);
       status(*on.target, Status::invincible, 1);
     }},
    {220, "兵营据点", capture},
    {238, "粮仓据点", capture},
    {243, "越战越勇",
     [](Unit& u) {
       for (const Status::Id gift : {Status::inspired, Status::recovering})
         if (u._state[gift] <= 4) status(u, gift, 1);
     }},
    {264, "黑岩血脉",
     [](Unit& u) {
       growHealth(u, u.LV + 100);
       word(u, Word::attributesUp);
     }},
    {268, "我会闭眼睡觉",
     [](CombatEvent& on) {
       const bool shielded = on.target->health().HuDun >= 1;
       mana(*on.target, shielded ? 20 : 10);
       if (on.attacker)
         hurt(*on.attacker, partOf(on.target->health().DangQianShangHai, shielded ? 0.7f : 0.2f), shown::shared);
     }},
    {276, "不屈意志",
     [](CombatEvent& on) {
       PlayerHealth& body = on.target->health();
       if (!dying(*on.target)) return;
       body.CurrentHp = std::min(body.MaxHp, body.DangQianShangHai);
       status(*on.target, Status::undying, 1);
       status(*on.target, Status::inspired, 10);
       spend(on);
       word(*on.target, Word::unbowed);
     }},
});

const TriggerRows<Occasion::wounded, Kind::trait, Holder::attacker> attackersTraits({
    {68, "吸收",
     [](CombatEvent& on) {
       if (number(on.attacker->ATK) * 3.5f <= number(on.attacker->health().HuDun)) return;
       shield(*on.attacker, partOf(on.damage, 0.5f));
       word(*on.attacker, Word::shieldUp);
     }},
    {263, "(定制)洗脑", convert},
    {278, "(定制)龙牙",
     [](Unit& own) {
       grow(own, weapon, "ATK", 1);
       word(own, Word::attributesUp);
     }},
    {281, "(定制)限制器", [](Unit&, Unit& foe) { setStatus(foe, Status::cursed, 0); }},
    {284, "(定制)剑气纵横",
     [](Unit& own) {
       grow(own, weapon, "HP", 99);
       word(own, Word::attributesUp);
     }},
    {285, "死灵召唤",
     [](Unit&, Unit& foe) {
       roll() >= 51 ? gain(foe, {.DEF = -partOf(foe.DEF, 0.05f)}) : gain(foe, {.MAC = -partOf(foe.MAC, 0.05f)});
     }},
    {316, "散人之心", scatter},
    {318, "(定制)神秘力量", [](Unit& own, Unit& foe) { hurt(foe, partOf(own.ATK, 1.5f), shown::shared); }},
    {319, "(定制)神秘力量",
     [](Unit& own) {
       grow(own, armour, "HP", 20);
       word(own, Word::attributesUp);
     }},
    {324, "连环屁", spoils},
    {329, "诅咒之血",
     [](CombatEvent& on) {
       if (on.attacker->LianJiCiShu <= 0) curse(on, *on.attacker);
     }},
});

const TriggerRows<Occasion::wounded, Kind::trait, Holder::target> traits({
    {48, "玄武之力", [](CombatEvent& on) { blunt(on, 0.35f, Word::tortoiseMight); }},
    {starSoul::trait, "星魂",
     [](CombatEvent& on) {
       giveBack(*on.target, on.damage - starSoul::left(*on.target, on.damage));
       word(*on.target, Word::starSoul);
     }},
    {119, "还魂",
     [](Unit& u) {
       if (!dying(u)) return;
       if (const auto used = std::ranges::find(u.ZhuangBeiTeXing, 119); used != u.ZhuangBeiTeXing.end()) *used = 0;
       word(u, Word::soulReturned);
       heal(u, 2000);
     }},
    {197, "聚合",
     [](CombatEvent& on) {
       growHealth(*on.target, partOf(on.damage, 0.1f));
       word(*on.target, Word::attributesUp);
     }},
    {249, "龙之意·极",
     [](Unit& u) {
       if (u.Bodytag == "XingYun") cleanse(u, 2);
     }},
    {255, "(定制)三千门徒", [](Unit& u) { cleanse(u, 10); }},
    {264, "(定制)爱民如子",
     [](Unit& u) {
       if (u.LinShiFuJiaZhuangTai[Flag::cleansedWhenHit]) cleanse(u, 1);
     }},
    {271, "(定制)无限成长",
     [](Unit& u) {
       cleanse(u, 10);
       changeGuard(u, 0.01f);
     }},
    {273, "(定制)守御", [](CombatEvent& on) { blunt(on, 0.45f, Word::none); }},
    {275, "(定制)龙影",
     [](Unit& u) {
       cleanse(u, 10);
       grow(u, armour, "HP", partOf(u.ATK, 0.1f));
       grow(u, armour, 1, {"MP", "ATK"});
       word(u, Word::dragonShadow);
     }},
    {278, "(定制)龙牙",
     [](Unit& u, Unit&) {
       if (u.Bodytag == "QingLongKaiDZ") heal(u, partOf(missingHealth(u), 0.1f));
     }},
    {279, "梵心",
     [](Unit& u, Unit&) {
       cleanse(u, 1);
       word(u, Word::purified);
     }},
    {280, "(定制)功能",
     [](Unit& u, Unit&) {
       cleanse(u, 2);
       word(u, Word::purified);
     }},
    {323, "誓约守护",
     [](CombatEvent& on) {
       if (!dying(*on.target)) return;
       revive(*on.target, 0.4f, Word::immune);
       on.target->ZhuangBeiTeXing[on.slot] = 0;
     }},
    {329, "诅咒之血",
     [](CombatEvent& on) {
       if (on.attacker && on.attacker->LianJiCiShu <= 1) curse(on, *on.target);
     }},
});

}  // namespace
