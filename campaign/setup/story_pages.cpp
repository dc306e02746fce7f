#include "campaign/setup/story_pages.h"

#include "hub/scene_b.h"
#include "platform/cue.h"
#include "platform/object.h"

void FuBenWaiShiJian_YouXiBeiJingJieShao::onCreate() {
  for (size_t i = 0; i < sheets.size(); ++i) {
    sheets[i]->order = static_cast<int>(sheets.size() - i);
    sheets[i]->show(i == 0);
  }
  show();
}

void FuBenWaiShiJian_YouXiBeiJingJieShao::onStart() { _sceneB = findOne<sceneB>(); }

void FuBenWaiShiJian_YouXiBeiJingJieShao::show() {
  const bool first = open_ == 0, end = open_ + 1 >= sheets.size();
  back->show(!first);
  next->show(!end);
  last->show(end);
  std::string dots;
  for (size_t i = 0; i < sheets.size(); ++i) dots += i == open_ ? "● " : "○ ";
  place->set(dots);
  // The next sheet lies ready before it is asked for.
  after(0.4f, [this] {
    if (open_ + 1 < sheets.size()) sheets[open_ + 1]->show();
  });
}

void FuBenWaiShiJian_YouXiBeiJingJieShao::lay(size_t sheet, bool aside) {
  const Object& pile = *sheets[sheet]->parent();
  sheets[sheet]->moveIn(0.3f, pile.toWorld({aside ? -2400.0f : 0.0f, 0}));
}

void FuBenWaiShiJian_YouXiBeiJingJieShao::turnOver() {
  if (open_ + 1 >= sheets.size()) return;
  sheets[open_ + 1]->show();
  lay(open_++, true);
  show();
  FanShuYinXiao();
}

void FuBenWaiShiJian_YouXiBeiJingJieShao::turnBack() {
  if (open_ == 0) return;
  lay(--open_, false);
  show();
  FanShuYinXiao();
}

void FuBenWaiShiJian_YouXiBeiJingJieShao::FanShuYinXiao() { cue("page"); }
void FuBenWaiShiJian_YouXiBeiJingJieShao::JieShu() { _sceneB->ChuangJianJueSeShiJian(); }

COMPONENT(FuBenWaiShiJian_YouXiBeiJingJieShao, _sceneB, sheets, back, next, last, place, turnOver, turnBack,
          FanShuYinXiao, JieShu)
