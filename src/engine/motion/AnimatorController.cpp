/*
 * Turns the JSON of an animation controller into the tables an animator runs on. A Reader fills
 * one controller on the way: parameters first, because conditions look them up, then the layers,
 * and in each layer the names of the states before their contents, because transitions look those
 * up. Names end as indices: conditions point into the parameters, transitions into the states of
 * their layer, a state's tracks into the channels. Unknown states and parameters throw a
 * JsonError. The two registrations bind folders to the readers of clips and controllers, and Load
 * fetches a controller by name.
 */
#include "engine/motion/AnimatorController.h"

#include <algorithm>
#include <charconv>

#include "engine/core/Describe.h"

REGISTER_TYPE(AnimatorController)

namespace {

using Condition = AnimatorController::Condition;

// Cuts spaces only, not tabs. " Stage " keeps positions 1 to 5, which is 5 - 1 + 1 = 5 characters;
// a text of nothing but spaces becomes empty. The result still points into the caller's text.
std::string_view Trim(std::string_view text) {
  const size_t first = text.find_first_not_of(' ');
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(' ') - first + 1);
}

class Reader {
 public:
  std::shared_ptr<AnimatorController> Read(const JsonView& json) {
    if (json.Has("parameters")) In("parameters", [&] { ReadParameters(json["parameters"]); });
    // A file without "layers" is itself the one layer, with "states" and "any" at its top.
    if (json.Has("layers"))
      In("layers", [&] { ForEachEntry(json["layers"], [&](const JsonView& layer) { ReadLayer(layer); }); });
    else
      ReadLayer(json);
    return m_controller;
  }

 private:
  template <class Read>
  static void In(std::string_view key, Read read) {
    try {
      read();
    } catch (const JsonError& error) {
      throw error.In(key);
    }
  }

  // --- parameters: their start value tells the kind

  void ReadParameters(const JsonView& json) {
    ForEachMember(json, [&](std::string_view name, const JsonView& start) {
      const auto [kind, value] = ReadStart(start);
      m_controller->parameters.push_back({std::string(name), Animator::Hash(name), kind, value});
    });
  }

  static std::pair<ParameterKind, double> ReadStart(const JsonView& json) {
    if (json.GetKind() == JsonView::Kind::Bool) return {ParameterKind::Bool, json.Bool()};
    if (json.GetKind() == JsonView::Kind::Number)
      return {json.IsInteger() ? ParameterKind::Integer : ParameterKind::Float, json.Number()};
    if (json.IsText() && json.Text() == "trigger") return {ParameterKind::Trigger, 0};
    throw JsonError("expected true, false, a number or \"trigger\"");
  }

  // --- layers

  void ReadLayer(const JsonView& json) {
    // Filled here and moved into the controller only when complete. State indices count within
    // this layer, so a transition cannot lead into another one.
    AnimatorController::Layer layer;
    // All names first: transitions lead to states further down.
    In("states", [&] {
      ForEachMember(json["states"], [&](std::string_view name, const JsonView&) {
        layer.states.push_back({std::string(name), Animator::Hash(name)});
      });
      if (layer.states.empty()) throw JsonError("has no states");
      size_t index = 0;
      ForEachMember(json["states"], [&](std::string_view, const JsonView& state) {
        // Both passes go through the same members, so a running index finds the state again. The
        // list no longer grows by now, which keeps the reference into it valid while ReadState
        // works.
        ReadState(state, layer, layer.states[index++]);
      });
    });
    if (json.Has("any")) In("any", [&] { layer.fromAny = ReadTransitions(json["any"], layer); });
    m_controller->layers.push_back(std::move(layer));
  }

