#include "combat/attributes/modifiers.h"

#include <algorithm>
#include <map>
#include <string>
#include <unordered_map>
#include <variant>
#include <vector>

#include "combat/attributes/calculator.h"
#include "data/rows.h"
#include "platform/numbers.h"
#include "store/battle.h"
#include "store/dungeon.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/run.h"

namespace modifiers {
namespace {

using Who = JueSeShuXingGuanLi;

// --- Conditions ---------------------------------------------------------------------------------------------------

const std::string& gearType(const std::string& tag) { return GearRecord(tag).type(); }
const std::string& atPosition(int position) {
  return roster::Member(roster::formation(position)).tag().get();
}
constexpr int partnerPlaces = 10;
const std::string& fighter(int place, bool underground = kind::dungeon()) {
  return underground ? dungeon::Member{place}.tag().get() : atPosition(place);
}

// What a condition asks about is one text, any of several texts, or a number.
using TextOf = const std::string& (*)(const Who&);
using NumberOf = int (*)(const Who&);
struct AnyOf {
  const std::string& (*text)(const Who&, int place);
  int places;
};
using Subject = std::variant<TextOf, NumberOf, AnyOf>;

const std::map<std::string_view, Subject> subjects = {
    {"armour", TextOf([](const Who& w) -> const std::string& { return w.Bodytag; })},
    {"accessory", TextOf([](const Who& w) -> const std::string& { return w.Accessoriestag; })},
    {"worn", AnyOf{[](const Who& w, int part) -> const std::string& { return part ? w.Bodytag : w.Weapontag; }, 2}},
    {"weapon_type", TextOf([](const Who& w) -> const std::string& { return gearType(w.Weapontag); })},
    {"armour_type", TextOf([](const Who& w) -> const std::string& { return gearType(w.Bodytag); })},
    {"accessory_type", TextOf([](const Who& w) -> const std::string& { return gearType(w.Accessoriestag); })},
    {"armour_kind", TextOf([](const Who& w) -> const std::string& { return GearRecord(w.Bodytag).kind(); })},
    {"own_weapon_type",
     TextOf([](const Who& w) -> const std::string& { return Record(w.JS_NameTag).text("WeaponType"); })},
    {"hero", TextOf([](const Who& w) -> const std::string& { return w.JS_NameTag; })},
    {"side", TextOf([](const Who& w) -> const std::string& {
       static const std::string player = "player", enemy = "enemy";
       return w.playersSide() ? player : enemy;
     })},
    {"battle", TextOf([](const Who&) -> const std::string& { return kind::word().get(); })},
    {"day", TextOf([](const Who&) -> const std::string& { return run::daylight().get(); })},
    {"enemy_faction", TextOf([](const Who&) -> const std::string& { return battle::power().get(); })},
    {"partner", AnyOf{[](const Who&, int place) -> const std::string& { return fighter(place); }, partnerPlaces}},
    {"partner_or_adviser", AnyOf{[](const Who&, int place) -> const std::string& { return fighter(place); }, 11}},
    {"in_formation", AnyOf{[](const Who&, int place) -> const std::string& { return atPosition(place); }, 10}},
    {"level", NumberOf([](const Who& w) { return w.JS_LV; })},
    {"base_move", NumberOf([](const Who& w) { return w.YiDong; })},
    {"kills", NumberOf([](const Who& w) { return w.JS_ShaDiShu; })},
    {"trained", NumberOf([](const Who& w) { return int{w.trained}; })},
};

struct Condition {
  Subject subject;
  std::string saved;  // a key of the save instead of a subject
  std::string compare;
  std::vector<std::string> words;
  int number = 0;

  bool holds(const Who& who) const {
    if (!saved.empty()) return compares(store().getInt(saved));
    if (const auto* value = std::get_if<NumberOf>(&subject)) return compares((*value)(who));
    bool found = false;
    if (const auto* text = std::get_if<TextOf>(&subject)) {
      found = among((*text)(who));
    } else {
      const AnyOf& any = std::get<AnyOf>(subject);
      for (int place = 0; place < any.places && !found; ++place) found = among(any.text(who, place));
    }
    return found == (compare == "=");
  }

