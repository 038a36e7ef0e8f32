/*
 * Lays the plate's letters out as a ring of pooled tiles and keeps the selection, the trail, the
 * shuffle button and the cancel area in step with it. Touches change nothing here directly: they
 * go out as request events, and the level answers by calling SelectTile, DeselectTile or
 * DeselectAllTiles. Each new layout first gives the old tiles back to the pool and drops the
 * selection and the swipe. A shuffle goes through the same layout, carrying the points and
 * mechanics over to the new tiles.
 */
#include "plate/plate/PlateTilePanel.h"

#include <algorithm>
#include <map>
#include <numbers>

#include "content/audio/AudioManager.h"
#include "content/pools/AssetPoolManager.h"
#include "engine/core/Describe.h"
#include "engine/widgets/Button.h"
#include "foundation/scene/SceneObjectUtil.h"
#include "foundation/util/Lists.h"
#include "plate/level/ILevelScreen.h"
#include "plate/plate/AlphaCurve.h"
#include "plate/plate/AlphaPlateManager.h"
#include "plate/plate/BasePlateEntry.h"
#include "plate/plate/PlateTileHitBox.h"
#include "save/analytics/AnalyticsHelper.h"

REGISTER_TYPE(PlateTilePanel)

static float GetFactor(std::map<int, float> AlphaPlatesConfig::*table, int letterCount) {
  // The member pointer picks one of the config's tables. Without a config, or without an entry for
  // this many letters, the factor is 1 and leaves sizes as they are.
  const auto& config = AlphaPlateManager::instance().config();
  return config && ((*config).*table).contains(letterCount) ? ((*config).*table).at(letterCount) : 1;
}

/// Of the part of a tile that a swipe only has to touch: all of its paper, unless a finger on its way from
/// one neighbour to the other would come closer to that than half a tile.
static float GetCoreWidth(const PlateTile& tile, float ringRadius, int count) {
  // With a ring radius of 200 and tiles 120 wide, six tiles give a way past of 100 and so a core
  // of 80. Four tiles give 200, and the resulting 280 is cut back to the full 120. Counting at
  // least two tiles avoids a division by zero.
  const float width = tile.Place().Size().x;
  const float wayPast =
      ringRadius * (1 - std::cos(2 * std::numbers::pi_v<float> / float(std::max(count, 2))));
  return std::clamp(2 * wayPast - width, 0.f, width);
}

// --- laying out

void PlateTilePanel::Populate(ILevelScreen* levelScreen, std::shared_ptr<BasePlateEntry> plateEntry) {
  m_levelScreen = levelScreen;
  m_plateEntry = std::move(plateEntry);
  PopulateCurve();
  PopulateTiles(/*toggleShuffleButton=*/true);
  if (m_plateEntry) m_plateEntry->ResetHinted();
}

void PlateTilePanel::PopulateCurve() {
  // The trail is made once and kept for later plates. Without its template the panel works on, as
  // each use of m_curve checks for null.
  if (m_curve) return;
  if (!curveTemplate) return Log::Warning("Unable to populate AlphaCurve, curve template is null.", this);

  m_curve = SceneObjectUtil::AddChildComponent(Owner(), curveTemplate.get());
  m_curve->Populate();
  const bool hasTilesBeside = tilesContainer && tilesContainer->Parent() == &Owner();
  // A sibling index only means something under the same parent, hence the check above.
  if (hasTilesBeside) m_curve->Owner().SetSiblingIndex(tilesContainer->SiblingIndex());  // below the letters
}

// The old tiles go even if there is no plate to show. DeselectAllTiles then finds nothing
// selected, but it brings the shuffle button back.
void PlateTilePanel::PopulateTiles(bool toggleShuffleButton) {
  RemoveAllTiles(toggleShuffleButton);
  if (m_plateEntry && tilesContainer && tileTemplate) LayOutTiles();
  DeselectAllTiles();
  if (m_plateEntry) m_plateEntry->ResetSpelled();
}

void PlateTilePanel::LayOutTiles() {
  const AlphaEntries& letters = m_plateEntry->letters();
  const int count = int(letters.size());
  const float scale = GetFactor(&AlphaPlatesConfig::plateTileScaleByPlateSize, count);
  const Vector2 radius = tilesContainer->placement.Size() / 2 *
                         GetFactor(&AlphaPlatesConfig::plateTileRadiusScaleByPlateSize, count);

  for (int i = 0; i < count; ++i) {
    // Starting at i + 1 puts the last letter at a full turn, which is the top. Of four letters the
    // first lies at 90 degrees, with x = 1 and y = 0.
    const float angle = 2 * std::numbers::pi_v<float> * float(i + 1) / float(count);
    AddTile(letters[i], Vector2{std::sin(angle), std::cos(angle)} * radius, scale);
  }
  // A ring may be wider than high. Its smaller radius brings the way past closest to a tile, so
  // that one sets the cores.
  for (const auto& tile : m_allTiles)
    if (tile->hitBox) tile->hitBox->SetWidth(GetCoreWidth(*tile, std::min(radius.x, radius.y), count));
}

