#include "hub/home/warehouse.h"

#include <algorithm>

#include "inventory/learning.h"
#include "inventory/looks.h"
#include "platform/game.h"
#include "platform/scene/markup.h"
#include "store/catalogue.h"
#include "store/cells.h"
#include "store/formulas.h"
#include "store/record.h"
#include "store/warehouse.h"

namespace {

using Lists = GuDingShuJuHuoQu;

// Gear of the chosen type is listed in the save, by its place among all heirlooms and artifacts.
SavedText listedGear(int index) { return SavedText("ZhuangBeiCangKu_", index); }

std::string nameOfBook(int slot) { return books::nameOf(books::skill(slot), books::kind(slot)); }

const std::string& typeOfBook(int slot) {
  static const std::string passive(books::passive);
  return books::kind(slot) == passive ? passive : SkillRecord(books::skill(slot)).text("SKILLTYPE");
}

// The chosen word stands out, and those behind which nothing lies are pale.
void mark(const std::vector<Ref<Button>>& words, std::string_view chosen, const std::vector<std::string>& held) {
  for (const Ref<Button>& word : words) {
    word->look = word->label->text == chosen ? "tab-on" : "tab";
    word->object().opacity = std::ranges::count(held, word->label->text) > 0 ? 1.0f : 0.4f;
  }
}

std::string numbersAndTraits(const Piece& piece) {
  const GearRecord record(piece.tag);
  const auto numbers = YuZhiShuju::ZhuangBeiShuZhiZhuanHuan(piece.tag, 0, static_cast<float>(piece.refine));
  const auto number = [&](size_t k) { return std::to_string(numbers[k]); };
  std::string text = "生命:" + number(5) + " 法力:" + number(6) + "\r\n物攻:" + number(0) + " 魔攻:" + number(1) +
                     "\r\n物防:" + number(2) + " 魔防:" + number(3) + "\r\n暴击:" + number(4) + " 移动:" + number(7) +
                     "\r\n<color=red>" + std::string(traitText(record.integer("SKILL"))) + "</color>";
  for (size_t k = 0; k < piece.traits.size(); ++k)
    text += "\r\n词条" + std::to_string(k + 1) + ":" + std::string(traitText(piece.traits[k]));
  return text + "\r\n\n<color=grey>" + record.text("JiYu") + "</color>";
}

}  // namespace

// --- The lists ----------------------------------------------------------------------------------------------------

void WanJiaCangKu::DaKaiCangKu() {
  user->set("使用者:" + SavedText(CurrentNameTag, "_DaTa_NAME").get());
  for (const Ref<Button>& tab : ShangFangButton) tab->interactable = true;
  ZhuangBeiLanButton("剑");
}

void WanJiaCangKu::list(const std::string& kind, const std::vector<int>& things) {
  static constexpr std::array<std::string_view, 4> kinds = {"装备", "道具", "技能", "材料"};
  DaoJuLeiXing = kind;
  for (size_t k = 0; k < kinds.size(); ++k) ShangFangButton[k]->look = kinds[k] == kind ? "tab-on" : "tab";
  CeFangXuanXiang[Aside::gearTypes]->show(kind == "装备");
  CeFangXuanXiang[Aside::bookKinds]->show(kind == "技能");
  hint->show(kind == "道具" || kind == "材料");
  for (const Ref<Object>& page : {XinXiJieShaoJieMian, JiNengXueXiJieMian, ZhuangBeiCaoZuo_JingLianJieMian,
                                  ZhuangBeiCaoZuo_XiLianJieMian[Page::all], XuanZhongKuang})
    page->hide();
  nothingHere->show(things.empty());
  rebuild(jnlist, DaoJuLan, FuWuTi, static_cast<int>(things.size()), Cells{1, {-87, 98.5f}, {0, -22}},
          [&](WanJiaCangKu_DaoJuLan& row, int k) {
            row.CangKuTag = things[static_cast<size_t>(k)];
            row.wanJiaCangKu = *this;
            row.ShuaXinXianShi(kind);
          });
}

void WanJiaCangKu::ZhuangBeiLanButton(const std::string& LeiXing) {
  std::vector<int> things;
  std::vector<std::string> held;
  for (int index = 0; const std::string& tag : heirlooms::all()) {
    const std::string& type = GearRecord(tag).type();
    const bool owned = heirlooms::owned(tag);
    if (owned) held.push_back(type);
    if (owned && type == LeiXing) things.push_back(index);
    listedGear(index++) = owned && type == LeiXing ? tag : "";
  }
  list("装备", things);
  mark(gearTypes, LeiXing, held);
  CangKuRongLiang->set("持有数量:" + std::to_string(things.size()));
}

