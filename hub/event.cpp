#include "hub/event.h"

#include <algorithm>
#include <limits>
#include <map>

#include "platform/game.h"
#include "platform/random.h"
#include "platform/scene/layout.h"

namespace {

std::map<std::string_view, EventDialog::Script>& scripts() {
  static std::map<std::string_view, EventDialog::Script> list;
  return list;
}

// Stands beside the dialog under the event's own name and hands over what it is called for.
class EventName : public Component {};

template <void (EventDialog::*operation)()>
Member handOver(std::string_view name) {
  Member member;
  member.name = name;
  member.call = [](Component& named, const Argument&) {
    if (const auto dialog = named.sibling<EventDialog>()) (dialog.get()->*operation)();
  };
  return member;
}

void show(const Ref<Button>& button, bool on, const std::string& caption = {}) {
  button->object().show(on);
  if (on && !caption.empty()) button->label->set(caption);
}

}  // namespace

Event::Event(std::string_view name, EventDialog::Script script) {
  scripts()[name] = std::move(script);
  members::enlist<EventName>(name, {handOver<&EventDialog::XuanXiang1>("XuanXiang1"),
                                    handOver<&EventDialog::XuanXiang2>("XuanXiang2"),
                                    handOver<&EventDialog::XuanXiang3>("XuanXiang3"),
                                    handOver<&EventDialog::XuanXiang4>("XuanXiang4"),
                                    handOver<&EventDialog::XuanXiang5>("XuanXiang5"),
                                    handOver<&EventDialog::XuanXiang6>("XuanXiang6"),
                                    handOver<&EventDialog::XuanXiang_A>("XuanXiang_A"),
                                    handOver<&EventDialog::XuanXiang_B>("XuanXiang_B"),
                                    handOver<&EventDialog::XuanXiang_C>("XuanXiang_C"),
                                    handOver<&EventDialog::ZhanDou>("ZhanDou"),
                                    handOver<&EventDialog::KaiShiZhanDou>("KaiShiZhanDou"),
                                    handOver<&EventDialog::XiaoHui>("XiaoHui"),
                                    handOver<&EventDialog::XiaoHui0>("XiaoHui0"),
                                    handOver<&EventDialog::XiaoHui1>("XiaoHui1")});
}

bool Event::exists(std::string_view name) { return scripts().contains(name); }

void Event::open(std::string_view name) {
  const auto script = scripts().find(name);
  if (script == scripts().end() || findOne<EventDialog>()) return;
  // Whoever closed the game at a question is asked the same again, at the same price.
  const SavedInt luck("ShiJian_JiHui");
  const bool again = unanswered() == name;
  if (!again) luck = rng().between(1, std::numeric_limits<int>::max());
  rng().reseed(static_cast<uint64_t>(int{luck}));
  const Ref<Object> paper = create(Game::current().scenes.findTemplate("event"), findObject("events"));
  paper->add(*ComponentType::find(name));
  EventDialog& dialog = *paper->get<EventDialog>();
  dialog.name_ = name;
  dialog.again_ = again;
  dialog.run([&] { script->second(dialog); });
}

void EventDialog::picture(const std::string& scene) {
  scenery->picture = Game::current().pictures.find("paint:scene/" + scene);
}

void EventDialog::tell(const std::string& story, const std::string& prompt) {
  ShiJianJieShaoText->set(story);
  XuanZeJieShaoText->set(prompt);
}

void EventDialog::option(const std::string& caption, Act act, const std::string& note) {
  options_.push_back({caption, std::move(act), note});
}
void EventDialog::option(int number, const std::string& caption, Act act, const std::string& note) {
  const auto place = static_cast<size_t>(number - 1);
  options_.resize(std::max(options_.size(), place + 1));
  options_[place] = {caption, std::move(act), note};
}
void EventDialog::stay() {
  options_ = taken_;
  TuiChuButton->object().show(couldLeave_);
}

void EventDialog::fight(Act act, const std::string& caption) {
  fight_ = std::move(act);
  show(ZhanDouButton, !caption.empty(), caption);
}

void EventDialog::goOn(const std::string& caption, Act act) {
  goOn_ = std::move(act);
  show(JiXuButton, true, caption);
}

void EventDialog::leave(const std::string& caption) { show(TuiChuButton, true, caption); }

