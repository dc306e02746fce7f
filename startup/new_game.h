// What a new player begins with.
#pragma once

// Empties the save and fills it for a new game: profile, items, and all tables.
void beginNewGame();

// The profile with its gifts, and the common items. The tables are written apart (startup/table_order.h).
void writeNewPlayer();
void writeNewItems();
