#include "battle/rescue.h"

#include "battle/looks.h"
#include "battle/party.h"
#include "battle/settlement_row.h"
#include "platform/cue.h"
#include "store/cost.h"
#include "store/node.h"
#include "store/run.h"

namespace {

std::string_view purse() { return kind::dungeon() ? money::dungeonCoins : money::warFunds; }

std::string question(int price, std::string_view purseName, std::string_view balance) {
  return "确认花费" + std::to_string(price) + "来救治这名角色吗?\r\n剩余" + std::string(purseName) + ":" +
         std::to_string(store().getInt(balance));
}

std::string needsPotion() {
  const std::string asked = "这名角色已经阵亡需要使用圣灵药才能复活,确认使用吗?";
  return !kind::dungeon() && run::goalsTaken() ? asked + "\r\n目标已经拿下，战役就要结束了。" : asked;
}

std::string_view noFunds() { return kind::dungeon() ? "冒险币不够!" : "军资不够!"; }

// In a dungeon nobody counts them.
std::string revivals(std::string_view label) {
  return kind::dungeon() ? std::string() : std::string(label) + std::to_string(run::revivalsLeft());
}

// Why nobody can be revived, with a potion or without; "" when it can be done.
std::string_view noRevival(bool withPotion) {
  if (!kind::dungeon() && run::protectedNodeLost()) return "主城失守，战役就结束了。";  // there is no other fight for him
  if (!kind::dungeon() && run::revivalsLeft() < 1) return "抱歉,本局复活次数不足了..";
  if (withPotion && ItemRecord("ShengLingYao").owned() < 1) return "很可惜,没有圣灵药是复活不了的了!";
  return "";
}

int priceOf(int position) {
  return kind::dungeon() ? party::level(position) * 100 + 300 : party::level(position) * 500 + 1000;
}

// Without the player's own character a dungeon run is over, whoever else still stands: his treatment comes first.
bool himselfFirst(int position, int price) {
  return kind::dungeon() && position != 0 && party::state(0) == fates::wounded &&
         store().getInt(purse()) - price < priceOf(0);
}
constexpr std::string_view liesThere = "你自己还倒在地上。";

}  // namespace

Remedy::Remedy(int position) {
  const SavedText state = party::state(position);
  wounded = state == fates::wounded;
  dead = state == fates::fallen;
  if (wounded) {
    price = priceOf(position);
    refusal = store().getInt(purse()) < price ? noFunds() : himselfFirst(position, price) ? liesThere : "";
  } else if (dead) {
    refusal = noRevival(true);
  }
}

namespace {

std::string offer(const Remedy& remedy) {
  return remedy.dead ? needsPotion() : question(remedy.price, kind::dungeon() ? "冒险币" : "军资", purse());
}

}  // namespace

void Rescue::JiuZhiXinXiJieMian(int i, const Ref<JieSuanLan>& _jieSuanLan) {
  jieSuanLan = _jieSuanLan;
  JiuZhi_WeiZhi = i;
  const Remedy remedy(i);
  if (remedy.wounded || remedy.dead) {
    JiuZhi_JiaGe = remedy.price;
    JiuZhiXinXi->text = offer(remedy);
    looks::show(JiuZhiJieMian);
    looks::show(ZhiLiaoButton, remedy.wounded);
    looks::show(FuHuoButton, remedy.dead);
    for (const Ref<Button>& cure : cures) cure->look = remedy.works() ? "main" : "button";
    if (jieSuanLan) face->picture = jieSuanLan->TouXiang->picture;
    openPanel(false);
  }
  DaoJuXinXi[Left::potions]->text = std::to_string(ItemRecord("ShengLingYao").owned());
  DaoJuXinXi[Left::revivals]->text = revivals("本局剩余次数:");
}

void Rescue::openPanel(bool open) {
  GuHuoButtonAnXia = open;
  looks::show(FuHuoJieMian, open);
  looks::show(buttons, !open);
}

