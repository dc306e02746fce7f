#include "dungeon/floor_member.h"

#include "dungeon/party.h"
#include "platform/game.h"
#include "store/player_name.h"

void FloorMember::onSaveChange() {
  if (!object().active()) return;
  const dungeon::Member member{place};
  const bool here = member.here();
  health->object().show(here);
  mana->object().show(here);
  face->object().show(here);
  if (!here) return who->set("<color=grey>空位</color>");
  const std::string record = member.tag();
  const bool own = record == dungeon::ownCharacter;
  face->picture = Game::current().pictures.find(
      "TouXiang/" + (own ? playerPicture() : SavedText(record, "_NAME")).get(), "TouXiang/Null");
  who->set((own ? playerName() : SavedText(record, "_NAME")).get() + " Lv" +
           std::to_string(member.level()));
  const dungeon::Strength most = dungeon::strengthOf(place);
  health->value = ratio(member.health(), most.health);
  mana->value = ratio(member.mana(), most.mana);
}

COMPONENT(FloorMember, place, face, who, health, mana)
