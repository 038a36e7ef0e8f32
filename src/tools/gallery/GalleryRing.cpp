/*
 * Builds a word from the tiles that a finger passes. A press selects the first tile, entering
 * others adds or takes back letters, and a release ends the word; listeners hear each change and
 * then the result. The selection drives all of this: while it is empty, entering a tile, a release
 * and the drawing of the trail do nothing.
 */
#include "tools/gallery/GalleryRing.h"

#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "engine/drawing/Line.h"
#include "engine/motion/Tween.h"
#include "engine/widgets/Input.h"
#include "tools/gallery/GalleryScreen.h"
#include "tools/gallery/LetterTile.h"

REGISTER_TYPE(GalleryRing)

void GalleryRing::OnCreate() {
  for (LetterTile* tile : Owner().GetComponentsInChildren<LetterTile>(true)) {
    m_tiles.push_back(*tile);
    m_places.push_back(tile->Place().AnchoredPosition());
    tile->pressedEvent.Add(*this, &GalleryRing::Select);
    tile->enteredEvent.Add(*this, &GalleryRing::OnTileEntered);
    tile->releasedEvent.Add(*this, &GalleryRing::OnReleased);
  }
}

void GalleryRing::OnFrame() {
  if (m_selected.empty()) return;
  std::vector<Vector2> points;
  for (const auto& tile : m_selected) points.push_back(m_trail->Place().ToLocal(tile->Place().Position()));
  // The loose end follows the finger only while there are tiles left to pick.
  if (m_selected.size() < m_tiles.size()) points.push_back(m_trail->Place().ToLocal(Input::Position()));
  m_trail->SetPoints(std::move(points));
}

void GalleryRing::Shuffle() {
  // Shuffles again until the order differs from the old one; a ring with fewer than two places is
  // left as it is.
  for (const auto before = m_places; m_places == before && m_places.size() > 1;) Random::Shuffle(m_places);
  for (size_t i = 0; i < m_tiles.size(); ++i) {
    // A shuffle may come while tiles still move from the last one, so the old tweens must go
    // first.
    Tween::CancelAll(m_tiles[i]->Owner());
    Tween::Move(m_tiles[i]->Owner(), m_places[i], 0.4f).SetEase(Ease::BackOut);
  }
  GalleryScreen::PlayEffect("Plate_ShuffleLetters");
}

void GalleryRing::Select(LetterTile& tile) {
  if (std::find(m_selected.begin(), m_selected.end(), &tile) != m_selected.end()) return;
  m_selected.push_back(tile);
  tile.SetState(LetterTile::State::Selected);
  GalleryScreen::PlayEffect("Plate_Letter_" + std::to_string(m_selected.size()));
  spellingEvent(Word());
}

void GalleryRing::OnTileEntered(LetterTile& tile) {
  if (m_selected.empty()) return;
  // Going back to the last tile but one undoes a letter: with C, A, T selected, entering A drops T
  // and leaves CA.
  const bool swipesBack = m_selected.size() > 1 && m_selected[m_selected.size() - 2] == &tile;
  if (!swipesBack) return Select(tile);

  m_selected.back()->SetState(LetterTile::State::Idle);
  m_selected.pop_back();
  spellingEvent(Word());
}

void GalleryRing::OnReleased() {
  if (m_selected.empty()) return;
  // The word is read before the selection is cleared, since Word() is built from it.
  const std::string word = Word();
  for (const auto& tile : m_selected) tile->SetState(LetterTile::State::Idle);
  m_selected.clear();
  m_trail->SetPoints({});
  spelledEvent(word);
}

std::string GalleryRing::Word() const {
  std::string word;
  for (const auto& tile : m_selected) word += tile->Letter();
  return word;
}
