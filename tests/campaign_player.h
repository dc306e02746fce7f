// Plays a campaign by itself, from the town to the end of a run, with the controls that a player has. Now and then the
// game ends under its hands, and it goes on from there.
#pragma once

#include <algorithm>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "campaign/chapters/attacks.h"
#include "campaign/chapters/chapter.h"
#include "campaign/chapters/schedule.h"
#include "campaign/map/formation.h"
#include "campaign/map/formation_screen.h"
#include "campaign/run/node_controller.h"
#include "campaign/run/run.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "campaign/setup/companion.h"
#include "campaign/setup/protagonist.h"
#include "hub/event.h"
#include "store/node.h"
#include "tests/after_battle.h"
#include "tests/lineup.h"
#include "tests/player.h"
#include "tests/quartermaster.h"
#include "tests/strategist.h"
#include "tests/tactician.h"

class CampaignPlayer {
 public:
  CampaignPlayer(Player& player, uint64_t seed) : player_(player), chance_(seed), keeper_(player) {}

  bool interrupted = true;  // the game ends now and then, and places are given up
  std::string profession;   // of the protagonist; empty: any
  int side = 0;             // whom he leads in the last chapter, counted from 1; 0: any
  int fights = 0, wins = 0;
  std::vector<int> taken;   // places, in their order
  std::vector<Pace> paces;  // of his battles
  std::string log;          // one line for each fight

  // "suited" is graded 普通, as the usual ones are, but chosen like the gentlest: the enemy has 112 % of his strength.
  // "advised" is what the page itself says for chapter 1.
  enum class Rules { gentlest, advised, suited, usual, hardest };

  struct Setup {
    int chapter = 0;  // counted from 0
    Rules rules = Rules::usual;
    int enemy = 0;  // percent of his strength; 0: as many as these rules give him
    int side = 3;   // in the last chapter; the papal army has the nearest goal
  };

  // From the town to the first day of a chapter.
  void setOut(const Setup& setup) {
    player_.press("sceneB.BatterInterface_Open");
    player_.wait(0.4f);
    player_.press("sceneB.FuBenXuanZeButton(" + std::to_string(setup.chapter) + ")");
    player_.press("sceneB.askForCampaign");
    settle(setup);
    player_.press("XuanXiangSheZhi.SheDingWanCheng");
    static const std::vector<std::string> classes = {"JianShi", "ZhanShi", "LiShi", "LangKe", "ShuShi"};
    player_.press("ZhuJueSheDing.DangQianXuanZeDeZhiYe(" + (profession.empty() ? chance_.pick(classes) : profession) +
                  ")");
    player_.slide("attribute-slider-0", 85);
    player_.press("hide who");
    player_.press("ZhuJueSheDing.spendPoints");
    // A bolt of lightning or fire, and more health or less harm: each choice uses up a book.
    chooseSkill("主动", {29, 26});
    chooseSkill("被动", {1, 18});
    player_.press("ZhuJueSheDing.ZuiZhongQueRen");
    chooseCompanion();
    player_.press("YingXiongXuanZe.QueRenButton");
    player_.pressText("启程");
    while (player_.canPress("DuiHuaKongZhi.JiXu")) player_.press("DuiHuaKongZhi.JiXu");
    player_.press("DuiHuaKongZhi.JieShu");
    if (setup.chapter != 4) return;
    player_.press("EventDialog.XuanXiang" + std::to_string(side == 0 ? chance_.between(1, 4) : side));
    player_.press("EventDialog.XiaoHui");
  }

  // Plays so many days; false when the run has ended before.
  bool play(int days) {
    for (const int last = run::day() + days; run::day() < last;)
      if (!playDay() || testing::Test::HasFailure()) return false;
    return true;
  }

  // The attack with which a run begins; says whether it was won.
  bool firstBattle() {
    clearTable();
    prepare();
    attack(strategist_.choose());
    return wins == 1;
  }

