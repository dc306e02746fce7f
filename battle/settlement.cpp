#include "battle/settlement.h"

#include <algorithm>
#include <utility>

#include "battle/finds.h"
#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "battle/party.h"
#include "battle/settlement_row.h"
#include "battle/unit_bar.h"
#include "inventory/looks.h"
#include "platform/game.h"
#include "platform/scene/layout.h"
#include "store/account.h"
#include "store/battle.h"
#include "store/cost.h"
#include "store/legion.h"
#include "store/run.h"
#include "store/trial.h"
#include "store/warehouse.h"

namespace {

std::string number(int value) { return std::to_string(value); }

// Whether there is room for all that lies on the field.
bool fits(Aftermath brought) {
  const Trial trial;
  return std::ranges::none_of(brought.finds, [&](const auto& find) { return brought.BaoCunDaoCangKu(find).full; });
}

}  // namespace

// --- The field, as long as it counts ------------------------------------------------------------------------------

void Settlement::decide(bool won, const std::string& why) {
  lookAtField();
  battle::decide(brought);
  brought.lostBecause = why;
  battle::stage() = battle::decided;
  brought.write();
  outcome->text = battle::result();
  outcome->color = Game::current().theme.color(won ? "gold" : "bad");
  reason[0]->text = why.empty() && !brought.finds.empty() && fits(brought) ? "地上的战利品会一起带走。" : why;
  undecided_.reset();
}

// Until it is paid, somebody may still pick something up, or fall.
void Settlement::onSaveChange() {
  if (moveController->ZhanDouJinXing || battle::stage() != battle::decided) return;
  lookAtField();
  brought.write();
}

void Settlement::lookAtField() {
  const Battlefield& field = battlefield();
  brought.IfWin = moveController->IfWin;
  brought.BoutNumber = field.BoutNumber;
  brought.Sodierdead = field.Sodierdead;
  brought.Herodead = field.Herodead;
  brought.Sodierdead_WanJian = field.Sodierdead_WanJian;
  brought.Herodead_WanJian = field.Herodead_WanJian;
  brought.WanJiaJunZi = field.WanJiaJunZi;
  brought.WanJiaJunLiang = field.WanJiaJunLiang;
  brought.DiRenJunZi = field.DiRenJunZi;
  brought.DiRenJunLiang = field.DiRenJunLiang;
  brought.JunTuanExp = field.JunTuanExp;
  brought.ShiQuWuPinText = field.ShiQuWuPinText;
  brought.dealt = field.allDeeds.dealt;
  brought.taken = field.allDeeds.taken;
  brought.finds = moveController->manager().ZhanChangSuoYouHuoDeWuPinUpdata();

  brought.fighters.clear();
  for (const Ref<VariableController>& unit : field.RolePlayer_YiShangChang) {
    if (!unit || unit->object().destroyed() || !unit->IfPlayerHero) continue;
    const size_t position = size_t(unit->WeiZhi);
    const Battlefield::Deeds deeds = position < field.deeds.size() ? field.deeds[position] : Battlefield::Deeds();
    brought.fighters.push_back({.position = unit->WeiZhi,
                                .place = unit->RoalTags,
                                .level = unit->LV,
                                .experience = unit->EXP,
                                .nextLevel = unit->NEXTEXP,
                                .kills = unit->_ShaDiShuBenJu,
                                .killsBefore = unit->_ShaDiShuLeiJi,
                                .health = unit->health().CurrentHp,
                                .mana = unit->health().CurrentMp,
                                .dealt = deeds.dealt,
                                .taken = deeds.taken,
                                .healed = deeds.healed,
                                .person = !unit->ShiFouWeiQiXie,
                                .standing = unit->players(),
                                .turned = unit->LinShiFuJiaZhuangTai[Flag::sideChanged]});
  }
  brought.converts.clear();
  for (const Ref<VariableController>& unit : unitsOf("Player"))
    if (unit->_QuanXiang) brought.converts.push_back({unit->NameTag, unit->LV});
}

// --- The payment --------------------------------------------------------------------------------------------------

void Settlement::goOn() {
  brought.read();
  battle::stage() == battle::paid ? showGains() : pay();  // by the save alone: no battle has ended on this field
  moveController->IfWin = brought.IfWin;
  moveController->ZhanDouJinXing = false;
  HuoQuZhanChangDiaoLuoSuoYouDaoJu();
}

void Settlement::HuoQuZhanChangDiaoLuoSuoYouDaoJu() {
  MoveController& move = *moveController;
  if (move.ZhanDouJinXing) return;
  looks::hide(move.GameOver);
  looks::hide(move.bar->ShowImage);
  pay();
  looks::show(GameOverImage);
}

