#include "startup/login.h"

#include <algorithm>

#include "data/rows.h"
#include "data/tables.h"
#include "platform/game.h"
#include "platform/log.h"
#include "platform/web/web_picture.h"
#include "startup/title.h"
#include "store/saved.h"

namespace {

constexpr const char* guest = "游客";
constexpr const char* platformAccount = "账号";

const std::string& setting(std::string_view name) { return records("services").getString(name); }
SavedText loginKind() { return SavedText("DengLuFangShi"); }

using Version = std::array<int, 3>;

// "1.2.3"; none with fewer parts. A part that is no number counts as 0.
std::optional<Version> readVersion(std::string_view text) {
  if (std::ranges::count(text, '.') < 2) return std::nullopt;
  Version version{};
  for (int& number : version) number = numberIn<int>(cutOff(text, '.')).value_or(0);
  return version;
}

}  // namespace

void DengLu::offer(bool logout, bool login) {
  for (size_t i = 0; i < KaiShiButton.size(); ++i) {
    if (KaiShiButton[i]) KaiShiButton[i]->show(i < 2 ? logout : login);
  }
}

void DengLu::say(const std::string& text) {
  TiShiKuangText->set(text);
  if (TiShiKuang) TiShiKuang->show();
}

void DengLu::DengLuKaiShi() {
  const std::string& running = Game::current().services.version;
  diary::note("Version of the runtime: " + running);
  const std::optional<Version> version = readVersion(running);
  if (!version) return;

  const auto saved = [](size_t part) { return SavedInt("BanBenHao_", part + 1); };
  const Version newest{saved(0), saved(1), saved(2)};
  const bool first = newest[0] == 0, accepted = first || *version >= newest;
  if (accepted) {
    for (size_t part = 0; part < version->size(); ++part) saved(part) = (*version)[part];
    if (!first) diary::note("正常");
  } else {
    diary::note("异常");
    say("当前版本" + running + "低于原版本" + std::to_string(newest[0]) + "." + std::to_string(newest[1]) + "." +
        std::to_string(newest[2]) + "\r\n请下载最新版本安装使用，谢谢");
  }
  offer(false, accepted);
}

// --- Platform account ---------------------------------------------------------------------------------------------

void DengLu::ChuShiHua() {
  Game::current().services.account->initialise({setting("account-client-id"), setting("account-client-token"),
                                                setting("account-server"), setting("account-region"),
                                                setting("account-avatar")});
  offer(false, true);
  KaiShi();
}

void DengLu::KaiShi() {
  AccountService& accounts = *Game::current().services.account;
  accounts.currentUser(*this, [this, &accounts](const std::optional<AccountUser>& user) {
    loginKind() = platformAccount;
    if (user) {
      diary::note("已登录");
      say("账号已登录");
      return welcome(*user);
    }
    if (WanJiaXinXiJieMian) WanJiaXinXiJieMian->hide();
    accounts.logIn(*this, [this](const std::optional<AccountUser>& newUser) {
      if (newUser) {
        diary::note("当前已登录");
        return welcome(*newUser);
      }
      diary::note("登录取消");
      offer(false, true);
      say("账号登录失败!");
    });
  });
}

void DengLu::welcome(const AccountUser& user) {
  offer(true, false);
  _objectId = user.id;
  NickName->set(user.nickname);
  Avatar->picture = {};
  LoadFromWeb(user.avatar);
  if (WanJiaXinXiJieMian) WanJiaXinXiJieMian->show();
  if (fangChenMi) fangChenMi->FangChenMiChuShiHua(_objectId);
  if (_sence0) _sence0->remindOfSaves();
}

void DengLu::LoadFromWeb(const std::string& url) { picture_ = std::make_shared<WebPicture>(url); }

void DengLu::onFrame() {
  if (!picture_) return;
  const WebPicture::State state = picture_->advance();
  if (state == WebPicture::State::coming) return;
  if (state == WebPicture::State::here) Avatar->picture = Game::current().pictures.add(std::move(picture_->picture));
  picture_.reset();
}

// --- Guests, and the way out --------------------------------------------------------------------------------------

void DengLu::YouKeDengLu() {
  say("您已游客登录!");
  offer(true, false);
  _objectId = deviceNumber();
  NickName->set(guest + _objectId);
  picture_.reset();
  Avatar->picture = Game::current().pictures.find("TouXiang/Null");
  loginKind() = guest;
  if (_sence0) _sence0->remindOfSaves();
  if (WanJiaXinXiJieMian) WanJiaXinXiJieMian->show();
}

void DengLu::TuiChuDengLu() {
  if (loginKind() == guest) return leave();
  Game::current().services.account->logOut(*this, [this] { leave(); });
}

void DengLu::leave() {
  offer(false, true);
  if (WanJiaXinXiJieMian) WanJiaXinXiJieMian->hide();
  say("账号已退出");
  loginKind() = "";
  SavedInt("CunDangTiShi") = 0;
}

// --- Play-time rules ----------------------------------------------------------------------------------------------

void DengLu::KaiShiFangChenMiYanZheng() {
  if (fangChenMi) fangChenMi->FangChenMiChuShiHua(_objectId);
}

void FangChenMi::onCreate() {
  if (gameIdentifier.empty()) gameIdentifier = setting("play-time-game");
}

void FangChenMi::FangChenMiChuShiHua(const std::string& PlayerID) {
  ID = PlayerID;
  PlayTimeService& service = *Game::current().services.playTime;
  service.initialise(
      {gameIdentifier, useTimeLimit, usePaymentLimit, showSwitchAccount}, *this, [this](int code) { answer(code); },
      [](const std::string&) {});
  service.startUp(ID, false);
}

void FangChenMi::answer(int code) {
  const auto say = [this](const char* text) {
    TiShiText->set(text);
    if (TiShiKuang) TiShiKuang->show();
  };
  if (code == PlayTimeService::mayPlay) {
    Game::current().services.playTime->enterGame();
    say("实名认证成功!");
  } else if (code == PlayTimeService::notVerified) {
    say("实名认证失败!");
  }
  if (code == PlayTimeService::accountSwitched || code == PlayTimeService::notVerified) FangChenMiChuShiHua(ID);
}

void FangChenMi::TuiChuFangChenMi() { Game::current().services.playTime->logOut(); }

COMPONENT(DengLu, KaiShiButton, TiShiKuang, TiShiKuangText, _objectId, WanJiaXinXiJieMian, NickName, Avatar, _sence0,
          fangChenMi, DengLuKaiShi, ChuShiHua, KaiShi, YouKeDengLu, LoadFromWeb, TuiChuDengLu, KaiShiFangChenMiYanZheng)
COMPONENT(FangChenMi, gameIdentifier, useTimeLimit, usePaymentLimit, showSwitchAccount, TiShiKuang, TiShiText,
          ID, FangChenMiChuShiHua, TuiChuFangChenMi)
