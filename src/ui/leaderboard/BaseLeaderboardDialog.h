#pragma once

#include <map>
#include <string>

#include "engine/core/Clock.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "foundation/scene/UIUtil.h"
#include "foundation/time/Pace.h"
#include "save/backend/PlayFabManager.h"
#include "save/leaderboards/LeaderboardManager.h"
#include "ui/cells/BaseCellLayoutDialog.h"
#include "ui/leaderboard/LeaderboardRows.h"

/// Shows one leaderboard. It reads the board only when it has to: when rows are missing, when the player's
/// new score has been ranked, or on request, and that once a minute.
template <class TCellLayout, class TCell>
class BaseLeaderboardDialog : public BaseCellLayoutDialog<TCellLayout, TCell, LeaderboardEntryModel> {
  using Base = BaseCellLayoutDialog<TCellLayout, TCell, LeaderboardEntryModel>;

 public:
  static constexpr float UPDATE_INTERVAL = 1;                        ///< seconds of game time
  static constexpr float REFRESH_BUTTON_CLICK_COOLDOWN_PERIOD = 60;  ///< real seconds

  Ref<ScrollView> scrollRect;
  Ref<Button> refreshButton;
  Ref<SceneObject> emptyNotice;  ///< shown for a board without rows

  void OnCreate() override;
  void OnFrame() override;

  virtual void Populate(const std::string& leaderboardName, int globalMaxResults, int aroundPlayerMaxResults,
                        bool scrollToCurrentUser);
  void OnRefreshClick() { RefreshLeaderboards(/*global=*/true, /*aroundPlayer=*/true); }

  const std::string& leaderboardName() const { return m_leaderboardName; }
  bool IsRefreshing() const { return m_refreshingGlobal || m_refreshingAroundPlayer; }

  BOOST_DESCRIBE_CLASS(BaseLeaderboardDialog, (Base),
                       (scrollRect, refreshButton, emptyNotice, OnRefreshClick), (), ())

 protected:
  // An override runs these first.
  virtual void RefreshEveryInterval() { RefreshButtonPanel(); }
  virtual void PostRefreshLeaderboards();  ///< all reads that were asked for have arrived

 private:
  void RefreshLeaderboards(bool global, bool aroundPlayer);
  void OnReadArrived(const std::string& leaderboardName, bool& refreshing);
  void PopulateLeaderboardEntryCells();
  void ScrollToCurrentUser();
  void RefreshButtonPanel();

  /// By board, in real time. They outlive the dialog, and each class of dialog has its own.
  inline static std::map<std::string, double> m_lastRefreshTimes;

  std::string m_leaderboardName;
  int m_globalMaxResults = 0, m_aroundPlayerMaxResults = 0;
  bool m_scrollToCurrentUser = false;
  bool m_isScrollDue = false;  // in the next frame in which the dialog shows: only then have its rows a place
  bool m_refreshingGlobal = false, m_refreshingAroundPlayer = false;
  Pace m_pace{UPDATE_INTERVAL};
};

template <class TCellLayout, class TCell>
void BaseLeaderboardDialog<TCellLayout, TCell>::OnCreate() {
  Base::OnCreate();
  LeaderboardManager::getAroundPlayerLeaderboardSuccessEvent.Add(
      *this, [this](const std::string& name) { OnReadArrived(name, m_refreshingAroundPlayer); });
  LeaderboardManager::getGlobalLeaderboardSuccessEvent.Add(
      *this, [this](const std::string& name) { OnReadArrived(name, m_refreshingGlobal); });
}

template <class TCellLayout, class TCell>
void BaseLeaderboardDialog<TCellLayout, TCell>::OnFrame() {
  if (std::exchange(m_isScrollDue, false)) ScrollToCurrentUser();
  if (!m_pace.IsDue()) return;
  if (IsRefreshing()) this->SetCloseButtonInteractable(true);  // a read that fails is never announced
  RefreshEveryInterval();
}

