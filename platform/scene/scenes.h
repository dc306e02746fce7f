// Which scene runs, and how one follows another. A scene is a folder under scenes/ with a scene.xml that lists its
// panels, one file for each screen.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/component.h"
#include "platform/object.h"

class XmlFile;

// The ground of one screen: always as high as the screen, whatever the camera sees. One of its units is 1/`units` of
// the screen's height, so that code can place rows in the panel's own units.
class Panel : public Component {
 public:
  float units = 1080;
  Vec2 shape;  // width and height of the screen that it is laid out for
};

struct PanelFile {
  std::string name;
  std::shared_ptr<XmlFile> file;
};

// A scene on its way. It waits at 0.9 until it may begin.
struct SceneLoad {
  std::string name;
  bool added = false;      // comes beside the running scene instead of replacing it
  bool mayBegin = true;
  bool atOnce = false;     // at the end of this frame
  float progress = 0;      // 1 once the scene runs
  std::function<std::vector<PanelFile>()> panels;  // waits for its files, which are read meanwhile
};

class Scenes {
 public:
  Scenes();
  ~Scenes();
  // Names are compared without regard to letter case.
  bool exists(std::string_view name) const;
  std::vector<std::string> names() const;
  bool isLoaded(std::string_view name) const;
  // The scene that runs; of several, the first.
  const std::string& current() const;

  // Replaces the running scene at the end of this frame; the caller's code goes on until then.
  void load(std::string_view name);
  // Begins when it is ready and its `mayBegin` says so.
  std::shared_ptr<SceneLoad> loadInBackground(std::string_view name, bool added = false);
  // Takes one of several running scenes away at the end of this frame; the last one stays.
  void unload(std::string_view name);
  // For tests and pictures: one panel alone, from "scene/panel", shown.
  void loadPanel(std::string_view path);
  // For tests: a scene of panels that are given as texts, each with its name.
  void loadTexts(const std::vector<std::pair<std::string, std::string>>& panels);

  // Where objects stand that are made at a place in the world; `elsewhere` while an Aside exists.
  Object& field();
  Ref<Object> elsewhere;
  // Panels follow the camera and the shape of the screen.
  void fitPanels();
  // An object that only `create` uses, by the name of its file under scenes/templates/; or none.
  Ref<Object> findTemplate(std::string_view path);

  // Controls that a component writes to and that no scene file gives it: "panel: component.member".
  std::vector<std::string> standIns() const;

  // Scene changes that are due; true when another scene began.
  bool run();
  bool busy() const { return !loads_.empty(); }
  // The running one is about to go: nobody may press anything there any more.
  bool leaving() const;

 private:
  struct Scene {
    std::string name;
    Ref<Object> root, field;
    std::vector<std::unique_ptr<Object>> templates;
    std::vector<std::string> standIns;
  };
  std::string properName(std::string_view name) const;
  void begin(const std::string& name, const std::vector<PanelFile>& panels, bool added, bool alone);

  std::vector<std::unique_ptr<Scene>> scenes_;
  std::map<std::string, std::vector<std::unique_ptr<Object>>, std::less<>> templates_;  // of files; its own is the last
  bool alone_ = false;  // only one panel runs, so what it refers to elsewhere reads as none
  std::vector<std::shared_ptr<SceneLoad>> loads_;
  std::vector<std::string> unloads_;
};
