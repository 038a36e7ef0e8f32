#pragma once

#include <cstdint>

#include "engine/core/Geometry.h"

class Component;

/// For which pixels of the screen the letters of a text are drawn. At rest these are exactly the ones that
/// they cover. In motion letters keep their pictures, so that they neither tremble nor cost anything, until
/// they have grown much.
class PixelFit {
 public:
  /// Whether the pictures still suit the component's place; to be asked at each drawing.
  bool IsCurrent(const Component& component);
  /// Takes the component's place as it is now, for new pictures.
  void Renew(const Component& component);

  float Scale() const { return m_scale; }         ///< pixels a canvas pixel, in the pictures
  bool IsAligned() const { return m_isAligned; }  ///< letters stand upright and can lie texel on pixel
  Vector2 ToPixels(Vector2 local) const { return m_fitted * local; }
  Vector2 FromPixels(Vector2 pixel) const {
    return (pixel - Vector2{m_fitted.x, m_fitted.y}) / m_scale;
  }  ///< aligned

 private:
  void Look(const Component& component);
  bool IsMoving() const { return m_movedAt == m_seenAt; }
  float ChooseScale(const Component& component) const;

  int m_seenAt = -2, m_movedAt = -3;  // the frames of the last drawing, and of the last one in another place
  Matrix m_place;                     // at the last drawing
  Matrix m_fitted;                    // for which the pictures were chosen
  bool m_isSettled = false;           // at rest, with fitting pictures
  float m_scale = 0;
  bool m_isAligned = false;
};
