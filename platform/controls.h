// The controls of which screens are made. Code changes their plain members; the next picture shows it.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/canvas.h"
#include "platform/component.h"
#include "platform/pictures/pictures.h"

// What a control does when it is used: an ordered list of calls, and of objects to show or hide.
struct Action {
  enum class Kind { call, show, hide };
  Kind kind = Kind::call;
  Ref<Object> object;       // to show or hide
  Ref<Component> component;  // to call
  std::string operation;
  Argument argument;
  std::string source;  // as it stands in the scene file
};

class Actions {
 public:
  // `given` is what the control has to say (a slider's value, a typed text); a call with its own argument ignores it.
  void run(const Argument& given = {}) const;
  // Calls this operation ("sence0.NewGameA"), or this action word for word ("sceneB.open(3)", "hide menu").
  bool contains(std::string_view binding) const;
  bool empty() const { return list.empty(); }

  std::vector<Action> list;
};

class Text : public Component {
 public:
  std::string text;
  float size = 34;  // height of a letter's box, in the panel's units
  float label = 0;  // the same for what a number or a grade is called: in "军资:120" it stands above, if it has a size
  Color color;
  Align across = Align::middle;
  Align down = Align::middle;
  bool wrap = true;
  bool shrink = true;
  Color outline{0, 0, 0, 0};

  void set(const std::string& value) { text = value; }
  TextLook look(float unit) const;  // `unit`: pixels for one unit of its object
  void onDraw(Canvas& canvas, const Spot& spot, float opacity) override;
};

class Image : public Component {
 public:
  Picture picture;
  Color tint;
  bool whole = false;  // keeps the picture's square shape inside a longer box

  void onDraw(Canvas& canvas, const Spot& spot, float opacity) override;
};

// A box of the theme: the ground of panels and lists. Unless it is an outline, it takes the presses that fall on it.
class Frame : public Component {
 public:
  std::string look = "panel";
  Color tint;

  void onDraw(Canvas& canvas, const Spot& spot, float opacity) override;
};

class Button : public Component {
 public:
  bool interactable = true;
  bool twice = false;  // a double tap means both taps, whatever the first one shows on the page
  std::string look = "button";  // a frame of the theme; "" shows none
  Ref<Text> label;
  Actions actions;

  void press() const;
  void onDraw(Canvas& canvas, const Spot& spot, float opacity) override;
};

class Slider : public Component {
 public:
  float lowest = 0, highest = 1;  // read them; setRange also holds the value within them
  bool wholeNumbers = false;
  bool interactable = true;
  Actions actions;

  float value() const { return value_; }
  // Held within the range. The actions run only if the value really changed.
  void setValue(float value);
  void step(float by) { setValue(value_ + by); }
  void setRange(float lowest, float highest);
  void onDraw(Canvas& canvas, const Spot& spot, float opacity) override;

  float value_ = 0;  // for scene files; code uses setValue
};

class InputField : public Component {
 public:
  std::string text;
  std::string hint;  // shown while it is empty
  int limit = 0;     // letters; 0 for no limit
  float size = 34;
  bool interactable = true;
  Actions changed;  // at each change, with the text
  Actions done;     // when the typing ends, with the text

  // Replaces the text as if it had been typed.
  void setText(const std::string& value);
  void focus(bool on);
  bool focused() const;
  void onFrame() override;
  void onDraw(Canvas& canvas, const Spot& spot, float opacity) override;

 private:
  void replace(std::string value);
  void write(std::string_view typed);  // at the caret, as much as there is room for
  void holdCaret();
  size_t room(size_t taken) const;  // for letters
  size_t caret_ = 0;  // bytes before it
};

// Shows a part of what stands in it: the top whenever it is opened. Its children's places are measured from the middle
// of its upper edge; in one that scrolls sideways, from the middle of its left edge.
class ScrollView : public Component {
 public:
  bool sideways = false;  // what is shorter than the view stands in its middle

  // 1 is the top (or the left end), 0 the bottom.
  float position() const;
  float hidden() const;  // how much does not fit
  void setPosition(float position);
  void toTop() { setPosition(1); }
  bool scroll(float units);  // downward, or to the right; false at the end
  void reveal(const Object& inside);
  // The part of a way on which it scrolls.
  float along(Vec2 way) const { return sideways ? way.x : -way.y; }
  void onFrame() override;
  // A thin mark beside it tells which part is seen.
  void onDraw(Canvas& canvas, const Spot& spot, float opacity) override;

 private:
  float length() const;  // of its contents
  float blankBelow(Canvas& canvas, const Spot& spot) const;
  float blank_ = 0;
  float scrolled_ = 0;
  uint64_t seen_ = 0;  // the last frame in which it was shown
};

class Bar : public Component {
 public:
  float value = 0;  // 0 to 1; anything else is held there
  Color color{210, 70, 60, 255};
  std::string look = "bar";

  void onDraw(Canvas& canvas, const Spot& spot, float opacity) override;
};
