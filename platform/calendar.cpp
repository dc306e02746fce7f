#include "platform/calendar.h"

#include <chrono>
#include <cstdio>
#include <ctime>

int64_t Moment::seconds() const {
  using namespace std::chrono;
  const auto date = std::chrono::year(year) / month / day;
  return sys_days(date).time_since_epoch().count() * int64_t{86400} + hour * 3600 + minute * 60 + second;
}

Moment Moment::fromSeconds(int64_t seconds) {
  using namespace std::chrono;
  const auto days = floor<std::chrono::days>(sys_seconds(std::chrono::seconds(seconds)));
  const year_month_day date(days);
  const auto rest = static_cast<int>(seconds - days.time_since_epoch().count() * int64_t{86400});
  return {static_cast<int>(date.year()), static_cast<int>(static_cast<unsigned>(date.month())),
          static_cast<int>(static_cast<unsigned>(date.day())), rest / 3600, rest / 60 % 60, rest % 60};
}

std::string Moment::text() const {
  char buffer[80];
  std::snprintf(buffer, sizeof buffer, "%04d-%02d-%02d %02d:%02d:%02d", year, month, day, hour, minute, second);
  std::string result = buffer;
  if (ahead) result += (*ahead < 0 ? "" : "+") + std::to_string(*ahead);
  return result;
}

std::optional<Moment> Moment::parse(std::string_view text) {
  constexpr size_t zone = 19;  // where it begins
  Moment m;
  int length = 0, ahead = 0;
  const std::string copy(text);
  const int numbers = std::sscanf(copy.c_str(), "%4d-%2d-%2d %2d:%2d:%2d%n%5d%n", &m.year, &m.month, &m.day, &m.hour,
                                  &m.minute, &m.second, &length, &ahead, &length);
  if (numbers < 6 || static_cast<size_t>(length) != text.size()) return std::nullopt;
  if (numbers == 7) {
    if (length <= static_cast<int>(zone) || (text[zone] != '+' && text[zone] != '-')) return std::nullopt;
    m.ahead = ahead;
  }
  const auto date = std::chrono::year(m.year) / m.month / m.day;
  if (!date.ok() || m.hour < 0 || m.hour > 23 || m.minute < 0 || m.minute > 59 || m.second < 0 || m.second > 59) {
    return std::nullopt;
  }
  return m;
}

double minutesBetween(const Moment& from, const Moment& to) {
  const int shift = from.ahead && to.ahead ? *to.ahead - *from.ahead : 0;
  return static_cast<double>(to.seconds() - from.seconds()) / 60.0 - shift;
}

Moment Calendar::now() const {
  if (set_) return *set_;
  const std::time_t now = std::time(nullptr);
  std::tm local{};
  localtime_r(&now, &local);
  return {local.tm_year + 1900, local.tm_mon + 1, local.tm_mday,  local.tm_hour,
          local.tm_min,         local.tm_sec,     static_cast<int>(local.tm_gmtoff / 60)};
}
