#include "campaign/members/deals.h"

#include <algorithm>
#include <array>

#include "platform/random.h"
#include "roster/affinity.h"
#include "store/catalogue.h"
#include "store/cost.h"
#include "store/legion.h"
#include "store/luck.h"
#include "store/roster.h"
#include "store/run.h"
#include "store/warehouse.h"

namespace {

// How well a piece is made that somebody gives away, and how many traits it has.
struct Make {
  std::string_view quality;
  int least, most;
  size_t traits;
};
constexpr Make makes[] = {{"高级", 60, 94, 1}, {"精品", 70, 94, 2},  {"稀有", 75, 99, 3}, {"罕见", 80, 99, 4},
                          {"史诗", 80, 100, 4}, {"传承", 85, 99, 4}, {"神器", 85, 99, 4}};
constexpr Make plain{"普通", 60, 89, 0};

void storeGear(std::string_view tag) {
  constexpr int cells = 50;  // all that a run clears, whatever the warehouse shows
  const int cell = firstFree(warehouseCell, cells);
  if (cell < 0) return;
  const std::string& quality = GearRecord(tag).quality();
  const auto* const found = std::ranges::find(makes, quality, &Make::quality);
  const Make& make = found == std::end(makes) ? plain : *found;
  Piece piece(tag, rng().between(make.least, make.most));
  for (size_t k = 0; k < make.traits; ++k) piece.traits[k] = GuDingShuJuHuoQu::SuiJiCiTiaoTagHuoQu();
  warehouseCell(cell).write(piece);
}

// The words in which a deal is written. It is gone through twice: first only its terms count, and if they are met, prices
// are taken and the rest is done.
class Deal {
 public:
  std::vector<deals::Term> terms;
  bool priced = false;
  bool struck = false;

  // --- What it takes ---
  void funds(int amount) { price("军资", SavedInt(money::warFunds), amount); }
  void item(std::string_view tag, int amount) {
    const ItemRecord record(tag);
    if (struck && record.kind() == "消耗品") return consumables::spend(tag, amount);
    price(record.name(), record.owned(), amount);
  }
  void dragonSword() {
    for (int cell = 0; cell < warehouse::allCells; ++cell) {
      Piece piece = warehouseCell(cell).read();
      if (piece.tag != "LongJian" || piece.refine < 100) continue;
      if (struck) {
        piece.tag = "";
        return warehouseCell(cell).write(piece);
      }
      priced = true;
      return asksFor("交出仓库里的龙剑", true);
    }
    asksFor("仓库里没有精炼100以上的龙剑", false);
  }

  void comrade(std::string_view unit) {
    const int place = roster::placeOf(unit);
    if (struck) return roster::freeSlot(place);
    priced = true;
    const std::string& name = Record(unit).text("NAME");
    asksFor(place >= 0 ? name + "离队，跟她走，装备也会带走" : "队里没有" + name, place >= 0);
  }

  // --- What it asks for ---
  void asksFor(const std::string& name, int now, int least) {
    asksFor(name + std::to_string(least) + "（现在" + std::to_string(now) + "）", now >= least);
  }
  void weakness(int most) {
    const int strength = SavedInt("ZhuJue_ATK");
    asksFor("你的武力不到" + std::to_string(most + 1) + "（现在" + std::to_string(strength) + "）", strength <= most);
  }
  void kills(std::string_view hero, int least) {
    const int place = roster::placeOf(hero);
    asksFor("她的击杀", place < 0 ? 0 : int{roster::Member(place).kills()}, least);
  }
  void room() { if (warehouse::freeCell() < 0) asksFor("仓库没有空位", false); }

  // --- What it brings ---
  void gets(std::string_view item, int amount) {
    if (struck) GuDingShuJuHuoQu::CLCR(item, amount);
  }
  void gear(std::string_view tag) {
    if (struck) return storeGear(tag);
    if (warehouse::freeCell() < 0) terms.push_back({"仓库已满，装备会丢", false, false});
  }
  void add(std::string_view key, int amount) {
    if (struck) SavedInt(key) += amount;
  }
  void set(const SavedInt& key, int value) {
    if (struck) key = value;
  }
  void chose(std::string_view hero, int step, int reward) { set(affinity::choice(hero, step), reward); }
  void leaves(std::string_view unit) {
    const int place = roster::placeOf(unit);
    if (place < 0) return;
    if (struck) return roster::freeSlot(place);
    terms.push_back({Record(unit).text("NAME") + "离队，装备也会带走", false, false});
  }

