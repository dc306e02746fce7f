// Passives and traits that depend on where units stand, and on whether they have moved. Each gives its bonus and takes
// it back by itself, whenever units change places.
#include "combat/field/small_effects.h"
#include "combat/triggers/rules.h"

using namespace verbs;
using namespace rules;

namespace {

// The first friend next to a unit.
Unit* beside(const Unit& unit, const Units& list) {
  for (const Ref<VariableController>& other : list) {
    if (!other || other->fallen() || other.get() == &unit) continue;
    if (distance(other->place(), unit.place()) <= grid::cell) return other.get();
  }
  return nullptr;
}

void rely(Unit& unit) {  // 依赖
  const Units& list = friends(unit);
  const auto mine = std::ranges::find_if(list, [](const auto& other) { return other && protagonist(*other); });
  if (mine == list.end()) return;
  if (distance((*mine)->place(), unit.place()) <= grid::cell) {
    if (unit.YiLaiAtk == 0) {
      unit.YiLaiAtk = partOf(unit.ATK, 0.35f);
      unit.bonuses.give(unit, {Giver::passive, 33}, {.ATK = unit.YiLaiAtk});
    }
    setStatus(unit, Status::relying, 99);
  } else if (unit.YiLaiAtk != 0) {
    unit.YiLaiAtk = 0;
    unit.bonuses.takeBack(unit, {Giver::passive, 33});
    setStatus(unit, Status::relying, 0);
  }
}

void veil(Unit& unit) {  // 浣纱之御
  each(friendsNow(unit), [&unit](Unit& other) {
    constexpr Giver silk{Giver::passive, 204};
    const bool here = distance(other.place(), unit.place()) <= 200;
    if (here == other.bonuses.has(silk)) return;
    if (!here) return other.bonuses.takeBack(other, silk);
    other.bonuses.give(other, silk, {.physicalGuard = 0.2f, .magicGuard = 0.2f});
    word(other, Word::silkVeil);
  });
  if (std::exchange(unit.HuanShaZhiYuXiaoGuoChuFa, true)) return;
  const int slot = slotOf(unit, 324);
  if (slot < 0) return;
  Bonus wider;
  wider.area[size_t(slot)] = (unit.LV > 10) + (unit.LV > 30);
  wider.reach[size_t(slot)] = unit.LV > 20;
  gain(unit, wider);
}

// 飞虎.陷阵: stronger for each foe around it.
void breakThrough(Unit& unit) {
  int around = 0;
  for (const Ref<Object>& foe : findTagged(unit.players() ? "Enemy" : "Player"))
    around += distance(foe->worldPlace(), unit.place()) <= 200;
  unit.FeiHuXianZhenShuXing = 0.08f * number(around);
  unit.bonuses.give(unit, {Giver::passive, 119}, {.damage = unit.FeiHuXianZhenShuXing});
  if (around > 0) word(unit, Word::up);
}

void fightTogether(Unit& unit) {  // 协同作战
  const bool company = beside(unit, friends(unit)) != nullptr;
  if (company == unit.XieTongZuoZhanShengXiao) return;
  unit.XieTongZuoZhanShengXiao = company;
  if (!company) return unit.bonuses.takeBack(unit, {Giver::passive, 228});
  unit.bonuses.give(unit, {Giver::passive, 228}, {.damage = 0.15f, .physicalGuard = 0.15f, .magicGuard = 0.15f});
  word(unit, Word::together);
}

void formation(Unit& unit) {  // 阵型
  unit.bonuses.takeBack(unit, {Giver::passive, 230});
  Unit* other = beside(unit, friendsNow(unit));
  if (!other) return;
  unit.bonuses.give(unit, {Giver::passive, 230}, {.damage = 0.1f, .physicalGuard = 0.25f, .magicGuard = 0.25f});
  word(*other, Word::formation);
}

void guardian(Unit& unit) {  // 守护法阵, until it falls
  unit.CurrentZhiYuan = {};
  unit._state[Status::sheltered] = 0;
  each(friends(unit), [&unit](Unit& other) {
    if (&other == &unit) return;
    if (distance(other.place(), unit.place()) > grid::cell || unit.health().CurrentHp <= 0) {
      if (!other.CurrentZhiYuan) return;
      word(other, Word::shelterGone);
      other.CurrentZhiYuan = {};
      other._state[Status::sheltered] = 0;
    } else if (!other.built() && !other.ShiFouWeiZhongLiDanWei && !other.CurrentZhiYuan) {
      word(unit, Word::sheltered);
      other.CurrentZhiYuan = unit.object();
      other._state[Status::sheltered] = 99;
    }
  });
}

// Further reach for some skills, as long as the unit has not moved. Two rules reach as far as the better one: it makes
// up the difference, and each takes back what it gave.
template <class Which>
void reach(Unit& unit, Giver giver, int cells, Which which) {
  if (!unit.IsMove) {
    if (!unit.bonuses.has(giver)) return;
    unit.bonuses.takeBack(unit, giver);
    unit.ZTATTACKRANGE = 0;
  } else if (const int more = cells - unit.ZTATTACKRANGE; more > 0) {
    Bonus bonus;
    for (size_t slot = 0; slot < bonus.reach.size(); ++slot)
      if (which(slot)) bonus.reach[slot] = more;
    unit.bonuses.give(unit, giver, bonus);
    unit.ZTATTACKRANGE = cells;
  }
}

// 移形换影: it leaves images of itself, returns to the nearest, and all of them strike.
void returnToImage(Unit& unit) {
  const std::vector<Ref<Object>> images = CanYingContrrlor::of(unit.object());
  if (images.size() >= 2) {
    const auto way = [&unit](const Ref<Object>& image) { return distance(image->worldPlace(), unit.place()); };
    grid::put(unit, (*std::ranges::min_element(images, {}, way))->worldPlace());
  }
  for (const Ref<Object>& image : images) {
    strike(unit, 8, image->worldPlace(), partOf(unit.ATK, 1.3f));
    destroy(image);
  }
}

void changeForm(Unit& unit) {
  if (std::exchange(unit.LinShiFuJiaZhuangTai[Flag::formChanged], true)) return;
  const int mind = unit.INT;
  gain(unit, {.ATK = partOf(mind, 0.5f), .INT = -mind, .DEF = partOf(mind, 0.25f), .MAC = partOf(mind, 0.25f)});
}

const TriggerRows<Occasion::placed, Kind::passive, Holder::target> everywhere({
    {33, "依赖", rely},
    {119, "飞虎.陷阵", breakThrough},
    {204, "浣纱之御", veil},
    {228, "协同作战", fightTogether},
    {230, "阵型", formation},
    {266, "守护法阵", guardian},
});

const TriggerRows<Occasion::arrived, Kind::passive, Holder::target> arrived({
    {25, "迅捷突击",
     [](Unit& u) {
       if (u.YiDongJuLi <= 2) return;
       battlefield().forgetUndo();
       status(u, Status::evasive, 1);
     }},
    {28, "瞄准",
     [](Unit& u) {
       if (u.WuQiLeiXing == "弓" || u.WuQiLeiXing == "火器")
         reach(u, {Giver::passive, 28}, 1, [&u](size_t slot) { return u.AttackRange[slot] > 2; });
     }},
    {86, "狙击模式",
     [](Unit& u) {
       if (u.WuQiLeiXing != "火器") return;
       reach(u, {Giver::passive, 86}, 2, [&u](size_t slot) {
         return u.AttackRange[slot] > 2 && SkillRecord(u.SkillTag[slot]).text("SKILLTYPE") == "火器";
       });
     }},
});

const TriggerRows<Occasion::arrived, Kind::trait, Holder::target> arrivedTraits({
    {272, "(定制)风兴",
     [](Unit& u) {  // for good
       if (u.ZTATTACKRANGE != 0) return;
       u.ZTATTACKRANGE = 1;
       Bonus bonus;
       for (size_t slot = 0; slot < bonus.reach.size(); ++slot)
         bonus.reach[slot] = u.AttackRange[slot] > 1 && SkillRecord(u.SkillTag[slot]).integer("ATFORM") == 2;
       u.bonuses.give(u, {Giver::trait, 272}, bonus);
     }},
});

const TriggerRows<Occasion::setOut, Kind::passive, Holder::target> settingOut({
    {170, "移形换影",
     [](Unit& u) {
       changeForm(u);
       createAt(u.HuoQuChiXuWuTi(Laid::afterimage), u.place())->get<CanYingContrrlor>()->BenTi = u.object();
     }},
});

const TriggerRows<Occasion::fall, Kind::passive, Holder::target> falls({{266, "守护法阵", guardian}});

const TriggerRows<Occasion::turnStart, Kind::passive, Holder::target> turnStart({
    {119, "飞虎.陷阵", breakThrough},
    {170, "移形换影",
     [](Unit& u) {
       changeForm(u);
       returnToImage(u);
     }},
});

}  // namespace