 private:
  void settle(const Setup& setup) {
    const Rules rules = setup.rules;
    int enemy = setup.enemy;
    if (rules == Rules::gentlest || rules == Rules::suited) {
      // Any number of works a day, more income, the weakest enemy without reinforcements, ten days more. Other rules
      // make up for it and hardly matter, or even help: that of the commanders changes nothing, who fell stays away,
      // nobody is revived, and blows take from the health that healing gives back, which the enemy's king needs more
      // than the player.
      for (const char* rule :
           {"KaiFaCiShuXianZhi", "ZengJiaZiYuanHuoQu", "DiRenYuanJun", "SiWangMoShi", "ShouShangXingShi"})
        player_.press("XuanXiangSheZhi." + std::string(rule));
      // Garrisons that only grow with the legion: whoever prepares in peace loses nothing by it.
      if (setup.chapter > 0) player_.press("XuanXiangSheZhi.DiRenDengJiMoShi");
      player_.slide("slider-0", 70);
      player_.slide("slider-2", 0);
      if (enemy == 0) enemy = rules == Rules::gentlest ? 61 : 112;
    } else if (rules == Rules::advised) {
      for (const char* rule : {"KaiFaCiShuXianZhi", "ZengJiaZiYuanHuoQu", "ShouShangXingShi", "DiRenDengJiMoShi"})
        player_.press("XuanXiangSheZhi." + std::string(rule));
      if (enemy == 0) enemy = 63;
    } else if (rules == Rules::hardest) {
      for (const char* rule : {"TiLiXianZhi", "SiWangMoShi", "JinGongPinLv", "FaLiXingShi", "ShouShangXingShi"})
        player_.press("XuanXiangSheZhi." + std::string(rule));
      if (enemy == 0) enemy = 475;
    }
    if (enemy > 0) player_.slide("slider-4", static_cast<float>(enemy) / 500);
  }

  void chooseSkill(const char* kind, std::initializer_list<int> wanted) {
    findOne<ZhuJueSheDing>()->ShengChengJiNeng(kind);
    for (const int skill : wanted)
      for (const Ref<JiNengXuanZe_Button>& each : findAll<JiNengXuanZe_Button>())
        if (each->JiNengTag == skill && each->LeiXing == kind && each->object().get<Button>()->interactable)
          return each->XuanZe();
  }

  // A hero, since heroes see to the development too; a clever one, who will give the tactics.
  void chooseCompanion() {
    const auto page = findOne<YingXiongXuanZe>();
    const CompanionCard* best = nullptr;
    int most = 0;
    for (const Ref<CompanionCard>& card : page->cards) {
      if (!card->object().get<Button>()->interactable) continue;
      page->XuanZe(card->number);
      const Record hero(page->CurrentNameTag);
      const int strength = std::max(hero.integer("ATK"), hero.integer("INT"));
      const int worth = 1000 * (hero.integer("INT") > 90) + hero.integer("MHP") + 2 * strength + hero.integer("DEF");
      if (worth <= most) continue;
      most = worth;
      best = card.get();
    }
    if (best) page->XuanZe(best->number);
  }

  bool playDay() {
    if (!clearTable()) return false;
    for (int tries = 0; kind::is(kinds::defence); ++tries) {
      if (tries > 20) return ADD_FAILURE() << "an attack has no end", false;
      player_.wait(1.6f);
      if (player_.canPress("hide attack")) player_.pressText("看看地图");
      prepare();
      player_.press("sceneB.DiJunJinGongImage");
      if (player_.canPress("sceneB.XuanZeYingZhanDiRen(0)")) player_.press("sceneB.XuanZeYingZhanDiRen(0)");
      odds_ = Muster().strength().against(strengthOf(run::enemyArmy()));
      const bool home = run::armyTarget() == run::capital(), dear = home || Strategist::isGoal(run::armyTarget());
      // A place can be taken back, an army can't.
      const bool hopeless = odds_ < 0.15f && !bombs::fell(run::enemyArmy()) && !dear;
      if (!formation::anyLeaderLeft() || hopeless || (interrupted && !home && chance_.between(0, 9) == 0)) {
        log += "day " + std::to_string(run::day()) + ": gave up " + run::Node(run::armyTarget()).name().get() + "\n";
        player_.press("sceneB.DiJunJinGongImage_FangQi");
        if (!home) player_.press("hide message");
      } else {
        player_.press("sceneB.DiJunJinGongImage_YingJi(正在进攻)");
        fight("defend " + run::Node(run::armyTarget()).name().get(), odds_ < (dear ? 0.4f : 0.2f));
      }
      if (!clearTable()) return false;
    }
    prepare();
    // Whoever has not fought today can go too.
    for (int armies = 0; armies < 3 && run::grain() > 50000; ++armies) {
      const Strategist::Attack next = strategist_.choose(taken.empty() ? &chance_ : nullptr);
      if (next.node < 0) break;
      if (!formation::roomForLoot()) keeper_.outfitter.outfit();
      attack(next);
      if (!clearTable()) return false;
      if (kind::is(kinds::defence)) return true;  // he has a border now, and strikes at once
    }
    if (run::day() % 3 == 0) log += standing();
    hearStory();
    if (!clearTable()) return false;
    if (kind::is(kinds::defence)) return true;  // the game ended and came back
    player_.press("SuiJiFuBen.XiaHuiHe");
    if (killed()) return clearTable();
    player_.press("SuiJiFuBen.JiXuMaoXian");
    return clearTable();
  }

