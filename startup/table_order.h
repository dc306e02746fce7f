// The order in which the tables reach the save. Every start of the title writes them all again, so that a change to a
// data file shows in every save; a new game writes them into the emptied save.
#pragma once

// A start of the title, in three steps:
//   1. what writeUnitsAndGear() writes, by the title's data object itself;
//   2. the fixes for older saves;
//   3. writeTables().
void writeUnitsAndGear();
void writeTables();

// A new game, on a save that was just emptied:
//   1. the new player's profile and items;
//   2. writeNewGameTables().
void writeNewGameTables();

// The equipment, with its first refinements and marks of ownership.
void writeGear();

// Brings every hero up to date after its table was written: merges the skills of its profession into its own, and takes
// the account's own copy of a hero that has none yet.
void refreshHeroes();
