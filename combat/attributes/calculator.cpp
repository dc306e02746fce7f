// The four entries of the attribute calculator, each a row of steps.
#include "combat/attributes/calculator.h"

#include <algorithm>
#include <utility>

#include "platform/random.h"
#include "store/battle.h"
#include "store/catalogue.h"
#include "store/dungeon.h"
#include "store/formulas.h"
#include "store/gear_picker.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/run.h"
#include "store/saved.h"

namespace {

constexpr int growthPlaceOfNobody = 999;  // a roster place that has no growth

}  // namespace

JueSeShuXingGuanLi::JueSeShuXingGuanLi() : DiRenQiangDu(run::enemyStrength()) {}

void JueSeShuXingGuanLi::HuoQuZuiDaZhaungTai(int JueSeHaoMa) {
  const int n = JueSeHaoMa;
  JS_JueSeHaoMa = n;
  const roster::Member member(n);
  begin(member.tag(), member.level(), member.experience(), member.profession(), true);
  JS_TiLi = member.stamina();
  if (!(member.quality("HP") > 0.0f)) {
    for (const std::string_view code : roster::qualityCodes) member.quality(code) = 1.0f;
  }
  const auto scale = [&member](int& value, std::string_view code) {
    value = partOf(value, member.quality(code));
  };
  scale(ShengMing, "HP");
  scale(WuLi, "ATK");
  scale(ZhiLi, "INT");
  scale(WuFang, "DEF");
  scale(MoFang, "MAC");
  JS_TongShuaiDian = Record(JS_NameTag).integer("TSD");
  JS_EWaiTongShuaiDian = 0;
  JS_ShaDiShu = member.kills();

  std::array<Piece, 3> gear = {heroGear("JueSeWuQi", n).read(), heroGear("JueSeHuJia", n).read(),
                               heroGear("JueSeShiPin", n).read()};
  for (Piece& piece : gear) piece.enhance = piece.tag.empty() ? 0 : piece.enhance;
  wear(gear, true);
  gearNumbers(n, gear);
  clearSkills();
  for (int k = 0; k < tacticSlot; ++k) JS_JiNengDaiHao[k] = member.skill(k);
  for (int k = 0; k < 6; ++k) JS_BeiDongTag[k] = member.passive(k);

  JueSeJiBan(JS_NameTag);
  HaoGanDuYingXiang();
  HuJiaLeiXingYingXiang();
  TianFuShuXing(n, GearRecord(Weapontag).type(), GearRecord(Bodytag).type());
  BuDuiShuXing("玩家");
  ZhiYeShuXingJiaCheng(JS_ZhiYe);
  ShiJianYingXian();
  gearTraits(gear);
  passives(true);
  totals(JS_NameTag);
  if (!kind::dungeon()) ledBy(roster::Member(roster::formation(0)).tag());
  finish(0.5f);
}

void JueSeShuXingGuanLi::DiLao_HuoQuZuiDaZhaungTai(int JueSeHaoMa) {
  const int p = JueSeHaoMa;
  JS_JueSeHaoMa = p;
  const dungeon::Member member{p};
  const Record record(member.tag());
  begin(member.tag(), member.level(), member.experience(), record.text("PRO"), true);
  JS_ShaDiShu = member.kills();

  std::array<Piece, 3> gear = {member.gear("JueSeWuQi").read(), member.gear("JueSeHuJia").read(),
                               member.gear("JueSeShiPin").read()};
  for (Piece& piece : gear) piece.enhance = dungeon::starsOf(piece.tag, JS_LV);
  wear(gear, true);
  gearNumbers(p, gear);
  clearSkills();
  for (int j = 0; j < tacticSlot; ++j) JS_JiNengDaiHao[j] = record.integer("SKILL", j);
  for (int k = 0; k < 6; ++k) JS_BeiDongTag[k] = record.integer("BeiDong", k);

  HuJiaLeiXingYingXiang();
  TianFuShuXing(p, GearRecord(Weapontag).type(), GearRecord(Bodytag).type());
  ZhiYeShuXingJiaCheng(JS_ZhiYe);
  ShiJianYingXian();
  gearTraits(gear);
  JueSeJiBan(JS_NameTag);
  passives(true);
  totals(JS_NameTag);
  dungeonBoons();
  JS_CS = saturatingAdd(JS_CS, 2 * SavedInt(dungeon::boons::luck));
  // Only what the member has learned itself: a skill that something else put into an empty slot is lost here.
  for (int slot = 0; slot < tacticSlot; ++slot)
    if (record.integer("SKILL", slot) == 0) JS_JiNengDaiHao[slot] = 0;
  finish(0.5f);
  for (int slot = 0; slot < tacticSlot; ++slot) {
    if (JS_JiNengDaiHao[slot] == 0) continue;
    int& power = JS_JiNengWeiLi[slot];
    const int64_t level = store().getInt(Key(JS_NameTag, "_SKILL_", slot, "_Lv"));
    power = saturatingAdd(power, whole(static_cast<double>(power * level) * 0.05));
    float& more = JS_JiNengEWaiWeiLi[slot];  // a battle works the power out anew
    more += (1 + more) * static_cast<float>(level) * 0.05f;
  }
}

