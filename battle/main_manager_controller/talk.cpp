// Banners, the bubble that shouts over the field, and the voices of units.
#include <algorithm>
#include <array>

#include "battle/banner.h"
#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/prospects.h"
#include "combat/unit/variable_controller.h"
#include "platform/camera.h"
#include "platform/game.h"
#include "platform/utf8.h"
#include "store/battle.h"
#include "store/run.h"

namespace {

// Over somebody's head, as far as the player sees it there.
Vec2 overHead(Vec2 place, const Object& bubble) {
  const View view = Game::current().view();
  const float room = std::max(0.0f, view.half().x - bubble.size.x / 2 - 20);
  return {std::clamp(place.x, view.middle.x - room, view.middle.x + room), place.y + 90};
}

}  // namespace

void MainManagerController::_BoBao(const std::string& text, const std::string& color, int bbTag) {
  if (bbTag < 0 || bbTag > 2 || !BoBao[size_t(bbTag)]) return;
  const Ref<Object>& channel = BoBao[size_t(bbTag)];
  channel->show();
  const Ref<ZhanChangBoBao> banner = channel->get<ZhanChangBoBao>();
  if (!banner) return;
  if (bbTag == 0) banner->StartBoBao(text, color);
  if (bbTag == 1) banner->StartZhanKuangBoBao(text, color);
  if (bbTag == 2) banner->StartQiTaXinXiBoBao(text, color);
}

void MainManagerController::JiZhongGuanWangDeDiRen() {
  if (!DuiHuaKunag) return;
  DuiHuaWenZi->text = "敌袭!全军出击!!!";
  const Vec2 camp = EnemyChuShiWeiZhi ? EnemyChuShiWeiZhi->worldPlace() : DiRenChuShiWeiZhi;
  DuiHuaKunag->setWorldPlace(overHead(camp, *DuiHuaKunag));
  DuiHuaKunag->show();
  after(1.5f, "DuiHuaKuangYinCang");
}

void MainManagerController::cheer() {
  DuiHuaWenZi->text = "上吧!";
  const Ref<VariableController>& leader = PGeneral[0];
  if (DuiHuaKunag && leader && leader->NameTag == "ZhuJue")
    DuiHuaKunag->setWorldPlace(overHead(leader->place(), *DuiHuaKunag));
}

void MainManagerController::DuiHuaKuangYinCang() { looks::hide(DuiHuaKunag); }

bool MainManagerController::HuoDeQuanXiang(const Ref<Object>& Role) {
  const Ref<VariableController> unit = Role->get<VariableController>();
  return unit && unit->IsFire && !prospects::listeners(*unit).empty();
}

void MainManagerController::showPlace() {
  const Ref<sceneBoutShowA> strip = findOne<sceneBoutShowA>();
  const std::string& place = battle::placeName().get();
  if (!strip || !kind::campaign() || place.empty()) return;
  strip->BoutText->text = place;
  strip->object().show();
}

Picture MainManagerController::banner(bool players) const {
  constexpr std::array<std::string_view, 5> powers = {"赵军", "叛军", "东军", "", "天忌"};
  // A dungeon's request names no power.
  const auto found =
      kind::dungeon() ? powers.end() : std::ranges::find(powers, std::string_view(battle::power().get()));
  // Who has changed sides carries the sign of his new friends.
  const std::string& ours = run::ourPower().get();
  if (players && !kind::dungeon() && !ours.empty() && ours != powers[0]) {
    std::string_view name = ours;
    const std::string sign = utf8(takeCharacter(name));
    return Game::current().pictures.find("paint:banner/" + sign + " #3f7fa8 #e3b654 " + sign);
  }
  const size_t element = players ? 0 : found == powers.end() ? 3 : size_t(found - powers.begin());
  return element < QiZhiXianShi.size() ? QiZhiXianShi[element] : Picture();
}

void MainManagerController::RoleDedSound(const std::vector<Clip>& clips) {
  if (audio && !clips.empty()) audio->playOnce(Game::current().looks.pick(clips));
}

void MainManagerController::hearWay(Clip steps) {
  if (!audio) return;
  audio->clip = steps;
  audio->play();
}

COMPONENT(MainManagerController, BoBao, BoutNumberText, ChuangKouHuaButton, DengJiTiShengAnim, DuiHuaKuangYinCang,
          DuiHuaKunag, DuiHuaWenZi, EffectSound_Button, EnemyChuShiWeiZhi, FanHui, FanHuiButton, FanHuiImage,
          FenBianLvZuJianXianShi, GuanQiaJieSuanButton, GuanQiaObject, JieMianTiaoZhuan, JieShuHuiHeButton,
          KuaiSuJieShuHuiHeButton, PlayerSelfMotion_Button, PlayerSolider, PlayerSolider_Button, QiZhiXianShi,
          QueRenJieShuJieMianl, QueRenJieShuZhanDouKuang, QueRenShiQu, QueRenTuiChuZhanDou, ShangFangJieMian,
          ShiJianTuPian, Sound_Button, StartZhanDou, TianQiImage, TianQiText, XiaFangJieMian, XiaGeJueSe,
          XianShiPuGongFanWei, YiDongFangShiText, YiDongFangShiXiuGai, YiDongSuDuXiuGai, YuanJunGeZi, ZaiJu,
          ZhanDouJiaoChengJieMian, ZhanQianDuiHua_1, ZhanQianDuiHua_2, ZhanQianDuiHua_3, ZhengShiKaiShi,
          ZhengShiKaiShi_1, _Camare, audio, deeds, diTu, enemyAI, isBoutOver, lootTemplate, lostByLeaving,
          moveController, startPanel, stillToAct, tianQiKongZhi, zhang_1)
