/*
 * Shows category tabs above a list of trophies, and keeps list, highlighting and countdown in step
 * with the selected category. Populate builds the tabs and fills the list at once, while a tap on
 * a tab refills it through a routine, behind a turning image. A refresh event for the selected
 * category redraws the rows in place and puts off their sorting. OnFrame does that sorting when
 * its time comes, restarts a refill that was cut off, and updates timer and tabs at a slower pace.
 */
#include "rewards/trophies/TrophiesDialog.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "engine/widgets/ScrollView.h"
#include "rewards/trophies/TrophyManager.h"
#include "ui/narrator/NarratorRemark.h"
#include "ui/tutorials/TutorialManager.h"

REGISTER_TYPE(TrophiesDialog)

void TrophiesDialog::OnCreate() {
  BaseDialog::OnCreate();
  if (loadingImage) loadingImage->SetActive(false);
  TrophyManager::onTrophyCategoryRefresh.Add(*this, &TrophiesDialog::OnRefreshTrophyCategoryTrophies);
}

void TrophiesDialog::Populate(const std::string&, const std::vector<std::string>& categories) {
  SetDefaultTitleText();
  if (categories.empty()) return Log::Warning("Cannot populate TrophiesDialog; categories is not set", this);
  if (!trophyCategoryCellLayout || !TrophyManager::instance().GetConfig()) return;

  // The tabs come first because they settle the selected category, which the rows, the
  // highlighting and the timer all read.
  PopulateTabs(categories);
  if (trophyCellLayout) trophyCellLayout->PopulateCells(GetTrophyCellData());
  ToggleCategoryButtons();
  RefreshCategoryTimer();
  TutorialManager::instance().TryActivateTutorial("Trophies");
}

void TrophiesDialog::OnFrame() {
  if (!trophyCategoryCellLayout) return;
  // The flag is cleared only at the end of the refill routine, so one that was stopped halfway
  // starts again here.
  if (m_isRefillDue && !m_waitForCellLayoutPopulateRoutine.IsRunning()) Refill();
  SortInPeace();

  if (!m_pace.IsDue()) return;
  RefreshCategoryTimer();
  trophyCategoryCellLayout->RefreshCells();
}

// --- tabs

void TrophiesDialog::PopulateTabs(const std::vector<std::string>& categories) {
  const auto& trophies = TrophyManager::instance();
  TrophyCategoryCellLayout::CellDatas tabs;
  for (const std::string& name : categories) {
    if (name.empty() || !trophies.IsCategoryEnabled(name)) continue;
    const auto& tab = tabs.emplace_back(std::make_shared<TrophyCategoryCellData>());
    tab->trophyCategoryConfig = trophies.GetTrophyCategoryConfig(name);
    tab->onClick = [this](Category category) { OnTrophyCategoryCellClick(std::move(category)); };
    // The first enabled category becomes the selection, unless an earlier call or a tap has
    // already made one.
    if (!m_selectedTrophyCategory) m_selectedTrophyCategory = tab->trophyCategoryConfig;
  }
  trophyCategoryCellLayout->PopulateCells(tabs);
}

void TrophiesDialog::OnTrophyCategoryCellClick(Category newTrophyCategoryConfig) {
  if (!newTrophyCategoryConfig)
    return Log::Warning("Cannot switch categories; newTrophyCategoryConfig is not set", this);
  m_selectedTrophyCategory = std::move(newTrophyCategoryConfig);
  ToggleCategoryButtons();
  Refill();
  RefreshCategoryTimer();
}

void TrophiesDialog::ToggleCategoryButtons() {
  if (!trophyCategoryCellLayout)
    return Log::Warning("Cannot populate categories; trophyCategoryCellLayout is not set", this);
  // This compares pointers, not names, so the selection has to be the same config object that the
  // tab holds.
  for (const Ref<TrophyCategoryCell>& tab : trophyCategoryCellLayout->GetCells())
    if (tab) tab->SetAsSelected(tab->data->trophyCategoryConfig == m_selectedTrophyCategory);
}

/// Lasting trophies have no countdown.
void TrophiesDialog::RefreshCategoryTimer() {
  if (!timerText) return;
  const auto& trophies = TrophyManager::instance();
  const std::string category = m_selectedTrophyCategory ? m_selectedTrophyCategory->category : "";
  const bool turns = TrophyCategoryName::HasResetRule(category) && trophies.IsCategoryEnabled(category);
  // -1 stands for no countdown and hides the panel, whereas 0 is still shown.
  const int64_t seconds = turns ? trophies.GetTimeUntilCategoryReset(category) : -1;

  (timerPanel ? *timerPanel : timerText->Owner()).SetActive(seconds >= 0);
  if (seconds >= 0) timerText->SetText(LocalizationManager::instance().FormatTime(seconds));
}

// --- the list

TrophyCellLayout::CellDatas TrophiesDialog::GetTrophyCellData() const {
  if (!m_selectedTrophyCategory) return {};
  TrophyCellLayout::CellDatas rows;
  for (const auto& model : TrophyManager::instance().ListOf(m_selectedTrophyCategory->category))
    rows.push_back(std::make_shared<TrophyCellData>(model->name));
  return rows;
}

void TrophiesDialog::Refill() {
  if (!trophyCellLayout) return;
  m_isRefillDue = true;
  trophyCellLayout->SetActive(false);
  if (loadingImage) loadingImage->SetActive(true);
  if (!m_loadingImageRotationRoutine.IsRunning())
    m_loadingImageRotationRoutine = StartRoutine(RotateLoadingImage());
  // A second tap during a refill drops the one under way, so that two routines never fill the same
  // list.
  m_waitForCellLayoutPopulateRoutine.Stop();
  m_waitForCellLayoutPopulateRoutine = StartRoutine(WaitForCellLayout());
}

Routine TrophiesDialog::WaitForCellLayout() {
  co_await Seconds(MINIMUM_POPULATION_WAIT_TIME);
  // The rows are gathered after the wait, so they follow the category selected at that moment.
  co_await trophyCellLayout->PopulateCellsRoutine(GetTrophyCellData());
  m_isRefillDue = false;
  if (loadingImage) loadingImage->SetActive(false);
  trophyCellLayout->SetActive(true);
  if (scrollView) scrollView->SetNormalisedPosition({0, 1});
}

Routine TrophiesDialog::RotateLoadingImage() {
  // This goes on for as long as the image is set, even while it is hidden, which is why Refill
  // starts it only when it isn't running.
  while (loadingImage) {
    loadingImage->placement.SetRotation(loadingImage->placement.Rotation() + LOADING_IMAGE_ROTATION_SPEED);
    co_await Seconds(LOADING_IMAGE_STEP_TIME);
  }
}

/// A row that moved between two claims would put another button under the finger.
void TrophiesDialog::SortInPeace() {
  if (!m_sortTime || Clock::GameTime() < *m_sortTime) return;
  m_sortTime.reset();
  // The layout needs no check here, because m_sortTime is set only after a refresh has found the
  // layout present.
  trophyCellLayout->SortCells();
}

/// The rows are drawn again, too: a claim moves the bars of those that count trophies, and a new day all.
void TrophiesDialog::OnRefreshTrophyCategoryTrophies(const std::string& categoryName) {
  if (!trophyCellLayout || !m_selectedTrophyCategory || m_selectedTrophyCategory->category != categoryName)
    return;
  if (remark) remark->Leave();
  trophyCellLayout->RefreshCells();
  // Each refresh overwrites the time, so claims at 10 and 12 seconds lead to a single sort at 16.
  m_sortTime = Clock::GameTime() + SORT_DELAY;
}
