/*
 * Samples an object's local transform or a mesh's blend shape weights over time, adding one key to
 * each curve per AddFrame call. The constructors fix the number and order of the curves, and
 * AddFrame fills them by position, not by name. TransformTracker instead appends plain values
 * without times.
 */
#include "game/toolbox/animation/LumenObjectAnimation.h"

#include "engine/render/MeshSkin.h"
#include "engine/render/SkinnedMeshRenderer.h"

using namespace engine;

LumenObjectAnimation::LumenObjectAnimation(std::string hierarchyPath, SceneObject& transform)
    : pathName(std::move(hierarchyPath)), _transform(&transform) {
  // Makes ten curves, in the order in which AddFrame lists its values: position x to z, rotation x
  // to w, scale x to z.
  for (const auto& [property, axes] : {std::pair<std::string, std::string_view>{"localPosition.", "xyz"},
                                       {"localRotation.", "xyzw"},
                                       {"localScale.", "xyz"}}) {
    for (const char axis : axes) curves.push_back({property + axis});
  }
}

void LumenObjectAnimation::AddFrame(float time) {
  if (!_transform) return;
  const Vec3 p = _transform->LocalPosition(), s = _transform->LocalScale();
  const Quat r = _transform->LocalRotation();
  auto curve = curves.begin();
  for (const float value : {p.x, p.y, p.z, r.x, r.y, r.z, r.w, s.x, s.y, s.z}) curve++->AddValue(time, value);
}

LumenBlendShapeAnimation::LumenBlendShapeAnimation(std::string hierarchyPath, SkinnedMeshRenderer& renderer)
    : pathName(std::move(hierarchyPath)), _skinMeshObj(&renderer) {
  const MeshSkin* const skin = renderer.SharedMesh() ? renderer.SharedMesh()->GetSkin() : nullptr;
  // A mesh without a skin gets no curves, and AddFrame then has nothing to do.
  if (!skin) return;
  for (const MeshSkin::Shape& shape : skin->shapes) curves.push_back({"blendShape." + shape.name});
}

void LumenBlendShapeAnimation::AddFrame(float time) {
  // A curve's index is also the shape's index in the renderer, because the constructor follows the
  // order of the skin's shapes.
  for (int shape = 0; _skinMeshObj && shape < std::ssize(curves); ++shape) {
    curves[shape].AddValue(time, _skinMeshObj->ShapeWeight(shape));
  }
}

void TransformTracker::recordFrame() {
  if (!targetTransform) return;
  if (recordPos) posDataList.push_back(targetTransform->LocalPosition());
  if (recordRot) rotDataList.push_back(targetTransform->LocalRotation());
  if (recordScale) scaleDataList.push_back(targetTransform->LocalScale());
}
