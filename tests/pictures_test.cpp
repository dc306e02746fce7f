// Pictures by path: files first, then what makers say, else none.
#include "platform/pictures/pictures.h"

#include <gtest/gtest.h>

#include "platform/pictures/picture_file.h"
#include "tests/own_content.h"

namespace {

class PicturesTest : public testing::Test {
 protected:
  PicturesTest() {
    for (const char* file : {"Portraits/Wolf.PNG", "Portraits/notes.txt", "portraits/wolf.png"})
      content_.write(std::string("assets/") + file, "x");
  }

  const OwnContent content_;
  Pictures pictures_;
};

}  // namespace

TEST_F(PicturesTest, FindsFilesWithoutRegardToCase) {
  const Picture wolf = pictures_.find("PORTRAITS/wolf");
  ASSERT_TRUE(wolf);
  EXPECT_EQ(wolf, pictures_.find("portraits/WOLF"));
  EXPECT_EQ(wolf.source()->file, content_.folder / "assets/Portraits/Wolf.PNG")
      << "of two files the first in order counts";
  EXPECT_FALSE(pictures_.find("portraits/notes"));
  EXPECT_FALSE(pictures_.find(""));
}

TEST_F(PicturesTest, AsksMakersForWhatHasNoFile) {
  static bool recordExists;  // makers stay
  recordExists = false;
  Pictures::addMaker([](std::string_view path) -> std::optional<Emblem> {
    if (!recordExists || !path.starts_with("portraits/")) return std::nullopt;
    return emblemOf("portrait", {path.substr(10)});
  });
  EXPECT_FALSE(pictures_.find("portraits/fox"));
  recordExists = true;
  const Picture fox = pictures_.find("portraits/fox");
  ASSERT_TRUE(fox) << "a path that named nothing before may name something later";
  EXPECT_EQ(fox.source()->emblem.sign, "f");
  EXPECT_FALSE(pictures_.find("portraits/wolf").source()->file.empty()) << "a file comes before any maker";
  EXPECT_EQ(pictures_.find("items/none", "portraits/fox"), fox);
  EXPECT_FALSE(pictures_.find("items/none"));
  recordExists = false;  // for whichever test comes next
}

TEST_F(PicturesTest, OrdersFromThePainter) {
  const Emblem scene = pictures_.find("paint:scene/dark gate").source()->emblem;
  EXPECT_EQ(scene.kind + "|" + scene.shape + "|" + scene.sign, "scene|dark gate|");
  const Emblem sword = pictures_.find("paint:item/sword #aabbcc #ddeeff 剑").source()->emblem;
  EXPECT_EQ(sword.kind + "|" + sword.shape + "|" + sword.sign, "item|sword|剑");
  EXPECT_EQ(sword.accent, (Color{0xdd, 0xee, 0xff, 255}));
}

// A row of black, two of grey and one of white, a pixel each: 16 bits, interlaced.
TEST(PictureFile, KeepsItsRowsInOrder) {
  constexpr char file[] =
      "\211PNG\15\12\32\12\0\0\0\15IHDR\0\0\0\1\0\0\0\4\20\0\0\0\1M$\3463\0\0\0\24"
      "IDATx\332c```X\265\212!4\224\341\377\177\0\17\374\3\375\363\360\1\347\0\0\0\0IEND\256B`\202";
  const Bitmap picture = decodePicture({file, sizeof file - 1}, 4);
  ASSERT_EQ(picture.height(), 4);
  for (int y = 0; y < 4; ++y) EXPECT_EQ(picture.at(0, y).r, 85 * y);
}
