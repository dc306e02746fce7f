#include "dungeon/floors/builder.h"

#include <algorithm>
#include <vector>

#include "dungeon/battles.h"
#include "dungeon/floors/foes.h"
#include "dungeon/party.h"
#include "dungeon/shop/stock.h"
#include "hub/event.h"
#include "platform/object.h"
#include "platform/random.h"
#include "store/account.h"
#include "store/battle.h"
#include "store/dungeon.h"
#include "store/formulas.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/run.h"
#include "store/warehouse.h"

namespace dungeon {
namespace {

constexpr Mode randomMode{modes::random, 10, 0, 1, 0};
constexpr Mode bossMode{modes::boss, 10, 9, 30, 50000};
constexpr Mode endlessMode{modes::endless, 35, 0, 1, 0};

bool endless(const Mode& mode) { return mode.word == modes::endless; }
bool bossesOnly(const Mode& mode) { return mode.word == modes::boss; }

void putInBag(int cell, std::string_view tag, int count) {
  bagTag(cell) = tag;
  bagCount(cell) = count;
}

// --- What lies on a floor -----------------------------------------------------------------------------------------

// The cells that are still free. Each can be drawn once.
class FreeCells {
 public:
  FreeCells() {
    for (int cell = 0; cell < cellCount; ++cell) cells_.push_back(cell);
  }
  Cell draw(std::string_view type) {
    return take(cells_.at(static_cast<size_t>(rng().below(0, static_cast<int>(cells_.size())))), type);
  }
  Cell take(int cell, std::string_view type) {
    std::erase(cells_, cell);
    Cell{cell}.type() = type;
    return {cell};
  }
  void draw(std::string_view type, int least, int most) {
    for (int count = rng().between(least, most); count > 0; --count) draw(type);
  }

