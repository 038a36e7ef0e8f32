#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Geometry.h"
#include "engine/drawing/Texture.h"

/// A picture of the game: a part of a texture with its borders. Sprites are found by name, and a missing one
/// shows as a friendly placeholder, with an error in the log.
class Sprite : public Asset {
 public:
  Vector2 size;  ///< of the whole picture, in canvas pixels
  Sides slice;   ///< borders that keep their width when it is stretched; all 0 for a plain one
  Sides outset;  ///< by how much the picture exceeds its body (shadows, glows)
  Vector2 pivot{0.5f, 0.5f};

  Vector2 BodySize() const {
    return {size.x - outset.left - outset.right, size.y - outset.bottom - outset.top};
  }
  bool IsSliced() const { return slice != Sides(); }

  /// The first call of either decodes the picture: a sprite that is never drawn costs only its file's bytes.
  /// A large one that nothing has shown for a while is given up, and decoded again when it is needed.
  std::shared_ptr<const Texture> GetTexture() const;
  const Rect& GetUV() const;  ///< the part of the texture; y counts from the top here
  void SetTexture(std::shared_ptr<const Texture> texture);  ///< all of it
  /// A picture file's bytes; sets the size. Throws what is wrong with the file's head.
  void SetPicture(std::string bytes);

  Bitmap Decode() const;  ///< throws what is wrong with the picture

  /// By its name; the placeholder for an unknown name.
  static std::shared_ptr<Sprite> Load(std::string_view name);
  /// Of a picture file's bytes (PNG, JPEG); none, with a line in the log, when it can't be read.
  static std::shared_ptr<Sprite> FromPicture(const std::string& bytes, std::string name);

  BOOST_DESCRIBE_CLASS(Sprite, (Asset), (), (), ())

 private:
  std::shared_ptr<const Texture> MakeTexture(Bitmap bitmap) const;

  std::string m_picture;
  mutable std::shared_ptr<const Texture> m_texture;
  mutable std::weak_ptr<const Texture> m_largeTexture;
  mutable Rect m_uv{0, 0, 1, 1};
};
