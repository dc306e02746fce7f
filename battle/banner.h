// What is written over the field: banners that tell what happens, where the battle is, and who the player's units are.
#pragma once

#include <string>

#include "platform/animation.h"
#include "platform/controls.h"

// Tells the round, how the battle goes, or what was found. Its time is the player's, also where the game passes faster.
class ZhanChangBoBao : public Component {
 public:
  void StartBoBao(const std::string& texts, const std::string& colors) { show(texts, colors, "BoBao"); }
  void StartZhanKuangBoBao(const std::string& texts, const std::string& colors) {
    show(texts, colors, "ZhanKuangBobao");
  }
  void StartQiTaXinXiBoBao(const std::string& texts, const std::string& colors) {
    show(texts, colors, "ZhanKuangBobao");
  }

  void onFrame() override;

  Ref<Text> _texts;

 private:
  void show(const std::string& text, const std::string& color, const char* parameter);
  const char* parameter_ = nullptr;  // of its clips, while a text stands
  double until_ = 0;                 // in the player's seconds
};

// A strip that slides in as soon as it is shown, waits a second, and slides out again.
class sceneBBoutShow : public Component {
 public:
  void onStart() override;
  void wait();
  void leave();
  void end();

  Ref<Object> Fu;  // holds it, and goes with it
  Ref<Object> CurrentObject, StatrPoint, EndPointA, EndPointC;
  Vec2 Pos;  // where it goes
};
class sceneBoutShowA : public Component {
 public:
  Ref<Text> BoutText;
};

// Gives each of the player's units a name tag.
class NameShow : public Component {
 public:
  void onStart() override;
  Ref<Object> Name;
};
