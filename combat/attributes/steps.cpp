// The steps that the entries of the attribute calculator share.
#include <algorithm>
#include <utility>

#include "combat/attributes/calculator.h"
#include "combat/attributes/modifiers.h"
#include "platform/numbers.h"
#include "platform/random.h"
#include "store/account.h"
#include "store/bands.h"
#include "store/battle_kind.h"
#include "store/catalogue.h"
#include "store/dungeon.h"
#include "store/formulas.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/run.h"

namespace {

int saved(std::string_view key) { return store().getInt(key); }

// Rates grow in thousandths, and here only whole thousands count.
float growthRate(int grown) { return static_cast<float>(grown / 1000); }

}  // namespace

void JueSeShuXingGuanLi::begin(const std::string& tag, int level, int experience, const std::string& profession,
                               bool ours) {
  const Record record(tag);
  JS_NameTag = tag;
  JS_LV = level;
  JS_Exp = experience;
  JS_ZhiYeTag = profession;
  PlayerOrEnemy = ours;
  QiTaShuXingChuShiHua();
  JS_Name = record.text("NAME");
  JS_ZhiYe = ProfessionRecord(JS_ZhiYeTag).name();
  NextExp = JS_LV * 5 + 100;
  ShengMing = record.integer("MHP");
  WuLi = record.integer("ATK");
  ZhiLi = record.integer("INT");
  WuFang = record.integer("DEF");
  MoFang = record.integer("MAC");
  BaoJi = record.integer("CS");
  YiDong = record.integer("MOVE");
  ShiYe = 4;
}

void JueSeShuXingGuanLi::QiTaShuXingChuShiHua() {
  JS_BeiDongCiTiaos.fill({});
  JS_JiChuGongJiJuLiZengJia.fill(0);
  parts_ = {};
  TFShangHaiZengJiaLv = 1;
  TFWuShangJianMianLv = TFFaShangJianMianLv = TFExpHuoQu = 0;
  JS_HpHuiFu = JS_MpHuiFu = JS_JiShaHuiXue = JS_JiShaHuiLan = JS_YiChangZhuangTaiDiKang = 0;
  JS_EWaiGongJiJuLi = JS_EWaiGongJiFanWei = JS_FaLiXiaoHaoLiang = JS_FanJiJuLiZengJia = 0;
  JS_XiXueLv = JS_DiaoBaoLv = BaoJiShangHaiJiaCheng = JS_FaLiXiaoHaoLv = JS_FanShangMianYi = 0;
  JS_ShuangWuQi = JS_YiDongShouXianDanWei = JS_QuanJuXiaoGuo = JS_QuanWuQiLeiXing = JS_QuanHuJiaLeiXing = false;
  JS_ShuiShiYing = JS_FeiXing = JS_WuShiZuDang = JS_QiBing = JS_ShengJiWuXian = JS_Boss = false;
  JS_ChiDun = true;
}

// --- Gear ---------------------------------------------------------------------------------------------------------

void JueSeShuXingGuanLi::wear(const Gear& gear, bool withStars) {
  const auto put = [withStars](const Piece& piece, std::string& tag, std::string& name, float& refine, int& stars) {
    tag = piece.tag;
    name = GearRecord(tag).name();
    refine = static_cast<float>(piece.refine);
    if (withStars) stars = piece.enhance;
  };
  put(gear[0], Weapontag, WeaponName, WeaponJingLian, WeaponQiangHua);
  put(gear[1], Bodytag, BodyName, BodyJingLian, BodyQiangHua);
  put(gear[2], Accessoriestag, AccessoriesName, AccessoriesJingLian, AccessoriesQiangHua);
}

void JueSeShuXingGuanLi::gearNumbers(int place, const Gear& gear) {
  const auto refine = [&gear](size_t part) { return static_cast<float>(gear[part].refine); };
  const std::array<int, 19> sum = YuZhiShuju::ZhuangBeiShuZhiZhuanHuan_QuanZhuangBei(
      place, gear[0].tag, gear[0].enhance, refine(0), gear[1].tag, gear[1].enhance, refine(1), gear[2].tag,
      gear[2].enhance, refine(2));
  for (size_t k = 0; k < 8; ++k) part(Source::Equip, Attribute(k)) = sum[k];
  const auto rate = [&sum](size_t k) { return growthRate(sum[k]); };
  BaoJiShangHaiJiaCheng += rate(8);
  JS_XiXueLv += rate(9);
  JS_HpHuiFu += sum[10];
  JS_MpHuiFu += sum[11];
  JS_JiShaHuiXue += sum[12];
  JS_JiShaHuiLan += sum[13];
  JS_FanJiJuLiZengJia += sum[14];
  JS_FanShangMianYi += rate(15);
  TFWuShangJianMianLv += rate(16);
  TFFaShangJianMianLv += rate(17);
  TFShangHaiZengJiaLv += rate(18);
}

