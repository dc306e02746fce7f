// From a skill to the cells that it reaches, to the target, to the attack.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "battle/item_bar.h"
#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "battle/reach.h"
#include "battle/skill_list.h"
#include "battle/supplies.h"
#include "combat/verbs.h"
#include "store/battle_kind.h"
#include "store/record.h"

namespace {

VariableController* unitOf(const Ref<Object>& object) {
  return object ? object->get<VariableController>().get() : nullptr;
}

// Whoever is alive on a cell.
VariableController* whoStandsOn(Vec2 cell) {
  for (const Ref<VariableController>& unit : findAll<VariableController>()) {
    if (unit->fallen() || unit->place() != cell) continue;
    if (unit->health().CurrentHp >= 1) return unit.get();
    unit->object().setTag("Untagged");
    looks::hide(unit->health().XueTiaoLanTiao);
  }
  return nullptr;
}

}  // namespace

void MoveController::FireRange(int _AttackPattern) {
  const VariableController* unit = unitOf(CurrentPlayer);
  if (!unit || !unit->players() || _AttackPattern < 0 || _AttackPattern >= VariableController::skillSlots) return;
  const size_t slot = size_t(_AttackPattern);
  if (unit->SkillTag[slot] == 0) return;
  DestroyFrame();
  isKongZhi = true;
  JueSeKongZhi = false;
  AttackPattern = _AttackPattern;
  SkillsIntroduceInterface_Open();
  looks::hide(ShowImage);
  looks::hide(JiNengDialog);
  const bool affordable = unit->health().CurrentMp >= unit->SkillConsum[slot];
  if (unit->IsFire && affordable && unit->SkillCD[slot] < 1) {
    JiNengShiFang = true;
    StrikingDistance = unit->AttackRange[slot];
    CureatFireRangeGeZi("技能");
    cue("battle/aim", 2);
    return;
  }
  cue("refuse", 2);
  if (affordable && unit->SkillCD[slot] < 1) return;
  TiShiKuangText->text = affordable ? "<color=red>技能冷却中!</color>" : "<color=red>法力不足,无法使用此技能!</color>";
  looks::showFor(*this, TiShiKuang, 2);
}

void MoveController::CureatFireRangeGeZi(const std::string& _JiNengOrDaoJu) {
  const VariableController* unit = unitOf(CurrentPlayer);
  if (!unit) return;
  for (const char* tag : {"Enemy", "Player", "SceneObject"}) ColliderIsFalse(tag);
  int inner = 0;
  JiNengOrDaoJu = _JiNengOrDaoJu;
  if (JiNengOrDaoJu == "道具" || JiNengOrDaoJu == "劝降") {
    looks::hide(DaoJuLanJieMian);
    isKongZhi = true;
    JiNengFanWeiXianShiXingShi = JiNengOrDaoJu == "道具" ? 2 : 0;
  } else {
    JiNengOrDaoJu = "技能";
    const SkillRecord skill(unit->SkillTag[size_t(AttackPattern)]);
    JiNengFanWeiXianShiXingShi = skill.integer("RANGEFORM");
    inner = skill.integer("HIDDENSCOPERANGE");
  }
  AttacksState = true;
  DestroyFrame();
  for (const Vec2 cell : shapeCells(JiNengFanWeiXianShiXingShi, StrikingDistance, inner, unit->place()))
    lay(AttackFrame, cell);
}

void MoveController::chooseTarget(Object& tile) {
  VariableController* unit = unitOf(CurrentPlayer);
  if (!unit || !battlefield().DangQianXingDongFang) return;
  const Ref<Object> cell = tile;
  JueSeKongZhi = true;
  JiNengShiFang = false;
  SkillsIntroduceInterface_Exit();
  turnTo(*unit, tile.worldPlace().x);
  closePassive();
  if (!AttacksState) return;
  unit->setState(SetState::IDLE);
  looks::hide(XuanZhongKuang);
  looks::hide(JiNengDialog);
  YiDong = AttacksState = false;
  unit->EnemyGameObject = cell;
  VariableController* target = whoStandsOn(tile.worldPlace());
  if (target) RoleImageShowUpdate(target->object(), true);
  if (!target) target = unit;
  if (JiNengOrDaoJu == "技能") {
    unit->CreatShangHaiFanWei(AttackPattern);
    DestroyFrame();
    looks::show(strikeAgain);
  } else if (JiNengOrDaoJu == "道具") {
    ZhiXingShiYongDaoJu(target->health(), cell);
    DestroyFrame();
  } else {
    DestroyFrame();
    QueRenQuanXiang(*target);
  }
}

