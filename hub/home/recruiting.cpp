#include "hub/home/recruiting.h"

#include <algorithm>
#include <utility>

#include "combat/attributes/calculator.h"
#include "data/tables.h"
#include "hub/price.h"
#include "hub/tell_once.h"
#include "inventory/looks.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "store/cells.h"
#include "store/record.h"
#include "store/roster.h"

namespace {

Picture faceOf(const std::string& hero) {
  return Game::current().pictures.find("TouXiang/" + Record(hero).text("NAME"), "TouXiang/Null");
}

// Red when it is out of reach, but not for whoever is there already.
std::string priceOf(const Recruitment& offer, int price, std::string_view balance) {
  return roster::recruited(offer.hero) == 1 ? std::to_string(price) : toPay(price, balance);
}

std::string itemPrice(const Recruitment& offer) {
  const ItemRecord item(offer.item);
  return item.name() + "*" + priceOf(offer, offer.items, item.owned().key());
}

// How to be forgiven by a hero who was treated badly in a campaign: their stories say it there, too.
std::string wayBack(std::string_view hero) {
  static constexpr std::pair<std::string_view, const char*> ways[] = {
      {"LanYuFeng", "\r\n在第三章放他走一次，再来。"},
      {"QingChi", "\r\n难度到300，去第三章的黄田村当面请她。"},
      {"LiWenJun", "\r\n难度到500，去第四章当面请她。"},
      {"YuTianXueNai", "\r\n死在你手里的人，不会再来。"}};
  const auto way = std::ranges::find(ways, hero, &std::pair<std::string_view, const char*>::first);
  return way == std::end(ways) ? "" : way->second;
}

// Not everybody can set out with the player. The keeper promises all in taverns and dungeons, where an animal never is.
std::string whereNext(const std::string& hero) {
  if (!isHero(Record(hero))) return "\r\n酒馆和地牢里都没有它。\r\n新战役开始时，选它作同伴。";
  return std::ranges::count(firstCompanions, hero) > 0 ? "" : "\r\n新战役开始时不能选作同伴，去酒馆找。";
}

}  // namespace

void ZhuYeZhaoMuYingXiong::GengXinShow() {
  const bool forItem = !offer.item.empty();
  TouXiang->picture = faceOf(offer.hero);
  NameText->set(Record(offer.hero).text("NAME"));
  JinBiJiaGeText->set(forItem ? "" : priceOf(offer, offer.gold, money::gold));
  DianQuanJiaGeText->set(forItem ? itemPrice(offer) : priceOf(offer, offer.coupons, money::coupons));
  gold->object().show(!forItem);
  if (forItem) coupons->picture = thingPicture(ItemRecord(offer.item).name());
  YiZhaoMuBiaoShi->show(roster::recruited(offer.hero) == 1);
}

void ZhuYeZhaoMuYingXiong::XuanZeButton() { zhuYeZhaoMuJieMiian->QueRenZhaoMuShow(offer); }

void ZhuYeZhaoMuJieMiian::ZaoMuJieMianXianShi() {
  tellOnce(SavedInt("ZhaoMuJieMianTiShi"), TiShiJieMian);
  const auto& heroes = table("recruits").tags();
  rebuild(zhaoMuYingXiong, card, wall, static_cast<int>(heroes.size()), Cells{4, {}, {212, -290}},
          [&](ZhuYeZhaoMuYingXiong& each, int k) {
            each.offer = Recruitment(heroes[static_cast<size_t>(k)]);
            each.zhuYeZhaoMuJieMiian = *this;
            each.GengXinShow();
          });
}

