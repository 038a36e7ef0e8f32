#pragma once

#include <algorithm>

#include "economy/rewards/IReward.h"
#include "modes/blitz/BlitzConfig.h"
#include "modes/blitz/BlitzPlateEntry.h"
#include "modes/blitz/IBlitzRun.h"
#include "plate/level/BaseLevelScreen.h"
#include "plate/mechanics/IBlitzHintTarget.h"
#include "plate/mechanics/IBlitzLootTarget.h"
#include "save/analytics/AnalyticsEvent.h"
#include "ui/widgets/IDooberTarget.h"

class BlitzItemButtonPanel;
class BlitzPlateScorePanel;
class BlitzProgressPanel;
class BlitzSlotCell;
class BlitzWordPanel;
class BuyTimeDialog;
class ProgressBarBehaviour;

/// A run: one plate after another against a clock of real time, which no dialog stops. The words' slots pay
/// points and time, and so does each finished plate. When the clock is empty, what has been reached counts,
/// and unless the player buys more time the run is won; one that is left before that counts for nothing.
class BlitzLevelScreen : public BaseLevelScreen<BlitzLevelScreen, BlitzProgressPanel, BlitzPlateScorePanel,
                                                BlitzItemButtonPanel, BlitzConfig, BlitzPlateEntry>,
                         public IDooberTarget,
                         public IBlitzHintTarget,
                         public IBlitzLootTarget,
                         public IBlitzRun {
 public:
  struct ScreenData : IScreenData {
    explicit ScreenData(int64_t periodStartTime) : periodStartTime(periodStartTime) {}
    int64_t periodStartTime;  ///< of the period that the run counts for
  };

  Ref<BlitzWordPanel> wordPanel;
  Ref<ProgressBarBehaviour> timerProgressBar;
  Ref<Animator> timerAnimator;  ///< hears of the last seconds, and of time that is added

  Ref<BlitzSlotCell> lastClickedSlot;  ///< for the hint that lets the player choose

  Routine Populate(std::shared_ptr<IScreenData> data) override;
  Routine Unpopulate() override;
  MusicName GetOnLoadMusicName() const override;
  std::string GetCurrentLevelName() const override;
  void QuitLevel() override;
  bool IsRunUnderWay() const override { return state() != LevelScreenState::None; }
  bool HasTimeLeft() const override { return m_remainingTime > 0; }
  void OnPauseButtonClick();
  void StartLevel() { StartRoutine(StartLevelRoutine()); }  ///< counts in, and then the clock runs
  void BannerAdDisplayed() override;

  // --- the clock and the score
  float remainingTime() const { return m_remainingTime; }  ///< seconds
  void SubtractDeltaTime(float seconds) { SetRemainingTime(std::max(0.f, m_remainingTime - seconds)); }
  bool AddTime(int seconds, SceneObject* dooberOrigin);  ///< only while it is played
  void AddTime(BlitzTimeReward& reward, int applicationCount, SceneObject* dooberOrigin) override;
  void AddPoints(BlitzPointsReward& reward, int applicationCount, SceneObject* dooberOrigin) override;
  SceneObject* TryGetDooberTarget(const std::string& dooberName) override;
  void OnFrame() override;
  Routine OnAppPause(bool pause) override;

  Routine TryRerollPlate() override;  ///< the next level

  // --- for hints and loot
  bool IsResolvingWordSpelled() const override { return m_wordsInResolution > 0; }
  int CountUnusedWords() const override { return int(plateEntry().unusedWords().size()); }
  int CountHiddenSlots() const override;
  void ShowHintedWord() override { ShowHint(); }
  bool TryHintAllWords() override;
  bool TryHintChosenSlot() override;
  void RefreshCanUseHintButtons() override;
  int CountFreeWords() const override;
  void ApplyMechanicToFreeWord(int index, std::shared_ptr<INamedMechanic> wordMechanic) override;

  BOOST_DESCRIBE_CLASS(BlitzLevelScreen, (BaseLevelScreen),
                       (wordPanel, timerProgressBar, timerAnimator, OnPauseButtonClick), (), ())

 private:
  /// What the rows of a run's end report.
  struct RunLog {
    std::string playId;
    int64_t startTime = 0;              // server time, without time travel
    int highLevel = 0, totalScore = 0;  // of the period, before the run
    int hintsUsed = 0;
    std::vector<std::string> wordsHinted;
    Rewards collectedRewards;
    Rewards milestones;
  };

  // --- beginning a run
  using BaseLevelScreen::PopulateLevel;
  Routine PopulateLevel(int64_t periodStartTime);
  void PopulateTimer();
  void ApplyScreenMechanics();
  Routine StartLevelRoutine();
  void ReplayLevel();

  // --- the clock
  void SetRemainingTime(float seconds);
  void ResolveTimeUp();
  void BookRun();
  bool TryOfferTime();

  // --- words
  void OnTrySpellSelectedTiles() override;
  Routine ResolveWordSpelled() override;
  Routine ResolveWord(std::string word);
  void RefuseWord(const std::string& word);
  void ShowHint();
  void CountFinishedPlate();

  // --- the end
  void EndRun();
  Routine ResolveLevelWon() override;
  Routine ResolveLevelLost() override;
  void DisplayCompleteDialog();

  void TrackPlayStart();
  Quorvane::AnalyticsContext GetAnalyticsContext() const;
  void TrackRunEnd() const;
  void TrackPlayEnd() const;

  int64_t m_periodStartTime = 0;
  float m_remainingTime = 0;
  double m_lastUpdateTime = 0;  // real time
  Ref<BuyTimeDialog> m_offer;
  int m_wordsInResolution = 0;  // a quick player spells the next while the last is still paying
  int m_pendingPoints = 0;      // paid by those words, and not yet in the score
  int m_bookedScore = 0;        // of this run, and in the period's record,
  int m_bookedLevel = 0;        // as is this one
  int m_platesIteration = 1;    // of all runs on this screen
  RunLog m_log;
};
