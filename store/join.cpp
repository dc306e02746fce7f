// Units that join a campaign outside the tavern: through events and talks, or won over in a battle.
#include "platform/random.h"
#include "store/catalogue.h"
#include "store/gear_picker.h"
#include "store/legion.h"
#include "store/roster.h"

bool GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi(std::string_view nametag, int lv) {
  const int place = roster::findPlace();
  if (place < 0 || roster::hasHero(nametag)) return false;

  // Precious gear stays, the rest changes to what fits the legion's level, and the weapon to one of his own kind.
  const Record record(nametag);
  const int legion = legion::level();
  GearRecord weapon(record.text("WEAPON"));
  if (!weapon.precious()) weapon = GearRecord(ZhuangBeiGuanLi::HuoQuWuQi(record.text("WeaponType"), legion));
  GearRecord armour(record.text("BODY"));
  if (!armour.precious()) armour = GearRecord(ZhuangBeiGuanLi::HuoQuHuJia(armour.type(), legion));
  GearRecord accessory(record.text("ACCESSORIES"));
  if (!accessory.precious())
    accessory = GearRecord(ZhuangBeiGuanLi::HuoQuShiPin(accessory.type(), weapon.type(), legion));

  roster::Recruit recruit;
  recruit.tag = nametag;
  recruit.level = lv;
  for (size_t part = 0; const GearRecord* gear : {&weapon, &armour, &accessory})
    recruit.gear[part++] = Piece(gear->tag(), rng().between(90, 100));
  roster::join(place, recruit);
  return true;
}
