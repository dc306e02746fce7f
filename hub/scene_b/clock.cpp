// What time does in the town, and what the account has: money, experience, level.
#include <algorithm>

#include "hub/arena_shop.h"
#include "hub/exchange_shop.h"
#include "hub/quest_board.h"
#include "hub/quests.h"
#include "hub/renewals.h"
#include "hub/scene_b.h"
#include "hub/sign_in_screen.h"
#include "platform/animation.h"
#include "platform/game.h"
#include "store/account.h"
#include "store/cost.h"

namespace {

constexpr float secondsOfATick = 10;
constexpr int mostMoneyShown = 999999999;

// The teams' screens draw themselves.
void redraw(const Reference& team) {
  if (team) static_cast<Component*>(team.target())->call("ShuaXinXianShi");
}

void holdMoney(const SavedInt& money) {
  if (money > mostMoneyShown) money = mostMoneyShown;
}

}  // namespace

void sceneB::GengXinShiJian() {
  cancel("GengXinShiJian");  // whoever calls it, one tick is on its way, never more
  after(secondsOfATick, "GengXinShiJian");

  checkClock();

  timeSpan = renewals::exchangeGoods.run();
  if (timeSpan >= renewals::exchangeGoods.minutes) timeSpan = 0;  // these goods are new
  if (ShangCheng) {
    ShangCheng->showQuota();
    ShangCheng->GengXinShiJian->set("每3小时自动更新货架,剩余时间:" +
                                    rounded(renewals::exchangeGoods.minutes - timeSpan, 1) + "分钟");
  }

  if (quests::renewable() == 0) timeSpan = renewals::dailyQuests.run();
  if (renWuContrroller) {
    const bool renewable = quests::renewable() != 0;
    renWuContrroller->XiaFangTiShi->set(
        renewable ? "可手动更新任务!"
                  : rounded(renewals::dailyQuests.minutes - timeSpan, 1) + "分钟后可获取新的任务");
    renWuContrroller->ShouDongGengXinAnNiu->show(renewable);
  }

  timeSpan = renewals::arenaGoods.run();
  if (jingJiChangShangDian) {
    jingJiChangShangDian->ShengYuShuaXinShiJian->set(
        "剩余:" + rounded(std::max(0.0, renewals::arenaGoods.minutes - timeSpan), 0) + "分钟刷新商店");
  }

  redraw(maoXianDui_ZhuJian);
  redraw(houQinDui_ZhuJieMian);
  renewals::signInDay.run();
  if (qianDaoJieMian) qianDaoJieMian->tellWhen();
  moveMascot();
}

// What the town renews comes later when the clock was set back, and the teams wait for the right time; the player is
// told once.
void sceneB::checkClock() {
  timeSpan = Stamp("JiLuShiJian").minutes();
  const bool setBack = timeSpan < -5;
  if (setBack && !clockDoubted_) {
    XinXiTiShiKuang->show();
    XinXiTiShi->set("设备的时间似乎被手动调整过。\r\n商店和任务会晚一些更新，队伍要等时间恢复。");
  }
  clockDoubted_ = setBack;
}

// The little clerk at the gate does something else now and says a line, or how long ago the player came here first.
void sceneB::moveMascot() {
  Random& chance = Game::current().looks;
  if (ShiChangXiaoRenAnim) ShiChangXiaoRenAnim->set("state", chance.between(1, 3));
  timeSpan = std::max(0.0, Stamp(renewals::playTime.stamp).minutes());
  const auto line = static_cast<size_t>(chance.below(0, static_cast<int>(ShiChangXiaoRenTaiCi.size())));
  TimeShow->set(line != 0 ? ShiChangXiaoRenTaiCi[line] : "进城至今:" + rounded(timeSpan / 60, 0) + "个小时");
}

void sceneB::ExpJieSuan(int) { account::gain(0); }

void sceneB::GoldTextShow() {
  holdMoney(SavedInt(money::gold));
  holdMoney(SavedInt(money::coupons));
}

void sceneB::WanJiaXinXiShow() {
  GoldTextShow();
  const int held = account::experience(), needed = account::experienceFor(account::level());
  ExpSlider->setValue(ratio(held, needed));
  const bool rises = account::level() < account::highestLevel;
  accountExperience->set(std::to_string(held) + " / " + (rises ? std::to_string(needed) : "Max"));
}

void sceneB::WanJiaXinXiJieMianShow() {
  WanJiaXinXiJieMianTouXiang->picture = Game::current().pictures.find("TouXiang/vu", "TouXiang/Null");
  account::gain(0);
}
