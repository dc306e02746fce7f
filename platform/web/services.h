// Services outside the game: the platform's accounts, and its play-time rules for minors. The game never needs them.
// Without a platform the classes here stand in for it: they answer by themselves, on a later frame as it would.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "platform/component.h"

struct AccountUser {
  std::string id;
  std::string nickname;
  std::string avatar;  // the address of a picture
};

// Answers reach whoever asked, unless it is gone by then.
class AccountService {
 public:
  struct Settings {
    std::string clientId, clientToken, server, region;
    std::string avatar;  // of the one user whom the stand-in knows
  };
  using Answer = std::function<void(const std::optional<AccountUser>&)>;

  virtual ~AccountService() = default;
  virtual void initialise(const Settings& settings);
  virtual void currentUser(Component& asker, Answer answer);  // none when nobody is logged in
  virtual void logIn(Component& asker, Answer answer);        // none when the player gave up or was refused
  virtual void logOut(Component& asker, std::function<void()> done);

 private:
  AccountUser local_;
  bool loggedIn_ = false;
};

class PlayTimeService {
 public:
  struct Settings {
    std::string game;
    bool timeLimit = true, paymentLimit = false, switchAccount = false;
  };
  // What the service found out about a user.
  enum Result { mayPlay = 500, accountSwitched = 1001, notVerified = 9002 };

  virtual ~PlayTimeService() = default;
  virtual void initialise(const Settings& settings, Component& asker, std::function<void(int)> result,
                          std::function<void(const std::string&)> error);
  virtual void startUp(const std::string& user, bool platformUser);
  virtual void enterGame() {}
  virtual void logOut() {}

 private:
  Ref<Component> asker_;
  std::function<void(int)> result_;
};

struct Services {
  std::unique_ptr<AccountService> account = std::make_unique<AccountService>();
  std::unique_ptr<PlayTimeService> playTime = std::make_unique<PlayTimeService>();
  std::string version = RIFTBANNER_VERSION;
};

// A number that stays the same on this device and says nothing about it.
std::string deviceNumber();

// Shows an http or https address in the player's browser (platform/sdl/browser.cpp).
void openPage(const std::string& address);
