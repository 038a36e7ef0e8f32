// The objective that sits on a hidden letter until the player spells over it, and then turns up elsewhere.

#include <fmt/format.h>

#include "content/assets/TemplateManager.h"
#include "content/audio/AudioManager.h"
#include "content/pools/AssetPoolManager.h"
#include "crossword/grid/CrossMarker.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/level/CrossLevelModel.h"
#include "crossword/screen/BaseCrossLevelScreen.h"
#include "foundation/util/Lists.h"

// Gives the words of the grid a marker each and leads a single objective from one to the next.
// When a word has been spelled, ResolveObjectives retires the markers of completed words, collects
// the objective if it was reached, and has RefreshObjective move it to a letter still hidden, or
// to another word through GetNextObjective. The current marker is normally one of the remaining
// ones; once it is missing there, its word is complete. WriteObjective and RestoreObjective carry
// the remaining words and the objective's cell through a save. The slot panel has to be populated
// before the markers are created.
static Template<> FindTemplate(const std::string& key) {
  return TemplateManager::instance().GetTemplateByKey(key, /*suppressDebugLog=*/true);
}

// Takes the list by value and thins out the copy, so the caller's own list stays as it was.
template <class Test>
static BaseCrossLevelScreen::Markers WithWordsThat(BaseCrossLevelScreen::Markers markers, Test test) {
  std::erase_if(markers, [&](const Ref<CrossMarker>& marker) { return !test(*marker->word()); });
  return markers;
}

// Expects ClearMarkers to have run since the last level: the new markers are appended, and a
// current marker that is still set would keep firstObjective from being chosen.
void BaseCrossLevelScreen::CreateObjectiveMarkers(const std::string& firstObjective) {
  if (!objectiveMarkerTemplate)
    return Log::Warning("Cannot setup objectives, null objective marker template.", this);
  Template<> icon = FindTemplate("ObjectiveMarker");
  if (!icon) icon = FindTemplate("ObjectiveMarker_Default");
  const Template<> collectionEffect = FindTemplate("CollectionPFX_Default");

  for (const auto& word : slotPanel->allCrossWords()) {
    auto* marker = AssetPoolManager::instance().LoadComponentAsset<CrossMarker>(objectiveMarkerTemplate);
    marker->Populate(*slotPanel, word, icon, collectionEffect);
    m_allMarkers.push_back(marker);
    if (word->word == firstObjective && !m_currentObjectiveMarker) SetObjectiveMarker(*marker);
  }
  // Filled before RefreshObjective, which picks from this list when firstObjective matched no
  // word.
  m_remainingObjectiveMarkers = m_allMarkers;
  RefreshObjective();
}

void BaseCrossLevelScreen::ClearMarkers() {
  // The list is emptied before the first marker is released, so nothing that runs meanwhile can
  // find a marker that is already back in the pool.
  for (const Ref<CrossMarker>& marker : std::exchange(m_allMarkers, {}))
    if (marker) AssetPoolManager::instance().ReleaseAsset(marker->Owner());
  m_remainingObjectiveMarkers.clear();
  m_currentObjectiveMarker = nullptr;
}

// --- collecting

void BaseCrossLevelScreen::ResolveObjectives(const CrossWord& spelledWord) {
  // Comes first, because the test below recognises a completed word by its marker being gone from
  // the remaining ones.
  RetireCompletedMarkers();
  const Ref<CrossMarker> marker = m_currentObjectiveMarker;
  if (!marker) return;

  const CrossSlotCell* cell = marker->GetCell();
  // Take the objective on the A of CAT. Once CAT is complete its marker has been retired, so the
  // objective is collected and passes to another word. If BAR is spelled across that A while CAT
  // is unfinished, the objective is collected but CAT keeps it, and RefreshObjective moves it to a
  // later letter.
  if (!Contains(m_remainingObjectiveMarkers, marker)) {
    if (cell) CollectObjective(*cell, /*release=*/true);
    GetNextObjective();
  } else if (cell && spelledWord.Contains(cell->place())) {
    CollectObjectiveByCrossing(spelledWord, *cell);
  }
  RefreshObjective();
}

/// A word that crossings have completed counts as spelled here, without points of its own.
void BaseCrossLevelScreen::RetireCompletedMarkers() {
  // Walks over a copy, since the loop erases from the list itself.
  for (const Ref<CrossMarker>& marker : Markers(m_remainingObjectiveMarkers)) {
    const auto word = marker->word();
    if (Contains(m_wordsBeingSpelled, word)) continue;  // its own routine comes by here
    if (!slotPanel->IsWordRevealed(*word)) continue;

    // The check keeps a word that was spelled in the usual way from being listed twice.
    if (!IsSpelled(word)) m_spelledCrossWords.push_back(word);
    std::erase(m_remainingObjectiveMarkers, marker);
  }
}

void BaseCrossLevelScreen::CollectObjectiveByCrossing(const CrossWord& spelledWord,
                                                      const CrossSlotCell& cell) {
  // The spelled word may still have its own marker among the remaining ones. It is left out by its
  // text, so that only the word crossing it collects.
  for (const Ref<CrossMarker>& marker : m_remainingObjectiveMarkers)
    if (marker->word()->Contains(cell.place()) && marker->word()->word != spelledWord.word)
      CollectObjective(cell, /*release=*/false);
}

void BaseCrossLevelScreen::CollectObjective(const CrossSlotCell& cell, bool release) {
  // A replay gives neither the point nor the effects.
  if (IsReplaying()) return;
  ModifyScore(1);
  m_currentObjectiveMarker->PlayCollectionPFX(release);
  ShowFlyup(cell, 1);
  AudioManager::instance().PlayEffect("Collect_Objective");
}

