#pragma once

#include <vector>

#include "engine/drawing/Batches.h"

struct SDL_Texture;

/// Draws meshes into the window or a picture, batch by batch: triangles are gathered as long as the
/// clipping stays. All places are those of the world, which is the screen in pixels.
class Painter {
 public:
  enum class Output { Driver, None };
  explicit Painter(Output output) : m_isDry(output == Output::None) {}

  void Begin(SDL_Texture* target, Vector2 size);  ///< null for the window
  int End();                                      ///< how many batches it took

  void Draw(const Mesh& mesh, const Matrix& toWorld, const Rect& worldBounds, const Color& color);

  /// From now on nothing changes outside of this area.
  void Clip(const Rect& area);

  /// What is drawn from BeginShape on appears with EndShape, only where the shape is and as far as that is
  /// opaque. It lies in the clipped area, which has to be the same at both. Shapes nest.
  void BeginShape();
  void EndShape(const Mesh& shape, const Matrix& toWorld);

 private:
  void Flush();
  void Submit(const Batches::Batch& batch);
  void SetTarget(SDL_Texture* target);
  void ClearArea();
  void CopyArea(SDL_Texture* from, SDL_Texture* to, int blendMode);

  const bool m_isDry;
  int m_batchCount = 0;
  Vector2 m_size;
  Matrix m_toPixels;  // which count from the upper left corner
  Rect m_area;
  std::vector<SDL_Texture*> m_targets;  // the window or picture, then one for each open shape
  Batches m_batches;
};
