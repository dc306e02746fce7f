// A content folder of a test's own.
#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

// The game reads it in place of its own one, as long as this exists.
class OwnContent {
 public:
  OwnContent() { setenv(variable, folder.c_str(), 1); }
  ~OwnContent() {
    setenv(variable, before_.c_str(), 1);  // an empty one counts as none
    std::filesystem::remove_all(folder);
  }
  OwnContent(const OwnContent&) = delete;

  void write(const std::string& file, const std::string& bytes) const {
    std::filesystem::create_directories((folder / file).parent_path());
    std::ofstream(folder / file, std::ios::binary) << bytes;
  }

  const std::filesystem::path folder = mkdtemp((testing::TempDir() + "riftbanner-content-XXXXXX").data());

 private:
  static constexpr const char* variable = "RIFTBANNER_CONTENT";
  const std::string before_ = std::getenv(variable) ? std::getenv(variable) : "";
};
