// Who takes the field against the player, and what stands there.
#include <algorithm>
#include <utility>

#include "battle/dialogue.h"
#include "battle/enemy_ai.h"
#include "battle/main_manager_controller.h"
#include "battle/party.h"
#include "battle/shown_battlefield.h"
#include "battle/zhang_1.h"
#include "combat/spawn_unit.h"
#include "combat/verbs.h"
#include "data/tables.h"
#include "platform/game.h"
#include "store/account.h"
#include "store/arena.h"
#include "store/battle.h"
#include "store/record.h"
#include "store/run.h"

using verbs::roll;

namespace {

constexpr int tiers = 3;
const TagPool chapters[5][tiers] = {{TagPool{"Zhang_1_DiJi"}, TagPool{"Zhang_1_ZhongJi"}, TagPool{"Zhang_1_GaoJi"}},
                                    {TagPool{"Zhang_2_DiJi"}, TagPool{"Zhang_2_ZhongJi"}, TagPool{"Zhang_2_GaoJi"}},
                                    {TagPool{"Zhang_3_DiJi"}, TagPool{"Zhang_3_ZhongJi"}, TagPool{"Zhang_3_GaoJi"}},
                                    {TagPool{"Zhang_4_DiJi"}, TagPool{"Zhang_4_ZhongJi"}, TagPool{"Zhang_4_GaoJi"}},
                                    {TagPool{"Zhang_5_DiJi"}, TagPool{"Zhang_5_ZhongJi"}, TagPool{"Zhang_5_GaoJi"}}};
const TagPool DouJiChang{"ZhanChang_DouJiChang"}, CiKeDanTiao{"ZhanChang_CiKeDanTiao"};

struct Named {
  std::string_view word;
  TagPool pool;
};
const Named pools[] = {{"人类盗贼", TagPool{"ZhanChang_DaoZei"}},
                       {"农场动物", TagPool{"ZhanChang_LongChangDongWu"}},
                       {"血族", TagPool{"ZhanChang_XueZu"}},
                       {"亡灵", TagPool{"ZhanChang_WangLing"}},
                       {"海贼", TagPool{"ZhanChang_HaiZei"}},
                       {"山贼", TagPool{"ZhanChang_ShanZei"}},
                       {"动物", TagPool{"ZhanChang_DongWu"}},
                       {"花之剑姬", TagPool{"ZhanChang_YingZhiJianJi"}},
                       {"单挑", CiKeDanTiao},
                       {"斗技场", DouJiChang}};

bool land(std::string_view word) { return battle::land() == word; }

// What a commander says: in some places something of its own.
Record words(const std::string& commander) {
  const int chapter = run::chapter() + 1;
  const Record here(Key(commander, "_", chapter, "_", int{battle::place()}), records("battle_talks"));
  return here.text("lines", 0).empty() ? Record(commander, records("battle_talks")) : here;
}

// Wild animals by the ground: how many, how many sides the die has, and who comes for each of them.
struct Wild {
  std::string_view land;
  int count, sides;
  std::string_view others;
  std::initializer_list<std::pair<int, std::string_view>> faces;
};
const Wild wilds[] = {
    {"浅海", 3, 6, "ShiRenYu", {{1, "ShaYu"}, {3, "ZhangYu"}, {4, "WangBa"}, {5, "DaPangXie"}}},
    {"深海", 2, 5, "ShaYu", {{0, "ShiRenYu"}, {2, "ZhangYu"}, {3, "WangBa"}, {4, "DaPangXie"}}},
    {"野战_荒地", 3, 5, "She", {{1, "DuXie"}, {2, "DaZhiZhu"}, {3, "DaLaoShu"}}},
    {"野战_草地", 3, 5, "Lang", {{1, "Niu"}, {2, "MaFeng"}, {3, "DuXie"}, {4, "LaoHu"}}},
    {"樱花之地", 3, 3, "Lang", {{1, "Niu"}}},
    {"森林",
     3,
     9,
     "ShiRenHua",
     {{1, "ShaRenHua"}, {3, "LaoHu"}, {4, "LieYing"}, {5, "Lang"}, {6, "Niu"}, {7, "HeiLang"}, {8, "DaZhiZhu"}}},
    {"山地", 3, 5, "LaoYing", {{1, "HeiLang"}, {2, "DuXie"}, {3, "DaLaoShu"}, {4, "MaFeng"}}}};

}  // namespace

