#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "crossword/grid/CrossGrid.h"

class CrossLevelModel;
class ICrossMechanic;

/// Something that a word or a hint has brought about.
struct PlayEvent {
  enum class Kind {
    WordBegun,           ///< the letters of `word` follow; `amount` is the streak that it has made
    LetterFound,         ///< in `cell`
    LetterHinted,        ///< in `cell`
    MechanicTriggered,   ///< `mechanic` has done its work on `cell`, and left it
    WordFound,           ///< `word` is whole, and was worth `amount` points
    ObjectiveCollected,  ///< from `cell`, for `amount` points
    ObjectiveMoved,      ///< to `cell` of `word`; there is none any more without a word
  };

  Kind kind;
  std::shared_ptr<CrossWord> word;
  CrossCell cell;
  int amount = 0;
  std::shared_ptr<ICrossMechanic> mechanic;
};

/// In the order in which the player is to see them.
using PlayEvents = std::vector<PlayEvent>;

/// A crossword being played, without widgets: whole at any moment. What the player does changes it at once and
/// completely, words that others or hints complete included; the answer says what has happened, for the screen
/// to show at its own pace.
///
///   CrosswordPlay play(level, {.wordsScore = true, .maxStreak = 5});
///   const PlayEvents events = play.Spell("STONE");
///   if (play.IsSolved()) Win(play.score());
class CrosswordPlay {
 public:
  using Words = std::vector<std::string>;
  using Cells = std::vector<CrossCell>;

  struct Rules {
    bool wordsScore = false;      ///< words are worth PointsOfWord; else only objectives score
    int maxStreak = 0;            ///< 0 where words in a row count for nothing
    bool hasObjective = false;    ///< one sits on a hidden letter, and turns up elsewhere when it is collected
    bool showsFirstLetter = false;
  };

  enum class CellState { Blank, Hinted, Found };

  /// A mechanic on a cell. `word` is the one that the level names it for: of a key the word that it guards.
  struct CellMechanic {
    std::shared_ptr<ICrossMechanic> mechanic;
    std::shared_ptr<CrossWord> word;
    std::optional<CrossCell> key;  ///< of a lock that a key has placed
  };

  /// What a word is, before it is played.
  enum class Answer { New, Locked, Repeated, OffTheGrid };

  /// What a word is worth that comes after `streak` others without a slip.
  static constexpr int PointsOfWord(int streak) { return 1 + streak; }

  CrosswordPlay() = default;  ///< nothing to play
  CrosswordPlay(const CrossLevelConfig& level, Rules rules);
  /// As it was left. Nothing is played again, so nothing is paid again.
  CrosswordPlay(const CrossLevelModel& model, Rules rules);
  void WriteTo(CrossLevelModel& model) const;

  // --- how it stands
  const CrossGrid& grid() const { return m_grid; }
  CellState GetState(CrossCell cell) const;
  const CellMechanic* GetMechanic(CrossCell cell) const;  ///< null where there is none, or none any more
  bool IsFound(const CrossWord& word) const;
  bool IsLocked(const CrossWord& word) const;
  bool IsSolved() const;

  const CrossWords& foundWords() const { return m_foundWords; }  ///< in their order, as are the next two
  const Words& spelledWords() const { return m_spelledWords; }   ///< the texts of those on the grid,
  const Words& extraWords() const { return m_extraWords; }       ///< and of those off it
  int score() const { return m_score; }
  int streak() const { return m_streak; }

  // --- words
  Answer Judge(const std::string& text) const;
  PlayEvents Spell(const std::string& text);  ///< one that Judge calls new; any other changes nothing
  void KeepExtraWord(const std::string& text);
  void BreakStreak() { m_streak = 0; }
  void RaiseScore(int score);  ///< whoever fills the grid has earned the first mark

  // --- hints
  /// Of the word that the single hint stays with until it is complete. None when no letter is left.
  std::optional<CrossCell> ChooseCellToHint();
  Cells GetFirstBlankCells() const;  ///< one of each word
  Cells GetBlankCells() const;
  PlayEvents Hint(const Cells& cells);
  int hintsUsed() const { return m_hintsUsed; }
  const Words& hintedWords() const { return m_hintedWords; }
  const std::shared_ptr<CrossWord>& hintingWord() const { return m_hintingWord; }

  // --- the objective
  struct Objective {
    std::shared_ptr<CrossWord> word;
    CrossCell cell;
  };
  const std::optional<Objective>& objective() const { return m_objective; }
  const CrossWords& remainingObjectives() const { return m_remainingObjectives; }

 private:
  Rules m_rules;
  CrossGrid m_grid;
  std::map<CrossCell, CellState> m_states;  // those that are not blank
  std::map<CrossCell, CellMechanic> m_mechanics;
  CrossWords m_foundWords;
  Words m_spelledWords, m_extraWords, m_hintedWords;
  std::shared_ptr<CrossWord> m_hintingWord;
  std::optional<Objective> m_objective;
  CrossWords m_remainingObjectives;
  int m_score = 0, m_streak = 0, m_hintsUsed = 0;
};
