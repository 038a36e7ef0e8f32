#pragma once

#include "crossword/screen/BaseCrossLevelScreen.h"
#include "modes/timed/TimedRunClock.h"

class ProgressBarBehaviour;

/// One timed run: small crosswords, one after another, against a single clock. Every cell and every extra
/// word pays gems at once. Nothing of a run is saved; the next run is a new screen.
class TimedCrossLevelScreen : public BaseCrossLevelScreen {
 public:
  static constexpr float GRID_DISAPPEAR_TIME = 0.4f;  ///< seconds, which the clock does not charge

  Ref<ProgressBarBehaviour> timerProgressBar;

  Routine Populate(std::shared_ptr<IScreenData> data) override;
  void OnFrame() override;
  void QuitLevel() override;
  bool IsRunUnderWay() const override { return m_isUnderWay; }
  bool HasTimeLeft() const override { return m_clock.secondsRemaining() > 0; }

  CrossMode GetCrossMode() const override { return CrossMode::Timed; }
  float GetLevelDifficulty() override { return float(m_levelsCompleted); }
  void PlaceMechanics(CrossLevelConfig& level, const CrossGrid& grid) override;

  const TimedRunClock& clock() const { return m_clock; }
  void SetTiming(bool on) { m_clock.SetTiming(on); }
  void SetStartRealTime(double realTime) { m_clock.SetStartRealTime(realTime); }
  int levelsCompleted() const { return m_levelsCompleted; }
  /// The gems of the run, those of a word that is still appearing included.
  int CalculateResourceEarned() const;

  BOOST_DESCRIBE_CLASS(TimedCrossLevelScreen, (BaseCrossLevelScreen), (timerProgressBar), (), ())

 protected:
  std::shared_ptr<SceneObject> GetSceneTemplate() override;
  void OnLevelLoadComplete() override;
  Routine ResolveLevelState() override;
  Routine PlayNextLevelRoutine(bool skipInterstitialAd, bool showTransition) override;
  Routine OnPlayNextLevelPreTransition() override;

  int GetScoreToShow() const override { return CalculateResourceEarned(); }
  void OnWillSpellMechanics(const Mechanics& mechanics) override;
  void OnMechanicSpellOver(ICrossMechanicApplicator& applicator) override;
  bool TryCollectExtraWord(const std::string& spelledWord) override;
  void ShowPreviouslySpelledWordFeedbackText(const std::string& spelledWord) override;

  // The rows are about the whole run.
  int64_t GetTrackingPlayLength() const override;
  int GetTrackingTimeSpent() const override { return int(m_clock.secondsPlayed()); }
  int GetTrackingBonusWordsCount() const override { return m_totalBonusWordsCount; }
  int GetTrackingLevelsCompletedCount() const override { return m_levelsCompleted; }
  std::string GetTrackingPlateLetters() const override;
  int GetTrackingWordsCount() const override { return m_totalPreviousWordsCount + m_totalWordsCountLast; }
  int GetTrackingWordsFoundCount() const override;
  int GetTrackingBonusWordsFoundCount() const override { return m_totalBonusWordsFoundCount; }
  void TrackFunnelEvent(const CoreCrossFunnelEvent& funnelEvent) override;

 private:
  void PopulateTimer();
  void CountLevelForTracking();
  Routine ShowTimedCountdownAndWait();
  Routine StartLevelAudio();

  void Leave();
  void EndTiming();
  void ReportEarnings(int earned);
  void ShowPlayAgainDialog();
  void TryPlayAgain();

  TimedRunClock m_clock;
  bool m_isUnderWay = false;  // from the clock's start until the player has seen the result
  int m_levelsCompleted = 0;
  int m_resourceMechanicsCollected = 0, m_totalBonusWordsFoundCount = 0;

  std::vector<std::string> m_plateLetters;
  int m_totalPreviousWordsCount = 0, m_totalWordsCountLast = 0, m_totalBonusWordsCount = 0;
};
