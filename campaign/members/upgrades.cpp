// The smith's first panel: a star more, or a refinement.
#include "campaign/members/character_panel.h"
#include "campaign/members/equipment.h"
#include "campaign/members/preview.h"
#include "campaign/members/smith.h"
#include "hub/price.h"
#include "inventory/quality.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "store/cost.h"
#include "store/formulas.h"
#include "store/record.h"

namespace {

constexpr int leastRefinement = 1, bestRefinement = 10;

struct Work {
  const char* name;
  const char* confirm;
  const char* material;
  const char* item;
  const char* succeeded;
  const char* finished;
  const char* tooPoor;
  smith::Fee (*fee)(const Piece&);
  forge::Answer (*act)(const Place&);
};
constexpr Work enhancing = {"强化",
                            "确认强化",
                            "个强化焦炭",
                            "QiangHuaJiaoTan",
                            "强化成功! ",
                            "装备已强化至最高等级!",
                            "强化失败,材料或者军资不足!",
                            smith::feeForStar,
                            smith::addStar};
constexpr Work refining = {"精炼",
                           "确认精炼",
                           "个精炼水晶",
                           "JingLianShuiJing",
                           "精炼成功! ",
                           "装备已精炼至极限!",
                           "精炼失败,材料或者军资不足!",
                           smith::feeForRefining,
                           smith::refine};

const Work& workCalled(const std::string& name) { return name == enhancing.name ? enhancing : refining; }

bool finished(const Work& work, const Piece& piece) {
  return &work == &enhancing ? piece.enhance >= forge::mostStars : piece.refine >= forge::fullyRefined;
}

// The piece as it would be afterwards, with so much luck.
Piece bettered(const Work& work, Piece piece, int refinement) {
  &work == &enhancing ? piece.enhance += 1 : piece.refine += refinement;
  return piece;
}

std::array<int, 8> numbersOf(const Piece& piece) {
  return YuZhiShuju::ZhuangBeiShuZhiZhuanHuan(piece.tag, piece.enhance, static_cast<float>(piece.refine));
}

// From the numbers of the one to those of the other.
std::string statsOf(const Piece& piece, const Piece& best) {
  const GearRecord record(piece.tag);
  static constexpr std::array labels = {
      "物理攻击:", "魔法攻击:", "物理防御:", "魔法防御:", "暴击+", "生命值:", "魔法+", "移动+"};
  const auto numbers = numbersOf(piece), most = numbersOf(best);
  std::string text = "类型:" + record.kind() + "(" + record.type() + ")\n品质:" + record.quality();
  for (const size_t k : {0, 1, 2, 3, 5, 6, 4, 7})
    text += std::string("\n") + labels[k] + std::to_string(numbers[k]) +
            (most[k] > numbers[k] ? "~" + std::to_string(most[k]) : "");
  return text;
}

std::string nameOf(const Work& work, const Piece& piece) {
  const std::string& name = GearRecord(piece.tag).name();
  if (&work == &refining) return name + "\n" + std::to_string(piece.refine) + "%";
  return name + "-<color=white>" + std::to_string(piece.enhance) + "星</color>";
}

std::string priceOf(const Work& work, const smith::Fee& fee) {
  return std::to_string(fee.funds) + "军资以及" + std::to_string(fee.material) + work.material;
}

// What the technique of forging saves.
std::string discount(const char* words) {
  const int percent = whole((1 - smith::priceFactor()) * 100 + 0.5f);
  return "(<color=green>" + std::string(words) + std::to_string(percent) + "%</color>)";
}

// Funds come by themselves; where to get the material has to be told.
std::string whyTooPoor(const Work& work, const Piece& piece) {
  const ItemRecord material(work.item);
  return work.tooPoor +
         (material.owned() < work.fee(piece).material ? "\r\n" + material.name() + "，道具店里有。" : std::string());
}

}  // namespace

void EquipScript::ZhaungBeiQiangHua(const std::string& CangKuOrJueSe) {
  const Piece piece = anvil(CangKuOrJueSe).read();
  if (piece.tag.empty()) return;
  _CangKuOrJueSe = CangKuOrJueSe;
  showOnAnvil(piece);
  QiangHuaJieMian->show();
  CaoZuoXuanZeJieMian->show();
  QueRenCaoZuoJieMin->hide();
  for (const Ref<Text>& text : QiangHuaJieMianText) text->set("--");
  QiangHuaJieMianText[Upgrade::answer]->set("请选择操作类型");
  for (size_t k = 0; const Work* work : {&enhancing, &refining})
    upgradeFees[k++]->set(finished(*work, piece) ? work->finished : priceOf(*work, work->fee(piece)));
}

