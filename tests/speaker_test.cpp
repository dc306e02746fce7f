#include "platform/sdl/speaker.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <thread>

#include "platform/game.h"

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
    Game game;
    game.sounds.setSpeaker(openSpeaker());
    SoundSource& source = game.world.root().addChild(std::make_unique<Object>("source")).add<SoundSource>();
    source.clip = game.sounds.find("cue/shopbell");
    source.play();
    for (int i = 0; i < 300 && !sounds(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_TRUE(sounds());
    source.stop();
  }
  std::filesystem::remove(heard);
  unsetenv("SDL_DISKAUDIOFILE");

  setenv("SDL_AUDIODRIVER", "no such driver", 1);
  EXPECT_EQ(openSpeaker()->play({}, 1, false), 0);
  unsetenv("SDL_AUDIODRIVER");
}
