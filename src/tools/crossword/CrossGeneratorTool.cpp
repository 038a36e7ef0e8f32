/*
 * Runs the scene in which crossword levels are drafted by hand. At the start it builds the grid of
 * cells, and a routine loads word lists, grades and plates over several frames. Generating draws a
 * plate of the wanted size and replaces the current draft; clicks change the draft and redraw the
 * cells. A marked draft is turned into JSON when the designer goes on to the next, and writing
 * puts all the strings kept so far into files.
 */
#include "tools/crossword/CrossGeneratorTool.h"

#include <fmt/format.h>

#include <span>

#include "crossword/level/CrossLevelsConfig.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/text/Numbers.h"
#include "plate/plate/AlphaPlateManager.h"
#include "plate/plate/AlphaWordManager.h"
#include "tools/ToolControls.h"
#include "tools/crossword/CrossToolCell.h"
#include "tools/generator/GeneratorToolUtil.h"
#include "tools/generator/ToolFiles.h"

REGISTER_TYPE(CrossGeneratorTool)

static int GetMinimumSpellLength() {
  // Without the config, the shortest word length of the word manager stands in for the configured
  // one.
  const auto config = ConfigManager::instance().GetConfig<CrossLevelsConfig>("config", "CrossLevelsConfig");
  return config ? config->minimumSpellLength : AlphaWordManager::WORD_LENGTH_MIN;
}

// --- getting ready

void CrossGeneratorTool::OnStart() {
  BuildGrid();
  SetMarked(false);
  StartRoutine(Init());
}

void CrossGeneratorTool::BuildGrid() {
  // Cells are added row by row: with a SIZE of 10 there are 100, and {3, 2} is the 24th.
  for (int y = 0; y < CrossPuzzleDraft::SIZE; ++y)
    for (int x = 0; x < CrossPuzzleDraft::SIZE; ++x) {
      auto cellData = std::make_shared<CrossToolCell::CellData>();
      cellData->place = {x, y};
      cellData->clickCallback = Bound(*this, [this](CrossCell cell) { OnCellClick(cell); });
      crossPanel->AddCell(std::move(cellData));
    }
}

Routine CrossGeneratorTool::Init() {
  SetText(textStatus, "Initializing...");
  inputPlateSize->SetText(std::to_string(m_currentPlateSize));
  inputPuzzleDestinationFilePath->SetText(GeneratorToolUtil::GetConfigFilePath() + "cross_levels/");

  // The swear words have to come first, because the master and common lists are filtered against
  // them while they load. If they can't be read, the other lists load unfiltered.
  LoadList(nullptr, "swear words.", [this] { return m_words.LoadSwearWords(); });
  // Each wait lets a frame pass between two loads, so the scene is not held up by all the lists in
  // one go.
  co_await NextFrame();
  LoadList(textStatusMaster, "master words", [this] { return m_words.LoadMasterWords(); });
  co_await NextFrame();
  LoadList(textStatusCommon, "common words", [this] { return m_words.LoadCommonWords(); });
  co_await NextFrame();
  LoadList(textStatusDifficulty, "word difficulty pairs", [this] { return m_words.LoadWordDifficulty(); });
  co_await NextFrame();

  co_await LoadCatalogues();
  SetText(textStatus, "Ready!");
  m_hasInit = true;
}

/// The lists are not in the repository, so the tool does without any that it can't read.
void CrossGeneratorTool::LoadList(const Ref<Label>& status, const std::string& contents,
                                  const std::function<size_t()>& load) {
  try {
    const std::string line = fmt::format("Loaded {} {}", load(), contents);
    Log::Info(line);
    SetText(status, line, /*suppressDebugLog=*/true);
    SetColor(status, ToolControls::GREEN, /*suppressDebugLog=*/true);
  } catch (const std::runtime_error& error) {
    // A list that can't be read is only noted, and Init() carries on with the next.
    Log::Info(error.what());
    SetText(status, "No " + contents, /*suppressDebugLog=*/true);
  }
}

Routine CrossGeneratorTool::LoadCatalogues() {
  co_await AlphaWordManager::instance().PreInitialize();
  // The game's grades are a fallback for when no difficulty list was loaded. They come from
  // AlphaWordManager, so its PreInitialize() has to be awaited first.
  if (!m_words.HasGrades()) {
    m_words.UseGrades(AlphaWordManager::instance().wordDifficulties());
    SetText(textStatusDifficulty, "Using the game's grades");
  }
  co_await AlphaPlateManager::instance().PreInitialize();
  co_await AlphaPlateManager::instance().Initialize();
}

// --- the designer's work

void CrossGeneratorTool::OnFrame() {
  // While a field has the focus, keys belong to the typing: a space in the path must not write
  // files.
  if (inputPlateSize->HasFocus() || inputPuzzleDestinationFilePath->HasFocus()) return;
  if (Input::WentDown(Key::Down)) OnMarkPress();
  if (Input::WentDown(Key::Right)) OnNextPress();
  if (Input::WentDown(Key::Space)) OnWritePress();
}

