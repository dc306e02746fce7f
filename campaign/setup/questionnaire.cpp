#include "campaign/setup/questionnaire.h"

#include "data/tables.h"
#include "hub/remark.h"
#include "hub/scene_b.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "platform/scene/layout.h"
#include "store/record.h"

namespace {

// The steps that are more than a question with its answers.
constexpr int introduction = 0, weapon = 1, naming = 8, summary = 9, farewell = 10;

Record answerTo(int question, int choice) { return Record(Key(question, "_", choice), records("answers")); }

}  // namespace

void FuBenWaiShiJian_0::onCreate() {
  if (account::characterExists() == 0) ShiJianGuanLi(introduction);
  _sceneB = findOne<sceneB>();
  _sceneB->BoFangBeiJingYinYue("主角设定界面");
}

void FuBenWaiShiJian_0::ShiJianGuanLi(int tag) {
  if (tag == introduction) {
    ownCharacter::begin();
    before_.clear();
  }
  if (tag == farewell) ownCharacter::finish();
  ask(tag);
}

void FuBenWaiShiJian_0::ask(int question) {
  DangQianWenTiTag = question;
  const Game& game = Game::current();
  const auto pictureOf = [](int number) {
    return Game::current().pictures.find(Record(number, records("questions")).text("picture"));
  };
  ShiJianJieShaoText->set(Record(question, records("questions")).text("text"));
  ShiJianJieShaoText->color = game.theme.color("ink");
  picture->picture = pictureOf(question);
  // The next scene is painted behind this one, while the player thinks.
  after(0.4f, [this, question, pictureOf] { nextPicture->picture = pictureOf(question + 1); });
  offerAnswers();
  ShuRuKuang->object().show(question == naming);
  // The keys that a screen shows for a finger would hide the page: they wait until he wants to type.
  if (question == naming && game.input.touches().empty()) ShuRuKuang->focus(true);
  ShuXingJieShao->show(question == summary);
  back->show(question > weapon && question < farewell);
  progress->value = static_cast<float>(question) / static_cast<float>(farewell);
  showCharacter();
}

void FuBenWaiShiJian_0::offerAnswers() {
  Game& game = Game::current();
  int offered = 0, last = 0;
  for (int i = 0; i < static_cast<int>(XuanXiangAnNiu.size()); ++i) {
    Button& button = *XuanXiangAnNiu[static_cast<size_t>(i)];
    Text& caption = *XuanXaingJieShaoText[static_cast<size_t>(i)];
    Image& sign = *signs[static_cast<size_t>(i)];
    const Record answer = answerTo(DangQianWenTiTag, i + 1);
    caption.set(answer.text("caption"));
    button.object().show(!caption.text.empty());
    if (caption.text.empty()) continue;
    ++offered;
    last = i;
    // A choice has a sign; what has none just leads on.
    sign.picture = game.pictures.find(answer.text("picture"));
    const bool choice = static_cast<bool>(sign.picture);
    sign.object().show(choice);
    sign.object().layout->anchored = !choice;  // takes no room in the row
    button.look = choice ? "choice" : "main";
    caption.color = game.theme.color(choice ? "ink" : "text");
    caption.across = choice ? Align::start : Align::middle;
  }
  // Where he has just confirmed his name lies nothing now: a tap too many would begin anew.
  if (DangQianWenTiTag == summary) ++last;
  // Many short answers stand side by side. The question gets the room that the answers leave.
  LayoutRule& rule = *choices->layout;
  rule.columns = offered > 4 ? 2 : 1;
  const float row = XuanXiangAnNiu[0]->object().layout->height.units + rule.gap;
  rule.height.units = row * static_cast<float>(last / rule.columns + 1);
  layOut(*choices->parent());
}

void FuBenWaiShiJian_0::showCharacter() {
  const Record he("PLAYEY_DaTa");
  const auto number = [&](std::string_view field) { return std::to_string(he.integer(field)); };
  // He takes up his weapon with the first answer, and puts on his cape at the end.
  hero->picture = Game::current().pictures.find(
      "QuanShenTu/玩家 " + (DangQianWenTiTag > weapon ? he.text("WeaponType") : std::string("held=none")) +
      (DangQianWenTiTag < summary ? "" : " back=cape"));
  if (DangQianWenTiTag != summary) return;

  const auto skill = [&](int place) { return SkillRecord(he.integer("SKILL", place)).name(); };
  ShuXingJieShaoText[Summary::who]->set("姓名:" + playerName().get() +
                                        "\r\n职业:" + ProfessionRecord(he.text("PRO")).name() +
                                        "\r\n武器类型:" + he.text("WeaponType"));
  ShuXingJieShaoText[Summary::numbers]->set(
      "生命:" + number("MHP") + "\r\n武力:" + number("ATK") + " 智力:" + number("INT") + "\r\n物防:" + number("DEF") +
      " 魔防:" + number("MAC") + "\r\n暴击:" + number("CS") + " 移动:" + number("MOVE"));
  ShuXingJieShaoText[Summary::skills]->set("技能1:" + skill(0) + "\r\n技能2:" + skill(1) + "\r\n技能3:" + skill(2));
}

void FuBenWaiShiJian_0::choose(int answer) {
  const int question = DangQianWenTiTag;
  if (!answerTo(question, answer).has("caption")) return;
  if (question == naming) {
    takeName();
  } else if (question == summary) {
    ShiJianGuanLi(answer == 1 ? farewell : introduction);
  } else if (question == farewell) {
    _sceneB->BoFangBeiJingYinYue("主界面");
    XiaoHui();
  } else {
    before_.insert_or_assign(question, ownCharacter::Memory());
    ownCharacter::answer(question, answer);
    ShiJianGuanLi(question + 1);
  }
  cue("click");
}

void FuBenWaiShiJian_0::takeName() {
  const std::string name = properName(sr);
  const size_t length = lengthOf(name);
  if (length > 0 && length <= longestName) {
    playerName() = name;
    return ShiJianGuanLi(summary);
  }
  remark(*ShiJianJieShaoText, length == 0 ? "名字最少要一个字!" : "名字太长,不符合本大陆要求,请重新修改!",
         [this, refused = sr] { return sr == refused; });
  ShiJianJieShaoText->color = Game::current().theme.color("cinnabar");
}

void FuBenWaiShiJian_0::goBack() {
  if (DangQianWenTiTag <= weapon || DangQianWenTiTag >= farewell) return;
  const int question = DangQianWenTiTag - 1;
  if (const auto before = before_.find(question); before != before_.end()) before->second.restore();
  ask(question);
  cue("click");
}

void FuBenWaiShiJian_0::XiaoHui() {
  account::storyTold() = 1;
  account::characterExists() = 1;
  destroy(object());
}

COMPONENT(FuBenWaiShiJian_0, ShiJianJieShaoText, XuanXiangAnNiu, XuanXaingJieShaoText, ShuRuKuang, sr, DangQianWenTiTag,
          ShuXingJieShao, ShuXingJieShaoText, _sceneB, picture, nextPicture, hero, signs, choices, back, progress,
          ShiJianGuanLi, XuanXiang1, XuanXiang2, XuanXiang3, XuanXiang4, XuanXiang5, XuanXiang6, XuanXiang7, change,
          goBack, XiaoHui)
