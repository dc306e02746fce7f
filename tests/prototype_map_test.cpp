// The strategic map and its queue battle, which stand beside the game.
#include <gtest/gtest.h>

#include "prototypes/barracks.h"
#include "prototypes/queue_battle.h"
#include "prototypes/role.h"
#include "prototypes/strategic_map.h"
#include "tests/player.h"
#include "tests/seeds.h"

namespace {

// The scene as a player finds it, with a shorter way to what the tests look at.
struct Map : Player {
  Map() : Player("PrototypeMap") { wait(0.1f); }

  SceneMainManagerContorller& map = *findOne<SceneMainManagerContorller>();
  BattleInterfaceController& battle = *findOne<BattleInterfaceController>();
  ArmyProperty& own = army("first");
  ArmyProperty& robbers = army("robbers");

  static ArmyProperty& army(std::string_view name) { return *findObject(name)->get<ArmyProperty>(); }
  static Ref<Object> garrison(std::string_view place) { return findObject(place)->get<NodeProperty>()->NodeGarrison; }
  void pressAll(std::initializer_list<std::string_view> buttons) {
    for (const std::string_view button : buttons) pressText(button);
  }
  // What the map says, and the button under it.
  std::string told() {
    std::string message = text("prompt-text");
    pressText("知道了");
    return message;
  }
  // The own troop strikes at the robbers.
  void attack() { pressAll({"大营", "移动", "渡口", "渡口", "移动", "北寨"}); }
  void pressRole(const Ref<Object>& role) { click(game.view().toScreen(role->worldPlace())); }
  // Whose turn it is.
  Ref<Object> acting() const {
    const auto turn = static_cast<size_t>(battle._currentRoleTag);
    return turn < battle.allRoles.size() ? battle.allRoles[turn] : nullptr;
  }
  bool playersTurn() const {
    return acting() && acting()->tag() == "Player" && acting()->get<RoleManagerController>()->abilityToAct;
  }
  bool fighting() const { return map._battleInterface->shown(); }
  void waitForTurn() {
    for (int i = 0; i < 1200 && fighting() && !playersTurn(); ++i) game.frame();
  }
  // One turn of an own role, up to the next own one's or the end.
  void strike(const char* skill, const Ref<Object>& target) {
    pressRole(acting());
    pressText(skill);
    pressRole(target);
    waitForTurn();
  }
};

}  // namespace

TEST(PrototypeMap, UnitsGrowWithTheirLevel) {
  Game game;
  store().setInt("a_MHP", 100);
  store().setInt("b_MHP", 45);
  EXPECT_EQ(scaled("a", "MHP", 1), 110);
  EXPECT_EQ(scaled("a", "MHP", 3), 130);
  EXPECT_EQ(scaled("b", "MHP", 4), 62);  // not 63
}

TEST(PrototypeMap, ATroopIsSuppliedAndTrainedForItsFunds) {
  Map player;
  player.pressText("大营");
  EXPECT_EQ(player.text("troop-leader"), "战士 Lv2");
  EXPECT_EQ(player.text("troop-strength"), "战斗力:310");
  player.own.RoleExps = {39, 25, 40};
  player.pressText("补给(6G)");
  EXPECT_EQ(player.told(), "你的部队恢复了20%的战斗力！但是你失去了6个金币");
  EXPECT_EQ(player.own.RoleHp[1], 110);
  EXPECT_EQ(player.own.RoleHp[2], 102);
  player.pressText("训练(15G)");
  EXPECT_EQ(player.told(), "你的部队获得了20的经验值！但是你失去了15个金币");
  EXPECT_EQ(player.own.RoleLvs, (std::array{3, 2, 2, 0, 0, 0, 0, 0, 0}));
  EXPECT_EQ(player.own.RoleExps, (std::array{19, 25, 40, 0, 0, 0, 0, 0, 0}));
  EXPECT_EQ(player.text("troop-funds"), "资金:179");
  player.own._funds = 14;
  player.press("SceneMainManagerContorller.TrainingButton");
  EXPECT_EQ(player.told(), "你的钱不够！");
  EXPECT_EQ(player.own._funds, 14);

  player.pressText("山口");
  EXPECT_EQ(player.text("troop-leader"), "无驻军");
  player.press("SceneMainManagerContorller.SupplyButton");
  EXPECT_EQ(player.told(), "该位置不可补给");
  player.press("SceneMainManagerContorller.MoveButton");
  EXPECT_EQ(player.told(), "这里根本就没人，你想什么呢！");
  player.pressText("黑堡");
  for (const char* order : {"SupplyButton", "TrainingButton", "MoveButton"}) {
    player.press("SceneMainManagerContorller." + std::string(order));
    EXPECT_EQ(player.told(), "这是敌军，不听你的。") << order;
  }
}

