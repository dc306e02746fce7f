#include "campaign/run/price.h"

#include "campaign/run/run.h"
#include "platform/game.h"

void showPrice(Text& text, int price) {
  text.set(std::to_string(price));
  text.color = Game::current().theme.color(run::funds() < price ? "bad" : "gold");
}

void Price::set(int price) {
  showPrice(*amount, price);
  object().get<Button>()->look = run::funds() < price ? "button" : "main";
}

COMPONENT(Price, amount)
