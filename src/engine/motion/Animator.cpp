/*
 * Each active animator runs the layers of its controller as state machines and writes the result
 * to properties of its object and the parts below. A move advances the clips, calls their events
 * and takes transitions that are due; then the layers are sampled, added up by channel and
 * combined with what the objects have by themselves. A second pass before drawing moves again,
 * with no time passing, those whose parameters have changed since. Events and behaviours may
 * destroy the animator or replace its controller, so a running State is held by a shared pointer
 * and asks IsCurrent before it goes on.
 */
#include "engine/motion/Animator.h"

#include <algorithm>
#include <set>

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/motion/AnimatorController.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"

REGISTER_TYPE(StateBehaviour)
REGISTER_TYPE(Animator)

namespace {

// The animator's m_advances tells whether it is in here, so that it is not added twice.
std::vector<Ref<Animator>> g_advancing;

// Tweens first: clips add to where those have brought an object.
const bool g_isInFrame = [] {
  World::AddBeforeRoutines(Tween::AdvanceAll);
  World::AddBeforeRoutines(Animator::AdvanceAll);
  World::AddBeforeDrawing(Animator::CatchUpAll);
  return true;
}();

void WarnOnce(const std::string& message, const Object& context) {
  // Told by text alone: the same message from another animator is not repeated either.
  static std::set<std::string> told;
  if (told.insert(message).second) Log::Warning(message, &context);
}

/// One property of one part of the object, as clips change it.
struct Channel {
  const AnimatedProperty* property;
  Ref<SceneObject> part;
  bool moved = false;
  AnimatedValue own, shown;  // without and with the animation, while it is moved

  explicit Channel(const AnimatedProperty* property, SceneObject* part = nullptr)
      : property(property), part(part) {}

  void Show(const AnimatedValue& animated) {
    // Neutral means hands off: the own value is restored once, and later changes by others are
    // left alone.
    if (animated == property->neutral) return GiveBack();
    if (!part || !property->isIn(*part)) return;
    const AnimatedValue now = property->get(*part);
    if (!moved || now != shown) own = now;  // somebody else has set it meanwhile
    moved = true;
    // With an own x of 100 and an animated 10 this is 110. If a script then sets 200, that differs
    // from what was shown, becomes the own value, and 210 follows.
    const AnimatedValue wanted = property->combine(own, animated);
    if (wanted == now) return void(shown = now);
    property->set(*part, wanted);
    // Read back, since an object may not return just what was set; a difference would pass for
    // somebody else's change. The part is asked for again because setting may have ended it.
    if (part) shown = property->get(*part);
  }

  void GiveBack() {
    if (!std::exchange(moved, false) || !part || !property->isIn(*part)) return;
    // A value that somebody else has set since the last frame is newer than the own one and stays.
    if (property->get(*part) == shown) property->set(*part, own);
  }
};

}  // namespace

/// Where an animator stands. It lives on while a callback that it runs replaces it.
struct Animator::State {
  // Just below 0, so that an event at the very start comes after it and is called.
  static constexpr double BEFORE_START = -1e-9;
  static constexpr int ROUNDS_MADE_UP = 4;

  struct Layer {
    // Refers into the controller, which the State keeps alive by its shared pointer.
    const AnimatorController::Layer& plan;
    size_t state = 0;
    int visit = 0;  // counts the states that it has been in
    int enteredIn = Clock::Frame();
    bool isEntered = false;            // whether the behaviours have heard of it
    double rounds = 0;                 // through the clip, with the fraction of the current one
    double told = BEFORE_START;        // up to which of them events were called
    std::vector<AnimatedValue> shown;  // what it says now, by channel
    std::vector<AnimatedValue> left;   // and what it said when it left the last state
    float blend = 0, blended = 0;      // seconds
    bool isSettled = false;            // it says the same until it enters another state

    explicit Layer(const AnimatorController::Layer& plan) : plan(plan) {}
    const AnimatorController::State& Current() const { return plan.states[state]; }
  };

