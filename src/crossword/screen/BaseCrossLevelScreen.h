#pragma once

#include <memory>
#include <string>
#include <vector>

#include "crossword/level/CrossLevelConfig.h"
#include "crossword/level/ICrossLevelScreen.h"
#include "crossword/play/CrosswordPlay.h"
#include "crossword/screen/CrossPlateEntry.h"
#include "engine/scene/Template.h"
#include "foundation/time/Pace.h"
#include "plate/level/BaseLevelScreen.h"
#include "plate/mechanics/ICrossHintTarget.h"

class BaseCrossExtraWordPanel;
class BaseCrossProgressPanel;
class Button;
class CrossComboPanel;
class CrossItemButtonPanel;
class CrossLevelModel;
class CrossMarker;
class CrossPlateScorePanel;
class CrossSlotCell;
class CrossSlotPanel;
class ICost;
class ICrossMechanicApplicator;
class IReward;
struct CoreCrossFunnelEvent;

/// The screen of every crossword mode. The level itself is a CrosswordPlay, and the screen its picture: each
/// word and each hint changes the play, is paid and saved in the same call, and only then seen (Settle).
///
/// A mode says by which rules it is played, where its levels are saved, which mechanics they have, what an
/// extra word is good for and, in ResolveLevelState, what happens when the grid is full:
///
///   Routine LeagueCrossLevelScreen::ResolveLevelState() {
///     if (!IsLevelSolved()) co_return StoreProgress();
///     SetState(LevelScreenState::Won);
///     const Rewards rewards = LevelWon();  // before any wait, so that no way out can lose it
///     co_await WaitUntilShown();
///     ShowLevelCompleteDialog(rewards);
///   }
///
/// A mode's template derives from "CrossLevelScreen". The source is divided as the sections below are.
class BaseCrossLevelScreen
    : public BaseLevelScreen<BaseCrossLevelScreen, BaseCrossProgressPanel, CrossPlateScorePanel,
                             CrossItemButtonPanel, CrossLevelConfig, CrossPlateEntry>,
      public ICrossLevelScreen,
      public ICrossHintTarget {
 public:
  using Mechanics = std::vector<std::shared_ptr<ICrossMechanic>>;

  // Seconds of game time.
  static constexpr float END_OF_LEVEL_RANK_GAIN_WAIT_TIME = 2;
  static constexpr float DEFAULT_LETTER_REVEAL_DELAY_TIME = 0.08f;
  static constexpr float UPDATE_INTERVAL = 1;  ///< of the button for cheaper hints

  static constexpr float BANNER_AD_LIFT = 50;

  Ref<CrossSlotPanel> slotPanel;  ///< the one part that it can't do without
  Ref<BaseCrossExtraWordPanel> extraWordPanel;
  Ref<CrossComboPanel> comboPanel;
  Template<CrossMarker> objectiveMarkerTemplate;
  Ref<Label> adTimer;
  Ref<Button> adButton;
  bool showFlyups = false;

  Ref<CrossSlotCell> lastClickedSlot;  ///< where the player wants a hint; the item bar says

  const CrosswordPlay& play() const { return m_play; }
  bool IsShowing() const;  ///< letters are appearing, or a lock is opening
  bool IsBusy() const;     ///< with that, or with what it leads to

  // --- life, and the way from level to level
  Routine Populate(std::shared_ptr<IScreenData> data) override;
  Routine Unpopulate() override;
  void OnFrame() override;
  void ReplayCurrentLevel() override;
  void PlayNextLevel(bool skipInterstitialAd);
  void PlaySavedLevel();  ///< the one that a developer has put aside
  void QuitLevel() override;
  bool isTransitioningLevel() const { return m_isTransitioningLevel; }

  CrossMode GetCrossMode() const override { return CrossMode::Core; }
  float GetLevelDifficulty() override;
  void PlaceMechanics(CrossLevelConfig& level, const CrossGrid& grid) override {}

  const std::shared_ptr<CrossLevelModel>& levelModel() const { return m_levelModel; }
  static bool IsLevelValid(const CrossLevelModel* model);

  // --- hints
  std::shared_ptr<CrossWord> GetHintingWord() { return m_play.GetHintingWord(); }
  bool TryShowHints(const CrosswordPlay::Cells& cells, const std::string& pfxTemplateName);

  bool HasUnspelledWords() const override;
  int CountCellsToHint(const BaseHintScreenMechanic& hintMechanic) const override;
  bool TryHintNextCell(const std::string& pfxTemplateName) override;
  bool TryHintCandidateCells(const BaseHintScreenMechanic& hintMechanic,
                             const std::string& pfxTemplateName) override;
  bool TryHintChosenCell(const std::string& pfxTemplateName) override;

  bool CanTriggerHintCostReductionAd() const;
  void OnAdButtonClick();

  BOOST_DESCRIBE_CLASS(BaseCrossLevelScreen, (BaseLevelScreen),
                       (slotPanel, extraWordPanel, comboPanel, objectiveMarkerTemplate, adTimer, adButton,
                        showFlyups, OnAdButtonClick),
                       (), ())

 protected:
  // --- life, and the way from level to level
  virtual CrosswordPlay::Rules GetRules() const { return {}; }
  virtual std::shared_ptr<SceneObject> GetSceneTemplate();
  /// Asks the supply. When that is busy or has nothing, all stays as it is.
  virtual Routine GetNextLevel();
  virtual void OnNextLevelGenerated();
  virtual Routine LoadCurrentLevel();
  Routine LoadLevel(std::shared_ptr<CrossLevelConfig> config) override;
  Routine LoadLevel(std::shared_ptr<CrossLevelModel> model);  ///< as it was left
  virtual void OnLevelLoadComplete();                         ///< once for each level
  virtual Routine PlayNextLevelRoutine(bool skipInterstitialAd, bool showTransition);
  virtual Routine OnPlayNextLevelPreTransition();
  void SetPlate(std::shared_ptr<AlphaPlateConfig> plateConfig);
  /// Whether the level is being played and is now won, by a full grid or by force.
  bool IsLevelSolved() const;
  virtual void OnLevelWon();
  void MakeRoomForBanner();  ///< for a mode's BannerAdDisplayed
  void ShowDifficultyOnDebugButton();

  RoutineHandle StartLevelRoutine(Routine routine);  ///< it stops with the level

  // --- the saved level
  virtual std::shared_ptr<CrossLevelModel> CreateNewLevelModel();
  virtual std::shared_ptr<CrossLevelModel> GetCrossLevelModel() { return m_levelModel; }  ///< to resume
  /// Copies the state of play into the model. The model shares nothing that changes afterwards.
  virtual bool TryUpdateLevelModel();
  virtual void SaveLevelModel(bool saveUser) {}
  void StoreProgress();  ///< both of these, while the level is being played

  // --- words
  void OnTrySpellSelectedTiles() override;
  void OnInvalidWordSpell() override;
  /// Reads the plate's word before its first wait: the plate is cleared right after.
  Routine ResolveWordSpelled() override;
  void RecordNewSpellWordStatistics(const std::string& spelledWord) override;
  /// A word of the plate that is not on the grid, for the first time. False when the mode has no use for it.
  virtual bool TryCollectExtraWord(const std::string& spelledWord) { return false; }
  virtual void ShowExtraSpelledWordFeedbackText(const std::string& extraWord) {}
  /// These have just done their work, and been paid. None of it has been seen yet.
  virtual void OnWillSpellMechanics(const Mechanics& mechanics) {}

  // --- the picture
  /// For a win: lets the player see the last word before anything covers it.
  Routine WaitUntilShown();
  /// The number at the top, which each word and each mechanic raises as it is seen.
  virtual int GetScoreToShow() const { return m_play.score(); }
  virtual void OnMechanicSpellOver(ICrossMechanicApplicator& applicator) {}  ///< as it is seen

  // --- analytics
  virtual std::string GetTrackingPlayId() const;  ///< a new one each time, until the model has one
  virtual int64_t GetTrackingPlayLength() const;  ///< milliseconds
  virtual int GetTrackingBonusWordsCount() const;
  virtual int GetTrackingLevelsCompletedCount() const;
  virtual float GetTrackingLevelDifficulty() const;
  virtual std::string GetTrackingPlateLetters() const;
  virtual int GetTrackingChallengeWordsCount() const;
  virtual int GetTrackingWordsCount() const;
  virtual int GetTrackingWordsFoundCount() const { return int(m_play.foundWords().size()); }
  virtual int GetTrackingBonusWordsFoundCount() const { return int(m_play.extraWords().size()); }
  virtual std::string GetTrackingGameMode() const { return ClassName(*this); }
  virtual int GetBoardMechanicCount() const;
  virtual int GetTrackingTimeSpent() const;  ///< seconds of play in the level
  virtual int64_t GetPlayStartTime(bool ignoreTimeTravel);
  virtual void TrackPlayStart();
  virtual void TrackPlayEnd(const std::vector<std::shared_ptr<IReward>>& rewards,
                            const std::vector<std::shared_ptr<ICost>>& costs);
  /// A level is loading or has loaded, or a swipe has filled words in: for the modes that have a funnel.
  virtual void TrackFunnelEvent(const CoreCrossFunnelEvent& funnelEvent) {}

  CrosswordPlay m_play;
  std::shared_ptr<CrossLevelModel> m_levelModel;
  int m_marksEarned = 0;

 private:
  // --- life, and the way from level to level
  Routine ShowLevel(bool isResumed);
  void PopulateViews();
  Routine PlayDebugLevelRoutine();
  Routine QuitLevelRoutine();
  void StopLevelRoutines();

  // --- words
  void RefuseInvalidWord(const std::string& word);
  void RefuseLockedWord(const std::string& word);
  Routine AnimateKeyAndLockFidget(CrossCell key);
  void SpellCrossWord(const std::string& word);
  void TryFunnelTracking();
  void Settle(PlayEvents events);
  void PayMechanics(const PlayEvents& events);

  // --- the picture
  void StartShow(Routine show);
  Routine Show(PlayEvents events);
  Routine ShowOneByOne(PlayEvents events);
  void ShowEvent(const PlayEvent& event);
  Routine ShowMechanic(PlayEvent event);
  void ShowPoints(CrossCell cell, int points);
  void SetSpellStreak(int streak);
  void ShowPlay();
  void ShowCell(CrossSlotCell& cell) const;
  void CreateObjectiveMarkers();
  void ClearMarkers();
  void ShowObjective(const std::shared_ptr<CrossWord>& word, CrossCell cell);

  // --- hints
  CrosswordPlay::Cells GetCandidateCellsToHint(const BaseHintScreenMechanic& hintMechanic) const;
  void RefreshHintButtons() const;
  void RefreshAdContainer();

  std::vector<Ref<CrossMarker>> m_allMarkers;
  std::vector<RoutineHandle> m_levelRoutines, m_shows;  // the second are among the first
  bool m_isTransitioningLevel = false;
  RoutineHandle m_quitting;
  Pace m_pace{UPDATE_INTERVAL};
  int m_misspelledWordsCount = 0;
  float m_idleTimer = 0;  // seconds since the last attempt to spell
  float m_playTime = 0;   // seconds of play that are not in the level's model yet
};
