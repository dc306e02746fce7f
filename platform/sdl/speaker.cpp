#include "platform/sdl/speaker.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <sys/resource.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <exception>
#include <mutex>
#include <stdexcept>
#include <string>
#include <thread>
#include <unordered_map>
#include <vector>

#include "platform/log.h"

namespace {

// Sounds are made, and files are read, beside the game: no frame waits for them. A voice whose sound is not ready yet
// starts as soon as it is.
class SdlSpeaker : public Speaker {
 public:
  SdlSpeaker();
  ~SdlSpeaker() override;

  int play(Clip clip, float volume, bool loop) override;
  void stop(int voice) override;
  void setVolume(int voice, float volume) override;
  float place(int voice) override;
  void moveTo(int voice, float seconds) override;

 private:
  struct Record {
    std::vector<int16_t> samples;  // of a made sound; the chunk plays them from here
    Mix_Chunk* chunk = nullptr;
    bool ready = false;
    Uint64 asked = 0;  // when it was last played, in milliseconds
    std::jthread maker{};
  };
  struct Voice {
    int number = 0;
    Record* record = nullptr;
    float volume = 0;
    bool loop = false;
    bool waits = false;
    float from = 0;    // seconds into the sound, where it began
    Uint64 begun = 0;  // when, in milliseconds
  };
  // Where a loop that did not begin at its beginning is, in bytes.
  struct Needle {
    const Uint8* samples = nullptr;
    size_t length = 0, place = 0;
  };

  void make(Record& record, const ClipSource& source);
  void start(int channel);
  static void follow(int channel, void* sound, int length, void* needle);
  bool busy(int channel) const { return voices_[static_cast<size_t>(channel)].waits || Mix_Playing(channel) != 0; }
  int freeChannel() const;
  int channelOf(int voice) const;
  // Lets go of what was not heard for long, when there is much.
  void tidy();

  static constexpr int channels = 32;
  static constexpr size_t mostKept = size_t{64} << 20;  // bytes: about six songs

  std::mutex mutex_;  // guards everything below
  std::array<Voice, channels> voices_;
  std::array<Needle, channels> needles_;  // but for these: a channel's mixer has its own while it plays
  int lastNumber_ = 0;
  std::unordered_map<const ClipSource*, Record> records_;
};

int levelOf(float volume) { return static_cast<int>(std::lround(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME)); }

SdlSpeaker::SdlSpeaker() {
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) throw std::runtime_error(SDL_GetError());
  if (Mix_OpenAudioDevice(Samples::rate, AUDIO_S16SYS, 2, 1024, nullptr, 0) != 0) {
    const std::string fault = Mix_GetError();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    throw std::runtime_error(fault);
  }
  Mix_AllocateChannels(channels);
}

