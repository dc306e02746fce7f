// Whole battles in the real scene: random forces, a player who goes for the enemy, and one who presses anything.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <map>

#include "battle/item_bar.h"
#include "battle/reach.h"
#include "battle/rescue.h"
#include "battle/settlement.h"
#include "battle/settlement_row.h"
#include "battle/shown_battlefield.h"
#include "battle/status_icon.h"
#include "battle/unit_bar.h"
#include "battle/unit_details.h"
#include "combat/verbs.h"
#include "platform/drawing.h"
#include "store/battle_kind.h"
#include "tests/any_battle.h"
#include "tests/battle_player.h"
#include "tests/dungeon_request.h"
#include "tests/player.h"
#include "tests/save_copy.h"
#include "tests/seeds.h"
#include "tests/tactician.h"

namespace {

// Plays by places of the screen alone, as somebody with a mouse does: what he presses there is what he means.
class Finger {
 public:
  Finger(Player& player, uint64_t seed) : player_(player), chance_(seed) {}

  void playRound() {
    for (const Ref<Object>& object : findTagged("Player")) {
      if (!wait()) return;
      const Ref<VariableController> unit = object ? object->get<VariableController>() : nullptr;
      if (!unit || !unit->players() || unit->ShiFouWeiZhongLiDanWei || !unit->mayAct()) continue;
      press(unit->place());
      ASSERT_TRUE(hand_.move().CurrentPlayer == object) << unit->NameShow;
      if (!strike(*unit) && walk(*unit) && object && object->tag() == "Player") strike(*unit);
      if (wait() && findObject("order-wait")->active()) player_.pressObject("order-wait");
    }
    if (!wait()) return;
    player_.pressText("结束回合");
    player_.pressText("结束");
  }
  bool wait() {
    const bool open = hand_.wait() && !hand_.over();
    if (open) player_.wait(0.1f);  // until he sees it
    return open;
  }

 private:
  Vec2 screen(Vec2 place) const { return player_.game.view().toScreen(place); }
  // Nobody presses what he doesn't see.
  bool seen(Vec2 place) const {
    const Vec2 at = screen(place), size = player_.game.screen;
    const Ref<Object> hit = player_.game.pointer.at(at);
    const bool covered = hit && !hit->get<VariableController>() && !hit->tag().ends_with("GeZi");
    const float banner = size.y / 20;  // slides in from above as a round begins
    return !covered && at.x > 0 && at.x < size.x && at.y > banner && at.y < size.y;
  }
  void press(Vec2 place) {
    const Vec2 middle = player_.game.screen / 2;
    for (int drags = 0; drags < 6 && !seen(place); ++drags) {
      const Vec2 way = middle - screen(place);
      player_.drag(middle, middle + way * std::min(1.0f, middle.y / way.length()));
    }
    ASSERT_TRUE(seen(place)) << "at " << place.x << ", " << place.y;
    const Vec2 aside = place + Vec2{float(chance_.between(-40, 40)), float(chance_.between(-40, 40))};
    const bool readsStatus = bool(hand_.move().bar->statusNamedAt(aside));
    player_.click(screen(seen(aside) && !readsStatus ? aside : place));
    player_.wait(0.1f);
  }
  bool walk(VariableController& unit) {
    const std::vector<Ref<Object>> cells = findTagged("MoveGeZi"), foes = findTagged("Enemy");
    if (!unit.canWalk() || cells.empty() || foes.empty()) return false;
    const auto way = [&](const Ref<Object>& cell) { return distance(cell->worldPlace(), foes.front()->worldPlace()); };
    press((*std::ranges::min_element(cells, {}, way))->worldPlace());
    EXPECT_FALSE(unit.IsMove) << unit.NameShow;
    return wait();
  }
  bool strike(VariableController& unit) {
    if (!unit.IsFire || unit.SkillCD[0] > 0 || unit.SkillConsum[0] > unit.health().CurrentMp) return false;
    const std::vector<Vec2> cells = inRange(unit, 0, unit.place());
    for (const Ref<Object>& foe : findTagged("Enemy")) {
      const Vec2 place = foe->worldPlace();
      const Ref<VariableController> target = foe->get<VariableController>();
      if (std::ranges::find(cells, place) == cells.end() || !target->exposed()) continue;
      press(place);
      press(place);
      EXPECT_FALSE(unit.IsFire) << unit.NameShow << " strikes " << target->NameShow;
      return true;
    }
    return false;
  }