 private:
  bool among(const std::string& text) const { return std::ranges::find(words, text) != words.end(); }
  bool compares(int value) const {
    if (compare == "=") return value == number;
    if (compare == "!=") return value != number;
    if (compare == ">=") return value >= number;
    if (compare == "<=") return value <= number;
    return compare == ">" ? value > number : value < number;
  }
};

// --- Effects ------------------------------------------------------------------------------------------------------

using Grant = int (*)(Who&, int);
using Target = std::variant<Attribute, int Who::*, float Who::*, bool Who::*, Grant>;

const std::map<std::string_view, Target> targets = {
    {"ATK", Attribute::ATK},
    {"INT", Attribute::INT},
    {"DEF", Attribute::DEF},
    {"MAC", Attribute::MAC},
    {"CS", Attribute::CS},
    {"HP", Attribute::HP},
    {"MP", Attribute::MP},
    {"MOVE", Attribute::MOVE},
    {"strength", &Who::WuLi},
    {"intellect", &Who::ZhiLi},
    {"toughness", &Who::WuFang},
    {"warding", &Who::MoFang},
    {"sight", &Who::ShiYe},
    {"damage", &Who::TFShangHaiZengJiaLv},
    {"physical_guard", &Who::TFWuShangJianMianLv},
    {"magic_guard", &Who::TFFaShangJianMianLv},
    {"critical_damage", &Who::BaoJiShangHaiJiaCheng},
    {"lifesteal", &Who::JS_XiXueLv},
    {"experience", &Who::TFExpHuoQu},
    {"loot", &Who::JS_DiaoBaoLv},
    {"reflection_immunity", &Who::JS_FanShangMianYi},
    {"mana_rate", &Who::JS_FaLiXiaoHaoLv},
    {"hp_per_turn", &Who::JS_HpHuiFu},
    {"mp_per_turn", &Who::JS_MpHuiFu},
    {"resistance", &Who::JS_YiChangZhuangTaiDiKang},
    {"reach", &Who::JS_EWaiGongJiJuLi},
    {"area", &Who::JS_EWaiGongJiFanWei},
    {"counter_reach", &Who::JS_FanJiJuLiZengJia},
    {"mana_cost", &Who::JS_FaLiXiaoHaoLiang},
    {"leadership", &Who::JS_EWaiTongShuaiDian},
    {"boss", &Who::JS_Boss},
    {"two_weapons", &Who::JS_ShuangWuQi},
    {"shield", &Who::JS_ChiDun},
    {"immobile", &Who::JS_YiDongShouXianDanWei},
    {"watchful", &Who::JS_QuanJuXiaoGuo},
    {"any_weapon", &Who::JS_QuanWuQiLeiXing},
    {"any_armour", &Who::JS_QuanHuJiaLeiXing},
    {"swims", &Who::JS_ShuiShiYing},
    {"flies", &Who::JS_FeiXing},
    {"rides", &Who::JS_QiBing},
    {"no_level_cap", &Who::JS_ShengJiWuXian},
    {"unblocked", &Who::JS_WuShiZuDang},
    {"skill", Grant([](Who& w, int skill) { return w.grantSkill(skill); })},
    {"new_skill", Grant([](Who& w, int skill) { return w.grantSkill(skill, true); })},
    {"passive", Grant([](Who& w, int passive) { return w.grantPassive(passive); })},
    {"new_passive", Grant([](Who& w, int passive) { return w.grantPassive(passive, true); })},
    {"bond_skill", Grant([](Who& w, int skill) { return w.JS_JiNengDaiHao[w.bondSlot] = skill; })},
};

struct Effect {
  Target target;
  Source source = Source::BD;
  std::string skillType;  // for reach and power of one type of skills
  bool power = false;
  char operation = '+';
  float base = 0, perLevel = 0;

  void apply(Who& who) const {
    const float amount = perLevel == 0 ? base : static_cast<float>(who.JS_LV) * perLevel + base;
    if (!skillType.empty()) return raiseSkills(who, amount);
    if (const auto* attribute = std::get_if<Attribute>(&target))
      return put(who.part(source, *attribute), whole(amount));
    if (const auto* number = std::get_if<int Who::*>(&target)) return put(who.*(*number), whole(amount));
    if (const auto* rate = std::get_if<float Who::*>(&target)) return put(who.*(*rate), amount);
    if (const auto* flag = std::get_if<bool Who::*>(&target)) {
      who.*(*flag) = amount != 0;
    } else {
      std::get<Grant>(target)(who, whole(amount));
    }
  }

