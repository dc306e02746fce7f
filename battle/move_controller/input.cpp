// Pointer and keys in the player's phase.
//
// A tap on the field counts when it ends: a finger that drags only moves the view, wherever it began.
#include <algorithm>
#include <cmath>

#include "battle/enemy_ai.h"
#include "battle/field_camera.h"
#include "battle/item_bar.h"
#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "battle/orders.h"
#include "battle/party.h"
#include "battle/prospects.h"
#include "battle/reach.h"
#include "battle/settlement.h"
#include "battle/skill_list.h"
#include "battle/status_icon.h"
#include "battle/unit_bar.h"
#include "battle/unit_details.h"
#include "platform/game.h"
#include "platform/pictures/painter.h"
#include "store/settings.h"

namespace {

constexpr int targetLayer = 8, areaLayer = 10, rootedLayer = 13;
constexpr float doubleTap = 0.4f;  // seconds: who taps somebody twice wants him chosen, not let go

bool onPanel(const Object& object) {
  for (const Object* at = &object; at; at = at->parent())
    if (at->get<Panel>()) return true;
  return false;
}

// Whether a figure is to be seen at this point. Some reach far beyond their cell, but none fills its box.
bool shows(const Object& figure, Vec2 point) {
  const Ref<Image> image = figure.get<Image>();
  const Vec2 from = figure.toLocal(point) + figure.size / 2;  // from its lower left corner
  const Vec2 part{from.x / figure.size.x, 1 - from.y / figure.size.y};
  if (!image || !image->picture || part.x < 0 || part.x >= 1 || part.y < 0 || part.y >= 1) return false;
  const PictureSource& picture = *image->picture.source();
  // A file is not read for this: what lies straight above his cell counts.
  if (!picture.file.empty()) return std::abs(from.x - figure.size.x / 2) < 50;
  constexpr int side = 32;
  const Bitmap painted = paint(picture.emblem, side, side);
  const auto pixel = [](float at) { return static_cast<int>(at * side); };
  return painted.at(pixel(figure.mirrored ? 1 - part.x : part.x), pixel(part.y)).a > 127;
}

// Who is seen standing at this point, or else whose picture is there: a giant's head, a roof. Chests count, too.
Ref<Object> whoIsAt(Vec2 point) {
  Ref<Object> towers;
  for (const char* tag : {"Player", "Enemy", "SceneObject"})
    for (const Ref<Object>& object : findTagged(tag)) {
      const Ref<VariableController> unit = object->get<VariableController>();
      if (!unit || !unit->seen() || (object->tag() == "SceneObject" && !unit->ShiFouWeiBaoXiang)) continue;
      const Vec2 way = point - unit->place();
      if (std::abs(way.x) < 50 && std::abs(way.y) < 50) return object;
      const bool before = !towers || object->order >= towers->order;  // it hides a part of the last one
      if (before && unit->Roal && shows(*unit->Roal, point)) towers = object;
    }
  return towers;
}

int stateOf(const VariableController& unit) { return unit.Anim ? unit.Anim->integer("state") : SetState::IDLE; }

// Whoever runs, strikes or uses a thing goes on: no tap calls off a blow that has been paid for.
void letRest(VariableController& unit) {
  const int state = stateOf(unit);
  if (state != SetState::RUN && state != SetState::ATTACK && state != SetState::DAOJU) unit.setState(SetState::IDLE);
}

// Is a blow on its way, or its answer? That begins a moment after the blow, and many a shot with a sound. Until then
// nothing is to be seen of it, but the unit has a delayed call, and it has none for anything else.
bool isInTheAir() {
  const auto strikes = [](const auto& unit) { return stateOf(*unit) == SetState::ATTACK || unit->awaits(); };
  return !findTagged("Skill").empty() || std::ranges::any_of(findAll<VariableController>(), strikes);
}

// A page that has to be answered first lies over the field: no key reaches what is behind it.
bool pageIsOpen() {
  return std::ranges::any_of(findAll<Frame>(), [](const Ref<Frame>& frame) {
    return frame->look == "veil" && frame->object().active();
  });
}

}  // namespace

MainManagerController& MoveController::manager() const { return *sibling<MainManagerController>(); }

// At double speed, whatever the player can only watch takes half the time: mostly that is pauses after blows.
int MoveController::speed() const {
  if (manager().phases == 0 || !ZhanDouJinXing) return 1;
  if (!battlefield().DangQianXingDongFang) return sibling<EnemyAI>()->pace();
  return settings::doubleSpeed() == 1 && !isKongZhi() ? 2 : 1;
}

