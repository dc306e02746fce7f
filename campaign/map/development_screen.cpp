#include "campaign/map/development_screen.h"

#include "campaign/run/income.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "hub/price.h"
#include "hub/tell_once.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "platform/scene/markup.h"
#include "store/run.h"

using development::Work;

namespace {

// By the order of Work.
constexpr std::array words = {"商业", "农业", "军事"};

constexpr const char* nobodyFree =
    "今天所有英雄都已分配了开发任务了,无人可用了!(招募更多的英雄以提高每回合开发次数)";
constexpr const char* atLimit = "已经开发到极限了!";

std::string nameOf(int training) { return store().getString(Key(training, "_BuDuiXunLianName")); }

std::string need(bool met, const std::string& text) {
  return met ? colored("green", "√" + text) : colored("red", "×" + text);
}

}  // namespace

// --- What the officer sees to -------------------------------------------------------------------------------------

void JuDianKaiFa::GengXinXianShi() {
  tellOnce(SavedInt("JuDianKaiFaTiShi"), TiShiJieMian);
  WenGuanDuiHuaXinXi->set("领主大人,有何吩咐吗?");
  YingXiongJiShu = development::stepsADay();
  if (!development::needsHeroes()) development::stepsToday() = 0;
  ZhiXingLi->show(development::needsHeroes());
  QueRenButton->hide();
  mark({});
  showWorks();
  showBalance();
}

void JuDianKaiFa::GengXinXianShiShouRu() {
  const run::Yield yield = run::incomeOf(run::Node(DangQianJuDian));
  junzishouru = yield.funds;
  junliangshouru = yield.grain;
}

void JuDianKaiFa::showWorks() {
  static constexpr std::array<size_t, 3> lines = {Works::trade, Works::farming, Works::military};
  for (size_t k = 0; k < lines.size(); ++k) {
    const development::State state = development::state(static_cast<Work>(k), DangQianJuDian);
    KaiFaXiangMuText[lines[k]]->set(std::to_string(state.value) + "/" + std::to_string(state.limit));
    KaiFaXiangMuSlider[k]->value = ratio(state.value, 100);
    showPrice(*price[k], state.price);
    if (state.complete()) price[k]->set("已满");
  }
  JiShuZhiSlider->value = ratio(development::militarySkill(), 100);
  next->set(training::anyAllowed()         ? "<color=yellow>有新的可以学！</color>"
            : training::pointsLeft() <= 0 ? "军团升级后再来"
                                          : "攒军资，开发军事，就能学新的");
  GengXinXianShiShouRu();
  KaiFaXiangMuText[Works::funds]->set("军资收入:" + std::to_string(junzishouru));
  KaiFaXiangMuText[Works::grain]->set("军粮收入:" + std::to_string(junliangshouru));
}

void JuDianKaiFa::showBalance() {
  ZongShouRuXianShiText[Left::funds]->set(std::to_string(run::funds()));
  ZongShouRuXianShiText[Left::grain]->set(std::to_string(run::grain()));
  ZongShouRuXianShiText[Left::heroes]->set("英雄:" + std::to_string(development::stepsLeft()) + "/" +
                                           std::to_string(YingXiongJiShu));
  ZongShouRuXianShiText[Left::points]->set("科技点:" + std::to_string(training::pointsLeft()));
}

// Lights the card of the chosen work.
void JuDianKaiFa::mark(std::optional<Work> chosen) {
  for (size_t k = 0; k < works.size(); ++k) works[k]->look = chosen == static_cast<Work>(k) ? "tab-on" : "card";
  gain->clear();
  work_ = chosen;
}

void JuDianKaiFa::choose(Work work) {
  mark(work);
  DangQianKaiFaXiangMuText = words[size_t(work)];
  const development::State state = development::state(work, DangQianJuDian);
  cost->set(state.price);
  const bool free = development::stepsLeft() >= 1, possible = free && !state.complete();
  WenGuanDuiHuaXinXi->set(!free              ? nobodyFree
                          : state.complete() ? DangQianKaiFaXiangMuText + atLimit
                                             : "进行" + DangQianKaiFaXiangMuText + "开发需要" +
                                                   std::to_string(state.price) + "军资，确认吗?");
  QueRenButton->show(possible);
  if (possible) gain->set(development::preview(work, DangQianJuDian));
}

void JuDianKaiFa::QueRenKaiFa() {
  if (!work_) return;
  const Work work = *work_;
  const development::Step step = development::take(work, DangQianJuDian);
  const std::string& word = DangQianKaiFaXiangMuText;
  using development::Answer;
  cue(step.answer == Answer::done ? "buy" : "refuse");
  if (step.answer == Answer::noFunds) WenGuanDuiHuaXinXi->set("抱歉,钱不够用了!");
  if (step.answer == Answer::complete) WenGuanDuiHuaXinXi->set(word + atLimit);
  if (step.answer == Answer::noHero) WenGuanDuiHuaXinXi->set(nobodyFree);
  if (step.answer == Answer::done) {
    const bool complete = development::state(work, DangQianJuDian).complete();
    WenGuanDuiHuaXinXi->set(complete ? std::string("开发成功,") + atLimit
                                     : "开发成功!" + word + "提升了" + std::to_string(step.gain));
    suiJiFuBen->JunZiBuDuiText();
  }
  QueRenButton->hide();
  mark({});
  showWorks();
  showBalance();
}

