#pragma once

#include <functional>
#include <memory>

#include "engine/core/Geometry.h"
#include "engine/drawing/Texture.h"

/// Where pictures are while they can be drawn. Small ones and letters share large textures, so that what
/// stands together on the screen is drawn in one go; a large one has a texture of its own.
///
/// A picture stays as long as somebody holds its texture, as meshes do, and after that until its room is
/// needed: going to and fro between screens decodes nothing, and a long game takes no more memory than a
/// short one.
namespace Atlas {

struct Place;

/// Finds a picture again, without keeping it.
class Ticket {
 public:
  Ticket() = default;
  explicit Ticket(const std::shared_ptr<Place>& place);

  /// None when the picture was given up. The pointers of two pictures on one texture are equal, but each
  /// holds only its own.
  std::shared_ptr<const Texture> GetTexture() const;
  const Rect& GetUV() const { return m_uv; }  ///< y counts from the top here
  bool IsValid() const { return !m_place.expired(); }

 private:
  std::weak_ptr<Place> m_place;
  Rect m_uv{0, 0, 1, 1};
};

/// The ticket is valid until the next call at least.
Ticket Add(Bitmap picture);
/// A small picture is made at once. A large one is made on another thread, and only the first frame that
/// shows it waits for that.
Ticket Add(int width, int height, std::function<Bitmap()> make);

}  // namespace Atlas
