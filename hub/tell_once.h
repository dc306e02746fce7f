// What a page is for, on a paper (scenes/parts/welcome.xml) that opens at the first visit:
//   tellOnce(SavedInt("TianFuTiShi"), TiShiJieMian);
#pragma once

#include "platform/cue.h"
#include "platform/object.h"
#include "store/saved.h"

inline void tellOnce(const SavedInt& told, const Ref<Object>& paper) {
  if (told != 0) return;
  told = 1;
  cue("shopbell");
  if (paper) paper->show();
}