void MoveController::onFrame() {
  Game& game = Game::current();
  const Input& input = game.input;
  if (!isInTheAir()) landed_ = game.now();
  const bool open = battlefield().DangQianXingDongFang && isKongZhi();
  game.quicken(speed());
  if (FpsText->object().active()) FpsText->text = std::to_string(game.display.frameRate);
  if (input.pressed()) {
    const Ref<Object> hit = game.pointer.touched();
    pressed_ = open && !game.pointer.stray() && !(hit && onPanel(*hit) && hit->tag() != "world");
    dragged_ = false;
    pressedAt_ = dragPoint_ = input.pointer();
  }
  if ((input.held() || input.released()) && pressed_) {  // on a slow machine, the whole way is one frame's
    // A finger is never quite still.
    if (distance(input.pointer(), pressedAt_) > game.screen.y / 50) dragged_ = true;
    if (dragged_) drag();
  }
  if (input.released() && pressed_) {
    if (!dragged_ && open) click();
    pressed_ = dragged_ = false;
  }
  // Nobody is told anything: the next one, or the end of the round.
  const bool ordered = orders->JiNengDialog->shown() || orders->strikeAgain->shown();
  looks::show(orders->HuiHeAnNiu, ZhanDouJinXing && openToPlayer() && !ordered);
  if (!isKongZhi() || input.quiet() || pageIsOpen()) return;
  ConTrolCamera();
  if (input.pressed(1)) {
    if (YiDongKeFouFanHui) CancelButtonImage();
    QuXiaoXuanZhong();
  }
  commandKeys();
}

void MoveController::commandKeys() {
  const Input& input = Game::current().input;
  if (!openToPlayer()) return;
  const Ref<VariableController> unit = chosen();
  // A tap may be over before a slow machine's next frame.
  const auto tapped = [&input](InputKey key) { return input.held(key) || input.pressed(key); };
  const bool strike = tapped(InputKey::q) && unit && unit->SkillTag[0] != 0;
  const bool skills = tapped(InputKey::e), things = tapped(InputKey::r);
  if ((strike || skills || things) && unit && unit->IsFire && unit->players()) {
    if (strike || skills) {
      DestroyFrame();
      ScopeRangeGeZiDestory();
    }
    if (strike) {
      FireRange(0);
    } else if (skills) {
      JiNengLieBiao(unit->WeiZhi == party::strategist ? "战术列表" : "技能列表");
    } else {
      daoJuLan->DaKai();
    }
    looks::hide(orders->JiNengDialog);
  }
  if (input.pressed(InputKey::space) && openToPlayer() && ZhanDouJinXing) manager().JieShuHuiHeButton();
}

// --- A tap --------------------------------------------------------------------------------------------------------

void MoveController::click() {
  const Pointer& pointer = Game::current().pointer;
  const Vec2 point = pointer.world();
  const Ref<Object> seen = whoIsAt(point);
  const Ref<ZhuangTaiTuBiao> status = bar->statusNamedAt(point);
  if (status && !seen) return status->XuanZeZhuangTai();
  Ref<Object> hit = pointer.hit();
  if (hit && hit->tag() == "MoveGeZi" && aimAtFoe(point)) return;
  if (!hit || hit->tag() == "AttackGeZi") hit = aimedCell(seen, hit);
  if (hit && !hit->get<VariableController>()) {
    // A pale cell holds nobody who would listen, or whom a potion would help: neither costs an action.
    if (JiNengOrDaoJu != "技能" && hit->tag() == "AttackGeZi" && hit->opacity < 1) return QuXiaoXuanZhong();
    return tap(*hit);
  }
  // A skill's page has a button that leads back. Without one, a tap elsewhere does.
  if (JiNengShiFang() && JiNengOrDaoJu == "技能") {
    cue("refuse");
    return manager()._BoBao("只能选橙色的格子", "white", 2);
  }
  if (JiNengShiFang()) return QuXiaoXuanZhong();
  const Ref<Object> chosen = CurrentPlayer;
  // Whoever has just struck is still chosen, though nothing shows it: a tap on him means that he goes on.
  const bool letsGo = !orders->HuiHeAnNiu->shown();
  if (chosen && Game::current().seconds() - chosenAt_ < doubleTap && seen == chosen) return;
  if (aimAtFoe(point)) return;
  QuXiaoXuanZhong();
  // Now things can be touched again, too; but no button that has just come up is meant.
  hit = seen ? seen : pointer.hit();
  if (hit && hit->get<VariableController>() && !(hit == chosen && letsGo)) tap(*hit);
}

