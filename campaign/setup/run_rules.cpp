#include "campaign/setup/run_rules.h"

#include <algorithm>
#include <array>

#include "campaign/run/settlement.h"
#include "campaign/setup/protagonist.h"
#include "data/tables.h"
#include "hub/achievements.h"
#include "platform/game.h"
#include "platform/object.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/run.h"
#include "store/trial.h"

namespace runRules {
namespace {

const std::vector<std::string_view>& names() { return table("run_rules").tags(); }

Record band(int difficulty) {
  for (const std::string_view tag : table("run_difficulties").tags()) {
    const Record row(tag, records("run_difficulties"));
    if (difficulty <= row.integer("upTo")) return row;
  }
  return Record(table("run_difficulties").tags().back(), records("run_difficulties"));
}

constexpr int easiest = 80;  // in percent
constexpr const char* unmet = "某项设置未达标!";

// A slider's part as a whole number of percent. What was stored comes back as it was.
int percent(float position, float most) { return whole(position * most + 0.01f); }

// What is set too low for any grade; empty when nothing is.
std::string tooLow(const Sliders& sliders, int difficulty) {
  if (whole(sliders.days) < 25) return "关卡天数最少需要25天";
  if (percent(sliders.resources, 200) < 50) return "初始资源最少设定50%";
  return difficulty < easiest ? unmet : "";
}

}  // namespace

int difficulty(const Sliders& sliders) {
  float sum = 0;
  for (const std::string_view name : names())
    sum += static_cast<float>(Record(name, records("run_rules")).integer("weight", SavedInt(name)));
  sum += static_cast<float>(whole(120 - 2 * sliders.days));
  sum += static_cast<float>(whole(-5 * sliders.deathRate));
  sum += static_cast<float>(whole(-5 * sliders.revivals));
  sum += static_cast<float>(whole(-50 * sliders.resources));
  return whole(sliders.enemy * 5 * sum);
}

std::string objection(const Sliders& sliders) {
  const int hard = difficulty(sliders);
  if (const std::string reason = tooLow(sliders, hard); !reason.empty()) return reason;
  const Record row = band(hard);
  return percent(sliders.enemy, 500) < row.integer("strength") ? row.text("hint") : "";
}

std::string remedy(Sliders sliders) {
  const std::string reason = objection(sliders);
  const int hard = difficulty(sliders);
  const std::string enough = hard < easiest ? "整体难度要到" + std::to_string(easiest) + "%：" : "";
  if (hard < easiest) {
    const Trial trial;
    SavedInt("ShouShangXingShi") = 1;
    if (objection(sliders).empty()) return enough + "把“受伤”改成“挑战”。";
  }
  // A weaker enemy makes it easier, too, and what is easier asks for less of him: he comes first, unless the next chapter
  // would stay closed. A stronger one makes it harder, and what is harder asks for more.
  const int now = percent(sliders.enemy, 500);
  for (const int way : {-1, 1})
    for (int strength = now; strength >= 0 && strength <= 500; strength += way) {
      sliders.enemy = static_cast<float>(strength) / 500;
      if (!objection(sliders).empty() || (way < 0 && difficulty(sliders) < 100)) continue;
      const bool harder = way > 0 && strength > 100;
      const char* instead = hard <= 100 ? "" : harder ? "关掉些限制；想更难，就" : "关掉些限制，或者";
      return enough + instead + "把“敌人强度”调到" + std::to_string(strength) + "%。";
    }
  return reason == unmet ? enough + "多开几项限制，少要些复活次数。" : reason;
}

const std::string& gradeOf(int difficulty) { return band(difficulty).text("grade"); }

}  // namespace runRules

