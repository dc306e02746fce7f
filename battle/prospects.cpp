#include "battle/prospects.h"

#include <algorithm>
#include <cmath>

#include "combat/dry_run.h"
#include "combat/field/lasting.h"
#include "combat/grid.h"
#include "combat/skill/skill_animation.h"
#include "combat/turns.h"
#include "combat/verbs.h"
#include "platform/contacts.h"
#include "platform/random.h"

namespace {

constexpr int never = 1000000;

// The first frame in which a shot that goes so far in each touches a box; 0 is that in which it leaves its archer. What
// it only brushes between two frames it never touches.
int touches(Vec2 from, Vec2 step, int frames, const BoxCollider::Box& box, float width) {
  float enters = 0, leaves = static_cast<float>(frames);
  const auto cut = [&](float way, float each, float half) {
    if (each == 0) {
      if (std::abs(way) >= half) enters = never;
      return;
    }
    enters = std::max(enters, (way - std::copysign(half, each)) / each);
    leaves = std::min(leaves, (way + std::copysign(half, each)) / each);
  };
  cut(box.middle.x - from.x, step.x, box.half.x + width / 2);
  cut(box.middle.y - from.y, step.y, box.half.y + width / 2);
  enters = std::ceil(enters);
  return enters <= leaves ? static_cast<int>(enters) : never;
}

// Where a shot may end, measured from the cell that it is aimed at.
std::vector<Vec2> straying(float way) {
  if (way < SkillAnimation::sure) return {{0, 0}};
  constexpr float most = SkillAnimation::stray;
  std::vector<Vec2> ends;
  constexpr float step = most / 4;
  for (float x = -most; x <= most; x += step)
    for (float y = -most; y <= most; y += step) ends.push_back({x, y});
  return ends;
}

// What an attack takes, as far as chance can carry it.
struct Damage {
  int least = 0, most = 0;
  bool fails = false;  // it may take nothing

  Damage() = default;
  Damage(const VariableController& unit, size_t slot, const VariableController& foe, const prospects::Obstacle& way) {
    const auto strike = [&](DryRun& dry) {
      if (way.unit && !way.certain) destroy(dry.copyOf(*way.unit).object());  // what it takes if it gets there
      const int taken = dry.blow(unit, slot, foe);
      if (taken > 0) least = least == 0 ? taken : std::min(least, taken);
      return taken;
    };
    for (const double luck : {0.1, 0.3, 0.5, 0.7, 0.9}) {
      DryRun dry(luck);
      const int taken = strike(dry);
      most = std::max(most, taken);
      fails = fails || taken == 0;
    }
    if (!fails || most == 0) return;
    for (uint64_t seed = 1; seed <= 12; ++seed) {  // of several hits, only some may miss
      DryRun dry;
      rng() = Random(seed);
      strike(dry);
    }
  }
  std::string text() const {
    if (most == 0) return {};
    const bool same = static_cast<float>(least) >= 0.85f * static_cast<float>(most);
    if (same) return "伤害约" + std::to_string((least + most) / 2);
    // Each blow also varies by a twentieth, cut to whole points.
    const int low = std::max(1, least - (least + 19) / 20), high = most + most / 20;
    return "伤害" + std::to_string(low) + "到" + std::to_string(high);
  }
};

// Whom a skill is meant for, of those whom the player sees where it lands: friends, or anybody but them.
Units reached(const VariableController& unit, size_t slot, Vec2 cell, bool friends) {
  const std::vector<Vec2> area = unit.area(static_cast<int>(slot), cell);
  Units units = findAll<VariableController>();
  std::erase_if(units, [&](const Ref<VariableController>& other) {
    return other->players() != friends || other->fallen() || !other->seen() ||
           std::ranges::find(area, other->place()) == area.end();
  });
  return units;
}

// Leaps, summons and traps go to free cells.
bool needsNobody(const SkillAnimation& attack) {
  return attack.ISAttackWay == Motion::charge || attack.ISAttackWay == Motion::blink ||
         !attack.ZhaoHuanGameObject.empty() || (attack.ChiXuHitObject && attack.ChiXuHitShengChengJiLv > 100);
}

float healthLeft(const VariableController& unit) { return ratio(unit.health().CurrentHp, unit.health().MaxHp); }

}  // namespace

Ref<SkillAnimation> prospects::objectOf(const VariableController& unit, size_t slot) {
  const Ref<Object> from = battlefield().jiNengGuanLi.HuoQu(unit.SkillTag[slot]);
  return from ? from->get<SkillAnimation>() : nullptr;
}

bool prospects::reaches(const VariableController& unit, size_t slot, Vec2 cell, const VariableController& other) {
  const Ref<SkillAnimation> skill = objectOf(unit, slot);
  if (!skill || skill->IFRestore != other.players()) return false;
  const Ref<Object> tile = skill->ChiXuHitObject;
  // A trap under somebody is gone at once.
  const bool acts = skill->width > 0 || (tile && tile->get<ChiXuHit>()->LeiXing != "捕兽夹");
  const std::vector<Vec2> area = unit.area(static_cast<int>(slot), cell);
  return acts && std::ranges::find(area, other.place()) != area.end();
}