// Which marked cell a tap means: that of whoever is seen there, although the one behind his head or roof is under the
// finger. That one is meant if what is aimed is not for him, or reaches him from there as well.
Ref<Object> MoveController::aimedCell(const Ref<Object>& seen, const Ref<Object>& behind) const {
  const Ref<VariableController> who = seen && chosen() ? seen->get<VariableController>() : nullptr;
  if (!who || !reaches(*who, who->place()) || (behind && reaches(*who, behind->worldPlace()))) return behind;
  for (const char* tag : {"AttackGeZi", "ScopeRangeGeZi"})
    for (const Ref<Object>& cell : findTagged(tag))
      if (cell->worldPlace() == who->place()) return cell;
  // He is out of reach. Whoever touches him shall not waste a blow on a cell that holds nobody.
  const bool wasted = behind && JiNengOrDaoJu == "技能" &&
                      prospects::outlook(*chosen(), size_t(AttackPattern), behind->worldPlace(), nullptr).empty;
  return wasted ? Ref<Object>() : behind;
}

// Whether what is aimed does anything to him when it lands on this cell.
bool MoveController::reaches(const VariableController& who, Vec2 cell) const {
  if (JiNengOrDaoJu == "技能") return prospects::reaches(*chosen(), size_t(AttackPattern), cell, who);
  if (JiNengOrDaoJu == "道具" && daoJuLan->throws()) return !who.players() && daoJuLan->strikes(cell);
  return cell == who.place();
}

// What a tap on somebody strikes him with: the skill that is aimed, if it is one for foes, or else the plain blow.
int MoveController::blowFor(const VariableController& target) const {
  const bool aims = target.side() == "Enemy" && !findTagged("ScopeRangeGeZi").empty();
  return aims && prospects::reaches(*chosen(), size_t(AttackPattern), target.place(), target) ? AttackPattern : 0;
}

Ref<VariableController> MoveController::foeInReach(Vec2 point) const {
  const Ref<VariableController> unit = chosen();
  if (!unit || !unit->players() || !unit->IsFire || !JueSeKongZhi()) return {};
  const Ref<Object> foe = whoIsAt(point);
  const Ref<VariableController> target = foe && foe->tag() != "Player" ? foe->get<VariableController>() : nullptr;
  if (!target || !(target->ShiFouWeiBaoXiang || target->exposed())) return {};
  const std::vector<Vec2> cells = inRange(*unit, size_t(blowFor(*target)), unit->place());
  return std::ranges::find(cells, target->place()) == cells.end() ? Ref<VariableController>() : target;
}

// Whoever touches a foe or a chest that the chosen unit can reach means to strike, and is told when it can't yet.
bool MoveController::aimAtFoe(Vec2 point) {
  const Ref<VariableController> target = foeInReach(point);
  if (!target) return false;
  FireRange(blowFor(*target));
  CameraPoint->stopMoving();  // the ground stays where the finger is
  for (const Ref<Object>& cell : findTagged("AttackGeZi")) {
    if (cell->worldPlace() != target->place()) continue;
    chooseTarget(*cell);
    break;
  }
  return true;
}

void MoveController::tap(Object& hit) {
  const std::string& name = hit.name();
  if (name == "回合按钮") {
    manager().JieShuHuiHeButton();
    cue("click");
    return;
  }
  if (name == "取消按钮") {
    CancelButtonImage();
    cue("click");
    return;
  }
  if (name == "下一个") {
    manager().XiaGeJueSe();
    cue("click");
    return;
  }
  const std::string& tag = hit.tag();
  if (tag == "UnTagged" || tag == "SkillButton" || onPanel(hit)) return;
  if (JueSeKongZhi()) {
    const Ref<VariableController> unit = hit.get<VariableController>();
    if (tag == "Player" && unit) {
      choosePlayerUnit(*unit, true);
    } else if (unit && (tag == "SceneObject" || (tag == "Enemy" && unit->exposed()))) {
      choose(*unit);
    }
  }
  if (tag == "AttackGeZi" && hit.layer == targetLayer) {
    chooseTarget(hit);
  } else if (tag == "ScopeRangeGeZi" && hit.layer == areaLayer) {
    confirmAttack(hit);
  }
}

void MoveController::showFrameAt(Vec2 place) {
  if (!XuanZhongKuang) return;
  XuanZhongKuang->show();
  XuanZhongKuang->setWorldPlace(place);
}

