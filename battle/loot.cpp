#include "battle/loot.h"

#include <algorithm>
#include <cmath>

#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "battle/settlement.h"
#include "battle/supplies.h"
#include "combat/battlefield.h"
#include "combat/unit/set_state.h"
#include "inventory/looks.h"
#include "platform/game.h"
#include "platform/scene/markup.h"
#include "store/record.h"
#include "store/warehouse.h"

void ZhanChanghuoDeWuPin::creatWupin(const Aftermath::Find& what, MainManagerController& managerController) {
  _managerController = managerController;
  find = what;
  looks::hide(sparkle);
  const std::string& tag = find.WuPinTag;
  const std::string& name = find.gear() ? GearRecord(tag).name() : ItemRecord(tag).name();
  if (find.gear()) {
    const GearRecord gear(tag);
    WuPinNameText->text = name + std::to_string(find.worn.enhance) + "星";  // what an enemy wore comes without any
    const Color plain[] = {{255, 255, 255, 255}, {0, 255, 0, 255}, Color::hsv(0.513f, 1, 1), {0, 0, 255, 255}};
    WuPinNameText->color = gear.precious() ? itemColor(gear.quality()) : plain[Game::current().looks.below(0, 4)];
    if (gear.precious()) looks::show(sparkle);
  } else {
    const ItemRecord item(tag);
    const std::string& quality = item.text("PinZhi");
    WuPinNameText->text = name + "*" + std::to_string(find.given());
    if (item.kind() == "货币") {
      WuPinNameText->color = looks::yellow;
    } else if (item.kind() != "消耗品") {
      const bool rare = tag == "QiLing" || tag == "YiJieHunShi";
      WuPinNameText->color = itemColor(rare ? "神器" : quality);
      if (rare || quality == "传承" || quality == "神器") looks::show(sparkle);
    }
  }
  WuPinNameText->color = looks::onWood(WuPinNameText->color);
  sprite->picture = thingPicture(name);
  if (!sprite->picture) destroy(object());
}

// Its name gives way to whoever would stand on a part of it, and to the name of what was there first.
void ZhanChanghuoDeWuPin::onFrame() {
  if (Game::current().now() % 6 != 0) return;
  Object& name = WuPinNameText->object();
  const Vec2 place = object().worldPlace() + name.place;
  const auto covers = [place](Vec2 other, Vec2 size) {
    return std::abs(other.x - place.x) < size.x && std::abs(other.y - place.y) < size.y;
  };
  const World& world = Game::current().world;
  bool free = std::ranges::none_of(world.ofType(typeOf<VariableController>()), [&](const Component* component) {
    const auto& unit = static_cast<const VariableController&>(*component);
    return !unit.fallen() && covers(unit.place(), {80, 62});
  });
  for (const Component* component : world.ofType(typeOf<ZhanChanghuoDeWuPin>())) {
    if (component == this) break;
    const Object& other = static_cast<const ZhanChanghuoDeWuPin*>(component)->WuPinNameText->object();
    free = free && !(other.shown() && covers(other.worldPlace(), {100, 20}));
  }
  name.show(free);
}

void ZhanChanghuoDeWuPin::GetWuPin(const Ref<Object>& Role) {
  const Ref<VariableController> unit = Role ? Role->get<VariableController>() : Ref<VariableController>();
  if (ShiFouBeiHuoQu || !unit || !unit->_ShiFouKeShiQuDaoJu) return;
  MoveController& move = *_managerController->moveController;
  if (distance(unit->place(), object().worldPlace()) > reach && move.ZhanDouJinXing) return;
  ShiFouBeiHuoQu = true;
  if (unit->players() || unit->IfPlayerHero) {  // also one who is turned against his friends for a time
    unit->IsMove = false;
    move.CancelButtonClear();
    unit->setState(SetState::IDLE);
    move.DestroyFrame();
    give();
  } else {
    takenAway();
    cue("battle/pickup");
  }
  if (anim) anim->set("state", 1);
  destroy(object(), 1);
}

void ZhanChanghuoDeWuPin::give() {
  MoveController& move = *_managerController->moveController;
  const Aftermath::Told told = move.settlement->brought.BaoCunDaoCangKu(find);
  const bool coins = ItemRecord(find.WuPinTag).kind() == "货币";
  const char* color = told.full ? "red" : coins && !kind::dungeon() ? "yellow" : "green";
  if (!told.text.empty()) _managerController->_BoBao(told.text, color, 2);
  if (find.WuPinTag == "JunZi" && !kind::dungeon()) {  // to be spent in this battle
    move.supplies->JunZiZengJia(find._ShuLiang);
    move.supplies->JunZiHuoQu(find._ShuLiang);
  }
  cue(coins ? "battle/funds" : "battle/pickup");
}

// An enemy has it now; an heirloom of the player's own is lost to the account as well.
void ZhanChanghuoDeWuPin::takenAway() {
  _managerController->_BoBao("物品被夺走了!", "red", 2);
  std::string& report = battlefield().ShiQuWuPinText;
  const std::string& tag = find.WuPinTag;
  if (!find.gear()) {
    report += ItemRecord(tag).name() + "*" + std::to_string(find.given()) + " ";
    return;
  }
  const GearRecord gear(tag);
  const std::string& quality = gear.quality();
  const char* color = quality == "高级" || quality == "精品" ? "green"
                      : quality == "稀有"                    ? "blue"
                      : quality == "史诗"                    ? "yellow"
                      : gear.unique()                        ? "red"
                                                             : nullptr;
  const std::string one = gear.name() + "*1";
  report += " " + (color ? colored(color, one) : one) + " ";
  if (!gear.unique() || find.CongNaLiDiaoLuo != "Player") return;
  heirlooms::owned(tag) = false;
  heirlooms::inRun(tag) = heirlooms::unused;
}

COMPONENT(ZhanChanghuoDeWuPin, sprite, anim, WuPinNameText, sparkle)
