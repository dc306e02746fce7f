#include "dungeon/events/manager.h"

#include <algorithm>

#include "dungeon/battles.h"
#include "dungeon/events/altar.h"
#include "dungeon/manage.h"
#include "dungeon/recruits.h"
#include "hub/event.h"
#include "platform/cue.h"
#include "platform/log.h"
#include "platform/object.h"
#include "platform/random.h"
#include "store/catalogue.h"
#include "store/cost.h"
#include "store/dungeon.h"
#include "store/roster.h"

namespace {

// --- What a fight that an event began may bring -------------------------------------------------------------------

struct Range {
  int least, most;
};
struct Prize {
  std::string_view name, item;  // no item: medals
  std::array<Range, 5> amount;  // by difficulty
};
constexpr Prize prizes[] = {{"冒险勋章", "", {{{20, 99}, {30, 149}, {40, 179}, {50, 229}, {80, 279}}}},
                            {"器灵", "QiLing", {{{20, 49}, {30, 59}, {40, 69}, {50, 79}, {80, 89}}}},
                            {"洗炼石", "XiLianShi", {{{1, 2}, {1, 4}, {1, 5}, {1, 6}, {1, 7}}}},
                            {"技能书", "FengYingJiNengShu", {{{1, 1}, {2, 2}, {2, 2}, {2, 2}, {2, 2}}}},
                            {"圣灵药", "ShengLingYao", {{{1, 1}, {2, 2}, {2, 2}, {2, 2}, {2, 2}}}}};
constexpr std::array<Range, 5> skillPoints = {{{50, 99}, {70, 149}, {90, 179}, {110, 229}, {150, 279}}};
constexpr Range unknownDifficulty = {100, 199};

int draw(const std::array<Range, 5>& ranges) {
  const size_t rank = dungeon::difficultyRank();
  const Range& range = rank < ranges.size() ? ranges[rank] : unknownDifficulty;
  return rng().between(range.least, range.most);
}

// Returns what it was, as the player is told.
std::string givePrize() {
  const Prize& prize = prizes[rng().below(0, std::size(prizes))];
  const int amount = draw(prize.amount), points = draw(skillPoints);
  if (prize.item.empty()) {
    SavedInt(money::medals) += amount;
  } else {
    GuDingShuJuHuoQu::CLCR(prize.item, amount);
  }
  SavedInt(money::skillPoints) += points;
  return "获得奖励<color=red>" + std::string(prize.name) + "</color>*" + std::to_string(amount) +
         ",<color=red>技能点</color>*" + std::to_string(points);
}

// The events that wait for the result of their fight: where each is met, and what comes of it.
struct FollowUp {
  std::string_view event, place;
  void (DiLaoShiJianGuanLi::*ended)(const std::string& result);
};
constexpr FollowUp followUps[] = {
    {dungeon::followUps::challenge, dungeon::types::challenge, &DiLaoShiJianGuanLi::XuKongTiaoZhanJieGuo},
    {dungeon::followUps::vampires, dungeon::types::vampires, &DiLaoShiJianGuanLi::XiXueGuiYingDiTiaoZhanJieGuo}};

// Which one waits, if any. It does no longer.
const FollowUp* takeWaiting() {
  const std::string waiting = dungeon::followUp();
  dungeon::followUp() = "";
  const auto* const found = std::ranges::find(followUps, waiting, &FollowUp::event);
  if (found != std::end(followUps)) return found;
  if (!waiting.empty()) diary::error("no event follows up \"" + waiting + '"');
  return nullptr;
}

}  // namespace

