#include "data/pool.h"

#include <functional>
#include <map>

#include "data/rows.h"
#include "platform/numbers.h"

namespace {

// A row of the file: one of the two stays empty.
struct Lists {
  std::vector<std::string> tags;
  std::vector<int> numbers;
};

// "tag*3" stands for three entries, "1-12" for twelve.
void addEntry(const Rows& rows, std::string_view entry, Lists& lists) {
  if (entry.empty()) rows.fail(1, "the list has an empty place");
  const size_t dash = entry.find('-');
  if (dash != std::string_view::npos) {
    const auto first = numberIn<int>(entry.substr(0, dash));
    const auto last = numberIn<int>(entry.substr(dash + 1));
    if (first && last && *first > *last) rows.fail(1, quoted(entry) + " runs backwards");
    if (first && last) {
      for (int number = *first; number <= *last; ++number) lists.numbers.push_back(number);
      return;
    }
  }
  int times = 1;
  const size_t star = entry.find('*');
  if (star != std::string_view::npos) {
    const auto given = numberIn<int>(entry.substr(star + 1));
    if (!given || *given < 1) rows.fail(1, quoted(entry) + " has no number after the *");
    times = *given;
    entry = entry.substr(0, star);
  }
  const auto number = numberIn<int>(entry);
  for (; times > 0; --times) {
    if (number) lists.numbers.push_back(*number);
    if (!number) lists.tags.emplace_back(entry);
  }
}

const std::map<std::string, Lists, std::less<>>& pools() {
  static const std::map<std::string, Lists, std::less<>> all = [] {
    std::map<std::string, Lists, std::less<>> read;
    const std::string text = readDataFile("pools");
    Rows rows("pools", text);
    if (rows.header().size() != 2 || rows.header()[0] != "@pool") rows.fail({}, "the header must be @pool and entries");
    while (rows.next()) {
      std::string_view entries = rows.cells()[1];
      Lists& lists = read[std::string(rows.cells()[0])];
      if (!lists.tags.empty() || !lists.numbers.empty()) rows.fail(0, "the list has a row already");
      while (!entries.empty()) addEntry(rows, cutOff(entries, ','), lists);
      if (!lists.tags.empty() && !lists.numbers.empty()) rows.fail(1, "the list mixes tags and numbers");
    }
    return read;
  }();
  return all;
}

template <class T>
const std::vector<T>& listOf(std::string_view name) {
  const auto found = pools().find(name);
  if (found == pools().end()) throw DataError("data/pools.tsv has no row " + quoted(name));
  if constexpr (std::is_same_v<T, int>) {
    if (!found->second.tags.empty()) throw DataError("data/pools.tsv, " + quoted(name) + ": only numbers are allowed");
    return found->second.numbers;
  } else {
    if (!found->second.numbers.empty()) throw DataError("data/pools.tsv, " + quoted(name) + ": only tags are allowed");
    return found->second.tags;
  }
}

// What the game's own lists have to find in the file.
std::vector<std::function<void()>>& checks() {
  static std::vector<std::function<void()>> all;
  return all;
}

}  // namespace

template <class T>
Pool<T>::Pool(std::string_view name) : name_(name) {
  checks().push_back([name] { listOf<T>(name); });
}

template <class T>
const std::vector<T>& Pool<T>::all() const {
  if (!list_) list_ = &listOf<T>(name_);
  return *list_;
}

template class Pool<std::string>;
template class Pool<int>;

void loadPools() {
  for (const auto& check : checks()) check();
}
