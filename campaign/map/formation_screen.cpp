#include "campaign/map/formation_screen.h"

#include <array>

#include "campaign/map/formation.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "combat/attributes/calculator.h"
#include "hub/scene_b.h"
#include "hub/tell_once.h"
#include "inventory/looks.h"
#include "platform/animation.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "roster/portraits.h"
#include "store/battle.h"
#include "store/cells.h"
#include "store/roster.h"
#include "store/run.h"

using Hero = roster::Member;

namespace {

bool inArena() { return SavedText("XuanZeLeiXing") == "斗技场"; }
bool alone() { return inArena() || kind::duel(); }
bool tired(int place) { return Hero(place).action() == roster::acted; }
Color themeColor(const char* name) { return Game::current().theme.color(name); }

}  // namespace

// --- The roster ---------------------------------------------------------------------------------------------------

void HeroButton::introduce(int place) {
  const Hero member(place);
  NameTag = member.tag();
  JueSeHaoMa = place;
  Nametext->set(member.record().text("NAME"));
  DengJiText->set("Lv" + std::to_string(member.level()));
  TouXiang->picture = portraitOf(NameTag);
  JueSeTiLi->show(run::rule(run::rules::stamina) == 1);
  JueSeTiLiText->set(std::to_string(member.stamina()));
  JueSeTiLiText->color = themeColor(member.stamina() > 70 ? "good" : member.stamina() > 30 ? "gold" : "bad");
}

void HeroButton::fill(int place) {
  introduce(place);
  TongShuaiText->set(std::to_string(Hero(place).record().integer("TSD")));
  const bool rests = tired(place), stands = formation::positionOf(place) >= 0;
  object().get<Button>()->interactable = !rests || stands;
  const bool watches = kind::duel() && !stands;
  ChuZhanWeiZhi->set(stands ? "已出战" : watches ? "观战" : rests ? "已行动" : "可出战");
  ChuZhanWeiZhi->color = themeColor(stands ? "gold" : watches ? "text-soft" : rests ? "bad" : "good");
}

void HeroButton::XuanZhongJueSeButton() {
  armyScript->CurrentRole = NameTag;
  armyScript->CurrentJueSeHaoMa = JueSeHaoMa;
  armyScript->XuanZhongKuang->place = object().place;
  cue("select");
  armyScript->RoleButton();
}

void HeroButton::tap() {
  if (armyScript->CurrentJueSeHaoMa == JueSeHaoMa && armyScript->join()) return;
  XuanZhongJueSeButton();
}

// --- The chosen member --------------------------------------------------------------------------------------------

void ArmyScript::onStart() { choose(kind::duel() ? int{battle::duellist()} : 0); }

void ArmyScript::choose(int place) {
  CurrentJueSeHaoMa = place;
  CurrentRole = place == 0 ? std::string(roster::protagonist) : Hero(place).tag().get();
  markChosen();
  RoleButton();
}

void ArmyScript::markChosen() {
  for (const Ref<HeroButton>& button : js)
    if (button->JueSeHaoMa == CurrentJueSeHaoMa && XuanZhongKuang) XuanZhongKuang->place = button->object().place;
}

void ArmyScript::RoleButton() {
  const std::string& name = Record(CurrentRole).text("NAME");
  WenXunText->set(kind::duel()   ? "刺客冲着" + Hero(battle::duellist()).record().text("NAME") + "来。\n谁也替不了。"
                  : name.empty() ? "需要进行队伍编成吗?"
                                 : "要将" + name + "调到何处?");
  XiaZhenAnNiu->object().show(!kind::duel() && formation::positionOf(CurrentJueSeHaoMa) >= 0);
  tellMember();
}

void ArmyScript::tellMember() {
  const int place = CurrentJueSeHaoMa;
  const Record who(CurrentRole);
  JueSeShuXingGuanLi numbers;
  numbers.HuoQuZuiDaZhaungTai(place);
  TouXiang->picture = portraitOf(CurrentRole);
  NameText->set(numbers.JS_Name);
  JueSeHaoMaText->set("编号:" + std::to_string(place));
  ZhiYeText->set(numbers.trade());

  const int points = formation::pointsOf(place);
  const std::string lines[] = {std::to_string(numbers.JS_MHP), std::to_string(numbers.JS_MMP), std::to_string(numbers.JS_ATK),
                               std::to_string(numbers.JS_INT), std::to_string(numbers.JS_DEF), std::to_string(numbers.JS_MAC),
                               numbers.JS_JiNengName[0],       numbers.JS_JiNengName[1],       "",
                               std::to_string(points),         std::to_string(numbers.JS_TongShuaiDian),
                               std::to_string(numbers.JS_LV)};
  for (size_t k = 0; k < ShuXingText.size(); ++k) ShuXingText[k]->set(lines[k]);
  const auto part = [&](const char* attribute, float most) { return static_cast<float>(who.integer(attribute)) / most; };
  const float bars[] = {part("MHP", 255), static_cast<float>(numbers.JS_MMP) / 350, part("ATK", 100), part("INT", 100),
                        part("DEF", 100), part("MAC", 100), static_cast<float>(points) / 655};
  for (size_t k = 0; k < ShuXingSlider.size(); ++k) ShuXingSlider[k]->value = bars[k];

  const GearRecord arm(numbers.Weapontag);
  weapon->picture = thingPicture(arm.name());
  const int kind = who.integer("IFYX");
  for (size_t k = 0; k < JueSeBiaoZhi.size(); ++k)
    JueSeBiaoZhi[k]->show(k == (kind == 0 ? 0u : kind == 1 ? 1u : 2u));
}

