#include "platform/sound/sounds.h"

#include <sndfile.h>

#include <limits>
#include <stdexcept>

#include "platform/content.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "platform/log.h"

namespace {

// 0 when it cannot be read.
float secondsOfFile(const std::filesystem::path& file) {
  SF_INFO info{};
  SNDFILE* sound = sf_open(file.c_str(), SFM_READ, &info);
  if (!sound) return 0;
  sf_close(sound);
  return static_cast<float>(info.frames) / static_cast<float>(info.samplerate);
}

}  // namespace

Clip Sounds::find(std::string_view path) {
  if (path.empty()) return {};
  if (!listed_) {
    listed_ = true;
    files_ = contentFiles("assets", {".wav", ".ogg", ".mp3"});
    table_ = readSoundTable();
  }
  const std::string key = inSmallLetters(path);
  if (const auto known = known_.find(key); known != known_.end()) return Clip(known->second.get());

  auto source = std::make_unique<ClipSource>();
  source->path = path;
  if (const auto file = files_.find(key); file != files_.end()) {
    source->file = file->second;
    source->seconds = secondsOfFile(file->second);
  } else if (const auto row = table_.find(key); row != table_.end()) {
    source->recipe = row->second;
    try {
      source->seconds = secondsOf(source->recipe);
    } catch (const std::runtime_error& fault) {
      diary::error("data/sounds.tsv, " + key + ": " + fault.what());
      source.reset();
    }
  } else {
    source.reset();
  }
  return Clip((known_[key] = std::move(source)).get());
}

bool Sounds::on(Clip clip) const {
  const bool music = clip && clip.source()->path.starts_with("music/");
  return store().getInt(music ? musicSwitch : effectsSwitch) == 0;
}

void Sounds::playOnce(Clip clip, float volume) {
  if (!clip || !on(clip)) return;
  ringing_.emplace_back(clip, speaker_->play(clip, volume, false));
  if (ringing_.size() > 32) ringing_.pop_front();
}

void Sounds::obeySwitches() {
  std::erase_if(ringing_, [this](const auto& sound) {
    const auto& [clip, voice] = sound;
    if (on(clip)) return false;
    speaker_->stop(voice);
    return true;
  });
}

void cue(std::string_view sound, float volume) {
  Sounds& sounds = Game::current().sounds;
  const std::string path = (sound.find('/') == std::string_view::npos ? "cue/" : "") + std::string(sound);
  const Clip clip = sounds.find(path);
  if (!clip) diary::error("there is no sound " + path);
  sounds.playOnce(clip, volume);
}

SoundSource::SoundSource(const SoundSource& other)
    : Component(other), clip(other.clip), loop(other.loop), playsAtStart(other.playsAtStart), volume(other.volume) {}

SoundSource::~SoundSource() { stop(); }

void SoundSource::onStart() {
  if (playsAtStart) play();
}

void SoundSource::play() {
  stop();
  if (!clip || !enabled) return;
  end_ = loop ? std::numeric_limits<Tick>::max() : Game::current().now() + framesIn(clip.source()->seconds);
  sound();
}

void SoundSource::sound() {
  Sounds& sounds = Game::current().sounds;
  silenced_ = !sounds.on(clip);
  if (silenced_) return;
  voice_ = sounds.speaker().play(clip, volume, loop);
  place_ = loop ? &sounds.placeOf(clip) : nullptr;
  if (place_ && *place_ > 0) sounds.speaker().moveTo(voice_, *place_);
}

void SoundSource::stop() {
  if (voice_ != 0) {
    Speaker& speaker = Game::current().sounds.speaker();
    if (place_) *place_ = speaker.place(voice_);
    speaker.stop(voice_);
  }
  voice_ = 0;
  end_ = 0;
}

bool SoundSource::playing() const {
  const Game& game = Game::current();
  return game.now() < end_ && game.sounds.on(clip);
}

void SoundSource::onSaveChange() {
  const Game& game = Game::current();
  if (game.now() >= end_ || silenced_ != game.sounds.on(clip)) return;
  if (!silenced_) {
    const Tick end = end_;
    stop();
    end_ = end;
    silenced_ = true;
  } else if (loop) {
    sound();
  }
}

void SoundSource::playOnce(Clip once, float factor) {
  if (enabled) Game::current().sounds.playOnce(once, volume * factor);
}

void SoundSource::setVolume(float value) {
  volume = value;
  if (voice_ != 0) Game::current().sounds.speaker().setVolume(voice_, volume);
}

COMPONENT(SoundSource, clip, loop, playsAtStart, volume, enabled, play, stop, setVolume)
