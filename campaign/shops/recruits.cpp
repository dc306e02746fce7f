#include "campaign/shops/recruits.h"

#include <algorithm>

#include "data/pool.h"
#include "hub/achievements.h"
#include "platform/random.h"
#include "store/formulas.h"
#include "store/gear_picker.h"
#include "store/legion.h"
#include "store/luck.h"
#include "store/run.h"
#include "store/trial.h"

namespace {

constexpr int soldierOffers = 15;
constexpr std::array<std::string_view, 3> gearKeys = {"_WuQi_", "_HuJia_", "_ShiPin_"};

// By the level of the office: up to 1, up to 3, above.
const std::array<TagPool, 3> common = {TagPool("ZhengZhaoSuo_1"), TagPool("ZhengZhaoSuo_2"), TagPool("ZhengZhaoSuo_3")};
const std::array<TagPool, 3> eastern = {TagPool("ZhengZhaoSuo_DongGuo_1"), TagPool("ZhengZhaoSuo_DongGuo_2"),
                                        TagPool("ZhengZhaoSuo_DongGuo_3")};
const std::array<TagPool, 3> shunned = {TagPool("ZhengZhaoSuo_TianJi_1"), TagPool("ZhengZhaoSuo_TianJi_2"),
                                        TagPool("ZhengZhaoSuo_TianJi_3")};
const TagPool undead{"ZhengZhaoSuo_WangLing"};

bool owns(std::string_view item) { return ItemRecord(item).owned() > 0; }

// Whoever is offered comes as he was shown, whatever happens before.
uint64_t luckOf(const HiringPlace& from, int line) {
  std::string offer = from.unit(line);
  for (size_t part = 0; part < gearParts.size(); ++part) offer += " " + from.gear(part, line).get();
  for (const float each : from.quality(line)) offer += " " + std::to_string(each);
  return std::hash<std::string>()(offer) + static_cast<uint64_t>(int{from.luck()});
}

}  // namespace

SavedText HiringPlace::gear(size_t part, int line) const { return SavedText(list_, gearKeys[part], line); }

std::array<float, 5> HiringPlace::quality(int line) const {
  std::array<float, 5> all = {1, 1, 1, 1, 1};
  if (heroes()) return all;
  for (size_t k = 0; k < all.size(); ++k) all[k] = SavedFloat(list_, "_PinZhi_", roster::qualityCodes[k], "_", line);
  return all;
}

int HiringPlace::lines() const {
  return heroes() ? std::min(level() + 2, roster::tavernOffers) : std::min(2 * level() + 3, soldierOffers);
}

// Who is offered, and gear for the legion's level. Who bears an artifact keeps all that is his.
void HiringPlace::write(int line, const std::string& who) const {
  const Record record(who);
  const int legion = legion::level();
  GearRecord weapon(record.text("WEAPON")), armour(record.text("BODY")), accessory(record.text("ACCESSORIES"));
  const auto stays = [](const GearRecord& gear) { return gear.quality() == "史诗" || gear.quality() == "传承"; };
  if (!weapon.precious()) weapon = GearRecord(ZhuangBeiGuanLi::HuoQuWuQi(record.text("WeaponType"), legion));
  const bool artifact = weapon.quality() == "神器";
  if (!stays(armour) && !artifact) armour = GearRecord(ZhuangBeiGuanLi::HuoQuHuJia(armour.type(), legion));
  if (!stays(accessory) && !artifact)
    accessory = GearRecord(ZhuangBeiGuanLi::HuoQuShiPin(accessory.type(), weapon.type(), legion));
  unit(line) = who;
  for (size_t part = 0; const GearRecord* piece : {&weapon, &armour, &accessory}) gear(part++, line) = piece->tag();
}

void HiringPlace::redraw() const {
  state() = run::drawn;
  luck() = rng().between(1, 1 << 30);
  if (heroes()) {
    // Whoever waited out of sight may now come first.
    for (int line = lines(); line < roster::tavernOffers; ++line) unit(line) = "";
    // Each hero is written at once, so that nobody is offered twice. When no other is left, the old one stays.
    for (int line = 0; line < roster::tavernOffers; ++line)
      if (const std::string hero = YuZhiShuju::HuoQuSuiJiYingXiong(); !hero.empty()) write(line, hero);
    return;
  }
  const std::vector<std::string> pool = hiring::soldiers();
  for (int line = 0; line < soldierOffers; ++line) {
    const std::string soldier = rng().pick(pool);
    for (const std::string_view code : roster::qualityCodes)
      SavedFloat(list_, "_PinZhi_", code, "_", line) = rng().between(0.8f, 1.2f);
    write(line, soldier);
  }
}

std::vector<std::string> hiring::soldiers() {
  const int level = recruitmentOffice.level();
  const size_t band = level < 2 ? 0 : level < 4 ? 1 : 2;
  std::vector<std::string> all(common[band].begin(), common[band].end());
  const auto add = [&all](const TagPool& pool) { all.insert(all.end(), pool.begin(), pool.end()); };
  if (owns("DongGuoShiBingZhengZhaoShu") || SavedInt("TeShuChengJiu_0") == 1 || achievements::clear(13) != 0)
    add(eastern[band]);
  if (owns("TianJiShiBingZhengZhaoShu") || SavedInt("TeShuChengJiu_1") == 1 || achievements::clear(26) != 0)
    add(shunned[band]);
  if (owns("WangLingZhanShiBao")) add(undead);
  if (owns("HuoPaoBingBao")) all.emplace_back(level < 4 ? "PaoBing" : "LiuDanPaoBing");
  return all;
}

// His gear grows dearer than some soldiers are, but nobody comes for nothing.
int hiring::feeWithoutGear(int fee) { return std::max(fee / 10, fee - legion::level() * 10000 / 35); }

hiring::Answer hiring::hire(const HiringPlace& from, int line, int fee, bool withGear) {
  const int place = roster::findPlace();
  if (place < 0) return Answer::noPlace;
  if (run::funds() < fee) return Answer::noFunds;
  const OwnLuck luck(luckOf(from, line));
  roster::Recruit recruit;
  recruit.tag = from.unit(line);
  recruit.level = legion::level();
  recruit.quality = from.quality(line);
  for (size_t part = 0; withGear && part < gearParts.size(); ++part)
    if (const std::string& gear = from.gear(part, line); !gear.empty())
      recruit.gear[part] = Piece(gear, rng().between(80, 99), rng().between(0, 1));
  roster::join(place, recruit);
  run::funds() -= fee;
  from.unit(line) = "";
  return Answer::hired;
}

void hiring::foresee(JueSeShuXingGuanLi& numbers, const HiringPlace& from, int line, bool withGear) {
  const Trial trial;
  if (roster::findPlace() < 0) roster::freeSlot(roster::places - 1);
  const int place = roster::findPlace();
  hire(from, line, 0, withGear);
  numbers.HuoQuZuiDaZhaungTai(place);
}
