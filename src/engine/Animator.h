#pragma once

#include <string>
#include <vector>

#include "engine/Asset.h"
#include "engine/Component.h"

class AnimatorController;
class AnimationClip;

/// Told of the states of an animator; listed on the controller's states, with fields of its own.
class StateBehaviour {
 public:
  virtual ~StateBehaviour() = default;
  virtual void OnEnter(class Animator& animator) {}
  virtual void OnExit(class Animator& animator) {}

  BOOST_DESCRIBE_CLASS(StateBehaviour, (), (), (), ())
};

/// Moves an object and its parts through named states, as its controller (a JSON file in data/animations) says.
/// Parameters set in the frame in which the object is made or activated count.
class Animator : public Component {
 public:
  /// The one hash of parameter and state names.
  static int Hash(std::string_view name);

  /// Parameters that the controller lacks are skipped silently.
  void SetTrigger(int parameter);
  void ResetTrigger(int parameter);
  void SetBool(int parameter, bool value);
  void SetInteger(int parameter, int value);
  void SetFloat(int parameter, float value);
  bool HasParameter(int parameter) const;
  bool GetBool(int parameter) const;
  int GetInteger(int parameter) const;
  float GetFloat(int parameter) const;
  void SetTrigger(std::string_view name) { SetTrigger(Hash(name)); }
  void SetBool(std::string_view name, bool value) { SetBool(Hash(name), value); }

  void Play(std::string_view state, int layer = 0, float normalisedTime = 0);
  bool HasState(int layer, int state) const;
  int LayerCount() const;
  std::string CurrentState(int layer = 0) const;
  float NormalisedTime(int layer = 0) const;   ///< 1 at the end of a state that does not loop, and stays there
  float speed = 1;
  bool unscaledTime = false;

  bool IsInitialized() const;                  ///< from its first activation on
  void ResetToStart();                         ///< start states and default parameters: as a pooled object comes out
  const std::shared_ptr<AnimatorController>& GetController() const { return m_controller; }
  void SetController(std::shared_ptr<AnimatorController> controller);

  void OnActivated() override;

  BOOST_DESCRIBE_CLASS(Animator, (Component), (speed, unscaledTime), (), (m_controller))

 private:
  std::shared_ptr<AnimatorController> m_controller;
  struct State;
  std::shared_ptr<State> m_state;
};
