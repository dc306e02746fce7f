// The painter: its tools, its text files, and whether everything in the game has a picture of its own.
#include "platform/pictures/painter.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <numeric>
#include <optional>
#include <set>

#include "combat/unit/statuses.h"
#include "data/tables.h"
#include "platform/pictures/looks.h"
#include "platform/pictures/shapes.h"

namespace {

int alphaSum(const Bitmap& picture) {
  int sum = 0;
  for (const Color c : picture.pixels()) sum += c.a;
  return sum;
}

// The text of a record's field, "" when it has none.
std::string field(const Table& table, std::string_view tag, std::string_view column) {
  for (const Table::Entry& entry : table.entries()) {
    if (entry.tag == tag && entry.column == column && entry.value) return std::get<std::string>(*entry.value);
  }
  return "";
}

// True when the painter knows the thing and does not fall back to its sign on a shield.
bool painted(const Emblem& emblem) {
  Emblem unknown = emblem;
  unknown.kind = "something else";
  return paint(emblem, 40, 40).pixels() != paint(unknown, 40, 40).pixels();
}

}  // namespace

TEST(Bitmap, CoversPartsOfPixelsAndLeavesHoles) {
  Bitmap picture(10, 10);
  picture.draw(picture.filled(Outline::parse("M1.5 1 H8 V8 H1.5 Z M4 4 V6 H6 V4 Z")), Color{200, 0, 0, 255});
  EXPECT_EQ(picture.at(1, 2).a, 128);
  EXPECT_EQ(picture.at(2, 2).a, 255);
  EXPECT_EQ(picture.at(5, 5).a, 0) << "a part that runs the other way round is a hole";
  EXPECT_EQ(picture.at(8, 2).a, 0);

  // A half-covered pixel keeps its colour, and half of another colour on it makes neither darker.
  EXPECT_EQ(picture.at(1, 2).r, 200);
  Bitmap white(1, 1, {255, 255, 255, 255});
  white.draw(Mask{0, 0, 1, 1, {128}}, Color{255, 255, 255, 255});
  EXPECT_EQ(white.at(0, 0), (Color{255, 255, 255, 255}));
}

TEST(Bitmap, DrawsOnlyWithinItself) {
  Bitmap picture(20, 20);
  for (const float at : {-30.0f, -8.0f, 8.0f, 18.0f, 40.0f}) {
    picture.draw(picture.filled(Outline::ellipse({at, at}, {9, 5})), Color{0, 0, 0, 255});
    picture.draw(picture.stroked(Outline::parse("M0 0 L9 9 L0 9"), 4, Affine::move({at, 3})), Color{0, 0, 0, 255});
    picture.draw(picture.filled(Outline::ellipse({at, at}, {4, 4})).blurred(6), Color{0, 0, 0, 255});
  }
  EXPECT_GT(alphaSum(picture), 0);
  EXPECT_LT(alphaSum(picture), 20 * 20 * 255);
}

TEST(Bitmap, AStrokeIsAsWideAsAskedFor) {
  Bitmap picture(40, 40);
  const Mask straight = picture.stroked(Outline::parse("M10 20 H30"), 6);
  EXPECT_EQ(straight.at(20, 16), 0);
  EXPECT_EQ(straight.at(20, 17), 255);
  EXPECT_EQ(straight.at(20, 22), 255);
  EXPECT_EQ(straight.at(20, 23), 0);
  const Mask corner = picture.stroked(Outline::parse("M10 30 V10 H30"), 6);
  EXPECT_EQ(corner.at(10, 10), 255);
  EXPECT_EQ(corner.at(20, 20), 0);
}

TEST(Painter, TellsWhereATextFileIsWrong) {
  const auto fault = [](auto&& reader, const char* text) -> std::string {
    try {
      reader.read(text, "sample.txt");
    } catch (const std::runtime_error& wrong) {
      return wrong.what();
    }
    return "";
  };
  EXPECT_EQ(fault(Shapes(), "# a sword\nshape sword\n  grip 50 80\n  paper metal M1 1 L2 2 R3 1 4 5 Z\n"), "");
  EXPECT_EQ(fault(Shapes(), "shape sword\npaper metal L1 1"), "sample.txt, line 2: a path has to begin with M");
  EXPECT_EQ(fault(Shapes(), "shape sword\n\nline ink M1 1 L2 2"), "sample.txt, line 3: a number is needed, not \"M1\"");
  EXPECT_EQ(fault(Shapes(), "shape a\nshape a"), "sample.txt, line 2: there is another shape a");
  EXPECT_EQ(fault(Shapes(), "shape a\npaper metal M1 1 L2 nan"), "sample.txt, line 2: a number is missing before \"nan\"");
  EXPECT_EQ(fault(Shapes(), "shape a\npaper metal circle 50 1e30 1"),
            "sample.txt, line 2: a number is needed, not \"1e30\"");
  EXPECT_EQ(fault(Shapes(), "shape a\nuse b size 1e5"),
            "sample.txt, line 2: a number from 0.1 to 200 is needed, not \"1e5\"");
  EXPECT_EQ(fault(Looks(), "archer: held=bow\nsniper: archer gear=beret"), "");
  EXPECT_EQ(fault(Looks(), "sniper: archer"), "sample.txt, line 1: no look \"archer\" stands above");
}