  Player& player_;
  Random chance_;
  BattlePlayer hand_{1};
};

// Whoever took part, by his place in the roster, and what the run had before.
struct Books {
  std::map<int, std::string> heroes;
  int fallen, defeated;

  Books() : fallen(lost()), defeated(store().getInt("PLAYEY_SDS")) {
    for (const roster::Member member : roster::members()) heroes[member.place()] = member.tag();
  }
  static int lost() {
    return store().getInt("ZhanYiZhenWangShuLiang") + store().getInt("ZhanYiZhenWangShuLiang_ShiBing");
  }
};

// Where everything stands that nobody can move.
std::vector<std::pair<Ref<VariableController>, Vec2>> buildings() {
  std::vector<std::pair<Ref<VariableController>, Vec2>> found;
  for (const Ref<VariableController>& unit : findAll<VariableController>())
    if (unit->ShiFouWeiJianZhu && unit->ChuShi_Locomoyivity.fixed) found.emplace_back(unit, unit->place());
  return found;
}

}  // namespace

TEST(BattlePlay, FromTheRequestToTheTown) {
  Player player;
  BattleRequest().write();
  player.open("scene2");
  player.wait(1);
  EXPECT_TRUE(player.sees("主将 赵云 Lv12"));
  player.pressText("开始战斗");
  BattlePlayer hand(1);
  ASSERT_TRUE(hand.play());
  player.wait(3);
  player.pressText("清点战果");
  EXPECT_TRUE(player.sees("评价"));
  player.pressText("离开战场");
  if (player.canPress("MainManagerController.QueRenTuiChuZhanDou")) player.pressText("离开");
  EXPECT_TRUE(player.waitForScene("senceB"));
  EXPECT_EQ(store().getString("ZhanDouJinCheng"), "结束");
}

TEST(BattlePlay, TheArenaNamesNobodyWhoMayNotCome) {
  Player player;
  BattleRequest{.kind = kinds::arena}.write();
  player.open("scene2");
  player.wait(1);
  EXPECT_TRUE(player.sees("主将 未知 Lv9"));
}

TEST(BattlePlay, NoWorksAreAnnouncedWhereNoneStand) {
  for (const std::string_view land : {"吸血鬼城", "军营", "据点", "关隘", "碉堡"}) {
    Player player;
    BattleRequest{.land = std::string(land)}.write();
    player.open("scene2");
    player.wait(1);
    EXPECT_EQ(player.sees("工事"), battle::towers(land)) << land;
  }
}

TEST(BattlePlay, EachPressHitsWhatIsSeenThere) {
  playSeeds(24, [](uint64_t seed) {
    Player player;
    player.game.random.reseed(seed);
    if (seed % 2 == 0) player.game.screen = {2340, 1080};
    constexpr const char* lands[] = {"森林", "城", "野战_草地"};
    BattleRequest{.land = lands[seed % 3], .level = 15, .soldierCount = static_cast<int>(5 + 5 * (seed % 24))}.write();
    battle::fought(7) = 1;
    player.open("scene2");
    player.wait(1);
    player.pressText("开始战斗");
    Finger finger(player, seed);
    for (int rounds = 0; rounds < 10 && finger.wait() && !testing::Test::HasFailure(); ++rounds) finger.playRound();
  });
}

// A strong hero, or a strong party, against weak enemies, who may still be lucky once.
TEST(BattlePlay, DuelsAndDungeonsCanBeWon) {
  const auto wins = [](bool duel, uint64_t seed) {
    Player player;
    player.game.random.reseed(seed);
    if (duel) {
      BattleRequest{.kind = kinds::duel, .level = 30, .commander = "JiangJun_Jian", .deputies = {}, .enemyLevel = 1}
          .write();
      player.open("scene2");
    } else {
      DungeonRequest{.level = 10, .companions = {"ZhaoYun", "ShenXinYue"}}.fight();
      player.waitForScene("scene2");
    }
    findOne<MainManagerController>()->StartZhanDou();
    Tactician hand(seed);
    return hand.play() && hand.move().IfWin;
  };
  for (const bool duel : {true, false}) EXPECT_TRUE(wins(duel, 1) || wins(duel, 2) || wins(duel, 3)) << duel;
}

