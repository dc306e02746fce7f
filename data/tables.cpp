#include "data/tables.h"

#include <map>
#include <memory>

#include "data/pool.h"
#include "data/rows.h"
#include "data/talks.h"
#include "platform/content.h"

const Table& table(std::string_view name) {
  static std::map<std::string, Table, std::less<>> tables;
  const std::string path = contentFile(name).string();
  auto found = tables.find(path);
  if (found == tables.end()) found = tables.try_emplace(path, name, readDataFile(name)).first;
  return found->second;
}

void writeTable(std::string_view name) { table(name).write(store()); }

void loadTables() {
  for (const std::string_view name : tableNames) table(name);
  for (const std::string_view name : {"new_game", "new_game_items", "new_character", "affinity", "chapter1_map",
                                      "chapter2_map", "chapter3_map", "chapter4_map", "chapter5_map",
                                      "protagonist"}) table(name);
  for (const std::string_view name :
       {"skill_objects", "services", "chapters", "difficulties", "exchange", "sign_in", "questions", "answers",
        "campaigns", "attack_forces", "run_rules", "run_difficulties", "dungeon_floors", "first_gear", "battle_words",
        "battle_talks", "lessons", "achievements", "talent_effects"}) {
    records(name);
  }
  loadPools();
  talks();
}

const Store& records(std::string_view name) {
  static std::map<const Table*, std::unique_ptr<const Store>> all;
  std::unique_ptr<const Store>& found = all[&table(name)];
  if (!found) {
    auto filled = std::make_unique<Store>();
    table(name).write(*filled);
    found = std::move(filled);
  }
  return *found;
}

const Store& skillObjects() {
  static const Store& objects = records("skill_objects");
  return objects;
}
