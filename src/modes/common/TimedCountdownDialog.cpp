#include "modes/common/TimedCountdownDialog.h"

#include "content/audio/AudioManager.h"
#include "content/texts/OwnText.h"
#include "engine/core/Describe.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/BaseTutorial.h"
#include "ui/tutorials/TutorialManager.h"

REGISTER_TYPE(TimedCountdownDialog)

static constexpr int COUNT_IN_SECONDS = 3;

/// The first number is to be seen, and what waits below the countdown would come back during the run.
static bool IsWayClear() {
  const ViewManager& views = ViewManager::instance();
  return !views.loadingScreen() && !views.activeDialog();
}

Routine TimedCountdownDialog::CountIn(std::string tutorialName) {
  co_await Until(IsWayClear);
  const Ref<BaseTutorial> tutorial = TutorialManager::instance().TryActivateTutorial(tutorialName);
  co_await Until([tutorial] { return !tutorial && IsWayClear(); });
  co_await CountFrom(COUNT_IN_SECONDS);
}

Routine TimedCountdownDialog::CountFrom(int seconds) {
  const Ref<TimedCountdownDialog> dialog =
      ViewManager::instance().StackDialog<TimedCountdownDialog>(/*hideCurrentDialog=*/true);
  if (!dialog) co_return;

  dialog->Populate(seconds);
  co_await Until([dialog] { return !dialog || !dialog->isCountingDown(); });
}

void TimedCountdownDialog::Populate(int seconds) {
  m_secondsRemaining = seconds;
  if (seconds < 0 || !counterText) return;
  m_isCountingDown = true;
  StartRoutine(Countdown());
}

/// A dialog that has hidden this one has stopped its count as well.
void TimedCountdownDialog::OnActivated() {
  BaseDialog::OnActivated();
  if (m_isCountingDown) StartRoutine(Countdown());
}

Routine TimedCountdownDialog::Countdown() {
  for (; m_secondsRemaining > 0; --m_secondsRemaining)
    co_await ShowBeat(std::to_string(m_secondsRemaining), "Countdown_Beat");
  co_await ShowBeat(OwnText(*this, "Go"), "Countdown_Go");

  m_isCountingDown = false;
  Close(/*skipTween=*/false);
}

/// One that an alert has covered comes again, when the player has answered.
Routine TimedCountdownDialog::ShowBeat(std::string text, const char* sound) {
  const auto isInSight = [this] { return ViewManager::instance().IsActiveDialog(*this); };
  do {
    co_await Until(isInSight);
    counterText->SetText(text);
    if (animator) animator->SetTrigger("Beat");
    AudioManager::instance().PlayEffect(sound);
    co_await Seconds(1);
  } while (!isInSight());
}