void WanJiaCangKu::listItems(const std::string& kind, const TagPool& all) {
  std::vector<int> things;
  for (int index = 0; const std::string& tag : all) {
    if (ItemRecord(tag).owned() > 0) things.push_back(index);
    ++index;
  }
  list(kind, things);
  CangKuRongLiang->set(std::to_string(things.size()) + "/" + std::to_string(all.size()));
}

void WanJiaCangKu::DaoJuLanButton() { listItems("道具", Lists::SuoYouXiaoHaoPinTagHuoQu()); }

void WanJiaCangKu::CaiLiaoLanButton() { listItems("材料", Lists::SuoYouCaiLiaoTagHuoQu()); }

void WanJiaCangKu::JiNengButton(const std::string& LeiXing) {
  CurrentJiNengLeiXing = LeiXing;
  std::vector<int> things;
  std::vector<std::string> held;
  for (int slot = 0; slot < books::slots; ++slot) {
    const std::string& type = typeOfBook(slot);
    const bool empty = books::skill(slot) == 0 || books::count(slot) < 1;
    if (!empty) held.push_back(type);
    if (type != LeiXing) continue;
    if (!empty) {
      things.push_back(slot);
    } else {
      books::skill(slot) = 0;
      books::count(slot) = 0;
    }
  }
  list("技能", things);
  mark(bookKinds, LeiXing, held);
  CangKuRongLiang->set(std::to_string(things.size()) + "/500");
}

void WanJiaCangKu_DaoJuLan::ShuaXinXianShi(const std::string& CangKuLeiXing) {
  if (CangKuLeiXing == "技能") {
    DaoJuImage->picture = Game::current().pictures.find("JiNengImage/技能书");
    DaoJuName->set(nameOfBook(CangKuTag));
    DaoJuLeiXing->set(books::kind(CangKuTag).get());
    return DaoJuShuLiang->set(std::to_string(books::count(CangKuTag)));
  }
  if (CangKuLeiXing == "装备") {
    const GearRecord gear(listedGear(CangKuTag).get());
    DaoJuImage->picture = thingPicture(gear.name());
    DaoJuName->set(gear.name());
    DaoJuLeiXing->set(gear.type() + "/" + gear.kind());
    return DaoJuShuLiang->set("1");
  }
  const bool material = CangKuLeiXing == "材料";
  WuPinTag =
      (material ? Lists::SuoYouCaiLiaoTagHuoQu() : Lists::SuoYouXiaoHaoPinTagHuoQu())[static_cast<size_t>(CangKuTag)];
  const ItemRecord item(WuPinTag);
  DaoJuImage->picture = thingPicture(item.name());
  DaoJuName->set(item.name());
  DaoJuLeiXing->set(item.kind());
  DaoJuShuLiang->set(std::to_string(item.owned()));
}

void WanJiaCangKu_DaoJuLan::XuanZe() { wanJiaCangKu->XuanZhongXianShi(CangKuTag); }

// --- One thing ----------------------------------------------------------------------------------------------------

