#include "hub/codex.h"

#include <algorithm>

#include "inventory/looks.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "roster/portraits.h"
#include "store/account.h"
#include "store/catalogue.h"
#include "store/cells.h"
#include "store/player_name.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/warehouse.h"

namespace {

bool onlyInChapters(std::string_view hero) { return SavedInt(hero, "_JuNeiYingXiong") == 1; }

// Whether the account has recruited the hero, met the enemy or owns the piece. Skills, passives and traits are open to
// all.
bool known(std::string_view tag, std::string_view kind) {
  if (kind == "英雄") return roster::recruited(tag) == 1 || onlyInChapters(tag);
  if (kind == "敌人") return account::met(tag) == 1;
  if (kind == "装备") return heirlooms::owned(tag);
  return true;
}

std::string nameOfEntry(const std::string& tag, std::string_view kind) {
  if (kind == "英雄") return Record(tag).text("DaTa_NAME");
  if (kind == "敌人") return Record(tag).text("NAME");
  if (kind == "装备") return GearRecord(tag).name();
  if (kind == "主动") return SkillRecord(tag).name();
  return std::string(kind == "被动" ? passiveName(std::stoi(tag)) : traitName(std::stoi(tag)));
}

std::string pictureOfEntry(const std::string& tag, std::string_view kind, const std::string& name) {
  if (tag == "PLAYEY") return "TouXiang/" + playerPicture().get();
  if (kind == "英雄" || kind == "敌人") return "TouXiang/" + name;
  if (kind == "装备") return "ZhuangBei/EQUIP/" + name;
  return kind == "词条" ? "JiNengImage/词条" : "JiNengImage/技能书";
}

std::vector<std::string> numbersTo(int last) {
  std::vector<std::string> numbers;
  for (int number = 1; number <= last; ++number) numbers.push_back(std::to_string(number));
  return numbers;
}

template <size_t count>
void write(const std::array<Ref<Text>, count>& lines, const std::array<std::string, count>& texts) {
  for (size_t k = 0; k < count; ++k) lines[k]->set(texts[k]);
}

}  // namespace

// --- One entry of the grid ----------------------------------------------------------------------------------------

void WanJiaTuJianLan::ShuaXin(const std::string& LeiXing) {
  TuJianLeiXing = LeiXing;
  const bool open = known(TuJianTag, LeiXing), gear = LeiXing == "装备";
  const std::string name = open ? nameOfEntry(TuJianTag, LeiXing) : "??";
  const bool green = open && LeiXing == "英雄" && onlyInChapters(TuJianTag);
  TuJianName->set(green ? "<color=green>" + onCard(name) + "</color>" : onCard(name));
  const std::string picture = open ? pictureOfEntry(TuJianTag, LeiXing, name) : "ZhuangBei/EQUIP/问号";
  TuJianImage->picture = Game::current().pictures.find(picture, "TouXiang/NULL");
  XiYouDuTuPian->object().show(open && (gear || LeiXing == "敌人"));
  if (gear) XiYouDuTuPian->tint = itemColor(GearRecord(TuJianTag).quality() == "神器" ? "神器" : "传承");
}

void WanJiaTuJianLan::XuanZeDangQian() { wanJiaTuJian->XuanZhongTuJian(TuJianTag, TuJianLeiXing); }

// --- The grid -----------------------------------------------------------------------------------------------------

void WanJiaTuJian::YingXiongShuaXin() { list("英雄", GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQuA()); }
void WanJiaTuJian::DiRenShuaXin() { list("敌人", GuDingShuJuHuoQu::SuoYouDiRenTagHuoQu()); }
void WanJiaTuJian::ZhuangBeiShuaXin() { list("装备", heirlooms::all()); }
void WanJiaTuJian::ZhuDongShuaXin() { list("主动", numbersTo(GuDingShuJuHuoQu::SuoYouZhuDongTagHuoQu())); }
void WanJiaTuJian::BeiDongShuaXin() { list("被动", numbersTo(GuDingShuJuHuoQu::SuoYouBeiDongTagHuoQu())); }
void WanJiaTuJian::CiTiaoShuaXin() { list("词条", numbersTo(GuDingShuJuHuoQu::SuoYouCiTiaoTagHuoQu())); }

void WanJiaTuJian::list(const std::string& kind, const std::vector<std::string>& tags) {
  const int all = static_cast<int>(tags.size());
  rebuild(jnlist, MuTi, FuWuTi, all, Cells{7, {-227.6f, 86.8f}, {68, -68}}, [&](WanJiaTuJianLan& entry, int number) {
    entry.TuJianTag = tags[static_cast<size_t>(number)];
    entry.wanJiaTuJian = *this;
    entry.ShuaXin(kind);
  });
  for (const Ref<Object>& page :
       {XuanZhongKuang, TiShiKuang, YingXiongJieShaoJieMian, ZhuangBeiJieShaoJieMian, JiNengXinXiImage})
    page->hide();
  scroll->toTop();
  for (const Ref<Button>& tab : tabs) tab->look = tab->label->text == kind ? "tab-on" : "tab";
  const auto open = std::ranges::count_if(tags, [&](const std::string& tag) { return known(tag, kind); });
  collected->set("已收录 " + std::to_string(open) + "/" + std::to_string(all));
  find(wanted_);
}

