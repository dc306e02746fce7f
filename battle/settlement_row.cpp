#include "battle/settlement_row.h"

#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "battle/party.h"
#include "battle/rescue.h"
#include "battle/shown_battlefield.h"
#include "platform/game.h"
#include "store/record.h"

void JieSuanLan::GengXinShow(int HaoMa, MainManagerController& mainmanager, int MvpTag, float PingJiaTag,
                             VariableController& variable) {
  mainManagerController = mainmanager;
  JueSeHaoMa = HaoMa;
  const auto text = [this](size_t k, const std::string& value) { XinXi[k]->text = value; };
  text(6, std::to_string(variable._ShaDiShuBenJu));
  NameTag = party::tag(HaoMa);
  if (NameTag.empty()) {
    TouXiang->picture = Game::current().pictures.find("TouXiang/Null");
    for (const size_t k : {0, 2, 3, 4}) text(k, "--");
    text(1, "<color=white>--</color>");
    text(5, "");
    looks::hide(MvpXianShi);
    looks::hide(ZhiLiaoXianShi);
    return;
  }
  Name = Record(NameTag).text("NAME");
  TouXiang->picture = looks::portrait(NameTag);
  const SavedText state = party::state(HaoMa);
  // The player's own character can always be treated.
  if (kind::dungeon() && looks::isPlayer(NameTag) && party::state(0) == "阵亡") party::state(0) = "重伤";
  text(0, Name);
  showState(state);
  gainExperience(variable, MvpTag == HaoMa, PingJiaTag);
  const Battlefield::Deeds deeds = HaoMa >= 0 && HaoMa < 12 ? battlefield().deeds[size_t(HaoMa)] : Battlefield::Deeds();
  text(2, "伤害:" + std::to_string(deeds.dealt));
  text(3, "抗伤:" + std::to_string(deeds.taken));
  text(4, "治疗:" + std::to_string(deeds.healed));
}

void JieSuanLan::showState(const std::string& state) {
  const bool hurt = state == "重伤" || state == "阵亡";
  XinXi[1]->text = hurt ? "<color=red>" + state + "</color>" : "<color=green>正常</color>";
  looks::show(ZhiLiaoXianShi, hurt);
  if (!hurt) return;
  // Only a potion brings back the dead.
  const bool dead = state == "阵亡", hopeless = dead && ItemRecord("ShengLingYao").owned() < 1;
  if (const Ref<Button> rescue = ZhiLiaoXianShi ? ZhiLiaoXianShi->get<Button>() : Ref<Button>()) {
    rescue->label->set(hopeless ? "缺药" : dead ? "复活" : "救治");
    rescue->look = hopeless ? "button" : "main";
  }
  TouXiang->tint = {255, 0, 0, 255};
  SavedInt("ZhanYiBeiJiDaoShuLiang") += 1;
}

// At most one level; it reaches the roster when the battle is left.
void JieSuanLan::gainExperience(VariableController& unit, bool best, float grade) {
  looks::show(MvpXianShi, best && !unit.ShiFouWeiQiXie);
  if (unit.ShiFouWeiQiXie) {
    XinXi[5]->text.clear();
    return;
  }
  const float fallen = static_cast<float>(battlefield().Sodierdead + 3 * battlefield().Herodead);
  const int gain = whole(fallen * (best ? 1.5f : 1.0f) * grade);
  XinXi[5]->text = "Exp+" + std::to_string(gain) + (best ? "↑" : "");
  unit.EXP = saturatingAdd(unit.EXP, gain);
  if (store().getInt("JueSeDengJiShangXian") < unit.LV || unit.EXP < unit.NEXTEXP) return;
  unit.EXP -= unit.NEXTEXP;
  ++unit.LV;
  XinXi[5]->text = "升级!";
}

void JieSuanLan::JiuZhu() {
  mainManagerController->moveController->rescue->JiuZhiXinXiJieMian(JueSeHaoMa, *this);
  cue("click");
}

void JieSuanLan::JiuZhiChengGongShuaXin() {
  looks::hide(ZhiLiaoXianShi);
  XinXi[1]->text = "<color=green>正常</color>";
  TouXiang->tint = {255, 255, 255, 255};
}

COMPONENT(JieSuanLan, JiuZhiChengGongShuaXin, JiuZhu, MvpXianShi, TouXiang, XinXi, ZhiLiaoXianShi)