namespace {

Record rule(size_t number) { return Record(runRules::names()[number], records("run_rules")); }
SavedInt lastTime(std::string_view name) { return SavedInt(name, "_ShangCi"); }

// What a slider writes when the rules are settled.
constexpr std::array<std::string_view, 5> sliderKeys = {run::rules::days, run::rules::deathRate, run::rules::revivals,
                                                        run::rules::resources, run::rules::enemyStrength};
constexpr std::array<float, 5> sliderScale = {1, 1, 1, 200, 500};
constexpr std::array<float, 5> sliderStep = {1, 1, 1, 0.005f, 0.002f};
constexpr std::array<const char*, 5> sliderUnit = {"天", "%", "次", "%", "%"};

constexpr int highestDifficulty = 3500;

// Not all of them grow with each step of the difficulty.
std::string prizesOn(int difficulty) {
  const run::Prospect prospect = run::prospect(std::clamp(difficulty, 0, highestDifficulty));
  const auto range = [&prospect](const char* name, int run::Spoils::*what) {
    return name + std::to_string(prospect.least.*what) + "~" + std::to_string(prospect.most.*what);
  };
  // 上次设置 with the next chapter's advice on top may come to less, and a whole campaign would open nothing.
  if (difficulty < 100 && achievements::clear(achievements::firstClear[run::chapter()]) == achievements::open)
    return "难度到100%，才有宝箱，\n<color=red>才能解锁下一章！</color>";
  return (prospect.most.chests == 0 ? "难度到100%，才有宝箱" : range("赢了有宝箱", &run::Spoils::chests)) + "\n" +
         (prospect.most.medals == 0 ? "难度到500%，还有勋章" : range("勋章", &run::Spoils::medals));
}

constexpr const char* advice =
    "敌人的强度,建议新手选择100%左右的即可,该数值将影响敌人初始资源,人数,援军以及单位战斗力";
// A few points more than that cost half the victories.
constexpr const char* steep = "\r\n超过100%，敌军主将会带药。";

}  // namespace

runRules::Sliders XuanXiangSheZhi::read() const {
  return {sliders[0]->value(), sliders[1]->value(), sliders[2]->value(), sliders[3]->value(), sliders[4]->value()};
}

void XuanXiangSheZhi::showSwitch(size_t number) {
  const Record shown = rule(number);
  const int state = SavedInt(shown.tag());
  captions[number]->set(shown.text("caption", state));
  switches[number]->look = state == shown.integer("default") ? "tab" : "tab-on";
}

void XuanXiangSheZhi::turn(size_t number) {
  const Record turned = rule(number);
  const SavedInt state(turned.tag());
  state = state == 0 ? 1 : 0;
  showSwitch(number);
  GengXinShow();
  TiShiText->set(turned.text("hint", state));
}

void XuanXiangSheZhi::moved(size_t slider) {
  // A drag may end between two numbers, and the run takes whole ones: what is shown shall be what counts.
  const int shown = whole(sliders[slider]->value() * sliderScale[slider] + 0.5f);
  sliders[slider]->setValue(static_cast<float>(shown) / sliderScale[slider]);
  values[slider]->set(std::to_string(shown) + sliderUnit[slider]);
  GengXinShow();
  if (slider == 2)
    TiShiText->set("每一局复活的总次数限制,消耗完则该局无法再进行复活操作\r\n每次要用一瓶圣灵药，现有" +
                   std::to_string(ItemRecord("ShengLingYao").owned()) + "瓶。");
}

void XuanXiangSheZhi::ShouDongZengJia(int tag) {
  const auto slider = static_cast<size_t>(tag);
  if (slider >= sliders.size()) return;
  sliders[slider]->setValue(sliders[slider]->value() + sliderStep[slider]);
  moved(slider);
}

