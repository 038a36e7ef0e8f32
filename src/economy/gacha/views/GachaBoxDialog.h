/*
 * Declares the dialog that shows one box as a list of item cells, with a separate cell and
 * progress bar for its completion and buttons for pulling or viewing an ad. Populate hands it the
 * box, which it keeps by shared pointer. A single pace, set to one second, serves both the regular
 * refreshes and the forced ones.
 */
#pragma once

#include <memory>
#include <string>

#include "economy/gacha/views/GachaBoxItemCell.h"
#include "foundation/time/Pace.h"
#include "ui/cells/BaseCellLayoutDialog.h"

class ProgressBarBehaviour;

/// What is in a box and what has been drawn from it, with the buttons to draw more.
class GachaBoxDialog
    : public BaseCellLayoutDialog<GachaBoxItemCellLayout, GachaBoxItemCell, GachaBoxItemCellData> {
 public:
  static constexpr float UPDATE_INTERVAL = 1;  ///< seconds between two refreshes

  Ref<Button> pullAmountButton;
  Ref<Label> pullAmountLabel;
  Ref<GachaBoxItemCell> completionGachaBoxItemCell;
  Ref<ProgressBarBehaviour> completionProgressBar;
  Ref<SceneObject> buttonPanel;
  Ref<Button> pullButton;
  Ref<Image> pullCostIcon;
  Ref<Label> pullCostLabel;
  Ref<Button> viewAdButton;
  Ref<Label> viewAdLabel;

  void Populate(std::shared_ptr<GachaBoxConfig> gachaBoxConfig, const std::string& origin);
  void Refresh();
  // Does not refresh on the spot; it leaves the request with the pace.
  void ForceRefreshOnNextUpdate() { m_pace.ForceNext(); }

  void OnStart() override;
  void OnFrame() override;
  void OnChangePullAmountClick();
  void OnPullClick();
  void OnViewAdClick();

  // Reflection sees the widgets and click handlers, but not the box, the pull count or the pace. A
  // listed member that is renamed must be renamed here too.
  BOOST_DESCRIBE_CLASS(GachaBoxDialog, (BaseCellLayoutDialog),
                       (pullAmountButton, pullAmountLabel, completionGachaBoxItemCell, completionProgressBar,
                        buttonPanel, pullButton, pullCostIcon, pullCostLabel, viewAdButton, viewAdLabel,
                        OnChangePullAmountClick, OnPullClick, OnViewAdClick),
                       (), ())

 private:
  void RefreshHeader();
  void RefreshCompletionPanel();
  void RefreshPullButton();
  void RefreshViewAdButton();

  std::shared_ptr<GachaBoxConfig> m_box;
  int m_pullCount = 0;  ///< that the pull button makes
  Pace m_pace{UPDATE_INTERVAL};
};
