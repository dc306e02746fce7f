#include "combat/skill/skill_templates.h"

#include "combat/field/lasting.h"
#include "combat/field/sights.h"
#include "combat/field/small_effects.h"
#include "combat/skill/skill_animation.h"
#include "data/tables.h"
#include "platform/game.h"
#include "store/record.h"

namespace {

// What is seen and heard of it.
void dress(SkillAnimation& skill, const std::string& look) {
  skill.flight = sights::find(look, "flies");
  skill.blow = sights::find(look, "strikes");
  const Ref<Object> spark = sights::find(look, "hits");
  skill.HitEffect = {spark ? spark : sights::find("anything", "hits")};
  skill.YinXiaoObject = Game::current().sounds.find("skill/" + look);
}

// Makes it what a row of data/skill_objects.tsv says.
void fill(Object& object, const Record& row, JiNengGuanLi& registry) {
  object.setTag("Skill");
  object.add<BoxCollider>().enabled = false;
  SkillAnimation& skill = object.add<SkillAnimation>();
  const auto number = [&row](std::string_view column) { return row.integer(column); };
  const auto yes = [&row](std::string_view column) { return row.integer(column) == 1; };
  dress(skill, row.text("look"));
  skill.ISAttackWay = number("motion");
  skill.IFRestore = yes("helps");
  skill.ScopeKind = number("kind");
  skill.width = static_cast<float>(number("size"));
  skill.widthAlone = static_cast<float>(number("size_alone"));
  skill.onlyCell = SkillAnimation::OnlyCell(number("own_cell"));
  skill.ifRotate = !yes("upright");
  skill.CurrentWaitTime = row.number("wait");
  if (row.has("speed")) skill.Speed = row.number("speed");
  if (row.has("arc")) skill.journeyTime = row.number("arc");
  skill.DestoryTimes = row.number("stay");
  skill.ISC = number("copies");
  skill.LianXuSheJiZiDan = number("side_shots");
  skill.ISCWait = row.number("gap");
  skill.ChiXuNumber = number("repeats");
  skill.JianGeTime = row.number("every");
  skill.CT = yes("pierces");
  skill.CTSJ = yes("weakens");
  skill.FanJi_Skill = !yes("no_counter");
  skill.QuanTuSkill = yes("quiet");
  skill.CS = row.number("crit");
  skill.PJL = row.number("armour_rate");
  skill.PJ = row.number("armour_flat");
  skill.LiuXueShangHaiJiaShenShuZhi = row.number("per_bleed");
  skill.LiuXueShangHaiJiaShen = skill.LiuXueShangHaiJiaShenShuZhi != 0;
  skill._state = row.text("effect");
  skill._stateNumber = number("layers");
  skill._stateProbability = number("chance");
  for (int k = 0; row.has("also_status", k); ++k)
    skill.touches.push_back({static_cast<Status::Id>(row.integer("also_status", k)), row.integer("also_layers", k),
                             row.integer("also_chance", k)});
  skill._absorption = row.text("drain");
  skill._absorptionProbability = row.number("drain_rate");
  if (const std::string& tile = row.text("tile"); !tile.empty()) {
    skill.ChiXuHitObject = registry.tile(tile, row.text("tile_look"));
    skill.ChiXuHitShengChengJiLv = number("tile_chance");
    skill.ChiXuHitChiXuShiJian = number("tile_phases");
  }
  if (const int blast = number("blast"); blast > 0) skill.BaoZhaObject = registry.explosion(blast);
  skill.BaoZhaChuFaQianTi = number("blast_needs");
  skill.KeFouBaoZha = skill.BaoZhaChuFaQianTi == 0;
  skill.images = number("images");
  for (int k = 0; row.has("summons", k); ++k) skill.ZhaoHuanGameObject.push_back(row.text("summons", k));
}

}  // namespace

JiNengGuanLi::JiNengGuanLi(const JiNengGuanLi& other)
    : Component(other),
      JiNengPrefabs(other.JiNengPrefabs),
      JiNengPrefabsA(other.JiNengPrefabsA),
      ChiXuWuTiPrefabs(other.ChiXuWuTiPrefabs) {}

// A template by name; made when it is asked for the first time.
template <class Make>
Ref<Object> JiNengGuanLi::made(const std::string& name, Make&& make) {
  const auto [place, fresh] = made_.try_emplace(name);
  if (fresh) {
    place->second = std::make_unique<Object>(name);
    make(*place->second);
  }
  return *place->second;
}

Ref<Object> JiNengGuanLi::HuoQu(int JiNengTag) {
  const std::vector<Ref<Object>>& own = JiNengTag <= 31 ? JiNengPrefabs : JiNengPrefabsA;
  const size_t index = size_t(JiNengTag <= 31 ? JiNengTag : JiNengTag - 32);
  if (index < own.size() && own[index]) return own[index];
  return made("skill " + std::to_string(JiNengTag),
              [&](Object& object) { fill(object, Record(JiNengTag, skillObjects()), *this); });
}

Ref<Object> JiNengGuanLi::lasting(int laid) {
  if (size_t(laid) < ChiXuWuTiPrefabs.size() && ChiXuWuTiPrefabs[laid]) return ChiXuWuTiPrefabs[laid];
  switch (laid) {
    case Laid::gas: return tile("毒气");
    case Laid::flames: return tile("火焰");
    case Laid::blast: return explosion(260);
    case Laid::vines: return tile("藤曼");
    case Laid::afterimage: return made("afterimage", [](Object& object) { object.add<CanYingContrrlor>(); });
    default: {
      const std::string row = "lasting_" + std::to_string(laid);
      return made(row, [&](Object& object) { fill(object, Record(row, skillObjects()), *this); });
    }
  }
}

Ref<Object> JiNengGuanLi::tile(const std::string& kind, const std::string& look) {
  return made("tile " + kind + " " + look, [&](Object& object) {
    object.setTag("SkillChiXuHit");
    object.size = {100, 100};
    sights::wear(sights::find(look.empty() ? kind : look, "lies"), object);
    object.add<SoundSource>();
    ChiXuHit& tile = object.add<ChiXuHit>();
    tile.LeiXing = kind;
    const std::string_view sound = lasting::soundOf(kind);
    if (!sound.empty()) tile.audioclip = Game::current().sounds.find(look == "ice" ? "tile/ice" : sound);
  });
}

Ref<Object> JiNengGuanLi::explosion(int width) {
  return made("explosion " + std::to_string(width), [&](Object& object) {
    object.setTag("Skill");
    object.size = {static_cast<float>(width), static_cast<float>(width)};
    object.add<BoxCollider>();
    BaoZhaHit& blast = object.add<BaoZhaHit>();
    blast.DelateTime = 0.3f;
    blast.sound = Game::current().sounds.find("battle/blast");
    blast.sight = sights::find(width > 100 ? "great-blast" : "blast", "strikes");
  });
}

COMPONENT(JiNengGuanLi, ChiXuWuTiPrefabs, JiNengPrefabs, JiNengPrefabsA)
