#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"

class Animator;
class AnimatorController;

/// Told of the states of an animator; listed on the controller's states, with fields of its own. All
/// animators of a controller share it.
class StateBehaviour {
 public:
  virtual ~StateBehaviour() = default;
  virtual void OnEnter(Animator& animator) {}
  virtual void OnExit(Animator& animator) {}

  BOOST_DESCRIBE_CLASS(StateBehaviour, (), (), (), ())
};

enum class ParameterKind { Trigger, Bool, Integer, Float };

/// Moves an object and its parts through named states, as its controller says: `"Animator": { "controller":
/// "Badge" }` in a template. Parameters set in the frame in which the object is made or activated count.
///
/// Controllers are JSON files in data/animations, and clips that several of them use in
/// data/animations/clips. A controller begins in its first state:
///
///   { "parameters": { "Select": false, "Stage": 0, "Hide": "trigger" },   // 0.0 would be a float
///     "states": {
///       "Spawn":    { "clip": "PopIn", "to": { "Idle": {} } },            // {}: when the clip is over
///       "Idle":     { "clip": "Breathe", "loops": true, "to": { "Selected": "Select && Stage >= 2" } },
///       "Selected": { "clip": { "Body.scale": [[0, 1], [0.2, 1.1, "BackOut"]] },
///                     "to": { "Idle": { "when": "!Select", "blend": 0.1 } } },
///       "Hidden":   { "clip": "PopIn", "speed": -1,                       // backwards
///                     "behaviours": [{ "$type": "DisableInAnimation", "disableOnEnter": true }] } },
///     "any": { "Hidden": "Hide" } }                                       // from every state
///
/// A transition says "when" (parameters, joined by &&), "at" (the part of the clip that has to be over first:
/// 1 is its end) and "blend" (seconds); a list of them gives alternatives. A trigger stays set until a
/// transition takes it or it is reset. Only a trigger leads from "any" state to that state itself. Several
/// state machines at once stand in "layers": [{ "states": …, "any": … }, …].
///
/// A clip lists the keys [time, value, ease on the way there] of properties, of the object or of a part below
/// it:
///
///   { "scale": [[0, 0], [0.3, 1, "BackOut"]], "Body/Letter.color": [[0, "red"], [0.3, null]],
///     "events": [{ "time": 0.3, "call": "DispatchAnimationEvent", "with": "CampaignStageRevealDone" }] }
///
/// "ease" beside them holds for all keys that name none, "length" for a clip that goes on after its last key.
/// Values add to what the object has by itself, so that a clip serves every object: position, size and
/// rotation are added, scale and alpha multiplied, a colour covers its own as far as it is opaque; active and
/// sprite replace it. null is the object's own value everywhere, and so is what a state's clip does not
/// mention. What others set meanwhile becomes the object's own. Layers add up in the same way. An event calls
/// the nearest component that has the method, from the animator's object up.
class Animator : public Component {
 public:
  /// The one hash of parameter and state names.
  static int Hash(std::string_view name);

  /// Parameters that the controller lacks are skipped silently.
  void SetTrigger(int parameter) { SetParameter(parameter, 1); }
  void ResetTrigger(int parameter) { SetParameter(parameter, 0); }
  void SetBool(int parameter, bool value) { SetParameter(parameter, value); }
  void SetInteger(int parameter, int value) { SetParameter(parameter, value); }
  void SetFloat(int parameter, float value) { SetParameter(parameter, value); }
  bool HasParameter(int parameter, std::optional<ParameterKind> kind = {}) const;
  bool GetBool(int parameter) const { return GetParameter(parameter) != 0; }
  int GetInteger(int parameter) const { return int(GetParameter(parameter)); }
  float GetFloat(int parameter) const { return float(GetParameter(parameter)); }
  void SetTrigger(std::string_view name) { SetTrigger(Hash(name)); }
  void ResetTrigger(std::string_view name) { ResetTrigger(Hash(name)); }
  void SetBool(std::string_view name, bool value) { SetBool(Hash(name), value); }
  void SetInteger(std::string_view name, int value) { SetInteger(Hash(name), value); }
  void SetFloat(std::string_view name, float value) { SetFloat(Hash(name), value); }

  /// Goes to a state at once; one that the layer lacks is a warning.
  void Play(std::string_view state, int layer = 0, float normalisedTime = 0);
  bool HasState(int layer, int state) const;
  int LayerCount() const;
  std::string CurrentState(int layer = 0) const;
  /// 1 at the end of a state that does not loop, and stays there; one that loops counts on.
  float NormalisedTime(int layer = 0) const;
  float speed = 1;
  bool unscaledTime = false;

  /// Start states, default parameters and the object as it was before it was moved: as a pooled one comes
  /// out.
  void ResetToStart();
  void LeaveStates();  ///< the behaviours of the current states hear of their end, and undo what they did
  const std::shared_ptr<AnimatorController>& GetController() const { return m_controller; }
  void SetController(std::shared_ptr<AnimatorController> controller);

  void OnActivated() override;

  static void AdvanceAll();  ///< for the frame
  /// Routines set parameters after that: what they show must not stand there for a frame in its old state.
  static void CatchUpAll();

  BOOST_DESCRIBE_CLASS(Animator, (Component), (speed, unscaledTime), (), (m_controller))

 private:
  struct State;
  std::shared_ptr<State> GetState() const;  ///< none without a controller
  std::optional<size_t> FindParameter(int hash) const;
  void SetParameter(int parameter, double value);
  double GetParameter(int parameter) const;

  std::shared_ptr<AnimatorController> m_controller;
  mutable std::shared_ptr<State> m_state;  // made when it is first needed
  bool m_initialized = false;
  bool m_advances = false;  // whether AdvanceAll knows it
};
