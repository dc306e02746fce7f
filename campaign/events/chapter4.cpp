// Chapter 4: bandits, pirates, assassins, and a brother who wants the throne.
#include <algorithm>

#include "campaign/battles/army.h"
#include "campaign/events/bandits.h"
#include "campaign/events/chapter4.h"
#include "campaign/events/stages.h"
#include "campaign/events/story.h"
#include "campaign/map/formation.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "combat/unit/death.h"
#include "platform/object.h"
#include "platform/random.h"
#include "store/cost.h"
#include "store/formulas.h"
#include "store/legion.h"
#include "store/node.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/run.h"
#include "store/warehouse.h"

using namespace story;

namespace {

using Tags = std::vector<std::string>;

const Story tribute("ShiJian4_0", [](EventDialog& on) {
  const int BaoHuFei = share(run::funds(), 0.1f, 0.15f);
  on.title("山贼的信使");
  on.picture("camp");
  on.tell("信使靠在你的椅子上，剥着你的橘子。\n“我们大王说了，出门在外，和气生财。”", "请问您如何回复?");
  on.option("交出诚意(" + number(BaoHuFei) + "军资)", [&on, BaoHuFei] {
    funds(-BaoHuFei);
    on.tell("信使:王子殿下果然大气,我们山贼势力将在2回合内不再对您造成困扰!",
            "你决定交出了" + number(BaoHuFei) + "军资先稳住山贼势力!");
    stage(on) = run::day() + 2;
  });
  on.option("拒绝提议(战斗)", [&on] {
    on.tell("信使:哼,那就战场上见吧!", "你：“回去告诉他，橘子也要还。”");
    if (!offerBattle(on, kinds::eventDefence, bandits({{3, 4}, {5, 7}, {8, 14}, {15, 19}}))) stage(on) = run::day() + 1;
  }, Hurdle{run::garrisonsFollowLegion(), "越打山贼，东军越强：次次交钱更划算"});
});

const Story usurper("ShiJian4_1", [](EventDialog& on) {
  on.title("另一个太子");
  on.picture("pass");
  if (run::Node(26).ours()) {
    on.tell("碉楼上的旗还是你的。赵宇的大军进不来，停在了河对岸。\n他派人送来一句话：“哥哥，就在这里，今天。”",
            "如何回复?");
    const auto fight = [&on] {
      if (!canMarch(on)) return on.tell("能带兵的人今天都出过战了。\n对岸的火把，亮了一夜。");
      const Site force{.name = "碉楼", .power = "赵宇军", .commander = "ZhaoYu_Boss",
                       .officers = {{"WuJi", "WuJi", "FangZiYun", "YangWei"}}, .level = 20, .soldiers = 20,
                       .troops = "1章军队高级", .terrain = "碉堡", .target = 26};
      march(on, kinds::eventDefence, force);
      offerBattle(on, kinds::eventDefence, force);  // to whoever turns back
    };
    on.option("开始战斗", fight);
    on.option("战斗开始", fight);
    return;
  }
  on.tell("赵宇的大军从北边的碉楼进来了，一路上的城门都开着。\n“陛下有旨：立二王子为太子。请大王子交出兵权。”",
          "如何回复?");
  const auto war = [&on](int flag, const char* words, const char* answer) {
    usurperMovesIn();
    on.tell(answer, std::string(words) + "\n<color=red>与篡位者赵宇开战,部分据点已被赵宇军夺取</color>");
    stage(on) = flag;
  };
  on.option("他这是篡权(与赵宇宣战)", [war] {
    war(Usurper::defied, "“父王的字，我从小看到大。这不是他写的。”", "信使:既然如此,我们只能开战了!");
  });
  on.option("接受", [war] {
    war(Usurper::obeyed, "你解下了兵符。老将军们跪了一地：“殿下，印是假的！”", "信使:哼,既然如此,我们只能开战了!");
  });
});

const Story archer("ShiJian4_2", [](EventDialog& on) {
  const int known = roster::recruited("LiWenJun");
  on.title("山贼首领李雯君");
  on.picture("forest");
  on.tell("她的弓断了，箭还攥在手里。\n“看什么看？要杀就杀，别耽误姑奶奶吃晚饭。”",
          "战斗结束俘虏了一名山贼首领,如何处置!");
  const int asked = known == roster::killed ? 3000000 : known == roster::spared ? 500000 : 1000000;
  option(on, "招募此人(", {asked, money::gold}, "金币)", [&on](const Cost& price) {
    const SavedInt bond = roster::recruited("LiWenJun");
    const std::string speech = "你：“这手箭法，拿来劫道可惜了。跟我走。”";
    if (run::difficulty() < 500)
      return on.tell("李雯君:你现在的实力还不足以让我加入你,在500难度以上或许我会考虑!<color=red>你最后还是将其释放了!</color>",
                     speech);
    if (bond == 1) {
      gold(-10000);
      return on.tell("李雯君:你已经招募过了,钱多了没地方花吗？既然如此我就收你10000金币吧,谢谢啦!", speech);
    }
    if (!price.canPay())
      return on.tell("“就这点？还不够我弟兄们一个月的酒钱。”\n<color=red>你最后还是将其释放了!</color>", speech);
    if (!recruit("LiWenJun")) return waits(on, "李雯君:“没关系,我会在这里等你!”");
    price.pay();
    bond = 1;
    on.tell("李雯君:既如此,就请期待我的表现吧!\r\n<color=red>李雯君加入!</color>", speech);
  }, fullArmy(on, firstOf({{known == 1, "你招募过她了"}, {run::difficulty() < 500, "难度到500，她才肯来"}})));
  on.option("斩杀", [&on] {
    const SavedInt bond = roster::recruited("LiWenJun");
    on.tell(std::string("李雯君:被推我!我自己会走!") + (bond == 1 ? "" : "\r\n<color=red>下次招募时价格大幅增加!</color>"),
            "你决定将其斩杀!");
    if (bond != 1) bond = roster::killed;
  });
  on.option("释放", [&on] {
    const SavedInt bond = roster::recruited("LiWenJun");
    on.tell(std::string("李雯君:真的吗?那我走了哦!") + (bond == 1 ? "" : "\r\n<color=green>李雯君貌似对你产生了敬意</color>"),
            "你决定将其释放!");
    if (bond != 1) bond = roster::spared;
  });
});

const Story pirates("ShiJian4_3", [](EventDialog& on) {
  const bool food = chance(51);
  const SavedInt store = food ? run::grain() : run::funds();
  const int SunShi = food ? share(store, 0.3f, 0.4f) : share(store, 0.2f, 0.35f);
  store -= SunShi;
  stage(on) += rng().between(3, 4);
  on.title("着火的港口");
  on.picture("shallows");
  on.tell((food ? "由于受到海贼对出海港口的骚扰,我军损失军粮" : "由于受到海贼对出海港口的骚扰,我军损失军资") + number(SunShi),
          "你:得想办法尽快解决掉这伙海贼...");
  on.leave("知道了");
});

// One of the heroes, alone against their leader.
void fightGhosts(EventDialog& on, int hero) {
  const int guards = run::difficulty() >= 1000 ? 4 : run::difficulty() >= 500 ? 2 : 0, level = legion::level();
  battle::Force ghosts{.commander = "GuiYing", .power = "刺客", .level = level, .troops = ""};
  std::array<std::string_view, 4> officers = {"", "", "", ""};
  for (int k = 4 - guards; k < 4; ++k) officers[static_cast<size_t>(k)] = "GuiYing";
  std::ranges::copy(officers, ghosts.officers.begin());
  battle::Request{.enemy = ghosts,
                  .funds = army::fundsOf(level, 3),
                  .grain = YuZhiShuju::DiJunJunLiang(level, 3),
                  .place = 0,
                  .land = "野战_荒地",
                  .music = 1,
                  .duellist = hero,
                  .duelAgainst = std::string(battle::theCommander)}
      .write();
  march(on, kinds::duel, {.name = "鬼影", .power = "刺客", .commander = "GuiYing", .officers = officers,
                          .level = level, .soldiers = 0, .troops = "山贼"});
  on.TuiChuButton->object().hide();  // whoever turns back can only run
}

// They are after one of the heroes, though never after the player himself: without him the run would be over.
const Story assassins("ShiJian4_4", [](EventDialog& on) {
  std::vector<int> roleList;
  for (const roster::Member member : roster::members())
    if (member.place() != 0 && !formation::isPet(member.tag())) roleList.push_back(member.place());
  on.title("鬼影");
  on.picture("night");
  if (roleList.empty()) {
    on.tell("帐篷里只剩下一把插在枕头上的刀。\n他们来过，没有找到人。");
    stage(on) = run::day() + rng().between(2, 4);
    return;
  }
  const int JueSeTag = rng().pick(roleList);
  const std::string JueSeName = roster::Member(JueSeTag).record().text("NAME");
  SavedInt("ShiJian4_4_AnShaMuBiao") = JueSeTag;
  SavedText("ShiJian4_4_AnShaMuBiao_Name") = JueSeName;  // for whoever asks when he has fallen
  on.tell("我军" + JueSeName + "被不明暗杀者偷袭!",
          "怎么做?\r\n<color=red>注意该事件阵亡率固定为" + number(chanceOfDeath(true)) + "%</color>");
  const auto flee = [&on, JueSeTag, JueSeName] {
    stage(on) = run::day() + rng().between(2, 4);
    if (!chance(60))
      return on.tell("暗杀者众:!!人呢,溜得的真快!敌人巡逻队来了,我们撤!", JueSeName + ":这么多人,赶紧跑!");
    roster::bury(JueSeTag);
    const SavedText fallen = run::obituary();
    fallen = fallen.get() + " " + JueSeName + "在第" + number(run::day()) + "天没能逃出暗杀者的追杀!\r\n";
    on.tell("暗杀者众:还想跑!纳命来!\r\n" + JueSeName + "最终没能逃出敌人的追杀,不幸阵亡了!",
            JueSeName + ":这么多人,赶紧跑!");
  };
  constexpr const char* away = "逃跑(60%概率阵亡)";
  on.option("迎战", [&on, JueSeTag, JueSeName, flee] {
    on.tell("暗杀者众:呵!不知好歹的家伙,这就送你归西!", JueSeName + ":区区几个小贼看我如何拿捏!");
    on.option(away, flee);  // also for whoever turns back before the fight
    on.fight([&on, JueSeTag] { fightGhosts(on, JueSeTag); });
  });
  on.option(away, flee);
});

const Story informer("ShiJian4_5", [](EventDialog& on) {
  on.title("想活命的人");
  on.picture("wasteland");
  on.tell("土匪头目抱着你的靴子，鼻涕擦在了上面。\n“别杀我！我知道是谁在杀你们的人！”",
          "村子已经没有了。只剩下他，还有一口枯井。");
  on.option("斩了", [&on] {
    funds(30000);
    on.tell("土匪头目:啊！！！", "你：“井里的人，也这样求过你。”\n<color=green>缴获军资30000,我军士气上升!</color>");
  });
  on.option("听他狡辩", [&on] {
    on.tell("“过了河，穿过那片有怪物的林子，有一座没有灯的寨子。\n他们管自己叫鬼影。”",
            "你：“说。说慢一点。”\n<color=green>解锁鬼影据点!</color>");
    stage(on) = Informer::heard;
  });
});

const Story commander("ShiJian4_6", [](EventDialog& on) {
  const bool released = SavedInt("ShiChuanHongYe_ShiJian") == Commander::spared, hard = run::difficulty() >= 500;
  const bool missing = !heirlooms::owned("SanRiYue"), sword = released && hard && missing;
  on.title("石川弘野");
  on.picture("castle");
  on.tell("他把刀横放在膝前，擦得很干净。\n“输给你，不丢人。请动手。”", "怎么处理?");
  on.option(sword ? "斩杀(获得装备)" : "斩杀", [&on, released, hard, missing] {
    if (!released) {
      SavedInt("ShiChuanHongYe_ShiJian") = Commander::killed;
      return on.tell("他向着东边鞠了一躬，很久没有直起身来。", "你决定斩杀此人!\r\n<color=red>触发结局3</color>");
    }
    if (!hard)
      return on.tell("“欠你的命，还你。”", "你决定斩杀此人!\r\n<color=red>触发结局2" +
                                              std::string(missing ? ",难度500以上触发事件" : "") + "</color>");
    if (!heirloom("SanRiYue")) return on.tell("“欠你的命，还你。”", "你决定斩杀此人!");
    on.tell("“欠你的命，还你。刀也归你，它不该跟着我埋了。”",
            "你决定斩杀此人!\r\n触发结局1,获得武器 <color=red>三日月</color>*1，已存入小金库!");
  });
  on.option("释放", [&on, hard] {
    const SavedInt bond("ShiChuanHongYe_ShiJian");
    const bool killedBefore = bond == Commander::killed, killedPrisoners = SavedInt("3ZhangDongGuo_ShiJian") != 0;
    if (!hard)
      return on.tell("他走出城门，又回头看了看。\n“……为什么？”",
                     "你决定释放此人!<color=red>触发结局6,难度500以上触发事件!</color>");
    if (killedPrisoners && !killedBefore)
      return on.tell("“三千个放下刀的人，你都没有放过。现在装什么仁义？”\n他自己走向了刑场。", "触发结局7,并无卵用!");
    bond = Commander::spared;
    if (killedPrisoners)
      return on.tell("“三千个放下刀的人，你都没有放过。现在装什么仁义？”\n他自己走向了刑场。",
                     "触发结局8,有点用,但是用处不大!\n上一次，是你杀了他。");
    on.tell("他走出城门，又回头看了看。\n“……这个人情，我会还。”",
            "你决定释放此人!\r\n<color=green>触发结局5,石川弘野好感上升!</color>");
  });
});

// The port of the mercenaries: one deal a day.
void port(EventDialog& on);

void backToTheCounter(EventDialog& on) {
  on.option(6, "返回", [&on] { port(on); });
}

void refuse(EventDialog& on, const std::string& story, const std::string& prompt) {
  on.tell(story, prompt);
  backToTheCounter(on);
  on.leave();
}

void deal(EventDialog& on, const std::string& story, const std::string& prompt) {
  on.tell(story, prompt);
  stage(on) = run::day() + 1;
}

void hireSoldier(EventDialog& on, const Cost& price) {
  static const Tags pool = {"GaoJiFaShi", "DaFaShi", "QuMoShi", "SiLingFaShi", "AnYing", "ShouHuZhe", "JianMo",
                            "JianSheng", "JinWeiJun_KuangZhan", "JinWeiJun_Qiang", "QiangSheng", "GongSheng",
                            "QiangPaoShi", "HuBaoQi", "ShengQiShi"};
  if (!price.canPay()) return refuse(on, "介绍人:抱歉,你的钱貌似不够,下次再来吧!", "你数了两遍，还是不够一万。");
  const std::string who = rng().pick(pool);
  if (!recruit(who)) return refuse(on, "", "由于没有英雄位置了，招募失败!");
  price.pay();
  deal(on, Record(who).text("NAME") + "加入了队伍!", "他接过钱，连名字都没有问你。");
}

void rentFleet(EventDialog& on, const Cost& price) {
  if (run::Node(29).ours()) return refuse(on, "“钥匙不是早就给你了？”塔莉丝把钱推了回来。", "这里已经归你使用。");
  if (!price.pay()) return refuse(on, "介绍人:...", "你没有足够的钱租用该港口");
  run::Node(29).power() = run::ourPower();
  showMap();
  deal(on, "塔莉丝把一串钥匙抛给你：“别弄坏了我的起重机。”",
       "你花重金租用了这个雇佣兵船队!\r\n<color=green>获得雇佣兵港口!</color>");
}

void buyGrain(EventDialog& on, const Cost& price, int amount) {
  if (!price.pay()) return refuse(on, "黑市老板:...", "你没有足够的钱!");
  grain(amount);
  deal(on, "“粮食从哪里来，你别问。钱到哪里去，我不说。”", "你花了3000军资在黑市交易获得了" + number(amount) + "粮草");
}

void buyArms(EventDialog& on, const Cost& price) {
  if (run::effect(2) == 1) return refuse(on, "“都半价了！真的不再看看？”", "这些货，你的军队已经用不上了。");
  if (!price.pay()) return refuse(on, "“没有钱，就别摸炮管。”", "你没有足够的钱!");
  effect(2);
  deal(on, "“打响了，记得替我做广告。”", "你花了50000军资在黑市军火商处购买了最新装备,全军伤害提升10%");
}

void raid(EventDialog& on) {
  Site guard = portGuard;
  guard.name = guard.power = "商队";
  guard.target = 29;
  offerBattle(on, kinds::eventAttack, guard, "离开");
}

void donate(EventDialog& on, const Cost& price) {
  if (!price.pay()) return refuse(on, "塔莉丝:我的时间是很珍贵的,再见!", "你没有这么多钱!");
  SavedInt("TaLiSi_ShiJian") = 0;
  deal(on, "塔莉丝:我代表全体船队成员对您表示衷心的感谢!!\r\n<color=green>塔莉丝好感度上升!</color>",
       "你决定捐款100000军资给港口建设用!");
}

bool hiredHerBefore() { return roster::recruited("TaLiSi") != 0 || inArmy("TaLiSi"); }

void hireLeader(EventDialog& on, const Cost& price) {
  const std::string name = Record("TaLiSi").text("NAME");
  if (!price.canPay())
    return refuse(on, "介绍人笑得直不起腰：“雇我们会长？就凭这个？”", "你发现自己的钱不够1000000军资.");
  if (hiredHerBefore()) {
    on.tell(name + ":你已经招募过我了,钱多了吗,要不给个1百万金币给我花花?", "怎么处理?");
    return on.stay();
  }
  if (!recruit("TaLiSi"))
    return refuse(on, name + ":你这里已经是人才济济了！以后有机会再合作吧!", "由于没有英雄位置了，招募失败!");
  price.pay();
  roster::recruited("TaLiSi") = 1;
  deal(on,
       "你:我很欣赏塔莉丝会长你的能力,有没有兴趣加入我赵军一同旅行啊，要比在这里经商更加刺激哦!\n" + name + "加入了队伍!",
       "她合上账本：“旅行可以。账，我来管。”");
}

void port(EventDialog& on) {
  const int until = stage(on);
  on.title("雇佣兵港口");
  on.picture("shallows");
  if (until == portClosed) {
    on.tell("由于你之前进攻过这里,这里的负责人都对你有敌意,无法再在这里进行任何交易了..",
            "这里的人似乎对你充满了敌意!");
    return raid(on);
  }
  if (until > run::day()) return on.tell("本回合已经在这里办过业务了,下回合再来吧!", "港口中的人来人往好不热闹!");

  on.tell("雇佣兵港口\r\n欢迎光临!有什么需要服务的吗?", "怎么处理?");
  const auto sell = [&on](const std::string& what, int price, const std::string& told, const auto& act) {
    option(on, what, {price}, told, [&on, act](const Cost& cost) { act(on, cost); });
  };
  // Six answers leave no room for lines below them.
  const auto beside = [](const Hurdle& hurdle) { return hurdle.stands ? " " + std::string(hurdle) : ""; };
  const int amount = rng().between(5000, 29999);
  sell("雇佣士兵\r\n", 10000, "军资获取随机士兵" + beside(fullArmy(on)), hireSoldier);
  sell("租用船队\r\n", 200000, "军资获得当前据点的使用权" + beside({run::Node(29).ours(), "租过了"}), rentFleet);
  sell("黑市粮草交易\r\n", 3000, "军资->" + number(amount) + "粮草",
       [amount](EventDialog& buyer, const Cost& price) { buyGrain(buyer, price, amount); });
  sell("黑市军火贸易\r\n", 50000, "军资获得全军10%伤害提升(仅限一次)" + beside({run::effect(2) == 1, "买过了"}),
       buyArms);
  on.option("突袭港口(战斗)", [&on] {
    on.tell("港口中的人来人往好不热闹!", "确定要发起进攻？");
    raid(on);
    backToTheCounter(on);
  });
  if (SavedInt("TaLiSi_ShiJian") == 1 && !hiredHerBefore()) {  // her favour is only good for hiring her
    sell("捐款\r\n捐款", 100000, "军资给港口建设,获取会长的青睐", donate);
  } else {
    const Hurdle hers = fullArmy(on, {hiredHerBefore(), "招募过了"});
    sell("邀请会长加入队伍\r\n", 1000000, "军资雇佣塔莉丝" + beside(hers), hireLeader);
  }
  on.leave();
}
const Story mercenaries("ShiJian4_7", port);

const Story brother("ShiJian4_8", [](EventDialog& on) {
  const int before = run::event(1);
  on.title("赵宇");
  on.picture("siege");
  on.tell("他靠在旗杆上，血从指缝里渗出来。\n“从小到大，新衣服是你的，马是你的，父王的眼睛，也总是看着你。”",
          "如何回复?");
  const std::string answer =
      "你：“马摔断过我三次腿。父王看着我，是因为怕我做错。他看着你的时候，才会笑。\n你要那把椅子，可以跟我说。我替你去求。”";
  on.option("不是这样的", [&on, before, answer] {
    if (before != Usurper::obeyed) {
      on.tell("重伤的赵宇:别虚伪了,我的痛苦你从未体会过....\r\n赵宇因伤重昏死过去", answer);
    } else if (run::difficulty() < 500) {
      on.tell("重伤的赵宇:我...也许你是对的...\r\n赵宇因伤重昏死过去\r\n<color=green>难度低于500,未触发隐藏事件!</color>",
              answer);
    } else {
      roster::recruited("ZhaoYu") = 1;
      on.tell("重伤的赵宇:我...也许你是对的...\r\n赵宇因伤重昏死过去\r\n<color=green>成功招募赵宇!</color>", answer);
    }
    run::event(1) = Usurper::fought;
  });
  on.option("你需要反思自己", [&on] {
    on.tell("重伤的赵宇:我...也许你是对的...\r\n赵宇因伤重昏死过去",
            "你：“我是长子，扛不动也得扛。你把这些力气用在外面，我们早就赢了。”");
    stage(on) = 2;
    run::event(1) = Usurper::fought;
  });
});

const Story rift("ShiJian4_9", [](EventDialog& on) {
  on.title("异界裂缝");
  on.picture("rift");
  on.tell("裂缝嗡嗡地响，像很多人在很远的地方，同时念一个名字。",
          "怪物都清干净了，口子还开着。谁也不知道，下一批什么时候来。");
  option(on, "封印这个地方(", {10000}, "军资)", [&on](const Cost& price) {
    if (!price.pay()) {
      on.tell("法师们摇头：军资不够，封不住。");
      return on.stay();
    }
    for (const roster::Member member : roster::members()) member.level() += 2;
    on.tell("在几个术法大师的合力之下将这个异界裂缝暂时封印了起来...\r\n<color=green>全军等级提升2!</color>",
            "你下令将这个异界裂缝封印起来.");
    stage(on) = Rift::sealed;
  });
  on.option("离开", [&on] {
    on.tell("...", "你:这里的怪物已经被清除了,继续行军!");
    stage(on) = Rift::open;
  });
});

const Story pirateKing("ShiJian4_10", [](EventDialog& on) {
  on.title("海贼王");
  on.picture("sea");
  on.tell("“都给你！船、宝藏、帽子，都给你！”\n他真的把帽子摘了下来。", "他的船队烧了一天一夜。你从桶里把他拎了出来。");
  lastWord(on, "砍了", "海贼王:我还不想死啊！", "<color=green>渔船当天就出了海。港口的孩子，学会了你的名字。</color>");
  on.option("释放(获得20万军资)", [&on] {
    funds(200000);
    on.tell("海贼王:好好好,我这就带路...",
            "岛上的洞里，金子堆到了膝盖。你开始数钱。\n<color=green>获得了海贼王的宝藏200000军资,随后海贼王偷偷溜走了!</color>");
    stage(on) = PirateKing::spared;
  });
});

const Story captive("ShiJian4_11", [](EventDialog& on) {
  on.title("笼子里的法师");
  on.picture("sea");
  on.tell("白竹雪汀:我与我的同伴走失了,你们是来救我的吗?", "海贼的船舱底下有一只铁笼，里面的人在给自己堆雪人。");
  option(on, "邀请加入(", {7000}, "军资)", [&on](const Cost& price) {
    if (!price.canPay()) return on.tell("白竹雪汀:谢谢你们救我出来,再见啦!", "军资不足，招募失败!");
    if (!recruit("BaiXueZhuTing"))
      return on.tell("白竹雪汀:看来你的队伍已经满了,谢谢你们救我出来,再见啦!", "由于没有英雄位置了，招募失败!");
    price.pay();
    on.tell("白竹雪汀:好啊,我都已经被关在这里好几天了,快带我出去吧!\r\n<color=red>白竹雪汀加入!</color>",
            "你：“外面不太平，一个人走太冷了。先跟着我们吧。”");
  }, fullArmy(on));
  lastWord(on, "释放", "白竹雪汀:谢谢你们救我出来,再见啦!", "你决定将其释放!");
  lastWord(on, "斩杀", "白竹雪汀:为什么?我和他们不是一伙的!!!!", "你决定将其斩杀!");
});

const Story elder("ShiJian4_12", [](EventDialog& on) {
  on.title("血月长老");
  on.picture("vampire");
  on.tell("雾里站着一个老人，他的影子是红色的。\n“月亮要流血了。死人会站起来，活人会跪下去。孩子，你想站在哪一边？”",
          "你:你是何人?");
  on.option("斩了", [&on] {
    on.tell("诺比斯:愚民!\r\n诺比斯化作一缕青烟消失了踪影...", "你下令将这个妖言惑众的妖术师斩杀！");
    stage(on) = Elder::killed;
  });
  on.option("释放", [&on] {
    on.tell("诺比斯向你点了一下头,随后化作一缕青烟消失了踪影...", "你下令释放这个妖术师!");
    stage(on) = Elder::freed;
  });
});

const Story staff("ShiJian4_13", [](EventDialog& on) {
  const bool missing = !heirlooms::owned("SiShenZhiZhang"), something = run::difficulty() >= 500 && missing;
  on.title("硝烟里的东西");
  on.picture("wasteland");
  on.tell("战斗结束,部下们正在打扫战场...",
          something ? "硝烟散去,你隐约感觉这附近似乎有好东西,需要调集所有部队一起调查一下吗？"
                    : "硝烟散去,满地的怪物尸体,你感觉世界的黑暗力量似乎正在慢慢苏醒..." +
                          std::string(missing ? "\r\n<color=green>难度500以上触发事件</color>" : ""));
  if (something) {
    option(on, "调查(消耗", {10000}, "军资调查)", [&on](const Cost& price) {
      if (!price.pay()) {
        on.tell("没有军资，没有人肯再挖。\n硝烟底下，还有东西在发亮。");
        return on.stay();
      }
      heirloom("SiShenZhiZhang");
      on.tell("战斗结束,部下们正在打扫战场...",
              "发动全军一起调查终于在一处隐蔽的地方发现了一把传承装备\r\n恭喜获得<color=red>死神之杖</color>,已收录小金库！");
    });
  }
  on.leave("离开");
  on.atEnd([&on] {
    stage(on) = 1;
    findOne<SuiJiFuBen>()->MeiHuiHeShiJianDiaoYong();
  });
});

// The mine and those who live from it. It can be visited again.
void mine(EventDialog& on) {
  const int state = stage(on);
  on.keep({});  // so no answer ends it
  on.title("赤山矿场");
  on.picture("mountain");
  const auto go = [&on, state] {
    on.tell("步臣七音:...", "你对此处没有兴趣,很快率队离开了...");
    if (state != Mine::destroyed) stage(on) = Mine::leftAlone;
  };
  if (state == Mine::leftAlone)
    return on.tell("这个矿场里似乎有大量的东国流民在此生活,目前来说并没有什么威胁...", "怎么做?");
  if (state == Mine::helped) return on.tell("矿场的民众对你似乎很尊敬,纷纷过来向您投向友善感激的目光...", "怎么做?");
  if (state == Mine::destroyed) {
    on.tell("<color=red>赤山矿场已被摧毁!</color>", "怎么做?");
    return on.option(3, "离开", go);
  }
  on.tell("矿洞口晾着几百件旧军服，都是东国的。\n一个背弓的女人挡在孩子们前面：“我们只靠这座山活命。请不要赶我们走。”",
          "怎么做?");
  on.option("进攻(获得大量焦炭以及水晶)", [&on] {
    on.tell("步臣七音:离开这里我们将无处可去,为了生存下去我们定将奋战到底!",
            "你:抱歉,请你们离开这里,现在这个矿场由赵军接管了");
    Site guard = mineGuard;
    guard.name = guard.power = "东国起义军";
    guard.target = 32;
    offerBattle(on, kinds::eventAttack, guard);
    on.option(4, "返回", [&on] { mine(on); });
  });
  if (state != Mine::hostile) {
    option(on, "救助(", {200000, run::grain().key()}, "军粮)", [&on](const Cost& price) {
      if (!price.canPay()) {
        on.tell("“谢谢你说了实话。”她把弓背了回去，“这年头，谁都不容易。”", "你很想帮忙，可是你的兵也在喝粥。");
        stage(on) = Mine::leftAlone;
        return;
      }
      const std::string thanks = "步臣七音把七支响箭收进箭囊：“这些人，以后不用再听箭声报平安了。”";
      const std::string speech = "“二十万军粮，明天送到。矿，你们自己开。”";
      if (!recruit("BuChenQiYin_WuShiPiFu")) return on.tell(thanks + "\n<color=red>人数已满,招募失败</color>", speech);
      price.pay();
      roster::recruited("BuChenQiYin_WuShiPiFu") = 1;
      on.tell(thanks + "\n“我跟你走。”", speech);
      stage(on) = Mine::helped;
    }, fullArmy(on));
  }
  on.option(3, "离开", go, Hurdle{true, "走了就没有下一次"});
}
const Story refugees("ShiJian4_14", mine);

const Story theEnd("ShiJian4_15", [](EventDialog& on) {
  on.title("安隐城的早晨");
  on.picture("castle");
  const int mineState = run::event(14);
  on.tell(tale("东国人的船，最后一艘也看不见了。\n北边来的信使跑死了三匹马：奥国的城，一座接一座地倒下。攻城的人里，有些已经不是人了。\n你还没有下马。",
               {{run::event(8) != 0, "赵宇的院子里又有了马蹄声。他摔下来，只有你敢笑。"},
                {mineState == Mine::helped, "赤山的矿洞口挂着七支响箭。风一吹，像有人在笑。"},
                {mineState == Mine::destroyed, "赤山没有人了。夜里，还能听见镐头的声音。"},
                {inArmy("LiWenJun"), "李雯君终于按时吃上了晚饭。"},
                {run::event(10) == PirateKing::spared, "南边的港口来了个不戴帽子的老头，出手很大方。"}}),
          "怎么做?");
  victory(on);
});

}  // namespace
