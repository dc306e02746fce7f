#include "platform/scene/scene_builder.h"

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <utility>

#include "platform/content.h"
#include "platform/game.h"
#include "platform/numbers.h"
#include "platform/scene/live_text.h"

namespace {

using members::number, members::yes;

std::string_view trimmed(std::string_view text) {
  const size_t begin = text.find_first_not_of(" \t\r\n");
  if (begin == std::string_view::npos) return {};
  return text.substr(begin, text.find_last_not_of(" \t\r\n") - begin + 1);
}

std::vector<std::string_view> split(std::string_view text, char mark) {
  std::vector<std::string_view> parts;
  while (true) {
    const size_t end = text.find(mark);
    parts.push_back(trimmed(text.substr(0, end)));
    if (end == std::string_view::npos) return parts;
    text.remove_prefix(end + 1);
  }
}

// The entries of a list: "star-0..4" stands for five.
std::vector<std::string> entries(std::string_view text) {
  std::vector<std::string> all;
  if (trimmed(text).empty()) return all;
  for (const std::string_view entry : split(text, ',')) {
    const size_t dots = entry.find("..");
    const std::string_view from = entry.substr(0, dots);
    const size_t digits = from.find_last_not_of("0123456789") + 1;
    const auto first = numberIn<int>(from.substr(digits));
    const auto last = dots == entry.npos ? std::nullopt : numberIn<int>(entry.substr(dots + 2));
    if (first && last && *first <= *last) {
      for (int k = *first; k <= *last; ++k) all.push_back(std::string(from.substr(0, digits)) + std::to_string(k));
    } else {
      all.emplace_back(entry);
    }
  }
  return all;
}

// A text as a reader means it: without the file's indentation, line by line.
std::string paragraph(std::string_view text) {
  std::string result;
  for (const std::string_view line : split(trimmed(text), '\n')) result.append(result.empty() ? "" : "\n").append(line);
  return result;
}

// All of an element's text, whether it stands there plainly or as it is (CDATA).
std::string textOf(pugi::xml_node node) {
  std::string text;
  for (const pugi::xml_node& part : node.children()) text += part.value();
  return paragraph(text);
}

std::runtime_error notASide(std::string_view word) {
  return std::runtime_error("\"" + std::string(word) + "\" is not left, right, top, bottom or middle");
}

std::vector<float> numbers(const std::string& text, size_t count) {
  std::vector<float> values;
  for (const std::string_view word : split(text, ' ')) {
    if (!word.empty()) values.push_back(number(word));
  }
  if (values.size() != count) throw std::runtime_error("\"" + text + "\" should be " + std::to_string(count) + " numbers");
  return values;
}

}  // namespace

// The attributes of one element. Each is taken once; what is left over means nothing and is told.
class SceneBuilder::Attributes {
 public:
  Attributes(pugi::xml_node node, const Scope& scope)
      : node_(node), scope_(scope), file_(*scope.file), left_(node.attributes_begin(), node.attributes_end()) {}

  // Runs `read` with the attribute's text, if it stands there; a mistake is told with its line.
  template <class Read>
  bool take(std::string_view name, Read&& read) {
    const auto found = std::ranges::find(left_, name, &pugi::xml_attribute::name);
    if (found == left_.end()) return false;
    const pugi::xml_attribute attribute = *found;
    left_.erase(found);
    const std::string text = filled(attribute.value(), scope_);
    if (text.empty() && *attribute.value()) return false;  // nothing was given for it
    try {
      read(text);
    } catch (const SceneError&) {
      throw;
    } catch (const std::exception& error) {
      throw file_.error(node_, "<" + std::string(node_.name()) + "> " + attribute.name() + ": " + error.what());
    }
    return true;
  }
  void finish() const {
    if (left_.empty()) return;
    throw file_.error(node_, "<" + std::string(node_.name()) + "> has no \"" + left_.front().name() + "\"");
  }

 private:
  pugi::xml_node node_;
  const Scope& scope_;
  const XmlFile& file_;
  std::vector<pugi::xml_attribute> left_;
};

