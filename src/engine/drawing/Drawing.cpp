/*
 * Turns the scene tree into a flat list of graphics in drawing order, then paints that list or
 * searches it for the graphic at a point. Painting goes through it forwards and searching
 * backwards, so the last item is the topmost for both. Masks are no entries of their own: each
 * item names its innermost mask, and Mask::outer leads on to the ones around it. The Collector
 * sets these links, so masks can be followed only after a collection.
 */
#include <SDL_image.h>

#include <map>
#include <memory>
#include <set>

#include "engine/core/Log.h"
#include "engine/drawing/Image.h"
#include "engine/drawing/Painter.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/Texture.h"
#include "engine/scene/World.h"

namespace Drawing {

// --- what is drawn

namespace {

std::vector<std::string> g_layers{"Default", "UI"};

/// How far above the ordinary tree a layer lies.
int HeightOf(const std::string& layer) {
  const auto position = [](std::string_view name) {
    return int(std::find(g_layers.begin(), g_layers.end(), name) - g_layers.begin());
  };
  if (layer == "Default") return 0;
  // Layers listed before "Default" get negative heights: of "Back", "Default" and "UI", the first
  // lies at -1 and the last at 1.
  if (position(layer) < int(g_layers.size())) return position(layer) - position("Default");
  static auto& reported = *new std::set<std::string>;
  // The set lets each unknown name into the log once, although this runs with every collection.
  // Such a layer is treated as "Default".
  if (reported.insert(layer).second) Log::Error("There is no layer \"" + layer + '"');
  return 0;
}

/// Goes through the tree and sorts the graphics by canvas, layer and order.
class Collector {
 public:
  void Collect(std::vector<Item>& all) {
    all.clear();
    for (const auto& root : World::Roots()) Add(*root, {.items = &m_levels[{}]});
    MoveTo(all);
  }

 private:
  // Compared member by member in this order, so the canvas outweighs the layer and the layer the
  // order: {0, 1, 0} is drawn after {0, 0, 9}.
  struct Level {
    int canvas = 0, layer = 0, order = 0;
    auto operator<=>(const Level&) const = default;
  };
  /// What an object hands down to all below it.
  struct Surroundings {
    Level level;
    // Points into m_levels. A std::map leaves its entries where they are when others are added, so
    // the pointer stays good while the tree is walked.
    std::vector<Item>* items;  // of that level
    bool isInCanvas = false, isShown = true;
    Color color;
    bool catchesTaps = true, interactable = true;
    Mask* mask = nullptr;
  };

  // The surroundings come by value: what this object's components change reaches its children, but
  // not its siblings. All components are looked at before any graphic is added, so a group also
  // affects a graphic that stands before it on the same object.
  void Add(const SceneObject& object, Surroundings around) {
    if (!object.IsActive()) return;
    Mask* mask = nullptr;
    bool confines = false;
    for (const auto& component : object.Components()) {
      if (!component->IsEnabled()) continue;
      const unsigned kind = component->Hooks();
      if (kind & Component::IsCanvas) Enter(around, static_cast<Canvas&>(*component));
      if (kind & Component::IsLayer) Enter(around, static_cast<Layer&>(*component));
      if (kind & Component::IsLayer) confines |= static_cast<Layer&>(*component).confines;
      if (kind & Component::IsGroup) Enter(around, static_cast<Group&>(*component));
      if (kind & Component::IsMask) mask = static_cast<Mask*>(component.get());
    }
    if (!around.isShown) return;
    if (!confines) return AddContents(object, around, mask);

    if (!m_within) m_within = std::make_unique<Collector>();
    // Has to be taken before around.items is redirected. The subtree is sorted by levels of its
    // own in a second collector and then appended here as one block, so a layer inside can rise
    // above its neighbours in the block, but not out of it.
    std::vector<Item>& items = *around.items;
    around.level = {};
    around.items = &m_within->m_levels[{}];
    m_within->AddContents(object, around, mask);
    m_within->MoveTo(items);
  }

