// Into a run, the start of its days, and what stands at the edge of the map.
#include "campaign/chapters/chapter.h"
#include "campaign/chapters/schedule.h"
#include "campaign/events/fights.h"
#include "campaign/run/run.h"
#include "campaign/run/settlement.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "hub/event.h"
#include "hub/scene_b.h"
#include "hub/tell_once.h"
#include "platform/game.h"
#include "platform/scene/layout.h"
#include "roster/portraits.h"
#include "store/account.h"
#include "store/roster.h"

ZhanYiJieDianGuanLi& SuiJiFuBen::chapter() {
  const size_t number = static_cast<size_t>(int{run::chapter()}), all = zhanYiJieDianGuanLis.size();
  ZhanYiJieDianGuanLi* found = all == 0 ? nullptr : chapterOn(zhanYiJieDianGuanLis[number < all ? number : 0]);
  if (!found) throw MissingReference("a chapter");
  return *found;
}

void SuiJiFuBen::say(const std::string& message) {
  SheZhiJieMian->hide();
  TiShitext->set(message);
  TiShi->show();
}

void SuiJiFuBen::NewMaoXian_0() {
  run::begin();
  GuDingJieDianUpDate();
  StartSuiJiFuBen();
}

void SuiJiFuBen::GuDingJieDianUpDate() {
  chapter().HuoQuDiTuShuJu();
  chapters::drawGarrisons(run::chapter());
}

void SuiJiFuBen::NewMaoXian_1() {
  std::string news = "新的战役开始了!\r\n目标:占领敌方首都!";
  if (run::unpaidKills()) {
    const run::Spoils spoils = run::payUnpaidKills();
    news += "\r\n<color=red>(上局未完成战斗结算奖励:\r\n获得金币:" + std::to_string(spoils.gold) + "\r\n获得点券:" +
            std::to_string(spoils.coupons) + "\r\n获得玩家经验:" + std::to_string(spoils.experience) +
            ")</color>\r\n提示:完成整局获得的奖励将更加丰厚!";
  }
  XinYouXiTiShitext->set(news);
  XinYouXiTiShi->show();
  run::active() = 1;
  StartSuiJiFuBen();
}

void SuiJiFuBen::JiXuMaoXian() {
  StartSuiJiFuBen();
  ChuCiJinRuTiShi();
}

void SuiJiFuBen::ChuCiJinRuTiShi() {
  if (run::active() != 1 || XinYouXiTiShi->shown()) return;  // one paper after the other
  tellOnce(SavedInt("ZhanLueDiTuTiShi"), TiShiJieMian);
}

void SuiJiFuBen::StartSuiJiFuBen() {
  music(true);
  TongGuanTiShi->hide();
  // Whoever has reached the goal in time may have questions to answer before the end, for one day.
  if (run::day() > run::dayLimit() && !schedule::goalReached()) {
    lose("您在坚持战斗了" + std::to_string(run::day()) + "天后由于超过了规定回合数,不幸失败了!");
  } else {
    attacks::fillCommands(run::chapter());
    DuQuJieDian();
    DiJunJinGong();
    ShuaXinDouJiChang();
    fights::takeNote();
    // Whoever closed the game in an event is asked again, unless he has just fought its battle. Older games may have
    // been closed at the gate of a dungeon: that question belongs to no campaign.
    const std::string event = Event::unanswered();
    if (run::opened() == 1 && !event.starts_with("DiLao")) Event::open(event);
    MeiHuiHeShiJianDiaoYong();
    GuanJianJieDianPanDuan();
  }
  JunZiBuDuiText();
  _sceneB->BaoCunJieMian(std::string(account::screens::campaign));
}

void SuiJiFuBen::ShuaXinDouJiChang() { run::drawArenaOpponent(); }

