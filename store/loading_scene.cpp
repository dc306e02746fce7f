#include "store/loading_scene.h"

#include "platform/game.h"
#include "platform/log.h"
#include "store/scene_change.h"
#include "store/settings.h"

void LoadingSence::onStart() {
  Game& game = Game::current();
  camera->size = settings::layout() == settings::phone ? 436.4f : 397.4f;
  if (const auto image = BeiJing ? BeiJing->get<Image>() : Ref<Image>()) {
    image->picture = game.pictures.find("JuDianBeiJing/地牢战斗背景加载图", "JuDianBeiJing/null");
  }
  Text->text = game.looks.pick(TextDate);

  if (!game.scenes.exists(Globe::LoadName)) {
    diary::error("there is no scene \"" + Globe::LoadName + "\" to go to; back to the title");
    Globe::LoadName = "Sence0";
  }
  async = game.scenes.loadInBackground(Globe::LoadName);
  async->mayBegin = false;
  begun_ = game.now();
  advance();
}

void LoadingSence::onFrame() {
  Game& game = Game::current();
  game.stayAwake();
  game.hurry();
  if (game.now() != begun_) advance();
}

// One step a frame: to 90 at its own pace, then on when the scene is ready.
void LoadingSence::advance() {
  if (!ready_) {
    if (shown_ < 90) return step();
    if (async->progress < 0.9f) return;
    ready_ = true;
    if (!clip.empty()) audio->playOnce(clip[0]);
  }
  if (shown_ < 100) return step();
  async->mayBegin = true;
}

void LoadingSence::step() { setlodingPercentage(++shown_); }

void LoadingSence::setlodingPercentage(int displayProgress) {
  ProgressBar->setValue(static_cast<float>(displayProgress) / 100.0f);
  isDone->text = std::to_string(displayProgress) + "%";
}

COMPONENT(LoadingSence, ProgressBar, isDone, Text, TextDate, BeiJing, camera, audio, clip, setlodingPercentage)