void MoveController::confirmAttack(Object& tile) {
  VariableController* unit = unitOf(CurrentPlayer);
  if (!unit || !unit->players() || !unit->IsFire || !isKongZhi || !battlefield().DangQianXingDongFang) return;
  isKongZhi = false;
  CancelButtonClear();
  looks::hide(strikeAgain);
  looks::hide(ShiQuWuPinButton);
  looks::hide(QuanXiangButton);
  const Vec2 place = tile.worldPlace(), way = place - unit->place();
  CameraPoint->moveIn(0.5f, place);
  unit->IsFire = false;
  unit->XingDongGengXinShow();
  turnTo(*unit, place.x);
  Angle =
      way == Vec2{} ? 0 : std::acos(std::clamp(way.x / way.length(), -1.0f, 1.0f)) * 180 / std::numbers::pi_v<float>;
  unit->angers = Angle;
  unit->_CurrrentDianJi = place;
  unit->EnemyGameObject = tile;
  Anim = unit->Anim;
  AttackStar();
  for (const char* tag : {"Enemy", "Player", "SceneObject"}) ColliderIsTrue(tag);
  spendStamina(*unit);
  closePassive();
}

void MoveController::AttackStar() {
  VariableController& unit = *CurrentPlayer->get<VariableController>();
  const size_t slot = size_t(AttackPattern);
  const SkillRecord skill(unit.SkillTag[slot]);
  const bool tactic = AttackPattern > 12;
  unit.IfGainExp = true;
  int& wait = unit.SkillCD[slot];
  wait = skill.integer("CD");
  for (const int passive : unit.BeiDongSkill_Tag)
    if (passive == 113 && !tactic) wait = 1;
  for (size_t k = 0; k < 15 && k < unit.ZhuangBeiTeXing.size(); ++k) {
    if (unit.ZhuangBeiTeXing[k] != 28 || verbs::roll() < 50 || tactic || wait > 5) continue;
    wait = 1;
    verbs::word(unit, Word::calm);
  }
  if (tactic) {
    unit.UseMagic("战术");
    int& funds = battlefield().WanJiaJunZi;
    funds = saturatingAdd(funds, -int64_t{skill.integer("JunZi")});
    supplies->GoldShowUpdate();
  } else {
    unit.UseMagic("技能");
  }
  unit.ShiFouWeiFanJi = false;
  unit.GongJiQianSound(AttackPattern);
}

void MoveController::ScopeRangeGeZiDestory() {
  looks::hide(strikeAgain);
  for (const Ref<Object>& tile : findTagged("ScopeRangeGeZi")) destroy(tile);
}

// --- The list of skills, and back from a skill ---------------------------------------------------------------------

void MoveController::JiNengLieBiao(const std::string& LieBiaoTag) {
  if (!CurrentRole || !skillMnager || CurrentRole->tag() != "Player") return;
  DestroyFrame();
  isKongZhi = JueSeKongZhi = JiNengShiFang = false;
  looks::hide(ShowImage);
  looks::hide(JiNengDialog);
  cue("battle/skills", 2);
  if (VariableController* unit = unitOf(CurrentRole)) unit->setState(SetState::IDLE);
  skillMnager->CurrentRoal = CurrentRole;
  DangQianJiNengLieBiaoTag = LieBiaoTag;
  skillMnager->SkillShow(LieBiaoTag);
  looks::show(JiNengLieBiaoShow);
  if (JiNengLieBiaoScrollRect) JiNengLieBiaoScrollRect->toTop();
}