void WanJiaTuJian::find(const std::string& name) {
  wanted_ = name;
  chosen_ = -1;
  TiShiKuang->hide();
  if (!name.empty()) turn(1);
}

void WanJiaTuJian::turn(int way) {
  const int all = static_cast<int>(jnlist.size()), from = way < 0 ? std::max(chosen_, 0) : chosen_;
  for (int step = 1; step <= all; ++step) {
    WanJiaTuJianLan& entry = *jnlist[static_cast<size_t>((from + way * step + all) % all)];
    const std::string &tag = entry.TuJianTag, &kind = entry.TuJianLeiXing;
    if (!known(tag, kind) || nameOfEntry(tag, kind).find(wanted_) == std::string::npos) continue;
    scroll->reveal(entry.object());
    return entry.XuanZeDangQian();
  }
  TiShiKuang->show();
}

// --- The page of an entry -----------------------------------------------------------------------------------------

void WanJiaTuJian::XuanZhongTuJian(const std::string& Tag, const std::string& LeiXing) {
  TiShiKuang->hide();
  const auto entry = std::ranges::find(jnlist, Tag, [](const Ref<WanJiaTuJianLan>& each) { return each->TuJianTag; });
  if (entry != jnlist.end()) {
    chosen_ = static_cast<int>(entry - jnlist.begin());
    XuanZhongKuang->place = (*entry)->object().place;
    XuanZhongKuang->show();
  }
  const bool open = known(Tag, LeiXing);
  if (LeiXing == "装备") {
    ZhuangBeiJieShaoJieMian->show(open);
    if (open) showGear(Tag);
    return;
  }
  if (LeiXing == "英雄" || LeiXing == "敌人") {
    YingXiongJieShaoJieMian->show(open);
    if (open) showUnit(Tag, LeiXing == "英雄");
  } else {
    JiNengXinXiImage->show();
    showSkill(Tag, LeiXing);
  }
  cue("open");
}

// A hero is shown as the account has trained him, an enemy as the tables have him.
void WanJiaTuJian::showUnit(const std::string& tag, bool hero) {
  const Record record(tag);
  const std::string own = hero ? "DaTa_" : "";
  const auto number = [&](const char* label, const char* field) {
    return label + std::to_string(record.integer(own + field));
  };
  std::string skills = "主动:", passives = "被动:";
  for (int k = 0; k < 12; ++k) {
    skills += SkillRecord(record.integer(own + "SKILL", k)).name() + " ";
    passives += std::string(passiveName(record.integer(own + "BeiDong", k))) + " ";
  }
  write(YingXiongJieShaoText,
        {record.text(own + "NAME") + (hero && onlyInChapters(tag) ? "(章节内英雄)" : ""), number("生命:", "MHP"),
         number("武力:", "ATK"), number("智力:", "INT"), number("物防:", "DEF"), number("魔防:", "MAC"),
         number("暴击:", "CS"), number("移动:", "MOVE"), skills, passives, record.text("JueSeJieShao")});
  unitPicture->picture = fullFigureOf(tag);
}

void WanJiaTuJian::showGear(const std::string& tag) {
  const GearRecord gear(tag);
  const auto number = [&gear](const char* field) { return std::to_string(gear.integer(field)); };
  write(ZhuangBeiJieShaoText,
        {gear.name(), gear.type(), number("HP"), number("MP"), number("ATK"), number("INT"), number("DEF"),
         number("MAC"), number("CS"), number("MOVE"), std::string(traitText(gear.integer("SKILL")))});
  gearPicture->picture = thingPicture(gear.name());
}

void WanJiaTuJian::showSkill(const std::string& tag, const std::string& kind) {
  const std::string name = nameOfEntry(tag, kind);
  if (kind == "主动") {
    const SkillRecord skill(tag);
    write(JiNengXinXiText, {name, skill.description(), std::to_string(skill.integer("CONSUM")),
                            std::to_string(skill.integer("CD")), kind});
  } else {
    const std::string_view text = kind == "被动" ? passiveText(std::stoi(tag)) : traitText(std::stoi(tag));
    write(JiNengXinXiText, {name, std::string(text.substr(std::min(text.size(), name.size() + 1))), "--", "--", kind});
  }
  const size_t own = name.starts_with('(') ? name.find(')') + 1 : 0;  // the shield shows the first sign of the name
  skillPicture->picture = Game::current().pictures.find("JiNengImage/" + name.substr(own), "JiNengImage/技能书");
}

COMPONENT(WanJiaTuJianLan, TuJianImage, TuJianName, XiYouDuTuPian, XuanZeDangQian)
COMPONENT(WanJiaTuJian, MuTi, FuWuTi, XuanZhongKuang, scroll, tabs, collected, TiShiKuang, YingXiongJieShaoJieMian,
          ZhuangBeiJieShaoJieMian, JiNengXinXiImage, YingXiongJieShaoText, ZhuangBeiJieShaoText, JiNengXinXiText,
          unitPicture, gearPicture, skillPicture, YingXiongShuaXin, DiRenShuaXin, ZhuangBeiShuaXin, ZhuDongShuaXin,
          BeiDongShuaXin, CiTiaoShuaXin, find, turn)
