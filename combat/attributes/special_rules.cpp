// Traits and passives that do more than add or set numbers. All others are rows of data/modifiers.tsv.
#include <algorithm>
#include <utility>

#include "combat/attributes/calculator.h"
#include "combat/attributes/modifiers.h"
#include "platform/numbers.h"
#include "platform/random.h"
#include "store/account.h"
#include "store/battle_kind.h"
#include "store/dungeon.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/run.h"
#include "store/saved.h"
#include "store/warehouse.h"

namespace {

using Who = JueSeShuXingGuanLi;

const std::string& skillType(int skill) { return SkillRecord(skill).text("SKILLTYPE"); }
const std::string& element(int skill) { return SkillRecord(skill).text("DAMAGEATTRIBUTES"); }

// What an attribute has come to so far, without talents, training and traits: some rules add a part of it.
int soFar(const Who& who, Attribute attribute) {
  const float level = static_cast<float>(who.JS_LV);
  const auto grown = [level](int base, float perLevel) {
    return whole(static_cast<float>(base) / 100 * perLevel * level);
  };
  int own = 0;
  switch (attribute) {
    case Attribute::ATK: own = grown(who.WuLi, 10); break;
    case Attribute::INT: own = grown(who.ZhiLi, 10); break;
    case Attribute::DEF: own = grown(who.WuFang, 5); break;
    case Attribute::MAC: own = grown(who.MoFang, 5); break;
    case Attribute::HP:
      own = Record(who.JS_NameTag).integer("MHP") + whole(static_cast<float>(who.ShengMing) / 255 * 35 * level);
      break;
    case Attribute::MP: own = whole(static_cast<float>(who.WuLi) * 1.5f + static_cast<float>(who.ZhiLi) * 1.5f); break;
    default: own = Record(who.JS_NameTag).integer("CS");
  }
  int64_t sum = own;
  for (const Source source : {Source::ZhiYe, Source::NanDu, Source::BD, Source::Equip})
    sum += who.part(source, attribute);
  return saturatingAdd(sum, 0);
}

// Adds a part of what all six have come to.
void raiseAll(Who& who, Source source, float part) {
  for (const Attribute attribute :
       {Attribute::ATK, Attribute::INT, Attribute::DEF, Attribute::MAC, Attribute::HP, Attribute::MP}) {
    int& sum = who.part(source, attribute);
    sum = saturatingAdd(sum, partOf(soFar(who, attribute), part));
  }
}

// One effect for everybody, drawn at the first need and kept until a new run.
void gambler(Who& who) {
  const SavedInt roll = heirlooms::runEffect("DuShenYinZhangDZ");
  if (roll == 0) roll = rng().between(1, 6);
  const auto guard = [&who](float amount) {
    who.TFWuShangJianMianLv += amount;
    who.TFFaShangJianMianLv += amount;
  };
  const int health = who.JS_LV * 20 + 100;
  switch (roll) {
    case 2: return guard(0.2f);
    case 3: who.part(Source::ZBTX, Attribute::HP) += health; return;
    case 4: who.TFShangHaiZengJiaLv -= 0.5f; return;
    case 5: return guard(-0.2f);
    case 6: who.part(Source::ZBTX, Attribute::HP) -= health; return;
    default: who.TFShangHaiZengJiaLv += 0.5f;
  }
}

// One of a dungeon's party, also between two fights: what the floor tells of him counts in the next one.
bool underground(const Who& who) { return kind::dungeon() || dungeon::isMember(who.JS_NameTag); }

// Grows with the fatal critical hits of its wearer.
void mandate(Who& who) {
  const int place = who.JS_JueSeHaoMa;
  const int count = underground(who) ? dungeon::Member{place}.criticalKills() : roster::Member(place).growth("BJSD");
  if (count < 30) return;
  who.JS_YiChangZhuangTaiDiKang += 1000;
  who.part(Source::ZBTX, Attribute::MOVE) += 2;
  who.JS_FanShangMianYi = 1;
  if (count < 100) return;
  who.BaoJiShangHaiJiaCheng += 2;
  if (count < 180) return;
  who.JS_XiXueLv += 0.2f;
  if (GearRecord(who.Bodytag).kind() == "武器") who.grantPassive(53, true);
  who.WuLi += 20;
  who.ZhiLi += 20;
}

// 狐族天骄: beside those who took her in, nobody is a match for her.
void pride(Who& who) {
  static constexpr std::string_view families[2][3] = {{"ZhuJue", "ShiZhi", "DaBai"},
                                                      {"PLAYEY_DaTa", "ShiZhi_DaTa", "JiuGe_DaTa"}};
  if (!std::ranges::all_of(families[underground(who)], modifiers::fightsAlong)) return;
  who.part(Source::BD, Attribute::INT) += std::min(3 * who.ZhiLi, 300);
  who.TFShangHaiZengJiaLv += std::min(static_cast<float>(who.ZhiLi) * 0.005f, 0.5f);
}

// Elites (15), commanders (16) and the last bosses (127) of the enemy grow with the run.
void enemyScaling(Who& who, int passive) {
  const size_t kind = passive == 15 ? 0 : passive == 16 ? 1 : 2;
  const int health = who.JS_LV * (who.ShengMing / (passive == 127 ? 5 : 10)) + std::array{250, 500, 1000}[kind];
  const auto add = [&who](Attribute attribute, int amount) {
    int& sum = who.part(Source::BD, attribute);
    sum = saturatingAdd(sum, amount);
  };
  add(Attribute::MOVE, 1);
  if (!kind::dungeon()) {
    const float strength = static_cast<float>(who.DiRenQiangDu);
    add(Attribute::HP, whole(strength / (passive == 15 ? 250.0f : 100.0f) * static_cast<float>(health)));
    add(Attribute::MP, whole(strength / 100 * std::array{50.0f, 100.0f, 200.0f}[kind]));
    who.TFShangHaiZengJiaLv += strength / 100 * 0.1f + std::array{0.1f, 0.2f, 0.4f}[kind];
    const int least = std::array{0, 5, 10}[kind];
    add(Attribute::CS, whole(strength / 500 * static_cast<float>(rng().below(least, least + 5))));
    return;
  }
  struct Step {
    float health;
    int mana;
    float damage;
    int criticals, least;
  };
  static constexpr Step steps[3][4] = {
      {{1, 50, 0.2f, 2, 5}, {1.5f, 100, 0.3f, 4, 10}, {2.5f, 200, 0.4f, 7, 10}, {0.5f, 20, 0.1f, 1, 0}},
      {{2, 100, 0.3f, 2, 10}, {3, 200, 0.4f, 4, 10}, {5, 300, 0.5f, 7, 10}, {1, 50, 0.2f, 1, 10}},
      {{2, 100, 0.5f, 2, 10}, {3, 200, 0.7f, 4, 10}, {5, 300, 0.9f, 7, 10}, {1, 50, 0.4f, 1, 10}}};
  const std::string& difficulty = dungeon::difficulty().get();
  const Step& step = steps[kind][difficulty == "困难" ? 0 : difficulty == "勇士" ? 1 : difficulty == "王者" ? 2 : 3];
  add(Attribute::HP, partOf(health, step.health));
  add(Attribute::MP, step.mana);
  who.TFShangHaiZengJiaLv += step.damage;
  add(Attribute::CS, step.criticals * rng().below(step.least, step.least + 5));
}

// So many cells more for its far skills, or only for those of one type.
void reachFurther(Who& who, int cells, std::string_view type = {}) {
  for (int k = 0; k < 13; ++k) {
    const int skill = who.JS_JiNengDaiHao[k];
    if (SkillRecord(skill).integer("ATTACKRANGE") >= 4 && (type.empty() || skillType(skill) == type))
      who.JS_JiChuGongJiJuLiZengJia[k] += cells;
  }
}

// Buildings learn with their level: a skill, and more reach with it.
void fortify(Who& who, int skill, std::string_view type) {
  const int slot = who.grantSkill(skill);
  if (slot >= 0 && skillType(skill) == type) who.JS_JiChuGongJiJuLiZengJia[slot] += 2;
}

int fortificationStage(int passive, int level) {
  if (passive == 147) return level < 10 ? 0 : level < 18 ? 1 : level < 22 ? 2 : 3;
  return level < 10 ? 0 : level < 20 ? 1 : 2;
}

}  // namespace

