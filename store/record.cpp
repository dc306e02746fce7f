#include "store/record.h"

#include <algorithm>

namespace {
std::string_view beforeColon(std::string_view text) { return text.substr(0, text.find(':')); }
}  // namespace

std::string_view passiveText(int passive) { return store().getString(Key(passive, "_BeiDongJieShao")); }
std::string_view passiveName(int passive) { return beforeColon(passiveText(passive)); }
std::string_view traitText(int trait) { return store().getString(Key(trait, "_CiTiaoJieShao")); }
std::string_view traitName(int trait) { return beforeColon(traitText(trait)); }

bool SkillRecord::suits(std::string_view weaponType) const {
  constexpr std::string_view weapons[] = {"刀", "火器", "弓", "斧", "枪", "火炮", "剑"};
  const std::string& type = text("SKILLTYPE");
  return type == weaponType || std::ranges::find(weapons, type) == std::end(weapons);
}
