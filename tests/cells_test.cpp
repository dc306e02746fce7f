// Rows that code makes from a template.
#include "store/cells.h"

#include <gtest/gtest.h>

#include "platform/controls.h"
#include "tests/player.h"

TEST(Cells, TakeThePlaceOfTheOldOnes) {
  Player player("senceB/stories");
  const Ref<Object> shelf = findObject("stories");
  auto price = std::make_unique<Object>("price");
  const Text& original = price->add<Text>();
  std::vector<Ref<Text>> prices;
  for (const int count : {5, 2, 0}) {
    rebuild(prices, Ref<Text>(original), shelf, count, Cells{2, {10, -10}, {50, -20}},
            [](Text& cell, int i) { cell.set(std::to_string(i * 100)); });
    player.game.frame();
    ASSERT_EQ(shelf->children().size(), static_cast<size_t>(count));
    if (count != 5) continue;
    EXPECT_TRUE(player.sees("400"));
    EXPECT_EQ(prices[3]->text, "300");
    EXPECT_EQ(prices[3]->object().place, (Vec2{60, -30}));
  }
}
