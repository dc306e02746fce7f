// The dialog of events, with scripts of its own; the events of the game have their tests elsewhere.
#include <gtest/gtest.h>

#include "hub/event.h"
#include "platform/object.h"
#include "store/cost.h"
#include "store/saved.h"
#include "tests/player.h"

namespace {

SavedInt gold() { return SavedInt(money::gold); }

// A purse is found once; a door asks for money, and behind it waits a fight.
const Event test("TestEvent_3", [](EventDialog& on) {
  on.tell("A purse and a door.", "What now?");
  on.option("take the purse", [] { gold() += 10; });
  on.option("open the door", [&on] {
    if (!Cost().add(money::gold, 50).pay()) {
      on.tell("It wants 50.");
      return on.stay();
    }
    on.tell("Somebody stands behind it.");
    on.fight([] { gold() = 1; }, "fight him");
    on.option("close it again", [&on] { on.tell("That was close."); });
  });
  on.atEnd([] { gold() += 1000; });
});

struct Events : testing::Test {
  Events() { Event::open("TestEvent_3"); }
  Player player{"senceB/events"};
};

}  // namespace

TEST_F(Events, GiveEachAnswerOnce) {
  Event::open("TestEvent_3");
  EXPECT_EQ(findAll<EventDialog>().size(), 1u) << "one at a time";
  player.pressText("take the purse");
  EXPECT_EQ(gold(), 10);
  const auto dialog = findOne<EventDialog>();
  for (const char* answer : {"XuanXiang1", "XuanXiang2", "ZhanDou", "XiaoHui0"}) dialog->call(answer);
  EXPECT_EQ(gold(), 10) << "nothing is offered any more";
  player.pressText("离开");
  EXPECT_EQ(gold(), 1010);
  EXPECT_FALSE(findOne<EventDialog>());
}

TEST_F(Events, StayOpenAfterARefusalAndLeadIntoBattle) {
  player.pressText("open the door");
  EXPECT_TRUE(player.sees("It wants 50."));
  EXPECT_FALSE(player.canPress("EventDialog.XiaoHui")) << "an answer is due";
  gold() = 60;
  const Object& paper = findOne<EventDialog>()->object();
  paper.component(*ComponentType::find("TestEvent_3"))->call("XuanXiang2");  // by the event's own name
  EXPECT_EQ(gold(), 10);
  EXPECT_TRUE(player.sees("close it again"));
  player.pressText("fight him");
  EXPECT_EQ(gold(), 1);
}