SdlSpeaker::~SdlSpeaker() {
  // What was said last is heard to its end.
  for (int i = 0; i < channels; ++i) {
    if (voices_[static_cast<size_t>(i)].loop) Mix_FadeOutChannel(i, 200);
  }
  for (int i = 0; i < 30 && Mix_Playing(-1) > 0; ++i) SDL_Delay(20);
  for (auto& [source, record] : records_) {
    if (record.maker.joinable()) record.maker.join();
  }
  Mix_HaltChannel(-1);
  for (auto& [source, record] : records_) Mix_FreeChunk(record.chunk);
  Mix_CloseAudio();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

int SdlSpeaker::play(Clip clip, float volume, bool loop) {
  if (!clip) return 0;
  const std::scoped_lock lock(mutex_);
  Record& record = records_[clip.source()];
  // The same sound many times at once (a blow that hits ten) would only be louder.
  const Uint64 now = SDL_GetTicks64();
  if (!loop && record.asked != 0 && now - record.asked < 40) return 0;
  record.asked = now;

  const int channel = freeChannel();
  if (channel < 0) return 0;
  voices_[static_cast<size_t>(channel)] = {++lastNumber_, &record, volume, loop, !record.ready};
  if (record.ready) {
    start(channel);
  } else if (!record.maker.joinable()) {
    record.maker = std::jthread([this, &record, source = clip.source()] { make(record, *source); });
  }
  tidy();
  return lastNumber_;
}

void SdlSpeaker::make(Record& record, const ClipSource& source) {
  // A song takes most of a second, just when a new scene needs the processor more. Linux means this thread alone.
  if (source.seconds > 10) setpriority(PRIO_PROCESS, 0, 5);
  std::vector<int16_t> samples;
  Mix_Chunk* chunk = nullptr;
  try {
    if (source.file.empty()) {
      samples = makeSamples(source.recipe).values;
      chunk = Mix_QuickLoad_RAW(reinterpret_cast<Uint8*>(samples.data()),
                                static_cast<Uint32>(samples.size() * sizeof(int16_t)));
    } else {
      chunk = Mix_LoadWAV(source.file.c_str());
    }
    if (!chunk) throw std::runtime_error(Mix_GetError());
  } catch (const std::exception& fault) {
    diary::note("the sound " + source.path + " cannot be played: " + fault.what());
  }
  const std::scoped_lock lock(mutex_);
  record.samples = std::move(samples);  // its place in memory stays the same
  record.chunk = chunk;
  record.ready = true;
  for (int i = 0; i < channels; ++i) {
    const Voice& voice = voices_[static_cast<size_t>(i)];
    if (voice.waits && voice.record == &record) start(i);
  }
}

void SdlSpeaker::start(int channel) {
  Voice& voice = voices_[static_cast<size_t>(channel)];
  voice.waits = false;
  if (!voice.record->chunk) return;
  Mix_Volume(channel, levelOf(voice.volume));
  voice.begun = SDL_GetTicks64();
  if (voice.loop) {
    Mix_HaltChannel(channel);
    if (voice.from > 0) {
      constexpr size_t frame = 2 * sizeof(int16_t);
      Needle& needle = needles_[static_cast<size_t>(channel)];
      needle = {voice.record->chunk->abuf, voice.record->chunk->alen, 0};
      needle.place = static_cast<size_t>(voice.from * Samples::rate) * frame % needle.length;
      Mix_RegisterEffect(channel, follow, nullptr, &needle);
    }
    Mix_FadeInChannel(channel, voice.record->chunk, -1, 100);
  } else {
    Mix_PlayChannel(channel, voice.record->chunk, 0);
  }
}

// SDL's mixer begins each sound at its beginning. What it has mixed so far is replaced by what is wanted.
void SdlSpeaker::follow(int, void* sound, int length, void* needle) {
  auto& [samples, end, place] = *static_cast<Needle*>(needle);
  for (auto* to = static_cast<Uint8*>(sound); length > 0;) {
    const size_t part = std::min(static_cast<size_t>(length), end - place);
    to = std::copy_n(samples + place, part, to);
    place = (place + part) % end;
    length -= static_cast<int>(part);
  }
}

float SdlSpeaker::place(int voice) {
  const std::scoped_lock lock(mutex_);
  const int channel = channelOf(voice);
  if (channel < 0) return 0;
  const Voice& asked = voices_[static_cast<size_t>(channel)];
  const Mix_Chunk* chunk = asked.record->chunk;
  if (asked.waits || !chunk) return asked.from;
  const float seconds = static_cast<float>(chunk->alen) / (2 * sizeof(int16_t)) / Samples::rate;
  return std::fmod(asked.from + static_cast<float>(SDL_GetTicks64() - asked.begun) / 1000, seconds);
}

void SdlSpeaker::moveTo(int voice, float seconds) {
  const std::scoped_lock lock(mutex_);
  const int channel = channelOf(voice);
  if (channel < 0) return;
  voices_[static_cast<size_t>(channel)].from = seconds;
  if (!voices_[static_cast<size_t>(channel)].waits) start(channel);
}

void SdlSpeaker::stop(int voice) {
  const std::scoped_lock lock(mutex_);
  const int channel = channelOf(voice);
  if (channel < 0) return;
  Voice& stopped = voices_[static_cast<size_t>(channel)];
  stopped.waits = false;
  stopped.number = 0;
  Mix_FadeOutChannel(channel, stopped.loop ? 300 : 50);
}

void SdlSpeaker::setVolume(int voice, float volume) {
  const std::scoped_lock lock(mutex_);
  const int channel = channelOf(voice);
  if (channel < 0) return;
  voices_[static_cast<size_t>(channel)].volume = volume;
  if (Mix_FadingChannel(channel) == MIX_FADING_IN) {
    start(channel);  // a fade goes on to the volume that it knew at first
  } else {
    Mix_Volume(channel, levelOf(volume));
  }
}

int SdlSpeaker::channelOf(int voice) const {
  const auto found = std::ranges::find(voices_, voice, &Voice::number);
  return voice == 0 || found == voices_.end() ? -1 : static_cast<int>(found - voices_.begin());
}

int SdlSpeaker::freeChannel() const {
  for (int i = 0; i < channels; ++i) {
    if (!busy(i)) return i;
  }
  return -1;
}

void SdlSpeaker::tidy() {
  while (true) {
    size_t bytes = 0;
    auto oldest = records_.end();
    for (auto record = records_.begin(); record != records_.end(); ++record) {
      if (!record->second.ready) continue;
      if (record->second.maker.joinable()) record->second.maker.join();
      if (!record->second.chunk) continue;
      bytes += record->second.chunk->alen;
      bool used = false;
      for (int i = 0; i < channels; ++i) used |= voices_[static_cast<size_t>(i)].record == &record->second && busy(i);
      if (!used && (oldest == records_.end() || record->second.asked < oldest->second.asked)) oldest = record;
    }
    if (bytes <= mostKept || oldest == records_.end()) return;
    Mix_FreeChunk(oldest->second.chunk);
    records_.erase(oldest);
  }
}

}  // namespace

std::unique_ptr<Speaker> openSpeaker() {
  try {
    return std::make_unique<SdlSpeaker>();
  } catch (const std::runtime_error& fault) {
    diary::note(std::string("no sound: no device was found (") + fault.what() + ")");
    return std::make_unique<Speaker>();
  }
}
