#include "platform/content.h"

#include <cstdlib>
#include <stdexcept>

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
