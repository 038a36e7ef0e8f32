#include "crossword/grid/CrossSlotPanel.h"

#include <algorithm>

#include "crossword/level/CrossLevelConfig.h"
#include "crossword/mechanics/BaseCrossMechanicApplicator.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Animator.h"
#include "plate/mechanics/MechanicManager.h"

REGISTER_TYPE(CrossSlotCellLayout)
REGISTER_TYPE(CrossSlotPanel)

// --- laying out

void CrossSlotPanel::Populate(const CrossLevelConfig& levelConfig) {
  m_cellsAnimationRoutine.Stop();
  ClearCells();
  m_grid = CrossGrid(levelConfig);
  m_slotsMinMax = m_grid.GetSlotsMinMax();
  for (const auto& word : allCrossWords()) AddCellsOf(*word);
  for (const auto& word : allCrossWords()) ApplyConfiguredMechanic(word);
  CalculateScaling();
}

void CrossSlotPanel::AddCellsOf(const CrossWord& word) {
  for (CrossCell place : word.GetCells()) {
    if (GetCell(place)) continue;

    auto cellData = std::make_shared<CrossSlotCell::CellData>();
    cellData->place = place;
    cellData->letter = m_grid.GetLetter(place);
    cellData->layout = this;
    Placement& placement = AddCell(std::move(cellData))->Place();
    placement.SetSize(cellSize);
    placement.SetAnchoredPosition(GetPosition(place));
  }
}

void CrossSlotPanel::ApplyConfiguredMechanic(const std::shared_ptr<CrossWord>& word) {
  const CrossWordConfig& config = *word->config;
  if (config.mechanicName.empty() || config.mechanicSlotIds.empty()) return;

  const auto mechanic = MechanicManager::instance().GetCrossMechanic(config.mechanicName);
  for (const std::string& id : config.mechanicSlotIds)
    if (CrossSlotCell* cell = GetCell(id); cell && !cell->mechanicApplicator())
      cell->ApplyMechanic(mechanic, word);
}

Vector2 CrossSlotPanel::GetPosition(CrossCell place) const {
  const Vector2 middle =
      Vector2(m_slotsMinMax.minX + m_slotsMinMax.maxX, m_slotsMinMax.minY + m_slotsMinMax.maxY) / 2;
  return Vector2(place.x - middle.x, middle.y - place.y) * (cellSize + spacing);
}

void CrossSlotPanel::CalculateScaling() {
  m_fittedSize = Place().Size();
  const Vector2 counts(std::max(1, m_slotsMinMax.GetWidth()), std::max(1, m_slotsMinMax.GetHeight()));
  const Vector2 content = counts * (cellSize + spacing) - spacing;
  m_crossScale = std::min({MAXIMUM_PUZZLE_SCALE, std::max(1.f, m_fittedSize.x) / content.x,
                           std::max(1.f, m_fittedSize.y) / content.y});

  layoutGroup->Place().SetScale(m_crossScale);
  markerContainer->placement.SetScale(m_crossScale);
  if (slotCellLayoutBackgroundImage)
    slotCellLayoutBackgroundImage->Place().SetSize(content * m_crossScale + PUZZLE_BACKGROUND_PADDING);
}

/// The window can be given another shape in the middle of a level.
void CrossSlotPanel::OnFrame() {
  if (GetCellCount() > 0 && Place().Size() != m_fittedSize) CalculateScaling();
}

// --- words and cells

CrossSlotCell* CrossSlotPanel::GetCell(CrossCell place) const {
  return m_grid.HasLetter(place) ? GetCell(place.GetId()) : nullptr;
}

auto CrossSlotPanel::GetCells(const CrossWord& word) const -> Cells {
  Cells cells;
  for (CrossCell place : word.GetCells())
    if (CrossSlotCell* cell = GetCell(place)) cells.push_back(cell);
  return cells;
}

bool CrossSlotPanel::CanSpell(const CrossWord& word) const {
  return std::ranges::none_of(GetCells(word), &CrossSlotCell::IsBlocked);
}

bool CrossSlotPanel::IsWordRevealed(const CrossWord& word) const {
  return std::ranges::all_of(GetCells(word), &CrossSlotCell::IsLetterVisible);
}

bool CrossSlotPanel::IsWordPartlyRevealed(const CrossWord& word) const {
  return std::ranges::any_of(GetCells(word), &CrossSlotCell::IsLetterVisible);
}

bool CrossSlotPanel::IsWordHinting(const CrossWord& word) const {
  return std::ranges::any_of(GetCells(word), &CrossSlotCell::IsHintLetterVisible);
}

bool CrossSlotPanel::IsWordHinted(const CrossWord& word) const {
  return IsWordHinting(word) && std::ranges::none_of(GetCells(word), &CrossSlotCell::IsBlank);
}

bool CrossSlotPanel::HasMechanic(const CrossWord& word) const {
  return std::ranges::any_of(GetCells(word),
                             [](const auto& cell) { return cell->mechanicApplicator() != nullptr; });
}

// --- motion

void CrossSlotPanel::StartAnimatingCells(const std::string& parameterName) {
  m_cellsAnimationRoutine.Stop();
  m_cellsAnimationRoutine = StartRoutine(AnimateCells(parameterName));
}

/// The cells were added word by word, so that is how the motion runs over them.
Routine CrossSlotPanel::AnimateCells(std::string parameterName) {
  int count = 0;
  for (const Ref<CrossSlotCell>& cell : Cells(GetCells())) {
    cell->animator->SetTrigger(parameterName);
    if (++count % ANIMATE_CELLS_PER_FRAME == 0) co_await NextFrame();
  }
}

Routine CrossSlotPanel::RevealWord(std::shared_ptr<CrossWord> word) const {
  for (const Ref<CrossSlotCell>& cell : GetCells(*word)) {
    cell->SetLetterVisible(true);
    co_await Seconds(ANIMATION_REVEAL_DELAY_TIME);
  }
}

Routine CrossSlotPanel::FidgetMechanics(std::shared_ptr<CrossWord> word) const {
  for (const Ref<CrossSlotCell>& cell : GetCells(*word)) {
    auto* applicator = dynamic_cast<BaseCrossMechanicApplicator*>(cell->mechanicApplicator().get());
    if (!applicator) continue;
    applicator->AnimateFidget();
    co_await Seconds(ANIMATION_FIDGET_DELAY_TIME);
  }
}