  void ReadState(const JsonView& json, const AnimatorController::Layer& layer,
                 AnimatorController::State& state) {
    ForEachMember(json, [&](std::string_view key, const JsonView& member) {
      if (key == "clip") return SetClip(state, ReadClip(member));
      if (key == "speed") return void(state.speed = float(member.Number()));
      if (key == "loops") return void(state.loops = member.Bool());
      if (key == "behaviours") return ReadBehaviours(member, state);
      if (key == "to") return void(state.transitions = ReadTransitions(member, layer));
      if (key != "comment") throw JsonError("unknown key");
    });
  }

  static void ReadBehaviours(const JsonView& json, AnimatorController::State& state) {
    ForEachEntry(json, [&](const JsonView& entry) {
      if (entry.IsNull()) throw JsonError("expected an object");
      CodecFor<std::shared_ptr<StateBehaviour>>::Read(entry, state.behaviours.emplace_back());
    });
  }

  static std::shared_ptr<const AnimationClip> ReadClip(const JsonView& json) {
    return json.IsText() ? AnimationClip::Load(json.Text()) : AnimationClip::Read(json);
  }

  // Keeps the channels parallel to the clip's tracks: entry i tells which channel of the
  // controller track i belongs to. Without a clip the state is left as it was.
  void SetClip(AnimatorController::State& state, std::shared_ptr<const AnimationClip> clip) {
    if (!clip) return;
    state.channels.clear();
    for (const AnimationClip::Track& track : clip->tracks) state.channels.push_back(ChannelOf(track));
    state.clip = std::move(clip);
  }

  // Finds the channel for a path and property or adds it. Two clips that both move "Body.scale"
  // get the same index, across layers too. It is an index and not a pointer because the channels
  // may move in memory as the list grows.
  size_t ChannelOf(const AnimationClip::Track& track) {
    auto& channels = m_controller->channels;
    const auto it = std::find_if(channels.begin(), channels.end(), [&](const auto& channel) {
      return channel.path == track.path && channel.property == track.property;
    });
    if (it != channels.end()) return it - channels.begin();
    channels.push_back({track.path, track.property});
    return channels.size() - 1;
  }

  // --- transitions: "Selected": "Select", or with more to say than the condition

  std::vector<AnimatorController::Transition> ReadTransitions(const JsonView& json,
                                                              const AnimatorController::Layer& layer) {
    std::vector<AnimatorController::Transition> transitions;
    ForEachMember(json, [&](std::string_view target, const JsonView& member) {
      const auto state = layer.Find(Animator::Hash(target));
      if (!state) throw JsonError("there is no such state");
      const auto add = [&](const JsonView& entry) { transitions.push_back(ReadTransition(entry, *state)); };
      member.IsList() ? ForEachEntry(member, add) : add(member);
    });
    return transitions;
  }

  AnimatorController::Transition ReadTransition(const JsonView& json, size_t target) {
    AnimatorController::Transition transition{target, {}, {}};
    // A bare text is the condition alone: "at" stays unset, so no part of the clip has to be over,
    // and "blend" stays 0.
    if (json.IsText()) {
      transition.conditions = ReadConditions(json.Text());
      return transition;
    }
    ForEachMember(json, [&](std::string_view key, const JsonView& member) {
      if (key == "when") return void(transition.conditions = ReadConditions(member.Text()));
      if (key == "at") return void(transition.at = float(member.Number()));
      if (key == "blend") return void(transition.blend = float(member.Number()));
      throw JsonError("unknown key");
    });
    // With neither a condition nor a time nothing would hold the transition back, so it waits for
    // the end of the clip: {} and { "blend": 0.1 } both get 1 here. With "when" alone it stays
    // unset.
    if (transition.conditions.empty() && !transition.at) transition.at = 1;
    return transition;
  }

  /// "Select && Stage >= 2"
  std::vector<Condition> ReadConditions(std::string_view text) {
    std::vector<Condition> conditions;
    while (true) {
      // For "Select && Stage >= 2" the end is 7, which gives "Select"; what follows from 9 on
      // gives "Stage >= 2". When no further && comes, the end is npos, substr takes the whole rest
      // and the loop returns.
      const size_t end = text.find("&&");
      conditions.push_back(ReadCondition(Trim(text.substr(0, end))));
      if (end == text.npos) return conditions;
      text.remove_prefix(end + 2);
    }
  }

