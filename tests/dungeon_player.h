// Plays a dungeon run by itself, from the town's gate to the settlement, with the controls that a player has. It explores
// while its food lasts, gathers companions, coins and levels, digs for another way down, runs from fights that go wrong,
// and leaves by a portal when the next floors are too much. Or it does whatever chance says.
#pragma once

#include <algorithm>
#include <array>
#include <map>
#include <string>
#include <vector>

#include "dungeon/battles.h"
#include "dungeon/dig.h"
#include "dungeon/events/altar.h"
#include "dungeon/fitting.h"
#include "dungeon/manage.h"
#include "dungeon/members/bag.h"
#include "dungeon/party.h"
#include "dungeon/recruits.h"
#include "dungeon/shop/stock.h"
#include "hub/event.h"
#include "store/battle.h"
#include "store/cost.h"
#include "store/trial.h"
#include "store/warehouse.h"
#include "tests/after_battle.h"
#include "tests/player.h"
#include "tests/strength.h"
#include "tests/tactician.h"

class DungeonPlayer {
 public:
  DungeonPlayer(Player& player, uint64_t seed) : player_(player), chance_(seed) {}

  bool interrupted = false;  // the game ends now and then
  bool random = false;       // answers and goes wherever chance leads
  bool newcomer = false;     // does not dig or run from a fight, and guesses what most answers bring
  int fights = 0, wins = 0;
  std::string log;  // one line for each fight

  // Through the gate to the first floor.
  void setOut(std::string_view mode, std::string_view difficulty) {
    player_.press("DiLaoMoShiXuanZe.knock");
    if (player_.canPress("hide dungeon-gate-tip")) player_.press("hide dungeon-gate-tip");
    player_.press("DiLaoMoShiXuanZe.XuanZeMoShi(" + std::string(mode) + ")");
    while (dungeon::difficulty() != difficulty && !testing::Test::HasFailure())
      player_.press("DiLaoMoShiXuanZe.NanDuXuanZe");
    player_.press("DiLaoMoShiXuanZe.askToBegin");
    if (player_.canPress("DiLaoMoShiXuanZe.begin")) player_.press("DiLaoMoShiXuanZe.begin");
    player_.pressText("开始冒险");
    player_.wait(0.5f);
  }

  // To the end of the run. False when it has none.
  bool play() {
    for (int steps = 0; dungeon::open() == 1; ++steps) {
      if (testing::Test::HasFailure()) return false;
      if (steps > 5000) return ADD_FAILURE() << "the run has no end", false;
      if (lost_ > mostLost) return give(), true;  // nothing helps any more
      if (interrupted && chance_.between(0, 59) == 0) player_.open("senceB");
      clearTable();
      if (findOne<EventDialog>()) {
        answer();
      } else if (!manage().KeCaoZuoKaiGuan) {
        player_.wait(0.1f);  // the party is still on its way
      } else if (!act()) {
        step();
      }
    }
    return true;
  }

 private:
  static constexpr int mostLost = 6;  // fights in a row

  DiLaoManage& manage() const { return *findOne<DiLaoManage>(); }

  void clearTable() {
    for (const char* paper : {"hide dungeon-message", "hide dungeon-tip"})
      if (player_.canPress(paper)) player_.press(paper);
  }

  void give() {
    clearTable();
    player_.press("show dungeon-menu");
    player_.press("show give-up-dungeon");
    player_.press("DiLaoManage.QiangZhiJieShu(1)");
  }

  // --- What the party can do ----------------------------------------------------------------------------------------

  // What it has left of its health.
  static float fitness() {
    float sum = 0, most = 0;
    for (int place = 0; place < dungeon::partyPlaces; ++place) {
      if (!dungeon::Member{place}.here()) continue;
      sum += static_cast<float>(dungeon::Member{place}.health());
      most += static_cast<float>(dungeon::strengthOf(place).health);
    }
    return ratio(sum, most);
  }
  static int levels() {
    int sum = 0;
    for (int place = 0; place < dungeon::partyPlaces; ++place)
      if (dungeon::Member{place}.here()) sum += dungeon::Member{place}.level();
    return sum;
  }

  // How many steps its food is good for.
  static int steps() {
    const int rations = dungeon::owned("GanLiang") * ItemRecord("GanLiang").integer("BuJi");
    return (dungeon::supplies() + rations) / (dungeon::partySize() + dungeon::extraSupplies());
  }
  // A portal is worth the last crumb, unless the party is up to what lies below.
  static bool mayWander() { return steps() > (dungeon::floor() % 5 == 0 && !goesDeeper() ? 2 : 14); }

