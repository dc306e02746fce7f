#include "platform/sound/mixer.h"

#include <sys/resource.h>

#include <algorithm>
#include <cmath>
#include <exception>
#include <optional>
#include <stdexcept>
#include <utility>

#include "platform/log.h"
#include "platform/sound/recording.h"

namespace {

constexpr size_t part = Samples::rate / 2;         // samples for each ear that are made at once
constexpr size_t nothing = static_cast<size_t>(-1);
constexpr size_t mostVoices = 32;                  // loops are always heard
constexpr size_t mostKept = size_t{64} << 20;      // bytes: about six songs

constexpr float fadeIn = 0.1f, fadeOut = 0.3f, cutOff = 0.05f;  // seconds

// How far a loudness changes from one sample to the next.
float stepOf(float change, float seconds) { return std::abs(change) / (seconds * Samples::rate); }

}  // namespace

Mixer::~Mixer() {
  const std::scoped_lock lock(mutex_);
  ends_ = true;
}

int Mixer::play(Clip clip, float volume, bool loop) {
  if (!clip) return 0;
  const std::scoped_lock lock(mutex_);
  if (!loop && voices_.size() >= mostVoices) return 0;
  Record& record = records_[clip.source()];
  // The same sound many times at once (a blow that hits ten) would only be louder.
  const Clock::time_point now = Clock::now();
  if (!loop && now - record.asked < std::chrono::milliseconds(40)) return 0;
  record.asked = now;

  const float loud = std::clamp(volume, 0.0f, 1.0f);
  voices_.push_back({++lastNumber_, &record, loop, loud, loop ? 0 : loud, stepOf(loud, fadeIn)});
  if (!record.making && wanted(record) != nothing) {
    record.making = true;
    record.maker = std::jthread([this, &record, source = clip.source()] { make(record, *source); });
  }
  tidy();
  return lastNumber_;
}

void Mixer::make(Record& record, const ClipSource& source) {
  for (bool more = true; more;) {
    try {
      makeParts(record, source);
    } catch (const std::exception& fault) {
      diary::note("the sound " + source.path + " cannot be played: " + fault.what());
      const std::scoped_lock lock(mutex_);
      record.faulty = true;
    }
    // Somebody may have asked for it again meanwhile.
    const std::scoped_lock lock(mutex_);
    more = record.making = wanted(record) != nothing;
  }
}

// Until nobody waits for more of it.
void Mixer::makeParts(Record& record, const ClipSource& source) {
  // A new scene needs the processor more than its song. Linux means this thread alone.
  if (source.seconds > 10) setpriority(PRIO_PROCESS, 0, 5);
  std::optional<Recording> recording;
  Samples whole;
  if (source.file.empty()) recording.emplace(source.recipe);
  else whole = reader_(source.file);
  const size_t size = recording ? recording->size() : whole.values.size() / 2;
  if (size == 0) throw std::runtime_error("it is empty");
  while (true) {
    size_t next = 0;
    {
      const std::scoped_lock lock(mutex_);
      if (record.size == 0) {
        record.samples = Stretch<int16_t>(2 * size);
        record.made.resize((size + part - 1) / part);
        record.size = size;
      }
      next = wanted(record);
    }
    if (next == nothing) return;
    // Nobody listens to this part yet.
    const size_t from = next * part, to = std::min(size, from + part);
    if (recording) recording->make(from, to, &record.samples[2 * from]);
    else std::copy(&whole.values[2 * from], &whole.values[2 * to - 1] + 1, &record.samples[2 * from]);
    {
      const std::scoped_lock lock(mutex_);
      record.made[next] = true;
    }
  }
}

// Which part is needed first by those who listen, or nothing.
size_t Mixer::wanted(const Record& record) const {
  if (record.faulty || ends_) return nothing;
  size_t first = nothing, soonest = nothing;
  for (const Voice& voice : voices_) {
    if (voice.record != &record) continue;
    if (record.size == 0) return 0;
    const size_t count = record.made.size(), now = voice.place % record.size / part;
    for (size_t ahead = 0; ahead < (voice.loop ? count : count - now) && ahead < soonest; ++ahead) {
      if (record.made[(now + ahead) % count]) continue;
      first = (now + ahead) % count;
      soonest = ahead;
    }
  }
  return first;
}

