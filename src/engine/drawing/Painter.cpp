/*
 * Gathers the triangles of meshes, in pixels and tinted, into batches and hands them to SDL late.
 * Begin sets size, matrix, area and target for a frame, Draw fills m_batches, and Flush empties it
 * before the clipping area or the target changes, as what is gathered still belongs to the old
 * one. An open shape adds a texture to m_targets to draw into; EndShape cuts that by the shape's
 * alpha and lays it over the target beneath.
 */
#include "engine/drawing/Painter.h"

#include <SDL.h>

#include "engine/drawing/Renderer.h"

namespace {

SDL_BlendMode Blend(SDL_BlendFactor source, SDL_BlendFactor target) {
  return SDL_ComposeCustomBlendMode(source, target, SDL_BLENDOPERATION_ADD, source, target,
                                    SDL_BLENDOPERATION_ADD);
}
// For premultiplied colours: half transparent white arrives as 0.5 with alpha 0.5 and is added to
// half of what lies there.
const SDL_BlendMode OVER = Blend(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA);
// Multiplies the target's colour and alpha alike by the source's alpha, so that it stays
// premultiplied; the source's own colour does not matter.
const SDL_BlendMode KEEP_WHERE_OPAQUE = Blend(SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_SRC_ALPHA);

/// Pictures of the screen's size for shapes: first the one that a shape itself is drawn into, then what it
/// cuts out of, by depth. Null when the driver has no room for it.
SDL_Texture* ShapeTarget(size_t index, Vector2 size) {
  static auto& targets = *new std::vector<Renderer::Target>;  // they need SDL, so they stay until the end
  static Vector2 targetSize;
  // Textures handed out before end here, so the size must not change while a shape is open.
  if (targetSize != size) targets.clear();
  targetSize = size;
  while (targets.size() <= index) {
    auto target = Renderer::MakeTarget(int(size.x), int(size.y));
    if (!target) return nullptr;
    targets.push_back(std::move(target));
  }
  return targets[index].get();
}

/// Multiplies the vertices' colours, and these by their alpha. Most meshes have one colour throughout.
class Tint {
 public:
  explicit Tint(const Color& color) : m_color(color) {}
  Color32 operator()(Color32 vertex) {
    if (vertex == m_last) return m_result;
    m_last = vertex;
    return m_result = Premultiplied(m_color * Color(vertex));
  }

 private:
  static Color32 Premultiplied(const Color& c) { return Color{c.r * c.a, c.g * c.a, c.b * c.a, c.a}; }

  Color m_color;
  Color32 m_last{255, 255, 255}, m_result = Premultiplied(m_color);
};

}  // namespace

void Painter::Begin(SDL_Texture* target, Vector2 size) {
  m_size = size;
  // Turns y around: at a height of 960, world y 960 becomes row 0 and y 0 becomes row 960.
  m_toPixels = {1, 0, 0, -1, 0, size.y};
  m_area = {0, 0, size.x, size.y};
  m_targets = {target};
  m_batches.Clear();  // an exception may have ended the last frame
  m_batches.SetScreenSize(size);
  if (m_isDry) return;
  SetTarget(target);
  SDL_SetRenderDrawColor(Renderer::Get(), 0, 0, 0, 255);
  SDL_RenderClear(Renderer::Get());
}

int Painter::End() {
  Flush();
  return std::exchange(m_batchCount, 0);
}

void Painter::Draw(const Mesh& mesh, const Matrix& toWorld, const Rect& worldBounds, const Color& color) {
  const Matrix toPixels = m_toPixels * toWorld;
  Tint tint(color);
  for (size_t i = 0; i < mesh.Parts().size(); ++i) {
    const Mesh::Part& part = mesh.Parts()[i];
    const bool isLast = i + 1 == mesh.Parts().size();
    const size_t vertexEnd = isLast ? mesh.vertices.size() : mesh.Parts()[i + 1].firstVertex;
    const size_t indexEnd = isLast ? mesh.indices.size() : mesh.Parts()[i + 1].firstIndex;

    if (part.firstIndex == indexEnd) continue;
    // Has to come before For: Flush clears the batches, and the reference below would not outlast
    // that.
    if (m_batches.IsFull()) Flush();
    Batches::Batch& batch = m_batches.For(part.texture, worldBounds);
    // Leads from the mesh's indices to the batch's: with 100 vertices there and a part that begins
    // at 40, index 42 becomes 102. In an empty batch the difference wraps below zero, and the
    // addition wraps it back to 2.
    const size_t offset = batch.vertices.size() - part.firstVertex;
    for (size_t v = part.firstVertex; v < vertexEnd; ++v) {
      const Vertex& vertex = mesh.vertices[v];
      batch.vertices.push_back({toPixels * vertex.position, vertex.uv, tint(vertex.color)});
    }
    for (size_t n = part.firstIndex; n < indexEnd; ++n)
      batch.indices.push_back(int(mesh.indices[n] + offset));
  }
}

