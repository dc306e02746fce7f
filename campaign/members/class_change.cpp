#include "campaign/members/class_change.h"

#include <algorithm>
#include <set>

#include "campaign/members/character_panel.h"
#include "campaign/members/fitting.h"
#include "campaign/members/preview.h"
#include "hub/price.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "platform/scene/markup.h"
#include "roster/classes.h"
#include "roster/lessons.h"
#include "roster/portraits.h"
#include "store/cells.h"

namespace {

constexpr Vec2 step{290, -234};  // from class to class, in the units of the page

struct Standing {
  std::string_view profession;
  Vec2 place, before;
};

// The base class in the middle of the left side, a row for each way on from there.
std::vector<Standing> layOutLine(int line) {
  std::vector<Standing> all;
  if (line < 0) return all;
  const auto rows = std::ranges::count(classes::paths, line, &classes::Path::line);
  float row = -static_cast<float>(rows - 1) / 2;
  for (const classes::Path& path : classes::paths) {
    if (path.line != line) continue;
    const Vec2 first{-step.x, 0}, second{0, row * step.y}, third{step.x, row * step.y};
    if (all.empty()) all.push_back({path.steps[0], first, {}});
    all.push_back({path.steps[1], second, first - second});
    all.push_back({path.steps[2], third, second - third});
    ++row;
  }
  return all;
}

}  // namespace

void ZhuanZhiJieMianZhiYe::XuanZe() { zhuanZhiJieMian->XuanZeZhiYe(ZhiYeTag); }

void ZhuanZhiJieMianZhiYe::onDraw(Canvas& canvas, const Spot& spot, float opacity) {
  if (before.x == 0) return;
  const float unit = spot.size.x / object().size.x, edge = object().size.x / 2, bend = before.x / 2;
  const Color color = Game::current().theme.color("gold-dark").faded(opacity);
  const auto line = [&](Vec2 from, Vec2 to) {
    const Vec2 middle = (from + to) / 2, way = to - from;
    const Vec2 size = Vec2{std::abs(way.x) + 5, std::abs(way.y) + 5} * unit;
    canvas.fill({spot.middle + Vec2{middle.x, -middle.y} * unit, size}, color);
  };
  line({-edge, 0}, {bend, 0});
  line({bend, 0}, {bend, before.y});
  line({bend, before.y}, {before.x + edge, before.y});
}

void ZhuanZhiJieMian::ShuaXinXianShi() {
  const roster::Member member(CurrentRoleTag);
  const Record record = member.record();
  const std::string& profession = member.profession();
  const auto proofs = [](const char* name, size_t stage) {
    return name + std::to_string(ItemRecord(classes::stages[stage].proof).owned());
  };
  JueSeXinXi[Who::name]->set(record.text("NAME"));
  JueSeXinXi[Who::profession]->set(ProfessionRecord(profession).name());
  JueSeXinXi[Who::heroProofs]->set(proofs("英雄之证 ", 1));
  JueSeXinXi[Who::masterProofs]->set(proofs("觉醒之证 ", 2));
  TouXiang->picture = record.integer("DaTu") == 1 ? fullFigureOf(member.tag()) : portraitOf(member.tag());

  const bool hero = isHero(record);
  noClasses->show(!hero);
  ZhiYeJieShaoJieMian->hide();  // what it told was about another hero, or about another class of his
  QueRenAnNiu->object().hide();
  chosen->hide();
  const auto line = layOutLine(hero ? classes::lineOf(profession) : -1);
  rebuild(ZhiYeLeiButtons, entry, ZhiYeLeis, static_cast<int>(line.size()), {}, [&](ZhuanZhiJieMianZhiYe& button, int k) {
    const Standing& spot = line[static_cast<size_t>(k)];
    const bool now = spot.profession == profession;
    button.ZhiYeTag = spot.profession;
    button.before = spot.before;
    button.object().place = spot.place;
    button.ZhiYeMingCheng->set(ProfessionRecord(spot.profession).name() + (now ? "(当前)" : ""));
    button.picture->picture = Game::current().pictures.find("paint:figure/" + button.ZhiYeTag);
    button.sibling<Button>()->look = now ? "tab-on" : "button";
    button.zhuanZhiJieMian = *this;
  });
}

