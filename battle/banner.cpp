#include "battle/banner.h"

#include <algorithm>
#include <utility>

#include "battle/looks.h"
#include "combat/unit/variable_controller.h"
#include "platform/game.h"
#include "platform/log.h"

void ZhanChangBoBao::show(const std::string& text, const std::string& color, const char* parameter) {
  object().show();
  _texts->text = text;
  _texts->color = color == "green"    ? looks::green
                  : color == "red"    ? looks::red
                  : color == "yellow" ? looks::yellow
                                      : looks::white;
  const Ref<Animator> anim = sibling<Animator>();
  if (!anim) return;
  // A second text on the same banner begins anew, and has its own time.
  anim->set(parameter, 0);
  anim->set(parameter, 1);
  parameter_ = parameter;
  // He notices it, and reads seven letters a second.
  until_ = Game::current().playerSeconds() + std::max(1.5f, 0.5f + looks::widthOf(text) / 7);
}

void ZhanChangBoBao::onFrame() {
  if (parameter_ && Game::current().playerSeconds() >= until_)
    sibling<Animator>()->set(std::exchange(parameter_, nullptr), 2);
}

namespace {

constexpr float slide = 300;  // units a second

}  // namespace

void sceneBBoutShow::onStart() {
  looks::show(Fu);
  CurrentObject->setWorldPlace(StatrPoint->worldPlace());
  diary::note("开始移动");
  Pos = EndPointA->worldPlace();
  CurrentObject->moveAt(slide, Pos, this, "wait");
}

void sceneBBoutShow::wait() {
  CurrentObject->moveIn(1, Pos, this, "leave");
  diary::note("开始移动");
}

void sceneBBoutShow::leave() {
  Pos = EndPointC->worldPlace();
  CurrentObject->moveAt(slide, Pos, this, "end");
  diary::note("开始移动");
}

void sceneBBoutShow::end() {
  diary::note("移动完成");
  looks::hide(Fu);
}

void NameShow::onStart() {
  for (const Ref<VariableController>& unit : unitsOf("Player")) {
    const Ref<Object> tag = create(Name, unit->health().XueTiaoLanTiao, {0, -2});
    if (const Ref<Text> text = tag->get<Text>()) text->text = unit->NameShow;
  }
}

COMPONENT(ZhanChangBoBao, _texts)
COMPONENT(sceneBBoutShow, CurrentObject, EndPointA, EndPointC, Fu, StatrPoint, end, leave, wait)
COMPONENT(sceneBoutShowA, BoutText)
COMPONENT(NameShow, Name)