TEST(Painter, TellsWhichShapeWouldNeverEnd) {
  const auto fault = [](const std::string& text) -> std::string {
    Shapes shapes;
    shapes.read(text, "sample.txt");
    try {
      shapes.check();
    } catch (const std::runtime_error& wrong) {
      return wrong.what();
    }
    return "";
  };
  const auto eight = [](const std::string& line) {
    std::string text;
    for (int i = 0; i < 8; ++i) text += line;
    return text;
  };
  std::string tower = "shape 0\n";  // each uses the one below eight times, and none itself
  for (int i = 1; i <= 7; ++i) tower += "shape " + std::to_string(i) + "\n" + eight("use " + std::to_string(i - 1) + "\n");
  EXPECT_EQ(fault("shape a\nuse b\nuse b\nshape b\npaper red circle 1 1 1"), "");
  EXPECT_EQ(fault("\nshape a\n" + eight("use a\n")), "sample.txt, line 2: this shape uses itself, or too many others");
  EXPECT_EQ(fault("shape hat.tall\nuse hat.{hat}"), "sample.txt, line 1: this shape uses itself, or too many others");
  EXPECT_NE(fault(tower), "");
}

TEST(PainterDeathTest, NamesAMissingFolder) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");  // a program of its own, which has read nothing yet
  const auto start = [] {
    setenv("RIFTBANNER_CONTENT", "/nowhere", 1);
    try {
      loadPainter();
    } catch (const std::exception& wrong) {
      std::fprintf(stderr, "%s", wrong.what());
      std::exit(1);
    }
  };
  EXPECT_EXIT(start(), testing::ExitedWithCode(1), "assets/painter/people.txt cannot be read");
}

TEST(Painter, AWordWithoutALineFollowsWhatItsPartsTell) {
  Looks looks;
  looks.read("plain: held=sword color.main=#111111\n~ice: color.main=#aaccff\niceberg: held=none", "sample.txt");
  EXPECT_EQ(looks.find("plain icecold", 0), (Look{{"held", "sword"}, {"color.main", "#aaccff"}}));
  EXPECT_EQ(looks.find("plain+iceberg+gear=hat", 0),
            (Look{{"held", "none"}, {"color.main", "#111111"}, {"gear", "hat"}}));
}

TEST(Painter, PaintsTheSameEmblemAlikeAndNeverNothing) {
  const Emblem hero = emblemOf("portrait", {"JianShi", "x"});
  EXPECT_EQ(hero.sign, "x");
  EXPECT_EQ(paint(hero, 64, 64).pixels(), paint(hero, 64, 64).pixels());
  EXPECT_NE(paint(hero, 64, 64).pixels(), paint(emblemOf("portrait", {"JianShi", "y"}), 64, 64).pixels());

  for (const char* kind : {"portrait", "figure", "full", "item", "skill", "status", "scene", "tile", "mark", "banner",
                           "seal", "effect", "cell", "?"}) {
    for (const auto& [width, height] : {std::pair(1, 1), std::pair(37, 90), std::pair(200, 30)}) {
      Emblem emblem;
      emblem.kind = kind;
      emblem.shape = "what nobody knows";
      const Bitmap picture = paint(emblem, width, height);
      EXPECT_EQ(picture.width(), width);
      EXPECT_EQ(picture.height(), height);
      EXPECT_GT(alphaSum(picture), 0) << kind;
    }
  }
  EXPECT_EQ(paint(hero, 0, 10).pixels().size(), 0u);
}

TEST(Painter, WritesASignWithTheGivenFont) {
  Emblem emblem;
  emblem.sign = "王";
  std::string asked;
  const auto glyphs = [&](std::string_view character, int) {
    asked = character;
    return Mask{0, 0, 3, 4, std::vector<uint8_t>(12, 255)};
  };
  EXPECT_NE(paint(emblem, 50, 50, glyphs).pixels(), paint(emblem, 50, 50).pixels());
  EXPECT_EQ(asked, "王");
}

// "on" and "cut" paint on the last piece of paper and nowhere else: an eye that follows an ear would be missing.
TEST(Painter, EveryDetailLiesOnItsPaper) {
  using Kind = ShapeStep::Kind;
  const Bitmap picture(300, 300);
  const Affine place{2, 0, 0, 2, {50, 50}};
  const auto sum = [](const Mask& mask) { return std::accumulate(mask.cover.begin(), mask.cover.end(), 0); };
  for (const std::string& name : Shapes::all().named("")) {
    std::optional<Mask> paper;  // none: that of another shape
    int part = 0;
    for (const ShapeStep& step : Shapes::all().find(name)->steps) {
      ++part;
      if (step.kind == Kind::use) paper.reset();
      if (step.kind == Kind::paper) paper = picture.filled(step.outline, place);
      if (!paper || (step.kind != Kind::on && step.kind != Kind::cut)) continue;
      Mask detail = step.kind == Kind::on ? picture.filled(step.outline, place)
                                          : picture.stroked(step.outline, step.width, place, true);
      const int all = sum(detail);
      detail.clip(*paper);
      EXPECT_GT(sum(detail) * 12, all) << name << ", part " << part;
    }
  }
}

