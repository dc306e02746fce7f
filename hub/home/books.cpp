// What the skill books teach the chosen character.
#include "hub/home/warehouse.h"
#include "hub/price.h"
#include "inventory/learning.h"
#include "platform/game.h"
#include "platform/scene/markup.h"
#include "store/record.h"
#include "store/trial.h"
#include "store/warehouse.h"

namespace {

bool canRaise(int slot, const std::string& who) {
  const Trial trial;
  return books::rise(slot, who) == books::Rise::done;
}

}  // namespace

void WanJiaCangKu::JiNengShuShiYong() {
  ZhuDongOrBeiDong = books::kind(DangQianCangKuTaag).get();
  showPage(JiNengXueXiJieMian);
  lesson[Lesson::learner]->set(SavedText(CurrentNameTag, "_DaTa_NAME").get());
  lesson[Lesson::taught]->set(books::nameOf(books::skill(DangQianCangKuTaag), ZhuDongOrBeiDong));
  lesson[Lesson::answer]->set("选择右边按钮可以替换该位置技能,选择升级将提升该技能等级!");
  shine(*raise, books::growsByLevels(books::skill(DangQianCangKuTaag)) && canRaise(DangQianCangKuTaag, CurrentNameTag));
  for (size_t k = 0; k < JiNengButtons.size(); ++k) {
    const int place = static_cast<int>(k);
    const bool open = place < books::places(ZhuDongOrBeiDong);
    const int known = open ? static_cast<int>(books::known(CurrentNameTag, ZhuDongOrBeiDong, place)) : 0;
    const int level = books::level(CurrentNameTag, ZhuDongOrBeiDong, place);
    JiNengButtons[k]->interactable = open;
    JiNengText[k]->set(
        known == 0 ? "-" : books::nameOf(known, ZhuDongOrBeiDong) + (level == 0 ? "" : " Lv" + std::to_string(level)));
  }
}

// What is replaced is gone, and some of it stands in no book. Whoever taps it to read about it reads that first.
void WanJiaCangKu::QueRenTiHuanJiNeng(int tag) {
  const int slot = DangQianCangKuTaag;
  const int skill = books::skill(slot), known = books::known(CurrentNameTag, ZhuDongOrBeiDong, tag);
  const std::string name = books::nameOf(skill, ZhuDongOrBeiDong);
  const auto works = [&] {
    const Trial trial;
    return books::learn(slot, CurrentNameTag, tag);
  };
  // With the first skill he strikes, and strikes back.
  const char* use = ZhuDongOrBeiDong == books::active && tag == 0 ? "以后攻击和反击都用它。" : "";
  const std::string cost =
      colored("red", "再点一次，" + books::nameOf(known, ZhuDongOrBeiDong) + "就没了，换成" + name + "。" + use);
  if (known != 0 && lesson[Lesson::answer]->text != cost && works()) {
    Game::current().pointer.warn();
    return lesson[Lesson::answer]->set(cost);
  }
  const std::string about =
      ZhuDongOrBeiDong == books::active ? SkillRecord(skill).description() : std::string(passiveText(skill));
  if (books::learn(slot, CurrentNameTag, tag)) {
    tell({"恭喜习得新" + ZhuDongOrBeiDong + "技能:" + name, about});
  } else {
    tell({"操作失败!已存在相同技能或者为角色自带技能不可更换."});
  }
  JiNengButton(std::string(CurrentJiNengLeiXing));
}

void WanJiaCangKu::QueRenShengJiJiNeng() {
  const int slot = DangQianCangKuTaag, skill = books::skill(slot);
  const auto refuse = [this](const char* reason) { lesson[Lesson::answer]->set(reason); };
  const std::string vain = colored("red", "升级不会让" + SkillRecord(skill).name() + "更强。再点一次，还是升级。");
  if (!books::growsByLevels(skill) && lesson[Lesson::answer]->text != vain && canRaise(slot, CurrentNameTag)) {
    Game::current().pointer.warn();
    return lesson[Lesson::answer]->set(vain);
  }
  switch (books::rise(slot, CurrentNameTag)) {
    case books::Rise::passive: return refuse("操作失败!被动无法升级");
    case books::Rise::unknown: return refuse("操作失败!你还未习得该技能");
    case books::Rise::highest: return refuse("操作失败!此技能已达到等级上限");
    case books::Rise::done: break;
  }
  const int level =
      books::level(CurrentNameTag, ZhuDongOrBeiDong, books::placeOf(skill, CurrentNameTag, ZhuDongOrBeiDong));
  tell({"恭喜将" + SkillRecord(skill).name() + "技能等级提升至" + std::to_string(level)});
  JiNengButton(std::string(CurrentJiNengLeiXing));
}