  Animator& animator;
  std::shared_ptr<const AnimatorController> controller;
  std::vector<double> parameters;
  std::vector<Layer> layers;
  std::vector<Channel> channels;
  std::vector<AnimatedValue> sum;  // of what the layers say, by channel
  std::vector<size_t> usedTriggers;
  bool hasNews = false;  // a parameter has changed since it last moved

  State(Animator& owner, std::shared_ptr<const AnimatorController> plan)
      : animator(owner), controller(std::move(plan)) {
    // All three lists keep the controller's order, so that an index from the plan fits here too.
    // Channels get their parts later, in FindParts.
    for (const auto& parameter : controller->parameters) parameters.push_back(parameter.start);
    for (const auto& channel : controller->channels) channels.emplace_back(channel.property);
    for (const auto& layer : controller->layers) layers.emplace_back(layer);
  }

  // --- a frame

  void Advance(float seconds) {
    // Cleared first, so that a parameter set by a callback during this move counts as news for the
    // next.
    hasNews = false;
    for (Layer& layer : layers) {
      AdvanceLayer(layer, seconds);
      if (!IsCurrent()) return;
    }
    // Reset only after all layers have moved, so that one trigger can lead several of them on. A
    // trigger that no transition used stays set.
    for (size_t parameter : usedTriggers) parameters[parameter] = 0;
    usedTriggers.clear();
    Show();
  }

  void AdvanceLayer(Layer& layer, float seconds) {
    // The state's index would not do to notice a change, as a callback may enter the same state
    // again.
    const int visit = layer.visit;
    if (!layer.isEntered) TellEntered(layer);
    if (!IsCurrent(layer, visit)) return;

    // What a frame begins before its animators move has not used up any of its time.
    if (layer.enteredIn == Clock::Frame()) seconds = 0;
    layer.rounds = RoundsAfter(layer, seconds);
    layer.blended += seconds;
    // Stored before events are called: if one of them enters another state, the mark set by Enter
    // must not be overwritten.
    const double before = std::exchange(layer.told, layer.rounds);
    CallEvents(layer, before);
    if (!IsCurrent(layer, visit)) return;

    const auto* transition = FindTransition(layer, before);
    if (!transition) return;
    for (const auto& condition : transition->conditions)
      if (IsTrigger(condition)) usedTriggers.push_back(condition.parameter);
    Enter(layer, transition->target, 0, transition->blend);
  }

  /// False when a callback has ended or replaced it, or led the layer elsewhere.
  bool IsCurrent() const { return animator.IsAlive() && animator.m_state.get() == this; }
  bool IsCurrent(const Layer& layer, int visit) const { return IsCurrent() && layer.visit == visit; }

  static double RoundsAfter(const Layer& layer, float seconds) {
    const auto& state = layer.Current();
    const float length = state.clip ? state.clip->length : 0;
    // A state with nothing to play is over at once, so transitions that wait for its end can
    // follow.
    if (length <= 0) return 1;
    // Rounds count upwards for reversed clips as well. From 0.9, half a second at speed 2 through
    // a clip of 2 seconds leads to 1.4, or to 1 without looping.
    const double rounds = layer.rounds + seconds * std::abs(state.speed) / length;
    return state.loops ? rounds : std::min(rounds, 1.0);
  }

  void CallEvents(const Layer& layer, double before) {
    const auto& state = layer.Current();
    if (!state.clip || state.clip->events.empty()) return;
    const int visit = layer.visit;
    const double after = layer.rounds;
    // A frame may have lasted for hours: only its last rounds are made up for.
    const double last = state.loops ? std::floor(after) : 0;
    // Earlier rounds come first. From 1.9 to 3.2 the rounds 0 to 3 are tried, and an event at half
    // of the clip is called once, for 2.5. Below 0 there is no round to try.
    for (int back = last >= 0 ? int(std::min<double>(last, ROUNDS_MADE_UP)) : -1; back >= 0; --back)
      for (const AnimationClip::Event& event : state.clip->events) {
        const double at = last - back + PartOver(state, event.time);
        // The start is left out and the end included, so an event on the border of two frames is
        // called in just one of them.
        if (at <= before || at > after) continue;
        Guarded([&] { event.Call(animator.Owner()); }, &animator);
        if (!IsCurrent(layer, visit)) return;
      }
  }