void JueSeShuXingGuanLi::gearTraits(const Gear& gear) {
  std::array<int, 5>* traits[] = {&WeaponTeXing, &BodyTeXing, &AccessoriesTeXing};
  for (size_t part = 0; part < 3; ++part) {
    traits[part]->fill(0);
    if (gear[part].tag.empty()) continue;
    for (size_t k = 0; k < 4; ++k) (*traits[part])[k] = ZhuangBeiTeXing(gear[part].traits[k]);
    (*traits[part])[4] = ZhuangBeiTeXing(GearRecord(gear[part].tag).integer("SKILL"));
  }
}

// --- Modifiers ----------------------------------------------------------------------------------------------------

void JueSeShuXingGuanLi::JueSeJiBan(const std::string& NameTag) {
  JS_JiNengDaiHao[bondSlot] = 0;
  modifiers::apply(*this, "bond", NameTag == "PLAYEY" ? "ZhuJue" : NameTag);
}

void JueSeShuXingGuanLi::HaoGanDuYingXiang() { modifiers::apply(*this, "affinity", JS_NameTag); }

void JueSeShuXingGuanLi::HuJiaLeiXingYingXiang() {
  struct Armour {
    std::string_view type;
    float physical, magic, damage;
  };
  static constexpr Armour kinds[] = {{"布甲", 0.05f, 0.05f, 0.15f},
                                     {"皮甲", 0.1f, 0.1f, 0.1f},
                                     {"轻甲", 0.18f, 0.15f, 0},
                                     {"重甲", 0.3f, 0.25f, -0.15f}};
  const auto kind = std::ranges::find(kinds, GearRecord(Bodytag).type(), &Armour::type);
  if (kind == std::end(kinds)) {
    TFShangHaiZengJiaLv += 0.15f;  // unhindered
    return;
  }
  TFWuShangJianMianLv += static_cast<float>(WuFang) * kind->physical / 100;
  TFFaShangJianMianLv += static_cast<float>(MoFang) * kind->magic / 100;
  TFShangHaiZengJiaLv += kind->damage;
}

void JueSeShuXingGuanLi::TianFuShuXing(int JueSeHaoMa, std::string_view WuQiType, std::string_view HuJiaType) {
  clear(Source::TF);
  static constexpr std::pair<std::string_view, std::string_view> weapons[] = {
      {"剑", "JianJi_Lv"},  {"枪", "QiangJi_Lv"},    {"刀", "DaoJi_Lv"},
      {"斧", "FuJi_Lv"},    {"弓", "GongJi_Lv"},     {"杖", "MoFa_Lv"},
      {"火器", "HuoQi_Lv"}, {"重盾", "ZhongDun_Lv"}, {"投石器", "TouShiCheQiangHua_Lv"}};
  for (const auto& [type, talent] : weapons)
    if (type == WuQiType) TFShangHaiZengJiaLv += static_cast<float>(saved(talent)) * 0.002f;

  struct Armour {
    std::string_view type, talent;
    float guard, damage;
  };
  static constexpr Armour armours[] = {{"重甲", "ZhongJia_Lv", 0.0025f, -0.001f},
                                       {"轻甲", "QingJia_Lv", 0.0015f, 0},
                                       {"皮甲", "PiJia_Lv", 0.0008f, 0.0005f},
                                       {"布甲", "BuJia_Lv", 0.0003f, 0.001f}};
  for (const Armour& armour : armours) {
    if (armour.type != HuJiaType) continue;
    const float level = static_cast<float>(saved(armour.talent));
    TFWuShangJianMianLv += level * armour.guard;
    TFFaShangJianMianLv += level * armour.guard;
    TFShangHaiZengJiaLv += level * armour.damage;
  }

  using account::talent;
  const float grown = static_cast<float>(JS_LV) / 30;
  part(Source::TF, Attribute::HP) = whole(talent("ShengMing") * 5 * grown);
  part(Source::TF, Attribute::MP) = whole(talent("FaLi") * grown);
  part(Source::TF, Attribute::CS) = whole(talent("BaoJi"));
  BaoJiShangHaiJiaCheng += talent("BaoJiShangHai");

  const auto growth = [JueSeHaoMa](std::string_view code) {
    return std::max<int>(roster::Member(JueSeHaoMa).growth(code), 0);
  };
  constexpr std::pair<std::string_view, Attribute> points[] = {
      {"HP", Attribute::HP},   {"MP", Attribute::MP},   {"ATK", Attribute::ATK}, {"INT", Attribute::INT},
      {"DEF", Attribute::DEF}, {"MAC", Attribute::MAC}, {"CS", Attribute::CS}};
  for (const auto& [code, attribute] : points) {
    int& sum = part(Source::TF, attribute);
    sum = saturatingAdd(sum, growth(code));
  }
  constexpr std::pair<std::string_view, int JueSeShuXingGuanLi::*> extras[] = {
      {"HPH", &JueSeShuXingGuanLi::JS_HpHuiFu},
      {"MPH", &JueSeShuXingGuanLi::JS_MpHuiFu},
      {"JSHP", &JueSeShuXingGuanLi::JS_JiShaHuiXue},
      {"JSMP", &JueSeShuXingGuanLi::JS_JiShaHuiLan},
      {"FJJL", &JueSeShuXingGuanLi::JS_FanJiJuLiZengJia}};
  for (const auto& [code, field] : extras) this->*field = saturatingAdd(this->*field, growth(code));
  for (const auto& [code, rate] : growingRates) this->*rate += growthRate(growth(code));
  JS_FanJiJuLiZengJia = std::min(JS_FanJiJuLiZengJia, 20);
}

