#include "hub/curtain.h"

#include "platform/animation.h"
#include "platform/cue.h"
#include "platform/object.h"

void ChangJingGuoDuDongHua::DaKai() {
  _DaKaiWanCheng = false;
  object().show();
  cue("curtain");
  anim->set("state", 1);
}

void ChangJingGuoDuDongHua::DaKaiWanCheng() {
  _DaKaiWanCheng = true;
  anim->set("state", 0);
  object().hide();
}

void ChangJingGuoDuDongHua::GaunBi() {
  _GuanBiWanCheng = false;
  object().show();
  cue("curtain");
  anim->set("state", 2);
}

void ChangJingGuoDuDongHua::GaunBiWanCheng() {
  _GuanBiWanCheng = true;
  anim->set("state", 0);
  object().hide();
}

COMPONENT(ChangJingGuoDuDongHua, _DaKaiWanCheng, _GuanBiWanCheng, anim, DaKai, DaKaiWanCheng, GaunBi, GaunBiWanCheng)
