#include "inventory/home_works.h"

#include <limits>

#include "store/catalogue.h"
#include "store/daily.h"
#include "store/record.h"
#include "store/warehouse.h"

namespace home {
namespace {

std::string_view agentFor(const std::string& kind) {
  return kind == "武器" ? "WuQiZhuZaoTiaoJi" : kind == "护甲" ? "HuJiaZhuZaoTiaoJi" : "ShiPinZhuZaoTiaoJi";
}

Cost costOf(const Recipe& recipe, int quantity) {
  const auto all = [quantity](int each) { return saturatingAdd(0, int64_t{each} * quantity); };
  Cost cost;
  for (const Material& material : recipe.materials) cost.item(material.item, all(material.amount));
  return cost.add(balanceOf(recipe.currency), all(recipe.price));
}

}  // namespace

// --- The account's copy of a piece --------------------------------------------------------------------------------

RefiningFee feeForRefining(const Piece& copy) {
  const std::string_view agent = agentFor(GearRecord(copy.tag).kind());
  const int percent = copy.refine;
  if (percent < 100) return {"KuangShi", agent, 30, 20, 100000};
  if (percent == 100) return {"QiLing", agent, 200, 100, 100000};
  return {"QiLing", agent, 5 * percent - 300, 3 * percent - 200, 2000 * percent - 100000};
}

forge::Answer refine(std::string_view gear) {
  const Place copy = accountCopy(gear);
  const RefiningFee fee = feeForRefining(copy.read());
  const Cost cost = Cost().item(fee.ore, fee.ores).item(fee.agent, fee.agents).add(money::gold, fee.gold);
  const forge::Answer answer = forge::refine(copy, cost, leastRefined, mostRefined);
  if (answer == forge::Answer::done) daily::count(daily::refinements);
  return answer;
}

bool reforge(std::string_view gear, int slot) {
  if (!Cost().add(money::gold, traitGold).item("XiLianShi", traitStones).pay()) return false;
  forge::offerTrait(accountCopy(gear), slot, GuDingShuJuHuoQu::SuiJiCiTiaoTagHuoQu());
  return true;
}

void takeTrait(std::string_view gear) {
  forge::answerTrait(accountCopy(gear), true);
  daily::count(daily::reforgings);
}

// --- New pieces ---------------------------------------------------------------------------------------------------

std::array<Material, 3> materialsFor(std::string_view gear) {
  const Record recipe(gear);
  std::array<Material, 3> materials;
  for (size_t k = 0; k < materials.size(); ++k) {
    const std::string number = std::to_string(k);
    materials[k] = {recipe.text("CaiLiao" + number), recipe.integer("CaiLiaoShuLiang" + number)};
  }
  return materials;
}

Cost priceOf(std::string_view gear) {
  const Record recipe(gear);
  Cost cost;
  for (const Material& material : materialsFor(gear)) cost.item(material.item, material.amount);
  return cost.add(money::gold, recipe.integer("JinBi")).add(money::coupons, recipe.integer("DianQuan"));
}

forge::Answer forgePiece(std::string_view gear) {
  if (materialsFor(gear)[0].item.empty()) return forge::Answer::nothing;
  if (heirlooms::owned(gear)) return forge::Answer::finished;
  if (!priceOf(gear).pay()) return forge::Answer::tooPoor;
  heirlooms::owned(gear) = true;
  return forge::Answer::done;
}

// --- Items --------------------------------------------------------------------------------------------------------

std::string_view balanceOf(std::string_view currency) {
  return currency == "JinBi" ? money::gold : currency == "DianQuan" ? money::coupons : std::string_view();
}

bool canMake(const Recipe& recipe, int quantity) {
  const bool possible = quantity >= 1 && !balanceOf(recipe.currency).empty();
  return possible && ItemRecord(recipe.item).owned() <= std::numeric_limits<int>::max() - quantity &&
         costOf(recipe, quantity).canPay();
}

bool make(const Recipe& recipe, int quantity) {
  if (!canMake(recipe, quantity) || !costOf(recipe, quantity).pay()) return false;
  ItemRecord(recipe.item).owned() += quantity;
  daily::count(daily::crafts);
  return true;
}

}  // namespace home
