/*
 * Copies the meshes of all graphics below into one at start and switches their objects off, so
 * that a single graphic draws them. Later changes to a part do not show, since only OnStart
 * merges.
 */
#include "content/animation/BatchedStaticGroup.h"

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(BatchedStaticGroup)

void BatchedStaticGroup::OnStart() {
  // The search also returns this graphic itself, which must not be merged into its own mesh.
  for (Graphic* part : Owner().GetComponentsInChildren<Graphic>(/*includeInactive=*/true))
    if (part != this) Merge(*part);
  MarkChanged();
}

void BatchedStaticGroup::Merge(Graphic& part) {
  const Mesh& mesh = part.GetMesh();
  if (mesh.vertices.empty()) return Log::Info("Missing mesh: " + part.Owner().name, this);

  const auto& texture = mesh.Parts().front().texture;
  if (m_merged.Parts().empty() || m_merged.Parts().front().texture == texture)
    m_merged.Begin(texture);
  else
    Log::Warning("Bad material found in batch: " + part.Owner().name, this);

  std::vector<Vertex> vertices = mesh.vertices;
  for (Vertex& vertex : vertices) {
    // Going through world space turns the part's own placement into plain vertex positions
    // relative to this object.
    vertex.position = Place().ToLocal(part.Place().ToWorld(vertex.position));
    vertex.color = part.MeshColor() * Color(vertex.color);
  }
  m_merged.AddTriangles(vertices, mesh.indices);
  part.Owner().SetActive(false);
}
