#include "store/gear_picker.h"

#include <algorithm>
#include <array>
#include <vector>

#include "platform/random.h"
#include "store/bands.h"

namespace {

constexpr int open = INT_MAX;

struct Ladder {
  std::string_view type;
  std::array<std::string_view, 4> tiers;
};

// One tag for a type at every level or floor.
struct Single {
  std::string_view type, tag;
};

constexpr Ladder weapons[] = {
    {"剑", {"LiangChanPeiJian", "GangJian", "YinJian", "LongJian"}},
    {"刀", {"LiangChanPeiDao", "GangTaiDao", "YinTaiDao", "HuChe"}},
    {"枪", {"LiangChanChangQiang", "GangQiang", "YinQiang", "LiuHeQiang"}},
    {"斧", {"LiangChanZhanFu", "GangFu", "YinFu", "KaiShanDaFu"}},
    {"弓", {"LiangChanGongJian", "GangGong", "YinGong", "HongLianChangGong"}},
    {"火器", {"LiangChanHuoQiang", "M392HuoQiang", "39DaGai", "KaiSeLinSuiFaQiangGai"}},
    {"重盾", {"ZhanDouZhongDun", "ZhongZhuangGangDun", "WuJinDun", "JingJiDun"}},
    {"杖", {"LiangChanFaZhang", "QiDaoFaZhang", "ShenShengQuanZhang", "DaJiSiFaZhang"}},
};
constexpr Single otherWeapons[] = {{"投石器", "TouShiQi"}, {"身体", "ShenTi_WuQi"}, {"龙爪", "LongZhua"},
                                   {"爪", "Zhua"},         {"军旗", "JunQi"},       {"硬木", "YingMu"},
                                   {"火炮", "HuoPao"},     {"巨弩", "JuNu"}};
constexpr Single otherWeaponsByFloor[] = {
    {"投石器", "TouShiQi"}, {"身体", "ShenTi_WuQi"}, {"龙爪", "LongZhua"}, {"巨弩", "JuNu"}};

constexpr Ladder armours[] = {
    {"轻甲", {"LiangChanQingJia", "HeiTieKai", "HuanSuoKai"}},
    {"重甲", {"LiangChanZhongJia", "SuoZiJia", "YuLinJia"}},
    {"皮甲", {"LiangChanPiJia", "GeDouFu", "DuanDaJingZhuang"}},
    {"布甲", {"LiangChanFaPao", "JingShenFaPao", "ChiLongFaPao"}},
};
constexpr Single otherArmours[] = {
    {"身体", "ShenTi_HuJia"}, {"铁甲", "TieJia"}, {"龙皮", "LongPi"}, {"硬木", "YingMu"}, {"毛皮", "MaoPi"}};
constexpr Single otherArmoursByFloor[] = {
    {"身体", "ShenTi_HuJia"}, {"石墙", "ShiQiang"}, {"毛皮", "MaoPi"}, {"龙皮", "LongPi"}, {"硬木", "YingMu"}};

// The fourth tag shares the first tier with the first one, which comes in 51 of 100 draws.
constexpr Ladder accessories[] = {
    {"项链", {"XingYunXiangLian", "XingChenXiangLian", "ZhuFuXiangLian"}},
    {"戒指", {"LiLiangZhiJie", "YongQiZhiJie", "LongGuZhiJie"}},
    {"书", {"MoLiZhiShu", "GaoDengFaDian", "YuanGuMoFaShu"}},
    {"鞋", {"ShenSuZhiXue", "DiKangZhiXue", "JiFengZhiXue"}},
    {"单手盾", {"LiangChanMoFaDun", "QiShiDun", "LongDun", "LiangChanFangBaoDun"}},
    {"披风", {"QiShiPiFeng", "QiShiPiFeng", "PoJunPiFeng", "LiangChanPiFeng"}},
};

constexpr TierBand weaponByLevel[] = {{9, 1}, {19, 1, 61, 2}, {30, 2, 61, 3}, {open, 3, 61, 4}};
constexpr TierBand staffByLevel[] = {{9, 1}, {19, 1, 61, 2}, {30, 2, 61, 3}, {open, 4, 61, 3}};
constexpr TierBand armourByLevel[] = {{9, 1}, {20, 1, 51, 2}, {30, 2, 51, 3}, {open, 3}};
constexpr TierBand accessoryByLevel[] = {{10, 1}, {20, 2}, {30, 3, 51, 2}, {open, 3}};

constexpr TierBand weaponByFloor[] = {{1, 1}, {3, 1, 51, 2}, {5, 3, 51, 2}, {7, 3, 51, 4}, {open, 4}};
constexpr TierBand strongWeaponByFloor[] = {{1, 1}, {3, 1, 51, 2}, {5, 3, 51, 2}, {7, 4, 51, 3}, {open, 4}};
constexpr TierBand clawByFloor[] = {{1, 1}, {3, 2, 51, 1}, {open, 2}};
constexpr TierBand armourByFloor[] = {{2, 1}, {5, 1, 51, 2}, {8, 3, 51, 2}, {open, 3}};
constexpr TierBand accessoryByFloor[] = {{2, 1}, {5, 2}, {8, 3, 51, 2}, {open, 3}};
constexpr TierBand bookByFloor[] = {{3, 1}, {5, 2}, {8, 3, 51, 2}, {open, 3}};

template <class Rows>
auto* rowOf(const Rows& rows, std::string_view type) {
  const auto row =
      std::find_if(std::begin(rows), std::end(rows), [type](const auto& each) { return each.type == type; });
  return row == std::end(rows) ? nullptr : &*row;
}

template <class Ladders, class Singles>
std::string pick(const Ladders& ladders, const Singles& singles, std::string_view type, std::span<const TierBand> bands,
                 int level) {
  if (const Ladder* ladder = rowOf(ladders, type))
    return std::string(ladder->tiers[static_cast<size_t>(drawTier(bands, level) - 1)]);
  const Single* single = rowOf(singles, type);
  return single ? std::string(single->tag) : "";
}

std::string pickAccessory(std::string_view kind, std::span<const TierBand> bands, int level) {
  const Ladder* ladder = rowOf(accessories, kind);
  if (!ladder) return "";
  const int tier = drawTier(bands, level);
  const bool other = tier == 1 && !ladder->tiers[3].empty() && rng().below(0, 100) >= 51;
  return std::string(ladder->tiers[other ? 3 : static_cast<size_t>(tier - 1)]);
}

bool isOneOf(std::string_view word, std::initializer_list<std::string_view> words) {
  return std::find(words.begin(), words.end(), word) != words.end();
}

}  // namespace