void JueSeShuXingGuanLi::BuDuiShuXing(std::string_view POrE) {
  clear(Source::BuDui);
  if (POrE == "玩家") modifiers::applyAll(*this, "training");
}

void JueSeShuXingGuanLi::ZhiYeShuXingJiaCheng(const std::string& ZhiYe) {
  clear(Source::ZhiYe);
  if (!modifiers::apply(*this, "profession", ZhiYe)) modifiers::apply(*this, "profession", "*");
}

void JueSeShuXingGuanLi::ShiJianYingXian() {
  const std::string_view side = PlayerOrEnemy ? "Player" : "Enemy";
  TFShangHaiZengJiaLv += run::moreDamage(side);
  int& health = part(Source::ZBTX, Attribute::HP);
  health = saturatingAdd(health, run::moreHealth(side));
  modifiers::applyAll(*this, "event");
}

int JueSeShuXingGuanLi::HuoQuBeiDong(int WeiZhi, int GaiLv) {
  const int passive = JS_BeiDongTag[WeiZhi];
  if (passive != 0) return passive;
  if (rng().below(0, 100) > GaiLv) return 0;
  return GuDingShuJuHuoQu::HuoDeSuiJiBeiDongJiNeng_XiaoGuai({JS_BeiDongTag.begin(), JS_BeiDongTag.end()});
}

