#include "store/reward.h"

#include "platform/numbers.h"
#include "platform/random.h"
#include "store/catalogue.h"
#include "store/record.h"
#include "store/warehouse.h"

namespace {

// Gives one thing after the other; false when there was no room for all of them.
template <class Give>
bool giveEach(int amount, Give give) {
  bool kept = true;
  while (amount-- > 0) kept = give() && kept;
  return kept;
}

Granted grantOne(const Reward& reward) {
  using Grants = GuDingShuJuHuoQu;
  const std::string_view tag = reward.tag;
  const int amount = rng().between(reward.least, reward.most);
  const int skill = numberIn<int>(tag).value_or(0);
  switch (reward.kind) {
    case Reward::Money: store().addInt(tag, amount); return {std::string(money::name(tag)), amount, true};
    case Reward::Item: Grants::CLCR(tag, amount); return {ItemRecord(tag).name(), amount, true};
    case Reward::Gear: return {GearRecord(tag).name(), amount, giveEach(amount, [tag] { return Grants::ZBCR(tag); })};
    case Reward::Heirloom:
      if (heirlooms::owned(tag)) return grantOne({Reward::Item, "QiLing", Grants::soulsForASecond});
      heirlooms::owned(tag) = true;
      return {GearRecord(tag).name(), 1, true};
    case Reward::SkillBook:
      return {SkillRecord(skill).name(), amount,
              giveEach(amount, [skill] { return Grants::JNCR(skill, books::active); })};
    case Reward::PassiveBook:
      return {std::string(passiveName(skill)), amount,
              giveEach(amount, [skill] { return Grants::JNCR(skill, books::passive); })};
  }
  return {};
}

}  // namespace

std::vector<Granted> grant(const std::vector<Reward>& rewards) {
  std::vector<Granted> granted;
  for (const Reward& reward : rewards) granted.push_back(grantOne(reward));
  return granted;
}
