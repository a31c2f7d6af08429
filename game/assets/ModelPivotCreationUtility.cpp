/*
 * Measures and moves models by walking through their child objects and merging the bounds of their
 * visuals.
 */
#include "game/assets/ModelPivotCreationUtility.h"

#include <optional>

#include "engine/render/Visual.h"

using namespace engine;

void ModelPivotCreationUtility::AdjustTransformPositionToCenter(SceneObject* instance) {
  const SceneObject* const marker = instance ? FindChildByName(*instance, PIVOT_OBJECT_NAME) : nullptr;
  // The marker moves along with the model. With the model at 5 and the marker at 7, the model goes
  // to 3 and the marker ends at 5.
  if (marker) instance->SetPosition(instance->Position() * 2 - marker->Position());
}

SceneObject* ModelPivotCreationUtility::FindChildByName(const SceneObject& parent, std::string_view name) {
  for (SceneObject& child : parent.Children()) {
    if (child.Name() == name) return &child;
    if (SceneObject* const below = FindChildByName(child, name)) return below;
  }
  return nullptr;
}

Vec3 ModelPivotCreationUtility::VisibleCenter(const SceneObject& model) {
  const std::vector<Visual*> visuals = model.GetComponentsInChildren<Visual>();
  // The box starts as a point at the first visual's object, or at the model itself if there are no
  // visuals.
  Bounds all{(visuals.empty() ? model : visuals.front()->Owner()).Position(), {}};
  for (Visual* visual : visuals) {
    visual->SetEnabled(true);
    const Bounds own = visual->WorldBounds();
    if (own.Min() == own.Max()) continue;
    all.Encapsulate(own.Min());
    all.Encapsulate(own.Max());
  }
  return all.center;
}

Bounds ModelPivotCreationUtility::LocalBounds(const SceneObject& model) {
  const Mat4 toModel = model.LocalToWorld().Inverse();
  std::optional<Bounds> all;
  for (const Visual* visual : model.GetComponentsInChildren<Visual>(true)) {
    // Climbs towards the model and stops early at an inactive object. The model's own active flag
    // is not checked, so an inactive model can be measured too.
    const SceneObject* above = &visual->Owner();
    while (above != &model && above->IsActiveSelf()) above = above->Parent();
    const Mesh* const mesh = above == &model ? visual->DrawnMesh() : nullptr;
    if (!mesh) continue;
    const Bounds own = mesh->LocalBounds().Transformed(toModel * visual->DrawnPlace());
    all ? all->Encapsulate(own) : static_cast<void>(all = own);
  }
  return all.value_or(Bounds());
}

void ModelPivotCreationUtility::AlignWithZAxis(SceneObject& weapon) {
  const Vec3 extents = LocalBounds(weapon).extents;
  // The bounds are in local space, so the model's current rotation does not affect the test and a
  // repeated call gives the same result.
  if (extents.y > extents.z) weapon.SetLocalEulerAngles({90, 0, 0});
}
