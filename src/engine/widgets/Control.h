#pragma once

#include "engine/core/Geometry.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/widgets/Input.h"
#include "engine/widgets/WidgetEvent.h"

class Image;

/// What the player operates. Components beside it get the same press, release and exit.
class Control : public Component {
 public:
  inline static Event<const Control&> pressedEvent;  ///< a finger went down on one that is interactable

  bool IsInteractable() const;  ///< its own flag, and no group above it says otherwise
  bool IsInteractableSelf() const { return m_interactable; }
  void SetInteractable(bool interactable);
  /// For a control whose image was given another sprite. With none, that one stays while it is pressed.
  void SetPressedSprite(std::shared_ptr<Sprite> sprite);

  void OnPress(const PointerEvent& event) override;
  void OnRelease(const PointerEvent& event) override;
  void OnHoverEnter(const PointerEvent& event) override;
  void OnHoverExit(const PointerEvent& event) override;
  void OnActivated() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(Control, (Component), (), (),
                       (m_interactable, m_image, m_pressedSprite, m_disabledSprite, m_disabledTint, m_sinking,
                        m_sink, m_idleSprite, m_shownSprite, m_sunk))

 protected:
  virtual void ShowState();  ///< pressed controls sink onto their edge, disabled ones go pale

  bool m_interactable = true, m_pressed = false;

 private:
  void SetPressed(bool pressed);
  void ShowSprite(const std::shared_ptr<Sprite>& sprite);
  void Sink(float depth);
  void Tint(const Color& tint);

  Ref<Image> m_image;  ///< which changes its sprite with the state
  std::shared_ptr<Sprite> m_pressedSprite, m_disabledSprite;
  Color m_disabledTint{1, 1, 1, 0.5f};  ///< for the control and all below it
  Ref<SceneObject> m_sinking;           ///< the face that moves down by `m_sink` while pressed
  float m_sink = 0;
  std::shared_ptr<Sprite> m_idleSprite, m_shownSprite;  // described, so that a copy can go back to idle
  float m_sunk = 0;
};
