#include "store/roster.h"

#include "store/bands.h"
#include "store/formulas.h"
#include "store/run.h"

namespace roster {
namespace {

template <size_t slots>
std::array<int, slots> listOf(const Record& record, std::string_view field) {
  std::array<int, slots> list;
  for (int k = 0; int& each : list) each = record.integer(field, k++);
  return list;
}

}  // namespace

bool onCampaign() { return run::active() != 0 && Member(0).tag() == protagonist; }

std::vector<Member> members() {
  std::vector<Member> here;
  for (int place = 0; place < places; ++place)
    if (Member(place).here()) here.emplace_back(place);
  return here;
}

std::vector<Member> inFormation() {
  std::vector<Member> standing;
  for (int position = 0; position < formationPlaces; ++position)
    if (const int place = formation(position); place != nobody) standing.emplace_back(place);
  return standing;
}

int placeOf(std::string_view unit) {
  return firstSlot(places, [unit](int place) { return Member(place).here() && Member(place).tag() == unit; });
}

bool hasHero(std::string_view unit) { return isHero(Record(unit)) && placeOf(unit) >= 0; }

int findPlace() {
  return firstSlot(places, [](int place) { return !Member(place).here(); });
}

void join(int place, const Recruit& recruit) {
  const Member member(place);
  const Record record(recruit.tag);
  const std::string profession = record.text("PRO");
  member.tag() = recruit.tag;
  member.level() = recruit.level;
  member.experience() = 0;
  member.number() = place;
  member.profession() = profession;
  if (isHero(record) && recruit.tag != protagonist) {
    setHired(recruit.tag, hiredByPlayer);
    for (int position = 0; position < tavernOffers; ++position)  // the tavern can't offer him as well
      if (tavernOffer(position) == recruit.tag) tavernOffer(position) = "";
  }
  for (size_t k = 0; k < qualityCodes.size(); ++k) member.quality(qualityCodes[k]) = recruit.quality[k];

  const auto skills = YuZhiShuju::HuoQuZhiYeZhuDongJiNeng(profession, listOf<skillSlots>(record, "SKILL"));
  for (int k = 0; const int skill : skills) member.skill(k++) = skill;
  const auto passives = YuZhiShuju::HuoQuZhiYeBeiDongJiNeng(profession, listOf<passiveSlots>(record, "BeiDong"));
  for (int k = 0; const int passive : passives) member.passive(k++) = passive;

  for (size_t part = 0; part < gearParts.size(); ++part) member.gear(gearParts[part]).write(recruit.gear[part]);
  YuZhiShuju::JuNeiFuJiaShuXingChuShiHua(place, "战役");
}

void freeSlot(int place) {
  const Member member(place);
  member.number() = nobody;
  member.tag() = "";
  for (int position = 0; position < formationPlaces; ++position) {
    if (formation(position) != place) continue;
    formation(position) = nobody;
    formationState(position) = fates::fit;
  }
}

void bury(int place) {
  const std::string tag = Member(place).tag();
  if (run::rule(run::rules::mortality) == 1) YuZhiShuju::YingXiongZhuangTaiGaiBian_ZhanYi(tag, true);
  else if (isHero(Record(tag))) setHired(tag, unhired);
  freeSlot(place);
}

}  // namespace roster
