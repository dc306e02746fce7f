#include "platform/scene/live_text.h"

#include "platform/controls.h"
#include "platform/game.h"
#include "platform/object.h"
#include "platform/store.h"

namespace {

// The save tells how the window begins; since then the player may have seen it change, or not yet.
std::string valueUnder(std::string_view key) {
  if (key == "window") return Game::current().display.fullScreen ? "screen" : "window";
  return store().asText(key);
}

// "KEY" or "KEY|value=word|word".
std::string valueOf(std::string_view words) {
  size_t mark = words.find('|');
  const std::string value = valueUnder(words.substr(0, mark));
  if (mark == std::string_view::npos) return value;
  while (true) {
    words.remove_prefix(mark + 1);
    mark = words.find('|');
    const std::string_view word = words.substr(0, mark);
    const size_t equals = word.find('=');
    if (equals == std::string_view::npos) return std::string(word);
    if (word.substr(0, equals) == value) return std::string(word.substr(equals + 1));
    if (mark == std::string_view::npos) return value;
  }
}

}  // namespace

std::string filledIn(std::string_view rest) {
  std::string text;
  for (size_t open; (open = rest.find('{')) != std::string_view::npos;) {
    const size_t close = std::min(rest.find('}', open), rest.size() - 1);
    text.append(rest.substr(0, open)).append(valueOf(rest.substr(open + 1, close - open - 1)));
    rest.remove_prefix(close + 1);
  }
  return text.append(rest);
}

void LiveText::onSaveChange() { sibling<Text>()->text = filledIn(pattern); }

COMPONENT(LiveText, pattern)
