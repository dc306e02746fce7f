// Who is the player? A few questions make his own character. The town opens it after the story of the first visit, and
// again when he is reborn.
#pragma once

#include <array>
#include <map>
#include <string>

#include "campaign/setup/own_character.h"
#include "platform/controls.h"

class sceneB;

class FuBenWaiShiJian_0 : public Component {
 public:
  Ref<Text> ShiJianJieShaoText;                   // the question
  std::array<Ref<Button>, 7> XuanXiangAnNiu;      // the answers
  std::array<Ref<Text>, 7> XuanXaingJieShaoText;  // ... and what they say
  Ref<InputField> ShuRuKuang;                     // his name
  std::string sr;                                 // ... as it was typed last
  int DangQianWenTiTag = 0;                       // the question that is asked now
  Ref<Object> ShuXingJieShao;                     // what became of him
  struct Summary { enum { who, numbers, skills }; };
  std::array<Ref<Text>, 3> ShuXingJieShaoText;
  Ref<sceneB> _sceneB;
  // The scene of the question, and he in front of it; a sign on each answer.
  Ref<Image> picture, nextPicture, hero;
  std::array<Ref<Image>, 7> signs;
  Ref<Object> choices;  // the answers' grid
  Ref<Object> back;
  Ref<Bar> progress;

  void onCreate() override;
  // Asks this question; the first one begins anew.
  void ShiJianGuanLi(int tag);
  void XuanXiang1() { choose(1); }
  void XuanXiang2() { choose(2); }
  void XuanXiang3() { choose(3); }
  void XuanXiang4() { choose(4); }
  void XuanXiang5() { choose(5); }
  void XuanXiang6() { choose(6); }
  void XuanXiang7() { choose(7); }
  void change(const std::string& tx) { sr = tx; }
  // Takes the last answer back.
  void goBack();
  void XiaoHui();

 private:
  void choose(int answer);
  void takeName();
  void ask(int question);
  void offerAnswers();
  void showCharacter();

  std::map<int, ownCharacter::Memory> before_;  // he before each question was answered
};
