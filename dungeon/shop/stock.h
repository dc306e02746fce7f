// What the two shops of a floor have on their shelves. It is drawn when the floor is made, and stays until the next
// one.
#pragma once

namespace dungeon {

void stockGear();
void stockItems();

}  // namespace dungeon
