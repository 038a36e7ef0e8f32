/*
 * Asks for a rating in steps, each in a dialog of its own. Populate stores the step, builds the
 * question for it and sets up the stars. The two answers to Suggest open a follow-up through
 * MoveOnTo, and accepting there leads to the store or to the feedback page. The stars are a
 * shorter way: a high rating goes on to the store, a low one reveals more controls in the same
 * dialog.
 */
#include "ui/narrator/NarratorRatingsDialog.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/system/Http.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "save/analytics/AnalyticsHelper.h"
#include "services/ratings/RateCell.h"
#include "services/ratings/RatingsConfig.h"
#include "services/ratings/RatingsManager.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(NarratorRatingsDialog)

using enum NarratorRatingsDialog::RatingsStep;

// An empty link is an expected case and is only noted. Neither outcome is reported back, so the
// callers go on to close the dialog.
static void FollowLink(const std::string& url) {
  if (url.empty())
    Log::Info("Platform does not have an external ratings page");
  else if (!Http::OpenInBrowser(url))
    Log::Warning("Cannot open " + url);
}

void NarratorRatingsDialog::Populate(std::shared_ptr<RatingsConfig> ratingConfig, std::string origin,
                                     RatingsStep step) {
  m_ratingConfig = std::move(ratingConfig);
  m_origin = std::move(origin);
  m_step = step;
  // The step has to be stored by now, since GetDialogOptions picks the question by it.
  NarratorConfirmDialog::Populate(GetDialogOptions());
  Track("ratings_dialog", "impression");
  RequestRating();
}

NarratorConfirmDialog::Options NarratorRatingsDialog::GetDialogOptions() {
  Options question;
  question.cancelButtonVisible = question.closeButtonVisible = question.forceClose = true;
  question.narratorOptions = CommonNarrator::DEFAULT_HAPPY;
  // Sets the three fields that differ in every step. Positive and Negative leave the cancel text
  // empty, so NarratorConfirmDialog::Populate fills in "NotNow".
  const auto ask = [&](const char* messageKey, const char* acceptKey, std::function<void()> onAccept) {
    question.messageText = LocalizationManager::instance().GetText(messageKey);
    question.acceptButtonText = LocalizationManager::instance().GetText(acceptKey);
    question.acceptButtonCallback = std::move(onAccept);
  };

  if (m_step == Suggest) {
    ask("ConfirmMessage_RatingsSuggest", "Accept", [this] { SuggestRateUs(); });
    question.cancelButtonText = LocalizationManager::instance().GetText("ConfirmButton_RatingsNotReally");
    question.cancelButtonCallback = [this] { SuggestFeedback(); };
  } else if (m_step == Positive) {
    ask("ConfirmMessage_RatingsPositive", "ConfirmButton_RateUs", [this] { TriggerRateUsFlow(); });
  } else if (m_step == Negative) {
    ask("ConfirmMessage_RatingsNegative", "ConfirmButton_SendFeedback",
        [this] { TriggerSendFeedbackFlow(); });
  }
  return question;
}

void NarratorRatingsDialog::RequestRating() {
  if (rateCellLayout) {
    RateCellLayout::CellDatas stars;
    // The cells are numbered from 0, so five stars run from 0 to 4.
    for (int i = 0; i < RATE_CELL_COUNT; ++i)
      stars.push_back(std::make_shared<RateCellData>(i, [this](RateCell& cell) { OnRateCellClick(cell); }));
    rateCellLayout->PopulateCells(stars);
    rateCellLayout->SetRating(0);
  }
  const auto hide = [this](const auto&... controls) { (SetActive(controls, false), ...); };
  hide(midMessageText, forumsButton, forumsButtonText, rateOnStoreButton, bottomText);
}

void NarratorRatingsDialog::OnRateCellClick(RateCell& cell) {
  // Without a config there is no threshold to compare with, so the tap is dropped.
  if (!m_ratingConfig || IsClosing()) return;
  rateCellLayout->OnCellClick(cell);
  rateCellLayout->preventRating = true;
  const int rating = rateCellLayout->currentRating();
  Track("clicked_rating", "impression", std::to_string(rating));

  // With a minimum of 4, a rating of 3 reveals the extra controls and a 4 goes to the store.
  if (rating < m_ratingConfig->minimumRatingToAutoTriggerRateUsFlow)
    TryRevealForumsButton();
  else
    StartRoutine(WaitForEndOfFrameAndTriggerRateUsFlow());
}

/// With all that is said to a low rating; a way that leads nowhere stays hidden.
void NarratorRatingsDialog::TryRevealForumsButton() {
  // The config isn't checked here because OnRateCellClick has done so before calling.
  const bool offersSupport = !m_ratingConfig->GetNegativeUrl().empty();
  const bool offersStore = !m_ratingConfig->GetPositiveUrl().empty();
  SetActive(midMessageText, true);
  SetActive(forumsButton, offersSupport);
  SetActive(forumsButtonText, offersSupport);
  SetActive(rateOnStoreButton, offersStore);
  SetActive(bottomText, offersStore);

  // Writing takes the place of the answers to his question.
  if (acceptButton) acceptButton->Owner().Parent()->SetActive(!offersSupport);
  // Same character as in the question, so only its mood changes from happy to neutral.
  if (narratorPanel) narratorPanel->ShowNarrator(CommonNarrator::DEFAULT_NEUTRAL);
}

/// The answer has closed this dialog already.
void NarratorRatingsDialog::MoveOnTo(RatingsStep step) {
  // The follow-up gets this dialog's type name as its origin, so its events are tracked as coming
  // from here and not from the first caller.
  if (auto* next = ViewManager::instance().StackDialog<NarratorRatingsDialog>(/*hideCurrentDialog=*/true))
    next->Populate(m_ratingConfig, GetType().name, step);
}

/// So that the stars are seen to light up before the store comes to the front.
Routine NarratorRatingsDialog::WaitForEndOfFrameAndTriggerRateUsFlow() {
  co_await EndOfFrame();
  // The dialog may have begun to close during the wait; going on would track and open the store
  // all the same.
  if (!IsClosing()) TriggerRateUsFlow();
}

void NarratorRatingsDialog::TriggerRateUsFlow() {
  Track("send_to_store", "clicked");
  // The accept button works without a config too. The link is then empty and FollowLink just logs
  // it.
  FollowLink(m_ratingConfig ? m_ratingConfig->GetPositiveUrl() : "");
  // Set whether or not a page was opened. The feedback flow leaves this mark alone.
  RatingsManager::instance().SetHasRated(true);
  Close(/*skipTween=*/true);
}

void NarratorRatingsDialog::TriggerSendFeedbackFlow() {
  Track("send_to_support", "clicked");
  FollowLink(m_ratingConfig ? m_ratingConfig->GetNegativeUrl() : "");
  Close(/*skipTween=*/true);
}

void NarratorRatingsDialog::OnCloseButtonClick() {
  // Keeps a second tap during closing from tracking the dismissal twice.
  if (IsClosing()) return;
  Track("close_button", "dismissed");
  NarratorConfirmDialog::OnCloseButtonClick();
}

void NarratorRatingsDialog::Track(const std::string& element, const std::string& result,
                                  const std::string& content) const {
  Quorvane::AnalyticsHelper::TrackNavActionEvent(m_origin, GetType().name, element, result, content);
}