const TagPool& Zhang_1::soldiers(std::string_view kind, int level) {
  for (size_t chapter = 0; chapter < 5; ++chapter)
    if (kind == std::to_string(chapter + 1) + "章势力单位")
      return chapters[chapter][level < 10 ? 0 : level < 20 ? 1 : 2];
  for (const Named& named : pools)
    if (named.word == kind) return named.pool;
  return chapters[0][0];
}

void Zhang_1::ChuangJianDiRen() {
  for (const Ref<Object>& old : findTagged("Enemy")) destroy(old);
  ZhuJiang = battle::commander();
  ZhuJiangLv = battle::level();
  CurrentShengYuShiBing = ShiBingShuLiang = battle::soldiers();
  battle::enemiesLeft() = 0;
  if (kind::campaign()) {
    GuangWangHuiHe = kind::attack() && land("城") ? 99 : ShiBingShuLiang / 2;
    JuQingBoFAng();
    ChuangJianZhuJiang();
    ChuangJianFuJiang();
    ChuangJianShiBing();
    ChuangJianBaoXiang();
    ChuangJianJianTa();
    ChuangJianTouShiChe();
    ChuangJianZhongLiDanWei();
    ChuangJianBingYing();
    ChuangJianChengMen();
    ChuangJianLiangCang();
    ChuangJianJunQiBing();
  } else if (kind::duel()) {
    GuangWangHuiHe = 0;
    if (battle::duelAgainst() == battle::anybody) battle::commander() = rng().pick(CiKeDanTiao.all());
    ZhuJiang = battle::commander();
    ChuangJianZhuJiang();
    ChuangJianFuJiang();
    ChuangJianShiBing();
    ChuangJianBaoXiang();
    ChuangJianZhongLiDanWei();
  } else if (kind::arena()) {
    GuangWangHuiHe = 0;
    const int foes = arena::foes();
    for (int k = 0; k < foes && foes <= 5; ++k) {
      const std::string& foe = rng().pick(DouJiChang.all());
      k == 0 ? battle::commander() = foe : battle::officer(k) = foe;
    }
    ZhuJiang = battle::commander();
    ChuangJianZhuJiang();
    ChuangJianFuJiang();
    ChuangJianBaoXiang();
    ChuangJianZhongLiDanWei();
  } else if (kind::dungeon()) {
    GuangWangHuiHe = 0;
    if (battle::wanted() == 1) {
      ChuangJianDiLaoShiBing();
      ChuangJianDiLaoBoss();
      ChuangJianBaoXiang();
    } else {
      ChuangJianTeDingDiRen();
    }
  }
  HuoQuYuanJunShu();
  battlefield().JunLiGengXin(0, nullptr);
}

// --- One unit -----------------------------------------------------------------------------------------------------

Ref<VariableController> Zhang_1::CreatRoles(const Order& order) {
  const Ref<Object> from = battlefield().unitTemplate(order.tag);
  if (!from) return {};
  const Vec2 place = freeNear(Point(order.place), order.machine);
  VariableController& unit = spawnUnit({.from = from,
                                        .side = order.side == Side::player ? "Player" : "Enemy",
                                        .place = place,
                                        .level = order.level,
                                        .hero = order.hero,
                                        .commander = order.boss,
                                        .machine = order.machine,
                                        .neutral = order.side == Side::neutral,
                                        .chest = order.side == Side::chest});
  unit.health()._ifPalyerBoss = false;
  if (order.side == Side::enemy) battle::enemiesLeft() += 1;
  if (order.machine) {
    unit.WeiZhi = 11;
  } else {
    unit._state[Status::watching] = order.waits;
  }
  // What it carries to help itself, by the strength that a campaign gave the enemy.
  const int strength = kind::dungeon() ? 0 : run::enemyStrength();
  const int level = strength <= 100   ? 0
                    : strength <= 200 ? 1
                    : strength <= 300 ? 2
                    : strength <= 400 ? 3
                    : strength <= 500 ? 4
                                      : 5;
  constexpr std::string_view simple[] = {"ShiLaiMu", "DongWu", "GuaiWu", "Long", "WangLing", "ZhaoHuanWu"};
  if (std::ranges::find(simple, unit.ProTag) != std::end(simple)) {
    unit.enemy_HuiFuDaoJu = 0;
  } else if (order.boss) {
    unit.enemy_HuiFuDaoJu = level;
  } else {
    unit.enemy_HuiFuDaoJu = level < 2 ? 0 : rng().between(0, level < 4 ? 1 : 2);
  }
  return unit;
}