void PlateTilePanel::AddTile(std::shared_ptr<AlphaEntry> letter, Vector2 position, float scale) {
  auto* tile = AssetPoolManager::instance().LoadComponentAsset<PlateTile>(tileTemplate);
  if (!tile) return;

  SceneObjectUtil::AttachChild(tilesContainer, tile->Owner());
  tile->Populate(std::move(letter), scale);
  tile->tileClickedEvent.Add(*this, &PlateTilePanel::OnTileClicked);
  tile->tileMouseOverEvent.Add(*this, &PlateTilePanel::OnTileMouseOver);
  tile->SetPosition(position.x, position.y);
  tile->RandomizeRotation();
  // The place in this list is also the index by which the swipe tracker names a tile, so the order
  // must hold until the next layout.
  m_allTiles.push_back(tile);
}

void PlateTilePanel::RemoveAllTiles(bool toggleShuffleButton) {
  // The list is emptied before the first release, so whatever a release sets off no longer finds
  // these tiles here.
  for (const auto& tile : std::exchange(m_allTiles, {}))
    if (tile) AssetPoolManager::instance().ReleaseAsset(tile->Owner());
  m_selectedTiles.clear();
  m_lastSelectedTile.clear();  // they come back from the pool as other letters
  m_swipe.Reset();
  ForgetNextFinger();

  if (m_curve) m_curve->ClearNodes();
  if (toggleShuffleButton) ShowShuffleButton(false);
  ShowCancelArea(false);
}

void PlateTilePanel::SetPointsShown(bool shown) {
  for (const auto& tile : m_allTiles) tile->SetPointsShown(shown);
}

PlateTiles PlateTilePanel::GetTilesOfWord(std::string_view word) const {
  PlateTiles tiles;
  for (const char letter : word) {
    const auto found = std::ranges::find_if(m_allTiles, [&](const Ref<PlateTile>& tile) {
      // A tile serves one letter of the word only: "ANNA" needs two tiles with A and two with N,
      // or the result is empty.
      return tile->alphaEntry()->letter == letter && !Contains(tiles, tile);
    });
    if (found == m_allTiles.end()) return {};
    tiles.push_back(*found);
  }
  return tiles;
}

// --- the level's answers

void PlateTilePanel::SelectTile(PlateTile& tile) {
  if (!Contains(m_allTiles, &tile) || tile.isSelected()) return;

  // The last word is forgotten only when a new one begins. DeselectAllTiles leaves it alone, which
  // lets the feedback for it come later.
  if (m_selectedTiles.empty()) m_lastSelectedTile.clear();
  m_selectedTiles.push_back(tile);
  m_lastSelectedTile.push_back(tile);

  tile.SetSelected(true);
  if (m_curve) m_curve->AddNode(tile);
  // The sound is numbered by the selection's size, so it has to follow the change: the third
  // letter plays Plate_Letter_3, and going back from it plays Plate_Letter_2.
  PlayLetterSound();
  ShowShuffleButton(false);
  ShowCancelArea(true);
}

void PlateTilePanel::DeselectTile(PlateTile& tile) {
  if (!Contains(m_allTiles, &tile) || !tile.isSelected()) return;

  std::erase(m_selectedTiles, &tile);
  std::erase(m_lastSelectedTile, &tile);

  tile.SetSelected(false);
  if (m_curve) m_curve->RemoveNode(tile);
  PlayLetterSound();
}

void PlateTilePanel::DeselectAllTiles() {
  for (const auto& tile : std::exchange(m_selectedTiles, {})) tile->SetSelected(false);
  if (m_curve) m_curve->ClearNodes();
  ShowShuffleButton(true);
  ShowCancelArea(false);
}

void PlateTilePanel::EnableAllTiles() {
  for (const auto& tile : m_allTiles) tile->SetDisabled(false);
}

void PlateTilePanel::DisableUnselectedTiles() {
  for (const auto& tile : m_allTiles)
    if (!tile->isSelected()) tile->SetDisabled(true);
}

