#pragma once

#include <memory>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

class Line;
class PlateTile;
class Sprite;

/// The trail of a swipe: a line through the selected tiles and on to the finger, where particles ride along.
class AlphaCurve : public Component {
 public:
  struct AlphaCurveNode {
    Ref<PlateTile> tile;
  };

  std::shared_ptr<Sprite> lineTexture, capTexture;
  int lineSegments = 50;  ///< of the whole curve; 0 goes straight from point to point
  int lineWidth = 30;
  Color lineColor;
  Ref<SceneObject> particleEffect;
  bool drawCurve = false;  ///< nothing is drawn without it
  Vector2 finger;          ///< on the screen: where the trail ends

  void Populate();

  /// Adding and removing show with the next Draw; clearing shows at once.
  void AddNode(PlateTile& tile);
  const AlphaCurveNode* GetNode(const PlateTile& tile) const;
  void RemoveNode(const PlateTile& tile);
  void ClearNodes();

  void Draw();
  void ToggleParticleEffect(bool active);
  void AttachParticleEffectToMouse();

  BOOST_DESCRIBE_CLASS(AlphaCurve, (Component),
                       (lineTexture, capTexture, lineSegments, lineWidth, lineColor, particleEffect,
                        drawCurve),
                       (), ())

 private:
  void CreateLine();

  Ref<Line> m_line;
  std::vector<AlphaCurveNode> m_curveNodes;
};
