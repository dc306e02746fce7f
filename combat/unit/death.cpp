// The fall of a unit: what it leaves behind, and what becomes of it.
#include <algorithm>

#include "combat/triggers/triggers.h"
#include "combat/unit/death.h"
#include "combat/verbs.h"
#include "platform/contacts.h"
#include "store/battle.h"
#include "store/battle_kind.h"
#include "store/dungeon.h"
#include "store/formulas.h"
#include "store/piece.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/run.h"
#include "store/saved.h"

using namespace verbs;

void PlayerHealth::QuanJuXiaoGuoChuFa(const std::string& ZhuangTai) {
  if (ShiFouYiZhenWang) return;
  const std::string side = object().tag();
  for (const Ref<PlayerHealth>& body : findAll<PlayerHealth>()) {
    if (body && body->CurrentHp > 0 && !body->ShiFouYiZhenWang && body->unit()._QuanJuXiaoGuo)
      body->unit().QuanJuXiaoGuo(side, ZhuangTai, DangQianShangHai);
  }
  // What a kill gives back comes at every hit, to the last attacker.
  if (!AttackvariableController) return;
  VariableController& attacker = *AttackvariableController;
  if (attacker._JiShaHuiXue > 0) heal(attacker, attacker._JiShaHuiXue);
  if (attacker._JiShaHuiLan > 0) mana(attacker, attacker._JiShaHuiLan);
}

void PlayerHealth::fall(VariableController* attacker) {
  if (dying_ || ShiFouYiZhenWang) return;
  dying_ = true;
  slayer_ = attacker;
  VariableController& own = unit();
  CurrentHp = 0;
  // Whoever was turned against his friends still falls as one of them.
  if (own.IfPlayerHero && !own.players()) {
    own.ShiFouWeiZhaoHuanDanWei = false;
    own.changeSide();
  } else if (!own.IfPlayerHero && own.players() && own.LinShiFuJiaZhuangTai[Flag::charmedAway]) {
    own.changeSide();
  }
  battlefield().unitFalls(own, attacker);
  if (own.players()) {
    WanJiaJueSeBeiJiBai();
  } else if (own.side() == "Enemy") {
    enemyFell(attacker);
  } else if (own.side() == "SceneObject") {
    if (own.ShiFouWeiBaoXiang && (attacker || roll() > 50)) DaoJuDiaoLuo("宝箱");
    if (own.ShiFouWeiKuangShi && roll() > 50) DaoJuDiaoLuo("矿石");
  }

  // Not by a friend's blast, also of one who has fallen meanwhile, or on the thorns that met his own blow.
  const bool slain = attacker && own.side() != (attacker->servesPlayer() ? "Player" : "Enemy");
  for (int place = 0; place < VariableController::traitPlaces; ++place) {
    if (slain) ZhenWangHouZhuangTaiChuFa(attacker->trait(place), 1, 0);
    ZhenWangHouZhuangTaiChuFa(own.trait(place), 1, 1);
  }
  for (int slot = 5; slot >= 0; --slot) {
    if (slain) ZhenWangHouZhuangTaiChuFa(attacker->BeiDongSkill_Tag[slot], 0, 0);
    ZhenWangHouZhuangTaiChuFa(own.BeiDongSkill_Tag[slot], 0, 1);
  }
  QuanJuXiaoGuoChuFa("阵亡");

  CurrentHp = 0;
  own.IsFire = own.IsMove = false;
  ShiFouYiZhenWang = true;
  QingChuShiJian = 5;
  object().setTag("Untagged");
  if (const Ref<BoxCollider> box = object().get<BoxCollider>()) destroyComponent(box);
  lookFallen();
  battlefield().JunLiGengXin(0, nullptr);
  battlefield().checkVictory();
}

void PlayerHealth::ZhenWangHouZhuangTaiChuFa(int JiNengTag, int BeiDongOrCiTiao, int JinGongOrBeiGongJi) {
  if (ShiFouYiZhenWang) return;
  VariableController& own = unit();
  CombatEvent event{.attacker = AttackvariableController.get(), .target = &own};
  Triggers::run(Occasion::fall, BeiDongOrCiTiao == 1 ? Kind::trait : Kind::passive,
                JinGongOrBeiGongJi == 1 ? Holder::target : Holder::attacker, JiNengTag, event);
  own.freeMind();
  if (own.has(Status::unstoppable)) cleanse(own, 10);
}

// --- Enemies ------------------------------------------------------------------------------------------------------