class SceneBuilder::ScopeLinker : public Linker {
 public:
  ScopeLinker(SceneBuilder& builder, const Scope& scope) : builder_(builder), scope_(scope) {}

  Reference object(const std::string& name) override {
    return Reference(builder_.findObject(name, scope_));
  }
  Reference component(const std::string& name, std::string_view type) override {
    const Object* object = builder_.findObject(name, scope_);
    if (!object) return {};
    const ComponentType* wanted = ComponentType::find(type);
    if (!wanted) throw std::runtime_error("there is no component " + std::string(type));
    if (const Component* component = object->component(*wanted)) return Reference(component);
    if (type == "Text") {  // a button's text
      if (const Ref<Button> button = object->get<Button>(); button && button->label) return button->label;
    }
    throw std::runtime_error("\"" + name + "\" has no " + std::string(type));
  }
  Color color(const std::string& word) override { return Game::current().theme.color(word); }

 private:
  SceneBuilder& builder_;
  const Scope& scope_;
};

// The element of a control, and what several of them have in common.
struct SceneBuilder::Control : Attributes {
  Control(SceneBuilder& builder, Object& object, pugi::xml_node node, const Scope& scope)
      : Attributes(node, scope), builder(builder), object(object), node(node), scope(scope) {}

  SceneBuilder& builder;
  Object& object;
  const pugi::xml_node node;
  const Scope& scope;
  LayoutRule& rule = *object.layout;
  const Theme& theme = Game::current().theme;

  Length length(std::string_view name) const { return {theme.length(name) * scope.unit, 0, false}; }
  float font(std::string_view name) const { return theme.type(name) * scope.unit; }
  void font(float& size, const char* name = "font") {
    take(name, [&](const std::string& word) { size = theme.types.contains(word) ? font(word) : number(word); });
  }
  // These are called like the members that they set.
  void plain(Component& control, std::initializer_list<const char*> names) {
    ScopeLinker linker(builder, scope);
    for (const char* name : names)
      take(name, [&](const std::string& word) { control.type().member(name)->read(control, {&word, 1}, linker); });
  }
  template <class T>
  T& add(std::initializer_list<const char*> names) {
    T& control = object.add<T>();
    plain(control, names);
    return control;
  }
  Text& text(Object& holder, std::string_view type) {
    Text& text = holder.add<Text>();
    text.size = font(type);
    text.color = theme.color("text");
    font(text.size);
    return text;
  }
  // With a key of the save in braces, it follows the save.
  void caption(Text& text, const std::string& given) {
    text.text = given;
    const auto open = std::ranges::count(given, '{');
    if (open != std::ranges::count(given, '}')) throw scope.file->error(node, "a key of the save stands between { and }");
    if (open > 0) text.object().add<LiveText>().pattern = given;
  }
  void look(std::string& target) {
    take("look", [&](const std::string& word) {
      if (!word.empty()) theme.frame(word);
      target = word;
    });
  }
  void actions(const char* name, Actions& target) {
    take(name, [&](const std::string& text) {
      builder.later(node, scope, [&builder = builder, &object = object, &target, text, scope = scope] {
        builder.readActions(object, target, text, scope);
      });
    });
  }
};

// --- Files --------------------------------------------------------------------------------------------------------

Object& SceneBuilder::panel(std::shared_ptr<XmlFile> file, const std::string& name, Object& parent, Object& field) {
  Scope scope;
  scope.file = std::move(file);
  const pugi::xml_node root = scope.file->root();
  const bool onField = std::string_view(root.name()) == "field";
  if (!onField && std::string_view(root.name()) != "panel") {
    throw scope.file->error(root, "a panel's file begins with <panel> or <field>");
  }
  Object& object = (onField ? field : parent).addChild(std::make_unique<Object>(name));
  object.layout = std::make_unique<LayoutRule>();
  scope.panel = &object;
  scope.field = &field;
  Attributes in(root, scope);
  if (root.attribute("name")) throw scope.file->error(root, "a panel is named after its file");
  if (!onField) {
    auto& panel = object.add<Panel>();
    in.take("units", [&](const std::string& word) { panel.units = number(word); });
    scope.unit = panel.units / Theme::height;
  }
  objectAttributes(object, in, scope);
  in.finish();
  trees_.emplace_back(&object, name);
  contents(object, root, scope);
  if (onField) layOut(object);
  return object;
}