void MoveController::offerNearby(const Ref<Object>& unit) {
  orders->offer(manager().ZhanChangHuoDeWuPinUpdata(unit), manager().HuoDeQuanXiang(unit));
}

// Another one is touched: the last one comes to rest, and the panels tell of this one.
void MoveController::touch(Object& object) {
  if (GameOver->shown()) {  // after the battle, it came up when the last one was let go
    GameOver->hide();
    looks::show(backToResult);
  }
  DestroyFrame();
  ScopeRangeGeZiDestory();
  skillMnager->SkillsIntroduceInterface_Exit();
  const Ref<VariableController> last = chosen();
  if (last && &last->object() != &object && !last->fallen() && (!last->Anim || stateOf(*last) == SetState::WALK))
    last->setState(SetState::IDLE);
  if (!(CurrentCancelPlayer == Ref<Object>(object))) CancelButtonClear();
  CurrentRole = object;
  chosenAt_ = Game::current().seconds();
  showFrameAt(object.worldPlace());
  looks::hide(HuiHeQueRenKuang);
  manager().closeHelp();
  bar->InformationShowUpdate(object);
  bar->RoleImageShowUpdate(object, true);
}

void MoveController::choosePlayerUnit(VariableController& unit, bool byClick) {
  Object& object = unit.object();
  touch(object);
  cue("click");
  if (unit.health().CurrentHp > 0) {
    CurrentPlayer = own_ = object;
    const bool YiDong = unit.canWalk() && object.layer != rootedLayer;
    if (YiDong && byClick) manager().RoleDedSound(unit.RoleSound);
    if (YiDong || unit.IsFire) setColliders(false);
    if (YiDong) YiDongFanWei(true, unit);
    if (unit.IsFire) unit.setState(SetState::WALK);
    if (byClick) offerNearby(object);
  }
  orders->JinengShow(CurrentRole);
  makeRoom(unit);
}

// The next press shall not miss because the ground has moved: it is the panels that give way to whoever is chosen, to
// the row below him, and to the foes that he can still reach.
void MoveController::makeRoom(const VariableController& unit) {
  if (CameraPoint->moving()) return orders->giveWay({}, bar->giveWay({}));  // on its way to him
  std::vector<Vec2> places{unit.place(), unit.place() - Vec2{0, 100}};
  const float reach = 100 * static_cast<float>((unit.canWalk() ? unit.Locomoyivity : 0) + unit.AttackRange[0]);
  for (const Ref<VariableController>& other : findAll<VariableController>())
    if (other->side() == "Enemy" && unit.players() && distance(other->place(), unit.place()) <= reach)
      places.push_back(other->place());
  orders->giveWay(places, bar->giveWay(places));
}

// Somebody or something that takes no orders; of enemies it shows how far they come.
void MoveController::choose(VariableController& unit) {
  touch(unit.object());
  CurrentPlayer = unit.object();
  orders->offer(false, false);
  orders->JinengShow(CurrentRole);
  if (unit.side() == "Enemy") {
    setColliders(false);
    YiDongFanWei(false, unit);
  }
  makeRoom(unit);
}

void MoveController::QuXiaoXuanZhong() {
  DestroyFrame();
  skillMnager->SkillsIntroduceInterface_Exit();
  if (CurrentPlayer) {
    if (const Ref<VariableController> unit = chosen(); unit && !unit->fallen()) {
      unit->DestroyFrame();
      cue("close", 0.5f);
      letRest(*unit);
    }
    setColliders(true);
    ScopeRangeGeZiDestory();
    CurrentPlayer = {};
  }
  bar->hide();
  orders->hide();
  looks::hide(XuanZhongKuang);
  looks::hide(details->TiShiKuang);
  manager().closeHelp();
  if (!ZhanDouJinXing) ZhanDouJieShuChuXian();
}

void MoveController::goBack() {
  if (!isKongZhi()) return;
  QuXiaoXuanZhong();
  const Ref<VariableController> unit = own_ && own_->tag() == "Player" ? own_->get<VariableController>() : nullptr;
  if (unit && unit->mayAct() && playersPhase() && ZhanDouJinXing) choosePlayerUnit(*unit, true);
}

// --- Who can be touched --------------------------------------------------------------------------------------------

void MoveController::ColliderIsTrue(const std::string& Tag) { setColliders(Tag, true); }

// While cells are shown, nobody stands in their way.
void MoveController::setColliders(bool on) {
  for (const char* tag : {"Player", "Enemy", "SceneObject"}) setColliders(tag, on);
}

