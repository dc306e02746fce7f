// Reads scenes/animations.xml: the sets of clips that animators play.
#include <algorithm>
#include <array>

#include "platform/animation.h"
#include "platform/content.h"
#include "platform/numbers.h"
#include "platform/scene/scene_error.h"

namespace {

class Reader {
 public:
  explicit Reader(const XmlFile& file) : file_(file) {}

  // Begins with the clips of the set that it is like. Its own take the place of those of the same name.
  AnimationSet set(pugi::xml_node node, AnimationSet set) const {
    check(node, "set", {"name", "like"});
    set.name = text(node, "name");
    for (const pugi::xml_node& child : elementsIn(node)) {
      AnimationClip own = clip(child);
      const auto same = std::ranges::find(set.clips, own.name, &AnimationClip::name);
      if (same == set.clips.end()) set.clips.push_back(std::move(own));
      else *same = std::move(own);
    }
    for (const AnimationClip& clip : set.clips) {
      if (!clip.next.empty() && !set.find(clip.next)) throw file_.error(node, "there is no clip \"" + clip.next + "\" in this set");
    }
    return set;
  }

 private:
  AnimationClip clip(pugi::xml_node node) const {
    check(node, "clip", {"name", "when", "length", "loop", "next"});
    AnimationClip clip;
    clip.name = text(node, "name");
    clip.length = number(node, "length", clip.length);
    clip.loop = std::string_view(node.attribute("loop").value()) == "yes";
    clip.next = node.attribute("next").value();
    if (const auto when = node.attribute("when")) condition(node, when.value(), clip);
    for (const pugi::xml_node& child : elementsIn(node)) {
      if (std::string_view(child.name()) == "event") {
        check(child, "event", {"at", "call", "with"});
        ClipEvent event{number(child, "at", 0), text(child, "call"), {}};
        if (const auto with = child.attribute("with")) event.argument = value(with.value());
        clip.events.push_back(std::move(event));
      } else {
        clip.tracks.push_back(track(child, clip));
      }
    }
    std::ranges::stable_sort(clip.events, {}, &ClipEvent::at);
    return clip;
  }

  // "state=1" waits for a whole number, "open=yes" for a yes or no.
  void condition(pugi::xml_node node, std::string_view text, AnimationClip& clip) const {
    const size_t sign = text.find('=');
    if (sign == std::string_view::npos) throw file_.error(node, "when: write \"parameter=value\"");
    clip.parameter = text.substr(0, sign);
    const std::string_view word = text.substr(sign + 1);
    clip.value = word == "yes" ? Argument(1.0f) : word == "no" ? Argument(0.0f) : value(std::string(word));
    if (std::holds_alternative<std::string>(clip.value)) {
      throw file_.error(node, "when: the value is a whole number, yes or no");
    }
  }

  ClipTrack track(pugi::xml_node node, const AnimationClip& clip) const {
    check(node, "track", {"of", "from", "to", "begin", "end"});
    static constexpr std::array<std::string_view, 7> names = {"x", "y", "width", "height", "size", "turn", "opacity"};
    const auto found = std::ranges::find(names, text(node, "of"));
    if (found == names.end()) throw file_.error(node, "of: x, y, width, height, size, turn or opacity");
    ClipTrack track;
    track.of = static_cast<ClipTrack::Of>(found - names.begin());
    track.from = number(node, "from", 0);
    track.to = number(node, "to", 0);
    track.begin = number(node, "begin", 0);
    track.end = number(node, "end", clip.length);
    return track;
  }

  void check(pugi::xml_node node, std::string_view name, std::vector<std::string_view> known) const {
    if (node.name() != name) throw file_.error(node, "a <" + std::string(name) + "> should stand here");
    for (const pugi::xml_attribute& attribute : node.attributes()) {
      if (std::ranges::find(known, std::string_view(attribute.name())) == known.end()) {
        throw file_.error(node, "<" + std::string(name) + "> has no \"" + attribute.name() + "\"");
      }
    }
  }
  std::string text(pugi::xml_node node, const char* name) const {
    const std::string value = node.attribute(name).value();
    if (value.empty()) throw file_.error(node, std::string("this needs ") + name + "=\"...\"");
    return value;
  }
  float number(pugi::xml_node node, const char* name, float missing) const {
    const std::string_view word = node.attribute(name).value();
    if (word.empty()) return missing;
    if (const auto value = contentNumber(word)) return *value;
    throw file_.error(node, "\"" + std::string(word) + "\" is not a number");
  }
  // A whole number where it is one, else a text.
  static Argument value(const std::string& word) {
    if (const auto whole = numberIn<int>(word)) return *whole;
    return word;
  }

  const XmlFile& file_;
};

}  // namespace

std::shared_ptr<const AnimationSet> Animations::find(std::string_view name) {
  if (!loaded_) {
    loaded_ = true;
    const XmlFile file("scenes/animations.xml");
    for (const pugi::xml_node& node : elementsIn(file.root())) {
      const auto like = find(node.attribute("like").value());
      if (node.attribute("like") && !like) throw file.error(node, "like: no set of this name stands above");
      auto set = std::make_shared<AnimationSet>(Reader(file).set(node, like ? *like : AnimationSet()));
      if (!sets_.emplace(set->name, set).second) throw file.error(node, "there is another set of this name");
    }
  }
  const auto found = sets_.find(name);
  return found == sets_.end() ? nullptr : found->second;
}