void ZhuYeZhaoMuJieMiian::QueRenZhaoMuShow(const Recruitment& chosen) {
  offer = chosen;
  QueRenZhaoMuKuang->show();
  GuanBiJiNengJieShaoKuang();
  const Record record(offer.hero);
  JueSeShuXingGuanLi of;
  of.HuoQuZuiDaZhaungTai(offer.hero, 1, 1, 1, 1, 1, 1);
  TouXiang->picture = faceOf(offer.hero);
  JueSeJieShao->set("角色背景:" + record.text("JueSeJieShao"));

  const bool forItem = !offer.item.empty();
  const std::array<std::string, 5> lines = {"姓名:" + of.JS_Name, "职业:" + of.JS_ZhiYe,
                                            "武器:" + record.text("WeaponType"),
                                            forItem ? "" : "金币:" + priceOf(offer, offer.gold, money::gold),
                                            forItem ? itemPrice(offer)
                                                    : "点券:" + priceOf(offer, offer.coupons, money::coupons)};
  for (size_t k = 0; k < lines.size(); ++k) ShuXingXianShi[k]->set(lines[k]);

  struct Line {
    int value, full;
  };
  const std::array<Line, 8> bars = {{{record.integer("MHP"), 255},
                                     {of.JS_MMP, 350},
                                     {record.integer("ATK"), 100},
                                     {record.integer("INT"), 100},
                                     {record.integer("DEF"), 100},
                                     {record.integer("MAC"), 100},
                                     {record.integer("CS"), 30},
                                     {record.integer("MOVE"), 6}}};
  for (size_t k = 0; k < bars.size(); ++k) {
    ShuXingSlider[k]->value = static_cast<float>(bars[k].value) / static_cast<float>(bars[k].full);
    numbers[k]->set(std::to_string(bars[k].value));
  }

  for (size_t k = 0; k < 4; ++k) {
    CurrentJiNengTags[k] = of.JS_JiNengDaiHao[k];
    CurrentJiNengTags[k + 4] = record.integer("BeiDong", static_cast<int>(k));
    JiNengMingChengText[k]->set(CurrentJiNengTags[k] == 0 ? "" : of.JS_JiNengName[k]);
    JiNengMingChengText[k + 4]->set(CurrentJiNengTags[k + 4] == 0 ? "" : of.JS_BeiDongCiTiaos[k]);
  }
  offerHim();
}

void ZhuYeZhaoMuJieMiian::offerHim() {
  const Recruitment::Answer obstacle = offer.obstacle();
  recruitIt->label->set(obstacle == Recruitment::Answer::known ? "已招募" : "招募");
  shine(*recruitIt, obstacle == Recruitment::Answer::done);
}

void ZhuYeZhaoMuJieMiian::explain(int tag, const std::string& about) {
  if (CurrentJiNengTags.at(static_cast<size_t>(tag)) == 0 || tag == currentXuanZeJiNengTag)
    return GuanBiJiNengJieShaoKuang();
  currentXuanZeJiNengTag = tag;
  JiNengJieShaoKuang->show();
  JiNengJieShaoText->set(about);
}

void ZhuYeZhaoMuJieMiian::ZhuDongJiNengJieShao(int tag) {
  explain(tag, SkillRecord(CurrentJiNengTags.at(static_cast<size_t>(tag))).description());
}

void ZhuYeZhaoMuJieMiian::BeiDongJiNengJieShao(int tag) {
  explain(tag, std::string(passiveText(CurrentJiNengTags.at(static_cast<size_t>(tag)))));
}

void ZhuYeZhaoMuJieMiian::GuanBiJiNengJieShaoKuang() {
  JiNengJieShaoKuang->hide();
  currentXuanZeJiNengTag = noSkill;
}

void ZhuYeZhaoMuJieMiian::ZuiZhongQueRenKuangShow() {
  const std::array<std::string, 4> answers = {"确认招募该英雄吗?" + whereNext(offer.hero), "该英雄已招募!",
                                              "这位英雄记得战役里的事，不肯来。" + wayBack(offer.hero), "兑换条件不足!"};
  ZuiZhongQueRenKuangText->set(answers[static_cast<size_t>(offer.obstacle())]);
  shine(*recruitNow, offer.obstacle() == Recruitment::Answer::done);
}

void ZhuYeZhaoMuJieMiian::ZuiZhongQueRenZhaoMuAnNiu() {
  if (offer.obstacle() != Recruitment::Answer::done) {
    cue("refuse");
    return ZuiZhongQueRenKuangShow();
  }
  offer.recruit();
  ZuiZhongQueRenKuangText->set("<color=green>" + Record(offer.hero).text("NAME") + "</color>已招募成功!");
  shine(*recruitNow, false);
  cue("buy");
  for (const Ref<ZhuYeZhaoMuYingXiong>& each : zhaoMuYingXiong) each->GengXinShow();
  offerHim();
}

COMPONENT(ZhuYeZhaoMuYingXiong, TouXiang, gold, coupons, NameText, JinBiJiaGeText, DianQuanJiaGeText, YiZhaoMuBiaoShi,
          XuanZeButton)
COMPONENT(ZhuYeZhaoMuJieMiian, card, wall, QueRenZhaoMuKuang, JiNengJieShaoKuang, TiShiJieMian,
          TouXiang, ShuXingXianShi, ShuXingSlider, numbers, JiNengMingChengText, JueSeJieShao, JiNengJieShaoText,
          ZuiZhongQueRenKuangText, recruitIt, recruitNow, ZaoMuJieMianXianShi, ZhuDongJiNengJieShao,
          BeiDongJiNengJieShao, GuanBiJiNengJieShaoKuang, ZuiZhongQueRenKuangShow, ZuiZhongQueRenZhaoMuAnNiu)