  // What a reader of the log wants to know from time to time.
  static std::string standing() {
    int trainings = 0, levels = 0;
    for (int each = 0; each < training::count; ++each) trainings += run::trained(each);
    for (const roster::Member member : roster::members()) levels += member.level();
    return "  day " + std::to_string(run::day()) + ": legion " + std::to_string(int{legion::level()}) + ", " +
           std::to_string(headCount()) + " members of level " + std::to_string(levels / std::max(1, headCount())) +
           ", " + std::to_string(trainings) + " trainings, " + std::to_string(int{run::funds()}) + " funds, " +
           std::to_string(int{run::grain()}) + " grain, " + std::to_string(bombs::count()) + " bombs, " +
           std::to_string(needs::dailyYield().funds) + " a day\n";
  }

  // Answers what the day has to tell, in any way.
  void hearStory() {
    constexpr const char* reminder = "SuiJiFuBen.DianJiShiJianChuFa";
    for (int events = 0; events < 30 && player_.canPress(reminder); ++events) {
      if (!formation::roomForLoot()) keeper_.outfitter.outfit();
      player_.press(reminder);
      if (!answer()) return;
    }
    for (const chapters::Spot& spot : chapters::country(run::chapter())) {
      if (!spot.event || !run::anyOurs(spot.roads) || !Strategist::shown(spot.node) || chance_.between(0, 3) != 0)
        continue;
      if (!formation::roomForLoot()) keeper_.outfitter.outfit();
      pressPlace(spot.node);
      constexpr const char* visit = "ChuangGuanController.ChuFaJuDianShiJian";
      if (player_.canPress(visit)) player_.press(visit);
      if (!answer()) return;
      if (player_.canPress("hide place-panel")) player_.press("hide place-panel");
    }
  }

  // What anybody answers who reads the question and wants to win, counted from 1: he does not surrender, for instance.
  // 0: any answer will do. -1: he leaves.
  int knownAnswer(const std::string& event) const {
    static const std::map<std::string, int> answers = {{"SuiJiShiJian3", 3}, {"SuiJiShiJian5", 2}, {"ShiJian3_0", 1},
                                                       {"ShiJian3_1", 2},    {"ShiJian3_2", 2},    {"ShiJian3_4", 2},
                                                       {"ShiJian4_0", 1},    {"ShiJian4_5", 2},    {"ShiJian4_7", -1},
                                                       {"ShiJian4_10", 2},   {"ShiJian4_11", 1},   {"ShiJian4_14", -1}};
    const auto found = answers.find(event);
    return interrupted || found == answers.end() ? 0 : found->second;
  }