// --- moving on

/// Lets the objective walk to the next letter that is still to be found, in its word or in another.
void BaseCrossLevelScreen::RefreshObjective() {
  // A word that is appearing over it has yet to collect it.
  if (m_currentObjectiveMarker && IsBeingSpelledOver(m_currentObjectiveMarker->pointer().cell)) return;

  // Steps over letters that are already visible. A marker that has passed the end of its word has
  // no cell, and then another word is chosen.
  while (m_currentObjectiveMarker && m_currentObjectiveMarker->IsOnVisibleLetter())
    m_currentObjectiveMarker->MoveNext();
  if (!m_currentObjectiveMarker || !m_currentObjectiveMarker->GetCell()) GetNextObjective();
  if (!m_currentObjectiveMarker) return;

  m_currentObjectiveMarker->MoveOffHintLetter();
  m_currentObjectiveMarker->Refresh(/*tweenMove=*/true);
}

void BaseCrossLevelScreen::GetNextObjective() {
  // Each pass drops the current marker from the remaining ones, so the loop must end. It repeats
  // when the chosen word has no cell left to sit on. When the list runs out, the current marker is
  // null, which callers have to check.
  do {
    if (m_currentObjectiveMarker) m_currentObjectiveMarker->HideObjective(/*release=*/true);
    // Clears the current marker in the same step, so that the return below leaves none behind.
    std::erase(m_remainingObjectiveMarkers, std::exchange(m_currentObjectiveMarker, {}));
    if (m_remainingObjectiveMarkers.empty()) return;
    SetObjectiveMarker(*ChooseNextObjective());
  } while (!m_currentObjectiveMarker->GetCell());
  Log::Info("The objective is on " + m_currentObjectiveMarker->word()->word, this);
}

/// The easiest word: one that is begun, else an ordinary one; and if possible one without keys and locks.
Ref<CrossMarker> BaseCrossLevelScreen::ChooseNextObjective() const {
  const CrossSlotPanel& panel = *slotPanel;
  const Markers& all = m_remainingObjectiveMarkers;
  const Markers begun = WithWordsThat(all, [&](auto& word) { return panel.IsWordPartlyRevealed(word); });
  const Markers ordinary =
      WithWordsThat(all, [&](auto& word) { return !panel.grid().IsChallengeWord(word); });
  Log::Info(fmt::format("Choosing next object from {} partially visible, {} non-challenge objectives",
                        begun.size(), ordinary.size()),
            this);

  // The groups are tried in this order, and freedom from mechanics counts only within the group
  // chosen: a begun word with a lock goes before an untouched word without one. The list must not
  // be empty, since its front is the last resort.
  const Markers& candidates = !begun.empty() ? begun : !ordinary.empty() ? ordinary : all;
  const Markers plain = WithWordsThat(candidates, [&](auto& word) { return !panel.HasMechanic(word); });
  return plain.empty() ? candidates.front() : plain.front();
}

void BaseCrossLevelScreen::SetObjectiveMarker(CrossMarker& marker) {
  // The marker then walks past visible letters and mechanics. That may take it beyond the end of
  // its word, which GetNextObjective notices by the missing cell.
  m_currentObjectiveMarker = marker;
  while (marker.IsOnVisibleLetter() || marker.IsOnMechanic()) marker.MoveNext();
}

// --- in the saved level

void BaseCrossLevelScreen::WriteObjective(CrossLevelModel& model) const {
  // Null says that the level has no markers at all, an empty list that no objective is left.
  // RestoreObjective keeps its hands off only in the first case.
  model.remainingObjectives = m_allMarkers.empty() ? nullptr : std::make_shared<Words>();
  model.objectiveCell.reset();
  if (!m_currentObjectiveMarker) return;

  model.objectiveCell = m_currentObjectiveMarker->pointer().cell.GetId();
  // The current word goes first, because RestoreObjective takes the front of the list as the
  // current one. The loop below skips it so that it isn't written twice.
  model.remainingObjectives->push_back(m_currentObjectiveMarker->word()->word);
  for (const Ref<CrossMarker>& marker : m_remainingObjectiveMarkers)
    if (marker != m_currentObjectiveMarker) model.remainingObjectives->push_back(marker->word()->word);
}

/// It can't retrace its way: that has depended on when each hint was given and each lock opened.
void BaseCrossLevelScreen::RestoreObjective(const CrossLevelModel& model) {
  RetireCompletedMarkers();
  if (!model.remainingObjectives) return;

  const Words& remaining = *model.remainingObjectives;
  // A word stays only if it is unfinished in the present grid and was also remaining when saved.
  m_remainingObjectiveMarkers =
      WithWordsThat(m_remainingObjectiveMarkers, [&](auto& word) { return Contains(remaining, word.word); });
  // Reading the front is sound even for an empty saved list: the filter above has then left no
  // markers, so the test is never called.
  const Markers current =
      WithWordsThat(m_remainingObjectiveMarkers, [&](auto& word) { return word.word == remaining.front(); });
  if (m_currentObjectiveMarker) m_currentObjectiveMarker->HideObjective(/*release=*/true);
  m_currentObjectiveMarker = current.empty() ? nullptr : current.front();

  // Walks from where the marker stands to the saved cell, and stops at the end of the word if that
  // cell isn't met.
  CrossMarker* marker = m_currentObjectiveMarker.get();
  while (marker && marker->GetCell() && marker->GetCell()->GetId() != model.objectiveCell) marker->MoveNext();
}