void CrossGeneratorTool::OnGeneratePress() {
  Log::Info("Generate puzzle!");
  const int plateSize = ToInt(GetCurrentValueFromInput(inputPlateSize));
  const AlphaPlates* plates =
      AlphaPlateManager::instance().GetPlates(AlphaPlateManager::GetSizeKey(plateSize));
  const auto plate = plates ? CrossPuzzleDraft::DrawPlate(*plates, m_words) : nullptr;
  // Leaving here keeps the draft on show and its plate size, which also names the written files. A
  // size field that holds no number reads as 0.
  if (!plate) return Report(fmt::format("No plate of {} letters is easy enough.", plateSize));

  m_currentPlateSize = plateSize;
  m_puzzle.emplace(*plate, m_words, GetMinimumSpellLength());
  SetText(textPlateLetters, m_puzzle->lettersAsWord());
  SetText(textPuzzleDifficulty, fmt::format("Difficulty {:.3f}", m_puzzle->puzzleDifficulty()));
  SetText(textStatus, fmt::format("{} kept", m_puzzlesAsJSON.size()));
  ShowPuzzle();
}

void CrossGeneratorTool::OnCellClick(CrossCell cell) {
  if (!m_puzzle) return;
  using enum CrossGrid::WordKind;
  // The kind matters only where a click places a word; on a cell that words run through, the click
  // removes them whichever kind is given.
  m_puzzle->Click(cell, Input::IsHeld(Key::LeftControl) ? Challenge : Plain);
  ShowPuzzle();
}

void CrossGeneratorTool::ShowPuzzle() {
  for (const auto& cell : crossPanel->GetCells()) cell->Show(m_puzzle->grid());
}

void CrossGeneratorTool::SetMarked(bool marked) {
  m_isCurrentPuzzleSaved = marked;
  SetColor(crossPanelBackgroundImage, marked ? MARKED : UNMARKED);
}

void CrossGeneratorTool::OnNextPress() {
  const bool hasWords = m_puzzle && m_puzzle->grid().GetFirstWord();
  // KeepPuzzle() relies on hasWords having been checked, since it uses m_puzzle without a test.
  // When it refuses, the draft stays on show and marked. A draft that is unmarked or has no words
  // is replaced without being kept.
  if (m_isCurrentPuzzleSaved && hasWords && !KeepPuzzle()) return;  // it can still be mended
  SetMarked(false);
  OnGeneratePress();
}

bool CrossGeneratorTool::KeepPuzzle() {
  if (const auto strays = m_puzzle->GetStrayLetters(); !strays.empty()) {
    Report(fmt::format("Not kept: {} side by side, and no word.", fmt::join(strays, ", ")));
    return false;
  }
  for (const auto& placed : m_puzzle->grid().GetAllCrossWords())
    Log::Info(fmt::format("Placed {} ({})", placed->word, PlainText(m_words.GetWordDiff(placed->word))));
  // The text is taken now because the next draft replaces m_puzzle.
  m_puzzlesAsJSON.push_back(m_puzzle->ToJson());
  return true;
}

void CrossGeneratorTool::ToggleGenerateButton(bool generating) {
  buttonGenerate->SetInteractable(!generating);
  SetText(textButtonGenerate, generating ? "GENERATING" : "GENERATE");
}

float CrossGeneratorTool::GetCurrentValueFromInput(const Ref<TextInput>& input) {
  return ToolControls::ReadNumber<float>(input);
}

// --- the file

void CrossGeneratorTool::OnWritePress() {
  try {
    WritePuzzlesJSON();
    Log::Info("Wrote puzzles...");
  } catch (const std::runtime_error& error) {
    Report(error.what());
  }
}

void CrossGeneratorTool::WritePuzzlesJSON() {
  if (m_puzzlesAsJSON.empty()) return Report("No puzzle has been kept yet.");

  // Each file is named after the number of its last puzzle.
  for (size_t written = 0; written < m_puzzlesAsJSON.size();) {
    // The smaller of the limit and what is left, so the last run can be short. With 12 puzzles
    // there is one run of 12 and the file is numbered 12; past the limit, a second run starts
    // where the first ended.
    const auto run = std::span(m_puzzlesAsJSON)
                         .subspan(written, std::min(JSON_LIMIT_PER_FILE, m_puzzlesAsJSON.size() - written));
    written += run.size();
    const std::string fileName = GetDestinationFilename(written);
    if (fileName.empty()) return Report("There is no folder to write to.");
    // The entries are JSON already, so joining them with commas inside brackets makes an array.
    // The kept puzzles are not cleared, and a later write contains them again.
    ToolFiles::Write(fileName, fmt::format("[\n{}\n]", fmt::join(run, ",\n")));
    Report("Wrote to " + fileName);
  }
}

std::string CrossGeneratorTool::GetDestinationFilename(size_t count) const {
  const std::string& folder = inputPuzzleDestinationFilePath->GetText();
  // No separator is added, so the folder has to end in one, as the default from Init() does. Plate
  // size 5 and a count of 12 give 5_cross_puzzles_12.json.
  return folder.empty() ? "" : fmt::format("{}{}_cross_puzzles_{}.json", folder, m_currentPlateSize, count);
}

void CrossGeneratorTool::Report(const std::string& line) {
  Log::Info(line);
  SetText(textStatus, line);
}
