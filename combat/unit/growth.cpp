// Experience, stamina, and growth that stays after the battle.
#include <algorithm>

#include "combat/verbs.h"
#include "store/dungeon.h"
#include "store/roster.h"
#include "store/saved.h"

using namespace verbs;

VariableController& VariableController::earner() {
  return ShiFouWeiZhaoHuanDanWei && ZhaoHuanDanWeiZhaoHuanZhe ? *ZhaoHuanDanWeiZhaoHuanZhe : *this;
}

bool VariableController::canRise() const { return _ShengJiWuXian || LV <= roster::levelCap(); }

void VariableController::ExpUp() {
  if (!players() || ShiFouWeiZhaoHuanDanWei) {
    if (!IfPlayerHero) EXP = 0;  // a hero that was turned against its friends keeps what it has
    return;
  }
  if (!canRise() || EXP < NEXTEXP) return;
  EXP -= NEXTEXP;
  ZhuangTaiBianHuaKaiGuan = false;
  ++LV;
  battlefield().levelUp(*this);
  enemyAttributeRest(LV);
}

void VariableController::ExpDate() {
  if (ShiFouWeiZhaoHuanDanWei) return;
  const auto keep = [this](const auto& member) {
    member.level() = LV;
    member.experience() = EXP;
  };
  kind::dungeon() ? keep(dungeon::Member{RoalTags}) : keep(roster::Member(RoalTags));
}

void VariableController::TiLiKouChu(int _value) {
  if (!players() || RoalTags == nobody || ShiFouWeiZhaoHuanDanWei || built()) {
    _state[Status::exhausted] = 0;
    return;
  }
  const SavedInt stamina = roster::Member(RoalTags).stamina();
  if (stamina > 0) {
    stamina -= _value;
    return;
  }
  stamina = 0;
  setStatus(*this, Status::exhausted, 99);
}

void VariableController::QuanJuShuXingZengZhang(std::string_view ZhuangBeiBuWei, std::string_view ShuXingTag,
                                                int Number) {
  using Unit = VariableController;
  constexpr std::pair<std::string_view, int Unit::*> points[] = {{"ATK", &Unit::ATK},
                                                                 {"INT", &Unit::INT},
                                                                 {"DEF", &Unit::DEF},
                                                                 {"MAC", &Unit::MAC},
                                                                 {"CS", &Unit::CS},
                                                                 {"HPH", &Unit::HpHuiFuLiang},
                                                                 {"MPH", &Unit::MpHuiFuLiang},
                                                                 {"JSHP", &Unit::_JiShaHuiXue},
                                                                 {"JSMP", &Unit::_JiShaHuiLan},
                                                                 {"FJJL", &Unit::_FanJiJuLiZengJia}};
  constexpr std::pair<std::string_view, float Unit::*> rates[] = {
      {"CSS", &Unit::_BaoJiShangHaiJiaCheng}, {"XX", &Unit::_XiXueLv},
      {"FSMS", &Unit::_FanShangMianYi},       {"WLMS", &Unit::WuShangJianMianLv},
      {"MFMS", &Unit::FaShangJianMianLv},     {"JNZS", &Unit::ShangHaiZengJiaLv}};
  if (ShuXingTag == "HP") {
    health().raiseMaxHp(Number);
  } else if (ShuXingTag == "MP") {
    health().raiseMaxMp(Number);
  } else if (const auto point = std::ranges::find(points, ShuXingTag, [](const auto& row) { return row.first; });
             point != std::end(points)) {
    this->*point->second = saturatingAdd(this->*point->second, Number);
  } else if (const auto rate = std::ranges::find(rates, ShuXingTag, [](const auto& row) { return row.first; });
             rate != std::end(rates)) {
    this->*rate->second += static_cast<float>(Number) / 1000;
  } else {
    return;
  }
  if (ShuXingTag == "ATK" || ShuXingTag == "INT" || ShuXingTag == "JNZS") ShuaXinJiNengShangHai();
  const roster::Member member(RoalTags);
  (ZhuangBeiBuWei.empty() ? member.growth(ShuXingTag) : member.growth(ZhuangBeiBuWei, ShuXingTag)) += Number;
}
