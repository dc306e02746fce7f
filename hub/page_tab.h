// What is chosen is marked, as long as it is shown.
//
//   <button press="show buying; hide selling"><PageTab page="buying"/></button>
//
// lights a button that opens one of several pages. In a list whose entries tell more about themselves, each entry is a
// button with <Choice mark="chosen-goods"/> that presses "Choice.make" first, and after their list stands the mark:
//
//   <object name="chosen-goods" size="74 72"><PageTab page="goods-details" look="mark"/></object>
#pragma once

#include <string>

#include "platform/component.h"

class PageTab : public Component {
 public:
  Ref<Object> page;
  std::string look = "tab-on";
  // For a mark: it stays on what is chosen, wherever that goes when the window gets another shape.
  void putOn(const Object& chosen);
  void onFrame() override;
  void onDraw(Canvas& canvas, const Spot& spot, float opacity) override;

 private:
  Ref<Object> under_;
};

class Choice : public Component {
 public:
  Ref<Object> mark;
  void make();
};
