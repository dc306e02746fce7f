// A unit on the battlefield: hero, soldier, beast, summon, machine, building or chest. It knows what the unit is able
// to do and what has been done to it; its health and mana are kept beside it, by PlayerHealth.
//
// Its public members are what skills, effects, passives and the battle scene read and write. How it works stands by
// topic in this folder: setup.cpp, status_rules.cpp, turn.cpp, attack.cpp, counterattack.cpp, growth.cpp, look.cpp.
#pragma once

#include <algorithm>
#include <array>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "combat/battlefield.h"
#include "combat/unit/player_health.h"
#include "combat/unit/statuses.h"
#include "platform/animation.h"
#include "platform/component.h"
#include "platform/controls.h"
#include "platform/object.h"
#include "platform/sound/sounds.h"

// How many cells a unit can walk. Whoever is `fixed` to the ground has none, whatever lends it speed.
class Speed {
 public:
  explicit Speed(int cells) : cells_(cells) {}
  operator int() const { return fixed ? 0 : cells_; }
  Speed& operator=(int cells) {
    cells_ = cells;
    return *this;
  }
  Speed& operator=(const Speed& other) { return *this = int{other}; }
  Speed(const Speed&) = default;
  Speed& operator+=(int cells) { return *this = cells_ + cells; }
  Speed& operator++() { return *this += 1; }
  Speed& operator--() { return *this += -1; }

  bool fixed = false;

 private:
  int cells_;
};

class VariableController : public Component {
 public:
  static constexpr int skillSlots = JueSeShuXingGuanLi::skillSlots, bondSlot = JueSeShuXingGuanLi::bondSlot,
                       tacticSlot = JueSeShuXingGuanLi::tacticSlot;
  static constexpr int nobody = 99;  // the roster place of all who have none
  template <class T>
  using PerSkill = std::array<T, skillSlots>;

  // --- Setting up ---
  // Builds the unit at this level, from its records. Also after a level was gained.
  void enemyAttributeRest(int Lv);
  void WuQiHuoQuXianShi(const std::string& Equiptag);
  // Works out anew what the skills do, after a change of ATK, INT or ShangHaiZengJiaLv.
  void ShuaXinJiNengShangHai();

  // --- Statuses ---
  // Adds layers of a status (negative ones take away), with a chance in percent; 1000 is certain.
  void StateStartNow(int tag, int CengShu, int GaiLv);
  void StateStart();                               // the tick of all statuses at a turn's start
  int layersNextTurn(int status) const;            // what it will leave of one
  void YiChangZhuangTaiJieChu(int JieChuCengShu);  // takes layers of harmful ones, but keeps whom the player won
  void PoJiaZhuangTai();
  void freeMind();  // whoever controlled it may soon do so again
  void HuWei();
  bool has(Status::Id status) const { return _state[status] > 0; }
  bool hasAny(std::initializer_list<Status::Id> list) const {
    return std::ranges::any_of(list, [this](Status::Id status) { return has(status); });
  }
  bool canWalk() const { return IsMove && Locomoyivity > 0; }
  // Whether anything is left for it to do in this phase: a gate only stands there.
  bool mayAct() const {
    return canWalk() ||
           (IsFire && std::any_of(&SkillTag[0], &SkillTag[tacticSlot], [](int skill) { return skill != 0; }));
  }
  // Held by a status that leaves no time to parry.
  bool numb() const { return hasAny({Status::stunned, Status::frozen, Status::charmed}); }

  // --- Turns ---
  void StateUpdate();          // its turn begins
  void HuiHeJieShuDiaoYong();  // its side's phase ended
  void TeShuZhuangTai();       // units changed places
  void YiDongDiaoYong();       // it sets out
  // Some unit was hit ("被攻击") or fell ("阵亡"), and this one reacts to all that happens.
  void QuanJuXiaoGuo(const std::string& PlayerOrEnemyTag, const std::string& ZhuangTai, int Damage);
  void JINengCDBianHua(int tag, int cd);  // takes turns off a slot's cooldown
  void SouSuo();                          // looks for hidden foes, and comes to light itself
  void comeToLight();                     // it can be seen and struck from now on, by night when foes are near

