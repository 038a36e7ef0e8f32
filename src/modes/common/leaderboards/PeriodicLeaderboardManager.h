#pragma once

#include <optional>

#include "engine/core/Clock.h"
#include "foundation/startup/GameManager.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "foundation/util/Lists.h"
#include "modes/common/leaderboards/BaseLeaderboardManager.h"
#include "modes/common/leaderboards/PeriodicLeaderboards.h"
#include "save/session/SessionManager.h"

/// For a mode with an all-time board, and a periodic one on which the player's position is kept fresh. The
/// mode says what the periodic board is called now; TConfig is a PeriodicLeaderboardConfig.
template <class T, class TConfig, class TScore>
class PeriodicLeaderboardManager : public BaseLeaderboardManager<T, TConfig, TScore> {
  using Base = BaseLeaderboardManager<T, TConfig, TScore>;

 public:
  std::string GetAllTimeLeaderboardName() const {
    return this->m_config ? this->m_config->allTimeLeaderboardName : "";
  }
  /// Formed anew whenever it is empty, and empty while it can't be formed.
  const std::string& GetCurrentLeaderboardName() {
    if (m_currentLeaderboardName.empty()) RefreshCurrentLeaderboardName();
    return m_currentLeaderboardName;
  }

  void UpdateAllTimeLeaderboard(int levelValue, int scoreValue) const {
    this->Post("all-time leaderboard", GetAllTimeLeaderboardName(), levelValue, scoreValue);
  }

  // The player's own rows as they were last read, if any.
  std::shared_ptr<LeaderboardEntryModel> GetAllTimeCurrentUserLeaderboardEntry() const {
    return this->GetOwnRow(GetAllTimeLeaderboardName());
  }
  std::shared_ptr<LeaderboardEntryModel> GetPeriodicCurrentUserLeaderboardEntry() const {
    return this->GetOwnRow(m_currentLeaderboardName);
  }

  /// Reads the rows around the player after so many seconds of game time, unless such a read is under way.
  void RefreshPeriodicLeaderboardPosition(float delay) {
    if (m_positionRefresh || !this->IsEnabledAndUnlocked() || !MayHavePosition()) return;
    if (this->GetAroundPlayerMaxResults() < 1 || GetCurrentLeaderboardName().empty()) return;

    m_positionRefresh = PositionRefresh{Clock::GameTime() + delay, std::nullopt};
    AdvancePositionRefresh();
  }
  int GetPeriodicLeaderboardRefreshInterval() const {  ///< for ever without a document
    return this->m_config ? this->m_config->periodicLeaderboardRefreshInterval : INT_MAX;
  }

  LeaderboardTiers GetPeriodicTierConfigs() const {
    return this->m_config ? this->m_config->GetTiers() : LeaderboardTiers();
  }
  int GetPeriodicTier(int position) const {  ///< from 1; 0 for none
    return this->m_config ? this->m_config->GetTier(position) : 0;
  }
  std::shared_ptr<LeaderboardTierConfig> GetPeriodicTierConfig(int tier) const {
    return this->m_config ? this->m_config->GetTierConfig(tier) : nullptr;
  }

  /// Sends what that final row has earned to the inbox, and gives its tier. The caller sees to it that this
  /// happens once.
  int SendPrize(const LeaderboardEntryModel& ownRow, PeriodicLeaderboards::PrizeLabel label) const {
    return this->m_config ? PeriodicLeaderboards::SendPrize(*this->m_config, ownRow, std::move(label)) : 0;
  }

  void OnCreate() override {
    LeaderboardManager::updateLeaderboardsSuccessEvent.Add(
        *this, [this](const std::vector<std::string>& names) { OnUpdateLeaderboardsSuccess(names); });
    LeaderboardManager::getAroundPlayerLeaderboardSuccessEvent.Add(
        *this, [this](const std::string& name) { OnGetAroundPlayerLeaderboardSuccess(name); });
    SessionManager::titleDataRefreshedEvent.Add(*this, [this] { OnTitleDataRefreshed(); });
  }

  void OnFrame() override {
    if (this->initialized && GameManager::IsReady()) Update();
  }

  BOOST_DESCRIBE_CLASS(PeriodicLeaderboardManager, (Base), (), (), ())

