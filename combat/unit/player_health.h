// The health, shield, mana and tactic points of a unit: every hit, heal and cost ends here, and so does its life.
//
// damage.cpp takes hits, heal.cpp gives back, death.cpp is the fall, loot.cpp what falls with it.
#pragma once

#include <string>
#include <vector>

#include "platform/component.h"
#include "platform/controls.h"
#include "platform/object.h"
#include "platform/sound/sounds.h"

class VariableController;

// How a number over a unit looks, by what it tells.
namespace shown {
enum Kind { plain = 2, mana = 3, experience = 4, magic = 7, shared = 8, physical = 9, extra = 10 };
}

class PlayerHealth : public Component {
 public:
  // The damage that ends whoever is left of a beaten side; no number is shown for it.
  static constexpr int rout = 999999;

  // --- Hits ---
  // Damage without an attacker: tiles, statuses, passives.
  void Damage(int damage, bool isBaoJi, bool IsRight, int color);
  // Damage by a unit. It may earn experience, and both sides' passives and traits have their say.
  void Damage(int damage, int _Color, bool isBaoJi, Ref<Object> AttackPlayer);
  void ZhuDongGongJiJiNengPanDing(VariableController& AttackPlayer, int ZhuDongJiNengTag);
  // One passive (BeiDongOrCiTiao 0) or trait (1) of the attacker (JinGongOrBeiGongJi 0) or of this unit (1) acts: after
  // a hit, before it is decided whether the unit falls; and at its fall.
  void ZhenWangQianZhuangTaiChuFa(int JiNengTag, int BeiDongOrCiTiao, int JinGongOrBeiGongJi, int CurrentDamge,
                                  int JiNengWeiZhi);
  void ZhenWangHouZhuangTaiChuFa(int JiNengTag, int BeiDongOrCiTiao, int JinGongOrBeiGongJi);
  // Tells all that react to everything: "被攻击" or "阵亡".
  void QuanJuXiaoGuoChuFa(const std::string& ZhuangTai);

  // --- Heals and mana ---
  void DamageA(int damage);
  void DamageA(int damage, bool isBaoJi, bool IsRight, bool ExpHuoQu, Ref<Object> AttackPlayer);
  int HuiFuLiangPanDuan(int HuiFuLiang, bool ZhiJieHuiFu);
  void DamageB(int damage);  // negative amounts are costs
  void DamageB(int damage, bool isBaoJi, bool IsRight, Ref<Object> AttackPlayer);
  void MeiHuiHeZhuangTaiHuiFu(int hphuifu, int mphuifu, int zhanshudianHuiFu);

  // --- The fall ---
  void WanJiaJueSeBeiJiBai();  // what becomes of a unit of the player
  void PuTongZhuangBeiDiaoLuo(const std::string& WuQiTag, const std::string& HuJiaTag, const std::string& ShiPinTag,
                              bool Boss);
  void DaoJuDiaoLuo(const std::string& LeiXing);  // "boss", "小兵", "宝箱" or "矿石"
  void TeShuJiSha();
  void ChuanChengDiaoLuo(const std::string& Tag);  // "Boss" or "NoBoss"

  // --- Looks ---
  void TeShuShow(int TeShuTag);
  void DamageAnmation();
  void BaoJiDamageAnmation();
  void DeadAnmation();
  void JueSeZhenWangDongHua();

  VariableController& unit() const;
  // Greatest health and mana change by this much; health never falls below 1, mana never below 0.
  void raiseMaxHp(int amount);
  void raiseMaxMp(int amount);

  bool _ifBoss = false;        // the commander of the enemy
  bool _ifPalyerBoss = false;  // the player's leader
  int MaxHp = 0, CurrentHp = 0;
  int HuDun = 0;
  int MaxMp = 0, CurrentMp = 0;
  int MaxZhanShuDian = 0, CurrentZhanShuDian = 0;
  int DangQianShangHai = 0;  // the last hit, also when the shield took it
  bool IsBaoJi = false;      // it was critical
  int ShouDaoZhuDongGongJiJiNengTag = 0;                   // the skill that is about to wound it
  bool ShiFouYiZhenWang = false;                           // it has fallen
  int QingChuShiJian = 3;                                  // phases until its body is gone
  Ref<VariableController> AttackvariableController;        // who hit it last
  Ref<VariableController> AttackPlayerVariableController;  // who healed it last
  int RoleTag = 0;
  int ZhuangBeiDiaoLv = 0, ChuanChengZhuangBeiDiaoLv = 0, DiaoLv = 0;  // the chances of the last drops, in percent

  // What the scene gives it.
  Ref<Object> XueTiaoLanTiao;
  std::vector<Ref<Object>> ZhenWangXuePo, DamageSpecial;
  std::vector<Clip> DamageSound;

 private:
  bool spared() const;
  int takeIn(int damage, int kind, bool critical);
  void afterHit(int damage, VariableController* attacker);
  void hitExperience(VariableController& attacker, int damage);
  void fall(VariableController* attacker);
  void enemyFell(VariableController* attacker);
  void killExperience(VariableController& attacker);
  void countFallOfPlayer();
  void lookFallen();
  void capsize();
  int restore(int amount);
  float luck() const;
  void tint(Color color);

  bool struck_ = false;  // somebody's hit on it is not over
  bool dying_ = false;   // the fall has begun
  Ref<VariableController> slayer_;  // none when nobody's blow was the last
};