void XuanXiangSheZhi::GengXinShow() {
  const runRules::Sliders now = read();
  ZhengTiNanDu = runRules::difficulty(now);
  JiangLiXiShu = static_cast<float>(ZhengTiNanDu) / 100;
  ZhengTiNanDuText->set(std::to_string(ZhengTiNanDu) + "%");
  JiangLiXiShuText->set(shortest(JiangLiXiShu) + "倍");
  prizes->set(prizesOn(ZhengTiNanDu));
  const std::string reason = runRules::objection(now);
  QueRenButton->show(reason.empty());
  const std::string way = reason.empty() ? "" : runRules::remedy(now);
  objection->set(way == reason ? reason : reason + "\n" + way);  // the hint soon tells of something else
  ZhengTiNanDuText->color = Game::current().theme.color(reason.empty() ? "gold" : "bad");
  const bool graded = runRules::tooLow(now, ZhengTiNanDu).empty();
  if (graded) ZhengTiNanDuDengJiText->set(runRules::gradeOf(ZhengTiNanDu));
  const bool strong = runRules::percent(now.enemy, 500) > 100;
  const std::string more = !reason.empty() ? "\r\n" + reason : strong ? steep : "";
  TiShiText->set(graded ? advice + more : reason);
}

void XuanXiangSheZhi::ChuShiHua() {
  chapterAdvice->set(Record(int{run::chapter()}, records("chapters")).text("advice"));
  for (size_t number = 0; number < switches.size(); ++number) {
    SavedInt(rule(number).tag()) = rule(number).integer("default");
    showSwitch(number);
  }
  const runRules::Sliders usual;
  const float places[] = {usual.days, usual.deathRate, usual.revivals, usual.resources, usual.enemy};
  for (size_t slider = 0; slider < sliders.size(); ++slider) {
    sliders[slider]->setValue(places[slider]);
    moved(slider);
  }
  GengXinShow();
}

void XuanXiangSheZhi::ShangCiSheDing() {
  if (SavedInt(sliderKeys[0]) == 0) return TiShiText->set("未查询到上次设置的数据记录");
  for (size_t number = 0; number < switches.size(); ++number) {
    const std::string_view name = runRules::names()[number];
    store().setInt(name, lastTime(name));
    showSwitch(number);
  }
  for (size_t slider = 0; slider < sliders.size(); ++slider) {
    sliders[slider]->setValue(static_cast<float>(SavedInt(sliderKeys[slider])) / sliderScale[slider]);
    moved(slider);
  }
  GengXinShow();
}

void XuanXiangSheZhi::SheDingWanCheng() {
  if (ZhengTiNanDu < runRules::easiest) return TiShiText->set("游戏整体难度最少需要达到80%才能开始游戏");
  for (const std::string_view name : runRules::names()) lastTime(name) = store().getInt(name);
  for (size_t slider = 0; slider < sliders.size(); ++slider)
    store().setInt(sliderKeys[slider], runRules::percent(sliders[slider]->value(), sliderScale[slider]));
  run::enemyStrength() = std::min<int>(500, run::enemyStrength());
  run::difficulty() = std::min(highestDifficulty, ZhengTiNanDu);
  SavedFloat("JiangLiXiShu") = JiangLiXiShu;
  NextImage->get<ZhuJueSheDing>()->KaiShiSheDing();
  NextImage->show();
  object().hide();
}

void XuanXiangSheZhi::QuXiaoSheDingButton() { roster::Member(0).tag() = ""; }

COMPONENT(XuanXiangSheZhi, captions, switches, sliders, values, ZhengTiNanDuText, ZhengTiNanDuDengJiText,
          JiangLiXiShuText, prizes, TiShiText, QueRenButton, objection, chapterAdvice, NextImage, ChuShiHua,
          KaiFaCiShuXianZhi, TiLiXianZhi, ChuanChengHeShenQiXianZhi, BossZengQiang, ZengJiaZiYuanHuoQu, DiRenYuanJun,
          DiRenShiQu, SiWangMoShi, JinGongPinLv, TianQiKaiGuan, QiXieQiYong, DiRenDengJiMoShi, FaLiXingShi,
          ShouShangXingShi, TianShuXianZhi, ZhenWangLv, FuHuoCiShu, ChuShiZiYuan, DiRenQiangDu, ShouDongZengJia,
          GengXinShow, ShangCiSheDing, SheDingWanCheng, QuXiaoSheDingButton)
