#include "platform/sdl/speaker.h"

#include <SDL.h>
#include <sndfile.h>

#include <atomic>
#include <chrono>
#include <climits>
#include <filesystem>
#include <future>
#include <memory>
#include <stdexcept>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include "platform/log.h"
#include "platform/sound/mixer.h"

namespace {

Samples readFile(const std::filesystem::path& file) {
  SF_INFO info{};
  const std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> sound(sf_open(file.c_str(), SFM_READ, &info), sf_close);
  if (!sound) throw std::runtime_error("libsndfile cannot read it");
  // Part by part: a damaged file may claim any length.
  std::vector<float> values, part(4096 * static_cast<size_t>(info.channels));
  while (const sf_count_t read = sf_read_float(sound.get(), part.data(), static_cast<sf_count_t>(part.size()))) {
    values.insert(values.end(), part.begin(), part.begin() + read);
  }

  SDL_AudioCVT change;
  const auto channels = static_cast<Uint8>(info.channels);
  if (SDL_BuildAudioCVT(&change, AUDIO_F32SYS, channels, info.samplerate, AUDIO_S16SYS, 2, Samples::rate) < 0) {
    throw std::runtime_error(SDL_GetError());
  }
  const size_t room = values.size() * static_cast<size_t>(change.len_mult);
  if (room > INT_MAX / sizeof(float)) throw std::runtime_error("it is too long");  // SDL counts bytes in an int
  change.len = static_cast<int>(values.size() * sizeof(float));
  values.resize(room);
  change.buf = reinterpret_cast<Uint8*>(values.data());
  SDL_ConvertAudio(&change);
  const auto* changed = reinterpret_cast<const int16_t*>(change.buf);
  return {{changed, changed + static_cast<size_t>(change.len_cvt) / sizeof(int16_t)}};
}

class SdlSpeaker : public Mixer {
 public:
  SdlSpeaker() : Mixer(readFile), device_(open(this)) {
    if (device_ == 0) throw std::runtime_error(SDL_GetError());
    const std::string service = SDL_GetCurrentAudioDriver();
    SDL_SetHint(SDL_HINT_AUDIODRIVER, service.c_str());  // any other would keep the sound card from it
    isPipeWire_ = service == "pipewire";
    SDL_AddEventWatch(notice, this);
    SDL_PauseAudioDevice(device_, 0);
  }
  ~SdlSpeaker() override {
    // What was said last is heard to its end.
    ringOut();
    for (int i = 0; i < 30 && !silent(); ++i) SDL_Delay(20);
    SDL_DelEventWatch(notice, this);
    if (!next_.valid()) close(device_);
  }

  // A headset was pulled out, or the system's sound service began anew: the sound goes on from another device.
  void attend() override {
    // When PipeWire ends, SDL neither tells it nor asks for sound any more.
    if (isPipeWire_ && SDL_GetTicks64() > asked_ + 3000) lost_ = true;
    if (!lost_) return;
    if (!next_.valid()) {
      SDL_PauseAudioDevice(device_, 1);
      // A service that has only just begun may take half a minute to answer. Neither the game nor its end waits for it.
      std::packaged_task<SDL_AudioDeviceID()> find([this, lost = device_] {
        close(lost);
        SDL_AudioDeviceID found = 0;
        do std::this_thread::sleep_for(std::chrono::seconds(1));
        while ((found = open(this)) == 0);
        SDL_TLSCleanup();  // SDL keeps what went wrong for each thread
        return found;
      });
      next_ = find.get_future();
      std::thread(std::move(find)).detach();
    }
    if (next_.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
    device_ = next_.get();
    lost_ = false;
    asked_ = SDL_GetTicks64();
    dropShort();
    SDL_PauseAudioDevice(device_, 0);
  }

 private:
  // It is paused, and asks for nothing: the game may have ended before a device was found. 0 when there is none.
  static SDL_AudioDeviceID open(SdlSpeaker* speaker) {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return 0;
    SDL_AudioSpec wanted{};
    wanted.freq = Samples::rate;
    wanted.format = AUDIO_S16SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.callback = fill;
    wanted.userdata = speaker;
    const SDL_AudioDeviceID device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (device == 0) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return device;
  }
  static void close(SDL_AudioDeviceID device) {
    SDL_CloseAudioDevice(device);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
  static void SDLCALL fill(void* owner, Uint8* stream, int length) {
    auto& speaker = *static_cast<SdlSpeaker*>(owner);
    speaker.asked_ = SDL_GetTicks64();
    speaker.hear({reinterpret_cast<int16_t*>(stream), static_cast<size_t>(length) / sizeof(int16_t)});
  }
  static int SDLCALL notice(void* speaker, SDL_Event* event) {
    const SDL_AudioDeviceEvent& gone = event->adevice;
    const bool ours = event->type == SDL_AUDIODEVICEREMOVED && gone.iscapture == 0 && gone.which != 0;
    if (ours) static_cast<SdlSpeaker*>(speaker)->lost_ = true;
    return 0;
  }

  std::atomic<bool> lost_ = false;                // SDL tells it from a thread of its own
  std::atomic<Uint64> asked_ = SDL_GetTicks64();  // when SDL last wanted to hear something, in milliseconds
  bool isPipeWire_ = false;
  SDL_AudioDeviceID device_;
  std::future<SDL_AudioDeviceID> next_;  // while another device is looked for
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
