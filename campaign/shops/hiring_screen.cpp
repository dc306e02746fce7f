#include "campaign/shops/hiring_screen.h"

#include "campaign/map/formation.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "hub/price.h"
#include "hub/tell_once.h"
#include "inventory/looks.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "roster/portraits.h"
#include "store/account.h"
#include "store/cells.h"
#include "store/legion.h"
#include "store/roster.h"
#include "store/run.h"

namespace {

// What a recruit will be like at the legion's level.
void estimate(JueSeShuXingGuanLi& numbers, const HiringPlace& from, int line) {
  const auto [hp, atk, intellect, def, mac] = from.quality(line);
  numbers.HuoQuZuiDaZhaungTai(from.unit(line), legion::level(), hp, atk, intellect, def, mac);
}

std::array<int, 6> attributesOf(const JueSeShuXingGuanLi& numbers) {
  return {numbers.JS_MHP, numbers.JS_MMP, numbers.JS_ATK, numbers.JS_INT, numbers.JS_DEF, numbers.JS_MAC};
}

template <class Texts, class Bars>
void showAttributes(const JueSeShuXingGuanLi& numbers, const Texts& texts, size_t first, const Bars& bars, float mana) {
  const std::array<float, 6> most = {255, mana, 100, 100, 100, 100};
  for (size_t k = 0; const int value : attributesOf(numbers)) {
    texts[first + k]->set(std::to_string(value));
    bars[k]->value = static_cast<float>(value) / most[k];
    ++k;
  }
}

// What he was born with grows with his level, his class and his gear.
template <class Texts>
void showHired(const HiringPlace& from, int line, bool withGear, const Texts& texts) {
  JueSeShuXingGuanLi numbers;
  hiring::foresee(numbers, from, line, withGear);
  for (size_t k = 0; const int value : attributesOf(numbers)) texts[k++]->set(std::to_string(value));
}

// He can be hired, but nobody could lead him together with those in the formation.
bool tooMany(const std::string& unit) {
  return formation::pointsUsed() + Record(unit).integer("TSD") > formation::pointsToLead();
}

}  // namespace

// --- One who is for hire ------------------------------------------------------------------------------------------

void ZhaoMuLan::ShuaXinXianShi(const std::string& JiuGuanOrZhengZhao) {
  const HiringPlace& from = JiuGuanOrZhengZhao == "酒馆" ? tavern : recruitmentOffice;
  const std::string& unit = from.unit(Tag);
  JueSeShuXingGuanLi numbers;
  estimate(numbers, from, Tag);
  RoleName = Record(unit).text("NAME");
  TouXiang->picture = portraitOf(RoleName.empty() ? "" : unit);
  object().show(!RoleName.empty());
  XinXi[Line::name]->set(RoleName);
  XinXi[Line::profession]->set(numbers.trade());
  leadership->set("统帅" + std::to_string(Record(unit).integer("TSD")));
  leadership->color = Game::current().theme.color(tooMany(unit) ? "bad" : "note");
  showAttributes(numbers, XinXi, Line::attributes, ShuXingSlider, 355);
  showHired(from, Tag, true, hired);
  showPrice(*XinXi[Line::fee], numbers.JS_YongJin);
  // Who can't be paid even without his gear.
  object().opacity = run::funds() < hiring::feeWithoutGear(numbers.JS_YongJin) ? outOfReach : 1;
}

void ZhaoMuLan::XuanZhong() { jiuGuanZhaoMu->XuanZe(Tag); }

// --- The keeper ---------------------------------------------------------------------------------------------------

