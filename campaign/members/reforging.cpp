// The smith's second panel: another trait for a piece.
#include <algorithm>

#include "campaign/members/character_panel.h"
#include "campaign/members/equipment.h"
#include "campaign/members/preview.h"
#include "campaign/members/smith.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "store/record.h"

namespace {

// What a reforging can bring, each kind once: "物攻 魔攻 暴击 ...".
std::string kindsIn(const NumberPool& traits) {
  std::string kinds;
  for (const int trait : traits) {
    std::string kind(traitName(trait));
    while (!kind.empty() && kind.back() == 'I') kind.pop_back();
    if (!kind.empty() && (" " + kinds).find(" " + kind + " ") == std::string::npos) kinds += kind + " ";
  }
  return kinds;
}

}  // namespace

void EquipScript::JinRuXiLianJieMian(const std::string& CangKuOrJueSe) {
  const Piece piece = anvil(CangKuOrJueSe).read();
  DangQianJingLianWei = CangKuOrJueSe;
  showOnAnvil(piece);
  XiLianQianTeXing = piece.traits;
  XiLianHouTeXing.fill(0);
  showTraits();
  XiLianHuaFei = smith::feeForTrait(piece);
  const size_t open = static_cast<size_t>(smith::openTraits(piece));
  for (size_t k = 0; k < TeXingAnNiu.size(); ++k) {
    TeXingAnNiu[k]->interactable = k < open;
    TeXingAnNiu[k]->look = "card";
    closedTraits[k]->show(k >= open);
  }
  outcomes->set(kindsIn(smith::traitsFor(piece)));
  XiLianJieMianText->set("点击上方的装备特性可以进行单项洗炼.品质越高价格越高!");
  ShiFouYiXuanZeTeXing = false;
  offerWays({});
  XiLianJieMian_GaoJi->hide();
}

void EquipScript::offerWays(std::initializer_list<size_t> ways) {
  showOnly(TeXingJieMianAnNiu, ways);
  chooseTrait->show(ways.size() == 0 && TeXingAnNiu[0]->interactable);
}

void EquipScript::showTraits() {
  leaveReforging->show();
  traitGainBox->hide();
  for (size_t k = 0; k < XiLianQianTeXing.size(); ++k) {
    XiLianQianTeXingText[k]->set(std::string(traitText(XiLianQianTeXing[k])));
    XiLianHouTeXingText[k]->set(std::string(traitText(XiLianHouTeXing[k])));
  }
}

void EquipScript::XuanZeTeXingButton(int Tag) {
  const Piece piece = anvil(DangQianJingLianWei).read();
  if (undecided() || Tag < 0 || Tag >= smith::openTraits(piece)) return;
  ShiFouYiXuanZeTeXing = true;
  DangQianJingLian = Tag;
  for (const Ref<Text>& price : GeJiXiLianHuaFei) price->set(std::to_string(XiLianHuaFei));
  for (const Ref<Text>& price : ownChoiceFees) price->set(std::to_string(smith::feeForTrait(piece, smith::Choice::own)));
  for (size_t k = 0; k < TeXingAnNiu.size(); ++k) TeXingAnNiu[k]->look = k == static_cast<size_t>(Tag) ? "tab-on" : "card";
  const std::string trait(traitText(XiLianQianTeXing[static_cast<size_t>(Tag)]));
  XiLianJieMianText->set(trait.empty() ? "请选择洗炼方式对特性位置" + std::to_string(Tag) + "(该位置无特性)进行洗炼"
                                       : "请选择特性位置" + std::to_string(Tag) + "(" + trait + ")进行洗炼");
  XiLianHouTeXing.fill(0);
  showTraits();
  cue("click");
  offerWays({Reforge::roll, Reforge::choose, Reforge::leave});
  XiLianJieMian_GaoJi->hide();
}

// --- By chance ----------------------------------------------------------------------------------------------------

bool EquipScript::undecided() const { return TeXingJieMianAnNiu[Reforge::replace]->shown(); }

