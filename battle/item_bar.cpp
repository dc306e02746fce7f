#include "battle/item_bar.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "battle/floating_text.h"
#include "battle/looks.h"
#include "battle/move_controller.h"
#include "battle/orders.h"
#include "battle/unit_bar.h"
#include "combat/dry_run.h"
#include "combat/skill/spawn.h"
#include "combat/verbs.h"
#include "inventory/looks.h"
#include "platform/game.h"
#include "store/account.h"
#include "store/bands.h"
#include "store/dungeon.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/warehouse.h"

namespace {

constexpr size_t rows = 8;  // of a column

bool throwable(const std::string& tag) { return ItemRecord(tag).kind() == "投掷"; }
int skillOf(const ItemRecord& thrown) { return thrown.name() == "飞镖" ? 32 : 297; }
// Where in the bag they lie: as at the start, or wherever such a thing was found again; -1 for nowhere.
int cellOf(const std::string& tag, int cell) {
  const auto holds = [&tag](int each) { return dungeon::bagTag(each) == tag; };
  return holds(cell) ? cell : firstSlot(bag::capacity(), holds);
}
int stock(const std::string& tag, int cell) {
  if (!kind::dungeon()) return ItemRecord(tag).owned();
  const int here = cellOf(tag, cell);
  return here < 0 ? 0 : int{dungeon::bagCount(here)};
}

}  // namespace

void DaoJuLan::onStart() {
  if (kind::dungeon()) {
    for (int cell = 0; cell < bag::capacity(); ++cell) {
      const std::string tag = dungeon::bagTag(cell);
      const std::string& type = ItemRecord(tag).kind();
      if ((type == "消耗品" || type == "投掷") && stock(tag, cell) > 0) add(tag, cell);
    }
  } else {
    for (const std::string& tag : DaoJuKu)
      if (stock(tag, 0) > 0) add(tag, 0);
  }
}

void DaoJuLan::add(const std::string& tag, int cell) {
  const Ref<Object>& column = FuWuTi[std::min(entries_.size() / rows, FuWuTi.size() - 1)];
  DrugScript& line =
      *create(entry->object(), column, {172, -78 * static_cast<float>(entries_.size()) - 50})->get<DrugScript>();
  line.daoJuLan = *this;
  line.WuPinTag = tag;
  line.CangKuTag = cell;
  line.UpdateShow();
  entries_.push_back(line);
}

void DaoJuLan::DaKai() {
  MoveController& move = *moveController;
  if (!move.openToPlayer()) return;
  CurrentPlayer = move.CurrentPlayer;
  const Ref<VariableController> unit = move.chosen();
  if (!unit || !unit->IsFire || !unit->players()) return;
  cue("battle/bag", 2);
  move.orders->withdraw();
  looks::hide(move.bar->ShowImage);
  looks::show(DaoJuLanExitButton);
  XianShiWuPin();
}

void DaoJuLan::XianShiWuPin() {
  for (const Ref<DrugScript>& line : entries_) line->UpdateShow();
  looks::show(nothing, entries_.empty());
  looks::show(DaoJuLanJieMian);
  if (DaoJuLanScrollRect) {
    const float lines = static_cast<float>(std::min(entries_.size(), rows));
    looks::fitList(*DaoJuLanJieMian, DaoJuLanScrollRect->object(),
                   {entries_.size() > rows ? 712.0f : 360.0f, 78 * lines + 14});
    DaoJuLanScrollRect->toTop();
  }
  moveController->GuanBiKongZhi();
}

void DaoJuLan::ConfirmationBox_Open(const std::string& CurrentDurgTag, int CangKuTag) {
  _CurrentDurg = CurrentDurgTag;
  DangQianCangKuGeZiTag = CangKuTag;
  const ItemRecord item(_CurrentDurg);
  const auto stronger = [&item](const char* field) {
    return partOf(item.integer(field), account::talent("YaoShuiYouHua") + 1);
  };
  HpHuiFuLiang = stronger("DURGHP");
  MpHuiFuLiang = stronger("DURGMP");
  cue("battle/aim", 2);
  looks::show(DAoJuXinXiJieMian);
  DAoJuXinXiJieMianText[Told::name]->text = item.name();
  DAoJuXinXiJieMianText[Told::effect]->text =
      "效果:" + item.description() + "\r\n确认使用<color=green>" + item.name() + "</color>吗？";
  DAoJuXinXiJieMianText[Told::amounts]->text =
      "Hp+" + std::to_string(HpHuiFuLiang) + ",Mp+" + std::to_string(MpHuiFuLiang);
  looks::hide(DaoJuLanExitButton);
}

