#include "battle/finds.h"

#include <algorithm>
#include <optional>
#include <sstream>
#include <string_view>
#include <vector>

#include "inventory/looks.h"
#include "platform/numbers.h"
#include "platform/object.h"
#include "platform/scene/markup.h"

namespace {

// What has become of a thing stands in brackets behind its name, now and then after a blank.
std::vector<std::string> thingsIn(const std::string& line) {
  std::vector<std::string> things;
  std::istringstream words(line);
  for (std::string word; words >> word;) {
    if (word.starts_with('(') && !things.empty()) {
      things.back() += word;
    } else {
      things.push_back(word);
    }
  }
  return things;
}

// How many there are; nothing where anything else stands behind the name, too.
std::optional<int> countOf(std::string_view thing) { return numberIn<int>(thing.substr(thing.find('*') + 1)); }

// Several heaps of one thing are told as one: each foe in a dungeon leaves some coins.
std::vector<std::string> heaped(const std::vector<std::string>& things) {
  std::vector<std::string> heaps;
  for (const std::string& thing : things) {
    const std::string name = thing.substr(0, thing.find('*') + 1);
    const auto like = std::ranges::find_if(
        heaps, [&](const std::string& heap) { return countOf(thing) && countOf(heap) && heap.starts_with(name); });
    if (like == heaps.end()) heaps.push_back(thing);
    else *like = name + std::to_string(saturatingAdd(*countOf(*like), *countOf(thing)));
  }
  return heaps;
}

}  // namespace

void Finds::show(const std::string& list) {
  float top = 0;
  const auto add = [&](const Ref<Object>& original, float x) {
    return create(original, object(), {x, top - original->size.y / 2});
  };
  bool below = false, taken = false;
  std::istringstream lines(list);
  for (std::string text; std::getline(lines, text);) {
    while (text.ends_with('\r')) text.pop_back();
    if (text.empty()) continue;
    const bool heading = text.starts_with('-');
    if (heading || !below) {
      add(line, 0)->get<Text>()->set(text);
      top -= line->size.y;
      below = heading;
      taken = text.find("被夺") != text.npos;
      continue;
    }
    const std::vector<std::string> things = heaped(thingsIn(text));
    for (size_t k = 0; k < things.size(); ++k) {
      const float aside = thing->size.x / 2;
      const Ref<Object> shown = add(thing, k % 2 == 0 ? -aside : aside);
      const std::string name = withoutMarkup(things[k]);
      shown->child("find-picture")->get<Image>()->picture = thingPicture(name.substr(0, name.find_first_of("*(")));
      shown->child("find-name")->get<Text>()->set(things[k]);
      if (taken) shown->opacity = 0.6f;
      if (k % 2 == 1 || k + 1 == things.size()) top -= thing->size.y;
    }
  }
}

COMPONENT(Finds, line, thing)