 private:
  void price(const std::string& name, const SavedInt& of, int amount) {
    if (struck) {
      of -= amount;
      return;
    }
    priced = true;
    terms.push_back({name + " " + std::to_string(amount) + "（有" + std::to_string(of) + "）", of >= amount});
  }
  void asksFor(const std::string& text, bool met) {
    if (!struck) terms.push_back({text, met});
  }
};

void ridesPanda(Deal& on) {
  on.set(roster::skinUnlocked("ShenXinYue", 1), 1);
  on.set(roster::skin("ShenXinYue"), 1);
}

void learnsFromBooks(Deal& on) {  // on footwork or, for her fourth step, on riding
  if (affinity::of("ShenXinYue") == 4) ridesPanda(on);
}

void trinketForPotions(Deal& on) {  // one of a patient's
  const OwnLuck luck(static_cast<uint64_t>(int{run::day()}));  // whoever leaves and asks again is shown the same one
  on.item("TiLiYaoJi", 5);
  on.room();
  constexpr std::array<std::string_view, 5> trinkets = {"MoLiZhiShu", "XingYunXiangLian", "LiLiangZhiJie",
                                                        "LiangChanMoFaShi", "ShengMingZhiShi"};
  if (on.struck) on.gear(rng().pick(trinkets));
}

void firstLesson(Deal& on) {  // her first step, whatever she had won before
  const int place = roster::placeOf("ShenXinYue");
  if (!on.struck || place < 0) return;
  roster::Member(place).level() += 3;
  affinity::of("ShenXinYue") = 1;
}

struct Terms {
  int funds = 0;                  // taken
  std::string_view item = {};
  int items = 0;
  int strength = 0, mind = 0;     // asked for
  std::string_view gear = {};     // given
  int reward = 0;                 // of war funds
  void (*more)(Deal&) = nullptr;  // ... and after all that
};
struct Row {
  int number;                  // in data/talks.txt
  std::string_view hero = {};  // who comes closer
  Terms terms = {};
  int step = 0, choice = 0;    // the reward that she remembers, of which step
};
constexpr Row all[] = {
    {1, "", {.more = [](Deal& on) { on.gets("TiLiYaoJi", 3); }}},
    {2, "", {.more = [](Deal& on) { on.add(run::revivalsLeft().key(), 3); }}},
    {3, "", {.funds = 2000}},
    {4, "", {.more = trinketForPotions}},
    {5, "ShenXinYue", {.item = "JiNengShu", .items = 10, .more = learnsFromBooks}},
    {6, "ShenXinYue", {.more = [](Deal& on) { on.dragonSword(); }}},
    {7, "ShenXinYue", {.more = [](Deal& on) { on.comrade("DaXiongMao"), ridesPanda(on); }}},
    {8, "ShenXinYue", {.more = [](Deal& on) { on.kills("ShenXinYue", 20); }}},
    {9, "GuiWuZhe", {.funds = 10000}},
    {10, "GuiWuZhe", {.item = "YingXiongZhiZheng", .items = 1}},
    {11, "GuiWuZhe", {.strength = 80}},
    {12, "GuiWuZhe", {.mind = 80}},
    {13, "", {.reward = 20000}},
    {14, "GuiWuZhe", {.gear = "HongLianChangGong", .more = [](Deal& on) { on.leaves("ShenXinYu"); }}},
    {15, "GuiWuZhe"},
    {16, "GuiWuZhe", {.reward = 20000, .more = [](Deal& on) { on.leaves("ShenXinYu"); }}},
    {17, "", {.reward = 1000}},
    {18, "XuYun", {}, 2, 1},
    {19, "XuYun", {}, 2, 3},
    {20, "", {.funds = 2000, .more = firstLesson}},
    {21, "XuYun", {.gear = "JuDuZhiRen"}},
    {22, "XuYun", {}, 1, 2},
    {23, "XuYun", {.gear = "ZhanYue"}},
    {24, "XuYun", {.item = "JingLianShuiJing", .items = 1}},
    {25, "XuYun", {.funds = 25000, .more = [](Deal& on) { on.set(run::effect(4), 1); }}},
    {26, "XuYun", {}, 6, 1},
    {27, "XuYun", {}, 6, 2},
    {28, "XuYun", {.item = "JiNengShu", .items = 5}, 4, 1},
    {29, "XuYun", {.strength = 90}, 4, 2},
    {30, "XuYun", {.item = "YingXiongZhiZheng", .items = 1}, 5, 2},
    {31, "", {.more = [](Deal& on) { on.chose("XuYun", 5, 1); }}},
    {32, "XuYun", {}, 2, 1},
    {33, "KongZi", {.item = "JiNengShu", .items = 10}, 2, 1},
    {34, "", {.more = [](Deal& on) { on.chose("XuYun", 2, 2); }}},
    {35, "KongZi", {.item = "JiNengShu", .items = 12}, 1, 1},
    {36, "KongZi", {.item = "JiNengShu", .items = 12}, 1, 2},
    {37, "LiYue", {.strength = 85}, 0, 1},
    {38, "LiYue", {.more = [](Deal& on) { on.weakness(84); }}, 0, 2},
    {39, "LiYue", {.item = "DaPingHuoLiYaoShui", .items = 5}, 1, 1},
    {40, "KongZi", {.funds = 10000}},
    {41, "", {.funds = 10000}},
    {42, "GuiWuZhe", {.funds = 2000}},
};

void goThrough(int deal, Deal& on) {
  const auto* const row = std::ranges::find(all, deal, &Row::number);
  if (row == std::end(all)) return;
  const auto& [number, hero, terms, step, choice] = *row;
  if (terms.funds > 0) on.funds(terms.funds);
  if (terms.items > 0) on.item(terms.item, terms.items);
  if (terms.strength > 0) on.asksFor("你的武力", SavedInt("ZhuJue_ATK"), terms.strength);
  if (terms.mind > 0) on.asksFor("你的智力", SavedInt("ZhuJue_INT"), terms.mind);
  if (!terms.gear.empty()) on.gear(terms.gear);
  on.add(money::warFunds, terms.reward);
  if (!hero.empty()) on.set(affinity::of(hero), affinity::of(hero) + 1);
  if (choice > 0) on.chose(hero, step, choice);
  if (terms.more) terms.more(on);
}

// What the deal asks for; nothing is done yet.
Deal look(int deal) {
  Deal on;
  goThrough(deal, on);
  return on;
}

}  // namespace

