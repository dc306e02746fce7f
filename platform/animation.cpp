#include "platform/animation.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "platform/game.h"
#include "platform/numbers.h"
#include "platform/guard.h"
#include "platform/object.h"

namespace {
constexpr double frameTime = 1.0 / 60.0;
}  // namespace

const AnimationClip* AnimationSet::find(std::string_view clip) const {
  const auto found = std::ranges::find(clips, clip, &AnimationClip::name);
  return found == clips.end() ? nullptr : &*found;
}

void Animator::setClips(std::shared_ptr<const AnimationSet> clips) {
  clips_ = std::move(clips);
  clip_ = nullptr;
  touched_.clear();
  if (clips_ && !clips_->clips.empty()) begin(clips_->clips.front());
}

void Animator::change(std::string_view parameter, const Argument& value) {
  if (clips_) {
    const auto kind = std::ranges::find(clips_->clips, parameter, &AnimationClip::parameter);
    if (kind != clips_->clips.end() && kind->value.index() != value.index()) return;
  }
  const auto found = parameters_.find(parameter);
  if (found != parameters_.end() ? found->second == value : value == Argument(0) || value == Argument(0.0f)) return;
  parameters_.insert_or_assign(std::string(parameter), value);
  std::erase(touched_, parameter);
  touched_.emplace_back(parameter);
}

int Animator::integer(std::string_view parameter) const {
  const auto found = parameters_.find(parameter);
  const int* value = found == parameters_.end() ? nullptr : std::get_if<int>(&found->second);
  return value ? *value : 0;
}

void Animator::play(const std::string& name) {
  const AnimationClip* clip = clips_ ? clips_->find(name) : nullptr;
  if (!clip) return;
  touched_.clear();
  begin(*clip);
}

const std::string& Animator::playing() const {
  static const std::string nothing;
  return clip_ ? clip_->name : nothing;
}

bool Animator::hides() const {
  return clip_ && std::ranges::any_of(std::span(clip_->events).subspan(fired_),
                                      [](const ClipEvent& event) { return event.operation == "hide"; });
}

void Animator::choose() {
  const std::vector<std::string> touched = std::move(touched_);
  touched_.clear();
  if (!clips_) return;
  const auto value = [this](const std::string& parameter, const Argument& like) {
    const auto found = parameters_.find(parameter);
    return found != parameters_.end() ? found->second : like.index() == 1 ? Argument(0) : Argument(0.0f);
  };
  const auto fits = [&](const AnimationClip& clip) {
    return !clip.parameter.empty() && value(clip.parameter, clip.value) == clip.value;
  };
  // The parameter that was set last decides.
  for (auto parameter = touched.rbegin(); parameter != touched.rend(); ++parameter) {
    for (const AnimationClip& clip : clips_->clips) {
      if (clip.parameter == *parameter && fits(clip)) return begin(clip);
    }
  }
  // Switched off: back to what still holds, or to the first clip.
  if (clip_ && (clip_->parameter.empty() || fits(*clip_))) return;
  const auto other = std::ranges::find_if(clips_->clips, fits);
  begin(other == clips_->clips.end() ? clips_->clips.front() : *other);
}

void Animator::begin(const AnimationClip& clip) {
  clip_ = &clip;
  time_ = 0;
  fired_ = 0;
  fresh_ = true;
}

void Animator::fire(const ClipEvent& event) {
  if (event.operation == "hide") return object().hide();
  for (Object* at = &object(); at; at = at->parent()) {
    for (const auto& component : at->components()) {
      const Member* member = component->type().member(event.operation);
      if (member && member->call) return component->call(event.operation, event.argument);
    }
  }
  diary::error("no component above \"" + object().name() + "\" has the operation \"" + event.operation +
               "\" that a clip calls");
}

// Sums of frames are never quite round, so a time counts as reached a moment early.
bool Animator::reached(double at) const { return time_ + 1e-3 >= at; }