void PlayerHealth::enemyFell(VariableController* attacker) {
  VariableController& own = unit();
  Battlefield& field = battlefield();
  if (!own.ShiFouWeiZhaoHuanDanWei && !(attacker && own.ShiFouWeiQiXie)) {
    ++(own.IfHero ? field.Herodead : field.Sodierdead);
    const bool boss = own.IfHero || (!attacker && (knows(own, 16) || knows(own, 127)));  // Boss, 终极Boss
    PuTongZhuangBeiDiaoLuo(own.Weapontag, own.Bodytag, own.Accessoriestag, boss);
    DaoJuDiaoLuo(boss ? "boss" : "小兵");
    TeShuJiSha();
    battle::enemiesLeft() -= 1;
  }
  if (_ifBoss) field._bossCunHuo = false;
  ChuanChengDiaoLuo(_ifBoss && (attacker || roll() >= 50) ? "Boss" : "NoBoss");
  if (attacker) killExperience(*attacker);
  SavedInt("JiShaShu_", own.NameTag) += 1;
  YuZhiShuju::YingXiongZhuangTaiGaiBian_ZhanYi(own.NameTag, false);
  if (attacker) ++attacker->_ShaDiShuBenJu;
}

// --- Units of the player ------------------------------------------------------------------------------------------

namespace {

void payRepair(const VariableController& unit) {
  struct Bill {
    std::string_view tag;
    int perLevel, base;
    std::string_view text;
  };
  static constexpr Bill bills[] = {{"TouShiChe", 150, 5000, "投石器损坏,维修费用"},
                                   {"NuChe", 100, 2000, "弩车损坏,维修费用"},
                                   {"JianTa", 110, 4000, "箭塔损坏,维修费用"},
                                   {"DiaoLou", 180, 10000, "碉楼损坏,维修费用"},
                                   {"BingYing", 200, 5000, "兵营损坏,维修费用"}};
  const auto bill = std::ranges::find(bills, unit.NameTag, &Bill::tag);
  if (bill == std::end(bills)) return;
  battlefield().spend(unit.LV * bill->perLevel + bill->base, bill->text);
}

void loseGear(const VariableController& unit) {
  for (const std::string_view part : gearParts) {
    const Place slot = heroGear(part, unit.RoalTags);
    const Piece piece = slot.read();
    if (piece.tag.empty() || GearRecord(piece.tag).grown()) continue;  // a body can't be put on again
    const Vec2 aside{static_cast<float>(rng().below(-100, 100)), static_cast<float>(rng().below(-100, 100))};
    slot.clear();
    battlefield().dropWorn(piece, unit.place() + aside);
  }
}

}  // namespace

int chanceOfDeath(bool duel) {
  const int chance = 100 - run::rule(run::rules::deathRate);
  if (duel) return chance;
  constexpr float less[] = {0, 0.1f, 0.2f, 0.3f, 0.4f};
  return chance - partOf(chance, less[run::stepsLearned(run::trainings::firstAid)]);
}

void PlayerHealth::WanJiaJueSeBeiJiBai() {
  if (ShiFouYiZhenWang) return;
  const VariableController& own = unit();
  if (own.ShiFouWeiZhaoHuanDanWei || own.built()) {
    if (!own.ShiFouWeiZhaoHuanDanWei) countFallOfPlayer();
    return payRepair(own);
  }
  RoleTag = own.RoalTags;
  const bool lucky = knows(own, 31);  // 主角光环
  const auto settle = [&](const SavedText& fate) {
    if (!lucky) return;
    fate = fates::fit;
    battlefield().spend(own.LV * 300);
  };
  if (kind::dungeon()) {
    const SavedText fate = dungeon::Member{own.WeiZhi}.state();
    fate = fates::wounded;
    settle(fate);
  } else {
    for (int k = 0; k <= 10; ++k) {
      if (roster::formation(k) != RoleTag) continue;
      const SavedText fate = roster::formationState(k);
      const bool dead = chanceOfDeath() >= roll();
      fate = dead ? fates::fallen : fates::wounded;
      if (dead && !_ifPalyerBoss) loseGear(own);
      settle(fate);
      if (_ifPalyerBoss) battlefield()._PlayerbossCunHuo = false;
      break;
    }
  }
  countFallOfPlayer();
}

void PlayerHealth::countFallOfPlayer() {
  const VariableController& own = unit();
  if (own.ShiFouWeiZhongLiDanWei) return;
  battle::oursLeft() -= 1;
  // Only heroes go into dungeons. Whoever comes over there helps for one fight.
  const bool hero = kind::dungeon() ? own.IfPlayerHero : Record(own.NameTag).integer("IFYX") != 0;
  ++(hero ? battlefield().Herodead_WanJian : battlefield().Sodierdead_WanJian);
}
