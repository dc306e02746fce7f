// The smith's first panel: a star more, or a refinement.
#include "campaign/members/equipment.h"
#include "campaign/members/preview.h"
#include "campaign/members/smith.h"
#include "hub/price.h"
#include "inventory/quality.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "store/formulas.h"
#include "store/record.h"
#include "store/trial.h"

struct EquipScript::Work {
  const char *name, *material;
  int Piece::*grows;
  int least, most;  // by so much
  int limit;
  const char* finished;        // what he says there
  const char *before, *after;  // the number, beside the name of the piece
  smith::Fee (*fee)(const Piece&);
  forge::Answer (*act)(const Place&);

  bool isFinished(const Piece& piece) const { return piece.*grows >= limit; }
  Piece bettered(Piece piece, int by) const { return piece.*grows += by, piece; }
  std::string title(const Piece& piece) const {
    return GearRecord(piece.tag).name() + before + std::to_string(piece.*grows) + after;
  }
  std::string price(const Piece& piece) const {
    const smith::Fee asked = fee(piece);
    const ItemRecord item(material);
    return toPay(asked.funds) + "军资以及" + toPay(asked.material, item.owned().key()) + "个" + item.name();
  }
  bool works(const Place& place) const {
    const Trial trial;
    return act(place) == forge::Answer::done;
  }
  // Funds come by themselves; where to get the material has to be told.
  std::string whyTooPoor(const Piece& piece) const {
    const ItemRecord item(material);
    return std::string(name) + "失败,材料或者军资不足!" +
           (item.owned() < fee(piece).material ? "\r\n" + item.name() + "，道具店有时会卖。" : "");
  }
};

namespace {

using Work = EquipScript::Work;

constexpr Work enhancing = {"强化", "QiangHuaJiaoTan", &Piece::enhance, 1, 1, forge::mostStars,
                            "装备已强化至最高等级!", "-<color=white>", "星</color>", smith::feeForStar, smith::addStar};
constexpr Work refining = {"精炼", "JingLianShuiJing", &Piece::refine, smith::leastRefined, smith::mostRefined,
                           forge::fullyRefined, "装备已精炼至极限!", "\n", "%", smith::feeForRefining, smith::refine};

std::string statsOf(const Piece& piece) {
  const GearRecord record(piece.tag);
  static constexpr std::array labels = {
      "物理攻击:", "魔法攻击:", "物理防御:", "魔法防御:", "暴击+", "生命值:", "魔法+", "移动+"};
  const auto numbers = YuZhiShuju::ZhuangBeiShuZhiZhuanHuan(piece.tag, piece.enhance, static_cast<float>(piece.refine));
  std::string text = "类型:" + record.kind() + "(" + record.type() + ")\n品质:" + record.quality();
  for (const size_t k : {0, 1, 2, 3, 5, 6, 4, 7}) text += std::string("\n") + labels[k] + std::to_string(numbers[k]);
  return text;
}

// What the technique of forging saves.
std::string discount(const char* words) {
  return "(<color=green>" + std::string(words) + std::to_string(percentOf(1 - smith::priceFactor())) + "%</color>)";
}

}  // namespace

void EquipScript::ZhaungBeiQiangHua(const std::string& CangKuOrJueSe) {
  _CangKuOrJueSe = CangKuOrJueSe;
  const Piece piece = chosen().read();
  if (piece.tag.empty()) return;
  showOnAnvil(piece);
  QiangHuaJieMian->show();
  CaoZuoXuanZeJieMian->show();
  QueRenCaoZuoJieMin->hide();
  for (const Ref<Text>& text : QiangHuaJieMianText) text->set("--");
  QiangHuaJieMianText[Upgrade::answer]->set("请选择操作类型");
  for (size_t k = 0; const Work* work : {&enhancing, &refining})
    upgradeFees[k++]->set(work->isFinished(piece) ? work->finished : work->price(piece));
}

void EquipScript::XuanZeQiangHua() { showUpgrade(enhancing); }
void EquipScript::XuanZeJingLian() { showUpgrade(refining); }

void EquipScript::showUpgrade(const Work& work) {
  DangQianQiangHuaLeiXing = work.name;
  const Place place = chosen();
  const Piece piece = place.read(), then = work.bettered(piece, work.most);
  const auto line = [this](size_t label, const std::string& text) { QiangHuaJieMianText[label]->set(text); };
  QueRenCoZuoButonText->set("确认" + DangQianQiangHuaLeiXing);
  CaoZuoXuanZeJieMian->hide();
  QueRenCaoZuoJieMin->show();
  const Worth worth = worthOf(GearRecord(piece.tag).quality(), static_cast<float>(piece.refine));
  QiangHuaJieMianText[Upgrade::now]->color = QiangHuaJieMianText[Upgrade::then]->color =
      legible(worth.color, Game::current().theme.color("text"));
  line(Upgrade::now, work.title(piece));
  line(Upgrade::numbersNow, statsOf(piece));
  shine(*upgradeNow, work.works(place));
  if (work.isFinished(piece)) {
    line(Upgrade::answer, work.finished);
    line(Upgrade::then, "MAX");
    line(Upgrade::numbersThen, "MAX");
    gainTitle->set("");
    return gain->clear();
  }
  const bool sure = work.least == work.most;
  line(Upgrade::answer, "确认花费" + work.price(piece) + "来强化该装备吗?" + discount("军资消耗已减少"));
  line(Upgrade::then, sure ? work.title(then) : work.title(piece) + "<color=green>+1%~10%</color>");
  line(Upgrade::numbersThen, statsOf(sure ? then : piece));  // what luck may bring stands below
  gainTitle->set(std::string(isWorn() ? "佩戴者" : "这件装备") + (sure ? "会变成" : "最多能到"));
  gain->set(isWorn() ? whatIf(JueSeHaoMa, [&] { place.write(then); }, false) : gearChanges(piece, then, then));
}

void EquipScript::QiangHuaJieMianQueRenCaoZuo() {
  DangQianQiangHuaLeiXing == enhancing.name ? ZhaungBeiQueRenQiangHua() : ZhaungBeiQueRenJingLian();
}
void EquipScript::ZhaungBeiQueRenQiangHua() { upgrade(enhancing); }
void EquipScript::ZhaungBeiQueRenJingLian() { upgrade(refining); }

void EquipScript::upgrade(const Work& work) {
  const forge::Answer answer = work.act(chosen());
  const Piece piece = chosen().read();
  const auto refuse = [this](const std::string& reason) {
    cue("refuse");
    QiangHuaJieMianText[Upgrade::answer]->set(reason);
  };
  switch (answer) {
    case forge::Answer::nothing:
      return;
    case forge::Answer::finished:
      return refuse(work.finished);
    case forge::Answer::tooPoor:
      return refuse(work.whyTooPoor(piece));
    case forge::Answer::unskilled: {
      static constexpr std::array degrees = {"I", "II", "III", "IV"};
      const std::string degree = degrees.at(static_cast<size_t>(smith::techniqueFor(piece) - 14));
      return refuse("需要达到<color=red>打造技术" + degree + "</color>才能强化!(请前往技术开发界面提升打造技术" +
                    degree + ")");
    }
    case forge::Answer::done:
      break;
  }
  cue("forge");
  showUpgrade(work);
  QiangHuaJieMianText[Upgrade::answer]->set(
      DangQianQiangHuaLeiXing + "成功! " +
      (work.isFinished(piece) ? work.finished
                              : "是否花费" + work.price(piece) + "继续强化该装备吗?" + discount("已减少")));
  Game::current().pointer.warn();  // the next time it costs more
  changed();
}
