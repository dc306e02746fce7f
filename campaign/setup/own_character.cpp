#include "campaign/setup/own_character.h"

#include "data/tables.h"
#include "platform/random.h"
#include "store/record.h"

namespace ownCharacter {

namespace {

constexpr std::string_view tag = "PLAYEY_DaTa";
constexpr std::string_view attributes[] = {"MHP", "ATK", "INT", "DEF", "MAC"};
constexpr float limitFactor = 1.2f;

template <class Piece>
SavedInt number(const Piece& field) {
  return SavedInt(tag, "_", field);
}

void learn(int skill) {
  for (int place = 0; place < 4; ++place) {
    const SavedInt known(tag, "_SKILL_", place);
    if (known == 0) {
      known = skill;
      return;
    }
  }
}

}  // namespace

void begin() {
  playerName() = "vu";
  writeTable("new_character");
}

void answer(int question, int choice) {
  const Record given(Key(question, "_", choice), records("answers"));
  for (const std::string_view attribute : attributes) {
    number(attribute) += rng().between(given.integer(attribute, 0), given.integer(attribute, 1));
  }
  for (const std::string_view field : {"WeaponType", "WEAPON", "BODY", "ACCESSORIES"}) {
    if (given.has(field)) SavedText(tag, "_", field) = given.text(field);
  }
  for (const std::string_view field : {"DangQianPiFu", "SKILL_0", "SKILL_1", "BeiDong_0", "BeiDong_1"}) {
    if (given.has(field)) number(field) = given.integer(field);
  }
  if (given.has("learns")) learn(given.integer("learns"));
}

void finish() {
  SavedText(tag, "_NAME") = playerName();
  for (const std::string_view attribute : attributes) {
    const int value = number(attribute);
    account::limit("PLAYEY", attribute) = partOf(value, limitFactor);
    SavedInt("PLAYEY_", attribute) = value;  // what he began with: items that raise his limits go by it
  }
}

Memory::Memory() {
  for (const Table::Entry& entry : table("new_character").entries()) {
    const bool isText = std::holds_alternative<std::string>(*entry.value);
    values_.emplace_back(entry.key, isText ? Store::Value(store().getString(entry.key)) : store().getInt(entry.key));
  }
}

void Memory::restore() const {
  for (const auto& [key, value] : values_) {
    if (const auto* text = std::get_if<std::string>(&value)) store().setString(key, *text);
    else store().setInt(key, std::get<int32_t>(value));
  }
}

}  // namespace ownCharacter
