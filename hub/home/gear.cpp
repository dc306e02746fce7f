// What the warehouse's smith does to a piece: its numbers, and its traits.
#include "hub/home/warehouse.h"
#include "hub/price.h"
#include "inventory/home_works.h"
#include "platform/game.h"
#include "platform/object.h"
#include "platform/scene/markup.h"
#include "store/record.h"
#include "store/trial.h"

void WanJiaCangKu::showOnAnvil(const Ref<Object>& page) {
  XinXiJieShaoJieMian->hide();
  page->show();
  for (const Ref<Text>& name : anvil) name->set(GearRecord(DangQianDaoJuTag).name());
}

// --- Refinement ---------------------------------------------------------------------------------------------------

void WanJiaCangKu::JingLianXuanXiang() {
  if (DaoJuLeiXing != "装备") return;
  showOnAnvil(ZhuangBeiCaoZuo_JingLianJieMian);
  JingLianJieMianText[Refining::answer]->set("确认花费上述材料精炼该装备吗?");
  showRefining();
}

void WanJiaCangKu::showRefining() {
  const Piece piece = accountCopy(DangQianDaoJuTag).read();
  const home::RefiningFee fee = home::feeForRefining(piece);
  const auto line = [this](size_t k, const std::string& what, int amount, int held) {
    JingLianJieMianText[k]->set(what + std::to_string(amount) + "(剩余" + std::to_string(held) + ")");
    JingLianJieMianText[k]->color = Game::current().theme.color(held < amount ? "bad" : "text");
  };
  line(Refining::ore, ItemRecord(fee.ore).name() + "*", fee.ores, ItemRecord(fee.ore).owned());
  line(Refining::agent, ItemRecord(fee.agent).name() + "*", fee.agents, ItemRecord(fee.agent).owned());
  line(Refining::gold, "", fee.gold, SavedInt(money::gold));
  JingLianJieMianText[Refining::percent]->set(
      colored(piece.refine > 100 ? "yellow" : "green", std::to_string(piece.refine)) + "%");
  JingLianJieMianSlider->setValue(static_cast<float>(piece.refine) / forge::fullyRefined);
  Piece least = piece, most = piece;
  if (piece.refine < forge::fullyRefined) least.refine += home::leastRefined, most.refine += home::mostRefined;
  gain->set(gearChanges(piece, least, most));
  const Trial trial;
  shine(*refineNow, home::refine(DangQianDaoJuTag) == forge::Answer::done);
}

void WanJiaCangKu::QueRenJingLian() {
  const int before = accountCopy(DangQianDaoJuTag).read().refine;
  const forge::Answer answer = home::refine(DangQianDaoJuTag);
  if (answer == forge::Answer::finished)
    return JingLianJieMianText[Refining::answer]->set("<color=red>这件装备精炼已达极致,无需再进行精炼了!</color>");
  if (answer != forge::Answer::done)
    return JingLianJieMianText[Refining::answer]->set("<color=red>材料不足,操作失败!</color>");
  const int now = accountCopy(DangQianDaoJuTag).read().refine;
  JingLianJieMianText[Refining::answer]->set("操作成功!精炼值增长了" + std::to_string(now - before) + "!");
  showRefining();
}

// --- Traits -------------------------------------------------------------------------------------------------------

bool WanJiaCangKu::traitWaits() const { return accountCopy(DangQianDaoJuTag).read().reforged != 0; }

void WanJiaCangKu::showTraits(const char* none) {
  const Piece piece = accountCopy(DangQianDaoJuTag).read();
  for (size_t k = 0; k < piece.traits.size(); ++k) {
    const std::string_view trait = traitText(piece.traits[k]);
    XiLianJieMianText[Reforging::traits + k]->set(trait.empty() ? none : std::string(trait));
  }
  markTraitPlace();
  for (const size_t side : {Reforging::before, Reforging::after}) XiLianJieMianText[side]->set("空:未选择");
  ZhuangBeiCaoZuo_XiLianJieMian[Page::unpaid]->show();
  ZhuangBeiCaoZuo_XiLianJieMian[Page::paid]->hide();
  const Trial trial;
  shine(*reforgeNow, home::reforge(DangQianDaoJuTag, XiLianWeiZhiTag));
}

void WanJiaCangKu::XiLianXuanXiang() {
  if (DaoJuLeiXing != "装备") return;
  showOnAnvil(ZhuangBeiCaoZuo_XiLianJieMian[Page::all]);
  if (traitWaits()) return askAboutTrait();  // he has paid for it, and looked at something else first
  showTraits("-");
  XiLianJieMianText[Reforging::answer]->set("请选择需要洗炼的词条栏...");
}

void WanJiaCangKu::keepOldTrait() {
  forge::answerTrait(accountCopy(DangQianDaoJuTag), false);
  XiLianXuanXiang();
  XiLian_WeiZhiXuanZe(XiLianWeiZhiTag);  // for the next try
}

void WanJiaCangKu::showTraitPlace() {
  const int trait = accountCopy(DangQianDaoJuTag).read().traits.at(static_cast<size_t>(XiLianWeiZhiTag));
  const std::string_view text = traitText(trait);
  XiLianJieMianText[Reforging::before]->set(text.empty() ? "这是一个空词条" : std::string(text));
  markTraitPlace();
}

// The one that is reforged next.
void WanJiaCangKu::markTraitPlace() {
  for (size_t k = 0; k < traitPlaces.size(); ++k)
    traitPlaces[k]->look = k == static_cast<size_t>(XiLianWeiZhiTag) ? "tab-on" : "card";
}

void WanJiaCangKu::XiLian_WeiZhiXuanZe(int WeiZhiTag) {
  if (traitWaits() || WeiZhiTag < 0 || WeiZhiTag > 3) return;
  XiLianWeiZhiTag = WeiZhiTag;
  showTraitPlace();
  XiLianJieMianText[Reforging::after]->set("空:未选择");
  XiLianJieMianText[Reforging::answer]->set("此次洗炼费用需要花费20000(剩余:" + std::to_string(SavedInt(money::gold)) +
                                            ")金币以及1(剩余:" + std::to_string(ItemRecord("XiLianShi").owned()) +
                                            ")个洗练石,是否确认洗炼...");
}

void WanJiaCangKu::XiLian_XiLianCaoZuo() {
  if (traitWaits()) return;
  if (!home::reforge(DangQianDaoJuTag, XiLianWeiZhiTag))
    return XiLianJieMianText[Reforging::answer]->set("<color=red>材料不足,洗炼失败!</color>");
  askAboutTrait();
}

void WanJiaCangKu::askAboutTrait() {
  const Piece piece = accountCopy(DangQianDaoJuTag).read();
  XiLianWeiZhiTag = piece.reforged - 1;
  ZhuangBeiCaoZuo_XiLianJieMian[Page::unpaid]->hide();
  ZhuangBeiCaoZuo_XiLianJieMian[Page::paid]->show();
  showTraitPlace();
  XiLianJieMianText[Reforging::after]->set(std::string(traitText(piece.newTrait)));
  XiLianJieMianText[Reforging::answer]->set("好的,这是此次洗炼的结果,是否确认替换词条...");
}

void WanJiaCangKu::XiLian_XiLianQueRen() {
  if (!traitWaits()) return;
  home::takeTrait(DangQianDaoJuTag);
  showTraits("");
  XiLianJieMianText[Reforging::answer]->set("恭喜!<color=green>词条" + std::to_string(XiLianWeiZhiTag + 1) +
                                            "</color>已洗炼完成!");
}
