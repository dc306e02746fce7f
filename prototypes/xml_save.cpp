#include "prototypes/xml_save.h"

#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <optional>
#include <pugixml.hpp>

#include "platform/content.h"
#include "platform/log.h"
#include "platform/object.h"

namespace fs = std::filesystem;

namespace {

fs::path profile() { return playersFolder() / "SaveData" / "SavePlayerData.text"; }

// The old file stays until the new one is whole.
bool replace(const fs::path& file, const pugi::xml_document& document) {
  const fs::path next = file.string() + ".new";
  std::FILE* out = std::fopen(next.c_str(), "wb");
  if (!out) return false;
  pugi::xml_writer_file writer(out);
  document.save(writer);
  const bool written = std::fflush(out) == 0 && std::ferror(out) == 0 && fsync(fileno(out)) == 0;
  std::error_code failed;
  if (std::fclose(out) == 0 && written) {
    fs::rename(next, file, failed);
    if (!failed) return true;
  }
  fs::remove(next, failed);
  return false;
}

}  // namespace

bool Save::NewDate() {
  Player_ID = 1;
  Player_Name = "林默";
  Player_Lv = 1;
  Player_CurrentExp = 0;
  Player_Gold = 0;
  IFNewGame = 1;
  return CreateXml();
}

bool Save::CreateXml() {
  pugi::xml_document document;
  pugi::xml_node data = document.append_child("Save").append_child("PlayerData");
  const auto add = [&data](const char* field, const std::string& value) {
    data.append_child(field).text().set(value.c_str());
  };
  add("Player_ID", std::to_string(Player_ID));
  add("Player_Name", Player_Name);
  add("Player_Lv", std::to_string(Player_Lv));
  add("Player_CurrentExp", std::to_string(Player_CurrentExp));
  add("Player_Gold", std::to_string(Player_Gold));
  add("Player_PointX", shortest(Player_PointX));
  add("Player_PointY", shortest(Player_PointY));

  const fs::path file = profile();
  std::error_code failed;
  fs::create_directories(file.parent_path(), failed);
  const bool written = replace(file, document);
  diary::note(written ? "保存成功" : "the profile cannot be written");
  return written;
}

void Save::LoadXmle() {
  diary::note("开始读取数据。。。");
  pugi::xml_document document;
  const pugi::xml_parse_result read = document.load_file(profile().c_str());
  const pugi::xml_node root = document.child("Save");
  if (!read || !root)
    return diary::note(std::string("the profile cannot be read: ") + (read ? "it is none" : read.description()));
  constexpr const char* labels[] = {"玩家ID", "玩家名字", "玩家等级", "玩家经验值", "玩家金钱"};
  for (const pugi::xml_node& data : root.children()) {
    size_t position = 0;
    for (const pugi::xml_node& field : data.children()) {
      if (position == std::size(labels)) break;
      std::string value = field.text().get();
      if (position != 1) {
        const std::optional<int> number = numberIn<int>(value);
        if (!number) return diary::note("the profile cannot be read: \"" + value + "\" is no whole number");
        value = std::to_string(*number);
      }
      diary::note(labels[position++] + value);
    }
  }
}

void GameManager::NewGame() {
  Save& save = *sibling<Save>();
  if (save.NewDate() && save.CreateXml()) save.LoadXmle();
}

void GameManager::ContinueGame() { sibling<Save>()->LoadXmle(); }

COMPONENT(Save)
COMPONENT(GameManager, NewGame, ContinueGame)
