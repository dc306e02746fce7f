#include "platform/content.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <fstream>
#include <iterator>
#include <stdexcept>
#include <system_error>
#include <vector>

#include "platform/numbers.h"
#include "platform/scene/scene_error.h"

namespace fs = std::filesystem;

namespace {

fs::path programFolder() {
  std::error_code unknown;
  const fs::path program = fs::read_symlink("/proc/self/exe", unknown);
  return unknown ? fs::current_path() : program.parent_path();
}

fs::path folderAboveProgram() {
  const fs::path start = programFolder();
  for (fs::path folder = start;; folder = folder.parent_path()) {
    if (fs::is_directory(folder / "data") && fs::is_directory(folder / "scenes")) return folder;
    if (folder == folder.parent_path()) break;
  }
  throw std::runtime_error("no folder above " + start.string() +
                           " holds data and scenes: set RIFTBANNER_CONTENT to the folder that does");
}

}  // namespace

fs::path contentFile(std::string_view relative) {
  if (const char* named = std::getenv("RIFTBANNER_CONTENT"); named && *named) return fs::path(named) / relative;
  static const fs::path found = folderAboveProgram();
  return found / relative;
}

void expectWholeContent() {
  for (const char* folder : {"data", "assets"}) {
    for (const auto& [name, path] : contentFiles(folder, {".tsv", ".txt"})) {
      std::ifstream file(path, std::ios::binary);
      if (std::string(std::istreambuf_iterator<char>(file), {}).find("\n# end") == std::string::npos)
        throw std::runtime_error(path.string() +
                                 " is cut off: its last line, \"# end\", is missing. Get the game anew.");
    }
  }
  for (const auto& [name, path] : contentFiles("scenes", {".xml"})) XmlFile whole(path.string());
}

fs::path playersFolder() {
  const char* data = std::getenv("XDG_DATA_HOME");
  if (data && *data == '/') return fs::path(data) / "riftbanner";
  const char* home = std::getenv("HOME");
  if (home && *home) return fs::path(home) / ".local/share/riftbanner";
  throw std::runtime_error("there is no folder for the save: set HOME, or name a file with --save");
}

std::optional<float> contentNumber(std::string_view word) {
  const auto value = numberIn<float>(word);
  return value && std::abs(*value) <= largestNumber ? value : std::nullopt;  // none for "nan" too
}

std::string inSmallLetters(std::string_view text) {
  std::string result(text);
  for (char& c : result) {
    if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
  }
  return result;
}

std::unordered_map<std::string, fs::path> contentFiles(std::string_view folder,
                                                       std::initializer_list<std::string_view> endings) {
  const fs::path top = contentFile(folder);
  std::error_code missing;
  std::vector<fs::path> found;
  for (fs::recursive_directory_iterator entry(top, missing), end; !missing && entry != end; entry.increment(missing)) {
    const std::string ending = inSmallLetters(entry->path().extension().string());
    if (entry->is_regular_file(missing) && std::ranges::find(endings, ending) != endings.end())
      found.push_back(entry->path());
  }
  // Of two files that differ only in the case of their letters, the first in order counts, on every machine.
  std::ranges::sort(found);
  std::unordered_map<std::string, fs::path> files;
  for (const fs::path& file : found) {
    files.emplace(inSmallLetters(file.lexically_relative(top).replace_extension().generic_string()), file);
  }
  return files;
}
