// The state of the heroes during a campaign.
#include "platform/random.h"
#include "store/catalogue.h"
#include "store/formulas.h"
#include "store/roster.h"

void YuZhiShuju::YingXiongZhuangTaiGaiBian_ZhanYi(std::string_view YingXiongTag, bool PlayerOrEnemy) {
  if (!isHero(Record(YingXiongTag))) return;
  if (roster::hired(YingXiongTag) != (PlayerOrEnemy ? roster::hiredByPlayer : roster::hiredByEnemy)) return;
  roster::life(YingXiongTag) = roster::dead;
  roster::setHired(YingXiongTag, roster::unhired);
}

std::string YuZhiShuju::HuoQuSuiJiYingXiong() {
  const bool onlyRecruited = roster::onlyRecruited() == 1;
  const auto offered = [](std::string_view hero) {
    for (int position = 0; position < roster::tavernOffers; ++position)
      if (roster::tavernOffer(position) == hero) return true;
    return false;
  };
  std::vector<std::string> free;
  for (const std::string& hero : GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQu()) {
    const int bond = roster::recruited(hero);
    if (bond == roster::killed || (onlyRecruited && isHero(Record(hero)) && bond == 0)) continue;
    const std::string hired = roster::hired(hero);
    const bool taken = hired == roster::hiredByPlayer || hired == roster::hiredByEnemy || offered(hero);
    if (taken || roster::life(hero) == roster::dead) continue;
    free.push_back(hero);
  }
  return rng().pick(free);
}

void YuZhiShuju::JuNeiFuJiaShuXingChuShiHua(int JueSeHaoMa, std::string_view MoShi) {
  if (MoShi != "战役" && MoShi != "地牢") return;
  const roster::Member member(JueSeHaoMa);
  for (const std::string_view part : gearParts) {
    Piece piece = member.gear(part).read();
    const int first = rng().between(1, 21);
    piece.traits = {first, rng().between(-10, 21), 0, 0};  // 0 and below is no trait
    for (size_t k = 0; k < piece.growth.size(); ++k)
      if (k != growthIndex("BJSD")) piece.growth[k] = 0;
    member.gear(part).write(piece);
  }
  for (const std::string_view code : growthCodes) member.growth(code) = 0;
  if (MoShi == "地牢") return;
  member.stamina() = 100;
  member.action() = roster::rested;
  member.bestCount() = 0;
  member.kills() = 0;
}
