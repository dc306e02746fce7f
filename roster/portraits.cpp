#include "roster/portraits.h"

#include "platform/game.h"
#include "store/player_name.h"
#include "store/record.h"
#include "store/roster.h"

const std::string& pictureName(std::string_view unit) {
  if (unit.starts_with("PLAYEY")) return playerPicture().get();  // who may bear the name of a hero
  const Record record(unit);
  const int skin = record.integer("DangQianPiFu");
  const std::string& worn = record.text("PiFu", skin);
  return skin != 0 && !worn.empty() ? worn : record.text("NAME");
}

namespace {

Picture find(const std::string& folder, std::string_view unit) {
  const std::string& name = pictureName(unit);
  if (name.empty()) return Game::current().pictures.find(folder + "Null");
  return Game::current().pictures.find(folder + name, "QuanShenTu/" + name);  // the protagonist stands in no table
}

}  // namespace

Picture portraitOf(std::string_view unit) { return find("TouXiang/", unit); }

Picture fullFigureOf(std::string_view unit) {
  const roster::Member first(0);
  const bool ownLook = unit != roster::protagonist || Record(unit).integer("DangQianPiFu") != 0 || !first.here();
  if (ownLook) {
    // Bandits share a name, but neither weapons nor horses.
    const Picture plain = Record(unit).integer("DangQianPiFu") == 0
                              ? Game::current().pictures.find("SuoYouJueSePiFu/" + std::string(unit))
                              : Picture();
    return plain ? plain : find("SuoYouJueSePiFu/", unit);
  }
  return Game::current().pictures.find("paint:full/vu+" + first.profession().get());  // he dresses as his class does
}
