// What scene files say, and what is said about mistakes in them.
#include <gtest/gtest.h>

#include <cstdio>
#include <map>

#include "platform/animation.h"
#include "platform/scene/scene_error.h"
#include "platform/sound/sounds.h"
#include "store/scene_change.h"
#include "tests/stage.h"

using Lines = std::vector<std::string>;

namespace {

enum class Mood { calm, angry };

// Has a member of each kind that a scene can set.
class Sampler : public Component {
 public:
  int whole = 1;
  float part = 1;
  bool flag = false;
  std::string word;
  Vec2 place;
  Color color;
  Picture picture;
  Clip clip;
  Mood mood = Mood::calm;
  Ref<Object> object;
  Ref<Text> text, missing;
  Ref<Sampler> other;
  std::array<int, 4> four{1, 2, 3, 4};
  std::vector<std::string> words;
  std::vector<Ref<Object>> objects;
  std::array<Ref<Text>, 3> texts;
  void play(const std::string& tune) { word = tune; }
  void set(float value) { part = value; }
};
COMPONENT(Sampler, whole, part, flag, word, place, color, picture, clip, mood, object, text, missing, other, four,
          words, objects, texts, play, set)

}  // namespace

TEST(SceneFiles, SetTheMembersOfComponents) {
  Stage stage(R"(<panel>
    <text name="title">one</text><button name="go" text="Go"/><object name="box"/>
    <Sampler whole="-5" part="2.5" flag="yes" word="a, b" place="3 -4" color="gold" picture="paint:scene/town" clip="cue/ready"
             mood="1" object="box" text="go" four="9, -, 7..8" objects="box, -, title" texts="-, title">
      <words>first, with a comma</words>
      <words><![CDATA[<color=red>second</color>]]> and
             more</words>
    </Sampler>
  </panel>)");
  Sampler& sampler = *findOne<Sampler>();
  EXPECT_EQ(sampler.whole, -5);
  EXPECT_EQ(sampler.part, 2.5f);
  EXPECT_TRUE(sampler.flag);
  EXPECT_EQ(sampler.word, "a, b");
  EXPECT_EQ(sampler.place, (Vec2{3, -4}));
  EXPECT_EQ(sampler.color, stage.game.theme.color("gold"));
  EXPECT_TRUE(sampler.picture && sampler.clip);
  EXPECT_EQ(sampler.mood, Mood::angry);
  EXPECT_EQ(sampler.object, findObject("box"));
  EXPECT_EQ(sampler.text->text, "Go");  // a button's
  EXPECT_EQ(sampler.four, (std::array{9, 2, 7, 8}));
  EXPECT_EQ(sampler.words, (Lines{"first, with a comma", "<color=red>second</color> and\nmore"}));
  EXPECT_EQ(sampler.objects, (std::vector<Ref<Object>>{findObject("box"), {}, findObject("title")}));
  EXPECT_EQ(sampler.texts[1]->text, "one");

  // What a component only writes to has a silent stand-in of its own; other references read as none.
  sampler.missing->text = "unseen";
  sampler.texts[0]->text = "neither";
  EXPECT_EQ(sampler.missing->text, "unseen");
  EXPECT_FALSE(stage.sees("unseen"));
  EXPECT_FALSE(sampler.other);
  EXPECT_EQ(stage.game.scenes.standIns(), (Lines{"panel: Sampler.missing", "panel: Sampler.texts", "panel: Sampler.texts"}));
}

TEST(SceneFiles, NamesAreFoundFromNearToFar) {
  Stage stage({{"hall", R"(<panel><object name="title"/><object name="door"/><Probe object1="title" object2="shop/title"/></panel>)"},
               {"shop", R"(<panel><object name="title"><Probe object1="title" object2="door"/></object>
                  <templates>
                    <object name="row"><object name="title"/><Probe object1="title" object2="row2"/></object>
                    <object name="row2"><button press="Probe.ping; hide title; show hall"/></object>
                  </templates>
                  <Probe object1="row" object2="hall"/></panel>)"},
               {"third", R"(<panel><object name="hall"/></panel>)"}});
  const auto probe = [](const Ref<Object>& object) { return object->get<Probe>(); };
  const Ref<Object> hall = findObject("hall"), shop = findObject("shop");
  EXPECT_EQ(probe(hall)->object1, hall->child("title"));
  EXPECT_EQ(probe(hall)->object2, shop->child("title"));
  EXPECT_EQ(probe(shop->child("title"))->object1, shop->child("title"));
  EXPECT_EQ(probe(shop->child("title"))->object2, findObject("door"));
  EXPECT_EQ(probe(shop)->object2, hall);
  const Ref<Object> row = probe(shop)->object1, row2 = probe(row)->object2;
  EXPECT_EQ(probe(row)->object1, row->child("title"));
  const Actions& actions = row2->children().front()->get<Button>()->actions;
  EXPECT_EQ(actions.list[0].component, probe(shop));
  EXPECT_EQ(actions.list[1].object, shop->child("title"));
  EXPECT_EQ(actions.list[2].object, hall);
}

