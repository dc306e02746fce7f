// What all voices sound like together. Sounds are made, and files are read, beside the game: no frame waits for them. A
// voice is heard as soon as its first half second is there, and the rest follows in time.
#pragma once

#include <chrono>
#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <mutex>
#include <span>
#include <thread>
#include <unordered_map>
#include <vector>

#include "platform/sound/sounds.h"
#include "platform/sound/stretch.h"

class Mixer : public Speaker {
 public:
  // Reads a file, on a thread of its own; throws where it cannot.
  using Reader = std::function<Samples(const std::filesystem::path&)>;
  explicit Mixer(Reader reader) : reader_(std::move(reader)) {}
  ~Mixer() override;

  int play(Clip clip, float volume, bool loop) override;
  void stop(int voice) override;
  void setVolume(int voice, float volume) override;
  float place(int voice) override;
  void moveTo(int voice, float seconds) override;

  // What is heard next: left, right, left, right, ... Whoever plays it has a thread of its own.
  void hear(std::span<int16_t> samples);
  // For the end: loops fade out, and short sounds are heard to theirs.
  void ringOut();
  // Short sounds that nobody could hear for a while would be a bang all at once.
  void dropShort();
  bool silent();

 private:
  using Clock = std::chrono::steady_clock;
  struct Record {
    size_t size = 0;  // samples for each ear; 0 until it is known
    Stretch<int16_t> samples;
    std::vector<bool> made;  // part by part
    bool making = false, faulty = false;
    Clock::time_point asked{};  // when it was last played
    std::jthread maker{};
  };
  struct Voice {
    int number = 0;  // 0: it was stopped, and fades
    Record* record = nullptr;
    bool loop = false;
    float volume = 0;
    float level = 0, step = 0;  // how loud it is now, and how fast that changes
    size_t place = 0;           // of its next sample
  };

  void make(Record& record, const ClipSource& source);
  void makeParts(Record& record, const ClipSource& source);
  size_t wanted(const Record& record) const;
  void add(Voice& voice);
  static bool ended(const Voice& voice);
  Voice* find(int voice);
  void fade(Voice& voice);
  // Lets go of what was not heard for long, when there is much.
  void tidy();

  const Reader reader_;
  std::vector<float> sum_;  // the hearer's own
  std::mutex mutex_;        // guards everything below
  std::vector<Voice> voices_;
  int lastNumber_ = 0;
  bool ends_ = false;
  std::unordered_map<const ClipSource*, Record> records_;  // the last member: their makers end first
};