TEST(PrototypeMap, ATroopMovesAlongTheRoads) {
  Map player;
  const Ref<Object> own = player.own.object();
  player.pressAll({"大营", "移动", "黑堡"});  // no road leads there
  EXPECT_FALSE(player.map._ifGetReadyMove);
  player.pressAll({"大营", "移动", "麦田"});  // an own troop stands there
  EXPECT_TRUE(player.map._ifGetReadyMove);
  player.pressText("渡口");
  player.wait(1);
  EXPECT_EQ(player.garrison("渡口"), own);
  EXPECT_FALSE(player.garrison("大营"));
  EXPECT_EQ(own->worldPlace(), findObject("渡口")->worldPlace());
  EXPECT_FALSE(player.map._ifGetReadyMove);
  EXPECT_FALSE(player.map._currentArmyProperty);
}

TEST(PrototypeMap, TheBarracksHireAndOrder) {
  Map player;
  player.own._funds = 92;
  player.pressAll({"大营", "兵营", "招募"});
  EXPECT_EQ(player.told(), "先挑一个人。");
  player.pressText("50G");
  EXPECT_EQ(player.text("offer-power"), "力量:20");
  EXPECT_EQ(player.text("offer-price"), "佣金:50/名");
  player.pressText("招募");
  EXPECT_EQ(player.told(), "你花费了50金币招募了一名战士！");
  EXPECT_EQ(player.text("army-funds"), "军资:42");
  EXPECT_EQ(player.text("army-members"), "人数:4/9");
  EXPECT_EQ(player.own.RoleHp[3], 100);
  player.pressAll({"42G", "招募"});  // the last coin counts
  player.told();
  player.pressText("招募");
  EXPECT_EQ(player.told(), "你的钱不够！");
  player.own._peoples = 9;
  player.pressText("招募");
  EXPECT_EQ(player.told(), "部队人数已满！");

  player.press("BarracksController.SelectedLocation(0)");
  player.pressText("换位置");
  player.press("BarracksController.SelectedLocation(8)");
  EXPECT_EQ(player.text("slot-0"), "空");
  EXPECT_EQ(player.own.RoleLvs[8], 2);
  EXPECT_EQ(player.own.RoleHp[8], 120);

  player.pressAll({"离开", "渡口"});  // fewer offers, and nobody who could take them
  EXPECT_FALSE(player.canPress("BarracksController.CurrentArmyProperty"));
  findOne<BarracksController>()->RecruitRole(2);
  EXPECT_TRUE(findObject("offer-1")->shown());
  EXPECT_FALSE(findObject("offer-2")->shown());
}

TEST(PrototypeBattle, IsWonBlowByBlow) {
  Map player;
  player.attack();
  const auto roles = player.battle.allRoles;
  ASSERT_EQ(roles.size(), 5u);
  player.wait(0.1f);
  player.pressText("开战");
  EXPECT_EQ(player.battle.allRoles[0], roles[0]);  // the quickest
  EXPECT_EQ(roles[2]->get<RoleHealth>()->_currentHp, 80);
  const auto& skills = *roles[3]->get<RoleSkill>();
  EXPECT_EQ(skills.DamageValue, (std::vector{22, 33, 55}));

  const Vec2 home = roles[0]->worldPlace();
  player.strike("重击", roles[3]);
  EXPECT_EQ(roles[3]->get<RoleHealth>()->_currentHp, 110 - 36);
  EXPECT_EQ(roles[0]->get<RoleManagerController>()->_exp, 5);
  EXPECT_EQ(roles[0]->worldPlace(), home);
  player.own._funds = 1;
  for (int blow = 0; blow < 30 && player.fighting(); ++blow) {
    const auto enemy = std::ranges::find_if(player.battle.allRoles, [](const auto& role) { return role->tag() == "Enemy"; });
    player.strike("绝杀", *enemy);
  }
  EXPECT_EQ(player.told(), "战斗胜利");
  EXPECT_FALSE(player.garrison("北寨"));
  EXPECT_EQ(player.garrison("渡口"), player.own.object());
  EXPECT_EQ(player.own._funds, 81);
  EXPECT_TRUE(player.map._strategicInterface->shown());
}

TEST(PrototypeBattle, TheQuickestActFirst) {
  Map player;
  player.attack();
  auto& queue = player.battle.allRoles;
  const Ref<Object> a = queue[0], b = queue[1], c = queue[4];
  queue = {a, b, c};
  a->get<RoleManagerController>()->_spe = b->get<RoleManagerController>()->_spe = 5;
  c->get<RoleManagerController>()->_spe = 7;
  player.battle.SortBySpeed();
  EXPECT_EQ(queue, (std::vector{c, b, a}));  // the exchange turns equal ones round
}

