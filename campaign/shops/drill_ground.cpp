#include "campaign/shops/drill_ground.h"

#include <algorithm>

#include "campaign/run/sui_ji_fu_ben.h"
#include "campaign/run/training.h"
#include "combat/attributes/calculator.h"
#include "platform/cue.h"
#include "platform/object.h"
#include "platform/random.h"
#include "platform/scene/layout.h"
#include "store/battle.h"
#include "store/legion.h"
#include "store/node.h"
#include "store/roster.h"
#include "store/run.h"
#include "store/trial.h"

namespace drill {
namespace {

// Everybody below the legion's level.
template <class Act>
void eachBeginner(Act act) {
  for (const roster::Member member : roster::members())
    if (member.level() < legion::level()) act(member);
}

Answer ask(int node, const Fee& fee) {
  if (run::funds() < fee.funds) return Answer::noFunds;
  if (run::grain() < fee.grain) return Answer::noGrain;
  return fee.funds == 0 || run::Node(node).barracksRest() != 0 ? Answer::impossible : Answer::done;
}

Answer pay(int node, const Fee& fee, int rest) {
  if (const Answer answer = ask(node, fee); answer != Answer::done) return answer;
  run::funds() -= fee.funds;
  run::grain() -= fee.grain;
  run::Node(node).barracksRest() = rest;
  return Answer::done;
}

}  // namespace

Fee feeForArmy() {
  Fee sum;
  const int goal = std::min<int>(legion::level(), legion::highestLevel);  // a damaged save may hold any number
  eachBeginner([&](const roster::Member& member) {
    const bool hero = isHero(member.record());
    for (int level = std::max<int>(member.level(), 0); level < goal; ++level) {
      sum.funds += hero ? 30 * level + 100 : 10 * level + 50;
      sum.grain += hero ? 300 * level + 2000 : 100 * level + 1000;
    }
  });
  return sum;
}

Fee feeForLegion() {
  const int level = legion::level();
  return level < legion::highestLevel ? Fee{150 * level + 1500, 500 * level + 5000} : Fee{};
}

bool standsAt(int node) {
  const std::string& terrain = run::Node(node).terrain();
  return terrain == "据点" || terrain == "军营";
}

bool armyCanTrain(int node) { return standsAt(node) && ask(node, feeForArmy()) == Answer::done; }

Answer trainArmy(int node) {
  const Answer answer = pay(node, feeForArmy(), 6);
  if (answer == Answer::done) eachBeginner([](const roster::Member& member) { member.level() = legion::level(); });
  return answer;
}

Answer trainLegion(int node, int& experience) {
  const Answer answer = pay(node, feeForLegion(), 1);
  if (answer != Answer::done) return answer;
  experience = rng().between(legion::level() + 30, legion::level() + 60);
  legion::gain(experience);
  return answer;
}

}  // namespace drill

namespace {

// What all members together are able to do.
std::vector<Change> armyAfterTraining() {
  static constexpr std::array labels = {"全军生命", "全军物攻", "全军魔攻", "全军物防", "全军魔防"};
  const auto sum = [] {
    std::array<int, labels.size()> numbers{};
    JueSeShuXingGuanLi of;
    for (const roster::Member member : roster::members()) {
      of.HuoQuZuiDaZhaungTai(member.place());
      const std::array each = {of.JS_MHP, of.JS_ATK, of.JS_INT, of.JS_DEF, of.JS_MAC};
      for (size_t k = 0; k < each.size(); ++k) numbers[k] += each[k];
    }
    return numbers;
  };
  const auto before = sum();
  const Trial trial;
  drill::eachBeginner([](const roster::Member& member) { member.level() = legion::level(); });
  const auto after = sum();
  std::vector<Change> changes;
  for (size_t k = 0; k < labels.size(); ++k) changes.push_back({labels[k], before[k], after[k]});
  return changes;
}

std::vector<Change> legionAfter(int least, int most) {
  const auto with = [](int experience) {
    const Trial trial;
    legion::gain(experience);
    return std::pair{int{legion::level()}, training::pointsLeft()};
  };
  const auto now = with(0), low = with(least), high = with(most);
  const int held = legion::experience();
  return {{.label = "军团经验", .before = held, .after = held + least, .most = held + most},
          {.label = "军团等级", .before = now.first, .after = low.first, .most = high.first},
          {.label = "科技点", .before = now.second, .after = low.second, .most = high.second}};
}

}  // namespace

void XunLianChangController::offer(std::initializer_list<size_t> offered) {
  for (size_t k = 0; k < XuanXiangButton.size(); ++k)
    XuanXiangButton[k]->object().show(std::ranges::find(offered, k) != offered.end());
  arrange(*options, 1, {200, 16});
  layOut(*options->parent());
}

