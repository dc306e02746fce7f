#include "platform/scene/scenes.h"

#include <algorithm>
#include <filesystem>
#include <future>

#include "platform/content.h"
#include "platform/game.h"
#include "platform/numbers.h"
#include "platform/scene/layout.h"
#include "platform/log.h"
#include "platform/scene/scene_builder.h"

namespace {

bool sameName(std::string_view a, std::string_view b) {
  return std::ranges::equal(a, b, [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); });
}

// The panels that a scene lists, or one of them.
std::vector<PanelFile> readPanels(const std::string& scene, std::string_view onlyPanel) {
  const std::string folder = "scenes/" + scene + "/";
  const XmlFile file(folder + "scene.xml");
  if (std::string_view(file.root().name()) != "scene") throw file.error(file.root(), "the file has to begin with <scene>");
  std::vector<PanelFile> panels;
  for (const pugi::xml_node& entry : elementsIn(file.root())) {
    const std::string panel = entry.attribute("file").value();
    if (std::string_view(entry.name()) != "panel" || !panel.ends_with(".xml")) {
      throw file.error(entry, "a scene lists its panels: <panel file=\"NAME.xml\"/>");
    }
    const std::string panelName = panel.substr(0, panel.size() - 4);
    if (onlyPanel.empty() || panelName == onlyPanel) panels.push_back({panelName, std::make_shared<XmlFile>(folder + panel)});
  }
  if (panels.empty()) throw file.error(file.root(), "there is no panel " + std::string(onlyPanel));
  return panels;
}

}  // namespace

Scenes::Scenes() = default;
Scenes::~Scenes() = default;

// --- Which scenes there are ---------------------------------------------------------------------------------------

std::vector<std::string> Scenes::names() const {
  std::vector<std::string> names;
  for (const auto& entry : std::filesystem::directory_iterator(contentFile("scenes"))) {
    if (std::filesystem::exists(entry.path() / "scene.xml")) names.push_back(entry.path().filename().string());
  }
  std::ranges::sort(names);
  return names;
}

std::string Scenes::properName(std::string_view name) const {
  for (std::string& known : names()) {
    if (sameName(known, name)) return std::move(known);
  }
  return {};
}

bool Scenes::exists(std::string_view name) const { return !properName(name).empty(); }

bool Scenes::isLoaded(std::string_view name) const {
  return std::ranges::any_of(scenes_, [name](const auto& scene) { return sameName(scene->name, name); });
}

const std::string& Scenes::current() const {
  static const std::string none;
  return scenes_.empty() ? none : scenes_.front()->name;
}

Object& Scenes::field() {
  if (elsewhere) return *elsewhere;
  return scenes_.empty() ? Game::current().world.root() : *scenes_.front()->field;
}

// --- Changing -----------------------------------------------------------------------------------------------------

void Scenes::load(std::string_view name) {
  const auto load = loadInBackground(name);
  load->atOnce = true;
}

std::shared_ptr<SceneLoad> Scenes::loadInBackground(std::string_view name, bool added) {
  auto load = std::make_shared<SceneLoad>();
  load->name = properName(name);
  load->added = added;
  if (load->name.empty()) {
    diary::error("there is no scene \"" + std::string(name) + "\"");
    return load;  // never gets anywhere
  }
  load->panels = [files = std::async(std::launch::async, readPanels, load->name, "").share()] { return files.get(); };
  loads_.push_back(load);
  return load;
}

bool Scenes::leaving() const {
  return std::ranges::any_of(loads_, [](const auto& load) { return load->mayBegin && !load->added; });
}

void Scenes::unload(std::string_view name) { unloads_.emplace_back(name); }

