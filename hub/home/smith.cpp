#include "hub/home/smith.h"

#include "data/tables.h"
#include "inventory/home_works.h"
#include "inventory/looks.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "store/cells.h"
#include "store/record.h"
#include "store/run.h"
#include "store/warehouse.h"

namespace {

// Weapons, then armour, then accessories.
std::vector<std::string> pieces() {
  std::vector<std::string> tags;
  for (const char* kind : {"武器", "护甲", "饰品"})
    for (const std::string_view tag : table("recipes").tags())
      if (GearRecord(tag).kind() == kind) tags.emplace_back(tag);
  return tags;
}

std::string aboutMaterial(const ItemRecord& item) {
  return item.name() + "\n\r类型:" + item.kind() + "\n\r简介:" + item.description() +
         "\n\r价格: " + std::to_string(item.integer("GOLD")) + "\n\r拥有数量: " + std::to_string(item.owned());
}

}  // namespace

void TieJiangPuZhuangBei::GengXinShow() {
  const GearRecord gear(ZhaungBeiTag);
  const bool owned = heirlooms::owned(ZhaungBeiTag);
  if (owned) ShouFouYiYongYou->show();
  TuPian->picture = thingPicture(gear.name());
  name->set(onCard(gear.name()));
  name->color = Game::current().theme.color(!owned && home::priceOf(ZhaungBeiTag).canPay() ? "gold" : "text");
}

void TieJiangPuZhuangBei::choose() { smith->XuanZeZhuangBei(ZhaungBeiTag); }

void ZhuYeTieJinagPu::GengXinXianShi() {
  DaZaoBuFen->hide();
  const std::vector<std::string> tags = pieces();
  rebuild(ZhaugBeis, icon, wall, static_cast<int>(tags.size()), Cells{8, {}, {152, -150}},
          [&](TieJiangPuZhuangBei& piece, int k) {
            piece.ZhaungBeiTag = tags[static_cast<size_t>(k)];
            piece.smith = *this;
            piece.GengXinShow();
          });
  XinXiTiShi->set("欢迎!");
  cue("workshop");
}

void ZhuYeTieJinagPu::XuanZeZhuangBei(const std::string& ZhuangBeiTag) {
  CurrentZhuangBeiTag = ZhuangBeiTag;
  DaZaoBuFen->show();
  XuanZeTiShiKuang->hide();
  const GearRecord gear(CurrentZhuangBeiTag);
  CaiLiaoXianShi[Recipe::piece]->set(gear.text("NAME"));
  CaiLiaoXianShiImage[Recipe::piece]->picture = thingPicture(gear.text("NAME"));
  about->set(aboutHeirloom(CurrentZhuangBeiTag));
  const auto need = [](int amount, const char* color, int held) {
    return "需求:" + std::to_string(amount) + "\r\n拥有:<color=" + color + ">" + std::to_string(held) + "</color>";
  };
  for (size_t k = Recipe::materials; const home::Material& material : home::materialsFor(CurrentZhuangBeiTag)) {
    const ItemRecord item(material.item);
    CaiLiaoXianShiImage[k]->picture = thingPicture(item.name());
    CaiLiaoXianShi[k++]->set(need(material.amount, "green", item.owned()));
  }
  CaiLiaoXianShi[Recipe::gold]->set(need(gear.integer("JinBi"), "yellow", SavedInt(money::gold)));
  const bool owned = heirlooms::owned(CurrentZhuangBeiTag);
  CaiLiaoXianShi[Recipe::owned]->set(owned ? "已获取" : "");
  if (!home::priceOf(CurrentZhuangBeiTag).canPay()) label(false, "<color=red>材料不足</color>");
  else if (owned) label(false, "<color=green>已获取</color>");
  else label(true, "<color=yellow>打造</color>");
  // A campaign lays out what the account has when it begins. Whoever has been in the dungeon finds the new piece, too.
  const bool late = !owned && run::active() != 0 && heirlooms::inRun(CurrentZhuangBeiTag) != heirlooms::unused;
  XinXiTiShi->set(std::string("要打造这个装备吗?") + (late ? "下次战役才能带上它。" : ""));
}

void ZhuYeTieJinagPu::label(bool canForge, const char* text) {
  DaZaoButton->interactable = canForge;
  DaZaoButtonText->set(text);
}

void ZhuYeTieJinagPu::XianShiXuanZeTiShiKuang(int Tag) {
  XuanZeTiShiKuang->show();
  if (Tag == 0) {
    XuanZeTiShiKuang_Text->set(aboutHeirloom(CurrentZhuangBeiTag));
  } else if (Tag >= 1 && Tag <= 3) {
    XuanZeTiShiKuang_Text->set(
        aboutMaterial(ItemRecord(home::materialsFor(CurrentZhuangBeiTag)[static_cast<size_t>(Tag - 1)].item)));
  } else if (Tag == 4) {
    XuanZeTiShiKuang_Text->set(
        "金币/点券\n\r类型:货币\n\r简介:这个世界通用的货币\n\r拥有金币数量: " + std::to_string(SavedInt(money::gold)) +
        "\n\r拥有点券数量: " + std::to_string(SavedInt(money::coupons)));
  }
}

void ZhuYeTieJinagPu::QueRenDaZao() {
  if (home::forgePiece(CurrentZhuangBeiTag) != forge::Answer::done) return;
  for (const Ref<TieJiangPuZhuangBei>& piece : ZhaugBeis) piece->GengXinShow();
  XuanZeZhuangBei(std::string(CurrentZhuangBeiTag));  // what is left of the materials
  label(false, "<color=green>已获取</color>");
  XinXiTiShi->set("打造成功!");
  cue("forge");
}

COMPONENT(TieJiangPuZhuangBei, ShouFouYiYongYou, TuPian, name, choose)
COMPONENT(ZhuYeTieJinagPu, icon, wall, DaZaoBuFen, CaiLiaoXianShiImage, CaiLiaoXianShi, about, XuanZeTiShiKuang,
          XuanZeTiShiKuang_Text, DaZaoButton, DaZaoButtonText, XinXiTiShi, GengXinXianShi, XuanZeZhuangBei,
          XianShiXuanZeTiShiKuang, QueRenDaZao)
