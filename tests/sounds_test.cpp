#include "platform/sound/sounds.h"

#include <gtest/gtest.h>
#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <ctime>
#include <future>
#include <map>
#include <stdexcept>
#include <vector>

#include "platform/cue.h"
#include "platform/game.h"
#include "platform/sdl/workers.h"
#include "platform/sound/recording.h"
#include "tests/errors.h"
#include "tests/own_content.h"

namespace {

void record(const OwnContent& own, const char* name, int format, int seconds) {
  own.write(name, "");
  SF_INFO info{0, 8000, 1, format, 0, 0};
  SNDFILE* file = sf_open((own.folder / name).c_str(), SFM_WRITE, &info);
  for (int i = 0; i < seconds; ++i) sf_write_short(file, std::vector<int16_t>(8000).data(), 8000);
  sf_close(file);
}

SoundSource& addSource(Game& game) {
  return game.world.root().addChild(std::make_unique<Object>("source")).add<SoundSource>();
}

}  // namespace

TEST(Sounds, EachRowOfTheTableSoundsWithinBounds) {
  Sounds sounds;
  const auto table = readSoundTable();
  ASSERT_GT(table.size(), 100u);
  for (const auto& [tag, recipe] : table) {
    SCOPED_TRACE(tag);
    const Clip clip = sounds.find(tag);
    ASSERT_TRUE(clip);
    // To play one song takes as long as all short sounds together.
    const bool song = recipe.notes.starts_with("song") && recipe.notes.find(" once") == std::string::npos;
    if (song && tag != "music/title") continue;

    const std::vector<int16_t> values = makeSamples(recipe).values;
    EXPECT_NEAR(static_cast<float>(values.size()) / 2 / Samples::rate, clip.source()->seconds, 0.001f);
    int highest = 0, widest = 0;
    for (size_t i = 0; i < values.size(); ++i) {
      highest = std::max(highest, std::abs(values[i]));
      if (i >= 2) widest = std::max(widest, std::abs(values[i] - values[i - 2]));
    }
    EXPECT_GT(highest, 1000) << "nothing is heard";
    EXPECT_LT(highest, 22000) << "several sounds at once would be cut off";
    if (song || recipe.notes.starts_with("loop")) {
      EXPECT_LE(std::abs(values[0] - values[values.size() - 2]), widest) << "a click where the loop begins again";
    } else {
      EXPECT_LT(std::abs(values.back()), 50) << "a click at the end";
    }
  }
}

TEST(Sounds, AFaultyRecipeSaysWhatIsWrong) {
  const struct {
    const char *recipe, *fault;
  } cases[] = {
      {"bel A4 1", "\"bel\" is no instrument"},
      {"bell H4 1", "\"H4\" is no number"},
      {"bell A4 1; wood", "\" wood\" is no sound: write an instrument, its pitch and how many seconds it lasts"},
      {"bell A4 1 loud=2", "\"loud=2\" is no word that a sound knows"},
      {"song 1=D4 4/4 80", "\"song 1=D4 4/4 80\" is no song yet: its tune is missing"},
      {"song 1=D4 4/4 80; tune flute 5 0 3", "\"0\" is no note: write 1 to 9"},
  };
  for (const auto& [recipe, fault] : cases) {
    try {
      secondsOf({recipe, 1, 0});
      ADD_FAILURE() << recipe << " was read";
    } catch (const std::runtime_error& error) {
      EXPECT_STREQ(error.what(), fault);
    }
  }
}

TEST(Sounds, EachSongKnowsItsLevel) {
#if defined(__SANITIZE_ADDRESS__)
  GTEST_SKIP() << "half an hour of music takes long here, and its level is the same in each build";
#endif
  Workers<float> workers;
  const auto table = readSoundTable();
  std::map<std::string, std::future<float>> levels;
  for (const auto& [tag, recipe] : table) {
    if (!recipe.notes.starts_with("song")) continue;
    Recipe unknown = recipe;
    const size_t word = unknown.notes.find(" level=");
    ASSERT_NE(word, std::string::npos) << tag << " is heard only when all of it was made: give it a level";
    unknown.notes.erase(word, unknown.notes.find_first_of(" ;", word + 1) - word);
    levels[tag] = workers.add([unknown] { return Recording(unknown).level(); });
  }
  for (auto& [tag, level] : levels) {
    const float measured = level.get();
    EXPECT_NEAR(Recording(table.at(tag)).level(), measured, 0.01f * measured) << tag << ": write the second number";
  }
}

TEST(Sounds, ASongSoundsTheSameWhereverItBegins) {
  const Recipe song = readSoundTable().at("music/item_shop");
  const std::vector<int16_t> whole = makeSamples(song).values;
  Recording recording(song);
  const size_t end = recording.size(), part = Samples::rate;
  for (const size_t from : {20 * part, 21 * part, end - part, size_t{0}, 10 * part}) {
    std::vector<int16_t> samples(2 * part);
    recording.make(from, from + part, samples.data());
    int widest = 0;
    for (size_t i = 0; i < samples.size(); ++i) widest = std::max(widest, std::abs(samples[i] - whole[2 * from + i]));
    EXPECT_LE(widest, 10) << "nobody hears what is left of an older echo; from " << from / part << " s on";
  }
}

TEST(Sounds, AShortSoundIsMadeWithinAFrame) {
  const auto table = readSoundTable();
  const auto workOf = [&table](const char* sound) {
    const std::clock_t start = std::clock();
    makeSamples(table.at(sound));
    return std::clock() - start;
  };
  std::clock_t best = workOf("cue/click");
  for (int i = 0; i < 10; ++i) best = std::min(best, workOf("cue/click"));
  EXPECT_LT(best, workOf("music/boss1") / 100) << "that song of a minute takes half a second";
}

