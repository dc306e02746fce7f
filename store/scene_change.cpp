#include "store/scene_change.h"

#include "platform/game.h"

std::string Globe::LoadName;

std::shared_ptr<SceneLoad> goTo(const std::string& scene) {
  Globe::LoadName = scene;
  return Game::current().scenes.loadInBackground("LoadingSence");
}

void YuJiaZaiController::ZhuanChangKaiShiA(const std::string& ChangJingTag) { asyncA = goTo(ChangJingTag); }
void YuJiaZaiController::ZhuanChangKaiShiB(const std::string& ChangJingTag) { asyncA = goTo(ChangJingTag); }

void YuJiaZaiController::LoadSence() {
  asyncA = Game::current().scenes.loadInBackground("scene2");
  asyncA->mayBegin = false;
}

void YuJiaZaiController::AnNiu() { LoadAfterProgress(asyncA, "scene2"); }

void YuJiaZaiController::LoadAfterProgress(const std::shared_ptr<SceneLoad>& result, const std::string&) {
  if (result) result->mayBegin = true;  // the scene begins at the end of a frame and takes this component with it
}

void YuJiaZaiController::LoadInProgress(const std::shared_ptr<SceneLoad>& result) {
  if (result) result->mayBegin = false;
}

void YuJiaZaiController::LoadAsyncApi(std::shared_ptr<SceneLoad>& result, const std::string& sceneName) {
  result = Game::current().scenes.loadInBackground(sceneName, true);
}

COMPONENT(YuJiaZaiController, ZhuanChangKaiShiA, ZhuanChangKaiShiB, KaiQiYuJiaZai, LoadSence, AnNiu)