void JueSeShuXingGuanLi::NanDuShuXing() {
  clear(Source::NanDu);
  const auto add = [this](Attribute attribute, int amount) { part(Source::NanDu, attribute) += amount; };
  const auto rollPassives = [this](std::array<int, 4> chances) {
    for (int slot = 1; slot <= 4; ++slot) JS_BeiDongTag[slot] = HuoQuBeiDong(slot, chances[slot - 1]);
  };
  const auto rare = [this] {
    static const std::vector<int> passives = {121, 122, 123, 124, 193, 194, 195, 196, 197};
    JS_BeiDongTag[5] = rng().pick(passives);
  };

  if (!kind::dungeon()) {
    const int hundreds = DiRenQiangDu / 100;
    add(Attribute::HP, rng().below(5, 8) * hundreds * JS_LV);
    add(Attribute::MP, rng().below(1, 3) * hundreds * JS_LV);
    add(Attribute::CS, partOf(hundreds, 0.35f));
    if (DiRenQiangDu < 101) return;
    const float strength = static_cast<float>(DiRenQiangDu);
    rollPassives({whole(strength / 6.25f), whole(strength / 8.33f), whole(strength / 12.5f), whole(strength / 25)});
    if (!JS_Boss && rng().below(0, 1500) <= DiRenQiangDu) rare();
    return;
  }

  struct Difficulty {
    std::string_view word;
    int factor, health, mana, critical;  // mana and critical chance are drawn from here to 10 more
    float damage, guard;                 // and these to 0.05 more
    std::array<int, 4> chances;
    int rareFrom;
  };
  static constexpr Difficulty difficulties[] = {{"普通", 1, 100, 20, 0, 0.05f, 0, {30, 20, 10, 5}, 91},
                                                {"困难", 2, 200, 30, 5, 0.1f, 0.05f, {40, 30, 20, 10}, 86},
                                                {"勇士", 3, 300, 40, 10, 0.15f, 0.1f, {50, 40, 30, 20}, 81},
                                                {"王者", 5, 500, 50, 15, 0.2f, 0.15f, {60, 50, 40, 30}, 76}};
  const std::string& word = dungeon::difficulty().get();
  if (word == "简单") {
    rollPassives({20, 10, 5, 2});
    if (!JS_Boss && rng().below(0, 100) > 95) JS_BeiDongTag[5] = rng().below(121, 124);
  }
  const auto level = std::ranges::find(difficulties, word, &Difficulty::word);
  if (level != std::end(difficulties)) {
    add(Attribute::HP, JS_LV * (ShengMing / 50) * level->factor + level->health);
    add(Attribute::MP, rng().below(level->mana, level->mana + 10));
    const auto rate = [](float least) { return rng().between(least, least + 0.05f); };
    TFShangHaiZengJiaLv += rate(level->damage);
    TFWuShangJianMianLv += rate(level->guard);
    TFFaShangJianMianLv += rate(level->guard);
    add(Attribute::CS, rng().below(level->critical, level->critical + 10));
    rollPassives(level->chances);
    if (!JS_Boss && rng().below(0, 100) >= level->rareFrom) rare();
  }
  const int floor = dungeon::floor();
  if (floor <= 3) add(Attribute::HP, floor * 100 - 400);
}

// --- Skills and passives ------------------------------------------------------------------------------------------

void JueSeShuXingGuanLi::clearSkills() {
  JS_JiNengName.fill({});
  for (auto* numbers :
       {&JS_JiNengDaiHao, &JS_JiNengGongJiFanWei, &JS_JiNengShangHaiFanWei, &JS_JiNengShangHaiFanWeiZengJia,
        &JS_JiNengWeiLi, &JS_JiNengFuJiaWeiLi, &JS_JiNengHaoLan, &JS_JiNengHaoLanZengJia, &JS_JiNengCD})
    numbers->fill(0);
  JS_JiNengEWaiWeiLi.fill(0);
  JS_BeiDongTag.fill(0);
}

int JueSeShuXingGuanLi::grantSkill(int skill, bool learned) {
  const int slot = firstSlot(bondSlot, [&](int k) {
    return JS_JiNengDaiHao[k] == 0 && (!learned || roster::Member(JS_JueSeHaoMa).skill(k) == 0);
  });
  if (slot >= 0) JS_JiNengDaiHao[slot] = skill;
  return slot;
}

int JueSeShuXingGuanLi::grantPassive(int passive, bool learned) {
  if (dungeon::isMember(JS_NameTag)) learned = false;  // what stands in the roster of a campaign is not his
  const int slot = firstSlot(6, [&](int k) {
    return JS_BeiDongTag[k] == 0 && (!learned || roster::Member(JS_JueSeHaoMa).passive(k) == 0);
  });
  if (slot >= 0) JS_BeiDongTag[slot] = passive;
  return slot;
}

void JueSeShuXingGuanLi::passives(bool POrE) {
  std::stable_partition(std::begin(JS_BeiDongTag), std::end(JS_BeiDongTag), [](int passive) { return passive != 0; });
  std::string* names[] = {&JS_BeiDong0, &JS_BeiDong1, &JS_BeiDong2, &JS_BeiDong3, &JS_BeiDong4, &JS_BeiDong5};
  for (size_t k = 0; k < 6; ++k) {
    *names[k] = JS_BeiDongCiTiaos[k] = BeiDongJiNeng(JS_BeiDongTag[k], POrE);
  }
}

