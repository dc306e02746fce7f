// What keeps the folders apart, read from the sources themselves.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>
#include <string>

#include "platform/content.h"

namespace {

// Each line of a folder's sources, or of one source.
template <class Look>
void eachLine(const std::string& place, Look look) {
  namespace fs = std::filesystem;
  const auto read = [&look](const fs::path& file) {
    std::ifstream source(file);
    for (std::string line; std::getline(source, line);) look(line, file);
  };
  const fs::path top = contentFile(place);
  if (!fs::is_directory(top)) return read(top);
  for (const auto& entry : fs::recursive_directory_iterator(top))
    if (entry.is_regular_file()) read(entry.path());
}

const std::map<std::string, int> floors = {
    {"platform", 0}, {"data", 1},   {"store", 2},    {"combat", 3},  {"inventory", 3}, {"roster", 4},
    {"hub", 5},      {"battle", 6}, {"campaign", 6}, {"dungeon", 6}, {"startup", 6},   {"prototypes", 6}};

}  // namespace

TEST(Structure, FoldersIncludeOnlyWhatStandsBelowThem) {
  const std::string opening = "#include \"";
  int seen = 0;
  for (const auto& [folder, floor] : floors) {
    eachLine(folder, [&, folder = folder, floor = floor](const std::string& line, const auto& file) {
      if (!line.starts_with(opening)) return;
      const std::string from = line.substr(opening.size(), line.find('/') - opening.size());
      const auto below = floors.find(from);
      ++seen;
      EXPECT_TRUE(from == folder || (below != floors.end() && below->second < floor)) << file << ": " << line;
    });
  }
  EXPECT_GT(seen, 1000);
}

// To the linker, two classes of one name are one: it would keep the functions of either.
TEST(Structure, EachClassHasANameOfItsOwn) {
  const std::regex defined(R"((class|struct|union) (\w+)( final)?( : .*)? \{.*)"), space(R"(namespace (\S+) \{)");
  std::map<std::string, std::string> homes;
  std::string header, within;
  const auto look = [&](const std::string& line, const auto& file) {
    if (file.extension() != ".h") return;
    if (header != file) within.clear();
    header = file;
    std::smatch found;
    if (std::regex_match(line, found, space)) within = found[1].str() + "::";
    if (line.starts_with("}  // namespace")) within.clear();
    if (!std::regex_match(line, found, defined)) return;
    const auto& [name, home] = *homes.try_emplace(within + found[2].str(), header).first;
    EXPECT_EQ(home, header) << name;
  };
  for (const auto& [folder, floor] : floors) eachLine(folder, look);
  EXPECT_GT(homes.size(), 300u);
}

// Fights ask store/ for what they need to know of a run or a dungeon.
TEST(Structure, FightsTypeNoKeyOfARun) {
  const std::regex access(R"(Saved\w+\b|\bKey\b|\bstore\(\)|\bsaved\()"), word(R"re("(\w{5,})")re");
  const auto eachKey = [&](const std::string& line, auto&& act) {
    if (line.find('"') == line.npos || !std::regex_search(line, access)) return;
    for (std::sregex_iterator found(line.begin(), line.end(), word), end; found != end; ++found) act((*found)[1].str());
  };
  std::set<std::string> keys;
  for (const char* header : {"store/run.h", "store/node.h", "store/roster.h", "store/legion.h", "store/dungeon.h"})
    eachLine(header, [&](const std::string& line, const auto&) {
      eachKey(line, [&keys](const std::string& key) { keys.insert(key); });
    });
  EXPECT_GT(keys.size(), 80u);
  for (const char* folder : {"combat", "battle"})
    eachLine(folder, [&](const std::string& line, const auto& file) {
      eachKey(line, [&](const std::string& key) { EXPECT_FALSE(keys.contains(key)) << file << ": " << line; });
    });
}
