#include "battle/saving.h"

#include <algorithm>

#include "battle/aftermath.h"
#include "battle/party.h"
#include "platform/random.h"
#include "store/battle.h"
#include "store/catalogue.h"
#include "store/record.h"
#include "store/run.h"

namespace {

template <class Member>
void saveGrowth(const Member& member, const Aftermath::Fighter& who) {
  member.kills() = who.kills + who.killsBefore;
  member.level() = who.level;
  member.experience() = who.experience;
}

void saveDungeonParty(const Aftermath& brought) {
  for (const Aftermath::Fighter& who : brought.fighters) {
    const dungeon::Member member{who.place};
    saveGrowth(member, who);
    if (who.turned) continue;
    const auto left = [&brought](int value) {
      return std::max(1, brought.IfWin ? value : partOf(value, rng().between(0.85f, 0.99f)));
    };
    member.health() = left(who.health);
    member.mana() = left(who.mana);
  }
  for (int place = 0; place < dungeon::partyPlaces; ++place)
    if (party::hurt(place)) dungeon::Member{place}.tag() = "";
}

void rest() {
  for (const roster::Member member : roster::members()) {
    bool fought = false;
    for (int position = 0; position < party::positions; ++position)
      fought = fought || roster::formation(position) == member.place();
    member.stamina() = std::min(100, member.stamina() + (fought ? 2 : 10));
  }
}

// Whoever was neither treated nor revived is lost.
void bury(int position) {
  if (!party::hurt(position)) return;
  const SavedText state = party::state(position);
  const std::string tag = party::tag(position);
  const Record record(tag);
  (isHero(record) ? run::heroesLost() : run::soldiersLost()) += 1;
  const SavedText obituary = run::obituary();
  const std::string place = battle::placeName();
  obituary = obituary.get() + " " + record.text("NAME") + "在第" + std::to_string(run::day()) +
             "天于" + place + (state == fates::wounded ? "的战斗中重伤不治身亡!\r\n" : "的战斗中被敌人击败阵亡!\r\n");
  roster::bury(roster::formation(position));
}

}  // namespace

void ZhungTaiCunChu(const Aftermath& brought) {
  battle::stage() = battle::left;
  if (kind::dungeon()) return saveDungeonParty(brought);
  for (const Aftermath::Fighter& who : brought.fighters) saveGrowth(roster::Member(who.place), who);
  if (kind::is(kinds::attack)) rest();
  for (int position = 0; position < party::positions; ++position) bury(position);
  const SavedText resting = run::restAfterBattle();
  if (resting == run::restOn || resting.empty())
    for (const roster::Member member : roster::inFormation()) member.action() = roster::acted;
  for (const auto& [tag, level] : brought.converts) GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi(tag, level);
}
