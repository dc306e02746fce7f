// Passives of a unit that strikes another.
#include "combat/field/lasting.h"
#include "combat/triggers/hit.h"
#include "store/roster.h"
#include "store/run.h"

using namespace verbs;
using namespace rules;

namespace {

constexpr std::initializer_list<Status::Id> harms = {Status::stunned,  Status::frozen,    Status::burning,
                                                     Status::poisoned, Status::rooted,    Status::bleeding,
                                                     Status::afraid,   Status::exhausted, Status::cursed};

void assassinate(const Hit& on) {  // 刺杀: one attempt in an attack
  if (!on.leads()) return;
  int ahead = on.a.WuLi - on.d.WuLi;
  if (ahead >= 11) ahead = whole(number(ahead) * 0.2f + 10);
  if (roll() >= ahead + 40) {
    on.rate -= 0.2f;
  } else {
    on.rate += 0.35f;
    heal(on.a, on.a.WuLi * on.a.LV * 15 / 100 + 30);
    mana(on.a, rng().below(15, 20));
    moveAgain(on.a, on.a.ChuShi_Locomoyivity);
    word(on.d, Word::assassinated);
  }
}

// Poison gas on the target's cell; it smothers a fire, and nothing else makes room for it.
void layGas(const Hit& on) {
  for (const Ref<ChiXuHit>& tile : findAll<ChiXuHit>()) {
    if (tile->object().destroyed() || tile->object().worldPlace() != on.shot.object().worldPlace()) continue;
    if (tile->LeiXing != "火焰") return;
    destroy(tile->object());
    break;
  }
  lasting::lay(battlefield().jiNengGuanLi.lasting(Laid::gas), on.d.place(), nullptr, 3,
               rng().below(whole(on.shot.Scope * 0.1), whole(on.shot.Scope * 0.2)));
}

void dragonBlood(const Hit& on) {
  if (roster::Member(on.a.RoalTags).growth("HP") <= 999) {
    grow(on.a, "", "HP", partOf(on.shot.Scope, 0.01f));
    word(on.a, Word::dragonBlood);
  }
  const int part = partOf(on.shot.Scope, 0.1f);
  if (on.a.health().CurrentHp < on.a.health().MaxHp) {
    heal(on.a, part);
  } else {
    on.extra(on.d, part);
  }
}

void gift(const Hit& on) {  // 礼物
  int around = 0;
  near(friendsNow(on.a), on.a.place(), 300, [&around](Unit&) { ++around; });
  if (around >= 3) {
    if (roll() >= 51) on.a.IsFire = true;
    word(on.a, Word::gift);
  }
  if (around > 0) moveAgain(on.a, 2);
}

void might(const Hit& on) {  // 神力
  const int ahead = on.a.WuLi - on.d.WuLi;
  if (ahead > 0) actAgain(on.a);
  if (ahead >= 5) moveOn(on.a, 3, Word::none);
  on.blow((0.05f + number(ahead) * 0.02f) * attack(on.a));
  word(on.a, Word::divineStrength);
}

void conqueror(const Hit& on) {  // 西楚霸王
  const int ahead = on.a.WuLi - on.d.WuLi;
  on.blow(attack(on.a) * (ahead >= 15 ? 0.7f : ahead >= 5 ? 0.5f : 0.3f));
  if (ahead >= 20) {
    if (on.a.XingDongCiShu < 1 || (on.a.IsFire && on.a.IsMove)) return;
    --on.a.XingDongCiShu;
    ready(on.a);
    word(on.a, Word::actsAgain);
  } else if (ahead >= 10) {
    moveOn(on.a, on.a.ChuShi_Locomoyivity);
  }
}

void dance(const Hit& on) {  // 游风舞步
  if (!on.first()) return;
  for (const Ref<VariableController>& unit : findAll<VariableController>()) {
    if (unit->side() != (on.shot.P == 1 ? "Player" : "Enemy") || distance(unit->place(), on.a.place()) > grid::cell)
      continue;
    ++unit->Locomoyivity;
    for (int slot = 0; slot < ownSkills; ++slot) unit->JINengCDBianHua(slot, 1);
    word(*unit, Word::moveUp);
    word(*unit, Word::skillsSooner);
  }
}

void rideWolf(const Hit& on) {  // 骑狼: the wolf may bite, too
  const bool besides = on.way() <= grid::cell;
  if (on.a.YiDongJuLi >= 2 && (besides || on.shot.AttackMode == "投射")) {
    on.rate += number(on.a.YiDongJuLi) * 0.02f;
    if (besides) moveOn(on.a, partOf(on.a.ChuShi_Locomoyivity, 0.5f));
  }
  if (!besides || roll() < 51) return;
  spawnStrike(roll() >= 51 ? 41 : 42, {.at = on.d.place(),
                                       .power = on.a.ATK,
                                       .kind = DamageKind::magic,
                                       .by = &on.a,
                                       .caster = &on.a});
}

void enchain(const Hit& on) {  // 连环铁索
  const bool far = on.way() > grid::cell;
  if (roll() < (far ? 51 : 71)) return;
  const Status::Id chain = far ? Status::entangled : Status::stunned;
  on.d._state[chain] = 2;
  status(on.d, chain, 0, 100);
}

float pierce(const Unit& unit) {  // 铁矢: what an arrow gains or loses by the armour
  const std::string& armour = unit.HuJiaLeiXing;
  return armour == "重甲"   ? -0.3f
         : armour == "轻甲" ? -0.15f
         : armour == "皮甲" ? 0.2f
         : armour == "布甲" ? 0.35f
                            : 0.5f;
}

const TriggerRows<Occasion::hit, Kind::passive, Holder::attacker> damage({
    {24, "剑豪", [](Hit on) { on.addPhysical(partOf(on.a.ATK, 0.15f)); }},
    {28, "瞄准",
     [](Hit on) {
       if (!on.shoots()) return;
       if (!on.unmoved()) {
         on.rate -= rng().between(0.0f, 0.3f);
       } else if (on.a.IsMove && !on.shot.QuanTuSkill) {
         on.stay();
         word(on.a, Word::aimed);
       }
     }},
    {29, "冲击",
     [](Hit on) {
       if (on.a.YiDongJuLi < 2) return;
       on.rate += on.a.YiDongJuLi >= 5 ? 0.65f : number(on.a.YiDongJuLi) * 0.13f;
       word(on.a, Word::charge);
     }},
    {35, "魔法之箭",
     [](Hit on) {
       if (on.skillType() != "弓") return;
       const int drawn = rng().below(10, 35);
       mana(on.d, -drawn);
       mana(on.a, drawn);
       on.extra(pastWard(on.d, mind(on.a) * 0.8f));
     }},
    {51, "吟唱",
     [](Hit on) {
       if (!on.a.IsMove || on.shot.QuanTuSkill) return;
       on.rate += 0.3f;
       on.stay();
       word(on.a, Word::chanting);
       mana(on.a, rng().below(10, 15));
     }},
    {52, "业炎",
     [](Hit on) {
       if (!on.d.has(Status::burning)) return;
       on.rate += number(on.d._state[Status::burning]) * 0.05f;
       word(on.d, Word::karmicFire);
     }},
    {53, "威压",
     [](Hit on) {
       const int ahead = on.a.WuLi - on.d.WuLi;
       if (ahead <= 0) return;
       on.rate += number(ahead) * 0.02f + 0.1f;
       word(on.a, Word::awe);
     }},
    {54, "天才",
     [](Hit on) {
       if (health(on.a) < fullHealth(on.a) * 0.7f) return;
       on.rate += 0.15f;
       if (on.leads()) word(on.a, Word::genius);
     }},
    {55, "刺杀", [](Hit on) { assassinate(on); }},
    {60, "法力燃烧",
     [](Hit on) {
       on.rate += rng().between(0.2f, 0.4f);
       word(on.a, Word::manaBurn);
     }},
    {66, "战意",
     [](Hit on) {
       on.rate += healthPart(on.a) < 0.5f ? 0.35f : 0.2f;
       word(on.a, Word::fightingSpirit);
     }},
    {67, "吞噬",
     [](Hit on) {
       if (healthPart(on.d) <= 0.4f) on.rate += 0.3f;
     }},
    {68, "碎甲",
     [](Hit on) {
       if (on.d.HuJiaLeiXing == "重甲") {
         on.addPhysical(partOf(on.a.ATK, 0.35f));
         word(on.d, Word::armourBroken);
       }
       status(on.d, Status::armourBroken, 2);
     }},
    {70, "坚守II",
     [](Hit on) {
       if (on.unmoved()) on.rate += 0.3f;
     }},
    {73, "神威",
     [](Hit on) {
       if (!unhurt(on.d)) return;
       on.rate += 0.45f;
       word(on.a, Word::divineMight);
     }},
    {85, "穿甲弹",
     [](Hit on) {
       if (on.a.WuQiLeiXing == "火器" && on.skillType() == "火器") word(on.d, Word::armourBroken);
     }},
    {86, "狙击模式",
     [](Hit on) {
       if (on.skillType() != "火器" || on.shot.QuanTuSkill) return;
       if (on.unmoved()) {
         on.shot.BiZhong = true;
       } else if (roll() >= 40) {
         on.dodge();
       }
     }},
    {95, "长弓",
     [](Hit on) {
       if (on.way() < 300) on.rate -= 0.5f;
     }},
    {97, "精准",
     [](Hit on) {
       if (!on.d.hasAny(harms)) return;
       on.rate += 0.2f;
       word(on.d, Word::deeperWounds);
     }},
    {101, "追杀",
     [](Hit on) {
       if (!on.d.hasAny(harms)) return;
       on.rate += 0.1f;
       word(on.a, Word::pursuit);
     }},
    {107, "龙裔血脉", [](Hit on) { dragonBlood(on); }},
    {110, "天忌.破",
     [](Hit on) {
       if (on.veryFirst()) on.extra(pastArmour(on.d, health(on.d) * 0.1f));
     }},
    {113, "舞影天赋",
     [](Hit on) {
       if (rng().below(1, 100) < 70) return;
       on.cooldown() = 1;
       on.dodge();
     }},
    {128, "圣歌吟咏", [](Hit on) { on.addMagic(whole((mind(on.a) - on.event.warding) * 0.5f)); }},
    {129, "皎月魔光", [](Hit on) { on.addMagic(whole((mind(on.a) - on.event.warding) * 0.6f)); }},
    {133, "疯狂",
     [](Hit on) {
       if (roll() >= 51) {
         on.extra(pastArmour(on.d, attack(on.a) - number(on.d.DEF)));
       } else {
         on.extra(on.a, partOf(on.a.health().CurrentHp, 0.25f));
       }
       word(on.a, Word::madness);
     }},
    {138, "暗夜幽灵",
     [](Hit on) {
       if (round() % 3 != 0) return;
       on.rate += 0.5f;
       word(on.a, Word::damageUp);
     }},
    {149, "强弓",
     [](Hit on) {
       if (on.a.WuQiLeiXing == "弓") on.extra(pastArmour(on.d, attack(on.a) * 0.5f));
     }},
    {151, "攻城器械.投石车",
     [](Hit on) {
       if (on.d.built()) on.rate += 2;
     }},
    {152, "皇家重剑术",
     [](Hit on) {
       if (on.d.HuJiaLeiXing != "重甲") on.rate += 0.3f;
       if (on.a.WuLi <= on.d.WuFang) return;
       on.rate += 0.2f;
       moveOn(on.a, on.a.ChuShi_Locomoyivity / 2);
     }},
    {158, "四叶草", [](Hit on) { on.kind = DamageKind::magic; }},
    {160, "死士",
     [](Hit on) {
       hurt(on.a, partOf(on.a.health().CurrentHp, 0.25f));
       on.extra(pastArmour(on.d, attack(on.a)));
     }},
    {161, "冲杀",
     [](Hit on) {
       if (on.a.YiDongJuLi >= 2) on.extra(std::min(fullHealth(on.d) * 0.2f, attack(on.a) * 2));
     }},
    {162, "要害",
     [](Hit on) {
       if (on.d.has(Status::bleeding)) on.extra(pastArmour(on.d, attack(on.a) * 0.5f));
     }},
    {165, "潜龙突击",
     [](Hit on) {
       word(on.a, Word::hiddenDragon);
       on.extra(number(on.a.YiDongJuLi) * 0.1f * attack(on.a));
     }},
    {169, "电磁屏障",
     [](Hit on) {
       if (on.a.health().HuDun >= 1) on.rate += 0.2f;
     }},
    {233, "破甲利刃", [](Hit on) { gain(on.d, {.DEF = -partOf(on.d.DEF, 0.1f)}); }},
    {240, "魔法剑舞",
     [](Hit on) {
       if (on.weaponType() == "剑") on.addMagic(partOf(on.a.INT, 0.5f));
     }},
    {244, "枪突",
     [](Hit on) {
       if (on.weaponType() != "枪") return;
       if (roll() >= 66) on.push();
       on.letCounter(false);
       if (on.d._QiBing) on.rate += 0.5f;
     }},
    {247, "铁矢",
     [](Hit on) {
       if (on.weaponType() == "弓") on.rate += pierce(on.d);
     }},
    {248, "鹰眼猎杀",
     [](Hit on) {
       if (!on.d.has(Status::marked)) return;
       on.shot.AdditionalPhysicalScope = on.a.ATK;
       status(on.d, Status::marked, -1);
     }},
    {249, "鹰眼标记",
     [](Hit on) {
       if (!on.d.has(Status::marked)) return;
       on.shot.AdditionalPhysicalScope = partOf(on.a.ATK, 0.5f);
       moveOn(on.a, 4);
     }},
    {251, "火器特性",
     [](Hit on) {
       if (on.skillType() == "火器") on.shot.PJL += rng().between(20.0f, 40.0f);
     }},
    {253, "重骑冲击", [](Hit on) { on.addPhysical(whole(health(on.a) * number(on.a.YiDongJuLi) * 0.05f)); }},
    {255, "重盾反击",
     [](Hit on) {
       if (on.d.WuQiLeiXing == "重盾" || !on.a.ShiFouWeiFanJi) return;
       on.rate += 0.5f;
       on.push();
     }},
    {260, "灵纹子弹",
     [](Hit on) {
       if (on.d.Pro != "召唤物" && on.d.Pro != "恶魔" && on.d.Pro != "亡灵") return;
       on.kind = DamageKind::real;
       word(on.d, Word::spiritRune);
     }},
    {280, "随机发挥", [](Hit on) { on.rate += rng().between(-0.2f, 0.4f); }},
});

const TriggerRows<Occasion::hit, Kind::passive, Holder::attacker> ailments({
    {36, "天香", [](Hit on) { status(on.d, Status::charmed, 2, on.a.ZhiLi - on.d.ZhiLi + 10); }},
    {64, "影之瞳",
     [](Hit on) {
       if (healthPart(on.a) >= 0.5f && rng().below(1, 100) >= 41) setStatus(on.d, Status::sealed, 2);
     }},
    {91, "血刃.诅咒",
     [](Hit on) {
       on.extra(pastWard(on.d, attack(on.a)));
       if (number(on.a.health().HuDun) < attack(on.a) * 2) shield(on.a, partOf(on.a.ATK, 0.5f));
       status(on.d, Status::cursed, 2);
     }},
    {93, "整备",
     [](Hit on) {
       if (on.a._state[Status::immune] > 1) return;
       status(on.a, Status::immune, 2);
       word(on.a, Word::prepared);
     }},
    {104, "万蛊之源", [](Hit on) { layGas(on); }},
    {108, "天忌.血",
     [](Hit on) {
       if (!on.veryFirst()) return;
       heal(on.a, partOf(on.shot.Scope, 0.2f));
       status(on.d, Status::bleeding, 2, 50);
     }},
    {109, "天忌.势",
     [](Hit on) {
       if (!on.d.has(Status::stunned)) status(on.d, Status::stunned, 2, 20);
     }},
    {111, "天忌.毒",
     [](Hit on) {
       if (on.veryFirst()) status(on.d, Status::poisoned, 2);
     }},
    {115, "毒刺", [](Hit on) { status(on.d, Status::poisoned, 3); }},
    {119, "飞虎.陷阵", [](Hit on) { on.letCounter(false); }},
    {122, "毒王",
     [](Hit on) {
       if (on.d.has(Status::poisoned)) on.rate += 0.2f;
       status(on.d, Status::poisoned, 2);
     }},
    {125, "凤鸣矢",
     [](Hit on) {
       if (on.skillType() != "弓") return;
       on.extra(pastWard(on.d, number(missingHealth(on.d)) * 0.08f));
       status(on.d, Status::stunned, 1, 20);
     }},
    {126, "灸焰",
     [](Hit on) {
       if (on.shot.GJNumber <= 0) status(on.d, Status::burning, 2);
       on.extra(pastWard(on.d, number(on.d._state[Status::burning] * on.a.LV / 2 + 50)));
     }},
    {142, "骁勇",
     [](Hit on) {
       status(on.d, Status::stunned, 1, 50);
       if (roll() < 51 || on.a.ShangHaiZengJiaLv >= 2) return;
       changeDamage(on.a, 0.1f);
       word(on.a, Word::damageUp);
     }},
    {168, "MRK_突击步枪",
     [](Hit on) {
       if (on.skillType() != "火器") return;
       if (roll() >= 50) {
         on.blow(mind(on.a) * 0.2f);
         word(on.d, Word::shocked);
       } else {
         status(on.d, Status::burning, 2, 100);
       }
     }},
    {179, "神经毒素",
     [](Hit on) {
       constexpr Status::Id toxins[] = {Status::stunned, Status::rooted, Status::sealed, Status::poisoned};
       status(on.d, toxins[rng().below(0, 4)], 2, 100);
     }},
    {183, "樱之舞",
     [](Hit on) {
       if (on.event.critical) status(on.d, Status::bleeding, 2, 100);
     }},
    {194, "吸血", [](Hit on) { heal(on.a, partOf(on.a.ATK, 0.3f)); }},
    {200, "堕落怨念", [](Hit on) { status(on.d, Status::vulnerable, 2, 100); }},
    {222, "连环铁索", [](Hit on) { enchain(on); }},
    {226, "樱之剑意",
     [](Hit on) {
       status(on.a, Status::blossoming, 1);
       on.blow(on.a._state[Status::blossoming] * 0.025 * on.a.ATK * (1 - on.d.WuShangJianMianLv));
     }},
    {232, "重剑", [](Hit on) { on.letCounter(false); }},
    {234, "圣光赐福",
     [](Hit on) {
       if (!on.first()) return;
       Units hurtOnes;
       near(friends(on.a), on.shot.object().worldPlace(), 300, [&](Unit& unit) { hurtOnes.emplace_back(unit); });
       if (Unit* unit = weakest(hurtOnes)) heal(*unit, partOf(on.a.INT, 0.8f));
     }},
    {235, "蓄能护符", [](Hit on) { status(on.a, Status::gathering, 1); }},
    {252, "神枪手", [](Hit on) { status(on.d, Status::vulnerable, 2); }},
    {271, "我知道你的底牌", [](Hit on) { on.letCounter(false); }},
});

const TriggerRows<Occasion::hit, Kind::passive, Holder::attacker> anotherGo({
    {23, "迅捷", [](Hit on) { moveAgain(on.a, 3); }},
    {30, "游击",
     [](Hit on) {
       if (!on.a.ShiFouWeiFanJi) moveOn(on.a, 2, Word::none);
       if (roll() < 51 || on.a._state[Status::evasive] > 1) return;
       status(on.a, Status::evasive, 1);
       word(on.a, Word::skirmish);
     }},
    {34, "落势",
     [](Hit on) {
       if (rng().below(0, 101) < 50) {
         actOn(on.a, Word::plunge);
       } else {
         moveOn(on.a, on.a.ChuShi_Locomoyivity, Word::plunge);
       }
     }},
    {48, "龙胆无双",
     [](Hit on) {
       if (on.a.WuQiLeiXing == "枪") moveAgain(on.a, on.a.ChuShi_Locomoyivity);
     }},
    {56, "御血",
     [](Hit on) {
       if (roll() > 30) return;
       actAgain(on.a);
       moveAgain(on.a, 2);
       word(on.a, Word::bloodRide);
     }},
    {57, "枪舞旋风",
     [](Hit on) {
       bool& danced = on.a.LinShiFuJiaZhuangTai[Flag::danced];
       if (danced || rng().below(0, 101) < 50 || on.a.XingDongCiShu < 1) return;
       danced = true;
       if (!on.a.IsFire || on.a.ShiFouWeiFanJi) --on.a.XingDongCiShu;  // else another rule has paid
       status(on.d, Status::stunned, 1);
       on.a.IsFire = true;
       word(on.a, Word::spearDance);
     }},
    {75, "快剑",
     [](Hit on) {
       if (on.weaponType() != "剑" || roll() < 30) return;
       on.addPhysical(partOf(on.a.ATK, 0.25f));
       word(on.a, Word::quickSword);
       moveOn(on.a, 2);
     }},
    {87, "骑马",
     [](Hit on) {
       // An earlier hit has counted its way.
       if (on.a.YiDongJuLi == 0 && on.a.Locomoyivity < on.a.ChuShi_Locomoyivity) return;
       const int left = on.a.ChuShi_Locomoyivity - on.a.YiDongJuLi;
       if (left >= 0) return moveAgain(on.a, left);
       on.a.Locomoyivity = left;
       on.a.IsMove = false;
     }},
    {94, "战术撤退", [](Hit on) { moveOn(on.a, 3); }},
    {100, "瞬闪",
     [](Hit on) { moveOn(on.a, std::max(2, partOf(on.a.ChuShi_Locomoyivity, 0.5f)), Word::none); }},
    {118, "礼物", [](Hit on) { gift(on); }},
    {120, "走火入魔",
     [](Hit on) {
       heal(on.a, on.a.LV * 15 + 25);
       mana(on.a, 10);
       if (roll() < 51 || on.a.XingDongCiShu < 1) return;
       actOn(on.a);
       moveOn(on.a, 2, Word::none);
     }},
    {141, "神力", [](Hit on) { might(on); }},
    {157, "游风舞步", [](Hit on) { dance(on); }},
    {163, "疾风骑行",
     [](Hit on) {
       if (on.a.YiDongJuLi < 4 || on.a.XingDongCiShu < 1) return;
       actOn(on.a);
       moveOn(on.a, 3, Word::none);
     }},
    {167, "瞬闪-火",
     [](Hit on) {
       if (!on.event.critical) return;
       on.rate += 0.2f;
       if (on.a.has(Status::blinking)) return;
       moveAgain(on.a, on.a.ChuShi_Locomoyivity);
       on.a._state[Status::blinking] = 1;
       word(on.a, Word::blinks);
     }},
    {170, "移形换影", [](Hit on) { moveOn(on.a, on.a.ChuShi_Locomoyivity); }},
    {178, "西楚霸王", [](Hit on) { conqueror(on); }},
    {191, "骑狼", [](Hit on) { rideWolf(on); }},
    {192, "七绝煞气",
     [](Hit on) {
       if (roll() < 50) return;
       status(on.d, Status::stunned, 1, 100);
       mana(on.a, 25);
       if (actOn(on.a)) moveAgain(on.a, 2);
     }},
    {259, "夜视",
     [](Hit on) {
       if (run::daylight() == run::moon && roll() >= 50) actOn(on.a);
     }},
    {272, "换命钱",
     [](Hit on) {
       if (roll() >= 51) actOn(on.a, Word::lifeMoney);
     }},
});

}  // namespace
