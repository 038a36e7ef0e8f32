#pragma once

#include "foundation/config/ConfigManager.h"
#include "foundation/managers/BaseManager.h"
#include "foundation/startup/GameManager.h"
#include "modes/common/leaderboards/ModeLeaderboards.h"
#include "modes/common/leaderboards/PairLeaderboardScore.h"
#include "save/leaderboards/LeaderboardModel.h"

/// The manager of a mode's leaderboards. Its document is named after TConfig, and TScore is a
/// PairLeaderboardScore. TBoards is ModeLeaderboards for a mode that only posts, or PeriodicLeaderboards.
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
///
/// No soft restart resets these managers.
template <class T, class TConfig, class TScore, class TBoards = ModeLeaderboards>
class BaseLeaderboardManager : public BaseManager<T>, public TBoards {
 public:
  using TBoards::IsEnabled;  // not the component's

  void OnCreate() override { this->Listen(*this); }

  void OnFrame() override {
    if (this->initialized && GameManager::IsReady()) this->Update();
  }

  Routine PreInitialize() {
    m_config = ConfigManager::instance().GetConfig<TConfig>("config", NameOf<TConfig>());
    co_return;
  }

  Routine Initialize() {
    if (this->IsAlreadyInitialized()) co_return;
    this->Start();
    this->initialized = true;
  }

  Routine Reset(bool initialize) {
    this->initialized = false;
    return initialize ? Initialize() : PreInitialize();
  }

  const std::shared_ptr<TConfig>& config() const { return m_config; }
  const std::shared_ptr<TConfig>& GetConfig() const {  ///< with a warning when there is none
    if (!m_config) Log::Warning("Cannot get config; config is null.", this);
    return m_config;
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

  BOOST_DESCRIBE_CLASS(BaseLeaderboardManager, (BaseManager<T>), (PreInitialize, Initialize, Reset), (), ())

 private:
  const ModeLeaderboardConfig* FindConfig() const final { return m_config.get(); }
  int Pack(int progressValue, int scoreValue) const final {
    return EncryptScore(progressValue, scoreValue).encryptedValue;
  }

  std::shared_ptr<TConfig> m_config;
};