TEST(SceneFiles, AMistakeNamesItsFileAndLine) {
  std::string nested = "<panel>\n";
  for (int i = 0; i < 20000; ++i) nested += "<object>";
  for (int i = 0; i < 20000; ++i) nested += "</object>";
  nested += "</panel>";
  const std::pair<const char*, const char*> cases[] = {
      {"<panel>\n<object</panel>", "line 2: "},
      {"<box/>", "line 1: a panel's file begins with <panel> or <field>"},
      {"<panel name='x'/>", "line 1: a panel is named after its file"},
      {"<panel>\n\n<buton/></panel>", "line 3: there is no element <buton>, and no component has this name"},
      {"<panel>\nwords</panel>", "line 2: a text stands in a <text> element"},
      {"<panel>\n<button pres='x'/></panel>", "line 2: <button> has no \"pres\""},
      {"<panel>\n<object size='1' size='2'/></panel>", "line 2: <object> has no \"size\""},
      {"<panel>\n<object size='1 2 3'/></panel>", "line 2: <object> size: \"1 2 3\" should be one or two lengths"},
      {"<panel>\n<object size='wide'/></panel>", "line 2: <object> size: "},
      {"<panel>\n<object turn='nan'/></panel>", "line 2: <object> turn: \"nan\" is not a number"},
      {"<panel>\n<object size='1e30'/></panel>", "line 2: <object> size: "},
      {"<panel>\n<Sampler part='inf'/></panel>", "line 2: \"inf\" is not a number"},
      {"<panel>\n<row gap='50%'/></panel>", "line 2: <row> gap: \"50%\" is not a plain length"},
      {"<panel>\n<text color='reddish'/></panel>", "line 2: <text> color: "},
      {"<panel>\n<frame look='glass'/></panel>", "line 2: <frame> look: "},
      {"<panel>\n<image picture='No/Such'/></panel>", "line 2: <image> picture: there is no picture \"No/Such\""},
      {"<panel>\n<object clips='none'/></panel>", "line 2: <object> clips: there are no clips \"none\""},
      {"<panel>\n<Sampler size='3'/></panel>", "line 2: Sampler has no \"size\" that a scene can set"},
      {"<panel>\n<Sampler play='3'/></panel>", "line 2: Sampler has no \"play\" that a scene can set"},
      {"<panel>\n<Sampler whole='3.5'/></panel>", "line 2: \"3.5\" is not a whole number"},
      {"<panel>\n<Sampler four='1,2,3,4,5'/></panel>", "line 2: 5 entries where there is room for 4"},
      {"<panel>\n<Sampler object='nobody'/></panel>", "line 2: there is no object \"nobody\""},
      {"<panel>\n<Sampler objects='a2..1'/></panel>", "line 2: there is no object \"a2..1\""},
      {"<panel>\n<object name='a'/><object name='a'/>\n<Sampler object='a'/></panel>", "line 3: there are several objects \"a\" here"},
      {"<panel>\n<object name='a'/><Sampler text='a'/></panel>", "line 2: \"a\" has no Text"},
      {"<panel>\n<button press='open'/></panel>", "line 2: \"open\" is not \"show NAME\", \"hide NAME\" or \"Component.operation\""},
      {"<panel>\n<button press='Nobody.open'/></panel>", "line 2: there is no component \"Nobody\""},
      {"<panel>\n<button press='Sampler.play'/></panel>", "line 2: no object of this scene has a Sampler"},
      {"<panel><Sampler/>\n<button press='Sampler.stop'/></panel>", "line 2: Sampler has no operation \"stop\""},
      {"<panel><Sampler/>\n<button press='Sampler.set(x)'/></panel>", "line 2: \"x\" is not a number"},
      {"<panel><Sampler/>\n<button press='Sampler.set(1'/></panel>", "line 2: \"Sampler.set(1\" lacks its closing parenthesis"},
      {"<panel><templates>\n<object/></templates></panel>", "line 2: a template needs a name"},
      {nested.c_str(), "line 2: too many elements stand in each other"},
  };
  for (const auto& [text, mistake] : cases) {
    try {
      Stage stage(text);
      ADD_FAILURE() << text << " was taken";
    } catch (const SceneError& error) {
      EXPECT_TRUE(std::string(error.what()).starts_with(std::string("panel, ") + mistake)) << error.what();
    }
  }
}