// A misspelt part would simply be missing from the picture.
TEST(Painter, EveryUnitHasALookMadeOfKnownParts) {
  for (const char* name : {"heroes", "beasts", "monsters", "buildings", "objects", "chapter1_units", "chapter2_units",
                           "chapter3_units", "chapter4_units", "chapter5_units"}) {
    const Table& units = table(name);
    for (const std::string_view tag : units.tags()) {
      const std::string unit = field(units, tag, "{}_NAME:s"), profession = field(units, tag, "{}_PRO:s");
      if (unit.empty()) continue;
      EXPECT_TRUE(Looks::people().has(unit)) << unit;
      for (int variant = 0; variant < 6; ++variant) {
        const std::string words = "person " + field(units, tag, "{}_WeaponType:s") + " " + profession + " " + unit;
        for (const auto& [part, shape] : Looks::people().find(words, variant)) {
          if (shape == "none" || part.starts_with("color.")) continue;
          const std::string whole = part + "." + shape;
          EXPECT_TRUE(Shapes::all().find(whole) || Shapes::all().find(whole + ".back")) << whole << " of " << unit;
        }
      }
    }
  }
}

TEST(Painter, EveryCellOfADungeonHasALookMadeOfKnownParts) {
  for (const char* type :
       {"未知", "空白节点", "出发点", "战斗", "boss战斗", "道具店", "装备店", "恢复点", "下一层", "宝箱", "随机事件", "英雄加入",
        "圣物祭坛", "挑战", "Boss战英雄加入", "Boss战圣物祭坛", "吸血鬼营地", "传送点", "挖掘点", "障碍点", "坚固障碍点",
        "挖掘点A"}) {
    ASSERT_TRUE(Looks::cells().has(type)) << type;
    const Look look = Looks::cells().find(type, 0);
    for (const auto& [part, family] : {std::pair("ground", "ground."), std::pair("thing", "cell.")}) {
      const auto shape = look.find(part);
      EXPECT_TRUE(shape == look.end() || Shapes::all().find(family + shape->second)) << shape->second;
    }
  }
}

TEST(Painter, EveryThingSkillAndStatusHasAPicture) {
  static constexpr std::tuple<const char*, const char*, const char*, const char*> families[] = {
      {"special_weapons", "item", "{}_TYPE:s", "Equip_{}:s"}, {"basic_weapons", "item", "{}_TYPE:s", "Equip_{}:s"},
      {"armour", "item", "{}_TYPE:s", "Equip_{}:s"},          {"accessories", "item", "{}_TYPE:s", "Equip_{}:s"},
      {"materials", "item", "", "{}_DaoJuNAME:s"},            {"consumables", "item", "", "{}_DaoJuNAME:s"},
      {"skills", "skill", "{}_SKILLTYPE:s", "Skill_{}:s"}};
  for (const auto& [file, kind, type, name] : families) {
    for (const std::string_view tag : table(file).tags()) {
      const Emblem emblem = emblemOf(kind, {field(table(file), tag, type), field(table(file), tag, name)});
      // Tactics have no family: they are all of one kind.
      EXPECT_TRUE(painted(emblem) || painted(emblemOf(kind, {"战术", emblem.shape}))) << emblem.shape;
    }
  }
  for (const StatusRow& status : statusTable)
    EXPECT_TRUE(status.name.empty() || painted(emblemOf("status", {status.name}))) << status.name;
  EXPECT_TRUE(painted(emblemOf("status", {"连击"})));
  std::set<std::string> places;
  constexpr const char* names[] = {"城",   "关隘",      "军营",      "山地",  "森林", "樱花之地", "吸血鬼城", "浅海",
                                   "深海", "野战_荒地", "野战_草地", "地牢",  "农场", "斗技场",   "试练塔",   "town",
                                   "snow", "desert",    "night",     "title", "rift", "study",
                                   "dungeon entrance", "dark gate", "portal", "recovery point", "locked chest",
                                   "vampire camp", "dungeon camp", "relic altar", "hero statue", "void challenge",
                                   "dig site", "old bones", "toll road", "money tree", "quiz stage",
                                   "rival adventurers", "abandoned camp", "travelling merchant", "dungeon armoury",
                                   "dungeon item shop", "dungeon floor", "dungeon depths"};
  for (const char* place : names) {
    const Bitmap picture = paint(emblemOf("scene", {place}), 60, 30);
    std::string bytes;
    for (const Color c : picture.pixels())
      bytes += {static_cast<char>(c.r), static_cast<char>(c.g), static_cast<char>(c.b)};
    places.insert(bytes);
  }
  EXPECT_EQ(places.size(), std::size(names));
}