void WanJiaCangKu::XuanZhongXianShi(int CangKuTag) {
  const auto row =
      std::ranges::find(jnlist, CangKuTag, [](const Ref<WanJiaCangKu_DaoJuLan>& each) { return each->CangKuTag; });
  if (row == jnlist.end()) return;
  DangQianCangKuTaag = CangKuTag;
  XuanZhongKuang->place = (*row)->object().place;
  XuanZhongKuang->show();
  const auto describe = [this](const std::string& name, const std::string& kind, const std::string& about,
                               const char* question) {
    for (size_t k = 0; const std::string& text : {name, kind, about, std::string(question)})
      XinXiJieShaoJieMianText[k++]->set(text);
    aboutView->toTop();
  };
  picture->picture = (*row)->DaoJuImage->picture;
  XinXiJieShaoJieMian->show();
  showPage(JieMian1);
  DiuQiButton->show(DaoJuLeiXing == "道具");
  JiNengShuZhuHuanButton->show(DaoJuLeiXing == "技能");
  ZhuangBeiCaoZuoJieMian->show(DaoJuLeiXing == "装备");
  ZhuangBeiCaoZuo_JingLianJieMian->hide();
  ZhuangBeiCaoZuo_XiLianJieMian[Page::all]->hide();
  if (DaoJuLeiXing == "装备") {
    DangQianDaoJuTag = listedGear(CangKuTag).get();
    const Piece piece = accountCopy(DangQianDaoJuTag).read();
    const GearRecord gear(DangQianDaoJuTag);
    describe(gear.name(),
             gear.type() + " " + colored(piece.refine > 100 ? "yellow" : "green", std::to_string(piece.refine)) + "%",
             numbersAndTraits(piece), "请选择操作项目.");
  } else if (DaoJuLeiXing == "技能") {
    const int skill = books::skill(CangKuTag);
    DangQianDaoJuTag = std::to_string(skill);
    const std::string& kind = books::kind(CangKuTag).get();
    describe(nameOfBook(CangKuTag), kind,
             kind == books::active ? SkillRecord(skill).description() : std::string(passiveText(skill)),
             "使用此道具可以习得技能!");
  } else {
    DangQianDaoJuTag = (*row)->WuPinTag;
    const ItemRecord item(DangQianDaoJuTag);
    describe(item.name(), item.kind(), item.description(), DaoJuLeiXing == "道具" ? "要用这个道具做什么?" : "");
  }
}

void WanJiaCangKu::showPage(const Ref<Object>& page) {
  for (const Ref<Object>& each : {JieMian1, DaoJuShuLiangJieMian, JiNengXueXiJieMian}) each->hide();
  page->show();
}

void WanJiaCangKu::DiuQiDaoJu() {
  if (DaoJuLeiXing == "技能") {
    books::skill(DangQianCangKuTaag) = 0;
    return JiNengButton(std::string(CurrentJiNengLeiXing));
  }
  if (DaoJuLeiXing != "道具") return;
  if (const SavedInt owned = ItemRecord(DangQianDaoJuTag).owned(); owned > 0) {
    owned -= 1;
    for (const Ref<WanJiaCangKu_DaoJuLan>& row : jnlist)
      if (row->WuPinTag == DangQianDaoJuTag) row->ShuaXinXianShi(DaoJuLeiXing);
    return;
  }
  consumables::spend(DangQianDaoJuTag, 0);
  DaoJuLanButton();
  tell({"此道具已全部丢弃!"});
}

COMPONENT(WanJiaCangKu_DaoJuLan, DaoJuImage, DaoJuName, DaoJuLeiXing, DaoJuShuLiang, XuanZe)
COMPONENT(WanJiaCangKu, ShangFangButton, CeFangXuanXiang, gearTypes, bookKinds, DaoJuLan, FuWuTi, XuanZhongKuang,
          GunDongCangKu, CangKuRongLiang, user, nothingHere, hint, XinXiJieShaoJieMian, XinXiJieShaoJieMianText,
          picture, JieMian1, DiuQiButton, JiNengShuZhuHuanButton, ZhuangBeiCaoZuoJieMian, DaoJuShuLiangJieMian,
          aboutView, DaoJuShiYongSlider, DaoJuShiYongText, results, paper, GunDongKuang, resultLine, resultList,
          JiNengXueXiJieMian, lesson, raise, JiNengButtons, JiNengText, _jiNengXuanZeJieMian, XuanZeShiYongDaoJu,
          JiNengShuZhiHuanJiNengDian, TiaoZhengShiYongShuLiang, ShiYongDaoJu, QueRenTiHuanJiNeng, QueRenShengJiJiNeng,
          ZhuangBeiCaoZuo_JingLianJieMian, JingLianJieMianText, JingLianJieMianSlider, gain, refineNow, reforgeNow,
          ZhuangBeiCaoZuo_XiLianJieMian, XiLianJieMianText, traitPlaces, anvil, DaKaiCangKu, ZhuangBeiLanButton,
          DaoJuLanButton, JiNengButton, CaiLiaoLanButton, ChongZhiCangKuGunDongTiao, XuanZhongXianShi, backToDetails,
          DiuQiDaoJu, JingLianXuanXiang, QueRenJingLian, XiLianXuanXiang, XiLian_WeiZhiXuanZe, XiLian_XiLianCaoZuo,
          XiLian_XiLianQueRen, keepOldTrait)
