// Plays a dungeon run by itself, from the town's gate to the settlement, with the controls that a player has. It explores
// while the supplies last, fights what it can beat, and meets the boss when it is as strong as this floor makes it.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "dungeon/battles.h"
#include "dungeon/events/altar.h"
#include "dungeon/fitting.h"
#include "dungeon/manage.h"
#include "dungeon/members/bag.h"
#include "dungeon/party.h"
#include "dungeon/recruits.h"
#include "dungeon/shop/stock.h"
#include "hub/event.h"
#include "inventory/warehouse.h"
#include "store/battle.h"
#include "store/cost.h"
#include "tests/after_battle.h"
#include "tests/player.h"
#include "tests/tactician.h"

class DungeonPlayer {
 public:
  DungeonPlayer(Player& player, uint64_t seed) : player_(player), chance_(seed) {}

  bool interrupted = false;  // the game ends now and then
  bool random = false;       // answers and goes wherever chance leads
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
      if (lost_ > 3) give();  // nothing helps any more
      if (interrupted && chance_.between(0, 59) == 0) player_.open("senceB");
      clearTable();
      if (findOne<EventDialog>()) {
        answer();
      } else if (!act()) {
        step();
      }
    }
    return true;
  }

 private:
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

  // --- How strong the party is ---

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
  bool canBeat(const dungeon::Cell& cell) const {
    const float strength = static_cast<float>(levels()) * fitness();
    return strength >= static_cast<float>(cell.level()) * (cell.boss().empty() ? 0.9f : 1.2f);
  }

  // --- What can be done here ---

  // Uses the cell on which the party stands; false when there is nothing to do.
  bool act() {
    const int place = dungeon::partyCell();
    const std::string type = dungeon::Cell{place}.type();
    const auto action = std::ranges::find_if(manage().ShangDianAnNiu, [](const Ref<Object>& button) { return button->active(); });
    if (action == manage().ShangDianAnNiu.end()) return false;
    using namespace dungeon;
    const bool shop = type == types::itemShop || type == types::gearShop;
    if (shop) return trade(type == types::itemShop ? shops::items : shops::gear);
    if ((done_ == std::pair{int{dungeon::floor()}, place} && type != types::wayDown)) return false;
    if (!random) {
      if (type == types::portal || type == types::vampires) return false;
      if (type == types::challenge && levels() < 5 * (3 * dungeon::floor() + 3)) return false;
      if (type == types::recovery && fitness() > 0.75f && supplies() > 60) return false;
      if (type == types::wayDown && worthExploring()) return false;
    }
    done_ = {dungeon::floor(), place};
    player_.pressObject((*action)->name());
    player_.wait(0.2f);
    if (player_.canPress("DiLaoGuDingShiJian_5.XuanXiang2")) pray();
    return true;
  }

  // At the altar: the first piece that is offered, or none.
  void pray() {
    const auto& altar = *findOne<DiLaoGuDingShiJian_5>();
    if (!altar.zblist.empty()) altar.zblist.front()->XuanZe();
    const bool chosen = player_.canPress("DiLaoGuDingShiJian_5.XuanXiang1");
    player_.press(chosen ? "DiLaoGuDingShiJian_5.XuanXiang1" : "DiLaoGuDingShiJian_5.XuanXiang2");
    if (player_.canPress("DiLaoGuDingShiJian_5.XuanXiang2")) player_.press("DiLaoGuDingShiJian_5.XuanXiang2");
    player_.press("DiLaoGuDingShiJian_5.XiaoHui");
  }

  // --- Events ---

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
    player_.press("EventDialog.XuanXiang" + std::to_string(choose(event, offered)));
    player_.wait(0.2f);
    battle(event);
    recruit();
  }

  int choose(const std::string& event, const std::vector<int>& offered) {
    const auto wanted = [&](int answer) { return std::ranges::count(offered, answer) > 0 ? answer : offered.back(); };
    if (random) return chance_.pick(offered);
    if (event == "DiLaoGuDingShiJian_6") return wanted(dungeon::supplies() < 60 || fitness() < 0.3f ? 4 : chance_.between(1, 3));
    if (event == "DiLaoGuDingShiJian_4") return wanted(2);  // whoever comes for nothing
    if (event == "DiLaoGuDingShiJian_3") return wanted(ItemRecord("BaoXiangYaoShi").owned() > 0 ? 2 : 1);
    if (event == "DiLaoSuiJiShiJian_5") return wanted(fitness() < 0.7f ? 2 : 1);
    if (event == "DiLaoSuiJiShiJian_0" || event == "DiLaoSuiJiShiJian_2") return wanted(2);
    if (event == "DiLaoSuiJiShiJian_3" || event == "TongYongSuiJiShiJian_0") return wanted(2);
    if (event == "DiLaoSuiJiShiJian_4") return wanted(3);
    return offered.front();
  }

  // Whoever can come along.
  void recruit() {
    if (!findOne<DiLaoJueSeJiaRuJieMian>()->object().active()) return;
    for (int tries = 0; tries < 5; ++tries) {
      const auto& screen = *findOne<DiLaoJueSeJiaRuJieMian>();
      const auto free = std::ranges::find_if(screen.js, [](const auto& offer) { return offer->XuanZeButton->interactable; });
      if (free == screen.js.end()) break;
      (*free)->XuanZeJueSe();
      if (!player_.canPress("DiLaoJueSeJiaRuJieMian.JueSeJiaRu")) break;
      player_.press("DiLaoJueSeJiaRuJieMian.JueSeJiaRu");
    }
    player_.press("hide dungeon_recruits");
  }

  // --- The way ---

  // What somebody who is here would give for going there.
  float worth(const dungeon::Cell& cell) const {
    using namespace dungeon;
    const std::string& type = cell.type();
    if (cell.visit() == visited && type == types::blank) return 0;
    if (type == types::fight) return canBeat(cell) ? 14 : -50;
    if (type == types::boss) return worthExploring() ? -50 : 60;  // sooner or later
    if (done_ == std::pair{int{dungeon::floor()}, cell.number}) return 0;
    if (type == types::hero) return freePlace() >= 0 ? 60 : 0;
    if (type == types::recovery) return fitness() < 0.6f || supplies() < 40 ? 50 : cell.visit() == visited ? 0 : 3;
    if (type == types::gearShop || type == types::itemShop) return coins() > 400 && !traded(cell.number) ? 12 : 0;
    if (type == types::chest || type == types::event || type == types::altar) return 25;
    if (type == types::wayDown) return worthExploring() ? 0 : 80;
    if (cell.visit() == visited) return 0;
    return 8;  // it shows what lies behind
  }
  // While there are supplies for it.
  static bool worthExploring() {
    int unseen = 0;
    for (int cell = 0; cell < dungeon::cellCount; ++cell) unseen += dungeon::Cell{cell}.knowledge() != dungeon::revealed;
    return unseen > 4 && dungeon::supplies() > 30 + 6 * dungeon::partySize();
  }

  // Buys what makes the party stronger; there is nothing to do here after that.
  bool trade(std::string_view shop) {
    using namespace dungeon;
    outfit();
    sellOrdinary();
    traded_.emplace_back(dungeon::floor(), partyCell());
    for (int line = 0; line < shopLines; ++line) {
      const Offer offer{shop, line};
      const std::string tag = offer.tag();
      const ItemRecord item(tag);
      const auto useful = [&] {
        if (tag.empty() || offer.left() < 1 || dungeon::priceOf(offer) > coins()) return false;
        if (shop == shops::items) return item.integer("DURGEXP") > 0 || (item.integer("DURGHP") > 0 && owned(tag) < 6);
        const std::vector<Fitting> all = dungeon::fittings(dungeonShopLine(line).read());
        return !all.empty() && all.front().gain > 15;
      };
      while (useful() && buy(offer) == Purchase::done) outfit();
    }
    return false;
  }

  bool traded(int cell) const { return std::ranges::count(traded_, std::pair{int{dungeon::floor()}, cell}) > 0; }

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
          if (dungeon::Member{place}.here() && dungeon::Member{place}.level() < dungeon::Member{least}.level()) least = place;
        if (use(cell, least).spent == 0) break;
      }
    }
  }

  void step() {
    outfit();
    rest();
    const int here = dungeon::partyCell();
    std::vector<int> before(dungeon::cellCount, -1), reached = {here};
    std::vector<int> distance(dungeon::cellCount);
    before[static_cast<size_t>(here)] = here;
    float most = -1000;
    int target = here;
    for (size_t next = 0; next < reached.size(); ++next) {
      const dungeon::Cell cell{reached[next]};
      if (cell.number != here) {
        const float gain = random ? static_cast<float>(chance_.between(0, 100))
                                  : worth(cell) - 3.0f * static_cast<float>(distance[static_cast<size_t>(cell.number)]);
        if (gain > most) {
          most = gain;
          target = cell.number;
        }
        // Nobody walks through a fight, or into the dark.
        const std::string& type = cell.type();
        if (type == dungeon::types::fight || type == dungeon::types::boss || cell.visit() != dungeon::visited) continue;
      }
      for (int direction = 0; direction < 4; ++direction) {
        const int beside = cell.neighbour(direction);
        if (beside == dungeon::nowhere || before[static_cast<size_t>(beside)] >= 0) continue;
        const std::string& type = dungeon::Cell{beside}.type();
        if (type == dungeon::types::rubble || type == dungeon::types::rock) continue;
        before[static_cast<size_t>(beside)] = cell.number;
        distance[static_cast<size_t>(beside)] = distance[static_cast<size_t>(cell.number)] + 1;
        reached.push_back(beside);
      }
    }
    if (target == here) return void(ADD_FAILURE() << "there is no way on from " << here);
    while (before[static_cast<size_t>(target)] != here) target = before[static_cast<size_t>(target)];
    const bool fight = dungeon::Cell{target}.type() == dungeon::types::fight || dungeon::Cell{target}.type() == dungeon::types::boss;
    for (int press = 0; press < 2 && manage().KeCaoZuoKaiGuan && dungeon::open() == 1; ++press) {
      clearTable();
      player_.pressObject("cell-" + std::to_string(target));
    }
    player_.wait(0.8f);
    if (fight) battle("cell");
  }

  // Eats and drinks what helps.
  void rest() {
    if (fitness() > 0.7f && dungeon::supplies() > 30) return;
    for (int cell = 0; cell < bag::capacity(); ++cell) {
      const ItemRecord item(dungeon::bagTag(cell).get());
      if (item.integer("BuJi") > 0 && dungeon::supplies() > 30) continue;
      if (item.integer("BuJi") == 0 && (item.integer("DURGHP") == 0 || fitness() > 0.7f)) continue;
      for (int place = 0; place < dungeon::partyPlaces; ++place) {
        const dungeon::Member member{place};
        while (member.here() && dungeon::bagTag(cell) == item.tag() &&
               (item.integer("BuJi") > 0 ? dungeon::supplies() + item.integer("BuJi") <= dungeon::suppliesCap()
                                         : 2 * member.health() < dungeon::strengthOf(place).health) &&
               dungeon::use(cell, place).spent > 0) {
        }
      }
    }
  }

  // --- Fights ---

  void battle(const std::string& what) {
    player_.wait(0.3f);
    if (!player_.game.scenes.busy() && !player_.game.scenes.isLoaded("LoadingSence") && !player_.game.scenes.isLoaded("scene2")) return;
    if (!player_.waitForScene("scene2")) return void(ADD_FAILURE() << "no battle begins");
    player_.wait(1);
    if (player_.canPress("hide lesson")) player_.press("hide lesson");
    const int boss = !dungeon::Cell{battle::dungeonCell()}.boss().empty();
    const std::string party = std::to_string(dungeon::partySize()) + " members, levels " + std::to_string(levels());
    player_.pressText("开始战斗");
    Tactician hand(static_cast<uint64_t>(chance_.between(1, 1000000)));
    ++fights;
    if (interrupted && chance_.between(0, 19) == 0) {
      if (!hand.play(chance_.between(1, 8))) return void(ADD_FAILURE() << "the battle hangs");
      return player_.open("senceB");
    }
    if (!hand.play()) return void(ADD_FAILURE() << "the battle hangs");
    const bool won = hand.move().IfWin;
    wins += won;
    lost_ = won ? 0 : lost_ + 1;
    log += "floor " + std::to_string(dungeon::floor()) + ", " + party + ": " + (boss ? "boss" : what) + (won ? ", won\n" : ", lost\n");
    leaveBattle(player_);
    if (!player_.waitForScene("senceB")) ADD_FAILURE() << "no way back from the battle";
    player_.wait(1.5f);
  }

  Player& player_;
  Random chance_;
  std::pair<int, int> done_{0, -1};  // the last cell that was used: its floor and number
  std::string answered_;
  int answers_ = 0;
  int lost_ = 0;  // fights in a row
  std::vector<std::pair<int, int>> traded_;  // shops that were visited
};
