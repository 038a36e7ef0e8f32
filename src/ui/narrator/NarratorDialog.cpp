/*
 * Speaks a line at a time. Populate shows the first message and Queue lines up more; a tap that
 * counts takes the next line or, when none is left, closes the dialog. Every message goes through
 * ShowMessage, then WaitForTap and ShowPrompt, with m_pending holding the current wait. The pause,
 * delay and tween settings of the first options also apply to queued lines.
 */
#include "ui/narrator/NarratorDialog.h"

#include "content/audio/AudioManager.h"
#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/time/TimeScaleManager.h"

REGISTER_TYPE(NarratorDialog)

static constexpr const char* PAUSE_TIME_SCALE = "Pause";

void NarratorDialog::Populate(Options newOptions) {
  options = std::move(newOptions);
  ShowMessage();
}

void NarratorDialog::Queue(std::string message,
                           std::shared_ptr<const NarratorPanel::Options> narratorOptions) {
  m_queue.push_back({std::move(message), std::move(narratorOptions)});
}

void NarratorDialog::OnClick() {
  if (!m_allowClick || IsClosing()) return;
  if (IsEmpty()) {
    // Emptied before the call, so it can't run twice. A line queued from inside the callback comes
    // too late, as the dialog closes right after.
    if (const auto callback = std::exchange(options.onCloseCallback, nullptr)) callback();
    Close(/*skipTween=*/false);
  } else {
    ShowNextMessage();
  }
  AudioManager::instance().PlayEffect("EmojiDisappear");
}

/// A pause that another dialog has asked for stays.
void NarratorDialog::OnDestroyed() {
  BaseDialog::OnDestroyed();
  if (m_pausesGame && TimeScaleManager::exists() &&
      TimeScaleManager::instance().HasTimeScale(PAUSE_TIME_SCALE))
    TimeScaleManager::instance().TryRemoveTimeScale(PAUSE_TIME_SCALE);
}

void NarratorDialog::ShowNextMessage() {
  Line next = std::move(m_queue.front());
  m_queue.pop_front();
  const auto& speaker = options.narratorOptions;
  // Compared before the old speaker is overwritten below. The sides change only if both lines name
  // a speaker and the names differ, so speakers A, B, A flip twice and end where they began.
  options.flipNarrator = speaker && next.speaker && speaker->narratorName != next.speaker->narratorName;
  options.message = std::move(next.message);
  options.narratorOptions = std::move(next.speaker);
  ShowMessage();
}

void NarratorDialog::ShowMessage() {
  // A flip is relative to the current side, which is why the narrator's scale is multiplied by -1
  // rather than set.
  if (options.flipNarrator) m_alignRight = !m_alignRight;
  if (narratorPanel) {
    narratorPanel->ShowNarrator(options.narratorOptions);
    if (options.flipNarrator)
      narratorPanel->Place().SetScale(narratorPanel->Place().Scale() * Vector2{-1, 1});
  }
  if (messageText) messageText->SetText(options.message);
  if (continueText) continueText->SetText("");
  // Queued messages pass here too; m_pausesGame keeps them from adding the pause again.
  if (options.pauseGame && !m_pausesGame)
    m_pausesGame = TimeScaleManager::instance().TryAddTimeScale(PAUSE_TIME_SCALE, 0);

  m_pending.Cancel();  // or the last message's wait would bring this one's prompt too early
  UpdateBubbleScale(options.tween ? 0 : 1);
  if (!options.tween) return WaitForTap();
  m_pending =
      Tween::Value(Owner(), 0, 1, DISPLAY_MESSAGE_DELAY, [this](float scale) { UpdateBubbleScale(scale); });
  m_pending.SetEase(Ease::ExpoOut).OnComplete([this] { WaitForTap(); });
}

void NarratorDialog::UpdateBubbleScale(float scale) {
  // Only the background is mirrored. A negative scale on the container would turn its contents
  // around as well.
  if (messageBackground) messageBackground->placement.SetScale({m_alignRight ? -scale : scale, scale});
  if (messageContainer) messageContainer->placement.SetScale(scale);
}

void NarratorDialog::WaitForTap() {
  m_pending = Tween::Delay(Owner(), options.dismissDelay ? DISMISS_DELAY : 0, [this] { ShowPrompt(); });
}

void NarratorDialog::ShowPrompt() {
  const char* key = Quorvane::PlatformUtil::isMobile() ? "TapToContinue" : "ClickToContinue";
  if (continueText) continueText->SetText(LocalizationManager::instance().GetText(key));
  // Stays true for the messages that follow, so after the first prompt a tap moves on even while a
  // bubble is growing.
  m_allowClick = true;
}
