#include "startup/table_order.h"

#include <initializer_list>

#include "data/tables.h"
#include "store/account.h"
#include "store/catalogue.h"
#include "store/formulas.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/warehouse.h"

namespace {

void writeAll(std::initializer_list<std::string_view> names) {
  for (const std::string_view name : names) writeTable(name);
}

// The account's own copy of a hero starts like the table's. It grows with the player, up to its caps.
void copyHero(const Record& hero, const std::string& copy) {
  SavedInt{copy} = 1;
  for (const char* field : {"NAME", "PRO", "WeaponType", "BodyType", "WEAPON", "BODY", "ACCESSORIES"})
    SavedText(copy, "_", field) = hero.text(field);
  for (const char* field : {"IFYX", "MHP", "ATK", "INT", "DEF", "MAC", "CS", "MOVE", "EXP", "NEXTEXP", "LV", "TSD",
                            "SS", "YONGJIN", "DaTu", "WEAPON_QiangHua", "BODY_QiangHua", "ACCESSORIES_QiangHua"})
    SavedInt(copy, "_", field) = hero.integer(field);
  for (const char* field : {"MHP", "ATK", "INT", "DEF", "MAC"}) account::limit(hero.tag(), field) = hero.integer(field);
}

// Completes a hero's own skills with those of its profession, in the table's record and in the account's copy.
void mergeSkills(const Record& hero, const std::string& copy) {
  std::array<int, roster::skillSlots> skills{};
  for (int k = 0; k < roster::skillSlots && hero.integer("SKILL", k) != 0; ++k)
    skills[static_cast<size_t>(k)] = hero.integer("SKILL", k);
  skills = YuZhiShuju::HuoQuZhiYeZhuDongJiNeng(hero.text("PRO"), skills);
  for (int k = 0; const int skill : skills) {
    if (skill == 0) break;  // a list ends at its first empty place
    SavedInt(hero.tag(), "_SKILL_", k) = skill;
    SavedInt(copy, "_SKILL_", k++) = skill;
  }

  std::array<int, roster::passiveSlots> passives{};
  for (int k = 0; int& passive : passives) passive = hero.integer("BeiDong", k++);
  passives = YuZhiShuju::HuoQuZhiYeBeiDongJiNeng(hero.text("PRO"), passives);
  for (int k = 0; const int passive : passives) {
    if (passive != 0) {
      SavedInt(hero.tag(), "_BeiDong_", k) = passive;
      SavedInt(copy, "_BeiDong_", k) = passive;
    }
    ++k;
  }
}

}  // namespace

void writeUnitsAndGear() {
  writeAll({"chapter1_units", "chapter2_units", "chapter3_units", "chapter4_units", "chapter5_units"});
  writeGear();
}

void writeTables() {
  // Professions stand before the heroes, whose skill lists they complete.
  writeAll({"skills", "trainings", "professions", "talents", "recipes", "materials", "passives", "heroes"});
  refreshHeroes();
  writeAll({"beasts", "monsters", "buildings", "objects", "consumables", "traits"});
}

void writeNewGameTables() {
  writeTables();
  writeUnitsAndGear();
  warehouse::capacity() = warehouse::allCells;
}

void writeGear() {
  writeAll({"special_weapons", "basic_weapons", "armour", "accessories"});
  heirlooms::rollFirstRefinements();
  GuDingShuJuHuoQu::ZhengLiZhuangBeiHuoQu();
}

void refreshHeroes() {
  roster::recruited("PLAYEY") = 1;
  for (const std::string& tag : GuDingShuJuHuoQu::GuDingShuJuHuoQuA_SuoYouYingXiongTag) {
    const Record hero(tag);
    const std::string copy = tag + "_DaTa";
    if (SavedInt(copy) == 0 || SavedInt(copy, "_MHP") == 0) copyHero(hero, copy);
    mergeSkills(hero, copy);
    SavedText(copy, "_JueSeJieShao") = hero.text("JueSeJieShao");
  }
}
