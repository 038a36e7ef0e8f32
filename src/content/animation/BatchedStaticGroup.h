#pragma once

#include "engine/drawing/Graphic.h"

/// Merges the graphics below it into one, for scenery of many parts that never move. All of them should be on
/// one texture: it draws the others with that too.
class BatchedStaticGroup : public Graphic {
 public:
  void OnStart() override;

  BOOST_DESCRIBE_CLASS(BatchedStaticGroup, (Graphic), (), (), ())

 protected:
  void BuildMesh(Mesh& mesh) const override { mesh = m_merged; }

 private:
  void Merge(Graphic& part);

  Mesh m_merged;
};