void JiuGuanZhaoMu::JinRuJiuGuan(int tag) {
  YingXiongZhaoMu = tag == 0;
  cue("open");
  showKeeper(place());
  DuiHuaNeiRong->set(YingXiongZhaoMu ? "欢迎光临！请问有什么可以帮助您的?" : "恭迎殿下,需要雇佣新的部下吗?");
  const size_t which = YingXiongZhaoMu ? 0 : 1;
  SheShiDengJi[which]->set("Lv:" + std::to_string(place().level()));
  tellOnce(place().visited(), TiShiJieMian[which]);
  // A new day has new faces in both.
  for (const HiringPlace* each : {&tavern, &recruitmentOffice})
    if (each->state() == run::undrawn) each->heroes() ? HuoQuJueSe() : HuoQuShiBingKu();
  ShiFouShuaXinWeiZhaoMuJueSe->set(roster::onlyRecruited() != 0 ? "否" : "是");
}

void JiuGuanZhaoMu::showKeeper(const HiringPlace& whose) {
  JueSeJieMian->hide();
  LaoBanDuiHuaKuang->show();
  for (size_t k = 0; k < facility.size(); ++k)
    for (const Ref<Object>& part : {facility[k], QueRenZhaoMuLaoBanTouXiang[k]})
      if (part) part->show(whose.heroes() == (k == 0));
  LiKaiButton->show();
  ZhaoMuButton->show();
  showLeft(*ShuaXinDianShengYu, whose.points(), account::talentLevel("RenLiZiYuan") + 1);
}

void JiuGuanZhaoMu::JiuGuanShuaXin(int tag) {
  if (tag != 0 && tag != 1) return;
  const HiringPlace& from = tag == 0 ? tavern : recruitmentOffice;
  if (from.points() < 1) return DuiHuaNeiRong->set("刷新失败,刷新点不足!\r\n明天就有新面孔。");
  DuiHuaNeiRong->set(tag == 0 ? "英雄列表刷新成功!" : "士兵列表刷新成功!");
  tag == 0 ? HuoQuJueSe() : HuoQuShiBingKu();
  from.points() -= 1;
  cue("open");
  showKeeper(from);
}

void JiuGuanZhaoMu::ShiFouShuaXinWeiZhaoMuButton() {
  const SavedInt leftOut = roster::onlyRecruited();
  leftOut = leftOut != 0 ? 0 : 1;
  ShiFouShuaXinWeiZhaoMuJueSe->set(leftOut != 0 ? "否" : "是");
}

// --- Those who are for hire ---------------------------------------------------------------------------------------

void JiuGuanZhaoMu::ZhaoMuJueSeJieMian() {
  YingXiongZhaoMu = true;
  openList();
}

void JiuGuanZhaoMu::ZhaoMuJueSeJieMian_ShiBing() {
  YingXiongZhaoMu = false;
  openList();
}

void JiuGuanZhaoMu::openList() {
  cue("open");
  JueSeJieMian->show();
  LaoBanDuiHuaKuang->hide();
  ShuaXinXianShi(YingXiongZhaoMu ? "酒馆" : "征召所");
}

void JiuGuanZhaoMu::ShuaXinXianShi(const std::string& JiuGuanOrZhengZhao) {
  const HiringPlace& from = JiuGuanOrZhengZhao == "酒馆" ? tavern : recruitmentOffice;
  std::vector<int> offered;
  for (int line = 0; line < from.lines(); ++line)
    if (!from.unit(line).empty()) offered.push_back(line);
  const int count = static_cast<int>(offered.size());
  rebuild(jnlist, DaoJuLanPrefab, FuWuTi, count, Cells{count, {60, -120}, {110, 0}}, [&](ZhaoMuLan& card, int k) {
    card.Tag = offered[static_cast<size_t>(k)];
    card.jiuGuanZhaoMu = *this;
    card.ShuaXinXianShi(JiuGuanOrZhengZhao);
  });
  nobodyLeft->show(count == 0);
  const int all = formation::pointsOfAll(), most = formation::pointsToLead();
  leadership->set("全军统帅点 " + std::to_string(all) + "/" + std::to_string(most));
  leadership->color = Game::current().theme.color(all > most ? "bad" : "note");
}

// --- One of them --------------------------------------------------------------------------------------------------

