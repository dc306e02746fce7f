// Before the title, the player is asked once about the privacy terms.
#pragma once

#include <array>
#include <string>

#include "platform/component.h"
#include "platform/controls.h"
#include "platform/sound/sounds.h"

// The game's first scene asks it, then makes way for the title.
class YongHuYinSi : public Component {
 public:
  Ref<Object> panel;
  Ref<SoundSource> audio;
  std::array<Clip, 3> audioClips;  // agreed, refused, the scene begins

  void onStart() override;
  void TongYi();
  void BuTongYi();
};

// The same question for builds that begin elsewhere: stands alone, with a consent of its own, and goes on to any scene.
class PrivacyActivity : public Component {
 public:
  std::string privacyContext;  // the terms; the usual ones unless the scene has others
  std::string requestUrl;
  bool isPrivacyAccepted = false;
  Ref<Text> privacyText;
  Ref<Button> agreeBtn, refuseBtn;
  // The pages with all the details; a link without an address (data/services.tsv) is not shown.
  Ref<Object> agreementLink, policyLink;
  std::string next = "Sence0";

  PrivacyActivity();
  void onStart() override;
  void OnAgreeClick();
  void OnRefuseClick();
  void ShowPrivacyDialog();
  void open(const std::string& page);

 private:
  void goOn();
};
