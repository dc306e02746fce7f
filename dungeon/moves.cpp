// The party's way over a floor.
#include <algorithm>

#include "dungeon/battles.h"
#include "dungeon/dig.h"
#include "dungeon/events/manager.h"
#include "dungeon/manage.h"
#include "hub/event.h"
#include "hub/price.h"
#include "hub/remark.h"
#include "hub/tell_once.h"
#include "platform/animation.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "platform/log.h"
#include "platform/scene/markup.h"
#include "store/bands.h"
#include "store/battle.h"
#include "store/dungeon.h"
#include "store/player_name.h"
#include "store/record.h"

namespace {

using namespace dungeon;

// What is heard when a cell is looked at.
constexpr std::pair<std::string_view, std::string_view> soundsOf[] = {
    {types::fight, "danger"},  {types::boss, "danger"}, {types::itemShop, "shopbell"}, {types::gearShop, "shopbell"},
    {types::camp, "campfire"}, {types::hero, "event"},  {types::event, "event"},       {types::recovery, "event"},
    {types::altar, "event"},   {types::chest, "event"}, {types::rubble, "forge"},      {types::digSite, "forge"},
    {"挖掘点A", "forge"}};

constexpr const char* inTheWay = "<color=red>存在障碍无法移动!</color>";

bool isBarred(std::string_view type) { return type == types::rubble || type == types::rock; }
bool isFight(std::string_view type) { return type == types::fight || type == types::boss; }
bool isBeside(const Cell& cell, int other) {
  return firstSlot(4, [&](int direction) { return cell.neighbour(direction) == other; }) >= 0;
}

std::string number(int value) { return std::to_string(value); }

}  // namespace

// --- A press on a cell --------------------------------------------------------------------------------------------

void DiLaoManage::XuanZeJieDian(int jiediantag) {
  if (!KeCaoZuoKaiGuan) return;
  tellsOfDigging_ = false;
  const bool again = jiediantag == ShangCeXuanZeTag;
  tellOf(jiediantag);
  const Cell here{partyCell()}, there{jiediantag};
  if (!isBeside(here, jiediantag)) {
    if (jiediantag == here.number) return mark(jiediantag, "<color=green>你所在的位置!</color>");
    mark(jiediantag, "<color=red>无法移动到此处!</color>");
    if (there.type() == types::blank || there.knowledge() != revealed) cue("refuse");
    return;
  }
  if (again) return go(jiediantag);
  const bool barred = there.knowledge() == revealed && isBarred(there.type().get());
  const std::string hint = barred ? inTheWay : "<color=green>再次点击移动到此处!</color>";
  mark(jiediantag, hint);
  if (supplies() >= 0) return;
  Game::current().pointer.warn();
  remark(*QueRenYiDongTextXianShi[Ahead::hint], hint + "\n<color=red>补给耗尽，再走一步就得回家！</color>",
         [] { return supplies() < 0; });
}

// What the party knows of it.
void DiLaoManage::tellOf(int place) {
  const Cell cell{place};
  const std::string type = cell.type();
  if (cell.knowledge() != revealed) return preview("未知地点", cell.visit(), "");
  if (isFight(type)) {
    const bool boss = !cell.boss().empty();
    preview(boss ? "<color=red>Boss战斗</color>" : "<color=red>战斗</color>",
            (boss ? Record(cell.boss().get()).text("NAME") : "未知敌人") + " Lv:" + number(cell.level()), "");
  } else if (type == types::rubble || type == types::digSite) {
    preview(type, "<color=green>可挖掘清除此处</color>", "");
  } else if (type == "挖掘点A") {
    preview(type, "<color=red>无法通行,无法挖掘</color>", "");
  } else {
    preview(type, cell.visit(), "");
  }
  if (place == ShangCeXuanZeTag) return;
  for (const auto& [of, sound] : soundsOf)
    if (of == type) cue(sound);
}

void DiLaoManage::preview(const std::string& title, const std::string& detail, const std::string& hint) {
  QueRenYiDongTextXianShi[Ahead::type]->set(title);
  QueRenYiDongTextXianShi[Ahead::detail]->set(detail);
  QueRenYiDongTextXianShi[Ahead::hint]->set(hint);
}

void DiLaoManage::mark(int cell, const std::string& hint) {
  ShangCeXuanZeTag = cell;
  QueRenYiDongTextXianShi[Ahead::hint]->set(hint);
  if (!QueRenYiDongXianShi || diLaoGeZis.size() <= static_cast<size_t>(cell)) return;
  QueRenYiDongXianShi->setWorldPlace(diLaoGeZis[static_cast<size_t>(cell)]->object().worldPlace());
  QueRenYiDongXianShi->show();
}