void EventDialog::beside(const std::string& left, const std::string& right) {
  WenZiTiShi[Beside::left]->set(left);
  WenZiTiShi[Beside::right]->set(right);
}

void EventDialog::later(float seconds, Act act) {
  after(seconds, [this, act = std::move(act)] { run(act); });
}

// What was offered before this step is gone; the step offers anew.
void EventDialog::run(Act act) {
  const Ref<EventDialog> self = *this;
  if (const Act first = std::exchange(otherwise_, nullptr)) first();
  taken_ = std::exchange(options_, {});
  couldLeave_ = TuiChuButton->object().shown();
  fight_ = nullptr;
  settled_ = owed_ = false;
  for (const Ref<Button>& button : {ZhanDouButton, JiXuButton, TuiChuButton}) show(button, false);
  const std::string kept = kept_;  // none while the event opens
  const int before = store().getInt(kept);
  act();
  if (!self || object().destroyed()) return;
  const auto offered = [](const Ref<Button>& button) { return button->object().shown(); };
  if (options_.empty() && !offered(ZhanDouButton) && !offered(JiXuButton) && !offered(TuiChuButton)) {
    leave();
    if (!kept.empty() && store().getInt(kept) == before) store().setInt(kept, 1);
  }
  Event::unanswered() = settled_ || (offered(TuiChuButton) && !owed_) ? "" : name_;
  layOutAnswers();
}

// A few answers stand below one another, more of them in two columns, unless they have notes. The story has the rest of
// the paper: four notes and a way out stand closer and take something from the picture, or it would lose a line.
void EventDialog::layOutAnswers() {
  options_.resize(XuanXaingJieShaoText.size());
  int count = 0;
  bool noted = false, priced = false;
  for (size_t k = 0; k < options_.size(); ++k) {
    const Option& option = options_[k];
    Object& caption = XuanXaingJieShaoText[k]->object();
    caption.parent()->show(!option.caption.empty());
    caption.parent()->get<Button>()->interactable = option.act != nullptr;
    caption.layout->height = {.share = option.note.empty() ? 1 : 0.6f};
    XuanXaingJieShaoText[k]->set(option.caption);
    notes[k]->set(option.note);
    count += !option.caption.empty();
    noted |= !option.note.empty();
    priced |= option.caption.find('\n') != std::string::npos;
  }
  const bool pairs = count > 3 && !noted, closer = count > 3 && noted && TuiChuButton->object().shown();
  Object& page = *answers->parent();
  page.layout->height = {.units = closer ? 768.0f : 720.0f};
  for (const Ref<Text>& caption : XuanXaingJieShaoText)  // all in one letter size
    caption->size = Game::current().theme.type(pairs && priced ? "small" : "body");
  arrange(*answers, pairs ? 2 : 1, !noted ? RowSize{84, 12} : closer ? RowSize{84, 6} : RowSize{80, 8});
  arrange(*ways, 3, {84, 12});
  layOut(*page.parent());
}

void EventDialog::choose(size_t answer) {
  if (answer < options_.size() && options_[answer].act) run(options_[answer].act);
}

void EventDialog::ZhanDou() {
  if (!fight_) return;
  const Ref<EventDialog> self = *this;
  const Act begin = fight_;
  begin();  // the dialog waits until the scene is left
  if (self && !object().destroyed()) layOutAnswers();
}

void EventDialog::close() {
  if (!owed_) Event::unanswered() = "";
  destroy(object());
}

void EventDialog::XiaoHui() {
  const Act end = std::exchange(end_, nullptr);
  close();
  if (end) end();  // which may open the next event
}

void EventDialog::XiaoHui0() {
  if (!JiXuButton->object().shown()) return;
  const Act next = goOn_;
  close();
  next();
}

COMPONENT(EventDialog, headline, ShiJianJieShaoText, XuanZeJieShaoText, scenery, answers, ways, XuanXaingJieShaoText,
          notes, WenZiTiShi, ZhanDouButton, TuiChuButton, JiXuButton, XuanXiang1, XuanXiang2, XuanXiang3, XuanXiang4,
          XuanXiang5, XuanXiang6, XuanXiang_A, XuanXiang_B, XuanXiang_C, ZhanDou, KaiShiZhanDou, XiaoHui, XiaoHui0,
          XiaoHui1)
