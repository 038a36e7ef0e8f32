#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Component.h"

struct Vertex {
  Vector2 position;
  Vector2 uv;  ///< of the texture, from its top left corner
  Color32 color;
};

/// Triangles in an object's own space. Each other texture begins a new part.
class Mesh {
 public:
  struct Part {
    std::shared_ptr<Texture> texture;  ///< none for plain colour
    size_t firstVertex = 0, firstIndex = 0;
  };

  void Clear();
  void Begin(std::shared_ptr<Texture> texture);  ///< for each picture: the mesh keeps it in the atlas
  void AddQuad(const Rect& place, const Rect& uv, Color32 color);
  /// Corners in the order lower left, upper left, upper right, lower right.
  void AddQuad(const Vertex (&corners)[4]);
  /// Three indices each, which count from the first of these vertices.
  void AddTriangles(std::span<const Vertex> vertices, std::span<const uint32_t> indices);

  Rect Bounds() const;
  const std::vector<Part>& Parts() const { return m_parts; }
  std::vector<Vertex> vertices;
  std::vector<uint32_t> indices;

 private:
  std::vector<Part> m_parts;
  std::vector<std::shared_ptr<Texture>> m_furtherPictures;  // of parts that show several
};

/// What can be seen: images, labels, lines, particles. A subclass describes its triangles once, in its
/// object's own space; they are kept until it calls MarkChanged or its rectangle gets another size.
class Graphic : public Component {
 public:
  const Color& GetColor() const { return m_color; }
  void SetColor(const Color& color);  ///< multiplies what is drawn
  void SetAlpha(float alpha) { SetColor(m_color.WithAlpha(alpha)); }

  /// What the mesh is multiplied by before the groups' colours: white when the mesh brings all its colours
  /// itself.
  virtual Color MeshColor() const { return m_color; }

  bool CatchesTaps() const { return m_catchesTaps; }
  void SetCatchesTaps(bool catches) { m_catchesTaps = catches; }
  /// Whether a point of the screen is on it: its rectangle, unless a subclass knows better.
  virtual bool IsHit(Vector2 world) const;
  /// The size that it would like, when it is that wide (0: no limit): what layouts ask for. When that
  /// changes, call Layout::MarkStale with the object.
  virtual Vector2 PreferredSize(float width = 0) const { return {}; }

  void OnDeactivated() override;

  void MarkChanged() { m_changed = true; }
  /// The triangles as they are now, without the colour of this graphic and the groups above it.
  const Mesh& GetMesh();
  const Rect& MeshBounds() { return GetMesh(), m_meshBounds; }
  /// At least those bounds. Who can tell them without its mesh costs nothing while it is out of sight.
  virtual Rect Reach() { return MeshBounds(); }

  BOOST_DESCRIBE_CLASS(Graphic, (Component), (), (), (m_color, m_catchesTaps))

 protected:
  virtual void BuildMesh(Mesh& mesh) const = 0;
  /// Asked at each drawing, for a mesh that also depends on how the object is seen.
  virtual bool IsMeshCurrent() const { return true; }

  Color m_color;
  bool m_catchesTaps = true;

 private:
  Mesh m_mesh;
  Rect m_meshBounds;
  Rect m_meshRect;  // the object's own one, for which it was built
  bool m_changed = true;
};

/// For all below an object: their alpha, whether controls react and whether anything catches taps.
class Group : public Component {
 public:
  float alpha = 1;
  Color tint;
  bool interactable = true;
  bool catchesTaps = true;
  bool ignoresOuterGroups = false;

  BOOST_DESCRIBE_CLASS(Group, (Component), (alpha, tint, interactable, catchesTaps, ignoresOuterGroups), (),
                       ())
};

/// Draws an object and all below it in a layer of its own, above the ordinary tree order. All three values
/// can be read, so that they can be put back.
class Layer : public Component {
 public:
  std::string layer = "Default";  ///< see Drawing::SetLayers
  int order = 0;
  bool overrides = true;  ///< while false, the object stands where the tree puts it
  bool confines = false;  ///< layers below it lift only among what is below it, not above what comes after

  BOOST_DESCRIBE_CLASS(Layer, (Component), (layer, order, overrides, confines), (), ())
};

/// Shows what is below it only where its own graphic is (of the same object: an Image, with its type and
/// fill), or in its rectangle when it has none.
class Mask : public Component {
 public:
  bool showsGraphic = false;  ///< whether the graphic that gives the shape is drawn as well
  Ref<Mask> outer;            ///< the nearest one around it, as of the last look at Drawing::Items

  BOOST_DESCRIBE_CLASS(Mask, (Component), (showsGraphic), (), ())
};

/// Fits everything below it to the screen: a canvas of at least the reference size, in its orientation.
class Canvas : public Component {
 public:
  Vector2 referenceSize{1080, 1920};
  bool landscape = false;  ///< swaps the reference size
  bool camera = true;      ///< while off, nothing of it is drawn or tapped
  int order = 0;           ///< among canvases

  Vector2 ToCanvas(Vector2 screen) const;  ///< canvas pixels, from the lower left corner
  Vector2 ToScreen(Vector2 canvas) const;
  float Scale() const;  ///< screen pixels a canvas pixel

  void OnCreate() override;
  void OnFrame() override;  // follows the screen's size

  BOOST_DESCRIBE_CLASS(Canvas, (Component), (referenceSize, landscape, camera, order), (), ())
};

namespace Drawing {

/// The layers' names from the bottom up; "Default" is the tree itself. At first "UI" lies above it.
void SetLayers(std::vector<std::string> names);
std::string TopLayer();

/// One graphic as it is drawn in this frame.
struct Item {
  Ref<Graphic> graphic;
  Color color;  ///< its own times that of the groups above it
  bool catchesTaps = true;
  bool interactable = true;  ///< as the groups above it say
  Ref<Mask> mask;            ///< the nearest one around it
};
/// All that is drawn now, from the bottom to the top, also what is transparent. The next look renews the
/// list.
const std::vector<Item>& Items();
/// The topmost graphic that catches taps at a point of the screen; null when there is none.
const Item* ItemAt(Vector2 screen, const std::vector<Item>& items = Items());
/// The same without what reacts to nothing: a window that closes still keeps taps from what is below it.
const Item* InteractableItemAt(Vector2 screen);

/// Draws a frame into the window. Without a window (tests) nothing needs to be drawn until a picture is asked
/// for.
void DrawFrame();
/// Has the pictures decoded that an object and all below it would show now if nothing hid them; see
/// Atlas::IsReady.
void PreparePictures(const SceneObject& object);
/// Does all the work of a frame but the driver's, and counts its batches: for measuring.
int Rehearse();
/// The whole screen, as it is now.
Bitmap TakePicture();
/// The same as a PNG file.
void SavePicture(const std::string& path);

}  // namespace Drawing
