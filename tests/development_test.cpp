// What strongholds and troops grow into: development, the tree of trainings, and the drill ground.
#include <gtest/gtest.h>

#include <climits>

#include "battle/main_manager_controller.h"
#include "campaign/map/development_screen.h"
#include "campaign/run/node.h"
#include "campaign/shops/drill_ground.h"
#include "combat/unit/variable_controller.h"
#include "store/legion.h"
#include "tests/battle_request.h"
#include "tests/campaign.h"
#include "tests/combat_field.h"

using development::Work;

namespace {

struct Campaign {
  Campaign() {
    beginNewGame();
    beginRun();
    run::funds() = 1000000;
    run::grain() = 1000000;
  }
  Game game;
};

void join(int place, const char* unit, int level) {
  roster::Recruit recruit;
  recruit.tag = unit;
  recruit.level = level;
  roster::join(place, recruit);
}

// "物攻+10 生命+100": what a training would change.
std::string gains(int training) {
  std::string text;
  for (const Change& change : training::preview(training)) {
    const int gain = change.after - change.before;
    text += (text.empty() ? "" : " ") + change.label + (gain > 0 ? "+" : "") + std::to_string(gain);
  }
  return text;
}

}  // namespace

// What the screens promise for each training; its text is the same in words.
TEST(Training, TheWholeTreeCanBeLearnedAndDoesWhatItSays) {
  static const std::vector<std::string> promised = {
      "生命+112 物攻+5 魔攻+5", "物攻+11", "物防+11", "生命+391 物攻+5 物防+6 暴击+5",
      "魔攻+17", "魔防+11", "生命+168 法力+20 魔攻+5 魔防+6 技能伤害%+5",
      "每回合生命+11", "每回合法力+5", "生命+280 每回合生命+11 每回合法力+5",
      "阵亡率%-10", "阵亡率%-20", "阵亡率%-30", "阵亡率%-40",
      "升级费用%-25 新货精炼%+10 新货强化+1", "升级费用%-35 新货精炼%+20 新货强化+2",
      "升级费用%-45 新货精炼%+30 新货强化+3", "升级费用%-55 新货精炼%+40 新货强化+4",
      "每日焦炭+1 每日水晶+1", "每日焦炭+2 每日水晶+1", "每日焦炭+3 每日水晶+2", "每日焦炭+4 每日水晶+3",
      "", "投石车+1", "投石车移动+1 投石车伤害%+15", "投石车+1",
      "每日军粮+2800", "每日军粮+4200", "每日军粮+4200", "每日军粮+5600",
      "每日军资+500", "每日军资+750", "每日军资+750", "每日军资+1000",
      "每日军团经验+40", "军师位置+1", "每日军团经验+60", "每日军团经验+80",
      "行军兵营+1", "兵营兵种+1", "兵营兵种+1", "兵营兵种+1",
      "统帅点+35", "统帅点+70", "统帅点+105", "统帅点+150"};
  Campaign campaign;
  for (const std::string_view part : gearParts) roster::Member(0).gear(part).write({});  // what he finds is luck
  legion::level() = 30;
  run::Node(0).trade() = run::Node(0).farming() = 100;
  for (int training = 0; training < training::count; ++training)
    EXPECT_EQ(gains(training), promised[size_t(training)]) << training;

  legion::level() = 46;
  int learned = 0;
  for (const int skill : training::skills) {
    development::militarySkill() = skill;
    for (bool more = true; more;) {
      more = false;
      for (int training = 0; training < training::count; ++training) {
        const int funds = run::funds();
        if (training::learn(training) != training::Answer::allowed) continue;
        EXPECT_EQ(run::funds(), funds - training::price(training));
        EXPECT_EQ(training::skillFor(training), skill) << training;
        ++learned;
        more = true;
      }
    }
  }
  EXPECT_EQ(learned, training::count);
  EXPECT_EQ(training::pointsLeft(), 0);
}

TEST(Training, IsRefusedWithoutPay) {
  using training::Answer;
  Campaign campaign;
  legion::level() = 2;
  EXPECT_EQ(training::learn(0), Answer::noSkill);
  development::militarySkill() = 99;
  EXPECT_EQ(training::learn(2), Answer::notYet);
  EXPECT_EQ(training::learn(3), Answer::noSkill);
  SavedInt("34_BuDuiXunLian") = 1;
  EXPECT_EQ(training::learn(35), Answer::notYet) << "it follows 36, not 34";
  run::funds() = 1999;
  EXPECT_EQ(training::learn(0), Answer::noFunds);
  EXPECT_EQ(run::funds(), 1999);
  run::funds() = 9000;
  EXPECT_EQ(training::learn(0), Answer::allowed);
  EXPECT_EQ(training::learn(0), Answer::learned);
  EXPECT_EQ(training::learn(26), Answer::allowed);
  EXPECT_EQ(training::learn(30), Answer::noPoints);
  EXPECT_EQ(run::funds(), 4000);
}

