// The words in which the events of a campaign are written: what an answer does to the run.
//
//   const Story spring("ShiJian1_4", [](EventDialog& on) {
//     on.tell("森林深处有一眼泉水。", "怎么处理?");
//     on.option("饮用", [&on] {
//       damage(0.02f);
//       on.tell("全军伤害增加2%");
//       done(on);
//     });
//   });
#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "hub/event.h"
#include "store/battle.h"

// An event of a chapter's story: when it closes, the story is asked what comes next. It keeps its stage under its own
// number, 4 for "ShiJian1_4". Events that come by chance have no stage and are a plain `Event`.
class Story : public Event {
 public:
  Story(std::string_view name, EventDialog::Script script);
};

namespace story {

SavedInt stage(const EventDialog& on);
inline void done(const EventDialog& on) { stage(on) = 1; }  // it does not come again in this run

bool chance(int percent);
int share(const SavedInt& of, float least, float most);  // a drawn part of a store

// --- What the player gets or loses ---
void funds(int amount);
void grain(int amount);
void gold(int amount);
std::string gear(std::string_view tag);  // returns its name; so does the next
std::string epicGear();
bool recruit(std::string_view tag);  // at the legion's level; false when the roster is full

// --- What changes until the run ends ---
void damage(float more);
void enemyDamage(float more);
void health(int more);
void income(int more);  // of war funds, each day
void coke(int more);
void effect(int number);  // one of the fixed effects

// --- The map ---
struct Place {
  std::optional<std::string_view> name = {}, power = {}, commander = {};
  std::optional<std::array<std::string_view, 4>> officers = {};
  std::optional<int> level = {}, soldiers = {};
  std::optional<std::string_view> troops = {}, terrain = {};
  std::optional<int> trade = {}, tradeLimit = {}, farming = {}, farmingLimit = {};
};
// What is left out stays as it was.
void rewrite(int node, const Place& place);
void showMap();  // with its new owners

// --- Battles. What their end means for the story stands in the chapter's schedule ---
// The formation opens, against this force; its `name` is shown as the army's.
void march(const EventDialog& on, std::string_view kind, const Place& force);

}  // namespace story
