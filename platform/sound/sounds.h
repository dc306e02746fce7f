// Sounds by path. A file under assets/ comes first; where there is none, the sound is made from its row in
// data/sounds.tsv.
#pragma once

#include <deque>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>

#include "platform/clockwork.h"
#include "platform/component.h"
#include "platform/sound/tones.h"

// Where a clip's samples come from.
struct ClipSource {
  std::string path;            // as it was first asked for
  std::filesystem::path file;  // empty: made from the recipe
  Recipe recipe;
  float seconds = 0;  // how long it plays once
};

// A sound that can be played, or none. Cheap to copy and compare.
class Clip {
 public:
  Clip() = default;
  explicit Clip(const ClipSource* source) : source_(source) {}
  explicit operator bool() const { return source_ != nullptr; }
  friend bool operator==(Clip a, Clip b) = default;
  const ClipSource* source() const { return source_; }

 private:
  const ClipSource* source_ = nullptr;
};

// What makes sounds heard. This one is silent.
class Speaker {
 public:
  virtual ~Speaker() = default;
  // Returns a number for the voice, 0 for none. Volumes above 1 sound like 1.
  virtual int play(Clip, float /*volume*/, bool /*loop*/) { return 0; }
  // A voice that has ended may be asked for as well.
  virtual void stop(int /*voice*/) {}
  virtual void setVolume(int /*voice*/, float /*volume*/) {}
  // How many seconds into its clip a voice is; and a loop that goes on from there.
  virtual float place(int /*voice*/) { return 0; }
  virtual void moveTo(int /*voice*/, float /*seconds*/) {}
  // Called all the time by whoever runs the game: looks for another device when its own is gone.
  virtual void attend() {}
};

class Sounds {
 public:
  // Without regard to letter case; reads as none when there is neither a file nor a row.
  Clip find(std::string_view path);

  // The player's switches in the save: 0 is on. The first one is for clips under music/, the other for all others.
  static constexpr std::string_view musicSwitch = "BGMSound", effectsSwitch = "EffectSound";
  bool on(Clip clip) const;
  // Over whatever else is heard, if its switch is on. By name: platform/cue.h.
  void playOnce(Clip clip, float volume = 1);
  // The save changed: what rings out yet, but must not be heard any more, falls silent.
  void obeySwitches();
  // How many seconds into a loop it was stopped last: there it goes on, also in another scene.
  float& placeOf(Clip loop) { return places_[loop.source()]; }

  Speaker& speaker() { return *speaker_; }
  void setSpeaker(std::unique_ptr<Speaker> speaker) { speaker_ = std::move(speaker); }

 private:
  bool listed_ = false;
  std::unordered_map<std::string, std::filesystem::path> files_;
  std::unordered_map<std::string, Recipe> table_;
  std::unordered_map<std::string, std::unique_ptr<ClipSource>> known_;  // by path in small letters
  std::deque<std::pair<Clip, int>> ringing_;                            // the last short ones, and their voices
  std::unordered_map<const ClipSource*, float> places_;
  std::unique_ptr<Speaker> speaker_ = std::make_unique<Speaker>();      // goes first: it may still read the others
};

// Plays sounds in a scene: one long clip, and any number of short ones over it. The long one ends with its object, the
// short ones ring out. Both obey the player's switches, so nobody else has to ask for them: a loop falls silent when its
// switch is turned off, and is heard again when it is turned on.
// A loop goes on where it was stopped, however many others were played since: nobody wants to hear the first bars of a
// song again and again.
class SoundSource : public Component {
 public:
  SoundSource() = default;
  SoundSource(const SoundSource& other);
  ~SoundSource() override;

  Clip clip;
  bool loop = false;
  bool playsAtStart = false;
  float volume = 1;  // of what is played next

  void onStart() override;
  // What is no loop: from its beginning, also when it plays already.
  void play();
  void stop();
  // In game time: also right without a device. Not while its switch is off.
  bool playing() const;
  // Over what plays already, at a part (or a multiple) of this source's volume.
  void playOnce(Clip once, float factor = 1.0f);
  // Also of the long clip that plays now.
  void setVolume(float value);
  void onSaveChange() override;

 private:
  void sound();
  int voice_ = 0;
  float* place_ = nullptr;  // of the loop that is heard
  Tick end_ = 0;
  bool silenced_ = false;  // by its switch, while it plays
};
