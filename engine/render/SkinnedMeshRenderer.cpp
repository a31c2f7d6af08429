#include "engine/render/SkinnedMeshRenderer.h"

#include <algorithm>

#include "engine/render/MeshSkin.h"
#include "engine/scene/FindBelow.h"

namespace engine {

namespace {

// Transforms the point by the matrix whose first three rows are `m`.
void Move(const float* m, Mesh::Point& point) {
  const Vec3 p = point.position, n = point.normal;
  point.position = {m[0] * p.x + m[1] * p.y + m[2] * p.z + m[3], m[4] * p.x + m[5] * p.y + m[6] * p.z + m[7],
                    m[8] * p.x + m[9] * p.y + m[10] * p.z + m[11]};
  point.normal = {m[0] * n.x + m[1] * n.y + m[2] * n.z, m[4] * n.x + m[5] * n.y + m[6] * n.z,
                  m[8] * n.x + m[9] * n.y + m[10] * n.z};
}

}  // namespace

void SkinnedMeshRenderer::BindTo(SceneObject& skeleton) {
  bones.clear();
  const MeshSkin* const skin = SharedMesh() ? SharedMesh()->GetSkin() : nullptr;
  if (!skin) return;
  for (const MeshSkin::Bone& bone : skin->bones) bones.emplace_back(FindBelow(skeleton, bone.name));
}

int SkinnedMeshRenderer::FindShape(std::string_view name) const {
  const MeshSkin* const skin = SharedMesh() ? SharedMesh()->GetSkin() : nullptr;
  if (!skin) return -1;
  const auto shape = std::ranges::find(skin->shapes, name, &MeshSkin::Shape::name);
  return shape == skin->shapes.end() ? -1 : static_cast<int>(shape - skin->shapes.begin());
}

float SkinnedMeshRenderer::ShapeWeight(int shape) const {
  return shape >= 0 && shape < std::ssize(_shapeWeights) ? _shapeWeights[shape] : 0;
}

void SkinnedMeshRenderer::SetShapeWeight(int shape, float weight) {
  if (shape < 0 || weight == ShapeWeight(shape)) return;
  if (shape >= std::ssize(_shapeWeights)) _shapeWeights.resize(shape + 1);
  _shapeWeights[shape] = weight;
  _bentVersion = 0;
}

Bounds SkinnedMeshRenderer::WorldBounds() const {
  return SharedMesh() ? SharedMesh()->LocalBounds().Transformed(DrawnPlace()) : Bounds{Owner().Position(), {}};
}

Mesh* SkinnedMeshRenderer::DrawnMesh() const {
  Mesh* const rest = SharedMesh();
  const MeshSkin* const skin = rest ? rest->GetSkin() : nullptr;
  if (!skin) return rest;
  const bool isNew = std::exchange(_bentVersion, rest->Version()) != rest->Version();
  if (isNew) _bent.CopyTriangles(*rest);
  if (TakeBonePlaces(*skin) || isNew) Bend(*rest, *skin);
  return &_bent;
}

// Updates `_places` from the bones. Returns whether any bone has moved.
bool SkinnedMeshRenderer::TakeBonePlaces(const MeshSkin& skin) const {
  const Mat4 fromWorld = DrawnPlace().Inverse();
  _places.resize(skin.bones.size());
  bool hasMoved = false;
  for (size_t i = 0; i < _places.size(); ++i) {
    const SceneObject* const bone = i < bones.size() ? bones[i].Get() : nullptr;
    const Mat4 place = bone ? fromWorld * bone->LocalToWorld() * skin.bones[i].bindPose : Mat4();
    hasMoved |= std::exchange(_places[i], place) != place;
  }
  return hasMoved;
}

void SkinnedMeshRenderer::Bend(const Mesh& rest, const MeshSkin& skin) const {
  _bent.MovePoints([&](std::span<Mesh::Point> points) {
    std::ranges::copy(rest.Points(), points.begin());
    for (int shape = 0; shape < std::ssize(skin.shapes); ++shape) {
      const float weight = ShapeWeight(shape);
      if (weight == 0) continue;
      for (const MeshSkin::Shape::Move& move : skin.shapes[shape].moves)
        points[move.vertex].position += move.by * weight;
    }
    for (size_t i = 0; i < skin.weights->size(); ++i) {
      const MeshSkin::Weights& hang = (*skin.weights)[i];
      if (hang.weights[1] == 0) {
        Move(&_places[hang.bones[0]].m[0][0], points[i]);
        continue;
      }
      float mixed[12] = {};
      for (int k = 0; k < 4 && hang.weights[k] > 0; ++k) {
        const float* const place = &_places[hang.bones[k]].m[0][0];
        const float weight = hang.weights[k];
        for (int cell = 0; cell < 12; ++cell) mixed[cell] += place[cell] * weight;
      }
      Move(mixed, points[i]);
    }
  });
}

ENGINE_DESCRIBE(SkinnedMeshRenderer) {
  is.Base<MeshRenderer>();
  is.Fields<&SkinnedMeshRenderer::bones, &SkinnedMeshRenderer::_shapeWeights>();
}

}  // namespace engine
