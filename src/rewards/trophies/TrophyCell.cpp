/*
 * Draws one trophy as a row and handles the taps on it. Populate looks up the config by name, and
 * Refresh redraws the row from a new copy of the trophy's state, as it does again when the manager
 * reports a change to that trophy. Refresh also works out the rank by which CompareTo orders the
 * rows. Collecting goes through the manager, and rewards fly only if some were applied.
 */
#include "rewards/trophies/TrophyCell.h"

#include <fmt/format.h>

#include <algorithm>

#include "content/audio/AudioManager.h"
#include "economy/display/RewardCell.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/text/StringUtil.h"
#include "rewards/RewardFlights.h"
#include "rewards/trophies/TrophyManager.h"
#include "ui/widgets/ProgressBarBehaviour.h"

REGISTER_TYPE(TrophyCell)
REGISTER_TYPE(TrophyCellLayout)

static constexpr bool OPTIONAL = true;  // a template may leave the part out

/// With large numbers written as in the description: "820/3,000".
static std::string FormatProgress(const ProgressBarBehaviour& bar) {
  using Quorvane::StringUtil::FormatInt;
  // The casts drop fractions, so 2.9 of 3 reads 2/3 and not 3/3.
  return FormatInt(int64_t(bar.currentValue())) + '/' + FormatInt(int64_t(bar.maxValue()));
}

void TrophyCell::OnCreate() {
  if (progressBar) progressBar->textFormatter = FormatProgress;
  TrophyManager::onTrophyRefresh.Add(*this, &TrophyCell::OnTrophyRefresh);
}

void TrophyCell::OnTrophyRefresh(const std::string& name) {
  // The event reaches the other rows as well, so each has to pick out its own name.
  if (name == GetId()) Refresh();
}

void TrophyCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  m_trophyConfig = data ? TrophyManager::instance().GetTrophyConfig(data->trophyName) : nullptr;
  Refresh();
}

int TrophyCell::CompareTo(const TrophyCell& other) const {
  // A row without a config has no rank and ties with whatever it is compared to.
  if (!m_rank || !other.m_rank) return 0;
  const auto order = *m_rank <=> *other.m_rank;
  // Greater gives 1 - 0 = 1, less gives 0 - 1 = -1, and equal gives 0.
  return (order > 0) - (order < 0);
}

/// One that is not active shows as if it had just begun.
TrophyModel TrophyCell::GetState() const {
  if (!m_trophyConfig) return {};
  const auto model =
      TrophyManager::instance().GetActiveTrophy(m_trophyConfig->category, m_trophyConfig->name);
  return model ? *model : TrophyModel();
}

// --- drawing

void TrophyCell::Refresh() {
  const TrophyModel state = GetState();
  // Cleared first, so that a row that has lost its config doesn't keep its old rank through the
  // early return below.
  m_rank.reset();
  // This can run before the config check because RefreshButtons copes with a missing config; the
  // steps after the check use it directly.
  RefreshButtons(state);
  if (!m_trophyConfig) return SetText(trophyTier, "-1 / -1", OPTIONAL);

  m_rank.emplace(*m_trophyConfig);
  RefreshTitleAndDescription(state.achievedTier);
  RefreshIcon(state);
  RefreshProgressBar(state.achievedTier);
  if (rewardCellLayout) rewardCellLayout->PopulateCells(m_trophyConfig->GetRewards(state.achievedTier));
  // The text counts claimed tiers, whereas title, rewards and bar follow the achieved one.
  SetText(trophyTier, fmt::format("{} / {}", state.claimedTier, m_trophyConfig->GetMaxTier()), OPTIONAL);
}

void TrophyCell::RefreshTitleAndDescription(int tier) {
  SetText(trophyName, m_trophyConfig->LocalizeName(tier), OPTIONAL);
  SetText(trophyDesc, m_trophyConfig->LocalizeDescription(tier), OPTIONAL);
}

void TrophyCell::RefreshIcon(const TrophyModel& state) {
  const auto icon = TrophyManager::instance().GetTrophyIcon(m_trophyConfig->name);
  SetActive(trophyIcon, bool(icon), OPTIONAL);
  SetSprite(trophyIcon, icon, OPTIONAL);
  SetColor(trophyIcon, state.IsInProgress() ? inProgressIconColorOverlay : Color{1, 1, 1, 1}, OPTIONAL);

  // With no medals the upper bound below would be -1, under the lower bound of 0, which std::clamp
  // doesn't allow.
  if (medals.empty()) return;
  // Medals are listed from the highest tier down. With 5 tiers and 3 medals, a clamped tier of 4
  // leaves 1 and takes medals[1]; a clamped tier of 1 leaves 4, which is held to medals[2].
  const int tiersToCome = m_trophyConfig->GetMaxTier() - m_trophyConfig->ClampTier(state.achievedTier);
  SetSprite(medalImage, medals[std::clamp(tiersToCome, 0, int(medals.size()) - 1)], OPTIONAL);
}

void TrophyCell::RefreshButtons(const TrophyModel& state) {
  SetActive(collectButton, state.CanBeClaimed(), OPTIONAL);
  SetActive(navigateButton, state.IsInProgress(), OPTIONAL);
  SetInteractable(navigateButton, m_trophyConfig && m_trophyConfig->navigator, OPTIONAL);
  SetActive(completedCheckmark, state.IsClaimed(), OPTIONAL);
  if (!animator) return;
  animator->SetBool("Ready", state.CanBeClaimed());
  animator->SetBool("Complete", state.IsClaimed());
}

void TrophyCell::RefreshProgressBar(int tier) {
  if (!progressBar) return;
  const auto objective = m_trophyConfig->GetObjective(tier);
  SetActive(progressBar, bool(objective));
  // A tier without an objective has its bar hidden above, and there are no amounts to read.
  if (!objective) return;
  progressBar->SetMaxValue(float(objective->GetRequiredAmount()));
  progressBar->SetCurrentValue(float(objective->GetCurrentAmount()));
}

// --- taps

void TrophyCell::OnCollectClick() {
  // The state is read anew at the tap, so it doesn't depend on what the button showed when the row
  // was last drawn.
  if (!GetState().CanBeClaimed()) return;
  AudioManager::instance().PlayEffect("Collect_Trophy");
  const Rewards applied =
      TrophyManager::instance().ClaimTrophyRewards(m_trophyConfig->category, m_trophyConfig->name);
  // The sound has been started by now, but an empty result brings neither the animation nor the
  // flight.
  if (applied.empty()) return;

  if (animator) animator->SetTrigger("Collect");
  RewardFlights::Launch(applied, rewardCellLayout ? rewardCellLayout->Owner() : Owner());
}

void TrophyCell::OnNavigateButtonClick() {
  if (m_trophyConfig && m_trophyConfig->navigator) m_trophyConfig->navigator->Navigate();
}