void Settlement::pay() {
  if (battle::stage() != battle::decided) return;
  onSaveChange();
  for (const Aftermath::Find& find : std::exchange(brought.finds, {})) brought.BaoCunDaoCangKu(find);
  teach();
  battle::settle(brought);
  kind::dungeon() ? payDungeon() : payCampaign();
  account::defeated() += brought.defeated();
  dungeon::kills() += brought.defeated();
  battle::stage() = battle::paid;
  brought.write();
  showGains();
}

// The heroes learn, at most one level each; whoever did most learns more.
void Settlement::teach() {
  PingJiaJiSuan();
  const auto sum = [](const Aftermath::Fighter& who) { return int64_t{who.dealt} + who.taken + who.healed; };
  int64_t most = 0;
  brought.best = 0;
  for (const Aftermath::Fighter& who : brought.fighters)
    if (who.person && who.position == 0) most = sum(who);
  for (const Aftermath::Fighter& who : brought.fighters) {
    if (!who.person || !who.standing || sum(who) <= most) continue;
    most = sum(who);
    brought.best = who.position;
  }
  const float fallen = static_cast<float>(brought.Sodierdead + 3 * brought.Herodead);
  for (Aftermath::Fighter& who : brought.fighters) {
    if (!who.person || party::tag(who.position).empty()) continue;
    who.gained = whole(fallen * (who.position == brought.best ? 1.5f : 1.0f) * PingJiaTag);
    who.experience = saturatingAdd(who.experience, who.gained);
    who.rises = roster::levelCap() >= who.level && who.experience >= who.nextLevel;
    if (who.rises) {
      who.experience -= who.nextLevel;
      ++who.level;
    }
    if (party::hurt(who.position)) run::timesBeaten() += 1;
  }
}

// Adventure coins are counted at once, and so are gold and coupons that find no room: at the end of the run they would
// go to the account as well. A defeat leaves these two behind.
void Settlement::payDungeon() {
  // The player's own character can always be treated.
  if (party::state(0) == fates::fallen) party::state(0) = fates::wounded;
  const auto putInBag = [](std::string_view tag, int amount) { return amount < 1 || bag::add(tag, amount); };
  putInBag("MaoXianBi", brought.eWaiJunZiJiangLi);
  dungeon::coins() += brought.eWaiJunZiJiangLi;
  if (!brought.IfWin) return;
  const auto [gold, coupons] = brought.JinBiDianQuanDiaoLuo;
  if (!putInBag("JinBi", gold)) SavedInt(money::gold) += gold;
  if (!putInBag("DianQuan", coupons)) SavedInt(money::coupons) += coupons;
}

void Settlement::payCampaign() {
  JunTuanJingYanPanDing();
  const int sign = brought.IfWin ? 1 : -1;
  const SavedInt funds = run::funds();
  const int before = funds;
  funds = saturatingAdd(brought.WanJiaJunZi, int64_t{sign} * brought.eWaiJunZiJiangLi);
  brought.fundsGained = saturatingAdd(funds, -int64_t{before});
  run::grain() = saturatingAdd(brought.WanJiaJunLiang, int64_t{sign} * brought.JunLiangJiaoHuo);
  run::goldFound() += brought.JinBiDianQuanDiaoLuo[0];
  run::couponsFound() += brought.JinBiDianQuanDiaoLuo[1];
}

void Settlement::JunTuanJingYanPanDing() {
  int& gained = brought.JunTuanExp;
  const int ahead = legion::level() - battle::level();
  if (ahead > 3) gained = whole(0.3 * gained);
  if (ahead < -3) gained = whole(1.5 * gained);
  legion::gain(gained);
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
  if (brought.IfWin) {
    // The fallen set the best grade that is left.
    const int heroes = brought.Herodead_WanJian, soldiers = brought.Sodierdead_WanJian;
    const size_t byHeroes = heroes <= 1 ? 0 : heroes == 2 ? 2 : heroes == 3 ? 4 : worst;
    const size_t bySoldiers = soldiers <= 1 ? 0 : soldiers <= 5 ? size_t(soldiers) - 1 : worst;
    grade = std::max(byHeroes, bySoldiers);
    while (grade < worst && brought.BoutNumber > grades[grade].rounds) ++grade;
  }
  PingJiaText->text = grades[grade].label;
  PingJiaTag = grades[grade].factor;
}

// --- What the player sees of it -----------------------------------------------------------------------------------