void Mixer::hear(std::span<int16_t> samples) {
  sum_.assign(samples.size(), 0);
  {
    const std::scoped_lock lock(mutex_);
    for (Voice& voice : voices_) add(voice);
    std::erase_if(voices_, ended);
  }
  std::ranges::transform(sum_, samples.begin(), [](float swing) {
    return static_cast<int16_t>(std::lround(std::clamp(swing, -32767.0f, 32767.0f)));
  });
}

void Mixer::add(Voice& voice) {
  const Record& record = *voice.record;
  const float goal = voice.number == 0 ? 0 : voice.volume;
  for (size_t at = 0; at < sum_.size() && !ended(voice) && record.size > 0;) {
    if (voice.loop) voice.place %= record.size;
    const size_t now = voice.place / part;
    if (!record.made[now]) {
      // It goes on as soon as there is more, unless it was stopped.
      if (voice.number == 0) voice.level = 0;
      return;
    }
    const size_t end = std::min({record.size, (now + 1) * part, voice.place + (sum_.size() - at) / 2});
    for (; voice.place < end; ++voice.place, at += 2) {
      voice.level += std::clamp(goal - voice.level, -voice.step, voice.step);
      sum_[at] += voice.level * static_cast<float>(record.samples[2 * voice.place]);
      sum_[at + 1] += voice.level * static_cast<float>(record.samples[2 * voice.place + 1]);
    }
  }
}

bool Mixer::ended(const Voice& voice) {
  const Record& record = *voice.record;
  const bool over = !voice.loop && record.size > 0 && voice.place >= record.size;
  return over || record.faulty || (voice.number == 0 && voice.level <= 0);
}

float Mixer::place(int voice) {
  const std::scoped_lock lock(mutex_);
  const Voice* asked = find(voice);
  return asked ? static_cast<float>(asked->place) / Samples::rate : 0;
}

void Mixer::moveTo(int voice, float seconds) {
  const std::scoped_lock lock(mutex_);
  if (Voice* moved = find(voice)) moved->place = static_cast<size_t>(std::max(0.0f, seconds) * Samples::rate);
}

void Mixer::stop(int voice) {
  const std::scoped_lock lock(mutex_);
  if (Voice* stopped = find(voice)) fade(*stopped);
  std::erase_if(voices_, ended);
}

void Mixer::fade(Voice& voice) {
  voice.number = 0;
  voice.step = stepOf(voice.level, voice.loop ? fadeOut : cutOff);
}

void Mixer::setVolume(int voice, float volume) {
  const std::scoped_lock lock(mutex_);
  Voice* changed = find(voice);
  if (!changed) return;
  changed->volume = std::clamp(volume, 0.0f, 1.0f);
  changed->step = stepOf(changed->volume - changed->level, fadeIn);
}

void Mixer::ringOut() {
  const std::scoped_lock lock(mutex_);
  for (Voice& voice : voices_) {
    if (voice.loop) fade(voice);
  }
  std::erase_if(voices_, ended);
}

void Mixer::dropShort() {
  const std::scoped_lock lock(mutex_);
  std::erase_if(voices_, [](const Voice& voice) { return !voice.loop; });
}

bool Mixer::silent() {
  const std::scoped_lock lock(mutex_);
  return voices_.empty();
}

Mixer::Voice* Mixer::find(int voice) {
  const auto found = std::ranges::find(voices_, voice, &Voice::number);
  return voice == 0 || found == voices_.end() ? nullptr : &*found;
}

void Mixer::tidy() {
  while (true) {
    size_t bytes = 0;
    auto oldest = records_.end();
    for (auto record = records_.begin(); record != records_.end(); ++record) {
      const Record& kept = record->second;
      bytes += static_cast<size_t>(std::ranges::count(kept.made, true)) * part * 2 * sizeof(int16_t);
      const bool used = kept.making || std::ranges::find(voices_, &kept, &Voice::record) != voices_.end();
      if (!used && (oldest == records_.end() || kept.asked < oldest->second.asked)) oldest = record;
    }
    if (bytes <= mostKept || oldest == records_.end()) return;
    records_.erase(oldest);
  }
}