void DaoJuLan::ShiYongFanWei() {
  cue("battle/aim", 2);
  looks::hide(DaoJuLanJieMian);
  looks::hide(DAoJuXinXiJieMian);
  ShengChengShiYongKuang();
}

void DaoJuLan::ShengChengShiYongKuang() {
  MoveController& move = *moveController;
  if (!CurrentPlayer || stock(_CurrentDurg, DangQianCangKuGeZiTag) < 1) return GuanBi();
  move.CurrentPlayer = CurrentPlayer;
  move.CureatFireRangeGeZi("道具", std::max(1, ItemRecord(_CurrentDurg).integer("JuLi")));
}

bool DaoJuLan::throws() const { return throwable(_CurrentDurg); }

bool DaoJuLan::strikes(Vec2 cell) const {
  const SkillAnimation& shot =
      *battlefield().jiNengGuanLi.HuoQu(skillOf(ItemRecord(_CurrentDurg)))->get<SkillAnimation>();
  const float reach = std::max(shot.width, shot.widthAlone) / 2;
  return std::ranges::any_of(unitsOf("Enemy"), [&](const Ref<VariableController>& foe) {
    const Vec2 way = foe->place() - cell;
    return foe->seen() && std::abs(way.x) <= reach && std::abs(way.y) <= reach;
  });
}

void DaoJuLan::UsePROP(PlayerHealth& MuBiaoHealth, const Ref<Object>& MuBiaoPoint) {
  MoveController& move = *moveController;
  mubiaoHealth = MuBiaoHealth;
  mubiaoPoint = MuBiaoPoint->worldPlace();
  VariableController& user = *CurrentPlayer->get<VariableController>();
  if (!user.IsFire) return;
  user.HuiFuDaoJu();
  user.IsFire = false;
  move.CancelButtonClear();
  if (const Ref<Object> text = Game::current().scenes.findTemplate("word"))
    createAt(text, user.place())
        ->get<DamageShow>()
        ->WenZiXianShi("使用了" + ItemRecord(_CurrentDurg).name(), throwable(_CurrentDurg) ? 1 : 0);
  useUp();
  move.QuXiaoXuanZhong();
  after(0.5f, "ZhiXingCaoZuo");
}

void DaoJuLan::useUp() const {
  if (kind::dungeon()) {
    bag::take(cellOf(_CurrentDurg, DangQianCangKuGeZiTag), 1);
  } else {
    ItemRecord(_CurrentDurg).owned() -= 1;
  }
}

void DaoJuLan::ZhiXingCaoZuo() {
  MoveController& move = *moveController;
  const ItemRecord item(_CurrentDurg);
  const Ref<VariableController> user = CurrentPlayer ? CurrentPlayer->get<VariableController>() : nullptr;
  const bool thrown = throws();
  if (thrown && user) {
    move.ColliderIsTrue("Enemy");
    move.ColliderIsTrue("Player");
    const int power = rng().below(item.integer("ShangHai_Min"), item.integer("ShangHai_Max"));
    SkillAnimation& shot =
        spawnStrike(skillOf(item),
                    {.at = mubiaoPoint, .power = power, .by = user.get(), .caster = user.get(), .plain = false});
    shot.FirePoint = user->object();
  }
  if (thrown || !mubiaoHealth || mubiaoHealth->CurrentHp <= 0) return;
  VariableController& unit = mubiaoHealth->unit();
  drink(unit);
  cue("battle/treat");
  move.bar->InformationShowUpdate(unit.object());
}

