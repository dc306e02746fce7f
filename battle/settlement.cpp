#include "battle/settlement.h"

#include <algorithm>

#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "battle/party.h"
#include "battle/settlement_row.h"
#include "battle/supplies.h"
#include "platform/game.h"
#include "store/legion.h"

void Settlement::decide(bool won) {
  battle::End end = soFar();
  battle::decide(end);
  keep(end);
  outcome->text = battle::result();
  outcome->color = Game::current().theme.color(won ? "gold" : "bad");
}

battle::End Settlement::soFar() const {
  const Battlefield& field = battlefield();
  return {.won = moveController->IfWin,
          .soldiers = field.Sodierdead,
          .heroes = field.Herodead,
          .enemyFunds = moveController->supplies->DiRenJunZi,
          .enemyGrain = field.DiRenJunLiang,
          .ownGrain = field.WanJiaJunLiang,
          .funds = eWaiJunZiJiangLi,
          .grain = JunLiangJiaoHuo,
          .coupons = eWaiDianQuanJiangLi,
          .tickets = douJiChangTianZhanQuan,
          .trophies = douJiChangJiangPai,
          .finds = HuoDeWuPinZongHe};
}

void Settlement::keep(const battle::End& end) {
  eWaiJunZiJiangLi = end.funds;
  JunLiangJiaoHuo = end.grain;
  eWaiDianQuanJiangLi = end.coupons;
  douJiChangTianZhanQuan = end.tickets;
  douJiChangJiangPai = end.trophies;
  HuoDeWuPinZongHe = end.finds;
}

void Settlement::HuoQuZhanChangDiaoLuoSuoYouDaoJu() {
  MoveController& move = *moveController;
  if (move.ZhanDouJinXing) return;
  looks::hide(move.GameOver);
  if (!settled_) {
    settled_ = true;
    move.isKongZhi = move.JueSeKongZhi = false;
    move.manager().ZhanChangSuoYouHuoDeWuPinUpdata();
    GengXinZongJieXianShi();
  }
  looks::show(GameOverImage);
}

