#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/motion/Tween.h"
#include "plate/level/ILevelScreen.h"
#include "ui/root/BaseScreen.h"

class Animator;
class BaseDialog;
class BaseLevelConfig;
class BasePlateEntry;
class HomeScreenScene;
class ItemButtonPanelCore;
class LevelSettingsPanel;
class PlateScorePanelCore;
class PlateTilePanel;
class ProgressPanelCore;
class ShopInterstitialConfig;
class ShopInterstitialFeatureButton;
class SpellPanel;

/// What the level screens of all modes share: state, score and moves, the applied mechanics, the answers to
/// the player's swipe, and the panels around the plate. Any of its parts may be missing.
///
/// Modes derive from BaseLevelScreen, and their templates from "LevelScreen". They decide how a level is
/// chosen and laid out, what a spelled word does, and when the level is won or lost.
class LevelScreenCore : public BaseScreen, public ILevelScreen {
 public:
  using Applicators = std::vector<std::shared_ptr<IScreenMechanicApplicator>>;

  // Seconds of game time.
  static constexpr float FEEDBACK_TEXT_DISPLAY_TIME = 2;
  static constexpr float FEEDBACK_TEXT_FADE_TIME = 0.22f;
  static constexpr float SHOP_INTERSTITIAL_DELAY_TIME = 0.33f;

  Ref<SceneObject> sceneContainer;  ///< for the landscape behind the board
  Ref<Label> levelNameText;
  Ref<PlateTilePanel> tilePanel;
  Ref<SpellPanel> spellPanel;
  Ref<LevelSettingsPanel> levelSettingsPanel;
  Ref<Label> feedbackText;
  Ref<Group> feedbackBubble;       ///< around the feedback text: fades with it
  Ref<Animator> feedbackAnimator;  ///< hears of each message
  Ref<Animator> screenAnimator;    ///< hears whether the level is won
  Ref<ShopInterstitialFeatureButton> shopInterstitialFeatureButton;

  // --- the screen's life
  LevelScreenCore();
  Routine Populate(std::shared_ptr<IScreenData> data) override;  ///< a mode runs it, then loads its level
  Routine Unpopulate() override;
  MusicName GetOnLoadMusicName() const override;

  // --- state, moves and score
  LevelScreenState state() const final { return m_state; }
  int movesLeft() const final { return m_movesLeft; }
  int score() const final { return m_score; }
  void ModifyMovesLeft(int delta) override;
  void ModifyScore(int delta) final;
  void SetScore(int value);  ///< restores a saved one; needs a progress panel

  void ForceWin(bool forceResolve) override;
  void ForceLose(bool forceResolve) override;
  void ForceOutOfMoves() override;

  // --- mechanics
  RoutineHandle StartRoutine(Routine routine) const final;
  void ApplyMechanic(std::shared_ptr<IScreenMechanic> mechanic) final;
  void RemoveMechanic(std::shared_ptr<IScreenMechanicApplicator> mechanicApplicator) final;
  const Applicators& mechanicApplicators() const { return m_mechanicApplicators; }

  // --- the plate
  int GetSpelledWordLength() const final;
  int GetSpelledWordPoints() const final;
  const std::vector<Ref<PlateTile>>* GetTiles() const override;
  const std::vector<Ref<PlateTile>>* GetSelectedTiles() const override;
  const std::vector<std::shared_ptr<AlphaEntry>>* GetPlateLetters() const override;
  Routine TryRerollPlate() override;
  bool CanUseHint() override;
  bool TryGenerateHint() override;

  /// What was said of the last word makes way for what comes next.
  void FadeFeedbackText(float delay = 0);

  // --- what a mode fills in
  void QuitLevel() override {}
  void ShowExtraWords() override {}
  std::string GetCurrentLevelName() const override { return ""; }
  bool HasDebugButtons() const override { return false; }

  BOOST_DESCRIBE_CLASS(LevelScreenCore, (BaseScreen),
                       (sceneContainer, levelNameText, tilePanel, spellPanel, levelSettingsPanel,
                        feedbackText, feedbackBubble, feedbackAnimator, screenAnimator,
                        shopInterstitialFeatureButton),
                       (m_progressPanel, m_scorePanel, m_itemButtonPanel), ())

 protected:
  explicit LevelScreenCore(std::shared_ptr<BasePlateEntry> plateEntry);
  void SetState(LevelScreenState state);  ///< also for the screen's animator

