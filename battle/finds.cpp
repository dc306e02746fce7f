#include "battle/finds.h"

#include <algorithm>
#include <optional>
#include <sstream>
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

// Several heaps of one thing are told as one: each foe in a dungeon leaves some coins.
std::vector<std::string> heaped(const std::vector<std::string>& things) {
  std::vector<std::string> names;  // up to the number, if nothing stands behind it
  std::vector<std::optional<int>> counts;
  for (const std::string& thing : things) {
    const size_t star = std::min(thing.find('*'), thing.size() - 1);
    const auto count = numberIn<int>(std::string_view(thing).substr(star + 1));
    const std::string name = count ? thing.substr(0, star + 1) : thing;
    const auto place = static_cast<size_t>(std::ranges::find(names, name) - names.begin());
    if (count && place < names.size()) {
      counts[place] = saturatingAdd(*counts[place], *count);
    } else {
      names.push_back(name);
      counts.push_back(count);
    }
  }
  for (size_t k = 0; k < names.size(); ++k)
    if (counts[k]) names[k] += std::to_string(*counts[k]);
  return names;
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
