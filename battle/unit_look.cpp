#include "battle/unit_look.h"

#include <algorithm>
#include <string>
#include <vector>

#include "battle/health_shadow.h"
#include "battle/looks.h"
#include "battle/move_controller.h"
#include "battle/unit_marks.h"
#include "combat/field/layers.h"
#include "combat/unit/set_state.h"
#include "combat/unit/statuses.h"
#include "combat/unit/variable_controller.h"
#include "platform/canvas.h"
#include "platform/game.h"
#include "platform/pictures/looks.h"
#include "store/record.h"

namespace {

enum class Team { ours, theirs, wild, thing };

Team teamOf(const VariableController& unit) {
  if (unit.side() == "SceneObject") return Team::thing;
  if (unit.ShiFouWeiZhongLiDanWei) return Team::wild;
  return unit.players() ? Team::ours : Team::theirs;
}

constexpr Color teamColors[] = {{86, 176, 232, 255}, {226, 78, 56, 255}, {236, 190, 74, 255}, {190, 178, 156, 255}};
constexpr std::string_view rings[] = {"paint:mark/ring #56b0e8", "paint:mark/ring #e24e38", "paint:mark/ring #ecbe4a",
                                      ""};

Picture picture(std::string_view path) { return Game::current().pictures.find(path); }

bool canAct(const VariableController& unit) {
  return unit.mayAct() && unit.players() && battlefield().DangQianXingDongFang;
}

bool chosen(const VariableController& unit) {
  const Ref<MoveController> move = findOne<MoveController>();
  return move && move->CurrentPlayer == unit.object();
}

// A few statuses have a sign but no name.
std::string signOf(int status) {
  if (status == Status::enchanting) return "paint:skill/wall #4a6a88";
  if (status == Status::judged) return "paint:skill/judge #b0862c";
  if (status == Status::bloodthirsty) return "paint:skill/blood #a03a30";
  const std::string_view name = statusTable[size_t(status)].name;
  return name.empty() ? std::string() : "ZhuangTaiTuBiao/" + std::string(name);
}

// Places on a unit are told in its own units: a cell is 100 wide.
struct Pen {
  Canvas& canvas;
  const Spot& spot;
  float opacity;
  float unit = spot.size.x / 100;

  Spot at(Vec2 middle, Vec2 size) const { return {spot.middle + Vec2{middle.x, -middle.y} * unit, size * unit}; }
  void fill(Vec2 middle, Vec2 size, Color color) const { canvas.fill(at(middle, size), color.faded(opacity)); }
  void put(std::string_view path, Vec2 middle, float size) const {
    if (const Picture shown = picture(path)) canvas.picture(shown, at(middle, {size, size}), Color{}.faded(opacity));
  }
  // A filling from the left, to the right of the weapon's badge.
  void bar(float y, float height, float part, Color color) const {
    constexpr float left = -30, width = 71;
    part = std::clamp(part, 0.0f, 1.0f);
    fill({left + part * width / 2, y}, {part * width, height}, color);
  }
};

}  // namespace

void UnitGround::onFrame() {
  Object& own = object();
  const bool fallen = own.tag() == "Untagged";
  if (place_ == own.place && fallen_ == fallen) return;
  place_ = own.place;
  fallen_ = fallen;
  constexpr float tall = 130;
  const VariableController& unit = *sibling<VariableController>();
  const bool towers = unit.ShiFouWeiJianZhu || own.tag() == "SceneObject" || (unit.Roal && unit.Roal->size.y > tall);
  own.order = fallen ? layers::fallen : towers ? layers::standing(own.place) : layers::unit(own.place);
  if (const Ref<Object>& signs = unit.health().XueTiaoLanTiao) signs->order = layers::signs - own.order;
}

void UnitGround::onDraw(Canvas& canvas, const Spot& spot, float opacity) {
  const VariableController& unit = *sibling<VariableController>();
  const Team team = teamOf(unit);
  const Ref<Object>& signs = unit.health().XueTiaoLanTiao;
  if (unit.fallen() || unit.health().CurrentHp <= 0 || team == Team::thing || (signs && !signs->shown())) return;
  const Pen pen{canvas, spot, opacity};
  if (unit.Roal && !unit.Roal->shown()) {
    if (team != Team::ours) return;
    // Hidden from the enemy, but not from its own side.
    const Object& figure = *unit.Roal;
    Spot shadow = pen.at(figure.place, figure.size);
    shadow.mirrored = figure.mirrored;
    if (const Ref<Image> image = figure.get<Image>(); image && image->picture)
      canvas.picture(image->picture, shadow, Color{150, 190, 150, 130}.faded(opacity));
  }
  if (canAct(unit)) pen.put("paint:mark/ready #ffe9a8", {0, -34}, 110);
  pen.put(rings[size_t(team)], {0, -34}, 100);
}

