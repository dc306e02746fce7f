#include "platform/sdl/speaker.h"

#include <SDL.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <stdexcept>
#include <thread>
#include <vector>

#include "platform/game.h"
#include "platform/sound/mixer.h"
#include "tests/patience.h"

namespace {

// A sound that stays at 10000 for a second on the left, and grows on the right.
struct Ear {
  Ear() {
    source.path = "music/slope";
    source.file = "slope.wav";
    // Tests hear faster than anybody else: all of it has to be there before.
    mixer.play(Clip(&source), 0, false);
    while (!mixer.silent()) silent(0.1);
  }
  static Samples read(const std::filesystem::path& file) {
    if (file != "slope.wav") throw std::runtime_error("no such file");
    Samples slope;
    for (int i = 0; i < Samples::rate; ++i) {
      slope.values.push_back(10000);
      slope.values.push_back(static_cast<int16_t>(i / 2));
    }
    return slope;
  }
  // The last sample of so many seconds, once there is anything to hear.
  std::array<int, 2> after(double seconds) {
    std::vector<int16_t> heard(2 * static_cast<size_t>(std::lround(seconds * Samples::rate)));
    comes([&] {
      mixer.hear(heard);
      return std::ranges::any_of(heard, [](int16_t value) { return value != 0; });
    });
    return {heard[heard.size() - 2], heard.back()};
  }
  bool silent(double seconds) {
    std::vector<int16_t> heard(2 * static_cast<size_t>(std::lround(seconds * Samples::rate)));
    mixer.hear(heard);
    return heard.back() == 0 && heard[heard.size() - 2] == 0;
  }
  ClipSource source;
  Mixer mixer{read};
};

using Ears = std::array<int, 2>;

}  // namespace

TEST(Speaker, PlaysALoopFromWhereItIsWanted) {
  Ear ear;
  const int voice = ear.mixer.play(Clip(&ear.source), 0.5f, true);
  ear.mixer.moveTo(voice, 0.5f);
  EXPECT_EQ(ear.after(0.3), (Ears{5000, 8820})) << "half as loud, and 0.8 s into it";
  EXPECT_NEAR(ear.mixer.place(voice), 0.8f, 0.001f);
  EXPECT_EQ(ear.after(0.3), (Ears{5000, 1102})) << "it begins again";
  ear.mixer.setVolume(voice, 2);
  EXPECT_EQ(ear.after(0.2), (Ears{10000, 6614})) << "as loud as can be";
}

TEST(Speaker, WhatIsStoppedStaysSilent) {
  Ear ear;
  const Clip slope(&ear.source);
  ear.mixer.stop(ear.mixer.play(slope, 1, true));
  EXPECT_TRUE(ear.mixer.silent()) << "before it began";
  const int first = ear.mixer.play(slope, 1, true);
  ear.after(0.2);
  ear.mixer.stop(first);
  ear.mixer.stop(ear.mixer.play(slope, 1, true));
  EXPECT_FALSE(ear.silent(0.2)) << "it fades";
  EXPECT_TRUE(ear.silent(0.2));
  const int soft = ear.mixer.play(slope, 0, true);
  EXPECT_TRUE(ear.silent(0.2));
  ear.mixer.stop(soft);
  EXPECT_TRUE(ear.mixer.silent()) << "with its volume at 0";
}

TEST(Speaker, AFileThatCannotBeReadIsSilent) {
  Ear ear;
  ClipSource missing = ear.source;
  missing.file = "missing.wav";
  ear.mixer.play(Clip(&missing), 1, true);
  EXPECT_TRUE(comes([&] {
    EXPECT_TRUE(ear.silent(0.01));
    return ear.mixer.silent();
  }));
}

TEST(Speaker, ASongIsHeardLongBeforeAllOfItIsMade) {
  Game game;
  const Clip song = game.sounds.find("music/boss1");
  const auto workOf = [](const auto& act) {
    const std::clock_t start = std::clock();  // counts only what this program does
    act();
    return std::clock() - start;
  };
  const std::clock_t whole = workOf([&] { makeSamples(song.source()->recipe); });
  std::clock_t first = whole;
  for (int i = 0; i < 3; ++i) {
    Ear ear;
    first = std::min(first, workOf([&] {
      ear.mixer.play(song, 1, true);
      ear.after(0.02);
    }));
  }
  EXPECT_LT(first, whole / 3);
}

TEST(Speaker, IsHeardOrSilent) {
  // Instead of a device, a file takes what is played.
  const std::filesystem::path heard =
      std::filesystem::temp_directory_path() / ("riftbanner-heard-" + std::to_string(getpid()));
  setenv("SDL_DISKAUDIOFILE", heard.c_str(), 1);
  setenv("SDL_AUDIODRIVER", "disk", 1);
  const auto sounds = [&heard] {
    std::ifstream file(heard, std::ios::binary);
    return std::any_of(std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>(),
                       [](char byte) { return byte != 0; });
  };
  {
    std::atomic<bool> goesOn = false, again = false;
    std::jthread reader;  // until the game closes its device
    Game game;
    game.sounds.setSpeaker(openSpeaker());
    SoundSource& source = game.world.root().addChild(std::make_unique<Object>("source")).add<SoundSource>();
    source.clip = game.sounds.find("music/title");
    source.loop = true;
    source.play();
    EXPECT_TRUE(comes(sounds));

    SDL_Event gone{};
    gone.type = SDL_AUDIODEVICEREMOVED;
    gone.adevice.which = 2;
    SDL_PushEvent(&gone);
    // The next device opens only when somebody reads from it.
    std::filesystem::remove(heard);
    ASSERT_EQ(mkfifo(heard.c_str(), 0600), 0);
    reader = std::jthread([&] {
      EXPECT_TRUE(comes([&] { return goesOn.load(); })) << "the game stands still until a device answers";
      std::ifstream next(heard, std::ios::binary);
      for (char byte; next.get(byte);) again = again || byte != 0;
    });
    game.sounds.speaker().attend();
    goesOn = true;
    EXPECT_TRUE(comes([&] {
      game.sounds.speaker().attend();
      return again.load();
    })) << "the song goes on from another device";
    std::fstream{heard};  // if none has come, the reader would wait for it forever
    source.stop();
  }
  std::filesystem::remove(heard);
  unsetenv("SDL_DISKAUDIOFILE");

  setenv("SDL_AUDIODRIVER", "no such driver", 1);
  EXPECT_EQ(openSpeaker()->play({}, 1, false), 0);
  unsetenv("SDL_AUDIODRIVER");
}
