// Keeps a text as the save has it, in every picture, without anybody's call. A <text> of a scene file with a key in
// braces gets one:
//
//   <text>{PLAYEY_MONEY}</text>
//   <text>Lv{PLAYEY_LV}</text>
//   <text>{BGMSound|0=开|关}</text>   a word for each value, the last one for all others
#pragma once

#include <string>
#include <string_view>

#include "platform/component.h"

// The text with what the save has now in place of its braces.
std::string filledIn(std::string_view pattern);

class LiveText : public Component {
 public:
  std::string pattern;
  void onCreate() override { onSaveChange(); }
  void onSaveChange() override;
};
