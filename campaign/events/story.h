// The words in which the events of a campaign are written: what an answer does to the run.
//
//   const Story spring("ShiJian1_4", [](EventDialog& on) {
//     on.tell("森林深处有一眼泉水。", "怎么处理?");
//     on.option("饮用", [&on] {
//       damage(0.02f);
//       on.tell("全军伤害增加2%");
//     });
//   });
#pragma once

#include <array>
#include <functional>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

#include "data/pool.h"
#include "hub/event.h"
#include "hub/price.h"
#include "store/battle.h"

// An event of a chapter's story: when it closes, the story is asked what comes next. It keeps its stage under its own
// number, 4 for "ShiJian1_4". An answer that leaves nothing more to choose ends it: stage 1. One that somebody asks for
// later sets another stage instead; after one that offers `leave` itself, the event comes again. Events that come by
// chance have no stage and are a plain `Event`.
class Story : public Event {
 public:
  Story(std::string_view name, EventDialog::Script script);
};

namespace story {

SavedInt stage(const EventDialog& on);
// Whoever finds no room in the army promises to wait: the event comes again as soon as there is some.
void waits(EventDialog& on, const std::string& told, const std::string& prompt = "由于没有英雄位置了，招募失败!");

inline std::string number(int value) { return std::to_string(value); }
int share(const SavedInt& of, float least, float most);  // a drawn part

// --- What the player gets or loses. Nobody loses more than he has: these return how much it really was ---
int funds(int amount);
int grain(int amount);
int gold(int amount);
inline const TagPool fineGear{"ShiJian_ZhuangBeiXiang"};  // what chests hold
// A piece of gear. These return its name, and say so when the warehouse was full.
std::string gear(std::string_view tag);
std::string epicGear();
std::string spareGear(std::string_view tag);  // plain, with few traits
bool heirloom(std::string_view tag);  // to be claimed in a stronghold; false when the account has it already
bool recruit(std::string_view tag);   // at the legion's level; false when the roster is full, or he is in it

bool inArmy(std::string_view tag);
bool stranger(std::string_view hero);  // has never joined the account, nor this army

// --- The second line of an answer: what it would fail for, so that nobody learns that by the press ---
struct Hurdle {
  bool stands = false;
  std::string_view line = {};
  operator std::string() const;  // in red, if it stands
};
Hurdle firstOf(std::initializer_list<Hurdle> hurdles);
// A story waits for whoever goes and makes room, unless another hurdle stands as well.
Hurdle fullArmy(EventDialog& on, const Hurdle& other = {});
Hurdle fullWarehouse(EventDialog& on);

// --- An answer with a price. That stands in its caption, red while the balance does not reach, and the act gets it ---
struct Sum {
  int amount;
  std::string_view of = money::warFunds;
};
inline void option(EventDialog& on, const std::string& before, Sum price, const std::string& after,
                   const std::function<void(const Cost& price)>& act, const std::string& note = {}) {
  on.option(before + toPay(price.amount, price.of) + after,
            [cost = Cost().add(price.of, price.amount), act] { act(cost); }, note);
}

// An answer that only ends the story.
inline void lastWord(EventDialog& on, const std::string& caption, const std::string& told,
                     const std::string& prompt = {}) {
  on.option(caption, [&on, told, prompt] { on.tell(told, prompt); });
}

// --- An ending ---
// What became of somebody whom the player met; said when it is true of this run.
struct Fate {
  bool met;
  std::string_view line;
};
std::string tale(std::string_view ending, std::initializer_list<Fate> fates);  // with the first three that are true
void victory(EventDialog& on);  // closing it ends the campaign

// --- What changes until the run ends ---
void damage(float more);
void enemyDamage(float more);
void health(int more);
void income(int more);  // of war funds, each day
void coke(int more);
void effect(int number);  // one of the fixed effects; all but number 7 outlast the run

// --- The map ---
struct Site {
  std::optional<std::string_view> name = {}, power = {}, commander = {};
  std::optional<std::array<std::string_view, 4>> officers = {};
  std::optional<int> level = {}, soldiers = {};
  std::optional<std::string_view> troops = {}, terrain = {};
  std::optional<int> trade = {}, tradeLimit = {}, farming = {}, farmingLimit = {};
  std::optional<int> target = {};  // where an army is met; if it says none, at the player's capital
};
// What is left out stays as it was.
void rewrite(int node, const Site& site);
void showMap();  // with its new owners
void valleyTownFalls();  // chapter 1: to the general who had feigned to surrender
void usurperMovesIn();   // chapter 4: the younger prince takes four places, and attacks from there

// --- Battles. What their end means for the story stands in the chapter's schedule ---
// False, with nothing but a way out, when nobody is left today who could lead.
bool canMarch(EventDialog& on);
// Into the formation, against this force. Who turns back there can only withdraw, and has lost; or, where the event lets
// him, he puts it off, by a button with this caption.
void march(EventDialog& on, std::string_view kind, const Site& force, const std::string& putOff = {});
// A button that does so, if it can be done today.
bool offerBattle(EventDialog& on, std::string_view kind, const Site& force, const std::string& putOff = {});
// The protagonist against one, at once: against this unit (battle::theCommander), or whomever the battle draws
// (battle::anybody).
void duel(std::string_view against, std::string_view opponent, int level, std::string_view land);

}  // namespace story