// --- The force ----------------------------------------------------------------------------------------------------

void Zhang_1::ChuangJianZhuJiang() {
  if (ZhuJiang == "空" || !battlefield().unitTemplate(ZhuJiang)) return;
  GuangWangHuiHe = std::max(GuangWangHuiHe, 3);
  const Ref<VariableController> commander = CreatRoles(
      {.tag = ZhuJiang, .place = 1, .level = ZhuJiangLv, .hero = true, .boss = true, .waits = GuangWangHuiHe});
  const std::string& last = words(ZhuJiang).text("last");
  if (last.empty() || !kind::campaign()) return;
  DuiHuaBoFangController& words = commander->object().add<DuiHuaBoFangController>();
  words.enabled = false;  // until he falls
  words._JuQingRoleNameTag = {ZhuJiang};
  words._JuQingTexts = {last};
}

void Zhang_1::ChuangJianFuJiang() {
  const int drawn = arena::foes();
  const int count = !kind::arena() ? 4 : drawn >= 1 && drawn <= 5 ? drawn - 1 : 0;
  for (int k = 1; k <= count; ++k) {
    const std::string tag = battle::officer(k);
    if (!tag.empty())
      CreatRoles({.tag = tag, .place = 21 + k, .level = ZhuJiangLv, .hero = true, .waits = GuangWangHuiHe});
  }
}

void Zhang_1::ChuangJianShiBing() {
  const std::string kind = battle::troops();
  const int most = std::min(ShiBingShuLiang, battle::soldiersAtOnce);
  for (int placed = 0; CurrentShengYuShiBing >= 1 && placed < most; ++placed) {
    --CurrentShengYuShiBing;
    CreatRoles({.tag = rng().pick(soldiers(kind, ZhuJiangLv).all()),
                .place = placed + 2,
                .level = ZhuJiangLv,
                .hero = kind == "斗技场"});
  }
}

void Zhang_1::JuQingBoFAng() {
  const Ref<Object> talk = Game::current().scenes.findTemplate("talk");
  if (!talk || !kind::attack() || battle::fought(battle::place()) != 0) return;
  const Record said = words(ZhuJiang);
  DuiHuaBoFangController& lines = *createAt(talk, {})->get<DuiHuaBoFangController>();
  for (int k = 0; !said.text("lines", k).empty(); ++k) {
    lines._JuQingRoleNameTag.push_back(k % 2 == 0 ? party::tag(0) : ZhuJiang);
    lines._JuQingTexts.push_back(said.text("lines", k));
  }
}

// A field gives its chests once.
void Zhang_1::ChuangJianBaoXiang() {
  const bool dungeon = kind::dungeon();
  const int node = dungeon ? int{battle::dungeonCell()} : int{battle::place()};
  const SavedInt fought = battle::fought(node);
  if (fought != 0) return;
  fought = 1;
  const int sense = account::talentLevel("BaoXiangFaXian");
  // Each level of the talent can bring one more, also the first.
  const int count = dungeon ? rng().between(sense > 2 ? 1 : 0, sense) : rng().between(1, 2);
  const int level = dungeon ? int{dungeon::Cell{node}.level()} : ZhuJiangLv;
  for (int k = 0; k < count; ++k)
    CreatRoles({.tag = "BaoXiang", .place = 81 + std::min(k, 3), .level = level, .side = Side::chest});
}

// --- What stands in a fortified place -----------------------------------------------------------------------------

// Towers and gates belong to whoever is attacked.
Zhang_1::Side Zhang_1::owner() const { return kind::attack() ? Side::enemy : Side::player; }

bool Zhang_1::luckyForHouse() const { return ZhuJiangLv >= 10 && roll() < 2 * ZhuJiangLv + 30; }

