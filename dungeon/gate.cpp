#include "dungeon/gate.h"

#include "dungeon/manage.h"
#include "hub/achievements.h"
#include "hub/scene_b.h"
#include "hub/tell_once.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "platform/object.h"
#include "store/account.h"
#include "store/dungeon.h"
#include "store/roster.h"
#include "store/run.h"

namespace {

using namespace dungeon;

constexpr std::array<std::string_view, 5> meanings = {
    "敌人强度削弱,敌人数量减少,战斗收益增加,通关奖励为0.5倍,冒险宝箱*1",
    "敌人强度正常,并且较低几率增加随机能力,敌人数量正常,战斗收益正常,通关奖励为1倍,"
    "获得冒险宝箱*2,圣物之匣(20层起)",
    "敌人强度少幅增强,并且几率增加随机能力,敌人数量增加,增加随机精英单位,"
    "圣物祭坛生成为随机已获取的装备(每次刷新数量为20-30),通关奖励为1.5倍,必定获得异界魂石*1,冒险宝箱*3,圣物之匣1+(10层起)",
    "敌人增强,并且高率增加随机能力,敌人数量增加,增加随机精英单位,增加雷霆惩戒I(随机位置生成8次),"
    "圣物祭坛生成为随机已获取的装备(每次刷新数量为15-25),通关奖励为2倍,必定获得异界魂石*2,冒险宝箱*4,圣物之匣2+(10层起)",
    "敌人强度大幅增强,并且极大率增加随机能力,敌人数量大量增加,增加随机精英单位,增加雷霆惩戒I(随机位置生成12次),"
    "圣物祭坛生成为随机已获取的装备(每次刷新数量为10-20),通关奖励为2.5倍,必定获得异界魂石*3,冒险宝箱*5,圣物之匣3+(10层起)"};
constexpr std::array<Color, 5> colors = {{{255, 255, 255}, {0, 255, 0}, {0, 0, 255}, {255, 235, 4}, {255, 0, 0}}};

// The dungeons that open once another one is cleared on a higher difficulty.
struct Locked {
  int achievement;
  std::string_view open, closed;
};
constexpr std::array<Locked, 2> locked = {
    {{40, "<color=red>深渊地牢 1-?\?</color>", "<color=white>深渊地牢 1-?\?\r\n通关暗黑地牢普通难度解锁</color>"},
     {42, "<color=yellow>异界Boss挑战</color>", "<color=white>异界Boss挑战\r\n通关暗黑地牢勇士难度解锁</color>"}}};

}  // namespace

bool sceneB::resumeDungeon() {
  if (run::active() == 1 || account::screen() != account::screens::dungeon) return false;
  if (open() == 1 && DiLaoJieMian[1]) {
    for (size_t i = 0; i < DiLaoJieMian.size(); ++i) DiLaoJieMian[i]->show(i < 2);
    DiLaoJieMian[1]->get<DiLaoManage>()->JiXuDiLaoMaoXian();
  }
  return true;
}

void DiLaoMoShiXuanZe::knock() {
  if (unlocked() >= 1) {
    cue("open");
    JinRuJieMian();
    return XuanZeMoShi(std::string(modes::random));
  }
  cue("refuse");
  _sceneB->XinXiTiShi->set("第一章异界裂缝解锁\r\n去地图上占领它。");
  _sceneB->XinXiTiShiKuang->show();
}

void DiLaoMoShiXuanZe::JinRuJieMian() {
  if (open() != 0) {
    if (MoShiXuanZeJieMian) MoShiXuanZeJieMian->hide();
    diLaoManage->JiXuDiLaoMaoXian();
    if (DiLaoJieMian) DiLaoJieMian->show();
    return;
  }
  MoShiXuanZeJieMian->show();
  XianShiDangQianNanDu();
  for (size_t k = 0; k < locked.size(); ++k) {
    const bool cleared = achievements::clear(locked[k].achievement) != achievements::open;
    MoShiButton[k]->interactable = cleared;
    MoShiText[k]->set(std::string(cleared ? locked[k].open : locked[k].closed));
  }
  tellOnce(SavedInt("DiLaoFuBenXuanZe_TiShi"), ChuCiJinRuTiShi);
  _sceneB->BoFangBeiJingYinYue("地牢副本选择界面");
}

void DiLaoMoShiXuanZe::XuanZeMoShi(const std::string& MoShiTag) {
  if (open() == 1) {
    for (const Ref<Button>& button : KaiShiButton) button->interactable = true;
    return;
  }
  if (open() != 0) return;
  KaiShiButton[Start::anew]->interactable = true;
  KaiShiButton[Start::goOn]->interactable = false;
  mode() = MoShiTag;
  constexpr std::array all = {modes::random, modes::endless, modes::boss};
  for (size_t k = 0; k < chosen.size(); ++k)
    if (chosen[k]) chosen[k]->show(all[k] == MoShiTag);
}

void DiLaoMoShiXuanZe::NanDuXuanZe() {
  const size_t rank = difficultyRank();
  if (rank == difficulties.size()) return;
  difficulty() = difficulties[(rank + 1) % difficulties.size()];
  XianShiDangQianNanDu();
}

void DiLaoMoShiXuanZe::XianShiDangQianNanDu() {
  NanDuXuanZeText->set(difficulty());
  const size_t rank = difficultyRank();
  if (rank == difficulties.size()) return;
  NanDuXuanZeText->color = legible(colors[rank], Game::current().theme.color("text"));
  NanDuXinXiTiShiText->set(std::string(meanings[rank]));
}

void DiLaoMoShiXuanZe::askToBegin() {
  if (roster::onCampaign() && campaignWarning) return campaignWarning->show();
  begin();
}

void DiLaoMoShiXuanZe::begin() { diLaoManage->KaiShiXinYouXi(); }

COMPONENT(DiLaoMoShiXuanZe, MoShiXuanZeJieMian, DiLaoJieMian, diLaoManage, MoShiButton, MoShiText, KaiShiButton, chosen,
          NanDuXuanZeText, NanDuXinXiTiShiText, ChuCiJinRuTiShi, campaignWarning, _sceneB, knock, JinRuJieMian,
          XuanZeMoShi, NanDuXuanZe, XianShiDangQianNanDu, askToBegin, begin)