void JiuGuanZhaoMu::XuanZe(int tag) {
  QueRenKuang->show();
  CurrentTag = tag;
  GouMaiPeiTaoZhuangBei = true;
  nametag = place().unit(tag);
  const Record record(nametag);
  JueSeShuXingGuanLi& numbers = ChurrentJueSeShuXingGuanLi;
  estimate(numbers, place(), tag);
  JueSeTouXiang->picture = portraitOf(nametag);
  if (ChongWuBiaoZhi) ChongWuBiaoZhi->show(formation::isPet(nametag));
  showAttributes(numbers, NengLiText, 0, NengLislider, 300);
  XingMingText->set("姓名:" + numbers.JS_Name + "  LV:" + std::to_string(numbers.JS_LV));
  ZhiYeText->set(numbers.trade());
  const auto gear = [&](size_t part) { return GearRecord(place().gear(part, tag).get()); };
  const char* second = gear(1).kind() == "武器" ? "副手:" : "护甲:";  // some wield a second blade instead
  ZhuangBeiText->set("武器:" + gear(0).name() + "\r\n" + second + gear(1).name() + "\r\n饰品:" + gear(2).name());
  for (size_t part = 0; part < gearPictures.size(); ++part)
    gearPictures[part]->picture = thingPicture(gear(part).name());

  // The weapon, and whether it is one for close or one for magic.
  const size_t type = weaponIcon(record.text("WeaponType"));
  for (size_t k = 0; k < WuQiTuBiao.size(); ++k)
    if (WuQiTuBiao[k]) WuQiTuBiao[k]->show(type < 7 && (k == type || k == (type < 5 ? 8u : 7u)));

  for (size_t k = 0; k < JiNengText.size(); ++k) {
    JiNengText[k]->set(numbers.JS_JiNengDaiHao[k] == 0 ? "-" : numbers.JS_JiNengName[k]);
    const std::string& passive = numbers.JS_BeiDongCiTiaos[k];
    BeiDongText[k]->set(passive.empty() ? "-" : passive);
  }
  JiNengXinXiTiShiKuang->hide();
  ZhuDongXianShi(0);  // the first one is told unasked
  YongJin = numbers.JS_YongJin;
  const bool dearer = isHero(record) && roster::recruited(nametag) != 1;
  ask(dearer ? "\r\n(<color=red>该英雄未招募,需要花费3倍价格才能雇佣!</color>)" : "");
  QueRenZhaoMuButton->show();
  ZhuangBeiGouMaiButton->show();
}

std::string JiuGuanZhaoMu::crowded() const {
  return tooMany(nametag) ? "\r\n<color=red>统帅点不够，要先换下别人，才能带上这一位</color>" : "";
}

void JiuGuanZhaoMu::ask(const std::string& warning) {
  price->set(YongJin, roster::findPlace() >= 0);
  showHired(place(), CurrentTag, GouMaiPeiTaoZhuangBei, hired);
  for (const Ref<Image>& piece : gearPictures) piece->tint = Color().faded(GouMaiPeiTaoZhuangBei ? 1 : 0.3f);
  GouMaiZhuangBeiText->set(GouMaiPeiTaoZhuangBei ? "<color=green>已选装备</color>" : "<color=red>未选装备</color>");
  QueRenXinXi->set("确认花费" + std::to_string(YongJin) +
                   (GouMaiPeiTaoZhuangBei ? "军资雇佣该名角色并且购买配套装备吗?" : "军资雇佣该名角色吗?(未选择购买配套装备)") + warning +
                   crowded());
}

void JiuGuanZhaoMu::GouMaiZhuangBei() {
  GouMaiPeiTaoZhuangBei = !GouMaiPeiTaoZhuangBei;
  const int whole = ChurrentJueSeShuXingGuanLi.JS_YongJin;
  YongJin = GouMaiPeiTaoZhuangBei ? whole : hiring::feeWithoutGear(whole);
  ask();
}

void JiuGuanZhaoMu::explain(const std::array<std::string, 6>& lines) {
  for (size_t k = 0; k < lines.size(); ++k) JiNengXinXiText[k]->set(lines[k]);
}

