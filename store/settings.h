// The player's settings, which title, hub and battle show and change under the same keys. A save without them has the
// sound on and fills the screen.
#pragma once

#include "platform/game.h"
#include "store/saved.h"

namespace settings {

// Sound: 0 is on, anything else off.
inline SavedInt musicOff() { return SavedInt(Sounds::musicSwitch); }
inline SavedInt effectsOff() { return SavedInt(Sounds::effectsSwitch); }
// Turns a switch over; returns its new value. It counts at once, also in a battle that is not decided.
inline bool turn(const SavedInt& flag) {
  flag = flag == 0;
  store().settle(flag.key());
  return flag != 0;
}

// Battles at double speed: 1 is on.
inline SavedInt doubleSpeed() { return SavedInt("YiDongSuDu"); }

// Which screen the scenes' cameras are set for.
inline constexpr const char* phone = "手机";
inline constexpr const char* largeScreen = "1920*1080";
inline constexpr const char* largestScreen = "2560*1600";
inline SavedText layout() { return SavedText("FenBianLv"); }

// The title gives the game its window, or the whole screen, as the save says.
inline SavedText windowMode() { return SavedText("ChuangKouHua"); }
inline void fitScreen() { Game::current().display.fullScreen = windowMode() != "窗口化"; }
// A new game stores a mode of its own, which counts from the next title on: a switch turns over what the player sees.
inline void turnWindow() {
  bool& whole = Game::current().display.fullScreen;
  whole = !whole;
  store().remove(windowMode().key());  // it may hold that word already, and then nobody would notice
  windowMode() = whole ? "全屏" : "窗口化";
  store().settle(windowMode().key());
}

}  // namespace settings