void ArmyScript::ChaXunZhuJiangNengLi() {
  const Record leader = Hero(roster::formation(formation::leader)).record();
  const auto bonus = [&](const char* attribute, float part) {
    return rounded(static_cast<float>(leader.integer(attribute) * 2) / part, 1) + "%</color>";
  };
  leaderBonus->set("当前主将给队伍的增益:\r\n生命加成:<color=green>" + bonus("MHP", 25) + "\r\n物攻加成:<color=red>" +
                   bonus("ATK", 10) + "\r\n魔攻加成:<color=blue>" + bonus("INT", 10) + "\r\n物防加成:<color=red>" +
                   bonus("DEF", 10) + "\r\n魔防加成:<color=blue>" + bonus("MAC", 10));
}

// --- The positions ------------------------------------------------------------------------------------------------

void ArmyScript::RenMingButton(int WeiZhiNumber) {
  const bool pet = formation::isPet(CurrentRole);
  const auto refuse = [this](const char* reason) {
    cue("refuse");
    WenXunText->set(reason);
  };
  if (kind::duel()) return cue("refuse");  // what is written there says why
  if (tired(CurrentJueSeHaoMa)) return WenXunText->set("该单位当前回合已经行动过了,无法出战!");
  if (WeiZhiNumber == formation::adviser && !formation::adviserAllowed()) {
    return refuse("还未解锁军师位置,请前往开发界面开发<color=red>战术研究</color>");
  }
  if (WeiZhiNumber == formation::pet && !pet) return refuse("该位置只能上阵宠物!");
  if (WeiZhiNumber != formation::pet && pet) return refuse("该位置只能上阵英雄或士兵!");

  formation::withdraw(CurrentJueSeHaoMa);
  roster::formation(WeiZhiNumber) = CurrentJueSeHaoMa;
  WenXunText->set(pet ? "宠物上阵成功!" : "调整成功!");
  cue("appoint");
  XiaZhenAnNiu->object().show();
  Show();
  tellMember();
}

bool ArmyScript::join() {
  const bool pet = formation::isPet(CurrentRole);
  if (formation::positionOf(CurrentJueSeHaoMa) >= 0 || kind::duel() || (pet && inArena())) return false;
  const int last = pet ? formation::pet : formation::pet - 1;
  for (int position = pet ? formation::pet : formation::leader; position <= last; ++position) {
    if (roster::formation(position) != roster::nobody && !inArena()) continue;  // there, he fights instead
    RenMingButton(position);
    return true;
  }
  return false;
}

void ArmyScript::XiaZhenButton() {
  formation::withdraw(CurrentJueSeHaoMa);
  WenXunText->set("调整成功!");
  cue("withdraw");
  XiaZhenAnNiu->object().hide();
  Show();
  tellMember();
}

void ArmyScript::showPosition(const Ref<Text>& label, const Ref<Image>& picture, int position) {
  const int place = roster::formation(position);
  const std::string unit = place == roster::nobody ? "" : Hero(place).tag().get();
  const std::string& name = Record(unit).text("NAME");
  picture->picture = name.empty() ? Picture() : fullFigureOf(unit);
  label->set(name.empty() ? "-" : name + " Lv" + std::to_string(Hero(place).level()));
}

// Takes out who can't fight now, and remembers him.
void ArmyScript::tidy() {
  std::map<int, int> before;
  for (int position = 0; position < roster::formationPlaces; ++position) before[position] = roster::formation(position);
  kind::duel() ? formation::onlyDuellist() : inArena() ? formation::onlyLeader() : formation::tidy();
  for (const auto& [position, place] : before)
    if (roster::formation(position) != place) resting_[position] = place;
}

