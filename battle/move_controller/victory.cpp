// Is the battle over, and what does that mean for the run?
#include <algorithm>

#include "battle/battle_music.h"
#include "battle/enemy_ai.h"
#include "battle/kind.h"
#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "combat/verbs.h"
#include "platform/game.h"
#include "store/account.h"
#include "store/record.h"

namespace {

// A node of the campaign's map.
SavedInt node(int number, std::string_view field) { return SavedInt(number, "_Node_", field); }
SavedText nodeText(int number, std::string_view field) { return SavedText(number, "_Node_", field); }
constexpr int attackers = 99;  // the record of the force that is on its way

SavedText attackState(bool second) { return second ? SavedText("DiRenJinGong1") : SavedText("DiRenJinGong"); }
void endAttack() { attackState(store().getInt("YingZhanShiLi") == 1) = "未进攻"; }

}  // namespace

void MoveController::IsWin() {
  if (deciding_ || !ZhanDouJinXing) return;
  const Battlefield& field = battlefield();
  if (kind::dungeon()) {
    const bool stands = !field.enemyHealths.empty() && field._bossCunHuo;
    const bool lost = field.playerHealths.empty() || SavedText("ZhanDouJinCheng") == "失败";
    if (stands && !lost) return;
    return decide(!stands);
  }
  GoldShowUpdate();
  if (!field._bossCunHuo) {
    decide(true);
  } else if (!field._PlayerbossCunHuo || nobodyLeft()) {
    decide(false);
  }
}

// A leader who fell on the enemy's side, or outside the formation, leaves nobody to lead on.
bool MoveController::nobodyLeft() const {
  return std::ranges::none_of(findTagged("Player"), [](const Ref<Object>& object) {
    const Ref<VariableController> unit = object->get<VariableController>();
    return unit && !unit->ShiFouWeiZhongLiDanWei && !unit->ShiFouWeiJianZhu;
  });
}

void MoveController::decide(bool won) {
  deciding_ = true;  // what falls now decides nothing more
  isKongZhi = JueSeKongZhi = false;
  IfWin = won;
  ZhanDouJinXing = false;
  if (won || kind::dungeon()) looks::hide(MinCamera);
  if (won) DeleteEnemy();
  looks::hide(ShowImage);
  looks::hide(HuiHeAnNiu);
  looks::hide(JiNengLieBiaoShow);
  looks::hide(DaoJuLanJieMian);
  CheTuiButton->interactable = false;
  after(2, "ZhanDouJieShuChuXian");
  sibling<EnemyAI>()->AIZhiXingKaiGuan = false;
  if (!kind::dungeon()) won ? winCampaign() : loseCampaign();
  SavedText("ZhanDouJinCheng") = "结束";
  SavedText("ZhanDouJieGuo") = outcome->text = won ? "战斗胜利" : "战斗失败";
  outcome->color = Game::current().theme.color(won ? "gold" : "bad");
  if (won && !kind::dungeon()) {
    JueSeKongZhi = true;
    ResetKongZhi();
  }
  if (const Ref<BatterSound> music = CameraPoint->get<BatterSound>()) music->WinSound(won);
  deciding_ = false;
}

void MoveController::winCampaign() {
  const Battlefield& field = battlefield();
  SavedInt("ZhanYi_ShiBing") += field.Sodierdead;
  SavedInt("ZhanYi_JiangLing") += field.Herodead;
  const float more = 1 + account::talent("SouGua");
  const auto part = [more](int amount, float share) { return whole(static_cast<float>(amount) * share * more); };
  JunLiangJiaoHuo = part(field.DiRenJunLiang, 0.2f);
  eWaiJunZiJiangLi = saturatingAdd(eWaiJunZiJiangLi, part(DiRenJunZi, 0.5f));
  if (kind::is("正在进攻")) {
    rollArenaTicket();
    JunLiangJiaoHuo = part(field.DiRenJunLiang, 0.1f);
    endAttack();
  } else if (kind::is("准备进攻")) {
    const int taken = store().getInt("CurrentNode");
    nodeText(taken, "ShiLi") = store().getString("Player_ShiLi");
    eWaiDianQuanJiangLi = saturatingAdd(eWaiDianQuanJiangLi, node(taken, "DianQuan"));
    rollArenaTicket();
  } else if (kind::arena()) {
    JunLiangJiaoHuo = 0;
    const SavedInt wave("DouJiChang_BoCi");
    wave += 1;
    const SavedText found("CaiJueZhiZhang_ChaungChengHuoQu");
    if (wave >= 15 && store().getInt("ZhengTiNanDu") >= 200 && found != "已获取") {
      HuoDeWuPinZongHe += "\r\n<color=red>裁决之杖</color>";
      SavedText("CaiJueZhiZhang_ChaungChengShiYong") = "未使用";
      found = "已获取";
    }
  } else if (kind::duel()) {
    JunLiangJiaoHuo = 0;
  }
}