  // Above 1: the party should beat whoever lives on a cell.
  static float odds(const dungeon::Cell& cell) {
    const Trial trial;
    kind::word() = kinds::dungeon;
    Strength own, foes;
    JueSeShuXingGuanLi numbers;
    for (int place = 0; place < dungeon::partyPlaces; ++place) {
      if (!dungeon::Member{place}.here()) continue;
      numbers.DiLao_HuoQuZuiDaZhaungTai(place);
      numbers.JS_MHP = std::min<int>(numbers.JS_MHP, dungeon::Member{place}.health());
      own.add(numbers);
    }
    const auto add = [&](const std::string& tag, bool boss, float count) {
      numbers.HuoQuZuiDaZhaungTai(tag, cell.level(), "", boss ? 5 : 0, "", boss ? 5 : 0, "", boss ? 5 : 0, boss, false);
      foes.add(numbers, count);
    };
    if (!cell.boss().empty()) add(cell.boss(), true, 1);
    const int floor = dungeon::floor(), rank = static_cast<int>(dungeon::difficultyRank());
    const int soldiers = (floor <= 2 ? 2 : floor <= 4 ? 3 : floor <= 8 ? 4 : 5) + rank;
    for (int k = 0; k < 5; ++k) add(dungeon::inhabitant(k), false, static_cast<float>(soldiers) / 5);
    return own.against(foes);
  }

  // --- What can be done here ----------------------------------------------------------------------------------------

  // Uses the cell on which the party stands; false when there is nothing to do.
  bool act() {
    using namespace dungeon;
    const int place = partyCell();
    const std::string type = Cell{place}.type();
    if (type == types::digSite && digs()) {
      player_.pressObject("investigate");
      player_.wait(0.2f);
      return true;
    }
    const auto action =
        std::ranges::find_if(manage().ShangDianAnNiu, [](const Ref<Object>& button) { return button->active(); });
    if (action == manage().ShangDianAnNiu.end()) return false;
    if (type == types::itemShop || type == types::gearShop)
      return trade(type == types::itemShop ? shops::items : shops::gear);
    if (used(place) && type != types::wayDown) return false;
    if (!random && !wants(Cell{place})) return false;
    used_.emplace_back(int{floor()}, place);
    player_.pressObject((*action)->name());
    player_.wait(0.2f);
    if (player_.canPress("DiLaoGuDingShiJian_5.XuanXiang2")) pray();
    return true;
  }
  bool digs() const { return !random && !newcomer && dungeon::digTools() > 0; }
  bool used(int cell) const { return std::ranges::count(used_, std::pair{int{dungeon::floor()}, cell}) > 0; }

  // Whether he would use this now, if he stood there.
  bool wants(const dungeon::Cell& cell) const {
    using namespace dungeon;
    const std::string& type = cell.type();
    if (type == types::portal) return !goesDeeper();
    if (type == types::vampires || type == types::challenge) return false;
    if (type == types::recovery) return fitness() < 0.6f || supplies() < suppliesCap() / 3;
    if (type == types::hero) return freePlace() >= 0;
    if (type == types::wayDown) {  // when this floor has nothing more to offer
      const std::vector<int> others = ways().cells;
      return std::none_of(others.begin() + 1, others.end(), [&](int other) { return worth(Cell{other}) > onTheWayOut; });
    }
    return true;
  }
  // Below the portal wait four floors without another one.
  static bool goesDeeper() {
    return dungeon::partySize() == dungeon::partyPlaces && levels() > 5 * (3 * dungeon::floor() + 4);
  }

  // At the altar: the piece that helps somebody most, or none.
  void pray() {
    const auto& altar = *findOne<DiLaoGuDingShiJian_5>();
    int most = 0;
    for (const auto& offer : altar.zblist) {
      const std::vector<Fitting> all = dungeon::fittings(accountCopy(offer->ZhuangBeiTag).read());
      if (all.empty() || all.front().gain <= most) continue;
      most = all.front().gain;
      offer->XuanZe();
    }
    const bool chosen = player_.canPress("DiLaoGuDingShiJian_5.XuanXiang1");
    player_.press(chosen ? "DiLaoGuDingShiJian_5.XuanXiang1" : "DiLaoGuDingShiJian_5.XuanXiang2");
    if (player_.canPress("DiLaoGuDingShiJian_5.XuanXiang2")) player_.press("DiLaoGuDingShiJian_5.XuanXiang2");
    player_.press("DiLaoGuDingShiJian_5.XiaoHui");
  }