void Settlement::GengXinZongJieXianShi() {
  const Battlefield& field = battlefield();
  const bool won = moveController->IfWin;
  UpdateRoleDamageShow_JieSuan();
  const auto row = [this](size_t k, const std::string& text) { JieSuan[k]->text = text; };
  const auto number = [](int value) { return std::to_string(value); };
  row(0, number(field.Herodead));
  row(1, number(field.Sodierdead));
  row(2, number(field.BoutNumber) + "回合");
  row(3, won ? "<color=green>胜利</color>" : "<color=red>失败</color>");
  row(11, number(field.Herodead_WanJian));
  row(12, number(field.Sodierdead_WanJian));
  battle::End end = soFar();
  battle::settle(end);
  keep(end);
  const std::string gold = number(JinBiDianQuanDiaoLuo[0]), coupons = number(JinBiDianQuanDiaoLuo[1]);

  if (kind::dungeon()) {
    if (!won) JinBiDianQuanDiaoLuo = {};
    payDungeon(gold, coupons);
  } else {
    JunTuanJingYanPanDing();
    const bool duel = kind::duel();
    // With all that was found and spent on the field.
    const SavedInt funds("ZhanYi_JunZi");
    const int before = funds, sign = won ? 1 : -1;
    funds = saturatingAdd(field.WanJiaJunZi, int64_t{sign} * eWaiJunZiJiangLi);
    row(4, "军资:" + number(saturatingAdd(funds, -int64_t{before})));
    row(5, won                ? "军粮:" + number(JunLiangJiaoHuo)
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
  dungeon::kills() += defeated;
}

// How each hero came out of it, and who did most.
void Settlement::UpdateRoleDamageShow_JieSuan() {
  const Battlefield& field = battlefield();
  const auto takesPart = [](const Ref<VariableController>& unit) {
    return unit && !unit->object().destroyed() && !unit->ShiFouWeiQiXie && !unit->ShiFouWeiJianZhu;
  };
  const auto sum = [&](int position) -> int64_t {
    if (position < 0 || position >= 12) return 0;
    const Battlefield::Deeds& deeds = field.deeds[size_t(position)];
    return int64_t{deeds.dealt} + deeds.taken + deeds.healed;
  };
  int best = 0;
  for (const Ref<VariableController>& unit : field.RolePlayer_YiShangChang)
    if (takesPart(unit) && unit->players() && sum(unit->WeiZhi) > sum(best)) best = unit->WeiZhi;
  PingJiaJiSuan();
  int row = 0;
  for (const Ref<VariableController>& unit : field.RolePlayer_YiShangChang) {
    if (!takesPart(unit) || !MuTi || !FuWuTi) continue;
    const Vec2 place{120, -60 - 100 * static_cast<float>(row++)};
    create(MuTi, FuWuTi, place)
        ->get<JieSuanLan>()
        ->GengXinShow(unit->WeiZhi, moveController->manager(), best, PingJiaTag, *unit);
  }
  ZongShangHaiText_JieSuan[0]->text = "总伤害:" + std::to_string(field.allDeeds.dealt);
  ZongShangHaiText_JieSuan[1]->text = "总抗伤:" + std::to_string(field.allDeeds.taken);
}

void Settlement::PingJiaJiSuan() {
  struct Grade {
    std::string_view label;
    float factor;
    int rounds;  // at most
  };
  static constexpr Grade grades[] = {{"评价:SSS", 1.5f, 12}, {"评价:SS", 1.3f, 16}, {"评价:S", 1.1f, 21},
                                     {"评价:A", 0.9f, 25},   {"评价:B", 0.7f, 29},  {"评价:C", 0.5f, 0}};
  constexpr size_t worst = std::size(grades) - 1;
  size_t grade = worst;
  if (moveController->IfWin) {
    const Battlefield& field = battlefield();
    // The fallen set the best grade that is left.
    const int heroes = field.Herodead_WanJian, soldiers = field.Sodierdead_WanJian;
    const size_t byHeroes = heroes <= 1 ? 0 : heroes == 2 ? 2 : heroes == 3 ? 4 : worst;
    const size_t bySoldiers = soldiers <= 1 ? 0 : soldiers <= 5 ? size_t(soldiers) - 1 : worst;
    grade = std::max(byHeroes, bySoldiers);
    while (grade < worst && field.BoutNumber > grades[grade].rounds) ++grade;
  }
  PingJiaText->text = grades[grade].label;
  PingJiaTag = grades[grade].factor;
}

void Settlement::payDungeon(const std::string& gold, const std::string& coupons) {
  JieSuan[4]->text = "冒险币:" + std::to_string(eWaiJunZiJiangLi);
  JieSuan[5]->text = "金币:" + gold;
  JieSuan[6]->text = "点券:" + coupons;
  for (const size_t row : {7, 8, 9}) JieSuan[row]->text = "-";
  const auto keep = [](std::string_view tag, int amount) { return amount >= 1 && party::putInBag(tag, amount); };
  if (keep("MaoXianBi", eWaiJunZiJiangLi)) dungeon::coins() += eWaiJunZiJiangLi;
  keep("JinBi", JinBiDianQuanDiaoLuo[0]);
  keep("DianQuan", JinBiDianQuanDiaoLuo[1]);
}

void Settlement::listFinds() {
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

void Settlement::JunTuanJingYanPanDing() {
  int& gained = battlefield().JunTuanExp;
  const int ahead = legion::level() - battle::level();
  if (ahead > 3) gained = whole(0.3 * gained);
  if (ahead < -3) gained = whole(1.5 * gained);
  legion::gain(gained);
}

COMPONENT(Settlement, FuWuTi, GameOverImage, HuoQuZhanChangDiaoLuoSuoYouDaoJu, JieSuan, MuTi, PingJiaText,
          ZongShangHaiText_JieSuan, moveController, outcome)