TEST(PrototypeBattle, WhoeverFallsEarlierInTheQueueCostsTheNextOneHisTurn) {
  Map player;
  player.attack();
  player.wait(0.1f);
  auto& battle = player.battle;
  const auto queue = battle.allRoles;  // three own roles, two enemies
  battle._roundlimit = 9;
  battle._currentRoleTag = 1;
  queue[0]->get<RoleHealth>()->BeAttacked(1000);
  battle.CurrentNodeButton(*queue[0]);  // still to be seen, but out of it
  EXPECT_FALSE(player.map._battleInterface->child("role-information")->shown());
  battle.NextRole();
  EXPECT_EQ(player.acting(), queue[3]);
  player.wait(2.1f);
  EXPECT_FALSE(queue[0]);
}

// Nobody is kept waiting, whomever a role strikes and with what.
TEST(PrototypeBattle, EveryBlowEndsATurn) {
  Map player;
  player.attack();
  player.wait(0.1f);
  player.pressText("开战");
  const auto roles = player.battle.allRoles;
  player.strike("一般攻击", roles[0]);  // himself
  EXPECT_EQ(roles[0]->get<RoleHealth>()->_currentHp, 120 - 24);
  EXPECT_TRUE(player.playersTurn());
  player.battle._currentArmyProperty = player.acting()->get<RoleHealth>();
  player.battle.Skill04Attack();  // still to come: it hurts nobody
  const Ref<Object> unhurt = roles[4];
  const int health = unhurt->get<RoleHealth>()->_currentHp;
  player.pressRole(unhurt);
  player.wait(0.5f);
  EXPECT_FALSE(player.playersTurn());
  player.waitForTurn();
  EXPECT_TRUE(player.playersTurn());
  EXPECT_EQ(unhurt->get<RoleHealth>()->_currentHp, health);

  const Ref<Object> tired = player.acting();
  tired->get<RoleHealth>()->_currentHp = 1;
  player.strike("绝杀", tired);
  EXPECT_TRUE(player.playersTurn());
  player.wait(3);
  EXPECT_FALSE(tired);
}

TEST(PrototypeBattle, EndsInADrawAfterItsLastRound) {
  Map player;
  player.attack();
  player.wait(0.1f);
  player.pressText("开战");
  player.battle._roundlimit = 1;
  const auto roles = player.battle.allRoles;
  roles[1]->get<RoleHealth>()->BeAttacked(1000);
  for (const Ref<Object>& role : roles)
    if (role->tag() == "Player") role->get<RoleHealth>()->_maxHp = role->get<RoleHealth>()->_currentHp = 5000;
  for (int turn = 0; turn < 9 && player.fighting(); ++turn)
    player.strike("一般攻击", player.battle.allRoles[0]);  // one of his own
  EXPECT_EQ(player.battle._numberOfRounds, 2);
  EXPECT_EQ(player.told(), "平局");
  // Whoever is left stands in the first slots, and nobody stands there twice.
  player.own.MaxState();
  player.robbers.MaxState();
  EXPECT_EQ(player.own._peoples + player.robbers._peoples, 4);
  EXPECT_EQ(player.garrison("北寨"), player.robbers.object());
}

TEST(PrototypeBattle, IsOverWhenASideHasNobody) {
  for (const bool own : {true, false}) {
    Map player;
    (own ? player.own : player.robbers).RoleNameTags = {"nobody has this template"};
    player.attack();
    player.pressText("开战");
    EXPECT_EQ(player.told(), own ? "战斗失败" : "战斗胜利");
    EXPECT_EQ(bool(player.garrison("渡口")), !own);
    EXPECT_EQ(bool(player.garrison("北寨")), own);
  }
}

// Whatever is pressed, there is a way on, and each troop stands on one place.
TEST(PrototypeMap, EveryButtonLeadsSomewhere) {
  playSeeds(24, [](uint64_t seed) {
    Random chance(seed);
    Map player;
    player.game.random.reseed(seed);
    for (int press = 0; press < 200; ++press) {
      ASSERT_FALSE(player.pressAnything(chance).empty());
      player.wait(chance.between(0, 3) == 0 ? 3 : 0.1f);
      size_t standing = 0;
      for (const Ref<NodeProperty>& node : findAll<NodeProperty>()) standing += bool(node->NodeGarrison);
      const auto troops = findAll<ArmyProperty>();
      ASSERT_EQ(standing, troops.size());
      for (const Ref<ArmyProperty>& troop : troops) ASSERT_GE(troop->_funds, 0);
    }
  });
}
