#include "platform/scene/scene_error.h"

#include <algorithm>
#include <fstream>
#include <iterator>

#include "platform/content.h"

std::vector<pugi::xml_node> elementsIn(pugi::xml_node node) {
  std::vector<pugi::xml_node> list;
  for (const pugi::xml_node& child : node.children()) {
    if (child.type() == pugi::node_element) list.push_back(child);
  }
  return list;
}

XmlFile::XmlFile(const std::string& name) : name_(name) {
  std::ifstream file(contentFile(name), std::ios::binary | std::ios::ate);
  if (!file) throw SceneError(name + " cannot be read");
  text_.resize(static_cast<size_t>(file.tellg()));
  file.seekg(0).read(text_.data(), std::ssize(text_));
  parse();
}

XmlFile::XmlFile(std::string text, const std::string& name) : name_(name), text_(std::move(text)) { parse(); }

void XmlFile::parse() {
  const auto result = document_.load_buffer(text_.data(), text_.size(), pugi::parse_default | pugi::parse_ws_pcdata_single);
  if (!result) throw error(result.offset, result.description());
  // Whoever reads the elements follows them into each other, and must not run out of stack.
  struct : pugi::xml_tree_walker {
    bool for_each(pugi::xml_node& node) override {
      deepest = node;
      return depth() < 100;
    }
    pugi::xml_node deepest;
  } walker;
  if (!document_.traverse(walker)) throw error(walker.deepest, "too many elements stand in each other");
}

SceneError XmlFile::error(ptrdiff_t offset, const std::string& what) const {
  const auto end = text_.begin() + std::clamp<ptrdiff_t>(offset, 0, std::ssize(text_));
  return SceneError(name_ + ", line " + std::to_string(1 + std::count(text_.begin(), end, '\n')) + ": " + what);
}
