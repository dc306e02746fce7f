// The smith's second panel: another trait for a piece.
#include "campaign/members/equipment.h"
#include "campaign/members/preview.h"
#include "campaign/members/smith.h"
#include "platform/cue.h"
#include "platform/random.h"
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

std::string offerOf(const Piece& piece) {
  return piece.newTrait == 0 ? "无特性" : std::string(traitText(piece.newTrait));
}

}  // namespace

void EquipScript::JinRuXiLianJieMian(const std::string& CangKuOrJueSe) {
  _CangKuOrJueSe = CangKuOrJueSe;
  const Piece piece = chosen().read();
  showOnAnvil(piece);
  const size_t open = static_cast<size_t>(smith::openTraits(piece));
  for (size_t k = 0; k < TeXingAnNiu.size(); ++k) {
    TeXingAnNiu[k]->interactable = k < open;
    closedTraits[k]->show(k >= open);
  }
  outcomes->set(kindsIn(smith::traitsFor(piece)));
  if (piece.reforged != 0) return askAboutTrait();  // the game was closed at this question
  DangQianJingLian = -1;
  showTraits(piece);
  XiLianJieMianText->set("点击上方的装备特性可以进行单项洗炼.品质越高价格越高!");
  offerWays({});
}

void EquipScript::offerWays(std::initializer_list<size_t> ways, bool ownChoice) {
  showOnly(TeXingJieMianAnNiu, ways);
  chooseTrait->show(ways.size() == 0 && TeXingAnNiu[0]->interactable);
  XiLianJieMian_GaoJi->show(ownChoice);
}

void EquipScript::showTraits(const Piece& piece) {
  for (size_t k = 0; k < piece.traits.size(); ++k) {
    const int number = static_cast<int>(k);
    XiLianQianTeXingText[k]->set(std::string(traitText(piece.traits[k])));
    XiLianHouTeXingText[k]->set(number == piece.reforged - 1 ? offerOf(piece) : "");
    TeXingAnNiu[k]->look = number == DangQianJingLian ? "tab-on" : "card";
  }
  leaveReforging->show(piece.reforged == 0);
  traitGainBox->hide();
}

void EquipScript::XuanZeTeXingButton(int Tag) {
  const Piece piece = chosen().read();
  if (piece.reforged != 0 || Tag < 0 || Tag >= smith::openTraits(piece)) return;
  DangQianJingLian = Tag;
  for (const Ref<Text>& price : GeJiXiLianHuaFei) price->set(std::to_string(smith::feeForTrait(piece)));
  for (const Ref<Text>& price : ownChoiceFees) price->set(std::to_string(smith::feeForTrait(piece, smith::Choice::own)));
  const std::string trait(traitText(piece.traits[static_cast<size_t>(Tag)]));
  const std::string place = std::to_string(Tag + 1);
  XiLianJieMianText->set(trait.empty() ? "请选择洗炼方式对特性位置" + place + "(该位置无特性)进行洗炼"
                                       : "请选择特性位置" + place + "(" + trait + ")进行洗炼");
  showTraits(piece);
  offerWays({Reforge::roll, Reforge::choose, Reforge::leave});
}

bool EquipScript::payForTrait(smith::Choice choice) {
  if (chosen().read().reforged != 0) return false;
  const forge::Answer answer = smith::payForTrait(chosen(), DangQianJingLian, choice);
  if (answer == forge::Answer::done) return true;
  XiLianJieMianText->set(answer == forge::Answer::tooPoor ? "军资不足已用于此次洗炼!" : "你还未选择需要洗炼的装备特性!");
  cue("refuse");
  offerWays({});
  return false;
}

// What it would make of whoever wears the piece.
std::vector<Change> EquipScript::gainOf(int trait) const {
  if (!isWorn()) return {};
  const auto take = [&] {
    forge::offerTrait(chosen(), DangQianJingLian, trait);
    forge::answerTrait(chosen(), true);
  };
  return whatIf(JueSeHaoMa, take, false);
}

// --- By chance ----------------------------------------------------------------------------------------------------

void EquipScript::JingLianAnNiu() {
  if (payForTrait(smith::Choice::chance)) HuoQuTeXing();
}

void EquipScript::HuoQuTeXing() { offerTrait(rng().pick(smith::traitsFor(chosen().read()))); }

// --- By choice ----------------------------------------------------------------------------------------------------

void EquipScript::JingLianAnNiu_GaoJi(int TeXingTag) {
  if (DangQianJingLian >= 0 && TeXingTag == chosen().read().traits[static_cast<size_t>(DangQianJingLian)]) {
    JingLianQuXiaoAnNiu_GaoJi();
    return XiLianJieMianText_GaoJi->set("这个位置已经是它了。");
  }
  DangQianXuanZeTeXingTag = TeXingTag;
  traitGains[Gain::ownChoice]->set(gainOf(TeXingTag));
  XiLianJieMianText_GaoJi->set("已选择了<color=red>" + std::string(traitText(TeXingTag)) + "</color>请确认。");
  offerWays({Reforge::confirmChoice, Reforge::dropChoice}, true);
}

void EquipScript::JingLianQuXiaoAnNiu_GaoJi() {
  DangQianXuanZeTeXingTag = 0;
  traitGains[Gain::ownChoice]->clear();
  XiLianJieMianText_GaoJi->set("请选择替换项目.");
  offerWays({}, true);
}

void EquipScript::QueRenXiLian_GaoJi() {
  if (DangQianXuanZeTeXingTag != 0 && payForTrait(smith::Choice::own)) offerTrait(DangQianXuanZeTeXingTag);
}

// --- The old or the new one ---------------------------------------------------------------------------------------

void EquipScript::offerTrait(int trait) {
  forge::offerTrait(chosen(), DangQianJingLian, trait);
  cue("forge");
  askAboutTrait();
}

void EquipScript::askAboutTrait() {
  const Piece piece = chosen().read();
  DangQianJingLian = piece.reforged - 1;
  const int old = piece.traits.at(static_cast<size_t>(DangQianJingLian));
  showTraits(piece);
  XiLianJieMianText->set("确认将特性" + std::string(traitText(old)) + "更换成" + offerOf(piece) + "吗?");
  const std::vector<Change> gain = gainOf(piece.newTrait);
  traitGainBox->show(!gain.empty());
  traitGains[Gain::offered]->set(gain);
  offerWays({Reforge::replace, Reforge::keep});
}

void EquipScript::QueRenGengHuanTeXingAnNiu() {
  if (chosen().read().reforged == 0) return;
  forge::answerTrait(chosen(), true);
  JinRuXiLianJieMian(_CangKuOrJueSe);
  cue("forge");
  XiLianJieMianText->set("洗炼完成!");
  changed();
}

void EquipScript::QuXiaoXiLianAnNiu() {
  cue("refuse");
  forge::answerTrait(chosen(), false);
  JinRuXiLianJieMian(_CangKuOrJueSe);
  XiLianJieMianText->set("已取消洗炼,如要继续洗炼请选择要洗炼的位置.");
}