void XunLianChangController::showBalance() {
  ZiYuanText[Owned::funds]->set(std::to_string(run::funds()));
  ZiYuanText[Owned::grain]->set(std::to_string(run::grain()));
  progress->set(legion::progress());
}

std::string XunLianChangController::price(const char* between, const char* end) const {
  return std::to_string(SuoYouJunZiXiaoHao) + between + std::to_string(SuoYouJunLianXiaoHao) + end;
}

void XunLianChangController::JinRuXunLianChang() {
  const int rest = run::Node(battle::place()).barracksRest();
  DuiHuaKuangWenZi->set(rest == 0 ? "欢迎殿下前来巡查,目前训练场已经准备完毕,可随时执行训练任务!\r\n请您下达指示!"
                                  : "欢迎殿下前来巡查,目前训练场还在准备中!还需要" + std::to_string(rest) +
                                        "回合才可准备完成!\r\n请您下达指示!");
  showBalance();
  gain->clear();
  rest == 0 ? offer({Option::army, Option::legion, Option::leave}) : offer({Option::leave});
}

void XunLianChangController::quote(const drill::Fee& fee, size_t yes, const std::string& line,
                                   const std::vector<Change>& changes) {
  SuoYouJunZiXiaoHao = fee.funds;
  SuoYouJunLianXiaoHao = fee.grain;
  KeFouXunLian = fee.funds > 0;
  DuiHuaKuangWenZi->set(line + (KeFouXunLian ? ",需要消耗" + price("军资,", "军粮.确认开始训练吗?") : ""));
  XuanXiangButton[yes]->interactable = KeFouXunLian;
  std::vector<Change> all;
  if (KeFouXunLian)
    all = {{"军资", run::funds(), run::funds() - fee.funds}, {"军粮", run::grain(), run::grain() - fee.grain}};
  all.insert(all.end(), changes.begin(), changes.end());
  gain->set(all);
  offer({yes, Option::back});
}

void XunLianChangController::report(drill::Answer answer, const std::string& success) {
  const bool done = answer == drill::Answer::done;
  cue(done ? "buy" : "refuse");
  if (done) DuiHuaKuangWenZi->set(success + price("\r\n本次训练消耗军粮:", ""));
  if (answer == drill::Answer::noFunds) DuiHuaKuangWenZi->set("抱歉,殿下.我军目前的军资不足以支持此次训练!");
  if (answer == drill::Answer::noGrain) DuiHuaKuangWenZi->set("抱歉,殿下.我军目前的军粮不足以支持此次训练!");
  if (done) suiJiFuBen->JunZiBuDuiText();
  showBalance();
  gain->clear();
  offer({Option::back});
}

void XunLianChangController::QuanJunXunLian() {
  const drill::Fee fee = drill::feeForArmy();
  if (fee.funds == 0)
    return quote(fee, Option::trainArmy,
                 "当前我军所有单位已达到军团等级,如需升级请继续升级军团等级!(参与战斗可提升军团等级)", {});
  quote(fee, Option::trainArmy, "全军训练将等级提升至军团最大等级", armyAfterTraining());
}

void XunLianChangController::QueRenXunLian() {
  const drill::Answer answer = drill::trainArmy(battle::place());
  report(answer, "训练成功!全军各单位等级已提升至" + std::to_string(legion::level()) + "级!\r\n本次训练消耗军资:");
}

void XunLianChangController::JunTuanXunLian() {
  const int level = legion::level();
  const drill::Fee fee = drill::feeForLegion();
  if (fee.funds == 0) return quote(fee, Option::trainLegion, "我军当前军团等级已达到最高等级!", {});
  quote(fee, Option::trainLegion,
        "我军当前军团等级为" + std::to_string(level) + "级,本次军团训练获取" + std::to_string(level + 30) + "-" +
            std::to_string(level + 60) + "点军团经验",
        legionAfter(level + 30, level + 60));
}

void XunLianChangController::QueRenJunTuanXunLian() {
  int experience = 0;
  const drill::Answer answer = drill::trainLegion(battle::place(), experience);
  report(answer, "训练成功!获得" + std::to_string(experience) + "点军团经验\r\n本次训练消耗军资:");
}

COMPONENT(XunLianChangController, DuiHuaKuangWenZi, XuanXiangButton, ZiYuanText, options, progress, gain, suiJiFuBen,
          JinRuXunLianChang, QuanJunXunLian, QueRenXunLian, JunTuanXunLian, QueRenJunTuanXunLian)
