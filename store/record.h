// The records of the tables, read by their tag: Record("ZhaoYun").integer("ATK") reads the key ZhaoYun_ATK.
// What a record lacks reads as 0 or the empty text, and so does a record that does not exist.
#pragma once

#include <string>
#include <string_view>

#include "platform/key.h"
#include "platform/store.h"
#include "store/saved.h"

class Record {
 public:
  explicit Record(std::string_view tag, const Store& from = store()) : tag_(tag), from_(&from) {}
  explicit Record(int number, const Store& from = store()) : tag_(std::to_string(number)), from_(&from) {}

  const std::string& tag() const { return tag_; }
  int integer(std::string_view field) const { return from_->getInt(Key(tag_, "_", field)); }
  float number(std::string_view field) const { return from_->getFloat(Key(tag_, "_", field)); }
  const std::string& text(std::string_view field) const { return from_->getString(Key(tag_, "_", field)); }
  // One place of a list: integer("SKILL", 2) reads <tag>_SKILL_2.
  int integer(std::string_view field, int index) const { return from_->getInt(Key(tag_, "_", field, "_", index)); }
  const std::string& text(std::string_view field, int index) const {
    return from_->getString(Key(tag_, "_", field, "_", index));
  }
  bool has(std::string_view field) const { return from_->has(Key(tag_, "_", field)); }
  bool has(std::string_view field, int index) const { return from_->has(Key(tag_, "_", field, "_", index)); }

 private:
  std::string tag_;
  const Store* from_;
};

// Soldiers and animals are none.
inline bool isHero(const Record& unit) { return unit.integer("IFYX") == 1; }

// An active skill. Its fields are those of data/skills.tsv: SkillRecord(12).integer("CD").
class SkillRecord : public Record {
 public:
  using Record::Record;
  const std::string& name() const { return store().getString(Key("Skill_", tag())); }
  const std::string& description() const { return text("SCOPERANGEINTRODUCE"); }
  // Whether somebody who fights with this kind of weapon can use it.
  bool suits(std::string_view weaponType) const;
};

// A profession, whose keys end with its tag.
class ProfessionRecord {
 public:
  explicit ProfessionRecord(std::string_view tag) : tag_(tag) {}
  const std::string& name() const { return text("Name_ZhiYe_"); }
  const std::string& description() const { return text("JieShao_ZhiYe_"); }
  const std::string& weaponType() const { return text("WuQi_"); }
  const std::string& armourType() const { return text("HuJia_"); }
  bool mounted() const { return text("ZhiYeBiaoQian_") == "骑兵"; }
  // The k-th skill and passive that the profession gives; 0 ends the list.
  int skill(int k) const { return store().getInt(Key("JiNeng", k, "_", tag_)); }
  int passive(int k) const { return store().getInt(Key("BeiDong", k, "_", tag_)); }

 private:
  const std::string& text(std::string_view field) const { return store().getString(Key(field, tag_)); }
  std::string tag_;
};

// A piece of equipment as the tables describe it; what one copy adds to that is a Piece (store/piece.h).
class GearRecord : public Record {
 public:
  using Record::Record;
  const std::string& name() const { return store().getString(Key("Equip_", tag())); }
  const std::string& kind() const { return text("KIND"); }
  const std::string& type() const { return text("TYPE"); }
  const std::string& quality() const { return text("QUALITY"); }
  // Epic pieces, heirlooms and artifacts: never replaced by ordinary gear, and enhanced in larger steps.
  bool precious() const { return quality() == "史诗" || unique(); }
  // Heirlooms and artifacts, of which an account owns at most one copy each.
  bool unique() const { return quality() == "传承" || quality() == "神器"; }
  // Natural weapons and hides: they belong to their body.
  bool grown() const { return type() == "身体"; }
};

// A material, consumable, tool or currency item.
class ItemRecord : public Record {
 public:
  using Record::Record;
  const std::string& name() const { return text("DaoJuNAME"); }
  const std::string& kind() const { return text("KIND"); }
  const std::string& description() const { return text("DURGSTATE"); }
  SavedInt owned() const { return SavedInt(tag(), "_DURGQUANTITY"); }
};

// The texts of passives and equipment traits are "name:effect".
std::string_view passiveText(int passive);
std::string_view passiveName(int passive);
std::string_view traitText(int trait);
std::string_view traitName(int trait);