void MoveController::setColliders(const std::string& tag, bool on) {
  for (const Ref<Object>& object : findTagged(tag)) {
    const Ref<BoxCollider> box = object->get<BoxCollider>();
    if (box && (tag != "SceneObject" || object->get<VariableController>())) box->enabled = on;
  }
}

// Skills on their way touch in their own time.
void MoveController::KaiQiCollider() {
  for (const Ref<BoxCollider>& box : findAll<BoxCollider>())
    if (box->object().tag() != "Skill") box->enabled = true;
}

// --- Control ------------------------------------------------------------------------------------------------------

bool MoveController::playersPhase() const {
  if (!ZhanDouJinXing) return walksOn_ && !settlement->GameOverImage->shown();
  return manager().phases > 0 && battlefield().DangQianXingDongFang;
}

bool MoveController::waitsForBlows() const {
  return isInTheAir() && Game::current().now() < landed_ + framesIn(5);
}

bool MoveController::walks() const { return CurrentPlayer && CurrentPlayer->moving(); }

bool MoveController::JiNengShiFang() const { return !findTagged("AttackGeZi").empty(); }

bool MoveController::isKongZhi() const {
  if (walks() || skillMnager->object().shown() || daoJuLan->DaoJuLanJieMian->shown() || details->detailPanel->shown())
    return false;
  if (!playersPhase()) return ZhanDouJinXing && manager().phases == 1;  // who is attacked may look around
  return !struck_ && !waitsForBlows() && !daoJuLan->awaits();  // what is used takes effect a moment later
}

bool MoveController::JueSeKongZhi() const {
  const bool aims = JiNengShiFang() || skillMnager->_skillsIntroduceInterface->shown();
  return playersPhase() && !walks() && !skillMnager->object().shown() && !aims;
}

void MoveController::HuiFuKongZhi() {
  struck_ = true;
  after(1, "HuiFuKongZhi_1");
}
void MoveController::HuiFuKongZhi_1() { struck_ = false; }

void MoveController::GuanBiKongZhi() {
  DestroyFrame();
  if (const Ref<VariableController> unit = chosen()) unit->setState(SetState::IDLE);
}

void MoveController::RestKongZhi() {
  ColliderIsTrue("Player");
  looks::hide(orders->CancelButton);
  looks::hide(orders->JiNengDialog);
}

void MoveController::Idel() {
  if (!CurrentPlayer) return;
  if (const Ref<VariableController> unit = chosen()) letRest(*unit);
  ColliderIsTrue("Player");
}

void MoveController::Await() {
  const Ref<VariableController> unit = chosen();
  if (!unit || !unit->players() || !isKongZhi()) return;
  unit->IsFire = unit->IsMove = false;
  CancelButtonClear();
  QuXiaoXuanZhong();
}

// --- The view -----------------------------------------------------------------------------------------------------

void MoveController::drag() {
  if (!openToPlayer() && !JiNengShiFang()) return;
  const Game& game = Game::current();
  const Vec2 way = game.input.pointer() - dragPoint_;  // screen places run down
  // A pixel of a screen that is 1080 of them high moves the view by one unit.
  FieldCamera::pan(*CameraPoint, Vec2{-way.x, way.y} * (1080 / pageHeight(game.screen)));
  dragPoint_ = game.input.pointer();
}

void MoveController::ConTrolCamera() {
  constexpr float speed = 20;
  const Input& input = Game::current().input;
  Vec2 way;
  if (input.held(InputKey::w)) way.y += speed;
  if (input.held(InputKey::s)) way.y -= speed;
  if (input.held(InputKey::a)) way.x -= speed;
  if (input.held(InputKey::d)) way.x += speed;
  if (!(way == Vec2{})) FieldCamera::pan(*CameraPoint, way);
}

COMPONENT(MoveController, AttackFrame, Await, CameraPoint, CheTuiButton, CheTuiJieMianText, DianJiSE, Enemy_GeZi,
          FireRange, FpsText, GameOver, backToResult, GeZi, HuiFuKongZhi_1, HuiHeQueRenKuang, JiNengLieBiao,
          JiNengLieBiao_GuanBi, KuaiSuFanHuiJiNengXuanZeJieMian, MinCamera, QuanXiang, TuiChuSE, TuiChuZhanDou,
          XuanZeCheTuiJieMianShow, XuanZhongKuang, ZhanDouJieShuChuXian, _KaiQiKongZhi, bar, barred, chance, daoJuLan,
          details, foesStep, goBack, move, orders, otherClip, rescue, settlement, skillMnager, supplies)
