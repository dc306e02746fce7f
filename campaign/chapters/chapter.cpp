#include "campaign/chapters/chapter.h"

#include <algorithm>

#include "campaign/chapters/schedule.h"
#include "campaign/map/map_screen.h"
#include "campaign/run/node_controller.h"
#include "hub/event.h"
#include "platform/object.h"
#include "platform/random.h"
#include "store/run.h"

void ZhanYiJieDianGuanLi::HuoQuDiTuShuJu() {
  chapters::writeMap(number_);
  for (const Ref<Object>& place : ShiJianJuDianXianShi)
    if (place) place->hide();  // an earlier run may have found it
}

void ZhanYiJieDianGuanLi::layOut() {
  if (!nodeControllers.empty()) return;
  for (const chapters::Spot& spot : chapters::country(number_)) {
    const auto made = create(node, object(), spot.place)->get<NodeController>();
    made->settle(spot);
    nodeControllers.push_back(made);
    if (!spot.mark) continue;
    ShiJianJuDianXianShi.resize(std::max<size_t>(ShiJianJuDianXianShi.size(), static_cast<size_t>(*spot.mark) + 1));
    ShiJianJuDianXianShi[static_cast<size_t>(*spot.mark)] = made->object();
    made->object().show(made->node().ours());
  }
}

int ZhanYiJieDianGuanLi::GuDingShiJian() {
  // Whoever has won in time has one day more for what else waits.
  if (run::day() > run::dayLimit() + 1 && schedule::goalReached()) return schedule::theEnd;
  const std::span<const schedule::Step> steps = schedule::stepsOf(number_);
  for (const schedule::Step& step : steps)
    if (step.act && step.due(step.number)) step.act(*this, step.number);
  for (const schedule::Step& step : steps) {
    const bool asks = !step.act && step.tag != schedule::theEnd && Event::exists(step.event);
    if (asks && step.due(step.number)) return step.tag;
  }
  if (schedule::goalReached()) return schedule::theEnd;
  // Once the map has announced it, it waits for the rest of the day.
  if (rng().below(0, 100) >= 51) run::chanceEvent() = run::day();
  return run::chanceEvent() == run::day() && run::eventToday() == 0 ? schedule::anyEvent : schedule::nothing;
}

std::string_view ZhanYiJieDianGuanLi::eventOf(int tag) const {
  for (const schedule::Step& step : schedule::stepsOf(number_))
    if (!step.act && step.tag == tag) return step.event;
  return {};
}

void ZhanYiJieDianGuanLi::ShengChengShiJianChuFa(int ShiJianTag) {
  const std::string_view event =
      ShiJianTag == schedule::anyEvent ? rng().pick(schedule::randomEvents(number_)) : eventOf(ShiJianTag);
  if (!Event::exists(event)) return;
  if (event == "ShiJian4_4" && !schedule::assassinsCome()) return;
  run::eventToday() = 1;
  Event::open(event);
}

void ZhanYiJieDianGuanLi::ChuFaShiJian() {
  const int chosen = findOne<ChuangGuanController>()->CurrentNodeTag;
  for (const chapters::Spot& spot : chapters::country(number_))
    if (spot.node == chosen && spot.event) Event::open(eventOf(*spot.event));
}

void ZhanYiJieDianGuanLi::tell(const std::string& message) {
  TiShitext->set(message);
  TiShiKuang->show();
}

void ZhanYiJieDianGuanLi::reveal(int mark) {
  const auto place = static_cast<size_t>(mark);
  if (place < ShiJianJuDianXianShi.size() && ShiJianJuDianXianShi[place]) ShiJianJuDianXianShi[place]->show();
}

ZhanYiJieDianGuanLi* chapterOn(const Ref<Object>& object) {
  if (!object) return nullptr;
  for (const auto& component : object->components()) {
    if (auto* chapter = dynamic_cast<ZhanYiJieDianGuanLi*>(component.get())) return chapter;
  }
  return nullptr;
}

#define CHAPTER(Type) \
  COMPONENT(Type, nodeControllers, node, TiShiKuang, TiShitext, HuoQuDiTuShuJu, DiRenJinGongFangFa, \
            HuoQuDiRenJonGongBuDui, RenShuXianZhi, ShengChengShiJianChuFa, ChuFaShiJian)
CHAPTER(ZhanYiJieDianGuanLi)
CHAPTER(ZhanYiJieDianGuanLi1)
CHAPTER(ZhanYiJieDianGuanLi2)
CHAPTER(ZhanYiJieDianGuanLi3)
CHAPTER(ZhanYiJieDianGuanLi4)
