// Songs: short phrases in numbered notation become a loop of about a minute, in which they return varied.
#include <algorithm>
#include <array>
#include <cmath>
#include <set>

#include "platform/random.h"
#include "platform/tones/score.h"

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
  int rounds = 0;
  bool once = false;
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
  return tone;
}

// A bar is parted evenly among its words: a note, "-" for a longer one, "." for silence.
void readBars(std::string_view text, Line& line) {
  for (const std::string_view bar : partsOf(text, '|')) {
    const std::vector<std::string_view> words = wordsOf(bar);
    if (words.empty()) unknownWord(text, "line of bars: one is empty");
    const double length = 1.0 / static_cast<double>(words.size());
    for (size_t i = 0; i < words.size(); ++i) {
      Step step;
      step.start = line.bars + static_cast<double>(i) * length;
      step.length = length;
      if (words[i] == "-") {
        if (!line.steps.empty()) line.steps.back().length = step.start + length - line.steps.back().start;
        continue;
      }
      if (words[i] == ".") continue;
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

// The tune as it returns: some long notes walk on to the next one, some short ones are left out. It uses only the notes
// that it has already.
std::vector<Step> varied(const std::vector<Step>& tune, Random& chance) {
  std::set<int> known;
  for (const Step& step : tune) known.insert(step.tones.begin(), step.tones.end());
  std::vector<Step> result;
  for (size_t i = 0; i < tune.size(); ++i) {
    Step step = tune[i];
    const bool onBar = step.start == std::floor(step.start);
    const int luck = chance.below(0, 100);
    if (step.length >= 0.25 && step.length <= 0.5 && luck < 35) {
      const int here = step.tones[0], next = tune[(i + 1) % tune.size()].tones[0];
      const auto above = known.upper_bound(here);
      const auto at = known.find(here);
      int between = here;
      if (next > here || at == known.begin()) {
        if (above != known.end()) between = *above;
      } else {
        between = *std::prev(at);
      }
      step.length /= 2;
      result.push_back(step);
      if (between == next) continue;
      step.start += step.length;
      step.tones = {between};
      step.sharp = 0;
    } else if (!onBar && step.length <= 0.125 && luck < 20 && !result.empty()) {
      result.back().length += step.length;
      continue;
    }
    result.push_back(std::move(step));
  }
  return result;
}

class Band {
 public:
  Band(const Song& song, Random& chance, std::vector<Note>& notes) : song_(song), chance_(chance), notes_(notes) {}

  void play(const Line& line, const Step& step, double bar, size_t round, int chord, float side) {
    const Instrument& player = *line.players[round % line.players.size()];
    const double inBar = step.start - std::floor(step.start);
    const float accent = inBar == 0 ? 1 : inBar == 0.5 ? 0.9f : 0.78f;
    const auto length = static_cast<float>(step.length) * song_.bar;
    // No hand is a machine.
    const double late = static_cast<double>(chance_.between(0.0f, 0.012f));
    const float loud = line.loud * accent * chance_.between(0.9f, 1.05f);

    const auto add = [&](float pitch, double after, float level) {
      Note note(player, pitch, ringing(player, pitch, length));
      note.at = bar * static_cast<double>(song_.bar) + late + after;
      note.loud = level;
      note.side = side;
      notes_.push_back(note);
    };
    if (line.kind == Line::Kind::beat) return add(line.pitch, 0, loud * (step.strong ? 1 : 0.5f));
    const auto voices = static_cast<float>(step.tones.size());
    for (size_t i = 0; i < step.tones.size(); ++i) {
      float pitch = pitchOf(song_, chord + step.tones[i], step.sharp);
      // The notes of a chord stay close to those of the one before.
      if (step.tones.size() > 1) {
        const float lowest = pitchOf(song_, step.tones[0] < 0 ? -10 : -3, 0);
        while (pitch >= lowest * 2) pitch /= 2;
        while (pitch < lowest) pitch *= 2;
      }
      add(pitch, 0.012 * static_cast<double>(i), loud / std::sqrt(voices));
    }
  }

 private:
  const Song& song_;
  Random& chance_;
  std::vector<Note>& notes_;
};

}  // namespace

Score readSong(const std::vector<std::string_view>& parts) {
  Song song;
  Random chance;
  readHead(parts[0], song, chance);
  for (size_t i = 1; i < parts.size(); ++i) {
    const std::vector<std::string_view> words = wordsOf(parts[i]);
    if (words.empty()) unknownWord(parts[i], "part of a song");
    if (words[0] == "chords") {
      int sharp = 0;
      std::vector<int>& chords = song.chords.emplace_back();
      for (size_t k = 1; k < words.size(); ++k) {
        const int root = readTone(words[k], sharp);
        chords.push_back(root >= 4 ? root - 7 : root);
      }
      if (chords.empty()) unknownWord(parts[i], "row of chords");
    } else if (words[0] == "tune") {
      song.tunes.push_back(readLine(Line::Kind::tune, parts[i]));
    } else if (words[0] == "figure") {
      song.others.push_back(readLine(Line::Kind::figure, parts[i]));
    } else if (words[0] == "beat") {
      song.others.push_back(readLine(Line::Kind::beat, parts[i]));
    } else {
      unknownWord(words[0], "part of a song: write chords, tune, figure or beat");
    }
  }
  if (song.tunes.empty()) unknownWord(parts[0], "song without a tune");
  if (song.chords.empty()) song.chords = {{0}};

  Score score;
  score.loops = !song.once;
  Band band(song, chance, score.notes);
  int bar = 0;
  const size_t tunes = song.tunes.size();
  for (size_t round = 0; round < tunes || (score.loops && static_cast<float>(bar) * song.bar < loopSeconds * 0.85f); ++round) {
    const Line& tune = song.tunes[round % tunes];
    const std::vector<int>& chords = song.chords[std::min(round % tunes, song.chords.size() - 1)];
    const std::vector<Step> steps = round < tunes ? tune.steps : varied(tune.steps, chance);
    for (const Step& step : steps) band.play(tune, step, bar + step.start, round / tunes, 0, 0);

    // When a tune returns, one of the others keeps silent for a while.
    const int silent = round < tunes ? -1 : chance.below(0, static_cast<int>(song.others.size()));
    for (size_t i = 0; i < song.others.size(); ++i) {
      const Line& line = song.others[i];
      const float side = i % 2 == 0 ? 0.35f : -0.35f;
      for (int at = static_cast<int>(i) == silent ? tune.bars / 2 : 0; at < tune.bars; ++at) {
        const int chord = chords[static_cast<size_t>(at) % chords.size()];
        for (const Step& step : line.steps) {
          if (static_cast<int>(step.start) != at % line.bars) continue;
          band.play(line, step, bar + at + step.start - std::floor(step.start), 0, chord, side);
        }
      }
    }
    bar += tune.bars;
  }
  score.seconds = static_cast<double>(bar) * static_cast<double>(song.bar);
  if (song.once) {
    for (const Note& note : score.notes) score.seconds = std::max(score.seconds, note.end());
  }
  return score;
}
