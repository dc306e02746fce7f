#include "battle/looks.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "combat/unit/variable_controller.h"
#include "platform/game.h"
#include "platform/scene/layout.h"
#include "platform/scene/markup.h"
#include "platform/utf8.h"
#include "roster/portraits.h"
#include "store/battle_kind.h"
#include "store/piece.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/settings.h"

namespace looks {

float stride() { return settings::doubleSpeed() == 1 ? 2000 : 1000; }

bool isPlayer(std::string_view tag) {
  constexpr std::string_view own[] = {"PLAYEY", "PLAYEY_DaTa", "ZhuJue", "ZhaoFeng"};
  return std::ranges::find(own, tag) != std::end(own);
}

namespace {

Picture picture(std::string_view name) {
  const std::string none = "ZhanChang/Null";
  return Game::current().pictures.find(name.empty() ? none : "ZhanChang/" + std::string(name), none);
}

}  // namespace

Picture figure(std::string_view tag) {
  const std::string name = pictureName(tag);
  const bool skin = name != Record(tag).text("NAME");
  // By its tag: of one name there are swordsmen, archers and riders.
  if (!isPlayer(tag)) return picture(skin ? name : tag.substr(0, tag.find("_DaTa")));
  // In a dungeon the player's own character holds what it fights with; in a campaign it dresses like its profession.
  if (kind::dungeon())
    return picture("玩家 " + GearRecord(memberGear(gearParts[0], 0).read().tag).type());
  if (skin) return picture(name);
  const std::string& profession = roster::Member(0).profession().get();
  return Game::current().pictures.find("paint:figure/vu+" + (profession.empty() ? "JianXia" : profession));
}

void fly(Image& building, bool ours) {
  const PictureSource* shown = building.picture.source();
  if (!shown || !shown->file.empty()) return;
  const char* color = ours ? " #3f7fa8" : " #b8402c";
  building.picture = Game::current().pictures.find("paint:figure/" + shown->emblem.shape + color);
}

const std::string& trade(const VariableController& unit) { return unit.Pro.empty() ? unit.NameShow : unit.Pro; }

Color onWood(Color color) { return legible(color, Game::current().theme.color("text")); }

namespace {
// Takes back in its time what is shown for a while.
class Brief : public Component {
 public:
  void end() { object().hide(); }
};
COMPONENT(Brief, end)
}  // namespace

void showFor(const Ref<Object>& object, float seconds) {
  if (!object) return;
  object->show();
  const Ref<Brief> known = object->get<Brief>();
  Brief& brief = known ? *known : object->add<Brief>();
  brief.cancel("end");
  if (seconds > 0) brief.after(seconds, "end");
}

bool hides(const Object& panel, Vec2 place) {
  constexpr float around = 60;  // the place is a cell, and the panel has buttons along its edge
  const Vec2 from = panel.toLocal(place), reach = panel.size / 2 + Vec2{around, around};
  return std::abs(from.x) < reach.x && std::abs(from.y) < reach.y;
}

bool giveWay(Object& panel, const std::vector<Vec2>& places, const Berth& usual, const Berth& other) {
  const auto lay = [&panel](const Berth& berth) {
    panel.layout->anchor = berth.anchor;
    panel.layout->at = berth.at;
    layOut(*panel.parent(), panel);
  };
  lay(usual);
  if (places.empty()) return false;
  std::vector<Vec2> cells, units;
  for (const char* tag : {"MoveGeZi", "AttackGeZi", "ScopeRangeGeZi"})
    for (const Ref<Object>& cell : findTagged(tag)) cells.push_back(cell->worldPlace());
  for (const char* tag : {"Player", "Enemy"})
    for (const Ref<Object>& unit : findTagged(tag)) units.push_back(unit->worldPlace());
  const auto hidden = [&] {
    const auto count = [&panel](const std::vector<Vec2>& all) {
      return std::ranges::count_if(all, [&panel](Vec2 place) { return hides(panel, place); });
    };
    return 100 * count(places) + 2 * count(units) + count(cells);
  };
  constexpr int little = 3;  // for so much, no panel jumps about
  const auto here = hidden();
  if (here <= little) return false;
  lay(other);
  if (hidden() < here - little) return true;
  lay(usual);
  return false;
}

float widthOf(std::string_view text) {
  float width = 0;
  while (!text.empty()) width += takeCharacter(text) < 0x80 ? 0.58f : 1.0f;
  return width;
}

Object& plate(Text& text, const std::vector<std::string>& lines) {
  float width = 0;
  text.text.clear();
  for (const std::string& line : lines) {
    text.text += (text.text.empty() ? "" : "\n") + line;
    width = std::max(width, widthOf(withoutMarkup(line)));
  }
  Object& panel = *text.object().parent();
  const LayoutRule& part = *text.object().layout;  // its edges take the rest
  panel.layout->width = {.units = (width + 0.5f) * text.size / part.width.share};
  panel.layout->height = {.units = static_cast<float>(lines.size()) * text.size * 1.3f / part.height.share};
  layOut(*panel.parent(), panel);
  panel.show();
  return panel;
}

void fitList(Object& panel, Object& list, Vec2 size) {
  constexpr float least = 120;
  LayoutRule &around = *panel.layout, &inside = *list.layout;
  around.width.units += size.x - std::exchange(inside.width.units, size.x);
  size.y = std::max(size.y, least);
  around.height.units += size.y - std::exchange(inside.height.units, size.y);
  layOut(*panel.parent(), panel);
}

void fitText(Object& panel, const Text& text) {
  const float width = text.object().size.x / text.size - 1;  // a line may break before its end
  float lines = 0;
  for (const MarkupLine& line : readMarkup(text.text, {})) {
    float letters = 0;
    for (const MarkupRun& run : line) letters += widthOf(run.text);
    lines += std::max(1.0f, std::ceil(letters / width));
  }
  constexpr float least = 130, around = 58;
  const float height = lines * text.size * 1.25f;
  text.object().layout->height = {.units = height};
  panel.layout->height = {.units = std::max(least, height + around)};
  layOut(*panel.parent(), panel);
}

}  // namespace looks
