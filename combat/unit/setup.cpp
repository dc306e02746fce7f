// How a unit is built from its records, at its creation and at each new level.
#include <algorithm>
#include <utility>

#include "combat/verbs.h"
#include "store/piece.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/run.h"

using namespace verbs;

namespace {

// The calculator counts growth in thousandths by whole thousands; in battle each of them is felt.
void feelGrowth(JueSeShuXingGuanLi& who, int place) {
  const roster::Member member(place);
  for (const auto& [code, rate] : growingRates) {
    int worn = 0;
    for (const std::string_view part : gearParts) worn += member.growth(part, code);
    who.*rate += static_cast<float>(worn % 1000 + std::max<int>(member.growth(code), 0) % 1000) / 1000;
  }
}

}  // namespace

void VariableController::enemyAttributeRest(int Lv) {
  const Record record(NameTag);
  LV = Lv;
  if (players()) IFF = 1;
  if (side() == "Enemy") IFF = 2;
  computeAttributes(Lv);

  const JueSeShuXingGuanLi& from = battlefield().calculator;
  ShengMing = from.ShengMing;
  WuLi = from.WuLi;
  ZhiLi = from.ZhiLi;
  WuFang = from.WuFang;
  MoFang = from.MoFang;
  BaoJi = from.BaoJi;
  YiDong = from.YiDong;
  ShiYe = from.ShiYe;
  _WuShiZuDang = from.JS_WuShiZuDang;
  _FanJiJuLiZengJia = from.JS_FanJiJuLiZengJia;
  _FanShangMianYi = std::min(from.JS_FanShangMianYi, 1.0f);
  _QuanJuXiaoGuo = from.JS_QuanJuXiaoGuo;
  _ShengJiWuXian = from.JS_ShengJiWuXian;
  _ShiFouKeShiQuDaoJu = true;
  _ShuiShiYing = from.JS_ShuiShiYing;
  _FeiXing = from.JS_FeiXing;
  _QiBing = from.JS_QiBing;
  WeaponTeXing = from.WeaponTeXing;
  BodyTeXing = from.BodyTeXing;
  AccessoriesTeXing = from.AccessoriesTeXing;
  WeaponJingLian = from.WeaponJingLian;
  BodyJingLian = from.BodyJingLian;
  AccessoriesJingLian = from.AccessoriesJingLian;
  WeaponName = from.WeaponName;
  BodyName = from.BodyName;
  AccessoriesName = from.AccessoriesName;
  WuQiHuoQuXianShi(Weapontag);

  ShiFouWeiKuangShi |= NameTag == "JuShi" || NameTag == "ShiTou";  // boulders are full of ore
  NameShow = from.JS_Name;
  Pro = from.JS_ZhiYe;
  NEXTEXP = from.NextExp;
  BeiDongSkill_Tag = from.JS_BeiDongTag;
  std::string* texts[] = {&BeiDongSkill_0_Text, &BeiDongSkill_1_Text, &BeiDongSkill_2_Text,
                          &BeiDongSkill_3_Text, &BeiDongSkill_4_Text, &BeiDongSkill_5_Text};
  const std::string& profession = record.text("PRO");
  const bool beast =
      ShiFouWeiZhaoHuanDanWei && (profession == "DongWu" || profession == "ShiLaiMu" || profession == "ZhaoHuanWu");
  for (size_t slot = 0; slot < 6; ++slot) {
    int& passive = BeiDongSkill_Tag[slot];
    const bool aura = passive >= 38 && passive <= 46;
    *texts[slot] = beast && aura ? "" : from.JS_BeiDongCiTiaos[slot];
    if (beast && aura) passive = 0;
    if (std::ranges::find(spentPassives, passive) != spentPassives.end()) passive = 0;
  }
  for (size_t k = 0; k < 5; ++k)
    ZhuangBeiTeXing.insert(ZhuangBeiTeXing.end(), {WeaponTeXing[k], BodyTeXing[k], AccessoriesTeXing[k]});

  _XiXueLv = from.JS_XiXueLv;
  _JiShaHuiXue = from.JS_JiShaHuiXue;
  _JiShaHuiLan = from.JS_JiShaHuiLan;
  _DiaoBaoLv = from.JS_DiaoBaoLv;
  _BaoJiShangHaiJiaCheng = std::min(from.BaoJiShangHaiJiaCheng, 2.5f);
  _ZhuangTaiDiKang = from.JS_YiChangZhuangTaiDiKang;
  ShangHaiZengJiaLv = std::min(from.TFShangHaiZengJiaLv, 2.5f);
  WuShangJianMianLv = std::min(from.TFWuShangJianMianLv, 0.7f);
  FaShangJianMianLv = std::min(from.TFFaShangJianMianLv, 0.7f);
  ExpHuoQu = from.TFExpHuoQu;
  HpHuiFuXiaoGuo = from.JS_HpHuiFuXiaoGuo;
  if (players() && !std::exchange(ShuJuDuQu, true)) {
    EXP = from.JS_Exp;
    _ShaDiShuLeiJi = from.JS_ShaDiShu;
  }
  const auto type = [](const std::string& tag) -> const std::string& { return GearRecord(tag).type(); };
  _DunPai = type(Accessoriestag) == "单手盾" || type(Weapontag) == "重盾";
  _PiFeng = type(Accessoriestag) == "披风";

  const auto sum = [](const std::array<int, 5>& parts) { return parts[0] + parts[1] + parts[2] + parts[3] + parts[4]; };
  MHP = saturatingAdd(int64_t{from.JS_MHP} + QTBDHP, ZTHP + ZhanChangShuXing[0]);
  MMP = saturatingAdd(int64_t{from.JS_MMP} + QTBDMP, ZTMP + ZhanChangShuXing[1]);
  ATK = saturatingAdd(int64_t{from.JS_ATK} + QTBDATK, ZTATK + ZhanChangShuXing[2] + sum(WuGongJiaCheng));
  INT = saturatingAdd(int64_t{from.JS_INT} + QTBDINT, ZTINT + ZhanChangShuXing[3]);
  DEF = saturatingAdd(int64_t{from.JS_DEF} + QTBDDEF, ZTDEF + ZhanChangShuXing[4] + sum(WuFangJiaCheng));
  MAC = saturatingAdd(int64_t{from.JS_MAC} + QTBDMAC, ZTMAC + ZhanChangShuXing[5] + sum(MoFangJiaCheng));
  CS = std::min(from.JS_CS + ZTCS + QTBDCS, from.mostLuck);
  Locomoyivity = ChuShi_Locomoyivity = std::min(from.JS_MOVE + QTBDMOVE, from.mostSteps);
  if (!IfPlayerHero) {
    for (int* value : {&MHP, &MMP, &ATK, &INT, &DEF, &MAC})
      *value = rng().below(whole(*value * 0.95), whole(*value * 1.05));
  }

  SkillTag = from.JS_JiNengDaiHao;
  SkillName = from.JS_JiNengName;
  AttackRange = from.JS_JiNengGongJiFanWei;
  ScopeRange = from.JS_JiNengShangHaiFanWei;
  SkillConsum = from.JS_JiNengHaoLan;
  Scope = from.JS_JiNengWeiLi;
  AddScope = from.JS_JiNengFuJiaWeiLi;
  morePower = from.JS_JiNengEWaiWeiLi;
  HpHuiFuLiang = from.JS_HpHuiFu;
  MpHuiFuLiang = from.JS_MpHuiFu;
  ZhanShuDianHuiFuLiang = from.JS_ZhanShuDianHuiFu;
  if (ShiFouWeiBaoXiang) {
    object().setTag("SceneObject");
    MHP = MMP = 1;
    ATK = INT = DEF = MAC = CS = 0;
  }
  if (ShiFouWeiJianZhu) Accessoriestag.clear();
  // Catapults and cannons have wheels; whatever else was built stays where it stands.
  const bool fixed = ShiFouWeiBaoXiang || (ShiFouWeiJianZhu && record.integer("MOVE") == 0);
  Locomoyivity.fixed = ChuShi_Locomoyivity.fixed = fixed;
  buildPools();
  if (has(Status::armourBroken)) PoJiaZhuangTai();
  ShuaXinJiNengShangHai();
}

