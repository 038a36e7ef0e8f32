#pragma once

#include "crossword/screen/BaseCrossLevelScreen.h"

class LevelSettingButtonCell;
struct CoreCrossWin;

/// The game's main mode: crosswords whose marks fill the stages of the progression. It is played with combos
/// for up to three stars, or by collecting objectives for one mark a level.
class CoreCrossLevelScreen : public BaseCrossLevelScreen {
 public:
  Ref<SceneObject> progressPanelContainer;  ///< gets the panel of the style that is played

  Routine Populate(std::shared_ptr<IScreenData> data) override;
  MusicName GetOnLoadMusicName() const override;
  std::string GetCurrentLevelName() const override;
  void ShowExtraWords() override;
  bool HasDebugButtons() const override { return true; }
  void PlaceMechanics(CrossLevelConfig& level, const CrossGrid& grid) override;
  void BannerAdDisplayed() override { MakeRoomForBanner(); }

  BOOST_DESCRIBE_CLASS(CoreCrossLevelScreen, (BaseCrossLevelScreen), (progressPanelContainer), (), ())

 protected:
  CrosswordPlay::Rules GetRules() const override;
  Routine GetNextLevel() override;
  void OnLevelLoadComplete() override;
  Routine OnPlayNextLevelPreTransition() override;

  void OnInvalidWordSpell() override;
  Routine ResolveWordSpelled() override;
  bool TryCollectExtraWord(const std::string& spelledWord) override;
  void ShowExtraSpelledWordFeedbackText(const std::string& extraWord) override;
  Routine ResolveLevelState() override;

  std::shared_ptr<CrossLevelModel> GetCrossLevelModel() override;
  void SaveLevelModel(bool saveUser) override;
  void TrackFunnelEvent(const CoreCrossFunnelEvent& funnelEvent) override;

 private:
  void CreateProgressPanel();
  bool TryActivateTutorial();
  void SetHintNotificationTimestamp();

  bool TryGrantFirstRank();
  CoreCrossWin LevelWon();
  void ShowLevelCompleteDialog(const CoreCrossWin& win, bool hurried);

  void OnDebugLevelSettingsButtonPress(LevelSettingButtonCell& buttonCell);
  void CollectAllExtraWords();
};