template <class TCellLayout, class TCell>
void BaseLeaderboardDialog<TCellLayout, TCell>::Populate(const std::string& leaderboardName,
                                                         int globalMaxResults, int aroundPlayerMaxResults,
                                                         bool scrollToCurrentUser) {
  m_leaderboardName = leaderboardName;
  m_globalMaxResults = globalMaxResults;
  m_aroundPlayerMaxResults = aroundPlayerMaxResults;
  m_scrollToCurrentUser = scrollToCurrentUser;
  m_refreshingGlobal = m_refreshingAroundPlayer = false;  // these were reads of the board shown before
  if (this->areSelectableComponentsDisabled()) this->ReenableSelectableComponents();
  if (leaderboardName.empty()) return RefreshButtonPanel();

  auto& boards = LeaderboardManager::instance();
  const auto cached = boards.GetLeaderboard(leaderboardName);
  const bool isStale = !cached || boards.HasLeaderboardBeenUpdatedAndWaitTimeHasElapsed(leaderboardName);
  const bool global = isStale || !cached->globalEntries,
             aroundPlayer = isStale || !cached->aroundPlayerEntries;
  if (global || aroundPlayer) return RefreshLeaderboards(global, aroundPlayer);
  PopulateLeaderboardEntryCells();
  RefreshButtonPanel();
}

template <class TCellLayout, class TCell>
void BaseLeaderboardDialog<TCellLayout, TCell>::RefreshLeaderboards(bool global, bool aroundPlayer) {
  this->ClearCells();
  if (emptyNotice) emptyNotice->SetActive(false);
  if (!this->areSelectableComponentsDisabled())
    this->DisableSelectableComponents(/*keepsCloseButton=*/false, /*showSpinner=*/true);

  auto& boards = LeaderboardManager::instance();
  if (global) boards.QueueGetGlobalLeaderboard(m_leaderboardName, 0, m_globalMaxResults);
  if (aroundPlayer) boards.QueueGetAroundPlayerLeaderboard(m_leaderboardName, m_aroundPlayerMaxResults);
  m_refreshingGlobal |= global;
  m_refreshingAroundPlayer |= aroundPlayer;
  m_lastRefreshTimes[m_leaderboardName] = Clock::RealTime();
}

/// Also a read that somebody else has asked for.
template <class TCellLayout, class TCell>
void BaseLeaderboardDialog<TCellLayout, TCell>::OnReadArrived(const std::string& leaderboardName,
                                                              bool& refreshing) {
  if (leaderboardName != m_leaderboardName) return;
  refreshing = false;
  if (!IsRefreshing()) PostRefreshLeaderboards();
}

template <class TCellLayout, class TCell>
void BaseLeaderboardDialog<TCellLayout, TCell>::PostRefreshLeaderboards() {
  if (this->areSelectableComponentsDisabled()) this->ReenableSelectableComponents();
  PopulateLeaderboardEntryCells();
  RefreshButtonPanel();
}

/// No routine: the rows may arrive while another dialog hides this one.
template <class TCellLayout, class TCell>
void BaseLeaderboardDialog<TCellLayout, TCell>::PopulateLeaderboardEntryCells() {
  typename Base::CellDatas rows;
  if (const auto board = LeaderboardManager::instance().GetLeaderboard(m_leaderboardName))
    rows = GetLeaderboardRows(*board, PlayFabManager::instance().playFabId);
  // Who has found themselves already stays at the rows that they are looking at.
  m_isScrollDue |= m_scrollToCurrentUser && !this->GetCell(PlayFabManager::instance().playFabId);
  this->PopulateCells(rows);
  if (emptyNotice) emptyNotice->SetActive(rows.empty());
}

template <class TCellLayout, class TCell>
void BaseLeaderboardDialog<TCellLayout, TCell>::ScrollToCurrentUser() {
  if (!scrollRect) return Log::Warning("Unable to scroll to current user, scrollRect is null.", this);
  if (const TCell* row = this->GetCell(PlayFabManager::instance().playFabId))
    UIUtil::SnapToChildVertical(scrollRect, row->Owner(), /*forceUpdateCanvases=*/false,
                                /*centerChild=*/true);
}

template <class TCellLayout, class TCell>
void BaseLeaderboardDialog<TCellLayout, TCell>::RefreshButtonPanel() {
  if (!refreshButton) return;
  if (m_leaderboardName.empty()) return refreshButton->SetInteractable(false);
  const double sinceRefresh = Clock::RealTime() - m_lastRefreshTimes[m_leaderboardName];
  refreshButton->SetInteractable(
      sinceRefresh >= REFRESH_BUTTON_CLICK_COOLDOWN_PERIOD ||
      LeaderboardManager::instance().HasLeaderboardBeenUpdatedAndWaitTimeHasElapsed(m_leaderboardName));
}
