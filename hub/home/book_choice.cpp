#include "hub/home/book_choice.h"

#include "hub/home/warehouse.h"
#include "inventory/learning.h"
#include "platform/cue.h"
#include "store/catalogue.h"
#include "store/cells.h"
#include "store/record.h"
#include "store/warehouse.h"

void JiNengXuanZeButton::ShuaXinXianShi(const std::string& Tag) {
  ZhuDongOrBeiDong = Tag;
  JiNengName->set(books::nameOf(WuPinTag, Tag));
}

void JiNengXuanZeButton::XuanZeGeZi() { jiNengXuanZeJieMian->choose(*this); }

void JiNengXuanZeJieMian::ShengCheng(const std::string& WuPinTag, const std::string& ZhuDongOrBeiDong) {
  DangQianWuPinTag = WuPinTag;
  DangQianXuanZeJiNengTag = 0;
  DangQianXuanZeJiNengLeiXing.clear();
  const NumberPool& skills = ZhuDongOrBeiDong == books::passive ? GuDingShuJuHuoQu::SuoYouKeHuoDeBeiDongJiNeng()
                                                        : GuDingShuJuHuoQu::KeHuoDeZhuDongJiNengKu();
  rebuild(jnlist, DaoJuLan, FuWuTi, static_cast<int>(skills.size()), Cells{4, {44, -22}, {100, -25}},
          [&](JiNengXuanZeButton& book, int k) {
            book.WuPinTag = skills[static_cast<size_t>(k)];
            book.jiNengXuanZeJieMian = *this;
            book.ShuaXinXianShi(ZhuDongOrBeiDong);
          });
  XuanZeKuang->hide();
  view->toTop();
  name->set("选一本书");
  about->set("点一个技能，看看它能做什么。");
  take->interactable = false;
}

void JiNengXuanZeJieMian::choose(const JiNengXuanZeButton& book) {
  DangQianXuanZeJiNengTag = book.WuPinTag;
  DangQianXuanZeJiNengLeiXing = book.ZhuDongOrBeiDong;
  XuanZeKuang->place = book.object().place;
  XuanZeKuang->show();
  name->set(books::nameOf(book.WuPinTag, book.ZhuDongOrBeiDong));
  about->set(book.ZhuDongOrBeiDong == books::active ? SkillRecord(book.WuPinTag).description()
                                             : std::string(passiveText(book.WuPinTag)));
  take->interactable = true;
}

void JiNengXuanZeJieMian::QueRenXuanZe() {
  const int skill = DangQianXuanZeJiNengTag;
  if (skill == 0 || ItemRecord(DangQianWuPinTag).owned() < 1) return;
  object().hide();
  if (!books::add(skill, DangQianXuanZeJiNengLeiXing)) return _wanJiaCangKu->tell({"技能仓库已满,请清理后再来"});
  _wanJiaCangKu->tell(
      {"恭喜获得" + DangQianXuanZeJiNengLeiXing + "技能书:" + books::nameOf(skill, DangQianXuanZeJiNengLeiXing)});
  consumables::spend(DangQianWuPinTag);
  DangQianXuanZeJiNengTag = 0;
  const int chest = _wanJiaCangKu->DangQianCangKuTaag;
  _wanJiaCangKu->DaoJuLanButton();
  _wanJiaCangKu->XuanZhongXianShi(chest);
  cue("levelup");
}

COMPONENT(JiNengXuanZeButton, JiNengName, XuanZeGeZi)
COMPONENT(JiNengXuanZeJieMian, DaoJuLan, FuWuTi, XuanZeKuang, view, name, about, take, _wanJiaCangKu, QueRenXuanZe)
