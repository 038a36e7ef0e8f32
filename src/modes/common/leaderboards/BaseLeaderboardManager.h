#pragma once

#include "foundation/managers/FeatureManager.h"
#include "modes/common/leaderboards/ModeLeaderboardConfig.h"
#include "modes/common/leaderboards/PairLeaderboardScore.h"
#include "save/leaderboards/LeaderboardManager.h"
#include "save/user/UserManager.h"

/// The manager of a mode's leaderboards. TConfig is a ModeLeaderboardConfig, TScore a PairLeaderboardScore.
///
///   class DailyChallengeLeaderboardManager
///       : public BaseLeaderboardManager<DailyChallengeLeaderboardManager, DailyChallengeLeaderboardConfig,
///                                       DailyChallengeLeaderboardScore> {
///    public:
///     void UpdateDailyLeaderboard(DateTime date, int progress, int score) {
///       Post("daily leaderboard", GetDailyLeaderboardName(date), progress, score);
///     }
///     BOOST_DESCRIBE_CLASS(DailyChallengeLeaderboardManager, (BaseLeaderboardManager), (), (), ())
///   };
template <class T, class TConfig, class TScore>
class BaseLeaderboardManager : public FeatureManager<T, TConfig> {
  using Feature = FeatureManager<T, TConfig>;

 public:
  bool IsEnabled() const override { return this->m_config && Feature::IsEnabled(); }
  /// Unless the mode says otherwise: for all but cheaters.
  virtual bool IsUnlocked() const { return !UserManager::instance().IsCheater(); }
  bool IsEnabledAndUnlocked() const { return IsEnabled() && IsUnlocked(); }
  /// A cheater never can, but may be allowed to look.
  bool CanPost() const { return IsEnabledAndUnlocked() && !UserManager::instance().IsCheater(); }

  // 0 without a document.
  int GetGlobalMaxResults() const { return this->m_config ? this->m_config->globalMaxResults : 0; }
  int GetAroundPlayerMaxResults() const {
    return this->m_config ? this->m_config->aroundPlayerMaxResults : 0;
  }

  static TScore EncryptScore(int progressValue, int scoreValue) {
    TScore score;
    score.SetDecryptedValues(progressValue, scoreValue);
    score.Encrypt();
    return score;
  }

  static TScore DecryptScore(int encryptedValue) {
    TScore score;
    score.encryptedValue = encryptedValue;
    score.Decrypt();
    return score;
  }

  // Both 0 for no row.
  static int DecryptProgressValue(const LeaderboardEntryModel* entry) {
    return entry ? DecryptScore(entry->score).GetDecryptedProgressValue() : 0;
  }
  static int DecryptScoreValue(const LeaderboardEntryModel* entry) {
    return entry ? DecryptScore(entry->score).GetDecryptedScoreValue() : 0;
  }

  BOOST_DESCRIBE_CLASS(BaseLeaderboardManager, (Feature), (), (), ())

 protected:
  /// Does nothing unless CanPost. Without a name it warns that it cannot update `what`: "daily leaderboard".
  void Post(const std::string& what, const std::string& leaderboardName, int progressValue,
            int scoreValue) const {
    if (!CanPost()) return;
    if (leaderboardName.empty())
      return Log::Warning("Cannot update " + what + "; leaderboardName is null or empty.", this);
    Log::Info("Updating " + leaderboardName + " leaderboard.");
    LeaderboardManager::instance().UpdateLeaderboard(leaderboardName,
                                                     EncryptScore(progressValue, scoreValue).encryptedValue);
  }

  /// As it was last read; none for an empty name.
  static std::shared_ptr<LeaderboardEntryModel> GetOwnRow(const std::string& leaderboardName) {
    if (leaderboardName.empty()) return nullptr;
    return LeaderboardManager::instance().GetCurrentUserLeaderboardEntry(leaderboardName);
  }
};
