/*
 * Picks a control's press sound and plays it. A PressSound on the control itself decides; without
 * one, toggles and other controls have a default each.
 */
#include "ui/widgets/PressSound.h"

#include "content/audio/AudioManager.h"
#include "engine/core/Describe.h"
#include "engine/widgets/Toggle.h"

REGISTER_TYPE(PressSound)

static std::string EffectOf(const Control& control) {
  // An empty effect is returned as it is, so PlayFor stays silent instead of falling back to a
  // default.
  if (const auto* own = control.GetComponent<PressSound>()) return own->effect;
  return dynamic_cast<const Toggle*>(&control) ? "UI_ButtonToggle" : "UI_ButtonPress";
}

void PressSound::PlayFor(const Control& control) {
  // Alerts can come before the sounds are loaded.
  if (const std::string effect = EffectOf(control); !effect.empty())
    AudioManager::instance().PlayEffect(effect, /*loop=*/false, /*supressWarning=*/true);
}
