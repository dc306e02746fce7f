#include "platform/scene_error.h"

#include <algorithm>
#include <fstream>
#include <iterator>

#include "platform/content.h"

XmlFile::XmlFile(const std::string& name) : name_(name) {
  std::ifstream file(contentFile(name), std::ios::binary);
  if (!file) throw SceneError(name + " cannot be read");
  text_.assign(std::istreambuf_iterator<char>(file), {});
  parse();
}

XmlFile::XmlFile(std::string text, const std::string& name) : name_(name), text_(std::move(text)) { parse(); }

void XmlFile::parse() {
  const auto result = document_.load_buffer(text_.data(), text_.size(), pugi::parse_default | pugi::parse_ws_pcdata_single);
  if (!result) throw error(result.offset, result.description());
}

SceneError XmlFile::error(ptrdiff_t offset, const std::string& what) const {
  const auto end = text_.begin() + std::clamp<ptrdiff_t>(offset, 0, std::ssize(text_));
  return SceneError(name_ + ", line " + std::to_string(1 + std::count(text_.begin(), end, '\n')) + ": " + what);
}
