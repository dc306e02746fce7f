// From the town to a campaign: chapters, their stories, difficulties, and the formation.
#include "data/tables.h"
#include "hub/scene_b.h"
#include "platform/animation.h"
#include "platform/object.h"
#include "store/record.h"

namespace {

SavedInt chapter() { return SavedInt("YouXiZhangJie"); }
SavedText protagonist() { return SavedText("JueSe_0"); }
// 0: not reached; anything else opens the next chapter.
SavedInt clearAchievement(int row) { return SavedInt("TongGuanChengJiu_", row); }

}  // namespace

void sceneB::BatterInterface_Open() {
  BatterIntrfacce->show();
  cue(0);
  GuanQianButton[0]->show();
  // The first achievement of each chapter opens the next one.
  for (size_t next = 1; next <= 3; ++next) {
    const bool open = clearAchievement(13 * (static_cast<int>(next) - 1)) != 0;
    GuanQianButton[next]->get<Button>()->interactable = open;
    if (chapterLocks[next]) chapterLocks[next]->show(!open);
  }
  BatterIntrfacce->get<Animator>()->set("Batter", 1);
}

void sceneB::BatterInterface_Exit() {
  cue(3);
  BatterIntrfacce->get<Animator>()->set("Batter", 2);
}

void sceneB::FuBenXuanZeButton(int ZhangJieTag) {
  CurrentXuanZeZhangJieTag = ZhangJieTag;
  ZhangJieBeiJingJieShaoJieMian->show();
  const Record told(ZhangJieTag, records("chapters"));
  if (!told.has("story")) return;
  ZhangJieBeiJingJieShaoJieMianText[0]->set(told.text("story"));
  ZhangJieBeiJingJieShaoJieMianText[1]->set(told.text("hint"));
}

void sceneB::NanDuXuanZe(int ndtag) {
  Record difficulty(ndtag, records("difficulties"));
  if (!difficulty.has("text")) difficulty = Record("other", records("difficulties"));
  NanDuXuanZeIntrfacceText->set("请选择模式!(当前选择了第" + std::to_string(CurrentXuanZeZhangJieTag + 1) +
                                difficulty.text("text"));
}

void sceneB::XinYouXiButton() {
  const bool here = SavedInt("NewZhanDou") != 0 && protagonist() == "ZhuJue" && chapter() == CurrentXuanZeZhangJieTag;
  const bool dungeonSaved = SavedInt("DiLao_CunDang0") == 1;
  for (const Ref<Object>& button : JiXuMaoXianButton) button->show(here && !dungeonSaved);
}

// Shows the campaign's screens and lets the run go on.
void sceneB::continueCampaign() {
  for (size_t i = 0; i < SuiJiFuBenInterFace.size(); ++i) SuiJiFuBenInterFace[i]->show(i < 2);
  callOn(SuiJiFuBenInterFace[1], "SuiJiFuBen", "JiXuMaoXian");
}

void sceneB::QueRenKaiShiXinYouXi() {
  chapter() = CurrentXuanZeZhangJieTag;
  protagonist() = "";  // whoever it is will be made for the new run
}

void sceneB::ZanWeiKaiFangButton() {
  XinXiTiShi->set("暂未开放");
  TuiChuSound();
}

void sceneB::DiJunJinGongImage_YingJi(const std::string& ZhanDouLeiXing) {
  SavedText("XuanZeLeiXing") = "军团战斗";
  SavedText("ZhanYi_DiJunJinGong") = ZhanDouLeiXing;
  BoFangBeiJingYinYue("角色选择界面");
  BatterIntrfacce->hide();
  ArmyShow->show();
  callOn(ArmyShow, "ArmyScript", "Show");
  callOn(ArmyShow, "ArmyScript", "JinRuDongHua");
}

void sceneB::ZhanDouGuiMoQueRenKuang_Exit() { ZhanDouGuiMoQueRenKuang->hide(); }
