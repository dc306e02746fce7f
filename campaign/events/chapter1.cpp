// Chapter 1: a rebellion at home.
#include <algorithm>

#include "campaign/events/stages.h"
#include "campaign/events/story.h"
#include "platform/cue.h"
#include "platform/random.h"
#include "platform/scene/markup.h"
#include "store/cost.h"
#include "store/dungeon.h"
#include "store/legion.h"
#include "store/node.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/run.h"

using namespace story;

namespace {

int mindOf(std::string_view hero) { return Record(hero).integer("INT"); }

const Story battlefield("ShiJian1_0", [](EventDialog& on) {
  on.title("打扫战场");
  on.picture("wasteland");
  on.tell("仗打完了，土里还有东西在发亮。\n天黑之前，弟兄们只来得及翻一边。", "需要搜索一下吗?");
  on.option("搜索装备(随机获得史诗装备)", [&on] {
    on.tell("你获得了<color=yellow>" + epicGear() + "</color>");
  }, fullWarehouse(on));
  on.option("搜索物资(获得军资和军粮)", [&on] {
    const int found = rng().between(10000, 29999), food = rng().between(100000, 199999);
    funds(found);
    grain(food);
    on.tell("搜索结束,我军获得了" + number(found) + "军资," + number(food) + "军粮!");
  });
});

const Story bandit("ShiJian1_1", [](EventDialog& on) {
  on.title("跪下的匪首");
  on.picture("camp");
  on.tell("土匪头目把刀扔在你脚边，磕了三个响头。\n“弟兄们都听我的。您收下我，就是收下这座山。”", "怎么处理?");
  on.option("坚决执法,斩杀土匪头目", [&on] {
    const std::string treasure = colored("yellow", epicGear());
    if (chance(50)) {
      const int food = share(run::grain(), 0.1f, 0.15f), money = share(run::funds(), 0.1f, 0.15f);
      funds(-money);
      grain(-food);
      on.tell("刀落下的时候，山上的火也点起来了。他的人一路逃，一路抢。\n综合各地战报,因土匪劫掠我军共计损失了" + number(money) + "军资," + number(food) +
              "军粮!\n不过在他的箱底找到了" + treasure + "。");
    } else {
      on.tell("他的人看见人头，一哄而散。\n在他的箱底找到了" + treasure + "。");
    }
  }, fullWarehouse(on));
  on.option("同意归降", [&on] {
    if (!recruit("TuFeiTouMu")) return on.tell("队伍已满,无法再加入新队员");
    rewrite(98, {.name = "金矿", .power = "土匪", .commander = "TuFei_Fu",
                 .officers = {{"TuFei_Fu", "TuFei_Fu", "TuFei_Fu", "TuFei_Fu"}}, .level = 22, .soldiers = 15,
                 .troops = "人类盗贼", .terrain = "野战_荒地", .trade = 40, .tradeLimit = 80, .farming = 0, .farmingLimit = 10});
    rewrite(92, {.name = "物资仓库", .power = "土匪", .commander = "TuFei_Jian",
                 .officers = {{"TuFei_Fu", "TuFei_Qiang", "TuFei_Fu", "TuFei_Qiang"}}, .level = 23, .soldiers = 15,
                 .troops = "人类盗贼", .terrain = "据点", .trade = 0, .tradeLimit = 0, .farming = 0, .farmingLimit = 0});
    rewrite(100, {.name = "农场", .power = "土匪", .commander = "TuFei_Qiang",
                  .officers = {{"TuFei_Qiang", "TuFei_Qiang", "TuFei_Qiang", "TuFei_Qiang"}}, .level = 22, .soldiers = 15,
                  .troops = "人类盗贼", .terrain = "野战_草地", .trade = 0, .tradeLimit = 10, .farming = 25, .farmingLimit = 85});
    showMap();
    on.tell("土匪头目已加入队伍,但由于作恶多端的土匪纪律太差，激起民变。部分据点被土匪占领！");
  }, fullArmy(on));
});

const Story girls("ShiJian1_2", [](EventDialog& on) {
  on.title("逃难的姑娘");
  on.picture("campfire");
  on.tell("十几个姑娘躲在粮车后面，鞋都跑丢了。\n领头的说，叛军烧了村子，她们没有地方可去。", "怎么处理?");
  on.option("占为己有(加入2名侍女)", [&on] {
    const int joined = recruit("ShiNv") + recruit("ShiNv");
    const std::string full = "队伍已满,无法再加入新队员";
    on.tell(joined > 0 ? "我军加入了侍女*" + number(joined) : full, joined == 1 ? full : "");
  }, fullArmy(on));
  on.option("送给下属(士气提升)", [&on] {
    damage(0.05f);
    on.tell("全军伤害增加5%");
  });
  on.option("遣返回家(获得首饰)", [&on] {
    on.tell("获得少女们的感谢礼物 " + gear("QifuXiangLian") + "*1");
  }, fullWarehouse(on));
});

void envoy(EventDialog& on);

// His men are in the town. The event stays at this stage until one side has left it, whenever the game is closed.
void ambush(EventDialog& on) {
  stage(on) = YangWei::inTown;
  on.tell("半夜，城里的“降兵”打开了城门。\n杨维骑着马冲进来，喊的是你的名字。", "怎么处理?");
  on.option("迎战", [&on] {
    on.tell("杨维：“冲！今天该轮到我了！”\n你让弓箭手拉满了弦：“告诉他，还没轮到。”",
            "输了这一仗，军资全丢，军粮也剩不下多少。");
    if (!offerBattle(on, kinds::eventDefence, {.name = "叛军", .power = "叛军", .commander = "YangWei",
                                               .officers = {{"GaoJiFaShi", "GaoJiFaShi", "GongSheng", "GongSheng"}},
                                               .level = legion::level(), .soldiers = 20, .troops = "1章军队中级", .target = 7}))
      on.tell("能带兵的人今天都出过战了。\n你只好先守住粮仓，等到天亮。");
    on.option(2, "返回", [&on] {
      stage(on) = 0;
      envoy(on);
    });
  });
  on.option("掩护撤退", [&on] {
    run::funds() = share(run::funds(), 0.5f, 0.6f);
    run::grain() = share(run::grain(), 0.5f, 0.6f);
    valleyTownFalls();
    on.tell("你带着大队从西门撤了出来。\n谷城丢了，军资和军粮也丢了将近一半。");
  });
}

// He comes again when the player turns back from the fight.
void envoy(EventDialog& on) {
  const bool seenThrough = mindOf("ZhuJue") >= 90;
  on.title("谷城的使者");
  on.picture("town");
  if (stage(on) == YangWei::inTown) return ambush(on);
  on.tell("逃走的杨维派人来降，说愿意交出全部人马。\n使者笑得很恭敬，手却一直没有离开袖口。", "怎么处理?");
  on.option(seenThrough ? "答应(已识破为假降)" : "答应", [&on, seenThrough] {
    if (seenThrough) {
      funds(50000);
      grain(200000);
      return on.tell("你把“降兵”请进空营，外面围了三层弓箭手。\n天亮时，杨维只带着几匹马跑了。", "获得军资50000,军粮200000");
    }
    ambush(on);
  });
  lastWord(on, "拒绝", "使者走的时候回了三次头。\n当天夜里，哨兵在城外捡到几十把没来得及用上的短刀。");
}
const Story falseSurrender("ShiJian1_3", envoy);

const Story spring("ShiJian1_4", [](EventDialog& on) {
  on.title("林中的泉水");
  on.picture("forest");
  on.tell("林子深处有一眼泉水，冒着热气，鸟都不敢落在旁边。\n一个渴极了的士兵已经解下了水囊。", "怎么处理?");
  on.option("饮用", [&on] {
    if (chance(50)) {
      damage(0.02f);
      on.tell("水很烫，喝下去以后手心发热。\n弟兄们的刀抡得比平时更狠了。", "全军伤害增加2%");
    } else {
      health(300);
      on.tell("水是苦的，可是伤口当晚就收了口。", "全军最大生命属性提高300");
    }
  });
  lastWord(on, "不管", "“来历不明的水，马也不喝。”\n大军绕过泉水，继续赶路。");
  on.option("发展农业", [&on] {
    effect(7);
    on.tell("几个种过地的老兵把泉水引下了山。\n秋天的稻子，一株结两穗。", "我军粮食收入增加5%");
  });
});

const Story beast("ShiJian1_5", [](EventDialog& on) {
  const auto bar = [&on] {
    const Site force{.name = "未知", .power = "未知", .commander = "BaoGe", .officers = {{"", "", "", ""}},
                     .level = 22, .soldiers = 10, .troops = "1章军队中级", .target = 93};
    if (!offerBattle(on, kinds::eventDefence, force))
      on.tell("豹哥打了个哈欠：“你们这副样子，赢了也没意思。\n睡一觉再来。”");
  };
  on.title("拦路的豹哥");
  on.picture("mountain");
  on.tell("败退的韩甫在山口念完了咒，影子里走出一头豹子，站起来是个人。\n“我叫豹哥。此路，今天归我。”", "怎么处理?");
  on.option("交战", [&on, bar] {
    on.tell("豹哥舔了舔爪子：“早就等你这句话了。”\n你举起令旗。");
    bar();
  });
  on.option("绕路", [&on] {
    const bool cheap = chance(51);
    const float part = cheap ? 0.05f : 0.3f;
    funds(-partOf(run::funds(), part));
    grain(-partOf(run::grain(), part));
    on.tell("小路比想的窄，石头和火球从头顶上落下来。\n粮车一辆接一辆翻进了沟里。", cheap ? "我军损失了5%的军粮和军资..." : "我军损失了30%的军粮和军资...");
  });
  on.option("试图沟通(vu智力≥90)", [&on, bar] {
    if (mindOf(roster::Member(0).tag().get()) >= 90)
      return on.tell("你问他韩甫给了多少钱。\n豹哥想了想：“他……还没给。”他让开了路，回头去找韩甫。");
    on.tell("你刚说到“以和为贵”，豹哥的眉毛就竖了起来。\n看来只能打了。");
    bar();
  }, Hurdle{mindOf(roster::Member(0).tag().get()) < 90, "你的智力还不够"});
});

const Story convoy("ShiJian1_6", [](EventDialog& on) {
  on.title("叛军的车队");
  on.picture("fields");
  on.tell("一队粮车在山脚慢慢走，护送的只有十几个人。\n太少了。也可能，只是你运气好。", "怎么处理?");
  on.option("偷袭!", [&on] {
    const int lot = rng().below(0, 100);
    if (lot <= 50) {
      funds(5000);
      grain(50000);
      on.tell("车上真的是粮食。押车的兵跑得比马还快。", "此战我军获得军资5千,军粮5万,收获颇丰!");
    } else if (lot <= 60) {
      enemyDamage(-0.03f);
      on.tell("车上装的是叛军的新兵器，现在都沉在河里了。", "本次战役敌人伤害减少3%");
    } else {
      damage(-0.03f);
      on.tell("麻袋里是干草和火油。\n等看见火箭的时候，已经来不及退了。", "本次战役我军伤害减少3%");
    }
  });
  on.option("有圈套,撤退", [&on] {
    if (chance(51)) {
      enemyDamage(0.05f);
      on.tell("车队平安进了叛军的大营。\n第二天，对面的鼓声响亮了许多。", "敌人伤害增加5%");
    } else {
      on.tell("车队吱吱呀呀地走远了。\n那到底是不是圈套，没有人知道。");
    }
  });
});

const Story officer("ShiJian1_7", [](EventDialog& on) {
  on.title("被俘的将军");
  on.picture("camp");
  on.tell("一个敌将被捆着带进大帐，站得笔直。\n“要杀就快一点。我的兵还在看着。”", "怎么处置?");
  on.option("劝降", [&on] {
    if (mindOf("ZhuJue") < 71 || chance(31))
      return on.tell("你亲手替他松绑。他袖子里的短刀离你的喉咙只差一寸。\n卫兵没有给他第二次机会。");
    if (!recruit("JiangJun_Jian")) return on.tell("队伍已满,无法再加入新队员");
    on.tell("他看了你很久，把断了的剑插回鞘里。\n“我的兵，今天还没吃饭。”", "恭喜!劝降成功!敌方将军加入我军!");
  }, fullArmy(on, {mindOf("ZhuJue") < 71, "智力到71，他才肯听"}));
  on.option("斩首", [&on] {
    damage(rng().between(0.01f, 0.03f));
    on.tell("他到最后也没有低头。", "敌将被斩首,赵军士气提升!");
  });
});

const Story coal("ShiJian1_8", [](EventDialog& on) {
  const int XiaoHao = run::day() * 2000 + 8000;
  on.title("金矿旁的黑石头");
  on.picture("mountain");
  on.tell("矿工捧来一块黑石头，往火里一扔，烧了半个时辰。\n“大人，下面全是这个。”", "怎么处理?");
  option(on, "开垦(需求", {XiaoHao}, "军资)", [&on](const Cost& price) {
    if (!price.pay()) return on.tell("军资不足,无法投资这个项目\n矿工把黑石头收了回去，没有再来问。", "项目开启失败!");
    if (chance(31)) return on.tell("挖到第七天，矿道塌了。\n人都跑了出来，钱没有。");
    income(200);
    coke(1);
    on.tell("第一车煤拉出来的那天，铁匠们喝醉了。", "本次项目开垦很成功,我军军资收入+200,焦炭产量+1");
  }, Hurdle{run::funds() < XiaoHao, "军资不够，选了它就没有下一次"});
  on.option("承包给开发商(获得10000军资)", [&on] {
    funds(10000);
    on.tell("商人数钱很快，生怕你反悔。", "我军获得10000军资");
  });
  on.option("暂时搁置(后续还会提醒)", [&on] {
    on.tell("“先打仗。”\n矿工把黑石头揣回怀里，说过几天再来问。");
    stage(on) = run::day() + 3;
  });
});

const Story farm("ShiJian1_9", [](EventDialog& on) {
  const int XiaoHao = run::day() * 2000 + 8000;
  on.title("拿下的农场");
  on.picture("farm");
  on.tell("老农站在田埂上，帽子捏在手里。\n“军爷，今年的种子，还让不让留？”", "怎么处理?");
  option(on, "大力开垦(需求", {XiaoHao}, "军资)", [&on, XiaoHao](const Cost& price) {
    if (!price.canPay()) return on.tell("军资不足,无法投资这个项目.\n老农戴上帽子，没有再来问。", "项目开启失败!");
    if (chance(21)) {
      funds(-XiaoHao / 2);
      return on.tell("水渠刚修到一半，河水先到了。\n花掉的那一半钱，跟着水走了。");
    }
    rewrite(100, {.farming = std::min(95, run::Node(100).farming() + 20), .farmingLimit = 95});
    price.pay();
    on.tell("三百个兵放下枪，拿起锄头。\n老农第一次笑了。", "本次项目开垦很成功,该据点农业上限增加到95,农业值+20");
  }, Hurdle{run::funds() < XiaoHao, "军资不够，选了它就没有下一次"});
  on.option("强征粮草", [&on] {
    const run::Node fields(100);
    fields.farming() = std::max(0, fields.farming() - 10);  // it may have changed hands before he answers
    fields.farmingLimit() -= 15;
    grain(20000);
    on.tell("粮食装了四十车。田埂上没有人说话。\n农场的农业值-10，上限-15。", "我军获得20000军粮");
  });
  on.option("洗劫一空", [&on] {
    grain(80000);
    rewrite(100, {.trade = 0, .tradeLimit = 5, .farming = 0, .farmingLimit = 5});
    on.tell("连明年的种子都装上了车。\n走出很远，还能看见那顶帽子。", "我军获得80000军粮,农场农业商业值降低为0");
  });
  lastWord(on, "自由发展", "“种你的地。”\n你留下一个会算账的小官，带着大军走了。");
});

// Behind the rift: first a dungeon, then a swordsman, then somebody with ears that move.
void dungeonBehind(EventDialog& on) {
  on.tell("空气裂开了一道口子，里面有台阶，还有风。\n有人扔了一块石头下去，很久没有听见响。", "怎么做?");
  for (int k = 0; k < 2; ++k) {
    on.option("解锁地牢模式", [&on] {
      dungeon::unlocked() = 1;
      cue("levelup");
      on.tell("你解锁了地牢模式,在主界面可以进入地牢冒险!");
    });
  }
}

void swordsmanBehind(EventDialog& on) {
  on.tell("黑衣剑客收起剑，连气都没有喘。\n“你是第一个让我用上三成力气的人。”", "怎么做?");
  option(on, "招募(", {100000}, "军姿)", [&on](const Cost& price) {
    if (!price.canPay()) return on.tell("他看了看你的钱箱，又看了看你。\n“那就下次。”", "加入我吧!");
    if (!recruit("HeiYiJianKe")) return on.tell("黑衣剑客:你的队伍已经满了,下次再来吧", "加入我吧!");
    price.pay();
    dungeon::unlocked() = 2;
    roster::recruited("HeiYiJianKe") = 1;
    on.tell("他掂了掂箱子，单手扛上了肩。\n“这下有意思了。”", "加入我吧!");
  }, fullArmy(on));
  lastWord(on, "斩杀", "你只砍到一件黑衣服。\n声音从裂缝里传出来：“太慢。”");
  lastWord(on, "释放", "他笑出了声：“放我走？\n你什么时候抓住过我？”");
  lastWord(on, "我都没使出全力", "他愣了一下，把剑插回鞘里。\n“那么，等你使出全力的那天。”");
}

void earsBehind(EventDialog& on) {
  on.tell("裂缝的边缘在发抖，像有人在另一边轻轻地敲。", "怎么做?");
  on.option(3, "去看看", [&on] {
    if (!recruit("ShanYueDZ"))
      return on.tell("一个小女孩蹲在石头后面，耳朵耷拉下来。\n“你们人太多了……下次少带几个。”");
    roster::recruited("ShanYueDZ") = 1;
    on.tell("石头后面蹲着一个小女孩，头上的两只耳朵转向了你。\n“你能看见我？那我跟你走！”",
            "<color=green>山月</color>加入我军");
  }, fullArmy(on));
  lastWord(on, "异界裂缝会产生波动是很正常的", "你转身离开。\n身后的裂缝里，好像有谁小声喊了一句“救救我”。");
}

const Story rift("ShiJian1_10", [](EventDialog& on) {
  on.title("异界裂缝");
  on.picture("rift");
  if (dungeon::unlocked() == 0) return dungeonBehind(on);
  if (stranger("HeiYiJianKe")) return swordsmanBehind(on);
  if (stranger("ShanYueDZ")) earsBehind(on);
});

const Story theEnd("ShiJian1_11", [](EventDialog& on) {
  on.title("临湖城之夜");
  on.picture("palace");
  const run::Node farmland(100);
  on.tell(tale("司马望倒在了自己的旗下，叛军放下了武器。\n"
               "湖面第一次这么安静，赵国暂时太平了。\n"
               "可是案头有一封没写完的信，收信的人不在东国，也不在赵国。",
               {{inArmy("ShanYueDZ"), "山月问，打完仗了，她是不是该回裂缝那边去。你说不用。"},
                {farmland.farming() == 0, "城外的农场，今年没有人播种。"},
                {farmland.farmingLimit() >= 95, "农场的老农送来一袋新米，袋口扎着他的帽带。"},
                {inArmy("TuFeiTouMu"), "土匪头目在庆功宴上偷了一只银杯，天亮前自己放了回来。"},
                {run::effect(7) == 1, "有人在那眼泉水旁边修了一座小庙，只有马那么高。"}}),
          "怎么做?");
  victory(on);
});

}  // namespace
