#include "platform/web/services.h"

#include <cstdint>
#include <fstream>

void AccountService::initialise(const Settings& settings) { local_ = {"local", "本机玩家", settings.avatar}; }

void AccountService::currentUser(Component& asker, Answer answer) {
  asker.after(0, [this, answer = std::move(answer)] { answer(loggedIn_ ? std::optional(local_) : std::nullopt); });
}

void AccountService::logIn(Component& asker, Answer answer) {
  loggedIn_ = true;
  currentUser(asker, std::move(answer));
}

void AccountService::logOut(Component& asker, std::function<void()> done) {
  loggedIn_ = false;
  asker.after(0, std::move(done));
}

void PlayTimeService::initialise(const Settings&, Component& asker, std::function<void(int)> result,
                                 std::function<void(const std::string&)>) {
  asker_ = asker;
  result_ = std::move(result);
}

void PlayTimeService::startUp(const std::string&, bool) {
  if (asker_) asker_->after(0, [result = result_] { result(mayPlay); });
}

std::string deviceNumber() {
  std::string machine;
  std::getline(std::ifstream("/etc/machine-id"), machine);
  uint64_t number = 0xcbf29ce484222325;
  for (const char c : "riftbanner " + machine) number = (number ^ static_cast<unsigned char>(c)) * 0x100000001b3;
  return std::to_string(10000000 + number % 90000000);
}
