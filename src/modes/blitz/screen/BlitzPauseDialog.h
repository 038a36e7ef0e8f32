#pragma once

#include "ui/dialogs/BaseDialog.h"

/// Sound, help and the way home, in the middle of a run. The clock does not stop for it.
class BlitzPauseDialog : public BaseDialog {
 public:
  Ref<Label> effectsText, musicText;
  Ref<Image> effectsIcon, musicIcon;

  void Populate() { Refresh(); }

  void OnToggleEffectsClick();
  void OnToggleMusicClick();
  void OnBackToHomeClick();
  void OnGameHelpClick();

  BOOST_DESCRIBE_CLASS(BlitzPauseDialog, (BaseDialog),
                       (effectsText, musicText, effectsIcon, musicIcon, OnToggleEffectsClick,
                        OnToggleMusicClick, OnBackToHomeClick, OnGameHelpClick),
                       (), ())

 private:
  void Refresh();
  void ShowSwitch(const std::string& name, bool isMuted, const Ref<Label>& text,
                  const Ref<Image>& icon) const;
};
