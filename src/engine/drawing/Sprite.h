#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Geometry.h"

/// Pixels on their way to the screen: premultiplied, with the bytes R, G, B, A, rows from the top.
class Texture {
 public:
  Texture(int width, int height, std::vector<uint32_t> pixels);
  Texture(int width, int height);  ///< transparent, to be written to
  Texture(const Texture&) = delete;

  int Width() const { return m_width; }
  int Height() const { return m_height; }
  const std::vector<uint32_t>& Pixels() const { return m_pixels; }
  /// Replaces a part; atlases grow this way.
  void Write(int x, int y, int width, int height, std::span<const uint32_t> pixels);

  // For the renderer, which makes its own texture at the first drawing and follows the changes.
  mutable std::shared_ptr<void> handle;
  struct Rows {
    int begin = 0, end = 0;
  };
  mutable Rows changedRows;

 private:
  int m_width, m_height;
  std::vector<uint32_t> m_pixels;
};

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
  const std::shared_ptr<const Texture>& GetTexture() const;
  const Rect& GetUV() const;  ///< the part of the texture; y counts from the top here
  void SetTexture(std::shared_ptr<const Texture> texture);  ///< all of it
  /// A picture file's bytes; sets the size. Throws what is wrong with the file's head.
  void SetPicture(std::string bytes);

  /// By its name; the placeholder for an unknown name.
  static std::shared_ptr<Sprite> Load(std::string_view name);
  /// Of a picture file's bytes (PNG, JPEG); none, with a line in the log, when it can't be read.
  static std::shared_ptr<Sprite> FromPicture(const std::string& bytes, std::string name);

  BOOST_DESCRIBE_CLASS(Sprite, (Asset), (), (), ())

 private:
  void Decode() const;  ///< throws what is wrong with the picture

  mutable std::string m_undecoded;
  mutable std::shared_ptr<const Texture> m_texture;
  mutable Rect m_uv{0, 0, 1, 1};
};
