#include "hub/achievements.h"

#include <algorithm>
#include <cmath>

#include "data/tables.h"
#include "inventory/looks.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "platform/object.h"
#include "store/account.h"
#include "store/cells.h"
#include "store/record.h"
#include "store/reward.h"
#include "store/warehouse.h"

namespace achievements {

const std::array<Family, 4> families = {{{"通关成就", "TongGuanChengJiu_", nullptr, ""},
                                         {"功勋成就", "GongXunChengJiu_", account::defeated, "人"},
                                         {"等级成就", "DengJiChengJiu_", account::level, "级"},
                                         {"特殊成就", "TeShuChengJiu_", account::defeated, "人"}}};

namespace {

Record record(const Family& family, int row) {
  return Record(std::string(family.key) + std::to_string(row), records("achievements"));
}

std::string nameOf(const Reward& reward) {
  if (reward.kind == Reward::Heirloom) return GearRecord(reward.tag).name();
  return reward.kind == Reward::Item ? ItemRecord(reward.tag).name() : std::string(money::name(reward.tag));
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

int target(const Family& family, int row) { return record(family, row).integer("needs"); }

std::vector<Reward> rewards(const Family& family, int row) {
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
  return rewards;
}

bool claim(const Family& family, int row) {
  if (state(family, row) != reached) return false;
  state(family, row) = claimed;
  grant(rewards(family, row));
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

  struct Look {
    const char *card, *button, *ink;
  };
  constexpr Look looks[] = {{"choice-off", "", "ink"}, {"choice", "tab-on", "ink"}, {"tab", "", "text-soft"}};
  const Look& look = looks[std::clamp<int>(state, achievements::open, achievements::claimed)];
  object().get<Frame>()->look = look.card;
  ChengJiuButton->look = look.button;
  const Color ink = Game::current().theme.color(look.ink);
  ChengJiuBiaoTi->color = ChengJiuNeiRong->color = ink;

  const int target = achievements::target(*family, ChengJiuTag);
  const bool counts = target > 0 && state == achievements::open;
  progress->object().show(counts);
  count->object().show(counts);
  if (counts) {
    const int done = family->counter();
    progress->value = static_cast<float>(done) / static_cast<float>(target);
    count->set(std::to_string(done) + "/" + std::to_string(target) + family->unit);
  }

  const std::vector<Reward> rewards = achievements::rewards(*family, ChengJiuTag);
  for (size_t k = 0; k < things.size(); ++k) {
    things[k]->object().show(k < rewards.size());
    amounts[k]->set(k < rewards.size() ? std::to_string(rewards[k].least) : "");
    amounts[k]->color = ink;
    if (k < rewards.size()) things[k]->picture = thingPicture(achievements::nameOf(rewards[k]));
  }
}

void ChengJiuJieMian::list(size_t family) {
  for (size_t k = 0; k < tabs.size(); ++k) tabs[k]->look = k == family ? "tab-on" : "tab";
  shown_ = family;
  XinXiTiShiKuang->hide();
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
  const auto first = [&](achievements::State wanted) {
    return std::ranges::find_if(
        jnlist, [&](const auto& row) { return achievements::state(of, row->ChengJiuTag) == wanted; });
  };
  auto next = first(achievements::reached);
  if (next == jnlist.end()) next = first(achievements::open);
  view->toTop();
  if (next != jnlist.end()) view->scroll(jnlist.front()->object().place.y - (*next)->object().place.y);
  showWaiting();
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

void ChengJiuJieMian::goOn() {
  for (size_t k = 0; k < families.size(); ++k)
    if (const size_t family = (shown_ + k) % families.size(); achievements::waiting(families[family]) > 0)
      return list(family);
}

void ChengJiuJieMian::onFrame() {
  more->show(waits_ && std::ranges::none_of(jnlist, [this](const Ref<::ChengJiuYuZhiTi>& row) {
               const Object& claim = row->ChengJiuButton->object();
               return row->ChengJiuButton->interactable &&
                      std::abs(view->object().toLocal(claim.worldPlace()).y) < view->object().size.y / 2;
             }));
}

void ChengJiuJieMian::showWaiting() {
  waits_ = false;
  for (size_t k = 0; k < families.size(); ++k) {
    const int count = achievements::waiting(families[k]);
    waiting[k]->set(count == 0 ? "" : std::to_string(count));
    waits_ = waits_ || count > 0;
  }
}

COMPONENT(ChengJiuYuZhiTi, ChengJiuBiaoTi, ChengJiuNeiRong, WanChengZhaungTai, ChengJiuButton, progress, count, things,
          amounts, LingQuJingLi)
COMPONENT(ChengJiuJieMian, ChengJiuYuZhiTi, FuWuTi, view, more, tabs, waiting, XinXiTiShiKuang, WenZiTiShi,
          ChengJiuMingCheng, ChengJiuJieShao, goOn, TongGuanChengJiuShuaXinXianShi, GongXunChengJiuShuaXinXianShi,
          DengJiChengJiuShuaXinXianShi, TeShuChengJiuShuaXinXianShi, TongGuanChengJiuXinXi, GongXunChengJiuXinXi,
          DengJiChengJiuXinXi, TeShuChengJiuXinXi, TongGuanChengJiuLingQu, GongXunChengJiuLingQu, DengJiJiuLingQu,
          TeShuChengJiuLingQu)
