#include "dungeon/battles.h"

#include "dungeon/party.h"
#include "platform/random.h"
#include "store/battle.h"
#include "store/catalogue.h"
#include "store/dungeon.h"
#include "store/scene_change.h"

namespace dungeon {

void fight(int cell) {
  constexpr int bossMusic = 3;
  const bool boss = !Cell{cell}.boss().empty();
  battle::Request{.kind = kinds::dungeon,
                  .land = "地牢",
                  .music = boss ? bossMusic : 0,
                  .dungeonCell = cell,
                  .firstFit = 1,
                  .lastFit = 8}
      .write();
  goTo("scene2");
}

void fight(const std::vector<std::string>& foes, std::string_view next) {
  if (!next.empty()) followUp() = next;
  battle::Request{
      .kind = kinds::dungeon, .place = 0, .land = "地牢", .dungeonCell = partyCell(), .namedFoes = foes, .firstFit = 1}
      .write();
  goTo("scene2");
}

std::vector<std::string> drawHeroes(int count) {
  std::vector<std::string> heroes = GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQu(), drawn;
  std::erase_if(heroes, inParty);
  while (static_cast<int>(drawn.size()) < count && !heroes.empty()) drawn.push_back(rng().take(heroes));
  return drawn;
}

}  // namespace dungeon
