// All tables of the game, by the names of their files under data/. Each file is read once per start of the game.
#pragma once

#include <array>
#include <string>
#include <string_view>

#include "data/table.h"

// The tables that are written into the save at every start of the title and after a new game. Which operation writes
// which table, and in which order, stands in startup/table_order.h.
inline constexpr std::array<std::string_view, 23> tableNames = {
    "chapter1_units", "chapter2_units", "chapter3_units", "chapter4_units", "chapter5_units", "special_weapons",
    "basic_weapons",  "armour",         "accessories",    "skills",         "trainings",      "professions",
    "talents",        "recipes",        "materials",      "passives",       "heroes",         "beasts",
    "monsters",       "buildings",      "objects",        "consumables",    "traits"};

// Writes data/NAME.tsv into the current save: writeTable("heroes").
void writeTable(std::string_view name);

// Reads the tables, the pools and the talks now, so that a damaged one stops the start of the game: throws a DataError
// that says where.
void loadTables();

// The table as it stands in the file.
const Table& table(std::string_view name);

// A table that is only read and never saved, as records: Record(2, records("chapters")).text("story").
const Store& records(std::string_view name);

// What the object of each skill does in flight and on a hit.
//   Record(skill, skillObjects()).integer("copies")
const Store& skillObjects();