 private:
  template <class T>
  void put(T& value, T amount) const {
    if (operation == '=') {
      value = amount;
    } else if constexpr (std::is_same_v<T, int>) {
      value = saturatingAdd(value, amount);
    } else {
      value += amount;
    }
  }
  void raiseSkills(Who& who, float amount) const {
    for (size_t slot = 0; slot < (power ? 12u : 13u); ++slot) {
      const int skill = who.JS_JiNengDaiHao[slot];
      if (skill == 0 || SkillRecord(skill).text("SKILLTYPE") != skillType) continue;
      if (power) {
        who.JS_JiNengEWaiWeiLi[slot] += amount;
      } else {
        who.JS_JiChuGongJiJuLiZengJia[slot] += whole(amount);
      }
    }
  }
};

// --- The file -----------------------------------------------------------------------------------------------------

struct Row {
  std::vector<Condition> when;
  std::vector<Effect> effects;
};
struct Rule {
  std::vector<Condition> needs;
  std::vector<Row> rows;
};

const std::map<std::string_view, Source> sources = {
    {"bond", Source::BD},    {"affinity", Source::BD}, {"training", Source::BuDui}, {"profession", Source::ZhiYe},
    {"event", Source::ZBTX}, {"trait", Source::ZBTX},  {"passive", Source::BD},
};

struct Hash {
  using is_transparent = void;
  size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};

class File {
 public:
  File() : text_(readDataFile("modifiers")), rows_("modifiers", text_) {
    while (rows_.next()) {
      const auto& cells = rows_.cells();
      const auto source = sources.find(cells[0]);
      if (source == sources.end()) rows_.fail(0, "unknown kind " + quoted(cells[0]));
      const auto [place, added] = rules.try_emplace(std::string(Key(cells[0], "/", cells[1]).view()));
      Rule& rule = place->second;
      if (added) {
        order[std::string(cells[0])].push_back(&rule);
        rule.needs = conditions(2, cells[2]);
      } else if (!cells[2].empty()) {
        rows_.fail(2, "only the first row of an id says what it needs");
      }
      Row row{conditions(3, cells[3]), effects(4, cells[4], source->second)};
      if (!row.effects.empty()) rule.rows.push_back(std::move(row));
    }
  }

  const Rule* find(std::string_view of, std::string_view id) const {
    const auto found = rules.find(Key(of, "/", id).view());
    return found == rules.end() ? nullptr : &found->second;
  }

  std::unordered_map<std::string, Rule, Hash, std::equal_to<>> rules;
  std::map<std::string, std::vector<const Rule*>, std::less<>> order;

 private:
  template <class Number>
  Number number(size_t column, std::string_view text) const {
    const auto value = numberIn<Number>(text);
    if (!value) rows_.fail(column, quoted(text) + " is no number");
    return *value;
  }

  std::vector<Condition> conditions(size_t column, std::string_view cell) const {
    std::vector<Condition> list;
    while (!cell.empty()) {
      const std::string_view word = cutOff(cell, ' ');
      const size_t at = word.find_first_of("=!<>");
      if (at == word.npos) rows_.fail(column, quoted(word) + " compares nothing");
      const std::string_view subject = word.substr(0, at);
      std::string_view value = word.substr(at + 1);
      Condition condition;
      condition.compare = word.substr(at, value.starts_with('=') ? 2 : 1);
      if (condition.compare.size() == 2) value.remove_prefix(1);
      const auto known = subjects.find(subject);
      if (subject.starts_with("saved.")) {
        condition.saved = subject.substr(6);
      } else if (known == subjects.end()) {
        rows_.fail(column, "unknown condition " + quoted(subject));
      } else {
        condition.subject = known->second;
      }
      if (!condition.saved.empty() || std::holds_alternative<NumberOf>(condition.subject)) {
        condition.number = number<int>(column, value);
      } else {
        while (!value.empty()) condition.words.emplace_back(cutOff(value, '|'));
      }
      list.push_back(std::move(condition));
    }
    return list;
  }

