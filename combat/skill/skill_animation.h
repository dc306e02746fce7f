// The object of a skill: what flies, strikes, bursts or heals once a skill is cast. It waits, moves, touches units and
// settles with each of them; then it goes, and may leave something behind.
//
// motion.cpp moves it, contact.cpp meets units, formula.cpp and rules.cpp work out the damage, effects/ holds the named
// effects of skills, cleanup.cpp ends it. Set its fields, then call BulletAction; spawn.h has the usual ways.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "combat/unit/variable_controller.h"
#include "platform/component.h"
#include "platform/contacts.h"
#include "platform/sound/sounds.h"

// How the object of a skill gets to its target. data/skill_objects.tsv knows them by these numbers, and explains them.
struct Motion {
  enum Id : int { straight = 0, fan = 1, volley = 2, arc = 3, stays = 4, charge = 5, blink = 6, waves = 7 };
};

// What its damage is, under the numbers of the same file.
struct DamageKind {
  enum Id : int { physical = 0, magic = 1, real = 2, scratch = 3 };
};

class SkillAnimation : public Component {
 public:
  void onStart() override;
  void onFrame() override;
  void onContact(Object& other) override;

  void BulletAction();
  void YanChiShangHaiChuFa(float time);
  void move();
  void ChongFengLei();
  void WeiYi(Ref<Object> WeiYiJueSe, Vec2 MuBiaoWeiZhi);
  void ISDestination();
  void land();  // an arc is over
  void DestoryTime(float time);
  void DuoCiShangHaiChuFa();
  void DuoCiChuFaKaiQi();

  // The damage of one hit, with everything that both units have to say about it.
  void ShangHaiJiSuan(bool BaoJi, float Def, float Mac, VariableController& MuBiao);
  // The short way, for strikes that no unit deals.
  void ShangHaiJiSuan(float Def, float Mac, VariableController& MuBiao);
  // All damage that the skill does to a unit. Some skills gain by each wound, and by no other one.
  void wound(VariableController& unit, int damage, int kind, bool critical);
  // Further damage at once. "需要平衡" is divided among the copies of an object.
  void FuJiaShangHai(VariableController& MuBiao, int Damage, std::string_view LeiXing = "不需要平衡");
  // One passive or trait of the attacker (JinGongOrBeiGongJi 0) or of the unit that is hit (1) has its say.
  void JiNengChuFa(int JiNengTag, int JinGongOrBeiGongJi, bool BaoJi, float Def, float Mac);
  void CiTiaoChuFa(int JiNengTag, int JinGongOrBeiGongJi, bool BaoJi, float Def, float Mac);
  // The effect of a skill on a unit, by its word.
  void FuDaiZhuangTai(VariableController& variableController, const std::string& stateTag, int CengShu, int JiLv);
  void XiShou();
  void DelateObject(Vec2 point);
  Ref<VariableController> CreatRole(Ref<Object> RolePrefab, Vec2 Point, std::string_view PlayerOrEnemyTag, int Lv);

  VariableController& caster() const { return *AttackPlayer->get<VariableController>(); }
  bool hasCaster() const { return AttackPlayer && AttackPlayer->get<VariableController>(); }
  // For which it was cast, whatever has become of the caster; none: it hurts nobody.
  std::string_view side() const { return P == 1 ? "Player" : P == 2 ? "Enemy" : ""; }

  // --- Who casts it, at what ---
  Ref<Object> AttackPlayer;
  int P = 0;            // side: 1 the player's, 2 the enemy's; any other hurts nobody
  int JueSeJiNeng = 0;  // the skill
  Vec2 Point;           // what it is aimed at
  Ref<Object> FirePoint;
  std::string AttackMode;  // "投射", "射击", "曲射" or nothing
  bool Noumenon = false;   // the first object of a cast
  bool QuanTuSkill = false, ZhanChangSkill = false;

  // --- How it moves ---
  int ISAttackWay = Motion::straight;
  bool fliesStraight() const { return ISAttackWay <= Motion::volley || ISAttackWay == Motion::waves; }
  // From this distance on, it may stray so far to either side.
  static constexpr float sure = 300, stray = 50;
  int ISC = 0, LianXuSheJiZiDan = 0;
  float CurrentWaitTime = 0, ISCWait = 0, DestoryTimes = 0, Speed = 1000, journeyTime = 0.5f;
  bool ifRotate = true, ChongFengWeiZhiBianHua = true;
  Ref<Object> MuTi;  // what it is a copy of
  bool IsRight = true;
  bool UpdateisFire = false;  // in an arc
  Vec2 sunrise, sunset, GongJiJueSeWeiZhi;
  double startTime = 0;

