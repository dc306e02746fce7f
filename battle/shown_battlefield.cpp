#include "battle/shown_battlefield.h"

#include "battle/deeds.h"
#include "battle/dialogue.h"
#include "battle/enemy_ai.h"
#include "battle/figure.h"
#include "battle/floating_text.h"
#include "battle/health_shadow.h"
#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "battle/unit_bar.h"
#include "battle/unit_look.h"
#include "platform/game.h"
#include "store/battle.h"
#include "store/record.h"

namespace {

Ref<Object> templateOf(std::string_view name) { return Game::current().scenes.findTemplate(name); }

}  // namespace

MoveController& ShownBattlefield::move() const { return *manager_.moveController; }

// What happens to a unit that the player can't see gives nothing away.
void ShownBattlefield::unitChanged(VariableController& unit) {
  if (unit.seen()) move().bar->InformationShowUpdate(unit.object());
}
void ShownBattlefield::unitLabel(VariableController& unit, bool shown) {
  if (!unit.seen()) return;
  MoveController& hand = move();
  hand.bar->RoleImageShowUpdate(unit.object(), shown);
  // After a hit it goes again; over the chosen unit it stays.
  const bool chosen = hand.CurrentRole == Ref<Object>(unit.object()) && hand.CurrentPlayer;
  if (hand.bar->RoleImage->shown() && !chosen) looks::showFor(hand.bar->RoleImage, 1.2f);
}

void ShownBattlefield::showWord(VariableController& unit, int word) {
  if (!unit.seen()) return;
  if (const Ref<Object> text = templateOf("word")) createAt(text, unit.place())->get<DamageShow>()->TeShuShow(word);
}
void ShownBattlefield::showNumber(VariableController& unit, int number, int kind, bool critical) {
  if (!unit.seen()) return;
  const Ref<Object> text = templateOf("hit-number"), spark = templateOf("spark");
  if (text) createAt(text, unit.place())->get<DamgeShowA>()->ShowAction(unit.place(), number, kind, critical);
  // A critical hit has a greater spark of its own.
  if (spark && !critical && kind != shown::experience) createAt(spark, unit.place() + Vec2{0, 10});
}
void ShownBattlefield::showRestored(VariableController& unit, int number, int kind) {
  if (!unit.seen()) return;
  if (const Ref<Object> text = templateOf("word")) createAt(text, unit.place())->get<DamageShow>()->Show(number, kind);
}

void ShownBattlefield::playSound(int clip, float volume) {
  const std::vector<Clip>& clips = move().otherClip;
  if (clip >= 0 && size_t(clip) < clips.size()) Game::current().sounds.playOnce(clips[size_t(clip)], volume);
}
void ShownBattlefield::playVoice(const std::vector<Clip>& clips) { manager_.RoleDedSound(clips); }

void ShownBattlefield::levelUp(VariableController& unit) {
  if (manager_.DengJiTiShengAnim) destroy(createAt(manager_.DengJiTiShengAnim, unit.place()), 1.2f);
  cue("levelup");
}

void ShownBattlefield::dropLoot(std::string_view tag, int enhance, int count, std::string_view from, Vec2 place) {
  manager_.CreatWuPin(std::string(tag), enhance, count, std::string(from), place);
}
void ShownBattlefield::dropWorn(const Piece& piece, Vec2 place) {
  manager_.CreatWuPin(piece.tag, piece.enhance, 1, "Player", place, piece);
}
void ShownBattlefield::deedsChanged(int place) { manager_.deeds->UpdateRoleDamageShow(place); }
void ShownBattlefield::unitHurt(VariableController& unit, int damage, VariableController* by) {
  if (unit.ShiFouWeiZhongLiDanWei) return;
  manager_.deeds->hurt(unit, damage, by);
  manager_.enemyAI->watch(unit, 0.5f);
}
// Some have a last word for whoever struck them down. A gate is open now.
void ShownBattlefield::unitFalls(VariableController& unit, VariableController* by) {
  const Ref<DuiHuaBoFangController> words = unit.object().get<DuiHuaBoFangController>();
  if (words && by) words->enabled = true;
  if (unit.NameTag == "ChengMen") cue("battle/gate");
  if (!unit.players() || unit.ShiFouWeiZhongLiDanWei) return;
  manager_.deeds->fell(unit, by);
  manager_.enemyAI->watch(unit, 1.5f);
}
void ShownBattlefield::checkVictory() { move().IsWin(); }
void ShownBattlefield::forgetUndo() { move().CancelButtonClear(); }
void ShownBattlefield::clearSelection() { move().DestroyFrame(); }
void ShownBattlefield::returnControl() { move().HuiFuKongZhi(); }
void ShownBattlefield::alarm() { manager_.JiZhongGuanWangDeDiRen(); }

// Everybody looks toward the other side, and buildings fly their own colours; boats creak when they move.
void ShownBattlefield::unitPlaced(VariableController& unit) {
  const bool ours = unit.players();
  const bool right = ours != kind::defence();
  const bool turned = unit.ShiFouWeiQiXie && !unit.IfPlayerHero && battle::land() == "城";
  if (unit.Roal) unit.Roal->mirrored = right == turned;
  if (unit.ShiFouWeiJianZhu) looks::fly(*unit.Roal->get<Image>(), ours);
  Object& signs = *unit.health().XueTiaoLanTiao;
  Ref<HPYinYing>& shadow = signs.get<UnitSigns>()->shadow;
  if (unit.ShiFouWeiZhongLiDanWei) {
    shadow = signs.add<HPYinYing>();
  } else if (ours) {
    shadow = signs.add<HPYinYing_Player>();
  } else {
    shadow = signs.add<HPYinYing_Enemy>();
  }
  if (unit.ZaiJu && move().otherClip.size() > 21) unit.RoleMoveSound = move().otherClip[21];
}

std::unique_ptr<Object> ShownBattlefield::makeUnit(std::string_view tag) {
  if (tag.empty() || (!looks::isPlayer(tag) && !Record(tag).has("NAME"))) return {};

  std::unique_ptr<Object> made = Battlefield::makeUnit(tag);
  made->size = {100, 100};
  made->add<UnitGround>();
  VariableController& unit = *made->get<VariableController>();

  Object& figure = made->addChild(std::make_unique<Object>("figure"));
  figure.add<Image>();
  unit.Anim = figure.add<Animator>();
  AnimatorManageController& relay = figure.add<AnimatorManageController>();
  relay.Roal = *made;
  unit.Roal = figure;
  Object& signs = made->addChild(std::make_unique<Object>("signs"));
  signs.size = {100, 100};
  signs.order = 3;
  signs.add<UnitSigns>().unit = unit;
  unit.health().XueTiaoLanTiao = signs;  // goes out of sight with the unit
  dressUnit(*made, tag);
  return made;
}