  void MoveTo(std::vector<Item>& all) {
    for (auto& [level, items] : m_levels) {
      all.insert(all.end(), std::make_move_iterator(items.begin()), std::make_move_iterator(items.end()));
      // Without this the next collection would add to the items of this one. The vectors keep
      // their memory for it.
      items.clear();
    }
  }

  void AddContents(const SceneObject& object, Surroundings around, Mask* mask) {
    const bool isSeen = !mask || mask->showsGraphic;
    for (const auto& component : object.Components())
      if (component->IsEnabled() && component->Hooks() & Component::IsGraphic)
        AddItem(static_cast<Graphic&>(*component), around, isSeen);

    // Comes after the object's own graphics and before its children: the graphics are cut off by
    // the outer mask alone, the children by this one as well.
    if (mask) mask->outer = std::exchange(around.mask, mask);
    for (const auto& child : object.Children()) Add(*child, around);
  }

  void Enter(Surroundings& around, const Canvas& canvas) {
    // The order of a canvas within another is ignored.
    if (!around.isInCanvas) around.level.canvas = canvas.order;
    around.items = &m_levels[around.level];
    around.isInCanvas = true;
    around.isShown &= canvas.camera;
  }

  void Enter(Surroundings& around, const Layer& layer) {
    if (!layer.overrides) return;
    around.level.layer = HeightOf(layer.layer);
    around.level.order = layer.order;
    around.items = &m_levels[around.level];
    around.mask = nullptr;  // what is raised above the others is not cut off with them
  }

  static void Enter(Surroundings& around, const Group& group) {
    if (group.ignoresOuterGroups) {
      // Starts afresh before the group's own values are applied. Otherwise they multiply: an alpha
      // of 0.5 within another of 0.5 contributes 0.25.
      around.color = {};
      around.catchesTaps = around.interactable = true;
    }
    around.color = around.color * group.tint;
    around.color.a *= group.alpha;
    around.catchesTaps &= group.catchesTaps;
    around.interactable &= group.interactable;
  }

  static void AddItem(Graphic& graphic, const Surroundings& around, bool isSeen) {
    // The hidden graphic of a mask stays in the list with alpha 0: it is not drawn but can still
    // catch taps.
    const Color color = graphic.MeshColor() * around.color;
    around.items->push_back({graphic, isSeen ? color : color.WithAlpha(0),
                             around.catchesTaps && graphic.CatchesTaps(), around.interactable, around.mask});
  }