  /// How much of a state is over when its clip is at this time.
  static double PartOver(const AnimatorController::State& state, float time) {
    // In a clip of 2 seconds an event at 0.5 is due at 0.25 of the round, or at 0.75 when it plays
    // backwards.
    const double part = state.clip->length > 0 ? time / state.clip->length : 0;
    return state.speed < 0 ? 1 - part : part;
  }

  // --- transitions

  const AnimatorController::Transition* FindTransition(const Layer& layer, double before) const {
    for (const auto& transition : layer.plan.fromAny) {
      // A lasting condition would restart its own target in every frame. A trigger is used up, so
      // it may lead back to the same state.
      const bool hasTrigger = std::any_of(transition.conditions.begin(), transition.conditions.end(),
                                          [this](const auto& condition) { return IsTrigger(condition); });
      if ((transition.target != layer.state || hasTrigger) && IsDue(transition, layer, before))
        return &transition;
    }
    for (const auto& transition : layer.Current().transitions)
      if (IsDue(transition, layer, before)) return &transition;
    return nullptr;
  }

  bool IsDue(const AnimatorController::Transition& transition, const Layer& layer, double before) const {
    if (transition.at) {
      const double at = *transition.at;
      // A loop is due only in the frame that passes the point: for 0.75, going from 1.6 to 1.8
      // raises the floor from 0 to 1, and going on to 1.9 does not. Without looping it stays due.
      const bool isOver = layer.Current().loops ? std::floor(layer.rounds - at) > std::floor(before - at)
                                                : layer.rounds >= at;
      if (!isOver) return false;
    }
    // Without conditions this is true, so such a transition depends on its time alone, or is due
    // at once.
    return std::all_of(
        transition.conditions.begin(), transition.conditions.end(),
        [this](const auto& condition) { return condition.Holds(parameters[condition.parameter]); });
  }

  bool IsTrigger(const AnimatorController::Condition& condition) const {
    return controller->parameters[condition.parameter].kind == ParameterKind::Trigger;
  }

  void Enter(Layer& layer, size_t state, double rounds, float blend) {
    // Told before the state changes, because Tell takes the behaviours from the current one. The
    // flag falls first, so that an OnExit that enters a state itself does not cause a second
    // notice.
    if (std::exchange(layer.isEntered, false)) Tell(layer, &StateBehaviour::OnExit);
    layer.state = state;
    ++layer.visit;
    layer.enteredIn = Clock::Frame();
    layer.rounds = rounds;
    // An event exactly where the state begins is still to be called.
    layer.told = rounds + BEFORE_START;
    // What was last shown may itself be halfway through a blend; the new one starts from there
    // without a jump.
    layer.left = layer.shown;
    layer.blend = blend;
    layer.blended = 0;
    layer.isSettled = false;
    if (!IsCurrent()) return;
    FindParts(layer);
    // While inactive the notice waits for AdvanceLayer to give it.
    if (animator.IsActive()) TellEntered(layer);
  }

  void TellEntered(Layer& layer) {
    layer.isEntered = true;
    Tell(layer, &StateBehaviour::OnEnter);
  }

  void Tell(const Layer& layer, void (StateBehaviour::*notice)(Animator&)) {
    // The list is fixed when the loop begins: if one behaviour leads the layer elsewhere, the
    // others of the old state still hear the notice.
    for (const auto& behaviour : layer.Current().behaviours)
      if (IsCurrent()) Guarded([&] { ((*behaviour).*notice)(animator); }, &animator);
  }

  // --- what can be seen

