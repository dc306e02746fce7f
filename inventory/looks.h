// How items and gear look, on every screen.
#pragma once

#include <array>
#include <string>
#include <string_view>

#include "platform/geometry.h"
#include "platform/object.h"
#include "platform/pictures/pictures.h"

// The icon of an item or a piece of gear, by its display name.
Picture thingPicture(std::string_view name);
// A name on a small card: on one line, or, when it would be too small there, on two that part where a word ends.
std::string onCard(const std::string& name);
// The colour of an item's quality word. Gear has worthOf (inventory/quality.h).
Color itemColor(std::string_view quality);
// The place of a weapon's type among the icons of such types; 7 for none, or for any other.
size_t weaponIcon(std::string_view type);
// Of eleven icons, its own and that of its family: 7 for staff and book, 8 for all others.
void showWeapon(const std::array<Ref<Object>, 11>& icons, std::string_view type);
// The account's copy of an heirloom as it is, or will be: a new one is not refined to the full.
std::string aboutHeirloom(std::string_view tag);
