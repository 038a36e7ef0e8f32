#pragma once

#include "engine/drawing/Graphic.h"

/// A smooth thick line through points in its object's own space, with round joins, caps and a texture that
/// can run along it. No place is painted twice, so that a translucent line shows no darker spots where it
/// turns or crosses itself. Fewer than two different points show nothing.
class Line : public Graphic {
 public:
  const std::vector<Vector2>& Points() const { return m_points; }
  void SetPoints(std::vector<Vector2> points);
  void SetWidth(float width);
  void SetSprites(std::shared_ptr<Sprite> body, std::shared_ptr<Sprite> cap);
  /// Draws a curve through the points, in this many pieces altogether; 0 for straight ones.
  void SetSegments(int segments);
  float textureSpeed = 0;  ///< texture lengths a second, towards the last point
  bool IsHit(Vector2) const override { return false; }

  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(Line, (Graphic), (textureSpeed), (), (m_points, m_width, m_segments, m_body, m_cap))

 protected:
  void BuildMesh(Mesh& mesh) const override;

 private:
  std::vector<Vector2> m_points;
  float m_width = 30;  // of the sprites' bodies; their transparent borders smooth the edges
  int m_segments = 0;
  std::shared_ptr<Sprite> m_body;  // runs from left to right along the line
  std::shared_ptr<Sprite>
      m_cap;  // its part to the left of its pivot lies before the line; mirrored at the end
};