void PlateTilePanel::HideAllTiles() {
  // This flag is apart from the disabled one, and a tile needs both in its favour to accept
  // touches, so EnableAllTiles doesn't undo this.
  for (const auto& tile : m_allTiles) tile->SetInteractable(false);
  if (m_curve) m_curve->ClearNodes();
  ShowShuffleButton(false);
  ShowCancelArea(false);
}

void PlateTilePanel::ShowShuffleButton(bool shown) {
  if (shuffleButton) shuffleButton->Owner().SetActive(shown);
}

void PlateTilePanel::ShowCancelArea(bool shown) {
  if (cancelSwipeTransform) cancelSwipeTransform->SetActive(shown);
}

void PlateTilePanel::PlayLetterSound() const {
  AudioManager::instance().PlayEffect("Plate_Letter_" + std::to_string(m_selectedTiles.size()));
}

// --- feedback

void PlateTilePanel::OnInvalidSpell() {
  Refuse(m_selectedTiles);
  AudioManager::instance().PlayEffect("Plate_InvalidSpell");
}

void PlateTilePanel::OnLastWordInvalidSpell() {
  Refuse(m_lastSelectedTile);
}

void PlateTilePanel::OnExtraWordSpell() {
  if (tileTemplate) StartRoutine(FlashTiles(m_selectedTiles, tileTemplate->extraWordSpellFlashColor));
}

void PlateTilePanel::OnLastWordExtraSpell() {
  if (tileTemplate) StartRoutine(FlashTiles(m_lastSelectedTile, tileTemplate->extraWordSpellFlashColor));
}

void PlateTilePanel::Refuse(const PlateTiles& tiles) {
  if (!tileTemplate) return;
  // Both routines take the list by value: the selection may be cleared while the shake still
  // passes from tile to tile. The fifth tile starts about 0.12 seconds after the first.
  StartRoutine(ShakeTiles(tiles));
  StartRoutine(FlashTiles(tiles, tileTemplate->invalidSpellFlashColor));
}

Routine PlateTilePanel::ShakeTiles(PlateTiles tiles) {
  for (const auto& tile : tiles) {
    if (!tile) continue;
    tile->Shake();
    co_await Seconds(ANIMATION_TILE_INVALID_SHAKE_DELAY_TIME);
  }
}

Routine PlateTilePanel::FlashTiles(PlateTiles tiles, Color color) {
  for (const auto& tile : tiles)
    if (tile) tile->FlashTileImage(color, /*visible=*/true);
  co_await NextFrame();
}

// --- the two controls

/// A thumb may rest there while the other one spells.
void PlateTilePanel::OnCancelSwipeEnter(const PointerEvent& event) {
  if (event.pointer != m_finger) return;
  m_swipe.Reset();  // what a quick finger has crossed on its way there would begin another word
  tryDeselectAllTilesEvent();
  Quorvane::AnalyticsHelper::TrackNavActionEvent(ClassName(*this), "CancelSwipe", "", "swiped");
}

void PlateTilePanel::OnShuffleButtonClick() {
  const bool isPlaying = m_levelScreen && m_levelScreen->state() == LevelScreenState::Playing;
  if (isPlaying && m_plateEntry && !m_shufflingPlate.IsRunning()) m_shufflingPlate = StartRoutine(Shuffle());
}

Routine PlateTilePanel::Shuffle() {
  const bool werePointsShown =
      std::ranges::any_of(m_allTiles, [](const auto& tile) { return tile->ArePointsShown(); });
  std::map<std::shared_ptr<AlphaEntry>, std::shared_ptr<IPuzzleTileMechanic>> mechanics;
  // Gathered before the layout, which releases the tiles. The key is the letter's entry, not its
  // character, so two equal letters keep their own mechanics.
  for (const auto& tile : m_allTiles) mechanics[tile->alphaEntry()] = tile->GetAppliedMechanic();

  m_plateEntry->ShuffleLetters();
  PopulateTiles(/*toggleShuffleButton=*/false);
  SetPointsShown(werePointsShown);
  for (const auto& tile : m_allTiles)
    if (const auto& mechanic = mechanics[tile->alphaEntry()]) tile->ApplyMechanic(mechanic);

  AudioManager::instance().PlayEffect("Plate_ShuffleLetters");
  Quorvane::AnalyticsHelper::TrackNavActionEvent(ClassName(*this), "ShuffleButton", "", "clicked");
  // The wait keeps the routine running, and OnShuffleButtonClick ignores clicks until it ends.
  co_await RealSeconds(SHUFFLE_LOCK_TIME);
}
