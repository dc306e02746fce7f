#include "battle/skill_list.h"

#include <algorithm>

#include "battle/looks.h"
#include "battle/move_controller.h"
#include "platform/game.h"
#include "store/record.h"

void SkillMnager::SkillShow(const std::string& LieBiaoTag) {
  for (const Ref<SkillScript>& old : entries_)
    if (old) destroy(old->object());
  entries_.clear();
  LieBiaoMingCheng->text = LieBiaoTag;
  const VariableController& unit = *CurrentRoal->get<VariableController>();
  const PlayerHealth& body = unit.health();
  const bool tactics = LieBiaoTag == "战术列表";
  const bool anyWeapon = GearRecord(unit.Weapontag).integer("BuShouXianZhi") == 1;
  for (int slot = tactics ? 13 : 1; slot < (tactics ? VariableController::skillSlots : 13); ++slot) {
    const int id = unit.SkillTag[size_t(slot)];
    if (id == 0) continue;
    const SkillRecord skill(id);
    const int cost = unit.SkillConsum[size_t(slot)], wait = unit.SkillCD[size_t(slot)];
    SkillScript& line =
        *create(entry->object(), FuWuTi, {240, -80 * static_cast<float>(entries_.size()) - 60})->get<SkillScript>();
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
    const std::string& type = skill.text("SKILLTYPE");
    constexpr std::string_view weapons[] = {"刀", "火器", "弓", "斧", "枪", "火炮", "剑"};
    if (!anyWeapon && type != unit.WuQiLeiXing && std::ranges::find(weapons, type) != std::end(weapons))
      forbid(" <color=red>武器限制</color>");
  }
  const int points = tactics ? body.CurrentZhanShuDian : body.CurrentMp, all = tactics ? unit.ZhiLi : body.MaxMp;
  ShengYuJiNengDian->text = (tactics ? "战术点:" : "MP:") + std::to_string(points) + "/" + std::to_string(all);
}

void SkillMnager::XuanZeJiNeng(int WeiZhi) {
  moveController->CurrentPlayer = CurrentRoal;
  moveController->FireRange(WeiZhi);
}

void SkillScript::ShuaXinXianShi(const std::string& Name, int HaoLan, int WeiZhi) {
  JiNengWeiZhi = WeiZhi;
  JiNengName->text = (WeiZhi == 12 ? "<color=red>专属:</color>" : "") + Name;
  JiNengHaoLan->text = std::to_string(HaoLan);
  JiNengTuPian->picture = Game::current().pictures.find("JiNengImage/" + Name, "JiNengImage/Null");
}

void SkillScript::XuanZe() {
  looks::hide(skillMnager->moveController->JiNengLieBiaoShow);
  skillMnager->XuanZeJiNeng(JiNengWeiZhi);
}

void SkillScript::forbid() {
  constexpr Color grey{128, 128, 128, 255};
  if (const Ref<Button> button = sibling<Button>()) button->interactable = false;
  JiNengTuPian->tint = grey;
  JiNengName->color = JiNengHaoLan->color = grey;
}

COMPONENT(SkillMnager, FuWuTi, LieBiaoMingCheng, ShengYuJiNengDian, entry, moveController)
COMPONENT(SkillScript, JiNengHaoLan, JiNengName, JiNengTuPian, XuanZe)
