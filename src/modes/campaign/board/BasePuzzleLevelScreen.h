#pragma once

#include <memory>

#include "modes/campaign/mechanics/IPuzzleBoard.h"
#include "modes/campaign/progress/PuzzleLevelConfig.h"
#include "modes/campaign/rows/PuzzlePlateEntry.h"
#include "plate/level/BaseLevelScreen.h"

class PuzzleItemButtonPanel;
class PuzzlePlateScorePanel;
class PuzzleProgressPanel;
class PuzzleRowCell;
class PuzzleRowPanel;
class PuzzleSlotCell;

/// The puzzle's board. Each word costs a move and is spelled into the lowest of a stack of rows, where it
/// sets off what lies in the slots. A row in which nothing holds on drops out, and a new plate is dealt for
/// the row that is lowest then, until the objectives are met or the moves are spent.
class BasePuzzleLevelScreen
    : public BaseLevelScreen<BasePuzzleLevelScreen, PuzzleProgressPanel, PuzzlePlateScorePanel,
                             PuzzleItemButtonPanel, PuzzleLevelConfig, PuzzlePlateEntry>,
      public IPuzzleBoard,
      public IForceablePuzzleLevel {
 public:
  static constexpr float EXTRA_MOVE_TIME = 0.5f;  ///< seconds in which a spare move turns into points

  Ref<PuzzleRowPanel> rowPanel;
  /// The target of the item in use.
  Ref<PuzzleRowCell> lastClickedRow;
  Ref<PuzzleSlotCell> lastClickedSlot;

  int pointsPerExtraMove() const { return m_pointsPerExtraMove; }
  int rank() const { return m_rank; }  ///< of the level that was won last
  void SetScoreToRank(int targetRank) override;
  int pointsObstacleDelta() const final { return m_pointsObstacleDelta; }
  void SetPointsObstacleDelta(int points) final { m_pointsObstacleDelta = points; }
  IPuzzleSlot* GetLastClickedSlot() const final;
  std::vector<Ref<IPuzzleSlot>> GetLastClickedRowSlots() const final;

  enum class Turn {
    Board,   ///< it deals, shows what a word or an item does, or rests between levels
    Target,  ///< the player aims an item
    Word,    ///< the player spells
  };
  Turn GetTurn() const;
  void CancelSwipe();

  // --- what items do, and what follows them as it follows a word
  Routine TryRerollPlate() override;
  bool TryGenerateHint() override;
  void ResolveRows();  ///< does all that the spelled word does to them, at once
  /// Ends the level if that has won or lost it, and only then shows what has happened.
  Routine ShowRows();
  Routine TryDropCurrentRow();
  /// Ends the level if it is won or lost; if not, and with `reroll`, deals the next plate.
  void ResolveLevelStateOne(bool reroll);
  virtual bool HasWonLevel() const;

  BOOST_DESCRIBE_CLASS(BasePuzzleLevelScreen, (BaseLevelScreen), (rowPanel), (), ())

 protected:
  BasePuzzleLevelScreen() = default;

  Routine LoadLevel(std::shared_ptr<PuzzleLevelConfig> config) override;
  Routine PopulateLevel(std::shared_ptr<PuzzleLevelConfig> config) override;

  void OnTrySelectTile(PlateTile& tile) override;
  void OnTryDeselectTile(PlateTile& tile) override;
  void OnTryDeselectAllTiles() override { CancelSwipe(); }
  void OnTrySpellSelectedTiles() override;

  Routine ResolveWordSpelled() override;
  Routine ResolveLevelState() override;
  Routine ResolveLevelWon() override;  ///< counts the spare moves into the score
  /// What a won level will have reached once they are all counted.
  int GetFinalScore() const;
  int GetFinalRank() const;
  bool isShowingRows() const { return m_isShowingRows; }  ///< what has happened in them

  int m_pointsPerExtraMove = 0;

 private:
  void ForgetLastAttempt();
  Routine RerollPlate();
  void RefreshCurrentRow();
  void ResolveLevelStateTwo(bool reroll);

  int m_pointsObstacleDelta = 0;
  bool m_isShowingRows = false;
  int m_rank = 0;
  bool m_isResolving = false;      // a word, or the level's first plate
  RoutineHandle m_word, m_ending;  // neither may run on into the next attempt
};