void SuiJiFuBen::music(bool on) {
  _audio = sibling<SoundSource>();
  if (!on) return _audio->stop();
  _sceneB->BGMAudioSource->stop();
  const int number = run::chapter();
  const Clip song = BGMSounds.at(number >= 1 && number <= 3 ? static_cast<size_t>(number) : 0);
  if (_audio->clip == song && _audio->playing()) return;
  _audio->clip = song;
  _audio->play();
}

void SuiJiFuBen::leave() {
  music(false);
  _sceneB->leaveCampaign();
}

// --- The edge of the map ------------------------------------------------------------------------------------------

void SuiJiFuBen::JunZiBuDuiText() {
  const auto line = [this](size_t k, const std::string& text) { _JunZiBuDuiText[k]->set(text); };
  if (run::funds() < 0) run::funds() = 0;
  if (run::grain() < 0) run::grain() = 0;
  run::drawWeather();
  ZhuJueTouXiang->picture = portraitOf(roster::Member(0).tag());
  BaiTianOrHeiYeTuPian->picture = Game::current().pictures.find("ShiJian/" + run::daylight().get(), "ShiJian/Null");

  line(Edge::day,
       std::to_string(run::day()) + "/" + std::to_string(run::dayLimit()) + "(" + run::weather().get() + ")");
  if (attacks::countdown() > 5) attacks::countdown() = 4;
  tellCountdown();
  const int difficulty = run::difficulty();
  line(Edge::title, run::title().get() + (difficulty == 0 ? "" : "(难度" + std::to_string(difficulty) + ")"));
  line(Edge::kills, "杀敌数:" + std::to_string(run::soldiersKilled() + run::commandersKilled()) + "人");
}

void SuiJiFuBen::tellCountdown() {
  Object& warning = _JunZiBuDuiText[Edge::countdown]->object();
  const bool here = attacked();  // who comes then is somebody else
  // Whoever found nobody to meet him comes with the next day.
  const int days = !here && attacks::underway() ? 1 : attacks::countdown();
  warning.show(days < 3 && attacks::possible());
  _JunZiBuDuiText[Edge::countdown]->set("敌人将在" + std::to_string(days) + "天后发起进攻!" + (here ? "（下一批）" : ""));
  warning.layout->width.units = here ? 510 : 370;
  layOut(*warning.parent(), warning);
}

void SuiJiFuBen::onSaveChange() {
  XingDongPanDing();
  if (object().active()) tellCountdown();
}

void SuiJiFuBen::MudiXianShi() {
  const SavedText fallen = run::obituary();
  MuDiText->set(fallen.empty() ? "还没有人阵亡。" : fallen.get());
}

COMPONENT(SuiJiFuBen, zhanYiJieDianGuanLis, ZhuJueTouXiang, _JunZiBuDuiText, BaiTianOrHeiYeTuPian, TiShi, TiShitext,
          XinYouXiTiShi, XinYouXiTiShitext, XinHuiHeTiShiKuang, XinHuiHeTiShiXinXi, todaysAttack, DiJunJinGongJieMian,
          ShiJianChuFaTiXing, ShiJianChuFaTiXingText, TongGuanTiShi, TongGuanTiShitext, MuDiText, SheZhiJieMian,
          BGMSounds, _sceneB, DiTuImage, land, HuiHeJieShuTiShi, DiRenJinGongTuBiao, TiShiJieMian, ShiJianTag,
          NewMaoXian_0, NewMaoXian_1, JiXuMaoXian, StartSuiJiFuBen, GuDingJieDianUpDate, leave, XiaHuiHe,
          XinHuiHeShouRu, XinHuiHeXianShi, XingDongPanDing, DuQuJieDian, DiJunJinGong, MeiHuiHeShiJianDiaoYong,
          DianJiShiJianChuFa, ChuFaJuDianShiJian, JunZiBuDuiText, MudiXianShi, GuanJianJieDianPanDuan,
          JieShuBenJuZhanYi, ChuCiJinRuTiShi)