void JueSeShuXingGuanLi::HuoQuZuiDaZhaungTai(const std::string& _NameTag, int _Lv, const std::string&, int _WuQiLv,
                                             const std::string&, int _HuJiaLv, const std::string&, int _ShiPinLv,
                                             bool Boss, bool JingYing) {
  const Record record(_NameTag);
  const bool underground = kind::dungeon();
  begin(_NameTag, _Lv, 0, record.text("PRO"), false);
  JS_TongShuaiDian = record.integer("TSD");
  JS_EWaiTongShuaiDian = 0;

  std::array<Piece, 3> gear = {Piece(record.text("WEAPON")), Piece(record.text("BODY")),
                               Piece(record.text("ACCESSORIES"))};
  const int floor = dungeon::floor();
  const std::string& weaponType = record.text("WeaponType");
  const std::string& armourType = record.text("BodyType");
  if (!GearRecord(gear[0].tag).precious())
    gear[0].tag = underground ? ZhuangBeiGuanLi::HuoQuWuQi_DiLao(weaponType, floor)
                              : ZhuangBeiGuanLi::HuoQuWuQi(weaponType, JS_LV);
  if (!GearRecord(gear[1].tag).precious())
    gear[1].tag = underground ? ZhuangBeiGuanLi::HuoQuHuJia_DiLao(armourType, floor)
                              : ZhuangBeiGuanLi::HuoQuHuJia(armourType, JS_LV);
  if (const GearRecord accessory(gear[2].tag); !accessory.precious()) {
    if (JS_ZhiYe == "动物" || JS_ZhiYe == "飞行动物" || JS_ZhiYe == "水生动物") {
      gear[2].tag.clear();
    } else {
      gear[2].tag = underground ? ZhuangBeiGuanLi::HuoQuShiPin_DiLao(accessory.type(), floor)
                                : ZhuangBeiGuanLi::HuoQuShiPin(accessory.type(), weaponType, JS_LV);
    }
  }
  for (Piece& piece : gear) piece.refine = rng().below(90, 101);
  const auto raise = [underground] {
    if (!underground) {
      const int strength = run::enemyStrength();
      return strength > 449 ? 40 : strength > 350 ? 35 : strength > 250 ? 25 : strength >= 151 ? 15 : 10;
    }
    const size_t rank = dungeon::difficultyRank();
    return rank == dungeon::difficulties.size() ? 0 : 10 * (static_cast<int>(rank) + 1);
  }();
  for (Piece& piece : gear) piece.refine += rng().below(0, raise);
  wear(gear, false);

  clearSkills();
  if (isHero(record)) {
    JS_ZhiYeTag = YuZhiShuju::HuoQuSuiJiZhuanZhi(JS_ZhiYeTag, JS_LV);
    JS_ZhiYe = ProfessionRecord(JS_ZhiYeTag).name();
    std::array<int, bondSlot> skills{};
    for (int j = 0; j < bondSlot; ++j) skills[j] = record.integer("SKILL", j);
    skills = YuZhiShuju::HuoQuZhiYeZhuDongJiNeng(JS_ZhiYeTag, skills);
    std::ranges::copy(skills, JS_JiNengDaiHao.begin());
    std::array<int, 5> own{};
    for (int k = 0; k < 5; ++k) own[k] = record.integer("BeiDong", k);
    own = YuZhiShuju::HuoQuZhiYeBeiDongJiNeng(JS_ZhiYeTag, own);
    std::ranges::copy(own, JS_BeiDongTag.begin());
  } else {
    for (int j = 0; j < tacticSlot; ++j) JS_JiNengDaiHao[j] = record.integer("SKILL", j);
    for (int k = 0; k < 5; ++k) JS_BeiDongTag[k] = record.integer("BeiDong", k);
  }
  gear[0].enhance = _WuQiLv;
  gear[1].enhance = _HuJiaLv;
  gear[2].enhance = _ShiPinLv;
  gearNumbers(growthPlaceOfNobody, gear);
  const bool arena = kind::arena();
  if (Boss) {
    JS_Boss = true;
    if (!arena) JS_BeiDongTag[5] = record.integer("DiaoLuo") == 1 ? 127 : 16;
  } else if (JingYing) {
    if (!arena) JS_BeiDongTag[5] = 15;
  } else {
    JS_BeiDongTag[5] = record.integer("BeiDong", 5);
  }

  NanDuShuXing();
  HuJiaLeiXingYingXiang();
  BuDuiShuXing("敌人");
  ZhiYeShuXingJiaCheng(JS_ZhiYe);
  ShiJianYingXian();
  // No two of a kind are quite alike.
  for (int* value : {&ShengMing, &WuLi, &ZhiLi, &WuFang, &MoFang}) {
    if (!underground) {
      const int spread = partOf(*value, 0.1f);
      *value += rng().below(-spread, spread);
      continue;
    }
    static constexpr std::pair<int, int> more[] = {{-5, 5}, {0, 10}, {10, 20}, {15, 30}, {20, 40}, {-5, 5}};
    const auto [least, most] = more[dungeon::difficultyRank()];
    *value += rng().below(least, most);
  }
  // Up to four traits for each piece, also where there is none; a draw decides on each further one.
  std::array<std::array<int, 5>*, 3> traits = {&WeaponTeXing, &BodyTeXing, &AccessoriesTeXing};
  for (auto* part : traits) {
    part->fill(0);
    for (int j = 0; j < rng().below(0, 5); ++j) (*part)[j] = GuDingShuJuHuoQu::SuiJiCiTiaoTagHuoQu();
  }
  for (size_t j = 0; j < 4; ++j) {
    for (const auto* part : traits) ZhuangBeiTeXing((*part)[j]);
  }
  for (size_t part = 0; part < 3; ++part)
    (*traits[part])[4] = ZhuangBeiTeXing(GearRecord(gear[part].tag).integer("SKILL"));

  passives(false);
  totals(JS_NameTag);
  underground ? dungeonBoons() : ledBy(battle::commander());
  finish(0.8f);
}

