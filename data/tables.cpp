#include "data/tables.h"

#include <map>
#include <memory>
#include <set>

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
  const std::set<std::string_view> otherwiseRead = {"battle_maps", "modifiers", "pools", "sounds"};
  for (const std::string_view name : tableNames) table(name);  // also one whose file is missing
  for (const auto& [name, path] : contentFiles("data", {".tsv"}))
    if (!otherwiseRead.contains(name)) table(name);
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
