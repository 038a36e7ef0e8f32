#pragma once

#include <functional>
#include <memory>

#include "engine/core/Geometry.h"

struct Bitmap;
class Texture;

/// Where pictures are while they can be drawn. Small ones and letters share large textures, so that what
/// stands together on the screen is drawn in one go; a large one has a texture of its own.
///
/// A picture stays as long as somebody holds its texture, as meshes do, and after that until its room is
/// needed: going to and fro between screens decodes nothing, and a long game takes no more memory than a
/// short one.
namespace Atlas {

struct Place;

/// A part of a texture. The pointers of two pictures on one texture are equal, but each holds only its own.
struct Picture {
  std::shared_ptr<Texture> texture;
  Rect uv{0, 0, 1, 1};  ///< y counts from the top here
};

/// Finds a picture again, without keeping it.
class Ticket {
 public:
  Ticket() = default;
  explicit Ticket(const std::shared_ptr<Place>& place) : m_place(place) {}

  bool IsValid() const { return !m_place.expired(); }  ///< until the picture is given up
  bool Renew() const;                                  ///< counts as a use, if it is valid
  /// Waits for one that is still being made. Without a texture when it was given up.
  Picture GetPicture() const;

 private:
  std::weak_ptr<Place> m_place;
};

/// The ticket is valid until the next call at least.
Ticket Add(Bitmap picture);
/// Has it made beside the main thread. If that throws, it is transparent, with an error in the log.
Ticket Add(int width, int height, std::function<Bitmap()> make);

/// Gives the driver a little of what has been made, so that the frame that shows it first is no longer than
/// others. To be called between frames.
void HandOver();
/// Whether nobody would have to wait for any picture that was added, nor the driver for one of them.
bool IsReady();

}  // namespace Atlas
