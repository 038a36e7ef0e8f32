#pragma once

#include "engine/drawing/Graphic.h"

class PlateTile;

/// The core of a tile: an unseen disc, as wide as its rectangle, that a swipe only has to touch. It is
/// smaller than the tile, so that a finger on its way to another one may graze it; see SwipeTracker.
class PlateTileHitBox : public Graphic {
 public:
  void Populate(PlateTile& tile);
  PlateTile* tile() const { return m_tile.get(); }

  bool IsHit(Vector2 world) const override;
  void OnPress(const PointerEvent& event) override;
  void OnHoverEnter(const PointerEvent& event) override;

  BOOST_DESCRIBE_CLASS(PlateTileHitBox, (Graphic), (), (), ())

 protected:
  void BuildMesh(Mesh& mesh) const override {}

 private:
  Ref<PlateTile> m_tile;
};
