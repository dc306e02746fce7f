// How long this thread worked, in milliseconds: unlike the clock, it doesn't count what other programs do meanwhile.
#pragma once

#include <ctime>

inline double busyTime() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1000 + static_cast<double>(time.tv_nsec) / 1e6;
}
