// Where a hero learns: one page of skills, laid out as paths from the left to the right, and one of them in detail.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "hub/comparison.h"
#include "platform/animation.h"
#include "platform/controls.h"
#include "roster/lessons.h"

class JiNengXueXi;

// One skill of the page.
class JiNengButton : public Component {
 public:
  void GengXin(int DangQiangJueSeHaoMa);
  void XuanZe();
  void onDraw(Canvas& canvas, const Spot& spot, float opacity) override;  // the path that leads to it

  lessons::Lesson lesson;
  struct Line { enum { name, state }; };
  std::array<Ref<Text>, 2> JiNengText;  // state: how far he is
  Ref<Text> needs;                      // what else it takes
  Ref<Text> price;
  Ref<Image> picture;
  int steps = 0;      // columns back to the skill that comes before it on the page; 0: none does
  bool open = false;  // that one is known
  Ref<JiNengXueXi> jiNengXueXi;
};

class JiNengXueXi : public Component {
 public:
  void GengXinXianShi(int JueSeHaoMa);
  void ChuShiHuaJieMian();
  void XuanZeZhiYeJiNeng();
  void XuanZeJiNeng(const JiNengButton& entry);
  void QueRenXueXi();
  void QuXiaoXueXi();

  int DangQiangJueSeHaoMa = 0;
  int DangQianXuanZeZhiYeTag = lessons::noPage;  // his page
  // Name and level, books; of the skill: text, damage, kind, -, -, level, price. Mana and cooldown are among the numbers.
  struct Told { enum { pupil, books, effect, form, kind, level = 7, price }; };
  std::array<Ref<Text>, 9> WenZiXinXi;
  Ref<Image> JueSeTouXiang, picture;
  std::vector<Ref<JiNengButton>> jiNengButton;
  Ref<JiNengButton> entry;
  Ref<Object> chosen;  // marks the skill that is shown
  Ref<Object> GeLeiXingJiNengKuang;  // where the page lies
  Ref<Object> noLessons, howToLearn;
  struct Part { enum { details, learn, leave }; };
  std::array<Ref<Object>, 3> JiNengJieShaoKuang;
  Ref<Text> givesWay;
  Ref<Comparison> numbers;
  Ref<Animator> anim;
  Ref<Text> TiShiWenZiXinXi;

 private:
  void say(const std::string& hint);
  void compare();
  lessons::Lesson lesson_;
};
