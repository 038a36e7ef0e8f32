#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"

class Control;
class Image;
class Label;
class ScrollView;
class Sprite;
struct Color;

/// Base of the game's screens, dialogs, panels and cells.
class BaseBehaviour : public Component {
 public:
  /// What the keys of its texts begin with: the class's name and "_".
  virtual std::string GetLocalizationPrefix() const;
  /// Shows or hides its own object.
  virtual void SetActive(bool value);

  /// These change a part that a template may have left out: then they only log a warning, or nothing.
  /// A class that overrides SetActive(bool) gets the other one back with `using BaseBehaviour::SetActive;`.
  void SetActive(const Ref<Component>& component, bool value, bool suppressDebugLog = false) const;
  void SetActive(const Ref<SceneObject>& object, bool value, bool suppressDebugLog = false) const;
  void SetEnabled(const Ref<Component>& behaviour, bool enabled, bool suppressDebugLog = false) const;
  void SetInteractable(const Ref<Control>& control, bool interactable, bool suppressDebugLog = false) const;
  void SetVertical(const Ref<ScrollView>& scrollView, bool scrollable, bool suppressDebugLog = false) const;
  void SetScrollSensitivity(const Ref<ScrollView>& scrollView, float sensitivity,
                            bool suppressDebugLog = false) const;
  void SetSprite(const Ref<Image>& image, std::shared_ptr<Sprite> sprite,
                 bool suppressDebugLog = false) const;
  void SetColor(const Ref<Image>& image, const Color& color, bool suppressDebugLog = false) const;
  void SetText(const Ref<Label>& label, std::string text, bool suppressDebugLog = false) const;
  void SetColor(const Ref<Label>& label, const Color& color, bool suppressDebugLog = false) const;

  BOOST_DESCRIBE_CLASS(BaseBehaviour, (Component), (), (), ())
};
