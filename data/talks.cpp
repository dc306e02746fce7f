#include "data/talks.h"

#include <charconv>

#include "data/rows.h"

namespace {

constexpr std::string_view colon = "：";

}  // namespace

Talks readTalks(std::string_view text) {
  Talks all;
  std::map<std::string_view, std::string_view> cast;
  HaoGanDuDuiHuaJuBen* talk = nullptr;
  int answer = -1;
  int row = 0;
  const auto fail = [&row](const std::string& fault) {
    throw DataError("data/talks.txt, line " + std::to_string(row) + ": " + fault);
  };
  const auto close = [&] {
    if (talk && (talk->DuiHuaNeiRong.empty() || answer < 0)) fail("the dialogue above needs lines and an answer");
  };

  while (!text.empty()) {
    ++row;
    std::string_view line = cutOff(text, '\n');
    if (line.ends_with('\r')) line.remove_suffix(1);
    if (line.empty() || line.starts_with('#')) continue;
    if (line.starts_with("@ ")) {
      line.remove_prefix(2);
      const std::string_view name = cutOff(line, ' ');
      cast[name] = line;
    } else if (line.starts_with("== ")) {
      close();
      line.remove_prefix(3);
      const std::string_view hero = cutOff(line, ' ');
      talk = &all[std::string(hero)].emplace_back();
      talk->DuiHuaBiaoTi = line;
      answer = -1;
    } else if (!talk) {
      fail("a dialogue begins with == and a hero's tag");
    } else if (line.starts_with("% ")) {
      talk->place = line.substr(2);
    } else if (line.starts_with("> ")) {
      if (++answer > 2) fail("there are three answers at most");
      line.remove_prefix(2);
      if (const size_t mark = line.find(" ["); mark != line.npos) {
        const std::string_view number = line.substr(mark + 2);
        const auto [end, error] = std::from_chars(number.begin(), number.end(), talk->deal(answer));
        if (error != std::errc{} || std::string_view(end, number.end()) != "]") fail("no number: " + quoted(number));
        line = line.substr(0, mark);
      }
      talk->XuanXiang.at(static_cast<size_t>(answer)) = line;
    } else {
      const size_t end = line.find(colon);
      const auto speaker = end == line.npos ? cast.end() : cast.find(line.substr(0, end));
      if (speaker == cast.end()) fail("nobody says " + quoted(line));
      (answer < 0 ? talk->MingZi : talk->speakers(answer)).emplace_back(speaker->second);
      (answer < 0 ? talk->DuiHuaNeiRong : talk->lines(answer)).emplace_back(line.substr(end + colon.size()));
    }
  }
  close();
  return all;
}

const Talks& talks() {
  static const Talks all = readTalks(readDataFile("talks.txt"));
  return all;
}
