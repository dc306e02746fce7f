#include "inventory/use.h"

#include <algorithm>
#include <array>
#include <vector>

#include "data/tables.h"
#include "inventory/learning.h"
#include "platform/random.h"
#include "platform/scene/markup.h"
#include "store/account.h"
#include "store/catalogue.h"
#include "store/cost.h"
#include "store/record.h"
#include "store/warehouse.h"

namespace consumables {
namespace {

using Lists = GuDingShuJuHuoQu;

Use worked(std::string told, std::string_view cue = "warehouse") { return {true, std::move(told), cue}; }
Use refused(std::string told, std::string_view cue = {}) { return {false, std::move(told), cue}; }

// --- Boxes with a piece of gear -----------------------------------------------------------------------------------

Use gearBox(std::string_view tag) {
  const Record box(tag, records("gear_boxes"));
  std::vector<std::string> inside;
  for (int k = 0; !box.text("gear", k).empty(); ++k) inside.push_back(box.text("gear", k));
  const std::string piece = rng().pick(inside);
  std::string told = "恭喜获得了" + colored("red", GearRecord(piece).name());
  const bool damaged = box.has("damaged", 0) && rng().between(0, 99) <= 10;
  if (heirlooms::owned(piece)) {
    const int souls = box.integer("souls");
    ItemRecord("QiLing").owned() += souls;
    return worked(told + ",但是已获取了此装备,已转换为" + colored("red", "器灵") + "*" + std::to_string(souls));
  }
  const char* field = damaged ? "damaged" : "refined";
  const int refined = rng().between(box.integer(field, 0), box.integer(field, 1));
  heirlooms::owned(piece) = true;
  accountCopy(piece).write(Piece(piece, refined));
  told += "*1";
  if (!damaged) return worked(told);
  if (refined == 1) return worked(told + ",此装备似乎破损严重,精炼度只有惊人的1点!!!");
  return worked(told + ",此装备似乎有点破损,精炼度只有" + std::to_string(refined) + "点!");
}

Use relicBox() {
  const std::string piece = Lists::SuoYouChuanChengZhuangBeiHuoQu();
  const std::string told = "你打开了圣物之匣,获得了" + colored("red", GearRecord(piece).name()) + "*1";
  if (heirlooms::owned(piece)) {
    ItemRecord("QiLing").owned() += 500;
    return worked(told + ",由于你已获取了该装备,已转换为 器灵*500");
  }
  heirlooms::owned(piece) = true;
  return worked(told);
}

// --- The adventure chest ------------------------------------------------------------------------------------------

Use adventureChest() {
  const int level = account::level();
  const auto found = [](const std::string& what, int amount) {
    return worked("你打开了冒险宝箱,获得了" + what + "*" + std::to_string(amount) + "!");
  };
  const auto item = [&](std::string_view tag, int least, int most) {
    const ItemRecord record(tag);
    const int amount = rng().between(least, most);
    record.owned() += amount;
    return found(record.name(), amount);
  };
  const auto money = [&](std::string_view balance, const char* name, int least, int most) {
    const int amount = rng().between(least, most);
    SavedInt(balance) += amount;
    return found(name, amount);
  };
  switch (rng().between(0, 5)) {
    case 0: {
      static constexpr std::array<std::string_view, 6> materials = {
          "KuangShi", "WuQiZhuZaoTiaoJi", "ShiPinZhuZaoTiaoJi", "HuJiaZhuZaoTiaoJi", "QiLing", "LianJinShi"};
      return item(rng().pick(materials), 20, 49);
    }
    case 1: return money(money::gold, "金币", level * 1500 + 10000, level * 1500 + 29999);
    case 2: return money(money::coupons, "点券", level * 15 + 100, level * 15 + 199);
    case 3: return money(money::medals, "冒险勋章", level * 20 + 100, level * 20 + 149);
    case 4: {
      if (rng().between(0, 999) < 990) return item("FengYingJiNengShu", 3, 9);
      ItemRecord("ShengWuZhiXia").owned() += 1;
      return found("<color=red>圣物之匣</color>", 1);
    }
    default: return item("LongZhu", 1, 4);
  }
}

// --- Books --------------------------------------------------------------------------------------------------------

struct Book {
  int skill;
  std::string_view kind;
};

Book randomBook() {
  if (rng().between(0, 99) >= 50) return {Lists::HuoDeSuiJiZhuDongJiNeng(), books::active};
  return {Lists::HuoQuSuiJiBeiDong(), books::passive};
}

Use sealedBook() {
  const auto [skill, kind] = randomBook();
  if (!books::add(skill, kind)) return refused("技能仓库已满,请清理后再来");
  return worked("恭喜获得" + std::string(kind) + "技能书:" + books::nameOf(skill, kind));
}

// The protagonist of a campaign may choose the skill once more.
Use campaignBook() {
  const auto [skill, kind] = randomBook();
  books::ofCampaigns(skill, kind == books::active) += 1;
  return worked("恭喜获得战役" + std::string(kind) + "天赋书:" + books::nameOf(skill, kind));
}

Use pointsBook() {
  const SavedInt points(money::skillPoints);
  const int gained = std::min(10000, mostSkillPoints() - points);
  if (gained < 1) return refused("使用失败,技能点已满!", "refuse");
  points += gained;
  return worked("SP技能书:获得了" + std::to_string(gained) + "技能点!");
}

// --- Stronger characters ------------------------------------------------------------------------------------------

struct Attribute {
  std::string_view stone, code;
  const char *name, *most;  // `most`: how its limit is called
};
constexpr std::array<Attribute, 5> attributes = {{{"ShengMingQianNengJieFangShi", "MHP", "生命", "生命力"},
                                                  {"WuLiQianNengJieFangShi", "ATK", "武力", "武力"},
                                                  {"ZhiLiQianNengJieFangShi", "INT", "智力", "智力"},
                                                  {"WuFangQianNengJieFangShi", "DEF", "物防", "物防"},
                                                  {"MoFangQianNengJieFangShi", "MAC", "魔防", "魔防"}}};

// Raises how far an attribute can grow, up to one and a half of what the character began with.
Use stone(const Attribute& attribute, std::string_view who) {
  const int first = SavedInt(who, "_", attribute.code);
  const SavedInt limit = account::limit(who, attribute.code);
  const int most = partOf(first, 1.5f);
  if (limit >= most)
    return refused(std::string(attribute.most) + "最大值已达上限无法提升了(上限值为该角色初始属性值的1.5倍,当前角色" +
                   attribute.name + "初始值为" + std::to_string(first) + ")");
  const int gained = std::min(5, most - limit);
  limit += gained;
  return worked("突破成功! " + std::string(attribute.most) + "最大值增加" + std::to_string(gained) + "!");
}

// Raises what the player's own character began with.
Use pearl(std::string_view who) {
  if (who != "PLAYEY") return refused("使用失败,此道具只限主角使用...", "refuse");
  std::vector<const Attribute*> open;
  for (const Attribute& attribute : attributes)
    if (SavedInt(who, "_", attribute.code) < (attribute.code == "MHP" ? 255 : 100)) open.push_back(&attribute);
  if (open.empty()) return refused("所有基础属性已达上限无法提升了(上限值为100)", "refuse");
  const Attribute& raised = *rng().pick(open);
  SavedInt(who, "_", raised.code) += 1;
  return worked("提升成功! " + std::string(raised.name) + "基础属性增加 ↑1 点!\r\n属性本身没变，是潜能解放石的上限高了。", "levelup");
}

Use effect(std::string_view tag, std::string_view who) {
  if (Record(tag, records("gear_boxes")).has("gear", 0)) return gearBox(tag);
  const auto attribute = std::ranges::find(attributes, tag, &Attribute::stone);
  if (attribute != attributes.end()) return stone(*attribute, who);
  if (tag == "ShengWuZhiXia") return relicBox();
  if (tag == "MaoXianBaoXiang") return adventureChest();
  if (tag == "FengYingJiNengShu") return sealedBook();
  if (tag == "ZhanYiTianFuShu") return campaignBook();
  if (tag == "SPJiNengShu") return pointsBook();
  if (tag == "QiCaiLongZhu") return pearl(who);
  return {};
}

}  // namespace

int mostSkillPoints() { return account::level() * 1000 + 150000; }

Use use(std::string_view tag, std::string_view who) {
  if (ItemRecord(tag).owned() < 1) return {};
  const Use result = effect(tag, who);
  if (result.spent) spend(tag);
  return result;
}

}  // namespace consumables
