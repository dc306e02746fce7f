#include "campaign/run/price.h"

#include "campaign/run/run.h"
#include "platform/game.h"

void showPrice(Text& text, int price) {
  text.set(std::to_string(price));
  text.color = Game::current().theme.color(run::funds() < price ? "bad" : "gold");
}

void showLeft(Text& text, int left, int most) {
  text.set(std::to_string(left) + "/" + std::to_string(most));
  text.color = Game::current().theme.color(left > 0 ? "gold" : "text-off");
}

void Price::set(int price) {
  showPrice(*amount, price);
  object().get<Button>()->look = run::funds() < price ? "button" : "main";
}

COMPONENT(Price, amount)