TEST(BattlePlay, EveryBattleEndsAndItsBooksBalance) {
  playSeeds(40, [](uint64_t seed) {
    Random chance(seed);
    Player player;
    anyBattle(chance).write();
    writeRules(chance);
    player.game.random.reseed(seed);
    const Books before;
    player.open("scene2");
    findOne<MainManagerController>()->StartZhanDou();
    const auto built = buildings();
    BattlePlayer hand(seed);
    ASSERT_TRUE(hand.play()) << "round " << battlefield().BoutNumber;
    for (const auto& [unit, place] : built) EXPECT_TRUE(!unit || unit->place() == place) << unit->NameShow;
    const int defeated = battlefield().Sodierdead + battlefield().Herodead;
    findOne<Settlement>()->HuoQuZhanChangDiaoLuoSuoYouDaoJu();
    findOne<Settlement>()->HuoQuZhanChangDiaoLuoSuoYouDaoJu();
    findOne<MainManagerController>()->QueRenTuiChuZhanDou();
    findOne<MainManagerController>()->FanHuiButton();
    EXPECT_EQ(store().getInt("PLAYEY_SDS"), before.defeated + defeated);
    int gone = 0;
    for (const auto& [place, tag] : before.heroes) gone += roster::Member(place).tag() == tag ? 0 : 1;
    EXPECT_EQ(Books::lost() - before.fallen, gone);
  });
}

namespace {

// What the save holds, without the notes that end with the battle.
std::map<std::string, std::string> allOfIt() {
  std::map<std::string, std::string> all;
  store().each([&](const std::string& key, const Store::Value&) {
    if (!key.starts_with("ZhanHou")) all[key] = store().asText(key);
  });
  return all;
}

std::string differences(const std::map<std::string, std::string>& a, const std::map<std::string, std::string>& b) {
  std::string list;
  const auto compare = [&list](const auto& one, const auto& other, bool both) {
    for (const auto& [key, value] : one) {
      const auto found = other.find(key);
      if (found == other.end() || (both && found->second != value))
        list += key + ": " + value + " / " + (found == other.end() ? "-" : found->second) + "\n";
    }
  };
  compare(a, b, true);
  compare(b, a, false);
  return list;
}

// A battle that is over, and a player on his way out. All draws after the last blow begin with the same seed.
class WayOut {
 public:
  WayOut(Player& player, uint64_t seed) : player_(player), seed_(seed) {}

  // Step by step; the game may end after each.
  void walkAndGather(Random& chance) {
    const std::vector<Ref<Object>> loot = findTagged("Equip"), units = findTagged("Player");
    if (loot.empty() || units.empty()) return;
    const Ref<Object> unit = chance.pick(units);
    unit->setWorldPlace(chance.pick(loot)->worldPlace());
    if (findOne<MainManagerController>()->ZhanChangHuoDeWuPinUpdata(unit))
      findOne<MainManagerController>()->QueRenShiQu();
  }
  void count() {
    player_.game.random.reseed(seed_);
    findOne<Settlement>()->HuoQuZhanChangDiaoLuoSuoYouDaoJu();
  }
  void save(size_t least, size_t most) {
    const std::vector<Ref<JieSuanLan>> rows = findAll<JieSuanLan>();
    for (size_t k = least; k < std::min(most, rows.size()); ++k) {
      if (!rows[k]->ZhiLiaoXianShi->shown()) continue;
      rows[k]->JiuZhu();
      findOne<Rescue>()->QueRenJiuZhi(0);
      findOne<Rescue>()->QueRenJiuZhi(1);
      findObject("rescue")->hide();
    }
  }
  void leave() {
    for (const char* button :
         {"MainManagerController.GuanQiaJieSuanButton", "MainManagerController.QueRenTuiChuZhanDou"}) {
      player_.game.random.reseed(seed_);
      if (player_.canPress(button)) player_.press(button);
    }
    EXPECT_EQ(battle::stage(), battle::left);
  }

 private:
  Player& player_;
  uint64_t seed_;
};

}  // namespace

