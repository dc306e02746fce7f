#include "hub/achievements.h"

#include <algorithm>

#include "data/tables.h"
#include "hub/scene_b.h"
#include "platform/cue.h"
#include "store/account.h"
#include "store/cells.h"
#include "store/record.h"
#include "store/reward.h"
#include "store/warehouse.h"

namespace achievements {

const std::array<Family, 4> families = {{{"通关成就", "TongGuanChengJiu_", nullptr},
                                         {"功勋成就", "GongXunChengJiu_", account::defeated},
                                         {"等级成就", "DengJiChengJiu_", account::level},
                                         {"特殊成就", "TeShuChengJiu_", account::defeated}}};

namespace {

Record record(const Family& family, int row) {
  return Record(std::string(family.key) + std::to_string(row), records("achievements"));
}

}  // namespace

int Family::rows() const {
  int number = 0;
  while (record(*this, number).has("title")) ++number;
  return number;
}

SavedInt state(const Family& family, int row) { return SavedInt(family.key, row); }

void review(const Family& family, int row) {
  if (!family.counter || state(family, row) != open) return;
  if (family.counter() >= record(family, row).integer("needs")) state(family, row) = reached;
}

int waiting(const Family& family) {
  int count = 0;
  for (int row = 0, rows = family.rows(); row < rows; ++row) {
    review(family, row);
    count += state(family, row) == reached;
  }
  return count;
}

bool claim(const Family& family, int row) {
  if (state(family, row) != reached) return false;
  state(family, row) = claimed;
  const Record about = record(family, row);
  std::vector<Reward> rewards;
  const auto money = [&](std::string_view balance, const char* field) {
    if (const int amount = about.integer(field)) rewards.push_back({Reward::Money, balance, amount});
  };
  money(money::gold, "gold");
  money(money::coupons, "coupons");
  money(money::medals, "medals");
  for (int k = 0; k < 2; ++k)
    if (const std::string& item = about.text("item", k); !item.empty())
      rewards.push_back({Reward::Item, item, about.integer("count", k)});
  if (const std::string& gear = about.text("gear"); !gear.empty()) rewards.push_back({Reward::Heirloom, gear});
  grant(rewards);
  return true;
}

}  // namespace achievements

using achievements::families;

void ChengJiuYuZhiTi::LingQuJingLi() {
  constexpr void (ChengJiuJieMian::*claims[])(int) = {
      &ChengJiuJieMian::TongGuanChengJiuLingQu, &ChengJiuJieMian::GongXunChengJiuLingQu,
      &ChengJiuJieMian::DengJiJiuLingQu, &ChengJiuJieMian::TeShuChengJiuLingQu};
  const auto family = std::ranges::find(families, ChengJiuLeiXing, &achievements::Family::word);
  if (family != families.end()) ((*chengJiuJieMian).*claims[family - families.begin()])(ChengJiuTag);
}

void ChengJiuYuZhiTi::show() {
  const auto family = std::ranges::find(families, ChengJiuLeiXing, &achievements::Family::word);
  const auto say = [this](const char* state, Color color) {
    WanChengZhaungTai->set(state);
    WanChengZhaungTai->color = color;
  };
  const int state = achievements::state(*family, ChengJiuTag);
  ChengJiuButton->interactable = state == achievements::reached;
  if (state == achievements::open) say("未完成", {255, 0, 0});
  else if (state == achievements::reached) say("可领取", {0, 255, 0});
  else say("已领取", {});
}

void ChengJiuJieMian::list(size_t family) {
  for (size_t k = 0; k < tabs.size(); ++k) tabs[k]->look = k == family ? "tab-on" : "tab";
  const achievements::Family& of = families[family];
  rebuild(jnlist, ChengJiuYuZhiTi, FuWuTi, of.rows(), Cells{1, {220, -30}, {0, -65}},
          [&](::ChengJiuYuZhiTi& row, int number) {
            read(family, number);
            row.ChengJiuBiaoTi->set(ChengJiuMingCheng);
            row.ChengJiuNeiRong->set(ChengJiuJieShao);
            row.ChengJiuTag = number;
            row.ChengJiuLeiXing = of.word;
            row.chengJiuJieMian = *this;
            row.show();
          });
  showWaiting();
  sceneB->WanJiaXinXiShow();
}

void ChengJiuJieMian::read(size_t family, int tag) {
  const achievements::Family& of = families[family];
  if (tag < 0 || tag >= of.rows()) return;
  achievements::review(of, tag);
  const Record about = achievements::record(of, tag);
  ChengJiuMingCheng = about.text("title");
  ChengJiuJieShao = about.text("about");
}

void ChengJiuJieMian::claim(size_t family, int tag) {
  const GearRecord gear(achievements::record(families[family], tag).text("gear"));
  const bool second = heirlooms::owned(gear.tag());
  if (!achievements::claim(families[family], tag)) return;
  jnlist.at(static_cast<size_t>(tag))->show();
  showWaiting();
  cue("money");
  XinXiTiShiKuang->show();
  WenZiTiShi->set("领取成功!" + (second ? "\r\n" + gear.name() + "已经有了，换成了器灵。" : std::string()));
}

void ChengJiuJieMian::showWaiting() {
  for (size_t k = 0; k < families.size(); ++k) {
    const int count = achievements::waiting(families[k]);
    waiting[k]->set(count == 0 ? "" : std::to_string(count));
  }
}

COMPONENT(ChengJiuYuZhiTi, ChengJiuBiaoTi, ChengJiuNeiRong, WanChengZhaungTai, ChengJiuButton, LingQuJingLi)
COMPONENT(ChengJiuJieMian, ChengJiuYuZhiTi, FuWuTi, tabs, waiting, XinXiTiShiKuang, WenZiTiShi, sceneB, ChengJiuMingCheng,
          ChengJiuJieShao, TongGuanChengJiuShuaXinXianShi, GongXunChengJiuShuaXinXianShi, DengJiChengJiuShuaXinXianShi,
          TeShuChengJiuShuaXinXianShi, TongGuanChengJiuXinXi, GongXunChengJiuXinXi, DengJiChengJiuXinXi,
          TeShuChengJiuXinXi, TongGuanChengJiuLingQu, GongXunChengJiuLingQu, DengJiJiuLingQu, TeShuChengJiuLingQu)