void JueSeShuXingGuanLi::JiNengCunRu(int JiNengTag, int JiNengWeiZhi) {
  const SkillRecord skill(JiNengTag);
  const int slot = JiNengWeiZhi;
  JS_JiNengDaiHao[slot] = JiNengTag;
  JS_JiNengName[slot] = skill.name();
  JS_JiNengGongJiFanWei[slot] = skill.integer("ATTACKRANGE");
  JS_JiNengShangHaiFanWei[slot] = skill.integer("SCOPERANGE") + JS_JiNengShangHaiFanWeiZengJia[slot];
  const int form = skill.integer("ATFORM");
  if (form >= 1 && form <= 3)
    JS_JiNengWeiLi[slot] = whole(skill.number("SCOPE") * static_cast<float>(form == 2 ? JS_INT : JS_ATK) *
                                 TFShangHaiZengJiaLv * (1 + JS_JiNengEWaiWeiLi[slot]));
  JS_JiNengHaoLan[slot] = skill.integer("CONSUM") + JS_JiNengHaoLanZengJia[slot];
  JS_JiNengCD[slot] = 0;
}

void JueSeShuXingGuanLi::skillNumbers(int slot) {
  const int id = JS_JiNengDaiHao[slot];
  if (id == 0) {
    JS_JiNengName[slot].clear();
    JS_JiNengGongJiFanWei[slot] = JS_JiNengShangHaiFanWei[slot] = 0;
    return;
  }
  JiNengCunRu(id, slot);
  const SkillRecord skill(id);
  if (skill.has("AddSCOPE")) JS_JiNengFuJiaWeiLi[slot] = partOf(JS_INT, skill.number("AddSCOPE"));
  JS_JiNengHaoLan[slot] = saturatingAdd(JS_FaLiXiaoHaoLiang, partOf(JS_JiNengHaoLan[slot], 1 + JS_FaLiXiaoHaoLv));
  // Whatever shortens a skill leaves it its nearest cells: 曲射 has none but those five steps away.
  int& reach = JS_JiNengGongJiFanWei[slot];
  const int nearest = std::min(reach, skill.integer("HIDDENSCOPERANGE") + 1);
  reach = std::max(reach + JS_EWaiGongJiJuLi + JS_JiChuGongJiJuLiZengJia[slot], nearest);
  JS_JiNengShangHaiFanWei[slot] += JS_EWaiGongJiFanWei;
}

void JueSeShuXingGuanLi::HuoQuZhanShu() {
  // What intellect makes of each tactic: the first band whose `from` it reaches. Below the last band it is missing.
  struct Band {
    int from;
    int area, reach;
    float power, cost;
  };
  static constexpr int keep = -1, wider = 10;
  static const std::vector<Band> tactics[13] = {
      {{96, 2, 0, 1, 1}, {91, 1, -2, 1, 1}, {86, 1, -4, 1, 1}, {INT_MIN, 0, -6, 1, 1}},
      {{96, 3, 0, 1, 1}, {91, 2, -1, 0.9f, 1.1f}, {81, 1, -2, 0.8f, 1.2f}, {INT_MIN, 0, -3, 0.7f, 1.3f}},
      {{96, keep, 0, 1, 1}, {91, keep, 0, 1, 1.1f}, {81, keep, 0, 1, 1.2f}, {INT_MIN, keep, 0, 1, 1.3f}},
      {{96, keep, 0, 1, 1}, {91, wider, -2, 1, 1.1f}, {86, keep, -4, 1, 1.2f}, {81, keep, -6, 1, 1.3f}},
      {{86, keep, 0, 1, 1}},
      {{94, wider, 0, 1, 1}, {81, keep, 0, 1, 1}},
      {{96, keep, 0, 1, 1}, {91, keep, -1, 1, 1.2f}},
      {{96, keep, 0, 1, 1}, {91, keep, -1, 1, 1.1f}},
      {{96, keep, 0, 1, 1}, {91, keep, 0, 1, 1.2f}, {81, keep, 0, 1, 1.4f}, {71, keep, 0, 1, 1.6f}},
      {{96, keep, 0, 1, 1}, {91, keep, 0, 1, 1.2f}, {81, keep, 0, 1, 1.4f}, {71, keep, 0, 1, 1.6f}},
      {{96, keep, 0, 1, 1}, {91, keep, 0, 1, 1.2f}, {81, keep, 0, 1, 1.4f}},
      {{96, keep, 0, 1, 1}, {91, keep, -1, 1, 1.2f}, {81, keep, -3, 1, 1.4f}, {71, keep, -4, 1, 1.6f}},
      {{91, keep, 0, 1, 1}},
  };
  JS_ZhanShuDianHuiFu = partOf(ZhiLi, 0.1f);
  for (int tactic = 0; tactic < 13; ++tactic) {
    const auto& bands = tactics[tactic];
    const auto band = std::ranges::find_if(bands, [this](const Band& row) { return ZhiLi >= row.from; });
    if (band == bands.end()) continue;
    const int slot = tacticSlot + tactic;
    JiNengCunRu(221 + tactic, slot);
    if (band->area == wider) {
      ++JS_JiNengShangHaiFanWei[slot];
    } else if (band->area != keep) {
      JS_JiNengShangHaiFanWei[slot] = band->area;
    }
    JS_JiNengGongJiFanWei[slot] += band->reach;
    JS_JiNengWeiLi[slot] = partOf(JS_JiNengWeiLi[slot], band->power);
    JS_JiNengHaoLan[slot] = partOf(JS_JiNengHaoLan[slot], band->cost);
  }
}

