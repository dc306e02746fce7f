// Plays a campaign by itself, from the town to the end of a run, with the controls that a player has. Now and then the
// game ends under its hands, and it goes on from there.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "campaign/chapters/chapter.h"
#include "campaign/map/formation.h"
#include "campaign/map/formation_screen.h"
#include "campaign/members/class_change.h"
#include "campaign/members/equipment.h"
#include "campaign/members/fitting.h"
#include "campaign/members/learning.h"
#include "campaign/members/smith.h"
#include "campaign/run/development.h"
#include "campaign/run/node.h"
#include "campaign/run/node_controller.h"
#include "campaign/run/run.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "campaign/run/training.h"
#include "campaign/shops/equipment_shop.h"
#include "campaign/shops/hiring_screen.h"
#include "campaign/shops/item_shop.h"
#include "campaign/shops/provisions.h"
#include "campaign/shops/shelf.h"
#include "campaign/shops/stocks.h"
#include "hub/event.h"
#include "roster/classes.h"
#include "store/formulas.h"
#include "tests/lineup.h"
#include "tests/player.h"
#include "tests/strength.h"
#include "tests/tactician.h"

class CampaignPlayer {
 public:
  CampaignPlayer(Player& player, uint64_t seed) : player_(player), chance_(seed) {}

  bool interrupted = true;  // the game ends now and then
  int fights = 0, wins = 0, taken = 0;  // places that were taken
  std::string log;  // one line for each fight

  enum class Rules { gentlest, usual, hardest };

  // From the town to the first day of a chapter, counted from 0.
  void setOut(int chapter = 0, Rules rules = Rules::usual) {
    player_.press("sceneB.BatterInterface_Open");
    player_.wait(0.4f);
    player_.press("sceneB.FuBenXuanZeButton(" + std::to_string(chapter) + ")");
    player_.press("sceneB.askForCampaign");
    settle(rules);
    player_.press("XuanXiangSheZhi.SheDingWanCheng");
    static const std::vector<std::string> classes = {"JianShi", "ZhanShi", "LiShi", "LangKe", "ShuShi"};
    player_.press("ZhuJueSheDing.DangQianXuanZeDeZhiYe(" + chance_.pick(classes) + ")");
    player_.slide("attribute-slider-0", 85);
    player_.press("hide who");
    player_.press("ZhuJueSheDing.spendPoints");
    player_.press("JiNengXuanZe_Button.XuanZe");
    player_.press("ZhuJueSheDing.ZuiZhongQueRen");
    player_.press("CompanionCard.choose");
    player_.press("YingXiongXuanZe.QueRenButton");
    player_.pressText("启程");
    while (player_.canPress("DuiHuaKongZhi.JiXu")) player_.press("DuiHuaKongZhi.JiXu");
    player_.press("DuiHuaKongZhi.JieShu");
  }

  // Plays so many days; false when the run has ended before.
  bool play(int days) {
    for (const int last = run::day() + days; run::day() < last;)
      if (!playDay() || testing::Test::HasFailure()) return false;
    return true;
  }

  // The attack with which a run begins; says whether it was won.
  bool firstBattle(bool withHiredSoldiers) {
    clearTable();
    prepare(withHiredSoldiers);
    attack(weakest());
    return wins == 1;
  }

 private:
  void settle(Rules rules) {
    if (rules == Rules::gentlest) {
      player_.press("XuanXiangSheZhi.DiRenYuanJun");
      player_.slide("slider-0", 58);
      player_.slide("slider-4", 0.12f);
    } else if (rules == Rules::hardest) {
      for (const char* rule : {"TiLiXianZhi", "SiWangMoShi", "JinGongPinLv", "FaLiXingShi", "ShouShangXingShi"})
        player_.press("XuanXiangSheZhi." + std::string(rule));
      player_.slide("slider-4", 1);
    }
  }