TEST(Training, SendsEnginesIntoBattle) {
  Player player;
  BattleRequest().write();
  for (const char* learned : {"23_BuDuiXunLian", "25_BuDuiXunLian", "38_BuDuiXunLian", "39_BuDuiXunLian"})
    store().setInt(learned, 1);
  player.open("scene2");
  findOne<MainManagerController>()->StartZhanDou();
  player.wait(3);
  int catapults = 0;
  Ref<VariableController> barracks;
  for (const Ref<VariableController>& unit : findAll<VariableController>()) {
    if (unit->object().tag() != "Player") continue;
    catapults += unit->NameTag == "TouShiChe";
    if (unit->NameTag == "BingYing") barracks = unit;
  }
  EXPECT_EQ(catapults, 2);
  ASSERT_TRUE(barracks);
  EXPECT_EQ(barracks->SkillName[2], "出兵-正规兵");
}

TEST(Training, DoesNotServeTheEnemy) {
  Arena arena;
  for (const char* learned : {"24_BuDuiXunLian", "41_BuDuiXunLian"}) store().setInt(learned, 1);
  const auto built = [](std::string_view tag, std::string_view side) -> VariableController& {
    return spawnUnit({.tag = tag, .side = side, .level = 12, .machine = true});
  };
  EXPECT_EQ(built("BingYing", "Player").SkillTag[4], 330);
  EXPECT_EQ(built("BingYing", "Enemy").SkillTag[4], 0);
  EXPECT_EQ(built("TouShiChe", "Player").ChuShi_Locomoyivity, built("TouShiChe", "Enemy").ChuShi_Locomoyivity + 1);
}

TEST(Development, TakesFundsAndAHeroForEachStep) {
  using development::Answer;
  Campaign campaign;
  const run::Node city(0);
  SavedInt("KaiFaXianZhi") = 1;
  join(5, "JunShi_Jian", 1);
  EXPECT_EQ(development::stepsADay(), 2) << "soldiers do not count";

  city.trade() = 40;
  EXPECT_EQ(development::state(Work::trade, 0).price, 480);
  const development::Step step = development::take(Work::trade, 0);
  EXPECT_TRUE(step.answer == Answer::done && step.gain >= 3 && step.gain <= 7);
  EXPECT_EQ(city.trade(), 40 + step.gain);
  EXPECT_EQ(run::funds(), 1000000 - 480);
  development::militarySkill() = 98;
  EXPECT_EQ(development::take(Work::military, 0).answer, Answer::done);
  EXPECT_EQ(development::militarySkill(), 100);
  EXPECT_EQ(run::funds(), 1000000 - 480 - 3044);
  EXPECT_EQ(development::take(Work::farming, 0).answer, Answer::noHero);
  run::nextDay();
  EXPECT_EQ(development::take(Work::military, 0).answer, Answer::complete);
  run::funds() = 299;
  EXPECT_EQ(development::take(Work::farming, 0).answer, Answer::noFunds);
  EXPECT_EQ(run::funds(), 299);
}

TEST(Development, IsChosenPricedAndPaid) {
  Stronghold player;
  run::funds() = 20000;
  const int before = run::yieldOf(run::Node(0)).funds;
  player.press("JuDianKaiFa.GengXinXianShi");
  player.press("hide development-tip");
  EXPECT_FALSE(player.canPress("JuDianKaiFa.QueRenKaiFa"));
  player.press("JuDianKaiFa.ShangYeKaiFa");
  EXPECT_TRUE(player.sees("进行商业开发需要300军资，确认吗?"));
  EXPECT_TRUE(player.sees("→ " + std::to_string(before * 23 / 20) + "~" + std::to_string(before * 27 / 20)));
  player.press("JuDianKaiFa.QueRenKaiFa");
  EXPECT_TRUE(player.sees("开发成功!商业提升了"));
  EXPECT_TRUE(player.sees("英雄:1/2"));
  EXPECT_EQ(run::funds(), 19700);
  player.press("JuDianKaiFa.JunShiKaiFa");
  player.press("JuDianKaiFa.QueRenKaiFa");
  player.press("JuDianKaiFa.JunShiKaiFa");
  EXPECT_TRUE(player.sees("今天所有英雄都已分配了开发任务了"));
  EXPECT_FALSE(player.canPress("JuDianKaiFa.QueRenKaiFa"));

  development::militarySkill() = 10;
  player.press("JuDianKaiFa.BuDuiGengXinXianShi");
  player.pressText("第十套广播体操");
  player.press("JuDianKaiFa.QueRenShengJi");
  EXPECT_TRUE(player.sees("升级失败!技术值还未达到30!"));
  player.pressText("新生训练");
  EXPECT_TRUE(player.sees("需要升级新生训练这个项目吗?(需要花费2000)"));
  player.press("JuDianKaiFa.QueRenShengJi");
  EXPECT_TRUE(player.sees("升级成功!"));
  EXPECT_TRUE(run::trained(0));
  player.pressText("灌溉技术");
  EXPECT_TRUE(player.sees("科技点:0"));
  EXPECT_FALSE(player.canPress("JuDianKaiFa.QueRenShengJi"));
  player.pressText("返回");
  player.press("hide development");
  EXPECT_EQ(player.text("stronghold-trade"), std::to_string(run::Node(0).trade()) + "/90");
}

