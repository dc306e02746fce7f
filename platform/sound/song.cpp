// Songs: short phrases in numbered notation become a loop of about a minute, in which they return varied.
#include <algorithm>
#include <array>
#include <cmath>
#include <set>

#include "platform/random.h"
#include "platform/sound/score.h"

namespace {

constexpr float loopSeconds = 60;

struct Step {
  std::vector<int> tones;  // numbers of the scale, from 0; seven to an octave
  int sharp = 0;           // a half tone above or below
  bool strong = false;     // of a beat
  double start, length;    // in bars
};

struct Line {
  enum class Kind { tune, figure, beat } kind;
  std::vector<const Instrument*> players = {};  // they take turns
  float loud = 1, pitch = 0;
  std::vector<Step> steps = {};
  int bars = 0;
};

struct Song {
  float key = 0, bar = 0;  // Hz, seconds
  bool once = false;
  float level = 0;
  std::vector<std::vector<int>> chords;  // for each tune, bar by bar
  std::vector<Line> tunes, others;
};

// "5", "#4", "1'", "6,"
int readTone(std::string_view word, int& sharp) {
  std::string_view rest = word;
  if (rest.starts_with('#') || rest.starts_with('b')) {
    sharp = rest[0] == '#' ? 1 : -1;
    rest.remove_prefix(1);
  }
  if (rest.empty() || rest[0] < '1' || rest[0] > '9') unknownWord(word, "note: write 1 to 9");
  int tone = rest[0] - '1';
  for (const char mark : rest.substr(1)) {
    if (mark != '\'' && mark != ',') unknownWord(word, "note: ' raises it by an octave, a comma lowers it");
    tone += mark == '\'' ? 7 : -7;
  }
  if (tone < -28 || tone > 35) unknownWord(word, "note that can be heard");
  return tone;
}

// A bar is parted evenly among its words: a note, "-" for a longer one, "." for silence.
void readBars(std::string_view text, Line& line) {
  bool silent = false;
  for (const std::string_view bar : partsOf(text, '|')) {
    const std::vector<std::string_view> words = wordsOf(bar);
    if (words.empty()) unknownWord(text, "line of bars: one is empty");
    const double length = 1.0 / static_cast<double>(words.size());
    for (size_t i = 0; i < words.size(); ++i) {
      Step step;
      step.start = line.bars + static_cast<double>(i) * length;
      step.length = length;
      if (words[i] == ".") silent = true;
      if (words[i] == "-" && !silent && !line.steps.empty()) {
        line.steps.back().length = step.start + length - line.steps.back().start;
      }
      if (words[i] == "." || words[i] == "-") continue;
      silent = false;
      if (line.kind == Line::Kind::beat) {
        if (words[i] != "x" && words[i] != "X") unknownWord(words[i], "beat: write x, X or a dot");
        step.strong = words[i] == "X";
      } else {
        for (const std::string_view tone : partsOf(words[i], '+')) step.tones.push_back(readTone(tone, step.sharp));
      }
      line.steps.push_back(std::move(step));
    }
    ++line.bars;
  }
}

// "tune flute/fiddle vol=0.8 5 6 1' - | ..."
Line readLine(Line::Kind kind, std::string_view text) {
  Line line{.kind = kind};
  const std::vector<std::string_view> words = wordsOf(text);
  size_t next = 1;
  if (words.size() < 3) unknownWord(text, "line of a song");
  for (const std::string_view name : partsOf(words[next++], '/')) line.players.push_back(&readInstrument(name));
  if (kind == Line::Kind::beat) line.pitch = readPitch(words[next++]);
  line.loud = kind == Line::Kind::tune ? 1.0f : 0.5f;
  if (next < words.size()) {
    if (const auto loud = readOption(words[next], "vol")) line.loud = *loud, ++next;
  }
  if (next == words.size()) unknownWord(text, "line of a song: its notes are missing");
  readBars(text.substr(static_cast<size_t>(words[next].data() - text.data())), line);
  return line;
}

// "song 1=D4 3/4 84": its key, its beat, and how many quarter notes a minute has.
void readHead(std::string_view text, Song& song, Random& chance) {
  const std::vector<std::string_view> words = wordsOf(text);
  if (words.size() < 4 || !words[1].starts_with("1=")) unknownWord(text, "head of a song such as: song 1=D4 3/4 84");
  song.key = readPitch(words[1].substr(2));
  const std::vector<std::string_view> beat = partsOf(words[2], '/');
  const float quarters = beat.size() == 2 ? readNumber(beat[0]) * 4 / readNumber(beat[1]) : 0;
  const float tempo = readNumber(words[3]);
  if (!(quarters >= 1 && quarters <= 8)) unknownWord(words[2], "beat such as 4/4");
  if (!(tempo >= 30 && tempo <= 240)) unknownWord(words[3], "tempo from 30 to 240");
  song.bar = quarters * 60 / tempo;
  for (size_t i = 4; i < words.size(); ++i) {
    if (const auto seed = readOption(words[i], "seed")) {
      chance.reseed(static_cast<uint64_t>(std::abs(*seed)));
    } else if (const auto level = readOption(words[i], "level")) {
      song.level = *level;
    } else if (words[i] == "once") {
      song.once = true;
    } else {
      unknownWord(words[i], "word that a song's head knows");
    }
  }
}

float pitchOf(const Song& song, int tone, int sharp) {
  constexpr std::array scale{0, 2, 4, 5, 7, 9, 11};
  const int octave = tone >= 0 ? tone / 7 : (tone - 6) / 7;
  const int half = scale[static_cast<size_t>(tone - 7 * octave)] + 12 * octave + sharp;
  return song.key * std::exp2(static_cast<float>(half) / 12);
}

// The next of these notes on the way to another one.
int towards(const std::set<int>& notes, int from, int to) {
  const auto at = notes.find(from);
  if (to > from) return *std::next(at);
  return at == notes.begin() ? from : *std::prev(at);
}

// The tune as it returns: some long notes walk on to the next one, some short ones are left out. It uses only the notes
// that it has already.
std::vector<Step> varied(const std::vector<Step>& tune, Random& chance) {
  std::set<int> notes;
  for (const Step& step : tune) notes.insert(step.tones.begin(), step.tones.end());
  std::vector<Step> result;
  for (size_t i = 0; i < tune.size(); ++i) {
    Step step = tune[i];
    const int luck = chance.below(0, 100);
    const bool onBar = step.start == std::floor(step.start);
    if (step.length <= 0.125 && !onBar && luck < 20 && !result.empty()) {
      result.back().length = step.start + step.length - result.back().start;
      continue;
    }
    const int next = tune[(i + 1) % tune.size()].tones[0];
    const int between = towards(notes, step.tones[0], next);
    if (step.length >= 0.25 && step.length <= 0.5 && luck < 35 && between != next) {
      step.length /= 2;
      result.push_back(step);
      step.start += step.length;
      step.tones = {between};
      step.sharp = 0;
    }
    result.push_back(std::move(step));
  }
  return result;
}

Song readParts(const std::vector<std::string_view>& parts, Random& chance) {
  Song song;
  readHead(parts[0], song, chance);
  for (size_t i = 1; i < parts.size(); ++i) {
    const std::vector<std::string_view> words = wordsOf(parts[i]);
    const std::string_view kind = words.empty() ? "" : words[0];
    if (kind == "tune") {
      song.tunes.push_back(readLine(Line::Kind::tune, parts[i]));
    } else if (kind == "figure") {
      song.others.push_back(readLine(Line::Kind::figure, parts[i]));
    } else if (kind == "beat") {
      song.others.push_back(readLine(Line::Kind::beat, parts[i]));
    } else if (kind == "chords" && words.size() > 1) {
      std::vector<int>& chords = song.chords.emplace_back();
      for (size_t bar = 1; bar < words.size(); ++bar) {
        int sharp = 0;
        const int root = readTone(words[bar], sharp);
        chords.push_back(root < 4 ? root : root - 7);  // so that figures stay in one place
      }
    } else {
      unknownWord(parts[i], "part of a song: write chords, tune, figure or beat, and what it plays");
    }
  }
  if (song.tunes.empty()) unknownWord(parts[0], "song yet: its tune is missing");
  if (song.chords.empty()) song.chords = {{0}};
  return song;
}

// A song that loops plays its tunes again until it is long enough.
int barsOf(const Song& song) {
  const int enough = song.once ? 0 : static_cast<int>(loopSeconds * 0.85f / song.bar);
  const size_t tunes = song.tunes.size();
  int bars = 0;
  for (size_t round = 0; round < tunes || bars < enough; ++round) bars += song.tunes[round % tunes].bars;
  return bars;
}

// Gives the lines of a song to its players.
class Band {
 public:
  Band(const Song& song, Random& chance) : song_(song), chance_(chance) {}

