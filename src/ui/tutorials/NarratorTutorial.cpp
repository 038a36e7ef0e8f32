/*
 * Plays a series of narrator messages in one dialog. The first opens it and the others are queued
 * at once, each with its speaker. From there two ways lead out: OnHeardOut goes on to the
 * overridable OnNarratorDialogClose, while a dialog closed early destroys the tutorial unfinished.
 */
#include "ui/tutorials/NarratorTutorial.h"

#include <algorithm>

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/narrator/NarratorDialog.h"
#include "ui/tutorials/TutorialsConfig.h"

REGISTER_TYPE(NarratorTutorial)

Routine NarratorTutorial::Initialize() {
  co_await WaitForItsTurn();
  DisplayNarratorDialog();
}

bool NarratorTutorial::IsInescapable() const {
  return initialized() && m_narratorDialog;
}

bool NarratorTutorial::IsNarratorFinished() const {
  return m_narratorDialog && m_narratorDialog->IsEmpty();
}

void NarratorTutorial::OnNarratorDialogClose() {
  OnFinished(/*track=*/true);
}

void NarratorTutorial::DisplayNarratorDialog(
    const std::string& localizationKey,
    const OrderedMap<std::string, std::string>& localizationReplacements) {
  const auto& speakers = config()->narratorOptions;
  // Without steps no dialog opens and the tutorial stays active, so something else has to end it;
  // RemarkTutorial relies on this.
  if (config()->narratorSteps < 1) return;
  if (speakers.empty())
    return Log::Warning("Cannot display narrator dialog; narrator options are null or empty.", this);

  const std::string stem = localizationKey.empty() ? config()->name : localizationKey;
  const auto message = [&](int number) {
    return LocalizationManager::instance().GetPrefixedText(
        "TutorialMessage_", stem + "_" + std::to_string(number), localizationReplacements);
  };
  m_narratorDialog =
      DialogHelper::DisplayNarratorDialog({.message = message(1),
                                           .narratorOptions = speakers.front(),
                                           .onCloseCallback = Bound(*this, [this] { OnHeardOut(); })},
                                          /*hideCurrentDialog=*/false);
  if (!m_narratorDialog) return;
  BaseDialog::OnDialogClosed.Add(*this, &NarratorTutorial::OnDialogClosedEarly);

  // Message 1 is already on show. Speakers go by message number until they run out: with 2
  // speakers and 4 steps, the first says message 1 and the second says 2, 3 and 4.
  for (int number = 2; number <= config()->narratorSteps; ++number)
    m_narratorDialog->Queue(message(number), speakers[std::min<size_t>(number, speakers.size()) - 1]);
}

void NarratorTutorial::OnHeardOut() {
  // Unsubscribed first, so that a later close event of this dialog cannot destroy a tutorial that
  // lives on after it, as a pointer-guided one does.
  BaseDialog::OnDialogClosed.Remove(*this, &NarratorTutorial::OnDialogClosedEarly);
  OnNarratorDialogClose();
}

/// A level that loads closes every dialog. The last tap will then never come, and some modes wait for it.
void NarratorTutorial::OnDialogClosedEarly(BaseDialog& dialog) {
  // The event reports other dialogs too, hence the comparison.
  if (&dialog == m_narratorDialog.get()) Destroy();
}