void DiLaoShiJianGuanLi::XinJuKaiShi() { Event::open("DiLaoGuDingShiJian_10"); }
void DiLaoShiJianGuanLi::XiaYiCeng() { Event::open("DiLaoGuDingShiJian_1"); }
void DiLaoShiJianGuanLi::HuiFuJieDian() { Event::open("DiLaoGuDingShiJian_2"); }
void DiLaoShiJianGuanLi::BaoXiangJieDian() { Event::open("DiLaoGuDingShiJian_3"); }
void DiLaoShiJianGuanLi::XuanZeYingXiongJiaRu_Qian() { Event::open("DiLaoGuDingShiJian_4"); }
void DiLaoShiJianGuanLi::XuanZeYingXiongJiaRu_BossZhan() { Event::open("DiLaoGuDingShiJian_9"); }
void DiLaoShiJianGuanLi::YingDiJieDian() { Event::open("DiLaoGuDingShiJian_6"); }
void DiLaoShiJianGuanLi::WaJueDangQianWeiZhi() { Event::open("DiLaoGuDingShiJian_7"); }
void DiLaoShiJianGuanLi::TiaoZhanJieDian() { Event::open("DiLaoGuDingShiJian_8"); }
void DiLaoShiJianGuanLi::XiXueGuiYingDiJieDian() { Event::open("DiLaoGuDingShiJian_11"); }
void DiLaoShiJianGuanLi::ChuanSongMen() { Event::open("DiLaoGuDingShiJian_12"); }
void DiLaoShiJianGuanLi::SuiJiShiJianChuFa() { Event::open(rng().pick(SuiJiShiJian)); }

void DiLaoShiJianGuanLi::openAltar(int pieces) {
  const auto altar = findOne<DiLaoGuDingShiJian_5>();
  if (!altar) return;
  altar->KeXuanZe = pieces;
  altar->KaiShi();
}

void DiLaoShiJianGuanLi::goOn() {
  Event::open(Event::unanswered().get());
  if (const auto altar = findOne<DiLaoGuDingShiJian_5>()) altar->goOn();
  if (const auto statue = findOne<DiLaoJueSeJiaRuJieMian>()) statue->goOn();
}

// --- After a fight ------------------------------------------------------------------------------------------------

void DiLaoShiJianGuanLi::ShiJian_ZiDongChuFa() {
  const FollowUp* waiting = takeWaiting();
  const std::string ended = dungeon::lastFight();
  if (!waiting || (ended != dungeon::victory && ended != dungeon::defeat)) return;
  (this->*waiting->ended)(ended == dungeon::victory ? "成功" : "失败");
}

void DiLaoShiJianGuanLi::callOffFight() {
  if (const FollowUp* waiting = takeWaiting()) dungeon::Cell{dungeon::partyCell()}.type() = waiting->place;
}

void DiLaoShiJianGuanLi::XuKongTiaoZhanJieGuo(const std::string& JieGuo) {
  if (JieGuo == "成功") return celebrate("虚空挑战成功!" + givePrize());
  regret("虚空挑战失败!");
}

void DiLaoShiJianGuanLi::XiXueGuiYingDiTiaoZhanJieGuo(const std::string& JieGuo) {
  if (JieGuo != "成功") return regret("吸血鬼营地进攻失败!");
  roster::levelCap() += 2;
  celebrate("成功摧毁吸血鬼营地!" + givePrize() + ",并且全队等级上限提升2!");
}

void DiLaoShiJianGuanLi::celebrate(const std::string& text) {
  cue("money");
  diLaoManage->tell(text);
}

void DiLaoShiJianGuanLi::regret(const std::string& text) {
  cue("refuse");
  diLaoManage->tell(text);
}

COMPONENT(DiLaoShiJianGuanLi, SuiJiShiJian, diLaoManage, XinJuKaiShi, XiaYiCeng, HuiFuJieDian, BaoXiangJieDian,
          XuanZeYingXiongJiaRu_Qian, XuanZeYingXiongJiaRu_BossZhan, ShengWuJiTanJieDian, ShengWuJiTanJieDian_BossZhan,
          YingDiJieDian, WaJueDangQianWeiZhi, TiaoZhanJieDian, XiXueGuiYingDiJieDian, ChuanSongMen, SuiJiShiJianChuFa,
          ShiJian_ZiDongChuFa, XuKongTiaoZhanJieGuo, XiXueGuiYingDiTiaoZhanJieGuo)