TEST(SceneFiles, OneSceneFollowsAnother) {
  Stage stage("<panel><Probe/></panel>");
  Scenes& scenes = stage.game.scenes;
  const auto held = scenes.loadInBackground("privacy");  // whatever the case of its letters
  held->mayBegin = false;
  EXPECT_EQ(held->progress, 0);
  stage.wait(0.1f);
  EXPECT_EQ(held->progress, 0.9f);
  EXPECT_TRUE(scenes.isLoaded("texts"));
  const auto added = scenes.loadInBackground("Consent", true);
  stage.wait(0.1f);
  EXPECT_EQ(added->progress, 1);
  EXPECT_TRUE(findOne<Probe>());
  scenes.unload("texts");
  scenes.unload("consent");  // the last one stays
  stage.game.frame();
  EXPECT_FALSE(findOne<Probe>());
  EXPECT_EQ(scenes.current(), "Consent");
  held->mayBegin = true;
  stage.game.frame();
  EXPECT_EQ(scenes.current(), "Privacy");
  EXPECT_FALSE(scenes.isLoaded("Consent"));
  Errors errors;
  scenes.load("Nowhere");
  stage.game.frame();
  EXPECT_EQ(errors.list, (Lines{"there is no scene \"Nowhere\""}));
  EXPECT_EQ(scenes.current(), "Privacy");
}

TEST(SceneFiles, TextsFollowTheSave) {
  Stage stage(R"(<panel><text>Lv{level}, {name}</text><text name="state">{mode|0=off|1=on|unknown}</text>
                  <button text="{level} left"/></panel>)");
  EXPECT_TRUE(stage.sees("Lv0, 0"));
  store().setInt("level", 3);
  store().setString("name", "小明");
  for (const auto& [mode, word] : {std::pair(0, "off"), std::pair(1, "on"), std::pair(7, "unknown")}) {
    store().setInt("mode", mode);
    stage.wait(0.01f);
    EXPECT_EQ(stage.text("state"), word);
  }
  EXPECT_TRUE(stage.sees("Lv3, 小明"));
  EXPECT_TRUE(stage.sees("3 left"));
  EXPECT_THROW(Stage("<panel><text>{level</text></panel>"), SceneError);
}

TEST(SceneFiles, PartsStandInThePlaceOfAnElement) {
  Stage stage(R"(<panel><Probe/><setting name="music" text="Music" state="{off|0=on|off}" press="Probe.ping"/></panel>)");
  EXPECT_TRUE(stage.sees("Music"));
  EXPECT_EQ(stage.text("music-state"), "on");
  stage.wait(0.01f);
  told();
  stage.press("Probe.ping");
  EXPECT_EQ(told(), std::vector<std::string>{"panel pings"});
  EXPECT_THROW(Stage(R"(<panel><setting tetx="Music"/></panel>)"), SceneError);
}

// All scenes of the game, as a whole and panel by panel; lists the controls that a component writes to and no scene has.
TEST(SceneFiles, OfTheGameCanAllBeLoaded) {
  std::map<std::string, int> standIns;
  for (const std::string& name : Game().scenes.names()) {
    SCOPED_TRACE(name);
    Player player;
    Globe::LoadName = "Consent";  // where the loading scene goes on to
    EXPECT_NO_THROW(player.open(name));
    player.wait(0.2f);
    for (const std::string& control : player.game.scenes.standIns()) ++standIns[name + "/" + control];
    const XmlFile scene("scenes/" + name + "/scene.xml");
    for (const pugi::xml_node& panel : scene.root().children("panel")) {
      const std::string file = panel.attribute("file").value(), path = name + "/" + file.substr(0, file.find('.'));
      SCOPED_TRACE(path);
      Errors aside;  // what needs the other panels may fail here
      Player alone;
      EXPECT_NO_THROW(alone.open(path));
    }
  }
  for (const auto& [control, count] : standIns) std::printf("stand-in: %s%s\n", control.c_str(), count > 1 ? (" x " + std::to_string(count)).c_str() : "");
}
