#include "campaign/chapters/chapter.h"

#include "campaign/chapters/schedule.h"
#include "campaign/run/node_controller.h"
#include "campaign/run/run.h"
#include "platform/object.h"
#include "platform/random.h"

void ZhanYiJieDianGuanLi::HuoQuDiTuShuJu() { chapters::writeMap(number_); }

void ZhanYiJieDianGuanLi::layOut() {
  if (!nodeControllers.empty()) return;
  for (const chapters::Spot& spot : chapters::country(number_)) {
    const auto made = create(node, object(), spot.place)->get<NodeController>();
    made->settle(spot);
    nodeControllers.push_back(made);
  }
}

bool ZhanYiJieDianGuanLi::has(int dialogue) const {
  const auto place = static_cast<size_t>(dialogue);
  return dialogue >= 0 && place < _guDingShiJianMuBan.size() && _guDingShiJianMuBan[place];
}

int ZhanYiJieDianGuanLi::GuDingShiJian() {
  for (const schedule::Step& step : schedule::stepsOf(number_)) {
    if (step.act ? !step.due() : !has(step.dialogue) || !step.due()) continue;
    if (!step.act) return step.tag;
    step.act(*this);
  }
  const bool comes = rng().below(0, 100) >= 51 && SavedInt("ShiJianChuFa") == 0;
  return comes && !_SuiJiShiJianMuBan.empty() ? schedule::anyEvent : schedule::nothing;
}

void ZhanYiJieDianGuanLi::ShengChengShiJianChuFa(int ShiJianTag) {
  Ref<Object> dialogue;
  if (ShiJianTag == schedule::anyEvent) dialogue = rng().pick(_SuiJiShiJianMuBan);
  for (const schedule::Step& step : schedule::stepsOf(number_)) {
    if (!step.act && step.tag == ShiJianTag && has(step.dialogue)) {
      dialogue = _guDingShiJianMuBan[static_cast<size_t>(step.dialogue)];
    }
  }
  if (!dialogue) return;
  SavedInt("ShiJianChuFa") = 1;
  create(dialogue, dialogues ? dialogues : Ref<Object>(object()));
}

void ZhanYiJieDianGuanLi::tell(const std::string& message) {
  TiShitext->set(message);
  TiShiKuang->show();
}

ZhanYiJieDianGuanLi* chapterOn(const Ref<Object>& object) {
  if (!object) return nullptr;
  for (const auto& component : object->components()) {
    if (auto* chapter = dynamic_cast<ZhanYiJieDianGuanLi*>(component.get())) return chapter;
  }
  return nullptr;
}

#define CHAPTER(Type)                                                                                           \
  COMPONENT(Type, nodeControllers, node, _guDingShiJianMuBan, _SuiJiShiJianMuBan, dialogues, TiShiKuang, TiShitext, \
            HuoQuDiTuShuJu, DiRenJinGongFangFa, HuoQuDiRenJonGongBuDui, RenShuXianZhi, ShengChengShiJianChuFa)
CHAPTER(ZhanYiJieDianGuanLi)
CHAPTER(ZhanYiJieDianGuanLi1)
CHAPTER(ZhanYiJieDianGuanLi2)
CHAPTER(ZhanYiJieDianGuanLi3)
CHAPTER(ZhanYiJieDianGuanLi4)
