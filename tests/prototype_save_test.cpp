// The early save in an XML file.
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "prototypes/xml_save.h"
#include "tests/player.h"

namespace fs = std::filesystem;

namespace {

struct PrototypeSave : testing::Test {
  const fs::path folder = fs::temp_directory_path() / ("riftbanner-profile-" + std::to_string(getpid()));
  const fs::path file = folder / "riftbanner/SaveData/SavePlayerData.text";
  Player player{"PrototypeSave"};

  PrototypeSave() { setenv("XDG_DATA_HOME", folder.c_str(), 1); }
  ~PrototypeSave() override {
    unsetenv("XDG_DATA_HOME");
    fs::remove_all(folder);
  }
  // What the log says to a press.
  std::string logOf(const char* button) {
    testing::internal::CaptureStderr();
    player.pressText(button);
    return testing::internal::GetCapturedStderr();
  }
  std::string content() const {
    std::ifstream in(file);
    return {std::istreambuf_iterator<char>(in), {}};
  }
};

}  // namespace

TEST_F(PrototypeSave, WritesTheProfileAndReadsItBack) {
  const std::string read = "开始读取数据。。。\n玩家ID1\n玩家名字林默\n玩家等级1\n玩家经验值0\n玩家金钱0\n";
  EXPECT_EQ(logOf("新的开始"), "保存成功\n保存成功\n" + read);
  EXPECT_EQ(logOf("继续"), read);
  EXPECT_NE(content().find("<Player_PointX>0</Player_PointX>"), std::string::npos);
  EXPECT_EQ(std::distance(fs::directory_iterator(file.parent_path()), {}), 1);  // nothing is left beside it

  Save::Player_Name = "<&> 小明";
  player.game.frame();
  findOne<Save>()->CreateXml();
  EXPECT_NE(logOf("继续").find("玩家名字<&> 小明\n"), std::string::npos);
}

TEST_F(PrototypeSave, SaysWhatIsWrongWithAFile) {
  const std::string start = "开始读取数据。。。\n", fault = "the profile cannot be read: ";
  EXPECT_EQ(logOf("继续"), start + fault + "File was not found\n");
  fs::create_directories(file.parent_path());
  const std::pair<std::string, std::string> cases[] = {
      {"<Save><PlayerData><Player_ID>1</Player_ID>", fault + "Start-end tags mismatch\n"},
      {"<Other><PlayerData><Player_ID>1</Player_ID></PlayerData></Other>", fault + "it is none\n"},
      {"<Save><PlayerData><a>7</a><b>x</b><c>many</c><d>1</d></PlayerData></Save>",
       "玩家ID7\n玩家名字x\n" + fault + "\"many\" is no whole number\n"},
      {"<Save><PlayerData><a>7</a><b>x</b></PlayerData></Save>", "玩家ID7\n玩家名字x\n"},
  };
  for (const auto& [text, told] : cases) {
    std::ofstream(file) << text;
    EXPECT_EQ(logOf("继续"), start + told);
    EXPECT_EQ(content(), text);
  }
}

TEST_F(PrototypeSave, KeepsTheOldFileWhenItCannotWrite) {
  fs::create_directories(file.parent_path());
  std::ofstream(file) << "old";
  fs::create_directory(file.string() + ".new");  // stands where the new file is prepared
  EXPECT_EQ(logOf("新的开始"), "the profile cannot be written\n");
  EXPECT_EQ(content(), "old");
}