  void FindParts(const Layer& layer) {
    for (size_t index : layer.Current().channels) {
      Channel& channel = channels[index];
      // A part once found is kept; one that has gone is looked for again, and its new channel
      // starts without the old values.
      if (channel.part) continue;
      const std::string& path = controller->channels[index].path;
      SceneObject& object = animator.Owner();
      SceneObject* part = path.empty() ? &object : object.Find(path);
      if (part && channel.property->isIn(*part))
        channel = Channel(channel.property, part);
      else
        WarnOnce("Cannot animate " + path + '.' + std::string(channel.property->name) + " of " + object.name +
                     "; there is no such part, or it has none.",
                 animator);
    }
  }

  void Show() {
    const bool isSettled = std::ranges::all_of(layers, &Layer::isSettled);
    // The old sum is reused when nothing moves, but it is still shown, so that changes by others
    // are combined with it.
    if (!isSettled) AddUp();
    for (size_t i = 0; i < channels.size() && IsCurrent(); ++i) channels[i].Show(sum[i]);
  }

  void AddUp() {
    sum.clear();
    for (const Channel& channel : channels) sum.push_back(channel.property->neutral);
    for (Layer& layer : layers) {
      if (!layer.isSettled) Sample(layer);
      // What earlier layers say takes the place of the own value: rotations of 10 and 5 give 15,
      // scales of 2 and 0.5 give 1, and a later sprite replaces an earlier one.
      for (size_t i = 0; i < sum.size(); ++i) sum[i] = channels[i].property->combine(sum[i], layer.shown[i]);
    }
  }

  void Sample(Layer& layer) {
    layer.shown.clear();
    // Whatever the state's clip does not mention stays neutral, and so is given back unless
    // another layer moves it.
    for (const Channel& channel : channels) layer.shown.push_back(channel.property->neutral);
    const auto& state = layer.Current();
    if (state.clip) {
      // In a loop 2.25 rounds are 0.25 of the clip: 0.5 s of 2 s, or 1.5 s backwards. Without
      // looping the fraction is not taken, so that 1 remains the end.
      const double part = state.loops ? layer.rounds - std::floor(layer.rounds) : layer.rounds;
      const float time = state.clip->length * float(state.speed < 0 ? 1 - part : part);
      for (size_t i = 0; i < state.channels.size(); ++i)
        layer.shown[state.channels[i]] = state.clip->tracks[i].At(time);
    }
    // A layer that has shown nothing yet has nothing to blend from. A blend of 0 seconds ends
    // here, before the division by it.
    const bool isBlended = layer.blended >= layer.blend || layer.left.empty();
    layer.isSettled = isBlended && !state.loops && layer.rounds >= 1;
    if (isBlended) return;
    for (size_t i = 0; i < channels.size(); ++i)
      if (!channels[i].property->jumps)
        layer.shown[i] =
            channels[i].property->Between(layer.left[i], layer.shown[i], layer.blended / layer.blend);
  }

  void GiveBack() {
    for (Channel& channel : channels) channel.GiveBack();
  }
};

// --- the animator

int Animator::Hash(std::string_view name) {
  uint32_t hash = 2166136261;
  // The cast makes the result the same whether char is signed or not, and unsigned arithmetic may
  // wrap.
  for (const char c : name) hash = (hash ^ uint8_t(c)) * 16777619;
  return int(hash);
}

std::shared_ptr<Animator::State> Animator::GetState() const {
  // Made on first use, so that parameters can be set and states played before the animator is
  // activated.
  if (!m_state && m_controller) m_state = std::make_shared<State>(const_cast<Animator&>(*this), m_controller);
  return m_state;
}

void Animator::OnActivated() {
  m_initialized = true;
  if (!std::exchange(m_advances, true)) g_advancing.push_back(*this);
  const auto state = GetState();
  if (!state) return;
  for (State::Layer& layer : state->layers) {
    // Play has already led this layer to a state and found its parts.
    if (layer.visit > 0) continue;
    layer.enteredIn = Clock::Frame();
    state->FindParts(layer);
  }
  // Made or activated after this frame's animators have moved, it is still drawn in its first pose.
  state->Show();
}