void MoveController::JiNengLieBiao_GuanBi() {
  looks::hide(JiNengLieBiaoShow);
  isKongZhi = JueSeKongZhi = ZhanDouJinXing && battlefield().DangQianXingDongFang;
  looks::show(ShowImage);
  JinengShow();
  backToOrders();
}

// Whoever has not moved yet may still do so.
void MoveController::backToOrders() {
  VariableController* unit = unitOf(CurrentPlayer);
  if (unit && unit->players() && unit->IsMove && isKongZhi && JueSeKongZhi) choosePlayerUnit(*unit, false);
}

void MoveController::KuaiSuFanHuiJiNengXuanZeJieMian() {
  cue("click");
  JiNengShiFang = AttacksState = false;
  DestroyFrame();
  SkillsIntroduceInterface_Exit();
  if (AttackPattern != 0) return JiNengLieBiao(DangQianJiNengLieBiaoTag);
  JueSeKongZhi = true;
  JinengShow();
  looks::show(ShowImage);
  backToOrders();
}

void MoveController::JinengExit() { looks::hide(JiNengDialog); }
void MoveController::SkillsIntroduceInterface_Exit() { looks::hide(_skillsIntroduceInterface); }

std::string MoveController::SkillsType(int skillsTag) const {
  const int form = SkillRecord(skillsTag).integer("ATFORM");
  return form == 3 ? "真实" : form == 2 ? "<color=blue>魔法</color>" : "<color=red>物理</color>";
}

void MoveController::ZhiXingShiYongDaoJu(PlayerHealth& mubiao, const Ref<Object>& mubiaoPoint) {
  ScopeRangeGeZiDestory();
  if (daoJuLan) daoJuLan->UsePROP(mubiao, mubiaoPoint);
}

// --- Talking a beaten enemy into coming over -----------------------------------------------------------------------

void MoveController::QuanXiang() {
  if (!isKongZhi || !CurrentPlayer || !manager().HuoDeQuanXiang(CurrentPlayer)) return;
  DestroyFrame();
  StrikingDistance = 3;
  QuanXiangZhe = CurrentPlayer;
  JueSeKongZhi = false;
  JiNengShiFang = true;
  looks::hide(JiNengDialog);
  looks::hide(ShiQuWuPinButton);
  looks::hide(QuanXiangButton);
  CureatFireRangeGeZi("劝降");
}

void MoveController::QueRenQuanXiang(VariableController& MuBiao) {
  ScopeRangeGeZiDestory();
  VariableController* talker = unitOf(QuanXiangZhe);
  if (!talker || !talker->IsFire) return;
  PlayerHealth& body = MuBiao.health();
  const float health = ratio(static_cast<float>(body.CurrentHp), static_cast<float>(body.MaxHp));
  const bool listens = MuBiao.side() == "Enemy" && health <= 0.2f && !body._ifBoss && !MuBiao.ShiFouWeiQiXie &&
                       !MuBiao.ShiFouWeiZhaoHuanDanWei;
  if (listens && (1 - health) * 50 + 10 >= static_cast<float>(verbs::roll())) {
    MuBiao.object().setTag("Player");
    MuBiao.IFF = 1;
    MuBiao.IsFire = false;
    MuBiao.IsMove = true;
    MuBiao._QuanXiang = true;
    MuBiao.ShiFouWeiZhongLiDanWei = false;  // a wild one stays too
    MuBiao.RoalTags = VariableController::nobody;
    body.StateUpdate();
    MuBiao.XingDongGengXinShow();
    verbs::word(MuBiao, Word::surrendered);
    battlefield().JunLiGengXin(0, nullptr);
  } else {
    verbs::word(MuBiao, Word::staysLoyal);
  }
  talker->HuiFuDaoJu();
  talker->IsFire = false;
  talker->XingDongGengXinShow();
  CancelButtonClear();
  QuXiaoXuanZhong();
}
