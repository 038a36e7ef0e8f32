#pragma once

#include <functional>

#include "crossword/level/CrossLevelManager.h"

class Stage;

/// Asks for levels as a mode's screen does, without the screen.
///
///   auto [level, plate] = LevelRequest(CrossMode::Event, 0.8f).Supply(stage);
class LevelRequest : public Object, public ICrossLevelScreen {
 public:
  std::function<void(CrossLevelConfig&, const CrossGrid&)> placeMechanics;

  explicit LevelRequest(CrossMode mode = CrossMode::Core, float levelDifficulty = 0)
      : m_mode(mode), m_levelDifficulty(levelDifficulty) {}

  /// Plays no more frames than it takes to get the level.
  CrossLevelManager::Entry Supply(Stage& stage);

  CrossMode GetCrossMode() const override { return m_mode; }
  float GetLevelDifficulty() override { return m_levelDifficulty; }
  void PlaceMechanics(CrossLevelConfig& level, const CrossGrid& grid) override;

 private:
  CrossMode m_mode;
  float m_levelDifficulty;
};
