#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "foundation/time/Pace.h"
#include "rewards/trophies/TrophyCategoryCell.h"
#include "rewards/trophies/TrophyCell.h"
#include "ui/dialogs/BaseDialog.h"

class NarratorRemark;

/// A tab for each category, above the trophies of the selected one. DialogHelper opens it.
class TrophiesDialog : public BaseDialog {
 public:
  using Category = std::shared_ptr<TrophyCategoryConfig>;

  static constexpr float UPDATE_INTERVAL = 1;  ///< seconds, like the next three
  static constexpr float SORT_DELAY = 4;       ///< after the last claim: the next one is looked for
  static constexpr float MINIMUM_POPULATION_WAIT_TIME = 0.1f;
  static constexpr float LOADING_IMAGE_STEP_TIME = 0.03f;
  static constexpr float LOADING_IMAGE_ROTATION_SPEED = -25;  ///< degrees a step

  Ref<TrophyCategoryCellLayout> trophyCategoryCellLayout;
  Ref<TrophyCellLayout> trophyCellLayout;
  Ref<ScrollView> scrollView;
  Ref<Label> timerText;
  Ref<SceneObject> timerPanel;  ///< around it, if any
  Ref<SceneObject> loadingImage;
  Ref<NarratorRemark> remark;  ///< for the first visit

  const Category& selectedTrophyCategory() const { return m_selectedTrophyCategory; }

  void Populate(const std::string& origin, const std::vector<std::string>& categories);
  void OnTrophyCategoryCellClick(Category newTrophyCategoryConfig);

  void OnCreate() override;
  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(TrophiesDialog, (BaseDialog),
                       (trophyCategoryCellLayout, trophyCellLayout, scrollView, timerText, timerPanel,
                        loadingImage, remark),
                       (), ())

 private:
  void PopulateTabs(const std::vector<std::string>& categories);
  void ToggleCategoryButtons();
  TrophyCellLayout::CellDatas GetTrophyCellData() const;
  void RefreshCategoryTimer();
  void Refill();
  Routine WaitForCellLayout();
  Routine RotateLoadingImage();
  void SortInPeace();
  void OnRefreshTrophyCategoryTrophies(const std::string& categoryName);

  Category m_selectedTrophyCategory;
  Pace m_pace{UPDATE_INTERVAL};
  std::optional<double> m_sortTime;  ///< game time at which the rows move to their new places
  bool m_isRefillDue = false;        ///< outlasts the routine, which stops when another dialog hides this one
  RoutineHandle m_waitForCellLayoutPopulateRoutine, m_loadingImageRotationRoutine;
};
