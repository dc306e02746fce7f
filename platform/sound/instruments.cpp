#include "platform/sound/instruments.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <numbers>
#include <vector>

namespace {

constexpr float pi = std::numbers::pi_v<float>;

struct Partial {
  float ratio, level;
  float fade = 1;  // how many times faster than the note it fades away
};

// Where a throat is loudest, in Hz; 0 for instruments without one.
using Vowel = std::array<float, 3>;

enum class Filter { band, low, high };

}  // namespace

struct Instrument {
  std::string_view name;
  std::vector<Partial> partials = {};
  bool held = false;
  float rise = 0.002f;
  float ring = 0.4f;  // struck: seconds at 220 Hz; held: seconds from the end of the note to silence
  float drop = 0;     // it begins so many times higher, and falls to its pitch at once
  float wobble = 0;   // semitones, once the note has stood for a moment
  float rough = 0;    // a growl in the throat
  float breath = 0;   // noise that lasts as long as the note
  float tap = 0;      // noise of the stroke
  Filter filter = Filter::band;
  float colour = 1;        // where the noise lies, in multiples of the pitch
  float sharpness = 0.7f;  // of the band
  Vowel vowel = {};
};

namespace {

// What swings along with a tone: the higher, the softer.
std::vector<Partial> overtones(int n, float dark) {
  std::vector<Partial> list;
  for (int k = 1; k <= n; ++k) list.push_back({static_cast<float>(k), std::pow(static_cast<float>(k), -dark)});
  return list;
}

// A string plucked at a part of its length: high partials are a little sharp and fade sooner.
std::vector<Partial> plucked(float place, float dark) {
  std::vector<Partial> list = overtones(12, dark);
  for (Partial& partial : list) {
    const float k = partial.ratio;
    partial = {k * std::sqrt(1 + 0.0002f * k * k), partial.level * std::sin(pi * k * place), 1 + 0.22f * (k - 1)};
  }
  return list;
}

// Several players, a little apart.
std::vector<Partial> ensemble(int n, float dark) {
  std::vector<Partial> list;
  for (const Partial& partial : overtones(n, dark)) {
    for (const float apart : {0.9975f, 1.0025f}) list.push_back({partial.ratio * apart, partial.level});
  }
  return list;
}

const std::vector<Instrument>& instruments() {
  // clang-format off
  static const std::vector<Instrument> list = {
      // Plain waves.
      {.name = "sine", .partials = {{1, 1}}, .rise = 0.004f},
      {.name = "soft", .partials = {{1, 1}, {2, 0.2f}, {3, 0.12f}}, .rise = 0.004f},
      {.name = "reed", .partials = overtones(9, 1), .rise = 0.004f},
      // Plucked and struck.
      {.name = "pluck", .partials = plucked(0.21f, 1.05f), .ring = 2.4f, .tap = 0.25f, .colour = 4},
      {.name = "lute", .partials = plucked(0.13f, 0.85f), .ring = 1.1f, .tap = 0.4f, .colour = 5},
      {.name = "bell", .partials = {{0.5f, 0.25f, 0.7f}, {1, 1}, {2, 0.5f, 1.5f}, {2.41f, 0.2f, 2},
                                    {3.01f, 0.25f, 2.5f}, {4.52f, 0.1f, 4}}, .ring = 2.6f},
      {.name = "chime", .partials = {{1, 1}, {2, 0.12f, 1.5f}, {2.76f, 0.3f, 3}, {5.4f, 0.08f, 6}}, .ring = 2},
      {.name = "gong", .partials = {{1, 1}, {1.007f, 0.6f}, {1.52f, 0.5f, 1.2f}, {2.03f, 0.6f, 1.4f},
                                    {2.74f, 0.45f, 1.8f}, {3.37f, 0.35f, 2.2f}, {4.19f, 0.25f, 3}, {5.1f, 0.15f, 4}},
       .rise = 0.03f, .ring = 4},
      {.name = "blade", .partials = {{1, 0.8f}, {1.34f, 0.7f, 1.2f}, {1.83f, 0.65f, 1.3f}, {2.57f, 0.5f, 1.7f},
                                     {3.29f, 0.35f, 2.2f}, {4.13f, 0.2f, 3}}, .ring = 0.5f, .tap = 0.6f, .colour = 2},
      {.name = "wood", .partials = {{1, 1}, {2.57f, 0.35f, 2}, {4.9f, 0.1f, 3}},
       .ring = 0.16f, .tap = 0.3f, .colour = 2},
      {.name = "drum", .partials = {{1, 1}, {1.59f, 0.45f, 1.7f}, {2.14f, 0.25f, 2.2f}, {2.65f, 0.15f, 2.8f}},
       .ring = 0.6f, .drop = 0.7f, .tap = 0.8f, .filter = Filter::low, .colour = 7},
      // Blown, bowed and sung.
      {.name = "flute", .partials = {{1, 1}, {2, 0.3f}, {3, 0.14f}, {4, 0.04f}}, .held = true, .rise = 0.05f,
       .ring = 0.12f, .drop = -0.02f, .wobble = 0.18f, .breath = 0.07f, .colour = 2},
      {.name = "fiddle", .partials = overtones(10, 1), .held = true, .rise = 0.07f,
       .ring = 0.14f, .drop = -0.03f, .wobble = 0.28f, .breath = 0.02f, .colour = 4},
      {.name = "strings", .partials = ensemble(7, 1.3f), .held = true, .rise = 0.25f, .ring = 0.45f, .wobble = 0.05f},
      {.name = "horn", .partials = overtones(8, 1.2f), .held = true, .rise = 0.06f,
       .ring = 0.15f, .drop = -0.03f, .wobble = 0.06f},
      {.name = "choir", .partials = ensemble(8, 0.8f), .held = true, .rise = 0.3f,
       .ring = 0.5f, .wobble = 0.15f, .breath = 0.03f, .colour = 3, .vowel = {620, 1050, 2600}},
      // Throats.
      {.name = "ah", .partials = overtones(20, 0.7f), .held = true, .rise = 0.02f,
       .ring = 0.16f, .wobble = 0.1f, .rough = 0.15f, .breath = 0.12f, .colour = 7, .vowel = {750, 1180, 2600}},
      {.name = "oh", .partials = overtones(20, 0.8f), .held = true, .rise = 0.03f,
       .ring = 0.18f, .wobble = 0.1f, .rough = 0.15f, .breath = 0.1f, .colour = 5, .vowel = {460, 830, 2500}},
      {.name = "growl", .partials = overtones(24, 0.6f), .held = true, .rise = 0.04f,
       .ring = 0.25f, .wobble = 0.3f, .rough = 0.6f, .breath = 0.35f, .colour = 6, .vowel = {420, 900, 1900}},
      // Noise around, below and above a pitch.
      {.name = "air", .rise = 0.004f, .breath = 1},
      {.name = "wind", .rise = 0.004f, .breath = 1, .sharpness = 5},
      {.name = "rumble", .rise = 0.004f, .breath = 1, .filter = Filter::low},
      {.name = "hiss", .rise = 0.002f, .ring = 0.08f, .breath = 1, .filter = Filter::high},
  };
  // clang-format on
  return list;
}

// --- How a note sounds --------------------------------------------------------------------------------------------

constexpr int lanes = 8;   // samples that are counted at once
constexpr int block = 32;  // samples between two looks at pitch and loudness
using Four = float __attribute__((vector_size(16)));  // every processor has places for these

Four load(const float* from) {
  Four values;
  std::memcpy(&values, from, sizeof(Four));
  return values;
}
void store(Four values, float* to) { std::memcpy(to, &values, sizeof(Four)); }

// One partial: a hand that turns. Each lane is one sample ahead of the one before.
struct Hand {
  std::array<float, lanes> x{}, y{};
  float turnX = 1, turnY = 0;  // of a whole step of all lanes
  float level = 0;