void Rescue::FuHuoAnNiu() {
  openPanel(!GuHuoButtonAnXia);
  if (!GuHuoButtonAnXia) {
    JiuZhiXinXi->text = "要放弃了吗";
    return;
  }
  const SavedText state = party::state(JiuZhi_WeiZhi);
  const int level = party::level(JiuZhi_WeiZhi), floor = dungeon::floor();
  if (state == fates::wounded) {
    JiuZhi_JiaGe = kind::dungeon() ? level * 55 + floor + 100 : floor * 500 + level * 55 + 300;
    JiuZhiXinXi->text =
        kind::dungeon() ? question(JiuZhi_JiaGe, "金币", money::gold) : question(JiuZhi_JiaGe, "军资", money::warFunds);
    looks::show(ZhiLiaoButton);
    looks::hide(FuHuoButton);
  } else if (state == fates::fallen) {
    JiuZhiXinXi->text = needsPotion();
    looks::hide(ZhiLiaoButton);
    looks::show(FuHuoButton);
  }
  DaoJuXinXi[Left::potions]->text = "圣灵药剩余:" + std::to_string(ItemRecord("ShengLingYao").owned());
  DaoJuXinXi[Left::revivals]->text = revivals("本局剩余次数:");
}

void Rescue::QueRenJiuZhi(int JiuZhiLeiBie) {
  const SavedText state = party::state(JiuZhi_WeiZhi);
  const SavedInt potions("ShengLingYao_DURGQUANTITY");
  const auto refuse = [this](std::string_view text) {
    JiuZhiXinXi->text = text;
    cue("refuse");
  };
  const auto healthy = [&](std::string_view text) {
    JiuZhiXinXi->text = text;
    if (jieSuanLan) jieSuanLan->JiuZhiChengGongShuaXin();
    for (const Ref<JieSuanLan>& row : findAll<JieSuanLan>()) row->showRemedy();  // he may have had the last potion
    cue("battle/treat");
  };
  constexpr const char* well = "该角色已经恢复健康了.";
  constexpr const char* onlyWounded = "这个人只是受了重伤，还可抢救一下";

  if (JiuZhiLeiBie == 0) {
    if (state == fates::fallen) return refuse("抱歉，这个人已经凉了.");
    if (store().getInt(purse()) < JiuZhi_JiaGe) return refuse(noFunds());
    if (state != fates::wounded) return healthy(well);
    if (himselfFirst(JiuZhi_WeiZhi, JiuZhi_JiaGe)) return refuse(liesThere);
    state = fates::fit;
    store().addInt(purse(), -JiuZhi_JiaGe);
    looks::hide(ZhiLiaoButton);
    return healthy("救治成功!");
  }
  if (JiuZhiLeiBie == 2) openPanel(false);
  if (state == fates::wounded) return refuse(onlyWounded);
  if (const std::string_view refusal = noRevival(JiuZhiLeiBie == 1); !refusal.empty()) return refuse(refusal);
  if (state != fates::fallen) return healthy(well);
  state = fates::fit;
  if (JiuZhiLeiBie == 1) {
    potions -= 1;
  } else if (kind::dungeon()) {
    dungeon::Member{JiuZhi_WeiZhi}.health() = 100;
    dungeon::Member{JiuZhi_WeiZhi}.mana() = 50;
  }
  countDownRevivals();
  healthy(party::bare(JiuZhi_WeiZhi) ? "复活成功!\r\n手里没有武器，\r\n出战前记得穿上装备。" : "复活成功!");
}

void Rescue::countDownRevivals() {
  run::revivalsLeft() -= 1;
  DaoJuXinXi[Left::potions]->text = "圣灵药剩余:" + std::to_string(ItemRecord("ShengLingYao").owned());
  DaoJuXinXi[Left::revivals]->text = revivals("剩余复活次数:");
  looks::hide(FuHuoButton);
  openPanel(false);
}

COMPONENT(Rescue, DaoJuXinXi, FuHuoAnNiu, FuHuoButton, FuHuoJieMian, JiuZhiJieMian, JiuZhiXinXi, QueRenJiuZhi,
          ZhiLiaoButton, buttons, cures, face)
