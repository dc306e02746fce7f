// The theme: readable by name, and clear about mistakes.
#include "platform/scene/theme.h"

#include <gtest/gtest.h>

#include "platform/scene/scene_error.h"

namespace {

Theme read(const std::string& text) { return Theme::read(XmlFile(text, "sample.xml")); }

std::string faultOf(const std::string& text) {
  try {
    read(text);
    return "";
  } catch (const SceneError& fault) {
    return fault.what();
  }
}

}  // namespace

TEST(Theme, GivesNamedAndPlainValues) {
  const Theme theme = read(R"(<theme>
    <color name="gold" value="#e0b050"/>
    <length name="gap" value="16"/>
    <type name="body" size="34"/>
    <frame name="card" top="gold" bottom="#00000080" border="gold" border-width="gap" radius="4"/>
  </theme>)");
  EXPECT_EQ(theme.color("gold"), (Color{224, 176, 80, 255}));
  EXPECT_EQ(theme.color("#010203"), (Color{1, 2, 3, 255}));
  EXPECT_EQ(theme.type("body"), 34);
  EXPECT_EQ(theme.length("2.5"), 2.5f);
  EXPECT_EQ(theme.frame("card").borderWidth, 16);
  EXPECT_EQ(theme.frame("card").bottom.a, 128);
  EXPECT_THROW(theme.color("silverish"), std::invalid_argument);
  EXPECT_THROW(theme.frame("gold"), std::invalid_argument);
}

TEST(Theme, TellsWhereAMistakeIs) {
  EXPECT_EQ(faultOf("<theme>\n<color name=\"a\" value=\"#12\"/>\n</theme>"),
            "sample.xml, line 2: the theme has no colour \"#12\"");
  EXPECT_EQ(faultOf("<theme>\n\n<length name=\"a\"/></theme>"), "sample.xml, line 3: <length> needs value=\"...\"");
  EXPECT_EQ(faultOf("<theme><length name=\"a\" value=\"1\" colour=\"red\"/></theme>"),
            "sample.xml, line 1: <length> knows no colour");
  EXPECT_EQ(faultOf("<theme><length name=\"a\" value=\"1\"/>\n<length name=\"a\" value=\"1\"/></theme>"),
            "sample.xml, line 2: there are two of <length name=\"a\">");
  EXPECT_NO_THROW(Theme::load());
}