  // Goes on from where it stands, with so many radians a sample, shrinking to `keep`.
  void turn(float angle, float keep) {
    const float stepX = keep * std::cos(angle), stepY = keep * std::sin(angle);
    for (size_t i = 1; i < lanes; ++i) {
      x[i] = x[i - 1] * stepX - y[i - 1] * stepY;
      y[i] = x[i - 1] * stepY + y[i - 1] * stepX;
    }
    // Eight steps: the step, squared three times.
    turnX = stepX, turnY = stepY;
    for (int i = 0; i < 3; ++i) {
      const float squareX = turnX * turnX - turnY * turnY;
      turnY = 2 * turnX * turnY;
      turnX = squareX;
    }
  }

  bool heard() const { return level * (std::abs(x[0]) + std::abs(y[0])) > 0.0003f; }

  void addTo(std::array<float, block>& sound) {
    // Half of the lanes at a time, which the compiler can keep in its fastest places.
    for (size_t half = 0; half < lanes; half += 4) {
      Four nowX = load(&x[half]), nowY = load(&y[half]);
      for (size_t at = half; at < block; at += lanes) {
        store(load(&sound[at]) + level * nowY, &sound[at]);
        const Four next = nowX * turnX - nowY * turnY;
        nowY = nowX * turnY + nowY * turnX;
        nowX = next;
      }
      store(nowX, &x[half]);
      store(nowY, &y[half]);
    }
  }
};

// White noise through a filter whose pitch may slide.
class Noise {
 public:
  Noise(Filter filter, float sharpness, uint32_t seed)
      : filter_(filter), damping_(1 / sharpness), state_(seed * 2654435761u + 1) {}

