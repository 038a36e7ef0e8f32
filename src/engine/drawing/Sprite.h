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

  /// Either has the picture decoded, unless the atlas still has it. So a sprite that will be shown soon can
  /// be asked for its texture beforehand, and then holds up no frame.
  std::shared_ptr<const Texture> GetTexture() const;
  const Rect& GetUV() const;  ///< the part of the texture; y counts from the top here

  void SetTexture(std::shared_ptr<const Texture> texture);  ///< all of it, in place of a picture
  /// Sets the size, and throws what is wrong with the file's head. A file on the disk is read again when it
  /// is needed; of any other it keeps the bytes.
  void SetPicture(const AssetFile& file);

  Bitmap Decode() const;  ///< throws what is wrong with the picture

  /// By its name; the placeholder for an unknown name.
  static std::shared_ptr<Sprite> Load(std::string_view name);
  /// Of a picture file's bytes (PNG, JPEG); none, with a line in the log, when it can't be read.
  static std::shared_ptr<Sprite> FromPicture(const std::string& bytes, std::string name);

  BOOST_DESCRIBE_CLASS(Sprite, (Asset), (), (), ())

 private:
  struct Picture;

  std::shared_ptr<Picture> m_picture;
  mutable std::shared_ptr<const Texture> m_texture;  // one that is not the atlas's
};
