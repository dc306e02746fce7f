// The beginning of a run, and the ways that lead off a floor.
#include "dungeon/events/find.h"
#include "dungeon/floors/builder.h"
#include "dungeon/manage.h"
#include "dungeon/party.h"
#include "platform/cue.h"
#include "platform/object.h"
#include "store/account.h"
#include "store/cost.h"
#include "store/record.h"

namespace {

using namespace dungeon;
using namespace find;

DiLaoManage& run() { return *findOne<DiLaoManage>(); }

// --- A new run ----------------------------------------------------------------------------------------------------

constexpr std::string_view ticket = "YiJieTongXingQuan";

void start(EventDialog& on, int tickets) {
  if (!Cost().item(ticket, tickets).pay()) {
    refuse(on, "未知声音:还没准备好吗?那请你先回去吧！", "抱歉!异界挑战券不足,无法开启副本!\r\n交易所里的异界通行券就是它。");
    return on.leave();
  }
  cue("money");
  on.XiaoHui();
  run().KaiQiXinDiLao();
}

void decline(EventDialog& on) {
  cue("refuse");
  open() = 0;
  on.tell("未知声音:还没准备好吗?那请你先回去吧！", "。.。");
}

const Find beginning("DiLaoGuDingShiJian_10", "地牢入口", "dungeon entrance", [](EventDialog& on) {
  const bool easy = mode() == modes::random;
  const int tickets = easy ? 5 : 10;
  const std::string question = "此次开启地牢副本需要<color=purple>异界挑战券</color>*" + number(tickets) +
                               "，当前拥有数量:" + number(ItemRecord(ticket).owned());
  on.tell(easy                       ? "欢迎来到暗黑地牢副本,是否准备好开始战斗了!"
          : mode() == modes::endless ? "欢迎来到深渊地牢副本,是否准备好开始战斗了!"
                                     : "欢迎来到异界boss挑战副本,由于异界波动的强度,会随机出现1-5个boss点,"
                                       "你只需要击败其中任意一个boss即可获得胜利!是否准备好开始战斗了!\r\n"
                                       "(boss实力强大建议最少拥有15件以上神器或传承装备时再来挑战)",
          question);
  const std::string price = "异界挑战券*" + toPay(tickets, ItemRecord(ticket).owned().key());
  on.option("开始冒险", [&on, tickets] { start(on, tickets); }, price);
  on.option("冒险开始", [&on, tickets] { start(on, tickets); }, price);
  // The bosses open once 勇士 is cleared, and the gate still shows it then: hardly anybody beats them there, or on 困难.
  const bool tooHard = mode() == modes::boss && difficultyRank() > 1;
  on.option("等等", [&on] { decline(on); }, tooHard ? "第一次来，先把难度换成简单" : "");
});

// Without a ticket. Nothing opens it by itself.
const Find freeBeginning("DiLaoGuDingShiJian_0", "地牢入口", "dungeon entrance", [](EventDialog& on) {
  on.tell("第一件事", "是否已经准备好开启此次地牢冒险之旅!");
  const auto begin = [&on] {
    on.XiaoHui();
    run().KaiQiXinDiLao();
  };
  on.option("开始冒险", begin);
  on.option("冒险开始", begin);
  on.option("等等", [&on] {
    open() = 0;
    on.tell("未知声音:还没准备好吗?那请你先回去吧！", "。.。");
  });
});

// --- Off this floor -----------------------------------------------------------------------------------------------

const Find wayDown("DiLaoGuDingShiJian_1", "黑暗的大门", "dark gate", [](EventDialog& on) {
  on.tell("在你的面前出现了一个黑暗的大门,这里貌似是可以到达下一层的通道口,你现在确定要进入吗?", "“要进入下一层吗?”");
  on.option("进入下一层", [&on] {
    cue("steps");
    on.tell("祝你好运", "你进入了下一层");
    on.goOn("继续", [] { run().goDown(); });
  });
  on.option("等等", [&on] { on.XiaoHui(); });
});

const Find portal("DiLaoGuDingShiJian_12", "传送点", "portal", [](EventDialog& on) {
  on.tell("这是一个传送点,可以将你安全的送出地牢,并带上你的所有宝物...", "要回去吗?");
  on.option(
      "回去",
      [&on] {
        on.tell("传送门静静发出深邃的声波...进入传送门短短几秒后,在门的另一边你看到了地面的景象...",
                "你进入了传送门中.");
        run().QiangZhiJieShu(2);
      },
      "也算通关，奖励照给");
  on.option(
      "不回去", [&on] { on.tell("传送门静静发出深邃的声波...", "你还不想回去"); },
      floor() < lastFloor() ? "下一个传送点在第" + number(floor() + 5) + "层" : "");
});

// Merchants whose trade is still to come. They stand where a scene puts them, and know a way down.
void meetMerchant(EventDialog& on, const std::string& greeting) {
  on.tell(greeting, "选择");
  on.option("买彩票", [&on] {
    on.tell("祝你好运", "你进入了下一层");
    on.goOn("继续", [] {
      findOne<SuiJiDiLaoChuangJian>()->ChuShiHuaJieDian();  // of the random dungeon, wherever they stand
      run().JiXuDiLaoMaoXian();
    });
  });
  on.option("玩翻牌子游戏", [&on] { on.XiaoHui(); });
  on.option("兑换奖励", nullptr);
  on.option("更多内容敬请期待", nullptr);
}
const Find merchant("FuBenWaiShiJian_1", "商人", "travelling merchant",
                    [](EventDialog& on) { meetMerchant(on, "商人:有何贵干?"); });
const Find numberMerchant("FuBenWaiShiJian_2", "商人", "travelling merchant",
                          [](EventDialog& on) { meetMerchant(on, "商人:请选择你要买的号码."); });

// --- A recovery point ---------------------------------------------------------------------------------------------

void recover(EventDialog& on, float share, int gain) {
  heal(share);
  supplies() += gain;
  cue("recover");
  on.tell("这个补给节点失效了",
          "你决定让全队在此恢复一下状态,并且获得了此处的" + number(gain) + "点补给");
  usedUp();
}

const Find recovery("DiLaoGuDingShiJian_2", "恢复点", "recovery point", [](EventDialog& on) {
  const int stock = partOf(suppliesCap(), 0.3f) + whole(account::talent("BuJiDianShengJi"));
  const int gain = std::min(stock, suppliesCap() - supplies());  // nobody carries more
  const int price = byFloor(150, 100);
  on.tell("这里有一个补给点,可以让队伍在此恢复状态,并且获得此处的" + number(gain) +
              "点补给,你可以选择不同的套餐。当然补给量是一样的,只是队伍的状态恢复效果不同",
          "要恢复状态吗?\r\n(此补给点只能使用一次)");
  on.option("套餐1:恢复全队30%状态", [&on, gain] { recover(on, 0.3f, gain); });
  const auto recoverMore = [&on, gain, price] {
    if (!Cost().add(money::dungeonCoins, price).pay())
      return refuse(on, "你的冒险币不够,无法为你恢复", "你没有这么多冒险币");
    recover(on, 0.6f, gain);
  };
  on.option("套餐2:消耗" + toPay(price, money::dungeonCoins) + "冒险币恢复全队60%状态", recoverMore, ownedCoins());
  on.option("暂时不用", [&on] {
    cue("refuse");
    on.tell("之后还可以继续回来使用这个补给点", "你选择暂时先不使用此补给点");
  });
});

}  // namespace
