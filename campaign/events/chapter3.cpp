// Chapter 3: between a sect that wants to tear down every throne, and the empire of the East.
#include <algorithm>

#include "campaign/chapters/attacks.h"
#include "campaign/events/stages.h"
#include "campaign/events/story.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "platform/object.h"
#include "platform/scene/markup.h"
#include "store/cost.h"
#include "store/legion.h"
#include "store/node.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/run.h"

using namespace story;

namespace {

SavedInt coupons() { return SavedInt(money::coupons); }
std::string red(const std::string& text) { return "\n" + colored("red", text); }

const Story envoy("ShiJian3_0", [](EventDialog& on) {
  on.title("天忌的使者");
  on.picture("palace");
  on.tell("使者没有下跪，也没有佩刀。\n“殿下打东国，我们也打东国。两边一起打你，太累。不如先帮我们一把？”", "请问您如何回复?");
  on.option("言之有理,接受提议", [&on] {
    funds(10000);
    on.tell("“这话我不能替父王说。”你顿了顿，“可是我听见了。”\n使者留下一箱军资，一共一万。他好像早就数好了。");
    stage(on) = Envoy::accepted;
  });
  on.option("一派胡言,拒绝提议", [&on] {
    on.tell("“丢掉的地，我自己会拿回来。”\n使者把地图卷到一半，撕了。");
    stage(on) = Envoy::refused;
  });
  const bool late = legion::level() >= 3;
  on.option("势不两立,斩杀使者", [&on, late] {
    if (!late) legion::level() = 3;
    on.tell(std::string("他整了整衣领，自己走到了台阶下面。\n你砍下了使者的头。你的行为极大的鼓舞了士气") +
            (late ? "" : ",军团等级提升到了3级"));
    stage(on) = 3;
  }, Hurdle{!late, "军团升到3级，敌军也会跟着变强"});
});

const Story dragon("ShiJian3_1", [](EventDialog& on) {
  on.title("黄田村的青螭");
  on.picture("farm");
  on.tell("龙族少女:...", "她的国家被东军踏平了。现在她坐在田埂上，满手是泥，不肯松开锄头。");
  option(on, "花费", {50000}, "军资招募", [&on](const Cost& price) {
    if (run::difficulty() < 300) return on.tell("“等难度到了300，你还没有死，再来找我。”", "你邀请青螭加入!");
    if (!price.canPay()) return on.tell("“五万都没有？那我再想想。”", "你发现自己并没有50000军资用来招募她");
    if (!recruit("QingChi")) return waits(on, "青螭：“没关系,我会在这里等你!”");
    roster::recruited("QingChi") = 1;
    price.pay();
    on.tell("“塔尼亚，龙族，青螭。”她第一次说了这么多字。\n“我会种地。也会打仗。”", "你花费了50000军资招募了青螭!\r\n青螭已加入队伍!(该英雄已解锁)");
  }, fullArmy(on, {run::difficulty() < 300, "难度到300，她才肯来"}));
  on.option("释放", [&on] {
    funds(10000);
    on.tell("青螭:“谢谢!”", "你释放了青螭,获得了其遗留的10000军资!");
    stage(on) = DragonGirl::spared;
  });
  on.option("斩杀", [&on] {
    if (const SavedInt bond = roster::recruited("QingChi"); bond != 1) bond = roster::killed;
    stage(on) = DragonGirl::killed;
    on.tell("青螭:...", heirloom("QingLongShenJian") ? "你下令处死了青螭,获得了其遗留的武器<color=red>青龙剑</color>!（可以前往小金库领取）" : "你下令处死了青螭!");
  });
});

const Story letter("ShiJian3_2", [](EventDialog& on) {
  on.title("东国之虎的信");
  on.picture("camp");
  on.tell("字写得很慢，每一笔都压得很重。\n“吾奉皇命而来，不为杀人。早降一日，城里就多活一万人。武田信雄。”", "请问您如何回复?");
  on.option("拒绝投降", [&on] {
    effect(0);
    on.tell("我军受到鼓舞,全军伤害增加5%，但是东国的攻势似乎更加猛烈了", "你拒绝了武田信雄的劝降,我赵国定当死战不降!");
    stage(on) = Letter::refused;
  });
  on.option("假装投降", [&on] {
    damage(0.05f);
    enemyDamage(0.05f);
    funds(20000);
    effect(1);
    on.tell("你收下两万军资的贺礼，回了一封信：\n“谢谢。请转告你们的皇帝，下次多送一点。”", "武田信雄得知真相后大怒,敌军单位获得伤害增加5%,受到的伤害增加5%");
    stage(on) = 2;
  });
  on.option("接受投降", [&on] {
    rewrite(0, {.name = "临湖城", .power = "东军", .terrain = "城", .trade = 20, .tradeLimit = 95, .farming = 20, .farmingLimit = 80});
    run::Node(0).music() = 2;
    stage(on) = 3;
    on.tell("你接受了东国的劝降,赵国从此成为了东国的一部分\n此次战役失败了!", "多年以后，天忌赶走了东国人，坐上了你父亲的椅子。");
    on.atEnd([] { findOne<SuiJiFuBen>()->JiXuMaoXian(); });
  }, Hurdle{true, "这场战役就输了"});
});

const Story leader("ShiJian3_3", [](EventDialog& on) {
  const bool hard = run::difficulty() >= 500;
  const int reward = hard ? 3000 : 1000;
  const int known = roster::recruited("LanYuFeng");
  std::string lacking = run::difficulty() < 500 ? "难度到500，" : "";  // all of it: each takes another war
  if (run::event(0) != Envoy::accepted) lacking += "收过天忌的礼，";
  if (!run::Node(attacks::capital(1)).ours()) lacking += "先拿下小立原城，";
  if (!lacking.empty()) lacking += "他才肯听";
  on.title("天忌之主");
  on.picture("palace");
  on.tell("蓝宇峰坐在倒塌的王座上，笑得咳出了血。\n“十年的局，输给一个乳臭未干的王子。这天，还真是不肯塌。”", "你终于赢了他。现在呢？");
  option(on, "招募他(花费", {100000, money::gold}, "金币)", [&on, lacking](const Cost& price) {
    const SavedInt bond = roster::recruited("LanYuFeng");
    const std::string speech = "你：“来赵国吧。你要掀翻的东西，我也想看看它底下是什么。”";
    if (bond == roster::killed)
      return on.tell("...", "“谁也不配让我低头。”黑雾散去，椅子上没有人了。\n杀过他的人，要先放他走一次，他才肯听你说话。" + red("触发结局5"));
    if (bond != 0 || inArmy("LanYuFeng")) return on.tell("...", "蓝宇峰:“你已经招募过了,还招募干啥,怕不是有那个大饼”");
    if (!lacking.empty())
      return on.tell("“底下是骨头。你连这个都还没有看清。”\n黑雾散去，椅子空了。\n招募失败!\n" + lacking + "。", speech + red("触发结局4"));
    if (!price.canPay()) return on.tell("“命可以便宜，我不行。”\n黑雾散去，椅子空了。", "你发现自己还没有能够满足蓝宇峰提出的100000金币的要求..\r\n<color=red>触发结局3</color>");
    if (!recruit("LanYuFeng")) {
      on.leave();  // he comes again at once: the war is won, and would end without him
      return on.tell("蓝宇峰：“没关系,我会在这里等你!”", "由于没有英雄位置了，招募失败!\r\n<color=red>触发结局2</color>");
    }
    price.pay();
    bond = 1;
    on.tell("他看着你伸出来的手，看了很久。\n“我不是归顺。我是想看看，你能走到哪一步。”\n蓝宇峰加入队伍!", speech + red("触发结局1"));
  }, fullArmy(on, firstOf({{known == roster::killed, "你杀过他，得先放他一回"}, {known != 0 || inArmy("LanYuFeng"), "你招募过他了"},
                           {!lacking.empty(), lacking}})));
  on.option("斩杀", [&on, hard, reward] {
    coupons() += reward;
    if (const SavedInt bond = roster::recruited("LanYuFeng"); bond != 1) bond = roster::killed;
    on.tell("刀砍下去，只砍散了一团黑雾。\n城里搜出了他留下的" + std::to_string(reward) + "点券。" + red(hard ? "触发结局6,蓝宇峰暂时无法招募" : "触发结局7,蓝宇峰暂时无法招募"), "你认为蓝宇峰已犯下滔天大罪,你决定将蓝宇峰依法处死!");
    stage(on) = 2;
  });
  on.option("放了", [&on, hard, reward] {
    stage(on) = 3;
    const SavedInt bond = roster::recruited("LanYuFeng");
    const std::string praise = "“杀我容易，放我难。”他站起来，掸了掸灰，“赵国要出一个像样的王了。”";
    if (bond == roster::killed) {
      bond = 0;
      return on.tell(praise + red("触发结局8,蓝宇峰招募已开放"), "你决定把蓝宇峰放了!");
    }
    coupons() += reward;
    on.tell(praise + "\n" + (hard ? "获得蓝宇峰在城内遗留的3000点券!" : "获得蓝宇峰在城内遗留的1000点券!") + red(hard ? "触发结局9" : "触发结局10"), "你决定把蓝宇峰放了!");
  });
});

// On their way the prisoners fall into the hands of the sect, and half a country with them.
void prisonersLost() {
  rewrite(15, {.name = "爱丁堡", .power = "天忌", .commander = "JiangHeng",
               .officers = {{"TianJiJingRui_Jian", "TianJiJingRui_Jian", "TianJiJingRui_Fu", "TianJiJingRui_Fu"}}, .level = 35,
               .soldiers = 20, .troops = "3章军队高级", .terrain = "城"});
  run::Node(15).music() = 1;
  rewrite(24, {.name = "军营", .power = "天忌", .commander = "HeYuTang",
               .officers = {{"ZhangWei", "JiangHeng", "DaFaShi", "DaFaShi"}}, .level = 35, .soldiers = 20, .troops = "3章军队高级",
               .terrain = "军营"});
  rewrite(32, {.name = "军营", .power = "天忌", .commander = "LanYuChen_Boss",
               .officers = {{"YanChongZuo", "XiMenShang", "TianJiJingRui_QiBing", "TianJiJingRui_QiBing"}}, .level = 29,
               .soldiers = 20, .troops = "3章军队高级", .terrain = "军营"});
  rewrite(31, {.name = "水路4", .power = "东军", .commander = "WuTianXinXiong",
               .officers = {{"ZuoZuoMuYe", "ChangGuChuanJi", "TianZhongXinYong", "ShanBenWuZang"}}, .level = 38, .soldiers = 20,
               .troops = "3章军队高级", .terrain = "野战_草地"});
  rewrite(23, {.name = "毁坏的碉堡", .power = "天忌", .commander = "XiMenShang",
               .officers = {{"SiLingFaShi", "SiLingFaShi", "TianJiGongShou", "TianJiGongShou"}}, .level = 35, .soldiers = 20,
               .troops = "3章军队中级", .terrain = "据点"});
  rewrite(22, {.name = "毁坏的碉堡", .power = "天忌", .commander = "JiangHeng",
               .officers = {{"CanMou", "CanMou", "TianJiShaoJi", "TianJiShaoJi"}}, .level = 35, .soldiers = 20, .troops = "3章军队低级"});
  rewrite(27, {.name = "异变密林", .power = "天忌", .commander = "XiMenShang",
               .officers = {{"TianJiJingRui_Jian", "TianJiJingRui_Jian", "TianJiJingRui_Jian", "TianJiJingRui_Jian"}},
               .level = 35, .soldiers = 20, .troops = "3章军队中级", .terrain = "野战_草地"});
}

const Story prisoners("ShiJian3_4", [](EventDialog& on) {
  const auto sectBeaten = [] { return run::Node(attacks::capital(0)).ours(); };
  const Hurdle sect{!sectBeaten(), "天忌还没倒，谷城外会多出重兵"};
  on.title("三千俘虏");
  on.picture("siege");
  on.tell("...", "武田信雄走了，没来得及带走他的兵。三千人坐在广场上，没有一个抬头。");
  on.option("都派去挖土豆", [&on, sectBeaten] {
    if (!sectBeaten()) {
      prisonersLost();
      return on.tell("队伍在半路上不见了。一个月后，他们回来了，额头上画着天忌的记号。\n部分据点被天忌夺取!!");
    }
    gold(30000);
    on.tell("边地第一次有了收成。收成越多，他们聚在一起说话的时间也越长。", "俘虏们为赵国辛苦种土豆,恭喜你获得了30000金币!");
  }, sect);
  on.option("全部释放", [&on] {
    SavedInt("3ZhangDongGuo_ShiJian") = 0;
    on.tell("城门开了。走在最后的那个，对着城墙鞠了一躬。", "你释放了所有俘虏,令东国军民对你看法有所改善!");
    stage(on) = Prisoners::released;
  });
  on.option("全部处死", [&on, sectBeaten] {
    SavedInt("3ZhangDongGuo_ShiJian") = 1;
    stage(on) = Prisoners::killed;
    if (!sectBeaten()) {
      prisonersLost();
      return on.tell("...", "消息比血流得还快。天忌的人只说了一句话：“你们看，哪一边的王座都一样。”\n部分据点被天忌夺取!!");
    }
    damage(0.1f);
    enemyDamage(0.1f);
    on.tell("...", "你决定将所有俘虏处死,激起了东国对赵国的战意高涨,今后与东国交战时,东国单位获得伤害增加10%,受到伤害增加10%");
  }, sect);
  on.atEnd([] { findOne<SuiJiFuBen>()->JiXuMaoXian(); });
});

const Story general("ShiJian3_5", [](EventDialog& on) {
  on.title("樱之原");
  on.picture("sakura");
  on.tell("花瓣落在断刀上。欧阳麒麟看着自己的兵，一个一个放下武器。\n“这支队伍，我练了八年。你是怎么赢的？”", "我军俘获了敌将欧阳麒麟,怎么处理?");
  const auto persuade = [&on] {
    if (!recruit("OuYangQiLin")) return waits(on, "欧阳麒麟：“没关系,我会在这里等你!”");
    roster::recruited("OuYangQiLin") = 1;
    SavedInt("ShiJian_OuYangQiLin") = General::joined;
    on.tell("他想了很久，把断刀插进土里。\n“输了就认账。明天早上，带我看看你的兵是怎么练的。”", "vu:加入我们吧!\r\n<color=green>欧阳麒麟招募成功!</color>");
  };
  for (int k = 0; k < 3; ++k) on.option("招降", persuade, fullArmy(on));  // he has made up his mind
});

const Story theEnd("ShiJian3_6", [](EventDialog& on) {
  on.title("狼烟散了");
  on.picture("fields");
  const int dragonGirl = run::event(1), captives = run::event(4);
  on.tell(tale("最后一座烽火台灭了，孩子们爬上去掏鸟窝。\n可是各地送来的奏折，一本比一本客气，也一本比一本短。\n参谋说：“殿下，太客气了。”",
               {{captives == Prisoners::killed, "广场的石板换了新的。没有人肯从中间走。"},
                {captives == Prisoners::released, "放走的俘虏寄来一包樱花的种子，没有写名字。"},
                {inArmy("QingChi"), "青螭把第一季的种子留了一半，说要带回塔尼亚。"},
                {dragonGirl == DragonGirl::spared, "有人在黄田村看见过青螭。地已经翻好了，人又走了。"},
                {dragonGirl == DragonGirl::killed, "黄田村有一块地，一直空着。"},
                {inArmy("LanYuFeng"), "蓝宇峰每天在城墙上站一会儿，看你走到哪一步了。"}}),
          "怎么做?");
  victory(on);
});

const Story cannons("ShiJian3_7", [](EventDialog& on) {
  const auto learned = [] { ItemRecord("HuoPaoBingBao").owned() = 1; };
  const bool clever = std::ranges::any_of(roster::members(), [](auto member) { return member.record().integer("INT") >= 98; });
  on.keep(run::event(cannonCamp).key());
  on.title("炮兵营地");
  on.picture("armoury");
  on.tell("这是一个敌人炮兵营地...", "怎么做?");
  on.option("搜索研究资料(队伍智力>=98)", [&on, clever, learned] {
    if (!clever) return on.tell("图纸上的字每一个都认识，连起来谁也不懂。\n你把它们丢进火里，继续赶路。", "经过仔细研究没有获得有用的信息");
    learned();
    on.tell("恭喜你解锁了火炮兵的招募,今后在征召所可随机刷出该兵种\r\n(获得<color=red>火炮兵征召书</color>)", "经过仔细研究搜集到的机密资料,我军完全掌握了大炮的制作流程");
  }, Hurdle{!clever, "队里还没有这样的人"});
  on.option("摧毁营地(获得物资)", [&on] {
    gold(100000);
    on.tell("经过搜集,我军获得了价值10万金币的物资\r\n获得100000金币", "你下令搜集有用的物资,并摧毁该营地");
  });
  option(on, "雇佣炮兵(", {3000000, money::gold}, "金币)", [&on, learned](const Cost& price) {
    if (!price.pay()) {
      on.tell("炮手们继续打牌：“有了钱再来。”", "你没有足够的金币来雇佣炮兵！");
      on.stay();
      return on.leave();
    }
    learned();
    on.tell("恭喜你解锁了火炮兵的招募,今后在征召所可随机刷出该兵种\r\n(获得<color=red>火炮兵征召书</color>)", "老炮手把胳膊伸进炮膛，摸了一圈：“先学会听它喘气，再学会点火。”");
  });
});

}  // namespace
