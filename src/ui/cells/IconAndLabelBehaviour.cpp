/*
 * Reads and writes an icon and a label that may both be absent: the getters then give a null
 * sprite, an empty text or a default value. OnCreate ties the pulse to the icon's object, and
 * TweenIcon starts it when tweenIcon allows.
 */
#include "ui/cells/IconAndLabelBehaviour.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"

REGISTER_TYPE(IconAndLabelBehaviour)

void IconAndLabelBehaviour::OnCreate() {
  if (icon) m_pulse = Pulse(icon->Owner());
}

void IconAndLabelBehaviour::Populate(std::shared_ptr<Sprite> iconSprite, std::string labelText) {
  SetIconSprite(std::move(iconSprite));
  SetLabelText(std::move(labelText));
}

void IconAndLabelBehaviour::TweenIcon() {
  // Scale, time and easing are read at each start, so a change to them counts from the next pulse.
  if (tweenIcon) m_pulse.Start(iconTweenScale, iconTweenTime, iconTweenType);
}

std::shared_ptr<Sprite> IconAndLabelBehaviour::iconSprite() const {
  return icon ? icon->GetSprite() : nullptr;
}

std::string IconAndLabelBehaviour::labelText() const {
  return label ? label->GetText() : "";
}

Color IconAndLabelBehaviour::labelColor() const {
  return label ? label->GetColor() : Color();
}

Vector2 IconAndLabelBehaviour::iconScale() const {
  return icon ? icon->Place().Scale() : Vector2();
}

void IconAndLabelBehaviour::SetIconScale(Vector2 scale) {
  if (icon) icon->Place().SetScale(scale);
}
