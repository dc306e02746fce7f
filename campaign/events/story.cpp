#include "campaign/events/story.h"

#include <charconv>

#include "campaign/run/node.h"
#include "campaign/run/run.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "hub/scene_b.h"
#include "platform/object.h"
#include "platform/random.h"
#include "store/catalogue.h"
#include "store/cost.h"
#include "store/legion.h"
#include "store/record.h"

Story::Story(std::string_view name, EventDialog::Script script)
    : Event(name, [script = std::move(script)](EventDialog& on) {
        on.atEnd([] { findOne<SuiJiFuBen>()->MeiHuiHeShiJianDiaoYong(); });
        script(on);
      }) {}

namespace story {

SavedInt stage(const EventDialog& on) {
  const std::string& name = on.name();
  int number = 0;
  std::from_chars(name.data() + name.rfind('_') + 1, name.data() + name.size(), number);
  return run::event(number);
}

bool chance(int percent) { return rng().below(0, 100) < percent; }

int share(const SavedInt& of, float least, float most) {
  return whole(rng().between(least, most) * static_cast<float>(of));
}

void funds(int amount) { run::funds() += amount; }
void grain(int amount) { run::grain() += amount; }
void gold(int amount) { SavedInt(money::gold) += amount; }

std::string gear(std::string_view tag) {
  GuDingShuJuHuoQu::ZBCR(tag);
  return GearRecord(tag).name();
}

std::string epicGear() { return gear(GuDingShuJuHuoQu::SuiJiShiShiZhuangBeiHuoQu()); }

bool recruit(std::string_view tag) { return GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi(tag, legion::level()); }

namespace {

void more(std::string_view key, float amount) {
  const SavedFloat value(key);
  value = value + amount;
}

}  // namespace

void damage(float amount) { more("ShiJian_NengLi_ZengShang_Player", amount); }
void enemyDamage(float amount) { more("ShiJian_NengLi_ZengShang_Enemy", amount); }
void health(int amount) { SavedInt("ShiJian_NengLi_MHp_Player") += amount; }
void income(int amount) { SavedInt("ShiJian_JunZiShouRuZengJia") += amount; }
void coke(int amount) { SavedInt("ShiJian_JiaoTanZengJia") += amount; }
void effect(int number) { SavedInt("ShiJian_NengLi", number) = 1; }

void rewrite(int number, const Place& place) {
  const run::Node node(number);
  const auto set = [](const auto& saved, const auto& value) {
    if (value) saved = *value;
  };
  set(node.name(), place.name);
  set(node.power(), place.power);
  set(node.commander(), place.commander);
  if (place.officers)
    for (int k = 1; k <= 4; ++k) node.officer(k) = (*place.officers)[static_cast<size_t>(k - 1)];
  set(node.level(), place.level);
  set(node.soldiers(), place.soldiers);
  set(node.troops(), place.troops);
  set(node.terrain(), place.terrain);
  set(node.trade(), place.trade);
  set(node.tradeLimit(), place.tradeLimit);
  set(node.farming(), place.farming);
  set(node.farmingLimit(), place.farmingLimit);
}

void showMap() { findOne<SuiJiFuBen>()->DuQuJieDian(); }

void march(const EventDialog& on, std::string_view kind, const Place& force) {
  stage(on) = 999;
  rewrite(run::enemyArmy().number(), force);
  findOne<sceneB>()->DiJunJinGongImage_YingJi(std::string(kind));
}

}  // namespace story
