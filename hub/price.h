// What things cost, as every house shows it. Prices are red when the balance does not reach.
#pragma once

#include <string>

#include "platform/controls.h"
#include "store/cost.h"

void showPrice(Text& text, int price, std::string_view balance = money::warFunds);
// The same for a price within a line, such as an answer's.
std::string toPay(int price, std::string_view balance = money::warFunds);
// How much is seen of what the balance does not reach yet: less, but its price can be read in the sun.
inline constexpr float outOfReach = 0.65f;
// Red is for what works now. Any other button can be pressed as well, and says what is missing.
inline void shine(Button& button, bool works) { button.look = works ? "main" : "button"; }
// How often something can still be done today: "1/2", grey when it is used up.
void showLeft(Text& text, int left, int most);

// The button that spends them, <pay/> in a panel: it shines only when the balance reaches and there is room for what it
// buys.
class Price : public Component {
 public:
  std::string balance{money::warFunds};
  Ref<Image> coin;
  Ref<Text> amount;
  void set(int price, bool room = true);
};
