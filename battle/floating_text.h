// Short-lived texts over units: what a hit did, and the words of passives and effects.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/controls.h"
#include "platform/sound/sounds.h"

// The place of such a text, for as long as it can be read: none lies on another. What a blow took stands over the unit
// at once; whatever else there is to tell stands above it, or waits for room. It flies off where nobody stands beside
// its unit, as far as no other text is in its way. Its time is the player's: at double speed it is seen for no less.
class TextPlace : public Component {
 public:
  using Flight = std::function<Vec2(float seconds)>;  // how far it would be by then
  // A text of so many letters, as high as told, in units of the world.
  void take(const std::string& text, float letters, float seconds, bool blow, Flight flight);
  bool waits() const { return !stands_; }
  void onFrame() override;

 private:
  void seek();
  bool meets(const TextPlace& other, float low) const;

  std::string text_;
  Flight flight_;
  Vec2 unit_, size_, flown_;
  float low_ = 0;  // its lower edge, from the middle of its unit
  float left_ = 0, shown_ = 0, waited_ = 0;  // seconds
  bool blow_ = false, stands_ = false;
  double last_ = 0;
};

// A number or word, drawn over the field. The battle's words stand in data/battle_words.tsv.
class DamageShow : public Component {
 public:
  void Show(int count, int color, bool cs, bool hpAndmp);
  void Show(int count, int color);
  void WenZiXianShi(const std::string& text, int LeiXingTag);
  void TeShuShow(int TeShuTag);
  void onFrame() override;
  float letters() const { return CriticalStrike ? 36 : 27; }  // their height, in units of the world

  std::string value;
  float freeTime = 1.5f;
  float YouPianYi = 0, ShangPianYi = 50;  // how fast it flies to the right, and up
  int iSColor = 1;
  bool CriticalStrike = false;
  std::vector<Clip> _SoundClip;

 private:
  void begin();
  void sound(int clip) const;
};

// The number of a hit, or of experience. It flies in an arc.
class DamgeShowA : public Component {
 public:
  void ShowAction(Vec2 Point, int count, int color, bool cs);

  Vec2 sunrise, sunset;
  float journeyTime = 2;  // of the whole arc, of which a part is seen

  Ref<Text> value;
  Ref<Object> IFBaoJiBeiJing;
};
