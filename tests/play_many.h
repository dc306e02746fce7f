// Plays many games at once, one process for each core, and brings back what came of them in the order of their seeds:
//
//   const std::vector<int> days = playMany<int>(100, [](uint64_t seed) { return playCampaign(seed); });
//
// Each game has a process of its own. One that ends it is no result: then all of them are refused with an exception.
#pragma once

#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <stdexcept>
#include <thread>
#include <type_traits>
#include <vector>

template <class Result, class Play>
std::vector<Result> playMany(int games, const Play& play) {
  static_assert(std::is_trivially_copyable_v<Result>);
  const size_t bytes = static_cast<size_t>(games) * sizeof(Result);
  void* const memory = mmap(nullptr, bytes, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  if (memory == MAP_FAILED) throw std::runtime_error("no memory for the results");
  Result* const shared = static_cast<Result*>(memory);
  const int cores = static_cast<int>(std::max(1u, std::thread::hardware_concurrency()));
  int running = 0, broken = 0;
  const auto waitForOne = [&] {
    int status = 0;
    broken += wait(&status) < 0 || status != 0;
    --running;
  };
  for (int game = 0; game < games; ++game) {
    if (running == cores) waitForOne();
    std::fflush(nullptr);
    const pid_t child = fork();
    if (child == 0) {
      shared[game] = play(static_cast<uint64_t>(game + 1));
      std::fflush(nullptr);
      _exit(0);
    }
    ++(child > 0 ? running : broken);
  }
  while (running > 0) waitForOne();
  std::vector<Result> results(shared, shared + games);
  munmap(memory, bytes);
  if (broken > 0) throw std::runtime_error(std::to_string(broken) + " games broke off");
  return results;
}