// --- What the troops learn ----------------------------------------------------------------------------------------

void JuDianKaiFa::BuDuiGengXinXianShi() {
  for (const Ref<BuDuiShengJi>& button : _BuDuiShengJi) button->UpdateShow_BuDuiXunLian();
  for (size_t k = 0; k < tiers.size(); ++k) {
    const int skill = training::skills[k];
    tiers[k]->set("军事" + std::to_string(skill));
    tiers[k]->color = Game::current().theme.color(development::militarySkill() >= skill ? "good" : "text-soft");
  }
  showBalance();
  showLesson();
}

void JuDianKaiFa::XuanZhongBuDuiShengJiAnNiu(int XunLianTag) {
  BuDuiXunLianQueRenKuang->show();
  DangQianShengJiTag = XunLianTag;
  BuDuiShengJiHuaFei = training::price(XunLianTag);
  BuDuiXunLainXinXi[Lesson::name]->set(nameOf(XunLianTag));
  BuDuiXunLainXinXi[Lesson::effect]->set(store().getString(Key(XunLianTag, "_BuDuiXunLianJieShao")));
  BuDuiXunLainXinXi[Lesson::answer]->set("需要升级" + nameOf(XunLianTag) + "这个项目吗?(需要花费" +
                                         std::to_string(BuDuiShengJiHuaFei) + ")");
  showLesson();
}

void JuDianKaiFa::showLesson() {
  const int training = DangQianShengJiTag, skill = training::skillFor(training), before = training::before(training);
  const bool learned = run::trained(training), points = training::pointsLeft() > 0;
  ShengJiAnNiu[Learn::now]->show(points);
  shine(*ShengJiAnNiu[Learn::now]->get<Button>(), training::ask(training) == training::Answer::allowed);
  ShengJiAnNiu[Learn::noPoints]->show(!points);
  medal->show(learned);
  if (learned) {
    needs->set("<color=green>√ 全军已经学会</color>");
    return lesson->clear();
  }
  const int has = development::militarySkill();
  needs->set(need(has >= skill, "军事" + std::to_string(has) + "/" + std::to_string(skill)) + "  " +
             need(points, "科技点1") + "  " +
             need(run::funds() >= BuDuiShengJiHuaFei, "军资" + std::to_string(BuDuiShengJiHuaFei)) +
             (before == training::none ? "" : "\n" + need(run::trained(before), "先学会" + nameOf(before))));
  lesson->set(training::preview(training));
}

void JuDianKaiFa::QueRenShengJi() {
  const training::Answer answer = training::learn(DangQianShengJiTag);
  const auto say = [this](const char* sound, const std::string& text) {
    cue(sound);
    BuDuiXunLainXinXi[Lesson::answer]->set(text);
  };
  switch (answer) {
    case training::Answer::learned: return BuDuiXunLainXinXi[Lesson::answer]->set("这个已经完成了！");
    case training::Answer::noPoints: return say("refuse", "科技点不够！");
    case training::Answer::noFunds: return say("refuse", "军资不够!");
    case training::Answer::noSkill:
      return say("refuse", "升级失败!技术值还未达到" + std::to_string(training::skillFor(DangQianShengJiTag)) + "!");
    case training::Answer::notYet: say("refuse", "升级失败!请先升级前置项目!"); break;
    case training::Answer::allowed:
      say("buy", "升级成功!");
      suiJiFuBen->JunZiBuDuiText();
  }
  BuDuiGengXinXianShi();
}

void BuDuiShengJi::UpdateShow_BuDuiXunLian() {
  const bool learned = run::trained(XunLianTag), open = training::open(XunLianTag);
  const bool allowed = training::ask(XunLianTag) == training::Answer::allowed;
  const int before = training::before(XunLianTag);
  ShengJiWanCheng->show(learned);
  const Theme& theme = Game::current().theme;
  object().get<Button>()->look = learned ? "tab-on" : open ? "card" : "button-off";
  caption->color = theme.color(allowed ? "gold" : learned || open ? "text" : "text-off");
  way->tint = theme.color((before == training::none ? learned : run::trained(before)) ? "gold" : "wood-light");
}

COMPONENT(JuDianKaiFa, works, DangQianJuDian, WenGuanDuiHuaXinXi, KaiFaXiangMuText, KaiFaXiangMuSlider, JiShuZhiSlider,
          ZongShouRuXianShiText, price, cost, QueRenButton, ZhiXingLi, TiShiJieMian, gain, _BuDuiShengJi,
          BuDuiXunLianQueRenKuang, BuDuiXunLainXinXi, ShengJiAnNiu, medal, needs, tiers, next, lesson, suiJiFuBen,
          GengXinXianShi, ShangYeKaiFa, NongYeKaiFa, JunShiKaiFa, QueRenKaiFa, BuDuiGengXinXianShi,
          XuanZhongBuDuiShengJiAnNiu, QueRenShengJi)
COMPONENT(BuDuiShengJi, XunLianTag, juDianKaiFa, ShengJiWanCheng, caption, way, XuanZhongButton)
