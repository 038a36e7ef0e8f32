// The screen's side of the three hints, and the video that makes them cheaper.

#include "content/audio/AudioManager.h"
#include "content/texts/LocalizationManager.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/ProgressionManager.h"
#include "crossword/screen/BaseCrossLevelScreen.h"
#include "crossword/screen/CrossItemButtonPanel.h"
#include "economy/abilities/AbilityManager.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/items/ItemManager.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "plate/mechanics/HintAllWordsScreenMechanic.h"
#include "plate/mechanics/HintChooseSlotScreenMechanic.h"
#include "services/ads/RewardVideoManager.h"

/// The ability, and the video that gives it.
static constexpr char HINT_COST_REDUCTION[] = "HintCostReduction";

// --- choosing cells

auto BaseCrossLevelScreen::GetCandidateCellsToHint(const BaseHintScreenMechanic& hintMechanic) const
    -> CrosswordPlay::Cells {
  // The type of the hint decides: a chosen slot may be any blank cell, while the hint for all
  // words gets only first blanks. Any other hint has no candidates here and so counts 0.
  if (dynamic_cast<const HintChooseSlotScreenMechanic*>(&hintMechanic)) return m_play.GetBlankCells();
  if (dynamic_cast<const HintAllWordsScreenMechanic*>(&hintMechanic)) return m_play.GetFirstBlankCells();
  return {};
}

int BaseCrossLevelScreen::CountCellsToHint(const BaseHintScreenMechanic& hintMechanic) const {
  return int(GetCandidateCellsToHint(hintMechanic).size());
}

bool BaseCrossLevelScreen::HasUnspelledWords() const {
  // Asks for the same cells as the hint for all words, so the two agree on whether there is
  // anything left to fill.
  return !m_play.GetFirstBlankCells().empty();
}

// --- the three hints

bool BaseCrossLevelScreen::TryHintNextCell(const std::string& pfxTemplateName) {
  const auto word = GetHintingWord();
  // No word to hint, or a word without a blank, both end as an empty cell, and the hint is
  // refused.
  const auto cell = word ? m_play.GetFirstBlankCell(*word) : std::nullopt;
  return cell && TryShowHints({*cell}, pfxTemplateName);
}

bool BaseCrossLevelScreen::TryHintCandidateCells(const BaseHintScreenMechanic& hintMechanic,
                                                 const std::string& pfxTemplateName) {
  return TryShowHints(GetCandidateCellsToHint(hintMechanic), pfxTemplateName);
}

bool BaseCrossLevelScreen::TryHintChosenCell(const std::string& pfxTemplateName) {
  // ShowLevel clears the choice, so a slot clicked in the level before can't be hinted in this
  // one.
  if (!lastClickedSlot) return false;
  // Hidden before the attempt, so the button goes away even when the play refuses the hint.
  lastClickedSlot->SetConfirmButtonVisible(false);
  return TryShowHints({lastClickedSlot->place()}, pfxTemplateName);
}

bool BaseCrossLevelScreen::TryShowHints(const CrosswordPlay::Cells& cells,
                                        const std::string& pfxTemplateName) {
  // The play changes first, and its events say what really happened. No events means that no hint
  // was given: no effect, no sound, nothing to settle.
  PlayEvents events = m_play.Hint(cells);
  if (events.empty()) return false;

  // Goes by the events and not by the cells asked for, so that only letters which were in fact
  // hinted get the effect. A hint that completes a word also brings a WordFound, and that word
  // enters the statistics here.
  for (const PlayEvent& event : events) {
    if (event.kind == PlayEvent::Kind::LetterHinted)
      slotPanel->GetCell(event.cell)->PlayPFXByTemplateName(pfxTemplateName);
    if (event.kind == PlayEvent::Kind::WordFound) RecordNewSpellWordStatistics(event.word->word);
  }
  AudioManager::instance().PlayEffect("Level_Hint");
  // Comes last because it takes the events over; the loop above still had to read them.
  Settle(std::move(events));
  return true;
}

void BaseCrossLevelScreen::RefreshHintButtons() const {
  if (itemButtonPanel()) itemButtonPanel()->RefreshCanUseHintButtons();
}

// --- cheaper hints

void BaseCrossLevelScreen::RefreshAdContainer() {
  const int64_t secondsLeft = AbilityManager::instance().GetDurationRemaining(HINT_COST_REDUCTION);
  // Less than a full second counts as run out, so the timer goes blank instead of showing zero.
  const bool isRunning = secondsLeft >= 1;
  if (adTimer)
    adTimer->SetText(
        isRunning ? LocalizationManager::instance().FormatTime(secondsLeft, /*numSignificantUnits=*/0) : "");
  if (!adButton) return;
  // While the reduction runs, the button stays in view but can't be pressed. Otherwise it is seen
  // only when a video may be offered.
  adButton->Owner().SetActive(isRunning || CanTriggerHintCostReductionAd());
  adButton->SetInteractable(!isRunning);
}

bool BaseCrossLevelScreen::CanTriggerHintCostReductionAd() const {
  if (HasTimeLeft()) return false;  // it would cost more than it saves
  if (ItemManager::instance().HasItem("Hint") ||
      AbilityManager::instance().IsAbilityApplied(HINT_COST_REDUCTION))
    return false;
  if (!RewardVideoManager::instance().CanDisplayRewardVideo(HINT_COST_REDUCTION)) return false;

  const auto offer = CrossLevelManager::instance().GetHintCostReductionConfig();
  // All of these must hold together. With a minimum of 20 idle seconds and 3 misspelled words, a
  // player who has been idle for 25 seconds after 2 mistakes gets no offer yet. ShowLevel sets
  // both counts back to zero.
  return offer && PrerequisiteHelper::CheckPrerequisites(offer->prereqs) &&
         ProgressionManager::instance().GetDifficulty() >= offer->minDifficulty &&
         m_idleTimer >= offer->minIdleTime && m_misspelledWordsCount >= offer->minMisspelledWords;
}

void BaseCrossLevelScreen::OnAdButtonClick() {
  RewardVideoManager::instance().OfferRewardVideo(
      HINT_COST_REDUCTION,
      LocalizationManager::instance().GetPrefixedText("ConfirmMessage_", "WatchAdForHintCostReduction"));
}