void JiuGuanZhaoMu::ZhuDongXianShi(int zdTag) {
  const auto slot = static_cast<size_t>(zdTag);
  const JueSeShuXingGuanLi& numbers = ChurrentJueSeShuXingGuanLi;
  const SkillRecord skill(numbers.JS_JiNengDaiHao.at(slot));
  if (skill.tag() == "0") return explain({"--", "--", "未选择有效技能", "--", "--", "--"});
  explain({numbers.JS_JiNengName[slot], "<color=red>主动</color>", skill.description(),
           std::to_string(numbers.JS_JiNengHaoLan[slot]), std::to_string(skill.integer("CD")),
           std::to_string(numbers.JS_JiNengWeiLi[slot]) + "%"});
  JiNengXinXiTiShiKuang->show();
}

void JiuGuanZhaoMu::BeiDongXianShi(int bdTag) {
  const JueSeShuXingGuanLi& numbers = ChurrentJueSeShuXingGuanLi;
  const int passive = numbers.JS_BeiDongTag.at(static_cast<size_t>(bdTag));
  if (passive == 0) return explain({"--", "--", "未选择有效技能", "--", "--", "--"});
  explain({BeiDongText.at(static_cast<size_t>(bdTag))->text, "<color=green>被动</color>", std::string(passiveText(passive)),
           "无", "无", "无"});
  JiNengXinXiTiShiKuang->show();
}

void JiuGuanZhaoMu::QueRenZhaoMu() {
  switch (hiring::hire(place(), CurrentTag, YongJin, GouMaiPeiTaoZhuangBei)) {
    case hiring::Answer::noPlace:
      return QueRenXinXi->set("已经没有空闲位置了，清理后再雇佣吧!");
    case hiring::Answer::noFunds:
      QueRenXinXi->set(GouMaiPeiTaoZhuangBei ? "钱不够!\r\n不带装备会便宜些，但要另配一套。" : "钱不够!");
      return cue("refuse");
    case hiring::Answer::hired:
      break;
  }
  QueRenXinXi->set("雇佣成功!");
  ShuaXinXianShi(YingXiongZhaoMu ? "酒馆" : "征召所");
  QueRenZhaoMuButton->hide();
  ZhuangBeiGouMaiButton->hide();
  suiJiFuBen->JunZiBuDuiText();
  cue("levelup");
}

void JiuGuanZhaoMu::TuiChuZhaoMuJieMian() {
  QueRenKuang->hide();
  JinRuJiuGuan(YingXiongZhaoMu ? 0 : 1);
}

COMPONENT(ZhaoMuLan, TouXiang, XinXi, leadership, ShuXingSlider, hired, XuanZhong)
COMPONENT(JiuGuanZhaoMu, LaoBanDuiHuaKuang, DuiHuaNeiRong, ShuaXinDianShengYu, ShiFouShuaXinWeiZhaoMuJueSe, LiKaiButton,
          ZhaoMuButton, SheShiDengJi, TiShiJieMian, QueRenZhaoMuLaoBanTouXiang, facility, JueSeJieMian, FuWuTi,
          DaoJuLanPrefab, nobodyLeft, leadership, QueRenKuang, QueRenZhaoMuButton, ZhuangBeiGouMaiButton,
          ChongWuBiaoZhi, price, QueRenXinXi, GouMaiZhuangBeiText, XingMingText, ZhiYeText, ZhuangBeiText, gearPictures,
          JueSeTouXiang, NengLislider, NengLiText, hired, WuQiTuBiao, JiNengText, BeiDongText, JiNengXinXiTiShiKuang,
          JiNengXinXiText, suiJiFuBen, JinRuJiuGuan, ZhaoMuJueSeJieMian, ZhaoMuJueSeJieMian_ShiBing, JiuGuanShuaXin,
          ShiFouShuaXinWeiZhaoMuButton, XuanZe, ZhuDongXianShi, BeiDongXianShi, GouMaiZhuangBei, QueRenZhaoMu,
          TuiChuZhaoMuJieMian)