bool Scenes::run() {
  for (const std::string& name : std::exchange(unloads_, {})) {
    const auto found = std::ranges::find_if(scenes_, [&](const auto& scene) { return sameName(scene->name, name); });
    if (found == scenes_.end() || scenes_.size() < 2) continue;
    Game::current().world.leave(*(*found)->root);
    scenes_.erase(found);
  }
  std::shared_ptr<SceneLoad> ready;
  for (const auto& load : loads_) {
    const bool prepared = load->atOnce || load->progress >= 0.9f;  // a background load takes a frame to get there
    load->progress = std::max(load->progress, 0.9f);
    if (prepared && load->mayBegin) ready = load;  // of several, the last one wins
  }
  if (!ready) return false;
  if (ready->added) {
    std::erase(loads_, ready);
  } else {
    loads_.clear();
  }
  begin(ready->name, ready->panels(), ready->added, false);
  ready->progress = 1;
  return true;
}

void Scenes::loadPanel(std::string_view path) {
  const size_t slash = path.find('/');
  const std::string name = properName(path.substr(0, slash));
  if (name.empty()) throw std::runtime_error("there is no scene \"" + std::string(path.substr(0, slash)) + "\"");
  const std::string_view panel = slash == std::string_view::npos ? std::string_view() : path.substr(slash + 1);
  begin(name, readPanels(name, panel), false, !panel.empty());
}

void Scenes::loadTexts(const std::vector<std::pair<std::string, std::string>>& texts) {
  std::vector<PanelFile> panels;
  for (const auto& [name, text] : texts) panels.push_back({name, std::make_shared<XmlFile>(text, name)});
  begin("texts", panels, false, false);
}

void Scenes::begin(const std::string& name, const std::vector<PanelFile>& panels, bool added, bool alone) {
  Game& game = Game::current();
  auto scene = std::make_unique<Scene>();
  scene->name = name;
  auto root = std::make_unique<Object>(scene->name);
  scene->field = root->addChild(std::make_unique<Object>("field"));
  SceneBuilder builder(alone);
  for (const auto& [panelName, file] : panels) {
    Object& panel = builder.panel(file, panelName, *root, *scene->field);
    if (alone) panel.show();
  }

  if (!added) {
    for (const auto& old : scenes_) {
      if (old->root) game.world.leave(*old->root);
    }
    // What the old templates refer to goes at the end of this frame; they themselves can go now.
    scenes_.clear();
    templates_.clear();
    alone_ = alone;
  }
  Object& tree = game.world.root().addChild(std::move(root));
  scene->root = tree;
  Scene& running = *scenes_.emplace_back(std::move(scene));
  game.world.enter(tree);
  running.templates = builder.takeTemplates();
  builder.link();
  running.standIns = builder.standIns();
  fitPanels();
  game.world.create(tree);
}

Ref<Object> Scenes::findTemplate(std::string_view path) {
  for (const auto& scene : scenes_) {
    for (const auto& made : scene->templates) {
      if (made->name() == path) return *made;
    }
  }
  if (const auto found = templates_.find(path); found != templates_.end()) return *found->second.back();
  const std::string file = "scenes/templates/" + std::string(path) + ".xml";
  if (path.empty() || path.find("..") != std::string_view::npos || !std::filesystem::exists(contentFile(file))) return {};
  SceneBuilder builder(alone_ || scenes_.empty());
  Object& made = builder.templateFile(file, std::string(path));
  templates_[std::string(path)] = builder.takeTemplates();  // before the links, which may lead back here
  builder.link();
  return made;
}

std::vector<std::string> Scenes::standIns() const {
  std::vector<std::string> all;
  for (const auto& scene : scenes_) all.insert(all.end(), scene->standIns.begin(), scene->standIns.end());
  return all;
}

// --- Panels -------------------------------------------------------------------------------------------------------

void Scenes::fitPanels() {
  const Game& game = Game::current();
  const View view = game.view();
  for (Component* component : game.world.ofType(typeOf<Panel>())) {
    auto& panel = static_cast<Panel&>(*component);
    Object& object = panel.object();
    const float pixels = ratio(pageHeight(view.screenSize), panel.units), scale = pixels / view.scale;
    object.scale = {scale, scale};
    object.setWorldPlace(view.middle);
    if (panel.shape == view.screenSize) continue;
    panel.shape = view.screenSize;
    object.size = {ratio(view.screenSize.x, pixels), ratio(view.screenSize.y, pixels)};
    layOut(object);
  }
}

COMPONENT(Panel, units)
