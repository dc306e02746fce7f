// A banner that tells what happens: the round, how the battle goes, what was found.
#pragma once

#include <string>

#include "platform/animation.h"
#include "platform/controls.h"

class ZhanChangBoBao : public Component {
 public:
  void StartBoBao(const std::string& texts, const std::string& colors) { show(texts, colors, "BoBao"); }
  void StartZhanKuangBoBao(const std::string& texts, const std::string& colors) {
    show(texts, colors, "ZhanKuangBobao");
  }
  void StartQiTaXinXiBoBao(const std::string& texts, const std::string& colors) {
    show(texts, colors, "ZhanKuangBobao");
  }

  Ref<Text> _texts;

 private:
  void show(const std::string& text, const std::string& color, const char* parameter);
};
