// What passives and traits do at a hit, after it, at a fall and at a turn's start: the examples of the rules.
#include <gtest/gtest.h>

#include "combat/skill/spawn.h"
#include "combat/triggers/triggers.h"
#include "store/record.h"
#include "store/run.h"
#include "store/saved.h"
#include "tests/combat_field.h"

using namespace verbs;

namespace {

using Unit = VariableController;

class Triggered : public testing::Test {
 protected:
  Arena arena;
  TestField& field = arena.field;
  Unit& hero = arena.unit("Player", {500, 500});
  Unit& foe = arena.unit("Enemy", {600, 500});

  static void wear(Unit& unit, int trait) { unit.ZhuangBeiTeXing[3] = unit.BodyTeXing[1] = trait; }
  // One physical hit of the hero on the foe, with a power of 200.
  SkillAnimation& hit(int skill = 1, bool critical = false, float armour = 0) {
    SkillAnimation& shot =
        spawnStrike(1, {.at = {9000, 9000}, .power = 200, .by = &hero, .caster = &hero, .plain = false});
    shot.MuBiaoCollider = foe.object().get<BoxCollider>();
    shot.JueSeJiNeng = skill;
    shot.Noumenon = true;
    shot.QuanTuSkill = false;
    shot.ISAttackWay = Motion::straight;
    shot.FanJi = shot.FanJi_Skill = false;
    shot.BaoJi = critical;
    shot.ShangHaiJiSuan(critical, armour, 0, foe);
    return shot;
  }
  void wound(int damage, Unit* by = nullptr) {
    if (by) {
      foe.health().Damage(damage, shown::plain, false, by->object());
    } else {
      hurt(foe, damage);
    }
  }
};

// A barracks that is taken, and a man whose mind 洗脑 turns, have a tenth of their health left. The magic that comes with
// the blow would take more.
TEST_F(Triggered, ABlowKeepsWhatItWins) {
  const auto strike = [this](Unit& unit) {
    unit.health().CurrentHp = 1;
    hero.AddScope[0] = 500;
    hero.EnemyGameObject = unit.object();
    hero.CreatShangHaiFanWei(0);
    hero.GongJiQianSound(0);
    arena.game.pass(2);
    EXPECT_TRUE(unit.players());
    EXPECT_EQ(unit.health().CurrentHp, 100);
    EXPECT_FALSE(unit.IfGainExp) << "it strikes back at a friend";
  };
  foe.BeiDongSkill_Tag[0] = 220;
  strike(foe);
  wound(5000, &hero);  // as the blast of his arrow does
  EXPECT_TRUE(foe.players());
  wound(5000, &arena.unit("Enemy", {700, 500}));
  EXPECT_FALSE(foe.players());
  wear(hero, 263);
  hero.WeaponTeXing = {265, 282};  // two more blows, before the one with the sword
  Unit& won = arena.unit("Enemy", {500, 600});
  strike(won);
  won.health().Damage(5000, shown::extra, false, hero.object());
  EXPECT_EQ(won.health().CurrentHp, 100);
}

TEST_F(Triggered, AShotServesWhoeverSentIt) {
  hero.EnemyGameObject = foe.object();
  hero.CreatShangHaiFanWei(0);
  hero.AttackEnemy();
  hero.changeSide();  // his mind is turned before it lands
  arena.game.pass(1);
  EXPECT_LT(foe.health().CurrentHp, 1000);
}

TEST_F(Triggered, BearTheNamesOfTheTables) {
  for (const Triggers::Row& row : Triggers::all(Kind::passive)) EXPECT_EQ(row.name, passiveName(row.id)) << row.id;
  for (const Triggers::Row& row : Triggers::all(Kind::trait)) EXPECT_EQ(row.name, traitName(row.id)) << row.id;
  EXPECT_FALSE(Triggers::all(Kind::trait).empty());
}

// What a hit gains or loses by one passive or trait of either side.
TEST_F(Triggered, ChangeHits) {
  struct Case {
    Kind kind;
    Holder holder;
    int id;
    float rate;
    void (*prepare)(Unit& hero, Unit& foe) = [](Unit&, Unit&) {};
  };
  const auto passive = [](Holder holder, int id, float rate, auto prepare) {
    return Case{Kind::passive, holder, id, rate, prepare};
  };
  const auto trait = [](Holder holder, int id, float rate, auto prepare) {
    return Case{Kind::trait, holder, id, rate, prepare};
  };
  constexpr Holder strikes = Holder::attacker, struck = Holder::target;
  const Case cases[] = {
      passive(strikes, 29, 0.39f, [](Unit& a, Unit&) { a.YiDongJuLi = 3; }),
      passive(strikes, 29, 0.65f, [](Unit& a, Unit&) { a.YiDongJuLi = 9; }),
      passive(strikes, 52, 0.15f, [](Unit&, Unit& d) { d._state[Status::burning] = 3; }),
      passive(strikes, 53, 0.3f, [](Unit& a, Unit& d) { a.WuLi = d.WuLi + 10; }),
      passive(strikes, 67, 0, [](Unit&, Unit& d) { d.health().CurrentHp = 500; }),
      passive(strikes, 67, 0.3f, [](Unit&, Unit& d) { d.health().CurrentHp = 400; }),
      passive(strikes, 73, 0.45f, [](Unit&, Unit&) {}),
      passive(strikes, 138, 0.5f, [](Unit&, Unit&) { battlefield().BoutNumber = 6; }),
      passive(struck, 138, -0.8f, [](Unit&, Unit&) { battlefield().BoutNumber = 6; }),
      passive(struck, 275, 0, [](Unit&, Unit&) {}),
      passive(struck, 275, -0.35f, [](Unit&, Unit& d) { d.health().CurrentHp = 999; }),
      passive(struck, 70, -0.5f,
              [](Unit& a, Unit&) {
                a.IsFire = false;  // as of whoever strikes
                rng() = Random::steady(0.9);
              }),
      trait(strikes, 35, -0.35f, [](Unit&, Unit&) {}),
      trait(strikes, 76, 0.6f, [](Unit& a, Unit& d) { a.WuLi = d.WuLi + 60; }),
      trait(strikes, 76, 1, [](Unit& a, Unit& d) { a.WuLi = d.WuLi + 59; }),
      trait(strikes, 266, 1, [](Unit&, Unit&) {}),
      trait(struck, 77, -0.2f, [](Unit& a, Unit& d) { d.WuLi = a.WuLi + 20; }),
      trait(struck, 77, -0.1f, [](Unit& a, Unit& d) { d.WuLi = a.WuLi; }),
  };
  for (const Case& each : cases) {
    SCOPED_TRACE((each.kind == Kind::passive ? "passive " : "trait ") + std::to_string(each.id));
    for (Unit* unit : {&hero, &foe}) {
      unit->BeiDongSkill_Tag.fill(0);
      wear(*unit, 0);
      unit->_state = {};
      unit->WuLi = 50;
      unit->health().CurrentHp = unit->health().MaxHp = 1000;
    }
    hero.YiDongJuLi = 0;
    field.BoutNumber = 1;
    each.prepare(hero, foe);
    Unit& holder = each.holder == strikes ? hero : foe;
    if (each.kind == Kind::passive) {
      holder.BeiDongSkill_Tag[2] = each.id;
    } else {
      wear(holder, each.id);
    }
    EXPECT_FLOAT_EQ(hit().ShangHaiZengJiaLv, each.rate);
  }
}

// A blow ends a charm, though not the one that comes with it.
TEST_F(Triggered, CharmWhoeverTheyStrike) {
  rng() = Random::steady(0);
  hero.ZhiLi = foe.ZhiLi;
  foe.health().CurrentHp = foe.health().MaxHp = 10000;
  for (const auto& [passive, trait] : {std::pair{36, 0}, {0, 136}, {0, 172}}) {
    SCOPED_TRACE(passive + trait);
    hero.BeiDongSkill_Tag[0] = passive;
    wear(hero, trait);
    for (int blow = 0; blow < 2; ++blow) {
      hit();
      EXPECT_EQ(foe._state[Status::charmed], 2);
    }
    hero.BeiDongSkill_Tag[0] = 0;
    wear(hero, 0);
    hit();
    EXPECT_FALSE(foe.has(Status::charmed));
  }
}

TEST_F(Triggered, PushNobodyThroughAWall) {
  for (const float wall : {800.0f, 700.0f}) {
    createAt(*std::make_unique<Object>("wall"), {wall, 500})->setTag("SceneObject");
    foe.object().setWorldPlace({600, 500});
    wear(hero, 201);  // two cells with a critical hit
    hit(1, true);
    EXPECT_EQ(foe.place(), (Vec2{wall - 100, 500}));
  }
}

TEST_F(Triggered, SweepFurtherOnHorseback) {
  wear(hero, 257);
  const Unit& second = arena.unit("Enemy", {700, 500});
  for (const bool rides : {false, true}) {
    hero.Accessoriestag = rides ? "ChiTu" : "";
    hit();
    for (int frame = 0; frame < 5; ++frame) arena.game.frame();
    EXPECT_EQ(second.health().CurrentHp < 1000, rides);
  }
}

// A burst is one object that strikes again and again: each time it pierces the same part of the armour.
TEST_F(Triggered, PierceTheSameArmourAtEachBlow) {
  constexpr int gun = 23;
  rng() = Random::steady(0.5);
  const int stopped = hit(gun, false, 100).CurrentScope;
  const auto pierces = [&](int points) {
    SkillAnimation& bullet = hit(gun, false, 100);
    for (int blow = 1; blow <= 5; ++blow) {
      EXPECT_NEAR(bullet.CurrentScope, stopped + points, 1) << blow;
      foe.health().CurrentHp = foe.health().MaxHp;
      bullet.ShangHaiJiSuan(false, 100, 0, foe);
    }
  };
  hero.BeiDongSkill_Tag[0] = 251;
  pierces(30);
  hero.BeiDongSkill_Tag[0] = 0;
  hero.WeaponTeXing[0] = 39;
  pierces(35);
}

TEST_F(Triggered, AimBestBeforeTheyMove) {
  int gun = 1;
  while (SkillRecord(gun).text("SKILLTYPE") != "火器") ++gun;
  foe.health().CurrentHp = foe.health().MaxHp = 10000;
  hero.BeiDongSkill_Tag = {86, 28};  // may miss, or strike less hard, once it has moved
  const auto shootsWell = [&](const char* why) {
    for (int shots = 0; shots < 2; ++shots) {
      const SkillAnimation& shot = hit(gun);
      EXPECT_GE(shot.ShangHaiZengJiaLv, 0) << why;
      EXPECT_FALSE(shot.ShanBi) << why;
      EXPECT_FALSE(hero.IsMove) << why;
    }
  };
  rng() = Random::steady(0.9);
  shootsWell("it stands");
  hero.BeiDongSkill_Tag[2] = 51;
  turns::change(false);
  shootsWell("it chants first");
  status(hero, Status::rooted, 2);
  turns::change(false);
  shootsWell("it is held");
  hero.TeShuZhuangTai();
  const SkillAnimation& shot = hit(gun);
  EXPECT_LT(shot.ShangHaiZengJiaLv, 0);
  EXPECT_TRUE(shot.ShanBi);
}

TEST_F(Triggered, GuardWhoeverHasNotMoved) {
  foe.BeiDongSkill_Tag[0] = 192;
  for (const int held : {0, 2}) {
    status(foe, Status::stunned, held);
    turns::change(true);
    turns::change(false);
    EXPECT_FLOAT_EQ(hit().ShangHaiZengJiaLv, held ? 0 : -0.5f) << "whoever is held can't";
    EXPECT_FLOAT_EQ(hit().ShangHaiZengJiaLv, 0) << "once";
  }
  field.DangQianXingDongFang = false;  // his own turn
  foe.IsMove = true;
  hit();
  EXPECT_TRUE(foe.IsMove) << "the answer to his blow takes his way";
}

// More steps after a blow are for whoever has gone his way: who strikes first has it still before him.
TEST_F(Triggered, TakeNoStepsFromWhoeverHasYetToMove) {
  hero.ChuShi_Locomoyivity = 5;  // today it has one more
  for (const auto& [passive, left] : {std::pair{23, 3}, {118, 2}, {87, 1}})  // 迅捷, 礼物, 骑马
    for (const bool moved : {false, true}) {
      hero.BeiDongSkill_Tag[0] = passive;
      hero.IsMove = !moved;
      hero.Locomoyivity = 6;
      hero.YiDongJuLi = moved ? 4 : 0;
      foe.health().CurrentHp = foe.health().MaxHp;
      hit();
      EXPECT_TRUE(hero.IsMove);
      EXPECT_EQ(hero.Locomoyivity, moved ? left : 6) << passive;
    }
}

TEST_F(Triggered, MoveOnByTheBestOfTheirPassives) {
  foe.WuLi = hero.WuLi - 12;
  foe.health().CurrentHp = foe.health().MaxHp = 10000;
  hero.ChuShi_Locomoyivity = 6;
  for (const int best : {178, 94, 23, 100, 141, 163})  // 西楚霸王, 战术撤退, 迅捷, 瞬闪, 神力, 疾风骑行
    for (const int lesser : {87, 30})                  // 骑马: the one cell that is left; 游击: two
      for (const auto& [first, second] : {std::pair{best, lesser}, {lesser, best}}) {
        hero.BeiDongSkill_Tag = {first, second};
        hero.YiDongJuLi = 5;
        hero.Locomoyivity = 1;
        hero.IsMove = false;
        hit();
        EXPECT_TRUE(hero.IsMove);
        EXPECT_EQ(hero.Locomoyivity, best == 178 ? 6 : 3) << first << " " << second;
      }
}

// A blow is several hits, on several foes, and nobody gets more than two further attacks in a turn.
TEST_F(Triggered, PayOnceForOneMoreAttack) {
  arena.game.random = Random::steady(0.9);
  hero.BeiDongSkill_Tag[0] = 57;  // 枪舞旋风
  hero.IsFire = false;
  hit();
  hit();
  EXPECT_TRUE(hero.IsFire);
  EXPECT_EQ(hero.XingDongCiShu, 1);
  EXPECT_EQ(foe._state[Status::stunned], 1) << "one chance, one foe stunned";
  hero.AttackEnemyManger();
  hit();
  EXPECT_EQ(hero.XingDongCiShu, 1) << "another rule has paid for the next attack";
  EXPECT_EQ(foe._state[Status::stunned], 2);

  hero.BeiDongSkill_Tag[0] = 226;  // 樱之剑意
  hero._state[Status::blossoming] = 8;
  hero.IsFire = false;
  hero.XingDongCiShu = 2;
  hit();
  EXPECT_TRUE(hero.IsFire);
  EXPECT_EQ(hero.XingDongCiShu, 1);
  EXPECT_EQ(hero._state[Status::blossoming], 8 + 1 - 2);

  hero.IsFire = false;
  hero.ShiFouWeiFanJi = true;
  hit();
  EXPECT_EQ(hero._state[Status::blossoming], 8);
}

TEST_F(Triggered, NobodyResistsWhatHelpsHim) {
  hero._ZhuangTaiDiKang = 1000;
  rng() = Random::steady(0.1);
  hero.BeiDongSkill_Tag = {226, 235};  // 樱之剑意, 蓄能护符
  wear(hero, 135);                     // 治疗
  hit();
  for (const Status::Id gift : {Status::blossoming, Status::gathering, Status::recovering})
    EXPECT_TRUE(hero.has(gift)) << statusTable[gift].name;
}

TEST_F(Triggered, ReachFurtherOnlyOnce) {
  constexpr int aim = 28, wind = 272;
  hero.WuQiLeiXing = "弓";
  hero.SkillTag[1] = 1;
  while (SkillRecord(hero.SkillTag[1]).integer("ATFORM") != 2) ++hero.SkillTag[1];
  hero.AttackRange[1] = 5;
  hero.BeiDongSkill_Tag[0] = aim;
  hero.ZhuangBeiTeXing[0] = wind;
  for (const bool moves : {true, false}) {
    hero.IsMove = moves;
    hero.TeShuZhuangTai();
    EXPECT_EQ(hero.AttackRange[1], 6);
  }
  hero.enemyAttributeRest(11);  // gives again what the wind gave
  hero.AttackRange[1] = 6;
  hero.BeiDongSkill_Tag[0] = aim;
  hero.WuQiLeiXing = "弓";
  hero.IsMove = true;
  hero.TeShuZhuangTai();
  EXPECT_EQ(hero.AttackRange[1], 6);
}

TEST_F(Triggered, ReachAsFarAsTheBestLetsThem) {
  hero.WuQiLeiXing = "火器";
  hero.SkillTag[1] = 1;
  while (SkillRecord(hero.SkillTag[1]).text("SKILLTYPE") != "火器") ++hero.SkillTag[1];
  hero.AttackRange[1] = 5;
  for (const auto& [first, second] : {std::pair{86, 28}, {28, 86}}) {  // 狙击模式: two cells, 瞄准: one
    hero.BeiDongSkill_Tag = {first, second};
    for (const bool moves : {true, true, false}) {
      hero.IsMove = moves;
      hero.TeShuZhuangTai();
      EXPECT_EQ(hero.AttackRange[1], moves ? 7 : 5) << first;
    }
  }
}

TEST_F(Triggered, MayStopShotsInTheAir) {
  wear(foe, 266);
  int skill = 1;
  while (SkillRecord(skill).integer("ATTACKRANGE") < 2) ++skill;
  EXPECT_TRUE(hit(skill).intercepted);
  EXPECT_EQ(foe.health().CurrentHp, 1000);
  hit(1);
  EXPECT_LT(foe.health().CurrentHp, 1000);
}

TEST_F(Triggered, RelyOnTheProtagonistOfEitherMode) {
  Unit& friendly = arena.unit("Player", {500, 600});
  friendly.BeiDongSkill_Tag[0] = 33;
  for (const char* tag : {"ZhuJue", "PLAYEY"}) {
    hero.NameTag = tag;
    friendly.health().CurrentHp = 100;
    friendly.StateUpdate();
    EXPECT_GT(friendly.health().CurrentHp, 100) << tag;
  }
}

TEST_F(Triggered, StoreAndReleaseStrength) {
  wear(hero, 174);
  hit();
  EXPECT_TRUE(field.said(Word::breathGathered));
  const int before = foe.health().CurrentHp;
  hit();
  EXPECT_LT(foe.health().CurrentHp, before - 180);
  EXPECT_EQ(foe.place(), (Vec2{700, 500}));
}

TEST_F(Triggered, FeedOnWhatComesAlong) {
  foe.health().CurrentHp = 500;
  hero.BeiDongSkill_Tag[5] = 24;  // 15 more of physical damage
  foe.BeiDongSkill_Tag[0] = 137;
  hit();
  EXPECT_TRUE(field.said(Word::unharmed));
  EXPECT_EQ(field.numbers.size(), 1U);
}

TEST_F(Triggered, SlipAwayFromWhatFollowsACriticalHit) {
  for (const int passive : {100, 167}) {
    foe.BeiDongSkill_Tag[0] = passive;
    for (const int layers : {0, 1}) {
      foe._state[Status::blinking] = layers;
      EXPECT_EQ(hit().ShanBi, layers == 1) << passive;
    }
  }
}

TEST_F(Triggered, LimitOneHit) {
  for (const auto& [trait, damage, left] :
       {std::tuple{73, 100, 1000}, {73, 500, 840}, {48, 900, 650}, {273, 900, 550}}) {
    wear(foe, trait);
    foe.health().CurrentHp = 1000;
    wound(damage);
    EXPECT_EQ(foe.health().CurrentHp, left) << trait;
  }
}

TEST_F(Triggered, ReturnFromDeath) {
  foe._state[Status::returning] = 1;
  foe.BeiDongSkill_Tag[2] = 139;
  wound(2000);
  EXPECT_EQ(foe.health().CurrentHp, 300);
  EXPECT_EQ(foe.BeiDongSkill_Tag[2], 139);  // it was not needed
  wound(300);  // just what is left
  EXPECT_EQ(foe.health().CurrentHp, 101);
  EXPECT_EQ(foe.BeiDongSkill_Tag[2], 0);
  foe.StateStart();
  EXPECT_EQ(foe.health().CurrentHp, 201) << "whoever is undying heals each round";
  foe._state[Status::afraid] = 1;
  wound(2000);
  EXPECT_TRUE(foe.fallen());
}

TEST_F(Triggered, WinTheFallenOver) {
  wear(hero, 263);
  foe.ShiFouWeiZhongLiDanWei = true;
  foe._state[Status::watching] = 99;
  wound(2000, &hero);
  EXPECT_FALSE(foe.fallen());
  EXPECT_TRUE(foe.players());
  EXPECT_EQ(foe.IFF, 2);
  EXPECT_EQ(foe.health().CurrentHp, 100);
  turns::change(false);
  EXPECT_TRUE(foe.players() && foe.IsFire && foe.IsMove) << "it lives on, and stays";

  Unit& boss = arena.unit("Enemy", {700, 500});
  boss.health()._ifBoss = true;
  boss.health().Damage(2000, shown::plain, false, hero.object());
  EXPECT_TRUE(boss.fallen());
}

TEST_F(Triggered, CurseOncePerBlow) {
  Unit& other = arena.unit("Enemy", {700, 500});
  for (Unit* unit : {&foe, &other}) {
    wear(*unit, 329);
    unit->health().MaxHp = unit->health().CurrentHp = 100000;
    unit->health().AttackvariableController = hero;
  }
  hero.health().MaxHp = hero.health().CurrentHp = 100000;
  wound(10, &hero);
  // The blow, then each curse on the two other units.
  EXPECT_EQ(field.numbers, (std::vector{10, 100, 100, 100, 100}));
}

// Whoever fell stays on the list of its side until the phase changes.
TEST_F(Triggered, LeaveTheFallenAlone) {
  Unit& other = arena.unit("Player", {500, 600});
  hurt(other, 5000);
  field.words.clear();
  hero.BeiDongSkill_Tag = {38, 39, 40, 228};
  hero.StateUpdate();
  EXPECT_EQ(other.health().CurrentHp, 0);
  EXPECT_FALSE(hero.XieTongZuoZhanShengXiao) << "he is no company any more";
  Unit& foe = arena.unit("Enemy", {600, 500});
  foe.health().AttackvariableController = other;  // who still gains by each of its wounds
  other._JiShaHuiXue = 50;
  hurt(foe, 10);
  EXPECT_EQ(other.health().CurrentHp, 0);
}

TEST_F(Triggered, KillForWhoeverStrikes) {
  for (const int trait : {318, 329}) {
    wear(hero, trait);
    Unit& victim = arena.unit("Enemy", {700, 500});
    const int kills = hero._ShaDiShuBenJu, learnt = hero.EXP;
    victim.health().Damage(950, shown::plain, false, hero.object());
    EXPECT_TRUE(victim.fallen());
    EXPECT_EQ(hero._ShaDiShuBenJu, kills + 1) << trait;
    EXPECT_GT(hero.EXP, learnt);
  }
}

TEST_F(Triggered, GrowWithKills) {
  wear(hero, 242);
  const auto kill = [&] {
    arena.unit("Enemy", {600, 600}).health().Damage(5000, shown::plain, false, hero.object());
    return hero.ATK;
  };
  EXPECT_EQ(kill(), 110);
  EXPECT_EQ(kill(), 110 + 10 + 11);
}

TEST_F(Triggered, LendTheNextMoveTwoStepsHoweverManyFall) {
  wear(hero, 305);
  hero.Weapontag = "ShiHunDaoDZ";
  hero.Bodytag = "ShiHunYiDZ";
  for (int kills = 1; kills <= 3; ++kills) {
    arena.unit("Enemy", {600, 600}).health().Damage(5000, shown::plain, false, hero.object());
    EXPECT_EQ(hero.Locomoyivity, hero.ChuShi_Locomoyivity + 2) << kills;
  }
}

TEST_F(Triggered, GrowWithTheirFallenFriends) {
  wear(hero, 264);
  hero._QuanJuXiaoGuo = true;
  const int power = hero.Scope[0];
  for (const float x : {700.0f, 800.0f, 900.0f}) hurt(arena.unit("Player", {x, 500}), 1000);
  EXPECT_EQ(hero.Scope[0], power * 13 / 10);
}

// Whose mind grows in battle strikes harder with what rests on it.
TEST_F(Triggered, StrengthenTheSpellsOfWhoeverGainsMind) {
  hero.SkillTag[0] = 26;  // a ball of fire
  hero.ShuaXinJiNengShangHai();
  const auto powerGainedBy = [this](auto&& act) {
    const int power = hero.Scope[0];
    act();
    return hero.Scope[0] - power;
  };
  hero.BeiDongSkill_Tag = {241, 229};
  EXPECT_GT(powerGainedBy([this] { hero.StateUpdate(); }), 0);
  EXPECT_GT(powerGainedBy([this] { hit().CreatRole(field.unitTemplate("She"), {500, 700}, "Player", 10); }), 0);
}

TEST_F(Triggered, StrengthenWhoeverIsHitByMagicInAFoxsFur) {
  SkillAnimation& spell = hit();
  spell.ScopeKind = DamageKind::magic;
  wear(foe, 171);
  const int power = foe.Scope[0];
  spell.ShangHaiJiSuan(false, 0, 0, foe);
  EXPECT_GT(foe.Scope[0], power);
}

// What a text promises for each turn is there in it, though its start takes a layer off every status. Courage lends a
// step as long as it lasts.
TEST_F(Triggered, GiveAtATurnsStartWhatIsThereInTheTurn) {
  arena.unit("Enemy", {600, 600});
  Unit& giver = arena.unit("Player", {500, 600});  // begins after the hero and before this one:
  Unit& last = arena.unit("Player", {400, 600});
  struct Case {
    Kind kind;
    int id;
    Status::Id status;
    int layers;
  };
  for (const auto& [kind, id, status, layers] : {Case{Kind::passive, 83, Status::focused, 1},
                                                 {Kind::passive, 103, Status::blocking, 3},
                                                 {Kind::passive, 153, Status::inspired, 1},
                                                 {Kind::passive, 242, Status::evasive, 1},
                                                 {Kind::passive, 281, Status::inspired, 1},
                                                 {Kind::trait, 193, Status::immune, 1}}) {
    giver._state = {};
    giver.BeiDongSkill_Tag[0] = kind == Kind::passive ? id : 0;
    giver.ZhuangBeiTeXing[0] = kind == Kind::trait ? id : 0;
    giver._DunPai = giver._PiFeng = kind == Kind::trait;
    for (int turn = 0; turn < 3; ++turn) {
      SCOPED_TRACE(std::to_string(id) + " in turn " + std::to_string(turn));
      field.BoutNumber = 2;
      turns::change(false);
      EXPECT_EQ(giver._state[status], layers);
      EXPECT_EQ(giver._state[Status::behindShield], giver._DunPai);
      for (const Unit* unit : {&hero, &giver, &last}) {
        const bool inspired = id == 281 || (id == 153 ? unit == &giver : giver._PiFeng && unit != &giver);
        EXPECT_EQ(unit->_state[Status::inspired], inspired);
        EXPECT_TRUE(!inspired || unit->Locomoyivity == unit->ChuShi_Locomoyivity + 1);
      }
    }
  }
}

// The sun weakens thunder that somebody casts, not what a passive promises.
TEST_F(Triggered, StrikeAsHardUnderAnySky) {
  run::weather() = run::skies::clear;
  hero.BeiDongSkill_Tag[0] = 123;
  turns::change(false);
  arena.game.pass(1);
  EXPECT_NEAR(1000 - foe.health().CurrentHp, hero.INT, 6);
}

TEST_F(Triggered, NothingHoldsTheUnstoppable) {
  status(hero, Status::unstoppable, 2);
  status(hero, Status::stunned, 2);
  status(hero, Status::poisoned, 2);
  turns::change(false);
  EXPECT_TRUE(hero.IsFire && hero.IsMove && hero.FanJiNengLi);
  EXPECT_EQ(hero.health().CurrentHp, 1000 - 35) << "it is still wounded";
}

TEST_F(Triggered, PayTheirSoldiersWithWhatIsAtHand) {
  hero.BeiDongSkill_Tag[0] = 201;
  field.BoutNumber = 2;
  field.WanJiaJunZi = 1500;
  for (int turn = 0; turn < 2; ++turn) turns::change(false);
  EXPECT_EQ(field.WanJiaJunZi, 700);
  EXPECT_EQ(field.ShiQuWuPinText, "败家子召唤士兵,花费800军资 ");
  arena.game.pass(2);
  EXPECT_EQ(findAll<Unit>().size(), 3U) << "the second one was too dear";
}

// 暴食 as it is cast and at the next turn, 怪力 and 败家子.
TEST_F(Triggered, LiveOnWhatTheirOwnSideHas) {
  field.BoutNumber = 2;
  for (const bool players : {true, false}) {
    Unit& unit = players ? hero : foe;
    field.WanJiaJunZi = field.DiRenJunZi = field.WanJiaJunLiang = field.DiRenJunLiang = 10000;
    unit.BeiDongSkill_Tag = {265, 201};
    spawnStrike(366, {.at = unit.place(), .by = &unit, .caster = &unit});
    arena.game.pass(1);
    turns::change(!players);
    turns::change(players);
    unit.BeiDongSkill_Tag = {};
    unit._state = {};
    SCOPED_TRACE(unit.side());
    EXPECT_EQ(field.WanJiaJunZi, players ? 9200 : 10000);
    EXPECT_EQ(field.DiRenJunZi, players ? 10000 : 9200);
    EXPECT_EQ(field.grain(players), 7600);
    EXPECT_EQ(field.grain(!players), 10000);
  }
}

TEST_F(Triggered, ReadyTheirSkillsAgain) {
  wear(hero, 282);
  hero.XingDongCiShu = 0;
  hero.SkillCD.fill(5);
  wound(5000, &hero);
  EXPECT_FALSE(field.said(Word::actsAgain));
  for (int slot = 0; slot < 12; ++slot) EXPECT_EQ(hero.SkillCD[slot], 0);
}

TEST_F(Triggered, HurrySkillsButNoTactics) {
  wear(hero, 308);
  hero.SkillCD.fill(5);
  wound(5000, &hero);
  EXPECT_EQ(hero.SkillCD[12], 4);
  EXPECT_EQ(hero.SkillCD[13], 5);
}

TEST_F(Triggered, CallTheFallenBackAsTheyWere) {
  wear(hero, 285);
  for (int n = 0; n < 30; ++n)  // it works now and then
    arena.unit("Enemy", {600, 600}, "ZhanShi", 3).health().Damage(5000, shown::plain, false, hero.object());
  arena.game.pass(1);
  const Unit& undead = *findAll<Unit>().back();
  EXPECT_TRUE(undead.players());
  EXPECT_EQ(undead.LV, 3);
}

TEST_F(Triggered, EndWithTheirHolder) {
  hero.ZhuangBeiTeXing[0] = 312;  // hurts all foes,
  foe.BeiDongSkill_Tag[0] = 268;  // one of whom pays that back,
  hero.ZhuangBeiTeXing[1] = 313;  // before a shield for all friends
  const Unit& friendly = arena.unit("Player", {500, 600});
  hero.health().CurrentHp = 1;
  hero.StateUpdate();
  EXPECT_TRUE(hero.fallen());
  EXPECT_EQ(friendly.health().HuDun, 0);
}

TEST_F(Triggered, TakeNothingFromWhoeverHasNoWard) {
  wear(hero, 186);  // a shield as strong as its ward
  hero.MAC = -5;
  field.BoutNumber = 2;
  hero.BeiDongSkill_Tag[0] = 50;  // heals as much as its ward shields
  hero.health().CurrentHp = 10;
  hero.StateUpdate();
  EXPECT_EQ(hero.health().HuDun, 0);
  EXPECT_EQ(hero.health().CurrentHp, 10);
}

TEST_F(Triggered, TakeAnotherForm) {
  foe.BeiDongSkill_Tag[0] = 174;
  const size_t before = findAll<Unit>().size();
  wound(5000);
  const Units all = findAll<Unit>();
  ASSERT_EQ(all.size(), before + 1);
  const Unit& form = *all.back();
  EXPECT_EQ(form.NameTag, "XiXueGuiPuCong");
  EXPECT_EQ(form.side(), "Enemy");
  EXPECT_EQ(std::ranges::count(form.BeiDongSkill_Tag, 172), 0);
}

TEST_F(Triggered, BreakThroughTogetherWithTheirPlace) {
  hero.BeiDongSkill_Tag[0] = 119;
  const float before = hero.ShangHaiZengJiaLv;
  hero.TeShuZhuangTai();
  EXPECT_FLOAT_EQ(hero.ShangHaiZengJiaLv, before + 0.08f);
  foe.object().setWorldPlace({1500, 500});
  hero.TeShuZhuangTai();
  EXPECT_FLOAT_EQ(hero.ShangHaiZengJiaLv, before);
}

TEST_F(Triggered, ShareTheDamageOfTheirNeighbours) {
  Unit &guardian = arena.unit("Player", {1500, 900}), &right = arena.unit("Player", {1600, 900});
  guardian.BeiDongSkill_Tag[0] = 266;  // 守护法阵
  guardian.TeShuZhuangTai();
  EXPECT_TRUE(right.CurrentZhiYuan == guardian.object());
  EXPECT_TRUE(right.has(Status::sheltered));
  hurt(guardian, 5000);
  EXPECT_FALSE(right.has(Status::sheltered)) << "he would wear its sign to the end of the battle";
}

}  // namespace
