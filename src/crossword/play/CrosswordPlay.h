#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "crossword/grid/CrossGrid.h"

class CrossLevelModel;
class ICrossMechanic;

/// Something that a word or a hint has brought about.
struct PlayEvent {
  enum class Kind {
    WordBegun,           ///< the letters of `word` follow; `amount` is the streak that it has made
    MechanicTriggered,   ///< `mechanic` has left `cell`; `amount` is its turn among those that a key sets off
    LetterFound,         ///< in `cell`, which may show it already
    LetterHinted,        ///< in `cell`
    WordFound,           ///< `word` is whole, and was worth `amount` points
    ObjectiveCollected,  ///< from `cell`, for `amount` points
    ObjectiveMoved,      ///< to `cell` of `word`; without a word there is none any more
  };

  Kind kind;
  std::shared_ptr<CrossWord> word;
  CrossCell cell;
  int amount = 0;
  std::shared_ptr<ICrossMechanic> mechanic;
};

/// In the order in which the player is to see them.
using PlayEvents = std::vector<PlayEvent>;

/// A crossword being played, without widgets: whole at any moment. What the player does changes it at once
/// and completely, words that others or hints complete included; the answer says what has happened, for the
/// screen to show at its own pace.
///
///   CrosswordPlay play(level, {.wordsScore = true, .maxStreak = 5});
///   const PlayEvents events = play.Spell("STONE");
///   if (play.IsSolved()) Win(play.score());
class CrosswordPlay {
 public:
  using Words = std::vector<std::string>;
  using Cells = std::vector<CrossCell>;

  struct Rules {
    bool wordsScore = false;    ///< words are worth PointsOfWord; else only objectives score
    int maxStreak = 0;          ///< 0 where words in a row count for nothing
    bool hasObjective = false;  ///< one sits on a hidden letter, and turns up elsewhere when it is collected
    bool showsFirstLetter = false;         ///< of the level's first objective
    bool hintsBeginWithObjective = false;  ///< with the level's first one; else with any word
  };

  enum class CellState { Blank, Hinted, Found };

  /// A mechanic on a cell. `word` is the one that the level names it for: of a key the word that it guards.
  struct CellMechanic {
    std::shared_ptr<ICrossMechanic> mechanic;
    std::shared_ptr<CrossWord> word;
    std::optional<CrossCell> key;  ///< of a lock: where the key that opens it lies
  };
  /// Finds the mechanic of a name. The game's are those of the MechanicManager.
  using MechanicSource = std::function<std::shared_ptr<ICrossMechanic>(const std::string& name)>;

  struct Objective {
    std::shared_ptr<CrossWord> word;
    CrossCell cell;

    bool operator==(const Objective&) const = default;
  };

  /// What a word of the plate is, before it is played.
  enum class Answer { New, Locked, Repeated, OffTheGrid };

  /// What a word is worth that comes after `streak` others without a slip.
  static constexpr int PointsOfWord(int streak) { return 1 + streak; }
  /// What so many are worth that come without a slip.
  static int PointsInARow(int words, int maxStreak);

  CrosswordPlay() = default;  ///< nothing to play
  CrosswordPlay(const CrossLevelConfig& level, const Rules& rules,
                const MechanicSource& mechanics = FindMechanic);
  /// As it was left. Nothing is played again, so nothing is paid again.
  CrosswordPlay(const CrossLevelModel& model, const Rules& rules,
                const MechanicSource& mechanics = FindMechanic);
  void WriteTo(CrossLevelModel& model) const;

  // --- how it stands
  const CrossGrid& grid() const { return m_grid; }
  CellState GetState(CrossCell cell) const;
  const CellMechanic* GetMechanic(CrossCell cell) const;  ///< null where there is none, or none any more
  int CountTriggeredMechanics() const { return m_triggeredMechanics; }
  bool IsFound(const CrossWord& word) const;
  bool CanSpell(const CrossWord& word) const;  ///< no cell is locked
  bool IsSolved() const;

