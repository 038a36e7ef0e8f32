#pragma once

#include <memory>
#include <string>
#include <vector>

#include "crossword/grid/CrossWord.h"
#include "crossword/level/CrossLevelConfig.h"
#include "crossword/level/ICrossLevelScreen.h"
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

/// The screen of every crossword mode: it loads and resumes levels, puts the player's words on the grid,
/// gives hints and keeps the level's model. A mode says where its levels are saved, which mechanics they
/// have, what an extra word is good for and, in ResolveLevelState, what happens when the grid is full:
///
///   Routine LeagueCrossLevelScreen::ResolveLevelState() {
///     if (!IsLevelSolved()) co_return StoreProgress();
///     m_state = LevelScreenState::Won;
///     LevelWon();
///   }
///
/// A mode's template derives from "CrossLevelScreen". The source is divided as the sections below are.
class BaseCrossLevelScreen
    : public BaseLevelScreen<BaseCrossLevelScreen, BaseCrossProgressPanel, CrossPlateScorePanel,
                             CrossItemButtonPanel, CrossLevelConfig, CrossPlateEntry>,
      public ICrossLevelScreen,
      public ICrossHintTarget {
 public:
  using Words = std::vector<std::string>;
  using Markers = std::vector<Ref<CrossMarker>>;
  using Slots = std::vector<Ref<CrossSlotCell>>;
  using CrossApplicators = std::vector<std::shared_ptr<ICrossMechanicApplicator>>;

  // Seconds of game time.
  static constexpr float END_OF_LEVEL_RANK_GAIN_WAIT_TIME = 2;
  static constexpr float DEFAULT_LETTER_REVEAL_DELAY_TIME = 0.08f;
  static constexpr float MINIMUM_WAIT_TIME_AFTER_MODEL_LOAD = 0.5f;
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

  // --- words
  const CrossWords& spelledCrossWords() const { return m_spelledCrossWords; }
  const Words& spelledWords() const { return m_spelledWords; }            ///< on the grid
  const Words& spelledExtraWords() const { return m_spelledExtraWords; }  ///< off it
  int currentSpellStreak() const { return m_currentSpellStreak; }
  /// Whether the letters of any are still appearing.
  bool IsSpellingWords() const { return !m_wordsBeingSpelled.empty(); }
  bool IsBusy() const;  ///< with a word, or with what that has set off
  bool IsChallengeWord(const std::string& word) const;

  // --- objectives
  const Markers& allMarkers() const { return m_allMarkers; }
  const Markers& remainingObjectiveMarkers() const { return m_remainingObjectiveMarkers; }
  CrossMarker* currentObjectiveMarker() const { return m_currentObjectiveMarker.get(); }

  // --- hints
  const Words& hintedWords() const { return m_hintedWords; }
  int hintsUsed() const { return m_hintsUsed; }
  /// The single hint stays with one word until that is complete.
  std::shared_ptr<CrossWord> GetHintingWord();
  Slots GetCandidateCellsToHint(const BaseHintScreenMechanic& hintMechanic) const;
  bool TryShowHints(const Slots& cells, const std::string& pfxTemplateName);

  bool HasUnspelledWords() const override;
  int CountCellsToHint(const BaseHintScreenMechanic& hintMechanic) const override;
  bool TryHintNextCell(const std::string& pfxTemplateName) override;
  bool TryHintCandidateCells(const BaseHintScreenMechanic& hintMechanic,
                             const std::string& pfxTemplateName) override;
  bool TryHintChosenCell(const std::string& pfxTemplateName) override;

  bool CanTriggerHintCostReductionAd() const;
  void OnAdButtonClick();

  // --- the saved level
  const std::shared_ptr<CrossLevelModel>& levelModel() const { return m_levelModel; }
  static bool IsLevelValid(const CrossLevelModel* model);

  BOOST_DESCRIBE_CLASS(BaseCrossLevelScreen, (BaseLevelScreen),
                       (slotPanel, extraWordPanel, comboPanel, objectiveMarkerTemplate, adTimer, adButton,
                        showFlyups, OnAdButtonClick),
                       (), ())

 protected:
  // --- life, and the way from level to level
  virtual std::shared_ptr<SceneObject> GetSceneTemplate();
  /// Asks the supply. When that is busy or has nothing, all stays as it is.
  virtual Routine GetNextLevel();
  virtual void OnNextLevelGenerated();
  virtual Routine LoadCurrentLevel();
  /// Ends whatever was still going on on the old grid.
  Routine LoadLevel(std::shared_ptr<CrossLevelConfig> config) override;
  virtual void OnLevelLoadComplete();  ///< once for each level, after the replay if there is one
  virtual Routine PlayNextLevelRoutine(bool skipInterstitialAd, bool showTransition);
  virtual Routine OnPlayNextLevelPreTransition();
  void SetPlate(std::shared_ptr<AlphaPlateConfig> plateConfig);
  /// Whether the level is being played and is now won, by a full grid or by force.
  bool IsLevelSolved() const;
  virtual void OnLevelWon();
  void MakeRoomForBanner();  ///< for a mode's BannerAdDisplayed
  void ShowDifficultyOnDebugButton();

  // --- words
  void OnTrySpellSelectedTiles() override;
  void OnInvalidWordSpell() override;
  /// Reads the plate's word before its first wait: the plate is cleared right after.
  Routine ResolveWordSpelled() override;
  void RecordNewSpellWordStatistics(const std::string& spelledWord) override;
  /// Reveals the word letter by letter, and then scores it.
  virtual Routine SpellCrossWord(std::shared_ptr<CrossWord> word, bool checkForAlreadySpelled);
  Routine CheckForRevealedUnspelledWords();              ///< spells those that leave nothing to guess
  bool IsAlreadySpelled(const std::string& word) const;  ///< on the grid or off it
  /// A word of the plate that is not on the grid, also one that was found before. True when it counts.
  virtual bool TryCollectExtraWord(const std::string& spelledWord) { return false; }
  bool TryKeepExtraWord(const std::string& word);  ///< of one that was spelled before, it tells the player so
  virtual void ShowExtraSpelledWordFeedbackText(const std::string& extraWord) {}
  virtual void OnWillSpellMechanics(const CrossApplicators& applicators) {}
  /// Before its effect, and also in a replay.
  virtual void OnMechanicSpellOver(ICrossMechanicApplicator& applicator) {}
  virtual void TryIncrementSpellStreak();
  virtual void ResetSpellStreak() { SetSpellStreak(0); }
  virtual void SetSpellStreak(int streak);

  // --- objectives
  virtual void SetupObjectiveMarkers() {}
  /// A marker for every word. That of `firstObjective` shows; without such a word another one is chosen.
  void CreateObjectiveMarkers(const std::string& firstObjective);

  // --- hints
  virtual void DidUseHint(const std::string& hintedWord);

  // --- the saved level
  virtual std::shared_ptr<CrossLevelModel> CreateNewLevelModel();
  virtual std::shared_ptr<CrossLevelModel> GetCrossLevelModel() { return m_levelModel; }  ///< to resume
  /// Copies the state of play into the model. The model shares nothing that changes afterwards.
  virtual bool TryUpdateLevelModel();
  virtual void SaveLevelModel(bool saveUser) {}
  /// Both of these, while the level is being played. A word that is still appearing puts it off until the
  /// ResolveLevelState that follows it: a save never holds half a word.
  void StoreProgress();

  // --- analytics
  virtual std::string GetTrackingPlayId() const;  ///< a new one each time, until the model has one
  virtual int64_t GetTrackingPlayLength() const;  ///< milliseconds
  virtual int GetTrackingBonusWordsCount() const;
  virtual int GetTrackingLevelsCompletedCount() const;
  virtual float GetTrackingLevelDifficulty() const;
  virtual std::string GetTrackingPlateLetters() const;
  virtual int GetTrackingChallengeWordsCount() const;
  virtual int GetTrackingWordsCount() const;
  virtual int GetTrackingWordsFoundCount() const { return int(m_spelledCrossWords.size()); }
  virtual int GetTrackingBonusWordsFoundCount() const { return int(m_spelledExtraWords.size()); }
  virtual std::string GetTrackingGameMode() const { return ClassName(*this); }
  virtual int GetBoardMechanicCount() const;
  virtual int64_t GetPlayStartTime(bool ignoreTimeTravel);
  virtual void TrackPlayStart();
  virtual void TrackPlayEnd(const std::vector<std::shared_ptr<IReward>>& rewards,
                            const std::vector<std::shared_ptr<ICost>>& costs);
  /// A level is loading or has loaded, or a swipe has filled words in: for the modes that have a funnel.
  virtual void TrackFunnelEvent(const CoreCrossFunnelEvent& funnelEvent) {}

  std::shared_ptr<CrossLevelModel> m_levelModel;
  Words m_spelledExtraWords;  ///< the mode's to fill
  std::shared_ptr<CrossWord> m_hintingWord;
  int m_scorePerSpelledWord = 0;  ///< the streak comes on top
  int m_marksEarned = 0;

 private:
  // --- life, and the way from level to level
  void ResetPlay();
  void PopulateViews();
  void CompleteLevelLoad();
  Routine PlayDebugLevelRoutine();
  Routine QuitLevelRoutine();
  RoutineHandle StartLevelRoutine(Routine routine);  // ends with the level
  void StopLevelRoutines();

  // --- words
  void RefuseInvalidWord(const std::string& word);
  void RefuseRepeatedWord(const std::string& word);
  void RefuseLockedWord(const CrossWord& word);
  std::shared_ptr<CrossWord> FindUnspelledWord(const std::string& text) const;
  std::shared_ptr<CrossWord> FindCompletedWord() const;
  bool IsBeingSpelledOver(CrossCell cell) const;
  bool IsSpelled(const std::shared_ptr<CrossWord>& word) const;
  Routine RevealLetters(std::shared_ptr<CrossWord> word);
  void AnnounceMechanics(const Slots& cells);
  void TriggerMechanic(const CrossSlotCell& cell);
  void ScoreWord(const std::shared_ptr<CrossWord>& word, int points);
  void ShowFlyup(const CrossSlotCell& cell, int amount);
  Routine SpellCrossWordWaitAndResolveLevelState(std::shared_ptr<CrossWord> word,
                                                 bool checkForAlreadySpelled);
  Routine ResolveCrossingsAndLevelState();
  Routine TryFunnelTracking(Routine wordResolution);
  void RefreshHintButtons() const;

  // --- objectives
  void ResolveObjectives(const CrossWord& spelledWord);
  void RetireCompletedMarkers();
  void CollectObjectiveByCrossing(const CrossWord& spelledWord, const CrossSlotCell& cell);
  void CollectObjective(const CrossSlotCell& cell, bool release);
  void GetNextObjective();
  Ref<CrossMarker> ChooseNextObjective() const;
  void SetObjectiveMarker(CrossMarker& marker);
  void RefreshObjective();
  void ClearMarkers();
  void WriteObjective(CrossLevelModel& model) const;
  void RestoreObjective(const CrossLevelModel& model);

  // --- hints
  CrossWords GetUnspelledWords() const;
  CrossSlotCell* GetFirstBlankCell(const CrossWord& word, const Slots& taken = {}) const;
  void ShowHint(CrossSlotCell& cell);
  void CheckForHintedWords();
  void RefreshAdContainer();

  // --- the saved level
  Routine Resume(std::shared_ptr<CrossLevelModel> model);
  Routine ReplayWords(std::shared_ptr<Words> words);
  void RestoreHints(const CrossLevelModel& model);
  void RestoreScore(const CrossLevelModel& model);
  void WriteHints(CrossLevelModel& model) const;

  CrossWords m_spelledCrossWords, m_wordsBeingSpelled;
  Words m_spelledWords, m_hintedWords;
  int m_currentSpellStreak = 0, m_misspelledWordsCount = 0, m_hintsUsed = 0;

  Markers m_allMarkers, m_remainingObjectiveMarkers;
  Ref<CrossMarker> m_currentObjectiveMarker;

  bool m_isTransitioningLevel = false, m_isResuming = false;
  std::vector<RoutineHandle> m_levelRoutines;
  RoutineHandle m_quitting;
  Pace m_pace{UPDATE_INTERVAL};
  float m_idleTimer = 0;              // seconds since the last attempt to spell
  int64_t m_levelStartTimestamp = 0;  // since when the time in the level is not in its model
};
