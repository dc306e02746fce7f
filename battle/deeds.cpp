#include "battle/deeds.h"

#include <algorithm>

#include "battle/looks.h"
#include "battle/party.h"
#include "combat/unit/variable_controller.h"
#include "platform/numbers.h"
#include "platform/scene/markup.h"
#include "store/record.h"

void Deeds::onStart() {
  const bool dungeon = kind::dungeon();
  const Vec2 first = _RoleNameTextShows[0]->object().parent()->place;
  float shown = 0;
  for (int row = 0; row < 12; ++row) {
    const std::string tag = row < party::count() ? party::tag(row) : std::string();
    Text& name = *_RoleNameTextShows[size_t(row)];
    name.text = !tag.empty() ? Record(tag).text("NAME") : !dungeon && row == 11 ? "器械" : std::string();
    // Who is not there leaves no gap.
    Object& line = *name.object().parent();
    line.show(!name.text.empty());
    if (line.shown()) line.place = first - Vec2{0, line.size.y * shown++};
  }
  for (int row = 0; row < 14; ++row)
    _RoledamageTextShows[size_t(row)]->text = !dungeon || row < dungeon::partyPlaces ? "0" : "";
}

void Deeds::UpdateRoleDamageShow(int position) {
  const Battlefield& field = battlefield();
  if (position >= 0 && position < 12)
    _RoledamageTextShows[size_t(position)]->text = std::to_string(field.deeds[size_t(position)].dealt);
  _RoledamageTextShows[12]->text = std::to_string(field.allDeeds.dealt);
  _RoledamageTextShows[13]->text = std::to_string(field.allDeeds.taken);
}

std::string Deeds::causeOf(const VariableController& unit, const VariableController* by) const {
  if (by == &unit) return "反伤";  // its own blow came back
  if (by) return by->NameShow;
  if (!nobodysHand.empty()) return nobodysHand;
  for (const Status::Id ails : {Status::poisoned, Status::bleeding, Status::burning, Status::frozen})
    if (unit.has(ails)) return std::string(statusTable[ails].name);
  return "其他";
}

void Deeds::hurt(const VariableController& unit, int damage, const VariableController* by) {
  if (!unit.IfPlayerHero || size_t(unit.WeiZhi) >= suffered_.size()) return;
  int& sum = suffered_[size_t(unit.WeiZhi)][causeOf(unit, by)];
  sum = saturatingAdd(sum, damage);
  tell(size_t(unit.WeiZhi));
}

// The worst three, after the last one of all.
void Deeds::tell(size_t position) {
  std::vector<std::pair<std::string, int>> worst(suffered_[position].begin(), suffered_[position].end());
  std::ranges::stable_sort(worst, std::greater(), &std::pair<std::string, int>::second);
  std::string& text = sufferedTexts[position]->text;
  text = fellTo_[position];
  for (size_t k = 0; k < worst.size() && k < 3; ++k)
    text += (text.empty() ? "" : "  ") + worst[k].first + " " + std::to_string(worst[k].second);
}

void Deeds::fell(const VariableController& unit, const VariableController* by) {
  if (unit.ShiFouWeiZhaoHuanDanWei) return;
  const std::string cause = causeOf(unit, by);
  // Soldiers of both sides share their names.
  const std::string whose = !by || by->ShiFouWeiZhongLiDanWei ? "" : by->players() ? "我军" : "敌军";
  const std::string how = by && by != &unit ? "被" + whose + cause + (unit.built() ? "击毁" : "击倒") : "倒于" + cause;
  lastFell_ = unit.NameShow + how;
  if (unit.health()._ifPalyerBoss) leaderFell_ = lastFell_;
  if (unit.IfPlayerHero && size_t(unit.WeiZhi) < fellTo_.size()) {
    fellTo_[size_t(unit.WeiZhi)] = colored("red", how);
    tell(size_t(unit.WeiZhi));
  }
  fallen_.push_back(colored("#9fd4f2", "我军" + unit.NameShow) + how);
  constexpr size_t most = 6;  // lines
  const size_t told = fallen_.size() > most ? most - 1 : fallen_.size();
  std::vector<std::string> lines(fallen_.begin(), fallen_.begin() + std::ptrdiff_t(told));
  if (told < fallen_.size()) lines.push_back("还有" + std::to_string(fallen_.size() - told) + "个倒下");
  constexpr float below = 300;  // the small map, or a panel that gives way
  looks::giveWay(looks::plate(*fallen, lines), {unit.place()}, {{1, 1}, {28, below}}, {{-1, 1}, {28, below}});
  if (battlefield().DangQianXingDongFang) keepFallen();
}

void Deeds::forgetFallen() {
  fallen_.clear();
  cancel("hideFallen");
  hideFallen();
}

void Deeds::hideFallen() { fallen->object().parent()->hide(); }

void Deeds::keepFallen() {
  cancel("hideFallen");
  after(10, "hideFallen");
}

COMPONENT(Deeds, _RoleNameTextShows, _RoledamageTextShows, fallen, hideFallen, sufferedTexts)