void Animator::run() {
  if (!touched_.empty()) choose();
  if (!clip_) return;
  if (!fresh_) time_ += speed * frameTime;
  fresh_ = false;
  while (clip_) {
    const AnimationClip& clip = *clip_;
    while (fired_ < clip.events.size() && reached(clip.events[fired_].at)) {
      const std::shared_ptr<const AnimationSet> clips = clips_;  // an event may bring others
      const ClipEvent& event = clip.events[fired_++];
      fire(event);
      if (clip_ != &clip || fresh_ || object().destroyed()) return;  // the event began something else
    }
    if (!reached(clip.length)) break;
    if (clip.loop && clip.length > 0) {
      time_ = std::max(0.0, time_ - clip.length);
      fired_ = 0;
    } else if (const AnimationClip* next = clip.next.empty() ? nullptr : clips_->find(clip.next)) {
      begin(*next);
      fresh_ = false;
      break;
    } else {
      break;
    }
  }
  pose();
}

void Animator::pose() const {
  Pose pose;
  const auto time = static_cast<float>(time_);
  unsigned told = 0;
  for (const ClipTrack& track : clip_->tracks) {
    // Of several tracks for one property, the last that has begun counts.
    const unsigned property = 1u << static_cast<unsigned>(track.of);
    if (time < track.begin && (told & property)) continue;
    told |= property;
    const float part = std::clamp(ratio(time - track.begin, track.end - track.begin), 0.0f, 1.0f);
    const float soft = time >= track.end ? 1.0f : part * part * (3 - 2 * part);
    const float value = track.from + (track.to - track.from) * soft;
    switch (track.of) {
      case ClipTrack::Of::x: pose.shift.x = value; break;
      case ClipTrack::Of::y: pose.shift.y = value; break;
      case ClipTrack::Of::width: pose.scale.x = value; break;
      case ClipTrack::Of::height: pose.scale.y = value; break;
      case ClipTrack::Of::size: pose.scale = {value, value}; break;
      case ClipTrack::Of::turn: pose.turn = value; break;
      case ClipTrack::Of::opacity: pose.opacity = value; break;
    }
  }
  // Whoever looks the other way also strikes and falls the other way.
  if (object().mirrored) {
    pose.shift.x = -pose.shift.x;
    pose.turn = -pose.turn;
  }
  object().pose = pose;
}

void Animations::run() {
  std::vector<Ref<Animator>> animators = findAll<Animator>();
  for (const Ref<Animator>& animator : animators) {
    if (animator->enabled && !animator->object().destroyed()) animator->run();
  }
}

// How far the clip may run before something happens, in its own seconds.
std::optional<double> Animator::nextStop() const {
  if (!touched_.empty() || fresh_) return 0;
  if (!clip_ || speed <= 0) return std::nullopt;
  if (fired_ < clip_->events.size()) return clip_->events[fired_].at - time_;
  if (!clip_->next.empty() || (clip_->loop && !clip_->events.empty())) return clip_->length - time_;
  return std::nullopt;
}

std::optional<uint64_t> Animations::next(uint64_t now) const {
  std::optional<uint64_t> next;
  for (const Component* component : Game::current().world.ofType(typeOf<Animator>())) {
    const auto& animator = static_cast<const Animator&>(*component);
    const std::optional<double> stop = animator.enabled ? animator.nextStop() : std::nullopt;
    if (!stop) continue;
    // Rather a frame too early than one too late.
    const double frames = std::floor((*stop - 2e-3) / (animator.speed * frameTime));
    const uint64_t due = now + (frames >= 1 ? static_cast<uint64_t>(std::min(frames, 1e15)) : 1);
    if (!next || due < *next) next = due;
  }
  return next;
}

void Animations::skip(uint64_t frames) {
  for (Component* component : Game::current().world.ofType(typeOf<Animator>())) {
    auto& animator = static_cast<Animator&>(*component);
    if (animator.enabled) animator.time_ += static_cast<double>(frames) * animator.speed * frameTime;
  }
}

COMPONENT(Animator, speed, play, enabled)
