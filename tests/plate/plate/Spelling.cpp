/*
 * Plays a word on the plate as touches: the word is upper-cased, the plate picks the tiles, and
 * the finger presses the first and enters the others in order. Spell is Swipe plus the release,
 * and two script commands give access to both.
 */
#include "plate/plate/Spelling.h"

#include "engine/core/Utf8.h"
#include "plate/plate/PlateTilePanel.h"
#include "stage/Script.h"

static std::string GetLetters(const PlateTilePanel& plate) {
  std::string letters;
  for (const auto& tile : plate.allTiles()) letters += tile->alphaEntry()->letter;
  return letters;
}

Stage& Swipe(Stage& stage, const std::string& word) {
  const auto& plate = stage.WaitFor<PlateTilePanel>();
  const PlateTiles tiles = plate.GetTilesOfWord(Utf8::ToUpper(word));
  // Checked before the press, so a word that can't be spelled leaves the stage untouched.
  if (tiles.empty()) throw StageError('"' + word + "\" can't be spelled from \"" + GetLetters(plate) + '"');

  stage.Press(*tiles.front());
  for (size_t i = 1; i < tiles.size(); ++i) stage.Enter(*tiles[i]);
  return stage;
}

Stage& Spell(Stage& stage, const std::string& word) {
  return Swipe(stage, word).Release();
}

static const ScriptCommand g_spell("spell STONE", "swipes it on the plate and lifts the finger",
                                   [](Stage& stage, Arguments arguments) { Spell(stage, arguments.Text()); });
static const ScriptCommand g_swipe("swipe STO", "the same, but the finger stays down",
                                   [](Stage& stage, Arguments arguments) { Swipe(stage, arguments.Text()); });