  // --- Attacks ---
  void CreatShangHaiFanWei(int _CurrenSkill);
  void UseMagic(const std::string& Tag);  // "技能" costs mana, "战术" tactic points
  void GongJiQianSound(int _SkillTag);
  void ZhiXingGongJiDongHua();
  void GongJiHouSound();
  void AttackAnimation(int AttackTag);
  void AttackEnemy();  // the figure's clip reached the hit
  void AttackSounds();
  void AttackEnemyManger();
  void PlayerSound(int size);
  void DestroyFrame();
  // The cells that a slot strikes around a place.
  std::vector<Vec2> area(int slot, Vec2 centre) const;
  // Runs at a foe together with its weapon, and ends on a free cell.
  void charge(float speed, Vec2 target, Vec2 end);
  void endCharge();
  void StrikeBack(Ref<Object> _FanJiDuiXiang);
  void StrikeBackStart();
  void HuiFuDaoJu();
  Ref<Object> HuoQuJiNeng(int JNTag) const;
  Ref<Object> HuoQuChiXuWuTi(int Tag) const;

  // --- Growing ---
  VariableController& earner();  // who has what its blows earn: of a summon's, its master
  void ExpUp();
  bool canRise() const;  // to a further level
  void ExpDate();
  void TiLiKouChu(int _value);
  // For good: for the hero (no part) or for the piece it wears.
  void QuanJuShuXingZengZhang(std::string_view ZhuangBeiBuWei, std::string_view ShuXingTag, int Number);

  // --- Looks ---
  void hide();               // from its foes
  void showSeen();           // or hides it, from the player's eyes
  void showWhole();          // whatever hides it
  void turnTo(float x);      // looks that way; to the left if it is straight above or below
  void setState(int state);  // what the figure does: a value of SetState

  PlayerHealth& health() const { return *sibling<PlayerHealth>(); }
  Vec2 place() const { return object().worldPlace(); }
  const std::string& side() const { return object().tag(); }
  bool players() const { return side() == "Player"; }
  bool fallen() const { return side() == "Untagged"; }
  // Also of whoever fell in the middle of his attack, which goes on.
  bool servesPlayer() const { return fallen() ? IFF == 1 : players(); }
  // By the player, who always knows where his own are.
  bool seen() const { return (players() && !ShiFouWeiZhongLiDanWei) || !Roal || Roal->shown(); }
  // By its foes: it is neither in the dark nor in hiding.
  bool exposed() const { return ShiYeBaoLu && !ShiFouYinShen; }
  // Machines and buildings: nothing pushes, pulls or swaps them.
  bool built() const { return ShiFouWeiQiXie || ShiFouWeiJianZhu; }
  // Goes over to the other side; a fallen unit stays where it is.
  void changeSide();
  void countDeed(int dealt, int healed, int taken) const;  // if it is one of the player's

  // --- Who it is ---
  std::string NameTag, NameShow;
  std::string Pro = "平民", ProTag;
  bool IfHero = false;        // a hero, also one of the enemy
  bool IfPlayerHero = false;  // a member of the player's party
  bool IfFangYuTa = false;    // a tower: never strikes back
  int RoalTags = 0;           // its place in the roster or dungeon party; 99 for all others
  int WeiZhi = 0;             // its place in the formation, 0 for the leader
  int IFF = 1;                // 1 the player's side, 2 the enemy's
  bool ShiFouWeiZhaoHuanDanWei = false, ShiFouWeiBaoXiang = false, ShiFouWeiKuangShi = false, ShiFouWeiQiXie = false;
  bool ShiFouWeiJianZhu = false, ShiFouWeiJunShi = false, ShiFouWeiZhongLiDanWei = false;
  Ref<VariableController> ZhaoHuanDanWeiZhaoHuanZhe;  // who summoned it
  int ShengYuCunHuoShiJian = 0;                       // turns that a summon has left

