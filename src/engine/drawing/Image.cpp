/*
 * Turns a sprite, or plain colour, into the quads that fill an object's rectangle. BuildMesh first
 * settles the body, which is the rectangle or the part of it with the sprite's proportions, then
 * stretches, slices or tiles the sprite over it. Flipping and the gradient work afterwards on the
 * finished vertices, whatever the kind. Setters only mark the mesh as changed, and the next
 * GetMesh builds it.
 */
#include "engine/drawing/Image.h"

#include "engine/core/Describe.h"
#include "engine/layout/Layout.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(Image)

void Image::SetSprite(std::shared_ptr<Sprite> sprite) {
  if (m_sprite == sprite) return;
  m_sprite = std::move(sprite);
  MarkChanged();
  // The preferred size is the sprite's body size, so layouts have to ask again.
  Layout::MarkStale(Owner());
}

Image::Kind Image::GetKind() const {
  // A kind that was set wins even if the sprite doesn't suit it: BuildMesh stretches a sprite
  // without slices although Sliced is set.
  return m_kind.value_or(m_sprite && m_sprite->IsSliced() ? Kind::Sliced : Kind::Simple);
}

void Image::SetKind(Kind kind) {
  m_kind = kind;
  MarkChanged();
}

void Image::SetFlipped(bool horizontally, bool vertically) {
  m_flipX = horizontally;
  m_flipY = vertically;
  MarkChanged();
}

void Image::SetGradient(const Color& left, const Color& right) {
  m_gradient = {left, right};
  MarkChanged();
}

Color Image::MeshColor() const {
  // With a gradient the vertices carry the colours, and the image's own would be multiplied in on
  // top.
  return m_gradient.size() == 2 ? Color() : m_color;
}

void Image::PrepareAll(const SceneObject& object) {
  if (const auto* image = object.GetComponent<Image>(); image && image->m_sprite) image->m_sprite->Prepare();
  for (const auto& child : object.Children()) PrepareAll(*child);
}

// --- the mesh

/// The largest place of the sprite's proportions in the rectangle; the pivot says where in it.
static Rect KeepAspect(const Rect& rect, Vector2 body, Vector2 pivot) {
  // A 50 x 50 body in a 200 x 100 rectangle gets scale 2 and leaves 100 x 0 over; a pivot of 0.5
  // moves it 50 to the right.
  const float scale = std::min(rect.width / body.x, rect.height / body.y);
  const Vector2 size = body * scale, rest = rect.Size() - size;
  return {rect.x + rest.x * pivot.x, rect.y + rest.y * pivot.y, size.x, size.y};
}

static void AddStretched(Mesh& mesh, const Sprite& sprite, const Rect& uv, const Rect& body) {
  const Sides& outset = sprite.outset;
  // The body fills the given rectangle exactly, and the outset, scaled alike, sticks out around
  // it.
  const Vector2 scale{body.width / sprite.BodySize().x, body.height / sprite.BodySize().y};
  mesh.AddQuad({body.x - outset.left * scale.x, body.y - outset.bottom * scale.y, sprite.size.x * scale.x,
                sprite.size.y * scale.y},
               uv, {});
}

/// The corners keep their size, or shrink all alike when the body has no room for them.
static void AddSlices(Mesh& mesh, const Sprite& sprite, const Rect& uv, const Rect& body) {
  const Sides &slice = sprite.slice, &outset = sprite.outset;
  const Vector2 corners{slice.left + slice.right - outset.left - outset.right,
                        slice.bottom + slice.top - outset.bottom - outset.top};
  // Slices of 20 and 20 with outsets of 2 and 2 need 36 of the body; if that is only 18 wide,
  // everything shrinks to half. One scale serves both axes, so corners keep their proportions.
  const float scale = std::min({1.f, body.width / corners.x, body.height / corners.y});

  const float x[] = {body.XMin() - outset.left * scale, body.XMin() + (slice.left - outset.left) * scale,
                     body.XMax() - (slice.right - outset.right) * scale, body.XMax() + outset.right * scale};
  const float y[] = {body.YMin() - outset.bottom * scale,
                     body.YMin() + (slice.bottom - outset.bottom) * scale,
                     body.YMax() - (slice.top - outset.top) * scale, body.YMax() + outset.top * scale};
  const Vector2 texel{uv.width / sprite.size.x, uv.height / sprite.size.y};
  const float u[] = {uv.XMin(), uv.XMin() + slice.left * texel.x, uv.XMax() - slice.right * texel.x,
                     uv.XMax()};
  // Texture rows count downwards while y goes up, so the lowest row of vertices takes YMax.
  const float v[] = {uv.YMax(), uv.YMax() - slice.bottom * texel.y, uv.YMin() + slice.top * texel.y,
                     uv.YMin()};

  Vertex vertices[16];
  uint32_t indices[9 * 6];
  for (int row = 0; row < 4; ++row)
    for (int column = 0; column < 4; ++column)
      vertices[row * 4 + column] = {{x[column], y[row]}, {u[column], v[row]}, {}};
  // From a cell's lower left vertex, 4 further is the one above and 1 further the one to the
  // right. The cell in row 1, column 2 starts at vertex 6 and gives 6, 10, 11, 6, 11, 7.
  uint32_t* index = indices;
  for (uint32_t row = 0; row < 3; ++row)
    for (uint32_t column = 0; column < 3; ++column)
      for (const uint32_t corner : {0, 4, 5, 0, 5, 1}) *index++ = row * 4 + column + corner;
  mesh.AddTriangles(vertices, indices);
}