void MoveController::rollArenaTicket() {
  douJiChangTianZhanQuan = verbs::roll() >= 81 ? 1 : 0;
  ItemRecord("DouJiChangTiaoZhanQuan").owned() += douJiChangTianZhanQuan;
}

void MoveController::loseCampaign() {
  JunLiangJiaoHuo = whole(rng().between(0.3f, 0.5f) * static_cast<float>(battlefield().WanJiaJunLiang));
  if (kind::is("正在进攻")) {
    const int lost = node(attackers, "JinGongMuBiao");
    for (const char* field :
         {"ShiLi", "ZhuJiang", "FuJiang_1", "FuJiang_2", "FuJiang_3", "FuJiang_4", "ShiBingLeiXing"})
      nodeText(lost, field) = nodeText(attackers, field);
    node(lost, "ZhuJiangLV") = node(attackers, "ZhuJiangLV");
    updateGarrison(lost);
    douJiChangTianZhanQuan = 0;
    for (const char* field : {"ShangYe", "NongYe"}) {
      const SavedInt built = node(lost, field);
      built = std::max(0, built - 10);
    }
    endAttack();
    if (attackState(false) != "发起进攻" && attackState(true) != "发起进攻")
      SavedInt("ZhanYi_DiJunJinGongJianGe") = rng().between(1, 4);
  } else if (kind::arena() || kind::duel()) {
    JunLiangJiaoHuo = 0;
  } else {
    updateGarrison(store().getInt("CurrentNode"));
  }
}

// What is left of the enemy stays in the place.
void MoveController::updateGarrison(int place) {
  const Battlefield& field = battlefield();
  node(place, "JunZi") = DiRenJunZi;
  node(place, "JunLiang") = saturatingAdd(field.DiRenJunLiang, JunLiangJiaoHuo);
  const SavedInt soldiers = node(place, "ShiBingShuLiang");
  soldiers = std::max(0, soldiers - field.Sodierdead);
}

void MoveController::DeleteEnemy() {
  const auto strike = [](const char* tag, auto&& meant) {
    for (const Ref<Object>& object : findTagged(tag)) {
      const Ref<VariableController> unit = object->destroyed() ? nullptr : object->get<VariableController>();
      if (unit && !unit->fallen() && meant(*unit)) unit->health().Damage(PlayerHealth::rout, false, true, 8);
    }
  };
  strike("Enemy", [](const VariableController& unit) { return !unit.ShiFouWeiZhongLiDanWei && !unit.ShiFouWeiQiXie; });
  strike("SceneObject", [](const VariableController& unit) { return unit.ShiFouWeiBaoXiang; });
}

void MoveController::ResetKongZhi() {
  for (const Ref<Object>& object : findTagged("Player")) {
    const Ref<VariableController> unit = object->get<VariableController>();
    if (!unit) continue;
    unit->IsFire = false;
    unit->IsMove = true;
    unit->_state.fill(0);
    unit->XingDongGengXinShow();
  }
}

void MoveController::ZhanDouJieShuChuXian() { looks::show(GameOver); }

// The player walks on over the field, but the fight is over.
void MoveController::_KaiQiKongZhi() {
  looks::hide(GameOver);
  ResetKongZhi();
  isKongZhi = JueSeKongZhi = battlefield().DangQianXingDongFang = true;
}

void MoveController::JunTuanJingYanPanDing() {
  int& gained = battlefield().JunTuanExp;
  const SavedInt level("JunTuanDengJi"), experience("JunTuanExp");
  const int ahead = level - store().getInt("E_ZhuJiangLv");
  if (ahead > 3) gained = whole(0.3 * gained);
  if (ahead < -3) gained = whole(1.5 * gained);
  experience += gained;
  while (level < 35) {
    const int need = level < 11 ? 100 : level < 23 ? 200 : 300;
    if (experience < need) break;
    experience -= need;
    level += 1;
  }
}
