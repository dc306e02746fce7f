// How long a full screen takes without a graphics card, at 1280 x 720. As a scene: scene_bench.cpp.
#include <benchmark/benchmark.h>

#include <array>
#include <string>

#include "platform/scene/theme.h"
#include "platform/sdl/canvas.h"

namespace {

// A battlefield with its controls: ground, 400 cells, 150 figures with bars and numbers, 50 buttons.
class FullScreen {
 public:
  FullScreen() {
    for (size_t i = 0; i < pictures_.size(); ++i) {
      pictures_[i].emblem.sign = "将";
      pictures_[i].emblem.variant = static_cast<int>(i);
    }
    button_ = theme_.frame("button");
    bar_ = theme_.frame("bar");
  }

  // Returns the number of things drawn.
  int draw(Canvas& canvas, int time) const {
    int drawn = 0;
    const auto spot = [&](float x, float y, float w, float h) {
      ++drawn;
      return Spot{{x + w / 2, y + h / 2}, {w, h}};
    };
    const auto picture = [&](int i) { return Picture(&pictures_[static_cast<size_t>(i) % pictures_.size()]); };
    canvas.clear({0, 0, 0, 255});
    canvas.fill(spot(0, 0, 1280, 720), theme_.color("page"));
    for (int i = 0; i < 400; ++i) {
      canvas.picture(picture(i % 4), spot(static_cast<float>(i % 25) * 48 + 40, static_cast<float>(i / 25) * 40, 48, 40), {});
    }
    TextLook small;
    small.size = 18;
    small.outline = {0, 0, 0, 200};
    for (int i = 0; i < 150; ++i) {
      // A third of the figures walks.
      const float x = static_cast<float>(i * 37 % 1200 + (i % 3 == 0 ? time % 60 : 0)), y = static_cast<float>(i * 53 % 560);
      canvas.picture(picture(4 + i), spot(x, y, 80, 80), i % 10 == 0 ? Color{255, 160, 160, 255} : Color{});
      canvas.frame(bar_, spot(x, y + 80, 80, 8), {}, 0.67f);
      canvas.text(std::to_string(1000 + i), small, spot(x, y + 86, 80, 20), 1);
    }
    TextLook label;
    label.size = 24;
    for (int i = 0; i < 50; ++i) {
      const float x = static_cast<float>(i % 10) * 126 + 12, y = static_cast<float>(i / 10) * 32 + 556;
      canvas.frame(button_, spot(x, y, 120, 30), {}, 0.67f);
      canvas.text("确定 <color=yellow>" + std::to_string(i) + "</color>", label, spot(x, y, 120, 30), 1);
    }
    return drawn;
  }

 private:
  Theme theme_ = Theme::load();
  FrameLook button_, bar_;
  std::array<PictureSource, 60> pictures_;
};

void DrawAFullScreen(benchmark::State& state) {
  const FullScreen screen;
  SdlCanvas canvas(1280, 720);
  int time = 0, drawn = 0;
  for (int warm = 0; warm < 3; ++warm) {
    screen.draw(canvas, ++time);
    canvas.finish();
  }
  for (auto _ : state) {
    drawn = screen.draw(canvas, ++time);
    canvas.finish();
  }
  state.counters["things"] = drawn;
  state.counters["MB kept"] = static_cast<double>(canvas.kept()) / (1 << 20);
}
BENCHMARK(DrawAFullScreen)->Unit(benchmark::kMillisecond);

// The first picture of a screen, for which everything is painted.
void PaintAFullScreen(benchmark::State& state) {
  const FullScreen screen;
  SdlCanvas canvas(1280, 720);
  for (auto _ : state) {
    canvas.forget();
    screen.draw(canvas, 0);
    canvas.finish();
  }
}
BENCHMARK(PaintAFullScreen)->Unit(benchmark::kMillisecond);

// Numbers that change in each frame.
void PaintATextOfTwentyLetters(benchmark::State& state) {
  SdlCanvas canvas(1280, 720);
  TextLook look;
  look.size = 24;
  int number = 0;
  for (auto _ : state) {
    canvas.text("造成伤害 <color=red>" + std::to_string(1000000 + number++) + "</color> 点伤害", look, {{640, 360}, {400, 40}}, 1);
    canvas.finish();
  }
}
BENCHMARK(PaintATextOfTwentyLetters)->Unit(benchmark::kMicrosecond);

}  // namespace
