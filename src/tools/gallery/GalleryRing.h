#pragma once

#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

class LetterTile;
class Line;

/// Turns a swipe over the tiles below it into a word, and draws the finger's trail.
class GalleryRing : public Component {
 public:
  Event<const std::string&> spellingEvent;  ///< the word so far
  Event<const std::string&> spelledEvent;   ///< the finger was lifted

  void Shuffle();

  void OnCreate() override;
  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(GalleryRing, (Component), (), (), (m_trail))

 private:
  void Select(LetterTile& tile);
  void OnTileEntered(LetterTile& tile);
  void OnReleased();
  std::string Word() const;

  Ref<Line> m_trail;
  std::vector<Ref<LetterTile>> m_tiles, m_selected;
  std::vector<Vector2> m_places;  // of the tiles, in their order
};
