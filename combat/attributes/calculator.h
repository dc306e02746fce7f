// What a character is able to do: its records, gear, skills, passives and everything that raises or lowers them, worked
// out into the numbers that a battle unit and the character screens show.
#pragma once

#include <algorithm>
#include <array>
#include <string>
#include <string_view>
#include <utility>

#include "platform/component.h"
#include "store/piece.h"

enum class Attribute { ATK, INT, DEF, MAC, CS, HP, MP, MOVE, count };

// Where a part of an attribute comes from: profession, gear, talents with the hero's own growth, passives with
// affinity, troop training, equipment traits, difficulty. Difficulty enters no total; a few passives and traits count
// with it.
enum class Source { ZhiYe, Equip, TF, BD, BuDui, ZBTX, NanDu, count };

// The attribute calculator. One object is used for many characters in turn: call an entry, then read the outputs. What
// an entry does not produce keeps the value of the character before. It can also be a plain variable, without a scene.
class JueSeShuXingGuanLi : public Component {
 public:
  // Skills come first, from the basic attack on, then that of a bond, then the tactics.
  static constexpr int skillSlots = 27, bondSlot = 12, tacticSlot = 13;
  template <class T>
  using PerSkill = std::array<T, skillSlots>;

  JueSeShuXingGuanLi();

  // A hero of the campaign, by its place in the roster.
  void HuoQuZuiDaZhaungTai(int JueSeHaoMa);
  // A member of the dungeon party, by its place.
  void DiLao_HuoQuZuiDaZhaungTai(int JueSeHaoMa);
  // Every unit that is computed from a unit's record: enemies, and the summons, engines and chests of both sides. The
  // gear comes from the record too, so the three tags are not used.
  void HuoQuZuiDaZhaungTai(const std::string& _NameTag, int _Lv, const std::string& _WuQiTag, int _WuQiLv,
                           const std::string& _HuJiaTag, int _HuJiaLv, const std::string& _ShiPinTag, int _ShiPinLv,
                           bool Boss, bool JingYing);
  // What a recruit would be like before it is hired: a quick estimate.
  void HuoQuZuiDaZhaungTai(const std::string& NameTag, int Lv, float hppz, float atkpz, float intpz, float defpz,
                           float macpz);

  // Puts a skill into a slot, with its plain numbers.
  void JiNengCunRu(int JiNengTag, int JiNengWeiZhi);
  // Applies an equipment trait and returns its number. Unknown and negative ones change nothing.
  int ZhuangBeiTeXing(int TeXingTag);
  // Applies a passive and returns its name as passiveShown() gives it; POrE is false for units of a unit's record.
  std::string BeiDongJiNeng(int state, bool POrE);
  // The name that screens show: in red while its condition fails. Changes nothing.
  std::string passiveShown(int passive) const;

  // Steps of the computation.
  void JueSeJiBan(const std::string& NameTag);
  void HaoGanDuYingXiang();
  void ShiJianYingXian();

  // Who it is.
  std::string JS_NameTag, JS_Name;
  std::string JS_ZhiYe, JS_ZhiYeTag;  // the profession's name and tag
  // What a screen calls it: the profession of a few soldiers has no name of its own.
  const std::string& trade() const { return JS_ZhiYe.empty() ? JS_Name : JS_ZhiYe; }
  int JS_JueSeHaoMa = 0;              // its place in the roster or in the dungeon party
  int JS_LV = 1, JS_Exp = 1, NextExp = 100;
  int JS_TiLi = 100;  // stamina
  int JS_YongJin = 0;
  int JS_ShaDiShu = 0;
  int JS_TongShuaiDian = 0, JS_EWaiTongShuaiDian = 0;  // leadership that it costs, and that it adds as a leader

  // The totals.
  int JS_MHP = 1, JS_MMP = 2, JS_ATK = 3, JS_INT = 3, JS_DEF = 4, JS_MAC = 5, JS_CS = 6, JS_MOVE = 7;
  // What counts of the last two on the field: screens promise no more.
  static constexpr int mostLuck = 80, mostSteps = 10;
  int luck() const { return std::min(JS_CS, mostLuck); }
  int steps() const { return std::min(JS_MOVE, mostSteps); }
  // The values of the record, on which they rest: health, strength, intellect, toughness, warding, luck, movement,
  // sight.
  int ShengMing = 0, WuLi = 0, ZhiLi = 0, WuFang = 0, MoFang = 0, BaoJi = 0, YiDong = 0, ShiYe = 4;

  // What it wears. The traits of a piece: four of its own, then the one that all of its kind have.
  std::string Weapontag, Bodytag, Accessoriestag;
  std::string WeaponName, BodyName, AccessoriesName;
  int WeaponQiangHua = 0, BodyQiangHua = 0, AccessoriesQiangHua = 0;
  float WeaponJingLian = 0, BodyJingLian = 0, AccessoriesJingLian = 0;
  std::array<int, 5> WeaponTeXing{}, BodyTeXing{}, AccessoriesTeXing{};