// Closed or killed in any frame after the last blow, and opened again: whoever won, fell, found or learned something is
// where he would have been.
TEST(BattlePlay, WhereverTheGameEndsTheResultIsTheSame) {
  playSeeds(16, [](uint64_t seed) {
    Random chance(seed);
    Player player;
    player.game.random.reseed(seed);
    if (seed % 4 == 0) {
      DungeonRequest{
          .floor = chance.between(1, 10), .level = chance.between(1, 30), .companions = {"ZhaoYun", "ShenXinYue"}}
          .fight();
      player.waitForScene("scene2");
    } else {
      anyBattle(chance).write();
      writeRules(chance);
      store().setInt("ShengLingYao_DURGQUANTITY", chance.between(0, 2));
      player.open("scene2");
    }
    findOne<MainManagerController>()->StartZhanDou();
    ASSERT_TRUE(BattlePlayer(seed).play());

    WayOut out(player, seed);
    const int steps = chance.between(0, 4);
    if (steps >= 1) player.game.pass(chance.between(0.0f, 4.0f));
    if (steps >= 2) {
      findOne<MoveController>()->_KaiQiKongZhi();
      for (int n = chance.between(1, 5); n > 0; --n) out.walkAndGather(chance);
      player.game.frame();
    }
    if (steps >= 3) out.count();
    if (steps >= 4) out.save(0, 2);

    std::map<std::string, std::string> opened;
    {
      Player again;
      SaveCopy(player.game.store).restore();
      again.open("senceB");
      again.game.random.reseed(seed);
      ASSERT_TRUE(again.waitForScene("scene2"));
      again.game.frame();
      WayOut then(again, seed);
      then.save(0, 12);
      then.leave();
      opened = allOfIt();
    }
    out.count();
    out.save(0, 12);
    out.leave();
    EXPECT_EQ(differences(allOfIt(), opened), "") << "after step " << steps << " of a " << kind::word().get();
  });
}

// Closed or killed before the last blow, the game is where it was before the battle, but for its settings.
TEST(BattlePlay, ABattleThatIsBrokenOffNeverBegan) {
  const std::filesystem::path folder = testing::TempDir() + "riftbanner-broken-off-" + std::to_string(getpid());
  const std::filesystem::path file = folder / "save";
  std::filesystem::create_directories(folder);
  std::map<std::string, std::string> before;
  {
    Game game(file);
    BattleRequest().write();
    game.scenes.load("scene2");
    game.pass(0.1f);
    before = allOfIt();
    findOne<MainManagerController>()->StartZhanDou();
    game.pass(1);
    for (const Ref<VariableController>& unit : battlefield().RolePlayer_YiShangChang)
      if (unit->WeiZhi > 0) verbs::hurt(*unit, PlayerHealth::rout);
    game.pass(1);
    ASSERT_NE(allOfIt(), before);
    const auto fought = allOfIt();
    for (const char* setting : {"music", "effects", "speed", "reach", "fast-end", "window"})
      findObject(std::string(setting) + "-state")->parent()->get<Button>()->press();
    for (const auto& [key, value] : allOfIt())
      if (const auto was = fought.find(key); was == fought.end() || was->second != value) before[key] = value;
  }
  {
    Game game(file);
    EXPECT_EQ(differences(before, allOfIt()), "");
  }
  std::filesystem::remove_all(folder);
}

namespace {

// Presses whatever there is, wherever it is, also while something moves.
class Child {
 public:
  Child(Player& player, uint64_t seed) : player_(player), chance_(seed) {}

  void act() {
    Input& input = player_.game.input;
    const Vec2 anywhere{chance_.between(0.0f, player_.game.screen.x), chance_.between(0.0f, player_.game.screen.y)};
    switch (chance_.between(0, 9)) {
      case 0:
        player_.click(anywhere);
        break;
      case 1:
        player_.drag(anywhere, anywhere + Vec2{chance_.between(-200.0f, 200.0f), 50}, 0.1f);
        break;
      case 2:
        input.button(1, true);
        player_.game.frame();
        input.button(1, false);
        break;
      case 3: {
        const InputKey key =
            chance_.pick(std::vector{InputKey::q, InputKey::e, InputKey::r, InputKey::space, InputKey::w});
        input.key(key, true);
        for (int frames = chance_.between(1, 5); frames > 0; --frames) player_.game.frame();
        input.key(key, false);
        break;
      }
      case 4:
      case 5:
        pressTagged();
        break;
      default:
        pressButton();
    }
    for (int frames = chance_.between(0, 2) == 0 ? chance_.between(0, 90) : 0; frames > 0; --frames)
      player_.game.frame();
  }