void UnitSigns::onFrame() {
  if (!shadow || !unit) return;
  const VariableController& who = *unit;
  const bool spent = !who.IsFire && !who.canWalk() && who.players() == battlefield().DangQianXingDongFang;
  if (who.WuQiTuBiao) who.WuQiTuBiao->tint = spent ? Color{128, 128, 128, 255} : Color{};
  // The player's own darken whole, a second after the last blow. A hit may colour them meanwhile.
  constexpr Color lit, dim{150, 150, 150, 255};
  const Tick now = Game::current().now();
  if (!spent || !who.players() || !who.Anim || who.Anim->integer("state") != SetState::IDLE) busy_ = now;
  const bool rests = now - busy_ > framesIn(1);
  const Ref<Image> figure = who.Roal ? who.Roal->get<Image>() : nullptr;
  if (figure && figure->tint == (rests ? lit : dim)) figure->tint = rests ? dim : lit;
  const PlayerHealth& body = who.health();
  shadow->value = ratio(body.CurrentHp, body.MaxHp);
  shadow->currentValue = std::max(shadow->currentValue, shadow->value);  // it does not fill up, it is full
}

void UnitSigns::onDraw(Canvas& canvas, const Spot& spot, float opacity) {
  if (!unit || unit->fallen() || !unit->seen()) return;
  const PlayerHealth& body = unit->health();
  const Team team = teamOf(*unit);
  const Pen pen{canvas, spot, opacity};
  const bool whole = body.CurrentHp >= body.MaxHp;
  if (team == Team::thing && (whole || body.MaxHp <= 1)) return;

  // All of it stays within the unit's cell: what is beyond belongs to a neighbour.
  const bool mana = body.MaxMp > 0 && team == Team::ours;
  const float height = mana ? 19 : 14, line = height - 57;
  pen.fill({5, height / 2 - 50}, {76, height}, {12, 9, 8, 230});
  if (shadow) pen.bar(line, 10, shadow->currentValue, {255, 240, 200, 255});
  pen.bar(line, 10, ratio(body.CurrentHp, body.MaxHp), teamColors[size_t(team)]);
  if (body.HuDun > 0) pen.bar(line + 3.5f, 3, ratio(body.HuDun, body.MaxHp), {240, 240, 250, 255});
  if (mana) pen.bar(-46, 3.5f, ratio(body.CurrentMp, body.MaxMp), {86, 98, 176, 255});

  if (canAct(*unit)) {
    // In a crowd most can do both, and shine: large is only what is left of it, and what the chosen one can do.
    const bool walks = unit->canWalk(), strikes = unit->IsFire;
    const float size = walks && strikes && !chosen(*unit) ? 15 : 22, aside = 47 - size / 2, up = size / 2 - 31;
    if (walks) pen.put("paint:skill/boot #2f6f58", {-aside, up}, size);
    if (strikes) pen.put("paint:skill/cross #8f3a2c", {aside, up}, size);
  }
  const bool leads = body._ifBoss || body._ifPalyerBoss;
  if (leads) pen.put("paint:item/crown", {35, 38}, 27);
  // What ails or helps it, down the left side and then up the right one.
  constexpr Vec2 places[] = {{-39, 40}, {-39, 21}, {-39, 2}, {39, 2}, {39, 21}, {39, 40}};
  size_t shown = 0;
  for (int status = 0; status < Status::count && shown < (leads ? 4 : 6); ++status) {
    const std::string sign = unit->_state[size_t(status)] > 0 ? signOf(status) : std::string();
    if (!sign.empty()) pen.put(sign, places[shown++], 18);
  }
}

void BattleMap::onDraw(Canvas& canvas, const Spot& spot, float opacity) {
  const Battlefield& field = battlefield();
  const Vec2 cells{static_cast<float>(field.mapW), static_cast<float>(field.mapH)};
  const float cell = std::min(spot.size.x / cells.x, spot.size.y / cells.y);
  const auto at = [&](Vec2 world) {
    const Vec2 from = (world / 100) - (cells - Vec2{1, 1}) / 2;
    return spot.middle + Vec2{from.x, -from.y} * cell;
  };
  canvas.fill({spot.middle, cells * cell}, Color{40, 34, 28, 200}.faded(opacity));
  for (const Ref<VariableController>& unit : findAll<VariableController>()) {
    if (unit->fallen() || !unit->object().active() || !unit->seen()) continue;
    const Team team = teamOf(*unit);
    const float size = team == Team::thing ? 0.7f : 1.1f;
    // To eyes that see no red, a foe is brown: trees have to be darker than he.
    const Color color = team == Team::thing ? Color{80, 71, 59, 255} : teamColors[size_t(team)];
    canvas.fill({at(unit->place()), Vec2{size, size} * cell}, color.faded(opacity));
  }
  // The edge of what the camera sees.
  const View view = Game::current().view();
  const Vec2 half = view.half();
  const Vec2 from = at(view.middle + Vec2{-half.x, half.y}), to = at(view.middle + Vec2{half.x, -half.y});
  const Vec2 low{std::max(from.x, spot.middle.x - cells.x * cell / 2),
                 std::max(from.y, spot.middle.y - cells.y * cell / 2)};
  const Vec2 high{std::min(to.x, spot.middle.x + cells.x * cell / 2),
                  std::min(to.y, spot.middle.y + cells.y * cell / 2)};
  const Color line = Color{243, 233, 210, 200}.faded(opacity);
  const Vec2 middle = (low + high) / 2, size = high - low;
  const float thin = std::max(1.0f, cell / 5);
  for (const float y : {low.y, high.y}) canvas.fill({{middle.x, y}, {size.x, thin}}, line);
  for (const float x : {low.x, high.x}) canvas.fill({{x, middle.y}, {thin, size.y}}, line);
}

