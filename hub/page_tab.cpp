#include "hub/page_tab.h"

#include "platform/camera.h"
#include "platform/canvas.h"
#include "platform/game.h"
#include "platform/object.h"

void PageTab::onDraw(Canvas& canvas, const Spot& spot, float opacity) {
  const Game& game = Game::current();
  if (page && page->active())
    canvas.frame(game.theme.frame(look), spot, Color().faded(opacity), pageHeight(game.screen) / Theme::height);
}

void PageTab::putOn(const Object& chosen) {
  under_ = chosen;
  object().show();
  onFrame();
}

void PageTab::onFrame() {
  if (!under_) return;
  object().size = under_->size;
  object().setWorldPlace(under_->worldPlace());
}

void Choice::make() { mark->get<PageTab>()->putOn(object()); }

COMPONENT(PageTab, page, look)
COMPONENT(Choice, mark, make)
