#include "battle/orders.h"

#include <algorithm>

#include "battle/looks.h"
#include "battle/party.h"
#include "combat/unit/variable_controller.h"
#include "inventory/looks.h"
#include "platform/cue.h"
#include "platform/scene/layout.h"
#include "store/record.h"

namespace {

// Where the offers stand, from the right edge. The corner is free while orders are given.
constexpr float besideTheRound = 304, inTheCorner = 28;

}  // namespace

// 0 strike, 1 skills, 2 tactics, 4 things, 5 wait; 6 to 9 lie over what cannot be used any more.
void Orders::JinengShow(const Ref<Object>& chosen) {
  if (!chosen) return looks::hide(JiNengDialog);
  looks::show(JiNengDialog);
  cue("click", 0.5f);
  const VariableController& unit = *chosen->get<VariableController>();
  const auto usable = [this](size_t child, bool on) {
    if (const Ref<Button> button = JiNengDialogChild[child] ? JiNengDialogChild[child]->get<Button>() : nullptr)
      button->interactable = on;
  };
  const bool own = unit.players() && unit.health().CurrentHp > 0;
  const bool strategist = unit.WeiZhi == party::strategist;
  for (const size_t child : {3, 6, 7, 8, 9}) looks::hide(JiNengDialogChild[child]);
  for (const size_t child : {0, 1, 2, 4, 5}) looks::show(JiNengDialogChild[child], own);
  looks::show(back, !own);
  if (own) {
    looks::show(JiNengDialogChild[1], !strategist);
    looks::show(JiNengDialogChild[2], strategist);
    usable(0, unit.IsFire && unit.SkillTag[0] != 0);
    for (const size_t child : {1, 2, 4}) usable(child, unit.IsFire);
    for (const size_t child : {6, 7, 8, 9}) looks::show(JiNengDialogChild[child], !unit.IsFire);
    for (const size_t child : {10, 11, 12, 13}) {
      if (const Ref<Text> label = JiNengDialogChild[child] ? JiNengDialogChild[child]->get<Text>() : nullptr)
        label->color = unit.IsFire ? Color{255, 255, 255, 255} : Color{128, 128, 128, 255};
    }
  }
  for (const Ref<Object>& icon : JiNengWuQiTuBiao) looks::hide(icon);
  looks::show(JiNengWuQiTuBiao[weaponIcon(GearRecord(unit.Weapontag).type())], own);
}

void Orders::offer(bool things, bool talk) {
  looks::show(ShiQuWuPinButton, things);
  looks::show(QuanXiangButton, talk);
}

void Orders::say(const std::vector<std::string>& hint) {
  looks::plate(*strikeHint, hint);
  std::vector<Vec2> cells;
  for (const char* tag : {"AttackGeZi", "ScopeRangeGeZi"})
    for (const Ref<Object>& cell : findTagged(tag)) cells.push_back(cell->worldPlace());
  looks::giveWay(*strikeAgain, cells, {{0, -1}, {0, 36}}, {{0, 1}, {0, 104}});
}

void Orders::giveWay(const std::vector<Vec2>& places, bool free) {
  const looks::Berth usual{{1, -1}, {28, 28}}, left{{-1, -1}, {28, 28}};
  looks::giveWay(*JiNengDialog, places, usual, free ? left : usual);
  const auto hidden = [&] {
    return std::ranges::count_if(places, [this](Vec2 place) {
      const auto hides = [&](const Ref<Object>& button) { return button->shown() && looks::hides(*button, place); };
      return hides(ShiQuWuPinButton) || hides(QuanXiangButton) || hides(CancelButton);
    });
  };
  layOffers(besideTheRound);
  const auto here = hidden();
  if (here == 0) return;
  layOffers(inTheCorner);
  if (hidden() >= here) layOffers(besideTheRound);
}

void Orders::layOffers(float fromTheRight) {
  offers->layout->at.x = fromTheRight;
  layOut(*offers->parent(), *offers);
}

void Orders::withdraw() {
  looks::hide(JiNengDialog);
  offer(false, false);
}

void Orders::hide() {
  withdraw();
  looks::hide(strikeAgain);
  layOffers(besideTheRound);
}

COMPONENT(Orders, CancelButton, HuiHeAnNiu, JiNengDialog, JiNengDialogChild, JiNengWuQiTuBiao, QuanXiangButton,
          ShiQuWuPinButton, back, offers, strikeAgain, strikeHint)
