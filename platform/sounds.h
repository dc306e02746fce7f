// Sounds by path: a file under assets/, or a short tone made from its row in the sound table.
#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "platform/component.h"

// Where a clip's samples come from.
struct ClipSource {
  std::string path;
  std::filesystem::path file;  // empty: made from the table's row
  std::string recipe;          // the row's notes, as platform/tones.h reads them
  float seconds = 0;           // how long it plays; known for made clips, 0 for files until they are loaded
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

// What plays. Without a device, the base class plays in silence: it only remembers.
class Speaker {
 public:
  virtual ~Speaker() = default;
  // Returns a number for the voice; volumes may be above 1 and are held in the mixer.
  virtual int play(Clip clip, float volume, bool loop);
  virtual void stop(int voice);
  virtual void setVolume(int voice, float volume);
  virtual bool playing(int voice);
};

class Sounds {
 public:
  Sounds();
  Clip find(std::string_view path);
  Speaker& speaker() { return *speaker_; }
  void setSpeaker(std::unique_ptr<Speaker> speaker) { speaker_ = std::move(speaker); }

 private:
  void listSounds();

  bool listed_ = false;
  std::unordered_map<std::string, std::unique_ptr<ClipSource>> known_;  // by path in small letters
  std::unique_ptr<Speaker> speaker_;
};

// Plays sounds in a scene: one long clip, and any number of short ones over it. It falls silent with its object.
class SoundSource : public Component {
 public:
  SoundSource() = default;
  SoundSource(const SoundSource& other);
  ~SoundSource() override;

  Clip clip;
  bool loop = false;
  bool playsAtStart = false;

  void onStart() override;
  void play();
  void stop();
  bool playing() const;
  // Over what plays already, at a part (or a multiple) of this source's volume.
  void playOnce(Clip once, float factor = 1.0f);
  float volume() const { return volume_; }
  void setVolume(float volume);

 private:
  float volume_ = 1;
  int voice_ = 0;
};