  // --- What it is able to do ---
  int ShengMing = 0, WuLi = 0, ZhiLi = 0, WuFang = 0, MoFang = 0, BaoJi = 0, YiDong = 0, ShiYe = 0;
  int MHP = 500, MMP = 300, ATK = 50, INT = 20, DEF = 0, MAC = 0, CS = 5;
  int LV = 1, EXP = 0, NEXTEXP = 30;
  float spareExperience = 0;  // less than a point
  Speed ChuShi_Locomoyivity{0}, Locomoyivity{3};  // of each turn, and what is left of it
  int HpHuiFuLiang = 0, MpHuiFuLiang = 0, ZhanShuDianHuiFuLiang = 0;
  int _JiShaHuiXue = 0, _JiShaHuiLan = 0, _ZhuangTaiDiKang = 0, _FanJiJuLiZengJia = 0;
  float _XiXueLv = 0, _DiaoBaoLv = 0, _BaoJiShangHaiJiaCheng = 0, _FanShangMianYi = 0;
  float ShangHaiZengJiaLv = 0, WuShangJianMianLv = 0, FaShangJianMianLv = 0, ExpHuoQu = 0, HpHuiFuXiaoGuo = 1;
  bool _DunPai = false, _PiFeng = false, _WuShiZuDang = false;
  bool _QuanJuXiaoGuo = false, _ShengJiWuXian = false;
  bool _ShiFouKeShiQuDaoJu = false, _ShuiShiYing = false, _FeiXing = false, _QiBing = false, _QuanXiang = false;
  // Added whenever it is built: by passives of others at the start, and what it won on this field.
  int ZTATK = 0, ZTINT = 0, ZTDEF = 0, ZTMAC = 0, ZTCS = 0, ZTHP = 0, ZTMP = 0;
  int QTBDATK = 0, QTBDINT = 0, QTBDDEF = 0, QTBDMAC = 0, QTBDCS = 0, QTBDHP = 0, QTBDMP = 0, QTBDMOVE = 0;
  std::array<int, 5> WuGongJiaCheng{}, WuFangJiaCheng{}, MoFangJiaCheng{};
  std::array<int, 6> ZhanChangShuXing{};  // HP MP ATK INT DEF MAC

  // --- Gear ---
  std::string WeaponName = "无", BodyName = "无", AccessoriesName = "无";
  std::string Weapontag, Bodytag, Accessoriestag;  // who wields two weapons has the second one in the armour's place
  bool wields(std::string_view weapon) const { return Weapontag == weapon || Bodytag == weapon; }
  std::string WuQiLeiXing, HuJiaLeiXing, ShiPinLeiXing;
  int WeaponQiangHua = 0, BodyQiangHua = 0, AccessoriesQiangHua = 0;
  float WeaponJingLian = 0, BodyJingLian = 0, AccessoriesJingLian = 0;
  std::array<int, 5> WeaponTeXing{}, BodyTeXing{}, AccessoriesTeXing{};
  struct Worn {
    const std::string& tag;
    int stars;
    float refine;
    const std::array<int, 5>& traits;
  };
  Worn worn(size_t part) const;  // in the order of gearParts
  // All of them: weapon, armour, accessory, then their second ones. Grows with each building.
  std::vector<int> ZhuangBeiTeXing;
  static constexpr int traitPlaces = 15;  // so many of them count
  int trait(int place) const { return size_t(place) < ZhuangBeiTeXing.size() ? ZhuangBeiTeXing[place] : 0; }
  int enemy_HuiFuDaoJu = 0;

  // --- Skills and passives ---
  PerSkill<int> SkillTag{}, AttackRange{}, ScopeRange{}, SkillConsum{}, Scope{}, AddScope{}, SkillCD{};
  PerSkill<float> morePower{};  // the share that levels, passives and traits add to a single skill
  PerSkill<std::string> SkillName;
  int CurrenSkill = 1;
  std::array<int, 6> BeiDongSkill_Tag{};
  std::vector<int> spentPassives;  // those that work once in a battle, and did
  std::string BeiDongSkill_0_Text, BeiDongSkill_1_Text, BeiDongSkill_2_Text, BeiDongSkill_3_Text, BeiDongSkill_4_Text,
      BeiDongSkill_5_Text;

