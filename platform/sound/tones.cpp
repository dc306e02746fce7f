#include "platform/sound/tones.h"

#include <fstream>
#include <stdexcept>

#include "platform/content.h"
#include "platform/log.h"
#include "platform/sound/score.h"

std::unordered_map<std::string, Recipe> readSoundTable() {
  std::unordered_map<std::string, Recipe> table;
  std::ifstream file(contentFile("data/sounds.tsv"));
  for (std::string line; std::getline(file, line);) {
    if (line.empty() || line[0] == '#' || line[0] == '@') continue;
    const std::vector<std::string_view> cells = partsOf(line, '\t');
    try {
      if (cells.size() != 4) throw std::runtime_error("a row has four cells");
      table[inSmallLetters(cells[0])] = {std::string(cells[3]), readNumber(cells[1]), readNumber(cells[2])};
    } catch (const std::runtime_error& fault) {
      diary::error("data/sounds.tsv, " + std::string(cells[0]) + ": " + fault.what());
    }
  }
  return table;
}
