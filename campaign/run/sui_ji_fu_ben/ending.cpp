// How a run ends, and what it was worth.
#include "campaign/run/settlement.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "platform/cue.h"
#include "platform/object.h"
#include "store/account.h"
#include "store/node.h"
#include "store/run.h"

void SuiJiFuBen::finish(const std::string& headline, const run::Spoils& spoils, const std::string& grade) {
  hideAttacks();
  TiShi->hide();  // news of the last fight, which may have come together with the end
  const auto line = [this](size_t k, const char* label, int amount) {
    TongGuanTiShitext[k]->set(label + std::to_string(amount));
  };
  TongGuanTiShitext[End::headline]->set(headline);
  line(End::kills, "击败*", spoils.kills);
  line(End::medals, "冒险勋章*", spoils.medals);
  line(End::gold, "金币*", spoils.gold);
  line(End::coupons, "点券*", spoils.coupons);
  line(End::skillPoints, "技能点*", spoils.skillPoints);
  line(End::experience, "经验*", spoils.experience);
  TongGuanTiShitext[End::grade]->set("评价:" + grade);
  TongGuanTiShi->show();
}

void SuiJiFuBen::lose(const std::string& reason) {
  std::string headline = run::title().get() + "(难度:" + std::to_string(run::difficulty()) + ")\r\n" + reason;
  if (run::goldFound() != 0 || run::couponsFound() != 0)
    headline += "\r\n赢下战役，才能带走战场上的金币和点券。";
  finish(headline, run::settleDefeat(), "<color=gray>D</color>");
  cue("defeat");
}

void SuiJiFuBen::GuanJianJieDianPanDuan() {
  if (!run::protectedNodeLost()) return;
  // Nobody strikes the player's friends but himself.
  const bool betrayed = run::Node(run::capital()).ours();
  lose(betrayed ? "由于友军的主城被你占领,你失败了!" : "由于主城被敌军占领,你失败了!");
}

void SuiJiFuBen::JieShuBenJuZhanYi() {
  const run::Victory victory = run::settleVictory();
  const int heroes = run::heroesLost(), soldiers = run::soldiersLost();
  std::string headline = run::title().get() + "(难度:" + std::to_string(run::difficulty()) + ")\r\n恭喜你!在英勇战斗了" +
                         std::to_string(run::day()) + "天后完成了本次章节战役.\r\n这是您的第" +
                         std::to_string(account::victories()) + "次通关成功!\r\n";
  if (heroes < 4 || soldiers < 11) {
    headline +=
        "<color=yellow>这是一场辉煌的近乎完美的战役,我军以极小的代价取得了胜利,这都归功于你卓越的指挥才能!\r\n"
        "干得漂亮!!!</color>";
  } else {
    headline += "取得辉煌战果的同时在本次战役中我军共有" + std::to_string(heroes) + "名英雄阵亡,\r\n以及" +
                std::to_string(soldiers) +
                "名战士阵亡\r\n我们不会忘记这些勇敢战士的付出,希望在今后的战斗中能够减少一些伤亡!";
  }
  finish(headline, victory.spoils, std::to_string(victory.score) + " " + std::string(victory.grade));
  cue("victory");
  if (victory.spoils.chests >= 1) say("恭喜获得通关奖励 冒险宝箱*" + std::to_string(victory.spoils.chests));
}
