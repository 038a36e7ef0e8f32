#pragma once

#include "crossword/screen/BaseCrossLevelScreen.h"
#include "engine/core/Value.h"

class EventCrossMeter;
class RewardSetRevealDialog;
class UserEventRageModeLevelModel;
class UserEventScheduleConfig;

/// A rage event: one crossword after another, while every word that does not fill the grid fills a meter. A
/// full meter ends the run unless the player buys room on it. Some levels bring a milestone's rewards, and at
/// some a checkpoint can be bought. It plays the activated schedule; the source is divided as the sections
/// are.
class EventCrossLevelScreen : public BaseCrossLevelScreen {
 public:
  using Schedule = std::shared_ptr<UserEventScheduleConfig>;

  static constexpr float RESOLVE_LEVEL_STATE_WAIT = 0.66f;  ///< seconds from a win to the next level

  Ref<SceneObject> meterProgressBarContainer;  ///< these get the theme's meter and plate
  Ref<SceneObject> plateTilePanelContainer;

  const Schedule& activeEventSchedule() const { return m_schedule; }
  EventCrossMeter* eventCrossMeter() const { return m_meter.get(); }

  // --- the screen
  void OnCreate() override;
  Routine Populate(std::shared_ptr<IScreenData> data) override;
  MusicName GetOnLoadMusicName() const override;
  std::string GetCurrentLevelName() const override;
  void BannerAdDisplayed() override;
  void QuitLevel() override;

  // --- levels
  CrossMode GetCrossMode() const override { return CrossMode::Event; }
  float GetLevelDifficulty() override { return GetTrackingLevelDifficulty(); }
  void PlaceMechanics(CrossLevelConfig& level, const CrossGrid& grid) override;

  // --- the meter
  void ShowExtraWords() override;

  BOOST_DESCRIBE_CLASS(EventCrossLevelScreen, (BaseCrossLevelScreen),
                       (meterProgressBarContainer, plateTilePanelContainer), (), ())

 private:
  // --- the screen
  std::shared_ptr<UserEventRageModeLevelModel> GetRun() const;
  std::string GetTheme() const;
  bool CanPlayEvent() const;
  void PopulateMeter();
  void PopulatePlateTile();
  std::shared_ptr<SceneObject> GetSceneTemplate() override;
  void EndEvent();
  Routine AnnounceEndOfEvent();
  Routine Leave();

  // --- levels
  std::shared_ptr<CrossLevelModel> GetCrossLevelModel() override;
  std::shared_ptr<CrossLevelModel> CreateNewLevelModel() override;
  void SaveLevelModel(bool saveUser) override;
  Routine GetNextLevel() override;
  void OnLevelLoadComplete() override;
  Routine ResolveLevelState() override;
  void OnLevelWon() override;
  Routine OnPlayNextLevelPreTransition() override;

  int GetTrackingLevelsCompletedCount() const override;
  float GetTrackingLevelDifficulty() const override;
  std::string GetTrackingGameMode() const override;
  int64_t GetPlayStartTime(bool ignoreTimeTravel) override;

  // --- the start of a level
  Routine ShowLevelIntroAnimation();
  void TryGrantMilestoneRewards();
  bool TryRevealMilestone();
  static void OnAdWatchCompleted(RewardSetRevealDialog& rewardDialog, bool success);
  Routine OfferCheckpointAfterDialogs();
  bool TryShowCheckpointPurchaseDialog();
  void OnCheckPointPurchaseAccepted();

  // --- the meter
  void OnTrySpellSelectedTiles() override;
  bool TryCollectExtraWord(const std::string& spelledWord) override;
  void ShowInvalidWordFeedbackText(const std::string& invalidWord) override;
  void ShowPreviouslySpelledWordFeedbackText(const std::string& spelledWord) override;
  void ShowExtraSpelledWordFeedbackText(const std::string& extraWord) override;
  void PenalizePlayer(float share);
  void OnWillSpellMechanics(const Mechanics& mechanics) override;
  void OnMechanicSpellOver(ICrossMechanicApplicator& applicator) override;
  int GetScoreToShow() const override;
  void UpdateMeter(float delta);
  void ShowMeter();
  void TryPlaySceneIdleAnimation();

  void EndLevelPlay();
  bool TryDisplayBuyEventMeterDialog();
  void EndMeterOffer();
  void OnPurchaseEventMeter(int amount);
  void OnBuyEventMeterCloseButtonClick();
  void ResetEventModel(bool resetLevel);
  bool TryDisplayLevelLostDialog(int highestLevel, int mechanicCollected);
  void ReplayEvent();

  /// What the run waits for. The last two end it, whatever else is open.
  enum class Turn {
    Word,
    MeterOffer,  ///< the player's answer to it; it may be about to open
    EndOfEvent,
    Leaving,
  };

  Schedule m_schedule;
  Ref<EventCrossMeter> m_meter;
  Turn m_turn = Turn::Word;
  RoutineHandle m_intro;
};
