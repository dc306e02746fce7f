#include "hub/remark.h"

#include <utility>

#include "platform/controls.h"
#include "platform/object.h"

namespace {

// Stands beside a text that has had one.
class Remark : public Component {
 public:
  void put(const std::string& words, std::function<bool()> cause) {
    Text& text = *sibling<Text>();
    if (!stands()) {
      before_ = text.text;
      color_ = text.color;
    }
    text.set(words);
    words_ = words;
    cause_ = std::move(cause);
  }

  void onFrame() override {
    if (!cause_ || (stands() && cause_())) return;
    if (stands()) {
      sibling<Text>()->set(before_);
      sibling<Text>()->color = color_;
    }
    cause_ = nullptr;
  }

 private:
  // Whoever has written something else there since knows better.
  bool stands() const { return cause_ && sibling<Text>()->text == words_; }

  std::string words_, before_;
  Color color_;  // of what stood there before
  std::function<bool()> cause_;
};
COMPONENT(Remark)

}  // namespace

void remark(const Text& place, const std::string& words, std::function<bool()> cause) {
  const Ref<Remark> known = place.sibling<Remark>();
  (known ? *known : place.object().add<Remark>()).put(words, std::move(cause));
}
