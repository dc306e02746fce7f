#include "platform/sounds.h"

#include "platform/game.h"

int Speaker::play(Clip, float, bool) { return 0; }
void Speaker::stop(int) {}
void Speaker::setVolume(int, float) {}
bool Speaker::playing(int) { return false; }

Sounds::Sounds() : speaker_(std::make_unique<Speaker>()) {}

Clip Sounds::find(std::string_view path) {
  if (path.empty()) return {};
  auto& source = known_[std::string(path)];
  if (!source) source = std::make_unique<ClipSource>(ClipSource{std::string(path), {}, {}, 0});
  return Clip(source.get());
}

SoundSource::SoundSource(const SoundSource& other)
    : Component(other), clip(other.clip), loop(other.loop), playsAtStart(other.playsAtStart), volume_(other.volume_) {}

SoundSource::~SoundSource() { stop(); }

void SoundSource::onStart() {
  if (playsAtStart) play();
}

void SoundSource::play() {
  stop();
  if (clip && enabled) voice_ = Game::current().sounds.speaker().play(clip, volume_, loop);
}

void SoundSource::stop() {
  if (voice_ != 0) Game::current().sounds.speaker().stop(voice_);
  voice_ = 0;
}

bool SoundSource::playing() const { return voice_ != 0 && Game::current().sounds.speaker().playing(voice_); }

void SoundSource::playOnce(Clip once, float factor) {
  if (once && enabled) Game::current().sounds.speaker().play(once, volume_ * factor, false);
}

void SoundSource::setVolume(float volume) {
  volume_ = volume;
  if (voice_ != 0) Game::current().sounds.speaker().setVolume(voice_, volume);
}

COMPONENT(SoundSource, clip, loop, playsAtStart, enabled, play, stop, setVolume)
