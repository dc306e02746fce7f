// Hires who makes the army stronger, and lets those go who have fallen behind.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "campaign/members/roster_screen.h"
#include "campaign/shops/hiring_screen.h"
#include "store/legion.h"
#include "store/run.h"
#include "tests/lineup.h"
#include "tests/needs.h"
#include "tests/player.h"
#include "tests/strength.h"

class Recruiter {
 public:
  explicit Recruiter(Player& player) : player_(player) {}

  // Whoever makes the army that would take the field stronger, as much for his fee as possible; also of those who come
  // when others are asked for. Keeps so many funds.
  void hire(const HiringPlace& from = recruitmentOffice, int keep = 300) {
    if (run::funds() < 900 + keep || roster::findPlace() < 0 || needs::saves(from)) return;
    const std::string which = from.heroes() ? "(0)" : "(1)";
    player_.press("hiring/JiuGuanZhaoMu.JinRuJiuGuan" + which);
    for (const char* tip : {"hide office-tip", "hide tavern-tip"})
      if (player_.canPress(tip)) player_.press(tip);
    for (bool others = true; others && !testing::Test::HasFailure();) {
      player_.press(from.heroes() ? "JiuGuanZhaoMu.ZhaoMuJueSeJieMian" : "JiuGuanZhaoMu.ZhaoMuJueSeJieMian_ShiBing");
      while (const Ref<ZhaoMuLan> best = bestOffer(from, keep)) {
        best->XuanZhong();
        player_.press("JiuGuanZhaoMu.QueRenZhaoMu");
        player_.press("hide this-recruit");
      }
      player_.press("JiuGuanZhaoMu.TuiChuZhaoMuJieMian");
      others = from.points() > 0 && run::funds() > 1700 + keep;
      if (others) player_.press("JiuGuanZhaoMu.JiuGuanShuaXin" + which);
    }
    player_.press("hide hiring");
  }

  // Recruits come with the level of the legion, and with gear for it: whoever has fallen far behind makes room
  // for them. Says whether anybody had to go.
  bool renew() {
    const int level = legion::level();
    int room = std::min((run::funds() - 3000) / needs::recruitFee(), 8);
    std::vector<int> behind;
    for (int place = 1; place < roster::places; ++place) {
      const roster::Member member(place);
      if (!member.here()) --room;
      if (member.here() && member.record().integer("IFYX") == 0 && member.level() <= level - 3) behind.push_back(place);
    }
    if (room <= 0 || behind.empty()) return false;
    std::ranges::stable_sort(behind, {}, [](int place) { return int{roster::Member(place).level()}; });
    behind.resize(std::min(behind.size(), static_cast<size_t>(room)));
    player_.press("show campaign_menu");
    player_.press("roster/JueSeZhuangBei.Show");
    for (const int place : behind) {
      for (const Ref<RosterChoice>& choice : findAll<RosterChoice>())
        if (choice->sibling<HeroButton>()->JueSeHaoMa == place && choice->object().active()) {
          choice->choose();
          break;
        }
      player_.press("JueSeZhuangBei.JueSeLiDuiShow");
      player_.press("JueSeZhuangBei.JueSeLiDuiButton");
    }
    player_.press("JueSeZhuangBei.Exit");
    player_.wait(0.2f);
    return true;
  }

 private:
  static int feeOf(const Ref<ZhaoMuLan>& offer) { return std::stoi(offer->XinXi[ZhaoMuLan::Line::fee]->text); }

  // Any hero can see to a work.
  static Ref<ZhaoMuLan> cheapest(int keep) {
    const std::vector<Ref<ZhaoMuLan>>& offers = findOne<JiuGuanZhaoMu>()->jnlist;
    const auto least = std::ranges::min_element(offers, {}, feeOf);
    const bool fair = least != offers.end() && feeOf(*least) < std::min(20000, run::funds() - keep);
    return fair && roster::findPlace() >= 0 ? *least : Ref<ZhaoMuLan>();
  }

  static Ref<ZhaoMuLan> bestOffer(const HiringPlace& from, int keep) {
    if (from.heroes() && needs::lacksHero()) return cheapest(keep);
    // With an army and much money, a second one: the first is tired after a defence.
    const Muster muster(true);
    const std::vector<int> first = muster.lineup(), nobody;
    const bool reserves =
        !from.heroes() && first.size() > 9 && run::funds() > 9000 && (!needs::marches() || headCount() < 18);
    const std::vector<int>& without = reserves ? first : nobody;
    const Strength now = muster.strength(without);
    const bool seeksAdviser = formation::adviserAllowed() && muster.adviser() < 0;
    Ref<ZhaoMuLan> best;
    float most = from.heroes() ? 0.0f : 0.02f;  // for 1000 funds
    for (const Ref<ZhaoMuLan>& offer : findOne<JiuGuanZhaoMu>()->jnlist) {
      const int fee = feeOf(offer), free = roster::findPlace();
      if (fee > run::funds() - keep || free < 0) continue;
      const Trial trial;
      roster::Recruit recruit;
      recruit.tag = from.unit(offer->Tag);
      recruit.level = legion::level();
      recruit.quality = from.quality(offer->Tag);
      for (size_t part = 0; part < gearParts.size(); ++part)
        if (const std::string& gear = from.gear(part, offer->Tag); !gear.empty()) recruit.gear[part] = Piece(gear, 90);
      roster::join(free, recruit);
      const Muster then(true);
      if (seeksAdviser && then.adviser() == free) return offer;
      const float worth = 1000 * std::min(10.0f, then.strength(without).against(now) - 1) / static_cast<float>(fee);
      if (worth <= most) continue;
      most = worth;
      best = offer;
    }
    return best;
  }

  Player& player_;
};
