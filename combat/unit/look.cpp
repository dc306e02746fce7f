// What a unit shows of itself. Whatever its template lacks is left out.
#include <algorithm>

#include "combat/unit/player_health.h"
#include "combat/unit/set_state.h"
#include "combat/unit/statuses.h"
#include "combat/unit/variable_controller.h"
#include "platform/game.h"
#include "store/record.h"
#include "store/roster.h"

namespace {

constexpr Color bright{255, 255, 255, 255}, spent{128, 128, 128, 255};

void showWhen(const Ref<Object>& object, bool on) {
  if (object) object->show(on);
}

}  // namespace

void VariableController::WuQiHuoQuXianShi(const std::string& Equiptag) {
  Pictures& pictures = Game::current().pictures;
  const GearRecord weapon(Equiptag);
  if (WuQiGameObject) {
    const bool inHand = weapon.type() != "兵书" && weapon.type() != "爪" && !weapon.name().empty() &&
                        Record(NameTag).integer("WuQiXianShi") != 1;
    WuQiGameObject->picture = inHand ? pictures.find("WuQi/" + weapon.name(), "WuQi/Null") : Picture();
    WuQiGameObject->object().order = 4;
  }
  WuQiLeiXing = GearRecord(Weapontag).type();
  HuJiaLeiXing = GearRecord(Bodytag).type();
  ShiPinLeiXing = GearRecord(Accessoriestag).type();

  static constexpr std::pair<std::string_view, size_t> icons[] = {
      {"剑", 0},   {"枪", 1},   {"斧", 2},   {"刀", 3}, {"杖", 4},      {"弓", 5},   {"兵书", 6},
      {"重盾", 7}, {"火器", 8}, {"身体", 9}, {"爪", 9}, {"投石器", 10}, {"火炮", 10}};
  for (const auto& [type, icon] : icons)
    if (WuQiTuBiao && type == WuQiLeiXing && icon < WuQiTuBiaoKu.size()) WuQiTuBiao->picture = WuQiTuBiaoKu[icon];

  if (!DunTuBiao) return;
  if (ShiPinLeiXing != "单手盾") return DunTuBiao->object().hide();
  const Picture shield = pictures.find("WuQi/" + GearRecord(Accessoriestag).name());
  if (!shield) return;
  DunTuBiao->picture = shield;
  DunTuBiao->object().order = 5;
  DunTuBiao->object().show();
}

void VariableController::wearSkin() {
  const int skin = roster::skin(kind::dungeon() ? NameTag + "_DaTa" : NameTag);
  if (skin <= 0) return;
  if (size_t(skin) <= PiFuAnim.size() && PiFuAnim[skin - 1] && Anim) {
    if (const Ref<Animator> other = PiFuAnim[skin - 1]->get<Animator>()) Anim->setClips(other->clips());
  }
  showWhen(MaGameObject, store().getInt(Key(NameTag, "_PiFuZuoQi_", skin)) == 1);
}

void VariableController::XingDongGengXinShow() {
  showWhen(XingDongTuBiao[0], canWalk());
  showWhen(XingDongTuBiao[1], IsFire);
  if (!WuQiTuBiao) return;
  if (canWalk() || IsFire) {
    WuQiTuBiao->tint = bright;
  } else {
    after(1, "JueSeYanSeBianHua");
  }
}

// In the other side's phase nobody looks spent.
void VariableController::JueSeYanSeBianHua() {
  const bool itsPhase = players() == battlefield().DangQianXingDongFang;
  if (WuQiTuBiao) WuQiTuBiao->tint = canWalk() || IsFire || !itsPhase ? bright : spent;
}

void VariableController::showMarker(int status, bool on) {
  const int marker = statusTable[status].marker;
  if (marker >= 0 && size_t(marker) < _TeShuZhuangTaiXianShi.size()) showWhen(_TeShuZhuangTaiXianShi[marker], on);
}

void VariableController::setState(int state) {
  if (Anim) Anim->set("state", state);
}

void VariableController::HuiFuDaoJu() {
  setState(SetState::IDLE);
  setState(SetState::DAOJU);
}

COMPONENT(VariableController, ATK, AccessoriesTeXing, Anim, AttackEnemy, AttackRoleSound, BodyTeXing, DunTuBiao,
          GongJiHouSound, IfFangYuTa, JueSeYanSeBianHua, MaGameObject, NameTag, PiFuAnim, PlayerSound, Point, Roal,
          RoleDeadeSound, RoleMoveSound, RoleSound, ShiFouWeiBaoXiang, ShiFouWeiJianZhu, ShiFouWeiJunShi,
          ShiFouWeiKuangShi, ShiFouWeiQiXie, StrikeBackStart, TouXiangImage, WeaponTeXing, WuQiGameObject, WuQiTuBiao,
          WuQiTuBiaoKu, XingDongTuBiao, YiDongHuiChen, ZhiXingGongJiDongHua, _TeShuZhuangTaiXianShi,
          _TeShuZhuangTaiXianShi_0, endCharge)
