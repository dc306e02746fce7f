#include "hub/teams.h"

#include <map>

#include "hub/price.h"
#include "hub/scene_b.h"
#include "platform/animation.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "platform/random.h"
#include "platform/scene/markup.h"
#include "store/account.h"
#include "store/catalogue.h"
#include "store/cells.h"
#include "store/cost.h"
#include "store/daily.h"
#include "store/record.h"
#include "store/roster.h"

namespace {

constexpr int minutesOfARound = 30, roundsOfABoost = 24;

enum Progress { idle, underWay, ready };
SavedInt progress() { return SavedInt("MaoXianDui_MaoXianJinCheng"); }
SavedText member(int place) { return SavedText("MaoXianDui_WeiZhi_", place); }
SavedInt engaged(std::string_view hero) { return SavedInt("MaoXianDui_RenWu_", hero); }
Record copyOf(std::string_view hero) { return Record(std::string(hero) + "_DaTa"); }

// What is left of the claims that bring twelve hours' work at once.
void showBoosts(const IdleTeam& team, Button& button, Text& line) {
  const int left = team.boosts();
  button.interactable = left >= 1;
  line.set(left < 1 ? "<color=red>全部加速已完成!</color>"
                    : "<color=green>剩余:" + std::to_string(left) + "/3(可免广告)</color>");
}

struct Haul {
  int gold = 0, coupons = 0, medals = 0, experience = 0, chests = 0;
};

// What a round brings. `bonus` is what the members' strength and wit add.
template <class Luck>
Haul aRound(float bonus, Luck luck, float goldPerLevel = 100) {
  const auto level = static_cast<float>(account::level());
  const auto worth = [&](float amount) { return whole(luck() * (1 + bonus) * amount); };
  return {worth(goldPerLevel * level + 2000), worth(level + 50), worth(level + 100), worth(10 * level + 20)};
}
constexpr auto noLuck = [] { return 1.0f; };

Haul adventure(int rounds, float bonus) {
  Haul haul = aRound(bonus, noLuck, 80);
  for (int round = 0; round < rounds; ++round) {
    if (rng().below(0, 100) >= 96) {
      ++haul.chests;
      continue;
    }
    const Haul found = aRound(bonus, [] { return rng().between(0.8f, 1.2f); });
    haul.gold += found.gold;
    haul.coupons += found.coupons;
    haul.medals += found.medals;
    haul.experience += found.experience;
  }
  return haul;
}

}  // namespace

// --- The adventure team -------------------------------------------------------------------------------------------

void MaoXianDuiJueSeAnNiu::ShuaXin() {
  const Record hero = copyOf(NameTag);
  NameText->set(hero.text("NAME"));
  WuLiText->set("武力:" + std::to_string(hero.integer("ATK")));
  ZhiLiText->set("智力:" + std::to_string(hero.integer("INT")));
}

void MaoXianDuiJueSeAnNiu::RenMing() { maoXianDui_ZhuJian->RenMingJueSe(NameTag); }

void MaoXianDui_ZhuJian::JuSeShuaXinXianShi(int WeiZhi) {
  JueSeXuanZeJieMian->show();
  DangQianXuanZeWeiZhi = WeiZhi;
  std::vector<std::string> free;
  for (const std::string& hero : GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQu())
    if (roster::recruited(hero) == 1 && engaged(hero) == 0) free.push_back(hero);
  rebuild(btList, original, FuWuTi, static_cast<int>(free.size()), Cells{1, {71, -15}, {0, -30}},
          [&](MaoXianDuiJueSeAnNiu& button, int k) {
            button.NameTag = free[static_cast<size_t>(k)];
            button.maoXianDui_ZhuJian = *this;
            button.ShuaXin();
          });
  nobodyLeft->object().show(free.empty());
  markChosen();
}

void MaoXianDui_ZhuJian::markChosen() {
  for (int place = 0; place < 5; ++place)
    WeiZhiButton[static_cast<size_t>(place)]->look =
        JueSeXuanZeJieMian->shown() && place == DangQianXuanZeWeiZhi ? "tab-on" : "slot";
}

void MaoXianDui_ZhuJian::RenMingJueSe(const std::string& nameTag) {
  const SavedText place = member(DangQianXuanZeWeiZhi);
  engaged(place.get()) = 0;
  place = nameTag;
  engaged(nameTag) = 1;
  ShuaXinXianShi();
  if (LingQuJieMian->active()) DaKaiLingQuJieMian();  // it may still say that somebody is missing
  JuSeShuaXinXianShi(DangQianXuanZeWeiZhi);
}

