#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

class Animator;
class Label;

/// A letter that a finger can touch. It shows its state and tells of touches; what they mean is up to its
/// owner.
///
/// The model of a view: this class has the fields and hooks, data/templates/kit/play/LetterTile.json the
/// parts, data/animations/LetterTile.json the look of each state, and tests/tools/LetterTileTest.cpp plays
/// it.
class LetterTile : public Component {
 public:
  enum class State { Idle, Selected, Disabled };

  Event<LetterTile&> pressedEvent, enteredEvent;  ///< silent while it is disabled
  Event<> releasedEvent;                          ///< the finger that pressed it, wherever that is now

  const std::string& Letter() const;
  void SetState(State state);

  void OnCreate() override;
  void OnPress(const PointerEvent& event) override;
  void OnHoverEnter(const PointerEvent& event) override;
  void OnRelease(const PointerEvent& event) override;

  BOOST_DESCRIBE_CLASS(LetterTile, (Component), (), (), (m_state, m_letterText, m_animator))

 private:
  State m_state = State::Idle;
  Ref<Label> m_letterText;
  Ref<Animator> m_animator;
};
BOOST_DESCRIBE_ENUM(LetterTile::State, Idle, Selected, Disabled)
