// The scene between two scenes: a bar, a picture and a tip, while the next one gets ready.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/camera.h"
#include "platform/component.h"
#include "platform/controls.h"
#include "platform/sound/sounds.h"

struct SceneLoad;

class LoadingSence : public Component {
 public:
  Ref<Slider> ProgressBar;
  Ref<::Text> isDone;  // how far it is, in percent
  Ref<::Text> Text;    // the tip
  std::vector<std::string> TextDate;
  Ref<Object> BeiJing;  // the picture behind it all
  Ref<Camera> camera;
  Ref<SoundSource> audio;
  std::vector<Clip> clip;  // the first one says that it is ready
  std::shared_ptr<SceneLoad> async;

  void onStart() override;
  void onFrame() override;
  void setlodingPercentage(int displayProgress);

 private:
  void advance();
  void step();

  int shown_ = 0;
  bool ready_ = false;
  uint64_t begun_ = 0;
};
