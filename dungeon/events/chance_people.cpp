// Whom a party meets by chance: a man who asks for toll, other adventurers, and a merchant. The place is plain from the
// moment it is shown, whatever the player does there.
#include "dungeon/battles.h"
#include "dungeon/events/find.h"
#include "platform/cue.h"
#include "store/catalogue.h"
#include "store/cost.h"
#include "store/run.h"
#include "store/stamp.h"

namespace {

using namespace dungeon;
using namespace find;

// --- The toll man -------------------------------------------------------------------------------------------------

int levelOfTollMan() { return byFloor(2, 1); }

// Nobody walks away any more: the only way out leads into the fight.
void provoke(EventDialog& on, const std::string& story, const std::string& result) {
  cue("danger");
  on.tell(story, result);
  on.leave("战斗");
  on.owed();
  on.atEnd([] {
    const Cell here{partyCell()};
    here.boss() = "BaoGe";
    here.level() = levelOfTollMan();
    fight(here.number);
  });
}

void pass(EventDialog& on, const std::string& story, const std::string& result) {
  on.tell(story, result);
  on.leave("结束");
}

const Find tollMan("DiLaoSuiJiShiJian_1", "拦路的豹哥", "toll road", [](EventDialog& on) {
  usedUp();
  const int toll = byFloor(rng().between(25, 49), 175);
  on.tell("豹哥:“给我" + number(toll) + "冒险币,我就放你过去," +
              "不然就让你们尝尝豹形拳！\n我练了三年。前两年都在想名字。”",
          "这个人看起来好像很弱的样子..,怎么做？");
  on.option(
      "给钱",
      [&on, toll] {
        if (!Cost().add(money::dungeonCoins, toll).pay())
          return provoke(on, "豹哥:“什么?竟敢耍我,必须给你点教训!”", "你发现自己没有这么多钱给豹哥");
        cue("buy");
        pass(on,
             chance(50) ? "豹哥:“算你们识相,走吧”" +
                              std::string(
                                  "\r\n<color=red>豹哥收了钱，高高兴兴地让开了路。\n他数了三遍，数出了三个数。</color>")
                        : "豹哥:“算你们识相,走吧”\r\n<color=red>豹哥收了钱后就放你们为通过了</color>",
             "你给了豹哥" + number(toll) + "冒险币");
      },
      toPay(toll, money::dungeonCoins) + "冒险币，" + ownedCoins());
  on.option(
      "迎战", [&on] { provoke(on, "豹哥:“看来你是想要和我batter一下咯,来啊,谁怕谁啊！！！”", "你决定好好教训下豹哥"); },
      "豹哥 Lv:" + number(levelOfTollMan()) + "，还有这一层的怪物");
  on.option("无视", [&on] {
    if (chance(51))
      return provoke(on, "豹哥:“站住,竟然无视我豹哥的存在,必须好好教训下你才行”",
                     "无视了豹哥的存在.想从豹哥的眼皮底下溜之大吉");
    cue("steps");
    pass(on, "豹哥:“!!!”\r\n豹哥被你的举动震惊了,久久没反应过来,你趁机从他的眼皮底下溜之大吉了！",
         "你从豹哥的身边擦肩而过,直接无视了豹哥的存在.");
  });
});

// --- Other adventurers --------------------------------------------------------------------------------------------

const Find rivals("DiLaoSuiJiShiJian_4", "别的冒险队", "rival adventurers", [](EventDialog& on) {
  usedUp();
  on.tell("你偶遇了徘徊在此处其他冒险队,他们正在警惕的注视着你们...", "怎么做？");
  on.option(
      "挑战他们",
      [&on] {
        cue("danger");
        on.tell("对方冒险队:“哦吼,又有不怕死的人来送装备啦,兄弟们干他!!!”", "你向他们发出了挑战...");
        on.fight([] { fight(drawHeroes(partySize())); });
      },
      foes(partySize()));
  on.option("前去攀谈", [&on] { on.tell("对方冒险队:“....”\r\n对方似乎不想理你", "..."); });
  on.option("离开", [&on] { on.tell("...", "你离开了"); });
});

// --- A lottery ----------------------------------------------------------------------------------------------------

struct Prize {
  std::string_view words;
  void (*give)();
};
constexpr Prize prizes[] = {{"<color=red>圣物之匣</color>*1", [] { GuDingShuJuHuoQu::CLCR("ShengWuZhiXia", 1); }},
                            {"<color=red>1000器灵</color>", [] { GuDingShuJuHuoQu::CLCR("QiLing", 1000); }},
                            {"<color=red>3000冒险勋章</color>", [] { SavedInt(money::medals) += 3000; }},
                            {"<color=red>10000点券</color>", [] { SavedInt(money::coupons) += 10000; }}};

// Whoever has won a grand prize is offered no relic box for the rest of the day. A day begins with the first merchant
// after the last one is over.
SavedInt wonToday() { return SavedInt("TongYongShiJian_0"); }

size_t drawPrize() {
  constexpr double day = 24 * 60;
  if (const Stamp today("TongYongShiJian_0"); !today.readable() || today.minutesOf(day) > day) {
    today.set();
    wonToday() = 0;
  }
  return static_cast<size_t>(rng().between(wonToday() != 0, 3));
}

constexpr int winner = 10;  // the last of eleven lots

// The box of one merchant.
struct Lottery {
  size_t prize;
  int price;
  int draws = 0;
  bool won = false;
};

// How many lots he has sold: whoever closes the game meanwhile goes on with the others.
SavedInt lotsSold() { return SavedInt("TongYongShiJian_0_YiChou"); }

void drawLot(EventDialog& on, Lottery lottery);

void sayGoodbye(EventDialog& on, const Lottery& lottery) {
  if (lottery.draws == 0) return on.tell("巡游商人;走过路过不要错过呀!", "你并没有理会这个巡游商人....");
  on.tell("巡游商人;好嘞,欢迎客官下次再来!",
          lottery.won ? "你拿着奖品满意地离开了...." : "你暗暗的下定决心下次一定要中奖....");
}

void offer(EventDialog& on, const Lottery& lottery, const std::string& draw, const std::string& leave) {
  on.beside("", "现有金币 " + number(SavedInt(money::gold)));
  if (draw.empty()) on.settled();
  else on.option(draw, [&on, lottery] { drawLot(on, lottery); });
  on.option(2, leave, [&on, lottery] { sayGoodbye(on, lottery); });
}

void drawLot(EventDialog& on, Lottery lottery) {
  if (!Cost().add(money::gold, lottery.price).pay()) {
    cue("refuse");
    on.tell("巡游商人;走过路过不要错过呀!", "金币不够不能参加活动了,下次再来吧!");
    return offer(on, lottery, "", "溜了溜了");
  }
  lottery.won = rng().between(lottery.draws, winner) == winner;
  lotsSold() = ++lottery.draws;
  if (lottery.won) {
    const Prize& prize = prizes[lottery.prize];
    cue("victory");
    prize.give();
    wonToday() = 1;
    on.tell("巡游商人;好,让我们看看你抽取的券上是什么.....啊,恭喜客官抽取到了最终大奖" + std::string(prize.words) +
                ",欢迎下次再来哦!",
            "太棒了!!");
    return offer(on, lottery, "", "离开");
  }
  cue("buy");
  lottery.price *= 2;
  on.tell("巡游商人;好,让我们看看你抽取的券上是什么.....啊,很可惜啊这是一张谢谢惠顾!您还要再来吗?\r\n当前盒子内还剩余" +
              number(winner + 1 - lottery.draws) + "张奖券",
          "还要继续吗?");
  offer(on, lottery, "继续冲!(" + toPay(lottery.price, money::gold) + "金币)", "溜了溜了");
}

// He also walks the roads of a campaign. There he leaves the dungeon alone.
const Event merchant("TongYongSuiJiShiJian_0", [](EventDialog& on) {
  const bool inCampaign = run::active() != 0;
  on.title("巡游商人");
  on.picture(inCampaign ? "merchant on the road" : "travelling merchant");
  const int price = rng().between(2000, 4999);
  Lottery lottery{.prize = drawPrize(), .price = price};
  if (!on.again()) lotsSold() = 0;
  for (; lottery.draws < lotsSold(); ++lottery.draws) {
    rng().between(lottery.draws, winner);  // the same lots as before
    lottery.price *= 2;
  }
  on.tell(
      "巡游商人;客官要不要来试试手气呀!本次的最终大奖是" + std::string(prizes[lottery.prize].words) + " 现在是" +
          number(lottery.price) +
          "金币一次哦!\r\n桌上有一个抽奖盒子,盒子里最多有11张券,有一张是奖券,每抽取一次价格会增加,但是中概率会提升,最多抽取11次",
      "要试试手气吗?");
  offer(on, lottery, "我要抽奖(" + toPay(lottery.price, money::gold) + "金币)", "离开");
  if (inCampaign) return;
  cue("open");
  usedUp();
});

}  // namespace
