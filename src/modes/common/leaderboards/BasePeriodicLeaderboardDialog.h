/*
 * Shows one board at a time, and changes boards by populating itself again. Populate stores the
 * tab and origin, restyles the tab buttons, clears the old cells, hands the board's name and
 * limits to the base and then fills the player panel. PostRefreshLeaderboards fills that panel
 * once more, and RefreshEveryInterval updates the time left or moves on to the next round's board.
 * All of them go by m_isAllTime, which is why Populate sets it first.
 */
#pragma once

#include "content/texts/LocalizationManager.h"
#include "content/texts/OwnText.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "foundation/text/StringUtil.h"
#include "modes/common/leaderboards/BlitzLeaderboardTierCell.h"
#include "save/analytics/AnalyticsHelper.h"
#include "ui/leaderboard/BaseLeaderboardDialog.h"

/// A tab for each board of a PeriodicLeaderboardManager. The periodic one also shows the player's position,
/// the time left (its class's name and "_TimeLeft") and the tiers. Templates derive from
/// "PeriodicLeaderboardWindow".
template <class TCellLayout, class TCell, class TManager>
class BasePeriodicLeaderboardDialog : public BaseLeaderboardDialog<TCellLayout, TCell> {
  using Base = BaseLeaderboardDialog<TCellLayout, TCell>;

 public:
  Ref<Button> periodicButton, allTimeButton;
  Ref<SceneObject> playerPanel;
  Ref<SceneObject> periodicEmblem, allTimeEmblem;  ///< a picture for each tab
  Ref<Label> timeLeftText, positionText;
  Ref<BlitzLeaderboardTierCellLayout> tierCellLayout;

  using Base::Populate;
  // Can be called again on an open dialog. Without the using-declaration above, this overload
  // would hide those of the base.
  void Populate(bool isAllTime, std::string origin);
  bool isAllTime() const { return m_isAllTime; }

  void OnPeriodicButtonClick() { OnTabClick(/*isAllTime=*/false, "PeriodicButton"); }
  void OnAllTimeButtonClick() { OnTabClick(/*isAllTime=*/true, "AllTimeButton"); }

  BOOST_DESCRIBE_CLASS(BasePeriodicLeaderboardDialog, (Base),
                       (periodicButton, allTimeButton, playerPanel, periodicEmblem, allTimeEmblem,
                        timeLeftText, positionText, tierCellLayout, OnPeriodicButtonClick,
                        OnAllTimeButtonClick),
                       (), ())

 protected:
  // Has to be above 0 while a period runs, since otherwise the dialog doesn't look for a new
  // board.
  virtual int64_t GetSecondsLeft() const = 0;  ///< of the period

  void RefreshEveryInterval() override {
    Base::RefreshEveryInterval();
    // The next round may begin while the board is open.
    const bool isOver = !m_isAllTime && GetSecondsLeft() > 0 &&
                        TManager::instance().GetCurrentLeaderboardName() != this->leaderboardName();
    // Once the time is up, the finished board stays in view until the next period has time left.
    // The return skips no update, because Populate refreshes the time as well. It also reports
    // another impression.
    if (isOver) return Populate(/*isAllTime=*/false, m_origin);
    RefreshTimeLeft();
  }

  void PostRefreshLeaderboards() override {
    Base::PostRefreshLeaderboards();
    // The position may have changed with the refresh, so the panel is filled again.
    RefreshPlayerPanel();
  }

 private:
  void OnTabClick(bool isAllTime, const char* tabName) {
    // m_origin goes in as a copy, which Populate then moves back into the same member.
    Populate(isAllTime, m_origin);
    // Comes after Populate, so the new tab's impression is reported before the click that led to
    // it.
    Quorvane::AnalyticsHelper::TrackNavActionEvent(m_origin, ClassName(*this), tabName, "clicked");
  }

  // The tab in view can't be clicked, so a click leads to the other board. The Animator is
  // optional.
  void RefreshTab(const Ref<Button>& tab, bool isShown) const {
    this->SetInteractable(tab, !isShown);
    if (auto* animator = tab ? tab->GetComponent<Animator>() : nullptr) animator->SetBool("On", isShown);
  }

  void RefreshPlayerPanel();
  void RefreshPosition();
  void RefreshTimeLeft();

  bool m_isAllTime = false;
  // Kept for tab clicks and for the change to a new round, which populate the dialog again with
  // the same origin.
  std::string m_origin;
};

template <class TCellLayout, class TCell, class TManager>
void BasePeriodicLeaderboardDialog<TCellLayout, TCell, TManager>::Populate(bool isAllTime,
                                                                           std::string origin) {
  m_isAllTime = isAllTime;
  m_origin = std::move(origin);
  RefreshTab(periodicButton, !isAllTime);
  RefreshTab(allTimeButton, isAllTime);

  TManager& boards = TManager::instance();
  const std::string name =
      isAllTime ? boards.GetAllTimeLeaderboardName() : boards.GetCurrentLeaderboardName();
  this->ClearCells();  // the other tab's, which would stay under a board without a name
  // The notice is for a board without a name; one that has a name but no rows doesn't bring it up
  // here.
  if (this->emptyNotice) this->emptyNotice->SetActive(name.empty());
  Base::Populate(name, boards.GetGlobalMaxResults(), boards.GetAroundPlayerMaxResults(),
                 /*scrollToCurrentUser=*/true);

  RefreshPlayerPanel();
  Quorvane::AnalyticsHelper::TrackNavActionEvent(m_origin, ClassName(*this), "", "impression", name);
}

template <class TCellLayout, class TCell, class TManager>
void BasePeriodicLeaderboardDialog<TCellLayout, TCell, TManager>::RefreshPlayerPanel() {
  this->SetActive(playerPanel, !m_isAllTime);
  this->SetActive(periodicEmblem, !m_isAllTime);
  this->SetActive(allTimeEmblem, m_isAllTime);
  // The rest belongs to the periodic board. On the all-time tab the position and the tiers keep
  // what they last showed.
  if (m_isAllTime) return;

  RefreshPosition();
  RefreshTimeLeft();
  if (tierCellLayout) tierCellLayout->PopulateTiers(TManager::instance().GetPeriodicTierConfigs());
}

template <class TCellLayout, class TCell, class TManager>
void BasePeriodicLeaderboardDialog<TCellLayout, TCell, TManager>::RefreshPosition() {
  if (!positionText) return;
  const auto row = TManager::instance().GetPeriodicCurrentUserLeaderboardEntry();
  // A player without a row on the periodic board gets "N/A" in place of a number.
  const std::string position = row ? Quorvane::StringUtil::FormatInt(row->position) : "N/A";
  positionText->SetText(
      LocalizationManager::instance().GetText("BlitzLeaderboardDialog_Position", {{"position", position}}));
}

template <class TCellLayout, class TCell, class TManager>
void BasePeriodicLeaderboardDialog<TCellLayout, TCell, TManager>::RefreshTimeLeft() {
  if (!timeLeftText) return;
  const std::string time = LocalizationManager::instance().FormatTime(GetSecondsLeft());
  timeLeftText->SetText(OwnText(*this, "TimeLeft", {{"timeLeft", time}}));
}
