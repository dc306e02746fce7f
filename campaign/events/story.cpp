#include "campaign/events/story.h"

#include <algorithm>

#include "campaign/battles/army.h"
#include "campaign/chapters/attacks.h"
#include "campaign/chapters/schedule.h"
#include "campaign/events/fights.h"
#include "campaign/events/stages.h"
#include "campaign/map/formation.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "hub/scene_b.h"
#include "platform/cue.h"
#include "platform/object.h"
#include "platform/random.h"
#include "platform/scene/markup.h"
#include "store/catalogue.h"
#include "store/cost.h"
#include "store/formulas.h"
#include "store/legion.h"
#include "store/node.h"
#include "store/piece.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/run.h"
#include "store/scene_change.h"
#include "store/warehouse.h"

Story::Story(std::string_view name, EventDialog::Script script)
    : Event(name, [script = std::move(script)](EventDialog& on) {
        on.atEnd([] { findOne<SuiJiFuBen>()->MeiHuiHeShiJianDiaoYong(); });
        on.keep(story::stage(on).key());
        script(on);
      }) {}

namespace story {

namespace {

// Who finds no room is not heard.
bool heard(bool got, const char* sound) {
  if (got) cue(sound);
  return got;
}

int change(const SavedInt& store, int amount) {
  const int before = store;
  store = std::max(0, saturatingAdd(before, amount));
  if (store > before) cue("money");
  return store - before;
}

}  // namespace

SavedInt stage(const EventDialog& on) { return run::event(schedule::numberOf(on.name())); }
void waits(EventDialog& on, const std::string& told, const std::string& prompt) {
  const bool last = stage(on) < 0 && schedule::goalReached();  // the war is won, and ends without him
  on.tell(last ? "..." : told, prompt);
  on.leave();
  stage(on) = last ? askedAgain : waiting;
}

int share(const SavedInt& of, float least, float most) { return partOf(of, rng().between(least, most)); }

bool inArmy(std::string_view tag) { return roster::placeOf(tag) >= 0; }
bool stranger(std::string_view hero) { return roster::recruited(hero) == 0 && !inArmy(hero); }

Hurdle::operator std::string() const { return stands ? colored("red", line) : ""; }

Hurdle firstOf(std::initializer_list<Hurdle> hurdles) {
  const auto* const first = std::ranges::find(hurdles, true, &Hurdle::stands);
  return first == hurdles.end() ? Hurdle() : *first;
}

// Events that come by chance don't wait.
static bool comesAgain(const EventDialog& on) { return on.name().starts_with("ShiJian"); }
static constexpr const char* later = "稍后再来";

static Hurdle noRoom(EventDialog& on, bool stands, std::string_view line) {
  if (stands && comesAgain(on)) on.leave(later);
  return {stands, line};
}

Hurdle fullArmy(EventDialog& on, const Hurdle& other) {
  return other.stands ? other : noRoom(on, roster::findPlace() < 0, "队伍已满");
}
Hurdle fullWarehouse(EventDialog& on) {
  return noRoom(on, warehouse::freeCell() < 0, "仓库已满，装备会丢");
}

std::string tale(std::string_view ending, std::initializer_list<Fate> fates) {
  std::string text(ending);
  int told = 0;
  for (const Fate& fate : fates)
    if (fate.met && told++ < 3) text.append(told == 1 ? "\n\n" : "\n").append(fate.line);
  return text;
}

void victory(EventDialog& on) {
  on.leave("战役结束");
  on.atEnd([&on] {
    stage(on) = 1;
    findOne<SuiJiFuBen>()->JieShuBenJuZhanYi();
  });
}

int funds(int amount) { return change(run::funds(), amount); }
int grain(int amount) { return change(run::grain(), amount); }
int gold(int amount) { return change(SavedInt(money::gold), amount); }

std::string gear(std::string_view tag) {
  return GearRecord(tag).name() + (heard(GuDingShuJuHuoQu::ZBCR(tag), "warehouse") ? "" : "(仓库已满,已丢弃) ");
}

std::string spareGear(std::string_view tag) {
  Piece piece(tag, 95);
  for (int k = 0; k < 4; ++k) piece.traits[static_cast<size_t>(k)] = rng().between(-5 * (k + 1), 21);
  return GearRecord(tag).name() + (heard(warehouse::add(piece), "warehouse") ? "" : "(仓库已满,已丢弃) ");
}

std::string epicGear() { return gear(GuDingShuJuHuoQu::SuiJiShiShiZhuangBeiHuoQu()); }

bool heirloom(std::string_view tag) {
  if (heirlooms::owned(tag)) return false;  // the run may have claimed it
  heirlooms::owned(tag) = true;
  heirlooms::inRun(tag) = heirlooms::unused;
  heirlooms::rollFirstRefinements();
  cue("levelup");
  return true;
}

bool recruit(std::string_view tag) {
  return heard(GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi(tag, legion::level()), "levelup");
}

namespace {

void more(const SavedFloat& value, float amount) { value = value + amount; }

}  // namespace

void damage(float amount) { more(run::moreDamage("Player"), amount); }
void enemyDamage(float amount) { more(run::moreDamage("Enemy"), amount); }
void health(int amount) { run::moreHealth("Player") += amount; }
void income(int amount) { run::moreFunds() += amount; }
void coke(int amount) { run::moreCoke() += amount; }
void effect(int number) { run::effect(number) = 1; }

void rewrite(int number, const Site& site) {
  const run::Node node(number);
  const auto set = [](const auto& saved, const auto& value) {
    if (value) saved = *value;
  };
  set(node.name(), site.name);
  set(node.power(), site.power);
  set(node.commander(), site.commander);
  if (site.officers)
    for (int k = 1; k <= 4; ++k) node.officer(k) = (*site.officers)[static_cast<size_t>(k - 1)];
  set(node.level(), site.level);
  set(node.soldiers(), site.soldiers);
  set(node.troops(), site.troops);
  set(node.terrain(), site.terrain);
  set(node.trade(), site.trade);
  set(node.tradeLimit(), site.tradeLimit);
  set(node.farming(), site.farming);
  set(node.farmingLimit(), site.farmingLimit);
}

void valleyTownFalls() {
  rewrite(7, {.name = "谷城", .power = "叛军", .commander = "YangWei",
              .officers = {{"GaoJiFaShi", "GaoJiFaShi", "GongSheng", "GongSheng"}}, .level = 19, .soldiers = 20,
              .troops = "1章军队高级"});
  showMap();
}

void usurperMovesIn() {
  constexpr std::string_view power = "赵宇军";
  attacks::capital(1) = 2;
  attacks::power(1) = power;
  rewrite(2, {.name = "三水城", .power = power, .commander = "ZhaoYu_Boss", .officers = {{"WuJi", "WuJi", "FangZiYun", "YangWei"}},
              .level = 38, .soldiers = 20, .troops = "1章军队高级"});
  rewrite(24, {.name = "农场", .power = power, .commander = "HuBaoQi", .officers = {{"HuBaoQi", "HuBaoQi", "HuBaoQi", "HuBaoQi"}},
               .level = 19, .soldiers = 15, .troops = "1章军队中级"});
  rewrite(26, {.name = "碉楼", .power = power, .commander = "YangWei",
               .officers = {{"WuJi", "QiangPaoShi", "QiangPaoShi", "HuBaoQi"}}, .level = 26, .soldiers = 20, .troops = "1章军队高级"});
  rewrite(4, {.name = "山海关", .power = power, .commander = "FangZiYun",
              .officers = {{"ShiNv", "ShiNv", "JinWeiJun_Fu", "JinWeiJun_QiangShu"}}, .level = 15, .soldiers = 13,
              .troops = "1章军队中级"});
  showMap();
}

void showMap() { findOne<SuiJiFuBen>()->DuQuJieDian(); }

bool canMarch(EventDialog& on) {
  const bool can = formation::anyLeaderLeft();
  if (!can) on.leave("明天再说");
  return can;
}

void march(EventDialog& on, std::string_view kind, const Site& force, const std::string& putOff) {
  const int event = schedule::numberOf(on.name());
  fights::begin(event);
  rewrite(run::enemyArmy().number(), force);
  run::armyTarget() = force.target.value_or(run::capital());
  findOne<sceneB>()->DiJunJinGongImage_YingJi(std::string(kind));
  const bool full = comesAgain(on) && !formation::roomForLoot();  // then nobody sets out before he has made room
  const bool canWait = full || !putOff.empty();
  on.leave(!putOff.empty() ? putOff : full ? later : "认输");
  on.otherwise([event] { fights::callOff(event); });
  on.atEnd([event, canWait] {
    canWait ? fights::callOff(event) : fights::giveUp(event);
    findOne<SuiJiFuBen>()->MeiHuiHeShiJianDiaoYong();
  });
}

bool offerBattle(EventDialog& on, std::string_view kind, const Site& force, const std::string& putOff) {
  if (!canMarch(on)) return false;
  on.fight([&on, kind, force, putOff] { march(on, kind, force, putOff); });
  if (!putOff.empty()) on.leave(putOff);
  return true;
}

void duel(std::string_view against, std::string_view opponent, int level, std::string_view land) {
  battle::Request{
      .kind = kinds::duel,
      .enemy = battle::Force{.commander = std::string(opponent), .power = "未知", .level = level, .soldiersLevel = 0},
      .funds = army::fundsOf(level, 3),  // half of them are the winner's
      .grain = YuZhiShuju::DiJunJunLiang(level, 0),
      .place = 0,
      .land = std::string(land),
      .music = run::Node(0).music(),
      .duellist = 0,
      .duelAgainst = std::string(against)}
      .write();
  formation::onlyDuellist();
  goTo("Scene2");
}

}  // namespace story
