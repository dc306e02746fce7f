#include "battle/settlement_row.h"

#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "battle/party.h"
#include "battle/rescue.h"
#include "platform/game.h"
#include "roster/portraits.h"
#include "store/record.h"

void JieSuanLan::GengXinShow(const Aftermath::Fighter& who, MainManagerController& mainmanager, int MvpTag) {
  mainManagerController = mainmanager;
  JueSeHaoMa = who.position;
  const auto text = [this](size_t k, const std::string& value, bool shown = true) {
    XinXi[k]->text = value;
    XinXi[k]->object().show(shown);
  };
  text(6, std::to_string(who.kills), who.kills != 0);
  NameTag = party::tag(JueSeHaoMa);
  const bool best = MvpTag == JueSeHaoMa && !NameTag.empty();
  looks::show(MvpXianShi, best);
  if (NameTag.empty()) {
    TouXiang->picture = Game::current().pictures.find("TouXiang/Null");
    for (const size_t k : {0, 2, 3, 4}) text(k, "--");
    text(1, "<color=white>--</color>");
    text(5, "");
    looks::hide(ZhiLiaoXianShi);
    return;
  }
  Name = Record(NameTag).text("NAME");
  TouXiang->picture = portraitOf(NameTag);
  text(0, Name);
  showState(party::state(JueSeHaoMa));
  // Whom his luck has saved, his gear has left all the same.
  const bool saved = who.health < 1 && !party::hurt(JueSeHaoMa);
  if (saved && party::bare(JueSeHaoMa)) text(1, XinXi[1]->text + " 缺装备");
  text(2, "伤害:" + std::to_string(who.dealt), who.dealt != 0);
  text(3, "抗伤:" + std::to_string(who.taken), who.taken != 0);
  text(4, "治疗:" + std::to_string(who.healed), who.healed != 0);
  text(5, who.rises ? "升级!" : "Exp+" + std::to_string(who.gained) + (best ? "↑" : ""), who.rises || who.gained != 0);
}

void JieSuanLan::showState(const std::string& state) {
  const bool hurt = party::hurt(JueSeHaoMa);
  XinXi[1]->text = hurt ? "<color=red>" + state + "</color>" : "<color=green>正常</color>";
  showRemedy();
  if (hurt) TouXiang->tint = {255, 0, 0, 255};
}

void JieSuanLan::showRemedy() {
  const Remedy remedy(JueSeHaoMa);
  const bool hurt = !NameTag.empty() && (remedy.wounded || remedy.dead);
  looks::show(ZhiLiaoXianShi, hurt);
  const Ref<Button> rescue = hurt && ZhiLiaoXianShi ? ZhiLiaoXianShi->get<Button>() : Ref<Button>();
  if (!rescue) return;
  const bool works = remedy.works();
  rescue->label->set(remedy.dead ? (works ? "复活" : "没救了") : works ? "救治" : "缺钱");
  // What helps looks like a button; where nothing does, a press tells why.
  rescue->look = works ? "main" : remedy.dead ? "" : "button";
  rescue->label->color = Game::current().theme.color(rescue->look.empty() ? "text-soft" : "text");
}

void JieSuanLan::JiuZhu() {
  mainManagerController->moveController->rescue->JiuZhiXinXiJieMian(JueSeHaoMa, *this);
  cue("click");
}

void JieSuanLan::JiuZhiChengGongShuaXin() {
  XinXi[1]->text = "<color=green>正常</color>";
  TouXiang->tint = {255, 255, 255, 255};
}

COMPONENT(JieSuanLan, JiuZhiChengGongShuaXin, JiuZhu, MvpXianShi, TouXiang, XinXi, ZhiLiaoXianShi)
