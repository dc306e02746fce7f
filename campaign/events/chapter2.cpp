// Chapter 2: the war with the East, whose emperor is the father of one of its own doubters.
#include "campaign/events/fights.h"
#include "campaign/events/stages.h"
#include "campaign/events/story.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "platform/object.h"
#include "platform/random.h"
#include "store/battle.h"
#include "store/legion.h"
#include "store/node.h"
#include "store/roster.h"
#include "store/run.h"

using namespace story;

namespace {

const Story prisoner("ShiJian2_0", [](EventDialog& on) {
  on.title("锁链里的大将军");
  on.picture("dungeon");
  on.tell("司马望坐在牢里，背挺得像还在朝堂上。\n“你父亲守不住这个国家。东国人进城的那天，你会想起我。”", "你要怎么处置司马望?");
  on.option("处死他!(获得少量军资和装备)", [&on] {
    funds(1000);
    on.tell("你处死了司马望！\r\n你获得了军资1000和一件装备宝箱!\r\n打开宝箱获得了装备" + spareGear(rng().pick(fineGear)));
  }, fullWarehouse(on));
  on.option("关起来(获得大量军资)", [&on] {
    funds(6000);
    on.tell("你将司马望关进了大牢!\r\n获得了军资6000");
  });
  const bool late = legion::level() >= 3;
  on.option("放了(获得军团经验和等级)", [&on, late] {
    if (!late) legion::level() = 3;
    funds(2000);
    on.tell(std::string("你将司马望放了!\r\n获得军资*2000") + (late ? "" : "且军团等级提升到3"),
            "他走到门口，回头看了你一眼：“你比你父亲更危险。”");
  }, Hurdle{true, late ? "军团已经到3级了" : "敌军也会跟着变强"});
});

const Story swordsman("ShiJian2_1", [](EventDialog& on) {
  on.title("喝酒的剑客");
  on.picture("hero statue");
  if (run::difficulty() >= 300) {
    on.tell("神像下坐着一个剑客，面前摆着十四只酒碗，十三只都满着。\n“身手不错。缺人吗？”", "要招募吗?(需花费50000军资解锁)");
    option(on, "花费", {50000}, "军资招募他!", [&on](const Cost& price) {
      if (!price.canPay()) return on.tell("你摸了摸钱袋，把手又放了下来。\n他给你倒了一碗酒：“不急。下次出征再说。”");
      if (!recruit("YanShiSi")) return on.tell("“人满了？那等你下次出征，再来找我喝。”", "由于没有英雄位置了，招募失败!");
      price.pay();
      roster::recruited("YanShiSi") = 1;
      on.tell("他把第十四碗一口喝干，站了起来。\n“剩下的，替我哥哥们留着。”", "英雄燕十四已加入队伍!(该英雄已解锁雇佣)");
    }, fullArmy(on));
    lastWord(on, "告辞!", "他没有抬头，只是把酒碗往边上挪了挪。", "没兴趣!");
    return;
  }
  on.tell("神像下坐着一个剑客，面前摆着十四只酒碗。\n他看了看你手上的茧：“练得不错。还不到时候。”", "出现了一位陌生剑客,你要怎么做?");
  on.option(3, "来打一场", [&on] {
    on.tell("他的剑已经出了鞘，酒一滴也没有洒。", "来战!");
    fights::begin(1);
    duel(battle::theCommander, "YanShiSi", run::enemyArmy().level(), "草原");
  });
  lastWord(on, "你是?", "“燕十四。前面十三个，都不在了。\n难度到了<color=red>300</color>，再来这里找我喝酒。”");
  lastWord(on, "告辞", "他举了举碗，算是送你。", "告辞!");
});

const Story princess("ShiJian2_2", [](EventDialog& on) {
  on.title("林中的公主");
  on.picture("forest");
  if (run::difficulty() >= 200) {
    on.tell("羽田雪乃放下了弓，箭囊已经空了。\n“父亲说，这场仗是为了大义。我想当面问他，什么是大义。我带你们去找他。”", "要招募吗?(需花费8000军资解锁)");
    option(on, "花费", {8000}, "军资招募他!", [&on](const Cost& price) {
      if (!price.canPay()) return on.tell("你翻遍了钱箱。\n“连八千都没有，你们拿什么和我父亲打仗？”");
      if (!recruit("YuTianXueNai")) return on.tell("“人满了？那就下次出征，再到林子里找我。”", "由于没有英雄位置了，招募失败!");
      price.pay();
      roster::recruited("YuTianXueNai") = 1;
      stage(on) = Princess::joined;
      on.tell("她从一个东国兵的身上拔回了自己的箭。\n“走吧。东边的路，我比你们熟。”", "羽田雪乃已加入队伍!(该英雄已解锁)");
    }, fullArmy(on));
    lastWord(on, "抱歉。。", "“我明白。换了我，也不会相信敌人的女儿。”\n她背起弓，一个人走进了雾里。");
    return;
  }
  on.tell("羽田雪乃被三支长枪指着，站得比谁都直。\n“输了就是输了。要怎样，随你。”", "你要怎么做?");
  on.option(3, "杀了<被杀的英雄以后将不再能加入>", [&on] {
    roster::recruited("YuTianXueNai") = roster::killed;
    on.tell("你决定杀了眼前这名少女!\r\r<被杀的英雄以后将不再能加入>");
    stage(on) = Princess::killed;
  });
  lastWord(on, "放了", "她走出十步，转过身来。\n“下次见面，我不会再输了。”");
});

const Story egg("ShiJian2_3", [](EventDialog& on) {
  on.title("还热着的蛋");
  on.picture("vault");
  on.tell("宝库最里面有一颗蛋，比人头还大，烫得能煮茶。\n里面有什么东西，正一下一下地敲着壳。", "怎么处理这颗火龙蛋?");
  on.option("孵化(获得一只火龙)", [&on] {
    if (!recruit("KunTuKuTaYouLong")) return on.tell("蛋壳凉了下去，敲击声停了。", "由于没有英雄位置了，孵化失败!");
    on.tell("它钻出来，先打了个喷嚏，点着了军旗。\n然后趴在你的靴子上睡着了。", "坤图库塔幼龙已加入队伍!");
  }, fullArmy(on));
  on.option("卖出(获得99999军资)", [&on] {
    funds(99999);
    on.tell("你将这个稀有的火龙蛋卖给了一位富商,获得了99999军资!");
  });
  on.option("吃掉(全军获得5%伤害加成)", [&on] {
    damage(0.05f);
    on.tell("没有人好意思说好不好吃。\n可是第二天，每个人的刀都是热的。", "全军获得5%技能伤害加成,本局战役有效!");
  });
});

// What the player did to him is remembered in later runs.
const Story general("ShiJian2_4", [](EventDialog& on) {
  const auto blade = [] { return heirloom("QiLinZhiRen"); };
  const int before = SavedInt("ShiJian_OuYangQiLin");
  on.title("镇关的将军");
  on.picture("pass");
  on.tell("欧阳麒麟的刀断了，他的花之剑姬一个也没有跑。\n“我守的是这些人，不是东国。现在轮到你了：你要怎么办？”", "我军俘获了敌将欧阳麒麟,怎么处理?");
  on.option("斩杀", [&on, before, blade] {
    SavedInt("ShiJian_OuYangQiLin") = General::killed;
    if (before == General::killed) return on.tell("刀还没有举起来，他已经撞开了两个卫兵。\n“又是你。”声音从马背上传来。");
    if (!blade()) return on.tell("绳子断了，人也不见了。");
    on.tell("绳子断了，人也不见了。\n地上只剩下他的兵器，刀口还在轻轻地响。", "获得传承武器<color=red>麒麟之刃</color>!（可以前往小金库领取）");
  });
  on.option("招降", [&on, before] {
    if (before == General::killed) return on.tell("“我不替暴君屠城，也不替暴君守城。”\n他翻过营墙，没有回头。");
    SavedInt("ShiJian_OuYangQiLin") = General::spared;
    on.tell("“你赢了我的兵，还没有赢我。\n下一次，再赢我一回。”");
  }, Hurdle{true, "第三章再赢他一回，他才肯来"});
  on.option("释放", [&on, before, blade] {
    SavedInt("ShiJian_OuYangQiLin") = General::spared;
    if (before != General::spared || !blade())
      return on.tell("他向你抱了抱拳：“这个朋友，我记下了。”\n花之剑姬们跟在他的身后，走得很整齐。");
    on.tell("“放过我两次的人，不多。”\n他解下腰间的兵器，双手递了过来：“朋友，拿着。”", "获得传承武器<color=red>麒麟之刃</color>!（可以前往小金库领取）");
  });
});

const Story theEnd("ShiJian2_5", [](EventDialog& on) {
  const int daughter = run::event(2);
  on.title("东皇帝的背影");
  on.picture("palace");
  const bool herself = daughter == Princess::joined && inArmy("YuTianXueNai");  // she may have fallen since
  on.tell(daughter == Princess::killed ? "羽田真纪的车驾停在宫门外。他看着你，像看着一座坟。\n“我的女儿死在你的手里。这笔账，我会一座城一座城地讨。”"
          : herself                    ? "“父亲，这就是你的大义吗？”雪乃的弓已经拉满。\n羽田真纪没有看那支箭：“叛徒，没有资格问。”\n车驾走远了。雪乃放下弓：“我会自己找到答案。”"
                                       : "宫殿在烧，羽田真纪的脚步却一点也不快。\n“这才第一座。我还有二十三座。”",
          "怎么做?");
  on.option("为什么发起侵略", [&on] {
    on.tell(tale("“蚂蚁不需要知道，大象为什么走路。”\n近卫合拢了队形，他不见了。\n你对着空空的街道说：“蚂蚁，刚刚占了你的皇宫。”",
                 {{inArmy("YanShiSi"), "当天晚上，燕十四又摆出十四只碗。这一次，十四只都喝空了。"},
                  {inArmy("KunTuKuTaYouLong"), "幼龙学会了在点火以前，先看看是谁的帐篷。"},
                  {inArmy("TianJiHuFa"), "天忌护法看着烧起来的宫殿，一句话也没有说。他好像在数。"}}));
  });
  on.atEnd([] { findOne<SuiJiFuBen>()->JieShuBenJuZhanYi(); });
});

const Story order("ShiJian2_6", [](EventDialog& on) {
  const SavedInt standing = run::effect(11);
  const int S = standing;
  const auto ending = [](int number) { return "触发支线结局" + std::to_string(number); };
  const auto stores = [] {
    funds(50000);
    grain(200000);
  };
  on.title("矿洞里的旗");
  on.picture("dungeon");
  on.tell("废矿的尽头挂着一面没见过的旗，桌上的地图插满了针。\n每一根针，都插在一位国王的卧室上。",
          "挂旗的人在这里谋划叛乱，衣着古怪。洞底还搜出一个躲着的。");
  on.option("审问", [&on, S, ending] {
    if (S != 0) return on.tell("“问够了吗？”他笑了笑，咬破了衣领。\n什么也没有问出来。", ending(2));
    run::effect(11) = Plotter::questioned;
    on.tell("天亮的时候，他说出了两个字：天忌。\n剩下的话，足够写满一本册子。", "我军今后对天忌的战斗伤害增加5%\n" + ending(1));
  });
  on.option("招降", [&on, S, ending] {
    const bool easy = S != 0 && S != Plotter::killed;
    if (!easy && chance(51)) return on.tell("招降失败!\n他把头转向那面旗，不再说话，也不再呼吸。", ending(5));
    const bool joined = recruit("TianJiHuFa");
    on.tell(joined ? (easy ? "天忌护法加入我军队伍!" : "天忌护法 加入我军队伍!") : "由于没有英雄位置了，招募失败!", ending(easy ? (joined ? 6 : 7) : joined ? 3 : 4));
  }, fullArmy(on));
  on.option("释放", [&on, S, ending, stores] {
    if (S != 0 && S != Plotter::questioned) {
      run::effect(11) = 0;
      return on.tell("你决定将其释放!\r\n天忌势力对你好感度提升!", ending(8));
    }
    stores();
    on.tell("他指了指墙角的一块石板，然后走进了黑暗里。\n石板下面，是他们攒了三年的家当。", "获得军资*5万,军粮*20万\n" + ending(9));
  });
  on.option("斩杀", [&on, S, ending, stores] {
    if (S == Plotter::questioned || S == Plotter::killed) {
      stores();
      return on.tell("刀落下之后，士兵们搬开了墙角的石板。", "获得军资*5万,军粮*20万\n" + ending(11));
    }
    run::effect(11) = Plotter::killed;
    on.tell("你决定将其斩杀!\r\n天忌势力对你好感度降低!", ending(10));
  });
});

}  // namespace