void ZhuanZhiJieMian::XuanZeZhiYe(const std::string& ZhiYeTag) {
  CurrentZhiYe = ZhiYeTag;
  const ProfessionRecord profession(ZhiYeTag);
  ZhiYeJieShao[Told::name]->set(profession.name());
  ZhiYeJieShao[Told::about]->set(profession.description());
  ZhiYeJieShao[Told::weapon]->set(profession.weaponType());
  ZhiYeJieShao[Told::armour]->set(profession.armourType());
  for (int k = 0; const Ref<Text>& text : ZhuDongTextXianShi) {
    const int skill = profession.skill(k++);
    text->set(skill != 0 ? SkillRecord(skill).name() + " " : "--");
  }
  for (int k = 0; const Ref<Text>& text : BeiDongTextXianShi) {
    const int passive = profession.passive(k++);
    text->set(passive != 0 ? std::string(passiveName(passive)) + " " : "--");
  }
  for (const Ref<ZhuanZhiJieMianZhiYe>& button : ZhiYeLeiButtons)
    if (button->ZhiYeTag == ZhiYeTag) chosen->place = button->object().place;
  chosen->show();
  ZhiYeJieShaoJieMian->show();

  const roster::Member member(CurrentRoleTag);
  const Place armour = member.gear("JueSeHuJia");
  const std::string worn = GearRecord(armour.tag()).name();
  std::string losses;
  numbers->set(whatIf(CurrentRoleTag, [&] {
    if (member.profession() == ZhiYeTag) return;
    const auto passives = [&member] {
      std::set<int> all{0};
      for (int k = 0; k < roster::passiveSlots; ++k) all.insert(member.passive(k));
      return all;
    };
    const std::set<int> before = passives();
    classes::take(member, ZhiYeTag);
    if (!worn.empty() && armour.empty()) {
      JueSeShuXingGuanLi then;
      then.HuoQuZuiDaZhaungTai(CurrentRoleTag);
      std::string advice = "记得换上" + profession.armourType();
      if (then.JS_ShuangWuQi)
        advice = "记得再拿一把" + profession.weaponType();
      else if (!armourWaits(CurrentRoleTag))
        advice = "那里没有能穿的" + profession.armourType() + "，先备一件再转";
      losses = worn + "会收进仓库。" + advice + "！";
    }
    for (int k = 0; const int skill = profession.skill(k); ++k)
      if (!lessons::settled(member, skill)) losses += "技能已满，学不会" + SkillRecord(skill).name() + "！";
    std::set<int> now = passives();
    for (int k = 0; const int passive = profession.passive(k); ++k)
      if (now.insert(passive).second) losses += "被动已满，学不会" + std::string(passiveName(passive)) + "！";
    for (const int passive : before)
      if (!now.contains(passive)) losses += "会忘掉" + std::string(passiveName(passive)) + "！";
  }));
  effect->set(losses);
  ShiFouKeZhuan(member.profession());
}

void ZhuanZhiJieMian::ShiFouKeZhuan(const std::string& ZhuanZhiQian) {
  const roster::Member member(CurrentRoleTag);
  const classes::Verdict verdict = classes::judge(ZhuanZhiQian, member.level(), CurrentZhiYe);
  ZhiYeJieShao[Told::verdict]->set(verdict.says);
  QueRenAnNiu->object().show(verdict.stage != 0);
  price->set("");
  if (verdict.stage == 0) return;
  const ItemRecord proof(classes::stages[static_cast<size_t>(verdict.stage)].proof);
  shine(*QueRenAnNiu, proof.owned() > 0);
  price->set(colored(proof.owned() > 0 ? "yellow" : "red", proof.name() + "*1"));
}

void ZhuanZhiJieMian::JiNengJieShao(int tag) {
  if (tag < 0 || tag > 8) return;
  const ProfessionRecord profession(CurrentZhiYe);
  const int id = tag < 6 ? profession.skill(tag) : profession.passive(tag - 6);
  TiShiuang->show(id != 0);
  if (id != 0) TiShiuang_Text->set(tag < 6 ? SkillRecord(id).description() : std::string(passiveText(id)));
}

void ZhuanZhiJieMian::QueRenZhuanZhi() {
  const classes::Outcome outcome = classes::change(roster::Member(CurrentRoleTag), CurrentZhiYe);
  cue(outcome.changed ? "levelup" : "refuse");
  TiShiuang->show();
  TiShiuang_Text->set(outcome.says);
  if (!outcome.changed) return;
  roleinformation->PropertyUpdate(CurrentRoleTag);  // shows this page anew, too
}

COMPONENT(ZhuanZhiJieMianZhiYe, ZhiYeMingCheng, picture, XuanZe)
COMPONENT(ZhuanZhiJieMian, ZhiYeLeis, noClasses, entry, chosen, JueSeXinXi, TouXiang, ZhiYeJieShaoJieMian, ZhiYeJieShao,
          ZhuDongTextXianShi, BeiDongTextXianShi, numbers, effect, price, QueRenAnNiu, TiShiuang, TiShiuang_Text,
          roleinformation, JiNengJieShao, QueRenZhuanZhi)