  // Whatever is asked, until nobody asks any more; false when something was wrong, or the run is over.
  bool answer() {
    int presses = 0;
    while (const auto dialog = findOne<EventDialog>()) {
      const std::string event = dialog->name();
      if (++presses > 100) return ADD_FAILURE() << event << " has no end: " << dialog->ShiJianJieShaoText->text, false;
      std::vector<int> answers;
      for (int k = 0; k < 6; ++k)
        if (dialog->XuanXaingJieShaoText[static_cast<size_t>(k)]->object().active()) answers.push_back(k + 1);
      const bool leaves = player_.canPress("EventDialog.XiaoHui");
      // Whoever can pay or leave mostly keeps his army for the war.
      const bool may = interrupted && formation::anyLeaderLeft() && chance_.between(0, 3) == 0;
      const int known = knownAnswer(event);
      const bool knows = presses == 1 && std::ranges::find(answers, known) != answers.end();
      if (player_.canPress("EventDialog.ZhanDou") && (may || (answers.empty() && !leaves))) {
        player_.press("EventDialog.ZhanDou");
        fight("in " + event);
      } else if (knows || (!answers.empty() && (!leaves || (known == 0 && chance_.between(0, 2) != 0)))) {
        const int chosen = knows ? known : chance_.pick(answers);
        player_.press("EventDialog.XuanXiang" + std::to_string(chosen));
        if (player_.game.scenes.busy())
          battle("duel of " + event);
        else if (player_.canPress("ArmyScript.Exit"))
          fight("in " + event);
      } else if (leaves) {
        player_.press("EventDialog.XiaoHui");
      } else {
        return ADD_FAILURE() << event << " cannot be left: " << dialog->ShiJianJieShaoText->text, false;
      }
      if (testing::Test::HasFailure() || !clearTable()) return false;
    }
    return true;
  }

  // Closes whatever lies over the map; false when the run is over.
  bool clearTable() {
    static constexpr const char* papers[] = {"hide campaign-tip", "hide run-begins", "hide campaign-message"};
    for (bool more = true; more && !testing::Test::HasFailure();) {  // some lie on others
      more = false;
      for (const char* paper : papers)
        if (player_.canPress(paper)) more = player_.press(paper);
    }
    if (const auto campaign = findOne<SuiJiFuBen>(); campaign && campaign->ShiJianTag == schedule::theEnd) {
      if (player_.canPress("EventDialog.XuanXiang1")) player_.press("EventDialog.XuanXiang1");
      if (player_.canPress("EventDialog.XiaoHui")) player_.press("EventDialog.XiaoHui");
    }
    return run::active() == 1 && !run::leaderless();
  }

  bool killed() {
    if (!interrupted || chance_.between(0, 49) != 0) return false;
    endAndBeginAgain(player_);
    return true;
  }

  // --- Before a fight ---

  void prepare() {
    if (keeper_.outfitter.newGear() || run::day() % 3 == 0 || !formation::roomForLoot()) keeper_.outfitter.outfit();
    // Works are few, so they come before the soldiers who would take all funds.
    for (int places = 0; places < 8 && thrifty(); ++places) {
      const std::optional<Quartermaster::Plan> work = Quartermaster::bestWork();
      if (!work || work->node == run::capital()) break;
      enter(work->node);
      keeper_.develop();
      player_.press("hide stronghold");
    }
    do {
      enter(run::capital());
      keeper_.workInCapital();
      player_.press("hide stronghold");
    } while (keeper_.recruiter.renew() && !testing::Test::HasFailure());
    for (const chapters::Spot& spot : chapters::country(run::chapter())) {
      if (spot.node == run::capital() || !run::Node(spot.node).ours() || !keeper_.hasWork(spot.node)) continue;
      enter(spot.node);
      keeper_.workElsewhere();
      player_.press("hide stronghold");
    }
    if (keeper_.outfitter.newGear()) keeper_.outfitter.outfit();
  }

  void enter(int node) {
    pressPlace(node);
    player_.press("ChuangGuanController.JinRuJuDian");
  }

  // --- On the map ---

  void pressPlace(int number) {
    for (const Ref<NodeController>& place : findAll<NodeController>()) {
      if (place->NodeTag != number || !place->object().active()) continue;
      player_.game.scenes.fitPanels();
      player_.waitFor(*place->object().children().front());
      return player_.click(player_.game.view().toScreen(place->object().worldPlace()));
    }
  }

  // --- Into battle and back ---

  void attack(const Strategist::Attack& planned) {
    const int node = planned.node;
    odds_ = planned.hope;
    pressPlace(node);
    player_.press("sceneB.DiJunJinGongImage_YingJi(准备进攻)");
    const int before = wins, fought = fights;
    fight("attack " + run::Node(node).name().get() + " Lv" + std::to_string(run::Node(node).level()), planned.bombs);
    if (wins > before) taken.push_back(node);
    if (fights > fought && wins == before) strategist_.lostAt(node);
  }

