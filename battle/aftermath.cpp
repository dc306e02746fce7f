#include "battle/aftermath.h"

#include <algorithm>

#include "platform/random.h"
#include "store/catalogue.h"
#include "store/piece.h"
#include "store/record.h"
#include "store/run.h"
#include "store/warehouse.h"

// --- What is found ------------------------------------------------------------------------------------------------

bool Aftermath::Find::gear() const {
  const std::string& kind = ItemRecord(WuPinTag).kind();
  return kind != "消耗品" && kind != "材料" && kind != "工具" && kind != "货币";
}
int Aftermath::Find::given() const { return gear() || ItemRecord(WuPinTag).kind() == "工具" ? 1 : _ShuLiang; }

Aftermath::Told Aftermath::BaoCunDaoCangKu(const Find& find) {
  constexpr const char* full = "仓库已满!";
  if (find.gear()) {
    const bool kept = find.worn.tag.empty() ? GuDingShuJuHuoQu::ZBCR(find.WuPinTag, find.WuPinQiangHua)
                                             : warehouse::add(find.worn);
    const bool had = heirlooms::owned(find.WuPinTag);
    HuoDeZhuangBeiText += ChuanChengPanDuan(find);
    const bool won = !had && heirlooms::owned(find.WuPinTag);  // the account has it, wherever the piece is
    if (!kept) HuoDeZhuangBeiText += won ? "(仓库已满,已入小金库) " : "(仓库已满,已丢弃) ";
    return kept ? Told{} : Told{full, true};
  }
  const ItemRecord item(find.WuPinTag);
  const int count = find.given();
  const std::string number = std::to_string(count), entry = item.name() + "*" + number;
  const bool dungeon = kind::dungeon();
  if (item.kind() == "货币") {
    const auto add = [count](int& to) { to = saturatingAdd(to, count); };
    const bool gold = find.WuPinTag == "JinBi", coupons = find.WuPinTag == "DianQuan";
    if (gold || coupons) add(JinBiDianQuanDiaoLuo[coupons ? 1 : 0]);
    if (dungeon) {
      if (find.WuPinTag == "MaoXianBi") add(eWaiJunZiJiangLi);
      if (gold || coupons) {
        coinsFound += entry + " ";
      } else {
        HuoDeWuPinZongHe += entry + " ";
      }
      return {"得到:" + item.name() + number + "个"};
    }
    if (find.WuPinTag == "JunZi") add(WanJiaJunZi);
    return {"得到:" + number + item.name()};
  }
  if (!dungeon || item.kind() == "工具") {
    item.owned() += count;
  } else if (!bag::add(find.WuPinTag, count)) {
    HuoDeWuPinZongHe += entry + (item.kind() == "消耗品" ? "(仓库已满) " : "(仓库已满,已丢弃) ");
    return {full, true};
  }
  HuoDeWuPinZongHe += entry + " ";
  return {"得到:" + item.name() + number + "个"};
}

std::string Aftermath::ChuanChengPanDuan(const Find& find) {
  const GearRecord gear(find.WuPinTag);
  const heirlooms::Owned owned(find.WuPinTag);
  if (!owned) accountCopy(find.WuPinTag).write(Piece(find.WuPinTag, rng().between(85, 99)));
  if (!gear.unique()) return gear.name() + " ";
  if (owned && find.CongNaLiDiaoLuo == "Player")
    return "<color=red>" + gear.name() + "</color><color=green>(已夺回)</color> ";
  if (!kind::dungeon() && run::difficulty() < 200)
    return "<color=red>" + gear.name() + "(200难度以下无法继承)</color> ";
  if (!owned) {
    owned = true;
    heirlooms::inRun(find.WuPinTag) = heirlooms::used;
    return "<color=red>" + gear.name() + "</color> ";
  }
  const int shards = rng().between(100, 499);
  ItemRecord("QiLing").owned() += shards;
  return "<color=red>" + gear.name() + "</color><color=red>(已转换为" + std::to_string(shards) + "器灵)</color> ";
}

// --- In the save --------------------------------------------------------------------------------------------------

