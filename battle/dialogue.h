// Talk before a fight: two speakers answer each other in a box, one line after a tap. Which commander has something to
// say stands in data/battle_talks.tsv.
#pragma once

#include <string>
#include <vector>

#include "platform/controls.h"

class DuiHuaBoFangController;

// The box.
class DuiHuaKuangController : public Component {
 public:
  void Show();  // the next line
  // Lets somebody speak: a unit by its tag, or anybody by name.
  void Left_TextShow(const std::string& tag, const std::string& text);
  void Right_TextShow(const std::string& tag, const std::string& text);
  void ExitTextShow();

  Ref<Object> LeftShowObject, RightShowObject;
  Ref<Image> _ImageLeft, _ImageRight;
  Ref<Text> _NameLeft, _textLeft, _NameRight, _textRight;
  Ref<DuiHuaBoFangController> CurrentBoFang;
};

// What is said. It begins as soon as it is on the field.
class DuiHuaBoFangController : public Component {
 public:
  void onStart() override;
  void onFrame() override;
  void NextShow();

  std::vector<std::string> _JuQingRoleNameTag, _JuQingTexts;  // who says each line, and the lines
  int JiShu = 0;                                              // the next line
  bool IfBoFang = false;

 private:
  Ref<DuiHuaKuangController> box_;
  Ref<Object> smallMap_;  // goes out of the way meanwhile
};