  // --- What it does ---
  bool IFRestore = false;  // helps its own side
  int ScopeKind = DamageKind::physical;
  int Scope = 0, CurrentScope = 0;
  int AdditionalMagicScope = 0, AdditionalPhysicalScope = 0, AdditionalRealScope = 0;
  int castMagicScope = 0;  // extra magic damage of the skill itself, in every hit
  float CS = 0, PJL = 0, PJ = 0;  // critical chance and pierced share of armour, both in percent; pierced points of it
  bool CT = false, CTSJ = true;
  int ChiXuNumber = 0, GJNumber = 0;
  float JianGeTime = 0;
  bool FanJi = false, FanJi_Skill = true;
  int answers = 0;  // 0 an attack, 1 a counterattack, 2 one against a counterattack, which nobody answers
  std::string _state;
  int _stateNumber = 0, _stateProbability = 0;
  bool LiuXueShangHaiJiaShen = false;
  float LiuXueShangHaiJiaShenShuZhi = 0;
  std::string _absorption;
  float _absorptionProbability = 0;
  // Statuses that the spark of each hit leaves, whatever becomes of the effect.
  struct Touch {
    Status::Id status;
    int layers, chance;
  };
  std::vector<Touch> touches;

  // --- What it leaves ---
  Ref<Object> ChiXuHitObject;
  int ChiXuHitShengChengJiLv = 0, ChiXuHitChiXuShiJian = 0;
  Ref<Object> BaoZhaObject;
  int BaoZhaChuFaQianTi = 0;
  bool KeFouBaoZha = true;
  std::vector<std::string> ZhaoHuanGameObject;  // records of units, one of which appears
  int images = 0;                               // afterimages that strike along

  // --- The hit that it is dealing ---
  Ref<BoxCollider> MuBiaoCollider;
  bool BaoJi = false, ShanBi = false, BiZhong = false, WuShiDunPai = false;
  bool intercepted = false;     // it was cut down, and hurts nobody any more
  float ShangHaiZengJiaLv = 0;  // parts of 1 more or less
  float _DEF = 0, _MAC = 0;
  int charmed = 0;  // layers of 魅惑 that the target had, which the hit ends
  int MingZhongShuLiang = 0;  // hits so far
  // What counts once for an attack counts for the first of its objects that hits anybody; they all share `struck`. A
  // strike that is no attack has none.
  std::shared_ptr<bool> struck;
  bool struckFirst = false;
  bool leads() const { return struck ? struckFirst : Noumenon; }
  int XianShiTag = 2;
  bool XiaoGuoChuFa = false, ShouCiMingZhong = false;
  std::vector<Ref<BoxCollider>> MingZhongDiRen;

  // --- Looks and sound ---
  std::vector<Ref<Object>> HitEffect;
  Ref<Object> flight, blow;  // what is seen on its way, and on the cell where it appears
  Clip YinXiaoObject;

  // How wide it touches: in an attack on several cells, and alone. Some touch only on one cell of the whole area.
  float width = 0, widthAlone = 0;
  enum OnlyCell { any, casters, aimed } onlyCell = any;

  // What today's weather leaves of the damage of such an element.
  static float weatherPart(std::string_view element);

 private:
  SkillAnimation& copy(Vec2 at, float wait);
  void makeCopies();
  void face();
  void showFlight(Vec2 end);
  void showBlow();
  void startTouching();
  void meet(Object& other);
  void meetFoe(VariableController& unit);
  VariableController& guardOr(VariableController& target);
  void shelter(VariableController& target);
  void triggers(VariableController& attacker, VariableController& target);
  bool applyRules(VariableController& attacker, VariableController& target, bool critical);
  void baseDamage(VariableController& attacker, VariableController& target, bool critical);
  void weather();
  void deal(VariableController& attacker, VariableController& target, bool critical);
  void dodge(VariableController& target);
  bool isDodged() const { return ShanBi && !BiZhong; }

  Ref<Object> flying_;  // what the player sees of it on its way
};
