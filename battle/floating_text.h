// Short-lived texts over units: what a hit did, and the words of passives and effects.
#pragma once

#include <string>
#include <vector>

#include "platform/controls.h"
#include "platform/sound/sounds.h"

// A number or word that rises over its unit, drawn over the field. The battle's words stand in
// data/battle_words.tsv.
class DamageShow : public Component {
 public:
  void Show(int count, int color, bool cs, bool hpAndmp);
  void Show(int count, int color);
  void WenZiXianShi(const std::string& text, int LeiXingTag);
  void TeShuShow(int TeShuTag);
  void onFrame() override;

  std::string value;
  float contentWidth = 150, contentHeigh = 70, freeTime = 1.5f;
  int iSColor = 1;
  bool CriticalStrike = false;
  int Offset = 10;
  float YouPianYi = 0, ShangPianYi = 0, ChuShiPianYi_y = 0;
  std::vector<Clip> _SoundClip;

 private:
  void begin();
  void sound(int clip) const;
  float end_ = 0;
  Vec2 from_;
};

// A number that flies off in an arc.
class DamgeShowA : public Component {
 public:
  void ShowAction(Vec2 Point, int count, int color, bool cs);
  void onFrame() override;

  Vec2 sunrise, sunset;
  float journeyTime = 2, startTime = 0;
  Ref<Text> value;
  Ref<Object> IFBaoJiBeiJing;
  int iSColor = 1;

 private:
  float lift_ = 40;
};