Object& SceneBuilder::templateFile(const std::string& file, const std::string& name) {
  Scope scope;
  scope.file = std::make_shared<XmlFile>(file);
  scope.startsTemplate = true;
  auto object = element(scope.file->root(), scope);
  Object& made = *object;
  trees_.emplace_back(&made, name);
  templates_.push_back(std::move(object));
  return made;
}

// --- Elements -----------------------------------------------------------------------------------------------------

std::unique_ptr<Object> SceneBuilder::element(pugi::xml_node node, const Scope& outer) {
  auto object = std::make_unique<Object>(filled(node.attribute("name").value(), outer));
  object->layout = std::make_unique<LayoutRule>();
  object->layout->width.rest = object->layout->height.rest = true;
  Scope scope = outer;
  if (scope.startsTemplate) {
    scope.inner = object.get();
    scope.startsTemplate = false;
  }
  const auto control = controls.find(node.name());
  if (control == controls.end()) {
    if (auto made = part(node, outer)) return made;
    throw outer.file->error(node, "there is no element <" + std::string(node.name()) +
                                      ">, and no component has this name");
  }
  Control in(*this, *object, node, scope);
  control->second(in);
  objectAttributes(*object, in, scope);  // may give it another size than such a control has
  in.finish();
  contents(*object, node, scope);
  return object;
}

// What stands in scenes/parts/ under this element's name, with the element's attributes in it; or none.
std::unique_ptr<Object> SceneBuilder::part(pugi::xml_node node, const Scope& scope) {
  std::shared_ptr<XmlFile>& file = parts_[node.name()];
  if (!file) {
    const std::string name = "scenes/parts/" + std::string(node.name()) + ".xml";
    if (!std::filesystem::exists(contentFile(name))) return nullptr;
    file = std::make_shared<XmlFile>(name);
  }
  Scope inner = scope;
  inner.file = file;
  inner.given = std::make_shared<Given>();
  inner.given->depth = scope.given ? scope.given->depth + 1 : 1;
  if (inner.given->depth > 9) throw scope.file->error(node, "parts stand in one another without end");
  for (const pugi::xml_attribute& attribute : node.attributes())
    inner.given->texts[attribute.name()] = {filled(attribute.value(), scope), false};
  auto object = element(inner.file->root(), inner);
  for (const auto& [name, text] : inner.given->texts)
    if (!text.second) throw scope.file->error(node, "<" + std::string(node.name()) + "> has no \"" + name + "\"");
  return object;
}

// Puts what was given in the place of each $name.
std::string SceneBuilder::filled(std::string text, const Scope& scope) {
  if (!scope.given) return text;
  for (size_t at = 0; (at = text.find('$', at)) != std::string::npos;) {
    size_t end = at + 1;
    while (end < text.size() && std::isalpha(static_cast<unsigned char>(text[end]))) ++end;
    const auto found = scope.given->texts.find(std::string_view(text).substr(at + 1, end - at - 1));
    std::string value;
    if (found != scope.given->texts.end()) {
      found->second.second = true;
      value = found->second.first;
    }
    text.replace(at, end - at, value);
    at += value.size();
  }
  return text;
}

