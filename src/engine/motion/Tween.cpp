/*
 * Runs timed changes of placements, colours and plain values. Each is a State that g_running
 * shares with the Tween handles, so a motion goes on when its handle is dropped. The static makers
 * build it through Start, the chained setters adjust it, and AdvanceAll, meant to be called once a
 * frame, moves the running ones and takes out the ended. A State turns elapsed time into a
 * progress, lets Eased bend it and passes it to show and onUpdate; onComplete comes last.
 */
#include "engine/motion/Tween.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/drawing/Graphic.h"
#include "engine/scene/SceneObject.h"

namespace {

/// Frame times rarely add up to a duration exactly. What lacks less than this has arrived.
constexpr double HARDLY = 1e-5;

// In the order of their start. Only AdvanceAll takes entries out; cancelling just marks them as
// over, so callbacks may do it while the list is being walked.
std::vector<std::shared_ptr<Tween::State>> g_running;

}  // namespace

struct Tween::State {
  Ref<SceneObject> owner;
  Ref<const Object> target;         // what has the value: the object or one of its components
  std::function<void(float)> show;  // puts the value where it belongs, from 0 (start) to 1 (end)
  std::function<void(float)> onUpdate;
  std::function<void()> onComplete;

  Ease ease = Ease::Linear;
  double seconds = 0, delay = 0, elapsed = 0;
  int times = 1;
  bool thereAndBack = false, onGameTime = false, completes = false, over = false;
  int startedIn = Clock::Frame();

  // A tween whose owner or target is gone counts as ended, and its onComplete is not called.
  bool IsRunning() const { return !over && owner && target; }

  void Advance() {
    // What a frame starts before its tweens move has not used up any of its time.
    if (startedIn != Clock::Frame()) elapsed += onGameTime ? Clock::Delta() : Clock::UnscaledDelta();
    // During the delay nothing is shown, so a property's start value is read only when the delay
    // is over.
    const double moving = elapsed - delay;
    if (moving < 0) return;
    // Negative times never end here. Three times there and back at 0.5 seconds each way take 0.5 *
    // 3 * 2 = 3 seconds, and 2.999995 is already enough.
    if (times >= 0 && moving >= seconds * times * (thereAndBack ? 2 : 1) - HARDLY) return Complete();

    // At 2 seconds each way, 2.5 seconds of moving make 1.25 ways: t is 0.25 on the second, odd
    // way, so there and back shows 0.75 before easing. A length of 0 in an endless loop stays at 0
    // instead of dividing by it.
    const double way = seconds > 0 ? moving / seconds : 0, t = way - std::floor(way);
    const bool goesBack = thereAndBack && int64_t(way) % 2 == 1;
    Show(Eased(ease, float(goesBack ? 1 - t : t)));
  }

  void Complete() {
    if (std::exchange(completes, true)) return;  // its own callback finishes it again
    Show(thereAndBack ? 0 : 1);
    if (!IsRunning()) return;  // the callback has cancelled it
    // Set before the call, so that onComplete finds this tween ended when it asks whether the
    // object still has one running.
    over = true;
    if (onComplete) Guarded(onComplete, owner.get());
  }

  void Show(float progress) {
    Guarded([&] { show(progress); }, owner.get());
    // Asked again because show may have cancelled the tween or removed its owner. The progress is
    // the eased one, so Back curves take it below 0 or above 1.
    if (onUpdate && IsRunning()) Guarded([&] { onUpdate(progress); }, owner.get());
  }
};

namespace {

Tween Start(SceneObject& owner, const Object& target, float seconds, std::function<void(float)> show) {
  auto state = std::make_shared<Tween::State>();
  state->owner = owner;
  state->target = target;
  state->show = std::move(show);
  state->seconds = std::max(seconds, 0.f);
  g_running.push_back(state);
  return Tween(std::move(state));
}

/// Rounding must not touch the end value.
template <class T>
T Between(const T& from, const T& to, float progress) {
  return progress == 1 ? to : Lerp(from, to, progress);
}

/// Moves what `get` reads and `set` writes. The start value is read in the first step.
template <class T, class Target, class Get, class Set>
Tween StartProperty(SceneObject& owner, Target& target, const T& to, float seconds, Get get, Set set) {
  // The target is captured by reference, which holds only because show is called just after
  // IsRunning has found the target alive. The lambda is mutable to keep the start value from its
  // first call for the later ones.
  return Start(owner, target, seconds,
               [&target, to, get, set, from = std::optional<T>()](float progress) mutable {
                 if (!from) from = get(target);
                 set(target, Between(*from, to, progress));
               });
}

template <class T>
Tween StartPlacement(SceneObject& object, const T& to, float seconds, T (Placement::*get)() const,
                     void (Placement::*set)(T)) {
  return StartProperty(
      object, object, to, seconds, [get](SceneObject& o) { return (o.placement.*get)(); },
      [set](SceneObject& o, const T& value) { (o.placement.*set)(value); });
}

}  // namespace