TEST(Drill, RaisesEverybodyToTheLegion) {
  Campaign campaign;
  for (int place = 0; place < roster::places; ++place) roster::Member(place).number() = roster::nobody;
  EXPECT_EQ(drill::feeForArmy().funds, 0);
  join(3, "JunShi_Jian", 5);
  legion::level() = 8;
  EXPECT_EQ(drill::feeForArmy().funds, 330);
  EXPECT_EQ(drill::feeForArmy().grain, 4800);
  join(4, "ZhaoYun", 5);
  join(5, "ShenXinYue", 9);
  run::funds() = 330 + 840;
  run::grain() = 4800 + 11400 - 1;
  EXPECT_EQ(drill::trainArmy(6), drill::Answer::noGrain);
  run::grain() += 1;
  EXPECT_EQ(drill::trainArmy(6), drill::Answer::done);
  EXPECT_EQ(run::funds() + run::grain(), 0);
  EXPECT_EQ(roster::Member(3).level(), 8);
  EXPECT_EQ(roster::Member(5).level(), 9);
  EXPECT_EQ(run::Node(6).barracksRest(), 6);

  run::funds() = run::grain() = 100000;
  int experience = 0;
  EXPECT_EQ(drill::trainLegion(6, experience), drill::Answer::impossible) << "it rests";
  EXPECT_EQ(drill::trainArmy(8), drill::Answer::impossible) << "nobody is below the legion";
  EXPECT_EQ(run::funds(), 100000);
  legion::level() = 22;
  legion::experience() = 190;
  EXPECT_EQ(drill::trainLegion(8, experience), drill::Answer::done);
  EXPECT_TRUE(experience >= 52 && experience <= 82);
  EXPECT_EQ(legion::progress(), std::to_string(190 + experience - 200) + "/300");
  EXPECT_EQ(run::funds(), 100000 - 4800);

  for (int chapter = 0; chapter < 5; ++chapter) {
    for (const chapters::Spot& spot : chapters::country(chapter)) run::Node(spot.node).barracksRest() = 6;
    beginRun(chapter);
    for (const chapters::Spot& spot : chapters::country(chapter))
      EXPECT_EQ(run::Node(spot.node).barracksRest(), 0) << "a new campaign: " << chapter + 1 << ", " << spot.node;
  }

  roster::Member(0).level() = INT_MIN;
  legion::level() = INT_MAX;
  EXPECT_GT(drill::feeForArmy().funds, 0) << "a damaged save holds up nobody";
}

TEST(Drill, IsFoundInAnOutpost) {
  Stronghold player(91);
  EXPECT_EQ(findOne<JuDianKaiFa>()->DangQianJuDian, 91);
  legion::level() = 3;
  run::funds() = run::grain() = 50000;
  player.press("XunLianChangController.JinRuXunLianChang");
  player.press("XunLianChangController.JunTuanXunLian");
  EXPECT_TRUE(player.sees("本次军团训练获取33-63点军团经验,需要消耗1950军资,6500军粮.确认开始训练吗?"));
  player.pressText("返回");
  player.press("XunLianChangController.QuanJunXunLian");
  EXPECT_TRUE(player.sees("全军生命"));
  player.press("XunLianChangController.QueRenXunLian");
  EXPECT_TRUE(player.sees("训练成功!全军各单位等级已提升至3级!"));
  player.pressText("返回");
  EXPECT_TRUE(player.sees("还需要6回合才可准备完成!"));
  EXPECT_FALSE(player.canPress("XunLianChangController.JunTuanXunLian"));
  player.press("hide drill_ground");
  EXPECT_TRUE(player.canPress("XunLianChangController.JinRuXunLianChang"));
}