void Zhang_1::ChuangJianJianTa() {
  if (run::rule(run::rules::engines) != 0) return;
  const auto build = [this](const char* tag, std::initializer_list<int> places) {
    for (const int place : places)
      CreatRoles({.tag = tag, .place = place, .level = ZhuJiangLv, .machine = true, .side = owner()});
  };
  if (land("城")) build("JianTa", {85, 86, 87, 88});
  if (land("瞭望塔")) build("JianTa", {89});
  if (land("军营")) build("JianTa", {90, 91, 92});
  if (land("碉堡")) build("DiaoLou", {93});
  if (land("关隘")) build("NuChe", {94, 95});
}

namespace {

// Whether a place has its first and its second engine or standard.
std::array<bool, 2> engines(std::string_view commander, int level) {
  const auto drawn = [](int chance) { return chance == 100 || (chance > 0 && roll() >= 100 - chance); };
  const auto [first, second] = battle::standardBearers(battle::land().get(), commander, level);
  const bool one = drawn(first), two = drawn(second);
  return {one, two};
}

}  // namespace

void Zhang_1::ChuangJianTouShiChe() {
  const std::array<bool, 2> built = engines(ZhuJiang, ZhuJiangLv);
  for (size_t k = 0; k < 2; ++k)
    if (built[k])
      CreatRoles({.tag = "TouShiChe", .place = 96 + static_cast<int>(k), .level = ZhuJiangLv, .machine = true});
}

void Zhang_1::ChuangJianJunQiBing() {
  const std::array<bool, 2> sent = engines(ZhuJiang, ZhuJiangLv);
  for (size_t k = 0; k < 2; ++k)
    if (sent[k]) CreatRoles({.tag = "JunShi_JunQi", .place = 107 + static_cast<int>(k), .level = ZhuJiangLv});
}

void Zhang_1::ChuangJianBingYing() {
  const auto build = [this](int place, Side side) {
    CreatRoles({.tag = "BingYing", .place = place, .level = ZhuJiangLv, .machine = true, .side = side});
  };
  const bool attack = kind::attack();
  if (attack) {
    if (land("城") || land("关隘"))
      for (const int place : {98, 99})
        if (luckyForHouse()) build(place, Side::enemy);
    if (land("军营"))
      for (const int place : {102, 103})
        if (luckyForHouse()) build(place, Side::enemy);
  } else if (land("城") || land("军营") || land("关隘")) {
    if (run::trained(run::trainings::campBarracks)) build(98, Side::player);
    if (run::trained(run::trainings::moreCampBarracks)) build(99, Side::player);
  }
  if (luckyForHouse()) build(attack ? 101 : 100, Side::enemy);
  if (run::trained(run::trainings::barracks)) build(attack ? 100 : 101, Side::player);
}

void Zhang_1::ChuangJianChengMen() {
  if (land("城")) CreatRoles({.tag = "ChengMen", .place = 104, .level = ZhuJiangLv, .machine = true, .side = owner()});
}

void Zhang_1::ChuangJianLiangCang() {
  if (!kind::attack() || !land("城")) return;
  for (const int place : {105, 106})
    if (luckyForHouse()) CreatRoles({.tag = "LiangCang", .place = place, .level = ZhuJiangLv, .machine = true});
}

void Zhang_1::ChuangJianZhongLiDanWei() {
  const auto wild = std::ranges::find_if(wilds, [](const Wild& row) { return land(row.land); });
  if (wild == std::end(wilds)) return;
  for (int k = 0; k < wild->count; ++k) {
    const int drawn = rng().below(0, wild->sides);
    std::string_view tag = wild->others;
    for (const auto& [face, animal] : wild->faces)
      if (face == drawn) tag = animal;
    CreatRoles({.tag = std::string(tag), .place = 81, .level = ZhuJiangLv, .side = Side::neutral});
  }
}

// --- Dungeons -----------------------------------------------------------------------------------------------------

