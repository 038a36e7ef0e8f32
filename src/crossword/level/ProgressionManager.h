#pragma once

#include <memory>

#include "crossword/level/ProgressionConfig.h"
#include "crossword/level/ProgressionModel.h"
#include "foundation/managers/FeatureManager.h"

/// Where the player stands in the core crossword mode: marks fill a stage and carry over into the next stage,
/// scene and world, all counted from 1. Without its document or a player save, it warns and answers 0.
class ProgressionManager : public FeatureManager<ProgressionManager, ProgressionConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load progression config.";

  // --- the way
  int GetWorldCount() const;
  const ProgressionWorldConfig* GetWorldConfig(int world) const;
  int GetSceneCount(int world) const;
  const ProgressionSceneConfig* GetSceneConfig(int world, int scene) const;
  int GetStageCount(int world, int scene) const;
  int GetMarksRequired(int world, int scene, int stage) const;
  int GetTotalMarksRequired(int world, int scene) const;  ///< to get to the scene's beginning
  bool IsValidProgressionLevel(int world, int scene, int stage) const;
  bool CanProgressFromLevel(int world, int scene, int stage) const;
  ProgressionPosition GetNextPosition(ProgressionPosition position) const;  ///< invalid after the last
  float GetComicRevealContinueDelayTime() const;
  bool IsUsingLevelsAsMarks() const;

  // --- the player on it
  std::shared_ptr<ProgressionModel> GetProgression() const;
  ProgressionPosition GetPosition() const { return {GetWorld(), GetScene(), GetStage()}; }
  int GetWorld() const;
  int GetScene() const;
  int GetStage() const;
  int GetMarks() const;  ///< towards the current stage
  int GetTotalMarks() const;
  bool ProgressionMaxed() const;
  bool IsLeagueOpen() const;  ///< also to whoever has come further than the document goes
  bool GetRevealStage() const;
  float GetDifficulty() const;  ///< 0 to 1

  /// Gives how many were applied, which is fewer at the very end.
  int AddMarks(int marks, bool saveUser);
  void SetPosition(ProgressionPosition position, bool saveUser);
  void SetWorld(int value, bool saveUser);
  void SetScene(int value, bool saveUser);
  void SetStage(int value, bool saveUser);
  void SetMarks(int value, bool saveUser);
  void SetRevealStage(bool value, bool saveUser);
  void SetDifficulty(float value, bool saveUser);
  void IncrementDifficulty(float delta, bool saveUser);  ///< stays within 0 to 1
  void SanitizeProgression();                            ///< brings the save back within the document
  void ResetProgression();

  // --- reward chests
  RewardChestConfigs GetRewardChestConfigs() const;
  /// The chest that is being filled, or the one before it. After the last chest comes the last again.
  std::shared_ptr<RewardChestConfig> GetRewardChestConfig(bool current) const;
  int GetRewardChestAmount() const;       ///< towards the current chest
  int GetTotalRewardChestAmount() const;  ///< since the beginning
  void ModifyRewardChestAmount(int delta, bool saveUser);
  void ResetRewardChestAmount(bool saveUser);

  // --- how far the world map has shown the way
  ProgressionPosition GetMapPosition() const;  ///< never further than the player stands
  int GetMapWorld() const;
  int GetMapScene() const;
  int GetMapStage() const;
  void SetMapPosition(ProgressionPosition position, bool saveUser);
  void SetMapWorld(int value, bool saveUser);
  void SetMapScene(int value, bool saveUser);
  void SetMapStage(int value, bool saveUser);
  bool CanProgressMap() const;

  BOOST_DESCRIBE_CLASS(ProgressionManager, (FeatureManager), (), (), ())

 private:
  void BuildState() override;

  template <class T, class Part>
  T Get(T Part::*member, const char* name) const;
  template <class T, class Part>
  void Set(T Part::*member, const char* name, T value, bool isValid, bool saveUser);
  void SetCount(int ProgressionPosition::*member, const char* name, int value, bool saveUser);
  ProgressionPosition GetWithin(ProgressionPosition position) const;
  void SanitizePosition();
  void SanitizeMarks();
  int CarryMarks(int marks);
  void FollowRequirements();
  void NoteShares();
};