  // --- Events -------------------------------------------------------------------------------------------------------

  void answer() {
    const EventDialog& dialog = *findOne<EventDialog>();
    const std::string event = dialog.name();
    if (answered_ != event) answers_ = 0;
    answered_ = event;
    if (++answers_ > 60) return void(ADD_FAILURE() << event << " has no end: " << dialog.ShiJianJieShaoText->text);
    std::vector<int> offered;
    for (int k = 0; k < 6; ++k)
      if (dialog.XuanXaingJieShaoText[static_cast<size_t>(k)]->object().active()) offered.push_back(k + 1);
    for (const char* way : {"EventDialog.XiaoHui0", "EventDialog.ZhanDou", "EventDialog.XiaoHui"}) {
      if (!player_.canPress(way) || (!offered.empty() && answers_ < 20)) continue;
      player_.press(way);
      return battle(event);
    }
    if (offered.empty()) return void(ADD_FAILURE() << event << " cannot be left: " << dialog.ShiJianJieShaoText->text);
    player_.press("EventDialog.XuanXiang" + std::to_string(choose(dialog, offered)));
    player_.wait(0.2f);
    battle(event);
    recruit();
  }

  int choose(const EventDialog& dialog, const std::vector<int>& offered) {
    using namespace dungeon;
    if (random) return chance_.pick(offered);
    const std::string& event = dialog.name();
    const auto wanted = [&](int answer) { return std::ranges::count(offered, answer) > 0 ? answer : offered.back(); };
    // The game tells him about the way down, statues, the camp and the portal.
    constexpr std::array told = {"DiLaoGuDingShiJian_1", "DiLaoGuDingShiJian_4", "DiLaoGuDingShiJian_6",
                                 "DiLaoGuDingShiJian_12"};
    if (newcomer && std::ranges::count(told, event) == 0) return chance_.pick(offered);
    if (event == "DiLaoGuDingShiJian_2") return wanted(fitness() < 0.7f && coins() >= 150 * floor() + 100 ? 2 : 1);
    if (event == "DiLaoGuDingShiJian_3")
      return wanted(bag::freeCell() < 0 ? 3 : ItemRecord("BaoXiangYaoShi").owned() > 0 ? 2 : 1);
    if (event == "DiLaoGuDingShiJian_4") return wanted(coins() >= 2 * (255 * floor() + 200) ? 1 : 2);
    if (event == "DiLaoGuDingShiJian_6") return wanted(4);  // tools, food and potions: more than any boon
    if (event == "DiLaoGuDingShiJian_7") return wanted(Cell{partyCell()}.type() == types::digSite ? 1 : 2);
    if (event == "DiLaoSuiJiShiJian_1") return wanted(coins() >= 50 * floor() + 175 ? 1 : 3);
    if (event == "DiLaoSuiJiShiJian_3") return sum(dialog, offered);
    if (event == "DiLaoSuiJiShiJian_4") return wanted(3);
    if (event == "DiLaoSuiJiShiJian_5") return wanted(fitness() < 0.7f || extraSupplies() == 0 ? 2 : 1);
    if (event == "DiLaoSuiJiShiJian_0" || event == "DiLaoSuiJiShiJian_2" || event == "TongYongSuiJiShiJian_0")
      return wanted(2);
    return answers_ < 10 ? offered.front() : offered.back();  // he may not be able to pay
  }

  // The quiz asks for "12 + -7 = ?": he takes part, and needs three seconds for each answer.
  int sum(const EventDialog& dialog, const std::vector<int>& offered) {
    int a = 0, b = 0;
    if (std::sscanf(dialog.XuanZeJieShaoText->text.c_str(), "%d + %d =", &a, &b) != 2) return offered.front();
    player_.wait(3);
    answers_ = 0;
    for (const int answer : offered)
      if (dialog.XuanXaingJieShaoText[static_cast<size_t>(answer - 1)]->text.ends_with(":" + std::to_string(a + b)))
        return answer;
    return offered.front();
  }