namespace {

template <class Do>
void eachOf(Aftermath::Fighter& of, Do&& value) {
  value("position", of.position);
  value("place", of.place);
  value("level", of.level);
  value("experience", of.experience);
  value("nextLevel", of.nextLevel);
  value("kills", of.kills);
  value("killsBefore", of.killsBefore);
  value("health", of.health);
  value("mana", of.mana);
  value("dealt", of.dealt);
  value("taken", of.taken);
  value("healed", of.healed);
  value("person", of.person);
  value("standing", of.standing);
  value("turned", of.turned);
  value("gained", of.gained);
  value("rises", of.rises);
}
template <class Do>
void eachOf(Aftermath::Find& of, Do&& value) {
  value("WuPinTag", of.WuPinTag);
  value("WuPinQiangHua", of.WuPinQiangHua);
  value("_ShuLiang", of._ShuLiang);
  value("CongNaLiDiaoLuo", of.CongNaLiDiaoLuo);
  value("worn", of.worn);
}
template <class Do>
void eachOf(Aftermath::Convert& of, Do&& value) {
  value("tag", of.tag);
  value("level", of.level);
}

// Where a value stands: under its name, in a list under its number as well.
struct Shelf {
  std::string prefix = "ZhanHou_";

  Key key(std::string_view name) const { return Key(prefix, name); }
  Shelf item(std::string_view list, size_t k) const {
    return {prefix + std::string(list) + "_" + std::to_string(k) + "_"};
  }
};

struct Writer {
  Shelf shelf;

  void operator()(std::string_view name, int value) const { store().setInt(shelf.key(name), value); }
  void operator()(std::string_view name, const std::string& value) const { store().setString(shelf.key(name), value); }
  void operator()(std::string_view name, const Piece& piece) const { pieceAt(shelf.key(name)).write(piece); }
  template <class Item>
  void operator()(std::string_view name, std::vector<Item>& list) const {
    (*this)(name, static_cast<int>(list.size()));
    for (size_t k = 0; k < list.size(); ++k) eachOf(list[k], Writer{shelf.item(name, k)});
  }
};

struct Reader {
  Shelf shelf;

  void operator()(std::string_view name, int& value) const { value = store().getInt(shelf.key(name)); }
  void operator()(std::string_view name, bool& value) const { value = store().getInt(shelf.key(name)) != 0; }
  void operator()(std::string_view name, std::string& value) const { value = store().getString(shelf.key(name)); }
  void operator()(std::string_view name, Piece& piece) const { piece = pieceAt(shelf.key(name)).read(); }
  template <class Item>
  void operator()(std::string_view name, std::vector<Item>& list) const {
    list.assign(static_cast<size_t>(std::max(0, store().getInt(shelf.key(name)))), Item());
    for (size_t k = 0; k < list.size(); ++k) eachOf(list[k], Reader{shelf.item(name, k)});
  }
};

}  // namespace

template <class Do>
void Aftermath::each(Do&& value) {
  value("gold", JinBiDianQuanDiaoLuo[0]);
  value("coupons", JinBiDianQuanDiaoLuo[1]);
  value("coinsFound", coinsFound);
  value("HuoDeWuPinZongHe", HuoDeWuPinZongHe);
  value("HuoDeZhuangBeiText", HuoDeZhuangBeiText);
  value("ShiQuWuPinText", ShiQuWuPinText);
  value("eWaiJunZiJiangLi", eWaiJunZiJiangLi);
  value("JunLiangJiaoHuo", JunLiangJiaoHuo);
  value("douJiChangTianZhanQuan", douJiChangTianZhanQuan);
  value("douJiChangJiangPai", douJiChangJiangPai);
  value("IfWin", IfWin);
  value("lostBecause", lostBecause);
  value("BoutNumber", BoutNumber);
  value("Sodierdead", Sodierdead);
  value("Herodead", Herodead);
  value("Sodierdead_WanJian", Sodierdead_WanJian);
  value("Herodead_WanJian", Herodead_WanJian);
  value("WanJiaJunZi", WanJiaJunZi);
  value("WanJiaJunLiang", WanJiaJunLiang);
  value("DiRenJunZi", DiRenJunZi);
  value("DiRenJunLiang", DiRenJunLiang);
  value("JunTuanExp", JunTuanExp);
  value("dealt", dealt);
  value("taken", taken);
  value("fighters", fighters);
  value("finds", finds);
  value("converts", converts);
  value("best", best);
  value("fundsGained", fundsGained);
}

void Aftermath::write() { each(Writer{}); }
void Aftermath::read() { each(Reader{}); }