int JueSeShuXingGuanLi::ZhuangBeiTeXing(int TeXingTag) {
  if (TeXingTag <= 0) return TeXingTag;
  modifiers::apply(*this, "trait", TeXingTag);
  switch (TeXingTag) {
    case 44:  // 圣光
      JS_HpHuiFu += ZhiLi * (JS_LV * 7 + 30) / 100;
      JS_MpHuiFu += ZhiLi / 10 + 5;
      break;
    case 51:  // 天使祝福
      JS_MpHuiFu += (ZhiLi + JS_LV) / 15 + 5;
      break;
    case 90:  // 青龙之力
      TFShangHaiZengJiaLv += static_cast<float>(WuLi / 1000) + 0.1f;
      break;
    case 149: {  // 致命
      const int critical = saturatingAdd(soFar(*this, Attribute::CS), part(Source::ZBTX, Attribute::CS));
      TFShangHaiZengJiaLv += std::min(static_cast<float>(critical) * 0.01f, 0.8f);
      break;
    }
    case 163:  // 回天
      JS_HpHuiFu += (JS_LV * 10 + 20) * ZhiLi / 100;
      break;
    case 168:  // 魔障
      if (Accessoriestag == "XianXueLingZhuPiFeng")
        part(Source::ZBTX, Attribute::HP) += partOf(part(Source::Equip, Attribute::HP), 0.3f);
      break;
    case 247:  // 镇龙之力
      if (Accessoriestag == "QingCang")
        part(Source::ZBTX, Attribute::ATK) += partOf(soFar(*this, Attribute::ATK), 0.1f);
      break;
    case 249:  // 龙之意·极
      raiseAll(*this, Source::ZBTX, 0.05f);
      break;
    case 290:  // (定制)赌徒
      gambler(*this);
      break;
    case 291:  // 火焰魔法
      for (int k = 0; k < 12; ++k)
        if (element(JS_JiNengDaiHao[k]) == "火") JS_JiNengEWaiWeiLi[k] += 0.5f;
      break;
    case 301:  // (定制)受命于天
      mandate(*this);
      break;
    default: break;
  }
  return TeXingTag;
}

