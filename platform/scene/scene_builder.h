// Makes objects from scene files. docs/scene-files.md describes the form; each mistake names its file and line.
#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "platform/controls.h"
#include "platform/object.h"
#include "platform/scene/layout.h"
#include "platform/scene/scene_error.h"

class SceneBuilder {
 public:
  // A lenient builder lets references to other panels read as none: for one panel alone.
  explicit SceneBuilder(bool lenient) : lenient_(lenient) {}

  // A panel's file: its tree goes under `parent`, its templates to the others.
  Object& panel(std::shared_ptr<XmlFile> file, const std::string& name, Object& parent, Object& field);
  // A file that holds one template.
  Object& templateFile(const std::string& file, const std::string& name);
  // Gives all references and actions their meaning; everything that is to be found has to be in the world by now.
  void link();

  std::vector<std::unique_ptr<Object>> takeTemplates() { return std::move(templates_); }
  // Controls that no scene filled: "panel: component.member".
  const std::vector<std::string>& standIns() const { return standIns_; }

 private:
  class Attributes;
  class ScopeLinker;
  struct Control;
  static const std::unordered_map<std::string_view, void (*)(Control&)> controls;

  // What an element hands over to the part that stands in its place: texts by name, and which of them it used.
  struct Given {
    int depth = 0;  // parts around it
    std::map<std::string, std::pair<std::string, bool>, std::less<>> texts;
  };
  // Where names are looked up: one panel, or one template of it.
  struct Scope {
    std::shared_ptr<XmlFile> file;
    Object* panel = nullptr;   // none for a template of its own
    Object* field = nullptr;   // the scene's
    Object* inner = nullptr;   // the template in which the reference stands
    float unit = 1;            // panel units for a theme unit
    bool startsTemplate = false;
    std::shared_ptr<Given> given;  // within a part of scenes/parts/
  };

  std::unique_ptr<Object> element(pugi::xml_node node, const Scope& scope);
  std::unique_ptr<Object> part(pugi::xml_node node, const Scope& scope);
  static std::string filled(std::string text, const Scope& scope);
  void objectAttributes(Object& object, Attributes& in, const Scope& scope);
  void contents(Object& object, pugi::xml_node node, const Scope& scope);
  void component(Object& object, const ComponentType& type, pugi::xml_node node, const Scope& scope);
  void readActions(Object& object, Actions& target, const std::string& text, const Scope& scope);
  void later(pugi::xml_node node, const Scope& scope, std::function<void()> step);
  Object* named(const Object& tree, const std::string& name);
  Object* findObject(const std::string& name, const Scope& scope);
  Component* findComponent(Object& from, const std::string& name, const Scope& scope);
  void fillStandIns(Object& tree, const std::string& panel);

  struct Step {
    std::shared_ptr<XmlFile> file;
    pugi::xml_node node;
    std::function<void()> run;
  };
  bool lenient_;
  std::map<std::string, std::shared_ptr<XmlFile>> parts_;  // each is read once, however often it stands in the scene
  std::deque<Step> steps_;
  std::vector<std::pair<Object*, std::string>> trees_;  // panels and templates, with the panel's name
  // The objects of each tree by name; none where a name stands for several.
  std::map<const Object*, std::unordered_map<std::string_view, Object*>> names_;
  std::vector<std::unique_ptr<Object>> templates_;
  std::vector<std::string> standIns_;
};