  std::map<Level, std::vector<Item>> m_levels;  // which keep their memory
  std::unique_ptr<Collector> m_within;          // for what a layer confines
};

// The point has to lie in every mask of the chain. Without a mask nothing is cut off.
bool IsInMasks(const Mask* mask, Vector2 point) {
  for (; mask; mask = mask->outer.get())
    if (!mask->Place().Contains(point)) return false;
  return true;
}

}  // namespace

std::string TopLayer() {
  return g_layers.empty() ? "Default" : g_layers.back();
}

void SetLayers(std::vector<std::string> names) {
  g_layers = std::move(names);
}

const std::vector<Item>& Items() {
  // Everything that decides this may be set by anyone at any time, so the way to notice a change is to look.
  static auto& collector = *new Collector;  // it refers to objects, and the last of them outlive statics
  static auto& items = *new std::vector<Item>;
  collector.Collect(items);
  // It is the same vector each time, so the next call overwrites it, and with it the item that a
  // pointer from InteractableItemAt refers to.
  return items;
}

static const Item* FindItemAt(Vector2 screen, const std::vector<Item>& items, bool onlyInteractable) {
  for (auto item = items.rbegin(); item != items.rend(); ++item) {
    // With onlyInteractable, items that are not interactable let the search through to what lies
    // below them; without it they are found and so cover the rest.
    const bool counts = item->catchesTaps && (item->interactable || !onlyInteractable);
    if (counts && IsInMasks(item->mask.get(), screen) && item->graphic->IsHit(screen)) return &*item;
  }
  return nullptr;
}

const Item* ItemAt(Vector2 screen, const std::vector<Item>& items) {
  return FindItemAt(screen, items, /*onlyInteractable=*/false);
}

const Item* InteractableItemAt(Vector2 screen) {
  return FindItemAt(screen, Items(), /*onlyInteractable=*/true);
}

// --- drawing it

namespace {

// The upright box around the transformed rectangle. Turned by a quarter, a and d are 0 and b and c
// are 1 and -1, so 100 by 20 becomes 20 by 100.
Rect BoundsIn(const Matrix& matrix, const Rect& rect) {
  const Vector2 center = matrix * rect.Center();
  const Vector2 size{std::abs(matrix.a) * rect.width + std::abs(matrix.c) * rect.height,
                     std::abs(matrix.b) * rect.width + std::abs(matrix.d) * rect.height};
  return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
}

Rect Overlap(const Rect& a, const Rect& b) {
  const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  // Rectangles that do not meet give a width or height of 0, not a negative one: 0 to 10 and 20 to
  // 30 would make -10.
  return {x, y, std::max(std::min(a.XMax(), b.XMax()) - x, 0.f),
          std::max(std::min(a.YMax(), b.YMax()) - y, 0.f)};
}

const Mesh& ShapeOf(const Mask& mask) {
  if (auto* graphic = mask.GetComponent<Graphic>()) return graphic->GetMesh();
  // Shared by all masks without a graphic: the next call refills it, so the result must not be
  // kept.
  static Mesh rectangle;
  rectangle.Clear();
  rectangle.AddQuad(mask.Place().GetRect(), {}, {});
  return rectangle;
}

/// Of the screen, in this mask.
Rect VisibleArea(const Mask* mask) {
  if (!mask) return {0, 0, World::ScreenSize().x, World::ScreenSize().y};
  const Rect shape = Overlap(ShapeOf(*mask).Bounds(), mask->Place().GetRect());
  // Goes outwards through the chain until the screen itself, and each mask can only make the area
  // smaller.
  return Overlap(BoundsIn(mask->Place().ToWorld(), shape), VisibleArea(mask->outer.get()));
}

/// Tells which items reach into what their masks leave to be seen. Lives for one frame.
class Sight {
 public:
  bool Reaches(const Item& item) {
    // The area is worked out anew only when the mask differs from that of the item before. The
    // members start out matching: no mask and the whole screen.
    if (item.mask != m_mask) {
      m_mask = item.mask.get();
      m_visible = VisibleArea(m_mask);
    }
    return m_visible.width > 0 && m_visible.height > 0 &&
           BoundsIn(item.graphic->Place().ToWorld(), item.graphic->Reach()).Overlaps(m_visible);
  }

 private:
  const Mask* m_mask = nullptr;
  Rect m_visible = VisibleArea(nullptr);
};

/// Draws the items one after the other and goes into and out of their masks on the way.
class Frame {
 public:
  explicit Frame(Painter& painter) : m_painter(painter) {}

  void Draw(const std::vector<Item>& items) {
    Sight sight;
    for (const Item& item : items)
      if (item.color.a > 0 && sight.Reaches(item)) Draw(item);
    // Leaves the masks that are still open, so that every BeginShape gets its EndShape.
    GoTo(nullptr);
  }

 private:
  void Draw(const Item& item) {
    Graphic& graphic = *item.graphic;
    const Matrix& toWorld = graphic.Place().ToWorld();
    GoTo(item.mask.get());
    m_painter.Draw(graphic.GetMesh(), toWorld, BoundsIn(toWorld, graphic.MeshBounds()), item.color);
  }

  // Leaves masks until the current one encloses the target, then enters the missing ones from the
  // outside in. From B in A to C in A it leaves B, finds A already entered and enters C.
  void GoTo(Mask* mask) {
    while (m_mask && !IsWithin(mask, m_mask)) Leave();
    if (mask == m_mask) return;
    GoTo(mask->outer.get());
    m_mask = mask;
    m_painter.Clip(VisibleArea(mask));
    if (!IsUprightRectangle(*mask)) m_painter.BeginShape();
  }

