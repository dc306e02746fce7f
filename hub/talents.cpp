#include "hub/talents.h"

#include <algorithm>

#include "store/account.h"

SavedInt Talent::level() const { return account::talentLevel(record_.tag()); }

int Talent::allowed() const {
  const int needed = record_.integer("DengJiYaoQiu");
  return needed == 0 ? 0 : account::level() / needed;
}

int Talent::price(int held) const {
  const int first = record_.integer(currency() == money::gold ? "JinBiXiaoHao" : "DianQuanXiaoHao");
  return first + held * record_.integer("XiaoHaoZengFu");
}

std::string Talent::effect(int level) const {
  const float all = record_.number("ZengFu") * static_cast<float>(level);
  return record_.text("LeiXing") == "属性" ? shortest(all) + "点" : std::to_string(whole(all));
}

std::string Talent::felt(int level) const {
  if (const float each = record_.number("percent"); each > 0) return shortest(each * static_cast<float>(level)) + "%";
  if (record_.tag() != "BaoJi") return effect(level);
  // Luck is a whole number in a fight, so that some levels bring nothing yet.
  return std::to_string(partOf(level, record_.number("ZengFu"))) + "点";
}

std::string Talent::details() const {
  const std::string kind = record_.text("LeiXing");
  if (kind != "属性" && kind != "资源") return "未登记天赋";
  const std::string each = shortest(record_.number("ZengFu")), most = std::to_string(highest());
  const std::string effects = each + (kind == "属性" ? "点\r\n当前属性:" : "\r\n当前效果:") + effect(level());
  const auto cost = [this](std::string_view balance) { return std::to_string(currency() == balance ? price() : 0); };
  return name() + " LV:" + std::to_string(level()) + "/" + most + "\r\n简介:" + record_.text("JieShao") +
         "\r\n每级增加:" + effects + "\r\n当前最高可升级到:" + std::to_string(std::min(highest(), allowed())) +
         "\r\n升级所需金币<color=yellow>:" + cost(money::gold) +
         "</color>\r\n升级所需点券<color=purple>:" + cost(money::coupons) + "</color>";
}

Talent::Answer Talent::obstacle() const {
  if (SavedInt(currency()) < price()) return Answer::noMoney;
  if (level() >= highest()) return Answer::highest;
  return level() >= allowed() ? Answer::notYet : Answer::done;
}

Talent::Answer Talent::rise(int levels) const {
  const Answer first = obstacle();
  for (int bought = 0; bought < levels && obstacle() == Answer::done; ++bought) {
    Cost().add(currency(), price()).pay();
    level() += 1;
  }
  return first;
}

bool Talent::reset() const {
  if (!Cost().add(money::coupons, resetPrice).pay()) return false;
  int spent = 0;
  for (int held = 0; held < level(); ++held) spent += price(held);
  SavedInt(currency()) += partOf(spent, 0.8f);
  level() = 0;
  return true;
}