  // The strongest who can come along.
  void recruit() {
    if (!findOne<DiLaoJueSeJiaRuJieMian>()->object().active()) return;
    for (int tries = 0; tries < 5; ++tries) {
      const auto& screen = *findOne<DiLaoJueSeJiaRuJieMian>();
      DiLaoJueSeJiaRuJieMian_JueSeAnNiu* best = nullptr;
      float most = 0;
      for (const auto& offer : screen.js) {
        if (!offer->XuanZeButton->interactable) continue;
        const float worth = random ? 1 : strengthOfHero(offer->NameTag);
        if (worth <= most) continue;
        most = worth;
        best = offer.get();
      }
      if (!best) break;
      best->XuanZeJueSe();
      if (!player_.canPress("DiLaoJueSeJiaRuJieMian.JueSeJiaRu")) break;
      player_.press("DiLaoJueSeJiaRuJieMian.JueSeJiaRu");
    }
    player_.press("DiLaoJueSeJiaRuJieMian.leave");
  }
  static float strengthOfHero(const std::string& hero) {
    const Trial trial;
    const int place = dungeon::freePlace();
    if (place < 0 || !dungeon::join(hero, 2 * dungeon::floor())) return 1;
    JueSeShuXingGuanLi numbers;
    numbers.DiLao_HuoQuZuiDaZhaungTai(place);
    return static_cast<float>(numbers.JS_MHP) * static_cast<float>(std::max(numbers.JS_ATK, numbers.JS_INT));
  }

  // --- The bag and the shops ----------------------------------------------------------------------------------------

  // Buys what makes the party stronger; there is nothing to do here after that.
  bool trade(std::string_view shop) {
    using namespace dungeon;
    outfit();
    sellOrdinary();
    for (int line = bestOffer(shop); line >= 0; line = bestOffer(shop)) {
      if (buy({shop, line}) != Purchase::done) break;
      outfit();
    }
    leftWith_[{floor(), partyCell()}] = coins();
    return false;
  }
  // With what he has earned since he was there.
  bool worthTrading(int shop) const {
    const auto last = leftWith_.find({dungeon::floor(), shop});
    return dungeon::coins() >= 300 + (last == leftWith_.end() ? 0 : last->second);
  }
  // The line that brings most for its coins; -1 for none that is worth them.
  static int bestOffer(std::string_view shop) {
    using namespace dungeon;
    int best = -1;
    float most = 0.005f;  // of its use for a coin
    for (int line = 0; line < shopLines; ++line) {
      const Offer offer{shop, line};
      if (offer.tag().empty() || offer.left() < 1 || priceOf(offer) > coins()) continue;
      const float use = (shop == shops::items ? useOf(offer.tag()) : useOf(dungeonShopLine(line).read())) /
                        static_cast<float>(std::max(1, priceOf(offer)));
      if (use <= most) continue;
      most = use;
      best = line;
    }
    return best;
  }
  static float useOf(const Piece& piece) {
    const std::vector<Fitting> all = dungeon::fittings(piece);
    return all.empty() ? 0 : static_cast<float>(all.front().gain);
  }
  static float useOf(const std::string& tag) {
    const ItemRecord item(tag);
    if (item.integer("DURGEXP") > 0) return static_cast<float>(item.integer("DURGEXP"));
    if (tag == "WaJueGongJu") return dungeon::digTools() < 4 ? 12 : 0;
    if (tag == "BaoXiangYaoShi") return item.owned() < 1 ? 8 : 0;
    if (item.integer("BuJi") > 0) return steps() < 25 ? 20 : 0;
    if (item.integer("DURGHP") >= 300) return dungeon::owned(tag) < 4 ? 8 : 0;
    return 0;
  }

  // Everybody wears the best that lies in the bag, and learns what can be drunk.
  static void outfit() {
    using namespace dungeon;
    for (int cell = 0; cell < bag::capacity(); ++cell) {
      if (isGear(bagTag(cell).get())) {
        const std::vector<Fitting> all = dungeon::fittings(bagCell(cell).read());
        if (!all.empty() && all.front().gain > 0) putOn(all.front().place, partFor(GearRecord(bagTag(cell).get())), cell);
      }
      while (ItemRecord(bagTag(cell).get()).integer("DURGEXP") > 0) {
        int least = 0;
        for (int place = 1; place < partyPlaces; ++place)
          if (dungeon::Member{place}.here() && dungeon::Member{place}.level() < dungeon::Member{least}.level())
            least = place;
        if (use(cell, least).spent == 0) break;
      }
    }
  }