std::string ZhuangBeiGuanLi::HuoQuWuQi(std::string_view WuQiType, int RoleLv) {
  return pick(weapons, otherWeapons, WuQiType, WuQiType == "杖" ? staffByLevel : weaponByLevel, RoleLv);
}

// Who wields two weapons has the second one where others wear armour, and a weapon's type in the place of the armour's.
std::string ZhuangBeiGuanLi::HuoQuHuJia(std::string_view HuJiaType, int RoleLv) {
  if (rowOf(weapons, HuJiaType)) return HuoQuWuQi(HuJiaType, RoleLv);
  return pick(armours, otherArmours, HuJiaType, armourByLevel, RoleLv);
}

std::string ZhuangBeiGuanLi::HuoQuShiPin(std::string_view ShiPinType, std::string_view WuQiType, int RoleLv) {
  // A kind that stands twice is drawn twice as often.
  static const std::vector<std::string_view> withShield = {"单手盾", "书",     "项链", "戒指",
                                                           "鞋",     "魔法石", "披风", "单手盾"};
  static const std::vector<std::string_view> withoutShield = {"书",     "项链", "戒指", "鞋",
                                                              "魔法石", "披风", "鞋",   "戒指"};
  std::string_view kind = ShiPinType;
  if (ShiPinType != "单手盾") {
    if (isOneOf(WuQiType, {"投石器", "火炮", "巨弩"})) return "";
    if (isOneOf(WuQiType, {"身体", "爪"})) {
      kind = "魔法石";
    } else {
      kind = rng().pick(isOneOf(WuQiType, {"火器", "弓", "重盾"}) ? withoutShield : withShield);
    }
  }
  if (kind != "魔法石") return pickAccessory(kind, accessoryByLevel, RoleLv);
  if (chance(51)) return "ShengMingZhiShi";
  return RoleLv <= 10 ? "LiangChanMoFaShi" : RoleLv <= 20 ? "JingLianMoFaShi" : "MoLiYuanShi";
}

std::string ZhuangBeiGuanLi::HuoQuWuQi_DiLao(std::string_view WuQiType, int CengShu) {
  if (WuQiType == "爪") return drawTier(clawByFloor, CengShu) == 1 ? "Zhua" : "LiZhua";
  const bool strong = isOneOf(WuQiType, {"火器", "重盾", "杖"});
  return pick(weapons, otherWeaponsByFloor, WuQiType, strong ? strongWeaponByFloor : weaponByFloor, CengShu);
}

std::string ZhuangBeiGuanLi::HuoQuHuJia_DiLao(std::string_view HuJiaType, int CengShu) {
  if (rowOf(weapons, HuJiaType)) return HuoQuWuQi_DiLao(HuJiaType, CengShu);
  return pick(armours, otherArmoursByFloor, HuJiaType, armourByFloor, CengShu);
}

std::string ZhuangBeiGuanLi::HuoQuShiPin_DiLao(std::string_view ShiPinType, int CengShu) {
  if (ShiPinType != "魔法石")
    return pickAccessory(ShiPinType, ShiPinType == "书" ? bookByFloor : accessoryByFloor, CengShu);
  if (CengShu <= 2) return "LiangChanMoFaShi";
  if (chance(51)) return "ShengMingZhiShi";
  return CengShu <= 5 ? "JingLianMoFaShi" : "MoLiYuanShi";
}