void SceneBuilder::objectAttributes(Object& object, Attributes& in, const Scope& scope) {
  LayoutRule& rule = *object.layout;
  const Theme& theme = Game::current().theme;
  // A length in the panel's units, a part, the rest, or a length of the theme by name.
  const auto length = [&](std::string_view word) {
    if (const auto plain = Length::parse(word)) return *plain;
    return Length{theme.length(word) * scope.unit, 0, false};
  };
  const auto units = [&](std::string_view word) {
    const Length plain = length(word);
    if (plain.rest || plain.share != 0) throw std::runtime_error("\"" + std::string(word) + "\" is not a plain length");
    return plain.units;
  };
  const auto pair = [](const std::string& text) {
    const std::string_view words = trimmed(text);
    const size_t gap = words.find(' ');
    const std::string_view first = words.substr(0, gap);
    const std::string_view second = gap == words.npos ? first : trimmed(words.substr(gap));
    if (first.empty() || second.find(' ') != words.npos) {
      throw std::runtime_error("\"" + text + "\" should be one or two lengths");
    }
    return std::pair(first, second);
  };

  in.take("name", [](const std::string&) {});
  in.take("size", [&](const std::string& text) {
    const auto [width, height] = pair(text);
    rule.width = length(width);
    rule.height = length(height);
  });
  in.take("anchor", [&](const std::string& text) {
    rule.anchored = true;
    for (const std::string_view word : split(text, ' ')) {
      if (word == "left") rule.anchor.x = -1;
      else if (word == "right") rule.anchor.x = 1;
      else if (word == "bottom") rule.anchor.y = -1;
      else if (word == "top") rule.anchor.y = 1;
      else if (word != "middle") throw notASide(word);
    }
  });
  in.take("at", [&](const std::string& text) {
    const auto [x, y] = pair(text);
    rule.at = {units(x), units(y)};
  });
  in.take("tag", [&](const std::string& word) { object.setTag(word); });
  in.take("layer", [&](const std::string& word) { object.layer = whole(number(word)); });
  in.take("order", [&](const std::string& word) { object.order = whole(number(word)); });
  in.take("shown", [&](const std::string& word) { object.show(yes(word)); });
  in.take("mirrored", [&](const std::string& word) { object.mirrored = yes(word); });
  in.take("opacity", [&](const std::string& word) { object.opacity = number(word); });
  in.take("turn", [&](const std::string& word) { object.turn = number(word); });
  in.take("scale", [&](const std::string& word) { object.scale = {number(word), number(word)}; });
  in.take("pack", [&](const std::string& word) {
    if (word == "start") rule.pack = LayoutRule::Pack::start;
    else if (word == "middle") rule.pack = LayoutRule::Pack::middle;
    else if (word == "end") rule.pack = LayoutRule::Pack::end;
    else if (word == "spread") rule.pack = LayoutRule::Pack::spread;
    else throw std::runtime_error("\"" + word + "\" is not start, middle, end or spread");
  });
  in.take("gap", [&](const std::string& word) { rule.gap = units(word); });
  in.take("padding", [&](const std::string& text) {
    const auto [x, y] = pair(text);
    rule.padding = {units(x), units(y)};
  });
  in.take("columns", [&](const std::string& word) { rule.columns = std::max(1, whole(number(word))); });
  in.take("clips", [&](const std::string& word) {
    auto clips = Game::current().animations.find(word);
    if (!clips) throw std::runtime_error("there are no clips \"" + word + "\" in scenes/animations.xml");
    object.add<Animator>().setClips(std::move(clips));
  });
}

