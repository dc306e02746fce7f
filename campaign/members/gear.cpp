#include "campaign/members/gear.h"

#include <algorithm>

#include "platform/numbers.h"
#include "roster/classes.h"
#include "store/run.h"
#include "store/warehouse.h"

namespace gear {
namespace {

bool noShieldWith(std::string_view weapon) {
  constexpr std::string_view both[] = {"火器", "弓", "重盾", "爪", "身体"};
  return std::ranges::find(both, weapon) != std::end(both);
}

}  // namespace

bool suits(const GearRecord& piece, const roster::Member& who, const JueSeShuXingGuanLi& numbers) {
  const Record record = who.record();
  const ProfessionRecord profession(who.profession().get());
  const bool hero = isHero(record);
  const std::string& weapon = hero ? profession.weaponType() : record.text("WeaponType");
  const std::string& armour = hero ? profession.armourType() : record.text("BodyType");
  const std::string& type = piece.type();
  if (piece.kind() == "武器")
    return type == weapon || (!weapon.empty() && piece.text("TYPE1") == weapon) ||
           record.text("WeaponType", 1) == type || numbers.JS_QuanWuQiLeiXing || piece.integer("BuShouXianZhi") == 1;
  if (piece.kind() == "护甲") return classes::allows(armour, piece, numbers) && !numbers.JS_ShuangWuQi;
  return type != "单手盾" || (!noShieldWith(weapon) && numbers.JS_ChiDun);
}

Answer putOn(const roster::Member& who, int cell, bool asSecondWeapon) {
  const GearRecord piece(warehouseCell(cell).tag());
  const Record record = who.record();
  if (who.level() < piece.integer("LV")) return Answer::tooYoung;
  size_t part = 0;
  if (piece.kind() == "武器") {
    part = asSecondWeapon ? 1 : 0;
  } else if (piece.kind() == "护甲") {
    if (record.text("BodyType") == "刀") return Answer::noArmour;
    part = 1;
  } else if (piece.kind() == "饰品") {
    if (piece.type() == "单手盾" && noShieldWith(record.text("WeaponType"))) return Answer::noShield;
    part = 2;
  } else {
    return Answer::nothing;
  }
  swapPieces(warehouseCell(cell), who.gear(gearParts[part]));
  return Answer::done;
}

bool takeOff(const roster::Member& who, std::string_view part) {
  const int cell = warehouse::freeCell();
  if (cell < 0) return false;
  movePiece(who.gear(part), warehouseCell(cell));
  return true;
}

int priceOf(const Piece& piece) {
  const float worth = static_cast<float>(GearRecord(piece.tag).integer("GOLD")) * 0.1f + static_cast<float>(piece.enhance * 200);
  return whole(worth * static_cast<float>(piece.refine) / 100);
}

void sell(int cell) {
  run::funds() += priceOf(warehouseCell(cell).read());
  warehouseCell(cell).clear();
}

void sellOrdinary() {
  for (int cell = 0; cell < warehouse::capacity(); ++cell)
    if (const std::string tag = warehouseCell(cell).tag(); !tag.empty() && !GearRecord(tag).precious()) sell(cell);
}

}  // namespace gear