void Settlement::GengXinZongJieXianShi() {
  UpdateRoleDamageShow_JieSuan();
  listFinds();
  const bool won = brought.IfWin;
  reason[1]->text = brought.lostBecause;
  JieSuan[Sum::rounds]->text = number(brought.BoutNumber) + "回合";
  JieSuan[Sum::result]->text = won ? "<color=green>胜利</color>" : "<color=red>失败</color>";
  // What is nothing is not mentioned.
  const auto row = [this](size_t k, int amount, const std::string& text) {
    JieSuan[k]->text = text;
    JieSuan[k]->object().parent()->show(amount != 0);
  };
  row(Sum::heroes, brought.Herodead, number(brought.Herodead));
  row(Sum::soldiers, brought.Sodierdead, number(brought.Sodierdead));
  row(Sum::ownHeroes, brought.Herodead_WanJian, number(brought.Herodead_WanJian));
  row(Sum::ownSoldiers, brought.Sodierdead_WanJian, number(brought.Sodierdead_WanJian));

  const auto gain = [&](size_t k, const std::string& thing, int amount, const std::string& before) {
    row(Sum::gains + k, amount, before + number(amount));
    signs[k]->picture = thingPicture(thing);
  };
  const auto [gold, coupons] = brought.JinBiDianQuanDiaoLuo;
  if (kind::dungeon()) {
    gain(0, "冒险币", brought.eWaiJunZiJiangLi, "冒险币:");
    gain(1, "金币", gold, won || gold == 0 ? "金币:" : "<color=red>损失金币:</color> ");
    gain(2, "点券", coupons, won || coupons == 0 ? "点券:" : "<color=red>损失点券:</color> ");
    for (size_t k = Sum::gains + 3; k < Sum::finds; ++k) row(k, 0, "-");
    return;
  }
  gain(0, "军资", brought.fundsGained, "军资:");
  if (won || kind::campaign()) gain(1, "军粮", brought.JunLiangJiaoHuo, won ? "军粮:" : "<color=red>损失军粮:</color> ");
  else row(Sum::gains + 1, 0, "损失军粮:无");
  gain(2, "军团经验", brought.JunTuanExp, "军团经验:");
  if (kind::duel()) {
    gain(3, "金币", gold, "金币:");
    gain(4, "点券", coupons, "点券");
    return row(Sum::finds - 1, 0, "-");
  }
  if (kind::arena()) gain(3, "奖牌", brought.douJiChangJiangPai, "奖牌:");
  else gain(3, "挑战券", brought.douJiChangTianZhanQuan, "挑战券:");
  gain(4, "金币", gold, "金币:");
  gain(5, "点券", coupons, "点券");
}

void Settlement::showGains() {
  GengXinZongJieXianShi();
  closeGaps(*facts);
  arrange(*gains, 2, {80, 12});
  layOut(*gains->parent());
  finds->show(JieSuan[Sum::finds]->text);
}

// How each hero came out of it.
void Settlement::UpdateRoleDamageShow_JieSuan() {
  PingJiaJiSuan();
  int row = 0;
  for (const Aftermath::Fighter& who : brought.fighters) {
    if (!who.person || !MuTi || !FuWuTi) continue;
    const Vec2 place{120, -60 - 100 * static_cast<float>(row++)};
    create(MuTi, FuWuTi, place)->get<JieSuanLan>()->GengXinShow(who, moveController->manager(), brought.best);
  }
  ZongShangHaiText_JieSuan[0]->text = "总伤害:" + number(brought.dealt);
  ZongShangHaiText_JieSuan[1]->text = "总抗伤:" + number(brought.taken);
}

void Settlement::listFinds() {
  std::string& list = JieSuan[Sum::finds]->text;
  const std::string& gear = brought.HuoDeZhuangBeiText;
  const std::string things = brought.HuoDeWuPinZongHe + (brought.IfWin ? brought.coinsFound : "");
  list.clear();
  if (things.empty() && gear.empty()) list = "<color=red>本场战斗未获得物品!</color>";
  if (!gear.empty()) list += "------------------------获得装备-------------------------\r\n" + gear + "\r\n";
  if (!things.empty()) list += "------------------------获得道具-------------------------\r\n" + things;
  if (!brought.ShiQuWuPinText.empty())
    list += "\r\n------------------------被夺资源-------------------------\r\n" + brought.ShiQuWuPinText;
}

COMPONENT(Settlement, FuWuTi, GameOverImage, HuoQuZhanChangDiaoLuoSuoYouDaoJu, JieSuan, MuTi, PingJiaText,
          ZongShangHaiText_JieSuan, facts, finds, gains, moveController, outcome, reason, signs)
