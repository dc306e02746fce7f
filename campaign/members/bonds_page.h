// Beside whom a hero fights better: a page of his character panel.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/controls.h"

class BondLine : public Component {
 public:
  std::array<Ref<Image>, 2> faces;
  Ref<Text> partners, gain, about, state;
};

class BondsPage : public Component {
 public:
  void show(const std::string& hero);

  std::vector<Ref<BondLine>> lines;
  Ref<BondLine> line;
  Ref<Object> list;
  Ref<Text> headline, none;
};