  void tune(float pitch) {
    const float g = std::tan(pi * std::clamp(pitch, 20.0f, 16000.0f) / Tape::rate);
    a_ = 1 / (1 + g * (g + damping_));
    b_ = g * a_;
    c_ = g * b_;
  }
  float next() {
    state_ ^= state_ << 13;
    state_ ^= state_ >> 17;
    state_ ^= state_ << 5;
    const float white = static_cast<float>(static_cast<int32_t>(state_)) * (1.0f / 2147483648.0f);
    const float rest = white - low_;
    const float band = a_ * band_ + b_ * rest;
    const float low = low_ + b_ * band_ + c_ * rest;
    band_ = 2 * band - band_;
    low_ = 2 * low - low_;
    const float out = filter_ == Filter::band  ? band * damping_
                      : filter_ == Filter::low ? low
                                               : white - damping_ * band - low;
    return soft_ += 0.5f * (out - soft_);  // nothing hisses
  }

 private:
  Filter filter_;
  float damping_;
  uint32_t state_;
  float a_ = 0, b_ = 0, c_ = 0, band_ = 0, low_ = 0, soft_ = 0;
};

// Nothing may be shrill: high partials are soft, and the highest are left out.
float softened(float pitch) {
  if (pitch > 15000) return 0;
  const float high = pitch / 6000;
  return 1 / (1 + high * high);
}

// A voice is loud around the peaks of its vowel. High voices have smaller mouths.
float spoken(const Vowel& vowel, float pitch, float partial) {
  if (vowel[0] == 0) return 1;
  const float mouth = 1 + 0.18f * std::clamp((pitch - 140) / 120, 0.0f, 1.0f);
  float level = 0.04f;
  float height = 1;
  for (const float peak : vowel) {
    const float away = (partial - peak * mouth) / (70 + 0.09f * peak);
    level += height / (1 + away * away);
    height *= 0.55f;
  }
  return level;
}

// Loudness from 0 to 1 at a time of the note.
float envelope(const Note& note, float time) {
  if (time < note.rise) return std::sin(pi / 2 * time / note.rise);
  const float left = (time - note.rise - note.hold) / note.fall;
  if (left <= 0) return 1;
  if (left >= 1) return 0;
  if (note.hold > 0) return std::cos(pi / 2 * left);
  constexpr float end = 0.0025f;  // where the falling curve is cut off
  return (std::pow(end, left) - end) / (1 - end);
}

}  // namespace

const Instrument* findInstrument(std::string_view name) {
  const auto found = std::ranges::find(instruments(), name, &Instrument::name);
  return found == instruments().end() ? nullptr : &*found;
}

float ringing(const Instrument& instrument, float pitch, float seconds) {
  if (instrument.held) return seconds + instrument.ring;
  return std::max(seconds, instrument.ring * std::clamp(std::sqrt(220 / pitch), 0.4f, 1.5f));
}

Note::Note(const Instrument& played, float pitch, float seconds)
    : instrument(&played), from(pitch), to(pitch), rise(std::min(played.rise, seconds / 2)), wobble(played.wobble) {
  fall = played.held ? std::min(played.ring, seconds / 2) : seconds - rise;
  if (played.held) hold = seconds - rise - fall;
}

