#pragma once

#include <optional>

#include "engine/drawing/Graphic.h"

/// Shows a sprite in its object's rectangle; without one, plain colour.
class Image : public Graphic {
 public:
  enum class Kind { Simple, Sliced, Tiled };

  const std::shared_ptr<Sprite>& GetSprite() const { return m_sprite; }
  void SetSprite(std::shared_ptr<Sprite> sprite);
  /// Kinds go by the sprite when nothing is set: one with borders is sliced.
  void SetKind(Kind kind);
  Kind GetKind() const;
  void SetFlipped(bool horizontally, bool vertically = false);
  Vector2 PreferredSize(float width = 0) const override {
    return m_sprite ? m_sprite->BodySize() : Vector2();
  }
  /// Colours at the left and the right edge, blended by x; they replace the image's own colour.
  void SetGradient(const Color& left, const Color& right);
  Color MeshColor() const override;
  Rect Reach() override;

  /// Prepares the sprites that an object or a template will show, those of inactive images too.
  static void PrepareAll(const SceneObject& object);

  BOOST_DESCRIBE_CLASS(Image, (Graphic), (), (),
                       (m_sprite, m_kind, m_keepsAspect, m_flipX, m_flipY, m_gradient))

 protected:
  void BuildMesh(Mesh& mesh) const override;

 private:
  std::shared_ptr<Sprite> m_sprite;
  std::optional<Kind> m_kind;
  bool m_keepsAspect = false;
  bool m_flipX = false, m_flipY = false;
  std::vector<Color> m_gradient;  ///< none, or left and right
};
BOOST_DESCRIBE_ENUM(Image::Kind, Simple, Sliced, Tiled)
