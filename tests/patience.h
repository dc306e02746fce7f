// For what other threads and programs do.
#pragma once

#include <chrono>
#include <thread>

// Looks again and again until it has come. It gives up only after five minutes: however slow the machine is, what takes
// longer never comes.
template <class Come>
bool comes(const Come& hasCome) {
  const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(5);
  while (!hasCome()) {
    if (std::chrono::steady_clock::now() > end) return false;
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return true;
}
