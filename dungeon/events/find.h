// The words in which the events of a dungeon are written. Each stands where the party stands:
//
//   const Find spring("DiLaoGuDingShiJian_2", "补给点", "recovery point", [](EventDialog& on) {
//     on.tell("这里有一个补给点。", "要恢复状态吗?");
//     on.option("恢复", [&on] {
//       dungeon::heal(0.3f);
//       cue("recover");
//       on.tell("这个补给节点失效了");
//       usedUp();
//     });
//     on.option("暂时不用", [&on] { on.tell("之后还可以继续回来使用这个补给点"); });
//   });
#pragma once

#include "hub/event.h"
#include "hub/price.h"
#include "platform/random.h"
#include "store/dungeon.h"

// An event with a title and the picture of its place.
class Find : public Event {
 public:
  Find(std::string_view name, const std::string& title, const std::string& picture, EventDialog::Script script);
};

namespace find {

// What the party has found is gone; or something else is there now.
void usedUp();
void turnsInto(std::string_view type);

// Puts a find into the bag, or materials and tools among those of the account. Returns "", or a line for the player when
// there was no room.
std::string keep(std::string_view item, int count);

// This costs more than the player has: nothing is taken, and the other answers stay.
void refuse(EventDialog& on, const std::string& story, const std::string& prompt = {});
void refuseFullBag(EventDialog& on);

// For the note under an answer that costs one of them, or coins: what there is.
std::string owned(std::string_view item);
std::string ownedCoins();
// For the note under an answer that leads into a fight with so many named foes.
std::string foes(int count);
// A price that rises with each floor.
inline int byFloor(int each, int more) { return saturatingAdd(more, int64_t{dungeon::floor()} * each); }

inline std::string number(int value) { return std::to_string(value); }

}  // namespace find
