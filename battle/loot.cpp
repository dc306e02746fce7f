#include "battle/loot.h"

#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "battle/party.h"
#include "battle/settlement.h"
#include "battle/supplies.h"
#include "combat/battlefield.h"
#include "combat/unit/set_state.h"
#include "inventory/looks.h"
#include "platform/game.h"
#include "store/catalogue.h"
#include "store/piece.h"
#include "store/record.h"

namespace {

constexpr float reach = 150;

bool isGear(const std::string& kind) { return kind != "消耗品" && kind != "材料" && kind != "工具" && kind != "货币"; }
bool precious(std::string_view quality) { return quality == "史诗" || quality == "传承" || quality == "神器"; }

}  // namespace

void ZhanChanghuoDeWuPin::creatWupin(const std::string& Equiptag, int QiangHua, int WuPinShuLiang,
                                     MainManagerController& managerController) {
  _managerController = managerController;
  WuPinTag = Equiptag;
  WuPinZhongLei = ItemRecord(Equiptag).kind();
  looks::hide(sparkle);
  const bool gear = isGear(WuPinZhongLei);
  const std::string name = gear ? GearRecord(Equiptag).name() : ItemRecord(Equiptag).name();
  if (gear) {
    const std::string& quality = GearRecord(Equiptag).quality();
    WuPinQiangHua = QiangHua;
    WuPinNameText->text = name + std::to_string(QiangHua) + "星";
    const Color plain[] = {{255, 255, 255, 255}, {0, 255, 0, 255}, Color::hsv(0.513f, 1, 1), {0, 0, 255, 255}};
    WuPinNameText->color = precious(quality) ? itemColor(quality) : plain[Game::current().looks.below(0, 4)];
    if (precious(quality)) looks::show(sparkle);
  } else {
    _ShuLiang = WuPinShuLiang;
    const std::string& quality = Record(Equiptag).text("PinZhi");
    const int counted = WuPinZhongLei == "工具" ? 1 : WuPinShuLiang;
    WuPinNameText->text = name + "*" + std::to_string(counted);
    if (WuPinZhongLei == "货币") {
      WuPinNameText->color = looks::yellow;
    } else if (WuPinZhongLei != "消耗品") {
      const bool rare = Equiptag == "QiLing" || Equiptag == "YiJieHunShi";
      WuPinNameText->color = itemColor(rare ? "神器" : quality);
      if (rare || quality == "传承" || quality == "神器") looks::show(sparkle);
    }
  }
  WuPinNameText->color = looks::onWood(WuPinNameText->color);
  sprite->picture = thingPicture(name);
  if (!sprite->picture) destroy(object());
}

void ZhanChanghuoDeWuPin::vanish() {
  if (anim) anim->set("state", 1);
  destroy(object(), 1);
}

void ZhanChanghuoDeWuPin::GetWuPin(const Ref<Object>& Role) {
  const Ref<VariableController> unit = Role ? Role->get<VariableController>() : Ref<VariableController>();
  if (ShiFouBeiHuoQu || !unit || !unit->_ShiFouKeShiQuDaoJu) return;
  MoveController& move = *_managerController->moveController;
  if (distance(unit->place(), object().worldPlace()) > reach && move.ZhanDouJinXing) return;
  ShiFouBeiHuoQu = true;
  if (unit->players()) {
    unit->IsMove = false;
    unit->XingDongGengXinShow();
    move.CancelButtonClear();
    unit->setState(SetState::IDLE);
    move.DestroyFrame();
    BaoCunDaoCangKu(WuPinTag);
  } else {
    takenAway();
    cue("battle/pickup");
  }
  vanish();
}

void ZhanChanghuoDeWuPin::GetWuPin() {
  if (ShiFouBeiHuoQu) return;
  ShiFouBeiHuoQu = true;
  BaoCunDaoCangKu(WuPinTag);
  vanish();
}

// An enemy has it now; an heirloom of the player's own is lost to the account as well.
void ZhanChanghuoDeWuPin::takenAway() {
  _managerController->_BoBao("物品被夺走了!", "red", 2);
  std::string& report = battlefield().ShiQuWuPinText;
  if (!isGear(WuPinZhongLei)) {
    const int counted = WuPinZhongLei == "货币" ? _ShuLiang : 1;
    report += ItemRecord(WuPinTag).name() + "*" + std::to_string(counted) + " ";
    return;
  }
  const GearRecord gear(WuPinTag);
  const std::string& quality = gear.quality();
  const char* color = quality == "高级" || quality == "精品" ? "green"
                      : quality == "稀有"                    ? "blue"
                      : quality == "史诗"                    ? "yellow"
                      : gear.unique()                        ? "red"
                                                             : nullptr;
  report += color ? " <color=" + std::string(color) + ">" + gear.name() + "*1</color> " : " " + gear.name() + "*1 ";
  if (!gear.unique() || CongNaLiDiaoLuo != "Player") return;
  SavedText(WuPinTag, "_ChaungChengShiYong") = "未使用";
  SavedText(WuPinTag, "_ChaungChengHuoQu") = "未获取";
  SavedInt(WuPinTag, "_HuoQu") = 0;
}