bool EquipScript::payForTrait(smith::Choice choice) {
  if (undecided()) return false;
  const int slot = ShiFouYiXuanZeTeXing ? DangQianJingLian : -1;
  const forge::Answer answer = smith::payForTrait(anvil(DangQianJingLianWei), slot, choice);
  if (answer == forge::Answer::done) return true;
  XiLianJieMianText->set(answer == forge::Answer::tooPoor ? "军资不足已用于此次洗炼!" : "你还未选择需要洗炼的装备特性!");
  cue("refuse");
  offerWays({});
  XiLianJieMian_GaoJi->hide();
  return false;
}

void EquipScript::JingLianAnNiu() {
  if (!payForTrait(smith::Choice::chance)) return;
  HuoQuTeXing();
  propose();
}

void EquipScript::HuoQuTeXing() {
  XiLianHouTeXing[static_cast<size_t>(DangQianJingLian)] =
      rng().pick(smith::traitsFor(anvil(DangQianJingLianWei).read()));
}

void EquipScript::propose() {
  const auto slot = static_cast<size_t>(DangQianJingLian);
  showTraits();
  const std::string then = XiLianHouTeXing[slot] == 0 ? "无特性" : std::string(traitText(XiLianHouTeXing[slot]));
  XiLianHouTeXingText[slot]->set(then);
  XiLianJieMianText->set("确认将特性" + std::string(traitText(XiLianQianTeXing[slot])) + "更换成" + then + "吗?");
  const std::vector<Change> gain = gainOf(XiLianHouTeXing[slot]);
  traitGainBox->show(!gain.empty());
  traitGains[Gain::offered]->set(gain);
  cue("forge");
  leaveReforging->hide();
  offerWays({Reforge::replace, Reforge::keep});
  XiLianJieMian_GaoJi->hide();
}

// What it would make of whoever wears the piece.
std::vector<Change> EquipScript::gainOf(int trait) const {
  if (DangQianJingLianWei != "角色") return {};
  return whatIf(JueSeHaoMa, [&] { forge::setTrait(anvil(DangQianJingLianWei), DangQianJingLian, trait); }, false);
}

// --- By choice ----------------------------------------------------------------------------------------------------

void EquipScript::JinRuGaoJiXiLianJieMian() {
  XiLianJieMian_GaoJi->show();
  JingLianQuXiaoAnNiu_GaoJi();
}

void EquipScript::JingLianAnNiu_GaoJi(int TeXingTag) {
  if (TeXingTag == XiLianQianTeXing[static_cast<size_t>(DangQianJingLian)]) {
    JingLianQuXiaoAnNiu_GaoJi();
    return XiLianJieMianText_GaoJi->set("这个位置已经是它了。");
  }
  DangQianXuanZeTeXingTag = TeXingTag;
  traitGains[Gain::ownChoice]->set(gainOf(TeXingTag));
  XiLianJieMianText_GaoJi->set("已选择了<color=red>" + std::string(traitText(TeXingTag)) + "</color>请确认。");
  offerWays({Reforge::confirmChoice, Reforge::dropChoice});
}

void EquipScript::JingLianQuXiaoAnNiu_GaoJi() {
  DangQianXuanZeTeXingTag = 0;
  traitGains[Gain::ownChoice]->clear();
  XiLianJieMianText_GaoJi->set("请选择替换项目.");
  offerWays({});
}

void EquipScript::QueRenXiLian_GaoJi() {
  if (DangQianXuanZeTeXingTag == 0 || !payForTrait(smith::Choice::own)) return;
  XiLianHouTeXing[static_cast<size_t>(DangQianJingLian)] = DangQianXuanZeTeXingTag;
  propose();
}

// --- The old or the new one ---------------------------------------------------------------------------------------

void EquipScript::QueRenGengHuanTeXingAnNiu() {
  if (!undecided()) return;
  const int trait = XiLianHouTeXing[static_cast<size_t>(DangQianJingLian)];
  forge::setTrait(anvil(DangQianJingLianWei), DangQianJingLian, trait);
  JinRuXiLianJieMian(DangQianJingLianWei);
  cue("forge");
  XiLianJieMianText->set("洗炼完成!");
  roleInformation->PropertyUpdate_1();
  Show(CurrentJueSeHaoMa);
}

void EquipScript::QuXiaoXiLianAnNiu() {
  cue("refuse");
  JinRuXiLianJieMian(DangQianJingLianWei);
  XiLianJieMianText->set("已取消洗炼,如要继续洗炼请选择要洗炼的位置.");
}
