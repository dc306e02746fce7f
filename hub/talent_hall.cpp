#include "hub/talent_hall.h"

#include <algorithm>

#include "hub/tell_once.h"
#include "inventory/looks.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "platform/object.h"
#include "platform/scene/markup.h"
#include "store/trial.h"

namespace {

constexpr auto hall = std::to_array<std::string_view>({
    "JianJi", "QiangJi", "FuJi", "DaoJi", "GongJi", "MoFa", "HuoQi", "ZhongDun", "ZhongJia", "QingJia", "PiJia", "BuJia",
    "ShengMing", "FaLi", "BaoJi", "BaoJiShangHai", "ChuShiJunZi", "ChuShiJunLiang", "SouGua", "ZhuangBeiDianKuoZhang",
    "DaoJuDianKuoZhang", "RenLiZiYuan", "ChuShiShuXingDian", "ChuShiTongShuai", "LiangCaoGuanLi", "YaoShuiYouHua",
    "MaoXianBiChuBei", "GongJuZhunBei", "BuJiDianShengJi", "HeiShiJunHuo", "JingYanYaoShuiShengJi", "ZheKouQuan", "CaoPanShou",
    "BaoXiangFaXian", "TouShiCheQiangHua", "DaoMai", "DiLaoCangKu"});
static_assert(hall.size() == std::tuple_size_v<decltype(InnateSkillScript::InnateButtons)>, "each has its button");

// Why a talent cannot rise.
std::string refusal(const Talent& talent, Talent::Answer answer) {
  if (answer == Talent::Answer::noMoney) return talent.currency() == money::gold ? "金币不足" : "点券不足";
  if (answer == Talent::Answer::highest) return "天赋已达到上限,无法继续提升";
  return "天赋已达到当前阶段等级上限,请提升账号等级提高上限";
}

// How many of ten levels can be had now, and what they cost together.
std::string offerOfTen(const Talent& talent) {
  const Trial trial;
  const SavedInt balance(talent.currency());
  const int money = balance, level = talent.level();
  talent.rise(10);
  const int levels = talent.level() - level;
  return levels == 0 ? "升十级" : "升" + std::to_string(levels) + "级 共" + std::to_string(money - balance);
}

}  // namespace

void InnateSkillScript::UpdatData() {
  for (size_t k = 0; k < hall.size(); ++k) {
    const Talent talent(hall[k]);
    InnateButtons[k]->color = Game::current().theme.color(talent.obstacle() == Talent::Answer::done ? "gold" : "text");
    const Ref<Object> button = InnateButtons[k]->object().parent();
    const bool chosen = JianJieImage->shown() && hall[k] == Current_TianfuTag;
    button->get<Button>()->look = chosen ? "tab-on" : "slot";
    if (chosen) sign->picture = button->get<TianFuButton>()->sign->picture;
    InnateButtons[k]->set(onCard(talent.name()) + "\r\nLV:" + std::to_string(talent.level()) + "/" +
                          std::to_string(talent.highest()));
  }
  tellOnce(SavedInt("TianFuTiShi"), TiShiJieMian);
}

void TalentNews::onSaveChange() {
  if (!object().active()) return;
  arrow->show(std::ranges::any_of(hall, [](std::string_view tag) { return Talent(tag).obstacle() == Talent::Answer::done; }));
}

void InnateSkillScript::Innate_Interfac(const std::string& tag) {
  const Talent talent(tag);
  JianJieImage->show();
  Current_TianfuTag = tag;
  UpdatData();
  JinBixiaohao = talent.currency() == money::gold ? talent.price() : 0;
  DianQuanxiaohao = talent.currency() == money::coupons ? talent.price() : 0;
  innateText->set(talent.details());
  const int level = talent.level();
  const bool highest = level >= talent.highest(), waits = level >= talent.allowed();
  told[Told::name]->set(talent.name());
  told[Told::level]->set(std::to_string(level) + "/" + std::to_string(talent.highest()) + "级");
  told[Told::effect]->set(talent.felt(level) + (highest ? "" : colored("green", " → " + talent.felt(level + 1))));
  TiShiXinXiText->set(highest ? "该项天赋已达到满级了!"
                      : waits ? "天赋已达到当前阶段等级上限,请提升账号等级提高上限"
                              : "要升级这个吗?");
  for (const Ref<Button>& button : QueRenShengJiButton) button->interactable = !highest && !waits;
  resetIt->interactable = level > 0;  // it would give nothing back
  price->balance = talent.currency();
  price->set(talent.price(), !highest && !waits);
  QueRenShengJiButton[1]->label->set(offerOfTen(talent));
}

void InnateSkillScript::Innate_Up() { rise(1); }
void InnateSkillScript::Innate_Up_10() { rise(10); }

void InnateSkillScript::rise(int levels) {
  const Talent talent(Current_TianfuTag);
  if (const Talent::Answer answer = talent.rise(levels); answer != Talent::Answer::done) {
    cue("refuse");
    return TiShiXinXiText->set(colored("red", refusal(talent, answer)));
  }
  Innate_Interfac(Current_TianfuTag);
  cue("buy");
  TiShiXinXiText->set(colored("green", "升级成功:" + talent.name()));
}

void InnateSkillScript::ResetButton_Qian() {
  ChongZhiText->set("确认花费<color=blue>500</color>点券重置当前天赋吗?\r\n(重置将返还80%的资源)");
}

void InnateSkillScript::ResetButton() {
  if (Current_TianfuTag.empty()) return;
  if (!Talent(Current_TianfuTag).reset()) {
    cue("refuse");
    return innateText->set("重置失败,点券不足500");
  }
  Innate_Interfac(Current_TianfuTag);
  innateText->set("重置成功");
  cue("money");
}

void TianFuButton::XuanZeDangQianJiNeng() { innateSkillScript->Innate_Interfac(TianFuTag); }

COMPONENT(TalentNews, arrow)
COMPONENT(InnateSkillScript, Current_TianfuTag, JinBixiaohao, DianQuanxiaohao, InnateButtons, JianJieImage, sign, told,
          innateText, TiShiXinXiText, ChongZhiText, QueRenShengJiButton, resetIt, price, TiShiJieMian, UpdatData,
          Innate_Interfac, Innate_Up, Innate_Up_10, ResetButton_Qian, ResetButton)
COMPONENT(TianFuButton, TianFuTag, sign, innateSkillScript, XuanZeDangQianJiNeng)