std::string JueSeShuXingGuanLi::BeiDongJiNeng(int state, bool POrE) {
  std::string shown = passiveShown(state);
  const bool side = std::exchange(PlayerOrEnemy, POrE);
  const bool ready = modifiers::ready(*this, "passive", state);
  modifiers::apply(*this, "passive", state);
  PlayerOrEnemy = side;
  if (!ready) return shown;

  const auto add = [this](Attribute attribute, float part, int of) {
    this->part(Source::BD, attribute) += partOf(of, part);
  };
  const auto equipped = [this](Attribute attribute) { return part(Source::Equip, attribute); };
  switch (state) {
    case 15:  // 精英
    case 16:  // Boss
    case 127:  // 终极Boss
      if (!POrE) enemyScaling(*this, state);
      break;
    case 60:  // 法力燃烧
      JS_FaLiXiaoHaoLv += rng().between(0.2f, 0.3f);
      break;
    case 63:  // 无畏
      add(Attribute::HP, 0.3f, equipped(Attribute::HP) + Record(JS_NameTag).integer("MHP") + 25 * JS_LV);
      part(Source::BD, Attribute::HP) += 30;
      break;
    case 76:  // 枪盾
      if (GearRecord(Accessoriestag).type() != "单手盾") {
        add(Attribute::ATK, 0.2f, equipped(Attribute::ATK));
      } else {
        add(Attribute::ATK, -0.1f, equipped(Attribute::ATK));
        add(Attribute::DEF, 0.2f, equipped(Attribute::DEF));
        add(Attribute::MAC, 0.1f, equipped(Attribute::MAC));
      }
      break;
    case 95:  // 长弓
      reachFurther(*this, 1, "弓");
      break;
    case 147:  // 木制箭塔
      if (JS_LV >= 10) fortify(*this, 13, "弓");
      if (JS_LV >= 18) fortify(*this, 12, "弓");
      if (JS_LV >= 22) JS_BeiDongTag[1] = 149;
      break;
    case 148:  // 石制堡垒
      if (JS_LV >= 10) fortify(*this, 270, "火炮");
      if (JS_LV >= 20) fortify(*this, 271, "火炮");
      break;
    case 150:  // 木制弩车
      if (JS_LV >= 10) JS_BeiDongTag[1] = 149;
      if (JS_LV >= 20) fortify(*this, 298, "弓");
      break;
    case 151:  // 攻城器械.投石车
      // Machines are reckoned from their record, without the talents of members.
      if (trained) TFShangHaiZengJiaLv += static_cast<float>(account::talentLevel("TouShiCheQiangHua")) * 0.002f;
      break;
    case 209:  // 封弊者
      parts_[size_t(Source::TF)] = parts_[size_t(Source::Equip)];
      break;
    case 220:  // 兵营据点
      for (int k = 0; k < 3; ++k)
        if (trained && run::trained(run::trainings::barracks + 1 + k)) JS_JiNengDaiHao[2 + k] = 328 + k;
      break;
    case 259:  // 夜视: by day, the eyes are of no help to shots
      if (run::daylight() != run::moon) reachFurther(*this, -1);
      break;
    case 262:  // 火遁
      for (int k = 0; k < 12; ++k) {
        const int skill = JS_JiNengDaiHao[k];
        if (skillType(skill) == "忍术" && element(skill) == "火") JS_JiNengEWaiWeiLi[k] += 0.3f;
      }
      break;
    case 273:  // 同甘共苦
      roster::levelCap() = 999;
      break;
    case 278:  // 九尾天狐
      raiseAll(*this, Source::BD, 0.1f);
      break;
    case 279:  // 狐族天骄
      pride(*this);
      break;
    default: break;
  }
  return shown;
}

std::string JueSeShuXingGuanLi::passiveShown(int passive) const {
  static constexpr std::string_view stages[3][4] = {{"初级箭塔", "中级箭塔", "高级箭塔", "精锐箭塔"},
                                                    {"初级堡垒", "中级堡垒", "高级堡垒", ""},
                                                    {"初级弩车", "中级弩车", "高级弩车", ""}};
  if (passive == 147 || passive == 148 || passive == 150)
    return std::string(stages[passive == 150 ? 2 : passive - 147][fortificationStage(passive, JS_LV)]);
  // Shorter on a button than in the text.
  static constexpr std::pair<int, std::string_view> others[] = {
      {16, "BOSS"}, {40, "力量光环"}, {64, "咒印"}, {78, "重盾"}, {81, "重盾.破"}, {91, "血刃诅咒"}, {139, "不死"}, {220, "训练"}};
  const auto other = std::ranges::find(others, passive, &std::pair<int, std::string_view>::first);
  const std::string name(other == std::end(others) ? passiveName(passive) : other->second);
  if (modifiers::ready(*this, "passive", passive)) return name;
  return "<color=red>" + name + "</color>";
}