void DiLaoManage::unmark() {
  ShangCeXuanZeTag = nowhere;
  if (QueRenYiDongXianShi) QueRenYiDongXianShi->hide();
}

// --- A step -------------------------------------------------------------------------------------------------------

void DiLaoManage::go(int place) {
  const Cell cell{place};
  unmark();
  DangQianJieDianTag = place;
  if (supplies() < 0) return QiangZhiJieShu(3);
  if (isBarred(cell.type().get())) {
    cue("refuse");
    return mark(place, inTheWay);
  }
  if (isFight(cell.type().get())) {
    payStep();
    return walk(place, "ZhanDouJieDian");
  }
  partyCell() = place;
  cell.visit() = visited;
  payStep();
  warnOfSupplies();
  walk(place, "UpdateXianShi");
}

void DiLaoManage::payStep() {
  RenShu = partySize();
  const int price = saturatingAdd(RenShu, extraSupplies());
  supplies() -= price;
  stepPaid->set("-" + number(price));
  stepPaid->sibling<Animator>()->play("pay");
}

void DiLaoManage::warnOfSupplies() {
  const SavedInt warned("DiLaoBuJiTiShi");
  warned = supplies() <= 9 && warned == 0;
  if (warned == 0) return;
  tell("补给快消耗完了.请注意!");
  cue("refuse");
}

void DiLaoManage::walk(int cell, std::string_view then) {
  halt();
  cue("steps");
  KeCaoZuoKaiGuan = false;
  for (const Ref<Object>& button : ShangDianAnNiu)
    if (button) button->hide();
  token->play("walk");
  constexpr float speed = 3;
  const Vec2 there = diLaoGeZis.at(static_cast<size_t>(cell))->object().worldPlace();
  setOut(distance(WanJiaXianShi->worldPlace(), there) / speed, then);
  WanJiaXianShi->moveAt(speed, there);
}

// --- Somewhere ----------------------------------------------------------------------------------------------------

void DiLaoManage::UpdateXianShi() {
  if (WanJiaXianShi && !diLaoGeZis.empty()) {
    WanJiaXianShi->stopMoving();
    WanJiaXianShi->setWorldPlace(diLaoGeZis.at(static_cast<size_t>(int{partyCell()}))->object().worldPlace());
  }
  if (token) token->play("rest");
  unmark();
  tellsOfDigging_ = false;
  KeCaoZuoKaiGuan = true;
  takeResult();
  DuQuDangQianJieDianShuJu();
  welcome();
}

void DiLaoManage::welcome() {
  if (TiShiKuang && TiShiKuang->shown()) return;  // one paper after the other
  tellOnce(SavedInt("DiLAoDiTuJieMianTiShi"), TiShiJieMian);
}

// After a battle that was won the party goes to where it was fought. The result counts once.
void DiLaoManage::takeResult() {
  const bool won = battle::result() == battle::won;
  if (won || battle::result() == battle::lost) {
    Event::unanswered() = "";  // what was owed is paid
  } else {
    DiLaoShiJianGuanLi::callOffFight();
  }
  battle::result() = "战斗结束";
  lastFight() = won ? victory : defeat;
  if (!won) return;
  const Cell fought{battle::dungeonCell()};
  diary::note("战斗胜利,移动到目标位置:" + number(fought.number));
  const bool boss = fought.type() == types::boss;
  if (boss) BossJiBai();
  kind::word() = kinds::none;
  partyCell() = fought.number;
  fought.visit() = visited;
  if (!boss) fought.type() = types::blank;
  if (open() == 1) walk(fought.number, "UpdateXianShi");  // after the last boss nobody waits for that
}

void DiLaoManage::DuQuDangQianJieDianShuJu() {
  lookAround();
  ShiJianChuFa();
  showFloor();
}

void DiLaoManage::ShiJianChuFa() {
  if (diLaoShiJianGuanLi) diLaoShiJianGuanLi->ShiJian_ZiDongChuFa();
}

void DiLaoManage::onSaveChange() {
  if (open() == 1 && object().active()) showFloor();
}