void MaoXianDui_ZhuJian::ShuaXinXianShi() {
  const auto say = [this](const char* state, const std::string& time) {
    MaoXianDuiJieMianText[0]->set(state);
    MaoXianDuiJieMianText[1]->set(time);
  };
  const bool home = progress() == idle;
  if (home) {
    say("等待开始...", "<color=black>--</color>");
  } else {
    DangQianMaoXianShiJian = adventureTeam.minutes();
    // A clock that was set back makes them wait again; what they have earned comes back with the right time.
    const Progress now = DangQianMaoXianShiJian >= minutesOfARound ? ready : underWay;
    progress() = now;
    say(now == ready ? "可以领取..." : "正在冒险中...",
        colored(now == ready ? "green" : "red", "已冒险:" + std::to_string(DangQianMaoXianShiJian) + "分钟"));
    if (LingQuJieMian->active()) DaKaiLingQuJieMian();  // it tells the time, too
  }
  if (anim) anim->set("ShengLi", progress() != underWay);

  WuLiZongHe = ZhiLiZongHe = 0;
  for (int place = 0; place < 5; ++place) {
    const auto k = static_cast<size_t>(place);
    const std::string& tag = member(place);
    const Record hero = copyOf(tag);
    const int strength = hero.integer("ATK"), wit = hero.integer("INT");
    WeiZhiTexts[k]->set(
        tag.empty() ? "" : hero.text("NAME") + "\r\n武力" + std::to_string(strength) + " 智力" + std::to_string(wit));
    if (!tag.empty()) {
      WuLiZongHe += strength;
      ZhiLiZongHe += wit;
    }
    WeiZhiImages[k]->picture = Game::current().pictures.find(
        tag == "PLAYEY" ? "QuanShenTu/玩家" : "TouXiang/" + Record(tag).text("NAME"), "TouXiang/Null");
    WeiZhiButton[k]->interactable = home;
  }
  if (ChuFaAnNiu) shine(*ChuFaAnNiu->get<Button>(), anybody());
  const float bonus = static_cast<float>(WuLiZongHe + ZhiLiZongHe) / 500;
  NengLiTiShiText->set("获取增加" + shortest(bonus * 100) + "%");
  const Haul round = aRound(bonus, noLuck);
  for (size_t k = 0; const int amount : {round.gold, round.coupons, round.medals, round.experience})
    brings[k++]->set(std::to_string(amount));
}

bool MaoXianDui_ZhuJian::anybody() const {
  for (int place = 0; place < 5; ++place)
    if (!member(place).empty()) return true;
  return false;
}

void MaoXianDui_ZhuJian::MaoXianDuiKaiShiMaoXian() {
  if (!anybody()) {
    LingQuJieMianText[0]->set("请最少任命一名队员以组成冒险队...");
    return cue("refuse");
  }
  adventureTeam.departure().set();
  progress() = underWay;
  ShuaXinXianShi();
  MaoXianDuiJieMianText[0]->set("派遣成功!");
  MaoXianDuiJieMianText[1]->set("<color=red>准备出发...</color>");
  cue("drum");
  JueSeXuanZeJieMian->hide();
  markChosen();
  LingQuJieMian->hide();
}

void MaoXianDui_ZhuJian::DaKaiLingQuJieMian() {
  LingQuJieMian->show();
  const bool home = progress() == idle, earned = progress() == ready;
  const std::string time = "\r\n每30分钟完成一轮冒险,当前已冒险:" + std::to_string(DangQianMaoXianShiJian) + "分钟";
  LingQuJieMianText[0]->set(home     ? "请选择队员开始冒险..\r\n点击上方角色框选择更换队员!"
                            : earned ? "队伍正在冒险中,可以领取奖励..." + time
                                     : "队伍正在冒险中,请耐心等待..." + time);
  for (const Ref<Button>& place : WeiZhiButton) place->interactable = home;
  ChuFaAnNiu->show(home);
  LingQuAnNiu[Orders::claim]->object().show(!home);
  LingQuAnNiu[Orders::claim]->interactable = earned;
  markChosen();
  JLCS = adventureTeam.rounds();
  showBoosts(adventureTeam, *LingQuAnNiu[Orders::boost], *LingQuJieMianText[1]);
}

void MaoXianDui_ZhuJian::ZiYuanLingQu() {
  const Haul haul = adventure(JLCS, static_cast<float>(WuLiZongHe + ZhiLiZongHe) / 500);
  const auto line = [](const char* name, int amount) { return name + std::to_string(amount); };
  TiShiKuang->show();
  TiShiKuangText->set("经过长时间的冒险,队伍获得如下资源:" + line("\r\n金币:", haul.gold) +
                      line("\r\n点券:", haul.coupons) + line("\r\n冒险勋章:", haul.medals) +
                      line("\r\n经验:", haul.experience) + line("\r\n冒险宝箱:", haul.chests));
  account::gain(haul.experience);
  SavedInt(money::gold) += haul.gold;
  SavedInt(money::coupons) += haul.coupons;
  SavedInt(money::medals) += haul.medals;
  ItemRecord("MaoXianBaoXiang").owned() += haul.chests;
  daily::count(daily::adventures);
  cue("money");
  ShuaXinXianShi();
  DaKaiLingQuJieMian();
  _sceneB->GengXinShiJian();
}

void MaoXianDui_ZhuJian::LingQu() {
  JLCS = adventureTeam.rounds();
  if (progress() != ready || JLCS < 1) return;
  ZiYuanLingQu();
  progress() = idle;
  ShuaXinXianShi();
  LingQuJieMian->hide();
}

