#include "hub/price.h"

#include "inventory/looks.h"
#include "platform/game.h"
#include "store/saved.h"

void showPrice(Text& text, int price, std::string_view balance) {
  text.set(std::to_string(price));
  text.color = Game::current().theme.color(SavedInt(balance) < price ? "bad" : "gold");
}

std::string toPay(int price, std::string_view balance) {
  const std::string number = std::to_string(price);
  return SavedInt(balance) < price ? "<color=red>" + number + "</color>" : number;
}

void showLeft(Text& text, int left, int most) {
  text.set(std::to_string(left) + "/" + std::to_string(most));
  text.color = Game::current().theme.color(left > 0 ? "gold" : "text-soft");
}

void Price::set(int price, bool room) {
  coin->picture = thingPicture(money::name(balance));
  showPrice(*amount, price, balance);
  shine(*object().get<Button>(), room && SavedInt(balance) >= price);
}

COMPONENT(Price, balance, coin, amount)