/// Whole sprites from the lower left corner on; the last ones are cut off.
static void AddTiles(Mesh& mesh, const Sprite& sprite, const Rect& uv, const Rect& body) {
  constexpr float MOST_IN_A_ROW = 256;
  // Tiles grow when more than 256 would be needed in a row: a sprite 1 wide in a body of 1024 is
  // drawn 4 wide. This bounds the number of quads.
  const Vector2 tile{std::max(sprite.size.x, body.width / MOST_IN_A_ROW),
                     std::max(sprite.size.y, body.height / MOST_IN_A_ROW)};
  for (float y = 0; y < body.height; y += tile.y)
    for (float x = 0; x < body.width; x += tile.x) {
      const Vector2 shown{std::min(tile.x, body.width - x), std::min(tile.y, body.height - y)};
      // Tiles of 64 in a body of 150 leave 22 for the third, which shows 22 / 64 of the picture's
      // width. Cut tiles keep their lower left part, hence the v range that ends at YMax.
      const Vector2 part{uv.width * shown.x / tile.x, uv.height * shown.y / tile.y};
      mesh.AddQuad({body.x + x, body.y + y, shown.x, shown.y}, {uv.x, uv.YMax() - part.y, part.x, part.y},
                   {});
    }
}

static void Flip(Mesh& mesh, const Rect& body, bool x, bool y) {
  // Mirrors at the body's centre: in a body from 10 to 30, x = 12 goes to 40 - 12 = 28. Unequal
  // outsets change sides with it.
  const Vector2 twice = body.Center() * 2;
  for (Vertex& vertex : mesh.vertices) {
    if (x) vertex.position.x = twice.x - vertex.position.x;
    if (y) vertex.position.y = twice.y - vertex.position.y;
  }
}

static void ColorByX(Mesh& mesh, const Color& left, const Color& right) {
  // The blend spans the whole mesh, transparent borders included, not just the body.
  const Rect bounds = mesh.Bounds();
  if (bounds.width <= 0) return;
  for (Vertex& vertex : mesh.vertices)
    vertex.color = Lerp(left, right, (vertex.position.x - bounds.x) / bounds.width);
}

Rect Image::Reach() {
  const Rect body = Place().GetRect();
  if (!m_sprite) return body;
  const Sides& outset = m_sprite->outset;
  const Vector2 native = m_sprite->BodySize();
  // The larger outset counts for both sides because a flip may swap them. The factor is at least 1
  // since slices keep their size in a larger body: outsets of 4 and 6 at three times the native
  // width give 18.
  const float x = std::max(outset.left, outset.right) * std::max(body.width / native.x, 1.f);
  const float y = std::max(outset.bottom, outset.top) * std::max(body.height / native.y, 1.f);
  return {body.x - x, body.y - y, body.width + 2 * x, body.height + 2 * y};
}

void Image::BuildMesh(Mesh& mesh) const {
  Rect body = Place().GetRect();
  if (body.width <= 0 || body.height <= 0) return;
  if (!m_sprite) {
    mesh.AddQuad(body, {}, {});
  } else {
    if (m_keepsAspect) body = KeepAspect(body, m_sprite->BodySize(), Place().Pivot());
    const auto [texture, uv] = m_sprite->GetPicture();
    mesh.Begin(texture);
    const Kind kind = GetKind();
    if (kind == Kind::Tiled)
      AddTiles(mesh, *m_sprite, uv, body);
    else if (kind != Kind::Simple && m_sprite->IsSliced())
      AddSlices(mesh, *m_sprite, uv, body);
    else
      AddStretched(mesh, *m_sprite, uv, body);
    Flip(mesh, body, m_flipX, m_flipY);
  }
  // Comes after Flip, so that the left colour stays on the left of a flipped image.
  if (m_gradient.size() == 2) ColorByX(mesh, m_gradient[0], m_gradient[1]);
}
