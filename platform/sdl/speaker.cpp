#include "platform/sdl/speaker.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <filesystem>
#include <future>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>

#include "platform/log.h"
#include "platform/sound/mixer.h"

namespace {

class Device {
 public:
  Device() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) throw std::runtime_error(SDL_GetError());
    if (!open()) {
      const std::string fault = Mix_GetError();
      SDL_QuitSubSystem(SDL_INIT_AUDIO);
      throw std::runtime_error(fault);
    }
    isPipeWire_ = SDL_GetCurrentAudioDriver() == std::string_view("pipewire");
    if (isPipeWire_) SDL_SetHint(SDL_HINT_AUDIODRIVER, "pipewire");  // any other would keep the sound card from it
    SDL_AddEventWatch(notice, this);
  }
  ~Device() {
    if (trial_.valid()) trial_.wait();
    SDL_DelEventWatch(notice, this);
    close();
  }
  Device(const Device&) = delete;
  Device& operator=(const Device&) = delete;

  // A headset was pulled out, or the system's sound service began anew. SDL goes on as if somebody listened, so no
  // voice loses its place until there is another device. True when there is.
  bool replaceLost() {
    // When PipeWire ends, SDL neither tells it nor asks for sound any more, and finds the next one only from the start.
    const bool ended = isPipeWire_ && SDL_GetTicks64() > asked_ + 3000;
    // A service that has only just begun may keep whoever asks waiting for half a minute: it gets a second, and the
    // game never waits.
    if (!lost_ && !ended) nextTry_ = SDL_GetTicks64() + 1000;
    if (SDL_GetTicks64() < nextTry_) return false;
    if (!trial_.valid()) {
      if (ended) close();
      trial_ = std::async(std::launch::async, answers);
    }
    if (trial_.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
    nextTry_ = SDL_GetTicks64() + 2000;
    if (!trial_.get()) return false;
    lost_ = false;
    Mix_CloseAudio();
    lost_ = !open();
    asked();
    return !lost_;
  }

 protected:
  // SDL wants to hear something.
  void asked() { asked_ = SDL_GetTicks64(); }

 private:
  static void close() {
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
  static bool open() { return Mix_OpenAudioDevice(Samples::rate, AUDIO_S16SYS, 2, 1024, nullptr, 0) == 0; }
  static bool answers() {
    if (SDL_WasInit(SDL_INIT_AUDIO) == 0 && SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    SDL_AudioSpec wish{}, given{};
    wish.freq = Samples::rate, wish.format = AUDIO_S16SYS, wish.channels = 2, wish.samples = 1024;
    wish.callback = [](void*, Uint8* stream, int length) { std::fill_n(stream, length, Uint8{0}); };
    const SDL_AudioDeviceID trial = SDL_OpenAudioDevice(nullptr, 0, &wish, &given, 0);
    if (trial != 0) SDL_CloseAudioDevice(trial);
    return trial != 0;
  }
  static int SDLCALL notice(void* device, SDL_Event* event) {
    const SDL_AudioDeviceEvent& gone = event->adevice;
    const bool ours = event->type == SDL_AUDIODEVICEREMOVED && gone.iscapture == 0 && gone.which != 0;
    if (ours) static_cast<Device*>(device)->lost_ = true;
    return 0;
  }

  std::atomic<bool> lost_ = false;  // SDL tells it from a thread of its own
  bool isPipeWire_ = false;
  std::atomic<Uint64> asked_ = SDL_GetTicks64();  // when it was last, in milliseconds
  Uint64 nextTry_ = 0;
  std::future<bool> trial_;
};

Samples readFile(const std::filesystem::path& file) {
  Mix_Chunk* chunk = Mix_LoadWAV(file.c_str());
  if (!chunk) throw std::runtime_error(Mix_GetError());
  const auto* values = reinterpret_cast<const int16_t*>(chunk->abuf);
  Samples samples{{values, values + chunk->alen / sizeof(int16_t)}};
  Mix_FreeChunk(chunk);
  return samples;
}

// The device is there before the first file is read, and until the last one is.
class SdlSpeaker : Device, public Mixer {
 public:
  SdlSpeaker() : Mixer(readFile) { listen(); }
  ~SdlSpeaker() override {
    // What was said last is heard to its end.
    ringOut();
    for (int i = 0; i < 30 && !silent(); ++i) SDL_Delay(20);
    Mix_HookMusic(nullptr, nullptr);
  }

  void attend() override {
    if (replaceLost()) listen();
  }

 private:
  void listen() {
    const auto play = [](void* speaker, Uint8* stream, int length) {
      const size_t samples = static_cast<size_t>(length) / sizeof(int16_t);
      static_cast<SdlSpeaker*>(speaker)->asked();
      static_cast<SdlSpeaker*>(speaker)->hear({reinterpret_cast<int16_t*>(stream), samples});
    };
    Mix_HookMusic(play, this);
  }
};

}  // namespace

std::unique_ptr<Speaker> openSpeaker() {
  try {
    return std::make_unique<SdlSpeaker>();
  } catch (const std::runtime_error& fault) {
    diary::note(std::string("no sound: no device was found (") + fault.what() + ")");
    return std::make_unique<Speaker>();
  }
}