void DaoJuLan::drink(VariableController& unit) const {
  const ItemRecord item(_CurrentDurg);
  PlayerHealth& body = unit.health();
  verbs::heal(
      unit, HpHuiFuLiang + whole(static_cast<float>(item.integer("DURGBFBHP")) / 100 * static_cast<float>(body.MaxHp)));
  verbs::mana(
      unit, MpHuiFuLiang + whole(static_cast<float>(item.integer("DURGBFBMP")) / 100 * static_cast<float>(body.MaxMp)));
  // In a dungeon a unit's number is its place in the party, not in the roster.
  if (const int vigour = item.integer("DURGTiLi");
      vigour > 0 && !kind::dungeon() && unit.players() && unit.RoalTags != VariableController::nobody) {
    const SavedInt stamina = roster::Member(unit.RoalTags).stamina();
    stamina = std::min(100, saturatingAdd(stamina, vigour));
    verbs::setStatus(unit, Status::exhausted, 0);
  }
  // Rations feed the whole party.
  if (const int food = item.integer("BuJi"); food > 0 && kind::dungeon())
    dungeon::supplies() = std::min<int>(dungeon::suppliesCap(), dungeon::supplies() + food);
  const float more = kind::dungeon() ? account::talent("JingYanYaoShuiShengJi") : 0;  // as between the fights
  unit.EXP = saturatingAdd(unit.EXP, partOf(item.integer("DURGEXP"), more + 1));
  unit.ExpUp();
  const std::string& cure = item.text("ZhuangTai");
  if (cure == "所有状态") {
    verbs::cleanse(unit, item.integer("ZhuangTaiCengShu"));
    verbs::word(unit, Word::ailmentsGone);
  } else if (cure == "再动") {
    body.MaxHp -= partOf(body.MaxHp, 0.08f);
    body.CurrentHp = std::min(body.CurrentHp, body.MaxHp);
    verbs::ready(unit);
    verbs::word(unit, Word::actsAgain);
  }
}

// Every rule has its say: machines can't be healed. Foes get nothing, unless they were only turned against the player.
bool DaoJuLan::helps(const VariableController& unit) const {
  const auto& effects = unit.LinShiFuJiaZhuangTai;
  if (!unit.players() && !effects[Flag::sideChanged] && !effects[Flag::charmedAway]) return false;
  if (ItemRecord(_CurrentDurg).text("ZhuangTai") == "再动") return unit.players() && !verbs::isReady(unit);
  const DryRun dry;
  VariableController& copy = dry.copyOf(unit);
  // In a campaign, nobody rises further; a dungeon may still raise the limit.
  const bool learns = kind::dungeon() || unit.canRise();
  const auto condition = [&copy, learns] {
    const int vigour = kind::dungeon() ? dungeon::supplies() : roster::Member(copy.RoalTags).stamina();
    const int experience = learns ? copy.EXP : 0;
    return std::tuple(copy.health().CurrentHp, copy.health().CurrentMp, copy._state, copy.LV, experience, vigour);
  };
  const auto before = condition();
  drink(copy);
  return condition() != before;
}

void DaoJuLan::GuanBi() {
  looks::hide(DAoJuXinXiJieMian);
  looks::show(DaoJuLanExitButton);
  if (DaoJuLanJieMian && DaoJuLanJieMian->shown()) return;
  exit();
}

void DaoJuLan::exit() {
  looks::hide(DaoJuLanJieMian);
  looks::hide(DAoJuXinXiJieMian);
  MoveController& move = *moveController;
  if (!move.ZhanDouJinXing || !battlefield().DangQianXingDongFang) return;
  move.backToOrders();
}

void DrugScript::DaoJuXuanZe() { daoJuLan->ConfirmationBox_Open(WuPinTag, CangKuTag); }

int DrugScript::left() const { return std::max(0, stock(WuPinTag, CangKuTag)); }

void DrugScript::UpdateShow() {
  object().show();
  const std::string& name = ItemRecord(WuPinTag).name();
  NameText->text = name;
  ShuLiangText->text = std::to_string(left());
  XuanZeButton->interactable = left() > 0;
  sprite->picture = thingPicture(name);
}

COMPONENT(DaoJuLan, DAoJuXinXiJieMian, DAoJuXinXiJieMianText, DaKai, DaoJuLanExitButton, DaoJuLanJieMian,
          DaoJuLanScrollRect, FuWuTi, GuanBi, ShiYongFanWei, ZhiXingCaoZuo, entry, exit, moveController, nothing)
COMPONENT(DrugScript, DaoJuXuanZe, NameText, ShuLiangText, XuanZeButton, sprite)
