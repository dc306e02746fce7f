// The statuses that a unit can have: what they are called, and what they do that a row can say.
#pragma once

#include <array>
#include <optional>
#include <string_view>

#include "combat/unit/bonuses.h"
#include "combat/words.h"

// Their layers stand in VariableController::_state. The tables know them by these numbers.
struct Status {
  enum Id : int {
    stunned = 0,        // 眩晕
    frozen = 1,         // 冰冻
    burning = 2,        // 灼烧
    poisoned = 3,       // 中毒
    rooted = 4,         // 禁锢
    bleeding = 5,       // 流血
    raging = 6,         // 狂暴
    thorny = 7,         // 反戈
    focused = 8,        // 集中
    guarding = 9,       // 护卫
    heroic = 10,        // 主角光环
    recovering = 11,    // 恢复
    relying = 12,       // 依赖
    enchanting = 13,    // sign only
    watching = 14,      // 观望
    refreshing = 15,    // 复苏
    blocking = 16,      // 格挡
    parrying = 17,      // 燕返
    leading = 18,       // gives an aura
    afraid = 19,        // 恐惧
    exhausted = 20,     // 疲劳
    cursed = 21,        // 诅咒
    shielded = 22,      // shows the shield
    charmed = 24,       // 魅惑
    defending = 25,     // 防卫
    blinking = 26,      // 瞬闪
    inspired = 27,      // 鼓舞
    weakened = 28,      // 弱化
    slowed = 29,        // one step less, and hit harder
    immune = 30,        // 免疫
    binding = 31,       // its next skill roots whom it strikes first
    shocked = 32,       // 感电
    empowered = 33,     // 增伤
    undying = 34,       // 不死
    controlled = 35,    // fights for the other side
    bracing = 36,       // stands still to gain strength
    sealed = 37,        // 封印
    judged = 38,        // condemned by 审判
    bloodthirsty = 39,  // drinks blood, strikes true
    vulnerable = 40,    // 易伤
    unstoppable = 41,   // 霸体
    asleep = 42,        // 沉睡
    evasive = 43,       // 闪避
    entangled = 44,     // 缠绕
    blossoming = 45,    // 樱
    loaded = 46,        // 弹夹
    petrified = 47,     // 石化
    gathering = 48,     // 蓄能
    behindShield = 49,  // 盾防
    marked = 50,        // 鹰眼标记
    armourBroken = 51,  // 破甲
    covered = 52,       // 防护
    summoned = 53,      // 召唤
    returning = 54,     // 复活
    gorging = 55,       // 暴食
    taunted = 56,       // 嘲讽: must attack who taunts it
    sheltered = 57,     // 守护: somebody shares its damage
    invincible = 58,    // 无敌
    count
  };
};

// What acts or was given once, and may be undone once: VariableController::LinShiFuJiaZhuangTai.
struct Flag {
  enum Id : int {
    drunk = 0,             // its next hit is far harder if critical
    breathGathered = 1,    // its next hit lets the breath go
    sideChanged = 2,       // by Status::controlled
    inPlace = 3,           // can't move any more, though it has not moved in this turn
    tamed = 4,             // a wild animal, until Status::controlled ends
    provoked = 5,          // once in a battle
    formChanged = 7,       // once in a battle
    danced = 9,            // stunned somebody by 枪舞旋风 in this attack
    mindControlled = 11,   // serves whoever controls its mind
    bloodShield = 12,      // was given, once in a battle
    trueAim = 13,          // its next shot is harder
    cleansedWhenHit = 15,  // loses ailments when it is hit
    lifeShield = 17,       // was given, once in a battle
    charmedAway = 18,      // fights for the other side in this phase
    ironShield = 20,       // was given, once in a battle
    slowed = 24,
    rested = 27,           // did not act in its last turn
    fateShared = 28,       // shares the blows with all of its side
    count
  };
};

struct StatusRow {
  std::string_view name;            // "" has no icon
  bool harmful = false;             // a cure takes it away
  std::string_view text = {};
  Word::Id word = Word::none;       // shown when it takes hold
  int layers = 10;                  // at most
  bool rooted = false;              // the unit cannot move ...
  bool helpless = false;            // ... nor act ...
  bool defenceless = false;         // ... nor strike back
  std::optional<Bonus> bonus = {};  // given once, taken back at the end
};

extern const std::array<StatusRow, Status::count> statusTable;

// The text that a press on its icon shows.
std::string_view statusText(int status);
