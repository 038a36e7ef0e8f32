/*
 * Shows whether effects and music are muted and lets the player flip either, leave for the modes
 * page or open the Blitz help. The mute flags live in LocalPrefsManager and not in the dialog: a
 * toggle writes its flag there, and Refresh then reads both back, so text and icon follow what is
 * stored.
 */
#include "modes/blitz/screen/BlitzPauseDialog.h"

#include "content/assets/SpriteManager.h"
#include "content/texts/OwnText.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "foundation/device/LocalPrefsManager.h"
#include "modes/common/ModesPage.h"
#include "ui/dialogs/DialogHelper.h"

REGISTER_TYPE(BlitzPauseDialog)

void BlitzPauseDialog::Refresh() {
  const LocalPrefsManager& prefs = LocalPrefsManager::instance();
  ShowSwitch("Effects", prefs.muteEffects(), effectsText, effectsIcon);
  ShowSwitch("Music", prefs.muteMusic(), musicText, musicIcon);
}

void BlitzPauseDialog::ShowSwitch(const std::string& name, bool isMuted, const Ref<Label>& text,
                                  const Ref<Image>& icon) const {
  // The name picks both text and sprite: with "Music" muted they are "MusicOff" and "MusicMuted",
  // otherwise "MusicOn" and "MusicPlaying".
  if (text) text->SetText(OwnText(*this, name + (isMuted ? "Off" : "On")));
  if (icon) icon->SetSprite(SpriteManager::instance().LoadSprite(name + (isMuted ? "Muted" : "Playing")));
}

void BlitzPauseDialog::OnToggleEffectsClick() {
  LocalPrefsManager& prefs = LocalPrefsManager::instance();
  prefs.SetMuteEffects(!prefs.muteEffects());
  Refresh();
}

void BlitzPauseDialog::OnToggleMusicClick() {
  LocalPrefsManager& prefs = LocalPrefsManager::instance();
  prefs.SetMuteMusic(!prefs.muteMusic());
  Refresh();
}

void BlitzPauseDialog::OnBackToHomeClick() {
  GoToModesPage();
  Close(/*skipTween=*/false);
}

void BlitzPauseDialog::OnGameHelpClick() {
  DialogHelper::DisplayGameHelpDialog("Blitz", /*disablePagination=*/true);
}