// Asks the calculator for what this kind of unit is able to do.
void VariableController::computeAttributes(int Lv) {
  JueSeShuXingGuanLi& calculator = battlefield().calculator;
  calculator.trained = players();
  const auto fromRecord = [&](bool boss, bool elite) {
    calculator.HuoQuZuiDaZhaungTai(NameTag, Lv, Weapontag, WeaponQiangHua, Bodytag, BodyQiangHua, Accessoriestag,
                                   AccessoriesQiangHua, boss, elite);
  };
  const auto rollStars = [this](int least) {
    for (int* stars : {&WeaponQiangHua, &BodyQiangHua, &AccessoriesQiangHua}) *stars = rng().below(least, 5);
  };
  if (ShiFouWeiBaoXiang) {
    WeaponQiangHua = BodyQiangHua = AccessoriesQiangHua = 0;
    fromRecord(false, false);
    Weapontag.clear();
    Bodytag.clear();
    Accessoriestag.clear();
    ProTag = calculator.JS_ZhiYeTag;
    if (health().XueTiaoLanTiao) health().XueTiaoLanTiao->hide();
    return;
  }
  if (ShiFouWeiZhaoHuanDanWei || ShiFouWeiQiXie) {
    rollStars(0);
    fromRecord(false, false);
    enemy_HuiFuDaoJu = 0;
  } else if (players() && RoalTags == nobody) {  // won over from the enemy: the roster has no place for it
    fromRecord(false, IfHero);
  } else if (players()) {
    kind::dungeon() ? calculator.DiLao_HuoQuZuiDaZhaungTai(RoalTags) : calculator.HuoQuZuiDaZhaungTai(RoalTags);
    feelGrowth(calculator, RoalTags);
    WeaponQiangHua = calculator.WeaponQiangHua;
    BodyQiangHua = calculator.BodyQiangHua;
    AccessoriesQiangHua = calculator.AccessoriesQiangHua;
  } else if (side() == "Enemy") {
    const bool boss = health()._ifBoss;
    rollStars(boss ? 5 : IfHero ? 3 : 0);
    fromRecord(boss, IfHero && !boss);
  } else {
    return;
  }
  ProTag = calculator.JS_ZhiYeTag;
  Weapontag = calculator.Weapontag;
  Bodytag = calculator.Bodytag;
  Accessoriestag = calculator.Accessoriestag;
}

