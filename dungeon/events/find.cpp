#include "dungeon/events/find.h"

#include "platform/cue.h"

Find::Find(std::string_view name, const std::string& title, const std::string& picture, EventDialog::Script script)
    : Event(name, [=](EventDialog& on) {
        cue("open");
        on.title(title);
        on.picture(picture);
        script(on);
      }) {}

namespace find {

void usedUp() { turnsInto(dungeon::types::blank); }
void turnsInto(std::string_view type) { dungeon::Cell{dungeon::partyCell()}.type() = type; }

void refuse(EventDialog& on, const std::string& story, const std::string& prompt) {
  cue("refuse");
  on.tell(story, prompt);
  on.stay();
}

}  // namespace find
