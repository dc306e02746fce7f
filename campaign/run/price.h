// Prices in war funds as every house shows them: red when the funds do not reach.
#pragma once

#include "platform/controls.h"

void showPrice(Text& text, int price);

// The button that spends them, <pay/> in a panel: it shines only when the funds reach.
class Price : public Component {
 public:
  Ref<Text> amount;
  void set(int price);
};
