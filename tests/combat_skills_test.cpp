// The objects of skills on a plain battlefield: how they move, what they hit and what they leave.
#include <gtest/gtest.h>

#include <cmath>
#include <regex>
#include <set>

#include "combat/field/lasting.h"
#include "combat/field/small_effects.h"
#include "combat/grid.h"
#include "combat/skill/effects/effects.h"
#include "combat/skill/spawn.h"
#include "store/record.h"
#include "tests/combat_field.h"

using namespace verbs;

namespace {

class Skills : public testing::Test {
 protected:
  Arena arena;
  TestField& field = arena.field;
  VariableController& hero = arena.unit("Player", {500, 500});

  // Casts a skill as a unit does, at a unit or marker, and waits until all is over.
  void cast(int skill, Object& target, VariableController& who) {
    const SkillRecord record(skill);
    who.SkillTag[0] = skill;
    who.ScopeRange[0] = record.integer("SCOPERANGE");
    who.ShuaXinJiNengShangHai();
    who.EnemyGameObject = target;
    who.CreatShangHaiFanWei(0);
    who.ShiFouWeiFanJi = false;
    who.GongJiQianSound(0);
    arena.game.pass(2.5f);
  }
  void cast(int skill, VariableController& target) { cast(skill, target.object(), hero); }
};
using Formula = Skills;

// One hit of a plain blow by the hero, straight through the formula.
struct Blow {
  Blow(VariableController& from, VariableController& to, int power)
      : shot(spawnStrike(1, {.at = {9000, 9000}, .power = power, .by = &from, .caster = &from, .plain = false})),
        target(to) {
    shot.MuBiaoCollider = to.object().get<BoxCollider>();
    shot.JueSeJiNeng = 1;
  }
  int operator()(bool critical = false) {
    const int before = target.health().CurrentHp;
    shot.ShangHaiJiSuan(critical, static_cast<float>(target.DEF), static_cast<float>(target.MAC), target);
    return before - target.health().CurrentHp;
  }
  SkillAnimation& shot;
  VariableController& target;
};

// Every skill does something of what its row says, and nothing of it stays behind.
TEST_F(Skills, AllOfThemWork) {
  for (int id = 1; id <= lastOf("skills"); ++id) {
    SCOPED_TRACE("skill " + std::to_string(id));
    const Record row(id, skillObjects());
    const SkillRecord skill(id);
    const bool helps = row.integer("helps") == 1;
    const int range = std::min(skill.integer("ATTACKRANGE"), 2);
    const Vec2 aim{500 + 100.0f * static_cast<float>(range), 500};
    VariableController& foe = arena.unit("Enemy", helps ? Vec2{500, 600} : range == 0 ? Vec2{600, 500} : aim);
    VariableController& pal = arena.unit("Player", helps && range > 0 ? aim : Vec2{400, 500});
    for (VariableController* unit : {&hero, &foe, &pal}) {
      unit->health().MaxHp = unit->health().MaxMp = 100000;
      unit->health().CurrentHp = unit->health().CurrentMp = 70000;
      unit->health().HuDun = 0;
      unit->_state = {};
      unit->FanJiNengLi = false;
    }
    foe.health().CurrentHp = 100000;  // a blow is told from what heals him
    hero.object().setWorldPlace({500, 500});
    hero.IsFire = hero.IsMove = false;
    const size_t units = findAll<VariableController>().size();
    field.words.clear();
    cast(id, range == 0 ? hero : helps ? pal : foe);

    EXPECT_TRUE(findAll<SkillAnimation>().empty());
    const std::string& effect = row.text("effect");
    const bool moves = row.integer("motion") == 5 || row.integer("motion") == 6;
    const bool heals = helps && row.integer("kind") != 3 && skill.integer("ATFORM") > 0 && skill.number("SCOPE") > 0;
    const bool healed = hero.health().CurrentHp != 70000 || pal.health().CurrentHp != 70000;
    EXPECT_TRUE(!row.has("summons", 0) || findAll<VariableController>().size() > units);
    const bool lays = row.integer("tile_chance") > 100 && row.text("tile") != "捕兽夹";  // no trap under an enemy
    EXPECT_TRUE(!lays || !findAll<ChiXuHit>().empty());
    EXPECT_TRUE(!moves || hero.place() != (Vec2{500, 500}));
    const int motion = row.integer("motion");
    const bool follow = motion == Motion::volley || motion == Motion::stays;
    const int blows = (follow ? 1 + row.integer("copies") : 1) * std::max(1, row.integer("repeats"));
    EXPECT_TRUE(helps || row.integer("size") == 0 || foe.health().CurrentHp < 100000);
    EXPECT_TRUE(helps || row.integer("size") == 0 || hero.LianJiCiShu >= blows) << "one of its blows missed";
    EXPECT_TRUE(!heals || healed);
    EXPECT_EQ(Effects::find(effect).name, effect);
    for (const Ref<VariableController>& unit : findAll<VariableController>())
      if (unit.get() != &hero) destroy(unit->object());
    for (const Ref<ChiXuHit>& tile : findAll<ChiXuHit>()) destroy(tile->object());
    arena.game.frame();
    if (hero.fallen()) FAIL() << "the caster fell";
  }
}

// What a row counts, its text names.
TEST_F(Skills, TellTheirNumbers) {
  for (int id = 1; id <= lastOf("skills"); ++id) {
    const SkillRecord skill(id);
    const Record row(id, skillObjects());
    const std::string text = skill.text("SCOPERANGEINTRODUCE");
    const auto tells = [&](const std::string& words) {
      EXPECT_NE(text.find(words), std::string::npos) << id << " " << text << " " << words;
    };
    const int funds = skill.integer("JunZi");
    if (funds > 0) tells("消耗" + std::to_string(funds) + "军资");
    if (funds > 0 || id == 46 || id == 299 || id == 310) continue;  // their power is not all that they do, or none
    for (const float part : {skill.number("SCOPE"), skill.number("AddSCOPE"), row.number("crit") / 100,
                             row.number("armour_rate") / 100, row.number("drain_rate"), row.number("per_bleed")})
      if (part > 0) tells(std::to_string(std::lround(part * 100)) + "%");
  }
}

// Each turn takes a layer before it starts: whoever is to lose one turn needs two.
TEST_F(Skills, HoldAFoeForTheTurnsThatTheyPromise) {
  static constexpr std::pair<std::string_view, Status::Id> words[] = {
      {"眩晕", Status::stunned}, {"击晕", Status::stunned}, {"砸晕", Status::stunned},   {"冰冻", Status::frozen},
      {"禁锢", Status::rooted},  {"恐惧", Status::afraid},  {"沉睡", Status::asleep},    {"石化", Status::petrified},
      {"封印", Status::sealed},  {"魅惑", Status::charmed}, {"流血", Status::bleeding},  {"灼烧", Status::burning},
      {"嘲讽", Status::taunted}};
  const std::regex promise("(眩晕|击晕|砸晕|冰冻|禁锢|恐惧|沉睡|石化|封印|魅惑|流血|嘲讽)(?:敌人)?([1-9]|一)回合"
                           "|([1-9]|一)回合的?(眩晕|灼烧|流血)");
  int promises = 0;
  for (int id = 1; id <= lastOf("skills"); ++id) {
    const SkillRecord skill(id);
    std::smatch found;
    const std::string text = skill.text("SCOPERANGEINTRODUCE");
    if (id == 186 || !std::regex_search(text, found, promise)) continue;  // 186 binds whoever casts it
    SCOPED_TRACE(std::to_string(id) + " " + text);
    ++promises;
    const bool after = found[1].matched;
    const std::string word = found[after ? 1 : 4], count = found[after ? 2 : 3];
    const Status::Id status = std::ranges::find(words, word, &std::pair<std::string_view, Status::Id>::first)->second;
    const int range = std::min(skill.integer("ATTACKRANGE"), std::max(2, skill.integer("HIDDENSCOPERANGE") + 1));
    VariableController& foe = arena.unit("Enemy", {500 + 100 * static_cast<float>(std::max(1, range)), 500});
    for (const double luck : {0.0, 0.999}) {  // some rules act on a low draw, some on a high one
      rng() = Random::steady(luck);
      hero.object().setWorldPlace({500, 500});
      hero.health().CurrentHp = foe.health().MaxHp = foe.health().CurrentHp = 100000;
      hero.INT = 200;
      foe._state[Status::judged] = 1;
      if (!foe.has(status)) cast(id, range == 0 ? hero : foe);
    }
    int turns = 0;
    for (turns::change(true); foe.has(status); turns::change(true)) ++turns;
    EXPECT_GE(turns, count == "一" ? 1 : std::stoi(count));  // several blows may add up
    destroy(foe.object());
    for (const Ref<ChiXuHit>& tile : findAll<ChiXuHit>()) destroy(tile->object());
    arena.game.frame();
  }
  EXPECT_GT(promises, 40);
}

// Several blows may add up.
TEST_F(Skills, LeaveAsManyLayersAsTheyPromise) {
  const std::regex promise("(?:造成|附加|附带)([0-9]+)层(眩晕|冰冻|灼烧|中毒|禁锢|流血|诅咒|魅惑|弱化|感电|封印|易伤|破甲)");
  int promises = 0;
  hero.Accessoriestag = "LiangChanMoFaDun";  // one asks for a shield
  for (int id = 1; id <= lastOf("skills"); ++id) {
    const SkillRecord skill(id);
    std::smatch found;
    const std::string text = skill.text("SCOPERANGEINTRODUCE");
    if (!std::regex_search(text, found, promise)) continue;
    SCOPED_TRACE(std::to_string(id) + " " + text);
    ++promises;
    const auto row = std::ranges::find(statusTable, found[2].str(), &StatusRow::name);
    const auto status = static_cast<size_t>(row - statusTable.begin());
    const int range = std::min(skill.integer("ATTACKRANGE"), std::max(2, skill.integer("HIDDENSCOPERANGE") + 1));
    VariableController& foe = arena.unit("Enemy", {500 + 100 * static_cast<float>(std::max(1, range)), 500});
    int most = 0;
    for (const double luck : {0.0, 0.999}) {
      rng() = Random::steady(luck);
      hero.object().setWorldPlace({500, 500});
      hero.health().CurrentHp = foe.health().MaxHp = foe.health().CurrentHp = 100000;
      hero.INT = 200;
      foe._state = {};
      cast(id, range == 0 ? hero : foe);
      most = std::max(most, foe._state[status]);
    }
    EXPECT_GT(most, 0);
    EXPECT_EQ(most % std::stoi(found[1]), 0) << most;
    destroy(foe.object());
    for (const Ref<ChiXuHit>& tile : findAll<ChiXuHit>()) destroy(tile->object());
    arena.game.frame();
  }
  EXPECT_GT(promises, 60);
}

TEST_F(Skills, ShotsFanOutAndPierce) {
  VariableController& foe = arena.unit("Enemy", {700, 500});
  for (const float y : {400.0f, 600.0f}) arena.unit("Enemy", {700, y});
  cast(10, foe);
  EXPECT_GE(field.numbers.size(), 3u) << "one arrow for each of three neighbours";
  VariableController& behind = arena.unit("Enemy", {600, 500});
  field.numbers.clear();
  cast(14, foe);
  ASSERT_EQ(field.numbers.size(), 2u);
  EXPECT_LT(behind.health().CurrentHp, 1000);
  EXPECT_NEAR(field.numbers[1], field.numbers[0] * 0.8, 12) << "each unit weakens the thrust";
}

TEST_F(Skills, ArcsPassOverWhoeverStandsBetween) {
  VariableController& between = arena.unit("Enemy", {600, 500});
  VariableController& foe = arena.unit("Enemy", {800, 500});
  cast(166, foe);
  EXPECT_EQ(between.health().CurrentHp, 1000);
  EXPECT_LT(foe.health().CurrentHp, 1000);
}

TEST_F(Skills, WhoeverIsStruckStrikesBackOnce) {
  VariableController& foe = arena.unit("Enemy", {600, 500});
  foe.SkillTag[0] = 1;
  foe.AttackRange[0] = 1;
  foe.ScopeRange[0] = 0;
  foe.SkillConsum[0] = 15;
  foe.ShuaXinJiNengShangHai();
  cast(1, foe);
  const int lost = 1000 - hero.health().CurrentHp;
  EXPECT_NEAR(lost, 108, 6) << "nine tenths of 120, and no answer to an answer";
  for (const int flurry : {3, 18, 122, 129, 349}) {
    hero.health().CurrentHp = foe.health().CurrentHp = foe.health().CurrentMp = 1000;
    cast(flurry, foe);
    EXPECT_NEAR(1000 - hero.health().CurrentHp, 108, 6)
        << "all of its blows land before the answer to the first, " << flurry;
    EXPECT_EQ(foe.health().CurrentMp, 985) << "one answer is paid once, " << flurry;
  }
  hero.health().CurrentHp = foe.health().CurrentHp = 1000;
  foe._FanJiJuLiZengJia = 0;
  cast(9, foe);
  hero.object().setWorldPlace({300, 500});
  const int before = hero.health().CurrentHp;
  cast(9, foe);
  EXPECT_EQ(hero.health().CurrentHp, before) << "out of reach";
  foe._FanJiJuLiZengJia = 2;
  cast(9, foe);
  EXPECT_LT(hero.health().CurrentHp, before);
}

// What works once in an attack works on the first unit that is hit, wherever in the area that stands.
TEST_F(Skills, AreasHaveOneFirstTarget) {
  VariableController& foe = arena.unit("Enemy", {700, 500});
  VariableController& other = arena.unit("Enemy", {700, 600});
  hero.BeiDongSkill_Tag = {111, 55};  // poisons the first target; a murderous blow may let it move again
  hero.WuLi = 1000;
  hero.IsMove = false;
  cast(71, foe);
  EXPECT_LT(other.health().CurrentHp, 1000);
  EXPECT_EQ(foe.has(Status::poisoned) + other.has(Status::poisoned), 1);
  EXPECT_EQ(std::ranges::count(field.words, Word::assassinated), 1);
  EXPECT_TRUE(hero.IsMove);
}

TEST_F(Skills, ARiderHasTheRestOfItsWayHoweverOftenItStrikes) {
  VariableController& foe = arena.unit("Enemy", {600, 500});
  foe.health().CurrentHp = foe.health().MaxHp = 10000;
  hero.BeiDongSkill_Tag[0] = 87;
  hero.ChuShi_Locomoyivity = 6;
  for (const int way : {0, 4})
    for (const int skill : {1, 3}) {
      hero.IsMove = false;
      hero.Locomoyivity = 6;
      hero.YiDongJuLi = way;
      cast(skill, foe);
      EXPECT_TRUE(hero.IsMove);
      EXPECT_EQ(hero.Locomoyivity, 6 - way) << skill;
    }
}

// What some skills leave on a foe makes others of the same hero better.
TEST_F(Skills, SomeFollowOnOthers) {
  VariableController& foe = arena.unit("Enemy", {600, 500});
  foe.health().CurrentHp = foe.health().MaxHp = 10000;
  status(foe, Status::charmed, 2);
  cast(196, foe);
  EXPECT_EQ(std::ranges::count(field.numbers, 50), 1) << "sweets for the charmed";
}

// A party's hero is disarmed for the battle alone: nobody else gets what he will have again.
TEST_F(Skills, ALostWeaponLiesThereUnlessItsOwnerKeepsIt) {
  VariableController& foe = arena.unit("Enemy", {600, 500});
  for (const bool ours : {false, true}) {
    foe.IfPlayerHero = ours;
    foe.Weapontag = "LiangChanPeiJian";
    foe.ATK = 100;
    field.loot.clear();
    for (int blow = 0; blow < 60 && foe.ATK == 100; ++blow) {
      hero.health().CurrentHp = foe.health().CurrentHp = 1000;
      cast(317, foe);
    }
    EXPECT_EQ(foe.ATK, 50);
    EXPECT_EQ(field.loot.size(), ours ? 0U : 1U);
    EXPECT_EQ(foe.Weapontag.empty(), !ours);
  }
}

TEST_F(Skills, AnAnswerToAnAnswerIsTheLastWord) {
  VariableController& foe = arena.unit("Enemy", {600, 500});
  foe.SkillTag[0] = 1;
  for (VariableController* unit : {&hero, &foe}) {
    unit->AttackRange[0] = 1;
    unit->BeiDongSkill_Tag[0] = 100;  // strikes back at everything
  }
  cast(1, foe);
  arena.game.pass(10);
  EXPECT_EQ(std::ranges::count_if(field.numbers, [](int number) { return number > 50; }), 3) << "besides experience";
}

TEST_F(Skills, AProvocationWakesNobodyElse) {
  VariableController& foe = arena.unit("Enemy", {700, 500});
  VariableController& friendOfHis = arena.unit("Enemy", {700, 600});
  const auto watch = [&] {
    for (VariableController* unit : {&foe, &friendOfHis}) unit->_state[Status::watching] = 99;
  };
  hero.INT = 300;
  watch();
  cast(228, foe);
  EXPECT_FALSE(foe.has(Status::watching));
  EXPECT_TRUE(friendOfHis.has(Status::watching));
  watch();
  cast(1, foe);
  EXPECT_FALSE(friendOfHis.has(Status::watching)) << "a blow brings all of them";
}

TEST_F(Skills, AMurderousLeapIsWorstForTheWeak) {
  VariableController& foe = arena.unit("Enemy", {800, 500});
  VariableController& weak = arena.unit("Enemy", {800, 600});
  weak.health().CurrentHp = 550;
  hero.CS = -50;  // no critical hits
  cast(154, foe);
  EXPECT_NEAR(foe.health().CurrentHp, 900, 6);
  EXPECT_NEAR(weak.health().CurrentHp, 400, 6) << "half of the attack more";
  EXPECT_LE(distance(hero.place(), foe.place()), grid::cell);
}

TEST_F(Skills, AFoeIsDrawnNearerFromAnySide) {
  rng() = Random::steady(0.999);
  for (const Vec2 way : {Vec2{200, 0}, Vec2{-200, 0}, Vec2{0, 200}, Vec2{0, -200}}) {
    VariableController& foe = arena.unit("Enemy", hero.place() + way);
    cast(103, foe);
    EXPECT_EQ(foe.place(), hero.place() + way * 0.5f) << way.x << ", " << way.y;
    destroy(foe.object());
  }
}

TEST_F(Skills, WhoeverParriesStepsAwayOnAnySide) {
  for (const Vec2 way : {Vec2{100, 0}, Vec2{-100, 0}, Vec2{0, 100}, Vec2{0, -100}}) {
    VariableController& foe = arena.unit("Enemy", hero.place() + way);
    setStatus(foe, Status::parrying, 1);
    cast(1, foe);
    EXPECT_EQ(foe.place(), hero.place() + way * 2) << way.x << ", " << way.y;
    destroy(foe.object());
  }
}

// Some push whom they strike before them, or draw him onto another cell of their area.
TEST_F(Skills, AnAttackStrikesNobodyTwiceByMovingHim) {
  constexpr int mountainBreaker = 201, sweep = 17, charge = 62, beam = 85, stones = 220, chain = 334;
  const struct {
    int trait, skill;
    Vec2 foe, aim;
  } cases[] = {{mountainBreaker, sweep, {100, 0}, {100, 0}},
               {mountainBreaker, charge, {0, 100}, {0, 400}},
               {mountainBreaker, beam, {-100, 0}, {-400, 0}},
               {mountainBreaker, stones, {0, 300}, {0, 300}},
               {0, chain, {100, 200}, {100, 200}}};
  const Vec2 from = hero.place();
  for (const auto& [trait, skill, way, aim] : cases) {
    hero.WeaponTeXing[0] = trait;
    hero.object().setWorldPlace(from);
    VariableController& foe = arena.unit("Enemy", from + way);
    Object& cell = createObject("aim");
    cell.setWorldPlace(from + aim);
    cast(skill, cell, hero);
    EXPECT_EQ(hero.LianJiCiShu, 1) << skill << ": " << way.x << ", " << way.y;
    EXPECT_NE(foe.place(), from + way);
    destroy(foe.object());
  }
  // Nor a guard who steps into its way, but for his own part.
  constexpr int thrust = 14, whirl = 309;
  rng() = Random::steady(0.1);  // long shots stray
  hero.object().setWorldPlace(from);
  VariableController &foe = arena.unit("Enemy", from + Vec2{100, 0}), &guard = arena.unit("Enemy", from);
  const struct {
    int skill;
    Vec2 guard, aim;
    int hits;
  } guarded[] = {{thrust, {100, 100}, {100, 0}, 1},
                 {thrust, {200, 0}, {200, 0}, 2},
                 {beam, {300, 0}, {300, 0}, 2},
                 {whirl, {100, 100}, {0, 0}, 2}};
  for (const auto& [skill, beside, aim, hits] : guarded) {
    foe.object().setWorldPlace(from + Vec2{100, 0});
    guard.object().setWorldPlace(from + beside);
    status(guard, Status::guarding, 3);
    Object& cell = createObject("aim");
    cell.setWorldPlace(from + aim);
    cast(skill, cell, hero);
    EXPECT_EQ(hero.LianJiCiShu, hits) << skill << ": " << beside.x << ", " << beside.y;
  }
}

// Whoever is pushed two cells and has room for one goes one; and whoever leaps along an edge comes to his foe.
TEST_F(Skills, TheFieldEndsAlikeOnAllSides) {
  constexpr int mountainBreaker = 201, leap = 281;
  const auto [low, high] = grid::ground();
  const struct {
    Vec2 edge, inward, along;
  } edges[] = {{{low.x, 500}, {100, 0}, {0, 100}},
               {{high.x - 100, 500}, {-100, 0}, {0, 100}},
               {{500, low.y}, {0, 100}, {100, 0}},
               {{500, high.y - 100}, {0, -100}, {100, 0}}};
  hero.CS = 100;  // critical hits push further
  for (const auto& [edge, inward, along] : edges) {
    VariableController& foe = arena.unit("Enemy", edge + inward);
    hero.object().setWorldPlace(edge + inward * 2);
    hero.WeaponTeXing[0] = mountainBreaker;
    cast(1, foe);
    EXPECT_EQ(foe.place(), edge) << edge.x << ", " << edge.y;
    foe.object().setWorldPlace(edge);
    hero.object().setWorldPlace(edge + along * 2);
    hero.WeaponTeXing[0] = 0;
    cast(leap, foe);
    EXPECT_LE(distance(hero.place(), edge), grid::cell * 1.5f) << edge.x << ", " << edge.y;
    destroy(foe.object());
  }
}

TEST_F(Skills, AChargeEndsOnTheField) {
  VariableController& foe = arena.unit("Enemy", {0, 500});
  for (const Vec2 beside : {Vec2{0, 600}, Vec2{0, 400}, Vec2{100, 500}, Vec2{100, 600}, Vec2{100, 400}})
    arena.unit("Enemy", beside);
  cast(148, foe);
  EXPECT_TRUE(grid::ground().has(hero.place())) << hero.place().x << ", " << hero.place().y;
}

// All cells of an area are struck at once.
TEST_F(Skills, EachShotAndEachBlowIsHeard) {
  VariableController& foe = arena.unit("Enemy", {700, 500});
  const struct {
    int skill;
    const char* sound;
    size_t times;
  } cases[] = {{13, "skill/arrow", 2}, {12, "skill/arrow", 2}, {2, "skill/blade", 2}, {357, "skill/bullet", 8},
               {27, "skill/thunder", 1}};
  for (const auto& [skill, sound, times] : cases) {
    field.heard.clear();
    cast(skill, foe);
    EXPECT_EQ(field.heard[sound].size(), times) << skill;
  }
}

TEST_F(Skills, SummonsServeForFiveTurns) {
  VariableController& foe = arena.unit("Enemy", {1500, 1000});
  const Ref<Object> cell = createAt(battlefield().jiNengGuanLi.tile("草丛"), {600, 500});
  cast(86, *cell, hero);
  arena.recount();
  ASSERT_EQ(field.RolePlayer.size(), 2u);
  VariableController& summon = *field.RolePlayer[1];
  EXPECT_GE(summon.health().MaxHp, 100);
  EXPECT_EQ(summon.ZhaoHuanDanWeiZhaoHuanZhe.get(), &hero);
  for (int turn = 1; turn < 5; ++turn) turns::change(false);
  EXPECT_FALSE(summon.fallen());
  turns::change(false);
  EXPECT_TRUE(summon.fallen());
  EXPECT_FALSE(foe.fallen());
}

TEST_F(Skills, AGroupFindsRoomAtTheEdge) {
  const Ref<Object> corner = createAt(battlefield().jiNengGuanLi.tile("草丛"), {0, 0});
  for (const int skill : {262, 276, 320}) {
    hero.object().setWorldPlace({100, 100});
    cast(skill, *corner, hero);
    arena.recount();
    ASSERT_EQ(field.RolePlayer.size(), 6u) << skill;
    std::set<std::pair<float, float>> cells;
    for (const Ref<VariableController>& unit : field.RolePlayer) {
      EXPECT_TRUE(grid::ground().has(unit->place()));
      EXPECT_TRUE(cells.emplace(unit->place().x, unit->place().y).second) << skill << ": two on one cell";
      if (unit.get() != &hero) destroy(unit->object());
    }
    arena.game.frame();
  }
}

TEST_F(Skills, ACheerReachesWhoseCellsAreMarked) {
  for (const Vec2 cell : grid::diamond(hero.place(), 4))
    if (cell != hero.place()) arena.unit("Player", cell);
  cast(235, hero);
  const std::vector<Vec2> marked = hero.area(0, hero.place());
  for (const Ref<VariableController>& unit : field.RolePlayer)
    EXPECT_EQ(unit->has(Status::inspired), std::ranges::find(marked, unit->place()) != marked.end());
}

TEST_F(Skills, ASummonWithoutRoomStandsNearItsCaster) {
  const Vec2 crowd{900, 500};
  for (const Vec2 cell : grid::disc(crowd, 1)) arena.unit("Enemy", cell);
  for (const float way : {100, 200}) {
    cast(86, *createAt(battlefield().jiNengGuanLi.tile("草丛"), crowd), hero);
    arena.recount();
    EXPECT_EQ(distance(field.RolePlayer.back()->place(), hero.place()), way);
    for (const Vec2 cell : grid::disc(hero.place(), 1))
      if (cell != hero.place()) arena.unit("Enemy", cell);
  }
}

TEST_F(Skills, ControlledHeroesComeBack) {
  VariableController& foe = arena.unit("Enemy", {600, 500});
  hero.IfPlayerHero = true;
  foe.INT = 500;
  cast(238, hero.object(), foe);
  EXPECT_EQ(hero.side(), "Enemy");
  EXPECT_TRUE(hero.ShiFouWeiZhaoHuanDanWei);
  hero.EXP = 40;
  hero.ExpUp();
  status(hero, Status::controlled, -10);
  EXPECT_TRUE(hero.players());
  EXPECT_FALSE(hero.ShiFouWeiZhaoHuanDanWei);
  EXPECT_EQ(hero.EXP, 40);
}

TEST_F(Skills, AMindThatIsFreeCanBeTakenAgain) {
  VariableController& foe = arena.unit("Enemy", {600, 500});
  cast(294, foe);
  ASSERT_TRUE(foe.players());
  hero.SkillCD[0] = 99;
  for (int turn = 0; turn < 5; ++turn) turns::change(false);
  EXPECT_EQ(foe.side(), "Enemy");
  EXPECT_EQ(field.RoleEnemy.size(), 1U) << "he stands with his own";
  EXPECT_LE(hero.SkillCD[0], 3);
  hurt(foe, PlayerHealth::rout);
  EXPECT_EQ(field.Sodierdead, 1) << "it is no summon any more";
}

TEST_F(Skills, WhoeverIsWonOverServesAtOnce) {
  VariableController& foe = arena.unit("Enemy", {600, 500});
  arena.unit("Enemy", {1600, 500});
  hero.BeiDongSkill_Tag[0] = 36;  // 天香 charms him with the same blow
  hero.ZhiLi = 200;
  cast(227, foe);  // 反间计
  field.DangQianXingDongFang = false;
  turns::change(false);
  EXPECT_TRUE(foe.players() && foe.IsFire && foe.IsMove);
}

// What a skill's text says to end with a level does: whoever levelled up is as strong as without it.
TEST_F(Skills, SomeGainsEndWithALevel) {
  rng() = Random::steady();  // it takes up other gear each time
  hero.health().MaxHp = hero.health().CurrentHp = 100000;
  hero.ATK = 5000;
  hero.EXP = 0;
  hero.enemyAttributeRest(11);
  const float plain = hero.ShangHaiZengJiaLv;
  VariableController& foe = arena.unit("Enemy", {800, 500});
  foe.health().CurrentHp = 1;
  cast(322, foe);
  ASSERT_TRUE(foe.fallen());
  EXPECT_NEAR(hero.ShangHaiZengJiaLv, plain + 0.12f, 0.001f);
  hero.enemyAttributeRest(11);
  EXPECT_FLOAT_EQ(hero.ShangHaiZengJiaLv, plain);
}

TEST_F(Formula, CountsAsWritten) {
  VariableController& foe = arena.unit("Enemy", {600, 500});
  foe.health().MaxHp = foe.health().CurrentHp = 100000;
  hero.LV = 20;
  foe.DEF = 150;
  const auto within = [](int value, int least, int most) { EXPECT_TRUE(value >= least && value <= most) << value; };
  within(Blow(hero, foe, 100)(), 19, 21);
  foe.DEF = 100;
  hero._BaoJiShangHaiJiaCheng = 1.4f;
  Blow piercing(hero, foe, 200);
  piercing.shot.PJL = 50;
  within(piercing(true), 356, 393);
  EXPECT_EQ(hero._BaoJiShangHaiJiaCheng, 1);
  foe.DEF = 0;
  hero.LinShiFuJiaZhuangTai[Flag::drunk] = true;
  hero._BaoJiShangHaiJiaCheng = 0;
  within(Blow(hero, foe, 100)(true), 284, 316);  // 1.5, then twice at most
  foe.WuShangJianMianLv = 0.5f;
  within(Blow(hero, foe, 100)(), 47, 52);
}

TEST_F(Formula, WeatherHelpsAndHinders) {
  VariableController& foe = arena.unit("Enemy", {600, 500});
  struct Case {
    int skill;
    std::string_view weather;
    double factor;
  };
  for (const Case& one :
       {Case{26, "大雨", 0.5}, {26, "晴天", 1.3}, {29, "晴天", 0.3}, {29, "大雨", 1.3}, {1, "大雨", 1}}) {
    store().setString("TianQi", one.weather);
    foe.health().CurrentHp = 1000;
    Blow blow(hero, foe, 200);
    blow.shot.JueSeJiNeng = one.skill;
    EXPECT_NEAR(blow(), 200 * one.factor, 200 * one.factor * 0.05 + 2) << one.skill << one.weather;
    store().setInt("TianQiKaiGuan", 1);
    EXPECT_NEAR(blow(), 200, 12);
    store().setInt("TianQiKaiGuan", 0);
  }
}

TEST_F(Formula, GuardsAndFriendsTakeTheirShare) {
  VariableController& foe = arena.unit("Enemy", {600, 500});
  VariableController& guard = arena.unit("Enemy", {700, 500});
  status(guard, Status::guarding, 3);
  ASSERT_TRUE(foe.CurrentHuWei);
  Blow(hero, foe, 200)();
  EXPECT_EQ(foe.health().CurrentHp, 1000);
  EXPECT_LT(guard.health().CurrentHp, 1000);
  EXPECT_EQ(guard.place(), (Vec2{600, 500})) << "they changed places";
  guard.changeSide();
  EXPECT_GT(Blow(hero, foe, 200)(), 0) << "nobody guards his foes";
  guard.changeSide();
  status(guard, Status::guarding, -9);
  foe.CurrentZhiYuan = guard.object();
  foe._state[Status::sheltered] = 99;
  guard.health().CurrentHp = guard.health().CurrentMp = 1000;
  const int own = Blow(hero, foe, 200)(), shared = 1000 - guard.health().CurrentHp;
  EXPECT_NEAR(own, 131, 8);
  EXPECT_NEAR(shared, 70, 4);
  EXPECT_EQ(guard.health().CurrentMp, 980);
}

TEST_F(Formula, EachGuardHasFriendsOfHisOwn) {
  VariableController& foe = arena.unit("Enemy", {600, 500});
  VariableController &guard = arena.unit("Enemy", {700, 500}), &farAway = arena.unit("Enemy", {1600, 500});
  for (VariableController* each : {&guard, &farAway}) status(*each, Status::guarding, 3);
  EXPECT_TRUE(foe.CurrentHuWei == guard.object());
  status(guard, Status::guarding, -9);
  EXPECT_GT(Blow(hero, foe, 200)(), 0) << "his turns as a guard are over";
  EXPECT_EQ(guard.place(), (Vec2{700, 500}));
}

// Which stands on the player's side while the enemy plays, so that both can fight it.
TEST_F(Formula, NobodyBleedsForAWildAnimal) {
  VariableController &wolf = arena.unit("Enemy", {600, 500}), &foe = arena.unit("Enemy", {700, 500});
  wolf.ShiFouWeiZhongLiDanWei = true;
  VariableController& guardian = arena.unit("Player", {600, 600});
  guardian.BeiDongSkill_Tag[0] = 266;  // 守护法阵
  status(hero, Status::guarding, 3);
  turns::change(true);
  EXPECT_GT(Blow(foe, wolf, 200)(), 180);
  for (const VariableController* each : {&hero, &guardian}) EXPECT_EQ(each->health().CurrentHp, 1000);
}

TEST_F(Formula, StatusesDecideWhetherAHitLands) {
  VariableController& foe = arena.unit("Enemy", {600, 500});
  foe._state[Status::invincible] = 1;
  EXPECT_EQ(Blow(hero, foe, 200)(), 0);
  foe._state[Status::stunned] = 1;
  EXPECT_GT(Blow(hero, foe, 200)(), 0) << "the stunned cannot evade";
  foe._state = {};
  foe._state[Status::undying] = 3;
  EXPECT_EQ(Blow(hero, foe, 200)(), 0);
  Blow magic(hero, foe, 200);
  magic.shot.ScopeKind = DamageKind::magic;
  EXPECT_GT(magic(), 0);
  EXPECT_FALSE(foe.has(Status::undying));
  foe._state[Status::blocking] = 2;
  EXPECT_NEAR(Blow(hero, foe, 200)(), 40, 4);
  EXPECT_EQ(foe._state[Status::blocking], 1);
}

TEST_F(Skills, NobodyComesToStandInAWall) {
  for (const float y : {400.0f, 500.0f, 600.0f})
    createAt(*std::make_unique<Object>("wall"), {700, y})->setTag("SceneObject");
  VariableController &pushed = arena.unit("Enemy", {800, 500}), &leaps = arena.unit("Enemy", {1000, 500});
  grid::put(pushed, {700, 500});
  EXPECT_EQ(pushed.place(), (Vec2{800, 500}));
  grid::put(leaps, {700, 500});
  EXPECT_EQ(leaps.place(), (Vec2{600, 500}));
}

TEST_F(Skills, TilesActOnWhoeverComes) {
  VariableController& foe = arena.unit("Enemy", {600, 500});
  lasting::lay(field.jiNengGuanLi.tile("火焰"), {730, 580}, nullptr, 2, 40);
  grid::put(foe, {700, 500});
  EXPECT_EQ(foe.place(), (Vec2{700, 500}));
  EXPECT_EQ(foe.health().CurrentHp, 960);
  EXPECT_EQ(foe._state[Status::burning], 2);
  foe._state = {};
  lasting::tick();
  EXPECT_EQ(foe.health().CurrentHp, 920);
  lasting::tick();
  arena.game.frame();
  EXPECT_TRUE(findAll<ChiXuHit>().empty());
}

TEST_F(Skills, NoGiftTakesLayersAway) {
  VariableController& foe = arena.unit("Enemy", {600, 500});
  status(hero, Status::inspired, 10);
  cast(16, foe);  // 投枪 gives two
  EXPECT_EQ(hero._state[Status::inspired], 10);
  status(hero, Status::evasive, 2);
  hero.BeiDongSkill_Tag[0] = 216;  // 飞行 gives one
  hero.HuiHeJieShuDiaoYong();
  EXPECT_EQ(hero._state[Status::evasive], 2);
}

TEST_F(Skills, ABannerHurtsOnlyFoes) {
  VariableController& foe = arena.unit("Enemy", {700, 500});
  hero.health().CurrentHp = 800;
  lasting::lay(field.jiNengGuanLi.tile("征服者旗帜"), {600, 500}, hero.object(), 10, 100);
  grid::put(hero, {600, 500});
  EXPECT_EQ(hero.health().CurrentHp, 800);
  lasting::tick();
  EXPECT_EQ(hero.health().CurrentHp, 925) << "it heals him";
  grid::put(hero, {500, 500});
  grid::put(foe, {600, 500});
  EXPECT_EQ(foe.health().CurrentHp, 900);
}

TEST_F(Skills, TheFallenStrikeNoFriends) {
  VariableController& other = arena.unit("Player", {500, 600});
  lasting::lay(field.jiNengGuanLi.tile("炮击"), other.place(), hero.object(), 1, 0);
  VariableController& foe = arena.unit("Enemy", {600, 500});
  foe.health().CurrentHp = foe.health().MaxHp = 10000;
  status(foe, Status::thorny, 2);
  hero.WeaponTeXing[0] = 257;  // sweeps around itself with each blow
  hero.health().CurrentHp = 1;
  cast(3, foe);
  ASSERT_TRUE(hero.fallen()) << "by the thorns that met its first blow";
  lasting::tick();
  EXPECT_TRUE(findAll<SkillAnimation>().empty()) << "nobody is left to shell what it had marked";
  arena.game.pass(1);
  EXPECT_EQ(other.health().CurrentHp, 1000);
}

// 爆裂箭 hurts friends, too.
TEST_F(Skills, AnArrowBurstsOnlyInAFire) {
  VariableController &foe = arena.unit("Enemy", {700, 500}), &beside = arena.unit("Player", {700, 600});
  arena.game.random = Random::steady(0.9);  // it sets nobody on fire
  for (const Status::Id state : {Status::burning, Status::evasive, Status::poisoned}) {
    foe._state = {};
    foe._state[state] = 3;
    beside.health().CurrentHp = 1000;
    cast(319, foe);
    EXPECT_EQ(beside.health().CurrentHp < 1000, state == Status::burning) << state;
  }
}

TEST_F(Skills, AFurtherAttackIsForWhoeverUsesTheSkill) {
  constexpr int bloodthirst = 339;
  VariableController& foe = arena.unit("Enemy", {600, 500});
  const auto acts = [this](int skill, VariableController& who, VariableController& target) {
    who.IsFire = false;
    who.XingDongCiShu = 2;
    cast(skill, target.object(), who);
    return who.IsFire;
  };
  EXPECT_TRUE(acts(bloodthirst, hero, foe));
  status(hero, Status::thorny, 5);
  EXPECT_FALSE(acts(1, foe, hero)) << "on the thorns, after it had struck him";
  VariableController& guard = arena.unit("Enemy", {600, 600});
  status(guard, Status::guarding, 2);
  EXPECT_TRUE(acts(bloodthirst, hero, foe)) << "also when a guard bears it";
  EXPECT_LT(guard.health().CurrentHp, 1000);
  constexpr int burstingArrow = 285;
  VariableController &wounded = arena.unit("Enemy", {900, 500}), &beside = arena.unit("Enemy", {900, 600});
  acts(bloodthirst, hero, wounded);
  EXPECT_FALSE(acts(burstingArrow, hero, beside)) << "by a blast that hurts whom he had struck before";
}

TEST_F(Skills, ThornsWoundOnlyOnce) {
  VariableController& foe = arena.unit("Enemy", {600, 500}, "ZhanShi", 20);
  status(foe, Status::thorny, 5);
  foe.FanJiNengLi = false;
  hero.BeiDongSkill_Tag[0] = 268;  // throws a part of each wound back
  hero.ZhuangBeiTeXing[0] = 318;   // wounds whomever it strikes again
  hero._JiShaHuiXue = 10;          // for each wound that it deals
  hero.health().CurrentHp = 900;
  hero.IfGainExp = true;
  cast(1, foe);
  EXPECT_EQ(hero.health().CurrentHp, 900 - hero.Scope[0] / 2 + 2 * 10) << "only what he deals heals him";
  EXPECT_GE(hero.EXP, 8) << "what such a foe teaches, not a wound of his own";
}

TEST_F(Skills, WhoeverFallsByHisOwnBlowHarmsNoFriends) {
  rng() = Random::steady(0.9);
  VariableController& other = arena.unit("Player", {500, 600});
  VariableController& foe = arena.unit("Enemy", {600, 500});
  foe.health().CurrentHp = foe.health().MaxHp = 10000;
  status(foe, Status::thorny, 5);
  hero.BeiDongSkill_Tag = {59, 235};  // frightens the friends of whom he slays; strikes the foes around at ten layers
  hero._state[Status::gathering] = 8;
  hero.health().CurrentHp = 1;
  cast(3, foe);
  ASSERT_TRUE(hero.fallen());
  EXPECT_FALSE(other.has(Status::afraid));
  EXPECT_EQ(other.health().CurrentHp, 1000);
}

}  // namespace
