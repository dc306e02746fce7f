#include "platform/pictures/looks.h"

#include <algorithm>
#include <fstream>
#include <iterator>
#include <stdexcept>

#include "platform/content.h"

namespace {

// Each part draws its own lot, so that hair and face of two heroes do not change together.
uint32_t lot(uint32_t seed, std::string_view part) {
  uint32_t hash = seed * 2654435761u + 97;
  for (const char c : part) hash = (hash ^ static_cast<uint8_t>(c)) * 16777619u;
  return hash ^ (hash >> 15);
}

std::string_view pick(std::string_view shapes, uint32_t number) {
  const auto count = static_cast<uint32_t>(std::count(shapes.begin(), shapes.end(), '|')) + 1;
  for (number %= count; number > 0; --number) shapes.remove_prefix(shapes.find('|') + 1);
  return shapes.substr(0, shapes.find('|'));
}

// Takes the next word off the front; blanks and + part words.
std::string_view nextWord(std::string_view& words) {
  words.remove_prefix(std::min(words.find_first_not_of(" +"), words.size()));
  const std::string_view word = words.substr(0, words.find_first_of(" +"));
  words.remove_prefix(word.size());
  return word;
}

Looks load(const std::string& name) {
  Looks looks;
  std::ifstream file(contentFile("assets/painter/" + name), std::ios::binary);
  if (!file) throw std::runtime_error("assets/painter/" + name + " cannot be read");
  looks.read(std::string(std::istreambuf_iterator<char>(file), {}), name);
  return looks;
}

}  // namespace

const Looks& Looks::people() {
  static const Looks looks = load("people.txt");
  return looks;
}

const Looks& Looks::things() {
  static const Looks looks = load("things.txt");
  return looks;
}

const Looks& Looks::signs() {
  static const Looks looks = load("signs.txt");
  return looks;
}

const Looks& Looks::effects() {
  static const Looks looks = load("effects.txt");
  return looks;
}

const Looks& Looks::cells() {
  static const Looks looks = load("cells.txt");
  return looks;
}

void Looks::read(std::string_view text, const std::string& file) {
  for (int line = 1; !text.empty(); ++line) {
    const std::string_view row = text.substr(0, text.find('\n'));
    text.remove_prefix(std::min(row.size() + 1, text.size()));
    if (row.empty() || row[0] == '#') continue;
    const auto fault = [&](const std::string& what) {
      return std::runtime_error(file + ", line " + std::to_string(line) + ": " + what);
    };
    const size_t colon = row.find(':');
    if (colon == row.npos) throw fault("a look is a name, a colon and its parts");
    std::string_view words = row.substr(colon + 1);
    for (std::string_view rest = words; !rest.empty();) {
      const std::string_view word = nextWord(rest);
      if (!word.empty() && word.find('=') == word.npos && !lines_.contains(word)) {
        throw fault("no look \"" + std::string(word) + "\" stands above");
      }
    }
    if (row[0] == '~') hints_.emplace_back(row.substr(1, colon - 1), words);
    else if (!lines_.emplace(row.substr(0, colon), words).second) throw fault("there is another look of this name");
  }
}

Look Looks::find(std::string_view words, int variant) const {
  Look look;
  take(words, static_cast<uint32_t>(variant), look);
  return look;
}

void Looks::take(std::string_view words, uint32_t seed, Look& look) const {
  while (!words.empty()) {
    const std::string_view word = nextWord(words);
    if (const size_t sign = word.find('='); sign != word.npos) {
      const std::string_view part = word.substr(0, sign);
      look.insert_or_assign(std::string(part), std::string(pick(word.substr(sign + 1), lot(seed, part))));
    } else if (const auto line = lines_.find(word); line != lines_.end()) {
      take(line->second, seed, look);
    } else {
      for (const auto& [part, hint] : hints_) {
        if (word.find(part) != word.npos) take(hint, seed, look);
      }
    }
  }
}