void ArmyScript::Show() {
  const bool one = alone();
  RenMingBuFen[Positions::army]->show(!one);
  RenMingBuFen[Positions::one]->show(one);
  TongShuaiDianXianShi->show(!one);
  tidy();
  if (one) showPosition(DouJiChangWeiZhiText, DouJiChangTuXinag, formation::leader);
  for (int position = 0; position < roster::formationPlaces; ++position) {
    const auto k = static_cast<size_t>(position);
    showPosition(WeiZhiText[k], JueSeTuXiangs[k], position);
  }
  if (!formation::adviserAllowed()) WeiZhiText[formation::adviser]->set("<color=red>未解锁</color>");

  const std::vector<Hero> members = roster::members();
  if (XuanZhongKuang) destroy(XuanZhongKuang);
  rebuild(js, MuTi, FuWuTi, static_cast<int>(members.size()), Cells{4, {40, -70}, {65, -80}},
          [&](HeroButton& button, int k) {
            button.armyScript = *this;
            button.fill(members[static_cast<size_t>(k)].place());
          });
  XuanZhongKuang = create(XuanZhongKuangYuZhiTi, FuWuTi, {5000, 5000});
  markChosen();

  const bool led = roster::formation(formation::leader) != roster::nobody;
  const int used = one ? 0 : formation::pointsUsed();
  const int points = led ? formation::pointsOf(roster::formation(formation::leader)) : 0;
  TongShuaiXinXi->set("统率点:" + std::to_string(used) + "/" + std::to_string(points));
  const int more = one ? 0 : formation::roomForMore();
  const bool lonely = roster::inFormation().size() == 1;  // the arena, for one, has sent all others away
  leftBehind->set(more == 0 ? "" : (lonely ? "孤身，还能带" : "还能带") + std::to_string(more) + "人");
  leftBehind->color = themeColor(lonely ? "bad" : "good");
  JunLiangXinXi->set("回合消耗:" + std::to_string(formation::grainUsed()) + "\r\n军粮:" + std::to_string(run::grain()));
  const bool hunger = run::grain() < 10 * formation::grainUsed();
  JunLiangXinXi->color = themeColor(hunger ? "bad" : "text");

  BeiBaoKongJianBuZuTiShi = !kind::duel() && !formation::roomForLoot();  // assassins don't wait
  constexpr const char* noLeader = "请任命一位主将,否则无法出战!";
  const std::string obstacle = BeiBaoKongJianBuZuTiShi ? "背包空间少于2格,无法出战!"
                               : points < used         ? "统帅点不足,无法出战!"
                               : !led                  ? noLeader
                                                       : "";
  KaiZhanAnNiu->show(obstacle.empty());
  if (!obstacle.empty()) WenXunText->set(obstacle);
  // What to do about it stands in place of the button.
  whyNot->set(BeiBaoKongJianBuZuTiShi ? "仓库满了！\n到据点的“将士”里\n卖掉一些装备。"
              : !led                  ? noLeader  // without him there are no points either
                                      : obstacle);
  battle::result() = "开始战斗";
}

// --- In and out ---------------------------------------------------------------------------------------------------

void ArmyScript::JinRuDongHua() {
  tellOnce(SavedInt("ZhanDouZhunBeiTiShi"), TiShiJieMian);
  const std::string obstacle = KaiZhanAnNiu->shown() ? "" : WenXunText->text;
  // Whoever was chosen last time may wear better gear now, or be gone.
  Hero(CurrentJueSeHaoMa).here() && !kind::duel() ? choose(CurrentJueSeHaoMa) : onStart();
  if (!obstacle.empty()) WenXunText->set(obstacle);
  _suiJiFuBen->music(false);
  object().get<Animator>()->set("Army", 1);
}

void ArmyScript::Exit() {
  // No battle after all: who only had to stand aside has his position back, for tomorrow.
  if (kind::duel() && resting_.contains(formation::leader)) roster::formation(formation::leader) = roster::nobody;
  for (const auto& [position, place] : resting_)
    if (roster::formation(position) == roster::nobody && Hero(place).here() && formation::positionOf(place) < 0)
      roster::formation(position) = place;
  resting_.clear();
  kind::word() = _suiJiFuBen->attacked() ? kinds::defence : kinds::attack;
  WenXunText->set("需要进行队伍编成吗?");
  object().get<Animator>()->set("Army", 2);
  _sceneB->BGMAudioSource->stop();
  _suiJiFuBen->music(true);
}

COMPONENT(HeroButton, TouXiang, Nametext, ChuZhanWeiZhi, DengJiText, TongShuaiText, JueSeTiLi, JueSeTiLiText,
          armyScript, XuanZhongJueSeButton, tap)
COMPONENT(ArmyScript, RenMingBuFen, CurrentRole, CurrentJueSeHaoMa, WenXunText, leaderBonus, JunLiangXinXi,
          TongShuaiXinXi, leftBehind, TouXiang, NameText, JueSeHaoMaText, ZhiYeText, JueSeBiaoZhi, ShuXingText,
          ShuXingSlider, weapon, XiaZhenAnNiu, MuTi, FuWuTi, XuanZhongKuangYuZhiTi, WeiZhiText, JueSeTuXiangs,
          DouJiChangWeiZhiText, DouJiChangTuXinag, TongShuaiDianXianShi, KaiZhanAnNiu, whyNot, TiShiJieMian, _sceneB,
          _suiJiFuBen, JinRuDongHua, Show, RoleButton, RenMingButton, XiaZhenButton, ChaXunZhuJiangNengLi, Exit)
