// The player's side takes the field.
#include <algorithm>

#include "battle/grid_builder.h"
#include "battle/main_manager_controller.h"
#include "battle/party.h"
#include "battle/shown_battlefield.h"
#include "battle/zhang_1.h"
#include "combat/spawn_unit.h"
#include "store/battle.h"
#include "store/legion.h"
#include "store/run.h"

namespace {

// Where each position of the formation stands, seen from the leader: cells forward and up.
constexpr std::array<Vec2, 11> campaignPlaces = {Vec2{0, 0}, {1, 0}, {1, 1},  {1, -1}, {1, 2}, {1, -2},
                                                 {2, 0},     {2, 1}, {2, -1}, {0, 1},  {0, -1}};
constexpr std::array<Vec2, 6> dungeonPlaces = {Vec2{0, 0}, {1, 0}, {1, 1}, {2, 0}, {2, 1}, {0, 1}};

// A machine of the player stands in the roster like a hero, at a place of its own.
void enlistMachine(int place) {
  const roster::Member machine(place);
  const Record record("TouShiChe");
  machine.tag() = "TouShiChe";
  machine.level() = legion::level();
  machine.experience() = 0;
  machine.profession() = "TouShiChe";
  machine.stamina() = 100;
  machine.gear(gearParts[0]).write(Piece("TouShiQi", 100, 1));
  machine.gear(gearParts[1]).write(Piece("YingMu", 100, 1));
  machine.gear(gearParts[2]).write(Piece("", 100, 1));
  for (int k = 0; k < roster::passiveSlots; ++k) machine.passive(k) = record.integer("BeiDong", k);
  for (int k = 0; k < roster::skillSlots; ++k) machine.skill(k) = record.integer("SKILL", k);
}

}  // namespace

void MainManagerController::isGQ() {
  diTu->DiTuDuQu(battle::land().get());
  field->mapW = DiTuKuan;
  field->mapH = DiTuChang;
  ZuLanWu = findTagged("SceneObject");
  if (EnemyChuShiWeiZhi) EnemyChuShiWeiZhi->setWorldPlace(DiRenChuShiWeiZhi);
  const SavedInt alive = battle::oursLeft();
  alive = 0;
  if (!kind::any()) return;

  const Vec2 start = WanJiaChuShiWeiZhi;
  const float forward = kind::defence() ? -100 : 100;
  for (int position = 0; position < party::positions; ++position) {
    party::state(position) = fates::fit;
    Post post{.tag = {}, .place = start, .position = position};
    if (kind::dungeon()) {
      if (position >= static_cast<int>(dungeonPlaces.size())) continue;
      const std::string copy = dungeon::Member{position}.tag();
      post.tag = copy.substr(0, copy.find("_DaTa"));
      post.place = start + dungeonPlaces[size_t(position)] * 100;
      post.level = dungeon::Member{position}.level();
      post.roster = position;
    } else {
      post.roster = kind::duel() ? int{battle::duellist()} : int{roster::formation(position)};
      if (post.roster != roster::nobody) post.tag = roster::Member(post.roster).tag();
      post.level = roster::Member(post.roster).level();
      post.place = start + campaignPlaces[size_t(position)] * Vec2{forward, 100};
      post.strategist = position == party::strategist;
    }
    if (CreatRole(post)) alive += 1;
    if (kind::arena() || kind::duel()) break;  // one fights alone
  }
  if (kind::campaign()) {
    const auto machine = [&](int training, int place, int position, float up) {
      if (!run::trained(training)) return;
      enlistMachine(place);
      CreatRole({.tag = "TouShiChe",
                 .place = start + Vec2{0, up},
                 .level = legion::level(),
                 .roster = place,
                 .position = position,
                 .machine = true});
    };
    machine(run::trainings::catapult, 30, 11, 200);
    machine(run::trainings::secondCatapult, 31, 12, -200);
  }
  QuanJuBeiDong();
  after(0.5f, "PlayerSolider");
  for (const Ref<PlayerHealth>& body : findAll<PlayerHealth>()) {
    const std::string& side = body->object().tag();
    if (body->CurrentHp < 1 && (side == "Player" || side == "Enemy")) destroy(body->object());
  }
}

Ref<VariableController> MainManagerController::CreatRole(const Post& post) {
  const Ref<Object> from = field->unitTemplate(post.tag);
  if (!from) return {};
  zhang_1->takeCell(post.place);
  VariableController& unit = spawnUnit({.from = from,
                                        .side = "Player",
                                        .place = post.place,
                                        .level = post.level,
                                        .hero = true,
                                        .commander = post.position == 0 && !kind::dungeon(),
                                        .machine = post.machine,
                                        .strategist = post.strategist,
                                        .roster = post.roster,
                                        .formation = post.position});
  PGeneral[size_t(post.position)] = unit;
  if (kind::dungeon()) {
    PlayerHealth& body = unit.health();
    const dungeon::Member member{post.position};
    body.CurrentHp = std::min<int>(body.MaxHp, member.health());
    body.CurrentMp = std::min<int>(body.MaxMp, member.mana());
  }
  for (const Ref<Object>& thing : ZuLanWu)
    if (thing && !thing->destroyed() && thing->worldPlace() == post.place) destroy(thing);
  return unit;
}
