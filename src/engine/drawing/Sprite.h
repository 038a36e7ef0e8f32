#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Geometry.h"
#include "engine/drawing/Atlas.h"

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

  /// Decodes it, unless the atlas still has it.
  Atlas::Picture GetPicture() const;
  /// Has that done beside the main thread, so that the sprite will hold up no frame; see Atlas::IsReady.
  void Prepare() const;

  /// Sets the size, and throws what is wrong with the file's head. A file on the disk is read again when it
  /// is needed; of any other it keeps the bytes.
  void SetFile(const AssetFile& file);

  Bitmap Decode() const;  ///< throws what is wrong with the picture

  /// By its name; the placeholder for an unknown name.
  static std::shared_ptr<Sprite> Load(std::string_view name);
  /// Of a picture file's bytes (PNG, JPEG); none, with a line in the log, when it can't be read.
  static std::shared_ptr<Sprite> FromPicture(const std::string& bytes, std::string name);

  BOOST_DESCRIBE_CLASS(Sprite, (Asset), (), (), ())

 private:
  struct Source;

  std::shared_ptr<Source> m_source;
};