void Zhang_1::ChuangJianDiLaoShiBing() {
  static constexpr std::pair<int, int> more[] = {{0, 0}, {2, 1}, {3, 1}, {4, 2}, {5, 3}, {0, 0}};
  const auto [a, b] = more[dungeon::difficultyRank()];
  const int floor = dungeon::floor();
  struct Band {
    int upTo, least, most;
  };
  static constexpr Band bands[] = {{1, 2, 2}, {2, 2, 3}, {4, 3, 4}, {8, 4, 5}, {12, 5, 6}};
  const auto band = std::ranges::find_if(bands, [floor](const Band& of) { return floor <= of.upTo; });
  const Band found = band == std::end(bands) ? Band{0, 5, 7} : *band;
  ShiBingShuLiang = rng().below(b + found.least, a + found.most);
  const int level = dungeon::Cell{battle::dungeonCell()}.level();
  for (int k = 0; k < ShiBingShuLiang; ++k) {
    const std::string tag = dungeon::inhabitant(rng().below(0, 5));
    if (battlefield().unitTemplate(tag)) lastDungeonUnit_ = tag;
    if (lastDungeonUnit_.empty()) lastDungeonUnit_ = "ShiLaiMu";
    CreatRoles({.tag = lastDungeonUnit_, .place = k + 2, .level = level});
  }
}

void Zhang_1::ChuangJianDiLaoBoss() {
  const dungeon::Cell cell{battle::dungeonCell()};
  BossTag = cell.boss();
  if (BossTag.empty()) return;
  CreatRoles({.tag = battlefield().unitTemplate(BossTag) ? BossTag : lastDungeonUnit_,
              .place = 1,
              .level = cell.level(),
              .hero = true,
              .boss = true});
}

int Zhang_1::eventLevel() { return dungeon::floor() * 3 + 1; }

void Zhang_1::ChuangJianTeDingDiRen() {
  for (int k = 0; k < 5; ++k) CreatRoles({.tag = battle::namedFoe(k), .place = k + 1, .level = eventLevel()});
}

// --- Those who come later -----------------------------------------------------------------------------------------

void Zhang_1::HuoQuYuanJunShu() {
  YuanJunShuLiang = MeiBoYuanJunShuLiang = 0;
  if (kind::dungeon()) return;
  YuanJunShuLiang = std::max(0, CurrentShengYuShiBing);
  MeiBoYuanJunShuLiang = ZhuJiangLv <= 5 ? 1 : ZhuJiangLv <= 11 ? 2 : ZhuJiangLv <= 17 ? 3 : ZhuJiangLv <= 24 ? 4 : 5;
}

void Zhang_1::YuanJun() {
  if (!kind::campaign()) return;
  const int corner = store().getInt("EnemyYuanJunChuXianWeiZhi");
  const std::string kind = battle::troops();
  for (int k = 1; k <= MeiBoYuanJunShuLiang && YuanJunShuLiang >= 1; ++k) {
    --YuanJunShuLiang;
    const Ref<VariableController> unit =
        CreatRoles({.tag = rng().pick(soldiers(kind == "斗技场" ? "" : std::string_view(kind), ZhuJiangLv).all()),
                    .place = kind == "农场动物" ? k : corner + k,
                    .level = ZhuJiangLv,
                    .waits = kind.ends_with("章势力单位") ? 0 : 1});
    if (unit) unit->comeToLight();
  }
  battlefield().JunLiGengXin(0, nullptr);
}

void MaoXianMoShiController::YuanJunCreat() { CurrentGuanQias->get<Zhang_1>()->YuanJun(); }

void MaoXianMoShiController::NextGuanQia() {
  MainManagerController& manager = *managerController;
  const std::vector<Ref<Object>> units = findTagged("Player");
  for (size_t k = 0; k < std::min(units.size(), PlayerPoint.size()); ++k) units[k]->setWorldPlace(PlayerPoint[k]);
  SavedInt("GQBS") += 1;
  const Ref<Object> fresh = createAt(GuanQias, GuanQias->worldPlace());
  destroy(GuanQias);
  GuanQias = CurrentGuanQias = fresh;
  manager.zhang_1 = fresh->get<Zhang_1>();
  manager.field->BoutNumber = 1;
  manager.state = GameState::BluePlayer;
  manager.Traverse();
  manager.state = GameState::RedPlayer;
  manager._BoBao("回合1 我方回合", "green", 0);
  manager.enemyAI->enabled = true;
}

COMPONENT(Zhang_1, _mainManagerController)
COMPONENT(MaoXianMoShiController, CurrentGuanQias, GuanQias, NextGuanQia, PlayerPoint, managerController)
