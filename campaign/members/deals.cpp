#include "campaign/members/deals.h"

#include <algorithm>
#include <array>

#include "platform/random.h"
#include "roster/affinity.h"
#include "store/catalogue.h"
#include "store/cost.h"
#include "store/legion.h"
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
    constexpr int cells = 30;
    for (int cell = 0; cell < cells; ++cell) {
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
    asksFor(place >= 0 ? name + "离队，跟她走" : "队里没有" + name, place >= 0);
  }

  // --- What it asks for ---
  void strength(int least) { asksFor("你的武力", SavedInt("ZhuJue_ATK"), least); }
  void mind(int least) { asksFor("你的智力", SavedInt("ZhuJue_INT"), least); }
  void weakness(int most) {
    const int strength = SavedInt("ZhuJue_ATK");
    asksFor("你的武力不到" + std::to_string(most + 1) + "（现在" + std::to_string(strength) + "）", strength <= most);
  }
  void kills(std::string_view hero, int least) {
    int most = 0;
    for (int place = 0; place < roster::places; ++place)
      if (const roster::Member member(place); member.here() && member.tag() == hero)
        most = std::max<int>(most, member.kills());
    asksFor("她的击杀", most, least);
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
  void closer(std::string_view hero) { set(affinity::of(hero), affinity::of(hero) + 1); }
  void leaves(std::string_view unit) {
    if (const int place = roster::placeOf(unit); struck && place >= 0) roster::freeSlot(place);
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
  void asksFor(const std::string& name, int now, int least) {
    asksFor(name + std::to_string(least) + "（现在" + std::to_string(now) + "）", now >= least);
  }
  void asksFor(const std::string& text, bool met) {
    if (!struck) terms.push_back({text, met});
  }
};

void chose(Deal& on, std::string_view hero, int step, int reward) { on.set(affinity::choice(hero, step), reward); }

void ridesPanda(Deal& on) {
  on.set(roster::skinUnlocked("ShenXinYue", 1), 1);
  on.set(roster::skin("ShenXinYue"), 1);
}

void parry(Deal& on) {
  chose(on, "XuYun", 2, 1);
  on.closer("XuYun");
}

struct Row {
  int number;  // in data/talks.txt
  void (*act)(Deal&);
};
constexpr Row all[] = {
    {1, [](Deal& on) { on.gets("TiLiYaoJi", 3); }},
    {2, [](Deal& on) { on.add(run::revivalsLeft().key(), 3); }},
    {3, [](Deal& on) { on.funds(2000); }},
    {4,
     [](Deal& on) {  // one of a patient's trinkets for five potions
       on.item("TiLiYaoJi", 5);
       on.room();
       if (!on.struck) return;
       constexpr std::array<std::string_view, 5> trinkets = {"MoLiZhiShu", "XingYunXiangLian", "LiLiangZhiJie",
                                                             "LiangChanMoFaShi", "ShengMingZhiShi"};
       on.gear(rng().pick(trinkets));
     }},
    {5,
     [](Deal& on) {  // books on footwork or, for her fourth step, on riding
       on.item("JiNengShu", 10);
       on.closer("ShenXinYue");
       if (affinity::of("ShenXinYue") == 4) ridesPanda(on);
     }},
    {6,
     [](Deal& on) {
       on.dragonSword();
       on.closer("ShenXinYue");
     }},
    {7,
     [](Deal& on) {
       on.comrade("DaXiongMao");
       ridesPanda(on);
       on.closer("ShenXinYue");
     }},
    {8,
     [](Deal& on) {
       on.kills("ShenXinYue", 20);
       on.closer("ShenXinYue");
     }},
    {9,
     [](Deal& on) {
       on.funds(10000);
       on.closer("GuiWuZhe");
     }},
    {10,
     [](Deal& on) {
       on.item("YingXiongZhiZheng", 1);
       on.closer("GuiWuZhe");
     }},
    {11,
     [](Deal& on) {
       on.strength(80);
       on.closer("GuiWuZhe");
     }},
    {12,
     [](Deal& on) {
       on.mind(80);
       on.closer("GuiWuZhe");
     }},
    {13, [](Deal& on) { on.add(money::warFunds, 20000); }},
    {14,
     [](Deal& on) {
       on.leaves("ShenXinYu");
       on.gear("HongLianChangGong");
       on.closer("GuiWuZhe");
     }},
    {15, [](Deal& on) { on.closer("GuiWuZhe"); }},
    {16,
     [](Deal& on) {
       on.leaves("ShenXinYu");
       on.add(money::warFunds, 20000);
       on.closer("GuiWuZhe");
     }},
    {17, [](Deal& on) { on.add(money::warFunds, 1000); }},
    {18, parry},
    {19,
     [](Deal& on) {
       on.closer("XuYun");
       chose(on, "XuYun", 2, 3);
     }},
    {20,
     [](Deal& on) {  // her first step, whatever she had won before
       on.funds(2000);
       for (int place = 0; on.struck && place < roster::places; ++place) {
         const roster::Member member(place);
         if (member.tag() != "ShenXinYue") continue;
         member.level() += 3;
         affinity::of("ShenXinYue") = 1;
         break;
       }
     }},
    {21,
     [](Deal& on) {
       on.gear("JuDuZhiRen");
       on.closer("XuYun");
     }},
    {22,
     [](Deal& on) {
       chose(on, "XuYun", 1, 2);
       on.closer("XuYun");
     }},
    {23,
     [](Deal& on) {
       on.closer("XuYun");
       on.gear("ZhanYue");
     }},
    {24,
     [](Deal& on) {
       on.item("JingLianShuiJing", 1);
       on.closer("XuYun");
     }},
    {25,
     [](Deal& on) {
       on.funds(25000);
       on.set(SavedInt("ShiJian_NengLi4"), 1);
       on.closer("XuYun");
     }},
    {26,
     [](Deal& on) {
       chose(on, "XuYun", 6, 1);
       on.closer("XuYun");
     }},
    {27,
     [](Deal& on) {
       chose(on, "XuYun", 6, 2);
       on.closer("XuYun");
     }},
    {28,
     [](Deal& on) {
       on.item("JiNengShu", 5);
       chose(on, "XuYun", 4, 1);
       on.closer("XuYun");
     }},
    {29,
     [](Deal& on) {
       on.strength(90);
       chose(on, "XuYun", 4, 2);
       on.closer("XuYun");
     }},
    {30,
     [](Deal& on) {
       on.item("YingXiongZhiZheng", 1);
       chose(on, "XuYun", 5, 2);
       on.closer("XuYun");
     }},
    {31, [](Deal& on) { chose(on, "XuYun", 5, 1); }},
    {32, parry},
    {33,
     [](Deal& on) {
       on.item("JiNengShu", 10);
       chose(on, "KongZi", 2, 1);
       on.closer("KongZi");
     }},
    {34, [](Deal& on) { chose(on, "XuYun", 2, 2); }},
    {35,
     [](Deal& on) {
       on.item("JiNengShu", 12);
       chose(on, "KongZi", 1, 1);
       on.closer("KongZi");
     }},
    {36,
     [](Deal& on) {
       on.item("JiNengShu", 12);
       chose(on, "KongZi", 1, 2);
       on.closer("KongZi");
     }},
    {37,
     [](Deal& on) {
       on.strength(85);
       chose(on, "LiYue", 0, 1);
       on.closer("LiYue");
     }},
    {38,
     [](Deal& on) {
       on.weakness(84);
       chose(on, "LiYue", 0, 2);
       on.closer("LiYue");
     }},
    {39,
     [](Deal& on) {
       on.item("DaPingHuoLiYaoShui", 5);
       chose(on, "LiYue", 1, 1);
       on.closer("LiYue");
     }},
    {40,
     [](Deal& on) {
       on.funds(10000);
       on.closer("KongZi");
     }},
    {41, [](Deal& on) { on.funds(10000); }},
    {42,
     [](Deal& on) {
       on.funds(2000);
       on.closer("GuiWuZhe");
     }},
};

void goThrough(int deal, Deal& on) {
  const auto* const row = std::ranges::find(all, deal, &Row::number);
  if (row != std::end(all)) row->act(on);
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
