// What may happen on any day of any campaign. These events have no stage: the same one may come again.
#include <array>
#include <vector>

#include "campaign/events/story.h"
#include "platform/random.h"
#include "store/battle.h"
#include "store/cost.h"
#include "store/legion.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/run.h"
#include "store/warehouse.h"

using namespace story;

namespace {

using Tags = std::vector<std::string>;

int level() { return roster::Member(0).level(); }

std::string gift(int level) {
  static const Tags plain = {"LiangChanPeiJian", "LiangChanChangQiang", "LiangChanPeiDao", "LiangChanZhanFu", "LiangChanFaZhang",
                             "BingFaErShiSiPian", "LiangChanGongJian", "LiangChanHuoQiang", "ZhanDouZhongDun",
                             "LiangChanZhongJia", "LiangChanQingJia", "LiangChanPiJia", "LiangChanPiJia", "LiangChanPiJia"};
  static const Tags good = {"GangJian", "GangTaiDao", "GangQiang", "GangFu", "GangGong", "M392HuoQiang", "QiDaoFaZhang",
                            "BingFaDaQuan", "ZhongZhuangGangDun", "SuoZiJia", "HeiTieKai", "GeDouFu", "JingShenFaPao"};
  return rng().pick(level <= 10 ? plain : level <= 20 ? good : fineGear.all());
}

std::string treasure() {
  static const Tags pool = {"LongJian", "HuChe", "LiuHeQiang", "KaiShanDaFu", "HongLianChangGong", "DaJiSiFaZhang",
                            "KaiSeLinSuiFaQiangGai"};
  return gear(rng().pick(pool));
}

// What a right answer is worth.
int prize(int part, int least, int most) {
  return whole((static_cast<float>(level()) / static_cast<float>(part) + 1) * static_cast<float>(rng().between(least, most)));
}

const Event madman("SuiJiShiJian0", [](EventDialog& on) {
  const int JunZiHuaFei = level() == 0 ? 0 : rng().below(level() * 40, level() * 50);
  on.title("要钱的疯子");
  on.picture("town");
  on.tell("一个披头散发的人抱住了你的马腿。\n“我要请全城的人吃饭！就差" + number(JunZiHuaFei) + "军资了！”", "你要怎么做?");
  on.option("滚蛋!", [&on] {
    const int lot = rng().between(0, 2);
    if (lot == 1) {
      const int stolen = -gold(-10);
      if (stolen == 0) return on.tell("他松开手就跑。\n你摸了摸腰间，什么也没有少：本来就是空的。");
      return on.tell("他松开手就跑。\n你摸了摸腰间，少了<color=red>" + number(stolen) + "块金币</color>。");
    }
    on.tell(lot == 2 ? "你弯下腰，在他耳边说了两句话。\n他脸色一变，骂骂咧咧地走了。" : "你吼了一声，他比马跑得还快。");
  });
  on.option("把他打一顿!（结果未知）", [&on] {
    const int lot = rng().between(0, 2);
    if (lot == 2) {
      const int paid = -funds(-500);
      on.tell("他躺在地上打滚：“官兵杀人啦！”\n围过来的人越来越多，" + (paid > 0 ? "你只好掏出" + number(paid) + "军资。" : "可是你的钱袋是空的。"));
    } else if (lot == 1) {
      const int taken = -funds(-1000);
      on.tell("你没看清他是怎么出手的。\n等你爬起来，" + (taken > 0 ? number(taken) + "军资已经跟着他走远了。" : "他正对着你的空钱袋叹气。"));
    } else {
      const int found = rng().between(1, 2999);
      funds(found);
      on.tell("你生气的把这个人打了一顿!并把他身上值钱的东西都扒了下来你数了数大概有" + number(found) + "军资");
    }
  });
  option(on, "给他", {JunZiHuaFei}, "军资(几率获得相应等级的装备)", [&on, JunZiHuaFei](const Cost& price) {
    const int lot = rng().between(0, 2);
    if (!price.pay()) return on.tell(lot == 0 ? "??:穷鬼!”" : "??:切,穷鬼!”", "你摸了摸口袋发现自己没有这么多钱!");
    const std::string given = "你给了他" + number(JunZiHuaFei) + "军资!";
    if (lot == 0) return on.tell("他抱着钱就跑，鞋都跑掉了一只。\n“谢谢！晚上都来啊！”", given);
    const std::string found = gift(level());
    if (GearRecord(found).name().empty()) return on.tell("你真是个好人呐,然后他就跑路了。", given);  // a book that is no gear
    on.tell("你真是个好人呐,这是我捡到的东西,我也不知道怎么用就给你吧。”\r\n你获得了" + spareGear(found), given);
  }, fullWarehouse(on));
});

const Event pedlar("SuiJiShiJian1", [](EventDialog& on) {
  on.title("路边的货郎");
  on.picture("fields");
  on.tell("货郎左右看了看，掀开盖布的一角。\n“祖传的宝贝，3500军资，识货的都说便宜。”", "你要怎么做?");
  on.option("不用，谢谢！", [&on] { on.tell("好的，再会！", "不用，谢谢！"); });
  on.option("哦？宝贝？抢了他的。(50%的成功率!失败损失2000军资)", [&on] {
    if (rng().between(0, 100) >= 50) return on.tell("啊！怕了怕了,别动手，宝贝给你了!\r\n获得了" + treasure());
    const int paid = -funds(-2000);
    on.tell("他吹了一声口哨。\n草丛里站起来几十个人，每个都比你高：“2000军资，买你一条命。”", "失去了" + number(paid) + "军资");
  }, fullWarehouse(on));
  on.option("买了!", [&on] {
    if (run::funds() < 3500) return on.tell("??:穷鬼!”", "你摸了摸口袋发现自己没有这么多钱!");
    if (warehouse::freeCell() < 0) return on.tell("货郎看了看你堆满的车队，把盖布又盖上了。", "仓库已满,请清理仓库后再购买!");
    funds(-3500);
    on.tell("好嘞!谢谢惠顾\r\n恭喜花费3500军资结果获得了" + treasure(), "你决定买下这件宝贝!");
  }, toPay(3500) + "军资  " + std::string(Hurdle{warehouse::freeCell() < 0, "仓库已满"}));
});

// Three answers, of which one is right; their order is drawn.
const Event tablet("SuiJiShiJian2", [](EventDialog& on) {
  const int Ji = rng().between(10, 19), Tu = rng().between(10, 19), TianShu = rng().between(1, 2);
  const int ZhengQueDaAnTag = rng().between(0, 2);
  on.title("石碑上的题");
  on.picture("forest");
  on.tell("石碑下面埋着一个孤老头的积蓄，他只留给答得出来的人。\n“" + number(TianShu) + "天前，栏里的鸡和猪共有" +
              number(Ji + Tu) + "个头，" + number(2 * Ji + 4 * Tu) +
              "只脚。我每天卖掉一只鸡。现在，还剩几只鸡，几只猪？”",
          "你的答案是?\r\n<color=green>答案具有混淆性请注意辨别</color>");
  const std::array wrong = {std::pair(1, -1), std::pair(-1, 1)};
  for (int answer = 0, mistakes = 0; answer < 3; ++answer) {
    const bool right = answer == ZhengQueDaAnTag;
    const auto [hens, pigs] = right ? std::pair(0, 0) : wrong[static_cast<size_t>(mistakes++)];
    on.option(std::string(1, static_cast<char>('A' + answer)) + ":还剩下" + number(Ji - TianShu + hens) + "只鸡," +
                  number(Tu + pigs) + "只猪",
              [&on, right] {
                const int found = prize(35, 3000, 9999);
                if (!right) return on.tell("石碑一声不响。\n你等了一会儿，带着人走了。", "你答错了!");
                funds(found);
                on.tell("石碑后面咔嗒一响，滑出来一口箱子。\n里面是" + number(found) + "军资。", "你答对了!");
              });
  }
});

const Event assassin("SuiJiShiJian3", [](EventDialog& on) {
  on.title("枕边的刀");
  on.picture("night");
  on.tell("刀离你的喉咙只剩一指，卫兵才扑上来。\n刺客被按在地上，还在数你的心跳。", "你要怎么处理这名刺客?");
  on.option("和他单挑(胜利获得军资)", [&on] {
    on.tell("“谁派你来的？”\n“打赢我，就告诉你。”");
    on.owed();
    duel(battle::anybody, "NULL", legion::level(), "野战_荒地");
  });
  option(on, "招募此人(", {legion::level() * 500 + 3000}, "军资)", [&on](const Cost& price) {
    static const Tags pool = {"NvCiKe", "NvCiKe", "NvCiKe", "RenZhe", "RenZhe", "RenZhe", "AnYing"};
    if (!price.canPay()) return on.tell("他看了看你的钱箱，觉得受了侮辱。\n他咬碎了牙里的毒。");
    if (!chance(51)) return on.tell("“做这一行，不换主人。”\n他咬碎了牙里的毒。");
    const std::string who = rng().pick(pool);
    if (!recruit(who)) return on.tell("刺客:“你的队伍已经满了”。最终你释放了他,招募失败");
    price.pay();
    on.tell("他把刀收回袖子里，站到了你的身后。\n这回，是替你站着。",
            "<color=green>" + Record(who).text("NAME") + "</color>加入我军");
  }, fullArmy(on));
  on.option("推出去斩首", [&on] { on.tell("他到最后都没有眨眼。\n你换了一个枕头。"); });
});

const Event merchant("SuiJiShiJian4", [](EventDialog& on) {
  const int MR1 = rng().between(5, 9), MC1 = MR1 + rng().between(1, 2);
  const int MR2 = MC1 + rng().between(0, 2), MC2 = MR2 + rng().between(0, 2), profit = MC1 + MC2 - MR1 - MR2;
  const int ZhengQueDaAnTag = rng().between(0, 2);
  on.title("富商的考题");
  on.picture("town");
  on.tell("富商摸着肚子：“答得对，这车军资就是你的。\n有人花" + number(MR1) + "个金币买了一只鸡，卖得" + number(MC1) + "个；又花" +
              number(MR2) + "个买回来，卖得" + number(MC2) + "个。他一共赚了多少？”",
          "你的答案是?");
  constexpr int answers[3][3] = {{0, -1, 1}, {1, 0, 2}, {-1, -2, 0}};  // by where the right one stands
  for (int answer = 0; answer < 3; ++answer) {
    on.option(std::string(1, static_cast<char>('A' + answer)) + ":" + number(profit + answers[ZhengQueDaAnTag][answer]) + "个金币",
              [&on, right = answer == ZhengQueDaAnTag] {
                const int found = prize(50, 1000, 4999);
                if (!right) return on.tell("围观的人笑成一片。\n富商摇摇头，把车赶走了。", "你答错了!");
                funds(found);
                on.tell("“会算账的将军，少见。拿去！”\n获得军资:" + number(found), "你答对了!");
              });
  }
});

const Event raid("SuiJiShiJian5", [](EventDialog& on) {
  constexpr const char* price = "军资和军粮各丢一成多";
  on.title("鬼侍夜袭");
  on.picture("night");
  on.tell("没有鼓声，也没有火把。\n戴着鬼面的武士已经站在粮仓前面：“烧。一粒也不要留。”", "如何处理?");
  const auto retreat = [&on] {
    const int money = share(run::funds(), 0.1f, 0.15f), food = share(run::grain(), 0.1f, 0.15f);
    grain(-food);
    funds(-money);
    on.tell("被鬼侍部队掠夺了" + number(money) + "军资," + number(food) + "军粮....", "为了顾全大局你选择了战略性撤退...");
  };
  on.option("迎战", [&on, retreat] {
    on.tell("“一粒也不要留！”\n伙房的人先站了起来，手里拿着锅盖。", "全军出击!");
    const int day = run::day(), officers = day <= 5 ? 0 : day <= 15 ? 2 : day <= 20 ? 3 : 4;
    Site force{.name = "鬼侍部队", .power = "鬼侍部队", .commander = "TaiDaoGuiShiQi", .officers = {{"", "", "", ""}},
               .level = legion::level(), .soldiers = 0, .troops = "鬼侍"};
    for (int k = 0; k < officers; ++k) (*force.officers)[static_cast<size_t>(k)] = "TaiDaoGuiShiQi";
    if (!offerBattle(on, kinds::eventDefence, force)) return retreat();
    on.option(2, "放弃", retreat, price);
  }, "打输了，军粮约丢一半，军资约丢两成");
  on.option("放弃", retreat, price);
});

}  // namespace