void ZhanChanghuoDeWuPin::BaoCunDaoCangKu(const std::string& _WuPinTag) {
  MainManagerController& manager = *_managerController;
  Settlement& brought = *manager.moveController->settlement;
  if (_WuPinTag.empty()) return manager._BoBao("物品为空", "white", 1);
  const ItemRecord item(_WuPinTag);
  const bool dungeon = kind::dungeon();
  const auto banner = [&](const std::string& what) { manager._BoBao("得到:" + what, "green", 2); };
  const auto list = [&](int count, const char* after = " ") {
    brought.HuoDeWuPinZongHe += item.name() + "*" + std::to_string(count) + after;
  };
  const std::string counted = std::to_string(_ShuLiang);

  if (WuPinZhongLei == "消耗品" || WuPinZhongLei == "材料") {
    const bool single = WuPinZhongLei == "消耗品";
    const int count = single ? 1 : _ShuLiang;
    if (!dungeon) {
      item.owned() += count;
    } else if (!party::putInBag(_WuPinTag, count)) {
      manager._BoBao("仓库已满!", "red", 2);
      list(count, single ? "(仓库已满) " : "(仓库已满,已丢弃) ");
      return cue("battle/pickup");
    }
    banner(item.name() + std::to_string(count) + "个");
    list(count);
  } else if (WuPinZhongLei == "工具") {
    item.owned() += 1;
    banner(item.name() + "1个");
    list(_ShuLiang);
  } else if (WuPinZhongLei == "货币") {
    if (_WuPinTag == "JinBi")
      brought.JinBiDianQuanDiaoLuo[0] = saturatingAdd(brought.JinBiDianQuanDiaoLuo[0], _ShuLiang);
    if (_WuPinTag == "DianQuan")
      brought.JinBiDianQuanDiaoLuo[1] = saturatingAdd(brought.JinBiDianQuanDiaoLuo[1], _ShuLiang);
    if (dungeon) {
      if (_WuPinTag == "MaoXianBi") brought.eWaiJunZiJiangLi = saturatingAdd(brought.eWaiJunZiJiangLi, _ShuLiang);
      banner(item.name() + counted + "个");
      list(_ShuLiang);
    } else if (_WuPinTag == "JinBi" || _WuPinTag == "DianQuan" || _WuPinTag == "JunZi") {
      manager._BoBao("得到:" + counted + item.name(), "yellow", 2);
      if (_WuPinTag == "JunZi") {
        Supplies& supplies = *manager.moveController->supplies;
        supplies.JunZiZengJia(_ShuLiang);
        supplies.JunZiHuoQu(_ShuLiang);
      }
    }
    return cue("battle/funds");
  } else {
    const bool kept = GuDingShuJuHuoQu::ZBCR(_WuPinTag, WuPinQiangHua);
    ChuanChengPanDuan(_WuPinTag, GearRecord(_WuPinTag).quality());
    if (!kept) {
      manager._BoBao("仓库已满!", "red", 2);
      brought.HuoDeZhuangBeiText += "(仓库已满,已丢弃) ";
    }
  }
  cue("battle/pickup");
}

void ZhanChanghuoDeWuPin::ChuanChengPanDuan(const std::string& WuPinTag, const std::string& ChuanChengOrShenQi) {
  const std::string& name = GearRecord(WuPinTag).name();
  const SavedInt owned(WuPinTag, "_HuoQu");
  std::string& report = _managerController->moveController->settlement->HuoDeZhuangBeiText;
  if (owned == 0) accountCopy(WuPinTag).write(Piece(WuPinTag, rng().between(85, 99)));
  if (ChuanChengOrShenQi != "传承" && ChuanChengOrShenQi != "神器") {
    report += name + " ";
  } else if (!kind::dungeon() && store().getInt("ZhengTiNanDu") < 200) {
    report += "<color=red>" + name + "(200难度以下无法继承)</color> ";
  } else if (owned != 1) {
    owned = 1;
    SavedText(WuPinTag, "_ChaungChengHuoQu") = "已获取";
    SavedText(WuPinTag, "_ChaungChengShiYong") = "已使用";
    report += "<color=red>" + name + "</color> ";
  } else if (CongNaLiDiaoLuo == "Player") {
    report += "<color=red>" + name + "</color><color=green>(已夺回)</color> ";
  } else {
    const int shards = rng().between(100, 499);
    ItemRecord("QiLing").owned() += shards;
    report += "<color=red>" + name + "</color><color=red>(已转换为" + std::to_string(shards) + "器灵)</color> ";
  }
}

COMPONENT(ZhanChanghuoDeWuPin, sprite, anim, WuPinNameText, sparkle)