  // --- Its state ---
  std::array<int, Status::count> _state{};                // layers by status
  std::array<bool, Flag::count> LinShiFuJiaZhuangTai{};   // effects that act once, or are undone once
  Bonuses bonuses;                                        // what will be taken back
  bool IsMove = true, IsFire = true, FanJiNengLi = true;  // may still move, act and strike back
  bool waking = false;                                    // its turn is about to begin
  bool JieShuYiDong = false;
  int XingDongCiShu = 2;  // how often effects may let it act again in this turn
  int HuWeiCiShu = 2;
  int YiDongJuLi = 0, LianJiCiShu = 0, ZTATTACKRANGE = 0;
  int DangQianHuiHeSuoShouShangHai = 0;
  int BenCiHpHuiFuLiang = 0, BenCiMpHuiFuLiang = 0;
  int _ShaDiShuBenJu = 0, _ShaDiShuLeiJi = 0;
  bool IfGainExp = false;  // its next hit earns experience
  bool ZhuangTaiBianHuaKaiGuan = false, ShuJuDuQu = false, ShengMingZhuangTaiBianHua = false;
  bool ShiFouYinShen = false, ShiYeBaoLu = false, ShiFouZaiCaoCong = false;
  Ref<Object> CurrentHuWei, CurrentChaoFeng, CurrentZhiYuan;  // who guards it, taunts it, shares its damage
  Ref<Object> ZaiJu;                                          // its boat
  bool wrecked = false;

  // The attack that it makes.
  Ref<Object> EnemyGameObject;  // a unit, or the marker of a cell
  bool ShiFouWeiFanJi = false;
  int answers = 0;  // what its counterattack is: see SkillAnimation
  Ref<Object> FanJiDuiXiang;
  int CurrentHarm = 0, CurrentAddHarm = 0;
  std::vector<Vec2> ShangHaiFanWeiRongQi;  // the cells that it strikes
  std::vector<Ref<Object>> floor1;         // its markers
  Vec2 _CurrrentDianJi;
  Vec2 chargeTarget, chargeEnd;

  // What single passives and traits remember.
  int YiLaiAtk = 0, _JingQiXiShouLiang = 0, MoRenShuZhi = 0, KuangReShuZhi = 0, PoJiaShuZhi = 0;
  float ShangHaiZengJiaLV_JianHaoXue = 0, FeiHuXianZhenShuXing = 0, SanQianMenTuShangHai = 0;
  bool XieTongZuoZhanShengXiao = false, _MoFaHuDun = false, HuanShaZhiYuXiaoGuoChuFa = false;
  bool HuoPaoZhiYuanXiaoGuoChuFa = false, _LongZhiYiWang = false, LianHuanTieSuoChuFa = false;
  bool xingguangchufa = false;
  std::array<int, 2> YouJueSeZhenWangJiShuQi{};

  // --- What the scene gives it ---
  Ref<Object> Roal;  // the figure
  Ref<Animator> Anim;
  Ref<Object> Point;  // where its shots begin
  Ref<Image> WuQiTuBiao;  // a badge for its type of weapon, out of these
  std::vector<Picture> WuQiTuBiaoKu;
  Ref<Object> YiDongHuiChen;  // the dust behind it
  std::vector<Clip> AttackRoleSound, RoleSound, RoleDeadeSound;
  Clip RoleMoveSound;

 private:
  void computeAttributes(int Lv);
  void buildPools();
  void applyStatus(int status);
  void endStatus(int status, bool byTick);
  void tickStatus(int status);
  void hinder(int status);
  void renewStatus(int status);
  bool giveBonus(int status);
  void useGear();
  void ageSummon();
  void widenBombardment();
  void placeMarkers(const Ref<Object>& marker, const std::vector<Vec2>& cells);
};

inline VariableController& PlayerHealth::unit() const { return *sibling<VariableController>(); }