  bool playDay() {
    if (!clearTable()) return false;
    for (int tries = 0; run::battleKind() == run::underAttack; ++tries) {
      if (tries > 20) return ADD_FAILURE() << "an attack has no end", false;
      player_.wait(1.6f);
      if (player_.canPress("sceneB.DiJunJinGongImage_FangQi")) player_.pressText("看看地图");
      prepare();
      player_.press("sceneB.DiJunJinGongImage");
      const bool first = player_.canPress("sceneB.XuanZeYingZhanDiRen(0)");
      player_.press(first ? "sceneB.XuanZeYingZhanDiRen(0)" : "sceneB.XuanZeYingZhanDiRen(1)");
      if (run::armyTarget() != 0 && chance_.between(0, 9) == 0) {
        player_.press("sceneB.DiJunJinGongImage_FangQi");
        player_.press("hide message");
      } else {
        player_.press("sceneB.DiJunJinGongImage_YingJi(正在进攻)");
        fight("defend " + run::Node(run::armyTarget()).name().get());
      }
      if (!clearTable()) return false;
    }
    prepare();
    const int node = weakest();
    if (node >= 0 && canBeat(run::Node(node)) && roster::Member(0).action() == "未行动" && run::grain() > 50000) {
      attack(node);
      if (!clearTable()) return false;
    }
    hearStory();
    if (!clearTable()) return false;
    if (run::battleKind() == run::underAttack) return true;  // the game ended and came back
    player_.press("SuiJiFuBen.XiaHuiHe");
    if (killed()) return clearTable();
    player_.press("SuiJiFuBen.JiXuMaoXian");
    return clearTable();
  }

