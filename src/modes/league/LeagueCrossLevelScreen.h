#pragma once

#include "crossword/screen/BaseCrossLevelScreen.h"

class LevelSettingButtonCell;

/// The endless crosswords that follow the progression. Every cell pays league points; there is no combo, and
/// no level is ever lost.
class LeagueCrossLevelScreen : public BaseCrossLevelScreen {
 public:
  Routine Populate(std::shared_ptr<IScreenData> data) override;
  MusicName GetOnLoadMusicName() const override;
  bool HasDebugButtons() const override { return true; }

  CrossMode GetCrossMode() const override { return CrossMode::League; }
  float GetLevelDifficulty() override;
  void PlaceMechanics(CrossLevelConfig& level, const CrossGrid& grid) override;

  /// The league points of this level, those from before a resume included.
  int CalculateResourceEarned() const;

  BOOST_DESCRIBE_CLASS(LeagueCrossLevelScreen, (BaseCrossLevelScreen), (), (), ())

 protected:
  /// None: the league lies beyond the map, and its template has a sky of its own.
  std::shared_ptr<SceneObject> GetSceneTemplate() override { return nullptr; }
  Routine GetNextLevel() override;
  void OnLevelLoadComplete() override;

  bool TryCollectExtraWord(const std::string& spelledWord) override;
  int GetScoreToShow() const override { return CalculateResourceEarned(); }
  void OnMechanicSpellOver(ICrossMechanicApplicator& applicator) override;
  Routine ResolveLevelState() override;

  std::shared_ptr<CrossLevelModel> GetCrossLevelModel() override;
  void SaveLevelModel(bool saveUser) override;
  int GetTrackingLevelsCompletedCount() const override;

 private:
  using Rewards = std::vector<std::shared_ptr<IReward>>;

  Rewards LevelWon();
  Rewards GrantRewards();
  void ShowLevelCompleteDialog(Rewards appliedRewards);
  void OnDebugLevelSettingsButtonPress(LevelSettingButtonCell& buttonCell);
};