TEST(Sounds, AFileComesBeforeTheTable) {
  const OwnContent own;
  own.write("data/sounds.tsv",
            "# a comment\n@tag\tloudness\troom\trecipe\nCue/Bell\t1\t0\tbell A4 0.5\ncue/click\t1\t0\twood A4 0.1\n");
  record(own, "assets/Cue/CLICK.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_24, 1);
  record(own, "assets/long.ogg", SF_FORMAT_OGG | SF_FORMAT_VORBIS, 3);
  record(own, "assets/short.mp3", SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III, 2);
  own.write("assets/broken.wav", "RIFF");
  Sounds sounds;
  const Clip click = sounds.find("cue/click");
  EXPECT_EQ(sounds.find("CUE/Click"), click);
  EXPECT_EQ(click.source()->file, own.folder / "assets/Cue/CLICK.wav");
  EXPECT_EQ(click.source()->seconds, 1);
  EXPECT_FLOAT_EQ(sounds.find("cue/bell").source()->seconds, 0.5f);
  EXPECT_EQ(sounds.find("long").source()->seconds, 3);
  EXPECT_EQ(sounds.find("short").source()->seconds, 2);
  EXPECT_EQ(sounds.find("broken").source()->seconds, 0);
  EXPECT_FALSE(sounds.find("cue/missing"));
  EXPECT_FALSE(sounds.find(""));
}

TEST(Sounds, PlayInGameTimeWithoutADevice) {
  Game game;
  SoundSource& source = addSource(game);
  source.play();
  EXPECT_FALSE(source.playing()) << "nothing to play";
  source.clip = game.sounds.find("cue/shopbell");
  const float seconds = source.clip.source()->seconds;
  source.play();
  game.pass(seconds - 0.1f);
  EXPECT_TRUE(source.playing());
  game.pass(0.2f);
  EXPECT_FALSE(source.playing());

  source.loop = true;
  source.play();
  game.pass(3 * seconds);
  EXPECT_TRUE(source.playing());
  source.stop();
  EXPECT_FALSE(source.playing());
}

TEST(Sounds, ACueIsHeardUnlessThePlayerWantsSilence) {
  struct Ear : Speaker {
    explicit Ear(std::vector<std::string>& list) : heard(list) {}
    int play(Clip clip, float, bool) override { return heard.push_back(clip.source()->path), 1; }
    std::vector<std::string>& heard;
  };
  std::vector<std::string> heard;
  Game game;
  game.sounds.setSpeaker(std::make_unique<Ear>(heard));
  cue("buy");
  cue("battle/phase");
  game.store.setInt("EffectSound", 1);
  cue("buy");
  EXPECT_EQ(heard, (std::vector<std::string>{"cue/buy", "battle/phase"}));

  Errors errors;
  cue("bui");
  EXPECT_EQ(errors.list, std::vector<std::string>{"there is no sound cue/bui"});
}

namespace {

// Every voice has come as far as its seventh second when it is asked.
struct Recorder : Speaker {
  explicit Recorder(std::vector<std::string>& list) : log(list) {}
  int play(Clip clip, float, bool) override { return log.push_back(clip.source()->path), ++last; }
  void stop(int voice) override { log.push_back("stop " + std::to_string(voice)); }
  float place(int) override { return 7; }
  void moveTo(int, float seconds) override { log.push_back("at " + std::to_string(static_cast<int>(seconds))); }
  std::vector<std::string>& log;
  int last = 0;
};

}  // namespace

TEST(Sounds, EachSongGoesOnWhereItStopped) {
  std::vector<std::string> heard;
  Game game;
  game.sounds.setSpeaker(std::make_unique<Recorder>(heard));
  SoundSource& source = addSource(game);
  source.loop = true;
  for (const char* song : {"music/battle1", "music/enemy", "music/battle1"}) {
    source.clip = game.sounds.find(song);
    source.play();
  }
  source.loop = false;
  source.clip = game.sounds.find("battle/victory1");
  source.play();
  source.stop();
  SoundSource& next = addSource(game);  // of the next battle
  next.loop = true;
  next.clip = game.sounds.find("music/enemy");
  next.play();
  EXPECT_EQ(heard, (std::vector<std::string>{"music/battle1", "stop 1", "music/enemy", "stop 2", "music/battle1", "at 7",
                                             "stop 3", "battle/victory1", "stop 4", "music/enemy", "at 7"}));
}

TEST(Sounds, WhatRingsOutYetStopsWithItsSwitch) {
  std::vector<std::string> heard;
  Game game;
  game.sounds.setSpeaker(std::make_unique<Recorder>(heard));
  cue("victory");
  const auto turn = [&game](const char* key) {
    game.store.setInt(key, 1);
    game.frame();
  };
  turn("BGMSound");
  EXPECT_EQ(heard, std::vector<std::string>{"cue/victory"});
  turn("EffectSound");
  turn("PLAYEY_MONEY");
  EXPECT_EQ(heard, (std::vector<std::string>{"cue/victory", "stop 1"}));
}

TEST(Sounds, ALoopObeysItsSwitchAtEveryMoment) {
  Game game;
  SoundSource& rain = addSource(game);
  rain.clip = game.sounds.find("weather/rain");
  rain.loop = true;
  rain.play();
  const auto turn = [&game](const char* key, int off) {
    game.store.setInt(key, off);
    game.frame();
  };
  turn("BGMSound", 1);
  EXPECT_TRUE(rain.playing());
  turn("EffectSound", 1);
  EXPECT_FALSE(rain.playing());
  turn("EffectSound", 0);
  EXPECT_TRUE(rain.playing());
  turn("EffectSound", 1);
  rain.stop();
  turn("EffectSound", 0);
  EXPECT_FALSE(rain.playing());
}
