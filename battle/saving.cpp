#include "battle/saving.h"

#include <algorithm>

#include "battle/party.h"
#include "combat/battlefield.h"
#include "combat/unit/player_health.h"
#include "combat/unit/variable_controller.h"
#include "platform/random.h"
#include "store/battle.h"
#include "store/catalogue.h"
#include "store/formulas.h"
#include "store/record.h"

namespace {

void saveDungeonParty() {
  const bool lost = battle::result() == "战斗失败";
  for (const Ref<VariableController>& unit : battlefield().RolePlayer_YiShangChang) {
    if (!unit || unit->object().destroyed() || unit->LinShiFuJiaZhuangTai[Flag::sideChanged]) continue;
    unit->ExpDate();
    const dungeon::Member member{unit->RoalTags};
    const auto left = [lost](int value) {
      return std::max(1, lost ? whole(rng().between(0.85f, 0.99f) * static_cast<float>(value)) : value);
    };
    member.health() = left(unit->health().CurrentHp);
    member.mana() = left(unit->health().CurrentMp);
    member.kills() = unit->_ShaDiShuBenJu + unit->_ShaDiShuLeiJi;
  }
  for (int place = 0; place < dungeon::partyPlaces; ++place) {
    const dungeon::Member member{place};
    if (const SavedText state = member.state(); state == "重伤" || state == "阵亡") member.tag() = "";
  }
}

void rest() {
  for (int place = 0; place < roster::places; ++place) {
    const roster::Member member(place);
    if (!member.here()) continue;
    bool fought = false;
    for (int position = 0; position < party::positions; ++position)
      fought = fought || roster::formation(position) == place;
    member.stamina() = std::min(100, member.stamina() + (fought ? 2 : 10));
  }
}

// Whoever was neither treated nor revived is lost.
void bury(int position) {
  const SavedText state = party::state(position);
  if (state != "重伤" && state != "阵亡") return;
  const std::string tag = party::tag(position);
  const Record record(tag);
  if (store().getInt("SiWangMoShi") == 1) YuZhiShuju::YingXiongZhuangTaiGaiBian_ZhanYi(tag, true);
  SavedInt(record.integer("IFYX") == 1 ? "ZhanYiZhenWangShuLiang" : "ZhanYiZhenWangShuLiang_ShiBing") += 1;
  const SavedText obituary("ZhanYiZhenWangDuiYou");
  const std::string place = battle::placeName();
  obituary = obituary.get() + " " + record.text("NAME") + "在第" + std::to_string(store().getInt("ZhanYi_HuiHe")) +
             "天于" + place + (state == "重伤" ? "的战斗中重伤不治身亡!\r\n" : "的战斗中被敌人击败阵亡!\r\n");
  const roster::Member member(roster::formation(position));
  member.tag() = "";
  member.number() = roster::nobody;
  roster::formation(position) = roster::nobody;
  state = "正常";
}

}  // namespace

void ZhungTaiCunChu() {
  if (kind::dungeon()) return saveDungeonParty();
  for (const Ref<VariableController>& unit : battlefield().RolePlayer_YiShangChang) {
    if (!unit || unit->object().destroyed()) continue;  // fell on the enemy's side
    unit->ExpDate();
    roster::Member(unit->RoalTags).kills() = unit->_ShaDiShuBenJu + unit->_ShaDiShuLeiJi;
  }
  if (kind::is("准备进攻")) rest();
  for (int position = 0; position < party::positions; ++position) bury(position);
  const SavedText limit("ZhanYiXingDongXianZhi");
  if (limit == "开" || limit.empty()) {
    for (int position = 0; position < party::positions; ++position) {
      const int member = roster::formation(position);
      if (member != roster::nobody) roster::Member(member).action() = "已行动";
    }
  }
  for (const Ref<Object>& object : findTagged("Player")) {
    const Ref<VariableController> unit = object->get<VariableController>();
    if (unit && unit->_QuanXiang) GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi(unit->NameTag, unit->LV);
  }
}
