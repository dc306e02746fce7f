#include "startup/consent.h"

#include "data/tables.h"
#include "platform/game.h"
#include "store/scene_change.h"

void YongHuYinSi::onStart() {
  audio->playOnce(audioClips[2]);
  const bool agreed = store().getInt("YinSiQueRen") != 0;
  panel->show(!agreed);
  if (agreed) goTo("Sence0");
}

void YongHuYinSi::TongYi() {
  audio->playOnce(audioClips[0]);
  store().setInt("YinSiQueRen", 1);
  goTo("Sence0");
}

void YongHuYinSi::BuTongYi() {
  audio->playOnce(audioClips[1]);
  Game::current().display.quit = true;
}

namespace {

constexpr const char* usualTerms =
    "欢迎使用本游戏，在使用本游戏前，请您充分阅读并理解 "
    "<color=#2a6a90>《用户协议》</color>和<color=#2a6a90>《隐私政策》</color>各条;\n"
    "1.保护用户隐私是本游戏的一项基本政策，本游戏不会泄露您的个人信息；\n"
    "2.我们会根据您使用的具体功能需要，收集必要的用户信息（如申请设备信息，存储等相关权限）；\n"
    "3.在您同意App隐私政策后，我们将进行集成SDK的初始化工作，会收集您的android_"
    "id、Mac地址、IMEI和应用安装列表，以保障App正常数据统计和安全风控；\n"
    "4.为了方便您的查阅，您可以通过“设置”重新查看该协议；\n"
    "5.您可以阅读完整版的隐私保护政策了解我们申请使用相关权限的情况，以及对您个人隐私的保护措施。";

void callOnPress(Button& button, const Component& on, const char* operation) {
  Action call;
  call.component = on;
  call.operation = operation;
  button.actions.list.push_back(call);
}

}  // namespace

PrivacyActivity::PrivacyActivity() : privacyContext(usualTerms) {}

void PrivacyActivity::onStart() {
  privacyText = findObject("PrivacyText")->get<Text>();
  agreeBtn = findObject("AgreeBtn")->get<Button>();
  refuseBtn = findObject("RefuseBtn")->get<Button>();
  callOnPress(*agreeBtn, *this, "OnAgreeClick");
  callOnPress(*refuseBtn, *this, "OnRefuseClick");
  if (agreementLink) agreementLink->show(!records("services").getString("user-agreement").empty());
  if (policyLink) policyLink->show(!records("services").getString("privacy-policy").empty());
  if (store().getInt("PrivacyAcceptedKey") == 1) return goOn();
  ShowPrivacyDialog();
}

void PrivacyActivity::OnAgreeClick() {
  store().setInt("PrivacyAcceptedKey", 1);
  goOn();
}

void PrivacyActivity::OnRefuseClick() { Game::current().display.quit = true; }
void PrivacyActivity::open(const std::string& page) { openPage(records("services").getString(page)); }
void PrivacyActivity::ShowPrivacyDialog() { privacyText->set(privacyContext); }

void PrivacyActivity::goOn() {
  after(2, [this] { Game::current().scenes.load(next); });
}

COMPONENT(YongHuYinSi, panel, audio, audioClips, TongYi, BuTongYi)
COMPONENT(PrivacyActivity, privacyContext, requestUrl, isPrivacyAccepted, privacyText, agreeBtn, refuseBtn,
          agreementLink, policyLink, next, OnAgreeClick, OnRefuseClick, ShowPrivacyDialog, open)
