#include "platform/sdl/speaker.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <atomic>
#include <chrono>
#include <filesystem>
#include <future>
#include <span>
#include <stdexcept>
#include <string>
#include <thread>
#include <utility>

#include "platform/log.h"
#include "platform/sound/mixer.h"

namespace {

class Device {
 public:
  Device() {
    if (!open()) throw std::runtime_error(SDL_GetError());
    const std::string service = SDL_GetCurrentAudioDriver();
    SDL_SetHint(SDL_HINT_AUDIODRIVER, service.c_str());  // any other would keep the sound card from it
    isPipeWire_ = service == "pipewire";
    SDL_AddEventWatch(notice, this);
  }
  ~Device() {
    SDL_DelEventWatch(notice, this);
    if (!next_.valid()) close();
  }
  Device(const Device&) = delete;
  Device& operator=(const Device&) = delete;

  // A headset was pulled out, or the system's sound service began anew. True when there is another device.
  bool replaceLost() {
    // When PipeWire ends, SDL neither tells it nor asks for sound any more.
    if (isPipeWire_ && SDL_GetTicks64() > asked_ + 3000) lost_ = true;
    if (!lost_) return false;
    if (!next_.valid()) {
      // A service that has only just begun may take half a minute to answer. Neither the game nor its end waits for it.
      std::packaged_task<void()> find([] {
        Mix_HookMusic(nullptr, nullptr);
        close();
        do std::this_thread::sleep_for(std::chrono::seconds(1));
        while (!open());
        SDL_TLSCleanup();  // SDL keeps what went wrong for each thread
      });
      next_ = find.get_future();
      std::thread(std::move(find)).detach();
    }
    if (next_.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
    next_ = {};
    lost_ = false;
    asked();
    return true;
  }

 protected:
  // SDL wants to hear something.
  void asked() { asked_ = SDL_GetTicks64(); }

 private:
  static bool open() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    if (Mix_OpenAudioDevice(Samples::rate, AUDIO_S16SYS, 2, 1024, nullptr, 0) == 0) return true;
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
  }
  static void close() {
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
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
  std::future<void> next_;                        // while another device is looked for
};

Samples readFile(const std::filesystem::path& file) {
  Mix_Chunk* chunk = Mix_LoadWAV(file.c_str());
  if (!chunk) throw std::runtime_error(Mix_GetError());
  const auto* values = reinterpret_cast<const int16_t*>(chunk->abuf);
  Samples samples{{values, values + chunk->alen / sizeof(int16_t)}};
  Mix_FreeChunk(chunk);
  return samples;
}

// The device is there before the first file is read, and until the last one is. While a lost one is replaced, SDL reads
// none: a sound that comes from a file, and is first played then, stays silent.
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
    if (!replaceLost()) return;
    dropShort();
    listen();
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
