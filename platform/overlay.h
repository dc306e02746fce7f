// Labels that are drawn for one frame, over the field and under the panels, in pixels of the screen from its upper left
// corner.
#pragma once

#include <string>
#include <vector>

#include "platform/geometry.h"

struct OverlayLabel {
  std::string text;
  Vec2 corner, size;
  Color color;
  float letters;  // their height
};

class Overlay {
 public:
  void label(std::string text, Vec2 corner, Vec2 size, Color color, float letters) {
    labels_.push_back({std::move(text), corner, size, color, letters});
  }
  const std::vector<OverlayLabel>& labels() const { return labels_; }
  void clear() { labels_.clear(); }

 private:
  std::vector<OverlayLabel> labels_;
};
