// A mistake in a scene file: says the file, the line and what is wrong there.
#pragma once

#include <filesystem>
#include <pugixml.hpp>
#include <stdexcept>
#include <string>
#include <vector>

struct SceneError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// What stands in an element, without the texts between.
std::vector<pugi::xml_node> elementsIn(pugi::xml_node node);

// An XML file with the lines of its elements.
class XmlFile {
 public:
  // `name` is the path as the player's or designer's eyes know it: "scenes/theme.xml".
  explicit XmlFile(const std::string& name);
  XmlFile(std::string text, const std::string& name);

  pugi::xml_node root() const { return document_.document_element(); }
  SceneError error(pugi::xml_node where, const std::string& what) const { return error(where.offset_debug(), what); }
  SceneError error(ptrdiff_t offset, const std::string& what) const;

 private:
  void parse();
  std::string name_, text_;
  pugi::xml_document document_;
};
