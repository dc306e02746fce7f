#include "battle/dialogue.h"

#include "battle/looks.h"
#include "battle/move_controller.h"
#include "battle/unit_bar.h"
#include "platform/game.h"
#include "roster/portraits.h"
#include "store/record.h"

namespace {

Picture faceOf(const std::string& tag) {
  return Record(tag).has("NAME") ? portraitOf(tag)
                                 : Game::current().pictures.find("TouXiang/" + tag, "TouXiang/Null");
}
std::string nameOf(const std::string& tag) { return Record(tag).has("NAME") ? Record(tag).text("NAME") : tag; }

}  // namespace

void DuiHuaKuangController::Show() {
  if (CurrentBoFang) CurrentBoFang->NextShow();
}

void DuiHuaKuangController::Left_TextShow(const std::string& tag, const std::string& text) {
  looks::show(LeftShowObject);
  looks::hide(RightShowObject);
  _ImageLeft->picture = faceOf(tag);
  _NameLeft->text = nameOf(tag);
  _textLeft->text = text;
}

void DuiHuaKuangController::Right_TextShow(const std::string& tag, const std::string& text) {
  looks::show(RightShowObject);
  looks::hide(LeftShowObject);
  _ImageRight->picture = faceOf(tag);
  _NameRight->text = nameOf(tag);
  _textRight->text = text;
}

void DuiHuaKuangController::ExitTextShow() {
  looks::hide(LeftShowObject);
  looks::hide(RightShowObject);
}

void DuiHuaBoFangController::onStart() {
  if (const Ref<Object> host = findObject("GuanQiaManagerController")) box_ = host->get<DuiHuaKuangController>();
  if (!box_) return;
  box_->CurrentBoFang = Ref<DuiHuaBoFangController>(this);
  JiShu = 0;
  smallMap_ = findObject("小地图Camera");
  looks::hide(smallMap_);
  NextShow();
}

// Whoever takes orders or acts comes first: what is told of him lies where the box does.
void DuiHuaBoFangController::onFrame() {
  if (!box_ || !IfBoFang) return;
  const Ref<MoveController> hand = findOne<MoveController>();
  const bool goesOn = hand && (hand->ZhanDouJinXing || hand->playersPhase());
  box_->object().show(!(goesOn && (hand->CurrentPlayer || hand->bar->ShowImage->shown())));
}

void DuiHuaBoFangController::NextShow() {
  const size_t line = static_cast<size_t>(JiShu);
  IfBoFang = line < _JuQingRoleNameTag.size();
  if (!IfBoFang) {
    box_->ExitTextShow();
    looks::show(smallMap_);
    return;
  }
  const std::string text = line < _JuQingTexts.size() ? _JuQingTexts[line] : std::string();
  if (JiShu % 2 == 0) {
    box_->Left_TextShow(_JuQingRoleNameTag[line], text);
  } else {
    box_->Right_TextShow(_JuQingRoleNameTag[line], text);
  }
  ++JiShu;
}

COMPONENT(DuiHuaKuangController, LeftShowObject, RightShowObject, Show, _ImageLeft, _ImageRight, _NameLeft, _NameRight,
          _textLeft, _textRight)
COMPONENT(DuiHuaBoFangController, NextShow, _JuQingRoleNameTag, _JuQingTexts)
