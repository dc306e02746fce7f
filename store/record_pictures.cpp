// Every name in the tables has a picture: for a path without a file, the painter gets the words of the record that
// carries the name. Units also have one by their tags: bandits share a name, but neither weapons nor horses.
#include <algorithm>
#include <array>
#include <string>
#include <string_view>
#include <unordered_map>

#include "data/tables.h"
#include "platform/pictures/pictures.h"

namespace {

struct Words {
  std::string general, special, name;
};
using Names = std::unordered_map<std::string, Words>;

// For each name in one column of some tables, what two other columns say of it.
struct Source {
  std::string_view table, name, general, special;
  bool byTag = false;  // too
};

template <size_t count>
Names gather(const std::array<Source, count>& sources) {
  Names names;
  for (const Source& source : sources) {
    std::unordered_map<std::string_view, std::array<std::string_view, 3>> records;
    for (const Table::Entry& entry : table(source.table).entries()) {
      const std::string* text = entry.value ? std::get_if<std::string>(&*entry.value) : nullptr;
      if (!text) continue;
      auto& record = records[entry.tag];
      if (entry.column == source.name) record[0] = *text;
      if (entry.column == source.general) record[1] = *text;
      if (entry.column == source.special) record[2] = *text;
    }
    for (const std::string_view tag : table(source.table).tags()) {
      const auto& [name, general, special] = records[tag];
      if (name.empty()) continue;  // another table has it
      const Words words{std::string(general), std::string(special), std::string(name)};
      names.emplace(name, words);
      // After its first _ a tag says who rides: "ShanZei_QiBing".
      const size_t rest = std::min(tag.find('_'), tag.size());
      if (source.byTag)
        names.emplace(tag, Words{words.general, words.special + ' ' + std::string(tag.substr(rest)), words.name});
    }
  }
  return names;
}

const Names& units() {
  constexpr auto of = [](std::string_view table, std::string_view name = "{}_NAME:s") {
    return Source{table, name, "{}_WeaponType:s", "{}_PRO:s", name == "{}_NAME:s"};
  };
  static const Names names = gather(std::array{
      of("heroes"), of("beasts"), of("monsters"), of("buildings"), of("objects"), of("chapter1_units"),
      of("chapter2_units"), of("chapter3_units"), of("chapter4_units"), of("chapter5_units"),
      of("heroes", "{}_PiFu_1:s")});
  return names;
}

const Names& things() {
  constexpr auto gear = [](std::string_view table) { return Source{table, "Equip_{}:s", "{}_TYPE:s", ""}; };
  static const Names names = gather(std::array{
      gear("special_weapons"), gear("basic_weapons"), gear("armour"), gear("accessories"),
      Source{"materials", "{}_DaoJuNAME:s", "{}_KIND:s", ""}, Source{"consumables", "{}_DaoJuNAME:s", "{}_KIND:s", ""}});
  return names;
}

const Names& skills() {
  static const Names names = gather(std::array{Source{"skills", "Skill_{}:s", "{}_SKILLTYPE:s", "{}_Type:s"}});
  return names;
}

struct Family {
  std::string_view folder, kind;
  const Names& (*names)();  // none: the name itself says enough
  bool any;                 // also names that no table knows
};

// The last entry of a path is the name; longer folders stand first.
constexpr Family families[] = {
    {"TouXiang/", "portrait", units, true},
    {"ZhanChang/", "figure", units, true},
    {"QuanShenTu/", "full", units, true},
    {"SuoYouJueSePiFu/", "full", units, false},
    {"ZhuangBei/EQUIP/", "item", things, true},
    {"ZhuangBei/", "item", things, true},
    {"EQUIP/", "item", things, true},
    {"WuQi/", "item", things, false},
    {"JiNengImage/", "skill", skills, true},
    {"JiNeng/", "effect", nullptr, true},
    {"ZhuangTaiTuBiao/", "status", nullptr, true},
    {"TianQi/", "status", nullptr, true},
    {"ShiJian/", "status", nullptr, true},
    {"DiLaoJieDianImage/", "cell", nullptr, true},
    {"DiLaoQiTaImage/", "item", nullptr, true},
    {"JuDianBeiJing/", "scene", nullptr, true},
};

std::optional<Emblem> pictureOfRecord(std::string_view path) {
  for (const Family& family : families) {
    if (!path.starts_with(family.folder)) continue;
    std::string name(path.substr(family.folder.size()));
    if (name.empty()) return std::nullopt;
    const bool placeholder = name == "Null" || name == "NULL" || name == "null";
    const Names* names = family.names ? &family.names() : nullptr;
    const auto found = names ? names->find(name) : Names::const_iterator();
    const bool known = names && found != names->end();
    if (!known && !placeholder && !family.any) return std::nullopt;
    if (known) name = found->second.name;
    Emblem emblem = known ? emblemOf(family.kind, {found->second.general, found->second.special, name})
                          : emblemOf(family.kind, {name});
    // Only who is known has a seal on his portrait.
    if (!known && (placeholder || family.kind == "portrait")) emblem.sign.clear();
    return emblem;
  }
  return std::nullopt;
}

const bool taught = Pictures::addMaker(pictureOfRecord);

}  // namespace
