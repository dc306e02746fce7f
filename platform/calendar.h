// The device's date and time to the second, as people there read them. A test sets its own.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

struct Moment {
  int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
  // How far the clocks are ahead of universal time, in minutes: summer time changes it, and so does a journey.
  std::optional<int> ahead = {};

  friend auto operator<=>(const Moment&, const Moment&) = default;
  int64_t seconds() const;  // since 1970, as if all days were alike
  static Moment fromSeconds(int64_t seconds);
  std::string text() const;  // "2024-05-01 13:07:09+120"
  static std::optional<Moment> parse(std::string_view text);
};

// From the first to the second; negative when that lies before it. The hour that winter time gives back counts.
double minutesBetween(const Moment& from, const Moment& to);

class Calendar {
 public:
  Moment now() const;
  // Stops at this moment; nothing lets it follow the device again.
  void set(std::optional<Moment> moment) { set_ = moment; }

 private:
  std::optional<Moment> set_;
};
