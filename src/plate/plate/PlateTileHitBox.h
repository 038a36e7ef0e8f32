#pragma once

#include "engine/drawing/Graphic.h"

class PlateTile;

/// The core of a tile: an unseen disc, as wide as its rectangle, that a swipe only has to touch. Where tiles
/// stand close it is smaller than they are, so that a finger on its way past may graze one; see SwipeTracker.
class PlateTileHitBox : public Graphic {
 public:
  void Populate(PlateTile& tile);
  PlateTile* tile() const { return m_tile.get(); }
  void SetWidth(float width);

  bool IsHit(Vector2 world) const override;
  void OnPress(const PointerEvent& event) override;
  void OnHoverEnter(const PointerEvent& event) override;

  BOOST_DESCRIBE_CLASS(PlateTileHitBox, (Graphic), (), (), ())

 protected:
  void BuildMesh(Mesh& mesh) const override {}

 private:
  Ref<PlateTile> m_tile;
};