  // Answers what the day has to tell, in any way.
  void hearStory() {
    constexpr const char* reminder = "SuiJiFuBen.DianJiShiJianChuFa";
    for (int events = 0; events < 5 && player_.canPress(reminder); ++events) {
      if (!formation::roomForLoot()) outfit();
      player_.press(reminder);
      if (!answer()) return;
    }
    for (const chapters::Spot& spot : chapters::country(run::chapter())) {
      if (!spot.event || !run::anyOurs(spot.roads) || !shown(spot.node) || chance_.between(0, 3) != 0) continue;
      if (!formation::roomForLoot()) outfit();
      pressPlace(spot.node);
      constexpr const char* visit = "ChuangGuanController.ChuFaJuDianShiJian";
      if (player_.canPress(visit)) player_.press(visit);
      if (!answer()) return;
      if (player_.canPress("hide place-panel")) player_.press("hide place-panel");
    }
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
      if (player_.canPress("EventDialog.ZhanDou") && (chance_.between(0, 3) != 0 || (answers.empty() && !leaves))) {
        player_.press("EventDialog.ZhanDou");
        fight("in " + event);
      } else if (!answers.empty() && (!leaves || chance_.between(0, 2) != 0)) {
        const int chosen = chance_.pick(answers);
        player_.press("EventDialog.XuanXiang" + std::to_string(chosen));
        if (player_.game.scenes.busy()) battle("duel of " + event);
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
    for (const char* paper : papers)
      while (player_.canPress(paper) && !testing::Test::HasFailure()) player_.press(paper);
    if (const auto campaign = findOne<SuiJiFuBen>(); campaign && campaign->ShiJianTag == schedule::theEnd) {
      if (player_.canPress("EventDialog.XuanXiang1")) player_.press("EventDialog.XuanXiang1");
      if (player_.canPress("EventDialog.XiaoHui")) player_.press("EventDialog.XiaoHui");
    }
    return run::active() == 1 && !run::leaderless();
  }

  bool killed() {
    if (!interrupted || chance_.between(0, 49) != 0) return false;
    player_.open("senceB");
    return true;
  }

  // --- Before a fight ---

  void prepare(bool hiring = true) {
    if (run::day() % 3 == 0 || !formation::roomForLoot()) outfit();
    pressPlace(run::capital());
    player_.press("ChuangGuanController.JinRuJuDian");
    develop();
    if (hiring) hire();
    buyGrain();
    if (hiring) buyPotions();
    const bool dressed = hiring && buyGear();
    player_.press("hide stronghold");
    if (dressed) outfit();
  }

  // Something to drink for the next battles.
  void buyPotions() {
    int owned = 0;
    for (const std::string& item : DaoJuLan::DaoJuKu)
      if (ItemRecord(item).integer("DURGHP") >= 300) owned += ItemRecord(item).owned();
    if (owned >= 10 || run::funds() < 500) return;
    player_.press("show item_shop");
    if (player_.canPress("hide item-shop-tip")) player_.press("hide item-shop-tip");
    const DaoJuDian& shop = *findOne<DaoJuDian>();
    for (int line = 0; line < itemStock::shown() && owned < 10; ++line) {
      const ItemRecord item(itemStock::item(line).get());
      if (item.integer("DURGHP") < std::max(300, itemStock::priceOf(item.tag())) || itemStock::soldOut(line) != 0) continue;
      if (itemStock::priceOf(item.tag()) > run::funds()) continue;
      shop.jnlist[static_cast<size_t>(line)]->XuanZhong();
      player_.press("DaoJuDian.GouMai");
      ++owned;
    }
    player_.press("hide item_shop");
  }

  // One piece for each whom it makes clearly better; says whether there was any.
  bool buyGear() {
    if (run::funds() < 2000) return false;
    player_.press("show equipment_shop");
    if (player_.canPress("hide equipment-shop-tip")) player_.press("hide equipment-shop-tip");
    std::vector<int> dressed;
    for (const ZhuangBeiDian& shop = *findOne<ZhuangBeiDian>();;) {
      Ref<WuPinLan> best;
      float most = 2;  // for 1000 funds
      int whom = -1;
      for (const Ref<WuPinLan>& offer : shop.jnlist) {
        if (equipmentStock::soldOut(offer->WuPinLanTag) != 0 || offer->DanJia > run::funds()) continue;
        for (const Fitting& fitting : fittings(shopLine(offer->WuPinLanTag).read())) {
          const float worth = 1000.0f * static_cast<float>(fitting.gain) / static_cast<float>(offer->DanJia);
          if (worth <= most || std::ranges::find(dressed, fitting.place) != dressed.end()) continue;
          most = worth;
          best = offer;
          whom = fitting.place;
        }
      }
      if (!best) break;
      best->XuanZhong();
      player_.press("ZhuangBeiDian.GouMai");
      dressed.push_back(whom);
    }
    player_.press("hide equipment_shop");
    return !dressed.empty();
  }

  // Military skill until the first trainings are open, then trade and skill in turn; and whatever helps the troops most.
  void develop() {
    using development::Work;
    if (run::funds() < 1500 || (development::stepsLeft() < 1 && !training::anyAllowed())) return;
    player_.press("JuDianKaiFa.GengXinXianShi");
    if (player_.canPress("hide development-tip")) player_.press("hide development-tip");
    while (development::stepsLeft() > 0 && development::stepsToday() < 3 && run::funds() > 1500) {
      const bool trade = development::militarySkill() >= 10 && development::stepsToday() == 0 &&
                         !development::state(Work::trade, 0).complete();
      if (development::state(trade ? Work::trade : Work::military, 0).price > run::funds()) break;
      player_.press(trade ? "JuDianKaiFa.ShangYeKaiFa" : "JuDianKaiFa.JunShiKaiFa");
      if (!player_.canPress("JuDianKaiFa.QueRenKaiFa")) break;
      player_.press("JuDianKaiFa.QueRenKaiFa");
    }
    player_.press("JuDianKaiFa.BuDuiGengXinXianShi");
    for (const int lesson : {0, 10, 42, 1, 4, 2, 5, 11, 43, 30, 34, 36, 3, 6, 7, 12, 44, 31, 38, 37, 39, 22, 23}) {
      if (training::ask(lesson) != training::Answer::allowed || training::price(lesson) > run::funds() - 500) continue;
      player_.pressObject("training-" + std::to_string(lesson));
      player_.press("JuDianKaiFa.QueRenShengJi");
    }
    player_.press("hide trainings");
    player_.press("hide development");
  }

  // Enough for a long battle, as far as the money goes.
  void buyGrain() {
    const int wanted = 100000 - run::grain();
    if (wanted <= 0 || run::funds() < 500) return;
    player_.press("provisions/JunLiangDian.JinRuJunLiangDian");
    player_.slide("funds-to-spend", static_cast<float>(std::min(run::funds() + 0, wanted / 1000 * grainPrice::buying())));
    player_.press("JunLiangDian.QueRenGouMaiJunLiang");
    player_.press("hide provisions");
  }

  static int members() {
    int count = 0;
    for (int place = 0; place < roster::places; ++place) count += roster::Member(place).here();
    return count;
  }

  // What all members together ask of their leader.
  static int led() {
    int points = 0;
    for (int place = 1; place < roster::places; ++place)
      if (const roster::Member member(place); member.here()) points += member.record().integer("TSD");
    return points;
  }

  // The best soldiers that the leader can lead and the chest can pay, also of those who come when others are asked for.
  void hire() {
    if (run::funds() < 2500 || roster::findPlace() < 0 || formation::pointsOf(0) - led() < 16) return;
    player_.press("hiring/JiuGuanZhaoMu.JinRuJiuGuan(1)");
    if (player_.canPress("hide office-tip")) player_.press("hide office-tip");
    for (bool others = true; others && !testing::Test::HasFailure();) {
      player_.press("JiuGuanZhaoMu.ZhaoMuJueSeJieMian_ShiBing");
      while (const Ref<ZhaoMuLan> best = bestOffer()) {
        best->XuanZhong();
        player_.press("JiuGuanZhaoMu.QueRenZhaoMu");
        player_.press("hide this-recruit");
      }
      player_.press("JiuGuanZhaoMu.TuiChuZhaoMuJieMian");
      others = recruitmentOffice.points() > 0;
      if (others) player_.press("JiuGuanZhaoMu.JiuGuanShuaXin(1)");
    }
    player_.press("hide hiring");
  }

  static Ref<ZhaoMuLan> bestOffer() {
    Ref<ZhaoMuLan> best;
    int most = 0;
    for (const Ref<ZhaoMuLan>& offer : findOne<JiuGuanZhaoMu>()->jnlist) {
      const std::string unit = recruitmentOffice.unit(offer->Tag);
      const auto number = [&](size_t k) { return std::stoi(offer->XinXi[k]->text); };
      const int strength = number(2) / 2 + std::max(number(4), number(5)) + number(6) + number(7) / 2;
      if (formation::isPet(unit) || number(8) > run::funds() - 2000 || roster::findPlace() < 0) continue;
      if (led() + Record(unit).integer("TSD") > formation::pointsOf(0) || strength <= most) continue;
      most = strength;
      best = offer;
    }
    return best;
  }

  // Better gear for everybody; the rest is sold.
  void outfit() {
    player_.press("show campaign_menu");
    player_.press("roster/JueSeZhuangBei.Show");
    player_.press("JueSeZhuangBei.OpenZhaungBei");
    if (player_.canPress("hide gear-tip")) player_.press("hide gear-tip");
    const Ref<EquipScript> screen = findOne<EquipScript>();
    do {
      for (size_t k = 0; k < screen->jnlist.size(); ++k) {
        const Ref<WareHouseGridScript> cell = screen->jnlist[k];
        if (!cell->ZhuangBeiXinXiText->text.empty() || !better(cell->GridTag, screen->JueSeHaoMa)) continue;
        cell->DianJi();
        player_.press("EquipScript.ZhuangBeiDaoJueSe(0)");
      }
      for (const char* part : {"JueSeWuQi", "JueSeHuJia"}) addStars(part);
      train(screen->JueSeHaoMa);
      player_.press("RoleInformation.XiaYiWei");
    } while (screen->JueSeHaoMa != 0 && !testing::Test::HasFailure());
    player_.press("show sell-all");
    player_.press("EquipScript.YiJianChuShou");
    player_.press("hide member_panel");
    player_.press("JueSeZhuangBei.Exit");
    player_.wait(0.2f);
  }

  // A lesson, and a better class, for the member whose page is open.
  void train(int place) {
    const roster::Member hero(place);
    if (run::funds() > 5000 && lessons::inReach(hero) > 0) {
      player_.press("RoleInformation.DaKaiJiNengXueXiJieMian");
      const auto skills = findOne<JiNengXueXi>()->jiNengButton;
      const auto skill = std::ranges::find_if(skills, [&](const auto& each) { return lessons::objection(hero, each->lesson).empty(); });
      (*skill)->XuanZe();
      player_.press("JiNengXueXi.QueRenXueXi");
      player_.press("hide learning");
    }
    if (classes::inReach(hero) == 0) return;
    player_.press("show class_change");
    for (const Ref<ZhuanZhiJieMianZhiYe>& each : findOne<ZhuanZhiJieMian>()->ZhiYeLeiButtons) {
      each->XuanZe();
      if (!player_.canPress("ZhuanZhiJieMian.QueRenZhuanZhi")) continue;
      player_.press("ZhuanZhiJieMian.QueRenZhuanZhi");
      player_.press("hide class-news");
      break;
    }
    player_.press("hide class_change");
  }

  // Stars for what the shown member wears, as long as enough is left for soldiers and grain.
  void addStars(const std::string& part) {
    const Place worn = roster::Member(findOne<EquipScript>()->JueSeHaoMa).gear(part);
    const auto worthwhile = [&worn] {
      const Piece piece = worn.read();
      const smith::Fee fee = smith::feeForStar(piece);
      return !piece.tag.empty() && piece.enhance < forge::mostStars && smith::techniqueFor(piece) == 0 &&
             run::funds() >= 10000 + fee.funds && ItemRecord("QiangHuaJiaoTan").owned() >= fee.material;
    };
    if (!worthwhile()) return;
    player_.press("EquipScript.XuanZhongYiZhuangBeiEquipShow(" + part + ")");
    player_.press("EquipScript.ZhaungBeiQiangHua(角色)");
    player_.press("EquipScript.XuanZeQiangHua");
    while (worthwhile() && !testing::Test::HasFailure()) player_.press("EquipScript.QiangHuaJieMianQueRenCaoZuo");
    player_.press("EquipScript.QuXiaoQiangHua");
    player_.press("EquipScript.leaveSmith");
  }

  // Whether nobody has more use for it.
  static bool better(int cell, int place) {
    const std::vector<Fitting> whom = fittings(warehouseCell(cell).read());
    return !whom.empty() && whom.front().place == place && whom.front().gain > 0;
  }

  // --- On the map ---

  // The story keeps some places hidden for a while.
  static bool shown(int number) {
    return std::ranges::any_of(findAll<NodeController>(), [number](const Ref<NodeController>& place) {
      return place->NodeTag == number && place->object().active();
    });
  }

  // The place that looks easiest.
  static int weakest() {
    int best = -1;
    float most = 0;
    for (const chapters::Spot& spot : chapters::country(run::chapter())) {
      const run::Node node(spot.node);
      if (node.ours() || !run::anyOurs(spot.roads) || node.name() == "斗技场") continue;
      const float odds = oddsAgainst(node);
      if (best >= 0 && odds <= most) continue;
      best = spot.node;
      most = odds;
    }
    return best;
  }

  static float oddsAgainst(const run::Node& node) { return strengthOf(lineup()).against(strengthOf(node, node.terrain())); }
  static bool canBeat(const run::Node& node) { return oddsAgainst(node) > 0.7f; }

  void pressPlace(int number) {
    for (const Ref<NodeController>& place : findAll<NodeController>()) {
      if (place->NodeTag != number || !place->object().active()) continue;
      player_.game.scenes.fitPanels();
      return player_.click(player_.game.view().toScreen(place->object().worldPlace()));
    }
  }

  // --- Into battle and back ---

  void attack(int node) {
    pressPlace(node);
    player_.press("sceneB.DiJunJinGongImage_YingJi(准备进攻)");
    const int before = wins;
    fight("attack " + run::Node(node).name().get() + " Lv" + std::to_string(run::Node(node).level()));
    taken += wins - before;
  }

  void fight(const std::string& what) {
    player_.wait(0.4f);
    if (player_.canPress("hide formation-tip")) player_.press("hide formation-tip");
    arrange();
    if (killed()) return;
    player_.press("ChuangGuanController.QueRenButton");
    player_.wait(1.3f);
    battle(what);
  }

  void battle(const std::string& what) {
    if (!player_.waitForScene("scene2")) return void(ADD_FAILURE() << "no battle begins: " << player_.text("why-not"));
    player_.wait(1);
    if (player_.canPress("hide lesson")) player_.press("hide lesson");
    player_.pressText("开始战斗");
    Tactician hand(static_cast<uint64_t>(chance_.between(1, 1000000)));
    ++fights;
    if (interrupted && chance_.between(0, 19) == 0) {
      if (!hand.play(chance_.between(1, 8))) return void(ADD_FAILURE() << "the battle hangs");
      return player_.open("senceB");
    }
    if (!hand.play()) return void(ADD_FAILURE() << "the battle hangs");
    const bool won = hand.move().IfWin;
    wins += won;
    log += "day " + std::to_string(run::day()) + ", " + std::to_string(members()) + " members: " + what +
           (won ? ", won\n" : ", lost\n");
    if (killed()) return;
    leaveBattle();
    if (!player_.waitForScene("senceB")) ADD_FAILURE() << "no way back from the battle";
  }

  void appoint(int place, int position) {
    for (const Ref<HeroButton>& button : findAll<HeroButton>()) {
      if (button->JueSeHaoMa != place || !button->armyScript || !button->object().active()) continue;
      button->XuanZhongJueSeButton();
      player_.press("ArmyScript.RenMingButton(" + std::to_string(position) + ")");
      return;
    }
  }

  // The best leader, and the best whom he can lead.
  void arrange() {
    const std::vector<int> army = lineup();
    if (army.empty()) return;
    if (roster::formation(formation::leader) != army.front()) appoint(army.front(), formation::leader);
    for (const int place : army) {
      if (formation::positionOf(place) >= 0) continue;
      int free = formation::pet;
      if (!formation::isPet(roster::Member(place).tag()))
        for (free = 1; free < 9 && roster::formation(free) != roster::nobody;) ++free;
      if (free != 9) appoint(place, free);
    }
  }

  // Counts the loot, has the wounded treated, and goes home.
  void leaveBattle() {
    constexpr const char* count = "Settlement.HuoQuZhanChangDiaoLuoSuoYouDaoJu";
    for (int i = 0; i < 600 && !player_.canPress(count); ++i) player_.wait(0.1f);
    player_.press(count);
    player_.wait(1);
    for (int wounded = 0; wounded < 12 && player_.canPress("JieSuanLan.JiuZhu"); ++wounded) {
      player_.press("JieSuanLan.JiuZhu");
      for (const char* cure : {"Rescue.QueRenJiuZhi(0)", "Rescue.FuHuoAnNiu", "Rescue.QueRenJiuZhi(1)", "Rescue.FuHuoAnNiu",
                               "hide rescue"})
        if (player_.canPress(cure)) player_.press(cure);
    }
    player_.press("MainManagerController.GuanQiaJieSuanButton");
    player_.wait(0.2f);
    constexpr const char* really = "MainManagerController.QueRenTuiChuZhanDou";
    if (player_.canPress(really)) player_.press(really);
  }

  Player& player_;
  Random chance_;
};
