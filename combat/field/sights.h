// What a player sees of skills, explosions and lasting effects, as scenes/templates/skill-looks.xml puts it together.
// No rule reads any of it, and nothing here draws from the game's chance.
#pragma once

#include <string_view>

#include "platform/object.h"

namespace sights {

// One part of a look: "flies", "strikes", "hits" or "lies"; none where the look has no such part.
Ref<Object> find(std::string_view look, std::string_view part);

// Shows it at a place until it ends by itself; with a way, it points along that.
void show(const Ref<Object>& sight, Vec2 place, Vec2 way = {});
// Lets it point along a way, however the object is turned on which it stands.
void point(const Ref<Object>& sight, Vec2 way);
// Gives it to a template, whose copies will all look like this.
void wear(const Ref<Object>& sight, Object& object);

}  // namespace sights
