#include "battle/skill_list.h"

#include <algorithm>

#include "battle/looks.h"
#include "battle/move_controller.h"
#include "battle/prospects.h"
#include "combat/skill/skill_animation.h"
#include "platform/game.h"
#include "platform/numbers.h"
#include "store/record.h"

namespace {

constexpr size_t rows = 7;  // of a column

std::string SkillsType(const SkillRecord& skill) {
  const int form = skill.integer("ATFORM");
  return form == 3 ? "真实" : form == 2 ? "<color=blue>魔法</color>" : "<color=red>物理</color>";
}

}  // namespace

void SkillMnager::SkillShow(const std::string& LieBiaoTag) {
  for (const Ref<SkillScript>& old : entries_)
    if (old) destroy(old->object());
  entries_.clear();
  LieBiaoMingCheng->text = LieBiaoTag;
  const VariableController& unit = *CurrentRoal->get<VariableController>();
  const PlayerHealth& body = unit.health();
  const bool tactics = LieBiaoTag == "战术列表";
  const bool anyWeapon = GearRecord(unit.Weapontag).integer("BuShouXianZhi") == 1;
  for (int slot = tactics ? unit.tacticSlot : 1; slot < (tactics ? unit.skillSlots : unit.tacticSlot); ++slot) {
    const int id = unit.SkillTag[size_t(slot)];
    if (id == 0) continue;
    const SkillRecord skill(id);
    const int cost = unit.SkillConsum[size_t(slot)], wait = unit.SkillCD[size_t(slot)];
    const Ref<Object>& column = FuWuTi[std::min(entries_.size() / rows, FuWuTi.size() - 1)];
    SkillScript& line =
        *create(entry->object(), column, {240, -80 * static_cast<float>(entries_.size()) - 60})->get<SkillScript>();
    entries_.push_back(line);
    line.skillMnager = *this;
    line.JiNengTag = id;
    line.ShuaXinXianShi(unit.SkillName[size_t(slot)], cost, slot);
    std::string& notes = line.JiNengHaoLan->text;
    notes += tactics ? "战术点" : "MP";
    const auto forbid = [&](const std::string& why = {}) {
      notes += why;
      line.forbid();
    };
    if (wait != 0) {
      forbid(" <color=red>CD:" + std::to_string(wait) + "</color>");
    } else if ((tactics ? body.CurrentZhanShuDian : body.CurrentMp) < cost) {
      forbid();
    } else if (tactics && battlefield().WanJiaJunZi < skill.integer("JunZi")) {
      forbid("<color=red>军资不足</color>");
    }
    if (tactics) continue;
    if (unit.has(Status::sealed)) forbid(" <color=red>被封印</color>");
    if (!anyWeapon && !skill.suits(unit.WuQiLeiXing)) forbid(" <color=red>武器限制</color>");
  }
  nothing->object().show(entries_.empty());
  const int points = tactics ? body.CurrentZhanShuDian : body.CurrentMp, all = tactics ? unit.ZhiLi : body.MaxMp;
  ShengYuJiNengDian->text = (tactics ? "战术点:" : "MP:") + std::to_string(points) + "/" + std::to_string(all);
  object().show();
  if (!JiNengLieBiaoScrollRect) return;
  const float lines = static_cast<float>(std::min(entries_.size(), rows));
  looks::fitList(object(), JiNengLieBiaoScrollRect->object(),
                 {entries_.size() > rows ? 960.0f : 480.0f, 80 * lines + 24});
  JiNengLieBiaoScrollRect->toTop();
}

void SkillMnager::SkillsIntroduceInterface_Open(const VariableController& unit, size_t slot) {
  const SkillRecord skill(unit.SkillTag[slot]);
  const int wait = skill.integer("CD");
  const auto line = [this](size_t k, const std::string& text) { _skillsIntroduceText[k]->text = text; };
  line(Told::name, unit.SkillName[slot] + "(" + SkillsType(skill) + ")");
  const Ref<SkillAnimation> object = prospects::objectOf(unit, slot);
  const bool heals = object && object->IFRestore;
  // What it does otherwise stands in its text.
  const bool tricks = unit.Scope[slot] <= 0 || !object || object->ScopeKind == DamageKind::scratch ||
                      !object->ZhaoHuanGameObject.empty();
  const std::string power = std::string(heals ? "每次治疗恢复" : "每次攻击造成") + "<color=red>" +
                            std::to_string(unit.Scope[slot]) + "</color>点" + (heals ? "生命" : "伤害") + "\r\n";
  line(Told::effect, (tricks ? "" : power) + "简介:" + skill.description());
  line(Told::cost, (slot < unit.tacticSlot ? "魔法消耗:" : "战术点消耗:") +
                       std::to_string(unit.SkillConsum[slot]));
  line(Told::wait, "CD:" + std::to_string(wait - unit.SkillCD[slot]) + "/" + std::to_string(wait));
  line(Told::type, skill.text("SKILLTYPE"));
  const std::string& element = skill.text("DAMAGEATTRIBUTES");
  line(Told::element, element.empty() ? "无" : element);
  const int change = percentOf(SkillAnimation::weatherPart(element) - 1);
  if (element == "雷" && change < 0) {
    _skillsIntroduceText[Told::effect]->text += "\r\n<color=red>晴天打雷，只剩三成威力</color>";
  } else if (change != 0) {
    _skillsIntroduceText[Told::element]->text += change > 0
                                                     ? "(<color=green>伤害+" + std::to_string(change) + "%↑</color>)"
                                                     : "(<color=red>伤害" + std::to_string(change) + "%↓</color>)";
  }
  looks::show(_skillsIntroduceInterface);
  looks::fitText(*_skillsIntroduceInterface, *_skillsIntroduceText[Told::effect]);
}

void SkillMnager::SkillsIntroduceInterface_Exit() { looks::hide(_skillsIntroduceInterface); }

void SkillMnager::giveWay(const std::vector<Vec2>& places) {
  looks::giveWay(*_skillsIntroduceInterface, places, {{-1, -1}, {18, 14}}, {{-1, 1}, {18, 76}});
}

void SkillMnager::XuanZeJiNeng(int WeiZhi) {
  moveController->CurrentPlayer = CurrentRoal;
  moveController->FireRange(WeiZhi);
}

void SkillScript::ShuaXinXianShi(const std::string& Name, int HaoLan, int WeiZhi) {
  JiNengWeiZhi = WeiZhi;
  JiNengName->text = (WeiZhi == VariableController::bondSlot ? "<color=red>专属:</color>" : "") + Name;
  JiNengHaoLan->text = std::to_string(HaoLan);
  JiNengTuPian->picture = Game::current().pictures.find("JiNengImage/" + Name, "JiNengImage/Null");
}

void SkillScript::XuanZe() {
  skillMnager->object().hide();
  skillMnager->XuanZeJiNeng(JiNengWeiZhi);
}

void SkillScript::forbid() {
  constexpr Color grey{128, 128, 128, 255};
  if (const Ref<Button> button = sibling<Button>()) button->interactable = false;
  JiNengTuPian->tint = grey;
  JiNengName->color = JiNengHaoLan->color = grey;
}

COMPONENT(SkillMnager, FuWuTi, JiNengLieBiaoScrollRect, LieBiaoMingCheng, ShengYuJiNengDian, nothing,
          _skillsIntroduceInterface, _skillsIntroduceText, entry, moveController)
COMPONENT(SkillScript, JiNengHaoLan, JiNengName, JiNengTuPian, XuanZe)