// --- Totals -------------------------------------------------------------------------------------------------------

void JueSeShuXingGuanLi::totals(std::string_view tag) {
  const Record record(tag);
  const auto sum = [this](Attribute attribute) {
    int64_t all = 0;
    for (const Source source : {Source::ZhiYe, Source::BD, Source::TF, Source::BuDui, Source::Equip, Source::ZBTX})
      all += part(source, attribute);
    return all;
  };
  const float level = static_cast<float>(JS_LV);
  const auto grown = [&](int base, float perLevel, Attribute attribute) {
    return whole(static_cast<float>(base) / 100 * (level * perLevel) + static_cast<float>(sum(attribute)));
  };
  JS_MHP = saturatingAdd(sum(Attribute::HP) + ShengMing, whole(static_cast<float>(ShengMing) / 255 * 35 * level));
  JS_MMP = saturatingAdd(sum(Attribute::MP), whole(static_cast<float>(WuLi) * 1.5f + static_cast<float>(ZhiLi) * 1.5f));
  JS_ATK = grown(WuLi, 10, Attribute::ATK);
  JS_INT = grown(ZhiLi, 10, Attribute::INT);
  JS_DEF = grown(WuFang, 3, Attribute::DEF);
  JS_MAC = grown(MoFang, 3, Attribute::MAC);
  JS_CS = saturatingAdd(sum(Attribute::CS), record.integer("CS"));
  JS_MOVE = saturatingAdd(sum(Attribute::MOVE), record.integer("MOVE"));
}

void JueSeShuXingGuanLi::ledBy(std::string_view leader) {
  const Record record(leader);
  const auto scale = [&record](int& total, std::string_view field, float divisor) {
    total = whole((static_cast<float>(2 * record.integer(field)) / divisor + 1) * static_cast<float>(total));
  };
  scale(JS_MHP, "MHP", 2550);
  scale(JS_ATK, "ATK", 1000);
  scale(JS_INT, "INT", 1000);
  scale(JS_DEF, "DEF", 1000);
  scale(JS_MAC, "MAC", 1000);
}

// What the camps have given the party, or each floor its enemies.
void JueSeShuXingGuanLi::dungeonBoons() {
  using namespace dungeon;
  const auto level = [this](std::string_view ours, std::string_view theirs) {
    return static_cast<float>(saved(PlayerOrEnemy ? ours : theirs));
  };
  JS_MHP = saturatingAdd(JS_MHP, whole(static_cast<float>(JS_MHP) * level(boons::health, enemyBoons::health) * 0.1f));
  JS_MMP = saturatingAdd(JS_MMP, whole(level(boons::mana, enemyBoons::mana) * 20));
  TFShangHaiZengJiaLv += level(boons::damage, enemyBoons::damage) * 0.05f;
  for (float* guard : {&TFWuShangJianMianLv, &TFFaShangJianMianLv})
    *guard += level(boons::toughness, enemyBoons::toughness) * 0.05f;
}

void JueSeShuXingGuanLi::finish(float leastDamage) {
  JS_CS = std::min(JS_CS, 100);
  TFShangHaiZengJiaLv = std::max(TFShangHaiZengJiaLv, leastDamage);
  if (JS_YiDongShouXianDanWei) JS_MOVE = 0;
  for (int slot = 0; slot < tacticSlot; ++slot) skillNumbers(slot);
  HuoQuZhanShu();
}

COMPONENT(JueSeShuXingGuanLi)