void EquipScript::XuanZeQiangHua() {
  DangQianQiangHuaLeiXing = enhancing.name;
  showUpgrade();
}

void EquipScript::XuanZeJingLian() {
  DangQianQiangHuaLeiXing = refining.name;
  showUpgrade();
}

void EquipScript::showUpgrade() {
  const Work& work = workCalled(DangQianQiangHuaLeiXing);
  const Place place = anvil(_CangKuOrJueSe);
  const Piece piece = place.read(), least = bettered(work, piece, leastRefinement),
              then = bettered(work, piece, bestRefinement);
  const auto line = [this](size_t label, const std::string& text) { QiangHuaJieMianText[label]->set(text); };
  QueRenCoZuoButonText->set(work.confirm);
  CaoZuoXuanZeJieMian->hide();
  QueRenCaoZuoJieMin->show();
  const Worth worth = worthOf(GearRecord(piece.tag).quality(), static_cast<float>(piece.refine));
  QiangHuaJieMianText[Upgrade::now]->color = QiangHuaJieMianText[Upgrade::then]->color =
      legible(worth.color, Game::current().theme.color("text"));
  line(Upgrade::now, nameOf(work, piece));
  line(Upgrade::numbersNow, statsOf(piece, piece));
  if (finished(work, piece)) {
    shine(*upgradeNow, false);
    line(Upgrade::answer, work.finished);
    line(Upgrade::then, "MAX");
    line(Upgrade::numbersThen, "MAX");
    gainTitle->set("");
    return gain->clear();
  }
  const smith::Fee fee = work.fee(piece);
  DanJia = fee.funds;
  const Cost cost = Cost().add(money::warFunds, fee.funds).item(work.item, fee.material);
  line(Upgrade::answer, "确认花费" + priceOf(work, fee) + "来强化该装备吗?" + discount("军资消耗已减少"));
  const bool star = &work == &enhancing, worn = _CangKuOrJueSe == "角色";
  shine(*upgradeNow, cost.canPay() && !(star && smith::techniqueFor(piece) != 0));
  line(Upgrade::then, star ? nameOf(work, then) : nameOf(work, piece) + "<color=green>+1%~10%</color>");
  line(Upgrade::numbersThen, statsOf(least, then));
  gainTitle->set(std::string(worn ? "佩戴者" : "这件装备") + (star ? "会变成" : "最多能到"));
  gain->set(worn ? whatIf(JueSeHaoMa, [&] { place.write(then); }, false) : gearChanges(piece, then, then));
}

void EquipScript::QiangHuaJieMianQueRenCaoZuo() {
  DangQianQiangHuaLeiXing == enhancing.name ? ZhaungBeiQueRenQiangHua() : ZhaungBeiQueRenJingLian();
}

void EquipScript::ZhaungBeiQueRenQiangHua() {
  DangQianQiangHuaLeiXing = enhancing.name;
  upgrade();
}

void EquipScript::ZhaungBeiQueRenJingLian() {
  DangQianQiangHuaLeiXing = refining.name;
  upgrade();
}

void EquipScript::upgrade() {
  const Work& work = workCalled(DangQianQiangHuaLeiXing);
  const Place place = anvil(_CangKuOrJueSe);
  const auto refuse = [this](const std::string& reason) {
    cue("refuse");
    QiangHuaJieMianText[Upgrade::answer]->set(reason);
  };
  switch (work.act(place)) {
    case forge::Answer::nothing:
      return;
    case forge::Answer::finished:
      return refuse(work.finished);
    case forge::Answer::tooPoor:
      return refuse(whyTooPoor(work, place.read()));
    case forge::Answer::unskilled: {
      static constexpr std::array degrees = {"I", "II", "III", "IV"};
      const std::string degree = degrees.at(static_cast<size_t>(smith::techniqueFor(place.read()) - 14));
      return refuse("需要达到<color=red>打造技术" + degree + "</color>才能强化!(请前往技术开发界面提升打造技术" +
                    degree + ")");
    }
    case forge::Answer::done:
      break;
  }
  cue("forge");
  showUpgrade();
  const Piece piece = place.read();
  QiangHuaJieMianText[Upgrade::answer]->set(
      work.succeeded + (finished(work, piece)
                            ? std::string(work.finished)
                            : "是否花费" + priceOf(work, work.fee(piece)) + "继续强化该装备吗?" + discount("已减少")));
  roleInformation->PropertyUpdate_1();
  Show(CurrentJueSeHaoMa);
}