// How each control reads its element, by the element's name.
const std::unordered_map<std::string_view, void (*)(SceneBuilder::Control&)> SceneBuilder::controls = {
    {"object", [](Control&) {}},
    {"row", [](Control& in) { in.rule.flow = LayoutRule::Flow::row; }},
    {"column", [](Control& in) { in.rule.flow = LayoutRule::Flow::column; }},
    {"grid", [](Control& in) { in.rule.flow = LayoutRule::Flow::grid; }},
    {"frame", [](Control& in) { in.look(in.add<Frame>({"tint"}).look); }},
    {"image", [](Control& in) { in.add<Image>({"picture", "tint", "whole"}); }},
    {"scroll", [](Control& in) { in.add<ScrollView>({"sideways"}); }},
    {"bar", [](Control& in) {
      in.rule.height = in.length("bar");
      in.look(in.add<Bar>({"color", "value"}).look);
    }},
    {"text", [](Control& in) {
      auto& text = in.text(in.object, "body");
      in.caption(text, filled(textOf(in.node), in.scope));
      in.font(text.label, "label");
      in.plain(text, {"color", "outline", "wrap", "shrink"});
      in.take("align", [&](const std::string& words) {
        for (const std::string_view word : split(words, ' ')) {
          if (word == "left") text.across = Align::start;
          else if (word == "right") text.across = Align::end;
          else if (word == "top") text.down = Align::start;
          else if (word == "bottom") text.down = Align::end;
          else if (word != "middle") throw notASide(word);
        }
      });
      in.rule.height = {text.size * 1.5f, 0, false};
    }},
    {"button", [](Control& in) {
      auto& button = in.add<Button>({"interactable", "twice"});
      in.look(button.look);
      if (!button.look.empty()) in.rule.height = in.length("button");
      in.rule.padding = {8 * in.scope.unit, 4 * in.scope.unit};
      in.actions("press", button.actions);
      Object& label = in.object.addChild(std::make_unique<Object>(""));
      label.layout = std::make_unique<LayoutRule>();
      label.layout->width.rest = label.layout->height.rest = label.layout->anchored = true;
      auto& text = in.text(label, "button");
      in.take("text", [&](const std::string& word) { in.caption(text, word); });
      button.label = text;
    }},
    {"slider", [](Control& in) {
      auto& slider = in.add<Slider>({"interactable"});
      in.rule.height = {48 * in.scope.unit, 0, false};
      // The value comes last: the others say how it is held.
      in.take("range", [&](const std::string& word) {
        const auto ends = numbers(word, 2);
        slider.setRange(ends[0], ends[1]);
      });
      in.take("whole", [&](const std::string& word) { slider.wholeNumbers = yes(word); });
      in.take("value", [&](const std::string& word) { slider.setValue(number(word)); });
      in.actions("change", slider.actions);
    }},
    {"input", [](Control& in) {
      auto& input = in.add<InputField>({"text", "hint", "limit", "interactable"});
      in.rule.height = in.length("button");
      input.size = in.font("body");
      in.font(input.size);
      in.actions("change", input.changed);
      in.actions("done", input.done);
    }},
    {"camera", [](Control& in) {
      auto& camera = in.add<Camera>({});
      in.take("sees", [&](const std::string& word) { camera.size = number(word); });
    }},
    {"sound", [](Control& in) {
      auto& sound = in.add<SoundSource>({"clip", "loop", "volume"});
      in.take("plays", [&](const std::string& word) { sound.playsAtStart = yes(word); });
    }},
};

void SceneBuilder::contents(Object& object, pugi::xml_node node, const Scope& scope) {
  for (const pugi::xml_node& child : node.children()) {
    if (child.type() != pugi::node_element) {
      const std::string_view words = child.value();
      if (std::string_view(node.name()) != "text" && !trimmed(words).empty()) {
        const size_t begin = words.find_first_not_of(" \t\r\n");
        throw scope.file->error(child.offset_debug() + static_cast<ptrdiff_t>(begin), "a text stands in a <text> element");
      }
      continue;
    }
    if (std::string_view(child.name()) == "templates") {
      for (const pugi::xml_node& made : elementsIn(child)) {
        Scope inner = scope;
        inner.startsTemplate = true;
        templates_.push_back(element(made, inner));
        if (templates_.back()->name().empty()) throw scope.file->error(made, "a template needs a name");
        trees_.emplace_back(templates_.back().get(), scope.panel ? scope.panel->name() : "template");
      }
    } else if (const ComponentType* type = ComponentType::find(child.name())) {
      component(object, *type, child, scope);
    } else if (std::string_view(child.name()) == "camera" && !scope.inner && scope.panel && scope.panel->get<Panel>()) {
      // Panels follow the camera, so it never stands on one.
      Object& camera = scope.field->addChild(element(child, scope));
      camera.place = std::exchange(camera.layout, nullptr)->at;
      trees_.emplace_back(&camera, scope.panel->name());
    } else {
      object.addChild(element(child, scope));
    }
  }
}