  std::vector<Effect> effects(size_t column, std::string_view cell, Source source) const {
    std::vector<Effect> list;
    while (!cell.empty()) {
      std::string_view word = cutOff(cell, ' ');
      const size_t at = word.find_first_of("+-=");
      if (at == word.npos) rows_.fail(column, quoted(word) + " has no amount");
      std::string_view name = word.substr(0, at);
      Effect effect;
      effect.source = source;
      effect.operation = word[at];
      if (name.starts_with("talent_")) {
        effect.source = Source::TF;
        name.remove_prefix(7);
      }
      if (const size_t colon = name.find(':'); colon != name.npos) {
        effect.power = name.substr(0, colon) == "power";
        effect.skillType = name.substr(colon + 1);
        name = name.substr(0, colon);
        if (!effect.power && name != "reach") rows_.fail(column, quoted(name) + " has no types");
      } else if (const auto known = targets.find(name); known != targets.end()) {
        effect.target = known->second;
      } else {
        rows_.fail(column, "unknown effect " + quoted(name));
      }
      std::string_view amount = word.substr(at + 1);
      const size_t more = amount.find_first_of("+-");
      effect.base = number<float>(column, amount.substr(0, more));
      if (more != amount.npos) {
        if (!amount.ends_with('L')) rows_.fail(column, quoted(word) + " should end with L");
        effect.perLevel = number<float>(column, amount.substr(more + 1, amount.size() - more - 2));
      }
      if (effect.operation == '-') {
        effect.base = -effect.base;
        effect.perLevel = -effect.perLevel;
      }
      list.push_back(std::move(effect));
    }
    return list;
  }

  std::string text_;
  Rows rows_;
};

const File& file() {
  static const File loaded;
  return loaded;
}

bool holds(const std::vector<Condition>& conditions, const Who& who) {
  return std::ranges::all_of(conditions, [&who](const Condition& condition) { return condition.holds(who); });
}

bool apply(Who& who, const Rule* rule) {
  if (!rule || !holds(rule->needs, who)) return false;
  for (const Row& row : rule->rows) {
    if (!holds(row.when, who)) continue;
    for (const Effect& effect : row.effects) effect.apply(who);
  }
  return true;
}

}  // namespace

bool apply(Who& who, std::string_view of, std::string_view id) { return apply(who, file().find(of, id)); }
bool apply(Who& who, std::string_view of, int id) { return apply(who, of, std::to_string(id)); }

void applyAll(Who& who, std::string_view of) {
  for (const Rule* rule : file().order.find(of)->second) apply(who, rule);
}

bool ready(const Who& who, std::string_view of, int id) {
  const Rule* rule = file().find(of, std::to_string(id));
  return !rule || holds(rule->needs, who);
}

bool fightsAlong(std::string_view tag) {
  const bool underground = dungeon::isMember(tag);
  for (int place = 0; place < partnerPlaces; ++place)
    if (fighter(place, underground) == tag) return true;
  return false;
}

std::vector<Bond> bondsOf(std::string_view hero) {
  std::vector<Bond> bonds;
  const Rule* rule = file().find("bond", hero);
  if (!rule) return bonds;
  for (const Row& row : rule->rows) {
    const Who before;
    Who after;
    Bond bond;
    bool counts = true;  // some only count in a dungeon, or only outside
    for (const Condition& condition : row.when) {
      const bool met = condition.holds(after);
      if (!std::holds_alternative<AnyOf>(condition.subject)) {
        counts = counts && met;
        continue;
      }
      bond.partners.push_back(condition.words);
      bond.holds = bond.holds && met;
    }
    if (!counts) continue;
    for (const Effect& effect : row.effects) effect.apply(after);
    bond.damage = after.TFShangHaiZengJiaLv - before.TFShangHaiZengJiaLv;
    bond.physicalGuard = after.TFWuShangJianMianLv - before.TFWuShangJianMianLv;
    bond.skill = after.JS_JiNengDaiHao[after.bondSlot];
    bond.passive = *std::ranges::max_element(after.JS_BeiDongTag);
    bonds.push_back(std::move(bond));
  }
  return bonds;
}

}  // namespace modifiers
