// Accounts on the title screen. Nobody needs one to play.
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>

#include "platform/component.h"
#include "platform/controls.h"
#include "platform/web/services.h"

class FangChenMi;
class WebPicture;
class sence0;

// Logs the player in, with a platform account or as a guest, and shows who it is. First it makes sure that no older
// version of the game works on a newer save.
class DengLu : public Component {
 public:
  std::array<Ref<Object>, 4> KaiShiButton;  // 0 and 1 for who is logged in, 2 and 3 for who is not
  Ref<Object> TiShiKuang;
  Ref<Text> TiShiKuangText;
  std::string _objectId;
  Ref<Object> WanJiaXinXiJieMian;  // who is logged in
  Ref<Text> NickName;
  Ref<Image> Avatar;
  Ref<sence0> _sence0;
  Ref<FangChenMi> fangChenMi;

  void DengLuKaiShi();
  void ChuShiHua();
  void KaiShi();
  void YouKeDengLu();
  void LoadFromWeb(const std::string& url);
  void TuiChuDengLu();
  void KaiShiFangChenMiYanZheng();

  void onFrame() override;

 private:
  void offer(bool logout, bool login);
  void say(const std::string& text);
  void welcome(const AccountUser& user);
  void leave();

  std::shared_ptr<WebPicture> picture_;  // on its way
};

// Starts the play-time rules for whoever logged in.
class FangChenMi : public Component {
 public:
  std::string gameIdentifier;
  bool useTimeLimit = true;
  bool usePaymentLimit = false;
  bool showSwitchAccount = false;
  Ref<Object> TiShiKuang;
  Ref<Text> TiShiText;
  std::string ID;

  void onCreate() override;
  void FangChenMiChuShiHua(const std::string& PlayerID);
  void TuiChuFangChenMi();

 private:
  void answer(int code);
};
