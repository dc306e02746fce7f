#include "store/piece.h"

#include "platform/key.h"
#include "platform/store.h"
#include "store/bands.h"

// A pattern that is empty names nothing that this kind of place keeps.
struct Place::Keys {
  std::string_view tag, enhance, refine, trait, growth, grade, reforged = {}, newTrait = {};
};

namespace {

constexpr Place::Keys warehouseKeys = {
    "Grid_#", "Grid_#_QiangHua", "Grid_#_JingLian", "#_TeXing*", "#_*_ZengZhang", "", "#_XinTeXingWei", "#_XinTeXing"};
constexpr Place::Keys heroKeys = {
    "@_#", "@QiangHua_#", "@JingLian_#", "@_#_TeXing*", "@_#_*", "", "@_#_XinTeXingWei", "@_#_XinTeXing"};
constexpr Place::Keys bagKeys = {"DiLao_Grid_#",        "", "DiLao_Grid_#_JingLian", "DiLao_TeXing*_#", "#_*_ZengZhang",
                                 "DiLao_Grid_#_QUALITY"};
constexpr Place::Keys memberKeys = {"DiLao_@_#",        "",      "DiLao_@JingLian_#",
                                    "DiLao_@TeXing*_#", "@_#_*", "DiLao_@QUALITY_#"};
constexpr Place::Keys shopKeys = {
    "WuPinLan_#", "WuPinLanQiangHua_#", "WuPinLanJingLian_#", "WuPinLanTeXing*_#", "", ""};
constexpr Place::Keys dungeonShopKeys = {
    "DiLao_ZhuangBeiShangDian_NameTag_#", "", "DiLao_ZhuangBeiShangDian_JingLian_#",
    "DiLao_ZhuangBeiShangDian_TeXing*_#", "", "DiLao_ZhuangBeiShangDian_QUALITY_#"};
constexpr Place::Keys plainKeys = {
    "@", "@_QiangHua", "@_JingLian", "@_TeXing*", "@_*_ZengZhang", "", "@_XinTeXingWei", "@_XinTeXing"};
constexpr Place::Keys accountKeys = {"", "", "@_JingLian", "@_TeXing*", "", "", "@_XinTeXingWei", "@_XinTeXing"};

std::string keyOf(std::string_view pattern, std::string_view part, int number) {
  std::string key;
  for (const char sign : pattern) {
    if (sign == '#') {
      key += std::to_string(number);
    } else if (sign == '@') {
      key += part;
    } else {
      key += sign;
    }
  }
  return key;
}

constexpr std::array<std::string_view, 4> traitIndex = {"0", "1", "2", "3"};

}  // namespace

std::string Place::tag() const {
  return keys_->tag.empty() ? part_ : store().getString(keyOf(keys_->tag, part_, number_));
}

// Meets every number of a piece with its key, as far as the place keeps it.
template <class AnyPiece, class Visit>
void Place::eachNumber(AnyPiece& piece, Visit visit) const {
  const auto one = [&](std::string_view pattern, auto& number) {
    if (!pattern.empty()) visit(keyOf(pattern, part_, number_), number);
  };
  const auto several = [&](std::string_view pattern, const auto& details, auto& numbers) {
    if (pattern.empty()) return;
    const size_t star = pattern.find('*');
    const std::string before = keyOf(pattern.substr(0, star), part_, number_),
                      after = keyOf(pattern.substr(star + 1), part_, number_);
    for (size_t k = 0; k < numbers.size(); ++k) visit(Key(before, details[k], after), numbers[k]);
  };
  one(keys_->enhance, piece.enhance);
  one(keys_->refine, piece.refine);
  one(keys_->grade, piece.grade);
  one(keys_->reforged, piece.reforged);
  one(keys_->newTrait, piece.newTrait);
  several(keys_->trait, traitIndex, piece.traits);
  several(keys_->growth, growthCodes, piece.growth);
}

Piece Place::read() const {
  Piece piece;
  piece.tag = tag();
  eachNumber(piece, [](std::string_view key, int& value) { value = store().getInt(key); });
  return piece;
}

void Place::write(const Piece& piece) const {
  if (!keys_->tag.empty()) store().setString(keyOf(keys_->tag, part_, number_), piece.tag);
  eachNumber(piece, [](std::string_view key, int value) { store().setInt(key, value); });
}

Place warehouseCell(int cell) { return {warehouseKeys, "", cell}; }
Place heroGear(std::string_view part, int hero) { return {heroKeys, part, hero}; }
Place bagCell(int cell) { return {bagKeys, "", cell}; }
Place memberGear(std::string_view part, int member) { return {memberKeys, part, member}; }
Place shopLine(int line) { return {shopKeys, "", line}; }
Place dungeonShopLine(int line) { return {dungeonShopKeys, "", line}; }
Place accountCopy(std::string_view tag) { return {accountKeys, tag, 0}; }
Place pieceAt(std::string_view key) { return {plainKeys, key, 0}; }

void movePiece(const Place& from, const Place& to) {
  const Piece piece = from.read();
  from.clear();
  to.write(piece);
}

void swapPieces(const Place& a, const Place& b) {
  const Piece first = a.read();
  a.write(b.read());
  b.write(first);
}

int firstFree(Place (*place)(int), int count) {
  return firstSlot(count, [place](int number) { return place(number).empty(); });
}
