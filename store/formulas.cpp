#include "store/formulas.h"

#include <algorithm>
#include <vector>

#include "platform/numbers.h"
#include "platform/random.h"
#include "store/bands.h"
#include "store/class_tree.h"
#include "store/piece.h"
#include "store/record.h"
#include "store/run.h"

namespace {

// The attributes of a piece that enhancement raises, as growthCodes has them, are all of the first seven but CS.
constexpr size_t CS = growthIndex("CS");
constexpr size_t BJSD = growthIndex("BJSD");

// One number of a piece, before it is cut to a whole one.
float worth(int base, bool enhanced, float factor, float refine) {
  const float raised = enhanced ? factor * static_cast<float>(base) : static_cast<float>(base);
  return raised * refine / 100.0f;
}

float enhancement(const GearRecord& gear, int stars) {
  const float step = gear.precious() ? 0.25f : 0.05f;
  return step * static_cast<float>(stars) + 1.0f;
}

template <size_t places, class Given>
std::array<int, places> fillFrom(const std::array<int, places>& own, Given given) {
  std::array<int, places> merged = own;
  int next = 0;
  for (int& place : merged) {
    if (place != 0) continue;
    const int skill = given(next);
    if (skill == 0) break;
    ++next;
    if (std::find(own.begin(), own.end(), skill) == own.end()) place = skill;
  }
  return merged;
}

}  // namespace

std::array<int, 8> YuZhiShuju::ZhuangBeiShuZhiZhuanHuan(std::string_view EquipTag, int QiangHua, float JingLian) {
  const GearRecord gear(EquipTag);
  const float factor = enhancement(gear, QiangHua);
  std::array<int, 8> numbers{};
  for (size_t k = 0; k < 7; ++k) numbers[k] = whole(worth(gear.integer(growthCodes[k]), k != CS, factor, JingLian));
  numbers[7] = gear.integer("MOVE");
  return numbers;
}

std::array<int, 19> YuZhiShuju::ZhuangBeiShuZhiZhuanHuan_QuanZhuangBei(int RoalTag, std::string_view EquipTag_W,
                                                                       int QiangHua_W, float JingLian_W,
                                                                       std::string_view EquipTag_B, int QiangHua_B,
                                                                       float JingLian_B, std::string_view EquipTag_A,
                                                                       int QiangHua_A, float JingLian_A) {
  struct Worn {
    std::string_view tag;
    int stars;
    float refine;
  };
  const std::array<Worn, 3> all = {Worn{EquipTag_W, QiangHua_W, JingLian_W}, Worn{EquipTag_B, QiangHua_B, JingLian_B},
                                   Worn{EquipTag_A, QiangHua_A, JingLian_A}};
  std::array<int, 19> sum{};
  for (size_t part = 0; part < all.size(); ++part) {
    const GearRecord gear(all[part].tag);
    const float factor = enhancement(gear, all[part].stars);
    const std::array<int, 19> growth = heroGear(gearParts[part], RoalTag).read().growth;
    const auto add = [&sum](size_t place, int amount) { sum[place] = saturatingAdd(sum[place], amount); };
    for (size_t k = 0; k < 7; ++k)
      add(k, whole(worth(gear.integer(growthCodes[k]), k != CS, factor, all[part].refine) +
                   static_cast<float>(growth[k])));
    add(7, gear.integer("MOVE"));
    // From here on the result has no BJSD, but MOVE before the rest.
    for (size_t k = 7; k < BJSD; ++k) add(k + 1, growth[k]);
    add(18, growth[18]);
  }
  return sum;
}

void YuZhiShuju::ZhuangBeiEWaiShuXingTiHuan(int CangKuTag, int JueSeHaoMa, std::string_view ZhuangBeiBuWei,
                                            std::string_view LeiXing) {
  const Place cell = warehouseCell(CangKuTag);
  const Place slot = heroGear(ZhuangBeiBuWei, JueSeHaoMa);
  const Piece held = cell.read();
  const Piece worn = slot.read();
  Piece newlyHeld;
  Piece newlyWorn;
  if (LeiXing == "装备到角色") {
    newlyWorn = held;
  } else if (LeiXing == "卸下装备") {
    newlyHeld = worn;
  } else if (LeiXing != "出售") {
    return;
  }
  newlyHeld.tag = held.tag;
  cell.write(newlyHeld);
  if (LeiXing == "出售") return;
  newlyWorn.tag = worn.tag;
  newlyWorn.growth[BJSD] = worn.growth[BJSD];
  slot.write(newlyWorn);
}

int YuZhiShuju::DiJunJunLiang(int Lv, int ShiBingShuLiang) {
  struct Band {
    int upTo;
    double base, soldier, soldierPerLevel;
  };
  static constexpr Band bands[] = {{100, 100000, 8000, 500},      {300, 150000, 15000, 500},
                                   {500, 200000, 25000, 1000},    {700, 250000, 30000, 1500},
                                   {800, 300000, 35000, 2000},    {1000, 350000, 40000, 3000},
                                   {INT_MAX, 400000, 50000, 3500}};
  const Band& band = bandOf(bands, run::difficulty());
  const double soldiers = static_cast<double>(ShiBingShuLiang) * (band.soldier + band.soldierPerLevel * Lv);
  return whole((Lv * 0.2 + 1) * band.base + soldiers);
}

std::string YuZhiShuju::HuoQuSuiJiZhuanZhi(std::string_view JiChuZhiYe, int JS_LV) {
  const size_t step = JS_LV < 11 ? 0 : JS_LV < 22 ? 1 : 2;
  std::vector<std::string_view> lots;
  for (const classes::Path& path : classes::paths)
    if (path.steps[0] == JiChuZhiYe) lots.insert(lots.end(), path.chances[step], path.steps[step]);
  return std::string(lots.empty() ? JiChuZhiYe : rng().pick(lots));
}

std::array<int, 12> YuZhiShuju::HuoQuZhiYeZhuDongJiNeng(std::string_view ZhiYe,
                                                        const std::array<int, 12>& JueSeZhuDongJiNeng) {
  const ProfessionRecord profession(ZhiYe);
  return fillFrom(JueSeZhuDongJiNeng, [&profession](int k) { return profession.skill(k); });
}

std::array<int, 5> YuZhiShuju::HuoQuZhiYeBeiDongJiNeng(std::string_view ZhiYe,
                                                       const std::array<int, 5>& JueSeBeiDongJiNeng) {
  const ProfessionRecord profession(ZhiYe);
  return fillFrom(JueSeBeiDongJiNeng, [&profession](int k) { return profession.passive(k); });
}
