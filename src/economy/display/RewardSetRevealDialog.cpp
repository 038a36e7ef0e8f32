/*
 * Reveals a set of rewards, first as a chest that plays its animation, then as a list with header
 * and footer. The chest's animation event leads through Flash to ShowResults; if no chest can be
 * placed, ShowResults runs at once. Closing is held back until the results show or a time limit
 * passes. A rewarded video can be watched from here, and its outcome goes to the callback in the
 * options, on this dialog or on a new one if this has gone.
 */
#include "economy/display/RewardSetRevealDialog.h"

#include <utility>

#include "content/animation/AnimationEventMessenger.h"
#include "content/assets/TemplateManager.h"
#include "content/texts/OwnText.h"
#include "economy/Entries.h"
#include "economy/display/RewardWithProgressCell.h"
#include "economy/rewards/RewardHelper.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Tween.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/scene/SceneObjectUtil.h"
#include "foundation/startup/GameManager.h"
#include "services/ads/RewardVideoManager.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(RewardSetRevealDialog)

constexpr float FLASH_TIME = 0.4f;  // seconds

void RewardSetRevealDialog::OnCreate() {
  BaseDialog::OnCreate();
  // The hold in OnFrame is measured from creation, not from Populate.
  m_startTime = Clock::RealTime();
  forceClose = true;
  SetCloseButtonActive(false);
  SetText(headerText, OwnText(*this, "Header"));
  SetText(footerText, OwnText(*this, "Footer"));
}

void RewardSetRevealDialog::Populate(Options newOptions) {
  options = std::move(newOptions);
  SetActive(watchAdButton, options.allowAdWatch && RewardVideoManager::instance().CanDisplayRewardVideo(
                                                       options.bonusRewardVideoName));
  SetText(headerText, options.headerText);
  SetText(footerText, options.continueText);
  SetText(watchAdText, options.watchAdText);
  // Hidden before the chest is tried, because ShowResults may run within this call and turns them
  // on again.
  SetActive(header, false);
  SetActive(footer, false);
  PopulateRewards();
  if (!TryPlaceChest()) ShowResults();
}

void RewardSetRevealDialog::AddRewards(const Rewards& newRewards) {
  if (newRewards.empty()) return;
  // The options keep the full list, and combining happens only for display, so the cells are
  // rebuilt from old and new rewards together.
  Entries::Append(options.appliedRewards, newRewards);
  PopulateRewards();
}

void RewardSetRevealDialog::PopulateRewards() {
  if (rewardCellLayout) rewardCellLayout->PopulateCells(RewardHelper::CombineRewards(options.appliedRewards));
}

bool RewardSetRevealDialog::TryPlaceChest() {
  // Each refusal logs what is missing and returns false, which makes Populate skip straight to the
  // results.
  const auto refuse = [this](const std::string& missing) {
    Log::Warning("Cannot display reward reveal; " + missing + " is not set.", this);
    return false;
  };
  if (options.revealTemplateNameKey.empty()) return refuse("revealTemplateNameKey");
  if (!chestPanel) return refuse("chestPanel");
  const auto chestTemplate = TemplateManager::instance().GetTemplateByKey(options.revealTemplateNameKey);
  if (!chestTemplate) return refuse("the template of " + options.revealTemplateNameKey);

  SceneObject& chest = *SceneObjectUtil::AddChild(chestPanel, chestTemplate);
  // An existing messenger on the template is reused; otherwise one is added to receive the
  // animation's event.
  auto* messenger = chest.GetComponent<AnimationEventMessenger>();
  (messenger ? *messenger : chest.AddComponent<AnimationEventMessenger>())
      .function.Add(*this, &RewardSetRevealDialog::Flash);
  return true;
}

void RewardSetRevealDialog::Flash() {
  // Without a flash image the results follow directly.
  if (!flashImage) return ShowResults();
  SetActive(flashImage, true);
  Tween::Alpha(*flashImage, 1, FLASH_TIME).OnComplete(Bound(*this, [this] { ShowResults(); }));
}

void RewardSetRevealDialog::ShowResults() {
  SetActive(flashImage, false);
  SetActive(chestPanel, false);
  SetActive(rewardCellLayout, true);
  SetActive(header, true);
  SetActive(footer, true);
  // Also reached by a tap on the chest, so skipping the animation frees the close button too.
  AllowClosing();
}

void RewardSetRevealDialog::OnFrame() {
  // A way out if the chest's event never arrives: once the hold is over, the player can close
  // without having seen the results.
  if (forceClose && GameManager::IsReady() && Clock::RealTime() - m_startTime > CLOSE_MAX_HOLD)
    AllowClosing();
}

void RewardSetRevealDialog::AllowClosing() {
  forceClose = false;
  SetCloseButtonActive(true);
}

void RewardSetRevealDialog::OnCloseButtonClick() {
  // The exchange empties the event before calling it, so a second close cannot run it again.
  if (const auto onContinue = std::exchange(options.onContinueEvent, {})) onContinue();
  BaseDialog::OnCloseButtonClick();
}

void RewardSetRevealDialog::OnBackgroundPanelClick() {
  if (chestPanel && chestPanel->IsActive()) return ShowResults();  // the player need not watch it open
  // While an ad is allowed, a tap beside the content does not close the dialog.
  if (!options.allowAdWatch) BaseDialog::OnBackgroundPanelClick();
}

/// The bonus joins what is shown here, so the player has to stay until the video has ended.
void RewardSetRevealDialog::OnWatchAdButtonClick() {
  SetActive(watchAdButton, false);
  SetCloseButtonActive(false);
  // The dialog may be gone when the video ends, so the callback holds a reference it can test and
  // its own copy of the options. A failed video after the dialog has gone needs no answer.
  const auto onCompleted = [dialog = Ref(this), shown = options](const std::string&, bool success) {
    if (dialog)
      dialog->OnAdWatchCompleted(success);
    else if (success)
      RevealAgain(shown);
  };
  // A video that does not start counts as an unsuccessful one, which brings the close button back.
  if (!RewardVideoManager::instance().TryDisplayRewardVideo(options.bonusRewardVideoName, onCompleted))
    OnAdWatchCompleted(false);
}

void RewardSetRevealDialog::OnAdWatchCompleted(bool success) {
  SetCloseButtonActive(true);
  // Called through a copy, so the function stays valid even if it replaces this dialog's options.
  if (const auto onCompleted = options.onAdWatchCompleted) onCompleted(*this, success);
}

/// For a video that came so late that the player had gone on.
void RewardSetRevealDialog::RevealAgain(Options shown) {
  auto* dialog = ViewManager::instance().StackDialog<RewardSetRevealDialog>(/*hideCurrentDialog=*/true);
  if (!dialog) return;
  // The player has already continued from the first dialog, so that event must not run a second
  // time. Disallowing ads hides the button and lets a background tap close.
  shown.onContinueEvent = nullptr;
  shown.allowAdWatch = false;
  dialog->Populate(std::move(shown));
  // Runs after Populate, which replaces the options; rewards added through AddRewards before it
  // would be lost.
  if (const auto onCompleted = dialog->options.onAdWatchCompleted) onCompleted(*dialog, /*success=*/true);
  if (!ViewManager::MayTakeTime()) dialog->Close(/*skipTween=*/true);  // paid, and never seen
}