 private:
  std::vector<int> cells_;
};

void beginAt(Cell start) {
  start.visit() = visited;
  start.knowledge() = revealed;
  partyCell() = start.number;
}

void drawRubble(FreeCells& free) {
  constexpr int mostRocks = 3;
  int rocks = 0;
  for (int count = rng().between(5, 7); count > 0; --count) {
    const Cell cell = free.draw(types::rubble);
    if (!chance(29) || rocks == mostRocks) continue;
    cell.type() = types::rock;
    ++rocks;
  }
}

bool hasAltar(const Mode& mode, int floor) {
  if (floor == 1) return true;
  if (!endless(mode)) return floor % 2 == 0 && chance(59);
  if (floor > 40) return floor % 5 == 0;
  return floor % 2 == 0 && chance(floor <= 10 ? 69 : floor <= 20 ? 49 : floor <= 30 ? 29 : 9);
}

bool blocked(int cell) { return Cell{cell}.type() == types::rubble || Cell{cell}.type() == types::rock; }

// Without a fight against the floor's boss on the way.
bool connected(int from, int to) {
  std::vector<int> reached = {from};
  for (size_t next = 0; next < reached.size(); ++next) {
    if (reached[next] == to) return true;
    if (Cell{reached[next]}.type() == types::boss) continue;
    for (int direction = 0; direction < 4; ++direction) {
      const int beside = Cell{reached[next]}.neighbour(direction);
      if (beside != nowhere && !blocked(beside) && std::ranges::count(reached, beside) == 0) reached.push_back(beside);
    }
  }
  return false;
}

// Nobody has to dig to get on, and nobody has to beat a boss alone: what bars the way changes places with empty ground
// until there is one to each goal.
void openWays(int from, const std::vector<int>& goals, bool (*bars)(int cell)) {
  while (!std::ranges::all_of(goals, [from](int goal) { return connected(from, goal); })) {
    std::vector<int> barriers, ground;
    for (int cell = 0; cell < cellCount; ++cell) {
      if (bars(cell)) barriers.push_back(cell);
      if (Cell{cell}.type() == types::blank) ground.push_back(cell);
    }
    const Cell before{rng().pick(barriers)}, after{rng().pick(ground)};
    after.type() = before.type();
    after.boss() = before.boss();
    after.level() = before.level();
    before.type() = types::blank;
    before.boss() = "";
  }
}

void layOutFloor(const Mode& mode, int floor) {
  FreeCells free;
  const std::string boss = settleFloor(floor, endless(mode)).value_or("");
  std::vector<int> goals;
  if (floor % 3 == 0 || floor == 1) goals.push_back(free.draw(types::hero).number);
  free.draw(types::recovery);
  free.draw(types::chest);
  free.draw(types::gearShop);
  stockGear();
  free.draw(types::itemShop);
  stockItems();
  free.draw(types::event, 2, 2);
  for (int fights = rng().between(3, 4); fights > 0; --fights) {
    const Cell cell = free.draw(types::fight);
    cell.boss() = "";
    cell.level() = rng().between(2 * floor - 1, 2 * floor);
  }
  drawRubble(free);
  free.draw(types::digSite, endless(mode) ? 2 : 3, endless(mode) ? 3 : 4);
  if (hasAltar(mode, floor)) {
    free.draw(types::altar);
    stockItems();
  }
  if (floor >= 4 && chance(49)) free.draw(types::challenge);
  const auto portal = [&] {
    if (floor % 5 == 0) free.draw(types::portal);
  };
  if (!endless(mode)) portal();
  if (const bool vampires = chance(29); vampires && floor >= 5) free.draw(types::vampires);
  if (endless(mode)) portal();
  beginAt(free.draw(types::camp));
  const Cell guarded = free.draw(types::boss);
  guarded.boss() = boss;
  guarded.level() = 2 * floor + 3;
  goals.push_back(guarded.number);
  openWays(partyCell(), goals, blocked);
}

// Whatever comes after the shops may lie on one, and takes its place.
void layOutBossFloor() {
  settleFloor(10, false);
  FreeCells free;
  free.draw(types::gearShop);
  stockGear();
  free.draw(types::itemShop);
  stockItems();
  free = FreeCells();
  constexpr std::array middle = {11, 12, 19, 20};
  beginAt(free.take(rng().pick(middle), types::camp));
  for (int bosses = rng().between(1, 5); bosses > 0; --bosses) {
    const Cell cell = free.draw(types::boss);
    cell.boss() = greatBoss();
    cell.level() = 30;
  }
  free.draw(types::bossHero);
  free.draw(types::bossAltar);
  stockItems();
  constexpr auto guarded = [](int cell) { return Cell{cell}.type() == types::boss; };
  std::vector<int> goals;  // the run ends with the first boss: all that helps against him lies before
  for (int cell = 0; cell < cellCount; ++cell)
    if (Cell{cell}.type() != types::blank && !guarded(cell)) goals.push_back(cell);
  openWays(partyCell(), goals, guarded);
}

// --- What is said about it ----------------------------------------------------------------------------------------

std::string welcome(const Mode& mode, int floor, int gain) {
  if (bossesOnly(mode)) {
    return "欢迎来到boss挑战副本,所有boss都为随机出现,玩家初始等级为30级,寻找伙伴,选择想要挑战的boss,"
           "击败它获得胜利!\r\n祝你好运!!!";
  }
  const std::string supplied = gain > 0 ? "\r\n获得" + std::to_string(gain) + "补给!" : std::string();
  if (floor == 1 && endless(mode)) {
    return "欢迎来到异界深渊地牢模式,在这里你目的是突破层层难关挑战自己的能力上限,以到达最深处地牢为目标."
           "需要注意,此模式有补给的设定,补给低于0时游戏将强制结束,补给可以在一些事件和商店或者战斗中可获取.还请注意!";
  }
  if (floor == 1) {
    return "欢迎来到异界地牢模式,在这里你目的是突破层层难关击败最低层的boss,获取大量奖励."
           "需要注意,此模式有补给的设定,补给低于0时游戏将强制结束,补给可以在一些事件和商店或者战斗中可获取.还请注意!";
  }
  if (floor < mode.lastFloor) return "到达了" + std::to_string(floor) + "层" + supplied;
  if (endless(mode))
    return "没想到你能到达这里!请注意搜寻boss,并击败它!" + supplied + "\r\n,就差最后一步了,祝你好运!!!";
  return "到达了最终层!请注意搜寻boss,并击败它!" + supplied + "\r\n祝你好运!!!";
}

// Each floor makes all enemies of the run a little stronger in one way.
std::string strengthenEnemies() {
  constexpr std::array<std::string_view, 4> warnings = {"所有敌人生命属性增加...", "所有敌人造成的伤害增加...",
                                                        "所有敌人伤害减免率增加...", "所有敌人法力增加..."};
  const auto way = static_cast<size_t>(rng().below(0, 4));
  SavedInt(enemyBoons::all[way]) += 1;
  return "\r\n<color=red>注意:由于受到异界波动影响," + std::string(warnings[way]) + "</color>";
}

int suppliesOf(const Mode& mode, int floor) {
  const int each = whole(account::talent("BuJiDianShengJi")) + 50;
  return endless(mode) ? each + 10 - each * floor / mode.lastFloor : each;
}

}  // namespace

const Mode& chosenMode() {
  return mode() == modes::boss ? bossMode : mode() == modes::endless ? endlessMode : randomMode;
}

void begin(const Mode& mode) {
  run::active() = 0;  // a campaign is over
  open() = 1;
  floor() = mode.floorBefore;
  kills() = 0;
  lastFloor() = mode.lastFloor;
  battle::result() = "无";
  extraSupplies() = 0;
  roster::levelCap() = 30;
  for (const std::string_view boon : enemyBoons::all) store().setInt(boon, 0);
  for (const std::string_view boon : boons::all) store().setInt(boon, 0);
  run::heroesLost() = run::soldiersLost() = run::timesBeaten() = 0;
  for (const char* side : {"Player", "Enemy"}) {  // what the events of a campaign gave its armies
    run::moreDamage(side) = 0;
    run::moreHealth(side) = 0;
  }
  run::daylight() = run::sun;  // no time passes there
  followUp() = Event::unanswered() = "";  // nothing is due for an earlier run
  relicsLeft() = heroesCalled() = 0;

  for (int place = 0; place < partyPlaces; ++place) {
    const Member member{place};
    member.tag() = "";
    member.level() = place == 0 ? mode.level : 1;
    member.experience() = member.criticalKills() = 0;
    member.state() = fates::fit;
    YuZhiShuju::JuNeiFuJiaShuXingChuShiHua(place, "地牢");
    for (const std::string_view part : gearParts) member.gear(part).clear();
    restore(place);
  }
  const Member own{0};
  own.tag() = ownCharacter;
  const Record record(ownCharacter);
  for (size_t k = 0; k < gearParts.size(); ++k) own.gear(gearParts[k]).write(Piece(record.text(gearFields[k]), 90));
  restore(0);

  for (int cell = 0; cell < allBagCells; ++cell) bagCell(cell).clear();
  coins() = saturatingAdd(whole(account::talent("MaoXianBiChuBei")), mode.moreCoins);
  for (const char* carried : {"JinBi", "DianQuan"}) ItemRecord(carried).owned() = 0;
  supplies() = 105;
  suppliesCap() = floor() * 5 + 100;
  ItemRecord("WaJueGongJu").owned() = 3;
  const int tools = account::talentLevel("GongJuZhunBei");
  putInBag(0, "TiLiYaoJi", tools + 3);
  putInBag(1, "JingShenYaoJi", tools + 3);
  putInBag(2, "GanLiang", tools + 5);
  putInBag(3, "MaoXianBi", coins());
  for (const std::string& tag : heirlooms::all()) {
    heirlooms::inRun(tag) = heirlooms::unused;
    heirlooms::runEffect(tag) = 0;
  }
}

void layOut(const Mode& mode) {
  if (bossesOnly(mode)) {
    layOutBossFloor();
  } else {
    layOutFloor(mode, floor());
  }
  for (int place = 0; place < 200; ++place) battle::fought(place) = 0;  // its chests are still closed
}

std::string nextFloor(const Mode& mode) {
  floor() += 1;
  floorLuck() = rng().between(1, 1 << 30);
  const int before = supplies();
  supplies() = std::min(saturatingAdd(before, suppliesOf(mode, floor())), int{suppliesCap()});
  std::string told = welcome(mode, floor(), supplies() - before);
  if (!bossesOnly(mode)) told += strengthenEnemies();
  for (int number = 0; number < cellCount; ++number) {
    const Cell cell{number};
    cell.type() = types::blank;
    cell.visit() = bossesOnly(mode) ? visited : unvisited;
    cell.knowledge() = hidden;
    cell.boss() = "";
    const int column = number % columns;
    cell.neighbour(0) = number >= columns ? number - columns : nowhere;
    cell.neighbour(1) = number < cellCount - columns ? number + columns : nowhere;
    cell.neighbour(2) = column > 0 ? number - 1 : nowhere;
    cell.neighbour(3) = column < columns - 1 ? number + 1 : nowhere;
  }
  layOut(mode);
  return told;
}

}  // namespace dungeon

void FloorBuilder::ChuShiHuaJieDian() {
  const std::string told = dungeon::nextFloor(mode());
  if (TiShiKuang) TiShiKuang->show();
  TiShiKuangText->set(told);
}

const dungeon::Mode& SuiJiDiLaoChuangJian::mode() const { return dungeon::randomMode; }
const dungeon::Mode& BossDiLaoChuangJian::mode() const { return dungeon::bossMode; }
const dungeon::Mode& WuXianDiLaoChuangJian::mode() const { return dungeon::endlessMode; }

#define FLOOR_BUILDER(Type) \
  COMPONENT(Type, TiShiKuang, TiShiKuangText, ChuShiHuaJueSeShuJu, ChuShiHuaJieDian, ChuangJianDiTuShuJu)
FLOOR_BUILDER(SuiJiDiLaoChuangJian)
FLOOR_BUILDER(BossDiLaoChuangJian)
FLOOR_BUILDER(WuXianDiLaoChuangJian)