void DiLaoManage::showFloor() {
  for (size_t place = 0; place < diLaoGeZis.size(); ++place) {
    DiLaoGeZi& shown = *diLaoGeZis[place];
    const Cell cell{static_cast<int>(place)};
    shown.GeZiTag = cell.number;
    shown.diLaoManage = *this;
    shown.JieDianShuJuDuQu();
    if (cell.knowledge() == revealed || cell.visit() == visited) shown.XianShiJieDianTuPian();
    if (shown.near)
      shown.near->show(KeCaoZuoKaiGuan && isBeside(cell, partyCell()) && !isBarred(cell.type().get()));
  }
  const std::string& type = Cell{partyCell()}.type();
  const bool offered = KeCaoZuoKaiGuan && offer(type);
  shine(*search, type == types::digSite && digTools() > 0);
  if (KeCaoZuoKaiGuan && ShangCeXuanZeTag == nowhere && !tellsOfDigging_) {
    if (type == types::digSite) {
      preview(type, "这里也许埋着东西，点“调查此处”。", "要用一件挖掘工具。");
    } else {
      preview(offered ? type : "", "", "");
    }
  }
  WanJiaXinXiShuaXinXianShi();
}

bool DiLaoManage::offer(std::string_view type) {
  bool any = false;
  for (const Ref<Object>& button : ShangDianAnNiu) {
    if (!button) continue;
    button->show(button->tag() == type);
    any |= button->shown();
  }
  return any;
}

void DiLaoManage::ShangDianJieDian_DaoJu() { offer(types::itemShop); }
void DiLaoManage::ShangDianJieDian_ZhuangBei() { offer(types::gearShop); }

void DiLaoManage::ZhanDouJieDian() { fight(DangQianJieDianTag); }

// --- What the player sees of the run ------------------------------------------------------------------------------

void DiLaoManage::WanJiaXinXiShuaXinXianShi() {
  RenShu = partySize();
  suppliesCap() = floor() * 5 + RenShu * 25 + 75;
  if (supplies() > suppliesCap()) supplies() = suppliesCap();
  WanJiaTouXiang->picture =
      Game::current().pictures.find("TouXiang/" + playerPicture().get(), "TouXiang/Null");
  const auto level = [](std::string_view boon, int each) {
    return number(saturatingAdd(0, int64_t{SavedInt(boon)} * each));
  };
  const std::array<std::string, 11> lines = {playerName().get() + "的队伍(" + number(RenShu) + ")人",
                                             number(dungeon::floor()) + "/" + number(lastFloor()),
                                             number(coins()) + "币",
                                             level(boons::damage, 5) + "%",
                                             level(boons::health, 10) + "%",
                                             level(boons::luck, 2) + "%",
                                             level(boons::purse, 10) + "%",
                                             level(boons::learning, 15) + "%",
                                             "补给" + number(supplies()) + "/" + number(suppliesCap()),
                                             level(boons::mana, 20),
                                             level(boons::toughness, 5) + "%"};
  for (size_t k = 0; k < lines.size(); ++k) WanJiaXinXiText[k]->set(lines[k]);
  BuJiShuSlider->setValue(ratio(supplies(), suppliesCap()));
  stepCost->set("每步" + number(saturatingAdd(RenShu, extraSupplies())));
  constexpr std::array<std::string_view, 5> colors = {"white", "green", "blue", "yellow", "red"};
  if (const size_t rank = difficultyRank(); rank < colors.size())
    NanDuXinXi->set(colored(colors[rank], difficulties[rank]));
}

// --- Digging ------------------------------------------------------------------------------------------------------

void DiLaoManage::XuanZeWaJue() {
  const int tools = digTools();
  QueRenWanJueJieMianText[Digging::title]->set(tools < 1 ? "挖掘工具不足" : "确认挖掘方向");
  QueRenWanJueJieMianText[Digging::tools]->set(colored(tools < 1 ? "red" : "green", number(tools)));
  const Cell here{partyCell()};
  for (int direction = 0; direction < 4; ++direction) {
    Button& button = *QueRenWaJueAnNiu[size_t(direction)];
    const int beside = here.neighbour(direction);
    button.interactable = tools >= 1;
    shine(button, tools >= 1 && beside != nowhere && isBarred(Cell{beside}.type().get()));
  }
}

void DiLaoManage::WaJue(const std::string& FangXiang) {
  constexpr std::array<std::string_view, 4> words = {"上", "下", "左", "右"};
  const auto word = std::ranges::find(words, FangXiang);
  const Cell here{partyCell()};
  const int target = word == words.end() ? here.number : int{here.neighbour(static_cast<int>(word - words.begin()))};
  const Dug dug = dig(target);
  cue(dug.done ? "dig" : "refuse");
  lookAround();
  showFloor();
  preview(dug.title, dug.detail, "");
  if (target != nowhere) mark(target, dug.hint);
  ShangCeXuanZeTag = nowhere;  // the next press only tells what is there now
  tellsOfDigging_ = true;
}