template <class Function>
static void ForEachAdvancing(Function function) {
  // Callbacks may add animators and so move the list's memory: hence the index and the copied
  // reference. Those added wait for the next pass.
  const size_t count = g_advancing.size();
  for (size_t i = 0; i < count; ++i) {
    const Ref<Animator> animator = g_advancing[i];
    if (!animator || !animator->IsActive() || !animator->IsEnabled()) continue;
    const auto alive = animator->shared_from_this();  // callbacks may destroy it
    function(*animator);
  }
}

void Animator::AdvanceAll() {
  ForEachAdvancing([](Animator& animator) {
    const float seconds = animator.unscaledTime ? Clock::UnscaledDelta() : Clock::Delta();
    if (const auto state = animator.GetState()) state->Advance(seconds * animator.speed);
  });
  // Removal waits until the loop is over. Clearing the flag lets OnActivated add the animator
  // again.
  std::erase_if(g_advancing, [](const auto& animator) {
    if (animator && !animator->IsActive()) animator->m_advances = false;
    return !animator || !animator->m_advances;
  });
}

void Animator::CatchUpAll() {
  ForEachAdvancing([](Animator& animator) {
    // No time passes, but transitions are tried, so a parameter set after the animators have moved
    // still shows in this frame.
    if (const auto state = animator.m_state; state && state->hasNews) state->Advance(0);
  });
}

void Animator::SetController(std::shared_ptr<AnimatorController> controller) {
  // The next State takes what it finds for the objects' own values, so the animated ones must be
  // gone by then.
  if (m_state) m_state->GiveBack();
  m_controller = std::move(controller);
  m_state = nullptr;
  if (IsActive()) OnActivated();
}

void Animator::LeaveStates() {
  // The flag makes a second call silent, and has OnEnter told again if the animator moves on.
  if (const auto state = m_state)
    for (auto& layer : state->layers)
      if (std::exchange(layer.isEntered, false)) state->Tell(layer, &StateBehaviour::OnExit);
}

void Animator::ResetToStart() {
  // A new State also puts all parameters back to their start values.
  SetController(m_controller);
}

void Animator::Play(std::string_view name, int layer, float normalisedTime) {
  const auto alive = shared_from_this();
  const auto state = GetState();
  // HasState fails without a controller or with a layer out of range, so neither is used then.
  const auto index = HasState(layer, Hash(name)) ? state->layers[layer].plan.Find(Hash(name)) : std::nullopt;
  if (!index)
    return Log::Warning("Cannot play animation; there is no state " + std::string(name) + '.', this);
  state->Enter(state->layers[layer], *index, normalisedTime, 0);
  // Shown at once rather than with the next move, unless a callback has replaced the State.
  if (IsActive() && state->IsCurrent()) state->Show();
}

bool Animator::HasState(int layer, int state) const {
  return layer >= 0 && layer < LayerCount() && m_controller->layers[layer].Find(state);
}

int Animator::LayerCount() const {
  return m_controller ? int(m_controller->layers.size()) : 0;
}

std::string Animator::CurrentState(int layer) const {
  // A valid layer implies a controller, so there is a State to ask.
  return layer >= 0 && layer < LayerCount() ? GetState()->layers[layer].Current().name : "";
}

float Animator::NormalisedTime(int layer) const {
  return layer >= 0 && layer < LayerCount() ? float(GetState()->layers[layer].rounds) : 0;
}

std::optional<size_t> Animator::FindParameter(int hash) const {
  return m_controller ? m_controller->FindParameter(hash) : std::nullopt;
}

bool Animator::HasParameter(int parameter, std::optional<ParameterKind> kind) const {
  const auto index = FindParameter(parameter);
  return index && (!kind || m_controller->parameters[*index].kind == *kind);
}

void Animator::SetParameter(int parameter, double value) {
  const auto index = FindParameter(parameter);
  if (!index) return;
  const auto state = GetState();
  // A change stays news even if the old value is set again before the next move.
  state->hasNews |= std::exchange(state->parameters[*index], value) != value;
}

double Animator::GetParameter(int parameter) const {
  const auto index = FindParameter(parameter);
  return index ? GetState()->parameters[*index] : 0;
}
