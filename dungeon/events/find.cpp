#include "dungeon/events/find.h"

#include "platform/cue.h"
#include "store/record.h"
#include "store/warehouse.h"

Find::Find(std::string_view name, const std::string& title, const std::string& picture, EventDialog::Script script)
    : Event(name, [=](EventDialog& on) {
        cue("open");
        on.title(title);
        on.picture(picture);
        script(on);
        if (dungeon::open() != 1) on.settled();  // no run goes on at the next start, or a campaign
      }) {}

namespace find {

void usedUp() { turnsInto(dungeon::types::blank); }
void turnsInto(std::string_view type) { dungeon::Cell{dungeon::partyCell()}.type() = type; }

std::string keep(std::string_view item, int count) {
  const ItemRecord record(item);
  if (record.kind() == "材料" || record.kind() == "工具") {
    record.owned() += count;
  } else if (!bag::add(item, count)) {
    return "\r\n<color=red>行囊满了，" + record.name() + "只好留下。</color>";
  }
  return "";
}

void refuse(EventDialog& on, const std::string& story, const std::string& prompt) {
  cue("refuse");
  on.tell(story, prompt);
  on.stay();
}

void refuseFullBag(EventDialog& on) { refuse(on, "行囊满了，先腾出一格。"); }

std::string owned(std::string_view item) {
  const ItemRecord record(item);
  const int here = record.owned();
  return "现有" + record.name() + " " + (here > 0 ? number(here) : "<color=red>0</color>");
}
std::string ownedCoins() { return "现有冒险币 " + number(dungeon::coins()); }
std::string foes(int count) { return "对方" + number(count) + "人 Lv:" + number(byFloor(3, 1)); }

}  // namespace find