  Condition ReadCondition(std::string_view text) {
    // A parameter counts as set when it is not 0: "!Select" becomes Select == 0, and a bare
    // "Select", at the end of this method, Select != 0.
    if (text.starts_with('!')) return {ParameterOf(Trim(text.substr(1))), Condition::Equal, 0};
    // Longer signs first: "<" is also the beginning of "<=".
    static constexpr std::pair<std::string_view, Condition::Comparison> SIGNS[] = {
        {"==", Condition::Equal},   {"!=", Condition::Different}, {"<=", Condition::AtMost},
        {">=", Condition::AtLeast}, {"<", Condition::Less},       {">", Condition::Greater}};
    for (const auto& [sign, comparison] : SIGNS) {
      const size_t place = text.find(sign);
      if (place == text.npos) continue;
      const std::string_view number = Trim(text.substr(place + sign.size()));
      double value = 0;
      // The number has to use up the whole text, so "2x" is refused like an empty one. "Stage >=
      // 2" gives the parameter "Stage", AtLeast and 2.
      if (number.empty() || std::from_chars(number.begin(), number.end(), value).ptr != number.end())
        throw JsonError("expected a number after " + std::string(sign));
      return {ParameterOf(Trim(text.substr(0, place))), comparison, value};
    }
    return {ParameterOf(text), Condition::Different, 0};
  }

  size_t ParameterOf(std::string_view name) {
    const auto found = m_controller->FindParameter(Animator::Hash(name));
    if (!found) throw JsonError("there is no parameter \"" + std::string(name) + '"');
    return *found;
  }

  std::shared_ptr<AnimatorController> m_controller = std::make_shared<AnimatorController>();
};

template <class List>
std::optional<size_t> IndexOf(const List& list, int hash) {
  for (size_t i = 0; i < list.size(); ++i)
    if (list[i].hash == hash) return i;
  return std::nullopt;
}

template <class T>
std::shared_ptr<T> Make(const AssetFile& file) {
  // The document lives only until this statement ends, so T::Read must copy what it keeps, as the
  // Reader does by making strings of the names.
  return T::Read(JsonDocument(file.read()).Root());
}
// The inner folder first: its files stand in both.
const Assets::Registration g_clips("animations/clips/", Make<AnimationClip>);
const Assets::Registration g_controllers("animations/", Make<AnimatorController>);

}  // namespace

bool AnimatorController::Condition::Holds(double current) const {
  // Bools and triggers are set as 0 and 1, so one comparison of doubles serves them as well as
  // numbers. It is exact, without any tolerance.
  switch (comparison) {
    case Equal:
      return current == value;
    case Different:
      return current != value;
    case Less:
      return current < value;
    case AtMost:
      return current <= value;
    case Greater:
      return current > value;
    case AtLeast:
      return current >= value;
  }
  return false;
}

std::optional<size_t> AnimatorController::Layer::Find(int hash) const {
  return IndexOf(states, hash);
}
std::optional<size_t> AnimatorController::FindParameter(int hash) const {
  return IndexOf(parameters, hash);
}

std::shared_ptr<AnimatorController> AnimatorController::Read(const JsonView& json) {
  return Reader().Read(json);
}

std::shared_ptr<AnimatorController> AnimatorController::Load(std::string_view name) {
  auto controller = Assets::Load<AnimatorController>(name);
  // Null alone does not tell a missing controller from an unreadable one, so Assets is asked
  // whether it knows the name. Callers must expect null for the second.
  if (!controller && !Assets::Has(name, &TypeOf<AnimatorController>()))
    throw JsonError("there is no animation controller \"" + std::string(name) + '"');
  return controller;
}
