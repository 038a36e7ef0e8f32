/*
 * Collects triangles into meshes and keeps each graphic's mesh until something makes it stale. A
 * builder names a texture with Begin and then adds quads or triangles, which all end up in the
 * shared vertex and index lists; parts only note where theirs start. GetMesh runs the subclass's
 * BuildMesh again after MarkChanged, for another rectangle or when IsMeshCurrent declines.
 */
#include "engine/drawing/Graphic.h"

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(Graphic)
REGISTER_TYPE(Group)
REGISTER_TYPE(Layer)
REGISTER_TYPE(Mask)

// --- meshes

void Mesh::Clear() {
  m_parts.clear();
  m_furtherPictures.clear();
  vertices.clear();
  indices.clear();
}

void Mesh::Begin(std::shared_ptr<Texture> texture) {
  // Equal pointers can still have different owners, so the further one is kept as well, though no
  // new part begins.
  if (!m_parts.empty() && m_parts.back().texture == texture)
    m_furtherPictures.push_back(std::move(texture));
  else
    m_parts.push_back({std::move(texture), vertices.size(), indices.size()});
}

void Mesh::AddQuad(const Rect& place, const Rect& uv, Color32 color) {
  AddQuad({{{place.XMin(), place.YMin()}, {uv.XMin(), uv.YMax()}, color},
           {{place.XMin(), place.YMax()}, {uv.XMin(), uv.YMin()}, color},
           {{place.XMax(), place.YMax()}, {uv.XMax(), uv.YMin()}, color},
           {{place.XMax(), place.YMin()}, {uv.XMax(), uv.YMax()}, color}});
}

void Mesh::AddQuad(const Vertex (&corners)[4]) {
  static constexpr uint32_t INDICES[] = {0, 1, 2, 0, 2, 3};
  AddTriangles(corners, INDICES);
}

void Mesh::AddTriangles(std::span<const Vertex> added, std::span<const uint32_t> order) {
  if (m_parts.empty()) Begin(nullptr);
  // With 4 vertices already there, a quad's 0, 1, 2, 0, 2, 3 become 4, 5, 6, 4, 6, 7.
  const uint32_t first = uint32_t(vertices.size());
  vertices.insert(vertices.end(), added.begin(), added.end());
  for (const uint32_t index : order) indices.push_back(first + index);
}

Rect Mesh::Bounds() const {
  if (vertices.empty()) return {};
  Vector2 low = vertices[0].position, high = low;
  for (const Vertex& vertex : vertices) {
    low = {std::min(low.x, vertex.position.x), std::min(low.y, vertex.position.y)};
    high = {std::max(high.x, vertex.position.x), std::max(high.y, vertex.position.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// --- graphics

void Graphic::SetColor(const Color& color) {
  m_color = color;
}

bool Graphic::IsHit(Vector2 world) const {
  return Place().Contains(world);
}

void Graphic::OnDeactivated() {
  m_mesh.Clear();  // or what is hidden would keep its pictures for good
  MarkChanged();
}

const Mesh& Graphic::GetMesh() {
  const Rect rect = Place().GetRect();
  if (!m_changed && rect == m_meshRect && IsMeshCurrent()) return m_mesh;
  // Reset before the build, so that a MarkChanged during it leads to another one.
  m_changed = false;
  m_meshRect = rect;
  m_mesh.Clear();
  Guarded([&] { BuildMesh(m_mesh); }, this);
  m_meshBounds = m_mesh.Bounds();
  return m_mesh;
}
