// How people, gear and skills look on the screens of a battle.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/controls.h"
#include "platform/object.h"
#include "platform/pictures/pictures.h"

class VariableController;

namespace looks {

// The player's own character, whatever record it is under.
bool isPlayer(std::string_view tag);
// The small figure on the field.
Picture figure(std::string_view tag);

// How far a unit walks in a second.
float stride();

// Roofs and flags in the colour of a side.
void fly(Image& building, bool ours);

// What somebody is by trade. A few records name none; then their name says it.
const std::string& trade(const VariableController& unit);

// A colour as it can be read on the dark ground of panels.
Color onWood(Color color);

// What is told over the field: light enough for any ground.
inline constexpr Color yellow{255, 235, 4, 255}, red{255, 104, 84, 255}, green{122, 232, 92, 255},
    white{255, 255, 255, 255};

// Shows an object for a while, or for 0 until somebody hides it. Only the last wish counts.
void showFor(const Ref<Object>& object, float seconds);

// Where a panel lies on the screen, as in its file.
struct Berth {
  Vec2 anchor, at;
};
// Whether it lies over a cell of the field, or close to it.
bool hides(const Object& panel, Vec2 place);
// Lays a panel where it hides least of the field: these places count most, then everybody who stands there, then marked
// cells. Says whether that is the other berth; without places it is the usual one.
bool giveWay(Object& panel, const std::vector<Vec2>& places, const Berth& usual, const Berth& other);

// How wide a text is, in letters: figures are half as wide as signs.
float widthOf(std::string_view text);
// Shows lines on the plate that holds this text, which is no larger than they need.
Object& plate(Text& text, const std::vector<std::string>& lines);

// A panel with a list in it is as large as that needs; one with a text that begins under its head, as high as that, but no
// lower than its button.
void fitList(Object& panel, Object& list, Vec2 size);
void fitText(Object& panel, const Text& text);

// What a scene may lack.
inline void hide(const Ref<Object>& object) {
  if (object) object->hide();
}
inline void show(const Ref<Object>& object, bool on = true) {
  if (object) object->show(on);
}

}  // namespace looks
