#include "platform/sdl/speaker.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <filesystem>
#include <span>
#include <stdexcept>
#include <string>

#include "platform/log.h"
#include "platform/sound/mixer.h"

namespace {

struct Device {
  Device() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) throw std::runtime_error(SDL_GetError());
    if (Mix_OpenAudioDevice(Samples::rate, AUDIO_S16SYS, 2, 1024, nullptr, 0) != 0) {
      const std::string fault = Mix_GetError();
      SDL_QuitSubSystem(SDL_INIT_AUDIO);
      throw std::runtime_error(fault);
    }
  }
  ~Device() {
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
  Device(const Device&) = delete;
  Device& operator=(const Device&) = delete;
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
  SdlSpeaker() : Mixer(readFile) {
    const auto play = [](void* mixer, Uint8* stream, int length) {
      static_cast<Mixer*>(mixer)->hear({reinterpret_cast<int16_t*>(stream), static_cast<size_t>(length) / sizeof(int16_t)});
    };
    Mix_HookMusic(play, static_cast<Mixer*>(this));
  }
  ~SdlSpeaker() override {
    // What was said last is heard to its end.
    ringOut();
    for (int i = 0; i < 30 && !silent(); ++i) SDL_Delay(20);
    Mix_HookMusic(nullptr, nullptr);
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