  // --- loading a level
  /// Keeps it either way; false, with a warning, when there is none.
  bool TrySetLevelConfig(std::shared_ptr<BaseLevelConfig> config);
  /// Statistics, forced endings, moves, score and all panels begin anew. The state is the mode's to set.
  Routine BeginLevel(std::shared_ptr<BaseLevelConfig> config);
  void PopulateScene(const Ref<const SceneObject>& sceneTemplate);
  void RefreshLevelName();
  void CloseLevelSettings();

  /// Runs that hook of every applied mechanic, each to its end:
  /// `co_await TriggerMechanics(&IScreenMechanicApplicator::OnLevelStart);`
  Routine TriggerMechanics(Routine (IScreenMechanicApplicator::*hook)());

  // --- the player's swipe
  virtual void OnTrySelectTile(PlateTile& tile);
  virtual void OnTryDeselectTile(PlateTile& tile);
  virtual void OnTryDeselectAllTiles();
  virtual void OnTrySpellSelectedTiles();
  virtual void OnInvalidWordSpell() {}
  /// No word is being spelled any more: in the plate model, on the tiles, in the row of letters and on the
  /// plate score panel.
  void ClearSpelledWord();

  // --- what a word leads to; each waits a frame and does nothing else
  virtual Routine ResolveWordSpelled();
  virtual Routine ResolveLevelState();
  virtual Routine ResolveLevelWon();
  virtual Routine ResolveLevelLost();
  virtual void RecordNewSpellWordStatistics(const std::string& spelledWord);

  // --- feedback
  virtual void ShowInvalidWordFeedbackText(const std::string& word);  ///< it is too short or unknown
  virtual void ShowPreviouslySpelledWordFeedbackText(const std::string& word);
  /// Why the plate doesn't take it: it is used, or invalid.
  void ShowRefusedWordFeedbackText(const std::string& word);
  /// The text "FeedbackMessage_" + key, with the word in it.
  void ShowWordFeedbackText(const std::string& key, const std::string& word);
  void ShowFeedbackText(const std::string& text);

  // --- dialogs
  /// Opens the window with which a level ends: the win, the loss, the time that is up. What was open closes
  /// first, or it would come back after the window; a lesson that is cut off comes again. Only what must be
  /// answered, such as the chest that a win has filled, waits below for its turn.
  template <class TDialog>
  TDialog* StackFinalDialog() {
    return static_cast<TDialog*>(StackFinalDialog(TypeOf<TDialog>()));
  }
  template <class TDialog, class TOptions>
  void DisplayExtraWordsDialog(TOptions options) {
    if (BaseDialog* dialog = StackExtraWordsDialog(TypeOf<TDialog>()))
      static_cast<TDialog*>(dialog)->Populate(std::move(options));
  }
  /// Starts TryShowInterstitialDialog, in place of one that is still waiting.
  void StartInterstitialPrompt();
  /// Shows the shop's offer for this screen as soon as the player can see it.
  virtual Routine TryShowInterstitialDialog();
  virtual std::shared_ptr<ShopInterstitialConfig> GetShopInterstitialConfig() const;
  /// The class that the screens of one mode share.
  virtual std::string GetModeScreenName() const;

  Ref<ProgressPanelCore> m_progressPanel;
  Ref<PlateScorePanelCore> m_scorePanel;
  Ref<ItemButtonPanelCore> m_itemButtonPanel;
  Ref<HomeScreenScene> m_currentScene;

  std::shared_ptr<BaseLevelConfig> m_levelConfig;
  const std::shared_ptr<BasePlateEntry> m_plateEntry;
  int m_movesLeft = 0, m_score = 0;
  bool m_forceWin = false, m_forceLose = false;  ///< for the mode's ResolveLevelState

 private:
  void PopulateShopInterstitialButton();
  void ListenToPlate();
  void StopListeningToPlate();
  void PopulatePanels();
  void OnSelectionChanged();
  BaseDialog* StackExtraWordsDialog(const Type& dialogType);
  BaseDialog* StackFinalDialog(const Type& dialogType);

  LevelScreenState m_state = LevelScreenState::None;
  Applicators m_mechanicApplicators;  // in the order of their application
  Tween m_feedbackFade;
  RoutineHandle m_interstitialPrompt;
};