void Painter::Flush() {
  for (const Batches::Batch& batch : m_batches.GetAll()) {
    if (!m_isDry) Submit(batch);
    ++m_batchCount;
  }
  m_batches.Clear();
}

void Painter::Submit(const Batches::Batch& batch) {
  SDL_Renderer* renderer = Renderer::Get();
  SDL_Texture* texture = batch.texture ? Renderer::Upload(*batch.texture) : nullptr;
  // Without its texture the batch would show as plain coloured areas.
  if (batch.texture && !texture) return;
  if (texture) SDL_SetTextureBlendMode(texture, OVER);
  SDL_SetRenderDrawBlendMode(renderer, OVER);  // for plain colour

  const Vertex& first = batch.vertices[0];
  static_assert(sizeof(Color32) == sizeof(SDL_Color));
  SDL_RenderGeometryRaw(renderer, texture, &first.position.x, sizeof(Vertex),
                        reinterpret_cast<const SDL_Color*>(&first.color), sizeof(Vertex), &first.uv.x,
                        sizeof(Vertex), int(batch.vertices.size()), batch.indices.data(),
                        int(batch.indices.size()), sizeof(int));
}

// --- clipping

static SDL_Rect ToPixels(const Rect& area, Vector2 size) {
  // Rounds edges rather than sizes, so that neighbours that meet at 10.5 both take 11 and leave no
  // gap.
  const int left = int(std::lround(area.XMin())), right = int(std::lround(area.XMax()));
  const int top = int(std::lround(size.y - area.YMax())), bottom = int(std::lround(size.y - area.YMin()));
  return {left, top, std::max(right - left, 0), std::max(bottom - top, 0)};
}

void Painter::Clip(const Rect& area) {
  if (area == m_area) return;
  Flush();
  m_area = area;
  const SDL_Rect pixels = ToPixels(area, m_size);
  if (!m_isDry) SDL_RenderSetClipRect(Renderer::Get(), &pixels);
}

void Painter::SetTarget(SDL_Texture* target) {
  Flush();
  SDL_Renderer* renderer = Renderer::Get();
  SDL_SetRenderTarget(renderer, target);

  // SDL tells the driver of a clipping area only when it differs from that of the last drawing, although the
  // window counts its rows from the other end than a texture does. So draw nothing, unclipped, in between.
  SDL_RenderSetClipRect(renderer, nullptr);
  SDL_SetRenderDrawBlendMode(renderer, OVER);
  SDL_SetRenderDrawColor(renderer, 0, 0, 0, 0);
  SDL_RenderDrawPoint(renderer, -1, -1);

  const SDL_Rect pixels = ToPixels(m_area, m_size);
  SDL_RenderSetClipRect(renderer, &pixels);
}

// --- shapes

void Painter::ClearArea() {
  const SDL_Rect area = ToPixels(m_area, m_size);
  // OVER would leave the old pixels as they are, since transparent black adds and hides nothing.
  SDL_SetRenderDrawBlendMode(Renderer::Get(), SDL_BLENDMODE_NONE);
  SDL_SetRenderDrawColor(Renderer::Get(), 0, 0, 0, 0);
  SDL_RenderFillRect(Renderer::Get(), &area);
}

void Painter::CopyArea(SDL_Texture* from, SDL_Texture* to, int blendMode) {
  // Its flush also finishes what was gathered for the picture that is copied from below.
  SetTarget(to);
  const SDL_Rect area = ToPixels(m_area, m_size);
  SDL_SetTextureBlendMode(from, SDL_BlendMode(blendMode));
  SDL_RenderCopy(Renderer::Get(), from, &area, &area);
}

void Painter::BeginShape() {
  if (m_isDry) return;
  // Index 0 is kept for EndShape; the first open shape gets 1, one inside it 2.
  SDL_Texture* target = ShapeTarget(m_targets.size(), m_size);
  // Something is pushed in either case, so that EndShape has an entry to take away; the same
  // target twice tells it that there is nothing to cut.
  m_targets.push_back(target ? target : m_targets.back());  // without one, it is shown whole
  if (!target) return;
  SetTarget(target);
  ClearArea();
}

void Painter::EndShape(const Mesh& shape, const Matrix& toWorld) {
  if (m_isDry) return;
  SDL_Texture* content = m_targets.back();
  m_targets.pop_back();
  if (content == m_targets.back()) return;

  // One serves nested shapes too: it is needed only until the first copy below, and inner shapes
  // end before outer ones.
  SDL_Texture* shapeTarget = ShapeTarget(0, m_size);
  SetTarget(shapeTarget);
  ClearArea();
  Draw(shape, toWorld, m_area, {});

  // Colour 0.4 with alpha 0.8 under a shape of alpha 0.5 becomes 0.2 with 0.4; only then may it go
  // onto the target beneath.
  CopyArea(shapeTarget, content, KEEP_WHERE_OPAQUE);
  CopyArea(content, m_targets.back(), OVER);
}
