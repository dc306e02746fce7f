// A frame of a full scene: 1,000 objects, of which 100 move, all with what a battle has on them. It has to stay below
// 1 ms, and drawn below 16 ms.
#include <benchmark/benchmark.h>

#include "platform/animation.h"
#include "platform/contacts.h"
#include "platform/game.h"
#include "platform/sdl/canvas.h"

namespace {

// Walks back and forth, and counts what it meets.
class Walker : public Component {
 public:
  int met = 0;
  void onStart() override { turnBack(); }
  void onContact(Object&) override { ++met; }
  void turnBack() {
    way_ = -way_;
    object().moveIn(2, object().worldPlace() + Vec2{300 * way_, 0}, this, "turnBack");
  }

 private:
  float way_ = -1;
};
COMPONENT(Walker, turnBack)

// 500 cells, 100 walking units with a bar and a number each, and a panel with 100 buttons.
class Battle {
 public:
  Battle() {
    std::string field = "<field><camera sees='540'/>", panel = "<panel><grid columns='10' size='* 300' anchor='bottom' gap='4'>";
    const auto place = [](int i, int columns, int width, int height) {
      return "at='" + std::to_string((i % columns - columns / 2) * width) + " " + std::to_string(400 - i / columns * height) + "' ";
    };
    for (int i = 0; i < 500; ++i) {
      field += "<image tag='Cell' size='72 60' picture='paint:tile/grass' " + place(i, 25, 72, 60) + "><BoxCollider/></image>";
    }
    for (int i = 0; i < 100; ++i) {
      field += "<image tag='Enemy' order='1' size='90 90' picture='paint:item/sword #aabbcc' clips='breathe' " + place(i, 10, 150, 80) +
               "><BoxCollider size='40 40'/><Walker/><bar size='80 10' value='0.5' at='0 -50'/>"
               "<text size='80 24' font='20' at='0 -66'>" + std::to_string(1000 + i) + "</text></image>";
      panel += "<button size='* 26' font='20' text='确定 " + std::to_string(i) + "'/>";
    }
    game.scenes.loadTexts({{"field", field + "</field>"}, {"panel", panel + "</grid></panel>"}});
    for (int i = 0; i < 60; ++i) game.frame();
  }
  Game game;
};

void AFrameOfAThousandObjects(benchmark::State& state) {
  Battle battle;
  for (auto _ : state) battle.game.frame();
  int met = 0;
  for (const Ref<Walker>& walker : findAll<Walker>()) met += walker->met;
  state.counters["objects"] = static_cast<double>(battle.game.world.objects());
  state.counters["contacts"] = met;
}
BENCHMARK(AFrameOfAThousandObjects)->Unit(benchmark::kMicrosecond);

void DrawAThousandObjects(benchmark::State& state) {
  Battle battle;
  SdlCanvas canvas(1280, 720);
  const auto frame = [&] {
    battle.game.frame(&canvas);
    canvas.finish();
  };
  for (int warm = 0; warm < 120; ++warm) frame();
  for (auto _ : state) frame();
}
BENCHMARK(DrawAThousandObjects)->Unit(benchmark::kMillisecond);

// A wave of shots: made from a template, and gone in the same frame.
void MakeAndDestroyAHundredUnits(benchmark::State& state) {
  Battle battle;
  const Ref<Object> unit = findOneTagged("Enemy");
  for (auto _ : state) {
    std::vector<Ref<Object>> made;
    for (int i = 0; i < 100; ++i) made.push_back(createAt(unit, {5000, 5000}));
    for (const Ref<Object>& object : made) destroy(object);
    battle.game.world.deleteGone();
  }
}
BENCHMARK(MakeAndDestroyAHundredUnits)->Unit(benchmark::kMicrosecond);

}  // namespace