 private:
  void press(const Object& object) {
    const Vec2 place = player_.game.view().toScreen(object.worldPlace());
    for (int times = chance_.between(1, 2); times > 0; --times) player_.click(place);
  }
  void pressButton() {
    std::vector<Drawn> list;
    listDrawn(player_.game.world.root(), list);
    std::erase_if(list, [](const Drawn& drawn) { return !drawn.object->get<Button>(); });
    if (!list.empty()) press(*list[size_t(chance_.below(0, static_cast<int>(list.size())))].object);
  }
  // Units and cells, so that something happens on the field.
  void pressTagged() {
    const char* tag = chance_.pick(
        std::vector{"Player", "Enemy", "MoveGeZi", "AttackGeZi", "ScopeRangeGeZi", "AttackGeZi", "ScopeRangeGeZi"});
    const std::vector<Ref<Object>> found = findTagged(tag);
    if (!found.empty()) press(*chance_.pick(found));
  }

  Player& player_;
  Random chance_;
};

// As the buttons on them do.
void closePanels(MoveController& move) {
  const auto open = [](const char* name) { return findObject(name)->active(); };
  if (open("item-list")) move.daoJuLan->exit();
  if (open("skill-list")) move.JiNengLieBiao_GuanBi();
  if (open("detail")) move.details->ParticularInterFaceShow_Exit();
  if (move.isKongZhi()) move.QuXiaoXuanZhong();
}

// Sooner or later the player has control, or a panel that leads on.
bool goesOn(Player& player) {
  const auto open = [](const char* name) { return findObject(name)->active(); };
  for (const Tick end = player.game.now() + 36000; player.game.now() < end; player.game.jump()) {
    const Ref<MoveController> move = findOne<MoveController>();
    if (!move || move->isKongZhi()) return true;
    for (const char* panel : {"start-panel", "item-list", "skill-list", "detail", "battle-over", "settlement"})
      if (open(panel)) return true;
  }
  return false;
}

}  // namespace

TEST(BattlePlay, NoPressAtAnyMomentBreaksARule) {
  playSeeds(24, [](uint64_t seed) {
    Random chance(seed);
    Player player;
    player.game.random.reseed(seed);
    if (seed % 5 == 0) {
      DungeonRequest{.floor = chance.between(1, 10), .difficulty = "王者", .level = 20, .companions = {"ZhaoYun"}}
          .fight();
      player.waitForScene("scene2");
    } else {
      anyBattle(chance).write();
      writeRules(chance);
      player.open("scene2");
    }
    const Books before;
    const Ref<MoveController> move = findOne<MoveController>();
    Child child(player, seed);
    int defeated = 0;  // as the settlement counts them: whoever falls while it is open comes too late
    const auto count = [&defeated] {
      if (const Ref<Settlement> settlement = findOne<Settlement>()) defeated = settlement->brought.defeated();
    };
    for (int actions = 0; actions < 700 && player.game.scenes.current() == "scene2"; ++actions) {
      child.act();
      count();
      if (actions % 50 == 0) {
        ASSERT_TRUE(goesOn(player)) << "nobody could do anything any more";
      }
      if (actions != 400 || !move || !move->ZhanDouJinXing) continue;
      findOne<MainManagerController>()->StartZhanDou();
      closePanels(*move);
      ASSERT_TRUE(BattlePlayer(seed).play());
    }
    if (player.game.scenes.current() == "scene2") findOne<MainManagerController>()->FanHuiButton();
    count();
    EXPECT_EQ(store().getInt("PLAYEY_SDS") - before.defeated, defeated);
    if (kind::dungeon()) return;
    int gone = 0;
    for (const auto& [place, tag] : before.heroes) gone += roster::Member(place).tag() == tag ? 0 : 1;
    EXPECT_EQ(Books::lost() - before.fallen, gone);
  });
}
