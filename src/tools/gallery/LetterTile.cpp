/*
 * Turns pointer hooks into events that carry the tile, and mirrors its state in two animator
 * flags, both off when idle.
 */
#include "tools/gallery/LetterTile.h"

#include "engine/core/Describe.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"

REGISTER_TYPE(LetterTile)

const std::string& LetterTile::Letter() const {
  return m_letterText->GetText();
}

void LetterTile::SetState(State state) {
  m_state = state;
  m_animator->SetBool("Selected", state == State::Selected);
  m_animator->SetBool("Disabled", state == State::Disabled);
}

void LetterTile::OnCreate() {
  SetState(m_state);
}

void LetterTile::OnPress(const PointerEvent& event) {
  if (m_state != State::Disabled) pressedEvent(*this);
}

void LetterTile::OnHoverEnter(const PointerEvent& event) {
  if (m_state != State::Disabled) enteredEvent(*this);
}

void LetterTile::OnRelease(const PointerEvent& event) {
  // Sent in any state, so a swipe still ends if its tile has been disabled since the press.
  releasedEvent();
}