 protected:
  /// Empty when there is none: `return CannotFormName("leaderboardPrefix is null.");`
  virtual std::string FormCurrentLeaderboardName() const = 0;
  std::string CannotFormName(const std::string& reason) const {
    Log::Warning("Unable to refresh current period leaderboard: " + reason, this);
    return "";
  }
  void RefreshCurrentLeaderboardName() {
    const std::string former = std::exchange(m_currentLeaderboardName, FormCurrentLeaderboardName());
    if (former != m_currentLeaderboardName) m_positionRefresh.reset();  // a read of the former one
  }
  /// None until the title data could be read.
  const PeriodicLeaderboards::BoardNumbers* leaderboardNumberByDayOfWeek() const {
    return m_leaderboardNumberByDayOfWeek.get();
  }

  virtual bool MayHavePosition() const { return true; }  ///< while not, none is read unasked
  /// To the current board, whose own row has just been read.
  virtual void PostWhatCurrentBoardLacks() const = 0;
  /// For whoever has read the player's own row of a periodic board: a post that fails is announced to nobody.
  /// True when the row was missing or lower than the best score, which is under way then. So is the one for
  /// all time: the two are posted together, and get lost together.
  bool PostWhatRowLacks(const std::string& leaderboardName, const TScore& best,
                        const TScore& bestOfAllTime) const {
    const auto ownRow = this->GetOwnRow(leaderboardName);
    if (best.encryptedValue <= (ownRow ? ownRow->score : 0) || UserManager::instance().IsCheater())
      return false;
    auto& boards = LeaderboardManager::instance();
    boards.UpdateLeaderboard(GetAllTimeLeaderboardName(), bestOfAllTime.encryptedValue);
    boards.UpdateLeaderboard(leaderboardName, best.encryptedValue);
    return true;
  }

  // An override runs these first.
  void BuildState() override {
    PeriodicLeaderboards::ReadBoardNumbers(m_leaderboardNumberByDayOfWeek);
    RefreshCurrentLeaderboardName();
    RefreshPeriodicLeaderboardPosition(0);
  }
  void ClearState() override {  ///< the restart's login has cut off any read
    m_positionRefresh.reset();
    m_lastPositionRefreshTime = 0;
  }
  virtual void Update() {  ///< in each frame of a game that is ready
    if (std::exchange(m_isPositionNew, false)) PostWhatCurrentBoardLacks();
    if (m_positionRefresh) return AdvancePositionRefresh();
    if (TimeHelper::GetTimeElapsedSinceEvent(m_lastPositionRefreshTime) <
        GetPeriodicLeaderboardRefreshInterval())
      return;

    m_lastPositionRefreshTime = TimeManager::instance().GetServerTime();
    RefreshPeriodicLeaderboardPosition(0);
  }
  virtual void OnTitleDataRefreshed() {
    PeriodicLeaderboards::ReadBoardNumbers(m_leaderboardNumberByDayOfWeek);
  }
  /// Also a read that somebody else has asked for.
  virtual void OnGetAroundPlayerLeaderboardSuccess(const std::string& leaderboardName) {
    if (leaderboardName != m_currentLeaderboardName) return;
    if (m_positionRefresh && m_positionRefresh->askedAt) m_positionRefresh.reset();
    m_lastPositionRefreshTime = TimeManager::instance().GetServerTime();
    m_isPositionNew = true;
  }

 private:
  struct PositionRefresh {
    double dueAt;                   // game time
    std::optional<double> askedAt;  // real time
  };

  void AdvancePositionRefresh() {
    if (const auto askedAt = m_positionRefresh->askedAt) {
      if (Clock::RealTime() - *askedAt > PeriodicLeaderboards::READ_TIMEOUT) m_positionRefresh.reset();
    } else if (Clock::GameTime() >= m_positionRefresh->dueAt) {
      m_positionRefresh->askedAt = Clock::RealTime();
      LeaderboardManager::instance().QueueGetAroundPlayerLeaderboard(m_currentLeaderboardName,
                                                                     this->GetAroundPlayerMaxResults());
    }
  }

  void OnUpdateLeaderboardsSuccess(const std::vector<std::string>& leaderboardNames) {
    if (!Contains(leaderboardNames, m_currentLeaderboardName)) return;
    m_positionRefresh.reset();  // a read that is under way would not know the new score
    RefreshPeriodicLeaderboardPosition(LeaderboardManager::instance().GetAfterUpdateWaitPeriod());
  }

  std::shared_ptr<PeriodicLeaderboards::BoardNumbers> m_leaderboardNumberByDayOfWeek;
  std::string m_currentLeaderboardName;
  std::optional<PositionRefresh> m_positionRefresh;
  int64_t m_lastPositionRefreshTime = 0;  // server time
  bool m_isPositionNew = false;
};
