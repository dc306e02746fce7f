#include "hub/home/workshop.h"

#include "inventory/looks.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "store/record.h"

namespace {

Picture pictureOf(const std::string& tag) { return thingPicture(ItemRecord(tag).name()); }

// Money has a balance where things have a stack.
int held(const std::string& tag) {
  const std::string_view balance = home::balanceOf(tag);
  return balance.empty() ? static_cast<int>(ItemRecord(tag).owned()) : SavedInt(balance);
}

}  // namespace

home::Recipe ZhiZuoDaoJu::recipe() const {
  return {DaoJuTag,
          {{{HeChengCaiLiaoTag_1, SuCaiShuLiang_1},
            {HeChengCaiLiaoTag_2, SuCaiShuLiang_2},
            {HeChengCaiLiaoTag_3, SuCaiShuLiang_3}}},
          HeChengCaiLiaoTag_4,
          SuCaiShuLiang_4};
}

void ZhiZuoDaoJu::XuanZeDangQianDaoJu() {
  zhuYeZhiZuo->XinXiTiShiKuang->hide();  // what it tells belongs to the last recipe
  zhuYeZhiZuo->XuanZeDaoJu(recipe(), DuiHuanShuLiang);
}

void ZhuYeZhiZuo::DaKaiZhiZuoJieMian() {
  ZhiZuoXinXi->hide();
  showNames();
  cue("workshop");
}

void ZhuYeZhiZuo::showNames() {
  for (const Ref<ZhiZuoDaoJu>& each : zhiZuoDaoJus)
    each->name->color = Game::current().theme.color(home::canMake(each->recipe(), 1) ? "gold" : "text");
}

void ZhuYeZhiZuo::XuanZeDaoJu(const home::Recipe& chosen, int quantity) {
  recipe = chosen;
  ZhuZuoShuLiang = quantity;
  ZhiZuoXinXi->show();
  const ItemRecord item(recipe.item);
  DaoJuXinXiText->set(item.name());
  DaoJuXinXiText->color = legible(itemColor(item.text("PinZhi")), Game::current().theme.color("text"));
  about->set(item.description() + "\r\n拥有:" + std::to_string(item.owned()));
  TuPian[0]->picture = pictureOf(recipe.item);
  const auto line = [&](size_t k, const std::string& tag, int amount) {
    TuPian[k + 1]->picture = pictureOf(tag);
    const int64_t needed = int64_t{amount} * quantity;
    SuCai[k]->set(tag.empty() ? "--" : "消耗:" + std::to_string(needed) + "\r\n拥有:" + std::to_string(held(tag)));
    SuCai[k]->color = Game::current().theme.color(tag.empty() || held(tag) >= needed ? "text" : "bad");
  };
  for (size_t k = 0; k < recipe.materials.size(); ++k) line(k, recipe.materials[k].item, recipe.materials[k].amount);
  line(3, recipe.currency, recipe.price);
  if (quantity < 1) answer(false, "数量最少>=1", "数量最少>=1");
  else if (home::canMake(recipe, quantity)) answer(true, "可制作", "是否制作?");
  else answer(false, "材料不足", "材料不足无法制作!");
  ShuLiangText->set(std::to_string(quantity));
  ShuLiangSlider->setValue(static_cast<float>(quantity));
}

void ZhuYeZhiZuo::answer(bool canMake, const char* label, const char* status) {
  HeChengButton->interactable = canMake;
  HeChengText->set(label);
  HeChengText->color = Game::current().theme.color(canMake ? "text" : "bad");
  TiShiText->set(status);
}

void ZhuYeZhiZuo::SliderShuLiang() { XuanZeDaoJu(home::Recipe(recipe), whole(ShuLiangSlider->value())); }

void ZhuYeZhiZuo::XuanZeCaiLiao(int tag) {
  const std::array<std::string, 5> shown = {recipe.item, recipe.materials[0].item, recipe.materials[1].item,
                                            recipe.materials[2].item, recipe.currency};
  const std::string& chosen = shown.at(static_cast<size_t>(tag));
  const ItemRecord item(chosen);
  XinXiTiShiKuang->show(!chosen.empty());
  XinXiTiShiText->set(item.name() + "\r\n" + item.kind() + "\r\n" + item.description() +
                      "\r\n拥有:" + std::to_string(held(chosen)));
  ShuLiangSlider->setValue(1);
}

void ZhuYeZhiZuo::ZhiZuo() {
  const int made = ZhuZuoShuLiang;
  if (!home::make(recipe, made)) return;
  XinXiTiShiKuang->hide();  // it tells how many there were before
  TiShiKuang->show();
  TiShiKuangText->set("你获得了:<color=red>" + ItemRecord(recipe.item).name() + "</color>*" + std::to_string(made));
  XuanZeDaoJu(home::Recipe(recipe), 1);
  TiShiText->set("制作成功!");
  showNames();
  cue("forge");
}

COMPONENT(ZhiZuoDaoJu, DaoJuTag, DuiHuanShuLiang, HeChengCaiLiaoTag_1, HeChengCaiLiaoTag_2, HeChengCaiLiaoTag_3,
          HeChengCaiLiaoTag_4, SuCaiShuLiang_1, SuCaiShuLiang_2, SuCaiShuLiang_3, SuCaiShuLiang_4, name, zhuYeZhiZuo,
          XuanZeDangQianDaoJu)
COMPONENT(ZhuYeZhiZuo, zhiZuoDaoJus, ZhiZuoXinXi, DaoJuXinXiText, about, TuPian, SuCai, XinXiTiShiKuang, XinXiTiShiText,
          ShuLiangSlider, ShuLiangText, HeChengButton, HeChengText, TiShiText, TiShiKuang, TiShiKuangText,
          DaKaiZhiZuoJieMian, SliderShuLiang, XuanZeCaiLiao, ZhiZuo)
