#pragma once

#include <map>
#include <optional>

#include "engine/core/DateTime.h"
#include "engine/core/Value.h"
#include "modes/common/leaderboards/ModeLeaderboards.h"

/// An all-time board, and a periodic one on which the player's position is kept fresh. The mode says what the
/// periodic board is called now; its document is a PeriodicLeaderboardConfig.
class PeriodicLeaderboards : public ModeLeaderboards {
 public:
  static constexpr const char* TITLE_DATA_KEY = "Leaderboards_PeriodicBlitz";
  /// Real seconds after which a read counts as lost: one that fails is never announced.
  static constexpr double READ_TIMEOUT = 60;

  std::string GetAllTimeLeaderboardName() const;
  /// Formed anew whenever it is empty, and empty while it can't be formed.
  const std::string& GetCurrentLeaderboardName();

  void UpdateAllTimeLeaderboard(int levelValue, int scoreValue) const;

  // The player's own rows as they were last read, if any.
  std::shared_ptr<LeaderboardEntryModel> GetAllTimeCurrentUserLeaderboardEntry() const;
  std::shared_ptr<LeaderboardEntryModel> GetPeriodicCurrentUserLeaderboardEntry() const;

  /// Reads the rows around the player after so many seconds of game time, unless such a read is under way.
  void RefreshPeriodicLeaderboardPosition(float delay);
  int GetPeriodicLeaderboardRefreshInterval() const;  ///< for ever without a document

  LeaderboardTiers GetPeriodicTierConfigs() const;
  int GetPeriodicTier(int position) const;  ///< from 1; 0 for none
  std::shared_ptr<LeaderboardTierConfig> GetPeriodicTierConfig(int tier) const;

  /// What a mode's prize is called in the inbox, in its economy row and on the backend.
  struct PrizeLabel {
    std::vector<std::string> inboxTags;
    std::string rowType;
    std::optional<ValueMap> rowContext;
    std::string playerEvent;
    ValueMap playerEventBody;  ///< the row, the tier and the rewards are added
  };
  /// Sends what that final row has earned to the inbox, and gives its tier. The caller sees to it that this
  /// happens once.
  int SendPrize(const LeaderboardEntryModel& ownRow, PrizeLabel label) const;

 protected:
  using BoardNumbers = std::map<DayOfWeek, int>;

  /// Empty when there is none: `return CannotFormName("leaderboardPrefix is null.");`
  virtual std::string FormCurrentLeaderboardName() const = 0;
  static std::string CannotFormName(const std::string& reason);  ///< with a warning
  void RefreshCurrentLeaderboardName() { m_currentLeaderboardName = FormCurrentLeaderboardName(); }
  /// From the title data; none until that could be read.
  const BoardNumbers* leaderboardNumberByDayOfWeek() const { return m_leaderboardNumberByDayOfWeek.get(); }

  virtual bool MayHavePosition() const { return true; }  ///< while not, none is read unasked
  virtual void OnGetAroundPlayerLeaderboardSuccess(const std::string& leaderboardName);
  virtual void OnTitleDataRefreshed() { RefreshLeaderboardNumberByDayOfWeek(); }

  void Listen(Component& manager) override;
  void Start() override;
  void Update() override;

 private:
  struct PositionRefresh {
    double dueAt;                   // game time
    std::optional<double> askedAt;  // real time
  };

  const PeriodicLeaderboardConfig* FindPeriodicConfig() const;
  void RefreshLeaderboardNumberByDayOfWeek();
  void AdvancePositionRefresh();
  void OnUpdateLeaderboardsSuccess(const std::vector<std::string>& leaderboardNames);

  std::shared_ptr<BoardNumbers> m_leaderboardNumberByDayOfWeek;
  std::string m_currentLeaderboardName;
  std::optional<PositionRefresh> m_positionRefresh;
  int64_t m_lastPositionRefreshTime = 0;  // server time
};
