// The player's settings, which title, hub and battle show and change under the same keys. A save without them has the
// sound on and fills the screen.
#pragma once

#include "platform/game.h"
#include "store/saved.h"

namespace settings {

// Sound: 0 is on, anything else off.
inline SavedInt musicOff() { return SavedInt(Sounds::musicSwitch); }
inline SavedInt effectsOff() { return SavedInt(Sounds::effectsSwitch); }
// Turns a switch over; returns its new value.
inline bool turn(const SavedInt& flag) { return flag = flag == 0, flag != 0; }

// Which screen the scenes' cameras are set for.
inline constexpr const char* phone = "手机";
inline constexpr const char* largeScreen = "1920*1080";
inline constexpr const char* largestScreen = "2560*1600";
inline SavedText layout() { return SavedText("FenBianLv"); }

inline bool windowed() { return SavedText("ChuangKouHua") == "窗口化"; }
// Gives the game its window, in the size that it had last, or the whole screen.
inline void fitScreen() { Game::current().display.fullScreen = !windowed(); }
inline void turnWindow() {
  SavedText("ChuangKouHua") = windowed() ? "全屏" : "窗口化";
  fitScreen();
}

}  // namespace settings
