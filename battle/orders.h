// What the player can do now: end the round, or give an order to the chosen unit.
#pragma once

#include <array>
#include <string>

#include "platform/controls.h"

class Orders : public Component {
 public:
  void JinengShow(const Ref<Object>& unit);  // what it can be told
  void offer(bool things, bool talk);        // ... and what its place offers
  void say(const std::string& hint);  // what the next tap does
  void hide();

  Ref<Object> HuiHeAnNiu;    // the end of the round, and the next unit
  Ref<Object> JiNengDialog;  // the orders
  std::array<Ref<Object>, 14> JiNengDialogChild;
  std::array<Ref<Object>, 10> JiNengWuQiTuBiao;   // its weapon, on the order to strike
  Ref<Object> CancelButton;                       // takes a move back
  Ref<Object> ShiQuWuPinButton, QuanXiangButton;  // to pick things up, to persuade somebody
  Ref<Object> strikeAgain;                        // how to confirm or call off a blow
  Ref<Text> strikeHint;
};
