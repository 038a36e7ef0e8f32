// What is seen of the play.

#include <algorithm>

#include "content/assets/TemplateManager.h"
#include "content/audio/AudioManager.h"
#include "content/pools/AssetPoolManager.h"
#include "crossword/grid/CrossMarker.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/mechanics/ICrossMechanicApplicator.h"
#include "crossword/screen/BaseCrossLevelScreen.h"
#include "crossword/screen/BaseCrossProgressPanel.h"
#include "crossword/screen/CrossComboPanel.h"

using Kind = PlayEvent::Kind;

/// Seconds from one of the mechanics that a key sets off to the next.
static constexpr float TRIGGER_WAIT = 0.08f;

// True as soon as one handle still runs; an empty list counts as idle.
static bool IsAnyRunning(const std::vector<RoutineHandle>& routines) {
  return std::ranges::any_of(routines, &RoutineHandle::IsRunning);
}

// --- the routines of a level

RoutineHandle BaseCrossLevelScreen::StartLevelRoutine(Routine routine) {
  // Each start also clears out the handles that have finished, so the list does not grow with the
  // length of the level.
  const RoutineHandle handle = StartRoutine(std::move(routine));
  std::erase_if(m_levelRoutines, [](const RoutineHandle& earlier) { return !earlier.IsRunning(); });
  m_levelRoutines.push_back(handle);
  return handle;
}

void BaseCrossLevelScreen::StopLevelRoutines() {
  // The list is emptied before the first Stop, so a routine started while these are being stopped
  // goes into a fresh list and not into the one being walked.
  for (RoutineHandle& routine : std::exchange(m_levelRoutines, {})) routine.Stop();
}

bool BaseCrossLevelScreen::IsBusy() const {
  return IsAnyRunning(m_levelRoutines);
}

bool BaseCrossLevelScreen::IsShowing() const {
  // StartShow also enters each show in m_levelRoutines, so StopLevelRoutines ends it and IsBusy
  // counts it.
  return IsAnyRunning(m_shows);
}

Routine BaseCrossLevelScreen::WaitUntilShown() {
  // Waits for the shows alone. Show runs as a level routine itself, so waiting for IsBusy to end
  // would make it wait for itself.
  co_await Until([this] { return !IsShowing(); });
}

// --- one thing after another

/// Quick fingers may have begun other words meanwhile. When all have been seen, the picture is the play.
Routine BaseCrossLevelScreen::Show(PlayEvents events) {
  // Only the inner routine is booked in m_shows; Show stays outside, or WaitUntilShown would never
  // return. The wait also covers the mechanics that ShowEvent books along the way and the shows of
  // other words.
  StartShow(ShowOneByOne(std::move(events)));
  co_await WaitUntilShown();
  ShowPlay();
}

void BaseCrossLevelScreen::StartShow(Routine show) {
  std::erase_if(m_shows, [](const RoutineHandle& earlier) { return !earlier.IsRunning(); });
  m_shows.push_back(StartLevelRoutine(std::move(show)));
}

Routine BaseCrossLevelScreen::ShowOneByOne(PlayEvents events) {
  co_await EndOfFrame();  // until what they lead to is booked as well
  for (const PlayEvent& event : events) {
    ShowEvent(event);
    // Only letters take time. After three LetterFound events in a row, the next event comes three
    // delays later; events of the other kinds follow at once.
    if (event.kind == Kind::LetterFound) co_await Seconds(DEFAULT_LETTER_REVEAL_DELAY_TIME);
  }
}

void BaseCrossLevelScreen::ShowEvent(const PlayEvent& event) {
  switch (event.kind) {
    case Kind::WordBegun:
      SetSpellStreak(event.amount);
      AudioManager::instance().PlayEffect("Level_Combo_" + std::to_string(event.amount), /*loop=*/false,
                                          /*supressWarning=*/true);
      break;
    case Kind::MechanicTriggered:
      // A show of its own, so the loop goes on to the next event without waiting for the mechanic,
      // while Show still waits for both.
      StartShow(ShowMechanic(event));
      break;
    case Kind::LetterFound:
      slotPanel->GetCell(event.cell)->SetLetterVisible(true);
      // A marker standing on the opened cell is hidden but not released, unlike in ShowObjective.
      for (const Ref<CrossMarker>& marker : m_allMarkers)
        if (marker->cell() == event.cell) marker->HideObjective(/*release=*/false);
      break;
    case Kind::LetterHinted:
      slotPanel->GetCell(event.cell)->SetHintLetterVisible(true);
      break;
    case Kind::WordFound:
      // The points rise from the last cell of the word.
      ShowPoints(event.word->GetCells().back(), event.amount);
      break;
    case Kind::ObjectiveCollected:
      ShowPoints(event.cell, event.amount);
      for (const Ref<CrossMarker>& marker : m_allMarkers)
        if (marker->word() == event.word) marker->PlayCollectionPFX();
      AudioManager::instance().PlayEffect("Collect_Objective");
      break;
    case Kind::ObjectiveMoved:
      ShowObjective(event.word, event.cell);
      break;
  }
}