  // Eats, and drinks what is not wasted. A fight with a boss is worth more potions.
  static void rest(bool beforeBoss) {
    using namespace dungeon;
    for (int cell = 0; cell < bag::capacity(); ++cell) {
      const ItemRecord item(bagTag(cell).get());
      const int food = item.integer("BuJi"), heals = item.integer("DURGHP");
      while (food > 0 && bagTag(cell) == item.tag() && supplies() < 30 && supplies() + food <= suppliesCap())
        if (use(cell, 0).spent == 0) break;
      for (int place = 0; place < partyPlaces && heals >= 300; ++place) {
        const dungeon::Member member{place};
        const int most = member.here() ? strengthOf(place).health : 0;
        while (member.here() && bagTag(cell) == item.tag() &&
               (beforeBoss ? member.health() + heals <= most : 3 * member.health() < most) && use(cell, place).spent > 0) {
        }
      }
    }
  }

  // --- The way ------------------------------------------------------------------------------------------------------

  // How many steps he would go for it. Below 0 it is left for when nothing else is to be had.
  static constexpr float later = -50, onTheWayOut = -100, tooStrong = -150, boss = -200, never = -500;
  float worth(const dungeon::Cell& cell) const {
    using namespace dungeon;
    const std::string& type = cell.type();
    const bool seen = cell.visit() == visited;
    const float unseen = seen ? never : 3;  // it shows what lies behind
    if (type == types::fight) return mayWander() && odds(cell) > 1.2f ? 8 : tooStrong;
    if (type == types::wayDown) return onTheWayOut;
    if (type == types::boss) return boss;
    if (type == types::portal) return goesDeeper() ? never : mayWander() ? later : 50;
    if (!mayWander()) return never;
    if (type == types::digSite) return digs() ? 9 : unseen;
    if (used(cell.number) || (seen && type == types::blank)) return never;
    if (type == types::hero) return wants(cell) ? 20 : unseen;
    if (type == types::recovery) return wants(cell) ? 15 : unseen;
    if (type == types::gearShop || type == types::itemShop) return worthTrading(cell.number) ? 8 : unseen;
    if (type == types::chest || type == types::event || type == types::altar) return 10;
    return unseen;
  }

  // Rubble beside the party may hide the rest of the floor, or a chest.
  bool clearRubble() {
    for (int way = 0; way < 4; ++way) {
      const int beside = dungeon::Cell{dungeon::partyCell()}.neighbour(way);
      if (beside == dungeon::nowhere || dungeon::Cell{beside}.type() != dungeon::types::rubble) continue;
      player_.pressObject("dig");
      player_.pressObject(std::array{"dig-up", "dig-down", "dig-left", "dig-right"}[static_cast<size_t>(way)]);
      return true;
    }
    return false;
  }

  // Where the party can go from here.
  struct Ways {
    std::vector<int> cells;  // the nearest first, and the party's own before them
    std::array<int, dungeon::cellCount> before{}, distance{};
  };
  static Ways ways() {
    using namespace dungeon;
    Ways found{.cells = {partyCell()}};
    found.before.fill(nowhere);
    found.before[static_cast<size_t>(found.cells[0])] = found.cells[0];
    for (size_t next = 0; next < found.cells.size(); ++next) {
      const Cell cell{found.cells[next]};
      // Nobody walks through a fight, or into the dark.
      const bool fight = cell.type() == types::fight || cell.type() == types::boss;
      if (next > 0 && (fight || cell.visit() != visited)) continue;
      for (int direction = 0; direction < 4; ++direction) {
        const int beside = cell.neighbour(direction);
        if (beside == nowhere || found.before[static_cast<size_t>(beside)] != nowhere) continue;
        if (Cell{beside}.type() == types::rubble || Cell{beside}.type() == types::rock) continue;
        found.before[static_cast<size_t>(beside)] = cell.number;
        found.distance[static_cast<size_t>(beside)] = found.distance[static_cast<size_t>(cell.number)] + 1;
        found.cells.push_back(beside);
      }
    }
    return found;
  }

