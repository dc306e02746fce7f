// From one scene to the next, always by way of the loading scene.
#pragma once

#include <memory>
#include <string>

#include "platform/component.h"

struct SceneLoad;

// What outlives a scene.
class Globe {
 public:
  static std::string LoadName;  // the scene that the loading scene loads next
};

// Shows the loading scene, which goes on to this one. The caller's code still runs to its end in this frame.
std::shared_ptr<SceneLoad> goTo(const std::string& scene);

// Switches scenes for the hub, the campaign map and the dungeon.
class YuJiaZaiController : public Component {
 public:
  std::shared_ptr<SceneLoad> asyncA;  // the load begun last

  void ZhuanChangKaiShiA(const std::string& ChangJingTag);
  void ZhuanChangKaiShiB(const std::string& ChangJingTag);
  void KaiQiYuJiaZai() {}  // the hub calls it at its start; nothing is loaded ahead

  // The battle scene ahead of time: load it without showing it, and let it begin when asked.
  void LoadSence();
  void AnNiu();
  void LoadAfterProgress(const std::shared_ptr<SceneLoad>& result, const std::string& sceneName);
  void LoadInProgress(const std::shared_ptr<SceneLoad>& result);
  void LoadAsyncApi(std::shared_ptr<SceneLoad>& result, const std::string& sceneName);
};
