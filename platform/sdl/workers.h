// Threads that work while the game goes on.
#pragma once

#include <SDL.h>

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <functional>
#include <future>
#include <mutex>
#include <thread>
#include <vector>

template <class Result>
class Workers {
 public:
  Workers() {
    const unsigned count = std::clamp(std::thread::hardware_concurrency(), 1u, 8u);
    for (unsigned i = 0; i < count; ++i) {
      threads_.emplace_back([this](std::stop_token end) {
        work(end);
        SDL_TLSCleanup();  // where SDL kept this thread's last error
      });
    }
  }
  // Ends when the work in hand is done; what nobody has begun stays undone.
  ~Workers() {
    for (std::jthread& thread : threads_) thread.request_stop();
  }
  Workers(const Workers&) = delete;
  Workers& operator=(const Workers&) = delete;

  std::future<Result> add(std::function<Result()> job, bool urgent = false) {
    std::packaged_task<Result()> task(std::move(job));
    std::future<Result> result = task.get_future();
    const std::scoped_lock lock(mutex_);
    (urgent ? urgent_ : tasks_).push_back(std::move(task));
    more_.notify_one();
    return result;
  }
  // Does an urgent job on the caller's own thread; false when there is none that nobody has begun.
  bool help() {
    std::unique_lock lock(mutex_);
    if (urgent_.empty()) return false;
    begin(urgent_, lock);
    return true;
  }

 private:
  void work(const std::stop_token& end) {
    while (true) {
      std::unique_lock lock(mutex_);
      const auto waiting = [this] { return !urgent_.empty() || !tasks_.empty(); };
      if (!more_.wait(lock, end, waiting) || end.stop_requested()) return;
      begin(urgent_.empty() ? tasks_ : urgent_, lock);
    }
  }
  using Queue = std::deque<std::packaged_task<Result()>>;
  static void begin(Queue& queue, std::unique_lock<std::mutex>& lock) {
    std::packaged_task<Result()> task = std::move(queue.front());
    queue.pop_front();
    lock.unlock();
    task();
  }

  std::mutex mutex_;
  std::condition_variable_any more_;
  Queue urgent_, tasks_;
  std::vector<std::jthread> threads_;  // the last member: they end first
};
