// Events: a picture, what has happened, what can be answered, and what comes of it. There is one dialog for all of them,
// and each event is one short script, found by its name:
//
//   const Event spring("ShiJian1_4", [](EventDialog& on) {
//     on.tell("林深处有一眼泉水。", "怎么处理?");
//     on.option("饮用", [&on] { on.tell("全军伤害增加2%"); });
//     on.option("不管", [&on] { on.tell("大军继续前进。"); });
//   });
//
// Once an answer is taken, the answers are gone, so that nothing is given twice; the script may offer new ones, or let
// the same stay. When it offers nothing more, the dialog can be closed. A script may also go on by itself after a while
// (`later`): a quiz counts down so, with the time and the score beside its title. The campaign and the dungeon have words
// of their own for what an answer does.
#pragma once

#include <array>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/controls.h"
#include "store/saved.h"

class EventDialog : public Component {
 public:
  using Script = std::function<void(EventDialog&)>;
  using Act = std::function<void()>;

  // --- What a script says and offers ---
  void title(const std::string& text) { headline->set(text); }
  void picture(const std::string& scene);  // a landscape of the painter: "castle"
  // What has happened, and the line under it: a question, or in short what came of an answer.
  void tell(const std::string& story, const std::string& prompt = {});
  // The next answer, of up to six: without a caption it is not shown, without an act it can't be taken. The note under it
  // says in small letters what has to be known before.
  void option(const std::string& caption, Act act, const std::string& note = {});
  // That one, counted from 1; others may be missing.
  void option(int number, const std::string& caption, Act act, const std::string& note = {});
  void stay();                                                   // answers and way out stay as they were: a refusal
  void fight(Act act, const std::string& caption = "迎战");  // a button into battle
  void goOn(const std::string& caption, Act act);           // closes the dialog, and then leads on
  void leave(const std::string& caption = "离开");           // it can be closed, whatever else is offered
  // Where the save keeps what has become of the event, if anywhere: 1, once an answer leaves nothing more to choose,
  // unless that has written something else, or offers the way out itself.
  void keep(std::string_view key) { kept_ = key; }
  void settled() { settled_ = true; }  // what can still be answered changes nothing: it is not asked again
  void atEnd(Act act) { end_ = std::move(act); }             // what closing it does
  void owed() { owed_ = true; }  // ... is a fight: until that is over, the end of the game spares nobody
  void otherwise(Act act) { otherwise_ = std::move(act); }   // what any further answer does first
  // Small texts on both sides of the title, until others stand there: time, score, what the player owns.
  void beside(const std::string& left, const std::string& right);
  // A step that comes by itself after so long, unless the dialog is closed before.
  void later(float seconds, Act act);

  const std::string& name() const { return name_; }
  // The game was closed at this question, and it is asked once more.
  bool again() const { return again_; }

  // --- What its buttons call. Other code may also call them by the event's name: "ShiJian1_4.XuanXiang1" ---
  void XuanXiang1() { choose(0); }
  void XuanXiang2() { choose(1); }
  void XuanXiang3() { choose(2); }
  void XuanXiang4() { choose(3); }
  void XuanXiang5() { choose(4); }
  void XuanXiang6() { choose(5); }
  void XuanXiang_A() { choose(0); }
  void XuanXiang_B() { choose(1); }
  void XuanXiang_C() { choose(2); }
  void ZhanDou();
  void KaiShiZhanDou() { ZhanDou(); }
  void XiaoHui();
  void XiaoHui0();
  void XiaoHui1() { XiaoHui(); }

  Ref<Text> headline, ShiJianJieShaoText, XuanZeJieShaoText;
  struct Beside { enum { left, right }; };
  std::array<Ref<Text>, 2> WenZiTiShi;  // beside the title
  Ref<Image> scenery;
  Ref<Object> answers, ways;  // where the answers stand, and the buttons that lead away
  std::array<Ref<Text>, 6> XuanXaingJieShaoText, notes;  // each on its button
  Ref<Button> ZhanDouButton, TuiChuButton, JiXuButton;

 private:
  friend class Event;
  struct Option {
    std::string caption;
    Act act;
    std::string note;
  };
  void run(Act act);  // its own copy: it changes what is offered
  void choose(size_t answer);
  void layOutAnswers();
  void close();

  std::string name_, kept_;
  std::vector<Option> options_, taken_;
  bool again_ = false;
  bool couldLeave_ = false;  // before this step
  bool settled_ = false, owed_ = false;
  Act fight_, goOn_, end_, otherwise_;
};

// One event. Made once, in the file of its story.
class Event {
 public:
  Event(std::string_view name, EventDialog::Script script);

  static bool exists(std::string_view name);
  // Lays it over everything else. Nothing happens while another one is open.
  static void open(std::string_view name);
  // The one that is open and can't be closed before it is answered: what the end of the game must not spare the player.
  static SavedText unanswered() { return SavedText("ShiJian_DaiDa"); }
};
