#include "battle/banner.h"

#include "battle/looks.h"

void ZhanChangBoBao::show(const std::string& text, const std::string& color, const char* parameter) {
  object().show();
  _texts->text = text;
  _texts->color = color == "green"    ? Color{0, 255, 0, 255}
                  : color == "red"    ? Color{255, 0, 0, 255}
                  : color == "yellow" ? looks::yellow
                                      : Color{255, 255, 255, 255};
  const Ref<Animator> anim = sibling<Animator>();
  if (!anim) return;
  // A second text on the same banner begins anew.
  anim->set(parameter, 0);
  anim->set(parameter, 1);
  after(1.5f, [anim, parameter] { anim->set(parameter, 2); });
}

COMPONENT(ZhanChangBoBao, _texts)
