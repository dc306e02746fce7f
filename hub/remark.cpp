#include "hub/remark.h"

#include <utility>

#include "platform/object.h"

void remark(const Text& place, const std::string& words, std::function<bool()> cause) {
  const Ref<Remark> known = place.sibling<Remark>();
  (known ? *known : place.object().add<Remark>()).put(words, std::move(cause));
}

void Remark::put(const std::string& words, std::function<bool()> cause) {
  Text& text = *sibling<Text>();
  if (!stands()) {
    before_ = text.text;
    color_ = text.color;
  }
  text.set(words);
  words_ = words;
  cause_ = std::move(cause);
}

// Whoever has written something else there since knows better.
bool Remark::stands() const { return cause_ && sibling<Text>()->text == words_; }

void Remark::onFrame() {
  if (!cause_ || (stands() && cause_())) return;
  if (stands()) {
    sibling<Text>()->set(before_);
    sibling<Text>()->color = color_;
  }
  cause_ = nullptr;
}

COMPONENT(Remark)