  void step() {
    using namespace dungeon;
    outfit();
    rest(false);
    const Ways map = ways();
    const int here = map.cells.front();
    if (map.cells.size() == 1) return void(ADD_FAILURE() << "there is no way on from " << here);
    float most = -1000;
    int target = here;
    for (const int cell : map.cells) {
      if (cell == here) continue;
      const float gain = random ? static_cast<float>(chance_.between(0, 100))
                                : worth(Cell{cell}) - static_cast<float>(map.distance[static_cast<size_t>(cell)]);
      if (gain <= most) continue;
      most = gain;
      target = cell;
    }
    if (most < onTheWayOut && digs() && mayWander() && clearRubble()) return;
    while (map.before[static_cast<size_t>(target)] != here) target = map.before[static_cast<size_t>(target)];
    const std::string type = Cell{target}.type();
    const bool guarded = type == types::boss, fight = guarded || type == types::fight;
    if (guarded) rest(true);
    for (int press = 0; press < 2 && manage().KeCaoZuoKaiGuan && open() == 1; ++press) {
      clearTable();
      player_.pressObject("cell-" + std::to_string(target));
    }
    player_.wait(0.8f);
    if (fight) battle("cell");
  }

  // --- Fights -------------------------------------------------------------------------------------------------------

  // Somebody of the party would fall before the enemy does.
  static bool goesWrong() {
    int foesLeft = 0, boss = 0, blows = 0;
    for (const Ref<Object>& object : findTagged("Enemy")) {
      const VariableController& foe = *object->get<VariableController>();
      foesLeft += foe.health().CurrentHp;
      if (foe.health()._ifBoss) boss = foe.health().CurrentHp;
    }
    if (boss > 0) foesLeft = boss;
    const std::vector<Ref<Object>> own = findTagged("Player");
    for (const Ref<Object>& object : own) blows += object->get<VariableController>()->Scope[0];
    if (blows * 3 / 4 >= foesLeft) return false;
    for (const Ref<Object>& object : own) {
      const VariableController& unit = *object->get<VariableController>();
      float hurt = 0;
      for (const Ref<Object>& other : findTagged("Enemy")) {
        const VariableController& foe = *other->get<VariableController>();
        const Vec2 way = foe.place() - unit.place();
        if ((std::abs(way.x) + std::abs(way.y)) / 100 <=
            static_cast<float>(foe.Locomoyivity + std::max(1, foe.AttackRange[0])))
          hurt += static_cast<float>(std::max(foe.Scope[0] - unit.DEF, 10));
      }
      if (hurt > static_cast<float>(unit.health().CurrentHp)) return true;
    }
    return false;
  }

  void battle(const std::string& what) {
    player_.wait(0.3f);
    if (!player_.game.scenes.busy() && !player_.game.scenes.isLoaded("LoadingSence") &&
        !player_.game.scenes.isLoaded("scene2"))
      return;
    const dungeon::Cell cell{battle::dungeonCell()};
    const int boss = !cell.boss().empty();
    const std::string party = std::to_string(dungeon::partySize()) + " members, levels " + std::to_string(levels()) +
                              ", odds " + std::to_string(odds(cell)).substr(0, 4);
    if (!player_.waitForScene("scene2")) return void(ADD_FAILURE() << "no battle begins");
    player_.wait(1);
    if (player_.canPress("hide lesson")) player_.press("hide lesson");
    player_.pressText("开始战斗");
    Tactician hand(static_cast<uint64_t>(chance_.between(1, 1000000)));
    ++fights;
    if (interrupted && chance_.between(0, 19) == 0) {
      if (!hand.play(chance_.between(1, 8))) return void(ADD_FAILURE() << "the battle hangs");
      return endAndBeginAgain(player_);
    }
    bool fled = false;
    for (int round = 1; hand.move().ZhanDouJinXing && !fled; ++round) {
      if (!hand.play(round)) return void(ADD_FAILURE() << "the battle hangs");
      fled = !random && !newcomer && hand.move().ZhanDouJinXing && goesWrong();
    }
    if (fled) hand.move().TuiChuZhanDou();
    const bool won = hand.move().IfWin;
    wins += won;
    lost_ = won ? 0 : lost_ + 1;
    log += "floor " + std::to_string(dungeon::floor()) + ", " + party + ": " + (boss ? "boss" : what) +
           (won    ? ", won\n"
            : fled ? ", fled\n"
                   : ", lost\n");
    leaveBattle(player_);
    if (!player_.waitForScene("senceB")) ADD_FAILURE() << "no way back from the battle";
    player_.wait(1.5f);
  }

  Player& player_;
  Random chance_;
  std::vector<std::pair<int, int>> used_;        // cells that need no second visit: floor and number
  std::map<std::pair<int, int>, int> leftWith_;  // the coins that he had when he left a shop
  std::string answered_;
  int answers_ = 0;
  int lost_ = 0;  // fights in a row
};