Tween Tween::Move(SceneObject& object, Vector2 anchoredPosition, float seconds) {
  return StartPlacement(object, anchoredPosition, seconds, &Placement::AnchoredPosition,
                        &Placement::SetAnchoredPosition);
}
Tween Tween::MoveLocal(SceneObject& object, Vector2 localPosition, float seconds) {
  return StartPlacement(object, localPosition, seconds, &Placement::LocalPosition,
                        &Placement::SetLocalPosition);
}
Tween Tween::MoveWorld(SceneObject& object, Vector2 position, float seconds) {
  return StartPlacement(object, position, seconds, &Placement::Position, &Placement::SetPosition);
}
Tween Tween::Scale(SceneObject& object, Vector2 scale, float seconds) {
  return StartPlacement<Vector2>(object, scale, seconds, &Placement::Scale, &Placement::SetScale);
}
Tween Tween::Rotate(SceneObject& object, float degrees, float seconds) {
  return StartPlacement(object, degrees, seconds, &Placement::Rotation, &Placement::SetRotation);
}
Tween Tween::Size(SceneObject& object, Vector2 sizeDelta, float seconds) {
  return StartPlacement(object, sizeDelta, seconds, &Placement::SizeDelta, &Placement::SetSizeDelta);
}

Tween Tween::TurnColor(Graphic& graphic, const Color& color, float seconds) {
  return StartProperty(
      graphic.Owner(), graphic, color, seconds, [](Graphic& g) { return g.GetColor(); },
      [](Graphic& g, const Color& value) { g.SetColor(value); });
}
Tween Tween::Alpha(Graphic& graphic, float alpha, float seconds) {
  return StartProperty(
      graphic.Owner(), graphic, alpha, seconds, [](Graphic& g) { return g.GetColor().a; },
      [](Graphic& g, float value) { g.SetAlpha(value); });
}
Tween Tween::Alpha(Group& group, float alpha, float seconds) {
  return StartProperty(
      group.Owner(), group, alpha, seconds, [](Group& g) { return g.alpha; },
      [](Group& g, float value) { g.alpha = value; });
}

Tween Tween::Value(SceneObject& owner, float from, float to, float seconds,
                   std::function<void(float)> update) {
  return Start(owner, owner, seconds,
               [=, update = std::move(update)](float progress) { update(Between(from, to, progress)); });
}

// The length is the waiting time and show does nothing, so the call is simply the onComplete: it
// is dropped when the tween is cancelled or the owner is gone.
Tween Tween::Delay(SceneObject& owner, float seconds, std::function<void()> call) {
  return Start(owner, owner, seconds, [](float) {}).OnComplete(std::move(call));
}

// Values stay where they are and onComplete is not called. Tweens owned by other objects, children
// included, go on.
void Tween::CancelAll(SceneObject& object) {
  for (const auto& tween : g_running)
    if (tween->owner == object) tween->over = true;
}

bool Tween::IsRunning(const SceneObject& object) {
  return std::any_of(g_running.begin(), g_running.end(),
                     [&](const auto& tween) { return tween->IsRunning() && tween->owner == &object; });
}

void Tween::AdvanceAll() {
  // Those that are started meanwhile have their turn in the next frame.
  const size_t count = g_running.size();
  bool anyOver = false;
  for (size_t i = 0; i < count; ++i) {
    // A copy, not a reference: a callback may start a tween, and the growing list may then move
    // its entries.
    const auto tween = g_running[i];
    if (tween->IsRunning()) tween->Advance();
    anyOver |= !tween->IsRunning();
  }
  if (!anyOver) return;

  // Callbacks may hold the last reference to something whose end starts or cancels tweens, so they go last.
  const auto over =
      std::stable_partition(g_running.begin(), g_running.end(), [](const auto& t) { return t->IsRunning(); });
  // Takes the ended ones over, to be released on return, when g_running is whole again and may be
  // changed by what their destruction sets off.
  const std::vector<std::shared_ptr<State>> ended(std::make_move_iterator(over),
                                                  std::make_move_iterator(g_running.end()));
  g_running.erase(over, g_running.end());
}

// The setters need a handle that has a State, while Cancel, Finish and IsRunning also accept an
// empty one.
Tween& Tween::SetEase(Ease ease) {
  m_state->ease = ease;
  return *this;
}
Tween& Tween::SetDelay(float seconds) {
  m_state->delay = seconds;
  return *this;
}
Tween& Tween::OnGameTime() {
  m_state->onGameTime = true;
  return *this;
}
Tween& Tween::Loop(int times, bool thereAndBack) {
  // There and back counts as one time. 0 is taken as 1, and below 0 it repeats until it is
  // cancelled, finished or loses its owner or target.
  m_state->times = times == 0 ? 1 : times;
  m_state->thereAndBack = thereAndBack;
  return *this;
}
Tween& Tween::OnUpdate(std::function<void(float)> call) {
  m_state->onUpdate = std::move(call);
  return *this;
}
Tween& Tween::OnComplete(std::function<void()> call) {
  m_state->onComplete = std::move(call);
  return *this;
}

void Tween::Cancel() {
  if (m_state) m_state->over = true;
}
// Jumps to the end value and calls onComplete at once, even during the delay or with repetitions
// left. One that has ended is not completed again.
void Tween::Finish() {
  if (IsRunning()) m_state->Complete();
}
bool Tween::IsRunning() const {
  return m_state && m_state->IsRunning();
}

detail::Wait Tween::Wait() const {
  // The copied handle keeps the State alive while waiting. Cancelling or losing the owner ends the
  // wait too, not only arriving.
  return Until([tween = *this] { return !tween.IsRunning(); });
}