prospects::Obstacle prospects::inTheWay(const VariableController& unit, size_t slot, Vec2 cell) {
  const Ref<SkillAnimation> shot = objectOf(unit, slot);
  if (!shot || !shot->fliesStraight() || shot->CT || shot->IFRestore) return {};
  const bool alone = shot->widthAlone > 0 && unit.area(static_cast<int>(slot), cell).size() == 1;
  const float width = alone ? shot->widthAlone : shot->width;
  struct Body {
    Ref<VariableController> unit;
    BoxCollider::Box box;
    int stops = 0;
  };
  std::vector<Body> bodies;
  const Vec2 middle = (unit.place() + cell) / 2, half = (unit.place() - cell) / 2;
  const auto near = [&](Vec2 place) {
    const float aside = SkillAnimation::stray + (grid::cell + width) / 2;
    return std::abs(place.x - middle.x) < std::abs(half.x) + aside &&
           std::abs(place.y - middle.y) < std::abs(half.y) + aside;
  };
  for (const char* tag : {"Enemy", "SceneObject"}) {
    for (const Ref<Object>& object : findTagged(tag)) {
      const Ref<VariableController> other = object->get<VariableController>();
      const Ref<BoxCollider> box = object->get<BoxCollider>();
      if (other && box && near(object->worldPlace()) && !other->fallen() && other->seen())
        bodies.push_back({other, box->box()});
    }
  }
  int flights = 0, stopped = 0;
  for (const Vec2 aside : straying(distance(unit.place(), cell))) {
    const Vec2 way = cell + aside - unit.place();
    const int frames = static_cast<int>(framesIn(way.length() / shot->Speed));
    int arrives = frames + 1, first = never;
    Body* obstacle = nullptr;
    for (Body& body : bodies) {
      const int frame = touches(unit.place(), way / static_cast<float>(frames), frames, body.box, width);
      if (distance(body.unit->place(), cell) < 50) {
        arrives = std::min(arrives, frame);
      } else if (frame < first) {
        first = frame;
        obstacle = &body;
      }
    }
    ++flights;
    if (first >= arrives) continue;
    ++stopped;
    ++obstacle->stops;
  }
  if (stopped == 0) return {};
  return {std::ranges::max_element(bodies, {}, &Body::stops)->unit, stopped == flights};
}

prospects::Outlook prospects::outlook(const VariableController& unit, size_t slot, Vec2 cell,
                                      const VariableController* foe) {
  const Ref<SkillAnimation> skill = objectOf(unit, slot);
  const bool helps = skill && skill->IFRestore;
  const Units there = reached(unit, slot, cell, helps);
  if (helps && there.empty()) return {"那里没有我军，出手也白费", true};
  if (skill && skill->ISAttackWay == Motion::charge && cell == unit.place() && there.empty())
    return {unit.NameShow + "就站在那里，出手也白费", true};
  if (helps && skill->_state == "以逸待劳" && verbs::isReady(*there.front()))
    return {there.front()->NameShow + "还能行动，出手也白费", true};
  const Obstacle obstacle = inTheWay(unit, slot, cell);
  const Damage damage = foe ? Damage(unit, slot, *foe, obstacle) : Damage();
  // The first shots may fell what stands in the way of the others.
  if (obstacle.certain && damage.most == 0) return {obstacle.unit->NameShow + "挡在前面，打不到那里", true};
  std::string text = damage.text();
  const std::string risk = obstacle.unit                   ? "可能打中" + obstacle.unit->NameShow
                           : damage.fails && !text.empty() ? "可能落空"
                                                           : "";
  if (!text.empty() && !risk.empty()) text += "，";
  text += risk;
  const bool empty = there.empty() && skill && !needsNobody(*skill) && !DryRun().strikes(unit, slot, cell);
  return {empty && text.empty() ? "那里看不到敌人" : text, false, empty};
}

int prospects::stepsToCome(const VariableController& foe) {
  const DryRun dry;
  const VariableController& copy = dry.copyOf(foe);
  turns::change(true);
  return copy.Locomoyivity;
}

bool prospects::listens(const VariableController& foe) {
  return foe.side() == "Enemy" && foe.seen() && healthLeft(foe) <= 0.2f && !foe.health()._ifBoss &&
         !foe.ShiFouWeiQiXie && !foe.ShiFouWeiZhaoHuanDanWei && !foe.IfPlayerHero;
}

int prospects::persuasion(const VariableController& foe) {
  return static_cast<int>(std::floor((1 - healthLeft(foe)) * 50 + 10)) + 1;
}

Units prospects::listeners(const VariableController& unit) {
  Units foes = unitsOf("Enemy");
  std::erase_if(foes, [&](const auto& foe) { return distance(foe->place(), unit.place()) > 250 || !listens(*foe); });
  return foes;
}