// --- What a unit looks and sounds like ----------------------------------------------------------------------------

namespace {

struct Kind {
  std::string voice, steps, clips;
};

Kind kindOf(const Look& look, const Record& record) {
  const auto part = [&look](std::string_view name) {
    const auto found = look.find(name);
    return found == look.end() ? std::string_view() : std::string_view(found->second);
  };
  const auto oneOf = [](std::string_view word, std::initializer_list<std::string_view> words) {
    return std::ranges::find(words, word) != words.end();
  };
  const std::string& profession = record.text("PRO");
  const std::string& weapon = record.text("WeaponType");
  const std::string shoots = oneOf(weapon, {"弓", "火器", "火枪", "火炮", "投石器"}) ? "figure-shoots"
                             : oneOf(weapon, {"杖", "兵书"})                 ? "figure-casts"
                                                                             : "figure";
  if (!part("beast").empty()) {
    if (oneOf(profession, {"ShiTou", "BaoXiang"})) return {"thing", "", "figure-still"};
    if (oneOf(profession, {"JianTa", "DiaoLou", "BingYing", "LiangCang", ""}))
      return {"building", "", "figure-still"};
    if (oneOf(profession, {"TouShiChe", "HuoPao", "JiQi"}) || record.tag() == "NuChe")
      return {"machine", "wheels", "figure-still"};
    if (profession == "Niao" || profession == "ShiXueMoFu") return {"bird", "wings", shoots};
    if (profession == "Yu") return {"fish", "crawl", shoots};
    if (profession == "ShiLaiMu") return {"slime", "crawl", shoots};
    if (profession == "Long") return {"dragon", "giant", shoots};
    if (profession == "DongWu") return {"beast", "paws", shoots};
    return {"monster", "giant", shoots};
  }
  const std::string_view mount = part("mount");
  const bool armoured = oneOf(part("body"), {"plate", "heavy", "samurai"});
  // Some faces belong to men and women, or to boys and girls.
  const bool woman =
      oneOf(part("hair"), {"long", "hime", "bob", "ponytail", "updo", "wavy", "braid", "buns", "twintails"});
  const std::string voice = oneOf(profession, {"WangLing", "XiXueGui"}) ? "undead"
                            : oneOf(profession, {"EMo", "YaoWu"})       ? "demon"
                            : woman                                     ? "woman"
                                                                        : "man";
  const std::string steps = mount.ends_with("horse") ? "horse" : !mount.empty() ? "paws" : armoured ? "armour" : "feet";
  return {voice, steps, shoots};
}

}  // namespace

void dressUnit(Object& object, std::string_view tag) {
  Game& game = Game::current();
  const Record record(tag);
  VariableController& unit = *object.get<VariableController>();
  const float health = static_cast<float>(record.integer("MHP"));
  // Great beasts and towers are larger than men.
  const float size = 104 + std::clamp((health - 260) / 4, 0.0f, 90.0f);
  Object& figure = *object.child("figure");
  figure.size = {size, size};
  figure.place = {0, size / 2 - 44};
  const Picture shown = looks::figure(tag);
  figure.get<Image>()->picture = shown;

  const Look look = shown && shown.source()->file.empty()
                        ? Looks::people().find("person " + shown.source()->emblem.shape, shown.source()->emblem.variant)
                        : Look();
  const Kind kind = kindOf(look, record);
  figure.get<Animator>()->setClips(game.animations.find(kind.clips));
  const auto clips = [&](std::string_view occasion) {
    std::vector<Clip> found;
    for (const char* number : {"", "2"}) {
      const Clip clip = game.sounds.find("unit/" + kind.voice + "/" + std::string(occasion) + number);
      if (clip) found.push_back(clip);
    }
    return found;
  };
  unit.AttackRoleSound = clips("attack");
  unit.RoleSound = clips("ready");
  unit.RoleDeadeSound = clips("fall");
  unit.health().DamageSound = clips("hurt");
  if (!kind.steps.empty()) unit.RoleMoveSound = game.sounds.find("steps/" + kind.steps);
  markUnit(object, kind.voice, kind.steps == "wings");
}

COMPONENT(UnitGround)
COMPONENT(UnitSigns, unit)
COMPONENT(BattleMap)
