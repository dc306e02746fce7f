// Animators play clips: short movements of an object's look, with events that call operations. Rules wait for these
// events (a hit lands when the figure's clip reaches it), so clips run without a window and on hidden objects too.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/component.h"

struct ClipEvent {
  float at = 0;           // seconds after the clip began
  std::string operation;  // of a component of the animator's object, or of one above it; "hide" hides the object
  Argument argument;
};

// One property of the look from one value to another during a part of the clip.
struct ClipTrack {
  enum class Of { x, y, width, height, size, turn, opacity };
  Of of = Of::x;
  float from = 0, to = 0;
  float begin = 0, end = 0;  // seconds
};

struct AnimationClip {
  std::string name;
  // The parameter and the value with which it plays; none for one that is only played by name.
  std::string parameter;
  Argument value;
  float length = 0.5f;
  bool loop = false;
  std::string next;  // the clip that follows, or none: the last look stays
  std::vector<ClipEvent> events;  // by time
  std::vector<ClipTrack> tracks;
};

// The clips of one kind of figure or panel. The first one plays from the start.
struct AnimationSet {
  std::string name;
  std::vector<AnimationClip> clips;

  const AnimationClip* find(std::string_view clip) const;
};

class Animator : public Component {
 public:
  float speed = 1;

  // Another set of clips: begins with its first one, parameters stay.
  void setClips(std::shared_ptr<const AnimationSet> clips);
  const std::shared_ptr<const AnimationSet>& clips() const { return clips_; }

  // A new value chooses the clip at the end of the frame; away and back restarts it. A value of another kind than the
  // parameter's does nothing.
  void set(std::string_view parameter, int value) { change(parameter, value); }
  void set(std::string_view parameter, bool value) { change(parameter, value ? 1.0f : 0.0f); }
  int integer(std::string_view parameter) const;
  // Plays a clip by name, whatever the parameters say.
  void play(const std::string& clip);
  const std::string& playing() const;
  bool hides() const;  // the clip that plays will hide the object

 private:
  friend class Animations;
  void change(std::string_view parameter, const Argument& value);
  void choose();
  void begin(const AnimationClip& clip);
  void run();
  void fire(const ClipEvent& event);
  void pose() const;
  bool reached(double at) const;
  std::optional<double> nextStop() const;

  std::shared_ptr<const AnimationSet> clips_;
  std::map<std::string, Argument, std::less<>> parameters_;  // whole numbers as int, yes and no as float 1 and 0
  std::vector<std::string> touched_;                         // parameters that got a new value in this frame
  const AnimationClip* clip_ = nullptr;
  double time_ = 0;  // seconds since the clip began
  size_t fired_ = 0;
  bool fresh_ = false;  // begun in this frame
};

class Animations {
 public:
  // Sets by name, from scenes/animations.xml.
  std::shared_ptr<const AnimationSet> find(std::string_view name);
  void run();
  // The next frame in which an event may be due, or a clip may begin.
  std::optional<uint64_t> next(uint64_t now) const;
  // Lets the time of some frames pass in which none is due.
  void skip(uint64_t frames);

 private:
  std::map<std::string, std::shared_ptr<const AnimationSet>, std::less<>> sets_;
  bool loaded_ = false;
};
