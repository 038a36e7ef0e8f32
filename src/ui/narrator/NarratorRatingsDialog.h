/*
 * Serves as the opening question and as both follow-ups, told apart by m_step. The store and
 * feedback flows are shared: the question's accept button and the controls revealed after a low
 * rating end in the same two methods.
 */
#pragma once

#include <memory>
#include <string>

#include "ui/narrator/NarratorConfirmDialog.h"

class RateCell;
class RateCellLayout;
struct RatingsConfig;

/// The narrator asks how the player likes the game: who does is sent to the store, who doesn't to the
/// makers.
class NarratorRatingsDialog : public NarratorConfirmDialog {
 public:
  // Suggest asks the opening question, Positive offers the store and Negative offers feedback.
  // None is the value before Populate and has no question of its own.
  enum class RatingsStep { None, Suggest, Positive, Negative };

  static constexpr int RATE_CELL_COUNT = 5;

  Ref<RateCellLayout> rateCellLayout;
  /// These five appear after a low rating.
  Ref<Button> forumsButton, rateOnStoreButton;
  Ref<Label> midMessageText, forumsButtonText, bottomText;

  void Populate(std::shared_ptr<RatingsConfig> ratingConfig, std::string origin, RatingsStep step);
  RatingsStep step() const { return m_step; }

  // Takes the same path as accepting in the Negative step, so it also tracks the event and closes
  // the dialog.
  void OnForumButtonClick() { TriggerSendFeedbackFlow(); }
  void OnBottomTextClick() { TriggerRateUsFlow(); }
  void OnCloseButtonClick() override;

  BOOST_DESCRIBE_CLASS(NarratorRatingsDialog, (NarratorConfirmDialog),
                       (rateCellLayout, forumsButton, rateOnStoreButton, midMessageText, forumsButtonText,
                        bottomText, OnForumButtonClick, OnBottomTextClick),
                       (), ())

 private:
  Options GetDialogOptions();
  void RequestRating();
  void OnRateCellClick(RateCell& cell);
  void TryRevealForumsButton();
  void SuggestRateUs() { MoveOnTo(RatingsStep::Positive); }
  void SuggestFeedback() { MoveOnTo(RatingsStep::Negative); }
  void MoveOnTo(RatingsStep step);
  Routine WaitForEndOfFrameAndTriggerRateUsFlow();
  void TriggerRateUsFlow();
  void TriggerSendFeedbackFlow();
  void Track(const std::string& element, const std::string& result, const std::string& content = "") const;

  // Handed on to the follow-up dialog. It may be null, so it is checked before a link or threshold
  // is read.
  std::shared_ptr<RatingsConfig> m_ratingConfig;
  std::string m_origin;
  RatingsStep m_step = RatingsStep::None;
};
