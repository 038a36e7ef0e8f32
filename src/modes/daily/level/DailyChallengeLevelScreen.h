#pragma once

#include "engine/core/DateTime.h"
#include "modes/daily/calendar/DailyChallengesConfig.h"
#include "modes/daily/level/DailyChallengePlateEntry.h"
#include "plate/level/BaseLevelScreen.h"
#include "save/analytics/AnalyticsEvent.h"

class BuyMovesDialog;
class DailyChallengeItemButtonPanel;
class DailyChallengeLevelModel;
class DailyChallengePlateScorePanel;
class DailyChallengeProgressPanel;
class DailyChallengeWordPanel;

/// The levels of one day, one after another. Every word costs a move and adds its points; a level is won at
/// the required score, and lost when the moves run out and the player buys no more. The screen stays with the
/// day that it was opened for, also past midnight.
class DailyChallengeLevelScreen
    : public BaseLevelScreen<DailyChallengeLevelScreen, DailyChallengeProgressPanel,
                             DailyChallengePlateScorePanel, DailyChallengeItemButtonPanel,
                             DailyChallengeLevelConfig, DailyChallengePlateEntry>,
      public IForceableDailyChallengeLevel {
 public:
  struct ScreenData : IScreenData {
    ScreenData(DateTime date, int level) : date(date), level(level) {}

    DateTime date;
    int level;  ///< from 1
  };

  // Seconds of game time.
  static constexpr float MOVE_BONUS_INTERVAL = 0.5f;
  static constexpr float WAIT_TIME_AFTER_RESUME = 0.5f;

  Ref<DailyChallengeWordPanel> wordPanel;

  Routine Populate(std::shared_ptr<IScreenData> data) override;
  MusicName GetOnLoadMusicName() const override;
  std::string GetCurrentLevelName() const override;
  void PlayNextLevel();
  void ReplayLevel();
  void ReplayCurrentLevel() override { ReplayLevel(); }
  void QuitLevel() override;  ///< the level stays in the save

  DateTime date() const { return m_date; }
  int level() const { return m_level; }
  int requiredScore() const { return m_requiredScore; }
  int movesPurchased() const { return m_movesPurchased; }

  void ModifyMovesLeft(int delta) override;  ///< whatever is added counts as bought
  void ForceWin(bool forceResolve) override;
  void ForceOutOfMoves() override;  ///< resolved with the next word
  bool TryGenerateHint() override;
  Routine TryRerollPlate() override;

  BOOST_DESCRIBE_CLASS(DailyChallengeLevelScreen, (BaseLevelScreen), (wordPanel), (), ())

 protected:
  void OnTrySpellSelectedTiles() override;
  Routine ResolveWordSpelled() override;
  Routine ResolveLevelState() override;
  Routine ResolveLevelWon() override;
  Routine ResolveLevelLost() override;

 private:
  using BaseLevelScreen::PopulateLevel;
  Routine PopulateLevel(DateTime date, int level);
  void PopulateViews();
  void StartPlaying();

  bool TrySaveLevel();
  Routine LoadSavedLevel(std::shared_ptr<const DailyChallengeLevelModel> levelModel);
  Routine ResolveResumedLevel();

  void RefuseSpelledWord();
  void ResolveLevelStateOne();
  bool TryOfferMoves();
  void ResolveLevelStateTwo();
  void Lose();

  bool EarnsMoveBonus() const { return m_movesPurchased == 0; }
  int GetMoveBonus(int spareMove) const;  ///< from 0
  int GetFinalScore() const;
  Routine ShowMoveBonus();
  Rewards GrantRewards();
  void RecordWin();
  void ShowLevelCompleteDialog(Rewards appliedRewards);

  Quorvane::AnalyticsContext GetTrackingContext() const;
  std::string GetTrackingPlateLetters() const;
  void TrackPlayStart();
  void TrackPlayEnd(const Rewards& rewards);

  DateTime m_date;
  int m_level = 0;
  int m_requiredScore = 0, m_movesPurchased = 0;
  std::shared_ptr<DailyChallengeLevelModel> m_levelModel;
  Ref<BuyMovesDialog> m_offer;
};
