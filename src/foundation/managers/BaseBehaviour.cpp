/*
 * Changes parts of a screen that may be missing. Each setter hands its reference to Present, which
 * gives the raw pointer or null, and touches the part only when there is one. A missing part thus
 * costs at most a warning, logged with this behaviour as its context, and the call otherwise does
 * nothing. The setters keep no state of their own, so they can be called in any order and as often
 * as needed.
 */
#include "foundation/managers/BaseBehaviour.h"

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/drawing/Image.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/widgets/ScrollView.h"

REGISTER_TYPE(BaseBehaviour)

std::string BaseBehaviour::GetLocalizationPrefix() const {
  return ClassName(*this) + '_';
}

void BaseBehaviour::SetActive(bool value) {
  Owner().SetActive(value);
}

/// The part itself; null, with a warning that says what could not be done, when it is missing.
template <class T>
static T* Present(const BaseBehaviour& self, const Ref<T>& part, const char* action, const char* name,
                  bool quiet) {
  // The flag silences only the warning; a missing part gives null either way, so callers must
  // still test the result. SetSprite on a null image logs "Cannot set sprite; image is null."
  if (!part && !quiet) Log::Warning(std::string("Cannot set ") + action + "; " + name + " is null.", &self);
  return part.get();
}

void BaseBehaviour::SetActive(const Ref<Component>& component, bool value, bool suppressDebugLog) const {
  // Switches the whole object that holds the component, and so its other components too;
  // SetEnabled touches the component alone. This goes straight to the object, so an override of
  // SetActive(bool) in that component does not run.
  if (auto* present = Present(*this, component, "active", "component", suppressDebugLog))
    present->Owner().SetActive(value);
}

void BaseBehaviour::SetActive(const Ref<SceneObject>& object, bool value, bool suppressDebugLog) const {
  if (auto* present = Present(*this, object, "active", "object", suppressDebugLog)) present->SetActive(value);
}

void BaseBehaviour::SetEnabled(const Ref<Component>& behaviour, bool enabled, bool suppressDebugLog) const {
  if (auto* present = Present(*this, behaviour, "enabled", "behaviour", suppressDebugLog))
    present->SetEnabled(enabled);
}

void BaseBehaviour::SetInteractable(const Ref<Control>& control, bool interactable,
                                    bool suppressDebugLog) const {
  if (auto* present = Present(*this, control, "active", "selectable", suppressDebugLog))
    present->SetInteractable(interactable);
}

void BaseBehaviour::SetVertical(const Ref<ScrollView>& scrollView, bool scrollable,
                                bool suppressDebugLog) const {
  if (auto* present = Present(*this, scrollView, "active", "selectable", suppressDebugLog))
    present->vertical = scrollable;
}

void BaseBehaviour::SetScrollSensitivity(const Ref<ScrollView>& scrollView, float sensitivity,
                                         bool suppressDebugLog) const {
  if (auto* present = Present(*this, scrollView, "active", "selectable", suppressDebugLog))
    present->sensitivity = sensitivity;
}

void BaseBehaviour::SetSprite(const Ref<Image>& image, std::shared_ptr<Sprite> sprite,
                              bool suppressDebugLog) const {
  // Only the image is checked: a null sprite is passed on without a warning. When the image is
  // missing, the sprite is not moved and this call's share in it ends on return.
  if (auto* present = Present(*this, image, "sprite", "image", suppressDebugLog))
    present->SetSprite(std::move(sprite));
}

void BaseBehaviour::SetColor(const Ref<Image>& image, const Color& color, bool suppressDebugLog) const {
  if (auto* present = Present(*this, image, "color", "image", suppressDebugLog)) present->SetColor(color);
}

void BaseBehaviour::SetText(const Ref<Label>& label, std::string text, bool suppressDebugLog) const {
  if (auto* present = Present(*this, label, "text", "tmpText", suppressDebugLog))
    present->SetText(std::move(text));
}

void BaseBehaviour::SetColor(const Ref<Label>& label, const Color& color, bool suppressDebugLog) const {
  if (auto* present = Present(*this, label, "color", "tmpText", suppressDebugLog)) present->SetColor(color);
}