void SceneBuilder::component(Object& object, const ComponentType& type, pugi::xml_node node, const Scope& scope) {
  Component& component = object.add(type);
  const auto set = [&](std::string_view name, std::vector<std::string> words, pugi::xml_node where) {
    const Member* member = type.member(name);
    if (!member || !member->read) {
      throw scope.file->error(where, std::string(type.name) + " has no \"" + std::string(name) + "\" that a scene can set");
    }
    later(where, scope, [this, &component, member, words = std::move(words), scope] {
      ScopeLinker linker(*this, scope);
      member->read(component, words, linker);
    });
  };
  for (const pugi::xml_attribute& attribute : node.attributes()) {
    const Member* member = type.member(attribute.name());
    const std::string text = filled(attribute.value(), scope);
    if (text.empty() && *attribute.value()) continue;  // nothing was given for it
    set(attribute.name(), member && member->list ? entries(text) : std::vector{text}, node);
  }
  // Longer lists stand inside, one element for each entry.
  std::vector<std::pair<std::string, std::vector<std::string>>> lists;
  for (const pugi::xml_node& child : elementsIn(node)) {
    if (lists.empty() || lists.back().first != child.name()) lists.emplace_back(child.name(), std::vector<std::string>());
    lists.back().second.push_back(filled(textOf(child), scope));
  }
  for (auto& [name, words] : lists) set(name, std::move(words), node.child(name.c_str()));
}

// --- Meaning ------------------------------------------------------------------------------------------------------

void SceneBuilder::later(pugi::xml_node node, const Scope& scope, std::function<void()> run) {
  steps_.push_back({scope.file, node, std::move(run)});
}

Object* SceneBuilder::named(const Object& tree, const std::string& name) {
  auto& names = names_[&tree];
  if (names.empty()) {
    const auto list = [&names](const Object& object, const auto& self) -> void {
      if (!object.name().empty()) {
        const auto [entry, isNew] = names.emplace(object.name(), const_cast<Object*>(&object));
        if (!isNew) entry->second = nullptr;
      }
      for (const auto& child : object.children()) self(*child, self);
    };
    list(tree, list);
  }
  const auto found = name.empty() ? names.end() : names.find(name);
  if (found == names.end()) return nullptr;
  if (!found->second) throw std::runtime_error("there are several objects \"" + name + "\" here");
  return found->second;
}

Object* SceneBuilder::findObject(const std::string& name, const Scope& scope) {
  for (const Object* tree : {scope.inner, scope.panel}) {
    if (Object* object = tree ? named(*tree, name) : nullptr) return object;
  }
  // What stands apart from its panel: templates and cameras.
  for (const auto& [tree, panel] : trees_) {
    if (scope.panel && panel == scope.panel->name() && tree->name() == name) return tree;
  }
  // Another panel as a whole, then what stands on one of them.
  for (const auto& [tree, panel] : trees_) {
    if (panel == name && tree->name() == name) return tree;
  }
  const size_t slash = name.find('/');
  const std::string panelName = name.substr(0, slash), inner = name.substr(slash + 1);
  Object* other = nullptr;
  for (const auto& [tree, panel] : trees_) {
    if (slash != std::string::npos && panel != panelName) continue;
    Object* object = tree->parent() ? named(*tree, inner) : tree->name() == inner ? tree : nullptr;
    if (!object) continue;
    if (other) throw std::runtime_error("there are several objects \"" + name + "\" in this scene: write \"PANEL/" + name + "\"");
    other = object;
  }
  if (other) return other;
  Game& game = Game::current();
  if (const Ref<Object> object = game.world.named(name)) return object.get();  // of a scene that runs already
  if (const Ref<Object> object = game.scenes.findTemplate(name)) return object.get();
  if (lenient_) return nullptr;
  throw std::runtime_error("there is no object \"" + name + "\"");
}