void VariableController::buildPools() {
  PlayerHealth& body = health();
  body.MaxHp = std::max(MHP, 1);
  body.MaxMp = std::max(MMP, 0);
  bonuses.giveAgain(*this);
  Locomoyivity = ChuShi_Locomoyivity;
  if (std::exchange(ZhuangTaiBianHuaKaiGuan, false)) return;
  body.CurrentHp = body.MaxHp;
  body.MaxZhanShuDian = body.CurrentZhanShuDian = ZhiLi;
  if (!run::holds(run::rules::mana)) {
    body.CurrentMp = body.MaxMp;
    return;
  }
  // The run's rule: little mana at first, and more of it each turn.
  const int start = partOf(ZhiLi, 0.25f);
  MpHuiFuLiang += start;
  if (!std::exchange(ShengMingZhuangTaiBianHua, true)) body.CurrentMp = start;
}

void VariableController::ShuaXinJiNengShangHai() {
  for (int slot = 0; slot < bondSlot; ++slot) {
    if (SkillTag[slot] == 0) continue;
    const SkillRecord skill(SkillTag[slot]);
    const int form = skill.integer("ATFORM");
    if (form < 1 || form > 3) continue;
    Scope[slot] = whole(skill.number("SCOPE") * static_cast<float>(form == 2 ? INT : ATK) * ShangHaiZengJiaLv *
                        (1 + morePower[slot]));
  }
}
