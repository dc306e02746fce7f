// Plays many games at once, one process for each core, and brings back what came of them in the order of their seeds:
//
//   const std::vector<int> days = playMany<int>(100, [](uint64_t seed) { return playCampaign(seed); });
//
// A game that ends its process leaves its result as it was made.
#pragma once

#include <sys/wait.h>
#include <unistd.h>

#include <cstdint>
#include <cstdio>
#include <thread>
#include <type_traits>
#include <vector>

template <class Result, class Play>
std::vector<Result> playMany(int games, const Play& play) {
  static_assert(std::is_trivially_copyable_v<Result>);
  struct Line {
    int game;
    Result result;
  };
  static_assert(sizeof(Line) <= 512, "lines of this length arrive whole");
  std::vector<Result> results(static_cast<size_t>(games));
  int ends[2];
  if (pipe(ends) != 0) return results;
  std::fflush(nullptr);
  const int cores = static_cast<int>(std::max(1u, std::thread::hardware_concurrency()));
  std::vector<pid_t> children;
  for (int core = 0; core < cores; ++core) {
    const pid_t child = fork();
    if (child == 0) {
      close(ends[0]);
      for (int game = core; game < games; game += cores) {
        const Line line{game, play(static_cast<uint64_t>(game + 1))};
        if (write(ends[1], &line, sizeof line) != sizeof line) _exit(1);
      }
      _exit(0);
    }
    if (child > 0) children.push_back(child);
  }
  close(ends[1]);
  for (Line line; read(ends[0], &line, sizeof line) == sizeof line;) results[static_cast<size_t>(line.game)] = line.result;
  close(ends[0]);
  for (const pid_t child : children) waitpid(child, nullptr, 0);
  return results;
}
