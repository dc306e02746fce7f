// What things cost, as every house shows it. Prices in war funds are red when the funds do not reach.
#pragma once

#include "platform/controls.h"

void showPrice(Text& text, int price);
// How often something can still be done today: "1/2", grey when it is used up.
void showLeft(Text& text, int left, int most);

// The button that spends them, <pay/> in a panel: it shines only when the funds reach.
class Price : public Component {
 public:
  Ref<Text> amount;
  void set(int price);
};