void JueSeShuXingGuanLi::HuoQuZuiDaZhaungTai(const std::string& NameTag, int Lv, float hppz, float atkpz, float intpz,
                                             float defpz, float macpz) {
  const Record record(NameTag);
  JS_NameTag = NameTag;  // some passives ask for the weapon of his kind
  JS_JueSeHaoMa = growthPlaceOfNobody;  // he is not in the roster yet
  JS_Name = record.text("NAME");
  JS_LV = Lv;
  JS_Exp = 0;
  JS_ZhiYeTag = record.text("PRO");
  JS_ZhiYe = ProfessionRecord(JS_ZhiYeTag).name();
  NextExp = JS_LV * 5 + 100;
  const int fee = record.integer("YONGJIN");
  const int perLevel = whole(fee * 0.035);
  if (isHero(record)) {
    const int asked = fee + Lv * perLevel - 1;
    JS_YongJin = (record.integer("ZhaoMu") == 1 ? asked : 3 * asked) + Lv * 20000 / 35;
  } else {
    JS_YongJin = Lv * 5000 / 35 + partOf(fee, 0.5f) + 99 + Lv * perLevel;
  }
  WuLi = record.integer("ATK");
  ZhiLi = record.integer("INT");
  Weapontag = record.text("WEAPON");
  Bodytag = record.text("BODY");
  Accessoriestag = record.text("ACCESSORIES");
  clear(Source::Equip);
  WeaponQiangHua = Weapontag.empty() ? 0 : Lv;
  BodyQiangHua = Bodytag.empty() ? 0 : Lv;
  AccessoriesQiangHua = Accessoriestag.empty() ? 0 : Lv;
  WeaponName = GearRecord(Weapontag).name();
  BodyName = GearRecord(Bodytag).name();
  AccessoriesName = GearRecord(Accessoriestag).name();

  const auto number = [&record](std::string_view field) { return static_cast<float>(record.integer(field)); };
  JS_MHP = whole(number("MHP") * hppz);
  JS_MMP = whole(number("ATK") * atkpz * 1.275f + number("INT") * intpz * 1.275f);
  JS_ATK = whole(number("ATK") * atkpz);
  JS_INT = whole(number("INT") * intpz);
  JS_DEF = whole(number("DEF") * defpz);
  JS_MAC = whole(number("MAC") * macpz);
  JS_CS = record.integer("CS");
  JS_MOVE = record.integer("MOVE");

  const std::array<int, 6> before = JS_BeiDongTag;
  clearSkills();
  JS_BeiDongTag = before;
  for (int slot = 0; slot < tacticSlot; ++slot) JS_JiNengDaiHao[slot] = record.integer("SKILL", slot);
  std::string* names[] = {&JS_BeiDong0, &JS_BeiDong1, &JS_BeiDong2, &JS_BeiDong3, &JS_BeiDong4};
  for (int k = 0; k < 5; ++k) JS_BeiDongTag[k] = record.integer("BeiDong", k);
  for (int k = 0; k < 5; ++k) *names[k] = JS_BeiDongCiTiaos[k] = BeiDongJiNeng(JS_BeiDongTag[k], true);
  for (int slot = 0; slot < tacticSlot; ++slot) {  // also what a passive gives him
    if (JS_JiNengDaiHao[slot] == 0) continue;
    const SkillRecord skill(JS_JiNengDaiHao[slot]);
    JS_JiNengName[slot] = skill.name();
    JS_JiNengGongJiFanWei[slot] = skill.integer("ATTACKRANGE");
    JS_JiNengShangHaiFanWei[slot] = skill.integer("SCOPERANGE");
    JS_JiNengWeiLi[slot] = percentOf(skill.number("SCOPE"));
    if (skill.has("AddSCOPE")) JS_JiNengFuJiaWeiLi[slot] = partOf(JS_INT, skill.number("AddSCOPE"));
    JS_JiNengHaoLan[slot] = skill.integer("CONSUM");
  }
}