  void Leave() {
    // Has to decide as GoTo did on entering, or BeginShape and EndShape would not pair up. The
    // shape is ended before the clip widens to that of the outer mask.
    if (!IsUprightRectangle(*m_mask)) m_painter.EndShape(ShapeOf(*m_mask), m_mask->Place().ToWorld());
    m_mask = m_mask->outer.get();
    m_painter.Clip(VisibleArea(m_mask));
  }

  static bool IsWithin(const Mask* mask, const Mask* outer) {
    while (mask && mask != outer) mask = mask->outer.get();
    return mask;
  }

  /// Which SDL can clip to; all other shapes are multiplied into a picture.
  static bool IsUprightRectangle(const Mask& mask) {
    const Mesh& shape = ShapeOf(mask);
    const Matrix& toWorld = mask.Place().ToWorld();
    // Without b and c there is no rotation or skew. The four vertices are checked first, so that
    // Parts() is not asked for the first part of an empty mesh.
    return toWorld.b == 0 && toWorld.c == 0 && shape.vertices.size() == 4 && !shape.Parts()[0].texture;
  }

  Painter& m_painter;
  Mask* m_mask = nullptr;  // where the painter is
};

int Paint(Painter& painter, SDL_Texture* target) {
  painter.Begin(target, World::ScreenSize());
  Frame(painter).Draw(Items());
  return painter.End();
}

void Paint(SDL_Texture* target) {
  static Painter& painter = *new Painter(Painter::Output::Driver);  // keeps its memory
  Paint(painter, target);
}

}  // namespace

void DrawFrame() {
  if (!Renderer::HasWindow()) return;
  Paint(nullptr);
  SDL_RenderPresent(Renderer::Get());
}

void PreparePictures(const SceneObject& object) {
  Sight sight;
  for (const Item& item : Items()) {
    const auto* image = dynamic_cast<const Image*>(item.graphic.get());
    // Unlike in drawing, the alpha is not asked for, so the picture of an image that is still
    // faded out is prepared as well.
    if (image && image->GetSprite() && image->Owner().IsChildOf(object) && sight.Reaches(item))
      image->GetSprite()->Prepare();
  }
}

int Rehearse() {
  // A painter of its own, without output, goes through the same steps as a drawn frame.
  static Painter& painter = *new Painter(Painter::Output::None);
  return Paint(painter, nullptr);
}

Bitmap TakePicture() {
  const int width = int(World::ScreenSize().x), height = int(World::ScreenSize().y);
  const auto target =
      Renderer::HasWindow() ? Renderer::Target(nullptr, nullptr) : Renderer::MakeTarget(width, height);
  Paint(target.get());
  std::vector<uint32_t> pixels(size_t(width) * height);
  // SDL reads from the current target, so this comes before the target is reset. A row takes four
  // bytes for each pixel.
  SDL_RenderReadPixels(Renderer::Get(), nullptr, SDL_PIXELFORMAT_RGBA32, pixels.data(), width * 4);
  SDL_SetRenderTarget(Renderer::Get(), nullptr);
  return {width, height, std::move(pixels)};
}

void SavePicture(const std::string& path) {
  Bitmap picture = TakePicture();
  // The surface borrows the pixels instead of copying them. The picture is declared first and so
  // outlives it.
  const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
      SDL_CreateRGBSurfaceWithFormatFrom(picture.pixels.data(), picture.width, picture.height, 32,
                                         picture.width * 4, SDL_PIXELFORMAT_RGBA32),
      SDL_FreeSurface);
  if (!surface || IMG_SavePNG(surface.get(), path.c_str()) != 0)
    Log::Error("Cannot save the picture " + path + ": " + SDL_GetError());
}

}  // namespace Drawing