  Score play() {
    const size_t tunes = song_.tunes.size();
    const int bars = barsOf(song_);
    for (size_t round = 0; bar_ < bars; ++round) {
      const Line& tune = song_.tunes[round % tunes];
      const bool returns = round >= tunes;
      for (const Step& step : returns ? varied(tune.steps, chance_) : tune.steps) {
        play(tune, step, bar_ + step.start, round / tunes, 0, 0);
      }
      playOthers(tune.bars, song_.chords[std::min(round % tunes, song_.chords.size() - 1)], returns);
      bar_ += tune.bars;
    }
    score_.loops = !song_.once;
    score_.level = song_.level;
    score_.seconds = static_cast<double>(bar_) * static_cast<double>(song_.bar);
    if (song_.once) {
      for (const Note& note : score_.notes) score_.seconds = std::max(score_.seconds, note.end());
    }
    return std::move(score_);
  }

 private:
  void playOthers(int bars, const std::vector<int>& chords, bool returns) {
    // When a tune returns, one of them keeps silent for a while.
    const int silent = returns ? chance_.below(0, static_cast<int>(song_.others.size())) : -1;
    for (size_t i = 0; i < song_.others.size(); ++i) {
      const Line& line = song_.others[i];
      const float side = i % 2 == 0 ? 0.35f : -0.35f;
      for (int bar = static_cast<int>(i) == silent ? bars / 2 : 0; bar < bars; ++bar) {
        for (const Step& step : line.steps) {
          const double inBar = step.start - bar % line.bars;
          if (inBar >= 0 && inBar < 1)
            play(line, step, bar_ + bar + inBar, 0, chords[static_cast<size_t>(bar) % chords.size()], side);
        }
      }
    }
  }

