// What the battle brought: shown and paid out once.
#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "battle/party.h"
#include "store/battle_kind.h"

void MoveController::HuoQuZhanChangDiaoLuoSuoYouDaoJu() {
  if (ZhanDouJinXing) return;
  looks::hide(GameOver);
  if (!settled_) {
    settled_ = true;
    isKongZhi = JueSeKongZhi = false;
    manager().ZhanChangSuoYouHuoDeWuPinUpdata();
    GengXinZongJieXianShi();
  }
  JieSuanJieMianShow();
}

void MoveController::JieSuanJieMianShow() { looks::show(GameOverImage); }

void MoveController::GengXinZongJieXianShi() {
  const Battlefield& field = battlefield();
  manager().UpdateRoleDamageShow_JieSuan();
  const auto row = [this](size_t k, const std::string& text) { JieSuan[k]->text = text; };
  const auto number = [](int value) { return std::to_string(value); };
  row(0, number(field.Herodead));
  row(1, number(field.Sodierdead));
  row(2, number(field.BoutNumber) + "回合");
  row(3, IfWin ? "<color=green>胜利</color>" : "<color=red>失败</color>");
  row(11, number(field.Herodead_WanJian));
  row(12, number(field.Sodierdead_WanJian));
  battle::End end = outcomeSoFar();
  battle::settle(end);
  keep(end);
  const std::string gold = number(JinBiDianQuanDiaoLuo[0]), coupons = number(JinBiDianQuanDiaoLuo[1]);

  if (kind::dungeon()) {
    if (!IfWin) JinBiDianQuanDiaoLuo = {};
    payDungeon(gold, coupons);
  } else {
    JunTuanJingYanPanDing();
    const bool duel = kind::duel();
    // With all that was found and spent on the field.
    const SavedInt funds("ZhanYi_JunZi");
    const int before = funds, sign = IfWin ? 1 : -1;
    funds = saturatingAdd(field.WanJiaJunZi, int64_t{sign} * eWaiJunZiJiangLi);
    row(4, "军资:" + number(saturatingAdd(funds, -int64_t{before})));
    row(5, IfWin              ? "军粮:" + number(JunLiangJiaoHuo)
           : kind::campaign() ? "<color=red>损失军粮:</color> " + number(JunLiangJiaoHuo)
                              : "损失军粮:无");
    row(6, "军团经验:" + number(field.JunTuanExp));
    if (kind::arena()) {
      row(7, "奖牌:" + number(douJiChangJiangPai));
    } else if (!duel) {
      row(7, "挑战券:" + number(douJiChangTianZhanQuan));
    }
    row(duel ? 7 : 8, "金币:" + gold);
    row(duel ? 8 : 9, "点券" + coupons);
    if (duel) row(9, "-");
    SavedInt("ZhanYiJinBiHuoQuJiShu") += JinBiDianQuanDiaoLuo[0];
    SavedInt("ZhanYiDianQuanHuoQuJiShu") += JinBiDianQuanDiaoLuo[1];
    SavedInt("ZhanYi_JunLiang") = saturatingAdd(field.WanJiaJunLiang, int64_t{sign} * JunLiangJiaoHuo);
  }
  listFinds();
  const int defeated = field.Sodierdead + field.Herodead;
  SavedInt("PLAYEY_SDS") += defeated;
  SavedInt("DiLao_JiSha") += defeated;
}

void MoveController::payDungeon(const std::string& gold, const std::string& coupons) {
  JieSuan[4]->text = "冒险币:" + std::to_string(eWaiJunZiJiangLi);
  JieSuan[5]->text = "金币:" + gold;
  JieSuan[6]->text = "点券:" + coupons;
  for (const size_t row : {7, 8, 9}) JieSuan[row]->text = "-";
  const auto keep = [](std::string_view tag, int amount) { return amount >= 1 && party::putInBag(tag, amount); };
  if (keep("MaoXianBi", eWaiJunZiJiangLi)) SavedInt("DiLao_HuoBi") += eWaiJunZiJiangLi;
  keep("JinBi", JinBiDianQuanDiaoLuo[0]);
  keep("DianQuan", JinBiDianQuanDiaoLuo[1]);
}

void MoveController::listFinds() {
  std::string& list = JieSuan[10]->text;
  list.clear();
  if (HuoDeWuPinZongHe.empty() && HuoDeZhuangBeiText.empty()) list = "<color=red>本场战斗未获得物品!</color>";
  if (!HuoDeZhuangBeiText.empty())
    list += "------------------------获得装备-------------------------\r\n" + HuoDeZhuangBeiText + "\r\n";
  if (!HuoDeWuPinZongHe.empty())
    list += "------------------------获得道具-------------------------\r\n" + HuoDeWuPinZongHe;
  const std::string& lost = battlefield().ShiQuWuPinText;
  if (!lost.empty()) list += "\r\n------------------------被夺资源-------------------------\r\n" + lost;
}
