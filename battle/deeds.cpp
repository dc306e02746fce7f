#include "battle/deeds.h"

#include "battle/party.h"
#include "combat/battlefield.h"
#include "store/record.h"

void Deeds::onStart() {
  const bool dungeon = kind::dungeon();
  const Vec2 first = _RoleNameTextShows[0]->object().parent()->place;
  float shown = 0;
  for (int row = 0; row < 12; ++row) {
    const std::string tag = row < party::count() ? party::tag(row) : std::string();
    Text& name = *_RoleNameTextShows[size_t(row)];
    name.text = !tag.empty() ? Record(tag).text("NAME") : !dungeon && row == 11 ? "器械" : std::string();
    // Who is not there leaves no gap.
    Object& line = *name.object().parent();
    line.show(!name.text.empty());
    if (line.shown()) line.place = first - Vec2{0, line.size.y * shown++};
  }
  for (int row = 0; row < 14; ++row)
    _RoledamageTextShows[size_t(row)]->text = !dungeon || row < dungeon::partyPlaces ? "0" : "";
}

void Deeds::UpdateRoleDamageShow(int position) {
  const Battlefield& field = battlefield();
  if (position >= 0 && position < 12)
    _RoledamageTextShows[size_t(position)]->text = std::to_string(field.deeds[size_t(position)].dealt);
  _RoledamageTextShows[12]->text = std::to_string(field.allDeeds.dealt);
  _RoledamageTextShows[13]->text = std::to_string(field.allDeeds.taken);
}

COMPONENT(Deeds, _RoleNameTextShows, _RoledamageTextShows)