  // Skills by slot: number, name, reach, area, power, extra power, mana.
  PerSkill<int> JS_JiNengDaiHao{};
  PerSkill<std::string> JS_JiNengName;
  PerSkill<int> JS_JiNengGongJiFanWei{}, JS_JiNengShangHaiFanWei{}, JS_JiNengShangHaiFanWeiZengJia{};
  PerSkill<int> JS_JiNengWeiLi{}, JS_JiNengFuJiaWeiLi{};
  PerSkill<float> JS_JiNengEWaiWeiLi{};
  PerSkill<int> JS_JiNengHaoLan{}, JS_JiNengHaoLanZengJia{}, JS_JiNengCD{};

  std::array<int, 6> JS_BeiDongTag{};
  std::string JS_BeiDong0, JS_BeiDong1, JS_BeiDong2, JS_BeiDong3, JS_BeiDong4, JS_BeiDong5;
  std::array<std::string, 10> JS_BeiDongCiTiaos;  // the same names
  bool JS_Boss = false;

  // Rates, as parts of 1.
  float TFShangHaiZengJiaLv = 1;                           // skill damage
  float TFWuShangJianMianLv = 0, TFFaShangJianMianLv = 0;  // physical and magic damage taken off
  float TFExpHuoQu = 0;
  float JS_HpHuiFuXiaoGuo = 1;
  float JS_XiXueLv = 0, JS_DiaoBaoLv = 0, BaoJiShangHaiJiaCheng = 0, JS_FaLiXiaoHaoLv = 0, JS_FanShangMianYi = 0;

  // What a battle unit takes over.
  int JS_HpHuiFu = 0, JS_MpHuiFu = 0, JS_ZhanShuDianHuiFu = 0;  // gained each turn
  int JS_JiShaHuiXue = 0, JS_JiShaHuiLan = 0;
  int JS_YiChangZhuangTaiDiKang = 0;
  int JS_EWaiGongJiJuLi = 0, JS_EWaiGongJiFanWei = 0;  // reach and area of every skill
  int JS_FaLiXiaoHaoLiang = 0, JS_FanJiJuLiZengJia = 0;
  bool JS_YiDongShouXianDanWei = false;  // cannot move
  bool JS_ShengJiWuXian = false, JS_ShuangWuQi = false, JS_ChiDun = true, JS_WuShiZuDang = false;
  bool JS_QuanJuXiaoGuo = false, JS_QuanWuQiLeiXing = false, JS_QuanHuJiaLeiXing = false;
  bool JS_ShuiShiYing = false, JS_FeiXing = false, JS_QiBing = false;

  // For the rules of combat/attributes: one source's part of an attribute.
  int& part(Source source, Attribute attribute) { return parts_[size_t(source)][size_t(attribute)]; }
  int part(Source source, Attribute attribute) const { return parts_[size_t(source)][size_t(attribute)]; }
  PerSkill<int> JS_JiChuGongJiJuLiZengJia{};  // further reach by slot
  int DiRenQiangDu = 0;                       // how strong the run makes its enemies, 0 to 500
  bool trained = true;                        // by the player: what the enemy builds has none of his training
  bool playersSide() const { return PlayerOrEnemy; }
  // Gives a skill or passive the first free place; with `learned`, only one that is free in the roster too. Returns the
  // place, or -1 when there is none.
  int grantSkill(int skill, bool learned = false);
  int grantPassive(int passive, bool learned = false);

 private:
  void QiTaShuXingChuShiHua();
  void HuJiaLeiXingYingXiang();
  void TianFuShuXing(int JueSeHaoMa, std::string_view WuQiType, std::string_view HuJiaType);
  void BuDuiShuXing(std::string_view POrE);
  void ZhiYeShuXingJiaCheng(const std::string& ZhiYe);
  void NanDuShuXing();
  void HuoQuZhanShu();
  int HuoQuBeiDong(int WeiZhi, int GaiLv);

  void begin(const std::string& tag, int level, int experience, const std::string& profession, bool ours);
  using Gear = std::array<Piece, 3>;  // weapon, armour, accessory
  void wear(const Gear& gear, bool withStars);
  void gearNumbers(int place, const Gear& gear);
  void gearTraits(const Gear& gear);
  void clearSkills();
  void passives(bool POrE);
  void totals(std::string_view record);
  void ledBy(std::string_view leader);
  void dungeonBoons();
  void finish(float leastDamage);
  void skillNumbers(int slot);
  void clear(Source source) { parts_[size_t(source)] = {}; }

  bool PlayerOrEnemy = true;
  std::array<std::array<int, size_t(Attribute::count)>, size_t(Source::count)> parts_{};
};

// The rates that grow on a hero and on his gear, by their growth codes.
inline constexpr std::pair<std::string_view, float JueSeShuXingGuanLi::*> growingRates[] = {
    {"CSS", &JueSeShuXingGuanLi::BaoJiShangHaiJiaCheng}, {"XX", &JueSeShuXingGuanLi::JS_XiXueLv},
    {"FSMS", &JueSeShuXingGuanLi::JS_FanShangMianYi},    {"WLMS", &JueSeShuXingGuanLi::TFWuShangJianMianLv},
    {"MFMS", &JueSeShuXingGuanLi::TFFaShangJianMianLv},  {"JNZS", &JueSeShuXingGuanLi::TFShangHaiZengJiaLv}};