struct Tone::State {
  explicit State(const Note& played);
  void tune(float pitch);
  bool add(Tape& tape);

  Note note;
  const Instrument& instrument;
  size_t start, length, at = 0;  // in samples
  std::vector<Hand> hands;
  Noise noise;
  float leftLevel = 0, rightLevel = 0;
  float pitch = 0, before;  // of the last block
};

Tone::State::State(const Note& played)
    : note(played),
      instrument(*note.instrument),
      start(static_cast<size_t>(note.at * Tape::rate)),
      length(static_cast<size_t>((note.rise + note.hold + note.fall) * Tape::rate)),
      hands(instrument.partials.size()),
      noise(instrument.filter, instrument.sharpness, static_cast<uint32_t>(start) + 7),
      before(envelope(note, 0)) {
  float power = instrument.breath * instrument.breath;
  for (size_t i = 0; i < hands.size(); ++i) {
    // Held notes begin anywhere, so that their partials do not pile up.
    const float phase = instrument.held ? 2.4f * static_cast<float>(i) : 0;
    hands[i].x[0] = std::cos(phase);
    hands[i].y[0] = std::sin(phase);
    power += instrument.partials[i].level * instrument.partials[i].level;
  }
  // A note that stands seems louder than one that fades.
  const float loud = note.loud * (instrument.held ? 0.45f : 1.0f) / std::sqrt(power);
  leftLevel = loud * std::sqrt((1 - note.side) / 2);
  rightLevel = loud * std::sqrt((1 + note.side) / 2);
}

void Tone::State::tune(float now) {
  pitch = now;
  for (size_t i = 0; i < hands.size(); ++i) {
    const Partial& partial = instrument.partials[i];
    const float own = pitch * partial.ratio;
    const float fade = instrument.held ? 0 : (partial.fade - 1) * 5 / (note.fall * Tape::rate);
    hands[i].turn(2 * pi * own / Tape::rate, std::exp(-fade));
    hands[i].level = partial.level * softened(own) * spoken(instrument.vowel, pitch, own);
  }
  noise.tune(pitch * instrument.colour);
}

// The next block.
bool Tone::State::add(Tape& tape) {
  const float time = static_cast<float>(at) / Tape::rate;
  float now = note.from;
  if (note.to != note.from) now *= std::pow(note.to / note.from, time / (note.rise + note.hold + note.fall));
  if (instrument.drop != 0) now *= 1 + instrument.drop * std::exp(-time / 0.03f);
  if (note.wobble != 0) {
    const float depth = note.wobble * std::clamp(time / 0.3f - 0.3f, 0.0f, 1.0f);
    now *= std::exp2(depth * std::sin(2 * pi * 5.3f * time) / 12);
  }
  if (std::abs(now - pitch) > 0.0001f * now) tune(now);

  std::array<float, block> sound{};
  for (Hand& hand : hands) {
    if (hand.heard()) hand.addTo(sound);
  }
  const float tap = time < 0.5f ? instrument.tap * std::exp(-time / 0.008f) : 0;
  if (const float level = 3 * (instrument.breath + tap); level > 0.001f) {
    for (float& value : sound) value += level * noise.next();
  }

  float after = envelope(note, static_cast<float>(at + block) / Tape::rate);
  if (instrument.rough > 0) after *= 1 - instrument.rough * (0.5f + 0.5f * std::sin(2 * pi * 37 * time));
  const float slope = (after - before) / block;
  for (size_t i = 0; i < std::min<size_t>(block, length - at); ++i) {
    size_t place = start + at + i;
    if (place >= tape.size()) {
      if (!tape.loops) return false;
      place %= tape.size();
    }
    const float value = sound[i] * (before + slope * static_cast<float>(i));
    tape.left[place] += value * leftLevel;
    tape.right[place] += value * rightLevel;
  }
  before = after;
  at += block;
  return at < length;
}

Tone::Tone(const Note& note) : state_(std::make_unique<State>(note)) {}
Tone::Tone(Tone&&) noexcept = default;
Tone& Tone::operator=(Tone&&) noexcept = default;
Tone::~Tone() = default;

bool Tone::play(size_t samples, Tape& tape) {
  bool more = state_->at < state_->length;
  while (more && state_->at < samples) more = state_->add(tape);
  return more;
}