std::vector<deals::Term> deals::terms(int deal) { return look(deal).terms; }
bool deals::hasPrice(int deal) { return look(deal).priced; }

bool deals::strike(int deal) {
  Deal on = look(deal);
  for (const Term& term : on.terms)
    if (term.must && !term.met) return false;
  on.struck = true;
  goThrough(deal, on);
  return true;
}

bool deals::answer(std::string_view hero, int answer) {
  const int step = affinity::of(hero);
  if (answer != affinity::rightAnswer(hero, step)) return false;
  affinity::of(hero) += 1;
  // Most rewards grow from the step itself; these are handed over.
  if (hero == "XiaQingQing") strike(step == 0 ? 1 : 2);
  if (hero == "XuYun" && step == 1) affinity::choice(hero, step) = 1;
  if (hero == "GuiWuZhe" && step == 6 && roster::placeOf("ShenXinYu") < 0)
    GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi("ShenXinYu", legion::level());
  return true;
}

void HaoGanDuJiangLiDuiHuan::BaoCunDaoCangKu(const std::string& _WuPinTag, const std::string& WuPinZhongLei,
                                             int _ShuLiang) {
  if (_WuPinTag.empty()) return;
  if (WuPinZhongLei == "消耗品" || WuPinZhongLei == "材料" || WuPinZhongLei == "工具")
    GuDingShuJuHuoQu::CLCR(_WuPinTag, _ShuLiang);
  else
    storeGear(_WuPinTag);
}

COMPONENT(HaoGanDuJiangLiDuiHuan, DuiHuan)