  const CrossWords& foundWords() const { return m_foundWords; }  ///< in their order, as are the next two
  /// Their texts, but for those that only collect an objective by being crossed all over.
  const Words& spelledWords() const { return m_spelledWords; }
  const Words& extraWords() const { return m_extraWords; }  ///< off the grid
  int score() const { return m_score; }
  int streak() const { return m_streak; }

  // --- words
  Answer Judge(const std::string& text) const;
  std::optional<CrossCell> FindKeyTo(const std::string& text) const;  ///< of a word that is locked
  /// Whether it fits a place that is still to be filled, by all that the player can see of it.
  bool CouldFill(const std::string& text) const;
  PlayEvents Spell(const std::string& text);  ///< one that Judge calls new; any other changes nothing
  void KeepExtraWord(const std::string& text) { m_extraWords.push_back(text); }
  void BreakStreak() { m_streak = 0; }
  void RaiseScore(int score);  ///< whoever fills the grid has earned the first mark

  // --- hints
  /// The one that the single hint stays with until it is complete. None when no letter is left.
  std::shared_ptr<CrossWord> GetHintingWord();
  std::optional<CrossCell> GetFirstBlankCell(const CrossWord& word, const Cells& taken = {}) const;
  Cells GetFirstBlankCells() const;  ///< one of each word
  Cells GetBlankCells() const;
  PlayEvents Hint(const Cells& cells);
  int hintsUsed() const { return m_hintsUsed; }               ///< each counts for every word that was left,
  const Words& hintedWords() const { return m_hintedWords; }  ///< which are these

  // --- the objective
  const std::optional<Objective>& objective() const { return m_objective; }
  const CrossWords& remainingObjectives() const { return m_remainingObjectives; }  ///< its word among them

 private:
  static std::shared_ptr<ICrossMechanic> FindMechanic(const std::string& name);

  // --- mechanics
  void PlaceMechanics(const MechanicSource& mechanics);
  void LockWord(const std::shared_ptr<CrossWord>& word, CrossCell key,
                const std::shared_ptr<ICrossMechanic>& lock);
  const CellMechanic* FindLock(const CrossWord& word) const;
  void TriggerMechanic(CrossCell cell, int turn, PlayEvents& events);

  // --- words
  std::shared_ptr<CrossWord> GetWordToFind(const std::string& text) const;
  CrossWords GetWordsToFind() const;
  void FindWord(const std::shared_ptr<CrossWord>& word, PlayEvents& events);
  void FindCompletedWords(PlayEvents& events);
  void ShowLetter(CrossCell cell, CellState state, PlayEvents& events);
  void DidUseHint(const std::string& hintedWord);

  // --- the objective
  void BeginObjectives(const std::shared_ptr<CrossWord>& first);
  void ResolveObjective(const CrossWord& found, PlayEvents& events);
  void RetireFoundObjectives();
  void CollectObjective(PlayEvents& events);
  void MoveObjective(PlayEvents& events);
  void BeginObjective(const std::shared_ptr<CrossWord>& word);
  void PutObjective(std::shared_ptr<CrossWord> word, std::optional<CrossCell> cell);
  void StepOffHint();
  std::shared_ptr<CrossWord> ChooseNextObjective() const;

  // --- the saved level
  void WriteHints(CrossLevelModel& model) const;
  void WriteObjective(CrossLevelModel& model) const;
  void RestoreLetters(const CrossLevelModel& model);
  void RestoreScore(const CrossLevelModel& model);
  void RestoreObjective(const CrossLevelModel& model);

  Rules m_rules;
  CrossGrid m_grid;
  std::map<CrossCell, CellState> m_states;  // of those that are not blank
  std::map<CrossCell, CellMechanic> m_mechanics;
  CrossWords m_foundWords;
  Words m_spelledWords, m_extraWords, m_hintedWords;
  std::shared_ptr<CrossWord> m_hintingWord;
  std::optional<Objective> m_objective;
  CrossWords m_remainingObjectives;
  int m_triggeredMechanics = 0;
  int m_score = 0, m_streak = 0, m_hintsUsed = 0;
};