Component* SceneBuilder::findComponent(Object& from, const std::string& name, const Scope& scope) {
  const size_t slash = name.rfind('/');
  const std::string typeName = slash == std::string::npos ? name : name.substr(slash + 1);
  const ComponentType* type = ComponentType::find(typeName);
  if (!type) throw std::runtime_error("there is no component \"" + typeName + "\"");
  if (slash != std::string::npos) {
    const Object* object = findObject(name.substr(0, slash), scope);
    Component* component = object ? object->component(*type) : nullptr;
    if (object && !component) throw std::runtime_error("\"" + object->name() + "\" has no " + typeName);
    return component;
  }
  for (const Object* at = &from; at; at = at->parent()) {
    if (Component* component = at->component(*type)) return component;
  }
  const auto within = [type](const Object& tree, const auto& self) -> Component* {
    if (Component* component = tree.component(*type)) return component;
    for (const auto& child : tree.children()) {
      if (Component* component = self(*child, self)) return component;
    }
    return nullptr;
  };
  for (const Object* tree : {scope.inner, scope.panel}) {
    if (Component* component = tree ? within(*tree, within) : nullptr) return component;
  }
  const auto& all = Game::current().world.ofType(*type);
  if (!all.empty()) return all.front();
  if (lenient_) return nullptr;
  throw std::runtime_error("no object of this scene has a " + typeName);
}

// "sence0.NewGameA; hub/sceneB.open(3); show menu; hide title"
void SceneBuilder::readActions(Object& object, Actions& target, const std::string& text, const Scope& scope) {
  for (const std::string_view part : split(text, ';')) {
    if (part.empty()) continue;
    const std::string step(part);
    Action action;
    action.source = step;
    if (step.starts_with("show ") || step.starts_with("hide ")) {
      action.kind = step.starts_with("show ") ? Action::Kind::show : Action::Kind::hide;
      action.object = findObject(std::string(trimmed(part.substr(5))), scope);
      target.list.push_back(std::move(action));
      continue;
    }
    std::string call = step;
    std::optional<std::string> argument;
    if (const size_t open = call.find('('); open != std::string::npos) {
      if (call.back() != ')') throw std::runtime_error("\"" + step + "\" lacks its closing parenthesis");
      argument = call.substr(open + 1, call.size() - open - 2);
      call.resize(open);
    }
    const size_t dot = call.rfind('.');
    if (dot == std::string::npos) {
      throw std::runtime_error("\"" + step + "\" is not \"show NAME\", \"hide NAME\" or \"Component.operation\"");
    }
    action.operation = call.substr(dot + 1);
    Component* component = findComponent(object, call.substr(0, dot), scope);
    if (!component) {  // on another panel
      target.list.push_back(std::move(action));
      continue;
    }
    action.component = *component;
    const Member* member = component->type().member(action.operation);
    if (!member || !member->call) {
      throw std::runtime_error(std::string(component->type().name) + " has no operation \"" + action.operation + "\"");
    }
    if (argument) {
      switch (member->takes) {
        case Takes::nothing: throw std::runtime_error("\"" + call + "\" takes no argument");
        case Takes::wholeNumber: action.argument = whole(number(*argument)); break;
        case Takes::number: action.argument = number(*argument); break;
        case Takes::text: action.argument = *argument; break;
      }
    }
    target.list.push_back(std::move(action));
  }
}

void SceneBuilder::fillStandIns(Object& tree, const std::string& panel) {
  const size_t given = tree.children().size();
  for (size_t i = 0; i < tree.components().size(); ++i) {
    Component& component = *tree.components()[i];
    for (const Member& member : component.type().members) {
      if (!member.standIns) continue;
      member.standIns(component, [&](std::string_view type) {
        if (!panel.empty()) {
          standIns_.push_back(panel + ": " + std::string(component.type().name) + "." + std::string(member.name));
        }
        auto object = std::make_unique<Object>("");
        object->hide();
        const Reference control(&object->add(*ComponentType::find(type)));
        tree.addChild(std::move(object));
        return control;
      });
    }
  }
  // Those just made need what stands on them (a button its text), but nobody misses that in a scene.
  for (size_t i = 0; i < tree.children().size(); ++i) fillStandIns(*tree.children()[i], i < given ? panel : "");
}

void SceneBuilder::link() {
  for (const Step& step : steps_) {
    try {
      step.run();
    } catch (const SceneError&) {
      throw;
    } catch (const std::exception& error) {
      throw step.file->error(step.node, error.what());
    }
  }
  steps_.clear();
  for (const auto& [tree, panel] : trees_) {
    fillStandIns(*tree, panel);
    if (!tree->parent()) layOut(Object(""), *tree);  // a template: its size can be read before copies are made
  }
}
