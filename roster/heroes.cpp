// The state of the heroes during a campaign.
#include "platform/random.h"
#include "roster/roster.h"
#include "store/catalogue.h"
#include "store/formulas.h"

void YuZhiShuju::YingXiongZhuangTaiGaiBian_ZhanYi(std::string_view YingXiongTag, bool PlayerOrEnemy) {
  if (Record(YingXiongTag).integer("IFYX") != 1) return;
  if (roster::hired(YingXiongTag) != (PlayerOrEnemy ? "玩家雇佣" : "敌人雇佣")) return;
  roster::life(YingXiongTag) = "死亡";
  roster::setHired(YingXiongTag, "未雇佣");
}

std::string YuZhiShuju::HuoQuSuiJiYingXiong() {
  const bool onlyRecruited = SavedInt("ShuaXinWeiZhaoMu") == 1;
  const auto offered = [](std::string_view hero) {
    for (int position = 0; position < roster::tavernOffers; ++position)
      if (roster::tavernOffer(position) == hero) return true;
    return false;
  };
  std::vector<std::string> free;
  for (const std::string& hero : GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQu()) {
    if (onlyRecruited && Record(hero).integer("IFYX") == 1 && roster::recruited(hero) == 0) continue;
    const std::string hired = roster::hired(hero);
    if (hired == "玩家雇佣" || hired == "敌人雇佣" || roster::life(hero) == "死亡" || offered(hero)) continue;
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
  member.action() = "未行动";
  member.bestCount() = 0;
  member.kills() = 0;
}