  void play(const Line& line, const Step& step, double bar, size_t round, int chord, float side) {
    const Instrument& player = *line.players[round % line.players.size()];
    const double inBar = bar - std::floor(bar);
    const float accent = inBar == 0 ? 1 : inBar == 0.5 ? 0.9f : 0.78f;
    // No hand is a machine.
    const float loud = line.loud * accent * chance_.between(0.9f, 1.05f);
    const double late = static_cast<double>(chance_.between(0.0f, 0.012f));

    const auto add = [&](float pitch, float level, double after) {
      Note note(player, pitch, ringing(player, pitch, static_cast<float>(step.length) * song_.bar));
      note.at = bar * static_cast<double>(song_.bar) + after;
      note.loud = level;
      note.side = side;
      score_.notes.push_back(note);
    };
    if (line.kind == Line::Kind::beat) return add(line.pitch, step.strong ? loud : loud / 2, late);

    const size_t tones = step.tones.size();
    // The notes of a chord stay within an octave, close to those of the chord before.
    const float lowest = pitchOf(song_, step.tones[0] < 0 ? -10 : -3, 0);
    for (size_t i = 0; i < tones; ++i) {
      float pitch = pitchOf(song_, chord + step.tones[i], step.sharp);
      while (tones > 1 && pitch >= lowest * 2) pitch /= 2;
      while (tones > 1 && pitch < lowest) pitch *= 2;
      add(pitch, loud / std::sqrt(static_cast<float>(tones)), late + 0.012 * static_cast<double>(i));
    }
  }

  const Song& song_;
  Random& chance_;
  Score score_;
  int bar_ = 0;  // where the next tune begins
};

}  // namespace

Score readSong(const std::vector<std::string_view>& parts, bool onlyLength) {
  Random chance;
  const Song song = readParts(parts, chance);
  if (onlyLength && !song.once) {
    return {.notes = {}, .seconds = static_cast<double>(barsOf(song)) * static_cast<double>(song.bar), .loops = true};
  }
  return Band(song, chance).play();
}