void MaoXianDui_ZhuJian::LingQu_MianGuangGao() {
  if (adventureTeam.boosts() < 1) return;
  adventureTeam.boosts() -= 1;
  JLCS = roundsOfABoost;
  ZiYuanLingQu();
}

// Not for each round: whoever comes and goes for hours would see it all the time, and overlook it.
void AdventureNews::onSaveChange() {
  arrow->show(progress() == idle || adventureTeam.rounds() >= roundsOfABoost);
}

// --- The logistics team -------------------------------------------------------------------------------------------

void HouQinDui_ZhuJieMian::HouQinDuiKaiShiMaoXian() {
  logisticsTeam.departure().set();
  ShuaXinXianShi();
}

void HouQinDui_ZhuJieMian::ShuaXinXianShi() {
  DangQianMaoXianShiJian = logisticsTeam.minutes();
  ZhiZuoWanBi = DangQianMaoXianShiJian >= minutesOfARound;
  if (LingQuJieMian->active()) DaKaiLingQuJieMian();  // it tells the time, too
  const std::string time = "已工作:" + std::to_string(DangQianMaoXianShiJian) + "分钟";
  HouQinDuiJieMianText[0]->set(ZhiZuoWanBi ? "可领取制作成品..." : "正在制作中...");
  HouQinDuiJieMianText[1]->set(colored(ZhiZuoWanBi ? "green" : "red", time));
}

void HouQinDui_ZhuJieMian::DaKaiLingQuJieMian() {
  LingQuJieMian->show();
  const std::string time = std::to_string(DangQianMaoXianShiJian) + "分钟";
  LingQuJieMianText[0]->set((ZhiZuoWanBi ? "正在制作中...点击获取成品!\r\n每30分钟完成一次,当前已工作:"
                                         : "正在制作中...\r\n每30分钟完成一次,当前已工作:") +
                            time);
  LingQuAnNiu[Orders::claim]->interactable = ZhiZuoWanBi;
  JLCS = logisticsTeam.rounds();
  showBoosts(logisticsTeam, *LingQuAnNiu[Orders::boost], *LingQuJieMianText[1]);
}

void HouQinDui_ZhuJieMian::ZiYuanLingQu() {
  const TagPool &common = GuDingShuJuHuoQu::PuTongSuCaiTagHuoQu(), &special = GuDingShuJuHuoQu::XiYouSuCaiTagHuoQu();
  std::map<std::string, int> made;
  for (int round = 0; round < JLCS; ++round) {
    if (rng().below(0, 100) >= 91) made[rng().pick(special.all())] += 1;
    else made[rng().pick(common.all())] += rng().between(5, 9);
  }
  std::string report = "报告!制作任务完成,这是我们这段时间制作的成品请您过目:";
  const auto deliver = [&](const TagPool& pool, const char* begin, const char* end) {
    for (const std::string& tag : pool.all()) {
      const int number = made[tag];
      if (number == 0) continue;
      const ItemRecord item(tag);
      item.owned() += number;
      report += "\r\n" + (begin + item.name()) + ":" + std::to_string(number) + end;
    }
  };
  deliver(special, "<color=green>", "个</color>");
  deliver(common, "", "个");
  TiShiKuang->show();
  TiShiKuangText->set(report);
  daily::count(daily::deliveries);
  cue("money");
  HouQinDuiKaiShiMaoXian();
  _sceneB->GengXinShiJian();
}

void HouQinDui_ZhuJieMian::LingQu() {
  if (logisticsTeam.rounds() < 1) return;
  JLCS = logisticsTeam.rounds();
  ZiYuanLingQu();
  LingQuJieMian->hide();
}

void HouQinDui_ZhuJieMian::LingQu_MianGuangGao() {
  if (logisticsTeam.boosts() < 1) return;
  logisticsTeam.boosts() -= 1;
  JLCS = roundsOfABoost + logisticsTeam.rounds();  // what is ready comes along
  ZiYuanLingQu();
}

COMPONENT(MaoXianDuiJueSeAnNiu, NameText, WuLiText, ZhiLiText, RenMing)
COMPONENT(MaoXianDui_ZhuJian, MaoXianDuiJieMianText, LingQuJieMian, LingQuJieMianText, LingQuAnNiu, ChuFaAnNiu,
          TiShiKuang, TiShiKuangText, anim, _sceneB, JueSeXuanZeJieMian, WeiZhiButton, WeiZhiImages, WeiZhiTexts,
          original, FuWuTi, NengLiTiShiText, nobodyLeft, brings, JuSeShuaXinXianShi, MaoXianDuiKaiShiMaoXian,
          ShuaXinXianShi, DaKaiLingQuJieMian, LingQu, LingQu_MianGuangGao)
COMPONENT(AdventureNews, arrow)
COMPONENT(HouQinDui_ZhuJieMian, HouQinDuiJieMianText, LingQuJieMian, LingQuJieMianText, LingQuAnNiu, TiShiKuang,
          TiShiKuangText, _sceneB, HouQinDuiKaiShiMaoXian, ShuaXinXianShi, DaKaiLingQuJieMian, LingQu,
          LingQu_MianGuangGao)
