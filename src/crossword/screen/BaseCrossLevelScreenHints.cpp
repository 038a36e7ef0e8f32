// The screen's side of the three hints, and the video that makes them cheaper.

#include "content/audio/AudioManager.h"
#include "content/texts/LocalizationManager.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/ProgressionManager.h"
#include "crossword/screen/BaseCrossLevelScreen.h"
#include "economy/abilities/AbilityManager.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/items/ItemManager.h"
#include "engine/core/Random.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/util/Lists.h"
#include "plate/mechanics/HintAllWordsScreenMechanic.h"
#include "plate/mechanics/HintChooseSlotScreenMechanic.h"
#include "services/ads/RewardVideoManager.h"

/// The ability, and the video that gives it.
static constexpr char HINT_COST_REDUCTION[] = "HintCostReduction";

// --- choosing cells

/// A word whose letters are just appearing is as good as spelled: a hint on it would be wasted.
CrossWords BaseCrossLevelScreen::GetUnspelledWords() const {
  CrossWords words = slotPanel->allCrossWords();
  std::erase_if(words,
                [this](const auto& word) { return IsSpelled(word) || Contains(m_wordsBeingSpelled, word); });
  return words;
}

CrossSlotCell* BaseCrossLevelScreen::GetFirstBlankCell(const CrossWord& word, const Slots& taken) const {
  for (const Ref<CrossSlotCell>& cell : slotPanel->GetCells(word))
    if (cell->IsBlank() && !Contains(taken, cell) && !IsBeingSpelledOver(cell->place())) return cell.get();
  return nullptr;
}

bool BaseCrossLevelScreen::HasUnspelledWords() const {
  return std::ranges::any_of(slotPanel->allCrossWords(),
                             [this](const auto& word) { return GetFirstBlankCell(*word); });
}

std::shared_ptr<CrossWord> BaseCrossLevelScreen::GetHintingWord() {
  CrossWords candidates = GetUnspelledWords();
  std::erase_if(candidates, [this](const auto& word) { return !GetFirstBlankCell(*word); });
  if (!Contains(candidates, m_hintingWord))
    m_hintingWord = candidates.empty() ? nullptr : Random::Pick(candidates);
  return m_hintingWord;
}

auto BaseCrossLevelScreen::GetCandidateCellsToHint(const BaseHintScreenMechanic& hintMechanic) const
    -> Slots {
  const bool takesAll = dynamic_cast<const HintChooseSlotScreenMechanic*>(&hintMechanic);
  if (!takesAll && !dynamic_cast<const HintAllWordsScreenMechanic*>(&hintMechanic)) return {};

  Slots cells;
  for (const auto& word : slotPanel->allCrossWords()) {
    while (CrossSlotCell* cell = GetFirstBlankCell(*word, cells)) {
      cells.push_back(cell);
      if (!takesAll) break;
    }
  }
  return cells;
}

int BaseCrossLevelScreen::CountCellsToHint(const BaseHintScreenMechanic& hintMechanic) const {
  return int(GetCandidateCellsToHint(hintMechanic).size());
}

// --- the three hints

bool BaseCrossLevelScreen::TryHintNextCell(const std::string& pfxTemplateName) {
  Slots cells;
  if (const auto word = m_isTransitioningLevel ? nullptr : GetHintingWord())
    cells.push_back(GetFirstBlankCell(*word));
  return TryShowHints(cells, pfxTemplateName);
}

bool BaseCrossLevelScreen::TryHintCandidateCells(const BaseHintScreenMechanic& hintMechanic,
                                                 const std::string& pfxTemplateName) {
  return TryShowHints(GetCandidateCellsToHint(hintMechanic), pfxTemplateName);
}

bool BaseCrossLevelScreen::TryHintChosenCell(const std::string& pfxTemplateName) {
  if (!lastClickedSlot || !lastClickedSlot->IsBlank()) return false;
  lastClickedSlot->SetConfirmButtonVisible(false);
  return TryShowHints({lastClickedSlot}, pfxTemplateName);
}

// --- showing them

bool BaseCrossLevelScreen::TryShowHints(const Slots& cells, const std::string& pfxTemplateName) {
  for (const Ref<CrossSlotCell>& cell : cells) {
    ShowHint(*cell);
    cell->PlayPFXByTemplateName(pfxTemplateName);
  }
  CheckForHintedWords();
  AudioManager::instance().PlayEffect("Level_Hint");
  return !cells.empty();
}

void BaseCrossLevelScreen::ShowHint(CrossSlotCell& cell) {
  cell.SetHintLetterVisible(true);
  if (!cell.mechanicApplicator()) return;
  AnnounceMechanics({cell});
  TriggerMechanic(cell);
}

void BaseCrossLevelScreen::CheckForHintedWords() {
  CrossWords completed;
  for (const auto& word : GetUnspelledWords()) {
    DidUseHint(word->word);
    if (slotPanel->IsWordHinted(*word)) completed.push_back(word);
  }
  if (completed.empty() && !IsSpellingWords()) RefreshObjective();
  StoreProgress();  // the hint is paid for now, whatever becomes of the words

  for (const auto& word : completed) {
    if (!Contains(m_spelledWords, word->word)) RecordNewSpellWordStatistics(word->word);
    StartLevelRoutine(SpellCrossWordWaitAndResolveLevelState(word, /*checkForAlreadySpelled=*/true));
  }
  RefreshHintButtons();
}

void BaseCrossLevelScreen::DidUseHint(const std::string& hintedWord) {
  if (hintedWord.empty()) return;
  if (!Contains(m_hintedWords, hintedWord)) m_hintedWords.push_back(hintedWord);
  ++m_hintsUsed;
}

// --- cheaper hints

void BaseCrossLevelScreen::RefreshAdContainer() {
  const int64_t secondsLeft = AbilityManager::instance().GetDurationRemaining(HINT_COST_REDUCTION);
  const bool isRunning = secondsLeft >= 1;
  if (adTimer)
    adTimer->SetText(
        isRunning ? LocalizationManager::instance().FormatTime(secondsLeft, /*numSignificantUnits=*/0) : "");
  if (!adButton) return;
  adButton->Owner().SetActive(isRunning || CanTriggerHintCostReductionAd());
  adButton->SetInteractable(!isRunning);
}

bool BaseCrossLevelScreen::CanTriggerHintCostReductionAd() const {
  if (ItemManager::instance().HasItem("Hint") ||
      AbilityManager::instance().IsAbilityApplied(HINT_COST_REDUCTION))
    return false;
  if (!RewardVideoManager::instance().CanDisplayRewardVideo(HINT_COST_REDUCTION)) return false;

  const auto offer = CrossLevelManager::instance().GetHintCostReductionConfig();
  return offer && PrerequisiteHelper::CheckPrerequisites(offer->prereqs) &&
         ProgressionManager::instance().GetDifficulty() >= offer->minDifficulty &&
         m_idleTimer >= offer->minIdleTime && m_misspelledWordsCount >= offer->minMisspelledWords;
}

void BaseCrossLevelScreen::OnAdButtonClick() {
  RewardVideoManager::instance().OfferRewardVideo(
      HINT_COST_REDUCTION,
      LocalizationManager::instance().GetPrefixedText("ConfirmMessage_", "WatchAdForHintCostReduction"));
}