/// Those that a key sets off follow each other, while the letters of the word go on appearing.
Routine BaseCrossLevelScreen::ShowMechanic(PlayEvent event) {
  // For a mechanic the amount is its place in the queue: 0 starts at once, 2 waits 0.16 seconds.
  if (event.amount > 0) co_await Seconds(float(event.amount) * TRIGGER_WAIT);
  const auto applicator = slotPanel->GetCell(event.cell)->mechanicApplicator();  // a copy: it leaves its cell
  if (!applicator) co_return;
  OnMechanicSpellOver(*applicator);
  co_await applicator->OnSpellOver(this);
}

void BaseCrossLevelScreen::ShowPoints(CrossCell cell, int points) {
  // The score counts even when there is no flyup, whether for want of points, of a panel or
  // because flyups are switched off.
  ModifyScore(points);
  // The flyup runs on the combo panel and not as a level routine, so nothing here waits for it,
  // and StopLevelRoutines leaves it flying until the panel is populated anew.
  if (points > 0 && showFlyups && comboPanel)
    comboPanel->StartRoutine(comboPanel->ShowFlyup(slotPanel->GetCell(cell)->Place().Position(), points));
}

void BaseCrossLevelScreen::SetSpellStreak(int streak) {
  if (comboPanel) comboPanel->SetCombo(streak);
}

// --- all at once

/// Puts everything on the screen as it stands.
void BaseCrossLevelScreen::ShowPlay() {
  // Can be called at any time and repeated, since each step sets the picture from the play instead
  // of adding to what is there.
  for (const Ref<CrossSlotCell>& cell : slotPanel->GetCells()) ShowCell(*cell);
  // Without an objective, an empty one stands in; its word matches no marker, so ShowObjective
  // hides them all.
  const auto objective = m_play.objective().value_or(CrosswordPlay::Objective{});
  ShowObjective(objective.word, objective.cell);
  SetSpellStreak(m_play.streak());
  // ModifyScore takes a difference: with 40 on the screen and 55 to show, it gets 15. If the
  // events have already brought the score there, it gets 0.
  ModifyScore(GetScoreToShow() - m_score);
}

void BaseCrossLevelScreen::ShowCell(CrossSlotCell& cell) const {
  const auto state = m_play.GetState(cell.place());
  const bool isFound = state == CrosswordPlay::CellState::Found;
  // Set only on a change, so that a letter already open is not revealed a second time.
  if (cell.IsLetterVisible() != isFound) cell.SetLetterVisible(isFound);
  cell.SetHintLetterVisible(state == CrosswordPlay::CellState::Hinted);

  const auto* placed = m_play.GetMechanic(cell.place());
  // The cell follows the play: a mechanic that the play no longer has is removed, and one that the
  // cell lacks is applied. Where both have one, the cell keeps what it has.
  if (!placed && cell.mechanicApplicator()) cell.RemoveMechanic(/*releaseAsset=*/true);
  if (placed && !cell.mechanicApplicator()) cell.ApplyMechanic(placed->mechanic, placed->word);
}

// --- the objective

static Template<> FindTemplate(const std::string& key) {
  return TemplateManager::instance().GetTemplateByKey(key, /*suppressDebugLog=*/true);
}

/// One for each word, on which it rides along.
void BaseCrossLevelScreen::CreateObjectiveMarkers() {
  // The old markers go back first, so a second call does not leave two for a word. This happens
  // even when the new level has no objective.
  ClearMarkers();
  if (!m_play.objective()) return;
  if (!objectiveMarkerTemplate)
    return Log::Warning("Cannot setup objectives, null objective marker template.", this);
  Template<> icon = FindTemplate("ObjectiveMarker");
  if (!icon) icon = FindTemplate("ObjectiveMarker_Default");
  const Template<> collectionEffect = FindTemplate("CollectionPFX_Default");

  for (const auto& word : m_play.grid().GetAllCrossWords()) {
    // Borrowed from the pool; ClearMarkers gives it back.
    auto* marker = AssetPoolManager::instance().LoadComponentAsset<CrossMarker>(objectiveMarkerTemplate);
    marker->Populate(*slotPanel, word, icon, collectionEffect);
    m_allMarkers.push_back(marker);
  }
}

void BaseCrossLevelScreen::ClearMarkers() {
  // The list is emptied before the releases, and a marker whose object is already gone is passed
  // over.
  for (const Ref<CrossMarker>& marker : std::exchange(m_allMarkers, {}))
    if (marker) AssetPoolManager::instance().ReleaseAsset(marker->Owner());
}

void BaseCrossLevelScreen::ShowObjective(const std::shared_ptr<CrossWord>& word, CrossCell cell) {
  // At most the marker of this word stays in view; the others are hidden and released. While the
  // level loads it jumps to its cell, and later it glides there.
  for (const Ref<CrossMarker>& marker : m_allMarkers)
    if (marker->word() == word)
      marker->MoveTo(cell, /*tweenMove=*/state() != LevelScreenState::Loading);
    else
      marker->HideObjective(/*release=*/true);
}
