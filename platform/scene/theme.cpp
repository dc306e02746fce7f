#include "platform/scene/theme.h"

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "platform/content.h"
#include "platform/scene/scene_error.h"

namespace {

// A named value, a plain number, or a fault that says what was looked for.
float numberOr(const std::map<std::string, float, std::less<>>& named, std::string_view name, const char* sort) {
  if (const auto found = named.find(name); found != named.end()) return found->second;
  if (const auto plain = contentNumber(name)) return *plain;
  throw std::invalid_argument("the theme has no " + std::string(sort) + " \"" + std::string(name) + "\"");
}

// Reads one element's attributes, and notices those that mean nothing.
class Attributes {
 public:
  Attributes(pugi::xml_node node, const Theme& theme) : node_(node), theme_(theme) {}

  std::string text(const char* name) {
    used_.push_back(name);
    const auto value = node_.attribute(name);
    if (!value || !*value.value())
      throw std::invalid_argument("<" + std::string(node_.name()) + "> needs " + name + "=\"...\"");
    return value.value();
  }
  Color color(const char* name) { return theme_.color(text(name)); }
  Color colorOr(const char* name, Color missing) { return has(name) ? color(name) : missing; }
  float length(const char* name) { return theme_.length(text(name)); }
  float lengthOr(const char* name, float missing) { return has(name) ? length(name) : missing; }
  void finish() const {
    for (const auto& attribute : node_.attributes()) {
      if (std::find(used_.begin(), used_.end(), std::string_view(attribute.name())) == used_.end()) {
        throw std::invalid_argument("<" + std::string(node_.name()) + "> knows no " + attribute.name());
      }
    }
  }

 private:
  bool has(const char* name) const { return !node_.attribute(name).empty(); }

  pugi::xml_node node_;
  const Theme& theme_;
  std::vector<std::string_view> used_;
};

}  // namespace

Color Theme::color(std::string_view name) const {
  if (const auto found = colors.find(name); found != colors.end()) return found->second;
  if (const auto plain = Color::parse(name)) return *plain;
  throw std::invalid_argument("the theme has no colour \"" + std::string(name) + "\"");
}

float Theme::type(std::string_view name) const { return numberOr(types, name, "type size"); }
float Theme::length(std::string_view name) const { return numberOr(lengths, name, "length"); }

const FrameLook& Theme::frame(std::string_view name) const {
  if (const auto found = frames.find(name); found != frames.end()) return found->second;
  throw std::invalid_argument("the theme has no frame \"" + std::string(name) + "\"");
}

Theme Theme::load() { return read(XmlFile("scenes/theme.xml")); }

Theme Theme::read(const XmlFile& file) {
  const auto root = file.root();
  if (std::string_view(root.name()) != "theme") throw file.error(root, "the file has to begin with <theme>");

  Theme theme;
  for (const auto& node : elementsIn(root)) {
    try {
      Attributes in(node, theme);
      const std::string_view sort = node.name();
      const std::string name = in.text("name");
      bool isNew = false;
      if (sort == "color") {
        isNew = theme.colors.emplace(name, in.color("value")).second;
      } else if (sort == "type") {
        isNew = theme.types.emplace(name, in.length("size")).second;
      } else if (sort == "length") {
        isNew = theme.lengths.emplace(name, in.length("value")).second;
      } else if (sort == "frame") {
        FrameLook look;
        look.top = in.color("top");
        look.bottom = in.color("bottom");
        look.border = in.colorOr("border", look.border);
        look.borderWidth = in.lengthOr("border-width", 0);
        look.radius = in.lengthOr("radius", 0);
        look.shadow = in.colorOr("shadow", look.shadow);
        look.shadowSize = in.lengthOr("shadow-size", 0);
        look.shine = in.colorOr("shine", look.shine);
        isNew = theme.frames.emplace(name, look).second;
      } else {
        throw std::invalid_argument("a theme has no <" + std::string(sort) + ">");
      }
      in.finish();
      if (!isNew) throw std::invalid_argument("there are two of <" + std::string(sort) + " name=\"" + name + "\">");
    } catch (const std::invalid_argument& wrong) {
      throw file.error(node, wrong.what());
    }
  }
  return theme;
}
