// What a party finds by chance: bones, a money tree, an abandoned camp, and a quiz. The place is plain from the moment
// it is shown, whatever the player does there.
#include "dungeon/battles.h"
#include "dungeon/events/find.h"
#include "dungeon/party.h"
#include "platform/cue.h"
#include "store/catalogue.h"
#include "store/cost.h"
#include "store/record.h"

namespace {

using namespace dungeon;
using namespace find;

// The deeper, the more.
int worth(int least, int most, int more) { return byFloor(rng().between(least, most), more); }

struct Gift {
  std::string words;  // what it was
  std::string left;   // what the bag had no room for
};

// Coins, an item, or both.
Gift reward(int coins, int least, int most) {
  const std::string item = GuDingShuJuHuoQu::SuiJiDiaoLuo_DiLao(floor());
  const int count = rng().between(least, most), kind = rng().between(0, 2);
  const std::string items = ItemRecord(item).name() + number(count) + "个";
  if (kind < 2) dungeon::coins() += coins;
  if (kind == 0) return {number(coins) + "冒险币", ""};
  return {kind == 1 ? number(coins) + "冒险币以及" + items : items, keep(item, count)};
}

// --- Old bones ----------------------------------------------------------------------------------------------------

// Rations and potions are of use in this run only, so they go into the bag.
void giveWithRations(EventDialog& on, const std::string& story, const std::string& deed, int coins, int least,
                     int most) {
  cue("money");
  const Gift gift = reward(coins, least, most);
  const int rations = rng().between(least, most);
  on.tell(story + gift.left + keep("GanLiang", rations), deed + gift.words + "," + number(rations) + "袋干粮");
}

// Everybody loses a tenth of what he has left. Nobody dies of it.
void weaken() {
  const auto lose = [](const SavedInt& value, int least) {
    const float had = static_cast<float>(value);
    value = std::max(std::min(least, int{value}), whole(had - had * 0.1f));
  };
  for (int place = 0; place < partyPlaces; ++place) {
    lose(dungeon::Member{place}.health(), 1);
    lose(dungeon::Member{place}.mana(), 0);
  }
}

const Find bones("DiLaoSuiJiShiJian_0", "角落里的白骨", "old bones", [](EventDialog& on) {
  usedUp();
  on.tell("破布裹着一副老骨头，四周的石头上全是很深的剑痕。\n骨缝里冒着寒气，在旁边蹲久了，手脚都会发软。",
          "你看到了一具躺在角落里的白骨看他的周围好像还散落着一些他的遗物,要做点什么吗?");
  on.option(
      "搜刮遗物",
      [&on] {
        if (chance(30)) {
          cue("danger");
          on.tell("“这只是对你不尊重逝者的小惩罚,赶紧离去,否则你将为此付出代价!”",
                  "正当你在搜查遗物时,你的行为似乎令惹得这个沉睡的英灵生气了,你的队伍遭受到了当前10%的状态损失");
        } else {
          giveWithRations(on, "...", "搜刮了这具骸骨掉落的背包以及散落的物资!\r\n你获得了", worth(50, 99, 350), 5, 9);
        }
        weaken();
      },
      "全队失去当前生命和法力的10%");
  on.option("好好安葬", [&on] {
    giveWithRations(on, "未知声音:“感谢你陌生人,我的背包里还有一些物资,希望能帮到你,我终于可以安息了,再见...”",
                    "你好好安葬了这个可怜的冒险者遗体,希望他能就此安息!\r\n你获得了", worth(40, 79, 250), 2, 4);
  });
  on.option("视而不见", [&on] { on.tell("什么都没发生", "你选择视而不见继续赶路!"); });
});

// --- A money tree -------------------------------------------------------------------------------------------------

std::string gather(int found) {
  cue("money");
  coins() += found;
  return number(found) + "冒险币";
}

const Find moneyTree("DiLaoSuiJiShiJian_2", "摇钱树", "money tree", [](EventDialog& on) {
  usedUp();
  on.tell(
      "一棵大树挡在路中间，枝头挂满了冒险币。\n树下的木牌上写着：“天地之物，各有其主。”\n背面还有一行小字：“主人出门了。”",
      "怎么做？");
  on.option("大力出奇迹", [&on] {
    if (!chance(40)) return on.tell("由于你用力过大把树给摇断了,树上的果实也一并消失了", "你什么也没得到...");
    on.tell("果然大力出奇迹,树上的果实都悉数掉落了,你迅速的的拾取了掉落的冒险币,等你回头看的时候,树已经消失了...",
            "你获得了" + gather(worth(300, 349, 300)));
  });
  on.option("轻轻的摇一摇", [&on] {
    if (chance(21)) return on.tell("", "你轻轻的摇了摇这颗树,由于力道太小了啥也没掉下来...,随后树也消失了...");
    on.tell("树上的果子掉落了一地,你迅速的的拾取了掉落的冒险币,等你回头看的时候,树已经消失了...",
            "你轻轻的摇了摇这颗树,最终获得了" + gather(worth(100, 199, 500)));
  });
  on.option("视金钱如粪土", [&on] { on.tell("在你离开后,树也消失了...", "你无视了这颗摇钱树"); });
});

// --- An abandoned camp --------------------------------------------------------------------------------------------

void rest(EventDialog& on, const std::string& story) {
  cue("recover");
  heal(1);
  on.tell(story, "队伍所有人员状态完全回复!");
}

const Find camp("DiLaoSuiJiShiJian_5", "废弃营地", "abandoned camp", [](EventDialog& on) {
  usedUp();
  on.tell("你发现了一个废弃营地,似乎还有些遗留的物资可以利用...", "怎么做？");
  const int extra = extraSupplies();
  on.option(
      "整理物资(减少移动消耗)",
      [&on] {
        if (extraSupplies() < 1) return rest(on, "队伍消耗已经为最低消耗了,还是利用一下物资为队伍恢复一下状态吧!");
        extraSupplies() -= 1;
        cue("agree");
        on.tell("搜集整理了一下这个废弃营地的物资...",
                "队伍消耗减少1!\r\n <color=red>当前额外补给消耗为:" + number(extraSupplies()) + "</color> ");
      },
      extra < 1 ? "已经是最低消耗" : "现在每步多消耗" + number(extra) + "份补给");
  on.option("扎营休整(回复100%的状态)", [&on] { rest(on, "你选择了让队伍在这里扎营休整!"); });
  on.option("离开", [&on] { on.tell("...", "你选择不用这里的东西"); });
  on.fight([] { fight(drawHeroes(partySize())); }, "");  // for whoever calls it by name: no button leads there
});

// --- A quiz -------------------------------------------------------------------------------------------------------

// Whoever closes the game in between goes on where he was.
SavedInt secondsLeft() { return SavedInt("DiLao_DaTi_ShiJian"); }
SavedInt rightAnswers() { return SavedInt("DiLao_DaTi_DaDui"); }

constexpr int fee = 1000, questions = 10;

void showProgress(EventDialog& on) {
  const std::string left = "剩余" + number(secondsLeft()) + "秒";
  on.beside(secondsLeft() > 10 ? left : "<color=red>" + left + "</color>", "已答对" + number(rightAnswers()) + "/10");
}

void tick(EventDialog& on) {
  showProgress(on);
  if (rightAnswers() == questions) return on.stay();
  secondsLeft() -= 1;
  if (secondsLeft() > 0) {
    on.later(1, [&on] { tick(on); });
    return on.stay();
  }
  showProgress(on);
  cue("defeat");
  on.tell("时间到!很遗憾你未能完成挑战!", "可恶,竟然失败了!");
}

void ask(EventDialog& on, const std::string& said);

void answer(EventDialog& on, char letter, bool right) {
  cue(right ? "ready" : "refuse");
  rightAnswers() += right;
  secondsLeft() += right ? 1 : -5;
  ask(on, "选" + std::string(1, letter) + (right ? "!!!恭喜答对了!时间增加1秒!" : "!!!答错啦!时间减少5秒!"));
}

void ask(EventDialog& on, const std::string& said) {
  showProgress(on);
  if (rightAnswers() == questions) {
    cue("victory");
    const Gift gift = reward(worth(200, 299, 1000), 5, 9);
    return on.tell("恭喜完成了所有答题!" + std::string("\r\n你获得了") + gift.words + gift.left, "我就知道我很棒!");
  }
  const int first = rng().between(-999, 998), second = rng().between(-999, 998);
  on.XuanZeJieShaoText->size = 56;  // it has to be read at once
  on.tell(said, number(first) + " + " + number(second) + " = ?");
  const int rightAnswer = rng().between(0, 2);
  int wrongBy = rng().between(1, 2);  // the first wrong answer is too high, the second too low
  for (int k = 0; k < 3; ++k) {
    const bool right = k == rightAnswer;
    const char letter = static_cast<char>('A' + k);
    on.option(letter + (":" + number(first + second + (right ? 0 : wrongBy))),
              [&on, letter, right] { answer(on, letter, right); });
    if (!right) wrongBy = -rng().between(1, 2);
  }
}

const Find quizStage("DiLaoSuiJiShiJian_3", "快速反应挑战", "quiz stage", [](EventDialog& on) {
  usedUp();
  on.tell(
      "铛铛铛铛!又到了我们最爱的快速反应挑战啦\r\n“若能在规定时间内答对10道题,则可获得通关大礼包哦！(要交1000金币的测试费)”",
      "怎么样，要试试吗?");
  const auto play = [&on](const std::string& said) {
    secondsLeft() -= 1;
    on.later(1, [&on] { tick(on); });
    ask(on, said);
  };
  if (on.again() && secondsLeft() > 0) {  // he has paid
    showProgress(on);
    for (int known = 0; known < rightAnswers(); ++known) rng().between(0, 1);  // or he would be asked the same again
    return on.option("继续", [play] { play("好的,游戏开始！祝你好运哈哈哈"); });
  }
  secondsLeft() = 0;
  on.option(
      "玩(1000金币)",
      [play] {
        const bool paid = Cost().add(money::gold, fee).pay();
        secondsLeft() = 45;
        rightAnswers() = 0;
        play(paid ? "好的,游戏开始！祝你好运哈哈哈"
                  : "哇!没想到你连1000金币都没有了,算啦,看在你这么好学的份上,这一次就让你免费体验啦\r\n游戏开始！祝你好运哈哈哈");
      },
      "现有金币 " + number(SavedInt(money::gold)));
  on.option("不玩", [&on] { on.XiaoHui(); });
});

}  // namespace