  void fight(const std::string& what, bool decisive = false) {
    player_.wait(0.4f);
    if (player_.canPress("hide formation-tip")) player_.press("hide formation-tip");
    if (!kind::duel()) arrange();
    if (killed()) return;
    if (!player_.canPress("ChuangGuanController.QueRenButton")) {  // everybody is tired
      player_.press("ArmyScript.Exit");
      return player_.wait(0.5f);
    }
    player_.press("ChuangGuanController.QueRenButton");
    player_.wait(1.3f);
    battle(what, decisive);
  }

  void battle(const std::string& what, bool decisive = false) {
    if (!player_.waitForScene("scene2")) return void(ADD_FAILURE() << "no battle begins: " << player_.text("why-not"));
    player_.wait(1);
    if (player_.canPress("hide lesson")) player_.press("hide lesson");
    player_.pressText("开始战斗");
    Tactician hand(static_cast<uint64_t>(chance_.between(1, 1000000)), decisive);
    if (run::chapter() == 2 && !run::Node(1).ours() && !run::Node(2).ours()) hand.saveBombs();
    if (thrifty() && thrift().onlyForLord && !decisive) hand.keepBombs();
    if (thrifty() && !thrift().onlyForLord) hand.throwSurplus();
    // Whoever can't replace his army rather gives up a place.
    hand.mayRetreat = kind::is(kinds::attack) ||
                      (thrifty() && kind::defence() && run::armyTarget() != run::capital());
    ++fights;
    if (interrupted && chance_.between(0, 19) == 0) {
      if (!hand.play(chance_.between(1, 8))) return void(ADD_FAILURE() << "the battle hangs");
      return endAndBeginAgain(player_);
    }
    if (!hand.play()) return void(ADD_FAILURE() << "the battle hangs");
    const std::string end = " in round " + std::to_string(battlefield().BoutNumber) + ", " +
                            std::to_string(battlefield().WanJiaJunLiang / 1000) + " thousand grain and " +
                            std::to_string(bombs::count()) + " bombs left\n";  // who starves has lost
    const bool won = hand.move().IfWin;
    paces.push_back(hand.pace());
    wins += won;
    log += "day " + std::to_string(run::day()) + ", " + std::to_string(headCount()) + " members: " + what + ", odds " +
           std::to_string(odds_) + (won ? ", won" : ", lost") + end + (won ? "" : whoIsLeft());
    if (killed()) return;
    leaveBattle(player_);
    if (!player_.waitForScene("senceB")) ADD_FAILURE() << "no way back from the battle";
  }

  // Of the enemy, once he has won: whoever could not be beaten.
  static std::string whoIsLeft() {
    std::map<std::string, int> left;
    for (const auto& foe : fighting::side("Enemy")) ++left[foe->NameShow];
    std::string all = "  left:";
    for (const auto& [name, count] : left) all += " " + name + (count > 1 ? "*" + std::to_string(count) : "");
    return all + "\n";
  }

  // Has this member's card in hand; then something is pressed.
  void withMember(int place, const std::string& press) {
    for (const Ref<HeroButton>& button : findAll<HeroButton>()) {
      if (button->JueSeHaoMa != place || !button->armyScript || !button->object().active()) continue;
      button->XuanZhongJueSeButton();
      player_.press(press);
      return;
    }
  }
  void appoint(int place, int position) {
    withMember(place, "ArmyScript.RenMingButton(" + std::to_string(position) + ")");
  }

  // The best leader, and the best whom he can lead.
  void arrange() {
    const std::vector<int> army = lineup();
    if (army.empty()) return;
    const int wise = adviser();
    for (int position = 0; position < roster::formationPlaces; ++position)
      if (const int place = roster::formation(position);
          place != roster::nobody && place != wise && std::ranges::find(army, place) == army.end())
        withMember(place, "ArmyScript.XiaZhenButton");
    if (roster::formation(formation::leader) != army.front()) appoint(army.front(), formation::leader);
    if (wise >= 0 && roster::formation(formation::adviser) != wise) appoint(wise, formation::adviser);
    for (const int place : army) {
      if (formation::positionOf(place) >= 0) continue;
      int free = formation::pet;
      if (!formation::isPet(roster::Member(place).tag()))
        for (free = 1; free < 9 && roster::formation(free) != roster::nobody;) ++free;
      if (free != 9) appoint(place, free);
    }
  }

  Player& player_;
  Random chance_;
  Quartermaster keeper_;
  Strategist strategist_;
  float odds_ = 0;  // before the last fight
};
