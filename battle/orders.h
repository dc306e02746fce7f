// What the player can do now: end the round, or give an order to the chosen unit.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/controls.h"

class Orders : public Component {
 public:
  void JinengShow(const Ref<Object>& unit);  // what it can be told
  void offer(bool things, bool talk);        // ... and what its place offers
  void withdraw();                           // neither, while it is busy
  void say(const std::vector<std::string>& hint);  // what the next tap on the marked cells does
  void hide();
  // Lie on the left, if that is free, where they would hide these places on the right; and what the place offers, in
  // the corner.
  void giveWay(const std::vector<Vec2>& places, bool free);

  Ref<Object> HuiHeAnNiu;    // the end of the round, and the next unit
  Ref<Object> JiNengDialog;  // the orders
  std::array<Ref<Object>, 14> JiNengDialogChild;
  std::array<Ref<Object>, 10> JiNengWuQiTuBiao;   // its weapon, on the order to strike
  Ref<Object> back;                               // from somebody who takes none, to the player's own
  Ref<Object> CancelButton;                       // takes a move back
  Ref<Object> ShiQuWuPinButton, QuanXiangButton;  // to pick things up, to persuade somebody
  Ref<Object> offers;                             // the row of these three
  Ref<Object> strikeAgain;                        // how to confirm or call off a blow
  Ref<Text> strikeHint;

 private:
  void layOffers(float fromTheRight);
};
